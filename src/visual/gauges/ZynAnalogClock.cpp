/*
 * Makes a clock of a circular gauge whose scale runs over twelve hours. UpdateTime turns the time,
 * moved by an offset, into values for the hands. The first drawing sets the hands and starts the
 * ticker, which calls UpdateTime again as seconds begin, until StopAnimation stops it.
 */
#include "visual/gauges/ZynAnalogClock.h"

#include "visual/ZynVisualContainer.h"
#include "visual/gauges/ZynNumericIndicatorImpl.h"

IMPLEMENT_DYNCREATE(CZynAnalogClock, CZynCircularGaugeImpl)

CZynAnalogClock::CZynAnalogClock(CZynVisualContainer* container)
{
    m_nAnimationType = CZynAnimationController::Linear;
    m_colors.SetTheme(4, this);
    m_nFrameSize = 6;
    SetScaleRangeEx(0, 12, 90, TRUE, TRUE, 0);
    // Twelve hours in steps of 0.2 give sixty parts, one for each minute.
    SetScaleStep(0.2);
    SetMajorTickMarkStep(5);
    SetTickMarkStyle(TickCircle, TRUE, 7);
    SetTickMarkSize(3, FALSE);
    // The Hand values are pointer indexes, so the order of adding matters: this one is HourHand,
    // and the second hand follows it.
    AddPointer(CZynCircularGaugePointer(CZynCircularGaugePointer::Needle, 0.6));
    EnableSecondHand(TRUE);
    if (container)
        container->AddObject(this);
}

void CZynAnalogClock::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynCircularGaugeImpl::CopyFrom(other);
    if (auto* source = dynamic_cast<const CZynAnalogClock*>(&other)) {
        m_bSecondHand = source->m_bSecondHand;
        m_bSmoothSeconds = source->m_bSmoothSeconds;
        m_offset = source->m_offset;
    }
}

void CZynAnalogClock::RemoveAllSubGauges()
{
    // UpdateTime would go on using the pointer after the base class has removed the gauge.
    m_pDateGauge = nullptr;
    CZynCircularGaugeImpl::RemoveAllSubGauges();
}

void CZynAnalogClock::EnableSecondHand(BOOL show, BOOL smooth, BOOL redraw)
{
    // Set before the early return, so that a hand already shown can change between gliding and
    // jumping.
    if (show)
        m_bSmoothSeconds = smooth;
    if (show == m_bSecondHand)
        return;
    m_bSecondHand = show;
    if (show) {
        m_bFirstUpdate = TRUE;
        AddPointer(CZynCircularGaugePointer(CZynCircularGaugePointer::Bar, 0, 1, TRUE));
    } else {
        RemovePointer(SecondHand, FALSE);
    }
    UpdateTime(redraw);
}

COleDateTime CZynAnalogClock::GetTime() const
{
    return COleDateTime::GetCurrentTime() + m_offset;
}

void CZynAnalogClock::SetTimeOffset(const COleDateTimeSpan& offset, BOOL redraw)
{
    m_offset = offset;
    UpdateTime(redraw);
}

void CZynAnalogClock::UpdateTime(BOOL redraw)
{
    constexpr double PerMinute = 0.2; // on a dial of twelve hours
    const COleDateTime time = GetTime();
    // The inner gauge is touched only when the day has changed, not at each tick.
    if (m_pDateGauge && m_pDateGauge->GetDataValue(0) != time.GetDay()) {
        m_pDateGauge->SetLeadingZeros(time.GetDay() < 10);
        m_pDateGauge->SetIndicatorValue(time.GetDay(), FALSE);
    }
    // Half past three in the afternoon is 15 % 12 + 30 / 60.0, or 3.5.
    SetValue(time.GetHour() % 12 + time.GetMinute() / 60.0, HourHand, 0, FALSE);
    SetValue(time.GetMinute() * PerMinute, MinuteHand, 0, FALSE);
    if (m_bSecondHand) {
        constexpr UINT OneSecond = 833; // for the dial's twelve hours
        const BOOL isGliding = m_bSmoothSeconds && !m_bFirstUpdate;
        // A gliding hand sets out for the next second, so as to arrive when that one begins; from
        // 59 it heads for 0.
        const int second = (time.GetSecond() + (isGliding ? 1 : 0)) % 60;
        SetValue(second * PerMinute, SecondHand, isGliding ? OneSecond : 0, FALSE);
        m_bFirstUpdate = FALSE;
    }
    if (redraw)
        Invalidate();
}

void CZynAnalogClock::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes)
{
    // Drawing starts the clock, also again after StopAnimation, so one that isn't drawn has no
    // ticker running.
    if (!m_ticker.IsRunning()) {
        UpdateTime(FALSE);
        m_ticker.Start();
    }
    CZynCircularGaugeImpl::OnDraw(manager, clip, passes);
}

void CZynAnalogClock::StopAnimation()
{
    CZynCircularGaugeImpl::StopAnimation();
    m_ticker.Stop();
}

BOOL CZynAnalogClock::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynCircularGaugeImpl::SetAccData(parent, data);
    data.m_strValue = GetTime().Format(0, LANG_USER_DEFAULT);
    data.m_nRole = ROLE_SYSTEM_CLOCK;
    return TRUE;
}
