/*
 * Lays out, draws and hit-tests one side of a ternary chart, whose three axes share one triangle.
 * The range is fixed at 0 to 100, and places come from GetPlace, which turns three components into
 * a point; ticks, labels, grid lines and hit tests reach it through GetSidePoint. CalcTitleRect
 * has to measure the titles first, then CalcAxisPos can find the triangle, and a second pass of
 * CalcTitleRect places the titles around it. Each axis computes the triangle for itself from the
 * sizes of all three, so these must be known before the first one is placed.
 */
#include "charts/axes/ZynChartTernaryAxis.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "charts/ZynChartVisualObject.h"
#include "graphics/GeometryMath.h"

IMPLEMENT_DYNCREATE(CZynChartTernaryAxis, CZynChartAxis)

using std::numbers::pi;

// The three components add up to this, so two of them give the third.
static constexpr double Whole = 100;

CZynChartTernaryAxis::CZynChartTernaryAxis()
{
    unitCountLimit = 100;
    titleShown = TRUE;
    minorTicks = TickOutside;
}

CZynChartTernaryAxis::CZynChartTernaryAxis(int id, int position, CZynChartVisualObject* chart)
    : CZynChartAxis(id, position, chart)
{
    CZynChartTernaryAxis::CommonInit();
}

void CZynChartTernaryAxis::CommonInit()
{
    // The base class goes first, because the settings below replace its defaults.
    CZynChartAxis::CommonInit();
    // The angles point away from the triangle: pi is straight down from the bottom, and a third of
    // pi to either side of the top is square to a slanting side.
    switch (side) {
    case SideLeft:
        titleText = u"B Component";
        axisAngle = -pi / 3;
        break;
    case SideBottom:
        titleText = u"C Component";
        axisAngle = pi;
        break;
    case SideRight:
        titleText = u"A Component";
        axisAngle = pi / 3;
        break;
    }
    unitCountLimit = 100;
    gridToCrossingAxis = FALSE;
    titleStyle.m_textFormat.SetDrawingAngle(0);
    titleShown = majorGridShown = TRUE;
    minorTicks = TickOutside;
    minorPerMajor = 5;
    // Major places at 0, 25, 50, 75 and 100, with four minor ones between two of them.
    SetMajorUnit(25, TRUE);
    labelFormat = titlePlacement = 0;
}

void CZynChartTernaryAxis::Reset()
{
    CZynChartAxis::Reset();
    // The base class runs first here too, so that the unit of 25 is what remains.
    SetMajorUnit(25, TRUE);
}

CZynChartAxis* CZynChartTernaryAxis::GetPerpendicularAxis()
{
    if (!ownerChart)
        return nullptr;
    // The axes follow each other in a ring: B leads to C, C to A and A to B.
    switch (side) {
    case SideLeft: return ownerChart->GetChartAxis(ZynAxisTernaryC);
    case SideBottom: return ownerChart->GetChartAxis(ZynAxisTernaryA);
    case SideRight: return ownerChart->GetChartAxis(ZynAxisTernaryB);
    }
    return nullptr;
}

BOOL CZynChartTernaryAxis::CalcMinMaxValues()
{
    // The data have no say, since components are scaled to their sum before they are placed.
    rangeMin = 0;
    rangeMax = Whole;
    return TRUE;
}

void CZynChartTernaryAxis::UpdateDisplayedRange(BOOL, double)
{
    shownMin = 0;
    shownMax = Whole;
}

// --- Components and points

CZynPoint CZynChartTernaryAxis::GetPlace(const std::array<double, 3>& components) const
{
    const double sum = components[0] + components[1] + components[2];
    // Written with a negation so that a sum that is not a number ends here too, as do three zeros;
    // both give a default point.
    if (!(sum > 0))
        return {};
    const double a = components[0] / sum, c = components[2] / sum;
    // A lifts the point, and each step up also moves it half as far to the right. Components of
    // 50, 25 and 25 give a = 0.5 and c = 0.25, so the point is in the middle of the width at half
    // the height. A alone gives the peak, B alone the left corner and C alone the right one.
    return {triangle.left + (c + a / 2) * triangle.Width(), triangle.bottom - a * triangle.Height()};
}

CZynPoint CZynChartTernaryAxis::ComponentsToPoint(const CZynChartValueArray& values) const
{
    // Signs are dropped, so -20 weighs as much as 20.
    const auto get = [&](int index) { return std::abs(GetValueAt(values, index).m_dblValue); };
    return GetPlace({get(ZYN_CHART_VALUE_Y), get(ZYN_CHART_VALUE_Y1), get(ZYN_CHART_VALUE_Y2)});
}

int CZynChartTernaryAxis::GetComponent() const
{
    // The index into the array of components, in the order A, B, C, which GetSidePoint and
    // PointToValue rely on.
    return side == SideRight ? 0 : side == SideLeft ? 1 : 2;
}

CZynPoint CZynChartTernaryAxis::GetSidePoint(double value, BOOL across) const
{
    const int own = GetComponent();
    std::array<double, 3> components{};
    components[own] = value;
    // Two steps on in the ring is the other component of the own side, one step on that of the
    // opposite end. For A at 25 this gives 25, 0, 75 on the right side and 25, 75, 0 on the left
    // one. Both points have the same height, so the line between them is the grid line of 25.
    components[(own + (across ? 1 : 2)) % 3] = Whole - value;
    return GetPlace(components);
}

double CZynChartTernaryAxis::PointToValue(const CZynPoint& point, int rounding)
{
    // Until CalcAxisPos has run the triangle is empty, and the divisions below would fail.
    if (triangle.Width() == 0 || triangle.Height() == 0)
        return 0;
    // GetPlace in reverse: the height gives A, and the x less half of A gives C. Points outside
    // the triangle give values below 0 or above 100.
    const double a = (triangle.bottom - point.y) / triangle.Height();
    const double c = (point.x - triangle.left) / triangle.Width() - a / 2;
    const int own = GetComponent();
    const double value = Whole * (own == 0 ? a : own == 1 ? 1 - a - c : c);
    // Only rounding to the nearest prefers the multiple to the major unit.
    const double unit = rounding == RoundNearest && majorUnitMultiple != 0 ? majorUnitMultiple : majorUnit;
    if (rounding == RoundNone || unit == 0)
        return value;
    // The small addition keeps 75 / 25 at 3 where the division comes out just below it. With a
    // unit of 25 the value 60 has a count of 2.4, which gives 50 down, 50 to the nearest and 75
    // up.
    const double count = value / unit + 1e-9;
    return unit * std::floor(rounding == RoundDown ? count : rounding == RoundUp ? count + 1 : count + 0.5);
}

// --- Place

// All three find the same triangle: the largest for which everything around it has room.
void CZynChartTernaryAxis::CalcAxisPos(const CZynRect& area, BOOL)
{
    // Without the full set of three axes the previous triangle and line stay as they are.
    CZynChartAxis* axes[3];
    for (int i = 0; i < 3; ++i)
        if (axes[i] = ownerChart ? ownerChart->GetChartAxis(ZynAxisTernaryA + i) : nullptr; !axes[i])
            return;
    const auto& [a, b, c] = axes;
    // Ticks and labels stick out of a side in both directions, so the room is a width and a
    // height.
    const auto getRoom = [](CZynChartAxis* axis) {
        const CZynSize label = axis->HasLabels() ? axis->largestLabelSize : CZynSize();
        return CZynSize(axis->GetAxisThickness() + label.cx, axis->GetAxisThickness() + label.cy);
    };
    const CZynSize roomA = getRoom(a), roomB = getRoom(b), roomC = getRoom(c);
    const BOOL besideSides = titlePlacement == 1;
    // The labels of both slanting sides meet at the peak, so the larger of the two decides.
    double top = area.top + std::max(roomA.cy, roomB.cy), bottom = area.bottom - roomC.cy;
    double beside = std::max(roomA.cx, roomB.cx);
    // Titles beside the sides leave only that of C below the triangle; titles at the corners put B
    // and C there, next to each other.
    bottom -= besideSides ? c->titleRect.Height() : std::max(b->titleRect.Height(), c->titleRect.Height());
    if (!besideSides) {
        top += a->titleRect.Height();
        // A name centred under a lower corner reaches past it by half its width.
        beside = std::max({beside, b->titleRect.Width() / 2, c->titleRect.Width() / 2});
    }
    // The titles beside the slanting sides limit the length too: half the area's width less a
    // quarter of the length must hold title, ticks and label. With a width of 400 and 150 for
    // these the length is at most 800 - 600 = 200.
    double length = std::min(area.Width() - 2 * beside, bottom - top);
    // Beside the middle of a slanting side there is a quarter of its length.
    if (besideSides)
        length = std::min(length, 2 * area.Width() -
                                      4 * std::max(a->titleRect.Width() + roomA.cx, b->titleRect.Width() + roomB.cx));
    // At least 1, so that the triangle never becomes empty and PointToValue can divide by its
    // size.
    length = std::trunc(std::max(length, 1.0));

    // All sides are equal: a length of 200 has a height of about 173.2.
    const double height = length * std::sin(pi / 3);
    const double left = std::trunc(area.CenterPoint().x - length / 2);
    // Halves what is left over above and below. Between 10 and 210 that triangle has its base at
    // (220 + 173.2) / 2 = 196.6, cut to 196.
    const double base = std::trunc((top + bottom + height) / 2);
    triangle = {left, left + length, base - height, base};

    const CZynPoint peak(left + length / 2, triangle.top), leftCorner(left, base), rightCorner(left + length, base);
    // Each line runs the way its component grows: B from the peak to the left corner, C from there
    // to the right, and A back up to the peak.
    lineStart = side == SideLeft ? peak : side == SideBottom ? leftCorner : rightCorner;
    lineEnd = side == SideLeft ? leftCorner : side == SideBottom ? rightCorner : peak;
}

void CZynChartTernaryAxis::CalcTitleRect(CZynGraphicsManager* manager, CZynRect&, const CZynRect& outer,
                                         BOOL secondPass)
{
    if (!secondPass)
        titleRect = {};
    if (!ownerChart || !titleShown || !IsAxisVisible())
        return;
    // The first pass only measures, because the triangle depends on the size; the place follows
    // once the triangle is known.
    if (!secondPass) {
        titleRect = CZynRect(CZynPoint(), ownerChart->CalcAxisNameSize(manager, this));
        return;
    }
    const CZynSize size = titleRect.Size();
    const CZynPoint middle = (lineStart + lineEnd) / 2;
    const BOOL besideSides = titlePlacement == 1;
    const CZynChartAxis* bottomAxis = ownerChart->GetChartAxis(ZynAxisTernaryC);
    // Names below the triangle have to clear the ticks and labels of the bottom axis, also that of
    // B.
    const double below = triangle.bottom + bottomAxis->GetAxisThickness() + bottomAxis->largestLabelSize.cy;
    const double beside = GetAxisThickness() + largestLabelSize.cx;
    CZynPoint corner;
    switch (side) {
    case SideLeft:
        corner = besideSides ? CZynPoint(middle.x - beside - size.cx, middle.y - size.cy / 2)
                             : CZynPoint(triangle.left - size.cx / 2, below);
        break;
    case SideBottom: corner = {(besideSides ? middle.x : triangle.right) - size.cx / 2, below}; break;
    case SideRight:
        corner = besideSides ? CZynPoint(middle.x + beside, middle.y - size.cy / 2)
                             : CZynPoint(triangle.CenterPoint().x - size.cx / 2,
                                         triangle.top - GetAxisThickness() - largestLabelSize.cy - size.cy);
        break;
    }
    // Below a small triangle the names of the lower corners make way for each other.
    const CZynChartAxis* leftAxis = ownerChart->GetChartAxis(ZynAxisTernaryB);
    // Centred on their corners, the two names need half of each width between them, and some
    // space. Names of 80 and 60 with a padding of 6 need 70 + 6 + 4 = 80; a triangle 60 wide lacks
    // 20, so each name moves out by 10, but not past the outer area.
    const double width =
        (leftAxis->titleRect.Width() + bottomAxis->titleRect.Width()) / 2 + titleStyle.GetContentPadding().cx + 4;
    if (const double missing = width - triangle.Width(); missing > 0 && !besideSides && side != SideRight)
        corner.x = side == SideLeft ? std::max(corner.x - missing / 2, outer.left)
                                    : std::min(corner.x + missing / 2, outer.right - size.cx);
    titleRect = CZynRect(corner, size);
}

// --- Drawing

void CZynChartTernaryAxis::FormatAxisValue(double value, CString& text)
{
    text.Empty();
    if (ownerChart && ownerChart->OnGetAxisLabelText(this, value, text))
        return;
    // The value 25 reads 25/75 in format 1 and 0.25 in format 2.
    switch (labelFormat) {
    case 0: CZynChartAxis::FormatAxisValue(value, text); break;
    case 1: text.Format(u"%.3G/%.3G", value, Whole - value); break;
    case 2: text.Format(u"%.3G", value / Whole); break;
    }
}

void CZynChartTernaryAxis::OnDraw(CZynGraphicsManager* manager, const CZynRect&)
{
    // A unit of 0 or less would keep the loop below from ending.
    if (!ownerChart || !IsAxisVisible() || majorUnit <= 0)
        return;
    const int parts = minorTicks == TickNone ? 1 : std::max(minorPerMajor, 1);
    // A vector of length 1 along axisAngle. As y grows downwards, an angle of 0 gives (0, -1),
    // straight up.
    const CZynPoint outward(std::sin(axisAngle), -std::cos(axisAngle));
    // Values are multiplied rather than added up, so errors don't grow along the side, and the
    // margin keeps the last tick at 100.
    for (int i = 0; i * majorUnit / parts <= Whole + 1e-6; ++i) {
        // With major ticks turned off, their places get minor ticks instead of gaps.
        const BOOL isMajor = i % parts == 0 && majorTicks != TickNone;
        const int style = isMajor ? majorTicks : minorTicks;
        const double length = isMajor ? GetMajorTickLength() : GetMinorTickLength();
        const double value = i * majorUnit / parts;
        const CZynPoint point = GetSidePoint(value);
        if (style != TickNone)
            ownerChart->OnDrawTickMark(manager, style == TickOutside ? point : point - outward * length,
                                       style == TickInside ? point : point + outward * length, lineStyle, value,
                                       isMajor);
    }
    OnDrawAxisLine(manager);
}

void CZynChartTernaryAxis::OnDrawAxisLabels(CZynGraphicsManager* manager, const CZynRect&)
{
    labelsRect = {};
    if (!HasLabels() || majorUnit <= 0)
        return;
    const double gap = GetAxisThickness();
    const CZynSize half(largestLabelSize.cx / 2, largestLabelSize.cy / 2);
    CString text;
    for (int i = 0; i * majorUnit <= Whole + 1e-6; ++i) {
        FormatAxisValue(i * majorUnit, text);
        const CZynPoint point = GetSidePoint(i * majorUnit);
        // The centre moves out by half the label plus the gap, by its width sideways and its
        // height upright, so the label keeps clear of the tick marks.
        const CZynPoint middle(point.x + std::sin(axisAngle) * (half.cx + gap),
                               point.y - std::cos(axisAngle) * (half.cy + gap));
        const CZynRect label(middle.x - half.cx, middle.x + half.cx, middle.y - half.cy, middle.y + half.cy);
        // labelsRect holds the labels before this one when it is passed on; this one joins it
        // afterwards.
        ownerChart->OnDrawAxisLabel(manager, i * majorUnit, text, this, label, labelsRect);
        labelsRect.UnionRect(labelsRect, label);
    }
}

// --- Grid

std::vector<double> CZynChartTernaryAxis::GetGridValues(BOOL major) const
{
    std::vector<double> values;
    if (majorUnit <= 0 || !(major ? majorGridShown : minorGridShown))
        return values;
    const int parts = major ? 1 : std::max(minorPerMajor, 1);
    // Minor values leave out the major places, unless no major lines are drawn there. With 25 and
    // five parts they are 5, 10, 15, 20, 30 and so on.
    for (int i = 0; i * majorUnit / parts <= Whole + 1e-6; ++i)
        if (major || i % parts != 0 || !majorGridShown)
            values.push_back(i * majorUnit / parts);
    return values;
}

void CZynChartTernaryAxis::OnDrawGridLine(CZynGraphicsManager* manager, double value, BOOL major)
{
    ownerChart->OnDrawGridLine(manager, GetSidePoint(value), GetSidePoint(value, TRUE), this, value,
                               major ? majorGridStyle : minorGridStyle, major);
}

void CZynChartTernaryAxis::OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect&)
{
    if (IsAxisVisible())
        for (double value : GetGridValues(TRUE))
            OnDrawGridLine(manager, value, TRUE);
}

void CZynChartTernaryAxis::OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect&)
{
    if (IsAxisVisible())
        for (double value : GetGridValues(FALSE))
            OnDrawGridLine(manager, value, FALSE);
}

BOOL CZynChartTernaryAxis::HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit)
{
    if (!IsAxisVisible())
        return FALSE;
    // Major lines are tried first, so they win where a minor one is within the margin too.
    for (BOOL major : {TRUE, FALSE})
        for (double value : GetGridValues(major))
            if (IsPointNearSegment(GetSidePoint(value), GetSidePoint(value, TRUE), point, GridHitMargin) ==
                ZynSegmentHit)
                return ReportHit(hit, ZynChartHitGridLine, major);
    return FALSE;
}
