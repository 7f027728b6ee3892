#include "ribbon/RibbonFrame.h"

namespace
{

struct ZynRibbonCategoryTest : RibbonProgram {
    // Panels of buttons with long names, so that there is something to give up.
    CZynRibbonCategory* AddWideCategory(int panels)
    {
        CZynRibbonCategory* wide = bar.AddCategory(u"&Wide");
        for (int i = 0; i < panels; ++i) {
            CZynRibbonPanel* panel = wide->AddPanel(u"Panel");
            for (UINT id = 0; id < 6; ++id)
                Add(panel, 2000 + 10 * i + id, u"Long command");
        }
        bar.SetActiveCategory(wide);
        Relayout();
        return wide;
    }

    static std::vector<int> Steps(const CZynRibbonCategory& category)
    {
        std::vector<int> steps;
        for (int i = 0; i < category.GetPanelCount(); ++i)
            steps.push_back(category.GetPanel(i)->m_nWidthIndex);
        return steps;
    }
    static int Collapsed(const CZynRibbonCategory& category)
    {
        int count = 0;
        for (int i = 0; i < category.GetPanelCount(); ++i)
            count += category.GetPanel(i)->IsCollapsed();
        return count;
    }
};

}

TEST_F(ZynRibbonCategoryTest, TabsAndTheWheelSwitchCategories)
{
    EXPECT_EQ(bar.GetActiveCategory(), home);
    Click(insert->GetTab().GetRect());
    EXPECT_EQ(bar.GetActiveCategory(), insert);
    Click(insert->FindByID(Chart)->GetRect());
    EXPECT_EQ(TakeLog(), Lines{"command 1022"});

    test::Wheel(1);
    EXPECT_EQ(bar.GetActiveCategory(), home);
    test::Wheel(-1);
    EXPECT_EQ(bar.GetActiveCategory(), insert);
}

TEST_F(ZynRibbonCategoryTest, NamesCarryKeys)
{
    CZynRibbonCategory category(&bar, u"&View");
    EXPECT_EQ(category.GetName(), u"View");
    EXPECT_EQ(category.GetTab().GetKeys(), u"V");
    CZynRibbonCategory other(&bar, u"Review\nRE");
    EXPECT_EQ(other.GetName(), u"Review");
    EXPECT_EQ(other.GetTab().GetKeys(), u"RE");
}

TEST_F(ZynRibbonCategoryTest, PanelsGiveUpRoomAsTheFrameNarrows)
{
    CZynRibbonCategory* wide = AddWideCategory(3);
    SetWidth(1500);
    EXPECT_EQ(Steps(*wide), (std::vector{0, 0, 0}));
    int width = 1500;
    while (Steps(*wide) == std::vector{0, 0, 0} && width > 300)
        SetWidth(width -= 10);
    EXPECT_EQ(Steps(*wide), (std::vector{0, 0, 1})); // of equal panels, the last one first

    int collapsed = 0;
    for (; width > 310; width -= 20) { // in smaller frames there is no ribbon
        SetWidth(width);
        EXPECT_GE(Collapsed(*wide), collapsed) << width;
        collapsed = Collapsed(*wide);
        for (int i = 0; i < 3 && !wide->CanScroll(FALSE); ++i) {
            EXPECT_LE(wide->GetPanel(i)->GetRect().right, wide->GetRect().right) << width;
        }
    }
    EXPECT_GE(collapsed, 2);
    SetWidth(250);
    EXPECT_TRUE(wide->GetRect().IsRectEmpty());
    SetWidth(1500);
    EXPECT_EQ(Steps(*wide), (std::vector{0, 0, 0}));
}

TEST_F(ZynRibbonCategoryTest, ACollapseOrderComesFirst)
{
    CZynRibbonCategory* wide = AddWideCategory(3);
    SetWidth(1500);
    int width = 1500;
    while (Steps(*wide) == std::vector{0, 0, 0} && width > 300)
        SetWidth(width -= 10);

    CArray<int, int> order;
    for (int entry : {0, -1})
        order.Add(entry);
    wide->SetCollapseOrder(order);
    Relayout();
    EXPECT_TRUE(wide->GetPanel(0)->IsCollapsed());
    EXPECT_EQ(Collapsed(*wide), 1);

    // One that names no panel leaves the choice to the category.
    order.SetAt(0, 7);
    wide->SetCollapseOrder(order);
    Relayout();
    EXPECT_EQ(Steps(*wide), (std::vector{0, 0, 1}));
}

TEST_F(ZynRibbonCategoryTest, ScrollingStaysInRange)
{
    CZynRibbonCategory* wide = AddWideCategory(8);
    SetWidth(300);
    EXPECT_FALSE(wide->CanScroll(TRUE));
    ASSERT_TRUE(wide->CanScroll(FALSE));
    EXPECT_FALSE(wide->ScrollHorizontally(TRUE));

    Click(wide->GetScrollButton(FALSE).GetRect());
    EXPECT_GT(wide->GetScrollOffset(), 0);
    EXPECT_TRUE(wide->CanScroll(TRUE));
    while (wide->ScrollHorizontally(FALSE))
        ;
    EXPECT_FALSE(wide->CanScroll(FALSE));
    const CRect last = wide->GetPanel(7)->GetRect();
    EXPECT_FALSE(last.IsRectEmpty());
    EXPECT_LE(last.right, wide->GetRect().right);

    wide->EnsureVisible(&wide->GetPanel(0)->GetDefaultButton());
    EXPECT_FALSE(wide->GetPanel(0)->GetRect().IsRectEmpty());
    while (wide->ScrollHorizontally(TRUE))
        ;
    EXPECT_EQ(wide->GetScrollOffset(), 0);

    // A panel that is not shown can't be reached, and the search for it ends.
    wide->GetPanel(5)->m_nApplicationModes = 0;
    Relayout();
    wide->EnsureVisible(wide->GetPanel(5)->GetElement(0));
    EXPECT_TRUE(wide->GetPanel(5)->GetRect().IsRectEmpty());
}

TEST_F(ZynRibbonCategoryTest, ADoubleClickOnATabMinimizesTheRibbon)
{
    test::Pass(1000);
    const int height = bar.CalcFixedLayout(FALSE, TRUE).cy;
    const CPoint tab = home->GetTab().GetRect().CenterPoint();
    test::DoubleClick(bar, tab.x, tab.y);
    EXPECT_TRUE(bar.IsMinimized());
    EXPECT_LT(bar.CalcFixedLayout(FALSE, TRUE).cy, height);

    test::Pass(1000);
    Click(insert->GetTab().GetRect()); // drops the page down
    ASSERT_TRUE(insert->GetTab().IsDroppedDown());
    test::Key(VK_ESCAPE);
    EXPECT_FALSE(insert->GetTab().IsDroppedDown());
}

TEST_F(ZynRibbonCategoryTest, CopiesForCustomizationLeaveOutWhatTheUserMade)
{
    CZynRibbonPanel* own = home->AddPanel(u"Mine");
    own->m_bPending = TRUE;
    const std::unique_ptr<CZynRibbonCategory> copy(home->CreateCustomizationCopy(&bar));
    EXPECT_EQ(copy->GetPanelCount(), 2);
    EXPECT_EQ(copy->GetPanel(1)->GetName(), u"Editing");
    home->RemoveCustomPanels(FALSE);
    EXPECT_EQ(home->GetPanelCount(), 2);
}
