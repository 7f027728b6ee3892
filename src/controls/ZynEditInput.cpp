// Mouse, keyboard and focus of CZynEdit.

#include "controls/ZynEdit.h"

#include "app/ZynKeyboardManager.h"
#include "app/ZynWorkspace.h"
#include "controls/MousePress.h"
#include "controls/ZynCalculatorPopup.h"
#include "controls/ZynEditDropDownList.h"
#include "core/HeldKeys.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "frames/AltKey.h"

namespace
{

// Windows beside the main one know its keys, too. Only one edit has the focus.
FrameKeys mainFrameKeys;

}

// --- The button. It lies in the frame; while the mouse is over it the edit holds the capture, and hears of it as if it
// were in the client area.

BOOL CZynEdit::IsBrowseButtonEnabled()
{
    // An edit without a window counts as enabled. Read-only text disables the button only if
    // m_bReadOnlyDisablesButton asks for it.
    return !m_hWnd || (IsWindowEnabled() && !(m_bReadOnlyDisablesButton && GetStyle() & ES_READONLY));
}

void CZynEdit::SetWholeControlIsButton(BOOL set)
{
    m_bWholeControlIsButton = set;
    OnChangeLayout();
}

LRESULT CZynEdit::OnNcHitTest(CPoint point)
{
    if (CPoint clientPoint = point; m_browseMode != NoBrowse) {
        CRect windowRect;
        GetWindowRect(windowRect);
        // The button's rectangle is relative to the window, the point to the screen. HTBORDER
        // makes the mouse arrive in the OnNc handlers, which look for the button.
        if ((GetButtonRect() + windowRect.TopLeft()).PtInRect(clientPoint))
            return HTBORDER;
    }
    return CEdit::OnNcHitTest(point);
}

void CZynEdit::OnNcMouseMove(UINT hitTest, CPoint point)
{
    CPoint clientPoint = point;
    ScreenToClient(&clientPoint);
    // Does not take the capture from another window. Once it is held, moves arrive in OnMouseMove,
    // which can then notice the mouse leaving the button.
    if (!m_bButtonCaptured && !m_bButtonHot && IsOnButton(clientPoint) && IsBrowseButtonEnabled() && !::GetCapture()) {
        m_bButtonHot = TRUE;
        SetCapture();
        RedrawFrame();
    }
    CEdit::OnNcMouseMove(hitTest, point);
}

void CZynEdit::OnNcLButtonDown(UINT hitTest, CPoint point)
{
    CPoint clientPoint = point;
    ScreenToClient(&clientPoint);
    if (IsOnButton(clientPoint))
        OnLButtonDown(MK_LBUTTON, clientPoint);
    else
        CEdit::OnNcLButtonDown(hitTest, point);
}

void CZynEdit::OnNcLButtonDblClk(UINT hitTest, CPoint point)
{
    // The second click of a quick pair is a press of its own, so fast clicking loses none.
    OnNcLButtonDown(hitTest, point);
}

void CZynEdit::OnMouseMove(UINT flags, CPoint point)
{
    const BOOL onButton = IsOnButton(point);
    if (m_bButtonCaptured) {
        // During a press the button follows the mouse: it pops up when the mouse leaves and goes
        // down again when it returns, with the capture held throughout.
        if (m_bButtonPressed != onButton) {
            m_bButtonPressed = onButton;
            RedrawFrame();
        }
    } else if (m_bButtonHot) {
        if (!onButton) {
            // Cleared before the capture goes, since releasing it calls OnCaptureChanged at once
            // and ReleaseButton should find nothing left to do.
            m_bButtonHot = FALSE;
            ::ReleaseCapture();
            RedrawFrame();
        }
    } else if (m_bWholeControlIsButton && onButton && IsBrowseButtonEnabled() && !::GetCapture()) {
        // Here the button covers the client area, where OnNcMouseMove isn't called, so hovering
        // must begin in this handler.
        m_bButtonHot = TRUE;
        SetCapture();
        RedrawFrame();
    }
    // While the button has the mouse, the edit must not take the moves for selecting text.
    if (m_hWnd && !m_bButtonHot && !m_bButtonCaptured)
        CEdit::OnMouseMove(flags, point);
}

void CZynEdit::OnLButtonDown(UINT flags, CPoint point)
{
    // A click on a disabled button is swallowed if the button is the whole control; otherwise the
    // base class gets it.
    if (IsOnButton(point) && IsBrowseButtonEnabled())
        PressButton();
    else if (!IsOnButton(point) || !m_bWholeControlIsButton)
        CEdit::OnLButtonDown(flags, point);
}

void CZynEdit::OnLButtonDblClk(UINT flags, CPoint point)
{
    if (IsOnButton(point))
        OnLButtonDown(flags, point);
    else
        CEdit::OnLButtonDblClk(flags, point);
}

void CZynEdit::PressButton()
{
    // Without the focus there is no press: OnKillFocus is one of the things that end a peek.
    if (!TakeFocusByMouse(this))
        return;
    m_bButtonPressed = m_bButtonCaptured = TRUE;
    SetCapture();
    if (m_browseMode == PasswordPeek)
        StartPeek();
    RedrawFrame();
}

// Every way in which a press ends; what it was for comes after.
void CZynEdit::ReleaseButton()
{
    const BOOL wasActive = m_bButtonCaptured || m_bButtonHot;
    // The flags are cleared before the capture is released, because that calls OnCaptureChanged
    // and through it this method again. The nested call then sees no active press and doesn't
    // redraw.
    m_bButtonPressed = m_bButtonCaptured = m_bButtonHot = FALSE;
    if (wasActive && ::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    EndPeek();
    if (wasActive)
        RedrawFrame();
}

void CZynEdit::OnLButtonUp(UINT flags, CPoint point)
{
    if (!m_bButtonCaptured) {
        CEdit::OnLButtonUp(flags, point);
        return;
    }
    const HWND hwnd = m_hWnd;
    // Decided before ReleaseButton, which resets the state. Letting go outside the button cancels
    // the press, and so does an open context menu.
    const BOOL browse = IsOnButton(point) && !m_bInContextMenu;
    ReleaseButton();
    if (browse && ::IsWindow(hwnd))
        OnBrowse();
}

void CZynEdit::OnCancelMode()
{
    CEdit::OnCancelMode();
    CloseAutoCompleteList();
    ReleaseButton();
}

void CZynEdit::OnCaptureChanged(CWnd* window)
{
    CEdit::OnCaptureChanged(window);
    // Taking the capture again for the edit itself is no reason to end the press.
    if (window != this)
        ReleaseButton();
}

BOOL CZynEdit::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    if (!m_bWholeControlIsButton && !m_bButtonHot && !m_bButtonCaptured)
        return CEdit::OnSetCursor(window, hitTest, message);
    ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
    return TRUE;
}

// --- A password that can be read

void CZynEdit::StartPeek()
{
    m_bPeeking = TRUE;
    // A remembered character of 0 means that the edit had none. OnPaint and EndPeek rely on that
    // to tell the two kinds of peeking apart.
    m_cPassword = GetPasswordChar();
    if (m_cPassword)
        SetPasswordChar(0);
    else // its text is hidden in another way: OnDrawPrompt shows it
        HideCaret();
    Invalidate();
}

void CZynEdit::EndPeek()
{
    // Both ReleaseButton and OnKillFocus come here; the exchange lets the first call do the work,
    // so that ShowCaret matches the one HideCaret.
    if (!std::exchange(m_bPeeking, FALSE) || !m_hWnd)
        return;
    if (const TCHAR password = std::exchange(m_cPassword, TCHAR(0)))
        SetPasswordChar(password);
    else
        ShowCaret();
    Invalidate();
}

// --- Keyboard

BOOL CZynEdit::PreTranslateMessage(MSG* msg)
{
    const UINT message = msg->message;
    // Also while it is dispatched, which changes the text.
    m_bKeyMessage = message >= UINT(WM_KEYFIRST) && message <= UINT(WM_KEYLAST);
    if (m_pToolTip && ((message >= UINT(WM_MOUSEFIRST) && message <= UINT(WM_MBUTTONDBLCLK)) ||
                       (message >= UINT(WM_NCMOUSEMOVE) && message <= UINT(WM_NCMBUTTONDBLCLK))))
        m_pToolTip->RelayEvent(msg);

    if (message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN)
        CloseAutoCompleteList();
    // An open list sees keys before the calculator and the browse shortcut do. A FALSE from it
    // lets the key go on through the rest.
    if (message == WM_KEYDOWN && IsAutoCompleteListOpen() && TranslateListKey(msg))
        return TRUE;
    if (m_pCalculatorPopup && m_pCalculatorPopup->GetCalculator().TranslateKey(msg))
        return TRUE;
    if (message == WM_CHAR && m_browseMode == Calculator && !IsCalculatorChar(UINT(msg->wParam))) {
        ::MessageBeep(UINT(-1));
        return TRUE;
    }
    // Alt with Down or Right does what a click on the button does, except for peeking, which lasts
    // only as long as a press.
    if (message == WM_SYSKEYDOWN && (msg->wParam == VK_DOWN || msg->wParam == VK_RIGHT) && m_browseMode != NoBrowse &&
        m_browseMode != PasswordPeek && !m_bInContextMenu && IsBrowseButtonEnabled()) {
        TellFrameOfAltKey(*this);
        ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
        OnBrowse();
        return TRUE;
    }
    return CEdit::PreTranslateMessage(msg);
}

// Frames and dialogs hand all keys to an open menu, but who types goes on typing.
BOOL CZynEdit::TranslateListKey(MSG* msg)
{
    const auto key = UINT(msg->wParam);
    // Commands with Control and the function keys close the list and go on their way. Pressing
    // Control or Shift alone leaves it open.
    if ((IsControlAlone() && key != VK_CONTROL && key != VK_SHIFT) || (key >= VK_F1 && key <= VK_F24)) {
        CloseAutoCompleteList(); // which would keep commands from the frame
        return FALSE;
    }
    switch (key) {
    case VK_UP:
    case VK_DOWN:
    case VK_PRIOR:
    case VK_NEXT: m_pDropDown->SendKey(key); return TRUE;
    case VK_ESCAPE: CloseAutoCompleteList(); return TRUE;
    case VK_RETURN: {
        const int index = m_pDropDown->GetCurSel();
        if (index >= 0)
            TakeListItem(index);
        CloseAutoCompleteList();
        // Enter is used up if an item was highlighted. Otherwise it passes on, for instance to a
        // dialog's default button.
        return index >= 0;
    }
    case VK_TAB: // leads to the next field, which an open list would keep from it
        // Takes what the keys led to, not what the mouse happens to lie on. The list must still be
        // open for this.
        TakeListItem(m_pDropDown->GetKeySel());
        CloseAutoCompleteList();
        return FALSE;
    }
    ::TranslateMessage(msg);
    ::DispatchMessageW(msg);
    // The key has been dispatched above, so the caller must not do it a second time.
    return TRUE;
}

void CZynEdit::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    const HWND hwnd = m_hWnd;
    if (IsAutoCompleteListOpen()) {
        // These keys belong to the list while it is open; the caret must not move as well.
        if (character == VK_UP || character == VK_DOWN)
            return;
    } else if (character == VK_DOWN && !IsMultiLine()) {
        if (CStringList texts; OnGetAutoCompleteList(GetText(), texts)) {
            CreateAutoCompleteList(texts);
            return;
        }
    }
    // Compared after the base class has handled the key: a balloon goes away when the caret or
    // selection has moved.
    const DWORD selection = GetSel();
    m_bTypedPrintable = character != VK_TAB && character != VK_DELETE && // which takes a completion away
                        CZynKeyboardManager::TranslateKeyToChar(character) >= u' ';
    CEdit::OnKeyDown(character, repCnt, flags);
    if (::IsWindow(hwnd) && selection != GetSel())
        HideBalloon();
}

void CZynEdit::OnContextMenu(CWnd* window, CPoint point)
{
    const HWND hwnd = m_hWnd;
    m_bInContextMenu = TRUE;
    CZynWorkspace* workspace = GetWorkspace();
    if (!workspace || !workspace->OnShowEditContextMenu(this, point))
        CEdit::OnContextMenu(window, point);
    // A command from the menu may have destroyed the edit, so the member is touched only while the
    // window still exists.
    if (::IsWindow(hwnd))
        m_bInContextMenu = FALSE;
}

// --- Focus

void CZynEdit::AfterFocusChange()
{
    CWnd* parent = GetParent();
    if (IsOfClass(parent, "CZynIPAddressCtrl")) // its frame is theirs together
        parent->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
    // These are the cases in which the border looks different with the focus. A prompt needs more
    // than the border, as it may come or go with the focus.
    const BOOL frame = m_bVisualManagerStyle || m_Colors.clrBorderFocused != NoColor || GetSpinSide() != NoButton;
    if (HasPrompt())
        RedrawFrame(FALSE);
    else if (frame)
        PostMessage(WM_NCPAINT, 1); // the whole frame
    if (::IsWindow(m_hwndBuddySpin) && SystemInfo().m_bEditWithSpin)
        ::InvalidateRect(m_hwndBuddySpin, nullptr, FALSE);
}

void CZynEdit::OnSetFocus(CWnd* oldWnd)
{
    // Handlers of the focus change may destroy the window; the handle on the stack can still be
    // tested afterwards.
    const HWND hwnd = m_hWnd;
    CEdit::OnSetFocus(oldWnd);
    if (!::IsWindow(hwnd))
        return;
    if (m_bNoFrameAccelerators && !(GetStyle() & ES_READONLY)) {
        m_frameKeys.PutAway(*this);
        if (const CWnd* main = AfxGetMainWnd())
            mainFrameKeys.PutAway(*main);
    }
    // Comes after the base class, which creates the caret. An edit that is all button has no place
    // to type.
    if (m_bWholeControlIsButton)
        ::DestroyCaret();
    AfterFocusChange();
}

void CZynEdit::OnKillFocus(CWnd* newWnd)
{
    const HWND hwnd = m_hWnd;
    // The frames get their keys back before anything that could destroy the edit and end this
    // method early.
    m_frameKeys.BringBack();
    mainFrameKeys.BringBack();
    HideBalloon();
    EndPeek();
    // Leaving the field accepts the item that keys led to. It must be read before the list is
    // closed.
    if (IsAutoCompleteListOpen())
        if (const int index = m_pDropDown->GetKeySel(); index >= 0)
            TakeListItem(index);
    if (!::IsWindow(hwnd))
        return;
    CloseAutoCompleteList();
    CEdit::OnKillFocus(newWnd);
    if (!::IsWindow(hwnd))
        return;
    AfterFocusChange();
    // The combo box around an edit with an image is redrawn along with its children.
    if (CWnd* parent = GetParent(); m_LeftImage.GetCount() && IsOfClass(parent, "CZynComboBox"))
        parent->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
}
