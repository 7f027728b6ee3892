#pragma once
// A chart's kind and colours. Its series and their values are the program's.

#include "charts/ZynChartTheme.h"
#include "visual/xml/ZynVisualElementInfo.h"

// A chart's theme has no boxes around the legend's entries; the description keeps those that it is given.
struct CZynChartInfoColors : CZynChartColors {
    CZynChartInfoColors() = default;
    CZynChartInfoColors(const CZynChartColors& colors) : CZynChartColors(colors) {}

    CZynBrush m_brLegendEntry;
    CZynBrush m_brLegendEntryLine;
};

class CZynChartVisualInfo : public CZynColoredInfo<CZynVisualElementInfo, CZynChartInfoColors>
{
public:
    CZynChartVisualInfo() : CZynColoredInfo(u"Chart") {}
    void Fields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynChartInfoColors& colors) override;

    int m_nCategory = 1;
    int m_nType = 1;
    int m_nTheme = 0;
    BOOL m_bVisualManagerColors = FALSE;
};
