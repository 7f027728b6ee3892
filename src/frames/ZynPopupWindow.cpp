#include "frames/ZynPopupWindow.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynContextMenuManager.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynToolTipParams.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynPopupDlg.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynDropShadowWnd.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr COLORREF None = COLORREF(-1);
constexpr UINT CheckInterval = 100; // of the mouse and of the owner's place, in milliseconds
constexpr int MinPointerSize = 7, DefaultPointerSize = 15;
constexpr int SmallCaptionHeight = 7;
HWND theLastWindow = nullptr;

}

IMPLEMENT_DYNCREATE(CZynPopupWindow, CWnd)

BEGIN_MESSAGE_MAP(CZynPopupWindow, CWnd)
ON_WM_TIMER()
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_DESTROY()
ON_WM_CLOSE()
ON_WM_WINDOWPOSCHANGED()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONUP()
ON_WM_CANCELMODE()
ON_WM_LBUTTONDOWN()
ON_WM_SETFOCUS()
ON_MESSAGE(WM_PRINTCLIENT, &CZynPopupWindow::OnPrintClient)
ON_REGISTERED_MESSAGE(ZYLM_ONERASECHILDCONTROLBACKGROUND, &CZynPopupWindow::OnEraseChildBackground)
ON_MESSAGE(WM_DPICHANGED, &CZynPopupWindow::OnDpiChanged)
ON_MESSAGE(WM_SETTEXT, &CZynPopupWindow::OnSetText)
END_MESSAGE_MAP()

CZynPopupWindow::CZynPopupWindow() = default;
CZynPopupWindow::~CZynPopupWindow() = default;

CZynPopupWindow* CZynPopupWindow::GetLastPopupWindow()
{
    return DYNAMIC_DOWNCAST(CZynPopupWindow, CWnd::FromHandlePermanent(theLastWindow));
}

// --- Creation

BOOL CZynPopupWindow::Create(CWnd* pOwner, const CZynPopupWindowParams& params, HMENU hMenu, int x, int y,
                             LPARAM lValue)
{
    m_hwndOwner = AfxGetSafeHwnd(pOwner);
    m_hMenu = hMenu;
    m_nDialogId = 0;
    m_pDialog = std::make_unique<CZynPopupDlg>();
    m_pDialog->SetIcon(params.hIcon); // before anything else happens to it
    return CreateCommon(&params, x, y, lValue);
}

BOOL CZynPopupWindow::CreateWithDialog(CWnd* pOwner, UINT nDialogId, HMENU hMenu, int x, int y,
                                       CRuntimeClass* pDialogClass, LPARAM lValue)
{
    m_hwndOwner = AfxGetSafeHwnd(pOwner);
    m_hMenu = hMenu;
    m_nDialogId = nDialogId;
    CObject* pObject = (pDialogClass ? pDialogClass : RUNTIME_CLASS(CZynPopupDlg))->CreateObject();
    m_pDialog.reset(DYNAMIC_DOWNCAST(CZynPopupDlg, pObject));
    if (!m_pDialog) {
        delete pObject;
        delete this;
        return FALSE;
    }
    return CreateCommon(nullptr, x, y, lValue);
}

BOOL CZynPopupWindow::CreateCommon(const CZynPopupWindowParams* pParams, int x, int y, LPARAM lValue)
{
    CWnd* pOwner = GetAlertOwner();
    m_bRTL = pOwner && (pOwner->GetExStyle() & WS_EX_LAYOUTRTL);
    if (m_bRTL) {
        m_nPointerPosition = NoPointer;
        m_nCornerRadius = 0;
    }
    m_pDialog->m_lUserValue = lValue;
    const HWND hwndFocus = ::GetFocus(), hwndForeground = ::GetForegroundWindow();

    LPCTSTR lpszClass = AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    const CPoint ptCenter = CZynCommonTools::GetMonitorRectFromWindow(pOwner).CenterPoint();
    const DWORD dwExStyle =
        WS_EX_TOOLWINDOW | (m_bTopmost ? WS_EX_TOPMOST : 0) | (m_bRTL ? WS_EX_LAYOUTRTL | WS_EX_RTLREADING : 0);
    if (!CreateEx(dwExStyle, lpszClass, u"", WS_POPUP, CRect(ptCenter, CSize(0, 0)), nullptr, 0))
        return FALSE;

    CZynDpiContextScope dpi(this);
    UpdateMetrics();
    if (!CreateDialogWindow(pParams)) {
        DestroyWindow();
        return FALSE;
    }
    m_bButtonsInCaption = m_nCaptionHeight >= GetButtonSize().cy + 2;
    m_sizeDialog = FitDialogSize(GetDialogSize() + m_pDialog->GetExtraSize());

    const CRect rectWork = GetWorkArea(x, y);
    m_sizeDialog.cx = std::min<int>(m_sizeDialog.cx, rectWork.Width() - 2);
    m_sizeDialog.cy = std::min<int>(m_sizeDialog.cy, rectWork.Height() - 2 - m_nCaptionHeight);
    if (!CreateButtons()) {
        DestroyWindow();
        return FALSE;
    }
    m_rectWindow = CRect(CalcPosition(x, y, rectWork), CalcWindowSize());
    const HWND hwnd = m_hWnd;
    SetWindowPos(nullptr, m_rectWindow.left, m_rectWindow.top, m_rectWindow.Width(), m_rectWindow.Height(),
                 SWP_NOACTIVATE | SWP_NOZORDER);
    UpdateRegion();
    PlaceDialog();
    PlaceButtons();
    OnBeforeShow();
    if (!::IsWindow(hwnd))
        return FALSE;

    if (m_bShadow && SystemInfo().IsLayeredWindowSupported()) {
        m_pShadow = std::make_unique<CZynDropShadowWnd>(this);
        m_pShadow->m_nDepth = m_nCornerRadius > 0 ? m_nCornerRadius : 5;
        m_pShadow->m_sizeCorner = CSize(m_nCornerRadius, m_nCornerRadius);
        const CRect rectBody = GetBodyRect();
        m_pShadow->m_rectMargins = CRect(rectBody.left, rectBody.top, m_rectWindow.Width() - rectBody.right,
                                         m_rectWindow.Height() - rectBody.bottom);
        if (!m_pShadow->Create())
            m_pShadow.reset();
    }
    theLastWindow = m_hWnd;
    m_pDialog->ShowWindow(SW_SHOWNOACTIVATE); // it is part of what comes into sight
    StartAnimation(TRUE);
    if (!::IsWindow(hwnd))
        return FALSE;
    SetTimer(HoverTimer, CheckInterval, nullptr);
    if (m_bCloseOnOwnerMove && pOwner) {
        pOwner->GetWindowRect(m_rectOwner);
        SetTimer(OwnerTimer, CheckInterval, nullptr);
    }
    // It tells something; it doesn't interrupt.
    if (::IsWindow(hwndForeground) && ::GetForegroundWindow() != hwndForeground)
        ::SetForegroundWindow(hwndForeground);
    if (::IsWindow(hwndFocus) && ::GetFocus() != hwndFocus)
        ::SetFocus(hwndFocus);
    if (CZynPopupMenu* pMenu = CZynPopupMenu::GetActiveMenu(); AfxGetSafeHwnd(pMenu))
        pMenu->SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    return ::IsWindow(hwnd);
}

BOOL CZynPopupWindow::CreateDialogWindow(const CZynPopupWindowParams* pParams)
{
    if (pParams)
        return m_pDialog->CreateFromParams(*pParams, this);
    if (!m_pDialog->CreateAsChild(m_nDialogId, this))
        return FALSE;
    CString strTitle;
    m_pDialog->GetWindowText(strTitle);
    SetWindowText(strTitle);
    return TRUE;
}

CSize CZynPopupWindow::FitDialogSize(CSize size)
{
    const int nButtons = m_bCloseButton + (m_bPinButton && m_nAutoCloseTime >= 1) + (m_hMenu != nullptr);
    const int nStrip = nButtons * GetButtonSize().cx, nMargin = CZynCommonTools::ScaleByDpi(2, this);
    if (!m_bButtonsInCaption && nButtons)
        size.cx += nStrip + nMargin;
    else
        size.cx = std::max<int>(size.cx, nMargin + 3 * nStrip);
    return size;
}

CSize CZynPopupWindow::GetDialogSize()
{
    const CSize size = m_pDialog->GetOptimalSize();
    if (size != CSize(0, 0))
        return size;
    CRect rect;
    m_pDialog->GetClientRect(rect);
    return rect.Size();
}

CRect CZynPopupWindow::GetWorkArea(int x, int y) const
{
    if (x == -2 && y == -2)
        return CZynCommonTools::GetMonitorRectFromWindow(GetAlertOwner());
    CRect rect;
    const CPoint point(x, y);
    if ((x == -1 && y == -1) || !::MonitorFromPoint(point, MONITOR_DEFAULTTONULL)) {
        ::SystemParametersInfoW(SPI_GETWORKAREA, 0, &rect, 0);
        return rect;
    }
    return CZynCommonTools::GetMonitorRectFromPoint(point);
}

void CZynPopupWindow::UpdateMetrics()
{
    m_nDpi = CZynCommonTools::ScaleByDpi(96, this);
    m_nCaptionHeight = GetCaptionHeight();
    if (m_bDefaultPointerSize)
        m_nPointerSize = CZynCommonTools::ScaleByDpi(DefaultPointerSize, this);
    const int nMax = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYCAPTION);
    m_nPointerSize = std::clamp(m_nPointerSize, MinPointerSize, std::max(nMax, MinPointerSize));
}

int CZynPopupWindow::GetCaptionHeight()
{
    if (m_bSmallCaption)
        return CZynCommonTools::ScaleByDpi(SmallCaptionHeight, this);
    const int nHeight =
        CZynCommonTools::GetSystemMetricsForWindow(this, m_bLargeCaption ? SM_CYCAPTION : SM_CYSMCAPTION);
    return std::max<int>(nHeight, GetButtonSize().cy + 2); // the buttons stand on it
}

// Without the pointer.
CSize CZynPopupWindow::CalcWindowSize() const
{
    CSize size = m_sizeDialog + CSize(2, m_nCaptionHeight + 4);
    if (m_nPointerPosition == PointerLeft || m_nPointerPosition == PointerRight)
        size.cx += m_nPointerSize;
    else if (m_nPointerPosition != NoPointer)
        size.cy += m_nPointerSize;
    return size;
}

CPoint CZynPopupWindow::CalcPosition(int x, int y, const CRect& rectWork) const
{
    const CSize size = CalcWindowSize();
    CPoint point(x, y);
    if (x == -1 && y == -1) {
        point = rectWork.BottomRight() - size;
    } else if (x == -2 && y == -2) {
        CRect rectOwner = rectWork;
        if (CWnd* pOwner = GetAlertOwner())
            pOwner->GetWindowRect(rectOwner);
        point = rectOwner.CenterPoint() - CSize(size.cx / 2, size.cy / 2);
    } else if (m_nPointerPosition == PointerLeft) {
        point += CPoint(m_nPointerDistance, -size.cy / 2);
    } else if (m_nPointerPosition == PointerRight) {
        point -= CPoint(m_nPointerDistance + size.cx, size.cy / 2);
    } else if (m_nPointerPosition != NoPointer) {
        const int nTip[] = {m_nPointerSize, size.cx / 2, size.cx - m_nPointerSize};
        point.x -= nTip[(m_nPointerPosition - PointerTopLeft) % 3];
        point.y += m_nPointerPosition <= PointerTopRight ? m_nPointerDistance : -m_nPointerDistance - size.cy;
    }
    point.x = std::max<int>(std::min<int>(point.x, rectWork.right - size.cx), rectWork.left);
    point.y = std::max<int>(std::min<int>(point.y, rectWork.bottom - size.cy), rectWork.top);
    return point;
}

void CZynPopupWindow::SetPointer(int nPosition, int nSize, int nDistance)
{
    m_nPointerPosition = nPosition;
    m_nPointerDistance = nDistance;
    if (nSize > 0) {
        m_nPointerSize = nSize;
        m_bDefaultPointerSize = FALSE;
    }
}

// --- Shape

CRect CZynPopupWindow::GetBodyRect() const
{
    CRect rect(CPoint(0, 0), m_rectWindow.Size());
    switch (m_nPointerPosition) {
    case NoPointer: break;
    case PointerLeft: rect.left += m_nPointerSize; break;
    case PointerRight: rect.right -= m_nPointerSize; break;
    case PointerTopLeft:
    case PointerTop:
    case PointerTopRight: rect.top += m_nPointerSize; break;
    default: rect.bottom -= m_nPointerSize;
    }
    return rect;
}

// The tip is the second of the points.
BOOL CZynPopupWindow::CalcPointer(POINT points[3]) const
{
    if (m_nPointerPosition == NoPointer)
        return FALSE;
    const int s = m_nPointerSize;
    const CRect body = GetBodyRect();
    if (m_nPointerPosition == PointerLeft || m_nPointerPosition == PointerRight) {
        const bool bLeft = m_nPointerPosition == PointerLeft;
        const int x = bLeft ? body.left : body.right - 1, y = m_rectWindow.Height() / 2;
        points[0] = CPoint(x, y - s);
        points[1] = CPoint(bLeft ? 0 : m_rectWindow.Width() - 1, y);
        points[2] = CPoint(x, y + s);
        return TRUE;
    }
    const bool bTop = m_nPointerPosition <= PointerTopRight;
    const int y = bTop ? body.top : body.bottom - 1, yTip = bTop ? 0 : m_rectWindow.Height() - 1;
    const int nCenter = m_rectWindow.Width() / 2, nRight = m_rectWindow.Width() - 1;
    switch ((m_nPointerPosition - PointerTopLeft) % 3) {
    case 0: // those at the corners are upright on the outer side
        points[0] = CPoint(s, y);
        points[1] = CPoint(s, yTip);
        points[2] = CPoint(2 * s, y);
        break;
    case 1:
        points[0] = CPoint(nCenter - s, y);
        points[1] = CPoint(nCenter, yTip);
        points[2] = CPoint(nCenter + s, y);
        break;
    default:
        points[0] = CPoint(nRight - 2 * s, y);
        points[1] = CPoint(nRight - s, yTip);
        points[2] = CPoint(nRight - s, y);
    }
    return TRUE;
}

void CZynPopupWindow::UpdateRegion()
{
    POINT points[3];
    const BOOL bPointer = CalcPointer(points);
    if (!bPointer && m_nCornerRadius <= 0) {
        SetWindowRgn(nullptr, FALSE);
        return;
    }
    const CRect body = GetBodyRect();
    CRgn region;
    if (m_nCornerRadius > 0)
        region.CreateRoundRectRgn(body.left, body.top, body.right + 1, body.bottom + 1, m_nCornerRadius,
                                  m_nCornerRadius);
    else
        region.CreateRectRgn(body.left, body.top, body.right, body.bottom);
    if (bPointer) {
        // A polygon leaves out its lower and right edges; they are part of the pointer.
        for (const CSize& shift : {CSize(0, 0), CSize(1, 0), CSize(0, 1), CSize(1, 1)}) {
            CRgn pointer;
            pointer.CreatePolygonRgn(points, 3, WINDING);
            pointer.OffsetRgn(shift.cx, shift.cy);
            region.CombineRgn(&region, &pointer, RGN_OR);
        }
    }
    SetWindowRgn(HRGN(region.Detach()), FALSE);
}

void CZynPopupWindow::PlaceDialog()
{
    const CRect body = GetBodyRect();
    const CRect rect(body.left + 2, body.top + m_nCaptionHeight + 1, body.right - 2, body.bottom - 2);
    m_pDialog->MoveWindow(rect, FALSE);
    if (m_nCornerRadius > 0) {
        // Its lower corners would stand out.
        CRgn region;
        region.CreateRoundRectRgn(0, -m_nCornerRadius, rect.Width() + 1, rect.Height() + 1, m_nCornerRadius,
                                  m_nCornerRadius);
        m_pDialog->SetWindowRgn(HRGN(region.Detach()), FALSE);
    }
}

void CZynPopupWindow::ResizeToDialog(CSize sizeDialog)
{
    if (!m_hWnd || !m_bShown)
        return;
    m_sizeDialog = FitDialogSize(sizeDialog);
    const CSize size = CalcWindowSize();
    CRect rect = m_rectWindow;
    const CRect rectWork = CZynCommonTools::GetMonitorRectFromRect(rect);
    if (rect.CenterPoint().x > rectWork.CenterPoint().x && m_nPointerPosition == NoPointer)
        rect.left = rect.right - size.cx;
    if (rect.CenterPoint().y > rectWork.CenterPoint().y && m_nPointerPosition == NoPointer)
        rect.top = rect.bottom - size.cy;
    m_rectWindow = CRect(rect.TopLeft(), size);
    SetWindowPos(nullptr, rect.left, rect.top, size.cx, size.cy, SWP_NOACTIVATE | SWP_NOZORDER);
    UpdateRegion();
    PlaceDialog();
    PlaceButtons();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

// --- Buttons

CSize CZynPopupWindow::GetButtonSize()
{
    CZynDpiContextScope dpi(this);
    const int n = CZynCommonTools::ScaleByDpi(10, this);
    const int nGlyphs = m_bLargeCaption && !m_bSmallCaption ? 2 : 1;
    const CSize sizeGlyph = CZynGlyphImages::GetSize();
    return CSize(n + nGlyphs * sizeGlyph.cx, n + (nGlyphs > 1 ? sizeGlyph.cy / 2 : 0) + sizeGlyph.cy);
}

BOOL CZynPopupWindow::CreateButtons()
{
    struct {
        BOOL bOn;
        LPCTSTR lpszText;
        int nGlyph;
    } const buttons[ButtonCount] = {
        {m_bCloseButton, u"Close", CZynGlyphImages::Close},
        {m_bPinButton && m_nAutoCloseTime >= 1, u"Pin", CZynGlyphImages::Unpinned},
        {m_hMenu != nullptr, u"Options", CZynGlyphImages::LargeDown},
    };
    CWnd* pParent = m_bButtonsInCaption ? static_cast<CWnd*>(this) : m_pDialog.get();
    for (int i = 0; i < ButtonCount; i++) {
        if (!buttons[i].bOn)
            continue;
        CZynPopupWindowButton& button = m_Buttons[i];
        if (!button.Create(buttons[i].lpszText, WS_CHILD | WS_VISIBLE, CRect(0, 0, 0, 0), pParent, UINT(-1)))
            return FALSE;
        button.m_nGlyph = buttons[i].nGlyph;
        button.borderStyle = CZynButton::BorderFlat;
        button.drawFocus = FALSE;
        button.SetTooltip(buttons[i].lpszText);
    }
    return TRUE;
}

void CZynPopupWindow::PlaceButtons()
{
    const CSize size = GetButtonSize();
    const int nMargin = CZynCommonTools::ScaleByDpi(2, this);
    CRect rect = GetBodyRect();
    if (m_bButtonsInCaption) {
        rect.top += 1 + (m_nCaptionHeight - size.cy) / 2;
    } else {
        m_pDialog->GetClientRect(rect);
        rect.top += nMargin;
    }
    int x = rect.right - nMargin;
    for (CZynPopupWindowButton& button : m_Buttons) {
        if (!button.m_hWnd)
            continue;
        x -= size.cx;
        button.SetWindowPos(&wndTop, x, rect.top, size.cx, size.cy, SWP_NOACTIVATE);
    }
}

BOOL CZynPopupWindow::ProcessButton(HWND hwndButton)
{
    if (!hwndButton)
        return FALSE;
    if (hwndButton == m_Buttons[CloseButton].m_hWnd) {
        if (OnCloseButton())
            PostMessage(WM_CLOSE); // the button is at work still
        return TRUE;
    }
    if (hwndButton == m_Buttons[PinButton].m_hWnd) {
        m_bPinned = !m_bPinned;
        m_Buttons[PinButton].m_nGlyph = m_bPinned ? CZynGlyphImages::Pinned : CZynGlyphImages::Unpinned;
        m_Buttons[PinButton].RedrawWindow();
        if (!m_bPinned)
            StartAutoClose();
        return TRUE;
    }
    if (hwndButton == m_Buttons[MenuButton].m_hWnd) {
        ShowMenu();
        return TRUE;
    }
    return FALSE;
}

void CZynPopupWindow::ShowMenu()
{
    if (m_bMenuOpen)
        return;
    const HWND hwnd = m_hWnd;
    CRect rect;
    m_Buttons[MenuButton].GetWindowRect(rect);
    const CPoint point(m_bRTL ? rect.right : rect.left, rect.bottom);
    m_bMenuOpen = TRUE;
    UINT nCommand;
    if (CZynContextMenuManager* pManager = GetContextMenuManager())
        nCommand = pManager->TrackPopupMenu(m_hMenu, point.x, point.y, this);
    else
        nCommand = UINT(::TrackPopupMenu(m_hMenu, TPM_RETURNCMD | TPM_NONOTIFY, point.x, point.y, 0, m_hWnd, nullptr));
    if (!::IsWindow(hwnd))
        return;
    m_bMenuOpen = FALSE;
    EndDrag();
    if (nCommand)
        SendLinkCommand(nCommand);
}

// To the owner; without one the dialog gets it.
void CZynPopupWindow::SendLinkCommand(UINT nId)
{
    ::PostMessageW(::IsWindow(m_hwndOwner) ? m_hwndOwner : m_pDialog->m_hWnd, WM_COMMAND, nId, 0);
}

BOOL CZynPopupWindow::OnCommand(WPARAM wParam, LPARAM lParam)
{
    return ProcessButton(HWND(lParam)) || CWnd::OnCommand(wParam, lParam);
}

// --- Life

void CZynPopupWindow::Close()
{
    if (!m_bClosing)
        StartAnimation(FALSE);
}

void CZynPopupWindow::OnClose()
{
    const HWND hwnd = m_hWnd;
    if (::IsWindow(m_hwndOwner))
        ::SendMessageW(m_hwndOwner, ZYLM_ON_CLOSEPOPUPWINDOW, 0, LPARAM(this));
    if (::IsWindow(hwnd))
        DestroyWindow();
}

void CZynPopupWindow::OnDestroy()
{
    if (theLastWindow == m_hWnd)
        theLastWindow = nullptr;
    if (m_pShadow) {
        m_pShadow->ShowWindow(SW_HIDE);
        m_pShadow->DestroyWindow();
    }
    if (m_pDialog && m_pDialog->m_hWnd)
        m_pDialog->DestroyWindow(); // the object itself goes with this one: a message of its own may have led here
    CWnd::OnDestroy();
}

void CZynPopupWindow::OnWindowPosChanged(WINDOWPOS* pPos)
{
    CWnd::OnWindowPosChanged(pPos);
    if (!m_pShadow || !m_bShown)
        return;
    if (pPos->flags & SWP_HIDEWINDOW)
        m_pShadow->ShowWindow(SW_HIDE);
    else
        m_pShadow->Reposition();
}

void CZynPopupWindow::OnSetFocus(CWnd* pOldWnd)
{
    CWnd::OnSetFocus(pOldWnd);
    if (m_pDialog && m_pDialog->m_hWnd && m_pDialog->IsWindowVisible())
        m_pDialog->SetFocus();
}

void CZynPopupWindow::OnTimer(UINT_PTR nIDEvent)
{
    switch (nIDEvent) {
    case AutoCloseTimer:
        if (!m_bHovered && !m_bDragging && !m_bPinned && !m_bMenuOpen) {
            KillTimer(AutoCloseTimer);
            Close();
        }
        break;
    case AnimationTimer: StepAnimation(); break;
    case HoverTimer: UpdateHover(); break;
    case OwnerTimer: {
        CRect rect(0, 0, 0, 0);
        if (CWnd* pOwner = GetAlertOwner())
            pOwner->GetWindowRect(rect);
        if (rect != m_rectOwner) {
            KillTimer(OwnerTimer);
            SendMessage(WM_CLOSE);
        }
        break;
    }
    default: CWnd::OnTimer(nIDEvent);
    }
}

void CZynPopupWindow::StartAutoClose()
{
    if (m_nAutoCloseTime > 0)
        SetTimer(AutoCloseTimer, UINT(m_nAutoCloseTime), nullptr);
}

void CZynPopupWindow::UpdateHover()
{
    CPoint point;
    ::GetCursorPos(&point);
    CRect rect;
    GetWindowRect(rect);
    const BOOL bHovered = rect.PtInRect(point) || m_bMenuOpen || (m_bShown && m_pDialog->HasFocus());
    if (bHovered == m_bHovered)
        return;
    m_bHovered = bHovered;
    if (bHovered && m_bClosing)
        StopAnimation();
    else if (m_bShown)
        UpdateAlpha();
}

// --- Moving it by hand

void CZynPopupWindow::StartDrag()
{
    if (!m_bShown || m_bDragging)
        return;
    m_bDragging = TRUE;
    ::GetCursorPos(&m_ptDrag);
    SetCapture();
    KillTimer(AutoCloseTimer);
}

void CZynPopupWindow::OnLButtonDown(UINT, CPoint)
{
    StartDrag();
}

void CZynPopupWindow::OnMouseMove(UINT nFlags, CPoint point)
{
    if (!m_bDragging) {
        CWnd::OnMouseMove(nFlags, point);
        return;
    }
    CPoint cursor;
    ::GetCursorPos(&cursor);
    const CRect rectWork = CZynCommonTools::GetMonitorRectFromPoint(cursor);
    CRect rect = m_rectWindow + (cursor - m_ptDrag);
    m_ptDrag = cursor;
    rect.OffsetRect(std::min<int>(0, rectWork.right - rect.right), std::min<int>(0, rectWork.bottom - rect.bottom));
    rect.OffsetRect(std::max<int>(0, rectWork.left - rect.left), std::max<int>(0, rectWork.top - rect.top));
    m_rectWindow = rect;
    SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynPopupWindow::EndDrag()
{
    if (!m_bDragging)
        return;
    m_bDragging = FALSE;
    if (GetCapture() == this)
        ::ReleaseCapture();
    StartAutoClose();
}

void CZynPopupWindow::OnLButtonUp(UINT nFlags, CPoint point)
{
    EndDrag();
    CWnd::OnLButtonUp(nFlags, point);
}

void CZynPopupWindow::OnCancelMode()
{
    EndDrag();
    CWnd::OnCancelMode();
}

LRESULT CZynPopupWindow::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    if (!m_pDialog || !m_bShown)
        return 0;
    StopAnimation();
    const UINT nOld = UINT(m_nDpi), nNew = HIWORD(wParam);
    CSize size = m_pDialog->GetOptimalSize();
    if (size == CSize(0, 0))
        size = CSize(CZynCommonTools::ScaleByDpiRatio(m_sizeDialog.cx, nOld, nNew),
                     CZynCommonTools::ScaleByDpiRatio(m_sizeDialog.cy, nOld, nNew));
    UpdateMetrics();
    if (lParam)
        m_rectWindow = CRect(CRect(reinterpret_cast<const RECT*>(lParam)).TopLeft(), m_rectWindow.Size());
    ResizeToDialog(size);
    return 0;
}

LRESULT CZynPopupWindow::OnSetText(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    if (m_bShown)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE);
    return result;
}

CRect CZynPopupWindow::GetCaptionGround(CRect rectCaption) const
{
    if (m_nPointerPosition == PointerLeft)
        rectCaption.left -= m_nPointerSize;
    else if (m_nPointerPosition >= PointerTopLeft && m_nPointerPosition <= PointerTopRight)
        rectCaption.top -= m_nPointerSize;
    return rectCaption;
}
