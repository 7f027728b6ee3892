/*
 * Fills a chart with a month of random samples and draws a tracker over it. OnInitialUpdate makes
 * the axes first, then the series tied to them, and then sets the colours. Mouse tracking stores
 * the nearest point of each series and asks for a redraw; the handler that runs after drawing
 * paints band, line and dots from that stored state. A new layout clears it, as it holds screen
 * positions.
 */
#include "demo/View3.h"

#include <cmath>

#include "charts/ZynChartCtrl.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisY.h"
#include "charts/series/ZynChartAreaSeries.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDpiMetrics.h"
#include "core/ZynMessages.h"
#include "demo/ChartLook.h"
#include "drawing/ZynGdiPainter.h"
#include "graphics/ZynGraphicsManager.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr int Days = 31;
constexpr double DotRadius = 5;

// Says where the pressure is high, not how high it is.
class CPressureSeries : public CZynChartAreaSeries
{
public:
    explicit CPressureSeries(CZynChartVisualObject* chart)
        : CZynChartAreaSeries(chart, ZYN_CHART_AREA, ZYN_CHART_TYPE_SIMPLE)
    {
    }

    void GetName(CString& name) const override { name = m_strName + u" (High/Low)"; }

    // Exactly 1020 still gives "Lo". The samples run from 1016 to just under 1024, so the limit
    // lies in the middle.
    BOOL GetDataPointLabelText(int index, DWORD, CString& text) override
    {
        text = GetDataPointValue(index, ZYN_CHART_VALUE_Y).m_dblValue > 1020 ? u"Hi" : u"Lo";
        return TRUE;
    }
};

// The values above another part of the axis. Its lowest mark would stand on the highest one of that part.
class CUpperAxis : public CZynChartAxisY
{
    DECLARE_DYNCREATE(CUpperAxis)

public:
    // The strict comparison drops the mark at the lower end itself: with a range of 15 to 25, 15
    // gives FALSE and 15.5 gives TRUE.
    BOOL IsMarked(double value) override { return value > shownMin; }
};

IMPLEMENT_DYNCREATE(CUpperAxis, CZynChartAxisY)

void ShowAxisName(CZynChartAxis& axis, LPCTSTR name)
{
    axis.titleText = name;
    axis.titleShown = TRUE;
    // Starts from the present size, so a second call for the same axis would shrink its title
    // again.
    axis.titleStyle.m_textFormat.SetFontSize(axis.titleStyle.m_textFormat.GetFontSize() * 2 / 3);
}

}

IMPLEMENT_DYNCREATE(CView3, CZynChartView)

BEGIN_MESSAGE_MAP(CView3, CZynChartView)
ON_REGISTERED_MESSAGE(ZYLM_ON_CHART_MOUSE_TRACK, &CView3::OnChartMouseTrack)
ON_REGISTERED_MESSAGE(ZYLM_ON_CHART_AFTER_DRAW, &CView3::OnChartAfterDraw)
ON_REGISTERED_MESSAGE(ZYLM_ON_CHART_AFTER_RECALC_LAYOUT, &CView3::OnChartAfterRecalcLayout)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CView3::OnChangeVisualManager)
END_MESSAGE_MAP()

CView3::CView3() : m_brLine(CZynColor(1, 0, 0)), m_brBand(CZynColor(1, 0.627, 0.478), 0.2)
{
    m_strokeLine.SetDashStyle(ZynDashDash);
}

void CView3::OnInitialUpdate()
{
    CZynChartView::OnInitialUpdate();
    CZynChartVisualObject* chart = GetChart();
    // The framework can call this again for the same view; without the flag the axes would be
    // split and the series added twice.
    if (m_bFilled || !chart)
        return;
    CZynPopupTipOptions tips;
    m_pChartCtrl->EnableInfoTips(TRUE, &tips);
    chart->SetChartTitle(u"Weather Report");
    chart->SetColors(34, TRUE);
    chart->m_dwTrackingHitMask = 0x327FE; // everything but scroll bars, dividers and objects
    chart->m_szHitTolerance = {DotRadius, DotRadius};
    chart->m_dwToolTipHitMask |= ZynChartHitSeries;

    AddAxes();
    AddSamples();
    m_bFilled = TRUE;
    // Comes after AddSamples, because AdjustColors reaches only the series that exist by now.
    FollowTheme();
    chart->SetDirty(TRUE, TRUE);
}

// --- Looks

void CView3::FollowTheme()
{
    AdjustColors(Theme().GetWindowBackColor());
}

// The lines are seen on light and on dark ground, and the grid keeps behind them.
void CView3::AdjustColors(COLORREF ground)
{
    const BOOL isDark = CZynGdiPainter::IsDarkColor(ground);
    CZynChartVisualObject* chart = GetChart();
    for (CZynChartSeries* series : chart->GetAllSeries())
        if (series->m_chartCategory != ZYN_CHART_COLUMN)
            series->SetReadableColors(isDark);
    SoftenLines(*chart, ground);
}

LRESULT CView3::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    // Before the chart is filled its series don't exist yet, and OnInitialUpdate sets their
    // colours itself.
    if (m_bFilled)
        FollowTheme();
    return CZynChartView::OnChangeVisualManager(wParam, lParam);
}

void CView3::OnPrint(CDC* dc, CPrintInfo* info)
{
    // Paper is white whatever the theme, so the lines are made readable on white while the page is
    // drawn.
    AdjustColors(RGB(255, 255, 255));
    CZynChartView::OnPrint(dc, info);
    // Without this the view would keep the paper's colours on a dark theme.
    FollowTheme();
}

void CView3::AddAxes()
{
    CZynChartVisualObject* chart = GetChart();
    chart->GetChartAxis(ZynAxisX)->titleText = u"Day";
    chart->GetChartAxis(ZynAxisX)->majorGridShown = FALSE;
    CZynChartAxis* humidity = chart->GetChartAxis(ZynAxisY);
    ShowAxisName(*humidity, u"Humidity, %");
    constexpr int gap = 6; // the chart makes it larger with its other lengths
    // Both new axes are split off the humidity axis and kept, since AddSamples ties series to
    // them.
    m_pAxisTemperature = humidity->Split(33, gap, RUNTIME_CLASS(CUpperAxis));
    ShowAxisName(*m_pAxisTemperature, u"Temperature, C");
    m_pAxisTemperature->SetFixedDisplayRange(15, 25);
    m_pAxisPressure = humidity->Split(50, gap, RUNTIME_CLASS(CUpperAxis));
    ShowAxisName(*m_pAxisPressure, u"Pressure, hPa");
    humidity->valueFormat = m_pAxisTemperature->valueFormat = u"%.3G";
    // Four-digit values need more than three significant digits: "%.3G" would show 1016 as
    // 1.02E+03.
    m_pAxisPressure->valueFormat = u"%.5G";
}

void CView3::AddSamples()
{
    srand(GetTickCount()); // other weather on each run
    CZynChartVisualObject* chart = GetChart();
    CZynChartSeries* temperature = chart->CreateAndAddSeries(u"Temperature", CZynColor(), 0, ZYN_CHART_LINE);
    CZynChartSeries* pressure = new CPressureSeries(chart);
    pressure->m_strName = u"Pressure";
    chart->AddSeries(pressure);
    CZynChartSeries* humidity = chart->CreateAndAddSeries(u"Humidity", CZynColor(), 0, ZYN_CHART_COLUMN);
    for (CZynChartSeries* line : {temperature, pressure})
        line->m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = 2;
    pressure->m_format.m_dblOption = 0.25;
    temperature->SetRelatedAxis(m_pAxisTemperature, 1);
    pressure->SetRelatedAxis(m_pAxisPressure, 1);

    for (int i = 0; i < Days; ++i) {
        // With rand() between 0 and 32767 the temperature stays below 25, the pressure below 1024
        // and the humidity below 90. The divisors are doubles, so fractions survive.
        temperature->AddDataPoint(15 + rand() * 5 / 16384.0);
        pressure->AddDataPoint(1016 + rand() / 4096.0);
        humidity->AddDataPoint(10 + rand() * 5 / 2048.0);
        if (i % 3 == 0)
            temperature->SetDataPointMarkerOptions(i, CZynChartMarkerFormat::Circle, TRUE, 5);
    }
}

// --- The day under the mouse

LRESULT CView3::OnChartMouseTrack(WPARAM, LPARAM lParam)
{
    CZynChartVisualObject* chart = GetChart();
    const auto& hit = *reinterpret_cast<const CZynChartHitInfo*>(lParam);
    // Day values count from 1, indexes from 0. At 3.7 the floor is 3 and the index 2, so the mouse
    // is between the points 2 and 3, which stand at 3 and 4.
    const int day = int(std::floor(chart->GetChartAxis(ZynAxisX)->PointToValue(hit.m_ptHit))) - 1;
    const std::vector<CZynChartSeries*> all = chart->GetAllSeries();
    m_arTracked.resize(all.size());
    BOOL changed = FALSE;
    for (size_t i = 0; i < all.size() && hit.m_nHitKind != ZynChartHitNothing; ++i) {
        // Both neighbours are needed, so 31 points allow indexes 0 to 29. Elsewhere the last
        // tracked point stays.
        if (day < 0 || day + 1 >= all[i]->GetDataPointCount())
            continue;
        const CZynPoint left = all[i]->GetDataPointScreenPoint(day), right = all[i]->GetDataPointScreenPoint(day + 1);
        // Halfway between the two the comparison is false, and the right one wins.
        const BOOL isLeft = std::abs(hit.m_ptHit.x - left.x) < std::abs(hit.m_ptHit.x - right.x);
        const CZynPoint& nearest = isLeft ? left : right;
        const TrackedPoint tracked{isLeft ? day + 1.0 : day + 2.0,
                                   all[i]->GetDataPointValue(isLeft ? day : day + 1, ZYN_CHART_VALUE_Y).m_dblValue,
                                   CPoint(int(nearest.x), int(nearest.y))};
        // While the same point stays nearest nothing changes, which spares a redraw on each mouse
        // move.
        if (tracked == m_arTracked[i])
            continue;
        m_arTracked[i] = tracked;
        changed = TRUE;
        // One line and one band serve all panes, so they take their place from the first series
        // alone. The band is one day wide.
        if (i == 0) {
            m_dblTrackX = nearest.x;
            m_dblBandWidth = std::abs(right.x - left.x);
        }
    }
    if (changed)
        chart->Redraw();
    if ((hit.m_nHitKind == ZynChartHitDataPoint || hit.m_nHitKind == ZynChartHitDataTable) && hit.m_nIndex2 >= 0)
        ::SetCursor(CZynCommonTools::GetDpiMetrics(this)->GetHandCursor());
    return 0;
}

LRESULT CView3::OnChartAfterDraw(WPARAM, LPARAM lParam)
{
    auto* manager = reinterpret_cast<CZynGraphicsManager*>(lParam);
    CZynChartVisualObject* chart = GetChart();
    const CZynRect& panes = chart->m_rectAxesArea;
    const double scale = chart->m_szScaleRatio.cx;
    if (m_dblBandWidth > 0)
        manager->FillRectangle(
            {m_dblTrackX - m_dblBandWidth / 2, m_dblTrackX + m_dblBandWidth / 2, panes.top, panes.bottom}, m_brBand);
    if (m_dblTrackX != -1)
        manager->DrawLine({m_dblTrackX, panes.top}, {m_dblTrackX, panes.bottom}, m_brLine, scale, &m_strokeLine);
    const std::vector<CZynChartSeries*> all = chart->GetAllSeries();
    for (size_t i = 0; i < all.size() && i < m_arTracked.size(); ++i) {
        const CZynPoint place(m_arTracked[i].screen.x, m_arTracked[i].screen.y);
        CZynChartSeriesBrushes brushes;
        // An entry may have no point yet, or one outside its own pane; neither gets a dot.
        if (m_arTracked[i].x >= 0 && all[i]->GetAxesRect().PtInRect(place) && all[i]->GetColors(brushes, -1))
            manager->FillEllipse(CZynEllipse(place, DotRadius * scale, DotRadius * scale), brushes[ZynSeriesLine]);
    }
    return 0;
}

LRESULT CView3::OnChartAfterRecalcLayout(WPARAM, LPARAM)
{
    // These positions belong to the old layout. New entries begin with x = -1, which no tracked
    // day has, so the next move over the days counts as a change and redraws.
    m_dblTrackX = -1;
    m_dblBandWidth = 0;
    m_arTracked.clear();
    return 0;
}
