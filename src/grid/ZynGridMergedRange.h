#pragma once
// Cells that are shown as one. Every item of the block holds a reference; the one at the top left has value and text.

#include <vector>

#include "grid/ZynGridTypes.h"

class CZynGridMergedRange : public CObject
{
public:
    explicit CZynGridMergedRange(BOOL autoDelete) : m_bAutoDelete(autoDelete) {}

    int AddRef() { return ++m_nReferences; }
    int Release(); // what is left; with the last one the object goes

    void SetRange(const CZynGridRange& range) { m_range = range; }
    const CZynGridRange& GetRange() const { return m_range; } // row numbers of the last layout
    CRect& GetRect() { return m_rect; }
    void ResetRect() { m_rect.SetRectEmpty(); }
    CZynGridItemID GetTopLeft() const { return {m_range.m_nTop, m_range.m_nLeft}; }

    // The member that stands for the block in this layout: the first one that is seen.
    CZynGridItemID GetPainter() const { return m_painter; }
    void MarkPainted(const CRect& itemRect, CZynGridItemID id);
    void ResetPainted() { m_bClaimed = FALSE; }
    BOOL IsClaimed() const { return m_bClaimed; }

    // The block keeps its items themselves, so that it goes with its rows wherever they are moved.
    CZynGridItem* m_pMainItem = nullptr;
    std::vector<CZynGridItem*> m_items;

private:
    CRect m_rect = CRect(0, 0, 0, 0);
    CZynGridRange m_range;
    CZynGridItemID m_painter;
    BOOL m_bClaimed = FALSE;
    BOOL m_bEverClaimed = TRUE;
    int m_nReferences = 1; // the maker's
    BOOL m_bAutoDelete;
};
