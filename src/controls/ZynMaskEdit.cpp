#include "controls/ZynMaskEdit.h"

#include <algorithm>
#include <cwctype>

#include "core/ZynValueScope.h"

IMPLEMENT_DYNAMIC(CZynMaskEdit, CZynEdit)

BEGIN_MESSAGE_MAP(CZynMaskEdit, CZynEdit)
ON_WM_CREATE()
ON_WM_CHAR()
ON_WM_KEYDOWN()
ON_WM_LBUTTONUP()
ON_CONTROL_REFLECT(EN_SETFOCUS, &CZynMaskEdit::OnFocusSet)
ON_MESSAGE(WM_SETTEXT, &CZynMaskEdit::OnSetText)
ON_MESSAGE(WM_GETTEXT, &CZynMaskEdit::OnGetText)
ON_MESSAGE(WM_GETTEXTLENGTH, &CZynMaskEdit::OnGetTextLength)
ON_MESSAGE(WM_PASTE, &CZynMaskEdit::OnPaste)
ON_MESSAGE(WM_CUT, &CZynMaskEdit::OnRemove)
ON_MESSAGE(WM_CLEAR, &CZynMaskEdit::OnRemove)
END_MESSAGE_MAP()

// --- Mask and value

void CZynMaskEdit::SetMask(LPCTSTR lpszMask, LPCTSTR lpszTemplate, TCHAR cFill, LPCTSTR lpszValidChars)
{
    m_strMask = lpszMask;
    m_strTemplate = m_strMask.IsEmpty() ? CString() : CString(lpszTemplate);
    // Positions without a mask take nothing.
    while (m_strMask.GetLength() < m_strTemplate.GetLength())
        m_strMask += u' ';
    m_strMask = m_strMask.Left(m_strTemplate.GetLength());
    m_cFill = cFill;
    m_strValue = lpszTemplate;
    SetValidChars(lpszValidChars);
}

void CZynMaskEdit::SetValidChars(LPCTSTR lpszValidChars)
{
    m_strValidChars = lpszValidChars;
}

CString CZynMaskEdit::GetEmptyValue() const
{
    CString strValue = m_strTemplate;
    for (int i = 0; i < strValue.GetLength(); ++i)
        if (IsInput(i))
            strValue.SetAt(i, m_cFill);
    return strValue;
}

BOOL CZynMaskEdit::SetValue(const CString& strText, BOOL bWithLiterals)
{
    const auto isAllowed = [this](TCHAR c) { return m_strValidChars.IsEmpty() || m_strValidChars.Find(c) >= 0; };
    if (!HasMask()) {
        for (int i = 0; i < strText.GetLength(); ++i)
            if (!isAllowed(strText[i]))
                return FALSE;
        m_strValue = strText;
        return TRUE;
    }
    CString strValue = GetEmptyValue();
    int nNext = 0;
    for (int i = 0; i < strValue.GetLength() && nNext < strText.GetLength(); ++i) {
        const TCHAR c = strText[nNext];
        if (IsInput(i)) {
            if (c != m_cFill && !(MatchesMaskChar(c, m_strMask[i]) && isAllowed(c)))
                return FALSE;
            strValue.SetAt(i, c);
            ++nNext;
        } else if (bWithLiterals) {
            if (c != m_strTemplate[i])
                return FALSE;
            ++nNext;
        }
    }
    if (nNext < strText.GetLength())
        return FALSE;
    m_strValue = strValue;
    return TRUE;
}

CString CZynMaskEdit::GetInputValue(BOOL bWithFill) const
{
    if (!HasMask())
        return m_strValue;
    CString strInput;
    for (int i = 0; i < m_strValue.GetLength(); ++i)
        if (IsInput(i) && (bWithFill || m_strValue[i] != m_cFill))
            strInput += m_strValue[i];
    return strInput;
}

BOOL CZynMaskEdit::MatchesMaskChar(TCHAR c, TCHAR cMask) const
{
    switch (cMask) {
    case u'*': return std::iswprint(c) != 0;
    case u'+': return c == u'+' || c == u'-' || std::iswspace(c);
    case u'A': return std::iswalnum(c) != 0;
    case u'C': return std::iswalpha(c) != 0;
    case u'D': return std::iswdigit(c) != 0;
    case u'a': return std::iswalnum(c) || std::iswspace(c);
    case u'c': return std::iswalpha(c) || std::iswspace(c);
    case u'd': return std::iswdigit(c) || std::iswspace(c);
    }
    return FALSE;
}

BOOL CZynMaskEdit::IsValidInputChar(TCHAR c, int nPos) const
{
    if (HasMask() &&
        !(nPos >= 0 && nPos < m_strTemplate.GetLength() && IsInput(nPos) && MatchesMaskChar(c, m_strMask[nPos])))
        return FALSE;
    return m_strValidChars.IsEmpty() || m_strValidChars.Find(c) >= 0;
}

// --- Groups and selection

void CZynMaskEdit::GetGroupBounds(int& nBegin, int& nEnd, int nStart, BOOL bForward) const
{
    const Range group = GetGroup(nStart, bForward);
    nBegin = group.begin;
    nEnd = group.end;
}

CZynMaskEdit::Range CZynMaskEdit::GetGroup(int nStart, BOOL bForward) const
{
    if (!HasMask())
        return {0, m_strValue.GetLength()};
    const int nLength = m_strTemplate.GetLength();
    int nPos = std::clamp(nStart, 0, nLength);
    if (bForward) {
        while (nPos > 0 && IsInput(nPos - 1)) // at a group's end the caret belongs to it
            --nPos;
        while (nPos < nLength && !IsInput(nPos))
            ++nPos;
        if (nPos == nLength)
            return {-1, 0};
        int nEnd = nPos;
        while (nEnd < nLength && IsInput(nEnd))
            ++nEnd;
        return {nPos, nEnd};
    }
    while (nPos < nLength && IsInput(nPos))
        ++nPos;
    while (nPos > 0 && !IsInput(nPos - 1))
        --nPos;
    if (nPos == 0)
        return {-1, 0};
    int nBegin = nPos;
    while (nBegin > 0 && IsInput(nBegin - 1))
        --nBegin;
    return {nBegin, nPos};
}

CZynMaskEdit::Range CZynMaskEdit::GetSelection() const
{
    Range range{};
    GetSel(range.begin, range.end);
    return range;
}

void CZynMaskEdit::Select(Range range)
{
    SetSel(range.begin, range.end);
    SendMessage(EM_SCROLLCARET);
}

void CZynMaskEdit::Refuse(Range select)
{
    ::MessageBeep(UINT(-1));
    if (select.Exists())
        Select(select);
}

void CZynMaskEdit::ShowValue()
{
    CZynValueScope raw(m_bRawText, TRUE);
    SetWindowText(m_strValue);
}

BOOL CZynMaskEdit::IsPromptVisible()
{
    return CZynEdit::IsPromptVisible() ||
           (!GetPrompt().IsEmpty() && ::GetFocus() != m_hWnd && HasMask() && GetInputValue(FALSE).IsEmpty());
}

// --- Editing. Characters move within runs of the same kind only, never across a fixed text.

int CZynMaskEdit::GetRunEnd(int nStart, int nLimit) const
{
    int nEnd = nStart;
    while (nEnd < nLimit && m_strMask[nEnd] == m_strMask[nStart])
        ++nEnd;
    return nEnd;
}

void CZynMaskEdit::Rewrite(int nStart, const CString& strText, int nCaret)
{
    // The value goes first: whoever hears of the change reads it.
    for (int i = 0; i < strText.GetLength(); ++i)
        m_strValue.SetAt(nStart + i, strText[i]);
    const HWND hwnd = m_hWnd;
    SetSel(nStart, nStart + strText.GetLength());
    ReplaceSel(strText, TRUE);
    if (::IsWindow(hwnd))
        SetCaret(nCaret);
}

void CZynMaskEdit::RemoveChars(int nStart, int nCount, int nLimit, int nCaret)
{
    const int nEnd = GetRunEnd(nStart, nLimit);
    if (nCount > nEnd - nStart) {
        Refuse({nStart, nEnd});
        return;
    }
    Rewrite(nStart, m_strValue.Mid(nStart + nCount, nEnd - nStart - nCount) + CString(m_cFill, nCount), nCaret);
}

// Nobody has given the window a text since the mask was set.
void CZynMaskEdit::ShowMissingText()
{
    CZynValueScope raw(m_bRawText, TRUE);
    if (GetWindowTextLength() == m_strTemplate.GetLength())
        return;
    m_strValue = GetEmptyValue();
    SetWindowText(m_strValue);
}

void CZynMaskEdit::EnterChar(TCHAR c)
{
    ShowMissingText();
    Range selection = GetSelection();
    const Range group = GetGroup(selection.begin);
    if (!group.Exists()) {
        Refuse();
        return;
    }
    if (selection.end <= group.begin)
        selection = {group.begin, group.begin};
    else if (selection.begin < group.begin || selection.end > group.end)
        selection = group;

    if (selection.IsEmpty()) {
        int nCaret = selection.begin;
        int nGroupEnd = group.end;
        if (nCaret == group.end) {
            const Range next = nCaret + 1 < m_strValue.GetLength() ? GetGroup(nCaret + 1) : Range{-1, 0};
            if (next.begin <= nCaret) {
                Refuse();
                return;
            }
            nCaret = next.begin;
            nGroupEnd = next.end;
        }
        if (!IsValidInputChar(c, nCaret)) {
            Refuse();
            return;
        }
        int nNewCaret = nCaret + 1;
        if (nNewCaret == nGroupEnd && nNewCaret < m_strValue.GetLength())
            if (const Range next = GetGroup(nNewCaret + 1); next.begin > nNewCaret)
                nNewCaret = next.begin;
        Rewrite(nCaret, CString(c, 1), nNewCaret);
        return;
    }

    if (!IsValidInputChar(c, selection.begin)) {
        Refuse();
        return;
    }
    const int nEnd = GetRunEnd(selection.begin, group.end);
    if (selection.end > nEnd) {
        Refuse({selection.begin, nEnd});
        return;
    }
    Rewrite(selection.begin,
            CString(c, 1) + m_strValue.Mid(selection.end, nEnd - selection.end) +
                CString(m_cFill, selection.end - selection.begin - 1),
            selection.begin + 1);
}

void CZynMaskEdit::Remove(BOOL bBack)
{
    ShowMissingText();
    const Range selection = GetSelection();
    if (selection.begin == 0 && selection.end > 0 && selection.end >= m_strValue.GetLength()) {
        m_strValue = GetEmptyValue();
        const HWND hwnd = m_hWnd;
        ShowValue();
        if (::IsWindow(hwnd))
            SetCaret(std::max(GetGroup(0).begin, 0));
        return;
    }
    const Range group = GetGroup(selection.begin);
    if (!group.Exists()) {
        Refuse();
        return;
    }
    if (selection.begin < group.begin || selection.end > group.end) {
        Refuse(group);
        return;
    }
    if (!selection.IsEmpty()) {
        RemoveChars(selection.begin, selection.end - selection.begin, group.end, selection.begin);
        return;
    }
    const int nCaret = selection.begin;
    if (!bBack) {
        if (nCaret == group.end)
            Refuse();
        else
            RemoveChars(nCaret, 1, group.end, nCaret);
        return;
    }
    if (nCaret > group.begin) {
        RemoveChars(nCaret - 1, 1, group.end, nCaret - 1);
        return;
    }
    const Range previous = nCaret > 1 ? GetGroup(nCaret - 1, FALSE) : Range{-1, 0};
    if (previous.Exists() && previous.end < nCaret)
        SetCaret(previous.end);
    else
        Refuse();
}

void CZynMaskEdit::MoveToEdge(BOOL bEnd, BOOL bShift)
{
    const Range selection = GetSelection();
    if (bEnd) {
        Range group = GetGroup(selection.end);
        if (!group.Exists())
            group = GetGroup(m_strValue.GetLength(), FALSE);
        Select({bShift ? std::clamp(selection.begin, group.begin, group.end) : group.end, group.end});
        return;
    }
    Range group = GetGroup(selection.begin, FALSE);
    if (!group.Exists())
        group = GetGroup(0);
    if (!bShift) {
        SetCaret(group.begin);
        return;
    }
    Select({group.begin, std::clamp(selection.end, group.begin, group.end)});
    if (::GetFocus() == m_hWnd)
        SetCaretPos(PosFromChar(group.begin));
}

void CZynMaskEdit::MoveCaret(BOOL bForward, BOOL bShift, BOOL bCtrl)
{
    const Range selection = GetSelection();
    const int nLength = m_strValue.GetLength();
    const int nFrom = bForward ? selection.end : selection.begin;
    Range group = GetGroup(nFrom, bForward);
    if (!group.Exists())
        group = GetGroup(bForward ? nLength : 0, !bForward);
    const int nTo = std::clamp(bForward ? nFrom + 1 : nFrom - 1, group.begin, group.end);

    if (bShift) {
        if (bForward) {
            Select({std::min(selection.begin, nTo), nTo});
        } else {
            Select({nTo, std::max(selection.end, nTo)});
            if (::GetFocus() == m_hWnd)
                SetCaretPos(PosFromChar(nTo));
        }
        return;
    }
    if (bCtrl) {
        const Range next = bForward ? GetGroup(nFrom < nLength - 1 ? nFrom + 1 : nFrom)
                                    : GetGroup(nFrom > 1 ? nFrom - 1 : nFrom, FALSE);
        if (!next.Exists() || next == selection)
            Refuse();
        else
            Select(next);
        return;
    }
    if (nFrom != (bForward ? group.end : group.begin)) {
        SetCaret(nTo);
        return;
    }
    // At a group's edge it jumps over what is fixed.
    const Range next = bForward    ? (nFrom < nLength - 1 ? GetGroup(nFrom + 1) : Range{-1, 0})
                       : nFrom > 1 ? GetGroup(nFrom - 1, FALSE)
                                   : Range{-1, 0};
    if (next.Exists() && (bForward ? next.begin > nFrom : next.end < nFrom))
        SetCaret(bForward ? next.begin : next.end);
    else
        Refuse();
}

BOOL CZynMaskEdit::ValidateText(BOOL bRestore, int nSelStart, int nSelEnd)
{
    if (m_bRawText || !m_hWnd)
        return FALSE;
    CZynValueScope raw(m_bRawText, TRUE);
    CString strText;
    GetWindowText(strText);
    if (SetValue(strText))
        return TRUE;
    Refuse();
    if (bRestore) {
        SetWindowText(m_strValue);
        if (nSelStart != -1)
            Select({nSelStart, nSelEnd});
    }
    return FALSE;
}

// --- Keys and mouse

void CZynMaskEdit::OnChar(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (GetStyle() & ES_READONLY) {
        CZynEdit::OnChar(nChar, nRepCnt, nFlags);
        return;
    }
    // AltGr counts as Ctrl and Alt, and types characters.
    const BOOL bCtrl = ::GetKeyState(VK_CONTROL) < 0 && ::GetKeyState(VK_MENU) >= 0;
    const BOOL bPrintable = !bCtrl && std::iswprint(nChar);
    if (HasMask()) {
        if (bPrintable) {
            const DWORD dwStyle = GetStyle();
            EnterChar(TCHAR(dwStyle & ES_UPPERCASE   ? std::towupper(nChar)
                            : dwStyle & ES_LOWERCASE ? std::towlower(nChar)
                                                     : nChar));
            return;
        }
        if (nChar == VK_BACK || nChar == u'.') // a key, and done when it went down
            return;
    }
    const Range selection = GetSelection();
    if (bPrintable && !IsValidInputChar(TCHAR(nChar), selection.begin)) {
        Refuse();
        return;
    }
    const HWND hwnd = m_hWnd;
    CZynEdit::OnChar(nChar, nRepCnt, nFlags);
    if (::IsWindow(hwnd))
        ValidateText(TRUE, selection.begin, selection.end);
}

void CZynMaskEdit::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    const BOOL bShift = ::GetKeyState(VK_SHIFT) < 0;
    const BOOL bCtrl = ::GetKeyState(VK_CONTROL) < 0;
    const BOOL bReadOnly = (GetStyle() & ES_READONLY) != 0;
    if (HasMask()) {
        const BOOL bHasInput = m_strTemplate.Find(u'_') >= 0;
        switch (nChar) {
        case VK_BACK:
        case VK_DELETE:
            if (bReadOnly || (nChar == VK_DELETE && bShift))
                break;
            bHasInput ? Remove(nChar == VK_BACK) : Refuse();
            return;
        case VK_INSERT:
            if (bReadOnly || bShift || bCtrl)
                break;
            return;
        case VK_HOME:
        case VK_END: bHasInput ? MoveToEdge(nChar == VK_END, bShift) : Refuse(); return;
        case VK_LEFT:
        case VK_UP:
        case VK_RIGHT:
        case VK_DOWN: bHasInput ? MoveCaret(nChar == VK_RIGHT || nChar == VK_DOWN, bShift, bCtrl) : Refuse(); return;
        }
    }
    const Range selection = GetSelection();
    const HWND hwnd = m_hWnd;
    CZynEdit::OnKeyDown(nChar, nRepCnt, nFlags);
    if (nChar == VK_DELETE && !bReadOnly && ::IsWindow(hwnd))
        ValidateText(TRUE, selection.begin, selection.end);
}

void CZynMaskEdit::OnLButtonUp(UINT nFlags, CPoint point)
{
    if (HasMask()) {
        const Range selection = GetSelection();
        Range group = GetGroup(selection.begin);
        if (!group.Exists())
            group = GetGroup(selection.begin, FALSE);
        if (group.Exists()) {
            const Range inside{std::clamp(selection.begin, group.begin, group.end),
                               std::clamp(selection.end, group.begin, group.end)};
            if (!(inside == selection))
                Select(inside);
        }
    }
    CZynEdit::OnLButtonUp(nFlags, point);
}

void CZynMaskEdit::OnFocusSet()
{
    const Range group = HasMask() ? GetGroup(0) : Range{0, -1};
    if (!HasMask() || group.Exists())
        Select(group);
}

// --- Text

int CZynMaskEdit::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynEdit::OnCreate(lpCreateStruct) == -1)
        return -1;
    if (!m_strValue.IsEmpty())
        SetWindowText(m_strValue);
    return 0;
}

LRESULT CZynMaskEdit::OnSetText(WPARAM wParam, LPARAM lParam)
{
    if (m_bRawText || m_bInSetText)
        return CZynEdit::OnSetText(wParam, lParam);
    CZynValueScope setting(m_bInSetText, TRUE);
    const CString strText(reinterpret_cast<LPCTSTR>(lParam));
    if (!SetValue(strText, !bSetInputOnly))
        return FALSE;
    if (m_strValue == strText)
        return CZynEdit::OnSetText(wParam, lParam);
    return SendMessage(WM_SETTEXT, 0, LPARAM(LPCTSTR(m_strValue)));
}

LRESULT CZynMaskEdit::OnGetText(WPARAM wParam, LPARAM lParam)
{
    if (m_bRawText)
        return Default();
    if (!wParam || !lParam)
        return 0;
    const CString strText = bGetInputOnly ? GetInputValue() : m_strValue;
    const int nCount = int(std::min(wParam - 1, WPARAM(strText.GetLength())));
    LPTSTR lpszBuffer = reinterpret_cast<LPTSTR>(lParam);
    std::copy_n(LPCTSTR(strText), nCount, lpszBuffer);
    lpszBuffer[nCount] = 0;
    return nCount;
}

LRESULT CZynMaskEdit::OnGetTextLength(WPARAM, LPARAM)
{
    if (m_bRawText)
        return Default();
    return bGetInputOnly ? GetInputValue().GetLength() : m_strValue.GetLength();
}

// What was copied from such a field carries its fixed texts; what comes from elsewhere often has the bare characters,
// which then fill the positions that can be typed at.
BOOL CZynMaskEdit::ParsePasted(const CString& strPasted, int& nPos, int nReplaced)
{
    const auto insert = [&](const CString& strBase, int nAt, int nOver) {
        return strBase.Left(nAt) + strPasted + strBase.Mid(std::min(nAt + nOver, strBase.GetLength()));
    };
    if (!HasMask())
        return SetValue(insert(m_strValue, nPos, nReplaced));
    const CString strBefore = m_strTemplate.Left(nPos);
    if (!bSetInputOnly) {
        const BOOL bFromStart = strBefore.Find(u'_') < 0 && strPasted.Left(nPos) == strBefore;
        const int nAt = bFromStart ? 0 : nPos;
        if (SetValue(insert(m_strValue, nAt, strPasted.GetLength()))) {
            nPos = nAt;
            return TRUE;
        }
    }
    const int nInputBefore = int(std::count(LPCTSTR(strBefore), LPCTSTR(strBefore) + strBefore.GetLength(), u'_'));
    return SetValue(insert(GetInputValue(), nInputBefore, strPasted.GetLength()), FALSE);
}

LRESULT CZynMaskEdit::OnPaste(WPARAM, LPARAM)
{
    if (GetStyle() & ES_READONLY)
        return Default();
    CZynValueScope raw(m_bRawText, TRUE);
    const HWND hwnd = m_hWnd;
    const Range selection = GetSelection();
    const LRESULT result = Default();
    if (!::IsWindow(hwnd))
        return result;
    CString strText;
    GetWindowText(strText);
    const int nEnd = GetSelection().end;
    const CString strPasted = strText.Mid(selection.begin, std::max(nEnd - selection.begin, 0));

    int nPos = selection.begin;
    const BOOL bTaken = ParsePasted(strPasted, nPos, selection.end - selection.begin);
    SetWindowText(m_strValue);
    if (!::IsWindow(hwnd))
        return result;
    if (!bTaken) {
        Refuse(selection);
        return result;
    }
    if (!HasMask())
        nPos += strPasted.GetLength();
    else if (const Range group = GetGroup(nPos); group.Exists())
        nPos = std::max(nPos, group.begin);
    SetCaret(nPos);
    return result;
}

LRESULT CZynMaskEdit::OnRemove(WPARAM, LPARAM)
{
    if (GetStyle() & ES_READONLY)
        return Default();
    const Range selection = GetSelection();
    const HWND hwnd = m_hWnd;
    if (HasMask()) {
        if (selection.IsEmpty())
            return 0;
        if (GetCurrentMessage()->message == WM_CUT)
            SendMessage(WM_COPY);
        if (::IsWindow(hwnd))
            Remove(FALSE);
        return 0;
    }
    const LRESULT result = Default();
    if (::IsWindow(hwnd))
        ValidateText(TRUE, selection.begin, selection.end);
    return result;
}
