// What the mouse does: it places the caret, selects, and takes selected text elsewhere.

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "editor/ZynEditCtrl.h"
#include "menus/ZynPopupMenu.h"

void CZynEditCtrl::StopMouseSelection()
{
    if (m_nSelectionTimer)
        KillTimer(SelectionTimer);
    m_nSelectionTimer = 0;
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
}

void CZynEditCtrl::OnLButtonDown(UINT nFlags, CPoint point)
{
    const HWND hWnd = m_hWnd;
    if (::GetFocus() != m_hWnd)
        SetFocus();
    if (!::IsWindow(hWnd))
        return;
    const bool bShift = nFlags & MK_SHIFT;
    if (!bShift && (HasSelection() || m_bColumnSelection) && IsPointInSelection(point)) {
        DragText(point);
        return;
    }
    if (m_bOutlining && IsInOutlineMargin(point)) {
        CPoint ptLine(m_rectText.left, point.y);
        const int nOffset = HitTest(ptLine, FALSE, TRUE);
        if (nOffset != -1 && ToggleNodeAtLine(nOffset))
            return;
    }
    if ((nFlags & MK_CONTROL) && m_bHyperlinks && m_nHotLink >= 0 && m_nHotLink < int(m_visibleLinks.size())) {
        const CZynEditHyperlink link = m_visibleLinks[size_t(m_nHotLink)];
        OpenHyperlink(link.m_nOffset, link.m_strUrl);
        return;
    }
    CPoint ptText = point;
    ptText.x = std::max(ptText.x, m_rectText.left);
    const int nOffset = HitTest(ptText, FALSE, TRUE);
    if (nOffset == -1)
        return;
    if (m_bSelectionMargin && IsInLineNumberMargin(point)) {
        SelectLine(nOffset, bShift && HasSelection(), TRUE);
        m_bSelectingLines = TRUE;
    } else {
        m_bSelectingLines = FALSE;
        if (bShift)
            ExtendSelection(nOffset, TRUE);
        else
            SetCaret(nOffset, TRUE, TRUE, TRUE);
        m_nPreferredColumn = m_nCaretColumn;
    }
    m_nMouseAnchor = nOffset;
    SetCapture();
}

void CZynEditCtrl::DragSelection(CPoint point)
{
    const bool bOutside = !m_rectText.PtInRect(point);
    if (bOutside && !m_nSelectionTimer) {
        m_nSelectionTimer = SetTimer(SelectionTimer, m_nSelectionTimerInterval, nullptr);
    } else if (!bOutside && m_nSelectionTimer) {
        KillTimer(SelectionTimer);
        m_nSelectionTimer = 0;
    }
    // Beyond the edges the text goes on by as many lines as the mouse is away.
    if (point.y < m_rectText.top)
        Scroll(VertBar, SB_THUMBTRACK, m_nFirstVisibleLine - 1 - (m_rectText.top - point.y) / (2 * m_nLineHeight),
               TRUE);
    else if (point.y >= m_rectText.bottom)
        Scroll(VertBar, SB_THUMBTRACK,
               std::min(m_nFirstVisibleLine + 1 + (point.y - m_rectText.bottom) / (2 * m_nLineHeight),
                        std::max(m_nFirstVisibleLine, m_nVisibleLineTotal - GetPageLines())),
               TRUE);
    CPoint ptText(point.x, std::clamp(point.y, m_rectText.top, std::max(m_rectText.top, m_rectText.bottom - 1)));
    const int nOffset = HitTest(ptText, FALSE, TRUE);
    if (nOffset == -1)
        return;
    if (m_bColumnSelection) {
        const CPoint ptScrolled(m_nHorzScroll * m_nMaxCharWidth, m_nFirstVisibleLine * m_nLineHeight);
        if (m_ptColumnStart.x == -1) {
            m_nSelStart = m_nCaret;
            m_ptColumnStart = OffsetToPoint(m_nCaret) + ptScrolled;
        }
        SetCaret(nOffset, TRUE, FALSE, FALSE);
        m_nSelEnd = nOffset;
        CPoint ptEnd = m_ptCaret;
        if (std::abs(ptEnd.x - point.x) > m_nMaxCharWidth)
            ptEnd.x = std::max(m_rectText.left, point.x);
        m_ptColumnEnd = ptEnd + ptScrolled + CPoint(0, m_nLineHeight);
        Invalidate(FALSE);
    } else if (m_bSelectingLines) {
        if (nOffset != m_nMouseAnchor)
            SelectLine(nOffset, TRUE, TRUE);
    } else if (nOffset != m_nSelEnd) {
        ExtendSelection(nOffset, TRUE);
        m_nPreferredColumn = m_nCaretColumn;
    }
    m_nMouseAnchor = nOffset;
}

void CZynEditCtrl::OnMouseMove(UINT nFlags, CPoint point)
{
    if ((nFlags & MK_LBUTTON) && ::GetCapture() == m_hWnd) {
        if (!IsIntelliSenseOpen() && m_nLineHeight > 0)
            DragSelection(point);
        return;
    }
    if (!(nFlags & MK_LBUTTON)) {
        if (m_nSelectionTimer)
            StopMouseSelection();
        UpdateToolTip(point);
        TrackOutlineButton(point);
        CZynCommonTools::TrackMouseLeave(this);
    }
    CWnd::OnMouseMove(nFlags, point);
}

void CZynEditCtrl::OnMouseLeave()
{
    ClearHotOutlineButton();
}

void CZynEditCtrl::OnTimer(UINT_PTR nIDEvent)
{
    if (nIDEvent == OutlineTimer) {
        UpdateAutoOutliningRange();
        return;
    }
    if (nIDEvent != SelectionTimer) {
        CWnd::OnTimer(nIDEvent);
        return;
    }
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    PostMessage(WM_MOUSEMOVE, MK_LBUTTON, MAKELPARAM(WORD(point.x), WORD(point.y)));
}

void CZynEditCtrl::OnLButtonUp(UINT nFlags, CPoint point)
{
    const bool bCaptured = ::GetCapture() == m_hWnd;
    StopMouseSelection();
    m_nPreferredColumn = m_nCaretColumn;
    m_bSelectingLines = FALSE;
    if (m_nSelStart != -1 && m_nSelStart == m_nSelEnd)
        RemoveSelection();
    if (bCaptured && !HasSelection() && m_bOutlining) {
        // The box of a collapsed block is selected as a whole.
        CPoint ptText = point;
        const int nOffset = HitTest(ptText);
        const CZynEditRange* pRange = nOffset == -1 ? nullptr : FindCollapsedRange(nOffset);
        if (pRange && point.x >= OffsetToPoint(nOffset).x)
            SetSel(pRange->m_nStart, pRange->m_nEnd + 1, TRUE, TRUE);
    }
    CWnd::OnLButtonUp(nFlags, point);
}

void CZynEditCtrl::OnLButtonDblClk(UINT, CPoint point)
{
    if (IsIntelliSenseOpen())
        return;
    if (m_bOutlining && IsInOutlineMargin(point)) {
        CPoint ptLine(m_rectText.left, point.y);
        const int nLineOffset = HitTest(ptLine, FALSE, TRUE);
        if (nLineOffset != -1)
            ToggleNodeAtLine(nLineOffset);
        return;
    }
    CPoint ptText = point;
    int nOffset = HitTest(ptText, TRUE);
    if (nOffset == -1 || m_text.IsEmpty())
        return;
    if (ptText.x > point.x && nOffset > GetLineStart(nOffset, TRUE))
        nOffset = GetPrevOffset(nOffset); // the caret would go behind the character that was hit
    if (const CZynEditRange* pRange = FindCollapsedRange(nOffset)) {
        ExpandRange(pRange->m_nStart, pRange->m_nEnd);
        return;
    }
    const int nLength = m_text.GetLength();
    const auto isBlank = [&](int n) { return n >= 0 && n < nLength && (m_text[n] == u' ' || m_text[n] == u'\t'); };
    int nStart = nOffset, nEnd = nOffset;
    if (isBlank(nOffset)) {
        while (isBlank(nStart - 1))
            --nStart;
        while (isBlank(nEnd))
            ++nEnd;
        if (nEnd - nStart < 2)
            nStart = nEnd = nOffset;
    } else if (nOffset < nLength && m_text[nOffset] != u'\n') {
        if (!IsWordDelimiter(m_text[nOffset]))
            GetWordBounds(nOffset, nStart, nEnd);
        else
            nEnd = GetNextOffset(nOffset);
    } else if (nOffset > 0 && m_text[nOffset - 1] != u'\n') {
        GetWordBounds(nOffset - 1, nStart, nEnd); // behind the line: its last word
    }
    if (nStart == nEnd)
        SetCaret(nStart);
    else
        SetSel(nStart, nEnd, FALSE, TRUE);
    m_nPreferredColumn = m_nCaretColumn;
}

void CZynEditCtrl::OnRButtonDown(UINT nFlags, CPoint point)
{
    const HWND hWnd = m_hWnd;
    CWnd::OnRButtonDown(nFlags, point);
    if (!::IsWindow(hWnd) || (m_bSelectionMargin && (IsInLineNumberMargin(point) || IsInOutlineMargin(point))))
        return;
    if (::GetFocus() != m_hWnd)
        SetFocus();
    StopMouseSelection();
    if (IsPointInSelection(point))
        return;
    CPoint ptText(std::max(point.x, m_rectText.left), point.y);
    const int nOffset = HitTest(ptText, FALSE, TRUE);
    if (nOffset != -1)
        SetCaret(nOffset);
}

BOOL CZynEditCtrl::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message)
{
    if (CZynPopupMenu::GetActiveMenu() || nHitTest != HTCLIENT || (pWnd && pWnd->m_hWnd != m_hWnd))
        return CWnd::OnSetCursor(pWnd, nHitTest, message);
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    const auto show = [](HCURSOR hCursor) {
        ::SetCursor(hCursor);
        return TRUE;
    };
    const HCURSOR hArrow = ::LoadCursorW(nullptr, IDC_ARROW);
    if (!m_rectText.PtInRect(point)) {
        m_nHotLink = -1;
        if (m_bOutlining && HitTestOutlineButton(point) != -1)
            return show(CZynCommonTools::GetDpiMetrics(this)->GetHandCursor());
        if (m_bSelectionMargin && IsInLineNumberMargin(point))
            return show(CZynCommonTools::GetMarginCursor(this)); // points to the line that a click selects
        return show(hArrow);
    }
    if (IsPointInSelection(point))
        return show(hArrow);
    if (m_bHyperlinks && ::GetCapture() != m_hWnd) {
        CPoint ptText = point;
        const int nOffset = HitTest(ptText, TRUE);
        const bool bOnText = nOffset != -1 && point.x < ptText.x + m_nMaxCharWidth;
        m_nHotLink = bOnText ? HitTestHyperlink(nOffset) : -1;
        if (m_nHotLink != -1 && ::GetAsyncKeyState(VK_CONTROL) < 0)
            return show(CZynCommonTools::GetDpiMetrics(this)->GetHandCursor());
    }
    return show(::LoadCursorW(nullptr, IDC_IBEAM));
}

void CZynEditCtrl::OnCancelMode()
{
    CWnd::OnCancelMode();
    StopMouseSelection();
    ClearHotOutlineButton();
}

// --- Dragging

void CZynEditCtrl::DragText(CPoint point)
{
    CString strText;
    GetSelectedText(strText);
    const size_t nBytes = size_t(strText.GetLength() + 1) * sizeof(WCHAR);
    HGLOBAL hText = ::GlobalAlloc(GMEM_MOVEABLE | GMEM_SHARE, nBytes);
    if (!hText)
        return;
    memcpy(::GlobalLock(hText), LPCTSTR(strText), nBytes);
    ::GlobalUnlock(hText);

    const HWND hWnd = m_hWnd;
    const BOOL bColumns = m_bColumnSelection;
    const CZynEditRange from = GetSelRange();
    m_bDragging = TRUE;
    m_nDropOffset = -1;
    BeginEdit(CZynLastEdit::Other);
    COleDataSource dataSource;
    dataSource.CacheGlobalData(CF_UNICODETEXT, hText);
    const DROPEFFECT allowed = m_bReadOnly ? DROPEFFECT_COPY : DROPEFFECT_COPY | DROPEFFECT_MOVE;
    const DROPEFFECT effect = dataSource.DoDragDrop(allowed);
    if (!::IsWindow(hWnd))
        return;
    m_bDragging = FALSE;
    // A column selection has no one range that could be taken out here.
    if (effect == DROPEFFECT_MOVE && !m_bReadOnly && !bColumns && from.m_nStart != from.m_nEnd) {
        const int nLength = from.m_nEnd - from.m_nStart;
        const int nDropped = m_nDropOffset == -1 ? 0 : m_nDroppedLength;
        const int nShift = nDropped > 0 && m_nDropOffset <= from.m_nStart ? nDropped : 0;
        SetLastActionCode(ZynEditDrop);
        DeleteText(from.m_nStart + nShift, from.m_nEnd + nShift, FALSE);
        if (m_nDropOffset >= from.m_nEnd)
            m_nDropOffset -= nLength;
    }
    if (m_nDropOffset != -1 && !bColumns)
        SetSel(m_nDropOffset, m_nDropOffset + m_nDroppedLength, FALSE, TRUE);
    m_nDropOffset = -1;
    CPoint ptNow;
    ::GetCursorPos(&ptNow);
    ScreenToClient(&ptNow);
    if (effect == DROPEFFECT_NONE && !CZynCommonTools::IsDragDistanceExceeded(point, ptNow)) { // a mere click
        RemoveSelection();
        CPoint ptText = point;
        const int nOffset = HitTest(ptText, FALSE, TRUE);
        if (nOffset != -1)
            MoveCaret(nOffset, TRUE);
    }
    Invalidate(FALSE);
    FinishEdit();
}

DROPEFFECT CZynEditCtrl::OnDragEnter(COleDataObject* pData, DWORD dwKeyState, CPoint point)
{
    if (m_bReadOnly)
        return DROPEFFECT_NONE;
    CreateGrayCaret(2, m_nLineHeight);
    ShowCaret();
    return OnDragOver(pData, dwKeyState, point);
}

DROPEFFECT CZynEditCtrl::OnDragOver(COleDataObject* pData, DWORD dwKeyState, CPoint point)
{
    const bool bText =
        pData->IsDataAvailable(CF_UNICODETEXT) || pData->IsDataAvailable(CLIPFORMAT(GetColumnTextFormat()));
    if (!bText || m_bReadOnly || m_nLineHeight == 0 || point.x < 0 || point.x >= m_rectText.right ||
        point.y < m_rectText.top || point.y >= m_rectText.bottom)
        return DROPEFFECT_NONE;
    if (point.y < m_rectText.top + m_nLineHeight)
        Scroll(VertBar, SB_LINEUP, 0, TRUE);
    else if (point.y >= m_rectText.bottom - m_nLineHeight && m_nFirstVisibleLine + GetPageLines() < m_nVisibleLineTotal)
        Scroll(VertBar, SB_LINEDOWN, 0, TRUE);
    if (point.x < m_rectText.left + m_nMaxCharWidth)
        Scroll(HorzBar, SB_LINEUP, 0, TRUE);
    else if (point.x >= m_rectText.right - m_nMaxCharWidth)
        Scroll(HorzBar, SB_LINEDOWN, 0, TRUE);
    CPoint ptCaret(std::max(point.x, m_rectText.left), point.y);
    HitTest(ptCaret, TRUE, TRUE);
    SetCaretPos(ptCaret);
    return (dwKeyState & MK_CONTROL) ? DROPEFFECT_COPY : DROPEFFECT_MOVE;
}

void CZynEditCtrl::OnDragLeave()
{
    if (m_bReadOnly)
        return;
    if (HasEditFocus())
        CreateEditCaret();
    else
        ::DestroyCaret();
}

BOOL CZynEditCtrl::OnDrop(COleDataObject* pData, DROPEFFECT, CPoint point)
{
    OnDragLeave();
    const bool bColumns = pData->IsDataAvailable(CLIPFORMAT(GetColumnTextFormat()));
    if (m_bReadOnly || (!bColumns && !pData->IsDataAvailable(CF_UNICODETEXT)))
        return FALSE;
    CPoint ptText(std::max(point.x, m_rectText.left), point.y);
    const int nOffset = HitTest(ptText, FALSE, TRUE);
    const CZynEditRange range = GetSelRange();
    const bool bOnItself = HasSelection() && nOffset >= range.m_nStart && nOffset <= range.m_nEnd;
    if (nOffset == -1 || (m_bDragging && !m_bColumnSelection && bOnItself) ||
        (m_bColumnSelection && IsPointInSelection(point))) {
        OnOperationFailed(ZynEditDropRefused);
        return FALSE;
    }
    BeginEdit(CZynLastEdit::Other);
    SetLastActionCode(ZynEditDrop);
    const int nLength = m_text.GetLength();
    const BOOL bDropped = PasteFromDataObject(pData, nOffset, TRUE, FALSE, TRUE, TRUE);
    if (bDropped) {
        m_nDropOffset = nOffset;
        m_nDroppedLength = m_text.GetLength() - nLength;
        if (!m_bDragging) {
            SetSel(nOffset, nOffset + m_nDroppedLength, FALSE, TRUE);
            SetFocus();
            m_nDropOffset = -1;
        }
    }
    FinishEdit();
    return bDropped;
}
