// What the mouse, the keyboard and time do to a popup menu's items.
#include <algorithm>
#include <vector>

#include "app/LettersOfKey.h"
#include "app/ZynContextMenuManager.h"
#include "core/MenuSounds.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "menus/OpensMenu.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynPopupMenuBar.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynShowAllButton, CZynToolbarMenuButton, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynPopupMenuBar, CZynToolBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_ENABLE()
ON_WM_TIMER()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &CZynPopupMenuBar::OnMouseLeave)
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynPopupMenuBar::OnIdleUpdateCmdUI)
ON_COMMAND_RANGE(IDC_ZYN_BUTTON_TEXT, IDC_ZYN_BUTTON_IMAGE_TEXT, &CZynPopupMenuBar::OnItemLook)
END_MESSAGE_MAP()

namespace
{

// The user's delay for submenus; a value that makes no sense is taken as long, but bearable.
int ReadSubMenuDelay()
{
    int delay = 400;
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    CString text;
    if (registry.Open(u"Control Panel\\Desktop") && registry.Read(u"MenuShowDelay", text) && !text.IsEmpty())
        delay = _wtol(text);
    return delay < 0 || delay > 5000 ? 5000 : delay;
}

}

LRESULT CZynPopupMenuBar::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Choosing an item ends the menu, of which this bar is a part.
    CZynPopupMenu::KeepAlive keep(GetPopupMenu());
    return CZynToolBar::WindowProc(message, wParam, lParam);
}

int CZynPopupMenuBar::OnCreate(LPCREATESTRUCT createStruct)
{
    m_bDropTarget = m_bCustomizeMode && !m_bPaletteMode;
    if (CZynToolBar::OnCreate(createStruct) == -1)
        return -1;
    if (m_nSubMenuDelay == -1)
        m_nSubMenuDelay = ReadSubMenuDelay();
    GetCursorPos(&m_ptIgnore);
    return 0;
}

void CZynPopupMenuBar::OnDestroy()
{
    KillTimer(TimerOpen);
    KillTimer(TimerClose);
    m_pPendingOpen = m_pDelayedClose = nullptr;
    for (int i = 0; i < GetCount(); ++i) {
        auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(i));
        if (!item || !AfxGetSafeHwnd(item->m_pPopupMenu))
            continue;
        CZynPopupMenu* subMenu = std::exchange(item->m_pPopupMenu, nullptr);
        subMenu->SaveState();
        subMenu->m_bCloseParent = FALSE;
        subMenu->m_pParentButton = nullptr;
        subMenu->PostMessage(WM_CLOSE);
    }
    CZynToolBar::OnDestroy();
}

// --- Submenus

// Items may go while a timer waits for them.
static CZynToolbarMenuButton* Take(const CZynPopupMenuBar& bar, CZynToolbarMenuButton*& waiting)
{
    CZynToolbarMenuButton* const button = std::exchange(waiting, nullptr);
    return bar.ButtonToIndex(button) >= 0 ? button : nullptr;
}

void CZynPopupMenuBar::StartSubMenuDelay(CZynToolbarMenuButton* button, int factor)
{
    if (m_pPendingOpen)
        KillTimer(TimerOpen);
    m_pPendingOpen = nullptr;
    if (button && button == m_pDelayedClose) {
        RestoreDelayedSubMenu();
        return;
    }
    m_pPendingOpen = button;
    if (button)
        SetTimer(TimerOpen, UINT(std::max(factor * m_nSubMenuDelay, 1)), nullptr);
}

void CZynPopupMenuBar::CloseDelayedSubMenu()
{
    KillTimer(TimerClose);
    if (CZynToolbarMenuButton* button = Take(*this, m_pDelayedClose))
        button->OnCancelMode();
}

void CZynPopupMenuBar::RestoreDelayedSubMenu()
{
    CZynToolbarMenuButton* const button = m_bInRestore ? nullptr : Take(*this, m_pDelayedClose);
    if (!button)
        return;
    CZynValueScope restoring(m_bInRestore, TRUE);
    KillTimer(TimerClose);
    KillTimer(TimerOpen);
    m_pPendingOpen = nullptr;
    button->m_bOpenNotHighlighted = FALSE;
    const int old = std::exchange(m_nHighlighted, ButtonToIndex(button));
    m_nHot = m_nHighlighted;
    InvalidateButton(old);
    InvalidateButton(m_nHighlighted);
}

void CZynPopupMenuBar::OnEnable(BOOL enable)
{
    CZynToolBar::OnEnable(enable);
    Invalidate(); // palettes and wheels grey out as a whole
}

void CZynPopupMenuBar::OnTimer(UINT_PTR idEvent)
{
    CPoint point;
    GetCursorPos(&point);
    ScreenToClient(&point);
    CZynPopupMenu* menu = GetPopupMenu();
    switch (idEvent) {
    case TimerOpen: {
        KillTimer(TimerOpen);
        CZynToolbarMenuButton* button = Take(*this, m_pPendingOpen);
        if (ButtonToIndex(m_pDelayedClose) >= 0 && m_pDelayedClose->GetRect().PtInRect(point))
            return;
        CloseDelayedSubMenu();
        if (button && button == GetButton(m_nHighlighted))
            button->OpenPopupMenu(this);
        return;
    }
    case TimerClose:
        KillTimer(TimerClose);
        if (ButtonToIndex(m_pDelayedClose) >= 0 && !m_pDelayedClose->GetRect().PtInRect(point)) {
            std::exchange(m_pDelayedClose, nullptr)->OnCancelMode();
            if (menu && menu->m_hWnd)
                CZynPopupMenu::ActivatePopupMenu(menu->GetMenuFrame(), menu);
        }
        return;
    case TimerFocus:
        KillTimer(TimerFocus);
        if (m_nHot >= 0 && HitTest(point) == m_nHot)
            NotifyAccFocus(m_nHot);
        return;
    default: CZynToolBar::OnTimer(idEvent);
    }
}

BOOL CZynPopupMenuBar::SetHighlightedButton(int index)
{
    CZynToolbarButton* button = GetButton(index);
    if (!button || button->IsSeparator())
        index = -1, button = nullptr;
    if (index == m_nHighlighted)
        return TRUE;
    CZynPopupMenu* menu = GetPopupMenu();

    // The mouse may be on its way into the open submenu.
    CZynToolbarMenuButton* open = GetDroppedDownMenu();
    if (open && open != button && open != m_pDelayedClose && index >= 0) {
        if (m_bCustomizeMode || m_bInKey) {
            open->OnCancelMode();
            if (menu && menu->m_hWnd)
                CZynPopupMenu::ActivatePopupMenu(menu->GetMenuFrame(), menu);
        } else {
            m_pDelayedClose = open;
            open->m_bOpenNotHighlighted = TRUE;
            SetTimer(TimerClose, UINT(std::max(m_nSubMenuDelay - 1, 1)), nullptr);
        }
    }
    if (index < 0 && open) // the mouse has left for the submenu, whose item stays marked
        index = ButtonToIndex(open), button = open;
    if (button && button == m_pDelayedClose) {
        RestoreDelayedSubMenu();
        return TRUE;
    }

    const int old = std::exchange(m_nHighlighted, index);
    m_nHot = index;
    InvalidateButton(old);
    InvalidateButton(index);
    if (m_pPendingOpen && m_pPendingOpen != button)
        StartSubMenuDelay(nullptr);

    auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button);
    if (item && !m_bInKey && !item->m_pPopupMenu && (item->IsSubMenu() || DYNAMIC_DOWNCAST(CZynShowAllButton, item)) &&
        !item->IsDisabled())
        item->OnClick(this, TRUE);

    // A parent menu that was about to close this one keeps it.
    if (index >= 0 && menu && menu->GetParentPopupMenu())
        menu->GetParentPopupMenu()->GetMenuBar()->RestoreDelayedSubMenu();
    if (m_bListMode && menu && !m_bInKey)
        menu->OnChangeHot(index);
    if (SystemInfo().m_bMenuSelectMessages)
        SendMenuSelect(index);
    return TRUE;
}

void CZynPopupMenuBar::SendMenuSelect(int index)
{
    CZynPopupMenu* menu = GetPopupMenu();
    CWnd* owner = menu ? menu->GetMenuOwner() : nullptr;
    auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(index));
    if (!owner || !item)
        return;
    UINT flags = MF_HILITE;
    if (item->IsDisabled())
        flags |= MF_DISABLED;
    if (item->IsChecked())
        flags |= MF_CHECKED;
    if (item->IsSubMenu())
        flags |= MF_POPUP;
    owner->SendMessage(WM_MENUSELECT, MAKEWPARAM(item->IsSubMenu() ? UINT(index) : item->m_nID, flags),
                       LPARAM(menu->GetMenuHandle()));
}

// --- The mouse

void CZynPopupMenuBar::OnMouseMove(UINT flags, CPoint point)
{
    CPoint screenPoint = point;
    ClientToScreen(&screenPoint);
    if (screenPoint == m_ptIgnore)
        return;
    m_ptIgnore = CPoint(-1, -1);
    if (m_bCustomizeMode) {
        CZynToolBar::OnMouseMove(flags, point);
        return;
    }
    CRect clientRect;
    GetClientRect(clientRect);
    if (!clientRect.PtInRect(point)) {
        ForwardMouse(WM_MOUSEMOVE, flags, screenPoint);
        return;
    }
    if (!m_bTracking)
        m_bTracking = CZynCommonTools::TrackMouseLeave(this);
    const int hit = HitTest(point);
    const int old = m_nHighlighted;
    SetHighlightedButton(hit);
    if (m_nHighlighted != old) {
        CZynToolbarButton* button = GetButton(m_nHighlighted);
        ShowCommandMessageString(button && !m_bListMode ? button->m_nID : 0);
        if (SystemInfo().m_bAccessibilitySupport)
            SetTimer(TimerFocus, 500, nullptr);
    }
}

LRESULT CZynPopupMenuBar::OnMouseLeave(WPARAM, LPARAM)
{
    m_bTracking = FALSE;
    if (m_bCustomizeMode || m_bListMode)
        return 0;
    SetHighlightedButton(-1);
    if (m_nHighlighted < 0)
        ShowCommandMessageString(0);
    return 0;
}

CZynToolBar* CZynPopupMenuBar::FindBarInParentMenus(CPoint screenPoint) const
{
    CZynPopupMenu* top = GetPopupMenu();
    if (!top)
        return nullptr;
    auto holds = [&](CWnd* bar) {
        CRect rect;
        bar->GetClientRect(rect);
        bar->ClientToScreen(rect);
        return rect.PtInRect(screenPoint);
    };
    while (CZynPopupMenu* parent = top->GetParentPopupMenu()) {
        if (holds(parent->GetMenuBar()))
            return parent->GetMenuBar();
        top = parent;
    }
    CZynToolBar* bar = top->GetParentToolBar();
    return bar && holds(bar) ? bar : nullptr;
}

void CZynPopupMenuBar::ForwardMouse(UINT message, UINT flags, CPoint screenPoint)
{
    if (CZynToolBar* bar = FindBarInParentMenus(screenPoint)) {
        bar->ScreenToClient(&screenPoint);
        bar->SendMessage(message, flags, MAKELPARAM(screenPoint.x, screenPoint.y));
    }
}

void CZynPopupMenuBar::OnLButtonDown(UINT flags, CPoint point)
{
    m_bPressSeen = TRUE;
    m_ptIgnore = CPoint(-1, -1);
    if (m_bCustomizeMode) {
        CZynToolBar::OnLButtonDown(flags, point);
        return;
    }
    CRect clientRect;
    GetClientRect(clientRect);
    if (!clientRect.PtInRect(point)) {
        ClientToScreen(&point);
        ForwardMouse(WM_LBUTTONDOWN, flags, point);
        return;
    }
    const int hit = HitTest(point);
    SetHighlightedButton(hit);
    if (CZynToolbarButton* field = GetButton(hit); IsField(field)) {
        if (!field->IsDisabled())
            field->OnClick(this, FALSE);
        return;
    }
    // A submenu opens without waiting; the press on its item does not close it again.
    auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(hit));
    if (item && OpensMenu(*item) && !item->IsDisabled() && !item->m_pPopupMenu) {
        StartSubMenuDelay(nullptr);
        CloseDelayedSubMenu();
        item->OnClick(this, FALSE);
    }
}

void CZynPopupMenuBar::OnLButtonUp(UINT flags, CPoint point)
{
    if (m_bCustomizeMode) {
        CZynToolBar::OnLButtonUp(flags, point);
        return;
    }
    CPoint screenPoint = point;
    ClientToScreen(&screenPoint);
    // The click that opened the menu may end on it, without the mouse having moved.
    if (!m_bPressSeen && screenPoint == m_ptIgnore)
        return;
    CRect clientRect;
    GetClientRect(clientRect);
    if (!clientRect.PtInRect(point)) {
        ForwardMouse(WM_LBUTTONUP, flags, screenPoint);
        return;
    }
    const int hit = HitTest(point);
    if (CZynToolbarButton* button = GetButton(hit); button && !button->IsDisabled() && !IsField(button))
        ChooseItem(button);
}

void CZynPopupMenuBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(HitTest(point)));
    if (!item || (!item->IsSubMenu() && !item->m_pPopupMenu))
        OnLButtonDown(flags, point);
}

// --- The keyboard

BOOL CZynPopupMenuBar::IsSelectable(const CZynToolbarButton* button)
{
    return button && !button->IsSeparator() && !button->m_rect.IsRectEmpty() &&
           button->m_nID != CZynToolbarMenuButton::GroupCaption;
}

int CZynPopupMenuBar::FindSelectable(int from, int step, BOOL wrap) const
{
    const int count = GetCount();
    for (int i = 0, index = from; i < count; ++i, index += step) {
        if (index < 0 || index >= count) {
            if (!wrap)
                return -1;
            index = step > 0 ? 0 : count - 1;
        }
        if (IsSelectable(GetButton(index)))
            return index;
    }
    return -1;
}

void CZynPopupMenuBar::HighlightItem(int index)
{
    CZynValueScope key(m_bInKey, TRUE);
    SetHighlightedButton(index);
}

void CZynPopupMenuBar::SelectByKey(int index)
{
    HighlightItem(index);
    if (m_bCustomizeMode)
        m_nSelected = index;
    CZynToolbarButton* button = GetButton(index);
    ShowCommandMessageString(button && !m_bListMode ? button->m_nID : 0);
    NotifyAccFocus(index);
}

// False for an item that is to be chosen: without a menu, or with a command and nothing to show in its menu.
static bool OpenByKey(CZynPopupMenuBar& bar, CZynToolbarMenuButton& item)
{
    if (!OpensMenu(item))
        return false;
    const HWND window = bar.m_hWnd;
    const BOOL isOpen = item.m_pPopupMenu || item.OpenPopupMenu(&bar);
    if (!::IsWindow(window) || bar.ButtonToIndex(&item) < 0)
        return true;
    if (isOpen && AfxGetSafeHwnd(item.m_pPopupMenu))
        item.m_pPopupMenu->SendMessage(WM_KEYDOWN, VK_HOME);
    return isOpen || !item.HasCommand();
}

// As a press into it does.
static void EnterField(CZynPopupMenuBar& bar, CZynToolbarButton& field)
{
    const HWND window = bar.m_hWnd, edit = field.GetHwnd();
    field.OnClick(&bar, FALSE);
    if (::IsWindow(edit) && !::IsChild(window, ::GetFocus()))
        ::SetFocus(edit);
}

BOOL CZynPopupMenuBar::OnKey(UINT key)
{
    const BOOL ctrl = GetKeyState(VK_CONTROL) < 0;
    if (key == VK_TAB)
        key = GetKeyState(VK_SHIFT) < 0 ? VK_UP : VK_DOWN;
    int fresh = -1;
    switch (key) {
    case VK_RETURN: {
        if (CZynToolbarButton* field = GetButton(m_nHighlighted); IsField(field)) {
            if (!field->IsDisabled())
                EnterField(*this, *field);
            return TRUE;
        }
        auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(m_nHighlighted));
        if (!item || item->IsDisabled())
            return TRUE;
        if (!OpenByKey(*this, *item))
            ChooseItem(item);
        return TRUE;
    }
    case VK_PRIOR:
    case VK_NEXT:
        if (!m_bListMode)
            return FALSE;
        fresh = m_nHighlighted;
        for (int i = 0; i < std::max(m_nPageSize, 1); ++i) {
            const int step = key == VK_NEXT ? 1 : -1;
            const int next = FindSelectable(fresh < 0 ? 0 : fresh + step, step, FALSE);
            if (next < 0)
                break;
            fresh = next;
        }
        break;
    case VK_HOME: fresh = FindSelectable(0, 1, FALSE); break;
    case VK_END: fresh = FindSelectable(GetCount() - 1, -1, FALSE); break;
    case VK_DOWN: fresh = FindSelectable(m_nHighlighted + 1, 1, !m_bListMode); break;
    case VK_UP:
        fresh = FindSelectable(m_nHighlighted < 0 ? GetCount() - 1 : m_nHighlighted - 1, -1, !m_bListMode);
        break;
    default:
        if (m_bCustomizeMode || ctrl)
            return FALSE;
        return TranslateChar(key);
    }
    if (fresh >= 0 && fresh != m_nHighlighted)
        SelectByKey(fresh);
    return TRUE;
}

BOOL CZynPopupMenuBar::TranslateChar(UINT character)
{
    auto [mnemonic, latin] = LettersOfKey(character);
    CZynToolbarButton* button = nullptr;
    if (!m_mapMnemonics.Lookup(mnemonic, button) && !m_hiddenMnemonics.contains(mnemonic))
        mnemonic = latin;
    if (!m_mapMnemonics.Lookup(mnemonic, button)) {
        auto found = m_hiddenMnemonics.find(mnemonic);
        if (found == m_hiddenMnemonics.end() || m_bAllShown || !CZynPopupMenu::m_bRecentlyUsedMenus)
            return FALSE;
        InvokeCommand(found->second, nullptr);
        return TRUE;
    }
    // A letter of several items leads from one to the next, and Enter chooses.
    std::vector<int> same;
    for (int i = 0; i < GetCount(); i++) {
        const CZynToolbarButton& other = *GetButton(i);
        if (IsSelectable(&other) && !other.IsDisabled() && other.m_bText &&
            CZynKeyboardManager::TranslateKeyToChar(CZynToolbarButton::GetTextMnemonic(other.m_strText)) == mnemonic)
            same.push_back(i);
    }
    if (same.size() > 1) {
        const auto next = std::ranges::upper_bound(same, m_nHighlighted);
        SelectByKey(next == same.end() ? same.front() : *next);
        return TRUE;
    }
    if (!same.empty())
        button = GetButton(same.front());
    auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button);
    if (!item)
        return FALSE;
    if (item->IsDisabled()) {
        if (CZynPopupMenu* menu = GetPopupMenu())
            menu->DestroyWindow();
        return TRUE;
    }
    SelectByKey(ButtonToIndex(item));
    if (!OpenByKey(*this, *item))
        ChooseItem(item);
    return TRUE;
}

// --- Commands

BOOL CZynPopupMenuBar::OnButtonClicked(CZynToolbarButton* button)
{
    return ChooseItem(button);
}

BOOL CZynPopupMenuBar::ChooseItem(CZynToolbarButton* button)
{
    if (!button || button->m_nID == CZynToolbarMenuButton::GroupCaption)
        return TRUE;
    if (button->IsDisabled() || button->m_nID == CZynToolbarMenuButton::SubMenu)
        return FALSE;
    auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button);
    if (item && item->HasSplitInPopup()) {
        CPoint point;
        GetCursorPos(&point);
        ScreenToClient(&point);
        if (item->m_rectSplit.PtInRect(point))
            return TRUE;
    }
    if (item && OpensMenu(*item)) {
        const HWND window = m_hWnd;
        if (item->m_pPopupMenu || item->OpenPopupMenu(this) || !::IsWindow(window) || ButtonToIndex(item) < 0)
            return FALSE;
    }
    if (item && item->m_pPopupMenu) {
        if (AfxGetSafeHwnd(item->m_pPopupMenu))
            item->m_pPopupMenu->SendMessage(WM_CLOSE);
        return FALSE;
    }
    if (auto* showAll = DYNAMIC_DOWNCAST(CZynShowAllButton, button))
        return showAll->OnClick(nullptr, FALSE);
    if (item && item->OnClickMenuItem())
        return FALSE;
    if (button->OnClickUp()) {
        AddCommandUsage(button->m_nID);
        return SendButtonCommand(button->m_nID, TRUE);
    }
    InvokeCommand(button->m_nID, button);
    return TRUE;
}

BOOL CZynPopupMenuBar::InvokeCommand(CZynToolbarButton* button)
{
    if (!button || !button->HasCommand())
        return FALSE;
    InvokeCommand(button->m_nID, button);
    return TRUE;
}

void CZynPopupMenuBar::SetInCommand(BOOL inCommand)
{
    m_bInCommand = inCommand;
    CZynPopupMenu* menu = GetPopupMenu();
    if (CZynPopupMenu* parent = menu ? menu->GetParentPopupMenu() : nullptr)
        parent->GetMenuBar()->SetInCommand(inCommand);
}

void CZynPopupMenuBar::InvokeCommand(UINT command, const CZynToolbarButton* button)
{
    CZynPopupMenu* menu = GetPopupMenu();
    if (!menu)
        return;
    const HWND hwndMenu = menu->m_hWnd;
    CZynPopupMenu::KeepAlive keep(menu);

    if (CWnd* owner = menu->GetMenuOwner())
        owner->SendMessage(WM_SETMESSAGESTRING, AFX_IDS_IDLEMESSAGE);
    CZynPopupMenu* top = menu;
    while (top->GetParentPopupMenu())
        top = top->GetParentPopupMenu();
    if (CZynToolBar* bar = top->GetParentToolBar())
        bar->Deactivate();

    if (command && IsWindow(hwndMenu)) {
        SetInCommand(TRUE);
        if (!m_bListMode)
            PlayMenuSound(MenuSoundCommand);
        if (m_bListMode) {
            menu->OnChooseItem(command);
        } else if (m_bTrackingMenu) {
            if (CZynContextMenuManager* manager = GetContextMenuManager())
                manager->SetLastCommand(command);
        } else if (!menu->m_pParentButton || !menu->m_pParentButton->TakesMenuCommand(command)) {
            AddCommandUsage(command);
            if (CWnd* own = GetOwnHandler(command))
                own->PostMessage(WM_COMMAND, command);
            else if (!menu->PostCommandToMessageWnd(command))
                if (CWnd* owner = menu->GetMenuOwner())
                    owner->PostMessage(command >= 0xF000 && command < 0xF1F0 ? WM_SYSCOMMAND : WM_COMMAND, command);
        }
    }

    if (!IsWindow(hwndMenu))
        return;
    if (m_bPaletteMode && menu->m_pParentButton && button) {
        CZynToolbarMenuButton* opener = menu->m_pParentButton;
        opener->m_nID = command;
        opener->SetImage(GetCmdImage(command, FALSE));
        opener->Redraw();
    }
    SetInCommand(FALSE);
    menu->DestroyWindow();
}

CWnd* CZynPopupMenuBar::GetOwnHandler(UINT command, int code) const
{
    const CZynPopupMenu* menu = GetPopupMenu();
    const CZynToolBar* opener = menu && !menu->GetMessageWnd() ? menu->GetParentToolBar() : nullptr;
    return opener ? opener->GetOwnHandler(command, code) : nullptr;
}

LRESULT CZynPopupMenuBar::OnIdleUpdateCmdUI(WPARAM, LPARAM)
{
    CZynPopupMenu* menu = GetPopupMenu();
    if (menu && IsWindowVisible() && !m_bTrackingMenu)
        menu->UpdateCommandUI();
    return 0;
}

// --- Items that are hidden until the menu is expanded

CSize CZynShowAllButton::OnCalculateSize(CDC*, const CSize&, BOOL)
{
    return CSize(50, Theme().GetShowAllButtonHeight());
}

void CZynShowAllButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL, BOOL highlight, BOOL, BOOL)
{
    const int state = IsPressed() || IsChecked() ? Marked : highlight ? Hot : Normal;
    FillBackground(dc, rect, highlight);
    CRect glyphRect = rect;
    glyphRect.DeflateRect(1, 1);
    Theme().DrawShowAllButton(dc, glyphRect, state);
    if (state != Normal)
        Theme().DrawButtonBorder(dc, this, rect, state);
}

BOOL CZynShowAllButton::OnClick(CWnd* parent, BOOL)
{
    auto* menuBar = DYNAMIC_DOWNCAST(CZynPopupMenuBar, m_pWndParent);
    if (!menuBar)
        return FALSE;
    if (parent) {
        if (CZynPopupMenuBar::m_bShowAllAfterDelay)
            menuBar->StartSubMenuDelay(this, 2);
    } else if (CZynPopupMenu* menu = menuBar->GetPopupMenu()) {
        menu->ShowAllCommands();
    }
    return TRUE;
}

BOOL CZynShowAllButton::OpenPopupMenu(CWnd*)
{
    OnClick(nullptr, FALSE);
    return FALSE;
}

BOOL CZynShowAllButton::GetCustomToolTipText(CString& text) const
{
    CString key;
    ACCEL accel{FVIRTKEY | FCONTROL, VK_DOWN, 0};
    CZynKeyHelper(&accel).Format(key);
    GetUILanguageManager()->LoadString(16025, text, u"Expand (%s)");
    text.Replace(u"%s", key);
    return TRUE;
}
