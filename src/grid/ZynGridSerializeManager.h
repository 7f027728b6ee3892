#pragma once
// Carries ranges of cells, or whole rows, to the clipboard and to other grids, and back. Inside it a column is the
// position where it is displayed.

#include <functional>
#include <unordered_set>
#include <vector>

#include "core/WeakRef.h"
#include "grid/ZynGridTypes.h"

class CZynBaseAccessibleObject;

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
    BOOL CanRemoveSource() const; // FALSE: more would go than was collected
    BOOL RemoveSource();          // after it was moved elsewhere
    BOOL CheckTarget(int rowOffset, int columnOffset, BOOL confirm);
    void RedrawRanges(CZynGridItemID offset);
    BOOL ComputeOffset(CZynGridItemID source, CZynGridItemID target, CZynGridItemID& offset);

    BOOL RangeToPositions(const CZynGridRange& range, CZynGridRange& positions) const;
    BOOL PositionsToRange(const CZynGridRange& positions, CZynGridRange& range) const;
    BOOL IdToPosition(CZynGridItemID id, CZynGridItemID& position) const;

    // While an archive is read. An object that stands in it twice may only be used once; what isn't used lives on until
    // the end, as later parts may refer to it.
    BOOL IsNew(const CObject* object);
    void Drop(CZynBaseAccessibleObject* object) { m_dropped.push_back(object); }

private:
    struct Entry {
        CZynGridRange m_range; // from the top left corner of all
        std::vector<BYTE> m_data;
    };
    using TargetRows = std::vector<WeakRef<CZynGridRow>>; // by line
    struct PastedItem {
        WeakRef<CZynGridItem> item;
        CZynGridItemID id;
        COleVariant value;
    };
    using PastedItems = std::vector<PastedItem>;

    int StepRow(int place, int count) const;
    CZynGridRange Moved(CZynGridRange range, CZynGridItemID offset) const;
    int GetLastPosition() const;
    int GetLastRow() const;
    std::vector<int> GetCopiedRows(int top, int bottom) const;
    BOOL AddEntry(const CZynGridRange& range, const CZynGridRange& source);
    BOOL WriteCells(CArchive& archive, const CZynGridRange& source) const;
    BOOL WriteRows(CArchive& archive, const CZynGridRange& source) const;
    void UpdateWholeFlags();
    std::vector<CZynGridRow*> GetSourceRows() const;
    BOOL IsUnderSource(const CZynGridRow* row) const;
    BOOL ReadEntries(CArchive& archive);
    BOOL ReadEntry(const Entry& entry, const std::function<BOOL(CArchive& archive)>& read);
    BOOL Put(CZynGridItemID target, CZynGridItemID source, BOOL move, BOOL after, BOOL testOnly);
    TargetRows FindTargetRows(int place) const;
    CZynGridRow* GetTargetRow(const TargetRows& rows, int place, int line) const;
    void FollowTargetRow(const TargetRows& rows, CZynGridItemID& offset) const;
    BOOL PutCells(const Entry& entry, CZynGridItemID offset, const TargetRows& rows,
                  PastedItems* pasted);                          // null: only a test
    CZynGridItem* GetPastedItem(const PastedItem& pasted) const; // null: it has gone since
    BOOL PasteCells(CZynGridItemID target, CZynGridItemID source, BOOL move, BOOL testOnly);
    BOOL SelectBlock(const CZynGridRange& range, DWORD mode); // FALSE: the owner heard of it, and has closed the grid
    BOOL ReadRows(const Entry& entry, int place);
    BOOL PasteRows(CZynGridItemID target, CZynGridItemID source, BOOL move, BOOL after, BOOL testOnly);
    void InsertRow(CZynGridRow* row, CZynGridRow* before);
    void ClearPendingRows();
    BOOL ReadText(CFile* file);
    std::vector<std::vector<CString>> SplitText() const;
    BOOL SetItemText(CZynGridRow* row, int position, const CString& text, BOOL testOnly);
    BOOL PasteText(CZynGridItemID target, BOOL testOnly);

    CZynGridCtrl* m_pGrid;
    int m_nFormat = Cells;
    CZynGridItemID m_origin{0, 0};
    std::vector<Entry> m_entries;
    std::vector<CZynGridRange> m_source; // that were collected last
    CString m_strText;                   // pasted as plain text
    TCHAR m_chSeparator = '\t';
    std::vector<CZynGridRow*> m_pendingRows; // read and not in the grid yet
    BOOL m_bWholeRows = FALSE;
    BOOL m_bWholeColumns = FALSE;
    std::unordered_set<const CObject*> m_read;
    std::vector<CZynBaseAccessibleObject*> m_dropped;
};
