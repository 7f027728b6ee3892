#include "bars/toolbars/ZynToolbarComboBoxButton.h"

#include <algorithm>
#include <map>

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynComboBox.h"
#include "core/ZynAccessible.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWorkspace.h"
#include "core/ZynXmlDocument.h"
#include "drawing/ZynGlyphImages.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynToolbarComboBoxButton, CZynToolbarButton, 1)

namespace
{

constexpr int DefaultWidth = 150;
constexpr UINT WholeText = 0xFFFF; // as an end of a selection: none of it

std::map<UINT, int>& ComboHeights() // by resolution
{
    static std::map<UINT, int> heights;
    return heights;
}

BOOL IsOpen(const CComboBox* pCombo)
{
    return AfxGetSafeHwnd(pCombo) && pCombo->GetDroppedState();
}

}

CZynToolbarComboBoxButton::CZynToolbarComboBoxButton()
    : m_nDropDownHeight(CZynCommonTools::ScaleByDpi(DefaultWidth, nullptr)),
      m_iWidth(CZynCommonTools::ScaleByDpi(DefaultWidth, nullptr))
{
}

CZynToolbarComboBoxButton::CZynToolbarComboBoxButton(UINT uiID, int iImage, DWORD dwStyle, int iWidth)
    : CZynToolbarButton(uiID, iImage), m_dwStyle(dwStyle | WS_CHILD | WS_VISIBLE | WS_VSCROLL),
      m_nDropDownHeight(CZynCommonTools::ScaleByDpi(DefaultWidth, nullptr)),
      m_iWidth(iWidth ? iWidth : CZynCommonTools::ScaleByDpi(DefaultWidth, nullptr))
{
}

CZynToolbarComboBoxButton::~CZynToolbarComboBoxButton()
{
    DestroyWindows();
}

// --- Items

int CZynToolbarComboBoxButton::CompareItems(LPCTSTR lpszItem1, LPCTSTR lpszItem2)
{
    return CString(lpszItem1).Compare(lpszItem2);
}

int CZynToolbarComboBoxButton::FindItem(LPCTSTR lpszText) const
{
    const auto it =
        std::ranges::find_if(m_arItems, [&](const Item& item) { return item.m_strText.CompareNoCase(lpszText) == 0; });
    return it == m_arItems.end() ? -1 : int(it - m_arItems.begin());
}

INT_PTR CZynToolbarComboBoxButton::AddItem(LPCTSTR lpszItem, DWORD_PTR dwData)
{
    InsertItem(lpszItem, dwData, int(m_arItems.size()));
    return GetCount() - 1;
}

INT_PTR CZynToolbarComboBoxButton::AddSortedItem(LPCTSTR lpszItem, DWORD_PTR dwData)
{
    int nIndex = 0;
    while (nIndex < int(m_arItems.size()) && CompareItems(lpszItem, m_arItems[size_t(nIndex)].m_strText) >= 0)
        ++nIndex;
    return InsertItem(lpszItem, dwData, nIndex) ? nIndex : GetCount() - 1;
}

// FALSE: it is there already, and only selected.
BOOL CZynToolbarComboBoxButton::InsertItem(LPCTSTR lpszItem, DWORD_PTR dwData, int nIndex)
{
    if (m_strEdit.IsEmpty()) {
        m_strEdit = lpszItem;
        SetEditText(m_strEdit);
    }
    const BOOL bNew = FindItem(lpszItem) < 0;
    if (bNew)
        m_arItems.insert(m_arItems.begin() + nIndex, Item{CString(lpszItem), dwData});
    if (m_pWndCombo) {
        int nItem = m_pWndCombo->FindStringExact(-1, lpszItem);
        if (nItem == CB_ERR)
            nItem = m_pWndCombo->InsertString(nIndex, lpszItem);
        m_pWndCombo->SetCurSel(nItem);
        m_pWndCombo->SetItemData(nItem, dwData);
        m_pWndCombo->SetEditSel(0, WholeText);
    }
    return bNew;
}

LPCTSTR CZynToolbarComboBoxButton::GetItem(int iIndex) const
{
    if (iIndex == -1)
        iIndex = m_pWndCombo ? m_pWndCombo->GetCurSel() : m_iSelIndex;
    return iIndex >= 0 && iIndex < GetCount() ? LPCTSTR(m_arItems[size_t(iIndex)].m_strText) : nullptr;
}

DWORD_PTR CZynToolbarComboBoxButton::GetItemData(int iIndex) const
{
    if (iIndex == -1)
        iIndex = m_pWndCombo ? m_pWndCombo->GetCurSel() : m_iSelIndex;
    if (iIndex < 0 || iIndex >= GetCount())
        return 0;
    return m_pWndCombo ? m_pWndCombo->GetItemData(iIndex) : m_arItems[size_t(iIndex)].m_dwData;
}

void CZynToolbarComboBoxButton::RemoveAllItems()
{
    m_arItems.clear();
    OnRemoveAllItems();
    if (m_pWndCombo)
        m_pWndCombo->ResetContent();
    m_strEdit.Empty();
    SetEditText(m_strEdit);
}

BOOL CZynToolbarComboBoxButton::SelectItem(int iIndex, BOOL bNotify)
{
    if (iIndex >= GetCount())
        return FALSE;
    m_iSelIndex = std::max(iIndex, -1);
    if (!m_pWndCombo)
        return TRUE;
    m_strEdit = m_iSelIndex < 0 ? CString() : m_arItems[size_t(m_iSelIndex)].m_strText;
    SetEditText(m_strEdit);
    if (m_pWndCombo->GetCurSel() == m_iSelIndex)
        return TRUE;
    if (m_pWndCombo->SetCurSel(m_iSelIndex) == CB_ERR && m_iSelIndex >= 0)
        return FALSE;
    if (bNotify)
        NotifyCommand(CBN_SELENDOK);
    RedrawCombo();
    return TRUE;
}

BOOL CZynToolbarComboBoxButton::SelectItem(LPCTSTR lpszText)
{
    const int nIndex = FindItem(lpszText);
    return nIndex >= 0 && SelectItem(nIndex, TRUE);
}

void CZynToolbarComboBoxButton::SetText(LPCTSTR lpszText)
{
    if (SelectItem(lpszText))
        return;
    m_strEdit = lpszText;
    if (m_pWndCombo) {
        CString strOld;
        m_pWndCombo->GetWindowText(strOld);
        if (strOld != m_strEdit) {
            m_pWndCombo->SetWindowText(m_strEdit);
            if (!m_bFlat)
                NotifyCommand(CBN_EDITCHANGE);
        }
    }
    SetEditText(m_strEdit);
}

void CZynToolbarComboBoxButton::SetEditText(const CString& strText)
{
    if (!m_pWndEdit)
        return;
    CString strOld;
    m_pWndEdit->GetWindowText(strOld);
    if (strOld != strText)
        m_pWndEdit->SetWindowText(strText);
}

void CZynToolbarComboBoxButton::SetPrompt(const CString& strPrompt, COLORREF clr)
{
    m_strPrompt = strPrompt;
    m_clrPrompt = clr;
    if (m_pWndEdit)
        m_pWndEdit->SetPrompt(strPrompt, clr);
    RedrawCombo();
}

COleVariant CZynToolbarComboBoxButton::GetValue() const
{
    return IsEditable() ? COleVariant(m_strEdit) : COleVariant(LONG(m_iSelIndex));
}

void CZynToolbarComboBoxButton::CopyFrom(const CZynToolbarButton& src)
{
    CZynToolbarButton::CopyFrom(src);
    const auto* pOther = DYNAMIC_DOWNCAST(CZynToolbarComboBoxButton, const_cast<CZynToolbarButton*>(&src));
    if (!pOther)
        return;
    OnRemoveAllItems();
    m_arItems = pOther->m_arItems;
    OnItemsLoaded();
    m_dwStyle = pOther->m_dwStyle;
    m_iWidth = pOther->m_iWidth;
    m_iSelIndex = pOther->m_iSelIndex;
    m_strEdit = pOther->m_strEdit;
    m_nDropDownHeight = pOther->m_nDropDownHeight;
    m_uiMenuResID = pOther->m_uiMenuResID;
    m_nSelectionBarInDropDown = pOther->m_nSelectionBarInDropDown;
    m_nDropDownAutoWidth = pOther->m_nDropDownAutoWidth;
    m_strPrompt = pOther->m_strPrompt;
    m_clrPrompt = pOther->m_clrPrompt;
    m_pFont = pOther->m_pFont;
    m_nEditTextHeight = pOther->m_nEditTextHeight;
    m_bOwnerDraw = pOther->m_bOwnerDraw;
}

// Another button of the command knows what there is to choose from.
void CZynToolbarComboBoxButton::CopyFromSameCommand()
{
    const CZynToolbarComboBoxButton* pSource = nullptr;
    ForEachTwin([&](CZynToolbarComboBoxButton& twin) {
        if (!pSource)
            pSource = &twin;
    });
    if (pSource)
        CopyFrom(*pSource);
}

void CZynToolbarComboBoxButton::ForEachTwin(const std::function<void(CZynToolbarComboBoxButton&)>& call)
{
    CObList buttons;
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;) {
        auto* pTwin = DYNAMIC_DOWNCAST(CZynToolbarComboBoxButton, buttons.GetNext(pos));
        if (pTwin && pTwin != this)
            call(*pTwin);
    }
}

// --- Its windows

int CZynToolbarComboBoxButton::ScaleByParent(int nValue) const
{
    return CZynCommonTools::ScaleByDpi(nValue, m_pWndParent);
}

CFont* CZynToolbarComboBoxButton::GetFont() const
{
    return m_pFont ? m_pFont : CZynCommonTools::GetRegularFont(m_pWndParent);
}

CZynToolBar* CZynToolbarComboBoxButton::GetParentToolBar() const
{
    for (CWnd* pWnd = AfxGetSafeHwnd(m_pWndCombo.get()) ? m_pWndCombo->GetParent() : m_pWndParent; pWnd;
         pWnd = pWnd->GetParent())
        if (auto* pToolBar = DYNAMIC_DOWNCAST(CZynToolBar, pWnd))
            return pToolBar;
    return nullptr;
}

void CZynToolbarComboBoxButton::DestroyWindows()
{
    if (auto pCombo = std::exchange(m_pWndCombo, nullptr))
        pCombo->DestroyWindow();
    if (auto pEdit = std::exchange(m_pWndEdit, nullptr))
        pEdit->DestroyWindow();
}

CComboBox* CZynToolbarComboBoxButton::CreateCombo(CWnd* pWndParent, const CRect& rect)
{
    auto pCombo = std::make_unique<CZynComboBox>();
    return PrepareCombo(*pCombo, pWndParent, rect) ? pCombo.release() : nullptr;
}

// What all kinds of combo boxes have in common.
BOOL CZynToolbarComboBoxButton::PrepareCombo(CZynComboBox& combo, CWnd* pWndParent, const CRect& rect)
{
    combo.m_pParentButton = this;
    combo.m_pButtonData = reinterpret_cast<void*>(m_dwItemData);
    combo.m_bDropDownList = !IsEditable();
    combo.m_bTranslate = TRUE;
    combo.SetAutoDroppedWidth(m_nDropDownAutoWidth);
    combo.SetThemedDropDown(m_nSelectionBarInDropDown);
    DWORD dwStyle = m_dwStyle;
    if (m_bOwnerDrawnList) {
        combo.m_bVisualManagerStyle = TRUE;
        dwStyle |= CBS_OWNERDRAWFIXED | CBS_HASSTRINGS;
    }
    if (m_bFlat && pWndParent->IsKindOf(RUNTIME_CLASS(CZynToolBar)))
        dwStyle &= ~DWORD(WS_VISIBLE);
    return combo.Create(dwStyle, rect, pWndParent, m_nID);
}

CZynEdit* CZynToolbarComboBoxButton::CreateEdit(CWnd* pWndParent, const CRect& rect, DWORD dwEditStyle)
{
    auto pEdit = std::make_unique<CZynComboEdit>(*this);
    if (!pEdit->Create(dwEditStyle, rect, pWndParent, m_nID))
        return nullptr;
    if (const CString strPrompt = GetPrompt(); !strPrompt.IsEmpty())
        pEdit->SetPrompt(strPrompt, m_clrPrompt);
    if (m_bRowHeight)
        pEdit->SetVerticalAlignment(6);
    return pEdit.release();
}

void CZynToolbarComboBoxButton::OnChangeParentWnd(CWnd* pWndParent)
{
    CZynToolbarButton::OnChangeParentWnd(pWndParent);
    if (m_pWndCombo && m_pWndCombo->GetSafeHwnd() && m_pWndCombo->GetParent() == pWndParent)
        return;
    DestroyWindows();
    if (!AfxGetSafeHwnd(pWndParent))
        return;

    CRect rect = m_rect;
    rect.DeflateRect(2, 0);
    rect.bottom = rect.top + m_nDropDownHeight;
    m_pWndCombo.reset(CreateCombo(pWndParent, rect));
    if (!m_pWndCombo)
        return;
    if (m_bFlat && IsEditable()) {
        DWORD dwStyle = WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL | ES_WANTRETURN;
        if (m_pWndCombo->GetStyle() & WS_TABSTOP)
            dwStyle |= WS_TABSTOP;
        m_pWndEdit.reset(CreateEdit(pWndParent, rect, dwStyle));
        if (!m_pWndEdit)
            return;
        m_pWndEdit->SetFont(GetFont(), FALSE);
        m_pWndEdit->SetOwner(pWndParent->GetOwner());
    }
    EnableWindow(!IsDisabledNow());
    m_pWndCombo->SetFont(GetFont(), FALSE);
    // A face of the system's own font would be too low for the bar's.
    m_pWndCombo->SetItemHeight(-1, UINT(CZynCommonTools::GetTextHeight(pWndParent) - ScaleByParent(2)));
    AdjustRect();

    if (m_pWndCombo->GetCount() < 1)
        FillComboList(*m_pWndCombo);
    else
        ReadItemsFromCombo();
    if (m_iSelIndex >= 0 && m_iSelIndex < m_pWndCombo->GetCount()) {
        m_pWndCombo->GetLBText(m_iSelIndex, m_strEdit);
        m_pWndCombo->SetWindowText(m_strEdit);
    }
    SetEditText(m_strEdit);
}

void CZynToolbarComboBoxButton::FillComboList(CComboBox& combo)
{
    combo.ResetContent();
    for (const Item& item : m_arItems)
        combo.SetItemData(combo.AddString(item.m_strText), item.m_dwData);
    if (m_iSelIndex >= 0)
        combo.SetCurSel(m_iSelIndex);
}

void CZynToolbarComboBoxButton::ReadItemsFromCombo()
{
    OnRemoveAllItems();
    m_arItems.clear();
    for (int i = 0; i < m_pWndCombo->GetCount(); ++i) {
        CString strText;
        m_pWndCombo->GetLBText(i, strText);
        m_arItems.push_back({strText, m_pWndCombo->GetItemData(i)});
    }
    m_iSelIndex = m_pWndCombo->GetCurSel();
}

BOOL CZynToolbarComboBoxButton::OnDpiChanged(UINT, UINT)
{
    if (!AfxGetSafeHwnd(m_pWndParent))
        return FALSE;
    const CZynValueScope changing(m_bInDpiChange, TRUE);
    DestroyWindows();
    m_bDpiChanged = TRUE;
    OnChangeParentWnd(m_pWndParent);
    if (m_bOnGlass)
        SetOnGlass(TRUE);
    return TRUE;
}

void CZynToolbarComboBoxButton::OnGlobalFontsChanged()
{
    for (CWnd* pWnd : {static_cast<CWnd*>(m_pWndCombo.get()), static_cast<CWnd*>(m_pWndEdit.get())})
        if (AfxGetSafeHwnd(pWnd))
            pWnd->SetFont(GetFont());
}

// --- Place and size

int CZynToolbarComboBoxButton::GetComboHeight()
{
    if (!AfxGetSafeHwnd(m_pWndCombo.get()))
        return 0;
    CZynToolBar* pToolBar = GetParentToolBar();
    const UINT nDpi = CZynCommonTools::GetDpiForWindow(m_pWndParent);
    int nHeight = 0;
    // A combo that was made for another resolution keeps its old height for a while.
    if (CObList twins;
        pToolBar && m_bDpiChanged && !m_bCustomizationLocked && CZynToolBar::GetCommandButtons(m_nID, twins) > 1) {
        int& nCached = ComboHeights()[nDpi];
        if (nCached == 0) {
            CComboBox combo;
            combo.Create(WS_CHILD | CBS_DROPDOWNLIST, CRect(0, 0, 100, ScaleByParent(20)), pToolBar, UINT(-1));
            combo.SetFont(CZynCommonTools::GetRegularFont(pToolBar));
            CRect rect;
            combo.GetWindowRect(rect);
            nCached = rect.Height() + ScaleByParent(1);
            combo.DestroyWindow();
        }
        nHeight = nCached;
    } else {
        CRect rect;
        m_pWndCombo->GetWindowRect(rect); // so that the list opens right below the face
        nHeight = rect.Height();
    }
    if (m_bRowHeight && pToolBar)
        nHeight = std::max(nHeight, int(pToolBar->GetButtonOrImageSize().cy));
    return nHeight + (m_bCustomizationLocked ? ScaleByParent(2) : 0);
}

void CZynToolbarComboBoxButton::AdjustRect()
{
    if (!AfxGetSafeHwnd(m_pWndCombo.get()) || m_rect.IsRectEmpty() || !m_bHorz) {
        m_rectCombo.SetRectEmpty();
        m_rectButton.SetRectEmpty();
        return;
    }
    const CZynDpiContextScope scope(m_pWndParent);
    const int nHeight = GetComboHeight();
    const BOOL bTextBelow = m_bTextBelow && !m_strText.IsEmpty();
    if (CZynToolBar* pToolBar = GetParentToolBar(); m_bCenterVertically && !m_bInDpiChange && !bTextBelow && pToolBar) {
        const int nOwn = m_rectCombo.IsRectEmpty() ? nHeight : m_rectCombo.Height();
        m_rect.OffsetRect(0, std::max(0, (pToolBar->GetRowHeight() - nOwn) / 2));
    }

    const int nInset = std::max(int(CZynVisualManager::GetInstance()->GetRoundedCornerSize().cx) / 2, ScaleByParent(1));
    m_pWndCombo->SetWindowPos(nullptr, m_rect.left + nInset, m_rect.top, m_rect.Width() - 2 * nInset, m_nDropDownHeight,
                              SWP_NOZORDER | SWP_NOACTIVATE);
    m_pWndCombo->SetEditSel(0, WholeText);

    m_pWndCombo->GetWindowRect(m_rectCombo);
    m_pWndParent->ScreenToClient(m_rectCombo);
    m_rectCombo.bottom = m_rectCombo.top + nHeight;
    if (m_bOwnerDrawnList && m_pWndEdit) {
        const int nText = m_nEditTextHeight == -1 ? CZynCommonTools::GetTextHeight(m_pWndParent) : m_nEditTextHeight;
        m_rectCombo.top = m_rect.top;
        m_rectCombo.bottom = m_rectCombo.top + std::max(nHeight, nText + 4);
    }
    if (!m_bFlat) {
        m_rectButton.SetRectEmpty();
        return;
    }
    m_rectButton = m_rectCombo;
    m_rectButton.left = m_rectButton.right - 2 * CZynGlyphImages::GetSize().cx;
    m_rectButton.DeflateRect(2, 2);
    m_rect.left = m_rectCombo.left - 1;
    m_rect.right = m_rectCombo.right + 1;
    if (!bTextBelow) {
        m_rect.top = m_rectCombo.top;
        m_rect.bottom = m_rectCombo.bottom;
    }
    if (m_pWndEdit)
        m_pWndEdit->SetWindowPos(nullptr, m_rect.left + nInset + 3, m_rect.top + 3,
                                 m_rect.Width() - m_rectButton.Width() - 2 * nInset - 6, m_rectCombo.Height() - 6,
                                 SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynToolbarComboBoxButton::OnMove()
{
    if (AfxGetSafeHwnd(m_pWndCombo.get()))
        AdjustRect();
}

void CZynToolbarComboBoxButton::OnSize(int iSize)
{
    m_iWidth = NormalizeLength(iSize);
    m_rect.right = m_rect.left + iSize;
    if (AfxGetSafeHwnd(m_pWndCombo.get()))
        AdjustRect();
}

void CZynToolbarComboBoxButton::ShowCombo(BOOL bShow)
{
    if (AfxGetSafeHwnd(m_pWndCombo.get()) && ((m_pWndCombo->GetStyle() & WS_VISIBLE) != 0) != !!bShow)
        m_pWndCombo->ShowWindow(bShow ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void CZynToolbarComboBoxButton::ShowEdit(BOOL bShow)
{
    if (AfxGetSafeHwnd(m_pWndEdit.get()) && ((m_pWndEdit->GetStyle() & WS_VISIBLE) != 0) != !!bShow)
        m_pWndEdit->ShowWindow(bShow ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void CZynToolbarComboBoxButton::HideWindows()
{
    ReleaseFocus();
    ShowCombo(FALSE);
    ShowEdit(FALSE);
}

CSize CZynToolbarComboBoxButton::OnCalculateSize(CDC* pDC, const CSize& sizeDefault, BOOL bHorz)
{
    m_sizeText = CSize(0, 0);
    m_bHorz = bHorz;
    if (!m_bVisible) {
        HideWindows();
        return CSize(0, 0);
    }
    if (!bHorz) {
        HideWindows();
        return CZynToolbarButton::OnCalculateSize(pDC, sizeDefault, bHorz);
    }
    if (m_bFlat)
        ShowCombo(FALSE);
    else if (!m_bHiddenByLayout)
        ShowCombo(TRUE);

    const int nWidth = m_bNormalizeDpi ? ScaleByParent(m_iWidth) : m_iWidth;
    if (m_bTextBelow && !m_strText.IsEmpty()) {
        CRect rectText(0, 0, nWidth, sizeDefault.cy);
        pDC->DrawText(GetDisplayText(), rectText, DT_CALCRECT | DT_WORDBREAK | DT_CENTER);
        m_sizeText = rectText.Size();
    }
    int nHeight = AfxGetSafeHwnd(m_pWndCombo.get()) ? GetComboHeight() : int(sizeDefault.cy);
    if (!m_bHiddenByLayout && m_pWndEdit && m_bFlat) {
        ShowEdit(TRUE);
        if (!m_bCustomizationLocked)
            nHeight = sizeDefault.cy;
        if (m_nEditTextHeight != -1)
            nHeight = std::max(nHeight, m_nEditTextHeight + 2);
    }
    return CSize(nWidth, nHeight + m_sizeText.cy);
}

void CZynToolbarComboBoxButton::OnShow(BOOL bShow)
{
    if (!AfxGetSafeHwnd(m_pWndCombo.get()))
        return;
    if (!bShow)
        ReleaseFocus();
    const BOOL bVisible = bShow && m_bHorz;
    ShowCombo(bVisible && !m_bFlat);
    ShowEdit(bVisible);
    if (bVisible && !m_bFlat)
        OnMove();
    if (bShow && m_bOnGlass)
        SetOnGlass(TRUE);
}

// --- State

void CZynToolbarComboBoxButton::SetStyle(UINT nStyle)
{
    m_nStyle = nStyle;
    const BOOL bEnable = !IsDisabledNow();
    if (AfxGetSafeHwnd(m_pWndCombo.get()) && m_pWndCombo->IsWindowEnabled() != bEnable)
        EnableWindow(bEnable);
}

void CZynToolbarComboBoxButton::EnableWindow(BOOL bEnable)
{
    if (AfxGetSafeHwnd(m_pWndCombo.get()))
        m_pWndCombo->EnableWindow(bEnable);
    if (AfxGetSafeHwnd(m_pWndEdit.get()))
        m_pWndEdit->EnableWindow(bEnable);
    RedrawHostedWindow();
}

BOOL CZynToolbarComboBoxButton::IsWindowVisible() const
{
    return (AfxGetSafeHwnd(m_pWndCombo.get()) && (m_pWndCombo->GetStyle() & WS_VISIBLE)) ||
           (AfxGetSafeHwnd(m_pWndEdit.get()) && (m_pWndEdit->GetStyle() & WS_VISIBLE));
}

BOOL CZynToolbarComboBoxButton::IsWindowHidden() const
{
    return !AfxGetSafeHwnd(m_pWndCombo.get()) || !m_pWndCombo->IsWindowVisible();
}

BOOL CZynToolbarComboBoxButton::IsOwnerOf(HWND hwnd) const
{
    for (HWND hwndOwn : {AfxGetSafeHwnd(m_pWndCombo.get()), AfxGetSafeHwnd(m_pWndEdit.get())})
        if (hwndOwn && (hwnd == hwndOwn || ::IsChild(hwndOwn, hwnd)))
            return TRUE;
    return FALSE;
}

BOOL CZynToolbarComboBoxButton::IsListDroppedDown() const
{
    return IsOpen(m_pWndCombo.get());
}

BOOL CZynToolbarComboBoxButton::HasFocus() const
{
    return IsListDroppedDown() || (::GetFocus() && IsOwnerOf(::GetFocus()));
}

void CZynToolbarComboBoxButton::ReleaseFocus()
{
    CZynToolbarButton::ReleaseFocus();
    CWnd* pFrame = m_pWndParent ? m_pWndParent->GetTopLevelFrame() : nullptr;
    if (pFrame && ::GetFocus() && IsOwnerOf(::GetFocus()))
        pFrame->SetFocus();
}

LRESULT CZynToolbarComboBoxButton::SetOnGlass(BOOL bOn)
{
    const LRESULT lResult = CZynToolbarButton::SetOnGlass(bOn);
    if (m_pWndEdit)
        m_pWndEdit->m_bOnGlass = bOn;
    return lResult;
}

// --- Commands

BOOL CZynToolbarComboBoxButton::OnClick(CWnd* pWnd, BOOL)
{
    if (!AfxGetSafeHwnd(m_pWndCombo.get()) || !m_bHorz)
        return FALSE;
    if (!m_bFlat)
        return TRUE;
    HWND hwndCombo = *m_pWndCombo;
    if (HWND hwndFocus = ::GetFocus(); !hwndFocus || !IsOwnerOf(hwndFocus))
        m_hwndFocusBefore = hwndFocus;
    if (m_pWndEdit)
        m_pWndEdit->SetFocus();
    else
        m_pWndCombo->SetFocus();
    if (!::IsWindow(hwndCombo))
        return TRUE;
    HFONT hFont = HFONT(m_pWndCombo->SendMessage(WM_GETFONT));
    if (!CZynCommonTools::ValidateFont(hFont))
        m_pWndCombo->SetFont(GetFont());
    m_pWndCombo->ShowDropDown();
    if (pWnd && ::IsWindow(hwndCombo))
        pWnd->InvalidateRect(m_rectCombo);
    return TRUE;
}

void CZynToolbarComboBoxButton::OnCancelMode()
{
    if (IsListDroppedDown())
        m_pWndCombo->ShowDropDown(FALSE);
    if (CWnd* pFrame = m_pWndParent ? m_pWndParent->GetTopLevelFrame() : nullptr;
        pFrame && ::GetFocus() && IsOwnerOf(::GetFocus()))
        pFrame->SetFocus();
}

BOOL CZynToolbarComboBoxButton::NotifyCommand(int iNotifyCode)
{
    if (!AfxGetSafeHwnd(m_pWndCombo.get()))
        return FALSE;
    if (m_bFlat) {
        if (iNotifyCode == 0) // Enter in the edit
            return TRUE;
        RedrawCombo();
    }
    switch (iNotifyCode) {
    case CBN_SELCHANGE:
        if (const int nIndex = m_pWndCombo->GetCurSel(); m_pWndEdit && nIndex >= 0) {
            CString strText;
            m_pWndCombo->GetLBText(nIndex, strText);
            SetEditText(strText);
        }
        return TRUE;
    case CBN_CLOSEUP: GiveFocusBack(); return FALSE;
    case CBN_KILLFOCUS:
    case CBN_EDITUPDATE: return TRUE;
    case CBN_EDITCHANGE: return OnEditChanged();
    case CBN_SELENDOK: return OnItemChosen();
    default: return FALSE;
    }
}

// A combo box that nobody sees must not go on taking the keys and the wheel.
void CZynToolbarComboBoxButton::GiveFocusBack()
{
    HWND hwndBefore = std::exchange(m_hwndFocusBefore, nullptr);
    if (!m_bFlat || m_pWndEdit || !::GetFocus() || !IsOwnerOf(::GetFocus()))
        return;
    if (::IsWindow(hwndBefore))
        ::SetFocus(hwndBefore);
    else
        ReleaseFocus();
}

BOOL CZynToolbarComboBoxButton::OnEditChanged()
{
    if (m_pWndEdit) {
        CString strText;
        m_pWndEdit->GetWindowText(strText);
        const int nStart = m_pWndCombo->GetCurSel();
        int nIndex = m_pWndCombo->FindStringExact(nStart, strText);
        if (nIndex == CB_ERR && !strText.IsEmpty())
            nIndex = m_pWndCombo->FindString(nStart, strText);
        if (nIndex != CB_ERR)
            m_pWndCombo->SetCurSel(nIndex);
        m_pWndCombo->SetWindowText(strText);
        m_strEdit = strText;
    } else {
        m_pWndCombo->GetWindowText(m_strEdit);
    }
    ForEachTwin([this](CZynToolbarComboBoxButton& twin) {
        if (twin.m_strEdit != m_strEdit)
            twin.SetText(m_strEdit);
    });
    return TRUE;
}

BOOL CZynToolbarComboBoxButton::OnItemChosen()
{
    if (!m_bTakingOver) {
        const int nIndex = m_pWndCombo->GetCurSel();
        if (nIndex < 0)
            return FALSE;
        m_iSelIndex = nIndex;
        m_pWndCombo->GetLBText(nIndex, m_strEdit);
        SetEditText(m_strEdit);
    }
    ForEachTwin([this](CZynToolbarComboBoxButton& twin) {
        twin.SelectItem(m_iSelIndex, FALSE);
        twin.RedrawCombo();
    });
    if (m_pWndEdit)
        m_pWndEdit->SetFocus();
    return TRUE;
}

// --- Texts for others

BOOL CZynToolbarComboBoxButton::ExportToMenuButton(CZynToolbarMenuButton& menuButton) const
{
    if (const CString strText = CZynCommonTools::LoadTooltipText(m_nID); !strText.IsEmpty())
        menuButton.m_strText = strText;
    return TRUE;
}

BOOL CZynToolbarComboBoxButton::AddToolTip(CWnd* pBar, int nIndex, CToolTipCtrl* pTip, LPCTSTR lpszText)
{
    if (!m_bHorz || !CZynToolBar::m_bShowTooltips || !pTip)
        return FALSE;
    CString strText(lpszText);
    GetCustomToolTipText(strText);
    if (!m_bFlat)
        pTip->AddTool(m_pWndCombo.get(), strText);
    else if (m_pWndEdit)
        pTip->AddTool(m_pWndEdit.get(), strText);
    else
        pTip->AddTool(pBar, strText, m_rect, UINT_PTR(nIndex));
    return TRUE;
}

BOOL CZynToolbarComboBoxButton::FillAccessibilityData(CWnd* pWnd, CZynAccessibilityData& data)
{
    if (!CZynToolbarButton::FillAccessibilityData(pWnd, data))
        return FALSE;
    if (!m_bHorz)
        return TRUE;
    data.m_nRole = IsEditable() ? ROLE_SYSTEM_COMBOBOX : ROLE_SYSTEM_DROPLIST;
    if (IsDisabled()) {
        data.m_nState = STATE_SYSTEM_UNAVAILABLE;
    } else {
        data.m_nState = STATE_SYSTEM_FOCUSABLE;
        if (HasFocus())
            data.m_nState |= STATE_SYSTEM_FOCUSED;
        if (m_pWndCombo)
            data.m_nState |= IsListDroppedDown() ? STATE_SYSTEM_EXPANDED : STATE_SYSTEM_COLLAPSED;
    }
    if (m_bHiddenByLayout || !IsVisibleButton())
        data.m_nState = STATE_SYSTEM_INVISIBLE;
    if (data.m_strName.IsEmpty())
        data.m_strName = data.m_strDescription.IsEmpty() ? CString(u"ComboBox") : data.m_strDescription;
    if (auto* pCombo = DYNAMIC_DOWNCAST(CZynComboBox, m_pWndCombo.get()))
        pCombo->m_strAccName = data.m_strName;
    data.m_strDefaultAction = u"Open";
    data.m_strValue = m_strEdit;
    if (!IsEditable())
        GetUILanguageManager()->TranslateString(data.m_strValue, CZynUILanguageManager::ControlValue);
    return TRUE;
}

IAccessible* CZynToolbarComboBoxButton::GetAccessibleObject()
{
    IAccessible* pObject = nullptr;
    if (AfxGetSafeHwnd(m_pWndCombo.get()) && m_pWndCombo->IsWindowVisible())
        ::CreateStdAccessibleObject(*m_pWndCombo, OBJID_CLIENT, IID_IAccessible, reinterpret_cast<void**>(&pObject));
    return pObject;
}

// --- In streams and XML

void CZynToolbarComboBoxButton::Serialize(CArchive& ar)
{
    constexpr int ContextMenu = 0x60410;
    constexpr int Prompt = 0x150000;

    CZynToolbarButton::Serialize(ar);
    CStringList texts;
    if (ar.IsStoring()) {
        if (AfxGetSafeHwnd(m_pWndCombo.get()))
            ReadItemsFromCombo();
        ar << m_iWidth << m_dwStyle << m_iSelIndex << m_strEdit << m_nDropDownHeight;
        if (HasFieldsOf(ContextMenu))
            ar << m_uiMenuResID;
        for (const Item& item : m_arItems)
            texts.AddTail(item.m_strText);
        texts.Serialize(ar);
        for (const Item& item : m_arItems)
            ar << DWORD(item.m_dwData);
        ar << m_strPrompt << m_clrPrompt;
        return;
    }

    ar >> m_iWidth >> m_dwStyle >> m_iSelIndex >> m_strEdit >> m_nDropDownHeight;
    m_rect.right = m_rect.left + m_iWidth;
    if (HasFieldsOf(ContextMenu))
        ar >> m_uiMenuResID;
    texts.Serialize(ar);
    OnRemoveAllItems();
    m_arItems.clear();
    for (POSITION pos = texts.GetHeadPosition(); pos;) {
        DWORD dwData = 0;
        ar >> dwData;
        m_arItems.push_back({texts.GetNext(pos), dwData});
    }
    // What is stored now always has the prompt; only the data of old versions lack it.
    const CZynWorkspace* pWorkspace = GetWorkspace();
    if (m_bDragging || !pWorkspace || pWorkspace->GetDataVersion() == -1 || pWorkspace->GetDataVersion() >= Prompt)
        ar >> m_strPrompt >> m_clrPrompt;
    OnItemsLoaded();
    SelectItem(m_iSelIndex, TRUE);
}

void CZynToolbarComboBoxButton::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarButton::SaveToXML(element);
    if (m_iWidth > 0)
        element.SetAttribute(u"width", COleVariant(LONG(m_iWidth)));
    if (!m_strPrompt.IsEmpty())
        element.SetAttribute(u"prompt", COleVariant(m_strPrompt));
    if (m_clrPrompt != COLORREF(-1))
        element.SetAttribute(u"colorPrompt", COleVariant(LONG(m_clrPrompt)));
    if (IsEditable())
        element.SetAttribute(u"dropDown", COleVariant(true));
    if (m_iSelIndex >= 0)
        element.SetAttribute(u"selected", COleVariant(LONG(m_iSelIndex)));
    if (m_nSelectionBarInDropDown != 2)
        element.SetAttribute(u"selectionBarInDropDown", COleVariant(LONG(m_nSelectionBarInDropDown)));
    if (m_nDropDownAutoWidth != 1)
        element.SetAttribute(u"dropDownAutoWidth", COleVariant(LONG(m_nDropDownAutoWidth)));
}

void CZynToolbarComboBoxButton::SaveChildrenToXML(CZynXmlDocument& document, CZynXmlElement& element)
{
    CZynXmlElement items = document.CreateElement(u"items");
    for (int i = 0; i < GetCount(); ++i) {
        CZynXmlElement item = document.CreateElement(u"item");
        item.SetText(m_arItems[size_t(i)].m_strText);
        if (i == m_iSelIndex)
            item.SetAttribute(u"selected", COleVariant(true));
        items.AppendChild(item);
    }
    element.AppendChild(items);
}

CString CZynToolbarComboBoxButton::GetXMLText() const
{
    return m_strEdit.IsEmpty() ? CString(GetItem(m_iSelIndex)) : m_strEdit;
}

void CZynToolbarComboBoxButton::LoadFromXML(const CZynXmlElement& element)
{
    CZynToolbarButton::LoadFromXML(element);
    RemoveAllItems();
    m_iSelIndex = element.GetAttributeLong(u"selected", -1);
    m_strEdit = GetOwnText(element);
    m_iWidth = element.GetAttributeLong(u"width", 0);
    m_strPrompt = element.GetAttribute(u"prompt");
    m_clrPrompt = COLORREF(element.GetAttributeLong(u"colorPrompt", -1));
    m_nSelectionBarInDropDown = element.GetAttributeLong(u"selectionBarInDropDown", 2);
    m_nDropDownAutoWidth = element.GetAttributeLong(u"dropDownAutoWidth", 1);
    const DWORD dwKind = element.GetAttributeBool(u"dropDown") ? CBS_DROPDOWN : CBS_DROPDOWNLIST;
    m_dwStyle = (m_dwStyle & ~DWORD(CBS_DROPDOWNLIST)) | dwKind;
}

// Without that of the items inside.
CString CZynToolbarComboBoxButton::GetOwnText(const CZynXmlElement& element)
{
    const CZynXmlNodeList nodes = element.GetChildNodes();
    for (int i = 0; i < nodes.GetLength(); ++i)
        if (const CZynXmlNode node = nodes.GetItem(i); node.GetNodeType() == NODE_TEXT)
            return node.GetText();
    return CString();
}

void CZynToolbarComboBoxButton::LoadChildFromXML(const CZynXmlElement& child)
{
    if (child.GetTagName().CompareNoCase(u"items") != 0)
        return;
    const CZynXmlNodeList nodes = child.GetChildNodes();
    for (int i = 0; i < nodes.GetLength(); ++i) {
        const CZynXmlElement item(nodes.GetItem(i));
        if (item.IsEmpty())
            continue;
        m_arItems.push_back({item.GetText(), 0});
        if (!item.GetAttributeBool(u"selected"))
            continue;
        m_iSelIndex = int(m_arItems.size()) - 1;
        if (m_strEdit.IsEmpty())
            m_strEdit = item.GetText();
    }
}

// --- The dialog that stands in for it where it finds no room

CSize CZynToolbarComboBoxButton::GetContentSize()
{
    CSize size(std::max(ScaleByParent(DefaultWidth), int(m_rect.Width())), GetComboHeight());
    if (m_bOwnerDraw && !m_arItems.empty() && m_pWndParent) {
        CClientDC dc(m_pWndParent);
        CSize sizeItem(0, 0);
        if (OnMeasureDropDownItem(&dc, 0, sizeItem, reinterpret_cast<void*>(m_dwItemData)))
            size = CSize(std::max(size.cx, sizeItem.cx), std::max(size.cy, sizeItem.cy));
    }
    return size;
}

CWnd* CZynToolbarComboBoxButton::CreateContentControl(CWnd* pDialog, const CRect& rect)
{
    CRect rectCombo = rect;
    rectCombo.bottom = std::max(rectCombo.bottom, rectCombo.top + m_nDropDownHeight);
    const CZynValueScope style(m_dwStyle, m_dwStyle | WS_TABSTOP);
    CComboBox* pCombo = CreateCombo(pDialog, rectCombo);
    if (!pCombo)
        return nullptr;
    FillComboList(*pCombo);
    if (auto* pThemed = DYNAMIC_DOWNCAST(CZynComboBox, pCombo); pThemed && !m_strPrompt.IsEmpty())
        pThemed->SetCueBanner(m_strPrompt, m_clrPrompt);
    if (m_pWndEdit)
        pCombo->SetWindowText(m_strEdit);
    return pCombo;
}

void CZynToolbarComboBoxButton::OnContentControlCreated() {}

BOOL CZynToolbarComboBoxButton::ApplyContentResult(CWnd* pControl)
{
    auto* pCombo = DYNAMIC_DOWNCAST(CComboBox, pControl);
    if (!pCombo)
        return FALSE;
    int nCode = CBN_SELENDOK;
    m_iSelIndex = pCombo->GetCurSel();
    if (AfxGetSafeHwnd(m_pWndCombo.get()))
        m_pWndCombo->SetCurSel(m_iSelIndex);
    if (m_iSelIndex >= 0) {
        pCombo->GetLBText(m_iSelIndex, m_strEdit);
    } else if (m_pWndEdit) {
        pCombo->GetWindowText(m_strEdit);
        nCode = CBN_EDITCHANGE;
    }
    SetEditText(m_strEdit);
    const CZynValueScope takingOver(m_bTakingOver, TRUE);
    NotifyCommand(nCode);
    return TRUE;
}
