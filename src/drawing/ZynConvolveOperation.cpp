/*
 * Weighs the neighbourhood of each pixel with a kernel, and has quicker ways for Gaussian blurs. A
 * setter stores the kernel and updates the region; Apply then gets its bitmaps and region from
 * Begin, unpacks rows of bytes to floats, sums them weighted and packs the result.
 * CZynEdgeIndexTable decides which pixels stand in beyond the edges, and RowWindow keeps the rows
 * a kernel still needs. A blur of equal size both ways runs as two passes with one row of weights,
 * or from a deviation of 8 on a reduced picture.
 */
#include "drawing/ZynConvolveOperation.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <functional>

#include "drawing/Pixels.h"
#include "drawing/ZynResampleContributions.h"

namespace
{

// Kernels come from files. Larger ones than this would keep a picture busy for minutes.
constexpr int MaxKernelCells = 65 * 65;
constexpr int MaxUnequalRadius = 128;

int ResolveTarget(int target, int order)
{
    // Without a target the middle is taken: cell 2 of 5, cell 1 of 4. The inner max keeps the
    // bounds of clamp in order when order is 0.
    return std::clamp(target < 0 ? (order - 1) / 2 : target, 0, std::max(order - 1, 0));
}

// Rows of floats that are computed when they are first asked for; as many stay as a kernel looks at.
class RowWindow
{
public:
    RowWindow(int length, int rows, std::function<void(int, float*)> compute)
        : m_rows(size_t(rows)), m_length(size_t(length)), m_compute(std::move(compute))
    {
    }

    const float* operator[](int index)
    {
        // Rows a multiple of m_rows.size() apart share a slot. A pointer handed out stays good
        // until another row of its slot is asked for, so rows that are used together must have
        // slots of their own.
        Row& row = m_rows[size_t(index) % m_rows.size()];
        if (row.index != index) {
            row.index = index;
            row.values.resize(m_length);
            m_compute(index, row.values.data());
        }
        return row.values.data();
    }

private:
    struct Row {
        int index = -1;
        std::vector<float> values;
    };
    std::vector<Row> m_rows;
    size_t m_length;
    std::function<void(int, float*)> m_compute;
};

// A picture of floats: one channel or four.
struct Plane {
    Plane(int width, int height, int channels)
        : width(width), height(height), channels(channels), values(size_t(width) * size_t(height) * size_t(channels))
    {
    }
    float* Row(int y) { return values.data() + size_t(y) * size_t(width) * size_t(channels); }
    const float* Row(int y) const { return const_cast<Plane*>(this)->Row(y); }

    int width, height, channels;
    std::vector<float> values;
};

pixels::Axis ResizeAxis(int from, int to, int filter)
{
    CZynResampleContributions table;
    table.Build(from, to, 0, from, filter);
    return table.ToAxis(from);
}

pixels::Axis BlurAxis(int length, double sigma)
{
    int radius = KernelSize(sigma, FALSE) / 2;
    std::vector<double> kernel;
    double sum = 0;
    for (int i = -radius; i <= radius; ++i) {
        kernel.push_back(Gauss1D(i, sigma));
        sum += kernel.back();
    }
    std::vector<pixels::Axis::Entry> entries;
    // Places beyond the ends take the end itself: with a radius of 2, place 0 draws on 0, 0, 0, 1
    // and 2. Dividing by sum makes the weights of each place add up to 1, so even areas keep their
    // value.
    for (int place = 0; place < length; ++place)
        for (int i = -radius; i <= radius; ++i)
            entries.push_back({place, std::clamp(place + i, 0, length - 1), kernel[size_t(i + radius)] / sum});
    return {length, length, entries};
}

Plane AcrossRows(const Plane& plane, const pixels::Axis& axis)
{
    Plane result(axis.Length(), plane.height, plane.channels);
    for (int y = 0; y < plane.height; ++y)
        axis.Apply(plane.Row(y), result.Row(y), plane.channels);
    return result;
}

Plane DownColumns(const Plane& plane, const pixels::Axis& axis)
{
    Plane result(plane.width, axis.Length(), plane.channels);
    std::vector<const float*> rows(static_cast<size_t>(axis.Taps()));
    for (int y = 0; y < result.height; ++y) {
        for (int i = 0; i < axis.Taps(); ++i)
            rows[size_t(i)] = plane.Row(axis.First(y) + i);
        pixels::Weigh(result.Row(y), rows.data(), axis.Weights(y), axis.Taps(), plane.width * plane.channels);
    }
    return result;
}

}

// Makes a list of count + order - 1 indices in which entry y + i is the source under cell i when
// the target cell stands on y. For 5 places and order 3 the added ends are 4 and 0 with EdgeWrap,
// 1 and 3 with EdgeMirror, which doesn't repeat the border, and 0 and 4 otherwise. The clamp
// matters when the kernel is larger than the picture. A count of 0 leaves the table as it was.
void CZynEdgeIndexTable::Build(int count, int order, int edgeMode, int targetIndex)
{
    if (count <= 0)
        return;
    int target = ResolveTarget(targetIndex, order), end = count - 1;
    this->nOrder = order;
    this->nTarget = target;
    m_indices.clear();
    auto clamp = [&](int index) { return std::clamp(index, 0, end); };
    for (int i = 0; order > 1 && i < target; ++i)
        m_indices.push_back(edgeMode == CZynConvolveOperation::EdgeWrap     ? clamp(i + count - target)
                            : edgeMode == CZynConvolveOperation::EdgeMirror ? clamp(target - i)
                                                                            : 0);
    for (int i = 0; i < count; ++i)
        m_indices.push_back(i);
    for (int i = 0; i < order - target - 1; ++i)
        m_indices.push_back(edgeMode == CZynConvolveOperation::EdgeWrap     ? clamp(i)
                            : edgeMode == CZynConvolveOperation::EdgeMirror ? clamp(count - 2 - i)
                                                                            : end);
}

void CZynConvolveOperation::SetKernel(const double* values, int orderX, int orderY, double divisor, double bias,
                                      int targetX, int targetY, BOOL preserveAlpha)
{
    orderY = orderY == -1 ? orderX : orderY;
    kernel.Clear();
    // Dividing here instead of multiplying can't overflow. A kernel of a bad size stays empty, and
    // Apply then leaves the work to the base class.
    if (orderX > 0 && orderY > 0 && orderX <= MaxKernelCells && orderY <= MaxKernelCells / orderX)
        kernel.SetMatrix(orderX, orderY, values, divisor);
    this->dBias = bias;
    this->nTargetX = targetX;
    this->nTargetY = targetY;
    nCombine = preserveAlpha ? CombineSourceAlpha : CombineNone;
    UpdateRegion();
}

CZynRect CZynConvolveOperation::GetExtents() const
{
    if (kernel.IsEmpty())
        return {};
    int left = ResolveTarget(nTargetX, kernel.nCols), top = ResolveTarget(nTargetY, kernel.nRows);
    return {double(left), double(kernel.nCols - left - 1), double(top), double(kernel.nRows - top - 1)};
}

HBITMAP CZynConvolveOperation::Apply(HBITMAP source, BOOL topDown)
{
    if (kernel.IsEmpty())
        return CZynBitmapOperation::Apply(source, topDown);
    Frame frame = Begin(source, topDown);
    if (!frame.hResult)
        return nullptr;
    const CRect& region = frame.region;
    int width = region.Width(), height = region.Height(), channels = nMode == AlphaOnly ? 1 : 4;
    CZynEdgeIndexTable rows, columns;
    // Indices count within the region, not the bitmap, so the edge mode works at the region's
    // border, and region.top and region.left are added when reading and writing.
    rows.Build(height, kernel.nRows, nEdgeMode, nTargetY);
    columns.Build(width, kernel.nCols, nEdgeMode, nTargetX);

    // Each row with what the kernel sees beyond its ends. A kernel's cell is then such a row, moved.
    std::vector<float> unpacked(size_t(width * channels));
    // EdgeWrap needs a slot for each row, since the first and last rows are used together. With
    // height 100 and order 5, row 0 needs 98, 99, 0, 1 and 2, and in 6 slots 98 and 2 would share
    // one. The other modes look only at rows within a kernel's height of each other.
    RowWindow window(columns.Size() * channels, nEdgeMode == EdgeWrap ? height : std::min(height, kernel.nRows + 1),
                     [&](int y, float* padded) {
                         const BYTE* from = frame.source.Row(region.top + y) + region.left * 4;
                         if (channels == 1)
                             pixels::UnpackAlpha(from, width, unpacked.data());
                         else
                             pixels::Unpack(from, 4, width, unpacked.data());
                         for (int i = 0; i < columns.Size(); ++i)
                             std::copy_n(unpacked.data() + columns[i] * channels, channels, padded + i * channels);
                     });
    std::vector<const float*> cells;
    std::vector<float> weights, sums(size_t(width * channels));
    for (const auto& row : kernel.ppRows)
        for (double value : row)
            weights.push_back(float(value / kernel.dDivisor));
    for (int y = 0; y < height; ++y) {
        cells.clear();
        // Cell j of a kernel row is the padded row moved by j pixels, so a single Weigh sums a
        // whole line. The kernel isn't turned round: its first value weighs the pixel that lies
        // before the current one by the target's rows and columns.
        for (int i = 0; i < kernel.nRows; ++i)
            for (int j = 0; j < kernel.nCols; ++j)
                cells.push_back(window[rows[y + i]] + j * channels);
        pixels::Weigh(sums.data(), cells.data(), weights.data(), int(cells.size()), width * channels);
        // The bias is a fraction of full scale: 0.5 adds 127.5.
        for (float& sum : sums)
            sum += float(dBias * 255);
        BYTE* to = frame.result.Row(region.top + y) + region.left * 4;
        if (channels == 4)
            pixels::Pack(sums.data(), width, 4, to);
        else
            for (int x = 0; x < width; ++x)
                WriteAlphaOnly(to + x * 4, sums[size_t(x)] * clr.a);
    }
    return frame.hResult;
}

void CZynGaussianBlurOperation::SetStdDeviation(double sigmaX, double sigmaY)
{
    sigmaY = sigmaY == -1 ? sigmaX : sigmaY;
    // Blurring farther than the picture is large changes nothing that anyone sees, but costs memory without end.
    double farthest = std::max({rcSource.Width(), rcSource.Height(), 256.0}) / 2.15;
    // Compared before the limit is applied. 128 / 2.15 allows a deviation of about 59.5, against
    // 119 for equal ones in a picture of up to 256.
    if (sigmaX != sigmaY)
        farthest = std::min(farthest, MaxUnequalRadius / 2.15);
    m_sigmaX = sigmaX > 0 ? std::min(sigmaX, farthest) : 0;
    m_sigmaY = sigmaY > 0 ? std::min(sigmaY, farthest) : 0;
    bSeparable = FALSE;
    kernel.Clear();
    if (m_sigmaX > 0 || m_sigmaY > 0) {
        int columns = KernelSize(m_sigmaX, FALSE), rows = KernelSize(m_sigmaY, FALSE);
        // One row of weights then serves both directions: for 7 by 7 that is 14 products for each
        // value instead of 49.
        if (columns == rows && columns > 1) {
            bSeparable = TRUE;
            rows = 1;
        }
        CZynGaussianKernel gauss;
        gauss.nNormalize = CZynGaussianKernel::DivideBySum;
        gauss.Generate(columns, rows, m_sigmaX, m_sigmaY);
        kernel.Assign(gauss);
        kernel.dDivisor = gauss.dDivisor;
    }
    UpdateRegion();
}

void CZynGaussianBlurOperation::SetDropShadow(double sigmaX, const CZynColor& color, double sigmaY)
{
    // AlphaOnly makes Apply blur a single channel, which is multiplied by clr.a when written.
    nMode = AlphaOnly;
    SetStdDeviation(sigmaX, sigmaY);
    SetColor(color);
}

CZynRect CZynGaussianBlurOperation::GetExtents() const
{
    CZynRect extents = CZynConvolveOperation::GetExtents();
    // The kernel has a single row here, so the base finds no reach up or down. The reach is the
    // same both ways: 3 for a centred row of 7.
    if (bSeparable)
        extents.top = extents.bottom = extents.left;
    return extents;
}

HBITMAP CZynGaussianBlurOperation::Apply(HBITMAP source, BOOL topDown)
{
    if (!bSeparable || kernel.IsEmpty())
        return CZynConvolveOperation::Apply(source, topDown);
    Frame frame = Begin(source, topDown);
    if (!frame.hResult)
        return nullptr;
    const CRect& region = frame.region;
    int width = region.Width(), height = region.Height(), channels = nMode == AlphaOnly ? 1 : 4;
    auto read = [&](int y, float* values) {
        const BYTE* from = frame.source.Row(region.top + y) + region.left * 4;
        if (channels == 1)
            pixels::UnpackAlpha(from, width, values);
        else
            pixels::Unpack(from, 4, width, values);
    };
    auto write = [&](int y, const float* values) {
        BYTE* to = frame.result.Row(region.top + y) + region.left * 4;
        if (channels == 4)
            pixels::Pack(values, width, 4, to);
        else
            for (int x = 0; x < width; ++x)
                WriteAlphaOnly(to + x * 4, values[x] * clr.a);
    };

    constexpr double Coarse = 8;
    if (m_sigmaX >= Coarse) {
        // A wide blur leaves nothing fine: it is done on a smaller picture, and costs the same however wide it is.
        double step = m_sigmaX / 4;
        int smallWidth = std::max(int(std::lround(width / step)), 1),
            smallHeight = std::max(int(std::lround(height / step)), 1);
        // m_sigmaX / step is 4 by the way step is chosen, so sigma is about 3.92 however wide the
        // blur. A deviation of 20 gives step 5, and 1000 pixels become 200.
        double sigma = std::sqrt(m_sigmaX * m_sigmaX / (step * step) - 0.6); // both changes of size blur as well
        Plane plane(width, height, channels);
        for (int y = 0; y < height; ++y)
            read(y, plane.Row(y));
        // The height shrinks first and grows back last, so each AcrossRows pass has only
        // smallHeight rows to go through.
        plane = DownColumns(plane, ResizeAxis(height, smallHeight, ResampleTriangle));
        plane = AcrossRows(plane, ResizeAxis(width, smallWidth, ResampleTriangle));
        plane = DownColumns(plane, BlurAxis(smallHeight, sigma));
        plane = AcrossRows(plane, BlurAxis(smallWidth, sigma));
        plane = AcrossRows(plane, ResizeAxis(smallWidth, width, ResampleBSpline));
        plane = DownColumns(plane, ResizeAxis(smallHeight, height, ResampleBSpline));
        for (int y = 0; y < height; ++y)
            write(y, plane.Row(y));
        return frame.hResult;
    }

    int length = kernel.nCols;
    CZynEdgeIndexTable rows, columns;
    rows.Build(height, length, nEdgeMode, -1);
    columns.Build(width, length, nEdgeMode, -1);
    std::vector<float> weights, unpacked(size_t(width * channels)), padded(size_t(columns.Size() * channels));
    std::vector<float> sums(size_t(width * channels));
    for (double value : kernel.ppRows[0])
        weights.push_back(float(value));
    std::vector<const float*> cells(static_cast<size_t>(length));
    // The rows kept here are already blurred across, so that pass isn't repeated for a row while
    // it stays in the window, and the loop below only has to blur down.
    RowWindow window(
        width * channels, nEdgeMode == EdgeWrap ? height : std::min(height, length + 1), [&](int y, float* across) {
            read(y, unpacked.data());
            for (int i = 0; i < columns.Size(); ++i)
                std::copy_n(unpacked.data() + columns[i] * channels, channels, padded.data() + i * channels);
            std::vector<const float*> moved(static_cast<size_t>(length));
            // padded is length - 1 pixels longer than the region, so even the last moved pointer
            // has width pixels ahead of it.
            for (int i = 0; i < length; ++i)
                moved[size_t(i)] = padded.data() + i * channels;
            pixels::Weigh(across, moved.data(), weights.data(), length, width * channels);
        });
    for (int y = 0; y < height; ++y) {
        for (int i = 0; i < length; ++i)
            cells[size_t(i)] = window[rows[y + i]];
        pixels::Weigh(sums.data(), cells.data(), weights.data(), length, width * channels);
        write(y, sums.data());
    }
    return frame.hResult;
}
