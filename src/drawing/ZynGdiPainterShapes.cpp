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

constexpr COLORREF NoColor = COLORREF(-1);
constexpr DWORD Opaque = 0xFF000000;

// A colour that covers a part of a pixel, premultiplied.
DWORD Covering(COLORREF clr, double coverage)
{
    auto part = [&](int value) { return DWORD(value * coverage); };
    return part(255) << 24 | part(GetRValue(clr)) << 16 | part(GetGValue(clr)) << 8 | part(GetBValue(clr));
}

void Set(PainterPixels& pixels, int x, int y, DWORD pixel)
{
    if (x >= 0 && x < pixels.Width() && y >= 0 && y < pixels.Height())
        pixels.Row(y)[x] = pixel;
}

// A smooth curve's outline: two pixels lie across it and share the colour by their distances. Without a fill the
// inner one is translucent.
class OutlinePen
{
public:
    OutlinePen(PainterPixels& pixels, COLORREF clrLine, COLORREF clrFill)
        : m_pixels(pixels), m_line(clrLine), m_fill(clrFill)
    {
    }

    // `at` is the exact coordinate across the line, `outward` the way out.
    void Across(int along, double at, int outward, bool isColumn)
    {
        int outer = int(outward < 0 ? std::floor(at) : std::ceil(at));
        double distance = std::abs(at - outer);
        Put(along, outer, isColumn, Covering(m_line, 1 - distance));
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

    PainterPixels& m_pixels;
    COLORREF m_line, m_fill;
};

// Calls draw(along, at, outward, isColumn, step) for the outline's points: where it runs flat once for each column,
// where it is steep for each row.
template <class Draw>
void WalkEllipse(int width, int height, Draw draw)
{
    double rx = (width - 1) / 2.0, ry = (height - 1) / 2.0, diagonal = std::hypot(rx, ry);
    int step = 0;
    auto sweep = [&](double along, double across, int first, int last, bool isColumn) {
        for (int i = first; i <= last; ++i, ++step) {
            double t = (i - along) / along, rest = 1 - t * t;
            if (rest < 0)
                continue;
            double distance = std::sqrt(rest) * across;
            draw(i, across - distance, -1, isColumn, step);
            draw(i, across + distance, 1, isColumn, step);
        }
    };
    sweep(rx, ry, int(std::floor(rx - rx * rx / diagonal)), int(std::ceil(rx + rx * rx / diagonal)), true);
    sweep(ry, rx, int(std::ceil(ry - ry * ry / diagonal)), int(std::floor(ry + ry * ry / diagonal)), false);
}

void FillEllipse(PainterPixels& pixels, COLORREF clr)
{
    double rx = (pixels.Width() - 1) / 2.0, ry = (pixels.Height() - 1) / 2.0;
    for (int y = 0; y < pixels.Height(); ++y) {
        double t = (y - ry) / ry, half = std::sqrt(std::max(0.0, 1 - t * t)) * rx;
        for (int x = int(std::ceil(rx - half)); x <= int(std::floor(rx + half)); ++x)
            Set(pixels, x, y, ColorToPixel(clr) | Opaque);
    }
}

double ReducedAngle(double degrees)
{
    constexpr double circle = 2 * 3.14159265358979323846;
    double angle = std::fmod(degrees * 0.017453292519943295, circle);
    return angle < 0 ? angle + circle : angle;
}

// The one graphics manager that all painters share, and the lock around its use.
struct SharedGraphics {
    std::recursive_mutex lock;
    std::unique_ptr<CZynGraphicsManager> manager;

    CZynGraphicsManager* Get()
    {
        if (!manager)
            manager.reset(CZynGraphicsManager::CreateManager());
        return manager.get();
    }
};

SharedGraphics& Shared()
{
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
    memory.SelectObject(old);
}

}

BOOL CZynGdiPainter::IsLineStyleGap(int nStyle, int nStep)
{
    switch (nStyle) {
    case PS_DASH: return nStep % 24 >= 18;
    case PS_DOT: return nStep % 5 >= 2;
    case PS_DASHDOT: {
        int place = nStep % 24;
        return (place >= 10 && place <= 14) || place >= 18;
    }
    case PS_DASHDOTDOT: {
        int place = nStep % 24;
        return (place >= 10 && place <= 12) || (place >= 16 && place <= 18) || place >= 21;
    }
    default: return FALSE;
    }
}

// --- Lines

void CZynGdiPainter::DrawLineAlpha(int x1, int y1, int x2, int y2, COLORREF clrLine, int nStyle)
{
    if (clrLine == NoColor || (x1 == x2 && y1 == y2))
        return;
    CRect rect(std::min(x1, x2), std::min(y1, y2), std::max(x1, x2) + 1, std::max(y1, y2) + 1);
    if (nStyle == PS_SOLID && (x1 == x2 || y1 == y2)) {
        OpaqueDrawing opaque(*m_pDC);
        FillSolid(*m_pDC, rect, clrLine);
        return;
    }
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    int dx = std::abs(x2 - x1), dy = std::abs(y2 - y1);
    int stepX = x2 > x1 ? 1 : -1, stepY = y2 > y1 ? 1 : -1;
    bool isFlat = dx >= dy;
    int major = isFlat ? dx : dy, minor = isFlat ? dy : dx, error = 2 * minor - major;
    int x = x1 - rect.left, y = y1 - rect.top;
    for (int step = 0; step <= major; ++step) {
        if (!IsLineStyleGap(nStyle, step))
            Set(pixels, x, y, ColorToPixel(clrLine) | Opaque);
        if (error >= 0) {
            (isFlat ? y : x) += isFlat ? stepY : stepX;
            error -= 2 * major;
        }
        (isFlat ? x : y) += isFlat ? stepX : stepY;
        error += 2 * minor;
    }
    pixels.Blend();
}

void CZynGdiPainter::DrawLine(int x1, int y1, int x2, int y2, COLORREF clrLine, int nStyle, BOOL bAlpha)
{
    if (bAlpha) {
        DrawLineAlpha(x1, y1, x2, y2, clrLine, nStyle);
        return;
    }
    CZynPenSelector pen(*m_pDC, clrLine, 1, nStyle);
    m_pDC->MoveTo(x1, y1);
    m_pDC->LineTo(x2, y2);
}

void CZynGdiPainter::DrawAntialiasedLine(double x1, double y1, double x2, double y2, COLORREF clrLine, int nStyle)
{
    double dx = x2 - x1, dy = y2 - y1;
    if (clrLine == NoColor || (dx == 0 && dy == 0))
        return;
    bool isSteep = std::abs(dy) >= std::abs(dx);
    if (isSteep) {
        std::swap(x1, y1);
        std::swap(x2, y2);
        std::swap(dx, dy);
    }
    if (x1 > x2) {
        std::swap(x1, x2);
        std::swap(y1, y2);
    }
    auto fraction = [](double value) { return value - std::floor(value); };
    double gradient = dy / dx;
    int first = int(std::floor(x1 + 0.5)), last = int(std::floor(x2 + 0.5));
    double yFirst = y1 + gradient * (first - x1), yLast = y2 + gradient * (last - x2);

    // The line takes two pixels at each step, which share its colour.
    int low = int(std::floor(std::min(yFirst, yLast))), high = int(std::floor(std::max(yFirst, yLast))) + 2;
    CRect rect = isSteep ? CRect(low, first, high, last + 1) : CRect(first, low, last + 1, high);
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    auto put = [&](int x, double y, double share) {
        int row = int(std::floor(y));
        for (int side : {0, 1}) {
            DWORD pixel = Covering(clrLine, (side ? fraction(y) : 1 - fraction(y)) * share);
            Set(pixels, (isSteep ? row + side : x) - rect.left, (isSteep ? x : row + side) - rect.top, pixel);
        }
    };
    if (nStyle == PS_SOLID) {
        put(first, yFirst, 1 - fraction(x1 + 0.5));
        put(last, yLast, fraction(x2 + 0.5));
    }
    double y = yFirst + gradient;
    for (int x = first + 1; x < last; ++x, y += gradient)
        if (!IsLineStyleGap(nStyle, x - first - 1))
            put(x, y, 1);
    pixels.Blend();
}

// --- Rectangles

void CZynGdiPainter::DrawRect(const CRect& rectGiven, COLORREF clrFill, COLORREF clrLine)
{
    CRect rect(rectGiven);
    rect.NormalizeRect();
    if (rect.IsRectEmpty())
        return;
    OpaqueDrawing opaque(*m_pDC);
    if (clrLine != NoColor) {
        FillSolid(*m_pDC, CRect(rect.left, rect.top, rect.right, rect.top + 1), clrLine);
        FillSolid(*m_pDC, CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), clrLine);
        FillSolid(*m_pDC, CRect(rect.left, rect.top, rect.left + 1, rect.bottom), clrLine);
        FillSolid(*m_pDC, CRect(rect.right - 1, rect.top, rect.right, rect.bottom), clrLine);
        rect.DeflateRect(1, 1);
    }
    if (clrFill != NoColor && rect.Width() > 0 && rect.Height() > 0)
        FillSolid(*m_pDC, rect, clrFill);
}

void CZynGdiPainter::DrawDottedRect(const CRect& rectGiven, COLORREF clrLine)
{
    CRect rect(rectGiven);
    rect.NormalizeRect();
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    DWORD pixel = ColorToPixel(clrLine) | Opaque;
    int width = rect.Width(), height = rect.Height();
    for (int x = 1; x < width; x += 2) {
        Set(pixels, x, height - 1, pixel);
        Set(pixels, x, 0, pixel);
    }
    // Counted from the bottom.
    for (int row = 1; row < height - 1; row += 2) {
        Set(pixels, 0, height - 1 - row, pixel);
        Set(pixels, width - 1, height - 1 - row, pixel);
    }
    pixels.Blend();
}

// --- Ellipses and arcs

void CZynGdiPainter::DrawEllipse(const CRect& rectGiven, COLORREF clrFill, COLORREF clrLine, int nStyle)
{
    CRect rect(rectGiven);
    rect.NormalizeRect();
    if (clrLine == NoColor)
        clrLine = clrFill;
    if (clrLine == NoColor || rect.Width() <= 2 || rect.Height() <= 2)
        return;
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    if (clrFill != NoColor)
        FillEllipse(pixels, clrFill);
    OutlinePen pen(pixels, clrLine, clrFill);
    WalkEllipse(rect.Width(), rect.Height(), [&](int along, double at, int outward, bool isColumn, int step) {
        if (!IsLineStyleGap(nStyle, step))
            pen.Across(along, at, outward, isColumn);
    });
    pixels.Blend();
}

void CZynGdiPainter::DrawArc(const CRect& rectGiven, double dblStartAngle, double dblFinishAngle, BOOL bIsClockwise,
                             COLORREF clrLine, int nStyle)
{
    CRect rect(rectGiven);
    rect.NormalizeRect();
    if (clrLine == NoColor || rect.IsRectEmpty())
        return;
    if (rect.Width() <= 2 || rect.Height() <= 2) {
        int x = (rect.left + rect.right) / 2, y = (rect.top + rect.bottom) / 2;
        if (rect.Width() > 2)
            DrawLineAlpha(rect.left, y, rect.right - 1, y, clrLine, nStyle);
        else
            DrawLineAlpha(x, rect.top, x, rect.bottom - 1, clrLine, nStyle);
        return;
    }
    constexpr double circle = 2 * 3.14159265358979323846;
    double start = ReducedAngle(dblStartAngle), finish = ReducedAngle(dblFinishAngle);
    if (bIsClockwise)
        std::swap(start, finish);
    if (finish < start)
        finish += circle;
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    OutlinePen pen(pixels, clrLine, NoColor);
    double rx = (rect.Width() - 1) / 2.0, ry = (rect.Height() - 1) / 2.0;
    WalkEllipse(rect.Width(), rect.Height(), [&](int along, double at, int outward, bool isColumn, int step) {
        double x = isColumn ? along : at, y = isColumn ? at : along;
        double angle = std::atan2(ry - y, x - rx);
        if (angle < 0)
            angle += circle;
        bool isInside = (angle >= start && angle <= finish) || (angle + circle >= start && angle + circle <= finish);
        if (isInside && !IsLineStyleGap(nStyle, step))
            pen.Across(along, at, outward, isColumn);
    });
    pixels.Blend();
}

// --- Rounded shapes

namespace
{

// One outline of a rounded rectangle a pixel wide, with its inside.
void DrawRoundPass(PainterPixels& pixels, int corner, COLORREF clrFill, COLORREF clrLine)
{
    int width = pixels.Width(), height = pixels.Height(), half = corner / 2;
    DWORD line = ColorToPixel(clrLine) | Opaque, fill = ColorToPixel(clrFill) | Opaque;
    double radius = (corner - 1) / 2.0;
    // The upper left quarter; the others mirror it.
    if (clrFill != NoColor) {
        for (int y = 0; y < (height + 1) / 2; ++y) {
            double t = y < radius ? (y - radius) / radius : 0;
            int first = int(std::ceil(radius - std::sqrt(std::max(0.0, 1 - t * t)) * radius));
            std::fill(pixels.Row(y) + first, pixels.Row(y) + (width + 1) / 2, fill);
        }
    }
    for (int x = half; x < (width + 1) / 2; ++x)
        pixels.Row(0)[x] = line;
    for (int y = half; y < (height + 1) / 2; ++y)
        pixels.Row(y)[0] = line;
    OutlinePen pen(pixels, clrLine, clrFill);
    WalkEllipse(corner, corner, [&](int along, double at, int outward, bool isColumn, int) {
        if (outward < 0 && along < half)
            pen.Across(along, at, outward, isColumn);
    });
    for (int y = 0; y < (height + 1) / 2; ++y) {
        DWORD* row = pixels.Row(y);
        std::reverse_copy(row, row + width / 2, row + (width + 1) / 2);
        std::copy(row, row + width, pixels.Row(height - 1 - y));
    }
}

}

void CZynGdiPainter::DrawRoundRect(const CRect& rectGiven, const CSize& sizeRound, COLORREF clrFill, COLORREF clrLine,
                                   const CRect* pClipRect, int nLineWidth)
{
    CRect rect(rectGiven);
    rect.NormalizeRect();
    if (clrLine == NoColor)
        clrLine = clrFill;
    if (clrLine == NoColor || rect.Width() < 3 || rect.Height() < 3)
        return;
    if (pClipRect && pClipRect->IsRectEmpty())
        pClipRect = nullptr;
    {
        SharedGraphics& shared = Shared();
        std::unique_lock lock(shared.lock);
        CZynGraphicsManager* manager = shared.Get();
        if (manager && manager->GetKind() != ZynGraphicsGDI) {
            CBitmap bitmap;
            bool isDrawn = DrawOffscreen(*manager, rect.Size(), bitmap, [&](CZynGraphicsManager& graphics) {
                if (pClipRect) {
                    CRect clip = *pClipRect - rect.TopLeft();
                    graphics.SetClipRect(CZynRect(clip));
                }
                double inset = nLineWidth * 0.5;
                CZynRoundedRect shape(CZynRect(inset, rect.Width() - inset, inset, rect.Height() - inset),
                                      sizeRound.cx * 0.5, sizeRound.cy * 0.5);
                if (clrFill != NoColor)
                    graphics.FillRoundedRectangle(shape, CZynBrush(CZynColor(clrFill)));
                graphics.DrawRoundedRectangle(shape, CZynBrush(CZynColor(clrLine)), nLineWidth);
                if (pClipRect)
                    graphics.ReleaseClip();
            });
            lock.unlock();
            if (isDrawn)
                BlendBitmap(*m_pDC, rect, bitmap);
            return;
        }
    }
    int corner = std::min(std::min<int>(sizeRound.cx, rect.Width()), std::min<int>(sizeRound.cy, rect.Height()));
    if (corner < 3) {
        CRect rectCut(rect);
        if (!pClipRect || rectCut.IntersectRect(rect, pClipRect))
            DrawRect(rectCut, clrFill, clrLine);
        return;
    }
    for (; nLineWidth > 0 && rect.Width() > 0 && rect.Height() > 0; --nLineWidth) {
        PainterPixels pixels(*m_pDC, rect);
        if (!pixels)
            return;
        DrawRoundPass(pixels, std::min<int>({corner, rect.Width(), rect.Height()}), clrFill, clrLine);
        pixels.Blend(pClipRect);
        rect.DeflateRect(1, 1);
        corner = std::max(corner - 1, 1);
        clrFill = NoColor;
    }
}

void CZynGdiPainter::DrawOpenRoundRect(const CRect& rect, const CSize& sizeRadius, COLORREF clrFill, COLORREF clrLine,
                                       int nParam1, BOOL bParam2, BOOL bParam3)
{
    if (clrFill == NoColor && clrLine == NoColor)
        return;
    SharedGraphics& shared = Shared();
    std::unique_lock lock(shared.lock);
    CZynGraphicsManager* manager = shared.Get();
    if (!manager)
        return;
    CRect rectPicture(rect);
    rectPicture.InflateRect(1, 1);
    CBitmap bitmap;
    bool isDrawn = DrawOffscreen(*manager, rectPicture.Size(), bitmap, [&](CZynGraphicsManager& graphics) {
        bool isRound = sizeRadius.cx || sizeRadius.cy;
        double right = rect.Width() + 1 + (isRound && !bParam2), bottom = rect.Height() + 1 + (isRound && bParam3);
        auto brush = [](COLORREF clr) { return clr == NoColor ? CZynBrush() : CZynBrush(CZynColor(clr)); };
        graphics.DrawOpenRoundedRect(1, right, 1, bottom, CZynSize(sizeRadius.cx, sizeRadius.cy), brush(clrLine),
                                     brush(clrFill), 1, nParam1, bParam2, bParam3);
    });
    lock.unlock();
    if (isDrawn)
        BlendBitmap(*m_pDC, rectPicture, bitmap);
}

HBITMAP CZynGdiPainter::CreateRoundImage(HBITMAP hBitmap)
{
    BITMAP record{};
    if (!hBitmap || !::GetObjectW(hBitmap, sizeof(record), &record))
        return nullptr;
    SharedGraphics& shared = Shared();
    std::lock_guard lock(shared.lock);
    CZynGraphicsManager* manager = shared.Get();
    if (!manager)
        return nullptr;
    int side = std::min(record.bmWidth, record.bmHeight);
    CBitmap bitmap;
    DrawOffscreen(*manager, CSize(side, side), bitmap, [&](CZynGraphicsManager& graphics) {
        CZynSize size(side, side);
        graphics.SetClipEllipse(CZynEllipse(CZynRect(0, side, 0, side)));
        graphics.DrawImage(CZynImage(hBitmap), CZynPoint(0, 0), size, 1, 1, CZynRect(CZynPoint(0, 0), size));
        graphics.ReleaseClip();
    });
    return HBITMAP(bitmap.Detach());
}

void CZynGdiPainter::ReleaseSharedGraphics()
{
    SharedGraphics& shared = Shared();
    std::lock_guard lock(shared.lock);
    shared.manager.reset();
}

// --- Small marks

void CZynGdiPainter::DrawCheckMark(const CRect& rect, COLORREF clr, int nWidth)
{
    CPoint ptBottom((rect.left + rect.right) / 2, rect.bottom);
    if (!m_bAlphaCorrect) {
        LOGBRUSH brush{BS_SOLID, clr, 0};
        CPen pen(PS_GEOMETRIC | PS_ENDCAP_FLAT, nWidth, &brush);
        CZynPenSelector selector(*m_pDC, &pen);
        POINT points[]{{rect.left, (rect.top + rect.bottom) / 2}, ptBottom, {rect.right, rect.top}};
        m_pDC->Polyline(points, 3);
        return;
    }
    for (int i = 0; i < nWidth; ++i) {
        CRect r = rect + CPoint(i, i);
        int middle = (r.left + r.right) / 2;
        DrawLineAlpha(r.left + i, (r.top + r.bottom) / 2 - i, middle + i - 1, r.bottom - i - 1, clr);
        DrawLineAlpha(middle, r.bottom, r.right, r.top, clr);
    }
}

BOOL CZynGdiPainter::DrawEdge(CRect& rectGiven, UINT nEdge, UINT nFlags, BOOL bAlpha, COLORREF clrHighlight,
                              COLORREF clrShadow, COLORREF clrLight, COLORREF clrDarkShadow)
{
    constexpr COLORREF Default = 0xFF000000;
    const CZynSystemInfo& info = SystemInfo();
    if (clrHighlight == Default)
        clrHighlight = info.m_clrBarHilite;
    if (clrShadow == Default)
        clrShadow = info.m_clrBarShadow;
    if (clrLight == Default)
        clrLight = info.m_clrBarLight;
    if (clrDarkShadow == Default)
        clrDarkShadow = info.m_clrBarDkShadow;
    if (nFlags & BF_DIAGONAL || !(nEdge & (BDR_OUTER | BDR_INNER)))
        return FALSE;

    // Smooth lines include their last point.
    auto line = [&](int x1, int y1, int x2, int y2, COLORREF clr) {
        DrawLine(x1, y1, bAlpha && x2 > x1 ? x2 - 1 : x2, bAlpha && y2 > y1 ? y2 - 1 : y2, clr, PS_SOLID, bAlpha);
    };
    CRect rect(rectGiven);
    auto frame = [&](COLORREF clrTopLeft, COLORREF clrBottomRight) {
        if (nFlags & BF_RIGHT) {
            line(rect.right - 1, rect.top, rect.right - 1, rect.bottom, clrBottomRight);
            --rect.right;
        }
        if (nFlags & BF_BOTTOM) {
            --rect.bottom;
            line(rect.left, rect.bottom, rect.right, rect.bottom, clrBottomRight);
        }
        if (nFlags & BF_LEFT) {
            line(rect.left, rect.top, rect.left, rect.bottom, clrTopLeft);
            ++rect.left;
        }
        if (nFlags & BF_TOP) {
            line(rect.left, rect.top, rect.right, rect.top, clrTopLeft);
            ++rect.top;
        }
    };
    if (nEdge & BDR_RAISEDOUTER)
        frame(clrLight, clrDarkShadow);
    else if (nEdge & BDR_SUNKENOUTER)
        frame(clrShadow, clrHighlight);
    if (nEdge & BDR_RAISEDINNER)
        frame(clrHighlight, clrShadow);
    else if (nEdge & BDR_SUNKENINNER)
        frame(clrDarkShadow, clrLight);
    if (nFlags & BF_ADJUST)
        rectGiven = rect;
    return TRUE;
}

void CZynGdiPainter::DrawGripDots(const CRect& rect, COLORREF clr, int nDots, CWnd* pWndDpi, BOOL bHorz)
{
    if (rect.Width() < 5 || rect.Height() < 5 || clr == NoColor || nDots < 2)
        return;
    if (clr == 0xFF000000)
        clr = SystemInfo().m_clrBarShadow;
    int thickness = bHorz ? rect.Height() : rect.Width();
    int size = std::min(thickness, CZynCommonTools::ScaleByDpi(3, pWndDpi));
    int start = bHorz ? rect.left : rect.top, end = bHorz ? rect.right : rect.bottom, middle = (start + end) / 2;
    int across = (bHorz ? rect.top : rect.left) + (thickness - size + 1) / 2;
    for (int at = middle - nDots * thickness / 2; at <= middle + nDots * thickness / 2; at += thickness) {
        if (at < start)
            continue;
        if (at + size > end)
            break;
        CPoint corner = bHorz ? CPoint(at + size / 2, across) : CPoint(across, at + size / 2);
        DrawEllipse(CRect(corner, CSize(size, size)), clr, NoColor);
    }
}
