/*
 * Prints a planner's appointments on one page, with the parts that every layout of days shares.
 * OnBeginPrinting copies the options, dates and fonts it needs from the control and gathers the
 * appointments; the first OnPrint after it divides the page, and later ones only draw. Layout goes
 * from the outside in: head and foot, then the body, the days, their caption format and at last
 * the appointments, each step resting on the ones before. The appointments are watched while they
 * are held, so one that is deleted meanwhile leaves a null that every loop over them must skip.
 */
#include "planner/ZynPlannerPrint.h"

#include "core/ZynCommonTools.h"
#include "drawing/ZynSelectors.h"
#include "planner/AppointmentPainter.h"
#include "planner/AppointmentPlacement.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerView.h"

using Dates = CZynPlannerDates;
using Style = CZynPlannerStyle;

IMPLEMENT_DYNCREATE(CZynPlannerPrint, CObject)

namespace
{

constexpr int ScreenDpi = 96;
constexpr int BandGap = 6; // between head, body and foot
constexpr int HeaderScale = 3, HeaderLines = 2;

}

// Dates counts Sunday as 1, the member as 0. Both values hold only until OnBeginPrinting takes the
// control's own.
CZynPlannerPrint::CZynPlannerPrint()
    : m_nFirstDayOfWeek(Dates::GetFirstDayOfWeek() - 1), m_nFirstWeekOfYear(Dates::GetFirstWeekOfYear())
{
}

CZynPlannerPrint::~CZynPlannerPrint()
{
    // Appointments that outlive this object must not keep it as their watcher.
    Forget();
}

// Occurrences of series were made for this page.
void CZynPlannerPrint::Forget()
{
    // The list is emptied before anything is deleted. Clones belong to this object and go with the
    // page; the others only lose what printing stored in them.
    for (CZynAppointment* appointment : std::exchange(m_Appointments, {})) {
        if (!appointment)
            continue;
        appointment->RemoveWatcher(this);
        if (appointment->IsRecurrenceClone())
            delete appointment;
        else
            appointment->ResetPrint();
    }
}

void CZynPlannerPrint::OnAppointmentDeleted(CZynAppointment* appointment)
{
    // Nulled, not erased, so that positions in the list stay valid for a loop that is under way.
    // The cast is needed because std::replace wants both values to have one type.
    std::replace(m_Appointments.begin(), m_Appointments.end(), appointment, static_cast<CZynAppointment*>(nullptr));
}

// --- The job

void CZynPlannerPrint::OnPreparePrinting(CPrintInfo* info)
{
    if (!info || !info->m_pPD)
        return;
    info->SetMinPage(1);
    info->SetMaxPage(1);
    // With a single page, the print dialog has no use for a choice of pages or of a selection.
    info->m_pPD->m_pd.Flags |= PD_NOPAGENUMS | PD_NOSELECTION;
}

void CZynPlannerPrint::OnBeginPrinting(CDC* dc, CPrintInfo* info, CZynPlannerManagerCtrl* control)
{
    const CZynPlannerView* view = AfxGetSafeHwnd(control) ? control->GetCurrentView() : nullptr;
    // Without a view or a device nothing changes, and what an earlier job left stays in place.
    if (!view || !info || !dc || !dc->GetSafeHdc())
        return;
    m_pControl = control;
    m_nFirstDayOfWeek = control->GetFirstDayOfWeek();
    m_nFirstWeekOfYear = control->GetFirstWeekOfYear();
    m_dwStyleFlags = control->GetStyleFlags();
    m_dwDrawFlags = control->GetDrawFlags();
    m_bLayoutPending = TRUE;
    m_dtCurrent = view->GetDate();
    m_dtFirst = Dates::GetDay(view->GetDateStart());
    m_dtLast = Dates::GetDayEnd(view->GetDateEnd());
    m_nFirstHour = int(control->m_dPrintHourFirst);
    m_nLastHour = int(control->m_dPrintHourLast);
    // An override may put other days in place of the view's, so this comes after the range and the
    // first day of the week are set, and before the appointments are queried for that range.
    SetDate(m_dtCurrent);

    Forget();
    CZynAppointmentArray found;
    control->QueryAppointments(found, m_dtFirst, m_dtLast);
    for (CZynAppointment* appointment : found) {
        appointment->AddWatcher(this);
        m_Appointments.push_back(appointment);
    }

    const CSize dpi(dc->GetDeviceCaps(LOGPIXELSX), dc->GetDeviceCaps(LOGPIXELSY));
    // A printer of 600 dpi gives 6.25, so a unit of 6 pixels. At least 1, or lines and margins
    // would vanish on a coarse device.
    m_sizeUnit = CSize(std::max(Dates::RoundHalfUp(double(dpi.cx) / ScreenDpi), 1),
                       std::max(Dates::RoundHalfUp(double(dpi.cy) / ScreenDpi), 1));
    LOGFONT look{};
    if (CFont* font = CFont::FromHandle(HFONT(control->SendMessage(WM_GETFONT))))
        font->GetLogFont(&look);
    const int windowDpi = CZynCommonTools::ScaleByDpi(ScreenDpi, control);
    // From the window's pixels to the printer's: a height of -12 at 96 dpi becomes -75 at 600 dpi,
    // and the header font, three times that, -225.
    look.lfHeight = ::MulDiv(look.lfHeight, dpi.cy, windowDpi);
    look.lfWidth = ::MulDiv(look.lfWidth, dpi.cx, windowDpi);
    const auto create = [&look](CFont& font, int weight, int height) {
        LOGFONT own = look;
        own.lfWeight = weight;
        own.lfHeight = height;
        // The font may still hold the one of an earlier job, and a CFont can't be created over an
        // attached handle.
        font.DeleteObject();
        font.CreateFontIndirect(&own);
    };
    create(m_fontRegular, look.lfWeight, look.lfHeight);
    create(m_fontBold, FW_BOLD, look.lfHeight);
    create(m_fontHeader, FW_BOLD, look.lfHeight * HeaderScale);
    m_rectBody = m_rectHeader = m_rectFooter = CRect(0, 0, 0, 0);
    // Taken once for the job, so that the foot shows the same time however often the page is
    // drawn.
    m_dtPrinted = COleDateTime::GetCurrentTime();
}

void CZynPlannerPrint::OnPrint(CDC* dc, CPrintInfo* info)
{
    // Layout waits until here because MFC fills in m_rectDraw page by page, after OnBeginPrinting.
    if (std::exchange(m_bLayoutPending, FALSE))
        AdjustLayout(dc, info);
    m_nPage = info->m_nCurPage;
    OnDrawPageHeader(dc);
    OnDrawPageFooter(dc);
}

DWORD CZynPlannerPrint::GetStyleFlags() const
{
    // Layout and drawing ask here and not the member, so that measuring and painting agree on the
    // style.
    return m_dwStyleFlags & ~(Style::RoundCorners | Style::ClosedFrame);
}

int CZynPlannerPrint::GetCaptionRowHeight() const
{
    return GetStyleFlags() & Style::LargeCaptions ? m_nRowHeight * 5 / 4 : m_nRowHeight;
}

BOOL CZynPlannerPrint::IsLongAppointment(const CZynAppointment* appointment) const
{
    return appointment && appointment->IsAllOrMultiDay(IsLongCrossMidnight());
}

void CZynPlannerPrint::GetAppointmentColors(const CZynAppointment& appointment, COLORREF& back, COLORREF& text,
                                            COLORREF& duration, COLORREF& frame) const
{
    // An appointment's own colours win; those it hasn't set turn into white paper and the page's
    // text colour. The frame is the page's line colour in either case.
    const auto choose = [](COLORREF own, COLORREF other) { return own == PlannerNoColor ? other : own; };
    back = choose(appointment.GetBackgroundColor(), White);
    text = choose(appointment.GetForegroundColor(), m_clrText);
    duration = choose(appointment.GetDurationColor(), White);
    frame = m_clrLine;
}

// --- Days

int CZynPlannerPrint::GetDayCount() const
{
    // Both ends count: from a Monday to the Sunday after it the numbers differ by 6, which makes 7
    // days.
    return Dates::GetDayNumber(m_dtLast) - Dates::GetDayNumber(m_dtFirst) + 1;
}

COleDateTime CZynPlannerPrint::GetDay(int index) const
{
    return m_dtFirst + COleDateTimeSpan(index, 0, 0, 0);
}

COleDateTime CZynPlannerPrint::GetWeekStart(const COleDateTime& date, BOOL weekendTogether) const
{
    constexpr int Sunday = 1, Monday = 2;
    // From 0 for Sunday to the 1 that Dates expects. A first day of 0 with the weekend together is
    // passed on as 2, Monday.
    const int first = m_nFirstDayOfWeek + 1;
    return Dates::GetWeekStart(Dates::GetDay(date), first == Sunday && weekendTogether ? Monday : first);
}

// --- Layout

void CZynPlannerPrint::AdjustLayout(CDC* dc, CPrintInfo* info)
{
    // Head and foot are both cut from the body, so it must be the whole drawing area before either
    // is reckoned.
    m_rectBody = info->m_rectDraw;
    m_rectHeader = m_rectFooter = CRect(0, 0, 0, 0);
    if (m_bDrawPageHeader)
        CalcPageHeaderRect(dc);
    if (!m_rectHeader.IsRectEmpty())
        m_rectBody.top = m_rectHeader.bottom + Y(BandGap);
    if (m_bDrawPageFooter)
        CalcPageFooterRect(dc);
    if (!m_rectFooter.IsRectEmpty())
        m_rectBody.bottom = m_rectFooter.top - Y(BandGap);

    // Stays selected to the end of the method: the row height comes from it, and
    // AdjustCaptionFormat measures with whatever font the device has.
    const CZynFontSelector font(*dc, &m_fontBold);
    TEXTMETRIC metrics;
    dc->GetTextMetrics(&metrics);
    m_nRowHeight = metrics.tmHeight + Y(4);
    m_rectBody.DeflateRect(X(1), Y(1));
    AdjustLayoutRects(dc, m_rectBody);
    m_arDayRects.clear();
    // Must come before the captions, which are measured against these rectangles, and before the
    // appointments, which are placed in them.
    AdjustDayRects();
    AdjustCaptionFormat(dc);
    AdjustAppointments();
}

void CZynPlannerPrint::CalcPageHeaderRect(CDC* dc)
{
    const CZynFontSelector font(*dc, &m_fontHeader);
    TEXTMETRIC metrics;
    dc->GetTextMetrics(&metrics);
    m_rectHeader = m_rectBody;
    // Room for two lines: with a text height of 90 and a unit of 6, (90 + 12) * 2 = 204 pixels.
    m_rectHeader.bottom = m_rectHeader.top + (metrics.tmHeight + Y(2)) * HeaderLines;
}

void CZynPlannerPrint::CalcPageFooterRect(CDC* dc)
{
    const CZynFontSelector font(*dc, &m_fontRegular);
    TEXTMETRIC metrics;
    dc->GetTextMetrics(&metrics);
    m_rectFooter = m_rectBody;
    m_rectFooter.top = m_rectFooter.bottom - metrics.tmHeight - Y(4);
}

// The longest that all days have room for.
void CZynPlannerPrint::AdjustCaptionFormat(CDC* dc)
{
    CStringArray formats;
    GetCaptionFormats(formats);
    const DWORD style = GetStyleFlags();
    // Measures the finished text of each day, since names of days and months differ in width, and
    // upper case is wider.
    const auto fits = [&](const CString& format) {
        for (size_t i = 0; i < m_arDayRects.size(); ++i) {
            CString text;
            GetCaptionText(GetDay(int(i)), text, format);
            // GetTextExtent doesn't break lines, so the break is counted as a space between the
            // two parts.
            text.Replace(u"\n", u"  ");
            int width = dc->GetTextExtent(text).cx;
            // Allowance for the style, large before split: a text of 200 needs 250 if large, 333
            // if split, and 6 units more as margin.
            width = style & Style::LargeCaptions   ? width * 5 / 4
                    : style & Style::SplitCaptions ? width * 10 / 6
                                                   : width;
            if (m_arDayRects[i].Width() < width + X(6))
                return false;
        }
        return true;
    };
    for (INT_PTR i = 0; i < formats.GetSize(); ++i) {
        m_strCaptionFormat = formats[i];
        // Formats must come longest first. The last is taken unmeasured, as there is nothing
        // shorter to fall back on.
        if (i == formats.GetUpperBound() || fits(m_strCaptionFormat))
            break;
    }
}

void CZynPlannerPrint::PlaceInCells()
{
    std::vector<CZynAppointment*> appointments;
    std::copy_if(m_Appointments.begin(), m_Appointments.end(), std::back_inserter(appointments),
                 [](CZynAppointment* appointment) { return appointment != nullptr; });
    // Days are matched to rectangles by index, so there must be exactly one for each.
    if (appointments.empty() || int(m_arDayRects.size()) != GetDayCount())
        return;
    const CellPlacement placement{m_arDayRects, m_dtFirst, GetCaptionRowHeight(), m_nRowHeight, m_nRowHeight + Y(2),
                                  X(1),         X(3),      IsLongCrossMidnight(), TRUE};
    placement.Place(appointments);
    // Checked day by day, because an appointment over several days has a place of its own on each.
    for (size_t day = 0; day < m_arDayRects.size(); ++day)
        CheckVisibleAppointments(GetDay(int(day)), m_arDayRects[day], TRUE);
}

void CZynPlannerPrint::CheckVisibleAppointments(const COleDateTime& date, const CRect& area, BOOL whole)
{
    for (CZynAppointment* appointment : m_Appointments) {
        // A null date checks every appointment, whatever its day.
        if (!appointment || (!Dates::IsNull(date) && !appointment->IsOnDate(date)))
            continue;
        const CRect place = appointment->GetPrintRect(date);
        // Negative where the two don't meet, which fails both tests below. In an area from 100 to
        // 300, a place from 280 to 310 shows 20 of its 30: refused if it must be whole, while
        // otherwise 2 units are enough.
        const int seen = std::min(place.bottom, area.bottom) - std::max(place.top, area.top);
        appointment->SetPrintVisible(whole ? seen == place.Height() && place.bottom < area.bottom : seen >= Y(2), date);
    }
}

// --- Lines

void CZynPlannerPrint::DrawLineAcross(CDC* dc, int left, int right, int y) const
{
    dc->FillSolidRect(CRect(left, y, right, y + Y(1)), m_clrLine);
}

void CZynPlannerPrint::DrawLineDown(CDC* dc, int x, int top, int bottom) const
{
    dc->FillSolidRect(CRect(x, top, x + X(1), bottom), m_clrLine);
}

void CZynPlannerPrint::DrawOutline(CDC* dc, CRect rect) const
{
    // The lines lie just outside the rectangle given, so its content isn't covered: with a unit of
    // 6, sides at 10 and 50 get lines from 4 to 10 and from 50 to 56.
    rect.InflateRect(X(1), Y(1));
    DrawLineAcross(dc, rect.left, rect.right, rect.top);
    DrawLineAcross(dc, rect.left, rect.right, rect.bottom - Y(1));
    DrawLineDown(dc, rect.left, rect.top, rect.bottom);
    DrawLineDown(dc, rect.right - X(1), rect.top, rect.bottom);
}

// --- Head and foot

void CZynPlannerPrint::OnDrawPageHeader(CDC* dc)
{
    if (m_rectHeader.IsRectEmpty())
        return;
    CRect room = m_rectHeader;
    // Leaves the outer unit for the outline, which thus stays within the header's rectangle.
    room.DeflateRect(X(1), Y(1));
    OnFillBackground(dc, room);
    DrawOutline(dc, room);
    room.DeflateRect(X(4), 0);
    const CZynFontSelector font(*dc, &m_fontHeader, m_clrText);
    // Not DT_SINGLELINE, so a caption with a line break fills both lines of the head.
    dc->DrawText(GetPageCaption(), room, DT_NOPREFIX);
}

void CZynPlannerPrint::OnDrawPageFooter(CDC* dc)
{
    if (m_rectFooter.IsRectEmpty())
        return;
    CRect room = m_rectFooter;
    room.DeflateRect(0, Y(1));
    const CZynFontSelector font(*dc, &m_fontRegular, m_clrText);
    CString page;
    page.Format(u"%u", m_nPage);
    constexpr UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;
    dc->DrawText(Dates::FormatDate(m_dtPrinted, Dates::GetDateFormat(FALSE)) + u" " + Dates::FormatTime(m_dtPrinted),
                 CRect(room), format | DT_RIGHT);
    dc->DrawText(page, room, format | DT_CENTER);
}

void CZynPlannerPrint::OnFillBackground(CDC* dc, const CRect& rect)
{
    dc->FillSolidRect(rect, Gray);
}

// --- Captions

void CZynPlannerPrint::GetCaptionText(const COleDateTime& date, CString& text, const CString& format)
{
    text = Dates::FormatDate(date, format);
    // Done here and not when drawing, so that the width AdjustCaptionFormat measures is that of
    // the capitals.
    if (GetStyleFlags() & Style::UpperCaseCaptions)
        text.MakeUpper();
}

CFont* CZynPlannerPrint::GetCaptionFont(const COleDateTime& day) const
{
    const DWORD style = GetStyleFlags();
    // Where only some captions are bold, paper marks the first of a month and not today.
    return GetFont((style & Style::BoldCaptions) || ((style & Style::BoldTodayAndFirst) && day.GetDay() == 1));
}

void CZynPlannerPrint::OnDrawCaption(CDC* dc, const CRect& rect, const COleDateTime& date, BOOL centred,
                                     BOOL underlined, COLORREF back)
{
    CString text;
    GetCaptionText(date, text, m_strCaptionFormat);
    OnDrawCaptionText(dc, rect, text, centred, underlined, back);
}

// Of two lines the first stands at the left, the second in the middle.
void CZynPlannerPrint::OnDrawCaptionText(CDC* dc, const CRect& rect, const CString& text, BOOL centred, BOOL underlined,
                                         COLORREF back)
{
    // The font is the caller's to select; only the colours are set here.
    dc->FillSolidRect(rect, back);
    CRect room = rect;
    room.DeflateRect(X(4), 0);
    dc->SetTextColor(m_clrText);
    constexpr UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;
    const BOOL split = (GetStyleFlags() & Style::SplitCaptions) != 0;
    const int lineEnd = text.Find(u'\n');
    if (lineEnd >= 0) {
        dc->DrawText(text.Left(lineEnd), CRect(room), format | DT_LEFT);
        dc->DrawText(text.Mid(lineEnd + 1), room, format | DT_CENTER);
    } else {
        // Centring goes before the split style, which puts a single line at the left; otherwise it
        // stands at the right.
        dc->DrawText(text, room, format | (centred ? DT_CENTER : split ? DT_LEFT : DT_RIGHT));
    }
    if (underlined)
        DrawLineAcross(dc, rect.left, rect.right, rect.bottom - Y(1));
}

// --- Appointments

void CZynPlannerPrint::OnDrawAppointments(CDC* dc)
{
    for (CZynAppointment* appointment : m_Appointments) {
        if (appointment)
            appointment->OnPrint(dc, *this);
    }
}

void CZynPlannerPrint::OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentPiece& piece)
{
    CZynAppointmentViewPiece drawn;
    // Copies only the part both types share; the rest keeps its defaults, and the caller's piece
    // isn't touched by the painter.
    static_cast<CZynAppointmentPiece&>(drawn) = piece;
    AppointmentPainter(dc, *this, *appointment, piece.flags).DrawInCell(drawn, FALSE);
}
