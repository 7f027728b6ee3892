#pragma once
// Carries ranges of cells, or whole rows, to the clipboard and to other grids, and back. Inside it a column is the
// position where it is displayed.

#include <vector>

#include "grid/ZynGridTypes.h"

class CZynGridSerializeManager : public CObject
{
public:
    enum Format { WholeRows = 1, Cells = 2 };

    explicit CZynGridSerializeManager(CZynGridCtrl* grid);
    ~CZynGridSerializeManager() override;

    virtual BOOL SetFormat(UINT flags);
    virtual UINT GetClipboardFormat();
    virtual CString GetClipboardFormatName();
    virtual BOOL ReadFromFile(CFile* file, UINT format, TCHAR separator);
    virtual BOOL GetBoundingRange(CZynGridRange& range, CZynGridItemID offset);
    virtual BOOL GetEntryRange(int entry, CZynGridRange& range);

    int GetFormat() const { return m_nFormat; }
    BOOL IsEmpty() const { return m_entries.empty(); }
    void Clear();
    BOOL PrepareCopy(); // of what is selected
    BOOL WriteToFile(CFile* file);

    // Can... only try, and change nothing.
    BOOL CanDropAt(int row, int column, int sourceRow, int sourceColumn, BOOL move, BOOL after);
    BOOL DropAt(int row, int column, int sourceRow, int sourceColumn, BOOL move, BOOL after);
    BOOL CanPasteAt(int row, int column, BOOL move);
    BOOL PasteAt(int row, int column, BOOL move);
    BOOL ClearSourceRanges(BOOL confirm);
    BOOL CheckTarget(int rowOffset, int columnOffset, BOOL confirm);
    void RedrawRanges(CZynGridItemID offset);
    BOOL ComputeOffset(CZynGridItemID source, CZynGridItemID target, CZynGridItemID& offset);

    BOOL RangeToPositions(const CZynGridRange& range, CZynGridRange& positions) const;
    BOOL PositionsToRange(const CZynGridRange& positions, CZynGridRange& range) const;
    BOOL IdToPosition(CZynGridItemID id, CZynGridItemID& position) const;

protected:
    struct Entry {
        CZynGridRange m_range; // from the top left corner of all
        std::vector<BYTE> m_data;
    };

    CZynGridCtrl* m_pGrid;
    int m_nFormat = Cells;
    CZynGridItemID m_origin{0, 0};
    std::vector<Entry> m_entries;
    CString m_strText; // pasted as plain text
    TCHAR m_chSeparator = '\t';
    std::vector<CZynGridRow*> m_pendingRows; // read and not in the grid yet
    BOOL m_bWholeRows = FALSE;
    BOOL m_bWholeColumns = FALSE;
};
