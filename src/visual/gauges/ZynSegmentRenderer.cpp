/*
 * Draws single characters as polygons or dots taken from fixed shape tables. The tables use a grid
 * 35 wide and 63 high, and a character is looked up as a string of letters in which 'a' stands for
 * the first shape of the table, 'b' for the second and so on. A caller gets a box from Fit and
 * hands it to DrawChar and DrawDecimalPoint. These take their scale from the height of the box
 * alone, so the box must have the proportions that Fit gives it.
 */
#include "visual/gauges/ZynSegmentRenderer.h"

#include <algorithm>
#include <cmath>

namespace
{

// The shape without and with a decimal point, and the point's own size.
constexpr double Width = 35, WidthWithPoint = 45, Height = 63, PointSize = 6;

using Points = std::vector<CZynPoint>;

// From the top clockwise, the middle one last: a to g in the tables.
const Points SevenBars[] = {
    {{3, 2}, {5, 0}, {30, 0}, {32, 2}, {27, 7}, {8, 7}},
    {{28, 8}, {33, 3}, {35, 5}, {35, 27}, {31.5, 30.5}, {28, 27}},
    {{28, 36}, {31.5, 32.5}, {35, 36}, {35, 58}, {33, 60}, {28, 55}},
    {{3, 61}, {8, 56}, {27, 56}, {32, 61}, {30, 63}, {5, 63}},
    {{0, 36}, {3.5, 32.5}, {7, 36}, {7, 55}, {2, 60}, {0, 58}},
    {{0, 5}, {2, 3}, {7, 8}, {7, 27}, {3.5, 30.5}, {0, 27}},
    {{4.5, 31.5}, {8, 28}, {27, 28}, {30.5, 31.5}, {27, 35}, {8, 35}},
};

// A diameter on the same grid. The outermost dots start at 28 across and 56 down, so with 7 they
// end exactly at the edges, 35 and 63.
constexpr double DotSize = 7;

// Their top left corners.
const Points SevenDots[] = {
    {{6, 0}, {14, 0}, {22, 0}},    {{28, 6}, {28, 14}, {28, 22}}, {{28, 34}, {28, 42}, {28, 50}},
    {{6, 56}, {14, 56}, {22, 56}}, {{0, 34}, {0, 42}, {0, 50}},   {{0, 6}, {0, 14}, {0, 22}},
    {{6, 28}, {14, 28}, {22, 28}},
};

// a b at the top, c d at the right, e f at the bottom, g h at the left, i j in the middle, k l upright from the centre,
// m to p aslant from it, clockwise from the upper left.
const Points SixteenBars[] = {
    {{3, 2}, {5, 0}, {13.5, 0}, {16.5, 3}, {13.5, 6}, {7, 6}},
    {{18.5, 3}, {21.5, 0}, {30, 0}, {32, 2}, {28, 6}, {21.5, 6}},
    {{29, 7}, {33, 3}, {35, 5}, {35, 27.5}, {32, 30.5}, {29, 27.5}},
    {{29, 35.5}, {32, 32.5}, {35, 35.5}, {35, 58}, {33, 60}, {29, 56}},
    {{3, 61}, {7, 57}, {13.5, 57}, {16.5, 60}, {13.5, 63}, {5, 63}},
    {{18.5, 60}, {21.5, 57}, {28, 57}, {32, 61}, {30, 63}, {21.5, 63}},
    {{0, 35.5}, {3, 32.5}, {6, 35.5}, {6, 56}, {2, 60}, {0, 58}},
    {{0, 5}, {2, 3}, {6, 7}, {6, 27.5}, {3, 30.5}, {0, 27.5}},
    {{4.5, 31.5}, {7, 28.5}, {13.5, 28.5}, {16.5, 31.5}, {13.5, 34.5}, {7, 34.5}},
    {{18.5, 31.5}, {21.5, 28.5}, {28, 28.5}, {31, 31.5}, {28, 34.5}, {21.5, 34.5}},
    {{14.5, 7}, {17.5, 4}, {20.5, 7}, {20.5, 27.5}, {17.5, 30.5}, {14.5, 27.5}},
    {{14.5, 35.5}, {17.5, 32.5}, {20.5, 35.5}, {20.5, 56}, {17.5, 59}, {14.5, 56}},
    {{7, 7}, {8, 7}, {13.5, 18}, {13.5, 27.5}, {12.5, 27.5}, {7, 16.5}},
    {{27, 7}, {28, 7}, {28, 16.5}, {22.5, 27.5}, {21.5, 27.5}, {21.5, 18}},
    {{21.5, 35.5}, {22.5, 35.5}, {28, 46.5}, {28, 56}, {27, 56}, {21.5, 45}},
    {{12.5, 35.5}, {13.5, 35.5}, {13.5, 45}, {8, 56}, {7, 56}, {7, 46.5}},
};

// One row of a table: all its characters share one pattern. The letters are indices into the shape
// arrays, so reordering the shapes would change every character.
struct Lit {
    std::u16string_view characters;
    const char* segments;
};

// For example, "4" has b, c, f and g: both bars at the right, the upper left one and the middle
// one. Space and tab have an empty pattern, which is not the same as being absent. A plus sign is
// absent, so seven segments don't draw it.
const Lit Seven[] = {
    {u"\t ", ""},     {u"\"", "bf"},       {u"'", "f"},       {u"(C[c", "adef"}, {u")]", "abcd"},  {u"-", "g"},
    {u"0", "abcdef"}, {u"1", "bc"},        {u"2", "abdeg"},   {u"3", "abcdg"},   {u"4", "bcfg"},   {u"5", "acdfg"},
    {u"6", "acdefg"}, {u"7", "abc"},       {u"8", "abcdefg"}, {u"9", "abcdfg"},  {u"=", "ad"},     {u"Aa", "abcefg"},
    {u"Bb", "cdefg"}, {u"Dd", "bcdeg"},    {u"Ee", "adefg"},  {u"Ff", "aefg"},   {u"Gg", "acdef"}, {u"Hh", "cefg"},
    {u"Ii", "ae"},    {u"Jj", "acd"},      {u"Kk", "acefg"},  {u"Ll", "def"},    {u"Mm", "aceg"},  {u"Nn", "ceg"},
    {u"Oo", "cdeg"},  {u"Pp", "abefg"},    {u"Qq", "abcfg"},  {u"Rr", "eg"},     {u"Ss", "acdf"},  {u"Tt", "defg"},
    {u"Uu", "cde"},   {u"Vv", "bdf"},      {u"Ww", "bdfg"},   {u"Xx", "ce"},     {u"Yy", "bcdfg"}, {u"Zz", "abde"},
    {u"_", "d"},      {u"\u00B0", "abfg"},
};

// The letter O lights just the outer ring, while zero adds n and p as a slash, so the two can be
// told apart. O and R have separate rows for upper and lower case, because their patterns differ.
const Lit Sixteen[] = {
    {u"\t ", ""},        {u"\"", "ch"},         {u"'", "k"},          {u"(", "no"},        {u")", "mp"},
    {u"*", "ijklmnop"},  {u"+", "ijkl"},        {u"-", "ij"},         {u"/", "np"},        {u"0", "abcdefghnp"},
    {u"1", "cdn"},       {u"2", "abcefgij"},    {u"3", "abcdefij"},   {u"4", "cdhij"},     {u"5", "abdefhij"},
    {u"6", "abdefghij"}, {u"7", "abcd"},        {u"8", "abcdefghij"}, {u"9", "abcdefhij"}, {u"=", "efij"},
    {u"Aa", "abcdghij"}, {u"Bb", "abcdefjkl"},  {u"Cc", "abefgh"},    {u"Dd", "abcdefkl"}, {u"Ee", "abefghij"},
    {u"Ff", "abghij"},   {u"Gg", "abdefghj"},   {u"Hh", "cdghij"},    {u"Ii", "abefkl"},   {u"Jj", "cdefg"},
    {u"Kk", "ghino"},    {u"Ll", "efgh"},       {u"Mm", "cdghmn"},    {u"Nn", "cdghmo"},   {u"O", "abcdefgh"},
    {u"o", "defgij"},    {u"Pp", "abcghij"},    {u"Qq", "abcdefgho"}, {u"R", "abcghijo"},  {u"r", "gij"},
    {u"Ss", "abdefjm"},  {u"Tt", "abkl"},       {u"Uu", "cdefgh"},    {u"Vv", "ghnp"},     {u"Ww", "cdghop"},
    {u"Xx", "mnop"},     {u"Yy", "chijl"},      {u"Zz", "abefnp"},    {u"[", "bfkl"},      {u"]", "aekl"},
    {u"_", "ef"},        {u"\u00B0", "abchij"},
};

// Taking the array by reference keeps its length, so one function searches both tables.
template <size_t Count>
const char* Find(const Lit (&table)[Count], char16_t character)
{
    // The first row that contains the character wins, so a character added twice would keep its
    // earlier pattern.
    for (const Lit& lit : table) {
        if (lit.characters.find(character) != std::u16string_view::npos)
            return lit.segments;
    }
    // Null means unknown, whereas a blank yields an empty string; DrawChar depends on the
    // difference.
    return nullptr;
}

}

// The tighter direction decides the scale. A cell of 70 by 63 without a point allows 2 across but
// 1 down, so the box is 35 by 63 with 17.5 free on either side.
CZynRect CZynSegmentRenderer::Fit(const CZynRect& cell, BOOL withPoint) const
{
    const double width = withPoint ? WidthWithPoint : Width;
    // The lower limit of 0 turns a cell of negative width or height into an empty box instead of a
    // mirrored one.
    const double scale = std::max(std::min(cell.Width() / width, cell.Height() / Height), 0.0);
    const CZynSize size(width * scale, Height * scale);
    return {cell.CenterPoint() - CZynPoint(size.cx / 2, size.cy / 2), size};
}

// A quarter of the grid: 8.75 by 15.75, or 11.25 by 15.75 with a point.
CZynSize CZynSegmentRenderer::GetDefaultCellSize(BOOL withPoint)
{
    constexpr double Scale = 0.25;
    return {(withPoint ? WidthWithPoint : Width) * Scale, Height * Scale};
}

// The room is 10 grid units at the right. A box 126 high has a scale of 2 and therefore 20 of
// room.
double CZynSegmentRenderer::GetPointRoom(const CZynRect& box)
{
    return box.Height() / Height * (WidthWithPoint - Width);
}

void CZynSegmentRenderer::DrawChar(CZynGraphicsManager& manager, const CZynBrush& brush, char16_t character,
                                   const CZynRect& box, BOOL withPoint, double unlitOpacity) const
{
    const BOOL isSixteen = m_type == SixteenSegments, isDotted = m_type == SevenDottedSegments;
    const char* lit = isSixteen ? Find(Sixteen, character) : Find(Seven, character);
    // Leaves before the loop, so an unknown character shows no faint segments either, unlike a
    // blank.
    if (!lit)
        return;
    const std::string_view segments = lit;
    // A copy, so the caller's brush keeps its opacity.
    CZynBrush faint = brush;
    faint.ScaleOpacity(std::clamp(unlitOpacity, 0.0, 1.0));
    const double scale = box.Height() / Height;
    // Bars and dots of the seven-segment types share their order and count, so one set of patterns
    // and one loop limit serve both.
    const Points* shapes = isSixteen ? SixteenBars : isDotted ? SevenDots : SevenBars;
    for (int i = 0; i < (isSixteen ? 16 : 7); ++i) {
        // For "7" the pattern is "abc", so shapes 0, 1 and 2 are lit and 3 to 6 are not.
        const BOOL isLit = segments.find(char('a' + i)) != std::string_view::npos;
        // Written as a negation, the test also skips unlit segments if the opacity is NaN.
        if (!isLit && !(unlitOpacity > 0))
            continue;
        const CZynBrush& paint = isLit ? brush : faint;
        CZynPointsArray points;
        // Grid points are scaled from the top left corner of the box: at a scale of 0.25, the
        // point 28, 27 lands 7 to the right and 6.75 down.
        for (const CZynPoint& point : shapes[i])
            points.Add(box.TopLeft() + point * scale);
        // For bars the points are the outline of one polygon; for dots each point is the corner of
        // a separate circle.
        if (!isDotted) {
            manager.FillGeometry(CZynPolygonGeometry(points), paint);
            continue;
        }
        for (const CZynPoint& corner : points)
            manager.FillEllipse(CZynRect(corner, CZynSize(DotSize * scale, DotSize * scale)), paint);
    }
}

void CZynSegmentRenderer::DrawDecimalPoint(CZynGraphicsManager& manager, const CZynBrush& brush,
                                           const CZynRect& box) const
{
    // At least 1, so the point doesn't vanish in small boxes: at a height of 6.3 it would be only
    // 0.6.
    const double size = std::max(PointSize * box.Height() / Height, 1.0);
    // The arguments run left, right, top, bottom. The point sits in the lower right corner, so the
    // box needs room for it: of 45 units the character takes 35 and the point the last 6. In a box
    // without that room it would cover the segments.
    const CZynRect point(box.right - size, box.right, box.bottom - size, box.bottom);
    if (m_type == SevenDottedSegments)
        manager.FillEllipse(point, brush);
    else
        manager.FillRectangle(point, brush);
}
