#include "dialogs/ZynLightBoxDialog.h"

#include <algorithm>
#include <cstring>
#include <ranges>
#include <vector>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynSelectors.h"
#include "menus/ZynPopupMenu.h"
#include "platform/user/Cover.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT CloseButtonHit = HTOBJECT;
constexpr int SlideDistance = 40, LineStep = 10;

std::vector<CZynLightBoxDialog*>& ActiveBoxes()
{
    static std::vector<CZynLightBoxDialog*> boxes;
    return boxes;
}

// Made from a template for a part of another dialog, the box would be a part of the glass. Empty: it is none.
std::vector<BYTE> LoadWithoutChildStyle(UINT id)
{
    CDialogTemplate source;
    if (!source.Load(MAKEINTRESOURCEW(id)))
        return {};
    const auto* first = reinterpret_cast<const BYTE*>(source.GetTemplate());
    std::vector<BYTE> copy(first, first + CDialogTemplate::GetTemplateSize(source.GetTemplate()));
    const bool isExtended = copy[2] == 0xFF && copy[3] == 0xFF;
    BYTE* place = copy.data() + (isExtended ? 12 : 0);
    DWORD style;
    std::memcpy(&style, place, sizeof style);
    if (!(style & WS_CHILD))
        return {};
    style = (style & ~DWORD(WS_CHILD | DS_CONTROL)) | WS_POPUP;
    std::memcpy(place, &style, sizeof style);
    return copy;
}

// A key with a letter or a digit, and none that answers.
BOOL IsLetterKey(const MSG& msg)
{
    return msg.message == WM_KEYDOWN && msg.wParam >= '0' && !(msg.wParam >= VK_F1 && msg.wParam <= VK_F24);
}

// For a field, without keys that answer or move.
BOOL IsTyping(const MSG& msg)
{
    const BOOL isText = msg.message == WM_CHAR
                            ? msg.wParam >= ' '
                            : IsLetterKey(msg) || (msg.message == WM_KEYDOWN && msg.wParam == VK_SPACE);
    return isText && ::SendMessageW(msg.hwnd, WM_GETDLGCODE, 0, 0) & DLGC_HASSETSEL;
}

// To another field.
BOOL IsMoving(const MSG& msg)
{
    return msg.message == WM_SYSCHAR || (msg.message == WM_SYSKEYDOWN && msg.wParam >= '0' && msg.wParam <= 'Z') ||
           (msg.message == WM_KEYDOWN && msg.wParam == VK_TAB);
}

}

IMPLEMENT_DYNAMIC(CZynLightBoxDialog, CZynDialog)

CZynLightBoxDialog::CZynLightBoxDialog(UINT idTemplate, CWnd* parentWnd, const LIGHTBOXPARAMS* params)
    : CZynDialog(idTemplate ? idTemplate : IDD_MESSAGE_BOX, parentWnd),
      m_nTemplate(idTemplate ? idTemplate : IDD_MESSAGE_BOX), m_Animation(*this)
{
    m_bPreferLibraryResources = !idTemplate;
    if (params)
        m_params = *params;
}

CZynLightBoxDialog::~CZynLightBoxDialog()
{
    DestroyOverlay();
}

// A box may ask from another one: the last one lies above.
CZynLightBoxDialog* CZynLightBoxDialog::GetActiveLightBox(const CFrameWnd* frame)
{
    for (CZynLightBoxDialog* box : std::views::reverse(ActiveBoxes()))
        if (::IsWindow(box->m_hwndOverlay) && box->m_pOverlay->GetFrame() == frame)
            return box;
    return nullptr;
}

// --- Opening and closing

BOOL CZynLightBoxDialog::Open(BOOL modal)
{
    m_bModal = modal;
    auto* overlay = new CZynLightBoxOverlay(this, m_params.bWholeWindow);
    if (!overlay->Create(m_pParentWnd))
        return FALSE;
    m_pOverlay = overlay;
    m_hwndOverlay = overlay->m_hWnd;
    // A box that has just closed has left word for the frame to take the focus.
    if (MSG message; CFrameWnd* frame = overlay->GetFrame())
        ::PeekMessageW(&message, frame->m_hWnd, WM_ACTIVATE, WM_ACTIVATE, PM_REMOVE);
    const std::vector<BYTE> changed =
        m_bPreferLibraryResources ? std::vector<BYTE>() : LoadWithoutChildStyle(m_nTemplate);
    if (changed.empty() ? !CZynDialog::Create(m_nTemplate, overlay)
                        : !CreateIndirect(reinterpret_cast<const DLGTEMPLATE*>(changed.data()), overlay)) {
        DestroyOverlay();
        return FALSE;
    }
    ActiveBoxes().push_back(this);
    Prepare();
    return TRUE;
}

INT_PTR CZynLightBoxDialog::DoModal()
{
    const CSize content = m_sizeContent;
    if (!Open(TRUE))
        return IDCANCEL;
    const int result = RunModalLoop(0);
    if (m_hWnd)
        DestroyWindow();
    DestroyOverlay();
    // It can be shown again.
    m_bPrepared = m_bClosing = FALSE;
    m_sizeContent = content;
    m_ptScroll = CPoint(0, 0);
    return result;
}

BOOL CZynLightBoxDialog::CreateLightBox()
{
    return Open(FALSE);
}

void CZynLightBoxDialog::DestroyOverlay()
{
    std::erase(ActiveBoxes(), this);
    const HWND hwnd = std::exchange(m_hwndOverlay, nullptr);
    CZynLightBoxOverlay* overlay = std::exchange(m_pOverlay, nullptr);
    if (!::IsWindow(hwnd))
        return;
    CFrameWnd* frame = overlay->GetFrame();
    const HWND hwndFrame = AfxGetSafeHwnd(frame);
    overlay->Forget();
    ::DestroyWindow(hwnd);
    if (::IsWindow(hwndFrame))
        ::PostMessageW(hwndFrame, WM_ACTIVATE, WA_ACTIVE, 0);
}

void CZynLightBoxDialog::PostNcDestroy()
{
    CZynDialog::PostNcDestroy();
    if (!m_bModal && m_bPrepared)
        delete this;
}

void CZynLightBoxDialog::End(int result)
{
    const HWND hwnd = m_hWnd;
    StartClosing();
    if (!::IsWindow(hwnd))
        return;
    if (m_bModal)
        EndDialog(result);
    else
        DestroyWindow();
}

// What the user typed is read before the box goes: it stays when that is no good.
void CZynLightBoxDialog::OnOK()
{
    if (IsIdle() && UpdateData(TRUE))
        End(IDOK);
}

void CZynLightBoxDialog::OnCancel()
{
    if (IsIdle())
        End(IDCANCEL);
}

BOOL CZynLightBoxDialog::EndLightBox(int result, BOOL noAnimation)
{
    if (!m_hWnd || !IsIdle())
        return FALSE;
    if (noAnimation)
        m_params.dCloseDuration = 0;
    End(result);
    return TRUE;
}

void CZynLightBoxDialog::Prepare()
{
    CZynDpiContextScope dpi(this);
    if (m_params.nCaption != NoCaption && (GetStyle() & WS_CAPTION) == WS_CAPTION)
        GetWindowText(m_strCaption);
    if (m_params.nCaption == AutomaticCaption)
        m_params.nCaption = Theme().UseLargeCaptionFont() ? LargeCaption : SmallCaption;
    CRect client;
    GetClientRect(client);
    if (m_sizeContent == CSize(0, 0))
        m_sizeContent = client.Size();
    m_dwScrollStyles = GetStyle() & (WS_HSCROLL | WS_VSCROLL);
    // They took their room from the template's size, which is that of the controls.
    if (m_dwScrollStyles & WS_VSCROLL)
        m_sizeContent.cx += 2 * CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    if (m_dwScrollStyles & WS_HSCROLL)
        m_sizeContent.cy += 2 * CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL);

    CMenu* menu = GetSystemMenu(FALSE);
    const UINT close = menu ? menu->GetMenuState(SC_CLOSE, MF_BYCOMMAND) : UINT(-1);
    m_bCloseButton = !m_strCaption.IsEmpty() && close != UINT(-1) && !(close & (MF_GRAYED | MF_DISABLED));
    m_nCaptionHeight = m_strCaption.IsEmpty() ? 0 : GetCaptionHeight();
    m_bPrepared = TRUE;
    ModifyStyle(WS_CAPTION | WS_THICKFRAME | DS_MODALFRAME | WS_SYSMENU, 0);
    ModifyStyleEx(WS_EX_DLGMODALFRAME | WS_EX_WINDOWEDGE, WS_EX_TOOLWINDOW);
    ::SetPropW(m_hWnd, platform::CoversOwner, m_hWnd);
    const CRect frame = GetFrameWidths();
    m_sizeContent += CSize(frame.left + frame.right, frame.top + frame.bottom);

    m_nAnimationKind = m_params.dOpenDuration > 0 ? ResolveAnimation(m_params.nOpenAnimation) : int(NoAnimation);
    if (m_nAnimationKind == Grow)
        m_sizeAnimated = CSize(0, 0);
    if (m_nAnimationKind == NoAnimation ||
        !m_Animation.Start(0.0, 1.0, m_params.dOpenDuration, m_params.nOpenTransition)) {
        m_sizeAnimated = CSize(-1, -1);
        m_nAnimationKind = NoAnimation;
        m_pOverlay->SetOpacity(m_params.nOpacity);
    }
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    UpdateLayout(FALSE);
    const HWND hwndOverlay = m_hwndOverlay;
    ShowWindow(SW_SHOW);
    if (::IsWindow(hwndOverlay))
        m_pOverlay->Reposition(); // which disables what had the focus
}

// --- Movement

int CZynLightBoxDialog::ResolveAnimation(int kind) const
{
    return kind == AutomaticAnimation ? (m_params.nPosition == Center ? Slide : Grow) : kind;
}

void CZynLightBoxDialog::OnAnimate(double x)
{
    if (!m_hWnd || !m_pOverlay)
        return;
    m_pOverlay->SetOpacity(std::min(m_params.nOpacity, int(m_params.nOpacity * x * 1.5)));
    if (m_nAnimationKind == Grow) {
        m_sizeAnimated = CSize(int(m_sizeContent.cx * x + 0.5), int(m_sizeContent.cy * x + 0.5));
    } else {
        const int offset = int(CZynCommonTools::ScaleByDpi(SlideDistance, this) * (1 - x));
        m_sizeOffset = m_params.nPosition == LeftEdge     ? CSize(-offset, 0)
                       : m_params.nPosition == TopEdge    ? CSize(0, -offset)
                       : m_params.nPosition == BottomEdge ? CSize(0, offset)
                                                          : CSize(offset, 0);
    }
    UpdateLayout(FALSE);
}

void CZynLightBoxDialog::OnAnimated()
{
    m_sizeAnimated = CSize(-1, -1);
    m_sizeOffset = CSize(0, 0);
    if (m_bClosing || !m_hWnd)
        return;
    if (m_pOverlay)
        m_pOverlay->SetOpacity(m_params.nOpacity); // the last step may be missing
    UpdateLayout(TRUE);
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
}

void CZynLightBoxDialog::StartClosing()
{
    const int kind = ResolveAnimation(m_params.nCloseAnimation);
    if (!IsIdle() || !m_hWnd || kind == NoAnimation || !(m_params.dCloseDuration > 0))
        return;
    m_nAnimationKind = kind;
    m_bClosing = TRUE;
    if (!m_Animation.Start(1.0, 0.0, m_params.dCloseDuration, m_params.nCloseTransition)) {
        m_bClosing = FALSE;
        return;
    }
    const HWND hwnd = m_hWnd;
    CWinThread* thread = AfxGetThread();
    MSG msg;
    while (::IsWindow(hwnd) && m_Animation.IsRunning()) {
        if (::PeekMessageW(&msg, nullptr, WM_KEYFIRST, WM_KEYLAST, PM_NOREMOVE) && msg.message != WM_QUIT) {
            // Who goes on means what comes back below. Without its first letters a name would press buttons there.
            if (IsLetterKey(msg) || IsMoving(msg)) {
                m_Animation.Stop(TRUE);
                return;
            }
            ::PeekMessageW(&msg, nullptr, WM_KEYFIRST, WM_KEYLAST, PM_REMOVE);
        } else if (::PeekMessageW(&msg, nullptr, 0, WM_KEYFIRST - 1, PM_REMOVE) ||
                   ::PeekMessageW(&msg, nullptr, WM_KEYLAST + 1, UINT(-1), PM_REMOVE)) {
            if (msg.message == WM_QUIT) {
                m_Animation.Stop(FALSE);
                ::PostQuitMessage(int(msg.wParam)); // the outer loops end as well
                return;
            }
            if (!thread || !thread->PreTranslateMessage(&msg))
                ::DispatchMessageW(&msg);
        } else {
            ::WaitMessage();
        }
    }
}

// --- Place

void CZynLightBoxDialog::CalcDialogRect(CRect& result, const CRect& area, const CSize& size)
{
    const int beyond = Theme().DrawsFrameNcArea() ? 2 : 0; // the edges that the box lies at
    const int width = size.cx, height = size.cy;
    result = CRect(area.left - beyond, area.top - beyond, area.right + beyond, area.bottom + beyond);
    switch (m_params.nPosition) {
    case LeftEdge:
        result.top = area.top;
        result.right = std::min<int>(result.left + m_sizeOffset.cx + width, area.right);
        break;
    case RightEdge:
        result.top = area.top;
        result.left = std::max<int>(area.left, result.right + m_sizeOffset.cx - width);
        break;
    case TopEdge:
        result.top = area.top;
        result.bottom = std::min<int>(area.top + m_sizeOffset.cy + height, area.bottom);
        break;
    case BottomEdge: result.top = std::max<int>(area.top, area.bottom + m_sizeOffset.cy - height); break;
    default:
        result = CRect(CPoint(area.left + (area.Width() - width) / 2, area.top + (area.Height() - height) / 2), size);
        result.IntersectRect(CRect(result), area);
        result.OffsetRect(m_sizeOffset);
    }
}

void CZynLightBoxDialog::UpdateLayout(BOOL redrawOverlay)
{
    if (!m_hWnd || !m_pOverlay || !m_bPrepared)
        return;
    CRect before, after, area, rect;
    m_pOverlay->GetWindowRect(before);
    m_pOverlay->Reposition();
    m_pOverlay->GetWindowRect(after);
    const CFrameWnd* frame = m_pOverlay->GetFrame();
    const bool isTop = GetActiveLightBox(frame) == this;
    if (isTop && before != after) // the frame has moved, and those below go with it
        for (CZynLightBoxDialog* box : ActiveBoxes())
            if (box != this && box->m_pOverlay && box->m_pOverlay->GetFrame() == frame)
                box->UpdateLayout(FALSE);
    m_pOverlay->GetClientRect(area);
    const bool animating = m_sizeAnimated != CSize(-1, -1) || m_sizeOffset != CSize(0, 0);
    CalcDialogRect(rect, area, m_sizeAnimated == CSize(-1, -1) ? m_sizeContent : m_sizeAnimated);
    m_pOverlay->m_rectDialog = rect;
    m_pOverlay->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | (redrawOverlay ? RDW_UPDATENOW : 0));
    CRect screen = rect;
    m_pOverlay->ClientToScreen(screen);
    SetWindowPos(&wndTop, screen.left, screen.top, std::max<int>(screen.Width(), 1), std::max<int>(screen.Height(), 1),
                 SWP_NOACTIVATE | (isTop ? 0 : SWP_NOZORDER));
    if (!animating && m_dwScrollStyles)
        UpdateScrollBars(rect.Size());
}

// --- Scrolling, where the template has scroll bars and the frame is small

void CZynLightBoxDialog::UpdateScrollBars(const CSize& size)
{
    const struct {
        int side;
        DWORD style;
        int content, page;
        LONG& position;
    } bars[] = {{SB_HORZ, WS_HSCROLL, int(m_sizeContent.cx), int(size.cx), m_ptScroll.x},
                {SB_VERT, WS_VSCROLL, int(m_sizeContent.cy), int(size.cy), m_ptScroll.y}};
    CSize shift(0, 0);
    for (const auto& bar : bars) {
        if (!(m_dwScrollStyles & bar.style))
            continue;
        const int max = std::max(0, bar.content - bar.page);
        const int pos = std::clamp<int>(bar.position, 0, max);
        SCROLLINFO si{sizeof si, SIF_ALL | SIF_DISABLENOSCROLL, 0, max ? bar.content : 0, UINT(bar.page), pos, 0};
        SetScrollInfo(bar.side, &si);
        (bar.side == SB_HORZ ? shift.cx : shift.cy) = bar.position - pos;
        bar.position = pos;
    }
    if (shift != CSize(0, 0))
        ScrollWindow(shift.cx, shift.cy);
}

void CZynLightBoxDialog::ScrollBy(int dx, int dy)
{
    CRect rect;
    GetWindowRect(rect);
    const CPoint to(std::clamp<int>(m_ptScroll.x + dx, 0, std::max<int>(0, m_sizeContent.cx - rect.Width())),
                    std::clamp<int>(m_ptScroll.y + dy, 0, std::max<int>(0, m_sizeContent.cy - rect.Height())));
    const CSize shift = m_ptScroll - to;
    if (shift == CSize(0, 0))
        return;
    m_ptScroll = to;
    if (m_dwScrollStyles & WS_HSCROLL)
        SetScrollPos(SB_HORZ, to.x);
    if (m_dwScrollStyles & WS_VSCROLL)
        SetScrollPos(SB_VERT, to.y);
    ScrollWindow(shift.cx, shift.cy);
}

void CZynLightBoxDialog::OnScroll(UINT code, int pos, BOOL horz)
{
    CRect rect;
    GetWindowRect(rect);
    const int line = CZynCommonTools::ScaleByDpi(LineStep, this), page = horz ? rect.Width() : rect.Height();
    const int now = horz ? m_ptScroll.x : m_ptScroll.y;
    int step = 0;
    switch (code) {
    case SB_LINEUP: step = -line; break;
    case SB_LINEDOWN: step = line; break;
    case SB_PAGEUP: step = -page; break;
    case SB_PAGEDOWN: step = page; break;
    case SB_TOP: step = -now; break;
    case SB_BOTTOM: step = horz ? m_sizeContent.cx : m_sizeContent.cy; break;
    case SB_THUMBPOSITION:
    case SB_THUMBTRACK: step = pos - now; break;
    default: return;
    }
    ScrollBy(horz ? step : 0, horz ? 0 : step);
}

// --- Caption and border

int CZynLightBoxDialog::GetCaptionHeight()
{
    const CZynSystemInfo& info = SystemInfo();
    return (m_params.nCaption == LargeCaption ? info.m_nLargeTextHeight : info.m_nTextHeight) +
           CZynCommonTools::ScaleByDpi(12, this);
}

// Only the sides that face the glass have a border.
CRect CZynLightBoxDialog::GetFrameWidths() const
{
    CRect frame(0, m_nCaptionHeight, 0, 0);
    if (m_params.clrBorder == NoColor)
        return frame;
    const int n = m_params.nPosition;
    frame.left += n == Center || n == RightEdge;
    frame.right += n == Center || n == LeftEdge;
    frame.top += n == Center || n == BottomEdge;
    frame.bottom += n == Center || n == TopEdge;
    return frame;
}

CRect CZynLightBoxDialog::GetCloseRect() const
{
    if (!m_bCloseButton)
        return CRect(0, 0, 0, 0);
    CRect window;
    GetWindowRect(window);
    const CRect frame = GetFrameWidths();
    const int right = window.Width() - frame.right, top = frame.top - m_nCaptionHeight;
    return CRect(right - m_nCaptionHeight, top, right, top + m_nCaptionHeight);
}

COLORREF CZynLightBoxDialog::GetBorderColor() const
{
    if (SystemInfo().IsHighContrastMode())
        return ::GetSysColor(COLOR_WINDOWFRAME);
    return m_params.clrBorder == ThemeColor ? Theme().GetPopupWindowBorderColor() : m_params.clrBorder;
}

void CZynLightBoxDialog::PaintFrame()
{
    CZynDpiContextScope dpi(this);
    CWindowDC dc(this);
    CRect window;
    GetWindowRect(window);
    window.OffsetRect(-window.TopLeft());
    const CRect frame = GetFrameWidths();
    if (m_nCaptionHeight) {
        const CRect caption(frame.left, frame.top - m_nCaptionHeight, window.right - frame.right, frame.top);
        if (m_params.clrCaption != ThemeColor && !SystemInfo().IsHighContrastMode())
            dc.FillSolidRect(caption, m_params.clrCaption);
        else if (!FillBackground(&dc, caption))
            dc.FillRect(caption, &SystemInfo().m_brBtnFace);
        DrawCaption(&dc, caption, GetCloseRect(),
                    m_params.nCaption == LargeCaption ? CZynCommonTools::GetLargeFont(this)
                                                      : CZynCommonTools::GetBoldFont(this));
    }
    const COLORREF clr = GetBorderColor();
    if (frame.left)
        dc.FillSolidRect(CRect(0, 0, 1, window.bottom), clr);
    if (frame.right)
        dc.FillSolidRect(CRect(window.right - 1, 0, window.right, window.bottom), clr);
    if (frame.top > m_nCaptionHeight)
        dc.FillSolidRect(CRect(0, 0, window.right, 1), clr);
    if (frame.bottom)
        dc.FillSolidRect(CRect(0, window.bottom - 1, window.right, window.bottom), clr);
}

void CZynLightBoxDialog::DrawCaption(CDC* dc, CRect captionRect, CRect closeRect, CFont* textFont)
{
    const int inset = CZynCommonTools::ScaleByDpi(8, this);
    CRect text = captionRect;
    text.DeflateRect(inset, 0);
    if (!closeRect.IsRectEmpty())
        text.right = closeRect.left;
    {
        CZynFontSelector font(*dc, textFont);
        dc->SetBkMode(TRANSPARENT);
        dc->SetTextColor(m_Support.IsThemedLook() ? Theme().GetDialogTextColor(this) : SystemInfo().m_clrBtnText);
        dc->DrawText(m_strCaption, text, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    }
    if (!closeRect.IsRectEmpty())
        DrawCloseButton(dc, closeRect, m_bClosePressed && IsIdle(), m_bCloseHot && IsIdle());
}

void CZynLightBoxDialog::DrawCloseButton(CDC* dc, CRect rect, BOOL pressed, BOOL hot)
{
    Theme().DrawLightBoxCloseButton(dc, this, rect, hot, pressed);
}

LRESULT CZynLightBoxDialog::HitTest(CPoint screenPoint) const
{
    CRect window;
    GetWindowRect(window);
    const CPoint point(screenPoint.x - window.left, screenPoint.y - window.top);
    if (GetCloseRect().PtInRect(point))
        return CloseButtonHit;
    return point.y < GetFrameWidths().top ? HTNOWHERE : -1;
}

// --- Messages

BOOL CZynLightBoxDialog::OnCloseButtonMessage(UINT message, WPARAM wParam, LPARAM)
{
    CPoint cursor;
    ::GetCursorPos(&cursor);
    const BOOL over = m_bCloseButton && HitTest(cursor) == LRESULT(CloseButtonHit);
    auto update = [&](BOOL hot) {
        if (std::exchange(m_bCloseHot, hot) != hot)
            PaintFrame();
    };
    switch (message) {
    case WM_NCMOUSEMOVE:
        update(over);
        if (over) {
            TRACKMOUSEEVENT track{sizeof track, TME_LEAVE | TME_NONCLIENT, m_hWnd, 0};
            ::TrackMouseEvent(&track);
        }
        return FALSE;
    case WM_NCMOUSELEAVE: update(FALSE); return FALSE;
    case WM_NCLBUTTONDOWN:
        if (wParam != CloseButtonHit || !IsIdle())
            return FALSE;
        m_bClosePressed = m_bCloseHot = TRUE;
        SetCapture();
        PaintFrame();
        return TRUE;
    case WM_MOUSEMOVE:
        if (!m_bClosePressed)
            return FALSE;
        update(over);
        return TRUE;
    case WM_LBUTTONUP:
    case WM_CANCELMODE:
        if (!m_bClosePressed)
            return FALSE;
        m_bClosePressed = m_bCloseHot = FALSE;
        ::ReleaseCapture();
        PaintFrame();
        if (message == WM_LBUTTONUP && over)
            PostMessage(WM_COMMAND, IDCANCEL);
        return TRUE;
    }
    return FALSE;
}

LRESULT CZynLightBoxDialog::OnScaled(WPARAM wParam, LPARAM lParam)
{
    // What doesn't fit in is cut off: the window's size doesn't tell that of the content.
    const auto unitsAndFrame = [this] {
        CRect units(0, 0, 400, 800);
        MapDialogRect(units);
        const CRect frame = GetFrameWidths();
        return std::pair(units.Size(), CSize(frame.left + frame.right, frame.top + frame.bottom));
    };
    m_Animation.Stop(TRUE);
    const auto [oldUnits, oldFrame] = unitsAndFrame();
    const LRESULT result = CZynDialog::WindowProc(WM_DPICHANGED, wParam, lParam);
    if (m_nCaptionHeight)
        m_nCaptionHeight = GetCaptionHeight();
    const auto [units, frame] = unitsAndFrame();
    const CSize content = m_sizeContent - oldFrame;
    m_sizeContent = CSize(MulDiv(content.cx, units.cx, oldUnits.cx), MulDiv(content.cy, units.cy, oldUnits.cy)) + frame;
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    UpdateLayout(TRUE);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
    return result;
}

LRESULT CZynLightBoxDialog::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (!m_bPrepared)
        return CZynDialog::WindowProc(message, wParam, lParam);
    if (message == ZYLM_GET_ROUNDED_CORNERS_BORDER_COLOR) {
        if (m_params.clrBorder == NoColor || !lParam)
            return FALSE;
        *reinterpret_cast<COLORREF*>(lParam) = GetBorderColor();
        return TRUE;
    }
    if (message == ZYLM_SCROLLONCHANGEFOCUS) {
        const CSize offset = m_Support.GetFocusScrollOffset();
        ScrollBy(offset.cx, offset.cy);
        return 0;
    }
    switch (message) {
    case WM_NCCALCSIZE: {
        auto* rect = reinterpret_cast<RECT*>(lParam);
        const CRect frame = GetFrameWidths();
        rect->left += frame.left;
        rect->top += frame.top;
        rect->right = std::max(rect->left, rect->right - frame.right);
        rect->bottom = std::max(rect->top, rect->bottom - frame.bottom);
        return m_dwScrollStyles ? CZynDialog::WindowProc(message, wParam, lParam) : 0;
    }
    case WM_NCPAINT:
        if (m_dwScrollStyles)
            CZynDialog::WindowProc(message, wParam, lParam);
        PaintFrame();
        return 0;
    case WM_NCACTIVATE: return TRUE; // it looks the same
    case WM_NCHITTEST:
        if (const LRESULT hit = HitTest(CPoint(lParam)); hit >= 0)
            return hit;
        break;
    case WM_NCMOUSEMOVE:
    case WM_NCMOUSELEAVE:
    case WM_NCLBUTTONDOWN:
    case WM_MOUSEMOVE:
    case WM_LBUTTONUP:
    case WM_CANCELMODE:
        if (OnCloseButtonMessage(message, wParam, lParam))
            return 0;
        break;
    case WM_HSCROLL:
    case WM_VSCROLL:
        if (!lParam) {
            OnScroll(LOWORD(wParam), short(HIWORD(wParam)), message == WM_HSCROLL);
            return 0;
        }
        break;
    case WM_MOUSEWHEEL:
        if (m_dwScrollStyles && IsIdle() && !CZynPopupMenu::GetActiveMenu() &&
            !(LOWORD(wParam) & (MK_SHIFT | MK_CONTROL))) {
            OnScroll(short(HIWORD(wParam)) > 0 ? SB_LINEUP : SB_LINEDOWN, 0, !(m_dwScrollStyles & WS_VSCROLL));
            return 0;
        }
        break;
    case WM_SETTEXT: {
        const LRESULT result = CZynDialog::WindowProc(message, wParam, lParam);
        if (m_nCaptionHeight) {
            GetWindowText(m_strCaption);
            PaintFrame();
        }
        return result;
    }
    case WM_DPICHANGED: return OnScaled(wParam, lParam);
    case WM_NCDESTROY:
        m_Animation.Stop(FALSE);
        if (!m_bModal)
            DestroyOverlay();
        break;
    }
    return CZynDialog::WindowProc(message, wParam, lParam);
}

BOOL CZynLightBoxDialog::PreTranslateMessage(MSG* msg)
{
    const UINT message = msg->message;
    // Who knows the box types while it still opens. What follows a lost key would stand in the wrong field.
    if (!IsIdle() && !m_bClosing && IsMoving(*msg))
        m_Animation.Stop(TRUE);
    if (!IsIdle() && (m_bClosing || !IsTyping(*msg)) &&
        ((message >= WM_MOUSEFIRST && message <= WM_MBUTTONDBLCLK) ||
         (message >= WM_KEYFIRST && message <= WM_KEYLAST)))
        return TRUE;
    if (m_dwScrollStyles && message == WM_KEYDOWN &&
        (msg->wParam == VK_TAB || msg->wParam == VK_UP || msg->wParam == VK_DOWN))
        PostMessage(ZYLM_SCROLLONCHANGEFOCUS);
    return CZynDialog::PreTranslateMessage(msg);
}
