// Lines, curves and closed shapes, drawn with the device context's pen and brush.

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "platform/gdi/Figures.h"
#include "platform/gdi/Ink.h"
#include "platform/host/Paper.h"
#include "platform/system/Settings.h"

namespace platform
{

namespace
{

using Points = std::vector<POINT>;

// The selected pen as it draws now.
struct Pen {
    // Without a selected pen the defaults stay: a solid line of colour 0, one pixel wide.
    explicit Pen(const DeviceContext& dc);

    bool isNone = false;
    bool isThin = true;
    bool isInside = false; // keeps within the shape's rectangle
    COLORREF color = 0;
    int width = 1;
    std::vector<int> dashes; // of thin lines
    WidePen wide;
};

Pen::Pen(const DeviceContext& dc)
{
    if (!dc.state.pen)
        return;
    const PenObject& pen = *dc.state.pen;
    DWORD style = pen.style & PS_STYLE_MASK;
    bool isGeometric = pen.isExtended && (pen.style & PS_TYPE_MASK) == PS_GEOMETRIC;
    isNone = style == PS_NULL || (pen.isExtended && pen.brush.lbStyle == BS_NULL);
    isInside = style == PS_INSIDEFRAME;
    // A DC pen takes its colour from the device context's state, not from the pen object.
    color = pen.isDCPen ? dc.state.penColor : dc.Color(pen.color);
    // From here on the width counts device pixels, and a pen that scales down to nothing still
    // draws one.
    width = std::max(1, std::abs(dc.ToDeviceWidth(pen.width)));
    isThin = width == 1;
    if (isThin) {
        // Indexed by the style's number; ink and gap lengths alternate, in pixels, and an empty
        // entry means a solid line.
        static const std::vector<int> lengths[]{{}, {18, 6}, {3, 3}, {9, 6, 3, 6}, {9, 3, 3, 3, 3, 3},
                                                {}, {},      {},     {1, 1}};
        if (style == PS_USERSTYLE)
            dashes.assign(pen.lengths.begin(), pen.lengths.end());
        else if (style < std::size(lengths))
            dashes = lengths[style];
        // A pattern with no length above zero counts as solid.
        if (!dashes.empty() && *std::ranges::max_element(dashes) <= 0)
            dashes.clear();
        return;
    }
    wide.width = width;
    wide.miterLimit = dc.state.miterLimit;
    if (!isGeometric)
        return; // plain wide pens are solid and round
    DWORD cap = pen.style & PS_ENDCAP_MASK, join = pen.style & PS_JOIN_MASK;
    wide.cap = cap == PS_ENDCAP_FLAT ? LineCap::Flat : cap == PS_ENDCAP_SQUARE ? LineCap::Square : LineCap::Round;
    wide.join = join == PS_JOIN_MITER ? LineJoin::Miter : join == PS_JOIN_BEVEL ? LineJoin::Bevel : LineJoin::Round;
    // Multiples of the pen's width: {3, 1} at width 4 gives 12 on and 4 off. With round or square
    // caps these become 8 and 8, and the caps, 2 at each end, bring back 12 and 4. A dash no
    // longer than the width shrinks to 0.01, not to zero.
    static const std::vector<double> shapes[]{{}, {3, 1}, {1, 1}, {3, 1, 1, 1}, {3, 1, 1, 1, 1, 1}};
    if (style == PS_USERSTYLE)
        wide.dashes.assign(pen.lengths.begin(), pen.lengths.end());
    else if (style < std::size(shapes))
        for (double length : shapes[style])
            wide.dashes.push_back(length * width);
    // Caps reach into the gaps; the dashes leave room for them.
    if (wide.cap != LineCap::Flat)
        for (size_t i = 0; i < wide.dashes.size(); ++i)
            wide.dashes[i] = i % 2 ? wide.dashes[i] + width : std::max(0.01, wide.dashes[i] - width);
}

// What the pen covers, as pixels. ink takes the pen's colour; gaps are the pixels between thin
// dashes, which Paint fills with the background colour in opaque mode if the pen is not an
// extended one.
struct Outline {
    Region ink;
    Region gaps;
};

// Geometry in device units, still to be stroked. Both lines and curve may be set, as for a thin
// pie with its straight sides. With a thin pen isClosed closes the lines only, so a curve has to
// return to its start by itself or get its closing edge through lines.
struct Shape {
    std::vector<Points> lines; // of straight edges
    Figure curve;
    bool isClosed = false;
};

Outline OutlineOf(const Shape& shape, const Pen& pen, const RECT& limit)
{
    if (pen.isNone)
        return {};
    if (!pen.isThin) {
        std::vector<Figure> figures;
        for (const Points& points : shape.lines)
            figures.push_back(ToFigure(points));
        if (!shape.curve.empty())
            figures.push_back(shape.curve);
        return {StrokeFigures(figures, shape.isClosed, pen.wide, limit), {}};
    }
    ThinLine line(limit, pen.dashes);
    for (const Points& points : shape.lines) {
        for (size_t i = 1; i < points.size(); ++i)
            line.Draw(points[i - 1], points[i]);
        if (shape.isClosed && points.size() > 1)
            line.Draw(points.back(), points.front());
    }
    if (!shape.curve.empty())
        line.DrawCurve(shape.curve);
    return {line.Ink(), line.Gaps()};
}

RECT Union(const RECT& a, const RECT& b)
{
    // A rectangle without width counts as empty and adds nothing, so a zeroed one can start a
    // chain of unions.
    if (a.left >= a.right)
        return b;
    if (b.left >= b.right)
        return a;
    return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right), std::max(a.bottom, b.bottom)};
}

void Paint(DeviceContext& dc, Region inside, const Outline& outline, const Pen& pen)
{
    bool isCopy = dc.state.rop2 == R2_COPYPEN;
    Ink brush = Ink::Of(dc);
    if (brush.isNone)
        inside = Region();
    // Where pixels are combined, each must be touched only once.
    if (!isCopy && !inside.IsEmpty()) {
        // In an XOR mode, say, a rim pixel painted by the brush and then by the pen would mix both
        // colours. With plain copying the later paint just covers the earlier, and the costly
        // subtraction is spared.
        inside -= outline.ink;
        inside -= outline.gaps;
    }
    Painting painting(dc, Union(Union(inside.Bounds(), outline.ink.Bounds()), outline.gaps.Bounds()));
    if (painting.IsEmpty())
        return;
    BYTE rop = TernaryRop(dc.state.rop2);
    // Brush first, outline after it: with plain copying the order alone keeps the outline on top.
    FillAreas(painting, inside.Rects(), brush, rop);
    FillAreas(painting, outline.ink.Rects(), Ink::Solid(pen.color), rop);
    bool isExtended = dc.state.pen && dc.state.pen->isExtended;
    if (dc.state.backMode == OPAQUE && !isExtended)
        FillAreas(painting, outline.gaps.Rects(), Ink::Solid(dc.Color(dc.state.backColor)), rop);
}

// Paper takes shapes as they are, where nothing is combined and the colours are plain. `fills`: with the brush, too.
bool PrintFigures(DeviceContext& dc, const Pen& pen, std::span<const Figure> figures, bool isClosed, bool fills)
{
    // False sends the caller on to painting by pixels; true means that nothing is left to do, even
    // if an empty clip let nothing be drawn. A wide pen that keeps inside is refused, because a
    // stroke centred on the outline would reach beyond the shape.
    if (!dc.Paper() || dc.state.rop2 != R2_COPYPEN || (pen.isInside && pen.width > 1))
        return false;
    const Ink brush = fills ? Ink::Of(dc) : Ink{.isNone = true};
    if (!brush.isNone && !brush.IsSolid())
        return false;
    if (dc.Clip().IsEmpty())
        return true;
    std::vector<host::PaperFigure> shapes;
    for (const Figure& figure : figures) {
        host::PaperFigure& shape = shapes.emplace_back();
        shape.isClosed = isClosed;
        for (FixPoint point : figure) // whole numbers are the pixels' middles
            shape.points.push_back({double(point.x) / FixOne + 0.5, double(point.y) / FixOne + 0.5});
    }
    const auto clip = dc.Clip().Rects();
    // The figures go in one call, so that the fill mode can decide where they overlap. The fill
    // comes before the stroke, which then lies on top.
    if (!brush.isNone)
        dc.Paper()->FillFigures(shapes, dc.state.fillMode == WINDING, brush.color, clip);
    if (pen.isNone)
        return true;
    host::PaperPen line;
    line.width = pen.width;
    if (pen.isThin) {
        // At 600 dpi a dash of 18 becomes 18 * 600 / 96 = 112.5.
        constexpr double screenDpi = 96; // dashes as long as there
        for (int length : pen.dashes)
            line.dashes.push_back(length * dc.paperSize->dpi / screenDpi);
    } else {
        // Both tables are indexed by the enum's value, so their order has to follow the
        // declarations of LineCap and LineJoin.
        constexpr host::PaperPen::Cap caps[] = {host::PaperPen::Round, host::PaperPen::Square, host::PaperPen::Flat};
        constexpr host::PaperPen::Join joins[] = {host::PaperPen::RoundJoin, host::PaperPen::Bevel,
                                                  host::PaperPen::Miter};
        line.cap = caps[int(pen.wide.cap)];
        line.join = joins[int(pen.wide.join)];
        line.miterLimit = pen.wide.miterLimit;
        line.dashes = pen.wide.dashes;
    }
    dc.Paper()->Stroke(shapes, line, ToPixel(pen.color), clip);
    return true;
}

// While a path is open, lines become part of it instead of being drawn.
bool Record(DeviceContext& dc, const Points& points, bool startsNew)
{
    // True means that the path took the points and nothing is to be drawn. They are in device
    // units, so a later change of mapping does not move them.
    if (!dc.path.isOpen)
        return false;
    auto& figures = dc.path.figures;
    // A continued figure already ends where the new points begin, so the first of them is dropped:
    // after MoveToEx to A, LineTo to B brings {A, B} and adds B alone.
    if (startsNew || figures.empty())
        figures.push_back(points);
    else
        figures.back().insert(figures.back().end(), points.begin() + 1, points.end());
    return true;
}

Points ToPoints(const Figure& figure)
{
    Points points;
    // Rounds to the nearest whole pixel, halves upwards: 24, which is 1.5, gives (24 + 8) >> 4 =
    // 2. The shift by 4 relies on FixOne being 16.
    for (FixPoint point : figure)
        points.push_back({LONG((point.x + FixOne / 2) >> 4), LONG((point.y + FixOne / 2) >> 4)});
    return points;
}

Points ToDevice(const DeviceContext& dc, const POINT* points, size_t count)
{
    Points result(points, points + count);
    for (POINT& point : result)
        point = dc.ToDevice(point);
    return result;
}

// With the last pixels.
RECT BoundsOf(const Points& points)
{
    // Starts from the first point, so the list must not be empty.
    RECT bounds{points[0].x, points[0].y, points[0].x, points[0].y};
    for (POINT point : points)
        bounds = {std::min(bounds.left, point.x), std::min(bounds.top, point.y), std::max(bounds.right, point.x),
                  std::max(bounds.bottom, point.y)};
    // The far sides are exclusive: points at 2 and 5 give 2 to 6. At INT32_MAX one more would
    // overflow, so that value stays.
    bounds.right += bounds.right != INT32_MAX;
    bounds.bottom += bounds.bottom != INT32_MAX;
    return bounds;
}

// The usual line: solid, one pixel wide, nothing combined, a simple clip. Goes straight into the pixels.
bool DrawSimpleLine(DeviceContext& dc, const Pen& pen, const Points& points)
{
    // False leaves the line to Paint. WalkLine is bounded by a single rectangle, so a clip of
    // several pieces cannot be handled here.
    if (!pen.isThin || !pen.dashes.empty() || dc.state.rop2 != R2_COPYPEN || !dc.Clip().IsRect())
        return false;
    Painting painting(dc, BoundsOf(points));
    if (painting.IsEmpty())
        return true;
    rows::Pixel color = ToPixel(pen.color) | painting.PlainAlpha();
    for (size_t i = 1; i < points.size(); ++i) {
        POINT from = points[i - 1], to = points[i];
        if (from.y == to.y) {
            // The end point is left out in both directions: 2 to 5 fills 2, 3 and 4, while 5 to 2
            // fills 3, 4 and 5. Equal points give an empty run.
            RECT run{from.x < to.x ? from.x : to.x + 1, from.y, from.x < to.x ? to.x : from.x + 1, from.y + 1};
            FillArea(painting, run, pen.color);
        } else {
            WalkLine(from, to, painting.Area(), [&](int x, int y, std::int64_t) { painting.Row(y)[x] = color; });
        }
    }
    return true;
}

void DrawPolyline(DeviceContext& dc, const Points& points)
{
    Pen pen(dc);
    if (pen.isNone || points.size() < 2)
        return;
    if (dc.Paper()) {
        const Figure line = ToFigure(points);
        if (PrintFigures(dc, pen, {&line, 1}, false, false))
            return;
    }
    if (DrawSimpleLine(dc, pen, points))
        return;
    Paint(dc, {}, OutlineOf({{points}, {}, false}, pen, dc.Clip().Bounds()), pen);
}

void DrawClosed(DeviceContext& dc, const std::vector<Points>& polygons)
{
    Pen pen(dc);
    RECT limit = dc.Clip().Bounds();
    std::vector<Figure> figures;
    for (const Points& polygon : polygons)
        figures.push_back(ToFigure(polygon));
    if (PrintFigures(dc, pen, figures, true, true))
        return;
    Outline outline = OutlineOf({polygons, {}, true}, pen, limit);
    // A combining mode needs the filled area as a region, so that Paint can take the outline out
    // of it.
    if (dc.state.rop2 != R2_COPYPEN) {
        Paint(dc, FillFigures(figures, dc.state.fillMode, limit), outline, pen);
        return;
    }
    // Nothing is combined: the rows go straight to their places.
    Ink brush = Ink::Of(dc);
    RECT bounds{};
    for (const Points& polygon : polygons)
        bounds = Union(bounds, BoundsOf(polygon));
    if (!brush.isNone) {
        // This Painting ends with its block, before Paint opens its own for the outline.
        Painting painting(dc, bounds);
        ScanFigures(figures, dc.state.fillMode, painting.Area(),
                    [&](std::span<const RECT> spans) { FillAreas(painting, spans, brush); });
    }
    Paint(dc, {}, outline, pen);
}

RECT DeviceBox(const DeviceContext& dc, int left, int top, int right, int bottom)
{
    // The mapping may swap sides, so they are put in order again. After the clamp a width is at
    // most 2^30, which fits an int.
    RECT box = dc.ToDevice(RECT{left, top, right, bottom});
    for (LONG* side : {&box.left, &box.top, &box.right, &box.bottom})
        *side = std::clamp(*side, -(1 << 29), 1 << 29); // widths must not wrap
    return {std::min(box.left, box.right), std::min(box.top, box.bottom), std::max(box.left, box.right),
            std::max(box.top, box.bottom)};
}

RECT Shrunk(const RECT& box, int leftTop, int rightBottom)
{
    return {box.left + leftTop, box.top + leftTop, box.right - rightBottom, box.bottom - rightBottom};
}

// Shapes that fill a rectangle. make(box, growth) gives the shape in a rectangle that many pixels larger on each side.
template <class Make>
void DrawBoxed(DeviceContext& dc, RECT box, const Figure& curve, Make make)
{
    Pen pen(dc);
    constexpr size_t corners = 5; // of a rectangle, which comes out exact below
    if (curve.size() > corners && PrintFigures(dc, pen, {&curve, 1}, true, true))
        return;
    if (pen.isNone) {
        // Without a pen the last column and row stay unpainted, hence the box smaller by one on
        // those sides.
        Paint(dc, make(Shrunk(box, 0, 1), 0), {}, pen);
        return;
    }
    // Dashes have to be stroked along the curve; the difference of two regions further down gives
    // a solid frame only.
    if (!pen.dashes.empty() || !pen.wide.dashes.empty()) {
        Shape shape;
        shape.curve = curve;
        shape.isClosed = true;
        Paint(dc, make(box, 0), OutlineOf(shape, pen, dc.Clip().Bounds()), pen);
        return;
    }
    // The pen's middle runs along the outermost pixels, unless it has to stay inside.
    int outside = pen.isInside ? 0 : pen.width / 2, after = pen.isInside ? 0 : (pen.width - 1) / 2;
    // A pen of width 4 on a box from 10 to 20 has outside 2 and after 1. outer then runs from 8 to
    // 21 and inner from 12 to 17, which leaves four columns of ink on either side.
    RECT outer{box.left - outside, box.top - outside, box.right + after, box.bottom + after};
    // make also gets the growth, negative for the inner shape, so that RoundRect can fit its
    // corners to the new size.
    Region whole = make(outer, outside), inner = make(Shrunk(outer, pen.width, pen.width), outside - pen.width);
    Outline outline{pen.isThin ? FrameOf(whole, 1, 1) : whole - inner, {}};
    // A thin pen passes the whole shape and lets its one-pixel frame cover the rim; Paint cuts
    // that rim out when pixels are combined.
    Paint(dc, pen.isThin ? whole : inner, outline, pen);
}

// In radians; a positive sweep runs counterclockwise, a negative one clockwise.
struct ArcAngles {
    double start, sweep;
};

ArcAngles AnglesOf(const DeviceContext& dc, const RECT& box, POINT start, POINT end)
{
    // Dividing by width and height turns the ellipse into a circle, so these are angles on that
    // circle and not those seen on the screen. y is subtracted the other way round because it
    // grows downwards. The lower limit of 1 avoids a division by zero for an empty box.
    double x = (box.left + box.right - 1) / 2.0, y = (box.top + box.bottom - 1) / 2.0;
    double width = std::max(1, box.right - box.left), height = std::max(1, box.bottom - box.top);
    auto angle = [&](POINT point) { return std::atan2((y - point.y) / height, (point.x - x) / width); };
    constexpr double circle = 2 * std::numbers::pi;
    // The difference lies between minus and plus a full turn and is moved to the sign of the
    // drawing direction. From 90 to 0 degrees it is -90, kept for clockwise and made 270 for
    // counterclockwise. Equal angles give a full turn.
    double from = angle(start), sweep = angle(end) - from;
    if (dc.state.arcDirection == AD_COUNTERCLOCKWISE)
        return {from, sweep <= 1e-9 ? sweep + circle : sweep};
    return {from, sweep >= -1e-9 ? sweep - circle : sweep};
}

// Arc, Chord and Pie all end here. Of center only the null test counts; the point itself is not
// read, since the centre is worked out from the box.
BOOL DrawArc(HDC dc, int left, int top, int right, int bottom, POINT start, POINT end, const POINT* center,
             bool isClosed)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    RECT box = DeviceBox(*context, left, top, right, bottom);
    if (box.left >= box.right || box.top >= box.bottom)
        return TRUE;
    auto [from, sweep] = AnglesOf(*context, box, context->ToDevice(start), context->ToDevice(end));
    Figure arc = FlattenArc(box, from, sweep);
    // The centre goes last, so that closing the figure gives both straight sides of a pie.
    if (center)
        arc.push_back({(std::int64_t(box.left) + box.right - 1) * FixOne / 2,
                       (std::int64_t(box.top) + box.bottom - 1) * FixOne / 2});
    if (Record(*context, ToPoints(arc), true))
        return TRUE;
    Pen pen(*context);
    if (PrintFigures(*context, pen, {&arc, 1}, isClosed, isClosed))
        return TRUE;
    RECT limit = context->Clip().Bounds();
    Shape shape{{}, arc, isClosed};
    Region inside;
    if (isClosed) {
        inside = FillFigures({&arc, 1}, ALTERNATE, limit);
        // OutlineOf does not close a thin curve, so the closing edge becomes lines: from the arc's
        // end, over the centre for a pie, to its start. The centre then has to leave the curve, or
        // it would be drawn twice.
        if (pen.isThin) {
            // Its straight sides are lines, only the arc is a curve.
            Points corners = ToPoints({arc.begin(), arc.end()});
            Points sides{center ? corners[corners.size() - 2] : corners.back()};
            if (center) {
                sides.push_back(corners.back());
                shape.curve.pop_back();
            }
            sides.push_back(corners.front());
            shape = {{sides}, shape.curve, false};
        }
    } else if (pen.isThin && pen.dashes.empty() && std::abs(sweep) > 2 * std::numbers::pi - 1e-6) {
        // A full turn takes the same frame as Ellipse with a thin solid pen, so both cover the
        // same pixels.
        Paint(*context, {}, {FrameOf(EllipseRegion(box), 1, 1), {}}, pen);
        return TRUE;
    }
    Paint(*context, inside, OutlineOf(shape, pen, limit), pen);
    return TRUE;
}

// A brush handle or, in its place, the number of a system colour plus one.
Ink InkOf(const DeviceContext& dc, HBRUSH brush)
{
    // Values from 1 to 31 are taken for colour numbers, so 6 gives system colour 5. A handle
    // without a brush object gives an ink that paints nothing.
    auto number = reinterpret_cast<ULONG_PTR>(brush);
    if (number && number <= 31)
        return Ink::Solid(GetSysColor(int(number - 1)));
    auto object = FindGdi<BrushObject>(brush);
    return object ? Ink::Of(dc, *object) : Ink{.isNone = true};
}

}

}

using namespace platform;

BOOL MoveToEx(HDC dc, int x, int y, LPPOINT old)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    if (old)
        *old = context->state.position;
    // The position is kept in logical units, while the path gets device units. In an open path the
    // point starts a new figure, which TakePath drops again if no line follows.
    context->state.position = {x, y};
    Record(*context, {context->ToDevice(POINT{x, y})}, true);
    return TRUE;
}

BOOL GetCurrentPositionEx(HDC dc, LPPOINT position)
{
    auto context = FindDC(dc);
    if (!context || !position)
        return FALSE;
    *position = context->state.position;
    return TRUE;
}

BOOL LineTo(HDC dc, int x, int y)
{
    POINT point{x, y};
    return PolylineTo(dc, &point, 1);
}

BOOL Polyline(HDC dc, const POINT* points, int count)
{
    auto context = FindDC(dc);
    if (!context || !points || count < 2)
        return FALSE;
    Points line = ToDevice(*context, points, size_t(count));
    if (!Record(*context, line, true))
        DrawPolyline(*context, line);
    return TRUE;
}

BOOL PolylineTo(HDC dc, const POINT* points, DWORD count)
{
    auto context = FindDC(dc);
    if (!context || !points || !count)
        return FALSE;
    Points line = ToDevice(*context, points, count);
    // The old position must be read before the next line replaces it. It comes first in the list,
    // where Record expects the point that a continued figure already has.
    line.insert(line.begin(), context->ToDevice(context->state.position));
    context->state.position = points[count - 1];
    if (!Record(*context, line, false))
        DrawPolyline(*context, line);
    return TRUE;
}

BOOL PolyPolyline(HDC dc, const POINT* points, const DWORD* counts, DWORD polylines)
{
    BOOL drawn = points && counts;
    // Stops at the first polyline that fails; those before it stay drawn.
    for (DWORD i = 0; drawn && i < polylines; points += counts[i++])
        drawn = Polyline(dc, points, int(counts[i]));
    return drawn;
}

BOOL PolyBezier(HDC dc, const POINT* points, DWORD count)
{
    auto context = FindDC(dc);
    // One start point and three more for each curve: 4, 7, 10 and so on.
    if (!context || !points || count < 4 || (count - 1) % 3)
        return FALSE;
    Figure curve = FlattenBezier(ToDevice(*context, points, count));
    if (Record(*context, ToPoints(curve), true))
        return TRUE;
    Pen pen(*context);
    if (PrintFigures(*context, pen, {&curve, 1}, false, false))
        return TRUE;
    Paint(*context, {}, OutlineOf({{}, curve, false}, pen, context->Clip().Bounds()), pen);
    return TRUE;
}

BOOL PolyBezierTo(HDC dc, const POINT* points, DWORD count)
{
    auto context = FindDC(dc);
    if (!context || !points || !count)
        return FALSE;
    Points all(points, points + count);
    // The points stay in logical units, because PolyBezier does the mapping. With the position in
    // front, count has to be a multiple of three.
    all.insert(all.begin(), context->state.position);
    context->state.position = all.back();
    return PolyBezier(dc, all.data(), DWORD(all.size()));
}

BOOL Polygon(HDC dc, const POINT* points, int count)
{
    return PolyPolygon(dc, points, &count, 1);
}

BOOL PolyPolygon(HDC dc, const POINT* points, const INT* counts, int polygons)
{
    auto context = FindDC(dc);
    if (!context || !points || !counts || polygons < 1)
        return FALSE;
    std::vector<Points> figures;
    for (int i = 0; i < polygons; points += counts[i++]) {
        // The polygons are collected before drawing starts, so a bad count leaves the picture as
        // it was.
        if (counts[i] < 2)
            return FALSE;
        figures.push_back(ToDevice(*context, points, size_t(counts[i])));
    }
    // Drawn in one go, the polygons share the fill mode and can cut holes into each other. In a
    // path each is closed by repeating its first point.
    if (!context->path.isOpen) {
        DrawClosed(*context, figures);
        return TRUE;
    }
    for (Points& figure : figures) {
        figure.push_back(figure.front());
        Record(*context, figure, true);
    }
    return TRUE;
}

BOOL Rectangle(HDC dc, int left, int top, int right, int bottom)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    RECT box = DeviceBox(*context, left, top, right, bottom);
    if (box.left >= box.right || box.top >= box.bottom)
        return TRUE;
    // The far sides of the box are exclusive, while an outline runs through pixels: a box from 10
    // to 20 has its corners at 10 and 19.
    Points corners{{box.left, box.top},
                   {box.right - 1, box.top},
                   {box.right - 1, box.bottom - 1},
                   {box.left, box.bottom - 1},
                   {box.left, box.top}};
    if (!Record(*context, corners, true))
        DrawBoxed(*context, box, ToFigure(corners), [](const RECT& rect, int) { return Region(rect); });
    return TRUE;
}

BOOL RoundRect(HDC dc, int left, int top, int right, int bottom, int width, int height)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    RECT box = DeviceBox(*context, left, top, right, bottom);
    if (box.left >= box.right || box.top >= box.bottom)
        return TRUE;
    // Both are full axes of the corner ellipse, limited to the box so that opposite corners cannot
    // cross.
    width = std::min<int>(std::abs(context->ToDeviceWidth(width)), box.right - box.left);
    height = std::min<int>(std::abs(context->ToDeviceHeight(height)), box.bottom - box.top);
    Figure outline;
    // Goes counterclockwise from the top right corner, a quarter turn each. The straight edges
    // come from joining the end of one arc to the start of the next, and the last one from the
    // repeated first point.
    for (int corner = 0; corner < 4; ++corner) {
        int x = corner == 0 || corner == 3 ? box.right - width : box.left;
        int y = corner < 2 ? box.top : box.bottom - height;
        Figure arc = FlattenArc({x, y, x + width, y + height}, corner * std::numbers::pi / 2, std::numbers::pi / 2);
        outline.insert(outline.end(), arc.begin(), arc.end());
    }
    outline.push_back(outline.front());
    if (Record(*context, ToPoints(outline), true))
        return TRUE;
    DrawBoxed(*context, box, outline, [&](const RECT& rect, int growth) {
        // Growth counts on both sides, hence twice: axes of 10 with a pen of width 4 give 14 for
        // the outer shape and 6 for the inner.
        return RoundRectRegion(rect, std::max(0, width + 2 * growth), std::max(0, height + 2 * growth));
    });
    return TRUE;
}

BOOL Ellipse(HDC dc, int left, int top, int right, int bottom)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    RECT box = DeviceBox(*context, left, top, right, bottom);
    if (box.left >= box.right || box.top >= box.bottom)
        return TRUE;
    Figure outline = FlattenArc(box, 0, 2 * std::numbers::pi);
    if (!Record(*context, ToPoints(outline), true))
        DrawBoxed(*context, box, outline, [](const RECT& rect, int) { return EllipseRegion(rect); });
    return TRUE;
}

BOOL Arc(HDC dc, int left, int top, int right, int bottom, int xStart, int yStart, int xEnd, int yEnd)
{
    return DrawArc(dc, left, top, right, bottom, {xStart, yStart}, {xEnd, yEnd}, nullptr, false);
}

BOOL ArcTo(HDC dc, int left, int top, int right, int bottom, int xStart, int yStart, int xEnd, int yEnd)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    RECT box = DeviceBox(*context, left, top, right, bottom);
    auto [from, sweep] =
        AnglesOf(*context, box, context->ToDevice(POINT{xStart, yStart}), context->ToDevice(POINT{xEnd, yEnd}));
    // The arc is flattened here to learn its two ends. They go back to logical units, which LineTo
    // and the current position use.
    Points arc = ToPoints(FlattenArc(box, from, sweep));
    POINT first = context->ToLogical(arc.front()), last = context->ToLogical(arc.back());
    LineTo(dc, first.x, first.y);
    // In an open path LineTo has just added the arc's first point, so the arc continues that
    // figure.
    if (!Record(*context, arc, false))
        DrawArc(dc, left, top, right, bottom, {xStart, yStart}, {xEnd, yEnd}, nullptr, false);
    // LineTo left the position at the arc's start; it has to end up at the arc's end.
    context->state.position = last;
    return TRUE;
}

BOOL Chord(HDC dc, int left, int top, int right, int bottom, int xStart, int yStart, int xEnd, int yEnd)
{
    return DrawArc(dc, left, top, right, bottom, {xStart, yStart}, {xEnd, yEnd}, nullptr, true);
}

BOOL Pie(HDC dc, int left, int top, int right, int bottom, int xStart, int yStart, int xEnd, int yEnd)
{
    POINT center{};
    return DrawArc(dc, left, top, right, bottom, {xStart, yStart}, {xEnd, yEnd}, &center, true);
}

int FillRect(HDC dc, const RECT* rect, HBRUSH brush)
{
    auto context = FindDC(dc);
    if (!context || !rect)
        return 0;
    RECT area = context->ToDevice(*rect);
    Painting painting(*context, area);
    FillAreas(painting, {&area, 1}, InkOf(*context, brush));
    return 1;
}

int FrameRect(HDC dc, const RECT* rect, HBRUSH brush)
{
    auto context = FindDC(dc);
    if (!context || !rect)
        return 0;
    RECT box = context->ToDevice(*rect);
    if (box.left >= box.right || box.top >= box.bottom)
        return 0;
    // One device pixel thick whatever the mapping. The upright sides leave out the corners, which
    // belong to the level ones.
    RECT sides[]{{box.left, box.top, box.right, box.top + 1},
                 {box.left, box.bottom - 1, box.right, box.bottom},
                 {box.left, box.top + 1, box.left + 1, box.bottom - 1},
                 {box.right - 1, box.top + 1, box.right, box.bottom - 1}};
    Painting painting(*context, box);
    FillAreas(painting, sides, InkOf(*context, brush));
    return 1;
}

BOOL InvertRect(HDC dc, const RECT* rect)
{
    auto context = FindDC(dc);
    if (!context || !rect)
        return FALSE;
    RECT area = context->ToDevice(*rect);
    Painting painting(*context, area);
    // The operation depends on the destination alone, so the colour 0 has no effect. The shift
    // takes out the index byte of the raster operation.
    FillAreas(painting, {&area, 1}, Ink::Solid(0), BYTE(DSTINVERT >> 16));
    return TRUE;
}

COLORREF GetPixel(HDC dc, int x, int y)
{
    auto context = FindDC(dc);
    if (!context || (context->paperSize && !context->isMemory)) // nobody can read what is on paper
        return CLR_INVALID;
    POINT point = context->ToDevice(POINT{x, y});
    if (!context->Clip().Contains(point.x, point.y))
        return CLR_INVALID;
    // Pixels are read here without a Painting, so the mirrored column is worked out by hand: with
    // an edge of 100, column 0 is read from 99.
    if (context->IsMirrored())
        point.x = context->MirrorEdge() - 1 - point.x;
    if (context->surface) {
        POINT place{point.x + context->origin.x, point.y + context->origin.y};
        if (!context->isMemory)
            context->surface->Prepare({place.x, place.y, place.x + 1, place.y + 1});
        return ToColor(context->surface->Row(place.y)[place.x]);
    }
    std::uint32_t pixel = 0;
    context->bitmap->Read({point.x, point.y, point.x + 1, point.y + 1}, &pixel, 1);
    return ToColor(pixel);
}

COLORREF SetPixel(HDC dc, int x, int y, COLORREF color)
{
    auto context = FindDC(dc);
    if (!context)
        return CLR_INVALID;
    POINT point = context->ToDevice(POINT{x, y});
    if (!context->Clip().Contains(point.x, point.y))
        return CLR_INVALID;
    // Returns the colour really drawn, which may differ from the one asked for. The pixel is
    // replaced whatever rop2 says.
    COLORREF drawn = context->Color(color);
    Painting painting(*context, {point.x, point.y, point.x + 1, point.y + 1});
    painting.Row(point.y)[point.x] = ToPixel(drawn) | painting.PlainAlpha();
    return drawn;
}

BOOL SetPixelV(HDC dc, int x, int y, COLORREF color)
{
    return SetPixel(dc, x, y, color) != CLR_INVALID;
}

BOOL ExtFloodFill(HDC dc, int x, int y, COLORREF color, UINT type)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    POINT start = context->ToDevice(POINT{x, y});
    const Region& clip = context->Clip();
    if (!clip.Contains(start.x, start.y))
        return FALSE;
    RECT bounds = clip.Bounds();
    int width = bounds.right - bounds.left, height = bounds.bottom - bounds.top;
    Painting painting(*context, bounds);
    // What may be filled and has not been yet; each pixel is looked at once.
    std::vector<bool> open(size_t(width) * size_t(height));
    // FLOODFILLSURFACE opens the pixels that equal the colour, the other type those that differ;
    // the top byte does not count. Pixels outside the pieces of the clip are not visited here and
    // stay closed, so the fill stops there.
    rows::Pixel wanted = ToPixel(context->Color(color));
    painting.ForEach(bounds, [&](const RECT& piece) {
        for (int row = piece.top; row < piece.bottom; ++row)
            for (int column = piece.left; column < piece.right; ++column) {
                bool isWanted = (painting.Row(row)[column] & 0xFFFFFF) == wanted;
                open[size_t(row - bounds.top) * size_t(width) + size_t(column - bounds.left)] =
                    isWanted == (type == FLOODFILLSURFACE);
            }
    });
    auto at = [&](int column, int row) { return open[size_t(row) * size_t(width) + size_t(column)]; };
    std::vector<POINT> seeds{{start.x - bounds.left, start.y - bounds.top}};
    if (!at(seeds[0].x, seeds[0].y))
        return FALSE;
    std::vector<RECT> runs;
    while (!seeds.empty()) {
        POINT seed = seeds.back();
        seeds.pop_back();
        // Several runs may have seeded the same stretch; the first seed taken closes it for the
        // others.
        if (!at(seed.x, seed.y))
            continue;
        int left = seed.x, right = seed.x;
        while (left && at(left - 1, seed.y))
            --left;
        while (right < width && at(right, seed.y))
            ++right;
        // Closing pixels as soon as they are taken is what makes the search end.
        for (int column = left; column < right; ++column)
            open[size_t(seed.y) * size_t(width) + size_t(column)] = false;
        runs.push_back({left + bounds.left, seed.y + bounds.top, right + bounds.left, seed.y + bounds.top + 1});
        for (int row : {seed.y - 1, seed.y + 1}) {
            if (row < 0 || row >= height)
                continue;
            // One seed for each open stretch is enough, as it grows both ways when its turn comes.
            // Above a run of four columns that are open, open, closed, open, columns 0 and 3 are
            // seeded.
            for (int column = left; column < right; ++column)
                if (at(column, row) && (column == left || !at(column - 1, row)))
                    seeds.push_back({column, row});
        }
    }
    FillAreas(painting, runs, Ink::Of(*context));
    return TRUE;
}

BOOL FloodFill(HDC dc, int x, int y, COLORREF color)
{
    return ExtFloodFill(dc, x, y, color, FLOODFILLBORDER);
}

// --- Paths

BOOL BeginPath(HDC dc)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    context->path = {};
    context->path.isOpen = true;
    return TRUE;
}

BOOL EndPath(HDC dc)
{
    auto context = FindDC(dc);
    if (!context || !context->path.isOpen)
        return FALSE;
    // From here on lines are drawn again, and TakePath accepts the path.
    context->path.isOpen = false;
    context->path.isComplete = true;
    return TRUE;
}

BOOL AbortPath(HDC dc)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    context->path = {};
    return TRUE;
}

BOOL CloseFigure(HDC dc)
{
    auto context = FindDC(dc);
    if (!context || !context->path.isOpen)
        return FALSE;
    auto& figures = context->path.figures;
    if (!figures.empty() && !figures.back().empty()) {
        // Repeats the first point to close the figure, then starts a new one there. Record drops
        // the first point of a continued line, so the next line goes on from that place; if none
        // follows, TakePath removes the lone point.
        figures.back().push_back(figures.back().front());
        figures.push_back({figures.back().front()});
    }
    return TRUE;
}

namespace
{

// Takes the finished path out of the device context, which then has none.
std::optional<std::vector<Points>> TakePath(DeviceContext* dc)
{
    // An unfinished path gives no value, while a finished one without lines gives an empty list
    // and still counts as success.
    if (!dc || !dc->path.isComplete)
        return {};
    auto figures = std::move(dc->path.figures);
    dc->path = {};
    std::erase_if(figures, [](const Points& points) { return points.size() < 2; });
    return figures;
}

Region AreaOf(const DeviceContext& dc, const std::vector<Points>& polygons)
{
    std::vector<Figure> figures;
    for (const Points& polygon : polygons)
        figures.push_back(ToFigure(polygon));
    // Limited by the 16-bit coordinate range and not by the clip, because PathToRegion hands the
    // area on as a region of its own.
    return FillFigures(figures, dc.state.fillMode, {-0x8000, -0x8000, 0x7FFF, 0x7FFF});
}

}

BOOL FillPath(HDC dc)
{
    auto context = FindDC(dc);
    auto figures = TakePath(context);
    if (!figures)
        return FALSE;
    Pen pen(*context);
    Paint(*context, AreaOf(*context, *figures), {}, pen);
    return TRUE;
}

BOOL StrokePath(HDC dc)
{
    auto context = FindDC(dc);
    auto figures = TakePath(context);
    if (!figures)
        return FALSE;
    Pen pen(*context);
    // Figures are stroked as recorded: one stays open unless its first point was repeated at the
    // end.
    Paint(*context, {}, OutlineOf({*figures, {}, false}, pen, context->Clip().Bounds()), pen);
    return TRUE;
}

BOOL StrokeAndFillPath(HDC dc)
{
    auto context = FindDC(dc);
    auto figures = TakePath(context);
    if (!figures)
        return FALSE;
    // Unlike StrokePath, this joins the end of each figure to its start, so open ones get a
    // closing edge.
    DrawClosed(*context, *figures);
    return TRUE;
}

HRGN PathToRegion(HDC dc)
{
    auto context = FindDC(dc);
    auto figures = TakePath(context);
    // The region is in device units, and its handle belongs to the caller.
    return figures ? AddGdi<HRGN>(std::make_shared<RegionObject>(AreaOf(*context, *figures))) : nullptr;
}

BOOL SelectClipPath(HDC dc, int mode)
{
    HRGN region = PathToRegion(dc);
    // Without a finished path the clip stays as it is and the result is FALSE. The region serves
    // this call only and is deleted after use.
    int result = region ? ExtSelectClipRgn(dc, region, mode) : int(ERROR);
    DeleteObject(region);
    return result != ERROR;
}
