#include "bars/toolbars/ZynToolbarEditBoxButton.h"

#include <algorithm>
#include <utility>

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynAccessible.h"
#include "core/ZynCommonTools.h"
#include "core/ZynContextMenuManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWorkspace.h"
#include "core/ZynXmlDocument.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynToolbarEditBoxButton, CZynToolbarButton, 1)

namespace
{

constexpr int DefaultWidth = 150;

int GetDefaultWidth()
{
    // Otherwise it is scaled whenever it is used.
    return CZynToolbarButton::m_bNormalizeDpi ? DefaultWidth : CZynCommonTools::ScaleByDpi(DefaultWidth, nullptr);
}

}

CZynToolbarEditBoxButton::CZynToolbarEditBoxButton() : m_nWidth(GetDefaultWidth()) {}

CZynToolbarEditBoxButton::CZynToolbarEditBoxButton(UINT nID, int nImage, int nWidth)
    : CZynToolbarButton(nID, nImage), m_nWidth(nWidth ? nWidth : GetDefaultWidth())
{
}

CZynToolbarEditBoxButton::~CZynToolbarEditBoxButton()
{
    DestroyEdit();
}

int CZynToolbarEditBoxButton::ScaleByParent(int nValue) const
{
    return CZynCommonTools::ScaleByDpi(nValue, m_pWndParent);
}

// --- The window

void CZynToolbarEditBoxButton::DestroyEdit()
{
    if (auto pEdit = std::exchange(m_pWndEdit, nullptr); AfxGetSafeHwnd(pEdit.get()))
        pEdit->DestroyWindow();
}

CZynEdit* CZynToolbarEditBoxButton::CreateEdit(CWnd* pWndParent, const CRect& rect)
{
    std::unique_ptr<CZynEdit> pEdit;
    if (m_bCreatingContent)
        pEdit = std::make_unique<CZynEdit>();
    else
        pEdit = std::make_unique<CZynToolbarEditCtrl>(*this);
    if (m_nVertAlignment != -1)
        pEdit->SetVerticalAlignment(m_nVertAlignment);
    pEdit->m_bVisualManagerStyle = TRUE;
    if (!pEdit->Create(m_dwEditStyle | (m_bCreatingContent ? WS_TABSTOP : 0), rect, pWndParent, m_nID))
        return nullptr;
    if (m_bCalculator)
        pEdit->EnableCalculatorButton();
    if (!m_strPrompt.IsEmpty())
        pEdit->SetPrompt(m_strPrompt, m_clrPrompt, FALSE);
    if (!m_bCreatingContent && (IsCustomizing() || IsDisabled()))
        pEdit->EnableWindow(FALSE);
    return pEdit.release();
}

void CZynToolbarEditBoxButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarButton::OnChangeParentWnd(parent);
    if (GetHwnd()) {
        if (m_pWndEdit->GetParent() == parent)
            return;
        m_pWndEdit->GetWindowText(m_strContents);
    }
    DestroyEdit();
    if (!AfxGetSafeHwnd(parent))
        return;

    CRect rect = m_rect;
    const CSize inset = GetEditInset();
    rect.DeflateRect(inset.cx, inset.cy);
    rect.bottom = rect.top + CZynCommonTools::GetTextHeight(parent);
    m_pWndEdit.reset(CreateEdit(parent, rect));
    if (!m_pWndEdit)
        return;
    OnMove();
    OnGlobalFontsChanged();
    CString strText; // a derived button may begin with one
    m_pWndEdit->GetWindowText(strText);
    if (strText.IsEmpty())
        SetEditText();
    else
        m_strContents = strText;
}

BOOL CZynToolbarEditBoxButton::OnDpiChanged(UINT, UINT)
{
    if (!GetHwnd())
        return FALSE;
    m_pWndEdit->GetWindowText(m_strContents);
    DestroyEdit();
    OnChangeParentWnd(m_pWndParent);
    if (m_bOnGlass)
        SetOnGlass(TRUE);
    return TRUE;
}

void CZynToolbarEditBoxButton::OnGlobalFontsChanged()
{
    if (GetHwnd())
        m_pWndEdit->SetFont(CZynCommonTools::GetRegularFont(m_pWndParent));
}

BOOL CZynToolbarEditBoxButton::HasVisibleEdit() const
{
    return IsWindowVisible();
}

BOOL CZynToolbarEditBoxButton::IsWindowHidden() const
{
    return !GetHwnd() || !m_pWndEdit->IsWindowVisible();
}

void CZynToolbarEditBoxButton::ShowEdit(BOOL bShow)
{
    if (!GetHwnd())
        return;
    if (IsWindowVisible() != bShow) {
        if (!bShow)
            ReleaseFocus(); // while the window can still give it away
        m_pWndEdit->ShowWindow(bShow ? SW_SHOWNOACTIVATE : SW_HIDE);
    }
    OnShowEditWindow(bShow);
}

void CZynToolbarEditBoxButton::OnShowEditWindow(BOOL bShow)
{
    if (!bShow)
        ReleaseFocus();
    else if (m_bOnGlass)
        SetOnGlass(TRUE);
}

void CZynToolbarEditBoxButton::OnShow(BOOL show)
{
    const BOOL bVisible = show && m_bHorz;
    ShowEdit(bVisible);
    if (bVisible)
        OnMove();
}

void CZynToolbarEditBoxButton::SetStyle(UINT style)
{
    m_nStyle = style;
    const BOOL bEnable = !IsCustomizing() && !IsDisabled();
    if (GetHwnd() && m_pWndEdit->IsWindowEnabled() != bEnable)
        EnableWindow(bEnable);
}

// --- Place and size

CSize CZynToolbarEditBoxButton::GetEditInset() const
{
    const CSize sizeCorner = CZynVisualManager::GetInstance()->GetRoundedCornerSize();
    return CSize(std::max(int(sizeCorner.cx), ScaleByParent(3)), std::max(int(sizeCorner.cy), ScaleByParent(1)));
}

CSize CZynToolbarEditBoxButton::OnCalculateSize(CDC* dc, const CSize& sizeDefault, BOOL horz)
{
    m_sizeText = CSize(0, 0);
    if (!m_bVisible) {
        ShowEdit(FALSE);
        return CSize(0, 0);
    }
    m_bHorz = horz;
    if (!horz) {
        ShowEdit(FALSE);
        return CZynToolbarButton::OnCalculateSize(dc, sizeDefault, horz);
    }
    if (!m_bHiddenByLayout)
        ShowEdit(TRUE);
    const int nWidth = m_bNormalizeDpi && AfxGetSafeHwnd(m_pWndParent) ? ScaleByParent(m_nWidth) : m_nWidth;
    if (m_bTextBelow && !m_strText.IsEmpty()) {
        CRect rectText(0, 0, nWidth, sizeDefault.cy);
        dc->DrawText(GetDisplayText(), rectText, DT_CALCRECT | DT_WORDBREAK | DT_CENTER);
        m_sizeText = rectText.Size();
    }
    return CSize(nWidth, sizeDefault.cy + m_sizeText.cy);
}

void CZynToolbarEditBoxButton::OnMove()
{
    if (!HasVisibleEdit())
        return;
    int nHeight = CZynCommonTools::GetTextHeight(m_pWndEdit.get());
    if (!m_bFlat)
        nHeight += 4;
    else if (CZynCommonTools::GetDpiScale(m_pWndParent) < 1.1)
        nHeight += 2;
    nHeight = std::min(nHeight, m_rect.Height() - int(m_sizeText.cy) - 2 * GetBorderSize().cy);
    const int nMargin = ScaleByParent(2);
    const int nOffset = m_sizeText.cy ? nMargin : std::max(0, (m_rect.Height() - nHeight) / 2);
    const int nInset = GetEditInset().cx;
    m_pWndEdit->SetWindowPos(nullptr, m_rect.left + nInset, m_rect.top + nOffset, m_rect.Width() - 2 * nInset, nHeight,
                             SWP_NOACTIVATE | SWP_NOZORDER);
    m_pWndEdit->SetMargins(UINT(nMargin), UINT(nMargin));
    if (!HasFocus()) { // else the caret would jump while the user types
        m_pWndEdit->SetSel(-1, 0);
        m_pWndEdit->SendMessage(EM_SCROLLCARET);
    }
}

void CZynToolbarEditBoxButton::OnSize(int width)
{
    m_nWidth = NormalizeLength(width);
    m_rect.right = m_rect.left + width;
    OnMove();
}

CRect CZynToolbarEditBoxButton::GetRect() const
{
    CRect rect = m_rect;
    if (!m_bTextBelow || !m_bHorz || m_strText.IsEmpty())
        return rect;
    rect.left = std::min(rect.left, (m_rect.left + m_rect.right - m_sizeText.cx) / 2);
    rect.right = std::max(rect.right, (m_rect.left + m_rect.right + m_sizeText.cx) / 2);
    rect.InflateRect(1, 1);
    return rect;
}

void CZynToolbarEditBoxButton::GetEditBorder(CRect& rect) const
{
    rect.SetRectEmpty();
    if (!GetHwnd())
        return;
    m_pWndEdit->GetWindowRect(rect);
    m_pWndParent->ScreenToClient(rect);
    rect.InflateRect(GetBorderSize());
}

CSize CZynToolbarEditBoxButton::GetBorderSize() const
{
    const BOOL bRounded = CZynVisualManager::GetInstance()->GetRoundedCornerSize() != CSize(0, 0);
    return bRounded ? CSize(ScaleByParent(2), ScaleByParent(1)) : CSize(1, 1);
}

// --- Drawing

void CZynToolbarEditBoxButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize,
                                      BOOL highlight, BOOL border, BOOL grayDisabled)
{
    if (!HasVisibleEdit()) {
        CZynToolbarButton::OnDraw(dc, rect, images, horz, customize, highlight, border, grayDisabled);
        return;
    }
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const BOOL bDisabled = customize ? !CanBeCustomized() : IsDisabled();
    CRect rectBorder;
    GetEditBorder(rectBorder);
    pManager->DrawToolbarEditBorder(dc, rectBorder, bDisabled, !m_bFlat || m_bHot, this);
    if (!m_bTextBelow || !horz || m_strText.IsEmpty())
        return;
    const int nState = highlight ? Hot : IsChecked() || IsPressed() ? Marked : Normal;
    CRect rectText = m_rect;
    rectText.top = (m_rect.bottom - m_sizeText.cy + rectBorder.bottom) / 2;
    const COLORREF clrOld = dc->SetTextColor(pManager->GetToolbarButtonTextColor(this, nState));
    dc->DrawText(GetDisplayText(), rectText, DT_CENTER | DT_WORDBREAK);
    dc->SetTextColor(clrOld);
}

int CZynToolbarEditBoxButton::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    const int nTextWidth = CZynToolbarButton::OnDrawOnCustomizeList(dc, rect, selected);
    CRect rectEdit = rect;
    rectEdit.left = rectEdit.right - std::max(8, rect.Width() - nTextWidth - 10);
    rectEdit.DeflateRect(2, 2);
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rectEdit, &info.m_brWindow);
    const COLORREF clrFrame = info.IsHighContrastMode() ? info.m_clrWindowText : info.m_clrBtnShadow;
    dc->Draw3dRect(rectEdit, clrFrame, clrFrame);
    return rect.Width();
}

HBRUSH CZynToolbarEditBoxButton::OnCtlColor(CDC* dc, UINT)
{
    COLORREF clrText = 0, clrBack = 0;
    HBRUSH hbr = CZynVisualManager::GetInstance()->GetEditCtlColors(m_pWndEdit.get(), clrText, clrBack);
    dc->SetTextColor(clrText);
    dc->SetBkColor(clrBack);
    return hbr;
}

void CZynToolbarEditBoxButton::SetHot(BOOL bHot)
{
    if (m_bHot == bHot)
        return;
    m_bHot = bHot;
    if (!AfxGetSafeHwnd(m_pWndParent))
        return;
    CRect rect = m_rect;
    rect.InflateRect(1, 1); // the frame may touch the edge
    m_pWndParent->InvalidateRect(rect);
    m_pWndParent->UpdateWindow();
}

// --- The text and who hears of it

void CZynToolbarEditBoxButton::SetEditText()
{
    const CZynValueScope setting(m_bSettingText, TRUE);
    m_pWndEdit->SetWindowText(m_strContents);
}

void CZynToolbarEditBoxButton::SetContents(const CString& strText, BOOL bSynchronise)
{
    if (strText == m_strContents)
        return;
    m_strContents = strText;
    if (!GetHwnd())
        return;
    const CZynValueScope notifyOnly(m_bNotifyOnly, !bSynchronise);
    SetEditText();
}

BOOL CZynToolbarEditBoxButton::NotifyCommand(int code)
{
    if (code != EN_UPDATE || !GetHwnd())
        return FALSE;
    if (m_bNotifyOnly)
        return TRUE;
    m_pWndEdit->GetWindowText(m_strContents);
    CObList buttons;
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;)
        if (auto* pTwin = DYNAMIC_DOWNCAST(CZynToolbarEditBoxButton, buttons.GetNext(pos)); pTwin && pTwin != this)
            pTwin->SetContents(m_strContents, TRUE);
    return !m_bSettingText;
}

void CZynToolbarEditBoxButton::SetPrompt(const CString& strPrompt, COLORREF clr)
{
    m_strPrompt = strPrompt;
    m_clrPrompt = clr;
    if (GetHwnd())
        m_pWndEdit->SetPrompt(strPrompt, clr);
}

void CZynToolbarEditBoxButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    const auto* pOther = DYNAMIC_DOWNCAST(CZynToolbarEditBoxButton, const_cast<CZynToolbarButton*>(&other));
    if (!pOther)
        return;
    m_dwEditStyle = pOther->m_dwEditStyle;
    m_nWidth = pOther->m_nWidth;
    m_strContents = pOther->m_strContents;
    m_uiMenuResID = pOther->m_uiMenuResID;
    m_bCalculator = pOther->m_bCalculator;
    m_strPrompt = pOther->m_strPrompt;
    m_clrPrompt = pOther->m_clrPrompt;
    m_nVertAlignment = pOther->m_nVertAlignment;
}

void CZynToolbarEditBoxButton::CopyFromSameCommand()
{
    CObList buttons;
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;) {
        auto* pTwin = DYNAMIC_DOWNCAST(CZynToolbarEditBoxButton, buttons.GetNext(pos));
        if (pTwin && pTwin != this) {
            CopyFrom(*pTwin);
            return;
        }
    }
}

BOOL CZynToolbarEditBoxButton::AddToolTip(CWnd*, int, CToolTipCtrl* tip, LPCTSTR text)
{
    if (!GetHwnd() || !tip)
        return FALSE;
    CString strText(text);
    GetCustomToolTipText(strText);
    tip->AddTool(m_pWndEdit.get(), strText);
    return TRUE;
}

BOOL CZynToolbarEditBoxButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    if (!CZynToolbarButton::FillAccessibilityData(window, data))
        return FALSE;
    if (!m_bHorz)
        return TRUE;
    data.m_nRole = ROLE_SYSTEM_TEXT;
    data.m_nState = IsDisabled() ? STATE_SYSTEM_UNAVAILABLE : STATE_SYSTEM_FOCUSABLE;
    if (!IsDisabled() && HasFocus())
        data.m_nState |= STATE_SYSTEM_FOCUSED;
    if (GetHwnd() && !HasVisibleEdit())
        data.m_nState = STATE_SYSTEM_INVISIBLE;
    data.m_strDefaultAction = u"Edit";
    data.m_strValue = m_strContents;
    return TRUE;
}

// --- In streams and XML

void CZynToolbarEditBoxButton::Serialize(CArchive& archive)
{
    constexpr int ContextMenu = 0x60410, Calculator = 0x60720, WithoutBoth = 0x70000, Prompt = 0x150000;

    CZynToolbarButton::Serialize(archive);
    if (archive.IsStoring()) {
        if (GetHwnd())
            m_pWndEdit->GetWindowText(m_strContents);
        archive << m_nWidth << m_dwEditStyle << m_strContents << m_uiMenuResID << m_bCalculator << m_strPrompt
                << m_clrPrompt;
        return;
    }

    archive >> m_nWidth >> m_dwEditStyle >> m_strContents;
    m_rect.right = m_rect.left + m_nWidth;
    // What is stored now always has all of it; only the data of old versions lack some.
    const CZynWorkspace* pWorkspace = GetWorkspace();
    const int nVersion = m_bDragging || m_bStoreAllFields || !pWorkspace ? -1 : pWorkspace->GetDataVersion();
    const auto has = [=](int nSince) { return nVersion == -1 || (nVersion >= nSince && nVersion != WithoutBoth); };
    if (has(ContextMenu))
        archive >> m_uiMenuResID;
    if (has(Calculator))
        archive >> m_bCalculator;
    if (has(Prompt))
        archive >> m_strPrompt >> m_clrPrompt;
    if (GetHwnd())
        SetEditText();
}

void CZynToolbarEditBoxButton::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarButton::SaveToXML(element);
    if (m_nWidth > 0)
        element.SetAttribute(u"width", COleVariant(LONG(m_nWidth)));
    if (!m_strPrompt.IsEmpty())
        element.SetAttribute(u"prompt", COleVariant(m_strPrompt));
    if (m_clrPrompt != COLORREF(-1))
        element.SetAttribute(u"colorPrompt", COleVariant(LONG(m_clrPrompt)));
    if (m_bCalculator)
        element.SetAttribute(u"calculator", COleVariant(true));
}

void CZynToolbarEditBoxButton::LoadFromXML(const CZynXmlElement& element)
{
    CZynToolbarButton::LoadFromXML(element);
    m_strContents = element.GetText();
    m_nWidth = element.GetAttributeLong(u"width", GetDefaultWidth());
    m_strPrompt = element.GetAttribute(u"prompt");
    m_clrPrompt = COLORREF(element.GetAttributeLong(u"colorPrompt", -1));
    m_bCalculator = element.GetAttributeBool(u"calculator");
}

// --- The dialog that stands in for it where it finds no room

CSize CZynToolbarEditBoxButton::GetContentSize()
{
    const int nWidth = m_bNormalizeDpi ? ScaleByParent(m_nWidth) : m_nWidth;
    return CSize(std::max(nWidth, ScaleByParent(DefaultWidth)), CZynCommonTools::GetTextHeight(m_pWndParent) * 3 / 2);
}

CWnd* CZynToolbarEditBoxButton::CreateContentControl(CWnd* dialog, const CRect& rect)
{
    const CZynValueScope creating(m_bCreatingContent, TRUE);
    CZynEdit* pEdit = CreateEdit(dialog, rect);
    if (!pEdit)
        return nullptr;
    pEdit->ModifyStyleEx(0, WS_EX_CLIENTEDGE, SWP_FRAMECHANGED);
    pEdit->SetWindowText(m_strContents);
    pEdit->SetSel(0, -1);
    return pEdit;
}

BOOL CZynToolbarEditBoxButton::ApplyContentResult(CWnd* control)
{
    CString strText;
    control->GetWindowText(strText);
    SetContents(strText, TRUE);
    return TRUE;
}

// --- The edit

BEGIN_MESSAGE_MAP(CZynToolbarEditCtrl, CZynEdit)
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_CONTEXTMENU()
ON_CONTROL_REFLECT(EN_UPDATE, &CZynToolbarEditCtrl::OnUpdate)
END_MESSAGE_MAP()

BOOL CZynToolbarEditCtrl::HasOwnerControl()
{
    return m_button.IsOnDockedToolbar();
}

BOOL CZynToolbarEditCtrl::IsBrowseButtonEnabled()
{
    return m_button.IsCustomizing() || CZynEdit::IsBrowseButtonEnabled();
}

void CZynToolbarEditCtrl::OnFillBackground(CDC* pDC, CRect rect)
{
    if (!m_bVisualManagerStyle || !IsWindowEnabled()) {
        CZynEdit::OnFillBackground(pDC, rect);
        return;
    }
    COLORREF clrText = 0, clrBack = 0;
    HBRUSH hbr = CZynVisualManager::GetInstance()->GetEditCtlColors(this, clrText, clrBack);
    if (!rect.IsRectEmpty())
        ::FillRect(pDC->GetSafeHdc(), rect, hbr);
}

BOOL CZynToolbarEditCtrl::PreTranslateMessage(MSG* pMsg)
{
    if (pMsg->message != WM_KEYDOWN)
        return CZynEdit::PreTranslateMessage(pMsg);
    switch (pMsg->wParam) {
    case VK_RETURN: {
        CWnd* pTarget = GetOwner();
        (pTarget ? pTarget : GetParent())->PostMessage(WM_COMMAND, MAKEWPARAM(m_button.m_nID, 0), LPARAM(m_hWnd));
        return TRUE;
    }
    case VK_TAB:
        if (CWnd* pNext = GetParent()->GetNextDlgTabItem(this))
            pNext->SetFocus();
        return TRUE;
    case VK_ESCAPE:
        if (CFrameWnd* pFrame = GetTopLevelFrame())
            pFrame->SetFocus();
        return TRUE;
    }
    if (::GetFocus() == m_hWnd && CZynCommonTools::ProcessEditKey(this, UINT(pMsg->wParam), TRUE))
        return TRUE;
    return CZynEdit::PreTranslateMessage(pMsg);
}

void CZynToolbarEditCtrl::OnSetFocus(CWnd* pOldWnd)
{
    CZynEdit::OnSetFocus(pOldWnd);
    m_button.SetHot(TRUE);
}

void CZynToolbarEditCtrl::OnKillFocus(CWnd* pNewWnd)
{
    const HWND hwnd = m_hWnd;
    CZynEdit::OnKillFocus(pNewWnd);
    if (::IsWindow(hwnd))
        m_button.SetHot(FALSE);
}

void CZynToolbarEditCtrl::OnMouseMove(UINT nFlags, CPoint point)
{
    CZynEdit::OnMouseMove(nFlags, point);
    m_button.SetHot(TRUE);
    if (!m_bTracked)
        m_bTracked = CZynCommonTools::TrackMouseLeave(this);
}

void CZynToolbarEditCtrl::OnMouseLeave()
{
    m_bTracked = FALSE;
    if (::GetFocus() != m_hWnd)
        m_button.SetHot(FALSE);
}

void CZynToolbarEditCtrl::OnContextMenu(CWnd* pWnd, CPoint point)
{
    const UINT nMenu = m_button.m_uiMenuResID;
    CMenu menu;
    if (nMenu == 0 || !menu.LoadMenu(nMenu) || !menu.GetSubMenu(0))
        CZynEdit::OnContextMenu(pWnd, point);
    else if (CZynContextMenuManager* pManager = GetContextMenuManager())
        pManager->ShowPopupMenu(nMenu, point.x, point.y, GetParent());
    else
        menu.GetSubMenu(0)->TrackPopupMenu(TPM_CENTERALIGN, point.x, point.y, GetParent());
}
