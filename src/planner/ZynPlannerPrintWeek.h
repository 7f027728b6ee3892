#pragma once
// A week on paper: six cells in two columns.

#include "planner/ZynPlannerPrint.h"

class CZynPlannerPrintWeek : public CZynPlannerPrint
{
    DECLARE_DYNCREATE(CZynPlannerPrintWeek)

public:
    void SetDrawTimeFinish(BOOL on) override { m_bDrawTimeFinish = on; }
    BOOL IsDrawTimeFinish() const override { return m_bDrawTimeFinish; }
    void SetDate(const COleDateTime& date) override;
    void GetCaptionFormats(CStringArray& formats) override;
    CString GetPageCaption() const override;
    void AdjustDayRects() override;
    void AdjustAppointments() override { PlaceInCells(); }
    void OnPrint(CDC* dc, CPrintInfo* info) override;
    void OnDrawClient(CDC* dc) override;

private:
    BOOL m_bDrawTimeFinish = TRUE;
};
