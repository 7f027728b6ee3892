#pragma once

#include "charts/renderers/ZynBaseChartImpl.h"

class CZynChartSurfaceSeries;
class CZynEngine3D;

class CZynSurfaceChart3DImpl : public CZynBaseChartImpl
{
    DECLARE_DYNCREATE(CZynSurfaceChart3DImpl)

public:
    explicit CZynSurfaceChart3DImpl(CZynChartVisualObject* chart = nullptr);

    // A cell of one of the surfaces, and the cells that are drawn before it.
    struct OrderEntry {
        int cell = -1;
        CZynChartSurfaceSeries* series = nullptr;
        int seriesIndex = -1;
        std::vector<int> behind;
    };
    BOOL HasContent() const { return !m_order.empty(); }
    virtual void DrawCell(CZynEngine3D* engine, OrderEntry& entry, int pass);
    BOOL NeedsShapePreparation3D() override { return TRUE; }

    int HasAxes() const override { return CartesianAxes; }
    void CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void Collect3DShapes(CPtrList& back, CPtrList& drawing) override;

private:
    double m_dblLastTurn = -1000; // when the cells were ordered
    double m_dblLastElevation = -1000;
    double m_dblXUnitSize = 0;
    std::vector<OrderEntry> m_order;
};
