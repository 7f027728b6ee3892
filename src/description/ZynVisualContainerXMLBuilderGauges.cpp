// Gauges from their descriptions.

#include "description/GaugeParts.h"
#include "description/ZynNumericIndicatorInfo.h"
#include "description/ZynStaticGaugeInfo.h"
#include "description/ZynVisualContainerXMLBuilder.h"
#include "visual/gauges/ZynAnalogClock.h"
#include "visual/gauges/ZynImageGaugeImpl.h"
#include "visual/gauges/ZynKnob.h"
#include "visual/gauges/ZynPushButtonGaugeImpl.h"

namespace
{

// Tries the info types one after another and makes the live class for the first that fits. The
// caller owns the result; null means that the info is no gauge of these kinds, which CreateGauge
// passes on.
CZynGaugeImpl* CreateByInfo(const CZynVisualElementInfo& info)
{
    // The argument is a null pointer that only carries a type: the lambda deduces Info from it and
    // doesn't read it. Casting the address of the info gives null on a mismatch, where casting a
    // reference would throw.
    const auto is = [&]<class Info>(const Info*) { return dynamic_cast<const Info*>(&info) != nullptr; };
    // Derived kinds before their bases.
    if (is((CZynKnobInfo*)nullptr))
        return new CZynKnob;
    // A clock's info is a dial's info too, which BuildCircularGauge relies on. Tested after the
    // plain dial, it would come out as a CZynCircularGaugeImpl, and the clock parts of the
    // description would be lost.
    if (is((CZynAnalogClockInfo*)nullptr))
        return new CZynAnalogClock;
    if (is((CZynCircularGaugeInfo*)nullptr))
        return new CZynCircularGaugeImpl;
    if (is((CZynCircularProgressIndicatorInfo*)nullptr))
        return new CZynCircularProgressIndicatorImpl;
    if (is((CZynLinearGaugeInfo*)nullptr))
        return new CZynLinearGaugeImpl;
    if (is((CZynDigitalClockInfo*)nullptr))
        return new CZynDigitalClock;
    if (is((CZynNumericDateTimeIndicatorInfo*)nullptr))
        return new CZynNumericDateTimeIndicatorImpl;
    if (is((CZynNumericIndicatorInfo*)nullptr))
        return new CZynNumericIndicatorImpl;
    if (is((CZynColorIndicatorInfo*)nullptr))
        return new CZynColorIndicatorImpl;
    if (is((CZynPushButtonGaugeInfo*)nullptr))
        return new CZynPushButtonGaugeImpl;
    if (is((CZynTextGaugeInfo*)nullptr))
        return new CZynTextGaugeImpl;
    if (is((CZynImageGaugeInfo*)nullptr))
        return new CZynImageGaugeImpl;
    if (is((CZynSwitchInfo*)nullptr))
        return new CZynSwitchImpl;
    if (is((CZynStaticFrameInfo*)nullptr))
        return new CZynStaticFrameImpl;
    return nullptr;
}

// Both parts are needed: a family with size 0, or a size of 12 without a family, counts as not
// set.
BOOL IsSet(const CZynTextFormat& format)
{
    return !format.GetFontFamily().IsEmpty() && format.GetFontSize() != 0;
}

// An unset format leaves the gauge with the one it already has.
void SetTextFormat(CZynGaugeImpl& gauge, const CZynTextFormat& format)
{
    if (IsSet(format))
        gauge.SetTextFormat(format);
}

// Fills scales by index and adds one when the index reaches the count. With one scale there and
// three infos, scale 0 is filled, then 1 and 2 are added and filled. With fewer infos than scales,
// the remaining scales stay as they are.
template <class Gauge, class Copy>
void BuildScales(Gauge& gauge, const CZynGaugeInfo& info, Copy copy)
{
    for (int i = 0; i < int(info.m_scales.size()); ++i) {
        if (i == gauge.GetScalesCount())
            gauge.AddScale();
        copy(*info.m_scales[i], *gauge.GetScale(i));
    }
}

// Those of a scale that isn't there are left out.
void BuildRangesAndBars(CZynGaugeImpl& gauge, const CZynGaugeInfo& info)
{
    // The scales must be in place by now, so callers run BuildScales first; GetScale gives null
    // for an index that has none.
    for (const auto& range : info.m_ranges) {
        if (!gauge.GetScale(range->m_nScale))
            continue;
        gauge.AddColoredRange(range->m_dblStart, range->m_dblFinish, range->m_colors.fill);
        // The new range stands last in m_ranges, so back() is the one that AddColoredRange has
        // just made.
        gaugeparts::CopyRange(*range, *gauge.m_ranges.back());
    }
    for (const auto& bar : info.m_levelBars) {
        if (!gauge.GetScale(bar->m_nScale))
            continue;
        // The returned index is kept because it can differ from the position in the description:
        // once bar 0 has been skipped, bar 1 of the description is the first one added.
        const int index = gauge.AddLevelBar(bar->m_colors.fill, bar->m_colors.outline, bar->m_colors.value);
        gaugeparts::CopyLevelBar(*bar, *gauge.m_levelBars.back());
        gauge.SetLevelBarValue(bar->m_dblValue, index, 0, FALSE);
    }
}

// Copies the looks first, then sends the value through the gauge. If the pointer at that index is
// missing or of another kind, nothing changes.
template <class Pointer, class Info>
void SetPointer(CZynGaugeImpl& gauge, int index, const Info& info)
{
    auto* pointer = dynamic_cast<Pointer*>(gauge.GetPointer(index));
    if (!pointer)
        return;
    gaugeparts::CopyPointer(info, *pointer);
    gauge.SetValue(info.m_dblValue, index, 0, FALSE);
}

void BuildLinearGauge(CZynLinearGaugeImpl& gauge, const CZynLinearGaugeInfo& info)
{
    gaugeparts::CopyColors(info, gauge);
    SetTextFormat(gauge, info.m_textFormat);
    gauge.SetVerticalOrientation(info.m_bVertical);
    BuildScales(gauge, info, [](const auto& from, auto& to) { gaugeparts::CopyScale(from, to); });
    for (const auto& pointer : info.m_pointers) {
        // Pointers go in after the scales, as AddPointer takes the index of one. A negative result
        // means that none was added, and that pointer is left out.
        const int index = gauge.AddPointer(CZynLinearGaugePointer(), pointer->m_nScale);
        if (index >= 0)
            SetPointer<CZynLinearGaugePointer>(gauge, index, *pointer);
    }
    BuildRangesAndBars(gauge, info);
}

void BuildProgressRing(CZynCircularProgressIndicatorImpl& ring, const CZynCircularProgressIndicatorInfo& info)
{
    ring.SetColors(info.m_colors);
    ring.m_ringStates.looks = info.m_colorStates.looks;
    ring.SetOptions(info.m_options);
    // A marquee ring shows no progress, so range, step and value of the description are passed
    // over. Otherwise the range goes in before the value that belongs to it.
    if (!info.m_options.marquee) {
        ring.SetRange(info.m_dblStart, info.m_dblFinish);
        ring.SetStep(info.m_dblStep);
        ring.SetValue(info.m_dblValue, 0, 0, FALSE);
    }
    ring.SetLabel(info.m_strText);
}

// Serves plain numbers, dates and digital clocks alike; the casts further down decide which of the
// settings apply.
void BuildNumericIndicator(CZynNumericIndicatorImpl& indicator, const CZynNumericIndicatorInfo& info)
{
    indicator.SetStyle(info.m_nStyle);
    indicator.SetDigitType(info.m_nDigitType);
    indicator.SetState(info.m_nState);
    indicator.SetColors(info.m_colors);
    indicator.m_colorStates.looks = info.m_colorStates.looks;
    // Auto size is taken over only along with a usable font; without one the indicator keeps both
    // of its own.
    if (IsSet(info.m_textFormat)) {
        indicator.SetTextFormat(info.m_textFormat);
        indicator.SetTextFormatAutoSize(info.m_bTextFormatAutoSize);
    }
    // Numbers from a description may be anything, so they are held in range: a width of 150
    // becomes 100, and -5 becomes 0.
    indicator.SetSeparatorWidth(std::clamp(info.m_nSeparatorWidth, 0, 100));
    indicator.SetInvisibleSegments(info.m_bInvisibleSegments);
    indicator.SetAlignHorz(info.m_nAlignHorz);
    indicator.SetAlignVert(info.m_nAlignVert);

    auto* dateTime = dynamic_cast<CZynNumericDateTimeIndicatorImpl*>(&indicator);
    auto* dateTimeInfo = dynamic_cast<const CZynNumericDateTimeIndicatorInfo*>(&info);
    // For a date or time, m_settings takes the place of format, cells, decimals and signs, which
    // are then not set at all.
    if (dateTime && dateTimeInfo) {
        dateTime->SetSettings(dateTimeInfo->m_settings);
    } else {
        indicator.SetFormat(info.m_nFormat);
        // At least one cell remains, even if the description says 0.
        indicator.SetCells(std::clamp(info.m_nCells, 1, 100));
        indicator.SetDecimals(std::clamp(info.m_nDecimals, 0, 20));
        indicator.SetSign(info.m_bSign);
        indicator.SetDecimalPoint(info.m_bDecimalPoint);
        indicator.SetLeadingZeros(info.m_bLeadingZeros);
    }
    auto* clock = dynamic_cast<CZynDigitalClock*>(&indicator);
    auto* clockInfo = dynamic_cast<const CZynDigitalClockInfo*>(&info);
    if (clock && clockInfo) {
        // The limit is applied while the number is still unsigned: 4000000000 becomes 60000, which
        // fits an int, whereas casting first could turn it negative.
        clock->SetAnimationTime(int(std::min(clockInfo->m_nAnimationTime, 60000u)));
        // COleDateTimeSpan counts in days, so an offset of 0.25 is six hours.
        clock->SetTimeOffset(COleDateTimeSpan(clockInfo->m_dblTimeOffset));
    } else {
        // A digital clock gets no value from the description; a date indicator that isn't a clock
        // does.
        indicator.SetIndicatorValue(info.m_dblValue, FALSE);
    }
}

}

CZynBaseVisualObject* CZynVisualContainerXMLBuilder::CreateGauge(CZynVisualElementInfo& info,
                                                                 CZynVisualContainer* container)
{
    CZynGaugeImpl* gauge = CreateByInfo(info);
    if (!gauge)
        return nullptr;
    AdoptDpi(*gauge, container);
    // The cast is sound because CreateByInfo returns an object only for infos of gauges; the null
    // check above has to stay before it.
    BuildGaugeFromInfo(gauge, static_cast<CZynGaugeInfo&>(info));
    return gauge;
}

void CZynVisualContainerXMLBuilder::BuildGaugeFromInfo(CZynGaugeImpl* gauge, CZynGaugeInfo& info)
{
    ConfigureElementBase(gauge, info);
    gauge->m_bInteractive = info.m_bInteractive;
    gauge->SetToolTip(info.m_strToolTip, info.m_strDescription);
    gauge->SetFrameSize(info.m_nFrameSize);
    gauge->SetCornerRadius(info.m_dblCornerRadius);
    gauge->m_effects = info.m_effects;

    const auto dial = [this](CZynCircularGaugeImpl& live, CZynCircularGaugeInfo& own) {
        BuildCircularGauge(live, own);
    };
    const auto shape = [this](CZynStaticGaugeImpl& live, CZynStaticGaugeInfo& own) { BuildStaticGauge(live, own); };
    // The || ends the chain at the first pair that fits. Clocks and knobs go through the dial
    // step, and lamps, texts, buttons, images, switches and frames through the static one, so
    // these steps sort out the finer kinds themselves.
    WhereBothAre<CZynCircularGaugeImpl, CZynCircularGaugeInfo>(*gauge, info, dial) ||
        WhereBothAre<CZynStaticGaugeImpl, CZynStaticGaugeInfo>(*gauge, info, shape) ||
        WhereBothAre<CZynLinearGaugeImpl, CZynLinearGaugeInfo>(*gauge, info, BuildLinearGauge) ||
        WhereBothAre<CZynNumericIndicatorImpl, CZynNumericIndicatorInfo>(*gauge, info, BuildNumericIndicator) ||
        WhereBothAre<CZynCircularProgressIndicatorImpl, CZynCircularProgressIndicatorInfo>(*gauge, info,
                                                                                           BuildProgressRing);
    // Fields such as m_effects are written directly, past any setter, so the gauge is marked dirty
    // once all is in.
    gauge->SetDirty(TRUE);
}

void CZynVisualContainerXMLBuilder::BuildCircularGauge(CZynCircularGaugeImpl& gauge, CZynCircularGaugeInfo& info)
{
    // One step serves plain dials, clocks and knobs. The order matters: scales come first, as
    // pointers, ranges and bars refer to them by index.
    auto* clock = dynamic_cast<CZynAnalogClock*>(&gauge);
    auto* clockInfo = dynamic_cast<CZynAnalogClockInfo*>(&info);
    auto* knob = dynamic_cast<CZynKnob*>(&gauge);

    gaugeparts::CopyColors(info, gauge);
    SetTextFormat(gauge, info.m_textFormat);
    gauge.SetCapSize(info.m_dblCapSize);
    if (!clock && !knob)
        gauge.SetShapeArea(info.m_bShapeArea, info.m_bShapeAreaBestFit);
    if (!knob) {
        gauge.m_bLabelsOutside = info.m_bLabelsOutside;
        gauge.m_bScaleOutsideFace = info.m_bScaleOutsideFace;
    }
    if (clock && clockInfo)
        clock->SetTimeOffset(COleDateTimeSpan(clockInfo->m_dblTimeOffset));
    BuildScales(gauge, info, [](const CZynGaugeScaleInfo& from, CZynCircularGaugeScale& to) {
        gaugeparts::CopyCircularScale(static_cast<const CZynCircularGaugeScaleInfo&>(from), to);
        // A closed scale runs a full turn clockwise whatever finish the description gives: a start
        // of 90 leads to a finish of -270.
        if (to.m_bClosed)
            to.m_dblFinishAngle = to.m_dblStartAngle - 360;
    });

    // Three pointers in the description mean hour, minute and second hand, two mean no second
    // hand. Done before the loop, so that GetPointer(i) finds the hands as they are to be.
    if (clock && clockInfo)
        clock->EnableSecondHand(info.m_pointers.size() == 3, clockInfo->m_bSmoothSeconds);
    for (int i = 0; i < int(info.m_pointers.size()); ++i) {
        if (knob) { // it has one
            SetPointer<CZynKnobPointer>(gauge, 0, static_cast<const CZynKnobPointerInfo&>(*info.m_pointers[0]));
            break;
        }
        const auto& pointer = static_cast<const CZynCircularGaugePointerInfo&>(*info.m_pointers[i]);
        if (!gauge.GetScale(pointer.m_nScale))
            continue;
        if (clock) { // the time moves its hands
            if (auto* hand = dynamic_cast<CZynCircularGaugePointer*>(gauge.GetPointer(i))) {
                // The value is put aside and restored, so that copying the looks can't move the
                // hand away from the time.
                const double time = hand->m_dblValue;
                gaugeparts::CopyPointer(pointer, *hand);
                hand->m_dblValue = time;
            }
            continue;
        }
        // The first pointer of the description fills the one the dial already has; later ones are
        // added.
        const int index = i == 0 ? 0 : gauge.AddPointer(CZynCircularGaugePointer(), pointer.m_nScale);
        SetPointer<CZynCircularGaugePointer>(gauge, index, pointer);
    }
    BuildRangesAndBars(gauge, info);

    for (int i = 0; i < int(info.m_subGauges.size()); ++i) {
        auto& subInfo = static_cast<CZynGaugeInfo&>(*info.m_subGauges[i]);
        // Going through the virtual CreateGauge lets a sub-gauge be a dial with sub-gauges of its
        // own, and lets a derived builder take part. An override must therefore return a
        // CZynGaugeImpl or null.
        auto* subGauge = static_cast<CZynGaugeImpl*>(CreateGauge(subInfo, nullptr));
        if (!subGauge)
            continue;
        // Created without a container, the sub-gauge gets the DPI of its dial before it is added.
        subGauge->m_nDpi = gauge.m_nDpi;
        gauge.AddSubGauge(subGauge, subInfo.m_nPosition, CZynSize(subInfo.m_rect.Width(), subInfo.m_rect.Height()),
                          CZynPoint(subInfo.m_ptOffset.x, subInfo.m_ptOffset.y));
        // The date index counts the entries of the description, so a sub-gauge that was skipped
        // doesn't shift it. One that isn't a numeric indicator leaves the clock with a null date
        // gauge.
        if (clock && clockInfo && i == clockInfo->m_nDateIndex)
            clock->m_pDateGauge = dynamic_cast<CZynNumericIndicatorImpl*>(subGauge);
    }
}

// --- Gauges without a scale

void CZynVisualContainerXMLBuilder::BuildStaticGauge(CZynStaticGaugeImpl& gauge, CZynStaticGaugeInfo& info)
{
    gauge.SetFillBrush(info.m_back.fill);
    gauge.SetOutlineBrush(info.m_back.outline);
    gauge.SetOpacity(info.m_dblOpacity);
    gauge.SetDrawFlags(info.m_dwDrawFlags);
    gauge.m_shapeStates.looks = info.m_backThemes;

    // These calls don't exclude one another, unlike the chain in BuildGaugeFromInfo: an object
    // that fits several pairs gets the settings of each.
    WhereBothAre<CZynColorIndicatorImpl, CZynColorIndicatorInfo>(gauge, info, [](auto& lamp, auto& own) {
        gaugeparts::CopyColors(own, lamp);
        // Comes after the colours are copied, so that it works from the new ones.
        lamp.UpdateFlashColors();
        lamp.m_nStyle = own.m_nStyle;
        lamp.m_bStretched = own.m_bStretched;
    });
    WhereBothAre<CZynTextGaugeImpl, CZynTextGaugeInfo>(gauge, info, [](auto& text, auto& own) {
        SetTextFormat(text, own.m_textFormat);
        text.SetColors(own.m_colors);
        text.m_bFillFromTheme = own.m_bFillFromTheme;
        text.m_colorStates.looks = own.m_colorStates.looks;
        text.SetText(own.m_strText);
        text.SetTrailingSign(own.m_strSign, own.m_dblSignRatio);
    });
    WhereBothAre<CZynPushButtonGaugeImpl, CZynPushButtonGaugeInfo>(gauge, info, [](auto& button, auto& own) {
        // A location outside the enumeration goes to the nearer end. The explicit int gives the
        // number and the enumerators one common type, which clamp needs.
        button.SetIconLocation(std::clamp<int>(own.m_nIconLocation, CZynPushButtonGaugeImpl::IconLeft,
                                               CZynPushButtonGaugeImpl::IconBelow));
        // The info must hold an effect for each of the LooksCount looks, as the index isn't
        // checked here.
        for (int look = 0; look < CZynTextGaugeImpl::LooksCount; ++look)
            button.SetShapeEffect(own.m_lookEffects[look], look);
    });
    WhereBothAre<CZynImageGaugeImpl, CZynImageGaugeInfo>(gauge, info, [this](auto& picture, auto& own) {
        picture.SetImageAlign(own.m_nAlignHorz, own.m_nAlignVert, own.m_bKeepAspectRatio);
        ConfigureImage(picture.m_picture, own.m_image);
    });
    WhereBothAre<CZynSwitchImpl, CZynSwitchInfo>(gauge, info, [](auto& toggle, auto& own) {
        toggle.SetColors(own.m_colors);
        toggle.m_colorStates.looks = own.m_colorStates.looks;
        toggle.SetStyle(own.m_nStyle);
        SetTextFormat(toggle, own.m_textFormat);
        toggle.SetOffLabel(own.m_strOffLabel);
        toggle.SetOnLabel(own.m_strOnLabel);
        toggle.SetDrawLabel(own.m_bDrawLabel);
        toggle.SetOn(own.m_bOn, FALSE);
        toggle.SetAnimationTime(std::min(own.m_nAnimationTime, 60000u));
    });
    WhereBothAre<CZynStaticFrameImpl, CZynStaticFrameInfo>(gauge, info, [](auto& frame, auto& own) {
        frame.SetStrokeStyle(own.m_strokeStyle);
        frame.SetFrameWidth(own.m_dblFrameWidth);
    });
}
