/*
 * Takes the first day of a work week view from the control's own setting, raised by one.
 */
#include "planner/ZynPlannerViewWeekDays.h"

#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"

IMPLEMENT_DYNCREATE(CZynPlannerViewWeekDays, CZynPlannerViewWorkWeek)

int CZynPlannerViewWeekDays::GetFirstDay(const CZynPlannerManagerCtrl& control) const
{
    return control.GetFirstDayOfWeek() + 1;
}
