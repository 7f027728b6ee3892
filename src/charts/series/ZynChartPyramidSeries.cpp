/*
 * Stacks the pieces of a pyramid or funnel from top to bottom, each as high as its percentage.
 * CalcFigureRects takes the room for labels from the area of the axes, settles the gap and stores
 * each height as screen point 0. OnCalcScreenPoints then goes over the pieces in drawing order and
 * adds top and bottom as point 1 and the corners of the body as points 2 and 3. Both share
 * m_nGapUsed, so the heights must come first.
 */
#include "charts/series/ZynChartPyramidSeries.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/renderers/ZynPyramidChartImpl.h"
#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartPyramidSeries, CZynChartPercentSeries)

CZynChartPyramidSeries::CZynChartPyramidSeries()
{
    CommonInit();
}

CZynChartPyramidSeries::CZynChartPyramidSeries(CZynChartVisualObject* chart, int category)
    : CZynChartPercentSeries(chart, category)
{
    CommonInit();
}

void CZynChartPyramidSeries::CommonInit()
{
    m_bSortByValue = TRUE;
    m_bColorEachPoint = m_bLegendPerPoint = TRUE;
    // During construction the call reaches this class's version with m_bFunnel still FALSE.
    // Setting m_bFunnel later doesn't change the gradient stored here.
    m_nThemeColorKind = GetDefaultThemeColorKind();
    m_format.m_nLabelContent = ZYN_LABEL_CATEGORY;
    CZynChartDataLabelOptions& labels = m_format.m_dataLabelFormat.m_options;
    labels.m_nPosition = CZynChartDataLabelOptions::OutsideEnd;
    labels.m_nContent = ZYN_LABEL_CATEGORY | ZYN_LABEL_PERCENT;
}

void CZynChartPyramidSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartPercentSeries::CopyFrom(source);
    const auto* pyramid = DYNAMIC_DOWNCAST(CZynChartPyramidSeries, &source);
    if (!pyramid)
        return;
    m_bRendererOption = pyramid->m_bRendererOption;
    m_nGap = pyramid->m_nGap;
    m_nDepthPercent = pyramid->m_nDepthPercent;
    m_dblRotation = pyramid->m_dblRotation;
}

int CZynChartPyramidSeries::GetDefaultThemeColorKind()
{
    return m_bFunnel ? int(ZynGradientPipeHorizontal) : int(ZynGradientDiagonalDown);
}

int CZynChartPyramidSeries::GetDefaultAnimationStyle()
{
    return HasDefaultAnimation() ? ZynAnimationFade : ZynAnimationNone;
}

BOOL CZynChartPyramidSeries::CalcFigureRects(CZynGraphicsManager* manager, CZynRect& full, CZynRect& body)
{
    ResetCachedSize();
    if (!m_pChart || !manager || !GetChartImpl()->IsKindOf(RUNTIME_CLASS(CZynPyramidChartImpl)))
        return FALSE;
    MeasureCaption(manager);
    full = GetAxesRect();
    if (IsAnimating() && GetAnimationStyle() == ZynAnimationGrow) {
        const double progress = GetAnimationProgress();
        // The figure grows from its bottom edge. Halfway, an area of 400 by 200 is 100 high and
        // loses 50 on each side, which leaves it 300 wide.
        full.top = full.bottom - progress * full.Height();
        const double less = (1 - progress) / 4 * full.Width();
        full.DeflateRect(less, 0);
    }

    const LabelRoom labels = MeasureLabels(manager);
    const double width = full.Width(), height = full.Height();
    // Whatever the labels are like, something is seen of the figure.
    const double room = std::min(labels.distance + m_sizeCached.cx, width * 0.35);
    // The small margin is dropped only when labels stand on both sides. At a width of 400 and a
    // room of 100 on the right alone, 12 go on the left and 112 on the right.
    const double left = labels.atLeft ? room : 0, right = labels.atRight ? room : 0, margin = width * 0.03;
    body = full;
    body.DeflateRect(left + (left && right ? 0 : margin), height / 20, right + (left && right ? 0 : margin),
                     height / 20);

    const std::vector<int> pieces = GetPieces(FALSE);
    const int gaps = int(pieces.size()) - 1;
    const double ratio = (m_pChart->m_szScaleRatio.cx + m_pChart->m_szScaleRatio.cy) / 2;
    m_nGapUsed = ClampToInt(m_nGap * ratio + 0.5);
    // Gaps that would fill the body are cut so that about 2 pixels per gap remain for the pieces:
    // 4 gaps of 30 in a height of 100 become (100 - 8) / 4 = 23.
    if (gaps > 0 && m_nGapUsed * gaps > body.Height())
        m_nGapUsed = std::max(ClampToInt((body.Height() - 2 * gaps) / gaps), 0);
    // Without pieces the number of gaps is -1, which must not add height.
    const double segments = std::max(body.Height() - m_nGapUsed * std::max(gaps, 0), 0.0);
    for (int i : pieces) {
        const double piece = GetPiecePercent(i) * segments / 100;
        SetDataPointScreenPoint(i, 0, {piece, piece});
    }
    return TRUE;
}

void CZynChartPyramidSeries::OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect&)
{
    // Old places go even when the layout is refused below, so none outlives its figure.
    for (int i = 0; i < GetDataPointCount(); ++i)
        RemoveDataPointScreenPoints(i);
    CZynRect full, body;
    if (!CalcFigureRects(manager, full, body))
        return;
    OnFigurePlaced(body);
    // The smallest piece of a pyramid is its top, that of a funnel its end.
    double top = 0;
    for (int i : GetPieces(m_bFunnel)) {
        const double height = GetDataPointScreenPoint(i, 0).y;
        // Measured from the top of the body: heights of 20 and 30 with a gap of 5 give 0 to 20 and
        // 25 to 55.
        SetDataPointScreenPoint(i, 1, {top, top + height});
        SetDataPointScreenPoint(i, 2, body.TopLeft());
        SetDataPointScreenPoint(i, 3, body.BottomRight());
        top += height + m_nGapUsed;
    }
}
