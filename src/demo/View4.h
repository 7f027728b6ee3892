#pragma once
#include "editor/ZynEditView.h"

// Source code in an editor that knows its language.
class CView4 : public CZynEditView
{
    DECLARE_DYNCREATE(CView4)

public:
    CView4() { m_bDefaultFont = TRUE; }
    void OnInitialUpdate() override;

private:
    BOOL m_bIsFilled = FALSE;
};
