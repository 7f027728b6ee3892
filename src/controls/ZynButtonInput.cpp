// Mouse, keyboard, check marks, repeating, tips and the time for which a button is greyed.

#include <algorithm>

#include "controls/MousePress.h"
#include "controls/ZynButton.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/KeyAsShown.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynWindowGuard.h"
#include "menus/ZynPopupMenu.h"
#include "platform/com/AccessibleTraits.h"

namespace
{
// Timer ids of this window: OnTimer tells the repeated click and the one-second countdown apart by
// them, so they must differ.
constexpr UINT_PTR RepeatTimer = 1;
constexpr UINT_PTR EnableTimer = 2;

// Gives null for a null window as well as for a window of another class, so one test of the result
// covers both.
CZynButton* AsButton(CWnd* window)
{
    return DYNAMIC_DOWNCAST(CZynButton, window);
}

// True while a popup menu is open that does not hold this button. The keyboard code then leaves
// Enter, Space and the arrows alone.
bool IsInForeignMenu(CWnd* button)
{
    return CZynPopupMenu::GetActiveMenu() && !CZynCommonTools::IsInActivePopupMenu(button);
}
}

// The message is sent, not posted: the parent's handler runs before this returns and may destroy
// the button. Callers either return at once or check a saved window handle before they touch a
// member again.
void CZynButton::SendClick()
{
    if (CWnd* parent = GetParent())
        parent->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), BN_CLICKED), LPARAM(m_hWnd));
}

// --- Mouse

BOOL CZynButton::IsHotTracked() const
{
    return borderStyle != Border3D || (HasVisualStylesManifest() && !noThemedTracking);
}

// Learns of the pointer's departure in one of two ways: by asking for WM_MOUSELEAVE, or by
// capturing the mouse so that moves outside arrive as well. m_bCaptured is set in both, so it
// means "tracking is on", not "this window has the capture".
void CZynButton::StartTracking()
{
    if (s_bTrackMouseLeaveOnly)
        CZynCommonTools::TrackMouseLeave(this, TME_LEAVE, DWORD(-1));
    else
        SetCapture();
    m_bCaptured = TRUE;
}

void CZynButton::ReleaseMouseCapture()
{
    // Another window may have taken the capture in the meantime, and that one must keep it.
    if (!s_bTrackMouseLeaveOnly && ::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    m_bCaptured = FALSE;
    if (!keepTooltipOnRelease && tooltip && tooltip->GetSafeHwnd())
        tooltip->Pop();
}

void CZynButton::OnLButtonDown(UINT flags, CPoint point)
{
    if (!TakeFocusByMouse(this))
        return;
    // Here the press itself is the click. It does not reach the base class, and no member is
    // touched afterwards because the parent may have destroyed the button.
    if (commandOnDown) {
        SendClick();
        return;
    }
    // armed means that the press began on this button, pushed that it is down right now, hot that
    // the pointer is over it. OnLButtonUp counts a click only if all three are still set.
    pushed = armed = hot = TRUE;
    StartTracking();
    RepaintNow(this);
    if (m_nRepeatDelay > 0) {
        m_nRepeatCount = 0;
        SetTimer(RepeatTimer, UINT(m_nRepeatDelay), nullptr);
    }
    CButton::OnLButtonDown(flags, point);
}

void CZynButton::OnMouseMove(UINT flags, CPoint point)
{
    // Assumed to be outside until the hit test below proves otherwise.
    m_bMouseInside = FALSE;
    const bool isDown = flags & MK_LBUTTON;
    if (!isDown && !IsHotTracked()) {
        CButton::OnMouseMove(flags, point);
        return;
    }
    CRect client;
    GetClientRect(client);
    CPoint screen = point;
    ClientToScreen(&screen);
    // While the mouse is captured, moves arrive even when another window covers the button, so the
    // client rectangle alone does not prove that the pointer is on it.
    if (client.PtInRect(point) && ::WindowFromPoint(screen) == m_hWnd) {
        m_bMouseInside = TRUE;
        bool changed = !hot;
        hot = TRUE;
        // Dragging back onto the button presses it again, but only if the press began here: a
        // button held down since another window leaves armed unset.
        if (isDown && armed && !pushed)
            pushed = changed = TRUE;
        if (!m_bCaptured) {
            StartTracking();
            changed = true;
        }
        if (changed)
            RepaintNow(this);
    } else {
        // With the mouse button held, only pushed is dropped and armed stays. Press, drag out and
        // release gives no click; press, drag out, drag back and release gives one.
        BOOL& state = isDown ? pushed : hot;
        if (std::exchange(state, FALSE))
            RepaintNow(this);
        if (m_bCaptured && !isDown)
            ReleaseMouseCapture();
    }
    CButton::OnMouseMove(flags, point);
}

// Does for WM_MOUSELEAVE what the outside branch of OnMouseMove does for the capture. Windows
// reports a departure once per request, so with the mouse button up m_bCaptured is cleared, and
// the next move asks again.
void CZynButton::OnMouseLeave()
{
    m_bMouseInside = FALSE;
    const bool isDown = CZynCommonTools::IsPrimaryMouseButtonDown();
    bool changed = false;
    if (CanResetStateOnLeave())
        changed = std::exchange(isDown ? pushed : hot, FALSE);
    if (m_bCaptured && !isDown) {
        ReleaseMouseCapture();
        changed = true;
    }
    if (changed)
        RepaintNow(this);
    Default();
}

void CZynButton::OnLButtonUp(UINT flags, CPoint point)
{
    // Has to be worked out before the next line clears the flags it is made of.
    const bool isClick = pushed && armed && hot;
    pushed = armed = hot = FALSE;
    // The mark changes before the click goes out, so that the parent's handler already reads the
    // new state.
    if (isClick && isAuto)
        ToggleCheck();
    // Once a handler has destroyed the button, its members can't be read, but a copied handle can
    // still be tested.
    const HWND self = m_hWnd;
    // Set by OnLButtonDblClk. The exchange comes first in the condition, so the pending click is
    // used up even when the pointer was released elsewhere.
    if (std::exchange(m_bPendingClick, FALSE) && isClick) {
        SendClick();
        if (!::IsWindow(self))
            return;
    }
    // Shows the button released before the base class sends the click, whose handler may run for a
    // long time.
    RepaintNow(this);
    CButton::OnLButtonUp(flags, point); // sends the click
    if (!::IsWindow(self))
        return;
    ReleaseMouseCapture();
    StopAutoRepeat();
    UpdateTooltip(TRUE);
}

void CZynButton::OnLButtonDblClk(UINT flags, CPoint point)
{
    pushed = armed = hot = TRUE;
    RepaintNow(this);
    CButton::OnLButtonDblClk(flags, point);
    if (!m_bCaptured)
        StartTracking();
    m_bPendingClick = dblClickIsClick;
}

// Clearing the flags here means that a later release of the mouse button is no click.
void CZynButton::OnCancelMode()
{
    CButton::OnCancelMode();
    if (m_bCaptured) {
        ReleaseMouseCapture();
        pushed = armed = hot = m_bMouseInside = FALSE;
        RepaintNow(this);
    }
    StopAutoRepeat();
}

BOOL CZynButton::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    // Returning TRUE keeps the default handling from putting the class cursor back. Outside the
    // client area the base class decides.
    if (cursor && hitTest == HTCLIENT) {
        ::SetCursor(cursor);
        return TRUE;
    }
    return CButton::OnSetCursor(window, hitTest, message);
}

void CZynButton::SetMouseCursor(HCURSOR newCursor)
{
    cursor = newCursor;
}

void CZynButton::SetMouseCursorHand()
{
    SetMouseCursor(SystemInfo().m_hcurHand ? SystemInfo().m_hcurHand : ::LoadCursorW(nullptr, IDC_HAND));
}

// A delay of 0 or less turns repeating off. A step above 0 shortens the wait after each click:
// with delay 500 and step 50 the waits are 500, 450, 400 and so on, and from the tenth repeat on
// the timer is set to 1. A step of 0 keeps the pace even.
void CZynButton::SetAutoRepeatMode(int delay, int step)
{
    m_nRepeatDelay = std::max(delay, 0);
    m_nRepeatStep = step;
}

void CZynButton::StopAutoRepeat()
{
    if (m_nRepeatDelay > 0)
        KillTimer(RepeatTimer);
}

void CZynButton::OnTimer(UINT_PTR idEvent)
{
    const HWND self = m_hWnd;
    if (idEvent == RepeatTimer) {
        if (IsPressed()) {
            SendClick();
            // The window test must come first, since armed can't be read in a destroyed button.
            // armed is also cleared when the handler took the focus away or disabled the button,
            // and then the timer must not be set again.
            if (!::IsWindow(self) || !armed)
                return;
            if (m_nRepeatStep > 0) {
                ++m_nRepeatCount;
                // Setting a timer with an id in use replaces it, so only one repeat timer runs.
                SetTimer(RepeatTimer, UINT(std::max(1, m_nRepeatDelay - m_nRepeatStep * m_nRepeatCount)), nullptr);
            }
        } else {
            // Dragged off the button, the timer runs on without clicks, and the speeding up starts
            // afresh when the pointer returns.
            m_nRepeatCount = 0;
        }
    } else if (idEvent == EnableTimer) {
        // Counts whole seconds: 3 goes to 2, 1 and 0, and the third tick enables the button.
        // Nothing may be read after that call, because the parent is told from within it.
        if (--m_nDisabledSeconds <= 0)
            EndTemporaryDisabling(TRUE);
        else if (!m_strCountdown.IsEmpty())
            RepaintNow(this);
        return;
    }
    CButton::OnTimer(idEvent);
}

// --- Keyboard

BOOL CZynButton::PreTranslateMessage(MSG* msg)
{
    if (tooltip && tooltip->GetSafeHwnd() &&
        (msg->message == WM_MOUSEMOVE || msg->message == WM_LBUTTONDOWN || msg->message == WM_LBUTTONUP)) {
        tooltip->RelayEvent(msg);
        if (!tooltipDescription.IsEmpty())
            UpdateTooltip(FALSE);
    }
    if (msg->message == WM_KEYDOWN) {
        const UINT key = KeyAsShown(*this, UINT(msg->wParam));
        // Caught before the dialog sees the key, which would otherwise press its default button
        // instead of the focused one.
        if (key == VK_RETURN && IsPushButton() && !IsInForeignMenu(this)) {
            SendClick();
            return TRUE;
        }
        // The parent is tested here because MoveInGroup uses it without a test of its own.
        if (isAuto && GetParent()) {
            // The whole click happens on the key press. Swallowing the message keeps the base
            // class from seeing the press and clicking once more on release.
            if (key == VK_SPACE && !IsInForeignMenu(this)) {
                ToggleCheck();
                const CZynWindowGuard guard(this);
                RedrawWindow(); // no window procedure is at work that would take an exception
                if (!guard.IsAlive())
                    return TRUE;
                if (SystemInfo().m_bAccessibilitySupport)
                    SystemInfo().NotifyWinEvent(EVENT_OBJECT_STATECHANGE, m_hWnd, OBJID_CLIENT, CHILDID_SELF);
                SendClick();
                return TRUE;
            }
            if ((key == VK_LEFT || key == VK_UP) && MoveInGroup(TRUE))
                return TRUE;
            if ((key == VK_RIGHT || key == VK_DOWN) && MoveInGroup(FALSE))
                return TRUE;
        }
    }
    return CButton::PreTranslateMessage(msg);
}

UINT CZynButton::OnGetDlgCode()
{
    const UINT code = CButton::OnGetDlgCode();
    return isRadio ? code | DLGC_RADIOBUTTON : code;
}

LRESULT CZynButton::OnGetTraits(WPARAM, LPARAM lParam)
{
    reinterpret_cast<AccessibleTraits*>(lParam)->role = isRadio          ? ROLE_SYSTEM_RADIOBUTTON
                                                        : IsPushButton() ? ROLE_SYSTEM_PUSHBUTTON
                                                                         : ROLE_SYSTEM_CHECKBUTTON;
    return 0;
}

void CZynButton::OnSetFocus(CWnd* oldWnd)
{
    const CZynWindowGuard guard(this);
    CButton::OnSetFocus(oldWnd);
    if (!guard.IsAlive())
        return;
    RedrawDefaultButton();
    RepaintNow(this);
}

void CZynButton::OnKillFocus(CWnd* newWnd)
{
    const CZynWindowGuard guard(this);
    CButton::OnKillFocus(newWnd);
    if (!guard.IsAlive())
        return;
    ReleaseMouseCapture();
    StopAutoRepeat();
    pushed = armed = hot = m_bMouseInside = FALSE;
    RepaintNow(this);
    // Only a focused push button takes the default look from another, so check marks and radio
    // buttons need no redrawing here.
    if (IsPushButton())
        RedrawDefaultButton();
}

// With OK as default and the focus on Cancel, OK answers FALSE if considerFocus is set. With the
// focus in an edit box, or in another top-level window, it answers TRUE.
BOOL CZynButton::IsDefaultButton(BOOL considerFocus)
{
    if (isDefault && considerFocus) {
        CZynButton* focused = AsButton(CWnd::FromHandlePermanent(::GetFocus()));
        const BOOL isNearby = focused && ::GetAncestor(focused->m_hWnd, GA_ROOT) == ::GetAncestor(m_hWnd, GA_ROOT);
        if (isNearby && focused != this && focused->IsPushButton())
            return FALSE;
    }
    return isDefault;
}

void CZynButton::SetDefaultButton(BOOL on)
{
    isDefault = on;
    if (m_hWnd)
        Invalidate();
}

// The default button looks so only while no other push button has the focus.
void CZynButton::RedrawDefaultButton()
{
    ::EnumChildWindows(
        ::GetAncestor(m_hWnd, GA_ROOT),
        [](HWND child, LPARAM) -> BOOL {
            CZynButton* button = AsButton(CWnd::FromHandlePermanent(child));
            if (button && button->isDefault)
                button->Invalidate();
            // TRUE keeps the enumeration going, so every default button below the top-level window
            // is redrawn, nested ones too.
            return TRUE;
        },
        0);
}

// --- Check marks

void CZynButton::SetChecked(int state, BOOL isIndeterminate)
{
    checkState = state;
    indeterminate = isIndeterminate;
    if (isRadio && state != BST_UNCHECKED)
        UncheckGroup();
}

// Three states go round as unchecked, checked, indeterminate, unchecked. Indeterminate is stored
// as checked plus the extra flag, so that flag is tested first. A checked radio button stays as it
// is, for only another one of its group can clear it.
void CZynButton::ToggleCheck()
{
    if (isRadio) {
        if (checkState != BST_CHECKED)
            SetChecked(BST_CHECKED, FALSE);
    } else if (!isThreeState) {
        SetChecked(checkState == BST_UNCHECKED, FALSE);
    } else if (indeterminate) {
        SetChecked(BST_UNCHECKED, FALSE);
    } else {
        SetChecked(BST_CHECKED, checkState == BST_CHECKED);
    }
}

// Clears the other radio buttons of the group and draws the tab stop to this one, so that Tab
// leads to the checked button. A group without a tab stop stays without.
void CZynButton::UncheckGroup()
{
    CWnd* parent = GetParent();
    if (!parent || !IsWindowEnabled() || !(GetStyle() & WS_VISIBLE))
        return;
    bool hadTabStop = false;
    CWnd* other = parent->GetNextDlgGroupItem(this);
    // The walk is circular. It ends back at this button, or at the first item found in case the
    // group does not lead back here.
    for (HWND first = nullptr; other && other->m_hWnd != m_hWnd && other->m_hWnd != first;
         other = parent->GetNextDlgGroupItem(other)) {
        if (!first)
            first = other->m_hWnd;
        CZynButton* button = AsButton(other);
        if (!button || !button->isRadio)
            continue;
        if (button->GetStyle() & WS_TABSTOP) {
            button->ModifyStyle(WS_TABSTOP, 0);
            hadTabStop = true;
        }
        if (button->checkState != BST_UNCHECKED || button->indeterminate) {
            button->checkState = BST_UNCHECKED;
            button->indeterminate = FALSE;
            button->RedrawWindow();
        }
    }
    if (hadTabStop)
        ModifyStyle(0, WS_TABSTOP);
}

// TRUE means the arrow key is used up, even if the neighbour found was already checked. Hidden,
// disabled and other controls are passed over.
BOOL CZynButton::MoveInGroup(BOOL previous)
{
    if (!isRadio || IsInForeignMenu(this))
        return FALSE;
    CWnd* parent = GetParent();
    CWnd* other = parent->GetNextDlgGroupItem(this, previous);
    for (HWND first = nullptr; other && other->m_hWnd != m_hWnd && other->m_hWnd != first;
         other = parent->GetNextDlgGroupItem(other, previous)) {
        if (!first)
            first = other->m_hWnd;
        CZynButton* button = AsButton(other);
        // Both bits are compared at once: visible must be set and disabled clear.
        if (!button || !button->isRadio || (button->GetStyle() & (WS_VISIBLE | WS_DISABLED)) != WS_VISIBLE)
            continue;
        if (button->checkState != BST_CHECKED) {
            button->SetCheck(BST_CHECKED);
            button->SetFocus();
            button->SendClick();
        }
        return TRUE;
    }
    return FALSE;
}

LRESULT CZynButton::OnGetCheck(WPARAM, LPARAM)
{
    return isThreeState && indeterminate ? BST_INDETERMINATE : IsPushButton() ? BST_UNCHECKED : checkState;
}

LRESULT CZynButton::OnSetCheck(WPARAM wParam, LPARAM)
{
    if (IsPushButton())
        return 0;
    // BST_INDETERMINATE on a button without a third state becomes a plain check mark.
    const int state = wParam != BST_UNCHECKED;
    const BOOL third = isThreeState && wParam == BST_INDETERMINATE;
    if (state != checkState || third != indeterminate) {
        SetChecked(state, third);
        RepaintNow(this);
    }
    return 0;
}

// --- Enabling

BOOL CZynButton::EnableWindow(BOOL enable)
{
    // A disabled window that kept the focus would leave the keyboard dead, so the focus goes on
    // first: to the next tab stop, or else to the previous one.
    if (!enable && ::GetFocus() == m_hWnd) {
        if (CWnd* parent = GetParent()) {
            CWnd* next = parent->GetNextDlgTabItem(this);
            if (!next || next->m_hWnd == m_hWnd)
                next = parent->GetNextDlgTabItem(this, TRUE);
            if (next && next->m_hWnd != m_hWnd)
                next->SetFocus();
        }
    }
    return CButton::EnableWindow(enable);
}

void CZynButton::OnEnable(BOOL enable)
{
    if (enable) {
        // Somebody else enabled the button before the countdown ended. FALSE only tidies up, as it
        // is enabled already.
        if (m_nDisabledSeconds > 0)
            EndTemporaryDisabling(FALSE);
    } else {
        pushed = armed = hot = FALSE;
        ReleaseMouseCapture();
        StopAutoRepeat();
    }
    if (!shield)
        UpdateCommandLinkGlyph();
    CButton::OnEnable(enable);
    RepaintNow(this);
}

void CZynButton::DisableTemporarily(int seconds, LPCTSTR format, BOOL countdownAfterText, BOOL hideWhileDisabled)
{
    // A disabled button is left as it is, so a second call can't restart a running countdown.
    if (seconds <= 0 || (m_hWnd && !IsWindowEnabled()))
        return;
    m_nDisabledSeconds = seconds;
    m_bHideWhileDisabled = hideWhileDisabled;
    if (format) {
        m_strCountdown = format;
        m_bCountdownAfterText = countdownAfterText;
    }
    if (m_hWnd)
        StartTemporaryDisabling();
}

void CZynButton::StartTemporaryDisabling()
{
    // Must be noted before EnableWindow, which moves the focus away.
    m_bRefocus = ::GetFocus() == m_hWnd;
    const CZynWindowGuard guard(this);
    EnableWindow(FALSE); // paints it, too
    if (guard.IsAlive())
        SetTimer(EnableTimer, 1000, nullptr);
}

void CZynButton::EndTemporaryDisabling(BOOL enable)
{
    // Has to be zero before EnableWindow: OnEnable would otherwise find seconds left and call this
    // method again.
    m_nDisabledSeconds = 0;
    m_strCountdown.Empty();
    KillTimer(EnableTimer);
    const CZynWindowGuard guard(this);
    if (enable)
        EnableWindow(TRUE);
    if (!guard.IsAlive())
        return;
    if (std::exchange(m_bRefocus, FALSE) && !TakeFocus(this))
        return;
    // Comes last, since the parent may destroy the button in its handler.
    if (CWnd* parent = GetParent())
        parent->SendMessage(ZYLM_ENABLE_TEMP_DISABLED_BTN, WPARAM(GetDlgCtrlID()), LPARAM(m_hWnd));
}

// --- Tips

void CZynButton::SetTooltip(LPCTSTR text, LPCTSTR description, BOOL showImage)
{
    tooltipDescription.Empty();
    if (!text) {
        tooltipText.Empty();
        if (tooltip && tooltip->GetSafeHwnd())
            tooltip->Activate(FALSE);
        return;
    }
    tooltipText = text;
    tooltipShowsImage = showImage;
    if (description)
        tooltipDescription = description;
    // The texts are kept, but a tip can't be made before the window exists.
    if (!m_hWnd)
        return;
    if (tooltip && tooltip->GetSafeHwnd()) {
        UpdateTooltip(TRUE);
    } else if (CZynTooltipFactory::CreateToolTip(tooltip, this, CZynTooltipFactory::VisualControls)) {
        // The text goes in with the tool, so only the description remains to be set.
        tooltip->AddTool(this, tooltipText);
        UpdateTooltip(FALSE);
    }
    if (tooltip && tooltip->GetSafeHwnd())
        tooltip->Activate(TRUE);
}

// With text set, a tip on screen is closed and given the new text; otherwise only the description
// is renewed, which plain tooltip controls don't have.
void CZynButton::UpdateTooltip(BOOL text)
{
    if (!tooltip || !tooltip->GetSafeHwnd())
        return;
    if (text) {
        tooltip->Pop();
        tooltip->UpdateTipText(tooltipText, this);
    }
    if (auto* rich = DYNAMIC_DOWNCAST(CZynToolTipCtrl, tooltip))
        rich->SetDescription(tooltipDescription);
}

LRESULT CZynButton::OnUpdateTooltips(WPARAM wParam, LPARAM)
{
    if ((wParam & CZynTooltipFactory::VisualControls) && tooltip && tooltip->GetSafeHwnd() &&
        CZynTooltipFactory::CreateToolTip(tooltip, this, CZynTooltipFactory::VisualControls)) {
        // The new control knows no tools yet. It stays inactive if SetTooltip has taken the text
        // away.
        tooltip->AddTool(this, tooltipText);
        UpdateTooltip(FALSE);
        tooltip->Activate(!tooltipText.IsEmpty());
    }
    return 0;
}

CSize CZynButton::GetTooltipImageSize()
{
    return tooltipShowsImage ? GetImageSize() : CSize(0, 0);
}

// The result tells whether there is an image at all; the size is written only if the sender passed
// a place for it.
LRESULT CZynButton::OnGetTooltipImageSize(WPARAM, LPARAM lParam)
{
    const CSize size = GetTooltipImageSize();
    if (lParam)
        *reinterpret_cast<SIZE*>(lParam) = size;
    return size != CSize(0, 0);
}

LRESULT CZynButton::OnDrawTooltipImageMessage(WPARAM wParam, LPARAM lParam)
{
    CDC* dc = CDC::FromHandle(HDC(wParam));
    if (!dc || !lParam)
        return FALSE;
    OnDrawTooltipImage(dc, *reinterpret_cast<RECT*>(lParam));
    return TRUE;
}
