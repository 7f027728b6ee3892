/*
 * Copies, resets and scales the looks of a series and its data labels, passing each call on to the
 * parts. An angle of -1 and a content of 0 mean that nothing was chosen, so copying them leaves
 * the target's own choice in place.
 */
#include "charts/series/ZynChartSeriesFormat.h"

void CZynChartDataLabelOptions::Reset()
{
    // The scale belongs to where the options are used, not to the choices in them, so it outlives
    // the return to defaults.
    const CZynSize ratio = m_szScaleRatio;
    *this = CZynChartDataLabelOptions();
    m_szScaleRatio = ratio;
}

void CZynChartDataLabelOptions::CopyFrom(const CZynChartDataLabelOptions& other)
{
    // Both are worked out before the assignment overwrites the own values. An own angle of 45
    // stays when the other has -1, but becomes 0 when the other has 0.
    const double angle = other.m_dblAngle == -1 ? m_dblAngle : other.m_dblAngle;
    const int content = other.m_nContent == 0 ? m_nContent : other.m_nContent;
    *this = other;
    m_dblAngle = angle;
    m_nContent = content;
}

// --- Data labels

CZynChartDataLabelFormat::CZynChartDataLabelFormat()
{
    // Reset sets the same padding, so a new default has to be changed in both places.
    m_szContentPadding = {3, 1};
}

void CZynChartDataLabelFormat::SetScaleRatio(const CZynSize& ratio)
{
    CZynChartTextElementFormat::SetScaleRatio(ratio);
    m_options.m_szScaleRatio = ratio;
}

void CZynChartDataLabelFormat::CopyFrom(const CZynChartDataLabelFormat& other)
{
    CZynChartTextElementFormat::CopyFrom(other);
    m_options.CopyFrom(other.m_options);
}

void CZynChartDataLabelFormat::Reset()
{
    CZynChartTextElementFormat::Reset();
    m_options.Reset();
    m_szContentPadding = {3, 1};
}

// --- Series

void CZynChartSeriesFormat::SetScaleRatio(const CZynSize& ratio)
{
    // Each part holds a ratio of its own; one left out here would keep its old size.
    m_markerFormat.SetScaleRatio(ratio);
    m_seriesFormat.SetScaleRatio(ratio);
    m_auxTextFormat.SetScaleRatio(ratio);
    m_dataLabelFormat.SetScaleRatio(ratio);
    m_tableTextOptions.m_szScaleRatio = ratio;
}

void CZynChartSeriesFormat::CopyFrom(const CZynChartSeriesFormat& other)
{
    m_markerFormat = other.m_markerFormat;
    m_seriesFormat = other.m_seriesFormat;
    m_shadow = other.m_shadow;
    m_seriesOptions = other.m_seriesOptions;
    m_auxTextFormat = other.m_auxTextFormat;
    m_nLabelContent = other.m_nLabelContent;
    // Not a plain assignment like the parts above, so that an unset angle or content does not wipe
    // out the own one.
    m_dataLabelFormat.CopyFrom(other.m_dataLabelFormat);
    const int content = other.m_tableTextOptions.m_nContent;
    const int ownContent = m_tableTextOptions.m_nContent;
    m_tableTextOptions = other.m_tableTextOptions;
    // Follows the same rule as the labels: 0 keeps the own content, which had to be saved before
    // the line above replaced it.
    m_tableTextOptions.m_nContent = content ? content : ownContent;
    m_nShowLine = other.m_nShowLine;
    m_dblLine3DWidth = other.m_dblLine3DWidth;
    m_dblOption = other.m_dblOption;
}

void CZynChartSeriesFormat::Reset()
{
    m_markerFormat.Reset();
    m_seriesFormat.Reset();
    m_dataLabelFormat.Reset();
    // Set one by one, so the scale ratio in these options stays.
    m_tableTextOptions.m_nContent = 0;
    m_tableTextOptions.m_strSeparator = u", ";
    m_auxTextFormat.Reset();
    m_dblLine3DWidth = 1;
    m_dblOption = -1;
    m_nShowLine = ZynCurveDefault;
    m_nLabelContent = 1;
}
