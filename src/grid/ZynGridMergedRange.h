#pragma once
// Cells that are shown as one. Every item of the block holds a reference; the one at the top left has value and text.
// The block goes with its items wherever their rows are moved.

#include <set>

#include "grid/ZynGridTypes.h"

class CZynGridMergedRange : public CObject
{
public:
    using List = std::set<CZynGridMergedRange*>;

    explicit CZynGridMergedRange(BOOL autoDelete, List* list = nullptr);
    ~CZynGridMergedRange() override;

    int AddRef() { return ++m_nReferences; }
    int Release(); // what is left; with the last one the object goes

    void SetRange(const CZynGridRange& range) { m_range = range; }
    const CZynGridRange& GetRange() const { return m_range; } // row numbers of the last layout
    CRect& GetRect() { return m_rect; }
    void ResetRect() { m_rect.SetRectEmpty(); }
    CZynGridItemID GetTopLeft() const { return {m_range.m_nTop, m_range.m_nLeft}; }

    // Items join and leave by SetMerged.
    void AddItem(CZynGridItem* item);
    void RemoveItem(CZynGridItem* item);
    CZynGridItem* GetMainItem() const { return m_pMainItem; }

    // FALSE while sorting, or another order of columns, has parted the block; each cell then shows its own value.
    BOOL IsShown() const { return m_bShown; }

    // The member that stands for the block in this pass: the first one that is seen.
    CZynGridItemID GetPainter() const { return m_painter; }
    void MarkPainted(const CRect& itemRect, CZynGridItemID id);
    void ResetPainted() { m_bClaimed = FALSE; }
    BOOL IsClaimed() const { return m_bClaimed; }

private:
    friend class CZynGridCtrl;

    CRect m_rect = CRect(0, 0, 0, 0);
    CZynGridRange m_range;
    CZynGridItemID m_painter;
    BOOL m_bClaimed = FALSE;
    BOOL m_bShown = TRUE;
    int m_nReferences = 1; // the maker's
    BOOL m_bAutoDelete;
    List* m_pList;                  // of the grid
    std::set<CZynGridItem*> m_left; // the members in the first column, one for each row
    std::vector<int> m_columns;     // as they were displayed
    CZynGridItem* m_pMainItem = nullptr;
    unsigned m_nPlacement = 0; // of the rectangle
};
