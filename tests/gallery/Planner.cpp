/*
 * Shows the planner control in its different views, in a desk with a linked calendar and a second
 * planner, and as printed sheets. One table of sample appointments feeds them all through Fill,
 * which places the samples relative to Monday of the current week, so the pages look busy whenever
 * they are opened. The resource views need their storages before they are filled, while the other
 * views fill the planner directly. Each page's window is a board created with new on the window
 * the gallery passes in.
 */
#include "core/ZynMessages.h"
#include "gallery/Board.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerPrintDual.h"
#include "planner/ZynPlannerPrintMonth.h"
#include "planner/ZynRecurrenceRule.h"

// The planner's views with a busy week, alone and beside a calendar and another planner.
namespace
{

using Planner = CZynPlannerManagerCtrl;

// Takes a colour written as 0xRRGGBB and swaps it into the order of COLORREF, which keeps red in
// the lowest byte: 0xF2A900 becomes RGB(242, 169, 0).
COLORREF Color(int rgb)
{
    return RGB(rgb >> 16 & 0xFF, rgb >> 8 & 0xFF, rgb & 0xFF);
}

const COLORREF blue = PlannerNoColor, yellow = Color(0xF2A900), purple = Color(0x8764B8), green = Color(0x4EA46A),
               red = Color(0xE8747C), teal = Color(0x2A9D95);

// Hours are fractions of a day's clock, so 9.75 is 9:45. A start and finish of 0 mark an all-day
// entry.
struct Sample {
    const char16_t* text;
    int day; // 0 is Monday of this week
    double start;
    double finish;
    COLORREF color;
    // Added to the finish only. The maintenance sample starts on Thursday at 6:00 and, with 1
    // here, ends on Friday at 20:00.
    int days = 0; // that it goes on
};

// Some entries overlap on purpose of the layout, such as Monday's 10:00 to 11:30 and 10:30 to
// 12:00, which have to share the width of the day. One has equal start and finish at 16:00, so it
// has no length but is still not all-day.
const Sample samples[] = {
    {u"Trade fair, hall 4", 0, 0, 0, yellow, 2},
    {u"Quarter closes", 2, 0, 0, purple},
    {u"Maintenance of line 2", 3, 6, 20, red, 1},
    {u"Price list review", 0, 10, 11.5, blue},
    {u"Interview, field engineer", 0, 10.5, 12, purple},
    {u"Lunch with the new team", 0, 13, 14, green},
    {u"Site visit, north gate", 0, 15, 17, yellow},
    {u"Packing trial", 1, 9.5, 12, blue},
    {u"Sales call", 1, 10, 11, red},
    {u"Test run", 1, 10.5, 12.5, purple},
    {u"Budget, second half", 1, 14, 15.5, blue},
    {u"Tour for apprentices", 1, 16, 17, green},
    {u"Board meeting", 2, 10, 12, blue},
    {u"Supplier audit", 2, 11, 12.5, yellow},
    {u"Design review", 2, 13.5, 15, purple},
    {u"Lisbon office", 2, 14, 15, green},
    {u"Send the contract", 2, 16, 16, red},
    {u"Forklift licence training", 3, 10, 13, green},
    {u"Release planning", 3, 14, 16, blue},
    {u"Customer visit", 3, 15, 17, yellow},
    {u"Look back", 4, 9.75, 11.25, purple},
    {u"Team lunch", 4, 12, 13, green},
    {u"Fire drill", 4, 14.5, 14 + 40 / 60.0, red},
    {u"Plan next week", 4, 15.5, 17, blue},
};

COleDateTime GetMonday()
{
    // The time of day is dropped first, so that adding hours to the result counts from midnight.
    // The 2 stands for Monday in the day numbering of COleDateTime, where Sunday is 1.
    return CZynPlannerDates::GetWeekStart(CZynPlannerDates::GetDay(COleDateTime::GetCurrentTime()), 2);
}

COleDateTimeSpan Hours(double hours)
{
    // Rounds to whole minutes, because a fraction such as 14 + 40 / 60.0 may come out slightly
    // below 880 minutes and would lose one when cut off.
    return COleDateTimeSpan(0, 0, int(hours * 60 + 0.5), 0);
}

// Adds the samples and a daily stand-up for one resource. With every above 1 the samples are dealt
// out: the index starts at the resource number and a sample is taken when it divides evenly. For
// every = 3, resource 1 takes the third sample, the sixth and so on, resource 2 starts with the
// second and resource 3 with the first, so each gets 8 of the 24. A value of 0 for every would
// divide by zero.
void Fill(Planner& planner, UINT resource = 0, int every = 1)
{
    const COleDateTime monday = GetMonday();
    int index = int(resource);
    for (const Sample& sample : samples) {
        if (index++ % every)
            continue;
        const COleDateTime day = monday + COleDateTimeSpan(sample.day, 0, 0, 0);
        auto* appointment = new CZynAppointment(day + Hours(sample.start),
                                                day + COleDateTimeSpan(sample.days, 0, 0, 0) + Hours(sample.finish),
                                                sample.text, sample.color, PlannerNoColor, sample.color);
        // Both must be 0, so that an entry starting at midnight with a real finish would keep its
        // hours.
        appointment->SetAllDay(sample.start == 0 && sample.finish == 0);
        appointment->SetResourceID(resource);
        planner.AddAppointment(appointment, FALSE, FALSE);
    }
    // A single appointment with a rule stands for the meeting on all weekdays from 9:00 to 9:30.
    // It lies outside the loop, so each resource gets it whatever share of the samples it takes.
    CZynRecurrenceRuleDaily rule;
    rule.SetType(CZynRecurrenceRuleDaily::Weekdays);
    rule.SetStartDate(monday);
    rule.SetTime(Hours(9), Hours(9.5));
    auto* standUp = new CZynAppointment;
    standUp->SetDescription(u"Stand-up");
    standUp->SetBackgroundColor(teal);
    standUp->SetRecurrenceRule(&rule);
    standUp->SetResourceID(resource);
    planner.AddAppointment(standUp, TRUE, FALSE);
}

// Works only on a planner whose multi-storage has been created beforehand, since the storages are
// added to it by resource ID.
void AddResources(Planner& planner)
{
    CZynAppointmentBaseMultiStorage* storage = planner.GetMultiStorage();
    const char16_t* names[] = {u"Anna Weber", u"Assembly hall", u"Van 3"};
    for (UINT id = 1; id <= 3; ++id) {
        // The first resource is given hours of its own, 8:00 to 16:00, and the other two are made
        // without, so both cases can be seen side by side.
        auto* info = id == 1 ? new CZynAppointmentResourceInfo(names[0], COleDateTime(2000, 1, 1, 8, 0, 0),
                                                               COleDateTime(2000, 1, 1, 16, 0, 0))
                             : new CZynAppointmentResourceInfo(names[id - 1]);
        storage->AddStorage(id, new CZynAppointmentStorage, info, TRUE);
    }
    // Runs after the storages exist, because each appointment is filed by its resource ID.
    for (UINT id = 1; id <= 3; ++id)
        Fill(planner, id, 3);
}

// Called before the planner is created, while the scroll bars are still plain members without
// windows.
void UseThemedBars(Planner& planner)
{
    for (CZynScrollBar* bar : {&planner.m_wndHeaderScrollBar, &planner.m_wndVertScrollBar, &planner.m_wndHorzScrollBar})
        bar->m_nDrawMode = CZynScrollBar::ThemeDraw;
}

template <int Type>
class View : public gallery::Board
{
public:
    explicit View(CWnd* parent) : gallery::Board(parent)
    {
        // Known at compile time from the view type; it decides both how storage is set up and how
        // the planner is filled.
        constexpr BOOL resources = Type == Planner::TypeMulti || Type == Planner::TypeSchedule;
        if (resources) {
            // The flag has to be set before CreateStorage, which is called early here so that
            // AddResources finds a multi-storage.
            m_planner.m_bCreateMultiStorage = TRUE;
            m_planner.CreateStorage(nullptr);
        }
        UseThemedBars(m_planner);
        m_planner.m_TimeScale = 1;
        CRect client;
        GetClientRect(client);
        m_planner.Create(WS_CHILD | WS_VISIBLE, client, this, 1);
        if (resources)
            AddResources(m_planner);
        else
            Fill(m_planner);
        // The type is set once the appointments are in, and the layout is then worked out a single
        // time for the final view.
        m_planner.SetType(Type, FALSE);
        m_planner.AdjustLayout(TRUE);
        m_planner.SetFocus();
    }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // A size message may come before the planner has a window, hence the check of the handle.
        if (message == WM_SIZE && m_planner.GetSafeHwnd())
            m_planner.MoveWindow(0, 0, LOWORD(lParam), HIWORD(lParam));
        return gallery::Board::WindowProc(message, wParam, lParam);
    }

private:
    Planner m_planner;
};

template <int Type>
void Show(HWND window)
{
    new View<Type>(CWnd::FromHandle(window));
}

gallery::Page day(u"PlannerDay", Show<Planner::TypeDay>, 420, 700);
gallery::Page workWeek(u"PlannerWorkWeek", Show<Planner::TypeWorkWeek>, 998, 698);
gallery::Page fullWeek(u"PlannerFullWeek", Show<Planner::TypeFullWeek>, 998, 698);
gallery::Page week(u"PlannerWeek", Show<Planner::TypeWeek>, 800, 600);
gallery::Page month(u"PlannerMonth", Show<Planner::TypeMonth>, 1000, 680);
gallery::Page multi(u"PlannerResources", Show<Planner::TypeMulti>, 800, 600);
gallery::Page schedule(u"PlannerSchedule", Show<Planner::TypeSchedule>, 1000, 500);

// A calendar that follows, and a second planner to drag to.
class Desk : public gallery::Board
{
public:
    explicit Desk(CWnd* parent) : gallery::Board(parent)
    {
        m_calendar.EnableMultipleSelection(TRUE);
        m_calendar.Create(WS_CHILD | WS_VISIBLE, CRect(S(8), S(8), S(198), S(378)), this, 10);
        // Both planners get their settings before either window is created.
        for (Planner* planner : {&m_planner, &m_other}) {
            UseThemedBars(*planner);
            planner->m_TimeScale = 1;
            planner->m_bDragScroll = TRUE;
        }
        m_planner.Create(WS_CHILD | WS_VISIBLE, CRect(S(206), 0, S(900), S(640)), this, 1);
        m_other.Create(WS_CHILD | WS_VISIBLE, CRect(S(910), 0, S(1180), S(640)), this, 2);
        // The link is made in both directions: the planner can mark its days in the calendar, and
        // the calendar knows which planner it serves.
        m_planner.m_pCalendar = &m_calendar;
        m_calendar.m_pPartner = &m_planner;
        m_planner.SetType(Planner::TypeWorkWeek, FALSE);
        // Only the first planner is filled; the other starts empty as a place to drop
        // appointments.
        Fill(m_planner);
        m_planner.AdjustLayout(TRUE);
        // Comes after the type and the appointments, so the calendar picks up the work week that
        // the planner shows.
        m_planner.SyncCalendar(nullptr, TRUE);
        m_calendar.SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        m_planner.SetFocus();
    }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // Stays empty for messages other than a changed selection, so the one test below sends
        // those, and a selection without days, to the base class.
        CList<DATE, DATE> days;
        if (message == ZYLM_CALENDAR_ON_SELCHANGED)
            m_calendar.GetSelectedDates(days);
        if (days.IsEmpty())
            return gallery::Board::WindowProc(message, wParam, lParam);
        // Uses the first and last date of the list as the ends of the interval; a single chosen
        // day is both head and tail.
        m_planner.SetDateInterval(COleDateTime(days.GetHead()), COleDateTime(days.GetTail()), TRUE);
        return 0;
    }

private:
    CZynCalendar m_calendar;
    Planner m_planner;
    Planner m_other;
};

// What comes out of the printer, a sheet beside the other.
class Sheets : public gallery::Board
{
public:
    explicit Sheets(CWnd* parent) : gallery::Board(parent, COLOR_APPWORKSPACE)
    {
        // Created without WS_VISIBLE and at a token size: it only supplies appointments to the
        // print classes and is not seen itself.
        m_planner.Create(WS_CHILD, CRect(0, 0, 10, 10), this, 1);
        Fill(m_planner);
    }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        const LRESULT result = gallery::Board::WindowProc(message, wParam, lParam);
        if (message != WM_PAINT)
            return result;
        // The base class has already handled this paint message and drawn the background, so the
        // sheets go on top through a client DC.
        CClientDC dc(this);
        int left = S(8);
        for (CRuntimeClass* sheet : {RUNTIME_CLASS(CZynPlannerPrintDay), RUNTIME_CLASS(CZynPlannerPrintWeek),
                                     RUNTIME_CLASS(CZynPlannerPrintMonth), RUNTIME_CLASS(CZynPlannerPrintDual)}) {
            const BOOL isWide = sheet == RUNTIME_CLASS(CZynPlannerPrintDual);
            const CRect paper(left, S(8), left + S(isWide ? 900 : 640), S(900));
            dc.FillSolidRect(paper, RGB(255, 255, 255));
            CPrintInfo info;
            // There is no print job to supply a page area, so the paper's rectangle less a margin
            // is put in by hand before the print calls.
            info.m_rectDraw = paper;
            info.m_rectDraw.DeflateRect(S(24), S(24));
            // Follows the order of a real MFC print job: prepare with the sheet class, begin,
            // print, end. Each sheet gets a fresh CPrintInfo, so nothing carries over from the one
            // before.
            m_planner.OnPreparePrinting(&info, sheet);
            m_planner.OnBeginPrinting(&dc, &info);
            m_planner.OnPrint(&dc, &info);
            m_planner.OnEndPrinting(&dc, &info);
            left = paper.right + S(8);
        }
        return result;
    }

private:
    Planner m_planner;
};

gallery::Page sheets(
    u"PlannerSheets", [](HWND window) { new Sheets(CWnd::FromHandle(window)); }, 2868, 908);

gallery::Page desk(
    u"PlannerDesk", [](HWND window) { new Desk(CWnd::FromHandle(window)); }, 1180, 640);

}
