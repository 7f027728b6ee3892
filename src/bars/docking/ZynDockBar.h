#pragma once
#include "bars/ZynBaseControlBar.h"

class CZynControlBar;
class CZynDockBarRow;

// One edge of a frame, where toolbars and other bars of fixed size lie in rows. It is as thick as its visible rows.
class CZynDockBar : public CZynBaseControlBar
{
    DECLARE_DYNCREATE(CZynDockBar)

public:
    ~CZynDockBar() override;

    using CZynBaseControlBar::Create;
    using CZynBaseControlBar::CreateEx;
    // The alignment bits of the style choose the edge.
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parent, DWORD barOptions, LPVOID param = nullptr);
    virtual BOOL CreateEx(DWORD exStyle, DWORD style, const RECT& rect, CWnd* parent, DWORD barOptions,
                          LPVOID param = nullptr);
    virtual UINT GetDockBarID() const { return m_nDockBarID; }
    virtual BOOL SetDockBarPos(const CWnd* insertAfter, LPCRECT area, UINT flags);

    // --- Bars
    const CObList& GetBars() const { return m_bars; } // CZynControlBar, in docking order
    // The rectangle is the screen's. Answers the bar's place in the list of bars, null when it found none.
    virtual POSITION DockControlBar(CZynControlBar* bar, int method, LPCRECT area = nullptr);
    virtual BOOL DockControlBarBefore(CZynControlBar* bar, CZynControlBar* neighbour);
    virtual void RemoveControlBar(CZynBaseControlBar* bar, BOOL reserved = FALSE);
    // A step of dragging; TRUE when the bar floats now.
    virtual BOOL MoveControlBar(CZynControlBar* bar, UINT flags, int dx, int dy);
    virtual BOOL ShowBarInRow(CZynBaseControlBar* bar, BOOL show, BOOL delay, BOOL activate = FALSE);
    virtual CZynControlBar* BarFromPoint(CPoint point);
    CZynControlBar* FindBarByID(UINT id); // also inside rebars
    virtual BOOL HasBarInDragMode();

    // --- Rows
    const CObList& GetRows() const { return m_rows; } // CZynDockBarRow, from the edge inwards
    virtual CZynDockBarRow* CreateRow(CZynDockBar* dockBar, int offset, int height);
    CZynDockBarRow* AddRow(POSITION posBefore, int height);
    void RemoveRow(CZynDockBarRow* row);
    int ResizeRow(CZynDockBarRow* row, int newHeight, BOOL adjustLayout = TRUE); // answers the change
    virtual int ResizeRowBy(CZynDockBarRow* row, int delta);
    void ShowRow(CZynDockBarRow* row, BOOL show, BOOL adjustLayout);
    void SwapRows(CZynDockBarRow* row, CZynDockBarRow* other);
    virtual void OnInsertRow(POSITION pos);
    virtual int OnRemoveRow(POSITION pos, BOOL force = FALSE);
    virtual void OnShowRow(POSITION pos, BOOL show);
    virtual void OnBarRowChanged(int, int, int) {}
    CZynDockBarRow* RowFromPoint(int x, int y, BOOL& before); // on the screen
    CZynDockBarRow* RowFromClientPoint(int x, int y);
    CZynDockBarRow* FindRowOfBar(CZynBaseControlBar* bar);
    CZynDockBarRow* GetNextVisibleRow(POSITION& pos, BOOL forward = TRUE);
    int GetRowIndex(const CZynDockBarRow* row) const;
    // Rows that a stored layout kept for bars which never came back.
    void RemoveEmptyRows();

    // --- Layout
    void ResizeDockBar(int delta, BOOL adjustLayout);
    virtual void RepositionBars(const CRect& newClientRect);
    virtual void UpdateVirtualRects();
    virtual BOOL RecalcFrameLayout();

    CSize CalcFixedLayout(BOOL stretch, BOOL horz) override;
    void AdjustSizeImmediate(BOOL recalc = TRUE) override;
    BOOL IsResizable() const override { return FALSE; }
    BOOL AllowsOuterInsert() const override { return FALSE; }
    BOOL CanAcceptBar(CZynBaseControlBar* bar) const override;
    BOOL HasAccessibility() override { return FALSE; }

protected:
    void CalcWindowRect(LPRECT clientRect, UINT adjustType = adjustBorder) override;
    void PostNcDestroy() override;
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnParentNotify(UINT message, LPARAM lParam);
    afx_msg void OnDestroy();
    DECLARE_MESSAGE_MAP()

    CObList m_bars{10};
    CObList m_rows{10}; // owned
    UINT m_nDockBarID = 0;
    BOOL m_bRowsForStoredBars = FALSE; // some may wait in vain

private:
    CZynDockBarRow* ChooseRow(CZynControlBar* bar, int method, int thickness, CRect& rect, BOOL& before);
    CZynDockBarRow* RowOfStoredIndex(int index, int thickness);
    int LengthAcross(CSize size) const;
};
