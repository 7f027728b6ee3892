// Lines and shapes that leave the alpha byte right: smooth ones are drawn apart and then laid over the picture.

#include <algorithm>
#include <cmath>
#include <memory>
#include <mutex>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/PainterPixels.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "graphics/ZynGraphicsManager.h"

namespace
{

// The alpha byte of a pixel that covers what is beneath it entirely.
constexpr DWORD Opaque = 0xFF000000;

// A colour that covers a part of a pixel, premultiplied.
DWORD Covering(COLORREF clr, double coverage)
{
    // Coverage runs from 0 to 1 and scales alpha and colour alike, as AlphaBlend expects: half
    // covered pure red becomes 0x7F7F0000.
    auto part = [&](int value) { return DWORD(value * coverage); };
    return part(255) << 24 | part(GetRValue(clr)) << 16 | part(GetGValue(clr)) << 8 | part(GetBValue(clr));
}

void Set(PainterPixels& pixels, int x, int y, DWORD pixel)
{
    // The pen and the line functions may step a pixel outside the picture and rely on being
    // clipped here.
    if (x >= 0 && x < pixels.Width() && y >= 0 && y < pixels.Height())
        pixels.Row(y)[x] = pixel;
}

// A smooth curve's outline: two pixels lie across it and share the colour by their distances. Without a fill the
// inner one is translucent.
class OutlinePen
{
public:
    OutlinePen(PainterPixels& pixels, COLORREF lineColor, COLORREF fillColor)
        : m_pixels(pixels), m_line(lineColor), m_fill(fillColor)
    {
    }

    // `at` is the exact coordinate across the line, `outward` the way out.
    void Across(int along, double at, int outward, bool isColumn)
    {
        // The outer pixel is the next whole coordinate away from the centre. For `at` = 2.3 going
        // left or up it is 2 and gets 70 percent, and pixel 3, the inner one, gets 30.
        int outer = int(outward < 0 ? std::floor(at) : std::ceil(at));
        double distance = std::abs(at - outer);
        Put(along, outer, isColumn, Covering(m_line, 1 - distance));
        // With a fill the inner pixel is opaque, a mix of fill and line, so that no background
        // shines through between them.
        DWORD inner = m_fill == NoColor
                          ? Covering(m_line, distance)
                          : ColorToPixel(CZynGdiPainter::InterpolateColor(m_fill, m_line, distance)) | Opaque;
        Put(along, outer - outward, isColumn, inner);
    }

private:
    void Put(int along, int across, bool isColumn, DWORD pixel)
    {
        Set(m_pixels, isColumn ? along : across, isColumn ? across : along, pixel);
    }

    // Borrowed, so the pixels have to outlive the pen.
    PainterPixels& m_pixels;
    COLORREF m_line, m_fill;
};

// Calls draw(along, at, outward, isColumn, step) for the outline's points: where it runs flat once for each column,
// where it is steep for each row.
template <class Draw>
void WalkEllipse(int width, int height, Draw draw)
{
    // Half axes from pixel centre to pixel centre: a width of 11 gives 5 and the outline touches
    // columns 0 and 10. rx * rx / diagonal is the distance from the centre at which the curve
    // slopes by 45 degrees, where the sweeps change over.
    double rx = (width - 1) / 2.0, ry = (height - 1) / 2.0, diagonal = std::hypot(rx, ry);
    // Counts on through both sweeps. Two opposite points share a step, so a dash pattern has its
    // gaps facing each other.
    int step = 0;
    auto sweep = [&](double along, double across, int first, int last, bool isColumn) {
        for (int i = first; i <= last; ++i, ++step) {
            double t = (i - along) / along, rest = 1 - t * t;
            // Rounding outwards can put the first or last place beyond the end of the curve, where
            // the root doesn't exist. The step still counts.
            if (rest < 0)
                continue;
            double distance = std::sqrt(rest) * across;
            draw(i, across - distance, -1, isColumn, step);
            draw(i, across + distance, 1, isColumn, step);
        }
    };
    // Rounded outwards here and inwards in the second sweep, so that no gap opens at the change.
    // An 11 by 11 circle has columns 1 to 9 and then rows 2 to 8.
    sweep(rx, ry, int(std::floor(rx - rx * rx / diagonal)), int(std::ceil(rx + rx * rx / diagonal)), true);
    sweep(ry, rx, int(std::ceil(ry - ry * ry / diagonal)), int(std::floor(ry + ry * ry / diagonal)), false);
}

void FillEllipse(PainterPixels& pixels, COLORREF clr)
{
    double rx = (pixels.Width() - 1) / 2.0, ry = (pixels.Height() - 1) / 2.0;
    for (int y = 0; y < pixels.Height(); ++y) {
        // Half the chord of this row; the middle row has t = 0 and the full rx. The lower limit
        // keeps rounding from producing the root of a negative number.
        double t = (y - ry) / ry, half = std::sqrt(std::max(0.0, 1 - t * t)) * rx;
        for (int x = int(std::ceil(rx - half)); x <= int(std::floor(rx + half)); ++x)
            Set(pixels, x, y, ColorToPixel(clr) | Opaque);
    }
}

double ReducedAngle(double degrees)
{
    constexpr double circle = 2 * 3.14159265358979323846;
    // fmod keeps the sign, so -90 degrees is first -pi/2 and becomes 3pi/2 below; 450 degrees
    // becomes pi/2.
    double angle = std::fmod(degrees * 0.017453292519943295, circle);
    return angle < 0 ? angle + circle : angle;
}

// The one graphics manager that all painters share, and the lock around its use.
struct SharedGraphics {
    // Recursive, so a thread that already holds it can take it again.
    std::recursive_mutex lock;
    std::unique_ptr<CZynGraphicsManager> manager;

    // To be called with the lock held. The manager is made on first use, and if that fails the
    // next call tries again.
    CZynGraphicsManager* Get()
    {
        if (!manager)
            manager.reset(CZynGraphicsManager::CreateManager());
        return manager.get();
    }
};

SharedGraphics& Shared()
{
    // Deliberately left undestroyed, so it is still there for painting late in the program's end;
    // ReleaseSharedGraphics frees the manager itself.
    static auto& shared = *new SharedGraphics;
    return shared;
}

// Lets `draw` paint on a picture of its own; the caller gets the finished bitmap, or nothing.
template <class Draw>
bool DrawOffscreen(CZynGraphicsManager& manager, CSize size, CBitmap& bitmap, Draw draw)
{
    std::unique_ptr<CZynGraphicsManager> offscreen(
        manager.CreateOffscreenManagerEx(CZynRect(0, size.cx, 0, size.cy), &bitmap));
    if (!offscreen)
        return false;
    draw(*offscreen);
    offscreen.reset(); // finishes the bitmap
    return bitmap.GetSafeHandle() != nullptr;
}

void BlendBitmap(CDC& dc, const CRect& rect, CBitmap& bitmap)
{
    CDC memory;
    memory.CreateCompatibleDC(&dc);
    CBitmap* old = memory.SelectObject(&bitmap);
    CZynGdiPainter::DrawAlpha(&dc, rect, &memory, CRect(CPoint(0, 0), rect.Size()));
    // The caller's bitmap must leave the context before either of them is destroyed.
    memory.SelectObject(old);
}

}

// Steps are counted in pixels along the line, and the patterns repeat.
BOOL CZynGdiPainter::IsLineStyleGap(int style, int step)
{
    switch (style) {
    // 18 pixels on, 6 off.
    case PS_DASH: return step % 24 >= 18;
    // 2 on, 3 off.
    case PS_DOT: return step % 5 >= 2;
    // 10 on, 5 off, 3 on, 6 off.
    case PS_DASHDOT: {
        int place = step % 24;
        return (place >= 10 && place <= 14) || place >= 18;
    }
    // 10 on, 3 off, 3 on, 3 off, 2 on, 3 off.
    case PS_DASHDOTDOT: {
        int place = step % 24;
        return (place >= 10 && place <= 12) || (place >= 16 && place <= 18) || place >= 21;
    }
    default: return FALSE;
    }
}

// --- Lines

void CZynGdiPainter::DrawLineAlpha(int x1, int y1, int x2, int y2, COLORREF lineColor, int style)
{
    if (lineColor == NoColor || (x1 == x2 && y1 == y2))
        return;
    // Both end points belong to the line, and a CRect leaves out its right and bottom edge, hence
    // the + 1.
    CRect rect(std::min(x1, x2), std::min(y1, y2), std::max(x1, x2) + 1, std::max(y1, y2) + 1);
    // A straight solid line is just a rectangle one pixel thick and needs no picture of its own.
    if (style == PS_SOLID && (x1 == x2 || y1 == y2)) {
        OpaqueDrawing opaque(*m_pDC);
        FillSolid(*m_pDC, rect, lineColor);
        return;
    }
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    int dx = std::abs(x2 - x1), dy = std::abs(y2 - y1);
    int stepX = x2 > x1 ? 1 : -1, stepY = y2 > y1 ? 1 : -1;
    bool isFlat = dx >= dy;
    // Bresenham's method: the walk goes along the longer axis, and `error` tells when the shorter
    // one is due. It is doubled throughout to stay with whole numbers.
    int major = isFlat ? dx : dy, minor = isFlat ? dy : dx, error = 2 * minor - major;
    int x = x1 - rect.left, y = y1 - rect.top;
    // From (0, 0) to (4, 2) the error starts at 0, and the pixels are (0, 0), (1, 1), (2, 1), (3,
    // 2) and (4, 2).
    for (int step = 0; step <= major; ++step) {
        if (!IsLineStyleGap(style, step))
            Set(pixels, x, y, ColorToPixel(lineColor) | Opaque);
        if (error >= 0) {
            (isFlat ? y : x) += isFlat ? stepY : stepX;
            error -= 2 * major;
        }
        (isFlat ? x : y) += isFlat ? stepX : stepY;
        error += 2 * minor;
    }
    pixels.Blend();
}

// The two ways end differently: LineTo leaves out the last point, DrawLineAlpha draws it. Callers
// that want the same length have to allow for it, as DrawEdge does.
void CZynGdiPainter::DrawLine(int x1, int y1, int x2, int y2, COLORREF lineColor, int style, BOOL alpha)
{
    if (alpha) {
        DrawLineAlpha(x1, y1, x2, y2, lineColor, style);
        return;
    }
    CZynPenSelector pen(*m_pDC, lineColor, 1, style);
    m_pDC->MoveTo(x1, y1);
    m_pDC->LineTo(x2, y2);
}

void CZynGdiPainter::DrawAntialiasedLine(double x1, double y1, double x2, double y2, COLORREF lineColor, int style)
{
    double dx = x2 - x1, dy = y2 - y1;
    if (lineColor == NoColor || (dx == 0 && dy == 0))
        return;
    bool isSteep = std::abs(dy) >= std::abs(dx);
    // From here on x is the longer axis, whichever it was, so the gradient lies between -1 and 1
    // and dx can't be 0; `put` swaps the axes back.
    if (isSteep) {
        std::swap(x1, y1);
        std::swap(x2, y2);
        std::swap(dx, dy);
    }
    // dx and dy can keep their signs, because the gradient is the same in both directions.
    if (x1 > x2) {
        std::swap(x1, x2);
        std::swap(y1, y2);
    }
    auto fraction = [](double value) { return value - std::floor(value); };
    double gradient = dy / dx;
    int first = int(std::floor(x1 + 0.5)), last = int(std::floor(x2 + 0.5));
    // The ends are moved along the line onto whole columns.
    double yFirst = y1 + gradient * (first - x1), yLast = y2 + gradient * (last - x2);

    // The line takes two pixels at each step, which share its colour.
    int low = int(std::floor(std::min(yFirst, yLast))), high = int(std::floor(std::max(yFirst, yLast))) + 2;
    // `high` lies two past the upper row because each step also fills the row after it and the
    // rectangle's edge is exclusive.
    CRect rect = isSteep ? CRect(low, first, high, last + 1) : CRect(first, low, last + 1, high);
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    // Splits the colour by how far y lies between two rows: y = 3.25 gives row 3 three quarters
    // and row 4 one quarter, both times `share`.
    auto put = [&](int x, double y, double share) {
        int row = int(std::floor(y));
        for (int side : {0, 1}) {
            DWORD pixel = Covering(lineColor, (side ? fraction(y) : 1 - fraction(y)) * share);
            Set(pixels, (isSteep ? row + side : x) - rect.left, (isSteep ? x : row + side) - rect.top, pixel);
        }
    };
    // An end column is covered only as far as the line reaches into it: an x1 of 2.25 leaves a
    // quarter of column 2, which spans 1.5 to 2.5. Broken styles go without these ends.
    if (style == PS_SOLID) {
        put(first, yFirst, 1 - fraction(x1 + 0.5));
        put(last, yLast, fraction(x2 + 0.5));
    }
    double y = yFirst + gradient;
    // The end columns are left out, so their pixels aren't overwritten at full strength.
    for (int x = first + 1; x < last; ++x, y += gradient)
        if (!IsLineStyleGap(style, x - first - 1))
            put(x, y, 1);
    pixels.Blend();
}

// --- Rectangles

void CZynGdiPainter::DrawRect(const CRect& givenRect, COLORREF fillColor, COLORREF lineColor)
{
    // Takes rectangles with swapped edges too; without this they would count as empty.
    CRect rect(givenRect);
    rect.NormalizeRect();
    if (rect.IsRectEmpty())
        return;
    OpaqueDrawing opaque(*m_pDC);
    if (lineColor != NoColor) {
        FillSolid(*m_pDC, CRect(rect.left, rect.top, rect.right, rect.top + 1), lineColor);
        FillSolid(*m_pDC, CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), lineColor);
        FillSolid(*m_pDC, CRect(rect.left, rect.top, rect.left + 1, rect.bottom), lineColor);
        FillSolid(*m_pDC, CRect(rect.right - 1, rect.top, rect.right, rect.bottom), lineColor);
        // The fill starts inside the line. Without a line colour it takes the whole rectangle.
        rect.DeflateRect(1, 1);
    }
    // A rectangle up to two pixels wide or high is all line.
    if (fillColor != NoColor && rect.Width() > 0 && rect.Height() > 0)
        FillSolid(*m_pDC, rect, fillColor);
}

void CZynGdiPainter::DrawDottedRect(const CRect& givenRect, COLORREF lineColor)
{
    CRect rect(givenRect);
    rect.NormalizeRect();
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    DWORD pixel = ColorToPixel(lineColor) | Opaque;
    int width = rect.Width(), height = rect.Height();
    // Odd columns only, the same above and below, so the left corners stay empty.
    for (int x = 1; x < width; x += 2) {
        Set(pixels, x, height - 1, pixel);
        Set(pixels, x, 0, pixel);
    }
    // Counted from the bottom.
    for (int row = 1; row < height - 1; row += 2) {
        // With a height of 6, rows 1 and 3 from the bottom are y = 4 and y = 2.
        Set(pixels, 0, height - 1 - row, pixel);
        Set(pixels, width - 1, height - 1 - row, pixel);
    }
    pixels.Blend();
}

// --- Ellipses and arcs

void CZynGdiPainter::DrawEllipse(const CRect& givenRect, COLORREF fillColor, COLORREF lineColor, int style)
{
    CRect rect(givenRect);
    rect.NormalizeRect();
    // Without a line colour the outline is drawn in the fill's, which gives the filled shape its
    // smooth edge.
    if (lineColor == NoColor)
        lineColor = fillColor;
    // From three pixels on both half axes are at least 1, so they can be divided by.
    if (lineColor == NoColor || rect.Width() <= 2 || rect.Height() <= 2)
        return;
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    // The fill has to come first: the pen overwrites the pixels at its rim with the shared ones.
    if (fillColor != NoColor)
        FillEllipse(pixels, fillColor);
    OutlinePen pen(pixels, lineColor, fillColor);
    WalkEllipse(rect.Width(), rect.Height(), [&](int along, double at, int outward, bool isColumn, int step) {
        if (!IsLineStyleGap(style, step))
            pen.Across(along, at, outward, isColumn);
    });
    pixels.Blend();
}

void CZynGdiPainter::DrawArc(const CRect& givenRect, double startAngle, double finishAngle, BOOL isClockwise,
                             COLORREF lineColor, int style)
{
    CRect rect(givenRect);
    rect.NormalizeRect();
    if (lineColor == NoColor || rect.IsRectEmpty())
        return;
    // Too thin for a curve, so the arc becomes a straight line through the middle, whatever the
    // angles are.
    if (rect.Width() <= 2 || rect.Height() <= 2) {
        int x = (rect.left + rect.right) / 2, y = (rect.top + rect.bottom) / 2;
        if (rect.Width() > 2)
            DrawLineAlpha(rect.left, y, rect.right - 1, y, lineColor, style);
        else
            DrawLineAlpha(x, rect.top, x, rect.bottom - 1, lineColor, style);
        return;
    }
    constexpr double circle = 2 * 3.14159265358979323846;
    // Angles run counterclockwise from the right. A clockwise arc covers the same points as the
    // counterclockwise one from its finish to its start, so swapping the ends is enough.
    double start = ReducedAngle(startAngle), finish = ReducedAngle(finishAngle);
    if (isClockwise)
        std::swap(start, finish);
    // An arc across the zero angle: from 350 to 10 degrees becomes 350 to 370.
    if (finish < start)
        finish += circle;
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    OutlinePen pen(pixels, lineColor, NoColor);
    double rx = (rect.Width() - 1) / 2.0, ry = (rect.Height() - 1) / 2.0;
    WalkEllipse(rect.Width(), rect.Height(), [&](int along, double at, int outward, bool isColumn, int step) {
        double x = isColumn ? along : at, y = isColumn ? at : along;
        // y grows downwards, so it is turned over to put 90 degrees at the top.
        double angle = std::atan2(ry - y, x - rx);
        if (angle < 0)
            angle += circle;
        // The second test is for arcs that run past a full turn: with 350 to 370, a point at 5
        // degrees is found as 365.
        bool isInside = (angle >= start && angle <= finish) || (angle + circle >= start && angle + circle <= finish);
        if (isInside && !IsLineStyleGap(style, step))
            pen.Across(along, at, outward, isColumn);
    });
    pixels.Blend();
}

// --- Rounded shapes

namespace
{

// One outline of a rounded rectangle a pixel wide, with its inside.
void DrawRoundPass(PainterPixels& pixels, int corner, COLORREF fillColor, COLORREF lineColor)
{
    int width = pixels.Width(), height = pixels.Height(), half = corner / 2;
    DWORD line = ColorToPixel(lineColor) | Opaque, fill = ColorToPixel(fillColor) | Opaque;
    // `corner` is a diameter in pixels; this is the radius from pixel centre to pixel centre.
    double radius = (corner - 1) / 2.0;
    // The upper left quarter; the others mirror it.
    if (fillColor != NoColor) {
        for (int y = 0; y < (height + 1) / 2; ++y) {
            // Below the corner t is 0, so `first` is 0 and the row is filled from the edge.
            double t = y < radius ? (y - radius) / radius : 0;
            int first = int(std::ceil(radius - std::sqrt(std::max(0.0, 1 - t * t)) * radius));
            std::fill(pixels.Row(y) + first, pixels.Row(y) + (width + 1) / 2, fill);
        }
    }
    // The straight sides begin where the corner's curve, which stops short of `half`, leaves off.
    for (int x = half; x < (width + 1) / 2; ++x)
        pixels.Row(0)[x] = line;
    for (int y = half; y < (height + 1) / 2; ++y)
        pixels.Row(y)[0] = line;
    OutlinePen pen(pixels, lineColor, fillColor);
    WalkEllipse(corner, corner, [&](int along, double at, int outward, bool isColumn, int) {
        // The walk covers a whole circle; these two tests keep its upper left quarter.
        if (outward < 0 && along < half)
            pen.Across(along, at, outward, isColumn);
    });
    for (int y = 0; y < (height + 1) / 2; ++y) {
        DWORD* row = pixels.Row(y);
        // A width of 5 copies pixels 0 and 1 to 4 and 3, and the middle one stays. The rows have
        // to be complete before they are copied to the lower half.
        std::reverse_copy(row, row + width / 2, row + (width + 1) / 2);
        std::copy(row, row + width, pixels.Row(height - 1 - y));
    }
}

}

void CZynGdiPainter::DrawRoundRect(const CRect& givenRect, const CSize& roundSize, COLORREF fillColor,
                                   COLORREF lineColor, const CRect* clipRect, int lineWidth)
{
    CRect rect(givenRect);
    rect.NormalizeRect();
    if (lineColor == NoColor)
        lineColor = fillColor;
    if (lineColor == NoColor || rect.Width() < 3 || rect.Height() < 3)
        return;
    // An empty clip rectangle means no clipping, not that nothing is to be drawn.
    if (clipRect && clipRect->IsRectEmpty())
        clipRect = nullptr;
    {
        SharedGraphics& shared = Shared();
        std::unique_lock lock(shared.lock);
        CZynGraphicsManager* manager = shared.Get();
        // A manager of another kind than GDI draws the shape smoothly in one go; otherwise it is
        // put together from single pixels below.
        if (manager && manager->GetKind() != ZynGraphicsGDI) {
            CBitmap bitmap;
            bool isDrawn = DrawOffscreen(*manager, rect.Size(), bitmap, [&](CZynGraphicsManager& graphics) {
                if (clipRect) {
                    // The picture starts at 0, 0, while the clip rectangle comes in the device
                    // context's coordinates.
                    CRect clip = *clipRect - rect.TopLeft();
                    graphics.SetClipRect(CZynRect(clip));
                }
                // The line is laid half to each side of the shape's outline, so the outline moves
                // in by half a width: a line of 2 around an inset of 1 covers 0 to 2.
                double inset = lineWidth * 0.5;
                // roundSize gives diameters, the shape wants radii.
                CZynRoundedRect shape(CZynRect(inset, rect.Width() - inset, inset, rect.Height() - inset),
                                      roundSize.cx * 0.5, roundSize.cy * 0.5);
                if (fillColor != NoColor)
                    graphics.FillRoundedRectangle(shape, CZynBrush(CZynColor(fillColor)));
                graphics.DrawRoundedRectangle(shape, CZynBrush(CZynColor(lineColor)), lineWidth);
                if (clipRect)
                    graphics.ReleaseClip();
            });
            // Blending uses only the finished bitmap, so others needn't wait for it.
            lock.unlock();
            if (isDrawn)
                BlendBitmap(*m_pDC, rect, bitmap);
            return;
        }
    }
    // The diameter can't exceed a side, or opposite corners would overlap.
    int corner = std::min(std::min<int>(roundSize.cx, rect.Width()), std::min<int>(roundSize.cy, rect.Height()));
    // Too small for a curve, so the corners are square.
    if (corner < 3) {
        CRect cutRect(rect);
        if (!clipRect || cutRect.IntersectRect(rect, clipRect))
            DrawRect(cutRect, fillColor, lineColor);
        return;
    }
    // Each pass draws a ring one pixel wide and the next lies just inside it, until the line is
    // thick enough or no room is left.
    for (; lineWidth > 0 && rect.Width() > 0 && rect.Height() > 0; --lineWidth) {
        PainterPixels pixels(*m_pDC, rect);
        if (!pixels)
            return;
        DrawRoundPass(pixels, std::min<int>({corner, rect.Width(), rect.Height()}), fillColor, lineColor);
        pixels.Blend(clipRect);
        rect.DeflateRect(1, 1);
        corner = std::max(corner - 1, 1);
        // The first pass has filled the inside; filling again would be wasted and would cover
        // nothing new.
        fillColor = NoColor;
    }
}

void CZynGdiPainter::DrawOpenRoundRect(const CRect& rect, const CSize& radiusSize, COLORREF fillColor,
                                       COLORREF lineColor, int param1, BOOL param2, BOOL param3)
{
    if (fillColor == NoColor && lineColor == NoColor)
        return;
    SharedGraphics& shared = Shared();
    std::unique_lock lock(shared.lock);
    CZynGraphicsManager* manager = shared.Get();
    if (!manager)
        return;
    // One pixel more on each side leaves room for the line, so in the picture the shape starts at
    // 1, not 0.
    CRect pictureRect(rect);
    pictureRect.InflateRect(1, 1);
    CBitmap bitmap;
    bool isDrawn = DrawOffscreen(*manager, pictureRect.Size(), bitmap, [&](CZynGraphicsManager& graphics) {
        bool isRound = radiusSize.cx || radiusSize.cy;
        double right = rect.Width() + 1 + (isRound && !param2), bottom = rect.Height() + 1 + (isRound && param3);
        // An empty brush stands for a colour that isn't to be drawn.
        auto brush = [](COLORREF clr) { return clr == NoColor ? CZynBrush() : CZynBrush(CZynColor(clr)); };
        graphics.DrawOpenRoundedRect(1, right, 1, bottom, CZynSize(radiusSize.cx, radiusSize.cy), brush(lineColor),
                                     brush(fillColor), 1, param1, param2, param3);
    });
    lock.unlock();
    if (isDrawn)
        BlendBitmap(*m_pDC, pictureRect, bitmap);
}

HBITMAP CZynGdiPainter::CreateRoundImage(HBITMAP bitmapHandle)
{
    BITMAP record{};
    if (!bitmapHandle || !::GetObjectW(bitmapHandle, sizeof(record), &record))
        return nullptr;
    SharedGraphics& shared = Shared();
    std::lock_guard lock(shared.lock);
    CZynGraphicsManager* manager = shared.Get();
    if (!manager)
        return nullptr;
    // The circle takes the shorter side: a picture of 100 by 60 gives a result of 60 by 60.
    int side = std::min(record.bmWidth, record.bmHeight);
    CBitmap bitmap;
    DrawOffscreen(*manager, CSize(side, side), bitmap, [&](CZynGraphicsManager& graphics) {
        CZynSize size(side, side);
        // Set before the picture is drawn, so what lies outside the circle never gets into the
        // bitmap.
        graphics.SetClipEllipse(CZynEllipse(CZynRect(0, side, 0, side)));
        graphics.DrawImage(CZynImage(bitmapHandle), CZynPoint(0, 0), size, 1, 1, CZynRect(CZynPoint(0, 0), size));
        graphics.ReleaseClip();
    });
    // The caller now owns the bitmap. If the drawing failed nothing is attached and this returns
    // null, which is why the result above isn't looked at.
    return HBITMAP(bitmap.Detach());
}

// The lock makes this wait for a drawing in progress. Painting afterwards is still possible, since
// Get then makes a new manager.
void CZynGdiPainter::ReleaseSharedGraphics()
{
    SharedGraphics& shared = Shared();
    std::lock_guard lock(shared.lock);
    shared.manager.reset();
}

// --- Small marks

void CZynGdiPainter::DrawCheckMark(const CRect& rect, COLORREF clr, int width)
{
    const bool isMirrored = m_pDC->GetLayout() & LAYOUT_RTL; // a check mark isn't
    // Turns x over within the rectangle to cancel the context's own mirroring: between 10 and 20,
    // 12 becomes 18.
    const auto across = [&](int x) { return isMirrored ? rect.left + rect.right - x : x; };
    if (!m_bAlphaCorrect) {
        LOGBRUSH brush{BS_SOLID, clr, 0};
        // A geometric pen, because cosmetic ones are always one pixel wide.
        CPen pen(PS_GEOMETRIC | PS_ENDCAP_FLAT, width, &brush);
        CZynPenSelector selector(*m_pDC, &pen);
        POINT points[]{{across(rect.left), (rect.top + rect.bottom) / 2},
                       {across((rect.left + rect.right) / 2), rect.bottom},
                       {across(rect.right), rect.top}};
        m_pDC->Polyline(points, 3);
        return;
    }
    // Here the width is built up from pairs of thin lines, each pair a pixel further right and
    // down than the last.
    for (int i = 0; i < width; ++i) {
        CRect r = rect + CPoint(i, i);
        int middle = (r.left + r.right) / 2;
        DrawLineAlpha(across(r.left + i), (r.top + r.bottom) / 2 - i, across(middle + i - 1), r.bottom - i - 1, clr);
        DrawLineAlpha(across(middle), r.bottom, across(r.right), r.top, clr);
    }
}

BOOL CZynGdiPainter::DrawEdge(CRect& givenRect, UINT edge, UINT flags, BOOL alpha, COLORREF highlightColor,
                              COLORREF shadowColor, COLORREF lightColor, COLORREF darkShadowColor)
{
    const CZynSystemInfo& info = SystemInfo();
    // UnsetColor asks for the system's colour, so it has to be replaced before `frame` uses the
    // four.
    if (highlightColor == UnsetColor)
        highlightColor = info.m_clrBarHilite;
    if (shadowColor == UnsetColor)
        shadowColor = info.m_clrBarShadow;
    if (lightColor == UnsetColor)
        lightColor = info.m_clrBarLight;
    if (darkShadowColor == UnsetColor)
        darkShadowColor = info.m_clrBarDkShadow;
    // Neither diagonals nor an edge without any border are drawn; givenRect stays as it was.
    if (flags & BF_DIAGONAL || !(edge & (BDR_OUTER | BDR_INNER)))
        return FALSE;

    // Smooth lines include their last point.
    auto line = [&](int x1, int y1, int x2, int y2, COLORREF clr) {
        // Shortened by one for the alpha way, so both cover the same pixels: from 0 to 10 each
        // draws 0 to 9.
        DrawLine(x1, y1, alpha && x2 > x1 ? x2 - 1 : x2, alpha && y2 > y1 ? y2 - 1 : y2, clr, PS_SOLID, alpha);
    };
    CRect rect(givenRect);
    // Draws one border and takes each side off the rectangle as it goes. So no pixel is drawn
    // twice, the right side gets both of its corners, and the next call lands inside this one.
    auto frame = [&](COLORREF topLeftColor, COLORREF bottomRightColor) {
        if (flags & BF_RIGHT) {
            line(rect.right - 1, rect.top, rect.right - 1, rect.bottom, bottomRightColor);
            --rect.right;
        }
        if (flags & BF_BOTTOM) {
            --rect.bottom;
            line(rect.left, rect.bottom, rect.right, rect.bottom, bottomRightColor);
        }
        if (flags & BF_LEFT) {
            line(rect.left, rect.top, rect.left, rect.bottom, topLeftColor);
            ++rect.left;
        }
        if (flags & BF_TOP) {
            line(rect.left, rect.top, rect.right, rect.top, topLeftColor);
            ++rect.top;
        }
    };
    // The outer border must come first, since it leaves the smaller rectangle for the inner one.
    // If raised and sunken are both set, raised wins.
    if (edge & BDR_RAISEDOUTER)
        frame(lightColor, darkShadowColor);
    else if (edge & BDR_SUNKENOUTER)
        frame(shadowColor, highlightColor);
    if (edge & BDR_RAISEDINNER)
        frame(highlightColor, shadowColor);
    else if (edge & BDR_SUNKENINNER)
        frame(darkShadowColor, lightColor);
    // Hands back what is left inside the borders.
    if (flags & BF_ADJUST)
        givenRect = rect;
    return TRUE;
}

void CZynGdiPainter::DrawGripDots(const CRect& rect, COLORREF clr, int dots, CWnd* wndDpi, BOOL horz)
{
    if (rect.Width() < 5 || rect.Height() < 5 || clr == NoColor || dots < 2)
        return;
    // UnsetColor means the default, while NoColor has ended the call above.
    if (clr == UnsetColor)
        clr = SystemInfo().m_clrBarShadow;
    int thickness = horz ? rect.Height() : rect.Width();
    // Three pixels, scaled for the window's resolution, but no more than the bar is thick.
    int size = std::min(thickness, CZynCommonTools::ScaleByDpi(3, wndDpi));
    int start = horz ? rect.left : rect.top, end = horz ? rect.right : rect.bottom, middle = (start + end) / 2;
    int across = (horz ? rect.top : rect.left) + (thickness - size + 1) / 2;
    // The dots are spaced by the bar's thickness and centred on its middle.
    for (int at = middle - dots * thickness / 2; at <= middle + dots * thickness / 2; at += thickness) {
        // Later dots may still fit, so this one is just skipped; past the end none can, so the
        // loop stops there.
        if (at < start)
            continue;
        if (at + size > end)
            break;
        CPoint corner = horz ? CPoint(at + size / 2, across) : CPoint(across, at + size / 2);
        // Without a line colour DrawEllipse outlines the dot in its own fill; it draws nothing at
        // a size of 2 or less.
        DrawEllipse(CRect(corner, CSize(size, size)), clr, NoColor);
    }
}
