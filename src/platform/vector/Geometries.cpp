/*
 * Turns Direct2D geometries into plain Path objects and answers bounds, hit tests and combining
 * from those paths alone, whatever shape they came from. Simple shapes get their figures in the
 * factory; a path geometry starts empty and receives them through a sink, which must be closed
 * before they show. Groups and transformed geometries take over the figures that their sources
 * have at creation. Stroke styles are translated into the form that the stroker reads. Callers get
 * the factory through D2D1CreateFactory, which the last line ties to its module name.
 */
#include <algorithm>
#include <vector>

#include "platform/system/Modules.h"
#include "platform/system/Settings.h"
#include "platform/vector/Objects.h"

namespace platform::vector
{

namespace
{

// Stands in when CombineWithGeometry gets a tolerance of 0 or less; the hit tests raise theirs to
// 0.001 instead.
constexpr double DefaultTolerance = 0.25;

// The interface only decides which COM type the object is; the answers come from the path in the
// same way for each of them.
template <class Interface>
class GeometryObject : public Counted<Interface>
{
public:
    HRESULT GetBounds(const D2D1_MATRIX_3X2_F* world, D2D1_RECT_F* bounds) const override
    {
        const Box box = path.Bounds(world ? *world : D2D1_IDENTITY_MATRIX);
        *bounds = path.IsEmpty() ? D2D1_RECT_F{} : D2D1_RECT_F{box.left, box.top, box.right, box.bottom};
        return S_OK;
    }

    // Flattens after the transform, so the point and the tolerance are both in transformed units.
    HRESULT FillContainsPoint(D2D1_POINT_2F point, const D2D1_MATRIX_3X2_F* world, FLOAT tolerance,
                              BOOL* contains) const override
    {
        Polylines lines;
        path.Flatten(world ? *world : D2D1_IDENTITY_MATRIX, std::max(tolerance, 0.001f), lines);
        *contains = Contains(lines, path.isWinding, ToPoint(point));
        return S_OK;
    }

    // The stroke is built before the transform and its edges are mapped afterwards, so that an
    // uneven or skewing matrix distorts the pen as well as the line.
    HRESULT StrokeContainsPoint(D2D1_POINT_2F point, FLOAT width, ID2D1StrokeStyle* style,
                                const D2D1_MATRIX_3X2_F* world, FLOAT tolerance, BOOL* contains) const override
    {
        // Adds up the winding number while the stroker hands over its outline, so the outline
        // needn't be stored.
        struct Winding final : EdgeSink {
            void Edge(Point a, Point b) override
            {
                a = Map(matrix, a);
                b = Map(matrix, b);
                // Counts edges that cross the point's height at or left of it. The half-open
                // comparison counts a corner shared by two edges once and skips level edges, which
                // would divide by zero. For point (5, 5), the edge (2, 0) to (2, 10) crosses at x
                // = 2 and adds 1; the edge (8, 10) to (8, 0) crosses at 8 and adds nothing, so the
                // point is inside.
                if ((a.y <= point.y) != (b.y <= point.y) &&
                    a.x + (double(point.y) - a.y) * (double(b.x) - a.x) / (double(b.y) - a.y) <= point.x)
                    turns += a.y < b.y ? 1 : -1;
            }
            Matrix matrix;
            Point point;
            int turns = 0;
        } winding;
        winding.matrix = world ? *world : D2D1_IDENTITY_MATRIX;
        winding.point = ToPoint(point);
        Polylines lines;
        // The tolerance is meant after the transform but is used before it: 0.25 at a scale of 2
        // becomes 0.125. The lower bound on the scale avoids a division by zero when the matrix
        // collapses everything.
        const double exact = std::max(tolerance, 0.001f) / std::max(ScaleOf(winding.matrix), 1e-6);
        path.Flatten(D2D1_IDENTITY_MATRIX, exact, lines);
        Stroker(style ? style->Style() : StrokeStyle(), width, exact, winding).Stroke(lines);
        *contains = winding.turns != 0;
        return S_OK;
    }

    HRESULT CombineWithGeometry(ID2D1Geometry* input, D2D1_COMBINE_MODE mode, const D2D1_MATRIX_3X2_F* inputTransform,
                                FLOAT tolerance, ID2D1GeometrySink* sink) const override
    {
        if (!input || !sink)
            return E_INVALIDARG;
        // Only the input is transformed; this geometry's own figures go in as they are.
        Combine(path, input->Figures(), inputTransform ? *inputTransform : D2D1_IDENTITY_MATRIX, mode,
                tolerance > 0 ? tolerance : DefaultTolerance, *sink);
        return S_OK;
    }

    const Path& Figures() const override { return path; }

    Path path;
};

// Writes into the geometry, which appears with the last call.
class Sink final : public Counted<ID2D1GeometrySink>
{
public:
    // The reference to the owner keeps the geometry alive, and with it the path that m_path refers
    // to, until Close.
    Sink(ID2D1Geometry* owner, Path& path) : m_owner(owner), m_path(path) {}

    void SetFillMode(D2D1_FILL_MODE mode) override { m_building.isWinding = mode == D2D1_FILL_MODE_WINDING; }
    void BeginFigure(D2D1_POINT_2F start, D2D1_FIGURE_BEGIN begin) override
    {
        // A figure that was never ended is ended here without being closed.
        if (m_isOpen)
            m_building.End(false);
        m_isOpen = true;
        m_building.Begin(ToPoint(start), begin == D2D1_FIGURE_BEGIN_FILLED);
    }
    // Segments outside a figure are dropped here and in the other Add methods, as there is no
    // point to continue from.
    void AddLine(D2D1_POINT_2F point) override
    {
        if (m_isOpen)
            m_building.LineTo(ToPoint(point));
    }
    void AddBezier(const D2D1_BEZIER_SEGMENT& bezier) override
    {
        if (m_isOpen)
            m_building.CurveTo(ToPoint(bezier.point1), ToPoint(bezier.point2), ToPoint(bezier.point3));
    }
    void AddArc(const D2D1_ARC_SEGMENT& arc) override
    {
        if (m_isOpen)
            m_building.ArcTo(ToPoint(arc.point), arc.size.width, arc.size.height, arc.rotationAngle,
                             arc.sweepDirection == D2D1_SWEEP_DIRECTION_CLOCKWISE, arc.arcSize == D2D1_ARC_SIZE_LARGE);
    }
    void EndFigure(D2D1_FIGURE_END end) override
    {
        // Clearing the flag makes a second call do nothing, so Close can call this whether or not
        // a figure is open.
        if (std::exchange(m_isOpen, false))
            m_building.End(end == D2D1_FIGURE_END_CLOSED);
    }
    HRESULT Close() override
    {
        // The owner doubles as the sign that the sink is still open: it is null after the first
        // Close, and a second one fails.
        if (!m_owner)
            return D2DERR_WRONG_STATE;
        EndFigure(D2D1_FIGURE_END_OPEN);
        // The path must be moved before the owner is released, because the release may destroy the
        // geometry that m_path belongs to.
        m_path = std::move(m_building);
        m_owner.Release();
        return S_OK;
    }

private:
    ComPtr<ID2D1Geometry> m_owner;
    Path& m_path;
    Path m_building;
    bool m_isOpen = false;
};

class PathGeometry final : public GeometryObject<ID2D1PathGeometry>
{
public:
    HRESULT Open(ID2D1GeometrySink** sink) override
    {
        // A path geometry can be opened once; the flag stays set even if the sink is dropped
        // without Close.
        if (std::exchange(m_wasOpened, true))
            return D2DERR_WRONG_STATE;
        return Return(sink, new Sink(this, path));
    }

private:
    bool m_wasOpened = false;
};

class StrokeStyleObject final : public Counted<ID2D1StrokeStyle>
{
public:
    StrokeStyleObject(const D2D1_STROKE_STYLE_PROPERTIES& properties, const FLOAT* dashes, UINT count)
        : m_dashStyle(properties.dashStyle)
    {
        m_style.startCap = properties.startCap;
        m_style.endCap = properties.endCap;
        m_style.dashCap = properties.dashCap;
        m_style.join = properties.lineJoin;
        m_style.miterLimit = properties.miterLimit;
        m_style.dashOffset = properties.dashOffset;
        // Lengths alternate between dash and gap and count in stroke widths. {2, 2, 0, 2} at a
        // width of 3 is a dash of 6, a gap of 6, a dot and another gap of 6. The dot has no length
        // of its own and shows through its dash cap.
        switch (properties.dashStyle) {
        case D2D1_DASH_STYLE_DASH: m_style.dashes = {2, 2}; break;
        case D2D1_DASH_STYLE_DOT: m_style.dashes = {0, 2}; break;
        case D2D1_DASH_STYLE_DASH_DOT: m_style.dashes = {2, 2, 0, 2}; break;
        case D2D1_DASH_STYLE_DASH_DOT_DOT: m_style.dashes = {2, 2, 0, 2, 0, 2}; break;
        case D2D1_DASH_STYLE_CUSTOM: m_style.dashes.assign(dashes, dashes + count); break;
        case D2D1_DASH_STYLE_SOLID: break;
        }
    }
    D2D1_CAP_STYLE GetDashCap() const override { return m_style.dashCap; }
    // Kept beside the lengths because a custom pattern may equal a predefined one.
    D2D1_DASH_STYLE GetDashStyle() const override { return m_dashStyle; }
    const StrokeStyle& Style() const override { return m_style; }

private:
    D2D1_DASH_STYLE m_dashStyle;
    StrokeStyle m_style;
};

class Factory final : public ComObject<ID2D1Factory>
{
public:
    void GetDesktopDpi(FLOAT* dpiX, FLOAT* dpiY) override { *dpiX = *dpiY = FLOAT(GetDpiForSystem()); }

    HRESULT CreateRectangleGeometry(const D2D1_RECT_F& rect, ID2D1RectangleGeometry** result) override
    {
        auto geometry = new GeometryObject<ID2D1RectangleGeometry>;
        geometry->path.AddRectangle(ToBox(rect));
        return Return(result, geometry);
    }
    HRESULT CreateRoundedRectangleGeometry(const D2D1_ROUNDED_RECT& rect,
                                           ID2D1RoundedRectangleGeometry** result) override
    {
        auto geometry = new GeometryObject<ID2D1RoundedRectangleGeometry>;
        geometry->path.AddRoundedRectangle(ToBox(rect.rect), rect.radiusX, rect.radiusY);
        return Return(result, geometry);
    }
    HRESULT CreateEllipseGeometry(const D2D1_ELLIPSE& ellipse, ID2D1EllipseGeometry** result) override
    {
        auto geometry = new GeometryObject<ID2D1EllipseGeometry>;
        geometry->path.AddEllipse(ToPoint(ellipse.point), ellipse.radiusX, ellipse.radiusY);
        return Return(result, geometry);
    }
    HRESULT CreateGeometryGroup(D2D1_FILL_MODE mode, ID2D1Geometry** geometries, UINT count,
                                ID2D1GeometryGroup** result) override
    {
        auto group = new GeometryObject<ID2D1GeometryGroup>;
        // Null entries are skipped. The members' own fill modes don't count; the group's mode
        // judges all figures together. Of two nested squares drawn in the same direction, the
        // inner one is filled with winding and a hole with alternate.
        for (UINT i = 0; i < count; ++i) {
            if (geometries[i])
                group->path.AddPath(geometries[i]->Figures(), D2D1_IDENTITY_MATRIX);
        }
        group->path.isWinding = mode == D2D1_FILL_MODE_WINDING;
        return Return(result, group);
    }
    HRESULT CreateTransformedGeometry(ID2D1Geometry* source, const D2D1_MATRIX_3X2_F& transform,
                                      ID2D1TransformedGeometry** result) override
    {
        if (!source)
            return E_INVALIDARG;
        auto geometry = new GeometryObject<ID2D1TransformedGeometry>;
        geometry->path.AddPath(source->Figures(), transform);
        // The fill mode belongs to the path as a whole, not to its points, so it is carried over
        // separately.
        geometry->path.isWinding = source->Figures().isWinding;
        return Return(result, geometry);
    }
    HRESULT CreatePathGeometry(ID2D1PathGeometry** result) override { return Return(result, new PathGeometry); }
    HRESULT CreateStrokeStyle(const D2D1_STROKE_STYLE_PROPERTIES& properties, const FLOAT* dashes, UINT count,
                              ID2D1StrokeStyle** result) override
    {
        // Without a count, null dashes are fine: a custom style then gets an empty pattern.
        if (count && !dashes)
            return E_INVALIDARG;
        return Return(result, new StrokeStyleObject(properties, dashes, count));
    }
    HRESULT CreateWicBitmapRenderTarget(IWICBitmap* bitmap, const D2D1_RENDER_TARGET_PROPERTIES& properties,
                                        ID2D1RenderTarget** result) override
    {
        return CreateWicTarget(bitmap, properties, result);
    }
    HRESULT CreateDCRenderTarget(const D2D1_RENDER_TARGET_PROPERTIES& properties, ID2D1DCRenderTarget** result) override
    {
        return CreateDCTarget(properties, result);
    }
};

}

}

// The factory type and the options are ignored, so the same class serves single- and
// multi-threaded callers.
HRESULT D2D1CreateFactory(D2D1_FACTORY_TYPE, REFIID iid, const D2D1_FACTORY_OPTIONS*, void** factory)
{
    return platform::CreateComObject<platform::vector::Factory>(iid, factory);
}

static const platform::ModuleFunctions functions(u"D2D1.dll", {{"D2D1CreateFactory", &D2D1CreateFactory}});
