/*
 * Shows a run of days that begins on a fixed weekday. Derived views vary it through IsFullWeek and
 * GetFirstDay, which the page calculations ask each time.
 */
#pragma once
// The working days of a week by hours.

#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerViewDay.h"

class CZynPlannerViewWorkWeek : public CZynPlannerViewDay
{
    DECLARE_DYNCREATE(CZynPlannerViewWorkWeek)

public:
    CString GetName() const override { return CString(u"Work Week View"); }
    // Dereferences m_pControl, so the view must have its control before this or SetDate is called.
    COleDateTime CalculateDateStart(const COleDateTime& date) const override { return GetPageStart(*m_pControl, date); }
    void SetDate(const COleDateTime& date) override;
    BOOL FollowWeekSettings() override;
    COleDateTime GetNextPageDate() const override;
    COleDateTime GetPrevPageDate() const override;
    virtual BOOL IsFullWeek() const { return FALSE; }

protected:
    COleDateTime GetPageStart(const CZynPlannerManagerCtrl& control, const COleDateTime& date) const override;
    int GetPageLength(const CZynPlannerManagerCtrl& control) const override;
    virtual int GetFirstDay(const CZynPlannerManagerCtrl& control) const { return 2; } // of the week; 1 is Sunday
};
