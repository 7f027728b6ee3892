#include "bars/toolbars/ZynToolbarMenuButton.h"

#include "core/ZynAccessible.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynKeyboardManager.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynWorkspace.h"
#include "core/ZynXmlDocument.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynDropDownList.h"
#include "menus/ZynMenuCache.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTearOffIds.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynToolbarMenuButton, CZynToolbarButton, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_SERIAL(CZynToolbarMenuButtonNoSplit, CZynToolbarMenuButton, VERSIONABLE_SCHEMA | 1)

namespace
{

CZynPopupMenuBar* MenuBarOf(const CZynToolbarButton& button)
{
    return DYNAMIC_DOWNCAST(CZynPopupMenuBar, button.m_pWndParent);
}

bool IsMenuBar(const CWnd* bar)
{
    return IsOfClass(bar, "CZynMenuBar");
}

CSize GetArrowSize()
{
    CSize size = CZynGlyphImages::GetSize();
    return SystemInfo().m_bLargeGlyphs ? CSize(2 * size.cx, 2 * size.cy) : size;
}

bool IsSystemCommand(UINT id)
{
    return id >= 0xF000 && id < 0xF1F0;
}

}

CZynToolbarMenuButton::CZynToolbarMenuButton(UINT nID, HMENU hMenu, int nImage, LPCTSTR lpszText, BOOL bUserTool)
{
    m_bUserButton = bUserTool;
    m_nID = nID;
    SetImage(nImage == ImageOfCommand ? GetCmdImage(nID, FALSE) : nImage);
    m_strText = lpszText ? lpszText : u"";
    CZynToolbarMenuButton::CreateFromMenu(hMenu);
}

CZynToolbarMenuButton::~CZynToolbarMenuButton()
{
    if (m_pPopupMenu)
        m_pPopupMenu->m_pParentButton = nullptr;
    RemoveAllItems();
    CZynToolbarMenuButton::SetTearOffId(0);
}

void CZynToolbarMenuButton::RemoveAllItems()
{
    while (!m_lstItems.IsEmpty())
        delete m_lstItems.RemoveHead();
}

void CZynToolbarMenuButton::SetTearOffId(UINT nID)
{
    if (CZynTearOffIds* pIds = GetTearOffIds(); pIds && nID != m_nTearOffID) {
        pIds->SetInUse(m_nTearOffID, FALSE);
        pIds->SetInUse(nID, TRUE);
    }
    m_nTearOffID = nID;
}

void CZynToolbarMenuButton::SetMenuPaletteMode(BOOL bPalette, int nRows)
{
    m_bPaletteMode = bPalette;
    m_nPaletteRows = std::max(nRows, 1);
}

// --- Contents

void CZynToolbarMenuButton::Serialize(CArchive& archive)
{
    CZynToolbarButton::Serialize(archive);
    const int withPalettes = 0x60520, withoutThem = 0x70000; // versions of the workspace's data
    bool current = GetMenuCache().IsActive() || !GetWorkspace();
    int version = current ? INT_MAX : GetWorkspace()->GetDataVersion();
    if (archive.IsLoading()) {
        RemoveAllItems();
        int id = 0;
        archive >> id;
        SetTearOffId(UINT(id));
        if (version >= withPalettes && version != withoutThem)
            archive >> m_bPaletteMode >> m_nPaletteRows;
    } else {
        archive << int(m_nTearOffID);
        if (version >= withPalettes)
            archive << m_bPaletteMode << m_nPaletteRows;
    }
    m_lstItems.Serialize(archive);
    if (archive.IsStoring())
        return;
    // Whoever wrote the data may have put other objects there.
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;) {
        POSITION current = pos;
        CObject* pItem = m_lstItems.GetNext(pos);
        if (!DYNAMIC_DOWNCAST(CZynToolbarButton, pItem)) {
            delete pItem;
            m_lstItems.RemoveAt(current);
        }
    }
}

void CZynToolbarMenuButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    auto* pSource = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &other);
    if (!pSource || pSource == this)
        return;
    m_bDefaultItem = pSource->m_bDefaultItem;
    m_bMenuOnly = pSource->m_bMenuOnly;
    m_bRadio = pSource->m_bRadio;
    m_pWndMessage = pSource->m_pWndMessage;
    m_bPaletteMode = pSource->m_bPaletteMode;
    m_nPaletteRows = pSource->m_nPaletteRows;
    m_bDropDownGlyph = pSource->m_bDropDownGlyph;
    m_bDropRight = pSource->m_bDropRight;
    m_nTextRightInset = pSource->m_nTextRightInset;
    m_bEllipsis = pSource->m_bEllipsis;
    SetTearOffId(pSource->m_nTearOffID);
    RemoveAllItems();
    for (POSITION pos = pSource->m_lstItems.GetHeadPosition(); pos;) {
        auto* pItem = static_cast<CZynToolbarButton*>(pSource->m_lstItems.GetNext(pos));
        auto* pCopy = static_cast<CZynToolbarButton*>(pItem->GetRuntimeClass()->CreateObject());
        pCopy->CopyFrom(*pItem);
        m_lstItems.AddTail(pCopy);
    }
}

BOOL CZynToolbarMenuButton::CompareWith(const CZynToolbarButton& other) const
{
    auto* pOther = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &other);
    if (!pOther || m_nID != other.m_nID || m_lstItems.GetCount() != pOther->m_lstItems.GetCount())
        return FALSE;
    POSITION posOther = pOther->m_lstItems.GetHeadPosition();
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;) {
        auto* pItem = static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos));
        if (!pItem->CompareWith(*static_cast<CZynToolbarButton*>(pOther->m_lstItems.GetNext(posOther))))
            return FALSE;
    }
    return TRUE;
}

void CZynToolbarMenuButton::CreateFromMenu(HMENU hMenu)
{
    RemoveAllItems();
    if (!IsMenu(hMenu))
        return;
    UINT nDefault = GetMenuDefaultItem(hMenu, FALSE, GMDI_USEDISABLED);
    for (int i = 0, nCount = GetMenuItemCount(hMenu); i < nCount; ++i) {
        auto* pItem = static_cast<CZynToolbarMenuButton*>(GetRuntimeClass()->CreateObject());
        pItem->m_nID = GetMenuItemID(hMenu, i);
        CMenu::FromHandle(hMenu)->GetMenuString(UINT(i), pItem->m_strText, MF_BYPOSITION);
        if (pItem->IsSubMenu()) {
            if (GetTearOffIds())
                pItem->SetTearOffId(CZynTearOffIds::Parse(pItem->m_strText));
            pItem->CreateFromMenu(GetSubMenu(hMenu, i));
        } else {
            pItem->m_bDefaultItem = pItem->m_nID && pItem->m_nID == nDefault;
        }
        UINT nState = GetMenuState(hMenu, UINT(i), MF_BYPOSITION);
        if (nState & MF_MENUBREAK)
            pItem->m_nStyle |= ColumnBreak;
        if (nState & (MF_GRAYED | MF_DISABLED))
            pItem->m_nStyle |= Disabled;
        if (nState & MF_CHECKED) {
            pItem->m_nStyle |= Checked;
            pItem->m_bRadio = (nState & MFT_RADIOCHECK) != 0;
        }
        MENUITEMINFO info{};
        info.cbSize = sizeof info;
        info.fMask = MIIM_DATA;
        if (GetMenuItemInfoW(hMenu, UINT(i), TRUE, &info))
            pItem->m_dwItemData = info.dwItemData;
        m_lstItems.AddTail(pItem);
    }
}

HMENU CZynToolbarMenuButton::CreateMenu() const
{
    if (m_lstItems.IsEmpty() && HasCommand() && !m_bMenuOnly)
        return nullptr;
    CMenu menu;
    if (!menu.CreatePopupMenu())
        return nullptr;
    UINT nDefault = 0;
    int nPosition = 0;
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos; ++nPosition) {
        auto* pButton = static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos));
        auto* pItem = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, pButton);
        UINT nFlags = 0;
        if (pButton->m_nStyle & ColumnBreak)
            nFlags |= MF_MENUBREAK;
        if (pButton->IsDisabled())
            nFlags |= MF_DISABLED;
        if (pButton->IsChecked())
            nFlags |= MF_CHECKED;
        if (pItem && pItem->m_bRadio)
            nFlags |= MFT_RADIOCHECK;
        if (pItem && pItem->m_nTearOffID)
            nFlags |= MF_MENUBARBREAK;
        BOOL bAdded;
        if (pButton->m_nID == 0) {
            bAdded = menu.AppendMenu(MF_SEPARATOR);
        } else if (pItem && pItem->IsSubMenu()) {
            CString strText = pItem->m_strText;
            if (pItem->m_nTearOffID)
                CZynTearOffIds::Build(pItem->m_nTearOffID, strText);
            HMENU hSubMenu = pItem->CreateMenu();
            bAdded = hSubMenu && menu.AppendMenu(nFlags | MF_POPUP, UINT_PTR(hSubMenu), strText);
            if (hSubMenu && !bAdded)
                DestroyMenu(hSubMenu);
        } else {
            bAdded = menu.AppendMenu(nFlags | MF_STRING, pButton->m_nID, pButton->m_strText);
            if (pItem && pItem->m_bDefaultItem)
                nDefault = pItem->m_nID;
        }
        if (!bAdded)
            return nullptr; // the menu goes with its object
        if (pButton->m_dwItemData) {
            MENUITEMINFO info{};
            info.cbSize = sizeof info;
            info.fMask = MIIM_DATA;
            info.dwItemData = pButton->m_dwItemData;
            SetMenuItemInfoW(menu.m_hMenu, UINT(nPosition), TRUE, &info);
        }
    }
    if (nDefault)
        SetMenuDefaultItem(menu.m_hMenu, nDefault, FALSE);
    return menu.Detach();
}

void CZynToolbarMenuButton::ResetImageToDefault()
{
    CZynToolbarButton::ResetImageToDefault();
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;)
        static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos))->ResetImageToDefault();
}

void CZynToolbarMenuButton::SaveChildrenToXML(CZynXmlDocument& document, CZynXmlElement& element)
{
    CZynXmlElement items = document.CreateElement(u"items");
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;) {
        auto* pItem = static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos));
        CZynXmlElement item = document.CreateElement(u"item");
        item.SetText(pItem->m_strText);
        item.SetAttribute(u"id", COleVariant(LONG(pItem->m_nID)));
        item.SetAttribute(u"image", COleVariant(LONG(pItem->GetImage())));
        items.AppendChild(item);
    }
    element.AppendChild(items);
}

void CZynToolbarMenuButton::LoadChildFromXML(const CZynXmlElement& child)
{
    if (child.GetNodeName().CompareNoCase(u"items") != 0)
        return;
    RemoveAllItems();
    const CZynXmlNodeList nodes = child.GetChildNodes();
    for (int i = 0; i < nodes.GetLength(); ++i) {
        const CZynXmlElement item(nodes.GetItem(i));
        if (!item.IsEmpty())
            m_lstItems.AddTail(new CZynToolbarMenuButton(UINT(item.GetAttributeLong(u"id")), nullptr,
                                                         item.GetAttributeLong(u"image"), item.GetText()));
    }
}

// --- The menu

CZynPopupMenu* CZynToolbarMenuButton::CreatePopupMenu(CZynPopupMenu*)
{
    return new CZynPopupMenu;
}

BOOL CZynToolbarMenuButton::OpenPopupMenu(CWnd* pWnd)
{
    if (m_pPopupMenu)
        return FALSE;
    if (!pWnd)
        pWnd = m_pWndParent;
    if (!AfxGetSafeHwnd(pWnd))
        return FALSE;
    HMENU hMenu = CreateMenu();
    if (!hMenu && !IsEmptyMenuAllowed())
        return FALSE;
    CZynPopupMenuBar* pParentMenuBar = MenuBarOf(*this);
    CZynPopupMenu* pMenu = CreatePopupMenu(pParentMenuBar ? pParentMenuBar->GetPopupMenu() : nullptr);
    if (!pMenu) {
        DestroyMenu(hMenu);
        return FALSE;
    }
    auto* pToolBar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent);
    BOOL bLocked = pToolBar && pToolBar->m_bLocked && !m_bDropDownGlyph;
    if (pMenu->GetMenuItemCount() > 0 && hMenu) {
        DestroyMenu(hMenu);
        hMenu = nullptr;
    }

    CRect rectWindow;
    pWnd->GetWindowRect(rectWindow);
    CPoint point;
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    if (pParentMenuBar) {
        point = CPoint(0, m_rect.top - 2);
        pWnd->ClientToScreen(&point);
        const BOOL bRightToLeft = pParentMenuBar->GetPopupMenu()->IsRightToLeft();
        point.x = bRightToLeft ? rectWindow.left - pManager->GetSubmenuOverlap()
                               : rectWindow.right + pManager->GetSubmenuOverlap();
        pMenu->m_dropDirection = bRightToLeft ? CZynPopupMenu::DropLeft : CZynPopupMenu::DropRight;
        pMenu->GetMenuBar()->m_bLargeMenuItems = pParentMenuBar->m_bLargeMenuItems;
    } else {
        pMenu->m_dropDirection = CZynPopupMenu::DropBelow;
        if (IsMenuBar(m_pWndParent) && !pToolBar->IsHorizontal()) {
            point = CPoint(m_rect.right, m_rect.top);
            pMenu->m_dropDirection = CZynPopupMenu::DropRight;
        } else if (m_bDropRight) {
            point = CPoint(m_rect.right - 1, m_rect.top);
        } else {
            point = CPoint(pMenu->IsRightAlign() ? m_rect.right - 1 : m_rect.left, m_rect.bottom - 1);
        }
        pWnd->ClientToScreen(&point);
    }

    // The menu may be refused or closed, and the button's bar destroyed, before Create returns.
    HWND hwndParent = m_pWndParent->GetSafeHwnd();
    pMenu->m_pParentButton = this;
    m_pPopupMenu = pMenu;
    if (m_pWndMessage)
        pMenu->SetMessageWnd(m_pWndMessage);
    BOOL bOpened = pMenu->Create(pWnd, point.x, point.y, hMenu, bLocked);
    if (!IsWindow(hwndParent))
        return FALSE;
    if (!bOpened) {
        m_pPopupMenu = nullptr;
        return FALSE;
    }
    OnAfterCreatePopupMenu();
    return TRUE;
}

BOOL CZynToolbarMenuButton::OnClick(CWnd* parent, BOOL delay)
{
    m_bClickedOnMenu = FALSE;
    CZynPopupMenuBar* pMenuBar = MenuBarOf(*this);
    CPoint ptMouse;
    GetCursorPos(&ptMouse);
    if (AfxGetSafeHwnd(m_pWndParent))
        m_pWndParent->ScreenToClient(&ptMouse);
    if (m_bDrawArrow && !delay && !pMenuBar) {
        CRect rectArrow = m_rectArrow;
        rectArrow.right = m_rect.right;
        m_bClickedOnMenu = !IsSplit() || rectArrow.PtInRect(ptMouse);
        if (!m_bClickedOnMenu)
            return FALSE;
    }
    if (pMenuBar && !delay && HasSplitInPopup() && m_rectSplit.PtInRect(ptMouse))
        return FALSE;
    if (IsSplit() && !m_bDrawArrow && !m_bClickedOnMenu)
        return FALSE;

    HWND hwndParent = AfxGetSafeHwnd(m_pWndParent);
    if (m_pPopupMenu) {
        CZynPopupMenu* pMenu = std::exchange(m_pPopupMenu, nullptr);
        pMenu->m_pParentButton = nullptr;
        pMenu->DestroyWindow();
    } else if (delay && pMenuBar && !CZynToolBar::m_bCustomizeMode) {
        pMenuBar->StartSubMenuDelay(this);
    } else {
        if (auto* pBar = IsMenuBar(m_pWndParent) ? static_cast<CZynToolBar*>(m_pWndParent) : nullptr)
            if (CZynToolbarMenuButton* pOpen = pBar->GetDroppedDownMenu(); pOpen && pOpen != this)
                pOpen->OnCancelMode();
        if (!OpenPopupMenu(parent))
            return FALSE;
    }
    if (IsWindow(hwndParent))
        RedrawWithShadow();
    return TRUE;
}

void CZynToolbarMenuButton::OnCancelMode()
{
    if (m_pPopupMenu && AfxGetSafeHwnd(m_pPopupMenu) && !m_pPopupMenu->InCommand()) {
        CZynPopupMenu* pMenu = m_pPopupMenu;
        HWND hwndMenu = pMenu->m_hWnd;
        pMenu->CloseAllSubMenus();
        if (IsWindow(hwndMenu)) {
            pMenu->SaveState();
            pMenu->m_pParentButton = nullptr;
            pMenu->CloseMenu();
        }
    }
    m_pPopupMenu = nullptr;
    m_bOpenNotHighlighted = FALSE;
    RedrawWithShadow();
}

void CZynToolbarMenuButton::RedrawWithShadow()
{
    if (!AfxGetSafeHwnd(m_pWndParent))
        return;
    CRect rect = m_rect;
    const int nDepth = CZynVisualManager::GetInstance()->m_nMenuShadowDepth;
    rect.InflateRect(nDepth, nDepth);
    m_pWndParent->RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

BOOL CZynToolbarMenuButton::OnClickUp()
{
    return FALSE;
}

BOOL CZynToolbarMenuButton::OnBeginDrag()
{
    if (AfxGetSafeHwnd(m_pPopupMenu)) {
        m_pPopupMenu->StopAnimation();
        m_pPopupMenu->SendMessage(WM_CLOSE);
    }
    return TRUE;
}

void CZynToolbarMenuButton::OnAfterDrop()
{
    CZynPopupMenuBar* pMenuBar = MenuBarOf(*this);
    CZynPopupMenu* pMenu = pMenuBar ? pMenuBar->GetPopupMenu() : nullptr;
    while (pMenu && pMenu->GetParentPopupMenu())
        pMenu = pMenu->GetParentPopupMenu();
    if (pMenu)
        pMenu->SaveState();
}

void CZynToolbarMenuButton::OnMouseMoveOverButton(CPoint point)
{
    if (!IsSplit() || m_rectArrow.IsRectEmpty() || MenuBarOf(*this))
        return;
    BOOL bHot = m_rectArrow.PtInRect(point);
    if (bHot == m_bArrowHot)
        return;
    m_bArrowHot = bHot;
    if (CZynVisualManager::GetInstance()->IsModernMenuButtonLook())
        Redraw();
}

void CZynToolbarMenuButton::SetRadio(BOOL on)
{
    if (m_bRadio == on)
        return;
    m_bRadio = on;
    Redraw();
}

// --- Parent, size and drawing on a bar

void CZynToolbarMenuButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarButton::OnChangeParentWnd(parent);
    BOOL bHasItems = !m_lstItems.IsEmpty();
    m_bTabbedText = FALSE;
    if (IsMenuBar(parent)) {
        m_bDrawArrow = m_nID != 0 && bHasItems && m_nID != SubMenu;
        m_bText = TRUE;
        if (!HasCommand() && !m_bExtraWidth)
            m_bImage = FALSE;
    } else {
        m_bDrawArrow = m_nID == 0 || bHasItems;
        if (IsOfClass(parent, "CZynPopupMenuBar")) {
            m_bTabbedText = m_bText = TRUE;
            m_bImage = FALSE;
            m_bDrawArrow |= HasSplitInPopup();
        }
    }
}

CSize CZynToolbarMenuButton::OnCalculateSize(CDC* dc, const CSize& sizeDefault, BOOL horz)
{
    m_bHorz = horz;
    if (!m_bVisible)
        return CSize(0, 0);
    CZynDpiContextScope scope(m_pWndParent);
    const int nGap = CZynCommonTools::ScaleByDpi(3, m_pWndParent);
    CZynPopupMenuBar* pMenuBar = MenuBarOf(*this);
    int nExtra = 0;
    if (pMenuBar)
        nExtra = (horz ? CZynCommonTools::GetTextWidth(m_pWndParent) : CZynCommonTools::GetTextHeight(m_pWndParent)) +
                 1 - nGap;
    else if (m_bDrawArrow)
        nExtra = (horz ? GetArrowSize().cx : GetArrowSize().cy) + 1 - nGap;

    if (pMenuBar && GetKeyboardManager() && !IsSystemCommand(m_nID) && HasCommand() && m_nID != GroupCaption) {
        CString strShortcut;
        GetKeyboardShortcut(strShortcut);
        if (int nTab = m_strText.Find(u'\t'); nTab >= 0)
            m_strText = m_strText.Left(nTab);
        if (!strShortcut.IsEmpty())
            m_strText += u'\t' + strShortcut;
    }
    CFont* pOldFont = m_nID == GroupCaption ? dc->SelectObject(GetMenuFont()) : nullptr;
    CSize size = CZynToolbarButton::OnCalculateSize(dc, sizeDefault, horz);
    if (pOldFont)
        dc->SelectObject(pOldFont);

    if (pMenuBar) {
        if (auto* pList = DYNAMIC_DOWNCAST(CZynDropDownList, pMenuBar->GetPopupMenu()))
            return pList->MeasureItem(dc, this, size.cx, pMenuBar->GetRowHeight());
        size.cy = pMenuBar->GetRowHeight();
    }
    (horz ? size.cx : size.cy) += nExtra;
    if (pMenuBar) {
        size.cx += sizeDefault.cx + 2 * nGap;
        if (HasBadge() && !IsCustomizing())
            size.cx += std::max(size.cy, GetBadgeSize().cx);
    } else {
        (horz ? size.cx : size.cy) += 2 * CZynVisualManager::GetInstance()->GetMenuImageMargin();
    }
    return size;
}

void CZynToolbarMenuButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize,
                                   BOOL highlight, BOOL border, BOOL grayDisabled)
{
    m_rectArrow.SetRectEmpty();
    m_rectSplit.SetRectEmpty();
    const BOOL bWasHighlighted = std::exchange(m_bHighlighted, highlight);
    if (MenuBarOf(*this)) {
        DrawMenuItem(dc, rect, images, customize, highlight, grayDisabled);
        m_bHighlighted = bWasHighlighted;
        return;
    }
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const BOOL bOpen = IsDroppedDown();
    if (m_bPaletteMode)
        m_nStyle &= ~UINT(Checked);
    FillBackground(dc, rect, highlight || bOpen);

    CRect rectContent = rect;
    const int nMargin = pManager->GetMenuImageMargin();
    rectContent.DeflateRect(horz ? nMargin : 0, horz ? 0 : nMargin);
    if (m_bDrawArrow) {
        CSize sizePadding = WantsExtraPadding() ? pManager->GetButtonExtraPadding() : CSize(0, 0);
        CRect rectInner = rect;
        if (sizePadding != CSize(0, 0))
            rectInner.DeflateRect(sizePadding.cx / 2 + 1, sizePadding.cy / 2 + 1);
        CSize sizeGlyph = GetArrowSize();
        m_rectArrow = rectInner;
        if (horz) {
            rectContent.right -= std::max<int>(rect.Height() / 4, sizePadding.cx + sizeGlyph.cx);
            m_rectArrow.left = rectContent.right + 1;
            if (sizePadding.cx)
                m_rectArrow.OffsetRect(1 - sizePadding.cx / 2, 0);
        } else {
            rectContent.bottom -= std::max<int>(rect.Width() / 4, sizeGlyph.cy + 1);
            m_rectArrow.top = rectContent.bottom + 1;
        }
    }

    const UINT nStyle = m_nStyle;
    const BOOL bModern = pManager->IsModernMenuButtonLook();
    if (bModern)
        m_nStyle &= ~UINT(Checked | Pressed);
    else if (m_bDrawArrow && IsSplit() && m_bClickedOnMenu)
        m_nStyle &= ~UINT(Pressed);
    else if (bOpen)
        m_nStyle |= Pressed;
    m_nSavedStyle = int(nStyle);
    const BOOL bNoBackground = std::exchange(m_bNoBackground, TRUE);
    CZynToolbarButton::OnDraw(dc, rectContent, images, horz, customize, highlight, border, grayDisabled);
    m_bNoBackground = bNoBackground;
    m_bHighlighted = highlight;
    m_nSavedStyle = -1;
    m_nStyle = nStyle;

    if (m_bDrawArrow)
        DrawArrow(dc, horz, customize, highlight);
    const BOOL bDown = (nStyle & (Checked | Pressed)) || bOpen;
    if (!customize && border && bDown) {
        if (!bModern && IsSplit() && m_bDrawArrow && m_bClickedOnMenu) {
            rectContent.right++;
            pManager->DrawButtonBorder(dc, this, rectContent, Hot);
            pManager->DrawButtonBorder(dc, this, m_rectArrow, Marked);
        } else {
            pManager->DrawButtonBorder(dc, this, rect, Marked);
        }
    } else if (!customize && border && highlight && !(nStyle & (Disabled | Indeterminate))) {
        pManager->DrawButtonBorder(dc, this, rect, Hot);
    }
    m_bHighlighted = bWasHighlighted;
}

void CZynToolbarMenuButton::DrawArrow(CDC* pDC, BOOL bHorz, BOOL bCustomize, BOOL bHighlight)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const BOOL bPressed = IsPressed() || IsDroppedDown();
    CRect rect = m_rectArrow;
    if ((IsPressed() || IsChecked()) && !pManager->IsModernMenuButtonLook())
        rect.OffsetRect(1, 1);
    if ((bHighlight || bPressed) && IsSplit() && !m_bClickedOnMenu && !bCustomize) {
        CRect rectLine = m_rectArrow;
        if (bHorz) {
            rectLine.right = rectLine.left + 2;
            rectLine.DeflateRect(0, 1);
        } else {
            rectLine.bottom = rectLine.top + 2;
            rectLine.DeflateRect(1, 0);
        }
        pManager->DrawMenuButtonBorder(pDC, this, rectLine, bHighlight || bPressed ? Hot : Normal, bHorz);
    }
    int nGlyph = bHorz ? pManager->GetDropArrowGlyph(FALSE) : int(CZynGlyphImages::Right);
    int nVariant;
    if (IsDisabled() && !bCustomize)
        nVariant = CZynGlyphImages::Gray;
    else if (SystemInfo().IsHighContrastMode())
        nVariant = CZynGlyphImages::VariantForBackground(pManager->GetToolbarButtonTextColor(this, bHighlight ? Hot
                                                                                                   : bPressed ? Marked
                                                                                                              : Normal),
                                                         TRUE);
    else
        nVariant = pManager->GetMenuButtonArrowStyle(this, bHighlight, bPressed, FALSE);
    CZynGlyphImages::DrawCentered(pDC, nGlyph, rect, nVariant,
                                  SystemInfo().m_bLargeGlyphs ? GetArrowSize() : CSize(0, 0));
}

int CZynToolbarMenuButton::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    int nWidth = CZynToolbarButton::OnDrawOnCustomizeList(dc, rect, selected);
    if (!m_lstItems.IsEmpty() || m_nID == 0 || HasSplitInPopup()) {
        CRect rectArrow = rect;
        rectArrow.left = rectArrow.right - CZynGlyphImages::GetSize().cx;
        if (CZynVisualManager::m_bToolbarLookInLists)
            CZynVisualManager::GetInstance()->DrawMenuButtonDropArrow(dc, rect, selected);
        else
            CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::LargeRight, rectArrow,
                                          selected ? CZynGlyphImages::White : CZynGlyphImages::Own2);
    }
    return nWidth;
}

// --- What others ask of it

BOOL CZynToolbarMenuButton::CanBeHidden() const
{
    if ((m_lstItems.IsEmpty() && IsEmptyMenuAllowed()) || HasCommand())
        return FALSE;
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;) {
        auto* pItem = static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos));
        bool bShown = pItem->m_nID == SubMenu
                          ? !pItem->CanBeHidden()
                          : pItem->m_nID != 0 && !CZynToolBar::m_lstHiddenCommands.Find(pItem->m_nID);
        if (bShown)
            return FALSE;
    }
    return TRUE;
}

BOOL CZynToolbarMenuButton::HasBadge() const
{
    return m_lstItems.IsEmpty() && CZynToolbarButton::HasBadge();
}

CSize CZynToolbarMenuButton::GetBadgeSize() const
{
    CSize size = CZynToolbarButton::GetBadgeSize();
    if (size != CSize(0, 0))
        size.cx = std::max<int>(size.cx, m_rect.Height());
    return size;
}

CRect CZynToolbarMenuButton::GetBadgeRect() const
{
    CSize size = GetBadgeSize();
    if (size == CSize(0, 0))
        return CRect(0, 0, 0, 0);
    return CRect(m_rect.right - size.cx, m_rect.top, m_rect.right, m_rect.bottom);
}

BOOL CZynToolbarMenuButton::GetCustomDescription(CString& text) const
{
    if ((SystemInfo().m_dwCustomTexts & 1) && m_strDescription.IsEmpty())
        if (CZynLibraryFrame* pFrame = CZynLibraryFrame::Around(m_pWndParent))
            return pFrame->GetMenuButtonDescription(const_cast<CZynToolbarMenuButton*>(this), text);
    return CZynToolbarButton::GetCustomDescription(text);
}

BOOL CZynToolbarMenuButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    CZynToolbarButton::FillAccessibilityData(window, data);
    CZynPopupMenuBar* pMenuBar = MenuBarOf(*this);
    data.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_FOCUSED;
    if (auto* pList = pMenuBar ? DYNAMIC_DOWNCAST(CZynDropDownList, pMenuBar->GetPopupMenu()) : nullptr) {
        data.m_strDescription = u"ZynToolbarMenuButton(list)";
        data.m_strDefaultAction = u"Press";
        data.m_nRole = m_nID == GroupCaption ? ROLE_SYSTEM_GROUPING : ROLE_SYSTEM_LISTITEM;
        if (m_nID == GroupCaption)
            data.m_nState = 0;
        else if (pList->GetHighlightedMenuButton() == this)
            data.m_nState |= STATE_SYSTEM_SELECTED;
        return TRUE;
    }
    data.m_nRole = ROLE_SYSTEM_MENUITEM;
    data.m_strDescription = u"ZynToolbarMenuButton";
    data.m_strDefaultAction = pMenuBar && !IsSubMenu() ? u"Execute" : u"Open";
    if (IsChecked())
        data.m_nState |= STATE_SYSTEM_CHECKED;
    if (IsDisabled())
        data.m_nState |= STATE_SYSTEM_UNAVAILABLE;
    return TRUE;
}

IAccessible* CZynToolbarMenuButton::GetAccessibleObject()
{
    IAccessible* pObject = nullptr;
    if (AfxGetSafeHwnd(m_pPopupMenu))
        AccessibleObjectFromWindow(m_pPopupMenu->m_hWnd, DWORD(OBJID_CLIENT), IID_IAccessible,
                                   reinterpret_cast<void**>(&pObject));
    return pObject;
}

BOOL CZynToolbarMenuButton::MatchesSearch(const CStringArray& words, SearchResults& results, const CString& prefix,
                                          int maximum)
{
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;) {
        auto* pItem = static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos));
        if (pItem->MatchesSearch(words, results, prefix + m_strText + u" | ", maximum))
            return TRUE;
    }
    return CZynToolbarButton::MatchesSearch(words, results, prefix, maximum);
}

BOOL CZynToolbarMenuButton::AddToSearchResults(const CString& prefix, SearchResults& results, int maximum)
{
    if (m_lstItems.IsEmpty())
        return CZynToolbarButton::AddToSearchResults(prefix, results, maximum);
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;)
        if (static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos))
                ->AddToSearchResults(prefix + m_strText + u" | ", results, maximum))
            return TRUE;
    return FALSE;
}
