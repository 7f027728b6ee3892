// What the mouse does: it places the caret, selects, and takes selected text elsewhere.

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "editor/ZynEditCtrl.h"
#include "menus/ZynPopupMenu.h"

// Turns mouse messages into caret moves, selections and OLE drags. A press outside the selection
// places the caret and takes the capture; moves then go to DragSelection until the button is
// released, and a timer posts more of them while the mouse rests outside the text. A press inside
// the selection runs DragText, which waits in DoDragDrop. If the drop lands in the same control,
// OnDrop runs within that wait and leaves m_nDropOffset and m_nDroppedLength, from which DragText
// completes the move.
void CZynEditCtrl::StopMouseSelection()
{
    if (m_nSelectionTimer)
        KillTimer(SelectionTimer);
    m_nSelectionTimer = 0;
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
}

void CZynEditCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    // SetFocus runs focus handlers that may destroy the window, so a saved handle is tested before
    // going on.
    const HWND window = m_hWnd;
    if (::GetFocus() != m_hWnd)
        SetFocus();
    if (!::IsWindow(window) || m_splitBoxes.OnMouseDown(point))
        return;
    const bool shift = flags & MK_SHIFT;
    // With Shift held, a press in the selection changes its extent instead of dragging the text.
    if (!shift && (HasSelection() || m_bColumnSelection) && IsPointInSelection(point)) {
        DragText(point);
        return;
    }
    if (m_bOutlining && IsInOutlineMargin(point)) {
        // The margin holds no text, so the hit test is made at the left edge of the text in the
        // same row.
        CPoint linePoint(m_rectText.left, point.y);
        const int offset = HitTest(linePoint, FALSE, TRUE);
        if (offset != -1 && ToggleNodeAtLine(offset))
            return;
    }
    if ((flags & MK_CONTROL) && m_bHyperlinks && m_nHotLink >= 0 && m_nHotLink < int(m_visibleLinks.size())) {
        // Copied because OpenHyperlink can let messages run that rebuild m_visibleLinks. The range
        // test above is needed as m_nHotLink dates from the last OnSetCursor.
        const CZynEditHyperlink link = m_visibleLinks[size_t(m_nHotLink)];
        OpenHyperlink(link.m_nOffset, link.m_strUrl);
        return;
    }
    CPoint textPoint = point;
    textPoint.x = std::max(textPoint.x, m_rectText.left);
    const int offset = HitTest(textPoint, FALSE, TRUE);
    if (offset == -1)
        return;
    if (m_bSelectionMargin && IsInLineNumberMargin(point)) {
        SelectLine(offset, shift && HasSelection(), TRUE);
        m_bSelectingLines = TRUE;
    } else {
        m_bSelectingLines = FALSE;
        if (shift)
            ExtendSelection(offset, TRUE);
        else
            SetCaret(offset);
    }
    // The offset last reached by the mouse; DragSelection compares with it when selecting lines
    // and updates it on each move.
    m_nMouseAnchor = offset;
    SetCapture();
}

// Runs for each move with the capture, real or posted by the timer. Outside the text it scrolls
// one line plus one for every two line heights of distance: with lines of 16 pixels, a mouse 70
// pixels above the top gives 1 + 70 / 32 = 3 lines. The caller makes sure that m_nLineHeight is
// not 0, as it is a divisor here.
void CZynEditCtrl::DragSelection(CPoint point)
{
    const bool outside = !m_rectText.PtInRect(point);
    // The timer runs just while the mouse is outside, where a resting mouse sends no moves of its
    // own.
    if (outside && !m_nSelectionTimer) {
        m_nSelectionTimer = SetTimer(SelectionTimer, m_nSelectionTimerInterval, nullptr);
    } else if (!outside && m_nSelectionTimer) {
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
    // The bottom edge lies outside the rectangle, hence the - 1. The inner max keeps the upper
    // limit from falling below the lower one in a window without height, which std::clamp does not
    // allow.
    CPoint textPoint(point.x, std::clamp(point.y, m_rectText.top, std::max(m_rectText.top, m_rectText.bottom - 1)));
    const int offset = HitTest(textPoint, FALSE, TRUE);
    if (offset == -1)
        return;
    if (m_bColumnSelection) {
        // The corners of a column selection are stored with the scroll position added, so they
        // stay on the same text when the view scrolls during the drag.
        const CPoint scrolledPoint(m_nHorzScroll * m_nMaxCharWidth, m_nFirstVisibleLine * m_nLineHeight);
        // An x of -1 marks a column selection that has no start corner yet; the caret supplies it.
        if (m_ptColumnStart.x == -1) {
            m_nSelStart = m_nCaret;
            m_ptColumnStart = OffsetToPoint(m_nCaret) + scrolledPoint;
        }
        SetCaret(offset, TRUE, FALSE, FALSE);
        m_nSelEnd = offset;
        CPoint endPoint = m_ptCaret;
        // If the caret ends up more than a character away, as on a line shorter than the column,
        // the mouse gives the x instead, so the block can reach past the end of a line.
        if (std::abs(endPoint.x - point.x) > m_nMaxCharWidth)
            endPoint.x = std::max(m_rectText.left, point.x);
        // One line height is added so that the block includes the row the caret is in.
        m_ptColumnEnd = endPoint + scrolledPoint + CPoint(0, m_nLineHeight);
        Invalidate(FALSE);
    } else if (m_bSelectingLines) {
        if (offset != m_nMouseAnchor)
            SelectLine(offset, TRUE, TRUE);
    } else if (offset != m_nSelEnd) {
        ExtendSelection(offset, TRUE);
    }
    m_nMouseAnchor = offset;
}

void CZynEditCtrl::OnMouseMove(UINT flags, CPoint point)
{
    if ((flags & MK_LBUTTON) && ::GetCapture() == m_hWnd) {
        if (!IsIntelliSenseOpen() && m_nLineHeight > 0)
            DragSelection(point);
        return;
    }
    if (!(flags & MK_LBUTTON)) {
        // The timer still running without the button means that the release never arrived here;
        // this ends the selection in its place.
        if (m_nSelectionTimer)
            StopMouseSelection();
        UpdateToolTip(point);
        TrackOutlineButton(point);
        CZynCommonTools::TrackMouseLeave(this);
    }
    CWnd::OnMouseMove(flags, point);
}

void CZynEditCtrl::OnMouseLeave()
{
    ClearHotOutlineButton();
}

void CZynEditCtrl::OnTimer(UINT_PTR idEvent)
{
    if (idEvent == OutlineTimer) {
        KillTimer(OutlineTimer);
        ReadOutlineOn(); // and sets it again when there is more
        return;
    }
    if (idEvent != SelectionTimer) {
        CWnd::OnTimer(idEvent);
        return;
    }
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    // Posts a move at the real cursor position, so that DragSelection scrolls on under a resting
    // mouse. The WORD casts keep the low 16 bits, and a negative coordinate such as -5 is read
    // back with its sign.
    PostMessage(WM_MOUSEMOVE, MK_LBUTTON, MAKELPARAM(WORD(point.x), WORD(point.y)));
}

void CZynEditCtrl::OnLButtonUp(UINT flags, CPoint point)
{
    // Read before StopMouseSelection, which gives up the capture.
    const bool captured = ::GetCapture() == m_hWnd;
    StopMouseSelection();
    m_nPreferredX = GetCaretX();
    m_bSelectingLines = FALSE;
    // A press and release at one place leaves start equal to end; that is no selection and is
    // cleared.
    if (m_nSelStart != -1 && m_nSelStart == m_nSelEnd)
        RemoveSelection();
    if (captured && !HasSelection() && m_bOutlining) {
        // The box of a collapsed block is selected as a whole.
        CPoint textPoint = point;
        const int offset = HitTest(textPoint);
        const CZynEditRange* range = offset == -1 ? nullptr : FindCollapsedRange(offset);
        // The range's m_nEnd is its last character while SetSel wants the position behind it,
        // hence the + 1.
        if (range && point.x >= OffsetToPoint(offset).x)
            SetSel(range->m_nStart, range->m_nEnd + 1, TRUE, TRUE);
    }
    CWnd::OnLButtonUp(flags, point);
}

void CZynEditCtrl::OnLButtonDblClk(UINT, CPoint point)
{
    if (IsIntelliSenseOpen() || m_splitBoxes.OnDoubleClick(point))
        return;
    if (m_bOutlining && IsInOutlineMargin(point)) {
        CPoint linePoint(m_rectText.left, point.y);
        const int lineOffset = HitTest(linePoint, FALSE, TRUE);
        if (lineOffset != -1)
            ToggleNodeAtLine(lineOffset);
        return;
    }
    CPoint textPoint = point;
    int offset = HitTest(textPoint, TRUE);
    if (offset == -1 || m_text.IsEmpty())
        return;
    if (textPoint.x > point.x && offset > GetLineStart(offset, TRUE))
        offset = GetPrevOffset(offset); // the caret would go behind the character that was hit
    // Tested before the word logic, so that a double click on a collapsed block opens it.
    if (const CZynEditRange* range = FindCollapsedRange(offset)) {
        ExpandRange(range->m_nStart, range->m_nEnd);
        return;
    }
    const int length = m_text.GetLength();
    // Checks the bounds itself, so the loops below can run to either end of the text.
    const auto isBlank = [&](int n) { return n >= 0 && n < length && (m_text[n] == u' ' || m_text[n] == u'\t'); };
    int start = offset, end = offset;
    if (isBlank(offset)) {
        while (isBlank(start - 1))
            --start;
        while (isBlank(end))
            ++end;
        // A single blank gives just a caret, a longer run is selected: in "a  b" offset 1 selects
        // 1 to 3, in "a b" it does not.
        if (end - start < 2)
            start = end = offset;
    } else if (offset < length && m_text[offset] != u'\n') {
        // A delimiter is selected by itself, other characters as the word around them.
        if (!IsWordDelimiter(m_text[offset]))
            GetWordBounds(offset, start, end);
        else
            end = GetNextOffset(offset);
    } else if (offset > 0 && m_text[offset - 1] != u'\n' && !FindCollapsedRange(offset - 1)) {
        GetWordBounds(offset - 1, start, end); // behind the line: its last word
    }
    if (start == end)
        SetCaret(start);
    else
        SetSel(start, end, FALSE, TRUE);
}

void CZynEditCtrl::OnRButtonDown(UINT flags, CPoint point)
{
    const HWND window = m_hWnd;
    CWnd::OnRButtonDown(flags, point);
    if (!::IsWindow(window) || (m_bSelectionMargin && (IsInLineNumberMargin(point) || IsInOutlineMargin(point))))
        return;
    if (::GetFocus() != m_hWnd && !TakeFocus(this))
        return;
    StopMouseSelection();
    // A right click inside the selection keeps it, so that a menu opened there can act on it;
    // elsewhere the caret moves to the click.
    if (IsPointInSelection(point))
        return;
    CPoint textPoint(std::max(point.x, m_rectText.left), point.y);
    const int offset = HitTest(textPoint, FALSE, TRUE);
    if (offset != -1)
        SetCaret(offset);
}

BOOL CZynEditCtrl::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    if (CZynPopupMenu::GetActiveMenu() || hitTest != HTCLIENT || (window && window->m_hWnd != m_hWnd))
        return CWnd::OnSetCursor(window, hitTest, message);
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    const auto show = [](HCURSOR cursor) {
        ::SetCursor(cursor);
        return TRUE;
    };
    const HCURSOR arrow = ::LoadCursorW(nullptr, IDC_ARROW);
    if (!m_rectText.PtInRect(point)) {
        // Outside the text no link can be hot, so a later Ctrl and click in a margin opens
        // nothing.
        m_nHotLink = -1;
        if (m_splitBoxes.OnSetCursor(point))
            return TRUE;
        if (m_bOutlining && HitTestOutlineButton(point) != -1)
            return show(CZynCommonTools::GetDpiMetrics(this)->GetHandCursor());
        if (m_bSelectionMargin && IsInLineNumberMargin(point))
            return show(CZynCommonTools::GetMarginCursor(this)); // points to the line that a click selects
        return show(arrow);
    }
    if (IsPointInSelection(point))
        return show(arrow);
    if (m_bHyperlinks && ::GetCapture() != m_hWnd) {
        CPoint textPoint = point;
        const int offset = HitTest(textPoint, TRUE);
        // HitTest moves textPoint to the caret position it chose. A mouse more than a character to
        // the right of that lies in the empty space behind the line.
        const bool onText = offset != -1 && point.x < textPoint.x + m_nMaxCharWidth;
        // Set without Ctrl too, because the tool tip needs it; Ctrl decides just about the hand
        // cursor.
        m_nHotLink = onText ? HitTestHyperlink(offset) : -1;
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
    CString text;
    GetSelectedText(text);
    // One more character for the closing null, which CF_UNICODETEXT requires.
    const size_t bytes = size_t(text.GetLength() + 1) * sizeof(WCHAR);
    HGLOBAL memory = ::GlobalAlloc(GMEM_MOVEABLE | GMEM_SHARE, bytes);
    if (!memory)
        return;
    memcpy(::GlobalLock(memory), LPCTSTR(text), bytes);
    ::GlobalUnlock(memory);

    const HWND window = m_hWnd;
    const BOOL columns = m_bColumnSelection;
    // Position, text and total length are noted now, to find the dragged text again if the
    // document changes during the drag.
    CZynEditRange from = GetSelRange();
    const CString dragged = GetRange(from.m_nStart, from.m_nEnd);
    const int lengthThen = GetLength();
    m_bDragging = TRUE;
    m_ptDragStart = point;
    m_nDropOffset = -1;
    // Opens an edit around the whole drag, so that the drop and the later deletion belong
    // together; the FinishEdit at the end closes it.
    BeginEdit(CZynLastEdit::Drop);
    COleDataSource dataSource;
    // The data source takes over the memory and frees it, so it must not be freed here.
    dataSource.CacheGlobalData(CF_UNICODETEXT, memory);
    // A read-only editor offers a copy alone, as its text cannot be taken out.
    const DROPEFFECT allowed = m_bReadOnly ? DROPEFFECT_COPY : DROPEFFECT_COPY | DROPEFFECT_MOVE;
    const DROPEFFECT effect = dataSource.DoDragDrop(allowed);
    if (!::IsWindow(window))
        return;
    m_bDragging = FALSE;
    m_ptDragStart.reset();
    // Another editor of the same document may have taken it, and this one has followed.
    const auto isThere = [&] { return GetRange(from.m_nStart, from.m_nEnd) == dragged; };
    // The drop went elsewhere, yet the text is no longer in its place. If 3 characters came in
    // before it, a range of 10 to 13 is tried at 13 to 16; if the text is not there either, the
    // range becomes empty and nothing is deleted.
    if (m_nDropOffset == -1 && !isThere()) {
        from.m_nStart += GetLength() - lengthThen;
        from.m_nEnd += GetLength() - lengthThen;
        if (!isThere())
            from.m_nEnd = from.m_nStart;
    }
    // A column selection has no one range that could be taken out here.
    if (effect == DROPEFFECT_MOVE && !m_bReadOnly && !columns && from.m_nStart != from.m_nEnd) {
        const int length = from.m_nEnd - from.m_nStart;
        const int dropped = m_nDropOffset == -1 ? 0 : m_nDroppedLength;
        // Text dropped at or before the old place pushes it down: moving 10 to 14 to offset 4
        // inserts 4 characters, so 14 to 18 must be deleted.
        const int shift = dropped > 0 && m_nDropOffset <= from.m_nStart ? dropped : 0;
        SetLastActionCode(ZynEditDrop);
        if (m_nDropOffset == -1 && GetLength() != lengthThen && m_nUndoPos > 0)
            m_undo[size_t(m_nUndoPos - 1)]->m_bGroup = TRUE; // the other editor's part of one move
        const int start = from.m_nStart + shift;
        int top = m_nFirstVisibleOffset;
        if (DeleteText(start, start + length, FALSE)) {
            // Dropped behind the old place, the text moves up by the deletion: with 10 to 14
            // dropped at 20, it ends up at 16.
            if (m_nDropOffset >= from.m_nEnd)
                m_nDropOffset -= length;
            // Takes off just the deleted characters that stood before the first visible one: with
            // start 10 and length 4, a top of 30 becomes 26 and a top of 12 becomes 10.
            top -= std::clamp(top - start, 0, length);
        }
        if (m_nDropOffset != -1) // what the user sees under the mouse stays there
            Scroll(VertBar, SB_THUMBTRACK, OffsetToLine(top, TRUE), TRUE);
    }
    if (m_nDropOffset != -1 && !columns)
        SetSel(m_nDropOffset, m_nDropOffset + m_nDroppedLength, FALSE, TRUE);
    if (m_nDropOffset != -1 && m_bColumnSelection && m_nSelStart != -1) { // what was dropped above has moved it
        const CPoint scrolledPoint(m_nHorzScroll * m_nMaxCharWidth, m_nFirstVisibleLine * m_nLineHeight);
        m_ptColumnStart = OffsetToPoint(m_nSelStart) + scrolledPoint;
        m_ptColumnEnd = OffsetToPoint(m_nSelEnd) + scrolledPoint + CPoint(0, m_nLineHeight);
    }
    m_nDropOffset = -1;
    CPoint nowPoint;
    ::GetCursorPos(&nowPoint);
    ScreenToClient(&nowPoint);
    // OnLButtonDown went straight into the drag without placing the caret, so a press that moved
    // nowhere does it now.
    if (effect == DROPEFFECT_NONE && !CZynCommonTools::IsDragDistanceExceeded(point, nowPoint)) { // a mere click
        RemoveSelection();
        CPoint textPoint = point;
        const int offset = HitTest(textPoint, FALSE, TRUE);
        if (offset != -1)
            MoveCaret(offset, TRUE);
    }
    Invalidate(FALSE);
    FinishEdit();
}

DROPEFFECT CZynEditCtrl::OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point)
{
    if (m_bReadOnly)
        return DROPEFFECT_NONE;
    // A gray caret shows where the text would land; OnDragOver moves it along and OnDragLeave
    // replaces or removes it.
    CreateGrayCaret(2, m_nLineHeight);
    ShowCaret();
    return OnDragOver(data, keyState, point);
}

// The zones lie inside the text, one line high and one character wide, so a drag can scroll before
// the mouse leaves the window. Both directions may scroll in one call.
void CZynEditCtrl::ScrollAtEdge(CPoint point)
{
    if (point.y < m_rectText.top + m_nLineHeight)
        Scroll(VertBar, SB_LINEUP, 0, TRUE);
    else if (point.y >= m_rectText.bottom - m_nLineHeight && m_nFirstVisibleLine + GetPageLines() < m_nVisibleLineTotal)
        Scroll(VertBar, SB_LINEDOWN, 0, TRUE);
    if (point.x < m_rectText.left + m_nMaxCharWidth)
        Scroll(HorzBar, SB_LINEUP, 0, TRUE);
    else if (point.x >= m_rectText.right - m_nMaxCharWidth)
        Scroll(HorzBar, SB_LINEDOWN, 0, TRUE);
}

DROPEFFECT CZynEditCtrl::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    const bool text = data->IsDataAvailable(CF_UNICODETEXT) || data->IsDataAvailable(CLIPFORMAT(GetColumnTextFormat()));
    if (!text || m_bReadOnly || m_nLineHeight == 0 || point.x < 0 || point.x >= m_rectText.right ||
        point.y < m_rectText.top || point.y >= m_rectText.bottom)
        return DROPEFFECT_NONE;
    if (m_ptDragStart && CZynCommonTools::IsDragDistanceExceeded(*m_ptDragStart, point))
        m_ptDragStart.reset();
    if (!m_ptDragStart) // a slow click scrolls nothing away under the mouse
        ScrollAtEdge(point);
    CPoint caretPoint(std::max(point.x, m_rectText.left), point.y);
    // HitTest moves caretPoint to a real caret position, which is then shown as the place of the
    // drop.
    HitTest(caretPoint, TRUE, TRUE);
    SetCaretPos(caretPoint);
    return (keyState & MK_CONTROL) ? DROPEFFECT_COPY : DROPEFFECT_MOVE;
}

void CZynEditCtrl::OnDragLeave()
{
    if (m_bReadOnly)
        return;
    // The normal caret returns if the editor has the focus; otherwise the one made for the drag
    // must go.
    if (HasEditFocus())
        CreateEditCaret();
    else
        ::DestroyCaret();
}

// As a click does: commands go to the document that is written in.
static void ActivateDocumentOf(const CWnd& control)
{
    // Without a view as parent both pointers are null and nothing happens. The MDI child is
    // activated before its view.
    auto* view = DYNAMIC_DOWNCAST(CView, control.GetParent());
    CFrameWnd* frame = view ? view->GetParentFrame() : nullptr;
    if (auto* child = DYNAMIC_DOWNCAST(CMDIChildWnd, frame); child && child->GetMDIFrame()->MDIGetActive() != child)
        child->MDIActivate();
    if (frame && frame->GetActiveView() != view)
        frame->SetActiveView(view);
}

BOOL CZynEditCtrl::OnDrop(COleDataObject* data, DROPEFFECT, CPoint point)
{
    // OLE sends no leave after a drop, so the drag caret is cleared away here.
    OnDragLeave();
    const bool columns = data->IsDataAvailable(CLIPFORMAT(GetColumnTextFormat()));
    if (m_bReadOnly || (!columns && !data->IsDataAvailable(CF_UNICODETEXT)))
        return FALSE;
    CPoint textPoint(std::max(point.x, m_rectText.left), point.y);
    const int offset = HitTest(textPoint, FALSE, TRUE);
    const CZynEditRange range = GetSelRange();
    // Both ends count, because moving text to its own edge would change nothing.
    const bool onItself = HasSelection() && offset >= range.m_nStart && offset <= range.m_nEnd;
    if (offset == -1 || (m_bDragging && !m_bColumnSelection && onItself) ||
        (m_bColumnSelection && IsPointInSelection(point))) {
        OnOperationFailed(ZynEditDropRefused);
        return FALSE;
    }
    BeginEdit(CZynLastEdit::Drop);
    SetLastActionCode(ZynEditDrop);
    const int length = m_text.GetLength();
    const BOOL dropped = PasteFromDataObject(data, offset, TRUE, FALSE, TRUE, TRUE);
    if (dropped) {
        m_nDropOffset = offset;
        // Measured by the growth of the text, as the paste may insert another length than the
        // source held.
        m_nDroppedLength = m_text.GetLength() - length;
        // During a drag of its own, DragText still needs m_nDropOffset and sets the selection
        // itself; for text from elsewhere the work is finished and reset here.
        if (!m_bDragging) {
            SetSel(offset, offset + m_nDroppedLength, FALSE, TRUE);
            ActivateDocumentOf(*this);
            SetFocus();
            m_nDropOffset = -1;
        }
    }
    FinishEdit();
    return dropped;
}
