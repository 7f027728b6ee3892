// What the labels say, and how large they are.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ScaleWalk.h"
#include "charts/series/ZynChartSeries.h"

CString CZynChartAxis::GetDisplayFormat(double value)
{
    // A format that doesn't suit a real number is replaced by a general one with nine digits.
    if (!valueFormat.IsEmpty())
        return platform::IsNumberFormat(valueFormat, platform::NumberFormat::Real) ? valueFormat : CString(u"%.9G");
    // Zero has to leave here, because the logarithms below have no value for it.
    if (!rangeComputed || majorUnit == 0 || value == 0)
        return u"%.f";
    // With 3e9 and a unit of 5e8 the magnitudes are about 9.5 and 8.7, close enough for three
    // digits. With a unit of 1e6 the whole parts differ by 3, and nine digits keep neighbours
    // apart.
    const double magnitude = std::log10(std::abs(value)), unitMagnitude = std::log10(std::abs(majorUnit));
    // Large numbers are shortened, but neighbours stay apart.
    if (std::abs(magnitude) >= 8 && std::floor(magnitude) - std::floor(unitMagnitude) < 3 &&
        std::abs(std::abs(magnitude) - std::abs(unitMagnitude)) < 6)
        return u"%.3G";
    return magnitude == 0 ? u"%.f" : u"%.9G";
}

void CZynChartAxis::FormatValue(double value, CString& text)
{
    text = FormatChartNumber(value, GetDisplayFormat(value));
}

void CZynChartAxis::FormatAxisValue(double value, CString& text)
{
    text.Empty();
    // Here the value is the index of a point, and the X value of that point is what gets named. If
    // that is 0 the text stays empty.
    if (IsIndexedMode() && indexSeries->HasXValues()) {
        value = indexSeries->GetDataPointValue(ClampToInt(value), ZYN_CHART_VALUE_X).m_dblValue;
        if (value == 0)
            return;
    }
    if (dateValues) {
        if (value != 0) {
            const COleDateTime date(value);
            text = valueFormat.IsEmpty() ? date.Format(LOCALE_NOUSEROVERRIDE, LOCALE_USER_DEFAULT)
                                         : date.Format(valueFormat);
        }
        return;
    }
    if (labelDivisor != 0)
        value /= labelDivisor;

    // On a logarithmic axis tiny values are real and keep two digits. Elsewhere 1e-17 with a unit
    // of 5 becomes 0; within a segment its own unit is the measure.
    if (std::abs(value) < GetValueTolerance() && majorUnit > 0) {
        if (IsLogScale()) {
            text.Format(u"%.2G", value);
            return;
        }
        double unit = majorUnit;
        const CZynChartAxisSegment* segment = nullptr;
        if (HasScaleBreaks() && FindSegmentByValue(value, segment) && segment->majorUnit != 0)
            unit = segment->majorUnit;
        // What is left of a computation that should have given 0.
        if (std::abs(value) < unit)
            value = 0;
    }
    FormatValue(value, text);
}

// The chart may supply the size itself; next come the fixed size, taken without padding, the
// sample text and, last, the measuring of every label on the walk.
void CZynChartAxis::CalcMaxLabelSize(CZynGraphicsManager* manager)
{
    largestLabelSize = {};
    if (!manager || !ownerChart || !IsAxisVisible() || !CanShowLabels() ||
        (labelPlacement == LabelsNone && !labelsForcedLow))
        return;
    if (ownerChart->OnCalcAxisLabelsMaxSize(this, largestLabelSize) || majorUnit == 0)
        return;
    if (fixedLabelSize != CZynSize()) {
        largestLabelSize = fixedLabelSize;
        return;
    }

    CZynTextFormat& format = labelStyle.m_textFormat;
    CZynSize largest;
    const auto add = [&largest](const CZynSize& size) {
        largest.cx = std::max(largest.cx, size.cx);
        largest.cy = std::max(largest.cy, size.cy);
    };
    if (!labelSizeSample.IsEmpty()) {
        largest = ownerChart->OnGetTextSize(manager, labelSizeSample, format);
        const double outline = labelStyle.m_outlineFormat.GetScaledWidth();
        largest.cx += outline;
        largest.cy += outline;
    } else {
        // Measuring rotated labels changes the angle in the shared text format, so it is put back
        // after the walk.
        const double angle = format.GetDrawingAngle();
        CString text;
        for (ScaleWalk walk(*this); walk.Next();) {
            FormatAxisValue(walk.value, text);
            if (text.IsEmpty())
                continue;
            if (HasRotatedLabels())
                format.SetDrawingAngle(GetDrawingAngle(walk.value));
            add(ownerChart->GetAxisLabelSize(manager, this, walk.value, text, format));
        }
        format.SetDrawingAngle(angle);
    }
    const CZynSize padding = labelStyle.GetContentPadding();
    largestLabelSize = {largest.cx + 2 * padding.cx, largest.cy + 2 * padding.cy};
}

// --- Thumbnails

void CZynChartAxis::SetThumbnailMode(BOOL on, double fontScale)
{
    // The flag also halves the tick marks, see GetMajorTickLength.
    thumbnailMode = on;
    labelStyle.SetThumbnailMode(on, fontScale);
    titleStyle.SetThumbnailMode(on, fontScale);
    labelStyle.m_szContentPadding = {2, on ? 0.0 : 2.0};
}
