#pragma once
// What other elements are cut to, and what they shine through.

#include "svg/ZynSVGGroup.h"

class CZynSVGClipPath : public CZynSVGGroup
{
    DECLARE_DYNCREATE(CZynSVGClipPath)

public:
    CZynSVGClipPath() = default;
    CZynSVGClipPath(CZynSVGBase* parent, const CZynXmlElement& element);

    // FALSE: elements are cut to the rectangle around the shapes.
    BOOL IsUserSpace() const { return m_isUserSpace; }

    void CopyFrom(const CZynSVGBase& other) override;
    BOOL Draw(CZynGraphicsManager*) override { return TRUE; }
    std::unique_ptr<CZynGeometry> CreateGeometry() const override; // null when no child has a shape

private:
    BOOL m_isUserSpace = TRUE;
    mutable std::vector<std::unique_ptr<CZynGeometry>> m_geometries; // of the children, made at first use
};

class CZynSVGMask : public CZynSVGGroup
{
    DECLARE_DYNCREATE(CZynSVGMask)

public:
    CZynSVGMask() = default;
    CZynSVGMask(CZynSVGBase* parent, const CZynXmlElement& element);

    BOOL Draw(CZynGraphicsManager*) override { return TRUE; }
    void Recolor(CZynSVGRecoloring& recoloring) override;
};
