/*
 * Keeps a path's figures, and with them a geometry and bounds that are worked out only when asked
 * for.
 */
#pragma once
// The path element: figures of lines, curves and arcs.

#include "svg/ZynSVGBase.h"

class CZynSVGPath : public CZynSVGBase
{
    DECLARE_DYNCREATE(CZynSVGPath)

public:
    using Figures = std::vector<std::unique_ptr<CZynComplexGeometry>>;

    CZynSVGPath() = default;
    CZynSVGPath(CZynSVGBase* parent, const CZynXmlElement& element);

    void CopyFrom(const CZynSVGBase& other) override;
    BOOL IsEqual(const CZynSVGBase& other) const override;
    BOOL Draw(CZynGraphicsManager* manager) override;
    CZynRect GetBoundingRect() const override;
    std::unique_ptr<CZynGeometry> CreateGeometry() const override;
    const CZynGeometry* GetGeometry() const override;

    const Figures& GetFigures() const { return m_figures; }

private:
    // Owned here; whoever changes them has to drop m_geometry and m_bounds, as CopyFrom does.
    Figures m_figures;
    mutable std::unique_ptr<CZynGeometry> m_geometry; // of all figures
    // Empty until GetBoundingRect is first called.
    mutable std::optional<CZynRect> m_bounds;
};
