/*
 * Gives a clip path's shapes as one group of geometries, made from the children at first use and
 * then kept, and lets a mask pass a recoloring to its children only when a change for masks is
 * set.
 */
#include "svg/ZynSVGClipPath.h"

#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"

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
    // Geometries kept from before the copy may no longer fit, so the next CreateGeometry asks the
    // children again.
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
    // An empty list also stands for not yet asked, so without shapes each call asks the children
    // again and ends here.
    if (m_geometries.empty())
        return nullptr;
    auto group = std::make_unique<CZynGeometryGroup>();
    // The group gets bare pointers; m_geometries stays the owner, and later calls hand out the
    // same objects.
    for (const auto& geometry : m_geometries)
        group->AddGeometry(geometry.get());
    return group;
}

CZynSVGMask::CZynSVGMask(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGGroup(parent, element)
{
    m_own.tagName = u"mask";
    m_own.position = {ReadLength(element, u"x", Horizontal, FALSE), ReadLength(element, u"y", Vertical, FALSE)};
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
