/*
 * Rewrites the numbers of an SVG text for a size in pixels and copies the rest through. FitGlyphs
 * goes from one quoted attribute to the next and picks the treatment by name; paths go to FitPath,
 * which passes each number to the Grid. The Grid does all rounding relative to the centre, so that
 * both halves of a glyph round alike.
 */
#include "drawing/GlyphFitting.h"

#include <charconv>
#include <cmath>

namespace
{

class Grid
{
public:
    Grid(int units, int pixels) : m_middle(units / 2.0), m_pixels(pixels), m_scale(double(pixels) / units)
    {
        // A line through the middle is sharp when its width is even or odd as the size is.
        m_lineWidth = std::max(int(std::lround(m_scale)), 1);
        // From 16 units to 20 pixels the scale is 1.25, and the width of 1 becomes 2 to be even
        // like the size. At 40 pixels, 2.5 is rounded to 3 and goes down to 2. A width of 1 only
        // goes up, never to 0.
        if ((m_lineWidth ^ pixels) & 1)
            m_lineWidth += m_lineWidth < m_scale || m_lineWidth == 1 ? 1 : -1;
    }

    int LineWidth() const { return m_lineWidth; }
    double Scale(double length) const { return length * m_scale; }
    double Length(double length) const { return std::round(length * m_scale); }
    double Place(double at) const
    {
        // The middles of lines keep whole distances from the centre, edges lie on whole pixels.
        const double offset = at - m_middle, centre = m_pixels / 2.0;
        if (offset == std::round(offset))
            return centre + std::round(offset * m_scale);
        // Rounds on the far side of the centre and mirrors the result for the near side. From 16
        // units to 20 pixels, 8.5 gives 10.625 and so 11, and 7.5 gives 20 - 11 = 9.
        const double place = centre + std::abs(offset) * m_scale;
        return offset > 0 ? std::round(place) : m_pixels - std::round(place);
    }

private:
    double m_middle;
    int m_pixels;
    double m_scale;
    int m_lineWidth;
};

std::string FitPath(std::string_view path, const Grid& grid)
{
    std::string result;
    char command = 'M';
    for (size_t i = 0; i < path.size();) {
        double value = 0;
        const auto [end, error] = std::from_chars(path.data() + i, path.data() + path.size(), value);
        if (error != std::errc()) {
            // The letter holds for all numbers up to the next one. Lower case means relative: from
            // 16 units to 20 pixels, "h3" becomes "h4" as a length, while "H5" becomes "H6" as a
            // place.
            if (std::isalpha(static_cast<unsigned char>(path[i])))
                command = path[i];
            result += path[i++];
            continue;
        }
        const bool isRelative = std::islower(static_cast<unsigned char>(command));
        char text[32];
        const auto written =
            std::to_chars(text, text + sizeof text, isRelative ? grid.Length(value) : grid.Place(value));
        result.append(text, written.ptr);
        i = size_t(end - path.data());
    }
    return result;
}

}

std::string FitGlyphs(std::string_view svg, int units, int pixels)
{
    const Grid grid(units, pixels);
    const std::string size = std::to_string(pixels);
    std::string result;
    for (size_t at = 0; at < svg.size();) {
        // Up to and with the opening quote of the next attribute.
        const size_t quote = svg.find('"', at), end = quote == svg.npos ? quote : svg.find('"', quote + 1);
        if (end == svg.npos) {
            result += svg.substr(at);
            break;
        }
        result += svg.substr(at, quote + 1 - at);
        // The name begins after the last space or line break; the equals sign before the quote is
        // left out.
        const size_t name = svg.find_last_of(" \n", quote) + 1;
        const std::string_view attribute = svg.substr(name, quote - 1 - name),
                               value = svg.substr(quote + 1, end - quote - 1);
        const auto number = [&] {
            double parsed = 0;
            std::from_chars(value.data(), value.data() + value.size(), parsed);
            return parsed;
        };
        if (attribute == "d")
            result += FitPath(value, grid);
        else if (attribute == "viewBox")
            result += "0 0 " + size + ' ' + size;
        else if (attribute == "width" || attribute == "height")
            result += size;
        else if (attribute == "cx" || attribute == "cy")
            result += std::to_string(grid.Place(number()));
        else if (attribute == "r")
            result += std::to_string(grid.Scale(number()));
        else
            result += value;
        result += '"';
        // Added to every stroke, so the source must not set stroke-width itself: an element can't
        // have an attribute twice.
        if (attribute == "stroke")
            result += " stroke-width=\"" + std::to_string(grid.LineWidth()) + '"';
        at = end + 1;
    }
    return result;
}
