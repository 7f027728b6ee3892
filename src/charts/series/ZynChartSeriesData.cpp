/*
 * Keeps the points of a series in one of two stores, a list of point objects or plain columns of
 * doubles for Y, X and Y1, and lets callers read both through GetDataPointAt. The adding methods
 * that take one point end in the AddDataPoint that owns a pointer, which goes on to the list, the
 * ring of newest values or the columns. A change of the points is followed by the same duties:
 * tell m_groups from which index on its sums are stale, widen or give up the known ranges, and
 * mark the chart dirty. Category names on the X axis are withdrawn before points are removed or
 * moved and written again afterwards.
 */
#include <cmath>
#include <typeinfo>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisX.h"
#include "charts/formulas/ZynChartVirtualFormula.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartLineSeries.h"
#include "charts/shapes3d/ZynChartShape3D.h"

namespace
{

// The range test holds only while the 3D categories stand together in the enumeration, so a new
// one has to go between the two ends or be tested by itself, like the last one here.
BOOL IsCategory3D(int category)
{
    return (category >= ZYN_CHART_COLUMN_3D && category <= ZYN_CHART_SURFACE_3D) || category == ZYN_CHART_BAR_ALT_3D;
}

// The format is copied, so the caller keeps its own. Without one no format object is made here,
// which matters because ReadPoint calls a point plain only when it has none.
std::unique_ptr<CZynChartDataPoint> MakePoint(const CZynChartSeriesFormat* format, DWORD_PTR userData,
                                              const CString& category = CString())
{
    auto point = std::make_unique<CZynChartDataPoint>();
    if (format) {
        point->m_pFormat = std::make_unique<CZynChartSeriesFormat>();
        point->m_pFormat->CopyFrom(*format);
    }
    point->m_dwUserData = userData;
    point->m_strCategoryName = category;
    return point;
}

void SetIfAny(CZynChartDataPoint& point, const CZynChartValue& value, int valueIndex)
{
    if (!value.IsEmpty())
        point.SetValue(value, valueIndex);
}

}

// --- Questions

int CZynChartSeries::GetDataPointCount()
{
    // A virtual formula has a count but no points to hand out: GetDataPointAt gives null for each
    // index below this count.
    if (IsVirtualFormula())
        return GetVirtualScreenPoints().GetSize();
    return int(IsValueArrayMode() ? m_arYValues.size() : m_arDataPoints.size());
}

// There is no flag for the mode. One entry in the Y column turns it on, and clearing that column
// goes back to point objects.
BOOL CZynChartSeries::IsValueArrayMode()
{
    return !m_arYValues.empty();
}

// In array mode the result is one shared point that the next call overwrites: keep the pointer for
// index 3, ask for index 7, and both show the values of 7. Copy what is needed before asking
// again. Null comes back for an index outside the points, a place without an object and a virtual
// formula.
CZynChartDataPoint* CZynChartSeries::GetDataPointAt(int index)
{
    if (index < 0 || IsVirtualFormula())
        return nullptr;
    if (!IsValueArrayMode()) {
        // The caller can change the point through the pointer, so the groups are told of the index
        // with each hand-out, even if it is only read.
        m_groups.Touch(index);
        return index < int(m_arDataPoints.size()) ? m_arDataPoints[index].get() : nullptr;
    }
    if (index >= int(m_arYValues.size()))
        return nullptr;

    const double y = m_arYValues[index];
    // A double cannot be empty, so one agreed value stands for it. It is handed out as empty only
    // when empty values are ignored; otherwise ZynUnset reads as 0 and other numbers stay as they
    // are.
    const BOOL isEmpty = m_bIgnoreEmptyValues && y == GetEmptyValue();
    m_virtualPoint.SetValue(isEmpty ? CZynChartValue() : CZynChartValue(y == ZynUnset ? 0 : y), ZYN_CHART_VALUE_Y);
    if (index < int(m_arY1Values.size()))
        m_virtualPoint.SetValue(m_arY1Values[index], ZYN_CHART_VALUE_Y1);
    if (index < int(m_arXValues.size()))
        m_virtualPoint.SetValue(m_arXValues[index], ZYN_CHART_VALUE_X);
    return &m_virtualPoint;
}

int CZynChartSeries::FindDataPoint(const CZynChartDataPoint* point)
{
    if (!point || IsVirtualFormula())
        return -1;
    // All array values share this one point, so its address tells only that it belongs to the
    // series. The answer is 0 whichever index was read last.
    if (IsValueArrayMode())
        return point == &m_virtualPoint ? 0 : -1;
    for (size_t i = 0; i < m_arDataPoints.size(); ++i)
        if (m_arDataPoints[i].get() == point)
            return int(i);
    return -1;
}

// Returned by value, so the result outlasts the next GetDataPointAt, unlike the shared point it is
// taken from.
CZynChartValueArray CZynChartSeries::GetDataPointValues(int index)
{
    const CZynChartDataPoint* point = GetDataPointAt(index);
    return point ? point->m_arValues : CZynChartValueArray();
}

CZynChartValue CZynChartSeries::GetDataPointValue(int index, int valueIndex)
{
    const CZynChartDataPoint* point = GetDataPointAt(index);
    return point ? point->GetValue(valueIndex) : CZynChartValue();
}

// Takes the values that the point shows, which may be another array than its own m_arValues;
// ReadPoint compares the two addresses for that reason.
CZynChartValue CZynChartSeries::GetDataPointScreenValue(int index, int valueIndex)
{
    const CZynChartDataPoint* point = GetDataPointAt(index);
    return point ? GetValueAt(point->GetShownValues(), valueIndex) : CZynChartValue();
}

// --- Long lines

PointGroups::Point CZynChartSeries::ReadPoint(int index) const
{
    // Reads the stores directly, since GetDataPointAt would report each index to the groups as
    // touched and overwrite the shared point. The index must lie within the points, for it is not
    // checked here.
    PointGroups::Point found;
    // A point without an X stands at its number counted from one: index 0 at 1, index 9 at 10.
    found.x = index + 1;
    if (!m_arYValues.empty()) {
        const double y = m_arYValues[index];
        found.y = y == ZynUnset ? 0 : y;
        found.hasX = index < int(m_arXValues.size());
        if (found.hasX)
            found.x = m_arXValues[index];
        // Values before the first index in use count as absent, just like those that equal the
        // empty value while empty ones are ignored.
        found.isThere = index >= m_nFirstValueIndex && !(m_bIgnoreEmptyValues && y == m_dblEmptyValue);
        found.isPlain = m_arY1Values.empty();
    } else if (const CZynChartDataPoint* point = m_arDataPoints[index].get()) {
        const CZynChartValueArray& values = point->m_arValues;
        const CZynChartValue y = GetValueAt(values, ZYN_CHART_VALUE_Y), x = GetValueAt(values, ZYN_CHART_VALUE_X);
        found.y = y.m_dblValue;
        found.hasX = !x.IsEmpty();
        if (found.hasX)
            found.x = x.m_dblValue;
        found.isThere = !y.IsEmpty() || !m_bIgnoreEmptyValues;
        // Plain means that X and Y tell everything: no format of its own, no third value, and
        // nothing shown in place of the stored values.
        found.isPlain = !point->m_pFormat && values.size() <= 2 && &point->GetShownValues() == &values;
    } else {
        found.isThere = FALSE;
    }
    // Infinity and NaN would spoil the smallest and largest value of a group, so such a point
    // counts as absent.
    found.isThere = found.isThere && std::isfinite(found.y);
    return found;
}

// Gives the groups only for long, simple lines whose points are all plain, and null otherwise, so
// callers need a way to go on without them. The types are compared exactly, which shuts out
// classes derived from the line series. The result is brought up to date here, so ask again after
// a change rather than keep it.
const PointGroups* CZynChartSeries::GetPointGroups()
{
    constexpr int Worthwhile = 2000;
    const int count = GetDataPointCount();
    // Others may have their points elsewhere.
    const BOOL isLine = typeid(*this) == typeid(CZynChartLineSeries) || typeid(*this) == typeid(CZynChartSeries);
    if (count < Worthwhile || !isLine || m_chartType != ZYN_CHART_TYPE_SIMPLE || IsVirtualFormula())
        return nullptr;
    // Which points are there depends on the empty value, so sums made with another one are of no
    // use.
    if (m_dblGroupedEmptyValue != m_dblEmptyValue)
        m_groups.Forget();
    m_dblGroupedEmptyValue = m_dblEmptyValue;
    m_groups.Update(count);
    const PointGroups::Run& all = m_groups.GetAll();
    // Either all points have an X or none has. With 5000 points of which 4999 have one, the last
    // would be placed by its index among places that are real X values, so null is returned.
    return all.isPlain && (all.withX == 0 || all.withX == count) ? &m_groups : nullptr;
}

// Array values have no looks of their own, and grouped points have just been found plain. The
// question can cost an update of the groups.
BOOL CZynChartSeries::HasPointLooks()
{
    return !IsValueArrayMode() && !GetPointGroups();
}

// --- How far neighbours stand apart; ZynUnset: in one place, or nowhere

static double GetXStep(const CZynChartValue& previous, const CZynChartValue& next)
{
    if (previous.IsEmpty() || next.IsEmpty())
        return ZynUnset;
    // The direction does not matter: 3 to 7.5 and 7.5 to 3 both give 4.5. Equal places give
    // ZynUnset rather than 0, which would win every later comparison for the smallest step.
    const double step = std::abs(next.m_dblValue - previous.m_dblValue);
    return step != 0 ? step : ZynUnset;
}

using Points = std::vector<std::unique_ptr<CZynChartDataPoint>>;

static double GetXStepBefore(const Points& points, int index)
{
    // Indexes without a left neighbour and those past the end are allowed, so callers may pass 0
    // or index + 1 without a test.
    if (index < 1 || index >= int(points.size()) || !points[index - 1] || !points[index])
        return ZynUnset;
    return GetXStep(points[index - 1]->GetValue(ZYN_CHART_VALUE_X), points[index]->GetValue(ZYN_CHART_VALUE_X));
}

// For X values 1, 4 and 6 the middle point gives the smaller of 3 and 2, so 2. At either end only
// one step counts.
static double GetXStepAround(const Points& points, int index)
{
    return std::min(GetXStepBefore(points, index), GetXStepBefore(points, index + 1));
}

// Begins behind the point that was changed, where an even row still has the smallest step: none is below the known one.
static double FindMinXStep(const Points& points, int changed, double known)
{
    // With 5 points and index 2 changed the order is 4, 0, 1, 2, 3, so the two steps that touch
    // the changed point come last. The search ends as soon as a step equals the known one. Without
    // points the loop does not run, so nothing is divided by zero.
    const int count = int(points.size());
    double smallest = ZynUnset;
    for (int i = 1; i <= count && smallest > known; ++i)
        smallest = std::min(smallest, GetXStepBefore(points, (changed + 1 + i) % count));
    return smallest;
}

BOOL CZynChartSeries::SetDataPointValue(int index, double value, int valueIndex)
{
    if (index < 0 || index >= GetDataPointCount() || IsVirtualFormula())
        return FALSE;
    if (IsValueArrayMode()) {
        // Only these three kinds of value have a column; for others the answer is FALSE and
        // nothing changes.
        std::vector<double>* values = valueIndex == ZYN_CHART_VALUE_Y    ? &m_arYValues
                                      : valueIndex == ZYN_CHART_VALUE_X  ? &m_arXValues
                                      : valueIndex == ZYN_CHART_VALUE_Y1 ? &m_arY1Values
                                                                         : nullptr;
        if (!values)
            return FALSE;
        // X and Y1 may be shorter than Y. Writing index 4 into an empty column gives it 5 entries,
        // with 0 in the first four.
        if (index >= int(values->size()))
            values->resize(index + 1);
        // The old value has to be reported before it is overwritten, because it may be the one
        // that sets the end of a range.
        LoseRange((*values)[index], valueIndex);
        (*values)[index] = value;
        m_groups.Touch(index);
        MarkChartDirty();
        return TRUE;
    }
    if (CZynChartDataPoint* point = m_arDataPoints[index].get()) {
        const BOOL isX = valueIndex == ZYN_CHART_VALUE_X;
        m_groups.Touch(index);
        LoseRange(point->GetValue(valueIndex), valueIndex);
        // Must be measured before the new X is stored, or it could not be told whether this point
        // held the smallest step.
        const double stepBefore = isX ? GetXStepAround(m_arDataPoints, index) : ZynUnset;
        point->SetValue(value, valueIndex);
        UpdateMinMaxValues(value, valueIndex, index);
        if (isX) {
            m_bHasXValues = TRUE;
            const double step = GetXStepAround(m_arDataPoints, index);
            // A step no larger than the smallest replaces it at once. If this point held the
            // smallest and now stands further off, all steps are searched: in 1, 2, 5, 8 moving 2
            // to 3 raises it from 1 to 2. In other cases it still holds, and long series are
            // spared the search.
            if (step <= m_dblMinXStep)
                m_dblMinXStep = step;
            else if (stepBefore == m_dblMinXStep)
                m_dblMinXStep = FindMinXStep(m_arDataPoints, index, stepBefore);
        }
        if (valueIndex == ZYN_CHART_VALUE_Z)
            m_bHasZValues = TRUE;
        MarkChartDirty();
    }
    return TRUE;
}

// --- One more point

int CZynChartSeries::AddDataPoint(const CZynChartValue& y, const CZynChartValue& x, const CZynChartValue& y1,
                                  const CZynChartSeriesFormat* format, DWORD_PTR userData, const CString& category)
{
    // The overloads that take values only build the point. Its ownership passes with release() to
    // the overload that takes a pointer, where storing, ranges and redrawing are handled.
    auto point = MakePoint(format, userData, category);
    SetIfAny(*point, y, ZYN_CHART_VALUE_Y);
    SetIfAny(*point, x, ZYN_CHART_VALUE_X);
    SetIfAny(*point, y1, ZYN_CHART_VALUE_Y1);
    return AddDataPoint(point.release());
}

int CZynChartSeries::AddDataPoint(double y, double x, const CZynChartSeriesFormat* format, DWORD_PTR userData)
{
    auto point = MakePoint(format, userData);
    point->SetValue(y, ZYN_CHART_VALUE_Y);
    point->SetValue(x, ZYN_CHART_VALUE_X);
    return AddDataPoint(point.release());
}

int CZynChartSeries::AddDataPoint(double y, const CZynChartSeriesFormat* format, DWORD_PTR userData)
{
    auto point = MakePoint(format, userData);
    point->SetValue(y, ZYN_CHART_VALUE_Y);
    return AddDataPoint(point.release());
}

int CZynChartSeries::AddDataPoint(const CString& category, double y, const CZynChartSeriesFormat* format,
                                  DWORD_PTR userData)
{
    auto point = MakePoint(format, userData, category);
    point->SetValue(y, ZYN_CHART_VALUE_Y);
    return AddDataPoint(point.release());
}

// Works on a copy, so the caller's point stays its own and later changes to it do not reach the
// series.
int CZynChartSeries::AddDataPoint(const CZynChartDataPoint& point)
{
    return AddDataPoint(new CZynChartDataPoint(point));
}

// The point has an X but no Y, so it keeps its place along the axis and still has a value for the
// X range.
int CZynChartSeries::AddEmptyDataPoint(double x, DWORD_PTR userData, const CZynChartSeriesFormat* format)
{
    auto point = MakePoint(format, userData);
    point->SetValue(x, ZYN_CHART_VALUE_X);
    return AddDataPoint(point.release());
}

int CZynChartSeries::AddEmptyDataPoint(DWORD_PTR userData, const CZynChartSeriesFormat* format)
{
    return AddDataPoint(MakePoint(format, userData).release());
}

int CZynChartSeries::AddEmptyDataPoint(const CString& category, DWORD_PTR userData, const CZynChartSeriesFormat* format)
{
    return AddDataPoint(MakePoint(format, userData, category).release());
}

// Takes ownership in every case: a point that is refused, or whose values are only copied into the
// columns, is freed on return. The caller must not use the pointer afterwards unless it is known
// to be stored.
int CZynChartSeries::AddDataPoint(CZynChartDataPoint* added)
{
    std::unique_ptr<CZynChartDataPoint> owned(added);
    if (!owned || IsVirtualFormula())
        return 0;
    if (IsValueArrayMode())
        return AddToArrays(*owned);

    // The reference is taken before the pointer is moved into the list. The object itself stays
    // where it is, so it can still be read below.
    CZynChartDataPoint& point = *owned;
    int index = int(m_arDataPoints.size());
    if (m_bBufferMode)
        index = StoreInBuffer(std::move(owned));
    else
        m_arDataPoints.push_back(std::move(owned));
    OnDataChanged(PointsAdded);
    if (m_bBufferMode) {
        if (m_bBufferUpdatesAxes)
            OnBufferValueAdded();
    } else if (auto* axis = DYNAMIC_DOWNCAST(CZynChartAxisX, m_pXAxis); axis && !point.m_strCategoryName.IsEmpty()) {
        // Names stand at the index of their point. If the third point is the first with a name,
        // the list grows to three and the two before it stay empty.
        if (index >= int(axis->categoryTexts.size()))
            axis->categoryTexts.resize(index + 1);
        axis->categoryTexts[index] = point.m_strCategoryName;
    }

    // A point without any value has no X to measure and nothing to bring into view, so it leaves
    // early. It counts as a Y of 0 in the range unless empty values are ignored.
    if (!point.HasValues()) {
        if (!m_bIgnoreEmptyValues)
            UpdateMinMaxValues(0.0, ZYN_CHART_VALUE_Y, index);
        MarkChartDirty();
        return index;
    }
    FoldIntoRanges(point.m_arValues, m_bBufferMode ? index : int(m_arDataPoints.size()) - 1);
    if (m_pChart) {
        if (IsColorEachPoint())
            m_pChart->UpdateSeriesColorIndexes();
        m_pChart->SetDirty(TRUE);
    }
    // Only the step from the point before is compared. A place in the buffer may still be without
    // an object, hence the test for null.
    if (index > 0 && m_arDataPoints[index - 1])
        UpdateMinXStep(m_arDataPoints[index - 1]->GetValue(ZYN_CHART_VALUE_X), point.GetValue(ZYN_CHART_VALUE_X));
    m_bRangeValid = FALSE;
    ShowNewPoint(index);
    return index;
}

// The place in the array tells the kind of value. An empty X or Z is passed over in any case;
// other kinds are passed over only when empty values are ignored.
void CZynChartSeries::FoldIntoRanges(const CZynChartValueArray& values, int index)
{
    for (int i = 0; i < int(values.size()); ++i) {
        const CZynChartValue& value = values[i];
        const BOOL isOptional = i == ZYN_CHART_VALUE_X || i == ZYN_CHART_VALUE_Z;
        if (value.IsEmpty() && (isOptional || m_bIgnoreEmptyValues))
            continue;
        if (i == ZYN_CHART_VALUE_X)
            m_bHasXValues = TRUE;
        if (i == ZYN_CHART_VALUE_Z)
            m_bHasZValues = TRUE;
        UpdateMinMaxValues(value, i, index);
    }
}

// Can only lower the smallest step. An unset step changes nothing, since ZynUnset is above any
// real distance.
void CZynChartSeries::UpdateMinXStep(const CZynChartValue& previous, const CZynChartValue& next)
{
    m_dblMinXStep = std::min(m_dblMinXStep, GetXStep(previous, next));
}

// An axis that is to follow new values goes back from its zoom when one lies outside.
void CZynChartSeries::ShowNewPoint(int index)
{
    // UnZoom on the X axis can run code of the owner, so the chart is looked at again before the Y
    // axis has its turn.
    const WeakRef<CZynChartVisualObject> chart(m_pChart); // the owner hears of it
    for (const auto& [axis, valueIndex] : {std::pair(m_pXAxis, ZYN_CHART_VALUE_X), {m_pYAxis, ZYN_CHART_VALUE_Y}}) {
        if (!chart || !axis || !axis->resetZoomOnNewData || !axis->rangeSaved)
            continue;
        CZynChartValue value = GetDataPointValue(index, valueIndex);
        // On an indexed axis places count from 0, so the index replaces even a real X. Elsewhere a
        // point without X stands at index + 1, as in ReadPoint: the tenth is at 9 or at 10.
        if (axis == m_pXAxis && (value.IsEmpty() || axis->IsIndexedMode()))
            value = axis->IsIndexedMode() ? index : index + 1;
        if (!value.IsEmpty() && (value.m_dblValue < axis->shownMin || value.m_dblValue > axis->shownMax))
            axis->UnZoom();
    }
}

// --- Many at once

int CZynChartSeries::AddToArrays(const CZynChartDataPoint& point)
{
    const int index = int(m_arYValues.size());
    const CZynChartValue y = point.GetValue(ZYN_CHART_VALUE_Y);
    // The column has no other way to hold an empty Y; GetDataPointAt turns this value back into an
    // empty one when such values are ignored.
    m_arYValues.push_back(y.IsEmpty() ? GetEmptyValue() : y.m_dblValue);
    UpdateMinMaxValues(y, ZYN_CHART_VALUE_Y, index);
    // A column in use gets an entry for each new point, so that the same index means the same
    // point in all of them. One not in use stays empty, and a value given for it is dropped.
    if (!m_arY1Values.empty()) {
        const CZynChartValue y1 = point.GetValue(ZYN_CHART_VALUE_Y1);
        m_arY1Values.push_back(y1.m_dblValue);
        UpdateMinMaxValues(y1, ZYN_CHART_VALUE_Y1, index);
    }
    if (!m_arXValues.empty()) {
        const CZynChartValue x = point.GetValue(ZYN_CHART_VALUE_X);
        m_arXValues.push_back(x.m_dblValue);
        UpdateMinMaxValues(x, ZYN_CHART_VALUE_X, index);
    }
    OnDataChanged(PointsAdded);
    MarkChartDirty();
    ShowNewPoint(index);
    return index;
}

// Gives each value an object of its own. X and Y1 may be shorter than Y; the points past their end
// simply go without. Outside the buffer the list is filled first and reported once, which spares a
// notice for each point.
int CZynChartSeries::AddDataPointObjects(const std::vector<double>& y, const std::vector<double>* x,
                                         const std::vector<double>* y1, BOOL recalc)
{
    if (y.empty() || IsVirtualFormula())
        return 0;
    if (m_bBufferMode) {
        // Each takes its place among the newest ones.
        for (size_t i = 0; i < y.size(); ++i) {
            auto point = std::make_unique<CZynChartDataPoint>();
            point->SetValue(y[i], ZYN_CHART_VALUE_Y);
            if (x && i < x->size())
                point->SetValue((*x)[i], ZYN_CHART_VALUE_X);
            if (y1 && i < y1->size())
                point->SetValue((*y1)[i], ZYN_CHART_VALUE_Y1);
            AddDataPoint(point.release());
        }
        return int(y.size());
    }
    const int before = int(m_arDataPoints.size());
    // For an empty series this asks for index -1 and gets an empty value, so the first point adds
    // no step.
    CZynChartValue previousX = GetDataPointValue(before - 1, ZYN_CHART_VALUE_X);
    for (size_t i = 0; i < y.size(); ++i) {
        auto point = std::make_unique<CZynChartDataPoint>();
        point->SetValue(y[i], ZYN_CHART_VALUE_Y);
        if (x && i < x->size()) {
            point->SetValue((*x)[i], ZYN_CHART_VALUE_X);
            m_bHasXValues = TRUE;
            UpdateMinXStep(previousX, (*x)[i]);
            previousX = (*x)[i];
        }
        if (y1 && i < y1->size()) {
            point->SetValue((*y1)[i], ZYN_CHART_VALUE_Y1);
            m_bHasZValues = TRUE;
        }
        m_arDataPoints.push_back(std::move(point));
    }
    OnDataChanged(PointsAdded);
    if (recalc)
        FoldNewPoints(before);
    if (m_pChart && IsColorEachPoint())
        m_pChart->UpdateSeriesColorIndexes();
    MarkChartDirty();
    return int(y.size());
}

// A column keeps as many entries as there are values, also when earlier ones came without it.
static void AppendColumn(std::vector<double>& column, const std::vector<double>* values, size_t before, size_t after)
{
    // A column that was never used and gets nothing now stays empty, which keeps the mark that the
    // series has no such values.
    if (!values && column.empty())
        return;
    // Filling up to the old count lines the new values up with their Y. With 3 earlier points, an
    // empty column and 2 values it becomes three zeros and then the two. The last resize cuts off
    // extra values or adds zeros for missing ones.
    column.resize(before);
    if (values)
        column.insert(column.end(), values->begin(), values->end());
    column.resize(after);
}

// Picks the store. The columns are for flat, unstacked series that hold no objects yet; once
// objects exist, later batches become objects too, so that one series does not mix both.
int CZynChartSeries::AddDataPoints(const std::vector<double>& y, const std::vector<double>* x,
                                   const std::vector<double>* y1, BOOL recalc)
{
    // Stacked values stand on others, so each needs a place of its own; others have colours of their own.
    if (IsCategory3D(m_chartCategory) || m_bBufferMode || !m_arDataPoints.empty() || IsStackedType(m_chartType) ||
        m_bColorEachPoint)
        return AddDataPointObjects(y, x, y1, recalc);
    if (y.empty() || IsVirtualFormula())
        return 0;
    const size_t before = m_arYValues.size();
    m_arYValues.insert(m_arYValues.end(), y.begin(), y.end());
    AppendColumn(m_arXValues, x, before, m_arYValues.size());
    AppendColumn(m_arY1Values, y1, before, m_arYValues.size());
    if (recalc)
        FoldNewPoints(int(before));
    if (m_pXAxis) {
        m_pXAxis->SetFixedIntervalWidth(m_nValueArrayXOption1, m_nValueArrayXFlag1);
        SetIndexedX(TRUE);
        m_pXAxis->ShowScrollBar(TRUE, TRUE);
    }
    MarkChartDirty();
    if (!m_pYAxis)
        return 0;
    m_pYAxis->breaksEnabled = FALSE;
    m_pYAxis->breakOptions.autoBreaks = FALSE;
    return int(y.size());
}

void CZynChartSeries::SetValueArraySize(int size, BOOL add, int valueIndex)
{
    std::vector<double>* values = valueIndex == ZYN_CHART_VALUE_Y    ? &m_arYValues
                                  : valueIndex == ZYN_CHART_VALUE_X  ? &m_arXValues
                                  : valueIndex == ZYN_CHART_VALUE_Y1 ? &m_arY1Values
                                                                     : nullptr;
    if (!values)
        return;
    // Must come before the resize, which changes the size that it reads. Adding 50 to 100 values
    // forgets from index 100 on and keeps the sums of the first hundred.
    m_groups.Forget(int(values->size())); // the new ones are written by whoever asks for the room
    values->resize(std::max(0, size + (add ? int(values->size()) : 0)));
}

// New places hold no object, which is why other methods test for null. Lowering the count frees
// the points at the end. Neither the ranges nor the chart are told, so that is left to the caller,
// as EnableBuffer does with RecalcMinMaxValues.
void CZynChartSeries::SetDataPointCount(int count)
{
    m_groups.Forget(count);
    m_arDataPoints.resize(std::max(0, count));
}

// --- Fewer points, other places

// The axis keeps the names that it has from elsewhere. FALSE: the points had none.
static BOOL ForgetCategories(CZynChartSeries& series)
{
    // Has to run before the points change, since it finds the names by asking each point at its
    // present index.
    auto* axis = DYNAMIC_DOWNCAST(CZynChartAxisX, series.GetRelatedAxis(0));
    if (!axis || !series.m_pChart || series.IsValueArrayMode())
        return FALSE;
    BOOL hadNames = FALSE;
    const int count = std::min(series.GetDataPointCount(), int(axis->categoryTexts.size()));
    for (int i = 0; i < count; ++i) {
        const CString name = series.GetDataPointCategoryName(i);
        // A name is taken back only if it is still the one of the point; text put there by others
        // stays.
        if (name.IsEmpty() || axis->categoryTexts[i] != name)
            continue;
        axis->categoryTexts[i].Empty();
        hadNames = TRUE;
    }
    // Only empty names at the end go, because those in between keep the later ones in place. If B
    // and C of A, B, C came from the points, A alone is left.
    while (!axis->categoryTexts.empty() && axis->categoryTexts.back().IsEmpty())
        axis->categoryTexts.pop_back();
    return hadNames;
}

static void NameCategories(CZynChartVisualObject& chart)
{
    // Every series is asked, not just the changed one: another may have had the same name at the
    // same index, and it was cleared along with it.
    for (CZynChartSeries* series : chart.GetAllSeries())
        series->UpdateAxisCategoryNames();
}

int CZynChartSeries::RemoveDataPoints(int start, int count, BOOL freeExtra)
{
    if (IsVirtualFormula())
        return TRUE;
    if (start < 0)
        return 0;
    if (count < 0)
        return count;
    const int present = int(m_arDataPoints.size());
    // The whole span has to exist: with 10 points, start 8 and count 3 nothing is removed.
    // Subtracting avoids the overflow that start + count could have.
    if (count > present - start)
        return present;
    const BOOL hadNames = ForgetCategories(*this);
    m_arDataPoints.erase(m_arDataPoints.begin() + start, m_arDataPoints.begin() + start + count);
    if (freeExtra)
        m_arDataPoints.shrink_to_fit();
    // Later points move down into the gap, so sums from here to the end are stale, not just those
    // of the removed ones.
    m_groups.Forget(start);
    m_bRangeValid = FALSE;
    // It is not checked whether an end of the range was among the removed points; the whole range
    // is taken as lost.
    m_bRangeLost = TRUE;
    // The chart can be used without a test here, because ForgetCategories gives TRUE only when
    // there is one.
    if (hadNames)
        NameCategories(*m_pChart);
    OnDataChanged(PointsRemoved);
    MarkChartDirty();
    return count;
}

void CZynChartSeries::RemoveAllDataPoints()
{
    if (IsVirtualFormula())
        return;
    // Asked while the points are still there, as their names could not be found after the clearing
    // below.
    const BOOL hadNames = ForgetCategories(*this);
    m_groups.Forget();
    m_arDataPoints.clear();
    m_arYValues.clear();
    m_arXValues.clear();
    m_arY1Values = {};
    m_mapScreenRects.clear();
    m_mapLabelRects.clear();
    m_mapLabelConnectors.clear();
    m_mapLabelConnectorEnds.clear();
    m_dblMinXStep = ZynUnset;
    ResetMinMaxValues();
    if (hadNames)
        NameCategories(*m_pChart);
    OnDataChanged(PointsRemoved);
    MarkChartDirty();
}

void CZynChartSeries::MoveDataPoints(int from, int to, int count)
{
    const int present = int(m_arDataPoints.size());
    if (IsVirtualFormula() || from < 0 || from >= present || to < 0 || from == to)
        return;
    const BOOL hadNames = ForgetCategories(*this);
    // Taken out first, so that overlapping ranges lose none.
    std::vector<std::unique_ptr<CZynChartDataPoint>> moved;
    // Moving leaves empty places and does not close up the row. With A to E, from 1, to 3 and
    // count 2, the result is A, two empty places, B, C; D and E are freed. The list grows if the
    // target reaches past its end.
    for (int i = 0; i < count && from + i < present; ++i)
        moved.push_back(std::move(m_arDataPoints[from + i]));
    if (to + moved.size() > m_arDataPoints.size())
        m_arDataPoints.resize(to + moved.size());
    std::move(moved.begin(), moved.end(), m_arDataPoints.begin() + to);
    // Both the places left and the places filled have changed, so the smaller index is the first
    // stale one.
    m_groups.Forget(std::min(from, to));
    if (hadNames)
        NameCategories(*m_pChart);
    OnDataChanged(PointsMoved);
    MarkChartDirty();
}

void CZynChartSeries::CopyDataPointsTo(std::vector<std::unique_ptr<CZynChartDataPoint>>& points)
{
    points.clear();
    const int count = GetDataPointCount();
    points.reserve(count);
    for (int i = 0; i < count; ++i) {
        const CZynChartDataPoint* point = GetDataPointAt(i);
        // Each point is copied before the next read overwrites the shared one. A place without an
        // object becomes a point without values, so the copy holds no null.
        points.push_back(point ? std::make_unique<CZynChartDataPoint>(*point) : std::make_unique<CZynChartDataPoint>());
    }
}

void CZynChartSeries::MakePointObjects()
{
    if (m_arYValues.empty())
        return;
    std::vector<std::unique_ptr<CZynChartDataPoint>> points;
    // The copy must be finished before the columns are cleared, since their content is what makes
    // GetDataPointAt read from them.
    CopyDataPointsTo(points);
    m_arYValues.clear();
    m_arXValues.clear();
    m_arY1Values.clear();
    m_arDataPoints = std::move(points);
    m_groups.Forget();
}

// Made on first use and owned by the series. A pointer given out earlier stays valid when the list
// grows, because only the owning pointers move, not the arrays.
CArray<double, double>* CZynChartSeries::GetAuxArray(int index)
{
    if (index < 0)
        return nullptr;
    if (index >= int(m_arAuxArrays.size()))
        m_arAuxArrays.resize(index + 1);
    if (!m_arAuxArrays[index])
        m_arAuxArrays[index] = std::make_unique<CArray<double, double>>();
    return m_arAuxArrays[index].get();
}

// --- The newest values only

void CZynChartSeries::EnableBuffer(BOOL enable, int size, BOOL wraps, BOOL fill, double fillValue)
{
    // A running buffer has to be switched off before it can get another size. Switching it off
    // keeps the points that it holds.
    if (IsValueArrayMode() || !m_pXAxis || (enable && (m_bBufferMode || size <= 0)))
        return;
    m_nBufferSize = size;
    m_bBufferMode = m_bIndexedX = enable;
    if (!enable)
        return;
    m_nBufferPos = 0;
    m_bBufferWraps = wraps;
    // Read before the resize, which would make it equal to size. With 3 points and room for 10 the
    // next value goes to index 3; with more points than room only the first ones stay and writing
    // starts at 0.
    const int before = int(m_arDataPoints.size());
    SetDataPointCount(size);
    if (fill) {
        for (auto& point : m_arDataPoints) {
            point = std::make_unique<CZynChartDataPoint>();
            point->SetValue(fillValue, ZYN_CHART_VALUE_Y);
        }
    } else if (before < size) {
        m_nBufferPos = before;
    }
    m_bColorEachPoint = FALSE;
    m_pXAxis->crossingMode = CrossAtDefaultSide;
    m_pXAxis->SetIndexedSeries(this);
    // The resize may have dropped points and the filling replaced them, so the old ranges no
    // longer describe what is held.
    RecalcMinMaxValues();
    m_pXAxis->SetScrollRange(0, size - 1, TRUE);
}

int CZynChartSeries::StoreInBuffer(std::unique_ptr<CZynChartDataPoint> point)
{
    m_arDataPoints.resize(std::max(m_nBufferSize, 1));
    const int last = int(m_arDataPoints.size()) - 1;
    // With m_bBufferWraps the free places are filled from the front and the row moves only once it
    // is full: A, B, C, then B, C, D for a size of 3. Without it each value enters at the end and
    // the row moves at once, so the first one stands at index 2.
    const int leaving = m_bBufferWraps && m_nBufferPos <= last ? m_nBufferPos : 0;
    // A moving row changes every index, hence 0; filling one place leaves those before it
    // untouched.
    m_groups.Forget(leaving);
    if (const CZynChartDataPoint* old = m_arDataPoints[leaving].get())
        LoseRange(old->GetValue(ZYN_CHART_VALUE_Y), ZYN_CHART_VALUE_Y);
    if (m_bBufferWraps && m_nBufferPos <= last) {
        m_arDataPoints[m_nBufferPos] = std::move(point);
        return m_nBufferPos++;
    }
    // Brings the oldest point to the last place, where the new one replaces and frees it.
    std::rotate(m_arDataPoints.begin(), m_arDataPoints.begin() + 1, m_arDataPoints.end());
    m_arDataPoints[last] = std::move(point);
    return last;
}

void CZynChartSeries::OnBufferValueAdded()
{
    if (!m_pXAxis)
        return;
    // What the user has zoomed or scrolled back to stays in view.
    const int newest = (m_bBufferWraps ? std::min(m_nBufferPos, m_nBufferSize) : m_nBufferSize) - 1;
    // The view is kept if it was zoomed and is not to be reset by new data. In interval mode it
    // must also end more than one unit before the newest value; a view that already reaches the
    // end goes on following.
    const BOOL isKept = m_pXAxis->rangeSaved && !m_pXAxis->resetZoomOnNewData &&
                        (!m_pXAxis->intervalMode || m_pXAxis->shownMax < newest - 1);
    if (!isKept) {
        m_pXAxis->SetMajorUnit(GetIntervalWidth(), TRUE);
        m_pXAxis->ResetRange();
        // All values fit, unless each has a width of its own.
        const int room = m_pXAxis->intervalMode ? m_pXAxis->GetUnitCountToDisplay(-1) : std::max(m_nBufferSize, 1);
        // Columns with a width of their own reach to the next mark.
        const int ahead = std::min(room, std::abs(m_nBufferVisibleCount)) - 1 + m_pXAxis->GetIntervalOffsetUnits();
        // While the row is not full the view starts at 0 as long as everything fits, and then
        // follows the newest. With room for 10, nothing ahead and 25 values stored in a buffer of
        // 100 it starts at 15, so indexes 15 to 24 are seen. Without m_bBufferWraps the newest is
        // at the end, so the end is fixed instead.
        if (!m_bBufferWraps)
            m_pXAxis->SetFixedMaximum(m_nBufferSize + ahead);
        else if (m_nBufferPos + ahead < room)
            m_pXAxis->SetFixedMinimum(0);
        else
            m_pXAxis->SetFixedMinimum(std::min(m_nBufferPos, m_nBufferSize) - room + ahead);
    }
    // The user can scroll through the whole buffer, whatever part is in view.
    m_pXAxis->SetScrollRange(0, m_nBufferSize - 1 + m_pXAxis->GetIntervalOffsetUnits(), TRUE);

    if (!m_pYAxis || m_pYAxis->IsFixedDisplayRange())
        return;
    const CZynChartValue low = GetMinValue(ZYN_CHART_VALUE_Y), high = GetMaxValue(ZYN_CHART_VALUE_Y);
    // Reads the limits of the axis anew at each call, so the second call below tells whether the
    // reset was enough.
    const auto isOutside = [&] {
        return (!low.IsEmpty() && low.m_dblValue < m_pYAxis->shownMin) ||
               (!high.IsEmpty() && high.m_dblValue > m_pYAxis->shownMax);
    };
    if (!isOutside())
        return;
    m_pYAxis->ResetRange();
    // The old scroll range is only widened to take in what is shown, never narrowed.
    if (isOutside())
        m_pYAxis->SetScrollRange(std::min(m_pYAxis->shownMin, m_pYAxis->scrollMin),
                                 std::max(m_pYAxis->shownMax, m_pYAxis->scrollMax), FALSE);
}
