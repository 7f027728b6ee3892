/*
 * Fits a curve to the points of the first input series and turns it into screen points and an
 * equation text. Recalculate has the coefficients calculated first, by way of CollectSamples,
 * FitCurve and FitAroundMiddle, then asks GetSamplingRange for the stretch to draw and sends each
 * X value through AddCurvePoint and GetValueAt. The fit is kept twice: m_arCoefficients holds the
 * numbers of the equation, and m_fit also holds a scaled form that is more exact to compute with.
 * GetEquationText needs only the former.
 */
#include "charts/formulas/ZynChartTrendFormula.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisPolarX.h"
#include "charts/series/ZynChartSeries.h"

IMPLEMENT_DYNCREATE(CZynChartTrendFormula, CZynChartBaseFormula)

CZynChartTrendFormula::CZynChartTrendFormula() = default;

void CZynChartTrendFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* trend = DYNAMIC_DOWNCAST(CZynChartTrendFormula, &other);
    if (!trend || trend == this)
        return;
    CZynChartBaseFormula::CopyFrom(other);
    m_nTrendType = trend->m_nTrendType;
    m_dblFrom = trend->m_dblFrom;
    m_dblTo = trend->m_dblTo;
    m_nPolynomialOrder = trend->m_nPolynomialOrder;
    m_arCoefficients = trend->m_arCoefficients;
    // Copied along with m_arCoefficients, because GetValueAt compares the two to find out whether
    // the coefficients come from the fit.
    m_fit = trend->m_fit;
}

// --- Fits

// Where points have their places by their numbers, dates and other X values say nothing about the curve.
BOOL CZynChartTrendFormula::CountsByNumber() const
{
    CZynChartSeries* source = GetInputSeries(0);
    CZynChartAxis* axis = source ? source->GetRelatedAxis(0) : nullptr;
    return axis && axis->IsIndexedMode();
}

std::vector<CZynChartTrendFormula::Sample> CZynChartTrendFormula::CollectSamples() const
{
    std::vector<Sample> samples;
    CZynChartSeries* source = GetInputSeries(0);
    if (!source)
        return samples;
    // Points are numbered from 0 on an indexed axis and from 1 where the series has no X values.
    // GetSamplingRange begins its range at the same numbers.
    const BOOL byNumber = CountsByNumber(), hasX = source->HasXValues() && !byNumber;
    for (int i = 0, count = source->GetDataPointCount(); i < count; ++i) {
        const CZynChartDataPoint* point = source->GetDataPointAt(i);
        // Without an empty point mode, a point that has no values still takes part with its stored
        // numbers.
        if (!point || (!point->HasValues() && source->GetEmptyPointMode()))
            continue;
        const double x = byNumber ? i : hasX ? point->GetValue(ZYN_CHART_VALUE_X).m_dblValue : i + 1;
        const double y = point->GetValue(ZYN_CHART_VALUE_Y).m_dblValue;
        if (std::isfinite(x) && std::isfinite(y))
            samples.push_back({x, y});
    }
    return samples;
}

namespace
{

using Number = long double; // high powers leave little of a double

// Solves the rows, each with its right side at the end. Nothing when they don't determine the unknowns.
std::vector<Number> Solve(std::vector<std::vector<Number>> rows)
{
    // Gauss-Jordan elimination: each column is cleared above and below the diagonal, so no
    // substitution backwards is needed. The rows 2 1 | 5 and 1 3 | 10 become 2 0 | 2 and 0 2.5 |
    // 7.5, which gives 1 and 3.
    const size_t count = rows.size();
    for (size_t column = 0; column < count; ++column) {
        // Dividing by the largest candidate keeps rounding errors small and avoids a zero on the
        // diagonal when another row can help.
        const auto largest = std::max_element(rows.begin() + column, rows.end(), [&](const auto& a, const auto& b) {
            return std::abs(a[column]) < std::abs(b[column]);
        });
        if (std::abs((*largest)[column]) < 1e-15L)
            return {};
        std::iter_swap(rows.begin() + column, largest);
        for (size_t row = 0; row < count; ++row) {
            if (row == column)
                continue;
            const Number factor = rows[row][column] / rows[column][column];
            // Columns further left are already 0 in the pivot row and need no work.
            for (size_t i = column; i <= count; ++i)
                rows[row][i] -= factor * rows[column][i];
        }
    }
    std::vector<Number> result;
    for (size_t row = 0; row < count; ++row)
        result.push_back(rows[row][count] / rows[row][row]);
    return result;
}

// From powers of (x - middle) / half, the lowest first, to powers of x, the highest first.
std::vector<double> Expand(const std::vector<Number>& coefficients, Number middle, Number half)
{
    // The coefficients 5 and 2 with middle 10 and half 2 mean 5 + 2 * (x - 10) / 2, which comes
    // out as 1 and -5, or x - 5. No coefficients give an empty result.
    std::vector<Number> sum(coefficients.size());
    // Horner's scheme with polynomials: times (x - middle) / half, plus the next coefficient.
    for (size_t i = coefficients.size(); i-- > 0;) {
        // Downwards, because each power needs the old number of the power below it.
        for (size_t power = sum.size(); power-- > 0;)
            sum[power] = ((power > 0 ? sum[power - 1] : 0) - sum[power] * middle) / half;
        sum[0] += coefficients[i];
    }
    return {sum.rbegin(), sum.rend()};
}

}

// Least squares by the normal equations. The fit stays without coefficients when there are fewer
// than two points, when they all share one X value, or when Solve finds no solution.
CZynChartTrendFormula::Fit CZynChartTrendFormula::FitAroundMiddle(const std::vector<Sample>& samples, int order)
{
    constexpr int HighestPower = 6;
    Fit fit;
    if (samples.size() < 2)
        return fit;
    const auto [least, most] =
        std::minmax_element(samples.begin(), samples.end(), [](const Sample& a, const Sample& b) { return a.x < b.x; });
    if (least->x == most->x)
        return fit;
    // X values from 100 to 300 get middle 200 and half 100, so they run from -1 to 1 and their
    // high powers stay within reach of the arithmetic.
    fit.middle = (least->x + most->x) / 2;
    fit.half = (most->x - least->x) / 2;

    // A polynomial needs one point more than its power, so order 5 with three points becomes 2.
    // The limits are 1 and 6.
    const int power = std::clamp(std::min(order, int(samples.size()) - 1), 1, HighestPower), count = power + 1;
    std::vector<std::vector<Number>> rows(count, std::vector<Number>(count + 1));
    for (const Sample& each : samples) {
        const Number x = (Number(each.x) - fit.middle) / fit.half;
        std::vector<Number> powers{1};
        // Row plus column goes up to twice the power, so a parabola needs the powers 0 to 4.
        while (int(powers.size()) < 2 * power + 1)
            powers.push_back(powers.back() * x);
        for (int row = 0; row < count; ++row) {
            for (int column = 0; column < count; ++column)
                rows[row][column] += powers[row + column];
            rows[row][count] += powers[row] * each.y;
        }
    }
    const std::vector<Number> solution = Solve(std::move(rows));
    // Solve gives the lowest power first, while GetPolynomialAt expects the highest first.
    fit.coefficients.assign(solution.rbegin(), solution.rend());
    fit.equation = Expand(solution, fit.middle, fit.half);

    // What arithmetic has left of a power that isn't there would only clutter the equation.
    double farthest = std::max(std::abs(least->x), std::abs(most->x)), highest = 0;
    for (const Sample& each : samples)
        highest = std::max(highest, std::abs(each.y));
    // Each term is measured where it is largest, at the X value farthest from 0, against the
    // largest Y value.
    for (int i = 0; i < int(fit.equation.size()); ++i)
        if (std::abs(fit.equation[i]) * std::pow(farthest, power - i) < 1e-12 * highest)
            fit.equation[i] = 0;
    return fit;
}

std::vector<double> CZynChartTrendFormula::FitPolynomial(const std::vector<double>& x, const std::vector<double>& y,
                                                         int order)
{
    std::vector<Sample> samples;
    // Numbers without a partner in the other array are left out.
    for (size_t i = 0; i < std::min(x.size(), y.size()); ++i)
        samples.push_back({x[i], y[i]});
    return FitAroundMiddle(samples, order).equation;
}

// Curves with logarithms are straight lines through the logarithms of the points.
void CZynChartTrendFormula::FitCurve(int order)
{
    std::vector<Sample> samples = CollectSamples();
    const BOOL logX = HasLogX(), logY = HasLogY();
    // Zero and negative numbers have no logarithm, so their points can't take part in such a fit.
    std::erase_if(samples, [&](const Sample& each) { return (logX && each.x <= 0) || (logY && each.y <= 0); });
    for (Sample& each : samples) {
        if (logX)
            each.x = std::log(each.x);
        if (logY)
            each.y = std::log(each.y);
    }
    m_fit = FitAroundMiddle(samples, order);
    // The line is ln y = b * x + ln a, with ln x for x in a power curve, and the equation wants a
    // and then b. For y = 2 e^(3 x) the line has 3 and 0.693, which become 2 and 3. Order 1
    // guarantees that both exist.
    if (logY && !m_fit.equation.empty())
        m_fit.equation = {std::exp(m_fit.equation[1]), m_fit.equation[0]};
    m_arCoefficients = m_fit.equation;
}

void CZynChartTrendFormula::CalculateLinear()
{
    // Which logarithms are taken depends on m_nTrendType and not on the method called, so the four
    // methods with order 1 share this call.
    FitCurve(1);
}

void CZynChartTrendFormula::CalculateLogarithmic()
{
    FitCurve(1);
}

void CZynChartTrendFormula::CalculateExponential()
{
    FitCurve(1);
}

void CZynChartTrendFormula::CalculatePower()
{
    FitCurve(1);
}

void CZynChartTrendFormula::CalculatePolynomial()
{
    FitCurve(m_nPolynomialOrder);
}

void CZynChartTrendFormula::CalculateCoefficients()
{
    // Other types, ZYN_TREND_NONE among them, leave the coefficients as they were.
    switch (m_nTrendType) {
    case ZYN_TREND_LINEAR: CalculateLinear(); break;
    case ZYN_TREND_EXPONENTIAL: CalculateExponential(); break;
    case ZYN_TREND_LOGARITHMIC: CalculateLogarithmic(); break;
    case ZYN_TREND_POLYNOMIAL: CalculatePolynomial(); break;
    case ZYN_TREND_POWER: CalculatePower(); break;
    }
}

// --- The curve's values

static double GetPolynomialAt(const std::vector<double>& coefficients, double x)
{
    // Horner's scheme: 2, 3 and 4 at x = 2 go through 2 and 7 to 18.
    double y = 0;
    for (double coefficient : coefficients)
        y = y * x + coefficient;
    return y;
}

CZynChartValue CZynChartTrendFormula::GetValueAt(double x)
{
    CZynChartValue value;
    // An override comes before everything else and works even without coefficients or a trend
    // type.
    if (OnCalculateValue(x, value))
        return value;
    if (m_arCoefficients.empty() || m_nTrendType < ZYN_TREND_LINEAR || m_nTrendType > ZYN_TREND_POWER)
        return {};
    // The logarithm of 0 is minus infinity, from which a power curve could still make a finite 0.
    // NAN leads to an empty value, as negative numbers do.
    if (HasLogX())
        x = x == 0 ? NAN : std::log(x);
    double y;
    // Equal numbers mean that the coefficients are still those of the fit, so the scaled form can
    // be used. Once they are changed or cleared, it no longer applies.
    if (m_arCoefficients == m_fit.equation) {
        y = GetPolynomialAt(m_fit.coefficients, (x - m_fit.middle) / m_fit.half);
        y = HasLogY() ? std::exp(y) : y;
    } else if (HasLogY()) { // the host's numbers
        // For a power curve x is already a logarithm here, so this is a * x^b. A missing second
        // coefficient counts as 0.
        y = m_arCoefficients[0] * std::exp(x * (m_arCoefficients.size() > 1 ? m_arCoefficients[1] : 0));
    } else {
        y = GetPolynomialAt(m_arCoefficients, x);
    }
    return std::isfinite(y) ? CZynChartValue(y) : CZynChartValue();
}

// --- The equation

// What follows a first term: " + 2" or " - 2", and nothing for 0.
static CString GetSummand(double value, const char16_t* format = u"%G")
{
    CString number;
    if (value == 0)
        return number;
    number.Format(format, std::abs(value));
    return (value < 0 ? u" - " : u" + ") + number;
}

// "3 x", but "x" for 1.
static CString GetProduct(double factor, const CString& variable)
{
    CString number;
    number.Format(u"%G ", factor);
    return factor == 1 ? variable : number + variable;
}

static CString FormatNumber(double value)
{
    CString text;
    text.Format(u"%G", value);
    return text;
}

static CString GetPolynomialText(const std::vector<double>& coefficients)
{
    // Terms with 0 are left out: 2, 0 and -3 give "2 x^2 - 3".
    CString text;
    const int count = int(coefficients.size());
    for (int i = 0; i < count; ++i) {
        const double value = coefficients[i];
        const int power = count - 1 - i;
        if (value == 0)
            continue;
        CString term = GetSummand(value, u"%.5G");
        // The first term needs no plus sign, so the three characters of " + " go.
        if (text.IsEmpty() && value > 0)
            term = term.Mid(3);
        if (power > 0)
            term += u" x";
        if (power > 1)
            term.AppendFormat(u"^%d", power);
        text += term;
    }
    return text;
}

CString CZynChartTrendFormula::GetEquationText()
{
    // Missing coefficients read as 0, so the texts below need no check of the size.
    const auto get = [&](size_t index) { return index < m_arCoefficients.size() ? m_arCoefficients[index] : 0.0; };
    const double a = get(0), b = get(1);
    switch (m_nTrendType) {
    case ZYN_TREND_LINEAR:
        // 0 and 4 give "y = 4", and 3 and 0 give "y = 3 x".
        if (a == 0 || b == 0)
            return u"y = " + FormatNumber(a == 0 ? b : a) + (a == 0 ? u"" : u" x");
        return u"y = " + GetProduct(a, u"x") + GetSummand(b);
    case ZYN_TREND_LOGARITHMIC:
        if (a == 0 && b != 0)
            return u"y = " + FormatNumber(b);
        return u"y = " + GetProduct(a, u"ln(x)") + GetSummand(b);
    case ZYN_TREND_EXPONENTIAL:
        return u"y = " + (b == 0 ? FormatNumber(a) : GetProduct(a, u"e^(" + FormatNumber(b) + u" x)"));
    case ZYN_TREND_POWER:
        if (b == 0)
            return u"y = " + FormatNumber(a);
        if (b == 1)
            return u"y = " + GetProduct(a, u"x");
        return u"y = " + (a == 1 ? u"x^" + FormatNumber(b) : GetProduct(a, u"(x^" + FormatNumber(b) + u")"));
    case ZYN_TREND_POLYNOMIAL: return u"y = " + GetPolynomialText(m_arCoefficients);
    }
    return {};
}

// --- The curve on the screen

// Where the curve begins and ends, and how far its points lie apart: a pixel of the axis.
BOOL CZynChartTrendFormula::GetSamplingRange(CZynChartAxis& axis, double& from, double& to, double& step) const
{
    CZynChartSeries* source = GetInputSeries(0);
    const BOOL hasRange = m_dblFrom != m_dblTo, isPlaced = axis.shownMin < axis.shownMax;
    const BOOL isPolar = axis.IsKindOf(RUNTIME_CLASS(CZynChartAxisPolarX)) && !axis.IsNumeric();
    const double size = std::abs(axis.GetAxisSize());
    // Between tick marks the view begins one major unit before the axis's least value.
    from = axis.shownMin - (axis.IsDisplayDataBetweenTickMarks() ? axis.majorUnit : 0);
    to = axis.shownMax;
    double span = isPolar ? 360 : to - from;
    // A fixed range goes before all others and isn't cut to the view.
    if (hasRange) {
        from = m_dblFrom;
        to = m_dblTo;
        span = isPolar ? span : to - from;
    } else if (source && (CountsByNumber() || !source->HasXValues())) {
        // As far as there are points, but no further than what is in view: one may look at a few out of a million.
        const double shownFrom = from, shownTo = to, first = CountsByNumber() ? 0 : 1;
        from = first;
        // Ten points counted from 1 end at 10, and from 0 at 9.
        to = source->GetDataPointCount() - 1 + first;
        if (isPlaced && !isPolar) {
            from = std::max(from, shownFrom);
            to = std::min(to, shownTo);
        }
    } else if (source && !isPlaced) {
        // An axis without a range of its own can't tell what is in view, so the X values of the
        // source do.
        from = source->GetMinValue(ZYN_CHART_VALUE_X).m_dblValue;
        to = source->GetMaxValue(ZYN_CHART_VALUE_X).m_dblValue;
        span = to - from;
    }
    // An axis of 500 pixels for a span of 100 gives steps of 0.2. Without a size the curve gets
    // ten steps.
    step = std::abs(size != 0 ? span / size : (to - from) / 10);
    // Only a fixed range may run backwards; an empty view or series yields FALSE.
    return (hasRange || from <= to) && std::isfinite(from) && std::isfinite(to) && std::isfinite(step);
}

void CZynChartTrendFormula::AddCurvePoint(double x)
{
    CZynChartValue y = GetValueAt(x);
    if (y.IsEmpty())
        return;
    // Before the animation below, so that the limits belong to the full curve and don't grow with
    // it.
    m_pSeries->UpdateMinMaxValues(y, ZYN_CHART_VALUE_Y, 0);
    if (m_pSeries->IsAnimating() && m_pSeries->GetAnimationStyle() == ZynAnimationGrow)
        y.m_dblValue *= m_pSeries->GetAnimationProgress();
    CZynChartAxis *xAxis = m_pSeries->GetRelatedAxis(0), *yAxis = m_pSeries->GetRelatedAxis(1);
    if (xAxis->IsIndexedMode()) {
        // Series take their points to whole numbers there.
        const double along = xAxis->ValueToPoint(x), across = yAxis->ValueToPoint(y.m_dblValue);
        m_arScreenPoints.Add(xAxis->IsVertical() ? CZynPoint(across, along) : CZynPoint(along, across));
        return;
    }
    CZynChartSeries* source = GetInputSeries(0);
    m_arScreenPoints.Add((source ? source : m_pSeries)->GetScreenPointForValues({y, x}, 0));
}

void CZynChartTrendFormula::Recalculate()
{
    // Cleared before any return, so that a curve that can't be drawn leaves no old points behind.
    m_arScreenPoints.RemoveAll();
    if (!m_pSeries)
        return;
    m_pSeries->ResetMinMaxValues();
    CZynChartAxis *xAxis = m_pSeries->GetRelatedAxis(0), *yAxis = m_pSeries->GetRelatedAxis(1);
    // AddCurvePoint uses both axes without checking them again.
    if (!xAxis || !yAxis)
        return;
    // Before the range is examined, so the equation is up to date even when no curve can be drawn.
    CalculateCoefficients();

    double from, to, step;
    if (!GetSamplingRange(*xAxis, from, to, step))
        return;
    // A fixed range counts in full for the X limits, even where the curve has no values.
    if (m_dblFrom != m_dblTo)
        for (double end : {m_dblFrom, m_dblTo})
            m_pSeries->UpdateMinMaxValues(end, ZYN_CHART_VALUE_X, 0);
    const BOOL isLogX = xAxis->IsLogScale() && from > 0 && from < to;
    // Two points are enough for a line, but only while neither axis bends it.
    if (m_nTrendType == ZYN_TREND_LINEAR && !yAxis->IsLogScale() && !isLogX) {
        AddCurvePoint(from);
        AddCurvePoint(to);
        return;
    }
    constexpr int MostPoints = 100000;
    // A step of 0 would not get anywhere, and a tiny one would take too many points. A range of a
    // single X value passes and gives one point.
    if (step == 0 || (to - from) / step > MostPoints || from >= to + step)
        return;
    for (int i = 0;; ++i) {
        // The pixels of a logarithmic axis stand for the same factor each, not for the same distance.
        const double next = isLogX ? from * std::pow(to / from, i * step / (to - from)) : from + i * step;
        // The last step is cut to the end, so the curve reaches it exactly and the comparison
        // below ends the loop.
        const double x = std::min(next, to);
        AddCurvePoint(x);
        if (x == to)
            break;
    }
}
