/*
 * Lays values around a circle, either as angles in degrees or as names spread evenly over a full
 * turn. The centre and radius come from the radius axis of the same chart, and a radius of 0 makes
 * the drawing methods stop early. Drawing, labels and grid hit tests turn an index or value into
 * an angle and then into a screen point through one shared conversion, so start direction and
 * reversal act alike on them. CalcDisplayRange settles units and range beforehand. Measuring a
 * label changes the shared label format, which the callers save and put back.
 */
#include "charts/axes/ZynChartAxisPolarX.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisPolarY.h"
#include "graphics/GeometryMath.h"

IMPLEMENT_DYNCREATE(CZynChartAxisPolarX, CZynChartAxisX)

using std::numbers::pi;

// Degrees between spokes unless a unit is fixed, which makes 24 spokes.
static constexpr double DefaultUnit = 15;

static double ToRadians(double degrees)
{
    return degrees * pi / 180;
}

// Doesn't run this class's CommonInit; whoever creates the axis dynamically has to call it, as
// CZynChartAxis::Split does.
CZynChartAxisPolarX::CZynChartAxisPolarX() = default;

CZynChartAxisPolarX::CZynChartAxisPolarX(int id, int position, CZynChartVisualObject* chart)
    : CZynChartAxisX(id, position, chart)
{
    CZynChartAxisPolarX::CommonInit();
}

void CZynChartAxisPolarX::CommonInit()
{
    // Must come first, since the lines below replace defaults of the base class.
    CZynChartAxisX::CommonInit();
    minorPerMajor = 5;
    majorUnit = DefaultUnit;
    minorUnit = majorUnit / minorPerMajor;
    shownMin = 0;
    shownMax = 360;
    labelsFollowCircle = circleAsGridLine = FALSE;
    startDirection = FromTop;
}

CZynChartAxis* CZynChartAxisPolarX::GetPerpendicularAxis()
{
    return GetRadiusAxis();
}

// Looked up anew on each call and null without a chart or a polar radius axis, so callers have to
// test it.
CZynChartAxisPolarY* CZynChartAxisPolarX::GetRadiusAxis() const
{
    return ownerChart ? DYNAMIC_DOWNCAST(CZynChartAxisPolarY, ownerChart->GetChartAxis(ZynAxisPolarY)) : nullptr;
}

// False means the rim is a polygon with corners on the spokes, or that there is no radius axis.
BOOL CZynChartAxisPolarX::HasCircle() const
{
    const CZynChartAxisPolarY* radii = GetRadiusAxis();
    return radii && radii->isCircular;
}

// --- Angles

// How far the axis' first angle lies from the top, clockwise.
static double GetStartAngle(int startDirection)
{
    switch (startDirection) {
    case CZynChartAxisPolarX::FromRight: return pi / 2;
    case CZynChartAxisPolarX::FromLeft: return -pi / 2;
    case CZynChartAxisPolarX::FromBottom: return pi;
    }
    // The top is the zero direction, and values not listed above fall back to it.
    return 0;
}

// Takes radians, with 0 at the start direction and growing clockwise. Around a centre of (200,
// 200) with radius 100, a quarter turn from the top gives (300, 200). Two radii let labels follow
// an ellipse.
CZynPoint CZynChartAxisPolarX::CalcPointOnCircle(const CZynPoint& center, double radiusX, double radiusY,
                                                 double angle) const
{
    // Reversal negates the angle before the start is added, so the first spoke stays where it is.
    const double turned = (isReversed ? -angle : angle) + GetStartAngle(startDirection);
    return {center.x + std::sin(turned) * radiusX, center.y - std::cos(turned) * radiusY, center.z};
}

// The inverse of CalcPointOnCircle. Angles are returned unrounded; for names the result is an
// index counted from 0.
double CZynChartAxisPolarX::PointToValue(const CZynPoint& point, int rounding)
{
    CZynPoint center;
    GetPolarCenter(center);
    // Passing x before the upward y makes the angle count clockwise from the top instead of
    // counterclockwise from the right.
    double angle = std::atan2(point.x - center.x, center.y - point.y) - GetStartAngle(startDirection);
    angle = NormalizeAngleRad(isReversed ? -angle : angle) * 180 / pi;
    if (IsNumeric())
        return angle;
    const double place = largestPointCount * angle / 360;
    // Just before the full turn the nearest name is the first again: of 12 names, 350 degrees is
    // place 11.67, which rounds to 12 and wraps to 0. Truncated, it stays 11. The lower bound of 1
    // keeps the divisor from being zero.
    return rounding == RoundNearest ? std::fmod(std::round(place), std::max(largestPointCount, 1)) : std::trunc(place);
}

double CZynChartAxisPolarX::GetAngleOfIndex(int index) const
{
    if (numericValues)
        return index * majorUnit;
    // Eight names stand 45 degrees apart.
    return largestPointCount > 0 ? index * 360.0 / largestPointCount : 0;
}

// Returns the radius and sets the centre. Without a radius axis it returns 0 and leaves the centre
// as it was.
double CZynChartAxisPolarX::GetPolarCenter(CZynPoint& center) const
{
    CZynChartAxisPolarY* radii = GetRadiusAxis();
    if (!radii)
        return 0;
    // A reversed radius axis has its start at the rim, so the centre is at its end.
    center = radii->isReversed ? radii->lineEnd : radii->lineStart;
    return std::abs(radii->GetAxisSize());
}

double CZynChartAxisPolarX::GetCircumference()
{
    CZynPoint center;
    return 2 * pi * GetPolarCenter(center);
}

// Texts turn the other way, from the right.
double CZynChartAxisPolarX::GetDrawingAngle(double value)
{
    // Counted counterclockwise from the right in degrees, so a label at the top gets 90 and one at
    // the right 0, each pointing outwards.
    const double angle = isReversed ? 360 - value : value;
    switch (startDirection) {
    case FromRight: return -angle;
    case FromLeft: return 180 - angle;
    case FromBottom: return -90 - angle;
    }
    return 90 - angle;
}

// --- Range

void CZynChartAxisPolarX::CalcDisplayRange(CZynGraphicsManager*, int)
{
    // Comes before the unit and range, which both depend on whether values are angles or names.
    UpdateValueMode();
    if (!IsNumeric())
        majorUnit = 1;
    else if (!majorUnitFixed || majorUnit <= 0)
        majorUnit = DefaultUnit;
    minorUnit = majorUnit / std::max(minorPerMajor, 1);
    UpdateDisplayedRange(FALSE, 0);
}

// Ignores its arguments, as the axis always covers the full turn. Five names give 0 to 4, and no
// names give 0 instead of -1.
void CZynChartAxisPolarX::UpdateDisplayedRange(BOOL, double)
{
    shownMin = 0;
    shownMax = IsNumeric() ? 360 : std::max(largestPointCount - 1, 0);
}

// Has no effect on names, whose unit is 1. An unfixed unit goes back to the default whatever was
// passed.
void CZynChartAxisPolarX::SetMajorUnit(double unit, BOOL fixed)
{
    UpdateValueMode();
    if (!IsNumeric())
        return;
    majorUnit = fixed ? std::clamp(unit, 1.0, 360.0) : DefaultUnit;
    minorUnit = majorUnit / std::max(minorPerMajor, 1);
    majorUnitFixed = fixed;
}

BOOL CZynChartAxisPolarX::IsDisplayDataBetweenTickMarks()
{
    return !IsNumeric();
}

CZynRect CZynChartAxisPolarX::GetAxisPlotRect()
{
    CZynChartAxisPolarY* radii = GetRadiusAxis();
    // Without a radius axis the whole plot area stands in.
    return radii ? radii->GetAxisPlotRect() : ownerChart ? ownerChart->m_rectPlotArea : CZynRect();
}

// Adds just one rectangle, without the base class's search for crossing axes.
CZynRect CZynChartAxisPolarX::CollectPlotRects(CArray<CZynRect, const CZynRect&>& rects)
{
    const CZynRect rect = GetAxisPlotRect();
    rects.Add(rect);
    return rect;
}

// --- Spokes

int CZynChartAxisPolarX::GetSpokeCount() const
{
    if (!numericValues)
        return largestPointCount;
    // A unit of 50 gives 8 spokes, the last at 350. The small deduction keeps a rounding error in
    // the quotient from adding a spoke at 360, on top of the first.
    return majorUnit > 0 ? ClampToInt(std::ceil(360 / majorUnit - 1e-6)) : 0;
}

CZynPolygon CZynChartAxisPolarX::GetSpokeEnds(double radius) const
{
    CZynPoint center;
    GetPolarCenter(center);
    CZynPolygon ends;
    for (int i = 0, count = GetSpokeCount(); i < count; ++i)
        ends.Add(CalcPointOnCircle(center, radius, radius, ToRadians(GetAngleOfIndex(i))));
    return ends;
}

// The one source of angles for grid lines, tick marks and hit tests, so that these agree. Names
// have no minor lines.
std::vector<double> CZynChartAxisPolarX::GetLineAngles(BOOL major)
{
    std::vector<double> angles;
    if (!ownerChart || !IsAxisVisible() || (!major && !IsNumeric()))
        return angles;
    // Spokes closer than two pixels at the rim can't be told apart.
    const int count = GetSpokeCount(), step = 1 + ClampToInt(2 * count / std::max(GetCircumference(), 1.0));
    const int parts = std::max(minorPerMajor, 1);
    // With 360 spokes on a rim of 360 pixels the step is 3, so every third one is kept.
    for (int i = 0; i < count; i += step) {
        const double angle = GetAngleOfIndex(i);
        if (major)
            angles.push_back(angle);
        // A unit of 50 in 5 parts puts lines at 10, 20, 30 and 40 after a spoke. After the last
        // one at 350 nothing is added, as 360 is the first spoke again.
        for (int part = 1; !major && part < parts; ++part)
            if (const double between = angle + part * majorUnit / parts; between < 360)
                angles.push_back(between);
    }
    return angles;
}

void CZynChartAxisPolarX::DrawSpokes(CZynGraphicsManager* manager, BOOL major)
{
    CZynPoint center;
    const double radius = GetPolarCenter(center);
    // A radius other than 0 also proves that there is a chart, which is used below without a test.
    if (radius == 0 || !(major ? majorGridShown : minorGridShown))
        return;
    for (double angle : GetLineAngles(major))
        ownerChart->OnDrawGridLine(manager, center, CalcPointOnCircle(center, radius, radius, ToRadians(angle)), this,
                                   angle, major ? majorGridStyle : minorGridStyle, major);
}

void CZynChartAxisPolarX::OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect&)
{
    DrawSpokes(manager, TRUE);
}

void CZynChartAxisPolarX::OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect&)
{
    DrawSpokes(manager, FALSE);
}

// Fills every bandStep-th sector between neighbouring spokes, starting with firstBand.
void CZynChartAxisPolarX::OnFillInterlace(CZynGraphicsManager* manager, const CZynRect&)
{
    CZynPoint center;
    const double radius = GetPolarCenter(center);
    const int count = GetSpokeCount();
    // A single spoke would make a sector start and end at the same point.
    if (radius == 0 || count < 2 || !IsAxisVisible() || !bandsShown || !majorGridShown)
        return;
    // The step is at least 1, or the loop wouldn't end.
    for (int i = std::max(firstBand, 0); i < count; i += std::max(bandStep, 1)) {
        // The last sector may be narrower: with a unit of 50 it ends at 360, not 400.
        const double start = GetAngleOfIndex(i), finish = std::min(GetAngleOfIndex(i + 1), 360.0);
        const CZynPoint end = CalcPointOnCircle(center, radius, radius, ToRadians(finish));
        CZynComplexGeometry sector(center);
        sector.AddLine(CalcPointOnCircle(center, radius, radius, ToRadians(start)));
        // The arc runs with the values, so its direction turns on a reversed axis. A sector wider
        // than half a turn, as with a unit of 200, must ask for the larger of the two possible
        // arcs.
        if (HasCircle())
            sector.AddArc(end, {radius, radius}, !isReversed, finish - start > 180);
        else
            sector.AddLine(end);
        ownerChart->OnFillAxisInterlace(manager, sector, GetBandFill(manager));
    }
}

// --- The circle

void CZynChartAxisPolarX::OnDraw(CZynGraphicsManager* manager, const CZynRect&)
{
    CZynPoint center;
    const double radius = GetPolarCenter(center);
    // A polygonal rim is not drawn here.
    if (radius == 0 || !IsAxisVisible() || !HasCircle())
        return;
    const CZynChartTheme& theme = ownerChart->m_theme;
    // A copy, so filling in a theme brush doesn't change the stored style.
    CZynChartLineFormat format = circleAsGridLine ? majorGridStyle : lineStyle;
    if (format.m_brLine.IsFullyEmpty())
        format.m_brLine = theme.GetBrush(circleAsGridLine ? ZynBrushMajorGrid : ZynBrushAxisLine);

    const auto drawTick = [&](double angle, BOOL major) {
        const int style = major ? majorTicks : minorTicks;
        const double length = major ? GetMajorTickLength() : GetMinorTickLength();
        // Lengths are measured along the radius: outside ticks begin at the rim, inside ones end
        // there, and the remaining style extends to both sides.
        const double from = style == TickOutside ? radius : radius - length;
        const double to = style == TickInside ? radius : radius + length;
        if (style != TickNone)
            ownerChart->OnDrawTickMark(manager, CalcPointOnCircle(center, from, from, ToRadians(angle)),
                                       CalcPointOnCircle(center, to, to, ToRadians(angle)), format, angle, major);
    };
    // Names get no tick marks. The angles don't depend on whether the grid lines are shown.
    if (IsNumeric())
        for (BOOL major : {TRUE, FALSE})
            for (double angle : GetLineAngles(major))
                drawTick(angle, major);
    manager->DrawEllipse({center, radius, radius}, format.m_brLine, format.GetScaledWidth(), &format.m_strokeStyle);
}

// --- Labels

// Leaves the label's format turned and wrapped as the label is.
CZynSize CZynChartAxisPolarX::MeasureLabel(CZynGraphicsManager* manager, int index, double& value, CString& text)
{
    const double angle = GetAngleOfIndex(index);
    if (labelsFollowCircle) {
        const double turned = GetDrawingAngle(angle);
        // Text pointing to the left would stand on its head, so it is turned by half a circle: 270
        // degrees from the top gives -180 and then 0. The small margin keeps vertical text from
        // flipping through rounding.
        const BOOL isUpsideDown = std::cos(ToRadians(turned)) < -1e-6;
        labelStyle.m_textFormat.SetDrawingAngle(isUpsideDown ? turned + 180 : turned);
    }
    // Names are numbered from 1, unlike their index.
    value = IsNumeric() ? angle : index + 1;
    FormatAxisValue(value, text);
    const CZynSize size = ownerChart->GetAxisLabelSize(manager, this, value, text, labelStyle.m_textFormat);
    // A long name takes more lines, so that the circle keeps its room; its words stay whole.
    double widest = ownerChart->m_rectPlotArea.Width() / 4;
    // Text stays as measured if it is rotated, already wraps, has no space to break at or is
    // within a quarter of the plot width.
    if (HasRotatedLabels() || labelStyle.m_textFormat.IsWordWrap() || text.Find(u' ') < 0 || size.cx <= widest)
        return size;
    // The wrapping width grows to the longest word, with one pixel to spare.
    int start = 0;
    for (CString word = text.Tokenize(u" ", start); !word.IsEmpty(); word = text.Tokenize(u" ", start))
        widest = std::max(widest, ownerChart->OnGetTextSize(manager, word, labelStyle.m_textFormat).cx + 1);
    labelStyle.m_textFormat.SetWordWrap(TRUE);
    return ownerChart->OnGetTextSize(manager, text, labelStyle.m_textFormat, widest);
}

// Measures each spoke's label and keeps the largest width and height separately, which may come
// from different labels. A fixed size, a sample text or a size from the chart goes to the base
// class instead.
void CZynChartAxisPolarX::CalcMaxLabelSize(CZynGraphicsManager* manager)
{
    CZynSize largest;
    if (!manager || !HasLabels() || fixedLabelSize != CZynSize() || !labelSizeSample.IsEmpty() ||
        ownerChart->OnCalcAxisLabelsMaxSize(this, largest)) {
        CZynChartAxis::CalcMaxLabelSize(manager);
        return;
    }
    const double angle = labelStyle.m_textFormat.GetDrawingAngle();
    double value = 0;
    CString text;
    const BOOL isWrapped = labelStyle.m_textFormat.IsWordWrap();
    for (int i = 0, count = GetSpokeCount(); i < count; ++i) {
        const CZynSize size = MeasureLabel(manager, i, value, text);
        largest = {std::max(largest.cx, size.cx), std::max(largest.cy, size.cy)};
        // Without this reset, one wrapped name would make the next ones skip their own width test.
        labelStyle.m_textFormat.SetWordWrap(isWrapped);
    }
    labelStyle.m_textFormat.SetDrawingAngle(angle);
    const CZynSize padding = labelStyle.GetContentPadding();
    largestLabelSize = {largest.cx + 2 * padding.cx, largest.cy + 2 * padding.cy};
}

void CZynChartAxisPolarX::OnDrawAxisLabels(CZynGraphicsManager* manager, const CZynRect&)
{
    CZynPoint center;
    const double radius = GetPolarCenter(center);
    if (radius == 0 || !HasLabels())
        return;
    const double gap = GetAxisThickness(), fixedAngle = labelStyle.m_textFormat.GetDrawingAngle();
    const BOOL isWrapped = labelStyle.m_textFormat.IsWordWrap();
    const CZynSize fixedPadding = labelStyle.m_szContentPadding;
    // Labels turned along the spokes do without padding; the stored value is put back at the end.
    if (labelsFollowCircle)
        labelStyle.m_szContentPadding = {};
    const CZynSize padding = labelStyle.GetContentPadding();
    const int count = GetSpokeCount();
    double value = 0;
    CString text;
    // Also leaves value, text and format set for this label. The centre moves out by half the
    // label's width sideways and half its height upwards: with radius 100, gap 5 and a label of 40
    // by 10 without padding, it lies 125 to the right or 110 above, so the near edge is at 105 in
    // both cases.
    const auto findPlace = [&](int index) {
        labelStyle.m_textFormat.SetWordWrap(isWrapped);
        const CZynSize size = MeasureLabel(manager, index, value, text);
        const double halfWidth = size.cx / 2 + padding.cx, halfHeight = size.cy / 2;
        const CZynPoint middle =
            CalcPointOnCircle(center, radius + gap + halfWidth, radius + gap + halfHeight + padding.cy,
                              ToRadians(GetAngleOfIndex(index)));
        return CZynRect(middle.x - halfWidth, middle.x + halfWidth, middle.y - halfHeight, middle.y + halfHeight);
    };
    // Where there is no room for all, angles stay evenly spaced; of names only those go that don't fit.
    int step = 1;
    if (labelThinning && IsNumeric()) {
        std::vector<CZynRect> places;
        for (int i = 0; i < count; ++i)
            places.push_back(findPlace(i));
        const auto isCrowded = [&] {
            // The remainder brings the last label round to the first, its neighbour across the
            // start.
            for (int i = 0; i < count; i += step)
                if (CZynRect().IntersectRect(places[i], places[(i + step) % count]))
                    return true;
            return false;
        };
        // Only divisors of the count keep the spacing even across the start: 24 labels can go in
        // steps of 2, 3, 4, 6, 8 or 12.
        while (step < count && (count % step != 0 || isCrowded()))
            ++step;
        // No even step worked, so all are tried and the loop below drops those that overlap.
        if (step == count) // seven can't be halved
            step = 1;
    }
    CZynRect first, last;
    for (int i = 0; i < count; i += step) {
        // Measured again even after the thinning above, because that left the text and format of
        // the last label behind.
        const CZynRect label = findPlace(i);
        // Compares with the label drawn before and with the first, which the last ones meet again
        // at the end of the turn.
        const BOOL isCrowded =
            labelThinning && (CZynRect().IntersectRect(label, first) || CZynRect().IntersectRect(label, last));
        if (!isCrowded) {
            ownerChart->OnDrawAxisLabel(manager, value, text, this, label, labelsRect);
            last = label;
            if (first.IsRectEmpty())
                first = label;
        }
    }
    // Undoes what MeasureLabel changed, so the next drawing starts from the configured format.
    labelStyle.m_textFormat.SetWordWrap(isWrapped);
    labelStyle.m_textFormat.SetDrawingAngle(fixedAngle);
    labelStyle.m_szContentPadding = fixedPadding;
}

// --- Hit test

BOOL CZynChartAxisPolarX::HitTestAxisLine(const CZynPoint& point, double tolerance)
{
    CZynPoint center;
    const double radius = GetPolarCenter(center);
    // Tests the distance from the rim, so the tolerance counts inwards as well as outwards.
    return std::abs(std::hypot(point.x - center.x, point.y - center.y) - radius) <= tolerance;
}

// Accepts a ring around the rim as wide as the widest label, not the single label boxes, so gaps
// between labels hit as well.
BOOL CZynChartAxisPolarX::HitTestAxisLabels(const CZynPoint& point)
{
    CZynPoint center;
    const double radius = GetPolarCenter(center);
    const double outside = std::hypot(point.x - center.x, point.y - center.y) - radius;
    return HasLabels() && outside >= 0 && outside <= GetAxisThickness() + largestLabelSize.cx;
}

BOOL CZynChartAxisPolarX::HitTest(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask)
{
    // With a polygonal rim the axis can't be hit here, just as OnDraw leaves it out.
    if (!(mask & ZynChartHitAxis) || !IsAxisVisible() || !HasCircle())
        return FALSE;
    return (HitTestAxisLabels(point) || HitTestAxisLine(point, 4) || HitTestAxisShape(point)) &&
           ReportHit(hit, ZynChartHitAxis);
}

BOOL CZynChartAxisPolarX::HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit)
{
    CZynPoint center;
    const double radius = GetPolarCenter(center);
    if (!HasCircle())
        return FALSE;
    // Major lines come first, so they win where a minor line is equally near. Hidden lines can't
    // be hit.
    for (BOOL major : {TRUE, FALSE}) {
        if (!(major ? majorGridShown : minorGridShown))
            continue;
        for (double angle : GetLineAngles(major))
            if (IsPointNearSegment(center, CalcPointOnCircle(center, radius, radius, ToRadians(angle)), point,
                                   GridHitMargin) == ZynSegmentHit)
                return ReportHit(hit, ZynChartHitGridLine, major);
    }
    return FALSE;
}
