// The caret, the selection, and the keys that move them.

#include <algorithm>

#include "editor/ZynEditCtrl.h"

// --- Caret

CSize CZynEditCtrl::GetCaretSize() const
{
    return CSize(m_bOverwrite ? m_nMaxCharWidth : 2, m_nLineHeight);
}

// Also serves to change the caret's shape: Windows drops the old caret when a new one is created.
// A new caret starts hidden, hence ShowCaret at the end.
void CZynEditCtrl::CreateEditCaret()
{
    const CSize size = GetCaretSize();
    CreateSolidCaret(size.cx, size.cy);
    UpdateCaretPos();
    ShowCaret();
}

void CZynEditCtrl::UpdateCaretPos()
{
    // Point, column and line are brought up to date even without the focus, because the movements
    // below reckon with them. The system caret and the events to readers have to wait for the
    // focus.
    m_ptCaret = OffsetToPoint(m_nCaret, &m_nCaretColumn, &m_nCaretLine);
    if (!HasEditFocus() || !IsCaretAllowed())
        return;
    TellReaders();
    const bool seen = m_ptCaret.y >= m_rectText.top && m_ptCaret.y < m_rectText.bottom &&
                      m_ptCaret.x >= m_rectText.left && m_ptCaret.x < m_rectText.right;
    // A caret outside the text area is parked off the window instead of being hidden, which leaves
    // the balance of ShowCaret and HideCaret alone. m_ptCaret keeps the true place, and OnKeyDown
    // tests that one.
    SetCaretPos(seen ? m_ptCaret : CPoint(-100, -100));
}

// The caret movements end here. The offset is clamped to the text and taken to the start of a
// collapsed block, so the caret may land elsewhere than asked: callers that need the place must
// read m_nCaret afterwards. FALSE comes back just while m_bSettingText is set.
BOOL CZynEditCtrl::SetCaret(int offset, BOOL scroll, BOOL redraw, BOOL clearSelection)
{
    if (m_bSettingText)
        return FALSE;
    m_nCaret = std::clamp(offset, 0, m_text.GetLength());
    if (const CZynEditRange* range = FindCollapsedRange(m_nCaret)) // on the block, not in it
        m_nCaret = range->m_nStart;

    // RemoveSelection is told to keep the caret, otherwise it would move it to an end of the old
    // selection and undo the line above.
    if (clearSelection && (m_nSelStart != -1 || m_ptColumnStart.x != -1))
        RemoveSelection(FALSE, TRUE, redraw);
    // Without a window or a line height there is nothing to measure or scroll. Line and column are
    // still worked out from the text, while m_nPreferredX keeps its old value.
    if (!m_hWnd || m_nLineHeight == 0) {
        m_nCaretLine = OffsetToLine(m_nCaret, TRUE);
        m_nCaretColumn = OffsetToColumn(m_nCaret);
        return TRUE;
    }
    if (scroll && !m_rectText.IsRectEmpty()) {
        // Starts as the present position. OffsetToPoint gets its address, and a value that comes
        // back changed is the position to scroll to.
        int horzScroll = m_nHorzScroll;
        int line = 0;
        OffsetToPoint(m_nCaret, nullptr, &line, &horzScroll);
        if (horzScroll != m_nHorzScroll)
            Scroll(HorzBar, SB_THUMBTRACK, horzScroll, TRUE);
        if (line < m_nFirstVisibleLine)
            Scroll(VertBar, SB_THUMBTRACK, line, TRUE);
        else if (line >= m_nFirstVisibleLine + GetPageLines())
            Scroll(VertBar, SB_THUMBTRACK, line - GetPageLines() + 1, TRUE);
    }
    // Must follow the scrolling, since the caret's point in the window depends on both scroll
    // positions.
    UpdateCaretPos();
    UpdateCurrentLineRect(TRUE);
    // Whatever sets the caret also sets the x that Up and Down aim for. Code that has to keep the
    // old x saves it before and puts it back, as MoveToLine and OnKeyDown do.
    m_nPreferredX = GetCaretX();
    return TRUE;
}

// MakeSelection sets m_bExtending around a movement, and the selection then survives. That is how
// the same movement methods serve both the plain keys and those with Shift.
BOOL CZynEditCtrl::MoveCaret(int offset, BOOL redraw)
{
    return SetCaret(offset, TRUE, redraw, !m_bExtending);
}

// Offset just names the line to go to: its y is taken, and the place within the line comes from a
// hit test at the preferred x.
BOOL CZynEditCtrl::MoveToLine(int offset, BOOL redraw)
{
    const int x = m_nPreferredX;
    // The preferred x doesn't count the horizontal scrolling, a window point does. With x 200, a
    // text area from 40 and 3 units of 10 pixels scrolled away, the hit test is made at 200 + 40 -
    // 30 = 210.
    CPoint point(x + m_rectText.left - m_nHorzScroll * m_nMaxCharWidth, OffsetToPoint(offset).y);
    const BOOL moved = MoveCaret(HitTest(point, FALSE, TRUE), redraw);
    // SetCaret has just replaced it with the x where the caret landed. Putting it back lets the
    // caret pass a short line and return to its old column in the next long one.
    m_nPreferredX = x;
    return moved;
}

BOOL CZynEditCtrl::ToggleOverwriteMode()
{
    if (m_bReadOnly) {
        OnOperationFailed(ZynEditOverwriteReadOnly);
        return FALSE;
    }
    SetOverwriteMode(!m_bOverwrite);
    return TRUE;
}

void CZynEditCtrl::SetOverwriteMode(BOOL overwrite)
{
    m_bOverwrite = overwrite;
    // The shape of an existing caret can't be changed, so a new one is created. This waits for the
    // focus, because all windows of a thread share one caret; OnSetFocus creates it with the new
    // shape later.
    if (m_hWnd && HasEditFocus() && IsCaretAllowed())
        CreateEditCaret();
}

BOOL CZynEditCtrl::GetOverwriteMode() const
{
    return m_bOverwrite;
}

void CZynEditCtrl::OnSetFocus(CWnd* oldWnd)
{
    CWnd::OnSetFocus(oldWnd);
    m_bShowsFound = FALSE;
    if (IsCaretAllowed())
        CreateEditCaret();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); // the border shows the focus
}

void CZynEditCtrl::OnEnable(BOOL enable)
{
    CWnd::OnEnable(enable);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); // so does it that nothing can be typed
}

void CZynEditCtrl::OnKillFocus(CWnd* newWnd)
{
    CWnd::OnKillFocus(newWnd);
    ClearHotOutlineButton(FALSE);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
    // While the IntelliSense window is open the caret stays in place, although the focus has gone.
    if (!IsIntelliSenseOpen())
        ::DestroyCaret();
}

// --- Movements

// Both pass collapsed blocks, symbols and pairs of units as one.
int CZynEditCtrl::GetNextOffset(int offset) const
{
    if (offset >= m_text.GetLength())
        return m_text.GetLength();
    int next = offset + 1;
    // GetItemWidth is called for what it does to next, its width is not used. While there is no
    // tab width nothing is measured, and the step is a single unit.
    if (m_nTabWidth > 0)
        GetItemWidth(offset, 0, next);
    return std::min(next, m_text.GetLength());
}

int CZynEditCtrl::GetPrevOffset(int offset) const
{
    // Offsets 0 and 1 both lead to 0. This also keeps the look two units back, further down,
    // inside the text.
    if (offset <= 1)
        return 0;
    if (const CZynEditRange* range = FindCollapsedRange(offset - 1))
        return range->m_nStart;
    // The length doesn't count the unit just before the caret: from offset 10 a length of 3 leads
    // to 10 - 1 - 3 = 6.
    if (const int length = m_bSymbols ? GetSymbolLength(offset - 1, FALSE) : 0)
        return std::max(0, offset - 1 - length);
    // A low surrogate after a high one is half of a character. With such a pair at 3 and 4 the
    // step from 5 goes to 3, so the caret doesn't stop between the halves.
    const bool pair = (m_text[offset - 1] & 0xFC00) == 0xDC00 && (m_text[offset - 2] & 0xFC00) == 0xD800;
    return offset - (pair ? 2 : 1);
}

BOOL CZynEditCtrl::Left(BOOL redraw)
{
    if (m_nCaret == 0) {
        OnOperationFailed(ZynEditNoLeft);
        return FALSE;
    }
    return MoveCaret(GetPrevOffset(m_nCaret), redraw);
}

BOOL CZynEditCtrl::Right(BOOL redraw)
{
    if (m_nCaret >= m_text.GetLength()) {
        OnOperationFailed(ZynEditNoRight);
        return FALSE;
    }
    return MoveCaret(GetNextOffset(m_nCaret), redraw);
}

BOOL CZynEditCtrl::Up(BOOL redraw, BOOL keepColumn)
{
    if (!keepColumn)
        m_nPreferredX = GetCaretX();
    if (m_nCaretLine == 0) {
        OnOperationFailed(ZynEditNoUp);
        return FALSE;
    }
    // Caret lines are counted as they are shown, like m_nFirstVisibleLine, hence the TRUE.
    // GoToLine asks without it, for a line that may still have to be expanded.
    return MoveToLine(LineToOffset(m_nCaretLine - 1, TRUE), redraw);
}

BOOL CZynEditCtrl::Down(BOOL redraw, BOOL keepColumn)
{
    if (!keepColumn)
        m_nPreferredX = GetCaretX();
    const int offset = LineToOffset(m_nCaretLine + 1, TRUE);
    if (offset == -1) {
        OnOperationFailed(ZynEditNoDown);
        return FALSE;
    }
    return MoveToLine(offset, redraw);
}

BOOL CZynEditCtrl::PageUp(BOOL redraw)
{
    if (m_text.IsEmpty()) {
        OnOperationFailed(ZynEditNoPageUp);
        return FALSE;
    }
    // One line less than a page keeps a line of the old view in sight: 25 lines give a step of 24.
    // A window with room for one line or none still moves by one.
    const int lines = std::max(1, GetPageLines() - 1);
    const int target = std::max(0, m_nCaretLine - lines);
    Scroll(VertBar, SB_PAGEUP, 0, redraw);
    return MoveToLine(LineToOffset(target, TRUE), redraw);
}

BOOL CZynEditCtrl::PageDown(BOOL redraw)
{
    if (m_nCaret >= m_text.GetLength()) {
        OnOperationFailed(ZynEditNoPageDown);
        return FALSE;
    }
    const int offset = LineToOffset(m_nCaretLine + std::max(1, GetPageLines() - 1), TRUE);
    // With less than a page left below, the caret goes to the end of the text, and MoveCaret
    // scrolls as far as that needs.
    if (offset == -1)
        return MoveCaret(m_text.GetLength(), redraw);
    Scroll(VertBar, SB_PAGEDOWN, 0, redraw);
    return MoveToLine(offset, redraw);
}

BOOL CZynEditCtrl::Home(BOOL redraw)
{
    if (m_text.IsEmpty()) {
        OnOperationFailed(ZynEditNoHome);
        return FALSE;
    }
    Scroll(HorzBar, SB_TOP, 0, redraw);
    const int firstChar = GetCurrLineFirstChar();
    // Pressing the key again switches between two places. If the first character is at 44 and the
    // line starts at 40, a caret at 50 goes to 44, then to 40, then to 44 again.
    return MoveCaret(m_nCaret == firstChar ? GetCurrLineStart() : firstChar, redraw);
}

BOOL CZynEditCtrl::End(BOOL redraw)
{
    return MoveCaret(GetLineEnd(m_nCaret, TRUE), redraw);
}

BOOL CZynEditCtrl::StartOfText(BOOL redraw)
{
    Scroll(HorzBar, SB_TOP, 0, redraw);
    return MoveCaret(0, redraw);
}

BOOL CZynEditCtrl::EndOfText(BOOL redraw)
{
    return MoveCaret(m_text.GetLength(), redraw);
}

BOOL CZynEditCtrl::GoToLine(int line, BOOL expand, BOOL select)
{
    const int offset = LineToOffset(line);
    if (line < 0 || offset == -1)
        return FALSE;
    // Comes before the caret is set: in a block that is still collapsed, SetCaret would put the
    // caret at the start of the block instead of in this line.
    if (expand)
        ExpandLine(line);
    MoveCaret(offset, TRUE);
    if (select)
        SelectLine(offset);
    return TRUE;
}

// What Ctrl with an arrow passes in one go: words, runs of punctuation, runs of the same special character.
int CZynEditCtrl::GetCharClass(int offset) const
{
    const char16_t ch = m_text[offset];
    if (ch == u' ' || ch == u'\t')
        return BlankChar;
    // Asked before IsWordDelimiter, so a character that belongs to both sets counts as special.
    if (m_strSpecialDelimiters.Find(ch) >= 0)
        return SpecialChar;
    return IsWordDelimiter(ch) ? DelimiterChar : WordChar;
}

BOOL CZynEditCtrl::NextWord(BOOL redraw)
{
    const int length = m_text.GetLength();
    int n = m_nCaret;
    if (n >= length) {
        OnOperationFailed(ZynEditNoNextWord);
        return FALSE;
    }
    if (FindCollapsedRange(n)) {
        // Blocks that follow each other directly are passed together. The m_nEnd of a collapsed
        // block is its last unit, so the text goes on one further; in GetSelRange the end already
        // lies behind the selection.
        while (const CZynEditRange* range = n < length ? FindCollapsedRange(n) : nullptr)
            n = range->m_nEnd + 1;
    } else if (m_text[n] == u'\n') {
        ++n;
    } else {
        // The run goes on while the class stays the same, and for special characters while the
        // character does too. If both braces are special, "{{}" is left after the second unit.
        // Line ends and collapsed blocks stop a run.
        const int runtimeClass = GetCharClass(n);
        const char16_t ch = m_text[n];
        do
            ++n;
        while (n < length && m_text[n] != u'\n' && GetCharClass(n) == runtimeClass &&
               (runtimeClass != SpecialChar || m_text[n] == ch) && !FindCollapsedRange(n));
    }
    // The blanks behind the run belong to the step, so the caret lands where the next word starts:
    // in "ab  cd" it goes from 0 over 2 to 4. After a line end this passes the indent of the new
    // line.
    while (n < length && GetCharClass(n) == BlankChar && !FindCollapsedRange(n))
        ++n;
    return MoveCaret(n, redraw);
}

BOOL CZynEditCtrl::PrevWord(BOOL redraw)
{
    int n = m_nCaret;
    if (n == 0) {
        OnOperationFailed(ZynEditNoPrevWord);
        return FALSE;
    }
    // Behind a line end the step takes just that line end and stops at the end of the line above.
    // One hidden in a collapsed block is passed with its block below.
    if (m_text[n - 1] == u'\n' && !FindCollapsedRange(n - 1))
        return MoveCaret(n - 1, redraw);
    // The reverse order of NextWord: first the blanks before the caret, then the run before them.
    // In "ab  cd" this leads from 6 to 4, and from 4 over 2 to 0.
    while (n > 0 && GetCharClass(n - 1) == BlankChar && !FindCollapsedRange(n - 1))
        --n;
    if (const CZynEditRange* range = n > 0 ? FindCollapsedRange(n - 1) : nullptr) {
        n = range->m_nStart;
    } else if (n > 0 && m_text[n - 1] != u'\n') {
        const int runtimeClass = GetCharClass(n - 1);
        const char16_t ch = m_text[n - 1];
        do
            --n;
        while (n > 0 && m_text[n - 1] != u'\n' && GetCharClass(n - 1) == runtimeClass &&
               (runtimeClass != SpecialChar || m_text[n - 1] == ch) && !FindCollapsedRange(n - 1));
    }
    return MoveCaret(n, redraw);
}

BOOL CZynEditCtrl::BackTab(BOOL redraw)
{
    if (m_nCaretColumn == 0) {
        OnOperationFailed(ZynEditNoBackTab);
        return FALSE;
    }
    // Goes back to the previous indent stop, or by a whole indent from a stop. With an indent of
    // 4, column 10 leads to 8 and column 8 to 4.
    const int rest = m_nCaretColumn % m_nIndentSize;
    const int column = std::max(0, m_nCaretColumn - (rest > 0 ? rest : m_nIndentSize));
    return MoveCaret(ColumnToOffset(column, m_nCaret), redraw);
}

// --- Selection

CZynEditRange CZynEditCtrl::GetSelRange() const
{
    // The default range stands for no selection, which callers recognise by an m_nStart of -1.
    // Otherwise the ends come in text order: an anchor at 9 with the caret end at 4 gives 4 to 9.
    if (m_nSelStart == -1 || m_nSelEnd == -1)
        return {};
    return {std::min(m_nSelStart, m_nSelEnd), std::max(m_nSelStart, m_nSelEnd)};
}

// Hands out both ends unsorted. Start is the anchor and lies behind end when the selection was
// made backwards; -1 stands for none.
void CZynEditCtrl::GetSel(int& start, int& end) const
{
    start = m_nSelStart;
    end = m_nSelEnd;
}

BOOL CZynEditCtrl::HasSelection() const
{
    // Equal ends count as no selection although both are set, as happens when a selection is
    // shrunk back to its anchor.
    return m_nSelStart != -1 && m_nSelEnd != -1 && m_nSelStart != m_nSelEnd;
}

void CZynEditCtrl::ExtendSelection(int offset, BOOL redraw)
{
    const BOOL hadSelection = HasSelection();
    if (!hadSelection) // one that shrank to nothing may have been left behind
        m_nSelStart = m_nSelEnd = m_nCaret;
    const int oldEnd = std::exchange(m_nSelEnd, offset);
    SetCaret(offset, TRUE, FALSE, FALSE);
    // SetCaret may have clamped the offset or taken it to the start of a collapsed block, and the
    // end has to agree with the caret.
    m_nSelEnd = m_nCaret;
    if (!redraw || !m_hWnd)
        return;
    if (!hadSelection != !HasSelection() && m_bHighlightCurrentLine)
        Invalidate(FALSE); // no line is highlighted beside a selection
    else if (oldEnd != m_nSelEnd)
        RedrawTextRange(std::min(oldEnd, m_nSelEnd), std::max(oldEnd, m_nSelEnd));
}

// Extends the selection by running the ordinary movement without drawing and then taking the
// caret's new place as the moving end. The anchor in m_nSelStart stays where it is. A movement
// that fails leaves an existing selection as it was.
BOOL CZynEditCtrl::MakeSelection(int type)
{
    if (type == SelectAllText) {
        if (m_text.IsEmpty())
            return FALSE;
        // The selection runs backwards, with its anchor at the end of the text, so the caret and
        // the view go to the start.
        m_nSelStart = m_text.GetLength();
        m_nSelEnd = 0;
        SetCaret(0, TRUE, FALSE, FALSE);
        Invalidate(FALSE);
        return TRUE;
    }
    const int from = m_nCaret;
    // The anchor has to be set before the movement, which changes m_nCaret.
    if (!HasSelection())
        m_nSelStart = m_nSelEnd = from;
    // Without this MoveCaret would clear the selection that is being extended. It has to be reset
    // before any return, or later plain movements would keep their selection.
    m_bExtending = TRUE;
    BOOL moved = FALSE;
    switch (type) {
    case SelectPrevWord: moved = PrevWord(FALSE); break;
    case SelectNextWord: moved = NextWord(FALSE); break;
    case SelectLeft: moved = Left(FALSE); break;
    case SelectRight: moved = Right(FALSE); break;
    case SelectUp: moved = Up(FALSE); break;
    case SelectDown: moved = Down(FALSE); break;
    case SelectPageUp: moved = PageUp(FALSE); break;
    case SelectPageDown: moved = PageDown(FALSE); break;
    case SelectHome: moved = Home(FALSE); break;
    case SelectEnd: moved = End(FALSE); break;
    case SelectStartOfText: moved = StartOfText(FALSE); break;
    case SelectEndOfText: moved = EndOfText(FALSE); break;
    default: break;
    }
    m_bExtending = FALSE;
    if (!moved) {
        // Takes back the empty selection made above for a movement that then went nowhere.
        if (m_nSelStart == m_nSelEnd)
            m_nSelStart = m_nSelEnd = -1;
        OnOperationFailed(ZynEditCantExtend);
        return FALSE;
    }
    const BOOL hadSelection = HasSelection();
    const int oldEnd = std::exchange(m_nSelEnd, m_nCaret); // it may lie elsewhere than the caret did
    // Gaining or losing a selection also changes the highlighted line, so everything is drawn.
    // Otherwise the stretch over the old caret, the old end and the new caret is enough: 5, 20 and
    // 6 give 5 to 20.
    if (!hadSelection != !HasSelection() && m_bHighlightCurrentLine)
        Invalidate(FALSE);
    else
        RedrawTextRange(std::min({from, oldEnd, m_nCaret}), std::max({from, oldEnd, m_nCaret}));
    return TRUE;
}

BOOL CZynEditCtrl::RemoveSelection(BOOL caretToStart, BOOL keepCaret, BOOL redraw)
{
    if (m_nSelStart == -1 && m_ptColumnStart.x == -1)
        return FALSE;
    const CZynEditRange range = GetSelRange();
    const BOOL columns = m_bColumnSelection;
    // All marks of a selection are cleared before the caret moves, or SetCaret would find one and
    // call this method again. The range for drawing and for the caret was therefore read
    // beforehand.
    m_nSelStart = m_nSelEnd = -1;
    m_ptColumnStart = m_ptColumnEnd = CPoint(-1, -1);
    m_bColumnSelection = FALSE;
    if (m_hWnd && (columns || m_bHighlightCurrentLine || range.m_nStart == -1))
        Invalidate(FALSE);
    else if (m_hWnd && range.m_nStart != range.m_nEnd)
        RedrawTextRange(range.m_nStart, range.m_nEnd);
    // A selection of columns without a text range has no end to go to, so the caret stays.
    if (!keepCaret && range.m_nStart != -1)
        MoveCaret(caretToStart ? range.m_nStart : range.m_nEnd, redraw);
    return TRUE;
}

// Start is the anchor, end the side that gets the caret, and they may come in either order. A
// start of -1 removes the selection, an end of -1 stands for the end of the text: 0 and -1 select
// everything.
void CZynEditCtrl::SetSel(int start, int end, BOOL keepCaret, BOOL redraw)
{
    if (m_text.IsEmpty())
        return;
    if (start == -1) {
        RemoveSelection(FALSE, TRUE, redraw);
        return;
    }
    const int length = m_text.GetLength();
    m_bColumnSelection = FALSE;
    m_nSelStart = std::clamp(start, 0, length);
    m_nSelEnd = end == -1 ? length : std::clamp(end, 0, length);
    if (!keepCaret)
        SetCaret(m_nSelEnd, TRUE, FALSE, FALSE);
    if (redraw && m_hWnd)
        Invalidate(FALSE);
}

void CZynEditCtrl::SetSel(int start, int end, BOOL keepCaret)
{
    SetSel(start, end, keepCaret, TRUE);
}

void CZynEditCtrl::SelectLine(int offset, BOOL extend, BOOL redraw)
{
    const int length = m_text.GetLength();
    // A whole line includes its line end: one that starts at 10 and has its line end at 15 is
    // selected as 10 to 16. The last line has none, so the length is the limit.
    const auto after = [&](int n) { return std::min(GetLineEnd(n, TRUE) + 1, length); };
    int start = GetLineStart(offset, TRUE);
    int end = after(offset);
    if (extend && m_nSelStart != -1) {
        // The anchor is one end of its line; which one changes when the mouse crosses that line.
        const int anchor = m_nSelStart > m_nSelEnd ? std::max(0, m_nSelStart - 1) : m_nSelStart;
        if (offset >= GetLineStart(anchor, TRUE)) {
            start = GetLineStart(anchor, TRUE);
        } else {
            // Above the anchor's line the selection runs upwards: it starts behind that line and
            // ends, with the caret, at the start of the line pointed at.
            end = start;
            start = after(anchor);
        }
    }
    SetSel(start, end, FALSE, redraw);
}

void CZynEditCtrl::GetSelectionRects(CRect& firstRect, CRect& middleRect, CRect& lastRect) const
{
    firstRect = middleRect = lastRect = CRect(0, 0, 0, 0);
    const CZynEditRange range = GetSelRange();
    if (range.m_nStart == range.m_nEnd)
        return;
    const CPoint startPoint = OffsetToPoint(range.m_nStart);
    const CPoint endPoint = OffsetToPoint(range.m_nEnd);
    if (startPoint.y == endPoint.y) {
        firstRect.SetRect(startPoint.x, startPoint.y, endPoint.x, endPoint.y + m_nLineHeight);
        firstRect.NormalizeRect(); // in a line that is written from the right
        return;
    }
    firstRect.SetRect(startPoint.x, startPoint.y, m_rectText.right, startPoint.y + m_nLineHeight);
    middleRect.SetRect(m_rectText.left, startPoint.y + m_nLineHeight, m_rectText.right, endPoint.y);
    lastRect.SetRect(m_rectText.left, endPoint.y, endPoint.x, endPoint.y + m_nLineHeight);
}

CRect CZynEditCtrl::GetColumnSelectionRect() const
{
    // From the top of the first line to the bottom of the last one: upwards these are the other ends.
    CRect rect(m_ptColumnStart, m_ptColumnEnd);
    if (rect.bottom <= rect.top) {
        rect.top += m_nLineHeight;
        rect.bottom -= m_nLineHeight;
    }
    rect.NormalizeRect();
    // The two points are kept without regard to scrolling. Here they become window coordinates, as
    // PtInRect and HitTest need them.
    rect.OffsetRect(-m_nHorzScroll * m_nMaxCharWidth, -m_nFirstVisibleLine * m_nLineHeight);
    return rect;
}

BOOL CZynEditCtrl::IsPointInSelection(CPoint point) const
{
    if (m_bColumnSelection && m_ptColumnStart.x != -1)
        return GetColumnSelectionRect().PtInRect(point);
    if (!HasSelection() || !m_rectText.PtInRect(point))
        return FALSE;
    CRect firstRect, middleRect, lastRect;
    GetSelectionRects(firstRect, middleRect, lastRect);
    return firstRect.PtInRect(point) || middleRect.PtInRect(point) || lastRect.PtInRect(point);
}

void CZynEditCtrl::GetSelectedText(CString& text) const
{
    text.Empty();
    if (!m_bColumnSelection || m_ptColumnStart.x == -1) {
        const CZynEditRange range = GetSelRange();
        if (range.m_nStart != -1)
            text = GetFileText(range.m_nStart, range.m_nEnd);
        return;
    }
    const CRect rect = GetColumnSelectionRect();
    // Each row is probed at half its height, so that the hit test can't slip into a neighbouring
    // line.
    for (int y = rect.top + m_nLineHeight / 2; y < rect.bottom; y += m_nLineHeight) {
        CPoint leftPoint(rect.left, y), rightPoint(rect.right, y);
        const int start = HitTest(leftPoint, FALSE, TRUE);
        // The first row is probed at half a line below the top, the second at one and a half, so a
        // line end is put before each row but the first.
        if (y > rect.top + m_nLineHeight)
            text += u'\n';
        text += GetRange(start, HitTest(rightPoint, FALSE, TRUE));
    }
}

// --- Keys

void CZynEditCtrl::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (character >= 28 && character <= 143)
        HideToolTip();
    // As the key was pressed, which may have been while the program was busy
    const bool shift = ::GetKeyState(VK_SHIFT) < 0;
    const bool ctrl = ::GetKeyState(VK_CONTROL) < 0;
    // Pressing Ctrl over a link changes the pointer at once, without waiting for the mouse to
    // move.
    if (character == VK_CONTROL && m_bHyperlinks && m_nHotLink != -1)
        SendMessage(WM_SETCURSOR, WPARAM(m_hWnd), MAKELPARAM(HTCLIENT, WM_MOUSEMOVE));

    // Kept because handling the key may destroy the window. The base class is then called just
    // when the window still exists.
    const HWND window = m_hWnd;
    if (!IsCaretAllowed()) {
        HandleScrollKey(character, shift);
    } else {
        m_nLastKey = int(character);
        // What the key does is seen, also where it can do nothing. Four of them scroll with Ctrl.
        const bool moves = (character >= VK_END && character <= VK_RIGHT && character != VK_UP) ||
                           character == VK_DELETE || (character == VK_ESCAPE && HasSelection());
        const bool mayScroll =
            character == VK_PRIOR || character == VK_NEXT || character == VK_UP || character == VK_DOWN;
        // The lowest row of the caret's pixels is tested, so a line that is cut off at the bottom
        // counts as out of sight and is scrolled in first.
        if ((mayScroll ? !ctrl : moves) && !m_rectText.PtInRect(m_ptCaret + CPoint(0, m_nLineHeight - 1))) {
            const int x = m_nPreferredX;
            SetCaret(m_nCaret, TRUE, TRUE, FALSE);
            m_nPreferredX = x;
        }
        if (!HandleMoveKey(character, shift, ctrl))
            HandleEditKey(character, shift, ctrl);
    }
    if (::IsWindow(window))
        CWnd::OnKeyDown(character, repCnt, flags);
}

void CZynEditCtrl::HandleScrollKey(UINT character, BOOL shift)
{
    switch (character) {
    case VK_TAB: Scroll(VertBar, shift ? SB_PAGEUP : SB_PAGEDOWN, 0, TRUE); break;
    case VK_PRIOR: Scroll(VertBar, SB_PAGEUP, 0, TRUE); break;
    case VK_NEXT: Scroll(VertBar, SB_PAGEDOWN, 0, TRUE); break;
    case VK_HOME: Scroll(VertBar, SB_TOP, 0, TRUE); break;
    // The last page starts a page before the end: 100 lines with 30 to a page scroll to 70.
    case VK_END: Scroll(VertBar, SB_THUMBPOSITION, m_nVisibleLineTotal - GetPageLines(), TRUE); break;
    case VK_UP: Scroll(VertBar, SB_LINEUP, 0, TRUE); break;
    case VK_DOWN: Scroll(VertBar, SB_LINEDOWN, 0, TRUE); break;
    case VK_LEFT: Scroll(HorzBar, SB_LINEUP, 0, TRUE); break;
    case VK_RIGHT: Scroll(HorzBar, SB_LINEDOWN, 0, TRUE); break;
    default: break;
    }
}

// TRUE means that the key belongs here, not that the caret moved. Combinations that do nothing are
// answered the same way, so they don't reach HandleEditKey.
BOOL CZynEditCtrl::HandleMoveKey(UINT character, BOOL shift, BOOL ctrl)
{
    const BOOL selection = HasSelection();
    if (!shift &&
        (ctrl ? character == VK_LEFT || character == VK_RIGHT : character == VK_PRIOR || character == VK_NEXT))
        RemoveSelection(); // also where the caret can't go any further
    switch (character) {
    case VK_ESCAPE: RemoveSelection(); return TRUE;
    // A plain arrow first gives up the selection and goes to its end on that side, with no further
    // step: for 4 to 9, Left leads to 4 and Right to 9.
    case VK_LEFT:
        if (shift)
            MakeSelection(ctrl ? SelectPrevWord : SelectLeft);
        else if (ctrl)
            PrevWord();
        else if (selection)
            RemoveSelection(TRUE, FALSE);
        else
            Left();
        return TRUE;
    case VK_RIGHT:
        if (shift)
            MakeSelection(ctrl ? SelectNextWord : SelectRight);
        else if (ctrl)
            NextWord();
        else if (selection)
            RemoveSelection(FALSE, FALSE);
        else
            Right();
        return TRUE;
    case VK_UP:
    case VK_DOWN: {
        const bool up = character == VK_UP;
        if (shift && ctrl)
            return TRUE;
        if (shift) {
            MakeSelection(up ? SelectUp : SelectDown);
        } else if (ctrl) {
            Scroll(VertBar, up ? SB_LINEUP : SB_LINEDOWN, 0, TRUE);
            const int last = m_nFirstVisibleLine + GetPageLines() - 1;
            if (m_nCaretLine < m_nFirstVisibleLine || m_nCaretLine > last)
                MoveToLine(LineToOffset(up ? last : m_nFirstVisibleLine, TRUE), TRUE);
        } else {
            // The step starts from the upper or lower end of the selection, and the column is then
            // taken from there instead of from earlier movements.
            if (selection)
                RemoveSelection(up, FALSE);
            up ? Up(TRUE, !selection) : Down(TRUE, !selection);
        }
        return TRUE;
    }
    case VK_PRIOR:
        if (!ctrl)
            shift ? MakeSelection(SelectPageUp) : PageUp();
        return TRUE;
    case VK_NEXT:
        if (!ctrl)
            shift ? MakeSelection(SelectPageDown) : PageDown();
        return TRUE;
    case VK_HOME:
        if (shift)
            MakeSelection(ctrl ? SelectStartOfText : SelectHome);
        else
            ctrl ? StartOfText() : Home();
        return TRUE;
    case VK_END:
        if (shift)
            MakeSelection(ctrl ? SelectEndOfText : SelectEnd);
        else
            ctrl ? EndOfText() : End();
        return TRUE;
    default: return FALSE;
    }
}

BOOL CZynEditCtrl::HandleEditKey(UINT character, BOOL shift, BOOL ctrl)
{
    if (m_bReadOnly)
        return FALSE;
    switch (character) {
    case VK_INSERT:
        if (!shift && !ctrl)
            ToggleOverwriteMode();
        return TRUE;
    case VK_BACK:
        // Nothing can be deleted at the start of the text, so no edit is begun either.
        if (m_nCaret == 0 && !HasSelection())
            return TRUE;
        // With Ctrl the word is selected first, and the deletion below then treats it like any
        // other selection.
        if (ctrl && !HasSelection())
            MakeSelection(SelectPrevWord);
        BeginEdit(CZynLastEdit::Backspace);
        SetLastActionCode(ZynEditBackspace);
        // Without a selection GetPrevOffset decides how much goes, so a pair of units or a
        // collapsed block is deleted as a whole.
        if (HasSelection())
            DeleteSelectedText();
        else
            DeleteCharRange(GetPrevOffset(m_nCaret), m_nCaret, TRUE);
        FinishEdit();
        return TRUE;
    case VK_DELETE:
        // At the end of the text NextWord would report a failed operation, so it isn't tried
        // there.
        if (ctrl && !HasSelection() && m_nCaret < m_text.GetLength())
            MakeSelection(SelectNextWord);
        BeginEdit(CZynLastEdit::Delete);
        SetLastActionCode(ZynEditDelete);
        DeleteChar(TRUE, FALSE);
        FinishEdit();
        return TRUE;
    case VK_RETURN:
        BeginEdit(CZynLastEdit::NewLine);
        SetLastActionCode(ZynEditEnter);
        if (HasSelection())
            DeleteSelectedText();
        if (HasSelection()) {
            // the host keeps that text, so nothing takes its place
        } else if (m_bOverwrite) {
            // In overwrite mode Enter inserts nothing and goes to the start of the next line. In
            // the last line Down fails, and the caret goes to the start of that line.
            Down();
            MoveCaret(GetCurrLineStart(), TRUE);
        } else {
            InsertNewLine();
        }
        FinishEdit();
        return TRUE;
    case VK_TAB:
        if (ctrl)
            return TRUE;
        // Indenting the selected lines comes first. If that isn't possible, Shift+Tab leaves a
        // selection alone, while a plain Tab replaces it.
        if (HasSelection() && CanIndentSelection(!shift)) {
            IndentSelection(!shift);
            return TRUE;
        }
        if (shift) {
            if (!HasSelection())
                BackTab();
            return TRUE;
        }
        BeginEdit(CZynLastEdit::Tab);
        SetLastActionCode(ZynEditTab);
        if (HasSelection())
            DeleteSelectedText();
        if (!HasSelection())
            InsertTabAtCaret();
        FinishEdit();
        return TRUE;
    default: return FALSE;
    }
}

void CZynEditCtrl::OnChar(UINT character, UINT, UINT)
{
    const auto ch = char16_t(character);
    // Enter, Tab and Backspace also arrive here as control characters, after HandleEditKey has
    // dealt with their keys. Letting them through would insert them as text.
    if (m_bReadOnly || ch < 32 || ch == 127)
        return;
    if (HasCommentString() && ToggleCommentByChar(ch))
        return;
    const HWND window = m_hWnd;
    BeginEdit(CZynLastEdit::Typing, CString(ch));
    if (HasSelection()) {
        SetLastActionCode(ZynEditTyping);
        DeleteSelectedText();
    }
    SetLastActionCode(ZynEditTyping);
    if (!HasSelection()) // else the host keeps that text
        TypeChar(ch);
    FinishEdit();
    // The list opens for the characters in m_strIntelliSenseChars, and just when none is open yet.
    // The window is checked first, since the edit may have destroyed it.
    if (!::IsWindow(window) || !m_bIntelliSense || IsIntelliSenseOpen() || m_strIntelliSenseChars.Find(ch) < 0)
        return;
    CObList list;
    int offset = m_nCaret;
    if (!FillIntelliSenseList(offset, list))
        return;
    // Setting the caret scrolls it into view and refreshes m_ptCaret, from which the place of the
    // list on the screen is taken.
    SetCaret(offset);
    CPoint point = m_ptCaret;
    ClientToScreen(&point);
    ShowIntelliSenseWnd(list, point.x, point.y);
}
