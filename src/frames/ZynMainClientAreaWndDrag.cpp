// Tabs dragged from group to group, to a new group, and out of the frame; and the bars between groups.

#include "bars/docking/ZynDragHighlightWnd.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynValueScope.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"
#include "frames/ZynMdiTabDragWnd.h"

namespace
{

// Follows a tab while the mouse drags it and settles where it lands: in another tab group, in a
// new group that takes half of an existing one, or in another frame window. Each mouse move works
// out a drop place, keeps it in m_Drop and shows it with a highlight; the release copies m_Drop,
// clears the drag state and only then moves the tab. Outside the area a separate drag window takes
// over, and whether it is visible at the release decides if the drop leaves the frame. The two
// handlers for the bar between groups use none of this drag state.
constexpr COLORREF HighlightColor = RGB(47, 103, 190);
constexpr BYTE HighlightOpacity = 127;

HWND theHighlightOwner; // one area at a time shows where a drop would go
HWND theDragOwner;      // a tab of this area is being dragged

CPoint PointOf(LPARAM lParam)
{
    return CPoint(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
}

CRect PageOnScreen(const CZynTabWnd& group)
{
    CRect page = group.GetPageArea();
    group.ClientToScreen(page);
    return page;
}

// The right or the lower half.
CRect FarHalf(CRect rect, BOOL beside)
{
    (beside ? rect.left : rect.top) += (beside ? rect.Width() : rect.Height()) / 2;
    return rect;
}

void ShowArrow()
{
    ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
}

}

BOOL CZynMainClientAreaWnd::IsTabDragActive()
{
    return theDragOwner != nullptr;
}

// --- The bar between two groups

LRESULT CZynMainClientAreaWnd::OnGetDragBounds(WPARAM wParam, LPARAM lParam)
{
    // The bar belongs to the group before it; for the last group there is no next one, so the
    // answer is FALSE and the rectangle behind lParam stays as it was.
    auto* group = reinterpret_cast<CZynTabWnd*>(wParam);
    CZynTabWnd* next = m_bTabGroups ? GetNextTabGroup(group) : nullptr;
    if (!next)
        return FALSE;
    CRect first, second, bounds;
    group->GetWindowRect(first);
    next->GetWindowRect(second);
    bounds.UnionRect(first, second);
    const BOOL beside = m_Orientation == SideBySide;
    // Both groups keep their minimum along the axis of the drag. With groups at 0..400 and
    // 400..1000 and a minimum of 50, the bar may go from 50 to 950.
    bounds.DeflateRect(beside ? m_nMinGroupSize : 0, beside ? 0 : m_nMinGroupSize);
    *reinterpret_cast<RECT*>(lParam) = bounds;
    return TRUE;
}

LRESULT CZynMainClientAreaWnd::OnDragComplete(WPARAM wParam, LPARAM lParam)
{
    auto* group = reinterpret_cast<CZynTabWnd*>(wParam);
    CZynTabWnd* next = m_bTabGroups ? GetNextTabGroup(group) : nullptr;
    ShowArrow();
    if (!next)
        return FALSE;
    // Held over both placements, because between them the two groups overlap or leave a gap.
    CZynValueScope locked(m_bLayoutLocked, TRUE);
    // The next group keeps its far edge and only its near edge follows the bar, so the pair covers
    // the same stretch as before.
    CRect rect(*reinterpret_cast<const RECT*>(lParam)), rest = GetGroupRect(*next);
    ScreenToClient(rect);
    (m_Orientation == SideBySide ? rest.left : rest.top) = m_Orientation == SideBySide ? rect.right : rect.bottom;
    PlaceGroup(*group, rect);
    PlaceGroup(*next, rest);
    return TRUE;
}

// --- Where a tab would go

void CZynMainClientAreaWnd::ShowDropHighlight(const CRect* rect)
{
    // An empty rectangle counts as none, so a DropPlace without a target can be passed straight in
    // and takes the highlight away.
    if (!rect || rect->IsRectEmpty()) {
        if (m_pHighlight) {
            m_pHighlight->DestroyWindow();
            m_pHighlight.reset();
        }
        if (theHighlightOwner == m_hWnd)
            theHighlightOwner = nullptr;
        return;
    }
    // The former owner removes its own window, which also clears theHighlightOwner; hence this
    // comes before the new owner is set.
    if (auto* other = theHighlightOwner == m_hWnd ? nullptr : WindowOf<CZynMainClientAreaWnd>(theHighlightOwner))
        other->ShowDropHighlight(nullptr);
    theHighlightOwner = m_hWnd;
    if (m_pHighlight) {
        m_pHighlight->ShowAt(*rect, CZynDragHighlightWnd::FilledRect);
        return;
    }
    m_pHighlight =
        std::make_unique<CZynDragHighlightWnd>(CZynDragHighlightWnd::FilledRect, HighlightColor, HighlightOpacity);
    if (!m_pHighlight->Create(*rect, this, FALSE))
        m_pHighlight.reset();
}

void CZynMainClientAreaWnd::HighlightAsDropTarget(BOOL highlight)
{
    CRect area;
    GetWindowRect(area);
    ShowDropHighlight(highlight ? &area : nullptr);
}

// Near the right or lower edge of the target the drop makes a new group from its far half; over
// the tabs of another group it joins that group, marked by the whole page area; elsewhere the
// rectangle stays empty. While there is only one group the nearer edge picks the direction: 10
// from the right and 200 from the bottom means beside.
CZynMainClientAreaWnd::DropPlace CZynMainClientAreaWnd::FindDropPlace(CZynTabWnd& source, CZynTabWnd& target,
                                                                      CPoint screenPoint) const
{
    CRect rect;
    target.GetWindowRect(rect);
    DropPlace place;
    place.bBeside = m_Orientation == SideBySide ||
                    (m_Orientation == OneGroup && rect.right - screenPoint.x < rect.bottom - screenPoint.y);
    const int toEdge = place.bBeside ? rect.right - screenPoint.x : rect.bottom - screenPoint.y;
    CPoint point = screenPoint;
    target.ScreenToClient(&point);
    if (toEdge <= m_nEdgeStrip) {
        // A group with a single tab can't be split by that same tab: it would only leave an empty
        // group behind.
        if (&target != &source || source.GetRealTabsNum() > 1)
            place.rect = FarHalf(rect, place.bBeside);
    } else if (&target != &source && target.IsPtInTabArea(point)) {
        place.rect = PageOnScreen(target);
    }
    return place;
}

LRESULT CZynMainClientAreaWnd::OnTabGroupMouseMove(WPARAM, LPARAM lParam)
{
    // The dragging group holds the mouse capture, so that is how the source is found.
    auto* source = dynamic_cast<CZynTabWnd*>(CWnd::GetCapture());
    if (!source || !IsTabGroup(source))
        return FALSE;
    // The only tab of the only group has nowhere to go inside this area, so without detaching
    // there is no drag at all.
    m_bOnlyToOtherFrames = m_Groups.size() == 1 && source->GetRealTabsNum() == 1;
    if (m_bOnlyToOtherFrames && !m_bDetachAllowed)
        return FALSE;
    theDragOwner = m_hWnd;
    // Made once, at the first move of a drag; later moves find the window through m_hwndDrag. If
    // none of the dragged tabs can tear off, there is no window and the drag stays inside the
    // frame.
    if (m_bDetachAllowed && !::IsWindow(m_hwndDrag)) {
        std::vector<HWND> children;
        std::vector<int> tabs;
        if (!source->GetSelectedTabs(tabs))
            tabs.push_back(source->GetActiveTab());
        for (int tab : tabs)
            if (auto* child = dynamic_cast<CZynMDIChildWnd*>(source->GetTabWndRaw(tab)); child && child->CanTearOff())
                children.push_back(child->m_hWnd);
        if (!children.empty()) {
            auto* window = new CZynMdiTabDragWnd(*this, *source, std::move(children));
            m_hwndDrag = window->Create() ? window->m_hWnd : nullptr;
        }
    }
    auto* drag = WindowOf<CZynMdiTabDragWnd>(m_hwndDrag);
    const CPoint point = PointOf(lParam);
    CPoint screen = point;
    source->ClientToScreen(&screen);
    if (source->IsPtInTabArea(point)) { // it reorders its tabs by itself
        ShowArrow();
        m_Drop = DropPlace();
        ShowDropHighlight(nullptr);
        if (drag)
            drag->Hide();
        return FALSE;
    }
    CRect area, other(0, 0, 0, 0);
    GetWindowRect(area);
    if (CZynMDIFrameWnd* frame = drag ? drag->GetTargetFrame() : nullptr)
        frame->GetWindowRect(other);
    // Another frame may lie over this area; a point inside it then counts as outside, so that the
    // tab can go there.
    if (area.PtInRect(screen) && !other.PtInRect(screen)) {
        CZynTabWnd* target = TabGroupFromPoint(screen);
        m_Drop = target && !m_bOnlyToOtherFrames ? FindDropPlace(*source, *target, screen) : DropPlace();
        ShowDropHighlight(&m_Drop.rect);
        if (drag)
            drag->Hide();
        ::SetCursor(CZynCommonTools::GetTabDragCursor(this));
        return target != nullptr;
    }
    m_Drop = DropPlace();
    ShowDropHighlight(nullptr);
    if (drag)
        drag->Track(screen);
    else
        ::SetCursor(CZynCommonTools::GetTabDragOutsideCursor(this));
    return TRUE;
}

// --- The drop

void CZynMainClientAreaWnd::EndTabDrag()
{
    m_Drop = DropPlace();
    ShowDropHighlight(nullptr);
    if (theDragOwner == m_hWnd)
        theDragOwner = nullptr;
    // The member is cleared before the window goes, so whatever runs during its destruction no
    // longer finds it here.
    const HWND drag = std::exchange(m_hwndDrag, nullptr);
    if (::IsWindow(drag))
        ::DestroyWindow(drag);
}

LRESULT CZynMainClientAreaWnd::OnCancelTabMove(WPARAM, LPARAM)
{
    EndTabDrag();
    return 0;
}

LRESULT CZynMainClientAreaWnd::OnMoveTabComplete(WPARAM wParam, LPARAM lParam)
{
    auto* source = reinterpret_cast<CZynTabWnd*>(wParam);
    // A copy, since EndTabDrag empties m_Drop. The drag window, too, has to be asked before that
    // call destroys it.
    const DropPlace drop = m_Drop;
    CPoint screen = PointOf(lParam);
    source->ClientToScreen(&screen);
    ShowArrow();
    auto* drag = WindowOf<CZynMdiTabDragWnd>(m_hwndDrag);
    if (drag && drag->IsWindowVisible()) {
        DropOutside(screen);
        return 0;
    }
    EndTabDrag();
    CZynTabWnd* target = TabGroupFromPoint(screen);
    if (m_bOnlyToOtherFrames || !IsTabGroup(source) || !target)
        return 0;
    if (!drop.rect.IsRectEmpty()) {
        // FindDropPlace gives the full page area only for joining a group, so any other rectangle
        // asks for a new one. InsertTabGroup takes just the size from it, which is why screen
        // coordinates will do.
        if (drop.rect != PageOnScreen(*target))
            target = InsertTabGroup(target, drop.rect, drop.bBeside);
    } else {
        const int flags = GetTabGroupMenuFlags();
        CZynMDIFrameWnd* frame = GetMDIFrame();
        const HWND hwnd = m_hWnd;
        // A menu handler can run for long and even destroy this window, so the handle is kept in a
        // local and tested before members are used again.
        if (!flags || (frame && frame->OnShowMDITabContextMenu(screen, DWORD(flags), TRUE)) || !::IsWindow(hwnd))
            return 0;
        if (target == source)
            target = MakeGroupAtSource(*source);
    }
    if (target)
        MoveTabToGroup(source, target);
    return 0;
}

// Used when a tab is dropped on its own group: the group is split in half, beside unless the
// groups are already stacked, and a group with fewer than two tabs gives null, so nothing moves.
CZynTabWnd* CZynMainClientAreaWnd::MakeGroupAtSource(CZynTabWnd& source)
{
    if (source.GetRealTabsNum() < 2)
        return nullptr;
    const BOOL beside = m_Orientation != Stacked;
    return InsertTabGroup(&source, FarHalf(PageOnScreen(source), beside), beside);
}

void CZynMainClientAreaWnd::DropOutside(CPoint)
{
    auto* drag = WindowOf<CZynMdiTabDragWnd>(m_hwndDrag);
    // Everything needed from the drag window is fetched before EndTabDrag destroys it. Handles are
    // kept instead of pointers and looked up again in each round.
    const std::vector<HWND> children = drag->GetChildren();
    HWND target = AfxGetSafeHwnd(drag->GetTargetFrame()); // each document's owner hears of its new place
    const HWND own = AfxGetSafeHwnd(GetMDIFrame());
    CRect rect;
    drag->GetWindowRect(rect);
    EndTabDrag();
    for (HWND childWindow : children) {
        auto* child = WindowOf<CZynMDIChildWnd>(childWindow);
        if (!child)
            continue;
        // Without a target frame the first document is detached into a new one, which becomes the
        // target for the rest. Three tabs dropped on the desktop thus end up together in one
        // frame.
        if (auto* frame = WindowOf<CZynMDIFrameWnd>(target))
            frame->AttachChild(child);
        else if (auto* source = WindowOf<CZynMDIFrameWnd>(own))
            target = AfxGetSafeHwnd(source->DetachChild(child, rect));
    }
    if (::IsWindow(target))
        ::SetForegroundWindow(target);
}
