/*
 * Refuses data that isn't a planner's, passes the rest on to the base class, and scrolls the
 * control during the drag. OnDragOver drives the scrolling through ScrollAtEdge, which waits out a
 * delay before each line. Entering, leaving and dropping end it.
 */
#include "planner/ZynPlannerDropTarget.h"

#include "core/ZynWindowGuard.h"
#include "planner/ZynPlannerManagerCtrl.h"

namespace
{

constexpr DWORD ScrollDelay = 50; // before the first line, and between lines
constexpr UINT NoScroll = 0xFFFF;

// Below 0 at the first edge, above 0 at the last one.
int GetSide(int position, int first, int last, int firstInset, int lastInset)
{
    if (position < first || position >= last)
        return 0;
    // Where the insets overlap, the first edge wins.
    return position < first + firstInset ? -1 : position >= last - lastInset ? 1 : 0;
}

// 0xFF stands for no movement in a direction. Neither direction moving thus gives 0xFFFF, which is
// NoScroll.
BYTE GetCode(int side)
{
    return side < 0 ? SB_LINEUP : side > 0 ? SB_LINEDOWN : 0xFF;
}

}

DROPEFFECT CZynPlannerDropTarget::OnDragEnter(CWnd* window, COleDataObject* data, DWORD keyState, CPoint point)
{
    StopScrolling();
    return CZynPlannerManagerCtrl::IsPlannerDataAvailable(data)
               ? CZynDropTarget::OnDragEnter(window, data, keyState, point)
               : DROPEFFECT_NONE;
}

DROPEFFECT CZynPlannerDropTarget::OnDragOver(CWnd* window, COleDataObject* data, DWORD keyState, CPoint point)
{
    if (!CZynPlannerManagerCtrl::IsPlannerDataAvailable(data))
        return DROPEFFECT_NONE;
    // Scrolling can make the host destroy the window, so it is tested before the base class gets
    // it.
    const CZynWindowGuard alive(window);
    ScrollAtEdge(point); // the host hears of other days
    return alive.IsAlive() ? CZynDropTarget::OnDragOver(window, data, keyState, point) : DROPEFFECT_NONE;
}

void CZynPlannerDropTarget::OnDragLeave(CWnd* window)
{
    StopScrolling();
    CZynDropTarget::OnDragLeave(window);
}

DROPEFFECT CZynPlannerDropTarget::OnDropEx(CWnd* window, COleDataObject* data, DROPEFFECT effect, DROPEFFECT allowed,
                                           CPoint point)
{
    StopScrolling();
    return CZynPlannerManagerCtrl::IsPlannerDataAvailable(data)
               ? CZynDropTarget::OnDropEx(window, data, effect, allowed, point)
               : DROPEFFECT_NONE;
}

// --- Scrolling

UINT CZynPlannerDropTarget::GetScrollCode(CPoint point) const
{
    const CRect rect = m_control.GetDragScrollRect();
    const CRect insets = m_control.GetDragScrollInsets(); // none unless the host wants it to scroll
    if (!rect.PtInRect(point))
        return NoScroll;
    // The low byte is horizontal, the high one vertical: the middle of the top edge gives 0x00FF.
    return MAKEWORD(GetCode(GetSide(point.x, rect.left, rect.right, insets.left, insets.right)),
                    GetCode(GetSide(point.y, rect.top, rect.bottom, insets.top, insets.bottom)));
}

void CZynPlannerDropTarget::ScrollAtEdge(CPoint point)
{
    const UINT code = GetScrollCode(point);
    // With FALSE the control is only asked whether it could scroll that way; at the end of its
    // range the timer stops.
    if (code == NoScroll || !m_control.OnScroll(code, 0, FALSE)) {
        StopScrolling();
        return;
    }
    const DWORD now = ::GetTickCount();
    // Another direction starts the delay afresh, so crossing an edge briefly doesn't scroll.
    if (std::exchange(m_nScrollCode, code) != code) {
        // The signed difference below still works when the tick count wraps around.
        m_dwNextScroll = now + ScrollDelay;
        m_control.SetTimer(ScrollTimer, ScrollDelay, nullptr);
    } else if (int(now - m_dwNextScroll) >= 0) {
        m_dwNextScroll = now + ScrollDelay;
        m_control.OnScroll(code, 0, TRUE);
    }
}

void CZynPlannerDropTarget::StopScrolling()
{
    if (std::exchange(m_nScrollCode, 0) && m_control.m_hWnd)
        m_control.KillTimer(ScrollTimer);
}
