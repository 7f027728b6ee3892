#include "charts/axes/ZynChartAxis.h"

CString CZynChartAxis::GetDisplayFormat(double value)
{
    return {};
}

void CZynChartAxis::FormatValue(double value, CString& text) {}

void CZynChartAxis::FormatAxisValue(double value, CString& text) {}

void CZynChartAxis::CalcMaxLabelSize(CZynGraphicsManager* manager) {}

void CZynChartAxis::SetThumbnailMode(BOOL on, double fontScale) {}
