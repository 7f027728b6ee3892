/*
 * Checks how a container manager divides a rectangle among docked panes and the sliders between
 * them. The fixture puts panes straight into a popup window, hands them to the manager, lays the
 * tree out through a deferred window move and reads the resulting window rectangles back in the
 * popup's coordinates. Fixed examples cover inserting, resizing, hiding and dragging a slider, and
 * a long pseudo-random run checks after each step that the place is still tiled. A slider is 6
 * pixels thick, which explains the gaps in the expected numbers.
 */
#include <algorithm>
#include <array>
#include <memory>
#include <random>
#include <vector>

#include "bars/ZynDockingControlBar.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynBarContainer.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "support/Support.h"

namespace
{

class Pane : public CZynDockingControlBar
{
public:
    Pane(CWnd& parent, const RECT& rect, UINT id)
    {
        // This minimum of 20 returns in the expected numbers below, for the thin pane docked at
        // the bottom and for the slider's limits.
        SetMinSize(CSize(20, 20));
        CWnd::CreateEx(0, AfxRegisterWndClass(0), u"", WS_CHILD | WS_VISIBLE, rect, &parent, id);
    }
    ~Pane() override { DestroyWindow(); }
};

// Panes in a plain window, without a frame that would lay them out again.
class ZynBarContainerTest : public testing::Test
{
protected:
    static constexpr CRect Place{0, 0, 400, 300};

    ZynBarContainerTest()
    {
        site.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(50, 50, 450, 350), nullptr, 0);
        manager = std::make_unique<CZynBarContainerManager>();
        manager->Create(&site, nullptr);
    }
    ~ZynBarContainerTest() override
    {
        // The manager goes before the panes that its lists point to, and the window that holds
        // them goes last. Left to the members' own order, the panes would be destroyed before the
        // manager.
        manager.reset();
        panes.clear();
        site.DestroyWindow();
    }

    Pane& Add(const CRect& rect)
    {
        panes.push_back(std::make_unique<Pane>(site, rect, UINT(100 + panes.size())));
        return *panes.back();
    }
    CRect RectOf(const CWnd& wnd) const
    {
        CRect rect;
        wnd.GetWindowRect(rect);
        site.ScreenToClient(rect);
        return rect;
    }
    void Layout(const CRect& rect)
    {
        // The moves gathered in hdwp take effect in EndDeferWindowPos, so rectangles may be read
        // once this has returned. The 10 is a first guess at the number of windows, not a limit.
        HDWP hdwp = BeginDeferWindowPos(10);
        manager->ResizeTree(rect, hdwp);
        EndDeferWindowPos(hdwp);
    }
    // Every pane of the list stands in one node, and the visible ones and their sliders fill the place without overlap.
    void ExpectTiled(const CRect& rect)
    {
        int area = 0;
        std::vector<CRect> rects;
        for (POSITION pos = manager->GetPanes().GetHeadPosition(); pos;) {
            auto* pane = static_cast<CZynDockingControlBar*>(manager->GetPanes().GetNext(pos));
            BOOL first;
            EXPECT_NE(manager->FindContainer(pane, first), nullptr);
            // The style bit tells the pane's own state, whatever its parents show. Hidden panes
            // must still be found in the tree above, but take no area.
            if (pane->GetStyle() & WS_VISIBLE)
                rects.push_back(RectOf(*pane));
        }
        for (POSITION pos = manager->GetSliders().GetHeadPosition(); pos;)
            if (auto* slider = static_cast<CZynSlider*>(manager->GetSliders().GetNext(pos));
                slider->GetStyle() & WS_VISIBLE)
                rects.push_back(RectOf(*slider));
        for (size_t i = 0; i < rects.size(); i++) {
            area += rects[i].Width() * rects[i].Height();
            for (size_t j = 0; j < i; j++) {
                CRect common;
                // Rectangles that do not overlap and whose areas add up to that of the place leave
                // no room for a gap inside it. With nothing visible there is no area to compare.
                EXPECT_FALSE(common.IntersectRect(rects[i], rects[j]))
                    << rects[i].left << "," << rects[i].top << " over " << rects[j].left << "," << rects[j].top;
            }
        }
        if (!rects.empty()) {
            EXPECT_EQ(area, rect.Width() * rect.Height());
        }
    }

    CWnd site;
    std::unique_ptr<CZynBarContainerManager> manager;
    std::vector<std::unique_ptr<Pane>> panes;
};

TEST_F(ZynBarContainerTest, ANewPaneTakesNoMoreThanHalfOfItsNeighbour)
{
    struct Case {
        DWORD alignment;
        CRect added, expectedNew, expectedTarget;
    };
    // The target is 200 wide and high. A pane that wants 300 gets half, 100, and the slider's 6
    // leave the target 106 to 200. One that wants 60 gets its 60. The last wants 5 and is raised
    // to its minimum of 20, so it stands at 180 to 200 and the target ends at 174.
    const Case cases[] = {
        {CBRS_ALIGN_LEFT, {0, 0, 300, 50}, {0, 0, 100, 200}, {106, 0, 200, 200}},
        {CBRS_ALIGN_LEFT, {0, 0, 60, 50}, {0, 0, 60, 200}, {66, 0, 200, 200}},
        {CBRS_ALIGN_RIGHT, {0, 0, 60, 50}, {140, 0, 200, 200}, {0, 0, 134, 200}},
        {CBRS_ALIGN_TOP, {0, 0, 60, 50}, {0, 0, 200, 50}, {0, 56, 200, 200}},
        {CBRS_ALIGN_BOTTOM, {0, 0, 60, 5}, {0, 180, 200, 200}, {0, 0, 200, 174}},
    };
    for (const Case& c : cases) {
        CZynBarContainerManager group;
        group.Create(&site, nullptr);
        Pane &target = Add({0, 0, 200, 200}), &added = Add(c.added);
        group.AddPane(&target);
        ASSERT_TRUE(group.InsertPane(&added, &target, c.alignment));
        EXPECT_EQ(RectOf(added), c.expectedNew);
        EXPECT_EQ(RectOf(target), c.expectedTarget);
        BOOL first;
        group.FindContainer(&added, first);
        // The first part of a node is the left or upper one, so the new pane is first when it
        // docks left or top.
        EXPECT_EQ(first, c.alignment == CBRS_ALIGN_LEFT || c.alignment == CBRS_ALIGN_TOP);
        EXPECT_EQ(group.GetFirstPane(), first ? &added : &target);
        // Without a side the insertion is refused, and the refused pane must not stay in the list.
        EXPECT_FALSE(group.InsertPane(&Add({}), &target, 0));
        EXPECT_EQ(group.GetPanes().GetCount(), 2);
    }
}

TEST_F(ZynBarContainerTest, PartsShareWhatTheirPlaceGainsAndLoses)
{
    Pane &upper = Add({0, 0, 100, 150}), &lower = Add({0, 156, 100, 200});
    manager->AddPane(&upper);
    manager->InsertPane(&lower, &upper, CBRS_ALIGN_BOTTOM);
    // The place starts at 150 + 6 + 44 = 200. On growing by 100 the larger upper part gets 25 and
    // the lower 75; on shrinking by 100 the upper gives 75 and the lower 25, which leaves 75 and
    // 19.
    for (auto [height, expected] : {std::pair{300, 175}, {100, 75}}) {
        // Puts both panes back to the starting division, so that the second case does not build on
        // the first.
        upper.MoveWindow(0, 0, 100, 150);
        lower.MoveWindow(0, 156, 100, 44);
        Layout({0, 0, 100, height});
        EXPECT_EQ(RectOf(upper).Height(), expected);
        EXPECT_EQ(RectOf(lower), CRect(0, expected + 6, 100, height));
        // In small steps it comes to the same.
        for (int step = 200; step != height; step += height > 200 ? 1 : -1)
            Layout({0, 0, 100, step});
        Layout({0, 0, 100, height});
        EXPECT_EQ(RectOf(upper).Height(), expected);
        Layout({0, 0, 100, 200});
        EXPECT_EQ(RectOf(upper).Height(), 150);
        // Some of these heights are below the slider's own 6. The squeezed sizes must not become
        // the new proportion, or the upper part would not get its 150 back.
        for (int squeezed : {20, 12, 5, 0, 8, 200})
            Layout({0, 0, 100, squeezed});
        EXPECT_EQ(RectOf(upper).Height(), 150);
    }
}

TEST_F(ZynBarContainerTest, AHiddenPartComesBackWithItsShare)
{
    Pane &upper = Add({0, 0, 100, 300}), &lower = Add({0, 0, 100, 100});
    manager->AddPane(&upper);
    manager->InsertPane(&lower, &upper, CBRS_ALIGN_BOTTOM);
    Layout({0, 0, 100, 300});
    const int before = RectOf(lower).top;
    // Also when its place was sized and moved while it was hidden
    for (CRect place : {CRect(0, 0, 100, 300), {0, 0, 100, 250}, {200, 0, 280, 200}, {0, 0, 100, 300}}) {
        lower.ShowWindow(SW_HIDE);
        manager->UpdateVisibility();
        Layout(place);
        EXPECT_EQ(RectOf(upper), place);
        lower.ShowWindow(SW_SHOW);
        manager->UpdateVisibility();
        CRect rect;
        manager->GetRootRect(rect);
        site.ScreenToClient(rect);
        EXPECT_EQ(rect, place);
        Layout(place);
        // The division scales with the height: one at 200 of 300 belongs near 166 when the place
        // is 250 high. The 8 pixels allow for the slider and rounding.
        EXPECT_NEAR(RectOf(lower).top, before * place.Height() / 300, 8);
        ExpectTiled(place);
    }
}

TEST_F(ZynBarContainerTest, PanesTileTheirPlaceWhateverHappens)
{
    // The fixed seed gives the same sequence in each run, so the step number in a failure can be
    // reached again.
    std::mt19937 random(7);
    auto pick = [&](size_t count) { return size_t(random() % count); };
    constexpr std::array Sides{CBRS_ALIGN_LEFT, CBRS_ALIGN_TOP, CBRS_ALIGN_RIGHT, CBRS_ALIGN_BOTTOM};
    for (int n = 0; n < 8; n++)
        Add({0, 0, 90, 70});
    // With a minimum of one pixel, eight panes fit however often the place is split.
    for (auto& pane : panes)
        pane->SetMinSize(CSize(1, 1));
    const CRect place(0, 0, 1600, 1200);
    for (int step = 0; step < 300; step++) {
        Pane& pane = *panes[pick(panes.size())];
        BOOL first;
        if (manager->IsEmpty())
            manager->AddPane(&pane);
        else if (!manager->FindContainer(&pane, first)) {
            POSITION pos = manager->GetPanes().FindIndex(INT_PTR(pick(size_t(manager->GetPanes().GetCount()))));
            auto* target = static_cast<CZynDockingControlBar*>(manager->GetPanes().GetAt(pos));
            // A hidden target has no room to share, so such a step changes nothing.
            if (target->GetStyle() & WS_VISIBLE) {
                ASSERT_TRUE(manager->InsertPane(&pane, target, Sides[pick(4)]));
            }
        } else if (pick(3)) {
            // Two of three steps on a docked pane toggle it, the third removes it. A removed pane
            // keeps its window and may be inserted again later.
            pane.ShowWindow(pane.GetStyle() & WS_VISIBLE ? SW_HIDE : SW_SHOW);
            manager->UpdateVisibility();
        } else {
            ASSERT_TRUE(manager->RemovePane(&pane));
            EXPECT_FALSE(manager->FindContainer(&pane, first));
        }
        Layout(place);
        ExpectTiled(place);
        if (HasFailure())
            FAIL() << "in step " << step;
    }
}

TEST_F(ZynBarContainerTest, AnInnerSliderMovesTheDivision)
{
    Pane &left = Add({0, 0, 400, 300}), &right = Add({0, 0, 200, 300});
    manager->AddPane(&left);
    manager->InsertPane(&right, &left, CBRS_ALIGN_RIGHT);
    auto* slider = static_cast<CZynSlider*>(manager->GetSliders().GetHead());
    const CRect rectSlider = RectOf(*slider);
    // The right pane wants 200, which is just half of 400. The slider takes its 6 from the left
    // one, which keeps 194.
    EXPECT_EQ(rectSlider, CRect(194, 0, 200, 300));

    int least, most, limit;
    manager->GetSliderLimits(slider, least, most, limit);
    // Limits are offsets from the slider's present place. Going left, the left pane may shrink
    // from 194 to 20, so least is -174; going right, most is 179.
    EXPECT_EQ(least, 20 - 194);
    EXPECT_EQ(most, 400 - 20 - 200 - 1);

    test::Drag(*slider, {3, 100}, {-47, 100});
    EXPECT_EQ(RectOf(left), CRect(0, 0, 144, 300));
    EXPECT_EQ(RectOf(right), CRect(150, 0, 400, 300));
    EXPECT_EQ(RectOf(*slider), CRect(144, 0, 150, 300));

    // However far the mouse goes, the panes keep some room.
    test::Drag(*slider, {3, 100}, {-900, 100});
    // The drag stops 25 pixels short of the left pane's minimum of 20.
    EXPECT_EQ(RectOf(left).Width(), 20 + 25);

    test::Move(*slider, 3, 100);
    test::Press();
    test::Move(*slider, 83, 100);
    // A cancelled drag must leave the division alone, and the release that follows must not apply
    // it after all.
    slider->SendMessage(WM_CANCELMODE);
    test::Release();
    EXPECT_EQ(RectOf(left).Width(), 45);
}

}
