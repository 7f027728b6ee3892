#include "planner/ZynPlannerPrintMonth.h"

#include "core/ZynCommonTools.h"
#include "drawing/ZynSelectors.h"
#include "planner/AppointmentPlacement.h"
#include "planner/PlannerCaptions.h"
#include "planner/ZynPlannerDates.h"

using Dates = CZynPlannerDates;
using Style = CZynPlannerStyle;

IMPLEMENT_DYNCREATE(CZynPlannerPrintMonth, CZynPlannerPrint)

namespace
{

constexpr int DaysInWeek = 7;
constexpr int Weeks = 5, LeastWeeks = 2; // printed at least; that are taken from a view
constexpr int Saturday = 7;              // as a weekday

}

void CZynPlannerPrintMonth::SetDate(const COleDateTime& date)
{
    if (!Dates::IsNull(m_dtFirst) && !Dates::IsNull(m_dtLast) && GetDayCount() >= LeastWeeks * DaysInWeek)
        return;
    const COleDateTime first = Dates::GetDay(date) - Dates::Days(date.GetDay() - 1);
    m_dtFirst = GetWeekStart(first, m_bCompressWeekend);
    const int daysBefore = int((first - m_dtFirst).GetDays());
    const int days = daysBefore + CZynCommonTools::GetDaysInMonth(first.GetMonth(), first.GetYear());
    const int weeks = std::max(Weeks, (days + DaysInWeek - 1) / DaysInWeek); // a sixth one for its last days
    m_dtLast = Dates::GetDayEnd(GetDay(weeks * DaysInWeek - 1));
}

void CZynPlannerPrintMonth::GetCaptionFormats(CStringArray& formats)
{
    formats.Add(u"dddd");
    formats.Add(u"ddd");
}

CZynPlannerPrintMonth::Months CZynPlannerPrintMonth::GetMonths() const
{
    Months months{m_dtFirst, m_dtLast};
    if ((months.first + Dates::Days(DaysInWeek)).GetMonth() != months.first.GetMonth())
        months.first += Dates::Days(DaysInWeek);
    if ((months.last - Dates::Days(DaysInWeek)).GetMonth() != months.last.GetMonth())
        months.last -= Dates::Days(DaysInWeek);
    if (months.last < months.first) // one week of each, and a month ends between them
        std::swap(months.first, months.last);
    return months;
}

CString CZynPlannerPrintMonth::GetPageCaption() const
{
    const auto [first, last] = GetMonths();
    const CString format(Dates::IsYearFirst(FALSE) ? u"yyyy MMMM" : u"MMMM yyyy");
    const CString text = Dates::FormatDate(first, format), end = Dates::FormatDate(last, format);
    return text == end ? text : text + u" -\n" + end;
}

// --- Layout

void CZynPlannerPrintMonth::AdjustLayoutRects(CDC*, CRect& body)
{
    const DWORD style = GetStyleFlags();
    m_nHeaderHeight = style & Style::LargeWeekdays ? m_nRowHeight * 5 / 4 : m_nRowHeight;
    m_nWeekBarWidth = !(style & Style::WeekBar)             ? 0
                      : style & Style::WeekBarWideAsCaption ? GetCaptionRowHeight()
                                                            : m_nRowHeight + X(3);
    body.left += m_nWeekBarWidth;
    body.top += m_nHeaderHeight;
}

void CZynPlannerPrintMonth::AdjustDayRects()
{
    const int weeks = GetDayCount() / DaysInWeek;
    m_arDayRects = DayCells::OfWeeks(m_rectBody, m_dtFirst, weeks, m_bCompressWeekend, X(1));
    m_arWeekBars.clear();
    for (int week = 0; week < weeks && m_nWeekBarWidth > 0; ++week) {
        const CRect& first = m_arDayRects[week * DaysInWeek]; // of the weekend it is a half
        const CRect& other = m_arDayRects[week * DaysInWeek + 2];
        CRect bar(m_rectBody.left - m_nWeekBarWidth, first.top, m_rectBody.left, std::max(first.bottom, other.bottom));
        if (!(GetStyleFlags() & Style::WeekBarBesideCaption))
            bar.top += GetCaptionRowHeight();
        m_arWeekBars.push_back(bar);
    }
}

// --- Drawing

void CZynPlannerPrintMonth::OnPrint(CDC* dc, CPrintInfo* info)
{
    CZynPlannerPrint::OnPrint(dc, info);
    const CZynFontSelector font(*dc, GetFont(FALSE), m_clrText);
    OnDrawWeekBar(dc, CRect(m_rectBody.left - m_nWeekBarWidth, m_rectBody.top, m_rectBody.left, m_rectBody.bottom));
    OnDrawClient(dc);
    const CRect names(m_rectBody.left, m_rectBody.top - m_nHeaderHeight, m_rectBody.right, m_rectBody.top);
    OnDrawCaptions(dc, names);
    OnDrawAppointments(dc);
    DrawOutline(dc, CRect(names.TopLeft(), m_rectBody.BottomRight()));
}

void CZynPlannerPrintMonth::OnDrawClient(CDC* dc)
{
    const DWORD style = GetStyleFlags();
    const auto [first, last] = GetMonths();
    const int month = std::clamp(m_dtCurrent, first, last).GetMonth(); // a day beside the page's month may be chosen
    for (size_t i = 0; i < m_arDayRects.size(); ++i) {
        const CRect& cell = m_arDayRects[i];
        const COleDateTime day = GetDay(int(i));
        if (cell.left > m_rectBody.left)
            DrawLineDown(dc, cell.left - X(1), cell.top, cell.bottom + Y(1));
        if (cell.bottom < m_rectBody.bottom)
            DrawLineAcross(dc, cell.left, cell.right, cell.bottom);
        if (cell.Height() + Y(2) < m_nRowHeight)
            continue;
        const CZynFontSelector font(*dc, GetCaptionFont(day), m_clrText);
        const CString text =
            PlannerCaptions::GetDayInMonth(dc, day, i == 0, (style & Style::SplitCaptions) != 0, cell.Width() - X(4));
        OnDrawCaptionText(dc, CRect(cell.left, cell.top, cell.right, cell.top + GetCaptionRowHeight()), text, FALSE,
                          (style & Style::LargeCaptions) != 0, day.GetMonth() == month ? Gray : DarkGray);
    }
}

void CZynPlannerPrintMonth::OnDrawCaptions(CDC* dc, const CRect& rect)
{
    OnFillBackground(dc, rect);
    const CZynFontSelector font(*dc, GetFont((GetStyleFlags() & Style::BoldCaptions) != 0), m_clrText);
    for (int i = 0; i < DaysInWeek; ++i) {
        const COleDateTime day = GetDay(i);
        const CRect column(m_arDayRects[i].left, rect.top, m_arDayRects[i].right, rect.bottom);
        CString name;
        if (m_bCompressWeekend && day.GetDayOfWeek() == Saturday) {
            name = PlannerCaptions::GetWeekendName(day);
            ++i; // Sunday is there, too
        } else {
            GetCaptionText(day, name, m_strCaptionFormat);
        }
        if (GetStyleFlags() & Style::UpperCaseWeekdays)
            name.MakeUpper();
        OnDrawCaptionText(dc, column, name, TRUE, TRUE, Gray);
        if (column.left > rect.left)
            DrawLineDown(dc, column.left - X(1), rect.top, rect.bottom);
    }
}

void CZynPlannerPrintMonth::OnDrawWeekBar(CDC* dc, const CRect& rect)
{
    if (rect.IsRectEmpty() || !m_pControl)
        return;
    LOGFONT upwards{};
    GetFont(FALSE)->GetLogFont(&upwards);
    upwards.lfEscapement = upwards.lfOrientation = 900;
    for (size_t week = 0; week < m_arWeekBars.size(); ++week) {
        const CRect& bar = m_arWeekBars[week];
        if (bar.Height() <= 0)
            continue;
        OnFillBackground(dc, bar);
        DrawOutline(dc, bar);
        const CString text =
            PlannerCaptions::GetWeekBarText(dc, m_nWeekBarStyle, GetDay(int(week) * DaysInWeek),
                                            m_arWeekBars.front().Height(), *m_pControl, m_bCompressWeekend);
        const CZynFontSelector font(*dc, upwards, m_clrText);
        const CSize size = dc->GetTextExtent(text);
        const CPoint centre = bar.CenterPoint();
        dc->TextOut(centre.x - size.cy / 2, centre.y + size.cx / 2, text);
    }
}
