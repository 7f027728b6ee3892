/*
 * Turns the items of a Windows menu into toolbar buttons that a popup menu shows as its rows, and
 * turns such buttons back into a menu. An import first lets the menu's owner update the menu, then
 * filters the items and creates the buttons. Measuring comes next: it stores the column widths
 * that the layout then reads, so the two must agree on which buttons take room. Much of the
 * behaviour depends on the popup menu around the bar, looked up through the parent window; without
 * one the bar falls back to what a plain toolbar does or to general settings.
 */
#include "menus/ZynPopupMenuBar.h"

#include "app/ZynWorkspace.h"
#include "bars/ZynMiniFrameWnd.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"
#include "drawing/ZynSelectors.h"
#include "menus/OpensMenu.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTearOffIds.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynPopupMenuBar, CZynToolBar, VERSIONABLE_SCHEMA | 1)

CZynPopupMenuBar::CZynPopupMenuBar()
{
    m_bMenuMode = TRUE;
    m_bDropTarget = FALSE;
}

BOOL CZynPopupMenuBar::Create(CWnd* parent, DWORD style, UINT id)
{
    return CZynToolBar::Create(parent, style, id);
}

CZynPopupMenu* CZynPopupMenuBar::GetPopupMenu() const
{
    // GetParent needs a window, hence the test of m_hWnd. The result is null before the window
    // exists and when the parent isn't a popup menu, so callers have to test it.
    return m_hWnd ? DYNAMIC_DOWNCAST(CZynPopupMenu, GetParent()) : nullptr;
}

// A second click on a toolbar's button does; submenus stay.
BOOL CZynPopupMenuBar::ClosesByOwnerClick() const
{
    CZynPopupMenu* menu = GetPopupMenu();
    return menu && !menu->GetParentPopupMenu();
}

// --- Items

struct CZynPopupMenuBar::MenuItem {
    // A snapshot of one menu position. The id is 0 for a separator, SubMenu for an item that opens
    // a menu, and the command otherwise.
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
        // The structure starts zeroed, so that a failed query leaves the data 0 and the type
        // without the separator flag.
        MENUITEMINFO info{};
        info.cbSize = sizeof info;
        info.fMask = MIIM_DATA | MIIM_FTYPE;
        GetMenuItemInfoW(menu, UINT(position), TRUE, &info);
        data = info.dwItemData;
        // Windows reports UINT(-1) as the id of an item with a submenu, so it is replaced here. A
        // separator may carry an id of its own and is forced to 0, which IsSeparator relies on.
        if (subMenu)
            id = CZynToolbarMenuButton::SubMenu;
        else if (info.fType & MFT_SEPARATOR)
            id = 0;
    }
    // An item with words but the id 0 counts as a separator too, as the type isn't kept.
    bool IsSeparator() const { return id == 0 && !subMenu; }
};

BOOL CZynPopupMenuBar::IsShown(const MenuItem& item, BOOL showAllCommands) const
{
    // One reason is enough to show an item. It is left out when the recently used mode is on,
    // nothing asks for the full menu, it opens no submenu and its command is rarely used.
    return m_bTrackingMenu || showAllCommands || CZynPopupMenu::m_bShowAllCommands ||
           !CZynPopupMenu::m_bRecentlyUsedMenus || item.subMenu || !IsCommandRarelyUsed(item.id);
}

CZynToolbarButton* CZynPopupMenuBar::CreateItem(const MenuItem& item) const
{
    CString text = item.text;
    // Parse gets a copy of the text, as the item is const, and that copy becomes the button's
    // text. ExportToMenu puts the id back into the text with Build.
    UINT tearOffID = item.subMenu && GetTearOffIds() ? CZynTearOffIds::Parse(text) : 0;
    int image = item.subMenu ? -1 : GetCmdImage(item.id, FALSE);
    BOOL userImage = FALSE;
    // What the user picked for the item comes first.
    int own = item.subMenu ? -1 : GetCommandManager()->GetMenuUserImage(item.id);
    // The images of the user are the last resort as well. If the item has no picked image and
    // GetCmdImage gives 12 for FALSE, image 12 is used; if that gives -1 but 3 for TRUE, the
    // button gets 3 as a user image. Items with a submenu stay at -1.
    if (own < 0 && image < 0 && !item.subMenu)
        own = GetCmdImage(item.id, TRUE);
    if (own >= 0) {
        image = own;
        userImage = TRUE;
    }
    CZynToolbarButton* button;
    // The class of the button matters later: import and export tell a menu row from a palette
    // image by whether it is a CZynToolbarMenuButton.
    if (m_bPaletteMode) {
        button = new CZynToolbarButton(item.id, image, text, userImage);
        button->m_bImage = TRUE;
        button->m_bText = FALSE;
    } else {
        auto* menuButton = new CZynToolbarMenuButton(item.id, item.subMenu, image, text, userImage);
        menuButton->SetTearOffId(tearOffID);
        menuButton->m_bRadio = (item.state & MFT_RADIOCHECK) != 0;
        button = menuButton;
    }
    button->m_dwItemData = item.data;
    // Windows has two flags for an item that can't be chosen; either one disables the button.
    if (item.state & (MF_GRAYED | MF_DISABLED))
        button->m_nStyle |= CZynToolbarButton::Disabled;
    if (item.state & MF_CHECKED)
        button->m_nStyle |= CZynToolbarButton::Checked;
    if (item.state & MF_MENUBREAK)
        button->m_nStyle |= CZynToolbarButton::ColumnBreak;
    // The caller owns the new button until it has been inserted into a bar.
    return button;
}

// Replaces the bar's content with the items of the menu. If the handle is no menu, before or after
// the owner was asked, the result is FALSE and the bar stays empty.
BOOL CZynPopupMenuBar::ImportFromMenu(HMENU menu, BOOL showAllCommands)
{
    RemoveAllButtons();
    // Reset together with the buttons, so that nothing that was pending for the old items carries
    // over to the new ones.
    m_pPendingOpen = m_pDelayedClose = nullptr;
    m_bAllShown = TRUE;
    m_hiddenMnemonics.clear();
    if (!IsMenu(menu))
        return FALSE;

    // The application brings the menu up to date first.
    CZynPopupMenu* popupMenu = GetPopupMenu();
    if (CWnd* owner = popupMenu ? popupMenu->GetMenuOwner() : nullptr) {
        int index = 0;
        // WM_INITMENUPOPUP carries the position of the item that opened the menu. A button that
        // isn't found counts as position 0, since a negative number would garble the packed
        // parameter.
        if (CZynToolBar* bar = popupMenu->GetParentToolBar())
            index = std::max(bar->ButtonToIndex(popupMenu->m_pParentButton), 0);
        // What the program has added to a window's own menu isn't a command of the frame, which would turn it grey.
        const BOOL isSystemMenu = popupMenu->m_bTracking && GetMenuState(menu, SC_CLOSE, MF_BYCOMMAND) != UINT(-1);
        // SendMessage returns after the owner has handled the message, so the items counted below
        // are the updated ones.
        owner->SendMessage(WM_INITMENUPOPUP, WPARAM(menu), MAKELPARAM(index, isSystemMenu));
        // The handler may have destroyed the menu, so the handle is tested again before it is
        // read.
        if (!IsMenu(menu))
            return FALSE;
    }

    const int count = GetMenuItemCount(menu);
    // Rounds to the nearest number of images per row: 8 items in 3 rows give (8 + 1) / 3 = 3, so
    // rows end after the third and sixth item. The result is at least 1 in palette mode, as it is
    // a divisor below.
    const int perRow = m_bPaletteMode ? std::max((count + m_nPaletteRows / 2) / std::max(m_nPaletteRows, 1), 1) : 0;
    BOOL wantsSeparator = FALSE;
    for (int i = 0; i < count; ++i) {
        MenuItem item(menu, i);
        if (item.IsSeparator()) {
            // A separator is just noted here and inserted before the next item that is shown. From
            // A, separator, left-out B, separator, C come A, one separator and C; a leading or
            // trailing separator never gets in.
            wantsSeparator = GetCount() > 0 && !m_bPaletteMode;
            continue;
        }
        if (!IsShown(item, showAllCommands)) {
            // Commands that are hidden anyway don't count as left out: they neither clear
            // m_bAllShown nor leave their mnemonic behind.
            if (!IsHiddenCommand(item.id)) {
                m_bAllShown = FALSE;
                // Remembers which command a key would have reached. If two left-out items share a
                // mnemonic, the later one replaces the earlier.
                if (UINT mnemonic = CZynToolbarButton::GetTextMnemonic(item.text))
                    m_hiddenMnemonics[mnemonic] = item.id;
            }
            continue;
        }
        if (std::exchange(wantsSeparator, FALSE))
            InsertSeparator();
        CZynToolbarButton* button = CreateItem(item);
        // A negative index means that the bar didn't take the button, which therefore still has to
        // be deleted here.
        if (InsertButtonObject(button) < 0) {
            delete button;
            continue;
        }
        // A menu row shows an image if it has one. The other branch is reached by palette images
        // alone, for which perRow is at least 1; it is 0 for ordinary menus.
        if (auto* menuButton = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button))
            menuButton->m_bImage = menuButton->GetImage() >= 0;
        else
            button->m_bWrap = i > 0 && (i + 1) % perRow == 0;
    }
    // Asks for the id, not the position, and accepts disabled items too. Windows answers -1 for
    // none, stored as 0, which MeasureItem and ExportToMenu take as no default item.
    m_nDefaultItem = GetMenuDefaultItem(menu, FALSE, GMDI_USEDISABLED);
    if (m_nDefaultItem == UINT(-1))
        m_nDefaultItem = 0;
    return TRUE;
}

// Builds a new popup menu from the current buttons and hands it to the caller, who has to destroy
// it. The result is null if the menu can't be created. Items go in with their text and id; check
// marks, greying and item data don't go along.
HMENU CZynPopupMenuBar::ExportToMenu() const
{
    CMenu menu;
    if (!menu.CreatePopupMenu())
        return nullptr;
    for (int i = 0; i < GetCount(); ++i) {
        CZynToolbarButton* button = GetButton(i);
        auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button);
        if (button->IsSeparator()) {
            menu.AppendMenu(MF_SEPARATOR);
        } else if (item && item->IsSubMenu()) {
            CString text = item->m_strText;
            if (item->GetTearOffId())
                CZynTearOffIds::Build(item->GetTearOffId(), text);
            const UINT wrap = item->m_nStyle & CZynToolbarButton::ColumnBreak ? UINT(MF_MENUBREAK) : 0;
            // Once appended, the submenu belongs to the new menu and goes with it. If the button
            // can't create one, the item is left out.
            if (HMENU subMenu = item->CreateMenu())
                menu.AppendMenu(MF_POPUP | wrap, UINT_PTR(subMenu), text);
        } else if (item && !DYNAMIC_DOWNCAST(CZynShowAllButton, item)) {
            menu.AppendMenu(MF_STRING, item->m_nID, item->m_strText);
        } else if (!item && !button->m_bLocked) { // an image of a palette, or a field; no cell of a colour menu
            // A button without text takes its tooltip, because the exported item is shown as
            // words.
            menu.AppendMenu(MF_STRING, button->m_nID,
                            button->m_strText.IsEmpty() ? CZynCommonTools::LoadTooltipText(button->m_nID)
                                                        : button->m_strText);
        }
    }
    if (m_nDefaultItem)
        SetMenuDefaultItem(menu.m_hMenu, m_nDefaultItem, FALSE);
    // Without Detach the local CMenu would destroy the menu on return.
    return menu.Detach();
}

// Rebuilds m_OrigButtons, the list of original items, from a menu resource. Without a workspace or
// with smart update off, the old list stays as it is.
BOOL CZynPopupMenuBar::BuildDefaultItems(UINT menuResId)
{
    if (!GetWorkspace() || !GetWorkspace()->m_bResourceSmartUpdate)
        return FALSE;
    // The list owns its buttons. They are deleted before the resource is loaded, so a failed load
    // returns FALSE with the list empty.
    while (!m_OrigButtons.IsEmpty())
        delete m_OrigButtons.RemoveHead();
    CMenu menu;
    // The top level of a menu resource is a bar; the items wanted here are in its first popup.
    CMenu* popup = menu.LoadMenu(menuResId) ? menu.GetSubMenu(0) : nullptr;
    if (!popup)
        return FALSE;
    for (int i = 0; i < int(popup->GetMenuItemCount()); ++i) {
        MenuItem item(popup->m_hMenu, i);
        CZynToolbarButton* button;
        if (item.IsSeparator()) {
            button = new CZynToolbarButton;
            button->m_nStyle = CZynToolbarButton::Separator;
        } else if (item.subMenu) {
            button = new CZynToolbarMenuButton(item.id, item.subMenu, -1, item.text);
        } else {
            button = new CZynToolbarButton(item.id, -1, item.text);
        }
        m_OrigButtons.AddTail(button);
    }
    return TRUE;
}

// --- Measures

CSize CZynPopupMenuBar::GetCurrentMenuImageSize() const
{
    // A toolbar with locked images has sizes of its own, which are scaled to the screen unless it
    // opts out. Without such an owner the general menu image size applies.
    if (!m_pImageOwner || !m_pImageOwner->m_bLocked)
        return GetMenuImageSize(this);
    CSize size = m_pImageOwner->m_LockedSizes.m_image;
    if (!m_pImageOwner->m_bLockedNoDpiScaling)
        size = CSize(CZynCommonTools::ScaleByDpi(size.cx, this), CZynCommonTools::ScaleByDpi(size.cy, this));
    return size;
}

CSize CZynPopupMenuBar::GetItemImageSize() const
{
    // Large images apply if either this bar or the general option asks for them. The scope object
    // has to stay alive during the call below, which reads the option.
    CZynValueScope large(m_Options.m_bWantLargeMenuImages, m_bLargeMenuItems || m_Options.m_bWantLargeMenuImages);
    return GetCurrentMenuImageSize();
}

CSize CZynPopupMenuBar::GetEmptyMenuSize() const
{
    return CSize(CZynCommonTools::ScalePointByDpi(50, 20, this));
}

// With hidden commands go the separators that would begin or end the menu, or follow another one.
BOOL CZynPopupMenuBar::TakesNoRoom(POSITION position) const
{
    auto buttonAt = [this](POSITION at) { return static_cast<CZynToolbarButton*>(m_Buttons.GetAt(at)); };
    // Other buttons, and separators while commands aren't being hidden, take no room just when
    // they are hidden commands themselves.
    if (!buttonAt(position)->IsSeparator() || !m_Options.m_bHideCommands)
        return IsHiddenCommandButton(buttonAt(position));
    // Forwards the search stops at a separator, backwards it passes over them, so of several in a
    // row the last one stays. In Cut, separator, hidden command, separator, Paste the first finds
    // the second and goes; the second finds Paste after it and Cut before it and stays.
    POSITION next = position, previous = position;
    do
        m_Buttons.GetNext(next);
    while (next && IsHiddenCommandButton(buttonAt(next)));
    do
        m_Buttons.GetPrev(previous);
    while (previous && (buttonAt(previous)->IsSeparator() || IsHiddenCommandButton(buttonAt(previous))));
    return !next || buttonAt(next)->IsSeparator() || !previous;
}

int CZynPopupMenuBar::GetGutterWidth() const
{
    if (m_bNoImageColumn)
        return 0;
    // With an image 16 wide and a margin of 2 this is 16 + 4 + 2 = 22, or 44 in a menu whose style
    // is 0. The inner margin is added after the doubling.
    int width = GetItemImageSize().cx + 2 * Theme().GetMenuImageMargin() + 2;
    if (CZynPopupMenu* menu = GetPopupMenu(); menu && menu->m_nStyle == 0)
        width *= 2;
    return width + m_nInnerMargin;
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
    // One pixel more on either side of the image, and never lower than a line of text: a 16 by 16
    // image beside text 20 high gives a cell of 18 by 20.
    CSize size = GetItemImageSize() + CSize(2, 2);
    size.cy = std::max<int>(size.cy, CZynCommonTools::GetTextHeight(this));
    return size;
}

// Expects the menu's font to be selected in the device context already. The default item is
// measured in its own font, and the earlier one is put back afterwards.
CSize CZynPopupMenuBar::MeasureItem(CDC* dc, CZynToolbarButton* button, CSize cellSize) const
{
    auto* menuButton = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button);
    const BOOL isDefault = menuButton && m_nDefaultItem && button->m_nID == m_nDefaultItem;
    CFont* oldFont = isDefault ? dc->SelectObject(menuButton->GetMenuFont()) : nullptr;
    CSize size = button->OnCalculateSize(dc, cellSize, TRUE);
    if (oldFont)
        dc->SelectObject(oldFont);
    // A tab divides the label from the shortcut, and the gap between the two needs some width too.
    if (button->m_strText.Find(u'\t') > 0)
        size.cx += CZynCommonTools::ScaleByDpi(10, this);
    return size;
}

// Computes the size the menu needs and, on the way, fills m_columnWidths for LayoutButtons. If no
// item is shown, the widths stay empty and the layout uses one column.
CSize CZynPopupMenuBar::GetPopupBarSize(BOOL vertical)
{
    if (m_bPaletteMode)
        return CZynToolBar::GetPopupBarSize(vertical);
    CZynDpiContextScope scope(this);
    CClientDC dc(this);
    CFont* oldFont = SelectDefaultFont(&dc);
    const CSize cellSize = GetImageCell();

    // The columns and their heights
    m_columnWidths.clear();
    CSize size(0, 0);
    int width = 0, height = 0;
    BOOL anyShown = FALSE;
    for (POSITION position = m_Buttons.GetHeadPosition(); position;) {
        const BOOL takesNoRoom = TakesNoRoom(position);
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(position));
        if (takesNoRoom)
            continue;
        // A break before the first shown item is ignored, as it would leave an empty column. While
        // customizing, everything stands in one column, as in LayoutButtons.
        if ((button->m_nStyle & CZynToolbarButton::ColumnBreak) && !m_bCustomizeMode && anyShown) {
            m_columnWidths.push_back(width);
            size.cx += width + 1;
            width = height = 0;
        }
        if (button->IsSeparator()) {
            height += GetSeparatorHeight();
        } else {
            CSize itemSize = MeasureItem(&dc, button, cellSize);
            // Notes whether the text fits into the allowed width, less the two pixels that are
            // added around the columns below. A limit of -1 means none.
            button->m_bWholeText = m_nMaxWidth == -1 || itemSize.cx <= m_nMaxWidth - 2;
            width = std::max<int>(width, itemSize.cx);
            height += m_bUniformRows ? GetRowHeight() : itemSize.cy;
            anyShown = TRUE;
        }
        size.cy = std::max<int>(size.cy, height);
    }
    if (oldFont)
        dc.SelectObject(oldFont);
    if (!anyShown)
        return GetEmptyMenuSize();
    // One pixel on each side, to which the layout's start one pixel down corresponds. Columns of
    // 100 and 80 give 101 + 82 = 183.
    size += CSize(width + 2, 2);
    // The last column takes up the difference. With columns of 100 and 80 and a limit of 150, the
    // 33 pixels too many bring it down to 47; with a minimum of 200 it grows to 97. The minimum is
    // applied second and so wins if the two conflict.
    if (m_nMaxWidth != -1 && size.cx > m_nMaxWidth) {
        width -= size.cx - m_nMaxWidth;
        size.cx = m_nMaxWidth;
    }
    if (size.cx < m_nMinWidth) {
        width += m_nMinWidth - size.cx;
        size.cx = m_nMinWidth;
    }
    m_columnWidths.push_back(width);
    // The inner margins come on top of the limits, so the result may be wider than m_nMaxWidth by
    // twice the margin.
    return size + CSize(2 * m_nInnerMargin, 2 * m_nInnerMargin);
}

// Places the buttons below each other, column by column, within the window's present size. The
// widths come from the last GetPopupBarSize, so a change of the items needs a new measurement
// first.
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
    CFont* oldFont = SelectDefaultFont(&dc);
    const CSize cellSize = GetImageCell();
    CZynPopupMenu* menu = GetPopupMenu();
    const int rowHeight = m_bListMode && menu ? menu->GetMenuItemHeight() : GetRowHeight();

    CRect clientRect;
    GetClientRect(clientRect);
    clientRect.DeflateRect(m_nInnerMargin, m_nInnerMargin);
    const int top = clientRect.top + 1;
    CRect columnRect = clientRect;
    size_t column = 0;
    const BOOL oneColumn = m_columnWidths.size() < 2 || m_bCustomizeMode;
    if (!oneColumn)
        columnRect.right = columnRect.left + m_columnWidths[0];
    int y = top;
    for (POSITION position = m_Buttons.GetHeadPosition(); position;) {
        const BOOL takesNoRoom = TakesNoRoom(position);
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(position));
        button->m_bWrap = FALSE; // from an earlier layout as a toolbar
        if (takesNoRoom) {
            // An empty rectangle keeps a button that takes no room from holding on to its place in
            // an earlier layout.
            button->SetRect(CRect(0, 0, 0, 0));
            continue;
        }
        // The test of the column index keeps more breaks than measured columns from reading past
        // the end of the widths.
        if ((button->m_nStyle & CZynToolbarButton::ColumnBreak) && !oneColumn && y > top &&
            column + 1 < m_columnWidths.size()) {
            columnRect.left = columnRect.right + 1;
            columnRect.right = columnRect.left + m_columnWidths[++column];
            // The last column reaches to the edge, so that its rows fill a window wider than
            // measured.
            if (column + 1 == m_columnWidths.size())
                columnRect.right = clientRect.right;
            y = top;
        }
        int height = rowHeight;
        if (button->IsSeparator())
            height = GetSeparatorHeight();
        else if (!m_bUniformRows)
            height = MeasureItem(&dc, button, cellSize).cy;
        button->SetRect(CRect(columnRect.left, y, columnRect.right, y + height));
        y += height;
    }
    if (oldFont)
        dc.SelectObject(oldFont);
    // Scrolling moves the finished layout up until the first visible row stands at the top. If
    // that row was laid out at 61 and the top is 1, the buttons move up by 60.
    if (CZynToolbarButton* first = m_nFirstRow > 0 ? GetButton(m_nFirstRow) : nullptr) {
        const int hidden = first->m_rect.top - top;
        for (POSITION position = m_Buttons.GetHeadPosition(); position;) {
            auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(position));
            button->SetRect(button->m_rect - CPoint(0, hidden));
        }
    }
    UpdateMnemonics();
}

// As a control it may lie in a pane that floats, which isn't its own frame.
static bool IsTornOff(CZynPopupMenuBar& bar)
{
    return bar.GetParentDockBar() || DYNAMIC_DOWNCAST(CZynMiniFrameWnd, bar.GetParent());
}

void CZynPopupMenuBar::AdjustSizeImmediate(BOOL recalc)
{
    if (!m_hWnd)
        return;
    if (IsTornOff(*this))
        return CZynToolBar::AdjustSizeImmediate(recalc);
    LayoutButtons();
    RedrawWindow();
    // While customizing, items come and go in an open menu, so its window has to follow the new
    // layout.
    if (CZynPopupMenu* menu = GetPopupMenu(); menu && m_bCustomizeMode)
        menu->RecalcLayout();
}

// In a menu, or as a control, it is as large as whoever shows it wants.
void CZynPopupMenuBar::FitToFixedLayout(BOOL recalc)
{
    if (IsTornOff(*this))
        CZynToolBar::FitToFixedLayout(recalc);
}

// --- Drawing

CFont* CZynPopupMenuBar::SelectDefaultFont(CDC* dc)
{
    // Returns the font that was selected before; the caller has to select it again before the
    // device context goes away.
    CZynPopupMenu* menu = GetPopupMenu();
    CFont* font = menu ? menu->GetMenuFont() : nullptr;
    return dc->SelectObject(font ? font : CZynCommonTools::GetRegularFont(this));
}

// A scrolled menu shows whole items only.
BOOL CZynPopupMenuBar::IsCutOff(const CZynToolbarButton* button) const
{
    CZynPopupMenu* menu = GetPopupMenu();
    if (!menu || !menu->IsScrollable() || m_bPaletteMode)
        return FALSE;
    CRect clientRect;
    GetClientRect(clientRect);
    // In a window 100 high, an item from 90 to 110 is neither drawn nor found by HitTest, so a
    // half-visible row can't be clicked.
    return button->m_rect.bottom > clientRect.bottom;
}

BOOL CZynPopupMenuBar::DrawButton(CDC* dc, CZynToolbarButton* button, CZynImageStrip* images, BOOL highlight,
                                  BOOL disabledImages)
{
    // TRUE, as a row left out on purpose isn't a failure to draw.
    if (IsCutOff(button))
        return TRUE;
    if (highlight && IsField(button)) { // by a key: the mouse shows by itself where it is
        CPoint mouse;
        ::GetCursorPos(&mouse);
        ScreenToClient(&mouse);
        COLORREF textColor = NoColor;
        if (const CRect rect = button->GetRect(); !rect.PtInRect(mouse))
            Theme().DrawMenuItemHighlight(dc, button, rect, textColor);
    }
    return CZynToolBar::DrawButton(dc, button, images, highlight, disabledImages);
}

int CZynPopupMenuBar::HitTest(CPoint point) const
{
    const int hit = CZynToolBar::HitTest(point);
    return hit >= 0 && IsCutOff(GetButton(hit)) ? -1 : hit;
}

void CZynPopupMenuBar::DrawSeparator(CDC* dc, const CRect& rect, BOOL horz)
{
    CZynToolBar::DrawSeparator(dc, rect, horz && m_bPaletteMode); // between items that stand below each other
}

// In a menu that shows everything, the items that it would have left out lie on a ground of their own.
void CZynPopupMenuBar::OnFillBackground(CDC* dc)
{
    CZynPopupMenu* menu = GetPopupMenu();
    if (m_bCustomizeMode || m_bPaletteMode || !CZynPopupMenu::m_bRecentlyUsedMenus || !menu ||
        !menu->IsRecentlyUsedOnly())
        return;
    CRect runRect(0, 0, 0, 0), separatorRect(0, 0, 0, 0);
    // Runs one step past the last button, so that a run reaching the end of the menu is drawn as
    // well. A separator doesn't end a run, which may go on with the next rarely used item.
    for (int i = 0; i <= GetCount(); ++i) {
        const CZynToolbarButton* button = i < GetCount() ? GetButton(i) : nullptr;
        if (button && button->IsSeparator()) {
            separatorRect = button->m_rect;
        } else if (button && button->HasCommand() && IsCommandRarelyUsed(button->m_nID)) {
            if (!runRect.IsRectEmpty())
                runRect |= separatorRect;
            runRect |= button->m_rect;
        } else {
            if (!runRect.IsRectEmpty())
                Theme().DrawEmbeddedPaletteBorder(dc, runRect);
            runRect.SetRectEmpty();
        }
    }
}

void CZynPopupMenuBar::SetButtonStyle(int index, UINT style)
{
    CZynToolbarButton* button = GetButton(index);
    if (!button || button->m_nStyle == style)
        return;
    // Holds the bits that differ. A change of Pressed alone needs no repaint in a menu; a change
    // of Checked alone repaints the gutter, where the mark is, and other changes repaint the whole
    // row.
    const UINT changed = button->m_nStyle ^ style;
    button->SetStyle(style);
    if (changed == CZynToolbarButton::Pressed || !m_hWnd)
        return;
    CRect rect = button->GetRect();
    if (changed == CZynToolbarButton::Checked && !m_bPaletteMode) {
        rect.right = rect.left + GetGutterWidth();
        rect.InflateRect(2, 2);
    }
    InvalidateRect(rect);
}

// --- Tips, prompts and screen readers

// The items of a menu are words already; a few have more to say.
INT_PTR CZynPopupMenuBar::OnToolHitTest(CPoint point, TOOLINFO* ti) const
{
    const CZynToolbarButton* button = GetButton(HitTest(point));
    CString text;
    // The text is fetched just to learn whether there is one. Outside palettes, a point on no
    // button or on one without a tip of its own gives -1, so no tip appears.
    if (!m_bPaletteMode && !(button && button->GetCustomToolTipText(text)))
        return -1;
    return CZynToolBar::OnToolHitTest(point, ti);
}

BOOL CZynPopupMenuBar::GetMessageString(UINT id, CString& message) const
{
    CZynPopupMenu* menu = GetPopupMenu();
    // Climbs from a submenu to the outermost menu, since the toolbar it was opened from answers
    // for the prompts of the whole chain.
    while (menu && menu->GetParentPopupMenu())
        menu = menu->GetParentPopupMenu();
    if (CZynToolBar* bar = menu ? menu->GetParentToolBar() : nullptr)
        return bar->GetMessageString(id, message);
    return CZynToolBar::GetMessageString(id, message);
}

void CZynPopupMenuBar::ShowCommandMessageString(UINT id)
{
    CZynPopupMenu* menu = GetPopupMenu();
    // The id 0 and those from 0xFFFFFF00 up, such as UINT(-1), aren't commands with a prompt; the
    // idle message replaces the previous one instead.
    if (CWnd* owner = menu ? menu->GetMenuOwner() : nullptr)
        owner->SendMessage(WM_SETMESSAGESTRING, id && id < 0xFFFFFF00 ? id : AFX_IDS_IDLEMESSAGE);
}

HRESULT CZynPopupMenuBar::get_accName(VARIANT child, BSTR* name)
{
    if (!name)
        return E_INVALIDARG;
    if (child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return CZynToolBar::get_accName(child, name);
    CZynPopupMenu* menu = GetPopupMenu();
    CString shownName = menu && menu->m_pParentButton ? menu->m_pParentButton->m_strText : CString();
    // The shortcut is cut off before the translation, which gets the label alone. If the
    // translation changes nothing, "Save &As", a tab and "F12" become "Save_As".
    if (int tab = shownName.Find(u'\t'); tab >= 0)
        shownName = shownName.Left(tab);
    GetUILanguageManager()->TranslateString(shownName, CZynUILanguageManager::CommandLabel);
    shownName.Remove(u'&');
    shownName.Replace(u' ', u'_');
    if (shownName.IsEmpty())
        shownName = m_bListMode ? u"List" : u"Popup";
    return Answer(name, shownName);
}

HRESULT CZynPopupMenuBar::get_accRole(VARIANT child, VARIANT* role)
{
    if (!role)
        return E_INVALIDARG;
    if (child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return CZynToolBar::get_accRole(child, role);
    // The role follows m_bListMode, like the fallback name in get_accName: a drop-down list or a
    // toolbar.
    return Answer(role, m_bListMode ? ROLE_SYSTEM_DROPLIST : ROLE_SYSTEM_TOOLBAR);
}
