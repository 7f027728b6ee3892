/*
 * Gives a toolbar button a menu: it keeps the items as a list of buttons it owns, turns them into
 * an HMENU when the menu is to open, and draws itself with an arrow. The same class serves as a
 * button on a bar and as an entry inside an open popup menu, and many methods branch on which of
 * the two it is. OnClick opens, closes or delays the menu, OpenPopupMenu places and creates it,
 * and OnCancelMode closes it. The button and its open menu point to each other, so whichever goes
 * first must clear the other's pointer. OnDraw leaves behind the rectangles that the mouse methods
 * test.
 */
#include "bars/toolbars/ZynToolbarMenuButton.h"

#include "app/ZynKeyboardManager.h"
#include "app/ZynWorkspace.h"
#include "core/ZynAccessible.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynXmlDocument.h"
#include "drawing/ReadableColor.h"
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

// Null unless the button is an entry of a popup menu, which is how the methods below tell an entry
// from a button on a bar.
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

// The upper bound is excluded: 0xF1EF is a system command, 0xF1F0 is not. OnCalculateSize leaves
// the key text of such entries as it is.
bool IsSystemCommand(UINT id)
{
    return id >= 0xF000 && id < 0xF1F0;
}

// Menus that open or close run the program's code, which may take the button off its bar.
class StandingButton
{
public:
    explicit StandingButton(const CZynToolbarButton& button)
        : m_pButton(&button), m_hwndBar(AfxGetSafeHwnd(button.m_pWndParent)), m_isListed(IsListed())
    {
    }
    // Works with the stored window handle and the button's address, so it may be asked when the
    // button could already be gone. A button that was not listed at the start, such as one whose
    // parent is no toolbar, counts as standing while the window lives. Without a parent window the
    // answer is false from the start.
    explicit operator bool() const { return ::IsWindow(m_hwndBar) && IsListed() == m_isListed; }

private:
    bool IsListed() const
    {
        // FromHandlePermanent makes no temporary object: a window without a lasting CWnd gives
        // null and so counts as not listed.
        const auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandlePermanent(m_hwndBar));
        return bar && bar->ButtonToIndex(m_pButton) >= 0;
    }

    // The order of these three matters: m_isListed is initialised by IsListed(), which reads the
    // other two.
    const CZynToolbarButton* m_pButton;
    const HWND m_hwndBar;
    const bool m_isListed;
};

}

CZynToolbarMenuButton::CZynToolbarMenuButton(UINT id, HMENU menu, int image, LPCTSTR text, BOOL userTool)
{
    m_bUserButton = userTool;
    m_nID = id;
    SetImage(image == ImageOfCommand ? GetCmdImage(id, FALSE) : image);
    m_strText = text ? text : u"";
    // While this constructor runs, GetRuntimeClass() yields this class, so the items made here are
    // plain CZynToolbarMenuButton objects even when a derived button is being built.
    CZynToolbarMenuButton::CreateFromMenu(menu);
}

CZynToolbarMenuButton::~CZynToolbarMenuButton()
{
    // An open menu may outlive its button and must not call back into it.
    if (m_pPopupMenu)
        m_pPopupMenu->m_pParentButton = nullptr;
    RemoveAllItems();
    CZynToolbarMenuButton::SetTearOffId(0);
}

void CZynToolbarMenuButton::RemoveAllItems()
{
    // The list owns its items. An item that is a menu button deletes its own items in turn, so the
    // whole tree goes.
    while (!m_lstItems.IsEmpty())
        delete m_lstItems.RemoveHead();
}

void CZynToolbarMenuButton::SetTearOffId(UINT id)
{
    // The old id is given up before the new one is claimed. Setting the same id again changes
    // nothing in the register, and the destructor passes 0 to give the id back.
    if (CZynTearOffIds* ids = GetTearOffIds(); ids && id != m_nTearOffID) {
        ids->SetInUse(m_nTearOffID, FALSE);
        ids->SetInUse(id, TRUE);
    }
    m_nTearOffID = id;
}

void CZynToolbarMenuButton::SetMenuPaletteMode(BOOL palette, int rows)
{
    m_bPaletteMode = palette;
    // There is at least one row: 0 or a negative number becomes 1.
    m_nPaletteRows = std::max(rows, 1);
}

// --- Contents

void CZynToolbarMenuButton::Serialize(CArchive& archive)
{
    CZynToolbarButton::Serialize(archive);
    const int withPalettes = 0x60520, withoutThem = 0x70000; // versions of the workspace's data
    // With the menu cache active, or without a workspace, the newest layout applies, hence INT_MAX
    // as the version.
    bool current = GetMenuCache().IsActive() || !GetWorkspace();
    int version = current ? INT_MAX : GetWorkspace()->GetDataVersion();
    if (archive.IsLoading()) {
        RemoveAllItems();
        int id = 0;
        archive >> id;
        SetTearOffId(UINT(id));
        // The fields must be read exactly where the data has them, or all that follows shifts.
        // Data of version 0x60510 lacks them, 0x60520 has them, 0x70000 lacks them and 0x70001 has
        // them again.
        if (version >= withPalettes && version != withoutThem)
            archive >> m_bPaletteMode >> m_nPaletteRows;
    } else {
        archive << int(m_nTearOffID);
        if (version >= withPalettes)
            archive << m_bPaletteMode << m_nPaletteRows;
    }
    if (archive.IsStoring())
        m_lstItems.Serialize(archive);
    else
        ReadList(archive, m_lstItems);
}

void CZynToolbarMenuButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    auto* source = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &other);
    // Copying a button to itself must stop here: RemoveAllItems below would delete the very items
    // that are to be copied.
    if (!source || source == this)
        return;
    m_bDefaultItem = source->m_bDefaultItem;
    m_bMenuOnly = source->m_bMenuOnly;
    m_bRadio = source->m_bRadio;
    m_pWndMessage = source->m_pWndMessage;
    m_bPaletteMode = source->m_bPaletteMode;
    m_nPaletteRows = source->m_nPaletteRows;
    m_bDropDownGlyph = source->m_bDropDownGlyph;
    m_bDropRight = source->m_bDropRight;
    m_nTextRightInset = source->m_nTextRightInset;
    m_bEllipsis = source->m_bEllipsis;
    SetTearOffId(source->m_nTearOffID);
    RemoveAllItems();
    for (POSITION pos = source->m_lstItems.GetHeadPosition(); pos;) {
        auto* item = static_cast<CZynToolbarButton*>(source->m_lstItems.GetNext(pos));
        // A deep copy: each copy gets the class of its original and then fills itself through the
        // virtual CopyFrom, so nested menus are copied by recursion. An item class must therefore
        // support creation through its runtime class.
        auto* copy = static_cast<CZynToolbarButton*>(item->GetRuntimeClass()->CreateObject());
        copy->CopyFrom(*item);
        m_lstItems.AddTail(copy);
    }
}

BOOL CZynToolbarMenuButton::CompareWith(const CZynToolbarButton& other) const
{
    auto* source = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &other);
    // Equal counts are needed before the loop, which steps through both lists but checks the end
    // of one. Items are compared in pairs, so the same items in another order make a difference.
    if (!source || m_nID != other.m_nID || m_lstItems.GetCount() != source->m_lstItems.GetCount())
        return FALSE;
    POSITION posOther = source->m_lstItems.GetHeadPosition();
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;) {
        auto* item = static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos));
        if (!item->CompareWith(*static_cast<CZynToolbarButton*>(source->m_lstItems.GetNext(posOther))))
            return FALSE;
    }
    return TRUE;
}

void CZynToolbarMenuButton::CreateFromMenu(HMENU menu)
{
    // The old items go even when the handle is no menu, which leaves the button empty. The HMENU
    // is only read and stays the caller's.
    RemoveAllItems();
    if (!IsMenu(menu))
        return;
    UINT fallback = GetMenuDefaultItem(menu, FALSE, GMDI_USEDISABLED);
    for (int i = 0, count = GetMenuItemCount(menu); i < count; ++i) {
        auto* item = static_cast<CZynToolbarMenuButton*>(GetRuntimeClass()->CreateObject());
        // Windows reports 0 for a separator and UINT(-1) for an entry that opens a submenu.
        item->m_nID = GetMenuItemID(menu, i);
        CMenu::FromHandle(menu)->GetMenuString(UINT(i), item->m_strText, MF_BYPOSITION);
        if (item->IsSubMenu()) {
            // The tear-off id travels in the item's text: it is parsed out here, and CreateMenu
            // builds it in again.
            if (GetTearOffIds())
                item->SetTearOffId(CZynTearOffIds::Parse(item->m_strText));
            item->CreateFromMenu(GetSubMenu(menu, i));
        } else {
            // The first test keeps separators, whose id is 0, from ever being the default.
            item->m_bDefaultItem = item->m_nID && item->m_nID == fallback;
        }
        UINT state = GetMenuState(menu, UINT(i), MF_BYPOSITION);
        if (state & MF_MENUBREAK)
            item->m_nStyle |= ColumnBreak;
        if (state & (MF_GRAYED | MF_DISABLED))
            item->m_nStyle |= Disabled;
        if (state & MF_CHECKED) {
            item->m_nStyle |= Checked;
            item->m_bRadio = (state & MFT_RADIOCHECK) != 0;
        }
        // The program's own value at the entry is carried along, and CreateMenu puts it back. It
        // is asked for by position, since separators and submenus have no command id to find them
        // by.
        MENUITEMINFO info{};
        info.cbSize = sizeof info;
        info.fMask = MIIM_DATA;
        if (GetMenuItemInfoW(menu, UINT(i), TRUE, &info))
            item->m_dwItemData = info.dwItemData;
        m_lstItems.AddTail(item);
    }
}

// The reverse of CreateFromMenu. The caller owns the result. Null means either a plain command
// without items, which has no menu unless m_bMenuOnly is set, or a failure anywhere in the tree.
HMENU CZynToolbarMenuButton::CreateMenu() const
{
    if (m_lstItems.IsEmpty() && HasCommand() && !m_bMenuOnly)
        return nullptr;
    CMenu menu;
    if (!menu.CreatePopupMenu())
        return nullptr;
    UINT fallback = 0;
    int position = 0;
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos; ++position) {
        auto* button = static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos));
        auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button);
        UINT flags = 0;
        if (button->m_nStyle & ColumnBreak)
            flags |= MF_MENUBREAK;
        if (button->IsDisabled())
            flags |= MF_DISABLED;
        if (button->IsChecked())
            flags |= MF_CHECKED;
        if (item && item->m_bRadio)
            flags |= MFT_RADIOCHECK;
        // MF_MENUBARBREAK marks a tear-off menu here; a real column break is MF_MENUBREAK above.
        if (item && item->m_nTearOffID)
            flags |= MF_MENUBARBREAK;
        BOOL added;
        if (button->m_nID == 0) {
            added = menu.AppendMenu(MF_SEPARATOR);
        } else if (item && item->IsSubMenu()) {
            CString text = item->m_strText;
            if (item->m_nTearOffID)
                CZynTearOffIds::Build(item->m_nTearOffID, text);
            // Once appended, the submenu belongs to the menu and is destroyed with it. Until then
            // nobody owns it, so a failed append has to destroy it here. A submenu that could not
            // be made fails the whole menu.
            HMENU subMenu = item->CreateMenu();
            added = subMenu && menu.AppendMenu(flags | MF_POPUP, UINT_PTR(subMenu), text);
            if (subMenu && !added)
                DestroyMenu(subMenu);
        } else {
            added = menu.AppendMenu(flags | MF_STRING, button->m_nID, button->m_strText);
            if (item && item->m_bDefaultItem)
                fallback = item->m_nID;
        }
        if (!added)
            return nullptr; // the menu goes with its object
        // Each pass appends exactly one entry or leaves the method, so position is also the
        // entry's index in the new menu.
        if (button->m_dwItemData) {
            MENUITEMINFO info{};
            info.cbSize = sizeof info;
            info.fMask = MIIM_DATA;
            info.dwItemData = button->m_dwItemData;
            SetMenuItemInfoW(menu.m_hMenu, UINT(position), TRUE, &info);
        }
    }
    // Set after the loop, by command id. If several items are marked as default, the last one
    // wins.
    if (fallback)
        SetMenuDefaultItem(menu.m_hMenu, fallback, FALSE);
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
    // One level is written, with text, id and image for each item. An item's own items, its style
    // and its tear-off id are not part of the XML.
    CZynXmlElement items = document.CreateElement(u"items");
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;) {
        auto* entry = static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos));
        CZynXmlElement item = document.CreateElement(u"item");
        item.SetText(entry->m_strText);
        item.SetAttribute(u"id", COleVariant(LONG(entry->m_nID)));
        item.SetAttribute(u"image", COleVariant(LONG(entry->GetImage())));
        items.AppendChild(item);
    }
    element.AppendChild(items);
}

void CZynToolbarMenuButton::LoadChildFromXML(const CZynXmlElement& child)
{
    // Children of other names leave the items alone, as the old ones are removed after this test.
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

BOOL CZynToolbarMenuButton::OpenPopupMenu(CWnd* window)
{
    // A button has one menu at a time; whoever wants a new one must close the old one first, as
    // OnClick does.
    if (m_pPopupMenu)
        return FALSE;
    if (!window)
        window = m_pWndParent;
    if (!AfxGetSafeHwnd(window))
        return FALSE;
    // No menu handle is fine for a button that may open an empty menu; the others give up here.
    HMENU menu = CreateMenu();
    if (!menu && !IsEmptyMenuAllowed())
        return FALSE;
    CZynPopupMenuBar* parentMenuBar = MenuBarOf(*this);
    CZynPopupMenu* popupMenu = CreatePopupMenu(parentMenuBar ? parentMenuBar->GetPopupMenu() : nullptr);
    if (!popupMenu) {
        DestroyMenu(menu);
        return FALSE;
    }
    auto* toolBar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent);
    BOOL locked = toolBar && toolBar->m_bLocked && !m_bDropDownGlyph;
    // The popup brought items of its own, so the HMENU is not handed over and has to be destroyed
    // here.
    if (popupMenu->GetMenuItemCount() > 0 && menu) {
        DestroyMenu(menu);
        menu = nullptr;
    }

    CRect windowRect;
    window->GetWindowRect(windowRect);
    CPoint point;
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    if (parentMenuBar) {
        // For a submenu only y comes from the entry; x is replaced by the edge of the parent
        // menu's window, already in screen coordinates. With a window from 100 to 300 and an
        // overlap value of 4 the submenu starts at 304, or at 96 when the menu runs right to left.
        point = CPoint(0, m_rect.top - 2);
        window->ClientToScreen(&point);
        const BOOL rightToLeft = parentMenuBar->GetPopupMenu()->IsRightToLeft();
        point.x = rightToLeft ? windowRect.left - manager->GetSubmenuOverlap()
                              : windowRect.right + manager->GetSubmenuOverlap();
        popupMenu->m_dropDirection = rightToLeft ? CZynPopupMenu::DropLeft : CZynPopupMenu::DropRight;
        popupMenu->GetMenuBar()->m_bLargeMenuItems = parentMenuBar->m_bLargeMenuItems;
    } else {
        popupMenu->m_dropDirection = CZynPopupMenu::DropBelow;
        if (IsMenuBar(m_pWndParent) && !toolBar->IsHorizontal()) {
            point = CPoint(m_rect.right, m_rect.top);
            popupMenu->m_dropDirection = CZynPopupMenu::DropRight;
        } else if (m_bDropRight) {
            point = CPoint(m_rect.right - 1, m_rect.top);
        } else {
            // The right and bottom edges of a CRect lie just outside it, hence the -1. For a
            // button at 10 to 60 across and 0 to 22 down the menu starts at (10, 21), or at (59,
            // 21) when it is aligned right.
            point = CPoint(popupMenu->IsRightAlign() ? m_rect.right - 1 : m_rect.left, m_rect.bottom - 1);
        }
        window->ClientToScreen(&point);
    }

    // The menu may be refused or closed before Create returns.
    const StandingButton standing(*this);
    // Both pointers are set before Create, so that the destructor can detach the menu if the
    // button is deleted while Create runs.
    popupMenu->m_pParentButton = this;
    m_pPopupMenu = popupMenu;
    // A dialog gets the menu's commands, as it gets those of other buttons.
    CWnd* dialog = toolBar && !parentMenuBar ? DYNAMIC_DOWNCAST(CDialog, toolBar->GetUpdateTarget()) : nullptr;
    // A window set by the owner goes before the dialog. With neither, the popup keeps its own
    // choice of receiver.
    if (CWnd* target = m_pWndMessage ? m_pWndMessage : dialog)
        popupMenu->SetMessageWnd(target);
    BOOL opened = popupMenu->Create(window, point.x, point.y, menu, locked);
    // From here on the button may no longer exist, so no member may be touched before this test.
    if (!standing)
        return FALSE;
    if (!opened) {
        m_pPopupMenu = nullptr;
        return FALSE;
    }
    OnAfterCreatePopupMenu();
    return TRUE;
}

// TRUE means that the click was spent on the menu, which was opened, closed or set to open after a
// delay. With delay the parts of a split button are not told apart by the mouse position.
BOOL CZynToolbarMenuButton::OnClick(CWnd* parent, BOOL delay)
{
    m_bClickedOnMenu = FALSE;
    CZynPopupMenuBar* menuBar = MenuBarOf(*this);
    CPoint mousePoint;
    GetCursorPos(&mousePoint);
    if (AfxGetSafeHwnd(m_pWndParent))
        m_pWndParent->ScreenToClient(&mousePoint);
    if (m_bDrawArrow && !delay && !menuBar) {
        // The arrow's area is stretched to the button's right edge, so that padding beside the
        // arrow counts too. With a button from 0 to 60 and an arrow from 46 to 57, a click at 58
        // still opens the menu. A button that is not split opens it from anywhere.
        CRect arrowRect = m_rectArrow;
        arrowRect.right = m_rect.right;
        m_bClickedOnMenu = !IsSplit() || arrowRect.PtInRect(mousePoint);
        if (!m_bClickedOnMenu)
            return FALSE;
    }
    // In a popup menu m_rectSplit works the other way round: a click inside it does not open the
    // submenu.
    if (menuBar && !delay && HasSplitInPopup() && m_rectSplit.PtInRect(mousePoint))
        return FALSE;
    // A split button that draws no arrow has no spot from which a click could open its menu.
    if (IsSplit() && !m_bDrawArrow && !m_bClickedOnMenu)
        return FALSE;

    const StandingButton standing(*this);
    if (m_pPopupMenu) {
        // A second click closes the menu. The links are cut on both sides before the window is
        // destroyed, so that its closing finds no button to report to.
        CZynPopupMenu* menu = std::exchange(m_pPopupMenu, nullptr);
        menu->m_pParentButton = nullptr;
        menu->DestroyWindow();
    } else if (delay && menuBar && !CZynToolBar::m_bCustomizeMode) {
        // While toolbars are being customized the submenu opens at once instead, through the
        // branch below.
        menuBar->StartSubMenuDelay(this);
    } else {
        // A menu bar shows one menu at a time, so the one dropped down from another button is
        // closed first.
        if (auto* bar = IsMenuBar(m_pWndParent) ? static_cast<CZynToolBar*>(m_pWndParent) : nullptr)
            if (CZynToolbarMenuButton* open = bar->GetDroppedDownMenu(); open && open != this)
                open->OnCancelMode();
        if (!OpenPopupMenu(parent))
            return FALSE;
    }
    // The click counts as used even when the button has gone in the meantime; there is just
    // nothing left to redraw.
    if (standing)
        RedrawWithShadow();
    return TRUE;
}

void CZynToolbarMenuButton::OnCancelMode()
{
    const StandingButton standing(*this);
    if (AfxGetSafeHwnd(m_pPopupMenu)) {
        CZynPopupMenu* menu = m_pPopupMenu;
        if (menu->InCommand())
            return; // it closes itself, and must hear until then when the button goes
        // Closing the submenus may destroy this menu as well. The handle is kept so that IsWindow
        // can tell, before the object is touched again.
        HWND hwndMenu = menu->m_hWnd;
        menu->CloseAllSubMenus();
        if (IsWindow(hwndMenu)) {
            menu->SaveState();
            // Detached first, so that CloseMenu does not come back to this button.
            menu->m_pParentButton = nullptr;
            menu->CloseMenu();
        }
        if (!standing)
            return;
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
    // The shadow lies outside the button, so the area is widened by its depth, at least by one
    // pixel. A button from 10 to 60 with a depth of 4 redraws 6 to 64, and with a depth of 0 it
    // redraws 9 to 61.
    const int depth = std::max(Theme().m_nMenuShadowDepth, 1);
    rect.InflateRect(depth, depth);
    m_pWndParent->RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_FRAME); // it may lie on the border
}

BOOL CZynToolbarMenuButton::OnClickUp()
{
    return FALSE;
}

BOOL CZynToolbarMenuButton::OnBeginDrag()
{
    if (AfxGetSafeHwnd(m_pPopupMenu)) {
        // SendMessage waits until the menu has handled the close, so the drag does not begin
        // before that.
        m_pPopupMenu->StopAnimation();
        m_pPopupMenu->SendMessage(WM_CLOSE);
    }
    return TRUE;
}

void CZynToolbarMenuButton::OnAfterDrop()
{
    CZynPopupMenuBar* menuBar = MenuBarOf(*this);
    CZynPopupMenu* menu = menuBar ? menuBar->GetPopupMenu() : nullptr;
    // Climbs from submenu to parent up to the topmost menu, which is the one that saves the state
    // after a drop.
    while (menu && menu->GetParentPopupMenu())
        menu = menu->GetParentPopupMenu();
    if (menu)
        menu->SaveState();
}

void CZynToolbarMenuButton::OnMouseMoveOverButton(CPoint point)
{
    // The rectangle is empty until OnDraw has drawn an arrow.
    if (!IsSplit() || m_rectArrow.IsRectEmpty() || MenuBarOf(*this))
        return;
    BOOL hot = m_rectArrow.PtInRect(point);
    if (hot == m_bArrowHot)
        return;
    m_bArrowHot = hot;
    // Other looks do not mark the arrow by itself, so there the new state is just noted.
    if (Theme().IsModernMenuButtonLook())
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
    // The kind of parent decides which parts are shown. On a menu bar the arrow needs a command
    // that also has items, and text is always on. On other bars an id of 0 or any items bring the
    // arrow. In a popup menu text replaces the image flag, and a split entry has an arrow as well.
    BOOL hasItems = !m_lstItems.IsEmpty();
    m_bTabbedText = FALSE;
    if (IsMenuBar(parent)) {
        m_bDrawArrow = m_nID != 0 && hasItems && m_nID != SubMenu;
        m_bText = TRUE;
        if (!HasCommand() && !m_bExtraWidth)
            m_bImage = FALSE;
    } else {
        m_bDrawArrow = m_nID == 0 || hasItems;
        if (IsOfClass(parent, "CZynPopupMenuBar")) {
            m_bTabbedText = m_bText = TRUE;
            m_bImage = FALSE;
            m_bDrawArrow |= HasSplitInPopup();
        }
    }
}

CSize CZynToolbarMenuButton::OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz)
{
    m_bHorz = horz;
    if (!m_bVisible)
        return CSize(0, 0);
    CZynDpiContextScope scope(m_pWndParent);
    const int gap = CZynCommonTools::ScaleByDpi(3, m_pWndParent);
    CZynPopupMenuBar* menuBar = MenuBarOf(*this);
    // Room for the arrow along the bar's direction, less the gap. With an arrow 9 pixels wide and
    // a gap of 3 it is 9 + 1 - 3 = 7.
    int extra = 0;
    if (menuBar)
        extra = (horz ? CZynCommonTools::GetTextWidth(m_pWndParent) : CZynCommonTools::GetTextHeight(m_pWndParent)) +
                1 - gap;
    else if (m_bDrawArrow)
        extra = (horz ? GetArrowSize().cx : GetArrowSize().cy) + 1 - gap;

    // A program without a frame has its keys in the menu's own text only.
    if (menuBar && GetKeyboardManager() && QueryHostFrame(m_pWndParent) && !IsSystemCommand(m_nID) && HasCommand() &&
        m_nID != GroupCaption) {
        CString shortcut;
        GetKeyboardShortcut(shortcut);
        // The old keys are cut off before the current ones are added, so repeated measuring does
        // not pile them up. "Copy\tCtrl+C" becomes "Copy" and then gets whatever the command's
        // shortcut is now, or stays without one.
        if (int tab = m_strText.Find(u'\t'); tab >= 0)
            m_strText = m_strText.Left(tab);
        if (!shortcut.IsEmpty())
            m_strText += u'\t' + shortcut;
    }
    // Captions are measured in the menu font, and the device context gets its former font back
    // afterwards.
    CFont* oldFont = m_nID == GroupCaption ? dc->SelectObject(GetMenuFont()) : nullptr;
    CSize size = CZynToolbarButton::OnCalculateSize(dc, defaultSize, horz);
    if (oldFont)
        dc->SelectObject(oldFont);

    if (menuBar) {
        // A drop-down list measures its entries itself, so none of the additions below apply to
        // them.
        if (auto* list = DYNAMIC_DOWNCAST(CZynDropDownList, menuBar->GetPopupMenu()))
            return list->MeasureItem(dc, this, size.cx, menuBar->GetRowHeight());
        size.cy = menuBar->GetRowHeight();
    }
    (horz ? size.cx : size.cy) += extra;
    if (menuBar) {
        // With a width of 80 so far, a default width of 22 and a gap of 3 the entry becomes 80 +
        // 22 + 6 = 108 wide. An arrow area of 16 makes it 124.
        size.cx += defaultSize.cx + 2 * gap;
        if (HasCommand() && m_strText.Find(u'\t') >= 0)
            size.cx += GetArrowAreaSize().cx; // beside its keys
        // A badge gets at least a square as high as the row.
        if (HasBadge() && !IsCustomizing())
            size.cx += std::max(size.cy, GetBadgeSize().cx);
    } else {
        (horz ? size.cx : size.cy) += 2 * Theme().GetMenuImageMargin() + Theme().GetMenuTextExtraOffset();
    }
    return size;
}

void CZynToolbarMenuButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize,
                                   BOOL highlight, BOOL border, BOOL grayDisabled)
{
    // Emptied first, since clicks and mouse moves are tested against them: an arrow that is no
    // longer drawn must not be hit.
    m_rectArrow.SetRectEmpty();
    m_rectSplit.SetRectEmpty();
    // Set while drawing for code that asks the button for it, and put back on each way out.
    const BOOL wasHighlighted = std::exchange(m_bHighlighted, highlight);
    if (MenuBarOf(*this)) {
        DrawMenuItem(dc, rect, images, customize, highlight, grayDisabled);
        m_bHighlighted = wasHighlighted;
        return;
    }
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const BOOL open = IsDroppedDown();
    // Unlike the style changes further down this one stays, as it happens before the style is
    // saved.
    if (m_bPaletteMode)
        m_nStyle &= ~UINT(Checked);
    FillBackground(dc, rect, highlight || open);

    CRect contentRect = rect;
    const int margin = manager->GetMenuImageMargin();
    contentRect.DeflateRect(horz ? margin : 0, horz ? 0 : margin);
    if (m_bDrawArrow) {
        CSize paddingSize = WantsExtraPadding() ? manager->GetButtonExtraPadding() : CSize(0, 0);
        CRect innerRect = rect;
        if (paddingSize != CSize(0, 0))
            innerRect.DeflateRect(paddingSize.cx / 2 + 1, paddingSize.cy / 2 + 1);
        CSize glyphSize = GetArrowSize();
        m_rectArrow = innerRect;
        if (horz) {
            // The arrow gets a quarter of the height, or its own width if that is more. For a
            // button from 0 to 60, 22 high, with a margin of 2, an arrow of 7 and no padding, that
            // is max(5, 7) = 7. The content ends at 58 - 7 = 51 and the arrow's area runs from 52
            // to 60.
            contentRect.right -= std::max<int>(rect.Height() / 4, paddingSize.cx + glyphSize.cx);
            m_rectArrow.left = contentRect.right + 1;
            if (paddingSize.cx)
                m_rectArrow.OffsetRect(1 - paddingSize.cx / 2, 0);
        } else {
            contentRect.bottom -= std::max<int>(rect.Width() / 4, glyphSize.cy + 1);
            m_rectArrow.top = contentRect.bottom + 1;
        }
    }

    // The base class draws from m_nStyle, so the style is altered for that call and restored after
    // it. A modern look shows neither checked nor pressed there. If the arrow was clicked, the
    // main part of a split button must not look pressed, while any other open button must.
    const UINT style = m_nStyle;
    const BOOL modern = manager->IsModernMenuButtonLook();
    if (modern)
        m_nStyle &= ~UINT(Checked | Pressed);
    else if (m_bDrawArrow && IsSplit() && m_bClickedOnMenu)
        m_nStyle &= ~UINT(Pressed);
    else if (open)
        m_nStyle |= Pressed;
    // The background is already filled, over the arrow too; the base class would fill the content
    // part again.
    const BOOL noBackground = std::exchange(m_bNoBackground, TRUE);
    CZynToolbarButton::OnDraw(dc, contentRect, images, horz, customize, highlight, border, grayDisabled);
    m_bNoBackground = noBackground;
    m_bHighlighted = highlight;
    m_nStyle = style;

    if (m_bDrawArrow)
        DrawArrow(dc, horz, customize, highlight);
    // Goes by the saved style, since m_nStyle may have lacked these bits during the call above.
    const BOOL down = (style & (Checked | Pressed)) || open;
    if (!customize && border && down) {
        if (!modern && IsSplit() && m_bDrawArrow && m_bClickedOnMenu) {
            // Closes the one pixel left between content and arrow, so that the two borders meet.
            // The main part gets the hot border and the clicked arrow the marked one.
            contentRect.right++;
            manager->DrawButtonBorder(dc, this, contentRect, Hot);
            manager->DrawButtonBorder(dc, this, m_rectArrow, Marked);
        } else {
            manager->DrawButtonBorder(dc, this, rect, Marked);
        }
    } else if (!customize && border && highlight && !(style & (Disabled | Indeterminate))) {
        manager->DrawButtonBorder(dc, this, rect, Hot);
    }
    m_bHighlighted = wasHighlighted;
}

void CZynToolbarMenuButton::DrawArrow(CDC* dc, BOOL horz, BOOL customize, BOOL highlight)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const BOOL pressed = IsPressed() || IsDroppedDown();
    CRect rect = m_rectArrow;
    if ((IsPressed() || IsChecked()) && !manager->IsModernMenuButtonLook())
        rect.OffsetRect(1, 1);
    // A strip two pixels wide parts the arrow from the main part of a split button. It is left out
    // once the arrow was clicked, because OnDraw may then give the two parts borders of their own.
    if ((highlight || pressed) && IsSplit() && !m_bClickedOnMenu && !customize) {
        CRect lineRect = m_rectArrow;
        if (horz) {
            lineRect.right = lineRect.left + 2;
            lineRect.DeflateRect(0, 1);
        } else {
            lineRect.bottom = lineRect.top + 2;
            lineRect.DeflateRect(1, 0);
        }
        manager->DrawMenuButtonBorder(dc, this, lineRect, highlight || pressed ? Hot : Normal, horz);
    }
    int glyph = horz ? manager->GetDropArrowGlyph(FALSE) : int(CZynGlyphImages::Right);
    int variant;
    // The order matters: a disabled button is gray even in high contrast, and high contrast goes
    // before the theme's choice.
    if (IsDisabled() && !customize)
        variant = CZynGlyphImages::Gray;
    else if (SystemInfo().IsHighContrastMode())
        variant = CZynGlyphImages::VariantForBackground(
            ReadableColor(dc, rect,
                          manager->GetToolbarButtonTextColor(this, highlight ? Hot
                                                                   : pressed ? Marked
                                                                             : Normal)),
            TRUE);
    else
        variant = manager->GetMenuButtonArrowStyle(this, highlight, pressed, FALSE);
    // In a dialog the ground may be another than that of the theme's bars.
    if (variant == CZynGlyphImages::Base && !highlight && !pressed)
        variant = CZynGlyphImages::VariantForBackground(GroundColor(dc, rect.CenterPoint()));
    CZynGlyphImages::DrawCentered(dc, glyph, rect, variant, SystemInfo().m_bLargeGlyphs ? GetArrowSize() : CSize(0, 0));
}

int CZynToolbarMenuButton::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    int width = CZynToolbarButton::OnDrawOnCustomizeList(dc, rect, selected);
    // The mark is drawn at the right end of the rectangle and does not add to the width returned.
    if (!m_lstItems.IsEmpty() || m_nID == 0 || HasSplitInPopup()) {
        CRect arrowRect = rect;
        arrowRect.left = arrowRect.right - CZynGlyphImages::GetSize().cx;
        if (CZynVisualManager::m_bToolbarLookInLists)
            Theme().DrawMenuButtonDropArrow(dc, rect, selected);
        else
            CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::LargeRight, arrowRect,
                                          selected ? CZynGlyphImages::White : CZynGlyphImages::Own2);
    }
    return width;
}

// --- What others ask of it

BOOL CZynToolbarMenuButton::CanBeHidden() const
{
    // Commands stay, and so does an empty menu that is allowed to open. Otherwise a menu can go
    // when nothing in it would show: with a separator and two hidden commands the answer is TRUE,
    // and one command that is not hidden makes it FALSE.
    if ((m_lstItems.IsEmpty() && IsEmptyMenuAllowed()) || HasCommand())
        return FALSE;
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;) {
        auto* item = static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos));
        // Submenus are asked the same question in turn, and separators never keep a menu visible.
        bool shown = item->m_nID == SubMenu ? !item->CanBeHidden()
                                            : item->m_nID != 0 && !CZynToolBar::m_lstHiddenCommands.Find(item->m_nID);
        if (shown)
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
    // The badge is at least as wide as the button is high: 16 becomes 22 on a button 22 high. A
    // size of zero means no badge and stays zero.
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
        if (CZynLibraryFrame* frame = CZynLibraryFrame::Around(m_pWndParent))
            return frame->GetMenuButtonDescription(const_cast<CZynToolbarMenuButton*>(this), text);
    return CZynToolbarButton::GetCustomDescription(text);
}

BOOL CZynToolbarMenuButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    CZynToolbarButton::FillAccessibilityData(window, data);
    CZynPopupMenuBar* menuBar = MenuBarOf(*this);
    // Assigned, not added, so the state that the base class found is dropped; checked and disabled
    // are put in again below.
    data.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_FOCUSED;
    if (auto* list = menuBar ? DYNAMIC_DOWNCAST(CZynDropDownList, menuBar->GetPopupMenu()) : nullptr) {
        data.m_strDescription = u"ZynToolbarMenuButton(list)";
        data.m_strDefaultAction = u"Press";
        data.m_nRole = m_nID == GroupCaption ? ROLE_SYSTEM_GROUPING : ROLE_SYSTEM_LISTITEM;
        // A caption cannot be chosen or focused, so it has no state at all.
        if (m_nID == GroupCaption)
            data.m_nState = 0;
        else if (list->GetHighlightedMenuButton() == this)
            data.m_nState |= STATE_SYSTEM_SELECTED;
        return TRUE;
    }
    data.m_nRole = ROLE_SYSTEM_MENUITEM;
    data.m_strDescription = u"ZynToolbarMenuButton";
    // An entry of a popup menu without a submenu runs its command; everything else opens
    // something.
    data.m_strDefaultAction = menuBar && !IsSubMenu() ? u"Execute" : u"Open";
    if (IsChecked())
        data.m_nState |= STATE_SYSTEM_CHECKED;
    if (IsDisabled())
        data.m_nState |= STATE_SYSTEM_UNAVAILABLE;
    return TRUE;
}

IAccessible* CZynToolbarMenuButton::GetAccessibleObject()
{
    IAccessible* object = nullptr;
    // Null while no menu is open. The object comes with a reference that the caller must release.
    if (AfxGetSafeHwnd(m_pPopupMenu))
        AccessibleObjectFromWindow(m_pPopupMenu->m_hWnd, DWORD(OBJID_CLIENT), IID_IAccessible,
                                   reinterpret_cast<void**>(&object));
    return object;
}

BOOL CZynToolbarMenuButton::MatchesSearch(const CStringArray& words, SearchResults& results, const CString& prefix,
                                          int maximum)
{
    // Items go before the button itself, with the path to them in the prefix, such as "File |
    // Recent | ". An item that answers TRUE ends the search at once.
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;) {
        auto* item = static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos));
        if (item->MatchesSearch(words, results, prefix + m_strText + u" | ", maximum))
            return TRUE;
    }
    return CZynToolbarButton::MatchesSearch(words, results, prefix, maximum);
}

BOOL CZynToolbarMenuButton::AddToSearchResults(const CString& prefix, SearchResults& results, int maximum)
{
    // Only entries without items are added themselves. A menu "Insert" with "Picture" and "Table"
    // gives two results, both with the prefix "Insert | ", and none for "Insert".
    if (m_lstItems.IsEmpty())
        return CZynToolbarButton::AddToSearchResults(prefix, results, maximum);
    for (POSITION pos = m_lstItems.GetHeadPosition(); pos;)
        if (static_cast<CZynToolbarButton*>(m_lstItems.GetNext(pos))
                ->AddToSearchResults(prefix + m_strText + u" | ", results, maximum))
            return TRUE;
    return FALSE;
}
