/*
 * Builds a new bitmap from a source, pixel by pixel, and leaves the source unchanged. Process
 * checks the source, lets the virtual Apply make the result and then has CombineWithSource adjust
 * that result in place. Each Apply gets its bitmaps and its region from Begin and writes only
 * within that region. The colour matrix and the transfer tables work on colours freed from their
 * alpha, so in Normal mode they divide by the old alpha first and multiply by the new one
 * afterwards.
 */
#include "drawing/ZynBitmapOperation.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "drawing/Pixels.h"
#include "drawing/ZynGdiPainter.h"

using pixels::ToByte;

CZynBitmapOperation::CZynBitmapOperation(const CZynRect& sourceRect, const CZynPoint& offsetPoint)
    : rcSource(sourceRect), ptOffset(offsetPoint), rcResult(sourceRect)
{
}

BOOL CZynBitmapOperation::IsValidSource(HBITMAP bitmap) const
{
    // GetObjectW fills the whole DIBSECTION only for a bitmap made as one; for others it returns a
    // smaller size.
    DIBSECTION section{};
    return bitmap && GetObjectW(bitmap, sizeof section, &section) == int(sizeof section) && section.dsBm.bmBits &&
           section.dsBm.bmBitsPixel >= 32;
}

HBITMAP CZynBitmapOperation::Process(HBITMAP source, BOOL topDown)
{
    if (!IsValidSource(source))
        return nullptr;
    HBITMAP result = Apply(source, topDown);
    if (result)
        CombineWithSource(source, result, topDown);
    return result;
}

void CZynBitmapOperation::SetColor(const CZynColor& color)
{
    // WriteAlphaOnly relies on this range: a factor above 1 would lift a colour over its alpha.
    auto clamp = [](double value) { return std::clamp(value, 0.0, 1.0); };
    clr = {clamp(color.r), clamp(color.g), clamp(color.b), clamp(color.a)};
}

CZynColor CZynBitmapOperation::GetColor(BOOL scaleRgb, BOOL scaleAlpha) const
{
    double rgb = scaleRgb ? 255 : 1;
    return {clr.r * rgb, clr.g * rgb, clr.b * rgb, clr.a * (scaleAlpha ? 255 : 1)};
}

void CZynBitmapOperation::UpdateRegion()
{
    // An empty source leaves rcResult and ptCentre as they were.
    if (rcSource.IsRectEmpty())
        return;
    CZynRect extents = GetExtents();
    // Rounded outwards, so that no partly covered pixel is lost: a source from 0 to 10 with offset
    // 2 and extents of 2.5 goes from -0.5 and 14.5 to -1 and 15.
    rcResult = {
        std::floor(rcSource.left + ptOffset.x - extents.left), std::ceil(rcSource.right + ptOffset.x + extents.right),
        std::floor(rcSource.top + ptOffset.y - extents.top), std::ceil(rcSource.bottom + ptOffset.y + extents.bottom)};
    // In the same example the widths are 10 and 16, which gives 0 - 3 + 1 = -2.
    ptCentre.x = rcSource.left + (rcSource.Width() - rcResult.Width()) / 2 - rcResult.left;
    ptCentre.y = rcSource.top + (rcSource.Height() - rcResult.Height()) / 2 - rcResult.top;
}

CRect CZynBitmapOperation::Region(const CZynDibBits& bits) const
{
    CRect whole(0, 0, bits.Width(), bits.m_nHeight), region;
    if (rcPixels.IsRectEmpty())
        return whole;
    // If rcPixels lies wholly outside the bitmap, this is empty, and Begin makes no result.
    region.IntersectRect(whole, rcPixels);
    return region;
}

CZynBitmapOperation::Frame CZynBitmapOperation::Begin(HBITMAP source, BOOL topDown) const
{
    Frame frame;
    // Each early return leaves hResult null, which is what every Apply tests before it touches a
    // row.
    if (!frame.source.Attach(source, {}, topDown) || frame.source.m_nBytesPerPixel != 4)
        return frame;
    frame.region = Region(frame.source);
    if (frame.region.IsRectEmpty())
        return frame;
    int height = frame.source.m_nHeight;
    // A negative height makes a bitmap whose first row is the top one, so that both have their
    // rows in the same order.
    frame.hResult = CZynGdiPainter::CreateDIB32({frame.source.Width(), topDown ? -height : height});
    if (frame.hResult && !frame.result.Attach(frame.hResult, {}, topDown)) {
        // The handle belongs to no one else yet, so it is freed here when its bits cannot be
        // reached.
        DeleteObject(frame.hResult);
        frame.hResult = nullptr;
    }
    return frame;
}

void CZynBitmapOperation::WriteAlphaOnly(BYTE* pixel, double alpha) const
{
    // Limited before the colours are multiplied, so that these stay within alpha: alpha 128 and a
    // red of 0.5 give 64.
    alpha = std::clamp(alpha, 0.0, 255.0);
    pixel[0] = ToByte(alpha * clr.b);
    pixel[1] = ToByte(alpha * clr.g);
    pixel[2] = ToByte(alpha * clr.r);
    pixel[3] = ToByte(alpha);
}

HBITMAP CZynBitmapOperation::Apply(HBITMAP source, BOOL topDown)
{
    Frame frame = Begin(source, topDown);
    const CRect& region = frame.region;
    for (int y = region.top; frame.hResult && y < region.bottom; ++y) {
        const BYTE* from = frame.source.Row(y) + region.left * 4;
        BYTE* to = frame.result.Row(y) + region.left * 4;
        // Normal mode copies the pixels as they are; the other one keeps only their alpha, scaled
        // by clr.a, and paints it in the operation's colour.
        if (nMode != AlphaOnly)
            std::memcpy(to, from, size_t(region.Width()) * 4);
        else
            for (int x = 0; x < region.Width(); ++x)
                WriteAlphaOnly(to + x * 4, from[x * 4 + 3] * clr.a);
    }
    return frame.hResult;
}

void CZynBitmapOperation::CombineWithSource(HBITMAP sourceBitmap, HBITMAP resultHandle, BOOL topDown) const
{
    CZynDibBits source, result;
    if (nCombine == CombineNone || !source.Attach(sourceBitmap, {}, topDown) ||
        !result.Attach(resultHandle, {}, topDown) || source.m_nBytesPerPixel != 4 || result.m_nBytesPerPixel != 4)
        return;
    CRect region;
    // The two bitmaps may differ in size; only what they share is combined.
    region.IntersectRect(Region(source), CRect(0, 0, result.Width(), result.m_nHeight));
    for (int y = region.top; y < region.bottom; ++y)
        for (int x = region.left; x < region.right; ++x) {
            BYTE* pixel = result.Row(y) + x * 4;
            // Here r is the result's alpha before the change. Where alpha shrinks, scale takes the
            // colours down with it, as they are premultiplied.
            double s = source.Row(y)[x * 4 + 3], r = pixel[3], scale = 1;
            switch (nCombine) {
            // With s = 50 and r = 100, a colour of 80 becomes 40. Where the source's alpha is the
            // higher one, scale stays 1 and the colours are not raised.
            case CombineSourceAlpha:
                pixel[3] = BYTE(s);
                scale = std::min(s / r, 1.0);
                break;
            case CombineMultiply:
                pixel[3] = ToByte(s * r / 255);
                // Taken from the rounded alpha, so that colours shrink by as much as it did: 128
                // and 200 give 100, and a scale of 0.5.
                scale = pixel[3] / r;
                break;
            // With s = 51 and r = 100, alpha becomes 51 + 0.8 * 100 = 131, and the colours stay.
            case CombineUnion: pixel[3] = ToByte(s + (1 - s / 255) * r); break;
            }
            // Where r is 0 the colours become 0, and the scale, which was divided by it, is not
            // used.
            for (int i = 0; i < 3; ++i)
                pixel[i] = r == 0 ? 0 : ToByte(pixel[i] * scale);
        }
}

// Hides the SetColor of the base and fills m_color, not clr. It is not virtual, so it must be
// called on this type for Apply to see the colour.
void CZynFloodOperation::SetColor(const CZynColor& color)
{
    m_color = color;
    UpdateRegion();
}

HBITMAP CZynFloodOperation::Apply(HBITMAP source, BOOL topDown)
{
    Frame frame = Begin(source, topDown);
    if (!frame.hResult)
        return nullptr;
    BYTE alpha = ToByte(m_color.a * 255);
    // Multiplied by the alpha already cut to a byte: an opacity of 0.5 gives 127, and a red of 1
    // then gives 127 as well, not more.
    const BYTE pixel[] = {ToByte(alpha * m_color.b), ToByte(alpha * m_color.g), ToByte(alpha * m_color.r), alpha};
    // One whole pixel as a number, with its bytes in memory order, so that a row can be filled in
    // one go.
    DWORD value;
    std::memcpy(&value, pixel, sizeof value);
    for (int y = frame.region.top; y < frame.region.bottom; ++y)
        std::fill_n(reinterpret_cast<DWORD*>(frame.result.Row(y)) + frame.region.left, frame.region.Width(), value);
    return frame.hResult;
}

void CZynColorMatrixOperation::SetType(int type, const double* values)
{
    // Each is base + first * x + second * y.
    constexpr double Luminance[3] = {0.213, 0.715, 0.072};
    // For Saturate, a value of 1 gives back the identity, as 0.213 + 0.787 = 1 and 0.715 - 0.715 =
    // 0; with 0 every colour row is the luminance, which is grey.
    constexpr double SaturateRows[3][3] = {{0.787, -0.715, -0.072}, {-0.213, 0.285, -0.072}, {-0.213, -0.715, 0.928}};
    constexpr double HueRows[3][3] = {{-0.213, -0.715, 0.928}, {0.143, 0.140, -0.283}, {-0.787, 0.715, 0.072}};
    matrix.SetSize(4, 5);
    // Remains in force where values are missing, and for the alpha row of Saturate and HueRotate.
    matrix.SetIdentity();
    if (type == LuminanceToAlpha) {
        constexpr double Weights[] = {0.2125, 0.7154, 0.0721, 0, 0};
        // With empty colour rows the result is black, and its alpha is the luminance of the
        // source.
        matrix.Fill(0);
        std::copy_n(Weights, 5, matrix.ppRows[3].begin());
    } else if (values && (type == Saturate || type == HueRotate)) {
        // HueRotate takes degrees; at 0 the cosine is 1 and the sine 0, which again gives the
        // identity.
        double radians = values[0] * 0.017453292519943295;
        double first = type == Saturate ? std::clamp(values[0], 0.0, 1.0) : std::cos(radians);
        double second = type == Saturate ? 0 : std::sin(radians);
        for (size_t i = 0; i < 3; ++i)
            for (size_t j = 0; j < 3; ++j)
                matrix.ppRows[i][j] = Luminance[j] + first * SaturateRows[i][j] + second * HueRows[i][j];
    } else if (values) {
        matrix.CopyFlat(values);
        // Offsets arrive as fractions of 1, while Apply calculates with channels up to 255.
        for (auto& row : matrix.ppRows)
            row[4] *= 255;
    }
    UpdateRegion();
}

HBITMAP CZynColorMatrixOperation::Apply(HBITMAP source, BOOL topDown)
{
    Frame frame = Begin(source, topDown);
    if (!frame.hResult || matrix.nRows < 4 || matrix.nCols < 5)
        return frame.hResult;
    // One column of the matrix for each channel, in the order of the bytes: all four results at once.
    using pixels::Channels;
    // The matrix has red first, the bytes have blue first.
    constexpr size_t Rows[] = {2, 1, 0, 3};
    auto column = [&](size_t index) {
        Channels values;
        for (int i = 0; i < 4; ++i)
            values[i] = float(matrix.ppRows[Rows[i]][index]);
        return values;
    };
    const Channels red = column(0), green = column(1), blue = column(2), alpha = column(3), offset = column(4);
    for (int y = frame.region.top; y < frame.region.bottom; ++y) {
        const BYTE* from = frame.source.Row(y) + frame.region.left * 4;
        BYTE* to = frame.result.Row(y) + frame.region.left * 4;
        for (int x = 0; x < frame.region.Width(); ++x, from += 4, to += 4) {
            float a = from[3];
            Channels sum = alpha * a + offset;
            float share = 1;
            if (nMode != AlphaOnly) {
                // Frees the colours from their alpha: with alpha 128, a byte of 64 counts as
                // 127.5. A transparent pixel counts as black.
                float k = a > 0 ? 255 / a : 0;
                sum += red * (k * from[2]) + green * (k * from[1]) + blue * (k * from[0]);
                // Multiplies the new colours by the new alpha. In AlphaOnly mode the colours of
                // the source do not enter, and share stays 1.
                share = std::clamp(sum[3], 0.0f, 255.0f) / 255;
            }
            to[3] = ToByte(sum[3]);
            // The limit at to[3] keeps the pixel premultiplied, also in AlphaOnly mode, where
            // nothing else does.
            for (int i = 0; i < 3; ++i)
                to[i] = std::min(ToByte(sum[i] * share), to[3]);
        }
    }
    return frame.hResult;
}

void CZynTransferFunction::BuildTable(BYTE table[256]) const
{
    size_t count = values.size();
    for (int c = 0; c < 256; ++c) {
        // Identity keeps this, and so does a type with too few values.
        double value = c;
        if (nType == Table && count >= 1) {
            // Interpolates between neighbours: for values 1 and 0, c = 51 lies at position 0.2 and
            // gives 0.8 * 255 = 204. At c = 255 the position is the last value, so next is held
            // there.
            double position = c * double(count - 1) / 255;
            size_t k = std::min(size_t(position), count - 1), next = std::min(k + 1, count - 1);
            value = (values[k] + (position - double(k)) * (values[next] - values[k])) * 255;
        } else if (nType == Discrete && count >= 1) {
            // Equal steps: with two values, c up to 127 takes the first and 128 the second. At 255
            // the division gives 2, which is held at 1.
            value = values[std::min(size_t(c) * count / 255, count - 1)] * 255;
        } else if (nType == Linear && count >= 2) {
            value = values[0] * c + values[1] * 255;
        } else if (nType == Gamma && count >= 3) {
            value = (values[0] * std::pow(c / 255.0, values[1]) + values[2]) * 255;
        }
        table[c] = ToByte(value);
    }
}

void CZynComponentTransferOperation::SetFunctions(const CZynTransferFunction& red, const CZynTransferFunction& green,
                                                  const CZynTransferFunction& blue, const CZynTransferFunction& alpha)
{
    red.BuildTable(m_tables[0]);
    green.BuildTable(m_tables[1]);
    blue.BuildTable(m_tables[2]);
    alpha.BuildTable(m_tables[3]);
    UpdateRegion();
}

HBITMAP CZynComponentTransferOperation::Apply(HBITMAP source, BOOL topDown)
{
    // Until SetFunctions is called the tables hold zeros, and every pixel worked on comes out
    // transparent.
    Frame frame = Begin(source, topDown);
    for (int y = frame.region.top; frame.hResult && y < frame.region.bottom; ++y) {
        const BYTE* from = frame.source.Row(y) + frame.region.left * 4;
        BYTE* to = frame.result.Row(y) + frame.region.left * 4;
        for (int x = 0; x < frame.region.Width(); ++x, from += 4, to += 4) {
            int a = from[3];
            to[3] = m_tables[3][a];
            for (int i = 0; i < 3; ++i) {
                // The bytes begin with blue, the tables with red.
                const BYTE* table = m_tables[2 - i];
                // AlphaOnly looks up alpha itself in each colour table. Otherwise alpha 128 and a
                // byte of 64 look up entry 127; if that holds 200 and the new alpha is 128, 100 is
                // written. Alpha 0 takes entry 0, which avoids the division, and the inner limit
                // keeps a colour above its alpha within the table.
                if (nMode == AlphaOnly)
                    to[i] = std::min(table[a], to[3]);
                else
                    to[i] = BYTE(table[a ? std::min(from[i] * 255 / a, 255) : 0] * to[3] / 255);
            }
        }
    }
    return frame.hResult;
}
