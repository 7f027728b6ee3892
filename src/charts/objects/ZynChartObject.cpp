/*
 * Places, draws and hit-tests the objects that lie over a chart: boxes with text, lines, callouts
 * and marks beside an axis. OnCalcScreenPoints turns the coordinates into m_rectScreen as the
 * coordinate mode asks, and drawing and hit testing work from that rectangle, so it has to run
 * first, and again when a coordinate, the text or an axis changes. An object without a place keeps
 * a zero rectangle, which the drawing code skips. The corners aren't sorted, because a line needs
 * its direction; code that needs a proper box normalizes a copy.
 */
#include "charts/objects/ZynChartObject.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartSeries.h"
#include "drawing/ReadableColor.h"
#include "graphics/GeometryMath.h"

IMPLEMENT_DYNCREATE(CZynChartObject, CObject)
IMPLEMENT_DYNCREATE(CZynChartLineObject, CZynChartObject)
IMPLEMENT_DYNCREATE(CZynChartRangeObject, CZynChartObject)
IMPLEMENT_DYNCREATE(CZynChartTextObject, CZynChartObject)
IMPLEMENT_DYNCREATE(CZynChartAxisMarkObject, CZynChartObject)

CZynChartObject::CZynChartObject() = default;

CZynChartObject::~CZynChartObject() = default;

// The comparison is exact, so only the sentinel itself means unset. A NaN counts as set, as it
// differs from everything; OnCalcScreenPoints sorts it out at its end.
static BOOL IsSet(double coordinate)
{
    return coordinate != ZynUnset;
}

// For coordinates that are optional extras, such as the angle and distance of a callout, where
// leaving them out means no shift.
static double GetOrZero(double coordinate)
{
    return IsSet(coordinate) ? coordinate : 0;
}

BOOL CZynChartObject::HasCoordinates() const
{
    return IsSet(m_coordinates.left) || IsSet(m_coordinates.right) || IsSet(m_coordinates.top) ||
           IsSet(m_coordinates.bottom);
}

void CZynChartObject::SetScaleRatio(const CZynSize& ratio, BOOL redraw)
{
    // Only the format is scaled here. The coordinates stay as they were given, and
    // OnCalcScreenPoints multiplies them by the ratio of the chart, so scaling them here too would
    // count it twice.
    m_format.SetScaleRatio(ratio);
    if (m_pChart && redraw)
        m_pChart->SetDirty(TRUE, TRUE);
}

void CZynChartObject::SetThumbnailMode(BOOL on, double fontScale)
{
    m_bThumbnail = on;
    m_format.SetThumbnailMode(on, fontScale);
}

// --- Mouse

BOOL CZynChartObject::HitTest(const CZynPoint& point)
{
    // The corners may be stored right to left or bottom to top, and a point test on such a
    // rectangle would miss. The copy keeps m_rectScreen itself as it is.
    CZynRect rect = m_rectScreen;
    rect.NormalizeRect();
    return rect.PtInRect(point);
}

BOOL CZynChartObject::GetToolTip(const CZynPoint&, CString& text, CString& description)
{
    // A description alone isn't enough for a tooltip, and on FALSE both strings are left
    // untouched.
    if (m_strToolTip.IsEmpty())
        return FALSE;
    text = m_strToolTip;
    description = m_strDescription;
    return TRUE;
}

// --- Place

namespace
{

// Two opposite corners; what isn't known yet is unset.
struct Corners {
    double x1 = ZynUnset, x2 = ZynUnset, y1 = ZynUnset, y2 = ZynUnset;

    // Around the centre 100, 50 a size of 40 by 20 gives x from 80 to 120 and y from 40 to 60. A
    // size of zero puts both corners on the centre.
    void PlaceAround(const CZynPoint& center, const CZynSize& size)
    {
        x1 = center.x - size.cx / 2;
        x2 = center.x + size.cx / 2;
        y1 = center.y - size.cy / 2;
        y2 = center.y + size.cy / 2;
    }
};

// The axes by their direction on the screen: bars that lie have their categories along the vertical one.
struct ScreenAxes {
    // Both axes of the object must be there already, for the X axis is asked for its direction
    // without a test. OnCalcScreenPoints sees to that.
    explicit ScreenAxes(const CZynChartObject& object)
        : isTurned(object.m_pXAxis->IsVertical()), horizontal(isTurned ? object.m_pYAxis : object.m_pXAxis),
          vertical(isTurned ? object.m_pXAxis : object.m_pYAxis)
    {
    }

    // Has to stay the first member: members are initialized in the order of their declaration, and
    // both pointers are chosen by it.
    BOOL isTurned;
    CZynChartAxis* horizontal;
    CZynChartAxis* vertical;
};

double GetEndPoint(CZynChartAxis& axis, BOOL high)
{
    // In interval mode the end is read back from the line of the axis, otherwise it is the end of
    // the shown range. Both then go through ValueToPoint, as the object's own values do.
    const double end = axis.intervalMode ? axis.PointToValue(high ? axis.lineEnd : axis.lineStart)
                       : high            ? axis.shownMax
                                         : axis.shownMin;
    return axis.ValueToPoint(end, TRUE, TRUE);
}

// Text says how large the object is, but not where it lies: without text, or without any value in a direction, it
// reaches to the ends of the axis.
Corners PlaceByValues(const CZynChartObject& object, const CZynSize& text)
{
    const CZynRect& at = object.m_coordinates;
    const ScreenAxes axes(object);
    Corners values{at.left, at.right, at.top, at.bottom};
    // In a turned chart left and right run along the vertical axis, top and bottom along the
    // horizontal one. Left 2, right 4, top 90 and bottom 10 become x from 10 to 90 and y from 4 to
    // 2, so that low values still come first in x and high ones first in y.
    if (axes.isTurned)
        values = {at.bottom, at.top, at.right, at.left};
    // From a single value on, ranges go on to the same side, whichever way the axis runs.
    if (axes.horizontal->isReversed && !axes.horizontal->IsVertical() && IsSet(values.x1) != IsSet(values.x2))
        std::swap(values.x1, values.x2);
    // Take a vertical axis from 0 to 10, no text and only top set, to 8. Normally the box runs
    // from 8 to the low end, downwards. Reversed, the swap pairs 8 with the high end, which then
    // lies at the bottom, so the box runs downwards again.
    if (axes.vertical->isReversed && axes.vertical->IsVertical() && IsSet(values.y1) != IsSet(values.y2))
        std::swap(values.y1, values.y2);

    const auto toPoint = [](CZynChartAxis& axis, double value, BOOL high, BOOL toEnd) {
        if (IsSet(value))
            return axis.ValueToPoint(value, FALSE, TRUE);
        return toEnd ? GetEndPoint(axis, high) : ZynUnset;
    };
    // Each direction decides for itself. With a text 80 wide and only left set, x2 stays unset
    // here, and OnCalcScreenPoints later makes it x1 + 80.
    const BOOL toEndsX = text.cx == 0 || (!IsSet(values.x1) && !IsSet(values.x2));
    const BOOL toEndsY = text.cy == 0 || (!IsSet(values.y1) && !IsSet(values.y2));
    // The flags for y are the other way round than for x: y grows downwards on the screen, so the
    // upper corner y1 belongs to the high end of the axis.
    return {toPoint(*axes.horizontal, values.x1, FALSE, toEndsX), toPoint(*axes.horizontal, values.x2, TRUE, toEndsX),
            toPoint(*axes.vertical, values.y1, TRUE, toEndsY), toPoint(*axes.vertical, values.y2, FALSE, toEndsY)};
}

// What would be cut off at the edge moves in.
void MoveInside(CZynPoint& center, const CZynSize& text, const CZynRect& area)
{
    // A text that doesn't fit in one direction isn't moved in either. The test also keeps the
    // limits below in order, which std::clamp requires. In an area from 0 to 200, a text 60 wide
    // centred at 190 moves to 170.
    if (text.cx >= area.Width() || text.cy >= area.Height())
        return;
    center.x = std::clamp(center.x, area.left + text.cx / 2, area.right - text.cx / 2);
    center.y = std::clamp(center.y, area.top + text.cy / 2, area.bottom - text.cy / 2);
}

// Left and top are the values pointed at, and both are needed; right is the distance of the text
// from that point and bottom its angle in degrees. The anchor is stored in the object as well,
// since drawing needs it for the connecting line.
Corners PlaceCallout(CZynChartObject& object, const CZynSize& text, const CZynSize& ratio)
{
    const CZynRect& at = object.m_coordinates;
    if (!IsSet(at.left) || !IsSet(at.top))
        return {};
    const ScreenAxes axes(object);
    object.m_ptAnchor = {axes.horizontal->ValueToPoint(axes.isTurned ? at.top : at.left, FALSE, TRUE),
                         axes.vertical->ValueToPoint(axes.isTurned ? at.left : at.top, FALSE, TRUE)};
    constexpr double Degree = 0.017453292519943295;
    const double angle = GetOrZero(at.bottom) * Degree, distance = GetOrZero(at.right);
    CZynPoint center = object.m_ptAnchor;
    // The angle runs clockwise from straight up: 0 puts the text above the anchor, and 90 with a
    // distance of 50 puts it 50 to the right, before scaling. The cosine is subtracted because y
    // grows downwards.
    center.x += std::sin(angle) * distance * ratio.cx;
    center.y -= std::cos(angle) * distance * ratio.cy;

    // A callout whose anchor has left the area goes with it. Moved in regardless, its text would
    // stick to the edge and point at nothing.
    if (object.m_rectReference.PtInRect(object.m_ptAnchor)) // it can be seen
        MoveInside(center, text, object.m_rectReference);
    Corners corners;
    corners.PlaceAround(center, text);
    return corners;
}

// Left is a value on the X axis or top one on the Y axis; if both are set, left wins. Right shifts
// the mark along the axis, and bottom is its distance from the axis.
Corners PlaceAxisMark(const CZynChartObject& object, const CZynSize& text, const CZynSize& ratio)
{
    const CZynRect& at = object.m_coordinates;
    if (!IsSet(at.left) && !IsSet(at.top))
        return {};
    CZynChartAxis& axis = IsSet(at.left) ? *object.m_pXAxis : *object.m_pYAxis;
    const double point = axis.ValueToPoint(IsSet(at.left) ? at.left : at.top, FALSE, TRUE);
    const double offset = GetOrZero(at.right) * ratio.cx, distance = GetOrZero(at.bottom) * ratio.cy;
    const CZynRect bounds = axis.GetBounds(FALSE, FALSE, TRUE);
    // Beside a reversed axis, or at its other end, this one stands at the edge that isn't its own.
    const CZynRect area = axis.GetAxisPlotRect();
    // How far the axis line is from the left or bottom edge of its plot, and below from the right
    // or top one. In a plot from 50 to 450, a vertical axis at 450 gives 400 and 0, so it stands
    // at the other edge. At 250 both are 200, and the side set for the axis decides.
    const double toFirst = axis.IsVertical() ? axis.lineStart.x - area.left : area.bottom - axis.lineStart.y;
    const double toOther = axis.IsVertical() ? area.right - axis.lineStart.x : axis.lineStart.y - area.top;
    const BOOL isAtOther = toOther < 1 || (toFirst >= 1 && (axis.side == SideRight || axis.side == SideTop));
    const BOOL isInside = object.m_nCoordinateMode == ZynObjectAxisMarkInside;
    // Inside and the other edge cancel out: inside of a left axis is to its right, inside of a
    // right axis to its left, and outside is the opposite in both cases.
    const BOOL isAfter = isInside != isAtOther; // right of the axis, or above it
    CZynPoint center;
    if (axis.IsVertical()) {
        // Half the text is added because the centre is being placed, so distance is the gap to the
        // near edge of the text. With a distance of 5 and a text 40 wide, the centre is 25 from
        // the bounds.
        const double away = distance + text.cx / 2;
        center = {isAfter ? bounds.right + away : bounds.left - away, point - offset};
        // A mark whose value has been scrolled out of the axis, or that its offset pushes beyond
        // the ends, gets no place, instead of standing beside numbers it doesn't belong to.
        if (center.y < bounds.top || center.y > bounds.bottom)
            return {};
    } else {
        const double away = distance + text.cy / 2;
        center = {point + offset, isAfter ? bounds.top - away : bounds.bottom + away};
        if (center.x < bounds.left || center.x > bounds.right)
            return {};
    }
    // A text longer than the numbers of its axis reaches into the plot rather than out of the chart.
    MoveInside(center, text, object.m_rectReference);
    Corners corners;
    corners.PlaceAround(center, text);
    return corners;
}

}

CZynRect CZynChartObject::GetReferenceRect()
{
    if (!m_pChart)
        return {};
    const BOOL isAxisMark =
        m_nCoordinateMode == ZynObjectAxisMarkInside || m_nCoordinateMode == ZynObjectAxisMarkOutside;
    // Marks stand beside the plot, so they are held inside the whole chart instead. The same goes
    // for objects without axes and as long as the X axis has no computed range, since its plot
    // rectangle can't be relied on before that.
    if ((!m_pXAxis && !m_pYAxis) || isAxisMark || (m_pXAxis && !m_pXAxis->rangeComputed))
        return m_pChart->m_rect;
    CZynRect x = m_pXAxis ? m_pXAxis->GetAxisPlotRect() : CZynRect();
    const CZynRect y = m_pYAxis ? m_pYAxis->GetAxisPlotRect() : CZynRect();
    if (!x.IsRectEmpty() && !y.IsRectEmpty())
        x.IntersectRect(y);
    // With only one axis, or an empty rectangle from one of them, the other decides alone.
    return x.IsRectEmpty() ? y : x;
}

CZynSize CZynChartObject::CalcTextSize(CZynGraphicsManager* manager)
{
    if (!m_pChart || m_strText.IsEmpty())
        return {};
    const BOOL isWrapped = m_format.m_textFormat.IsWordWrap();
    // The height of wrapped text depends on a width that isn't known yet. OnCalcScreenPoints
    // measures it again once the corners give one.
    if (isWrapped && m_szFixedText.cx == 0)
        return {};
    const CZynSize text =
        m_pChart->OnGetTextSize(manager, m_strText, m_format.m_textFormat, isWrapped ? m_szFixedText.cx : 0);
    const CZynSize padding = m_format.GetContentPadding();
    // The padding counts on both sides: a text of 60 by 14 with a padding of 4 by 2 needs 68 by
    // 18. OnDrawText takes the same padding off again.
    return {text.cx + 2 * padding.cx, text.cy + 2 * padding.cy};
}

void CZynChartObject::OnCalcScreenPoints(CZynGraphicsManager* manager)
{
    // Cleared first, so that each early return below leaves the object without a place rather than
    // at its former one.
    m_rectScreen = m_rectReference = {};
    m_ptAnchor = {};
    if (!m_pChart)
        return;
    // Relies on the order of the modes: those that need axes lie between these two. The functions
    // that place them use both axes without a test, so a new mode of this kind has to come within
    // the range.
    if (m_nCoordinateMode >= ZynObjectValues && m_nCoordinateMode <= ZynObjectAxisMarkOutside) {
        // An axis found here is kept in the object, so later calls use it without asking the
        // chart.
        if (!m_pXAxis)
            m_pXAxis = m_pChart->GetChartAxis(ZynAxisX);
        if (!m_pYAxis)
            m_pYAxis = m_pChart->GetChartAxis(ZynAxisY);
        if (!m_pXAxis || !m_pYAxis)
            return;
        // Beside slices there are no values to stand at, nor on straight axes beside a round chart.
        const auto isStraight = [](const CZynChartAxis* axis) {
            return axis && (axis->axisId < ZynAxisPolarY || axis->axisId > ZynAxisTernaryC);
        };
        const auto series = m_pChart->GetAllSeries();
        // At least one series has to use axes of the same kind as the X axis of the object. A
        // chart without any series passes, so objects can be placed on empty axes.
        const BOOL isElsewhere = !series.empty() && std::ranges::none_of(series, [&](CZynChartSeries* each) {
            return each->GetChartImpl() && each->GetChartImpl()->HasAxes() &&
                   isStraight(each->GetRelatedAxis(0)) == isStraight(m_pXAxis);
        });
        if (isElsewhere)
            return;
    }
    // One set part is enough for the fixed size to count: 120 by 0 gives wrapped text its width,
    // and the height is measured further down.
    CZynSize text = m_szFixedText.cx != 0 || m_szFixedText.cy != 0 ? m_szFixedText : CalcTextSize(manager);
    // Comes after the search for the axes, which it depends on, and before the callouts and marks,
    // which are moved into this rectangle.
    m_rectReference = GetReferenceRect();

    const CZynRect &area = m_rectReference, &at = m_coordinates;
    const CZynSize& ratio = m_pChart->m_szScaleRatio;
    // Where a coordinate is unset the corner is too, or it has its default.
    const auto place = [](double coordinate, double origin, double factor, double otherwise = ZynUnset) {
        return IsSet(coordinate) ? origin + coordinate * factor : otherwise;
    };
    Corners corners;
    switch (m_nCoordinateMode) {
    case ZynObjectPercent: {
        // Right and bottom count inwards from the far edges, hence the minus sign. In an area 400
        // wide that starts at 0, left 10 and right 20 give 40 and 320.
        const double width = area.Width() * 0.01, height = area.Height() * 0.01;
        corners = {place(at.left, area.left, width), place(at.right, area.right, -width),
                   place(at.top, area.top, height), place(at.bottom, area.bottom, -height)};
        break;
    }
    case ZynObjectPixels:
        corners = {place(at.left, area.left, ratio.cx), place(at.right, area.right, -ratio.cx),
                   place(at.top, area.top, ratio.cy), place(at.bottom, area.bottom, -ratio.cy)};
        break;
    case ZynObjectOffsetAndSize: {
        // Here right and bottom are a width and a height: at a ratio of 1 and an area from 0, left
        // 30 and right 100 reach from 30 to 130. Without them the size of the area is taken, so no
        // corner stays unset and the text doesn't change the box.
        const double x = place(at.left, area.left, ratio.cx, area.left),
                     y = place(at.top, area.top, ratio.cy, area.top);
        corners = {x, place(at.right, x, ratio.cx, x + area.Width()), y,
                   place(at.bottom, y, ratio.cy, y + area.Height())};
        break;
    }
    case ZynObjectValues: corners = PlaceByValues(*this, text); break;
    case ZynObjectCallout: corners = PlaceCallout(*this, text, ratio); break;
    case ZynObjectAxisMarkInside:
    case ZynObjectAxisMarkOutside: corners = PlaceAxisMark(*this, text, ratio); break;
    default: return;
    }

    if (m_format.m_textFormat.IsWordWrap() && !m_strText.IsEmpty()) {
        if (!IsSet(corners.x1) && !IsSet(corners.x2) && text.cx == 0)
            return;
        if (IsSet(corners.x1) || IsSet(corners.x2)) {
            const BOOL isBetween = IsSet(corners.x1) && IsSet(corners.x2);
            const CZynSize padding = m_format.GetContentPadding();
            // Two known sides give the width to wrap in, one side leaves it to the text size found
            // above.
            const double width = isBetween ? std::abs(corners.x2 - corners.x1) : text.cx;
            // The padding can be wider than the box, and 0 is what CalcTextSize passes for text
            // that doesn't wrap, so the width is kept at 1 or more. A box 100 wide with a padding
            // of 5 wraps its text at 90.
            text = m_pChart->OnGetTextSize(manager, m_strText, m_format.m_textFormat,
                                           std::max(width - 2 * padding.cx, 1.0));
            text = {text.cx + 2 * padding.cx, text.cy + 2 * padding.cy};
        }
    }
    // The text says how large the box is where the coordinates don't.
    if ((!IsSet(corners.x1) && !IsSet(corners.x2)) || (!IsSet(corners.y1) && !IsSet(corners.y2)))
        return;
    // At least one side is known in each direction by now, so a missing one can be derived from
    // it. With only the right side at 300 and a text 80 wide, the box starts at 220.
    if (!IsSet(corners.x1))
        corners.x1 = corners.x2 - text.cx;
    if (!IsSet(corners.y1))
        corners.y1 = corners.y2 - text.cy;
    if (!IsSet(corners.x2))
        corners.x2 = corners.x1 + text.cx;
    if (!IsSet(corners.y2))
        corners.y2 = corners.y1 + text.cy;

    // Ends far outside stay drawable; what has no place at all isn't drawn.
    constexpr double Farthest = 1e6;
    for (double* coordinate : {&corners.x1, &corners.x2, &corners.y1, &corners.y2}) {
        // Has to come before the clamp, which would let a NaN through. As m_rectScreen is set only
        // after the loop, the object then stays without a place.
        if (std::isnan(*coordinate))
            return;
        *coordinate = std::clamp(*coordinate, -Farthest, Farthest);
    }
    m_rectScreen = {corners.x1, corners.x2, corners.y1, corners.y2};
}

// --- Drawing

void CZynChartObject::OnDraw(CZynGraphicsManager* manager, const CZynRect& area)
{
    if (!m_pChart || !IsVisible())
        return;
    // The chart is asked first, for shape and text separately. If it returns TRUE it has drawn
    // that part itself, and the object's own drawing is left out. The text follows the shape so
    // that the fill doesn't cover it.
    if (!m_pChart->OnDrawChartObjectShape(manager, area, this))
        OnDrawShape(manager, area);
    if (!m_strText.IsEmpty() && !m_pChart->OnDrawChartObjectText(manager, area, this))
        OnDrawText(manager, area);
}

void CZynChartObject::OnDrawShape(CZynGraphicsManager* manager, const CZynRect&)
{
    CZynRect rect = m_rectScreen;
    rect.NormalizeRect();
    if (!m_pChart || rect.IsRectEmpty())
        return;
    const CZynSize ratio = m_pChart->m_szScaleRatio;
    const CZynRoundedRect box(rect, m_szCornerRadii.cx * ratio.cx, m_szCornerRadii.cy * ratio.cy);
    const BOOL isRounded = box.radiusX != 0 || box.radiusY != 0;

    if (!m_format.m_brFill.IsFullyEmpty()) {
        // An unset offset means no shadow here, and the sentinel could pass for a positive number,
        // hence the second test. Lines treat an unset offset differently.
        if (m_dblShadowOffset > 0 && IsSet(m_dblShadowOffset) && (manager->GetCapabilities() & ZynCanDrawEffects)) {
            // Only what the box doesn't cover, for the box may be translucent.
            const CZynRoundedRectangleGeometry own(box);
            CZynRoundedRectangleGeometry moved(box);
            moved.Offset({m_dblShadowOffset, m_dblShadowOffset});
            CZynComplexGeometry shadow;
            // For a box of 100 by 50 and an offset of 4 this leaves a strip 4 wide along the right
            // and the bottom. If the shapes can't be combined, only the shadow is left out.
            if (manager->CombineGeometry(shadow, moved, own, RGN_DIFF))
                manager->FillGeometry(shadow, m_brShadow);
        }
        if (isRounded)
            manager->FillRoundedRectangle(box, m_format.m_brFill);
        else
            manager->FillRectangle(rect, m_format.m_brFill);
    }
    // The outline comes after the fill, which would otherwise cover its inner half.
    const CZynChartLineFormat& line = m_format.m_outlineFormat;
    if (line.m_brLine.IsFullyEmpty())
        return;
    if (isRounded)
        manager->DrawRoundedRectangle(box, line.m_brLine, line.GetScaledWidth(), &line.m_strokeStyle);
    else
        manager->DrawRectangle(rect, line.m_brLine, line.GetScaledWidth(), &line.m_strokeStyle);
}

void CZynChartObject::OnDrawText(CZynGraphicsManager* manager, const CZynRect&)
{
    CZynRect rect = m_rectScreen;
    rect.NormalizeRect();
    if (!m_pChart || m_strText.IsEmpty() || rect.IsRectEmpty())
        return;
    const CZynSize padding = m_format.GetContentPadding();
    rect.DeflateRect(padding.cx, padding.cy);
    CZynBrush text = m_format.m_brText;
    // Only text without a brush of its own gets a colour chosen here; one that was set is used as
    // it is, even if it is hard to read on the fill.
    if (text.IsFullyEmpty()) {
        const CZynChartTheme& theme = m_pChart->m_theme;
        text = theme.GetBrush(ZynBrushObjectText);
        const CZynBrush& fill = m_format.m_brFill;
        if (CZynColor ground = fill.GetColor(); !ground.IsEmpty()) { // a ground that the theme doesn't know
            // A translucent fill lets the plot show through, so the text colour is matched to the
            // mixture of both rather than to the fill alone.
            ground.Blend(theme.GetBrush(ZynBrushPlotArea).GetColor(), fill.GetOpacity() * ground.a);
            text.SetColor(CZynColor(ReadableColor(text.GetColor().ToCOLORREF(), ground.ToCOLORREF())));
        }
    }
    manager->DrawText(m_strText, rect, m_format.m_textFormat, text);
}

// --- Lines

BOOL CZynChartLineObject::HitTest(const CZynPoint& point)
{
    // Compared with a zero rectangle instead of tested for emptiness: a level or upright line has
    // no height or no width, yet it has a place.
    if (!m_pChart || m_rectScreen == CZynRect())
        return FALSE;
    // Thin lines can be hit as easily as those of a series.
    const CZynSize around = m_pChart->GetHitTolerance(TRUE);
    const double tolerance = std::max(m_format.m_outlineFormat.GetScaledWidth(), std::min(around.cx, around.cy)) / 2;
    // The ends are taken as stored. Normalized, a line that rises to the right would turn into one
    // that falls.
    return IsPointNearSegment({m_rectScreen.left, m_rectScreen.top}, {m_rectScreen.right, m_rectScreen.bottom}, point,
                              tolerance) == ZynSegmentHit;
}

void CZynChartLineObject::OnDrawShape(CZynGraphicsManager* manager, const CZynRect&)
{
    if (!m_pChart || m_rectScreen == CZynRect())
        return;
    const CZynChartLineFormat& line = m_format.m_outlineFormat;
    // Declared out here because brush below may refer into it, so it has to live until the line is
    // drawn.
    CZynChartSeriesBrushes first;
    if (line.m_brLine.IsFullyEmpty())
        m_pChart->m_theme.GetSeriesColors(first, 0, ZynGradientNone);
    const CZynBrush& brush = line.m_brLine.IsFullyEmpty() ? first[ZynSeriesLine] : line.m_brLine;
    if (brush.IsFullyEmpty())
        return;
    const double width = line.GetScaledWidth();
    const CZynPoint from(m_rectScreen.left, m_rectScreen.top), to(m_rectScreen.right, m_rectScreen.bottom);
    if (m_dblShadowOffset != 0 && (manager->GetCapabilities() & ZynCanDrawEffects)) {
        const double distance = IsSet(m_dblShadowOffset) ? m_dblShadowOffset : width + 0.1;
        const CZynPoint offset(distance, distance);
        manager->DrawLine(from + offset, to + offset, m_brShadow, width, &line.m_strokeStyle);
    }
    manager->DrawLine(from, to, brush, width, &line.m_strokeStyle);
}

// --- Texts that point at something

void CZynChartTextObject::OnDrawShape(CZynGraphicsManager* manager, const CZynRect& area)
{
    const CZynChartLineFormat& line = m_format.m_outlineFormat;
    CZynRect rect = m_rectScreen;
    rect.NormalizeRect();
    // The connecting line is drawn only while the anchor is outside the box; inside, the box would
    // lie over it.
    if (IsCallout() && !line.m_brLine.IsFullyEmpty() && !rect.IsRectEmpty() && !rect.PtInRect(m_ptAnchor)) {
        CZynPoint edge;
        // The line aims at the centre but ends where it meets the edge, so it doesn't show through
        // a translucent fill.
        if (GetSegmentEntryPoint(rect, m_ptAnchor, rect.CenterPoint(), edge))
            manager->DrawLine(m_ptAnchor, edge, line.m_brLine, line.GetScaledWidth(), &line.m_strokeStyle);
        const CZynSize& ratio = m_format.m_szScaleRatio;
        const CZynEllipse dot(m_ptAnchor, 2 * ratio.cx, 2 * ratio.cy);
        if (!m_format.m_brFill.IsFullyEmpty())
            manager->FillEllipse(dot, m_format.m_brFill);
        manager->DrawEllipse(dot, line.m_brLine);
    }
    // The box comes last, so its outline lies over the end of the connecting line.
    CZynChartObject::OnDrawShape(manager, area);
}
