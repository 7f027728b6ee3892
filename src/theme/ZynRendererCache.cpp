/*
 * Draws the states of a control renderer once at a given size into 32-bit bitmaps, and paints from
 * these afterwards. The cache keeps sizes and items in two lists that share their indexes. Add
 * returns such an index, Find looks it up by size, and GetItem turns it into the item to draw
 * with.
 */
#include "theme/ZynRendererCache.h"

#include <algorithm>

#include "drawing/BitmapRecord.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"

void CZynRendererCacheItem::Create(CSize size, CZynControlRenderer& renderer)
{
    m_Images.Clear();
    m_Images.EnableRTLMirror(FALSE);
    const int height = renderer.m_Params.rectImage.Height();
    int states = renderer.m_Images.GetCount();
    // An image well 80 high with pictures of 20 holds 4 states.
    if (states == 1 && height > 0) // they stand one below the other
        states = DescribeBitmap(renderer.m_Images.m_hbmImageWell).bmHeight / height;
    if (states < 1 || size.cx < 1 || size.cy < 1)
        return;
    m_Images.m_sizeImage = size;
    m_bMirrored = renderer.m_bMirror;
    // The renderer is turned for the drawing and turned again after the loop, so a failed bitmap
    // must break out of the loop and not return.
    if (m_bMirrored)
        renderer.Mirror();
    for (int state = 0; state < states; ++state) {
        CZynBitmapRef image(CZynGdiPainter::CreateDIB32(size));
        if (!image)
            break;
        {
            // The scope ends the device context before the bitmap is passed on, as GDI can't
            // select a bitmap into two at once.
            CZynBitmapDC dc(image);
            renderer.Draw(&dc, CRect(CPoint(0, 0), size), UINT(state));
        }
        AddImage(image);
    }
    if (m_bMirrored) {
        renderer.Mirror();
        m_Images.Mirror();
    }
}

void CZynRendererCacheItem::Draw(CDC* dc, int x, int y, int index, BYTE alpha)
{
    m_Images.DrawEx(dc, CRect(CPoint(x, y), m_Images.m_sizeImage), index, CZynImageStrip::AlignNear,
                    CZynImageStrip::AlignNear, CRect(0, 0, 0, 0), alpha);
}

void CZynRendererCacheItem::DrawStretched(CDC* dc, CRect rect, int left, int right, int index, BYTE alpha)
{
    using enum CZynImageStrip::Align;
    const int width = m_Images.m_sizeImage.cx, height = m_Images.m_sizeImage.cy;
    const auto part = [&](int from, int to) {
        // In a mirrored strip 30 wide, the part from 0 to 5 is found at 25 to 30.
        return m_bMirrored ? CRect(width - to, 0, width - from, height) : CRect(from, 0, to, height);
    };
    if (left > 0)
        m_Images.DrawEx(dc, rect, index, AlignNear, AlignStretch, part(0, left), alpha);
    if (right > 0)
        m_Images.DrawEx(dc, rect, index, AlignFar, AlignStretch, part(width - right, width), alpha);
    // The edges keep their width; only the middle is stretched across, and it is left out when
    // source or target has no width.
    rect.DeflateRect(left, 0, right, 0);
    if (width - left - right >= 1 && rect.Width() > 0)
        m_Images.DrawEx(dc, rect, index, AlignStretch, AlignStretch, part(left, width - right), alpha);
}

int CZynRendererCache::Find(CSize size) const
{
    const auto found = std::ranges::find(m_sizes, size);
    return found == m_sizes.end() ? -1 : int(found - m_sizes.begin());
}

int CZynRendererCache::Add(CSize size, CZynControlRenderer& renderer)
{
    // A size already there gives -1, not its index; Find tells that.
    if (Find(size) >= 0)
        return -1;
    m_items.push_back(std::make_unique<CZynRendererCacheItem>());
    m_sizes.push_back(size);
    m_items.back()->Create(size, renderer);
    return int(m_items.size()) - 1;
}

int CZynRendererCache::AddForHeight(int height, CZynControlRenderer& renderer)
{
    return Add(CSize(renderer.m_Params.rectImage.Width(), height), renderer);
}

// The cache owns the item. Its address survives further additions, but not Clear.
CZynRendererCacheItem* CZynRendererCache::GetItem(int index) const
{
    return index >= 0 && size_t(index) < m_items.size() ? m_items[size_t(index)].get() : nullptr;
}

void CZynRendererCache::Clear()
{
    // Both lists must be emptied together, or sizes would point to the wrong items.
    m_items.clear();
    m_sizes.clear();
}
