/*
 * Turns the values of a series into shares of their total and lays out the figure with its
 * caption. RecalcPercentages is the centre: it adds up the absolute values and stores the
 * percentages in the points themselves, where the sorting, the pieces, the texts and the tooltips
 * read them. It has to run again after a change of values, threshold or grouping flags, before any
 * of those are asked for. Layout starts with GetCell, MeasureCaption then sets m_szCaption, and
 * GetAxesRect and GetExtraRect divide the cell by that size.
 */
#include "charts/series/ZynChartPercentSeries.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/renderers/ZynPercentChartImpl.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartPyramidSeries.h"
#include "graphics/GeometryMath.h"

IMPLEMENT_DYNAMIC(CZynChartPercentSeries, CZynChartSeries)

CZynChartPercentSeries::CZynChartPercentSeries() = default;

CZynChartPercentSeries::CZynChartPercentSeries(CZynChartVisualObject* chart, int category)
    : CZynChartSeries(chart, category, ZYN_CHART_TYPE_DEFAULT)
{
}

// Those of CZynChartSeries::SetSeriesColor
static void MoveColors(CZynChartSeriesFormat& from, CZynChartSeriesFormat& to)
{
    // The source is emptied after the copy, so the colours exist in one place at a time and no
    // longer apply to the series they came from.
    const auto move = [](CZynChartElementFormat& source, CZynChartElementFormat& target) {
        target.m_brFill = source.m_brFill;
        target.m_outlineFormat.m_brLine = source.m_outlineFormat.m_brLine;
        source.m_brFill.Empty();
        source.m_outlineFormat.m_brLine.Empty();
    };
    move(from.m_seriesFormat, to.m_seriesFormat);
    move(from.m_markerFormat, to.m_markerFormat);
    move(from.m_dataLabelFormat, to.m_dataLabelFormat);
}

void CZynChartPercentSeries::ReturnColors(CZynChartSeries& successor)
{
    // A fill that the successor already has wins. After the move m_otherKind has no colours left,
    // so they can be returned once.
    if (successor.m_format.m_seriesFormat.m_brFill.IsFullyEmpty())
        MoveColors(m_otherKind, successor.m_format);
}

static BOOL IsPyramid(const CObject& series)
{
    // Also TRUE for classes derived from the pyramid series.
    return series.IsKindOf(RUNTIME_CLASS(CZynChartPyramidSeries));
}

void CZynChartPercentSeries::CopyFrom(const CZynChartSeries& source)
{
    // The base copies first, since the branches below adjust what it has set. A copy from the
    // series itself enters neither branch.
    CZynChartSeries::CopyFrom(source);
    const auto* shares = DYNAMIC_DOWNCAST(CZynChartPercentSeries, &source);
    if (shares && shares != this) {
        m_nCaptionPosition = shares->m_nCaptionPosition;
        // Pyramids and funnels begin sorted, pies don't.
        if (!IsPyramid(*this) == !IsPyramid(*shares))
            m_bSortByValue = shares->m_bSortByValue;
        m_bReverseOrder = shares->m_bReverseOrder;
        m_bGroupSmallValues = shares->m_bGroupSmallValues;
        m_bMergeSmallValues = shares->m_bMergeSmallValues;
        m_dblGroupThreshold = shares->m_dblGroupThreshold;
        m_strOthersLabel = shares->m_strOthersLabel;
        m_strOthersLegend = shares->m_strOthersLegend;
        m_bAlwaysShowCaption = shares->m_bAlwaysShowCaption;
        // The colours put aside travel along, so they can still be returned after a change from
        // one percent series to another.
        m_otherKind.CopyFrom(shares->m_otherKind);
    } else if (!shares) {
        // Each piece has its colour and its legend entry, whatever the points of the other kind had.
        m_bColorEachPoint = m_bLegendPerPoint = TRUE;
        MoveColors(m_format, m_otherKind);
    }
    // These are raw pointers to points that the copy may have replaced. RecalcPercentages clears
    // them too, but only after its early return for a series without a chart, so they have to go
    // here.
    m_arSortedPoints.clear();
    RecalcPercentages();
}

// --- Shares

int CZynChartPercentSeries::AddDataPoints(const std::vector<double>& y, const std::vector<double>* x,
                                          const std::vector<double>* y1, BOOL recalc)
{
    return AddDataPointObjects(y, x, y1, recalc); // each has its look and its piece
}

BOOL CZynChartPercentSeries::IsCounted(const CZynChartDataPoint* point)
{
    // Without a point, a value or a finite number there is no share, nor for a negative value
    // while those are hidden. Shown negative values count by their size: -20 and 60 make a total
    // of 80, with shares of 25 and 75 percent. Callers dereference the point after a TRUE, so null
    // must give FALSE.
    const CZynChartValue value = point ? point->GetValue(ZYN_CHART_VALUE_Y) : CZynChartValue();
    return !value.IsEmpty() && std::isfinite(value.m_dblValue) && (value.m_dblValue >= 0 || !IsNegativeValueHidden());
}

// One of those that are grouped.
BOOL CZynChartPercentSeries::IsSmall(const CZynChartDataPoint& point) const
{
    // Needs the finished m_dblTotal. With a threshold of 5 and a total of 200, values below 10 are
    // small, and 10 itself is not.
    return m_bGroupSmallValues && m_dblGroupThreshold > 0 &&
           std::abs(point.GetValue(ZYN_CHART_VALUE_Y).m_dblValue) < m_dblGroupThreshold * m_dblTotal / 100;
}

BOOL CZynChartPercentSeries::RecalcPercentages()
{
    // Reset before the early return, so a series without a chart or points is left with no total
    // and no group.
    m_dblTotal = m_dblOthersSum = 0;
    m_nOthersIndex = -1;
    if (!m_pChart || !GetChartImpl() || m_arDataPoints.empty())
        return FALSE;
    const auto getSize = [](const CZynChartDataPoint& point) {
        return std::abs(point.GetValue(ZYN_CHART_VALUE_Y).m_dblValue);
    };
    // Two passes are needed, as IsSmall compares with the complete total. For 50, 30, 15, 3 and 2
    // with grouping at 5 percent, the total is 100, the last two are small and m_dblOthersSum
    // becomes 5.
    for (const auto& point : m_arDataPoints)
        if (IsCounted(point.get()))
            m_dblTotal += getSize(*point);
    for (const auto& point : m_arDataPoints)
        if (IsCounted(point.get()) && IsSmall(*point))
            m_dblOthersSum += getSize(*point);

    // With nothing but zeros the shares are 0 instead of the result of a division by zero.
    const auto toPercent = [this](double value) { return m_dblTotal < DBL_EPSILON ? 0 : value * 100 / m_dblTotal; };
    for (int i = 0; i < int(m_arDataPoints.size()); ++i) {
        CZynChartDataPoint* point = m_arDataPoints[i].get();
        if (!point)
            continue;
        // Set anew on each run, so a small point that was merged away earlier gets its entry back
        // once it is no longer small.
        point->m_bVisible = m_bLegendPerPoint;
        if (!IsCounted(point))
            continue;
        // Small points keep their own percentage as well, which is needed where they are named one
        // by one.
        point->SetValue(toPercent(getSize(*point)), ZynValuePercent);
        if (!IsSmall(*point))
            continue;
        // The first small point stands for the group. In the example that is index 3, which gets 5
        // as sum and percentage. When merged, index 4 loses its entry; otherwise it gets the
        // group's values too, though m_nOthersIndex stays 3.
        if (m_nOthersIndex < 0) {
            m_nOthersIndex = i;
        } else if (m_bMergeSmallValues) {
            point->m_bVisible = FALSE;
            continue;
        }
        point->SetValue(toPercent(m_dblOthersSum), ZynValueOthersPercent);
        point->SetValue(m_dblOthersSum, ZynValueOthersSum);
    }
    // BuildSortedPoints leaves a filled list as it is, so without this the old order would survive
    // new values.
    m_arSortedPoints.clear();
    if (m_bSortByValue)
        BuildSortedPoints();
    return TRUE;
}

double CZynChartPercentSeries::GetSortValue(int index)
{
    const CZynChartDataPoint* point = GetDataPointAt(index);
    // Small points are sorted by the percentage of their group, so the group's piece stands where
    // its joint size puts it.
    return point ? point->GetValue(IsSmall(*point) ? ZynValueOthersPercent : ZynValuePercent).m_dblValue : 0;
}

int CZynChartPercentSeries::BuildSortedPoints(std::vector<CZynChartDataPoint*>* points)
{
    std::vector<CZynChartDataPoint*>& list = points ? *points : m_arSortedPoints;
    // A list that already has entries is taken as finished; callers who want a new order must pass
    // an empty one.
    if (!list.empty())
        return int(list.size());
    std::vector<int> indexes;
    // Zeros are left out here, although IsCounted accepts them, so a sorted series has no pieces
    // for them.
    for (int i = 0; i < int(m_arDataPoints.size()); ++i)
        if (IsCounted(m_arDataPoints[i].get()) && m_arDataPoints[i]->GetValue(ZYN_CHART_VALUE_Y).m_dblValue != 0)
            indexes.push_back(i);
    // Of equal ones the later comes first.
    std::reverse(indexes.begin(), indexes.end());
    // The order is ascending, and the stable sort keeps the reversed order among equals: 10, 20,
    // 10 gives the indexes 2, 0, 1.
    std::stable_sort(indexes.begin(), indexes.end(),
                     [this](int a, int b) { return GetSortValue(a) < GetSortValue(b); });
    for (int i : indexes)
        list.push_back(m_arDataPoints[i].get());
    return int(list.size());
}

void CZynChartPercentSeries::GetSortedPoints(std::vector<CZynChartDataPoint*>& points)
{
    // Left empty when the series isn't sorted; the caller then has to go by the order of the data.
    points.clear();
    if (m_bSortByValue)
        points = m_arSortedPoints;
}

std::vector<int> CZynChartPercentSeries::GetPieces(BOOL inverted)
{
    std::vector<int> pieces;
    const auto add = [&](int index) {
        const CZynChartDataPoint* point = GetDataPointAt(index);
        // Of the small points only the one at m_nOthersIndex gets a piece, whether merged or not,
        // so the group isn't drawn twice. With 50, 30, 15, 3 and 2 the pieces are 0, 1, 2 and 3,
        // and their 50, 30, 15 and 5 percent fill the whole.
        if (IsCounted(point) && (!IsSmall(*point) || IsOthers(index)))
            pieces.push_back(index);
    };
    if (m_bSortByValue) {
        for (const CZynChartDataPoint* point : m_arSortedPoints)
            add(FindDataPoint(point));
    } else {
        for (int i = 0; i < int(m_arDataPoints.size()); ++i)
            add(i);
    }
    // The series' own reversal and the caller's cancel each other out. The negations make both
    // flags 0 or 1 before they are compared, as a BOOL may hold other numbers.
    if (!m_bReverseOrder != !inverted)
        std::reverse(pieces.begin(), pieces.end());
    return pieces;
}

double CZynChartPercentSeries::GetPiecePercent(int index)
{
    const CZynChartDataPoint* point = GetDataPointAt(index);
    return point ? point->GetValue(IsOthers(index) ? ZynValueOthersPercent : ZynValuePercent).m_dblValue : 0;
}

BOOL CZynChartPercentSeries::IsOthers(int index) const
{
    return index >= 0 && index == m_nOthersIndex;
}

CZynChartValue CZynChartPercentSeries::GetDataPointValue(int index, int valueIndex)
{
    // While display names are built and the small points aren't merged, each has its own entry, so
    // the first then answers with its own value instead of the group's.
    const BOOL isOthers = IsOthers(index) && (!m_bBuildingDisplayName || m_bMergeSmallValues);
    // X has no position to give in such a series, so a request for it yields the percentage. The
    // tooltip relies on that.
    if (valueIndex == ZYN_CHART_VALUE_X)
        valueIndex = isOthers ? ZynValueOthersPercent : ZynValuePercent;
    else if (valueIndex == ZYN_CHART_VALUE_Y && isOthers)
        valueIndex = ZynValueOthersSum;
    return CZynChartSeries::GetDataPointValue(index, valueIndex);
}

void CZynChartPercentSeries::OnDataChanged(int)
{
    // One changed value alters the total and with it every share, so the kind of change doesn't
    // matter.
    RecalcPercentages();
}

void CZynChartPercentSeries::SetColorEachPoint(BOOL set, BOOL redraw)
{
    CZynChartSeries::SetColorEachPoint(set, redraw);
    RecalcPercentages();
}

void CZynChartPercentSeries::PrepareForCategoryChange()
{
    for (const auto& point : m_arDataPoints)
        if (point) {
            // Cuts off the percentages and group values, which sit at indexes 6, 8 and 9, so a
            // series of another kind doesn't find them among its own values. The minimum keeps an
            // empty array from growing.
            point->m_arValues.resize(std::min<size_t>(point->m_arValues.size(), 1));
            // Undoes the hiding of merged points, which has no meaning outside this kind.
            point->m_bVisible = TRUE;
        }
}

// --- Texts

CString CZynChartPercentSeries::GetOthersText() const
{
    CString text = !m_strOthersLabel.IsEmpty() ? m_strOthersLabel : m_strOthersLegend;
    // The label text goes before the legend text, and both before this one made from the
    // threshold: 5 gives (< 5%). Decimals are rounded away.
    if (text.IsEmpty())
        text.Format(u"(< %.0f%%)", m_dblGroupThreshold);
    return text;
}

CString CZynChartPercentSeries::GetDataPointCategoryName(int index)
{
    // With a legend text but no label text the group has no category name, rather than that of its
    // first point.
    if (IsOthers(index) && m_strOthersLabel.IsEmpty() && !m_strOthersLegend.IsEmpty())
        return {};
    return CZynChartSeries::GetDataPointCategoryName(index);
}

BOOL CZynChartPercentSeries::GetDataPointLabelText(int index, DWORD flags, CString& text)
{
    // In the legend they have an entry together, or each its own.
    if (IsOthers(index) && (!m_bBuildingDisplayName || m_bMergeSmallValues)) {
        // The chart is asked first; only if it supplies no text is the group's own appended.
        if (!m_pChart || !m_pChart->OnGetDataPointLabelText(text, this, index, flags))
            text += GetOthersText();
        return TRUE;
    }
    return CZynChartSeries::GetDataPointLabelText(index, flags, text);
}

BOOL CZynChartPercentSeries::GetDataPointTooltip(int index, CString& title, CString& text)
{
    if (!m_pXAxis || !m_pYAxis || !m_pChart)
        return TRUE;
    CString name;
    GetName(name);
    if (name.IsEmpty())
        name = m_strDefaultName;
    // A title from the chart is kept and not replaced by a category, though a nested ring may
    // still put its name in front.
    const BOOL isGiven = m_pChart->OnGetDataPointTooltipTitle(title, this, index);
    if (!isGiven)
        title = name;
    // A negative index stands for the series as a whole, which has a title but no value.
    if (index < 0)
        return !title.IsEmpty();
    const CZynChartValue value = GetDataPointValue(index, ZYN_CHART_VALUE_Y);
    if (value.IsEmpty())
        return TRUE;
    // Categories count from 1 on the axis, points from 0, hence the index + 1.
    if (!isGiven) {
        title.Empty();
        if (IsOthers(index))
            title = GetOthersText();
        else
            m_pXAxis->FormatAxisValue(index + 1, title);
    }
    if (title.IsEmpty())
        title = name;
    else if (IsAltDoughnut() && !m_strName.IsEmpty())
        title = m_strName + u": " + title;
    CString number;
    // The axis formats the number if it has a range or a format of its own; otherwise the chart is
    // asked, and the general number format comes last.
    if (m_pYAxis->rangeComputed || !m_pYAxis->valueFormat.IsEmpty())
        m_pYAxis->FormatAxisValue(value.m_dblValue, number);
    else if (!m_pChart->OnGetAxisLabelText(m_pYAxis, value.m_dblValue, number))
        number = FormatChartNumber(value.m_dblValue, CString()); // without a scale it would be a whole one
    // Both numbers go through GetDataPointValue, so the group shows its joint values: for the
    // example above, index 3 has the sum 5 and ends in (5.0%).
    text.Format(u"%d: %s (%s)", index + 1, LPCTSTR(number),
                LPCTSTR(FormatChartNumber(GetDataPointValue(index, ZYN_CHART_VALUE_X).m_dblValue, u"%3.1f%%")));
    return TRUE;
}

int CZynChartPercentSeries::GetLegendEntryCount()
{
    RecalcPercentages(); // says which of the small ones have an entry
    return CZynChartSeries::GetLegendEntryCount();
}

BOOL CZynChartPercentSeries::IsDataPointVisible(int index)
{
    // Asked separately because RecalcPercentages sets m_bVisible before it passes over values that
    // aren't counted, so the flag alone would show a hidden negative one.
    const CZynChartDataPoint* point = GetDataPointAt(index);
    return !(point && IsNegativeValueHidden() && point->GetValue(ZYN_CHART_VALUE_Y).m_dblValue < 0) &&
           CZynChartSeries::IsDataPointVisible(index);
}

// --- Layout

// The series that stand beside each other; nested rings stand in each other.
static std::vector<CZynChartSeries*> GetNeighbours(CZynChartSeries& series)
{
    // The series itself is among those found, so a caller looks for more than one to know that
    // there are others. For a nested ring or without a chart the list is empty.
    std::vector<CZynChartSeries*> found;
    if (series.m_pChart && !series.IsAltDoughnut())
        for (CZynChartSeries* other : series.m_pChart->GetAllSeries(TRUE))
            if (other->IsKindOf(RUNTIME_CLASS(CZynChartPercentSeries)) && !other->IsAltDoughnut())
                found.push_back(other);
    return found;
}

BOOL CZynChartPercentSeries::HasCaption()
{
    // A lone series goes without a caption unless m_bAlwaysShowCaption asks for it.
    return m_nCaptionPosition != NoCaption && !IsAltDoughnut() &&
           (m_bAlwaysShowCaption || GetNeighbours(*this).size() > 1);
}

void CZynChartPercentSeries::OnPrepareScreenPoints(CZynGraphicsManager* manager, const CZynRect&)
{
    // The caption has to be measured before GetAxesRect is used for the figure, since that
    // subtracts m_szCaption.
    RecalcPercentages();
    MeasureCaption(manager);
}

void CZynChartPercentSeries::MeasureCaption(CZynGraphicsManager* manager)
{
    // Each early return leaves a size of zero, with which GetAxesRect gives the figure the full
    // cell. GetCell doesn't depend on this size, so it can be used while measuring.
    m_szCaption = {};
    if (!HasCaption() || !m_pChart || !manager ||
        (m_pChart->m_bThumbnail && !(m_pChart->m_dwThumbnailFlags & ZynThumbnailTitle)))
        return;
    const CZynChartTextElementFormat& format = m_pChart->m_titleFormat;
    const CZynSize padding = format.GetContentPadding();
    const CZynRect cell = GetCell();
    const auto measure = [&](CZynChartSeries& series) {
        CString name;
        series.GetName(name);
        if (name.IsEmpty())
            return CZynSize();
        CZynSize text = m_pChart->OnGetTextSize(manager, name, format.m_textFormat);
        // A long one takes more lines, but leaves half of the cell to the figure.
        const double widest = cell.Width() - 2 * padding.cx;
        // In a cell of 200 by 200 with a padding of 10, text wider than 180 is wrapped to that
        // width, and its height is held to 100 before the padding is added.
        if (widest > 0 && text.cx > widest) {
            CZynTextFormat wrapped = format.m_textFormat;
            wrapped.SetWordWrap(TRUE);
            text = m_pChart->OnGetTextSize(manager, name, wrapped, widest);
            text.cy = std::min(text.cy, cell.Height() / 2);
        }
        return CZynSize(text.cx + 2 * padding.cx, text.cy + 2 * padding.cy);
    };
    m_szCaption = measure(*this);
    // Figures beside each other are equally large, whatever they are called.
    for (CZynChartSeries* other : GetNeighbours(*this))
        if (static_cast<CZynChartPercentSeries*>(other)->m_nCaptionPosition == m_nCaptionPosition)
            m_szCaption.cy = std::max(m_szCaption.cy, measure(*other).cy);
}

// The largest squares that there is room for, row after row.
CZynRect CZynChartPercentSeries::GetCell()
{
    CZynRect area = CZynChartSeries::GetAxesRect();
    area.NormalizeRect();
    const std::vector<CZynChartSeries*> neighbours = GetNeighbours(*this);
    const int count = int(neighbours.size());
    const int place = int(std::find(neighbours.begin(), neighbours.end(), this) - neighbours.begin());
    const double size = count > 1 && !area.IsRectEmpty() ? GetTileSize(area.Width(), area.Height(), count) : 0;
    // One series alone, or a nested ring, takes the whole area. So does a series that the chart
    // doesn't list, as its place then equals the count.
    if (size <= 0 || place >= count)
        return area;
    // If GetTileSize gives 100 for five series in 320 by 200, there are 3 columns and 2 rows, with
    // 10 left over at each side. Place 4 falls in column 1 of row 1, so its cell begins at 110,
    // 100 from the corner of the area.
    const int columns = std::clamp(int(area.Width() / size), 1, count);
    const int rows = std::clamp(int(area.Height() / size), 1, count);
    const double left = area.left + std::max(0.0, (area.Width() - columns * size) / 2);
    const double top = area.top + std::max(0.0, (area.Height() - rows * size) / 2);
    return {CZynPoint(left + place % columns * size, top + place / columns * size), {size, size}};
}

CZynRect CZynChartPercentSeries::GetAxesRect()
{
    CZynRect cell = GetCell();
    // The limits keep a caption taller than the cell from turning the rectangle inside out; the
    // figure then has no height.
    if (m_nCaptionPosition == CaptionAbove)
        cell.top = std::min(cell.top + m_szCaption.cy, cell.bottom);
    else if (m_nCaptionPosition == CaptionBelow)
        cell.bottom = std::max(cell.bottom - m_szCaption.cy, cell.top);
    return cell;
}

CZynRect CZynChartPercentSeries::GetExtraRect()
{
    if (m_szCaption == CZynSize() || IsAltDoughnut())
        return {};
    // Built outward from the figure's rectangle, so the caption fills just the strip that
    // GetAxesRect took off: with a height of 20 at the top of the cell, the figure starts at 20
    // and the caption spans 0 to 20.
    CZynRect caption = GetAxesRect();
    if (m_nCaptionPosition == CaptionAbove) {
        caption.bottom = caption.top;
        caption.top -= m_szCaption.cy;
    } else {
        caption.top = caption.bottom;
        caption.bottom += m_szCaption.cy;
    }
    return caption;
}

CZynChartPercentSeries::LabelRoom CZynChartPercentSeries::MeasureLabels(CZynGraphicsManager* manager)
{
    LabelRoom room;
    // Comes before the return for thumbnails, so no size from an earlier, larger drawing stays
    // behind. The chart has to be there; it isn't tested.
    ResetCachedSize();
    if (m_pChart->m_bThumbnail)
        return room;
    for (int i : GetPieces(FALSE)) {
        const CZynChartDataLabelFormat& format = GetDataPointFormat(i, FALSE)->m_dataLabelFormat;
        if (!format.m_options.m_bShown)
            continue;
        const CZynSize size = GetChartImpl()->MeasureDataLabel(manager, GetDataPointAt(i), this, i);
        // Labels inside the figure count for the largest size too, but only those placed outside
        // ask for room around it.
        m_sizeCached = {std::max(m_sizeCached.cx, size.cx), std::max(m_sizeCached.cy, size.cy)};
        if (format.m_options.m_nPosition != CZynChartDataLabelOptions::Automatic &&
            format.m_options.m_nPosition != CZynChartDataLabelOptions::OutsideEnd)
            continue;
        // A negative label angle means the left side, zero and above the right, so room can be
        // kept on just the sides that need it.
        room.isOutside = TRUE;
        (GetDataPointLabelAngle(i) < 0 ? room.atLeft : room.atRight) = TRUE;
        room.distance = std::max(room.distance, GetDataPointLabelDistance(i));
        const CZynSize padding = format.GetContentPadding();
        room.padding = std::max({room.padding, padding.cx, padding.cy});
    }
    return room;
}

BOOL CZynChartPercentSeries::HitTestDataPoint(const CZynPoint& point, CZynChartHitInfo* hit)
{
    const auto* renderer = DYNAMIC_DOWNCAST(CZynPercentChartImpl, m_pChart ? GetChartImpl() : nullptr);
    // The cell's rectangle is tested first, which keeps a point over the caption or a neighbour's
    // cell from reaching the pieces.
    if (!renderer || !m_bVisible || !GetAxesRect().PtInRect(point))
        return FALSE;
    const std::vector<int> pieces = GetPieces(renderer->m_bInvertedOrder);
    // Searched from the back, so where pieces overlap the later one in the renderer's order is
    // hit.
    const auto found = std::find_if(pieces.rbegin(), pieces.rend(),
                                    [&](int i) { return GetChartImpl()->HitTestDataPoint(point, this, i); });
    if (found == pieces.rend())
        return FALSE;
    // Without a structure the caller learns only whether a piece was hit. The index given is that
    // of the data point, not the place among the pieces, which sorting and reversal change.
    if (hit) {
        hit->m_nHitKind = ZynChartHitDataPoint;
        hit->m_nIndex2 = *found;
    }
    return TRUE;
}
