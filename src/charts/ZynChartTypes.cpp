/*
 * Small conversions and lookups that answer with 0, an empty value or an empty brush where nothing
 * usable is there.
 */
#include "charts/ZynChartTypes.h"

#include <algorithm>
#include <cmath>

int ClampToInt(double value)
{
    // NaN is caught first because clamp would let it through; 1e12 becomes INT_MAX, as casting it
    // directly is undefined.
    return std::isnan(value) ? 0 : int(std::clamp<double>(value, INT_MIN, INT_MAX));
}

CZynChartValue GetValueAt(const CZynChartValueArray& values, int index)
{
    return index >= 0 && index < int(values.size()) ? values[index] : CZynChartValue();
}

const CZynBrush& CZynChartSeriesBrushes::operator[](int index) const
{
    static const CZynBrush none;
    return brushes[index] ? *brushes[index] : none;
}
