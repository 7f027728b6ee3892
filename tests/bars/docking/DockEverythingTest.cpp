/*
 * Plays random docking steps from a seeded generator against a frame with six panes and looks for
 * broken layouts. Step does one thing and returns its name; Complaint returns an empty text or the
 * first rule that no longer holds. The first test alternates the two. The second arranges panes,
 * sends some away and saves, then builds a new Player with the same seed, loads that state and
 * compares who stands where. The same seed gives the same choices, so a failure can be played
 * again.
 */
#include <algorithm>
#include <memory>
#include <random>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynObjects.h"
#include "core/ZynRegistry.h"
#include "support/DockFrame.h"
#include "support/Support.h"

namespace
{

using namespace test;

constexpr LPCTSTR Profile = u"SOFTWARE\\Test\\";

// Somebody who tries everything, in any order.
class Player
{
public:
    explicit Player(unsigned seed) : m_random(seed)
    {
        for (UINT id = 1; id <= 6; ++id) {
            CString name;
            name.Format(u"Pane %u", id);
            panes.push_back(
                frame->AddPane(name, 100 + id, Edge(), CSize(120, 100), id % 2 ? DWORD(CBRS_FLOAT_MULTI) : 0));
        }
        // Handles are kept beside the pointers so that Complaint can notice a destroyed pane
        // without touching its object.
        for (CWnd* pane : panes)
            m_handles.push_back(pane->m_hWnd);
        Settle();
    }
    ~Player()
    {
        frame->DestroyWindow();
        Settle();
    }

    std::string Step()
    {
        CZynDockingControlBar* pane = panes[size_t(Any(int(panes.size())))];
        CZynDockingControlBar* other = panes[size_t(Any(int(panes.size())))];
        CZynDockManager& manager = *frame->GetDockManager();
        const std::string who = std::to_string(pane->GetDlgCtrlID()) + " " + std::to_string(other->GetDlgCtrlID());
        // Drawn from 12 values, of which 10 and 11 both mean a drag. A step that doesn't suit the
        // pane's state does nothing and is still named, so the text of steps matches the sequence
        // of draws.
        switch (Any(12)) {
        case 0:
            if (!pane->IsTabbed() && !pane->IsAutoHideMode())
                manager.DockControlBar(pane, UINT(AFX_IDW_DOCKBAR_TOP + Any(4)));
            return "edge " + who;
        case 1:
            if (pane != other && !pane->IsAutoHideMode() && !other->IsAutoHideMode() && !pane->IsTabbed())
                pane->AttachToTabWnd(other, ZYN_DOCK_UNKNOWN, TRUE);
            return "tab " + who;
        case 2:
            if (!pane->IsTabbed() && !pane->IsAutoHideMode())
                pane->FloatControlBar(CRect(CPoint(Any(1500), Any(800)), CSize(150, 150)), ZYN_DOCK_UNKNOWN);
            return "float " + who;
        case 3: pane->ShowControlBar(!pane->IsVisible(), FALSE, TRUE); return "show " + who;
        case 4:
            if (!pane->IsTabbed())
                pane->ToggleAutoHide();
            return "pin " + who;
        case 5:
            frame->SetWindowPos(nullptr, 0, 0, 100 + Any(1000), 50 + Any(800), SWP_NOMOVE | SWP_NOZORDER);
            return "size";
        case 6: manager.SaveState(Profile); return "save";
        case 7:
            if (manager.LoadState(Profile))
                manager.ApplyLoadedLayout();
            return "load";
        case 8: {
            CRect rect;
            pane->GetWindowRect(rect);
            DoubleClick(nullptr, rect.left + 30, rect.top + 8);
            return "double click " + who;
        }
        case 9: Pass(Any(2000)); return "wait";
        default: {
            CRect rect, to;
            CWnd* mini = pane->GetParentMiniFrame(TRUE);
            (mini ? mini : static_cast<CWnd*>(pane))->GetWindowRect(rect);
            other->GetWindowRect(to);
            // The size plus one reaches the far border too, and keeps Any from dividing by zero
            // when the window is empty.
            const CPoint point(to.left + Any(to.Width() + 1), to.top + Any(to.Height() + 1));
            Drag(nullptr, CPoint(rect.left + 30, rect.top + 10), point);
            return "drag " + who;
        }
        }
    }

    // Docked panes lie beside each other; nothing is lost.
    std::string Complaint()
    {
        std::vector<CRect> places;
        // A slider may list only panes whose own slider it is. The listed pointer is compared and
        // not followed, since a stale entry is just what is looked for here.
        for (const CObList* bars :
             {&frame->GetDockManager()->GetBars(), &frame->GetDockManager()->GetAutoHideSliders()})
            for (auto* slider : ObjectsOf<CZynSlider>(*bars))
                for (POSITION pos = slider->GetManager()->GetPanes().GetHeadPosition(); pos;) {
                    CObject* listed = slider->GetManager()->GetPanes().GetNext(pos);
                    for (size_t i = 0; i < panes.size(); ++i)
                        if (listed == panes[i] && panes[i]->GetDefaultSliderWnd() != slider->m_hWnd)
                            return std::to_string(101 + i) + " is still listed in a group that it has left\n" +
                                   Everything();
                }
        for (size_t i = 0; i < panes.size(); ++i) {
            CZynDockingControlBar* pane = panes[i];
            if (!::IsWindow(m_handles[i]))
                return "pane " + std::to_string(101 + i) + " is gone";
            if (!frame->IsChild(pane) && !pane->GetParentMiniFrame(TRUE))
                return std::to_string(pane->GetDlgCtrlID()) + " belongs to nobody";
            const CZynBaseTabbedBar* tabbed = pane->GetParentTabbedBar();
            if (tabbed && ::IsWindow(pane->GetDefaultSliderWnd()))
                return std::to_string(pane->GetDlgCtrlID()) + " is a tab, and still has a place of its own";
            // True from the start for a pane outside a group; otherwise the group must list the
            // pane among its tabs.
            bool isTab = !tabbed;
            for (int tab = 0; tabbed && tab < tabbed->GetTabsNum(); ++tab)
                isTab |= tabbed->GetTabBar(tab) == pane;
            if (!isTab)
                return std::to_string(pane->GetDlgCtrlID()) + " lies among tabs without being one\n" + Everything();
            // Tabs share one rectangle, and floating or pinned panes may lie over others, so only
            // visible docked panes are compared.
            if (pane->IsTabbed() || pane->GetParentMiniFrame(TRUE) || pane->IsAutoHideMode() ||
                !pane->IsWindowVisible())
                continue;
            const CRect rect = frame->RectOf(*pane);
            for (const CRect& place : places) {
                CRect common;
                // Neighbors that share an edge, such as 0 to 100 and 100 to 200, have no common
                // area and pass.
                if (common.IntersectRect(place, rect))
                    return DockFrame::Text(place) + " and " + DockFrame::Text(rect) +
                           " overlap: " + std::to_string(pane->GetDlgCtrlID()) + "\n" + Everything();
            }
            if (!rect.IsRectEmpty())
                places.push_back(rect);
        }
        return "";
    }

    // What the frame's manager lists, and who stands where.
    std::string Everything()
    {
        std::string text;
        const CObList& bars = frame->GetDockManager()->GetBars();
        for (POSITION pos = bars.GetHeadPosition(); pos;) {
            auto* bar = static_cast<CZynBaseControlBar*>(bars.GetNext(pos));
            auto* pane = dynamic_cast<CZynDockingControlBar*>(bar);
            if (!pane && !dynamic_cast<CZynSlider*>(bar))
                continue;
            text += std::string(pane ? "  pane " : "slider ") + std::to_string(bar->GetDlgCtrlID()) + " " +
                    std::to_string(size_t(bar->m_hWnd)) + " of " +
                    std::to_string(size_t(pane ? pane->GetDefaultSliderWnd() : nullptr)) + " at " +
                    frame->PlaceOf(*bar) + (bar->IsWindowVisible() ? "" : " hidden") + "\n";
        }
        return text;
    }

    // Gives 0 to count - 1, so count must be above zero. Plain modulo, not a library distribution,
    // keeps the sequence the same with each standard library.
    int Any(int count) { return int(m_random() % unsigned(count)); }

private:
    // The alignment flags are neighboring bits, so shifts of 0 to 3 give left, top, right and
    // bottom.
    DWORD Edge() { return DWORD(CBRS_ALIGN_LEFT) << Any(4); }

    std::mt19937 m_random;
    std::vector<HWND> m_handles;

public:
    DockFrame* frame = new DockFrame;
    std::vector<CZynDockingControlBar*> panes;
};

TEST(DockEverythingTest, InAnyOrder)
{
    for (unsigned seed = 1; seed <= 12; ++seed) {
        {
            // Lives in a block of its own, so that the frame and its panes are destroyed before
            // Left is asked for windows.
            Player player(seed);
            std::string steps;
            for (int step = 0; step < 60; ++step) {
                // Noted before the check, so that the message ends with the step that broke the
                // layout.
                steps += player.Step() + "; ";
                Settle();
                ASSERT_EQ(player.Complaint(), "") << seed << ": " << steps;
            }
        }
        EXPECT_EQ(Left().find("window"), std::string::npos) << Left() << " " << seed;
    }
}

// Beside others, above them or among their tabs, in whatever order they left.
TEST(DockEverythingTest, PanesThatWereAwayReturnToTheirPlacesAfterARestart)
{
    for (unsigned seed = 1; seed <= 30; ++seed) {
        auto player = std::make_unique<Player>(seed);
        // Gives one character for each ordered pair, 36 for six panes. For two panes side by side
        // at the same height, where a ends at 100 and b starts there, the pair reads '<' and the
        // reverse pair a blank. A tab counts with the rectangle of its group, so tabs of one group
        // read '='. Exact sizes don't matter, and the capture by reference makes a later call look
        // at the new player.
        const auto arrangement = [&] { // who stands left of whom, and who above
            std::string text;
            std::vector<CRect> rects;
            for (CZynDockingControlBar* pane : player->panes)
                rects.push_back(player->frame->RectOf(pane->IsTabbed() ? *pane->GetParentTabbedBar() : *pane));
            for (const CRect& a : rects)
                for (const CRect& b : rects)
                    text += a.right <= b.left ? '<' : a.bottom <= b.top ? '^' : a == b ? '=' : ' ';
            return text;
        };
        for (int i = 0; i < 3; ++i) {
            CZynDockingControlBar *pane = player->panes[size_t(player->Any(6))], *other = player->panes[size_t(i)];
            if (pane != other && !pane->IsTabbed() && !other->IsTabbed())
                player->Any(3) ? pane->DockToControlBar(other, DWORD(CBRS_ALIGN_LEFT) << player->Any(4))
                               : BOOL(pane->AttachToTabWnd(other, ZYN_DOCK_UNKNOWN) != nullptr);
            Settle();
        }
        const std::string before = arrangement();
        std::vector<size_t> away{0, 1, 2, 3, 4, 5};
        std::shuffle(away.begin(), away.end(), std::mt19937(seed));
        // 1 to 4 panes leave, in shuffled order; seed 7 sends 1 + 7 % 4 = 4 of them away.
        away.resize(1 + seed % 4);
        for (size_t i : away) {
            CZynDockingControlBar* pane = player->panes[i];
            if (i % 2 && !pane->IsTabbed())
                pane->ToggleAutoHide();
            else
                pane->FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
            Settle();
        }
        ASSERT_TRUE(player->frame->GetDockManager()->SaveState(Profile));
        // The old player must be gone first, as make_unique alone would build the second frame
        // beside the first. The new one repeats the starting edges of the seed but not the
        // dockings above, so those have to come from the loaded state.
        player.reset();
        player = std::make_unique<Player>(seed);
        ASSERT_TRUE(player->frame->GetDockManager()->LoadState(Profile));
        player->frame->GetDockManager()->ApplyLoadedLayout();
        // They return in the order of their index, not in the order in which they left.
        std::ranges::sort(away);
        for (size_t i : away) {
            CZynDockingControlBar* pane = player->panes[i];
            pane->IsAutoHideMode() ? pane->ToggleAutoHide() : pane->GetParentMiniFrame(TRUE)->DockToRecentPos();
            Settle();
        }
        EXPECT_EQ(arrangement(), before) << seed;
    }
}

}
