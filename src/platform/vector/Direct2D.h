/*
 * Declares Direct2D's value types, constants and abstract interfaces for callers and for the
 * vector layer alike. A factory makes geometries, stroke styles and render targets; a target makes
 * the brushes, bitmaps and layers used on it, and drawing runs between BeginDraw and EndDraw. A
 * new object comes back through the last pointer argument while the HRESULT tells of success. Some
 * interfaces also carry an accessor to the layer's own data: Pixels, Source, Style or Figures.
 * These extra virtuals change the method tables, so an object from the system's Direct2D cannot be
 * called through these declarations.
 */
#pragma once
// Direct2D's interfaces, as far as the library calls them. Structures go in by reference; pointers may be null.
// Calls that take a transform or options which no caller passes have lost those arguments.

#include <memory>

#include "platform/base/Types.h"
#include "platform/com/Unknown.h"

// Used only through pointers below, so a declaration is enough and the DirectWrite and WIC headers
// stay out of this one.
struct IDWriteTextFormat;
struct IDWriteTextLayout;
struct IWICBitmap;
struct IWICBitmapSource;

// Types ending in F hold device-independent units, 96 to the inch, while those ending in U hold
// whole pixels. At 192 dpi a width of 100 units is 200 pixels.
struct D2D1_POINT_2F {
    FLOAT x, y;
};
struct D2D1_SIZE_F {
    FLOAT width, height;
};
struct D2D1_SIZE_U {
    UINT width, height;
};
struct D2D1_POINT_2U {
    UINT x, y;
};
// Holds edges, not a corner and a size: {10, 20, 110, 70} is 100 wide and 50 high.
struct D2D1_RECT_F {
    FLOAT left, top, right, bottom;
};
struct D2D1_RECT_U {
    UINT left, top, right, bottom;
};
// Straight colour, not premultiplied: half-transparent red is {1, 0, 0, 0.5}, whatever the alpha
// mode of the target's pixels.
struct D2D1_COLOR_F {
    FLOAT r, g, b, a;
};
// x' = x * _11 + y * _21 + _31, y' = x * _12 + y * _22 + _32
struct D2D1_MATRIX_3X2_F {
    // The order matters to brace initialisers: {1, 0, 0, 1, 5, 7} moves by (5, 7), so the point
    // (2, 3) goes to (7, 10).
    FLOAT _11, _12, _21, _22, _31, _32;
};
struct D2D1_ROUNDED_RECT {
    D2D1_RECT_F rect;
    FLOAT radiusX, radiusY;
};
// The radii are half the axes: centre (50, 50) with radii 20 and 10 spans 30 to 70 across and 40
// to 60 down.
struct D2D1_ELLIPSE {
    D2D1_POINT_2F point;
    FLOAT radiusX, radiusY;
};
// A cubic curve without its start, which is the point the sink has reached; point1 and point2
// steer it and point3 ends it.
struct D2D1_BEZIER_SEGMENT {
    D2D1_POINT_2F point1, point2, point3;
};

constexpr D2D1_MATRIX_3X2_F D2D1_IDENTITY_MATRIX{1, 0, 0, 1, 0, 0};

enum D2D1_FACTORY_TYPE { D2D1_FACTORY_TYPE_SINGLE_THREADED, D2D1_FACTORY_TYPE_MULTI_THREADED };
enum D2D1_RENDER_TARGET_TYPE {
    D2D1_RENDER_TARGET_TYPE_DEFAULT,
    D2D1_RENDER_TARGET_TYPE_SOFTWARE,
    D2D1_RENDER_TARGET_TYPE_HARDWARE
};
// Blue is the first byte in memory, so a pixel read as a little-endian 32-bit number is
// 0xAARRGGBB.
enum DXGI_FORMAT { DXGI_FORMAT_UNKNOWN = 0, DXGI_FORMAT_B8G8R8A8_UNORM = 87 };
// Half-transparent white is 0x80808080 when premultiplied and 0x80FFFFFF when straight; mixing up
// the two makes edges too bright or too dark.
enum D2D1_ALPHA_MODE {
    D2D1_ALPHA_MODE_UNKNOWN,
    D2D1_ALPHA_MODE_PREMULTIPLIED,
    D2D1_ALPHA_MODE_STRAIGHT,
    D2D1_ALPHA_MODE_IGNORE
};
enum D2D1_RENDER_TARGET_USAGE { D2D1_RENDER_TARGET_USAGE_NONE = 0 };
enum D2D1_FEATURE_LEVEL { D2D1_FEATURE_LEVEL_DEFAULT = 0 };
enum D2D1_ANTIALIAS_MODE { D2D1_ANTIALIAS_MODE_PER_PRIMITIVE, D2D1_ANTIALIAS_MODE_ALIASED };
enum D2D1_COMPATIBLE_RENDER_TARGET_OPTIONS {
    D2D1_COMPATIBLE_RENDER_TARGET_OPTIONS_NONE,
    D2D1_COMPATIBLE_RENDER_TARGET_OPTIONS_GDI_COMPATIBLE
};
// Square and round caps reach half the stroke width past the end: a line from 0 to 10 of width 4
// covers -2 to 12, and with flat caps just 0 to 10.
enum D2D1_CAP_STYLE { D2D1_CAP_STYLE_FLAT, D2D1_CAP_STYLE_SQUARE, D2D1_CAP_STYLE_ROUND, D2D1_CAP_STYLE_TRIANGLE };
enum D2D1_LINE_JOIN { D2D1_LINE_JOIN_MITER, D2D1_LINE_JOIN_BEVEL, D2D1_LINE_JOIN_ROUND, D2D1_LINE_JOIN_MITER_OR_BEVEL };
enum D2D1_DASH_STYLE {
    D2D1_DASH_STYLE_SOLID,
    D2D1_DASH_STYLE_DASH,
    D2D1_DASH_STYLE_DOT,
    D2D1_DASH_STYLE_DASH_DOT,
    D2D1_DASH_STYLE_DASH_DOT_DOT,
    D2D1_DASH_STYLE_CUSTOM
};
// For two nested squares drawn in the same direction, ALTERNATE counts two crossings in the inner
// one and leaves a hole, while WINDING sums to 2, which is not zero, and fills it.
enum D2D1_FILL_MODE { D2D1_FILL_MODE_ALTERNATE, D2D1_FILL_MODE_WINDING };
enum D2D1_FIGURE_BEGIN { D2D1_FIGURE_BEGIN_FILLED, D2D1_FIGURE_BEGIN_HOLLOW };
// The end matters to strokes: an open figure gets no line from its last point to its first, though
// a fill still treats it as closed.
enum D2D1_FIGURE_END { D2D1_FIGURE_END_OPEN, D2D1_FIGURE_END_CLOSED };
enum D2D1_SWEEP_DIRECTION { D2D1_SWEEP_DIRECTION_COUNTER_CLOCKWISE, D2D1_SWEEP_DIRECTION_CLOCKWISE };
enum D2D1_ARC_SIZE { D2D1_ARC_SIZE_SMALL, D2D1_ARC_SIZE_LARGE };
// The first operand is the geometry whose CombineWithGeometry is called and the second is
// inputGeometry, so their order matters to the covered area for EXCLUDE alone.
enum D2D1_COMBINE_MODE {
    D2D1_COMBINE_MODE_UNION,
    D2D1_COMBINE_MODE_INTERSECT,
    D2D1_COMBINE_MODE_XOR,
    D2D1_COMBINE_MODE_EXCLUDE // the first without the second
};
enum D2D1_GAMMA { D2D1_GAMMA_2_2, D2D1_GAMMA_1_0 };
// Past the end of a gradient, position 1.25 takes the colour at 1 when clamped, at 0.25 when
// wrapped and at 0.75 when mirrored.
enum D2D1_EXTEND_MODE { D2D1_EXTEND_MODE_CLAMP, D2D1_EXTEND_MODE_WRAP, D2D1_EXTEND_MODE_MIRROR };
enum D2D1_BITMAP_INTERPOLATION_MODE {
    D2D1_BITMAP_INTERPOLATION_MODE_NEAREST_NEIGHBOR,
    D2D1_BITMAP_INTERPOLATION_MODE_LINEAR
};
enum D2D1_LAYER_OPTIONS { D2D1_LAYER_OPTIONS_NONE };
// The values are bits, but a plain | of two yields an int: NO_SNAP | CLIP is 3 and needs a cast
// back to this type to be passed on.
enum D2D1_DRAW_TEXT_OPTIONS {
    D2D1_DRAW_TEXT_OPTIONS_NONE = 0,
    D2D1_DRAW_TEXT_OPTIONS_NO_SNAP = 1,
    D2D1_DRAW_TEXT_OPTIONS_CLIP = 2,
    D2D1_DRAW_TEXT_OPTIONS_ENABLE_COLOR_FONT = 4
};
enum DWRITE_MEASURING_MODE { DWRITE_MEASURING_MODE_NATURAL };

// The top bit is set, so the cast to the signed HRESULT gives a negative number, which FAILED
// recognises.
constexpr HRESULT D2DERR_WRONG_STATE = HRESULT(0x88990001);
// Asks the caller to make the target anew, along with the brushes, bitmaps and layers that came
// from it; geometries and stroke styles belong to the factory and can be kept.
constexpr HRESULT D2DERR_RECREATE_TARGET = HRESULT(0x8899000C);

struct D2D1_PIXEL_FORMAT {
    DXGI_FORMAT format;
    D2D1_ALPHA_MODE alphaMode;
};
struct D2D1_RENDER_TARGET_PROPERTIES {
    D2D1_RENDER_TARGET_TYPE type;
    D2D1_PIXEL_FORMAT pixelFormat;
    FLOAT dpiX, dpiY; // 0: 96
    D2D1_RENDER_TARGET_USAGE usage;
    D2D1_FEATURE_LEVEL minLevel;
};
struct D2D1_STROKE_STYLE_PROPERTIES {
    D2D1_CAP_STYLE startCap, endCap, dashCap;
    D2D1_LINE_JOIN lineJoin;
    FLOAT miterLimit;
    D2D1_DASH_STYLE dashStyle;
    // Counted in stroke widths, as the dash lengths are: at width 4, an offset of 1.5 starts the
    // pattern 6 units in.
    FLOAT dashOffset;
};
struct D2D1_BRUSH_PROPERTIES {
    FLOAT opacity;
    D2D1_MATRIX_3X2_F transform;
};
struct D2D1_BITMAP_BRUSH_PROPERTIES {
    D2D1_EXTEND_MODE extendModeX, extendModeY;
    D2D1_BITMAP_INTERPOLATION_MODE interpolationMode;
};
struct D2D1_LINEAR_GRADIENT_BRUSH_PROPERTIES {
    D2D1_POINT_2F startPoint, endPoint;
};
// The offset is relative to the centre, not a point of its own: centre (50, 50) with offset (10,
// 0) puts the gradient's origin at (60, 50).
struct D2D1_RADIAL_GRADIENT_BRUSH_PROPERTIES {
    D2D1_POINT_2F center, gradientOriginOffset;
    FLOAT radiusX, radiusY;
};
struct D2D1_GRADIENT_STOP {
    FLOAT position;
    D2D1_COLOR_F color;
};
struct D2D1_BITMAP_PROPERTIES {
    D2D1_PIXEL_FORMAT pixelFormat;
    FLOAT dpiX, dpiY;
};
// Starts where the sink stands. The size holds radii, not diameters: a half circle from (0, 0) to
// (20, 0) has size {10, 10}. The sweep and the arc size choose among the arcs that fit both ends.
struct D2D1_ARC_SEGMENT {
    D2D1_POINT_2F point;
    D2D1_SIZE_F size;
    FLOAT rotationAngle; // degrees
    D2D1_SWEEP_DIRECTION sweepDirection;
    D2D1_ARC_SIZE arcSize;
};

// What the layer's own sources see behind the interfaces.
namespace platform::vector
{
// Declared only, so that callers do not pull in the layer's headers; whoever looks inside one of
// these must include its definition.
class BrushSource;
class Path;
struct Image;
struct StrokeStyle;
}

struct ID2D1Geometry;
struct ID2D1Brush;

// The mask and the opacity brush are plain pointers that hold no reference, so the caller must
// keep both objects alive when passing the structure on; null leaves out that mask or brush.
struct D2D1_LAYER_PARAMETERS {
    D2D1_RECT_F contentBounds;
    ID2D1Geometry* geometricMask;
    D2D1_ANTIALIAS_MODE maskAntialiasMode;
    D2D1_MATRIX_3X2_F maskTransform;
    FLOAT opacity;
    ID2D1Brush* opacityBrush;
    D2D1_LAYER_OPTIONS layerOptions;
};

struct ID2D1Resource : IUnknown {
};

struct ID2D1Bitmap : ID2D1Resource {
    virtual D2D1_SIZE_F GetSize() const = 0;
    virtual D2D1_SIZE_U GetPixelSize() const = 0;
    virtual D2D1_PIXEL_FORMAT GetPixelFormat() const = 0;
    virtual void GetDpi(FLOAT* dpiX, FLOAT* dpiY) const = 0;
    // A null point means the top left corner and a null rectangle the whole source. Both are in
    // pixels, and nothing is scaled.
    virtual HRESULT CopyFromBitmap(const D2D1_POINT_2U* destPoint, ID2D1Bitmap* bitmap, const D2D1_RECT_U* srcRect) = 0;

    // Returns a reference to the shared pointer, so whoever needs the pixels beyond the bitmap's
    // life must copy the pointer.
    virtual const std::shared_ptr<platform::vector::Image>& Pixels() const = 0;
};

struct ID2D1GradientStopCollection : ID2D1Resource {
    virtual UINT GetGradientStopCount() const = 0;
};

struct ID2D1Brush : ID2D1Resource {
    virtual void SetOpacity(FLOAT opacity) = 0;
    virtual void SetTransform(const D2D1_MATRIX_3X2_F& transform) = 0;
    virtual FLOAT GetOpacity() const = 0;
    virtual void GetTransform(D2D1_MATRIX_3X2_F* transform) const = 0;

    // Common to the brush kinds, so drawing code can take any ID2D1Brush without asking which kind
    // it has.
    virtual platform::vector::BrushSource& Source() = 0;
};

// Adds no calls; the separate type lets the compiler tell a bitmap brush from the others.
struct ID2D1BitmapBrush : ID2D1Brush {
};

struct ID2D1SolidColorBrush : ID2D1Brush {
    virtual void SetColor(const D2D1_COLOR_F& color) = 0;
    virtual D2D1_COLOR_F GetColor() const = 0;
};

struct ID2D1LinearGradientBrush : ID2D1Brush {
    virtual void SetStartPoint(D2D1_POINT_2F startPoint) = 0;
    virtual void SetEndPoint(D2D1_POINT_2F endPoint) = 0;
    virtual D2D1_POINT_2F GetStartPoint() const = 0;
    virtual D2D1_POINT_2F GetEndPoint() const = 0;
};

struct ID2D1RadialGradientBrush : ID2D1Brush {
    virtual void SetCenter(D2D1_POINT_2F center) = 0;
    virtual void SetGradientOriginOffset(D2D1_POINT_2F gradientOriginOffset) = 0;
    virtual void SetRadiusX(FLOAT radiusX) = 0;
    virtual void SetRadiusY(FLOAT radiusY) = 0;
    virtual D2D1_POINT_2F GetCenter() const = 0;
    virtual D2D1_POINT_2F GetGradientOriginOffset() const = 0;
    virtual FLOAT GetRadiusX() const = 0;
    virtual FLOAT GetRadiusY() const = 0;
};

struct ID2D1StrokeStyle : ID2D1Resource {
    virtual D2D1_CAP_STYLE GetDashCap() const = 0;
    virtual D2D1_DASH_STYLE GetDashStyle() const = 0;

    virtual const platform::vector::StrokeStyle& Style() const = 0;
};

struct ID2D1Layer : ID2D1Resource {
};

// Calls come in a fixed order: the fill mode before the first figure, then BeginFigure, its
// segments and EndFigure for each figure, and Close last. The steps return nothing, so an error in
// them can surface only at Close.
struct ID2D1GeometrySink : IUnknown {
    virtual void SetFillMode(D2D1_FILL_MODE fillMode) = 0;
    virtual void BeginFigure(D2D1_POINT_2F startPoint, D2D1_FIGURE_BEGIN figureBegin) = 0;
    virtual void AddLine(D2D1_POINT_2F point) = 0;
    virtual void AddBezier(const D2D1_BEZIER_SEGMENT& bezier) = 0;
    virtual void AddArc(const D2D1_ARC_SEGMENT& arc) = 0;
    virtual void EndFigure(D2D1_FIGURE_END figureEnd) = 0;
    virtual HRESULT Close() = 0;
};

struct ID2D1Geometry : ID2D1Resource {
    // A null transform is the identity.
    virtual HRESULT GetBounds(const D2D1_MATRIX_3X2_F* worldTransform, D2D1_RECT_F* bounds) const = 0;
    // The answer is in contains; the HRESULT says only whether the test could be made. The
    // tolerance bounds how far the straight pieces may stray from a curve, so a smaller one is
    // finer and slower.
    virtual HRESULT FillContainsPoint(D2D1_POINT_2F point, const D2D1_MATRIX_3X2_F* worldTransform,
                                      FLOAT flatteningTolerance, BOOL* contains) const = 0;
    // The stroke is applied before the transform and scales with it: width 2 under a threefold
    // scale covers 6.
    virtual HRESULT StrokeContainsPoint(D2D1_POINT_2F point, FLOAT strokeWidth, ID2D1StrokeStyle* strokeStyle,
                                        const D2D1_MATRIX_3X2_F* worldTransform, FLOAT flatteningTolerance,
                                        BOOL* contains) const = 0;
    // The transform applies to inputGeometry alone. The outcome goes to the caller's sink, which
    // the caller still has to close.
    virtual HRESULT CombineWithGeometry(ID2D1Geometry* inputGeometry, D2D1_COMBINE_MODE combineMode,
                                        const D2D1_MATRIX_3X2_F* inputGeometryTransform, FLOAT flatteningTolerance,
                                        ID2D1GeometrySink* geometrySink) const = 0;

    virtual const platform::vector::Path& Figures() const = 0;
};

struct ID2D1RectangleGeometry : ID2D1Geometry {
};
struct ID2D1RoundedRectangleGeometry : ID2D1Geometry {
};
struct ID2D1EllipseGeometry : ID2D1Geometry {
};
struct ID2D1GeometryGroup : ID2D1Geometry {
};
struct ID2D1TransformedGeometry : ID2D1Geometry {
};

struct ID2D1PathGeometry : ID2D1Geometry {
    // The geometry gets its figures once, through this sink, and is usable after the sink's Close.
    virtual HRESULT Open(ID2D1GeometrySink** geometrySink) = 0;
};

struct ID2D1BitmapRenderTarget;

// Transform, antialias mode and resolution are state that later drawing calls use, so code that
// changes them for a while should read the old value and put it back.
struct ID2D1RenderTarget : ID2D1Resource {
    // The pitch is the distance in bytes between rows: 100 pixels of four bytes need at least 400.
    virtual HRESULT CreateBitmap(D2D1_SIZE_U size, const void* srcData, UINT pitch,
                                 const D2D1_BITMAP_PROPERTIES& bitmapProperties, ID2D1Bitmap** bitmap) = 0;
    // Takes 32bppPBGRA only; convert others first. Null properties: the source's format and resolution.
    virtual HRESULT CreateBitmapFromWicBitmap(IWICBitmapSource* wicBitmapSource,
                                              const D2D1_BITMAP_PROPERTIES* bitmapProperties, ID2D1Bitmap** bitmap) = 0;
    virtual HRESULT CreateBitmapBrush(ID2D1Bitmap* bitmap, const D2D1_BITMAP_BRUSH_PROPERTIES* bitmapBrushProperties,
                                      const D2D1_BRUSH_PROPERTIES* brushProperties, ID2D1BitmapBrush** bitmapBrush) = 0;
    virtual HRESULT CreateSolidColorBrush(const D2D1_COLOR_F& color, const D2D1_BRUSH_PROPERTIES* brushProperties,
                                          ID2D1SolidColorBrush** solidColorBrush) = 0;
    virtual HRESULT CreateGradientStopCollection(const D2D1_GRADIENT_STOP* gradientStops, UINT gradientStopsCount,
                                                 D2D1_GAMMA colorInterpolationGamma, D2D1_EXTEND_MODE extendMode,
                                                 ID2D1GradientStopCollection** gradientStopCollection) = 0;
    virtual HRESULT
    CreateLinearGradientBrush(const D2D1_LINEAR_GRADIENT_BRUSH_PROPERTIES& linearGradientBrushProperties,
                              const D2D1_BRUSH_PROPERTIES* brushProperties,
                              ID2D1GradientStopCollection* gradientStopCollection,
                              ID2D1LinearGradientBrush** linearGradientBrush) = 0;
    virtual HRESULT
    CreateRadialGradientBrush(const D2D1_RADIAL_GRADIENT_BRUSH_PROPERTIES& radialGradientBrushProperties,
                              const D2D1_BRUSH_PROPERTIES* brushProperties,
                              ID2D1GradientStopCollection* gradientStopCollection,
                              ID2D1RadialGradientBrush** radialGradientBrush) = 0;
    virtual HRESULT CreateCompatibleRenderTarget(const D2D1_SIZE_F* desiredSize, const D2D1_SIZE_U* desiredPixelSize,
                                                 const D2D1_PIXEL_FORMAT* desiredFormat,
                                                 D2D1_COMPATIBLE_RENDER_TARGET_OPTIONS options,
                                                 ID2D1BitmapRenderTarget** bitmapRenderTarget) = 0;
    virtual HRESULT CreateLayer(const D2D1_SIZE_F* size, ID2D1Layer** layer) = 0;

    // The stroke lies half on each side of the line. At 96 dpi, a horizontal line of width 1 at y
    // = 10 covers 9.5 to 10.5 and blurs over two rows; at y = 10.5 it fills one row sharply.
    virtual void DrawLine(D2D1_POINT_2F point0, D2D1_POINT_2F point1, ID2D1Brush* brush, FLOAT strokeWidth = 1,
                          ID2D1StrokeStyle* strokeStyle = nullptr) = 0;
    virtual void DrawRectangle(const D2D1_RECT_F& rect, ID2D1Brush* brush, FLOAT strokeWidth = 1,
                               ID2D1StrokeStyle* strokeStyle = nullptr) = 0;
    virtual void FillRectangle(const D2D1_RECT_F& rect, ID2D1Brush* brush) = 0;
    virtual void DrawRoundedRectangle(const D2D1_ROUNDED_RECT& roundedRect, ID2D1Brush* brush, FLOAT strokeWidth = 1,
                                      ID2D1StrokeStyle* strokeStyle = nullptr) = 0;
    virtual void FillRoundedRectangle(const D2D1_ROUNDED_RECT& roundedRect, ID2D1Brush* brush) = 0;
    virtual void DrawEllipse(const D2D1_ELLIPSE& ellipse, ID2D1Brush* brush, FLOAT strokeWidth = 1,
                             ID2D1StrokeStyle* strokeStyle = nullptr) = 0;
    virtual void FillEllipse(const D2D1_ELLIPSE& ellipse, ID2D1Brush* brush) = 0;
    virtual void DrawGeometry(ID2D1Geometry* geometry, ID2D1Brush* brush, FLOAT strokeWidth = 1,
                              ID2D1StrokeStyle* strokeStyle = nullptr) = 0;
    virtual void FillGeometry(ID2D1Geometry* geometry, ID2D1Brush* brush, ID2D1Brush* opacityBrush = nullptr) = 0;
    // A null destination draws at the origin in the bitmap's own size, and a null source takes the
    // whole bitmap.
    virtual void DrawBitmap(ID2D1Bitmap* bitmap, const D2D1_RECT_F* destinationRectangle, FLOAT opacity,
                            D2D1_BITMAP_INTERPOLATION_MODE interpolationMode, const D2D1_RECT_F* sourceRectangle) = 0;
    // The length counts WCHARs, so a character outside the basic plane counts as two.
    virtual void DrawText(const WCHAR* string, UINT stringLength, IDWriteTextFormat* textFormat,
                          const D2D1_RECT_F& layoutRect, ID2D1Brush* defaultFillBrush,
                          D2D1_DRAW_TEXT_OPTIONS options = D2D1_DRAW_TEXT_OPTIONS_NONE,
                          DWRITE_MEASURING_MODE measuringMode = DWRITE_MEASURING_MODE_NATURAL) = 0;
    virtual void DrawTextLayout(D2D1_POINT_2F origin, IDWriteTextLayout* textLayout, ID2D1Brush* defaultFillBrush,
                                D2D1_DRAW_TEXT_OPTIONS options = D2D1_DRAW_TEXT_OPTIONS_NONE) = 0;

    // Replaces the current transform rather than adding to it; to nest one, fetch the old with
    // GetTransform and multiply.
    virtual void SetTransform(const D2D1_MATRIX_3X2_F& transform) = 0;
    virtual void GetTransform(D2D1_MATRIX_3X2_F* transform) const = 0;
    virtual void SetAntialiasMode(D2D1_ANTIALIAS_MODE antialiasMode) = 0;
    virtual D2D1_ANTIALIAS_MODE GetAntialiasMode() const = 0;
    virtual void PushLayer(const D2D1_LAYER_PARAMETERS& layerParameters, ID2D1Layer* layer) = 0;
    virtual void PopLayer() = 0;
    // Clips and layers nest: each push needs its own pop, in reverse order, before EndDraw.
    virtual void PushAxisAlignedClip(const D2D1_RECT_F& clipRect, D2D1_ANTIALIAS_MODE antialiasMode) = 0;
    virtual void PopAxisAlignedClip() = 0;
    virtual void Clear(const D2D1_COLOR_F* clearColor) = 0; // null: transparent black
    virtual void BeginDraw() = 0;
    // Drawing calls return nothing, so this result is where their failures show; ignoring it hides
    // a lost target.
    virtual HRESULT EndDraw() = 0;
    virtual D2D1_PIXEL_FORMAT GetPixelFormat() const = 0;
    virtual void SetDpi(FLOAT dpiX, FLOAT dpiY) = 0; // 0, 0: the default, 96
    virtual void GetDpi(FLOAT* dpiX, FLOAT* dpiY) const = 0;
    virtual D2D1_SIZE_F GetSize() const = 0;
    virtual D2D1_SIZE_U GetPixelSize() const = 0;
};

struct ID2D1BitmapRenderTarget : ID2D1RenderTarget {
    virtual HRESULT GetBitmap(ID2D1Bitmap** bitmap) = 0;
};

struct ID2D1DCRenderTarget : ID2D1RenderTarget {
    // The rectangle is in the device context's device pixels; its corner is the target's origin.
    virtual HRESULT BindDC(HDC dc, const RECT* subRect) = 0;
};

struct ID2D1Factory : IUnknown {
    virtual void GetDesktopDpi(FLOAT* dpiX, FLOAT* dpiY) = 0;
    virtual HRESULT CreateRectangleGeometry(const D2D1_RECT_F& rectangle, ID2D1RectangleGeometry** geometry) = 0;
    virtual HRESULT CreateRoundedRectangleGeometry(const D2D1_ROUNDED_RECT& roundedRectangle,
                                                   ID2D1RoundedRectangleGeometry** geometry) = 0;
    virtual HRESULT CreateEllipseGeometry(const D2D1_ELLIPSE& ellipse, ID2D1EllipseGeometry** geometry) = 0;
    virtual HRESULT CreateGeometryGroup(D2D1_FILL_MODE fillMode, ID2D1Geometry** geometries, UINT geometriesCount,
                                        ID2D1GeometryGroup** geometryGroup) = 0;
    virtual HRESULT CreateTransformedGeometry(ID2D1Geometry* sourceGeometry, const D2D1_MATRIX_3X2_F& transform,
                                              ID2D1TransformedGeometry** transformedGeometry) = 0;
    virtual HRESULT CreatePathGeometry(ID2D1PathGeometry** pathGeometry) = 0;
    // The dashes are read for D2D1_DASH_STYLE_CUSTOM, as alternating lengths of dash and gap in
    // stroke widths: {2, 1} at width 3 draws 6 and skips 3.
    virtual HRESULT CreateStrokeStyle(const D2D1_STROKE_STYLE_PROPERTIES& strokeStyleProperties, const FLOAT* dashes,
                                      UINT dashesCount, ID2D1StrokeStyle** strokeStyle) = 0;
    virtual HRESULT CreateWicBitmapRenderTarget(IWICBitmap* target,
                                                const D2D1_RENDER_TARGET_PROPERTIES& renderTargetProperties,
                                                ID2D1RenderTarget** renderTarget) = 0;
    virtual HRESULT CreateDCRenderTarget(const D2D1_RENDER_TARGET_PROPERTIES& renderTargetProperties,
                                         ID2D1DCRenderTarget** renderTargetDC) = 0;
};

struct D2D1_FACTORY_OPTIONS {
    int debugLevel;
};

// The one interface here with an id, because D2D1CreateFactory is asked for it by riid; the others
// are handed over by their creating calls with the type already fixed.
INTERFACE_ID(ID2D1Factory, IUnknown, "06152247-6f50-465a-9245-118bfd3b6007")

// The entry point of "D2D1.dll".
extern "C" HRESULT WINAPI D2D1CreateFactory(D2D1_FACTORY_TYPE factoryType, REFIID riid,
                                            const D2D1_FACTORY_OPTIONS* factoryOptions, void** factory);
