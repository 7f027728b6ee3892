#include "diagram/ZynDiagramCustomShape.h"

#include <algorithm>

IMPLEMENT_DYNCREATE(CZynDiagramCustomShape, CZynDiagramShape)

CZynDiagramCustomShape::Figure& CZynDiagramCustomShape::AddFigure(const CZynPoint& start, BOOL closed)
{
    Figure& figure = *m_figures.emplace_back(std::make_unique<Figure>());
    figure.path.SetStart(start);
    figure.path.SetClosed(closed);
    return figure;
}

// Without figures for the shadow the outline throws it.
CZynDiagramShape::Figures CZynDiagramCustomShape::CreateGeometry(BOOL forShadow)
{
    const double sx = m_rectDesign.Width() != 0 ? m_rect.Width() / m_rectDesign.Width() : 1;
    const double sy = m_rectDesign.Height() != 0 ? m_rect.Height() / m_rectDesign.Height() : 1;
    const BOOL hasShadow =
        std::any_of(m_figures.begin(), m_figures.end(), [](auto& figure) { return figure->isShadow; });
    Figures made;
    for (const auto& figure : m_figures) {
        if (figure->isShadow != (forShadow && hasShadow))
            continue;
        auto path = std::make_unique<CZynComplexGeometry>();
        path->CopyFrom(figure->path);
        path->Scale(sx, sy, m_rectDesign.TopLeft());
        path->Offset(m_rect.TopLeft() - m_rectDesign.TopLeft());
        if (figure->isShadow)
            path->Offset({figure->shadowOffset.x * m_szScaleRatio.cx, figure->shadowOffset.y * m_szScaleRatio.cy});
        made.push_back(std::move(path));
    }
    return made;
}

void CZynDiagramCustomShape::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynDiagramShape::CopyFrom(other);
    const auto* shape = dynamic_cast<const CZynDiagramCustomShape*>(&other);
    if (!shape || shape == this)
        return;
    m_rectDesign = shape->m_rectDesign;
    m_figures.clear();
    for (const auto& figure : shape->m_figures) {
        Figure& copy = *m_figures.emplace_back(std::make_unique<Figure>());
        copy.path.CopyFrom(figure->path);
        copy.isShadow = figure->isShadow;
        copy.shadowOffset = figure->shadowOffset;
    }
}
