// The caret, the selection, and the keys that move them.

#include <algorithm>

#include "editor/ZynEditCtrl.h"

// --- Caret

CSize CZynEditCtrl::GetCaretSize() const
{
    return CSize(m_bOverwrite ? m_nMaxCharWidth : 2, m_nLineHeight);
}

void CZynEditCtrl::CreateEditCaret()
{
    const CSize size = GetCaretSize();
    CreateSolidCaret(size.cx, size.cy);
    UpdateCaretPos();
    ShowCaret();
}

void CZynEditCtrl::UpdateCaretPos()
{
    m_ptCaret = OffsetToPoint(m_nCaret, &m_nCaretColumn, &m_nCaretLine);
    if (!HasEditFocus() || !IsCaretAllowed())
        return;
    const bool bSeen = m_ptCaret.y >= m_rectText.top && m_ptCaret.y < m_rectText.bottom &&
                       m_ptCaret.x >= m_rectText.left && m_ptCaret.x < m_rectText.right;
    SetCaretPos(bSeen ? m_ptCaret : CPoint(-100, -100));
}

BOOL CZynEditCtrl::SetCaret(int nOffset, BOOL bScroll, BOOL bRedraw, BOOL bClearSelection)
{
    if (m_bSettingText)
        return FALSE;
    m_nCaret = std::clamp(nOffset, 0, m_text.GetLength());
    if (const CZynEditRange* pRange = FindCollapsedRange(m_nCaret)) // on the block, not in it
        m_nCaret = pRange->m_nStart;

    if (bClearSelection && (m_nSelStart != -1 || m_ptColumnStart.x != -1))
        RemoveSelection(FALSE, TRUE, bRedraw);
    if (!m_hWnd || m_nLineHeight == 0) {
        m_nCaretLine = OffsetToLine(m_nCaret, TRUE);
        m_nCaretColumn = OffsetToColumn(m_nCaret);
        return TRUE;
    }
    if (bScroll && !m_rectText.IsRectEmpty()) {
        int nHorzScroll = m_nHorzScroll;
        int nLine = 0;
        OffsetToPoint(m_nCaret, nullptr, &nLine, &nHorzScroll);
        if (nHorzScroll != m_nHorzScroll)
            Scroll(HorzBar, SB_THUMBTRACK, nHorzScroll, TRUE);
        if (nLine < m_nFirstVisibleLine)
            Scroll(VertBar, SB_THUMBTRACK, nLine, TRUE);
        else if (nLine >= m_nFirstVisibleLine + GetPageLines())
            Scroll(VertBar, SB_THUMBTRACK, nLine - GetPageLines() + 1, TRUE);
    }
    UpdateCaretPos();
    UpdateCurrentLineRect(TRUE);
    return TRUE;
}

BOOL CZynEditCtrl::MoveCaret(int nOffset, BOOL bRedraw)
{
    SetCaret(nOffset, TRUE, bRedraw, !m_bExtending);
    m_nPreferredColumn = m_nCaretColumn;
    return TRUE;
}

BOOL CZynEditCtrl::MoveToPreferredColumn(int nOffset, BOOL bRedraw)
{
    return SetCaret(ColumnToOffset(m_nPreferredColumn, nOffset), TRUE, bRedraw, !m_bExtending);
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

void CZynEditCtrl::SetOverwriteMode(BOOL bOverwrite)
{
    m_bOverwrite = bOverwrite;
    if (m_hWnd && HasEditFocus() && IsCaretAllowed())
        CreateEditCaret();
}

BOOL CZynEditCtrl::GetOverwriteMode() const
{
    return m_bOverwrite;
}

void CZynEditCtrl::OnSetFocus(CWnd* pOldWnd)
{
    CWnd::OnSetFocus(pOldWnd);
    if (IsCaretAllowed())
        CreateEditCaret();
    Invalidate(FALSE);
}

void CZynEditCtrl::OnKillFocus(CWnd* pNewWnd)
{
    CWnd::OnKillFocus(pNewWnd);
    ClearHotOutlineButton(FALSE);
    Invalidate(FALSE);
    if (!IsIntelliSenseOpen())
        ::DestroyCaret();
}

// --- Movements

// Both pass collapsed blocks, symbols and pairs of units as one.
int CZynEditCtrl::GetNextOffset(int nOffset) const
{
    if (nOffset >= m_text.GetLength())
        return m_text.GetLength();
    int nNext = nOffset + 1;
    if (m_nTabWidth > 0)
        GetItemWidth(nOffset, 0, nNext);
    return std::min(nNext, m_text.GetLength());
}

int CZynEditCtrl::GetPrevOffset(int nOffset) const
{
    if (nOffset <= 1)
        return 0;
    if (const CZynEditRange* pRange = FindCollapsedRange(nOffset - 1))
        return pRange->m_nStart;
    if (const int nLength = m_bSymbols ? GetSymbolLength(nOffset - 1, FALSE) : 0)
        return std::max(0, nOffset - 1 - nLength);
    const bool bPair = (m_text[nOffset - 1] & 0xFC00) == 0xDC00 && (m_text[nOffset - 2] & 0xFC00) == 0xD800;
    return nOffset - (bPair ? 2 : 1);
}

BOOL CZynEditCtrl::Left(BOOL bRedraw)
{
    if (m_nCaret == 0) {
        OnOperationFailed(ZynEditNoLeft);
        return FALSE;
    }
    return MoveCaret(GetPrevOffset(m_nCaret), bRedraw);
}

BOOL CZynEditCtrl::Right(BOOL bRedraw)
{
    if (m_nCaret >= m_text.GetLength()) {
        OnOperationFailed(ZynEditNoRight);
        return FALSE;
    }
    return MoveCaret(GetNextOffset(m_nCaret), bRedraw);
}

BOOL CZynEditCtrl::Up(BOOL bRedraw, BOOL bKeepColumn)
{
    if (!bKeepColumn)
        m_nPreferredColumn = m_nCaretColumn;
    if (m_nCaretLine == 0) {
        OnOperationFailed(ZynEditNoUp);
        return FALSE;
    }
    return MoveToPreferredColumn(LineToOffset(m_nCaretLine - 1, TRUE), bRedraw);
}

BOOL CZynEditCtrl::Down(BOOL bRedraw, BOOL bKeepColumn)
{
    if (!bKeepColumn)
        m_nPreferredColumn = m_nCaretColumn;
    const int nOffset = LineToOffset(m_nCaretLine + 1, TRUE);
    if (nOffset == -1) {
        OnOperationFailed(ZynEditNoDown);
        return FALSE;
    }
    return MoveToPreferredColumn(nOffset, bRedraw);
}

BOOL CZynEditCtrl::PageUp(BOOL bRedraw)
{
    if (m_text.IsEmpty()) {
        OnOperationFailed(ZynEditNoPageUp);
        return FALSE;
    }
    const int nLines = std::max(1, GetPageLines() - 1);
    const int nTarget = std::max(0, m_nCaretLine - nLines);
    Scroll(VertBar, SB_PAGEUP, 0, bRedraw);
    return MoveToPreferredColumn(LineToOffset(nTarget, TRUE), bRedraw);
}

BOOL CZynEditCtrl::PageDown(BOOL bRedraw)
{
    if (m_nCaret >= m_text.GetLength()) {
        OnOperationFailed(ZynEditNoPageDown);
        return FALSE;
    }
    const int nOffset = LineToOffset(m_nCaretLine + std::max(1, GetPageLines() - 1), TRUE);
    if (nOffset == -1)
        return MoveCaret(m_text.GetLength(), bRedraw);
    Scroll(VertBar, SB_PAGEDOWN, 0, bRedraw);
    return MoveToPreferredColumn(nOffset, bRedraw);
}

BOOL CZynEditCtrl::Home(BOOL bRedraw)
{
    if (m_text.IsEmpty()) {
        OnOperationFailed(ZynEditNoHome);
        return FALSE;
    }
    Scroll(HorzBar, SB_TOP, 0, bRedraw);
    const int nFirstChar = GetCurrLineFirstChar();
    return MoveCaret(m_nCaret == nFirstChar ? GetCurrLineStart() : nFirstChar, bRedraw);
}

BOOL CZynEditCtrl::End(BOOL bRedraw)
{
    return MoveCaret(GetLineEnd(m_nCaret, TRUE), bRedraw);
}

BOOL CZynEditCtrl::StartOfText(BOOL bRedraw)
{
    Scroll(HorzBar, SB_TOP, 0, bRedraw);
    return MoveCaret(0, bRedraw);
}

BOOL CZynEditCtrl::EndOfText(BOOL bRedraw)
{
    return MoveCaret(m_text.GetLength(), bRedraw);
}

BOOL CZynEditCtrl::GoToLine(int nLine, BOOL bExpand, BOOL bSelect)
{
    const int nOffset = LineToOffset(nLine);
    if (nLine < 0 || nOffset == -1)
        return FALSE;
    if (bExpand)
        ExpandLine(nLine);
    MoveCaret(nOffset, TRUE);
    if (bSelect)
        SelectLine(nOffset);
    return TRUE;
}

// What Ctrl with an arrow passes in one go: words, runs of punctuation, runs of the same special character.
int CZynEditCtrl::GetCharClass(int nOffset) const
{
    const char16_t ch = m_text[nOffset];
    if (ch == u' ' || ch == u'\t')
        return BlankChar;
    if (m_strSpecialDelimiters.Find(ch) >= 0)
        return SpecialChar;
    return IsWordDelimiter(ch) ? DelimiterChar : WordChar;
}

BOOL CZynEditCtrl::NextWord(BOOL bRedraw)
{
    const int nLength = m_text.GetLength();
    int n = m_nCaret;
    if (n >= nLength) {
        OnOperationFailed(ZynEditNoNextWord);
        return FALSE;
    }
    if (FindCollapsedRange(n)) {
        while (const CZynEditRange* pRange = n < nLength ? FindCollapsedRange(n) : nullptr)
            n = pRange->m_nEnd + 1;
    } else if (m_text[n] == u'\n') {
        ++n;
    } else {
        const int nClass = GetCharClass(n);
        const char16_t ch = m_text[n];
        do
            ++n;
        while (n < nLength && m_text[n] != u'\n' && GetCharClass(n) == nClass &&
               (nClass != SpecialChar || m_text[n] == ch) && !FindCollapsedRange(n));
    }
    while (n < nLength && GetCharClass(n) == BlankChar && !FindCollapsedRange(n))
        ++n;
    return MoveCaret(n, bRedraw);
}

BOOL CZynEditCtrl::PrevWord(BOOL bRedraw)
{
    int n = m_nCaret;
    if (n == 0) {
        OnOperationFailed(ZynEditNoPrevWord);
        return FALSE;
    }
    if (m_text[n - 1] == u'\n' && !FindCollapsedRange(n - 1))
        return MoveCaret(n - 1, bRedraw);
    while (n > 0 && GetCharClass(n - 1) == BlankChar && !FindCollapsedRange(n - 1))
        --n;
    if (const CZynEditRange* pRange = n > 0 ? FindCollapsedRange(n - 1) : nullptr) {
        n = pRange->m_nStart;
    } else if (n > 0 && m_text[n - 1] != u'\n') {
        const int nClass = GetCharClass(n - 1);
        const char16_t ch = m_text[n - 1];
        do
            --n;
        while (n > 0 && m_text[n - 1] != u'\n' && GetCharClass(n - 1) == nClass &&
               (nClass != SpecialChar || m_text[n - 1] == ch) && !FindCollapsedRange(n - 1));
    }
    return MoveCaret(n, bRedraw);
}

BOOL CZynEditCtrl::BackTab(BOOL bRedraw)
{
    if (m_nCaretColumn == 0) {
        OnOperationFailed(ZynEditNoBackTab);
        return FALSE;
    }
    const int nRest = m_nCaretColumn % m_nIndentSize;
    const int nColumn = std::max(0, m_nCaretColumn - (nRest > 0 ? nRest : m_nIndentSize));
    return MoveCaret(ColumnToOffset(nColumn, m_nCaret), bRedraw);
}

// --- Selection

CZynEditRange CZynEditCtrl::GetSelRange() const
{
    if (m_nSelStart == -1 || m_nSelEnd == -1)
        return {};
    return {std::min(m_nSelStart, m_nSelEnd), std::max(m_nSelStart, m_nSelEnd)};
}

void CZynEditCtrl::GetSel(int& nStart, int& nEnd) const
{
    nStart = m_nSelStart;
    nEnd = m_nSelEnd;
}

BOOL CZynEditCtrl::HasSelection() const
{
    return m_nSelStart != -1 && m_nSelEnd != -1 && m_nSelStart != m_nSelEnd;
}

void CZynEditCtrl::ExtendSelection(int nOffset, BOOL bRedraw)
{
    const BOOL bHadSelection = HasSelection();
    if (m_nSelStart == -1)
        m_nSelStart = m_nSelEnd = m_nCaret;
    const int nOldEnd = std::exchange(m_nSelEnd, nOffset);
    SetCaret(nOffset, TRUE, FALSE, FALSE);
    m_nSelEnd = m_nCaret;
    if (!bRedraw || !m_hWnd)
        return;
    if (!bHadSelection != !HasSelection() && m_bHighlightCurrentLine)
        Invalidate(FALSE); // no line is highlighted beside a selection
    else if (nOldEnd != m_nSelEnd)
        RedrawTextRange(std::min(nOldEnd, m_nSelEnd), std::max(nOldEnd, m_nSelEnd));
}

BOOL CZynEditCtrl::MakeSelection(int nType)
{
    if (nType == SelectAllText) {
        if (m_text.IsEmpty())
            return FALSE;
        m_nSelStart = m_text.GetLength();
        m_nSelEnd = 0;
        SetCaret(0, TRUE, FALSE, FALSE);
        Invalidate(FALSE);
        return TRUE;
    }
    const int nFrom = m_nCaret;
    if (m_nSelStart == -1)
        m_nSelStart = m_nSelEnd = nFrom;
    m_bExtending = TRUE;
    BOOL bMoved = FALSE;
    switch (nType) {
    case SelectPrevWord: bMoved = PrevWord(FALSE); break;
    case SelectNextWord: bMoved = NextWord(FALSE); break;
    case SelectLeft: bMoved = Left(FALSE); break;
    case SelectRight: bMoved = Right(FALSE); break;
    case SelectUp: bMoved = Up(FALSE); break;
    case SelectDown: bMoved = Down(FALSE); break;
    case SelectPageUp: bMoved = PageUp(FALSE); break;
    case SelectPageDown: bMoved = PageDown(FALSE); break;
    case SelectHome: bMoved = Home(FALSE); break;
    case SelectEnd: bMoved = End(FALSE); break;
    case SelectStartOfText: bMoved = StartOfText(FALSE); break;
    case SelectEndOfText: bMoved = EndOfText(FALSE); break;
    default: break;
    }
    m_bExtending = FALSE;
    if (!bMoved) {
        if (m_nSelStart == m_nSelEnd)
            m_nSelStart = m_nSelEnd = -1;
        OnOperationFailed(ZynEditCantExtend);
        return FALSE;
    }
    const BOOL bHadSelection = HasSelection();
    m_nSelEnd = m_nCaret;
    if (!bHadSelection != !HasSelection() && m_bHighlightCurrentLine)
        Invalidate(FALSE);
    else
        RedrawTextRange(std::min(nFrom, m_nCaret), std::max(nFrom, m_nCaret));
    return TRUE;
}

BOOL CZynEditCtrl::RemoveSelection(BOOL bCaretToStart, BOOL bKeepCaret, BOOL bRedraw)
{
    if (m_nSelStart == -1 && m_ptColumnStart.x == -1)
        return FALSE;
    const CZynEditRange range = GetSelRange();
    const BOOL bColumns = m_bColumnSelection;
    m_nSelStart = m_nSelEnd = -1;
    m_ptColumnStart = m_ptColumnEnd = CPoint(-1, -1);
    m_bColumnSelection = FALSE;
    if (m_hWnd && (bColumns || m_bHighlightCurrentLine || range.m_nStart == -1))
        Invalidate(FALSE);
    else if (m_hWnd && range.m_nStart != range.m_nEnd)
        RedrawTextRange(range.m_nStart, range.m_nEnd);
    if (!bKeepCaret && range.m_nStart != -1)
        MoveCaret(bCaretToStart ? range.m_nStart : range.m_nEnd, bRedraw);
    return TRUE;
}

void CZynEditCtrl::SetSel(int nStart, int nEnd, BOOL bKeepCaret, BOOL bRedraw)
{
    if (m_text.IsEmpty())
        return;
    if (nStart == -1) {
        RemoveSelection(FALSE, TRUE, bRedraw);
        return;
    }
    const int nLength = m_text.GetLength();
    m_bColumnSelection = FALSE;
    m_nSelStart = std::clamp(nStart, 0, nLength);
    m_nSelEnd = nEnd == -1 ? nLength : std::clamp(nEnd, 0, nLength);
    if (!bKeepCaret) {
        SetCaret(m_nSelEnd, TRUE, FALSE, FALSE);
        m_nPreferredColumn = m_nCaretColumn;
    }
    if (bRedraw && m_hWnd)
        Invalidate(FALSE);
}

void CZynEditCtrl::SetSel(int nStart, int nEnd, BOOL bKeepCaret)
{
    SetSel(nStart, nEnd, bKeepCaret, TRUE);
}

void CZynEditCtrl::SelectLine(int nOffset, BOOL bExtend, BOOL bRedraw)
{
    const int nLength = m_text.GetLength();
    const auto after = [&](int n) { return std::min(GetLineEnd(n, TRUE) + 1, nLength); };
    int nStart = GetLineStart(nOffset, TRUE);
    int nEnd = after(nOffset);
    if (bExtend && m_nSelStart != -1) {
        // The anchor is one end of its line; which one changes when the mouse crosses that line.
        const int nAnchor = m_nSelStart > m_nSelEnd ? std::max(0, m_nSelStart - 1) : m_nSelStart;
        if (nOffset >= GetLineStart(nAnchor, TRUE)) {
            nStart = GetLineStart(nAnchor, TRUE);
        } else {
            nEnd = nStart;
            nStart = after(nAnchor);
        }
    }
    SetSel(nStart, nEnd, FALSE, bRedraw);
}

void CZynEditCtrl::GetSelectionRects(CRect& rectFirst, CRect& rectMiddle, CRect& rectLast) const
{
    rectFirst = rectMiddle = rectLast = CRect(0, 0, 0, 0);
    const CZynEditRange range = GetSelRange();
    if (range.m_nStart == range.m_nEnd)
        return;
    const CPoint ptStart = OffsetToPoint(range.m_nStart);
    const CPoint ptEnd = OffsetToPoint(range.m_nEnd);
    if (ptStart.y == ptEnd.y) {
        rectFirst.SetRect(ptStart.x, ptStart.y, ptEnd.x, ptEnd.y + m_nLineHeight);
        return;
    }
    rectFirst.SetRect(ptStart.x, ptStart.y, m_rectText.right, ptStart.y + m_nLineHeight);
    rectMiddle.SetRect(m_rectText.left, ptStart.y + m_nLineHeight, m_rectText.right, ptEnd.y);
    rectLast.SetRect(m_rectText.left, ptEnd.y, ptEnd.x, ptEnd.y + m_nLineHeight);
}

CRect CZynEditCtrl::GetColumnSelectionRect() const
{
    CRect rect(m_ptColumnStart, m_ptColumnEnd);
    rect.NormalizeRect();
    rect.OffsetRect(-m_nHorzScroll * m_nMaxCharWidth, -m_nFirstVisibleLine * m_nLineHeight);
    return rect;
}

BOOL CZynEditCtrl::IsPointInSelection(CPoint point) const
{
    if (m_bColumnSelection && m_ptColumnStart.x != -1)
        return GetColumnSelectionRect().PtInRect(point);
    if (!HasSelection() || !m_rectText.PtInRect(point))
        return FALSE;
    CRect rectFirst, rectMiddle, rectLast;
    GetSelectionRects(rectFirst, rectMiddle, rectLast);
    return rectFirst.PtInRect(point) || rectMiddle.PtInRect(point) || rectLast.PtInRect(point);
}

void CZynEditCtrl::GetSelectedText(CString& strText) const
{
    strText.Empty();
    if (!m_bColumnSelection || m_ptColumnStart.x == -1) {
        const CZynEditRange range = GetSelRange();
        if (range.m_nStart != -1)
            strText = GetRange(range.m_nStart, range.m_nEnd);
        return;
    }
    const CRect rect = GetColumnSelectionRect();
    for (int y = rect.top + m_nLineHeight / 2; y < rect.bottom; y += m_nLineHeight) {
        CPoint ptLeft(rect.left, y), ptRight(rect.right, y);
        const int nStart = HitTest(ptLeft, FALSE, TRUE);
        if (y > rect.top + m_nLineHeight)
            strText += u'\n';
        strText += GetRange(nStart, HitTest(ptRight, FALSE, TRUE));
    }
}

// --- Keys

void CZynEditCtrl::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (nChar >= 28 && nChar <= 143)
        HideToolTip();
    const bool bShift = ::GetAsyncKeyState(VK_SHIFT) < 0;
    const bool bCtrl = ::GetAsyncKeyState(VK_CONTROL) < 0;
    if (nChar == VK_CONTROL && m_bHyperlinks && m_nHotLink != -1)
        SendMessage(WM_SETCURSOR, WPARAM(m_hWnd), MAKELPARAM(HTCLIENT, WM_MOUSEMOVE));

    const HWND hWnd = m_hWnd;
    if (!IsCaretAllowed()) {
        HandleScrollKey(nChar, bShift);
    } else {
        m_nPrevKey = std::exchange(m_nLastKey, int(nChar));
        if (!HandleMoveKey(nChar, bShift, bCtrl))
            HandleEditKey(nChar, bShift, bCtrl);
    }
    if (::IsWindow(hWnd))
        CWnd::OnKeyDown(nChar, nRepCnt, nFlags);
}

void CZynEditCtrl::HandleScrollKey(UINT nChar, BOOL bShift)
{
    switch (nChar) {
    case VK_TAB: Scroll(VertBar, bShift ? SB_PAGEUP : SB_PAGEDOWN, 0, TRUE); break;
    case VK_PRIOR: Scroll(VertBar, SB_PAGEUP, 0, TRUE); break;
    case VK_NEXT: Scroll(VertBar, SB_PAGEDOWN, 0, TRUE); break;
    case VK_HOME: Scroll(VertBar, SB_TOP, 0, TRUE); break;
    case VK_END: Scroll(VertBar, SB_THUMBPOSITION, m_nVisibleLineTotal - GetPageLines(), TRUE); break;
    case VK_UP: Scroll(VertBar, SB_LINEUP, 0, TRUE); break;
    case VK_DOWN: Scroll(VertBar, SB_LINEDOWN, 0, TRUE); break;
    case VK_LEFT: Scroll(HorzBar, SB_LINEUP, 0, TRUE); break;
    case VK_RIGHT: Scroll(HorzBar, SB_LINEDOWN, 0, TRUE); break;
    default: break;
    }
}

BOOL CZynEditCtrl::HandleMoveKey(UINT nChar, BOOL bShift, BOOL bCtrl)
{
    const BOOL bSelection = HasSelection();
    switch (nChar) {
    case VK_ESCAPE: RemoveSelection(); return TRUE;
    case VK_LEFT:
        if (bShift)
            MakeSelection(bCtrl ? SelectPrevWord : SelectLeft);
        else if (bCtrl)
            PrevWord();
        else if (bSelection)
            RemoveSelection(TRUE, FALSE);
        else
            Left();
        return TRUE;
    case VK_RIGHT:
        if (bShift)
            MakeSelection(bCtrl ? SelectNextWord : SelectRight);
        else if (bCtrl)
            NextWord();
        else if (bSelection)
            RemoveSelection(FALSE, FALSE);
        else
            Right();
        return TRUE;
    case VK_UP:
    case VK_DOWN: {
        const bool bUp = nChar == VK_UP;
        if (bShift && bCtrl)
            return TRUE;
        if (bShift) {
            MakeSelection(bUp ? SelectUp : SelectDown);
        } else if (bCtrl) {
            Scroll(VertBar, bUp ? SB_LINEUP : SB_LINEDOWN, 0, TRUE);
            const int nLast = m_nFirstVisibleLine + GetPageLines() - 1;
            if (m_nCaretLine < m_nFirstVisibleLine || m_nCaretLine > nLast)
                MoveToPreferredColumn(LineToOffset(bUp ? nLast : m_nFirstVisibleLine, TRUE), TRUE);
        } else {
            if (bSelection)
                RemoveSelection(bUp, FALSE);
            bUp ? Up(TRUE, !bSelection) : Down(TRUE, !bSelection);
        }
        return TRUE;
    }
    case VK_PRIOR:
        if (!bCtrl)
            bShift ? MakeSelection(SelectPageUp) : PageUp();
        return TRUE;
    case VK_NEXT:
        if (!bCtrl)
            bShift ? MakeSelection(SelectPageDown) : PageDown();
        return TRUE;
    case VK_HOME:
        if (bShift)
            MakeSelection(bCtrl ? SelectStartOfText : SelectHome);
        else
            bCtrl ? StartOfText() : Home();
        return TRUE;
    case VK_END:
        if (bShift)
            MakeSelection(bCtrl ? SelectEndOfText : SelectEnd);
        else
            bCtrl ? EndOfText() : End();
        return TRUE;
    default: return FALSE;
    }
}

BOOL CZynEditCtrl::HandleEditKey(UINT nChar, BOOL bShift, BOOL bCtrl)
{
    if (m_bReadOnly)
        return FALSE;
    switch (nChar) {
    case VK_INSERT:
        if (!bShift && !bCtrl)
            ToggleOverwriteMode();
        return TRUE;
    case VK_BACK:
        if (m_nCaret == 0 && !HasSelection())
            return TRUE;
        if (bCtrl && !HasSelection())
            MakeSelection(SelectPrevWord);
        BeginEdit(CZynLastEdit::Backspace);
        SetLastActionCode(ZynEditBackspace);
        if (HasSelection())
            DeleteSelectedText();
        else
            DeleteCharRange(GetPrevOffset(m_nCaret), m_nCaret, TRUE);
        FinishEdit();
        return TRUE;
    case VK_DELETE:
        if (bCtrl && !HasSelection() && m_nCaret < m_text.GetLength())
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
            DeleteSelectedText(FALSE);
        if (m_bOverwrite) {
            Down();
            MoveCaret(GetCurrLineStart(), TRUE);
        } else {
            InsertNewLine();
        }
        FinishEdit();
        return TRUE;
    case VK_TAB:
        if (bCtrl)
            return TRUE;
        if (HasSelection() && CanIndentSelection(!bShift)) {
            IndentSelection(!bShift);
            return TRUE;
        }
        if (bShift) {
            if (!HasSelection())
                BackTab();
            return TRUE;
        }
        BeginEdit(CZynLastEdit::Tab);
        SetLastActionCode(ZynEditTab);
        if (HasSelection())
            DeleteSelectedText(FALSE);
        InsertTabAtCaret();
        FinishEdit();
        return TRUE;
    default: return FALSE;
    }
}

void CZynEditCtrl::OnChar(UINT nChar, UINT, UINT)
{
    const auto ch = char16_t(nChar);
    if (m_bReadOnly || ch < 32 || ch == 127)
        return;
    if (HasCommentString() && ToggleCommentByChar(ch))
        return;
    const HWND hWnd = m_hWnd;
    BeginEdit(CZynLastEdit::Typing, CString(ch));
    if (HasSelection()) {
        SetLastActionCode(ZynEditTyping);
        DeleteSelectedText(FALSE);
    }
    SetLastActionCode(ZynEditTyping);
    TypeChar(ch);
    FinishEdit();
    if (!::IsWindow(hWnd) || !m_bIntelliSense || IsIntelliSenseOpen() || m_strIntelliSenseChars.Find(ch) < 0)
        return;
    CObList list;
    int nOffset = m_nCaret;
    if (!FillIntelliSenseList(nOffset, list))
        return;
    SetCaret(nOffset);
    CPoint point = m_ptCaret;
    ClientToScreen(&point);
    ShowIntelliSenseWnd(list, point.x, point.y);
}
