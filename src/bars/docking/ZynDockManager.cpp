// The dock manager's lists, and what is looked up in them.

#include "bars/docking/ZynDockManager.h"

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"

// Keeps the dock manager's lists of bars, auto-hide sliders and mini-frames, and answers which bar
// has an id, lies under a point or stands at an edge. The order of the bar list carries meaning:
// it runs from the outermost bar inwards, so insertion chooses a nesting depth and a search from
// the head meets outer bars first. The lists hold plain pointers, so removal also clears the other
// members that point to the same window. Messages, repainting and stacking order are passed on to
// the listed windows. At the end come the update lock for drag outlines and the smart docking
// object, which is made on demand.
CZynDockManager::CZynDockManager() = default;

CZynDockManager::~CZynDockManager()
{
    // A mini-frame may outlive this object, so it must not keep a pointer to it.
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        miniFrame->SetDockManager(nullptr);
}

BOOL CZynDockManager::Create(CFrameWnd* frame)
{
    m_pDockSite = frame;
    return TRUE;
}

BOOL CZynDockManager::AddControlBar(CZynBaseControlBar* bar, BOOL atTail, BOOL autoHide, BOOL beforeOuter)
{
    CObList& bars = autoHide ? m_lstAutoHide : m_lstBars;
    // Only the chosen list is searched for a duplicate, not the other one.
    if (!bar || bars.Find(bar))
        return FALSE;
    if (atTail) {
        bars.AddTail(bar);
    } else if (beforeOuter) {
        // The new bar goes directly outside the first bar that allows it. With A, B, C in the list
        // and B the first to allow it, the result is A, new, B, C. If none allows it, the new bar
        // becomes the innermost.
        POSITION pos = bars.GetHeadPosition();
        while (pos && !static_cast<CZynBaseControlBar*>(bars.GetAt(pos))->AllowsOuterInsert())
            bars.GetNext(pos);
        if (pos)
            bars.InsertBefore(pos, bar);
        else
            bars.AddTail(bar);
    } else {
        bars.AddHead(bar);
    }
    bar->SetDockSite(m_pDockSite);
    return TRUE;
}

BOOL CZynDockManager::InsertControlBar(CZynBaseControlBar* bar, CZynBaseControlBar* target, BOOL after)
{
    const POSITION pos = m_lstBars.Find(target);
    // The target must be in the bar list already; auto-hide sliders can't be targets here.
    if (!bar || !pos || m_lstBars.Find(bar))
        return FALSE;
    if (after)
        m_lstBars.InsertAfter(pos, bar);
    else
        m_lstBars.InsertBefore(pos, bar);
    bar->SetDockSite(m_pDockSite);
    return TRUE;
}

void CZynDockManager::RemoveControlBar(CZynBaseControlBar* bar, BOOL destroy, BOOL adjustLayout, BOOL autoHide,
                                       CZynBaseControlBar* replacement)
{
    CObList& bars = autoHide ? m_lstAutoHide : m_lstBars;
    const POSITION pos = bars.Find(bar);
    if (!pos) {
        // Even when the bar isn't listed, its replacement still enters the list, at the tail.
        // Nothing is destroyed or laid out in that case.
        if (replacement && !bars.Find(replacement))
            bars.AddTail(replacement);
        return;
    }
    // The replacement goes in while the position is still valid, and so inherits the old bar's
    // nesting depth.
    if (replacement && !bars.Find(replacement))
        bars.InsertAfter(pos, replacement);
    // The bar leaves the list before its window is destroyed, so that whatever the destruction
    // sets off no longer finds it here.
    bars.RemoveAt(pos);
    // The hover record holds a bare pointer, which would dangle, and a later window at the same
    // address could inherit its resting time.
    if (m_hover.pTarget == bar)
        m_hover = {};
    if (destroy)
        bar->DestroyWindow();
    if (adjustLayout)
        AdjustDockingLayout();
}

void CZynDockManager::GetControlBarList(CObList& bars, BOOL withAutoHide, const CRuntimeClass* runtimeClass,
                                        BOOL withTabs)
{
    const auto add = [&](CObject* bar) {
        // This compares for the exact class, unlike BarFromPoint, which accepts derived classes
        // through IsKindOf. The null test covers sliders without a pane.
        if (bar && (!runtimeClass || bar->GetRuntimeClass() == runtimeClass))
            bars.AddTail(bar);
    };
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(m_lstBars)) {
        // Contents come before their container: docked bars, tabs and bands are added ahead of the
        // bar that holds them.
        if (auto* dockBar = dynamic_cast<CZynDockBar*>(bar)) {
            for (auto* docked : ObjectsOf<CZynBaseControlBar>(dockBar->GetBars()))
                add(docked);
        }
        if (withTabs)
            for (CZynBaseControlBar* tab : GetTabs(bar))
                add(tab);
        if (m_bBarsMenuWithRebarBands)
            for (CZynBaseControlBar* band : GetRebarBands(bar))
                add(band);
        add(bar);
    }
    if (withAutoHide)
        for (auto* slider : ObjectsOf<CZynSlider>(m_lstAutoHide))
            add(slider->GetFirstPane());
    CZynMiniFrameWnd::GetFloatingBars(bars, m_pDockSite, runtimeClass, withTabs);
}

CZynBaseControlBar* CZynDockManager::BarFromPointWithEdge(CPoint point, int sensitivity, DWORD& alignment,
                                                          const CRuntimeClass* runtimeClass,
                                                          const CZynBaseControlBar* exclude)
{
    // Callers get 0 whenever no edge was tested or no bar was found.
    alignment = 0;
    if (!runtimeClass)
        return BarFromPoint(point, sensitivity, FALSE, nullptr, FALSE, exclude);
    // The edges lie inside their bar, so a neighbour within the sensitivity doesn't count.
    CZynBaseControlBar* bar = BarFromPoint(point, sensitivity, TRUE, runtimeClass, FALSE, exclude);
    // Lying inside a bar isn't enough: the point must also be near enough to one of its edges, or
    // the result is null.
    return bar && CZynCommonTools::GetDockAlignment(point, bar, sensitivity, this, FALSE, alignment) ? bar : nullptr;
}

CZynBaseControlBar* CZynDockManager::BarFromPoint(CPoint point, int sensitivity, BOOL exact,
                                                  const CRuntimeClass* runtimeClass, BOOL visibleOnly,
                                                  const CZynBaseControlBar* exclude)
{
    // While the marker for an edge of the frame is highlighted, the frame is the target, so no bar
    // may be reported.
    if (m_pSmartDocking && m_pSmartDocking->m_nHighlighted >= CZynSmartDockingManager::FrameLeft &&
        m_pSmartDocking->m_nHighlighted <= CZynSmartDockingManager::FrameBottom)
        return nullptr;

    // A dragged bar's own mini-frame usually lies under the cursor and would hide whatever is
    // beneath it.
    const CZynMiniFrameWnd* excluded = exclude ? exclude->GetParentMiniFrame(TRUE) : nullptr;
    // A mini-frame whose bar is missing, excluded or of the wrong class doesn't end the search;
    // the docked bars below it still get their chance.
    if (CZynMiniFrameWnd* miniFrame = MiniFrameFromPoint(point, excluded)) {
        CZynBaseControlBar* bar = miniFrame->ControlBarFromPoint(point, sensitivity, TRUE);
        if (bar && bar != exclude && (!runtimeClass || bar->IsKindOf(runtimeClass)))
            return bar;
    }
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(m_lstBars)) {
        if (bar == exclude || !AfxGetSafeHwnd(bar) || (runtimeClass && !bar->IsKindOf(runtimeClass)) ||
            (visibleOnly && !bar->IsVisible()))
            continue;
        CRect rect;
        bar->GetWindowRect(rect);
        // With a sensitivity of 15, a bar from x = 100 to 200 is hit from 85 to 214, as PtInRect
        // leaves out the right and bottom edges. Widened neighbours overlap, and the one earlier
        // in the list wins.
        if (!exact)
            rect.InflateRect(sensitivity, sensitivity);
        if (rect.PtInRect(point))
            return bar;
    }
    return nullptr;
}

CZynMiniFrameWnd* CZynDockManager::MiniFrameFromPoint(CPoint point, const CZynMiniFrameWnd* exclude, BOOL multiOnly)
{
    // The first match wins, so overlapping frames are told apart by list order. That order matches
    // the screen only after SortMiniFramesByZOrder.
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
        if (miniFrame == exclude || !miniFrame->IsWindowVisible() ||
            (multiOnly && !dynamic_cast<CZynMultiMiniFrameWnd*>(miniFrame)))
            continue;
        CRect rect;
        miniFrame->GetWindowRect(rect);
        if (rect.PtInRect(point))
            return miniFrame;
    }
    return nullptr;
}

BOOL CZynDockManager::AddMiniFrame(CZynMiniFrameWnd* miniFrame)
{
    if (m_lstMiniFrames.Find(miniFrame))
        return FALSE;
    m_lstMiniFrames.AddTail(miniFrame);
    return TRUE;
}

BOOL CZynDockManager::RemoveMiniFrame(CZynMiniFrameWnd* miniFrame)
{
    const POSITION pos = m_lstMiniFrames.Find(miniFrame);
    if (!pos)
        return FALSE;
    m_lstMiniFrames.RemoveAt(pos);
    // A frame read from a saved layout can stand in both lists, so both must let go of it.
    if (const POSITION posLoaded = m_lstLoadedMiniFrames.Find(miniFrame))
        m_lstLoadedMiniFrames.RemoveAt(posLoaded);
    if (m_pHoverMiniFrame == miniFrame)
        m_pHoverMiniFrame = nullptr;
    return TRUE;
}

CZynBaseControlBar* CZynDockManager::FindBarById(UINT id, BOOL miniFrames)
{
    // GetDlgCtrlID needs a window, so bars that have none yet, or no longer, are passed over.
    const auto hasId = [id](CWnd* bar) { return AfxGetSafeHwnd(bar) && UINT(bar->GetDlgCtrlID()) == id; };

    // The order of the searches decides when an id occurs twice: auto-hidden panes, then the bar
    // list with its tabs, docked bars and bands, then panes shown as documents, and floating bars
    // last.
    for (auto* slider : ObjectsOf<CZynSlider>(m_lstAutoHide)) {
        CZynDockingControlBar* pane = slider->GetFirstPane();
        if (pane && hasId(pane))
            return pane;
    }
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(m_lstBars)) {
        if (hasId(bar))
            return bar;
        for (CZynBaseControlBar* tab : GetTabs(bar))
            if (hasId(tab))
                return tab;
        if (auto* dockBar = dynamic_cast<CZynDockBar*>(bar))
            if (CZynControlBar* docked = dockBar->FindBarByID(id))
                return docked;
        for (CZynBaseControlBar* band : GetRebarBands(bar))
            if (hasId(band))
                return band;
    }
    // These panes are kept as handles, so one whose window is gone gives no object and is skipped.
    if (m_bSearchMDITabbed)
        for (HWND hwnd : m_arMDITabbed)
            if (auto* pane = WindowOf<CZynBaseControlBar>(hwnd); pane && hasId(pane))
                return pane;
    if (!miniFrames)
        return nullptr;
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
        auto* bar = dynamic_cast<CZynBaseControlBar*>(miniFrame->GetControlBar());
        if (bar && hasId(bar))
            return bar;
    }
    return CZynMiniFrameWnd::FindFloatingBar(id, m_pDockSite);
}

CZynDockBar* CZynDockManager::FindDockBarByAlignment(DWORD alignment, BOOL fromHead)
{
    std::vector<CZynDockBar*> dockBars = ObjectsOf<CZynDockBar>(m_lstBars);
    // From the tail, the innermost dock bar of that edge is found instead of the outermost.
    if (!fromHead)
        std::reverse(dockBars.begin(), dockBars.end());
    for (CZynDockBar* dockBar : dockBars)
        if (dockBar->GetCurrentAlignment() == (alignment & CBRS_ALIGN_ANY))
            return dockBar;
    return nullptr;
}

CZynDockBar* CZynDockManager::FindDockBarOfBar(CZynBaseControlBar* bar)
{
    for (auto* dockBar : ObjectsOf<CZynDockBar>(m_lstBars))
        if (dockBar->GetBars().Find(bar))
            return dockBar;
    return nullptr;
}

std::vector<CZynBaseControlBar*> CZynDockManager::GetTabs(CZynBaseControlBar* bar)
{
    // For a bar without tabs this list stays empty, so callers can loop over the result without
    // asking first.
    CObList panes;
    if (auto* tabbedBar = dynamic_cast<CZynBaseTabbedBar*>(bar))
        tabbedBar->GetPaneList(panes);
    return ObjectsOf<CZynBaseControlBar>(panes);
}

std::vector<CZynBaseControlBar*> CZynDockManager::GetRebarBands(CZynBaseControlBar* bar)
{
    std::vector<CZynBaseControlBar*> bands;
    if (IsOfClass(bar, "CZynReBar"))
        for (CWnd* child = bar->GetWindow(GW_CHILD); child; child = child->GetNextWindow())
            if (auto* band = dynamic_cast<CZynBaseControlBar*>(child))
                bands.push_back(band);
    return bands;
}

void CZynDockManager::BringBarsToTop(DWORD alignment, BOOL skipOwnBars)
{
    std::vector<CZynBaseControlBar*> bars = ObjectsOf<CZynBaseControlBar>(m_lstBars);
    // Each raised window lands above the one raised before it. Going from the innermost bar
    // outwards leaves the outermost on top.
    std::reverse(bars.begin(), bars.end());
    for (CZynBaseControlBar* bar : bars) {
        if (skipOwnBars) {
            // Toolbars and sliders at the inner end of the list are skipped until another kind of
            // bar turns up. For a dock bar, a toolbar and a slider in list order, only the dock
            // bar is raised.
            if (dynamic_cast<CZynControlBar*>(bar) || dynamic_cast<CZynSlider*>(bar))
                continue;
            skipOwnBars = FALSE; // the innermost dock bar and all outside of it follow
        }
        // Values below CBRS_ALIGN_LEFT contain no edge bits, so the default of 0 means bars at
        // every edge.
        if (alignment < CBRS_ALIGN_LEFT || bar->GetCurrentAlignment() == (alignment & CBRS_ALIGN_ANY))
            bar->BringWindowToTop();
    }
}

void CZynDockManager::SortMiniFramesByZOrder()
{
    if (m_lstMiniFrames.GetCount() < 2)
        return;
    std::vector<CZynMiniFrameWnd*> miniFrames = ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames);
    std::vector<HWND> order;
    // The walk starts at the topmost sibling, so a smaller index in the vector means nearer to the
    // viewer.
    for (HWND hwnd = ::GetWindow(miniFrames[0]->m_hWnd, GW_HWNDFIRST); hwnd; hwnd = ::GetWindow(hwnd, GW_HWNDNEXT))
        order.push_back(hwnd);
    const auto place = [&](CZynMiniFrameWnd* miniFrame) {
        return std::find(order.begin(), order.end(), miniFrame->m_hWnd);
    };
    // A window that isn't found sorts to the end, and the stable sort keeps such windows in their
    // former order.
    std::stable_sort(miniFrames.begin(), miniFrames.end(),
                     [&](auto* first, auto* second) { return place(first) < place(second); });
    m_lstMiniFrames.RemoveAll();
    for (CZynMiniFrameWnd* miniFrame : miniFrames)
        m_lstMiniFrames.AddTail(miniFrame);
}

void CZynDockManager::KeepCaptionsFree(CRect& rect) const
{
    const int step = ::GetSystemMetrics(SM_CYCAPTION);
    const std::vector<CZynMiniFrameWnd*> miniFrames = ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames);
    const auto liesThere = [&rect](const CZynMiniFrameWnd* miniFrame) {
        CRect other;
        miniFrame->GetWindowRect(other);
        return miniFrame->IsWindowVisible() && other.TopLeft() == rect.TopLeft();
    };
    // A step can land on yet another frame, so all are tested again. With a step of 23 and frames
    // at (100, 100) and (123, 123), a new one meant for (100, 100) ends at (146, 146).
    while (std::ranges::any_of(miniFrames, liesThere))
        rect.OffsetRect(step, step);
}

BOOL CZynDockManager::SendToMiniFrames(UINT message, WPARAM wParam, LPARAM lParam)
{
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
        if (!m_lstMiniFrames.Find(miniFrame))
            continue; // gone with one before it
        if (message == ZYLM_CHANGEVISUALMANAGER)
            miniFrame->Restore();
        miniFrame->SendMessage(message, wParam, lParam);
    }
    return TRUE;
}

BOOL CZynDockManager::SendToBars(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Handles are collected first because a handler may destroy bars or change the lists; a stale
    // handle can be tested, a stale pointer can't.
    std::vector<HWND> windows = m_arMDITabbed;
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(m_lstBars))
        windows.push_back(AfxGetSafeHwnd(bar));
    for (auto* slider : ObjectsOf<CZynSlider>(m_lstAutoHide))
        windows.push_back(AfxGetSafeHwnd(slider->GetFirstPane()));
    for (HWND hwnd : windows) {
        if (!::IsWindow(hwnd))
            continue;
        ::SendMessageW(hwnd, message, wParam, lParam);
        // The bar may have destroyed itself while handling the message. The two flags ask for
        // descendants at all depths, but only those with a permanent CWnd object.
        if (::IsWindow(hwnd))
            CWnd::SendMessageToDescendants(hwnd, message, wParam, lParam, TRUE, TRUE);
    }
    return TRUE;
}

void CZynDockManager::RedrawMiniFrames()
{
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        if (miniFrame->IsWindowVisible())
            miniFrame->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
}

void CZynDockManager::LockUpdate(BOOL lock)
{
    // A second lock is ignored, and so is one while the docking markers are showing. Unlocking is
    // not held back by either.
    if (!m_pDockSite || (lock && (m_bUpdateLocked || GetActiveSmartDocking())))
        return;
    // What is still to be painted is painted before the outline covers it.
    std::vector<CWnd*> windows{m_pDockSite};
    for (auto* window : ObjectsOf<CWnd>(m_lstMiniFrames))
        windows.push_back(window);
    for (auto* window : ObjectsOf<CWnd>(m_lstBars))
        windows.push_back(window);
    for (CWnd* window : windows)
        if (AfxGetSafeHwnd(window))
            window->UpdateWindow();
    if (lock) {
        // Windows lets only one window be locked at a time, so the call can fail. Its result is
        // kept, and only a lock that was really obtained is released later.
        m_bUpdateLocked = m_pDockSite->LockWindowUpdate();
    } else if (m_bUpdateLocked) {
        m_pDockSite->UnlockWindowUpdate();
        m_bUpdateLocked = FALSE;
    }
}

namespace
{

// Markers bear the colours of the time when they were made.
int g_colors = 0;
// A counter instead of a flag lets the manager of each frame find out for itself whether it has
// missed a change.
const CZynRecordListener g_colorsChanged(CZynRecordListener::ColorsChanged, [] { ++g_colors; });

}

void CZynDockManager::SetDockingMode(int mode, int markerTheme)
{
    if (mode & ZYN_DOCKING_SMART) {
        // Smart docking includes the immediate mode, so code that tests for that bit sees it set
        // as well. The marker theme is ignored in other modes.
        mode |= ZYN_DOCKING_IMMEDIATE;
        CZynSmartDockingParams::Get().m_nTheme = markerTheme;
    }
    CZynBaseControlBar::m_nDefaultDockingMode = mode;
}

CZynSmartDockingManager* CZynDockManager::GetSmartDockingManager()
{
    // The exchange compares and notes the new count in one step. With 3 noted and 4 current, the
    // old object is dropped and 4 is noted, so the next call keeps the new one. Markers now on the
    // screen are not taken away.
    if (std::exchange(m_nMarkerColors, g_colors) != g_colors && !GetActiveSmartDocking())
        m_pSmartDocking.reset();
    if (!m_pSmartDocking && m_pDockSite && (CZynBaseControlBar::m_nDefaultDockingMode & ZYN_DOCKING_SMART)) {
        // A class set in the parameters takes the place of the standard one.
        CRuntimeClass* runtimeClass = CZynSmartDockingParams::Get().m_pManagerClass;
        CObject* object = (runtimeClass ? runtimeClass : RUNTIME_CLASS(CZynSmartDockingManager))->CreateObject();
        m_pSmartDocking.reset(dynamic_cast<CZynSmartDockingManager*>(object));
        // If no object could be made, the result is null and the next call tries again, so callers
        // must test for it.
        if (m_pSmartDocking)
            m_pSmartDocking->Create(m_pDockSite);
    }
    return m_pSmartDocking.get();
}

CZynSmartDockingManager* CZynDockManager::GetActiveSmartDocking() const
{
    return m_pSmartDocking && m_pSmartDocking->IsActive() ? m_pSmartDocking.get() : nullptr;
}

void CZynDockManager::StopSmartDocking()
{
    // The object itself is kept, so the next drag can use it again.
    if (m_pSmartDocking && m_pSmartDocking->m_bStarted)
        m_pSmartDocking->Stop();
}
