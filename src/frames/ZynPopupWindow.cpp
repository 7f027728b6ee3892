#include "frames/ZynPopupWindow.h"

#include <algorithm>

#include "app/ZynContextMenuManager.h"
#include "core/WindowLists.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynToolTipParams.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynPopupDlg.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynDropShadowWnd.h"
#include "menus/ZynPopupMenu.h"
#include "platform/com/AccessibleTraits.h"
#include "theme/ZynVisualManager.h"

namespace
{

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
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynPopupWindow::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(WM_GETTRAITS, &CZynPopupWindow::OnGetTraits)
END_MESSAGE_MAP()

CZynPopupWindow::CZynPopupWindow() = default;
CZynPopupWindow::~CZynPopupWindow() = default;

CZynPopupWindow* CZynPopupWindow::GetLastPopupWindow()
{
    return DYNAMIC_DOWNCAST(CZynPopupWindow, CWnd::FromHandlePermanent(theLastWindow));
}

// --- Creation

BOOL CZynPopupWindow::Create(CWnd* owner, const CZynPopupWindowParams& params, HMENU menu, int x, int y, LPARAM value)
{
    m_hwndOwner = AfxGetSafeHwnd(owner);
    m_hMenu = menu;
    m_nDialogId = 0;
    m_pDialog = std::make_unique<CZynPopupDlg>();
    m_pDialog->SetIcon(params.hIcon); // before anything else happens to it
    return CreateCommon(&params, x, y, value);
}

BOOL CZynPopupWindow::CreateWithDialog(CWnd* owner, UINT dialogId, HMENU menu, int x, int y, CRuntimeClass* dialogClass,
                                       LPARAM value)
{
    m_hwndOwner = AfxGetSafeHwnd(owner);
    m_hMenu = menu;
    m_nDialogId = dialogId;
    CObject* object = (dialogClass ? dialogClass : RUNTIME_CLASS(CZynPopupDlg))->CreateObject();
    m_pDialog.reset(DYNAMIC_DOWNCAST(CZynPopupDlg, object));
    if (!m_pDialog) {
        delete object;
        delete this;
        return FALSE;
    }
    return CreateCommon(nullptr, x, y, value);
}

BOOL CZynPopupWindow::CreateCommon(const CZynPopupWindowParams* params, int x, int y, LPARAM value)
{
    CWnd* owner = GetAlertOwner();
    m_bRTL = owner && (owner->GetExStyle() & WS_EX_LAYOUTRTL);
    if (m_bRTL) {
        m_nPointerPosition = NoPointer;
        m_nCornerRadius = 0;
    }
    m_pDialog->m_lUserValue = value;
    const HWND hwndFocus = ::GetFocus(), hwndForeground = ::GetForegroundWindow();

    LPCTSTR runtimeClass =
        AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    const CPoint centerPoint = CZynCommonTools::GetMonitorRectFromWindow(owner).CenterPoint();
    const DWORD exStyle =
        WS_EX_TOOLWINDOW | (m_bTopmost ? WS_EX_TOPMOST : 0) | (m_bRTL ? WS_EX_LAYOUTRTL | WS_EX_RTLREADING : 0);
    if (!CreateEx(exStyle, runtimeClass, u"", WS_POPUP, CRect(centerPoint, CSize(0, 0)), nullptr, 0))
        return FALSE;
    WindowLists::Add(WindowLists::Dialog, m_hWnd); // a change of theme finds it there

    CZynDpiContextScope dpi(this);
    UpdateMetrics();
    if (!CreateDialogWindow(params)) {
        DestroyWindow();
        return FALSE;
    }
    m_bButtonsInCaption = m_nCaptionHeight >= GetButtonSize().cy + 2;
    m_sizeDialog = FitDialogSize(GetDialogSize() + m_pDialog->GetExtraSize());

    const CRect workRect = GetWorkArea(x, y);
    m_sizeDialog.cx = std::min<int>(m_sizeDialog.cx, workRect.Width() - 2);
    m_sizeDialog.cy = std::min<int>(m_sizeDialog.cy, workRect.Height() - 2 - m_nCaptionHeight);
    if (!CreateButtons()) {
        DestroyWindow();
        return FALSE;
    }
    m_rectWindow = CRect(CalcPosition(x, y, workRect), CalcWindowSize());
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
        const CRect bodyRect = GetBodyRect();
        m_pShadow->m_rectMargins = CRect(bodyRect.left, bodyRect.top, m_rectWindow.Width() - bodyRect.right,
                                         m_rectWindow.Height() - bodyRect.bottom);
        if (!m_pShadow->Create())
            m_pShadow.reset();
    }
    theLastWindow = m_hWnd;
    m_pDialog->ShowWindow(SW_SHOWNOACTIVATE); // it is part of what comes into sight
    StartAnimation(TRUE);
    if (!::IsWindow(hwnd))
        return FALSE;
    SetTimer(HoverTimer, CheckInterval, nullptr);
    if (m_bCloseOnOwnerMove && owner) {
        owner->GetWindowRect(m_rectOwner);
        SetTimer(OwnerTimer, CheckInterval, nullptr);
    }
    // It tells something; it doesn't interrupt.
    if (::IsWindow(hwndForeground) && ::GetForegroundWindow() != hwndForeground)
        ::SetForegroundWindow(hwndForeground);
    if (::IsWindow(hwndFocus) && ::GetFocus() != hwndFocus)
        ::SetFocus(hwndFocus);
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu(); AfxGetSafeHwnd(menu))
        menu->SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    return ::IsWindow(hwnd);
}

BOOL CZynPopupWindow::CreateDialogWindow(const CZynPopupWindowParams* params)
{
    if (params)
        return m_pDialog->CreateFromParams(*params, this);
    if (!m_pDialog->CreateAsChild(m_nDialogId, this))
        return FALSE;
    CString title;
    m_pDialog->GetWindowText(title);
    SetWindowText(title);
    return TRUE;
}

CSize CZynPopupWindow::FitDialogSize(CSize size)
{
    const int buttons = m_bCloseButton + (m_bPinButton && m_nAutoCloseTime >= 1) + (m_hMenu != nullptr);
    const int strip = buttons * GetButtonSize().cx, margin = CZynCommonTools::ScaleByDpi(2, this);
    if (!m_bButtonsInCaption && buttons)
        size.cx += strip + margin;
    else
        size.cx = std::max<int>(size.cx, margin + 3 * strip);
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
    const int max = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYCAPTION);
    m_nPointerSize = std::clamp(m_nPointerSize, MinPointerSize, std::max(max, MinPointerSize));
}

int CZynPopupWindow::GetCaptionHeight()
{
    if (m_bSmallCaption)
        return CZynCommonTools::ScaleByDpi(SmallCaptionHeight, this);
    const int height =
        CZynCommonTools::GetSystemMetricsForWindow(this, m_bLargeCaption ? SM_CYCAPTION : SM_CYSMCAPTION);
    return std::max<int>(height, GetButtonSize().cy + 2); // the buttons stand on it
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

CPoint CZynPopupWindow::CalcPosition(int x, int y, const CRect& workRect) const
{
    const CSize size = CalcWindowSize();
    CPoint point(x, y);
    if (x == -1 && y == -1) {
        point = workRect.BottomRight() - size;
    } else if (x == -2 && y == -2) {
        CRect ownerRect = workRect;
        if (CWnd* owner = GetAlertOwner())
            owner->GetWindowRect(ownerRect);
        point = ownerRect.CenterPoint() - CSize(size.cx / 2, size.cy / 2);
    } else if (m_nPointerPosition == PointerLeft) {
        point += CPoint(m_nPointerDistance, -size.cy / 2);
    } else if (m_nPointerPosition == PointerRight) {
        point -= CPoint(m_nPointerDistance + size.cx, size.cy / 2);
    } else if (m_nPointerPosition != NoPointer) {
        const int tip[] = {m_nPointerSize, size.cx / 2, size.cx - m_nPointerSize};
        point.x -= tip[(m_nPointerPosition - PointerTopLeft) % 3];
        point.y += m_nPointerPosition <= PointerTopRight ? m_nPointerDistance : -m_nPointerDistance - size.cy;
    }
    point.x = std::max<int>(std::min<int>(point.x, workRect.right - size.cx), workRect.left);
    point.y = std::max<int>(std::min<int>(point.y, workRect.bottom - size.cy), workRect.top);
    return point;
}

void CZynPopupWindow::SetPointer(int position, int size, int distance)
{
    m_nPointerPosition = position;
    m_nPointerDistance = distance;
    if (size > 0) {
        m_nPointerSize = size;
        m_bDefaultPointerSize = FALSE;
    }
}

LRESULT CZynPopupWindow::OnGetTraits(WPARAM, LPARAM lParam)
{
    reinterpret_cast<AccessibleTraits*>(lParam)->role = ROLE_SYSTEM_ALERT;
    return 0;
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
        const bool left = m_nPointerPosition == PointerLeft;
        const int x = left ? body.left : body.right - 1, y = m_rectWindow.Height() / 2;
        points[0] = CPoint(x, y - s);
        points[1] = CPoint(left ? 0 : m_rectWindow.Width() - 1, y);
        points[2] = CPoint(x, y + s);
        return TRUE;
    }
    const bool top = m_nPointerPosition <= PointerTopRight;
    const int y = top ? body.top : body.bottom - 1, yTip = top ? 0 : m_rectWindow.Height() - 1;
    const int center = m_rectWindow.Width() / 2, right = m_rectWindow.Width() - 1;
    switch ((m_nPointerPosition - PointerTopLeft) % 3) {
    case 0: // those at the corners are upright on the outer side
        points[0] = CPoint(s, y);
        points[1] = CPoint(s, yTip);
        points[2] = CPoint(2 * s, y);
        break;
    case 1:
        points[0] = CPoint(center - s, y);
        points[1] = CPoint(center, yTip);
        points[2] = CPoint(center + s, y);
        break;
    default:
        points[0] = CPoint(right - 2 * s, y);
        points[1] = CPoint(right - s, yTip);
        points[2] = CPoint(right - s, y);
    }
    return TRUE;
}

void CZynPopupWindow::UpdateRegion()
{
    POINT points[3];
    const BOOL hasPointer = CalcPointer(points);
    if (!hasPointer && m_nCornerRadius <= 0) {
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
    if (hasPointer) {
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

void CZynPopupWindow::ResizeToDialog(CSize dialogSize)
{
    if (!m_hWnd || (!m_bShown && m_nRunningAnimation != Fade)) // fading, it is whole
        return;
    m_sizeDialog = FitDialogSize(dialogSize);
    const CSize size = CalcWindowSize();
    CRect rect = m_rectWindow;
    const CRect workRect = CZynCommonTools::GetMonitorRectFromRect(rect);
    if (rect.CenterPoint().x > workRect.CenterPoint().x && m_nPointerPosition == NoPointer)
        rect.left = rect.right - size.cx;
    if (rect.CenterPoint().y > workRect.CenterPoint().y && m_nPointerPosition == NoPointer)
        rect.top = rect.bottom - size.cy;
    // The corner with the buttons stays on the screen first.
    rect.left = std::min(std::max(rect.left, workRect.left), workRect.right - size.cx);
    rect.top = std::max(std::min(rect.top, workRect.bottom - size.cy), workRect.top);
    m_rectWindow = CRect(rect.TopLeft(), size);
    SetWindowPos(nullptr, rect.left, rect.top, size.cx, size.cy, SWP_NOACTIVATE | SWP_NOZORDER);
    UpdateRegion();
    PlaceDialog();
    PlaceButtons();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

void CZynPopupWindow::MoveTo(CPoint screenPoint)
{
    m_rectWindow.MoveToXY(screenPoint);
    SetWindowPos(nullptr, screenPoint.x, screenPoint.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// --- Buttons

CSize CZynPopupWindow::GetButtonSize()
{
    CZynDpiContextScope dpi(this);
    const int n = CZynCommonTools::ScaleByDpi(10, this);
    const int glyphs = m_bLargeCaption && !m_bSmallCaption ? 2 : 1;
    const CSize glyphSize = CZynGlyphImages::GetSize();
    return CSize(n + glyphs * glyphSize.cx, n + (glyphs > 1 ? glyphSize.cy / 2 : 0) + glyphSize.cy);
}

BOOL CZynPopupWindow::CreateButtons()
{
    struct {
        BOOL isOn;
        LPCTSTR text;
        int glyph;
    } const buttons[ButtonCount] = {
        {m_bCloseButton, u"Close", CZynGlyphImages::Close},
        {m_bPinButton && m_nAutoCloseTime >= 1, u"Pin", CZynGlyphImages::Unpinned},
        {m_hMenu != nullptr, u"Options", CZynGlyphImages::LargeDown},
    };
    CWnd* parent = m_bButtonsInCaption ? static_cast<CWnd*>(this) : m_pDialog.get();
    for (int i = 0; i < ButtonCount; i++) {
        if (!buttons[i].isOn)
            continue;
        CZynPopupWindowButton& button = m_Buttons[i];
        CString text = buttons[i].text;
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString);
        if (!button.Create(text, WS_CHILD | WS_VISIBLE, CRect(0, 0, 0, 0), parent, UINT(-1)))
            return FALSE;
        button.m_nGlyph = buttons[i].glyph;
        button.borderStyle = CZynButton::BorderFlat;
        button.drawFocus = FALSE;
        button.SetTooltip(text);
    }
    return TRUE;
}

void CZynPopupWindow::PlaceButtons()
{
    const CSize size = GetButtonSize();
    const int margin = CZynCommonTools::ScaleByDpi(2, this);
    CRect rect = GetBodyRect();
    if (m_bButtonsInCaption) {
        rect.top += 1 + (m_nCaptionHeight - size.cy) / 2;
    } else {
        m_pDialog->GetClientRect(rect);
        rect.top += margin;
    }
    int x = rect.right - margin;
    for (CZynPopupWindowButton& button : m_Buttons) {
        if (!button.m_hWnd)
            continue;
        x -= size.cx;
        button.SetWindowPos(&wndTop, x, rect.top, size.cx, size.cy, SWP_NOACTIVATE);
    }
}

BOOL CZynPopupWindowButton::LeavesFocus() const
{
    const BOOL opensMenu = m_nGlyph == CZynGlyphImages::LargeDown;
    return !opensMenu && LightButton::LeavesFocus();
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
    const UINT command = TrackContextMenu(m_hMenu, point, this);
    if (!::IsWindow(hwnd))
        return;
    m_bMenuOpen = FALSE;
    EndDrag();
    if (command)
        SendLinkCommand(command);
}

// To the owner; without one the dialog gets it.
void CZynPopupWindow::SendLinkCommand(UINT id)
{
    ::PostMessageW(::IsWindow(m_hwndOwner) ? m_hwndOwner : m_pDialog->m_hWnd, WM_COMMAND, id, 0);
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

void CZynPopupWindow::OnWindowPosChanged(WINDOWPOS* pos)
{
    CWnd::OnWindowPosChanged(pos);
    if (!m_pShadow || !m_bShown)
        return;
    if (pos->flags & SWP_HIDEWINDOW)
        m_pShadow->ShowWindow(SW_HIDE);
    else
        m_pShadow->Reposition();
}

void CZynPopupWindow::OnSetFocus(CWnd* oldWnd)
{
    CWnd::OnSetFocus(oldWnd);
    if (m_pDialog && m_pDialog->m_hWnd && m_pDialog->IsWindowVisible())
        m_pDialog->SetFocus();
}

void CZynPopupWindow::OnTimer(UINT_PTR idEvent)
{
    switch (idEvent) {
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
        if (CWnd* owner = GetAlertOwner())
            owner->GetWindowRect(rect);
        if (rect != m_rectOwner) {
            KillTimer(OwnerTimer);
            SendMessage(WM_CLOSE);
        }
        break;
    }
    default: CWnd::OnTimer(idEvent);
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
    // Alerts that come while the mouse lies in their corner would all stay, one over the other.
    const auto* top =
        dynamic_cast<CZynPopupWindow*>(FromHandlePermanent(::GetAncestor(::WindowFromPoint(point), GA_ROOT)));
    const BOOL covered = top && top != this;
    const BOOL hovered = (rect.PtInRect(point) && !covered) || m_bMenuOpen || (m_bShown && m_pDialog->HasFocus());
    if (hovered == m_bHovered)
        return;
    m_bHovered = hovered;
    if (hovered && m_bClosing)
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

void CZynPopupWindow::OnMouseMove(UINT flags, CPoint point)
{
    if (!m_bDragging) {
        CWnd::OnMouseMove(flags, point);
        return;
    }
    CPoint cursor;
    ::GetCursorPos(&cursor);
    const CRect workRect = CZynCommonTools::GetMonitorRectFromPoint(cursor);
    CRect rect = m_rectWindow + (cursor - m_ptDrag);
    m_ptDrag = cursor;
    rect.OffsetRect(std::min<int>(0, workRect.right - rect.right), std::min<int>(0, workRect.bottom - rect.bottom));
    rect.OffsetRect(std::max<int>(0, workRect.left - rect.left), std::max<int>(0, workRect.top - rect.top));
    MoveTo(rect.TopLeft());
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

void CZynPopupWindow::OnLButtonUp(UINT flags, CPoint point)
{
    EndDrag();
    CWnd::OnLButtonUp(flags, point);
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
    const UINT old = UINT(m_nDpi), fresh = HIWORD(wParam);
    SystemInfo().EnsureDpiMetrics(fresh);
    m_sizeDialog = CSize(CZynCommonTools::ScaleByDpiRatio(m_sizeDialog.cx, old, fresh),
                         CZynCommonTools::ScaleByDpiRatio(m_sizeDialog.cy, old, fresh));
    UpdateMetrics();
    // The dialog asks for its new size next. Under the hand the alert goes where it is wanted, else it keeps its
    // corner.
    if (m_bDragging && lParam)
        m_rectWindow = CRect(CRect(reinterpret_cast<const RECT*>(lParam)).TopLeft(), m_rectWindow.Size());
    else
        GetWindowRect(m_rectWindow);
    return 0;
}

void CZynPopupWindow::OnDialogScaled()
{
    CSize size = m_pDialog->GetOptimalSize();
    if (size != CSize(0, 0))
        size += m_pDialog->GetExtraSize();
    else
        size = m_sizeDialog - CSize(m_bButtonsInCaption ? 0 : FitDialogSize(CSize(0, 0)).cx, 0); // which it gets again
    ResizeToDialog(size);
}

LRESULT CZynPopupWindow::OnSetText(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    if (m_bShown)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE);
    return result;
}

LRESULT CZynPopupWindow::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    return AfxGetSafeHwnd(m_pDialog.get()) ? m_pDialog->SendMessage(ZYLM_CHANGEVISUALMANAGER, wParam, lParam) : 0;
}

CRect CZynPopupWindow::GetCaptionGround(CRect captionRect) const
{
    if (m_nPointerPosition == PointerLeft)
        captionRect.left -= m_nPointerSize;
    else if (m_nPointerPosition >= PointerTopLeft && m_nPointerPosition <= PointerTopRight)
        captionRect.top -= m_nPointerSize;
    return captionRect;
}
