// What a ribbon button opens, how it is clicked, and its copies.

#include "app/ZynUserToolsManager.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDlgPopupMenu.h"
#include "dialogs/ZynPopupDlg.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonCheckBox.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "ribbon/ZynRibbonSeparator.h"

namespace
{

constexpr UINT FirstWindowCommand = 0xE130, LastWindowCommand = 0xE13F;
constexpr int MaxListedWindows = 9;
constexpr UINT MoreWindowsCommand = AFX_IDM_FIRST_MDICHILD + MaxListedWindows; // the frame's dialog

BOOL IsMenuItemOnly(const CZynRibbonElementArray& items)
{
    for (int i = 0; i < items.GetSize(); i++)
        if (!items[i]->m_bInMenu)
            return FALSE;
    return TRUE;
}

}

// --- The menu

void CZynRibbonButton::SetMenu(HMENU menu, BOOL defaultCommand, BOOL rightAlign, BOOL keepHandle, BOOL showArrow)
{
    m_bWindowList = m_bUserTools = FALSE;
    m_nWindowItems = 0;
    if (HMENU old = std::exchange(m_hMenu, nullptr); old && m_bOwnsMenuHandle)
        DestroyMenu(old);
    m_bOwnsMenuHandle = FALSE;
    m_bKeepMenuHandle = keepHandle;
    m_bShowMenuArrow = showArrow || defaultCommand;
    RemoveAllSubItems();
    if (m_bKeepMenuHandles || keepHandle)
        m_hMenu = menu;
    else
        AddMenuItems(menu);
    m_bDefaultCommand = defaultCommand && menu && HasCommand();
    if (!m_bDefaultCommand)
        ResetSplit();
    m_bMenuOnRight = rightAlign;
    m_bMenuSet = TRUE;
    ResetCachedSizes();
}

void CZynRibbonButton::AddMenuItems(HMENU menu)
{
    const int count = menu ? GetMenuItemCount(menu) : 0;
    for (int i = 0; i < count; i++) {
        const UINT id = GetMenuItemID(menu, i);
        if (id == 0) {
            auto* separator = new CZynRibbonSeparator(TRUE, TRUE);
            AddSubItem(separator);
            separator->m_bInMenu = TRUE;
            continue;
        }
        CString text;
        CMenu::FromHandle(menu)->GetMenuString(UINT(i), text, MF_BYPOSITION);
        if (const int tab = text.Find(u'\t'); tab >= 0)
            text = text.Left(tab);
        auto* item = new CZynRibbonButton(id, text);
        if (HMENU subMenu = GetSubMenu(menu, i))
            item->SetMenu(subMenu);
        AddSubItem(item);
        item->m_bInMenu = TRUE;
        item->m_bDontCloseParentPopup = m_bDontCloseParentPopup;
        if (id >= FirstWindowCommand && id <= LastWindowCommand)
            m_bWindowList = TRUE;
        if (id == SystemInfo().m_nUserToolsEntryCmd)
            m_bUserTools = TRUE;
    }
}

void CZynRibbonButton::AddSubItem(CZynBaseRibbonElement* element, int index)
{
    if (!element)
        return;
    if (m_pParentCategory)
        element->SetParentCategory(m_pParentCategory);
    else if (m_pRibbonBar)
        element->SetParentRibbonBar(m_pRibbonBar);
    element->SetSimplifiedMode(m_bSimplified);
    element->m_bInMenu = !m_bKeepMenuHandles && !m_bKeepMenuHandle && !element->CanBeLarge();
    element->SetPadding(m_sizePadding);
    if (index < 0 || index > m_arSubItems.GetSize())
        index = int(m_arSubItems.GetSize());
    m_arSubItems.InsertAt(index, element);
    if (m_bMainPanelElement)
        element->SetMainPanelElement();
    element->OnAddedToParentButton(this);
}

void CZynRibbonButton::RemoveAllSubItems()
{
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        ribbon::Discard(m_arSubItems[i]);
    m_arSubItems.RemoveAll();
    m_nWindowItems = 0;
    if (m_bDefaultCommand)
        ResetSplit();
}

void CZynRibbonButton::SetDefaultCommand(BOOL on)
{
    m_bDefaultCommand = on;
    if (!on)
        ResetSplit();
}

void CZynRibbonButton::SetDontCloseParentPopup(BOOL on, BOOL deep)
{
    m_bDontCloseParentPopup = on;
    for (int i = 0; deep && i < m_arSubItems.GetSize(); i++)
        if (auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, m_arSubItems[i]))
            button->SetDontCloseParentPopup(on, deep);
}

BOOL CZynRibbonButton::HasMenu() const
{
    return (m_hMenu || !m_arSubItems.IsEmpty() || m_nPopupDialog) && !m_bMainPanelElement;
}

CZynBaseRibbonElement* CZynRibbonButton::GetBackstagePage() const
{
    return m_bMainPanelElement && !m_arSubItems.IsEmpty() ? m_arSubItems[0] : nullptr;
}

BOOL CZynRibbonButton::ReplaceSubItemByID(UINT id, CZynBaseRibbonElement* element, BOOL copyAll)
{
    for (int i = 0; i < m_arSubItems.GetSize(); i++) {
        CZynBaseRibbonElement* old = m_arSubItems[i];
        if (old->m_nID != id) {
            if (old->ReplaceSubItemByID(id, element, copyAll))
                return TRUE;
            continue;
        }
        if (copyAll)
            element->CopyFrom(*old);
        else
            element->CopyMissingFrom(*old);
        m_arSubItems[i] = element;
        ribbon::Discard(old);
        return TRUE;
    }
    return FALSE;
}

// The frame's windows stand at the end of the menu, numbered as in every window menu.
void CZynRibbonButton::RebuildWindowList()
{
    for (; m_nWindowItems > 0 && !m_arSubItems.IsEmpty(); m_nWindowItems--) {
        const INT_PTR last = m_arSubItems.GetSize() - 1;
        ribbon::Discard(m_arSubItems[last]);
        m_arSubItems.RemoveAt(last);
    }
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    CZynLibraryFrame* frame = AfxGetSafeHwnd(bar) ? CZynLibraryFrame::Of(bar->GetTopLevelFrame()) : nullptr;
    if (!frame)
        return;
    std::vector<CZynWindowListEntry> windows;
    frame->GetWindowList(windows);
    const CFrameWnd* active = frame->GetFrameWnd()->GetActiveFrame();
    int number = 0;
    for (const CZynWindowListEntry& window : windows) {
        if (!IsWindow(window.m_hWnd))
            continue;
        if (number == 0 && !m_arSubItems.IsEmpty() && !m_arSubItems[m_arSubItems.GetSize() - 1]->IsSeparator()) {
            AddSubItem(new CZynRibbonSeparator(TRUE, TRUE));
            m_nWindowItems++;
        }
        CString title = window.m_strTitle, text;
        title.Replace(u"&", u"&&");
        text.Format(u"&%d %s", ++number, LPCTSTR(title));
        auto* item = new CZynRibbonButton(WindowListCommand, text);
        item->m_dwData = DWORD_PTR(window.m_hWnd);
        item->m_bNoOriginal = TRUE;
        item->m_bChecked = active && active->m_hWnd == window.m_hWnd;
        AddSubItem(item);
        item->m_bInMenu = TRUE;
        m_nWindowItems++;
        if (number < MaxListedWindows)
            continue;
        AddSubItem(new CZynRibbonButton(MoreWindowsCommand, u"&More Windows..."));
        m_arSubItems[m_arSubItems.GetSize() - 1]->m_bInMenu = TRUE;
        m_nWindowItems++;
        break;
    }
}

// The tools take the place of the command that stands for them, or of those listed before.
// They stand behind the item that marks their place, which is never seen.
void CZynRibbonButton::RebuildUserTools()
{
    const CZynUserToolsManager* manager = GetUserToolsManager();
    const UINT entry = SystemInfo().m_nUserToolsEntryCmd;
    int index = 0;
    for (int i = int(m_arSubItems.GetSize()) - 1; i >= 0; i--) {
        CZynBaseRibbonElement* item = m_arSubItems[i];
        if (entry && item->m_nID == entry)
            index = i + 1;
        if (!item->m_bUserTool)
            continue;
        m_arSubItems.RemoveAt(i);
        ribbon::Discard(item);
    }
    if (index == 0 || !manager)
        return;
    const CObList& tools = manager->GetUserTools();
    const LPCTSTR format = tools.GetCount() < 10 ? u"%d" : u"%02d";
    int number = 0;
    for (POSITION pos = tools.GetHeadPosition(); pos;) {
        auto* tool = static_cast<CZynUserTool*>(tools.GetNext(pos));
        auto* item = new CZynRibbonButton(tool->m_uiCmdId, tool->LoadSmallIcon(), tool->m_strLabel, TRUE);
        CString keys;
        keys.Format(format, ++number);
        item->SetKeys(keys);
        item->SetToolTipText(tool->m_strLabel);
        item->m_bLoadToolTip = FALSE;
        item->m_bUserTool = TRUE;
        AddSubItem(item, index++);
        item->m_bInMenu = TRUE;
    }
}

CWnd* CZynRibbonButton::GetPopupOwner() const
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (!AfxGetSafeHwnd(bar))
        return nullptr;
    CWnd* owner = bar->GetOwnerWindow();
    return AfxGetSafeHwnd(owner) ? owner : bar;
}

void CZynRibbonButton::TakeItems(const CZynBaseRibbonElement& source)
{
    const auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, &source);
    if (!button || IsDroppedDown())
        return;
    CZynRibbonElementArray before;
    before.Copy(m_arSubItems);
    m_arSubItems.RemoveAll();
    for (int i = 0; i < before.GetSize(); i++)
        ribbon::Discard(before[i]);
    m_hMenu = button->m_hMenu;
    m_bWindowList = button->m_bWindowList;
    m_bUserTools = button->m_bUserTools;
    m_nWindowItems = button->m_nWindowItems;
    for (int i = 0; i < button->m_arSubItems.GetSize(); i++) {
        CZynBaseRibbonElement* item = button->m_arSubItems[i]->CreateCopy();
        if (!item)
            continue;
        item->SetOriginal(button->m_arSubItems[i]);
        if (m_pRibbonBar)
            item->SetParentRibbonBar(m_pRibbonBar);
        item->SetSimplifiedMode(m_bSimplified);
        item->SetPadding(m_sizePadding);
        m_arSubItems.Add(item);
    }
}

BOOL CZynRibbonButton::ShowPopupMenu()
{
    CWnd* host = GetParentWnd();
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    CWnd* owner = GetPopupOwner();
    if (!AfxGetSafeHwnd(host) || !owner)
        return FALSE;
    const HWND hwndHost = host->m_hWnd, hwndOwner = owner->m_hWnd;
    const WeakRef<CZynRibbonButton> self(this);
    CZynBaseRibbonElement::ShowPopupMenu(); // the application may fill the menu now
    if (!IsWindow(hwndHost) || !IsWindow(hwndOwner) || !self)
        return FALSE;
    if (m_nPopupDialog)
        return ShowPopupDialog();
    if (m_bWindowList)
        RebuildWindowList();
    if (m_bUserTools)
        RebuildUserTools();

    const BOOL rightToLeft = CZynCommonTools::IsWindowRTL(bar), rightAlign = m_bMenuOnRight && !rightToLeft;
    CRect rect = m_rect;
    host->ClientToScreen(rect);
    CZynPopupMenu* active = CZynPopupMenu::GetActiveMenu();
    if (AfxGetSafeHwnd(active) && !::IsChild(active->m_hWnd, hwndHost) && active != host->GetParent())
        active->SendMessage(WM_CLOSE);
    if (!IsWindow(hwndHost) || !self)
        return FALSE;

    if (m_arSubItems.IsEmpty()) {
        if (!m_hMenu)
            return FALSE;
        auto* menu = new CZynPopupMenu;
        menu->m_bOwnsMenu = FALSE;
        menu->SetRightAlign(rightAlign);
        CZynPopupMenu::KeepAlive keep(menu);
        SetDroppedDown(menu);
        return menu->Create(owner, rightAlign || rightToLeft ? rect.right : rect.left, rect.bottom, m_hMenu);
    }

    BOOL anyShown = FALSE;
    for (int i = 0; !anyShown && i < m_arSubItems.GetSize(); i++)
        anyShown = !m_arSubItems[i]->IsHiddenByCustomization();
    if (!anyShown)
        return FALSE;
    auto* menu = new CZynRibbonPanelMenu(bar, m_arSubItems, 0, FALSE, m_bSimplified);
    CZynPopupMenu::KeepAlive keep(menu);
    menu->GetPanelMenuBar().m_bDropDown = TRUE;
    menu->GetPanelMenuBar().m_bAllItemsAreMenu = ShowsSubItemsAsMenu() && IsMenuItemOnly(m_arSubItems);
    menu->SetRightAlign(rightAlign);

    CPoint place(rightAlign || rightToLeft ? rect.right : rect.left, rect.bottom);
    CRect preferred;
    if (CZynRibbonPanel* panel = GetParentPanel(); panel && panel->GetPreferredMenuLocation(preferred)) {
        place = CPoint(rightToLeft ? preferred.right : preferred.left, preferred.top);
        menu->GetPanelMenuBar().m_sizePreferred = preferred.Size();
        menu->GetPanelMenuBar().m_bAllItemsAreMenu = FALSE;
    } else if (IsMenuMode()) {
        place = CPoint(rightToLeft ? rect.left : rect.right, rect.top);
    }
    SetDroppedDown(menu);
    return menu->Create(owner, place.x, place.y, nullptr);
}

void CZynRibbonButton::ClosePopupMenu()
{
    const WeakRef<CZynRibbonButton> self(this);
    for (int i = 0; self && i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->ClosePopupMenu();
    if (self)
        CZynBaseRibbonElement::ClosePopupMenu();
}

BOOL CZynRibbonButton::IsDroppedDown() const
{
    return m_bDroppedDown || IsWindow(m_hwndPopupDialog);
}

// --- A dialog in place of the menu

void CZynRibbonButton::SetPopupDialog(UINT id, int parameter, int option, BOOL rightAlign)
{
    m_nPopupDialog = id;
    m_nPopupDialogParameter = parameter;
    m_nPopupDialogOption = option;
    m_bPopupDialogOnRight = rightAlign;
}

BOOL CZynRibbonButton::ShowPopupDialog()
{
    if (IsWindow(m_hwndPopupDialog)) {
        ClosePopupDialog();
        return FALSE;
    }
    CWnd* host = GetParentWnd();
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    const BOOL rightAlign = m_bPopupDialogOnRight && !CZynCommonTools::IsWindowRTL(bar);
    CRect rect = m_rect;
    host->ClientToScreen(rect);
    auto* popup = new CZynDlgPopupMenu(this, RUNTIME_CLASS(CZynPopupDlg), m_nPopupDialog);
    popup->m_bResizable = m_nPopupDialogOption;
    popup->SetRightAlign(rightAlign);
    static_cast<CZynPopupDlg*>(popup->GetDialog())->m_lUserValue = m_nPopupDialogParameter;
    // The program has no class of its own for it.
    popup->GetDialog()->SetThemedLook(CZynDialogSupport::AreDialogsThemed(), FALSE);
    if (!popup->Create(GetPopupOwner(), rightAlign ? rect.right : rect.left, rect.bottom, nullptr))
        return FALSE;
    m_hwndPopupDialog = popup->GetDialog()->m_hWnd;
    OnPopupDialogCreated(popup->GetDialog());
    Redraw();
    return TRUE;
}

void CZynRibbonButton::ClosePopupDialog(LPCTSTR text, BOOL send)
{
    const HWND dialog = std::exchange(m_hwndPopupDialog, nullptr);
    if (!IsWindow(dialog))
        return;
    if (CWnd* window = CWnd::FromHandlePermanent(dialog))
        if (CFrameWnd* frame = window->GetParentFrame())
            frame->PostMessage(WM_CLOSE);
    const WeakRef<CZynRibbonButton> self(this);
    if (send && text)
        OnPopupDialogText(text);
    if (self)
        OnClickInMenu(send);
    if (!self)
        return;
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    m_bFocused = m_bFocused && !ribbon::HasLostFocus(bar);
    m_bHighlighted = bar && bar->GetHighlightedElement() == this; // by the mouse; the key that opened it did so, too
    Redraw();
}

// --- Mouse

CRect CZynRibbonButton::GetMenuRect() const
{
    if (!IsHighlighted() || !IsSplit())
        return m_rect;
    const int overlap = m_pParentGroup && !m_bSimplified ? 1 : 0;
    CRect rect = m_bCommandHot ? m_rectCommand : m_rectMenu;
    if (m_bMenuBelow)
        (m_bCommandHot ? rect.bottom : rect.top) -= m_bCommandHot ? overlap : -overlap;
    else
        (m_bCommandHot ? rect.right : rect.left) -= m_bCommandHot ? overlap : -overlap;
    return rect;
}

BOOL CZynRibbonButton::OnMouseButtonDown(CPoint point)
{
    const WeakRef<CZynRibbonButton> self(this);
    CZynBaseRibbonElement::OnMouseButtonDown(point);
    if (!self || !HasMenu())
        return FALSE;
    if (IsMenuMode())
        return TRUE;
    if ((!m_rectMenu.IsRectEmpty() && !m_rectMenu.PtInRect(point)) || IsDisabled())
        return FALSE;
    return ShowPopupMenu();
}

BOOL CZynRibbonButton::OnMouseButtonUp(CPoint point)
{
    if (!(IsPressed() || (IsMenuMode() && !m_bMainPanelElement)) || IsDisabled() || !IsHighlighted())
        return FALSE;
    const BOOL onCommand = m_rectCommand.PtInRect(point);
    if (IsDroppedDown() ? !(onCommand && IsMenuMode()) : !(m_rectCommand.IsRectEmpty() || onCommand))
        return FALSE;
    OnClick(point);
    return TRUE;
}

BOOL CZynRibbonButton::OnMouseDblClk(CPoint point)
{
    if (IsDisabled() || !IsHighlighted() || IsDroppedDown() ||
        !(m_rectCommand.IsRectEmpty() || m_rectCommand.PtInRect(point)))
        return FALSE;
    OnClick(point);
    return TRUE;
}

void CZynRibbonButton::OnMouseMoveOver(CPoint point)
{
    CZynBaseRibbonElement::OnMouseMoveOver(point);
    if (!HasMenuArea() && !(HasMenu() && HasCommand()))
        return;
    const BOOL onMenu = m_rectMenu.PtInRect(point), onCommand = m_rectCommand.PtInRect(point);
    if (onMenu == m_bMenuHot && onCommand == m_bCommandHot)
        return;
    m_bMenuHot = onMenu;
    m_bCommandHot = onCommand;
    Redraw();
    if (m_pParentMenu)
        m_pParentMenu->OnChangeHighlighted(this);
}

void CZynRibbonButton::OnClick(CPoint point)
{
    if (IsMenuMode() && HasMenu() && m_rectCommand.IsRectEmpty())
        return; // it has opened under the mouse
    if (HasMenu() && !HasDefaultCommand())
        return; // the whole button is its menu
    if (m_pParentMenu)
        m_pParentMenu->OnClickButton(this, point);
    else
        SendCommand(FALSE);
}

void CZynRibbonButton::OnClickInMenu(BOOL send)
{
    CZynPopupMenu* popup = AfxGetSafeHwnd(m_pParentMenu) ? m_pParentMenu->GetPopupMenu() : nullptr;
    const HWND hwndPopup = AfxGetSafeHwnd(popup);
    const BOOL stays = popup && popup->IsFloaty();
    const WeakRef<CZynRibbonButton> self(this);
    if (send)
        SendCommand(TRUE);
    if (!popup || stays) {
        if (!self)
            return;
        m_bHighlighted = m_bHighlighted && !stays;
        Redraw();
    } else if (IsWindow(hwndPopup)) {
        PostMessageW(hwndPopup, WM_CLOSE, 0, 0);
    }
}

BOOL CZynRibbonButton::DoDefaultAction(BOOL post)
{
    return SendCommand(post) || (HasMenu() && ShowPopupMenu());
}

// --- Key tips

CRect CZynRibbonButton::GetKeyTipRect(CDC* dc, BOOL menu)
{
    const CSize size = GetKeyTipSize(dc);
    if (size == CSize(0, 0) || m_rect.IsRectEmpty())
        return CRect(0, 0, 0, 0);
    int x = menu ? m_rect.right - size.cx / 2 : m_rect.left + Scale(10), y = m_rect.bottom - size.cy / 2;
    const int centered = m_rect.CenterPoint().x - size.cx / 2, middle = m_rect.CenterPoint().y - size.cy / 2;
    const CZynRibbonPanel* panel = GetParentPanel();
    const BOOL onPanel = panel && !IsMenuMode() && m_nCopyKind == Original && !IsDefaultPanelButton() &&
                         m_nPanelRowMode == NoRow && !m_bSimplified && !m_bMainPanelElement;
    if (m_bMainPanelElement) {
        x = GetBackstagePage() ? m_rect.left + m_sizeMargin.cx - size.cx : m_rect.left + m_sizeMargin.cx + size.cx / 2;
        y = GetBackstagePage() ? m_rect.top - 1 : m_rect.CenterPoint().y - size.cy;
    } else if (IsDefaultPanelButton() && m_nCopyKind == Original) {
        x = centered;
        y = m_rect.bottom;
    } else if (IsMainButton() || IsQATCopy()) {
        const CZynRibbonBar* bar = IsMainButton() ? GetOwnerRibbonBar() : nullptr;
        x = centered;
        y = bar && bar->IsTabStyleMainButton() ? m_rect.bottom - Scale(2) : middle; // below the name, as all tabs
    } else if (IsMenuMode()) {
        y = middle;
    } else if (onPanel) {
        // On the upper edge of its row, or on the lower edge of the panel's elements.
        CRect area = panel->GetRect();
        if (panel->HasVisibleCaption())
            area.bottom = panel->GetCaptionRect().top;
        y = area.bottom - size.cy / 2;
        if (m_bLargeLayout) {
            if (!menu)
                x = centered;
        } else if (const int m = area.CenterPoint().y; m_rect.top <= m) {
            y = m < m_rect.bottom ? middle : m_rect.top - size.cy / 2;
        }
    }
    if (m_bTabRowElement)
        y += Scale(2);
    return CRect(CPoint(x, y), size);
}

BOOL CZynRibbonButton::OnKeyTipPressed(BOOL menu)
{
    if (IsDisabled())
        return FALSE;
    if (m_rect.IsRectEmpty())
        return CZynBaseRibbonElement::OnKeyTipPressed(menu);
    CZynRibbonPanel* panel = GetParentPanel();
    if (GetBackstagePage())
        return panel && panel->SelectElement(this);
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    const WeakRef<CZynRibbonButton> self(this);
    if (!HasMenu() || (!menu && !m_strMenuKeys.IsEmpty())) {
        ribbon::GiveFocusBack(bar);
        if (!self)
            return TRUE;
        if (m_pParentMenu)
            m_pParentMenu->OnClickButton(this, m_rect.TopLeft());
        else
            SendCommand(FALSE);
        return TRUE;
    }
    if (IsDroppedDown())
        return FALSE;
    if (bar)
        bar->HideKeyTips();
    if (panel)
        panel->SetFocused(this);
    ShowPopupMenu();
    if (!self)
        return FALSE;
    if (AfxGetSafeHwnd(m_pPopupMenu))
        m_pPopupMenu->SendMessage(WM_KEYDOWN, VK_HOME);
    return m_hMenu != nullptr;
}

// --- Copies

void CZynRibbonButton::CopyFrom(const CZynBaseRibbonElement& other)
{
    if (m_bOwnsMenuHandle && m_hMenu)
        DestroyMenu(m_hMenu);
    m_hMenu = nullptr;
    m_bOwnsMenuHandle = FALSE;
    ReleaseGivenIcons();
    DropCachedIcons();
    RemoveAllSubItems();
    CZynBaseRibbonElement::CopyFrom(other);
    ResetCachedSizes();

    const auto* source = DYNAMIC_DOWNCAST(CZynRibbonButton, &other);
    if (!source)
        return;
    m_nSmallImage = source->m_nSmallImage;
    m_nLargeImage = source->m_nLargeImage;
    if (m_bListRow)
        return;
    m_hMenu = source->m_hMenu;
    m_bKeepMenuHandle = source->m_bKeepMenuHandle;
    m_bShowMenuArrow = source->m_bShowMenuArrow;
    m_bMenuOnRight = source->m_bMenuOnRight;
    m_bDefaultCommand = source->m_bDefaultCommand;
    m_sizeMargin = source->m_sizeMargin;
    m_hSmallIcon = source->m_hSmallIcon;
    m_hLargeIcon = source->m_hLargeIcon;
    m_hSimplifiedIcon = source->m_hSimplifiedIcon;
    m_bDestroyIcons = FALSE;
    m_bAlphaIcons = source->m_bAlphaIcons;
    m_bLargeIconOnly = source->m_bLargeIconOnly;
    m_bHideDroppedDownLook = source->m_bHideDroppedDownLook;
    m_bMenuSet = source->m_bMenuSet;
    m_bWindowList = source->m_bWindowList;
    m_bUserTools = source->m_bUserTools;
    m_nWindowItems = source->m_nWindowItems;
    for (int i = 0; i < source->m_arSubItems.GetSize(); i++)
        if (CZynBaseRibbonElement* item = source->m_arSubItems[i]->CreateCopy())
            m_arSubItems.Add(item);
    m_nTextBreak = source->m_nTextBreak;
    m_arTextBreaks.Copy(source->m_arTextBreaks);
    m_nQATType = source->m_nQATType;
    m_nPopupDialog = source->m_nPopupDialog;
    m_nPopupDialogParameter = source->m_nPopupDialogParameter;
    m_nPopupDialogOption = source->m_nPopupDialogOption;
    m_bPopupDialogOnRight = source->m_bPopupDialogOnRight;
    m_bDontCloseParentPopup = source->m_bDontCloseParentPopup;
    m_bOneLineText = source->m_bOneLineText;
    m_bNoPrefix = source->m_bNoPrefix;
}

void CZynRibbonButton::CopyMissingFrom(const CZynBaseRibbonElement& other)
{
    ReleaseGivenIcons();
    CZynBaseRibbonElement::CopyMissingFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynRibbonButton, &other);
    if (source && m_nSmallImage == -1 && m_nLargeImage == -1) {
        m_nSmallImage = source->m_nSmallImage;
        m_nLargeImage = source->m_nLargeImage;
    }
}

void CZynRibbonButton::SetOriginal(CZynBaseRibbonElement* element)
{
    CZynBaseRibbonElement::SetOriginal(element);
    const CZynRibbonButton* original = GetOriginalButton();
    if (!original || original->m_arSubItems.GetSize() != m_arSubItems.GetSize())
        return;
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->SetOriginal(original->m_arSubItems[i]);
}

CZynBaseRibbonElement* CZynRibbonButton::CreateQATCopy()
{
    if (m_nQATType == PlainQATButton)
        return CZynBaseRibbonElement::CreateQATCopy();
    auto* copy = m_nQATType == QATRadioButton ? new CZynRibbonRadioButton : new CZynRibbonCheckBox;
    copy->CopyFrom(*this);
    copy->SetOriginal(this);
    copy->m_nCopyKind = QATCopy;
    if (m_nQATType == QATSwitch)
        copy->SetCheckStyle(CZynRibbonCheckBox::Switch);
    return copy;
}

CZynBaseRibbonElement* CZynRibbonButton::CreateCustomCopy()
{
    CZynBaseRibbonElement* copy = CZynBaseRibbonElement::CreateCustomCopy();
    if (auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, copy))
        button->m_bLargeIconOnly = button->m_hLargeIcon && !button->m_hSmallIcon;
    return copy;
}

BOOL CZynRibbonButton::CanBeAddedToQAT() const
{
    return !m_bUserTools && CZynBaseRibbonElement::CanBeAddedToQAT();
}

BOOL CZynRibbonButton::CanBeCustomized() const
{
    if (!CZynBaseRibbonElement::CanBeCustomized())
        return FALSE;
    if (m_arSubItems.IsEmpty() || HasDefaultCommand())
        return TRUE;
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        if (m_arSubItems[i]->CanBeCustomized())
            return TRUE;
    return FALSE;
}

int CZynRibbonButton::AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL deep)
{
    if (m_bUserTools || m_bUserTool)
        return -1;
    int index = CZynBaseRibbonElement::AddToCommandsList(list, deep);
    for (int i = 0; deep && !m_bMenuSet && i < m_arSubItems.GetSize(); i++)
        if (m_arSubItems[i]->m_nID != 0 && m_arSubItems[i]->CanBeAddedToQAT())
            if (const int added = m_arSubItems[i]->AddToCommandsList(list, deep); added >= 0)
                index = added;
    return index;
}

// --- Screen readers: a split button is two things.

BOOL CZynRibbonButton::IsSplitForReaders() const
{
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    return bar && !bar->IsFlatAccessibility() && HasDefaultCommand() && HasMenu() && IsSplit();
}

BOOL CZynRibbonButton::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynBaseRibbonElement::SetAccData(parent, data);
    if (!HasMenu())
        return TRUE;
    if (IsSplitForReaders()) {
        data.m_nRole = ROLE_SYSTEM_SPLITBUTTON;
        data.m_nState &= STATE_SYSTEM_INVISIBLE | STATE_SYSTEM_UNAVAILABLE;
        data.m_strDefaultAction.Empty();
        data.m_strKeyboardShortcut.Empty();
        return TRUE;
    }
    data.m_nRole = ROLE_SYSTEM_BUTTONDROPDOWN;
    if (IsCommandAreaHighlighted())
        return TRUE;
    data.m_nState |= STATE_SYSTEM_HASPOPUP | (IsDroppedDown() ? STATE_SYSTEM_PRESSED : 0);
    data.m_strDefaultAction = IsDroppedDown() ? u"Close" : u"Open";
    return TRUE;
}

LONG CZynRibbonButton::GetAccChildCount()
{
    return IsSplitForReaders() ? 2 : 0;
}

BOOL CZynRibbonButton::OnSetAccData(LONG child)
{
    if (!IsSplitForReaders() || child < 1 || child > 2)
        return FALSE;
    CZynBaseRibbonElement::SetAccData(GetParentWnd(), m_accData);
    const BOOL menu = child == 2;
    m_accData.m_nRole = menu ? ROLE_SYSTEM_MENUITEM : ROLE_SYSTEM_PUSHBUTTON;
    m_accData.m_strDefaultAction = menu ? u"Open" : u"Press";
    if (menu)
        m_accData.m_nState = STATE_SYSTEM_HASPOPUP | (IsDroppedDown() ? STATE_SYSTEM_PRESSED : STATE_SYSTEM_COLLAPSED);
    else
        m_accData.m_nState = STATE_SYSTEM_FOCUSABLE | (IsCommandAreaHighlighted() ? STATE_SYSTEM_FOCUSED : 0);
    m_accData.m_rect = menu ? m_rectMenu : m_rectCommand;
    if (CWnd* host = GetParentWnd(); AfxGetSafeHwnd(host))
        host->ClientToScreen(m_accData.m_rect);
    return TRUE;
}

HRESULT CZynRibbonButton::accHitTest(LONG x, LONG y, VARIANT* child)
{
    CWnd* host = GetParentWnd();
    if (!child || !IsSplitForReaders() || !AfxGetSafeHwnd(host))
        return CZynBaseRibbonElement::accHitTest(x, y, child);
    CPoint point(x, y);
    host->ScreenToClient(&point);
    child->vt = VT_I4;
    child->lVal = m_rectCommand.PtInRect(point) ? 1 : m_rectMenu.PtInRect(point) ? 2 : CHILDID_SELF;
    return S_OK;
}

HRESULT CZynRibbonButton::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end || start.vt != VT_I4 || !IsSplitForReaders())
        return CZynBaseRibbonElement::accNavigate(direction, start, end);
    int child = 0;
    if (start.lVal == CHILDID_SELF)
        child = direction == NAVDIR_FIRSTCHILD ? 1 : direction == NAVDIR_LASTCHILD ? 2 : 0;
    else if (direction == NAVDIR_NEXT || direction == NAVDIR_RIGHT || direction == NAVDIR_DOWN)
        child = start.lVal == 1 ? 2 : 0;
    else if (direction == NAVDIR_PREVIOUS || direction == NAVDIR_LEFT || direction == NAVDIR_UP)
        child = start.lVal == 2 ? 1 : 0;
    if (!child)
        return CZynBaseRibbonElement::accNavigate(direction, start, end);
    end->vt = VT_I4;
    end->lVal = child;
    return S_OK;
}
