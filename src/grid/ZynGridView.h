#pragma once
// A view that is a grid.

#include "platform/platform.h"

class CZynGridCtrl;

class CZynGridView : public CView
{
    DECLARE_DYNCREATE(CZynGridView)

public:
    ~CZynGridView() override;

    CZynGridCtrl* GetGrid() const { return m_pGrid; }
    virtual CZynGridCtrl* CreateGrid(); // null: no view either

protected:
    enum { ViewLeft = 0x7101 }; // posted to itself, as the next document comes to the front a little later

    void OnDraw(CDC* dc) override {}
    void OnActivateView(BOOL activate, CView* activateView, CView* deactiveView) override;
    BOOL OnPreparePrinting(CPrintInfo* info) override;
    void OnBeginPrinting(CDC* dc, CPrintInfo* info) override;
    void OnPrint(CDC* dc, CPrintInfo* info) override;
    void OnEndPrinting(CDC* dc, CPrintInfo* info) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnShowWindow(BOOL show, UINT status);
    afx_msg void OnDestroy();
    afx_msg void OnNcPaint();
    afx_msg void OnFilePrintPreview();
    afx_msg LRESULT OnStoreWritten(WPARAM, LPARAM);
    afx_msg LRESULT OnViewLeft(WPARAM, LPARAM);
    afx_msg LRESULT OnIdleUpdateCmdUI(WPARAM, LPARAM);
    afx_msg LRESULT OnTopLevelFrameChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    CZynGridCtrl* m_pGrid = nullptr; // goes with the view's window
};

// Documents in tabs lie one above the other: what belongs to a grid goes while another one covers its view.
void HideCoveredGridWindows(CWnd* view, CZynGridCtrl* grid);
