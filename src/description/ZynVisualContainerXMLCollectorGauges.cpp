// Descriptions of gauges.

#include "description/GaugeParts.h"
#include "description/ZynNumericIndicatorInfo.h"
#include "description/ZynStaticGaugeInfo.h"
#include "description/ZynVisualContainerXMLCollector.h"
#include "visual/gauges/ZynAnalogClock.h"
#include "visual/gauges/ZynImageGaugeImpl.h"
#include "visual/gauges/ZynKnob.h"
#include "visual/gauges/ZynPushButtonGaugeImpl.h"

namespace
{

// Derived kinds before their bases.
std::unique_ptr<CZynGaugeInfo> CreateInfo(const CZynGaugeImpl& gauge)
{
    // IsKindOf also accepts base classes, so the order of the tests below decides the result. An
    // analog clock is a circular gauge too; it gets CZynAnalogClockInfo just because its test
    // comes before the one for CZynCircularGaugeImpl. A new derived kind has to go above its base
    // in the same way.
    const auto is = [&](const CRuntimeClass* kind) { return gauge.IsKindOf(kind); };
    if (is(RUNTIME_CLASS(CZynCircularProgressIndicatorImpl)))
        return std::make_unique<CZynCircularProgressIndicatorInfo>();
    if (is(RUNTIME_CLASS(CZynKnob)))
        return std::make_unique<CZynKnobInfo>();
    if (is(RUNTIME_CLASS(CZynAnalogClock)))
        return std::make_unique<CZynAnalogClockInfo>();
    if (is(RUNTIME_CLASS(CZynCircularGaugeImpl)))
        return std::make_unique<CZynCircularGaugeInfo>();
    if (is(RUNTIME_CLASS(CZynLinearGaugeImpl)))
        return std::make_unique<CZynLinearGaugeInfo>();
    if (is(RUNTIME_CLASS(CZynDigitalClock)))
        return std::make_unique<CZynDigitalClockInfo>();
    if (is(RUNTIME_CLASS(CZynNumericDateTimeIndicatorImpl)))
        return std::make_unique<CZynNumericDateTimeIndicatorInfo>();
    if (is(RUNTIME_CLASS(CZynNumericIndicatorImpl)))
        return std::make_unique<CZynNumericIndicatorInfo>();
    if (is(RUNTIME_CLASS(CZynColorIndicatorImpl)))
        return std::make_unique<CZynColorIndicatorInfo>();
    if (is(RUNTIME_CLASS(CZynPushButtonGaugeImpl)))
        return std::make_unique<CZynPushButtonGaugeInfo>();
    if (is(RUNTIME_CLASS(CZynTextGaugeImpl)))
        return std::make_unique<CZynTextGaugeInfo>();
    if (is(RUNTIME_CLASS(CZynImageGaugeImpl)))
        return std::make_unique<CZynImageGaugeInfo>();
    if (is(RUNTIME_CLASS(CZynSwitchImpl)))
        return std::make_unique<CZynSwitchInfo>();
    if (is(RUNTIME_CLASS(CZynStaticFrameImpl)))
        return std::make_unique<CZynStaticFrameInfo>();
    // No kind matched. CollectGaugeInfo passes the null on to its caller, and a dial leaves out
    // such a sub-gauge.
    return nullptr;
}

// Appends to the lists of info without clearing them, so it expects a freshly created info. Linear
// and circular gauges share it. Each entry is added empty first and then filled in place through
// back().
void CollectRangesAndBars(const CZynGaugeImpl& gauge, CZynGaugeInfo& info)
{
    for (const CZynGaugeColoredRangeObject* range : gauge.m_ranges) {
        info.m_ranges.push_back(std::make_unique<CZynGaugeColoredRangeInfo>());
        gaugeparts::CopyRange(*range, *info.m_ranges.back());
    }
    for (const CZynGaugeLevelBarObject* bar : gauge.m_levelBars) {
        info.m_levelBars.push_back(std::make_unique<CZynGaugeLevelBarInfo>());
        gaugeparts::CopyLevelBar(*bar, *info.m_levelBars.back());
    }
}

// Works on the info that CreateInfo has just made and CollectGaugeBase has begun to fill, so the
// scales and pointers are simply appended in the order of the live gauge.
void CollectLinearGauge(CZynLinearGaugeImpl& gauge, CZynLinearGaugeInfo& info)
{
    gaugeparts::CopyColors(gauge, info);
    info.m_textFormat = gauge.m_textFormat;
    info.m_bVertical = gauge.IsVerticalOrientation();
    for (const CZynGaugeScaleObject* scale : gauge.m_scales) {
        info.m_scales.push_back(std::make_unique<CZynGaugeScaleInfo>());
        gaugeparts::CopyScale(*scale, *info.m_scales.back());
    }
    // The cast below is unchecked, unlike the one for dials: the data objects of a linear gauge
    // have to be CZynLinearGaugePointer. Another kind of data here would need a dynamic_cast
    // first.
    for (const CZynVisualDataObject* data : gauge.m_arData) {
        info.m_pointers.push_back(std::make_unique<CZynLinearGaugePointerInfo>());
        gaugeparts::CopyPointer(static_cast<const CZynLinearGaugePointer&>(*data), *info.m_pointers.back());
    }
    CollectRangesAndBars(gauge, info);
}

void CollectProgressRing(CZynCircularProgressIndicatorImpl& ring, CZynCircularProgressIndicatorInfo& info)
{
    info.m_colors = ring.GetColors();
    // Copies just the looks of the ring's states; whatever else m_ringStates holds stays out of
    // the description.
    info.m_colorStates.looks = ring.m_ringStates.looks;
    info.m_options = ring.GetOptions();
    // A ring in marquee mode gets no range, step or value, and these fields of the info keep what
    // they were constructed with. The options must therefore be copied before this test.
    if (!info.m_options.marquee) {
        ring.GetRange(info.m_dblStart, info.m_dblFinish);
        info.m_dblStep = ring.GetStep(FALSE);
        info.m_dblValue = ring.GetValue();
    }
    info.m_strText = ring.GetLabel();
}

// Handles the plain indicator as well as the date and clock kinds: the common fields are copied
// for all of them, then the two WhereBothAre calls add what belongs to the special kinds.
void CollectNumericIndicator(CZynNumericIndicatorImpl& indicator, CZynNumericIndicatorInfo& info)
{
    gaugeparts::CopyColors(indicator, info);
    info.m_textFormat = indicator.m_textFormat;
    info.m_bTextFormatAutoSize = indicator.IsTextFormatAutoSize();
    info.m_nStyle = indicator.GetStyle();
    info.m_nDigitType = indicator.GetDigitType();
    info.m_nState = indicator.GetState();
    info.m_nSeparatorWidth = indicator.GetSeparatorWidth();
    info.m_bInvisibleSegments = indicator.IsInvisibleSegments();
    info.m_nAlignHorz = indicator.GetAlignHorz();
    info.m_nAlignVert = indicator.GetAlignVert();
    info.m_nFormat = indicator.GetFormat();
    info.m_nCells = indicator.GetCells();
    info.m_nDecimals = indicator.GetDecimals();
    info.m_bSign = indicator.IsSign();
    info.m_bDecimalPoint = indicator.IsDecimalPoint();
    info.m_bLeadingZeros = indicator.IsLeadingZeros();
    // Takes the value at index 0 alone.
    info.m_dblValue = indicator.GetDataValue(0);
    WhereBothAre<CZynNumericDateTimeIndicatorImpl, CZynNumericDateTimeIndicatorInfo>(
        indicator, info, [](auto& dateTime, auto& own) { own.m_settings = dateTime.GetSettings(); });
    // A separate call, not an alternative to the one above, so a gauge that fits both pairs of
    // types gets both sets of fields.
    WhereBothAre<CZynDigitalClock, CZynDigitalClockInfo>(indicator, info, [](auto& clock, auto& own) {
        own.m_nAnimationTime = UINT(clock.GetAnimationTime());
        // 86400 is the number of seconds in a day, so the offset is kept in days: two days are
        // 172800 seconds, and 172800 / 86400 gives 2. The analog clock uses the same unit.
        own.m_dblTimeOffset = clock.GetTimeOffset().GetTotalSeconds() / 86400;
    });
}

}

// Fills what all gauge kinds share. CollectGaugeInfo calls it before the code for the kind, so
// that code may overwrite what is set here.
void CZynVisualContainerXMLCollector::CollectGaugeBase(CZynGaugeImpl* gauge, CZynGaugeInfo& info)
{
    CollectElementBase(gauge, info);
    info.m_nFrameSize = gauge->m_nFrameSize;
    info.m_dblCornerRadius = gauge->m_dblCornerRadius;
    info.m_nPosition = gauge->m_nSubGaugePosition;
    // The conversion to int cuts off any fraction towards zero: 3.7 becomes 3 and -3.7 becomes -3.
    info.m_ptOffset = CPoint(int(gauge->m_ptSubGaugeOffset.x), int(gauge->m_ptSubGaugeOffset.y));
    info.m_bInteractive = gauge->m_bInteractive;
    info.m_strToolTip = gauge->m_strToolTip;
    info.m_strDescription = gauge->m_strToolTipDescription;
    // Assigns through the CZynGaugeEffects part, so members that the type of info.m_effects may
    // add to it are left alone.
    static_cast<CZynGaugeEffects&>(info.m_effects) = gauge->m_effects;
}

// Expects a gauge that isn't null, as it is dereferenced at once. The caller owns the result and
// has to delete it; null means that no info kind fits. It also runs for each sub-gauge of a dial,
// so nested dials are described to their full depth.
CZynVisualElementInfo* CZynVisualContainerXMLCollector::CollectGaugeInfo(CZynGaugeImpl* gauge)
{
    // Kept in a unique_ptr until the end, so the half-filled info is freed if a later step throws.
    std::unique_ptr<CZynGaugeInfo> info = CreateInfo(*gauge);
    if (!info)
        return nullptr;
    CollectGaugeBase(gauge, *info);
    // The lambdas carry this along, because the two methods they call are members; the other kinds
    // are handled by free functions that can be passed directly.
    const auto dial = [this](CZynCircularGaugeImpl& live, CZynCircularGaugeInfo& own) {
        CollectCircularGauge(live, own);
    };
    const auto shape = [this](CZynStaticGaugeImpl& live, CZynStaticGaugeInfo& own) { CollectStaticGauge(live, own); };
    // The || operators serve as an else-if chain: the first call that yields true ends it, and the
    // final result is not used. A gauge is thus filled by one of these functions at most.
    WhereBothAre<CZynCircularGaugeImpl, CZynCircularGaugeInfo>(*gauge, *info, dial) ||
        WhereBothAre<CZynStaticGaugeImpl, CZynStaticGaugeInfo>(*gauge, *info, shape) ||
        WhereBothAre<CZynLinearGaugeImpl, CZynLinearGaugeInfo>(*gauge, *info, CollectLinearGauge) ||
        WhereBothAre<CZynNumericIndicatorImpl, CZynNumericIndicatorInfo>(*gauge, *info, CollectNumericIndicator) ||
        WhereBothAre<CZynCircularProgressIndicatorImpl, CZynCircularProgressIndicatorInfo>(*gauge, *info,
                                                                                           CollectProgressRing);
    return info.release();
}

// Describes dials, knobs and analog clocks. The steps for the date index depend on each other:
// find the live date gauge, note its place while sub-gauges are collected, then store that place
// in the clock's info.
void CZynVisualContainerXMLCollector::CollectCircularGauge(CZynCircularGaugeImpl& gauge, CZynCircularGaugeInfo& info)
{
    gaugeparts::CopyColors(gauge, info);
    info.m_textFormat = gauge.m_textFormat;
    info.m_dblCapSize = gauge.m_dblCapSize;
    info.m_bShapeArea = gauge.m_bShapeArea;
    info.m_bShapeAreaBestFit = gauge.m_bShapeAreaBestFit;
    // For a knob these two fields of the info keep their constructed values.
    if (!dynamic_cast<CZynKnob*>(&gauge)) { // which has all of that outside
        info.m_bLabelsOutside = gauge.m_bLabelsOutside;
        info.m_bScaleOutsideFace = gauge.m_bScaleOutsideFace;
    }
    for (int i = 0; i < gauge.GetScalesCount(); ++i) {
        auto scale = std::make_unique<CZynCircularGaugeScaleInfo>();
        gaugeparts::CopyCircularScale(*gauge.GetScale(i), *scale);
        info.m_scales.push_back(std::move(scale));
    }
    // Needed twice below: to leave the time out of the pointers and to know whether there can be a
    // date gauge.
    const bool isClock = dynamic_cast<CZynAnalogClock*>(&gauge) != nullptr;
    for (const CZynVisualDataObject* data : gauge.m_arData) {
        // A generic lambda, so that pointer and live keep their concrete types and CopyPointer is
        // chosen for that pair. The info is filled before it is moved into the list, since the
        // local unique_ptr is empty afterwards.
        const auto add = [&]<class Pointer>(auto pointer, const Pointer& live) {
            gaugeparts::CopyPointer(live, *pointer);
            if (isClock) // the time is no part of it
                pointer->m_dblValue = 0;
            info.m_pointers.push_back(std::move(pointer));
        };
        // The knob pointer is tried first, so that it gets its own info even if it also passes as
        // a circular one. Data of neither type is skipped.
        if (auto* knob = dynamic_cast<const CZynKnobPointer*>(data))
            add(std::make_unique<CZynKnobPointerInfo>(), *knob);
        else if (auto* pointer = dynamic_cast<const CZynCircularGaugePointer*>(data))
            add(std::make_unique<CZynCircularGaugePointerInfo>(), *pointer);
    }
    CollectRangesAndBars(gauge, info);
    // Stays null for gauges that are not clocks. Sub-gauges are dereferenced in the loop and so
    // aren't null, which means that the comparison with date never matches then.
    const CZynGaugeImpl* date = isClock ? static_cast<CZynAnalogClock&>(gauge).m_pDateGauge : nullptr;
    // -1 stands for no date gauge, or for one that couldn't be described.
    int dateIndex = -1;
    for (int i = 0; i < gauge.GetSubGaugesCount(); ++i) {
        CZynGaugeImpl* subGauge = gauge.GetSubGauge(i);
        // The unique_ptr takes over the raw pointer that CollectGaugeInfo released.
        std::unique_ptr<CZynVisualElementInfo> subInfo(CollectGaugeInfo(subGauge));
        if (!subInfo)
            continue;
        // Replaces the rectangle with one at the origin that has just the size of the sub-gauge.
        // Where it sits is told by m_nPosition and m_ptOffset, which CollectGaugeBase has filled.
        subInfo->m_rect = CRect(0, 0, int(subGauge->m_szSubGauge.cx), int(subGauge->m_szSubGauge.cy));
        // The index counts described sub-gauges, not live ones, and is taken before the push. If
        // the first of three is skipped and the date is the third, one entry is in the list by
        // then and the index is 1, not 2.
        if (date == subGauge)
            dateIndex = int(info.m_subGauges.size());
        info.m_subGauges.push_back(std::move(subInfo));
    }
    // Has to come after the loop, which finds dateIndex.
    WhereBothAre<CZynAnalogClock, CZynAnalogClockInfo>(gauge, info, [&](auto& clock, auto& own) {
        own.m_nDateIndex = dateIndex;
        own.m_bSmoothSeconds = clock.IsSmoothSeconds();
        own.m_dblTimeOffset = clock.GetTimeOffset().GetTotalSeconds() / 86400;
    });
}

// Fills the common shape fields, then offers the gauge to each static kind in turn. The calls are
// not joined by ||, so a gauge that fits several pairs of types collects the fields of all of
// them.
void CZynVisualContainerXMLCollector::CollectStaticGauge(CZynStaticGaugeImpl& gauge, CZynStaticGaugeInfo& info)
{
    info.m_back = {gauge.m_brFill, gauge.m_brOutline};
    info.m_backThemes = gauge.m_shapeStates.looks;
    info.m_dblOpacity = gauge.m_dblOpacity;
    info.m_dwDrawFlags = gauge.m_dwDrawFlags;

    WhereBothAre<CZynColorIndicatorImpl, CZynColorIndicatorInfo>(gauge, info, [](auto& lamp, auto& own) {
        gaugeparts::CopyColors(lamp, own);
        own.m_nStyle = lamp.m_nStyle;
        own.m_bStretched = lamp.m_bStretched;
    });
    WhereBothAre<CZynTextGaugeImpl, CZynTextGaugeInfo>(gauge, info, [](auto& text, auto& own) {
        gaugeparts::CopyColors(text, own);
        own.m_textFormat = text.m_textFormat;
        own.m_strText = text.GetText();
        own.m_strSign = text.GetTrailingSign();
        own.m_dblSignRatio = text.GetTrailingSignRatio();
        own.m_bFillFromTheme = text.m_bFillFromTheme;
    });
    WhereBothAre<CZynPushButtonGaugeImpl, CZynPushButtonGaugeInfo>(gauge, info, [](auto& button, auto& own) {
        own.m_nIconLocation = button.GetIconLocation();
        // One effect per look. LooksCount bounds both the index given to the button and the one
        // into m_lookEffects, so the array must have at least that many entries. Just the
        // CZynVisualEffect part of each entry is assigned.
        for (int look = 0; look < CZynTextGaugeImpl::LooksCount; ++look)
            static_cast<CZynVisualEffect&>(own.m_lookEffects[look]) = button.GetShapeEffect(look);
    });
    // Captures this, as the picture goes through the virtual CollectImage, which a subclass may
    // replace.
    WhereBothAre<CZynImageGaugeImpl, CZynImageGaugeInfo>(gauge, info, [this](auto& picture, auto& own) {
        own.m_nAlignHorz = picture.GetHorzAlign();
        own.m_nAlignVert = picture.GetVertAlign();
        own.m_bKeepAspectRatio = picture.IsKeepAspectRatio();
        CollectImage(picture.m_picture, own.m_image);
    });
    WhereBothAre<CZynSwitchImpl, CZynSwitchInfo>(gauge, info, [](auto& toggle, auto& own) {
        gaugeparts::CopyColors(toggle, own);
        own.m_nStyle = toggle.GetStyle();
        own.m_textFormat = toggle.m_textFormat;
        own.m_strOffLabel = toggle.GetOffLabel();
        own.m_strOnLabel = toggle.GetOnLabel();
        own.m_bDrawLabel = toggle.IsDrawLabel();
        // The current position of the switch is described along with its looks.
        own.m_bOn = toggle.IsOn();
        own.m_nAnimationTime = toggle.GetAnimationTime();
    });
    WhereBothAre<CZynStaticFrameImpl, CZynStaticFrameInfo>(gauge, info, [](auto& frame, auto& own) {
        own.m_strokeStyle = frame.GetStrokeStyle();
        own.m_dblFrameWidth = frame.GetFrameWidth();
    });
}
