// The menu bar's keyboard, its focus, and menus that show rare commands only after a while.
#include <algorithm>

#include "app/LettersOfKey.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/KeyAsShown.h"
#include "core/ZynValueScope.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynToolbarSystemMenuButton.h"

namespace
{
constexpr UINT_PTR ShowAllTimer = 1;
// In milliseconds: five seconds.
constexpr UINT ShowAllDelay = 5000;
}

BOOL CZynMenuBar::IsNavigable(int index) const
{
    const CZynToolbarButton* button = GetButton(index);
    return button && !button->IsSeparator() && button->m_bVisible && !button->m_bHiddenByLayout &&
           !button->GetRect().IsRectEmpty();
}

BOOL CZynMenuBar::HasMnemonic(UINT character) const
{
    // One key can stand for several letters; a button for any one of them is enough.
    return std::ranges::any_of(LettersOfKey(character), [this](UINT letter) {
        CZynToolbarButton* button;
        return m_mapMnemonics.Lookup(letter, button);
    });
}

BOOL CZynMenuBar::MoveHighlight(int step)
{
    // Buttons of a maximized document are not reached by the arrows. Adding count keeps the
    // remainder from being negative: with 5 buttons, a step of -1 from 0 gives (0 - 1 + 5) % 5 =
    // 4. The loop ends after one round if no other button can be reached. It needs a highlighted
    // button to start from, which PreTranslateMessage checks.
    const int count = GetCount() - (m_bMaximizeMode ? GetMDIButtonCount() : 0);
    const int from = m_nHighlighted;
    int index = from;
    do {
        index = (index + step + count) % count;
    } while (index != from && !IsNavigable(index));
    return index != from && SetHighlightedButton(index);
}

BOOL CZynMenuBar::PreTranslateMessage(MSG* msg)
{
    if (msg->message != WM_KEYDOWN)
        return CZynToolBar::PreTranslateMessage(msg);
    if (GetDroppedDownMenu())
        return CZynControlBar::PreTranslateMessage(msg); // the frame gives the key to the menu
    const int count = GetCount() - (m_bMaximizeMode ? GetMDIButtonCount() : 0);
    if (m_nHighlighted < 0 || m_nHighlighted >= count)
        return CZynToolBar::PreTranslateMessage(msg);

    const HWND hwnd = m_hWnd;
    UINT key = KeyAsShown(*this, UINT(msg->wParam));
    // Tab walks through the buttons as the arrows do, with Shift to the left. msg->wParam keeps
    // the real key, which is needed below.
    if (key == VK_TAB)
        key = ::GetKeyState(VK_SHIFT) < 0 ? VK_LEFT : VK_RIGHT;

    switch (key) {
    case VK_RETURN:
    case VK_UP:
    case VK_DOWN: {
        // A field on the bar that has the focus gets these keys itself.
        const HWND focus = ::GetFocus();
        if (focus != hwnd && ::IsChild(hwnd, focus))
            break;
        CZynToolbarButton* button = GetButton(m_nHighlighted);
        // Applies only to a menu opened by this key press; the scope puts the old value back.
        CZynValueScope still(CZynPopupMenu::m_nAnimationType, 0);
        if (button->IsDisabled())
            ::MessageBeep(UINT(-1));
        else if (!DropDownMenu(button) && key == VK_RETURN && ::IsWindow(hwnd)) {
            // The focus leaves the bar before the command runs, so the command finds it where the
            // user was working. Up and Down run nothing, but are used up all the same.
            RestoreFocus();
            InvokeCommand(button);
        }
        return TRUE;
    }
    case VK_ESCAPE:
        Deactivate();
        CZynPopupMenu::m_bShowAllCommands = FALSE;
        return TRUE;

    case VK_LEFT:
    case VK_RIGHT: {
        const HWND focus = ::GetFocus();
        // Tab leaves a field even so, because the original key is compared here.
        if (focus != hwnd && ::IsChild(hwnd, focus) && msg->wParam != VK_TAB)
            break; // the cursor moves in a field
        MoveHighlight(key == VK_LEFT ? -1 : 1);
        return TRUE;
    }
    case VK_SHIFT:
    case VK_CONTROL: break;

    default:
        // Letters choose a menu only while the bar itself has the focus, not while the user types
        // in a field.
        if (::GetFocus() == hwnd && TranslateChar(key)) {
            if (::IsWindow(hwnd) && !GetDroppedDownMenu())
                Deactivate(); // before the command comes
            return TRUE;
        }
        if (::IsWindow(hwnd))
            HideIfShownTemporarily();
    }
    // If the key destroyed the bar, it counts as handled, since no toolbar is left to pass it to.
    return !::IsWindow(hwnd) || CZynToolBar::PreTranslateMessage(msg);
}

// --- Focus

void CZynMenuBar::OnSetFocus(CWnd* old)
{
    const HWND hwnd = m_hWnd;
    CZynToolBar::OnSetFocus(old);
    if (AfxGetSafeHwnd(old) && old->GetParent() == this) // from a field beside the menus
        m_hwndLastFocus = old->m_hWnd;
    if (!::IsWindow(hwnd) || GetDroppedDownMenu())
        return;
    if (CWnd* target = GetCommandTarget())
        target->SendMessage(WM_SETMESSAGESTRING, AFX_IDS_IDLEMESSAGE);
    // The document's icon is not where the keyboard starts. A highlight that is already on an
    // ordinary button stays.
    const int first = HasSystemMenuButton() ? 1 : 0;
    if (!::IsWindow(hwnd) || (m_nHighlighted >= first && m_nHighlighted < GetCount() - GetMDIButtonCount()))
        return;
    for (int i = first; i < GetCount(); i++) {
        if (IsNavigable(i)) {
            SetHighlightedButton(i);
            break;
        }
    }
}

void CZynMenuBar::OnKillFocus(CWnd* next)
{
    const HWND hwnd = m_hWnd;
    {
        // Whoever takes the focus keeps it.
        CZynValueScope losing(m_bLosingFocus, TRUE);
        // m_bLosingFocus keeps RestoreFocus, if the base class gets there, from calling the focus
        // back to the frame. The scope ends before the bar is hidden.
        m_hwndLastFocus = nullptr;
        CZynToolBar::OnKillFocus(next);
        if (!::IsWindow(hwnd))
            return;
    }
    HideIfShownTemporarily();
}

void CZynMenuBar::RestoreFocus()
{
    const HWND hwnd = m_hWnd;
    {
        // On the way to a floating window the frame is deactivated, which ends the menu, too.
        CZynValueScope leaving(m_bLosingFocus, TRUE);
        CZynToolBar::RestoreFocus();
    }
    // The scope has put back the earlier value, so TRUE means that an outer call is already moving
    // the focus. Otherwise, if the base class left the focus on the bar, the frame takes it.
    if (m_bLosingFocus || !::IsWindow(hwnd) || ::GetFocus() != hwnd)
        return;
    if (CFrameWnd* frame = GetOwnerFrame())
        frame->SetFocus();
}

void CZynMenuBar::OnCancelMode()
{
    const HWND hwnd = m_hWnd;
    CZynToolBar::OnCancelMode();
    if (::IsWindow(hwnd))
        HideIfShownTemporarily();
}

// --- Menus that show rare commands only after a while

BOOL CZynMenuBar::SetHighlightedButton(int index)
{
    const HWND hwnd = m_hWnd;
    const BOOL result = CZynToolBar::SetHighlightedButton(index);
    if (!hwnd || !::IsWindow(hwnd))
        return result;
    // Each change of the highlight starts the wait anew. Without an open menu the next one begins
    // with rare commands hidden again.
    KillTimer(ShowAllTimer);
    if (GetDroppedDownMenu())
        SetTimer(ShowAllTimer, ShowAllDelay, nullptr);
    else
        CZynPopupMenu::m_bShowAllCommands = FALSE;
    return result;
}

void CZynMenuBar::OnTimer(UINT_PTR id)
{
    if (id != ShowAllTimer) {
        CZynToolBar::OnTimer(id);
        return;
    }
    // Windows timers repeat; this one is to fire once.
    KillTimer(ShowAllTimer);
    const CZynToolbarMenuButton* dropped = GetDroppedDownMenu();
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    // The commands appear only if the mouse still rests on the open menu's button, and only if
    // they are being held back.
    if (dropped && dropped->GetRect().PtInRect(point) && CZynPopupMenu::m_bRecentlyUsedMenus &&
        !CZynPopupMenu::m_bShowAllCommands && !dropped->m_pPopupMenu->GetMenuBar()->m_bAllShown)
        dropped->m_pPopupMenu->ShowAllCommands(); // which closes submenus
}

void CZynMenuBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    auto* button = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(HitTest(point)));
    CZynToolBar::OnLButtonDblClk(flags, point);
    if (!::IsWindow(hwnd) || ButtonToIndex(button) < 0) // a document that closes takes its icon from here
        return;
    if (DYNAMIC_DOWNCAST(CZynToolbarSystemMenuButton, button) || CZynPopupMenu::m_bShowAllCommands ||
        !CZynPopupMenu::m_bRecentlyUsedMenus || !HasCommandUsage() || m_bCustomizeMode)
        return;
    // Set before the menu opens again, so that it shows all its commands. The first click closes a
    // menu that the double click left open, the second opens it.
    CZynPopupMenu::m_bShowAllCommands = TRUE;
    if (button->IsDroppedDown())
        button->OnClick(this, FALSE); // closes it
    if (::IsWindow(hwnd) && ButtonToIndex(button) >= 0 && !button->IsDisabled() && button->OnClick(this, FALSE) &&
        ::IsWindow(hwnd)) {
        // The index is looked up again, since the click may have changed the buttons.
        m_nHighlighted = ButtonToIndex(button);
        InvalidateButton(m_nHighlighted);
    }
}
