// The native objects behind brushes, stroke styles, text formats, geometries and pictures.

#include <algorithm>
#include <cfloat>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynResourceData.h"
#include "graphics/ZynShapeGeometry.h"
#include "graphics/ZynTargetManager.h"
#include "svg/ZynSVGImage.h"

namespace
{

// Keeps the object for a resource, under the interface that it is asked for by.
template <class Interface>
CZynGraphicsResource::Native Hold(CComPtr<Interface> object)
{
    // Detach() hands over the reference that the pointer held, so nothing is added and the
    // deleter's one Release() balances it. The interface matters: natives come back as void* and
    // are cast straight to ID2D1Brush, ID2D1Geometry and so on, so callers must convert to that
    // type before they call this.
    Interface* raw = object.Detach();
    return CZynGraphicsResource::Native(raw, [](Interface* held) { held->Release(); });
}

D2D1_POINT_2F ToPoint(const CZynPoint& point)
{
    return {FLOAT(point.x), FLOAT(point.y)};
}

D2D1_COLOR_F ToColor(const CZynColor& color)
{
    return {FLOAT(color.r), FLOAT(color.g), FLOAT(color.b), FLOAT(color.a)};
}

bool IsRadial(int gradient)
{
    // Relies on the radial values lying together in the enumeration, with ZynGradientRadialTop the
    // first and ZynGradientRadialBottomRight the last.
    return gradient >= ZynGradientRadialTop && gradient <= ZynGradientRadialBottomRight;
}

// Stops make a brush a gradient whatever its type says. A bevel without stops is painted with the
// first colour alone. CreateBrush() and the fitting code must agree on this test, because it
// decides which native type is cast to.
bool IsSolid(const CZynBrush& brush)
{
    const int type = brush.GetGradientType();
    return brush.GetGradientStops().empty() && (type == ZynGradientNone || type == ZynGradientBevel);
}

// Where the colours of a gradient without stops stand.
std::vector<D2D1_GRADIENT_STOP> StopsOf(const CZynBrush& brush)
{
    std::vector<D2D1_GRADIENT_STOP> stops;
    auto add = [&stops](double offset, const CZynColor& color) { stops.push_back({FLOAT(offset), ToColor(color)}); };
    // Stops that the brush brings along win; its two colours and the layouts below then play no
    // part.
    for (const CZynGradientStop& stop : brush.GetGradientStops())
        add(stop.offset, stop.color);
    if (!stops.empty())
        return stops;
    const CZynColor& first = brush.GetColor();
    const CZynColor& second = brush.GetColor2();
    switch (const int type = brush.GetGradientType()) {
    case ZynGradientCenterVertical:
    case ZynGradientCenterHorizontal:
        add(0, second);
        add(0.5, first);
        add(1, second);
        break;
    case ZynGradientPipeHorizontal:
    case ZynGradientPipeVertical: {
        CZynColor light = second;
        // A white second colour is not used as the highlight; a lighter shade of the first colour
        // takes its place.
        if (second.ToCOLORREF() == RGB(255, 255, 255)) {
            light = first;
            light.MakeLighter(0.5);
        }
        add(0, first);
        // LineOf() runs horizontal pipes from right to left and vertical ones from top to bottom.
        // So both highlights lie 30% from the left or top edge: on a width of 100, offset 0.7 is
        // 70 from the right, which is x = 30.
        add(type == ZynGradientPipeHorizontal ? 0.7 : 0.3, light);
        add(1, first);
        break;
    }
    default:
        // The second colour comes first. It is thus at the top of a vertical gradient, at the
        // right of a horizontal one and at the light spot of a radial one.
        add(0, second);
        add(1, first);
        break;
    }
    return stops;
}

// From where to where a gradient without stops runs.
std::pair<CZynPoint, CZynPoint> LineOf(int gradient, const CZynRect& rect)
{
    const CZynPoint center = rect.CenterPoint();
    switch (gradient) {
    case ZynGradientHorizontal:
    case ZynGradientCenterHorizontal:
    // Right to left: with the second colour at offset 0, the first one ends up at the left.
    case ZynGradientPipeHorizontal: return {{rect.right, center.y}, {rect.left, center.y}};
    case ZynGradientDiagonalDown: return {{rect.left, rect.top}, {rect.right, rect.bottom}};
    case ZynGradientDiagonalUp: return {{rect.right, rect.top}, {rect.left, rect.bottom}};
    default: return {{center.x, rect.top}, {center.x, rect.bottom}};
    }
}

// How far the light spot of a radial gradient is from the middle, in quarters of the size.
CZynPoint SpotOf(int gradient)
{
    // y grows downwards, so the top is -1. FitColors() turns the steps into lengths.
    switch (gradient) {
    case ZynGradientRadialTop: return {0, -1};
    case ZynGradientRadialBottom: return {0, 1};
    case ZynGradientRadialLeft: return {-1, 0};
    case ZynGradientRadialRight: return {1, 0};
    case ZynGradientRadialTopLeft: return {-1, -1};
    case ZynGradientRadialTopRight: return {1, -1};
    case ZynGradientRadialBottomLeft: return {-1, 1};
    case ZynGradientRadialBottomRight: return {1, 1};
    default: return {};
    }
}

}

// Made on the first call and kept until the program ends. A factory that could not be made stays
// null and is not tried again, so users have to check the member they need.
const CZynTargetManager::Factories& CZynTargetManager::SystemFactories()
{
    static const Factories factories = [] {
        Factories made;
        // A single-threaded factory does no locking of its own: whatever comes from it must not be
        // used by two threads at once.
        D2D1CreateFactory(D2D1_FACTORY_TYPE_SINGLE_THREADED, IID_ID2D1Factory, nullptr,
                          reinterpret_cast<void**>(&made.d2d));
        DWriteCreateFactory(DWRITE_FACTORY_TYPE_ISOLATED, IID_IDWriteFactory,
                            reinterpret_cast<IUnknown**>(&made.write));
        // COM must be initialised on the thread that gets here first, or the imaging factory stays
        // null from then on.
        made.imaging.CoCreateInstance(CLSID_WICImagingFactory);
        return made;
    }();
    return factories;
}

// Natives don't depend on what is drawn on, so one target makes them for all passes.
ID2D1RenderTarget* CZynTargetManager::GetMaker()
{
    // A DC target can make resources without being bound to a device context. If it can't be
    // created, null is returned and the next call tries again.
    if (!m_maker && GetFactories().d2d) {
        D2D1_RENDER_TARGET_PROPERTIES properties{};
        // The same layout as the 32bppPBGRA that Convert() produces for pictures.
        properties.pixelFormat = {DXGI_FORMAT_B8G8R8A8_UNORM, D2D1_ALPHA_MODE_PREMULTIPLIED};
        GetFactories().d2d->CreateDCRenderTarget(properties, &m_maker);
    }
    return m_maker;
}

// --- Brushes

void* CZynTargetManager::CreateBrush(const CZynBrush& brush)
{
    // The native is made once per brush and manager. What depends on the painted shape is set
    // later by Fit(), so nothing of it belongs here.
    if (void* native = brush.GetNative(this))
        return native;
    ID2D1RenderTarget* maker = GetMaker();
    if (!maker)
        return nullptr;
    const D2D1_BRUSH_PROPERTIES properties{FLOAT(brush.GetOpacity()), D2D1_IDENTITY_MATRIX};
    CComPtr<ID2D1Brush> made;
    // A picture goes before colours and gradients. If no bitmap comes of it, `made` stays null and
    // the brush is made from its colours below.
    if (brush.GetImage() && !brush.GetImage()->IsEmpty()) {
        if (auto* bitmap = static_cast<ID2D1Bitmap*>(CreateImage(*brush.GetImage()))) {
            CComPtr<ID2D1BitmapBrush> picture;
            // The picture repeats in both directions, so it also covers shapes larger than itself.
            const D2D1_BITMAP_BRUSH_PROPERTIES tiles{D2D1_EXTEND_MODE_WRAP, D2D1_EXTEND_MODE_WRAP,
                                                     D2D1_BITMAP_INTERPOLATION_MODE_LINEAR};
            maker->CreateBitmapBrush(bitmap, &tiles, &properties, &picture);
            made = picture;
        }
    }
    const int type = brush.GetGradientType();
    if (!made && IsSolid(brush)) {
        CComPtr<ID2D1SolidColorBrush> solid;
        maker->CreateSolidColorBrush(ToColor(brush.GetColor()), &properties, &solid);
        made = solid;
    } else if (!made && type >= ZynGradientNone && type <= ZynGradientPipeVertical) {
        // ZynGradientNone gets this far with stops alone and becomes a linear gradient. Types
        // outside the range produce no brush, and the method returns null.
        const std::vector<D2D1_GRADIENT_STOP> stops = StopsOf(brush);
        CComPtr<ID2D1GradientStopCollection> collection;
        // The spread mode is cast without translation, so its values must be the same numbers as
        // those of D2D1_EXTEND_MODE.
        maker->CreateGradientStopCollection(stops.data(), UINT(stops.size()), D2D1_GAMMA_2_2,
                                            D2D1_EXTEND_MODE(brush.GetSpreadMode()), &collection);
        if (IsRadial(type)) {
            CComPtr<ID2D1RadialGradientBrush> radial;
            // Centre and radii are placeholders, like the two points of the linear brush below;
            // Fit() sets the real ones before painting.
            maker->CreateRadialGradientBrush({{0, 0}, {0, 0}, 10, 10}, &properties, collection, &radial);
            made = radial;
        } else {
            CComPtr<ID2D1LinearGradientBrush> linear;
            maker->CreateLinearGradientBrush({{0, 0}, {0, 0}}, &properties, collection, &linear);
            made = linear;
        }
    }
    if (!made)
        return nullptr;
    // Read before the move, which empties `made`. The pointer is borrowed: the brush holds the
    // reference, and callers must not release it.
    void* native = made.p;
    brush.AttachToManager(this, Hold(std::move(made)));
    return native;
}

// Changes a native that exists already. For a brush without one there is nothing to do, since
// CreateBrush() reads the opacity when it makes it.
BOOL CZynTargetManager::SetBrushOpacity(const CZynBrush& brush)
{
    if (auto* native = static_cast<ID2D1Brush*>(brush.GetNative(this)))
        native->SetOpacity(FLOAT(brush.GetOpacity()));
    return TRUE;
}

namespace
{

// Sets all four values, so nothing is left over from the shape before. `offset` counts from the
// centre; it is not a point on the surface.
void FitRadial(ID2D1RadialGradientBrush& native, const CZynPoint& center, double radiusX, double radiusY,
               const CZynPoint& offset)
{
    native.SetCenter(ToPoint(center));
    native.SetRadiusX(FLOAT(radiusX));
    native.SetRadiusY(FLOAT(radiusY));
    native.SetGradientOriginOffset(ToPoint(offset));
}

// A gradient with stops says itself where it runs.
void FitStops(const CZynBrush& brush, ID2D1Brush& native, const CZynRect& area)
{
    // Coordinates are percentages of the area unless flagged as absolute, separately for x and y.
    // In an area from 50 to 250, an x of 25 becomes 50 + 200 * 25 / 100 = 100.
    auto place = [&](const CZynGradientPoint& point) {
        return CZynPoint(
            point.flags & CZynGradientPoint::AbsoluteX ? point.x : area.left + area.Width() * point.x / 100,
            point.flags & CZynGradientPoint::AbsoluteY ? point.y : area.top + area.Height() * point.y / 100);
    };
    const CZynPoint start = place(brush.GetGradientStart());
    const CZynPoint end = place(brush.GetGradientEnd());
    // The cast holds because CreateBrush() chose the native type with the same test. Change one
    // and the other has to follow.
    if (!IsRadial(brush.GetGradientType())) {
        auto& linear = static_cast<ID2D1LinearGradientBrush&>(native);
        linear.SetStartPoint(ToPoint(start));
        linear.SetEndPoint(ToPoint(end));
        return;
    }
    // Radii are lengths, so unlike the points they don't have the area's left or top added: 50 on
    // a width of 200 gives 100.
    const CZynGradientPoint& radius = brush.GetGradientRadius();
    double rx = radius.flags & CZynGradientPoint::AbsoluteX ? radius.x : area.Width() * radius.x / 100;
    double ry = radius.flags & CZynGradientPoint::AbsoluteY ? radius.y : area.Height() * radius.y / 100;
    // A radius of 0 stands for half the area, which reaches from the middle to the edge.
    rx = rx == 0 ? area.Width() / 2 : rx;
    ry = ry == 0 ? area.Height() / 2 : ry;
    // For a radial gradient the start is the centre and the end is where the light spot lies,
    // hence the difference as the offset.
    FitRadial(static_cast<ID2D1RadialGradientBrush&>(native), start, rx, ry, end - start);
}

// For gradients without stops, whose course follows from the type and the area alone. A solid
// brush must not get here, as its native is neither of the two types cast to.
void FitColors(int type, ID2D1Brush& native, const CZynRect& area)
{
    if (!IsRadial(type)) {
        auto& linear = static_cast<ID2D1LinearGradientBrush&>(native);
        const auto [start, end] = LineOf(type, area);
        linear.SetStartPoint(ToPoint(start));
        linear.SetEndPoint(ToPoint(end));
        return;
    }
    // The radius as a share of the whole size. Half the size would reach the edges, and the
    // corners need about 0.71, so the last colour is reached just inside the corners.
    constexpr double Reach = 2.0 / 3;
    const CZynPoint spot = SpotOf(type);
    // An area of 120 by 60 gets the radii 80 and 40; with ZynGradientRadialTopLeft the light spot
    // moves by (-30, -15).
    FitRadial(static_cast<ID2D1RadialGradientBrush&>(native), area.CenterPoint(), area.Width() * Reach,
              area.Height() * Reach, {spot.x * area.Width() / 4, spot.y * area.Height() / 4});
}

}

// Every time anew: the last shape may have been another one.
ID2D1Brush* CZynTargetManager::Fit(const CZynBrush& brush, const CZynRect& shape, const CZynRect& area)
{
    // The native is shared by all uses of this brush with this manager and is changed below. The
    // result therefore holds for the next painting, until the same brush is fitted again.
    auto* native = static_cast<ID2D1Brush*>(CreateBrush(brush));
    if (!native)
        return nullptr;
    // Calculated from the brush's own opacity and not from the native's, so that the factor
    // doesn't pile up from call to call: 0.5 with a factor of 0.5 stays 0.25. A negative factor
    // means that none applies.
    const FLOAT opacity = FLOAT(m_opacityFactor >= 0 ? brush.GetOpacity() * m_opacityFactor : brush.GetOpacity());
    if (native->GetOpacity() != opacity)
        native->SetOpacity(opacity);
    if (brush.GetImage() && !brush.GetImage()->IsEmpty()) {
        // The tiles begin at the area's top left corner. For a brush aligned to the surface the
        // transform is left alone, so neighbouring shapes show one continuous pattern.
        if (!brush.IsImageAlignedToSurface())
            native->SetTransform({1, 0, 0, 1, FLOAT(area.left), FLOAT(area.top)});
        return native;
    }
    if (IsSolid(brush))
        return native;
    if (brush.GetGradientStops().empty()) {
        FitColors(brush.GetGradientType(), *native, area);
        return native;
    }
    FitStops(brush, *native, area);

    // From here on just brushes with stops: their transforms are merged into one matrix, since the
    // native takes a single one.
    CZynMatrix all;
    all.SetIdentity();
    for (const CZynMatrix& transform : brush.GetTransforms()) {
        if (transform.IsEmpty())
            continue;
        // The point that stays in place. DBL_MAX in both coordinates stands for the middle of the
        // shape. If both are non-zero and between -1 and 1, they are shares of its size: (0.5,
        // 0.25) on 200 by 100 becomes (100, 25). Other values are used as they are.
        CZynPoint center = transform.GetReferencePoint();
        if (center.x == DBL_MAX && center.y == DBL_MAX)
            center = shape.CenterPoint();
        else if (center.x != 0 && center.y != 0 && std::abs(center.x) < 1 && std::abs(center.y) < 1)
            center = {center.x * shape.Width(), center.y * shape.Height()};
        // The shape's size is passed on for relative translations alone; other transforms get an
        // empty size.
        const D2D1_MATRIX_3X2_F m = ToMatrix(transform, transform.IsRelativeTranslation() ? shape.Size() : CZynSize());
        CZynMatrix step(m._11, m._12, m._21, m._22, m._31, m._32);
        if (transform.HasReferencePoint()) {
            // Move the reference point to the origin, transform, move back. Scaling by 2 around x
            // = 10 takes 15 to 5, then 10, then 20, while 10 itself stays where it is.
            CZynMatrix there(1, 0, 0, 1, -center.x, -center.y);
            there.Multiply(step, TRUE);
            there.Multiply(CZynMatrix(1, 0, 0, 1, center.x, center.y), TRUE);
            step = there;
        }
        all.Multiply(step); // acts before those set earlier
    }
    // Also set when the brush has no transforms: the identity then replaces whatever the native
    // had from an earlier fitting.
    native->SetTransform(ToMatrix(all));
    return native;
}

// While the shadow is drawn, its brush stands in for the caller's. A reference rectangle that
// isn't empty lets several shapes share one gradient or picture; transforms still go by the shape
// itself.
ID2D1Brush* CZynTargetManager::PrepareBrush(const CZynBrush& brush, const CZynRect& shape)
{
    const CZynBrush& used = m_isShadowOn ? m_shadowBrush : brush;
    return Fit(used, shape, m_rectBrushReference.Size().IsEmpty() ? shape : m_rectBrushReference);
}

// Lets a simple linear gradient run along the line from end to end, whatever direction its type
// names. The reference rectangle is not used here.
ID2D1Brush* CZynTargetManager::PrepareBrushForLine(const CZynBrush& brush, const CZynPoint& from, const CZynPoint& to)
{
    const CZynBrush& used = m_isShadowOn ? m_shadowBrush : brush;
    // CZynRect takes left, right, top, bottom. Left is greater than right for a line drawn
    // leftwards; the ends are not sorted.
    const CZynRect along(from.x, to.x, from.y, to.y);
    ID2D1Brush* native = Fit(used, along, along);
    // Leaves just the case in which the native must be an ID2D1LinearGradientBrush, which the
    // casts below need. Gradients with stops keep the course that FitStops() gave them.
    const bool hasLine = native && !IsSolid(used) && used.GetGradientStops().empty() &&
                         !IsRadial(used.GetGradientType()) && !(used.GetImage() && !used.GetImage()->IsEmpty());
    if (hasLine) {
        static_cast<ID2D1LinearGradientBrush*>(native)->SetStartPoint(ToPoint(from));
        static_cast<ID2D1LinearGradientBrush*>(native)->SetEndPoint(ToPoint(to));
    }
    return native;
}

// --- Stroke styles

// The dots of a line are as long as its caps; with flat ones they would not be seen.
int CZynTargetManager::DashCapOf(const CZynStrokeStyle& style)
{
    const int dash = style.GetDashStyle();
    // Expects the dotted styles to be neighbours in the enumeration. Styles outside the range, and
    // dotted ones with another cap, keep the cap that was set.
    const bool hasDots = dash >= ZynDashDot && dash <= ZynDashDashDotDot;
    return hasDots && style.GetDashCap() == ZynCapFlat ? int(ZynCapSquare) : style.GetDashCap();
}

// Caps, joins and dash styles are cast without translation, so their values must match Direct2D's
// numbers.
void* CZynTargetManager::CreateStrokeStyle(const CZynStrokeStyle& style)
{
    if (void* native = style.GetNative(this))
        return native;
    if (!GetFactories().d2d)
        return nullptr;
    CComPtr<ID2D1StrokeStyle> made;
    // Direct2D accepts a dash array with the custom dash style only; for the other styles it has
    // to be empty.
    const std::vector<float>& dashes = style.GetCustomDashes();
    GetFactories().d2d->CreateStrokeStyle({D2D1_CAP_STYLE(style.GetStartCap()), D2D1_CAP_STYLE(style.GetEndCap()),
                                           D2D1_CAP_STYLE(DashCapOf(style)), D2D1_LINE_JOIN(style.GetLineJoin()),
                                           style.GetMiterLimit(), D2D1_DASH_STYLE(style.GetDashStyle()),
                                           style.GetDashOffset()},
                                          dashes.data(), UINT(dashes.size()), &made);
    style.AttachToManager(this, Hold(std::move(made)));
    return style.GetNative(this);
}

// Null is a valid answer: Direct2D then draws a solid line with its default caps and joins, and no
// native has to be made for the common case.
ID2D1StrokeStyle* CZynTargetManager::StyleFor(const CZynStrokeStyle* style)
{
    if (!style || IsDefaultStrokeStyle(*style))
        return nullptr;
    return static_cast<ID2D1StrokeStyle*>(CreateStrokeStyle(*style));
}

// --- Text formats

void* CZynTargetManager::CreateTextFormat(const CZynTextFormat& format)
{
    if (void* native = format.GetNative(this))
        return native;
    if (!GetFactories().write)
        return nullptr;
    CString family = format.GetFontFamily();
    // Font heights can be negative, as in a LOGFONT, while DirectWrite wants a positive size.
    double size = std::abs(format.GetFontSize());
    int weight = format.GetFontWeight();
    int style = format.GetFontStyle();
    // The default font is looked up when the native is made, and the native keeps it. Family,
    // size, weight and style of the format itself are ignored then; its locale still counts.
    if (format.IsDefaultFont()) {
        LOGFONT font{};
        CZynCommonTools::GetRegularFont(nullptr)->GetLogFont(&font);
        const CZynTextFormat regular(font);
        family = regular.GetFontFamily();
        size = std::abs(regular.GetFontSize());
        weight = regular.GetFontWeight();
        style = regular.GetFontStyle();
    }
    CComPtr<IDWriteTextFormat> made;
    // A style that is neither italic nor oblique counts as upright.
    const DWRITE_FONT_STYLE slant = style == ZynFontItalic    ? DWRITE_FONT_STYLE_ITALIC
                                    : style == ZynFontOblique ? DWRITE_FONT_STYLE_OBLIQUE
                                                              : DWRITE_FONT_STYLE_NORMAL;
    // The null collection means the fonts installed on the system.
    GetFactories().write->CreateTextFormat(family, nullptr, DWRITE_FONT_WEIGHT(weight), slant,
                                           DWRITE_FONT_STRETCH_NORMAL, FLOAT(size), format.GetFontLocale(), &made);
    if (!made)
        return nullptr;
    void* native = made.p;
    format.AttachToManager(this, Hold(std::move(made)));
    return native;
}

// --- Geometries

void* CZynTargetManager::CreateGeometry(const CZynGeometry& geometry)
{
    // A group follows its members, which can change without it.
    if (void* native = geometry.GetNative(this); native && !dynamic_cast<const CZynGeometryGroup*>(&geometry))
        return native;
    // Groups get here on each call, even with a native at hand. MakeGeometry() uses the factory
    // without a check, so it must exist before the call.
    CComPtr<ID2D1Geometry> made = GetFactories().d2d ? MakeGeometry(geometry) : nullptr;
    if (!made)
        return nullptr;
    // The geometry's transform becomes part of the native, so bounds, hit tests and combinations
    // already include it and must not apply it again. If wrapping fails, the untransformed
    // geometry is used.
    if (!geometry.GetTransform().IsEmpty()) {
        CComPtr<ID2D1TransformedGeometry> transformed;
        if (SUCCEEDED(
                GetFactories().d2d->CreateTransformedGeometry(made, ToMatrix(geometry.GetTransform()), &transformed)))
            made = transformed;
    }
    void* native = made.p;
    geometry.AttachToManager(this, Hold(std::move(made)));
    return native;
}

namespace
{

// A figure under construction; only Take() gives it away.
class FigureBuilder
{
public:
    // Opens the path and begins its single figure at `start`. The factory must not be null.
    FigureBuilder(ID2D1Factory* factory, BOOL winding, const CZynPoint& start)
    {
        factory->CreatePathGeometry(&m_path);
        m_path->Open(&m_sink);
        // Direct2D wants the fill mode before the first figure begins.
        m_sink->SetFillMode(winding ? D2D1_FILL_MODE_WINDING : D2D1_FILL_MODE_ALTERNATE);
        m_sink->BeginFigure(ToPoint(start), D2D1_FIGURE_BEGIN_FILLED);
    }
    // For lines and arcs, which callers add directly to the sink.
    ID2D1GeometrySink* operator->() { return m_sink; }
    // Control points and an end, again and again; the last point fills up what is missing.
    void AddCurves(const CZynPointsArray& points)
    {
        // Point 0 is the start that the constructor was given. With six points the first curve
        // takes 1, 2, 3 and the second 4, 5, 5. With no point or just one, nothing is added.
        const int last = points.GetSize() - 1;
        for (int i = 1; i <= last; i += 3)
            m_sink->AddBezier(
                {ToPoint(points[i]), ToPoint(points[std::min(i + 1, last)]), ToPoint(points[std::min(i + 2, last)])});
    }
    // Ends the figure and closes the sink, in this order, without which the path can't be used. It
    // may be called once, and nothing can be added afterwards.
    CComPtr<ID2D1Geometry> Take(BOOL closed)
    {
        m_sink->EndFigure(closed ? D2D1_FIGURE_END_CLOSED : D2D1_FIGURE_END_OPEN);
        m_sink->Close();
        return m_path;
    }

private:
    CComPtr<ID2D1PathGeometry> m_path;
    CComPtr<ID2D1GeometrySink> m_sink;
};

}

// Chooses by the real class of the description and leaves out the geometry's transform, which
// CreateGeometry() adds. Classes that are not handled and groups without members give null.
CComPtr<ID2D1Geometry> CZynTargetManager::MakeGeometry(const CZynGeometry& geometry)
{
    ID2D1Factory* factory = GetFactories().d2d;
    auto toRect = [](const CZynRect& rect) {
        return D2D1_RECT_F{FLOAT(rect.left), FLOAT(rect.top), FLOAT(rect.right), FLOAT(rect.bottom)};
    };
    // First: a surface has tens of thousands of them.
    if (auto* polygon = dynamic_cast<const CZynPolygonGeometry*>(&geometry)) {
        const CZynPolygon& points = polygon->GetPoints();
        // A polygon without points still gets a valid path: a figure at the origin with no lines.
        FigureBuilder figure(factory, geometry.IsWinding(), points.IsEmpty() ? CZynPoint() : points[0]);
        if (polygon->GetCurveKind() == CZynPolygonGeometry::Bezier) {
            figure.AddCurves(points);
        } else {
            // Starts at 1, as point 0 is already the start of the figure.
            for (int i = 1; i < points.GetSize(); ++i)
                figure->AddLine(ToPoint(points[i]));
        }
        return figure.Take(polygon->IsClosed());
    }
    if (auto* rectangle = dynamic_cast<const CZynRectangleGeometry*>(&geometry)) {
        CComPtr<ID2D1RectangleGeometry> made;
        factory->CreateRectangleGeometry(toRect(rectangle->GetRect()), &made);
        return made;
    }
    if (auto* ellipse = dynamic_cast<const CZynEllipseGeometry*>(&geometry)) {
        const CZynEllipse& e = ellipse->GetEllipse();
        CComPtr<ID2D1EllipseGeometry> made;
        factory->CreateEllipseGeometry({ToPoint(e.center), FLOAT(e.radiusX), FLOAT(e.radiusY)}, &made);
        return made;
    }
    if (auto* rounded = dynamic_cast<const CZynRoundedRectangleGeometry*>(&geometry)) {
        const CZynRoundedRect& r = rounded->GetRoundedRect();
        CComPtr<ID2D1RoundedRectangleGeometry> made;
        factory->CreateRoundedRectangleGeometry({toRect(r.rect), FLOAT(r.radiusX), FLOAT(r.radiusY)}, &made);
        return made;
    }
    if (auto* spline = dynamic_cast<const CZynSplineGeometry*>(&geometry)) {
        // The same layout as a Bezier polygon: the start, then two control points and an end for
        // each curve.
        const CZynPointsArray& points = spline->GetPoints();
        FigureBuilder figure(factory, geometry.IsWinding(), points.IsEmpty() ? CZynPoint() : points[0]);
        figure.AddCurves(points);
        return figure.Take(spline->IsClosed());
    }
    if (auto* path = dynamic_cast<const CZynComplexGeometry*>(&geometry)) {
        // Shapes make their path when it is needed.
        if (auto* shape = dynamic_cast<const CZynShapeGeometry*>(path))
            const_cast<CZynShapeGeometry*>(shape)->BuildShape();
        // Start and segments may be read only now: for shapes, BuildShape() has to run before.
        FigureBuilder figure(factory, geometry.IsWinding(), path->HasStart() ? path->GetStart() : CZynPoint());
        for (const auto& segment : path->GetSegments()) {
            // A segment stores where it ends; it begins where the one before ended, so their order
            // matters. What is neither Bezier nor arc becomes a straight line.
            const D2D1_POINT_2F end = ToPoint(segment->m_point);
            if (auto* bezier = dynamic_cast<const CZynBezierSegment*>(segment.get()))
                figure->AddBezier({ToPoint(bezier->m_control1), ToPoint(bezier->m_control2), end});
            else if (auto* arc = dynamic_cast<const CZynArcSegment*>(segment.get()))
                figure->AddArc(
                    {end,
                     {FLOAT(arc->m_radii.cx), FLOAT(arc->m_radii.cy)},
                     FLOAT(arc->m_rotation),
                     arc->m_isClockwise ? D2D1_SWEEP_DIRECTION_CLOCKWISE : D2D1_SWEEP_DIRECTION_COUNTER_CLOCKWISE,
                     arc->m_isLargeArc ? D2D1_ARC_SIZE_LARGE : D2D1_ARC_SIZE_SMALL});
            else
                figure->AddLine(end);
        }
        return figure.Take(path->IsClosed());
    }
    if (auto* group = dynamic_cast<const CZynGeometryGroup*>(&geometry)) {
        // Borrowed pointers, which the members' descriptions keep alive; the native group takes
        // its own references. Since CreateGeometry() is used, groups can be nested and members
        // bring their own transforms.
        std::vector<ID2D1Geometry*> members;
        for (const CZynGeometry* member : group->GetGeometries())
            members.push_back(static_cast<ID2D1Geometry*>(CreateGeometry(*member)));
        if (members.empty())
            return nullptr;
        CComPtr<ID2D1GeometryGroup> made;
        // The group's own fill mode decides about overlaps: with the alternate mode, the area that
        // two members share is left empty.
        factory->CreateGeometryGroup(geometry.IsWinding() ? D2D1_FILL_MODE_WINDING : D2D1_FILL_MODE_ALTERNATE,
                                     members.data(), UINT(members.size()), &made);
        return made;
    }
    return nullptr;
}

BOOL CZynTargetManager::CombineGeometry(CZynGeometry& result, const CZynGeometry& first, const CZynGeometry& second,
                                        int mode)
{
    // Own references: making the second geometry can rebuild a group that the first one is or
    // shares, and the bare pointer from the first call would then be left without an owner.
    CComPtr<ID2D1Geometry> a = static_cast<ID2D1Geometry*>(CreateGeometry(first));
    CComPtr<ID2D1Geometry> b = static_cast<ID2D1Geometry*>(CreateGeometry(second));
    if (!a || !b)
        return FALSE;
    // RGN_DIFF takes the second from the first, so the order of the arguments matters there.
    // RGN_OR and other values give the union.
    const D2D1_COMBINE_MODE how = mode == RGN_AND    ? D2D1_COMBINE_MODE_INTERSECT
                                  : mode == RGN_XOR  ? D2D1_COMBINE_MODE_XOR
                                  : mode == RGN_DIFF ? D2D1_COMBINE_MODE_EXCLUDE
                                                     : D2D1_COMBINE_MODE_UNION;
    CComPtr<ID2D1PathGeometry> combined;
    CComPtr<ID2D1GeometrySink> sink;
    // Curves are replaced by lines that stray from them by at most 0.25 units. Until all of this
    // has succeeded, `result` is untouched, so it may be one of the two inputs.
    if (FAILED(GetFactories().d2d->CreatePathGeometry(&combined)) || FAILED(combined->Open(&sink)) ||
        FAILED(a->CombineWithGeometry(b, how, nullptr, 0.25f, sink)) || FAILED(sink->Close()))
        return FALSE;
    // The result has no description: it lives in the native object alone.
    result.Destroy();
    // Attached after Destroy(), which would otherwise take the new native away as well.
    result.AttachToManager(this, Hold(CComPtr<ID2D1Geometry>(combined)));
    return TRUE;
}

// If there is no native or the bounds can't be had, `rect` keeps its value, so callers should set
// it beforehand.
void CZynTargetManager::GetGeometryBoundingRect(const CZynGeometry& geometry, CZynRect& rect)
{
    auto* native = static_cast<ID2D1Geometry*>(CreateGeometry(geometry));
    D2D1_RECT_F bounds{};
    // CZynRect takes left, right, top, bottom, whereas Direct2D's rectangle has the order left,
    // top, right, bottom.
    if (native && SUCCEEDED(native->GetBounds(nullptr, &bounds)))
        rect = CZynRect(bounds.left, bounds.right, bounds.top, bounds.bottom);
}

// Asks about the filled area, not the outline. A geometry that can't be made contains no point.
BOOL CZynTargetManager::IsPointInGeometry(const CZynGeometry& geometry, const CZynPoint& point)
{
    auto* native = static_cast<ID2D1Geometry*>(CreateGeometry(geometry));
    BOOL contains = FALSE;
    return native && SUCCEEDED(native->FillContainsPoint(ToPoint(point), nullptr, 0.25f, &contains)) && contains;
}

// --- Pictures

void* CZynTargetManager::CreateImage(const CZynImage& image)
{
    // This also serves the results of CopyImageRect(), which have nothing but a native.
    if (void* native = image.GetNative(this))
        return native;
    // Needs the target as well as the imaging factory. A failure is not remembered: the next call
    // loads the picture again.
    CComPtr<ID2D1Bitmap> made = GetMaker() && GetFactories().imaging ? MakeBitmap(image) : nullptr;
    if (!made)
        return nullptr;
    void* native = made.p;
    image.AttachToManager(this, Hold(std::move(made)));
    return native;
}

namespace
{

// Brings all sources to four bytes per pixel with premultiplied alpha. A null source gives null,
// so callers can pass on what failed without checking it.
CComPtr<IWICBitmapSource> Convert(IWICImagingFactory* factory, IWICBitmapSource* source)
{
    CComPtr<IWICFormatConverter> converter;
    if (!source || FAILED(factory->CreateFormatConverter(&converter)) ||
        FAILED(converter->Initialize(source, GUID_WICPixelFormat32bppPBGRA, WICBitmapDitherTypeNone, nullptr, 0,
                                     WICBitmapPaletteTypeCustom)))
        return nullptr;
    return converter;
}

// With `ignoreAlpha` the picture is opaque. This is for bitmaps whose fourth byte is unused: zeros
// there, taken as alpha, would make them invisible.
CComPtr<IWICBitmapSource> FromBitmap(IWICImagingFactory* factory, HBITMAP bitmap, BOOL ignoreAlpha)
{
    CComPtr<IWICBitmap> source;
    factory->CreateBitmapFromHBITMAP(bitmap, nullptr,
                                     ignoreAlpha ? WICBitmapIgnoreAlpha : WICBitmapUsePremultipliedAlpha, &source);
    return Convert(factory, source);
}

// For formats that WIC has a decoder for. Just frame 0 is used, so an animation shows its first
// picture. Missing, empty or unreadable data gives null.
CComPtr<IWICBitmapSource> FromBytes(IWICImagingFactory* factory, const BYTE* data, UINT length)
{
    CComPtr<IWICStream> stream;
    CComPtr<IWICBitmapDecoder> decoder;
    CComPtr<IWICBitmapFrameDecode> frame;
    if (!data || !length || FAILED(factory->CreateStream(&stream)) ||
        FAILED(stream->InitializeFromMemory(const_cast<BYTE*>(data), length)) ||
        FAILED(factory->CreateDecoderFromStream(stream, nullptr, WICDecodeMetadataCacheOnLoad, &decoder)) ||
        FAILED(decoder->GetFrame(0, &frame)))
        return nullptr;
    return Convert(factory, frame);
}

bool IsText(LPCTSTR type, LPCTSTR text)
{
    // A resource type can be a small number disguised as a pointer. It must be ruled out before a
    // string is made from it, because reading at that address would crash.
    return type && !IS_INTRESOURCE(type) && CString(type).CompareNoCase(text) == 0;
}

// The description and the file of an SVG picture are text; everything else begins with a signature.
bool MayBeSvg(const BYTE* data, UINT length)
{
    for (UINT i = 0; i < std::min(length, 64u); ++i) {
        if (data[i] == '<')
            return true;
        // Spaces, control characters and bytes from 0x80 up are skipped, which lets a byte order
        // mark pass. A PNG file begins with 0x89 and then P, so the answer is no at the second
        // byte.
        if (data[i] > ' ' && data[i] < 0x80)
            return false;
    }
    return false;
}

// Gives the bitmap back when it has been read.
class OwnedBitmap
{
public:
    // Takes ownership of the handle, which may be null.
    explicit OwnedBitmap(HBITMAP bitmap) : m_bitmap(bitmap) {}
    ~OwnedBitmap()
    {
        if (m_bitmap)
            DeleteObject(m_bitmap);
    }
    // A copy would delete the same handle a second time.
    OwnedBitmap(const OwnedBitmap&) = delete;
    operator HBITMAP() const { return m_bitmap; }

private:
    HBITMAP m_bitmap;
};

// The scale goes into the drawing itself, which stays sharper than enlarging pixels afterwards.
// Callers therefore set their own scale to 1, or Resize() would apply it once more.
CComPtr<IWICBitmapSource> FromSvg(IWICImagingFactory* factory, const BYTE* data, UINT length, const CZynImage& image,
                                  double scale)
{
    CZynSVGImage svg;
    if (!data || !length || !svg.LoadFromBuffer(data, length))
        return nullptr;
    // Has to come before the export, as it changes the drawing and not the pixels.
    if (image.IsLightnessInverted())
        svg.InvertLightness();
    const OwnedBitmap bitmap(svg.ExportToBitmap(scale));
    return bitmap ? FromBitmap(factory, bitmap, FALSE) : nullptr;
}

// Null if no resource is found or the one found can't be read; there is no second try with another
// type after a failed load.
CComPtr<IWICBitmapSource> FromResource(IWICImagingFactory* factory, const CZynImage& image, double& scale)
{
    const LPCTSTR name = MAKEINTRESOURCEW(image.GetResourceId());
    const LPCTSTR wanted[] = {image.GetResourceType(), u"SVG", u"PNG", RT_BITMAP};
    // With a type given, that one alone is tried (index 0). Without one, indexes 1 to 3 are tried
    // in turn, so an SVG goes before a PNG and a PNG before a bitmap of the same id.
    for (int i = wanted[0] ? 0 : 1; i < (wanted[0] ? 1 : 4); ++i) {
        const LPCTSTR type = wanted[i];
        const HINSTANCE module =
            image.GetResourceModule() ? image.GetResourceModule() : AfxFindResourceHandle(name, type);
        if (!FindResourceW(module, name, type))
            continue;
        // Comparing the pointers is enough, as RT_BITMAP is a number in pointer form and not a
        // string.
        if (type == RT_BITMAP) {
            // As a DIB section the bitmap keeps its own colour depth instead of the screen's,
            // which the test of bmBitsPixel below depends on.
            const UINT flags = LR_CREATEDIBSECTION | (image.IsMappedTo3DColors() ? UINT(LR_LOADMAP3DCOLORS) : 0);
            const OwnedBitmap bitmap(HBITMAP(LoadImageW(module, name, IMAGE_BITMAP, 0, 0, flags)));
            BITMAP record{};
            GetObjectW(bitmap, sizeof record, &record);
            // Fewer than 32 bits leave no room for alpha, so it is ignored whatever the image
            // says.
            return FromBitmap(factory, bitmap, image.IsAlphaIgnored() || record.bmBitsPixel < 32);
        }
        const CZynResourceData data(name, type, module);
        // Hands the scale over and leaves 1 behind: at 144 dpi the drawing is exported at 1.5 and
        // Resize() then has nothing to enlarge.
        if (IsText(type, u"SVG"))
            return FromSvg(factory, data.GetData(), data.GetSize(), image, std::exchange(scale, 1));
        return FromBytes(factory, data.GetData(), data.GetSize());
    }
    return nullptr;
}

CComPtr<IWICBitmapSource> FromFile(IWICImagingFactory* factory, const CZynImage& image, double& scale)
{
    CFile file;
    if (!file.Open(image.GetPath(), CFile::modeRead | CFile::shareDenyNone))
        return nullptr;
    // 1 GiB, which also makes sure that the length fits the UINT that Read() and the decoders
    // take.
    constexpr ULONGLONG Largest = 1 << 30;
    const ULONGLONG length = file.GetLength();
    if (length > Largest)
        return nullptr;
    std::vector<BYTE> data(length);
    // Cut to what was really read, which can be less than the length asked for.
    data.resize(file.Read(data.data(), UINT(length)));
    // The content decides, not the file's extension.
    if (MayBeSvg(data.data(), UINT(data.size())))
        return FromSvg(factory, data.data(), UINT(data.size()), image, std::exchange(scale, 1));
    return FromBytes(factory, data.data(), UINT(data.size()));
}

// The size that was asked for, else the picture's own times the scale.
CComPtr<IWICBitmapSource> Resize(IWICImagingFactory* factory, CComPtr<IWICBitmapSource> source, const CZynSize& wanted,
                                 double scale)
{
    // Both sides must be given; a width without a height is ignored. A requested size replaces the
    // scale and is not multiplied by it.
    const bool hasSize = wanted.cx > 0 && wanted.cy > 0;
    if (!hasSize && scale == 1)
        return source;
    UINT width = 0, height = 0;
    source->GetSize(&width, &height);
    // Scaled sizes are rounded: 17 pixels at 1.5 are 25.5 and become 26. Requested sizes lose
    // their fraction. At least one pixel remains, since a scaler can't work with 0.
    const UINT newWidth = std::max(1u, UINT(hasSize ? wanted.cx : width * scale + 0.5));
    const UINT newHeight = std::max(1u, UINT(hasSize ? wanted.cy : height * scale + 0.5));
    CComPtr<IWICBitmapScaler> scaler;
    if ((newWidth == width && newHeight == height) || FAILED(factory->CreateBitmapScaler(&scaler)) ||
        FAILED(scaler->Initialize(source, newWidth, newHeight, WICBitmapInterpolationModeCubic)))
        return source;
    // When no scaler can be set up, the picture was already returned in its old size rather than
    // not at all.
    return scaler;
}

// The picture as a bitmap that the effects can work on, and back.
CComPtr<IWICBitmapSource> ApplyEffects(IWICImagingFactory* factory, CComPtr<IWICBitmapSource> source,
                                       const CZynImage& image)
{
    UINT width = 0, height = 0;
    source->GetSize(&width, &height);
    BITMAPINFO info{};
    info.bmiHeader.biSize = sizeof info.bmiHeader;
    info.bmiHeader.biWidth = LONG(width);
    // Negative for rows from top to bottom, the order in which CopyPixels() delivers them;
    // otherwise the effects would get the picture upside down.
    info.bmiHeader.biHeight = -LONG(height);
    info.bmiHeader.biPlanes = 1;
    info.bmiHeader.biBitCount = 32;
    void* bits = nullptr;
    const OwnedBitmap bitmap(CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &bits, nullptr, 0));
    // Rows of 32-bit pixels need no padding, so a row is exactly width * 4 bytes. If any step
    // fails, the picture is used without effects.
    if (!bitmap || FAILED(source->CopyPixels(nullptr, width * 4, width * height * 4, static_cast<BYTE*>(bits))) ||
        !CZynGraphicsManager::ApplyImageEffects(image, bitmap))
        return source;
    return FromBitmap(factory, bitmap, FALSE);
}

}

// CreateImage() has checked the factory and the target, which are used here without a test. Null
// means that the picture could not be loaded.
CComPtr<ID2D1Bitmap> CZynTargetManager::MakeBitmap(const CZynImage& image)
{
    IWICImagingFactory* factory = GetFactories().imaging;
    // 96 dpi counts as 100%, so 144 dpi gives 1.5. The SVG paths use this value up and set it to
    // 1.
    double scale = image.IsScaledToDpi() ? GetDpiForSystem() / 96.0 : 1;
    CComPtr<IWICBitmapSource> source;
    // The first source that is set decides: path, icon, bitmap, resource, buffer. If it fails, the
    // later ones are not tried.
    if (!image.GetPath().IsEmpty()) {
        source = FromFile(factory, image, scale);
    } else if (image.GetIcon()) {
        CComPtr<IWICBitmap> icon;
        factory->CreateBitmapFromHICON(image.GetIcon(), &icon);
        source = icon;
    } else if (image.GetBitmap()) {
        source = FromBitmap(factory, image.GetBitmap(), image.IsAlphaIgnored());
    } else if (image.GetResourceId()) {
        source = FromResource(factory, image, scale);
    } else if (image.GetBufferLength()) {
        const BYTE* data = image.GetBuffer();
        source = MayBeSvg(data, image.GetBufferLength())
                     ? FromSvg(factory, data, image.GetBufferLength(), image, std::exchange(scale, 1))
                     : FromBytes(factory, data, image.GetBufferLength());
    }
    if (!source)
        return nullptr;
    // Before the effects, so that these work on the final pixels.
    source = Resize(factory, source, image.GetRequestedSize(), scale);
    if (image.HasEffects())
        source = ApplyEffects(factory, source, image);
    CComPtr<ID2D1Bitmap> bitmap;
    GetMaker()->CreateBitmapFromWicBitmap(source, nullptr, &bitmap);
    return bitmap;
}

// Loads the picture if necessary. An empty size means that it could not be loaded.
CZynSize CZynTargetManager::GetImageSize(const CZynImage& image)
{
    auto* bitmap = static_cast<ID2D1Bitmap*>(CreateImage(image));
    if (!bitmap)
        return CZynSize();
    // In device-independent units, which depend on the bitmap's dpi; the methods below work with
    // GetPixelSize() instead.
    const D2D1_SIZE_F size = bitmap->GetSize();
    return {size.width, size.height};
}

BOOL CZynTargetManager::CopyImageRect(const CZynImage& source, CZynImage& target, const CZynRect& part)
{
    CComPtr<ID2D1Bitmap> bitmap = static_cast<ID2D1Bitmap*>(CreateImage(source));
    if (!bitmap)
        return FALSE;
    const D2D1_SIZE_U size = bitmap->GetPixelSize();
    CZynRect cut(0, size.width, 0, size.height);
    // An empty part means the whole picture. A part that sticks out is trimmed: 60 to 150 of a
    // picture 100 wide becomes 60 to 100. One that lies entirely outside is a failure.
    if (!part.IsRectEmpty() && !cut.IntersectRect(part))
        return FALSE;
    const D2D1_RECT_U pixels{UINT(cut.left), UINT(cut.top), UINT(cut.right), UINT(cut.bottom)};
    FLOAT dpiX, dpiY;
    bitmap->GetDpi(&dpiX, &dpiY);
    CComPtr<ID2D1Bitmap> copy;
    // Format and dpi come from the source: CopyFromBitmap() doesn't convert between formats, and
    // the same dpi keeps the scale at which the picture is shown.
    if (FAILED(GetMaker()->CreateBitmap({pixels.right - pixels.left, pixels.bottom - pixels.top}, nullptr, 0,
                                        {bitmap->GetPixelFormat(), dpiX, dpiY}, &copy)) ||
        FAILED(copy->CopyFromBitmap(nullptr, bitmap, &pixels)))
        return FALSE;
    // Happens after the copy has succeeded, so a failure leaves the target as it was, and the
    // target may be the source itself.
    target.Destroy();
    target.AttachToManager(this, Hold(std::move(copy)));
    return TRUE;
}

// The caller owns the bitmap and has to delete it. Transparency is lost: the picture is laid over
// the system's window colour.
HBITMAP CZynTargetManager::ExportImageToBitmap(const CZynImage& image)
{
    auto* bitmap = static_cast<ID2D1Bitmap*>(CreateImage(image));
    if (!bitmap)
        return nullptr;
    const D2D1_SIZE_U size = bitmap->GetPixelSize();
    BITMAPINFO info{};
    info.bmiHeader.biSize = sizeof info.bmiHeader;
    info.bmiHeader.biWidth = LONG(size.width);
    // Positive, so rows are stored from bottom to top. Drawing goes through a device context,
    // which takes care of that order.
    info.bmiHeader.biHeight = LONG(size.height);
    info.bmiHeader.biPlanes = 1;
    info.bmiHeader.biBitCount = 32;
    void* bits = nullptr;
    HBITMAP result = CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &bits, nullptr, 0);
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    // Must be selected before BindDC(), since the target draws on whatever bitmap the device
    // context holds.
    HGDIOBJ old = ::SelectObject(dc, result);
    D2D1_RENDER_TARGET_PROPERTIES properties{};
    properties.pixelFormat = {DXGI_FORMAT_B8G8R8A8_UNORM, D2D1_ALPHA_MODE_IGNORE};
    CComPtr<ID2D1DCRenderTarget> target;
    const RECT rect{0, 0, LONG(size.width), LONG(size.height)};
    if (result && SUCCEEDED(GetFactories().d2d->CreateDCRenderTarget(properties, &target)) &&
        SUCCEEDED(target->BindDC(dc, &rect))) {
        const CZynColor window(::GetSysColor(COLOR_WINDOW));
        const D2D1_COLOR_F background = ToColor(window);
        target->BeginDraw();
        target->Clear(&background);
        target->DrawBitmap(bitmap, nullptr, 1, D2D1_BITMAP_INTERPOLATION_MODE_LINEAR, nullptr);
        // Drawing is complete only after EndDraw(), so it has to come before the bitmap is taken
        // out of the device context.
        target->EndDraw();
    }
    ::SelectObject(dc, old);
    // By now the bitmap is no longer selected, which it must not be if the caller wants to select
    // it elsewhere or delete it.
    return result;
}
