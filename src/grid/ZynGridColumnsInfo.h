#pragma once
// The columns of a grid: what each is, their order on the screen, widths, sorting and grouping, and the look of their
// headers. A column is named by its index; its position is where it is displayed among the visible ones.

#include <memory>
#include <vector>

#include "core/ZynBaseAccessibleObject.h"
#include "grid/ZynGridTypes.h"

class CZynGridCtrl;

class CZynGridColumnInfo : public CObject
{
public:
    ~CZynGridColumnInfo() override;

    BOOL m_bUseWidth = TRUE; // FALSE: as wide as its widest item, unless the width is fixed
    int m_nWidth = 0;        // at 100 percent
    CString m_strName;
    BOOL m_bHideName = FALSE; // only the image
    int m_nScrollAlign = 0;   // what is shown of a column too wide for the view: 0 left, 1 right, 2 centre
    int m_nAlign = HDF_LEFT;
    BOOL m_bVisible = TRUE;
    int m_nImage = -1;
    BOOL m_bFixedWidth = FALSE;
    BOOL m_bWrapText = FALSE;      // in several lines
    BOOL m_bTruncated = FALSE;     // when the header was last drawn
    int m_nActualWidth = 0;        // of columns that fill the grid
    int m_nSortState = 0;          // 1 ascending, -1 descending
    int m_nPosition = -1;          // where it is displayed; -1: hidden
    CWnd* m_pFilterEdit = nullptr; // owned
    CZynGridCtrl* m_pGrid = nullptr;
    CZynBaseAccessibleObject* m_pAccHeader = nullptr; // both owned, made when a screen reader asks
    CZynBaseAccessibleObject* m_pAccFilter = nullptr;
};

class CZynGridColumnsInfo : public CObject
{
public:
    CZynGridColumnsInfo();
    ~CZynGridColumnsInfo() override;

    void SetOwnerGrid(CZynGridCtrl* grid) { m_pGrid = grid; }
    CZynGridCtrl* GetOwnerGrid() const { return m_pGrid; }

    // --- Columns
    int InsertColumn(int position, LPCTSTR name, int width, int image = -1, BOOL hideName = FALSE); // its index, or -1
    void DeleteAllColumns();
    int GetColumnCount(BOOL visibleOnly = FALSE) const;
    int FindColumn(const CZynGridColumnInfo* column) const;
    CZynGridColumnInfo* GetColumn(int column) const; // null for a bad index
    LPCTSTR GetColumnName(int column) const;         // null for a bad index
    void SetColumnName(int column, LPCTSTR name);
    BOOL GetColumnTextHidden(int column) const;
    int GetColumnScrollAlign(int column) const;
    int GetColumnAlign(int column) const;
    void SetColumnAlign(int column, int align);
    BOOL GetColumnTextWrap(int column) const;
    void SetColumnTextWrap(int column, BOOL wrap);
    BOOL GetColumnTextTruncated(int column) const;
    BOOL SetColumnTextTruncated(int column, BOOL truncated);
    int GetColumnImage(int column) const;
    void SetColumnImage(int column, int image);
    BOOL IsColumnVisible(int column) const;
    BOOL IsColumnFixedWidth(int column) const; // TRUE for a bad index
    void SetColumnFixedWidth(int column, BOOL fixed);
    BOOL CanStretchColumn(int column) const { return !IsColumnFixedWidth(column); }
    BOOL SetColumnFilterEdit(int column, CWnd* edit);
    CWnd* GetColumnFilterEdit(int column) const;

    // --- The order on the screen
    int GetColumnIterationCount() const { return int(m_shown.size()); }
    int GetNextColumn(int& position) const; // -1 at the end
    int GetColumnPosition(int column) const;
    int GetColumnAtPosition(int position) const;
    int GetFirstVisibleColumn() const { return GetColumnAtPosition(0); }
    int GetLastVisibleColumn() const { return GetColumnAtPosition(GetColumnCount(TRUE) - 1); }
    int GetColumnsOrder(int* columns, int count = -1) const;
    int GetColumnsOrder(CArray<int, int>& columns) const;
    virtual BOOL ChangeColumnOrder(int newPosition, int column);
    BOOL SetColumnVisible(int column, BOOL show);
    BOOL IsFrozenColumn(int column) const;
    void UpdateFrozenColumnsWidth();

    // --- Sorting and grouping; the grid does both
    int GetColumnSortState(int column) const; // 1 ascending, -1 descending, 0 neither
    void SetSortColumn(int column, BOOL ascending, BOOL add);
    BOOL RemoveSortColumn(int column);
    void RemoveSorting();
    int GetSortColumn() const; // -1 as well when several may be sorted
    int GetSortColumnCount() const { return m_nSorted; }
    int GetSortAndGroupColumns(int* columns, int count = -1) const; // grouped ones first
    int GetGroupColumnCount() const { return int(m_groupColumns.size()); }
    BOOL IsGroupColumn(int column) const { return GetGroupColumnPos(column) >= 0; }
    int GetGroupColumn(int position) const;
    int GetGroupColumnPos(int column) const;
    int InsertGroupColumn(int position, int column);
    BOOL RemoveGroupColumn(int column);

    // --- Widths
    int GetColumnWidth(int column) const; // as it is displayed; 0: hidden
    BOOL SetColumnWidth(int column, int width);
    int CalcColumnWidth(int column, int& width, BOOL& bestFit, BOOL scale) const;
    int GetColumnMinWidth(int column) const;
    BOOL ResizeColumn(int column, int width); // by the user
    BOOL ClampColumnWidth(int column, int& width) const;
    BOOL GetColumnResizeLimits(int column, int& minimum, int& maximum) const;
    void EnableAutoSize(BOOL enable) { m_bAutoSize = enable; }
    void RecalcColumnsWidth(int totalWidth, int startColumn = -1);
    BOOL EnsureFirstColumnMinWidth();
    int GetTotalWidth() const { return m_nTotalWidth; }
    int GetFrozenWidth() const { return m_nFrozenWidth; }

    // --- The header
    void GetColumnRect(int column, CRect& rect) const; // the column count: what is left behind the last one
    int HitTestColumn(CPoint point, BOOL dividerOnly, int delta, int* area = nullptr) const;
    void SetCheckBoxState(int state);
    int GetCheckBoxState() const { return m_nCheckBoxState; }
    void SetHighlightColumn(int column, int buttonColumn = -1);
    int GetHighlightColumn() const { return m_nHighlighted; }
    int GetHighlightButtonColumn() const { return m_nHighlightedButton; }
    virtual void DrawColumn(CDC* dc, int column, CRect rect, int textMargin, int arrowMargin, BOOL printing = FALSE,
                            BOOL noSortArrow = FALSE, BOOL inGroupBox = FALSE);
    virtual void PrintColumn(CDC* dc, int column, CRect rect, CRect clipRect);
    virtual void GetColumnTooltip(int column, CString& text, CString& description);
    virtual CZynBaseAccessibleObject* GetAccessibleObject();
    virtual void OnColumnsChanged();

    // Hosts may set these before the next layout.
    BOOL m_bCheckBox = FALSE; // in the header of the first column
    BOOL m_bAutoSize = FALSE; // columns fill the grid
    BOOL m_bScale = TRUE;     // and grow with its scale
    BOOL m_bMultipleSort = FALSE;
    int m_nFrozenCount = -1; // of the first positions; below 1: none
    BOOL m_bDrawingDragImage = FALSE;

private:
    friend class CZynGridCtrl; // keeps the lists over runs of the program

    void DrawColumnImage(CDC* dc, const CZynGridColumnInfo& info, CRect& rect, int textMargin, BOOL inGroupBox);
    void UpdateShown();
    int GetWidthBefore(int position) const; // of the columns that are displayed before it

    std::vector<std::unique_ptr<CZynGridColumnInfo>> m_columns;
    std::vector<int> m_shown; // the visible columns as they are displayed
    BOOL m_bOwnOrder = FALSE; // else by index
    std::vector<int> m_groupColumns;
    std::vector<int> m_sortPriority; // as restored
    int m_nSorted = 0;
    int m_nCheckBoxState = 0;
    int m_nTotalWidth = 0;
    int m_nFrozenWidth = 0;
    int m_nHighlighted = -1;
    int m_nHighlightedButton = -1;
    CZynGridCtrl* m_pGrid = nullptr;
    CZynBaseAccessibleObject* m_pAccHeader = nullptr; // owned
};

// Records of header cells for hosts that keep their own. The grid's header needs none.
class CZynHeaderItem : public CObject
{
    DECLARE_DYNCREATE(CZynHeaderItem)

public:
    CString m_strText;
    int m_nIndex = -1;
    CRect m_rect = CRect(0, 0, 0, 0);
    int m_nData[7] = {5, 5, 0, 0, 0, 0, 0};
    int m_nExtra[2] = {0, 0};
};

class CZynMergedHeaderItem : public CZynHeaderItem
{
    DECLARE_DYNCREATE(CZynMergedHeaderItem)

public:
    CArray<int, int> m_first;
    CArray<int, int> m_second;
};
