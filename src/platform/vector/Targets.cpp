/*
 * Implements Direct2D bitmaps and render targets by drawing in software on a Canvas. Target turns
 * the interface's calls into canvas calls, with m_device mapping the caller's units to pixels.
 * BeginDraw asks the derived class for pixels through OnBegin, and EndDraw finishes the canvas
 * before OnEnd hands the pixels back; drawing calls outside that pair do nothing. ImageTarget
 * draws straight into a shared Image. DCTarget draws into a device context's surface, or into a
 * copy where the context is mirrored or has just a bitmap, and can pass text and shapes to a
 * printed page.
 */
#include <algorithm>
#include <cmath>
#include <cstring>
#include <optional>

#include "platform/gdi/DeviceContext.h"
#include "platform/vector/Imaging.h"
#include "platform/vector/Objects.h"
#include "platform/vector/Text.h"

namespace platform::vector
{

namespace
{

constexpr AlphaRule RealAlpha{};
// Chosen where the pixel format says that alpha is to be ignored.
constexpr AlphaRule AlwaysOpaque{0x00FFFFFF, 0xFF000000};
// Chosen for surfaces without alpha, whatever the pixel format asks for.
constexpr AlphaRule NoAlpha{0x00FFFFFF, 0};

// Shares its image instead of owning a copy, so a bitmap taken from a render target shows what is
// drawn there later.
class BitmapObject final : public Counted<ID2D1Bitmap>
{
public:
    BitmapObject(std::shared_ptr<Image> image, const D2D1_BITMAP_PROPERTIES& properties)
        : m_image(std::move(image)), m_properties(properties)
    {
        // A resolution of 0 or less means the default of 96, which also keeps GetSize from
        // dividing by 0.
        m_properties.dpiX = m_properties.dpiX > 0 ? m_properties.dpiX : 96;
        m_properties.dpiY = m_properties.dpiY > 0 ? m_properties.dpiY : 96;
    }
    D2D1_SIZE_F GetSize() const override
    {
        // Units are 1/96 inch: 200 pixels at 192 dpi are 100 units.
        return {m_image->width * 96 / m_properties.dpiX, m_image->height * 96 / m_properties.dpiY};
    }
    D2D1_SIZE_U GetPixelSize() const override { return {UINT(m_image->width), UINT(m_image->height)}; }
    D2D1_PIXEL_FORMAT GetPixelFormat() const override { return m_properties.pixelFormat; }
    void GetDpi(FLOAT* dpiX, FLOAT* dpiY) const override
    {
        *dpiX = m_properties.dpiX;
        *dpiY = m_properties.dpiY;
    }
    HRESULT CopyFromBitmap(const D2D1_POINT_2U* destPoint, ID2D1Bitmap* bitmap, const D2D1_RECT_U* srcRect) override
    {
        if (!bitmap)
            return E_INVALIDARG;
        const Image& source = *bitmap->Pixels();
        const UINT x = destPoint ? destPoint->x : 0;
        const UINT y = destPoint ? destPoint->y : 0;
        const D2D1_RECT_U part = srcRect ? *srcRect : D2D1_RECT_U{0, 0, UINT(source.width), UINT(source.height)};
        // The order of the tests matters, as the numbers are unsigned: left and right are compared
        // before they are subtracted, and x is held against the width before width - x, which
        // would otherwise wrap round to a huge value. A part that doesn't fit is refused as a
        // whole, not cut.
        if (part.left > part.right || part.top > part.bottom || part.right > UINT(source.width) ||
            part.bottom > UINT(source.height) || x > UINT(m_image->width) || y > UINT(m_image->height) ||
            part.right - part.left > m_image->width - x || part.bottom - part.top > m_image->height - y)
            return E_INVALIDARG;
        // Within one bitmap the places may overlap.
        std::vector<std::uint32_t> copy;
        const std::uint32_t* from = source.Row(0);
        // std::copy_n must not write into the range it still reads, so the source is first copied
        // in full when both bitmaps share one image.
        if (&source == m_image.get()) {
            copy = source.pixels;
            from = copy.data();
        }
        for (UINT row = part.top; row < part.bottom; ++row)
            std::copy_n(from + size_t(row) * source.width + part.left, part.right - part.left,
                        m_image->Row(int(y + row - part.top)) + x);
        m_image->Changed();
        return S_OK;
    }
    const std::shared_ptr<Image>& Pixels() const override { return m_image; }

private:
    std::shared_ptr<Image> m_image;
    D2D1_BITMAP_PROPERTIES m_properties;
};

// Layers are kept by the canvas; callers only hold something for them.
class LayerObject final : public Counted<ID2D1Layer>
{
};

// Declared ahead because the template below calls it, while its body needs BitmapTarget, which
// derives from that template.
HRESULT CreateImageTarget(std::shared_ptr<Image> image, const D2D1_PIXEL_FORMAT& format, FLOAT dpiX, FLOAT dpiY,
                          ID2D1BitmapRenderTarget** target);

// Everything that render targets have in common. What they draw on is told by OnBegin.
template <class Interface>
class Target : public Counted<Interface>
{
public:
    HRESULT CreateBitmap(D2D1_SIZE_U size, const void* data, UINT pitch, const D2D1_BITMAP_PROPERTIES& properties,
                         ID2D1Bitmap** bitmap) override
    {
        constexpr UINT MostPixels = 1 << 28;
        // Dividing instead of multiplying keeps the test from overflowing. The limit is 2^28
        // pixels, 1 GiB at four bytes each: 16384 by 16384 still passes, one more row doesn't. A
        // width of 0 skips the division.
        if (size.width && size.height > MostPixels / size.width)
            return E_OUTOFMEMORY;
        auto image = std::make_shared<Image>(int(size.width), int(size.height));
        // Rows are copied one by one because the caller's pitch may be larger than the four bytes
        // per pixel used here. Without data the image stays as it was constructed.
        for (UINT y = 0; data && y < size.height; ++y)
            std::memcpy(image->Row(int(y)), static_cast<const BYTE*>(data) + size_t(y) * pitch, size.width * 4);
        return Return(bitmap, CreateBitmapObject(std::move(image), properties));
    }

    HRESULT CreateBitmapFromWicBitmap(IWICBitmapSource* source, const D2D1_BITMAP_PROPERTIES* properties,
                                      ID2D1Bitmap** bitmap) override
    {
        *bitmap = nullptr;
        GUID format{};
        UINT width = 0, height = 0;
        if (!source || FAILED(source->GetPixelFormat(&format)) || FAILED(source->GetSize(&width, &height)))
            return E_INVALIDARG;
        // No conversion takes place: callers must bring premultiplied 32-bit BGRA, the layout that
        // is copied straight into the image.
        if (format != GUID_WICPixelFormat32bppPBGRA)
            return E_INVALIDARG;
        auto image = std::make_shared<Image>(int(width), int(height));
        // The rows are packed without padding, so the stride is exactly four bytes per pixel.
        HRESULT result = source->CopyPixels(nullptr, width * 4, UINT(image->pixels.size() * 4),
                                            reinterpret_cast<BYTE*>(image->pixels.data()));
        if (FAILED(result))
            return result;
        // Without a resolution of its own one pixel is one unit.
        const D2D1_BITMAP_PROPERTIES plain{{DXGI_FORMAT_B8G8R8A8_UNORM, D2D1_ALPHA_MODE_PREMULTIPLIED}, 96, 96};
        return Return(bitmap, CreateBitmapObject(std::move(image), properties ? *properties : plain));
    }

    HRESULT CreateBitmapBrush(ID2D1Bitmap* bitmap, const D2D1_BITMAP_BRUSH_PROPERTIES* bitmapProperties,
                              const D2D1_BRUSH_PROPERTIES* properties, ID2D1BitmapBrush** brush) override
    {
        if (!bitmap)
            return E_INVALIDARG;
        return Return(brush, CreatePictureBrush(bitmap, bitmapProperties, properties));
    }
    HRESULT CreateSolidColorBrush(const D2D1_COLOR_F& color, const D2D1_BRUSH_PROPERTIES* properties,
                                  ID2D1SolidColorBrush** brush) override
    {
        return Return(brush, CreateSolidBrush(color, properties));
    }
    // The gamma argument is ignored; stops are needed, and an empty list is refused.
    HRESULT CreateGradientStopCollection(const D2D1_GRADIENT_STOP* stops, UINT count, D2D1_GAMMA,
                                         D2D1_EXTEND_MODE extend, ID2D1GradientStopCollection** collection) override
    {
        if (!stops || !count)
            return E_INVALIDARG;
        return Return(collection, CreateStops(stops, count, extend));
    }
    HRESULT CreateLinearGradientBrush(const D2D1_LINEAR_GRADIENT_BRUSH_PROPERTIES& line,
                                      const D2D1_BRUSH_PROPERTIES* properties, ID2D1GradientStopCollection* stops,
                                      ID2D1LinearGradientBrush** brush) override
    {
        return stops ? Return(brush, CreateLinearBrush(line, properties, stops)) : E_INVALIDARG;
    }
    HRESULT CreateRadialGradientBrush(const D2D1_RADIAL_GRADIENT_BRUSH_PROPERTIES& circle,
                                      const D2D1_BRUSH_PROPERTIES* properties, ID2D1GradientStopCollection* stops,
                                      ID2D1RadialGradientBrush** brush) override
    {
        return stops ? Return(brush, CreateRadialBrush(circle, properties, stops)) : E_INVALIDARG;
    }

    HRESULT CreateCompatibleRenderTarget(const D2D1_SIZE_F* size, const D2D1_SIZE_U* pixelSize,
                                         const D2D1_PIXEL_FORMAT* format, D2D1_COMPATIBLE_RENDER_TARGET_OPTIONS,
                                         ID2D1BitmapRenderTarget** target) override
    {
        // A size in pixels wins over one in units, and with neither the new target is as large as
        // this one. Units are rounded up so that a partly covered pixel has room: 100.5 units at
        // 144 dpi are 150.75, so 151 pixels.
        const D2D1_SIZE_F own = size ? *size : GetSize();
        const double width = pixelSize ? pixelSize->width : std::ceil(own.width * m_dpiX / 96);
        const double height = pixelSize ? pixelSize->height : std::ceil(own.height * m_dpiY / 96);
        constexpr double Longest = 32768;
        // Written as a negated condition so that a NaN, for which comparisons are false, is
        // refused too and doesn't reach the conversion to int.
        if (!(width >= 0 && height >= 0 && width <= Longest && height <= Longest))
            return E_INVALIDARG;
        return CreateImageTarget(std::make_shared<Image>(int(width), int(height)), format ? *format : m_format, m_dpiX,
                                 m_dpiY, target);
    }

    // The size is ignored and the object stays empty; it gives callers something to hand back to
    // PushLayer, which doesn't look at it.
    HRESULT CreateLayer(const D2D1_SIZE_F*, ID2D1Layer** layer) override { return Return(layer, new LayerObject); }

    void DrawLine(D2D1_POINT_2F from, D2D1_POINT_2F to, ID2D1Brush* brush, FLOAT width,
                  ID2D1StrokeStyle* style) override
    {
        // Ready gives null outside a pass or without a brush, and the call is then dropped
        // silently, as in the other drawing methods.
        if (Canvas* canvas = Ready(brush))
            canvas->StrokeLine(ToPoint(from), ToPoint(to), m_device, width, StyleOf(style), PaintOf(brush));
    }
    void DrawRectangle(const D2D1_RECT_F& rect, ID2D1Brush* brush, FLOAT width, ID2D1StrokeStyle* style) override
    {
        Canvas* canvas = Ready(brush);
        if (!canvas)
            return;
        // The line lies half inside and half outside the rectangle, whose corners may come in any
        // order. For 10 to 20 at width 2 the outer box runs from 9 to 21 and the inner one from 11
        // to 19.
        const Box outer{std::min(rect.left, rect.right) - width / 2, std::min(rect.top, rect.bottom) - width / 2,
                        std::max(rect.left, rect.right) + width / 2, std::max(rect.top, rect.bottom) + width / 2};
        const Box inner{outer.left + width, outer.top + width, outer.right - width, outer.bottom - width};
        // The shortcut holds for a plain line on an unturned rectangle that still has a hole in
        // it. The four strips touch but don't overlap, since a translucent brush would otherwise
        // darken the corners. A line so wide that the hole closes goes through the path below.
        if (!style && IsAxisAligned(m_device) && !inner.IsEmpty()) {
            const Paint& paint = PaintOf(brush);
            canvas->FillRectangle({outer.left, outer.top, outer.right, inner.top}, m_device, paint);
            canvas->FillRectangle({outer.left, inner.top, inner.left, inner.bottom}, m_device, paint);
            canvas->FillRectangle({inner.right, inner.top, outer.right, inner.bottom}, m_device, paint);
            canvas->FillRectangle({outer.left, inner.bottom, outer.right, outer.bottom}, m_device, paint);
            return;
        }
        Path path;
        path.AddRectangle(ToBox(rect));
        canvas->StrokePath(path, m_device, width, StyleOf(style), PaintOf(brush));
    }
    void FillRectangle(const D2D1_RECT_F& rect, ID2D1Brush* brush) override
    {
        if (Canvas* canvas = Ready(brush))
            canvas->FillRectangle(ToBox(rect), m_device, PaintOf(brush));
    }
    void DrawRoundedRectangle(const D2D1_ROUNDED_RECT& rect, ID2D1Brush* brush, FLOAT width,
                              ID2D1StrokeStyle* style) override
    {
        Path path;
        path.AddRoundedRectangle(ToBox(rect.rect), rect.radiusX, rect.radiusY);
        if (Canvas* canvas = Ready(brush))
            canvas->StrokePath(path, m_device, width, StyleOf(style), PaintOf(brush));
    }
    void FillRoundedRectangle(const D2D1_ROUNDED_RECT& rect, ID2D1Brush* brush) override
    {
        Path path;
        path.AddRoundedRectangle(ToBox(rect.rect), rect.radiusX, rect.radiusY);
        if (Canvas* canvas = Ready(brush))
            canvas->FillPath(path, m_device, PaintOf(brush));
    }
    void DrawEllipse(const D2D1_ELLIPSE& ellipse, ID2D1Brush* brush, FLOAT width, ID2D1StrokeStyle* style) override
    {
        Path path;
        path.AddEllipse(ToPoint(ellipse.point), ellipse.radiusX, ellipse.radiusY);
        if (Canvas* canvas = Ready(brush))
            canvas->StrokePath(path, m_device, width, StyleOf(style), PaintOf(brush));
    }
    void FillEllipse(const D2D1_ELLIPSE& ellipse, ID2D1Brush* brush) override
    {
        Path path;
        path.AddEllipse(ToPoint(ellipse.point), ellipse.radiusX, ellipse.radiusY);
        if (Canvas* canvas = Ready(brush))
            canvas->FillPath(path, m_device, PaintOf(brush));
    }
    void DrawGeometry(ID2D1Geometry* geometry, ID2D1Brush* brush, FLOAT width, ID2D1StrokeStyle* style) override
    {
        if (Canvas* canvas = Ready(brush); canvas && geometry)
            canvas->StrokePath(geometry->Figures(), m_device, width, StyleOf(style), PaintOf(brush));
    }
    void FillGeometry(ID2D1Geometry* geometry, ID2D1Brush* brush, ID2D1Brush* opacityBrush) override
    {
        Canvas* canvas = Ready(brush);
        if (!canvas || !geometry)
            return;
        // The geometry is the layer's mask and the second brush its opacity, so the fill shows
        // through both. The layer has to be popped after the fill, or later calls would still draw
        // into it.
        if (opacityBrush) {
            LayerOptions options;
            options.mask = &geometry->Figures();
            options.maskMatrix = m_device;
            options.opacityPaint = &PaintOf(opacityBrush);
            canvas->PushLayer(options);
        }
        canvas->FillPath(geometry->Figures(), m_device, PaintOf(brush));
        if (opacityBrush)
            canvas->PopLayer();
    }
    void DrawBitmap(ID2D1Bitmap* bitmap, const D2D1_RECT_F* destination, FLOAT opacity,
                    D2D1_BITMAP_INTERPOLATION_MODE mode, const D2D1_RECT_F* source) override
    {
        if (!m_isDrawing || !bitmap)
            return;
        const std::shared_ptr<Image>& image = bitmap->Pixels();
        const D2D1_SIZE_F size = bitmap->GetSize();
        // The source rectangle comes in the bitmap's units but is needed in pixels: a bitmap of
        // 200 pixels at 192 dpi is 100 units wide, so 2 pixels per unit. An empty bitmap takes 1
        // to avoid dividing by 0.
        const float perUnitX = size.width > 0 ? image->width / size.width : 1;
        const float perUnitY = size.height > 0 ? image->height / size.height : 1;
        const Box all{0, 0, float(image->width), float(image->height)};
        const Box part = source ? Intersect({source->left * perUnitX, source->top * perUnitY, source->right * perUnitX,
                                             source->bottom * perUnitY},
                                            all)
                                : all;
        const Box target = destination ? ToBox(*destination) : Box{0, 0, size.width, size.height};
        // An empty part would be a division by 0 below, and a target without width or height shows
        // nothing.
        if (part.IsEmpty() || target.right == target.left || target.bottom == target.top)
            return;
        const float sx = (target.right - target.left) / (part.right - part.left);
        const float sy = (target.bottom - target.top) / (part.bottom - part.top);
        // Maps the part's corner onto the target's. For pixels 20 to 70 shown at 10 to 110 the
        // scale is 2 and the shift 10 - 40 = -30, so pixel 20 lands on 10 and pixel 70 on 110.
        // Multiplied by m_device it leads from the bitmap's pixels to the target's.
        const Matrix place{sx, 0, 0, sy, target.left - part.left * sx, target.top - part.top * sy};
        const RECT pixels = PixelsOf(part, {0, 0, image->width, image->height});
        Ready()->FillRectangle(target, m_device,
                               Paint::Picture(image, pixels, opacity, Multiply(place, m_device),
                                              mode != D2D1_BITMAP_INTERPOLATION_MODE_NEAREST_NEIGHBOR, false));
    }

    void DrawText(const WCHAR* string, UINT length, IDWriteTextFormat* format, const D2D1_RECT_F& rect,
                  ID2D1Brush* brush, D2D1_DRAW_TEXT_OPTIONS options, DWRITE_MEASURING_MODE) override
    {
        if (!m_isDrawing || !brush || !format || !string)
            return;
        // The layout is built anew on each call, with the rectangle as its box; callers who draw a
        // text repeatedly can keep a layout and use DrawTextLayout.
        const TextLayout layout({string, length}, format->Format(), rect.right - rect.left, rect.bottom - rect.top);
        Draw(layout, {rect.left, rect.top}, brush, options, {rect.right - rect.left, rect.bottom - rect.top});
    }
    void DrawTextLayout(D2D1_POINT_2F origin, IDWriteTextLayout* layout, ID2D1Brush* brush,
                        D2D1_DRAW_TEXT_OPTIONS options) override
    {
        if (!m_isDrawing || !brush || !layout)
            return;
        // The layout brings its own box, which is needed in case the options ask for clipping.
        const DWRITE_TEXT_METRICS metrics = layout->Lines().Measure();
        Draw(layout->Lines(), ToPoint(origin), brush, options, {metrics.layoutWidth, metrics.layoutHeight});
    }

    void SetTransform(const D2D1_MATRIX_3X2_F& transform) override
    {
        m_transform = transform;
        // The caller's transform applies first and the resolution after it, so shifts are in units
        // as well: at 144 dpi, 10 units become 15 pixels. Must be recomputed whenever the
        // transform or the resolution changes.
        m_device = Multiply(transform, {m_dpiX / 96, 0, 0, m_dpiY / 96, 0, 0});
    }
    void GetTransform(D2D1_MATRIX_3X2_F* transform) const override { *transform = m_transform; }
    void SetAntialiasMode(D2D1_ANTIALIAS_MODE mode) override
    {
        m_canvas.SetAntialias(mode == D2D1_ANTIALIAS_MODE_PER_PRIMITIVE);
    }
    D2D1_ANTIALIAS_MODE GetAntialiasMode() const override
    {
        return m_canvas.IsAntialias() ? D2D1_ANTIALIAS_MODE_PER_PRIMITIVE : D2D1_ANTIALIAS_MODE_ALIASED;
    }

    void PushLayer(const D2D1_LAYER_PARAMETERS& parameters, ID2D1Layer*) override
    {
        if (!m_isDrawing)
            return;
        LayerOptions options;
        if (parameters.geometricMask) {
            options.mask = &parameters.geometricMask->Figures();
            // The mask has a transform of its own, which applies before the target's.
            options.maskMatrix = Multiply(parameters.maskTransform, m_device);
            options.antialiasMask = parameters.maskAntialiasMode == D2D1_ANTIALIAS_MODE_PER_PRIMITIVE;
        }
        // The bounds go to the canvas in pixels, as do the clips in PushClip.
        options.bounds = MapBox(m_device, ToBox(parameters.contentBounds));
        options.opacity = parameters.opacity;
        if (parameters.opacityBrush)
            options.opacityPaint = &PaintOf(parameters.opacityBrush);
        Ready()->PushLayer(options);
    }
    void PopLayer() override
    {
        if (m_isDrawing)
            Ready()->PopLayer();
    }
    void PushAxisAlignedClip(const D2D1_RECT_F& rect, D2D1_ANTIALIAS_MODE) override
    {
        // The antialias mode given with the clip is ignored.
        if (m_isDrawing)
            PushClip(ToBox(rect));
    }
    void PopAxisAlignedClip() override
    {
        if (m_isDrawing)
            Ready()->PopClip();
    }

    void Clear(const D2D1_COLOR_F* color) override
    {
        // Without a colour the pixel value is 0, which is fully transparent black.
        if (m_isDrawing)
            Ready()->Clear(color ? ToPixel(*color) : 0);
    }
    void BeginDraw() override
    {
        // A second BeginDraw within a pass leaves the pass as it is and doesn't ask for the pixels
        // again.
        if (!m_isDrawing)
            m_isDrawing = OnBegin();
        m_wasRefused = !m_isDrawing;
    }
    HRESULT EndDraw() override
    {
        // Ends the pass before anything else happens. A pass that OnBegin refused reports E_FAIL
        // here, since BeginDraw can't return an error; an EndDraw without a BeginDraw is a wrong
        // state.
        if (!std::exchange(m_isDrawing, false))
            return m_wasRefused ? E_FAIL : D2DERR_WRONG_STATE;
        // The canvas has to finish while the pixels are still there, as OnEnd reports or lets go
        // of them.
        m_canvas.Finish();
        OnEnd();
        return S_OK;
    }
    D2D1_PIXEL_FORMAT GetPixelFormat() const override { return m_format; }
    void SetDpi(FLOAT dpiX, FLOAT dpiY) override
    {
        m_dpiX = dpiX > 0 ? dpiX : 96;
        m_dpiY = dpiY > 0 ? dpiY : 96;
        // m_device contains the resolution, so it is built again from the unchanged transform.
        SetTransform(m_transform);
    }
    void GetDpi(FLOAT* dpiX, FLOAT* dpiY) const override
    {
        *dpiX = m_dpiX;
        *dpiY = m_dpiY;
    }
    D2D1_SIZE_F GetSize() const override
    {
        const D2D1_SIZE_U size = this->GetPixelSize();
        return {size.width * 96 / m_dpiX, size.height * 96 / m_dpiY};
    }

protected:
    // SetDpi runs in the constructor's body, after the members have their defaults, so m_device is
    // right from the start and a resolution of 0 is replaced by 96.
    Target(const D2D1_PIXEL_FORMAT& format, FLOAT dpiX, FLOAT dpiY) : m_format(format) { SetDpi(dpiX, dpiY); }

    // Gives the canvas its pixels; false when there are none.
    virtual bool OnBegin() = 0;
    virtual void OnEnd() {}
    // The pixels can change their place while a pass is open.
    virtual void Refresh() {}
    virtual bool IsPage() const { return false; }
    // The printed page behind the pixels, which then has what was drawn so far.
    virtual std::optional<TextPaper> Paper() { return {}; }

    D2D1_PIXEL_FORMAT m_format;
    FLOAT m_dpiX = 96;
    FLOAT m_dpiY = 96;
    Canvas m_canvas;
    bool m_isDrawing = false;

private:
    Canvas* Ready()
    {
        // Done before each use of the canvas, since the pixels may have moved since the last call.
        // Code that needs the canvas during a pass should get it here and not from m_canvas.
        Refresh();
        return &m_canvas;
    }
    Canvas* Ready(ID2D1Brush* brush) { return m_isDrawing && brush ? Ready() : nullptr; }
    // A brush prepares its paint for the current m_device, so this has to be asked for at the time
    // of drawing and not kept across SetTransform.
    const Paint& PaintOf(ID2D1Brush* brush) const { return brush->Source().PaintFor(m_device); }
    static const StrokeStyle& StyleOf(ID2D1StrokeStyle* style)
    {
        // A reference is returned, so the default style must be an object that outlives the call.
        static const StrokeStyle Plain;
        return style ? style->Style() : Plain;
    }
    void PushClip(const Box& box)
    {
        Canvas& canvas = *Ready();
        // IsPage is asked after Ready, because Refresh can change the surface on which the answer
        // depends. On a page a clip from 10.3 to 20.2 grows to 10 to 21.
        Box clip = MapBox(m_device, box);
        if (IsPage()) // its pixels are small, and soft edges would make pictures of the texts between them
            clip = {std::floor(clip.left), std::floor(clip.top), std::ceil(clip.right), std::ceil(clip.bottom)};
        canvas.PushClip(clip);
    }
    void Draw(const TextLayout& layout, Point origin, ID2D1Brush* brush, D2D1_DRAW_TEXT_OPTIONS options,
              D2D1_SIZE_F size)
    {
        Canvas& canvas = *Ready();
        const bool clips = options & D2D1_DRAW_TEXT_OPTIONS_CLIP;
        // The clip has to be in place before Paper is asked, which hands the canvas's current clip
        // on to the page.
        if (clips)
            PushClip({origin.x, origin.y, origin.x + size.width, origin.y + size.height});
        const Paint& paint = PaintOf(brush);
        const Matrix& m = m_device;
        // True for turns and equal scaling, where _11 equals _22 and _12 equals -_21. A scale of 2
        // both ways gives a difference of 0; mirroring with -1 and 1 gives 2 and fails, as does
        // stretching one way. The tolerance grows with the scale.
        const bool isEven =
            std::abs(m._11 - m._22) + std::abs(m._12 + m._21) < 1e-4f * (std::abs(m._11) + std::abs(m._12));
        const bool canPrint = isEven && paint.IsPlain() && paint.IsOpaque();
        // Asked for only if the text can be printed, because Paper has an effect: it reports what
        // was drawn so far. Without a paper the layout gets null.
        const std::optional<TextPaper> paper = canPrint ? Paper() : std::nullopt;
        layout.Draw(canvas, origin, m_device, paint, paper ? &*paper : nullptr);
        if (clips)
            canvas.PopClip();
    }

    Matrix m_transform = D2D1_IDENTITY_MATRIX;
    Matrix m_device = D2D1_IDENTITY_MATRIX; // from the caller's units to the pixels
    bool m_wasRefused = false;
};

// --- Images

template <class Interface>
class ImageTarget : public Target<Interface>
{
public:
    // m_area reads m_image, not the moved-from argument, so m_image must stay declared before it:
    // members are initialised in the order of their declaration.
    ImageTarget(std::shared_ptr<Image> image, const D2D1_PIXEL_FORMAT& format, FLOAT dpiX, FLOAT dpiY)
        : Target<Interface>(format, dpiX, dpiY),
          m_image(std::move(image)), m_area{0, 0, m_image->width, m_image->height}
    {
    }
    D2D1_SIZE_U GetPixelSize() const override { return {UINT(m_image->width), UINT(m_image->height)}; }

protected:
    bool OnBegin() override
    {
        // The image is drawn on directly, with its width as the stride and its whole area as the
        // one clip rectangle.
        this->m_canvas.SetTarget({m_image->pixels.data(), m_image->width, m_area,
                                  this->m_format.alphaMode == D2D1_ALPHA_MODE_IGNORE ? AlwaysOpaque : RealAlpha},
                                 {&m_area, 1});
        return true;
    }
    // Tells the image once per pass that its pixels are different, after the canvas has finished.
    void OnEnd() override { m_image->Changed(); }

    std::shared_ptr<Image> m_image;

private:
    RECT m_area;
};

class BitmapTarget final : public ImageTarget<ID2D1BitmapRenderTarget>
{
public:
    using ImageTarget::ImageTarget;
    HRESULT GetBitmap(ID2D1Bitmap** bitmap) override
    {
        // The bitmap shares the target's image, so it costs no copy and follows further drawing.
        return Return(bitmap, CreateBitmapObject(m_image, {m_format, m_dpiX, m_dpiY}));
    }
};

HRESULT CreateImageTarget(std::shared_ptr<Image> image, const D2D1_PIXEL_FORMAT& format, FLOAT dpiX, FLOAT dpiY,
                          ID2D1BitmapRenderTarget** target)
{
    return Return(target, new BitmapTarget(std::move(image), format, dpiX, dpiY));
}

// --- Device contexts

class DCTarget final : public Target<ID2D1DCRenderTarget>, private Sheet
{
public:
    explicit DCTarget(const D2D1_RENDER_TARGET_PROPERTIES& properties)
        : Target(properties.pixelFormat, properties.dpiX, properties.dpiY)
    {
    }
    // Finishes an open pass while the overrides of this class can still be called; in the base's
    // destructor OnEnd would no longer reach this one, and a copy's pixels would not be written
    // back.
    ~DCTarget() override { EndDraw(); }

    HRESULT BindDC(HDC dc, const RECT* rect) override
    {
        // Checked before anything changes, so a refused call leaves the old binding and an open
        // pass as they were.
        if (!rect || !FindDC(dc))
            return E_INVALIDARG;
        // Within a pass the old context gets its pixels back first, and a new pass then begins on
        // the new one. EndDraw must come before m_dc and m_rect change.
        const bool wasDrawing = m_isDrawing;
        if (wasDrawing)
            EndDraw();
        m_dc = dc;
        m_rect = *rect;
        if (wasDrawing)
            BeginDraw();
        return S_OK;
    }
    D2D1_SIZE_U GetPixelSize() const override
    {
        // A rectangle with its corners the wrong way round counts as empty, as a negative number
        // would become huge when made unsigned.
        return {UINT(std::max<LONG>(0, m_rect.right - m_rect.left)),
                UINT(std::max<LONG>(0, m_rect.bottom - m_rect.top))};
    }

private:
    bool OnBegin() override
    {
        // Looked up anew for each pass, and held until OnEnd so that the context stays alive while
        // it is drawn on.
        m_context = FindGdi<DeviceContext>(m_dc);
        return m_context && Attach();
    }

    void OnEnd() override
    {
        // Comes first, since it needs m_surface, m_context and m_copied, which are let go of
        // below. A turned copy is written back within it; the copy of a bitmap is written whole
        // here.
        Report();
        if (m_copied && !m_isTurned)
            m_context->bitmap->Write({0, 0, m_copied->width, m_copied->height}, m_copied->pixels.data(),
                                     m_copied->width);
        m_copied = nullptr;
        m_surface = nullptr;
        m_context = nullptr;
    }

    // A window that is sized gets other pixels.
    void Refresh() override
    {
        if (m_surface && (m_context->surface != m_surface || m_context->origin.x != m_origin.x ||
                          m_context->origin.y != m_origin.y)) {
            // The order matters: finished drawing is reported with the old surface and the old
            // m_left and m_top, and only then does Attach replace them.
            m_canvas.Finish();
            Report();
            Attach();
        }
    }

    // --- A printed page takes text and shapes as they are.

    bool IsPage() const override { return m_surface && m_surface->paper && !m_isTurned; }
    std::optional<TextPaper> Paper() override
    {
        // No page, or no clip from the canvas, means no paper, and callers then fall back to
        // pixels.
        const Box* clip = IsPage() ? m_canvas.TargetClip() : nullptr;
        if (!clip)
            return {};
        // Sends the pixels drawn so far ahead, so that what is printed next lies over them in the
        // right order.
        Report();
        static constexpr float far = 1e6f;
        // Converting a float that is too large for a LONG is undefined, so the edges are limited
        // to a million either way first. Rounding is outward, and m_left and m_top lead from the
        // canvas to the surface.
        auto edge = [](float value) { return LONG(std::clamp(value, -far, far)); };
        return TextPaper{m_surface->paper,
                         {m_left, m_top},
                         {edge(std::floor(clip->left)) + m_left, edge(std::floor(clip->top)) + m_top,
                          edge(std::ceil(clip->right)) + m_left, edge(std::ceil(clip->bottom)) + m_top}};
    }

    std::vector<host::PaperFigure> FiguresOf(const Polylines& lines, bool onlyFilled) const
    {
        std::vector<host::PaperFigure> figures;
        for (const Polylines::Figure& figure : lines.figures) {
            if (onlyFilled && !figure.isFilled)
                continue;
            host::PaperFigure& shape = figures.emplace_back();
            // Filling closes a figure in any case, so open ones are handed over as closed when
            // they are filled; lines keep their open ends.
            shape.isClosed = figure.isClosed || onlyFilled;
            for (const Point *point = lines.PointsOf(figure), *end = point + figure.count; point != end; ++point)
                shape.points.push_back({point->x + m_left, point->y + m_top});
        }
        return figures;
    }

    static double OpacityOf(std::uint32_t& color) // which is premultiplied
    {
        // Takes the alpha out of the colour and returns it as opacity; color is overwritten with
        // the plain value. For 0x80400000 red is (64 * 255 + 64) / 128 = 128, so color becomes
        // 0x800000 and the opacity 128 / 255, about 0.5. The limit of 255 catches channels above
        // their alpha.
        const std::uint32_t alpha = color >> 24;
        auto plain = [&](int shift) {
            return std::min(255u, ((color >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
        };
        color = plain(16) | plain(8) | plain(0);
        return alpha / 255.;
    }

    bool Fill(const Polylines& lines, bool winding, std::uint32_t color) override
    {
        const std::optional<TextPaper> page = Paper();
        if (!page)
            return false;
        // Has to be a statement of its own before the call, because it changes color, which is
        // passed on there as well.
        const double opacity = OpacityOf(color);
        page->paper->FillFigures(FiguresOf(lines, true), winding, color, {&page->clip, 1}, opacity);
        return true;
    }

    bool Stroke(const Polylines& lines, double width, const StrokeStyle& style, std::uint32_t color) override
    {
        // The pen has one cap for all ends, so a solid line with different ends is not taken, nor
        // are triangles, which it doesn't know. With dashes the dash cap serves for all ends.
        // False means that nothing was printed.
        const D2D1_CAP_STYLE cap = style.dashes.empty() ? style.startCap : style.dashCap;
        if ((style.dashes.empty() && style.endCap != cap) || cap == D2D1_CAP_STYLE_TRIANGLE)
            return false;
        const std::optional<TextPaper> page = Paper();
        if (!page)
            return false;
        host::PaperPen pen;
        pen.width = width;
        pen.cap = cap == D2D1_CAP_STYLE_ROUND    ? host::PaperPen::Round
                  : cap == D2D1_CAP_STYLE_SQUARE ? host::PaperPen::Square
                                                 : host::PaperPen::Flat;
        pen.join = style.join == D2D1_LINE_JOIN_ROUND   ? host::PaperPen::RoundJoin
                   : style.join == D2D1_LINE_JOIN_BEVEL ? host::PaperPen::Bevel
                                                        : host::PaperPen::Miter;
        pen.miterLimit = style.miterLimit;
        // The style counts dashes in line widths, the pen gets lengths: {3, 1} at width 2 become 6
        // and 2.
        for (float length : style.dashes)
            pen.dashes.push_back(length * width);
        const double opacity = OpacityOf(color);
        page->paper->Stroke(FiguresOf(lines, false), pen, color, {&page->clip, 1}, opacity);
        return true;
    }

    // In a mirrored device context everything is drawn the plain way, on a copy that is turned over in the end.
    void AttachTurned(POINT corner)
    {
        const D2D1_SIZE_U size = GetPixelSize();
        m_corner = corner;
        // Covers just the bound rectangle, with its corner as pixel (0, 0). What the context
        // already shows is copied in, so that translucent drawing has the right ground.
        m_copied = std::make_unique<Image>(int(size.width), int(size.height));
        const RECT area{corner.x, corner.y, corner.x + m_copied->width, corner.y + m_copied->height};
        const Painting pixels(*m_context, area);
        // The pieces are in the context's coordinates and the copy begins at corner. With corner
        // (100, 50) and a width of 200, the pixel (110, 52) goes to 2 * 200 + 10 = 410.
        pixels.ForEach(area, [&](const RECT& piece) {
            for (int y = piece.top; y < piece.bottom; ++y)
                std::copy_n(pixels.Pixels(y) + piece.left, piece.right - piece.left,
                            m_copied->pixels.data() + std::ptrdiff_t(y - corner.y) * m_copied->width + piece.left -
                                corner.x);
        });
        AlphaRule rule = m_format.alphaMode == D2D1_ALPHA_MODE_IGNORE ? AlwaysOpaque : RealAlpha;
        if (!pixels.HasAlpha())
            rule = NoAlpha;
        else if (m_surface && m_surface->paper)
            rule = RealAlpha; // it lies over what was printed
        // The canvas counts in the copy's own pixels, so nothing is to be added.
        m_left = m_top = 0;
        const RECT whole{0, 0, m_copied->width, m_copied->height};
        m_clip = m_context->Clip();
        // The context's clip moves along into the copy's coordinates and is cut to its size.
        m_clip.Offset(-corner.x, -corner.y);
        m_clip &= Region(whole);
        m_canvas.SetTarget({m_copied->pixels.data(), m_copied->width, whole, rule}, m_clip.Rects());
        // Shapes sent straight to a page would bypass the copy and so not be turned over; here
        // they stay pixels.
        m_canvas.SetSheet(nullptr);
    }

    void ReportTurned(const RECT& changed)
    {
        // Leads back from the copy to the context, the reverse of the shift in AttachTurned. Only
        // the changed area is written.
        const RECT area{changed.left + m_corner.x, changed.top + m_corner.y, changed.right + m_corner.x,
                        changed.bottom + m_corner.y};
        const Painting pixels(*m_context, area);
        pixels.ForEach(area, [&](const RECT& piece) {
            for (int y = piece.top; y < piece.bottom; ++y)
                std::copy_n(m_copied->pixels.data() + std::ptrdiff_t(y - m_corner.y) * m_copied->width + piece.left -
                                m_corner.x,
                            piece.right - piece.left, pixels.Row(y) + piece.left);
        });
    }

    bool Attach()
    {
        const POINT corner = m_context->ToDevice(POINT{m_rect.left, m_rect.top});
        const D2D1_SIZE_U size = GetPixelSize();
        // Refresh compares the origin and surface kept here with the context's to notice that the
        // pixels have moved.
        m_origin = m_context->origin;
        m_surface = m_context->surface;
        m_isTurned = m_context->IsMirrored();
        if (m_isTurned) {
            AttachTurned(corner);
            return true;
        }
        int width = 0, height = 0;
        std::uint32_t* first = nullptr;
        std::ptrdiff_t stride = 0;
        AlphaRule rule = m_format.alphaMode == D2D1_ALPHA_MODE_IGNORE ? AlwaysOpaque : RealAlpha;
        if (m_surface) {
            width = m_surface->width;
            height = m_surface->height;
            first = m_surface->bits;
            stride = m_surface->stride;
            // What the surface can hold decides over the pixel format that the caller asked for.
            if (!m_surface->hasAlpha)
                rule = NoAlpha;
            else if (m_surface->paper)
                rule = RealAlpha; // it lies over what was printed
        } else if (m_context->bitmap) {
            // Bitmaps of few colours are drawn on a copy.
            width = m_context->bitmap->width;
            height = m_context->bitmap->height;
            // The bitmap's pixels are read in first because OnEnd writes all of them back,
            // including those that weren't drawn on.
            m_copied = std::make_unique<Image>(width, height);
            m_context->bitmap->Read({0, 0, width, height}, m_copied->pixels.data(), width);
            first = m_copied->pixels.data();
            stride = width;
        } else {
            // Neither a surface nor a bitmap: OnBegin passes the refusal on, and EndDraw then
            // returns E_FAIL.
            return false;
        }

        // The canvas counts from the bound rectangle's corner.
        m_left = corner.x + m_origin.x;
        m_top = corner.y + m_origin.y;
        // The part of the bound rectangle that lies on the surface, counted from the rectangle's
        // corner. With m_left at -20, a size of 300 and a surface 800 wide it runs from 20 to 300,
        // as the first 20 columns are off the surface.
        const RECT area{std::max<LONG>(0, -m_left), std::max<LONG>(0, -m_top),
                        std::min<LONG>(LONG(size.width), width - m_left),
                        std::min<LONG>(LONG(size.height), height - m_top)};
        m_clip = m_context->Clip();
        // The clip is in device coordinates without the origin, so it moves by corner and not by
        // m_left and m_top.
        m_clip.Offset(-corner.x, -corner.y);
        m_clip &= Region(area);
        m_canvas.SetTarget({first + m_top * stride + m_left, stride, area, rule}, m_clip.Rects());
        // The canvas offers shapes to this object only if a page is behind the surface; otherwise
        // a sheet set by an earlier pass is taken away.
        m_canvas.SetSheet(m_surface && m_surface->paper ? static_cast<Sheet*>(this) : nullptr);
        return true;
    }

    void Report()
    {
        // Taken in the canvas's coordinates and moved to those of the surface below. If nothing
        // was drawn, nothing is reported. The copy of a bitmap has no surface to tell, and OnEnd
        // takes care of it.
        RECT changed = m_canvas.TakeChanged();
        if (m_isTurned && m_copied) {
            if (changed.left < changed.right)
                ReportTurned(changed);
        } else if (m_surface && changed.left < changed.right)
            m_surface->Changed(
                {changed.left + m_left, changed.top + m_top, changed.right + m_left, changed.bottom + m_top});
    }

    HDC m_dc = nullptr;
    RECT m_rect{};
    std::shared_ptr<DeviceContext> m_context;
    // Held here as well as in the context, so that the old surface still exists for the last
    // report when a window gets a new one.
    std::shared_ptr<Surface> m_surface;
    std::unique_ptr<Image> m_copied;
    bool m_isTurned = false;
    POINT m_corner{}; // of the copy, where it is turned over
    POINT m_origin{};
    int m_left = 0; // the surface's pixel at the bound rectangle's corner
    int m_top = 0;
    Region m_clip;
};

}

ID2D1Bitmap* CreateBitmapObject(std::shared_ptr<Image> image, const D2D1_BITMAP_PROPERTIES& properties)
{
    return new BitmapObject(std::move(image), properties);
}

HRESULT CreateDCTarget(const D2D1_RENDER_TARGET_PROPERTIES& properties, ID2D1DCRenderTarget** target)
{
    // Until BindDC is called the target has no device context and a size of 0 by 0.
    return Return(target, new DCTarget(properties));
}

HRESULT CreateWicTarget(IWICBitmap* bitmap, const D2D1_RENDER_TARGET_PROPERTIES& properties, ID2D1RenderTarget** target)
{
    if (!bitmap)
        return E_INVALIDARG;
    // Draws into the WIC bitmap's own pixels, so the result is there without copying it back.
    return Return(target, new ImageTarget<ID2D1RenderTarget>(bitmap->Pixels(), properties.pixelFormat, properties.dpiX,
                                                             properties.dpiY));
}

}
