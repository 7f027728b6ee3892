/*
 * Docks, drags, hides and restores an application bar and compares its rectangle with the work
 * area that the system leaves to other windows. The expected numbers belong to a screen of 1920 by
 * 1080 with nothing else reserved, where a docked bar is by default 80 wide at a side and 60 high
 * at the top or bottom. The work area is shared by the whole desktop, so each test destroys the
 * bars it opens.
 */
#include "frames/ZynAppBarWnd.h"

#include "drawing/ZynGdiPainter.h"
#include "support/Picture.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

struct ZynAppBarWndTest : Program {
    ZynAppBarWndTest() { Open(bar); }
    ~ZynAppBarWndTest() override { bar.DestroyWindow(); }

    static void Open(CZynAppBarWnd& bar)
    {
        // Without sliding, the bar takes its final rectangle at once instead of passing through
        // sizes in between.
        bar.m_bNoSlide = TRUE;
        bar.CreateEx(0, AfxRegisterWndClass(0), u"Bar", WS_POPUP | WS_VISIBLE, CRect(300, 300, 600, 400), nullptr, 0);
    }
    static CRect RectOf(const CWnd& window)
    {
        CRect rect;
        window.GetWindowRect(rect);
        return rect;
    }
    static CRect WorkArea()
    {
        RECT rect{};
        SystemParametersInfoW(SPI_GETWORKAREA, 0, &rect, 0);
        return rect;
    }

    CZynAppBarWnd bar;
};

TEST_F(ZynAppBarWndTest, ReservesItsEdge)
{
    EXPECT_TRUE(bar.Dock(CZynAppBarWnd::Left));
    test::Settle();
    EXPECT_EQ(RectOf(bar), CRect(0, 0, 80, 1080));
    EXPECT_EQ(WorkArea(), CRect(80, 0, 1920, 1080));

    CZynAppBarWnd second; // stands beside it
    Open(second);
    second.Dock(CZynAppBarWnd::Left);
    test::Settle();
    EXPECT_EQ(RectOf(second), CRect(80, 0, 160, 1080));
    EXPECT_EQ(RectOf(bar), CRect(0, 0, 80, 1080));
    second.DestroyWindow();

    bar.Float();
    test::Settle();
    EXPECT_EQ(WorkArea(), CRect(0, 0, 1920, 1080));
    // With docking limited to top and bottom, a request for the right side is refused.
    bar.m_dwOptions = CZynAppBarWnd::DockTopBottom;
    EXPECT_FALSE(bar.Dock(CZynAppBarWnd::Right));
}

TEST_F(ZynAppBarWndTest, IsDraggedBetweenEdges)
{
    // The bar is 300 by 100 at (300, 300), so it is gripped at (450, 350) and dropped 5 pixels
    // from the left edge.
    const CPoint from = RectOf(bar).CenterPoint();
    test::Drag(nullptr, from, {5, 500});
    test::Settle();
    EXPECT_EQ(bar.GetSide(), CZynAppBarWnd::Left);
    EXPECT_EQ(RectOf(bar), CRect(0, 0, 80, 1080));
    test::Drag(nullptr, {40, 500}, {900, 1075});
    test::Settle();
    // The bottom bar is 60 high, so it starts at 1080 - 60 = 1020.
    EXPECT_EQ(RectOf(bar), CRect(0, 1020, 1920, 1080));
    test::Drag(nullptr, {900, 1050}, {900, 500});
    test::Settle();
    EXPECT_TRUE(bar.IsFloating());
    EXPECT_TRUE(RectOf(bar).PtInRect({900, 500}));
    EXPECT_EQ(WorkArea(), CRect(0, 0, 1920, 1080));
}

TEST_F(ZynAppBarWndTest, FollowsAChangeOfTheme)
{
    // Takes the colour of one pixel near the top of the bar, read again after each change of
    // theme.
    const auto caption = [this] { return test::TakeWindow(bar.m_hWnd).At(60, 10); };
    test::Settle();
    const COLORREF light = caption();
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    test::Settle();
    EXPECT_TRUE(CZynGdiPainter::IsDarkColor(caption()));
    CZynVisualManager::SetManagerClass(nullptr);
    test::Settle();
    EXPECT_EQ(caption(), light);
}

TEST_F(ZynAppBarWndTest, HidesUntilTheMouseTouchesTheEdge)
{
    bar.Dock(CZynAppBarWnd::Top);
    bar.SetAutoHide(TRUE);
    // Moves the mouse away from the bar, which otherwise has a reason to stay open.
    test::Move(nullptr, 500, 700);
    test::Pass(1200);
    // A strip of 2 pixels remains to be touched, and the work area loses no more than that.
    EXPECT_EQ(RectOf(bar), CRect(0, 0, 1920, 2));
    EXPECT_EQ(WorkArea().top, 2);

    CZynAppBarWnd second; // an edge hides one bar
    Open(second);
    second.SetAutoHide(TRUE);
    second.Dock(CZynAppBarWnd::Top);
    test::Settle();
    // The first bar already hides at this edge, so the second keeps its full height of 60.
    EXPECT_EQ(RectOf(second).Height(), 60);
    second.DestroyWindow();

    test::Move(nullptr, 500, 1);
    test::Settle();
    EXPECT_EQ(RectOf(bar), CRect(0, 0, 1920, 60));
    bar.SetAutoHide(FALSE);
    test::Settle();
    EXPECT_EQ(WorkArea().top, 60);
}

TEST_F(ZynAppBarWndTest, ComesBackWhereItWas)
{
    bar.m_arDockedSize[CZynAppBarWnd::Right] = 120;
    bar.Dock(CZynAppBarWnd::Right);
    EXPECT_TRUE(bar.SaveState(u"Software\\Test\\", 3));
    // Frees the edge, so that the restored bar stands at 1920 - 120 = 1800 and not beside this
    // one.
    bar.Float();
    CZynAppBarWnd again;
    Open(again);
    EXPECT_FALSE(again.LoadState(u"Software\\Test\\", 4));
    EXPECT_TRUE(again.LoadState(u"Software\\Test\\", 3));
    test::Settle();
    EXPECT_EQ(RectOf(again), CRect(1800, 0, 1920, 1080));
    again.DestroyWindow();
}

}
