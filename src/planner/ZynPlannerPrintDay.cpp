#include "planner/ZynPlannerPrintDay.h"

#include "drawing/ZynSelectors.h"
#include "planner/AppointmentPainter.h"
#include "planner/AppointmentPlacement.h"
#include "planner/PlannerCaptions.h"
#include "planner/ZynPlannerDates.h"

using Dates = CZynPlannerDates;
using Draw = CZynPlannerDraw;
using Style = CZynPlannerStyle;

IMPLEMENT_DYNCREATE(CZynPlannerPrintDay, CZynPlannerPrint)

namespace
{

constexpr int StripWidth = 6;    // beside the hours, for what lasts for days
constexpr int LabelInset = 5;    // of the hours
constexpr int MinutesWidth = 18; // at least
constexpr int Gap = 3;           // between appointments, and twice before the next day

}

void CZynPlannerPrintDay::SetDate(const COleDateTime& date)
{
    m_dtFirst = Dates::GetDay(date);
    m_dtLast = Dates::GetDayEnd(date);
}

CZynPlannerTimeScale CZynPlannerPrintDay::GetTimeScale() const
{
    return {Dates::GetTimeStepMinutes(m_nTimeScale), m_nFirstHour, m_nLastHour};
}

// --- Captions

void CZynPlannerPrintDay::GetCaptionFormats(CStringArray& formats)
{
    PlannerCaptions::GetDayFormats(formats, GetStyleFlags());
}

void CZynPlannerPrintDay::GetCaptionText(const COleDateTime& date, CString& text, const CString& format)
{
    CZynPlannerPrint::GetCaptionText(date, text,
                                     PlannerCaptions::GetFormatOf(date, format, GetStyleFlags(), GetDrawFlags()));
}

// --- Layout

// The most that meet on one day.
int CZynPlannerPrintDay::CountLongRows() const
{
    int most = 1;
    for (int day = 0; day < GetDayCount(); ++day) {
        const COleDateTime date = GetDay(day);
        most = std::max(
            most,
            int(std::count_if(m_Appointments.begin(), m_Appointments.end(), [&](const CZynAppointment* appointment) {
                return IsLongAppointment(appointment) && appointment->IsOnDate(date);
            })));
    }
    return most;
}

// Whole rows of hours, which grow until they fill the page; what is left over goes to the area above them.
void CZynPlannerPrintDay::AdjustLayoutRects(CDC*, CRect& body)
{
    const int rows = GetTimeScale().GetRowCount(), longRows = CountLongRows(), captionRows = GetDayCount() > 1 ? 1 : 0;
    const int leastHeight = m_nRowHeight;
    m_rectTimeBar = body;
    m_rectTimeBar.right = body.left + X(LabelInset) + 3 * m_nRowHeight;
    body.left = m_rectTimeBar.right;

    m_nRowHeight = std::max(m_nRowHeight, body.Height() / (captionRows + longRows + rows));
    m_nCaptionHeight = captionRows * m_nRowHeight;
    body.top += m_nCaptionHeight;
    m_nAllDayHeight = longRows * (m_nRowHeight + Y(2));
    if (const int height = (body.Height() - m_nAllDayHeight) / rows; height > leastHeight)
        m_nRowHeight = height; // maybe a bit lower again, so that the last hour has room
    const int spare = body.Height() - m_nAllDayHeight;
    if (spare < 0)
        m_nAllDayHeight = body.Height();
    else
        m_nAllDayHeight = body.Height() - std::min(spare / m_nRowHeight, rows) * m_nRowHeight;
    body.top += m_nAllDayHeight;
}

void CZynPlannerPrintDay::AdjustDayRects()
{
    const int days = GetDayCount(), width = Dates::RoundHalfUp(double(m_rectBody.Width()) / days);
    for (int i = 0; i < days; ++i) {
        const int left = m_rectBody.left + i * width;
        m_arDayRects.emplace_back(left, m_rectBody.top, i == days - 1 ? int(m_rectBody.right) : left + width,
                                  m_rectBody.bottom);
    }
}

int CZynPlannerPrintDay::GetMidnight() const
{
    return m_rectBody.top - GetTimeScale().GetFirstRow() * m_nRowHeight;
}

// --- Appointments

void CZynPlannerPrintDay::AdjustAppointments()
{
    if (int(m_arDayRects.size()) != GetDayCount())
        return;
    for (CZynAppointment* appointment : m_Appointments) {
        if (appointment)
            appointment->ResetPrint();
    }
    std::vector<CZynAppointment*> longOnes, timed;
    for (CZynAppointment* appointment : m_Appointments) {
        if (appointment)
            (IsLongAppointment(appointment) ? longOnes : timed).push_back(appointment);
    }
    const HourPlacement placement{m_arDayRects,
                                  m_dtFirst,
                                  GetTimeScale().minutes,
                                  m_nRowHeight,
                                  GetMidnight(),
                                  m_rectBody.top - m_nAllDayHeight + Y(1),
                                  m_nRowHeight + Y(2),
                                  Y(1),
                                  X(Gap),
                                  X(Gap),
                                  TRUE};
    placement.PlaceTimed(timed);
    placement.PlaceLong(longOnes);
    for (size_t day = 0; day < m_arDayRects.size(); ++day)
        CheckVisibleAppointments(GetDay(int(day)), m_rectBody, FALSE);
}

void CZynPlannerPrintDay::CheckVisibleAppointments(const COleDateTime& date, const CRect& area, BOOL whole)
{
    for (CZynAppointment* appointment : m_Appointments) {
        if (!appointment || !appointment->IsOnDate(date))
            continue;
        const BOOL isLong = IsLongAppointment(appointment);
        const int top = isLong ? area.top - m_nAllDayHeight : area.top, bottom = isLong ? area.top : area.bottom;
        const CRect place = appointment->GetPrintRect(date);
        const int seen = std::min(int(place.bottom), bottom) - std::max(int(place.top), top);
        appointment->SetPrintVisible(isLong || whole ? seen == place.Height() && seen > 0 : seen >= Y(2), date);
    }
}

void CZynPlannerPrintDay::OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentPiece& piece)
{
    AppointmentPainter painter(dc, *this, *appointment, piece.flags);
    CZynAppointmentViewPiece drawn;
    static_cast<CZynAppointmentPiece&>(drawn) = piece;
    if (painter.IsLong()) {
        painter.DrawInBand(drawn);
        return;
    }
    painter.DrawAmongHours(drawn, GetTimeScale().minutes, m_rectBody);
}

// --- Drawing

void CZynPlannerPrintDay::OnPrint(CDC* dc, CPrintInfo* info)
{
    CZynPlannerPrint::OnPrint(dc, info);
    const CZynFontSelector font(*dc, GetFont(FALSE), m_clrText);
    const int band = m_rectBody.top - m_nAllDayHeight;
    OnDrawClient(dc);
    OnDrawDurationBars(dc);
    if (m_nAllDayHeight > 0)
        OnDrawAllDayArea(dc, CRect(m_rectBody.left, band, m_rectBody.right, m_rectBody.top));
    OnDrawAppointments(dc);
    OnDrawTimeBar(dc, m_rectTimeBar);
    if (m_nCaptionHeight > 0)
        OnDrawCaptions(dc, CRect(m_rectBody.left, band - m_nCaptionHeight, m_rectBody.right, band));
    DrawOutline(dc, CRect(m_rectTimeBar.TopLeft(), m_rectBody.BottomRight()));
}

void CZynPlannerPrintDay::OnDrawPageHeader(CDC* dc)
{
    CZynPlannerPrint::OnDrawPageHeader(dc);
    if (m_rectHeader.IsRectEmpty() || !GetPageCaption().IsEmpty()) // a program's own text stands there
        return;
    CRect room = m_rectHeader;
    room.DeflateRect(X(5), Y(1), X(5), 0);
    const CZynFontSelector font(*dc, &m_fontHeader, m_clrText);
    const CString format = Dates::GetDateCaptionFormat(Dates::GetDateOrder(FALSE), FALSE, FALSE, 4);
    room.top += dc->DrawText(Dates::FormatDate(m_dtCurrent, format), room, DT_SINGLELINE | DT_NOPREFIX);
    LOGFONT look{};
    m_fontHeader.GetLogFont(&look);
    look.lfHeight = look.lfHeight * 2 / 3;
    look.lfWeight = FW_NORMAL;
    const CZynFontSelector lighter(*dc, look, m_clrText);
    dc->DrawText(Dates::FormatDate(m_dtCurrent, u"dddd"), room, DT_SINGLELINE | DT_NOPREFIX);
}

void CZynPlannerPrintDay::OnDrawClient(CDC* dc)
{
    const BOOL withStrips = !(GetStyleFlags() & Style::NoStripsInGrid);
    for (const CRect& column : m_arDayRects) {
        const int left = column.left + (withStrips ? X(StripWidth + 1) : 0);
        for (int y = column.top + m_nRowHeight; y < column.bottom; y += m_nRowHeight)
            DrawLineAcross(dc, left, column.right, y - Y(1));
        if (withStrips)
            DrawLineDown(dc, column.left + X(StripWidth), column.top, column.bottom);
        if (column.left > m_rectBody.left)
            DrawLineDown(dc, column.left, column.top, column.bottom);
    }
}

void CZynPlannerPrintDay::OnDrawDurationBars(CDC* dc)
{
    if (GetStyleFlags() & Style::NoStripsInGrid)
        return;
    const double perMinute = double(m_nRowHeight) / GetTimeScale().minutes;
    for (const CZynAppointment* appointment : m_Appointments) {
        if (!IsLongAppointment(appointment) || appointment->GetDurationColor() == PlannerNoColor)
            continue;
        for (size_t day = 0; day < m_arDayRects.size(); ++day) {
            const CRect& column = m_arDayRects[day];
            const COleDateTime date = GetDay(int(day));
            if (!appointment->IsOnDate(date))
                continue;
            CRect bar(column.left + (day > 0 ? X(1) : 0), column.top, column.left + X(StripWidth), column.bottom);
            if (!appointment->IsAllDay()) {
                const CZynAppointment::Minutes minutes = appointment->GetMinutesOn(date);
                bar.top = std::max(int(bar.top), GetMidnight() + Dates::RoundHalfUp(minutes.start * perMinute));
                bar.bottom = std::min(int(bar.bottom), GetMidnight() + Dates::RoundHalfUp(minutes.finish * perMinute));
            }
            if (bar.Height() > 0)
                dc->FillSolidRect(bar, appointment->GetDurationColor());
        }
    }
}

void CZynPlannerPrintDay::OnDrawAllDayArea(CDC* dc, const CRect& rect)
{
    OnFillBackground(dc, rect);
    for (size_t day = 1; day < m_arDayRects.size(); ++day)
        DrawLineDown(dc, m_arDayRects[day].left, rect.top, rect.bottom);
    DrawLineAcross(dc, rect.left, rect.right, rect.bottom - Y(1));
}

void CZynPlannerPrintDay::OnDrawCaptions(CDC* dc, const CRect& rect)
{
    OnFillBackground(dc, rect);
    const CZynFontSelector font(*dc, GetFont((GetStyleFlags() & Style::BoldCaptions) != 0), m_clrText);
    const BOOL centred = !(GetStyleFlags() & Style::SplitCaptions);
    for (size_t day = 0; day < m_arDayRects.size(); ++day)
        OnDrawCaption(dc, CRect(m_arDayRects[day].left, rect.top, m_arDayRects[day].right, rect.bottom),
                      GetDay(int(day)), centred, TRUE, Gray);
}

// Large hours with small minutes behind them, or both in one, as on the screen.
void CZynPlannerPrintDay::OnDrawTimeBar(CDC* dc, const CRect& rect)
{
    const DWORD style = GetStyleFlags(), draw = GetDrawFlags();
    const CZynPlannerTimeScale scale = GetTimeScale();
    const BOOL withMinutes = (draw & Draw::MinutesWithHour) != 0, small = withMinutes || (style & Style::SmallHours);
    const BOOL inOne = withMinutes || (scale.GetRowsPerHour() == 1 && !small);
    OnFillBackground(dc, rect);
    DrawLineAcross(dc, rect.left + X(LabelInset), rect.right - X(LabelInset), m_rectBody.top - Y(1));
    DrawLineDown(dc, rect.right - X(1), rect.top, rect.bottom);

    const CZynFontSelector font(*dc, GetFont(FALSE), m_clrText);
    LOGFONT look{};
    GetFont(FALSE)->GetLogFont(&look);
    look.lfHeight *= small ? 1 : 2;
    constexpr UINT format = DT_SINGLELINE | DT_NOPREFIX | DT_RIGHT;
    const int behindWidth = std::max(int(dc->GetTextExtent(u"000").cx), X(MinutesWidth));
    const int hourHeight = scale.GetRowsPerHour() * m_nRowHeight;
    for (int hour = m_nFirstHour; hour <= m_nLastHour; ++hour) {
        const int top = GetMidnight() + hour * hourHeight;
        const CRect room(rect.left + X(LabelInset), top, rect.right - X(LabelInset), top + m_nRowHeight);
        if (room.bottom > rect.bottom)
            break;
        if (top + hourHeight < rect.bottom)
            DrawLineAcross(dc, room.left, small ? int(rect.right) : int(room.right), top + hourHeight - Y(1));
        const PlannerCaptions::HourLabel label = PlannerCaptions::GetHourLabel(hour, style, draw, hour == m_nFirstHour);
        if (inOne) {
            dc->DrawText(label.whole, CRect(room), format | DT_VCENTER);
            continue;
        }
        dc->DrawText(label.behind, CRect(room), format | (small ? DT_VCENTER : DT_TOP));
        const CZynFontSelector large(*dc, look, m_clrText);
        dc->DrawText(label.number, CRect(room.left, top, room.right - behindWidth, top + hourHeight),
                     format | (small ? DT_VCENTER : DT_TOP));
    }
}
