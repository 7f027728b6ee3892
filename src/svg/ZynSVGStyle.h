#pragma once
// A set of style declarations: what stands in a "style" attribute or in a rule of a style sheet.

#include <array>

#include "svg/ZynSVGValues.h"

class CZynSVGStyle
{
public:
    enum Property {
        Fill,
        FillRule,
        Opacity,
        FillOpacity,
        Stroke,
        StrokeWidth,
        StrokeDashArray,
        StrokeDashOffset,
        StrokeOpacity,
        StrokeLineCap,
        StrokeLineJoin,
        StrokeMiterLimit,
        ClipPath,
        Mask,
        FontFamily,
        FontSize,
        FontWeight,
        FontStyle,
        TextDecoration,
        TextAnchor,
        DominantBaseline,
        Visibility,
        Display,
        MarkerStart,
        MarkerEnd,
        BackgroundColor,
        BaselineShift,
        PaintOrder,
        Filter,
        Color,
        PropertyCount
    };

    CZynSVGStyle() = default;
    explicit CZynSVGStyle(svg::Text declarations) { ParseStyle(declarations); }

    void ParseStyle(svg::Text declarations);
    void MergeStyle(const CZynSVGStyle& other); // the other's declarations win
    bool operator==(const CZynSVGStyle&) const = default;

    // Empty where nothing is declared.
    const CString& operator[](Property property) const { return m_values[property]; }

private:
    std::array<CString, PropertyCount> m_values;
};

namespace svg
{

// One property out of declarations; empty when it isn't among them.
Text GetStyleValue(Text declarations, Text property);

}
