// How a Gantt chart paints itself: days, lines, headers, then shadows, links, bars and what is being dragged.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynAlphaDC.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttItem.h"
#include "theme/ZynVisualManager.h"

using Colors = CZynGanttChartColors;

void CZynGanttChart::OnPaint()
{
    CZynPaintDC dc(this);
    // A wanted range survives a paint only while the chart is narrower than 8 scaled pixels, so it
    // can still be applied once the window gets a real size.
    m_bRangeWanted = m_bRangeWanted && m_rectChart.Width() < S(8); // what has been seen stays
    OnDraw(&dc);
}

LRESULT CZynGanttChart::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!(lParam & PRF_CLIENT))
        return Default();
    OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynGanttChart::OnDraw(CDC* dc)
{
    // Changes only note that a layout is due. It has to be done before drawing, which relies on
    // the row positions and the header and chart rectangles.
    if (m_nPending)
        RecalcLayout();
    CRect client;
    GetClientRect(client);
    CZynMemoryDC memory(*dc, client);
    DrawChart(&memory.GetDC());
}

// --- Colours

CZynGanttChartColors CZynGanttChart::GetColors()
{
    CZynGanttChartColors colors;
    Theme().GetGanttChartColors(this, colors, m_clrScheme);
    constexpr double LineContrast = 3;
    COLORREF& link = colors.colors[Colors::Link];
    // The contrast is corrected before the user's colours are copied in, so a link colour set by
    // the user is taken as it is.
    link = ReadableColor(link, colors.colors[Colors::WorkingDay], LineContrast);
    for (size_t i = 0; i < colors.colors.size(); ++i) {
        if (m_userColors.colors[i] != CLR_DEFAULT)
            colors.colors[i] = m_userColors.colors[i];
    }
    COLORREF& group = colors.colors[Colors::Group];
    COLORREF& outline = colors.colors[Colors::SelectionOutline];
    // Derived last, from the final colours: if neither theme nor user gave a group colour, it is a
    // mix of the task colour in use, even a custom one, with dark grey.
    if (group == CLR_DEFAULT)
        group = CZynGdiPainter::InterpolateColor(colors.colors[Colors::Task], RGB(48, 48, 48), 0.5);
    if (outline == CLR_DEFAULT)
        outline = CZynGdiPainter::InterpolateColor(colors.colors[Colors::Selection], 0, 0.5);
    return colors;
}

void CZynGanttChart::SetColorScheme(COLORREF scheme)
{
    if (scheme == m_clrScheme)
        return;
    m_clrScheme = scheme;
    if (m_hWnd)
        Invalidate(FALSE);
}

void CZynGanttChart::SetItemColors(CZynGanttItemDrawData& data)
{
    const CZynGanttChartColors colors = GetColors();
    const CZynGanttItem& item = *data.item;
    data.fillColor =
        item.m_clrBar != CLR_DEFAULT ? item.m_clrBar : colors.colors[item.IsGroup() ? Colors::Group : Colors::Task];
    data.progressColor = item.m_clrProgress != CLR_DEFAULT ? item.m_clrProgress : colors.colors[Colors::Completed];
    // The border follows the fill chosen above, so an item with its own bar colour gets a border
    // to match.
    data.borderColor = CZynGdiPainter::InterpolateColor(data.fillColor, RGB(48, 48, 48), 0.75);
}

// --- The picture

void CZynGanttChart::FillChartArea(CDC* dc, const CRect& rect)
{
    Theme().FillGanttChartArea(this, dc, rect, GetColors().colors[Colors::Background]);
}

void CZynGanttChart::DrawChart(CDC* dc)
{
    if (!m_pStorage)
        return;
    if (!m_pRenderer)
        m_pRenderer.reset(CreateRenderer());
    CRect client, clip, area;
    GetClientRect(client);
    dc->GetClipBox(clip);
    FillChartArea(dc, client); // between the scroll bars too

    const int first = std::max(m_rows.FindAt(m_nVertOffset), 0);
    int last = m_rows.FindAt(m_nVertOffset + m_rectChart.Height());
    // Nothing is found below the last row, so the last one is taken: three rows of 20 pixels in a
    // chart 100 high give 2. Without items it is -1 and the loops over rows do not run.
    last = last < 0 ? m_rows.GetCount() - 1 : last;
    const CZynGanttChartColors colors = GetColors();
    if (area.IntersectRect(m_rectChart, clip)) {
        const int saved = dc->SaveDC();
        // Keeps bars, links and ghosts off the headers and scroll bars. The headers lie outside
        // this clip, so they are drawn only after RestoreDC.
        dc->IntersectClipRect(area);
        int bottom = m_rectChart.top;
        for (int i = first; i <= last; ++i) {
            const CRect row = GetRowRect(i);
            if (m_rows.IsShown(i) && row.bottom >= area.top && row.top <= area.bottom)
                DrawRow(dc, row, m_pStorage->GetItem(i));
            // Follows the end of the last row, also when that row needs no painting, because the
            // empty rows continue from there.
            bottom = std::max<int>(bottom, row.bottom);
        }
        // The step must be above 0 for this loop to end, so m_nRowHeight has to be set by now.
        for (; m_bShowEmptyRows && bottom < area.bottom; bottom += m_nRowHeight)
            DrawRow(dc, CRect(m_rectChart.left, bottom, m_rectChart.right, bottom + m_nRowHeight), nullptr);
        DrawGridLines(dc, area, m_scale.minorInterval, colors.colors[Colors::MinorLine], PS_SOLID);
        DrawGridLines(dc, area, m_scale.majorInterval, colors.colors[Colors::MajorLine], PS_DOT);

        // Run once for shadows and once for bars, so that every shadow and link lies beneath all
        // bars. In a single pass the shadow of one row could cover the bar of the row before.
        auto forEachBar = [&](auto draw) {
            for (int i = first; i <= last; ++i) {
                CZynGanttItem* item = m_rows.IsShown(i) ? m_pStorage->GetItem(i) : nullptr;
                if (!item)
                    continue;
                CZynGanttItemDrawData data(item, dc);
                data.clipRect = area;
                data.barRect = GetBarRect(*item, GetRowRect(i));
                draw(data);
            }
        };
        forEachBar([&](CZynGanttItemDrawData& data) {
            CRect reach = data.barRect;
            // Shadows of bars more than 8 scaled pixels away from the painted area are skipped.
            // The later pass over the bars has no such test, because of the text beside them.
            reach.InflateRect(S(8), S(8));
            if (!reach.IntersectRect(reach, area))
                return;
            data.fillColor = colors.colors[Colors::Shadow];
            m_pRenderer->DrawShadow(data);
        });
        DrawConnections(dc, area, colors, first, last);
        // A renderer may write beside the bars, also of those out of sight.
        const COLORREF text = ReadableColor(Theme().GetGanttHeaderTextColor(FALSE), colors.colors[Colors::WorkingDay]);
        const CZynFontSelector font(*dc, GetFont(), text);
        forEachBar([&](CZynGanttItemDrawData& data) {
            SetItemColors(data);
            m_pRenderer->DrawItem(data);
            if (!data.item->IsSelected())
                return;
            // The same data serves again with other colours; the selection has to come after
            // DrawItem to lie on top of the bar.
            data.fillColor = colors.colors[Colors::Selection];
            data.borderColor = colors.colors[Colors::SelectionOutline];
            m_pRenderer->DrawSelection(data);
        });
        DrawGhosts(dc, area, first, last);
        dc->RestoreDC(saved);
    }
    DrawHeader(dc, 0);
    DrawHeader(dc, 1);
}

// A line below, and days off in another shade. Narrow days are all alike.
void CZynGanttChart::DrawRow(CDC* dc, const CRect& row, const CZynGanttItem* item)
{
    constexpr int Narrow = 4;
    const CZynGanttChartColors colors = GetColors();
    CRect clip, area;
    dc->GetClipBox(clip);
    dc->FillSolidRect(row.left, row.bottom - 1, row.Width(), 1, colors.colors[Colors::MinorLine]);
    if (!area.IntersectRect(row, clip))
        return;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    auto fill = [&](int from, int to, BOOL isWorking) {
        // Cuts the run to the painted part, as a day may begin left of it, and leaves the bottom
        // pixel to the line drawn above. Empty runs are dropped, which the loop below counts on.
        const CRect run(std::max<int>(from, area.left), row.top, std::min<int>(to, area.right), row.bottom - 1);
        if (run.right > run.left)
            theme->FillGanttRowArea(this, dc, row, run, colors, !isWorking);
    };
    const COleDateTimeSpan day(1, 0, 0, 0);
    if (m_scale.GetPixels(day) < Narrow)
        return fill(area.left, area.right, TRUE);
    // Neighbouring days of the same kind are filled as one run. With an area from 0 to 70, days 10
    // pixels wide and days off at 50 and 60, the fills are 0 to 50 as working and 50 to 70 as off.
    // If the first day is off, the initial working run has no width and vanishes.
    int runStart = area.left;
    BOOL runWorks = TRUE;
    for (COleDateTime time = XToTime(area.left); time.GetStatus() == COleDateTime::valid;) {
        const CZynGanttPeriod period = CZynGanttTimeScale::GetPeriod(day, time);
        const int x = std::max<int>(TimeToX(period.start), area.left);
        const BOOL works = IsWorkingDay(item, period.start);
        if (works != runWorks || x >= area.right) {
            fill(runStart, x, runWorks);
            runStart = x;
            runWorks = works;
        }
        // The second test ends the loop if a period does not lead beyond the current time, which
        // would otherwise repeat the same day for ever.
        if (x >= area.right || period.end <= time)
            break;
        time = period.end;
    }
    // Fills what is left if the loop ended early, for instance at an invalid time. After a normal
    // end at the right edge the run is empty.
    fill(runStart, area.right, runWorks);
}

void CZynGanttChart::DrawGridLines(CDC* dc, const CRect& area, const COleDateTimeSpan& interval, COLORREF color,
                                   int style)
{
    CZynPenSelector pen(*dc, color, 1, style);
    const int before = dc->SetBkMode(TRANSPARENT);
    // Each line stands before its period, which may begin just outside.
    m_scale.ForEachPeriod(interval, area.right + 1, [&](const CZynGanttPeriod& period) {
        const int x = TimeToX(period.start) - 1;
        if (x >= area.left) {
            dc->MoveTo(x, m_rectChart.top); // so that its dots are the same in each part that is painted
            dc->LineTo(x, m_rectChart.bottom);
        }
        return TRUE;
    });
    dc->SetBkMode(before);
}

// A link between rows that both lie above or both below is not seen.
void CZynGanttChart::DrawConnections(CDC* dc, const CRect& area, const CZynGanttChartColors& colors, int first,
                                     int last)
{
    CZynGanttConnectionArray links;
    m_pStorage->GetConnectionsAcross(first, last, links);
    const double scale = CZynCommonTools::GetDpiScale(this);
    for (int i = 0; i < links.GetSize(); ++i) {
        CZynGanttConnection& link = *links[i];
        const CRect from = GetItemRowRect(link.source), to = GetItemRowRect(link.target);
        // An empty row rectangle means that one end has no visible row, so there is nothing to
        // link. The other tests drop links wholly above or below the painted part: rows ending at
        // 40 and 80 are skipped if it starts at 100.
        if (from.IsRectEmpty() || to.IsRectEmpty() || std::max(from.bottom, to.bottom) < area.top ||
            std::min(from.top, to.top) > area.bottom)
            continue;
        const CRect source = GetBarRect(*link.source, from), target = GetBarRect(*link.target, to);
        // The route is worked out at each paint and stored in the storage's own link, since it
        // depends on the current scale and scroll position.
        link.route = CZynGanttRoute::Make(link.type, source, target, link.target->IsMilestone(), from.Height(), scale);
        CZynGanttItemDrawData data(link.source, dc);
        data.clipRect = area;
        data.barRect = source;
        data.fillColor = colors.colors[Colors::Link];
        m_pRenderer->DrawConnection(data, link);
    }
}

// Where the selected bars would be if the mouse let go now.
void CZynGanttChart::DrawGhosts(CDC* dc, const CRect& area, int first, int last)
{
    constexpr double Opacity = 0.32;
    if (m_nMouseState != Moving && m_nMouseState != Resizing)
        return;
    for (int i = first; i <= last; ++i) {
        CZynGanttItem* item = m_rows.IsShown(i) ? m_pStorage->GetItem(i) : nullptr;
        if (!item || !item->IsSelected())
            continue;
        CZynGanttItemDrawData data(item, dc);
        data.barRect = GetBarRect(*item, GetRowRect(i));
        // Moving shifts both edges, resizing only the right one. With an offset of 20 a bar from
        // 100 to 160 becomes 120 to 180 when moved and 100 to 180 when stretched. An offset of -70
        // while resizing would put the right edge at 90, so no ghost is drawn.
        data.barRect.left += m_nMouseState == Moving ? m_nDragOffset : 0;
        data.barRect.right += m_nDragOffset;
        if (data.barRect.left >= data.barRect.right || !data.clipRect.IntersectRect(data.barRect, area))
            continue;
        CZynAlphaDC ghost(*dc, data.clipRect, Opacity);
        // Sends the renderer's output to the translucent DC, which covers just the visible part of
        // the ghost that the test above left in clipRect.
        data.dc = &ghost;
        SetItemColors(data);
        m_pRenderer->DrawItem(data);
    }
}

// --- Headers

void CZynGanttChart::DrawHeader(CDC* dc, int index)
{
    const CZynGanttChartHeader& header = m_headers[index];
    const CRect& rect = m_headerRects[index];
    if (rect.IsRectEmpty())
        return;
    CRect strip = rect;
    CRect client;
    GetClientRect(client);
    // The background runs on to the window's edge, so that the corner beside the header, above the
    // vertical scroll bar, is filled too. The cells are then clipped to the header itself.
    strip.right = client.right;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    dc->FillSolidRect(strip, theme->GetGanttScrollAreaColor());
    dc->FillSolidRect(strip.left, strip.bottom - 1, strip.Width(), 1, theme->GetGanttScrollAreaLineColor());

    const int saved = dc->SaveDC();
    dc->IntersectClipRect(rect);
    BOOL isDrawn = FALSE;
    auto drawCell = [&](const CZynGanttPeriod& period) {
        CZynGanttHeaderCell cell;
        cell.headerRect = rect;
        cell.cellRect = CRect(TimeToX(period.start), rect.top, TimeToX(period.end), rect.bottom);
        // The same width as the header cell but the height of the chart, for a theme that needs
        // the column beneath.
        cell.columnRect = CRect(cell.cellRect.left, m_rectChart.top, cell.cellRect.right, m_rectChart.bottom);
        cell.start = period.start;
        cell.length = period.end - period.start;
        cell.header = &header;
        DrawHeaderCell(dc, cell);
        DrawHeaderText(dc, cell, header.Format(period.start));
        isDrawn = TRUE;
        return TRUE;
    };
    m_scale.ForEachPeriod(header.unit, rect.right, drawCell);
    // If the scale yields no period, a single cell from the leftmost time to the right edge keeps
    // the header from staying blank.
    if (!isDrawn)
        drawCell({GetLeftMostTime(), XToTime(rect.right)});
    dc->RestoreDC(saved);
}

void CZynGanttChart::DrawHeaderCell(CDC* dc, const CZynGanttHeaderCell& cell)
{
    Theme().DrawGanttHeaderCell(this, dc, cell, FALSE);
}

void CZynGanttChart::DrawHeaderText(CDC* dc, const CZynGanttHeaderCell& cell, const CString& text)
{
    Theme().DrawGanttHeaderText(this, dc, cell, text, FALSE);
}

LRESULT CZynGanttChart::OnEraseCompactScrollBar(WPARAM, LPARAM lParam)
{
    auto* info = reinterpret_cast<CZynScrollBarDrawInfo*>(lParam);
    if (!info || !info->pDC)
        return FALSE;
    // The same fill as behind the chart, so that the scroll bar blends in with it; TRUE reports
    // that the background is done.
    FillChartArea(info->pDC, info->rect);
    return TRUE;
}
