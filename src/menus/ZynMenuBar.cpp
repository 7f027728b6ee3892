// The menu bar's life, its menus, and the buttons of a maximized document window.
#include "menus/ZynMenuBar.h"

#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/LibraryText.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynMenuCache.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTearOffIds.h"
#include "menus/ZynToolbarSystemMenuButton.h"
#include "resources/menus/Ids.h"

IMPLEMENT_SERIAL(CZynMenuBar, CZynToolBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynMenuBar, CZynToolBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_CANCELMODE()
ON_WM_TIMER()
ON_WM_LBUTTONDBLCLK()
ON_WM_SETTINGCHANGE()
ON_MESSAGE(FitHeightMessage, &CZynMenuBar::OnFitHeight)
END_MESSAGE_MAP()

CZynMenuBar::CZynMenuBar() : m_pMenuButtonClass(RUNTIME_CLASS(CZynToolbarMenuButton))
{
    SetExclusiveRow(); // it is as long as its row
}

CZynMenuBar::~CZynMenuBar()
{
    DestroyWindow(); // while it can still tell its frame
}

BOOL CZynMenuBar::Create(CWnd* frame, DWORD style, UINT id)
{
    return CreateEx(frame, TBSTYLE_FLAT, style, CRect(1, 1, 1, 1), id);
}

BOOL CZynMenuBar::CreateEx(CWnd* frame, DWORD controlStyle, DWORD style, CRect borders, UINT id)
{
    // Set before the window exists: OnCreate runs inside the base call and already looks for the
    // owner frame through this handle.
    m_hwndFrame = AfxGetSafeHwnd(frame);
    if (!CZynToolBar::CreateEx(frame, controlStyle, style, borders, id))
        return FALSE;
    m_dwBarStyle |= CBRS_HIDE_INPLACE;
    return TRUE;
}

int CZynMenuBar::OnCreate(LPCREATESTRUCT create)
{
    if (CZynToolBar::OnCreate(create) == -1)
        return -1;
    SetWindowText(LoadLibraryText(IDS_ZYN_MENU_BAR));
    UpdateMDIButtonSize();
    // The frame learns of its menu bar here; OnDestroy takes the entry back.
    if (CZynLibraryFrame* frame = GetOwnerLibraryFrame(); frame && frame->GetFrameSupport())
        frame->GetFrameSupport()->SetMenuBar(this);
    return 0;
}

void CZynMenuBar::OnDestroy()
{
    // The entry is cleared only while it still names this bar, so one that has registered since
    // then stays.
    if (CZynLibraryFrame* frame = GetOwnerLibraryFrame();
        frame && frame->GetFrameSupport() && frame->GetFrameSupport()->GetMenuBar() == this)
        frame->GetFrameSupport()->SetMenuBar(nullptr);
    // The ids of the buttons to remove come from m_commandButtons, so the list is cleared only
    // afterwards.
    RemoveCommandButtons();
    m_commandButtons.clear();
    // The cache finds its entry by the menu's handle, so this comes before the handle is destroyed
    // and set to null.
    if (m_bRemoveFromCacheOnDestroy)
        GetMenuCache().RemoveMenuBar(m_hMenu);
    if (!m_bMenuOwnedByTemplate)
        ::DestroyMenu(m_hDefaultMenu); // the one that it took over from the frame; documents keep theirs
    m_hMenu = m_hDefaultMenu = nullptr;
    CZynToolBar::OnDestroy();
}

CFrameWnd* CZynMenuBar::GetOwnerFrame() const
{
    // A permanent lookup makes no temporary CWnd: a window that has no frame object of its own
    // gives null.
    return DYNAMIC_DOWNCAST(CFrameWnd, CWnd::FromHandlePermanent(m_hwndFrame));
}

CZynLibraryFrame* CZynMenuBar::GetOwnerLibraryFrame() const
{
    return CZynLibraryFrame::Of(GetOwnerFrame());
}

CFrameWnd* CZynMenuBar::GetActiveMDIChild() const
{
    CZynLibraryFrame* frame = GetOwnerLibraryFrame();
    return frame ? frame->GetActiveMDIChild() : nullptr;
}

// After the number or size of its buttons has changed
void CZynMenuBar::Refit()
{
    // A layout can end with the bar destroyed. The copied handle lets each step ask whether the
    // window still exists before it touches a member.
    const HWND hwnd = m_hWnd;
    AdjustSizeImmediate();
    if (::IsWindow(hwnd) && !IsExclusiveRow())
        FitToFixedLayout();
    if (::IsWindow(hwnd))
        UpdateMnemonics();
}

void CZynMenuBar::RecalcFrame()
{
    const HWND hwnd = m_hWnd;
    if (CFrameWnd* frame = GetOwnerFrame())
        frame->RecalcLayout();
    if (::IsWindow(hwnd))
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

// --- The menu that it shows

void CZynMenuBar::CreateFromMenu(HMENU menu, BOOL isDefault, BOOL force)
{
    // A change of menus goes in a fixed order: give up the focus, save the old buttons under the
    // old handle, leave maximize mode, switch the handle, then load or build the new buttons and
    // put those of the maximized document back.
    const HWND hwnd = m_hWnd;
    if (hwnd && ::GetFocus() == hwnd) {
        if (CFrameWnd* frame = GetOwnerFrame())
            frame->SetFocus();
        // The change of focus runs other windows' handlers, which may have destroyed the bar.
        if (!::IsWindow(hwnd))
            return;
    }
    // The menu already shown is not built again, unless the caller forces it or the user is
    // customizing. A null menu does not take this way out.
    if (menu && menu == m_hMenu && !m_bCustomizeMode && !force) {
        // The document that is active now brings its own buttons.
        SetMaximizeMode(FALSE, nullptr, TRUE);
        return;
    }
    if (m_hMenu && m_hMenu != menu && GetTearOffIds())
        GetTearOffIds()->Reset(m_hMenu);
    GetMenuCache().SaveMenuBar(m_hMenu, *this);
    // Read before the next call clears it. That call passes FALSE for recalc, so the bar is laid
    // out once, in Refit at the end, and not for each step.
    const BOOL wasMaximized = m_bMaximizeMode;
    SetMaximizeMode(FALSE, nullptr, FALSE);
    m_hMenu = menu;
    if (isDefault)
        m_hDefaultMenu = menu;
    // With force the cache is not asked, so the buttons come from the menu itself.
    if (force || !GetMenuCache().LoadMenuBar(menu, *this))
        BuildFromMenu(menu);
    if (!::IsMenu(menu))
        return;
    if (wasMaximized)
        SetMaximizeMode(TRUE, GetActiveMDIChild(), FALSE);
    Refit();
}

// Makes one button for each top item. A menu with File, a separator and a plain command gives a
// menu button, a separator and a text button, in this order; the bar's own commands follow them.
void CZynMenuBar::BuildFromMenu(HMENU menu)
{
    CObList none;
    ReplaceButtons(none); // but its customize button
    if (!::IsMenu(menu))
        return;
    if (GetTearOffIds())
        GetTearOffIds()->SetupMenu(menu);
    for (int i = 0, count = ::GetMenuItemCount(menu); i < count; i++) {
        CString text;
        CMenu::FromHandle(menu)->GetMenuString(UINT(i), text, MF_BYPOSITION);
        // Windows gives 0 for a separator and UINT(-1) for an item that opens a submenu; other
        // values are commands.
        const UINT id = ::GetMenuItemID(menu, i);
        if (id == 0) {
            InsertSeparator();
            continue;
        }
        std::unique_ptr<CZynToolbarButton> button;
        if (id == CZynToolbarMenuButton::SubMenu) {
            const UINT tearOffId = GetTearOffIds() ? CZynTearOffIds::Parse(text) : 0;
            // The cast is not checked, so m_pMenuButtonClass must derive from CZynToolbarButton.
            // Only a CZynToolbarMenuButton is given the submenu. CreateObject may return null, and
            // the item is then left out.
            button.reset(static_cast<CZynToolbarButton*>(m_pMenuButtonClass->CreateObject()));
            if (auto* menuButton = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button.get())) {
                menuButton->CreateFromMenu(::GetSubMenu(menu, i));
                menuButton->SetTearOffId(tearOffId);
            }
        } else {
            button = std::make_unique<CZynToolbarButton>();
        }
        if (!button)
            continue;
        button->m_nID = id;
        button->m_strText = text;
        button->SetImage(CZynToolbarButton::NoImage);
        button->m_bText = TRUE;
        button->m_bImage = FALSE;
        // The bar owns the button only once it has an index. After a failed insertion the
        // unique_ptr still holds the button and deletes it.
        if (InsertButtonObject(button.get()) >= 0)
            button.release();
    }
    // ReplaceButtons took these away with the rest.
    RestoreCommandButtons();
}

// --- Texts

namespace
{
// Searches depth first and stops at the first match. An item that opens a submenu is searched but
// is not itself a match. The text comes with its mnemonic and whatever follows the tab.
BOOL FindMenuItemText(HMENU menu, UINT command, CString& text)
{
    for (int i = 0, count = ::GetMenuItemCount(menu); i < count; i++) {
        if (HMENU subMenu = ::GetSubMenu(menu, i)) {
            if (FindMenuItemText(subMenu, command, text))
                return TRUE;
        } else if (::GetMenuItemID(menu, i) == command) {
            CMenu::FromHandle(menu)->GetMenuString(UINT(i), text, MF_BYPOSITION);
            return TRUE;
        }
    }
    return FALSE;
}
}

// The current menu's wording comes first. The command's tip serves when the menu lacks the command
// or the button has none.
CString CZynMenuBar::GetDefaultButtonText(const CZynToolbarButton& button) const
{
    CString text;
    if (!button.HasCommand() || !FindMenuItemText(m_hMenu, button.m_nID, text))
        GetCommandTip(button.m_nID, text);
    return text;
}

// Drops the shortcut after the tab: "&Open\tCtrl+O" becomes "&Open". A null button yields an empty
// text and so returns FALSE before it is used; without a text the button keeps the one it has.
BOOL CZynMenuBar::SetDefaultButtonText(CZynToolbarButton* button)
{
    CString text = button ? GetDefaultButtonText(*button) : CString();
    if (const int tab = text.Find(u'\t'); tab >= 0)
        text = text.Left(tab);
    if (text.IsEmpty())
        return FALSE;
    button->m_strText = text;
    return TRUE;
}

BOOL CZynMenuBar::IsButtonTextOnly(const CZynToolbarButton* button) const
{
    return m_bMenuMode || DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button);
}

// A button that merely opens a menu gets no tooltip, which -1 tells MFC. A point on no menu button
// is left to the toolbar.
INT_PTR CZynMenuBar::OnToolHitTest(CPoint point, TOOLINFO* info) const
{
    const auto* button = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(HitTest(point)));
    return button && !button->HasCommand() ? -1 : CZynToolBar::OnToolHitTest(point, info);
}

CFont* CZynMenuBar::GetMenuFont(BOOL horz, CWnd* window)
{
    return horz ? CZynCommonTools::GetRegularFont(window) : CZynCommonTools::GetVertFont(window);
}

// The setting is static in CZynPopupMenu, so it holds for all menu bars of the program.
void CZynMenuBar::SetShowAllCommands(BOOL on)
{
    CZynPopupMenu::m_bShowAllCommands = on;
}

void CZynMenuBar::SetRecentlyUsedMenus(BOOL on)
{
    CZynPopupMenu::m_bRecentlyUsedMenus = on;
}

// --- The buttons of a maximized document window

int CZynMenuBar::GetMDIButtonCount() const
{
    int count = 0;
    for (int i = GetCount() - (m_pCustomizeButton ? 2 : 1); i >= 0; i--, count++) {
        if (!DYNAMIC_DOWNCAST(CZynToolbarMenuButtonsButton, GetButton(i)))
            break;
    }
    return count;
}

bool CZynMenuBar::HasSystemMenuButton() const
{
    return DYNAMIC_DOWNCAST(CZynToolbarSystemMenuButton, GetButton(0)) != nullptr;
}

// Does nothing if the mode is already as asked, if the bar is in the frame's caption, which has
// buttons of its own, or if there is no child window to take them from.
void CZynMenuBar::SetMaximizeMode(BOOL on, CWnd* child, BOOL recalc)
{
    if (on == m_bMaximizeMode || IsInFrameCaption() || (on && !AfxGetSafeHwnd(child)))
        return;
    if (on) {
        InsertMDIButtons(*child);
    } else {
        if (HasSystemMenuButton())
            RemoveButton(0);
        // The count is taken once, but the index anew each time, as the bar shrinks. With 10
        // buttons, customize last and three to remove, it takes 8, 7 and 6.
        for (int count = GetMDIButtonCount(); count > 0; count--)
            RemoveButton(GetCount() - (m_pCustomizeButton ? 2 : 1));
    }
    // Set even if the child had no system menu and InsertMDIButtons added nothing. Leaving the
    // mode removes only what it finds, so this does no harm.
    m_bMaximizeMode = on;
    if (recalc && GetSafeHwnd())
        Refit();
}

// The icon with the system menu goes to the front, where HasSystemMenuButton looks for it; the
// others go to the end, where GetMDIButtonCount counts them.
void CZynMenuBar::InsertMDIButtons(CWnd& child)
{
    const DWORD style = child.GetStyle();
    const CMenu* menu = style & WS_SYSMENU ? child.GetSystemMenu(FALSE) : nullptr;
    if (!menu || !::IsMenu(menu->m_hMenu))
        return;
    // A window that was given no small icon answers null; its class may still have one.
    HICON icon = HICON(child.SendMessage(WM_GETICON, ICON_SMALL));
    if (!icon)
        icon = HICON(::GetClassLongPtrW(child.m_hWnd, GCLP_HICONSM));
    InsertButton(CZynToolbarSystemMenuButton(menu->m_hMenu, icon), 0);
    if (style & WS_MINIMIZEBOX)
        InsertButton(CZynToolbarMenuButtonsButton(SC_MINIMIZE));
    if (style & WS_MAXIMIZEBOX)
        InsertButton(CZynToolbarMenuButtonsButton(SC_RESTORE));
    // Close is shown even when the system menu does not allow it, but disabled.
    CZynToolbarMenuButtonsButton close(SC_CLOSE);
    if (!CZynToolbarSystemMenuButton::CanClose(menu->m_hMenu))
        close.m_nStyle |= CZynToolbarButton::Disabled;
    InsertButton(close);
}

void CZynMenuBar::AddMDIChildButtons(BOOL recalc)
{
    CFrameWnd* child = GetActiveMDIChild();
    if (m_bMaximizeMode || !child)
        return;
    // No layout here, since RecalcFrame lays out the whole frame, bar included.
    SetMaximizeMode(TRUE, child, FALSE);
    if (recalc)
        RecalcFrame();
}

// The ids of these buttons are system commands, such as SC_CLOSE, not the program's own. They go
// to the active document window as WM_SYSCOMMAND, and do not take the toolbar's way for commands.
BOOL CZynMenuBar::OnButtonClicked(CZynToolbarButton* button)
{
    if (!DYNAMIC_DOWNCAST(CZynToolbarMenuButtonsButton, button))
        return CZynToolBar::OnButtonClicked(button);
    if (CFrameWnd* child = GetActiveMDIChild())
        child->SendMessage(WM_SYSCOMMAND, button->m_nID);
    else
        ::MessageBeep(UINT(-1));
    return TRUE;
}

// --- Commands at its right end

void CZynMenuBar::AddCommandButton(std::unique_ptr<CZynToolbarButton> button, CommandButtonKind kind)
{
    // The list keeps the button as the source from which RestoreCommandButtons fills the bar. It
    // survives changes of the menu, until the window is destroyed.
    if (button)
        m_commandButtons.push_back({std::move(button), kind});
    if (GetSafeHwnd())
        Refit();
}

// Counts what should be shown, whether or not it is on the bar at the moment; commands that are
// not permitted are left out.
int CZynMenuBar::GetCommandButtonCount() const
{
    int count = 0;
    for (const CommandButton& own : m_commandButtons)
        count += own.kind != NotShown && !m_lstNonPermittedCommands.Find(own.button->m_nID);
    return count;
}

void CZynMenuBar::RestoreCommandButtons()
{
    for (const CommandButton& own : m_commandButtons) {
        // A command that is on the bar already is passed over, so repeated calls add no
        // duplicates.
        if (own.kind == NotShown || CommandToIndex(own.button->m_nID) >= 0)
            continue;
        // Goes before the document's buttons and the customize button: with 10 buttons, customize
        // and three of a document, the index is 10 - 1 - 3 = 6. The next one gets 7, which keeps
        // the list's order.
        const int index = InsertButton(*own.button, GetCount() - (m_pCustomizeButton ? 1 : 0) - GetMDIButtonCount());
        // Scales the button on the bar, not the one in the list, so the next restore starts from
        // the unscaled image again.
        if (index >= 0 && own.kind == ShownScaled)
            GetButton(index)->OnDpiChanged(CZynCommonTools::GetDpiForWindow(nullptr),
                                           CZynCommonTools::GetDpiForWindow(this));
    }
}

void CZynMenuBar::RemoveCommandButtons()
{
    for (const CommandButton& own : m_commandButtons)
        RemoveButton(CommandToIndex(own.button->m_nID));
}

BOOL CZynMenuBar::InsertCommandButton(BOOL insert, UINT command)
{
    if (!insert || !command)
        return FALSE;
    // The button shows its text, and an image only if the command has one.
    CZynToolbarButton button(command, GetCmdImage(command, FALSE));
    SetDefaultButtonText(&button);
    button.m_bText = TRUE;
    button.m_bImage = button.GetImage() >= 0;
    if (InsertButton(button, GetOrdinaryEnd()) < 0)
        return FALSE;
    if (GetSafeHwnd())
        Refit();
    return TRUE;
}

void CZynMenuBar::RemoveInsertedCommandButton(UINT command)
{
    // Looks only at the last ordinary place, where InsertCommandButton puts its button. If another
    // command is there, nothing is removed.
    const int index = GetOrdinaryEnd() - 1;
    if (GetItemID(index) == command && RemoveButton(index) && GetSafeHwnd())
        Refit();
}

CZynToolbarComboBoxButton* CZynMenuBar::GetHelpComboBox() const
{
    const int index = m_nHelpComboId ? CommandToIndex(m_nHelpComboId) : -1;
    CZynToolbarButton* button = index > 0 ? GetButton(index) : nullptr;
    // The class is tested by name, and the cast does not adjust the pointer: CZynToolbarButton
    // must stay at the start of the combo box button.
    return IsOfClass(button, "CZynToolbarComboBoxButton") ? reinterpret_cast<CZynToolbarComboBoxButton*>(button)
                                                          : nullptr;
}

// --- Shown only while the keyboard needs it

void CZynMenuBar::SetHiddenMode(BOOL hidden)
{
    m_bHiddenMode = hidden;
    if (GetSafeHwnd())
        ShowControlBar(!hidden, FALSE, TRUE);
}

void CZynMenuBar::ShowTemporarily()
{
    const HWND hwnd = m_hWnd;
    ShowControlBar(TRUE, FALSE, TRUE);
    if (!::IsWindow(hwnd))
        return;
    // Without this mark HideIfShownTemporarily would leave the bar on the screen when the focus
    // goes.
    m_bShownTemporarily = TRUE;
    SetFocus();
}

void CZynMenuBar::HideIfShownTemporarily()
{
    // While a menu is in use the bar stays.
    if (!m_bHiddenMode || !m_bShownTemporarily || m_bMenuMode)
        return;
    // Cleared first, because hiding can take the focus from the bar, and OnKillFocus calls this
    // method again.
    m_bShownTemporarily = FALSE;
    Hide();
}

void CZynMenuBar::OnCustomizeMode(BOOL on)
{
    CZynToolBar::OnCustomizeMode(on);
    // A hidden bar could not be customized, so it is shown meanwhile. The flag makes sure that
    // only a bar shown for this reason is hidden again at the end.
    if (on && m_bHiddenMode) {
        m_bShownForCustomization = TRUE;
        SetHiddenMode(FALSE);
    } else if (!on && std::exchange(m_bShownForCustomization, FALSE)) {
        SetHiddenMode(TRUE);
    }
}
