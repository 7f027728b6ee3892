#pragma once
// Draws paths, pictures and glyphs into 32-bit pixels, through clips and layers. There is no state beside the canvas:
// while it is in use, others may draw into the same pixels.

#include <memory>
#include <span>
#include <vector>

#include "platform/vector/Blend.h"
#include "platform/vector/Paint.h"
#include "platform/vector/Path.h"
#include "platform/vector/Stroker.h"

namespace platform::vector
{

// Coverage, a byte a pixel.
struct Mask {
    const std::uint8_t* coverage = nullptr;
    std::ptrdiff_t stride = 0;
    int width = 0;
    int height = 0;
};

// Some of the pixels somebody else owns. Row(y)[x] is valid within the area.
struct Pixels {
    std::uint32_t* base = nullptr;
    std::ptrdiff_t stride = 0; // negative where the rows run upward
    RECT area{};
    AlphaRule rule;

    std::uint32_t* Row(int y) const { return base + y * stride; }
};

struct LayerOptions {
    const Path* mask = nullptr; // null: everything
    Matrix maskMatrix = D2D1_IDENTITY_MATRIX;
    bool antialiasMask = true;
    Box bounds{-3.4e38f, -3.4e38f, 3.4e38f, 3.4e38f}; // on the pixels
    float opacity = 1;
    const Paint* opacityPaint = nullptr; // only its alpha counts
};

// Takes shapes of one colour (premultiplied) as they are. FALSE: it wants their pixels.
class Sheet
{
public:
    virtual bool Fill(const Polylines& lines, bool winding, std::uint32_t color) = 0;
    virtual bool Stroke(const Polylines& lines, double width, const StrokeStyle& style, std::uint32_t color) = 0;

protected:
    ~Sheet() = default;
};

class Canvas
{
public:
    Canvas();
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    // `clip` are the rectangles that may be drawn on; they must stay until the next call.
    void SetTarget(const Pixels& pixels, std::span<const RECT> clip);
    // Drops what is left of clips and layers, layers drawn.
    void Finish();

    void Clear(std::uint32_t color);
    void FillPath(const Path& path, const Matrix& matrix, const Paint& paint);
    void FillRectangle(const Box& box, const Matrix& matrix, const Paint& paint);
    // The width is in the path's own units.
    void StrokePath(const Path& path, const Matrix& matrix, float width, const StrokeStyle& style, const Paint& paint);
    void StrokeLine(Point from, Point to, const Matrix& matrix, float width, const StrokeStyle& style,
                    const Paint& paint);
    void DrawMask(int x, int y, const Mask& mask, const Paint& paint);

    // The box is on the pixels. Clips and layers are taken off in any order, always the latest of their kind.
    void PushClip(const Box& box);
    void PopClip();
    void PushLayer(const LayerOptions& options);
    void PopLayer();

    // What stands behind the target's pixels, if anything does.
    void SetSheet(Sheet* sheet) { m_sheet = sheet; }
    void SetAntialias(bool antialias) { m_antialias = antialias; }
    bool IsAntialias() const { return m_antialias; }

    // Where drawing goes straight to the target, the box that clips it; null while a layer gathers it.
    const Box* TargetClip() const { return m_pixels.base == m_target.base && !m_isClipSoft ? &m_clipBox : nullptr; }
    // The rectangle around everything drawn since the last call.
    RECT TakeChanged();

private:
    struct Layer;
    struct Entry {
        bool isLayer;
        Box clip; // on the pixels
        std::unique_ptr<Layer> layer;
    };
    class Filler;
    // Pixels that a figure's edge runs through, so that the next figure can fit exactly beside it.
    struct EdgePixel {
        std::uint32_t key;   // the pass and the place
        std::uint32_t under; // what shows where no figure is
        std::uint32_t after; // the pixel then; another one means that somebody drew over it
        std::uint16_t coverage;
        std::uint16_t sides;
    };

    Sheet* SheetFor(const Paint& paint) const { return m_sheet && paint.IsPlain() && TargetClip() ? m_sheet : nullptr; }
    void Update();
    void FillLines(const Polylines& lines, bool winding, const Paint& paint);
    bool IsInsideClip(const Box& pixels) const // where a soft clip changes nothing
    {
        return pixels.left >= m_clipBox.left && pixels.top >= m_clipBox.top && pixels.right <= m_clipBox.right &&
               pixels.bottom <= m_clipBox.bottom;
    }
    void FillPixels(const RECT& rect, const Paint& paint);
    void FillSoftRectangle(const Box& box, const Paint& paint);
    void FillBar(const Box& bar, const RECT& area, const Paint& paint);
    bool ToPixelRect(const Box& box, RECT& rect) const;
    void Composite(Layer& layer);
    RECT Bounds(const Box& box) const { return PixelsOf(Intersect(box, m_clipBox), m_area); }
    void AddChanged(const RECT& rect);
    void StrokeLines(Polylines& lines, const Matrix& matrix, double width, const StrokeStyle& style,
                     const Paint& paint);

    Sheet* m_sheet = nullptr;
    Pixels m_target;
    std::span<const RECT> m_targetClip;
    std::vector<Entry> m_entries;
    bool m_antialias = true;

    // What drawing goes to now: the target or the uppermost layer.
    Pixels m_pixels;
    std::span<const RECT> m_clip;
    Box m_clipBox{};
    RECT m_area{}; // the pixels that the clip box touches
    bool m_isClipSoft = false;

    RECT m_changed{};
    Rasterizer m_rasterizer;
    Polylines m_lines;
    std::vector<EdgePixel> m_edges;
    struct Tables;
    struct Spare;
    static thread_local Spare s_spare;
    static thread_local std::uint32_t s_passes;
    std::uint32_t m_pass = 0; // what was drawn in earlier passes has no edges any more
};

}
