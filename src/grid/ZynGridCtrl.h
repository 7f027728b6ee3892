#pragma once
// A table: typed cells in rows under a header of columns. Rows may stand in a tree or in groups, be sorted and
// filtered; cells are edited in place, merged, selected in ranges, copied, dragged, printed. With millions of rows the
// grid asks for those that are seen.
//
// A row has an index, the number that the last layout gave it, and a place in the list, which is right at any time.
// Points and rectangles are in client coordinates. One layout (AdjustLayout) finds the place of everything; drawing,
// mouse and keyboard only read it.

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <unordered_set>
#include <vector>

#include "controls/ZynDateTimeCtrl.h"
#include "controls/ZynInplaceToolTipCtrl.h"
#include "controls/ZynScrollBar.h"
#include "controls/ZynSplitBoxHelper.h"
#include "core/InterruptedTyping.h"
#include "core/SecondClick.h"
#include "core/ZynAnimationController.h"
#include "core/ZynDropTarget.h"
#include "core/ZynValueScope.h"
#include "core/ZynWnd.h"
#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"
#include "grid/ZynGridColors.h"
#include "grid/ZynGridColumnsInfo.h"
#include "grid/ZynGridItem.h"
#include "grid/ZynGridRow.h"
#include "grid/ZynGridRowCache.h"
#include "grid/ZynGridRowLayout.h"
#include "grid/ZynGridRowList.h"
#include "grid/ZynGridSelection.h"
#include "grid/ZynGridTypes.h"

class CZynGridClearFiltersButton;
class CZynGridColumnChooser;
class CZynGridDropArrowsWnd;
class CZynGridFilterParamsProvider;
class CZynGridFindDialog;
class CZynGridHeaderDragWnd;
class CZynGridMergedRange;
class CZynGridSerializeManager;
struct CPrintInfo;
struct CZynGridFilterOptions;
struct CZynGridFilterParams;

// Switches for the host; they count from the next use on.
struct CZynGridSwitches {
    BOOL m_bSelectAllMarker = TRUE;
    BOOL m_bTrimText = TRUE; // single lines without leading blanks
    BOOL m_bWheelZoom = TRUE;
    BOOL m_bEditOnFirstClick = TRUE;
    BOOL m_bExpandOnDblClick = TRUE;
    BOOL m_bSelectionBorder = TRUE;
    BOOL m_bHighlightSelHeaders = TRUE;
    BOOL m_bCurrentRowPointer = TRUE;
    BOOL m_bGridLines = TRUE;
    BOOL m_bItemGridLines = TRUE; // around each cell; FALSE: across the grid
    BOOL m_bExpandButtons = TRUE;
    BOOL m_bSortRows = TRUE;
    BOOL m_bWaitCursor = TRUE;
    BOOL m_bClearOnEmptyClick = TRUE;
    BOOL m_bCheckClickSelects = TRUE;
    BOOL m_bResizeFromRows = TRUE;
    BOOL m_bInplaceToolTips = TRUE;
    BOOL m_bRowsFitImages = TRUE;
    BOOL m_bButtonFitsRow = TRUE;
    BOOL m_bFilterIcon = TRUE; // of the filter bar, in the row header's cell

    BOOL m_bReadOnly = FALSE;
    BOOL m_bSingleSelection = FALSE;
    BOOL m_bToggleOnCtrlClick = FALSE;
    BOOL m_bDragSelection = FALSE; // sub-rows arrive beside their row
    BOOL m_bDragSelectionBorder = FALSE;
    BOOL m_bBestFitOnDblClick = FALSE;
    BOOL m_bLiveColumnResize = FALSE;
    BOOL m_bTrackHotRow = FALSE;
    BOOL m_bTrackLinks = FALSE;
    BOOL m_bTextSpill = FALSE; // into empty cells beside it
    BOOL m_bFocusRect = FALSE;
    BOOL m_bRowHeaderText = FALSE;
    BOOL m_bTreeLines = FALSE;
    BOOL m_bFixedGroupRows = FALSE; // stay when the columns scroll
    BOOL m_bMarkSortedColumn = FALSE;
    BOOL m_bExtendedAccessibility = FALSE;
    BOOL m_bTextAsAccName = FALSE;
    BOOL m_bGrayWhenDisabled = FALSE;
    BOOL m_bCheckAnywhere = FALSE;
    BOOL m_bClearResetsItem = TRUE; // with its type, colours and options; FALSE: only the value

    int m_nWheelLineLimit = 50; // more lines than that are one jump
    int m_nVertStep = 1;        // below 1: the wheel's
    int m_nHorzStep = 1;
    int m_nDividerTolerance = 2;
    int m_nCurrentRowGlyph = 45;   // of CZynGlyphImages; -1: a triangle
    int m_nCheckSelectionMode = 0; // a click on a check item: 0 alone, 1 sets the selected ones, else toggles them
    UINT m_nCopyFlags = ZynGridExportTextColor | ZynGridExportBackColor;
    UINT m_nTextFlags = ZynGridExportHeader;
    CString m_strTextSeparator = u";";
    CString m_strTrue = u"True"; // pasted texts are compared with it, also for check boxes
    CString m_strFalse = u"False";
    std::vector<int> m_exportSkip; // columns that stay out
};

// What the grid's own functions set.
struct CZynGridSettings {
    BOOL m_bHeader = TRUE;
    UINT m_nHeaderFlags = ZynGridHeaderDefault;
    BOOL m_bRowHeader = FALSE;
    UINT m_nRowHeaderFlags = UINT(-2);
    int m_nRowHeaderWidth = 0;
    BOOL m_bVertScrollBar = TRUE;
    BOOL m_bHorzScrollBar = TRUE;
    BOOL m_bKeepHorzRoom = FALSE;
    int m_nFrozenRows = 0;
    BOOL m_bRowCheckBoxes = FALSE;
    BOOL m_bWholeRowSelection = FALSE;
    int m_nTreeColumn = -1;
    int m_nCustomRowHeight = 0;
    int m_nCustomLargeRowHeight = 0;
    int m_nTopBand = 0; // free room above and below the rows, for derived grids
    int m_nBottomBand = 0;
    int m_nExpandBoxStyle = 0;
    int m_nThemedLook = 2; // 0 no, 1 yes, 2 as the theme says
    BOOL m_bSelItemTint = FALSE;
    double m_dSelItemTint = 0.2;
    BOOL m_bRowsToolTip = FALSE;
    BOOL m_bNoRowAreaFill = FALSE;
    BOOL m_bSystemBackground = FALSE; // beside the scroll bars; FALSE in dialogs
    CString m_strEmpty;
};

class CZynGridCtrl : public CZynWnd, public CZynDropHandler, public CZynGridSwitches, protected CZynGridSettings
{
    DECLARE_DYNAMIC(CZynGridCtrl)

public:
    CZynGridCtrl();
    ~CZynGridCtrl() override;

    // --- Window, options, fonts (ZynGridCtrl.cpp)
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);
    virtual void Init(); // every option to its default
    virtual void InitControl();
    virtual void LoadImages();
    virtual void CleanUp();
    void EnableHeader(BOOL enable, UINT flags = UINT(-1)); // ZynGridHeaderFlag
    BOOL IsHeaderEnabled() const { return m_bHeader; }
    UINT GetHeaderFlags() const { return m_nHeaderFlags; }
    void EnableRowHeader(BOOL enable, UINT flags = UINT(-1), int width = -1); // ZynGridRowHeaderFlag
    BOOL IsRowHeaderEnabled() const { return m_bRowHeader; }
    UINT GetRowHeaderFlags() const { return m_nRowHeaderFlags; }
    void SetRowHeaderWidth(int width, BOOL redraw = TRUE); // 0: 30, scaled
    virtual int GetRowHeaderWidth();
    void SetCustomRowHeights(int height, int largeHeight); // of groups; 0: by the font
    void EnableScrollBars(BOOL vert, BOOL horz, BOOL keepHorzRoom = FALSE);
    CZynSplitBoxHelper& GetSplitBoxes() { return m_splitBoxes; } // of a splitter that the grid stands in
    void FreezeColumns(int count);                               // display positions; 0: none
    void FreezeRows(int count);
    int GetFrozenRowCount() const { return m_nFrozenRows; }
    void EnableRowCheckBoxes(BOOL enable);
    BOOL HasRowCheckBoxes() const { return m_bRowCheckBoxes; }
    void EnableHeaderCheckBox(BOOL enable);
    void EnableWholeRowSelection(BOOL enable);
    BOOL IsWholeRowSelection() const { return m_bWholeRowSelection; }
    void SetTreeColumn(int column);        // -1: the first visible one
    int GetTreeColumn() const;             // never -1 while there is a visible column
    void SetImageList(CImageList* images); // not owned; null: the grid's strip
    CImageList* GetImageList() const { return m_pImages; }
    CZynImageStrip& GetImages() { return m_images; } // of the items
    CZynImageStrip& GetHeaderImages() { return m_headerImages; }
    void SetStateImageList(CImageList* images, BOOL firstIsEmpty = FALSE, BOOL lastIsMixed = FALSE);
    BOOL HasStateImages() const { return m_pStateImages != nullptr; }
    void SetEmptyText(LPCTSTR text);
    void SetSelItemTint(BOOL enable, double ratio = 0.2); // selected items keep their own colour, tinted
    void EnableRowsToolTip(BOOL enable);
    enum ExpandBoxStyle { TreeExpandBox, ThemeExpandBox, TriangleExpandBox };
    void SetExpandBoxStyle(int style, BOOL redraw = TRUE);
    virtual int GetExpandBoxStyle() { return m_nExpandBoxStyle; }
    virtual BOOL IsThemedLook();
    virtual BOOL IsTreeLike() const { return FALSE; }
    BOOL IsVisualManagerStyle() const { return m_bVisualManagerStyle; }
    BOOL HasGridFocus() const { return m_bFocused; }
    BOOL IsGrayed() const { return IsDisabledLook(); }
    BOOL IsDisabledLook() const;

    void SetScale(double scale, BOOL notify = TRUE, int anchorX = 0, int anchorY = 0);
    void SetScaleRange(double min, double max); // before SetScale, or Ctrl with the wheel; not stored
    double GetScale() const { return m_dScale; }
    virtual void OnScaleChanged(double oldScale);
    virtual double GetHeaderImageScale();
    virtual double GetImageScale();
    CSize GetHeaderImageSize();
    CSize GetImageSize();
    CSize GetStateImageSize();

    virtual void RebuildFonts();
    virtual void RebuildScaledFonts();
    virtual void ReleaseFonts();
    virtual HFONT SelectGridFont(CDC* dc); // the one before
    HFONT SelectBoldFont(CDC* dc);
    HFONT GetGridFont(); // scaled
    HFONT GetBoldFont(BOOL scaled = TRUE);
    HFONT GetSecondFont(BOOL scaled = TRUE); // links
    HFONT GetSecondBoldFont(BOOL scaled = TRUE);
    virtual void CalcEditHeight();
    virtual int GetTextMargin() { return 3; } // at 96 DPI, like the next two
    virtual int GetTextVertMargin() { return 2; }
    virtual int GetImageMargin() { return 3; }
    int GetScaledTextMarginX();
    int GetScaledTextMarginY();
    int GetScaledImageMargin();
    int GetScaledSpacing();
    int GetTextHeight() const { return m_nTextHeight; } // of one line
    int ScaleByDpi(int value) const;

    // --- What the owner is told (ZynGridCtrlNotify.cpp). It is the window's owner, else its parent
    CWnd* GetNotifyWnd() const;
    LRESULT SendToOwner(UINT message, WPARAM wParam, LPARAM lParam);
    virtual void OnItemChanged(CZynGridItem* item, int rowIndex, int column);
    virtual void OnBeginInplaceEdit(CZynGridItem* item, int rowIndex, int column);
    virtual void OnEndInplaceEdit(CZynGridItem* item, int rowIndex, int column); // posts
    virtual BOOL OnBeginDrag(CPoint point);
    virtual void OnColumnClick(int column);
    virtual BOOL OnRowCheckBoxClick(CZynGridRow* row);
    virtual BOOL OnHeaderCheckBoxClick(int column);
    virtual void OnHeaderChanged();
    virtual void OnHideColumnChooser();
    virtual void OnItemCommandClick(CZynGridItem* item, int rowIndex, int column, int index);
    virtual void OnItemLinkClick(CZynGridItem* item, int link, const CString& text, const CString& target);
    int GetNextCheckState(int state) const;

    // --- Layout (ZynGridCtrlLayout.cpp). The context of the rectangle operations is null on the screen
    virtual void AdjustLayout(); // derived grids may lay out later
    virtual void SetRowHeight(); // from the font
    virtual void RepositionRows();
    virtual void OffsetRows(int dx, int dy);
    virtual CRect GetGroupByBoxRect(CDC* dc, const CRect& clientRect);
    virtual CRect GetHeaderRect(CDC* dc, const CRect& clientRect);
    virtual CRect GetFilterBarRect(CDC* dc, const CRect& clientRect);
    virtual CRect GetRowHeaderRect(CDC* dc, const CRect& clientRect);
    virtual CRect GetSelectAllRect(CDC* dc, const CRect& clientRect);
    virtual CRect GetFrozenRowsRect(CDC* dc, const CRect& clientRect);
    virtual CRect GetRowsRect(CDC* dc, const CRect& clientRect);
    CRect GetTopBandRect() const;
    CRect GetBottomBandRect() const;
    virtual int GetRowPointerWidth();
    virtual int GetLevelOffset() { return GetBaseRowHeight(); }
    virtual int GetHierarchyOffset(); // of grouped columns
    virtual int GetExpandBoxWidth();
    virtual int GetBaseRowHeight() const;
    virtual int GetBaseRowHeightEx() const { return GetBaseRowHeight(); }
    virtual BOOL IsScrollBarBesideHeader();
    virtual int GetFirstColumnExtraWidth(int column);
    int GetRowIndent(CZynGridRow* row);
    int GetShownColumnWidth(int column); // with that; on the page while printing
    // How much wider than set a column is shown: the one with the tree, for group levels and the row's pointer.
    int GetLeftOffset(int column)
    {
        return column == GetTreeColumn() ? GetHierarchyOffset() + GetRowPointerWidth() : 0;
    }
    int GetRowStateAreaWidth();
    int GetButtonWidth() const { return m_nButtonWidth; } // of buttons in cells
    int GetRowHeight() const;                             // of one line; while printing, on the page
    int GetLargeRowHeight() const;                        // of groups
    int GetFrozenColumnCount() const;
    int GetFrozenAreaRight() const; // 0: no column is frozen
    BOOL IsRangeVisible(const CZynGridRange& range) const;
    // As the last layout has them
    const CRect& GetHeaderArea() const { return m_areas.header; }
    const CRect& GetFilterBarArea() const { return m_areas.filterBar; }
    const CRect& GetRowHeaderArea() const { return m_areas.rowHeader; }
    const CRect& GetSelectAllArea() const { return m_areas.selectAll; }
    const CRect& GetRowsArea() const { return m_areas.rows; }
    const CRect& GetFrozenRowsArea() const { return m_areas.frozenRows; }
    int GetGroupByBoxHeight() const { return m_areas.groupByHeight; }

    // --- Scrolling (ZynGridCtrlScroll.cpp)
    virtual void EnsureVisible(CZynGridRow* row, BOOL expandParents = FALSE);
    void EnsureColumnVisible(int column, CZynGridItem* item = nullptr); // -1: the first one
    BOOL EnsureHorzVisible(int column, int left, int right, CZynGridItem* item);
    void ScrollToRow(int rowIndex);
    BOOL SetVScrollPos(LONGLONG position); // as far as there is something to see; TRUE: it moved
    BOOL SetHScrollPos(int position);
    void UpdateScrollBars();
    LONGLONG GetVScrollPos() const { return m_scroll.vertPos; } // both in pixels
    int GetHScrollPos() const { return m_scroll.horzPos; }
    virtual LONGLONG GetTotalRowsHeight();
    LONGLONG GetExtraRowsHeight(); // of rows that aren't as high as their kind
    int GetWheelScrollLines(int direction);
    BOOL AutoScroll(CPoint point); // a line towards the edge that the point is near
    virtual void OnVScrollPosChanged(LONGLONG position, LONGLONG previous) {}
    virtual void OnHScrollPosChanged(int position, int previous) {}
    virtual void OnVScrollDone(LONGLONG position, LONGLONG previous) {}
    virtual void OnHScrollDone(int position, int previous) {}
    BOOL OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize) override;
    BOOL OnGestureZoom(const CPoint& center, double zoomFactor) override;

    // --- Columns (ZynGridCtrlColumns.cpp)
    virtual CZynGridColumnsInfo* GetColumnsInfo() { return &m_columns; }
    const CZynGridColumnsInfo& GetColumnsInfo() const { return m_columns; }
    int InsertColumn(int position, LPCTSTR caption, int width, int image = -1, BOOL hideCaption = FALSE);
    virtual void DeleteAllColumns();
    int GetColumnCount(BOOL visibleOnly = FALSE) const { return m_columns.GetColumnCount(visibleOnly); }
    int GetColumnWidth(int column) const { return m_columns.GetColumnWidth(column); }
    BOOL SetColumnWidth(int column, int width);
    CString GetColumnName(int column) const { return m_columns.GetColumnName(column); }
    BOOL GetColumnTextHidden(int column) const { return m_columns.GetColumnTextHidden(column); }
    int GetColumnScrollAlign(int column) const { return m_columns.GetColumnScrollAlign(column); }
    void EnableColumnAutoSize(BOOL enable);
    virtual int GetColumnMinWidth(int column);
    virtual int CalcColumnBestWidth(int column, BOOL header = TRUE, BOOL items = TRUE);
    virtual void BestFitColumn(int column);
    virtual BOOL ResizeColumn(int column, int width);
    virtual void OnColumnWidthChanged(int column, int width) {}
    virtual void GetColumnToolTip(int column, CString& text, CString& description);
    virtual void GetHeaderToolTip(int column, CString& text, CString& description);

    // Dragging columns, the group-by box (ZynGridCtrlColumnDrag.cpp)
    virtual BOOL BeginColumnDrag(int column, CRect rect, BOOL fromGroupBox, BOOL fromChooser);
    virtual BOOL MoveColumnDrag(CPoint screenPoint);
    virtual BOOL EndColumnDrag(CPoint point, BOOL drop);
    void ShowDropArrows(CPoint screenPoint);
    int GetDraggedColumn() const { return m_columnDrag.column; }
    virtual int HitTestGroupByBox(CPoint point, CRect* rect = nullptr);
    virtual int GetGroupByInsertPos(CPoint point, CPoint* arrowPoint = nullptr);
    virtual BOOL CanMoveColumn(int newPosition, int oldPosition) { return TRUE; }
    virtual BOOL CanRemoveColumnByDrag(int column) { return (m_nHeaderFlags & ZynGridHeaderRemove) != 0; }
    virtual BOOL CanHideColumnInChooser(int column) { return TRUE; }
    virtual BOOL CanShowInColumnChooser(int column) { return TRUE; }
    virtual BOOL CanHideGroupedColumn(int column) { return FALSE; }
    virtual BOOL CanGroupByColumn(int column) { return TRUE; }

    virtual void ShowColumnChooser(BOOL show, BOOL themed = TRUE, BOOL resizable = FALSE);
    void SetColumnChooserEmptyText(LPCTSTR text); // in place of "(no fields available)"
    BOOL IsColumnChooserVisible() const;
    void UpdateColumnChooser();

    // Kept over runs of the program (ZynGridCtrlState.cpp)
    virtual CString GetRegistryKey(LPCTSTR profileName, int index);
    virtual BOOL LoadState(LPCTSTR profileName, int index);
    virtual BOOL SaveState(LPCTSTR profileName, int index);

    // --- Rows (ZynGridCtrlRows.cpp). With recalcLayout one layout follows, however many rows come
    int AddRow(CZynGridRow* row, BOOL recalcLayout = TRUE); // owned from here on
    int AddCaptionRow(LPCTSTR caption, BOOL recalcLayout = TRUE);
    int InsertRowBefore(int position, CZynGridRow* row, BOOL recalcLayout = TRUE); // outside: at the head
    int InsertRowAfter(int position, CZynGridRow* row, BOOL recalcLayout = TRUE);  // outside: at the end
    int InsertRowAt(int position, CZynGridRow* row, BOOL recalcLayout);
    int RemoveRow(int position, BOOL recalcLayout = TRUE); // and those under it: how many
    BOOL RemoveRow(CZynGridRow* row, BOOL recalcLayout = TRUE);
    int RemoveRows(const std::vector<CZynGridRow*>& rows, BOOL recalcLayout = TRUE);
    virtual void RemoveAll();
    CZynGridRow* MoveRow(CZynGridRow* row, int offset, BOOL keepParent); // counts sub-rows, too; the object there now
    virtual CZynGridRow* CloneRow(CZynGridRow* source);
    virtual int CloneSubRows(CZynGridRow* source, CZynGridRow* target);
    virtual void ReleaseRow(CZynGridRow* row);
    virtual CZynGridRow* NewRow();
    virtual CZynGridRow* CreateRow(int columns);
    virtual CZynGridRow* CreateMultiLineRow(int lines);
    virtual CZynGridRow* CreateCaptionRow(LPCTSTR caption);       // a group with one disabled item
    virtual CZynGridRow* CreateCaptionRowObject(LPCTSTR caption); // one text, no items
    virtual CZynGridItem* CreateItem(int row, int column);
    void SetColumnItemClass(int column, CRuntimeClass* itemClass); // null: the default
    void SetDefaultItemClass(CRuntimeClass* itemClass) { m_pDefaultItemClass = itemClass; }
    virtual BOOL CanDoItemOperation(int rowIndex, int column, const CRuntimeClass* itemClass) { return TRUE; }
    virtual BOOL CanDoItemOperation(int rowIndex, int column, CZynGridItem* item) { return TRUE; }
    virtual void OnLoadSubItems(CZynGridRow* row) {} // expands for the first time
    virtual void ExpandRow(CZynGridRow* row, BOOL expand);
    virtual BOOL HasExpandButtons() const { return m_bExpandButtons; }
    virtual BOOL HasExpandBox(CZynGridRow* row) { return TRUE; }
    int CalcCombinedCheckState(const std::vector<CZynGridRow*>& rows, BOOL allowMixed) const;

    // Looking rows up
    CZynGridRow* GetRow(int rowIndex);                // as the last layout numbered it; null: there is none
    CZynGridRow* GetRowAt(int place) const;           // in the list in use
    int GetRowPosition(const CZynGridRow* row) const; // its place there now; -1
    int GetRowCount(BOOL includeAutoGroups = FALSE) const;
    BOOL IsGridEmpty() const;
    int GetDisplayRowCount(BOOL visibleOnly = FALSE) const;
    int CountRowsBetween(int from, int to, BOOL visibleOnly) const;
    int GetGroupRowCount(BOOL visibleOnly) const;
    int CountGroupRowsBetween(int from, int to, BOOL visibleOnly) const;
    int StepVisibleRows(int place, int count, BOOL forward) const;
    int GetFullyVisibleRows(int& first, int& last, int start);
    int GetNextVisibleRow(int rowIndex, BOOL forward = TRUE) const;
    BOOL IsRowShown(CZynGridRow* row) const;
    CZynGridRow* FindRowByData(DWORD_PTR data, BOOL searchSubRows = TRUE) const;
    const CZynGridRowList& GetRowListInUse() const;
    const CZynGridRowLayout& GetRowLayout() const { return m_layout; }
    CRect GetRowRect(const CZynGridRow* row) const; // empty: it isn't shown
    CRect GetRowRectAt(int place) const;

    // --- Sorting and groups (ZynGridCtrlSort.cpp, ZynGridCtrlGroups.cpp)
    virtual void SetSortColumn(int column, BOOL ascending = TRUE, BOOL add = FALSE);
    virtual void ToggleSortColumn(int column);
    void SetSortColumnNoRedraw(int column, BOOL ascending, BOOL add);
    BOOL RemoveSortColumn(int column);
    BOOL IsMultipleSort() const { return m_columns.m_bMultipleSort; }
    void EnableMultipleSort(BOOL enable);
    virtual BOOL IsSortActive() const { return m_columns.GetSortColumnCount() > 0; }
    virtual int CompareItems(CZynGridItem* item1, CZynGridItem* item2); // below 0: the first comes first
    virtual int CompareRows(CZynGridRow* row1, CZynGridRow* row2, int column);
    virtual int CompareRowsByColumn(CZynGridRow* row1, CZynGridRow* row2, int column, BOOL ascending, BOOL tieByIndex);
    virtual int CompareRowsByHierarchy(CZynGridRow* row1, CZynGridRow* row2);
    virtual void SortRows();
    void SetSortColumns(const int* columns, int count, int groupCount);
    BOOL GetSortColumns(const int*& columns, int& count, int& groupCount) const;
    int SortSubItems(CZynGridRow* parent, ZYNGRIDCOMPAREPROC compare, LPARAM data, BOOL byData); // null: the top level
    int SortSubItemsByColumn(CZynGridRow* parent, int column);

    int InsertGroupByColumn(int position, int column, BOOL keepSelection = TRUE);
    BOOL RemoveGroupByColumn(int column, BOOL keepSelection = TRUE);
    BOOL IsGroupActive() const { return m_columns.GetGroupColumnCount() > 0; }
    void EnableGroupByBox(BOOL enable);
    BOOL IsGroupByBoxEnabled() const { return m_bGroupByBox; }
    CRect GetGroupByBoxArea() const;
    int GetGroupByItemRect(int position, CRect& rect, CDC* dc); // its column; -1
    virtual int CompareGroups(CZynGridRow* row1, CZynGridRow* row2, int column);
    virtual CString GetGroupCaption(int column, CZynGridItem* item);
    virtual int GetRowGroupId(CZynGridRow* row, int column) { return -1; } // -1: rows group by value
    virtual CString GetGroupIdCaption(int id, int column) { return CString(); }
    virtual BOOL GetGroupRowText(CZynGridRow* row, CString& text);
    void DropGroupRows(int mode); // 0: all, 1: puts them aside, 2: those put aside

    // --- What lies where (ZynGridCtrlHitTest.cpp)
    CZynGridRow* HitTest(CPoint point, CZynGridItemID& id, CZynGridItem*& item, int* area = nullptr,
                         BOOL anywhere = FALSE);
    virtual CZynGridRow* HitTestRowHeader(CPoint point, CRect* rect = nullptr);
    virtual BOOL OnHitTestItem(CPoint point, CZynGridItem* item, CRect rect) { return TRUE; }
    virtual BOOL IsPointOutsideRows(CPoint point) { return FALSE; }
    BOOL IsHotRow(const CZynGridRow* row) const;
    CZynGridRow* GetDrawnRow() const { return m_refs.drawnRow; }
    BOOL IsCheckItem(const CZynGridItem* item) const;

    // --- Drawing (ZynGridCtrlDraw.cpp, ...DrawHeader.cpp, ...DrawText.cpp)
    virtual void OnDraw(CDC* dc);
    virtual void OnFillBackground(CDC* dc, CRect rect);
    virtual COLORREF OnFillSelItem(CDC* dc, CRect rect, CZynGridItem* item);
    virtual BOOL OnFillSelItemThemed(CDC* dc, CRect rect, CZynGridItem* item, COLORREF& text) { return FALSE; }
    virtual void OnFillLeftOffset(CDC* dc, CRect rect, CZynGridRow* row, BOOL lines);
    virtual BOOL IsEvenRow(CZynGridItemID id) { return id.m_nRow % 2 == 0; }
    virtual void OnDrawList(CDC* dc);
    virtual BOOL OnDrawRow(CDC* dc, CZynGridRow* row); // FALSE ends the drawing of rows
    virtual void OnDrawGroupByBox(CDC* dc, CRect rect);
    virtual void OnDrawHeader(CDC* dc);
    virtual void OnDrawSortArrow(CDC* dc, CRect rect, BOOL ascending);
    virtual void OnFillHeaderBackground(CDC* dc, CRect rect);
    virtual void OnDrawHeaderItemBorder(CDC* dc, CRect rect, int column);
    virtual COLORREF GetHeaderTextColor(BOOL selected, BOOL inGroupBox, int column);
    virtual void OnFillRowHeaderArea(CDC* dc, CRect rect);
    virtual void OnDrawRowHeaderItem(CDC* dc, CZynGridRow* row);
    virtual void OnDrawSelectAllBox(CDC* dc);
    virtual BOOL OnDrawRowPointerImage(CDC* dc, CZynGridRow* row, CRect rect);
    virtual void OnDrawRowHeaderText(CDC* dc, CRect rect, CZynGridRow* row, BOOL selected);
    virtual void OnDrawTreeLines(CDC* dc, CZynGridRow* row, CRect rect);
    virtual void OnDrawFilterBar(CDC* dc);
    virtual void OnFillTopBand(CDC* dc);
    virtual void OnFillBottomBand(CDC* dc);
    virtual void OnDrawSelectionBorder(CDC* dc);
    virtual void OnDrawFreezeLines(CDC* dc);
    virtual void OnDrawColumnDropMarker(CDC* dc);
    virtual void OnDrawColumnDragFrame(CDC* dc);
    virtual void OnDrawCheckBox(CDC* dc, CRect& rect, int state, BOOL highlighted, BOOL pressed, BOOL enabled,
                                int horzAlign, UINT vertAlign); // the rectangle becomes the box's
    virtual void OnDrawExpandBox(const CZynGridExpandBox& box);
    virtual BOOL OnDrawClearFiltersButton(CDC* dc, CRect rect) { return FALSE; }
    virtual void OnDrawHeaderItem(CDC* dc, CRect rect, int column);
    virtual void OnDrawHeaderItemText(CDC* dc, CRect rect, int column);
    virtual void OnDrawHeaderPart(CDC* dc, const CZynGridHeaderPart& part);
    virtual void OnFillHeaderPart(CDC* dc, const CZynGridHeaderPart& part);
    virtual void GetHeaderPartMargins(CRect& outer, CRect& inner, const CZynGridHeaderPart& part);
    virtual void OnDrawBorder(CDC* dc, CRect rect);
    virtual CString GetRowHeaderText(int rowIndex);
    virtual BOOL DoDrawText(CDC* dc, const CString& text, CRect rect, UINT format, const CRect* clipRect = nullptr,
                            BOOL calcOnly = FALSE); // TRUE: it didn't fit
    virtual BOOL DrawItemText(CDC* dc, CZynGridItem* item, const CString& text, CRect rect, UINT format,
                              const CRect* clipRect = nullptr);
    BOOL DrawStripImage(CDC* dc, CRect& rect, CZynImageStrip* images, int image, int horzAlign, int vertAlign,
                        double zoom);
    CSize FitSizeToRect(CSize size, const CRect& rect, BOOL square = FALSE);
    const CZynGridColorData* GetColumnDataBarColors(int column) const;        // null: the theme's
    void SetColumnDataBarColors(int column, const CZynGridColorData& colors); // -1: all others
    CZynImageStrip* GetColumnIconStrip(int column, BOOL* reversed = nullptr, BOOL* atRight = nullptr);
    void SetColumnIconStrip(int column, std::unique_ptr<CZynImageStrip> icons, BOOL reversed = FALSE,
                            BOOL atRight = FALSE); // -1: all others
    virtual CString GetItemText(CZynGridItem* item);
    virtual BOOL ShowsAsLink(const CZynGridItem* item) const { return item->HasLinkLook(); }
    virtual void OnItemLabel(CZynGridItem* item, CString& label) {}
    virtual int OnItemImage(CZynGridItem* item, BOOL selected) { return -1; }
    virtual int GetDefaultItemAlign() const { return HDF_LEFT; }

    // --- Colours (ZynGridCtrlColors.cpp)
    const CZynGridColors& GetColorTheme() const { return m_colors; }
    virtual void SetColorTheme(const CZynGridColors& colors, BOOL redraw = TRUE, BOOL flag = FALSE);
    virtual void SetVisualManagerColorTheme(BOOL use, BOOL redraw = TRUE, BOOL follow = TRUE, BOOL scrollBars = TRUE);
    virtual void OnColorThemeChanged();
    virtual void InitColors();
    virtual void ReleaseColors();
    virtual COLORREF GetBackgroundColor();
    COLORREF GetTextColor() const; // never -1
    COLORREF SetTextColor(COLORREF color, BOOL redraw = TRUE);
    COLORREF GetGroupTextColor(BOOL selected);
    COLORREF GetRowHeaderTextColor();
    COLORREF GetEvenRowColor() const { return m_clrEvenRow; }
    COLORREF GetLineColor() const; // of trees; 0xFF000000: the theme's
    COLORREF SetLineColor(COLORREF color, BOOL redraw = TRUE);
    void EnableAutoHideScrollBars(BOOL enable);
    void UpdateCurrentItemLook();
    void UpdateFindDialogLook();

    // --- Merged cells (ZynGridCtrlMerge.cpp)
    CZynGridItem* MergeRange(const CZynGridRange& range, BOOL redraw = TRUE); // the one at the top left
    BOOL UnmergeRange(const CZynGridRange& range, BOOL redraw = TRUE);
    BOOL ExtendRangeToMergedCells(CZynGridRange& range);
    CZynGridMergedRange* GetMergedRangeOfItem(int rowIndex, int column, CZynGridItem* item, CZynGridRange& range);
    virtual BOOL OnBeforeMerge(const CZynGridRange& range, BOOL merge) { return TRUE; }
    virtual void OnAfterMerge(const CZynGridRange& range, BOOL merge) {}
    virtual void OnDrawMergedItems(CDC* dc);
    void QueueMergedItem(CZynGridItem* item); // to be drawn above the rows
    void UpdateMergedRanges();                // after a layout
    BOOL AreBlocksShown() const { return !IsSortActive() && !IsGroupActive(); }

    // --- Selection (ZynGridCtrlSelection.cpp)
    virtual BOOL SetCurSel(CZynGridItemID id, DWORD flags = 0, BOOL redraw = TRUE); // FALSE: nothing has changed
    BOOL SetCurSel(int rowIndex, int column, DWORD flags, BOOL redraw = TRUE)
    {
        return SetCurSel(CZynGridItemID(rowIndex, column), flags, redraw);
    }
    CZynGridItemID GetCurSelItemID() const { return m_selection.GetActive(); }
    CZynGridItemID GetLastSelItemID() const { return m_selection.GetLast(); }
    CZynGridRow* GetCurSel(CZynGridItemID& id);
    CZynGridRow* GetCurSelRow();
    CZynGridItem* GetCurSelItem(CZynGridRow* row = nullptr);
    int GetCurSelRowIndex() const;
    BOOL IsCurrentRow(const CZynGridRow* row) const;
    void SelectRow(CZynGridRow* row, BOOL redraw = TRUE); // null: nothing
    BOOL SelectRowByIndex(int rowIndex, BOOL redraw = TRUE);
    BOOL SelectColumn(int column, BOOL redraw = TRUE);
    virtual BOOL SelectAll(BOOL redraw = TRUE);
    BOOL SelectAllCells(BOOL redraw = TRUE) { return SelectAll(redraw); }
    CZynGridItem* GetItemByID(CZynGridItemID id);
    BOOL IsValidItemID(CZynGridItemID id) const;
    BOOL IsItemInRange(const CZynGridRange& range, CZynGridItemID id) const;
    BOOL IsItemSelected(CZynGridItemID id) const;
    BOOL IsRowSelected(int rowIndex, BOOL allItems = FALSE) const;
    BOOL IsColumnSelected(int column, BOOL allItems = FALSE) const;
    BOOL IsWholeGridSelected() const;
    BOOL HasFullWidthRange() const;
    void GetSelectedItems(CList<CZynGridItem*, CZynGridItem*>& items);
    int GetSelectedItemCount();
    int GetSelectionRangeCount() const { return int(m_selection.GetRanges().size()); }
    BOOL GetSelectionRange(int number, CZynGridRange& range) const;
    void SelectRange(const CZynGridRange& range, BOOL select, BOOL redraw);
    CRect GetRangeRect(const CZynGridRange& range, BOOL withRowHeader = FALSE);
    void InvalidateRange(const CZynGridRange& range);
    void UnionRange(CZynGridRange& range, const CZynGridRange& other) const;
    BOOL RangeToPositions(const CZynGridRange& range, int& first, int& last) const;
    BOOL ClearRange(const CZynGridRange& range, BOOL redraw, BOOL confirm, BOOL* asked);
    BOOL CheckRangeForReplace(const CZynGridRange& range, BOOL confirm, BOOL* asked, BOOL replacePrompt);
    BOOL NormalizeSelection(); // no row in two ranges
    int RemoveSelectedRows(BOOL redraw = TRUE);
    void SetSelectionAnimationDuration(UINT milliseconds); // 0: none
    LRESULT NotifyRange(CZynGridRangeNotify& notify, UINT code);
    // For every shown row of the range and its items, in the order in which they are displayed. Any may be missing.
    struct RangeWalk {
        virtual void OnBeginRow(CZynGridRow* row) {}
        virtual void OnItem(CZynGridItem* item, CZynGridRow* row, int column) {}
        virtual void OnEndRow(CZynGridRow* row) {}

    protected:
        ~RangeWalk() = default;
    };
    void ForEachItemInRange(CZynGridRange range, RangeWalk& walk);
    void ForEachExportedItem(const CZynGridRange& range, UINT flags, RangeWalk& walk);
    std::vector<int> GetColumnsInRange(const CZynGridRange& range) const; // as they are displayed
    virtual BOOL IsSingleItemSelection() const { return m_bSingleSelection; }
    virtual void OnBeforeSelChange() {}
    virtual void OnBeforeSelectRange(const CZynGridRange& range, BOOL select);
    virtual void OnAfterSelectRange(const CZynGridRange& range, BOOL select);
    virtual void OnSelChangedRows(CZynGridRow* newRow, CZynGridRow* oldRow) {}
    virtual BOOL HitTestSelectionBorder(CPoint point);
    virtual CRect GetSelectionBorderRect();
    virtual BOOL IsSelectionBorderShown() { return m_bSelectionBorder && !m_bWholeRowSelection; }

    // --- Mouse (ZynGridCtrlMouse.cpp)
    virtual void OnHeaderClick(int column, CPoint point, int area);
    virtual void OnHeaderRightClick(int column) {}
    virtual void OnRowHeaderClick(CZynGridRow* row, CPoint point, CRect rect);
    virtual void OnRowHeaderSelect(CZynGridRow* row, CPoint point, CRect rect);
    virtual void OnRowHeaderPlainClick(CZynGridRow* row, CRect rect) {}
    virtual void OnRowHeaderDblClk(CZynGridRow* row, CPoint point, CRect rect);
    virtual BOOL IsHeaderHitExtended() const { return m_bResizeFromRows; }
    virtual void TrackColumnResize(int x); // -1: it has ended
    virtual BOOL StartSelectItems();
    virtual void OnDragSelect(CPoint point);
    virtual void StopSelectItems();
    void DoClickValue(CZynGridItem* item, UINT message, CPoint point, BOOL selChanged, BOOL inButton);
    void ClearHotItem(BOOL redraw);
    BOOL IsInActivePopup();
    BOOL ToggleCheckItems(CZynGridItem* clicked); // with the others that are selected
    virtual void TrackItemToolTip(CPoint point);
    virtual BOOL GetItemToolTip(CZynGridRow* row, CZynGridItemID id, CString& text, CString& description)
    {
        return FALSE;
    }
    virtual BOOL GetRowToolTip(CZynGridRow* row, CString& text, CString& description) { return FALSE; }

    // --- Keyboard (ZynGridCtrlKeyboard.cpp)
    BOOL SelectFirstOrLastColumn(BOOL first, BOOL extend, BOOL redraw = TRUE);
    BOOL SelectFirstOrLastRow(BOOL first, BOOL extend, BOOL redraw = TRUE);
    BOOL MoveSelectionByFlags(DWORD direction);
    virtual CZynGridItem* SelectRowFirstItem(CZynGridRow* row);
    virtual DWORD GetMoveDirection(DWORD endReason);

    // --- Editing (ZynGridCtrlEdit.cpp)
    virtual BOOL EditItem(CZynGridRow* row, LPPOINT point = nullptr);
    virtual BOOL EndEditItem(BOOL accept = TRUE); // TRUE: nothing is being edited any more
    BOOL IsEditing();
    virtual BOOL IsEditEnabled() const { return !m_bReadOnly; }
    virtual BOOL IsEditFirstClick() const { return m_bEditOnFirstClick; }
    virtual void ClickCurItemButton(CPoint point);
    virtual void RepositionInplaceEditor();
    virtual void OnInplaceEditCreated(CZynGridItem* item, CWnd* edit) {}
    virtual BOOL IsNonEditKey(UINT key, UINT repeat, UINT flags);
    virtual BOOL CanBeginEditByKey(UINT key, UINT repeat, UINT flags);
    virtual BOOL IsEndEditKey(UINT key, UINT repeat, UINT flags);
    virtual BOOL OnInplaceEditKeyDown(CZynGridRow* row, MSG* msg);
    virtual BOOL ProcessInPlaceEditKey(UINT key);
    virtual DWORD GetEditSelectionMode(CZynGridItem* item, DWORD reason);
    virtual void SetEditSelection(DWORD mode);
    virtual void ClearItemValue(CZynGridItem* item); // an empty text, to be typed over
    void SetBeginEditReason(DWORD reason, BOOL shift = FALSE, BOOL ctrl = FALSE);
    BOOL SetEndEditReason(DWORD reason, BOOL shift = FALSE, BOOL ctrl = FALSE); // the first one counts
    void ClearBeginEditReason() { m_edit.beginReason = 0; }
    void ClearEndEditReason() { m_edit.endReason = 0; }
    const CRect& GetEditMargins() const { return m_edit.margins; } // left and right of an edit; top: what centres it

    // --- Filters (ZynGridCtrlFilter.cpp, ...FilterMenu.cpp)
    void EnableFilterBar(BOOL enable, LPCTSTR prompt = nullptr, BOOL caseSensitive = FALSE,
                         const CList<int, int>* columns = nullptr, BOOL recalcLayout = TRUE,
                         COLORREF highlightColor = NoColor, COLORREF highlightTextColor = NoColor,
                         const COLORREF* colors = nullptr, BOOL filterSubRows = FALSE, BOOL expandGroups = FALSE);
    BOOL IsFilterBarEnabled() const { return m_bFilterBar; }
    BOOL SetColumnFilterEdit(BOOL show, int column, LPCTSTR prompt);
    virtual CEdit* CreateFilterEdit(int column, LPCTSTR prompt);
    virtual void SetFilterBarText(int column, const CString& text); // filters; the field keeps its text
    CString GetColumnFilterText(int column) const;
    virtual void ClearAllFilters();
    virtual void ApplyFilter(int column = -1);
    virtual void SetFilterBarFocusColumn(int column); // -1: SetFocus leads to the cells
    virtual void MoveFilterBarFocus(BOOL previous);
    void SetFilterBarFocus(int column);
    virtual void OnFilterBarEnter();
    virtual void RepositionFilterBar();
    virtual void UpdateFilterBarFonts();
    virtual void UpdateFilterBarColors();
    virtual BOOL IsRowFilteredOut(CZynGridRow* row);
    virtual BOOL IsRowFilteredByFilterBar(CZynGridRow* row);
    virtual BOOL IsRowRejectedByColumnFilters(CZynGridRow* row);
    virtual BOOL FilterItem(CZynGridItem* item, int column, const CString& filter); // TRUE: it doesn't match
    void MarkFilterMatch(CZynGridItem* item);                                       // again, as its text has changed
    void SetNoMatchText(LPCTSTR text);
    const CZynGridFilterOptions& GetFilterOptions() const { return *m_pFilterOptions; }
    BOOL IsFilterActive() const;
    void EnableFilter(BOOL enable, ZYNGRIDFILTERPROC filter = nullptr, LPARAM lParam = 0);

    void EnableFilterMenu(BOOL enable, UINT menuId = 0, UINT command = 0, BOOL singleColumn = FALSE);
    CZynGridFilterParamsProvider* GetFilterParams(); // null while the menu is off
    virtual CZynGridFilterParamsProvider* CreateFilterParams();
    virtual int GetColumnValues(int column, CStringList& values, BOOL sort, BOOL visibleOnly);
    virtual BOOL HasColumnFilterButton(int column); // for its list of values
    virtual int GetFilterButtonImage(int column, BOOL showSort);
    virtual void OnDrawColumnButton(CDC* dc, CRect rect, int column, BOOL showSort);
    virtual CRect GetColumnButtonRect(CRect cellRect, int column);
    virtual void GetColumnButtonToolTip(int column, CString& text) { text.Empty(); }
    virtual void OnColumnButtonClick(int column, CRect rect);
    BOOL ShowFilterPopupMenu(HMENU menu, UINT command, int column, CZynGridFilterParams* params, CStringList& values,
                             int x, int y, DWORD flags);
    BOOL LoadFilterButtonImages();

    // --- Find (ZynGridCtrlFind.cpp)
    void EnableFindOptions(BOOL themedDialog, BOOL modal, BOOL expandToShow, BOOL rowNames);
    virtual BOOL OpenFindDialog(BOOL findOnly = TRUE);
    virtual void CloseFindDialog();
    virtual BOOL Find(LPCTSTR text, DWORD flags, DWORD options); // FR_
    virtual void GetFindStartText(CString& text) {}
    virtual void OnTextNotFound(LPCTSTR text);
    virtual void OnTextFound(LPCTSTR text, int rowIndex, int column);
    virtual CZynGridFindDialog* CreateFindDialog();
    virtual BOOL IsFindInRowDescriptions() { return FALSE; }
    virtual BOOL SearchItem(CZynGridItemID& found, int startRow, int startColumn, const CZynGridFindParams& params);
    virtual CZynGridItem* FindInRowItems(CZynGridRow* row, int& column, int startColumn,
                                         const CZynGridFindParams& params);
    virtual CZynGridItem* FindInColumn(int column, int& rowIndex, int startRow, const CZynGridFindParams& params);
    virtual BOOL MatchItem(CZynGridItem* item, const CZynGridFindParams& params);
    virtual BOOL MatchRowDescription(CZynGridRow* row, const CZynGridFindParams& params);
    virtual BOOL MatchRowName(CZynGridRow* row, const CZynGridFindParams& params);
    virtual void GetFindParams(DWORD flags, DWORD options, CZynGridFindParams& params);

    // --- Export, clipboard (ZynGridCtrlExport.cpp, ...Clipboard.cpp)
    virtual void ExportRangeToHTML(CString& text, const CZynGridRange& range, UINT flags);
    virtual void ExportToHTML(CString& text, UINT flags);
    virtual void ExportRowToHTML(CZynGridRow* row, CString& text, UINT flags);
    virtual void EscapeHTML(CString& text);
    virtual void ExportToText(CString& text, UINT flags);
    virtual void ExportRangeToText(CString& text, const CZynGridRange& range, UINT flags);
    virtual void QuoteTextField(CString& field, UINT flags);
    virtual CString GetTextSeparator(UINT flags);
    virtual BOOL Cut(UINT flags = UINT(-1));
    virtual BOOL Copy(UINT flags = UINT(-1));
    virtual BOOL Paste();
    virtual BOOL Clear(BOOL confirm = TRUE);
    virtual BOOL DeleteSelectedRows();
    virtual BOOL CanCut();
    virtual BOOL CanCopy();
    virtual BOOL CanPaste();
    virtual BOOL CanClear();
    virtual BOOL CanDoOperation5();
    virtual BOOL IsOperationAllowedOnItem(CZynGridItem* item, int operation); // ZynGridOperation
    virtual BOOL IsOperationAllowed(int operation, BOOL all);
    virtual BOOL ConfirmClear();
    virtual BOOL ConfirmReplace();
    virtual BOOL CanSkipLinkItem(CZynGridItem* item) { return TRUE; } // clearing passes it by
    virtual BOOL CopyHTML();
    virtual BOOL CopyText();
    virtual UINT GetPasteTextFormat(COleDataObject* data);
    BOOL PasteFromDataObject(COleDataObject* data, int row, int column, BOOL redraw);

    // --- Dragging ranges (ZynGridCtrlDrag.cpp)
    virtual BOOL IsDragBeforeSelect() { return TRUE; }
    virtual BOOL ArmSelectionDrag(CPoint point);
    virtual BOOL StartSelectionDrag(CPoint point);
    virtual void CancelSelectionDrag();
    virtual void ClearDropRangeRect();
    virtual int CanDropData(COleDataObject* data, DWORD keyState, CPoint point); // DROPEFFECT_; 0 refuses
    virtual BOOL DropData(COleDataObject* data, DROPEFFECT effect);
    virtual BOOL CreateSerializeManager();
    CZynGridSerializeManager* GetSerializeManager() const
    {
        return m_pSerializeManager.get();
    } // SetFormat: rows, cells
    virtual CZynGridRow* ReadRowFromArchive(CArchive& archive, int rowIndex);
    virtual CZynGridItem* ReadItemFromArchive(CArchive& archive, int rowIndex, int column);
    virtual BOOL PasteItemFromArchive(CArchive& archive, CZynGridRow* row, int column, BOOL testOnly);
    virtual BOOL AppendItemFromArchive(CArchive& archive, CZynGridRow* row, int column);
    DROPEFFECT OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point) override;
    DROPEFFECT OnDragOver(COleDataObject* data, DWORD keyState, CPoint point) override;
    void OnDragLeave() override;
    BOOL OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint point) override;
    DROPEFFECT OnDragScroll(DWORD keyState, CPoint point) override;

    // --- Printing (ZynGridCtrlPrint.cpp)
    BOOL IsPrinting() const { return m_print.dc != nullptr; }
    // Around a print-out: the part of the page that the grid may use, in the printer's units. Null ends it.
    void SetPrintDC(CDC* dc, const CRect& area = CRect(0, 0, 0, 0));
    void SetPrintPage(int number) { m_print.number = number; } // that PrintPage prints, from 0 on
    virtual int BeginPrinting(CPrintInfo* info, int firstRow, int lastRow);
    virtual COLORREF CreatePrintFonts(CDC* dc, CPrintInfo* info);
    virtual void ReleasePrintFonts(CDC* dc, CPrintInfo* info);
    virtual CRect GetPrintPageMetrics(CDC* dc, CPrintInfo* info); // margins
    virtual int PreparePrinting(CDC* dc, CPrintInfo* info);       // how many pages
    virtual void PrintPage(CDC* dc, CPrintInfo* info);
    virtual void PreparePage(CDC* dc, CPrintInfo* info);
    virtual void AdjustPrintTop(CDC* dc, CPrintInfo* info) {}
    virtual void AdjustPrintBottom(CDC* dc, CPrintInfo* info) {}
    virtual int Paginate(CDC* dc, CPrintInfo* info);
    virtual int AddPrintPages(const CZynGridPrintPage& page, CRect rect);
    virtual int GetPrintPageCount() { return int(m_print.pages.size()); }
    virtual CRect GetPrintRowsRect();
    virtual BOOL GetPrintHeaderRect(CDC* dc, CPrintInfo* info, CRect& rect) { return FALSE; }
    virtual BOOL GetPrintFooterRect(CDC* dc, CPrintInfo* info, CRect& rect) { return FALSE; }
    virtual COLORREF InitPrintColors();
    virtual BOOL PrintRow(CDC* dc, CPrintInfo* info, CZynGridRow* row);
    virtual void PrintColumnHeader(CDC* dc, CPrintInfo* info);
    virtual void PrintRowHeader(CDC* dc, CPrintInfo* info, CZynGridRow* row);
    virtual void PrintSelectAllBox(CDC* dc, CPrintInfo* info);
    virtual void PrintRowNumber(CDC* dc, CPrintInfo* info, CZynGridRow* row, CRect rect);
    virtual void PrintRows(CDC* dc, CPrintInfo* info);
    virtual void OnPrintHeaderItem(CDC* dc, int column, CRect rect, CRect clipRect);
    int ToPrinterX(int screenPixels) const;
    int ToPrinterY(int screenPixels) const;

    // --- Virtual mode (ZynGridCtrlVirtual.cpp)
    void EnableVirtualMode(BOOL enable, int rows = 0, ZYNGRIDDISPINFOPROC fillInfo = nullptr, LPARAM lParam = 0);
    BOOL IsVirtualMode() const { return m_virtual.on; }
    void SetVirtualRowCount(int rows);             // fewer of them clear the selection
    virtual CZynGridRow* GetVirtualRow(int index); // good until the next one is asked for
    virtual CZynGridRow* CreateVirtualRow(int index);
    virtual CZynGridRow* CreateVirtualRowObject(const CZynGridDispInfo& info);
    virtual CZynGridItem* CreateVirtualItem(const CZynGridDispInfo& info);
    virtual BOOL SendDispInfo(CZynGridDispInfo& info);

    // --- Screen readers (ZynGridCtrlAccessibility.cpp)
    BOOL OnSetAccData(long child) override;
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accValue(VARIANT child, BSTR* value) override;
    HRESULT get_accDescription(VARIANT child, BSTR* description) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;
    HRESULT get_accDefaultAction(VARIANT child, BSTR* action) override;
    HRESULT accSelect(LONG flags, VARIANT child) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;
    virtual void SetSelectAllAccData(CZynAccessibilityData& data);
    virtual CZynBaseAccessibleObject* GetAccChild(int number, int& kind);
    virtual CZynBaseAccessibleObject* GetAccFilterBar();
    virtual CZynBaseAccessibleObject* GetAccGroupByBox();
    virtual void NotifyAccFocus(CZynGridRow* row, CZynGridItem* item);
    void PlaceInputCaret();

    // --- The colour popup of an item (ZynGridColorItem.cpp)
    virtual void OnColorPopupClosed();
    virtual void OnSelectColor(COLORREF color);
    virtual BOOL OnDrawColorCell(CDC* dc, CRect rect, COLORREF color, BOOL automatic, BOOL state, BOOL inPopup);
    virtual int OnSelectOtherColor(COLORREF initial, COLORREF& color) { return 2; } // as the colour bar's host

    enum ChildId { // and what its commands are called
        EditId = 1,
        VertBarId = 2,
        HorzBarId = 3,
        ClearFiltersId = 101,
        FilterMenuId = 102,
        ComboId = 32766
    };
    enum {
        DatePicked = 0x7100, // posted by the editor of dates, when its list or calendar has closed with one
        TypingGoesOn         // by the grid to itself, once a message is answered that came up in between
    };

protected:
    friend class CZynGridAccFilterBar;
    friend class CZynGridAccPart;
    friend class CZynGridCheckItem;
    friend class CZynGridColorItem;
    friend class CZynGridColumnsInfo;
    friend class CZynGridDateTimeItem;
    friend class CZynGridItem;
    friend class CZynGridRow;
    friend class CZynGridSerializeManager;

    CScrollBar* GetScrollBarCtrl(int bar) const override;
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* msg) override;

    // Where rows may be changed and then laid out once
    void RowsChanged(BOOL recalcLayout);                                     // the list is another one
    static std::vector<CZynGridRow*> GetDescendants(const CZynGridRow& row); // each before those under it
    void UnlinkRows(const std::vector<CZynGridRow*>& rows, const std::unordered_set<const CZynGridRow*>& set);
    int CompareRowsByKey(CZynGridRow* row1, CZynGridRow* row2, int key);
    int CompareRowsByKeys(CZynGridRow* row1, CZynGridRow* row2, int firstKey);
    BOOL DealRowsByValue(std::span<CZynGridRow*> rows, int key);
    BOOL SortRowsByValue(std::span<CZynGridRow*> rows, int key);
    void SortByKeys(std::span<CZynGridRow*> rows, int key);
    void SortSiblings(std::vector<CZynGridRow*>& rows);
    void SortTree(std::vector<CZynGridRow*> siblings, std::vector<CZynGridRow*>& sorted);
    int SortSubItemsBy(CZynGridRow* parent, const std::function<int(CZynGridRow* row1, CZynGridRow* row2)>& compare);
    void RegroupRows(BOOL keepSelection);
    CZynGridRow* MakeGroupRow(CZynGridRow* row, int column);
    static void TakeOverGroup(CZynGridRow& group, CZynGridRow* oldGroup, int levelsBelow);
    void GroupRows(std::vector<CZynGridRow*> rows, std::vector<CZynGridRow*>& sorted);
    void PostLayout(BOOL onlyAreas = FALSE);
    void AdjustAreas(); // a layout for rows that are as they were: the window's size, a column's width
    void UpdateRows();  // which ones, in which order, how high
    void MeasureRows(std::vector<int>& places);
    int CalcRowHeight(CZynGridRow* row);
    int GetShownRowHeaderWidth();
    CRect GetRowsBand(const CRect& clientRect) const;
    void PlaceAreas();
    void PlaceScrollBars(const CRect& clientRect, BOOL vert, BOOL horz);
    void UpdateVisibleRows();
    BOOL LivesAs(HWND hwnd) const;    // after a call that may have ended the grid
    void ForgetRow(CZynGridRow* row); // nothing points to it or its items any more
    void ForgetItem(CZynGridItem* item, CZynGridItem* replacement = nullptr);
    void ItemsMoved() { ++m_nPlacement; }

    void OnFontsChanged();
    void CreateToolTip();
    enum GridTimer { ClickTimer = 1, SelectTimer = 2 };
    enum ToolTipArea { HeaderTool = 1, RowsTool = 2 };
    enum DropGroups { DropAllGroups, PutGroupsAside, DropOldGroups };

    // ZynGridCtrl.cpp
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnShowWindow(BOOL show, UINT status);
    afx_msg void OnSysColorChange();
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg void OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam);
    // ZynGridCtrlLayout.cpp
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg LRESULT OnAdjustLayoutMessage(WPARAM wParam, LPARAM lParam);
    // ZynGridCtrlScroll.cpp
    LONGLONG GetMaxVScrollPos() const { return std::max(m_scroll.vertTotal - m_scroll.vertPage, LONGLONG(0)); }
    int GetMaxHScrollPos() const { return std::max(m_scroll.horzTotal - m_scroll.horzPage, 0); }
    LONGLONG AlignVScrollPos(LONGLONG position) const;
    BOOL IsMouseScrolling() const; // columns or a selection are being dragged
    void ScrollRows(int dx, int dy);
    afx_msg void OnVScroll(UINT code, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnHScroll(UINT code, UINT pos, CScrollBar* scrollBar);
    // ZynGridCtrlFrame.cpp
    void InvalidateSelection();
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* params);
    afx_msg void OnNcPaint();
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg void OnCancelMode();
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* wnd, UINT ctlColor);
    // ZynGridCtrlDraw.cpp
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg LRESULT OnEraseCompactScrollBar(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    // ZynGridCtrlMouse.cpp
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnRButtonDown(UINT flags, CPoint point);
    afx_msg void OnRButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg BOOL OnMouseWheel(UINT flags, short delta, CPoint point);
    afx_msg BOOL OnSetCursor(CWnd* wnd, UINT hitTest, UINT message);
    afx_msg void OnTimer(UINT_PTR id);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnNeedToolTipText(UINT id, NMHDR* notify, LRESULT* result);
    // ZynGridCtrlKeyboard.cpp
    afx_msg void OnKeyDown(UINT key, UINT repeat, UINT flags);
    afx_msg void OnChar(UINT ch, UINT repeat, UINT flags);
    afx_msg UINT OnGetDlgCode();
    // ZynGridCtrlEdit.cpp
    afx_msg void OnComboSelEndOk();
    afx_msg void OnComboCloseUp();
    afx_msg void OnComboKillFocus();
    afx_msg void OnEditKillFocus();
    afx_msg void OnDateTimeKillFocus();
    afx_msg void OnDatePicked();
    afx_msg void OnTypingGoesOn() { GoOnTyping(); }
    // ZynGridCtrlFilter.cpp, ...Find.cpp
    afx_msg void OnClearAllFilters();
    afx_msg void OnFilterMenuCommand();
    afx_msg LRESULT OnFindReplace(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnCloseFindDialog(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPreCloseFindDialog(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    // What points into rows and items. Nothing else keeps such a pointer beyond a call; ForgetRow and ForgetItem clear
    // these.
    struct CellRefs {
        CZynGridRow* currentRow = nullptr;
        CZynGridItem* currentItem = nullptr;
        CZynGridRow* lastRow = nullptr;
        CZynGridRow* previousRow = nullptr; // while the selection changes
        CZynGridItem* lastItem = nullptr;
        CZynGridItem* editedItem = nullptr;
        CZynGridItem* hotLink = nullptr;
        CZynGridItem* hotCommandButton = nullptr;
        CZynGridItem* underMouse = nullptr; // during one change of the selection
        CZynGridItem* toolTip = nullptr;
        CZynGridRow* drawnRow = nullptr;
        std::vector<CZynGridItem*> mergedQueue;
        CZynGridRow* accRow = nullptr;
        CZynGridItem* accItem = nullptr;
    } m_refs;
    // What was selected before new rows or a filter came, and isn't any more: the user's next key means it.
    WeakRef<CZynGridRow> m_pDeselectedRow;
    int m_nDeselectedColumn = -1;
    BOOL m_bDeselectedRemoved = FALSE; // this row took its place: only keys that move or type begin there
    void PutSelectionAside();          // until the next key
    void KeepRowsInView(const std::vector<LONGLONG>& tops, const std::vector<int>& places);
    BOOL FollowRows(CZynGridSelection selection, const std::vector<int>& places); // FALSE: less is selected now
    void SelectAgain();
    void LeaveDeselectedRow(const std::unordered_set<const CZynGridRow*>& going);

    BOOL m_bFocused = FALSE;
    BOOL m_bCreating = FALSE; // WM_CREATE is still to come

    // --- Fonts, images, scale
    double m_dScale = 1;
    double m_dMinScale = 1;
    double m_dMaxScale = 1;
    int m_nDpi = 0; // that everything was measured for
    CFont m_fontScaled, m_fontScaledBold, m_fontBold;
    CFont m_fontScaledSecond, m_fontScaledSecondBold, m_fontSecond, m_fontSecondBold; // underlined
    CImageList* m_pImages = nullptr;
    CImageList* m_pStateImages = nullptr;
    BOOL m_bStateFirstIsEmpty = FALSE;
    BOOL m_bStateLastIsMixed = FALSE;
    CZynImageStrip m_images;                      // of items
    CZynImageStrip m_headerImages;                // of columns
    CZynImageStrip m_icons;                       // the usual icon set
    CZynImageStrip m_filterImages;                // of the header's filter buttons
    CZynImageStrip* m_pOwnFilterImages = nullptr; // a derived grid's

    // --- Layout
    struct GridAreas {
        int groupByHeight = 0;
        BOOL vertBarShown = FALSE;
        BOOL horzBarShown = FALSE;
        CRect header = CRect(0, 0, 0, 0);
        CRect filterBar = CRect(0, 0, 0, 0);
        CRect rowHeader = CRect(0, 0, 0, 0);
        CRect selectAll = CRect(0, 0, 0, 0);
        CRect rows = CRect(0, 0, 0, 0);
        CRect frozenRows = CRect(0, 0, 0, 0);
    } m_areas;
    const GridAreas& GetAreas() const { return IsPrinting() ? m_print.areas : m_areas; }
    int m_nTextHeight = 0;
    int m_nBaseRowHeight = 0;
    int m_nRowHeight = 0;
    int m_nLargeRowHeight = 0;
    int m_nButtonWidth = 0;
    int m_nFirstVisible = -1; // rows that scroll; places in the list in use
    int m_nLastVisible = -1;
    BOOL m_bNothingToShow = FALSE; // a filter hides all rows
    BOOL m_bExpandBoxes = FALSE;   // some row has one beside its items
    BOOL m_bInLayout = FALSE;
    BOOL m_bLayoutPosted = FALSE;
    BOOL m_bOnlyAreasPosted = FALSE;
    BOOL m_bRowsDirty = TRUE;
    BOOL m_bOnlyRowsChanged = FALSE; // they came, went or moved, but are shown as before
    BOOL m_bHeightsDirty = TRUE;     // rows were shown, hidden, or made higher
    BOOL m_bSelChangedInLayout = FALSE;
    unsigned m_nPlacement = 1;  // counts up when items come to stand elsewhere
    unsigned m_nFilterPass = 1; // and when the filters are asked again
    std::vector<int> m_heights; // while rows are measured

    struct ScrollingState {
        LONGLONG vertPos = 0;
        LONGLONG vertTotal = 0;
        int vertPage = 0;
        int horzPos = 0;
        int horzTotal = 0;
        int horzPage = 0;
        LONGLONG unit = 1; // of the vertical bar, whose numbers have 32 bits
        float wheelRest = 0;
        BOOL dragging = FALSE; // a selection that is being dragged scrolls
    } m_scroll;
    CZynScrollBar m_wndVertBar;
    CZynScrollBar m_wndHorzBar;
    CZynSplitBoxHelper m_splitBoxes;

    // --- Rows
    CZynGridRowList m_rows{&CZynGridRow::m_nPlace};           // all that the grid owns, but for automatic groups
    CZynGridRowList m_display{&CZynGridRow::m_nDisplayPlace}; // as they are sorted and grouped
    CZynGridRowLayout m_layout;                               // of the list in use
    std::vector<CZynGridRow*> m_groupRows;                    // made by grouping; owned
    std::vector<CZynGridRow*> m_oldGroupRows;                 // put aside until the next ones are made
    std::map<int, CRuntimeClass*> m_itemClasses;
    CRuntimeClass* m_pDefaultItemClass = nullptr;
    const int* m_pSortColumns = nullptr; // during a sort
    int m_nSortColumns = 0;
    int m_nSortGroups = 0;
    // While rows are grouped: how many groups each has in common with the row before it; -1: they must be compared.
    std::vector<int> m_groupLevels;
    CZynGridRow** m_pGroupedRows = nullptr; // the rows that these stand for
    BOOL m_bGroupByBox = FALSE;
    CZynGridColumnsInfo m_columns;

    // --- Selection
    CZynGridSelection m_selection;
    unsigned m_nSelChanges = 0; // an owner may make the next one while it is told of this one
    CRect m_rectSelBorder = CRect(0, 0, 0, 0);
    CRect m_rectSelBorderVisible = CRect(0, 0, 0, 0);
    class SelectionAnimation : public CZynAnimationController
    {
    public:
        explicit SelectionAnimation(CZynGridCtrl& grid) : m_grid(grid) {}
        void OnAnimationStep() override { m_grid.OnSelectionAnimationStep(); }
        void OnAnimationFinished() override { m_grid.OnSelectionAnimationFinished(); }

    private:
        CZynGridCtrl& m_grid;
    };
    void UpdateCurrentItem();
    void TellRows();
    void OnHideColumn(int column);
    void ForEachSeenRow(const std::function<void(CZynGridRow* row)>& call);
    CZynGridRange GetWholeRange();
    BOOL IsFullWidth(const CZynGridRange& range) const;
    BOOL IsFullHeight(const CZynGridRange& range) const;
    int CountCells(const CZynGridRange& range) const;
    CRect GetBlockRect(const CZynGridRange& range) const;

    enum EditSelection { CaretAtStart = 1, CaretAtEnd = 2, SelectAllText = 4 };
    BOOL IsShiftDown() const;
    BOOL IsCtrlDown() const;
    // As of the message being handled: a quick click's release may wait behind its press.
    static BOOL IsMouseHeld() { return ::GetKeyState(VK_LBUTTON) < 0; }
    DWORD GetEndEditReason(UINT key);
    void OnEditorLostFocus();
    CZynGridItemID GetMovingEnd(BOOL extend) const;
    void MoveTo(int place, int column, BOOL extend, BOOL redraw = TRUE);
    void SelectFirstRow();
    int StepToSelectable(int place, BOOL forward) const;
    CZynGridRange GetBlockAt(CZynGridItemID id);
    void MoveVert(BOOL down, BOOL extend);
    void MoveHorz(BOOL right, BOOL extend);
    void MovePage(BOOL down, BOOL extend);
    BOOL OnSpaceKey(CZynGridRow* row, BOOL shift, BOOL ctrl);
    BOOL OnHomeOrEndKey(BOOL home, BOOL extend, BOOL ctrl);
    BOOL OnSideKey(CZynGridRow* row, BOOL right, BOOL extend, BOOL ctrl);
    BOOL OnGridKey(UINT key);
    BOOL EditByKey(CZynGridRow* row, DWORD reason);
    void OpenListByKey(CZynGridRow* row, DWORD reason);
    BOOL OnEditorMessage(MSG* msg);

    BOOL IsMouseBusy() const;
    DWORD GetClickMode(BOOL extended) const; // SM_; extended: whole rows and columns also with single selection
    BOOL SelectByMouse(CZynGridItemID id, DWORD mode, CZynGridItem* item);
    void ScrollTowards(CPoint point);
    int HitTestDivider(CPoint point) const;
    void EndColumnResize(BOOL accept);
    void StartPendingClick(CPoint point, BOOL selChanged);
    void DropPendingClick();
    void FinishPendingClick(CPoint point);
    void ClickInSelection(CPoint point);
    BOOL LeaveEditor(CPoint point);
    BOOL PressAroundRows(CPoint point);
    void PressInRows(CPoint point);
    void CancelMouse();
    void TrackHotHeader(CPoint point);
    void TrackHotItem(CPoint point);
    void RelayToToolTips(MSG* msg);
    BOOL ShowItemToolTip(CPoint point);
    void DrawScrollBarCorner(CDC* dc, const CRect& rect);
    void DrawEmptyText(CDC* dc);
    void DrawColumnLines(CDC* dc, int top, int bottom);
    void DrawGroupGround(CDC* dc, CZynGridRow* row, CRect rect, int left);
    void DrawRowTree(CDC* dc, CZynGridRow* row, const CRect& left, int indent, BOOL cells);
    int GetRowLineLeft(CZynGridRow* row);
    void DrawRowLine(CDC* dc, CZynGridRow* row, const CRect& rowRect);
    void DrawRowFocus(CDC* dc, CRect rect, int indent);
    void DrawRowHeaderLines(CDC* dc, const CZynGridHeaderPart& part);
    void OnDrawRangeDrag(CDC* dc);
    void DrawEditFrame(CDC* dc);
    void PrintExpandBox(const CZynGridExpandBox& box);
    void MeasurePrint(CDC* dc);
    void PrintGroupByBox(CDC* dc, CRect rect);
    void PrintRowCheckBox(CDC* dc, CZynGridRow* row, int x);
    BOOL PrepareMerge(CZynGridRange& range, BOOL merge);
    void SetMergedInRange(const CZynGridRange& range, CZynGridMergedRange* merged);
    void UpdateMergedRange(CZynGridMergedRange& merged);
    void PlaceMergedRange(CZynGridMergedRange& merged);
    void DrawMergedItem(CDC* dc, CZynGridItem& item, const CRect& rect, const CRect& clip);
    void UpdateSelectionBorder(BOOL redraw, BOOL animate);
    BOOL StartSelectionAnimation(const CRect& oldRect, const CRect& oldVisible);
    BOOL WalkToClear(const CZynGridRange& range, BOOL clear, BOOL confirm, BOOL* asked, BOOL replacePrompt);
    void OnSelectionAnimationStep();
    void OnSelectionAnimationFinished();
    SelectionAnimation m_animation{*this};
    UINT m_nAnimationDuration = 0;
    CRect m_rectAnimationStart = CRect(0, 0, 0, 0);
    CRect m_rectAnimated = CRect(0, 0, 0, 0);

    // --- Mouse
    struct MouseState {
        BOOL resizing = FALSE;
        int resizedColumn = -1;
        int widthBeforeResize = 0;
        CRect resizeLine = CRect(0, 0, 0, 0);
        BOOL selecting = FALSE;
        BOOL selectPause = FALSE; // while a drag of the selection scrolls
        int selectHeader = 0;     // 1: began on a row header, 2: on a column's
        BOOL pending = FALSE;     // a click that a longer press undoes
        CPoint pendingPoint;
        BOOL pendingSelChanged = FALSE;
        BOOL pendingInButton = FALSE;
        BOOL pendingRowHeader = FALSE;
        BOOL pendingHeader = FALSE;
        int pressedColumn = -1;   // its header
        CPoint pressPoint;        // on the screen
        CSecondClick secondClick; // in an editor that the first one has opened
        BOOL inHandler = FALSE;
        int source = 0; // of a change of the selection: 1 mouse, 2 keyboard
        BOOL trackingLeave = FALSE;
        CRect hotRect = CRect(0, 0, 0, 0);
        CZynGridItemID hotID;
        BOOL hasCommandButtons = FALSE;          // some row that is seen
        const CZynGridItem* hotButton = nullptr; // only compared
    } m_mouse;
    BOOL m_bIgnoreShift = FALSE; // while the grid sends itself keys
    BOOL m_bIgnoreCtrl = FALSE;
    CToolTipCtrl* m_pToolTip = nullptr;
    CZynInplaceToolTipCtrl m_wndInplaceToolTip;
    CString m_strToolTip;
    CString m_strToolTipDescription;

    // --- Editing
    struct EditingState {
        DWORD beginReason = 0;
        DWORD endReason = 0;
        BOOL ending = FALSE;
        BOOL inChar = FALSE; // begun by typing
        CRect margins = CRect(0, 0, 0, 0);
        CZynGridNotifyRecord posted[16]; // in turn, as the messages are read later
        int nextPosted = 0;
        BOOL byUser = FALSE; // he works in the grid: a dialog that opens now is his wish
        // A text whose editor was closed although nobody has left it: a message came up, rows were scrolled or sorted,
        // or the program has read the table. The cell has what was typed so far, and he goes on in a new editor.
        struct Typing {
            WeakRef<CZynGridItem> item; // null: it has gone, or its text was dropped
            COleVariant firstValue;     // which Escape gives back
            BOOL hadValue = TRUE;       // a date
            CZynDateTimeCtrl::Typing date;
            InterruptedTyping text;
            DWORD time = 0;         // of the interruption, then of each letter that came to nothing
            BOOL waits = FALSE;     // for his next key; else the editor opens as soon as he is back
            CString taken;          // what the item shows since. If that has changed, he doesn't go on
            BOOL isChanged = FALSE; // it was more than opened
            void NoteTaken();
        };
        std::optional<Typing> interrupted;
        std::optional<COleVariant> firstValue; // of the open editor, if it goes on with such a text
    } m_edit;
    std::optional<EditingState::Typing> GetTyping() const; // none: nobody types, or he closes the editor himself
    BOOL PauseEdit(DWORD endReason);                       // by the grid itself. FALSE: the window has gone with it
    void WaitForNextKey(BOOL accepted, DWORD endReason);
    void GoOnWhenBack(std::optional<EditingState::Typing> typing);
    BOOL GoOnTyping();          // TRUE: the editor is open again
    BOOL GoOnTyping(UINT ch);   // and has the letter
    BOOL HasPausedText() const; // which his next key goes on with
    void FindPausedText();
    BOOL IsTypedIn(const CZynGridRow& row) const; // or was, and will be again
    void CancelEdit();

    // --- Dragging columns
    struct ColumnDrag {
        int column = -1;
        BOOL fromGroupBox = FALSE;
        BOOL fromChooser = FALSE;
        CRect screenRect = CRect(0, 0, 0, 0);
        CPoint start;
        BOOL enabled = TRUE;
        BOOL scrolling = FALSE;
        BOOL moved = FALSE; // far enough to be no click
        CZynGridHeaderDragWnd* image = nullptr;
        CZynGridDropArrowsWnd* arrows = nullptr;
    } m_columnDrag;
    BOOL IsColumnDragged(CPoint point);
    BOOL IsOverPressedHeader(CPoint point);
    HCURSOR GetColumnDragCursor(CPoint point, BOOL allowed, BOOL nowhere); // nowhere: no place is marked
    void DrawDraggedHeader(CDC* dc, int column, CRect rect);
    BOOL ScrollForColumnDrag(CPoint point);
    int GetColumnDropPos(CPoint point, int& edge);
    BOOL CanDropIntoGroupBox(int position);
    BOOL IsOverColumnChooser(CPoint screenPoint) const;
    void ClickColumn(int column);
    BOOL DropColumnInHeader(const ColumnDrag& drag, int position);
    void DropColumnInGroupBox(const ColumnDrag& drag, int position);
    CRect m_rectDropMarker = CRect(0, 0, 0, 0);
    CRect m_rectDragFrame = CRect(0, 0, 0, 0);
    struct ChooserState {
        CZynGridColumnChooser* window = nullptr;
        CRect rect = CRect(0, 0, 0, 0);
        BOOL visible = FALSE;
        BOOL themed = FALSE;
        BOOL resizable = FALSE;
        CString emptyText;
    } m_chooser;
    friend class CZynGridColumnChooser;
    friend class CZynGridColumnChooserList;
    friend class CZynGridHeaderDragWnd;

    // --- Dragging ranges, clipboard
    struct RangeDrag {
        BOOL running = FALSE; // this grid is the source
        BOOL over = FALSE;
        BOOL pending = FALSE;
        CPoint start;
        int mode = 0; // DROPEFFECT_
        int side = 2; // of the row that it would be dropped on: 0 above, 1 below, 2 neither
        BOOL rowHeader = FALSE;
        CZynGridItemID source;
        CZynGridItemID target;
        CRect targetRect = CRect(0, 0, 0, 0);
        CRect insertLine = CRect(0, 0, 0, 0);
        BOOL droppedHere = FALSE;
        DWORD keys = 0; // of the last answer
        int answer = -1;
    } m_rangeDrag;
    UINT GetDropFormat(COleDataObject* data);
    BOOL ReadDropData(COleDataObject* data, UINT format);
    int GetDropSide(CPoint point, CZynGridRow* row) const;
    void UpdateDropIndicators();
    void SetDropIndicator(CRect& indicator, const CRect& rect);
    HGLOBAL MakeRangeData();
    CZynDropTarget m_dropTarget;
    std::unique_ptr<CZynGridSerializeManager> m_pSerializeManager;
    BOOL m_bMoveOnPaste = FALSE;
    UINT m_nPasteFormats = 1; // 1: plain text as well
    TCHAR m_chPasteSeparator = '\t';

    // --- Filters
    BOOL m_bFilterBar = FALSE;
    std::unique_ptr<CZynGridFilterOptions> m_pFilterOptions;
    BOOL m_bApplyLocked = FALSE;
    int m_nFilterFocusColumn = -1;
    std::unique_ptr<CZynGridClearFiltersButton> m_pClearFilters;
    BOOL m_bFilter = FALSE; // the owner's
    ZYNGRIDFILTERPROC m_pfnFilter = nullptr;
    LPARAM m_lFilterParam = 0;
    BOOL m_bFilterMenu = FALSE;
    UINT m_nFilterMenu = 0;
    UINT m_nFilterCommand = 0;
    std::unique_ptr<CZynGridFilterParamsProvider> m_pFilterParams;
    CString m_strNoMatch;
    void MakeFilterBar();
    BOOL EmptyFilterBar(); // FALSE: somebody who heard of it has closed the grid
    void ColorFilterEdit(CWnd& edit);
    void PlaceFilterEdit(CWnd& edit, int column, const CRect& rect);
    void ShiftFilters(int insertedColumn);
    BOOL IsRowFilteredByMenus(CZynGridRow* row);
    unsigned m_nMenuFilterPass = 0;

    // --- Find
    CZynGridFindDialog* m_pFindDialog = nullptr;
    BOOL m_bThemedFindDialog = FALSE;
    BOOL m_bModalFindDialog = FALSE;
    BOOL m_bFindExpands = FALSE;
    BOOL m_bFindRowNames = FALSE;
    CZynGridItemID m_lastFound; // where whole rows are selected, the selection doesn't tell the column
    BOOL GetNextSearchPosition(CZynGridItemID& id, const CZynGridFindParams& params) const; // FALSE: it has wrapped
    BOOL IsSearched(int place, const CZynGridFindParams& params) const;

    // --- Merged cells
    std::set<CZynGridMergedRange*> m_mergedRanges; // each lives as long as its items
    BOOL m_bMergeLocked = FALSE;

    // --- Colours, drawing
    CZynGridColors m_colors;
    BOOL m_bFollowVisualManager = FALSE;
    int m_nScrollBarDraw = CZynScrollBar::ThemeDraw; // while there are no own colours for them
    COLORREF m_clrEvenRow = NoColor;
    COLORREF m_clrGridLine = NoColor;
    COLORREF m_clrFilledScale = NoColor; // of the colour scale, while its item is drawn
    CBrush m_brBackground, m_brLeftOffset, m_brSelection;
    CPen m_penHorzLine, m_penVertLine, m_penTreeLine, m_penDropLine;
    std::map<int, CZynGridColorData> m_dataBarColors; // by column
    struct IconSet {
        std::unique_ptr<CZynImageStrip> icons;
        BOOL reversed = FALSE;
        BOOL atRight = FALSE;
    };
    std::map<int, IconSet> m_iconSets; // by column
    struct DrawingState {
        CRect clip = CRect(0, 0, 0, 0);
        int lastTextWidth = 0;
        DWORD highlight = 0; // in the next text: length, then start as the lower word
        int checkStyle = 0;  // of the next check box
        COLORREF checkOn = 0xFF000000;
        COLORREF checkOff = 0xFF000000;
    } m_draw;

    // --- Printing
    struct PrintingState {
        CDC* dc = nullptr;
        CSize dpi = CSize(0, 0);
        CRect area = CRect(0, 0, 0, 0);
        CFont font, boldFont;
        COLORREF headerLine = RGB(128, 128, 128);
        COLORREF headerFill = RGB(255, 255, 255);
        COLORREF groupLine = RGB(128, 128, 128);
        COLORREF indentFill = RGB(192, 192, 192);
        COLORREF groupFill = RGB(255, 255, 255);
        COLORREF cellLine = RGB(192, 192, 192);
        COLORREF text = RGB(0, 0, 0);
        int baseRowHeight = 0;
        int rowHeight = 0;
        int largeRowHeight = 0;
        int checkBoxSize = 0;
        CSize pixel = CSize(1, 1); // one of the screen
        GridAreas areas;
        CRect pageRect = CRect(0, 0, 0, 0);
        CZynGridRowLayout layout;
        CZynGridRowCache cache;
        std::vector<CZynGridPrintPage> pages;
        int number = 0;
        CZynGridPrintPage page; // the current one
        int firstRow = 0;
        int lastRow = -1;
    } m_print;

    // --- Virtual mode
    struct VirtualState {
        BOOL on = FALSE;
        int rows = 0;
        ZYNGRIDDISPINFOPROC fillInfo = nullptr;
        LPARAM lParam = 0;
        CZynGridRowCache cache;
    } m_virtual;

    // --- Screen readers
    enum AccPart { AccRow, AccGroupByBox, AccSelectAll, AccHeader, AccFilterBar, AccVertBar, AccHorzBar };
    std::vector<AccPart> GetAccParts() const; // before the rows
    int GetAccRowCount() const;
    CZynBaseAccessibleObject* m_pAccGroupByBox = nullptr;
    CZynBaseAccessibleObject* m_pAccFilterBar = nullptr;
    LONG m_nAccFocus = -1;
};
