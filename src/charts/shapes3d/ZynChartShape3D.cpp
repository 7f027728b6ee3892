// For charts in three dimensions, which are not drawn yet.

#include "charts/shapes3d/ZynChartShape3D.h"

IMPLEMENT_DYNCREATE(CZynChartShape3D, CObject)
IMPLEMENT_DYNCREATE(CZynChartShape3DRect, CZynChartShape3D)

CZynChartSide3D::CZynChartSide3D(const CZynChartSide3D& other)
{
    *this = other;
}

void CZynChartSide3D::Draw(CZynEngine3D* engine, BOOL fill, BOOL outline) {}

BOOL CZynChartSide3D::HitTest(const CZynPoint& point, CZynChartShape3D*& shape)
{
    return FALSE;
}

void CZynChartSide3D::ResetDrawState(BOOL keepList) {}

int CZynChartSide3D::CompareDepth(const CZynChartSide3D& other, BOOL flipped, BOOL skipSameFacing) const
{
    return 0;
}

BOOL CZynChartSide3D::GetOverlapPoint(const CZynChartSide3D& other, CZynPoint& point, BOOL skipSameFacing) const
{
    return FALSE;
}

double CZynChartSide3D::GetDepthAt(const CZynPoint& point) const
{
    return 0;
}

void CZynChartSide3D::ResetColors() {}

CZynChartShape3D::CZynChartShape3D() = default;

CZynChartShape3D::~CZynChartShape3D() = default;

void CZynChartShape3D::CopyFrom(const CZynChartShape3D& other) {}

void CZynChartShape3D::SetScreenPoints(const CZynPointsArray& points) {}

void CZynChartShape3D::SetViewPoints(const CZynPointsArray& points) {}

void CZynChartShape3D::GetSidePoints(CZynPointsArray& points, int side, int space) const {}

const CZynChartShape3D::Edges& CZynChartShape3D::GetEdges() const
{
    static const CZynChartShape3D::Edges none;
    return none;
}

const CZynDoubleMatrix& CZynChartShape3D::GetSideTable() const
{
    static const CZynDoubleMatrix none;
    return none;
}

void CZynChartShape3D::Draw(CZynEngine3D* engine) {}

void CZynChartShape3D::ComputeSides(CZynChartDiagram3D* diagram) {}

void CZynChartShape3D::ResetSideColors() {}

void CZynChartShape3D::ResetSideAxes() {}

void CZynChartShape3D::GetSideColors(int side, const CZynBrush*& fill, const CZynBrush*& line, const double*& lineWidth)
{
}

void CZynChartShape3D::CollectSides(CPtrList& sides, BOOL front) {}

void CZynChartShape3D::BuildOverlapPolygons(int space) {}

CZynPoint CZynChartShape3D::GetVertex(int index, int space) const
{
    return {};
}

void CZynChartShape3D::SetSideHidden(int side, BOOL hidden) {}

CZynChartShape3DRect::CZynChartShape3DRect() = default;
