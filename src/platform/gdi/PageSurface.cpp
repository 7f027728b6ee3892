/*
 * Lets code that writes pixels draw on paper that takes fills and pictures. Pixels land in a
 * buffer that is otherwise kept at zero; Changed then finds what was drawn in an area, sends it to
 * the current paper and wipes it, so nothing is sent twice. Code that can talk to the paper
 * directly uses the same paper object, or a turned one for mirrored contexts. Between pages a
 * paper that ignores everything stands in.
 */
#include "platform/gdi/PageSurface.h"

#include <algorithm>
#include <vector>

namespace platform
{

namespace
{

// Where it can't draw yet: between two pages, and for those who only measure.
class NoPaper final : public host::Paper
{
    void Fill(std::span<const RECT>, std::uint32_t, host::PaperBlend, Clip) override {}
    void FillFigures(std::span<const host::PaperFigure>, bool, std::uint32_t, Clip, double) override {}
    void Stroke(std::span<const host::PaperFigure>, const host::PaperPen&, std::uint32_t, Clip, double) override {}
    void Draw(const host::PaperPicture&, const RECT&, host::PaperBlend, Clip) override {}
    void Draw(const host::PaperText&, std::uint32_t, Clip) override {}
};

// Turns over what a mirrored device context draws. Text doesn't come this way: it is laid out from the left.
class PaperFromRight final : public host::Paper
{
public:
    // Keeps only a reference, so the paper must outlive this object. The edge is the sum of a
    // point's old and new x.
    PaperFromRight(host::Paper& paper, int edge) : m_paper(paper), m_edge(edge) {}

    void Fill(std::span<const RECT> rects, std::uint32_t color, host::PaperBlend blend, Clip clip) override
    {
        // The turned lists are temporaries that vanish when the call returns, so the paper beneath
        // has to use or copy them before then.
        m_paper.Fill(Turned(rects), color, blend, Turned(clip));
    }
    void FillFigures(std::span<const host::PaperFigure> figures, bool winding, std::uint32_t color, Clip clip,
                     double opacity) override
    {
        m_paper.FillFigures(Turned(figures), winding, color, Turned(clip), opacity);
    }
    void Stroke(std::span<const host::PaperFigure> figures, const host::PaperPen& pen, std::uint32_t color, Clip clip,
                double opacity) override
    {
        m_paper.Stroke(Turned(figures), pen, color, Turned(clip), opacity);
    }
    void Draw(const host::PaperPicture& picture, const RECT& to, host::PaperBlend blend, Clip clip) override
    {
        host::PaperPicture turned = picture;
        // Turning the rectangle only moves the picture; its content must be flipped too. One that
        // was mirrored already comes out the right way round.
        turned.mirrorX = !turned.mirrorX;
        m_paper.Draw(turned, Turned(to), blend, Turned(clip));
    }
    void Draw(const host::PaperText& text, std::uint32_t color, Clip clip) override { m_paper.Draw(text, color, clip); }

private:
    // Left and right change places, so the result keeps left below right. With an edge of 100, a
    // rectangle from 10 to 30 becomes one from 70 to 90.
    RECT Turned(const RECT& rect) const { return {m_edge - rect.right, rect.top, m_edge - rect.left, rect.bottom}; }
    std::vector<RECT> Turned(std::span<const RECT> rects) const
    {
        std::vector<RECT> turned;
        for (const RECT& rect : rects)
            turned.push_back(Turned(rect));
        return turned;
    }
    std::vector<host::PaperFigure> Turned(std::span<const host::PaperFigure> figures) const
    {
        // Works on a full copy, points included, because the caller may use its figures again.
        std::vector<host::PaperFigure> turned(figures.begin(), figures.end());
        for (host::PaperFigure& figure : turned)
            for (host::PaperPoint& point : figure.points)
                point.x = m_edge - point.x;
        return turned;
    }

    host::Paper& m_paper;
    int m_edge;
};

// Each pixel is the mean of four. A last odd row or column is left out.
std::vector<std::uint32_t> Halved(const host::PaperPicture& picture)
{
    std::vector<std::uint32_t> result(size_t(picture.width / 2) * size_t(picture.height / 2));
    std::uint32_t* to = result.data();
    for (int y = 0; y + 1 < picture.height; y += 2) {
        const std::uint32_t *upper = picture.pixels + y * picture.stride, *lower = upper + picture.stride;
        for (int x = 0; x + 1 < picture.width; x += 2) {
            // Two channels are added at once, each with 16 bits of room. Four values of 255 and
            // the 2 for rounding make 1022, so no sum runs into its neighbour. 255, 255, 0 and 0
            // give 512 / 4 = 128.
            constexpr std::uint32_t even = 0x00FF00FF;
            std::uint32_t low = 0x00020002, high = 0x00020002;
            for (std::uint32_t pixel : {upper[x], upper[x + 1], lower[x], lower[x + 1]}) {
                low += pixel & even;
                high += pixel >> 8 & even;
            }
            *to++ = (low >> 2 & even) | (high >> 2 & even) << 8;
        }
    }
    return result;
}

}

// At least one pixel each way, even for an empty size. If there are no bits, width and height stay
// 0, and Changed then clips every area to nothing.
PageSurface::PageSurface(SIZE size) : m_pixels(size_t(std::max<LONG>(size.cx, 1)) * size_t(std::max<LONG>(size.cy, 1)))
{
    bits = m_pixels.Bits();
    width = bits ? std::max<LONG>(size.cx, 1) : 0;
    height = bits ? std::max<LONG>(size.cy, 1) : 0;
    stride = width;
    hasAlpha = true;
    // Plain drawing gets full alpha, so even black differs from 0, the mark of a pixel that nobody
    // has touched.
    plainAlpha = 0xFF000000;
    SetPaper(std::make_shared<NoPaper>());
}

void PageSurface::SetPaper(std::shared_ptr<host::Paper> newPaper)
{
    // The owner and the plain pointer must change together, or `paper` would point to a paper that
    // is gone.
    m_paper = std::move(newPaper);
    paper = m_paper.get();
}

host::Paper* PageSurface::TurnedPaper(int edge)
{
    // Replaces the turned paper of the call before, so an earlier pointer is no longer valid. The
    // new one refers to the present paper and has to be fetched again after SetPaper.
    m_turned = std::make_unique<PaperFromRight>(*m_paper, edge);
    return m_turned.get();
}

void PageSurface::Changed(const RECT& wanted)
{
    RECT area{std::max<LONG>(wanted.left, 0), std::max<LONG>(wanted.top, 0), std::min<LONG>(wanted.right, width),
              std::min<LONG>(wanted.bottom, height)};
    // Only the width is tested here. An area without height passes through the loops of Move
    // untouched and ends at its test for an empty result.
    if (area.left >= area.right)
        return;
    Move(area);
}

void PageSurface::Move(const RECT& area)
{
    // Starts inside out, so the first drawn pixel sets all four sides. If none is found, left
    // stays at or beyond right and nothing is sent.
    RECT drawn{area.right, area.bottom, area.left, area.top};
    for (LONG y = area.top; y < area.bottom; ++y) {
        const std::uint32_t *first = Row(y) + area.left, *last = Row(y) + area.right;
        const std::uint32_t* left = std::find_if(first, last, [](std::uint32_t pixel) { return pixel != 0; });
        if (left == last)
            continue;
        // The row has at least one drawn pixel, so this stops there at the latest. `last` ends up
        // one past the final drawn pixel.
        while (!last[-1])
            --last;
        drawn.left = std::min(drawn.left, LONG(left - Row(y)));
        drawn.right = std::max(drawn.right, LONG(last - Row(y)));
        drawn.top = std::min(drawn.top, y);
        drawn.bottom = y + 1;
    }
    if (drawn.left >= drawn.right)
        return;
    // One opaque colour over the whole rectangle can go out as a fill, which is far smaller than a
    // picture. A single untouched pixel inside it is 0 and rules this out.
    const std::uint32_t color = Row(drawn.top)[drawn.left];
    bool isPlain = color >> 24 == 255;
    for (LONG y = drawn.top; isPlain && y < drawn.bottom; ++y)
        isPlain =
            std::all_of(Row(y) + drawn.left, Row(y) + drawn.right, [&](std::uint32_t pixel) { return pixel == color; });
    if (isPlain) {
        paper->Fill({&drawn, 1}, color & 0xFFFFFF, host::PaperBlend::Over, {});
    } else {
        host::PaperPicture picture;
        // Points straight into the surface, so the pixels may be wiped only after the paper has
        // drawn them.
        picture.pixels = Row(drawn.top) + drawn.left;
        picture.stride = stride;
        picture.width = drawn.right - drawn.left;
        picture.height = drawn.bottom - drawn.top;
        picture.alpha = host::PaperPicture::Premultiplied;
        picture.smooth = false;
        // A page in the printer's own pixels takes over a hundred megabytes and is no better to look at.
        constexpr std::int64_t enough = 1 << 20;
        // Declared outside the branch, because the picture points into it until Draw has returned.
        std::vector<std::uint32_t> half;
        // Counted in 64 bits, as a large page could overflow an int. 1000 by 1000 pixels are sent
        // as they are; 1200 by 1000 go out as 600 by 500.
        if (std::int64_t(picture.width) * picture.height > enough) {
            half = Halved(picture);
            picture.width /= 2;
            picture.height /= 2;
            picture.pixels = half.data();
            picture.stride = picture.width;
            picture.smooth = true;
        }
        // The target is still the full rectangle, so a halved picture is stretched back to its
        // proper size.
        paper->Draw(picture, drawn, host::PaperBlend::Over, {});
    }
    // Back to zero, or the next call for this area would send the same pixels again.
    for (LONG y = drawn.top; y < drawn.bottom; ++y)
        std::fill(Row(y) + drawn.left, Row(y) + drawn.right, 0);
}

}
