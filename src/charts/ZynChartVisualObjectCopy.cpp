// A copy of a chart shows the same: its series, and what the host has set of the chart, its axes and its notes. What a
// layout finds is found again.

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisPolarX.h"
#include "charts/axes/ZynChartAxisPolarY.h"
#include "charts/axes/ZynChartAxisZ.h"
#include "charts/axes/ZynChartTernaryAxis.h"
#include "charts/objects/ZynChartObject.h"

namespace
{

// The member pointers are template arguments, and the fold assigns them one by one from left to
// right. A setting added to a class is copied only once it is named in one of the lists below.
template <auto... members, class Object>
void CopyMembers(Object& copy, const Object& source)
{
    ((copy.*members = source.*members), ...);
}

// Where both are of the class.
template <class Class, auto... members>
void CopyMembersOf(CObject& copy, const CObject& source)
{
    // Either cast gives null for an object of another class, and then nothing is copied. Callers
    // can so try every special class on any axis or object.
    auto* to = dynamic_cast<Class*>(&copy);
    const auto* from = dynamic_cast<const Class*>(&source);
    if (to && from)
        CopyMembers<members...>(*to, *from);
}

// A program's own class need not be one that can be made by its record: the copy is of the nearest one above it then.
template <class Base>
Base* MakeLike(const Base& source)
{
    const CRuntimeClass* made = source.GetRuntimeClass();
    // Climbs until a class has a creation function, so the source's class or one above it must
    // have one. If a program derives its own axis from a creatable one without making it creatable
    // too, the copy is a plain axis of that parent. The caller receives a new object to own.
    while (!made->m_pfnCreateObject)
        made = made->m_pBaseClass;
    return static_cast<Base*>(made->CreateObject());
}

void CopyTheme(CZynChartTheme& copy, const CZynChartTheme& source)
{
    using Theme = CZynChartTheme;
    CopyMembers<&Theme::m_nThemeKind, &Theme::m_dblSeriesColorStep, &Theme::m_baseSeriesColors, &Theme::m_bFlatColors,
                &Theme::m_bVisualManagerColors>(copy, source);
    CZynChartColors::CopyColors(copy, source);
    // The series colours are built anew from the base colours and the step, so both must have been
    // copied by now.
    copy.m_lstSeriesColors.Build(copy.m_baseSeriesColors, copy.m_dblSeriesColorStep);
    copy.SetOpacity(source.m_dblOpacity);
}

// Copies settings only. The id, the owning chart and the pointers to other axes are left out: the
// id is set when the axis is made, the chart by AddAxis, and the links by CopyAxes.
void CopyAxis(CZynChartAxis& copy, const CZynChartAxis& source)
{
    using Axis = CZynChartAxis;
    CopyMembers<&Axis::side, &Axis::lineStyle, &Axis::bandFill, &Axis::bandFill2, &Axis::labelGap, &Axis::titleGap,
                &Axis::titleShown, &Axis::titleText, &Axis::titleStyle, &Axis::labelSizeSample, &Axis::fixedLabelSize,
                &Axis::labelStyle, &Axis::majorTicks, &Axis::minorTicks, &Axis::labelPlacement, &Axis::majorGridStyle,
                &Axis::minorGridStyle, &Axis::crossingMode, &Axis::crossingValue, &Axis::isReversed, &Axis::isShown,
                &Axis::shownWithoutSeries, &Axis::thumbnailMode, &Axis::exactClip, &Axis::clampsValues3D>(copy, source);
    CopyMembers<&Axis::thinningThreshold, &Axis::majorGridShown, &Axis::minorGridShown, &Axis::minorPerMajor,
                &Axis::isLogarithmic, &Axis::logBase, &Axis::labelDivisor, &Axis::majorTickLength,
                &Axis::minorTickLength, &Axis::pointsBetweenTicks, &Axis::barOverlapPercent, &Axis::categoryGapPercent,
                &Axis::isVertical, &Axis::isSecondary, &Axis::intervalMode, &Axis::intervalWidth,
                &Axis::pointsPerInterval, &Axis::intervalShift, &Axis::intervalLinear, &Axis::partialIntervalCounted,
                &Axis::majorUnitFixed, &Axis::majorUnit, &Axis::minorUnit, &Axis::denseCategoryUnits,
                &Axis::unitCountFixed, &Axis::fixedUnitCount>(copy, source);
    // The saved range comes along with its flag, so a copy of a zoomed axis can still go back to
    // the range before the zoom.
    CopyMembers<&Axis::savedRange, &Axis::rangeSaved, &Axis::wheelZoomOnAxisOnly, &Axis::resetZoomOnNewData,
                &Axis::bandsShown, &Axis::firstBand, &Axis::bandStep, &Axis::zoomAllowed, &Axis::scrollAllowed,
                &Axis::unzoomedPoints, &Axis::scrollMin, &Axis::scrollMax, &Axis::ownScrollMin, &Axis::ownScrollMax,
                &Axis::zoomLimit, &Axis::scrollBarShown, &Axis::scrollBarPinned, &Axis::scrollBarThickness,
                &Axis::thumbMinLength, &Axis::thumbHandles, &Axis::scrollBarOuter, &Axis::intervalNegativesAllowed,
                &Axis::labelThinning, &Axis::gridToCrossingAxis, &Axis::partHitMargin, &Axis::startOffsetPercent,
                &Axis::endOffsetPercent, &Axis::partGap, &Axis::breaksEnabled, &Axis::breakList, &Axis::breakOptions,
                &Axis::bandsOnFirstWall, &Axis::bandsOnSecondWall, &Axis::gridOnFirstWall, &Axis::gridOnSecondWall>(
        copy, source);
    if (!source.borrowedScale) // else it takes its opposite's again
        CopyMembers<&Axis::rangeFixed, &Axis::minFixed, &Axis::maxFixed, &Axis::rangeMin, &Axis::rangeMax,
                    &Axis::shownMin, &Axis::shownMax, &Axis::majorUnitMultiple, &Axis::unitCountLimit,
                    &Axis::majorUnitPixels, &Axis::unanchoredRange, &Axis::firstLabelRounded, &Axis::dateValues,
                    &Axis::valueFormat>(copy, source);

    using PolarX = CZynChartAxisPolarX;
    // Each call from here on acts only if both axes are of the named class, so an ordinary axis
    // passes through the polar and ternary ones unchanged.
    CopyMembersOf<CZynChartAxisX, &CZynChartAxisX::categoryTexts>(copy, source);
    CopyMembersOf<CZynChartAxisY, &CZynChartAxisY::fixedForShares>(copy, source); // else they would be the host's
    CopyMembersOf<CZynChartAxisZ, &CZynChartAxisZ::seriesNameLabels>(copy, source);
    CopyMembersOf<PolarX, &PolarX::labelsFollowCircle, &PolarX::circleAsGridLine, &PolarX::startDirection>(copy,
                                                                                                           source);
    CopyMembersOf<CZynChartAxisPolarY, &CZynChartAxisPolarY::isCircular>(copy, source);
    CopyMembersOf<CZynChartTernaryAxis, &CZynChartTernaryAxis::labelFormat, &CZynChartTernaryAxis::titlePlacement>(
        copy, source);
}

// Expects the copy to have an axis for every id in the source, which CopyFrom sees to beforehand.
void CopyAxes(CZynChartVisualObject& copy, const CZynChartVisualObject& source)
{
    // Turns an axis of the source into the copy's axis with the same id, and null into null. Links
    // assigned directly would point into the other chart and dangle once that is gone.
    const auto find = [&copy](const CZynChartAxis* axis) { return axis ? copy.GetChartAxis(axis->axisId) : nullptr; };
    for (const CZynChartAxis* axis : source.GetAxes()) {
        // Not tested for null, so a missing axis would crash here.
        CZynChartAxis& own = *find(axis);
        CopyAxis(own, *axis);
        own.perpendicularOverride = find(axis->perpendicularOverride);
        // The chain can be linked in one pass, since all axes exist before the loop begins, those
        // later in the list included.
        own.previousPart = find(axis->previousPart);
        own.nextPart = find(axis->nextPart);
    }
}

// The axes an object is tied to are not copied here, because they have to be looked up in the new
// chart; CopyFrom does that.
void CopyObject(CZynChartObject& copy, const CZynChartObject& source)
{
    using Object = CZynChartObject;
    CopyMembers<&Object::m_format, &Object::m_strText, &Object::m_nId, &Object::m_szCornerRadii, &Object::m_szFixedText,
                &Object::m_dblShadowOffset, &Object::m_nCoordinateMode, &Object::m_bVisible, &Object::m_bForeground,
                &Object::m_coordinates, &Object::m_brShadow, &Object::m_strToolTip, &Object::m_strDescription,
                &Object::m_bThumbnail>(copy, source);
    CopyMembersOf<CZynChartTextObject, &CZynChartTextObject::m_bCallout>(copy, source);
}

void CopyDiagram3D(CZynChartDiagram3D& copy, const CZynChartDiagram3D& source)
{
    using Diagram = CZynChartDiagram3D;
    // Orientation, position, depth and zoom go through the diagram's setters, while the rest is
    // assigned directly. The zoom is set last, when the scales and the offset are already in
    // place.
    copy.SetXAxisHorizontal(source.m_bXAxisHorizontal);
    copy.SetPosition(source.GetTurn(), source.GetElevation(), source.m_dblPerspective);
    copy.SetDepth(source.m_dblDepth);
    CopyMembers<&Diagram::m_wallFormat, &Diagram::m_dwMouseRotationMask, &Diagram::m_bWheelPerspective,
                &Diagram::m_dblWheelStep, &Diagram::m_dblHeightScale, &Diagram::m_dblDepthScale,
                &Diagram::m_dblDepthFactor, &Diagram::m_ptOffset, &Diagram::m_bFixedAspect, &Diagram::m_dwWallMask,
                &Diagram::m_bThickWall, &Diagram::m_bJoinWalls, &Diagram::m_bRenderOption,
                &Diagram::m_bDefaultThickWall, &Diagram::m_nThickWallMode>(copy, source);
    copy.SetZoom(source.m_dblZoom);
}

}

// The order matters: old series go first, then come plain settings, axes of the right class,
// series, axis settings and links, and at last the chart objects. Each later step looks up axes
// that an earlier one has put in place.
void CZynChartVisualObject::CopyFrom(const CZynBaseVisualObject& other)
{
    // Without this, a chart copied onto itself would lose its series in the next step.
    if (&other == this)
        return;
    RemoveSeries(-1);
    CZynBaseVisualObject::CopyFrom(other);
    // The source may be another kind of visual object. Then only the base part is copied, and this
    // chart is left with the series already removed.
    const auto* chart = dynamic_cast<const CZynChartVisualObject*>(&other);
    if (!chart)
        return;

    using Chart = CZynChartVisualObject;
    // These are assigned directly, without any setter, so nothing is recalculated or redrawn
    // between them.
    CopyMembers<&Chart::m_brFill, &Chart::m_effect, &Chart::m_bShowTitle, &Chart::m_bTitleOverlap,
                &Chart::m_nLegendPosition, &Chart::m_bLegendOverlap, &Chart::m_bLegendBackground,
                &Chart::m_bShowDataTable, &Chart::m_bTwoPassLayout, &Chart::m_nChartCategory, &Chart::m_nChartType,
                &Chart::m_strChartTitle, &Chart::m_bLegendColorScale, &Chart::m_bAxisBased, &Chart::m_bClipSeries,
                &Chart::m_bAntialiasing, &Chart::m_rectPlotMargins, &Chart::m_szTitleMargin, &Chart::m_szLegendMargin,
                &Chart::m_szLegendInnerMargin, &Chart::m_szDataTableMargin, &Chart::m_nLegendOrderMode,
                &Chart::m_bClipLegendEntries>(*this, *chart);
    CopyMembers<&Chart::m_chartAreaFormat, &Chart::m_plotAreaFormat, &Chart::m_legendFormat, &Chart::m_dataTableFormat,
                &Chart::m_titleFormat, &Chart::m_selectionFormat, &Chart::m_dataLabelOptions, &Chart::m_nMarkerShape,
                &Chart::m_bShowMarker, &Chart::m_nMarkerSize, &Chart::m_bSeriesDefaultOption, &Chart::m_textFormatAux,
                &Chart::m_nNextColorIndex, &Chart::m_arStates, &Chart::m_bArrangeDataLabels,
                &Chart::m_nDataLabelAngleRange, &Chart::m_nDataLabelMaxDistance, &Chart::m_bDataLabelVaryAngle,
                &Chart::m_bDataLabelVaryDistance, &Chart::m_bThumbnail, &Chart::m_dwThumbnailFlags,
                &Chart::m_dblThumbnailFontFactor, &Chart::m_fSavedFontSize>(*this, *chart);
    CopyMembers<&Chart::m_bSelectionNoKey, &Chart::m_bEnableZoom, &Chart::m_bEnableClickZoom, &Chart::m_bEnableScroll,
                &Chart::m_bEnablePan, &Chart::m_bEnableAxisResize, &Chart::m_mouseConfig, &Chart::m_dwTrackingHitMask,
                &Chart::m_dwToolTipHitMask, &Chart::m_szHitTolerance>(*this, *chart);
    CopyTheme(m_theme, chart->m_theme);
    // Copied only where both charts have a diagram; none is created or removed here.
    if (m_pDiagram3D && chart->m_pDiagram3D)
        CopyDiagram3D(*m_pDiagram3D, *chart->m_pDiagram3D);

    for (const CZynChartAxis* axis : chart->GetAxes()) {
        const CZynChartAxis* own = GetChartAxis(axis->axisId);
        // An axis of exactly the same class is kept and only gets new settings later. One that is
        // missing or of another class is made anew. Axes that only this chart has stay as they
        // are.
        if (own && own->GetRuntimeClass() == axis->GetRuntimeClass())
            continue;
        CZynChartAxis* made = MakeLike(*axis);
        // The id must be set before AddAxis, which picks the slot by it; there the new axis
        // replaces the old one, and pointers to that are cleared.
        made->axisId = axis->axisId;
        AddAxis(made);
    }
    TakeOverCopies(*chart); // it finds its axes
    // Comes after the series, so the source's values overwrite whatever taking those over may have
    // changed in the same members.
    CopyAxes(*this, *chart);

    // The chart's former objects go, so the copy ends up with those of the source alone, added in
    // the same order.
    RemoveAllChartObjects();
    for (const auto& object : chart->m_lstChartObjects) {
        CZynChartObject* made = MakeLike(*object);
        // The chart takes the object first and it is filled afterwards, so the copied members
        // replace anything that adding it has set.
        AddChartObject(made);
        CopyObject(*made, *object);
        // Matched by id, as with the links between axes: an object tied to axis 2 of the source is
        // tied to axis 2 here, and one without an axis stays so.
        made->m_pXAxis = object->m_pXAxis ? GetChartAxis(object->m_pXAxis->axisId) : nullptr;
        made->m_pYAxis = object->m_pYAxis ? GetChartAxis(object->m_pYAxis->axisId) : nullptr;
    }
}
