#pragma once
#include "editor/ZynEditView.h"

// Source code in an editor that knows its language: an example, or the document's file. That can be read only, since
// documents aren't saved.
class CView4 : public CZynEditView
{
    DECLARE_DYNCREATE(CView4)

public:
    CView4() { m_bDefaultFont = TRUE; }
    void OnInitialUpdate() override;

private:
    void SetUp(CZynEditCtrl& edit);
    static void ShowExample(CZynEditCtrl& edit);
    void ShowFile(CZynEditCtrl& edit);

    BOOL m_bIsFilled = FALSE;
    CString m_strFile; // shown now; empty: the example
};
