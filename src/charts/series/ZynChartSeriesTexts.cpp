/*
 * Builds the texts of a series and its data points (labels, table cells, display names and
 * tooltips), decides what the legend lists and finds what lies under the mouse. For labels, table
 * cells and tooltips the chart's callbacks come first, and text is made here only where they
 * decline. HitTest tries label, point and area in that order. All three pass through IsHitTestable
 * and, on a hit, fill the caller's optional hit record.
 */
#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/formulas/ZynChartBaseFormula.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartSeries.h"
#include "charts/shapes3d/ZynChartShape3D.h"
#include "core/TranslatedText.h"
#include "graphics/GeometryMath.h"
#include "resources/charts/Ids.h"

// --- Texts that the host gives

BOOL CZynChartSeries::SetDataPointText(int index, const CString& text)
{
    CZynChartDataPoint* point = GetDataPointAt(index);
    if (!point)
        return FALSE;
    point->m_strText = text;
    MarkChartDirty();
    return TRUE;
}

// An empty stored text counts as none: the result is FALSE and the caller's string keeps what it
// had.
BOOL CZynChartSeries::GetDataPointText(int index, CString& text)
{
    const CZynChartDataPoint* point = GetDataPointAt(index);
    if (!point || point->m_strText.IsEmpty())
        return FALSE;
    text = point->m_strText;
    return TRUE;
}

CString CZynChartSeries::GetDataPointCategoryName(int index)
{
    const CZynChartDataPoint* point = GetDataPointAt(index);
    return point ? point->GetCategoryName() : CString();
}

BOOL CZynChartSeries::SetDataPointCategoryName(const CString& name, int index)
{
    CZynChartDataPoint* point = GetDataPointAt(index);
    if (!point)
        return FALSE;
    point->SetCategoryName(name);
    UpdateAxisCategoryNames();
    MarkChartDirty();
    return TRUE;
}

// --- Texts made of the values

BOOL CZynChartSeries::GetDataPointLabelText(int index, DWORD flags, CString& text)
{
    // The host is asked before the checks below, so it sees the flags as passed, even 0, and an
    // index that may have no point. The parts below are appended to text, so whatever the caller
    // left in it stays in front.
    if (m_pChart && m_pChart->OnGetDataPointLabelText(text, this, index, flags))
        return TRUE;
    const CZynChartDataPoint* point = GetDataPointAt(index);
    if (!m_pXAxis || !point)
        return FALSE;
    if (flags == 0)
        flags = ZYN_LABEL_Y_VALUE;
    const CZynChartDataLabelOptions& options = GetDataPointFormat(index, FALSE)->m_dataLabelFormat.m_options;
    const CString category = point->GetCategoryName();
    const auto format = [&](const CZynChartValue& value) {
        return FormatChartNumber(value.m_dblValue, options.m_strValueFormat);
    };

    CString number;
    number.Format(u"%d", index + 1);
    // The number counts from 1. For index 4 it is a bare "5" when asked for alone, and the prefix
    // "5: " when other parts follow. The prefix does not go through add, so no separator comes
    // after it.
    if (flags == ZYN_LABEL_POINT_NUMBER) {
        text += number;
        return TRUE;
    }
    if (flags & ZYN_LABEL_POINT_NUMBER)
        text += number + u": ";
    BOOL first = TRUE;
    // The separator is written before a part, and only once another part stands. Empty parts are
    // dropped first, so an unnamed series with category "May", value 3 and separator ", " gives
    // "May, 3" with no stray comma.
    const auto add = [&](const CString& part) {
        if (part.IsEmpty())
            return;
        if (!first)
            text += options.m_strSeparator;
        text += part;
        first = FALSE;
    };
    if (flags & ZYN_LABEL_SERIES_NAME) {
        CString name;
        GetName(name);
        add(name);
    }
    if (flags & ZYN_LABEL_CATEGORY) {
        CString name = category;
        // On an axis of numbers or dates it is the point's own.
        const BOOL hasPlace = m_pXAxis->IsNumeric() && GetChartImpl() && GetChartImpl()->HasAxes();
        // The stored x counts only where the axis is numeric and the renderer has axes; elsewhere
        // it is left empty and the position stands in for it.
        const CZynChartValue x = hasPlace ? point->GetValue(ZYN_CHART_VALUE_X) : CZynChartValue();
        // The point's own name wins. Otherwise an indexed axis is given the index from 0, and
        // other axes the x value or, without one, the position from 1: for index 2 that is 2 or 3.
        if (name.IsEmpty())
            m_pXAxis->FormatAxisValue(m_pXAxis->IsIndexedMode() ? index : x.IsEmpty() ? index + 1 : x.m_dblValue, name);
        add(name);
    }
    if (flags & ZYN_LABEL_X_VALUE) {
        const CZynChartValue x = GetDataPointValue(index, ZYN_CHART_VALUE_X);
        // The point's number stands in for a missing x. On a date axis it is cleared first,
        // because the axis is handed the same string to fill.
        CString part = number;
        if (!x.IsEmpty() && m_pXAxis->dateValues)
            m_pXAxis->FormatAxisValue(x.m_dblValue, part = CString());
        else if (!x.IsEmpty())
            part = format(x);
        add(part);
    }
    if (flags & ZYN_LABEL_Y_VALUE)
        add(format(GetDataPointValue(index, ZYN_CHART_VALUE_Y)));
    if (flags & ZYN_LABEL_PERCENT) {
        const CZynChartValue percent = GetDataPointValue(index, ZYN_CHART_VALUE_X);
        // The value is not scaled: 12.5 is written as "12.5%". A missing value still gives a part,
        // "0%".
        CString part = u"0%";
        if (!percent.IsEmpty())
            part = FormatChartNumber(percent.m_dblValue, u"%.1f%%");
        add(part);
    }
    if (const CZynChartValue y1 = GetDataPointValue(index, ZYN_CHART_VALUE_Y1);
        (flags & ZYN_LABEL_Y1_VALUE) && !y1.IsEmpty())
        add(format(y1));
    return TRUE;
}

void CZynChartSeries::GetDataPointDisplayName(int index, CString& text)
{
    // The series name remains only when there is no such point; for an existing point the next
    // assignment replaces it, even with an empty string.
    GetName(text);
    const CZynChartDataPoint* point = GetDataPointAt(index);
    if (!point)
        return;
    text = point->m_strDisplayName;
    if (!text.IsEmpty())
        return;
    // The flag is up just while the label text is built, so that code running inside, the host's
    // callback included, can tell the two uses apart. Both lines must stay around the call. Text
    // is empty at this point, which matters because the label is appended to it.
    m_bBuildingDisplayName = TRUE;
    GetDataPointLabelText(index, m_format.m_nLabelContent ? m_format.m_nLabelContent : GetDefaultLabelContent(), text);
    m_bBuildingDisplayName = FALSE;
}

BOOL CZynChartSeries::GetDataPointTableText(int index, CString& text, int decimals)
{
    enum { Value = 1, Number = 2 };
    if (m_pChart && m_pChart->OnGetDataPointTableText(text, this, index, decimals))
        return TRUE;
    const CZynChartDataPoint* point = GetDataPointAt(index);
    if (!point)
        return FALSE;
    const CZynChartTableTextOptions& options = GetDataPointFormat(index, FALSE)->m_tableTextOptions;
    // For index 4, content 2 gives "5" and ends below, content 3 gives "5: " with the value after
    // it, and content 0 or 1 gives the value alone.
    if (options.m_nContent & Number) {
        CString number;
        number.Format(options.m_nContent == Number ? u"%d" : u"%d: ", index + 1);
        text += number;
    }
    if (options.m_nContent && !(options.m_nContent & Value))
        return TRUE;
    const CZynChartValue y = point->GetValue(ZYN_CHART_VALUE_Y);
    // An ignored empty value adds nothing, yet the result is still TRUE. A negative decimals means
    // no rounding. Rounding comes before the format, which still sets the digits shown: 2.36 with
    // one decimal goes to the format as 2.4.
    if (!y.IsEmpty() || !m_bIgnoreEmptyValues)
        text += FormatChartNumber(decimals < 0 ? y.m_dblValue : RoundToDecimals(y.m_dblValue, decimals),
                                  options.m_strFormat);
    return TRUE;
}

BOOL CZynChartSeries::GetDataPointTooltip(int index, CString& title, CString& text)
{
    if (!m_pXAxis || !m_pYAxis)
        return TRUE;
    // The title falls back from the host's text to the series name, then to the default name.
    if (!m_pChart || !m_pChart->OnGetDataPointTooltipTitle(title, this, index)) {
        GetName(title);
        if (title.IsEmpty())
            title = m_strDefaultName;
    }
    // A negative index asks for the series as a whole: it has a title but no text, and succeeds
    // only if that title is not empty.
    if (index < 0)
        return !title.IsEmpty();
    const CZynChartValueArray values = GetDataPointValues(index);
    const CZynChartValue x = GetValueAt(values, ZYN_CHART_VALUE_X), y = GetValueAt(values, ZYN_CHART_VALUE_Y);
    // Without y there is nothing to describe, so the title stands alone and the host is not asked
    // for a text.
    if (y.IsEmpty())
        return TRUE;
    CString xText, yText;
    m_pXAxis->FormatAxisValue(m_pXAxis->IsIndexedMode() ? index : x.IsEmpty() ? index + 1 : x.m_dblValue, xText);
    m_pYAxis->FormatAxisValue(y.m_dblValue, yText);
    // The host gets both values already formatted by their axes, so it can reuse them in its own
    // text.
    if (m_pChart && m_pChart->OnGetDataPointTooltip(text, this, index, m_pXAxis, m_pYAxis, xText, yText))
        return TRUE;

    CString third;
    UINT id = IDS_ZYN_CHART_TIP;
    if (m_chartType == ZYN_CHART_TYPE_RANGE || m_chartCategory == ZYN_CHART_BUBBLE) {
        // Without a size the plain two-value tip is kept.
        if (const CZynChartValue size = GetValueAt(values, ZYN_CHART_VALUE_Y1); !size.IsEmpty()) {
            id = IDS_ZYN_CHART_TIP_SIZE;
            m_pYAxis->FormatAxisValue(size.m_dblValue, third);
        }
    } else if (m_chartCategory == ZYN_CHART_SURFACE_3D) {
        const CZynChartValue z = GetValueAt(values, ZYN_CHART_VALUE_Z);
        if (z.IsEmpty())
            return TRUE;
        id = IDS_ZYN_CHART_TIP_Z;
        if (m_pZAxis)
            m_pZAxis->FormatAxisValue(z.m_dblValue, third);
    }
    // All three texts are passed whichever string was loaded, since printf-style formatting
    // ignores surplus arguments. The casts are needed because a variable argument list must get
    // plain pointers, not string objects.
    text.Format(LoadTranslatedText(id), LPCTSTR(xText), LPCTSTR(yText), LPCTSTR(third));
    return TRUE;
}

// --- Legend

BOOL CZynChartSeries::IsInLegend()
{
    // m_bInLegend is required in every case; the other flag only lets a hidden series keep its
    // entry.
    const auto isShown = [](const CZynChartSeries& series) {
        return (series.m_bVisible || series.m_bInLegendWhenHidden) && series.m_bInLegend;
    };
    if (!isShown(*this))
        return FALSE;
    if (!StartsNewColorGroup() || !m_pChart)
        return TRUE;
    // Slices of several series have the same colours: the first series in view names them, or one that has more.
    CZynChartSeries* naming = nullptr;
    // A later series takes over only with strictly more entries, so among counts 4, 6 and 6 the
    // second one names the colours. If the first shown series starts no new group, nothing
    // replaces it and the series asking gets FALSE.
    for (CZynChartSeries* series : m_pChart->GetAllSeries())
        if (isShown(*series) && (!naming || (naming->StartsNewColorGroup() && series->StartsNewColorGroup() &&
                                             series->GetLegendEntryCount() > naming->GetLegendEntryCount())))
            naming = series;
    return naming == this;
}

int CZynChartSeries::GetLegendEntryCount()
{
    const BOOL isCurve = m_pFormula && m_pFormula->IsContinuous();
    // Hidden and empty points are counted too; IsDataPointVisible is what tells them apart.
    return isCurve || !m_bLegendPerPoint ? 1 : GetDataPointCount();
}

BOOL CZynChartSeries::IsDataPointVisible(int index)
{
    // A continuous curve has a single legend entry, and index 0 stands for it.
    if (m_pFormula && m_pFormula->IsContinuous())
        return index == 0;
    const CZynChartDataPoint* point = GetDataPointAt(index);
    return point && m_bLegendPerPoint && point->m_bVisible &&
           (!point->GetValue(ZYN_CHART_VALUE_Y).IsEmpty() || !m_bIgnoreEmptyValues);
}

// --- Hit tests

BOOL CZynChartSeries::IsHitTestable(const CZynPoint& point, BOOL inAxes)
{
    // Callers rely on TRUE to mean that both the chart and the renderer exist, and use them
    // without another check.
    if (!m_pChart || !m_bVisible || !GetChartImpl())
        return FALSE;
    if (!inAxes)
        return TRUE;
    const CZynRect area = GetAxesRect();
    // The sides are sorted because the rectangle may be reversed. Points on an edge count as
    // inside.
    return point.x >= std::min(area.left, area.right) && point.x <= std::max(area.left, area.right) &&
           point.y >= std::min(area.top, area.bottom) && point.y <= std::max(area.top, area.bottom);
}

// Of those that are drawn; in a long line only few are near the mouse.
std::pair<int, int> CZynChartSeries::GetPointsNear(const CZynPoint& point)
{
    const int first = GetFirstDrawnPoint(), last = GetLastDrawnPoint();
    const PointGroups* groups = GetPointGroups();
    const BOOL isIndexed = m_pXAxis && m_pXAxis->IsIndexedMode();
    // Narrowing needs either an indexed axis or x values that rise, since FindX searches by order.
    // Otherwise the whole drawn range is returned.
    if (!groups || !m_pXAxis || (!isIndexed && !groups->IsRising()))
        return {first, last};
    const CZynChartMarkerFormat& marker = m_format.m_markerFormat;
    const CZynSize around = m_pChart->GetHitTolerance(TRUE);
    // The widest of tolerance, scaled marker and outline decides, plus 1 for rounding: a tolerance
    // of 4, a marker of 10 and an outline of 2 give 11. Too small a reach would miss points whose
    // marker is still under the mouse.
    const double reach =
        1 + std::max({around.cx, around.cy, marker.m_nMarkerSize * GetLargerRatio(marker.m_szScaleRatio),
                      m_format.m_seriesFormat.m_outlineFormat.GetScaledWidth()});
    // Two opposite corners are converted and then sorted, so the result holds for an axis that
    // runs in either direction, across or upwards.
    const auto [low, high] = std::minmax({m_pXAxis->PointToValue(point - CZynPoint(reach, reach)),
                                          m_pXAxis->PointToValue(point + CZynPoint(reach, reach))});
    // Indexes are rounded outwards: 3.4 to 5.2 becomes 3 to 6.
    const int from = isIndexed ? ClampToInt(std::floor(low)) : groups->FindX(low);
    const int to = isIndexed ? ClampToInt(std::ceil(high)) : groups->FindX(high);
    // Both ends are inclusive. Far from the drawn points the first may exceed the last, and the
    // caller's loop then does not run.
    return {std::max(first, from), std::min(last, to)};
}

// The hit record may be null when the caller only wants a yes or no.
static void Report(CZynChartHitInfo* hit, int index, DWORD kind)
{
    if (!hit)
        return;
    hit->m_nIndex2 = index;
    hit->m_nHitKind = kind;
}

BOOL CZynChartSeries::HitTest(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask)
{
    return ((mask & ZynChartHitDataLabel) && HitTestDataLabel(point, hit)) ||
           ((mask & ZynChartHitDataPoint) && HitTestDataPoint(point, hit)) ||
           ((mask & ZynChartHitSeries) && HitTestSeriesArea(point, hit));
}

BOOL CZynChartSeries::HitTestDataLabel(const CZynPoint& point, CZynChartHitInfo* hit)
{
    if (!IsHitTestable(point, m_pChart && !m_pChart->IsChart3D() && GetChartImpl() && GetChartImpl()->HasAxes()))
        return FALSE;
    // With labels off for the series, single points may still have looks of their own, so the
    // search goes on for those.
    if (!m_format.m_dataLabelFormat.m_options.m_bShown && !HasPointLooks())
        return FALSE;
    // Going backwards lets the later point win where labels overlap.
    for (int i = GetLastDrawnPoint(), first = GetFirstDrawnPoint(); i >= first; --i)
        if (GetChartImpl()->HitTestDataLabel(point, this, i)) {
            Report(hit, i, ZynChartHitDataLabel);
            return TRUE;
        }
    return FALSE;
}

BOOL CZynChartSeries::HitTestDataPoint(const CZynPoint& point, CZynChartHitInfo* hit)
{
    if (m_pChart && m_pChart->IsChart3D()) {
        if (!IsHitTestable(point, FALSE))
            return FALSE;
        // Faces are in the order of drawing, so the last one that is hit lies in front.
        const CZynBaseChartImpl* renderer = m_pChart->GetFirstChartImpl();
        // The counter follows the list position, so it ends as the face's index from the head: of
        // 10 faces the tail is 9.
        int face = renderer ? int(renderer->GetFaces().GetCount()) : 0;
        for (POSITION position = face ? renderer->GetFaces().GetTailPosition() : nullptr; position;) {
            --face;
            CZynChartShape3D* shape = nullptr;
            // Faces that are missed, invisible or tied to no data point are passed over, and the
            // search goes on behind them.
            if (!static_cast<CZynChartSide3D*>(renderer->GetFaces().GetPrev(position))->HitTest(point, shape) ||
                !shape || !shape->m_bVisible || shape->m_nDataPoint < 0)
                continue;
            // A point of another series lies in front here and covers this one, so faces further
            // back must not be tried.
            if (shape->m_pSeries != this)
                return FALSE;
            Report(hit, shape->m_nDataPoint, ZynChartHitDataPoint);
            if (hit)
                hit->m_nShapeIndex = face;
            return TRUE;
        }
        return FALSE;
    }
    if (!IsHitTestable(point, GetChartImpl() && GetChartImpl()->HasAxes()))
        return FALSE;
    // The one in front, or, where they stand closer than a hand can aim, the nearest.
    const auto [first, last] = GetPointsNear(point);
    int nearest = -1;
    double distance = 0;
    // The loop ends early once a hit has distance 0, as no other point can be nearer.
    for (int i = last; i >= first && (nearest < 0 || distance > 0); --i) {
        if (!GetChartImpl()->HitTestDataPoint(point, this, i))
            continue;
        CZynRect place = GetDataPointScreenRect(i);
        // std::clamp requires the lower bound not to exceed the upper one, so the rectangle must
        // be normalized first.
        place.NormalizeRect();
        // Distance is measured to the nearest spot of the rectangle and is 0 inside it. With sides
        // at 10 and 20, a mouse at x 25 and level with it is 5 away.
        const double away = point.DistanceTo(
            {std::clamp(point.x, place.left, place.right), std::clamp(point.y, place.top, place.bottom)});
        // Strictly less, so a tie stays with the higher index, which was met first.
        if (nearest < 0 || away < distance) {
            nearest = i;
            distance = away;
        }
    }
    if (nearest < 0)
        return FALSE;
    Report(hit, nearest, ZynChartHitDataPoint);
    return TRUE;
}

BOOL CZynChartSeries::HitTestSeriesArea(const CZynPoint& point, CZynChartHitInfo* hit)
{
    if (!m_pChart || m_pChart->IsChart3D() || !IsHitTestable(point, GetChartImpl() && GetChartImpl()->HasAxes()) ||
        !GetChartImpl()->HitTestSeries(point, this))
        return FALSE;
    // Only the kind is set, since an area hit belongs to no single point; the index in the record
    // stays as it was.
    if (hit)
        hit->m_nHitKind = ZynChartHitSeries;
    return TRUE;
}
