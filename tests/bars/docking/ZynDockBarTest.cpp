/*
 * Checks how bars share the rows of a dock bar, first on a dock bar in a plain popup window and
 * then in a real frame driven by the mouse. The first fixture attaches bars to the dock bar, docks
 * them at a point or in a new row, and reads their rectangles relative to the dock bar. Tests then
 * drag bars, narrow the dock bar or apply pseudo-random changes, and compare places, row offsets
 * and the total thickness. The second fixture docks three bars through the frame's manager and
 * watches the client bounds as they travel.
 */
#include <memory>
#include <random>
#include <vector>

#include "bars/ZynControlBar.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynValueScope.h"
#include "frames/ZynFrameWnd.h"
#include "support/Program.h"

namespace
{

// A bar of fixed size. The size is given for a horizontal bar and swapped for an upright one, and
// minLength sets how far a row may shorten it; by default Add passes the full length, so the bar
// does not shrink.
class Bar : public CZynControlBar
{
public:
    Bar(CWnd& parent, CSize size, int minLength) : m_size(size)
    {
        SetMinSize(CSize(minLength, minLength));
        Create(WS_CHILD | WS_VISIBLE | CBRS_TOP, CRect(CPoint(0, 0), size), &parent, 1, ZYN_BAR_FLOAT);
        EnableDocking(CBRS_ALIGN_ANY);
    }
    ~Bar() override { DestroyWindow(); }
    CSize CalcFixedLayout(BOOL, BOOL horizontal) override { return horizontal ? m_size : CSize(m_size.cy, m_size.cx); }

private:
    CSize m_size;
};

class ZynDockBarTest : public testing::Test
{
protected:
    ZynDockBarTest()
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(50, 50, 650, 450), nullptr, 0);
        dockBar = new CZynDockBar;
        dockBar->Create(CBRS_ALIGN_TOP | WS_VISIBLE, CRect(), &frame, 0);
    }
    ~ZynDockBarTest() override
    {
        // Destroying the frame's window destroys its child windows too, so the bars are without a
        // window when their objects go afterwards.
        frame.DestroyWindow();
        bars.clear();
    }

    Bar& Add(int length, int thickness = 24, int minLength = -1)
    {
        bars.push_back(std::make_unique<Bar>(frame, CSize(length, thickness), minLength < 0 ? length : minLength));
        return *bars.back();
    }
    void DockAt(Bar& bar, int x, int y)
    {
        bar.AttachToDockBar(dockBar, ZYN_DOCK_RECT);
        // The rectangle only tells where the bar is dropped. Its 10 by 10 is not the bar's size,
        // which stays the one from CalcFixedLayout.
        CRect rect(CPoint(x, y), CSize(10, 10));
        dockBar->ClientToScreen(rect);
        dockBar->DockControlBar(&bar, ZYN_DOCK_RECT, rect);
    }
    void DockInNewRow(Bar& bar)
    {
        bar.AttachToDockBar(dockBar, ZYN_DOCK_RECT);
        dockBar->DockControlBar(&bar, ZYN_DOCK_RECT);
    }
    CRect RectOf(const CWnd& wnd) const
    {
        CRect rect;
        wnd.GetWindowRect(rect);
        dockBar->ScreenToClient(rect);
        return rect;
    }
    int Thickness() const { return RectOf(*dockBar).Height(); }
    void Resize(int width)
    {
        const CRect rect(0, 0, width, Thickness());
        // The bars are arranged for the new width before the window takes it. The thickness stays
        // as it is, since only the length is under test.
        dockBar->RepositionBars(rect);
        dockBar->MoveWindow(rect);
    }

    CWnd frame;
    CZynDockBar* dockBar;
    std::vector<std::unique_ptr<Bar>> bars;
};

TEST_F(ZynDockBarTest, BarsShareARowWhereTheyFallIntoOne)
{
    Bar &first = Add(100), &second = Add(200, 30), &third = Add(50), &own = Add(80);
    DockInNewRow(first);
    EXPECT_EQ(Thickness(), 24);
    DockInNewRow(second);
    EXPECT_EQ(dockBar->GetRows().GetCount(), 2);
    EXPECT_EQ(RectOf(second), CRect(0, 24, 200, 54));
    // The point's y of 5 lies in the first row, 0 to 24, so no row is added.
    DockAt(third, 60, 5);
    EXPECT_EQ(dockBar->GetRows().GetCount(), 2);
    EXPECT_EQ(RectOf(third).left, 100); // as near as the first lets it
    own.SetExclusiveRow();
    // The same y, but an exclusive bar does not join the row it is dropped on. It gets one below
    // it, and the second bar moves down by 24.
    DockAt(own, 300, 5);
    EXPECT_EQ(dockBar->GetRows().GetCount(), 3);
    EXPECT_EQ(RectOf(own).top, 24);
    EXPECT_EQ(RectOf(second).top, 48);
    EXPECT_EQ(Thickness(), 24 + 24 + 30);

    // The row is as high as its highest bar, and gone with its last.
    dockBar->RemoveControlBar(&second);
    EXPECT_EQ(Thickness(), 48);
    dockBar->ShowBarInRow(&own, FALSE, FALSE);
    EXPECT_EQ(Thickness(), 24);
    dockBar->ShowBarInRow(&own, TRUE, FALSE);
    EXPECT_EQ(Thickness(), 48);
    // Destroying a bar's window must take it out of its row just as RemoveControlBar does. The
    // first row loses both its bars, and the row of the last bar moves up to 0.
    first.DestroyWindow();
    third.DestroyWindow();
    EXPECT_EQ(dockBar->GetRows().GetCount(), 1);
    EXPECT_EQ(RectOf(own).top, 0);
}

TEST_F(ZynDockBarTest, ADraggedBarPushesOthersAndLetsThemBack)
{
    CZynValueScope mode(CZynBaseControlBar::m_nDefaultDockingMode, int(ZYN_DOCKING_IMMEDIATE));
    Bar &dragged = Add(100), &pushed = Add(80);
    DockAt(dragged, 0, 0);
    DockAt(pushed, 200, 5);
    // Moves the mouse in steps of 10 from where the bar is now, and leaves the button down so that
    // a test can go on with the same drag.
    auto drag = [&](int dx) {
        const CPoint from(5, 12);
        test::Pass(1000); // two quick drags would be a double click
        test::Move(dragged, from.x, from.y);
        test::Press();
        for (int step = 0; step < std::abs(dx); step += 10) {
            const CRect rect = RectOf(dragged);
            test::Move(*dockBar, rect.left + from.x + (dx < 0 ? -10 : 10), 12);
        }
    };
    drag(150);
    // Fifteen steps bring the bar to 150. Its right side is then at 250, which pushes the other
    // one from 200 to 250.
    EXPECT_EQ(RectOf(dragged).left, 150);
    EXPECT_EQ(RectOf(pushed).left, 250);
    // The bar is held 5 pixels from its left side, so aiming at 5 before that side moves it by 10.
    // Fifteen such moves undo the 150, and the pushed bar returns to the place it wants.
    for (int n = 0; n < 15; n++)
        test::Move(*dockBar, RectOf(dragged).left - 5, 12);
    EXPECT_EQ(RectOf(dragged).left, 0);
    EXPECT_EQ(RectOf(pushed).left, 200);
    test::Release();

    // Past the place that the other one wants, they change places.
    drag(220);
    test::Release();
    EXPECT_EQ(RectOf(dragged).left, 220);
    EXPECT_EQ(RectOf(pushed).right, 220);
    // Thirty steps are more than the 220 pixels to the edge; the rest must not take the bar beyond
    // 0.
    drag(-300);
    test::Release();
    EXPECT_EQ(RectOf(dragged).left, 0);
}

TEST_F(ZynDockBarTest, ARowThatIsTooShortTakesFromTheLastBars)
{
    Bar &first = Add(200, 24, 50), &second = Add(150, 24, 50), &third = Add(100, 24, 100);
    DockAt(first, 0, 0);
    DockAt(second, 250, 5);
    DockAt(third, 450, 5);
    // The lengths add up to 450, so at 480 it is enough to close gaps and no bar is shortened.
    Resize(480);
    EXPECT_EQ(RectOf(third).right, 480);
    // Here 50 are missing. The third bar is at its minimum of 100, so the second gives them, from
    // 150 to 100, and the first keeps its 200.
    Resize(400);
    EXPECT_EQ(RectOf(first), CRect(0, 0, 200, 24));
    EXPECT_EQ(RectOf(second), CRect(200, 0, 300, 24));
    EXPECT_EQ(RectOf(third), CRect(300, 0, 400, 24));
    // The minimums add up to 200, more than the 160 there are. The bars stay at their minimums
    // from 0 on, and the row runs past the end.
    Resize(160);
    EXPECT_EQ(RectOf(first).Width(), 50);
    EXPECT_EQ(RectOf(second).Width(), 50);
    EXPECT_EQ(RectOf(third).Width(), 100);
    EXPECT_EQ(RectOf(first).left, 0);
    Resize(0); // as a document's window while it moves onto its tab
    // Given room again, the bars return to their wanted lengths and places, not to the squeezed
    // ones.
    Resize(600);
    EXPECT_EQ(RectOf(first).Width(), 200);
    EXPECT_EQ(RectOf(second).Width(), 150);
    EXPECT_EQ(RectOf(second).left, 250);
    EXPECT_EQ(RectOf(third).left, 450);
}

TEST_F(ZynDockBarTest, NoBarVanishesWhileOthersHaveRoom)
{
    Bar &first = Add(300, 24, 1), &second = Add(200, 24, 1);
    DockAt(first, 0, 0);
    DockAt(second, 320, 5);
    Resize(310);
    // Of 500 pixels 190 must go. Taking them from the last bar would leave it 10, but it keeps
    // twice its thickness, 48, and the first gives the rest.
    EXPECT_EQ(RectOf(second).Width(), 2 * 24);
    EXPECT_EQ(RectOf(second).right, 310);
    EXPECT_EQ(RectOf(first).Width(), 310 - 2 * 24);
}

TEST_F(ZynDockBarTest, RowsStayInOrderWhateverHappens)
{
    std::mt19937 random(3);
    auto pick = [&](int count) { return int(random() % unsigned(count)); };
    for (int n = 0; n < 7; n++)
        Add(40 + 20 * n, 20 + 3 * n, 30);
    // The width is never set below 300, while seven bars at their minimum of 30 need 210, so even
    // one row holding them has room for them.
    int width = 600;
    for (int step = 0; step < 400 && !HasFailure(); step++) {
        Bar& bar = *bars[size_t(pick(7))];
        if (!dockBar->GetBars().Find(&bar))
            pick(3) ? DockAt(bar, pick(600), pick(100)) : DockInNewRow(bar);
        else
            switch (pick(5)) {
            case 0: dockBar->RemoveControlBar(&bar); break;
            case 1: dockBar->ShowBarInRow(&bar, !(bar.GetStyle() & WS_VISIBLE), FALSE); break;
            case 2: Resize(width = 300 + pick(600)); break;
            // The two remaining numbers both move a visible bar along its row, by -200 to 199.
            default:
                if (bar.GetStyle() & WS_VISIBLE)
                    dockBar->FindRowOfBar(&bar)->MoveControlBar(&bar, pick(400) - 200, 0, TRUE);
            }
        int offset = 0;
        for (POSITION pos = dockBar->GetRows().GetHeadPosition(); pos;) {
            auto* row = static_cast<CZynDockBarRow*>(dockBar->GetRows().GetNext(pos));
            // A row must go with its last bar. One whose bars are hidden stays in the list, but
            // takes no part in the offsets.
            EXPECT_FALSE(row->IsEmpty());
            if (!row->IsVisible())
                continue;
            EXPECT_EQ(row->GetOffset(), offset) << "in step " << step;
            int end = 0, height = 0;
            for (POSITION posBar = row->GetBars().GetHeadPosition(); posBar;) {
                auto* inRow = static_cast<CZynControlBar*>(row->GetBars().GetNext(posBar));
                if (!(inRow->GetStyle() & WS_VISIBLE))
                    continue;
                const CRect rect = RectOf(*inRow);
                EXPECT_EQ(rect.top, offset) << "in step " << step;
                EXPECT_GE(rect.left, end) << "in step " << step;
                // The end of one bar is the least left side of the next, so overlaps and a wrong
                // order both show up.
                end = rect.right;
                height = std::max(height, int(rect.Height()));
            }
            EXPECT_LE(end, width) << "in step " << step;
            EXPECT_GE(row->GetHeight(), height) << "in step " << step;
            offset += row->GetHeight();
        }
        EXPECT_EQ(Thickness(), offset) << "in step " << step;
    }
}

// In a real frame, by the mouse alone.
struct ZynDockBarTestInFrame : Program {
    ZynDockBarTestInFrame() : frame(new CZynFrameWnd)
    {
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, CRect(100, 100, 900, 700));
        frame->ShowWindow(SW_SHOW);
        manager().EnableDocking(CBRS_ALIGN_ANY);
        for (int n = 0; n < 3; n++) {
            bars.push_back(std::make_unique<Bar>(*frame, CSize(120 + 40 * n, 26), 120 + 40 * n));
            manager().DockControlBar(bars.back().get(), AFX_IDW_DOCKBAR_TOP);
        }
        test::Settle();
    }
    ~ZynDockBarTestInFrame() override { frame->DestroyWindow(); }

    CZynDockManager& manager() const { return *frame->GetDockManager(); }
    CRect RectOf(const CWnd& bar) const
    {
        CRect rect;
        bar.GetWindowRect(rect);
        frame->ScreenToClient(rect);
        return rect;
    }
    void Drag(Bar& bar, CPoint to) const // in the frame
    {
        const CRect rect = RectOf(bar);
        const CPoint from(rect.left + 6, rect.top + 12);
        test::Move(frame->m_hWnd, from.x, from.y);
        test::Press();
        // Multiplying before dividing makes the last of the 40 steps land exactly on the target.
        for (int step = 1; step <= 40; step++)
            test::Move(frame->m_hWnd, from.x + (to.x - from.x) * step / 40, from.y + (to.y - from.y) * step / 40);
        test::Pass(500); // a floating bar rests a while before it docks
        test::Release();
    }

    // Declared first, so the docking mode is set before the frame and its bars exist.
    CZynValueScope<int> mode{CZynBaseControlBar::m_nDefaultDockingMode, int(ZYN_DOCKING_IMMEDIATE)};
    CZynFrameWnd* frame;
    std::vector<std::unique_ptr<Bar>> bars;
};

TEST_F(ZynDockBarTestInFrame, BarsTravelFromEdgeToEdge)
{
    Bar &first = *bars[0], &second = *bars[1], &third = *bars[2];
    // Three rows of 26 each.
    EXPECT_EQ(manager().GetClientBounds().top, 78);
    Drag(first, CPoint(300, 42));
    EXPECT_EQ(RectOf(first).top, RectOf(second).top); // they share a row now
    EXPECT_EQ(manager().GetClientBounds().top, 52);

    Drag(third, CPoint(400, 300));
    EXPECT_TRUE(third.GetParentMiniFrame(TRUE));
    // The third bar floats now, so its row is gone and the shared one is left.
    EXPECT_EQ(manager().GetClientBounds().top, 26);
    const CRect client = [this] {
        CRect rect;
        frame->GetClientRect(rect);
        return rect;
    }();
    Drag(third, CPoint(400, client.bottom - 2));
    EXPECT_FALSE(third.GetParentMiniFrame(TRUE));
    EXPECT_EQ(RectOf(third).bottom, client.bottom);

    Drag(second, CPoint(-5, 300));
    EXPECT_EQ(RectOf(second).Size(), CSize(26, 160)); // upright
    // The first bar still holds the top row, the second the left edge and the third the bottom, 26
    // each. Nothing is docked on the right.
    EXPECT_EQ(manager().GetClientBounds(), CRect(26, 26, client.right, client.bottom - 26));
}

}
