/*
 * Sorts planner views into four kinds by their class names, so that themes can choose their
 * drawing by kind.
 */
#pragma once
// The planner's views as themes tell them apart.

#include "planner/ZynPlannerView.h"
#include "theme/DrawTools.h"

namespace theme
{

enum class PlannerKind { Days, Schedule, Week, Month };

inline PlannerKind KindOf(const CZynPlannerView* view)
{
    // A view that matches none of the three names counts as Days, so a further kind needs its own
    // test before that.
    return IsOfClass(view, "CZynPlannerViewMonth")      ? PlannerKind::Month
           : IsOfClass(view, "CZynPlannerViewWeek")     ? PlannerKind::Week
           : IsOfClass(view, "CZynPlannerViewSchedule") ? PlannerKind::Schedule
                                                        : PlannerKind::Days;
}
inline bool IsByWeeks(const CZynPlannerView* view)
{
    return KindOf(view) == PlannerKind::Month || KindOf(view) == PlannerKind::Week;
}

}
