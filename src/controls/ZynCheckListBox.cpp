#include "controls/ZynCheckListBox.h"

#include "core/ZynValueScope.h"

IMPLEMENT_DYNAMIC(CZynCheckListBox, CZynListBox)

BEGIN_MESSAGE_MAP(CZynCheckListBox, CZynListBox)
ON_WM_LBUTTONDOWN()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

int CZynCheckListBox::GetCheck(int nIndex)
{
    const auto* pRecord = GetRecord(nIndex);
    return pRecord ? pRecord->m_nCheck : 0;
}

BOOL CZynCheckListBox::IsCheckEnabled(int nIndex)
{
    const auto* pRecord = GetRecord(nIndex);
    return !pRecord || pRecord->m_bIsCheckEnabled;
}

BOOL CZynCheckListBox::IsRadioItem(int nIndex)
{
    const auto* pRecord = GetRecord(nIndex);
    return pRecord && pRecord->m_bIsRadio;
}

void CZynCheckListBox::SetRadioItem(int nIndex, BOOL bRadio)
{
    if (auto* pRecord = EnsureRecord(nIndex))
        pRecord->m_bIsRadio = bRadio;
}

void CZynCheckListBox::EnableCheck(int nIndex, BOOL bEnable, BOOL bRedraw)
{
    if (auto* pRecord = EnsureRecord(nIndex))
        pRecord->m_bIsCheckEnabled = bEnable;
    if (bRedraw)
        RedrawItem(nIndex);
}

int CZynCheckListBox::GetCheckCount()
{
    int nCount = 0;
    for (int i = 0; i < GetCount(); ++i)
        nCount += GetCheck(i) != 0;
    return nCount;
}

void CZynCheckListBox::SetCheck(int nIndex, int nCheck, BOOL bRedraw)
{
    auto* pRecord = EnsureRecord(nIndex);
    if (!pRecord)
        return;
    if (pRecord->m_bIsRadio) {
        if ((pRecord->m_nCheck != 0) == (nCheck != 0))
            return;
        if (nCheck != 0 && !m_bUpdatingRadioGroup) {
            const CZynValueScope updating(m_bUpdatingRadioGroup, TRUE);
            for (int i = nIndex - 1; i >= 0 && IsRadioItem(i); --i)
                SetCheck(i, 0, bRedraw);
            for (int i = nIndex + 1; i < GetCount() && IsRadioItem(i); ++i)
                SetCheck(i, 0, bRedraw);
        }
    }
    pRecord->m_nCheck = nCheck;
    if (bRedraw)
        RedrawItem(nIndex);
}

void CZynCheckListBox::SetCheckForSelection(int nCheck)
{
    if (!IsSelectionMultiple())
        return;
    for (int i = 0; i < GetCount(); ++i)
        if (GetSel(i) > 0 && IsItemEnabled(i))
            SetCheck(i, nCheck);
}

int CZynCheckListBox::GetNextCheck(int nIndex, BOOL bRadioRule)
{
    if (bRadioRule && IsRadioItem(nIndex))
        return 1;
    return (GetCheck(nIndex) + 1) % (m_nCheckStyle == BS_AUTO3STATE ? 3 : 2);
}

void CZynCheckListBox::OnLButtonDown(UINT nFlags, CPoint point)
{
    SetFocus();
    BOOL bOnCheckBox = FALSE;
    const int nItem = HitTest(point.x, point.y, nullptr, &bOnCheckBox);
    if (nItem >= 0 && !IsItemEnabled(nItem))
        return;
    if (nItem < 0 || !bOnCheckBox || !IsAutomatic() || !IsCheckEnabled(nItem)) {
        CZynListBox::OnLButtonDown(nFlags, point);
        return;
    }
    const int nCheck = GetNextCheck(nItem);
    SetCheck(nItem, nCheck);
    HWND hwnd = m_hWnd;
    if (IsSelectionMultiple() && GetSel(nItem) > 0)
        SetCheckForSelection(nCheck);
    else
        CZynListBox::OnLButtonDown(nFlags, point);
    if (::IsWindow(hwnd))
        NotifyParent(CLBN_CHKCHANGE);
}

void CZynCheckListBox::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    const int nItem = nChar == VK_SPACE && IsAutomatic() ? GetCaretIndex() : -1;
    if (nItem < 0) {
        CZynListBox::OnKeyDown(nChar, nRepCnt, nFlags);
        return;
    }
    const BOOL bEnabled = IsItemEnabled(nItem) && IsCheckEnabled(nItem);
    if (GetStyle() & LBS_MULTIPLESEL) {
        const BOOL bSelected = GetSel(nItem) > 0;
        HWND hwnd = m_hWnd;
        if (bEnabled && bSelected) {
            SetCheck(nItem, GetNextCheck(nItem, FALSE));
            NotifyParent(CLBN_CHKCHANGE);
        }
        if (::IsWindow(hwnd))
            SetSel(nItem, !bSelected);
        return;
    }
    if (!bEnabled)
        return;
    const int nCheck = GetNextCheck(nItem);
    SetCheck(nItem, nCheck);
    if (GetStyle() & LBS_EXTENDEDSEL)
        SetCheckForSelection(nCheck);
    else if (GetCurSel() < 0)
        SetCurSel(nItem);
    NotifyParent(CLBN_CHKCHANGE);
}
