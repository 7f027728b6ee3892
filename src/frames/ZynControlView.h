#pragma once
// A view that one control fills, with room for a control above and one below it.

#include "platform/platform.h"

class CZynControlView : public CView
{
    DECLARE_DYNAMIC(CZynControlView)

public:
    // The control's window must exist when they return it; the view owns it.
    virtual CWnd* CreateControl(UINT id) = 0;
    virtual CWnd* CreateTopControl(UINT id, int& height) { return nullptr; } // the height at 96 DPI
    virtual CWnd* CreateBottomControl(UINT id, int& height) { return nullptr; }
    virtual void AdjustLayout();
    virtual BOOL CycleFocus(BOOL forward); // FALSE: the focus is on none of the controls, or there is only one

    CWnd* GetControl() const { return m_pControl; }
    CWnd* GetTopControl() const { return m_pTopControl; }
    CWnd* GetBottomControl() const { return m_pBottomControl; }

    BOOL m_bTabCycling = FALSE;
    BOOL m_bOwnBorder = FALSE; // drawn like that of a control

protected:
    CZynControlView() = default;
    ~CZynControlView() override;

    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    BOOL PreTranslateMessage(MSG* msg) override;
    void OnDraw(CDC* dc) override {}

    // Of a list or a tree all rows are printed, also those that aren't seen.
    struct PrintedRows {
        int count = 0;
        int height = 1;
        int titles = 0; // the height of what stands above them
        int top = 0;    // the first one that is seen
    };
    virtual PrintedRows GetPrintedRows() { return {}; }
    virtual void ShowFromRow(int row) {}

    BOOL OnPreparePrinting(CPrintInfo* info) override;
    void OnBeginPrinting(CDC* dc, CPrintInfo* info) override;
    void OnPrint(CDC* dc, CPrintInfo* info) override;

    afx_msg void OnFilePrintPreview();
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnDestroy();
    afx_msg void OnNcPaint();
    afx_msg LRESULT OnAdjustLayout(WPARAM wParam, LPARAM lParam);
    virtual LRESULT OnStoreWritten(WPARAM, LPARAM);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    int GetRowsPerPage(const PrintedRows& rows, CSize page) const; // 0: the control is printed as it is seen
    void PrintControl(CDC* dc, const CRect& page);

    CWnd* m_pControl = nullptr;
    CWnd* m_pTopControl = nullptr;
    CWnd* m_pBottomControl = nullptr;
    int m_nTopHeight = 0;
    int m_nBottomHeight = 0;
};
