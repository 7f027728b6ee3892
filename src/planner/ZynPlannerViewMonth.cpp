/*
 * Lays out whole weeks below each other and draws them, with the weekday names above and a bar at
 * the left of each week. GetPageStart, SetDate and SetDateInterval decide which days are in the
 * range. AdjustLayoutRects then cuts the header and the bar column off m_rect, and AdjustDayRects
 * divides the rest into cells and bars. Painting and hit testing read those rectangles, so a
 * changed range or style needs a new layout before they agree again. With a compressed weekend
 * Saturday and Sunday share a column, which affects where a week may start as well as the drawing.
 */
#include "planner/ZynPlannerViewMonth.h"

#include "drawing/ZynSelectors.h"
#include "planner/AppointmentPlacement.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "theme/ZynVisualManager.h"

using Dates = CZynPlannerDates;
using Hit = CZynPlannerHit;
using Style = CZynPlannerStyle;

IMPLEMENT_DYNCREATE(CZynPlannerViewMonth, CZynPlannerViewCells)

namespace
{

constexpr int DaysInWeek = 7;
constexpr int LeastWeeks = 2, MostWeeks = 6;
constexpr int PanStep = 16;
constexpr int CaptionMargin = 4;        // the theme leaves it free
constexpr int Sunday = 1, Saturday = 7; // as weekdays
constexpr int Centred = 1;

}

CZynPlannerViewMonth::CZynPlannerViewMonth()
{
    // While this constructor runs, the call reaches the GetPageLength of this class and not that
    // of a derived one, so the range starts with 35 days.
    SetRange(m_dtFirst, GetPageLength());
}

// --- Dates

COleDateTime CZynPlannerViewMonth::GetPageStart(const CZynPlannerManagerCtrl& control, const COleDateTime& date) const
{
    // Goes back to the first of the month and then to the start of that week: for the 17th, 16
    // days come off before the week is looked up.
    return GetWeekStart(control, Dates::GetDay(date) - Dates::Days(date.GetDay() - 1));
}

void CZynPlannerViewMonth::SetDate(const COleDateTime& date)
{
    // A date already shown leaves the weeks where they are. Otherwise its own week becomes the top
    // row and the number of weeks is kept. The range moves first, so the base class gets a date
    // that lies in it.
    if (GetDayIndex(date) < 0)
        SetRange(GetWeekStart(*m_pControl, date), GetDayCount());
    CZynPlannerViewCells::SetDate(date);
}

void CZynPlannerViewMonth::SetDateInterval(const COleDateTime& first, const COleDateTime& last)
{
    const int days = Dates::GetDayNumber(last) - Dates::GetDayNumber(first) + 1;
    // Rounds up to whole weeks: 8 days give 2. One week is raised to 2, 50 days would be 8 and are
    // cut to 6, and a reversed interval ends up at 2 as well.
    const int weeks = std::clamp((days + DaysInWeek - 1) / DaysInWeek, LeastWeeks, MostWeeks);
    // The control counts weekdays from one lower than the numbers used here, where Sunday is 1.
    const int firstWeekday = m_pControl->GetFirstDayOfWeek() + 1;
    COleDateTime start = Dates::GetWeekStart(Dates::GetDay(first), firstWeekday);
    // Saturday and Sunday can share a column only if they follow each other in the same row, so
    // Sunday cannot lead the week: a start on Sunday the 4th becomes Monday the 5th.
    if (m_bCompressWeekend && firstWeekday == Sunday)
        start += Dates::Days(1);
    SetRange(start, weeks * DaysInWeek);
    // Keeps the current date if the new range has it, or else takes the nearer end. SetDate then
    // finds it inside and does not move the range again.
    SetDate(std::clamp(m_dtCurrent, m_dtFirst, Dates::GetDay(m_dtLast)));
}

// --- Options

void CZynPlannerViewMonth::SetCompressWeekend(BOOL on)
{
    // The new value is stored in any case; without a control there is just nothing to lay out yet.
    if (std::exchange(m_bCompressWeekend, on) == on || !m_pControl)
        return;
    const CZynPlannerViewGuard view(*this);
    if (!FollowWeekSettings())
        AdjustLayout(TRUE);
    else if (view.IsActive())
        m_pControl->SyncCalendar(nullptr, TRUE);
}

void CZynPlannerViewMonth::SetWeekBarStyle(int style)
{
    // The exchange stands first in the condition so that the style is kept even while the bars are
    // switched off.
    if (std::exchange(m_nWeekBarStyle, style) != style && (GetStyleFlags() & Style::WeekBar))
        AdjustLayout(TRUE);
}

void CZynPlannerViewMonth::SetCrossDayAsMultiDay(BOOL on)
{
    if (std::exchange(m_bCrossDayAsMultiDay, on) == on || !m_pControl)
        return;
    // The appointments must be fetched before the layout that places them, and the layout is done
    // only if the guard still finds this view active after the query.
    const CZynPlannerViewGuard view(*this);
    QueryAppointments(); // long ones come in another order
    if (view.IsActive())
        AdjustLayout(TRUE);
}

// --- Layout

void CZynPlannerViewMonth::GetCaptionFormats(CStringArray& formats)
{
    formats.Add(u"dddd");
    formats.Add(u"ddd");
}

void CZynPlannerViewMonth::AdjustLayoutRects(CDC*, const CRect&)
{
    const DWORD style = GetStyleFlags();
    // Large names get a quarter more, in whole pixels: a row of 18 gives 22.
    m_nHeaderHeight = style & Style::LargeWeekdays ? m_nRowHeight * 5 / 4 : m_nRowHeight;
    // A width of 0 is what switches the bars off for layout, painting and hit testing alike.
    m_nWeekBarWidth = !(style & Style::WeekBar)             ? 0
                      : style & Style::WeekBarWideAsCaption ? GetCaptionRowHeight()
                                                            : m_nRowHeight + Scale(3);
    m_rect.left += m_nWeekBarWidth;
    // Runs when m_rect has lost the week bars but still contains the header, which is taken off
    // only below.
    AdjustScrollSizes();
    m_sizePanStep = CSize(Scale(PanStep), Scale(PanStep));
    m_rect.top += m_nHeaderHeight;
}

void CZynPlannerViewMonth::AdjustDayRects()
{
    const int weeks = GetDayCount() / DaysInWeek;
    m_arDayRects = DayCells::OfWeeks(m_rect, m_dtFirst, weeks, m_bCompressWeekend, 1);
    m_arWeekBars.clear();
    for (int week = 0; week < weeks && m_nWeekBarWidth > 0; ++week) {
        const CRect& first = m_arDayRects[week * DaysInWeek]; // of the weekend it is a half
        // Two days on is never the other half of the same weekend: if the week starts on Saturday,
        // this is Monday with its full height. With bottoms at 40 and 80 the bar ends at 81, not
        // 41.
        const CRect& other = m_arDayRects[week * DaysInWeek + 2];
        CRect bar(m_rect.left - m_nWeekBarWidth, first.top - 1, m_rect.left, std::max(first.bottom, other.bottom) + 1);
        // Starting below the day captions can leave nothing of the bar in a low cell;
        // OnDrawWeekBars skips such bars.
        if (!(GetStyleFlags() & Style::WeekBarBesideCaption))
            bar.top += GetCaptionRowHeight();
        m_arWeekBars.push_back(bar);
    }
}

// --- What stands where

int CZynPlannerViewMonth::HitTestArea(CPoint point) const
{
    // The base class decides first, and only points it does not know are looked at here.
    const int area = CZynPlannerViewCells::HitTestArea(point);
    if (area != Hit::Nowhere)
        return area;
    if (point.x >= m_rect.left && point.x < m_rect.right && point.y >= 0 && point.y < m_nHeaderHeight)
        return Hit::Header;
    if (GetWeekBarFromPoint(point) >= 0)
        return Hit::WeekCaption;
    // What remains of the left column: the corner beside the header and the gaps the bars leave.
    return point.x >= 0 && point.x < m_nWeekBarWidth ? Hit::WeekBarStrip : Hit::Nowhere;
}

int CZynPlannerViewMonth::GetWeekBarFromPoint(CPoint point) const
{
    // The index is that of the week, counted from the top. Where bars touch or overlap, the upper
    // one wins.
    const auto found = std::find_if(m_arWeekBars.begin(), m_arWeekBars.end(),
                                    [point](const CRect& bar) { return bar.PtInRect(point); });
    return found == m_arWeekBars.end() ? -1 : int(found - m_arWeekBars.begin());
}

// --- Drawing

void CZynPlannerViewMonth::OnPaint(CDC* dc, const CRect& rect)
{
    // The order matters, as later calls paint over earlier ones: appointments have to come after
    // the cells they lie on.
    if (m_nWeekBarWidth > 0)
        OnDrawWeekBars(dc, CRect(rect.left, rect.top, rect.left + m_nWeekBarWidth, rect.bottom));
    OnDrawClient(dc, m_rect);
    if (m_nHeaderHeight > 0)
        OnDrawDayNames(dc, CRect(m_rect.left, rect.top, rect.right, rect.top + m_nHeaderHeight));
    OnDrawAppointments(dc, CRect(), COleDateTime());
    OnDrawUpDownIcons(dc);
    RefreshToolTips();
}

// Months differ in their shade; the one that fills the view is the bright one.
BOOL CZynPlannerViewMonth::IsBrightDay(const COleDateTime& day) const
{
    // The middle day stands for the main month, with 35 days the one at index 17. The months next
    // to it differ by one and are odd, also from December to January, where the difference is 11.
    return (day.GetMonth() - GetDay(GetDayCount() / 2).GetMonth()) % 2 == 0;
}

CString CZynPlannerViewMonth::GetDayCaption(CDC* dc, const COleDateTime& day, int width) const
{
    return PlannerCaptions::GetDayInMonth(dc, day, Dates::IsSameDay(day, m_dtFirst),
                                          (GetStyleFlags() & Style::SplitCaptions) != 0, width);
}

// The cells have a line between them.
void CZynPlannerViewMonth::OnDrawHeader(CDC* dc, const CRect& rect, int dayWidth)
{
    CZynPlannerViewCells::OnDrawHeader(dc, rect, dayWidth + 1);
}

void CZynPlannerViewMonth::OnDrawDayNames(CDC* dc, const CRect& rect)
{
    // The cells are indexed by day below, so nothing is drawn until the layout fits the range.
    if (int(m_arDayRects.size()) != GetDayCount())
        return;
    const DWORD style = GetStyleFlags();
    const COleDateTime now = COleDateTime::GetCurrentTime();
    // Day 17 of the range stands in column 3. If today is not shown, -1 matches no column.
    const int today = GetDayIndex(now) < 0 ? -1 : GetDayIndex(now) % DaysInWeek;
    OnDrawHeader(dc, rect, m_arDayRects.front().Width());
    Theme().SetPlannerDrawState(TRUE);
    for (int i = 0; i < DaysInWeek; ++i) {
        const COleDateTime day = GetDay(i);
        const BOOL isWeekend = m_bCompressWeekend && day.GetDayOfWeek() == Saturday;
        const BOOL isToday = i == today || (isWeekend && i + 1 == today);
        CRect column(m_arDayRects[i].left, rect.top, m_arDayRects[i].right, rect.bottom);
        // The column, the day and isToday are taken before this step, but the edge test needs the
        // index after it: with Monday first, Saturday is 5, becomes 6 and so counts as the last
        // caption.
        i += isWeekend; // Sunday is there, too
        m_nCaptionEdges = (column.left == rect.left ? FirstCaption : 0) | (i == DaysInWeek - 1 ? LastCaption : 0);

        CString name;
        if (isWeekend)
            name = PlannerCaptions::GetWeekendName(day);
        else
            GetCaptionText(day, name, m_strCaptionFormat);
        if (style & Style::UpperCaseWeekdays)
            name.MakeUpper();
        const BOOL bold = (style & Style::BoldWeekdays) || (isToday && (style & Style::BoldWeekdayOfToday));
        const CZynFontSelector font(*dc, GetFont(bold, (style & Style::LargeWeekdays) != 0));
        // Measured in the font just selected and after the change to capitals, since both alter
        // the width. One letter stays, however narrow the column is.
        while (name.GetLength() > 1 && dc->GetTextExtent(name).cx > column.Width() - CaptionMargin)
            name.Truncate(name.GetLength() - 1); // whole letters, and the first ones
        const COLORREF color = OnDrawDayCaption(dc, column, isToday, FALSE, FALSE);
        OnDrawCaptionText(dc, column, name, color, Centred, FALSE);
    }
    Theme().SetPlannerDrawState(FALSE);
    // The week bars and other captions use the same member, so the edges of the last name must not
    // remain in it.
    m_nCaptionEdges = 0;
}

void CZynPlannerViewMonth::OnDrawWeekBars(CDC* dc, const CRect& rect)
{
    Theme().SetPlannerDrawState(FALSE);
    Theme().FillPlannerBackground(dc, this, rect);
    const COLORREF line = Theme().GetPlannerLineColor(this);
    const LOGFONT upright = GetVerticalFont();
    for (size_t week = 0; week < m_arWeekBars.size(); ++week) {
        const CRect& bar = m_arWeekBars[week];
        if (bar.Height() <= 0)
            continue;
        const COLORREF color = OnDrawDayCaption(dc, bar, FALSE, FALSE, FALSE);
        dc->Draw3dRect(bar, line, line);
        // The height of the first bar is passed for each week, so the texts are all fitted to the
        // same length.
        const CString text =
            PlannerCaptions::GetWeekBarText(dc, m_nWeekBarStyle, GetDay(int(week) * DaysInWeek),
                                            m_arWeekBars.front().Height(), *m_pControl, m_bCompressWeekend);
        const CZynFontSelector font(*dc, upright, color);
        const CSize size = dc->GetTextExtent(text);
        const CPoint centre = bar.CenterPoint();
        // The text starts at its lower end, and its length runs along the y axis: with the centre
        // at 10, 50 and an extent of 60 by 12 it begins at 4, 80 and ends at y 20.
        dc->TextOut(centre.x - size.cy / 2, centre.y + size.cx / 2, text); // upwards
    }
}

// --- Keys

COleDateTime CZynPlannerViewMonth::GetNeighbour(const COleDateTime& day, UINT key) const
{
    // Up and down move by a week, other keys by a day. The result may lie outside the weeks shown;
    // it is not limited here.
    const int step = key == VK_UP || key == VK_DOWN ? DaysInWeek : 1;
    return day + Dates::Days(key == VK_UP || key == VK_LEFT ? -step : step);
}
