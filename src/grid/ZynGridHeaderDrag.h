#pragma once
// What is seen while a column is dragged: its header under the mouse, and two arrows where it would come to stand.

#include "platform/platform.h"

class CZynGridCtrl;

class CZynGridHeaderDragWnd : public CWnd
{
public:
    ~CZynGridHeaderDragWnd() override;

    using CWnd::Create;
    BOOL Create(CZynGridCtrl* grid, int column);
    void SetDropAllowed(BOOL allowed);
    BOOL IsDropAllowed() const { return m_bDropAllowed; }
    HCURSOR GetRemoveCursor() const { return m_hRemoveCursor; } // outside, where the column would go

protected:
    void PostNcDestroy() override { delete this; }

    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    DECLARE_MESSAGE_MAP()

private:
    CZynGridCtrl* m_pGrid = nullptr;
    int m_nColumn = -1;
    BOOL m_bDropAllowed = TRUE;
    HCURSOR m_hRemoveCursor = nullptr;
};

class CZynGridDropArrowsWnd : public CWnd
{
public:
    using CWnd::Create;
    BOOL Create(CWnd* grid, int gap); // between the two, in pixels
    void ShowAt(CPoint screenPoint);
    void Hide();

protected:
    void PostNcDestroy() override { delete this; }

    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    DECLARE_MESSAGE_MAP()
};
