#pragma once
// Values and records of the grid that hosts see as well.

#include <vector>

#include "controls/ZynMultiLinkCtrl.h"
#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynGridCtrl;
class CZynGridItem;
class CZynGridRow;

// The place of a cell: the row's index and the column's, wherever the column is displayed. A whole row has no column, a
// whole column no row.
struct CZynGridItemID {
    int m_nRow = -1;
    int m_nColumn = -1;

    CZynGridItemID() = default;
    CZynGridItemID(int row, int column) : m_nRow(row), m_nColumn(column) {}
    static CZynGridItemID WholeGrid() { return {-2, -2}; }

    BOOL IsWholeGrid() const { return m_nRow == -2 && m_nColumn == -2; }
    BOOL IsWholeRow() const { return m_nRow >= 0 && m_nColumn == -1; }
    BOOL IsWholeColumn() const { return m_nRow == -1 && m_nColumn >= 0; }
    BOOL IsNull() const { return m_nRow < 0 && m_nColumn < 0 && !IsWholeGrid(); }
    bool operator==(const CZynGridItemID&) const = default;
};

// A block of cells. Left and right are columns' indexes; whether a column lies between them is decided by the places
// where the three are displayed.
struct CZynGridRange {
    int m_nLeft = -1;
    int m_nTop = -1;
    int m_nRight = -1;
    int m_nBottom = -1;

    CZynGridRange() = default;
    CZynGridRange(int left, int top, int right, int bottom)
        : m_nLeft(left), m_nTop(top), m_nRight(right), m_nBottom(bottom)
    {
    }
    BOOL IsValid() const { return m_nLeft >= 0 && m_nTop >= 0 && m_nRight >= 0 && m_nBottom >= 0; }
    BOOL HasRow(int row) const { return m_nTop <= row && row <= m_nBottom; }
    bool operator==(const CZynGridRange&) const = default;
};

// A rectangle cut where frozen columns end (x) and where frozen rows end (y).
class CZynGridRectParts
{
public:
    enum { TopLeft = 1, TopRight = 2, BottomLeft = 4, BottomRight = 8 };
    struct Part {
        CRect m_rect;
        int m_nBits; // several when it isn't cut between them
    };

    void Split(const CRect& rect, int x, int y);
    const std::vector<Part>& GetParts() const { return m_parts; }

    static BOOL IsLeft(int bits) { return (bits & (TopLeft | BottomLeft)) != 0; }
    static BOOL IsRight(int bits) { return (bits & (TopRight | BottomRight)) != 0; }
    static BOOL IsTop(int bits) { return (bits & (TopLeft | TopRight)) != 0; }
    static BOOL IsBottom(int bits) { return (bits & (BottomLeft | BottomRight)) != 0; }

private:
    std::vector<Part> m_parts;
};

// How SetCurSel changes the selection.
enum ZynGridSelectMode : DWORD {
    SM_ALL = 0x0001,                // the whole grid
    SM_ROW = 0x0002,                // whole rows
    SM_COLUMN = 0x0004,             // whole columns
    SM_SELECT = 0x0008,             // added by itself to SM_EXTEND and SM_ADD when they come alone
    SM_SET_ACTIVE = 0x0010,         // only moves the active item, within the selection
    SM_BY_USER = 0x0020,            // mouse or keyboard: the border may move by degrees
    SM_EXTEND_FROM_ANCHOR = 0x0040, // extends the last range from the active item
    SM_SINGLE = 0x0080,             // in place of all ranges
    SM_EXTEND = 0x0100,             // the last range, from the active item to the given one
    SM_ADD = 0x0200,                // one more range
    SM_TOGGLE = 0x0400              // what is selected already leaves the selection
};

enum ZynGridHitArea { ZynGridHitExpandBox = 0, ZynGridHitRow = 1, ZynGridHitItem = 2, ZynGridHitCheckBox = 4 };
enum ZynGridHeaderHitArea {
    ZynGridHeaderHitCaption = 0,
    ZynGridHeaderHitDivider = 1, // behind the column
    ZynGridHeaderHitButton = 2,
    ZynGridHeaderHitCheckBox = 3
};

enum ZynGridHeaderFlag : UINT {
    ZynGridHeaderMove = 0x1,   // columns are moved by their headers
    ZynGridHeaderRemove = 0x2, // and hidden when they are dragged off
    ZynGridHeaderSort = 0x4,   // a click sorts
    ZynGridHeaderSelect = 0x8, // a click selects the column
    ZynGridHeaderFullSeparators = 0x100,
    ZynGridHeaderDefault = 0xFFFFFCF7
};
enum ZynGridRowHeaderFlag : UINT { ZynGridRowHeaderDrag = 0x1, ZynGridRowHeaderSelect = 0x8 };

// Why editing began and ended; the notifications carry it. Keys may add the two last.
enum ZynGridBeginEdit : DWORD {
    ZynGridBeginByF2 = 0x400,
    ZynGridBeginByF4 = 0x800,
    ZynGridBeginAgain = 0x4000, // the value changed under the editor
    ZynGridBeginByClick = 0x8000,
    ZynGridBeginByDblClick = 0x18000,
    ZynGridBeginByChar = 0x20000,
    ZynGridBeginByAltDown = 0x40200,
    ZynGridBeginByAltRight = 0x40080
};
enum ZynGridEndEdit : DWORD {
    ZynGridEndByCancelMode = 0x2,
    ZynGridEndByEnter = 0x11,
    ZynGridEndByTab = 0x21,
    ZynGridEndByLeft = 0x41,
    ZynGridEndByRight = 0x81,
    ZynGridEndByUp = 0x101,
    ZynGridEndByDown = 0x201,
    ZynGridEndByEscape = 0x402,
    ZynGridEndByHome = 0x4001,
    ZynGridEndByEnd = 0x8001,
    ZynGridEndByFocus = 0x10004,
    ZynGridEndBySelection = 0x20002,
    ZynGridEndByMouse = 0x20004,
    ZynGridEndByLayout = 0x40002, // size, scale, horizontal scrolling
    ZynGridEndByScrolling = 0x40004
};
enum ZynGridEditKey : DWORD { ZynGridWithShift = 0x1000, ZynGridWithCtrl = 0x2000 };

enum ZynGridExportFlag : UINT {
    ZynGridExportQuoted = 0x0001, // text: the grid's separator and quotes
    ZynGridExportTabs = 0x0002,   // text: one tab between cells
    ZynGridExportHTML = 0x0010,   // Copy puts HTML on the clipboard as well
    ZynGridExportTextColor = 0x0100,
    ZynGridExportBackColor = 0x0200,
    ZynGridExportAlign = 0x0400,
    ZynGridExportHeader = 0x1000,    // text: the columns' names come first
    ZynGridExportRowHeader = 0x2000, // the row headers as the first column
    ZynGridExportSelected = 0x4000   // all selected rows that have the range's columns
};

// What an operation on the selection asks of each item.
enum ZynGridOperation { ZynGridCut = 1, ZynGridCopy, ZynGridPaste, ZynGridClear, ZynGridChange };

// By WM_NOTIFY to the grid's owner
constexpr UINT ZYN_GRN_RANGE_CHANGING = UINT(-100);
constexpr UINT ZYN_GRN_RANGE_CHANGED = UINT(-101);
constexpr UINT ZYN_GRN_DISPINFO = UINT(-177);

struct CZynGridRangeNotify {
    NMHDR m_hdr = {};
    CZynGridItemID m_first;
    CZynGridItemID m_last;
    BOOL m_bSelect = FALSE;
};

// lParam of the messages about items
struct CZynGridNotifyRecord {
    CZynGridItem* m_pItem = nullptr;
    int m_nRow = -1;
    int m_nColumn = -1;
    DWORD_PTR m_nExtra = 0; // a reason, a button's index or a text, as the message says
};

using CZynGridLinkClickRecord = LITEM;

// What a grid in virtual mode asks its owner: first for a row (column -1), then for each of its cells.
struct CZynGridDispInfo {
    NMHDR m_hdr = {};
    int m_nRow = -1;
    int m_nColumn = -1;
    COleVariant m_value;
    int m_nImage = -1;
    DWORD_PTR m_dwData = 0;
    COLORREF m_clrBack = NoColor;
    COLORREF m_clrText = NoColor;
    LOGFONT m_font = {};
};
typedef BOOL(CALLBACK* ZYNGRIDDISPINFOPROC)(CZynGridDispInfo* info, LPARAM lParam);

typedef BOOL(CALLBACK* ZYNGRIDFILTERPROC)(CZynGridRow* row, LPARAM lParam); // TRUE hides the row

// Before the first, equal, behind it. With data words in place of rows when the sort was asked to.
typedef int(CALLBACK* ZYNGRIDCOMPAREPROC)(LPARAM first, LPARAM second, LPARAM data);

// A piece of the header as it is drawn.
struct CZynGridHeaderPart {
    enum Kind { ColumnHeader = 1, RowHeader, SelectAllBox };
    enum State { Normal = 1, Highlighted, Pressed };

    int m_nKind = ColumnHeader;
    int m_nState = Normal;
    BOOL m_bSelected = FALSE;
    CRect m_rect = CRect(0, 0, 0, 0);
    CRect m_rectOuter = CRect(0, 0, 0, 0); // margins
    CRect m_rectInner = CRect(0, 0, 0, 0);
    int m_nColumn = 0; // -1: what is left behind the last one
    CZynGridRow* m_pRow = nullptr;
};

struct CZynGridExpandBox {
    CDC* m_pDC = nullptr;
    CRect m_rect = CRect(0, 0, 0, 0);
    BOOL m_bExpanded = FALSE;
    BOOL m_bSelected = FALSE;
};

struct CZynGridFindParams {
    CString m_strText;
    BOOL m_bForward = TRUE;
    BOOL m_bMatchCase = FALSE;
    BOOL m_bWholeWord = FALSE;
    BOOL m_bStartsWith = FALSE;
    BOOL m_bExact = FALSE;
    BOOL m_bByColumns = FALSE;
    enum { Items = 0x10, Descriptions = 0x20, Names = 0x40 };
    DWORD m_dwScope = Items;
    BOOL m_bStartAtItem = FALSE; // else behind it
    int m_nColumn = -1;          // -1: all
    BOOL m_bCollapsed = FALSE;   // rows in collapsed groups as well
};

// A page of a print-out: some rows, some columns.
struct CZynGridPrintPage {
    int m_nFirstRow = 0; // place in the list that is shown
    int m_nRowCount = 0;
    LONGLONG m_nTop = 0; // from the top of the first row of all; inside a row that no page can hold
    int m_nHeight = 0;
    int m_nOffset = 0; // of its columns
    int m_nWidth = 0;
    int m_nFirstColumn = 0; // display positions
    int m_nLastColumn = -1;
};
