#pragma once
// A whole SVG picture, and "svg" elements inside one.

#include "svg/ZynSVGViewBox.h"

class CZynSVGText;
class CZynXmlDocument;

class CZynSVG : public CZynSVGViewBox
{
    DECLARE_DYNCREATE(CZynSVG)

public:
    CZynSVG();
    CZynSVG(CZynSVGBase* parent, const CZynXmlElement& element);

    const CZynTextFormat& GetDefaultTextFormat();
    // The text of a glyph icon: a picture that is nothing but one character of an icon font. Else null.
    const CZynSVGText* GetGlyphIconText() const;

    void CopyFrom(const CZynSVGBase& other) override;
    void SetExtraColor(const CZynColor& color) override { m_extraColor = color; }
    BOOL Draw(CZynGraphicsManager* manager) override;
    void Recolor(CZynSVGRecoloring& recoloring) override;
    double GetScaleX() const override { return m_scale.cx; }
    double GetScaleY() const override { return m_scale.cy > 0 ? m_scale.cy : m_scale.cx; }

    // What a drawing may cost: elements that refer to each other can go on without end. An element counts 1, a step
    // of a filter by its pixels. FALSE: too much, nothing more is drawn.
    BOOL Spend(double effort);
    const CZynRect& GetCanvas() const { return m_canvas; } // the pixels that the picture is drawn to

    CStringArray m_errors;                 // what reading and drawing had to say
    CZynSize m_scale{1, 0};                // of the drawing under way
    CZynColor m_defaultFillColor{0, 0, 0}; // of elements without any fill
    CZynColor m_extraColor;                // "background-color"
    CStringList m_recolorIds;              // empty: changes of colours reach everything
    static inline constexpr LPCTSTR GlyphIconId = u"OrlentGlyphIcon";
    static BOOL m_bKeepSourceText; // pictures can be saved again

private:
    CZynTextFormat m_defaultTextFormat;
    CZynRect m_canvas;
    double m_effort = 0;
};

namespace svg
{

// Drawing programs write document type declarations. They are read, but nothing that they refer to.
BOOL LoadDocument(CZynXmlDocument& document, const void* data, UINT size);

}
