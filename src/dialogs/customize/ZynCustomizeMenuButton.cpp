/*
 * Builds the menus that switch single toolbar buttons on and off, and carries out the clicks in
 * them. CAddOrRemoveButtonsMenu opens a menu with an entry for each bar that still exists, and
 * such an entry has FillMenu list the bar's buttons, those taken off it and a reset item. An item
 * knows its bar by window handle and its button by index, and looks both up again when it is
 * clicked. Putting a button back moves the ones behind it, so the indexes in the other open items
 * are corrected at once. After a change, UpdateToolbar lays out the bar and then its frame.
 */
#include "dialogs/customize/ZynCustomizeMenuButton.h"

#include "bars/toolbars/ZynToolBar.h"
#include "core/LibraryText.h"
#include "core/ZynAccessible.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "dialogs/customize/CommandCatalogue.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "resources/bars/Ids.h"
#include "resources/customize/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynCustomizeMenuButton, CZynToolbarMenuButton)
IMPLEMENT_DYNCREATE(CAddOrRemoveButtonsMenu, CZynToolbarMenuButton)
IMPLEMENT_DYNCREATE(CToolbarButtonsMenu, CZynToolbarMenuButton)

namespace
{

// The id of items that stand for no command: reset, rows, and buttons that have none themselves.
constexpr UINT NoCommand = UINT(-20);

// Looks only among the windows that have a lasting MFC object. A handle whose window is gone, or
// now belongs to something other than a toolbar, gives null.
CZynToolBar* BarOf(HWND window)
{
    return DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandlePermanent(window));
}

// Separators get no item of their own, since they follow the button before them. The bar's
// customize button, locked buttons and hidden commands are left out too.
bool IsListable(const CZynToolbarButton& button)
{
    return !button.IsSeparator() && !IsOfClass(&button, "CCustomizeButton") && !button.m_bCustomizationLocked &&
           !CZynToolBar::IsHiddenCommand(button.m_nID);
}

}

// --- The menu

void CZynCustomizeMenuButton::FillMenu(CZynPopupMenu& menu, CZynToolBar& bar)
{
    // The catalogue serves only to find names for buttons without a text.
    CCommandCatalogue commands(bar.GetTopLevelFrame(), TRUE);
    commands.AddFrameMenus();
    commands.AddToolbarCommands();
    auto add = [&](const CZynToolbarButton& button, int index, BOOL exists, BOOL addSeparator, int place) {
        // The name is the button's own text, else that of the same command in the catalogue, else
        // its tooltip. A button with none of them gets no item, as its line would be blank.
        CString text = button.m_strText;
        if (const CZynToolbarButton* known = text.IsEmpty() ? commands.FindCommand(button.m_nID) : nullptr)
            text = known->m_strText;
        if (text.IsEmpty())
            text = CZynCommonTools::LoadTooltipText(button.m_nID);
        if (text.IsEmpty())
            return;
        // A click goes by the index given to SetItem, not by this id, so several items may share
        // NoCommand.
        CZynCustomizeMenuButton item(button.HasCommand() ? button.m_nID : NoCommand, nullptr, button.GetImage(), text,
                                     button.m_bUserButton);
        item.m_bText = TRUE;
        item.m_bImage = item.GetImage() >= 0;
        item.SetItem(bar, index, exists, addSeparator);
        menu.InsertItem(item, place);
    };
    // Visibility isn't tested here: a hidden button must be listed too, or it could not be shown
    // again.
    for (int i = 0; i < bar.GetCount(); i++)
        if (IsListable(*bar.GetButton(i)))
            add(*bar.GetButton(i), i, TRUE, FALSE, -1);

    // What the program had there, and the user took away.
    const CObList& defined = bar.GetDefinedButtons();
    int index = 0;
    // The index counts separators and skipped buttons as well, because PutBack uses it to find the
    // button in this same list.
    for (POSITION pos = defined.GetHeadPosition(); pos; index++) {
        const auto& original = *static_cast<CZynToolbarButton*>(defined.GetNext(pos));
        // Whether a button is still on the bar is judged by its command, so one without a command
        // can't be offered here.
        if (!IsListable(original) || !original.HasCommand() || bar.CommandToIndex(original.m_nID) >= 0)
            continue;
        // GetNext has already moved pos on, so it now stands at the button behind the original, or
        // is null after the last.
        const auto* next = pos ? static_cast<CZynToolbarButton*>(defined.GetAt(pos)) : nullptr;
        // The item goes near its original place, but not past the end: index 7 in a menu of 4
        // items gives place 4.
        add(original, index, FALSE, next && next->IsSeparator(), std::min(index, menu.GetMenuItemCount()));
    }
    if (menu.GetMenuItemCount() > 0)
        menu.InsertSeparator();
    const CString text = LoadLibraryText(IDS_RESET_TOOLBAR_ITEM);
    CZynCustomizeMenuButton reset(NoCommand, nullptr, NoImage, text);
    reset.SetItem(bar, ResetItem);
    menu.InsertItem(reset);
    // The frame comes last, so it sees the finished menu and can still change it.
    if (CZynLibraryFrame* frame = CZynLibraryFrame::Of(bar.GetTopLevelFrame()))
        frame->OnShowCustomizePopupMenu(&menu, &bar);
}

void CZynCustomizeMenuButton::AddRowsItem(CZynPopupMenu& menu, CZynToolBar& bar)
{
    if (!bar.IsPartnerOnSameDockBar())
        return;
    // The text names what a click will do: a bar in its partner's row is offered two rows,
    // otherwise one.
    CZynCustomizeMenuButton rows(NoCommand, nullptr, NoImage,
                                 LoadLibraryText(bar.IsInPartnerRow() ? IDS_TWO_ROWS : IDS_ONE_ROW));
    // With FALSE for exists, SetItem doesn't ask the bar for a button at RowsItem, and PutBack
    // leaves this item alone when it shifts the others.
    rows.SetItem(bar, RowsItem, FALSE);
    menu.InsertItem(rows);
}

CAddOrRemoveButtonsMenu::CAddOrRemoveButtonsMenu(UINT customizeCommand, LPCTSTR customizeText)
    : CZynToolbarMenuButton(SubMenu, nullptr, NoImage), m_nCustomizeCommand(customizeCommand),
      m_strCustomizeText(customizeText)
{
    m_strText = LoadLibraryText(IDS_ZYN_ADD_OR_REMOVE_BUTTONS);
}

void CAddOrRemoveButtonsMenu::AddToolBar(const CZynToolBar& bar)
{
    // The handle is kept instead of the pointer, so a bar destroyed before the menu opens is
    // simply passed over.
    m_ToolBars.push_back(bar.m_hWnd);
}

void CAddOrRemoveButtonsMenu::CopyFrom(const CZynToolbarButton& other)
{
    // The menus are filled from local objects and temporaries, so what they hold must be copies; a
    // field not copied here would be lost on the way. The cast is unchecked: other must be of this
    // class.
    CZynToolbarMenuButton::CopyFrom(other);
    const auto& source = static_cast<const CAddOrRemoveButtonsMenu&>(other);
    m_ToolBars = source.m_ToolBars;
    m_nCustomizeCommand = source.m_nCustomizeCommand;
    m_strCustomizeText = source.m_strCustomizeText;
}

CZynPopupMenu* CAddOrRemoveButtonsMenu::CreatePopupMenu(CZynPopupMenu*)
{
    auto* menu = new CZynPopupMenu;
    for (HWND window : m_ToolBars)
        if (CZynToolBar* bar = BarOf(window))
            menu->InsertItem(CToolbarButtonsMenu(*bar));
    menu->InsertSeparator();
    menu->InsertItem(CZynToolbarMenuButton(m_nCustomizeCommand, nullptr, NoImage, m_strCustomizeText));
    return menu;
}

CToolbarButtonsMenu::CToolbarButtonsMenu(CZynToolBar& bar)
    : CZynToolbarMenuButton(SubMenu, nullptr, NoImage), m_hWndToolBar(bar.m_hWnd)
{
    bar.GetWindowText(m_strText);
    m_strText.Trim();
    if (m_strText.IsEmpty()) {
        m_strText = LoadLibraryText(IDS_ZYN_UNTITLED_TOOLBAR);
    } else {
        // Only a title of the bar's own is translated; the fallback above comes from the library's
        // texts.
        GetUILanguageManager()->TranslateString(m_strText, CZynUILanguageManager::ControlBar, &bar);
    }
}

void CToolbarButtonsMenu::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarMenuButton::CopyFrom(other);
    m_hWndToolBar = static_cast<const CToolbarButtonsMenu&>(other).m_hWndToolBar;
}

CZynPopupMenu* CToolbarButtonsMenu::CreatePopupMenu(CZynPopupMenu*)
{
    // The bar may have been destroyed since this entry was made; then there is no menu to open.
    CZynToolBar* bar = BarOf(m_hWndToolBar);
    if (!bar)
        return nullptr;
    auto* menu = new CZynPopupMenu;
    CZynCustomizeMenuButton::FillMenu(*menu, *bar);
    return menu;
}

// --- Its items

CZynToolBar* CZynCustomizeMenuButton::GetToolBar() const
{
    return BarOf(m_hWndToolBar);
}

void CZynCustomizeMenuButton::SetItem(CZynToolBar& bar, int index, BOOL exists, BOOL addSeparator)
{
    m_hWndToolBar = bar.m_hWnd;
    m_nIndex = index;
    m_bExists = exists;
    m_bAddSeparator = addSeparator;
    // For a button that isn't on the bar, the index counts the original ones, and the bar would
    // return an unrelated button for it.
    const CZynToolbarButton* button = index == ResetItem || !exists ? nullptr : bar.GetButton(index);
    m_bShown = button && button->m_bVisible;
    // Only the reset item is ever disabled here, when the bar has nothing to go back to.
    m_nStyle = index != ResetItem || bar.CanReset() ? 0 : UINT(Disabled);
}

void CZynCustomizeMenuButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarMenuButton::CopyFrom(other);
    const auto& source = static_cast<const CZynCustomizeMenuButton&>(other);
    m_hWndToolBar = source.m_hWndToolBar;
    m_nIndex = source.m_nIndex;
    m_bShown = source.m_bShown;
    m_bExists = source.m_bExists;
    m_bAddSeparator = source.m_bAddSeparator;
}

int CZynCustomizeMenuButton::GetCheckWidth() const
{
    if (m_nIndex == RowsItem) // among other commands
        return 0;
    // Image width plus a margin on both sides: images 16 wide with a margin of 2 give a column of
    // 20.
    return CZynToolBar::GetMenuImageSize(m_pWndParent).cx + 2 * Theme().GetMenuImageMargin();
}

CSize CZynCustomizeMenuButton::OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz)
{
    CSize size = CZynToolbarMenuButton::OnCalculateSize(dc, defaultSize, horz);
    // OnDraw takes the same width off the left again, so both have to use GetCheckWidth or the
    // text would be cut short.
    size.cx += GetCheckWidth();
    return size;
}

// The check mark stands in the column of images, the image behind it.
void CZynCustomizeMenuButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize,
                                     BOOL highlight, BOOL border, BOOL grayDisabled)
{
    CRect item = rect;
    // With a check column of 20, an item from 0 to 200 is drawn by the base class from 20 to 200,
    // and the mark goes between 0 and 20.
    item.left += GetCheckWidth();
    CZynToolbarMenuButton::OnDraw(dc, item, images, horz, customize, highlight, border, grayDisabled);
    CRect check = rect;
    check.right = item.left;
    DrawCheckArea(dc, check, highlight);
}

void CZynCustomizeMenuButton::DrawCheckArea(CDC* dc, const CRect& rect, BOOL highlight)
{
    if (!m_bShown)
        return;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    // The frame behind the mark is drawn only in the classic look, and not where the theme skins
    // that area itself or high contrast is on.
    if (theme->UseClassicCustomizeLook() && !theme->IsMenuCheckAreaSkinned() && !SystemInfo().IsHighContrastMode()) {
        CRect box = rect;
        box.DeflateRect(1, 1);
        // The theme is to see a checked item while it draws the frame; otherwise m_bShown alone
        // holds that state.
        const CZynValueScope checked(m_nStyle, m_nStyle | Checked);
        theme->DrawMenuImageFrame(dc, this, box, Marked);
        theme->DrawMenuImageBorder(dc, this, box, Marked);
    }
    theme->DrawMenuCheckMark(dc, this, rect, highlight, FALSE);
}

BOOL CZynCustomizeMenuButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    const BOOL result = CZynToolbarMenuButton::FillAccessibilityData(window, data);
    // The base class can't know of m_bShown, so the checked bit is set or cleared here whatever it
    // was before.
    data.m_nState = m_bShown ? data.m_nState | STATE_SYSTEM_CHECKED : data.m_nState & ~STATE_SYSTEM_CHECKED;
    return result;
}

// Each path returns TRUE, also for a disabled item or a bar that is gone, so the result doesn't
// tell whether anything was changed.
BOOL CZynCustomizeMenuButton::OnClickMenuItem()
{
    CZynToolBar* bar = GetToolBar();
    if (IsDisabled() || !bar)
        return TRUE;
    if (m_nIndex == ResetItem || m_nIndex == RowsItem) {
        if (m_nIndex == ResetItem) {
            // Posted, not sent: the bar handles it only after this click has returned and the
            // menus have been told to close.
            bar->PostMessage(ZYLTOOLBAR_RESETRPROMPT);
        } else {
            bar->IsInPartnerRow() ? bar->SplitPartnerRow() : bar->JoinPartnerRow();
            UpdateToolbar(*bar);
        }
        if (auto* items = DYNAMIC_DOWNCAST(CZynPopupMenuBar, m_pWndParent))
            items->InvokeCommand(0, this); // closes the menus
        return TRUE;
    }
    if (!m_bExists) {
        PutBack(*bar);
    } else if (CZynToolbarButton* button = bar->GetButton(m_nIndex)) {
        m_bShown = button->m_bVisible = !button->m_bVisible;
        // The separator behind a button shares its state. Without this, hiding the middle one of
        // three groups of one button would leave two separators side by side.
        if (CZynToolbarButton* next = bar->GetButton(m_nIndex + 1); next && next->IsSeparator())
            next->m_bVisible = m_bShown;
    }
    UpdateToolbar(*bar);
    Redraw();
    return TRUE;
}

// Until it succeeds, m_nIndex is a place among the original buttons; afterwards it is one on the
// bar, and the next click hides the button again. On failure the item stays as it was and can be
// clicked once more.
void CZynCustomizeMenuButton::PutBack(CZynToolBar& bar)
{
    const POSITION pos = bar.GetDefinedButtons().FindIndex(m_nIndex);
    if (!pos)
        return;
    // The customize button is to stay last. On a bar of 6 buttons with it, end is 5, and a button
    // whose original index was 9 goes in at 5, just before it.
    const int end = bar.GetCount() - (bar.m_pCustomizeButton ? 1 : 0);
    const auto* button = static_cast<CZynToolbarButton*>(bar.GetDefinedButtons().GetAt(pos));
    // The program may have made a field of it, or given it a text.
    for (POSITION posReset = bar.m_OrigResetButtons.GetHeadPosition(); posReset;) {
        const auto* made = static_cast<CZynToolbarButton*>(bar.m_OrigResetButtons.GetNext(posReset));
        // The first button with the same command wins; if there is none, the original definition
        // is inserted.
        if (made->m_nID == button->m_nID) {
            button = made;
            break;
        }
    }
    const int place = bar.InsertButton(*button, std::min(m_nIndex, end));
    if (place < 0)
        return;
    bar.GetButton(place)->m_bVisible = TRUE;
    int added = 1;
    const CZynToolbarButton* next = bar.GetButton(place + 1);
    // Since end was counted before the insertion, this asks whether an ordinary button follows:
    // with end 5, a button put at 5 is the last one and gets no separator, while one at 3 does,
    // unless a separator stands there already.
    if (m_bAddSeparator && place + 1 < end + 1 && next && !next->IsSeparator() && bar.InsertSeparator(place + 1) >= 0)
        added++;
    // The other items go on meaning their buttons.
    if (auto* items = DYNAMIC_DOWNCAST(CZynPopupMenuBar, m_pWndParent))
        for (int i = 0; i < items->GetCount(); i++) {
            auto* item = DYNAMIC_DOWNCAST(CZynCustomizeMenuButton, items->GetButton(i));
            // If a button and a separator went in at 3, an item with index 4 now means 6, and one
            // with index 2 stays. Items of removed buttons count in the original list and don't
            // move. The reset item is marked as existing by SetItem's default, so it has to be
            // excluded by its index.
            if (item && item != this && item->m_bExists && item->m_nIndex != ResetItem && item->m_nIndex >= place)
                item->m_nIndex += added;
        }
    m_nIndex = place;
    m_bExists = m_bShown = TRUE;
}

void CZynCustomizeMenuButton::UpdateToolbar(CZynToolBar& bar)
{
    // The calls below may destroy the bar, and its object with it. The handle is therefore taken
    // beforehand and tested before each further step, without touching the bar.
    const HWND window = bar.m_hWnd;
    bar.AdjustSizeImmediate();
    if (::IsWindow(window))
        bar.FitToFixedLayout(); // as long as its buttons need it now
    if (::IsWindow(window)) {
        bar.LayoutButtons();
        bar.UpdateTooltips();
        bar.OnArranged();
    }
    if (::IsWindow(window) && bar.GetParentFrame())
        bar.GetParentFrame()->RecalcLayout();
    // The whole parent is repainted, since a bar that got shorter uncovers part of it.
    if (::IsWindow(window) && bar.GetParent())
        bar.GetParent()->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
}
