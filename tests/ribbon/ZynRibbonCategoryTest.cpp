/*
 * Checks how ribbon categories are chosen, laid out and copied, on the ribbon that the base
 * fixture builds with the categories home and insert. Most layout tests add a third, wide
 * category, change the frame's width and read the outcome from the panels: their width steps,
 * whether they collapsed, and their rectangles. Others play mouse, wheel and keys against the bar
 * to switch, scroll, minimize or drop down pages. The last one builds a frame of its own and
 * measures drawn pictures at two desktop scales.
 */
#include "menus/ZynPopupMenu.h"
#include "platform/host/MemoryDesktop.h"
#include "ribbon/RibbonFrame.h"
#include "ribbon/ZynRibbonEdit.h"
#include "ribbon/ZynRibbonLabel.h"

namespace
{

struct ZynRibbonCategoryTest : RibbonProgram {
    // Panels of buttons with long names, so that there is something to give up.
    CZynRibbonCategory* AddWideCategory(int panels)
    {
        // Each panel gets its own ten IDs, of which six are used: panel 2 has 2020 to 2025. The
        // new category is made active, since only that one is laid out in the bar.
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

    // The width step of each panel from left to right; 0 is the widest, and higher steps take less
    // room.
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
        // IsCollapsed gives TRUE or FALSE, that is 1 or 0, so the sum is the number of collapsed
        // panels.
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

    // The mouse still rests on Chart after the click. The wheel takes the page away from under it,
    // and no highlight may stay behind on an element that is out of sight.
    EXPECT_TRUE(insert->FindByID(Chart)->IsHighlighted());
    test::Wheel(1);
    EXPECT_EQ(bar.GetActiveCategory(), home);
    EXPECT_FALSE(insert->FindByID(Chart)->IsHighlighted());
    test::Wheel(-1);
    EXPECT_EQ(bar.GetActiveCategory(), insert);
}

TEST_F(ZynRibbonCategoryTest, NamesCarryKeys)
{
    // These categories are not added to the bar. A key comes either from the letter behind the
    // ampersand or, spelled out, from what follows the line break, and neither is part of the
    // name.
    CZynRibbonCategory category(&bar, u"&View");
    EXPECT_EQ(category.GetName(), u"View");
    EXPECT_EQ(category.GetTab().GetKeys(), u"V");
    CZynRibbonCategory other(&bar, u"Review\nRE");
    EXPECT_EQ(other.GetName(), u"Review");
    EXPECT_EQ(other.GetTab().GetKeys(), u"RE");
    other.SetName(u"Check\nK");
    EXPECT_EQ(other.GetName(), u"Check");
    EXPECT_EQ(other.GetTab().GetKeys(), u"K");
}

TEST_F(ZynRibbonCategoryTest, AFieldBesideAHighLabelKeepsItsNameWhereThereIsRoom)
{
    CZynRibbonPanel* panel = home->AddPanel(u"Rates");
    auto* field = new CZynRibbonEdit(2000, 70, u"Advance payment:");
    panel->Add(field);
    panel->Add(new CZynRibbonLabel(u"Due on the 10th of next month", TRUE));
    Add(panel, 2001, u"Table");
    Relayout();
    EXPECT_TRUE(field->IsIntermediate());
    // The field was made with a width of 70, so more than 120 means that its name still stands
    // beside it.
    EXPECT_GT(field->GetRect().Width(), 120);
}

TEST_F(ZynRibbonCategoryTest, PanelsGiveUpRoomAsTheFrameNarrows)
{
    CZynRibbonCategory* wide = AddWideCategory(3);
    SetWidth(1500);
    EXPECT_EQ(Steps(*wide), (std::vector{0, 0, 0}));
    int width = 1500;
    // Narrows by 10 at a time until the first panel has to give way, so that exactly one step is
    // seen. The limit of 300 ends the loop if none ever does.
    while (Steps(*wide) == std::vector{0, 0, 0} && width > 300)
        SetWidth(width -= 10);
    EXPECT_EQ(Steps(*wide), (std::vector{0, 0, 1})); // of equal panels, the last one first

    int collapsed = 0;
    for (; width > 310; width -= 20) { // in smaller frames there is no ribbon
        SetWidth(width);
        // Once collapsed, a panel must not open again in a smaller frame, so the count may only
        // grow from one width to the next.
        EXPECT_GE(Collapsed(*wide), collapsed) << width;
        collapsed = Collapsed(*wide);
        // Where the category can scroll to the right, panels may reach beyond its edge; only
        // without scrolling must all three fit.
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

// Or its ends would be cut off: the button is as wide as the longer word.
TEST_F(ZynRibbonCategoryTest, TheNameOfACollapsedPanelStandsOnTwoLines)
{
    // The break is a protected member. A derived class may name it, and the pointer to member it
    // forms has the type of the base class, so it can be applied to any button.
    struct Text : CZynRibbonButton {
        static int Break(CZynRibbonButton& button) { return button.*&Text::m_nTextBreak; }
    };
    CZynRibbonPanel* panel = home->AddPanel(u"House Rules");
    Add(panel, 2000, u"Read");
    panel->SetAlwaysCollapsed(TRUE);
    Relayout();
    ASSERT_TRUE(panel->IsCollapsed());
    // The index of the space in "House Rules": five letters stand before it, and the second line
    // begins after it.
    EXPECT_EQ(Text::Break(panel->GetDefaultButton()), 5);
}

TEST_F(ZynRibbonCategoryTest, ACollapseOrderComesFirst)
{
    CZynRibbonCategory* wide = AddWideCategory(3);
    SetWidth(1500);
    int width = 1500;
    // Stops at a width where a single step is enough, so that the order set next shows its effect
    // on one panel only.
    while (Steps(*wide) == std::vector{0, 0, 0} && width > 300)
        SetWidth(width -= 10);

    CArray<int, int> order;
    // The panel 0 followed by -1 makes that panel collapse whole at once, where the category's own
    // choice was to take the last panel one step down.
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
    // Eight panels don't fit into 300 even when they are collapsed, so the category has to scroll.
    SetWidth(300);
    EXPECT_FALSE(wide->CanScroll(TRUE));
    ASSERT_TRUE(wide->CanScroll(FALSE));
    EXPECT_FALSE(wide->ScrollHorizontally(TRUE));

    Click(wide->GetScrollButton(FALSE).GetRect());
    EXPECT_GT(wide->GetScrollOffset(), 0);
    EXPECT_TRUE(wide->CanScroll(TRUE));
    // ScrollHorizontally returns FALSE once it can go no further. These loops rely on that to end,
    // and the checks behind them show that the end was really reached.
    while (wide->ScrollHorizontally(FALSE))
        ;
    EXPECT_FALSE(wide->CanScroll(FALSE));
    const CRect last = wide->GetPanel(7)->GetRect();
    EXPECT_FALSE(last.IsRectEmpty());
    EXPECT_LE(last.right, wide->GetRect().right);

    // The panels are collapsed to single buttons here, so the button of the first one stands for
    // the panel.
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

TEST_F(ZynRibbonCategoryTest, FurtherCommandsOfTheSimplifiedRibbonAreShownOnce)
{
    CZynRibbonCategory* wide = AddWideCategory(4);
    // Each of the 24 commands is to show its text, so that at a width of 500 some have to go
    // behind the button at the end.
    for (int i = 0; i < wide->GetPanelCount(); ++i)
        for (int k = 0; k < wide->GetPanel(i)->GetCount(); ++k)
            wide->GetPanel(i)->GetElement(k)->m_nSimplifiedType = CZynBaseRibbonElement::SimplifiedText;
    bar.SetSimplifiedMode(TRUE);
    SetWidth(500);
    const CPoint more = wide->GetScrollButton(FALSE).GetRect().CenterPoint();
    // An empty rectangle has its center at the origin, so this tells whether the button is shown
    // at all.
    ASSERT_NE(more, CPoint(0, 0));
    test::Click(bar, more.x, more.y);
    // The handle is kept instead of the object, because the menu may be deleted when it closes,
    // and IsWindow can still be asked about a handle.
    const HWND first = AfxGetSafeHwnd(CZynPopupMenu::GetActiveMenu());
    ASSERT_TRUE(::IsWindow(first));
    test::DoubleClick(bar, more.x, more.y);
    EXPECT_FALSE(::IsWindow(first));
}

TEST_F(ZynRibbonCategoryTest, FurtherCommandsOfTheSimplifiedRibbonAreReachedByKeys)
{
    CZynRibbonCategory* wide = AddWideCategory(4);
    bar.SetSimplifiedMode(TRUE);
    SetWidth(500);
    bar.SetFocus();
    test::Key(VK_DOWN);
    test::Key(VK_DOWN);
    // Tab goes from element to element. The bound of 40 turns a button that can't be reached into
    // a failure instead of an endless loop.
    for (int i = 0; i < 40 && bar.GetFocused() != &wide->GetScrollButton(FALSE); ++i)
        test::Key(VK_TAB);
    // Empties the log, so that the single entry expected below can only come from the menu. The
    // first Enter opens it, the second runs the command that is selected there.
    TakeLog();
    test::Key(VK_RETURN);
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    test::Key(VK_RETURN);
    EXPECT_EQ(TakeLog().size(), 1u);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    test::Key(VK_MENU);
    EXPECT_EQ(bar.GetKeyTipLevel(), 0);
}

TEST_F(ZynRibbonCategoryTest, APageOfTheMinimizedRibbonIsShownOnce)
{
    bar.ToggleMinimize();
    test::Settle();
    bar.SetActiveCategory(insert);
    CZynPopupMenu* page = CZynPopupMenu::GetActiveMenu();
    ASSERT_NE(page, nullptr);
    // Choosing the category that is already dropped down must keep the open page: the same object
    // is expected, not a second one in its place.
    bar.SetActiveCategory(insert);
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), page);
}

TEST_F(ZynRibbonCategoryTest, ADoubleClickOnATabMinimizesTheRibbon)
{
    // Time goes by so that earlier clicks can't be joined to the next one as a double click; the
    // same is needed below, before the single click.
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
    // This marks the panel as the user's. The copy then has only the program's two, and
    // RemoveCustomPanels takes the third from the category itself.
    own->m_bPending = TRUE;
    const std::unique_ptr<CZynRibbonCategory> copy(home->CreateCustomizationCopy(&bar));
    EXPECT_EQ(copy->GetPanelCount(), 2);
    EXPECT_EQ(copy->GetPanel(1)->GetName(), u"Editing");
    home->RemoveCustomPanels(FALSE);
    EXPECT_EQ(home->GetPanelCount(), 2);
}

TEST_F(ZynRibbonCategoryTest, BitmapsGrowWithTheDesktopsScale)
{
    const auto scaleTo = [](int dpi) {
        platform::host::Memory().SetScreens({{{0, 0, 3840, 2160}, {0, 0, 3840, 2160}, true, u"Screen"}}, dpi);
        test::Settle();
    };
    constexpr COLORREF red = RGB(255, 0, 0), green = RGB(0, 255, 0);
    const auto fill = [](CZynImageStrip& strip, COLORREF color) {
        // A COLORREF has red in its lowest byte, a bitmap of 32 bits has blue there, so the parts
        // are shifted into place: red becomes 0xFFFF0000.
        std::vector<DWORD> pixels(16 * 16, 0xFF000000 | GetRValue(color) << 16 | GetGValue(color) << 8);
        strip.m_sizeImage = CSize(16, 16);
        CBitmap bitmap;
        bitmap.Attach(CreateBitmap(16, 16, 1, 32, pixels.data()));
        strip.AddImage(HBITMAP(bitmap.m_hObject));
    };
    const auto measure = [](const CZynRibbonBar& ribbon, COLORREF color) {
        const test::Picture picture = test::TakeWindow(ribbon.m_hWnd);
        // Starts inside out, so that the first pixel found sets all four edges. Right and bottom
        // are one past the last pixel: columns 10 to 33 give 34 - 10 = 24. If the color is
        // nowhere, the size is negative and matches nothing.
        CRect found(9999, 9999, 0, 0);
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x)
                if (picture.At(x, y) == color)
                    found = CRect(std::min<int>(found.left, x), std::min<int>(found.top, y),
                                  std::max<int>(found.right, x + 1), std::max<int>(found.bottom, y + 1));
        return found.Size();
    };
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    for (int first : {96, 144}) {
        scaleTo(first);
        auto* other = new RibbonFrame;
        other->Create(nullptr, u"Pictures", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(50, 50, 950, 550));
        other->bar.Create(other);
        CZynRibbonCategory* category = other->bar.AddCategory(u"Home");
        fill(category->GetImages(CZynRibbonCategory::SmallImages), red);
        category->AddPanel(u"Edit")->Add(new CZynRibbonButton(Cut, u"Cut", 0));
        CZynImageStrip strip;
        fill(strip, green);
        other->bar.AddTabElement(new CZynRibbonButton(Copy, u"", 0));
        other->bar.SetTabElementsImages(&strip);
        other->bar.ForceRecalcLayout();
        // Goes to the other scale and back: 96, 144, 96, or 144, 96, 144. Returning shows whether
        // the pictures are scaled from their originals and not from what the last change made of
        // them.
        for (int dpi : {first, 240 - first, first}) {
            scaleTo(dpi);
            // At 144 this is 16 * 144 / 96 = 24, at 96 it is 16.
            const CSize size(16 * dpi / 96, 16 * dpi / 96);
            EXPECT_EQ(measure(other->bar, red), size) << first << " " << dpi;
            EXPECT_EQ(measure(other->bar, green), size) << first << " " << dpi;
        }
        // The frame goes while strip is still there, as its bar was given the address of it.
        other->DestroyWindow();
    }
    // The screens belong to the whole process, so the usual scale is put back for the tests that
    // follow.
    scaleTo(96);
}
