// Keys, clicks and the wheel, before they go to their windows: open menus have no focus and get them from here.

#include "app/MenuKey.h"
#include "app/ZynContextMenuManager.h"
#include "app/ZynKeyboardManager.h"
#include "app/ZynWinApp.h"
#include "bars/ZynControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/MenuKeys.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynSplitterWnd.h"
#include "core/HeldKeys.h"
#include "core/WindowNesting.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynLightBoxDialog.h"
#include "frames/AltKey.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynFullScreenMode.h"
#include "frames/ZynLibraryFrame.h"
#include "frames/ZynWindowsNavigator.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynPopupMenuBar.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ZynRecentFilesListBox.h"
#include "ribbon/ZynRibbonBackstageView.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCaptionButton.h"
#include "ribbon/ZynRibbonFloaty.h"
#include "ribbon/ZynRibbonMainButton.h"

namespace
{

// Whose edit or combo box has the focus. A bar on a tab stands in another one, but is no field of it.
CZynToolBar* ToolBarOfFocusedField()
{
    // FromHandlePermanent gives null for a window that MFC has not wrapped, and both casts then
    // fail, so such a window counts as a field too. The inner edit window of a combo box may be
    // one.
    const HWND focus = ::GetFocus();
    CWnd* window = CWnd::FromHandlePermanent(focus);
    const BOOL isField = !DYNAMIC_DOWNCAST(CZynToolBar, window) && !DYNAMIC_DOWNCAST(CZynBaseTabWnd, window);
    // The search starts at the parent, so the focused window itself is never the answer.
    return isField ? WindowAround<CZynToolBar>(::GetParent(focus)) : nullptr;
}

// What the field of a toolbar may make of a key. All others are the program's, also while somebody types: Ctrl+S saves.
BOOL IsForField(UINT key)
{
    // Virtual key codes of letters equal their capitals, so the key can be looked up as a
    // character. Only the Ctrl bit is tested here: Ctrl+Shift+Z counts as editing just as Ctrl+Z
    // does.
    const BYTE modifiers = GetPressedModifiers();
    const bool edits = (modifiers & FCONTROL) && CString(u"ACVXYZ").Find(TCHAR(key)) >= 0; // copies, undoes...
    return edits || key == VK_F4 || !IsCommandKey(key, modifiers);                         // F4 opens its list
}

void Close(CZynPopupMenu* menu)
{
    // A menu in the middle of a command stays, and callers can't rely on it being gone afterwards.
    if (!menu->InCommand())
        menu->SendMessage(WM_CLOSE);
}

// A menu that is being arranged stays open while the user goes on in the dialog from which it is filled.
BOOL LeavesKeysToCustomizeSheet(CZynPopupMenu* menu)
{
    const CZynPopupMenuBar* bar = menu->GetMenuBar();
    const CWnd* sheet = CZynToolBar::m_bCustomizeMode ? CZynToolBar::m_pCustomizeSheet : nullptr;
    // All of this has to hold: the sheet exists and has the focus, and the menu has a bar that is
    // neither locked nor set to operate as usual.
    return sheet && HasFocusWithin(*sheet) && bar && !bar->m_bLocked && !bar->m_bAlwaysOperate;
}

// The mini toolbar, unless the user is in it. It goes with any key, which does what it does without one.
CZynPopupMenu* GetIdleFloaty()
{
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    return menu && menu->IsFloaty() && !HasFocusWithin(*menu) ? menu : nullptr;
}

}

BOOL CZynFrameSupport::IsF1Key(const MSG* msg)
{
    // F1 with Ctrl, Alt or Shift is another key. Ctrl+F1, for instance, must get through to
    // ProcessKeyboard, where it folds the ribbon.
    return msg->message == WM_KEYDOWN && msg->wParam == VK_F1 && !IsKeyHeld(VK_CONTROL) && !IsKeyHeld(VK_MENU) &&
           !IsKeyHeld(VK_SHIFT);
}

// Whoever arranges toolbars and menus means that with Alt+F4, not the program, also after a click into its window.
static bool EndCustomizing(HWND target)
{
    CWnd* sheet = CZynToolBar::m_bCustomizeMode ? CZynToolBar::m_pCustomizeSheet : nullptr;
    // Alt+F4 in another top-level window, such as a dialog, keeps its usual meaning.
    if (!AfxGetSafeHwnd(sheet) || ::GetAncestor(target, GA_ROOT) != AfxGetSafeHwnd(AfxGetMainWnd()))
        return false;
    // Posted, not sent: the sheet closes after the current key has been dealt with.
    sheet->PostMessage(WM_CLOSE);
    return true;
}

// TRUE means that the message is used up and must not reach its window. isContinue is a second
// answer for WM_KEYDOWN: ProcessKeyboard clears it when the key belongs to an open menu or to a
// toolbar field, even if it returns FALSE.
BOOL CZynFrameSupport::PreTranslateMessage(MSG* msg, BOOL& isContinue)
{
    isContinue = TRUE;
    HWND target = msg->hwnd;
    // This comes before the switch, so that a key or click between press and release of Alt is
    // noticed even when a handler below uses it up.
    WatchAltKey(*msg);
    // Non-client messages carry screen coordinates, the others those of their window, hence the
    // conversions below. For keys the point means nothing and isn't used.
    CPoint point(GET_X_LPARAM(msg->lParam), GET_Y_LPARAM(msg->lParam));
    RelayCaptionToolTip(msg);
    switch (msg->message) {
    case WM_NCLBUTTONDOWN:
    case WM_NCLBUTTONUP:
    case WM_NCRBUTTONDOWN:
    case WM_NCRBUTTONUP:
    case WM_NCMBUTTONDOWN:
    case WM_NCMBUTTONUP: return ProcessMouseClick(msg->message, point, target);

    case WM_LBUTTONDOWN:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONUP:
    case WM_MBUTTONDOWN:
    case WM_MBUTTONUP:
        ::ClientToScreen(target, &point);
        // A handler may destroy the window that was clicked. The message then counts as used up,
        // since nobody is left to receive it.
        return ProcessMouseClick(msg->message, point, target) || !::IsWindow(target);

    case WM_MOUSEMOVE: ::ClientToScreen(target, &point); return ProcessMouseMove(point);
    case WM_MOUSEWHEEL: return ProcessMouseWheel(msg->wParam, msg->lParam);
    case WM_SYSKEYUP: return ProcessSysKeyUp(UINT(msg->wParam), msg->lParam);
    case WM_KEYUP: // of Alt, when another key was pressed with it
        if (msg->wParam == VK_MENU && !CZynPopupMenu::GetActiveMenu() && !IsKeyboardNavigationActive())
            HideKeyboardCues();
        return FALSE;

    // Plain F1 skips all key handling here and goes on unchanged.
    case WM_KEYDOWN: return !IsF1Key(msg) && ProcessKeyDown(UINT(msg->wParam), isContinue);
    case WM_SYSKEYDOWN:
        // This has to come first: the steps below would treat Alt+F4 as any other Alt key and let
        // it through to the program.
        if (msg->wParam == VK_F4 && EndCustomizing(target))
            return TRUE;
        if (CZynPopupMenu* floaty = GetIdleFloaty())
            Close(floaty);
        // With Alt and Down a field of a toolbar opens its list.
        if (!CZynPopupMenu::GetActiveMenu() && !(msg->wParam == VK_MENU && ToolBarOfFocusedField()))
            CancelToolbarsMode();
        // The ribbon sees the key before the menu bar and the toolbars do. What it takes doesn't
        // get as far as ProcessAltKey.
        if (AfxGetSafeHwnd(m_pRibbonBar) && m_pRibbonBar->OnSysKeyDown(m_pFrame, UINT(msg->wParam), msg->lParam))
            return TRUE;
        // Cancelling the toolbars or asking the ribbon can destroy the target, so it is checked
        // before going on.
        return !::IsWindow(target) || ProcessAltKey(UINT(msg->wParam));
    // With key 0 ProcessAltKey turns on the mnemonic underlines but looks for no shortcut, so the
    // context menu itself still comes up.
    case WM_CONTEXTMENU: return ProcessAltKey(0);
    }
    return FALSE;
}

void TellFrameOfAltKey(CWnd& control)
{
    CZynLibraryFrame* frame = CZynLibraryFrame::Of(control.GetTopLevelFrame());
    // Key 0 is no real key, but it passes for one pressed with Alt: WatchAltKey clears
    // m_bAltAlone, an idle mini toolbar closes and the underlines appear, while ProcessKeyboard
    // returns at once.
    MSG anyKey{control.m_hWnd, WM_SYSKEYDOWN, 0, 0, 0, {}};
    BOOL isContinue = TRUE;
    if (frame)
        frame->GetFrameSupport()->PreTranslateMessage(&anyKey, isContinue);
}

void HideKeyboardCues()
{
    CZynSystemInfo& info = SystemInfo();
    // If the system setting shows the underlines, they are left alone. Otherwise they come and go
    // with the flag, and toolbars are redrawn only when it changes.
    if (!info.m_bShowKeyboardCues || info.m_bSystemKeyboardCues)
        return;
    info.m_bShowKeyboardCues = FALSE;
    CZynToolBar::RedrawMnemonicButtons();
}

// Alt and F10 lead to the menu bar when they are released without anything between.
void CZynFrameSupport::WatchAltKey(const MSG& msg)
{
    // Bit 30 of lParam tells that the key was already down. A held Alt repeats its key-down
    // message, and those repeats must not start a new press.
    constexpr LPARAM wasDown = 1 << 30;
    const bool isKey = msg.message == WM_KEYDOWN || msg.message == WM_SYSKEYDOWN;
    const bool isAlt = isKey && (msg.wParam == VK_MENU || msg.wParam == VK_F10);
    // Alt down, Alt up leaves m_bAltAlone set for ProcessSysKeyUp. Alt down, F down, Alt up
    // doesn't, because F clears it. A repeat of Alt itself matches none of the branches and
    // changes nothing.
    if (isAlt && !(msg.lParam & wasDown)) {
        m_bAltAlone = !IsKeyHeld(VK_CONTROL) && !IsKeyHeld(VK_SHIFT); // Ctrl and Alt are the key for the third level
        m_bAltConsumed = FALSE;                                       // that was the last press
    } else if (isKey && !isAlt) {
        m_bAltAlone = FALSE;
    } else if (msg.message >= WM_LBUTTONDOWN && msg.message <= WM_MOUSEWHEEL) {
        // The range holds presses, releases, double clicks and the wheel. WM_MOUSEMOVE lies just
        // below it, so a moving mouse doesn't spoil a lone Alt.
        m_bAltAlone = FALSE;
        // A click elsewhere in the frame with Alt held ends the key tips. The ribbon's own window
        // is left out, as it gets the click itself.
        if (AfxGetSafeHwnd(m_pRibbonBar) && IsKeyHeld(VK_MENU) && msg.hwnd != m_pRibbonBar->m_hWnd &&
            IsWithin(*m_pFrame, msg.hwnd)) {
            m_pRibbonBar->OnSysKeyDown(m_pFrame, 0, 0); // as another key would
            m_pRibbonBar->HideKeyTips();
        }
    }
}

BOOL CZynFrameSupport::ProcessKeyDown(UINT virtKey, BOOL& isContinue)
{
    // Open menus and the program's shortcuts come first, so a command assigned to Ctrl+Tab or
    // Escape wins over the uses below when it is carried out.
    if (ProcessKeyboard(virtKey, &isContinue))
        return TRUE;
    if (virtKey == VK_TAB && m_bNavigator && IsKeyHeld(VK_CONTROL) && !IsKeyHeld(VK_MENU))
        return ShowWindowsNavigator(IsKeyHeld(VK_SHIFT));
    if (virtKey == VK_ESCAPE) {
        if (IsFullScreen() && !IsPrintPreview()) {
            // Full screen is left by the same command that switches it, so both ways take one
            // path.
            m_pFrame->SendMessage(WM_COMMAND, m_pFullScreen->m_nCommand);
            return TRUE;
        }
        // What is being dragged goes back, wherever the focus is.
        CWnd* dragged = CWnd::GetCapture();
        // The window that has captured the mouse tells what is being dragged. The order matters: a
        // mini frame ends its drag by the Escape character, the others by WM_CANCELMODE.
        if (auto* miniFrame = DYNAMIC_DOWNCAST(CZynMiniFrameWnd, dragged); miniFrame && miniFrame->IsInDrag()) {
            miniFrame->SendMessage(WM_CHAR, VK_ESCAPE);
            return TRUE;
        }
        const BOOL isTab = DYNAMIC_DOWNCAST(CZynBaseTabWnd, dragged) && IsKeyHeld(VK_LBUTTON); // else it only tracks
        if (isTab || DYNAMIC_DOWNCAST(CZynSlider, dragged) || DYNAMIC_DOWNCAST(CZynControlBar, dragged)) {
            dragged->SendMessage(WM_CANCELMODE);
            return TRUE;
        }
        CZynRibbonBar* ribbon = GetRibbonCaption();
        const BOOL isOut = ribbon && ribbon->IsAutoHideModeOn() && !ribbon->IsAutoHideCollapsed();
        // A ribbon that has slid out goes back in, unless the backstage view is open or the focus
        // is on one of its child windows, where Escape belongs to that window.
        if (isOut && !ribbon->IsBackstageMode() && !ribbon->IsChild(CWnd::GetFocus())) {
            ribbon->ShowAutoHidePopup(FALSE);
            return TRUE;
        }
    }
    return FALSE;
}

BOOL CZynFrameSupport::ProcessAltKey(UINT virtKey)
{
    CZynSystemInfo& info = SystemInfo();
    // The handle is kept because closing a menu or running a command can destroy the frame. The
    // last line must not touch members to find out.
    HWND frame = m_pFrame->m_hWnd;
    if (!info.m_bSystemKeyboardCues && !info.m_bShowKeyboardCues) {
        info.m_bShowKeyboardCues = TRUE;
        CZynToolBar::RedrawMnemonicButtons();
    }
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    if (menu && (virtKey == VK_MENU || virtKey == VK_F10)) {
        // The press has closed the menu, so the release must not lead into the menu bar.
        // WatchAltKey has already cleared the flag for this press; ProcessSysKeyUp reads it,
        // deactivates the bar and clears it again.
        m_bAltConsumed = TRUE;
        Close(menu);
        return TRUE;
    }
    return ProcessKeyboard(virtKey) || !::IsWindow(frame);
}

// Tries the receivers of a key in a fixed order: navigator, mini toolbar, open menu, shortcuts,
// then mnemonics. Callers that don't need the second answer leave out the pointer.
BOOL CZynFrameSupport::ProcessKeyboard(UINT virtKey, BOOL* continues)
{
    // A frame that is disabled, as behind a modal dialog, uses no keys.
    if (virtKey == 0 || !m_pFrame->IsWindowEnabled())
        return FALSE;
    BOOL ignored;
    BOOL& goesOn = continues ? *continues : ignored;
    goesOn = TRUE;

    // While the navigator is open, it gets every key that arrives here, and nothing else sees
    // them.
    if (::IsWindow(m_hwndNavigator)) {
        ::SendMessageW(m_hwndNavigator, WM_KEYDOWN, virtKey, 0);
        return TRUE;
    }
    if (CZynPopupMenu* floaty = GetIdleFloaty()) {
        // Ctrl or Shift alone does nothing yet, so the mini toolbar waits for the key that
        // follows.
        if (virtKey == VK_CONTROL || virtKey == VK_SHIFT)
            return FALSE;
        const HWND frame = m_pFrame->m_hWnd;
        floaty->SendMessage(WM_CLOSE);
        // If closing it took the frame along, this object may be gone as well. Leave before any
        // member is used.
        if (!::IsWindow(frame))
            return TRUE;
    }
    // Asked anew, as the mini toolbar may just have closed. Whatever menu is active now gets the
    // key.
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu()) {
        // Escape still reaches the menu, so it can be closed from the keyboard while the dialog
        // has the focus.
        if (virtKey != VK_ESCAPE && LeavesKeysToCustomizeSheet(menu))
            return FALSE;
        goesOn = FALSE;
        // With the focus inside, the key finds its way by itself. Sending it to the menu as well
        // would make it act twice.
        if (HasFocusWithin(*menu))
            return FALSE;
        // The menu has no focus, so the key is sent to it and used up. One that handles keys by
        // itself isn't sent a copy; the key is then used up as well, unless the focus stays with
        // the owner.
        if (!menu->HandlesKeys())
            menu->SendMessage(WM_KEYDOWN, virtKey);
        else if (menu->KeepsOwnerFocus())
            return FALSE; // who types above the list gets the key itself
        return TRUE;
    }
    if (m_pFrame->IsIconic())
        return TRUE;
    // While toolbars are being arranged, shortcuts and mnemonics rest.
    if (CZynToolBar::m_bCustomizeMode)
        return FALSE;

    // A field keeps its editing keys, so no command is looked up for them. The steps below still
    // run: Alt with a letter can lead from the field to a menu.
    if (IsForField(virtKey) && ToolBarOfFocusedField()) {
        goesOn = FALSE;
    } else if (GetKeyboardManager()) {
        const BYTE modifiers = GetPressedModifiers();
        // The frame's own shortcuts win over those of the active child frame, which is asked only
        // if the first search finds nothing.
        UINT command = CZynKeyboardManager::FindCommandByKey(WORD(virtKey), modifiers, m_pFrame);
        CFrameWnd* active = m_pFrame->GetActiveFrame();
        if (!command && active && active != m_pFrame)
            command = CZynKeyboardManager::FindCommandByKey(WORD(virtKey), modifiers, active);
        if (command)
            return m_pFrame->SendMessage(ZYLM_ONPROCESSKEYBOARDACCELERATOR, command) != 0;
    }
    // This stands after the shortcuts, so a command that the program has put on Ctrl+F1 goes
    // first.
    if (virtKey == VK_F1 && IsKeyHeld(VK_CONTROL) && AfxGetSafeHwnd(m_pRibbonBar) &&
        m_pRibbonBar->IsMinimizeButtonShown()) {
        m_pRibbonBar->ToggleMinimize();
        return TRUE;
    }
    // Mnemonics need Alt by itself. AltGr arrives as Ctrl+Alt and has to stay free for typing
    // characters.
    if (!IsKeyHeld(VK_MENU) || IsKeyHeld(VK_CONTROL) || IsKeyHeld(VK_SHIFT))
        return FALSE;
    const BOOL hasRibbon = // in full screen nobody sees it
        AfxGetSafeHwnd(m_pRibbonBar) && m_pRibbonBar->IsWindowVisible() && !m_pRibbonBar->IsFrameCaptionBar();
    if (hasRibbon && m_pRibbonBar->OnProcessKey(virtKey))
        return TRUE;
    return TranslateMenuChar(virtKey);
}

BOOL CZynFrameSupport::TranslateMenuChar(UINT character)
{
    HWND frame = m_pFrame->m_hWnd;
    BOOL taken = FALSE;
    CZynMenuBar* menuBar = IsPrintPreview() ? nullptr : m_pMenuBar;
    // A hidden menu bar is brought up only when it has the character. Otherwise it would flash up
    // at each unrelated Alt key.
    if (menuBar && !menuBar->IsWindowVisible()) {
        if (!menuBar->IsHiddenMode() || IsFullScreen() || !menuBar->HasMnemonic(character))
            menuBar = nullptr;
        else
            menuBar->ShowTemporarily();
    }
    // Showing the bar can have side effects, hence the check of the frame before the bar is used.
    if (menuBar && ::IsWindow(frame) && menuBar->TranslateChar(character))
        return TRUE;
    // The loop can't be broken off, so taken stands in for that: after the first toolbar that
    // accepts the character the rest are skipped. The menu bar has had its turn, and bars of other
    // frames don't count.
    CZynToolBar::ForEachToolBar([&](CZynToolBar& bar) {
        if (taken || !::IsWindow(frame) || !bar.IsWindowVisible() || bar.GetTopLevelFrame() != m_pFrame ||
            &bar == m_pMenuBar)
            return;
        taken = bar.TranslateChar(character);
    });
    return taken;
}

BOOL CZynFrameSupport::ProcessSysKeyUp(UINT virtKey, LPARAM)
{
    if (AfxGetSafeHwnd(m_pRibbonBar) && !m_pRibbonBar->IsFrameCaptionBar() &&
        m_pRibbonBar->OnSysKeyUp(m_pFrame, virtKey))
        return TRUE;
    if (virtKey != VK_MENU && virtKey != VK_F10)
        return FALSE;
    // Read and cleared in one step, before the first return that follows, so that a press is
    // answered by one release at most.
    const BOOL isAlone = std::exchange(m_bAltAlone, FALSE);
    const BOOL isMenuOpen = CZynPopupMenu::GetActiveMenu() != nullptr;
    if (std::exchange(m_bAltConsumed, FALSE)) {
        if (m_pMenuBar)
            m_pMenuBar->Deactivate();
        return TRUE;
    }
    // With an open menu the bar gets the focus, too: the keys are its own again when the menu closes.
    // The menu of Shift+F10 isn't the bar's, whichever of the two keys goes up first.
    const BOOL isForBar = isAlone || (isMenuOpen && virtKey == VK_MENU);
    // With an open menu the release is used up even if the bar can't take it. Passed on, Alt would
    // make Windows activate the window's own menu.
    if (!m_pMenuBar || !isForBar || IsKeyHeld(VK_CONTROL) || IsKeyHeld(VK_SHIFT) || CZynToolBar::m_bCustomizeMode ||
        IsPrintPreview())
        return isMenuOpen;
    if (IsKeyboardNavigationActive()) {
        // A second Alt leaves the bar again. With a menu open the bar keeps the focus, so that it
        // has the keys when the menu closes.
        if (!isMenuOpen)
            m_pMenuBar->Deactivate();
    } else if (m_pMenuBar->IsWindowVisible()) {
        FocusBar(*m_pMenuBar);
    } else if (m_pMenuBar->IsHiddenMode() && !IsFullScreen()) {
        m_pMenuBar->ShowTemporarily();
    } else {
        return isMenuOpen;
    }
    return TRUE;
}

BOOL CZynFrameSupport::IsKeyboardNavigationActive() const
{
    // The focus has to be on the bar's own window; in a field that stands on the bar it doesn't
    // count.
    return m_pMenuBar && m_pMenuBar->GetSafeHwnd() && ::GetFocus() == m_pMenuBar->m_hWnd;
}

// Controls on toolbars can be dragged too, while the user arranges them.
static BOOL DragControlOnToolBar(CPoint screenPoint, HWND window)
{
    CZynToolBar* bar = WindowAround<CZynToolBar>(window);
    // A click on the bar itself needs no help. One on a control inside would go to the control, so
    // it is taken only in customize mode or, if the option allows it, with Alt held.
    if (!bar || bar->m_hWnd == window || IsOfClass(bar, "CZynTabbedToolbar") ||
        !(bar->IsCustomizeMode() || (IsKeyHeld(VK_MENU) && CZynToolBar::m_Options.m_bAllowAltCustomization)))
        return FALSE;
    // The bar expects its own coordinates: with its client area starting at (400, 100), a click at
    // (500, 110) is sent as (100, 10).
    bar->ScreenToClient(&screenPoint);
    bar->SendMessage(WM_LBUTTONDOWN, MK_LBUTTON, MAKELPARAM(screenPoint.x, screenPoint.y));
    return TRUE;
}

BOOL CZynFrameSupport::ProcessMouseClick(UINT message, CPoint screenPoint, HWND window)
{
    const BOOL isLeftPress = message == WM_LBUTTONDOWN;
    const BOOL isRelease = message == WM_RBUTTONUP || message == WM_MBUTTONUP;
    // The order from here on decides who gets a click: recent files, the ribbon as caption,
    // backstage view and dragged controls, and only then menus and the frame.
    if (isLeftPress && CZynRecentFilesListBox::IsSecondClick(screenPoint))
        return TRUE;
    if (!isRelease && ProcessRibbonCaptionClick(screenPoint, window))
        return TRUE;
    if (isLeftPress && (ProcessBackstageClick(screenPoint, window) || DragControlOnToolBar(screenPoint, window)))
        return TRUE;
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    // FALSE means that the clicked window is gone or the frame with it, so there is nobody to pass
    // the click on to.
    if (!menu && !LeaveMenuKeys(window, isRelease))
        return TRUE;
    if (menu && message == WM_NCLBUTTONUP &&
        ::SendMessageW(window, WM_NCHITTEST, 0, MAKELPARAM(screenPoint.x, screenPoint.y)) == HTSYSMENU)
        return TRUE; // the press has just opened it
    // While menus are being arranged, a click outside doesn't close them.
    if (menu && !CZynToolBar::m_bCustomizeMode)
        return ProcessMenuClick(menu, message, screenPoint, window);
    if (window != m_pFrame->m_hWnd)
        return FALSE;
    if (message == WM_NCLBUTTONDOWN || message == WM_NCLBUTTONUP)
        return OnNcButton(screenPoint, message == WM_NCLBUTTONUP);
    return message == WM_NCRBUTTONUP && ShowSystemMenu(screenPoint);
}

// Beside a light box the ribbon that stands for the caption stays in use, but for the commands that it carries.
BOOL CZynFrameSupport::ProcessRibbonCaptionClick(CPoint screenPoint, HWND window)
{
    CZynRibbonBar* ribbon = GetRibbonCaption();
    if (!ribbon)
        return FALSE;
    // OnFrameClick needs the point in screen coordinates, so it has to come before the conversion.
    ribbon->OnFrameClick(screenPoint);
    ribbon->ScreenToClient(&screenPoint);
    if (window != ribbon->m_hWnd || !CZynLightBoxDialog::GetActiveLightBox(m_pFrame))
        return FALSE;
    CZynBaseRibbonElement* hit = ribbon->HitTest(screenPoint);
    // Only a click on an element is held back. Caption buttons and empty places go on as usual.
    return hit && !dynamic_cast<CZynRibbonCaptionButton*>(hit);
}

BOOL CZynFrameSupport::LeaveMenuKeys(HWND window, BOOL isRelease)
{
    const HWND frame = m_pFrame->m_hWnd;
    if (m_pMenuBar && !CZynToolBar::m_bCustomizeMode && !isRelease && window != m_pMenuBar->GetSafeHwnd()) {
        // Deactivating and hiding are separate steps, and the first may destroy the frame, so
        // frame and bar are checked again in between.
        if (IsKeyboardNavigationActive())
            m_pMenuBar->Deactivate();
        if (::IsWindow(frame) && m_pMenuBar)
            m_pMenuBar->HideIfShownTemporarily();
        if (!::IsWindow(frame))
            return FALSE;
    }
    // Who leaves the ribbon's key tips goes on where he was, unless he has clicked into something.
    const auto* ribbon = DYNAMIC_DOWNCAST(CZynRibbonBar, CWnd::GetFocus());
    // IsChild is false for the frame itself, so a click on its own window or on another top-level
    // window moves no focus.
    if (!ribbon || window == ribbon->m_hWnd || !::IsChild(frame, window))
        return TRUE;
    ribbon::GiveFocusBack(ribbon);
    // Giving the focus back runs other windows' handlers, and the clicked window may not survive
    // them.
    return ::IsWindow(window);
}

// What is left of the ribbon above the backstage view leads back, but for the buttons of the frame.
BOOL CZynFrameSupport::ProcessBackstageClick(CPoint screenPoint, HWND window)
{
    if (!m_pBackstageView || !AfxGetSafeHwnd(m_pRibbonBar) || window != m_pRibbonBar->m_hWnd)
        return FALSE;
    m_pRibbonBar->ScreenToClient(&screenPoint);
    CZynBaseRibbonElement* hit = m_pRibbonBar->HitTest(screenPoint);
    if (!hit || hit->IsCaptionButton())
        return FALSE;
    // The main button and the close button do nothing more than lead back, so their click is used
    // up. On a tab, the view closes and the click goes on to choose that tab.
    const BOOL onlyLeads = hit == m_pRibbonBar->GetMainButton() || hit->IsBackstageCloseButton();
    return CloseBackstageView() && onlyLeads;
}

BOOL CZynFrameSupport::ProcessMenuClick(CZynPopupMenu* menu, UINT message, CPoint screenPoint, HWND window)
{
    auto isShadow = [](int area) {
        return area == CZynPopupMenu::HitRightShadow || area == CZynPopupMenu::HitBottomShadow;
    };
    HWND frame = m_pFrame->m_hWnd;
    // Worked out before anything closes, because the focus has to go somewhere afterwards.
    const HWND home = AfxGetSafeHwnd(m_pBackstageView) ? m_pBackstageView->m_hWnd : frame; // it covers the document
    int area = menu->HitTest(screenPoint);
    // The shadow belongs to the menu's window but looks like what lies beneath: a click there
    // closes the menu and isn't passed on.
    if (isShadow(area)) {
        menu->SendMessage(WM_CLOSE);
        ::SetFocus(home);
        return TRUE;
    }
    if (area != CZynPopupMenu::HitOutside)
        return FALSE;

    CRect owner(0, 0, 0, 0);
    // The item that opened the menu would open it again at once if it got this click. It is used
    // up whether or not the menu closes by it.
    if (menu->GetOwnerItemRect(owner) && owner.PtInRect(screenPoint)) {
        if (menu->GetMenuBar()->ClosesByOwnerClick())
            Close(menu);
        return TRUE;
    }
    // A click in a parent menu is left to that menu, and the open submenu isn't closed here.
    for (CZynPopupMenu* parent = menu->GetParentPopupMenu(); parent; parent = parent->GetParentPopupMenu()) {
        int parentArea = parent->HitTest(screenPoint);
        if (isShadow(parentArea)) {
            parent->SendMessage(WM_CLOSE);
            ::SetFocus(home);
            return TRUE;
        }
        if (parentArea != CZynPopupMenu::HitOutside)
            return FALSE;
    }

    if (CZynRibbonFloaty* floaty = CZynRibbonFloaty::GetCurrent();
        floaty && floaty->IsWithContextMenu() && floaty->HitTest(screenPoint) != CZynPopupMenu::HitOutside) {
        // The mini toolbar that came with a context menu gets the click, while the menu beside it
        // goes.
        floaty->CloseContextMenu();
        return FALSE;
    }

    BOOL passes = menu->PassesOutsideClick();
    auto* bar = DYNAMIC_DOWNCAST(CZynPopupMenuBar, CWnd::FromHandlePermanent(window));
    // Worked out before Close, which may destroy the menu. If the menu lets outside clicks pass,
    // only a bar that claims them uses this one up. Otherwise a click in a view just closes the
    // menu and doesn't move the caret, while one elsewhere still acts.
    BOOL taken = passes ? bar && bar->TakesOutsideClick() : WindowAround<CView>(window) != nullptr;
    Close(menu);
    // A field on a toolbar doesn't keep the focus once its menu has been left by a click.
    if (::IsWindow(frame) && WindowAround<CZynToolBar>(::GetFocus()))
        ::SetFocus(frame);
    return taken;
}

BOOL CZynFrameSupport::ShowSystemMenu(CPoint screenPoint)
{
    UINT hit = OnNcHitTest(screenPoint);
    constexpr UINT places[] = {HTCAPTION,
                               HTSYSMENU,
                               HTMINBUTTON,
                               HTMAXBUTTON,
                               CZynCaptionButton::HitClose,
                               CZynCaptionButton::HitMaximize,
                               CZynCaptionButton::HitMinimize};
    // The system menu belongs to the caption and its buttons, and only to a frame that has one by
    // its style.
    if (std::find(std::begin(places), std::end(places), hit) == std::end(places) ||
        !(m_pFrame->GetStyle() & WS_SYSMENU))
        return FALSE;
    ::ShowSystemMenu(m_pFrame, screenPoint);
    return TRUE;
}

// While a menu is open, what lies below it doesn't light up.
BOOL CZynFrameSupport::ProcessMouseMove(CPoint screenPoint)
{
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    // From here on TRUE swallows the move, so these cases must get out first.
    if (!menu || CZynToolBar::m_bCustomizeMode || !menu->IsIdle() || menu->IsFloaty() || ::GetCapture())
        return FALSE; // who has captured the mouse follows it everywhere
    CRect rect, owner(0, 0, 0, 0);
    menu->GetWindowRect(rect);
    if (rect.PtInRect(screenPoint) || (menu->GetOwnerItemRect(owner) && owner.PtInRect(screenPoint)))
        return FALSE;
    // Parent menus go on following the mouse, and so does the bar whose menus open one after the other.
    for (CZynPopupMenu* parent = menu->GetParentPopupMenu(); parent; parent = parent->GetParentPopupMenu()) {
        parent->GetWindowRect(rect);
        if (rect.PtInRect(screenPoint))
            return FALSE;
    }
    CZynToolBar* bar = menu->GetParentToolBar();
    // Without such a bar, everything outside the menus stays dark. With one, moves over it pass,
    // so that the next menu can open.
    if (!bar || (!bar->m_bMenuMode && bar != m_pMenuBar))
        return TRUE;
    bar->GetWindowRect(rect);
    return !rect.PtInRect(screenPoint);
}

BOOL CZynFrameSupport::ProcessMouseWheel(WPARAM wParam, LPARAM lParam)
{
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    if (!menu) {
        // The backstage view decides alone while it is open. The ribbon isn't asked, even if the
        // view makes nothing of the wheel.
        if (m_pFrame->IsWindowEnabled() && AfxGetSafeHwnd(m_pBackstageView))
            return m_pBackstageView->SendMessage(WM_MOUSEWHEEL, wParam, lParam) != 0;
        // A ribbon that answers 0 lets the wheel go on to the window under the cursor, if the
        // workspace option is on.
        if (m_pFrame->IsWindowEnabled() && AfxGetSafeHwnd(m_pRibbonBar) && m_pRibbonBar->IsWindowVisible() &&
            m_pRibbonBar->SendMessage(WM_MOUSEWHEEL, wParam, lParam))
            return TRUE;
        CZynWorkspace* workspace = GetWorkspace();
        return m_pFrame->IsWindowEnabled() && workspace && workspace->m_bWheelUnderCursor &&
               CZynCommonTools::RouteMouseWheel(wParam, lParam);
    }
    // With a menu open the wheel never reaches the document: the menu scrolls, an idle mini
    // toolbar closes, or nothing happens.
    if (menu->IsScrollable())
        menu->SendMessage(WM_MOUSEWHEEL, wParam, lParam);
    else if (menu->IsFloaty() && !HasFocusWithin(*menu))
        menu->SendMessage(WM_CLOSE);
    return TRUE;
}

void CZynFrameSupport::CancelToolbarsMode()
{
    for (CZynToolBar* bar : GetToolBars()) {
        for (int i = 0; i < bar->GetCount(); i++)
            bar->GetButton(i)->OnCancelMode();
    }
    // A held mouse button may mean a drag, which WM_CANCELMODE would break off.
    if (IsKeyHeld(VK_LBUTTON) || IsKeyHeld(VK_RBUTTON) || IsKeyHeld(VK_MBUTTON))
        return;
    CWnd* focus = CWnd::GetFocus();
    // Somebody typing in an edit box isn't disturbed because the mouse rests on some window.
    if (focus && CZynCommonTools::IsWindowClass(focus, u"Edit"))
        return;
    CPoint point;
    ::GetCursorPos(&point);
    HWND window = ::WindowFromPoint(point);
    auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandlePermanent(window));
    // A toolbar that is being arranged, or from which a button is dragged with Alt, must keep its
    // mode.
    if (window && !(bar && (bar->IsCustomizeMode() || CZynToolBar::m_bAltDrag)))
        ::SendMessageW(window, WM_CANCELMODE, 0, 0);
}

// Views and docking panes take the focus in turn. A splitter first passes it on among its own panes.
BOOL CZynFrameSupport::CyclePanes(BOOL previous)
{
    // The view covers the panes, so the key is used up and the focus stays.
    if (m_pBackstageView)
        return TRUE;
    CWnd* view = m_pFrame->GetActiveFrame()->GetActiveView(); // of the active document
    CSplitterWnd* splitter = view ? CView::GetParentSplitter(view, FALSE) : nullptr;
    // As long as the splitter has another pane in this direction, the step is left to it.
    if (splitter && HasFocusWithin(*view) && splitter->CanActivateNext(previous))
        return FALSE; // the view's own command does it
    std::vector<CWnd*> panes;
    panes.push_back(view ? view : m_pFrame);
    if (CZynDockManager* docking = GetDockManager()) {
        CObList bars;
        docking->GetControlBarList(bars); // tabs share the place of their bar
        for (POSITION position = bars.GetHeadPosition(); position;) {
            auto* bar = dynamic_cast<CZynBaseControlBar*>(bars.GetNext(position));
            if (bar && bar->IsDockingPane() && bar->CanFocus() && bar->GetSafeHwnd() && bar->IsWindowVisible())
                panes.push_back(bar);
        }
    }
    size_t index = panes.size();
    // The search runs from the end and leaves index one past the pane with the focus, or 0 if none
    // has it. From the front, a frame standing in for the view would match at once.
    while (index > 0 && !HasFocusWithin(*panes[index - 1])) // the frame, which comes first, has them all inside
        --index;
    const BOOL isElsewhere = index == 0 && HasFocusWithin(*m_pFrame); // in a pane that has slid out
    if (!isElsewhere) {
        if (panes.size() < 2 || index == 0)
            return FALSE;
        // index already points to the next pane. With three panes and the focus in the second it
        // is 2, the third. Backwards it becomes 2 + 1 = 3, and 3 % 3 gives 0, the first. Adding
        // the size keeps the unsigned value from going below zero.
        index += previous ? panes.size() - 2 : 0;
    }
    CWnd* next = panes[index % panes.size()];
    auto* themed = next == view ? DYNAMIC_DOWNCAST(CZynSplitterWnd, splitter) : nullptr;
    // Coming back to a split view, the focus enters at the near end: the first pane going
    // forwards, the last going backwards. The active view has changed by then and must be fetched
    // again.
    if (themed && (previous ? themed->ActivateLastPane() : themed->ActivateFirstPane()))
        next = m_pFrame->GetActiveFrame()->GetActiveView();
    next->SetFocus();
    return TRUE;
}

BOOL CZynFrameSupport::ShowWindowsNavigator(BOOL backwards)
{
    if (IsPrintPreview())
        return FALSE;
    // A secondary frame shows the windows of the main one, but the handle is stored here, as the
    // keys that follow arrive at this frame.
    CWnd* main = m_bSecondaryFrame && AfxGetApp() ? AfxGetApp()->m_pMainWnd : nullptr;
    CZynFrameSupport* target = Of(main);
    return ::IsWindow(m_hwndNavigator) ||
           CZynWindowsNavigator::Open(target ? *target : *this, backwards, m_hwndNavigator);
}

void CZynFrameSupport::OnDeactivateFrame()
{
    // The navigator depends on the keys of this frame, which now go elsewhere.
    if (::IsWindow(m_hwndNavigator))
        ::DestroyWindow(m_hwndNavigator);
    // After Alt+Tab the release of Alt may go to another window. A flag left set would make a
    // later release act on the old press.
    m_bAltAlone = m_bAltConsumed = FALSE;
    if (m_pMenuBar && CZynPopupMenu::GetActiveMenu())
        m_pMenuBar->Deactivate();
}
