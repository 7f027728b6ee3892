#pragma once
// Shows in any window what a view would print: pages in a grid, scrolled, zoomed, with a current one. Drives the view's
// calls for printing as a job does, without the preview that takes the view's place.

#include "core/ZynWnd.h"
#include "drawing/NoColor.h"
#include "drawing/ZynControlRenderer.h"
#include "frames/ZynPreviewWnd.h"

class CZynPrintPreviewCtrl : public CZynPreviewWnd<CZynWnd>
{
    DECLARE_DYNCREATE(CZynPrintPreviewCtrl)

public:
    CZynPrintPreviewCtrl();
    ~CZynPrintPreviewCtrl() override;

    enum Zoom { WholePage = 0, PageWidth = 1, PageHeight = 2 }; // what is larger is a percentage

    using CZynWnd::Create;
    using CZynWnd::CreateEx;
    virtual BOOL Create(const RECT& rect, CWnd* parent, UINT id, DWORD style = WS_CHILD | WS_VISIBLE | WS_TABSTOP);
    virtual BOOL CreateEx(DWORD exStyle, DWORD style, const RECT& rect, CWnd* parent, UINT id,
                          CCreateContext* context = nullptr);
    virtual CPrintInfo* CreatePrintInfo();
    // The view must live as long as it is shown here; without print information the control makes its own.
    virtual void SetPrintView(CView* view, CPrintInfo* info = nullptr);
    virtual BOOL PreparePreview();
    virtual void EndPreview();
    virtual void DrawPreview(CDC* dc);
    virtual void DrawBackground(CDC* dc, CRect rect);
    // Draws a page into the bitmap of the device context; FALSE: there is no such page.
    virtual BOOL RenderPage(CDC* dc, CRect rect, UINT page);
    virtual void DrawPageImage(CDC* dc, CRect dest, CDC* pageDC, CRect source);
    virtual void OnZoomChanged();
    virtual void OnPageChanged();
    virtual BOOL UsesPrinterScale() { return FALSE; } // a percentage is then one of the printer's pixels

    void RefreshPreview(); // after another paper or printer
    void SetZoom(int zoom, BOOL redraw = TRUE);
    void SetCurrentPage(int page, BOOL redraw = TRUE);
    int HitTestPage(CPoint point) const; // 0: none

    BOOL IsPrepared() const { return m_pPreviewDC != nullptr; }
    CView* GetPrintView() const { return m_pView; }
    CPrintInfo* GetPrintInfo() const { return m_pInfo; }
    int GetZoom() const { return m_nZoom; }
    double GetScale() const { return m_dScale; } // of a page as large as it is
    int GetCurrentPage() const { return m_nCurrentPage; }
    UINT GetLastPage() const { return m_nLastPage; }
    void SetMaxZoom(int percent) { m_nMaxZoom = percent; }
    int GetMaxZoom() const { return m_nMaxZoom; }
    void SetMaxGrid(int columns, int rows); // 0: as many as there is room for
    // Commands that the parent gets on changes; 0: none. Posted or sent.
    void SetZoomCommand(UINT id, BOOL post = FALSE);
    void SetPageCommand(UINT id, BOOL post = FALSE);
    void SetBackstageMode(BOOL on = TRUE) { m_bBackstageMode = on; }
    void ShowFocusRect(BOOL show = TRUE);
    CSize GetMargins() const;
    CSize GetPageGap() const;
    CRect GetPageFrameMargins() const { return m_PageFrame; }

protected:
    void FillScrollBarArea(CDC* dc, const CRect& rect) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return FALSE; }
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnHScroll(UINT code, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnVScroll(UINT code, UINT pos, CScrollBar* scrollBar);
    afx_msg BOOL OnMouseWheel(UINT flags, short delta, CPoint point);
    afx_msg int OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg void OnKeyDown(UINT key, UINT repeat, UINT flags);
    afx_msg UINT OnGetDlgCode() { return DLGC_WANTARROWS; }
    afx_msg void OnSysColorChange();
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedBeforeParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlBackstageMode(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    // A bitmap that stays selected.
    struct Canvas {
        CDC dc;
        CBitmap bitmap;
        CSize size;
        BOOL SetSize(CSize newSize, CWnd* window);
    };

    CView* GetLiveView() const; // null when its window is gone
    void ReleasePreview();
    void CalcRatio();
    void CountPages();
    BOOL IsRangeKnown() const;
    void RecalcLayout(BOOL updateScrollBars);
    void UpdateScrollBars();
    void SetBar(int bar, BOOL needed, int range, int page, int position);
    int ScrolledTo(int bar, UINT code, UINT tracked, int position);
    void RedrawPreview();
    void Notify(UINT id, BOOL post);
    UINT GetFirstVisiblePage() const;

    CView* m_pView = nullptr; // not owned
    HWND m_hView = nullptr;
    CPrintInfo* m_pInfo = nullptr;
    BOOL m_bOwnInfo = FALSE;

    int m_nCurrentPage = 1;
    UINT m_nLastPage = 0xFFFF; // still to be counted
    int m_nColumns = 1, m_nRows = 1;
    CSize m_MaxGrid;
    int m_nFirstRow = 0; // the first one in sight
    CPoint m_Scroll;
    CPoint m_ScrollBefore; // a change of the scale, and what the page was like
    CSize m_PageBefore;
    int m_nZoom = WholePage;
    int m_nMaxZoom = 100;
    double m_dScale = 1;

    UINT m_nZoomCommand = 0, m_nPageCommand = 0;
    BOOL m_bPostZoom = FALSE, m_bPostPage = FALSE;

    void LoadPageShadow();

    CRect m_FirstPageRect;
    CSize m_PaperSize;                   // in the printer's pixels
    double m_dRatioX = 1, m_dRatioY = 1; // the printer's pixels for one of the screen
    CRect m_PageFrame;

    CPreviewDC* m_pPreviewDC = nullptr;
    CDC m_PrinterDC;
    Canvas m_Page, m_View;
    CZynControlRenderer m_PageShadow;
    COLORREF m_clrBackstage = NoColor;

    BOOL m_bNeedsRedraw = TRUE;
    BOOL m_bVertBar = FALSE, m_bHorzBar = FALSE;
    BOOL m_bPixelScroll = FALSE; // one page that is larger than the window
    BOOL m_bInLayout = FALSE;
    BOOL m_bShowFocusRect = TRUE;
    BOOL m_bBackstageMode = FALSE;
    BOOL m_bErasedByHost = FALSE;
};
