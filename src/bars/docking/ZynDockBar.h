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
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParent, DWORD dwBarOptions, LPVOID lpParam = nullptr);
    virtual BOOL CreateEx(DWORD dwExStyle, DWORD dwStyle, const RECT& rect, CWnd* pParent, DWORD dwBarOptions,
                          LPVOID lpParam = nullptr);
    virtual UINT GetDockBarID() const { return m_nDockBarID; }
    virtual BOOL SetDockBarPos(const CWnd* pInsertAfter, LPCRECT lpRect, UINT nFlags);

    // --- Bars
    const CObList& GetBars() const { return m_bars; } // CZynControlBar, in docking order
    // The rectangle is the screen's. Answers the bar's place in the list of bars, null when it found none.
    virtual POSITION DockControlBar(CZynControlBar* pBar, int nMethod, LPCRECT lpRect = nullptr);
    virtual BOOL DockControlBarBefore(CZynControlBar* pBar, CZynControlBar* pNeighbour);
    virtual void RemoveControlBar(CZynBaseControlBar* pBar, BOOL bReserved = FALSE);
    // A step of dragging; TRUE when the bar floats now.
    virtual BOOL MoveControlBar(CZynControlBar* pBar, UINT nFlags, int dx, int dy);
    virtual BOOL ShowBarInRow(CZynBaseControlBar* pBar, BOOL bShow, BOOL bDelay, BOOL bActivate = FALSE);
    virtual CZynControlBar* BarFromPoint(CPoint point);
    CZynControlBar* FindBarByID(UINT nID); // also inside rebars
    virtual BOOL HasBarInDragMode();

    // --- Rows
    const CObList& GetRows() const { return m_rows; } // CZynDockBarRow, from the edge inwards
    virtual CZynDockBarRow* CreateRow(CZynDockBar* pDockBar, int nOffset, int nHeight);
    CZynDockBarRow* AddRow(POSITION posBefore, int nHeight);
    void RemoveRow(CZynDockBarRow* pRow);
    int ResizeRow(CZynDockBarRow* pRow, int nNewHeight, BOOL bAdjustLayout = TRUE); // answers the change
    virtual int ResizeRowBy(CZynDockBarRow* pRow, int nDelta);
    void ShowRow(CZynDockBarRow* pRow, BOOL bShow, BOOL bAdjustLayout);
    void SwapRows(CZynDockBarRow* pRow, CZynDockBarRow* pOther);
    virtual void OnInsertRow(POSITION pos);
    virtual int OnRemoveRow(POSITION pos, BOOL bForce = FALSE);
    virtual void OnShowRow(POSITION pos, BOOL bShow);
    virtual void OnBarRowChanged(int, int, int) {}
    CZynDockBarRow* RowFromPoint(int x, int y, BOOL& bBefore); // on the screen
    CZynDockBarRow* RowFromClientPoint(int x, int y);
    CZynDockBarRow* FindRowOfBar(CZynBaseControlBar* pBar);
    CZynDockBarRow* GetNextVisibleRow(POSITION& pos, BOOL bForward = TRUE);
    int GetRowIndex(const CZynDockBarRow* pRow) const;
    // Rows that a stored layout kept for bars which never came back.
    void RemoveEmptyRows();

    // --- Layout
    void ResizeDockBar(int nDelta, BOOL bAdjustLayout);
    virtual void RepositionBars(const CRect& rectNewClient);
    virtual void UpdateVirtualRects();
    virtual BOOL RecalcFrameLayout();

    CSize CalcFixedLayout(BOOL bStretch, BOOL bHorz) override;
    void AdjustSizeImmediate(BOOL bRecalc = TRUE) override;
    BOOL IsResizable() const override { return FALSE; }
    BOOL AllowsOuterInsert() const override { return FALSE; }
    BOOL CanAcceptBar(CZynBaseControlBar* pBar) const override;
    BOOL HasAccessibility() override { return FALSE; }

protected:
    void CalcWindowRect(LPRECT lpClientRect, UINT nAdjustType = adjustBorder) override;
    void PostNcDestroy() override;
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnContextMenu(CWnd* pWnd, CPoint point);
    afx_msg void OnParentNotify(UINT message, LPARAM lParam);
    afx_msg void OnDestroy();
    DECLARE_MESSAGE_MAP()

    CObList m_bars{10};
    CObList m_rows{10}; // owned
    UINT m_nDockBarID = 0;
    BOOL m_bRowsForStoredBars = FALSE; // some may wait in vain

private:
    CZynDockBarRow* ChooseRow(CZynControlBar* pBar, int nMethod, int nThickness, CRect& rect, BOOL& bBefore);
    CZynDockBarRow* RowOfStoredIndex(int nIndex, int nThickness);
    int LengthAcross(CSize size) const;
};
