/*
 * Builds the SVG text of one state piece by piece: each drawing call appends its element to
 * m_text, so what is drawn later lies on top. Fill, Circle and the Shape with two colours first
 * ask Gradient for their paint, which may write a gradient element of its own and therefore has to
 * come before their tag is begun. Fill and Frame share RoundRect, which leaves its tag open for
 * them to add the paint and close it. Box puts filling, inner line and frame together.
 */
#include "Svg.h"

#include <algorithm>
#include <cstdio>

// Whole numbers come here as well, converted to double. Four digits are kept, so 0.123456 becomes
// 0.1235, while 12346 would turn into 1.235e+04.
Text& Text::operator<<(double number)
{
    char text[32];
    std::snprintf(text, sizeof text, "%.4g", number);
    m_text += text;
    return *this;
}

std::string Svg::Gradient(Color top, Color bottom)
{
    // Two equal colours need no gradient; the colour itself is the paint.
    if (top.ToSvg() == bottom.ToSvg())
        return top.ToSvg();
    const std::string id = "g" + std::to_string(++m_gradients);
    m_text << "<linearGradient id=\"" << id << "\" gradientUnits=\"userSpaceOnUse\" x1=\"0\" y1=\"0\" x2=\""
           << (m_across ? m_size.width : 0) << "\" y2=\"" << (m_across ? 0 : m_size.height)
           << "\"><stop offset=\"0\" stop-color=\"" << top.ToSvg() << "\"/><stop offset=\"1\" stop-color=\""
           << bottom.ToSvg() << "\"/></linearGradient>";
    return "url(#" + id + ")";
}

void Svg::RoundRect(double inset, double radius, int sides)
{
    // Where there is no frame, it lies outside with its corners.
    const double beyond = radius + 2;
    // With a width of 16, a radius of 3 and no Right, the right edge lies at 16 + 5 = 21 and its
    // corners begin at 18, outside the picture.
    const double x = sides & Left ? inset : -beyond, y = sides & Top ? inset : -beyond;
    const double right = sides & Right ? m_size.width - inset : m_size.width + beyond;
    const double bottom = sides & Bottom ? m_size.height - inset : m_size.height + beyond;
    m_text << "<rect x=\"" << x << "\" y=\"" << y << "\" width=\"" << right - x << "\" height=\"" << bottom - y << "\"";
    if (radius > 0)
        m_text << " rx=\"" << radius << "\"";
}

Svg& Svg::Fill(Color top, Color bottom, double radius, int sides, double inset, double opacity)
{
    const std::string fill = Gradient(top, bottom);
    RoundRect(inset, radius, sides);
    m_text << " fill=\"" << fill << "\"";
    if (opacity < 1)
        m_text << " fill-opacity=\"" << opacity << "\"";
    m_text << "/>";
    return *this;
}

Svg& Svg::Frame(Color color, double radius, int sides, double inset, double opacity)
{
    // The line is 1 wide and centred on its path, so half a pixel more inset puts it on whole
    // pixels: a width of 16 gives a path from 0.5 to 15.5. The radius shrinks by the same half to
    // follow the filling's edge.
    RoundRect(inset + 0.5, std::max(radius - 0.5, 0.0), sides);
    m_text << " fill=\"none\" stroke=\"" << color.ToSvg() << "\"";
    if (opacity < 1)
        m_text << " stroke-opacity=\"" << opacity << "\"";
    m_text << "/>";
    return *this;
}

Svg& Svg::Box(const Look& look, double radius, int sides)
{
    if (look.cover > 0)
        Fill(look.top, look.bottom, radius, sides, 0, look.cover);
    // On a dark top the inner line gets a quarter of its strength: 0.8 becomes 0.2.
    if (look.shine > 0)
        Frame(White, std::max(radius - 1, 0.0), sides, 1, look.top.IsDark() ? look.shine / 4 : look.shine);
    return Frame(look.line, radius, sides);
}

Svg& Svg::Rect(double x, double y, double width, double height, Color color, double opacity)
{
    m_text << "<rect x=\"" << x << "\" y=\"" << y << "\" width=\"" << width << "\" height=\"" << height << "\" fill=\""
           << color.ToSvg() << "\"";
    if (opacity < 1)
        m_text << " fill-opacity=\"" << opacity << "\"";
    m_text << "/>";
    return *this;
}

Svg& Svg::Stroke(const std::string& path, Color color, double width, double opacity)
{
    m_text << "<path d=\"" << path << "\" fill=\"none\" stroke=\"" << color.ToSvg() << "\" stroke-width=\"" << width
           << "\"";
    if (opacity < 1)
        m_text << " stroke-opacity=\"" << opacity << "\"";
    m_text << "/>";
    return *this;
}

Svg& Svg::Shape(const std::string& path, Color top, Color bottom, Color line)
{
    const std::string fill = Gradient(top, bottom);
    m_text << "<path d=\"" << path << "\" fill=\"" << fill << "\" stroke=\"" << line.ToSvg() << "\"/>";
    return *this;
}

Svg& Svg::Shape(const std::string& path, Color fill)
{
    m_text << "<path d=\"" << path << "\" fill=\"" << fill.ToSvg() << "\"/>";
    return *this;
}

Svg& Svg::Circle(double x, double y, double radius, Color top, Color bottom, Color line)
{
    const std::string fill = Gradient(top, bottom);
    m_text << "<circle cx=\"" << x << "\" cy=\"" << y << "\" r=\"" << radius << "\" fill=\"" << fill << "\" stroke=\""
           << line.ToSvg() << "\"/>";
    return *this;
}

Svg& Svg::Dot(double x, double y, double radius, Color color, double opacity)
{
    m_text << "<circle cx=\"" << x << "\" cy=\"" << y << "\" r=\"" << radius << "\" fill=\"" << color.ToSvg() << "\"";
    if (opacity < 1)
        m_text << " fill-opacity=\"" << opacity << "\"";
    m_text << "/>";
    return *this;
}
