#pragma once

#include "charts/renderers/ZynBaseChartImpl.h"

class CZynChartSurfaceSeries;
class CZynEngine3D;

class CZynSurfaceChart3DImpl : public CZynBaseChartImpl
{
    DECLARE_DYNCREATE(CZynSurfaceChart3DImpl)

public:
    explicit CZynSurfaceChart3DImpl(CZynChartVisualObject* chart = nullptr);

    // Of a cell: along the row of its first point, along the next row, and the two between them.
    enum CellSide { FirstSide = 1, SecondSide = 2, StartSide = 4, EndSide = 8 };
    // A triangle of one of the surfaces, or cells of a row that look like one face.
    struct OrderEntry {
        CZynChartSurfaceSeries* series;
        int triangle;
        int sides;      // whose lines are drawn with it: the others belong to neighbours that are drawn later
        int wholeCells; // 0: the triangle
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
    void AddCell(CZynChartSurfaceSeries* surface, int triangle, int sides, BOOL joins);
    BOOL JoinLastCells(const OrderEntry& cell);
    static void DrawWholeCells(CZynEngine3D* engine, const OrderEntry& entry);

    std::vector<OrderEntry> m_order; // from the back to the front
};
