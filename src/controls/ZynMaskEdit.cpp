/*
 * Implements an edit field that holds what is typed within a template of fixed signs and input
 * positions. Keys, mouse, paste and removal are caught and led to a few editing steps that work on
 * groups, the runs of input positions between fixed signs. Such a step changes m_strValue first
 * and the window text after it. While m_bRawText is set, the text messages go to the edit control
 * itself; otherwise they are answered from m_strValue, and a new text is checked before it is
 * shown. Without a mask the control edits on its own, and ValidateText takes over the result or
 * puts back the old text.
 */
#include "controls/ZynMaskEdit.h"

#include <algorithm>
#include <cwctype>
#include <utility>

#include "core/HeldKeys.h"
#include "core/WorkingFocus.h"
#include "core/ZynValueScope.h"
#include "platform/com/AccessibleTraits.h"

IMPLEMENT_DYNAMIC(CZynMaskEdit, CZynEdit)

BEGIN_MESSAGE_MAP(CZynMaskEdit, CZynEdit)
ON_WM_CREATE()
ON_WM_CHAR()
ON_WM_KEYDOWN()
ON_WM_LBUTTONUP()
ON_CONTROL_REFLECT(EN_SETFOCUS, &CZynMaskEdit::OnFocusSet)
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_MESSAGE(WM_SETTEXT, &CZynMaskEdit::OnSetText)
ON_MESSAGE(WM_GETTEXT, &CZynMaskEdit::OnGetText)
ON_MESSAGE(WM_GETTEXTLENGTH, &CZynMaskEdit::OnGetTextLength)
ON_REGISTERED_MESSAGE(WM_GETTRAITS, &CZynMaskEdit::OnGetTraits)
ON_MESSAGE(WM_PASTE, &CZynMaskEdit::OnPaste)
ON_MESSAGE(WM_UNDO, &CZynMaskEdit::OnUndo)
ON_MESSAGE(EM_UNDO, &CZynMaskEdit::OnUndo)
ON_MESSAGE(WM_CUT, &CZynMaskEdit::OnRemove)
ON_MESSAGE(WM_CLEAR, &CZynMaskEdit::OnRemove)
END_MESSAGE_MAP()

// --- Mask and value

void CZynMaskEdit::SetMask(LPCTSTR mask, LPCTSTR docTemplate, TCHAR fill, LPCTSTR validChars)
{
    // The mask runs parallel to the template, one character for each position: "DD DD DDDD" goes
    // with "__/__/____". With an empty mask the template is dropped too, and docTemplate is just
    // the first value.
    m_strMask = mask;
    m_strTemplate = m_strMask.IsEmpty() ? CString() : CString(docTemplate);
    // Positions without a mask take nothing.
    while (m_strMask.GetLength() < m_strTemplate.GetLength())
        m_strMask += u' ';
    // A mask that is too long loses its end. From here on both have the same length, so one index
    // serves for both.
    m_strMask = m_strMask.Left(m_strTemplate.GetLength());
    m_cFill = fill;
    // The window isn't touched here. ShowMissingText brings it into line at the next edit if the
    // length of its text differs from the template's.
    m_strValue = docTemplate;
    SetValidChars(validChars);
}

void CZynMaskEdit::SetValidChars(LPCTSTR validChars)
{
    m_strValidChars = validChars;
}

CString CZynMaskEdit::GetEmptyValue() const
{
    CString value = m_strTemplate;
    for (int i = 0; i < value.GetLength(); ++i)
        if (IsInput(i))
            value.SetAt(i, m_cFill);
    return value;
}

// Checks the text against the whole field and stores it only when all of it fits, so a refused
// text leaves the old value as it was. With the template "__/__" and the fill '_', "12/3" with
// literals and "123" without them both give "12/3_".
BOOL CZynMaskEdit::SetValue(const CString& text, BOOL withLiterals)
{
    const auto isAllowed = [this](TCHAR c) { return m_strValidChars.IsEmpty() || m_strValidChars.Find(c) >= 0; };
    if (!HasMask()) {
        for (int i = 0; i < text.GetLength(); ++i)
            if (!isAllowed(text[i]))
                return FALSE;
        m_strValue = text;
        return TRUE;
    }
    // Starting from the empty value lets a text that is too short leave the remaining positions
    // unfilled.
    CString value = GetEmptyValue();
    int next = 0;
    for (int i = 0; i < value.GetLength() && next < text.GetLength(); ++i) {
        const TCHAR c = text[next];
        if (IsInput(i)) {
            // The fill character is taken at any input position, whatever the mask says, since a
            // value that is half filled in must be accepted when it comes back.
            if (c != m_cFill && !(MatchesMaskChar(c, m_strMask[i]) && isAllowed(c)))
                return FALSE;
            value.SetAt(i, c);
            ++next;
        } else if (withLiterals) {
            if (c != m_strTemplate[i])
                return FALSE;
            ++next;
        }
    }
    // Something is left over when the text is longer than the field.
    if (next < text.GetLength())
        return FALSE;
    m_strValue = value;
    return TRUE;
}

CString CZynMaskEdit::GetInputValue(BOOL withFill) const
{
    if (!HasMask())
        return m_strValue;
    // Without the fill characters the gaps close up: "1_/3_" gives "13", and it can no longer be
    // told which positions were empty.
    CString input;
    for (int i = 0; i < m_strValue.GetLength(); ++i)
        if (IsInput(i) && (withFill || m_strValue[i] != m_cFill))
            input += m_strValue[i];
    return input;
}

BOOL CZynMaskEdit::MatchesMaskChar(TCHAR c, TCHAR mask) const
{
    // The small letters take what their capitals take and blanks besides. An unknown mask
    // character matches nothing, and that includes the blank SetMask pads with.
    switch (mask) {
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

BOOL CZynMaskEdit::IsValidInputChar(TCHAR c, int pos) const
{
    // Without a mask the position doesn't matter and only the list of valid characters counts.
    // Unlike in SetValue, the fill character has no special right here: where the mask is 'D', a
    // typed '_' is refused.
    if (HasMask() &&
        !(pos >= 0 && pos < m_strTemplate.GetLength() && IsInput(pos) && MatchesMaskChar(c, m_strMask[pos])))
        return FALSE;
    return m_strValidChars.IsEmpty() || m_strValidChars.Find(c) >= 0;
}

// --- Groups and selection

void CZynMaskEdit::GetGroupBounds(int& begin, int& end, int start, BOOL forward) const
{
    const Range group = GetGroup(start, forward);
    begin = group.begin;
    end = group.end;
}

// Finds the group at a position, or the nearest one in the given direction if only fixed signs
// stand there; {-1, 0} means there is none. In "__) __" position 3 lies between two fixed signs:
// forward gives {4, 6}, backward {0, 2}. Without a mask the whole value is one group.
CZynMaskEdit::Range CZynMaskEdit::GetGroup(int start, BOOL forward) const
{
    if (!HasMask())
        return {0, m_strValue.GetLength()};
    const int length = m_strTemplate.GetLength();
    int pos = std::clamp(start, 0, length);
    if (forward) {
        while (pos > 0 && IsInput(pos - 1)) // at a group's end the caret belongs to it
            --pos;
        while (pos < length && !IsInput(pos))
            ++pos;
        if (pos == length)
            return {-1, 0};
        int end = pos;
        while (end < length && IsInput(end))
            ++end;
        return {pos, end};
    }
    // The mirror image: a caret at a group's beginning belongs to that group, so first its end is
    // looked for, then fixed signs are skipped to the left.
    while (pos < length && IsInput(pos))
        ++pos;
    while (pos > 0 && !IsInput(pos - 1))
        --pos;
    if (pos == 0)
        return {-1, 0};
    int begin = pos;
    while (begin > 0 && IsInput(begin - 1))
        --begin;
    return {begin, pos};
}

int CZynMaskEdit::GetInputEnd() const
{
    if (!HasMask())
        return m_strValue.GetLength();
    // Goes back from the end of the last group over fill characters and fixed signs alike. For
    // "12/3_" the result is 4, for "12/__" it is 2, before the slash.
    int typed = GetGroup(m_strTemplate.GetLength(), FALSE).end;
    while (typed > 0 && (!IsInput(typed - 1) || m_strValue[typed - 1] == m_cFill))
        --typed;
    // In an empty field the walk ends at 0, which may be a fixed sign, so the first group's
    // beginning is the lower bound.
    return std::max(typed, GetGroup(0).begin);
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

BOOL CZynMaskEdit::IsPromptVisible()
{
    // A masked field has its fixed signs as text even when nothing was typed, so the input alone
    // decides here, and only while the focus is elsewhere.
    return CZynEdit::IsPromptVisible() ||
           (!GetPrompt().IsEmpty() && ::GetFocus() != m_hWnd && HasMask() && GetInputValue(FALSE).IsEmpty());
}

// --- Editing. Characters move within runs of the same kind only, never across a fixed text.

int CZynMaskEdit::GetRunEnd(int start, int limit) const
{
    // With the mask "DDCC" the run from 1 ends at 2: a digit must not slide to a place for
    // letters. The limit is the group's end, so that fixed signs stay out of it.
    int end = start;
    while (end < limit && m_strMask[end] == m_strMask[start])
        ++end;
    return end;
}

// Replaces as many characters as the text has, so the length of the value never changes; start and
// text together must lie within it.
void CZynMaskEdit::Rewrite(int start, const CString& text, int caret)
{
    // The value goes first: whoever hears of the change reads it.
    for (int i = 0; i < text.GetLength(); ++i)
        m_strValue.SetAt(start + i, text[i]);
    // ReplaceSel notifies the parent, which may destroy the window in answer. The handle is kept
    // in a local variable to find that out without the member.
    const HWND hwnd = m_hWnd;
    SetSel(start, start + text.GetLength());
    ReplaceSel(text, TRUE);
    if (::IsWindow(hwnd))
        SetCaret(caret);
}

void CZynMaskEdit::RemoveChars(int start, int count, int limit, int caret)
{
    const int end = GetRunEnd(start, limit);
    // What reaches beyond the run can't be closed up in one piece. Nothing is removed then, and
    // the part that could be is selected.
    if (count > end - start) {
        Refuse({start, end});
        return;
    }
    // The rest of the run moves left and fill characters follow: from "1234" with four 'D', start
    // 1 and count 1 give "134_".
    Rewrite(start, m_strValue.Mid(start + count, end - start - count) + CString(m_cFill, count), caret);
}

// Nobody has given the window a text since the mask was set.
void CZynMaskEdit::ShowMissingText()
{
    // In raw mode the edit control itself tells its length. Otherwise OnGetTextLength would answer
    // from m_strValue, which SetMask has filled already.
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
    // A selection that ends before the group only covers fixed signs and shrinks to a caret at the
    // first input position. One that reaches over the group's bounds is cut or widened to exactly
    // this group.
    if (selection.end <= group.begin)
        selection = {group.begin, group.begin};
    else if (selection.begin < group.begin || selection.end > group.end)
        selection = group;

    if (selection.IsEmpty()) {
        int caret = selection.begin;
        int groupEnd = group.end;
        // At a group's end GetGroup still gives the same group, so the search starts one position
        // further. In "__/__" a character typed at 2 lands at 3.
        if (caret == group.end) {
            const Range next = caret + 1 < m_strValue.GetLength() ? GetGroup(caret + 1) : Range{-1, 0};
            if (next.begin <= caret) {
                Refuse();
                return;
            }
            caret = next.begin;
            groupEnd = next.end;
        }
        if (!IsValidInputChar(c, caret)) {
            Refuse();
            return;
        }
        // Having filled the last position of a group, the caret goes straight to the next group.
        // After the second digit in "__/__" it stands at 3, not at 2.
        int newCaret = caret + 1;
        if (newCaret == groupEnd && newCaret < m_strValue.GetLength())
            if (const Range next = GetGroup(newCaret + 1); next.begin > newCaret)
                newCaret = next.begin;
        Rewrite(caret, CString(c, 1), newCaret);
        return;
    }

    if (!IsValidInputChar(c, selection.begin)) {
        Refuse();
        return;
    }
    // Who comes by Tab has the whole group selected: the first character takes the place of those of its kind.
    const int end = GetRunEnd(selection.begin, group.end);
    // The selection is cut to the first run. It still holds at least one character, so the count
    // of fill characters below can't become negative. With "1234" and {1, 3} selected, typing 9
    // gives "194_".
    selection.end = std::min(selection.end, end);
    Rewrite(selection.begin,
            CString(c, 1) + m_strValue.Mid(selection.end, end - selection.end) +
                CString(m_cFill, selection.end - selection.begin - 1),
            selection.begin + 1);
}

void CZynMaskEdit::Remove(BOOL back)
{
    ShowMissingText();
    const Range selection = GetSelection();
    // With everything selected the field is emptied at once. The group checks further down would
    // refuse this as soon as there are two groups or a fixed sign at an edge.
    if (selection.begin == 0 && selection.end > 0 && selection.end >= m_strValue.GetLength()) {
        Rewrite(0, GetEmptyValue(), std::max(GetGroup(0).begin, 0));
        return;
    }
    const Range group = GetGroup(selection.begin);
    if (!group.Exists()) {
        Refuse();
        return;
    }
    // A selection over several groups, or a caret among the fixed signs before the group, removes
    // nothing. The group is selected, so that a second key press can clear it.
    if (selection.begin < group.begin || selection.end > group.end) {
        Refuse(group);
        return;
    }
    if (!selection.IsEmpty()) {
        RemoveChars(selection.begin, selection.end - selection.begin, group.end, selection.begin);
        return;
    }
    const int caret = selection.begin;
    if (!back) {
        if (caret == group.end)
            Refuse();
        else
            RemoveChars(caret, 1, group.end, caret);
        return;
    }
    if (caret > group.begin) {
        RemoveChars(caret - 1, 1, group.end, caret - 1);
        return;
    }
    // Backspace at a group's beginning removes nothing but takes the caret over the fixed signs:
    // in "__/__" from 3 to 2. The next press then removes the character at 1.
    const Range previous = caret > 1 ? GetGroup(caret - 1, FALSE) : Range{-1, 0};
    if (previous.Exists() && previous.end < caret)
        SetCaret(previous.end);
    else
        Refuse();
}

// Home and End stay within the group of the caret. If there is none on that side, the nearest one
// on the other side is used, so the template must have at least one input position.
void CZynMaskEdit::MoveToEdge(BOOL end, BOOL shift)
{
    const Range selection = GetSelection();
    if (end) {
        Range group = GetGroup(selection.end);
        if (!group.Exists())
            group = GetGroup(m_strValue.GetLength(), FALSE);
        Select({shift ? std::clamp(selection.begin, group.begin, group.end) : group.end, group.end});
        return;
    }
    Range group = GetGroup(selection.begin, FALSE);
    if (!group.Exists())
        group = GetGroup(0);
    if (!shift) {
        SetCaret(group.begin);
        return;
    }
    // The edit control shows its caret at the end of a selection. When it grows to the left the
    // caret is moved by hand, and only with the focus, as otherwise it belongs to another window.
    Select({group.begin, std::clamp(selection.end, group.begin, group.end)});
    if (::GetFocus() == m_hWnd)
        SetCaretPos(PosFromChar(group.begin));
}

void CZynMaskEdit::MoveCaret(BOOL forward, BOOL shift, BOOL ctrl)
{
    const Range selection = GetSelection();
    const int length = m_strValue.GetLength();
    // A selection is left or extended on the side the key points to. The step is held within the
    // group there, so with Shift a selection doesn't grow into the next group.
    const int from = forward ? selection.end : selection.begin;
    Range group = GetGroup(from, forward);
    if (!group.Exists())
        group = GetGroup(forward ? length : 0, !forward);
    const int to = std::clamp(forward ? from + 1 : from - 1, group.begin, group.end);

    if (shift) {
        if (forward) {
            Select({std::min(selection.begin, to), to});
        } else {
            Select({to, std::max(selection.end, to)});
            if (::GetFocus() == m_hWnd)
                SetCaretPos(PosFromChar(to));
        }
        return;
    }
    // With Ctrl the neighbouring group is selected as a whole. At the last one the search gives
    // the same group again, which is refused if it is selected already.
    if (ctrl) {
        const Range next =
            forward ? GetGroup(from < length - 1 ? from + 1 : from) : GetGroup(from > 1 ? from - 1 : from, FALSE);
        if (!next.Exists() || next == selection)
            Refuse();
        else
            Select(next);
        return;
    }
    if (from != (forward ? group.end : group.begin)) {
        SetCaret(to);
        return;
    }
    // At a group's edge it jumps over what is fixed.
    const Range next = forward    ? (from < length - 1 ? GetGroup(from + 1) : Range{-1, 0})
                       : from > 1 ? GetGroup(from - 1, FALSE)
                                  : Range{-1, 0};
    if (next.Exists() && (forward ? next.begin > from : next.end < from))
        SetCaret(forward ? next.begin : next.end);
    else
        Refuse();
}

// Takes over what the edit control has made of its text. If that is refused, m_strValue still has
// the last good text, and restore puts it back into the window; a selStart of -1 leaves the
// selection alone.
BOOL CZynMaskEdit::ValidateText(BOOL restore, int selStart, int selEnd)
{
    // In raw mode a caller is already at work on the text and does its own checking.
    if (m_bRawText || !m_hWnd)
        return FALSE;
    CZynValueScope raw(m_bRawText, TRUE);
    CString text;
    GetWindowText(text);
    if (SetValue(text))
        return TRUE;
    Refuse();
    if (restore) {
        SetWindowText(m_strValue);
        if (selStart != -1)
            Select({selStart, selEnd});
    }
    return FALSE;
}

// --- Keys and mouse

void CZynMaskEdit::OnChar(UINT character, UINT repCnt, UINT flags)
{
    if (GetStyle() & ES_READONLY) {
        CZynEdit::OnChar(character, repCnt, flags);
        return;
    }
    const BOOL printable = !IsControlAlone() && std::iswprint(character);
    if (HasMask()) {
        if (printable) {
            // EnterChar stores the character itself, so the case of the edit style must be applied
            // before the check against the mask.
            const DWORD style = GetStyle();
            EnterChar(TCHAR(style & ES_UPPERCASE   ? std::towupper(character)
                            : style & ES_LOWERCASE ? std::towlower(character)
                                                   : character));
            return;
        }
        // Backspace comes as a key and again as a character. Passed on, it would let the edit
        // control remove a character behind the mask's back.
        if (character == VK_BACK || character == u'.') // a key, and done when it went down
            return;
    }
    const Range selection = GetSelection();
    if (printable && !IsValidInputChar(TCHAR(character), selection.begin)) {
        Refuse();
        return;
    }
    const HWND hwnd = m_hWnd;
    // Control characters come this way with a mask too: out of Ctrl+V the edit control makes a
    // WM_PASTE, which OnPaste handles.
    CZynEdit::OnChar(character, repCnt, flags);
    if (::IsWindow(hwnd))
        ValidateText(TRUE, selection.begin, selection.end);
}

void CZynMaskEdit::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    const BOOL shift = ::GetKeyState(VK_SHIFT) < 0;
    const BOOL ctrl = ::GetKeyState(VK_CONTROL) < 0;
    const BOOL readOnly = (GetStyle() & ES_READONLY) != 0;
    if (HasMask()) {
        const BOOL hasInput = m_strTemplate.Find(u'_') >= 0;
        switch (character) {
        case VK_BACK:
        case VK_DELETE:
            // Shift+Delete is left to the edit control, which cuts, and so it arrives at OnRemove.
            if (readOnly || (character == VK_DELETE && shift))
                break;
            hasInput ? Remove(character == VK_BACK) : Refuse();
            return;
        case VK_INSERT:
            // With Shift or Ctrl this key pastes or copies and is let through; alone it does
            // nothing here.
            if (readOnly || shift || ctrl)
                break;
            return;
        case VK_HOME:
        case VK_END: hasInput ? MoveToEdge(character == VK_END, shift) : Refuse(); return;
        case VK_LEFT:
        case VK_UP:
        case VK_RIGHT:
        case VK_DOWN:
            hasInput ? MoveCaret(character == VK_RIGHT || character == VK_DOWN, shift, ctrl) : Refuse();
            return;
        }
    }
    const Range selection = GetSelection();
    const HWND hwnd = m_hWnd;
    CZynEdit::OnKeyDown(character, repCnt, flags);
    // Delete sends no character afterwards, so the result has to be checked here; for Backspace
    // OnChar does it.
    if (character == VK_DELETE && !readOnly && ::IsWindow(hwnd))
        ValidateText(TRUE, selection.begin, selection.end);
}

void CZynMaskEdit::OnLButtonUp(UINT flags, CPoint point)
{
    if (HasMask()) {
        const Range selection = GetSelection();
        // Both ends of the selection are drawn into the group where it begins, so dragging over
        // several groups leaves only the first one selected.
        Range group = GetGroup(selection.begin);
        if (!group.Exists())
            group = GetGroup(selection.begin, FALSE);
        if (group.Exists()) {
            Range inside{std::clamp(selection.begin, group.begin, group.end),
                         std::clamp(selection.end, group.begin, group.end)};
            // A click behind the text goes on behind what was typed: at its end nothing can be.
            if (const int end = GetGroup(m_strTemplate.GetLength(), FALSE).end; inside == Range{end, end})
                inside.begin = inside.end = GetInputEnd();
            if (!(inside == selection))
                Select(inside);
        }
    }
    CZynEdit::OnLButtonUp(flags, point);
}

void CZynMaskEdit::OnSetFocus(CWnd* oldWnd)
{
    // The flag must be right before the base class is called: the edit control sends EN_SETFOCUS
    // from there, and OnFocusSet uses it up.
    if (ComesFromBeside(this, oldWnd))
        m_bComesBack = FALSE;
    CZynEdit::OnSetFocus(oldWnd);
}

void CZynMaskEdit::OnKillFocus(CWnd* newWnd)
{
    m_bComesBack = !HasGoneOn(this, newWnd);
    CZynEdit::OnKillFocus(newWnd);
}

void CZynMaskEdit::OnFocusSet()
{
    if (std::exchange(m_bComesBack, FALSE))
        return; // what is typed next belongs where the caret stands
    // {0, -1} selects the whole text in an edit control, though as a group it would count as none.
    // Hence the separate test for the mask.
    const Range group = HasMask() ? GetGroup(0) : Range{0, -1};
    if (!HasMask() || group.Exists())
        Select(group);
}

// --- Text

int CZynMaskEdit::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynEdit::OnCreate(createStruct) == -1)
        return -1;
    // A value given before the window existed is shown now. It passes through OnSetText and is
    // checked like any other text.
    if (!m_strValue.IsEmpty())
        SetWindowText(m_strValue);
    return 0;
}

LRESULT CZynMaskEdit::OnSetText(WPARAM wParam, LPARAM lParam)
{
    if (m_bRawText || m_bInSetText)
        return CZynEdit::OnSetText(wParam, lParam);
    // The message is sent once more below with the checked text, and this flag lets it through to
    // the base class. Raw mode would do that too, but whoever reads the text meanwhile would no
    // longer be answered from m_strValue.
    CZynValueScope setting(m_bInSetText, TRUE);
    if (::GetFocus() != m_hWnd)
        m_bComesBack = FALSE; // to another text
    // What the window answers can be given back to it: data exchange does nothing else.
    const CString text = reinterpret_cast<LPCTSTR>(lParam);
    if (!SetValue(text, !bSetInputOnly) && !(bGetInputOnly && SetValue(text, FALSE)))
        return FALSE;
    const CString shown = m_strValue; // the text that came may have been the old value's own
    return SendMessage(WM_SETTEXT, 0, LPARAM(LPCTSTR(shown)));
}

LRESULT CZynMaskEdit::OnGetText(WPARAM wParam, LPARAM lParam)
{
    if (m_bRawText)
        return Default();
    // The size includes the closing zero. With a size of 0 the subtraction below would wrap round
    // to a huge count. A size of 4 for "12/3_" copies "12/" and returns 3.
    if (!wParam || !lParam)
        return 0;
    const CString text = bGetInputOnly ? GetInputValue() : m_strValue;
    const int count = int(std::min(wParam - 1, WPARAM(text.GetLength())));
    LPTSTR buffer = reinterpret_cast<LPTSTR>(lParam);
    std::copy_n(LPCTSTR(text), count, buffer);
    buffer[count] = 0;
    return count;
}

LRESULT CZynMaskEdit::OnGetTextLength(WPARAM, LPARAM)
{
    if (m_bRawText)
        return Default();
    // Must follow the same choice as OnGetText, since callers size their buffer by it: "12/34" has
    // 5 characters, its input 4.
    return bGetInputOnly ? GetInputValue().GetLength() : m_strValue.GetLength();
}

// Who can't see the field hears what it shows, and nothing while it waits for the first character.
LRESULT CZynMaskEdit::OnGetTraits(WPARAM, LPARAM lParam)
{
    Default();
    if (!HasMask())
        return 0;
    auto& traits = *reinterpret_cast<AccessibleTraits*>(lParam);
    traits.hasValue = true;
    // The fixed signs are always part of the value, so it is compared with the empty value and not
    // with an empty text.
    if (m_strValue != GetEmptyValue())
        traits.value.assign(LPCTSTR(m_strValue), size_t(m_strValue.GetLength()));
    return 0;
}

// What was copied from such a field carries its fixed texts; what comes from elsewhere often has the bare characters,
// which then fill the positions that can be typed at.
BOOL CZynMaskEdit::ParsePasted(const CString& pasted, int& pos, int replaced)
{
    const auto insert = [&](const CString& base, int at, int over) {
        return base.Left(at) + pasted + base.Mid(std::min(at + over, base.GetLength()));
    };
    if (!HasMask())
        return SetValue(insert(m_strValue, pos, replaced));
    const CString before = m_strTemplate.Left(pos);
    if (!bSetInputOnly) {
        // With the caret at 1 in "(___) ___", a pasted "(030) 123" brings the leading bracket
        // along. It is then laid over the field from 0 on.
        const BOOL fromStart = before.Find(u'_') < 0 && pasted.Left(pos) == before;
        const int at = fromStart ? 0 : pos;
        if (SetValue(insert(m_strValue, at, pasted.GetLength()))) {
            pos = at + pasted.GetLength();
            return TRUE;
        }
    }
    // The input has no fixed signs, so the position is converted to a count of the input positions
    // before it. The loop below converts back: "123" pasted at 0 in "__/__" leaves pos at 4.
    const int inputBefore = int(std::count(LPCTSTR(before), LPCTSTR(before) + before.GetLength(), u'_'));
    if (!SetValue(insert(GetInputValue(), inputBefore, pasted.GetLength()), FALSE))
        return FALSE;
    for (int left = pasted.GetLength(); left > 0 && pos < m_strTemplate.GetLength(); ++pos)
        left -= IsInput(pos);
    return TRUE;
}

// 030-123 45 67 fills (___) ___-____, with blanks anywhere. Other signs must stand where the field has its own:
// 2027-01-02 is no date for __/__/____, and 1.25 isn't 125.
BOOL CZynMaskEdit::FillsMask(const CString& pasted, int pos, CString& bare) const
{
    const int length = m_strTemplate.GetLength();
    const auto isFixed = [&](int at) { return at >= 0 && at < length && !IsInput(at); };
    int at = pos;
    // In the phone example the first '-' meets the fixed ')' at 4, and bare becomes "0301234567".
    // The date fails at its second '-', where at is 8, an input position. A leading sign may also
    // match the fixed one just before the caret.
    for (int i = 0; i < pasted.GetLength(); ++i) {
        if (::IsCharAlphaNumericW(pasted[i])) {
            while (isFixed(at))
                ++at;
            bare += pasted[i];
            ++at;
        } else if (!std::iswspace(pasted[i]) && !isFixed(at) && !(bare.IsEmpty() && isFixed(at - 1))) {
            return FALSE;
        }
    }
    while (isFixed(at))
        ++at;
    // Only a text that fills the field to its end counts. On failure bare may hold a part already
    // and must not be used.
    return at == length;
}

LRESULT CZynMaskEdit::OnPaste(WPARAM, LPARAM)
{
    if (GetStyle() & ES_READONLY)
        return Default();
    // The edit control first pastes by itself, with its own rules for the clipboard and the
    // length. What came in is then read between the old selection's beginning and the new caret.
    CZynValueScope raw(m_bRawText, TRUE);
    const HWND hwnd = m_hWnd;
    const Range selection = GetSelection();
    const LRESULT result = Default();
    if (!::IsWindow(hwnd))
        return result;
    CString text;
    GetWindowText(text);
    const int end = GetSelection().end;
    const CString pasted = text.Mid(selection.begin, std::max(end - selection.begin, 0));

    // ParsePasted changes m_strValue when it succeeds, so the old text is kept to undo the
    // control's own paste.
    const CString before = m_strValue;
    int pos = selection.begin;
    BOOL taken = ParsePasted(pasted, pos, selection.end - selection.begin);
    if (CString bare; !taken && HasMask() && FillsMask(pasted, pos, bare))
        taken = ParsePasted(bare, pos, selection.end - selection.begin);
    SetWindowText(before);
    if (taken && ::IsWindow(hwnd)) { // in one step, which can be undone
        SetSel(0, -1);
        ReplaceSel(m_strValue, TRUE);
    }
    if (!::IsWindow(hwnd))
        return result;
    if (!taken) {
        Refuse(selection);
        return result;
    }
    // After a fixed sign the caret goes on to the next group. At a group's end GetGroup gives that
    // same group, and the maximum leaves the caret where it is.
    if (!HasMask())
        pos += pasted.GetLength();
    else if (const Range group = GetGroup(pos); group.Exists())
        pos = std::max(pos, group.begin);
    SetCaret(pos);
    return result;
}

LRESULT CZynMaskEdit::OnUndo(WPARAM, LPARAM)
{
    const HWND hwnd = m_hWnd;
    const LRESULT result = Default();
    // The text after the undo becomes the value if it fits. If not, there is only the beep:
    // neither the window text nor m_strValue is changed.
    if (::IsWindow(hwnd))
        ValidateText(FALSE);
    return result;
}

LRESULT CZynMaskEdit::OnRemove(WPARAM, LPARAM)
{
    if (GetStyle() & ES_READONLY)
        return Default();
    const Range selection = GetSelection();
    const HWND hwnd = m_hWnd;
    if (HasMask()) {
        // Without a selection Remove would take the character behind the caret, which neither Cut
        // nor Clear may do.
        if (selection.IsEmpty())
            return 0;
        // The copy must come first, while the selected characters are still there. The edit
        // control's own cut would shorten the text and shift the fixed signs.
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
