/*
 * Declares a circular gauge that shows the current time, moved by an offset, with an optional
 * second hand and an optional inner gauge for the day. Its own ticker drives it through
 * UpdateTime.
 */
#pragma once
// A dial with the hands of a clock.

#include "visual/gauges/SecondTicker.h"
#include "visual/gauges/ZynCircularGaugeImpl.h"

class CZynNumericIndicatorImpl;

class CZynAnalogClock : public CZynCircularGaugeImpl
{
    DECLARE_DYNCREATE(CZynAnalogClock)

public:
    explicit CZynAnalogClock(CZynVisualContainer* container = nullptr);

    virtual COleDateTime GetTime() const;
    virtual void UpdateTime(BOOL redraw);
    void SetTimeOffset(const COleDateTimeSpan& offset, BOOL redraw = FALSE);
    const COleDateTimeSpan& GetTimeOffset() const { return m_offset; }
    void EnableSecondHand(BOOL show, BOOL smooth = FALSE, BOOL redraw = FALSE);
    BOOL HasSecondHand() const { return m_bSecondHand; }
    BOOL IsSmoothSeconds() const { return m_bSmoothSeconds; }

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CString GetGaugeName() const override { return u"AnalogClock"; }
    void RemoveAllSubGauges() override;
    void StopAnimation() override;
    void CopyFrom(const CZynBaseVisualObject& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    CZynNumericIndicatorImpl* m_pDateGauge = nullptr; // an inner gauge that shows the day

private:
    // Indexes of the gauge's pointers, in the order in which they are added. The second hand is
    // last, so removing it doesn't renumber the others.
    enum Hand { MinuteHand, HourHand, SecondHand };

    // The function holds this object's address, so the ticker belongs to one clock, and CopyFrom
    // leaves it out.
    SecondTicker m_ticker{[this] { UpdateTime(TRUE); }};
    COleDateTimeSpan m_offset;
    BOOL m_bSecondHand = FALSE;
    BOOL m_bSmoothSeconds = FALSE;
    BOOL m_bFirstUpdate = TRUE; // the hand doesn't run to its place
};
