#include "planner/ZynPlannerPrintWeek.h"

#include "drawing/ZynSelectors.h"
#include "planner/AppointmentPlacement.h"
#include "planner/PlannerCaptions.h"
#include "planner/ZynPlannerDates.h"

using Dates = CZynPlannerDates;
using Style = CZynPlannerStyle;

IMPLEMENT_DYNCREATE(CZynPlannerPrintWeek, CZynPlannerPrint)

void CZynPlannerPrintWeek::SetDate(const COleDateTime& date)
{
    constexpr int LastDay = 6;
    m_dtFirst = GetWeekStart(date, TRUE);
    m_dtLast = Dates::GetDayEnd(GetDay(LastDay));
}

void CZynPlannerPrintWeek::GetCaptionFormats(CStringArray& formats)
{
    PlannerCaptions::GetWeekFormats(formats, (GetStyleFlags() & Style::SplitCaptions) != 0);
}

CString CZynPlannerPrintWeek::GetPageCaption() const
{
    const CString format = Dates::GetDateCaptionFormat(Dates::GetDateOrder(FALSE), FALSE, FALSE, 4);
    return Dates::FormatDate(m_dtFirst, format) + u" -\n" + Dates::FormatDate(m_dtLast, format);
}

void CZynPlannerPrintWeek::AdjustDayRects()
{
    m_arDayRects = DayCells::OfWeek(m_rectBody, m_dtFirst, X(1));
}

void CZynPlannerPrintWeek::OnPrint(CDC* dc, CPrintInfo* info)
{
    CZynPlannerPrint::OnPrint(dc, info);
    const CZynFontSelector font(*dc, GetFont(FALSE), m_clrText);
    OnDrawClient(dc);
    OnDrawAppointments(dc);
    DrawOutline(dc, m_rectBody);
}

void CZynPlannerPrintWeek::OnDrawClient(CDC* dc)
{
    const BOOL underlined = (GetStyleFlags() & Style::LargeCaptions) != 0;
    for (size_t i = 0; i < m_arDayRects.size(); ++i) {
        const CRect& cell = m_arDayRects[i];
        const COleDateTime day = GetDay(int(i));
        const CZynFontSelector font(*dc, GetCaptionFont(day), m_clrText);
        OnDrawCaption(dc, CRect(cell.left, cell.top, cell.right, cell.top + GetCaptionRowHeight()), day, FALSE,
                      underlined, Gray);
        if (cell.top > m_rectBody.top)
            DrawLineAcross(dc, cell.left, cell.right, cell.top - Y(1));
    }
    DrawLineDown(dc, m_arDayRects.front().right, m_rectBody.top, m_rectBody.bottom);
}
