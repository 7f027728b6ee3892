/*
 * Gives gauges flashing, scrolling and the behaviour of a button, and adds a simple frame.
 * Flashing and scrolling share one animation controller, and m_mode records which of them is using
 * it; starting one therefore stops the other, and the animation callbacks act according to the
 * mode. Mouse handlers change the pressed and hot state through SetLook, and OnMouseUp decides
 * whether a click took place. Changes of appearance mostly pass through UpdateLook, which
 * separates marking the gauge dirty from repainting it.
 */
#include "visual/gauges/ZynStaticGaugeImpl.h"

#include <cmath>

#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "visual/ZynBaseVisualCtrl.h"
#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNAMIC(CZynStaticGaugeImpl, CZynGaugeImpl)
IMPLEMENT_DYNCREATE(CZynStaticFrameImpl, CZynStaticGaugeImpl)

CZynStaticGaugeImpl::CZynStaticGaugeImpl()
{
    AddData(new CZynGaugeDataObject); // its animation makes it flash and scroll
}

void CZynStaticGaugeImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynGaugeImpl::CopyFrom(other);
    auto* source = dynamic_cast<const CZynStaticGaugeImpl*>(&other);
    if (!source || source == this)
        return;
    // The copy starts at rest: a flash or scroll of the source isn't taken over, and in this mode
    // OnAnimationValueChanged changes nothing.
    m_mode = Resting;
    m_bFlashPhase = FALSE;
    m_bTrackHover = source->m_bTrackHover;
    m_dwDrawFlags = source->m_dwDrawFlags;
    m_brOutline = source->m_brOutline;
    m_shapeColors = source->m_shapeColors;
    m_shapeStates.looks = source->m_shapeStates.looks;
}

// --- Looks

void CZynStaticGaugeImpl::UpdateLook(BOOL redraw)
{
    // The dirty mark is set just for a gauge with a static part or inside another gauge.
    // Repainting is separate, so with redraw off the caller has to see to it.
    if (HasStaticPart() || m_pParentGauge)
        SetDirty(TRUE);
    if (redraw)
        Invalidate();
}

void CZynStaticGaugeImpl::OnColorsChanged()
{
    // DrawBox gets these two brushes, not m_shapeColors, so new colours must be carried over here
    // to be seen.
    m_brFill = m_shapeColors.fill;
    m_brOutline = m_shapeColors.outline;
}

void CZynStaticGaugeImpl::SetOpacity(double opacity, BOOL redraw)
{
    m_dblOpacity = opacity;
    UpdateLook(redraw);
}

void CZynStaticGaugeImpl::SetOutlineBrush(const CZynBrush& brush, BOOL redraw)
{
    m_brOutline = brush;
    // Called after the brush is stored, so an override finds the new one.
    OnOutlineBrushChanged();
    UpdateLook(redraw);
}

void CZynStaticGaugeImpl::SetDrawFlags(DWORD passes, BOOL redraw)
{
    m_dwDrawFlags = passes;
    // Marks the gauge dirty in any case, without the condition in UpdateLook.
    SetDirty(TRUE, redraw);
}

// --- Flashing

void CZynStaticGaugeImpl::StartFlash(UINT interval, UINT count)
{
    // Frees the shared controller but keeps the offset, so scrolled content stays in place while
    // it flashes.
    StopScroll(FALSE);
    // A flash that is already running keeps its interval and count; to change them, call StopFlash
    // first. The interval is in milliseconds and the controller gets seconds, so 500 becomes 0.5.
    // If the pulse can't start, the mode is left alone.
    if ((m_mode == Flashing && GetController().IsRunning()) || !GetController().StartPulse(interval * 0.001))
        return;
    m_mode = Flashing;
    m_nFlashInterval = interval;
    m_nFlashCount = count;
    m_nFlashSteps = 0;
}

// The last window took the timer with it.
CWnd* CZynStaticGaugeImpl::SetOwnerWnd(CWnd* window, BOOL redraw)
{
    CWnd* previous = CZynGaugeImpl::SetOwnerWnd(window, redraw);
    // Starts again with the stored settings once the new window exists. The steps are then counted
    // from 0, so a limited flash runs its full count again.
    if (AfxGetSafeHwnd(window) && m_mode == Flashing)
        StartFlash(m_nFlashInterval, m_nFlashCount);
    return previous;
}

void CZynStaticGaugeImpl::StopFlash()
{
    // Without this check, the call would stop a scroll that is using the same controller.
    if (m_mode != Flashing)
        return;
    // Reset before the controller stops, so a callback during Stop would find no flash to
    // continue.
    m_mode = Resting;
    m_bFlashPhase = FALSE;
    GetController().Stop();
    UpdateLook();
}

void CZynStaticGaugeImpl::OnAnimationValueChanged(CZynVisualDataObject* data)
{
    // The animated value belongs to the scale at the start of the run. If that was 1 and the scale
    // is now 2, a value of 30 gives an offset of 60.
    if (m_mode == Scrolling)
        m_dblScrollOffset = data->GetAnimation().GetValue() * GetScale() / m_scroll.ratio;
    if (m_mode != Flashing)
        return;
    // Each flash takes two steps, one per phase. With a count of 3, six steps switch the phase and
    // the seventh ends the flash. A count of 0 flashes until stopped.
    if (m_nFlashCount && ++m_nFlashSteps > 2 * m_nFlashCount)
        return StopFlash();
    m_bFlashPhase = !m_bFlashPhase;
    UpdateLook();
}

// --- Scrolling

BOOL CZynStaticGaugeImpl::StartScroll(double time, double delay, BOOL horizontal, DWORD flags, int transition,
                                      const CZynAnimationController::Parameters* parameters)
{
    StopFlash();
    // StopFlash has ended any flash, so a controller that still runs belongs to a scroll, which
    // goes on with its old settings.
    if (GetController().IsRunning())
        return FALSE;
    // Null parameters keep those of the previous scroll. The delay is stored for later runs; the
    // first one starts at once.
    m_scroll = {time, delay, horizontal, flags, transition, parameters ? *parameters : m_scroll.parameters};
    m_bScrollPaused = FALSE;
    return RunScroll(0);
}

// From where it is to the end, in its share of the time.
BOOL CZynStaticGaugeImpl::RunScroll(double delay)
{
    auto* window = dynamic_cast<CZynBaseVisualCtrl*>(m_pOwnerWnd);
    // Also covers an owner of another window class: the cast then gives null, for which
    // AfxGetSafeHwnd returns null.
    if (!AfxGetSafeHwnd(window))
        return FALSE;
    const CZynSize content = GetContentSize(window->GetGraphicsManager());
    const double distance = m_scroll.horizontal ? content.cx - m_rect.Width() : content.cy - m_rect.Height();
    // Content that fits has nothing to scroll; the negated test catches NaN as well.
    if (!(distance > 0))
        return FALSE;
    // Within half a unit of the end counts as having arrived, so rounding can't prevent the way
    // back.
    const BOOL isBack = (m_scroll.flags & ScrollBackAndForth) && m_dblScrollOffset > distance - 0.5;
    const double target = isBack ? 0 : distance;
    // Keeps the speed constant when a scroll resumes midway: with a distance of 200, an offset of
    // 50 and a time of 4, the remaining 150 take 3.
    const double time = m_scroll.time * std::abs(target - m_dblScrollOffset) / distance;
    if (!GetController().Start(m_dblScrollOffset, target, time, m_scroll.transition, &m_scroll.parameters, delay))
        return FALSE;
    m_scroll.ratio = GetScale();
    m_mode = Scrolling;
    return TRUE;
}

void CZynStaticGaugeImpl::SetScaleRatio(const CZynSize& previous)
{
    CZynGaugeImpl::SetScaleRatio(previous);
    // Keeps the same part of the content in view after a change of scale: from 1 to 2, an offset
    // of 50 becomes 100. The check avoids a division by zero.
    if (previous.cx > 0)
        m_dblScrollOffset *= m_szScaleRatio.cx / previous.cx;
}

void CZynStaticGaugeImpl::OnAnimationFinished(CZynVisualDataObject*)
{
    if (m_mode != Scrolling)
        return;
    // Set first, because RunScroll switches back to Scrolling only if the next run really starts.
    m_mode = Resting;
    // Back and forth goes on until it is stopped and posts no finished message.
    if (m_scroll.flags & ScrollBackAndForth) {
        RunScroll(m_scroll.delay);
        return;
    }
    if (!AfxGetSafeHwnd(m_pOwnerWnd))
        return;
    // Posted rather than sent, so receivers run after this callback has returned. The gauge's id
    // tells them which one has finished.
    m_pOwnerWnd->PostMessage(ZYLM_ON_GAUGE_SCROLL_FINISHED, WPARAM(m_nId), 0);
    if (CWnd* owner = m_pOwnerWnd->GetOwner(); AfxGetSafeHwnd(owner))
        owner->PostMessage(ZYLM_ON_GAUGE_SCROLL_FINISHED, WPARAM(m_nId), 0);
}

void CZynStaticGaugeImpl::StopScroll(BOOL resetOffset)
{
    m_bScrollPaused = FALSE;
    if (m_mode == Scrolling) {
        m_mode = Resting;
        GetController().Stop();
    }
    // Repaints only if the offset was not 0 already.
    if (resetOffset && std::exchange(m_dblScrollOffset, 0) != 0)
        UpdateLook();
}

// --- Pressed like a button

void CZynStaticGaugeImpl::SetLook(BOOL pressed, BOOL hot)
{
    // Mouse moves arrive in quick succession; without this check each would update the look.
    if (pressed == m_bPressed && hot == m_bHot)
        return;
    m_bPressed = pressed;
    m_bHot = hot;
    UpdateLook();
}

BOOL CZynStaticGaugeImpl::OnMouseDown(int button, const CZynPoint&)
{
    if (!IsPressable() || button != ZynMouseLeft)
        return FALSE;
    // With hover tracking the gauge becomes hot at once, so a press and release without a move in
    // between still counts as a click.
    SetLook(TRUE, m_bTrackHover || m_bHot);
    return TRUE;
}

void CZynStaticGaugeImpl::OnMouseMove(const CZynPoint& point)
{
    if (m_mode == Scrolling && (m_scroll.flags & ScrollPausesUnderMouse)) {
        StopScroll(FALSE);
        // Must follow StopScroll, which clears this flag.
        m_bScrollPaused = TRUE;
    }
    if (m_bTrackHover && m_bEnabled && !IsEditMode())
        SetLook(m_bPressed, m_rect.PtInRect(point));
}

void CZynStaticGaugeImpl::OnMouseUp(int button, const CZynPoint& point)
{
    if (button != ZynMouseLeft || !m_bPressed)
        return;
    // Read before SetLook overwrites m_bHot. With hover tracking, releasing after dragging off the
    // gauge is no click.
    const BOOL isClick = m_bHot || !m_bTrackHover;
    SetLook(FALSE, m_bTrackHover && m_rect.PtInRect(point));
    // Comes after the look is reset, so the handler finds the gauge released.
    if (isClick)
        OnClick(point);
}

void CZynStaticGaugeImpl::OnMouseLeave()
{
    // Leaving gives up the press, so coming back and releasing the button does not click.
    if (m_bPressed || m_bHot)
        SetLook(FALSE, FALSE);
    else
        CZynGaugeImpl::OnMouseLeave();
}

void CZynStaticGaugeImpl::OnCancelMode()
{
    // Resumes a scroll paused by the mouse from its present offset; clearing the flag in the same
    // step prevents a second start.
    if (std::exchange(m_bScrollPaused, FALSE))
        RunScroll(0);
    SetLook(m_bPressed, FALSE);
}

BOOL CZynStaticGaugeImpl::OnSetCursor(const CZynPoint& point)
{
    if (!IsPressable())
        return CZynGaugeImpl::OnSetCursor(point);
    ::SetCursor(SystemInfo().GetHandCursor());
    return TRUE;
}

// --- A frame

CZynStaticFrameImpl::CZynStaticFrameImpl(CZynVisualContainer* container)
{
    SetOutlineBrush(CZynColor(0, 0, 0));
    if (container)
        container->AddObject(this);
}

void CZynStaticFrameImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynStaticGaugeImpl::CopyFrom(other);
    if (auto* source = dynamic_cast<const CZynStaticFrameImpl*>(&other)) {
        m_dblFrameWidth = source->m_dblFrameWidth;
        m_strokeStyle = source->m_strokeStyle;
    }
}

void CZynStaticFrameImpl::SetFrameWidth(double width, BOOL redraw)
{
    m_dblFrameWidth = width;
    UpdateLook(redraw);
}

void CZynStaticFrameImpl::SetStrokeStyle(const CZynStrokeStyle& style, BOOL redraw)
{
    m_strokeStyle = style;
    UpdateLook(redraw);
}

void CZynStaticFrameImpl::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    // Radius and frame width are both scaled here, so the setters take unscaled values.
    if (IsDrawnIn(passes))
        DrawBox(manager, m_rect, GetCornerRadius() * GetScale(), m_brFill, m_brOutline, Scaled(m_dblFrameWidth),
                &m_strokeStyle);
}
