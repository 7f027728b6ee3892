/*
 * Owns the cells of one row and keeps the row's size and its place in the legend.
 */
#pragma once

#include <memory>

#include "charts/legend/ZynChartLegendCell.h"

class CZynChartLegendVisualObject;

// A row of a legend.
class CZynChartLegendEntry : public CObject
{
    DECLARE_DYNCREATE(CZynChartLegendEntry)

public:
    CZynChartLegendEntry();
    ~CZynChartLegendEntry() override;

    void AddCell(CZynChartLegendCell* cell); // the row's from now on
    virtual void SetScaleRatio(const CZynSize& ratio);
    virtual void OnDraw(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawGridLines(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual CZynSize CalcSize(CZynGraphicsManager* manager);
    virtual CZynSize GetSize() { return m_szRow; }
    double GetCellWidth(int index) const;
    // Needs the legend's column widths and the row's final height.
    void AdjustCells();
    CZynChartLegendCell* FindCell(const CZynPoint& point) const;

    std::vector<std::unique_ptr<CZynChartLegendCell>> m_cells;
    CZynSize m_szRow;
    // Leaves scrolling out; the legend adds it when it works out the row's rectangle.
    CZynPoint m_ptTopLeft;
    // Not owned; nothing is drawn or adjusted while it is null.
    CZynChartLegendVisualObject* m_pLegend = nullptr;
};
