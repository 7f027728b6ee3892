/*
 * Keeps and changes the check state of list items, by mouse, space bar or code. The state lives in
 * each item's record; an item without one reads as unchecked, enabled and no radio item. Both
 * input handlers get the new state from GetNextCheck, apply it through SetCheck and may spread it
 * over the selection. They tell the parent themselves, since SetCheck sends no CLBN_CHKCHANGE.
 */
#include "controls/ZynCheckListBox.h"

#include "controls/MousePress.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "platform/com/AccessibleTraits.h"

IMPLEMENT_DYNAMIC(CZynCheckListBox, CZynListBox)

BEGIN_MESSAGE_MAP(CZynCheckListBox, CZynListBox)
ON_WM_LBUTTONDOWN()
ON_WM_KEYDOWN()
ON_REGISTERED_MESSAGE(WM_GETTRAITS, &CZynCheckListBox::OnGetTraits)
END_MESSAGE_MAP()

int CZynCheckListBox::GetCheck(int index)
{
    const auto* record = GetRecord(index);
    return record ? record->m_nCheck : 0;
}

BOOL CZynCheckListBox::IsCheckEnabled(int index)
{
    const auto* record = GetRecord(index);
    return !record || record->m_bIsCheckEnabled;
}

BOOL CZynCheckListBox::IsRadioItem(int index)
{
    const auto* record = GetRecord(index);
    return record && record->m_bIsRadio;
}

void CZynCheckListBox::SetRadioItem(int index, BOOL radio)
{
    auto* record = EnsureRecord(index);
    if (!record)
        return;
    record->m_bIsRadio = radio;
    Invalidate();
}

void CZynCheckListBox::EnableCheck(int index, BOOL enable, BOOL redraw)
{
    if (auto* record = EnsureRecord(index))
        record->m_bIsCheckEnabled = enable;
    if (redraw)
        RedrawItem(index);
}

int CZynCheckListBox::GetCheckCount()
{
    int count = 0;
    for (int i = 0; i < GetCount(); ++i)
        count += GetCheck(i) != 0;
    return count;
}

void CZynCheckListBox::SetCheck(int index, int check, BOOL redraw)
{
    auto* record = EnsureRecord(index);
    if (!record)
        return;
    if (record->m_bIsRadio) {
        if ((record->m_nCheck != 0) == (check != 0))
            return;
        // A group is the unbroken run of radio items around this one. If items 2 to 5 are radio
        // items, checking 3 clears 2, 4 and 5 and stops at 1 and 6.
        if (check != 0 && !m_bUpdatingRadioGroup) {
            const CZynValueScope updating(m_bUpdatingRadioGroup, TRUE);
            for (int i = index - 1; i >= 0 && IsRadioItem(i); --i)
                SetCheck(i, 0, redraw);
            for (int i = index + 1; i < GetCount() && IsRadioItem(i); ++i)
                SetCheck(i, 0, redraw);
        }
    }
    record->m_nCheck = check;
    if (redraw)
        RedrawItem(index);
    // Accessibility counts children from 1, as 0 is the list itself; OnGetTraits takes the 1 off
    // again.
    SystemInfo().NotifyWinEvent(EVENT_OBJECT_STATECHANGE, m_hWnd, OBJID_CLIENT, index + 1);
}

LRESULT CZynCheckListBox::OnGetTraits(WPARAM wParam, LPARAM lParam)
{
    const int check = wParam ? GetCheck(int(wParam) - 1) : 0;
    reinterpret_cast<AccessibleTraits*>(lParam)->state = check == BST_CHECKED ? STATE_SYSTEM_CHECKED
                                                         : check              ? STATE_SYSTEM_MIXED
                                                                              : STATE_SYSTEM_NORMAL;
    return 0;
}

void CZynCheckListBox::SetCheckForSelection(int check)
{
    if (!IsSelectionMultiple())
        return;
    for (int i = 0; i < GetCount(); ++i)
        if (GetSel(i) > 0 && IsItemEnabled(i))
            SetCheck(i, check);
}

int CZynCheckListBox::GetNextCheck(int index, BOOL radioRule)
{
    if (radioRule && IsRadioItem(index))
        return 1;
    // With three states the check runs 0, 1, 2, 0; otherwise 0, 1, 0. A radio item gives 1 above,
    // so choosing it again doesn't clear it.
    return (GetCheck(index) + 1) % (m_nCheckStyle == BS_AUTO3STATE ? 3 : 2);
}

void CZynCheckListBox::OnLButtonDown(UINT flags, CPoint point)
{
    if (!TakeFocusByMouse(this))
        return;
    BOOL onCheckBox = FALSE;
    const int item = HitTest(point.x, point.y, nullptr, &onCheckBox);
    if (item >= 0 && !IsItemEnabled(item))
        return;
    if (item < 0 || !onCheckBox || !IsAutomatic() || !IsCheckEnabled(item)) {
        CZynListBox::OnLButtonDown(flags, point);
        return;
    }
    const int check = GetNextCheck(item);
    SetCheck(item, check);
    // Kept to tell, after the calls below, whether the window still exists before the parent is
    // notified.
    HWND hwnd = m_hWnd;
    // A click on the box of a selected item skips the base handler, which leaves the selection
    // alone and gives all its enabled items the same check.
    if (IsSelectionMultiple() && GetSel(item) > 0)
        SetCheckForSelection(check);
    else
        CZynListBox::OnLButtonDown(flags, point);
    if (::IsWindow(hwnd))
        NotifyParent(CLBN_CHKCHANGE);
}

void CZynCheckListBox::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    const int item = character == VK_SPACE && IsAutomatic() ? GetCaretIndex() : -1;
    if (item < 0) {
        CZynListBox::OnKeyDown(character, repCnt, flags);
        return;
    }
    const BOOL enabled = IsItemEnabled(item) && IsCheckEnabled(item);
    // Here the space bar also toggles the selection, and the check changes only on an item already
    // selected: the first press selects it, the second changes the check and deselects it. FALSE
    // lets a radio item be cleared this way, too.
    if (GetStyle() & LBS_MULTIPLESEL) {
        const BOOL selected = GetSel(item) > 0;
        HWND hwnd = m_hWnd;
        if (enabled && selected) {
            SetCheck(item, GetNextCheck(item, FALSE));
            NotifyParent(CLBN_CHKCHANGE);
        }
        if (::IsWindow(hwnd))
            SetSel(item, !selected);
        return;
    }
    if (!enabled)
        return;
    const int check = GetNextCheck(item);
    SetCheck(item, check);
    if (GetStyle() & LBS_EXTENDEDSEL)
        SetCheckForSelection(check);
    else if (GetCurSel() < 0)
        SetCurSel(item);
    NotifyParent(CLBN_CHKCHANGE);
}
