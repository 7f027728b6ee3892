#include "menus/ZynToolBox.h"

#include "core/ZynCommandManager.h"
#include "support/DockingFrame.h"
#include "support/Hand.h"
#include "support/Support.h"

namespace
{

class ZynToolBoxTest : public testing::Test
{
protected:
    class ToolBox : public CZynToolBoxEx
    {
    public:
        void OnClickTool(int page, int tool) override
        {
            clicked.push_back({page, tool});
            ClearOtherSelections(page);
        }

        std::vector<std::pair<int, int>> clicked;
    };

    ZynToolBoxTest() : frame(CRect(0, 0, 600, 500))
    {
        box.m_bAnimate = FALSE;
        box.Create(u"Tools", &frame, CRect(0, 0, 200, 300), TRUE, 1000, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT);
        frame.GetDockManager()->DockControlBar(&box);
        controls = box.AddToolPage(u"Controls");
        data = box.AddToolPage(u"Data");
        for (LPCTSTR name : {u"Button", u"Edit", u"Radio button"})
            controls->AddTool(name, -1, 1);
        data->AddTool(u"Grid", -1, 2);
        test::Settle();
    }
    ~ZynToolBoxTest() override { box.DestroyWindow(); }

    static void Click(const CZynToolBoxPage* page, int tool)
    {
        const CPoint point = page->GetTool(tool)->m_rect.CenterPoint();
        test::Click(page->m_hWnd, point.x, point.y);
    }

    DockingFrame frame;
    ToolBox box;
    CZynToolBoxPage *controls, *data;
};

TEST_F(ZynToolBoxTest, OneToolIsPicked)
{
    controls->m_bShowDisabled = TRUE;
    controls->GetTool(1)->m_nStyle |= CZynToolbarButton::Disabled;
    box.AdjustSizeImmediate();
    Click(controls, 2);
    Click(controls, 1); // is selected, but does nothing
    Click(data, 0);
    EXPECT_EQ(box.clicked, (std::vector<std::pair<int, int>>{{0, 2}, {1, 0}}));
    int page;
    EXPECT_EQ(box.GetSelectedTool(page), data->GetTool(0));
    EXPECT_EQ(page, 1);
    EXPECT_EQ(controls->GetSelected(), -1);
}

// Menus with the same command would show whatever has this number among the images of toolbars.
TEST_F(ZynToolBoxTest, ImagesOfToolsStayOnTheirPage)
{
    EXPECT_EQ(data->AddTool(u"Chart", 3, 7001)->GetImage(), 3);
    EXPECT_EQ(GetCommandManager()->GetCmdImage(7001), -1);
}

TEST_F(ZynToolBoxTest, ATextNarrowsTheTools)
{
    CZynTaskGroup* group = box.GetGroup(0);
    box.SetGroupCollapsed(group, TRUE);
    box.SetFilter(u" but ");
    EXPECT_FALSE(group->m_bCollapsed);
    EXPECT_FALSE(box.GetGroup(1)->m_bVisible);
    int page;
    EXPECT_EQ(box.GetSelectedTool(page), controls->GetTool(0));
    EXPECT_FALSE(controls->IsToolDisplayed(*controls->GetTool(1)));
    EXPECT_TRUE(controls->IsToolDisplayed(*controls->GetTool(2)));
    box.SetFilter(u"nothing like it");
    EXPECT_FALSE(group->m_bVisible);
    box.SetFilter(u"");
    EXPECT_TRUE(group->m_bVisible && box.GetGroup(1)->m_bVisible);
}

// Frames delete and paste their own things with these keys.
TEST_F(ZynToolBoxTest, TheFilterHasTheKeysOfTexts)
{
    box.EnableFilter();
    CWnd* filter = box.GetDlgItem(17343);
    filter->SetFocus();
    test::Type(u"grid");
    MSG message{filter->m_hWnd, WM_KEYDOWN, VK_DELETE};
    static_cast<CEdit*>(filter)->SetSel(0, 2);
    EXPECT_TRUE(box.PreTranslateMessage(&message));
    CString text;
    filter->GetWindowText(text);
    EXPECT_EQ(text, u"id");
}

TEST_F(ZynToolBoxTest, KeysWalkThroughCaptionsAndTools)
{
    const auto press = [this](UINT key) {
        MSG message{box.m_hWnd, WM_KEYDOWN, key};
        EXPECT_TRUE(box.PreTranslateMessage(&message));
    };
    box.SetGroupCollapsed(box.GetGroup(1), TRUE);
    Click(controls, 2);
    press(VK_DOWN); // there are no more tools
    EXPECT_EQ(box.GetFocusedGroup(), box.GetGroup(1));
    EXPECT_EQ(controls->GetSelected(), -1);
    press(VK_DOWN);
    EXPECT_EQ(data->GetSelected(), 0);
    EXPECT_FALSE(box.GetGroup(1)->m_bCollapsed);
    EXPECT_EQ(box.GetFocusedGroup(), nullptr);
    press(VK_RETURN);
    EXPECT_EQ(box.clicked.back(), std::pair(1, 0));
    press(VK_UP);
    press(VK_UP);
    EXPECT_EQ(controls->GetSelected(), 2);
    press(VK_HOME);
    EXPECT_EQ(controls->GetSelected(), 0);
}

TEST_F(ZynToolBoxTest, AGridHasAsManyColumnsAsFit)
{
    CZynToolBoxPage page;
    page.Create(WS_CHILD, CRect(0, 0, 100, 200), &frame, 5);
    page.m_bIconsOnly = TRUE;
    for (int i = 0; i < 5; ++i)
        page.AddTool(u"Tool", -1, UINT(i));
    const int one = page.CalcHeight(1000);   // a row
    EXPECT_GT(page.CalcHeight(30), 2 * one); // one below the other
    page.RemoveAllTools();
    EXPECT_EQ(page.CalcHeight(100), 0);
}

}
