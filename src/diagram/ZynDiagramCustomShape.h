#pragma once
// A shape whose outline is given by paths in a space of their own, stretched over the item.

#include "diagram/ZynDiagramShape.h"

class TagFields;

class CZynDiagramCustomShape : public CZynDiagramShape
{
    DECLARE_DYNCREATE(CZynDiagramCustomShape)

public:
    struct Figure {
        CZynComplexGeometry path;
        BOOL isShadow = FALSE; // drawn only as a part of the shadow
        CZynPoint shadowOffset;
    };

    Figure& AddFigure(const CZynPoint& start, BOOL closed = TRUE);
    const std::vector<std::unique_ptr<Figure>>& GetFigures() const { return m_figures; }

    void CopyFrom(const CZynBaseVisualObject& other) override;
    BOOL SetCustomProps(const CString& text) override;
    void GetCustomProps(CString& name, CString& text) override;

    CZynRect m_rectDesign; // what stands for the item's rectangle; a width or height of 0: no stretching

protected:
    Figures CreateGeometry(BOOL forShadow) override;

private:
    void Fields(TagFields& fields);

    std::vector<std::unique_ptr<Figure>> m_figures;
};
