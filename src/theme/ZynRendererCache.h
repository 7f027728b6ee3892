#pragma once
// The states of a skin as they look in one size. Panels and tabs of a ribbon are drawn often in few heights, and what
// is stretched once needs no more stretching upwards.

#include <memory>
#include <vector>

#include "drawing/ZynControlRenderer.h"

class CZynRendererCacheItem
{
public:
    virtual ~CZynRendererCacheItem() = default;

    void Create(CSize size, CZynControlRenderer& renderer);
    int AddImage(HBITMAP bitmap) { return m_Images.AddImage(bitmap, TRUE); }
    void Draw(CDC* dc, int x, int y, int index, BYTE alpha = 255);
    // The outer parts keep their widths, what lies between them fills the rest.
    void DrawStretched(CDC* dc, CRect rect, int left, int right, int index, BYTE alpha = 255);

    CZynImageStrip m_Images;
    BOOL m_bMirrored = FALSE;
};

class CZynRendererCache
{
public:
    virtual ~CZynRendererCache() = default;

    int Find(CSize size) const;                                  // -1: there is none
    int Add(CSize size, CZynControlRenderer& renderer);          // -1: it was there already
    int AddForHeight(int height, CZynControlRenderer& renderer); // as wide as the skin
    CZynRendererCacheItem* GetItem(int index) const;
    void Clear();

private:
    std::vector<std::unique_ptr<CZynRendererCacheItem>> m_items;
    std::vector<CSize> m_sizes; // of the items
};
