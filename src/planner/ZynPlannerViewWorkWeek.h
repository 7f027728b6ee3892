#pragma once
// The working days of a week by hours.

#include "planner/ZynPlannerViewDay.h"

class CZynPlannerViewWorkWeek : public CZynPlannerViewDay
{
    DECLARE_DYNCREATE(CZynPlannerViewWorkWeek)

public:
    CZynPlannerViewWorkWeek();

    void OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous) override;
    CString GetName() const override { return CString(u"Work Week View"); }
    COleDateTime CalculateDateStart(const COleDateTime& date) const override;
    void SetDate(const COleDateTime& date) override;
    COleDateTime GetNextPageDate() const override;
    COleDateTime GetPrevPageDate() const override;
    virtual BOOL IsFullWeek() const { return FALSE; }
};
