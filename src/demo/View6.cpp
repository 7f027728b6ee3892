/*
 * Fills a planner with sample appointments and lets the user add and delete more. The samples are
 * placed relative to this week's Monday, so they lie in the current week whenever the program
 * runs. A double click on free space, Enter and a menu command all lead to AddAtSelection, which
 * turns the selected time into an appointment. The menu also switches the view type and passes
 * clipboard commands on as WM_COMMAND.
 */
#include "demo/View6.h"

#include <algorithm>

#include "app/ZynContextMenuManager.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynRecurrenceRule.h"

IMPLEMENT_DYNCREATE(CView6, CZynPlannerManagerView)

BEGIN_MESSAGE_MAP(CView6, CZynPlannerManagerView)
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

namespace
{

constexpr int Monday = 2; // of COleDateTime
// COLORREF keeps blue in the high byte and red in the low one, so 0xFF0000 is blue. The colours in
// the samples read the same way.
constexpr COLORREF Blue = 0xFF0000, Purple = 0x800080;

enum Recurrence { Once, OnDaysOfWeek, OnWeekdays };

struct Sample {
    const char16_t* subject;
    int firstDay, lastDay; // 0 is Monday
    int start, finish;     // hour and minute as four digits
    COLORREF background;
    COLORREF duration;
    std::vector<int> images;
    BOOL allDay = FALSE;
    Recurrence recurrence = Once;
};

// 1530 gives 15 hours and 30 minutes, 915 gives 9 and 15. Don't write a leading zero, which would
// make the number octal.
COleDateTimeSpan ToTime(int digits)
{
    return COleDateTimeSpan(0, digits / 100, digits % 100, 0);
}

std::unique_ptr<CZynRecurrenceBaseRule> MakeRule(const Sample& sample, const COleDateTime& monday)
{
    constexpr int DailyId = 1, WeeklyId = 2;
    std::unique_ptr<CZynRecurrenceBaseRule> rule(
        CZynPlannerManagerCtrl::CreateRecurrenceRule(sample.recurrence == OnWeekdays ? DailyId : WeeklyId));
    rule->SetStartDate(monday);
    rule->SetTime(ToTime(sample.start), ToTime(sample.finish));
    if (auto* weekly = DYNAMIC_DOWNCAST(CZynRecurrenceRuleWeekly, rule.get()))
        weekly->SetDays(CZynRecurrenceRuleWeekly::Monday | CZynRecurrenceRuleWeekly::Wednesday |
                        CZynRecurrenceRuleWeekly::Friday);
    if (auto* daily = DYNAMIC_DOWNCAST(CZynRecurrenceRuleDaily, rule.get())) {
        daily->SetType(CZynRecurrenceRuleDaily::Weekdays);
        daily->SetLimitType(CZynRecurrenceBaseRule::AfterCount);
        // Ten weekdays from a Monday on fill two work weeks.
        daily->SetLimitCount(10);
    }
    return rule;
}

}

void CView6::OnInitialUpdate()
{
    CZynPlannerManagerView::OnInitialUpdate();
    if (m_bIsFilled)
        return;
    CZynPlannerManagerCtrl& planner = GetManagerCtrl();
    for (CZynScrollBar* bar : {&planner.m_wndHeaderScrollBar, &planner.m_wndVertScrollBar, &planner.m_wndHorzScrollBar})
        bar->m_nDrawMode = CZynScrollBar::ThemeDraw;
    planner.m_bDragScroll = TRUE;
    planner.SetType(CZynPlannerManagerCtrl::TypeWorkWeek, FALSE);
    AddSamples();
    // Query and layout come after the samples, so one run covers all nine.
    planner.QueryViewAppointments();
    planner.AdjustLayout(TRUE);
    m_bIsFilled = TRUE;
}

void CView6::AddSamples()
{
    const Sample samples[] = {
        {u"Multi day", 1, 3, 900, 1800, PlannerNoColor, Blue, {3}},
        {u"All day", 2, 2, 0, 0, PlannerNoColor, Blue, {3}, TRUE},
        {u"Meeting", 0, 0, 900, 915, 0x8494FF, Blue, {3}, FALSE, OnDaysOfWeek},
        {u"Training", 0, 0, 1800, 2000, PlannerNoColor, Purple, {}, FALSE, OnWeekdays},
        {u"Phone call", 1, 1, 815, 815, 0x73E7FF, Purple, {2, 5}},
        {u"Briefing", 2, 2, 930, 1200, PlannerNoColor, Blue, {}},
        {u"Meeting (friends)", 3, 3, 1430, 1500, 0x63DEA5, Purple, {2, 3}},
        {u"Business lunch", 4, 4, 1530, 1700, 0xE79C84, Blue, {}},
        {u"Emma's birthday", 6, 6, 1400, 1800, 0xF7A5C6, Blue, {}},
    };
    const COleDateTime today = CZynPlannerDates::GetDay(COleDateTime::GetCurrentTime());
    const COleDateTime monday = CZynPlannerDates::GetWeekStart(today, Monday);
    for (const Sample& sample : samples) {
        // Day 1 with 900 gives Tuesday 9:00, and day 3 with 1800 gives Thursday 18:00, the two
        // ends of the first sample.
        const auto at = [&monday](int day, int time) { return monday + COleDateTimeSpan(day, 0, 0, 0) + ToTime(time); };
        auto* appointment = new CZynAppointment(at(sample.firstDay, sample.start), at(sample.lastDay, sample.finish),
                                                sample.subject, sample.background, PlannerNoColor, sample.duration);
        for (const int image : sample.images)
            appointment->AddImage(image);
        appointment->SetAllDay(sample.allDay);
        // The rule is only lent for the call: the temporary pointer deletes it at the end of this
        // statement.
        if (sample.recurrence != Once)
            appointment->SetRecurrenceRule(MakeRule(sample, monday).get());
        GetManagerCtrl().AddAppointment(appointment, FALSE, FALSE);
    }
}

void CView6::OnPlannerLButtonDblClk(UINT, int x, int y)
{
    const int hit = HitTest(CPoint(x, y));
    if (hit == CZynPlannerHit::Cells || hit == CZynPlannerHit::AllDayArea)
        AddAtSelection();
}

// Enter makes a new appointment only while none is selected.
void CView6::OnPlannerKeyDown(UINT key, UINT, UINT)
{
    if (key == VK_DELETE)
        GetManagerCtrl().RemoveSelectedAppointments(TRUE, TRUE);
    else if (key == VK_RETURN && GetManagerCtrl().GetSelectedAppointmentsCount() == 0)
        AddAtSelection();
}

void CView6::OnContextMenu(CWnd*, CPoint point)
{
    // A view type gets the ID FirstType + type and is read back by subtraction, so New and Delete
    // must stay below FirstType.
    constexpr UINT New = 1, Delete = 2, FirstType = 3;
    using Planner = CZynPlannerManagerCtrl;
    Planner& planner = GetManagerCtrl();
    // For a right click, GetMessagePos gives the same point as the message. CPoint reads both
    // words as signed, so this holds on a monitor left of the main one too.
    if (point == CPoint(LPARAM(::GetMessagePos()))) {
        CPoint clicked = point;
        planner.ScreenToClient(&clicked);
        const int hit = HitTest(clicked);
        if (hit == CZynPlannerHit::Cells || hit == CZynPlannerHit::AllDayArea)
            planner.ClearAppointmentSelection(TRUE); // "Delete" is for what was clicked, not for what lies elsewhere
    } else {                                         // asked for by a key: what is selected may be scrolled away
        CRect view;
        planner.GetWindowRect(&view);
        // A point outside moves to the nearest edge: x = -1 with a window from 200 to 900 becomes
        // 200.
        point = CPoint(std::clamp(point.x, view.left, view.right), std::clamp(point.y, view.top, view.bottom));
    }
    CMenu menu;
    menu.CreatePopupMenu();
    const auto add = [&menu](UINT command, LPCTSTR text, BOOL enabled) {
        menu.AppendMenu(MF_STRING | (enabled ? MF_ENABLED : MF_GRAYED), command, text);
    };
    add(New, u"&New Appointment\tEnter", TRUE);
    menu.AppendMenu(MF_SEPARATOR);
    add(ID_EDIT_CUT, u"Cu&t\tCtrl+X", planner.IsCutEnabled());
    add(ID_EDIT_COPY, u"&Copy\tCtrl+C", planner.IsCopyEnabled());
    add(ID_EDIT_PASTE, u"&Paste\tCtrl+V", planner.IsPasteEnabled());
    add(Delete, u"&Delete\tDel", planner.GetSelectedAppointmentsCount() > 0);
    menu.AppendMenu(MF_SEPARATOR);
    const std::pair<int, LPCTSTR> types[] = {{Planner::TypeDay, u"D&ay"},
                                             {Planner::TypeWorkWeek, u"Wor&k Week"},
                                             {Planner::TypeWeek, u"&Week"},
                                             {Planner::TypeMonth, u"&Month"},
                                             {Planner::TypeSchedule, u"&Schedule"}};
    for (const auto& [type, name] : types)
        menu.AppendMenu(MF_STRING | (type == planner.GetType() ? MF_CHECKED : MF_UNCHECKED), FirstType + type, name);

    // The menu runs its own message loop, in which this view can be destroyed. The handle is
    // copied beforehand, so that the test afterwards reads no member of a deleted object.
    const HWND window = m_hWnd;
    const UINT command = TrackContextMenu(menu, point, this);
    if (command == 0 || !::IsWindow(window))
        return;
    if (command == New)
        AddAtSelection();
    else if (command == Delete)
        planner.RemoveSelectedAppointments(TRUE, TRUE);
    else if (command >= FirstType && command < FirstType + Planner::TypeCount) {
        planner.SetType(int(command - FirstType), TRUE);
        if (planner.GetType() == Planner::TypeDay) // it may have shown several already
            planner.SetDateInterval(planner.GetDate(), planner.GetDate(), TRUE);
    } else
        SendMessage(WM_COMMAND, command);
}

void CView6::AddAtSelection()
{
    using Dates = CZynPlannerDates;
    CZynPlannerManagerCtrl& planner = GetManagerCtrl();
    // A selection dragged backwards has its end before its start. Given a list, minmax returns
    // copies, so nothing refers to the temporaries.
    const auto [start, last] = std::minmax({planner.GetSelectionStart(), planner.GetSelectionEnd()});
    // In a time grid, only a selection from midnight to the end of a day counts as whole days;
    // without one, each selection does.
    const BOOL wholeDays = !planner.IsTimeGrid() || (Dates::IsMidnight(start) && last == Dates::GetDayEnd(last));
    // 9:59:59 becomes 10:00:00. An end without seconds is taken as the start of a row, so one time
    // step is added: 9:30 with steps of 30 minutes gives 10:00.
    COleDateTime finish = last + COleDateTimeSpan(0, 0, 0, 1); // rows end a second before the next
    if (last.GetSecond() == 0)
        finish = last + COleDateTimeSpan(0, 0, Dates::GetTimeStepMinutes(planner.GetTimeScale()), 0);

    auto* appointment = new CZynAppointment(start, finish, u"New appointment");
    if (wholeDays) {
        appointment->SetInterval(Dates::GetDay(start), Dates::GetDay(last));
        appointment->SetAllDay(TRUE);
    }
    appointment->SetResourceID(planner.GetCurrentResourceID());
    // If the planner refuses the appointment, it still belongs to this method and must be deleted
    // here.
    if (!planner.AddAppointment(appointment, TRUE, TRUE)) {
        delete appointment;
        return;
    }
    // Selected before the key is sent, so that F2 finds the new appointment selected.
    planner.SelectAppointment(appointment, TRUE, TRUE);
    planner.SendMessage(WM_KEYDOWN, VK_F2); // its text can be typed at once
}
