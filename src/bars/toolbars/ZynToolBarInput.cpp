// What a toolbar does with the mouse, the keyboard and commands. Handlers of commands may destroy the bar or change its
// buttons, so the window and the button are looked up again after each.
#include "app/LettersOfKey.h"
#include "app/ZynWorkspace.h"
#include "bars/ZynReBar.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/MenuSounds.h"
#include "core/WindowNesting.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "frames/ZynFrameSupport.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{
// Update leaves alone the ids of the first range and those from FirstWindowCommand up, and
// ShowCommandMessageString finds their prompts by rules of their own.
constexpr UINT FirstSystemCommand = 0xF000, LastSystemCommand = 0xF1EF, FirstWindowCommand = 0xFF00;
constexpr UINT ShowSomething = UINT(-20); // the customize button's own command

bool IsSystemCommand(UINT id)
{
    return id >= FirstSystemCommand && id <= LastSystemCommand;
}

CPoint GetCursorIn(const CWnd& window)
{
    CPoint point;
    ::GetCursorPos(&point);
    window.ScreenToClient(&point);
    return point;
}

// The pane that is worked in with the bar; a rebar only holds it, and the document stays in work.
CZynControlBar* GetPaneOf(const CZynToolBar& bar)
{
    auto* parent = DYNAMIC_DOWNCAST(CZynControlBar, bar.GetParent());
    return parent && !parent->IsKindOf(RUNTIME_CLASS(CZynReBar)) ? parent : nullptr;
}
}

// Between window and button, which a handler may have deleted.
BOOL CZynToolBar::StillHas(HWND hwnd, const CZynToolbarButton* button)
{
    // Starts from the handle and uses no member, so it can be called after the bar object has been
    // deleted. FromHandlePermanent gives null for a window that no longer has an object.
    const auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandlePermanent(hwnd));
    return bar && bar->ButtonToIndex(button) >= 0;
}

// --- Pressing and releasing

void CZynToolBar::OnLButtonDown(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    // A description left from an earlier drag must not land on the next button that is dropped.
    m_strPendingDescription.Empty();
    const int hit = HitTest(point);
    // OnLButtonDblClk reads this: if the first click hit a button that has gone since, the double
    // click isn't meant for the bar itself.
    m_bButtonClicked = hit >= 0;
    if (m_bCustomizeMode) {
        SetSelectedToolBar(this);
    } else if (CZynControlBar* pane = GetPaneOf(*this)) {
        pane->SetFocus();
        if (!::IsWindow(hwnd))
            return;
    }

    if (hit < 0) {
        // A press beside the buttons is left to the base class, after the selection and the
        // highlight of an arranged bar are cleared.
        m_nPressed = -1;
        if (m_bCustomizeMode && !m_bLocked) {
            if (m_nSelected >= 0)
                InvalidateButton(std::exchange(m_nSelected, -1));
            SetHighlightedButton(-1);
        }
        if (CanFloat() && HasDockingPlace())
            ::SetCursor(CZynCommonTools::GetSizeAllCursor(this));
        CZynBaseToolBar::OnLButtonDown(flags, point);
        return;
    }

    if (m_Options.m_bAllowAltCustomization && AllowAltCustomization() && !m_bCustomizeMode &&
        ::GetKeyState(VK_MENU) < 0) {
        // Alt makes this one press a customizing one. The flag and the selection are set before
        // BeginCustomizingButton runs, which reads them, and are undone at the end.
        m_bAltDrag = TRUE;
        if (CZynCommonTools::IsWorkspaceLoadingState())
            CZynFrameSupport::EnableFrames(GetTopLevelFrame(), FALSE);
        m_nSelected = hit;
        m_nHot = -1;
        SetSelectedToolBar(this);
    }
    // A locked bar, or one that must go on working, is pressed as usual even in customize mode.
    if ((!IsCustomizeMode() && !m_bAltDrag) || m_bLocked || m_bAlwaysOperate)
        PressButton(hit);
    else if (!m_bPermanentCustomization)
        BeginCustomizingButton(hit, flags, point);

    if (!m_bAltDrag)
        return;
    // Alt's customizing lasts for one press, so it ends here whether the button was dragged,
    // clicked or refused.
    m_bAltDrag = FALSE;
    m_pSelectedToolBar = nullptr;
    SetCustomizeMode(FALSE);
    if (CZynCommonTools::IsWorkspaceLoadingState())
        CZynFrameSupport::EnableFrames(nullptr, TRUE);
    if (::IsWindow(hwnd)) {
        NotifyFrameOfChange();
        Invalidate();
    }
}

// Brings the button's state up to date, shows it as pressed and lets it act. If OnClick returns
// TRUE, all is done at the press, as when a menu opens; if FALSE, the bar takes the capture and
// OnLButtonUp finishes the click.
void CZynToolBar::PressButton(int hit)
{
    const HWND hwnd = m_hWnd;
    CZynToolbarButton* button = GetButton(hit);
    UpdateButton(hit);
    if (!StillHas(hwnd, button))
        return;
    // Checked after the update, so that the current state decides. Drop-down buttons take a press
    // even when disabled.
    if (button->IsDisabled() && !IsOfClass(button, "CZynDropDownToolbarButton"))
        return;
    m_nPressed = hit;
    InvalidateButton(m_nHot); // another one, where no mouse has moved here
    // Set and painted before OnClick, so that the button looks pressed while its handler runs.
    button->m_nStyle |= CZynToolbarButton::Pressed;
    InvalidateButton(hit);
    UpdateWindow();
    ShowCommandMessageString(button->m_nID);
    const BOOL wasDropped = button->IsDroppedDown();
    const BOOL isDone = button->OnClick(this, FALSE);
    if (!::IsWindow(hwnd))
        return;
    if (!isDone) {
        // The window that had the capture is remembered for GiveCaptureBack.
        m_hwndLastCapture = AfxGetSafeHwnd(SetCapture());
        return;
    }
    const BOOL isThere = StillHas(hwnd, button);
    if (isThere)
        button->m_nStyle &= ~CZynToolbarButton::Pressed;
    m_nPressed = m_nHot = -1;
    SetHighlightedButton(-1);
    const int index = isThere ? ButtonToIndex(button) : -1;
    if (index < 0)
        return;
    InvalidateButton(index);
    // Readers are told only if the click opened or closed the menu. The child number is worked out
    // from the new index, as the handler may have moved the button.
    if (button->IsDroppedDown() != wasDropped) {
        for (DWORD event : {EVENT_OBJECT_STATECHANGE, EVENT_OBJECT_FOCUS})
            SystemInfo().NotifyWinEvent(event, m_hWnd, OBJID_CLIENT, GetAccChildId(index));
    }
}

// Releases the capture only if this bar holds it, then hands it to the window that had it before
// the press, if that still exists. The handle is cleared, so a second call restores nothing.
void CZynToolBar::GiveCaptureBack()
{
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    if (::IsWindow(m_hwndLastCapture))
        ::SetCapture(m_hwndLastCapture);
    m_hwndLastCapture = nullptr;
}

void CZynToolBar::OnLButtonUp(UINT flags, CPoint point)
{
    if (m_bCustomizeMode && !m_bLocked && !m_bAlwaysOperate) {
        // While buttons are arranged, a release has no command to send: it ends a width change or
        // a move of the bar.
        if (m_bChangingWidth)
            EndWidthChange(point);
        else if (m_bCaptured) // the bar itself was moved
            CZynBaseToolBar::OnLButtonUp(flags, point);
        return;
    }
    // No button was pressed here, so the release isn't a click. It goes to the base class only if
    // the bar was being moved or the mouse is beside the buttons.
    if (m_bCaptured || m_nPressed < 0) {
        if (m_bCaptured || HitTest(point) < 0)
            CZynBaseToolBar::OnLButtonUp(flags, point);
        return;
    }
    // Given back before any handler runs, so that a dialog opened by the command finds the mouse
    // free.
    GiveCaptureBack();
    const HWND hwnd = m_hWnd;
    const int index = m_nPressed;
    CZynToolbarButton* button = GetButton(index);
    m_nHot = HitTest(point);
    // Letting go anywhere but on the pressed button calls the click off.
    const bool isOver = button && m_nHot == index;
    UINT command = 0;
    if (isOver) {
        UpdateButton(index);
        if (!::IsWindow(hwnd))
            return;
        // command stays 0 if the button is disabled or has gone, and then nothing is sent.
        if (StillHas(hwnd, button) && !button->IsDisabled()) {
            command = button->m_nID;
            // The check flips before the command is sent. An indeterminate button that isn't
            // checked becomes checked, as the flip sets one flag and the next step clears the
            // other.
            if (button->m_nStyle & CZynToolbarButton::CheckBox) {
                UINT style = button->m_nStyle ^ CZynToolbarButton::Checked;
                if (style & CZynToolbarButton::Indeterminate)
                    style &= ~(CZynToolbarButton::Indeterminate | CZynToolbarButton::Pressed);
                SetButtonStyle(index, style);
            }
        }
    }
    if (!IsHelpMode())
        ShowIdleMessage();
    m_nPressed = m_nHot = -1;
    // The focus goes back before the command is sent, so that the handler finds it where the user
    // was working. Moving it can run handlers too, so the button is looked up again.
    RestoreFocus();
    if (!StillHas(hwnd, button))
        return;

    button->m_nStyle &= ~CZynToolbarButton::Pressed;
    const bool isValid = command != 0 && command != UINT(-1);
    // OnButtonClicked returns TRUE if the button showed its own content instead; the click then
    // ends with OnCancel, like one that was let go elsewhere.
    if (isOver && isValid && !OnButtonClicked(button)) {
        if (StillHas(hwnd, button)) {
            InvalidateButton(index);
            UpdateWindow();
            AddCommandUsage(command);
            // OnClickUp comes first and may take the click for itself; only if it returns FALSE is
            // the command sent.
            if (!button->OnClickUp() && ::IsWindow(hwnd))
                SendButtonCommand(command, FALSE);
        }
    } else if (StillHas(hwnd, button)) {
        button->OnCancel();
    }
    if (!StillHas(hwnd, button))
        return;
    // The command may have changed what the button should show, so its state is asked for again.
    UpdateButton(ButtonToIndex(button));
    if (!StillHas(hwnd, button))
        return;
    InvalidateButton(ButtonToIndex(button));
    UpdateWindow();
    // OnMouseMove ignores a point it has seen; clearing it makes the bar find the hot button anew,
    // though the mouse hasn't moved.
    m_ptLastMouse = CPoint(-1, -1);
    OnMouseMove(0, GetCursorIn(*this));
}

BOOL CZynToolBar::OnButtonClicked(CZynToolbarButton* button)
{
    BOOL cancelled = FALSE;
    return button->ShowCommandContent(cancelled);
}

static BOOL Handles(CCmdTarget& target, UINT command, int code)
{
    // With a place for the handler's data, OnCmdMsg only looks for a handler and doesn't call it.
    AFX_CMDHANDLERINFO handler;
    return target.OnCmdMsg(command, code, nullptr, &handler);
}

// Gives the bar's command target if that has a handler and isn't a frame, otherwise null.
CWnd* CZynToolBar::GetOwnHandler(UINT command, int code) const
{
    CWnd* owner = GetCommandTarget();
    return owner && !owner->IsFrameWnd() && Handles(*owner, command, code) ? owner : nullptr;
}

// TRUE means that the command was sent or posted, not that it was handled; FALSE means that the
// bar has no target. After sending, the bar may be gone, so callers must test before they touch
// it.
BOOL CZynToolBar::SendButtonCommand(UINT command, BOOL post, int code, LPARAM lParam)
{
    CWnd* target = GetCommandTarget();
    if (!target)
        return FALSE;
    // Forms and dialogs in a pane don't hand on to the frame what only that handles. The pane itself does.
    const BOOL handsOn = target->IsFrameWnd() || dynamic_cast<CZynBaseControlBar*>(target);
    CFrameWnd* frame = handsOn ? nullptr : CZynSystemInfo::FindParentFrame(target, TRUE);
    // The target has no handler but the frame has. A sent command still goes to the target first,
    // and a result of zero passes it on to the frame; a posted one goes straight to the frame.
    if (frame && !GetOwnHandler(command, code) && Handles(*frame, command, code)) {
        const CZynWindowGuard guard(frame);
        const BOOL isTaken =
            !post && target->SendMessage(WM_COMMAND, MAKEWPARAM(command, code), lParam); // in OnCommand
        if (isTaken || !guard.IsAlive())
            return TRUE;
        target = frame;
    }
    if (post)
        target->PostMessage(WM_COMMAND, MAKEWPARAM(command, code), lParam);
    else
        target->SendMessage(WM_COMMAND, MAKEWPARAM(command, code), lParam);
    return TRUE;
}

void CZynToolBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    CZynToolbarButton* button = GetButton(HitTest(point));
    if (!button) {
        if (!m_bButtonClicked)
            CZynBaseToolBar::OnLButtonDblClk(flags, point);
        return;
    }
    button->OnDblClk(this);
    // Windows sends this message instead of a second press, so the press is made here. Without it,
    // every other one of several fast clicks would be lost.
    if (StillHas(hwnd, button) && !IsOfClass(button, "CZynToolbarSystemMenuButton"))
        OnLButtonDown(flags, point);
}

void CZynToolBar::OnRButtonDown(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    CZynBaseToolBar::OnRButtonDown(flags, point);
    if (!::IsWindow(hwnd) || m_bCustomizeMode)
        return;
    if (CZynControlBar* pane = GetPaneOf(*this))
        pane->SetFocus();
}

// --- Moving over buttons

void CZynToolBar::OnMouseMove(UINT flags, CPoint point)
{
    if (m_bCaptured) {
        CZynBaseToolBar::OnMouseMove(flags, point);
        return;
    }
    if (m_bCustomizeMode && !m_bLocked && !m_bAlwaysOperate) {
        if (m_bChangingWidth)
            TrackWidthChange(point);
        return;
    }
    // Windows also sends moves when the mouse has stayed where it was; these must not take the
    // highlight from a button chosen with the keyboard.
    if (point == m_ptLastMouse)
        return;
    m_ptLastMouse = point;

    const HWND hwnd = m_hWnd;
    const int hit = HitTest(point), oldHot = m_nHot;
    CZynToolbarButton* button = GetButton(hit);
    CZynToolbarMenuButton* dropped = GetDroppedDownMenu();
    // While a menu is open, only another menu button can take over; passing over plain buttons
    // leaves it open.
    if (dropped && button && button != dropped && !IsMenuButton(button))
        return;

    if (m_nPressed < 0) {
        CRect gripper;
        m_NcHandler.GetGripperRect(gripper, TRUE);
        const BOOL isOver = gripper.PtInRect(point) && !CZynPopupMenu::GetActiveMenu();
        if (isOver != m_bOverGripper) {
            m_bOverGripper = isOver;
            RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
        }
    }

    // With the focus on the bar the keyboard leads, so a mouse beside the buttons doesn't clear
    // the hot one.
    if ((m_bRememberFocus && hit < 0 && ::GetFocus() == m_hWnd) || (dropped && dropped->BlocksMenuSwitching()))
        return;
    // hit is what the mouse is on and m_nHot what is shown as hot: separators, and disabled
    // buttons unless these are allowed, give -1 for the second.
    m_nHot = button && (button->IsSeparator() || (button->IsDisabled() && !AllowsDisabledHighlight())) ? -1 : hit;
    // An item that can't become hot in a menu is still told to screen readers.
    if (m_bMenuMode && hit >= 0 && m_nHot < 0)
        StartHover(hit, 500);
    TrackLeave();

    // Prompts follow hit and painting follows m_nHot. Moving from an empty place to a separator
    // changes only the first.
    if (hit != oldHot) {
        if (m_nHot >= 0 && (m_bMenuMode || m_nPressed < 0 || m_nHot == m_nPressed))
            ShowCommandMessageString(GetButton(m_nHot)->m_nID);
        else if ((m_nPressed < 0 || (m_bMenuMode && hit < 0)) && !IsHelpMode())
            ShowIdleMessage();
        if (!::IsWindow(hwnd))
            return;
    }
    if (m_nHot != oldHot) {
        if (m_nPressed >= 0) {
            // A pressed button shows it only while the mouse is on it.
            const UINT style = GetButtonStyle(m_nPressed);
            if (m_nHot == m_nPressed)
                SetButtonStyle(m_nPressed, style | CZynToolbarButton::Pressed);
            else if (oldHot == m_nPressed)
                SetButtonStyle(m_nPressed, style & ~CZynToolbarButton::Pressed);
        }
        // While a button is held down, only that one is repainted, as others don't light up then;
        // in menu mode both are.
        for (int index : {oldHot, m_nHot}) {
            if (m_bMenuMode || m_nPressed < 0 || m_nPressed == index)
                InvalidateButton(index);
        }
        if (m_bMenuMode && m_nHot >= 0)
            StartHover(hit, IsMenuButton(GetButton(m_nHot)) ? 1300 : 500);
        SetHighlightedButton(m_nHot);
        if (!::IsWindow(hwnd))
            return;
        UpdateWindow();
        // The point (-1, -1) tells the button that the mouse has left it. It is looked up by index
        // only now, since highlighting may have changed the list.
        if (CZynToolbarButton* left = GetButton(oldHot); left && !GetDroppedDownMenu())
            left->OnMouseMoveOverButton(CPoint(-1, -1));
    }
    if (CZynToolbarButton* hot = GetButton(m_nHot); hot && !GetDroppedDownMenu())
        hot->OnMouseMoveOverButton(point);
    if (::IsWindow(hwnd))
        CZynBaseToolBar::OnMouseMove(flags, point);
}

// Windows reports one leaving for each request, so OnMouseLeave clears the flag and the next move
// asks again.
void CZynToolBar::TrackLeave()
{
    if (!m_bTracking)
        m_bTracking = CZynCommonTools::TrackMouseLeave(this);
}

// Screen readers tell of an item once the mouse rests on it.
void CZynToolBar::StartHover(int index, UINT delay)
{
    // The same item doesn't restart the timer, or small movements on it would put off the
    // announcement again and again.
    if (!SystemInfo().m_bAccessibilitySupport || index == m_nHoverIndex)
        return;
    m_nHoverIndex = index;
    KillTimer(HoverTimer);
    SetTimer(HoverTimer, delay, nullptr);
}

LRESULT CZynToolBar::OnMouseLeave(WPARAM, LPARAM)
{
    if (IsHelpMode() || (m_bMenuMode && !m_bCustomizeMode && CZynPopupMenu::GetActiveMenu()))
        return 0;
    const HWND hwnd = m_hWnd;
    if (std::exchange(m_bOverGripper, FALSE))
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
    m_ptLastMouse = CPoint(-1, -1);
    m_bTracking = FALSE;
    if (m_nHot < 0) {
        if (IsWindowVisible()) // who has gone leaves the status bar to others
            ShowIdleMessage();
        return 0;
    }
    const BOOL isArranged = m_bCustomizeMode && !m_bLocked && !m_bAlwaysOperate; // a click has opened the menu
    if (isArranged || ::GetFocus() == m_hWnd || KeepsHotOnMouseLeave())
        return 0;
    // Cleared before the highlight, so that repainting and handlers already see no hot button.
    const int old = std::exchange(m_nHot, -1);
    SetHighlightedButton(-1);
    if (!::IsWindow(hwnd))
        return 0;
    const CZynToolbarButton* button = InvalidateButton(old);
    if (button && !button->IsDroppedDown())
        ShowIdleMessage();
    return 0;
}

void CZynToolBar::OnCancelMode()
{
    const HWND hwnd = m_hWnd;
    CZynBaseToolBar::OnCancelMode();
    if (!::IsWindow(hwnd))
        return;
    CancelWidthChange();
    // The index is copied first, because the style must be changed while the button is known and
    // m_nPressed is reset after it.
    if (m_nPressed >= 0) {
        const int pressed = m_nPressed;
        if (::GetCapture() == m_hWnd)
            GiveCaptureBack();
        SetButtonStyle(pressed, GetButtonStyle(pressed) & ~CZynToolbarButton::Pressed);
        m_nPressed = m_nHot = -1;
        SetHighlightedButton(-1);
    }
    // The window and the count are tested on each pass, as a button may close the bar or remove
    // others while it cancels.
    for (int i = 0; ::IsWindow(hwnd) && i < GetCount(); i++)
        GetButton(i)->OnCancelMode();
    if (!::IsWindow(hwnd))
        return;
    m_bOverGripper = FALSE;
    Invalidate();
}

BOOL CZynToolBar::OnSetCursor(CWnd* window, UINT hit, UINT message)
{
    const CPoint point = GetCursorIn(*this);
    if (m_bChangingWidth || (m_bCustomizeMode && !m_bLocked && IsOverWidthEdge(point))) {
        ::SetCursor(CZynCommonTools::GetSizingCursor(TRUE, this));
        return TRUE;
    }
    CRect gripper;
    m_NcHandler.GetGripperRect(gripper, TRUE);
    if (gripper.PtInRect(point) && !CZynPopupMenu::GetActiveMenu()) {
        ::SetCursor(CZynCommonTools::GetSizeAllCursor(this));
        return TRUE;
    }
    return CZynBaseToolBar::OnSetCursor(window, hit, message);
}

// --- Focus

void CZynToolBar::OnSetFocus(CWnd* old)
{
    CZynBaseToolBar::OnSetFocus(old);
    // Only a window outside the bar is worth going back to. Another toolbar isn't remembered
    // either, so that the focus returns to where the user worked before the bars.
    if (!m_bRememberFocus || !AfxGetSafeHwnd(old) || DYNAMIC_DOWNCAST(CZynToolBar, old) || old->GetParent() == this ||
        IsOfClass(GetParent(), "CZynBaseTabWnd") ||
        (old->IsChild(this) && !old->IsFrameWnd())) // the pane that it stands in would pass the focus on to it again
        return;
    m_hwndLastFocus = old->m_hWnd;
}

void CZynToolBar::OnKillFocus(CWnd* next)
{
    const HWND hwnd = m_hWnd;
    CZynBaseToolBar::OnKillFocus(next);
    if (!::IsWindow(hwnd) || m_bCustomizeMode)
        return;
    // The focus has gone to a menu of this bar, so the bar is still in use and keeps its hot
    // button.
    auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenu, next);
    if (menu && menu->GetParentToolBar() == this)
        return;
    // Forgetting the old window keeps Deactivate from pulling the focus back from the one just
    // chosen.
    if (next && !IsChild(next)) // the user chooses
        m_hwndLastFocus = nullptr;
    Deactivate();
}

// Clears the hot button, if there is one, and hands the focus back in any case.
void CZynToolBar::Deactivate()
{
    if (GetButton(m_nHot)) {
        const int old = m_nHot;
        m_nHighlighted = m_nHot = -1;
        InvalidateButton(old);
        UpdateWindow();
        ShowIdleMessage();
    }
    RestoreFocus();
}

void CZynToolBar::RestoreFocus()
{
    // The handle is taken out before SetFocus, which leads to OnKillFocus and from there back
    // here; the inner call then finds nothing to restore.
    if (HWND focus = std::exchange(m_hwndLastFocus, nullptr); ::IsWindow(focus))
        ::SetFocus(focus);
    CZynSystemInfo& info = SystemInfo();
    // Underlined letters that were shown for the keyboard only go again, unless the system shows
    // them all the time.
    if (info.m_bShowKeyboardCues && !info.m_bSystemKeyboardCues && !m_bCustomizeMode) {
        info.m_bShowKeyboardCues = FALSE;
        RedrawMnemonicButtons();
    }
}

// --- Keyboard

BOOL CZynToolBar::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_KEYDOWN && msg->wParam == VK_ESCAPE) {
        if (m_bChangingWidth) {
            SendMessage(WM_CANCELMODE);
            return TRUE;
        }
        // An open menu is meant, be it this bar's or a context menu, unless a field in it has the focus.
        if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu(); !menu || menu->GetMenuBar() == this) {
            const HWND hwnd = m_hWnd;
            // On a dialog, Escape is used up only if it closed a list or took the focus from one
            // of the bar's controls; otherwise it is passed on and can close the dialog. Elsewhere
            // the bar uses it up.
            BOOL isMeant = !IsOnDialog(this); // else the dialog may be
            for (int i = 0; i < GetCount(); i++) {
                if (CZynToolbarButton* button = GetButton(i); button->IsListDroppedDown()) {
                    button->OnCancelMode();
                    isMeant = TRUE;
                    break;
                }
            }
            if (::IsWindow(hwnd))
                Deactivate();
            for (int i = 0; ::IsWindow(hwnd) && i < GetCount(); i++) {
                if (CZynToolbarButton* button = GetButton(i); button->IsOwnerOf(::GetFocus())) {
                    button->ReleaseFocus(); // a control that took it itself
                    isMeant = TRUE;
                    break;
                }
            }
            if (isMeant || !::IsWindow(hwnd))
                return TRUE;
        }
    }
    // The tooltip gets the mouse messages from here, and must see them before one is used up
    // below.
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(msg);
    const HWND hwnd = m_hWnd;
    if (CZynBaseToolBar::PreTranslateMessage(msg))
        return TRUE;
    if (msg->message != WM_KEYDOWN || msg->wParam != VK_RETURN || !::IsWindow(hwnd) || !IsOnDialog(this))
        return FALSE;
    // On a dialog, Enter in one of its fields is the field's command, not the default button.
    for (int i = 0; i < GetCount(); i++)
        if (GetButton(i)->IsOwnerOf(::GetFocus()))
            return PreTranslateInput(msg);
    return FALSE;
}

// The map is built anew from the buttons that show text. If two share a letter, the later one
// overwrites the earlier. It holds plain pointers, so it must be rebuilt when buttons go.
void CZynToolBar::UpdateMnemonics()
{
    m_mapMnemonics.RemoveAll();
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        if (button->IsSeparator() || !button->m_bText)
            continue;
        if (const UINT character = CZynToolbarButton::GetTextMnemonic(button->m_strText))
            m_mapMnemonics[CZynKeyboardManager::TranslateKeyToChar(character)] = button;
    }
}

// Searches the map backwards, from button to letter; 0 means that the button has none.
UINT CZynToolBar::GetMnemonic(const CZynToolbarButton* button) const
{
    for (POSITION pos = m_mapMnemonics.GetStartPosition(); pos;) {
        UINT character;
        CZynToolbarButton* other;
        m_mapMnemonics.GetNextAssoc(pos, character, other);
        if (other == button)
            return character;
    }
    return 0;
}

BOOL CZynToolBar::TranslateChar(UINT character)
{
    CZynToolbarButton* button = nullptr;
    // A key can stand for several letters; they are tried in turn and the first that belongs to a
    // button wins.
    for (UINT letter : LettersOfKey(character))
        if (m_mapMnemonics.Lookup(letter, button))
            break;
    if (!button)
        return FALSE;
    // Menus opened by a letter appear at once, without animation.
    CZynValueScope still(CZynPopupMenu::m_nAnimationType, 0);
    return DropDownMenu(button) || InvokeCommand(button);
}

BOOL CZynToolBar::DropDownMenu(CZynToolbarButton* button)
{
    if (!IsMenuButton(button) || !button->OnClick(this, TRUE))
        return FALSE;
    HighlightButtonObject(button); // before the menu's first item: readers say what is told last
    // The Home key makes the menu select its first item, as someone using the keyboard expects.
    if (auto* menu = static_cast<CZynToolbarMenuButton*>(button)->m_pPopupMenu)
        menu->SendMessage(WM_KEYDOWN, VK_HOME);
    return TRUE;
}

BOOL CZynToolBar::InvokeCommand(CZynToolbarButton* button)
{
    if (!button || !button->HasCommand())
        return FALSE;
    PlayMenuSound(MenuSoundCommand);
    AddCommandUsage(button->m_nID);
    // Posted, so that the command runs after the key has been dealt with.
    return SendButtonCommand(button->m_nID, TRUE);
}

// --- Menus

bool CZynToolBar::IsMenuButton(const CZynToolbarButton* button)
{
    return IsOfClass(button, "CZynToolbarMenuButton");
}

// Gives the first menu button whose menu is open, and its place in index if that is wanted. With
// none open it gives null and sets index to -1.
CZynToolbarMenuButton* CZynToolBar::GetDroppedDownMenu(int* index) const
{
    int i = 0;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos; i++) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        if (!IsMenuButton(button) || !button->IsDroppedDown())
            continue;
        if (index)
            *index = i;
        return static_cast<CZynToolbarMenuButton*>(button);
    }
    if (index)
        *index = -1;
    return nullptr;
}

// Moves the highlight, and with it an open menu. If no menu is open outside customize mode, the
// button is only marked; if one is, it closes and that of the new button opens. In customize mode
// a menu button opens even if none was open. It returns TRUE on every path, so the result doesn't
// tell whether anything changed.
BOOL CZynToolBar::SetHighlightedButton(int index)
{
    if (index >= 0 && index == m_nHighlighted)
        return TRUE;
    CZynToolbarMenuButton* dropped = GetDroppedDownMenu();
    if (dropped && dropped->BlocksMenuSwitching())
        return TRUE;
    const HWND hwnd = m_hWnd;
    CZynToolbarButton* button = GetButton(index);
    if (!dropped && !m_bCustomizeMode) {
        m_nHighlighted = button ? index : -1;
        if (button && IsOfClass(this, "CZynMenuBar") && ::GetFocus() == m_hWnd)
            NotifyAccFocus(index);
    } else if (!button) {
        m_nHighlighted = -1;
        // An Alt drag keeps the menu open when it passes an empty place.
        if (m_bCustomizeMode && !m_bAltDrag && dropped)
            dropped->OnCancelMode();
    } else {
        m_nHighlighted = index;
        if (button != dropped) {
            if (dropped) {
                if (!m_bCustomizeMode)
                    m_nHot = -1;
                // The old menu closes before the new one opens. That may run handlers, so the new
                // button is looked up before it is used.
                dropped->OnCancelMode();
                if (!StillHas(hwnd, button))
                    return TRUE;
                m_nHot = index;
            }
            if (IsMenuButton(button) && !(m_bCustomizeMode && IsOfClass(button, "CZynToolbarSystemMenuButton"))) {
                if (IsOfClass(this, "CZynMenuBar"))
                    NotifyAccFocus(index); // it is where the user is again once the menu closes
                // Going from one open menu to the next happens without animation; a first menu
                // keeps the current kind.
                CZynValueScope still(CZynPopupMenu::m_nAnimationType, dropped ? 0 : CZynPopupMenu::m_nAnimationType);
                button->OnClick(this, TRUE);
            }
        } else if (m_bCustomizeMode) {
            // In customize mode, choosing the button of the open menu again closes it.
            dropped->OnCancelMode();
        }
        if (!StillHas(hwnd, button))
            return TRUE;
    }
    // The selection follows the highlight in the arranged bar, but not while a drag has a place to
    // drop.
    if (m_bCustomizeMode && m_nDropIndex < 0 && m_pSelectedToolBar == this) {
        InvalidateButton(std::exchange(m_nSelected, button && !button->IsSeparator() ? index : -1));
        InvalidateButton(m_nSelected);
    }
    // Brings m_nHot in line with the highlight and repaints both buttons, also when the call
    // didn't come from the mouse.
    if (m_nHighlighted >= 0 && m_nHighlighted != m_nHot) {
        if (m_nHot < 0 && IsOfClass(this, "CZynMenuBar"))
            NotifyAccFocus(m_nHighlighted);
        InvalidateButton(m_nHot);
        m_nHot = m_nHighlighted;
        InvalidateButton(m_nHot);
        UpdateWindow();
    }
    return TRUE;
}

// FALSE only if the button isn't in this bar. A menu that blocks switching leaves everything as it
// is and still gives TRUE.
BOOL CZynToolBar::HighlightButtonObject(CZynToolbarButton* button)
{
    CZynToolbarMenuButton* dropped = GetDroppedDownMenu();
    if (dropped && dropped->BlocksMenuSwitching())
        return TRUE;
    const int index = ButtonToIndex(button);
    if (button && index < 0)
        return FALSE;
    if (index != m_nHighlighted)
        SetHighlightedButton(index);
    return TRUE;
}

// FALSE means that no menu is open, so the key can be used otherwise. TRUE comes back even if
// there is no other menu to go to.
BOOL CZynToolBar::OpenNeighbourMenu(int step)
{
    int from = -1;
    CZynToolbarMenuButton* dropped = GetDroppedDownMenu(&from);
    if (!dropped)
        return FALSE;
    if (dropped->BlocksMenuSwitching())
        return TRUE;
    const int count = GetCount();
    // Adding count keeps the remainder from being negative: with 5 buttons, a step of -1 from 0
    // gives 4. The search ends when it is back at the open menu.
    for (int index = (from + step + count) % count; index != from; index = (index + step + count) % count) {
        CZynToolbarButton* button = GetButton(index);
        if (!IsMenuButton(button) || button->IsDisabled() || button->m_bHiddenByLayout ||
            button->GetRect().IsRectEmpty())
            continue;
        const HWND hwnd = m_hWnd;
        CZynValueScope still(CZynPopupMenu::m_nAnimationType, 0);
        SetHighlightedButton(index);
        if (StillHas(hwnd, button)) {
            if (auto* menu = static_cast<CZynToolbarMenuButton*>(button)->m_pPopupMenu)
                menu->SendMessage(WM_KEYDOWN, VK_HOME);
        }
        break;
    }
    return TRUE;
}

// --- Prompts and help

void CZynToolBar::ShowIdleMessage()
{
    if (CWnd* target = GetCommandTarget())
        target->SendMessage(WM_SETMESSAGESTRING, AFX_IDS_IDLEMESSAGE);
}

void CZynToolBar::ShowCommandMessageString(UINT id)
{
    CWnd* target = GetCommandTarget();
    if (IsHelpMode() || !target)
        return;
    // System commands lie 16 apart, so the shift turns them into consecutive prompts: 0xF020 is
    // 0x20 past the first, which gives AFX_IDS_SCFIRST + 2. Ids that name no command show the idle
    // message.
    UINT text = id;
    if (id == 0 || id == UINT(-1) || id == ShowSomething)
        text = AFX_IDS_IDLEMESSAGE;
    else if (IsSystemCommand(id))
        text = AFX_IDS_SCFIRST + ((id - FirstSystemCommand) >> 4);
    else if (id >= FirstWindowCommand && id <= FirstWindowCommand + 0x32)
        text = AFX_IDS_MDICHILD;
    target->SendMessage(WM_SETMESSAGESTRING, text);
}

void CZynToolBar::InstallHelpModeHook(BOOL install)
{
    // One hook serves all bars of the thread, so installing it again does nothing.
    if (install) {
        if (!m_hHelpModeHook)
            m_hHelpModeHook = ::SetWindowsHookExW(WH_MOUSE, HelpModeMouseProc, nullptr, ::GetCurrentThreadId());
        return;
    }
    if (!m_hHelpModeHook)
        return;
    ::UnhookWindowsHookEx(std::exchange(m_hHelpModeHook, nullptr));
    m_hwndLastHelpBar = nullptr;
    // Bars that were highlighted during help mode are brought back to rest.
    ForEachToolBar([](CZynToolBar& bar) { bar.OnCancelMode(); });
}

// In help mode the frame has the mouse, so the bars are told of it here.
LRESULT CALLBACK CZynToolBar::HelpModeMouseProc(int code, WPARAM message, LPARAM lParam)
{
    if (code == HC_ACTION && message == WM_MOUSEMOVE) {
        POINT point = reinterpret_cast<MOUSEHOOKSTRUCT*>(lParam)->pt;
        auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandlePermanent(::WindowFromPoint(point)));
        const HWND hwnd = bar ? bar->m_hWnd : nullptr;
        // The mouse has gone to another bar or to none. The one it left gets no leave message of
        // its own here, so its hot button is cleared by hand.
        if (hwnd != m_hwndLastHelpBar) {
            if (auto* last = DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandlePermanent(m_hwndLastHelpBar))) {
                last->m_bTracking = FALSE;
                last->m_nHot = -1;
                last->Invalidate();
            }
            m_hwndLastHelpBar = hwnd;
        }
        if (bar) {
            bar->ScreenToClient(&point);
            bar->OnMouseMove(0, point);
        }
    }
    // Passed on in any case, so that other hooks and the window still get the message.
    return ::CallNextHookEx(m_hHelpModeHook, code, message, lParam);
}

// Gives the help context of the button at the point, or -1 if there is none, if the button has its
// own help or if its id is 0. lParam holds client coordinates.
LRESULT CZynToolBar::OnHelpHitTest(WPARAM, LPARAM lParam)
{
    OnCancelMode();
    const CZynToolbarButton* button = GetButton(HitTest(CPoint(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam))));
    if (!button)
        ::MessageBeep(UINT(-1));
    if (!button || button->HasOwnHelp())
        return -1;
    const UINT id = button->m_nID;
    const LRESULT help = IsSystemCommand(id) ? HID_BASE_COMMAND + AFX_IDS_SCFIRST + ((id - FirstSystemCommand) >> 4)
                         : id                ? LRESULT(HID_BASE_COMMAND + id)
                                             : -1;
    // A topic was found, which ends help mode, so the hook goes with it.
    if (help > 0)
        InstallHelpModeHook(FALSE);
    return help;
}

// --- Hosted controls

BOOL CZynToolBar::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (m_bCustomizeMode && !m_bLocked)
        return CZynBaseToolBar::OnCommand(wParam, lParam);
    const CZynWindowGuard guard(this); // the button may tell its owner
    const HWND control = HWND(lParam), focus = ::GetFocus();
    // On a dialog, Escape arrives as IDCANCEL without a control: it only leaves the bar and
    // doesn't close the dialog.
    if (!control && LOWORD(wParam) == IDCANCEL) {
        RestoreFocus();
        return TRUE;
    }
    // Without a control only Enter concerns the bar, and it is meant for the button that has the
    // focus.
    if (!control && LOWORD(wParam) != IDOK)
        return FALSE;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        if (!button->IsOwnerOf(control ? control : focus))
            continue;
        if (NotifyControlCommand(button, !control, control ? HIWORD(wParam) : 0, wParam, lParam) || !guard.IsAlive())
            return TRUE;
        if (control && HIWORD(wParam) == EN_UPDATE)
            return TRUE; // what the button keeps to itself, the frame is not to hear either
        break;
    }
    // An Enter that no button took is reported as not handled, so that others can use it.
    return control ? CZynBaseToolBar::OnCommand(wParam, lParam) : FALSE;
}

BOOL CZynToolBar::NotifyControlCommand(CZynToolbarButton* button, BOOL keyboard, int code, WPARAM, LPARAM lParam)
{
    const CZynWindowGuard guard(this);
    // Copied before NotifyCommand, after which the button may be gone.
    const UINT id = button->m_nID;
    if ((!keyboard && !button->NotifyCommand(code)) || !guard.IsAlive())
        return FALSE;
    return SendButtonCommand(id, TRUE, code, lParam);
}

// --- Command update

namespace
{
// Asks the handlers for the state of one button. The bar and the index travel in the CZynToolCmdUI
// object, whose methods write the answer back into the button. The index must be valid.
void Update(CZynToolBar& bar, int index, CCmdTarget* target, BOOL disableIfNoHandler)
{
    const CZynWindowGuard guard(&bar);
    const CZynToolbarButton& button = *bar.GetButton(index);
    if (button.IsSeparator() || button.m_nID == 0 || IsSystemCommand(button.m_nID) ||
        button.m_nID >= FirstWindowCommand)
        return;
    CZynToolCmdUI state;
    state.m_pOther = &bar;
    state.m_nIndexMax = UINT(bar.GetCount());
    state.m_nIndex = UINT(index);
    state.m_nID = button.m_nID;
    const int code = disableIfNoHandler ? button.GetChoiceCode() : CN_COMMAND;
    // A handler in the form or dialog around the bar goes before the target that was passed in.
    CWnd* own = bar.GetOwnHandler(state.m_nID);
    if (!own && code != CN_COMMAND)
        own = bar.GetOwnHandler(state.m_nID, code);
    if (own)
        target = own;
    // A button may be handled through its choice code alone, without a handler for the plain
    // command. That counts as handled, so the update isn't told to disable it.
    const bool isChoiceHandled = code != CN_COMMAND && Handles(*target, state.m_nID, code);
    state.DoUpdate(target, disableIfNoHandler && !isChoiceHandled);
    // Enabled here unless an update handler has decided for itself, which m_bEnableChanged shows.
    if (isChoiceHandled && guard.IsAlive() && !state.m_bEnableChanged)
        state.Enable(TRUE);
}
}

void CZynToolBar::OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler)
{
    const HWND hwnd = m_hWnd;
    // The count is read on each pass, as a handler may add or remove buttons.
    for (int index = 0; index < GetCount(); index++) {
        Update(*this, index, target, disableIfNoHandler);
        if (!::IsWindow(hwnd))
            return;
    }
    if (!m_bCustomizeMode && !m_pCustomizeSheet) // users arrange disabled controls
        UpdateDialogControls(target, disableIfNoHandler && m_bDisableControls);
}

// A bar whose command target is no frame is updated through its parent frame, unless it lies
// outside that frame in a dialog window; then the target itself answers.
CCmdTarget* CZynToolBar::GetUpdateTarget() const
{
    CWnd* target = GetCommandTarget();
    CFrameWnd* frame = DYNAMIC_DOWNCAST(CFrameWnd, target) ? nullptr : GetParentFrame();
    const BOOL isBehind = frame && !frame->IsChild(this) && DialogWindowAround(this); // else the pane is floating
    return frame && !isBehind ? frame : target;
}

// PressButton and OnLButtonUp call this so that they act on the current state and not on the one
// of the last idle update. An index without a button does nothing.
void CZynToolBar::UpdateButton(int index)
{
    CCmdTarget* target = GetUpdateTarget();
    auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, target);
    if (target && GetButton(index))
        Update(*this, index, target, frame && frame->m_bAutoMenuEnable);
}

namespace
{
CZynToolBar& BarOf(CCmdUI& state)
{
    // The cast holds because Update sets m_pOther to the bar.
    return static_cast<CZynToolBar&>(*state.m_pOther);
}
}

void CZynToolCmdUI::Enable(BOOL on)
{
    // Tells Update that a handler has decided, so that it doesn't enable the button afterwards.
    m_bEnableChanged = TRUE;
    CZynToolBar& bar = BarOf(*this);
    const UINT style = bar.GetButtonStyle(int(m_nIndex)) & ~CZynToolbarButton::Disabled;
    bar.SetButtonStyle(int(m_nIndex), on ? style : style | CZynToolbarButton::Disabled);
}

void CZynToolCmdUI::SetCheck(int check)
{
    CZynToolBar& bar = BarOf(*this);
    // Both marks are cleared first, so that only one can be set: 0 leaves neither, 2 sets
    // Indeterminate and other values Checked. CheckBox makes OnLButtonUp flip the button when it
    // is clicked.
    UINT style = bar.GetButtonStyle(int(m_nIndex)) & ~(CZynToolbarButton::Checked | CZynToolbarButton::Indeterminate);
    style |= CZynToolbarButton::CheckBox;
    if (check == 2)
        style |= CZynToolbarButton::Indeterminate;
    else if (check != 0)
        style |= CZynToolbarButton::Checked;
    bar.SetButtonStyle(int(m_nIndex), style);
}

void CZynToolCmdUI::SetRadio(BOOL on)
{
    SetCheck(on ? 1 : 0);
    if (CZynToolbarButton* button = BarOf(*this).GetButton(int(m_nIndex)))
        button->SetRadio(on);
}

void CZynToolCmdUI::SetText(LPCTSTR text)
{
    CZynToolBar& bar = BarOf(*this);
    CZynToolbarButton* button = bar.GetButton(int(m_nIndex));
    if (bar.m_bIgnoreUpdateText || !button || !text)
        return;
    // Menu texts have a shortcut after a tab, which doesn't belong on a button.
    auto label = [](const CString& whole) {
        const int tab = whole.Find(u'\t');
        return tab < 0 ? whole : whole.Left(tab);
    };
    const CString changed = label(text);
    // Compared without shortcuts, so that "Save" with and without "Ctrl+S" is the same label.
    // Handlers may set the text at each update, and the layout is to run only for a real change.
    if (changed == label(button->m_strText))
        return;
    button->m_strText = changed;
    bar.AdjustSizeImmediate();
}
