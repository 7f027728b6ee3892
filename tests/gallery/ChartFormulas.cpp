// Series that are computed: averages and bands around prices, indicators below them, curves through points.

#include <algorithm>
#include <cmath>

#include "charts/formulas/ZynChartBollingerBandsFormula.h"
#include "charts/formulas/ZynChartMACDFormula.h"
#include "charts/formulas/ZynChartMAFormula.h"
#include "charts/formulas/ZynChartRSIFormula.h"
#include "charts/formulas/ZynChartVirtualFormula.h"
#include "charts/objects/ZynChartObject.h"
#include "charts/series/ZynChartHistogramSeries.h"
#include "charts/series/ZynChartStockSeries.h"
#include "gallery/ChartBoard.h"
#include "theme/ZynVisualManager.h"

namespace
{

const CZynColor Blue = CZynColor::FromRRGGBB(0x028BF4), Sky = CZynColor::FromRRGGBB(0x2AB3EB),
                Green = CZynColor::FromRRGGBB(0x12D2B1), Red = CZynColor::FromRRGGBB(0xFF8057);

// Shared by the price chart and the trend charts, which draw from one sequence in the order Fill
// calls them. One more draw in AddPrices would move the points of the trends after it.
unsigned randomState;

double Random() // from 0 to 1
{
    randomState = randomState * 1103515245 + 12345;
    // Takes bits 8 to 23 of the state, so 1 itself is never reached. From the seed 7 the first
    // state is 3429651764, whose bits give 27733 and so 0.423.
    return (randomState >> 8 & 0xFFFF) / 65536.0;
}

class Formulas : public gallery::ChartBoard
{
public:
    // The call is qualified because virtual dispatch in a constructor stops at the class being
    // built. While ChartBoard is constructed this override can't be reached yet, so the first
    // filling has to happen here.
    explicit Formulas(CWnd* parent) : ChartBoard(parent) { Formulas::Fill(); }

private:
    void Fill() override
    {
        randomState = 7; // the same numbers each time
        AddPrices();
        AddTrend(
            0, u"Taller people weigh more", ZYN_TREND_LINEAR, [](double x) { return 0.9 * x - 88; }, 150, 200, 14);
        AddTrend(
            1, u"A ball in the air", ZYN_TREND_POLYNOMIAL, [](double x) { return 2 + 14 * x - 4.9 * x * x; }, 0, 2.8,
            0.8);
        AddTrend(
            2, u"Yeast in warm water", ZYN_TREND_EXPONENTIAL, [](double x) { return 3 * std::exp(0.35 * x); }, 0, 10,
            8);
    }

    void AddPrices()
    {
        CZynChartVisualObject& chart = Add(0, 0, 960, 460, u"Northern Shipping");
        chart.m_titleFormat.m_textFormat.SetTextAlignment(ZynTextLeading);
        chart.m_nLegendPosition = ZynLegendTopAlignLeft;
        chart.m_bLegendBackground = FALSE;
        chart.SetChartType(ZYN_CHART_STOCK, ZYN_CHART_TYPE_SIMPLE, FALSE);
        CZynChartAxis& strength = *chart.GetChartAxis(ZynAxisY);
        // The axes are split in a chain: difference comes out of strength, then price out of
        // difference. The calls can't change places.
        CZynChartAxis& difference = *strength.Split(75, 6);
        CZynChartAxis& price = *difference.Split(67, 6);
        for (CZynChartAxis* axis : {&difference, &price}) {
            axis->majorGridStyle = strength.majorGridStyle;
            axis->titleStyle = strength.titleStyle;
        }
        strength.unitCountLimit = difference.unitCountLimit = 3;
        price.unitCountLimit = 5;

        auto& stock =
            static_cast<CZynChartStockSeries&>(*chart.CreateAndAddSeries(u"Price", CZynColor(), 0, ZYN_CHART_STOCK));
        stock.m_stockChartType = ZYN_STOCK_CANDLE;
        stock.m_format.m_seriesFormat.m_brFill.SetColor(Green);
        stock.m_format.m_seriesFormat.m_outlineFormat.m_brLine.SetColor(Green);
        stock.m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = 0;
        stock.m_downCandleFormat.m_brFill.SetColor(Red);
        stock.m_downCandleFormat.m_outlineFormat.m_brLine.SetColor(Red);
        stock.m_downCandleFormat.m_outlineFormat.m_dblWidth = 0;
        stock.SetRelatedAxis(&price, 1);
        double last = 130;
        for (int day = 0; day < 90; ++day) {
            CZynChartStockData record;
            record.m_dblOpen = last;
            // A day moves the price by -2.4 to 2.6, plus a slow wave of up to 1 either way that
            // takes about 52 days. The open was stored before this step, so a day opens where the
            // last one closed.
            last += 5 * Random() - 2.4 + std::sin(day * 0.12);
            record.m_dblClose = last;
            record.m_dblHigh = std::max(record.m_dblOpen, last) + 2 * Random();
            record.m_dblLow = std::min(record.m_dblOpen, last) - 2 * Random();
            // The integer division comes first and leaves out two dates after five: day 4 gets
            // offset 4, day 5 gets 5 + 2 = 7.
            record.m_dateTime = COleDateTime(45901.0 + day + day / 5 * 2);
            stock.AddStockData(record);
        }
        chart.GetChartAxis(ZynAxisX)->SetFixedIntervalWidth(10, 1);
        chart.GetChartAxis(ZynAxisX)->valueFormat = u"%d %b";

        CZynChartSeries* closes = stock.GetChildStockSeries(2);
        const auto paint = [](CZynChartSeries& series, const CZynColor& color, double width) {
            series.m_format.m_seriesFormat.m_brFill.SetColor(color);
            series.m_format.m_seriesFormat.m_outlineFormat.m_brLine.SetColor(color);
            series.m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = width;
        };
        CZynChartBollingerBandsFormula bands;
        paint(*bands.CreateFormulaSeries(&chart, u"Two deviations around it", closes, &price), Sky, 0);
        CZynChartMAFormula average(ZYN_MA_SIMPLE, 20);
        paint(*average.CreateFormulaSeries(&chart, u"20-day average", closes, &price), Sky, 2);
        CZynChartMACDFormula macd;
        // MACD is a difference of two averages and swings around zero, while the prices start at
        // 130. On the price axis it would be pressed flat.
        auto& histogram = *macd.CreateFormulaSeries(&chart, u"MACD", closes, &difference);
        paint(histogram, Blue, 2);
        CZynChartRSIFormula rsi;
        paint(*rsi.CreateFormulaSeries(&chart, u"RSI", closes, &strength), Red, 2);
        // RSI can't leave 0 to 100, so a fixed range keeps its height readable however little it
        // moves.
        strength.SetFixedDisplayRange(0, 100);
    }

    void AddTrend(int column, const char16_t* title, int type, double (*function)(double), double from, double to,
                  double noise)
    {
        CZynChartVisualObject& chart = Add(column * 320, 460, 320, 260, title);
        chart.m_nLegendPosition = ZynLegendNone;
        std::vector<double> x, y;
        for (int i = 0; i < 40; ++i) {
            x.push_back(from + (to - from) * Random());
            // The noise shifts a value by at most half its size either way. For the yeast near x =
            // 0 that is 3 - 4 = -1, which becomes 0.1: an exponential curve has no values at or
            // below zero.
            y.push_back(std::max(0.1, function(x.back()) + noise * (Random() - 0.5)));
        }
        CZynChartSeries& points = gallery::AddLine(chart, u"Measured", y, x);
        // The x values are random and unsorted, so a line through them would run to and fro.
        points.SetCurveType(ZynCurveNone);
        points.m_format.m_markerFormat.m_bShowMarker = TRUE;
        points.m_format.m_markerFormat.m_nMarkerSize = 8;
        points.m_format.m_markerFormat.m_brFill.SetColor(Sky, 0.42);
        points.m_format.m_markerFormat.m_outlineFormat.m_dblWidth = 0;

        CZynChartTrendFormula trend;
        trend.m_nTrendType = type;
        trend.SetInputSeries(&points);
        CZynChartSeries& curve = *chart.CreateAndAddSeries(u"Trend");
        curve.m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = 2;
        curve.SetReadableColors(gallery::HaveChartsDarkGround());
        // The trend needs its type and its input before it is handed over; the curve gets no
        // points of its own.
        curve.SetFormula(trend);

        auto* equation = new CZynChartTextObject;
        equation->m_nCoordinateMode = ZynObjectPixels;
        equation->m_coordinates = {8, ZynUnset, 4, ZynUnset};
        equation->m_pXAxis = chart.GetChartAxis(ZynAxisX);
        equation->m_pYAxis = chart.GetChartAxis(ZynAxisY);
        // Asked of the formula the curve holds, so this must follow SetFormula. The cast fits
        // because a CZynChartTrendFormula was set.
        equation->m_strText = static_cast<CZynChartTrendFormula*>(curve.GetComputedFormula())->GetEquationText();
        chart.AddChartObject(equation);
    }
};

// The size is that of the layout: three columns of 320 wide, 460 for the prices plus 260 for the
// trends high.
gallery::Page page(
    u"ChartFormulas", [](HWND window) { gallery::Show<Formulas>(CWnd::FromHandle(window)); }, 960, 720);

}
