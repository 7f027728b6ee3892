// Faces whose characters are signs: what frames, menus and buttons are marked with. They are drawn here, on a grid of
// 16 for the em around its centre, and fitted to the pixels so that both halves of a sign stay alike.

#include "platform/host/FontsInternal.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <span>

#include FT_STROKER_H

namespace platform::host
{

namespace
{

// Figures one after the other: a letter, then pairs of coordinates, x to the right and y downward.
//   L line, Z closed line, F filled polygon, C filled circle and O ring (centre, radius), D dots of two lines' width,
//   G the size grip in the lower right (1) or left (-1) corner
struct Symbol {
    // GlyphIndex searches by this code with a binary search, so a table must be in ascending order
    // of it.
    char16_t code;
    const char* figures;
};

// As y counts downward, the middle point at -2 is the tip and lies above the two ends at 2.
constexpr char ChevronUp[] = "L -4 2 0 -2 4 2";
constexpr char ChevronDown[] = "L -4 -2 0 2 4 -2";
constexpr char ChevronLeft[] = "L 2 -4 -2 0 2 4";
constexpr char ChevronRight[] = "L -2 -4 2 0 -2 4";
constexpr char TriangleUp[] = "F -4 2 0 -2 4 2";
constexpr char TriangleDown[] = "F -4 -2 0 2 4 -2";
constexpr char TriangleLeft[] = "F 2 -4 -2 0 2 4";
constexpr char TriangleRight[] = "F -2 -4 2 0 -2 4";
constexpr char Cross[] = "L -4 -4 4 4 L -4 4 4 -4";
constexpr char Check[] = "L -5 0 -2 3 5 -4";
constexpr char HeavyCheck[] = "F -4 -2 -1 1 4 -4 4 -1 -1 4 -4 1";
constexpr char Minimize[] = "L -4 0 4 0";
constexpr char Maximize[] = "Z -4 -4 4 -4 4 4 -4 4";
constexpr char Restore[] = "Z -4 -2 2 -2 2 4 -4 4 L -2 -2 -2 -4 4 -4 4 2 2 2";
// The second line starts and ends at the same point, which Stroke turns into a square dot.
constexpr char Help[] = "L -3 -2 -3 -4 -2 -5 2 -5 3 -4 3 -2 0 1 0 2 L 0 5 0 5";
constexpr char Search[] = "O -1 -1 4 L 2 2 6 6";

// The place in the table plus one is the glyph number. A new entry must go where its code sorts
// in, and it shifts the numbers of those after it.
constexpr Symbol Marlett[] = {
    {'0', Minimize},
    {'1', Maximize},
    {'2', Restore},
    {'3', TriangleLeft},
    {'4', TriangleRight},
    {'5', TriangleUp},
    {'6', TriangleDown},
    {'8', TriangleRight},
    {'a', HeavyCheck},
    {'b', HeavyCheck},
    {'g', "F -4 -4 4 -4 4 4 -4 4"},
    {'h', "C 0 0 2"},
    {'i', "C 0 0 3"},
    {'n', "C 0 0 5"},
    {'o', "G 1"},
    {'p', "C 0 0 6"},
    {'q', "O 0 0 6"},
    {'r', Cross},
    {'s', Help},
    {'t', TriangleUp},
    {'u', TriangleDown},
    {'v', TriangleLeft},
    {'w', TriangleRight},
    {'x', "G -1"},
    {'y', "G -1"},
};

// Must stay in ascending order as well, or GlyphIndex misses entries. Several codes may share one
// figure, which is why the common ones have names.
constexpr Symbol Assets[] = {
    {0xE700, "L -6 -4 6 -4 L -6 0 6 0 L -6 4 6 4"},
    {0xE70D, ChevronDown},
    {0xE70E, ChevronUp},
    {0xE70F, "Z -6 6 -5 3 3 -5 5 -3 -3 5"},
    {0xE710, "L -5 0 5 0 L 0 -5 0 5"},
    {0xE711, Cross},
    {0xE712, "D -5 0 D 0 0 D 5 0"},
    {0xE715, "Z -6 -4 6 -4 6 4 -6 4 L -6 -4 0 2 6 -4"},
    {0xE718, "L -2 -6 4 0 L 2 -4 -2 0 0 2 4 -2 L -1 1 -6 6"},
    {0xE71E, Search},
    {0xE721, Search},
    {0xE72A, "L -6 0 6 0 L 1 -5 6 0 1 5"},
    {0xE72B, "L 6 0 -6 0 L -1 -5 -6 0 -1 5"},
    {0xE738, "L -5 0 5 0"},
    {0xE73E, Check},
    {0xE74A, "L 0 6 0 -6 L -5 -1 0 -6 5 -1"},
    {0xE74B, "L 0 -6 0 6 L -5 1 0 6 5 1"},
    {0xE74D, "L -6 -4 6 -4 L -4 -4 -4 6 4 6 4 -4 L -2 -4 -2 -6 2 -6 2 -4 L -1 -1 -1 3 L 1 -1 1 3"},
    {0xE74E, "Z -6 -6 4 -6 6 -4 6 6 -6 6 L -3 -6 -3 -2 3 -2 3 -6 L -3 6 -3 2 3 2 3 6"},
    {0xE76B, ChevronLeft},
    {0xE76C, ChevronRight},
    {0xE783, "O 0 0 6 L 0 -3 0 0 L 0 3 0 3"},
    {0xE7BA, "Z 0 -6 6 6 -6 6 L 0 -1 0 2 L 0 4 0 4"},
    {0xE80F, "L -6 0 0 -6 6 0 L -4 -2 -4 6 4 6 4 -2"},
    {0xE897, Help},
    {0xE8BB, Cross},
    {0xE8C8, "Z -5 -2 2 -2 2 6 -5 6 L -2 -2 -2 -6 5 -6 5 2 2 2"},
    {0xE8E5, "L -6 5 -6 -5 -2 -5 0 -3 6 -3 6 5 Z -6 5 6 5"},
    {0xE921, Minimize},
    {0xE922, Maximize},
    {0xE923, Restore},
    {0xE946, "O 0 0 6 L 0 0 0 3 L 0 -3 0 -3"},
};

constexpr int Grid = 16;
// A multiple of Grid, so that one grid step is exactly 100 units and outlines in design units need
// no rounding.
constexpr int UnitsPerEm = 1600;

// Builds a sign's outline for an em of so many pixels, in 1/64 pixels with y upward from the baseline.
class Drawing
{
public:
    // Chooses the line width and a centre that suits it. The em stands on the baseline, so the
    // centre lies about half its height above.
    Drawing(int xPixels, int yPixels) : m_xScale(double(xPixels) / Grid), m_yScale(double(yPixels) / Grid)
    {
        // One line is a sixteenth of the smaller side, rounded and at least a pixel: 16 pixels
        // give 1, 24 give 2, 40 give 3.
        m_line = std::max(1, int(std::min(xPixels, yPixels) / double(Grid) + 0.5));
        // Lines of odd width run along the middle of pixels, even ones along their edges.
        double half = m_line % 2 ? 0.5 : 0;
        // An em of 16 with lines of 1 gets its centre at 7.5, so a line through it fills the pixel
        // from 7 to 8. An em of 24 with lines of 2 gets 12, and the line reaches from 11 to 13.
        // Any other pairing would leave blurred edges.
        m_xCenter = std::floor(xPixels / 2.0) + (xPixels % 2 ? half : half ? -0.5 : 0);
        m_yCenter = std::floor(yPixels / 2.0) + (yPixels % 2 ? half : half ? -0.5 : 0);
        // Matters for an em without width, where the sum above gives -0.5.
        if (m_xCenter < 0.5)
            m_xCenter = 0.5;
    }

    // Reads the figures and appends their contours to those already there. The text must be well
    // formed: a letter, then its numbers, parted by blanks.
    void Add(const char* figures)
    {
        for (const char* at = figures; *at;) {
            char kind = *at++;
            std::vector<double> numbers;
            // Looks past the blank before it converts, because a blank may also be followed by the
            // next letter. The call to strtol moves the position to behind the number.
            while (*at == ' ' && (at[1] == '-' || (at[1] >= '0' && at[1] <= '9')))
                numbers.push_back(std::strtol(at, const_cast<char**>(&at), 10));
            while (*at == ' ')
                ++at;
            Figure(kind, numbers);
        }
    }

    // The result points into the vectors of this object. It holds until the next Add or until the
    // object goes away, and must not be freed by the receiver.
    FT_Outline* Outline()
    {
        m_outline.n_points = short(m_points.size());
        m_outline.points = m_points.data();
        m_outline.tags = m_tags.data();
        m_outline.n_contours = short(m_contours.size());
        m_outline.contours = m_contours.data();
        m_outline.flags = 0;
        return &m_outline;
    }

private:
    // Rounds the distance from the centre, not the position, and std::round treats both signs
    // alike. With an em of 10, -4 and 4 are 2.5 pixels away and become -3 and 3, so the halves
    // mirror each other. Subtracting y turns the grid's downward axis into the upward one of
    // FreeType.
    FT_Vector Point(double x, double y) const
    {
        return {std::lround((m_xCenter + std::round(x * m_xScale)) * 64),
                std::lround((m_yCenter - std::round(y * m_yScale)) * 64)};
    }

    // Turns one figure into contours. The numbers are used without checking how many there are, so
    // C and O need three, G one and D at least a pair.
    void Figure(char kind, const std::vector<double>& numbers)
    {
        std::vector<FT_Vector> points;
        if (kind == 'C' || kind == 'O') {
            Circle(numbers[0], numbers[1], numbers[2], kind == 'O');
            return;
        }
        if (kind == 'G') {
            Grip(int(numbers[0]));
            return;
        }
        for (size_t i = 0; i + 1 < numbers.size(); i += 2)
            points.push_back(Point(numbers[i], numbers[i + 1]));
        if (kind == 'D') {
            // The centre lies in the middle of a pixel if the line width is odd; taking off half a
            // pixel puts the corner on an edge. With lines of 1, a dot at 7.5 covers 7 to 9.
            long reach = m_line * 64, odd = m_line % 2 ? 32 : 0;
            FT_Vector corner{points[0].x - odd, points[0].y - odd};
            points = {corner,
                      {corner.x + reach * 2, corner.y},
                      {corner.x + reach * 2, corner.y + reach * 2},
                      {corner.x, corner.y + reach * 2}};
            kind = 'F';
        }
        if (kind == 'F')
            Polygon(points);
        else
            Stroke(points, kind == 'Z');
    }

    // Dots evenly apart, counted from the corner.
    void Grip(int side)
    {
        int dot = m_line * 2, step = m_line * 4;
        double reach = std::floor(7 * std::min(m_xScale, m_yScale));
        double right = m_xCenter + side * reach, bottom = m_yCenter - reach;
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 3 - row; ++column) {
                // With an em of 16 and lines of 1, the right edge is floor(7.5 + 7) = 14: the
                // first dot covers 12 to 14, the next one 8 to 10. For the left side inner is the
                // larger value, hence min and max below, which also keep the corners in the same
                // order.
                double outer = std::floor(right) - side * column * step, inner = outer - side * dot;
                double low = std::floor(bottom) + row * step;
                long x0 = std::lround(std::min(outer, inner) * 64), x1 = std::lround(std::max(outer, inner) * 64);
                long y0 = std::lround(low * 64), y1 = std::lround((low + dot) * 64);
                Polygon({{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}});
            }
    }

    // Adds one contour of straight edges. FreeType closes it by itself, so the first point is not
    // repeated, and a contour is recorded by the index of its last point.
    void Polygon(const std::vector<FT_Vector>& points)
    {
        for (const FT_Vector& point : points) {
            m_points.push_back(point);
            m_tags.push_back(FT_CURVE_TAG_ON);
        }
        m_contours.push_back(short(m_points.size() - 1));
    }

    void Stroke(std::vector<FT_Vector> points, bool isClosed)
    {
        // A line without length has no direction for the stroker to follow, so a square of one
        // line's width is drawn in its place. This makes the dots of the question and exclamation
        // marks.
        if (points.size() == 2 && points[0].x == points[1].x && points[0].y == points[1].y) { // a single point
            long half = m_line * 32;
            FT_Vector c = points[0];
            Polygon({{c.x - half, c.y - half},
                     {c.x + half, c.y - half},
                     {c.x + half, c.y + half},
                     {c.x - half, c.y + half}});
            return;
        }
        std::vector<char> tags(points.size(), FT_CURVE_TAG_ON);
        short end = short(points.size() - 1);
        // The path only borrows the local vectors, which is enough because the stroker is done
        // with them before this returns.
        FT_Outline path{1, short(points.size()), points.data(), tags.data(), &end, 0};
        Stroke(path, isClosed);
    }

    // Replaces a path by the outline of a line drawn along it and appends that to the drawing. The
    // stroker and its outline live only for this call.
    void Stroke(FT_Outline& path, bool isClosed)
    {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(FreeType(), &stroker);
        // The radius is half the line width, in 1/64 pixels. Square caps lengthen both ends by as
        // much: with an em of 16, a line from 3.5 to 11.5 covers the whole pixels from 3 to 12.
        FT_Stroker_Set(stroker, m_line * 32, FT_STROKER_LINECAP_SQUARE, FT_STROKER_LINEJOIN_MITER_FIXED, 4 << 16);
        // The last argument tells whether the path is open. An open one gets caps at its ends, a
        // closed one a join instead.
        FT_Stroker_ParseOutline(stroker, &path, !isClosed);
        FT_UInt points = 0, contours = 0;
        FT_Stroker_GetCounts(stroker, &points, &contours);
        FT_Outline stroked{};
        FT_Outline_New(FreeType(), points, FT_Int(contours), &stroked);
        // FT_Outline_New sets the counts to the room it made, while the export appends behind the
        // counts. They must start at 0.
        stroked.n_points = stroked.n_contours = 0;
        FT_Stroker_Export(stroker, &stroked);
        short first = short(m_points.size());
        m_points.insert(m_points.end(), stroked.points, stroked.points + stroked.n_points);
        m_tags.insert(m_tags.end(), stroked.tags, stroked.tags + stroked.n_points);
        // The exported contours count from their own first point. With 4 points already in the
        // drawing, an end at 7 becomes 11.
        for (int i = 0; i < stroked.n_contours; ++i)
            m_contours.push_back(short(first + stroked.contours[i]));
        FT_Outline_Done(FreeType(), &stroked);
        FT_Stroker_Done(stroker);
    }

    // Makes a circle of four cubic arcs. A ring is stroked along it, a disc is filled.
    void Circle(double x, double y, double radius, bool isRing)
    {
        FT_Vector center = Point(x, y);
        double xRadius = std::round(radius * m_xScale) * 64, yRadius = std::round(radius * m_yScale) * 64;
        // A stroked ring reaches half a line beyond its radius. The disc grows by the same amount,
        // so both have the same outer size for the same radius.
        if (!isRing) {
            xRadius += m_line * 32;
            yRadius += m_line * 32;
        }
        // The usual factor by which a cubic curve comes close to a quarter of a circle.
        constexpr double Control = 0.5523;
        constexpr double Unit[12][2] = {{1, 0},  {1, Control},   {Control, 1},   {0, 1},  {-Control, 1}, {-1, Control},
                                        {-1, 0}, {-1, -Control}, {-Control, -1}, {0, -1}, {Control, -1}, {1, -Control}};
        std::vector<FT_Vector> points;
        std::vector<char> tags;
        for (int i = 0; i < 12; ++i) {
            points.push_back(
                {center.x + std::lround(Unit[i][0] * xRadius), center.y + std::lround(Unit[i][1] * yRadius)});
            // Points 0, 3, 6 and 9 lie on the circle, and the two after each are control points.
            // The last arc ends at point 0, as the contour closes.
            tags.push_back(i % 3 ? FT_CURVE_TAG_CUBIC : FT_CURVE_TAG_ON);
        }
        short end = 11;
        FT_Outline path{1, 12, points.data(), tags.data(), &end, 0};
        if (isRing) {
            Stroke(path, true);
            return;
        }
        m_points.insert(m_points.end(), points.begin(), points.end());
        m_tags.insert(m_tags.end(), tags.begin(), tags.end());
        m_contours.push_back(short(m_points.size() - 1));
    }

    // Pixels for one step of the grid.
    double m_xScale, m_yScale;
    // In pixels, x from the left edge of the em and y upward from the baseline.
    double m_xCenter, m_yCenter;
    int m_line; // pixels
    std::vector<FT_Vector> m_points;
    std::vector<char> m_tags;
    std::vector<short> m_contours;
    FT_Outline m_outline{};
};

class SymbolFace final : public Face
{
public:
    // Keeps a view of the table, not a copy, so the table must outlive the face. The ascent is the
    // whole em because the signs stand on the baseline and fill it upward.
    SymbolFace(const char16_t* family, std::span<const Symbol> symbols) : m_family(family), m_symbols(symbols)
    {
        m_design.unitsPerEm = UnitsPerEm;
        m_design.ascent = m_design.winAscent = UnitsPerEm;
        m_design.xHeight = m_design.capHeight = UnitsPerEm;
        m_design.underlinePosition = m_design.underlineThickness = UnitsPerEm / Grid;
        m_design.strikeoutPosition = UnitsPerEm / 2;
        m_design.strikeoutThickness = UnitsPerEm / Grid;
        m_design.averageWidth = m_design.widestLatin = UnitsPerEm;
        m_design.fixedPitch = true;
        m_design.symbols = true;
    }

    const std::u16string& Family() const override { return m_family; }
    const FaceDesign& Design() const override { return m_design; }

    // Returns the place in the table plus one, so that 0 is free to mean that the face lacks the
    // character.
    std::uint32_t GlyphIndex(char32_t character) const override
    {
        // Tables with codes of one byte can also be asked in the private range where symbol fonts
        // have their characters: 0xF061 finds 'a', which is 0x61.
        if (m_symbols[0].code < 0x100 && character >= 0xF000 && character < 0xF100)
            character -= 0xF000;
        auto at = std::lower_bound(m_symbols.begin(), m_symbols.end(), character,
                                   [](const Symbol& symbol, char32_t wanted) { return symbol.code < wanted; });
        return at != m_symbols.end() && at->code == character ? std::uint32_t(at - m_symbols.begin() + 1) : 0;
    }

    int Advance(std::uint32_t) const override { return UnitsPerEm; }

    // Draws the sign at one pixel for each design unit and keeps the result. Glyph 0 gets an empty
    // outline.
    const GlyphOutline& Outline(std::uint32_t glyph) const override
    {
        std::lock_guard lock(FontLock());
        // The reference returned outlives the lock: entries are not removed, and growing the map
        // does not move them.
        auto [at, isNew] = m_outlines.try_emplace(glyph);
        if (isNew && glyph) {
            Drawing drawing(UnitsPerEm, UnitsPerEm);
            drawing.Add(m_symbols[glyph - 1].figures);
            // The drawing counts in 1/64 pixels, so the factor brings it back to design units.
            at->second = ToOutline(*drawing.Outline(), 1 / 64.f, 1 / 64.f);
        }
        return at->second;
    }

    // Draws anew for the given pixels instead of scaling, so that lines keep whole widths. The
    // outline belongs to the face and is replaced by the next call. Glyph 0 gives no contours but
    // still takes up its advance.
    FT_Outline* Fit(std::uint32_t glyph, const Fitting& fitting, int& advance) override
    {
        advance = fitting.xPixels;
        m_drawing = std::make_unique<Drawing>(fitting.xPixels, fitting.yPixels);
        if (glyph)
            m_drawing->Add(m_symbols[glyph - 1].figures);
        return m_drawing->Outline();
    }

private:
    std::u16string m_family;
    std::span<const Symbol> m_symbols;
    FaceDesign m_design;
    std::unique_ptr<Drawing> m_drawing; // what Fit handed out last
    // Mutable because Outline is const but fills it on demand, under FontLock.
    mutable std::unordered_map<std::uint32_t, GlyphOutline> m_outlines;
};

}

// Returns null for families other than these two. The faces are made when first asked for and
// never deleted, so the caller may keep the pointer and must not free it.
Face* FindSymbolFace(std::u16string_view family)
{
    // Both names are told apart from nearly all others by their length, which saves making a
    // lowercase copy.
    if (family.size() != 7 && family.size() != 17)
        return nullptr;
    std::u16string name = Lowered(family);
    if (name == u"marlett") {
        static auto* face = new SymbolFace(u"Marlett", Marlett);
        return face;
    }
    if (name == u"segoe mdl2 assets") {
        static auto* face = new SymbolFace(u"Segoe MDL2 Assets", Assets);
        return face;
    }
    return nullptr;
}

}
