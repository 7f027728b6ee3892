// The face of a flat toolbar combo box, and its edit.

#include <algorithm>

#include "bars/toolbars/MenuKeys.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "controls/ZynComboBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynPaintDC.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT LineFormat = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;

}

void CZynToolbarComboBoxButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz,
                                       BOOL customizeMode, BOOL highlight, BOOL drawBorder, BOOL grayDisabledButtons)
{
    if (!AfxGetSafeHwnd(m_pWndCombo.get()) || !horz) {
        CZynToolbarButton::OnDraw(dc, rect, images, horz, customizeMode, highlight, drawBorder, grayDisabledButtons);
        return;
    }
    const BOOL disabled = customizeMode ? !CanBeCustomized() : IsDisabled();
    const CZynValueScope highlighted(m_bHighlighted, highlight);
    if (m_bFlat)
        DrawFace(dc, disabled, highlight || m_bEditHot);
    if (m_bTextBelow && !m_strText.IsEmpty())
        DrawTextBelowControl(dc, highlight);
}

void CZynToolbarComboBoxButton::DrawFace(CDC* dc, BOOL disabled, BOOL highlight)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const BOOL dropped = IsListDroppedDown();
    CRect rect = m_rectCombo;
    manager->DrawComboBorder(dc, rect, disabled, dropped, highlight, this);
    rect.DeflateRect(2, 2);
    manager->DrawEditBoxFrame(dc, rect, disabled, dropped, highlight, this);

    CRect buttonRect = m_rectButton;
    if (SystemInfo().m_bHighContrast)
        buttonRect.DeflateRect(1, 1);
    if (buttonRect.left > rect.left + 1)
        manager->DrawComboDropButton(dc, buttonRect, disabled, dropped, highlight, this);

    rect.right = buttonRect.left;
    rect.DeflateRect(2, 2);
    if (m_pWndEdit)
        return;
    if (!m_strEdit.IsEmpty()) {
        DrawSelectedItem(dc, rect, disabled, highlight, dropped);
    } else if (CString prompt = GetPrompt(); !prompt.IsEmpty()) {
        GetUILanguageManager()->TranslateString(prompt, CZynUILanguageManager::CommandLabel);
        const COLORREF clr =
            m_clrPrompt == NoColor ? ReadableColor(dc, rect, manager->GetPromptTextColor()) : m_clrPrompt;
        DrawButtonText(dc, prompt, rect, LineFormat, clr, Normal);
    }
}

void CZynToolbarComboBoxButton::DrawSelectedItem(CDC* dc, CRect rect, BOOL disabled, BOOL highlight, BOOL dropped)
{
    const COLORREF textColor = Theme().GetComboTextColor(this, disabled, highlight, dropped);
    auto* combo = DYNAMIC_DOWNCAST(CZynComboBox, m_pWndCombo.get());
    int item = m_pWndCombo->GetCurSel();
    if (item < 0)
        item = m_pWndCombo->FindStringExact(-1, m_strEdit); // the first one's text is shown before any is chosen
    if (!combo || item < 0 || !(combo->GetStyle() & (CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE))) {
        DrawButtonText(dc, m_strEdit, rect, LineFormat | DT_END_ELLIPSIS, textColor, highlight ? Hot : Normal);
        return;
    }
    const CZynValueScope onFace(combo->m_bOnToolBarFace, TRUE);
    DRAWITEMSTRUCT draw = {};
    draw.CtlType = ODT_COMBOBOX;
    draw.CtlID = m_nID;
    draw.itemID = UINT(item);
    draw.itemAction = ODA_DRAWENTIRE;
    draw.itemState = ODS_COMBOBOXEDIT | (disabled ? UINT(ODS_DISABLED) : 0);
    draw.hwndItem = *combo;
    draw.hDC = *dc;
    draw.rcItem = rect;
    draw.itemData = m_pWndCombo->GetItemData(item);
    const COLORREF oldColor = dc->SetTextColor(textColor);
    CFont* oldFont = dc->SelectObject(GetFont());
    combo->DrawItem(&draw);
    dc->SelectObject(oldFont);
    dc->SetTextColor(oldColor);
}

int CZynToolbarComboBoxButton::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    const int textWidth = CZynToolbarButton::OnDrawOnCustomizeList(dc, rect, selected);
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    CZynSystemInfo& info = SystemInfo();

    CRect comboRect = rect;
    comboRect.left = comboRect.right - std::max(20, rect.Width() - textWidth - 10);
    comboRect.DeflateRect(1, 1);
    dc->FillRect(comboRect, &info.m_brWindow);
    CRect buttonRect = comboRect;
    buttonRect.left = buttonRect.right - comboRect.Height() + 2;
    buttonRect.DeflateRect(1, 1);
    const BOOL themed = !info.IsHighContrastMode() && CZynVisualManager::m_bToolbarLookInLists;
    if (themed)
        manager->DrawComboDropButton(dc, buttonRect, FALSE, FALSE, FALSE, nullptr);
    else
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Down, buttonRect);
    const COLORREF frameColor = themed ? manager->GetComboBorderColor(nullptr, FALSE) : info.m_clrBtnShadow;
    dc->Draw3dRect(comboRect, frameColor, frameColor);
    return rect.Width();
}

HBRUSH CZynToolbarComboBoxButton::OnCtlColor(CDC* dc, UINT)
{
    const CZynValueScope highlighted(m_bHighlighted, m_bEditHot || IsHighlighted());
    COLORREF textColor = 0, backColor = 0;
    HBRUSH hbr = Theme().GetEditCtlColors(m_pWndEdit.get(), textColor, backColor);
    dc->SetTextColor(textColor);
    dc->SetBkColor(backColor);
    return hbr;
}

void CZynToolbarComboBoxButton::RedrawHostedWindow()
{
    for (CWnd* window : {static_cast<CWnd*>(m_pWndCombo.get()), static_cast<CWnd*>(m_pWndEdit.get())})
        if (AfxGetSafeHwnd(window))
            window->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

void CZynToolbarComboBoxButton::RedrawCombo()
{
    if (AfxGetSafeHwnd(m_pWndParent) && !m_rectCombo.IsRectEmpty())
        m_pWndParent->RedrawWindow(m_rectCombo, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

void CZynToolbarComboBoxButton::SetHotEdit(BOOL hot)
{
    if (m_bEditHot == hot)
        return;
    m_bEditHot = hot;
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

BOOL CZynComboEdit::PreTranslateMessage(MSG* msg)
{
    CComboBox* combo = m_button.GetComboBox();
    if (msg->message == WM_MOUSEWHEEL && m_button.IsListDroppedDown()) {
        combo->SendMessage(msg->message, msg->wParam, msg->lParam);
        return TRUE;
    }
    if (msg->message == WM_KEYDOWN && AreKeysForMenu(m_hWnd))
        return FALSE;
    const BOOL toggles = msg->message == WM_SYSKEYDOWN ? msg->wParam == VK_DOWN || msg->wParam == VK_UP
                                                       : msg->message == WM_KEYDOWN && msg->wParam == VK_F4;
    if (toggles && AfxGetSafeHwnd(combo) && ::GetKeyState(VK_CONTROL) >= 0) {
        combo->ShowDropDown(!m_button.IsListDroppedDown());
        m_button.RedrawCombo();
        return TRUE;
    }
    if (msg->message == WM_KEYDOWN && AfxGetSafeHwnd(combo)) {
        if (HandleKey(*msg))
            return TRUE;
        if (::GetFocus() == m_hWnd && CZynCommonTools::ProcessEditKey(this, UINT(msg->wParam), TRUE))
            return TRUE;
    }
    return CZynEdit::PreTranslateMessage(msg);
}

BOOL CZynComboEdit::HandleKey(const MSG& msg)
{
    CComboBox* combo = m_button.GetComboBox();
    const BOOL open = m_button.IsListDroppedDown();
    const BOOL plain = ::GetKeyState(VK_MENU) >= 0 && ::GetKeyState(VK_CONTROL) >= 0;
    switch (msg.wParam) {
    case VK_RETURN:
        if (!plain)
            return FALSE;
        SetFocus();
        if (!open) {
            GetWindowText(m_button.m_strEdit);
            CWnd* target = combo->GetOwner();
            (target ? target : combo->GetParent())
                ->PostMessage(WM_COMMAND, MAKEWPARAM(m_button.m_nID, 0), LPARAM(combo->m_hWnd));
            return TRUE;
        }
        break;
    case VK_UP:
    case VK_DOWN:
        if (!plain)
            return FALSE;
        if (!open) {
            combo->ShowDropDown();
            m_button.RedrawCombo();
            return TRUE;
        }
        break;
    case VK_PRIOR:
    case VK_NEXT:
    case VK_HOME:
    case VK_END:
        if (!plain || !open)
            return FALSE;
        break;
    case VK_TAB: combo->ShowDropDown(FALSE); return FocusNextField(*this);
    case VK_ESCAPE:
        combo->ShowDropDown(FALSE);
        GoBackFromField(*this);
        return TRUE;
    default: return FALSE;
    }
    combo->SendMessage(WM_KEYDOWN, msg.wParam, msg.lParam); // the open list takes it
    return TRUE;
}

void CZynComboEdit::OnSetFocus(CWnd* oldWnd)
{
    const HWND hwnd = m_hWnd;
    CZynEdit::OnSetFocus(oldWnd);
    if (!::IsWindow(hwnd))
        return;
    m_button.SetHotEdit(TRUE);
    Invalidate();
    m_button.NotifyCommand(CBN_SETFOCUS);
}

void CZynComboEdit::OnKillFocus(CWnd* newWnd)
{
    HWND hwnd = m_hWnd;
    CZynEdit::OnKillFocus(newWnd);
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

void CZynComboEdit::OnMouseMove(UINT flags, CPoint point)
{
    CZynEdit::OnMouseMove(flags, point);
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

void CZynComboEdit::OnContextMenu(CWnd* window, CPoint point)
{
    CMenu menu;
    if (m_button.m_uiMenuResID == 0 || !menu.LoadMenu(m_button.m_uiMenuResID) || !menu.GetSubMenu(0)) {
        CZynEdit::OnContextMenu(window, point);
        return;
    }
    menu.GetSubMenu(0)->TrackPopupMenu(TPM_CENTERALIGN, point.x, point.y, GetParent());
}
