/*
 * Declares the solids and their faces. A shape owns its corners, its faces and their brushes,
 * while faces reach back to it through m_pOwner and to other faces through m_behind. Depth sorting
 * works on single faces, so faces of different shapes can be mixed in one drawing order.
 */
#pragma once

// Solids with flat faces: bars, slabs and walls of charts in three dimensions.

#include <memory>

#include "charts/ZynChartTypes.h"
#include "drawing/ZynDoubleMatrix.h"
#include "graphics/ZynPointsArray.h"

class CZynChartDiagram3D;
class CZynChartShape3D;
class CZynEngine3D;

// The three places where each corner is known.
enum ZynChartSpace { ZynSpaceModel = 0, ZynSpaceView = 1, ZynSpaceScreen = 2 };

// One face. A copy starts undrawn, with nothing behind it.
class CZynChartSide3D
{
public:
    CZynChartSide3D() = default;
    CZynChartSide3D(const CZynChartSide3D& other);
    CZynChartSide3D& operator=(const CZynChartSide3D& other);
    virtual ~CZynChartSide3D() = default;

    virtual void Draw(CZynEngine3D* engine, BOOL fill = TRUE, BOOL outline = TRUE);
    virtual BOOL HitTest(const CZynPoint& point, CZynChartShape3D*& shape);
    void ResetDrawState(BOOL keepList = FALSE);
    // Gives 0 for faces that do not overlap or are equally deep there. Both owners need overlap
    // polygons first.
    int CompareDepth(const CZynChartSide3D& other, BOOL flipped = FALSE, BOOL skipSameFacing = FALSE) const;
    // The point is in the space for which the overlap polygons were built.
    BOOL GetOverlapPoint(const CZynChartSide3D& other, CZynPoint& point, BOOL skipSameFacing = FALSE) const;
    double GetDepthAt(const CZynPoint& point) const;
    void ResetColors();

    BOOL m_bHidden = FALSE;
    BOOL m_bFrontFacing = FALSE;
    // The three depths are taken from the view points by ComputeSides; these are placeholders
    // until then.
    double m_dblMeanDepth = 1;
    double m_dblMinDepth = 0;
    double m_dblMaxDepth = 0;
    // The coefficients a, b, c and d of the face's plane in view coordinates. A positive c means
    // front-facing.
    std::array<double, 4> m_plane{1, 1, 1, 1};
    // Taken from the screen points and passed to the engine before drawing.
    std::array<double, 4> m_normal{0, 0, 1, 0};
    CZynRect m_rectScreen;
    BOOL m_bWall = FALSE;
    // -1 means no axis, here and in the next array.
    int m_nAxisId = -1;                       // runs along this face of a wall
    std::array<int, 2> m_gridAxisIds{-1, -1}; // show their lines on it
    std::array<BOOL, 2> m_gridFirstWall{};
    std::vector<CZynChartSide3D*> m_behind; // drawn before this one
    BOOL m_bDrawn = FALSE;
    int m_nIndex = -1;
    // Not owned. Without it the face is neither drawn nor hit.
    CZynChartShape3D* m_pOwner = nullptr;
    const CZynBrush* m_pFill = nullptr; // kept from GetSideColors
    const CZynBrush* m_pLine = nullptr;
    const double* m_pLineWidth = nullptr;
};

// The base shape has no faces or edges; derived classes supply side count, side table and edges,
// which have to agree with each other.
class CZynChartShape3D : public CObject
{
    DECLARE_DYNCREATE(CZynChartShape3D)

public:
    using Edges = std::vector<std::pair<int, int>>;

    CZynChartShape3D();
    ~CZynChartShape3D() override;

    virtual void CopyFrom(const CZynChartShape3D& other);
    virtual void SetScreenPoints(const CZynPointsArray& points);
    virtual void SetViewPoints(const CZynPointsArray& points);
    // Replaces the contents of points with the corners of one face, in table order.
    virtual void GetSidePoints(CZynPointsArray& points, int side, int space) const;
    virtual const Edges& GetEdges() const;
    virtual const CZynDoubleMatrix& GetSideTable() const; // the corners of each face
    virtual int GetSideCount() const { return 0; }
    virtual void Draw(CZynEngine3D* engine);
    // Call it again after the view or screen points change, since the faces keep the results.
    virtual void ComputeSides(CZynChartDiagram3D* diagram);
    virtual void ResetSideColors();
    virtual void ResetSideAxes();
    virtual void GetSideColors(int side, const CZynBrush*& fill, const CZynBrush*& line, const double*& lineWidth);
    virtual void CollectSides(CPtrList& sides, BOOL front);
    virtual void BuildOverlapPolygons(int space);
    CZynPoint GetVertex(int index, int space) const;
    void SetSideHidden(int side, BOOL hidden);

    CZynChartSeries* m_pSeries = nullptr; // null for walls
    int m_nDataPoint = -1;
    double m_dblMinDepth = DBL_MAX;
    double m_dblMaxDepth = -DBL_MAX;
    BOOL m_bVisible = TRUE;
    // Model, view and screen points share one numbering, so an index names the same corner in the
    // three lists.
    CZynPolygon m_vertices;
    CZynPolygon m_viewPoints;
    CZynPolygon m_screenPoints;
    std::vector<CZynChartSide3D> m_sides;
    // One for each face, flattened and enlarged, filled by BuildOverlapPolygons.
    std::vector<CZynPolygon> m_overlapPolygons;
    CZynChartVisualObject* m_pChart = nullptr; // of walls

protected:
    void InitSides();

    std::unique_ptr<CZynChartSeriesBrushes> m_brushes; // the faces point to them
};

class CZynChartShape3DRect : public CZynChartShape3D
{
    DECLARE_DYNCREATE(CZynChartShape3DRect)

public:
    CZynChartShape3DRect();

    int GetSideCount() const override { return 1; }
    const Edges& GetEdges() const override;
    const CZynDoubleMatrix& GetSideTable() const override;
    void Draw(CZynEngine3D* engine) override;
};
