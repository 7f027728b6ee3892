#pragma once
// A day and its week side by side on one page.

#include "planner/ZynPlannerPrintDay.h"
#include "planner/ZynPlannerPrintWeek.h"

class CZynPlannerPrintDual : public CZynPlannerPrint
{
    DECLARE_DYNCREATE(CZynPlannerPrintDual)

public:
    void SetDrawTimeFinish(BOOL on) override { m_Week.SetDrawTimeFinish(on); }
    BOOL IsDrawTimeFinish() const override { return m_Week.IsDrawTimeFinish(); }
    void SetDrawPageHeader(BOOL on) override;
    void SetTextOptions(int options) override;
    void OnBeginPrinting(CDC* dc, CPrintInfo* info, CZynPlannerManagerCtrl* control) override;
    void OnPrint(CDC* dc, CPrintInfo* info) override;
    void CalcPageHeaderRect(CDC* dc) override {} // each part has its own

private:
    CZynPlannerPrintDay m_Day;
    CZynPlannerPrintWeek m_Week;
};
