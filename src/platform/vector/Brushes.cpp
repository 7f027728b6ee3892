/*
 * Implements the Direct2D brush interfaces on top of Paint, which holds what drawing needs to
 * colour pixels. A brush stores the properties its setters receive, and PaintFor turns them into a
 * Paint for a given world matrix. Gradient and picture brushes keep that Paint until a property or
 * the matrix changes, while a solid brush rebuilds its own at once. Gradient brushes share colour
 * tables, which come from a small cache kept by each thread. PaintFor returns a reference into the
 * brush, so it holds only until the next setter call or a call with another matrix.
 */
#include <cstring>
#include <deque>
#include <optional>

#include "platform/vector/Objects.h"

namespace platform::vector
{

namespace
{

// Keeps opacity, transform and the cached paint for the brush classes below, which supply
// MakePaint. A setter that changes what MakePaint reads must end in Changed, or PaintFor would go
// on returning the old paint.
template <class Interface>
class BrushObject : public Counted<Interface>, public BrushSource
{
public:
    void SetOpacity(FLOAT opacity) override
    {
        m_opacity = opacity;
        Changed();
    }
    void SetTransform(const D2D1_MATRIX_3X2_F& transform) override
    {
        m_transform = transform;
        Changed();
    }
    FLOAT GetOpacity() const override { return m_opacity; }
    void GetTransform(D2D1_MATRIX_3X2_F* transform) const override { *transform = m_transform; }
    BrushSource& Source() override { return *this; }

    const Paint& PaintFor(const Matrix& world) override
    {
        // The matrices are compared byte by byte, so 0 and -0 count as different, which costs a
        // rebuild but never gives a wrong paint.
        if (!m_paint || std::memcmp(&world, &m_world, sizeof world) != 0) {
            m_world = world;
            m_paint = MakePaint(Multiply(m_transform, world));
        }
        return *m_paint;
    }

protected:
    // Properties may be null, which stands for full opacity and no transform.
    explicit BrushObject(const D2D1_BRUSH_PROPERTIES* properties)
        : m_opacity(properties ? properties->opacity : 1),
          m_transform(properties ? properties->transform : D2D1_IDENTITY_MATRIX)
    {
    }
    // Only drops the paint, so several setters in a row cost one rebuild, at the next PaintFor.
    void Changed() { m_paint.reset(); }
    template <class Value>
    void Change(Value& member, const Value& value)
    {
        member = value;
        Changed();
    }
    // Gets the brush transform and the world matrix already multiplied. PaintFor doesn't apply the
    // opacity, so the implementation has to put m_opacity into the paint.
    virtual Paint MakePaint(const Matrix& matrix) const = 0;

    FLOAT m_opacity;

private:
    Matrix m_transform;
    // Has no meaning while m_paint is empty, which PaintFor tests first.
    Matrix m_world{};
    std::optional<Paint> m_paint;
};

// One colour doesn't depend on the matrix, so this class bypasses the cache of BrushObject and
// keeps a finished paint that is replaced with each change of colour or opacity.
class SolidBrush final : public BrushObject<ID2D1SolidColorBrush>
{
public:
    // The base is initialised first, so m_opacity already has its value when the pixel is computed
    // from it.
    SolidBrush(const D2D1_COLOR_F& color, const D2D1_BRUSH_PROPERTIES* properties)
        : BrushObject(properties), m_color(color), m_solid(Paint::Solid(ToPixel(color, m_opacity)))
    {
    }
    void SetColor(const D2D1_COLOR_F& color) override
    {
        m_color = color;
        m_solid = Paint::Solid(ToPixel(color, m_opacity));
    }
    D2D1_COLOR_F GetColor() const override { return m_color; }
    // The opacity is part of the pixel in m_solid, so the colour is set again to compute it anew;
    // the base version would only reset a cache that isn't used here.
    void SetOpacity(FLOAT opacity) override
    {
        m_opacity = opacity;
        SetColor(m_color);
    }
    const Paint& PaintFor(const Matrix&) override { return m_solid; }

private:
    Paint MakePaint(const Matrix&) const override { return m_solid; }

    D2D1_COLOR_F m_color;
    Paint m_solid;
};

// Many shapes are filled alike, one after the other, each with stops of its own.
std::shared_ptr<const ColorTable> TableOf(const D2D1_GRADIENT_STOP* stops, UINT count, D2D1_EXTEND_MODE extend)
{
    // The stops are kept beside the table as the key for later lookups.
    struct Known {
        std::vector<D2D1_GRADIENT_STOP> stops;
        std::shared_ptr<const ColorTable> table;
    };
    constexpr size_t Most = 16;
    // Each thread has its own list, so no lock is needed.
    static thread_local std::deque<Known> latest;
    const size_t size = count * sizeof *stops;
    // A hit leaves the order as it is, so entries leave by age and not by last use: with 16 lists
    // known, a new one drops the first made, even if that was just found. Brushes holding a
    // dropped table keep it alive.
    for (const Known& known : latest)
        if (known.stops.size() == count && known.table->extend == extend &&
            std::memcmp(known.stops.data(), stops, size) == 0)
            return known.table;
    if (latest.size() == Most)
        latest.pop_back();
    latest.push_front({{stops, stops + count}, std::make_shared<ColorTable>(stops, int(count), extend)});
    return latest.front().table;
}

// Holds on to the shared table and the number of stops, not to the stops themselves.
class Stops final : public Counted<ID2D1GradientStopCollection>
{
public:
    Stops(const D2D1_GRADIENT_STOP* stops, UINT count, D2D1_EXTEND_MODE extend)
        : table(TableOf(stops, count, extend)), m_count(count)
    {
    }
    UINT GetGradientStopCount() const override { return m_count; }

    // Public so that the functions creating gradient brushes can hand it on.
    const std::shared_ptr<const ColorTable> table;

private:
    UINT m_count;
};

class LinearBrush final : public BrushObject<ID2D1LinearGradientBrush>
{
public:
    LinearBrush(const D2D1_LINEAR_GRADIENT_BRUSH_PROPERTIES& line, const D2D1_BRUSH_PROPERTIES* properties,
                std::shared_ptr<const ColorTable> table)
        : BrushObject(properties), m_line(line), m_table(std::move(table))
    {
    }
    void SetStartPoint(D2D1_POINT_2F point) override { Change(m_line.startPoint, point); }
    void SetEndPoint(D2D1_POINT_2F point) override { Change(m_line.endPoint, point); }
    D2D1_POINT_2F GetStartPoint() const override { return m_line.startPoint; }
    D2D1_POINT_2F GetEndPoint() const override { return m_line.endPoint; }

private:
    Paint MakePaint(const Matrix& matrix) const override
    {
        // The points stay in the brush's own coordinates, and the matrix goes along with them.
        return Paint::Linear(m_table, m_opacity, matrix, ToPoint(m_line.startPoint), ToPoint(m_line.endPoint));
    }

    D2D1_LINEAR_GRADIENT_BRUSH_PROPERTIES m_line;
    std::shared_ptr<const ColorTable> m_table;
};

class RadialBrush final : public BrushObject<ID2D1RadialGradientBrush>
{
public:
    RadialBrush(const D2D1_RADIAL_GRADIENT_BRUSH_PROPERTIES& circle, const D2D1_BRUSH_PROPERTIES* properties,
                std::shared_ptr<const ColorTable> table)
        : BrushObject(properties), m_circle(circle), m_table(std::move(table))
    {
    }
    void SetCenter(D2D1_POINT_2F center) override { Change(m_circle.center, center); }
    void SetGradientOriginOffset(D2D1_POINT_2F offset) override { Change(m_circle.gradientOriginOffset, offset); }
    void SetRadiusX(FLOAT radius) override { Change(m_circle.radiusX, radius); }
    void SetRadiusY(FLOAT radius) override { Change(m_circle.radiusY, radius); }
    D2D1_POINT_2F GetCenter() const override { return m_circle.center; }
    D2D1_POINT_2F GetGradientOriginOffset() const override { return m_circle.gradientOriginOffset; }
    FLOAT GetRadiusX() const override { return m_circle.radiusX; }
    FLOAT GetRadiusY() const override { return m_circle.radiusY; }

private:
    Paint MakePaint(const Matrix& matrix) const override
    {
        // The origin is passed as an offset, without adding the centre to it.
        return Paint::Radial(m_table, m_opacity, matrix, ToPoint(m_circle.center),
                             ToPoint(m_circle.gradientOriginOffset), m_circle.radiusX, m_circle.radiusY);
    }

    D2D1_RADIAL_GRADIENT_BRUSH_PROPERTIES m_circle;
    std::shared_ptr<const ColorTable> m_table;
};

class PictureBrush final : public BrushObject<ID2D1BitmapBrush>
{
public:
    PictureBrush(ID2D1Bitmap* bitmap, const D2D1_BITMAP_BRUSH_PROPERTIES* bitmapProperties,
                 const D2D1_BRUSH_PROPERTIES* properties)
        : BrushObject(properties), m_bitmap(bitmap)
    {
        // Null leaves the defaults below: clamped and linear.
        if (bitmapProperties)
            m_properties = *bitmapProperties;
    }

private:
    Paint MakePaint(const Matrix& matrix) const override
    {
        // The pixels are asked for when the paint is made, not when the brush is created.
        const std::shared_ptr<Image>& image = m_bitmap->Pixels();
        return Paint::Picture(image, {0, 0, image->width, image->height}, m_opacity, matrix,
                              m_properties.interpolationMode != D2D1_BITMAP_INTERPOLATION_MODE_NEAREST_NEIGHBOR,
                              m_properties.extendModeX != D2D1_EXTEND_MODE_CLAMP);
    }

    ComPtr<ID2D1Bitmap> m_bitmap;
    D2D1_BITMAP_BRUSH_PROPERTIES m_properties{D2D1_EXTEND_MODE_CLAMP, D2D1_EXTEND_MODE_CLAMP,
                                              D2D1_BITMAP_INTERPOLATION_MODE_LINEAR};
};

}

ID2D1SolidColorBrush* CreateSolidBrush(const D2D1_COLOR_F& color, const D2D1_BRUSH_PROPERTIES* properties)
{
    return new SolidBrush(color, properties);
}

ID2D1GradientStopCollection* CreateStops(const D2D1_GRADIENT_STOP* stops, UINT count, D2D1_EXTEND_MODE extend)
{
    return new Stops(stops, count, extend);
}

ID2D1LinearGradientBrush* CreateLinearBrush(const D2D1_LINEAR_GRADIENT_BRUSH_PROPERTIES& line,
                                            const D2D1_BRUSH_PROPERTIES* properties, ID2D1GradientStopCollection* stops)
{
    // The cast is unchecked, so the collection must come from CreateStops. The brush takes a share
    // of the table and needs the collection no longer.
    return new LinearBrush(line, properties, static_cast<Stops*>(stops)->table);
}

ID2D1RadialGradientBrush* CreateRadialBrush(const D2D1_RADIAL_GRADIENT_BRUSH_PROPERTIES& circle,
                                            const D2D1_BRUSH_PROPERTIES* properties, ID2D1GradientStopCollection* stops)
{
    return new RadialBrush(circle, properties, static_cast<Stops*>(stops)->table);
}

ID2D1BitmapBrush* CreatePictureBrush(ID2D1Bitmap* bitmap, const D2D1_BITMAP_BRUSH_PROPERTIES* bitmapProperties,
                                     const D2D1_BRUSH_PROPERTIES* properties)
{
    return new PictureBrush(bitmap, bitmapProperties, properties);
}

}
