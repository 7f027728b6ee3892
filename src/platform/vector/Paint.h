#pragma once
// What shapes are filled with, as rows of premultiplied colours.

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "platform/vector/Path.h"

namespace platform::vector
{

// Premultiplied pixels, rows from the top.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<std::uint32_t> pixels;

    Image() = default;
    Image(int width, int height) : width(width), height(height), pixels(size_t(width) * height) {}
    const std::uint32_t* Row(int y) const { return pixels.data() + size_t(y) * width; }
    std::uint32_t* Row(int y) { return pixels.data() + size_t(y) * width; }
    bool IsOpaque() const;
    // Half as large, each pixel the mean of four; for pictures that are drawn much smaller.
    const Image& Half() const;
    void Changed();

private:
    mutable std::unique_ptr<Image> m_half;
    mutable int m_isOpaque = -1;
};

std::uint32_t ToPixel(const D2D1_COLOR_F& color, float opacity = 1);

class ColorTable
{
public:
    static constexpr int Size = 1024;

    ColorTable(const D2D1_GRADIENT_STOP* stops, int count, D2D1_EXTEND_MODE extend);
    // With the opacity in them; good as long as the table.
    const std::uint32_t* Colors(float opacity) const;
    bool IsOpaque() const { return m_isOpaque; }

    const D2D1_EXTEND_MODE extend;

private:
    std::vector<std::uint32_t> m_colors;
    mutable std::map<unsigned, std::vector<std::uint32_t>> m_scaled; // by opacity
    bool m_isOpaque = true;
};

class Paint
{
public:
    static Paint Solid(std::uint32_t color);
    // The matrix leads from the brush's own coordinates to the pixels.
    static Paint Linear(std::shared_ptr<const ColorTable> table, float opacity, const Matrix& matrix, Point start,
                        Point end);
    static Paint Radial(std::shared_ptr<const ColorTable> table, float opacity, const Matrix& matrix, Point center,
                        Point originOffset, float radiusX, float radiusY);
    // The part is repeated in both directions, or goes on with the pixels at its edges.
    static Paint Picture(std::shared_ptr<const Image> image, const RECT& part, float opacity, const Matrix& matrix,
                         bool smooth, bool isTiled);

    bool IsNothing() const { return m_kind == Kind::Solid && m_color >> 24 == 0; }
    bool IsPlain() const { return m_kind == Kind::Solid; }
    bool IsOpaque() const { return m_isOpaque; }
    std::uint32_t PlainColor() const { return m_color; } // of a plain one, premultiplied
    // Fetches what the rows of the area have in common. Until the next call, several threads may ask for their colours.
    void Prepare(const RECT& area) const;
    // True when the row has one colour.
    bool ColorOfRow(int y, std::uint32_t& color) const;
    // The colours of the pixels from (x, y) on; either written to `buffer` or already there.
    const std::uint32_t* Fetch(int x, int y, int count, std::uint32_t* buffer) const;

private:
    enum class Kind { Solid, Linear, Radial, Picture };

    void FetchLinear(double start, double step, int count, std::uint32_t* buffer) const;
    const std::uint32_t* FetchStrip(int from, int count, float step) const;
    void FetchRadial(int x, int y, int count, std::uint32_t* buffer) const;
    void FetchPicture(int x, int y, int count, std::uint32_t* buffer) const;
    std::uint32_t ColorAt(double place) const;
    std::uint32_t PixelAt(int x, int y) const;

    Kind m_kind = Kind::Solid;
    bool m_isOpaque = false;
    std::uint32_t m_color = 0;

    std::shared_ptr<const ColorTable> m_table;
    const std::uint32_t* m_colors = nullptr;
    Matrix m_matrix{}; // from the pixels to where the gradient runs from 0 to 1, or to the picture's pixels
    Point m_focus{};

    std::shared_ptr<const Image> m_image;
    const Image* m_level = nullptr; // the picture itself, or a smaller one of it
    RECT m_part{};
    unsigned m_opacity = 255;
    bool m_smooth = false;
    bool m_isTiled = false;

    // Most linear gradients run along an axis. Their colours are fetched once, for all rows or columns.
    enum class Axis { None, Rows, Columns };
    Axis m_axis = Axis::None;
    mutable std::vector<std::uint32_t> m_strip;
    mutable int m_stripStart = 0;
};

}
