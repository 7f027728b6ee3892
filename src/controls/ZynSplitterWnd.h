#pragma once
// A splitter that the theme draws. It may live in a dialog too, where the focus says which pane is active.

#include "platform/platform.h"

class CZynSplitterWnd : public CSplitterWnd
{
    DECLARE_DYNCREATE(CZynSplitterWnd)

public:
    explicit CZynSplitterWnd(BOOL themedScrollBars = FALSE);

    void SetBorderSize(int size); // of the frame around each pane: 0 to 2 lines
    int GetBorderSize() const { return m_nBorderSize; }
    void SetDialogMode(BOOL enable) { m_bDialogMode = enable; }
    BOOL ActivateFirstPane(); // FALSE: none is active
    BOOL ActivateLastPane();

    void RecalcLayout() override; // once all panes are there
    CWnd* GetActivePane(int* row = nullptr, int* col = nullptr) override;
    BOOL CanActivateNext(BOOL prev = FALSE) override;

    BOOL m_bWrapActivation = TRUE;  // from the last pane to the first one; FALSE: to the frame's next pane
    BOOL m_bDrawingViewBox = FALSE; // a split box beside a view's own scroll bar, which themes set off from it

protected:
    void OnDrawSplitter(CDC* dc, ESplitType type, const CRect& rect) override;
    BOOL CreateScrollBarCtrl(DWORD style, UINT id) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void UpdateBarSizes();
    int GetScrollBarMode() const;

    int m_nBorderSize = 2;
    BOOL m_bDialogMode = FALSE;
    BOOL m_bVisualManagerStyle = TRUE;
    BOOL m_bThemedScrollBars;
    UINT m_nDpi = 0; // that the sizes of the panes are for
};
