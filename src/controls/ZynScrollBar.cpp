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

static constexpr COLORREF NoColor = COLORREF(-1);

CZynScrollBar::CZynScrollBar() : m_Impl(*this) {}

void CZynScrollBar::PostNcDestroy()
{
    CScrollBar::PostNcDestroy();
    if (m_bAutoDestroy)
        delete this;
}

BOOL CZynScrollBar::UseSystemScrollBar() const
{
    return m_nDrawMode == SystemDraw ||
           (m_nDrawMode != OwnColors && !CZynVisualManager::GetInstance()->DrawsOwnScrollBars());
}

BOOL CZynScrollBar::IsRightToLeft() const
{
    return m_hWnd ? (GetExStyle() & WS_EX_LAYOUTRTL) != 0 : m_bRTL;
}

int CZynScrollBar::HitTest(POINT* pPoint)
{
    return m_Impl.HitTest(this, *pPoint);
}

// --- Painting

void CZynScrollBar::OnPaint()
{
    if (UseSystemScrollBar()) {
        Default();
        return;
    }
    CZynPaintDC dcPaint(this);
    CZynMemoryDC dcMemory(dcPaint, this);
    DoPaint(&dcMemory.GetDC());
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

void CZynScrollBar::DoPaint(CDC* pDC)
{
    CZynValueScope glass(CZynGdiPainter::m_bAlphaCorrect, m_bOnGlass);
    CRect rect;
    GetClientRect(rect);
    m_Impl.m_hWnd = m_hWnd;
    m_Impl.m_rectBar = rect;
    const DWORD dwStyle = GetStyle();
    if (dwStyle & (SBS_SIZEBOX | SBS_SIZEGRIP)) {
        CZynVisualManager::GetInstance()->DrawScrollBarSizeBox(pDC, rect, TRUE);
        return;
    }
    m_Impl.m_bHorz = !(dwStyle & SBS_VERT);
    SCROLLINFO si;
    m_Impl.GetScrollInfo(this, si);
    m_Impl.Draw(pDC, IsWindowEnabled(), si);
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

void CZynScrollBar::OnLButtonDblClk(UINT nFlags, CPoint point)
{
    OnLButtonDown(nFlags, point);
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

void CZynScrollBar::OnMouseMove(UINT nFlags, CPoint point)
{
    if (UseSystemScrollBar())
        Default();
    else
        m_Impl.OnMouseMove(this, (nFlags & MK_LBUTTON) != 0, point.x, point.y);
}

void CZynScrollBar::OnMouseLeave()
{
    if (UseSystemScrollBar())
        Default();
    else
        m_Impl.OnMouseLeave(this);
}

void CZynScrollBar::OnTimer(UINT_PTR nIDEvent)
{
    if (UseSystemScrollBar() || !m_Impl.OnTimer(this, nIDEvent))
        Default();
}

// During a drag no parent filters the mouse.
BOOL CZynScrollBar::PreTranslateMessage(MSG* pMsg)
{
    if (pMsg->message == WM_MOUSEMOVE && pMsg->hwnd == m_hWnd && m_Impl.m_nPressedPart && !UseSystemScrollBar()) {
        OnMouseMove(UINT(pMsg->wParam), CPoint(pMsg->lParam));
        return TRUE;
    }
    return CScrollBar::PreTranslateMessage(pMsg);
}

BOOL CZynScrollBar::DoDrag(POINT ptFrom, POINT ptTo)
{
    const HWND hwnd = m_hWnd;
    ScreenToClient(&ptFrom);
    ScreenToClient(&ptTo);
    CRect rect;
    GetClientRect(rect);
    if (!rect.PtInRect(ptFrom))
        return FALSE;
    const BOOL bHorz = !(GetStyle() & SBS_VERT);
    if (bHorz ? ptFrom.x == ptTo.x : ptFrom.y == ptTo.y)
        return TRUE;

    const BOOL bOldHorz = std::exchange(m_Impl.m_bHorz, bHorz);
    const CRect rectOld = m_Impl.m_rectBar;
    if (rectOld.IsRectEmpty()) // not painted yet
        m_Impl.m_rectBar = rect;
    m_Impl.m_hWnd = m_hWnd;
    m_Impl.OnMouseMove(this, FALSE, ptFrom.x, ptFrom.y);
    if (::IsWindow(hwnd))
        m_Impl.OnLButtonDown(this, ptFrom.x, ptFrom.y);
    if (::IsWindow(hwnd))
        m_Impl.OnMouseMove(this, TRUE, ptTo.x, ptTo.y);
    if (::IsWindow(hwnd))
        m_Impl.OnLButtonUp(this, ptTo.x, ptTo.y);
    if (::IsWindow(hwnd)) {
        m_Impl.m_bHorz = bOldHorz;
        m_Impl.m_rectBar = rectOld;
    }
    return TRUE;
}

// --- The scroll range. The system would paint its own bar when asked to redraw.

BOOL CZynScrollBar::ChangesPicture(const SCROLLINFO& before, const SCROLLINFO& wanted) const
{
    const UINT nMask = wanted.fMask;
    return nMask & SIF_DISABLENOSCROLL || (nMask & SIF_PAGE && wanted.nPage != before.nPage) ||
           (nMask & SIF_POS && wanted.nPos != before.nPos) ||
           (nMask & SIF_RANGE && (wanted.nMin != before.nMin || wanted.nMax != before.nMax)) ||
           (nMask & SIF_TRACKPOS && wanted.nTrackPos != before.nTrackPos);
}

LRESULT CZynScrollBar::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message < UINT(SBM_SETPOS) || message > UINT(SBM_GETSCROLLINFO) || UseSystemScrollBar())
        return CScrollBar::WindowProc(message, wParam, lParam);

    const BOOL bDragging = m_Impl.m_nPressedPart == CZynScrollBarImpl::Thumb;
    SCROLLINFO before;
    BOOL bRedraw = FALSE;
    LRESULT result = 0;
    switch (message) {
    case SBM_SETPOS:
        m_Impl.GetScrollInfo(this, before);
        bRedraw = lParam && int(wParam) != before.nPos;
        result = CScrollBar::WindowProc(message, wParam, FALSE);
        break;
    case SBM_SETRANGEREDRAW:
        m_Impl.GetScrollInfo(this, before);
        bRedraw = int(wParam) != before.nMin || int(lParam) != before.nMax;
        result = CScrollBar::WindowProc(SBM_SETRANGE, wParam, lParam);
        break;
    case SBM_SETSCROLLINFO:
        m_Impl.GetScrollInfo(this, before);
        bRedraw = wParam && lParam && ChangesPicture(before, *reinterpret_cast<const SCROLLINFO*>(lParam));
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
        auto* pInfo = reinterpret_cast<SCROLLINFO*>(lParam);
        if (result && bDragging && pInfo->fMask & SIF_TRACKPOS)
            pInfo->nTrackPos = m_Impl.m_nTrackPos;
        return result;
    }
    default: return CScrollBar::WindowProc(message, wParam, lParam);
    }
    if (bRedraw && !bDragging)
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
    CWnd* pOwner = m_hWnd ? GetOwner() : nullptr;
    return AfxGetSafeHwnd(pOwner) ? pOwner->SendMessage(message, WPARAM(GetDlgCtrlID()), LPARAM(&info)) : 0;
}

void CZynScrollBar::Bar::DrawThumb(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bDisabled)
{
    if (m_Wnd.m_nDrawMode == OwnerDraw) {
        CZynScrollBarDrawInfo info{pDC,      &m_Wnd,   CZynScrollBarDrawInfo::Thumb, rect, FALSE, bHorz, bHighlighted,
                                   bPressed, bDisabled};
        m_Wnd.TellOwner(ZYLM_ON_DRAW_SCROLLBAR, info);
    } else if (m_Wnd.m_nDrawMode == OwnColors) {
        m_Wnd.FillCustomPart(pDC, rect, bHorz, bHighlighted, bPressed, bDisabled);
    } else {
        CZynScrollBarImpl::DrawThumb(pDC, rect, bHorz, bHighlighted, bPressed, bDisabled);
    }
}

void CZynScrollBar::Bar::DrawCompactThumb(CDC* pDC, CRect rect, BOOL bHorz)
{
    if (m_Wnd.m_nDrawMode == OwnerDraw) {
        CZynScrollBarDrawInfo info{pDC,   &m_Wnd, CZynScrollBarDrawInfo::Thumb, rect, FALSE, bHorz, FALSE, FALSE,
                                   FALSE, TRUE};
        m_Wnd.TellOwner(ZYLM_ON_DRAW_SCROLLBAR, info);
    } else if (m_Wnd.m_nDrawMode == OwnColors) {
        m_Wnd.FillCustomPart(pDC, rect, bHorz, FALSE, FALSE, FALSE);
    } else {
        CZynScrollBarImpl::DrawCompactThumb(pDC, rect, bHorz);
    }
}

void CZynScrollBar::Bar::DrawArrow(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bFirst,
                                   BOOL bDisabled)
{
    if (m_Wnd.m_nDrawMode == OwnerDraw) {
        CZynScrollBarDrawInfo info{pDC,      &m_Wnd,   CZynScrollBarDrawInfo::Arrow, rect, bFirst, bHorz, bHighlighted,
                                   bPressed, bDisabled};
        m_Wnd.TellOwner(ZYLM_ON_DRAW_SCROLLBAR, info);
    } else if (m_Wnd.m_nDrawMode == OwnColors) {
        m_Wnd.DrawCustomArrow(pDC, rect, bHorz, bHighlighted, bPressed, bFirst, bDisabled);
    } else {
        CZynScrollBarImpl::DrawArrow(pDC, rect, bHorz, bHighlighted, bPressed, bFirst, bDisabled);
    }
}

void CZynScrollBar::Bar::DrawTrack(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bFirst,
                                   BOOL bDisabled)
{
    if (m_Wnd.m_nDrawMode == OwnerDraw) {
        CZynScrollBarDrawInfo info{
            pDC,       &m_Wnd,    CZynScrollBarDrawInfo::Track, rect, bFirst, bHorz, bHighlighted, bPressed,
            bDisabled, m_bCompact};
        m_Wnd.TellOwner(ZYLM_ON_DRAW_SCROLLBAR, info);
        return;
    }
    if (m_Wnd.m_nDrawMode == OwnColors && m_Wnd.DrawCustomTrack(pDC, rect, bPressed, bDisabled))
        return;
    if (m_bCompact) {
        CZynScrollBarDrawInfo info{pDC,       &m_Wnd, CZynScrollBarDrawInfo::Track, rect, FALSE, bHorz, FALSE, FALSE,
                                   bDisabled, TRUE};
        if (m_Wnd.TellOwner(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, info)) {
            m_clrCompactThumb = info.clrCompactThumb;
            return;
        }
        GiveUpCompactForm();
    }
    CZynScrollBarImpl::DrawTrack(pDC, rect, bHorz, bHighlighted, bPressed, bFirst, bDisabled);
}

// --- Parts in its own colours

COLORREF CZynScrollBar::FillCustomPart(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed,
                                       BOOL bDisabled)
{
    const CZynScrollBarColors& colors = m_Colors;
    auto first = [](COLORREF clr, COLORREF clrElse) { return clr == NoColor ? clrElse : clr; };
    COLORREF clrFill = first(bHighlighted ? colors.clrThumbHot : NoColor, colors.clrThumb);
    COLORREF clrSecond = first(bHighlighted ? colors.clrThumbHotGradient : NoColor, colors.clrThumbGradient);
    COLORREF clrBorder = colors.clrThumbBorder;
    if (m_Impl.m_bCompact) {
        const COLORREF clrGround = first(colors.clrCompactTrack, colors.clrTrack);
        clrFill = first(colors.clrCompactThumb, CZynGdiPainter::ContrastingGray(clrGround, NoColor, 0.4));
        clrSecond = clrBorder = NoColor;
    } else if (bDisabled) {
        clrFill = colors.clrTrack;
        clrSecond = clrBorder = NoColor;
    } else if (bPressed) {
        clrFill = first(colors.clrThumbPressed, colors.clrThumb);
        clrSecond = colors.clrThumbPressedGradient;
        clrBorder = first(colors.clrThumbPressedBorder, colors.clrThumbBorder);
    }

    CZynGdiPainter painter(*pDC);
    if (clrSecond != NoColor) {
        painter.FillGradient(rect, bHorz ? clrFill : clrSecond, bHorz ? clrSecond : clrFill, bHorz);
        painter.DrawRect(rect, NoColor, clrBorder);
    } else {
        painter.DrawRect(rect, clrFill, clrBorder);
    }
    return clrFill;
}

void CZynScrollBar::DrawCustomArrow(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bFirst,
                                    BOOL bDisabled)
{
    const COLORREF clrFill = FillCustomPart(pDC, rect, bHorz, bHighlighted, bPressed, bDisabled);
    if (bHorz && IsRightToLeft())
        bFirst = !bFirst;
    const int nGlyph = bHorz ? (bFirst ? CZynGlyphImages::PreviousTab : CZynGlyphImages::NextTab)
                             : (bFirst ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown);
    int nVariant = CZynGlyphImages::VariantForBackground(clrFill);
    if (bDisabled)
        nVariant = CZynGdiPainter::IsDarkColor(clrFill) ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray;
    CZynGlyphImages::DrawCentered(pDC, nGlyph, rect, nVariant);
}

BOOL CZynScrollBar::DrawCustomTrack(CDC* pDC, CRect rect, BOOL bPressed, BOOL bDisabled)
{
    COLORREF clrFill = bPressed && m_Colors.clrTrackPressed != NoColor ? m_Colors.clrTrackPressed : m_Colors.clrTrack;
    if (m_Impl.m_bCompact)
        clrFill = m_Colors.clrCompactTrack;
    if (clrFill == NoColor)
        return FALSE;
    CZynGdiPainter(*pDC).DrawRect(rect, clrFill, bDisabled ? NoColor : m_Colors.clrTrackBorder);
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
        const COLORREF clrPressed = colors.clrThumbPressed == NoColor ? colors.clrThumb : colors.clrThumbPressed;
        colors.clrThumbGradient = CZynGdiPainter::LighterColor(colors.clrThumb, 0.5);
        colors.clrThumbPressedGradient = CZynGdiPainter::LighterColor(clrPressed, 0.5);
    }
}
