#pragma once
// A document's view that a planner fills. What the planner tells its host arrives here as virtual functions.

#include "planner/ZynPlannerManagerCtrl.h"

class CZynPlannerManagerView : public CView
{
    DECLARE_DYNCREATE(CZynPlannerManagerView)

public:
    CZynPlannerManagerView();
    ~CZynPlannerManagerView() override;

    CZynPlannerManagerCtrl& GetManagerCtrl() { return m_pWndManager ? *m_pWndManager : m_wndManager; }

    virtual int HitTest(CPoint point);

    // Those that answer -1, or FALSE where they answer BOOL, refuse.
    virtual void OnAppointmentAdded(CZynAppointment* appointment) {} // before it is: by the next one, unless overridden
    virtual LRESULT OnAddAppointment(CZynAppointment* appointment);
    virtual LRESULT OnBeforeUpdateAppointment(CZynAppointment* appointment) { return 0; }
    virtual void OnUpdateAppointment(CZynAppointment* appointment) {} // null: ask the planner
    virtual void OnUpdateAllAppointments() {}
    virtual LRESULT OnRemoveAppointment(CZynAppointment* appointment) { return 0; } // 1: its whole series
    virtual void OnRemoveAllAppointments() {}
    virtual BOOL OnBeforeSelectAppointment(CZynAppointment* appointment, BOOL select) { return TRUE; }
    virtual void OnSelectAppointment(CZynAppointment* appointment, BOOL select) {}
    virtual void OnDropAppointments() {}
    virtual void OnDragAppointments(DROPEFFECT effect) {}
    virtual BOOL OnBeginChangeOperation(int operation) { return TRUE; }
    virtual void OnEndChangeOperation(int operation, BOOL result) {}
    virtual void OnPlannerLButtonDblClk(UINT flags, int x, int y) {}
    virtual void OnPlannerKeyDown(UINT key, UINT repeat, UINT flags) {}
    virtual void OnSelectTimeInterval(COleDateTime start, COleDateTime finish) {}
    virtual BOOL OnIconUpDownClick(BOOL up) { return FALSE; } // TRUE: that was all
    virtual BOOL OnDayCaptionClick() { return FALSE; }
    virtual BOOL OnWeekCaptionClick() { return FALSE; }
    // SetCurrentResourceID(0, TRUE, TRUE) shows all, where no column or row for each does so anyway.
    virtual void OnTypeChanged(int oldType, int newType) {}
    virtual void OnDateChanged() {}
    virtual void OnResourceIDChanged() {}
    virtual int OnGetDayKind(UINT resource, const COleDateTime& start, const COleDateTime& end,
                             CZynPlannerDayDetails& details)
    {
        return 0; // the planner decides
    }

protected:
    void OnDraw(CDC* dc) override {}
    BOOL OnPreparePrinting(CPrintInfo* info) override;
    void OnBeginPrinting(CDC* dc, CPrintInfo* info) override;
    void OnPrint(CDC* dc, CPrintInfo* info) override;
    void OnEndPrinting(CDC* dc, CPrintInfo* info) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnNcPaint();
    afx_msg void OnEditCopy();
    afx_msg void OnEditCut();
    afx_msg void OnEditPaste();
    afx_msg void OnUpdateEditCopy(CCmdUI* cmdUI);
    afx_msg void OnUpdateEditCut(CCmdUI* cmdUI);
    afx_msg void OnUpdateEditPaste(CCmdUI* cmdUI);
    afx_msg void OnFilePrintPreview();
    afx_msg LRESULT OnStoreWritten(WPARAM, LPARAM);
    afx_msg LRESULT OnTimeChange(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    BOOL OnWndMsg(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    BOOL OnPlannerMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& answer); // FALSE: it is none

    CZynPlannerManagerCtrl m_wndManager;
    std::unique_ptr<CZynPlannerManagerCtrl> m_pWndManager; // in its place
    CRuntimeClass* m_pManagerRTC = nullptr;                // its class, set before the window is created
};
