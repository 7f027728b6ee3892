#pragma once

#include "charts/ZynChartTypes.h"
#include "frames/ZynScrollView.h"

class CZynChartCtrl;
class CZynChartLegendCtrl;

// A view of a document that shows a chart, with a legend of its own beside it where a derived view makes one.
class CZynChartView : public CZynScrollView
{
    DECLARE_DYNCREATE(CZynChartView)

public:
    CZynChartView();
    ~CZynChartView() override;

    virtual CZynChartCtrl* CreateChartCtrl();
    virtual CZynChartLegendCtrl* CreateLegendCtrl();
    virtual void AdjustLayout(int cx, int cy);
    CZynChartVisualObject* GetChart();
    COLORREF GetBackgroundColor(); // -1: none

    CZynChartCtrl* m_pChartCtrl = nullptr; // both are the view's
    CZynChartLegendCtrl* m_pLegendCtrl = nullptr;
    int m_nLegendPosition = ZynLegendRight;
    BOOL m_bPrintLegend = FALSE; // exported pictures are always without it

    void OnInitialUpdate() override;
    BOOL OnScrollBy(CSize scroll, BOOL doScroll = TRUE) override;
    BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) override;
    BOOL HasThemedScrollBars() override;

protected:
    void OnDraw(CDC* dc) override {}
    BOOL OnPreparePrinting(CPrintInfo* info) override;
    void OnPrint(CDC* dc, CPrintInfo* info) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnNcPaint();
    afx_msg void OnSetFocus(CWnd* old);
    afx_msg void OnDestroy();
    afx_msg void OnFilePrintPreview();
    afx_msg LRESULT OnPrepareTaskbarPreview(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void FitControls();
};
