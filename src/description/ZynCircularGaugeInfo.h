/*
 * Each class holds public values together with their initial state and passes them on by name in
 * Fields. A knob is a dial that creates other pointers, and a clock is a dial with three more
 * values. The progress ring shares only the gauge base with them and has no pointers or
 * sub-gauges.
 */
#pragma once
// Dials, and what is built on them: knobs, clocks, progress rings.

#include "description/ZynGaugeInfo.h"
#include "visual/gauges/ZynCircularProgressIndicatorImpl.h"

class CZynCircularGaugeScaleInfo : public CZynGaugeScaleInfo
{
public:
    void Fields(TagFields& fields) override;

    // The angles fall from start to finish: 225 to -45 is a sweep of 270 degrees.
    double m_dblStartAngle = 225;
    double m_dblFinishAngle = -45;
    BOOL m_bRotateLabels = FALSE;
    BOOL m_bEquidistantLabels = TRUE;
    // Changes the default angles and which fields are written; see Fields.
    BOOL m_bClosed = FALSE;
    BOOL m_bDrawLastTickMark = TRUE;
    BOOL m_bAnimationThroughStart = TRUE;
};

class CZynCircularGaugePointerInfo : public CZynGaugeDataInfo
{
public:
    CZynCircularGaugePointerInfo() : CZynGaugeDataInfo(u"PointerCircular") {}
    void Fields(TagFields& fields) override;

    double m_dblSize = 0;
    double m_dblWidth = 0;
    BOOL m_bExtraLength = FALSE;
    int m_nStyle = 0;
};

// It has a distance from the centre where the dial's pointer has a size and extra length.
// CopyPointer looks at which of these members exist.
class CZynKnobPointerInfo : public CZynGaugeDataInfo
{
public:
    CZynKnobPointerInfo() : CZynGaugeDataInfo(u"PointerKnob") {}
    void Fields(TagFields& fields) override;

    double m_dblOffsetFromCenter = 0;
    double m_dblWidth = 0;
    int m_nStyle = 0;
};

class CZynCircularGaugeInfo : public CZynColoredInfo<CZynGaugeInfo, CZynGaugeColors>
{
public:
    // Derived classes hand in the name of their own element here.
    explicit CZynCircularGaugeInfo(const CString& elementName = u"CircularGauge");

    void Fields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynGaugeColors& colors) override;
    CZynGaugeColors CreateColorSet() const override;

    CZynTextFormat m_textFormat;
    double m_dblCapSize = 15;
    BOOL m_bShapeArea = FALSE;
    BOOL m_bShapeAreaBestFit = FALSE;
    BOOL m_bLabelsOutside = FALSE;
    BOOL m_bScaleOutsideFace = FALSE;
    // Owned here through the base class, since CreatePointer decides on the actual type. The
    // unique pointers also mean that a description can't be copied.
    std::vector<std::unique_ptr<CZynGaugeDataInfo>> m_pointers;
    // The order counts: a clock refers to one of them by its index.
    CZynVisualElementInfos m_subGauges;

protected:
    // Called from Fields for the pointers. An override has to return a type derived from
    // CZynGaugeDataInfo.
    virtual std::unique_ptr<CZynGaugeDataInfo> CreatePointer(TagFields& fields) const;
};

class CZynKnobInfo : public CZynCircularGaugeInfo
{
public:
    CZynKnobInfo() : CZynCircularGaugeInfo(u"Knob") {}

protected:
    std::unique_ptr<CZynGaugeDataInfo> CreatePointer(TagFields& fields) const override;
};

class CZynAnalogClockInfo : public CZynCircularGaugeInfo
{
public:
    CZynAnalogClockInfo() : CZynCircularGaugeInfo(u"AnalogClock") {}
    void Fields(TagFields& fields) override;

    // -1 stands for none, and reading falls back to it if the index is too large.
    int m_nDateIndex = -1; // of the sub-gauge that shows the day
    BOOL m_bSmoothSeconds = FALSE;
    // For example, 0.25 is six hours.
    double m_dblTimeOffset = 0; // in days
};

class CZynCircularProgressIndicatorInfo : public CZynColoredInfo<CZynGaugeInfo, CZynCircularProgressIndicatorColors>
{
public:
    CZynCircularProgressIndicatorInfo() : CZynColoredInfo(u"CircularProgressIndicator") {}
    void Fields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynCircularProgressIndicatorColors& colors) override;

    // Their own initial values also serve as the defaults in Fields.
    CZynCircularProgressIndicatorOptions m_options;
    double m_dblStart = 0;
    double m_dblFinish = 100;
    double m_dblStep = 0;
    double m_dblValue = 0;
    CString m_strText;
};
