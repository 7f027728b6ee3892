#include "menus/ZynFrameMenuBar.h"

#include <utility>

#include "app/ZynContextMenuManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ReadableColor.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynFrameMenuBar, CZynMenuBar)

BEGIN_MESSAGE_MAP(CZynFrameMenuBar, CZynMenuBar)
ON_WM_DESTROY()
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &CZynFrameMenuBar::OnMouseLeave)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_NCHITTEST()
ON_WM_SETCURSOR()
ON_WM_CANCELMODE()
END_MESSAGE_MAP()

namespace
{
constexpr int IconMargin = 4;
constexpr int TitleMargin = 6;
constexpr int LargestTitle = 400; // at 96 DPI; the rest of it ends in dots

CPoint ToScreen(const CWnd& window, CPoint point)
{
    window.ClientToScreen(&point);
    return point;
}
}

void CZynFrameMenuBar::SetInCaption(BOOL inCaption)
{
    if (m_bInCaption == inCaption)
        return;
    if (inCaption)
        SetMaximizeMode(FALSE); // the caption has these buttons
    m_bInCaption = inCaption;
    EnableGripper(!inCaption);
    m_dwBarStyle = inCaption ? m_dwBarStyle & ~CBRS_GRIPPER : m_dwBarStyle | CBRS_GRIPPER;
    CreateCaptionButtons();
    CFrameWnd* frame = GetOwnerFrame();
    if (!frame || !GetSafeHwnd())
        return;
    frame->ModifyStyle(inCaption ? WS_CAPTION & ~WS_BORDER : 0, inCaption ? 0 : WS_CAPTION & ~WS_BORDER,
                       SWP_FRAMECHANGED);
    AdjustSizeImmediate();
}

void CZynFrameMenuBar::OnDestroy()
{
    m_pSnapButton = nullptr;
    m_captionButtons.clear();
    CZynMenuBar::OnDestroy();
}

void CZynFrameMenuBar::OnFrameActivate(BOOL active)
{
    m_bFrameActive = active;
    if (m_bInCaption && GetSafeHwnd())
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

// --- What the caption adds

void CZynFrameMenuBar::CreateCaptionButtons()
{
    m_pSnapButton = nullptr;
    m_captionButtons.clear();
    const CFrameWnd* frame = GetOwnerFrame();
    if (!m_bInCaption || !frame || !(frame->GetStyle() & WS_SYSMENU))
        return;
    auto add = [this](UINT hit) {
        m_captionButtons.push_back(std::make_unique<CZynFrameCaptionButton>(hit, this));
        return m_captionButtons.back().get();
    };
    add(CZynCaptionButton::HitClose);
    if (frame->GetStyle() & WS_MAXIMIZEBOX)
        m_pSnapButton = add(CZynCaptionButton::HitMaximize);
    if (frame->GetStyle() & WS_MINIMIZEBOX)
        add(CZynCaptionButton::HitMinimize);
    if (frame->GetExStyle() & WS_EX_CONTEXTHELP)
        add(CZynCaptionButton::HitHelp);
}

CSize CZynFrameMenuBar::GetCaptionButtonSize() const
{
    const CSize themed = Theme().GetCaptionButtonSize();
    return themed.cx > 0 ? themed
                         : CSize(CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXSIZE),
                                 CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYSIZE));
}

CSize CZynFrameMenuBar::GetLeftCaptionSize() const
{
    const CFrameWnd* frame = GetOwnerFrame();
    if (!m_bInCaption || !frame || !(frame->GetStyle() & WS_SYSMENU))
        return CSize(0, 0);
    const int margin = CZynCommonTools::ScaleByDpi(IconMargin, this);
    return CSize(CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXSMICON) + 2 * margin,
                 CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYSMICON) + 2 * margin);
}

CSize CZynFrameMenuBar::GetRightCaptionSize() const
{
    const CSize button = GetCaptionButtonSize();
    return m_captionButtons.empty() ? CSize(0, 0) : CSize(int(m_captionButtons.size()) * button.cx, button.cy);
}

CSize CZynFrameMenuBar::GetCaptionTextSize() const
{
    CFrameWnd* frame = GetOwnerFrame();
    CString title;
    if (m_bInCaption && frame)
        frame->GetWindowText(title);
    if (title.IsEmpty())
        return CSize(0, 0);
    CClientDC dc(const_cast<CZynFrameMenuBar*>(this));
    CFont* old = dc.SelectObject(CZynCommonTools::GetRegularFont(this));
    const CSize size = dc.GetTextExtent(title);
    dc.SelectObject(old);
    return CSize(std::min<int>(size.cx, CZynCommonTools::ScaleByDpi(LargestTitle, this)) +
                     2 * CZynCommonTools::ScaleByDpi(TitleMargin, this),
                 size.cy);
}

void CZynFrameMenuBar::LayoutButtons()
{
    CZynMenuBar::LayoutButtons();
    m_rectIcon.SetRectEmpty();
    if (!m_bInCaption || !GetSafeHwnd())
        return;
    CRect client;
    GetClientRect(client);
    const CSize button = GetCaptionButtonSize();
    int right = client.right;
    for (const auto& own : m_captionButtons) {
        own->m_rect = CRect(right - button.cx, client.top, right, client.top + std::min<int>(button.cy, client.bottom));
        right -= button.cx;
    }
    if (const CSize icon = GetLeftCaptionSize(); icon.cx > 0)
        m_rectIcon = CRect(CPoint(client.left, client.top + (client.Height() - icon.cy) / 2), icon);
}

void CZynFrameMenuBar::OnFillBackground(CDC* dc)
{
    CFrameWnd* frame = m_bInCaption ? GetOwnerFrame() : nullptr;
    if (!frame)
        return;
    if (!m_rectIcon.IsRectEmpty()) {
        HICON icon = HICON(frame->SendMessage(WM_GETICON, ICON_SMALL));
        if (!icon)
            icon = HICON(::GetClassLongPtrW(frame->m_hWnd, GCLP_HICONSM));
        CRect rect = m_rectIcon;
        const int margin = CZynCommonTools::ScaleByDpi(IconMargin, this);
        rect.DeflateRect(margin, margin);
        ::DrawIconEx(dc->m_hDC, rect.left, rect.top, icon ? icon : SystemInfo().m_hApplicationIcon, rect.Width(),
                     rect.Height(), 0, nullptr, CZynCommonTools::GetDrawIconFlags(this));
    }
    if (!m_rectCaptionText.IsRectEmpty()) {
        CString title;
        frame->GetWindowText(title);
        CFont* old = dc->SelectObject(CZynCommonTools::GetRegularFont(this));
        dc->SetBkMode(TRANSPARENT);
        const COLORREF text = Theme().DrawMarkerStrip(dc, this, m_rectCaptionText);
        CRect rect = m_rectCaptionText;
        rect.DeflateRect(CZynCommonTools::ScaleByDpi(TitleMargin, this), 0);
        constexpr double InactiveContrast = 3;
        dc->SetTextColor(m_bFrameActive ? ReadableColor(dc, rect, text)
                                        : ReadableColor(dc, rect, SystemInfo().m_clrGrayText, InactiveContrast));
        dc->DrawText(title, rect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
        dc->SelectObject(old);
    }
    for (const auto& button : m_captionButtons)
        Theme().DrawFrameSysButton(dc, frame, button.get(), GetSystemCommand(button->m_nHit, *frame));
}

// --- The mouse

UINT CZynFrameMenuBar::GetSystemCommand(UINT hit, const CWnd& frame)
{
    switch (hit) {
    case CZynCaptionButton::HitClose: return SC_CLOSE;
    case CZynCaptionButton::HitMaximize: return frame.IsZoomed() ? SC_RESTORE : SC_MAXIMIZE;
    case CZynCaptionButton::HitMinimize: return frame.IsIconic() ? SC_RESTORE : SC_MINIMIZE;
    case CZynCaptionButton::HitHelp: return SC_CONTEXTHELP;
    default: return 0;
    }
}

CZynFrameCaptionButton* CZynFrameMenuBar::CaptionButtonFromPoint(CPoint point) const
{
    for (const auto& button : m_captionButtons) {
        if (m_bInCaption && button->GetRect().PtInRect(point))
            return button.get();
    }
    return nullptr;
}

BOOL CZynFrameMenuBar::SetHot(CZynFrameCaptionButton* hot)
{
    BOOL isChanged = FALSE;
    for (const auto& button : m_captionButtons) {
        const BOOL isHot = button.get() == hot;
        if (std::exchange(button->m_bHighlighted, isHot) == isHot)
            continue;
        isChanged = TRUE;
        RedrawWindow(button->GetRect(), nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
    }
    return isChanged;
}

// Where the frame has given its upper border to the bar
BOOL CZynFrameMenuBar::IsOnSizingEdge(CPoint point) const
{
    return m_bInCaption && Theme().IsDwmCompositionUsed() &&
           point.y < CZynCommonTools::GetFrameBorderSize(GetOwnerFrame()).cy;
}

void CZynFrameMenuBar::OnMouseMove(UINT flags, CPoint point)
{
    if (m_bInCaption && !m_bCustomizeMode) {
        SetHot(CaptionButtonFromPoint(point));
        if (!m_bMouseTracked)
            m_bMouseTracked = CZynCommonTools::TrackMouseLeave(this);
    }
    CZynMenuBar::OnMouseMove(flags, point);
}

LRESULT CZynFrameMenuBar::OnMouseLeave(WPARAM wParam, LPARAM lParam)
{
    m_bMouseTracked = FALSE;
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    SetHot(CaptionButtonFromPoint(point));
    return CZynMenuBar::OnMouseLeave(wParam, lParam);
}

void CZynFrameMenuBar::OnLButtonDown(UINT flags, CPoint point)
{
    CFrameWnd* frame = GetOwnerFrame();
    if (!m_bInCaption || m_bCaptionButtonsDisabled || m_bCustomizeMode || !frame) {
        CZynMenuBar::OnLButtonDown(flags, point);
        return;
    }
    const CPoint onScreen = ToScreen(*this, point);
    const LPARAM place = MAKELPARAM(onScreen.x, onScreen.y);
    if (IsOnSizingEdge(point)) {
        frame->SendMessage(WM_NCLBUTTONDOWN, HTTOP, place);
    } else if (m_rectIcon.PtInRect(point)) {
        CRect window;
        GetWindowRect(window);
        ShowSystemMenu(frame, CPoint(window.left, window.top + GetRowHeight() + 1));
    } else if (CZynFrameCaptionButton* button = CaptionButtonFromPoint(point)) {
        SetCapture();
        button->m_bPushed = button->m_bHighlighted = TRUE;
        InvalidateRect(button->GetRect());
    } else if (HitTest(point) < 0) {
        frame->SendMessage(WM_NCLBUTTONDOWN, HTCAPTION, place);
    } else {
        CZynMenuBar::OnLButtonDown(flags, point);
    }
}

void CZynFrameMenuBar::OnLButtonUp(UINT flags, CPoint point)
{
    for (const auto& button : m_captionButtons) {
        if (!std::exchange(button->m_bPushed, FALSE))
            continue;
        if (::GetCapture() == m_hWnd)
            ::ReleaseCapture();
        InvalidateRect(button->GetRect());
        CFrameWnd* frame = GetOwnerFrame();
        const UINT command = frame ? GetSystemCommand(button->m_nHit, *frame) : 0;
        if (command && button->GetRect().PtInRect(point))
            frame->PostMessage(WM_SYSCOMMAND, command);
        return;
    }
    CZynMenuBar::OnLButtonUp(flags, point);
}

void CZynFrameMenuBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    CFrameWnd* frame = m_bInCaption && !m_bCustomizeMode ? GetOwnerFrame() : nullptr;
    if (frame && m_rectIcon.PtInRect(point)) {
        frame->PostMessage(WM_SYSCOMMAND, SC_CLOSE);
    } else if (frame && CaptionButtonFromPoint(point)) {
        return;
    } else if (frame && HitTest(point) < 0) {
        const CPoint onScreen = ToScreen(*this, point);
        frame->SendMessage(WM_NCLBUTTONDBLCLK, HTCAPTION, MAKELPARAM(onScreen.x, onScreen.y));
    } else {
        CZynMenuBar::OnLButtonDblClk(flags, point);
    }
}

LRESULT CZynFrameMenuBar::OnNcHitTest(CPoint point)
{
    ScreenToClient(&point);
    if (SystemInfo().m_bIsWindows11OrLater && m_pSnapButton && ::GetKeyState(VK_LBUTTON) >= 0 &&
        CaptionButtonFromPoint(point) == m_pSnapButton) {
        if (!m_pSnapButton->m_bHighlighted)
            PostMessage(WM_MOUSEMOVE, 0, MAKELPARAM(point.x, point.y));
        return HTMAXBUTTON;
    }
    return CZynMenuBar::OnNcHitTest(ToScreen(*this, point));
}

BOOL CZynFrameMenuBar::OnSetCursor(CWnd* window, UINT hit, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (!IsOnSizingEdge(point))
        return CZynMenuBar::OnSetCursor(window, hit, message);
    SetHot(nullptr);
    ::SetCursor(::LoadCursorW(nullptr, IDC_SIZENS));
    return TRUE;
}

void CZynFrameMenuBar::OnCancelMode()
{
    const HWND hwnd = m_hWnd;
    CZynMenuBar::OnCancelMode();
    if (!::IsWindow(hwnd))
        return;
    for (const auto& button : m_captionButtons)
        button->m_bPushed = FALSE;
    SetHot(nullptr);
}
