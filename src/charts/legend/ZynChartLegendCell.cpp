/*
 * Builds, measures and draws one legend cell. UpdateFormat copies colours, fonts and text out of
 * the series or the chart, SetScaleRatio then scales that copy, CalcSize turns it into a size, and
 * OnDraw places the measured content in the rectangle it is given. They must run in this order:
 * UpdateFormat overwrites scaled formats, and OnDraw relies on the content size that CalcSize left
 * behind. The kind of the cell decides which source is read and whether the chart or the cell
 * itself draws.
 */
#include "charts/legend/ZynChartLegendCell.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/legend/ZynChartLegendVisualObject.h"
#include "charts/series/ZynChartSeries.h"

IMPLEMENT_DYNCREATE(CZynChartLegendCell, CObject)

CZynChartLegendCellFormat::CZynChartLegendCellFormat() : m_textFormat(CZynChartTextElementFormat().m_textFormat) {}

CZynChartLegendCell::CZynChartLegendCell() = default;

CZynChartLegendCell::CZynChartLegendCell(CZynChartVisualObject* chart, CZynChartSeries* series, int dataPoint, int kind)
    : m_nKind(kind), m_pChart(chart), m_pSeries(series), m_nDataPoint(dataPoint)
{
    // No override of a derived class runs from a constructor; such classes get their look from a
    // call made after construction.
    CZynChartLegendCell::UpdateFormat();
}

void CZynChartLegendCell::Reset()
{
    m_nKind = ZynLegendCellCustom;
    m_pChart = nullptr;
    m_pSeries = nullptr;
    m_nDataPoint = -1;
    m_pEntry = nullptr;
    // Colours, font, scale and text stay as they are; of the format just the padding goes back to
    // its default.
    m_format.m_szPadding = CZynChartLegendCellFormat().m_szPadding;
}

void CZynChartLegendCell::SetScaleRatio(const CZynSize& ratio)
{
    m_format.m_szScaleRatio = ratio;
    m_format.m_keyLineFormat.m_szScaleRatio = ratio;
    m_format.m_markerLineFormat.m_szScaleRatio = ratio;
    // Text shrinks with the legend but is not enlarged here: a ratio of 0.8 passes 0.8 on, 1.5
    // passes 1.
    m_format.m_textFormat.ScaleFontSize(std::min(ratio.cy, 1.0));
}

// --- Looks

// The name of the series, or of the point that has an entry of its own.
static CString GetEntryText(CZynChartSeries& series, int index)
{
    CString text;
    if (index != -1 && series.m_bLegendPerPoint && series.IsDataPointVisible(index) && series.GetDataPointAt(index))
        series.GetDataPointDisplayName(index, text);
    // Covers a series row as well as a point whose own name came back empty.
    if (text.IsEmpty())
        series.GetName(text);
    return text;
}

static void TakeSeriesLook(CZynChartLegendCellFormat& format, const CZynChartSeriesFormat& series,
                           const CZynChartSeriesBrushes& brushes)
{
    format.m_brKey = brushes[ZynSeriesFill];
    format.m_keyLineFormat = series.m_seriesFormat.m_outlineFormat;
    // Must follow the copy of the whole line format, which brings a brush of its own; the line's
    // scale is overwritten by that copy too.
    format.m_keyLineFormat.m_brLine = brushes[ZynSeriesLine];
    format.m_brMarker = brushes[ZynSeriesMarker];
    format.m_markerLineFormat = series.m_markerFormat.m_outlineFormat;
    format.m_markerLineFormat.m_brLine = brushes[ZynSeriesMarkerLine];
    format.m_nMarkerShape = series.m_markerFormat.m_nMarkerShape;
    format.m_bShowMarker = series.m_markerFormat.m_bShowMarker;
    format.m_nMarkerSize = series.m_markerFormat.m_nMarkerSize;
    format.m_brText = series.m_auxTextFormat.m_brText;
    format.m_textFormat = series.m_auxTextFormat.m_textFormat;
    format.m_dblMaxTextWidth = series.m_auxTextFormat.m_dblMaxTextWidth;
}

void CZynChartLegendCell::UpdateFormat()
{
    // A chart's name has a series too but takes the title's look, further down.
    if (m_pSeries && m_nKind != ZynLegendCellChartName) {
        CZynChartSeriesBrushes brushes;
        const CZynChartSeriesFormat* format = m_pSeries->GetColors(brushes, m_nDataPoint);
        if (!format)
            return;
        TakeSeriesLook(m_format, *format, brushes);
        if (m_format.m_brText.IsFullyEmpty() && m_pSeries->m_pChart)
            m_format.m_brText = m_pSeries->m_pChart->m_theme.GetBrush(ZynBrushLegendText);
        if (m_nKind == ZynLegendCellLabel) {
            // The first brush that isn't empty wins: the cell's own, the series' text fill, the
            // theme's legend entry.
            if (m_format.m_brBackground.IsFullyEmpty())
                m_format.m_brBackground = format->m_auxTextFormat.m_brFill;
            if (m_format.m_brBackground.IsFullyEmpty() && m_pSeries->m_pChart)
                m_format.m_brBackground = m_pSeries->m_pChart->m_theme.m_brLegendEntry;
            m_strText = GetEntryText(*m_pSeries, m_nDataPoint);
        }
        return;
    }

    // A custom cell may have no chart of its own, so its row's legend lends one.
    const CZynChartVisualObject* chart = m_pChart;
    if (!chart && m_pEntry && m_pEntry->m_pLegend)
        chart = m_pEntry->m_pLegend->GetChart();
    if (!chart)
        return;
    if (m_nKind == ZynLegendCellChartName)
        m_strText = chart->m_strChartTitle;
    // Text and background go together: a text brush set beforehand keeps the background from being
    // replaced as well.
    if (m_format.m_brText.IsFullyEmpty()) {
        const CZynChartTextElementFormat& title = chart->m_titleFormat;
        m_format.m_brText = title.m_brText.IsFullyEmpty() ? chart->m_theme.GetBrush(ZynBrushTitleText) : title.m_brText;
        const CZynBrush *fill, *outline;
        chart->GetElementColors(title, ZynElementTitle, fill, outline);
        m_format.m_brBackground = *fill;
    }
    if (m_pSeries) {
        m_format.m_textFormat = m_pSeries->m_format.m_auxTextFormat.m_textFormat;
        m_format.m_dblMaxTextWidth = m_pSeries->m_format.m_auxTextFormat.m_dblMaxTextWidth;
    }
}

// --- Size

CZynSize CZynChartLegendCell::OnCalcCustomSize(CZynGraphicsManager* manager)
{
    const double maxWidth =
        m_format.m_textFormat.IsWordWrap() ? m_format.m_dblMaxTextWidth * GetLargerRatio(m_format.m_szScaleRatio) : 0;
    return manager->GetTextSize(m_strText, m_format.m_textFormat, maxWidth);
}

CZynSize CZynChartLegendCell::CalcSize(CZynGraphicsManager* manager)
{
    // Stays zero for a key or label that has no chart, so just the padding counts. Content of 40
    // by 12 with the default padding and ratio 1 makes a cell of 52 by 18.
    m_szContent = {};
    if (m_nKind == ZynLegendCellCustom && manager)
        m_szContent = OnCalcCustomSize(manager);
    else if (m_nKind == ZynLegendCellKey && m_pChart)
        m_szContent = m_pChart->GetLegendKeySizeEx(m_format, m_pSeries);
    else if ((m_nKind == ZynLegendCellLabel || m_nKind == ZynLegendCellChartName) && m_pChart && manager)
        m_szContent = m_pChart->GetLegendCellLabelSize(manager, m_strText, *this);
    m_szCell = {m_szContent.cx + 2 * m_format.m_szPadding.cx * m_format.m_szScaleRatio.cx,
                m_szContent.cy + 2 * m_format.m_szPadding.cy * m_format.m_szScaleRatio.cy};
    return m_szCell;
}

// --- Drawing

void CZynChartLegendCell::OnDraw(CZynGraphicsManager* manager, const CZynRect& rect)
{
    m_rect = rect;
    OnFillBackground(manager, rect);

    CZynRect inner = rect;
    inner.DeflateRect(m_format.m_szPadding.cx * m_format.m_szScaleRatio.cx,
                      m_format.m_szPadding.cy * m_format.m_szScaleRatio.cy);
    // Centred content wider than the room starts at the left edge: with room from 10 to 50 and a
    // width of 60 the middle would give 0, so 10 is taken.
    const double left = m_format.m_nAlignment == ZynTextLeading ? inner.left
                        : m_format.m_nAlignment == ZynTextTrailing
                            ? inner.right - m_szContent.cx
                            : std::max(inner.left, inner.CenterPoint().x - m_szContent.cx / 2);
    CZynRect content(CZynPoint(left, inner.CenterPoint().y - m_szContent.cy / 2), m_szContent);
    if (m_nKind == ZynLegendCellLabel || m_nKind == ZynLegendCellChartName) {
        // In that example the text ends at 70, past 50.5, and is trimmed to end at 50. The half
        // unit keeps rounding from trimming text that fits.
        const BOOL isCut = content.right > inner.right + 0.5 && inner.right > left;
        m_format.m_textFormat.SetTrimming(isCut);
        if (isCut)
            content.right = inner.right;
    }
    // A cell whose chart was taken away draws its background and no more, unless it is custom.
    if (m_nKind == ZynLegendCellCustom)
        OnDrawCustom(manager, content);
    else if (m_nKind == ZynLegendCellKey && m_pChart)
        m_pChart->OnDrawLegendCellKey(manager, content, *this);
    else if (m_pChart)
        m_pChart->OnDrawLegendCellText(manager, m_strText, content, *this);
}

void CZynChartLegendCell::OnFillBackground(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (!m_format.m_brBackground.IsFullyEmpty())
        manager->FillRectangle(rect, m_format.m_brBackground);
}

void CZynChartLegendCell::OnDrawCustom(CZynGraphicsManager* manager, const CZynRect& rect)
{
    manager->DrawText(m_strText, rect, m_format.m_textFormat, m_format.m_brText);
}
