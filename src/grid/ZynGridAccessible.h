/*
 * Gives screen readers a small tree of objects for the grid's header, group-by box and filter bar.
 * CZynGridAccPart carries what they share: the grid, the conversion between client and screen
 * coordinates, and a default action that clicks a column. The derived classes say how many
 * children there are, which one is at a point, and what the object or a child looks like. Header
 * columns and filter cells are objects of their own below the header and the bar, and they name
 * those as their parents.
 */
#pragma once
// The parts of a grid besides its rows, for screen readers.

#include <vector>

#include "core/ZynBaseAccessibleObject.h"

class CZynGridColumnInfo;
class CZynGridColumnsInfo;
class CZynGridCtrl;

// Hands an object to a reader, with a reference of its own. S_FALSE: there is none.
HRESULT GiveAccessible(CZynBaseAccessibleObject* object, IDispatch** dispatch);
HRESULT GiveAccessible(CZynBaseAccessibleObject* object, VARIANT* child);
// The client area of a window
HRESULT GiveAccessible(CWnd* window, IDispatch** dispatch);
HRESULT GiveAccessible(CWnd* window, VARIANT* child);

// A derived class must fill the data for itself in SetAccData and for a numbered child in
// OnSetAccData; accLocation calls one or the other.
class CZynGridAccPart : public CZynBaseAccessibleObject
{
public:
    explicit CZynGridAccPart(CZynGridCtrl* grid) : m_pGrid(grid) {}

    HRESULT get_accParent(IDispatch** parent) override; // the grid's window
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;
    CWnd* GetParentWnd() const override;

protected:
    // With -1 the default action has no column to click and answers S_FALSE, which is what a part
    // gets that doesn't override this.
    virtual int GetClickedColumn(LONG child) { return -1; } // whose header the child is
    BOOL CanClickColumns() const;
    void FillColumn(CZynAccessibilityData& data, int column, CRect rect) const; // in client coordinates
    void SetRect(CZynAccessibilityData& data, CRect rect) const;
    CPoint ToClient(LONG x, LONG y) const;

    // A plain pointer with no reference held, so the grid must outlive its parts. The window may
    // be gone before the grid is, which is why m_hWnd is tested before coordinates are converted.
    CZynGridCtrl* m_pGrid;
};

// The children are all columns of the grid, numbered from 1, each with an object of its own.
class CZynGridAccHeader : public CZynGridAccPart
{
public:
    CZynGridAccHeader(CZynGridCtrl* grid, CZynGridColumnsInfo* columns) : CZynGridAccPart(grid), m_pColumns(columns) {}

    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    BOOL OnSetAccData(LONG child) override;

protected:
    // CHILDID_SELF gives -1, so the header as a whole has nothing to click.
    int GetClickedColumn(LONG child) override { return int(child) - 1; }

private:
    CZynBaseAccessibleObject* GetColumnObject(int column) const;

    CZynGridColumnsInfo* m_pColumns;
};

// Its child is the filter button.
class CZynGridAccHeaderColumn : public CZynGridAccPart
{
public:
    CZynGridAccHeaderColumn(CZynGridCtrl* grid, CZynGridColumnInfo* column) : CZynGridAccPart(grid), m_pColumn(column)
    {
    }

    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    BOOL OnSetAccData(LONG child) override;

protected:
    // The object itself stands for its column, whose index is found again at each call.
    int GetClickedColumn(LONG child) override { return child == CHILDID_SELF ? GetColumn() : -1; }

private:
    int GetColumn() const;
    CRect GetButtonRect() const;

    // Kept in place of an index, so the object stays with its column when the order changes. It
    // must not be used once the column's info is gone.
    CZynGridColumnInfo* m_pColumn;
};

// The children are the columns the grid is grouped by. They have no objects: a hit gives their
// number, and OnSetAccData describes them by it.
class CZynGridAccGroupByBox : public CZynGridAccPart
{
    DECLARE_DYNAMIC(CZynGridAccGroupByBox)

public:
    using CZynGridAccPart::CZynGridAccPart;

    LONG GetAccChildCount() override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    BOOL OnSetAccData(LONG child) override;

protected:
    int GetClickedColumn(LONG child) override;
};

// The children are the clear button, while it is shown, and then a cell for each column with a
// filter edit. Numbers are therefore valid only until the button or an edit comes or goes.
class CZynGridAccFilterBar : public CZynGridAccPart
{
    DECLARE_DYNAMIC(CZynGridAccFilterBar)

public:
    using CZynGridAccPart::CZynGridAccPart;

    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    // Neither the bar nor its cells have a default action, so the column click of the base class
    // is switched off in both.
    HRESULT accDoDefaultAction(VARIANT) override { return S_FALSE; }
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    BOOL OnSetAccData(LONG child) override;

private:
    std::vector<int> GetColumns() const; // that can be typed at
    CWnd* GetClearButton() const;        // null while it isn't shown
    CZynBaseAccessibleObject* GetCell(int column) const;
};

// Its child is the edit's button, which empties it.
class CZynGridAccFilterCell : public CZynGridAccPart
{
public:
    CZynGridAccFilterCell(CZynGridCtrl* grid, CZynGridColumnInfo* column) : CZynGridAccPart(grid), m_pColumn(column) {}

    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT accDoDefaultAction(VARIANT) override { return S_FALSE; }
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    BOOL OnSetAccData(LONG child) override;

private:
    CString GetText() const;
    CRect GetButtonRect() const; // on the screen

    // The edit and its text are reached through this at each call, so the cell stores no text that
    // could grow stale.
    CZynGridColumnInfo* m_pColumn;
};
