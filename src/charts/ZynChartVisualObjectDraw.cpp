// One drawing of the chart, from the back to the front.

#include <algorithm>
#include <cmath>
#include <optional>

#include "charts/PaperColors.h"
#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/formulas/ZynChartErrorBarsFormula.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "core/ZynMessages.h"
#include "graphics/ZynEngine3D.h"
#include "visual/ZynVisualContainer.h"

// Draws the whole chart: OnDraw reuses a kept picture or has LayOut settle the geometry and
// DrawAll paint it, then tells the notification window. LayOut must come first, since the painting
// relies on the rectangles and axis positions that it leaves in members. m_bDirty ties the two
// together: it decides whether a kept picture still serves and how much LayOut does. DrawAll goes
// from the chart area through plot area and diagram to title, table and legend, and later parts
// cover earlier ones. Flat charts and three-dimensional ones part ways in OnDrawDiagram.
BOOL CZynChartVisualObject::IsPrinting() const
{
    return m_bPrinting || (m_pContainer && m_pContainer->m_bPrinting);
}

void CZynChartVisualObject::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes)
{
    const auto notify = [&] {
        // SendMessage returns only when the window has handled the message, so the handler can
        // still draw with the manager passed to it.
        if (CWnd* window = GetNotificationWnd())
            window->SendMessage(ZYLM_ON_CHART_AFTER_DRAW, MAKEWPARAM(m_nId, passes), LPARAM(manager));
    };
    // A call without the static pass draws nothing and only notifies. An empty rectangle also ends
    // here, before any layout is tried.
    if (!(passes & ZynDrawStatic) || m_rect.IsRectEmpty()) { // without room even the title stays away
        notify();
        return;
    }
    // Declared outside the if so that it lives until OnDraw returns, and covers layout and drawing
    // alike.
    std::optional<PaperColors> paper;
    if (IsPrinting())
        paper.emplace(*this);

    // A kept picture is good until something changes.
    const BOOL isCached = m_bCacheDrawing && !manager->GetParentManager();
    std::unique_ptr<CZynGraphicsManager> offscreen;
    if (isCached) {
        // The quick way: no layout and no painting, just the kept picture. The window is still
        // notified, as what it adds is not in the picture.
        if (!m_bDirty && !m_image.IsNull()) {
            manager->DrawImage(m_image, m_rect.TopLeft());
            if (passes & ZynDrawDynamic)
                notify();
            return;
        }
        // Also reached when only the picture is absent. Marking the chart dirty makes LayOut do
        // its full work for the new target.
        SetDirty(TRUE);
        offscreen.reset(manager->CreateOffscreenManager(m_rect, &m_image));
        // The picture covers just the chart's rectangle, while all drawing uses coordinates in
        // which the chart begins at m_rect.TopLeft(). If no offscreen manager could be made, the
        // chart is drawn straight to the given one.
        if (offscreen)
            offscreen->SetOrigin(m_rect.TopLeft());
    }
    CZynGraphicsManager* target = offscreen ? offscreen.get() : manager;
    // The setting belongs to the caller's manager when there is no offscreen one, so it is put
    // back after drawing.
    const BOOL antialiasing = target->IsAntialiasing();
    target->SetAntialiasing(m_bAntialiasing);

    LayOut(target);
    const BOOL isDrawn = DrawAll(target);

    target->SetAntialiasing(antialiasing);
    if (offscreen) {
        // Destroys the offscreen manager before its picture is used, so that nothing is still
        // drawing into m_image when it is copied.
        offscreen = nullptr;
        manager->DrawImage(m_image, m_rect.TopLeft());
    }
    if (isDrawn && (passes & ZynDrawDynamic))
        notify();
}

// An axis without series takes its scale from the one on the other side, which may have changed since.
static BOOL HasOldScale(CZynChartAxis* axis)
{
    // Two axes that both borrow have no real scale to compare, so they never ask for another
    // round. Nor does a hidden secondary axis.
    const CZynChartAxis* opposite = axis->borrowedScale ? axis->GetOppositeAxis() : nullptr;
    return opposite && !opposite->borrowedScale && (!axis->isSecondary || axis->IsAxisVisible()) &&
           (axis->rangeMin != opposite->rangeMin || axis->rangeMax != opposite->rangeMax);
}

// Points that are named by their values have entries in the legend that follow the scale: they are measured anew.
static BOOL AwaitsNames(CZynChartSeries* series)
{
    const CZynChartAxis* axis = series->GetRelatedAxis(0);
    return series->m_bLegendPerPoint && axis && !axis->rangeComputed && series->GetChartImpl()->HasAxes();
}

void CZynChartVisualObject::LayOut(CZynGraphicsManager* manager)
{
    // The legend is made before the axes have their ranges, and these depend on the room that it leaves.
    const auto recalc = [&] {
        // Legend and axes can push each other back and forth, so the rounds are limited. If three
        // do not settle it, the last layout stands.
        for (int tries = 3; tries > 0; --tries) {
            const auto levels = GetLegendLevels();
            const std::vector<CZynChartSeries*> all = GetAllSeries(TRUE);
            // Asked before RecalcLayout, which may give the axes their ranges. A round that began
            // without them measured the legend too early, so another follows even if nothing else
            // changed.
            const BOOL awaitsNames = std::any_of(all.begin(), all.end(), AwaitsNames);
            SetDirty(TRUE);
            RecalcLayout(manager);
            const std::vector<CZynChartAxis*> axes = GetAxes();
            if (!awaitsNames && GetLegendLevels() == levels && std::none_of(axes.begin(), axes.end(), HasOldScale))
                return;
        }
    };
    const BOOL wasDirty = m_bDirty;
    if (wasDirty) {
        // Bar groups, trend formulas and error bars are brought up to date before the first
        // layout, so that it does not measure their old state.
        AssignBarGroups();
        InvalidateTrendFormulas();
        for (CZynChartSeries* series : GetAllSeries(TRUE))
            if (const CZynChartErrorBarsSeries* bars = series->GetErrorBarsSeries())
                if (auto* ends = DYNAMIC_DOWNCAST(CZynChartErrorBarsFormula, bars->m_pFormula.get()))
                    ends->FollowSource();
        // How many of the newest values there is room for is known when the axes have their places.
        std::vector<CZynChartSeries*> waiting;
        // Collected before the first recalc, because an axis size of 0 marks a series whose axis
        // has no place yet; afterwards the test would no longer find it.
        for (CZynChartSeries* series : GetAllSeries(TRUE))
            if (CZynChartAxis* axis = series->GetRelatedAxis(0);
                series->m_bBufferMode && series->m_bBufferUpdatesAxes && axis && axis->GetAxisSize() == 0)
                waiting.push_back(series);
        recalc();
        // Three layouts build on each other: the first gives the axes their size, the second
        // follows the buffers cut to that size, and the third follows the minimum and maximum of
        // the values now in view.
        if (!waiting.empty()) {
            for (CZynChartSeries* series : waiting)
                series->OnBufferValueAdded();
            recalc();
            for (CZynChartSeries* series : waiting)
                series->RecalcMinMaxValues(); // of those that are in view now
            recalc();
        }
    }
    // TRUE means that the positions call for another layout. The second call's result is ignored,
    // so this happens at most once per drawing.
    if (OnCalcScreenPositions(manager, wasDirty)) {
        recalc();
        OnCalcScreenPositions(manager, TRUE);
    }
    // Comes after the last recalc, which marks the chart dirty itself. The legends that follow are
    // therefore decided by wasDirty, not by the member.
    SetDirty(FALSE);
    if (wasDirty)
        FollowWithLegends();
}

// FALSE: a three-dimensional chart has nothing to draw with.
BOOL CZynChartVisualObject::DrawAll(CZynGraphicsManager* manager)
{
    // Starts each drawing with an empty list, so places from the last one do not linger.
    m_axisPlaces.clear();
    if (IsChart3D()) {
        CZynEngine3D* engine = m_pDiagram3D ? m_pDiagram3D->GetEngine3D() : nullptr;
        if (!engine)
            return FALSE;
        engine->SetClearColor(CZynColor()); // the areas behind it are drawn already, gradients and all
        m_pDiagram3D->BeginDraw(manager);
        engine->SetAntialiasing(m_bAntialiasing);
    }

    const BOOL isGDI = manager->GetKind() == ZynGraphicsGDI;
    CZynRect chartArea = m_rect;
    const CZynBrush *fill, *outline;
    GetElementColors(m_chartAreaFormat, ZynElementChartArea, fill, outline);
    // Except with GDI, an outline on the right or bottom edge would fall just outside the chart. A
    // rectangle from 0 to 200 is drawn to 199 instead.
    if (!isGDI && !outline->IsFullyEmpty() && m_chartAreaFormat.m_outlineFormat.m_dblWidth > 0) {
        chartArea.right -= 1;
        chartArea.bottom -= 1;
    }
    OnDrawChartArea(manager, chartArea);

    // A tiny chart loses its plot, but still gets its title, objects and legend.
    if (m_rectAxesArea.Width() > 2 && m_rectAxesArea.Height() > 2) {
        CZynRect plotArea = m_rectPlotArea;
        OnCalcPlotArea(plotArea);
        OnDrawPlotArea(manager, plotArea, m_rectAxesArea);
        // GDI fills are opaque and would hide the series, so there the selection goes under the
        // diagram. Other managers draw it over the diagram further down.
        if (isGDI && !m_bThumbnail)
            OnDrawZoomSelection(manager);
        OnDrawDiagram(manager, plotArea, m_rectAxesArea);
    }

    // A copy, so that what OnCalcTitleRect changes does not alter the stored layout.
    CZynRect titleRect = m_rectTitle;
    OnCalcTitleRect(titleRect);
    OnDrawChartTitle(manager, m_strChartTitle, titleRect, m_titleFormat);
    OnDrawChartObjects(manager, TRUE);
    if (!m_bThumbnail) {
        if (!isGDI)
            OnDrawZoomSelection(manager);
        if (!m_rectDataTable.IsRectEmpty())
            OnDrawDataTable(manager, m_rectDataTable, m_dblTableHeaderWidth);
        OnDrawChartLegend(manager, m_rectLegend, m_legendFormat);
    }
    return TRUE;
}

// --- Areas

void CZynChartVisualObject::OnDrawChartArea(CZynGraphicsManager* manager, const CZynRect& rect)
{
    OnDrawElementRect(manager, rect, m_chartAreaFormat, ZynElementChartArea);
}

// The clip of the diagram holds the lines along its lower edge.
static CZynRect GetDiagramClip(CZynRect rect)
{
    // Must come first: in an upside-down rectangle, adding 1 to the bottom would make it smaller,
    // not larger.
    rect.NormalizeRect();
    rect.bottom += 1;
    return rect;
}

void CZynChartVisualObject::OnDrawPlotArea(CZynGraphicsManager* manager, const CZynRect& plotArea,
                                           const CZynRect& axesArea)
{
    if (plotArea.Width() < 2 || plotArea.Height() < 2)
        return;
    CZynRect area = plotArea;
    const BOOL isAxisBased = IsAxisBased(), in3D = IsChart3D();
    // With flat axes the background covers only the plots of the visible axes, joined into one
    // rectangle, and not the whole plot area.
    if (isAxisBased && !in3D && m_nChartCategory != ZYN_CHART_TERNARY && HasAxisSeries()) {
        area = {};
        for (CZynChartAxis* axis : GetAxes())
            if (axis->IsAxisVisible())
                area.UnionRect(area, axis->GetAxisPlotRect());
    }
    // The plot area is drawn in two calls, before and after the bands or walls, so that these
    // cannot cover what the second call adds.
    if (isAxisBased)
        OnDrawElementRect(manager, area, m_plotAreaFormat, ZynElementPlotArea, FALSE, TRUE);
    if (!in3D) {
        OnDrawAxesInterlacing(manager, axesArea);
    } else if (m_pDiagram3D) {
        manager->SetClipRect(GetDiagramClip(plotArea));
        m_pDiagram3D->DrawWalls(manager, TRUE, FALSE);
        // The bands go between the two wall calls, and are left out altogether for thick walls.
        if (!m_pDiagram3D->m_bThickWall)
            OnDrawAxesInterlacing(manager, axesArea);
        m_pDiagram3D->DrawWalls(manager, FALSE, TRUE);
        manager->ReleaseClip();
    }
    if (isAxisBased)
        OnDrawElementRect(manager, area, m_plotAreaFormat, ZynElementPlotArea, TRUE);
}

void CZynChartVisualObject::OnDrawZoomSelection(CZynGraphicsManager* manager)
{
    if (!m_bSelecting)
        return;
    // The rectangle takes left, right, top, bottom. The user may drag in any direction, so the
    // corners are put in order before drawing.
    CZynRect rect(m_ptSelStart.x, m_ptSelEnd.x, m_ptSelStart.y, m_ptSelEnd.y);
    rect.NormalizeRect();
    OnDrawElementRect(manager, rect, m_selectionFormat, ZynElementSelection);
}

// --- Axes

void CZynChartVisualObject::OnDrawAxesInterlacing(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (!HasAxisSeries())
        return;
    for (CZynChartAxis* axis : GetAxes())
        if (axis->bandsShown)
            axis->OnFillInterlace(manager, rect);
}

void CZynChartVisualObject::OnDrawAxesGridLines(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (!HasAxisSeries())
        return;
    const std::vector<CZynChartAxis*> axes = GetAxes();
    // All minor lines come before any major one; in a single loop, the minor lines of a later axis
    // would cross over the major lines of an earlier one.
    for (CZynChartAxis* axis : axes)
        axis->OnDrawMinorGridLines(manager, rect);
    for (CZynChartAxis* axis : axes)
        axis->OnDrawMajorGridLines(manager, rect);
    for (CZynChartAxis* axis : axes)
        if ((axis->startOffsetPercent != 0 || axis->endOffsetPercent != 0) && axis->IsAxisVisible())
            OnDrawPaneBorder(manager, axis->GetAxisPlotRect());
}

void CZynChartVisualObject::OnDrawPaneBorder(CZynGraphicsManager* manager, const CZynRect& rect)
{
    OnDrawElementRect(manager, rect, m_plotAreaFormat, ZynElementPlotArea, TRUE);
}

void CZynChartVisualObject::OnDrawAxes(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (HasAxisSeries())
        for (CZynChartAxis* axis : GetAxes())
            axis->OnDraw(manager, rect);
}

void CZynChartVisualObject::OnDrawAxesScaleBreaks(CZynGraphicsManager* manager, const CZynRect& rect)
{
    // Separate from OnDrawAxes because the order differs: axes go under the series, while scale
    // breaks are drawn over them.
    if (HasAxisSeries())
        for (CZynChartAxis* axis : GetAxes())
            axis->OnDrawScaleBreaks(manager, rect);
}

void CZynChartVisualObject::OnDrawAxesLabels(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (HasAxisSeries())
        for (CZynChartAxis* axis : GetAxes())
            axis->OnDrawAxisLabels(manager, rect);
}

// --- Diagram

void CZynChartVisualObject::OnDrawDiagram(CZynGraphicsManager* manager, const CZynRect& plotArea,
                                          const CZynRect& axesArea)
{
    if (IsChart3D()) {
        if (m_pDiagram3D)
            DrawDiagram3D(manager, plotArea, axesArea);
        return;
    }

    // Grid, axes and the first group of chart objects go below the series; DrawAll draws the
    // second group later, over the title.
    OnDrawAxesGridLines(manager, axesArea);
    OnDrawAxes(manager, axesArea);
    OnDrawChartObjects(manager, FALSE);
    // Bands lie below all other series, with everything that belongs to them.
    for (m_nDiagramPass = 1; m_nDiagramPass <= 2; ++m_nDiagramPass) {
        manager->SetClipRect(GetDiagramClip(axesArea));
        OnDrawSeries(manager, axesArea);
        OnDrawSeriesErrorBars(manager, axesArea);
        // Released before the markers, so that one on the edge of the plot is not cut in half.
        // Thumbnails show markers only if their flags ask for data labels.
        manager->ReleaseClip();
        if (!m_bThumbnail || (m_dwThumbnailFlags & ZynThumbnailDataLabels))
            OnDrawSeriesMarkers(manager, axesArea);
    }
    // The pass number is a member because the series methods are not given it as an argument. It
    // is 0 whenever no pass is running.
    m_nDiagramPass = 0;
    OnDrawAxesScaleBreaks(manager, axesArea);
    if (!m_bThumbnail)
        OnDrawSeriesDataLabels(manager);
    // Labels, names and scroll bars come last and outside the clip, so the series cannot cover
    // them.
    OnDrawAxesLabels(manager, axesArea);
    for (CZynChartAxis* axis : GetAxes()) {
        OnDrawAxisName(manager, axis);
        axis->DrawScrollBar(manager);
    }
}

void CZynChartVisualObject::DrawDiagram3D(CZynGraphicsManager* manager, const CZynRect& plotArea,
                                          const CZynRect& axesArea)
{
    CZynChartAxis *horizontal = GetPrimaryAxis(TRUE), *vertical = GetPrimaryAxis(FALSE),
                  *depth = GetChartAxis(ZynAxisZ);
    // The scene needs all three axes; if one is absent, nothing of the diagram is drawn.
    if (!horizontal || !vertical || !depth)
        return;
    const BOOL hasAxes = HasAxisSeries(), hasFlatWalls = hasAxes && !m_pDiagram3D->m_bThickWall;
    // Different depths of the two starting points mean that the vertical axis stands behind the
    // series, so it is drawn before them; otherwise it is drawn after them.
    const BOOL isVerticalBehind = vertical->sceneStart.z != horizontal->sceneStart.z;

    manager->SetClipRect(GetDiagramClip(plotArea));
    if (hasFlatWalls) {
        OnDrawAxesGridLines(manager, axesArea);
        if (isVerticalBehind)
            vertical->OnDraw(manager, axesArea);
        depth->OnDraw(manager, axesArea);
    }
    OnDrawSeries(manager, axesArea);
    if (hasFlatWalls) {
        if (!isVerticalBehind)
            vertical->OnDraw(manager, axesArea);
        horizontal->OnDraw(manager, axesArea);
    }
    CZynRect inner = plotArea;
    inner.DeflateRect(1, 1, 1, 0);
    m_pDiagram3D->EndDraw(inner, manager);
    // Labels wait until EndDraw has finished the scene, so that they lie on top of it. The names
    // follow once the clip is gone, as they may stand outside the plot area.
    if (hasAxes)
        for (CZynChartAxis* axis : {horizontal, vertical, depth})
            axis->OnDrawAxisLabels(manager, axesArea);
    manager->ReleaseClip();
    if (hasAxes)
        for (CZynChartAxis* axis : {horizontal, vertical, depth})
            OnDrawAxisName(manager, axis);
    if (!m_bThumbnail)
        OnDrawSeriesDataLabels(manager);
}

void CZynChartVisualObject::OnAfterBegin3DDraw(CZynGraphicsManager* manager)
{
    NotifyOwner(ZYLM_ON_CHART_AFTER_BEGIN_3DDRAW, LPARAM(manager));
}

void CZynChartVisualObject::OnBeforeEnd3DDraw(const CZynRect& rect, CZynGraphicsManager* manager)
{
    NotifyOwner(ZYLM_ON_CHART_BEFORE_END_3DDRAW, LPARAM(manager));
}

// --- Title

void CZynChartVisualObject::OnDrawChartTitle(CZynGraphicsManager* manager, const CString& title, const CZynRect& rect,
                                             const CZynChartTextElementFormat& format)
{
    // A thumbnail shows the title only if its flags ask for it.
    if (!m_bShowTitle || title.IsEmpty() || (m_bThumbnail && !(m_dwThumbnailFlags & ZynThumbnailTitle)))
        return;
    OnDrawElementRect(manager, rect, format, ZynElementTitle);
    OnDrawChartElementText(manager, title, rect, format);
}

void CZynChartVisualObject::OnDrawChartElementText(CZynGraphicsManager* manager, const CString& text,
                                                   const CZynRect& rect, const CZynChartTextElementFormat& format)
{
    if (text.IsEmpty() || rect.IsRectEmpty() || (m_bThumbnail && !(m_dwThumbnailFlags & ZynThumbnailTitle)))
        return;
    const CZynBrush& brush = GetTextBrush(format, ZynBrushTitleText);
    const CZynSize line = manager->GetTextSize(text, format.m_textFormat);
    // Text that is too wide for one line is wrapped in a copy of the format, leaving the stored
    // one as it was.
    if (!format.m_textFormat.IsWordWrap() && rect.Width() < line.cx) {
        CZynTextFormat wrapped = format.m_textFormat;
        wrapped.SetWordWrap(TRUE);
        // One unit of tolerance keeps a small rounding difference in the measured height from
        // counting as cut.
        const BOOL isCut = manager->GetTextSize(text, wrapped, rect.Width()).cy > rect.Height() + 1;
        if (isCut) { // the first lines say most, and are whole
            // Starts at the top, since centered text would lose lines at both ends. With a height
            // of 50 and lines of 20, three wrapped lines need 60, so the clip ends after two, at
            // 40. If not even one line fits, the clip stays the full rectangle and shows part of
            // the first.
            wrapped.SetParagraphAlignment(ZynTextLeading);
            CZynRect lines = rect;
            if (const double count = std::floor(rect.Height() / line.cy); count > 0)
                lines.bottom = lines.top + count * line.cy;
            manager->SetClipRect(lines);
        }
        manager->DrawText(text, rect, wrapped, brush);
        if (isCut)
            manager->ReleaseClip();
        return;
    }
    manager->DrawText(text, rect, format.m_textFormat, brush);
}
