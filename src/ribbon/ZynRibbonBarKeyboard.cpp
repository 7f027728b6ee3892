// The ribbon under the keyboard. Alt shows small windows with letters beside everything that can be reached; typing
// them runs an element, or leads to the letters of a category or panel. With the focus on the ribbon, Tab and the
// arrows walk from element to element.

#include <algorithm>

#include "app/ZynKeyboardManager.h"
#include "core/HeldKeys.h"
#include "core/KeyAsShown.h"
#include "core/WindowNesting.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonKeyTipWnd.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"

namespace
{

BOOL IsNavigationKey(UINT key)
{
    switch (key) {
    case VK_TAB:
    case VK_RETURN:
    case VK_SPACE:
    case VK_LEFT:
    case VK_UP:
    case VK_RIGHT:
    case VK_DOWN: return TRUE;
    }
    return FALSE;
}

BOOL IsTab(const CObject* element)
{
    return element && element->IsKindOf(RUNTIME_CLASS(CZynRibbonTab));
}

// A context menu over the popup, which has the keys.
BOOL IsOtherMenuOpen(const CZynPopupMenu* popup)
{
    // Climbs from the innermost open menu to its parents. Meeting the popup means that the open
    // menu is the popup itself or a submenu of it; running out of parents means that it belongs to
    // something else.
    const CZynPopupMenu* open = CZynPopupMenu::GetActiveMenu();
    if (!open)
        return FALSE;
    while (open && open != popup)
        open = open->GetParentPopupMenu();
    return !open;
}

// An edit that loses the focus may run its command.
void SetElementFocus(const WeakRef<CZynBaseRibbonElement>& element, BOOL on)
{
    // The flags change before the element is told, and the reference is weak because its handler
    // may run a command that deletes it; hence the second look before Redraw.
    element->m_bFocused = on;
    if (!on)
        element->m_bPressed = FALSE;
    element->OnSetFocus(on);
    if (element)
        element->Redraw();
}

} // namespace

void CZynRibbonBar::SetKeyTipOptions(BOOL enabled, int delay)
{
    m_bKeyTips = enabled;
    m_nKeyTipsDelay = delay;
}

// --- The Alt key and F10, wherever the focus is

BOOL CZynRibbonBar::OnSysKeyDown(CFrameWnd* frame, UINT key, LPARAM keyFlags)
{
    if (!IsWindowVisible())
        return FALSE;
    // The backstage view takes Alt and F10 without any effect on the focus.
    if (m_bBackstageMode)
        return key == VK_F10 || key == VK_MENU;
    if (!m_bKeyTips)
        return key == VK_F10;
    // Another key while Alt is down means that Alt isn't pressed for its own sake. With the flag
    // cleared, OnSysKeyUp won't move the focus to the bar after Alt+F4, for example.
    if (key != VK_MENU && key != VK_F10) {
        m_bAltPressPending = FALSE;
        KillTimer(KeyTipTimer);
        return FALSE;
    }
    if (IsMenuOpen() || IsCollapsedToCaption() || (key == VK_F10 && (IsKeyHeld(VK_CONTROL) || IsKeyHeld(VK_SHIFT))))
        return m_bEditMenuShown;

    if (key == VK_F10) {
        // Bit 30 is set if the key was down before, as in auto-repeat. Without this test, holding
        // F10 would toggle the focus to and fro.
        const BOOL repeated = (keyFlags & (1 << 30)) != 0;
        if (GetFocus() != this || repeated)
            ribbon::FocusBar(*this);
        else
            ribbon::GiveFocusBack(this);
        return TRUE;
    }
    // Auto-repeat finds the flag set and doesn't restart the timer, so the delay runs from the
    // first press.
    if (!m_bAltPressPending && m_nKeyTipLevel < 0)
        SetTimer(KeyTipTimer, m_nKeyTipsDelay, nullptr);
    m_bAltPressPending = TRUE;
    return FALSE;
}

BOOL CZynRibbonBar::OnSysKeyUp(CFrameWnd* frame, UINT key)
{
    if (!IsWindowVisible())
        return FALSE;
    const BOOL menuKey = key == VK_F10 || key == VK_MENU;
    if (menuKey && m_bEditMenuShown && IsMenuOpen()) {
        CZynPopupMenu::GetActiveMenu()->SendMessage(WM_CLOSE);
        return TRUE;
    }
    if (m_bBackstageMode || !m_bKeyTips)
        return menuKey;
    if (key != VK_MENU)
        return FALSE;
    // Still set only if no other key came between press and release. It is cleared before the
    // focus moves, so the press is used up whatever follows.
    const BOOL alone = m_bAltPressPending;
    m_bAltPressPending = FALSE;
    KillTimer(KeyTipTimer);
    if (!alone) // it was held for another key, which may have led to key tips
        return m_nKeyTipLevel >= 0;

    // Moving the focus may run a command that destroys the bar, so the handle is kept and tested
    // before the redraw.
    const HWND window = m_hWnd;
    if (GetFocus() != this)
        ribbon::FocusBar(*this); // which shows the key tips
    else if (!IsMenuOpen())
        ribbon::GiveFocusBack(this);
    if (::IsWindow(window))
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
    return TRUE;
}

// Where the desktop has taken a key with Alt, as the one that sizes the window, nobody is told of Alt's release.
void CZynRibbonBar::OnKeyTipTimer()
{
    const BOOL wasReleased = !IsKeyHeld(VK_MENU);
    // A negative value means that the key is down at this moment. Both checks must agree before
    // the tips appear.
    if (!wasReleased && ::GetAsyncKeyState(VK_MENU) < 0) {
        if (m_nKeyTipLevel < 0)
            ShowKeyTips();
        // Returning without KillTimer keeps the timer running, so that a release nobody reported
        // is noticed at a later tick.
        if (m_nKeyTipLevel >= 0)
            return; // and look again
    } else if (GetFocus() != this) {
        LeaveKeyTips();
    }
    KillTimer(KeyTipTimer);
    // If only GetAsyncKeyState says that the key is up, the flag stays for an OnSysKeyUp that may
    // still come.
    if (wasReleased)
        m_bAltPressPending = FALSE;
}

void CZynRibbonBar::OnSetFocus(CWnd* oldWindow)
{
    ribbon::TakeFocusFrom(this, oldWindow);
    CZynControlBar::OnSetFocus(oldWindow);
    // The flag holds for one arrival of the focus: it is cleared here even if no tips would have
    // been shown.
    const BOOL showsTips = !std::exchange(m_bNoKeyTipsOnFocus, FALSE);
    if (AfxGetSafeHwnd(oldWindow) && IsChild(oldWindow) && !oldWindow->IsWindowVisible())
        ribbon::GiveFocusBack(this); // what somebody typed in has gone; his next letters are no key tips
    else if (m_nKeyTipLevel < 0 && showsTips)
        ShowKeyTips();
}

void CZynRibbonBar::OnKillFocus(CWnd* newWindow)
{
    CZynControlBar::OnKillFocus(newWindow);
    LeaveKeyTips();
    // If the focus only moves to a window within the bar, such as an edit, the element stays
    // marked; so does one whose menu is open.
    if (newWindow && IsChild(newWindow))
        return;
    if (CZynBaseRibbonElement* focused = GetFocused(); focused && !focused->IsDroppedDown())
        SetElementFocus(focused, FALSE);
}

// --- Key tips

void CZynRibbonBar::DestroyKeyTips()
{
    // Each destruction may paint, and painting may ask for the tips.
    CZynRibbonKeyTipArray tips;
    tips.Copy(m_arKeyTips);
    // Emptied before the first deletion, so that a paint in between finds no tips instead of
    // pointers to deleted ones. The level isn't touched here; LeaveKeyTips resets it.
    m_arKeyTips.RemoveAll();
    for (int i = 0; i < tips.GetSize(); ++i)
        delete tips[i];
    m_strKeyTipPrefix.Empty();
}

// FALSE: there were none.
BOOL CZynRibbonBar::LeaveKeyTips()
{
    DestroyKeyTips();
    if (m_nKeyTipLevel < 0)
        return FALSE;
    // The level is -1 without key tips, 0 for the top row and 1 for those of a category or panel.
    m_nKeyTipLevel = -1;
    m_pKeyTipOwner = m_pKeyTipEscapeTarget = nullptr;
    RedrawWindow();
    return TRUE;
}

void CZynRibbonBar::HideKeyTips(BOOL focusFrame)
{
    m_bAltPressPending = FALSE;
    DestroyKeyTips();
    if (CZynBaseRibbonElement* focused = GetFocused())
        SetElementFocus(focused, FALSE);
    // The focus goes back only if key tips were really showing, which the result of LeaveKeyTips
    // tells.
    if (LeaveKeyTips() && focusFrame && GetFrame())
        ribbon::GiveFocusBack(this);
}

void CZynRibbonBar::HideKeyTipsAndToolTip()
{
    // Asked first, because the hiding below may itself move the focus.
    const BOOL hasKeys = GetSafeHwnd() && GetFocus() == this;
    HideKeyTips();
    HideToolTip();
    if (hasKeys)
        ribbon::GiveFocusBack(this); // or the next letters would be lost
}

// Shows the tips of one level. The owner may be a category, a panel or an element, which stands
// for its category; null means the top level. Whatever was showing before is replaced.
void CZynRibbonBar::ShowKeyTips(CZynBaseAccessibleObject* owner, BOOL setFocus)
{
    if (!m_bKeyTips || IsCollapsedToCaption() || m_bBackstageMode)
        return;
    // Taken before the owner is replaced below.
    auto* panel = DYNAMIC_DOWNCAST(CZynRibbonPanel, owner);
    if (m_bAutoHideMode && !(panel && panel->IsBackstageViewPanel()) &&
        !(m_pMainButton && m_pMainButton->IsDroppedDown()))
        ShowAutoHidePopup(TRUE);
    if (setFocus)
        ribbon::FocusBar(*this);
    DestroyKeyTips();
    m_pKeyTipEscapeTarget = nullptr;
    m_pKeyTipOwner = owner;
    const HWND frame = AfxGetSafeHwnd(GetFrame() ? static_cast<CWnd*>(GetFrame()) : GetOwnerWindow());
    // Tips belong to whoever has the keyboard, so none are made while the focus is neither within
    // the frame nor on one of its bars.
    if (!HasFocusWithin(frame) && !ribbon::IsOnBar(::GetFocus(), frame))
        return;

    // An element stands for the level that it belongs to.
    if (auto* element = DYNAMIC_DOWNCAST(CZynBaseRibbonElement, owner))
        owner = element->IsInsideCategory() ? element->m_pParentCategory : nullptr;
    auto* category = DYNAMIC_DOWNCAST(CZynRibbonCategory, owner);
    m_nKeyTipLevel = category || panel ? 1 : 0;
    if (category)
        AddCategoryKeyTips(category);
    else if (panel) {
        CZynRibbonElementArray elements;
        {
            // The flag is up only while elements are collected, and the scope puts the old value
            // back.
            CZynValueScope collecting(m_bCollectingKeyTips, TRUE);
            panel->CollectVisible(elements, TRUE);
        }
        for (int i = 0; i < elements.GetSize(); ++i)
            elements[i]->AddKeyTips(m_arKeyTips);
        // Escape in a popup panel leads back to the element that opened it, unless that has no
        // place on the screen. For a category the target stays null, and Escape leads to the top
        // level.
        if (CZynBaseRibbonElement* opener = panel->GetParentMenuOwner(); opener && !opener->GetRect().IsRectEmpty())
            m_pKeyTipEscapeTarget = opener;
    } else
        AddTopKeyTips();

    // The typed prefix was emptied with the old tips, so all new ones match and are shown.
    UpdateKeyTipWindows();
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    RedrawWindow();
    if (SystemInfo().m_bAccessibilitySupport && m_pActiveCategory)
        NotifyAccFocus(&m_pActiveCategory->GetTab());
}

void CZynRibbonBar::ForgetKeyTipOwner(const CZynBaseAccessibleObject* owner, BOOL goBack)
{
    if (!owner || m_pKeyTipOwner != owner)
        return;
    // A copy, since LeaveKeyTips clears the member. If the target has been deleted meanwhile, the
    // weak reference is null and the top level is shown.
    const WeakRef<CZynBaseAccessibleObject> target = m_pKeyTipEscapeTarget;
    LeaveKeyTips();
    if (goBack && GetSafeHwnd())
        ShowKeyTips(target);
}

void CZynRibbonBar::AddCategoryKeyTips(CZynRibbonCategory* category)
{
    // A minimized ribbon shows a category's elements only in its popup.
    if (IsMinimized() && !category->GetPopup())
        return;
    CZynRibbonElementArray elements;
    {
        CZynValueScope collecting(m_bCollectingKeyTips, TRUE);
        category->GetVisibleElements(elements);
    }
    for (int i = 0; i < elements.GetSize(); ++i)
        elements[i]->AddKeyTips(m_arKeyTips);
}

void CZynRibbonBar::AddTopKeyTips()
{
    if (m_pMainButton) {
        if (m_pMainButton->IsDroppedDown())
            return; // its menu has the keyboard
        m_pMainButton->AddKeyTips(m_arKeyTips);
    }
    if (m_bTabsShown) {
        // With tabs, the top level has their letters and those of the elements come after choosing
        // one. Without tabs there is nothing to choose, so the active category's elements get
        // their tips at once.
        for (int i = 0; i < GetCategoryCount(); ++i)
            if (IsCategoryShown(m_arCategories[i]))
                m_arCategories[i]->GetTab().AddKeyTips(m_arKeyTips);
    } else if (m_pActiveCategory)
        AddCategoryKeyTips(m_pActiveCategory);
    m_pQAT->AddKeyTips(m_arKeyTips);
    m_pCaptionElements->AddKeyTips(m_arKeyTips);
    m_pTabElements->AddKeyTips(m_arKeyTips);
    if (m_pSearchBox)
        m_pSearchBox->AddKeyTips(m_arKeyTips);
    // An empty rectangle means that the element found no room in the layout, so there is nowhere
    // to put a tip.
    for (int i = 0; i < m_arExtraElements.GetSize(); ++i)
        if (!m_arExtraElements[i]->GetRect().IsRectEmpty())
            m_arExtraElements[i]->AddKeyTips(m_arKeyTips);
}

void CZynRibbonBar::UpdateKeyTipWindows()
{
    // After "F" has been typed, "FA" and "FB" stay while "H" hides. An empty prefix matches all.
    for (int i = 0; i < m_arKeyTips.GetSize(); ++i)
        if (m_arKeyTips[i]->GetKeys().Left(m_strKeyTipPrefix.GetLength()) == m_strKeyTipPrefix)
            m_arKeyTips[i]->Show();
        else
            m_arKeyTips[i]->Hide();
}

UINT CZynRibbonBar::TranslateKey(UINT key)
{
    return CZynKeyboardManager::TranslateKeyToChar(key);
}

// Adds one letter to what was typed. An exact match runs its element; a beginning of longer keys
// is kept and narrows the tips; anything else returns FALSE and leaves the old prefix in place.
// With "Y1" and "Y2" showing, Y is kept as prefix and a following 2 runs the second.
BOOL CZynRibbonBar::ProcessKeyTipKey(UINT key)
{
    if (key == VK_DOWN || key == VK_HOME)
        return FALSE;
    const TCHAR typed = TCHAR(TranslateKey(key));
    if (!typed)
        return FALSE;
    CString prefix = m_strKeyTipPrefix + typed;
    prefix.MakeUpper();

    BOOL longer = FALSE;
    for (int i = 0; i < m_arKeyTips.GetSize(); ++i) {
        const CString keys = m_arKeyTips[i]->GetKeys();
        if (keys.Left(prefix.GetLength()) != prefix)
            continue;
        if (keys != prefix) {
            longer = TRUE;
            continue;
        }
        // Moving the focus may delete the element, and its command may destroy the bar. So the
        // element is held weakly, the tip isn't read again, and the handle is tested before the
        // bar is used.
        const WeakRef<CZynBaseRibbonElement> element = m_arKeyTips[i]->GetElement();
        const BOOL menuKeys = m_arKeyTips[i]->ShowsMenuKeys();
        const HWND window = m_hWnd;
        if (GetFocus() != this)
            ribbon::FocusBar(*this);
        if (element && element->OnKeyTipPressed(menuKeys) && ::IsWindow(window))
            HideKeyTips(TRUE);
        // The loop must not go on, because the tips may have been replaced by those of the next
        // level.
        return TRUE;
    }
    if (longer) {
        m_strKeyTipPrefix = prefix;
        UpdateKeyTipWindows();
    }
    return longer;
}

// A key with Alt, while the focus is in the frame.
BOOL CZynRibbonBar::OnProcessKey(UINT key)
{
    if (IsCollapsedToCaption())
        return FALSE;
    // Alt with the number pad enters character codes and Alt+Space opens the system menu, so these
    // keys aren't taken and only end the key tips.
    if ((key >= VK_NUMPAD0 && key <= VK_NUMPAD9) || key == VK_SPACE || key == VK_INSERT) {
        if (m_nKeyTipLevel >= 0)
            HideKeyTips();
        return FALSE;
    }
    if (!CZynKeyboardManager::IsCharacterKey(key))
        return FALSE;
    // Someone who types Alt and a letter quickly is ahead of the timer, so the tips are made now
    // to have something to match.
    if (m_nKeyTipLevel < 0)
        ShowKeyTips();
    const HWND window = m_hWnd;
    if (ProcessKeyTipKey(key)) {
        if (::IsWindow(window) && !m_strKeyTipPrefix.IsEmpty() && GetFocus() != this)
            ribbon::FocusBar(*this); // the next letter comes without Alt
        return TRUE;
    }
    // The letter belongs to nobody here. The tips go, and FALSE lets the key reach others, such as
    // the menu or accelerators.
    HideKeyTips();
    return FALSE;
}

// --- Keys for the ribbon itself

BOOL CZynRibbonBar::PreTranslateKey(MSG* msg)
{
    // Asks in a fixed order: the focused element, Escape, Space, the walk with Tab and arrows, and
    // last the letters of key tips. A step that finds the key its own ends the search.
    const UINT key = KeyAsShown(*this, UINT(msg->wParam));
    const BOOL focused = GetFocus() == this;
    const HWND window = m_hWnd;
    if (focused)
        if (CZynBaseRibbonElement* element = GetFocused(); element && element->OnProcessKey(key))
            return TRUE;
    // The element's handler may have destroyed the bar even if it returned FALSE; then the message
    // counts as done.
    if (!::IsWindow(window))
        return TRUE;

    if (key == VK_ESCAPE) {
        if (IsMenuOpen())
            return FALSE; // it closes first
        // From a category or panel, Escape goes back one level, and only from the top level does
        // it leave the ribbon.
        if (m_nKeyTipLevel == 1) {
            ShowKeyTips(m_pKeyTipEscapeTarget, TRUE);
            return TRUE;
        }
        if (!focused)
            return FALSE;
        LeaveKeyboardMode();
        if (::IsWindow(window))
            ShowAutoHidePopup(FALSE);
        return TRUE;
    }
    if (key == VK_SPACE && m_nKeyTipLevel >= 0 && !IsMenuOpen() && focused && !GetFocused()) {
        LeaveKeyboardMode();
        return TRUE;
    }
    // Tab is also taken from windows within the bar, such as an edit, so that the walk can go on
    // from there; the arrows are left to them.
    if (IsNavigationKey(key) && (focused || (key == VK_TAB && IsChild(GetFocus()))) && OnNavigateKey(key))
        return TRUE;
    return ::IsWindow(window) && ProcessKeyTipKey(key);
}

void CZynRibbonBar::LeaveKeyboardMode()
{
    HideKeyTips(TRUE);
    // HideKeyTips gives the focus back only if tips were showing. After walking with the arrows
    // there are none, and the focus has to be returned here.
    if (GetFocus() == this)
        ribbon::GiveFocusBack(this);
}

BOOL CZynRibbonBar::OnNavigateKey(UINT key)
{
    if (key == VK_ESCAPE)
        return FALSE;
    // An open menu handles its own keys. Only Tab closes it and walks on, unless a menu that isn't
    // part of it is open on top.
    if (CZynBaseRibbonElement* dropped = GetDroppedDown()) {
        if (key != VK_TAB || IsOtherMenuOpen(dropped->GetPopupMenu()))
            return FALSE;
        const CZynWindowGuard window(this);
        dropped->ClosePopupMenu();
        if (!window.IsAlive())
            return TRUE;
    }

    CZynBaseRibbonElement* current = GetFocused();
    if (m_nKeyTipLevel >= 0 || current)
        LeaveKeyTips();
    if (!current) {
        // From the key tips, the walk begins at the active tab.
        if (key == VK_RETURN || key == VK_SPACE)
            return FALSE;
        if (m_pActiveCategory && m_bTabsShown && !m_pActiveCategory->GetTab().GetRect().IsRectEmpty())
            current = &m_pActiveCategory->GetTab();
        else if (m_pActiveCategory)
            current = m_pActiveCategory->GetFirstVisibleElement();
        if (!current)
            return FALSE;
        // The first key only marks the starting point; the walk itself begins with the next one.
        MoveFocus(nullptr, current);
        return TRUE;
    }

    // The main button opens with Down as well, stays put on Up and goes to the active tab on
    // Right. Other keys take the general walk below.
    if (current == m_pMainButton) {
        if (key == VK_RETURN || key == VK_SPACE || key == VK_DOWN) {
            m_pMainButton->OnKeyTipPressed(FALSE);
            return TRUE;
        }
        if (key == VK_UP)
            return TRUE;
        if (key == VK_RIGHT && m_pActiveCategory) {
            MoveFocus(current, &m_pActiveCategory->GetTab());
            return TRUE;
        }
    }
    if (key == VK_RETURN || key == VK_SPACE) {
        if (m_pActiveCategory && current == &m_pActiveCategory->GetScrollButton(FALSE))
            return m_pActiveCategory->OnKey(key);
        current->OnKeyTipPressed(FALSE);
        return TRUE;
    }
    if (key == VK_DOWN && IsTab(current) && m_pActiveCategory && !IsMinimized()) {
        // Called for its scrolling, so it must come before the visible elements are collected.
        m_pActiveCategory->GetFirstVisibleElement(); // scrolls there
        CZynRibbonElementArray elements;
        m_pActiveCategory->GetVisibleElements(elements);
        for (int i = 0; i < elements.GetSize(); ++i)
            if (CanTakeFocus(elements[i])) {
                MoveFocus(current, elements[i]);
                break;
            }
        return TRUE;
    }

    CZynRibbonElementArray elements;
    CollectVisible(elements);
    CRect bounds;
    GetClientRect(&bounds);
    const BOOL scrolls = m_pActiveCategory && !m_bSimplifiedMode;
    // In a dialog Tab must not wrap, or the focus could never reach the controls after the ribbon.
    const BOOL canLeave = m_bInDialog && key == VK_TAB; // at its end, for the dialog's next control
    int scroll = 0;
    CZynBaseRibbonElement* next =
        FindNextFocusElement(key, elements, bounds, current, scrolls && m_pActiveCategory->CanScroll(TRUE),
                             scrolls && m_pActiveCategory->CanScroll(FALSE), scroll, !IsMinimized() && !canLeave);
    // 1 and -1 mean that the category can still scroll in the direction of the walk, so this key
    // only scrolls and the focus stays.
    if (scroll == 1 || scroll == -1) {
        m_pActiveCategory->ScrollHorizontally(scroll < 0);
        return TRUE;
    }
    // 2 and -2 mean going round to the other end of the scrolled category: its last element for 2,
    // its first for -2.
    if (scroll)
        next = scroll > 0 ? m_pActiveCategory->GetLastVisibleElement() : m_pActiveCategory->GetFirstVisibleElement();
    if (!next) {
        if (canLeave) {
            SetElementFocus(current, FALSE);
            m_bNoKeyTipsOnFocus = FALSE; // for who comes back
        }
        // Outside a dialog the key is used up even if there is nowhere to go; in a dialog it is
        // left to the dialog.
        return !m_bInDialog;
    }
    if (next == current)
        return TRUE;

    CZynRibbonTab* activeTab = m_pActiveCategory ? &m_pActiveCategory->GetTab() : nullptr;
    // Up out of a panel leads to the active tab, even if something else lies straight above.
    if (key == VK_UP && !IsTab(next) && next->GetParentPanel() != current->GetParentPanel() && activeTab &&
        !activeTab->GetRect().IsRectEmpty())
        next = activeTab;
    if (IsTab(next) && activeTab) {
        // Coming from outside, the focus enters the tab row at the active tab, not at the nearest
        // one, since landing on another would not match the category shown.
        if (!IsTab(current) || key == VK_UP || key == VK_DOWN)
            next = activeTab;
        else if (key == VK_LEFT || key == VK_RIGHT) {
            // Left and Right along the tabs also activate the category. Taking the focus away and
            // switching may each run code that deletes the tab or the bar, so both are tested
            // before going on.
            const HWND window = m_hWnd;
            const WeakRef<CZynBaseRibbonElement> tab(next);
            SetElementFocus(current, FALSE);
            if (tab)
                SetActiveCategory(static_cast<CZynRibbonTab*>(next)->GetCategory());
            if (::IsWindow(window) && tab)
                MoveFocus(nullptr, tab);
            return TRUE;
        }
    }
    MoveFocus(current, next);
    return TRUE;
}

void CZynRibbonBar::MoveFocus(CZynBaseRibbonElement* from, CZynBaseRibbonElement* next)
{
    const WeakRef<CZynBaseRibbonElement> to(next);
    // The old element loses the focus first. That may run its command and delete the next one,
    // which is why that is held weakly.
    if (from && from != to)
        SetElementFocus(from, FALSE);
    if (!to)
        return;
    // Scrolled into view before it gets the focus, so that it is drawn where it can be seen.
    if (to->IsInsideCategory() && m_pActiveCategory)
        m_pActiveCategory->EnsureVisible(to);
    SetElementFocus(to, TRUE);
    if (to && SystemInfo().m_bAccessibilitySupport)
        NotifyAccFocus(to);
}

// --- The walk

// Nobody sees it on what is disabled, but in a menu.
BOOL CZynRibbonBar::CanTakeFocus(const CZynBaseRibbonElement* element)
{
    return element->IsTabStop() && !element->GetRect().IsRectEmpty() &&
           (!element->IsDisabled() || element->IsMenuMode());
}

namespace
{

constexpr int Step = 5; // pixels from one look to the next

using Elements = CZynRibbonBar::Elements;

constexpr auto CanTakeFocus = CZynRibbonBar::CanTakeFocus;

CZynBaseRibbonElement* FindAt(const Elements& elements, CPoint point)
{
    for (int i = 0; i < elements.GetSize(); ++i)
        if (elements[i]->GetRect().PtInRect(point))
            return elements[i];
    return nullptr;
}

int GetIndex(const Elements& elements, const CZynBaseRibbonElement* element)
{
    for (int i = 0; i < elements.GetSize(); ++i)
        if (elements[i] == element)
            return i;
    return -1;
}

// At the end of a category that scrolls, the walk goes on there.
int GetScrollAtEnd(BOOL forth, BOOL leftScroll, BOOL rightScroll)
{
    // 1 and -1 scroll on in the direction of the walk; 2 and -2 jump to the far end. At the right
    // end going forth, with only the left side left to scroll, the answer is -2, and OnNavigateKey
    // goes to the first element.
    if (forth)
        return rightScroll ? 1 : leftScroll ? -2 : 0;
    return leftScroll ? -1 : rightScroll ? 2 : 0;
}

CZynBaseRibbonElement* FindInOrder(const Elements& elements, CZynBaseRibbonElement* current, BOOL leftScroll,
                                   BOOL rightScroll, int& scroll, BOOL wrap)
{
    const BOOL forth = !IsKeyHeld(VK_SHIFT);
    const int count = int(elements.GetSize());
    int index = GetIndex(elements, current);
    // An element that isn't in the list starts just outside it, so the first step lands on an end:
    // with 6 elements and Shift held, from 6 to 5.
    if (index < 0)
        index = forth ? -1 : count;
    // Taking at most as many steps as there are elements ends the loop even if none of them can
    // take the focus.
    for (int steps = 0; steps < count; ++steps) {
        index += forth ? 1 : -1;
        if (index < 0 || index >= count) {
            scroll = GetScrollAtEnd(forth, leftScroll, rightScroll);
            if (scroll || !wrap)
                return nullptr;
            index = forth ? 0 : count - 1;
        }
        if (elements[index] == current)
            return nullptr;
        // The tabs count as one stop for the Tab key: from a tab it leaves the row, and the arrows
        // walk within it.
        if (CanTakeFocus(elements[index]) && !(IsTab(current) && IsTab(elements[index])))
            return elements[index];
    }
    return nullptr;
}

// Looks along upright lines, from the middle of the element outwards.
CZynBaseRibbonElement* FindAboveOrBelow(const Elements& elements, const CRect& bounds, const CRect& from, BOOL up)
{
    // The first element met on a line decides. If it can't take the focus the line yields nothing,
    // so the walk doesn't jump over it to something behind.
    const auto scan = [&](int x) -> CZynBaseRibbonElement* {
        for (int y = up ? from.top - 1 : from.bottom + 1; y >= bounds.top && y <= bounds.bottom; y += up ? -Step : Step)
            if (CZynBaseRibbonElement* element = FindAt(elements, CPoint(x, y)))
                return CanTakeFocus(element) ? element : nullptr;
        return nullptr;
    };
    const int middle = from.CenterPoint().x;
    // Tries lines ever farther from the middle, left before right: from 100 these are 95, 105, 90,
    // 110 and so on, until both sides are out of bounds.
    for (int distance = 0; middle - distance >= bounds.left || middle + distance <= bounds.right; distance += Step) {
        if (CZynBaseRibbonElement* element = scan(middle - distance))
            return element;
        if (CZynBaseRibbonElement* element = scan(middle + distance))
            return element;
    }
    return nullptr;
}

// Moves an upright strip sideways, and around the end.
CZynBaseRibbonElement* FindBeside(const Elements& elements, const CRect& bounds, CZynBaseRibbonElement* current,
                                  BOOL right, BOOL leftScroll, BOOL rightScroll, int& scroll, BOOL wrap)
{
    const CRect from = current->GetRect();
    CRect strip = from;
    // Elements of the rows above and below may reach a little into its height.
    if (!current->IsFullHeight())
        strip.DeflateRect(0, from.Height() / 3);
    const BOOL nextPanel = IsKeyHeld(VK_CONTROL);
    // The strip starts one pixel beside the element: with edges at 50 and 80 it covers 81 to 86 on
    // the right, or 44 to 49 on the left.
    const int start = right ? from.right + 1 : from.left - 1 - Step;
    BOOL wrapped = FALSE;
    for (int x = start;; x += right ? Step : -Step) {
        if (right ? x > bounds.right : x + Step < bounds.left) {
            scroll = GetScrollAtEnd(right, leftScroll, rightScroll);
            // The strip goes round just once, and only if the category has nothing to scroll.
            if (scroll || !wrap || wrapped)
                return nullptr;
            wrapped = TRUE;
            x = right ? bounds.left : bounds.right - Step;
        }
        strip.left = x;
        strip.right = x + Step;
        CRect common;
        // After going round, reaching the starting element again means that there is nothing else
        // in this row.
        if (wrapped && common.IntersectRect(strip, from))
            return nullptr;
        for (int i = 0; i < elements.GetSize(); ++i) {
            CZynBaseRibbonElement* element = elements[i];
            if (element == current || !CanTakeFocus(element) || !common.IntersectRect(element->GetRect(), strip))
                continue;
            if (!nextPanel)
                return element;
            // With Ctrl, the walk looks for another panel and takes the first element there that
            // can have the focus, in the order of the list, not the one that the strip hit.
            const CZynRibbonPanel* panel = element->GetParentPanel();
            if (panel == current->GetParentPanel())
                continue;
            for (int k = 0; k < elements.GetSize(); ++k)
                if (elements[k]->GetParentPanel() == panel && CanTakeFocus(elements[k]))
                    return elements[k];
        }
    }
}

} // namespace

CZynBaseRibbonElement* CZynRibbonBar::FindNextFocusElement(UINT key, const Elements& elements, CRect bounds,
                                                           CZynBaseRibbonElement* current, BOOL leftScroll,
                                                           BOOL rightScroll, int& scroll, BOOL wrap)
{
    // Stays 0 for Up and Down, which never scroll the category; a null result with 0 means that
    // there is no place to go.
    scroll = 0;
    switch (key) {
    case VK_TAB: return FindInOrder(elements, current, leftScroll, rightScroll, scroll, wrap);
    case VK_UP:
    case VK_DOWN: return FindAboveOrBelow(elements, bounds, current->GetRect(), key == VK_UP);
    case VK_LEFT:
    case VK_RIGHT: return FindBeside(elements, bounds, current, key == VK_RIGHT, leftScroll, rightScroll, scroll, wrap);
    }
    return nullptr;
}
