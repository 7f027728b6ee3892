#pragma once
// What "fill", "stroke" and "color" say, and how a stroke is drawn.

#include "graphics/ZynBrush.h"
#include "graphics/ZynRect.h"
#include "graphics/ZynStrokeStyle.h"
#include "svg/ZynSVGValues.h"

class CZynSVGPaint : public CZynBrush
{
public:
    CZynSVGPaint() = default;
    CZynSVGPaint(const CZynColor& color) : CZynBrush(color) {}

    // Says again what is painted. "inherit" says nothing; so does what can't be read.
    void Parse(svg::Text text);

    // Gradients that run over each shape's bounds are transformed in them, too.
    void FitTransform(const CZynRect& bounds);

    // Something is said, if only that nothing is painted.
    BOOL IsSpecified() const { return HasPaint() || m_isNone || m_isCurrentColor; }
    BOOL HasPaint() const { return !IsFullyEmpty() || !m_reference.IsEmpty(); }
    bool operator==(const CZynSVGPaint& other) const;

    CString m_reference; // the id of a gradient
    bool m_isNone = false;
    bool m_isCurrentColor = false;
    bool m_isUserSpace = false;      // a gradient's percentages are parts of the picture, not of the shape
    std::vector<double> m_lightness; // of a gradient's stops as they were read: what a mask hides is never recoloured
};

class CZynSVGStrokeStyle : public CZynStrokeStyle
{
public:
    enum Property { LineCap = 1, LineJoin = 2, MiterLimit = 4, Dashes = 8, DashOffset = 16 };

    void ParseLineCap(svg::Text text);
    void ParseLineJoin(svg::Text text);
    void ParseMiterLimit(svg::Text text);

    // Takes what this style leaves open.
    void InheritFrom(const CZynSVGStrokeStyle& parent);
    bool operator==(const CZynSVGStrokeStyle& other) const
    {
        return m_specified == other.m_specified && IsEqual(other);
    }

    int m_specified = 0; // the properties that were given
};

namespace svg
{

// All in one; empty without any. The last one acts first.
CZynMatrix Combine(const std::vector<CZynMatrix>& transforms);

}
