/*
 * Shows the figures of the person selected in a grid on a gauge, a line chart and two rings.
 * CView14 loads the objects from a resource, anchors them to the window and calls Fill, which
 * makes up the figures and stores in each row the index of its person in m_team. UpdateDashboard
 * follows that index from the selected row to the figures. AdjustChart and AdjustGauges deal with
 * colours alone and run again when the theme changes. Objects are found by number, and one that is
 * absent is passed over.
 */
#include "demo/View14.h"

#include <algorithm>
#include <cmath>
#include <random>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartSeries.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "demo/ChartLook.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridVisualObject.h"
#include "resources/demo/Ids.h"
#include "theme/ControlColors.h"
#include "theme/ZynVisualManager.h"
#include "visual/ZynVisualContainerCtrl.h"
#include "visual/ZynVisualContainerLayout.h"
#include "visual/gauges/ZynCircularProgressIndicatorImpl.h"

namespace
{

// The numbers of the objects in the description
enum Id {
    Team = 101,
    ResponseTime = 102,
    ResponseTimeCaption = 103,
    TicketsCaption = 104,
    Tickets = 105,
    StatusCaption = 106,
    InProgress = 107,
    Answered = 108
};

constexpr LPCWSTR Names[] = {
    u"Anna Lindqvist", u"Ben Okafor",      u"Carla Moreau",  u"David Stein",   u"Elif Demir",     u"Frank Hoekstra",
    u"Grace Mbeki",    u"Hiro Tanaka",     u"Ines Carvalho", u"Jonas Weber",   u"Kira Novak",     u"Liam Byrne",
    u"Mei Chen",       u"Noah Fischer",    u"Olga Petrova",  u"Pablo Herrera", u"Quentin Blanc",  u"Rosa Conti",
    u"Samir Haddad",   u"Tilda Bergstrom", u"Uma Rao",       u"Viktor Horvat", u"Wanda Kowalski",
};

template <class Object>
Object* Find(const CZynVisualContainer& container, Id id)
{
    // Null both for a number that isn't there and for an object of another type, so callers need a
    // single test.
    return dynamic_cast<Object*>(container.FindByID(id));
}

}

IMPLEMENT_DYNCREATE(CDemoVisualContainer, CZynVisualContainer)

CZynGridCtrl* CDemoVisualContainer::GetGrid()
{
    auto* object = Find<CZynGridVisualObject>(*this, Team);
    return object ? object->GetGridCtrl() : nullptr;
}

void CDemoVisualContainer::Fill()
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return;
    grid->EnableWholeRowSelection(TRUE);
    grid->EnableColumnAutoSize(TRUE);
    grid->m_bSingleSelection = grid->m_bReadOnly = TRUE;
    const std::pair<LPCWSTR, int> columns[] = {{u"ID", 30}, {u"Name", 150}, {u"Tickets", 100}};
    for (int i = 0; i < int(std::size(columns)); ++i)
        grid->InsertColumn(i, columns[i].first, CZynCommonTools::ScaleByDpi(columns[i].second, grid));

    std::mt19937 random(std::random_device{}());
    // Both ends belong to the range, so number(10) gives 1 to 10. As no count is 0,
    // UpdateDashboard can divide by the sum of two of them.
    const auto number = [&random](int most) { return std::uniform_int_distribution(1, most)(random); };
    for (LPCWSTR name : Names) {
        CZynGridRow* row = grid->CreateRow(int(std::size(columns)));
        // The person is added further down, so the size is still the index of this row: the first
        // row shows 1 and carries 0 as its data.
        row->GetItem(0)->SetValue(COleVariant(LONG(m_team.size() + 1)), FALSE);
        row->GetItem(1)->SetValue(COleVariant(name), FALSE);
        row->GetItem(2)->SetValue(COleVariant(LONG(number(99))), FALSE);
        // The index travels with the row; its position would point to someone else once the rows
        // are sorted.
        row->SetData(m_team.size());
        Person& person = m_team.emplace_back();
        person.minutes = number(119);
        for (auto& week : person.tickets)
            std::ranges::generate(week, [&] { return number(10); });
        person.inProgress = number(10);
        person.answered = number(10);
        grid->AddRow(row, FALSE);
    }
    grid->AdjustLayout();
    // UpdateDashboard returns early without a selected row, so the first one is selected before
    // the call.
    grid->SetCurSel(0, 0, SM_SELECT | SM_SINGLE);
    UpdateDashboard();
}

// The rings lie on a track that shows how much is still to come, and the pointer has their colour.
void CDemoVisualContainer::AdjustGauges()
{
    constexpr double UpToLabels = 0.6, Width = 8;
    const BOOL isDark = m_brFill.GetColor().IsDark();
    const CZynBrush track(isDark ? CZynColor(1, 1, 1) : CZynColor(0, 0, 0), 0.1);
    // One pointer serves the whole loop and takes the progress colour of each ring in turn. With
    // both rings there, that of Answered is the one that stays.
    CZynCircularGaugePointer pointer(CZynCircularGaugePointer::Needle, UpToLabels, Width);
    for (const Id id : {InProgress, Answered}) {
        auto* ring = Find<CZynCircularProgressIndicatorImpl>(*this, id);
        if (!ring)
            continue;
        // A copy of the ring's colours is changed and set again, so that progressFill keeps its
        // value.
        CZynCircularProgressIndicatorImpl::Colors colors = ring->GetColors();
        colors.fill.Empty();
        colors.frameOutline.Empty();
        colors.trackFill = track;
        ring->SetColors(colors);
        pointer.m_colors.fill = pointer.m_colors.outline = colors.progressFill;
    }
    CZynGaugeColors gaugeColors;
    Theme().GetCircularGaugeColors(gaugeColors);
    // The ring colour suits the dashboard's ground. If the face of the gauge is light on a dark
    // dashboard, or the reverse, the needle takes the text colour of the gauge.
    if (gaugeColors.brushes[CZynGaugeColors::Face].GetColor().IsDark() != isDark) // that colour is lost on it
        pointer.m_colors.fill = pointer.m_colors.outline = gaugeColors.brushes[CZynGaugeColors::Text];
    if (auto* gauge = Find<CZynCircularGaugeImpl>(*this, ResponseTime))
        gauge->ModifyPointer(0, pointer);
}

void CDemoVisualContainer::OnObjectCreated(int id)
{
    if (id == Team)
        UpdateDashboard();
}

void CDemoVisualContainer::UpdateDashboard()
{
    CZynGridCtrl* grid = GetGrid();
    CZynGridItemID selected;
    const CZynGridRow* row = grid ? grid->GetCurSel(selected) : nullptr;
    // Without a grid, a selected row or a person for it, the objects go on showing what they did.
    if (!row || row->GetData() >= m_team.size())
        return;
    const Person& person = m_team[row->GetData()];
    const CWnd* window = GetParentWnd();
    // Movement is for a window in sight. While it is hidden, as it may be during loading, the
    // durations are 0 and the chart starts no animation.
    const BOOL isSeen = window && window->IsWindowVisible();

    if (auto* gauge = Find<CZynCircularGaugeImpl>(*this, ResponseTime))
        gauge->SetValue(person.minutes, 0, isSeen ? 100 : 0);
    if (auto* chart = Find<CZynChartVisualObject>(*this, Tickets)) {
        // The series are made anew for each person: three of them, with seven points each.
        // AdjustChart has to come after the loop, because it sets the colours of the series it
        // finds.
        chart->RemoveSeries(-1, FALSE);
        const LPCWSTR names[Weeks] = {u"1 week ago", u"2 weeks ago", u"3 weeks ago"};
        for (int week = 0; week < Weeks; ++week) {
            CZynChartSeries* series = chart->CreateAndAddSeries(names[week]);
            series->m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = 2;
            for (int tickets : person.tickets[week])
                series->AddDataPoint(tickets);
        }
        AdjustChart();
        chart->SetDirty(TRUE, TRUE);
        if (isSeen)
            chart->StartAnimation(0.5, 0, 2);
    }
    const auto show = [&](Id id, LPCWSTR label, double percent) {
        if (auto* ring = Find<CZynCircularProgressIndicatorImpl>(*this, id)) {
            ring->SetLabel(label);
            ring->SetValue(percent, 0, isSeen ? 75 : 0);
        }
    };
    // Whole numbers: two halves would both be rounded up, to 101 in all.
    const double inProgress = std::round(100.0 * person.inProgress / (person.inProgress + person.answered));
    // With 1 in progress and 7 answered the share is 12.5, which rounds to 13, and the other ring
    // gets 87.
    show(InProgress, u"In Progress", inProgress);
    show(Answered, u"Answered", 100 - inProgress);
}

void CDemoVisualContainer::OnChangeVisualManager()
{
    // The base class goes first, so that the outline and colours set here are the ones that last.
    CZynVisualContainer::OnChangeVisualManager();
    m_brOutline.Empty(); // the view has a border
    AdjustChart();
    AdjustGauges();
}

// Some dark themes have light charts.
void CDemoVisualContainer::AdjustChart(BOOL onPaper)
{
    auto* chart = Find<CZynChartVisualObject>(*this, Tickets);
    if (!chart)
        return;
    const auto isDark = [chart](ZynChartBrush brush) { return chart->m_theme.GetBrush(brush).GetColor().IsDark(); };
    // Paper is white, so a printed chart takes the colours for a light ground even in a dark
    // theme.
    for (CZynChartSeries* series : chart->GetAllSeries())
        series->SetReadableColors(!onPaper && isDark(ZynBrushPlotArea));
    SoftenLines(*chart,
                onPaper ? RGB(255, 255, 255) : chart->m_theme.GetBrush(ZynBrushPlotArea).GetColor().ToCOLORREF());
    // The dashboard's ground shows through where the chart's texts can be read on it.
    if (isDark(ZynBrushChartArea) == m_brFill.GetColor().IsDark())
        chart->m_chartAreaFormat.m_brFill.SetColor(CZynColor(1, 1, 1), 0);
    else
        chart->m_chartAreaFormat.m_brFill.Empty();
}

void CDemoVisualContainer::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip)
{
    // The setting may change while the program runs, so it is compared at each drawing and passed
    // on, when it differs, to the container and the grid alike.
    if (const BOOL autoHide = SystemInfo().m_bAutoHideScrollBars; HasAutoHideScrollBars() != autoHide) {
        EnableScrollBarsAutoHide(autoHide);
        if (CZynGridCtrl* grid = GetGrid())
            grid->EnableAutoHideScrollBars(autoHide);
    }
    CZynVisualContainer::OnDraw(manager, clip);
}

IMPLEMENT_DYNCREATE(CView14, CZynVisualContainerView)

BEGIN_MESSAGE_MAP(CView14, CZynVisualContainerView)
ON_WM_SETFOCUS()
END_MESSAGE_MAP()

CView14::CView14() : CZynVisualContainerView(IDR_DASHBOARD) {}

CZynVisualContainerCtrl* CView14::CreateContainerCtrl()
{
    auto* control = new CZynVisualContainerCtrl;
    // The control creates its container from this class. The static casts in LoadContainer,
    // OnPrint and OnSetFocus rely on it.
    control->m_pContainerClass = RUNTIME_CLASS(CDemoVisualContainer);
    return control;
}

BOOL CView14::LoadContainer(CZynVisualContainer* container, UINT resourceId)
{
    // Has to come before the anchors are added to m_pLayout.
    container->EnableLayout(TRUE);
    if (!CZynVisualContainerView::LoadContainer(container, resourceId))
        return FALSE;
    using Layout = CZynVisualContainerLayout;
    // The percentages say how much of a change in the window's size an object takes, across and
    // down. If the window gets 200 wider, Team grows by 100, InProgress moves by 100 and grows by
    // 50, and Answered moves by 150 and grows by 50, so they neither overlap nor leave a gap.
    static constexpr struct {
        Id id;
        int move, size;
        POINT movePercent, sizePercent;
    } Anchors[] = {
        {Team, Layout::None, Layout::Both, {100, 100}, {50, 100}},
        {ResponseTimeCaption, Layout::Vertical, Layout::None, {100, 100}, {100, 100}},
        {ResponseTime, Layout::Vertical, Layout::None, {100, 100}, {100, 100}},
        {TicketsCaption, Layout::Horizontal, Layout::None, {50, 100}, {100, 100}},
        {Tickets, Layout::Horizontal, Layout::Both, {50, 100}, {50, 50}},
        {StatusCaption, Layout::Both, Layout::None, {50, 50}, {100, 100}},
        {InProgress, Layout::Both, Layout::Both, {50, 50}, {25, 50}},
        {Answered, Layout::Both, Layout::Both, {75, 50}, {25, 50}},
    };
    for (const auto& anchor : Anchors)
        container->m_pLayout->AddObject(container->FindByID(anchor.id), anchor.move, anchor.size, &anchor.movePercent,
                                        &anchor.sizePercent);
    CRect client;
    GetClientRect(client);
    // The anchors are in place by now, so they govern the step from the designed size to that of
    // the window.
    container->SetRect(CZynRect(client), TRUE, FALSE);
    container->EnableScrollBarsAutoHide(SystemInfo().m_bAutoHideScrollBars);

    if (auto* chart = Find<CZynChartVisualObject>(*container, Tickets)) {
        chart->SetColors(34, TRUE);
        chart->SetChartType(ZYN_CHART_LINE, ZYN_CHART_TYPE_SIMPLE, FALSE);
        chart->m_chartAreaFormat.m_outlineFormat.m_dblWidth = 0;
        chart->GetChartAxis(ZynAxisX)->majorGridShown = FALSE;
    }
    // Comes last: Fill adds the first series, and the chart should have its type and colours by
    // then.
    static_cast<CDemoVisualContainer*>(container)->Fill();
    return TRUE;
}

void CView14::OnPrint(CDC* dc, CPrintInfo* info)
{
    auto* dashboard = static_cast<CDemoVisualContainer*>(GetVisualContainer());
    // The chart is the same one that the screen shows, so its colours are changed for the printing
    // and put back afterwards.
    dashboard->AdjustChart(TRUE);
    CZynVisualContainerView::OnPrint(dc, info);
    dashboard->AdjustChart();
}

void CView14::OnSetFocus(CWnd* oldWnd)
{
    CZynVisualContainerView::OnSetFocus(oldWnd);
    if (auto* dashboard = static_cast<CDemoVisualContainer*>(GetVisualContainer()); dashboard && dashboard->GetGrid())
        dashboard->GetGrid()->SetFocus(); // the arrow keys go through the team
}
