#include "charts/series/ZynChartSeries.h"

int CZynChartSeries::GetDataPointCount()
{
    return 0;
}

CZynChartDataPoint* CZynChartSeries::GetDataPointAt(int index)
{
    return nullptr;
}

int CZynChartSeries::FindDataPoint(const CZynChartDataPoint* point)
{
    return -1;
}

CZynChartValueArray CZynChartSeries::GetDataPointValues(int index)
{
    return {};
}

CZynChartValue CZynChartSeries::GetDataPointValue(int index, int valueIndex)
{
    return {};
}

CZynChartValue CZynChartSeries::GetDataPointScreenValue(int index, int valueIndex)
{
    return {};
}

BOOL CZynChartSeries::SetDataPointValue(int index, double value, int valueIndex)
{
    return FALSE;
}

int CZynChartSeries::AddDataPoint(const CZynChartValue& y, const CZynChartValue& x, const CZynChartValue& y1,
                                  const CZynChartSeriesFormat* format, DWORD_PTR userData, const CString& category)
{
    return -1;
}

int CZynChartSeries::AddDataPoint(double y, double x, const CZynChartSeriesFormat* format, DWORD_PTR userData)
{
    return -1;
}

int CZynChartSeries::AddDataPoint(double y, const CZynChartSeriesFormat* format, DWORD_PTR userData)
{
    return -1;
}

int CZynChartSeries::AddDataPoint(const CString& category, double y, const CZynChartSeriesFormat* format,
                                  DWORD_PTR userData)
{
    return -1;
}

int CZynChartSeries::AddDataPoint(const CZynChartDataPoint& point)
{
    return -1;
}

int CZynChartSeries::AddDataPoint(CZynChartDataPoint* point)
{
    return -1;
}

int CZynChartSeries::AddEmptyDataPoint(double x, DWORD_PTR userData, const CZynChartSeriesFormat* format)
{
    return -1;
}

int CZynChartSeries::AddEmptyDataPoint(DWORD_PTR userData, const CZynChartSeriesFormat* format)
{
    return -1;
}

int CZynChartSeries::AddEmptyDataPoint(const CString& category, DWORD_PTR userData, const CZynChartSeriesFormat* format)
{
    return -1;
}

int CZynChartSeries::AddDataPoints(const std::vector<double>& y, const std::vector<double>* x,
                                   const std::vector<double>* y1, BOOL recalc)
{
    return 0;
}

int CZynChartSeries::AddDataPointObjects(const std::vector<double>& y, const std::vector<double>* x,
                                         const std::vector<double>* y1, BOOL recalc)
{
    return 0;
}

int CZynChartSeries::RemoveDataPoints(int start, int count, BOOL freeExtra)
{
    return 0;
}

void CZynChartSeries::RemoveAllDataPoints() {}

void CZynChartSeries::MoveDataPoints(int from, int to, int count) {}

void CZynChartSeries::SetDataPointCount(int count) {}

void CZynChartSeries::CopyDataPointsTo(std::vector<std::unique_ptr<CZynChartDataPoint>>& points) {}

void CZynChartSeries::SetValueArraySize(int size, BOOL add, int valueIndex) {}

BOOL CZynChartSeries::IsValueArrayMode()
{
    return FALSE;
}

CArray<double, double>* CZynChartSeries::GetAuxArray(int index)
{
    return nullptr;
}

void CZynChartSeries::EnableBuffer(BOOL enable, int size, BOOL wraps, BOOL fill, double fillValue) {}

void CZynChartSeries::OnBufferValueAdded() {}
