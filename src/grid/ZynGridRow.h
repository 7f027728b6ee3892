#pragma once
// A row: its items, its place in the tree, and the parts that are drawn and clicked beside the items.

#include <vector>

#include "core/ZynBaseAccessibleObject.h"
#include "grid/ZynGridItem.h"
#include "grid/ZynGridRowList.h"

typedef CList<CZynGridRow*, CZynGridRow*> CZynGridRowPtrList;

class CZynGridRow : public CZynBaseAccessibleObject
{
    DECLARE_SERIAL(CZynGridRow)

public:
    enum Flag { AutoGroup = 0x100 }; // made by the grid for rows with a value in common

    CZynGridRow() : CZynGridRow(0) {}
    explicit CZynGridRow(int columns, DWORD_PTR data = 0, int blockSize = 10);
    explicit CZynGridRow(const CString& groupName, DWORD_PTR data = 0, int blockSize = 10); // may have sub-rows
    ~CZynGridRow() override;

    CZynGridCtrl* GetGrid() const { return m_pGrid; }
    void SetOwnerGrid(CZynGridCtrl* grid); // of the sub-rows, too
    DWORD_PTR GetData() const { return m_dwData; }
    void SetData(DWORD_PTR data) { m_dwData = data; }
    int GetIndex() const { return m_nIndex; } // as the last layout numbered it; -1 before
    int GetLines() const { return m_nLines; }
    void SetLines(int lines);
    BOOL IsEnabled() const { return m_bEnabled; }
    void EnableRow(BOOL enable);
    BOOL IsBold() const { return m_bBold; }
    void SetBold(BOOL bold);
    BOOL GetAllowEdit() const { return m_bAllowEdit; }
    void AllowEdit(BOOL allow) { m_bAllowEdit = allow; }
    int GetRowFlags() const { return m_nFlags; }
    BOOL IsAutoGroup() const { return (m_nFlags & AutoGroup) != 0; }
    void EnableNameTooltip(BOOL enable) { m_bNameTooltip = enable; }

    // --- Items
    CZynGridItem* AddItem(CZynGridItem* item); // behind the others; its place is its column
    int GetItemCount() const { return int(m_items.size()); }
    CZynGridItem* GetItem(int column) const; // null outside
    virtual CZynGridItem* CreateItem(int row, int column);
    virtual BOOL CanReplaceItem(int column, CZynGridItem* newItem);
    virtual BOOL ReplaceItem(int column, CZynGridItem* newItem, BOOL redraw = TRUE, BOOL repos = TRUE);
    virtual void ReleaseItem(CZynGridItem* item);
    virtual void OnItemChanged(CZynGridItem* item, int row, int column);
    virtual void CopyFrom(const CZynGridRow& source);
    virtual int NotifyItems(int oldDpi, int newDpi);
    CRect GetItemRect(CZynGridItem* item);         // of the merged block, where it belongs to one
    CZynGridItem* GetMainItem(CZynGridItem* item); // likewise

    // --- Sub-rows
    BOOL IsGroup() const { return m_bGroup; } // may have sub-rows
    void AllowSubItems(BOOL allow) { m_bGroup = allow; }
    BOOL InsertSubItem(CZynGridRow* row, CZynGridRow* after, BOOL redraw = TRUE, BOOL first = FALSE);
    BOOL AddSubItem(CZynGridRow* row, BOOL redraw = TRUE) { return InsertSubItem(row, nullptr, redraw); }
    BOOL InsertSubItemAfter(CZynGridRow* row, CZynGridRow* after, BOOL redraw = TRUE)
    {
        return InsertSubItem(row, after, redraw);
    }
    BOOL AddSubItemFirst(CZynGridRow* row, BOOL redraw = TRUE) { return InsertSubItem(row, nullptr, redraw, TRUE); }
    int GetSubItemsCount(BOOL recursive = FALSE) const { return recursive ? m_nDescendants : int(m_subRows.size()); }
    CZynGridRow* GetSubItem(int position) const;
    // Recursive: the sub-row that is, or holds, the row with this number among all below, counted from 1.
    CZynGridRow* GetSubItemAt(int number, BOOL recursive) const;
    void GetSubItems(CZynGridRowPtrList& rows, BOOL recursive = FALSE) const;
    const std::vector<CZynGridRow*>& GetSubRows() const { return m_subRows; }
    // While rows are grouped, the group.
    CZynGridRow* GetParentRow() const { return m_pGroupParent ? m_pGroupParent : m_pParent; }
    void SetParent(CZynGridRow* parent) { m_pParent = parent; }
    BOOL IsSubItemOf(const CZynGridRow* row) const;
    BOOL IsParentOf(const CZynGridRow* row) const;
    CZynGridRow* FindSubItemByData(DWORD_PTR data) const;
    CZynGridRow* FindSubItemById(int index) const;
    BOOL HasNextSibling(BOOL visibleOnly = FALSE) const;
    BOOL HasUnfilteredSubItems();
    BOOL AreAllParentsExpanded() const;
    void SetSubItemsOnDemand(BOOL on); // an expand box before there are sub-rows; the grid is asked for them
    BOOL IsWaitingForSubItems() const { return m_bReloadSubItems; }
    BOOL CanExpand() const { return m_bGroup && (!m_subRows.empty() || m_bReloadSubItems); } // with a box or without
    void Expand(BOOL expand);
    BOOL IsExpanded() const { return m_bExpanded; }
    void SetExpanded(BOOL expanded) { m_bExpanded = expanded; } // of a row that has no sub-rows yet
    virtual void OnExpand(BOOL expand) {}                       // before anything changes
    virtual int GetHierarchyLevel();                            // how many rows it stands under

    // --- What is seen
    CRect GetRect() const;      // in client coordinates, outside the view as well; empty while it isn't shown
    virtual void Repos(int& y); // places the items; y goes on behind the row
    virtual BOOL IsFilteredOut();
    virtual BOOL IsVisible(); // all rows above are expanded, and no filter hides it
    virtual BOOL ShowsItems() { return TRUE; }
    virtual BOOL HasCommandButtonItems();
    virtual BOOL HasExpandBox();
    virtual BOOL HasCheckBox();
    virtual BOOL IsSpecialRow() { return FALSE; }
    virtual BOOL IsSelectable() { return TRUE; }
    virtual void OnPosChanged(CRect oldRect) {}
    virtual void OnAdjustRowRect(CRect* rect) {} // once for each layout; only its height counts
    virtual void OnAdjustItemRect(CRect* rect, CZynGridItem* item) {}
    virtual CRect GetRowHeaderRect(int offset); // left of the first column
    virtual CRect GetCaptionRect(int offset);   // right of that
    virtual CRect GetExpandBoxRect(int offset);
    virtual CRect GetCheckBoxRect(int offset);
    virtual CRect GetNameRect();
    CZynGridRow* HitTest(CPoint point, int& column, CZynGridItem*& item, int* area);
    void RedrawRow();
    void UpdateItemButtons();
    void CalcTextSpill(CDC* dc, BOOL reset = FALSE);
    void SetSelected(BOOL selected) { m_bSelected = selected; }
    BOOL IsSelected() const { return m_bSelected; }
    BOOL IsSelectedOrCurrent() const;

    // --- Drawing, all within rectangles that the grid has made
    virtual void OnFillLeftOffset(CDC* dc, CRect rect, BOOL groupLine);
    virtual void OnDrawCaption(CDC* dc, CRect rect);
    virtual void OnDrawCustom(CDC* dc, CRect rect) {}
    virtual void OnDrawExpandBox(CDC* dc, CRect rect);
    virtual void OnDrawRowGlyph(CDC* dc, CRect rect);
    virtual void OnDrawItems(CDC* dc, CRect clipRect);
    virtual void OnPrintName(CDC* dc, CRect rect);
    virtual void OnPrintItems(CDC* dc, CRect rect);
    virtual HBRUSH OnCtlColor(CDC* dc, UINT ctlColor); // of an editor in the row

    // --- Texts
    virtual CString GetRowText();
    virtual CString GetRowName();
    virtual CString GetTooltipText();
    virtual CString GetExtraText() { return CString(); }
    virtual void GetExtraDescription(CString& text) { text.Empty(); }
    virtual CZynBaseAccessibleObject* GetExtraAccessibleObject() { return nullptr; }

    // --- Check boxes
    BOOL SetCheck(int state); // FALSE when rows have none
    int GetCheck() const { return m_nCheck; }
    void ToggleCheck();
    void SetSubItemsCheck(int state, BOOL recursive);
    void UpdateParentsCheck(BOOL allowMixed);

    // --- Editing
    virtual BOOL OnClickValue(LPPOINT point); // the item there opens its editor; null: the current one
    virtual BOOL UpdateEditedValue();         // FALSE: what was typed is refused
    virtual BOOL OnEndEdit();
    virtual void CancelEdit() { m_nEditState = Cancelled; }
    virtual BOOL OnUpdateValue();
    virtual BOOL CanEndEdit(CWnd* newFocus);
    virtual BOOL ValidateEdit();
    virtual void OnSelectCombo();
    virtual void OnCloseCombo();
    virtual BOOL OnEditChanged(UINT ch);
    BOOL IsEditing() const { return m_bEditing; }
    CWnd* GetInPlaceWnd() const;
    CWnd* GetInPlaceCombo() const;
    CWnd* GetInPlaceSpin() const;

    // --- Mouse and keyboard
    virtual void OnRowEvent() {}
    virtual void OnMouseHook() {}
    virtual CZynGridItem* RelayMouseMessage(UINT message, CPoint point); // who has got it
    virtual BOOL OnDblClk(CPoint point);
    virtual void OnClickName(CPoint point) {}
    virtual void OnClickNameUp(CPoint point) {}
    virtual void OnRightClickName(CPoint point) {}
    virtual BOOL OnRightClick(CPoint point, BOOL selChanged);
    virtual void OnSelChanged(BOOL current) {}
    virtual BOOL OnKeyDown(UINT key) { return FALSE; }
    virtual BOOL OnSetCursor(CPoint point) { return FALSE; }

    // --- Archive
    void Serialize(CArchive& archive) override;
    virtual void ReadFromArchive(CArchive& archive, BOOL skip);
    virtual void WriteToArchive(CArchive& archive);

    // --- Screen readers
    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    CWnd* GetParentWnd() const override;
    BOOL OnSetAccData(LONG child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

protected:
    friend class CZynGridCtrl;
    friend class CZynGridItem;
    friend class CZynGridSerializeManager;
    enum EditState { NothingPending, Accepted, Cancelled };

    void EnsurePlaced(); // the items stand where the last layout and the scroll position have them

    std::vector<CZynGridItem*> m_items; // owned
    CZynGridCtrl* m_pGrid = nullptr;
    DWORD_PTR m_dwData = 0;
    int m_nEditState = NothingPending;
    BOOL m_bEditing = FALSE;
    BOOL m_bGroup = FALSE;
    BOOL m_bExpanded = TRUE;
    BOOL m_bSelected = FALSE;
    int m_nCheck = 0;
    BOOL m_bEnabled = TRUE;
    BOOL m_bAllowEdit = TRUE;
    BOOL m_bBold = FALSE;
    int m_nFlags = 0;
    BOOL m_bNameTooltip = FALSE;
    int m_nIndex = -1;
    int m_nLines = 1;

    CZynGridRow* m_pParent = nullptr;
    CZynGridRow* m_pGroupParent = nullptr; // made by the grid
    std::vector<CZynGridRow*> m_subRows;
    int m_nDescendants = 0;
    BOOL m_bDeleteSubRows = FALSE; // with the row
    BOOL m_bReloadSubItems = FALSE;
    BOOL m_bSubItemsOnDemand = FALSE;

    void PrintText(CDC* dc, CRect rect, const CString& text);

private:
    void ChangeDescendants(int count); // of itself and all above
    BOOL OpenEditor(CZynGridItem& item, LPPOINT point);
    void LoadSubItems();
    void UnloadSubItems();
    void ItemPlaced(CZynGridItem& item, const CRect& oldRect);
    int GetTreeWidth();
    CRect GetItemClip(CZynGridItem& item, const CRect& clipRect) const;
    CZynGridItem* GetCurrentItem() const; // the grid's, if it is in this row
    int GetFirstAccItem() const;
    CRect GetTreeRect();

    int m_nPlace = -1;        // in the grid's rows
    int m_nDisplayPlace = -1; // in the sorted or grouped ones
    int m_nLaidOut = -1;      // in the last layout
    BOOL m_bFiltered = FALSE; // and whether a filter hides it there
    unsigned m_nFilterPass = 0;
    unsigned m_nPlacement = 0; // of its items; the grid counts
};

// One text across all columns: a title or a separator among the rows.
class CZynGridCaptionRow : public CZynGridRow
{
    DECLARE_SERIAL(CZynGridCaptionRow)

public:
    CZynGridCaptionRow() : CZynGridCaptionRow(CString()) {}
    explicit CZynGridCaptionRow(const CString& caption, DWORD_PTR data = 0);

    CString GetCaption() const { return m_strCaption; }

    void OnDrawCaption(CDC* dc, CRect rect) override;
    void OnPrintName(CDC* dc, CRect rect) override;
    CString GetRowName() override { return m_strCaption; }
    BOOL OnClickValue(LPPOINT point) override { return FALSE; }
    BOOL OnEditChanged(UINT ch) override { return FALSE; }
    BOOL IsSelectable() override { return FALSE; }
    BOOL HasCheckBox() override { return FALSE; }
    BOOL ShowsItems() override { return FALSE; }
    CRect GetRowHeaderRect(int offset) override { return CRect(0, 0, 0, 0); }
    CRect GetExpandBoxRect(int offset) override { return CRect(0, 0, 0, 0); }
    CRect GetCheckBoxRect(int offset) override { return CRect(0, 0, 0, 0); }
    CRect GetCaptionRect(int offset) override;
    void ReadFromArchive(CArchive& archive, BOOL skip) override;
    void WriteToArchive(CArchive& archive) override;

protected:
    CString m_strCaption;
};
