// Mouse, keyboard and tooltips of the themed list box.

#include <algorithm>

#include "controls/ZynListBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynToolTipCtrl.h"
#include "core/ZynTooltipFactory.h"
#include "core/ZynUILanguageManager.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr int Margin = 4;

}

// --- Where things are

int CZynListBox::HitTest(int x, int y, BOOL* pbOnPin, BOOL* pbOnCheckBox)
{
    if (pbOnPin)
        *pbOnPin = FALSE;
    if (pbOnCheckBox)
        *pbOnCheckBox = FALSE;
    if (GetStyle() & LBS_NOSEL)
        return -1;
    CRect rectClient;
    GetClientRect(rectClient);
    for (int i = std::max(0, GetTopIndex() - 1); i < GetCount(); ++i) {
        CRect rect;
        GetItemRect(i, rect);
        if (!m_bMultiColumn && rect.top > rectClient.bottom)
            break;
        if (!rect.PtInRect(CPoint(x, y)))
            continue;
        if (IsCaptionItem(i))
            return -1;
        if (pbOnPin && m_bHasPins && IsItemEnabled(i)) {
            CRect rectPin = rect;
            rectPin.left = rectPin.right - GetPinWidth();
            if (m_nVertAlign == 0)
                rectPin.bottom = rectPin.top + rectPin.Width();
            *pbOnPin = rectPin.PtInRect(CPoint(x + (GetHorizontalExtent() > 0 ? GetScrollPos(SB_HORZ) : 0), y));
        }
        if (pbOnCheckBox && m_bHasCheckBoxes && IsItemEnabled(i) && IsCheckEnabled(i)) {
            CRect rectItem = rect;
            rectItem.DeflateRect(2, 0);
            rectItem.left += CZynVisualManager::GetInstance()->GetListBoxSelectionInset(this) + GetColorBarWidth() +
                             GetItemIndent(i);
            CRect rectCheck = GetCheckBoxRect(rectItem);
            rectCheck.DeflateRect(1, 1);
            *pbOnCheckBox = rectCheck.PtInRect(CPoint(x, y));
        }
        return i;
    }
    return -1;
}

CRect CZynListBox::GetCheckBoxRect(const CRect& rectItem)
{
    const CSize size = CZynVisualManager::GetInstance()->GetCheckBoxSize();
    CRect rect;
    rect.left =
        rectItem.left + std::max(0, (CZynCommonTools::ScaleByDpi(Margin, this) + int(size.cx)) / 2 - int(size.cx) / 2);
    rect.right = std::min(rect.left + size.cx, rectItem.right);
    rect.top = m_nDescriptionLines > 0 ? int(rectItem.top) + GetTextHeight() / 2
                                       : int(rectItem.top) + std::max(0, (rectItem.Height() - int(size.cy)) / 2);
    rect.bottom =
        m_nDescriptionLines > 0 ? int(rect.top + size.cy) : int(std::min(rect.top + size.cy, rectItem.bottom));
    return rect;
}

// --- Mouse

void CZynListBox::OnMouseMove(UINT nFlags, CPoint point)
{
    CListBox::OnMouseMove(nFlags, point);
    if ((GetStyle() & LBS_NOSEL) || GetDragTargetIndex() >= 0)
        return;
    BOOL bOnPin = FALSE, bOnCheckBox = FALSE;
    const int nItem = HitTest(point.x, point.y, &bOnPin, &bOnCheckBox);
    if (!m_bTracked) {
        m_bTracked = CZynCommonTools::TrackMouseLeave(this);
        if (m_bTracked && IsBackstageMode())
            GetTopLevelParent()->SendMessage(ZYLM_ON_CHANGE_BACKSTAGE_PROP_HIGHLIGHTING);
    }
    if (nItem == m_nHotItem && bOnPin == m_bHotPin && bOnCheckBox == m_bHotCheckBox)
        return;
    const int nBefore = std::exchange(m_nHotItem, nItem);
    m_bHotPin = bOnPin;
    m_bHotCheckBox = bOnCheckBox;
    if (m_nRangeStart >= 0 && nItem >= 0 && ::GetKeyState(VK_CONTROL) >= 0 && ::GetKeyState(VK_SHIFT) >= 0) {
        m_nRangeEnd = nItem;
        RedrawAll();
    } else if (IsHotHighlightOn() || (nFlags & MK_LBUTTON)) {
        RedrawItem(nBefore);
        RedrawItem(nItem);
    }
}

void CZynListBox::OnMouseLeave()
{
    m_bTracked = m_bHotPin = m_bHotCheckBox = FALSE;
    const int nBefore = std::exchange(m_nHotItem, -1);
    if (nBefore >= 0 && IsHotHighlightOn())
        RedrawItem(nBefore);
}

void CZynListBox::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (GetStyle() & LBS_NOSEL) {
        CListBox::OnLButtonDown(nFlags, point);
        return;
    }
    m_bPinFocused = FALSE;
    const int nItem = HitTest(point.x, point.y);
    if (nItem < 0 && m_nCaptions > 0)
        return;
    HWND hwnd = m_hWnd;
    CListBox::OnLButtonDown(nFlags, point);
    if (!::IsWindow(hwnd))
        return;
    m_nPressedItem = nItem;
    if (GetStyle() & LBS_EXTENDEDSEL)
        m_nRangeStart = m_nRangeEnd = nItem;
    if ((GetStyle() & LBS_EXTENDEDSEL) || !IsHotHighlightOn())
        RedrawAll();
}

void CZynListBox::OnLButtonUp(UINT nFlags, CPoint point)
{
    if (GetStyle() & LBS_NOSEL) {
        CListBox::OnLButtonUp(nFlags, point);
        return;
    }
    m_nRangeStart = m_nRangeEnd = -1;
    const int nPressed = std::exchange(m_nPressedItem, -1);
    HWND hwnd = m_hWnd;
    CListBox::OnLButtonUp(nFlags, point);
    if (!::IsWindow(hwnd))
        return;
    if (nPressed >= 0)
        RedrawAll();
    BOOL bOnPin = FALSE;
    const int nItem = HitTest(point.x, point.y, &bOnPin);
    if (nItem < 0 || nItem != nPressed)
        return;
    if (bOnPin)
        OnClickPin(nItem);
    else
        OnClickItem(nItem);
}

void CZynListBox::OnCancelMode()
{
    CListBox::OnCancelMode();
    m_nPressedItem = -1;
    if (std::exchange(m_nRangeStart, -1) >= 0) {
        m_nRangeEnd = -1;
        RedrawAll();
    }
}

void CZynListBox::OnClickPin(int nIndex)
{
    CWnd* pOwner = GetOwner();
    (pOwner ? pOwner : GetParent())->SendMessage(ZYLM_ON_CLICK_LISTBOX_PIN, WPARAM(GetDlgCtrlID()), nIndex);
}

// --- Keyboard

void CZynListBox::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (HandlePinKey(nChar) || SelectByTranslatedKey(nChar))
        return;
    const int nBefore = GetCurSel();
    HWND hwnd = m_hWnd;
    CListBox::OnKeyDown(nChar, nRepCnt, nFlags);
    if (!::IsWindow(hwnd) || (GetStyle() & LBS_NOSEL) || GetCurSel() == nBefore)
        return;
    if (std::exchange(m_bPinFocused, FALSE))
        RedrawAll();
    if (IsCaptionItem(GetCurSel()))
        StepOverCaption(nChar, nBefore);
}

BOOL CZynListBox::HandlePinKey(UINT nChar)
{
    const int nItem = m_bHasPins && !m_bHasCheckBoxes && !IsSelectionMultiple() ? GetCurSel() : -1;
    if (nItem < 0 || !IsItemEnabled(nItem))
        return FALSE;
    if (nChar == VK_RIGHT && !m_bPinFocused)
        m_bPinFocused = TRUE;
    else if (nChar == VK_LEFT && m_bPinFocused)
        m_bPinFocused = FALSE;
    else if (nChar == VK_SPACE && m_bPinFocused)
        OnClickPin(nItem);
    else
        return FALSE;
    if (GetSafeHwnd())
        RedrawItem(nItem);
    return TRUE;
}

// The system looks for a typed letter among the texts as they were before their translation.
BOOL CZynListBox::SelectByTranslatedKey(UINT nChar)
{
    const int nCount = GetCount();
    if (!m_bTextsTranslated || nCount < 2 || !(GetStyle() & LBS_HASSTRINGS))
        return FALSE;
    const TCHAR chKey = TCHAR(::MapVirtualKeyW(nChar, MAPVK_VK_TO_CHAR));
    if (chKey <= u' ')
        return FALSE;
    CString strKey(chKey);
    strKey.MakeUpper();
    const int nCurrent = std::max(GetCurSel(), -1);
    for (int i = 1; i <= nCount; ++i) {
        const int nItem = (nCurrent + i) % nCount;
        if (IsCaptionItem(nItem) || GetShownText(nItem).Left(1).MakeUpper() != strKey)
            continue;
        SetCurSel(nItem);
        NotifyParent(LBN_SELCHANGE);
        return TRUE;
    }
    return FALSE;
}

void CZynListBox::StepOverCaption(UINT nChar, int nBefore)
{
    const int nStep = nChar == VK_NEXT || nChar == VK_HOME || nChar == VK_RIGHT || nChar == VK_DOWN ? 1 : -1;
    int nItem = GetCurSel();
    while (nItem >= 0 && nItem < GetCount() && IsCaptionItem(nItem))
        nItem += nStep;
    if (nItem < 0 || nItem >= GetCount())
        nItem = nBefore;
    SetCurSel(nItem);
    if (nItem != nBefore)
        NotifyParent(LBN_SELCHANGE);
}

BOOL CZynListBox::PreTranslateMessage(MSG* pMsg)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(pMsg);
    if (pMsg->message == WM_KEYDOWN && pMsg->wParam == VK_RETURN && ::GetFocus() == m_hWnd && OnReturnKey())
        return TRUE;
    return CListBox::PreTranslateMessage(pMsg);
}

// --- Tooltips

BOOL CZynListBox::SetItemToolTip(int nIndex, const CString& strLabel, const CString& strDescription)
{
    auto* pRecord = EnsureRecord(nIndex);
    if (!pRecord)
        return FALSE;
    pRecord->m_strToolTip = strLabel;
    pRecord->m_strToolTipDescription = strDescription;
    m_bHasToolTips |= !strLabel.IsEmpty();
    UpdateToolTips();
    return TRUE;
}

void CZynListBox::SetAutoToolTip(int nIndex, const CString& strText)
{
    auto* pRecord = GetRecord(nIndex);
    if (pRecord ? pRecord->m_strAutoToolTip == strText : strText.IsEmpty())
        return;
    if (!pRecord)
        pRecord = EnsureRecord(nIndex);
    if (!pRecord)
        return;
    pRecord->m_strAutoToolTip = strText;
    m_bHasToolTips |= !strText.IsEmpty();
    m_bToolTipsDirty = TRUE; // comes from painting, which is no time to make windows
}

CString CZynListBox::GetItemToolTip(int nIndex) const
{
    const auto* pRecord = GetRecord(nIndex);
    if (!pRecord)
        return CString();
    return pRecord->m_strAutoToolTip.IsEmpty() ? pRecord->m_strToolTip : pRecord->m_strAutoToolTip;
}

CString CZynListBox::GetItemToolTipDescription(int nIndex) const
{
    const auto* pRecord = GetRecord(nIndex);
    return pRecord && pRecord->m_strAutoToolTip.IsEmpty() ? pRecord->m_strToolTipDescription : CString();
}

void CZynListBox::UpdateToolTips()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    if (!GetSafeHwnd() || !m_bHasToolTips ||
        !CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Grids))
        return;
    CRect rectClient;
    GetClientRect(rectClient);
    for (int i = std::max(0, GetTopIndex()); i < GetCount(); ++i) {
        CRect rect, rectVisible;
        GetItemRect(i, rect);
        if (!rectVisible.IntersectRect(rect, rectClient))
            break;
        if (GetItemToolTip(i).IsEmpty())
            continue;
        if (!IsCaptionItem(i))
            rect.right -= GetPinWidth();
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, rect, UINT_PTR(i) + 1);
    }
    if (auto* pTip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip))
        pTip->m_bKeepAmpersands = ShowToolTipTextAsIs();
}

BOOL CZynListBox::OnNeedTipText(UINT, NMHDR* pNMHDR, LRESULT* pResult)
{
    static CString strTip; // the tooltip reads it after this call
    const int nItem = int(pNMHDR->idFrom) - 1;
    strTip = GetItemToolTip(nItem);
    if (strTip.IsEmpty() || GetDragTargetIndex() >= 0)
        return FALSE;
    if (m_bTranslate)
        GetUILanguageManager()->TranslateString(strTip, CZynUILanguageManager::ControlValue);
    if (auto* pTip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip)) {
        CString strDescription = GetItemToolTipDescription(nItem);
        if (m_bTranslate)
            GetUILanguageManager()->TranslateString(strDescription, CZynUILanguageManager::MessageString);
        pTip->SetDescription(strDescription);
    }
    reinterpret_cast<NMTTDISPINFO*>(pNMHDR)->lpszText = strTip.GetBuffer();
    *pResult = 0;
    return TRUE;
}
