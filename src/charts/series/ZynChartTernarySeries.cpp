/*
 * Plots points made of three amounts, placed by a ternary axis and described by the share of each
 * amount in their sum. AddComponents stores the raw amounts, OnCalcScreenPoints passes them to the
 * axis held as m_pXAxis, and the label and tooltip code turns them into text through
 * GetComponentPercent and FormatPercent. The Components table fixes the order of the three value
 * indices for these steps. Shares are worked out on demand, so changed amounts need no extra
 * update.
 */
#include "charts/series/ZynChartTernarySeries.h"

#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartTernaryAxis.h"
#include "core/TranslatedText.h"
#include "resources/charts/Ids.h"

IMPLEMENT_DYNCREATE(CZynChartTernarySeries, CZynChartLineSeries)

CZynChartTernarySeries::CZynChartTernarySeries()
{
    CommonInit();
}

CZynChartTernarySeries::CZynChartTernarySeries(CZynChartVisualObject* chart)
    : CZynChartLineSeries(chart, ZYN_CHART_LINE, ZYN_CHART_TYPE_DEFAULT)
{
    CommonInit();
}

void CZynChartTernarySeries::CommonInit()
{
    // Runs after the base constructor, so these settings replace what that one chose. Points
    // appear as markers with no curve between them.
    m_chartCategory = ZYN_CHART_TERNARY;
    m_chartType = ZYN_CHART_TYPE_SIMPLE;
    m_bColorEachPoint = m_bLegendPerPoint = TRUE;
    m_bClosedShape = TRUE;
    m_format.m_nShowLine = ZynCurveNone;
    m_format.m_markerFormat.m_bShowMarker = TRUE;
    m_format.m_nLabelContent = 0;
}

void CZynChartTernarySeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartLineSeries::CopyFrom(source);
    const auto* ternary = DYNAMIC_DOWNCAST(CZynChartTernarySeries, &source);
    // A source of another class has no tooltip setting to give, so the current one stays and just
    // the base part is copied.
    if (!ternary)
        return;
    m_bPercentTooltip = ternary->m_bPercentTooltip;
}

void CZynChartTernarySeries::BindDefaultAxes(BOOL)
{
    // The order matters: GetScreenPointForValues places points through m_pXAxis, and the tooltip
    // pairs the X, Y and Z axes with the first, second and third component.
    if (m_pChart)
        SetRelatedAxes(m_pChart->GetChartAxis(ZynAxisTernaryA), m_pChart->GetChartAxis(ZynAxisTernaryB),
                       m_pChart->GetChartAxis(ZynAxisTernaryC));
}

// --- Components

static constexpr int Components[] = {ZYN_CHART_VALUE_Y, ZYN_CHART_VALUE_Y1, ZYN_CHART_VALUE_Y2};

int CZynChartTernarySeries::AddComponents(double a, double b, double c, const CString& name)
{
    // The amounts are kept as given and need not add up to 1 or 100.
    CZynChartDataPoint point;
    point.SetValue(a, ZYN_CHART_VALUE_Y);
    point.SetValue(b, ZYN_CHART_VALUE_Y1);
    point.SetValue(c, ZYN_CHART_VALUE_Y2);
    point.SetCategoryName(name);
    return AddDataPoint(point);
}

double CZynChartTernarySeries::GetComponentPercent(int index, int valueIndex)
{
    // Absolute values keep a negative amount from shrinking the sum or giving a negative share:
    // -1, 1 and 2 sum to 4 and give 25, 25 and 50. A sum of 0 gives 0 instead of a division by
    // zero.
    double sum = 0;
    for (int component : Components)
        sum += std::abs(GetDataPointValue(index, component).m_dblValue);
    return sum == 0 ? 0 : 100 * std::abs(GetDataPointValue(index, valueIndex).m_dblValue) / sum;
}

void CZynChartTernarySeries::UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index)
{
    // NaN and infinity would spoil the range for good, so they are left out, as are empty values
    // when the series ignores them.
    if (std::isfinite(value.m_dblValue) && !(value.IsEmpty() && m_bIgnoreEmptyValues))
        WidenRange(value.m_dblValue, valueIndex, index);
}

// --- Places on the screen

CZynPoint CZynChartTernarySeries::GetScreenPointForValues(const CZynChartValueArray& values, int)
{
    // With another kind of axis, or none, the result is a default point, not an error.
    const auto* axis = DYNAMIC_DOWNCAST(CZynChartTernaryAxis, m_pXAxis);
    return axis ? axis->ComponentsToPoint(values) : CZynPoint();
}

void CZynChartTernarySeries::OnCalcScreenPoints(CZynGraphicsManager*, const CZynRect&)
{
    for (int i = 0; i < GetDataPointCount(); ++i) {
        CZynChartDataPoint* point = GetDataPointAt(i);
        if (!point)
            continue;
        // Old places go first, so a point skipped below as empty keeps none from an earlier
        // layout.
        point->m_arScreenPoints.RemoveAll();
        // Starting from the setting means that a point counts as empty only if empty values are
        // ignored and all three components are empty. One filled component is enough to place it.
        BOOL isEmpty = m_bIgnoreEmptyValues;
        for (int component : Components)
            isEmpty = isEmpty && point->GetValue(component).IsEmpty();
        if (!isEmpty)
            SetDataPointScreenPoint(i, 0, GetScreenPointForValues(point->GetShownValues(), i));
    }
}

// --- Texts

static CString FormatPercent(double percent)
{
    // Two decimals are kept and the doubled sign prints one percent sign. Three equal amounts show
    // as 33.33% each, so the printed shares may not add up to 100.
    CString text;
    text.Format(u"%.2f%%", percent);
    return text;
}

int CZynChartTernarySeries::GetDefaultLabelContent()
{
    return ZYN_LABEL_CATEGORY | ZYN_LABEL_PERCENT | ZYN_LABEL_B_PERCENT | ZYN_LABEL_C_PERCENT;
}

BOOL CZynChartTernarySeries::GetDataPointLabelText(int index, DWORD flags, CString& text)
{
    // The chart may supply the whole text itself; then nothing below is added to it.
    if (m_pChart && m_pChart->OnGetDataPointLabelText(text, this, index, flags))
        return TRUE;
    const CZynChartSeriesFormat* format = GetDataPointFormat(index, FALSE);
    if (!format)
        return FALSE;
    // A mask of 0 stands for the default content, not for an empty label.
    if (flags == 0)
        flags = GetDefaultLabelContent();
    const CZynChartDataLabelOptions& options = format->m_dataLabelFormat.m_options;
    // Puts the separator between parts but not before the first, and drops empty parts so that no
    // separators double up. Text already passed in by the caller counts as a first part.
    const auto add = [&](const CString& part) {
        if (part.IsEmpty())
            return;
        if (!text.IsEmpty())
            text += options.m_strSeparator;
        text += part;
    };
    if (flags & ZYN_LABEL_SERIES_NAME) {
        CString name;
        GetName(name);
        add(name);
    }
    if (flags & ZYN_LABEL_CATEGORY)
        add(GetDataPointCategoryName(index));
    struct Part {
        DWORD value, percent;
        int component;
    };
    // Value and share of one component stay side by side, in component order. For amounts 2, 3 and
    // 5 the first component adds its value 2, then 20.00%, if both flags are set.
    for (const Part& part : {Part{ZYN_LABEL_Y_VALUE, ZYN_LABEL_PERCENT, ZYN_CHART_VALUE_Y},
                             Part{ZYN_LABEL_B_VALUE, ZYN_LABEL_B_PERCENT, ZYN_CHART_VALUE_Y1},
                             Part{ZYN_LABEL_C_VALUE, ZYN_LABEL_C_PERCENT, ZYN_CHART_VALUE_Y2}}) {
        if (flags & part.value)
            add(FormatChartNumber(GetDataPointValue(index, part.component).m_dblValue, options.m_strValueFormat));
        if (flags & part.percent)
            add(FormatPercent(GetComponentPercent(index, part.component)));
    }
    return TRUE;
}

BOOL CZynChartTernarySeries::GetDataPointTooltip(int index, CString& title, CString& text)
{
    // The text names all three axes, so a missing one means no tooltip.
    const CZynChartAxis* axes[] = {m_pXAxis, m_pYAxis, m_pZAxis};
    if (!axes[0] || !axes[1] || !axes[2])
        return FALSE;
    if (!m_pChart || !m_pChart->OnGetDataPointTooltipTitle(title, this, index)) {
        GetName(title);
        if (title.IsEmpty())
            title = m_strDefaultName;
    }
    // A negative index asks about the series as a whole, for which the title is enough.
    if (index < 0)
        return !title.IsEmpty();
    CString parts[3];
    for (int i = 0; i < 3; ++i)
        parts[i] = m_bPercentTooltip ? FormatPercent(GetComponentPercent(index, Components[i]))
                                     : FormatChartNumber(GetDataPointValue(index, Components[i]).m_dblValue,
                                                         m_format.m_dataLabelFormat.m_options.m_strValueFormat);
    // The translated text takes six strings, title and amount by turns. The casts are needed
    // because a variable argument list would not convert the strings to pointers itself.
    text.Format(LoadTranslatedText(IDS_ZYN_CHART_TIP_TERNARY), LPCTSTR(axes[0]->titleText), LPCTSTR(parts[0]),
                LPCTSTR(axes[1]->titleText), LPCTSTR(parts[1]), LPCTSTR(axes[2]->titleText), LPCTSTR(parts[2]));
    return TRUE;
}
