// The focus, the end of whatever the mouse was doing, the border around the grid.

#include <algorithm>

#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynPaintDC.h"
#include "grid/ZynGridColumnChooser.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridView.h"

void CZynGridCtrl::OnSetFocus(CWnd* oldWnd)
{
    CZynWnd::OnSetFocus(oldWnd);
    m_bFocused = TRUE;
    if (m_bFilterBar && m_nFilterFocusColumn >= 0) {
        CWnd* edit = m_columns.GetColumnFilterEdit(m_nFilterFocusColumn);
        if (edit && edit->IsWindowVisible())
            edit->SetFocus();
    }
    if (!m_edit.ending && ComesFromBeside(this, oldWnd))
        m_edit.interrupted = std::nullopt;
    if (m_edit.interrupted && !m_edit.interrupted->waits)
        PostMessage(WM_COMMAND, MAKEWPARAM(EditId, TypingGoesOn), LPARAM(m_hWnd)); // its owner may go on first
    PlaceInputCaret();
    InvalidateSelection();
    CWnd* edit = m_refs.editedItem && !m_edit.ending ? m_refs.editedItem->GetInPlaceWnd() : nullptr;
    if (AfxGetSafeHwnd(edit)) // still open for a user who comes back from another program or a message
        edit->SetFocus();
}

// Input methods write where a caret is. Their text begins in the chosen cell, where nothing is edited yet: this caret
// is never seen.
void CZynGridCtrl::PlaceInputCaret()
{
    CZynGridItem* item = m_refs.currentItem;
    if (::GetFocus() != m_hWnd)
        return;
    if (!item || !item->IsEditable()) {
        ::DestroyCaret();
        return;
    }
    const CRect rect = item->GetRect();
    const int left = rect.left + ScaleByDpi(GetTextMargin());
    ::CreateCaret(m_hWnd, nullptr, std::max<int>(rect.right - 2 - left, 1), GetTextHeight()); // over the old text
    ::SetCaretPos(left, rect.CenterPoint().y - GetTextHeight() / 2);
}

// What is selected looks another way without the focus, and in some themes the border.
void CZynGridCtrl::InvalidateSelection()
{
    SendMessage(WM_NCPAINT);
    if (CZynGridRow* row = m_virtual.on ? nullptr : m_refs.currentRow) {
        CRect rect = row->GetRect();
        rect.InflateRect(0, ScaleByDpi(2));
        InvalidateRect(&rect, FALSE);
    }
    for (const CZynGridRange& range : m_selection.GetRanges())
        if (IsRangeVisible(range))
            InvalidateRange(range);
    if (!m_mouse.inHandler)
        UpdateWindow();
}

void CZynGridCtrl::OnKillFocus(CWnd* newWnd)
{
    ::DestroyCaret();
    const HWND newFocus = newWnd ? newWnd->m_hWnd : nullptr;
    const HWND chooser = m_chooser.window ? m_chooser.window->m_hWnd : nullptr;
    const BOOL staysHere = newFocus && (::IsChild(m_hWnd, newFocus) || IsWithin(chooser, newFocus) ||
                                        (newWnd == GetParent() && newWnd->IsKindOf(RUNTIME_CLASS(CZynGridView))));
    CZynGridRow* row = m_refs.currentRow;
    if (staysHere || m_edit.ending || (row && !row->CanEndEdit(newWnd))) {
        CZynWnd::OnKillFocus(newWnd);
        return;
    }
    const HWND hwnd = m_hWnd;
    SetEndEditReason(ZynGridEndByFocus);
    if (!EndEditItem(TRUE) && LivesAs(hwnd))
        EndEditItem(FALSE);
    if (!LivesAs(hwnd))
        return;
    m_bFocused = FALSE;
    InvalidateSelection();
    CZynWnd::OnKillFocus(newWnd);
}

void CZynGridCtrl::OnCancelMode()
{
    const HWND hwnd = m_hWnd;
    if (m_columnDrag.column >= 0)
        EndColumnDrag(CPoint(-1, -1), FALSE);
    if (m_mouse.resizing) {
        TrackColumnResize(-1);
        m_mouse.resizing = FALSE;
    }
    if (m_mouse.selecting) {
        KillTimer(ClickTimer);
        m_mouse.pending = FALSE;
        StopSelectItems();
    }
    if (m_columns.GetHighlightColumn() >= 0 || m_columns.GetHighlightButtonColumn() >= 0) {
        m_columns.SetHighlightColumn(-1);
        Invalidate(FALSE);
    }
    ClearHotItem(TRUE);
    if (GetCapture() == this)
        ReleaseCapture();
    if (m_wndInplaceToolTip.GetSafeHwnd())
        m_wndInplaceToolTip.Deactivate();
    // Whoever disables the grid doesn't mean to lose what was typed.
    SetEndEditReason(ZynGridEndByCancelMode);
    if (!EndEditItem(TRUE) && LivesAs(hwnd))
        EndEditItem(FALSE);
    if (LivesAs(hwnd))
        CZynWnd::OnCancelMode();
}

HBRUSH CZynGridCtrl::OnCtlColor(CDC* dc, CWnd* wnd, UINT ctlColor)
{
    const HBRUSH brush = CZynWnd::OnCtlColor(dc, wnd, ctlColor);
    CZynGridItem* item = GetCurSelItem();
    if (!item || !wnd || !item->GetInPlaceWnd() || item->GetInPlaceWnd()->m_hWnd != wnd->m_hWnd)
        return brush;
    const HBRUSH own = item->GetEditBrush(dc);
    return own ? own : brush;
}

// --- The border

void CZynGridCtrl::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* params)
{
    CZynWnd::OnNcCalcSize(calcValidRects, params);
    if (CZynCommonTools::GetBorderType(this) > 0 && !(GetExStyle() & WS_EX_CLIENTEDGE) && !(GetStyle() & WS_BORDER))
        ::InflateRect(&params->rgrc[0], -1, -1);
}

void CZynGridCtrl::OnNcPaint()
{
    if (CZynCommonTools::GetBorderType(this) <= 0)
        return;
    CRect rect;
    GetWindowRect(&rect);
    rect.OffsetRect(-rect.left, -rect.top);
    CZynWindowDC dc(this);
    OnDrawBorder(&dc, rect);
}
