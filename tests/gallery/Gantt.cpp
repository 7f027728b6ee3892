// A Gantt chart beside the table of its tasks.

#include "core/ZynCommonTools.h"
#include "gallery/Gallery.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttControl.h"
#include "gantt/ZynGanttGrid.h"
#include "gantt/ZynGanttItem.h"

namespace
{

void Open(HWND window)
{
    // Static, because the control must live on after this function has returned.
    static CZynGanttControl gantt;
    CWnd* parent = CWnd::FromHandle(window);
    CRect client;
    parent->GetClientRect(client);
    gantt.Create(WS_CHILD | WS_VISIBLE, client, parent, 1);
    gantt.EnableVisualManagerStyle(TRUE);
    const auto scaled = [parent](int pixels) { return CZynCommonTools::ScaleByDpi(pixels, parent); };
    const LPCTSTR columns[] = {u"Task", u"Start", u"Finish"};
    for (int i = 0; i < 3; ++i)
        gantt.GetGrid()->InsertColumn(i, columns[i], scaled(i ? 120 : 80)); // the hour as well
    gantt.SetNameColumn(0);
    gantt.SetStartColumn(1);
    gantt.SetFinishColumn(2);

    const COleDateTime start(2027, 1, 4, 8, 0, 0);
    const auto after = [&](double days) { return start + COleDateTimeSpan(days); };
    CZynGanttChart& chart = *gantt.GetChart();
    CZynGanttItem* before = nullptr;
    // Items 0 and 4 are stages of four days, the others work of one day: item 4 runs from January
    // 8 to 12, item 5 from 9 to 10.
    for (int i = 0; i < 8; ++i) {
        const bool isGroup = i % 4 == 0;
        auto* item =
            new CZynGanttItem(isGroup ? u"Stage" : u"Work", after(i), after(i + (isGroup ? 4 : 1)), 0.4, !isGroup);
        item->SetGroup(isGroup);
        chart.AddItem(item);
        if (before && !isGroup)
            chart.AddConnection(before, item, CZynGanttConnection::FinishToStart);
        // A stage breaks the chain, so the links are 1 to 2 to 3 and 5 to 6 to 7.
        before = isGroup ? nullptr : item;
    }
    // The columns take 80 + 120 + 120 = 320, so 345 shows them whole; RecalcLayout applies it.
    gantt.GetSplitter().SetColumnInfo(0, scaled(345), scaled(30));
    gantt.GetSplitter().RecalcLayout();
    // The last item ends after 8 days, which leaves one day free.
    chart.ShowTimeRange(start, after(9));
}

gallery::Page page(u"Gantt", Open, 900, 360);

}
