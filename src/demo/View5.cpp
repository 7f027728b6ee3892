/*
 * Turns two tables, groups and their tasks, into a Gantt chart with a grid beside it. The grid
 * columns are made first, as their numbers then tell the control where name, progress, start and
 * finish go. AddTasks walks the groups in order and carries a running start time along, so
 * changing one duration can move what follows. The name column gets its final width after that,
 * when there are names to measure.
 */
#include "demo/View5.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "gantt/ZynGanttGrid.h"
#include "gantt/ZynGanttItem.h"
#include "grid/ZynGridDateTimeItem.h"

IMPLEMENT_DYNCREATE(CView5, CZynGanttView)

namespace
{

struct Group {
    LPCTSTR name;
    double progress;
};
const Group Groups[] = {{u"Project Management", 0.1}, {u"User Interface Design", 0},
                        {u"Back-end Development", 0}, {u"Front-end Development", 0},
                        {u"Quality Assurance", 0},    {u"Deployment and Maintenance", 0}};

// AddTasks compares links with NoLink, so its value must differ from those of the real link types.
constexpr int NoLink = 0, FinishToStart = CZynGanttConnection::FinishToStart,
              StartToStart = CZynGanttConnection::StartToStart;

struct Task {
    int group;
    LPCTSTR name;
    double days;
    double progress;
    int link;            // from the task before
    BOOL isParallel = 0; // the next one begins with it
};
// The first field is an index into Groups. Within a group the order of rows matters, since start
// times and links build on the row before.
const Task Tasks[] = {
    {0, u"Requirements Gathering", 1, 0.7, NoLink},
    {0, u"Project Planning", 1, 0.5, FinishToStart, TRUE},
    {0, u"Resource Planning", 0.5, 0.3, StartToStart},
    {1, u"Wire framing", 0.5, 0, NoLink},
    {1, u"UI Design", 1, 0.4, FinishToStart},
    {1, u"Prototyping", 1, 0, FinishToStart},
    {2, u"Database Design", 1, 0.5, NoLink, TRUE},
    {2, u"Server Configuration", 1.5, 0, StartToStart},
    {2, u"API Development", 1, 0, FinishToStart},
    {3, u"HTML/CSS Development", 2, 0.3, NoLink, TRUE},
    {3, u"JavaScript Development", 1.5, 0.6, StartToStart},
    {3, u"Framework Integration", 1.5, 0, StartToStart},
    {4, u"Testing", 4, 0.2, NoLink, TRUE},
    {4, u"Bug Fixing", 2.5, 0, NoLink},
    {4, u"User Acceptance Testing", 1.5, 0.7, FinishToStart},
    {5, u"Deployment Planning", 1.5, 0.8, NoLink},
    {5, u"Release Management", 0.5, 0.7, FinishToStart, TRUE},
    {5, u"Maintenance and Support", 3, 0.1, FinishToStart, TRUE},
};

}

void CView5::OnInitialUpdate()
{
    CZynGanttView::OnInitialUpdate();
    if (m_bFilled)
        return;
    m_bFilled = TRUE;
    CZynGanttControl& gantt = GetGanttControl();
    gantt.EnableVisualManagerStyle(TRUE);

    auto scaled = [this](int pixels) { return CZynCommonTools::ScaleByDpi(pixels, this); };
    const std::pair<LPCTSTR, int> columns[] = {{u"Task", 150}, {u"Progress", 50}, {u"Start", 70}, {u"Finish", 70}};
    for (int i = 0; i < 4; ++i)
        gantt.GetGrid()->InsertColumn(i, columns[i].first, scaled(columns[i].second));
    gantt.GetGrid()->GetColumnsInfo()->SetColumnAlign(1, HDF_RIGHT);
    constexpr UINT Dates = CZynGridDateTimeItem::ShowDate | CZynGridDateTimeItem::TimeList;
    gantt.SetNameColumn(0);
    gantt.SetProgressColumn(1, TRUE);
    gantt.SetStartColumn(2, Dates);
    gantt.SetFinishColumn(3, Dates);

    COleDateTime today = COleDateTime::GetCurrentTime();
    // Drops the time of day, so the plan begins at midnight.
    today.SetDate(today.GetYear(), today.GetMonth(), today.GetDay());
    const COleDateTime end = AddTasks(today);
    // Letters don't grow evenly: at some scales the names need more than their share.
    const int usual = scaled(columns[0].second), names = std::max(usual, gantt.GetGrid()->CalcColumnBestWidth(0));
    gantt.GetGrid()->SetColumnWidth(0, names);
    // The pane grows with the name column: if that needs 170 instead of 150 at normal scale, 360
    // becomes 380.
    gantt.GetSplitter().SetColumnInfo(0, scaled(360) + names - usual, scaled(30));
    gantt.GetSplitter().RecalcLayout();
    gantt.GetChart()->ShowTimeRange(today, end + COleDateTimeSpan(5, 0, 0, 0));
}

COleDateTime CView5::AddTasks(const COleDateTime& projectStart)
{
    CZynGanttChart* chart = GetGanttControl().GetChart();
    COleDateTime start = projectStart;
    CZynGanttItem* previous = nullptr;
    for (int i = 0; i < int(std::size(Groups)); ++i) {
        auto* group = new CZynGanttItem(Groups[i].name, start, start, Groups[i].progress);
        group->SetGroup(TRUE);
        chart->AddItem(group);
        // Joins the last task of the group before to this group and clears the pointer, so this
        // group's first task has nothing to link back to.
        chart->AddConnection(std::exchange(previous, nullptr), group, FinishToStart);
        COleDateTime first = start, last = start;
        for (const Task& task : Tasks) {
            if (task.group != i)
                continue;
            // Adding 0.5 rounds to whole hours: 1.5 days are 36, so the span is 1 day and 12
            // hours.
            const int hours = int(task.days * 24 + 0.5);
            const COleDateTime finish = start + COleDateTimeSpan(hours / 24, hours % 24, 0, 0);
            auto* item = new CZynGanttItem(task.name, start, finish, task.progress, 1);
            chart->AddItem(item);
            if (previous && task.link != NoLink)
                chart->AddConnection(previous, item, task.link);
            previous = item;
            // Keeps the later end when a parallel task is shorter: Project Planning runs from day
            // 1 to 2, Resource Planning from 1 to 1.5, and the next start is 2.
            last = std::max(last, finish);
            if (!task.isParallel)
                start = last;
        }
        // The group was made with an empty span, because its end is known only after its tasks.
        group->SetTimes(first, last);
    }
    return start;
}
