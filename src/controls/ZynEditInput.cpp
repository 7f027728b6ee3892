// Mouse, keyboard and focus of CZynEdit.

#include "controls/ZynEdit.h"

#include "controls/ZynCalculatorPopup.h"
#include "controls/ZynEditDropDownList.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynKeyboardManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWorkspace.h"

// --- The button. It lies in the frame; while the mouse is over it the edit holds the capture, and hears of it as if it
// were in the client area.

BOOL CZynEdit::IsBrowseButtonEnabled()
{
    return !m_hWnd || (IsWindowEnabled() && !(m_bReadOnlyDisablesButton && GetStyle() & ES_READONLY));
}

void CZynEdit::SetWholeControlIsButton(BOOL bSet)
{
    m_bWholeControlIsButton = bSet;
    OnChangeLayout();
}

LRESULT CZynEdit::OnNcHitTest(CPoint point)
{
    if (CPoint ptClient = point; m_browseMode != NoBrowse) {
        CRect rectWindow;
        GetWindowRect(rectWindow);
        if ((GetButtonRect() + rectWindow.TopLeft()).PtInRect(ptClient))
            return HTBORDER;
    }
    return CEdit::OnNcHitTest(point);
}

void CZynEdit::OnNcMouseMove(UINT nHitTest, CPoint point)
{
    CPoint ptClient = point;
    ScreenToClient(&ptClient);
    if (!m_bButtonCaptured && !m_bButtonHot && IsOnButton(ptClient) && IsBrowseButtonEnabled() && !::GetCapture()) {
        m_bButtonHot = TRUE;
        SetCapture();
        RedrawFrame();
    }
    CEdit::OnNcMouseMove(nHitTest, point);
}

void CZynEdit::OnNcLButtonDown(UINT nHitTest, CPoint point)
{
    CPoint ptClient = point;
    ScreenToClient(&ptClient);
    if (IsOnButton(ptClient))
        OnLButtonDown(MK_LBUTTON, ptClient);
    else
        CEdit::OnNcLButtonDown(nHitTest, point);
}

void CZynEdit::OnNcLButtonDblClk(UINT nHitTest, CPoint point)
{
    OnNcLButtonDown(nHitTest, point);
}

void CZynEdit::OnMouseMove(UINT nFlags, CPoint point)
{
    const BOOL bOnButton = IsOnButton(point);
    if (m_bButtonCaptured) {
        if (m_bButtonPressed != bOnButton) {
            m_bButtonPressed = bOnButton;
            RedrawFrame();
        }
    } else if (m_bButtonHot) {
        if (!bOnButton) {
            m_bButtonHot = FALSE;
            ::ReleaseCapture();
            RedrawFrame();
        }
    } else if (m_bWholeControlIsButton && bOnButton && IsBrowseButtonEnabled() && !::GetCapture()) {
        m_bButtonHot = TRUE;
        SetCapture();
        RedrawFrame();
    }
    if (m_hWnd && !m_bButtonHot && !m_bButtonCaptured)
        CEdit::OnMouseMove(nFlags, point);
}

void CZynEdit::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (IsOnButton(point) && IsBrowseButtonEnabled())
        PressButton();
    else if (!IsOnButton(point) || !m_bWholeControlIsButton)
        CEdit::OnLButtonDown(nFlags, point);
}

void CZynEdit::OnLButtonDblClk(UINT nFlags, CPoint point)
{
    if (IsOnButton(point))
        OnLButtonDown(nFlags, point);
    else
        CEdit::OnLButtonDblClk(nFlags, point);
}

void CZynEdit::PressButton()
{
    const HWND hwnd = m_hWnd;
    SetFocus();
    if (!::IsWindow(hwnd))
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
    const BOOL bWasActive = m_bButtonCaptured || m_bButtonHot;
    m_bButtonPressed = m_bButtonCaptured = m_bButtonHot = FALSE;
    if (bWasActive && ::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    EndPeek();
    if (bWasActive)
        RedrawFrame();
}

void CZynEdit::OnLButtonUp(UINT nFlags, CPoint point)
{
    if (!m_bButtonCaptured) {
        CEdit::OnLButtonUp(nFlags, point);
        return;
    }
    const HWND hwnd = m_hWnd;
    const BOOL bBrowse = IsOnButton(point) && !m_bInContextMenu;
    ReleaseButton();
    if (bBrowse && ::IsWindow(hwnd))
        OnBrowse();
}

void CZynEdit::OnCancelMode()
{
    CEdit::OnCancelMode();
    CloseAutoCompleteList();
    ReleaseButton();
}

void CZynEdit::OnCaptureChanged(CWnd* pWnd)
{
    CEdit::OnCaptureChanged(pWnd);
    if (pWnd != this)
        ReleaseButton();
}

BOOL CZynEdit::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message)
{
    if (!m_bWholeControlIsButton && !m_bButtonHot && !m_bButtonCaptured)
        return CEdit::OnSetCursor(pWnd, nHitTest, message);
    ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
    return TRUE;
}

// --- A password that can be read

void CZynEdit::StartPeek()
{
    m_bPeeking = TRUE;
    m_cPassword = GetPasswordChar();
    if (m_cPassword)
        SetPasswordChar(0);
    else // its text is hidden in another way: OnDrawPrompt shows it
        HideCaret();
    Invalidate();
}

void CZynEdit::EndPeek()
{
    if (!std::exchange(m_bPeeking, FALSE) || !m_hWnd)
        return;
    if (const TCHAR cPassword = std::exchange(m_cPassword, TCHAR(0)))
        SetPasswordChar(cPassword);
    else
        ShowCaret();
    Invalidate();
}

// --- Keyboard

BOOL CZynEdit::PreTranslateMessage(MSG* pMsg)
{
    const UINT message = pMsg->message;
    CZynValueScope key(m_bKeyMessage, BOOL(message >= UINT(WM_KEYFIRST) && message <= UINT(WM_KEYLAST)));
    if (m_pToolTip && ((message >= UINT(WM_MOUSEFIRST) && message <= UINT(WM_MBUTTONDBLCLK)) ||
                       (message >= UINT(WM_NCMOUSEMOVE) && message <= UINT(WM_NCMBUTTONDBLCLK))))
        m_pToolTip->RelayEvent(pMsg);

    if (message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN)
        CloseAutoCompleteList();
    if (message == WM_KEYDOWN && IsAutoCompleteListOpen() && TranslateListKey(pMsg))
        return TRUE;
    if (m_pCalculatorPopup && m_pCalculatorPopup->GetCalculator().TranslateKey(pMsg))
        return TRUE;
    if (message == WM_CHAR && m_browseMode == Calculator && !IsCalculatorChar(UINT(pMsg->wParam)))
        return TRUE;
    if (message == WM_SYSKEYDOWN && (pMsg->wParam == VK_DOWN || pMsg->wParam == VK_RIGHT) && m_browseMode != NoBrowse &&
        m_browseMode != PasswordPeek && !m_bInContextMenu && IsBrowseButtonEnabled()) {
        ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
        OnBrowse();
        return TRUE;
    }
    return CEdit::PreTranslateMessage(pMsg);
}

// Frames and dialogs hand all keys to an open menu, but who types goes on typing.
BOOL CZynEdit::TranslateListKey(MSG* pMsg)
{
    switch (pMsg->wParam) {
    case VK_UP:
    case VK_DOWN:
    case VK_PRIOR:
    case VK_NEXT: m_pDropDown->SendKey(UINT(pMsg->wParam)); return TRUE;
    case VK_ESCAPE: CloseAutoCompleteList(); return TRUE;
    case VK_RETURN: {
        const int nIndex = m_pDropDown->GetCurSel();
        if (nIndex >= 0)
            TakeListItem(nIndex);
        CloseAutoCompleteList();
        return nIndex >= 0;
    }
    case VK_TAB: return FALSE; // leaving the edit takes the item
    }
    ::TranslateMessage(pMsg);
    ::DispatchMessageW(pMsg);
    return TRUE;
}

void CZynEdit::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    const HWND hwnd = m_hWnd;
    if (IsAutoCompleteListOpen()) {
        if (nChar == VK_UP || nChar == VK_DOWN)
            return;
    } else if (nChar == VK_DOWN && !IsMultiLine()) {
        if (CStringList lstTexts; OnGetAutoCompleteList(GetText(), lstTexts)) {
            CreateAutoCompleteList(lstTexts);
            return;
        }
    }
    const DWORD dwSelection = GetSel();
    m_bTypedPrintable = nChar != VK_TAB && CZynKeyboardManager::TranslateKeyToChar(nChar) >= u' ';
    CEdit::OnKeyDown(nChar, nRepCnt, nFlags);
    if (::IsWindow(hwnd) && dwSelection != GetSel())
        HideBalloon();
}

void CZynEdit::OnContextMenu(CWnd* pWnd, CPoint point)
{
    const HWND hwnd = m_hWnd;
    m_bInContextMenu = TRUE;
    CZynWorkspace* pWorkspace = GetWorkspace();
    if (!pWorkspace || !pWorkspace->OnShowEditContextMenu(this, point))
        CEdit::OnContextMenu(pWnd, point);
    if (::IsWindow(hwnd))
        m_bInContextMenu = FALSE;
}

// --- Focus

void CZynEdit::SetFrameAccelerators(BOOL bOn)
{
    if (bOn) {
        auto* pFrame = DYNAMIC_DOWNCAST(CFrameWnd, CWnd::FromHandlePermanent(std::exchange(m_hwndAccelFrame, nullptr)));
        if (pFrame && !pFrame->m_hAccelTable)
            pFrame->m_hAccelTable = m_hSavedAccel;
        m_hSavedAccel = nullptr;
        return;
    }
    CFrameWnd* pFrame = GetTopLevelFrame();
    if (!pFrame || !pFrame->m_hAccelTable)
        return;
    m_hwndAccelFrame = pFrame->m_hWnd;
    m_hSavedAccel = std::exchange(pFrame->m_hAccelTable, nullptr);
}

void CZynEdit::AfterFocusChange()
{
    CWnd* pParent = GetParent();
    if (IsOfClass(pParent, "CZynIPAddressCtrl")) // its frame is theirs together
        pParent->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
    const BOOL bFrame = m_bVisualManagerStyle || m_Colors.clrBorderFocused != COLORREF(-1) || GetSpinSide() != NoButton;
    if (HasPrompt())
        RedrawFrame(FALSE);
    else if (bFrame)
        PostMessage(WM_NCPAINT, 1); // the whole frame
    if (::IsWindow(m_hwndBuddySpin) && SystemInfo().m_bEditWithSpin)
        ::InvalidateRect(m_hwndBuddySpin, nullptr, FALSE);
}

void CZynEdit::OnSetFocus(CWnd* pOldWnd)
{
    const HWND hwnd = m_hWnd;
    CEdit::OnSetFocus(pOldWnd);
    if (!::IsWindow(hwnd))
        return;
    if (m_bNoFrameAccelerators && !(GetStyle() & ES_READONLY))
        SetFrameAccelerators(FALSE);
    if (m_bWholeControlIsButton)
        ::DestroyCaret();
    AfterFocusChange();
}

void CZynEdit::OnKillFocus(CWnd* pNewWnd)
{
    const HWND hwnd = m_hWnd;
    SetFrameAccelerators(TRUE);
    HideBalloon();
    EndPeek();
    if (IsAutoCompleteListOpen())
        if (const int nIndex = m_pDropDown->GetKeySel(); nIndex >= 0)
            TakeListItem(nIndex);
    if (!::IsWindow(hwnd))
        return;
    CloseAutoCompleteList();
    CEdit::OnKillFocus(pNewWnd);
    if (!::IsWindow(hwnd))
        return;
    AfterFocusChange();
    if (CWnd* pParent = GetParent(); m_LeftImage.GetCount() && IsOfClass(pParent, "CZynComboBox"))
        pParent->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
}
