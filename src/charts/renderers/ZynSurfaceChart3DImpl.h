#pragma once

#include "charts/renderers/ZynBaseChartImpl.h"

class CZynChartSurfaceSeries;
class CZynEngine3D;

class CZynSurfaceChart3DImpl : public CZynBaseChartImpl
{
    DECLARE_DYNCREATE(CZynSurfaceChart3DImpl)

public:
    explicit CZynSurfaceChart3DImpl(CZynChartVisualObject* chart = nullptr);

    // A triangle of one of the surfaces.
    struct OrderEntry {
        CZynChartSurfaceSeries* series;
        int cell;
    };
    BOOL HasContent() const { return !m_order.empty(); }
    virtual void DrawCell(CZynEngine3D* engine, const OrderEntry& entry);
    BOOL NeedsShapePreparation3D() override { return TRUE; }

    int HasAxes() const override { return CartesianAxes; }
    void CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void Collect3DShapes(CPtrList& back, CPtrList& drawing) override;

private:
    void OrderCells();

    std::vector<OrderEntry> m_order; // from the back to the front
};
