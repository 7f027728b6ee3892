/*
 * Resizes pictures by giving each result pixel a weighted list of source pixels, one table for the
 * columns and one for the rows. Build evaluates a filter curve into such lists, ToAxis turns them
 * into the form the inner loops use, and AxisFor keeps the last two per thread. ResampleBitmap
 * checks both bitmaps, fetches the tables and lets ShareRows hand out ranges of result rows. Each
 * range unpacks source rows to floats, applies both directions in the cheaper order and packs the
 * result.
 */
#include "drawing/ZynResampleContributions.h"

#include <cmath>
#include <vector>

#include "drawing/Pixels.h"
#include "drawing/ZynDibBits.h"
#include "platform/host/Workers.h"

// The value at 0 is set apart because the quotient would be 0/0 there. Sinc(0.5) is 1 / (pi / 2),
// about 0.64.
double Sinc(double x)
{
    x *= M_PI;
    return x == 0 ? 1 : std::sin(x) / x;
}

// Only one end belongs to the box, so a centre halfway between two pixels takes just one. Going
// from 2 pixels to 3, the middle one has its centre at 0.5: pixel 0 is at distance 0.5 and counts,
// pixel 1 at -0.5 does not.
double BoxFilter(double x)
{
    return x > -0.5 && x <= 0.5 ? 1 : 0;
}

double TriangleFilter(double x)
{
    x = std::abs(x);
    return x < 1 ? 1 - x : 0;
}

// Falls from 1 to 0 with a level slope at both ends; halfway it gives (1 - 3) * 0.25 + 1 = 0.5.
double HermiteFilter(double x)
{
    x = std::abs(x);
    return x < 1 ? (2 * x - 3) * x * x + 1 : 0;
}

// Two parabolas that meet at 0.5, where both give 0.5.
double BellFilter(double x)
{
    x = std::abs(x);
    if (x < 0.5)
        return 0.75 - x * x;
    return x < 1.5 ? 0.5 * (x - 1.5) * (x - 1.5) : 0;
}

// The two pieces meet at 1 with the value 1/6. Even at 0 the weight is only 2/3, so neighbours
// count at every position and the result is soft.
double BSplineFilter(double x)
{
    x = std::abs(x);
    if (x < 1)
        return 0.5 * x * x * x - x * x + 2.0 / 3;
    return x < 2 ? std::pow(2 - x, 3) / 6 : 0;
}

// Some weights are negative, about -0.135 at 1.5, which is what keeps edges sharp.
double Lanczos3Filter(double x)
{
    x = std::abs(x);
    return x < 3 ? Sinc(x) * Sinc(x / 3) : 0;
}

// B and C trade blur against ringing. Both pieces give 1/18 at 1, so changing a coefficient in
// only one of them makes the curve jump.
double MitchellFilter(double x)
{
    constexpr double B = 1.0 / 3, C = 1.0 / 3;
    x = std::abs(x);
    double square = x * x, cube = square * x;
    if (x < 1)
        return ((12 - 9 * B - 6 * C) * cube + (-18 + 12 * B + 6 * C) * square + (6 - 2 * B)) / 6;
    if (x < 2)
        return ((-B - 6 * C) * cube + (6 * B + 30 * C) * square + (-12 * B - 48 * C) * x + (8 * B + 24 * C)) / 6;
    return 0;
}

namespace
{

// The support is the distance from the centre beyond which the function gives 0; Build sizes its
// lists by it.
struct Filter {
    double (*function)(double);
    double support;
};
// In the order of ResampleFilter, whose values are the indexes here.
constexpr Filter Filters[] = {{BoxFilter, 0.5},   {TriangleFilter, 1}, {HermiteFilter, 1}, {BellFilter, 1.5},
                              {BSplineFilter, 2}, {Lanczos3Filter, 3}, {MitchellFilter, 2}};

// The first pixel before the edge is the second one; the first behind it is the last one again.
int Reflected(int index, int length)
{
    // Both branches stay within 0 to length - 1, however far out the index is. With a length of
    // 10, -1 becomes 1, 10 becomes 9 and 12 becomes 7.
    if (index < 0)
        return -(index % length);
    if (index >= length)
        return length * (index / length + 1) - index - 1;
    return index;
}

// Images of one strip are all fitted from the same size into the same. The last two tables stay: a picture needs one
// for each direction.
const pixels::Axis& AxisFor(int srcLength, int dstLength, int filterKind)
{
    struct Known {
        int from = 0, to = 0, filter = 0;
        pixels::Axis axis;
    };
    // Callers hold references into these entries, so a reference is good only until the second
    // table built after it.
    static thread_local Known known[2];
    static thread_local int next = 0;
    for (int i : {0, 1}) {
        if (known[i].from == srcLength && known[i].to == dstLength && known[i].filter == filterKind) {
            next = 1 - i; // the one in use stays
            return known[i].axis;
        }
    }
    CZynResampleContributions table;
    table.Build(srcLength, dstLength, 0, srcLength, filterKind);
    Known& entry = known[next];
    next = 1 - next;
    entry = {srcLength, dstLength, filterKind, table.ToAxis(srcLength)};
    return entry.axis;
}

}

void CZynResampleContributions::Free()
{
    m_pLists.reset();
    m_nCount = 0;
}

// Lengths below 1 leave the former table as it was.
void CZynResampleContributions::Build(int srcLength, int dstLength, int srcOffset, int mirrorLength, int filterKind)
{
    if (srcLength < 1 || dstLength < 1)
        return;
    Free();
    const Filter& filter = Filters[std::clamp(filterKind, 0, int(std::size(Filters)) - 1)];
    double factor = double(dstLength) / srcLength;
    // What shrinks takes in more of the source.
    double narrow = std::min(factor, 1.0), width = filter.support / narrow;
    m_nCount = dstLength;
    m_pLists = std::make_unique<ContributionList[]>(size_t(dstLength));
    for (int i = 0; i < dstLength; ++i) {
        ContributionList& list = m_pLists[i];
        // Pixel centres lie at half positions, hence the two halves. From 100 to 50 with Lanczos3,
        // factor and narrow are 0.5 and width is 6; pixel 0 has its centre at 0.5 and looks at
        // source pixels -6 to 7.
        double center = (i + 0.5) / factor - 0.5;
        int from = int(std::floor(center - width)), to = int(std::ceil(center + width));
        list.pEntries = std::make_unique<Contribution[]>(size_t(to - from + 1));
        double sum = 0;
        bool isReflected = false;
        for (int j = from; j <= to; ++j) {
            double weight = filter.function((center - j) * narrow);
            // Zeros before the first entry are skipped; an exact zero after it ends the list.
            if (weight == 0) {
                if (list.nCount)
                    break;
                continue;
            }
            sum += weight;
            int pixel = srcOffset + j, source = Reflected(pixel, mirrorLength);
            // Stays set for the rest of the list, since from then on a source pixel can turn up
            // twice. At the left edge -1 is stored as 1, and the real pixel 1 then adds its weight
            // to that entry.
            isReflected |= source != pixel;
            Contribution* entry = nullptr;
            for (int k = 0; isReflected && k < list.nCount; ++k)
                if (list.pEntries[k].nPixel == source)
                    entry = &list.pEntries[k];
            if (entry)
                entry->dWeight += weight;
            else
                list.pEntries[list.nCount++] = {source, weight};
        }
        // Makes the weights of a list add up to 1, so that an even area keeps its brightness.
        for (int k = 0; sum != 0 && k < list.nCount; ++k)
            list.pEntries[k].dWeight /= sum;
    }
}

pixels::Axis CZynResampleContributions::ToAxis(int srcLength) const
{
    constexpr double Least = 1e-7; // where a filter ends, rounding may leave a trace of weight
    std::vector<pixels::Axis::Entry> entries;
    for (int i = 0; i < m_nCount; ++i) {
        for (int k = 0; k < m_pLists[i].nCount; ++k) {
            const Contribution& entry = m_pLists[i].pEntries[k];
            // The absolute value keeps the negative weights of Lanczos3 and Mitchell.
            if (std::abs(entry.dWeight) > Least)
                entries.push_back({i, std::clamp(entry.nPixel, 0, srcLength - 1), entry.dWeight});
        }
    }
    return {srcLength, m_nCount, entries};
}

// Returns FALSE before it writes a pixel when the formats differ, a rectangle is empty or one
// reaches outside its bitmap.
BOOL ResampleBitmap(HBITMAP targetBitmap, const RECT& targetRect, HBITMAP sourceBitmap, const RECT& sourceRect)
{
    CZynDibBits target, source;
    if (!target.Attach(targetBitmap) || !source.Attach(sourceBitmap) ||
        target.m_nBytesPerPixel != source.m_nBytesPerPixel || source.m_nBytesPerPixel < 3)
        return FALSE;
    int bytesPerPixel = source.m_nBytesPerPixel;
    int oldWidth = sourceRect.right - sourceRect.left, oldHeight = sourceRect.bottom - sourceRect.top;
    int width = targetRect.right - targetRect.left, height = targetRect.bottom - targetRect.top;
    if (oldWidth < 1 || oldHeight < 1 || width < 1 || height < 1 || sourceRect.left < 0 || sourceRect.top < 0 ||
        sourceRect.right > source.Width() || sourceRect.bottom > source.m_nHeight || targetRect.left < 0 ||
        targetRect.top < 0 || targetRect.right > target.Width() || targetRect.bottom > target.m_nHeight)
        return FALSE;

    // The width alone chooses the filter, for the rows too.
    int filter = width < oldWidth ? ResampleLanczos3 : ResampleMitchell;
    // Looked up here and not in the lambda, so that all threads read the caller's tables instead
    // of building their own.
    const pixels::Axis &columns = AxisFor(oldWidth, width, filter), &rows = AxisFor(oldHeight, height, filter);

    // The direction that leaves less to do for the other one comes first.
    bool isAcrossFirst = height > oldHeight;
    int taps = rows.Taps(), summedWidth = isAcrossFirst ? width : oldWidth;
    auto pack = [&](const float* from, int y) {
        BYTE* to = target.Row(targetRect.top + y) + targetRect.left * bytesPerPixel;
        if (bytesPerPixel == 4)
            pixels::PackPremultiplied(from, width, to);
        else
            pixels::Pack(from, width, bytesPerPixel, to);
    };
    auto resample = [&](int top, int bottom) {
        // Summed up in strips so narrow that the rows of the source that are in use stay in the nearest cache. Lines
        // that are not complete before the last strip wait for the other direction.
        constexpr int Strip = 64;
        int stripWidth = isAcrossFirst ? width : std::min(oldWidth, Strip);
        size_t rowLength = size_t(stripWidth) * 4, sumsLength = size_t(summedWidth) * 4, lineLength = size_t(width) * 4;
        size_t sumsHeld = isAcrossFirst ? 1 : size_t(bottom - top);
        // Kept for the next image: small ones spend more time on memory than on pixels.
        struct alignas(64) CacheLine {
            float values[16];
        };
        // One for each thread, as ranges may run at the same time. It holds the window of source
        // rows, then the sums, then the lines, and it only grows.
        static thread_local std::vector<CacheLine> buffer;
        static thread_local std::vector<const float*> sourceRows;
        size_t linesLength = isAcrossFirst ? size_t(oldWidth) * 4 : sumsHeld * lineLength;
        size_t needed = size_t(taps) * rowLength + sumsHeld * sumsLength + linesLength;
        if (buffer.size() * std::size(CacheLine().values) < needed)
            buffer.resize(needed / std::size(CacheLine().values) + 1);
        if (sourceRows.size() < size_t(oldHeight))
            sourceRows.resize(size_t(oldHeight));
        float *window = buffer.data()->values, *sums = window + size_t(taps) * rowLength,
              *lines = sums + sumsHeld * sumsLength;
        // An old width of 150 gives strips of 64, 64 and 22. The window starts anew for each, as
        // its rows hold only that strip's columns. Across first, there is a single strip.
        for (int left = 0; left < summedWidth; left += stripWidth) {
            int count = std::min(stripWidth, summedWidth - left);
            int next = 0, place = 0; // the window has the rows before `next`, the oldest gives way
            for (int y = top; y < bottom; ++y) {
                int first = rows.First(y);
                // Loads only rows the window lacks, and relies on First not going back as y grows.
                // With 4 taps, going from first row 0 to 1 loads just row 4, into the place of row
                // 0.
                for (next = std::max(next, first); next < first + taps; ++next) {
                    float* row = window + size_t(place) * rowLength;
                    place = place + 1 < taps ? place + 1 : 0;
                    // Indexed by source row, so the taps rows from `first` on are neighbours here,
                    // wherever they lie in the window.
                    sourceRows[size_t(next)] = row;
                    const BYTE* from = source.Row(sourceRect.top + next) + sourceRect.left * bytesPerPixel;
                    if (isAcrossFirst) {
                        pixels::Unpack(from, bytesPerPixel, oldWidth, lines);
                        columns.Apply(lines, row, 4);
                    } else {
                        pixels::Unpack(from + left * bytesPerPixel, bytesPerPixel, count, row);
                    }
                }
                // Across first, a sum is a finished row and is packed at once, so one buffer row
                // is enough. Otherwise each result row has its own, filled strip by strip.
                float* sum = isAcrossFirst ? sums : sums + size_t(y - top) * sumsLength + size_t(left) * 4;
                pixels::Weigh(sum, &sourceRows[size_t(first)], rows.Weights(y), taps, count * 4);
                if (isAcrossFirst)
                    pack(sum, y);
            }
        }
        if (isAcrossFirst)
            return;
        columns.ApplyToLines(sums, sumsLength, lines, lineLength, bottom - top);
        for (int y = top; y < bottom; ++y)
            pack(lines + size_t(y - top) * lineLength, y);
    };
    platform::host::ShareRows(height, std::int64_t(oldWidth) * oldHeight, resample);
    return TRUE;
}
