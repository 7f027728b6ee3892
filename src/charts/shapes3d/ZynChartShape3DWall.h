#pragma once

#include "charts/shapes3d/ZynChartShape3DCube.h"

// The floor or a wall of the diagram. Its faces draw the axes' lines and bands.
class CZynChartShape3DWall : public CZynChartShape3DCube
{
    DECLARE_DYNCREATE(CZynChartShape3DWall)

public:
    enum Kind { Floor = 0, LeftWall = 1, BackWall = 2, RightWall = 3, FrontWall = 4 };

    CZynChartShape3DWall();

    void BuildWall(int kind, double thickness, double heightExtension, double sideExtension);
    BOOL GetAxisEdge(int axisId, CZynPoint& from, CZynPoint& to) const;

    void GetSideColors(int side, const CZynBrush*& fill, const CZynBrush*& line, const double*& lineWidth) override;
    void DrawSide(CZynEngine3D* engine, const CZynChartSide3D& side, const CZynPointsArray& points, BOOL fill,
                  BOOL outline);

    int m_nKind = -1;

private:
    CZynChartDiagram3D* GetDiagram() const;
};
