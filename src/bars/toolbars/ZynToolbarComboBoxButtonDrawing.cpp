// The face of a flat toolbar combo box, and its edit.

#include <algorithm>

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "controls/ZynComboBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynPaintDC.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT LineFormat = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;

}

void CZynToolbarComboBoxButton::OnDraw(CDC* pDC, const CRect& rect, CZynImageStrip* pImages, BOOL bHorz,
                                       BOOL bCustomizeMode, BOOL bHighlight, BOOL bDrawBorder,
                                       BOOL bGrayDisabledButtons)
{
    if (!AfxGetSafeHwnd(m_pWndCombo.get()) || !bHorz) {
        CZynToolbarButton::OnDraw(pDC, rect, pImages, bHorz, bCustomizeMode, bHighlight, bDrawBorder,
                                  bGrayDisabledButtons);
        return;
    }
    const BOOL bDisabled = bCustomizeMode ? !CanBeCustomized() : IsDisabled();
    const CZynValueScope highlighted(m_bHighlighted, bHighlight);
    if (m_bFlat)
        DrawFace(pDC, bDisabled, bHighlight || m_bEditHot);
    if (!m_bTextBelow || m_strText.IsEmpty())
        return;

    const int nState = bHighlight ? Hot : IsChecked() || IsPressed() ? Marked : Normal;
    CRect rectText = m_rect;
    rectText.top = (m_rectCombo.bottom + rect.bottom - m_sizeText.cy) / 2;
    pDC->SetTextColor(CZynVisualManager::GetInstance()->GetToolbarButtonTextColor(this, nState));
    pDC->DrawText(GetDisplayText(), rectText, DT_CENTER | DT_WORDBREAK);
}

void CZynToolbarComboBoxButton::DrawFace(CDC* pDC, BOOL bDisabled, BOOL bHighlight)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const BOOL bDropped = IsListDroppedDown();
    CRect rect = m_rectCombo;
    pManager->DrawComboBorder(pDC, rect, bDisabled, bDropped, bHighlight, this);
    rect.DeflateRect(2, 2);
    pManager->DrawEditBoxFrame(pDC, rect, bDisabled, bDropped, bHighlight, this);

    CRect rectButton = m_rectButton;
    if (SystemInfo().m_bHighContrast)
        rectButton.DeflateRect(1, 1);
    if (rectButton.left > rect.left + 1)
        pManager->DrawComboDropButton(pDC, rectButton, bDisabled, bDropped, bHighlight, this);

    rect.right = rectButton.left;
    rect.DeflateRect(2, 2);
    if (m_pWndEdit)
        return;
    if (!m_strEdit.IsEmpty()) {
        DrawSelectedItem(pDC, rect, bDisabled, bHighlight, bDropped);
    } else if (CString strPrompt = GetPrompt(); !strPrompt.IsEmpty()) {
        GetUILanguageManager()->TranslateString(strPrompt, CZynUILanguageManager::CommandLabel);
        const COLORREF clr = m_clrPrompt == COLORREF(-1) ? pManager->GetPromptTextColor() : m_clrPrompt;
        DrawButtonText(pDC, strPrompt, rect, LineFormat, clr, Normal);
    }
}

void CZynToolbarComboBoxButton::DrawSelectedItem(CDC* pDC, CRect rect, BOOL bDisabled, BOOL bHighlight, BOOL bDropped)
{
    const COLORREF clrText = CZynVisualManager::GetInstance()->GetComboTextColor(this, bDisabled, bHighlight, bDropped);
    auto* pCombo = DYNAMIC_DOWNCAST(CZynComboBox, m_pWndCombo.get());
    const int nItem = m_pWndCombo->GetCurSel();
    if (!pCombo || nItem < 0 || !(pCombo->GetStyle() & (CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE))) {
        DrawButtonText(pDC, m_strEdit, rect, LineFormat | DT_END_ELLIPSIS, clrText, bHighlight ? Hot : Normal);
        return;
    }
    const CZynValueScope onFace(pCombo->m_bOnToolBarFace, TRUE);
    DRAWITEMSTRUCT draw = {};
    draw.CtlType = ODT_COMBOBOX;
    draw.CtlID = m_nID;
    draw.itemID = UINT(nItem);
    draw.itemAction = ODA_DRAWENTIRE;
    draw.itemState = ODS_COMBOBOXEDIT | (bDisabled ? UINT(ODS_DISABLED) : 0);
    draw.hwndItem = *pCombo;
    draw.hDC = *pDC;
    draw.rcItem = rect;
    draw.itemData = m_pWndCombo->GetItemData(nItem);
    const COLORREF clrOld = pDC->SetTextColor(clrText);
    CFont* pOldFont = pDC->SelectObject(GetFont());
    pCombo->DrawItem(&draw);
    pDC->SelectObject(pOldFont);
    pDC->SetTextColor(clrOld);
}

int CZynToolbarComboBoxButton::OnDrawOnCustomizeList(CDC* pDC, const CRect& rect, BOOL bSelected)
{
    const int nTextWidth = CZynToolbarButton::OnDrawOnCustomizeList(pDC, rect, bSelected);
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    CZynSystemInfo& info = SystemInfo();

    CRect rectCombo = rect;
    rectCombo.left = rectCombo.right - std::max(20, rect.Width() - nTextWidth - 10);
    rectCombo.DeflateRect(1, 1);
    pDC->FillRect(rectCombo, &info.m_brWindow);
    CRect rectButton = rectCombo;
    rectButton.left = rectButton.right - rectCombo.Height() + 2;
    rectButton.DeflateRect(1, 1);
    const BOOL bThemed = !info.IsHighContrastMode() && CZynVisualManager::m_bToolbarLookInLists;
    if (bThemed)
        pManager->DrawComboDropButton(pDC, rectButton, FALSE, FALSE, FALSE, nullptr);
    else
        CZynGlyphImages::DrawCentered(pDC, CZynGlyphImages::Down, rectButton);
    const COLORREF clrFrame = bThemed ? pManager->GetComboBorderColor(nullptr, FALSE) : info.m_clrBtnShadow;
    pDC->Draw3dRect(rectCombo, clrFrame, clrFrame);
    return rect.Width();
}

HBRUSH CZynToolbarComboBoxButton::OnCtlColor(CDC* pDC, UINT)
{
    const CZynValueScope highlighted(m_bHighlighted, m_bEditHot || IsHighlighted());
    COLORREF clrText = 0, clrBack = 0;
    HBRUSH hbr = CZynVisualManager::GetInstance()->GetEditCtlColors(m_pWndEdit.get(), clrText, clrBack);
    pDC->SetTextColor(clrText);
    pDC->SetBkColor(clrBack);
    return hbr;
}

void CZynToolbarComboBoxButton::RedrawHostedWindow()
{
    for (CWnd* pWnd : {static_cast<CWnd*>(m_pWndCombo.get()), static_cast<CWnd*>(m_pWndEdit.get())})
        if (AfxGetSafeHwnd(pWnd))
            pWnd->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

void CZynToolbarComboBoxButton::RedrawCombo()
{
    if (AfxGetSafeHwnd(m_pWndParent) && !m_rectCombo.IsRectEmpty())
        m_pWndParent->RedrawWindow(m_rectCombo, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

void CZynToolbarComboBoxButton::SetHotEdit(BOOL bHot)
{
    if (m_bEditHot == bHot)
        return;
    m_bEditHot = bHot;
    if (AfxGetSafeHwnd(m_pWndEdit.get()))
        m_pWndEdit->Invalidate();
    RedrawCombo();
}

// --- The edit

BEGIN_MESSAGE_MAP(CZynComboEdit, CZynEdit)
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_CONTROL_REFLECT(EN_CHANGE, &CZynComboEdit::OnChange)
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

BOOL CZynComboEdit::PreTranslateMessage(MSG* pMsg)
{
    CComboBox* pCombo = m_button.GetComboBox();
    if (pMsg->message == WM_MOUSEWHEEL && m_button.IsListDroppedDown()) {
        pCombo->SendMessage(pMsg->message, pMsg->wParam, pMsg->lParam);
        return TRUE;
    }
    if (pMsg->message == WM_KEYDOWN && AfxGetSafeHwnd(pCombo)) {
        if (HandleKey(*pMsg))
            return TRUE;
        if (::GetFocus() == m_hWnd && CZynCommonTools::ProcessEditKey(this, UINT(pMsg->wParam), TRUE))
            return TRUE;
    }
    return CZynEdit::PreTranslateMessage(pMsg);
}

BOOL CZynComboEdit::HandleKey(const MSG& msg)
{
    CComboBox* pCombo = m_button.GetComboBox();
    const BOOL bOpen = m_button.IsListDroppedDown();
    const BOOL bPlain = ::GetKeyState(VK_MENU) >= 0 && ::GetKeyState(VK_CONTROL) >= 0;
    switch (msg.wParam) {
    case VK_RETURN:
        if (!bPlain)
            return FALSE;
        SetFocus();
        if (!bOpen) {
            GetWindowText(m_button.m_strEdit);
            CWnd* pTarget = pCombo->GetOwner();
            (pTarget ? pTarget : pCombo->GetParent())
                ->PostMessage(WM_COMMAND, MAKEWPARAM(m_button.m_nID, 0), LPARAM(pCombo->m_hWnd));
            return TRUE;
        }
        break;
    case VK_UP:
    case VK_DOWN:
        if (!bPlain)
            return FALSE;
        if (!bOpen) {
            pCombo->ShowDropDown();
            m_button.RedrawCombo();
            return TRUE;
        }
        break;
    case VK_PRIOR:
    case VK_NEXT:
    case VK_HOME:
    case VK_END:
        if (!bPlain || !bOpen)
            return FALSE;
        break;
    case VK_TAB:
        pCombo->ShowDropDown(FALSE);
        if (CWnd* pNext = GetParent()->GetNextDlgTabItem(this))
            pNext->SetFocus();
        return TRUE;
    case VK_ESCAPE:
        pCombo->ShowDropDown(FALSE);
        if (CWnd* pFrame = GetTopLevelFrame())
            pFrame->SetFocus();
        return TRUE;
    default: return FALSE;
    }
    pCombo->SendMessage(WM_KEYDOWN, msg.wParam, msg.lParam); // the open list takes it
    return TRUE;
}

void CZynComboEdit::OnSetFocus(CWnd* pOldWnd)
{
    CZynEdit::OnSetFocus(pOldWnd);
    m_button.SetHotEdit(TRUE);
    Invalidate();
    m_button.NotifyCommand(CBN_SETFOCUS);
}

void CZynComboEdit::OnKillFocus(CWnd* pNewWnd)
{
    HWND hwnd = m_hWnd;
    CZynEdit::OnKillFocus(pNewWnd);
    if (!::IsWindow(hwnd) || !AfxGetSafeHwnd(m_button.GetComboBox()))
        return;
    m_button.SetHotEdit(FALSE);
    Invalidate();
    m_button.NotifyCommand(CBN_KILLFOCUS);
}

void CZynComboEdit::OnChange()
{
    m_button.NotifyCommand(CBN_EDITCHANGE);
}

void CZynComboEdit::OnMouseMove(UINT nFlags, CPoint point)
{
    CZynEdit::OnMouseMove(nFlags, point);
    m_button.SetHotEdit(TRUE);
    if (!m_bTracked)
        m_bTracked = CZynCommonTools::TrackMouseLeave(this);
}

void CZynComboEdit::OnMouseLeave()
{
    m_bTracked = FALSE;
    if (::GetFocus() != m_hWnd)
        m_button.SetHotEdit(FALSE);
}

void CZynComboEdit::OnContextMenu(CWnd* pWnd, CPoint point)
{
    CMenu menu;
    if (m_button.m_uiMenuResID == 0 || !menu.LoadMenu(m_button.m_uiMenuResID) || !menu.GetSubMenu(0)) {
        CZynEdit::OnContextMenu(pWnd, point);
        return;
    }
    menu.GetSubMenu(0)->TrackPopupMenu(TPM_CENTERALIGN, point.x, point.y, GetParent());
}
