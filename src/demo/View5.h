#pragma once
#include "gantt/ZynGanttView.h"

// The plan of a small project that begins today.
class CView5 : public CZynGanttView
{
    DECLARE_DYNCREATE(CView5)

public:
    void OnInitialUpdate() override;

private:
    COleDateTime AddTasks(const COleDateTime& start); // when it is finished

    BOOL m_bFilled = FALSE;
};
