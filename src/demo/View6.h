#pragma once
#include "planner/ZynPlannerManagerView.h"

// The current week with some appointments. A double click on free time or the Enter key makes one more, the Delete key
// removes the selected ones. The context menu has these, too, and the other ways to show them.
class CView6 : public CZynPlannerManagerView
{
    DECLARE_DYNCREATE(CView6)

public:
    void OnInitialUpdate() override;
    void OnPlannerLButtonDblClk(UINT flags, int x, int y) override;
    void OnPlannerKeyDown(UINT key, UINT repeat, UINT flags) override;

protected:
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    void AddSamples();
    void AddAtSelection();

    BOOL m_bIsFilled = FALSE;
};
