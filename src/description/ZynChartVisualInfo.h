#pragma once
// A chart's kind and colours. Its series and their values are the program's.

#include "charts/ZynChartTheme.h"
#include "description/ZynVisualElementInfo.h"

class CZynChartVisualInfo : public CZynColoredInfo<CZynVisualElementInfo, CZynChartColors>
{
public:
    CZynChartVisualInfo() : CZynColoredInfo(u"Chart") {}
    void Fields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynChartColors& colors) override;

    int m_nCategory = 1;
    int m_nType = 1;
    int m_nTheme = 0;
    BOOL m_bVisualManagerColors = FALSE;
};
