#pragma once
// All days of a week by hours.

#include "planner/ZynPlannerViewWorkWeek.h"

class CZynPlannerViewWeekDays : public CZynPlannerViewWorkWeek
{
    DECLARE_DYNCREATE(CZynPlannerViewWeekDays)

public:
    CZynPlannerViewWeekDays();

    CString GetName() const override { return CString(u"Full Week View"); }
    COleDateTime CalculateDateStart(const COleDateTime& date) const override;
    BOOL IsFullWeek() const override { return TRUE; }
};
