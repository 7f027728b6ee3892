#pragma once
// The print preview of the library's views: a toolbar in the theme's look, or a category of the frame's ribbon.

#include "bars/toolbars/ZynToolBar.h"
#include "frames/ZynPreviewWnd.h"

class CZynRibbonBar;
class CZynRibbonButton;
class CZynStatusBar;

class CZynPrintPreviewToolBar : public CZynToolBar
{
    DECLARE_DYNCREATE(CZynPrintPreviewToolBar)

public:
    BOOL AllowShowOnBarMenu() const override { return FALSE; }
    BOOL AllowShowOnList() const override { return FALSE; }

protected:
    INT_PTR OnToolHitTest(CPoint point, TOOLINFO* toolInfo) const override;

    afx_msg void OnDestroy();
    afx_msg void OnContextMenu(CWnd* window, CPoint point) {}
    DECLARE_MESSAGE_MAP()
};

class CZynPrintPreviewView : public CZynPreviewWnd<CPreviewView>
{
    DECLARE_DYNCREATE(CZynPrintPreviewView)

public:
    CZynPrintPreviewView();

    void OnDisplayPageNumber(UINT page, UINT pagesDisplayed) override;

protected:
    void FillScrollBarArea(CDC* dc, const CRect& rect) override;
    void PostNcDestroy() override;
    void OnActivateView(BOOL activate, CView* activateView, CView* deactiveView) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnUpdatePreviewNumPage(CCmdUI* cmdUI);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL CreateToolBar(CFrameWnd* frame, CZynRibbonBar* ribbon);
    void AdjustToolbarLayout();
    BOOL IsRibbonShown() const; // in place of the toolbar

    CZynPrintPreviewToolBar m_wndToolBar;
    int m_nPagesButton = -1; // one or two pages
    int m_nTwoPagesImage = -1;
    int m_nOnePageImage = -1;
    HWND m_hStatusBar = nullptr;
    CSize m_LastToolBarSize = CSize(-1, -1);
    CZynRibbonBar* m_pRibbonBar = nullptr;
    HWND m_hRibbonBar = nullptr;
    BOOL m_bRibbonMode = FALSE;
    CZynRibbonButton* m_pPagesElement = nullptr; // of the ribbon
};

// What Print Preview does in the library's views: the ribbon's page for printing, where it has one, else the preview
// in the view's place.
void RunPrintPreview(CView* view, CRuntimeClass* previewClass = nullptr);
