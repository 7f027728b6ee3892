// The scene of a three-dimensional chart.

#include "charts/renderers/ZynBaseChartImpl.h"

void CZynBaseChartImpl::Draw3DShapes() {}

void CZynBaseChartImpl::Collect3DShapes(CPtrList& back, CPtrList& drawing) {}

void CZynBaseChartImpl::Sort3DShapes(CPtrList& drawing) {}

double CZynBaseChartImpl::ScaleDepth3D(double depth)
{
    return 0;
}

CZynChartSide3D* CZynBaseChartImpl::GetFace(int index) const
{
    return nullptr;
}

void CZynBaseChartImpl::ForgetFaces() {}
