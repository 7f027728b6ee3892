/*
 * Turns path data into figures once, when the element is read, and paints them together as one
 * geometry. The constructor lets a CZynSVGPathReader fill m_figures and takes the places for
 * markers from it. Drawing goes through GetGeometry, which builds the geometry on first use and
 * keeps it, as GetBoundingRect keeps the bounds. CopyFrom drops both, for they belong to the old
 * figures.
 */
#include "svg/ZynSVGPath.h"

#include <algorithm>

#include "core/ZynXmlDocument.h"
#include "graphics/ZynGraphicsManager.h"
#include "svg/ZynSVGPathReader.h"

IMPLEMENT_DYNCREATE(CZynSVGPath, CZynSVGBase)

CZynSVGPath::CZynSVGPath(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGBase(parent, element)
{
    m_own.tagName = u"path";
    const CString data = element.GetAttribute(u"d");
    CZynSVGPathReader reader(svg::View(data), m_figures, GetErrorLog());
    // The places for markers are known only after this call.
    reader.Read();
    m_own.startPlace = reader.GetStartPlace();
    m_own.endPlace = reader.GetEndPlace();
}

void CZynSVGPath::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGBase::CopyFrom(other);
    m_geometry = nullptr;
    m_bounds.reset();
    m_figures.clear();
    // Each figure is copied into a new one, so the two paths share none. The cast needs other to
    // be a path.
    for (const auto& figure : static_cast<const CZynSVGPath&>(other).m_figures)
        m_figures.emplace_back(new CZynComplexGeometry)->CopyFrom(*figure);
}

// Figures are compared by content and in order; a different number of them is unequal, too.
BOOL CZynSVGPath::IsEqual(const CZynSVGBase& other) const
{
    const auto* path = dynamic_cast<const CZynSVGPath*>(&other);
    return path && CZynSVGBase::IsEqual(other) &&
           std::equal(m_figures.begin(), m_figures.end(), path->m_figures.begin(), path->m_figures.end(),
                      [](const auto& a, const auto& b) { return a->IsEqual(*b); });
}

std::unique_ptr<CZynGeometry> CZynSVGPath::CreateGeometry() const
{
    if (m_figures.empty())
        return nullptr;
    auto group = std::make_unique<CZynGeometryGroup>();
    for (const auto& figure : m_figures)
        group->AddGeometry(figure.get());
    group->SetWinding(IsNonZeroFillRule());
    return group;
}

const CZynGeometry* CZynSVGPath::GetGeometry() const
{
    if (!m_geometry)
        m_geometry = CreateGeometry();
    return m_geometry.get();
}

CZynRect CZynSVGPath::GetBoundingRect() const
{
    if (!m_bounds)
        m_bounds = GetGeometryBounds();
    return *m_bounds;
}

BOOL CZynSVGPath::Draw(CZynGraphicsManager* manager)
{
    const CZynGeometry* geometry = GetGeometry();
    if (!geometry)
        return FALSE;
    PaintShape(
        *manager, [&](const CZynBrush& brush) { manager->FillGeometry(*geometry, brush); },
        [&](const CZynBrush& brush, double width, const CZynStrokeStyle* style) {
            manager->DrawGeometry(*geometry, brush, width, style);
        });
    DrawMarkers(manager);
    return TRUE;
}
