#pragma once
// Two planners side by side, in half hours, on Wednesday the 15th of May 2024 at 10:00.

#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerView.h"
#include "planner/ZynRecurrenceRule.h"
#include "support/Program.h"

using namespace test;
using Planner = CZynPlannerManagerCtrl;

inline COleDateTime At(int day, int hour = 0, int minute = 0) // of that month
{
    return COleDateTime(2024, 5, day, hour, minute, 0);
}

class PlannerTest : public Program
{
protected:
    PlannerTest()
    {
        for (Planner* each : {&planner, &other})
            each->m_TimeScale = 1;
        planner.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 500, 450), CWnd::FromHandle(window), 1);
        other.Create(WS_CHILD | WS_VISIBLE, CRect(500, 0, 640, 450), CWnd::FromHandle(window), 2);
        planner.SetType(Planner::TypeWorkWeek, TRUE);
        Settle();
    }
    ~PlannerTest() override
    {
        planner.DestroyWindow();
        other.DestroyWindow();
    }

    CZynAppointment* Add(LPCWSTR text, const COleDateTime& start, const COleDateTime& finish)
    {
        auto* appointment = new CZynAppointment(start, finish, text);
        EXPECT_TRUE(planner.AddAppointment(appointment, TRUE, TRUE));
        return appointment;
    }
    void AddSeries(LPCWSTR text, int hour)
    {
        CZynRecurrenceRuleDaily rule;
        rule.SetStartDate(At(13));
        rule.SetTime({0, hour, 0, 0}, {0, hour + 1, 0, 0});
        rule.SetLimitType(CZynRecurrenceBaseRule::AfterCount);
        rule.SetLimitCount(4);
        auto* master = new CZynAppointment;
        master->SetDescription(text);
        master->SetRecurrenceRule(&rule);
        EXPECT_TRUE(planner.AddAppointment(master, TRUE, TRUE));
    }
    CZynAppointment* Find(LPCWSTR text, int day)
    {
        for (CZynAppointment* shown : planner.GetViewAppointments()) {
            if (shown && shown->GetDescription() == text && shown->IsOnDate(At(day)))
                return shown;
        }
        return nullptr;
    }
    CPoint Middle(const COleDateTime& time) const // of the row, near its right end where nothing stands
    {
        const CRect rect = planner.GetCurrentView()->GetDayRect(time);
        return CPoint(rect.CenterPoint().x, rect.CenterPoint().y);
    }
    void Answer(UINT message, LRESULT answer)
    {
        window.on[message] = [this, message, answer](HWND, WPARAM, LPARAM) {
            asked[message]++;
            return answer;
        };
    }

    TestWindow window{WS_OVERLAPPEDWINDOW | WS_VISIBLE, {50, 50, 1250, 650}};
    Planner planner, other;
    std::map<UINT, int> asked;
};
