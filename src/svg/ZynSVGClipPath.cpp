#include "svg/ZynSVGClipPath.h"

#include <algorithm>

#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"
#include "svg/ZynSVGStyle.h"

IMPLEMENT_DYNCREATE(CZynSVGClipPath, CZynSVGGroup)
IMPLEMENT_DYNCREATE(CZynSVGMask, CZynSVGGroup)

CZynSVGClipPath::CZynSVGClipPath(CZynSVGBase* parent, const CZynXmlElement& element)
    : CZynSVGGroup(parent, element), m_isUserSpace(element.GetAttribute(u"clipPathUnits") != u"objectBoundingBox")
{
    m_own.tagName = u"clipPath";
}

void CZynSVGClipPath::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGGroup::CopyFrom(other);
    m_isUserSpace = static_cast<const CZynSVGClipPath&>(other).m_isUserSpace;
    m_geometries.clear();
}

std::unique_ptr<CZynGeometry> CZynSVGClipPath::CreateGeometry() const
{
    if (m_geometries.empty()) {
        for (int i = 0; i < GetChildCount(); ++i) {
            auto geometry = GetChild(i)->CreateGeometry();
            if (!geometry)
                continue;
            geometry->SetTransform(GetChild(i)->GetTransform());
            m_geometries.push_back(std::move(geometry));
        }
    }
    if (m_geometries.empty())
        return nullptr;
    auto group = std::make_unique<CZynGeometryGroup>();
    for (const auto& geometry : m_geometries)
        group->AddGeometry(geometry.get());
    return group;
}

CZynSVGMask::CZynSVGMask(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGGroup(parent, element)
{
    m_own.tagName = u"mask";
    m_own.position = {ReadLength(element, u"x", Horizontal, FALSE), ReadLength(element, u"y", Vertical, FALSE)};
    const CString style = element.GetAttribute(u"style");
    m_isAlpha = svg::GetStyleValue(svg::View(style), u"mask-type") == u"alpha" ||
                element.GetAttribute(u"mask-type") == u"alpha";
}

void CZynSVGMask::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGGroup::CopyFrom(other);
    m_isAlpha = static_cast<const CZynSVGMask&>(other).m_isAlpha;
}

CZynBrush CZynSVGMask::GetBrush(const CZynSVGBase& shape) const
{
    CZynBrush brush = shape.GetPaint(TRUE);
    std::vector<CZynGradientStop> stops = brush.GetGradientStops();
    if (m_isAlpha)
        brush.MakeWhiteMask();
    if (m_isAlpha || stops.empty())
        return brush;
    for (CZynGradientStop& stop : stops) {
        const auto [darkest, lightest] = std::minmax({stop.color.r, stop.color.g, stop.color.b});
        stop.color = CZynColor(1, 1, 1, stop.color.a * (darkest + lightest) / 2);
    }
    if (brush.GetGradientType() >= ZynGradientRadialTop)
        brush.SetRadialGradient(stops, brush.GetGradientStart(), brush.GetGradientRadius(), brush.GetGradientEnd(),
                                brush.GetTransforms(), brush.GetSpreadMode());
    else
        brush.SetLinearGradient(stops, brush.GetGradientStart(), brush.GetGradientEnd(), brush.GetTransforms(),
                                brush.GetSpreadMode());
    return brush;
}

void CZynSVGMask::Recolor(CZynSVGRecoloring& recoloring)
{
    if (!recoloring.changeMask) {
        recoloring.reached.insert(this);
        return;
    }
    CZynValueScope change(recoloring.change, recoloring.changeMask);
    CZynSVGGroup::Recolor(recoloring);
}
