/*
 * Works out which days a week page shows and moves it by weeks. SetDate sets the bounds from
 * GetPageStart and GetPageLength before the base class gets the date.
 */
#include "planner/ZynPlannerViewWorkWeek.h"

#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"

using Dates = CZynPlannerDates;

IMPLEMENT_DYNCREATE(CZynPlannerViewWorkWeek, CZynPlannerViewDay)

namespace
{

constexpr int DaysInWeek = 7;

}

int CZynPlannerViewWorkWeek::GetPageLength(const CZynPlannerManagerCtrl& control) const
{
    // Clamping keeps the page at one day or more, so SetDate never puts the last day before the
    // first.
    return IsFullWeek() ? DaysInWeek : std::clamp(control.m_nWorkWeekDays, 1, DaysInWeek);
}

COleDateTime CZynPlannerViewWorkWeek::GetPageStart(const CZynPlannerManagerCtrl& control,
                                                   const COleDateTime& date) const
{
    return Dates::GetWeekStart(Dates::GetDay(date), GetFirstDay(control));
}

void CZynPlannerViewWorkWeek::SetDate(const COleDateTime& date)
{
    m_dtFirst = CalculateDateStart(date);
    m_dtLast = Dates::GetDayEnd(m_dtFirst + COleDateTimeSpan(GetPageLength(*m_pControl) - 1, 0, 0, 0));
    CZynPlannerView::SetDate(date);
}

BOOL CZynPlannerViewWorkWeek::FollowWeekSettings()
{
    // The page is left alone while the settings still give the same first day and number of days.
    if (CalculateDateStart(m_dtFirst) == Dates::GetDay(m_dtFirst) && GetDayCount() == GetPageLength(*m_pControl))
        return FALSE;
    // Copied first, as SetDate may change them.
    const COleDateTime start = m_dtSelStart, end = m_dtSelEnd;
    const CZynPlannerViewGuard view(*this);
    SetDate(m_dtCurrent);
    if (view.IsActive())
        SetSelection(start, end, TRUE);
    return TRUE;
}

COleDateTime CZynPlannerViewWorkWeek::GetNextPageDate() const
{
    // A whole week even if fewer days are shown: from Monday to the next Monday, not to Saturday.
    return Dates::GetDay(m_dtFirst) + COleDateTimeSpan(DaysInWeek, 0, 0, 0);
}

COleDateTime CZynPlannerViewWorkWeek::GetPrevPageDate() const
{
    return Dates::GetDay(m_dtFirst) - COleDateTimeSpan(DaysInWeek, 0, 0, 0);
}
