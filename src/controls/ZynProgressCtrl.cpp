#include "controls/ZynProgressCtrl.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/ZynAnimationController.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT_PTR MarqueeTimer = 1001, SlideTimer = 1002, ShineTimer = 1003;
}

// One of the moving dots. It slows down towards the middle, waits there, and speeds up again.
class CZynProgressCtrl::Dot : public CZynAnimationController
{
public:
    Dot(CZynProgressCtrl& owner, int index) : m_owner(owner), m_index(index) {}

    void Run(int start, int middle, int end, double duration)
    {
        Stop();
        m_middle = middle;
        m_end = end;
        m_duration = duration;
        m_isLeaving = FALSE;
        const Parameters slowing{0, 1};
        Start(start, middle, duration, AccelerateDecelerate, &slowing, 0.4 * m_index);
    }

    void OnAnimationValueChanged(double, double value) override
    {
        position = int(value);
        m_owner.OnMarqueeDotStep();
        if (m_owner.GetSafeHwnd())
            m_owner.Invalidate(FALSE);
    }

    void OnAnimationFinished() override
    {
        if (!m_isLeaving) {
            m_isLeaving = TRUE;
            const Parameters speeding{1, 0};
            Start(m_middle, m_end, m_duration, AccelerateDecelerate, &speeding, 1.25);
            return;
        }
        position = -1;
        if (m_index == int(m_owner.m_dots.size()) - 1 && m_owner.GetSafeHwnd())
            m_owner.PostMessage(PBM_SETMARQUEE, TRUE, m_owner.marqueeSpeed);
    }

    int position = -1; // below 0: not to be seen

private:
    CZynProgressCtrl& m_owner;
    int m_index;
    int m_middle = 0, m_end = 0;
    double m_duration = 0;
    BOOL m_isLeaving = FALSE;
};

IMPLEMENT_DYNCREATE(CZynProgressCtrl, CProgressCtrl)

BEGIN_MESSAGE_MAP(CZynProgressCtrl, CProgressCtrl)
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_NCPAINT()
ON_WM_NCCALCSIZE()
ON_WM_TIMER()
ON_WM_SIZE()
ON_WM_DESTROY()
ON_MESSAGE(WM_PRINTCLIENT, &CZynProgressCtrl::OnPrintClient)
ON_MESSAGE(PBM_SETPOS, &CZynProgressCtrl::OnSetPos)
ON_MESSAGE(PBM_SETMARQUEE, &CZynProgressCtrl::OnSetMarquee)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynProgressCtrl::OnSetControlAero)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynProgressCtrl::OnSetControlVisualManagerMode)
END_MESSAGE_MAP()

CZynProgressCtrl::CZynProgressCtrl() : useTheme(SystemInfo().m_bControlsVisualManagerStyle) {}

CZynProgressCtrl::~CZynProgressCtrl() = default;

COLORREF CZynProgressCtrl::GetParentBackgroundColor()
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    HBRUSH brush =
        useTheme ? theme.GetDialogBackBrush(GetParent()) : theme.CZynVisualManager::GetDialogBackBrush(GetParent());
    LOGBRUSH data{};
    return ::GetObjectW(brush, sizeof data, &data) ? data.lbColor : ::GetSysColor(COLOR_BTNFACE);
}

int CZynProgressCtrl::SetState(int state)
{
    return GetSafeHwnd() ? int(SendMessage(PBM_SETSTATE, WPARAM(state))) : PBST_NORMAL;
}

int CZynProgressCtrl::GetState() const
{
    return GetSafeHwnd() ? int(SendMessage(PBM_GETSTATE)) : PBST_NORMAL;
}

// --- Layout

CRect CZynProgressCtrl::GetBarRect()
{
    CRect rect;
    GetClientRect(rect);
    if (!thinInFlatThemes || (IsMarquee() && marqueeLook == MarqueeDots) || !Theme().IsFlatProgressBar())
        return rect;
    const int thickness = CZynCommonTools::ScaleByDpi(3, this);
    const CSize size = IsVertical() ? CSize(std::min(thickness, rect.Width()), rect.Height())
                                    : CSize(rect.Width(), std::min(thickness, rect.Height()));
    return CZynCommonTools::AlignRect(rect, size, CZynCommonTools::AlignCenter, CZynCommonTools::AlignCenter);
}

CRect CZynProgressCtrl::GetChunk(int position)
{
    int lower = 0, upper = 0;
    GetRange(lower, upper);
    return CZynCommonTools::CalcProgressRect(GetBarRect(), lower, upper, position, IsVertical());
}

// --- Drawing

BOOL CZynProgressCtrl::PaintsItself() const
{
    return useTheme || (IsMarquee() && marqueeLook != MarqueeBlock) || SystemInfo().IsHighContrastMode();
}

void CZynProgressCtrl::OnDraw(CDC* dc)
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    if (!theme.DrawParentBarBackground(dc, this, nullptr))
        CZynCommonTools::DrawParentBackground(this, dc);
    CZynValueScope glass(CZynGdiPainter::m_bAlphaCorrect, onGlass);
    CRect bar = GetBarRect();
    const BOOL isMarquee = IsMarquee(), isVertical = IsVertical();
    if (isMarquee && marqueeLook == MarqueeDots) {
        DrawDots(dc, bar);
        return;
    }
    if (isMarquee && marqueeLook == MarqueeBand && !SystemInfo().IsHighContrastMode()) {
        if (marqueeRunning)
            DrawBand(dc, bar);
        return;
    }
    CRect chunk;
    if (isMarquee) {
        const BOOL isThin = thinInFlatThemes && theme.IsFlatProgressBar();
        chunk = CZynCommonTools::CalcProgressRect(bar, 0, 100, marqueePos, isVertical, isThin ? 2 : 1);
        if (isThin) { // a block on a line
            const int half = CZynCommonTools::ScaleByDpi(1, this);
            const CPoint center = bar.CenterPoint();
            if (isVertical) {
                bar.left = center.x, bar.right = center.x + 1;
                chunk.left = center.x - half, chunk.right = center.x + half + 1;
            } else {
                bar.top = center.y, bar.bottom = center.y + 1;
                chunk.top = center.y - half, chunk.bottom = center.y + half + 1;
            }
        }
    } else {
        chunk = GetChunk(GetPos());
        if (sliding && !chunk.IsRectEmpty())
            (isVertical ? chunk.top : chunk.right) = edgeCurrent;
    }
    if (useTheme)
        theme.DrawProgressBarBack(dc, this, bar, chunk);
    else
        theme.CZynVisualManager::DrawProgressBarBack(dc, this, bar, chunk);
    if (!isMarquee && shine && !shineSuppressed && shineStep && shineSweeps % 3 == 0)
        DrawShine(dc, chunk);
}

void CZynProgressCtrl::DrawDots(CDC* dc, const CRect& bar)
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    const int size = CZynCommonTools::ScaleByDpi(5, this);
    const CPoint center = bar.CenterPoint();
    for (const auto& dot : m_dots) {
        if (!dot || dot->position <= 0)
            continue;
        const CPoint corner = IsVertical() ? CPoint(center.x - size / 2, bar.bottom - dot->position - size)
                                           : CPoint(dot->position, center.y - size / 2);
        CRect square(corner, CSize(size, size));
        square.DeflateRect(1, 1);
        if (useTheme)
            theme.DrawProgressBarChunk(dc, this, square, IsVertical());
        else
            theme.CZynVisualManager::DrawProgressBarChunk(dc, this, square, IsVertical());
    }
}

void CZynProgressCtrl::DrawBand(CDC* dc, const CRect& bar)
{
    const COLORREF ground = marqueeColor != NoColor ? marqueeColor
                            : useTheme              ? Theme().GetProgressBarStateColor(this)
                                                    : RGB(0, 128, 0);
    const COLORREF band = marqueeColor2 != NoColor                   ? marqueeColor2
                          : CZynGdiPainter::IsVeryLightColor(ground) ? CZynGdiPainter::DarkerColor(ground, 0.5)
                                                                     : CZynGdiPainter::SetColorLightness(ground, 0.97);
    CZynGdiPainter painter(*dc);
    painter.DrawRect(bar, ground, NoColor);
    CRect moving = bar, visible;
    const int length = IsVertical() ? bar.Height() : bar.Width(), offset = 2 * length * marqueePos / 100 - length;
    if (IsVertical())
        moving.OffsetRect(0, -offset);
    else
        moving.OffsetRect(offset, 0);
    if (!visible.IntersectRect(bar, moving))
        return;
    const int saved = dc->SaveDC();
    dc->IntersectClipRect(visible);
    if (IsVertical())
        painter.FillFourColorGradient(moving, band, ground, ground, band, TRUE);
    else
        painter.FillFourColorGradient(moving, ground, band, band, ground, FALSE);
    dc->RestoreDC(saved);
}

void CZynProgressCtrl::DrawShine(CDC* dc, const CRect& chunk)
{
    if (chunk.IsRectEmpty())
        return;
    const BOOL isVertical = IsVertical();
    const int length = CZynCommonTools::ScaleByDpi(100, this);
    if (shineImage.GetCount() == 0 || shineVertical != isVertical) {
        void* bits = nullptr;
        HBITMAP light = CZynGdiPainter::CreateDIB32(isVertical ? CSize(1, length) : CSize(length, 1), &bits);
        if (!light)
            return;
        for (int i = 0; i < length; ++i) { // white, with its alpha in all channels
            const double strength = (std::sin(2 * std::numbers::pi * i / length - std::numbers::pi / 2) + 1) / 2;
            static_cast<DWORD*>(bits)[i] = 0x01010101u * DWORD(255 * 0.3 * strength);
        }
        shineImage.Clear();
        shineImage.SetBitmap(light);
        shineImage.SetSingleImage();
        shineVertical = isVertical;
    }
    CRect light = chunk;
    const int size = std::min(length, isVertical ? chunk.Height() : chunk.Width());
    if (isVertical)
        light.top = shinePos - size / 2, light.bottom = light.top + size;
    else
        light.left = shinePos - size / 2, light.right = light.left + size;
    const int saved = dc->SaveDC();
    dc->IntersectClipRect(chunk);
    shineImage.DrawEx(dc, light, 0, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch);
    dc->RestoreDC(saved);
}

BOOL CZynProgressCtrl::OnEraseBkgnd(CDC* dc)
{
    return PaintsItself() || CProgressCtrl::OnEraseBkgnd(dc);
}

void CZynProgressCtrl::OnPaint()
{
    if (!PaintsItself()) {
        Default();
        return;
    }
    CZynPaintDC paint(this);
    CZynMemoryDC buffer(paint, this);
    OnDraw(&buffer.GetDC());
}

LRESULT CZynProgressCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!PaintsItself())
        return Default();
    if (lParam & PRF_CLIENT)
        OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynProgressCtrl::OnNcPaint()
{
    if (!SystemInfo().IsHighContrastMode())
        return;
    CZynWindowDC dc(this);
    CRect rect;
    GetWindowRect(rect);
    rect.OffsetRect(-rect.left, -rect.top);
    dc.ExcludeClipRect(GetBarRect());
    dc.FillRect(rect, &SystemInfo().m_brBtnFace);
}

// --- Positions

void CZynProgressCtrl::StartSlide(int position)
{
    int lower = 0, upper = 0;
    GetRange(lower, upper);
    const int old = GetPos();
    if (!animatePosition || position <= old || position < lower || position > upper)
        return;
    const CRect bar = GetBarRect(), from = GetChunk(old), to = GetChunk(position);
    if (to == from)
        return;
    if (IsVertical()) {
        edgeCurrent = from.IsRectEmpty() ? bar.bottom : from.top;
        edgeTarget = to.top;
    } else {
        edgeCurrent = from.IsRectEmpty() ? bar.left : from.right;
        edgeTarget = to.right;
    }
    edgeStep = (edgeTarget - edgeCurrent) / 10;
    if (!edgeStep)
        return;
    sliding = TRUE;
    SetTimer(SlideTimer, 42, nullptr);
}

void CZynProgressCtrl::StartShine(int position)
{
    int lower = 0, upper = 0;
    GetRange(lower, upper);
    if (!shine || position <= lower || position >= upper)
        return;
    const CRect bar = GetBarRect(), chunk = GetChunk(position);
    shineStart = IsVertical() ? bar.bottom : bar.left;
    shineEnd = IsVertical() ? chunk.top : chunk.right;
    shinePos = shineStart;
    shineStep = (shineEnd - shineStart) / 10;
    if (!shineStep)
        return;
    shineSweeps = 2;
    shineSuppressed = FALSE;
    SetTimer(ShineTimer, 60, nullptr);
}

LRESULT CZynProgressCtrl::OnSetPos(WPARAM wParam, LPARAM)
{
    const int position = int(wParam);
    KillTimer(SlideTimer);
    sliding = FALSE;
    if (PaintsItself() && !IsMarquee() && position != GetPos() && IsWindowVisible()) {
        KillTimer(ShineTimer);
        shineSuppressed = TRUE;
        StartSlide(position);
        StartShine(position);
    }
    return Default();
}

void CZynProgressCtrl::OnTimer(UINT_PTR idEvent)
{
    CProgressCtrl::OnTimer(idEvent);
    switch (idEvent) {
    case MarqueeTimer: marqueePos = marqueePos >= 100 ? 0 : marqueePos + 1; break;
    case SlideTimer:
        edgeCurrent += edgeStep;
        if (!animatePosition || std::abs(edgeTarget - edgeCurrent) < std::abs(edgeStep) ||
            (edgeStep > 0) != (edgeTarget > edgeCurrent)) {
            KillTimer(SlideTimer);
            sliding = FALSE;
        }
        break;
    case ShineTimer:
        shinePos += shineStep;
        if ((shineStep > 0) == (shinePos > shineEnd)) {
            shinePos = shineStart;
            ++shineSweeps;
        }
        if (!shine || !shineStep)
            KillTimer(ShineTimer);
        else if (shineSweeps % 3 && shinePos != shineStart)
            return; // nothing moves between two sweeps
        break;
    default: return;
    }
    Invalidate(FALSE);
}

// --- Marquee

void CZynProgressCtrl::StartDots()
{
    CRect bar;
    GetClientRect(bar);
    const int length = IsVertical() ? bar.Height() : bar.Width();
    const int size = CZynCommonTools::ScaleByDpi(5, this);
    const double duration = marqueeSpeed ? 1.2 + 0.03 * (marqueeSpeed - 30) : 1.2;
    for (int i = 0; i < int(m_dots.size()); ++i) {
        if (!m_dots[size_t(i)])
            m_dots[size_t(i)] = std::make_unique<Dot>(*this, i);
        m_dots[size_t(i)]->Run(-size / 2, length / 2 + (4 - 2 * i) * size, length, std::max(duration, 0.1));
    }
}

void CZynProgressCtrl::StopDots()
{
    for (const auto& dot : m_dots) {
        if (dot) {
            dot->Stop();
            dot->position = -1;
        }
    }
}

LRESULT CZynProgressCtrl::OnSetMarquee(WPARAM wParam, LPARAM lParam)
{
    marqueeRunning = BOOL(wParam);
    marqueeSpeed = int(lParam);
    if (marqueeLook != MarqueeDots) {
        if (marqueeRunning)
            SetTimer(MarqueeTimer, marqueeSpeed ? UINT(marqueeSpeed) : 30, nullptr);
        else
            KillTimer(MarqueeTimer);
    } else if (marqueeRunning) {
        StartDots();
    } else {
        StopDots();
    }
    if (!marqueeRunning)
        Invalidate(FALSE);
    return PaintsItself() ? TRUE : Default(); // the system's own timer would only paint once more
}

void CZynProgressCtrl::OnSize(UINT type, int cx, int cy)
{
    CProgressCtrl::OnSize(type, cx, cy);
    if (marqueeRunning && marqueeLook == MarqueeDots && IsMarquee()) {
        StopDots();
        StartDots();
    }
}

void CZynProgressCtrl::OnDestroy()
{
    for (auto& dot : m_dots)
        dot.reset();
    CProgressCtrl::OnDestroy();
}

LRESULT CZynProgressCtrl::OnSetControlAero(WPARAM wParam, LPARAM)
{
    onGlass = BOOL(wParam);
    return 0;
}

LRESULT CZynProgressCtrl::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    useTheme = BOOL(wParam);
    Invalidate();
    return 0;
}
