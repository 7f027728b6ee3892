#include "charts/ZynChartTypes.h"

CZynChartValue GetValueAt(const CZynChartValueArray& values, int index)
{
    return index >= 0 && index < int(values.size()) ? values[index] : CZynChartValue();
}

const CZynBrush& CZynChartSeriesBrushes::operator[](int index) const
{
    static const CZynBrush none;
    return brushes[index] ? *brushes[index] : none;
}
