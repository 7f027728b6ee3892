/*
 * Lays out the depth axis of a chart, which has either one row for each series or stack, or a
 * range of numbers. CalcMinMaxValues chooses between these, counts the rows and makes room for
 * them, and FormatAxisValue turns a row's number back into the name of its series. A chart with a
 * single row gets a plain range from 0 to 1, no label size and no visible axis.
 */
#include "charts/axes/ZynChartAxisZ.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSeries.h"

// Not CZynChartAxisX: see the header.
IMPLEMENT_DYNCREATE(CZynChartAxisZ, CZynChartAxis)

CZynChartAxisZ::CZynChartAxisZ() = default;

CZynChartAxisZ::CZynChartAxisZ(int id, int position, CZynChartVisualObject* chart) : CZynChartAxisX(id, position, chart)
{
    CZynChartAxisZ::CommonInit();
}

void CZynChartAxisZ::CommonInit()
{
    crossingMode = CrossAtDefaultSide;
    seriesNameLabels = TRUE;
}

CZynChartAxis* CZynChartAxisZ::GetPerpendicularAxis()
{
    if (perpendicularOverride)
        return perpendicularOverride;
    return ownerChart ? ownerChart->GetChartAxis(side == SideDepthFar ? ZynAxisSecondaryY : ZynAxisY) : nullptr;
}

BOOL CZynChartAxisZ::IsAxisVisible()
{
    // The order matters: ownerChart is used only once IsChart3D has passed.
    return IsChart3D() && !ownerChart->IsSingleRow3D() && CZynChartAxisX::IsAxisVisible();
}

void CZynChartAxisZ::CalcMaxLabelSize(CZynGraphicsManager* manager)
{
    // Emptied first, so that a single row leaves no size from an earlier layout behind.
    largestLabelSize = {};
    if (ownerChart && !ownerChart->IsSingleRow3D())
        CZynChartAxis::CalcMaxLabelSize(manager);
}

BOOL CZynChartAxisZ::CalcMinMaxValues()
{
    // One row needs no data: the range is one unit deep, except for ends that are already fixed.
    if (!ownerChart || ownerChart->IsSingleRow3D()) {
        if (!minFixed)
            rangeMin = 0;
        if (!maxFixed)
            rangeMax = 1;
        unitCountLimit = 1;
        numericValues = formulaSeriesOnly = FALSE;
        return TRUE;
    }

    UpdateValueMode();
    const BOOL isNumeric = IsNumeric();
    // A neutral start before the base class looks at the data: rows count from 1, numbers start at
    // 0.
    if (!IsFixedDisplayRange()) {
        if (!minFixed)
            rangeMin = isNumeric ? 0 : 1;
        if (!maxFixed)
            rangeMax = isNumeric ? 0 : 1;
    }
    // The base class stands first in the condition, so it runs for fixed ranges too.
    if (CZynChartAxis::CalcMinMaxValues() && !IsFixedDisplayRange() && !isNumeric && !minFixed)
        rangeMin = std::min(rangeMin, 1.0);

    // A row for each series, or for each stack.
    int rows = 0, lastStack = 0;
    BOOL isStacked = FALSE;
    for (const CZynChartSeries* series : ownerChart->GetAllSeries(TRUE)) {
        if (!IsUsedBy(series))
            continue;
        ++rows;
        lastStack = std::max(lastStack, series->m_nStackGroup);
        isStacked = isStacked || IsStackedType(series->m_chartType);
    }
    // Stacks are numbered from 0, so groups 0, 0 and 2 take three rows, the one for group 1
    // staying empty.
    if (isStacked && !isNumeric)
        rows = lastStack + 1;
    if (!IsFixedDisplayRange() && !isNumeric) {
        if (!maxFixed)
            rangeMax = std::max(rangeMax, double(rows));
        unitCountLimit = std::max(unitCountLimit, rows);
    }
    // A single row leaves a limit of 1 behind, which would be far too low for numbers.
    if (isNumeric && unitCountLimit <= 2)
        unitCountLimit = Unlimited;
    MakeRoomFor(rows, isNumeric);
    return TRUE;
}

void CZynChartAxisZ::FormatAxisValue(double value, CString& text)
{
    text.Empty();
    if (!ownerChart || ownerChart->OnGetAxisLabelText(this, value, text))
        return;
    // Row 1 is the series at index 0.
    const int index = ClampToInt(value - 1);
    const std::vector<CZynChartSeries*> rows = ownerChart->GetAllSeries(TRUE);
    if (!IsNumeric() && seriesNameLabels && index >= 0 && index < int(rows.size())) {
        // A thumbnail keeps the text empty instead of falling back to the number.
        if (!ownerChart->m_bThumbnail)
            text = rows[index]->m_strName;
        return;
    }
    CZynChartAxis::FormatAxisValue(value, text);
}
