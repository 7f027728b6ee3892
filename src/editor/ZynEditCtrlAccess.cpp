// The questions of edit controls that screen readers and dialogs ask: selection and places of characters.

#include <algorithm>
#include <utility>

#include "editor/ZynEditCtrl.h"

// Serves the standard edit messages for selection, replacement and character positions by turning
// their parameters into the control's own text offsets and calls. The queries read the caret,
// selection and layout as they stand. Changes go through SetSel, MoveCaret or a
// BeginEdit/FinishEdit pair, so the usual handling of caret and edits applies to them.
// UpdateCaretPos calls TellReaders to announce each new caret place.
LRESULT CZynEditCtrl::OnGetSelMessage(WPARAM wParam, LPARAM lParam)
{
    const BOOL hasSelection = m_nSelStart != -1 && m_nSelEnd != -1;
    // Without a selection both ends are the caret, so a caret at 7 is reported as 7 and 7.
    const int start = hasSelection ? m_nSelStart : m_nCaret;
    const int end = hasSelection ? m_nSelEnd : m_nCaret;
    if (wParam)
        *reinterpret_cast<DWORD*>(wParam) = DWORD(start);
    if (lParam)
        *reinterpret_cast<DWORD*>(lParam) = DWORD(end);
    return std::max(start, end) > 0xFFFF ? -1 : LRESULT(DWORD(MAKELONG(start, end)));
}

LRESULT CZynEditCtrl::OnSetSelMessage(WPARAM wParam, LPARAM lParam)
{
    const int start = int(wParam), end = int(lParam);
    if (start == end)
        MoveCaret(start, TRUE);
    else
        SetSel(start, end);
    return 0;
}

LRESULT CZynEditCtrl::OnReplaceSelMessage(WPARAM, LPARAM lParam)
{
    const auto* text = reinterpret_cast<LPCTSTR>(lParam);
    if (m_bReadOnly || !text)
        return 0;
    BeginEdit(CZynLastEdit::Paste);
    if (HasSelection() || m_bColumnSelection)
        DeleteSelectedText();
    // A selection that is still there was not deleted, and then nothing is inserted.
    if (!HasSelection())
        InsertText(text);
    FinishEdit();
    return 0;
}

LRESULT CZynEditCtrl::OnPosFromCharMessage(WPARAM wParam, LPARAM)
{
    const CPoint point = OffsetToPoint(std::clamp(int(wParam), 0, m_text.GetLength()));
    return MAKELONG(point.x, point.y);
}

LRESULT CZynEditCtrl::OnCharFromPosMessage(WPARAM, LPARAM lParam)
{
    CPoint point(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
    const int offset = HitTest(point);
    return offset < 0 ? -1 : MAKELONG(offset, OffsetToLine(offset));
}

// Whoever listens hears what was typed before the caret's new place.
void CZynEditCtrl::TellReaders()
{
    // The flag is cleared as it is read, so moving the caret again doesn't announce the same text
    // twice.
    if (std::exchange(m_bTextIsNews, FALSE))
        ::NotifyWinEvent(EVENT_OBJECT_VALUECHANGE, m_hWnd, OBJID_CLIENT, CHILDID_SELF);
    ::NotifyWinEvent(EVENT_OBJECT_TEXTSELECTIONCHANGED, m_hWnd, OBJID_CLIENT, CHILDID_SELF);
}
