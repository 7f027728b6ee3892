/*
 * Checks control bars inside a docking frame: their inner rectangle, stretching, stored state, and
 * the wrapper that turns any window into a pane. Each test makes its bars as children of the
 * shared frame, which is the main window for the length of the test. State is written under a
 * registry path together with the control number, and the tests read it back into a second bar.
 */
#include "bars/ZynControlBar.h"

#include "bars/ZynDockingCBWrapper.h"
#include "controls/ZynCalculator.h"
#include "core/ZynRegistry.h"
#include "support/DockingFrame.h"
#include "support/Program.h"

namespace
{

class ZynControlBarTest : public Program
{
protected:
    ZynControlBarTest() { app.m_pMainWnd = &frame; }
    ~ZynControlBarTest() override
    {
        frame.DestroyWindow();
        app.m_pMainWnd = nullptr;
    }
    // The control number 5 shows up again in the names of the registry keys.
    void Create(CZynControlBar& bar, DWORD style, const CRect& rect = CRect(10, 10, 110, 40))
    {
        ASSERT_TRUE(bar.Create(WS_CHILD | WS_VISIBLE | style, rect, &frame, 5, ZYN_BAR_ALL));
    }

    DockingFrame frame;
};

TEST_F(ZynControlBarTest, InsideRectFollowsBordersGripperAndOrientation)
{
    // In a horizontal bar 6 pixels are kept free at the ends and 2 along the sides; a vertical one
    // swaps them. A border takes 1 more on its side, so 6 becomes 7 and 98 becomes 97. A gripper
    // takes 7 more at the start, which makes 13.
    static const struct {
        DWORD style;
        BOOL horz;
        CRect inside;
    } cases[] = {
        {0, TRUE, {6, 2, 94, 98}},
        {0, FALSE, {2, 6, 98, 94}},
        {CBRS_BORDER_LEFT | CBRS_BORDER_BOTTOM, TRUE, {7, 2, 94, 97}},
        {CBRS_GRIPPER, TRUE, {13, 2, 94, 98}},
        {CBRS_GRIPPER, FALSE, {2, 13, 98, 94}},
    };
    for (const auto& c : cases) {
        CZynControlBar bar;
        Create(bar, c.style);
        CRect rect(0, 0, 100, 100);
        bar.CalcInsideRect(rect, c.horz);
        EXPECT_EQ(rect, c.inside) << c.style;
        bar.DestroyWindow();
    }
}

TEST_F(ZynControlBarTest, StretchesUpToThePlaceItWantsAndDownToItsMinimum)
{
    CZynControlBar bar;
    Create(bar, CBRS_ALIGN_TOP);
    bar.SetMinSize(CSize(70, 10));
    // The bar is 100 wide and wants 120. Asked for 50 more it therefore gives 20, then nothing.
    // Asked for 200 less it stops at its minimum of 70, which is 50 less than 120.
    bar.SetBarRect(CRect(10, 10, 130, 40));
    HDWP none = nullptr;
    EXPECT_EQ(bar.StretchBar(50, none), 20);
    EXPECT_EQ(bar.StretchBar(50, none), 0);
    EXPECT_EQ(bar.StretchBar(-200, none), -50);
    EXPECT_EQ(frame.RectOf(bar), CRect(10, 10, 80, 40));
    bar.DestroyWindow();
}

TEST_F(ZynControlBarTest, StateComesBack)
{
    CZynControlBar bar;
    Create(bar, CBRS_ALIGN_TOP);
    bar.m_nMRUWidth = 321;
    bar.m_nPinState = 1;
    bar.m_recentDockInfo.m_rectRecentFloat = CRect(-5, 6, 700, 80);
    ASSERT_TRUE(bar.SaveState(u"Software\\Test\\"));

    CZynRegistry registry;
    EXPECT_TRUE(registry.KeyExists(u"Software\\Test\\ZynControlBar-5"));
    EXPECT_TRUE(registry.KeyExists(u"Software\\Test\\ZynBaseControlBar-5"));

    CZynControlBar other;
    Create(other, 0);
    // Nothing was stored under 6, so loading fails and the bar must not count as restored.
    EXPECT_FALSE(other.LoadState(u"Software\\Test\\", 6));
    EXPECT_FALSE(other.IsRestoredFromRegistry());
    ASSERT_TRUE(other.LoadState(u"Software\\Test\\", 5));
    EXPECT_TRUE(other.IsRestoredFromRegistry());
    EXPECT_TRUE(other.GetRecentVisibleState());
    EXPECT_EQ(other.m_nMRUWidth, 321);
    EXPECT_EQ(other.m_nPinState, 1);
    EXPECT_EQ(other.m_recentDockInfo.m_rectRecentFloat, CRect(-5, 6, 700, 80));
    bar.DestroyWindow();
    other.DestroyWindow();
}

TEST_F(ZynControlBarTest, AWrappedWindowFillsItsPaneAndKeepsItsName)
{
    CZynDockingCBWrapper pane, other;
    ASSERT_TRUE(pane.Create(u"Notes", &frame, CRect(0, 0, 200, 200), TRUE, 7, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT));
    CWnd edit;
    // Starts as a child of the frame; wrapping makes it fill the pane.
    edit.Create(u"Edit", u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 10, 10), &frame, 8);
    pane.SetWrappedWindow(&edit);
    EXPECT_EQ(pane.GetEnabledAlignment(), DWORD(CBRS_ALIGN_ANY));
    frame.GetDockManager()->DockControlBar(&pane);
    CRect client, child;
    pane.GetClientRect(client);
    edit.GetWindowRect(child);
    // Both rectangles have to be in the pane's coordinates before they can be compared.
    pane.ScreenToClient(child);
    EXPECT_EQ(child, client);

    ASSERT_TRUE(pane.SaveState(u"Software\\Test\\"));
    // Made with an empty name and another number, so the name can come from nowhere but the state
    // stored under 7.
    ASSERT_TRUE(other.Create(u"", &frame, CRect(0, 0, 20, 20), TRUE, 9, WS_CHILD | CBRS_ALIGN_LEFT));
    EXPECT_TRUE(other.LoadState(u"Software\\Test\\", 7));
    CString name;
    other.GetWindowText(name);
    EXPECT_EQ(name, u"Notes");
    pane.DestroyWindow();
    other.DestroyWindow();
}

TEST_F(ZynControlBarTest, APageThatWasTakenOutGoesWithItsControl)
{
    // On the heap because of m_bAutoDelete: it frees itself when its window goes.
    auto* page = new CZynDockingCBWrapper;
    page->m_bAutoDelete = TRUE;
    page->Create(u"Order 7", &frame, CRect(0, 0, 200, 200), TRUE, 7, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT);
    CWnd edit;
    edit.Create(u"Edit", u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 10, 10), &frame, 8);
    page->SetWrappedWindow(&edit);
    page->FloatControlBar(CRect(300, 100, 500, 300), ZYN_DOCK_UNKNOWN);
    // Kept apart, since the page object may be gone by the time its window is looked for.
    const HWND hwnd = page->m_hWnd;
    ASSERT_TRUE(::IsWindowVisible(hwnd));
    edit.DestroyWindow();
    test::Settle();
    EXPECT_FALSE(::IsWindow(hwnd));
}

TEST_F(ZynControlBarTest, ACalculatorFillsAFloatingPaneAlsoWhenTheScreenIsTurned)
{
    CZynDockingCBWrapper pane;
    ASSERT_TRUE(pane.Create(u"Sums", &frame, CRect(0, 0, 200, 200), TRUE, 7, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT));
    CZynCalculator calculator;
    ASSERT_TRUE(calculator.Create(&pane, CRect(0, 0, 200, 200), 8));
    pane.SetWrappedWindow(&calculator);
    pane.EnableDocking(CBRS_ALIGN_ANY);
    pane.FloatControlBar(CRect(300, 100, 700, 600), ZYN_DOCK_UNKNOWN);
    CRect before, after;
    calculator.GetWindowRect(before);
    // The pane floats at a height of 500, so more than 400 shows that the calculator has grown
    // from its first 200.
    EXPECT_GT(before.Height(), 400);
    // A change of the work area is what windows hear when the screen is turned. It must not give
    // the calculator another size.
    calculator.SendMessage(WM_SETTINGCHANGE, SPI_SETWORKAREA);
    calculator.GetWindowRect(after);
    EXPECT_EQ(after, before);
    pane.DestroyWindow();
}

}
