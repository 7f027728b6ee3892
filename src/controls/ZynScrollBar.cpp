#include "controls/ZynScrollBar.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynScrollBar, CScrollBar)

BEGIN_MESSAGE_MAP(CZynScrollBar, CScrollBar)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_CANCELMODE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_RBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_TIMER()
ON_MESSAGE(WM_PRINTCLIENT, &CZynScrollBar::OnPrintClient)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynScrollBar::OnSetControlAero)
END_MESSAGE_MAP()

CZynScrollBar::CZynScrollBar() : m_Impl(*this) {}

void CZynScrollBar::PostNcDestroy()
{
    CScrollBar::PostNcDestroy();
    if (m_bAutoDestroy)
        delete this;
}

BOOL CZynScrollBar::UseSystemScrollBar() const
{
    return m_nDrawMode == SystemDraw || (m_nDrawMode != OwnColors && !Theme().DrawsOwnScrollBars());
}

BOOL CZynScrollBar::IsRightToLeft() const
{
    return m_hWnd ? (GetExStyle() & WS_EX_LAYOUTRTL) != 0 : m_bRTL;
}

int CZynScrollBar::HitTest(POINT* point)
{
    return m_Impl.HitTest(this, *point);
}

void CZynScrollBar::Place(const CRect& rect)
{
    if (!m_hWnd)
        return;
    CRect before;
    GetWindowRect(before);
    GetParent()->ScreenToClient(before);
    if (before != rect)
        SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                     SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOCOPYBITS);
}

// --- Painting

void CZynScrollBar::OnPaint()
{
    if (UseSystemScrollBar()) {
        Default();
        return;
    }
    CZynPaintDC paintDC(this);
    CZynMemoryDC memoryDC(paintDC, this);
    DoPaint(&memoryDC.GetDC());
}

BOOL CZynScrollBar::OnEraseBkgnd(CDC*)
{
    return UseSystemScrollBar() ? BOOL(Default()) : TRUE;
}

LRESULT CZynScrollBar::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_CLIENT) {
        if (UseSystemScrollBar())
            return Default();
        DoPaint(CDC::FromHandle(HDC(wParam)));
    }
    return 0;
}

void CZynScrollBar::DoPaint(CDC* dc)
{
    CZynValueScope glass(CZynGdiPainter::m_bAlphaCorrect, m_bOnGlass);
    CRect rect;
    GetClientRect(rect);
    m_Impl.m_hWnd = m_hWnd;
    m_Impl.m_rectBar = rect;
    const DWORD style = GetStyle();
    if (style & (SBS_SIZEBOX | SBS_SIZEGRIP)) {
        Theme().DrawScrollBarSizeBox(dc, rect, TRUE);
        return;
    }
    m_Impl.m_bHorz = !(style & SBS_VERT);
    SCROLLINFO si;
    m_Impl.GetScrollInfo(this, si);
    m_Impl.Draw(dc, IsWindowEnabled(), si);
}

// --- Input

void CZynScrollBar::OnCancelMode()
{
    const HWND hwnd = m_hWnd;
    Default();
    if (!::IsWindow(hwnd))
        return;
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    m_Impl.StopTracking(this, point.x, point.y);
}

void CZynScrollBar::OnLButtonDown(UINT, CPoint point)
{
    if (UseSystemScrollBar() || GetStyle() & (SBS_SIZEBOX | SBS_SIZEGRIP)) // the size box is the system's to drag
        Default();
    else
        m_Impl.OnLButtonDown(this, point.x, point.y);
}

void CZynScrollBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    OnLButtonDown(flags, point);
}

void CZynScrollBar::OnLButtonUp(UINT, CPoint point)
{
    if (UseSystemScrollBar())
        Default();
    else
        m_Impl.OnLButtonUp(this, point.x, point.y);
}

void CZynScrollBar::OnRButtonUp(UINT, CPoint)
{
    if (UseSystemScrollBar())
        Default();
}

void CZynScrollBar::OnMouseMove(UINT flags, CPoint point)
{
    if (UseSystemScrollBar())
        Default();
    else
        m_Impl.OnMouseMove(this, (flags & MK_LBUTTON) != 0, point.x, point.y);
}

void CZynScrollBar::OnMouseLeave()
{
    if (UseSystemScrollBar())
        Default();
    m_Impl.OnMouseLeave(this); // it may have come while the bar wore another theme
}

void CZynScrollBar::OnTimer(UINT_PTR idEvent)
{
    if (UseSystemScrollBar() || !m_Impl.OnTimer(this, idEvent))
        Default();
}

// During a drag no parent filters the mouse.
BOOL CZynScrollBar::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_MOUSEMOVE && msg->hwnd == m_hWnd && m_Impl.m_nPressedPart && !UseSystemScrollBar()) {
        OnMouseMove(UINT(msg->wParam), CPoint(msg->lParam));
        return TRUE;
    }
    return CScrollBar::PreTranslateMessage(msg);
}

BOOL CZynScrollBar::DoDrag(POINT fromPoint, POINT toPoint)
{
    const HWND hwnd = m_hWnd;
    ScreenToClient(&fromPoint);
    ScreenToClient(&toPoint);
    CRect rect;
    GetClientRect(rect);
    if (!rect.PtInRect(fromPoint))
        return FALSE;
    const BOOL horz = !(GetStyle() & SBS_VERT);
    if (horz ? fromPoint.x == toPoint.x : fromPoint.y == toPoint.y)
        return TRUE;

    const BOOL oldHorz = std::exchange(m_Impl.m_bHorz, horz);
    const CRect oldRect = m_Impl.m_rectBar;
    if (oldRect.IsRectEmpty()) // not painted yet
        m_Impl.m_rectBar = rect;
    m_Impl.m_hWnd = m_hWnd;
    m_Impl.OnMouseMove(this, FALSE, fromPoint.x, fromPoint.y);
    if (::IsWindow(hwnd))
        m_Impl.OnLButtonDown(this, fromPoint.x, fromPoint.y);
    if (::IsWindow(hwnd))
        m_Impl.OnMouseMove(this, TRUE, toPoint.x, toPoint.y);
    if (::IsWindow(hwnd))
        m_Impl.OnLButtonUp(this, toPoint.x, toPoint.y);
    if (::IsWindow(hwnd)) {
        m_Impl.m_bHorz = oldHorz;
        m_Impl.m_rectBar = oldRect;
    }
    return TRUE;
}

// --- The scroll range. The system would paint its own bar when asked to redraw.

BOOL CZynScrollBar::ChangesPicture(const SCROLLINFO& before, const SCROLLINFO& wanted) const
{
    const UINT mask = wanted.fMask;
    return mask & SIF_DISABLENOSCROLL || (mask & SIF_PAGE && wanted.nPage != before.nPage) ||
           (mask & SIF_POS && wanted.nPos != before.nPos) ||
           (mask & SIF_RANGE && (wanted.nMin != before.nMin || wanted.nMax != before.nMax)) ||
           (mask & SIF_TRACKPOS && wanted.nTrackPos != before.nTrackPos);
}

LRESULT CZynScrollBar::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message < UINT(SBM_SETPOS) || message > UINT(SBM_GETSCROLLINFO) || UseSystemScrollBar())
        return CScrollBar::WindowProc(message, wParam, lParam);

    const BOOL dragging = m_Impl.m_nPressedPart == CZynScrollBarImpl::Thumb;
    SCROLLINFO before;
    BOOL redraw = FALSE;
    LRESULT result = 0;
    switch (message) {
    case SBM_SETPOS:
        m_Impl.GetScrollInfo(this, before);
        redraw = lParam && int(wParam) != before.nPos;
        result = CScrollBar::WindowProc(message, wParam, FALSE);
        break;
    case SBM_SETRANGEREDRAW:
        m_Impl.GetScrollInfo(this, before);
        redraw = int(wParam) != before.nMin || int(lParam) != before.nMax;
        result = CScrollBar::WindowProc(SBM_SETRANGE, wParam, lParam);
        break;
    case SBM_SETSCROLLINFO:
        m_Impl.GetScrollInfo(this, before);
        redraw = wParam && lParam && ChangesPicture(before, *reinterpret_cast<const SCROLLINFO*>(lParam));
        result = CScrollBar::WindowProc(message, FALSE, lParam);
        break;
    case SBM_ENABLE_ARROWS:
        result = CScrollBar::WindowProc(message, wParam, lParam);
        if (result && UINT(wParam) != m_Impl.m_nDisabledArrows) {
            m_Impl.m_nDisabledArrows = UINT(wParam);
            RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
        }
        return result;
    case SBM_GETSCROLLINFO: {
        result = CScrollBar::WindowProc(message, wParam, lParam);
        auto* info = reinterpret_cast<SCROLLINFO*>(lParam);
        if (result && dragging && info->fMask & SIF_TRACKPOS)
            info->nTrackPos = m_Impl.m_nTrackPos;
        return result;
    }
    default: return CScrollBar::WindowProc(message, wParam, lParam);
    }
    if (redraw && !dragging)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
    return result;
}

LRESULT CZynScrollBar::OnSetControlAero(WPARAM wParam, LPARAM)
{
    m_bOnGlass = BOOL(wParam);
    return 0;
}

// --- Parts that the owner draws

LRESULT CZynScrollBar::TellOwner(UINT message, CZynScrollBarDrawInfo& info)
{
    info.pScrollBar = this;
    CWnd* owner = m_hWnd ? GetOwner() : nullptr;
    return AfxGetSafeHwnd(owner) ? owner->SendMessage(message, WPARAM(GetDlgCtrlID()), LPARAM(&info)) : 0;
}

void CZynScrollBar::Bar::DrawThumb(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL disabled)
{
    if (m_Wnd.m_nDrawMode == OwnerDraw) {
        CZynScrollBarDrawInfo info{dc,      &m_Wnd,  CZynScrollBarDrawInfo::Thumb, rect, FALSE, horz, highlighted,
                                   pressed, disabled};
        m_Wnd.TellOwner(ZYLM_ON_DRAW_SCROLLBAR, info);
    } else if (m_Wnd.m_nDrawMode == OwnColors) {
        m_Wnd.FillCustomPart(dc, rect, horz, highlighted, pressed, disabled);
    } else {
        CZynScrollBarImpl::DrawThumb(dc, rect, horz, highlighted, pressed, disabled);
    }
}

void CZynScrollBar::Bar::DrawCompactThumb(CDC* dc, CRect rect, BOOL horz)
{
    if (m_Wnd.m_nDrawMode == OwnerDraw) {
        CZynScrollBarDrawInfo info{dc,    &m_Wnd, CZynScrollBarDrawInfo::Thumb, rect, FALSE, horz, FALSE, FALSE,
                                   FALSE, TRUE};
        m_Wnd.TellOwner(ZYLM_ON_DRAW_SCROLLBAR, info);
    } else if (m_Wnd.m_nDrawMode == OwnColors) {
        m_Wnd.FillCustomPart(dc, rect, horz, FALSE, FALSE, FALSE);
    } else {
        CZynScrollBarImpl::DrawCompactThumb(dc, rect, horz);
    }
}

void CZynScrollBar::Bar::DrawArrow(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL first,
                                   BOOL disabled)
{
    if (m_Wnd.m_nDrawMode == OwnerDraw) {
        CZynScrollBarDrawInfo info{dc,      &m_Wnd,  CZynScrollBarDrawInfo::Arrow, rect, first, horz, highlighted,
                                   pressed, disabled};
        m_Wnd.TellOwner(ZYLM_ON_DRAW_SCROLLBAR, info);
    } else if (m_Wnd.m_nDrawMode == OwnColors) {
        m_Wnd.DrawCustomArrow(dc, rect, horz, highlighted, pressed, first, disabled);
    } else {
        CZynScrollBarImpl::DrawArrow(dc, rect, horz, highlighted, pressed, first, disabled);
    }
}

void CZynScrollBar::Bar::DrawTrack(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL first,
                                   BOOL disabled)
{
    if (m_Wnd.m_nDrawMode == OwnerDraw) {
        CZynScrollBarDrawInfo info{
            dc, &m_Wnd, CZynScrollBarDrawInfo::Track, rect, first, horz, highlighted, pressed, disabled, m_bCompact};
        m_Wnd.TellOwner(ZYLM_ON_DRAW_SCROLLBAR, info);
        return;
    }
    if (m_Wnd.m_nDrawMode == OwnColors && m_Wnd.DrawCustomTrack(dc, rect, pressed, disabled))
        return;
    if (m_bCompact) {
        CZynScrollBarDrawInfo info{dc,       &m_Wnd, CZynScrollBarDrawInfo::Track, rect, FALSE, horz, FALSE, FALSE,
                                   disabled, TRUE};
        if (m_Wnd.TellOwner(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, info)) {
            m_clrCompactThumb = info.clrCompactThumb;
            return;
        }
        GiveUpCompactForm();
    }
    CZynScrollBarImpl::DrawTrack(dc, rect, horz, highlighted, pressed, first, disabled);
}

// --- Parts in its own colours

COLORREF CZynScrollBar::FillCustomPart(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL disabled)
{
    const CZynScrollBarColors& colors = m_Colors;
    auto first = [](COLORREF clr, COLORREF elseColor) { return clr == NoColor ? elseColor : clr; };
    COLORREF fillColor = first(highlighted ? colors.clrThumbHot : NoColor, colors.clrThumb);
    COLORREF secondColor = first(highlighted ? colors.clrThumbHotGradient : NoColor, colors.clrThumbGradient);
    COLORREF borderColor = colors.clrThumbBorder;
    if (m_Impl.m_bCompact) {
        const COLORREF groundColor = first(colors.clrCompactTrack, colors.clrTrack);
        fillColor = first(colors.clrCompactThumb, CZynGdiPainter::ContrastingGray(groundColor, NoColor, 0.4));
        secondColor = borderColor = NoColor;
    } else if (disabled) {
        fillColor = colors.clrTrack;
        secondColor = borderColor = NoColor;
    } else if (pressed) {
        fillColor = first(colors.clrThumbPressed, colors.clrThumb);
        secondColor = colors.clrThumbPressedGradient;
        borderColor = first(colors.clrThumbPressedBorder, colors.clrThumbBorder);
    }

    CZynGdiPainter painter(*dc);
    if (secondColor != NoColor) {
        painter.FillGradient(rect, horz ? fillColor : secondColor, horz ? secondColor : fillColor, horz);
        painter.DrawRect(rect, NoColor, borderColor);
    } else {
        painter.DrawRect(rect, fillColor, borderColor);
    }
    return fillColor;
}

void CZynScrollBar::DrawCustomArrow(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL first,
                                    BOOL disabled)
{
    const COLORREF fillColor = FillCustomPart(dc, rect, horz, highlighted, pressed, disabled);
    const int glyph = horz ? (first ? CZynGlyphImages::PreviousTab : CZynGlyphImages::NextTab)
                           : (first ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown);
    int variant = CZynGlyphImages::VariantForBackground(fillColor);
    if (disabled)
        variant = CZynGdiPainter::IsDarkColor(fillColor) ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray;
    CZynGlyphImages::DrawCentered(dc, glyph, rect, variant);
}

BOOL CZynScrollBar::DrawCustomTrack(CDC* dc, CRect rect, BOOL pressed, BOOL disabled)
{
    COLORREF fillColor = pressed && m_Colors.clrTrackPressed != NoColor ? m_Colors.clrTrackPressed : m_Colors.clrTrack;
    if (m_Impl.m_bCompact)
        fillColor = m_Colors.clrCompactTrack;
    if (fillColor == NoColor)
        return FALSE;
    CZynGdiPainter(*dc).DrawRect(rect, fillColor, disabled ? NoColor : m_Colors.clrTrackBorder);
    return TRUE;
}

void CZynScrollBar::UpdateCustomColors()
{
    CZynScrollBarColors& colors = m_Colors;
    if (colors.clrThumb == NoColor)
        colors.clrThumb = CZynGdiPainter::IsDarkColor(colors.clrTrack)
                              ? CZynGdiPainter::LighterColor(colors.clrTrack, 0.3)
                              : CZynGdiPainter::DarkerColor(colors.clrTrack, 0.2);
    if (colors.bAutoHotColors) {
        colors.clrThumbHot = CZynGdiPainter::IsDarkColor(colors.clrThumb)
                                 ? CZynGdiPainter::LighterColor(colors.clrThumb, 0.1)
                                 : CZynGdiPainter::DarkerColor(colors.clrThumb, 0.1);
        if (colors.bGradient)
            colors.clrThumbHotGradient = CZynGdiPainter::LighterColor(colors.clrThumbHot, 0.5);
    }
    if (colors.bGradient) {
        const COLORREF pressedColor = colors.clrThumbPressed == NoColor ? colors.clrThumb : colors.clrThumbPressed;
        colors.clrThumbGradient = CZynGdiPainter::LighterColor(colors.clrThumb, 0.5);
        colors.clrThumbPressedGradient = CZynGdiPainter::LighterColor(pressedColor, 0.5);
    }
}
