/*
 * Turns the work week into a page of all seven days: IsFullWeek makes GetPageLength ignore the
 * control's configured number.
 */
#pragma once
// All days of a week by hours.

#include "planner/ZynPlannerViewWorkWeek.h"

class CZynPlannerViewWeekDays : public CZynPlannerViewWorkWeek
{
    DECLARE_DYNCREATE(CZynPlannerViewWeekDays)

public:
    CString GetName() const override { return CString(u"Full Week View"); }
    BOOL IsFullWeek() const override { return TRUE; }

protected:
    int GetFirstDay(const CZynPlannerManagerCtrl& control) const override;
};
