#pragma once

// Computes the points of one series from others. A formula without an output series is a template: series keep copies.

#include <memory>

#include "charts/ZynChartTypes.h"

class CZynChartBaseFormula : public CObject
{
    DECLARE_DYNAMIC(CZynChartBaseFormula)

public:
    CZynChartBaseFormula();
    ~CZynChartBaseFormula() override;

    virtual void Recalculate() = 0;
    virtual BOOL IsContinuous() const { return FALSE; } // a curve that every layout makes again
    // Another kind of formula is not copied at all. The other's input series come after this one's.
    virtual void CopyFrom(const CZynChartBaseFormula& other);
    std::unique_ptr<CZynChartBaseFormula> CreateCopy() const; // null: the class can't be made by name

    virtual int GetInputSeriesCount() const { return int(m_arInputSeries.size()); }
    virtual CZynChartSeries* GetInputSeries(int index) const;
    virtual int FindInputSeries(const CZynChartSeries* series) const;
    void SetInputSeries(CZynChartSeries* series); // the only one
    void AddInputSeries(CZynChartSeries* series);
    void RemoveInputSeries(const CZynChartSeries* series, CZynChartSeries* successor = nullptr);
    void SetSeries(CZynChartSeries* series); // the output

    CZynChartSeries* m_pSeries = nullptr;
    std::vector<CZynChartSeries*> m_arInputSeries;
    int m_nUserData = 0; // for callbacks
};
