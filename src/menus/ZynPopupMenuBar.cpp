#include "menus/ZynPopupMenuBar.h"

#include "core/ZynClassTests.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWorkspace.h"
#include "drawing/ZynSelectors.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTearOffIds.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynPopupMenuBar, CZynToolBar, VERSIONABLE_SCHEMA | 1)

CZynPopupMenuBar::CZynPopupMenuBar()
{
    m_bMenuMode = TRUE;
    m_bDropTarget = FALSE;
}

BOOL CZynPopupMenuBar::Create(CWnd* pParent, DWORD dwStyle, UINT nID)
{
    return CZynToolBar::Create(pParent, dwStyle, nID);
}

CZynPopupMenu* CZynPopupMenuBar::GetPopupMenu() const
{
    return m_hWnd ? DYNAMIC_DOWNCAST(CZynPopupMenu, GetParent()) : nullptr;
}

// A second click on a toolbar's button does; submenus stay.
BOOL CZynPopupMenuBar::ClosesByOwnerClick() const
{
    CZynPopupMenu* pMenu = GetPopupMenu();
    return pMenu && !pMenu->GetParentPopupMenu();
}

// --- Items

struct CZynPopupMenuBar::MenuItem {
    UINT id;
    UINT state;
    HMENU subMenu;
    CString text;
    DWORD_PTR data;

    MenuItem(HMENU menu, int position)
        : id(GetMenuItemID(menu, position)), state(GetMenuState(menu, UINT(position), MF_BYPOSITION)),
          subMenu(GetSubMenu(menu, position))
    {
        CMenu::FromHandle(menu)->GetMenuString(UINT(position), text, MF_BYPOSITION);
        MENUITEMINFO info{};
        info.cbSize = sizeof info;
        info.fMask = MIIM_DATA | MIIM_FTYPE;
        GetMenuItemInfoW(menu, UINT(position), TRUE, &info);
        data = info.dwItemData;
        if (subMenu)
            id = CZynToolbarMenuButton::SubMenu;
        else if (info.fType & MFT_SEPARATOR)
            id = 0;
    }
    bool IsSeparator() const { return id == 0 && !subMenu; }
};

BOOL CZynPopupMenuBar::IsShown(const MenuItem& item, BOOL bShowAllCommands) const
{
    return m_bTrackingMenu || bShowAllCommands || CZynPopupMenu::m_bShowAllCommands ||
           !CZynPopupMenu::m_bRecentlyUsedMenus || item.subMenu || !IsCommandRarelyUsed(item.id);
}

CZynToolbarButton* CZynPopupMenuBar::CreateItem(const MenuItem& item) const
{
    CString strText = item.text;
    UINT nTearOffID = item.subMenu && GetTearOffIds() ? CZynTearOffIds::Parse(strText) : 0;
    int nImage = item.subMenu ? -1 : GetCmdImage(item.id, FALSE);
    BOOL bUserImage = FALSE;
    if (nImage < 0 && !item.subMenu && GetCmdImage(item.id, TRUE) >= 0) {
        nImage = GetCmdImage(item.id, TRUE);
        bUserImage = TRUE;
    }
    CZynToolbarButton* pButton;
    if (m_bPaletteMode) {
        pButton = new CZynToolbarButton(item.id, nImage, strText, bUserImage);
        pButton->m_bImage = TRUE;
        pButton->m_bText = FALSE;
    } else {
        auto* pMenuButton = new CZynToolbarMenuButton(item.id, item.subMenu, nImage, strText, bUserImage);
        pMenuButton->SetTearOffId(nTearOffID);
        pMenuButton->m_bRadio = (item.state & MFT_RADIOCHECK) != 0;
        pButton = pMenuButton;
    }
    pButton->m_dwItemData = item.data;
    if (item.state & (MF_GRAYED | MF_DISABLED))
        pButton->m_nStyle |= CZynToolbarButton::Disabled;
    if (item.state & MF_CHECKED)
        pButton->m_nStyle |= CZynToolbarButton::Checked;
    if (item.state & MF_MENUBREAK)
        pButton->m_nStyle |= CZynToolbarButton::ColumnBreak;
    return pButton;
}

BOOL CZynPopupMenuBar::ImportFromMenu(HMENU hMenu, BOOL bShowAllCommands)
{
    RemoveAllButtons();
    m_pPendingOpen = m_pDelayedClose = nullptr;
    m_bAllShown = TRUE;
    m_hiddenMnemonics.clear();
    if (!IsMenu(hMenu))
        return FALSE;

    // The application brings the menu up to date first.
    CZynPopupMenu* pMenu = GetPopupMenu();
    if (CWnd* pOwner = pMenu ? pMenu->GetMenuOwner() : nullptr) {
        int nIndex = 0;
        if (CZynToolBar* pBar = pMenu->GetParentToolBar())
            nIndex = std::max(pBar->ButtonToIndex(pMenu->m_pParentButton), 0);
        pOwner->SendMessage(WM_INITMENUPOPUP, WPARAM(hMenu), LPARAM(nIndex));
        if (!IsMenu(hMenu))
            return FALSE;
    }

    const int nCount = GetMenuItemCount(hMenu);
    const int nPerRow = m_bPaletteMode ? std::max((nCount + m_nPaletteRows / 2) / std::max(m_nPaletteRows, 1), 1) : 0;
    BOOL bWantsSeparator = FALSE;
    for (int i = 0; i < nCount; ++i) {
        MenuItem item(hMenu, i);
        if (item.IsSeparator()) {
            bWantsSeparator = GetCount() > 0 && !m_bPaletteMode;
            continue;
        }
        if (!IsShown(item, bShowAllCommands)) {
            if (!IsHiddenCommand(item.id)) {
                m_bAllShown = FALSE;
                if (UINT nMnemonic = CZynToolbarButton::GetTextMnemonic(item.text))
                    m_hiddenMnemonics[nMnemonic] = item.id;
            }
            continue;
        }
        if (std::exchange(bWantsSeparator, FALSE))
            InsertSeparator();
        CZynToolbarButton* pButton = CreateItem(item);
        if (InsertButtonObject(pButton) < 0) {
            delete pButton;
            continue;
        }
        if (auto* pMenuButton = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, pButton))
            pMenuButton->m_bImage = pMenuButton->GetImage() >= 0;
        else
            pButton->m_bWrap = i > 0 && (i + 1) % nPerRow == 0;
    }
    m_nDefaultItem = GetMenuDefaultItem(hMenu, FALSE, GMDI_USEDISABLED);
    if (m_nDefaultItem == UINT(-1))
        m_nDefaultItem = 0;
    return TRUE;
}

HMENU CZynPopupMenuBar::ExportToMenu() const
{
    CMenu menu;
    if (!menu.CreatePopupMenu())
        return nullptr;
    for (int i = 0; i < GetCount(); ++i) {
        CZynToolbarButton* pButton = GetButton(i);
        auto* pItem = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, pButton);
        if (pButton->IsSeparator()) {
            menu.AppendMenu(MF_SEPARATOR);
        } else if (pItem && pItem->IsSubMenu()) {
            CString strText = pItem->m_strText;
            if (pItem->GetTearOffId())
                CZynTearOffIds::Build(pItem->GetTearOffId(), strText);
            const UINT nBreak = pItem->m_nStyle & CZynToolbarButton::ColumnBreak ? UINT(MF_MENUBREAK) : 0;
            if (HMENU hSubMenu = pItem->CreateMenu())
                menu.AppendMenu(MF_POPUP | nBreak, UINT_PTR(hSubMenu), strText);
        } else if (pItem && !DYNAMIC_DOWNCAST(CZynShowAllButton, pItem)) {
            menu.AppendMenu(MF_STRING, pItem->m_nID, pItem->m_strText);
        }
    }
    if (m_nDefaultItem)
        SetMenuDefaultItem(menu.m_hMenu, m_nDefaultItem, FALSE);
    return menu.Detach();
}

BOOL CZynPopupMenuBar::BuildDefaultItems(UINT uiMenuResId)
{
    if (!GetWorkspace() || !GetWorkspace()->m_bResourceSmartUpdate)
        return FALSE;
    while (!m_OrigButtons.IsEmpty())
        delete m_OrigButtons.RemoveHead();
    CMenu menu;
    CMenu* pPopup = menu.LoadMenu(uiMenuResId) ? menu.GetSubMenu(0) : nullptr;
    if (!pPopup)
        return FALSE;
    for (int i = 0; i < int(pPopup->GetMenuItemCount()); ++i) {
        MenuItem item(pPopup->m_hMenu, i);
        CZynToolbarButton* pButton;
        if (item.IsSeparator()) {
            pButton = new CZynToolbarButton;
            pButton->m_nStyle = CZynToolbarButton::Separator;
        } else if (item.subMenu) {
            pButton = new CZynToolbarMenuButton(item.id, item.subMenu, -1, item.text);
        } else {
            pButton = new CZynToolbarButton(item.id, -1, item.text);
        }
        m_OrigButtons.AddTail(pButton);
    }
    return TRUE;
}

// --- Measures

CSize CZynPopupMenuBar::GetCurrentMenuImageSize() const
{
    if (!m_pImageOwner || !m_pImageOwner->m_bLocked)
        return GetMenuImageSize(this);
    CSize size = m_pImageOwner->m_LockedSizes.m_image;
    if (!m_pImageOwner->m_bLockedNoDpiScaling)
        size = CSize(CZynCommonTools::ScaleByDpi(size.cx, this), CZynCommonTools::ScaleByDpi(size.cy, this));
    return size;
}

CSize CZynPopupMenuBar::GetItemImageSize() const
{
    CZynValueScope large(m_bWantLargeMenuImages, m_bLargeMenuItems || m_bWantLargeMenuImages);
    return GetCurrentMenuImageSize();
}

CSize CZynPopupMenuBar::GetEmptyMenuSize() const
{
    return CSize(CZynCommonTools::ScalePointByDpi(50, 20, this));
}

int CZynPopupMenuBar::GetGutterWidth() const
{
    if (m_bNoImageColumn)
        return 0;
    int nWidth = GetItemImageSize().cx + 2 * CZynVisualManager::GetInstance()->GetMenuImageMargin() + 2;
    if (CZynPopupMenu* pMenu = GetPopupMenu(); pMenu && pMenu->m_nStyle == 0)
        nWidth *= 2;
    return nWidth + m_nInnerMargin;
}

int CZynPopupMenuBar::GetSeparatorHeight() const
{
    return CZynCommonTools::ScaleByDpi(8, this);
}

int CZynPopupMenuBar::GetRowHeight()
{
    return std::max<int>(CZynCommonTools::GetTextHeight(this), CalcCellSize().cy);
}

CSize CZynPopupMenuBar::GetImageCell() const
{
    CSize size = GetItemImageSize() + CSize(2, 2);
    size.cy = std::max<int>(size.cy, CZynCommonTools::GetTextHeight(this));
    return size;
}

CSize CZynPopupMenuBar::MeasureItem(CDC* pDC, CZynToolbarButton* pButton, CSize sizeCell) const
{
    auto* pMenuButton = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, pButton);
    const BOOL bDefault = pMenuButton && m_nDefaultItem && pButton->m_nID == m_nDefaultItem;
    CFont* pOldFont = bDefault ? pDC->SelectObject(pMenuButton->GetMenuFont()) : nullptr;
    CSize size = pButton->OnCalculateSize(pDC, sizeCell, TRUE);
    if (pOldFont)
        pDC->SelectObject(pOldFont);
    if (pButton->m_strText.Find(u'\t') > 0)
        size.cx += CZynCommonTools::ScaleByDpi(10, this);
    return size;
}

CSize CZynPopupMenuBar::GetPopupBarSize(BOOL bVertical)
{
    if (m_bPaletteMode)
        return CZynToolBar::GetPopupBarSize(bVertical);
    CZynDpiContextScope scope(this);
    CClientDC dc(this);
    CFont* pOldFont = SelectDefaultFont(&dc);
    const CSize sizeCell = GetImageCell();

    // The columns and their heights
    m_columnWidths.clear();
    CSize size(0, 0);
    int nWidth = 0, nHeight = 0;
    BOOL bAnyShown = FALSE;
    for (int i = 0; i < GetCount(); ++i) {
        CZynToolbarButton* pButton = GetButton(i);
        if (IsHiddenCommandButton(pButton))
            continue;
        if ((pButton->m_nStyle & CZynToolbarButton::ColumnBreak) && !m_bCustomizeMode && bAnyShown) {
            m_columnWidths.push_back(nWidth);
            size.cx += nWidth + 1;
            nWidth = nHeight = 0;
        }
        if (pButton->IsSeparator()) {
            nHeight += GetSeparatorHeight();
        } else {
            CSize sizeItem = MeasureItem(&dc, pButton, sizeCell);
            pButton->m_bWholeText = m_nMaxWidth == -1 || sizeItem.cx <= m_nMaxWidth - 2;
            nWidth = std::max<int>(nWidth, sizeItem.cx);
            nHeight += m_bUniformRows ? GetRowHeight() : sizeItem.cy;
            bAnyShown = TRUE;
        }
        size.cy = std::max<int>(size.cy, nHeight);
    }
    if (pOldFont)
        dc.SelectObject(pOldFont);
    if (!bAnyShown)
        return GetEmptyMenuSize();
    size += CSize(nWidth + 2, 2);
    if (m_nMaxWidth != -1 && size.cx > m_nMaxWidth) {
        nWidth -= size.cx - m_nMaxWidth;
        size.cx = m_nMaxWidth;
    }
    if (size.cx < m_nMinWidth) {
        nWidth += m_nMinWidth - size.cx;
        size.cx = m_nMinWidth;
    }
    m_columnWidths.push_back(nWidth);
    return size + CSize(2 * m_nInnerMargin, 2 * m_nInnerMargin);
}

void CZynPopupMenuBar::LayoutButtons()
{
    if (!m_hWnd || GetCount() == 0)
        return;
    if (m_bPaletteMode) {
        CZynToolBar::LayoutButtons();
        return;
    }
    CZynDpiContextScope scope(this);
    CClientDC dc(this);
    CFont* pOldFont = SelectDefaultFont(&dc);
    const CSize sizeCell = GetImageCell();
    CZynPopupMenu* pMenu = GetPopupMenu();
    const int nRowHeight = m_bListMode && pMenu ? pMenu->GetMenuItemHeight() : GetRowHeight();

    CRect rectClient;
    GetClientRect(rectClient);
    rectClient.DeflateRect(m_nInnerMargin, m_nInnerMargin);
    const int nTop = rectClient.top + 1;
    CRect rectColumn = rectClient;
    size_t nColumn = 0;
    const BOOL bOneColumn = m_columnWidths.size() < 2 || m_bCustomizeMode;
    if (!bOneColumn)
        rectColumn.right = rectColumn.left + m_columnWidths[0];
    int y = nTop;
    for (int i = 0; i < GetCount(); ++i) {
        CZynToolbarButton* pButton = GetButton(i);
        if (IsHiddenCommandButton(pButton)) {
            pButton->SetRect(CRect(0, 0, 0, 0));
            continue;
        }
        if ((pButton->m_nStyle & CZynToolbarButton::ColumnBreak) && !bOneColumn && y > nTop &&
            nColumn + 1 < m_columnWidths.size()) {
            rectColumn.left = rectColumn.right + 1;
            rectColumn.right = rectColumn.left + m_columnWidths[++nColumn];
            if (nColumn + 1 == m_columnWidths.size())
                rectColumn.right = rectClient.right;
            y = nTop;
        }
        int nHeight = nRowHeight;
        if (pButton->IsSeparator())
            nHeight = GetSeparatorHeight();
        else if (!m_bUniformRows)
            nHeight = MeasureItem(&dc, pButton, sizeCell).cy;
        pButton->SetRect(CRect(rectColumn.left, y, rectColumn.right, y + nHeight));
        y += nHeight;
    }
    if (pOldFont)
        dc.SelectObject(pOldFont);
    if (CZynToolbarButton* pFirst = m_nFirstRow > 0 ? GetButton(m_nFirstRow) : nullptr) {
        const int nHidden = pFirst->m_rect.top - nTop;
        for (int i = 0; i < GetCount(); ++i)
            GetButton(i)->SetRect(GetButton(i)->m_rect - CPoint(0, nHidden));
    }
    UpdateMnemonics();
}

void CZynPopupMenuBar::AdjustSizeImmediate(BOOL)
{
    if (!m_hWnd)
        return;
    LayoutButtons();
    RedrawWindow();
    if (CZynPopupMenu* pMenu = GetPopupMenu(); pMenu && m_bCustomizeMode)
        pMenu->RecalcLayout();
}

// --- Drawing

CFont* CZynPopupMenuBar::SelectDefaultFont(CDC* pDC)
{
    CZynPopupMenu* pMenu = GetPopupMenu();
    CFont* pFont = pMenu ? pMenu->GetMenuFont() : nullptr;
    return pDC->SelectObject(pFont ? pFont : CZynCommonTools::GetRegularFont(this));
}

// A scrolled menu shows whole items only.
BOOL CZynPopupMenuBar::IsCutOff(const CZynToolbarButton* pButton) const
{
    CZynPopupMenu* pMenu = GetPopupMenu();
    if (!pMenu || !pMenu->IsScrollable() || m_bPaletteMode)
        return FALSE;
    CRect rectClient;
    GetClientRect(rectClient);
    return pButton->m_rect.bottom > rectClient.bottom;
}

BOOL CZynPopupMenuBar::DrawButton(CDC* pDC, CZynToolbarButton* pButton, CZynImageStrip* pImages, BOOL bHighlight,
                                  BOOL bDisabledImages)
{
    return IsCutOff(pButton) || CZynToolBar::DrawButton(pDC, pButton, pImages, bHighlight, bDisabledImages);
}

int CZynPopupMenuBar::HitTest(CPoint point) const
{
    const int nHit = CZynToolBar::HitTest(point);
    return nHit >= 0 && IsCutOff(GetButton(nHit)) ? -1 : nHit;
}

void CZynPopupMenuBar::DrawSeparator(CDC* pDC, const CRect& rect, BOOL bHorz)
{
    CZynToolBar::DrawSeparator(pDC, rect, bHorz && m_bPaletteMode); // between items that stand below each other
}

// In a menu that shows everything, the items that it would have left out lie on a ground of their own.
void CZynPopupMenuBar::OnFillBackground(CDC* pDC)
{
    CZynPopupMenu* pMenu = GetPopupMenu();
    if (m_bCustomizeMode || m_bPaletteMode || !CZynPopupMenu::m_bRecentlyUsedMenus || !pMenu ||
        !pMenu->IsRecentlyUsedOnly())
        return;
    CRect rectRun(0, 0, 0, 0), rectSeparator(0, 0, 0, 0);
    for (int i = 0; i <= GetCount(); ++i) {
        const CZynToolbarButton* pButton = i < GetCount() ? GetButton(i) : nullptr;
        if (pButton && pButton->IsSeparator()) {
            rectSeparator = pButton->m_rect;
        } else if (pButton && pButton->HasCommand() && IsCommandRarelyUsed(pButton->m_nID)) {
            if (!rectRun.IsRectEmpty())
                rectRun |= rectSeparator;
            rectRun |= pButton->m_rect;
        } else {
            if (!rectRun.IsRectEmpty())
                CZynVisualManager::GetInstance()->DrawEmbeddedPaletteBorder(pDC, rectRun);
            rectRun.SetRectEmpty();
        }
    }
}

void CZynPopupMenuBar::SetButtonStyle(int nIndex, UINT nStyle)
{
    CZynToolbarButton* pButton = GetButton(nIndex);
    if (!pButton || pButton->m_nStyle == nStyle)
        return;
    const UINT nChanged = pButton->m_nStyle ^ nStyle;
    pButton->SetStyle(nStyle);
    if (nChanged == CZynToolbarButton::Pressed || !m_hWnd)
        return;
    CRect rect = pButton->GetRect();
    if (nChanged == CZynToolbarButton::Checked && !m_bPaletteMode) {
        rect.right = rect.left + GetGutterWidth();
        rect.InflateRect(2, 2);
    }
    InvalidateRect(rect);
}

// --- Tips, prompts and screen readers

// The items of a menu are words already; a few have more to say.
INT_PTR CZynPopupMenuBar::OnToolHitTest(CPoint point, TOOLINFO* pTI) const
{
    const CZynToolbarButton* pButton = GetButton(HitTest(point));
    CString strText;
    if (!m_bPaletteMode && !(pButton && pButton->GetCustomToolTipText(strText)))
        return -1;
    return CZynToolBar::OnToolHitTest(point, pTI);
}

BOOL CZynPopupMenuBar::GetMessageString(UINT nID, CString& strMessage) const
{
    CZynPopupMenu* pMenu = GetPopupMenu();
    while (pMenu && pMenu->GetParentPopupMenu())
        pMenu = pMenu->GetParentPopupMenu();
    if (CZynToolBar* pBar = pMenu ? pMenu->GetParentToolBar() : nullptr)
        return pBar->GetMessageString(nID, strMessage);
    return CZynToolBar::GetMessageString(nID, strMessage);
}

void CZynPopupMenuBar::ShowCommandMessageString(UINT nID)
{
    CZynPopupMenu* pMenu = GetPopupMenu();
    if (CWnd* pOwner = pMenu ? pMenu->GetMenuOwner() : nullptr)
        pOwner->SendMessage(WM_SETMESSAGESTRING, nID && nID < 0xFFFFFF00 ? nID : AFX_IDS_IDLEMESSAGE);
}

HRESULT CZynPopupMenuBar::get_accName(VARIANT child, BSTR* pName)
{
    if (!pName)
        return E_INVALIDARG;
    if (child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return CZynToolBar::get_accName(child, pName);
    CZynPopupMenu* pMenu = GetPopupMenu();
    CString strName = pMenu && pMenu->m_pParentButton ? pMenu->m_pParentButton->m_strText : CString();
    if (int nTab = strName.Find(u'\t'); nTab >= 0)
        strName = strName.Left(nTab);
    GetUILanguageManager()->TranslateString(strName, CZynUILanguageManager::CommandLabel);
    strName.Remove(u'&');
    strName.Replace(u' ', u'_');
    if (strName.IsEmpty())
        strName = m_bListMode ? u"List" : u"Popup";
    return Answer(pName, strName);
}

HRESULT CZynPopupMenuBar::get_accRole(VARIANT child, VARIANT* pRole)
{
    if (!pRole)
        return E_INVALIDARG;
    if (child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return CZynToolBar::get_accRole(child, pRole);
    return Answer(pRole, m_bListMode ? ROLE_SYSTEM_DROPLIST : ROLE_SYSTEM_TOOLBAR);
}
