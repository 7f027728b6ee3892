#pragma once
// A code editor as the view of a document.

#include "editor/ZynEditCtrl.h"

class CZynFindReplaceDialog;

class CZynEditView : public CView
{
    DECLARE_DYNCREATE(CZynEditView)

public:
    CZynEditCtrl* GetEditCtrl() const { return m_pEditCtrl; }

    virtual BOOL FindText(const CString& text, DWORD flags); // CZynFindReplaceDialog::Flags
    virtual void OnTextNotFound(const CString& text) {}
    virtual void GetFindText(CString& text); // what a new search begins with; left alone when there is nothing
    virtual void OnScaleChanged(double scale) {}
    virtual CZynEditCtrl* CreateEditControl() { return new CZynEditCtrl; }
    virtual CZynFindReplaceDialog* CreateFindDialog();

    // Set these before the view's window exists.
    BOOL m_bDefaultFont = FALSE;             // "Courier New"
    BOOL m_bDisableMainWindowForFind = TRUE; // while the dialog is open
    BOOL m_bSynchronizeViews = FALSE;        // the document's editors that have it show the same text

protected:
    CZynEditView() = default;
    ~CZynEditView() override;

    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    void OnDraw(CDC* dc) override {} // the control covers everything
    void OnPrepareDC(CDC* dc, CPrintInfo* info = nullptr) override;
    BOOL OnPreparePrinting(CPrintInfo* info) override;
    void OnBeginPrinting(CDC* dc, CPrintInfo* info) override;
    void OnPrint(CDC* dc, CPrintInfo* info) override;
    void OnEndPrinting(CDC* dc, CPrintInfo* info) override;
    void OnUpdate(CView* sender, LPARAM hint, CObject* hintObject) override;
    void OpenFindDialog(BOOL findOnly);
    void FindAgain();
    void EnableMainWindow(BOOL enable); // for as long as a dialog is open, where that is wished

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnDestroy();
    afx_msg void OnNcPaint();
    afx_msg void OnFilePrintPreview();
    afx_msg void OnEditCommand(UINT id);
    afx_msg void OnUpdateEditCommand(CCmdUI* cmdUI);
    afx_msg LRESULT OnFindReplace(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPreCloseFindDialog(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnCloseFindDialog(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnTopLevelFrameChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEditChange(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnModifiedChange(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEditScaleChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    // Of all editors.
    static CString m_strFind;
    static CString m_strReplace;
    static DWORD m_dwFindFlags;
    static BOOL m_bFindSelection;

    CZynEditCtrl* m_pEditCtrl = nullptr;
    CZynFindReplaceDialog* m_pFindDialog = nullptr; // deletes itself
    BOOL m_bSynchronizing = FALSE;
};
