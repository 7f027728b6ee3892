// A planner with twenty years of appointments, beside one that holds only the week that is shown: what isn't seen must
// cost nothing.

#include <QApplication>

#include <functional>
#include <random>

#include "Pairs.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerView.h"
#include "planner/ZynRecurrenceRule.h"

namespace
{

// A hundred thousand appointments over 7,300 days are about 14 a day.
constexpr int Appointments = 100'000, Series = 1000, DaysInAll = 20 * 365;
using Planner = CZynPlannerManagerCtrl;

COleDateTime Today()
{
    return COleDateTime(2024, 5, 15, 0, 0, 0);
}

COleDateTimeSpan Minutes(int count)
{
    return COleDateTimeSpan(0, 0, count, 0);
}

// Both planners show the same: the full one has the others, too.
struct Office {
    CWnd frame;
    Planner planner;

    explicit Office(bool full)
    {
        frame.CreateEx(0, u"Static", u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, 1000, 700), nullptr, 0);
        planner.m_TimeScale = 1;
        planner.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 1000, 700), &frame, 1);
        // The seed is fixed, so both offices draw the same series of numbers. That works only as
        // long as each turn draws all its numbers before it may be skipped; a draw after the
        // continue would make the two differ.
        std::mt19937 random(5);
        const auto number = [&random](int below) { return int(random() % unsigned(below)); };
        for (int i = 0; i < Appointments; ++i) {
            // Days run from -3650 to 3649 around today, starts from 8:00 to 17:30 in half hours,
            // and lengths from 30 to 120 minutes.
            const int day = number(DaysInAll) - DaysInAll / 2, start = 8 * 60 + number(20) * 30,
                      length = 30 + number(4) * 30;
            const bool isTrip = number(50) == 0;
            // The small office keeps more than the week itself, because the month view, the page a
            // week later and trips of three days reach beyond it.
            if (!full && (day < -20 || day > 40))
                continue;
            const COleDateTime from = Today() + COleDateTimeSpan(day, 0, 0, 0) + Minutes(start);
            planner.GetStorage()->Add(
                new CZynAppointment(from, from + Minutes(isTrip ? 3 * 24 * 60 : length), u"Work"));
        }
        for (int i = 0; i < Series; ++i) { // a few of them go on today
            const int day = number(DaysInAll) - DaysInAll / 2, start = 8 * 60 + number(20) * 30;
            // Ten of the thousand series are open. They start 3,650 days ago and have no limit, so
            // both offices need them to show the same.
            const bool isOpen = i % 100 == 0;
            // A limited series that began up to 100 days ago is kept, too, as its repeats may
            // still reach the days in view.
            if (!full && !isOpen && (day < -100 || day > 20))
                continue;
            CZynRecurrenceRuleWeekly rule;
            rule.SetStartDate(Today() + COleDateTimeSpan(isOpen ? -DaysInAll / 2 : day, 0, 0, 0));
            rule.SetTime(Minutes(start), Minutes(start + 30));
            // The remainder is taken before the shift, which gives one bit of five: series 7 gets
            // 1 << 2, which is 4. Open series are multiples of 100 and so get 1.
            rule.SetDays(1 << i % 5);
            rule.SetLimitType(isOpen ? CZynRecurrenceBaseRule::NoLimit : CZynRecurrenceBaseRule::AfterCount);
            auto* master = new CZynAppointment;
            master->SetDescription(u"Again");
            master->SetRecurrenceRule(&rule);
            planner.GetStorage()->Add(master);
        }
        planner.SetType(Planner::TypeWorkWeek, FALSE);
        planner.SetDate(Today(), TRUE);
    }
};

Office& Full()
{
    static Office office(true);
    return office;
}

Office& Small()
{
    static Office office(false);
    return office;
}

bool Measure(const char* work, void (*step)(Planner&))
{
    // Only the function pointer is captured. The planners are fetched when a step runs, since at
    // registration there is no application yet for their windows.
    return bench::Pair(
        work, [step] { step(Full().planner); }, [step] { step(Small().planner); });
}

void Show(Planner& planner, int type)
{
    // The view is switched only when another row left a different one, so later steps don't pay
    // for it.
    if (planner.GetType() != type)
        planner.SetType(type, TRUE);
}

void TurnPage(Planner& planner)
{
    Show(planner, Planner::TypeWorkWeek);
    // Steps go to and fro between 15 and 22 May, and each of them turns one page.
    planner.SetDate(planner.GetDate() == Today() ? Today() + COleDateTimeSpan(7, 0, 0, 0) : Today(), TRUE);
}

template <int Type>
void Open(Planner& planner)
{
    // Every second step goes back to the work week, so the time is the mean of opening Type and
    // leaving it.
    planner.SetType(planner.GetType() == Planner::TypeWorkWeek ? Type : int(Planner::TypeWorkWeek), TRUE);
}

template <int Type>
void Scroll(Planner& planner)
{
    // Each Type has its own counter, which both planners share. Lines go down and up by turns, so
    // the view stays near its place.
    static int way = 0;
    Show(planner, Type);
    const UINT code = ++way % 2 ? SB_LINEDOWN : SB_LINEUP;
    // The schedule scrolls sideways, the others downwards. The bar's handle goes along as lParam,
    // as with messages of a real scroll bar.
    if (Type == Planner::TypeSchedule)
        planner.SendMessage(WM_HSCROLL, code, LPARAM(planner.m_wndHorzScrollBar.m_hWnd));
    else
        planner.SendMessage(WM_VSCROLL, code, LPARAM(planner.m_wndVertScrollBar.m_hWnd));
}

void MoveOne(Planner& planner)
{
    Show(planner, Planner::TypeWorkWeek);
    // The first ordinary appointment in view is moved and the loop ends there. Empty entries,
    // repeats of a series and those of whole or several days are passed over.
    for (CZynAppointment* appointment : planner.GetViewAppointments()) {
        if (!appointment || appointment->IsRecurrenceClone() || appointment->IsAllOrMultiDay(FALSE))
            continue;
        // The old start is kept before SetInterval overwrites it, because UpdateAppointment needs
        // it afterwards.
        const COleDateTime old = appointment->GetStart();
        // Moves stay within the day: 9:00 goes on to 12:00 in three steps, then back to 11:00, and
        // swings between these two.
        const COleDateTimeSpan move = Minutes(old.GetHour() < 12 ? 60 : -60);
        appointment->SetInterval(old + move, appointment->GetFinish() + move);
        planner.UpdateAppointment(appointment, old, TRUE, TRUE);
        return;
    }
}

// The rows are registered while this array is initialized, before main runs.
const bool rows[] = {Measure("PlannerTurnsPage", TurnPage),
                     Measure("PlannerMovesOne", MoveOne),
                     Measure("PlannerOpensFullWeek", Open<Planner::TypeFullWeek>),
                     Measure("PlannerOpensMonth", Open<Planner::TypeMonth>),
                     Measure("PlannerOpensSchedule", Open<Planner::TypeSchedule>),
                     Measure("PlannerScrolls", Scroll<Planner::TypeWorkWeek>),
                     Measure("PlannerScrollsMonths", Scroll<Planner::TypeMonth>),
                     Measure("PlannerScrollsSchedule", Scroll<Planner::TypeSchedule>)};

}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    Full(); // filling them is no part of the work
    Small();
    bench::RunAll(argc, argv);
    // _Exit doesn't write out buffered output, so the results would be lost without this.
    std::fflush(stdout);
    std::_Exit(0); // the planners' windows needn't be taken down
}
