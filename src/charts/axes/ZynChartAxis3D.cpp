// Axes along the edges of a three-dimensional diagram, and their lines on its walls.

#include <cmath>
#include <numbers>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ScaleWalk.h"
#include "charts/axes/ZynChartAxis.h"
#include "core/ZynValueScope.h"

// Places an axis along an edge of the 3D box and draws its line, tick marks and title. A value
// first becomes a coordinate along the axis in the scene, and the diagram then projects the
// finished point to the screen. UpdateAxisPos3D stores both the scene ends and the projected ends,
// and the label and title methods work from the projected ones, so it has to run before them.
// Along picks the coordinate that varies on the axis: z for the Z component, otherwise y or x by
// direction. The methods for solid walls reuse these points or narrow the wall flags before the
// general drawing.
static double& Along(CZynPoint& point, CZynChartAxis& axis)
{
    if (axis.GetComponentIndex() == ZYN_CHART_VALUE_Z)
        return point.z;
    return axis.IsVertical() ? point.y : point.x;
}

void CZynChartAxis::UpdateAxisPos3D(const CZynRect&, BOOL fixed)
{
    const CZynChartDiagram3D* diagram = IsChart3D() ? ownerChart->GetDiagram3D() : nullptr;
    if (!diagram)
        return;
    // A fixed axis keeps its extent and moves just across its direction, to the crossing value;
    // otherwise the diagram supplies both ends.
    if (fixed) {
        const double crossing = GetCrossValue();
        (IsVertical() ? sceneStart.x : sceneStart.y) = (IsVertical() ? sceneEnd.x : sceneEnd.y) = crossing;
    } else {
        diagram->GetAxisLine(axisId, sceneStart, sceneEnd);
    }
    lineStart = diagram->ProjectPoint(sceneStart);
    lineEnd = diagram->ProjectPoint(sceneEnd);
    // Measured between the projected ends, so this is a length on the screen and changes with the
    // projection.
    sceneLength = std::hypot(lineEnd.x - lineStart.x, lineEnd.y - lineStart.y);
}

// The result is a scene point that callers still have to project. Both variants differ in the
// coordinates across the axis, which is what gives OnDrawAxisOnWall the two ends of a mark.
CZynPoint CZynChartAxis::GetPoint3D(double coordinate, BOOL onWall)
{
    const CZynChartDiagram3D* diagram = ownerChart ? ownerChart->GetDiagram3D() : nullptr;
    if (!diagram)
        return {};
    CZynPoint point = onWall ? diagram->GetAxisEdgePoint(axisId, 0) : sceneStart;
    Along(point, *this) = coordinate;
    return point;
}

// Where the two walls that show the value meet, and the far end of the second one.
void CZynChartAxis::GetGridLinePoints3D(double value, CZynPoint& first, CZynPoint& second)
{
    // Without a diagram both output points stay as the caller left them.
    const CZynChartDiagram3D* diagram = IsChart3D() ? ownerChart->GetDiagram3D() : nullptr;
    if (!diagram)
        return;
    const double coordinate = ValueToPoint(value, TRUE);
    const auto project = [&](int corner) {
        CZynPoint point = diagram->GetAxisEdgePoint(axisId, corner);
        Along(point, *this) = coordinate;
        return diagram->ProjectPoint(point);
    };
    first = project(1);
    second = project(2);
}

// Beside the line, away from the box.
CZynRect CZynChartAxis::CalcLabelRect3D(const CZynPoint& anchor, const CZynSize& size)
{
    const CZynChartDiagram3D* diagram = ownerChart ? ownerChart->GetDiagram3D() : nullptr;
    if (!diagram)
        return {};
    const CZynSize padding = labelStyle.GetContentPadding();
    const double gap = GetAxisThickness();
    if (IsVertical()) {
        // With anchor.x 100, a gap of 5 and a width of 30, the label spans 65 to 95, or 105 to 135
        // when the turn is from 90 up to but not including 270.
        const BOOL atRight = diagram->GetTurn() >= 90 && diagram->GetTurn() < 270;
        const double left = atRight ? anchor.x + gap : anchor.x - gap - size.cx;
        const double half = size.cy / 2 + padding.cy;
        return {left, left + size.cx, anchor.y - half, anchor.y + half};
    }

    const CZynPoint run = lineStart - lineEnd;
    // A line without horizontal run would divide by zero, so it gets 90 or -90 directly. Otherwise
    // swapping the ends gives the same angle.
    const double angle = run.x == 0 ? (run.y < 0 ? -90 : 90) : std::atan(run.y / run.x) * 180 / std::numbers::pi;
    const double center = diagram->m_rectPlot.CenterPoint().x + diagram->m_ptOffset.x;
    // Both ends must lie on one side of the plot's shifted center; a line that crosses it is
    // neither left nor right.
    const BOOL isLeftOfCenter = center > std::max(lineStart.x, lineEnd.x);
    const BOOL isRightOfCenter = center < std::min(lineStart.x, lineEnd.x);
    // Screen y grows downwards, so this lowers labels placed beside the line: by the whole gap on
    // a level line, by half of it at 60 degrees.
    const double rise = std::cos(std::abs(angle) * std::numbers::pi / 180) * gap;
    CZynRect rect;
    // Steep lines and lines wholly on one side get labels beside them, the rest get labels
    // centered underneath. The left side is tested first, so it wins even for an angle below -55.
    if ((angle >= 55 && !isRightOfCenter) || isLeftOfCenter)
        rect = {anchor.x - size.cx - gap, anchor.x - gap, anchor.y - size.cy / 2 + rise, anchor.y + size.cy / 2 + rise};
    else if (angle < -55 || isRightOfCenter)
        rect = {anchor.x + gap, anchor.x + size.cx + gap, anchor.y - size.cy / 2 + rise, anchor.y + size.cy / 2 + rise};
    else
        rect = {anchor.x - size.cx / 2, anchor.x + size.cx / 2, anchor.y + gap, anchor.y + size.cy + gap};
    rect.left -= padding.cx;
    rect.right += padding.cx;
    return rect;
}

void CZynChartAxis::OnDrawAxisName3D(CZynGraphicsManager* manager)
{
    const CZynChartDiagram3D* diagram = IsChart3D() ? ownerChart->GetDiagram3D() : nullptr;
    if (!diagram || !IsAxisVisible() || thumbnailMode || !titleShown || titleText.IsEmpty() || titleRect.IsRectEmpty())
        return;
    const CZynPoint run = lineEnd - lineStart, middle = (lineStart + lineEnd) / 2;
    const double angle = std::atan2(run.y, run.x), turn = diagram->GetTurn();
    const double dx = 2 * GetAxisThickness() + 1.2 * largestLabelSize.cx + titleGap;
    const double dy = 2 * GetAxisThickness() + 1.2 * largestLabelSize.cy + titleGap;
    // Perpendicular to the line, with separate reach in x and y because labels are wider than high
    // or the reverse. On a level line running right with dy 25 this is (0, -25), so subtracting it
    // puts the title 25 below the middle.
    const CZynPoint across(std::sin(angle) * dx, -std::cos(angle) * dy);
    const BOOL isBehind = turn >= 90 && turn <= 270;
    const BOOL onFirstSide = GetComponentIndex() == ZYN_CHART_VALUE_Z ? turn > 180
                             : IsVertical()                           ? !isBehind
                                                                      : isBehind;
    const CZynPoint center = onFirstSide ? middle + across : middle - across;

    const CZynSize size = titleRect.Size();
    // Just the size of titleRect counts here; its position is replaced.
    CZynRect rect(center.x - size.cx / 2, center.x + size.cx / 2, center.y - size.cy / 2, center.y + size.cy / 2);
    if (IsVertical()) { // above the labels of the other axis, or beside the plot area, where all labels stay
        const CZynRect& area = ownerChart->m_rectPlotArea;
        const double lowest = std::max(lineStart.y, lineEnd.y), left = area.left - size.cx;
        // Moves up or not at all: until the bottom reaches the line's lower end, but no further
        // than the top of the plot area.
        rect.OffsetRect(0, std::min(std::max(lowest - rect.bottom, area.top - rect.top), 0.0));
        // A title still reaching below the line goes beside the plot area, on the side of the line
        // where it already is.
        const double nearest = rect.bottom <= lowest ? rect.left : rect.left < lineStart.x ? left : area.right;
        // The inner max keeps the upper bound from falling below the lower one, which std::clamp
        // requires.
        rect.OffsetRect(std::clamp(nearest, left, std::max(left, area.right)) - rect.left, 0);
    } else { // below the plot area at most
        rect.OffsetRect(0, std::min(ownerChart->m_rectPlotArea.bottom - rect.top, 0.0));
    }
    // Brings the text angle into the range above -90 up to 90, so the title is never upside down.
    // A line running straight up has -90 here and gives 90; one at 45 gives 315, then 135, then
    // -45.
    double degrees = 360 - std::fmod(angle * 180 / std::numbers::pi + 360, 360);
    while (degrees > 90)
        degrees -= 180;
    const CZynBrush& brush =
        titleStyle.m_brText.IsFullyEmpty() ? ownerChart->m_theme.GetBrush(ZynBrushAxisNameText) : titleStyle.m_brText;
    CZynTextFormat format = titleStyle.m_textFormat;
    format.SetDrawingAngle(degrees);
    manager->DrawText(titleText, rect, format, brush);
}

// --- On solid walls

void CZynChartAxis::OnDrawAxisOnWall(CZynGraphicsManager* manager, const CZynChartSide3D& face)
{
    const CZynChartDiagram3D* diagram = IsChart3D() ? ownerChart->GetDiagram3D() : nullptr;
    // A face owned by anything but a wall is skipped, as the face index below is compared with the
    // wall's own constants.
    const auto* wall = dynamic_cast<const CZynChartShape3DWall*>(face.m_pOwner);
    if (!diagram || !wall || !IsAxisVisible())
        return;
    OnDrawAxisLine(manager);
    if ((majorTicks == TickNone && minorTicks == TickNone) || majorUnit == 0)
        return;

    // Marks lie on the wall's thin side, from its outer edge inwards.
    using Wall = CZynChartShape3DWall;
    const BOOL vertical = IsVertical(), alongX = face.m_nIndex == Wall::Back || face.m_nIndex == Wall::Front;
    // The tick length is in pixels, while the marks are shortened in scene units before
    // projection.
    const double length = diagram->Unscale(CZynPoint(GetMinorTickLength(), 0)).x;
    const auto drawMark = [&](double value, BOOL major) {
        const double coordinate = ValueToPoint(value, TRUE);
        if (!IsValueInBox3D(coordinate))
            return;
        CZynPoint from = GetPoint3D(coordinate, FALSE), to = GetPoint3D(coordinate, TRUE);
        if (!major) {
            // Minor marks are cut along the one coordinate that crosses the thin side, keeping
            // their direction: from 0 towards -10 with length 4 ends at -4. The min keeps them
            // from passing the wall's edge.
            double &start = vertical ? (alongX ? from.x : from.z) : from.y,
                   &end = vertical ? (alongX ? to.x : to.z) : to.y;
            end = start + (end < start ? -1 : 1) * std::min(std::abs(end - start), std::abs(length));
        }
        ownerChart->OnDrawTickMark(manager, diagram->ProjectPoint(from), diagram->ProjectPoint(to), lineStyle, value,
                                   major);
    };
    // At least 1, so the division below is valid; 1 also means no minor marks.
    const int minorCount = std::max(minorPerMajor, 1);
    for (ScaleWalk walk(*this, 1); walk.Next() && walk.value <= shownMax;) {
        if (majorTicks != TickNone)
            drawMark(walk.value, TRUE);
        if (minorTicks == TickNone)
            continue;
        for (int i = 1; i < minorCount; ++i) {
            // With a unit of 10 in 5 parts, the major value 20 is followed by 22, 24, 26 and 28,
            // as far as shownMax allows.
            if (const double value = walk.value + i * walk.unit / minorCount; value <= shownMax)
                drawMark(value, FALSE);
        }
    }
}

void CZynChartAxis::OnFillInterlaceOnWall(CZynGraphicsManager* manager, const CZynChartSide3D&, BOOL firstWall)
{
    // OnFillInterlace isn't told which wall is meant, so the flag of the other wall is masked
    // instead. The check below must come after this: with bands on the first wall alone, a call
    // for the second draws nothing.
    CZynValueScope first(bandsOnFirstWall, BOOL(firstWall && bandsOnFirstWall));
    CZynValueScope second(bandsOnSecondWall, BOOL(!firstWall && bandsOnSecondWall));
    if (bandsOnFirstWall || bandsOnSecondWall)
        OnFillInterlace(manager, {});
}

void CZynChartAxis::OnDrawGridLinesOnWall(CZynGraphicsManager* manager, const CZynChartSide3D&, BOOL firstWall)
{
    // Same masking as for the bands; both scopes have to stay alive across the two calls below.
    CZynValueScope first(gridOnFirstWall, BOOL(firstWall && gridOnFirstWall));
    CZynValueScope second(gridOnSecondWall, BOOL(!firstWall && gridOnSecondWall));
    if (!gridOnFirstWall && !gridOnSecondWall)
        return;
    OnDrawMajorGridLines(manager, {});
    OnDrawMinorGridLines(manager, {});
}
