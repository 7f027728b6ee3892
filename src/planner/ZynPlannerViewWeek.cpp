/*
 * Lays out, paints and steers a view of seven days in six cells, where Saturday and Sunday share
 * one. SetDate fixes the range of days first; AdjustDayRects then turns m_rect and m_dtFirst into
 * the day rectangles on which painting works. GetNeighbour answers the arrow keys with a day that
 * may lie in another week.
 */
#include "planner/ZynPlannerViewWeek.h"

#include "planner/AppointmentPlacement.h"
#include "planner/PlannerCaptions.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"

using Dates = CZynPlannerDates;
using Details = CZynPlannerDayDetails;

IMPLEMENT_DYNCREATE(CZynPlannerViewWeek, CZynPlannerViewCells)

namespace
{

// Also the distance in cells from one column to the same place in the other.
constexpr int CellsInColumn = 3;
constexpr int PanStep = 16;
constexpr int Sunday = 1, Saturday = 7; // as weekdays

BOOL IsWeekend(const COleDateTime& day)
{
    return day.GetDayOfWeek() == Saturday || day.GetDayOfWeek() == Sunday;
}

}

CZynPlannerViewWeek::CZynPlannerViewWeek()
{
    SetRange(m_dtFirst, GetPageLength());
}

void CZynPlannerViewWeek::SetDate(const COleDateTime& date)
{
    // The range is set before the base class takes the date, so that the date lies within the days
    // shown.
    SetRange(CalculateDateStart(date), GetPageLength());
    CZynPlannerViewCells::SetDate(date);
}

void CZynPlannerViewWeek::GetCaptionFormats(CStringArray& formats)
{
    PlannerCaptions::GetWeekFormats(formats, (GetStyleFlags() & CZynPlannerStyle::SplitCaptions) != 0);
}

// --- Layout

void CZynPlannerViewWeek::AdjustLayoutRects(CDC*, const CRect&)
{
    AdjustScrollSizes();
    m_sizePanStep = CSize(Scale(PanStep), Scale(PanStep));
}

void CZynPlannerViewWeek::AdjustDayRects()
{
    m_arDayRects = DayCells::OfWeek(m_rect, m_dtFirst, 1);
}

// --- Drawing

void CZynPlannerViewWeek::OnPaint(CDC* dc, const CRect&)
{
    OnDrawClient(dc, m_rect);
    OnDrawAppointments(dc, CRect(), COleDateTime());
    OnDrawUpDownIcons(dc);
    RefreshToolTips();
}

// Without WeekAsksDayKind all days are bright, weekends included. With it, a day of no definite
// kind is dark only on a weekend.
BOOL CZynPlannerViewWeek::IsBrightDay(const COleDateTime& day) const
{
    if (!(GetDrawFlags() & CZynPlannerDraw::WeekAsksDayKind))
        return TRUE;
    Details details;
    switch (GetDayKind(m_pControl->GetCurrentResourceID(), day, Dates::GetDayEnd(day), details)) {
    case Details::NonWorking: return FALSE;
    case Details::Working:
    case Details::ByHours: return TRUE;
    default: return !IsWeekend(day);
    }
}

CString CZynPlannerViewWeek::GetDayCaption(CDC*, const COleDateTime& day, int) const
{
    CString text;
    const_cast<CZynPlannerViewWeek*>(this)->GetCaptionText(day, text, m_strCaptionFormat);
    return text;
}

// --- Keys

// Up and down by days, left and right to the same cell of the other column, or of the week before or behind.
COleDateTime CZynPlannerViewWeek::GetNeighbour(const COleDateTime& day, UINT key) const
{
    if (key == VK_UP || key == VK_DOWN)
        return day + COleDateTimeSpan(key == VK_DOWN ? 1 : -1, 0, 0, 0);
    std::vector<int> cells; // the first day of each
    for (int i = 0; i < GetPageLength(); ++i) {
        // Sunday gets no entry because it lies in Saturday's cell; the search below then leads
        // both to the same one.
        if (GetDay(i).GetDayOfWeek() != Sunday)
            cells.push_back(i);
    }
    const int index = GetDayIndex(day), count = int(cells.size());
    const int cell = int(std::upper_bound(cells.begin(), cells.end(), index) - cells.begin()) - 1;
    // In a week from Monday, Tuesday is cell 1 and its target is cell 4, Friday. Right moves 3
    // days; left moves 3 - 7 = -4, to the Friday before.
    const int target = (cell + CellsInColumn) % count;
    int move = cells[target] - index;
    if (key == VK_RIGHT && target < cell)
        move += GetPageLength();
    else if (key == VK_LEFT && target > cell)
        move -= GetPageLength();
    return day + COleDateTimeSpan(move, 0, 0, 0);
}
