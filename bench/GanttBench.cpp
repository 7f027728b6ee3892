// A Gantt chart with 50,000 tasks and as many links, beside one that holds only what is seen: the rest must cost
// nothing.

#define QT_NO_KEYWORDS // "slots" is one of our names
#include <QApplication>

#include <functional>

#include "Pairs.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttControl.h"
#include "gantt/ZynGanttGrid.h"
#include "gantt/ZynGanttItem.h"

namespace
{

constexpr int Many = 50'000, Few = 60;

struct Plan {
    CWnd frame;
    CZynGanttControl control;
    std::vector<CZynGanttItem*> tasks;

    // The column exists before it is named as the one for the tasks' names. The update at the end
    // paints the plan here, so that the first measured step doesn't pay for it.
    explicit Plan(int count)
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, 1000, 700), nullptr, 0);
        control.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 1000, 700), &frame, 1);
        control.GetGrid()->InsertColumn(0, u"Task", 150);
        control.SetNameColumn(0);
        CZynGanttChart& chart = *control.GetChart();
        const COleDateTime start(2027, 1, 4, 0, 0, 0);
        for (int i = 0; i < count; ++i) {
            // Starts repeat after 20 days, and each task lasts two. Task 23 begins on the same day
            // as task 3, so all tasks lie within the first 21 days, however many there are.
            const COleDateTime from = start + COleDateTimeSpan(i % 20, 0, 0, 0);
            tasks.push_back(new CZynGanttItem(u"Task", from, from + COleDateTimeSpan(2, 0, 0, 0)));
        }
        for (CZynGanttItem* task : tasks)
            chart.AddItem(task);
        // Links each task to the one before it, which makes count - 1 links. All tasks are in the
        // chart by then.
        for (int i = 1; i < count; ++i)
            chart.AddConnection(tasks[i - 1], tasks[i]);
        chart.SetLeftMostTime(start);
        control.GetGrid()->AdjustLayout();
        chart.UpdateWindow();
    }
};

// The two plans are made once and shared by all three measurements. The step is copied into each
// half, so the day or direction it keeps moves on separately for each plan.
void Measure(const char* work, const std::function<void(Plan&)>& step)
{
    static Plan full(Many), small(Few);
    bench::Pair(
        work, [step] { step(full); }, [step] { step(small); });
}

}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    Measure("gantt scroll by lines", [down = FALSE](Plan& plan) mutable {
        // The first call scrolls down and the next one back up, so the grid stays near its top and
        // never runs into its end.
        down = !down;
        plan.control.GetGrid()->SendMessage(WM_VSCROLL, down ? SB_LINEDOWN : SB_LINEUP);
        plan.control.GetGrid()->UpdateWindow();
        plan.control.GetChart()->UpdateWindow();
    });
    Measure("gantt scroll in time", [day = 0](Plan& plan) mutable {
        // The chart begins on the 5th, 6th, 7th, 8th and 4th in turn, so no call asks for the time
        // already shown.
        plan.control.GetChart()->SetLeftMostTime(COleDateTime(2027, 1, 4 + ++day % 5, 0, 0, 0));
        plan.control.GetChart()->UpdateWindow();
    });
    Measure("gantt move a task", [day = 0](Plan& plan) mutable {
        // The task starts on the 6th to the 9th, then on the 5th, and keeps its length of two
        // days.
        const COleDateTime from(2027, 1, 5 + ++day % 5, 0, 0, 0);
        plan.tasks[3]->SetTimes(from, from + COleDateTimeSpan(2, 0, 0, 0));
        plan.control.GetChart()->UpdateWindow();
    });
    bench::RunAll(argc, argv);
}
