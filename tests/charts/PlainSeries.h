/*
 * Holds values in a Y and an X column and draws them as one line through the points that the chart
 * calculates. The constructor of PlainSeries sets the line's format, gives the series its renderer
 * and axes and enters it in the chart's list, so nothing more is needed before drawing.
 * PlainRenderer reads values, colour and width back from the series at each drawing.
 */
#pragma once
// A series of numbers with a renderer that joins them: axes and layout are tested with it, whatever other series do.

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisX.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartSeries.h"

class PlainRenderer : public CZynBaseChartImpl
{
public:
    using CZynBaseChartImpl::CZynBaseChartImpl;

    int HasAxes() const override { return CartesianAxes; }
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect&, CZynChartSeries* series) override
    {
        CZynPointsArray points;
        BOOL isEmpty;
        for (int i = 0; i < series->GetDataPointCount(); ++i) {
            // Y comes first, as in the columns. A series without X yields an empty value there,
            // and the index passed along is then all that tells its place.
            const CZynChartValueArray values{series->GetDataPointValue(i, ZYN_CHART_VALUE_Y),
                                             series->GetDataPointValue(i, ZYN_CHART_VALUE_X)};
            points.Add(m_pChart->CalcScreenPoint(values, i, isEmpty, series));
        }
        manager->DrawLines(points, GetLine(series).m_brLine, GetWidth(series));
    }
    CZynSize GetLegendKeySize(const CZynChartSeries*, int) override
    {
        // Follows the chart's scale: at a ratio of 2 the key is 56 by 14.
        return {28 * m_pChart->m_szScaleRatio.cx, 7 * m_pChart->m_szScaleRatio.cy};
    }
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat&,
                       CZynChartSeries* series, int) override
    {
        const double middle = rect.CenterPoint().y;
        manager->DrawLineXY(rect.left, middle, rect.right, middle, GetLine(series).m_brLine, GetWidth(series));
    }

private:
    static const CZynChartLineFormat& GetLine(const CZynChartSeries* series)
    {
        return series->m_format.m_seriesFormat.m_outlineFormat;
    }
    double GetWidth(const CZynChartSeries* series) const
    {
        // A width of 2 at a ratio of 1.5 is drawn as 3.
        return GetLine(series).m_dblWidth * m_pChart->m_szScaleRatio.cx;
    }
};

// Create it with `new`, since the chart's list receives the bare pointer.
class PlainSeries : public CZynChartSeries
{
public:
    // The chart's from now on. Without `x` the values are those of categories.
    PlainSeries(CZynChartVisualObject& chart, const char16_t* name, const CZynColor& color,
                const std::vector<double>& y, const std::vector<double>& x = {}, int yAxis = ZynAxisY)
        : CZynChartSeries(&chart, ZYN_CHART_LINE, ZYN_CHART_TYPE_SIMPLE), m_columns{y, x}
    {
        m_strName = name;
        m_format.m_seriesFormat.m_outlineFormat.m_brLine = color;
        m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = 2;
        m_pChartImpl.reset(new PlainRenderer(&chart));
        m_pXAxis = chart.GetChartAxis(ZynAxisX);
        m_pYAxis = chart.GetChartAxis(yAxis);
        chart.m_arData.push_back(this);
    }

    // The Y column sets the count. X has to be empty or at least as long, because
    // GetDataPointValue does not check the index.
    int GetDataPointCount() override { return int(m_columns[0].size()); }
    // The test against 2 comes first, so that a kind of value beyond Y and X gives FALSE instead
    // of reaching past the array.
    BOOL HasValues(int which) override { return which < 2 && !m_columns[which].empty(); }
    CZynChartValue GetDataPointValue(int index, int which) override
    {
        return HasValues(which) ? CZynChartValue(m_columns[which][index]) : CZynChartValue();
    }
    CZynChartValue GetMinValue(int which) override
    {
        // An empty column must not get here: `min_element` would return its end, which cannot be
        // read.
        return HasValues(which) ? CZynChartValue(*std::ranges::min_element(m_columns[which])) : CZynChartValue();
    }
    CZynChartValue GetMaxValue(int which) override
    {
        return HasValues(which) ? CZynChartValue(*std::ranges::max_element(m_columns[which])) : CZynChartValue();
    }
    void GetName(CString& name) const override { name = m_strName; }
    CZynRect GetAxesRect() override
    {
        // A custom Y axis has a plot area of its own; with the standard ones the X axis gives it.
        return (m_pYAxis->axisId < ZynAxisFirstCustom ? m_pXAxis : m_pYAxis)->GetAxisPlotRect();
    }

private:
    std::array<std::vector<double>, 2> m_columns; // Y and X
};
