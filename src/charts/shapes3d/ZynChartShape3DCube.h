/*
 * Declares a six-sided box for three-dimensional charts, built upright or lying, whose ends can
 * narrow independently.
 */
#pragma once

#include "charts/shapes3d/ZynChartShape3D.h"

// A box, which may taper.
class CZynChartShape3DCube : public CZynChartShape3D
{
    DECLARE_DYNCREATE(CZynChartShape3DCube)

public:
    // The values are row numbers of the side table and indices into m_sides, so they cannot be
    // reordered alone.
    enum Side { Back = 0, Top = 1, Left = 2, Right = 3, Bottom = 4, Front = 5 };

    CZynChartShape3DCube();
    CZynChartShape3DCube(const CZynPoint& topLeft, const CZynPoint& topRight, const CZynPoint& bottomLeft,
                         const CZynPoint& bottomRight, double centerDepth, double depth);

    void CopyFrom(const CZynChartShape3D& other) override;
    int GetSideCount() const override { return 6; }
    const Edges& GetEdges() const override;
    const CZynDoubleMatrix& GetSideTable() const override;
    void GetSideColors(int side, const CZynBrush*& fill, const CZynBrush*& line, const double*& lineWidth) override;

    void SetBox(const CZynPoint& topLeft, const CZynPoint& topRight, const CZynPoint& bottomLeft,
                const CZynPoint& bottomRight, double centerDepth, double depth);
    void SetBoxFromRect(const CZynRect& rect, double centerDepth, double depth);
    void SetBoxFromSegment(const CZynPoint& from, const CZynPoint& to, double thickness, double centerDepth,
                           double depth);
    void FlipVertices(BOOL topToBottom);
    void ScaleDepth(double factor);

    // Read by SetBox together with the tapers, so set them before calling it. It decides whether
    // the ends are top and bottom or left and right.
    BOOL m_bVertical = TRUE;
    // 0 keeps the end at full size and 100 shrinks it to a point.
    double m_dblTaper1 = 0; // percent
    double m_dblTaper2 = 0;
    BOOL m_bLeftAsBottom = FALSE; // the left face has that brush
    BOOL m_bLeftAsTop = FALSE;
};
