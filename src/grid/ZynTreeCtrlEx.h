#pragma once
// A grid of one column that answers the messages of a tree view and sends its notifications. A tree item's handle is
// its row; text and images are those of the row's first cell.

#include "grid/ZynGridCtrl.h"

class CZynTreeCtrlEx : public CZynGridCtrl
{
    DECLARE_DYNAMIC(CZynTreeCtrlEx)

public:
    CZynTreeCtrlEx();
    ~CZynTreeCtrlEx() override;

    BOOL IsTreeLike() const override { return TRUE; }
    int GetLevelOffset() override { return m_nScaledIndent > 0 ? m_nScaledIndent : CZynGridCtrl::GetLevelOffset(); }
    // Lines at the root stand in a column of their own before the first level.
    int GetHierarchyOffset() override { return m_bTreeLines && m_bLinesAtRoot ? GetLevelOffset() : 0; }

    HTREEITEM InsertItem(const TVINSERTSTRUCT& insert);
    BOOL DeleteItem(HTREEITEM row);
    BOOL SetItemInfo(const TVITEM& item);
    BOOL FillItemInfo(TVITEM* item);
    HTREEITEM GetNextItem(HTREEITEM row, UINT code);
    BOOL SelectItem(HTREEITEM row, UINT code);
    using CZynGridCtrl::HitTest;
    HTREEITEM HitTest(CPoint point, UINT* flags);
    // TRUE unless the parent answers anything but 0.
    BOOL SendTreeNotify(UINT code, CZynGridRow* oldRow, CZynGridRow* newRow, UINT action = 0,
                        const POINT* point = nullptr);

    using CZynGridCtrl::SetCurSel;
    BOOL SetCurSel(CZynGridItemID id, DWORD flags = 0, BOOL redraw = TRUE) override;
    void ExpandRow(CZynGridRow* row, BOOL expand) override;
    BOOL EditItem(CZynGridRow* row, LPPOINT point = nullptr) override;
    BOOL EndEditItem(BOOL accept = TRUE) override;
    DWORD GetEditSelectionMode(CZynGridItem* item, DWORD reason) override { return SelectAllText; }
    void CleanUp() override;
    BOOL OnBeginDrag(CPoint point) override;
    BOOL IsDragBeforeSelect() override { return FALSE; } // as in a tree view, an item is pressed and dragged at once
    void OnScaleChanged(double oldScale) override;

    CZynGridItem* GetHotItem() const { return m_pHotItem; }
    BOOL ShowsAsLink(const CZynGridItem* item) const override
    {
        return item == m_pHotItem || CZynGridCtrl::ShowsAsLink(item);
    }

    // For hosts that fill the tree before they listen
    BOOL m_bRedrawOnColorChange = TRUE;
    BOOL m_bNotifications = TRUE;
    BOOL m_bNotifyExpandingAlways = FALSE;
    BOOL m_bMaskedFill = TRUE; // FALSE: every field is filled, whatever the mask asks for

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void ReleaseRow(CZynGridRow* row) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetRedraw(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostAdjustLayout(WPARAM wParam, LPARAM lParam);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnCancelMode();
    afx_msg void OnKeyDown(UINT key, UINT repeat, UINT flags);
    afx_msg void OnChar(UINT ch, UINT repeat, UINT flags);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnRButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnRButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    DECLARE_MESSAGE_MAP()

private:
    void ApplyStyle(DWORD style);
    void UpdateIndent();
    void SetHotItem(CZynGridItem* item);
    CRect GetHotRect() const;
    LRESULT OnTreeMessage(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT OnExpandMessage(UINT code, CZynGridRow* row);
    LRESULT OnGetItemRect(BOOL textOnly, RECT* rect);
    BOOL NotifyClick(int code, CPoint point);
    CZynGridRow* FindTyped(const CString& text, BOOL behindCurrent);
    BOOL HoldsSelection(const CZynGridRow& row);
    void MoveSelectionTo(CZynGridRow* row);
    CZynGridRow* GetKeyTarget(UINT key, CZynGridRow* row);
    BOOL SelectByKey(CZynGridRow* row);
    HTREEITEM GetNextSibling(CZynGridRow* row, int step);

    BOOL m_bLayoutPending = FALSE;
    BOOL m_bTrackSelect = FALSE;
    WeakRef<CZynGridItem> m_pHotItem;
    // Lists of the caller's, by their handles: the objects around these come and go.
    struct BorrowedImages : CImageList {
        ~BorrowedImages() override { m_hImageList = nullptr; }
    } m_itemImages, m_stateImages;
    int m_nIndent = -1; // at 96 DPI; -1: as high as a row
    int m_nScaledIndent = -1;
    BOOL m_bLinesAtRoot = FALSE;
    CString m_strTyped; // the beginning of the item that is looked for
    DWORD m_nTypedAt = 0;
};
