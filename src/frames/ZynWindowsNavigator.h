#pragma once
// Switches windows by the keyboard: while Ctrl is held it shows the docking panes and the documents in two lists, each
// Tab goes on by one, and what is selected when Ctrl is released becomes active. The focus stays where it is until
// then; the frame passes the keys on.

#include <vector>

#include "frames/ZynFrameSupport.h"

// A pane, or a document.
struct CZynNavigatorItem {
    BOOL bPane = FALSE;
    HWND hwnd = nullptr;
    HWND hwndFrame = nullptr; // of a document
    CString strName, strPath;
    HICON hIcon = nullptr;
    BOOL bOwnsIcon = FALSE;
    CRect rect{0, 0, 0, 0}; // empty: not shown
    int nScroll = 0;        // 1: stands for what follows, -1: for what comes before
};

class CZynWindowsNavigator : public CWnd
{
    DECLARE_DYNAMIC(CZynWindowsNavigator)

public:
    // It deletes itself. FALSE: there is nothing to switch to.
    static BOOL Open(CZynFrameSupport& support, BOOL backwards, HWND& hwndOpened);

    CString GetSelectedName() const { return m_pSelected ? m_pSelected->strName : CString(); }

protected:
    void PostNcDestroy() override { delete this; }
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg int OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message) { return MA_NOACTIVATE; }
    afx_msg void OnCaptureChanged(CWnd* window);
    DECLARE_MESSAGE_MAP()

private:
    // Panes in one column, documents in up to four.
    struct List {
        std::vector<CZynNavigatorItem> items;
        CZynNavigatorListOptions options;
        CRect rect{0, 0, 0, 0};
        int nColumns = 1;
        int nFirst = 0; // the first one that is shown
    };

    explicit CZynWindowsNavigator(CZynFrameSupport& support);
    ~CZynWindowsNavigator() override;

    void ListPanes();
    void ListDocuments();
    void SelectFirst(BOOL backwards);
    void Place();
    BOOL LayoutItems(List& list); // FALSE: not all have room
    void DrawList(CDC& dc, List& list);
    void DrawItem(CDC& dc, const CZynNavigatorItem& item, const CZynNavigatorListOptions& options);
    CZynNavigatorItem* ItemFromPoint(CPoint point);
    void SelectItem(CZynNavigatorItem* item);
    void ActivateItem(const CZynNavigatorItem* item); // and closes
    CZynNavigatorItem* Move(List& list, int index, UINT key, BOOL backwards);
    int GetRowHeight() const;

    HWND m_hwndFrame;
    UINT m_nNextKey = VK_TAB, m_nPreviousKey = VK_TAB; // with Shift back, where they are the same
    List m_Panes, m_Documents;
    CZynNavigatorItem* m_pSelected = nullptr;
    BOOL m_bPaths = FALSE; // some have one, so there is a line for it
    CRect m_rectPath{0, 0, 0, 0};
    int m_nModifiers;
};
