/*
 * Draws polygons and lines that have a depth into 32-bit pixels, the nearer hiding the farther at
 * each sample. Both kinds are first cut into edges in one shared list, and a figure names its run
 * of them by index, along with its plane and style. Draw goes down the picture in bands: each
 * starts from the background, takes the figures in the order they were added and is averaged into
 * the target. That order still decides between equally deep figures and matters for flat and
 * translucent ones.
 */
#include "platform/vector/DepthScene.h"

#include <algorithm>
#include <cmath>

#include "platform/vector/Blend.h"

namespace platform::vector
{

namespace
{

// Each pixel is looked at in as many places as it has sample rows, one in each. No two of them stand in one column, so
// that steep edges become as smooth as level ones.
constexpr int Samples = 8;
// Their mean is 8/16, the middle of the pixel, so edges are not shifted sideways.
constexpr float Columns[Samples] = {15 / 16.f, 5 / 16.f, 9 / 16.f, 1 / 16.f, 13 / 16.f, 7 / 16.f, 3 / 16.f, 11 / 16.f};

// Keeps lines in front of the figure they lie on, however numbers are rounded.
constexpr double LeastSetBack = 1e-5;

constexpr float Farthest = 3.4e38f;

float ColumnOf(int sampleRow, bool antialias)
{
    return antialias ? Columns[sampleRow % Samples] : 0.5f;
}

double RowOf(int sampleRow, bool antialias)
{
    // With antialiasing, rows 0 and 7 lie at 0.0625 and 0.9375. Without it, the integer division
    // puts all eight rows of a pixel at its middle, so their samples are equal and averaging
    // changes nothing.
    return antialias ? (sampleRow + 0.5) / Samples : sampleRow / Samples + 0.5;
}

// The first sample row that lies at or below the height.
int FirstSampleRow(double y, bool antialias)
{
    // For y = 1 this is ceil(7.5) = 8, at height 1.0625, or without antialiasing ceil(0.5) * 8 =
    // 8. An edge takes the rows from its top's result up to, but not including, its bottom's, so a
    // row is counted once where two edges meet.
    return antialias ? int(std::ceil(y * Samples - 0.5)) : int(std::ceil(y - 0.5)) * Samples;
}

#ifdef __clang__
#define FAST
#else
#define FAST __attribute__((optimize("O3")))
#endif

// One colour for all pixels, used like a row of them.
struct OneColor {
    std::uint32_t color;
    std::uint32_t operator[](int) const { return color; }
};

// Has no branches, so that several pixels can be done at once; where the figure is farther, the
// old values are written back. At equal depth the later figure wins.
template <class Colors>
FAST void FillNearer(std::uint32_t* pixels, float* depths, int count, Colors colors, float depth, float step)
{
    for (int i = 0; i < count; ++i) {
        const float own = depth + step * float(i);
        const bool isNearer = own <= depths[i];
        depths[i] = isNearer ? own : depths[i];
        pixels[i] = isNearer ? colors[i] : pixels[i];
    }
}

// A pixel takes the figure's depth however translucent its colour is. What should show through
// must therefore be added earlier, as anything farther that comes later is hidden.
template <class Colors>
void BlendNearer(std::uint32_t* pixels, float* depths, int count, Colors colors, float depth, float step)
{
    for (int i = 0; i < count; ++i) {
        const float own = depth + step * float(i);
        if (own > depths[i])
            continue;
        depths[i] = own;
        pixels[i] = AddSaturated(Scale(pixels[i], 255 - (colors[i] >> 24)), colors[i]);
    }
}

// The mean of a pixel's samples.
FAST void JoinSamples(const std::uint32_t* samples, int width, std::uint32_t* pixels)
{
    for (int x = 0; x < width; ++x) {
        // Two channels are added at a time in lanes of 16 bits; 8 * 255 + 4 = 2044 cannot spill
        // over. The 4 is for rounding: four samples of 255 and four of 0 give 1024 >> 3 = 128.
        std::uint32_t even = 0x00040004, odd = 0x00040004;
        for (int i = 0; i < Samples; ++i) {
            const std::uint32_t color = samples[size_t(i) * width + x];
            even += color & 0xFF00FF;
            odd += color >> 8 & 0xFF00FF;
        }
        // For the odd channels, dividing by 8 and moving back up by 8 bits make one shift by 5.
        pixels[x] = (even >> 3 & 0xFF00FF) | (odd << 5 & 0xFF00FF00);
    }
}

}

// Some rows of the picture at a time: their samples stay in the processor's cache while all figures are drawn.
class DepthScene::Band
{
public:
    static constexpr int Height = 16;

    explicit Band(int width)
        : m_width(width), m_pixels(size_t(width) * Rows), m_depths(size_t(width) * Rows), m_colors(width)
    {
    }

    // Needed before the figures of each band, as the buffers are used again from band to band.
    void Start(int top, std::uint32_t background)
    {
        m_top = top;
        std::fill(m_pixels.begin(), m_pixels.end(), background);
        std::fill(m_depths.begin(), m_depths.end(), Farthest);
    }

    // One pass over the edges chains their crossings row by row; DrawRow then sorts each chain
    // from left to right.
    void Draw(const Figure& figure, const Edge* edges)
    {
        const bool antialias = figure.style.antialias;
        m_crossings.clear();
        m_coloredRow = -1;
        std::fill(std::begin(m_first), std::end(m_first), -1);
        for (size_t i = 0; i < figure.edgeCount; ++i) {
            const Edge& edge = edges[i];
            // Rows count from the band's top and are cut to the band. An edge that falls between
            // two rows is skipped, which also keeps the slope's divisor above zero.
            const int first = std::max(FirstSampleRow(edge.from.y, antialias) - m_top * Samples, 0);
            const int end = std::min(FirstSampleRow(edge.to.y, antialias) - m_top * Samples, Rows);
            if (first >= end)
                continue;
            const double slope = double(edge.to.x - edge.from.x) / (edge.to.y - edge.from.y);
            for (int row = first; row < end; ++row) {
                const double y = RowOf(m_top * Samples + row, antialias);
                m_crossings.push_back({edge.from.x + (y - edge.from.y) * slope, edge.direction, m_first[row]});
                m_first[row] = int(m_crossings.size()) - 1;
            }
        }
        for (int row = 0; row < Rows; ++row) {
            if (m_first[row] >= 0)
                DrawRow(row, figure);
        }
    }

    void Finish(std::uint32_t* pixels, std::ptrdiff_t stride, int rows) const
    {
        for (int row = 0; row < rows; ++row)
            JoinSamples(&m_pixels[size_t(row) * Samples * m_width], m_width, pixels + row * stride);
    }

private:
    static constexpr int Rows = Height * Samples;
    struct Crossing {
        double x;
        int direction;
        int next;
    };

    void DrawRow(int row, const Figure& figure)
    {
        m_row.clear();
        for (int i = m_first[row]; i >= 0; i = m_crossings[i].next)
            m_row.push_back(m_crossings[i]);
        std::sort(m_row.begin(), m_row.end(), [](const Crossing& a, const Crossing& b) { return a.x < b.x; });
        const float column = ColumnOf(row, figure.style.antialias);
        int inside = 0;
        double start = 0;
        for (const Crossing& crossing : m_row) {
            const bool wasInside = figure.isWinding ? inside != 0 : inside & 1;
            inside += crossing.direction;
            const bool isInside = figure.isWinding ? inside != 0 : inside & 1;
            // Filling only where the inside ends paints overlapping parts of a figure once, which
            // matters for translucent colours.
            if (isInside && !wasInside)
                start = crossing.x;
            else if (wasInside && !isInside)
                Fill(row, ToPixel(start - column), ToPixel(crossing.x - column), figure);
        }
    }

    // Gives the first pixel whose sample lies at or right of a border. A border at 2.3 with column
    // 5/16 gives ceil(1.9875) = 2, whose sample is at 2.3125. Clamping comes first because a far
    // value would not fit an int.
    int ToPixel(double x) const { return int(std::ceil(std::clamp(x, 0.0, double(m_width)))); }

    void Fill(int row, int from, int to, const Figure& figure)
    {
        if (from >= to)
            return;
        const DepthStyle& style = figure.style;
        const Paint& paint = style.paint;
        std::uint32_t* pixels = &m_pixels[size_t(row) * m_width + from];
        // Flat figures neither look at depths nor leave one, so later figures are compared with
        // what lies beneath them.
        if (paint.IsPlain() && style.isFlat)
            return BlendRow(pixels, to - from, paint.PlainColor(), std::uint8_t(255), {});
        const std::uint32_t* colors = paint.IsPlain() ? nullptr : ColorsOf(figure, m_top + row / Samples) + from;
        if (style.isFlat)
            return BlendRow(pixels, to - from, colors, std::uint8_t(255), {});
        // The depth is taken at the sample itself, so the line where two planes cut through each
        // other is smoothed too.
        const double x = from + ColumnOf(row, style.antialias);
        const double y = RowOf(m_top * Samples + row, style.antialias);
        const Plane& plane = figure.plane;
        const float depth = float(plane.z + x * plane.alongX + y * plane.alongY), step = float(plane.alongX);
        const auto fill = [&](auto source) {
            float* depths = &m_depths[size_t(row) * m_width + from];
            if (paint.IsOpaque())
                FillNearer(pixels, depths, to - from, source, depth, step);
            else
                BlendNearer(pixels, depths, to - from, source, depth, step);
        };
        if (colors)
            fill(colors);
        else
            fill(OneColor{paint.PlainColor()});
    }

    // From the picture's first pixel on, as far as the figure reaches. A pixel's samples share them.
    const std::uint32_t* ColorsOf(const Figure& figure, int y)
    {
        if (m_coloredRow != y) {
            // Sample columns lie between 0 and 1, so the runs that Fill gets stay within these
            // whole pixels around the figure.
            const int left = std::clamp(int(std::floor(figure.bounds.left)), 0, m_width);
            const int right = std::clamp(int(std::ceil(figure.bounds.right)), left, m_width);
            const std::uint32_t* colors = figure.style.paint.Fetch(left, y, right - left, &m_colors[left]);
            // Fetch can return pixels from elsewhere; copying them keeps the buffer indexed by the
            // picture's x.
            if (colors != &m_colors[left])
                std::copy_n(colors, right - left, &m_colors[left]);
            m_coloredRow = y;
        }
        return m_colors.data();
    }

    const int m_width;
    int m_top = 0;
    std::vector<std::uint32_t> m_pixels; // a row of them for each row of samples
    std::vector<float> m_depths;
    std::vector<std::uint32_t> m_colors; // of the figure, where it has several
    int m_coloredRow = -1;
    std::vector<Crossing> m_crossings; // of one figure, chained row by row
    int m_first[Rows];
    std::vector<Crossing> m_row;
};

class DepthScene::EdgeCollector final : public EdgeSink
{
public:
    explicit EdgeCollector(DepthScene& scene) : m_scene(scene) {}
    void Edge(Point from, Point to) override { m_scene.AddEdge(from, to); }

private:
    DepthScene& m_scene;
};

void DepthScene::Clear()
{
    // Figures refer to edges by index, so both lists have to be emptied together.
    m_edges.clear();
    m_figures.clear();
}

// Always from the top: an edge that two figures share is then cut the same way for both.
void DepthScene::AddEdge(Point from, Point to)
{
    if (from.y < to.y)
        m_edges.push_back({from, to, 1});
    else if (from.y > to.y)
        m_edges.push_back({to, from, -1});
}

// Takes all edges from firstEdge to the end of the list, so a figure's edges must be added without
// a break, right before this call.
void DepthScene::AddFigure(size_t firstEdge, const Plane& plane, const DepthStyle& style, bool isWinding)
{
    Figure figure{firstEdge, m_edges.size() - firstEdge, NoBox, plane, style, isWinding};
    for (size_t i = firstEdge; i < m_edges.size(); ++i) {
        figure.bounds.Add(m_edges[i].from);
        figure.bounds.Add(m_edges[i].to);
    }
    if (figure.edgeCount)
        m_figures.push_back(std::move(figure));
}

void DepthScene::AddPolygon(const DepthPoint* points, size_t count, const DepthStyle& style)
{
    if (count < 3)
        return;
    const size_t firstEdge = m_edges.size();
    // The plane that fits the points best; they may be a little out of it.
    DepthPoint middle{}, normal{};
    double nearest = points[0].z, farthest = points[0].z;
    for (size_t i = 0; i < count; ++i) {
        const DepthPoint &a = points[i], &b = points[(i + 1) % count];
        AddEdge({float(a.x), float(a.y)}, {float(b.x), float(b.y)});
        middle = {middle.x + a.x / count, middle.y + a.y / count, middle.z + a.z / count};
        // Newell's sum over all sides. For (0,0,0), (10,0,10), (10,10,10), (0,10,0) the normal is
        // (-200, 0, 200), so the depth grows by 1 per pixel along x. A z near zero means a polygon
        // seen from its edge, which keeps its mean depth.
        normal.x += (a.y - b.y) * (a.z + b.z);
        normal.y += (a.z - b.z) * (a.x + b.x);
        normal.z += (a.x - b.x) * (a.y + b.y);
        nearest = std::min(nearest, a.z);
        farthest = std::max(farthest, a.z);
    }
    Plane plane{middle.z, 0, 0};
    if (std::abs(normal.z) > 1e-9) {
        plane.alongX = -normal.x / normal.z;
        plane.alongY = -normal.y / normal.z;
        // Moves the depth from the middle to the origin, where Fill starts from: 5 - 5 * 1 = 0 for
        // that square.
        plane.z -= middle.x * plane.alongX + middle.y * plane.alongY;
    }
    // Larger is farther. With a setBack of 1 and depths 10 apart, a slope of 1 adds 1, but a slope
    // of 50 adds only 10.
    if (style.setBack > 0) // no farther than the figure itself reaches: one seen from its edge is very steep
        plane.z += LeastSetBack + std::min(style.setBack * std::hypot(plane.alongX, plane.alongY), farthest - nearest);
    AddFigure(firstEdge, plane, style, false);
}

void DepthScene::AddLine(const DepthPoint& from, const DepthPoint& to, double width, const StrokeStyle& stroke,
                         const DepthStyle& style)
{
    const size_t firstEdge = m_edges.size();
    Polylines line;
    line.points = {{float(from.x), float(from.y)}, {float(to.x), float(to.y)}};
    line.figures = {{0, 2, false, false}};
    EdgeCollector collector(*this);
    Stroker(stroke, width, 0.1, collector).Stroke(line);
    // As far as its axis, on both sides.
    const double x = to.x - from.x, y = to.y - from.y, length = x * x + y * y;
    // `length` is squared, so multiplying by x or y gives the slope: from (0,0,2) to (10,0,7) it
    // is 5 / 100 * 10 = 0.5 along x. A line seen as a point keeps its start's depth.
    const double rise = length > 0 ? (to.z - from.z) / length : 0;
    AddFigure(firstEdge, {from.z - (from.x * x + from.y * y) * rise, x * rise, y * rise}, style, true);
}

void DepthScene::Draw(std::uint32_t background, std::uint32_t* pixels, std::ptrdiff_t stride, int width,
                      int height) const
{
    if (width <= 0)
        return;
    Band band(width);
    for (int top = 0; top < height; top += Band::Height) {
        band.Start(top, background);
        for (const Figure& figure : m_figures) {
            if (figure.bounds.top < top + Band::Height && figure.bounds.bottom > top)
                band.Draw(figure, m_edges.data() + figure.firstEdge);
        }
        // With a height of 40, bands start at 0, 16 and 32, and the last gives 8 rows.
        band.Finish(pixels + top * stride, stride, std::min(Band::Height, height - top));
    }
}

}
