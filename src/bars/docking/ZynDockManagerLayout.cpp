// How the frame's client area is shared out among its bars.

#include <algorithm>

#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynWindowGuard.h"

namespace
{

// With no move, no size and no z-order change, the coordinates passed beside these flags are
// ignored; the call just makes the window work out its non-client area again.
constexpr UINT FrameChanged = SWP_FRAMECHANGED | SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOMOVE | SWP_NOSIZE;

// Cuts a rectangle to a size from the edge that it is docked to.
void CutToSize(CRect& rect, CSize size, DWORD alignment)
{
    // Alignment is tested as bits, top and bottom before the sides, and anything else counts as
    // left. A rectangle from y 0 to 800 cut to a height of 30 for the bottom gets top = 770 and
    // keeps its bottom.
    if (alignment & CBRS_ALIGN_TOP)
        rect.bottom = rect.top + size.cy;
    else if (alignment & CBRS_ALIGN_BOTTOM)
        rect.top = rect.bottom - size.cy;
    else if (alignment & CBRS_ALIGN_RIGHT)
        rect.left = rect.right - size.cx;
    else
        rect.right = rect.left + size.cx;
}

} // namespace

// Sizes the rows inside the dock bars first and then shares out the client area, so that PlaceBar
// asks the dock bars for their thickness after their rows have settled.
void CZynDockManager::RelayoutDockBarRows()
{
    for (auto* dockBar : ObjectsOf<CZynDockBar>(m_lstBars))
        dockBar->AdjustSizeImmediate();
    AdjustDockingLayout();
}

// Lets bars and mini-frames adjust themselves, then runs one placing pass. FALSE means that the
// call was turned away, that the frame died on the way, or that it came from inside a running
// pass, where AdjustDockingLayout returns at once.
BOOL CZynDockManager::RecalcLayout(BOOL)
{
    if (m_bLayoutLocked || m_bInRecalc || m_bLayoutSuspended || !m_bEnabled || !AfxGetSafeHwnd(m_pDockSite))
        return FALSE;
    const CZynWindowGuard site(m_pDockSite); // who hears of a bar's new size may close the frame, and all goes with it
    const CZynWindowValueScope inRecalc(m_pDockSite, m_bInRecalc, TRUE);
    // The loop runs over a copy of the list, so a bar may have been removed by what an earlier one
    // set off. It is looked up again before it is touched.
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(m_lstBars))
        if (site.IsAlive() && m_lstBars.Find(bar))
            bar->AdjustSizeImmediate();
    if (!site.IsAlive())
        return FALSE;
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        if (site.IsAlive() && m_lstMiniFrames.Find(miniFrame) && !miniFrame->IsBehindResolution())
            miniFrame->AdjustLayout();
    if (!site.IsAlive())
        return FALSE;
    // Read before the call, because a pass that is already running further up the stack makes the
    // next line do nothing.
    const BOOL isFree = !m_bInLayout;
    AdjustDockingLayout();
    return isFree;
}

// Bars take their strips in list order, and later ones get what is left, so the order of m_lstBars
// decides who stands outside. In a client area of 1000 x 800, a top bar of 30 and then a left bar
// of 200 leave 800 x 770. Whoever passes a batch handle has to end that batch; one begun here is
// ended here.
void CZynDockManager::AdjustDockingLayout(HDWP hdwp)
{
    if (m_bLayoutLocked || m_bInLayout || !AfxGetSafeHwnd(m_pDockSite))
        return;
    if (m_rectClientOverride.IsRectEmpty())
        m_pDockSite->GetClientRect(m_rectClientBounds);
    else
        m_rectClientBounds = m_rectClientOverride;
    if (!m_bEnabled || m_lstBars.IsEmpty()) {
        m_rectInnerBounds = m_rectClientBounds;
        return;
    }
    // A minimized frame has no client area to share out, and bars placed in it would be squeezed
    // to nothing.
    CFrameWnd* topFrame = m_pDockSite->GetTopLevelFrame();
    if (topFrame && topFrame->IsIconic())
        return;

    const CZynWindowGuard site(m_pDockSite);
    const CZynWindowValueScope inLayout(m_pDockSite, m_bInLayout, TRUE);
    const CRect oldInnerRect = m_rectInnerBounds;
    // In print preview no batch is begun: the handle stays null and PlaceBar moves the windows one
    // by one.
    const BOOL ownBatch = !hdwp && !m_bPrintPreview;
    if (ownBatch)
        hdwp = ::BeginDeferWindowPos(int(m_lstBars.GetCount()));

    // The work is done in screen coordinates, since PlaceBar starts from GetWindowRect. The
    // results are turned back into client coordinates after the loop.
    CRect workingRect = m_rectClientBounds;
    m_pDockSite->ClientToScreen(workingRect);
    CRect innerRect(0, 0, 0, 0);
    // The last dock bar in the list marks the inner bounds: they are what remains right after it
    // is placed. Panes and sliders further on shrink workingRect, and so m_rectClientBounds, but
    // no longer the inner bounds.
    const std::vector<CZynBaseControlBar*> bars = ObjectsOf<CZynBaseControlBar>(m_lstBars);
    const auto lastDockBar =
        std::find_if(bars.rbegin(), bars.rend(), [](auto* bar) { return dynamic_cast<CZynDockBar*>(bar) != nullptr; });
    for (CZynBaseControlBar* bar : bars) {
        if (m_lstBars.Find(bar) && TakesPart(bar))
            PlaceBar(bar, workingRect, hdwp);
        if (!site.IsAlive()) {
            if (ownBatch)
                ::EndDeferWindowPos(hdwp);
            return;
        }
        if (lastDockBar != bars.rend() && bar == *lastDockBar)
            innerRect = workingRect;
    }

    m_pDockSite->ScreenToClient(workingRect);
    m_rectClientBounds = workingRect;
    // Empty when there is no dock bar, or when the last one left no room. The inner bounds are
    // then the same as what remains after the last bar.
    if (innerRect.IsRectEmpty()) {
        m_rectInnerBounds = workingRect;
    } else {
        m_pDockSite->ScreenToClient(innerRect);
        m_rectInnerBounds = innerRect;
    }
    if (m_rectInnerBounds != oldInnerRect)
        HideAutoHideBars(nullptr, TRUE);

    // Cleared in a loop of its own: FitAutoHideDockBars writes to the other bar as well as to its
    // argument, so clearing along the way would wipe offsets that were just set.
    for (auto* dockBar : ObjectsOf<CZynAutoHideDockBar>(m_lstBars))
        dockBar->m_nStartOffset = dockBar->m_nEndOffset = 0;
    for (auto* dockBar : ObjectsOf<CZynAutoHideDockBar>(m_lstBars))
        FitAutoHideDockBars(dockBar);
    if (ownBatch && hdwp)
        ::EndDeferWindowPos(hdwp);
    if (!site.IsAlive())
        return;
    for (auto* dockBar : ObjectsOf<CZynDockBar>(m_lstBars))
        if (dockBar->GetCurrentAlignment() == CBRS_ALIGN_RIGHT)
            dockBar->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
}

// Hidden dock bars have no thickness, but they keep their place; other hidden bars are left out.
BOOL CZynDockManager::TakesPart(CZynBaseControlBar* bar) const
{
    if (!AfxGetSafeHwnd(bar))
        return FALSE;
    if (!(bar->GetStyle() & WS_VISIBLE)) { // as it is, also while a stored layout is put back
        if (!dynamic_cast<CZynDockBar*>(bar))
            return FALSE;
        if (m_bPrintPreview || m_bInPlaceHidden)
            return FALSE;
    }
    // The panes of a group are placed by its slider.
    auto* pane = dynamic_cast<CZynDockingControlBar*>(bar);
    // A pane is placed here if it has no slider, doesn't float and isn't pinned to its edge.
    return !pane || (!pane->GetDefaultSlider() && !pane->GetParentMiniFrame(TRUE) && !pane->IsAutoHideMode());
}

// Asks the bar for its size, fits that to its side of workingRect, moves the window and takes the
// strip off workingRect for the bars that follow.
void CZynDockManager::PlaceBar(CZynBaseControlBar* bar, CRect& workingRect, HDWP& hdwp)
{
    const DWORD alignment = bar->GetCurrentAlignment();
    const BOOL horz = (alignment & CBRS_ORIENT_HORZ) != 0;
    CRect oldRect;
    bar->GetWindowRect(oldRect);
    CRect rect = oldRect;
    CSize size = bar->CalcFixedLayout(FALSE, horz);
    // A reference into size, so that restoring a squeezed bar's wanted thickness below also
    // changes what CutToSize cuts to.
    LONG& thickness = horz ? size.cy : size.cx;
    const auto squeezed = m_mapSqueezed.find(bar->m_hWnd);
    if (squeezed != m_mapSqueezed.end()) {
        // Where there was hardly room for its slider, a group can't say what it got.
        const int hardly = 2 * CZynBarContainerManager::m_nSliderThickness;
        // A bar that wanted 300 and got 180 was noted as {180, 300}. If it still reports 180,
        // nobody has resized it since, and it asks for 300 again. If it reports 150, that is a new
        // wish and the note is dropped.
        const auto [nPlaced, nWanted] = squeezed->second;
        if (nPlaced == thickness || std::max<int>(nPlaced, thickness) <= hardly)
            thickness = nWanted;
        m_mapSqueezed.erase(squeezed);
    }
    CutToSize(rect, size, alignment);
    rect = AlignBarRect(workingRect, rect, alignment, horz, bar->IsResizable());
    // Noted anew on each pass that still can't satisfy the bar, with the wanted size and not the
    // squeezed one, so the wish outlives several narrow passes.
    if (const int placed = horz ? rect.Height() : rect.Width(); placed < thickness)
        m_mapSqueezed[bar->m_hWnd] = {placed, int(thickness)};

    auto* dockBar = dynamic_cast<CZynDockBar*>(bar);
    if (dockBar && (horz ? rect.Width() : rect.Height()) > 0)
        dockBar->RepositionBars(CRect(CPoint(0, 0), rect.Size()));
    if (auto* slider = dynamic_cast<CZynSlider*>(bar)) {
        slider->RepositionInDockSite(rect, hdwp);
    } else {
        CRect clientRect = rect;
        bar->GetParent()->ScreenToClient(clientRect);
        // Deferring a move may hand back a different batch handle, and the old one must not be
        // used again. hdwp is a reference, so the caller goes on with the new one.
        const HDWP hdwpNew = bar->SetWindowPos(nullptr, clientRect.left, clientRect.top, clientRect.Width(),
                                               clientRect.Height(), SWP_NOZORDER | SWP_NOACTIVATE, hdwp);
        if (hdwp)
            hdwp = hdwpNew;
    }
    if (dockBar) {
        // Old place minus new: a dock bar that went from left 100 to left 130 reports -30. The
        // point lives on the stack, so the message has to be sent and can't be posted.
        CPoint offsetPoint(oldRect.left - rect.left, oldRect.top - rect.top);
        m_pDockSite->SendMessage(ZYLM_ON_MOVE_DOCK_BAR, WPARAM(dockBar), LPARAM(&offsetPoint));
    }

    if (alignment & CBRS_ALIGN_TOP)
        workingRect.top += rect.Height();
    else if (alignment & CBRS_ALIGN_BOTTOM)
        workingRect.bottom -= rect.Height();
    else if (alignment & CBRS_ALIGN_LEFT)
        workingRect.left += rect.Width();
    else
        workingRect.right -= rect.Width();
}

// Hands over the thickness that a squeezed bar still wants, and forgets it; 0 if it wasn't
// squeezed. The next PlaceBar then takes the size that the bar reports.
int CZynDockManager::TakeSqueezedSize(CZynBaseControlBar* bar)
{
    const auto squeezed = m_mapSqueezed.find(bar->m_hWnd);
    if (squeezed == m_mapSqueezed.end())
        return 0;
    const int wanted = squeezed->second.nWanted;
    m_mapSqueezed.erase(squeezed);
    return wanted;
}

// Puts the bar against its side of what is left, and gives it the whole length of that side.
CRect CZynDockManager::AlignBarRect(CRect workingRect, CRect barRect, DWORD alignment, BOOL horz, BOOL resizable) const
{
    const bool farSide = (alignment & (CBRS_ALIGN_RIGHT | CBRS_ALIGN_BOTTOM)) != 0;
    if (farSide)
        barRect.OffsetRect(workingRect.right - barRect.right, workingRect.bottom - barRect.bottom);
    else
        barRect.OffsetRect(workingRect.left - barRect.left, workingRect.top - barRect.top);
    // A resizable bar is cut down to the room that is left: a height of 150 with 100 left becomes
    // 100, which PlaceBar then notes as squeezed. Any other bar keeps its thickness, even past the
    // opposite edge.
    if (horz) {
        barRect.left = workingRect.left;
        barRect.right = workingRect.right;
        if (resizable && barRect.Height() > workingRect.Height()) {
            barRect.top = workingRect.top;
            barRect.bottom = workingRect.bottom;
        }
    } else {
        barRect.top = workingRect.top;
        barRect.bottom = workingRect.bottom;
        if (resizable && barRect.Width() > workingRect.Width()) {
            barRect.left = workingRect.left;
            barRect.right = workingRect.right;
        }
    }
    return barRect;
}

// Where two auto-hide dock bars share a corner, the buttons of one keep clear of the other.
void CZynDockManager::FitAutoHideDockBars(CZynAutoHideDockBar* dockBar)
{
    CRect rect;
    dockBar->GetWindowRect(rect);
    if (rect.IsRectEmpty())
        return;
    const DWORD alignment = dockBar->GetCurrentAlignment();
    for (auto* other : ObjectsOf<CZynAutoHideDockBar>(m_lstBars)) {
        CRect otherRect;
        other->GetWindowRect(otherRect);
        if (other == dockBar || otherRect.IsRectEmpty() || other->IsHorizontal() == dockBar->IsHorizontal())
            continue;
        const DWORD otherAlignment = other->GetCurrentAlignment();
        const int thickness = dockBar->IsHorizontal() ? rect.Height() : rect.Width();
        const int otherExtent = other->IsHorizontal() ? otherRect.Height() : otherRect.Width();
        // Each corner is written for one order of the pair, so it is handled once although both
        // bars come through here. If a left bar 24 wide begins under the top bar, the top bar
        // covers the corner and its buttons start 24 further in. If the left bar reaches up beside
        // it, the left one gets the top bar's height as its offset.
        if (alignment == CBRS_ALIGN_LEFT && otherAlignment == CBRS_ALIGN_TOP) {
            if (rect.top == otherRect.bottom)
                other->m_nStartOffset = thickness;
            else if (rect.right == otherRect.left)
                dockBar->m_nStartOffset = otherExtent;
        } else if (alignment == CBRS_ALIGN_TOP && otherAlignment == CBRS_ALIGN_RIGHT) {
            if (rect.right == otherRect.left)
                other->m_nStartOffset = thickness;
            else if (rect.bottom == otherRect.top)
                dockBar->m_nEndOffset = otherExtent;
        } else if (alignment == CBRS_ALIGN_RIGHT && otherAlignment == CBRS_ALIGN_BOTTOM) {
            if (rect.bottom == otherRect.top)
                other->m_nEndOffset = thickness;
            else if (rect.left == otherRect.right)
                dockBar->m_nEndOffset = otherExtent;
        } else if (alignment == CBRS_ALIGN_LEFT && otherAlignment == CBRS_ALIGN_BOTTOM) {
            if (rect.bottom == otherRect.top)
                other->m_nStartOffset = thickness;
            else if (rect.right == otherRect.left)
                dockBar->m_nEndOffset = otherExtent;
        }
    }
}

void CZynDockManager::RefreshBarFrames()
{
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(m_lstBars))
        if (AfxGetSafeHwnd(bar))
            bar->SetWindowPos(nullptr, 0, 0, 0, 0, FrameChanged, nullptr);
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
        miniFrame->SetWindowPos(nullptr, 0, 0, 0, 0, FrameChanged);
        miniFrame->SetCaptionButtons(miniFrame->GetCaptionButtons());
    }
}

// Cuts a docked rectangle to the permitted share of the client area, measured across the bar, and
// answers whether the limit was reached. With a share of 50 and a height of 800 the limit is 400,
// and a bottom bar of 500 keeps its bottom edge and loses 100 at the top.
BOOL CZynDockManager::ClampDockRect(CRect& rect, DWORD alignment)
{
    if (m_rectClientBounds.IsRectEmpty()) // a frame inside another window, which gives it its size later
        return FALSE;
    const int share = SystemInfo().m_nMaxDockShare;
    if (alignment & CBRS_ORIENT_HORZ) {
        const int limit = share * m_rectClientBounds.Height() / 100;
        if (rect.Height() < limit)
            return FALSE;
        if (alignment & CBRS_ALIGN_TOP)
            rect.bottom = rect.top + limit;
        else
            rect.top = rect.bottom - limit;
        return TRUE;
    }
    const int limit = share * m_rectClientBounds.Width() / 100;
    if (rect.Width() < limit)
        return FALSE;
    const bool left = (alignment & CBRS_ALIGN_LEFT) != 0;
    // The edge that the bar is docked to stays put. In a right-to-left frame left and right change
    // places, so a left bar there keeps its right edge.
    if (left != bool(CZynCommonTools::IsWindowRTL(m_pDockSite)))
        rect.right = rect.left + limit;
    else
        rect.left = rect.right - limit;
    return TRUE;
}
