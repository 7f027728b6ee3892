/*
 * Turns the series of its charts into rows of cells, measures and places them in a box, and draws,
 * scrolls and reports them. Changes merely mark state: m_bContentCreated asks for new rows,
 * m_bLayoutValid for new measuring and m_bDirty for new placing. The next OnDraw catches up, in
 * the order content, sizes, box, buttons, scroll offset. Charts are not owned, so the legend and a
 * chart must be told of each other when they join or part. Mouse events go to the host first, and
 * it may destroy the legend while it answers.
 */
#include "charts/legend/ZynChartLegendVisualObject.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "charts/PaperColors.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSeries.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynChartLegendVisualObject, CZynBaseVisualObject)

void CZynChartLegendFormat::SetScaleRatio(const CZynSize& ratio)
{
    m_outlineFormat.m_szScaleRatio = ratio;
    m_titleFormat.SetScaleRatio(ratio);
    m_szScaleRatio = ratio;
}

CZynChartLegendVisualObject::CZynChartLegendVisualObject(CZynVisualContainer* container)
{
    m_nDpi = 96; // its lengths are given so, like a chart's
    if (container)
        container->AddObject(this);
}

CZynChartLegendVisualObject::~CZynChartLegendVisualObject()
{
    // The list is emptied first, so a chart that calls back finds no charts left to remove.
    for (CZynChartVisualObject* chart : std::exchange(m_charts, {}))
        chart->RemoveRelatedLegend(this);
}

// --- Charts

BOOL CZynChartLegendVisualObject::AddChart(CZynChartVisualObject* chart, BOOL redraw)
{
    if (!chart || std::find(m_charts.begin(), m_charts.end(), chart) != m_charts.end())
        return FALSE;
    m_charts.push_back(chart);
    // The chart is listed by now, so AddChart called from in here would be refused as a duplicate.
    chart->AddRelatedLegend(this);
    OnChartChanged(redraw);
    return TRUE;
}

BOOL CZynChartLegendVisualObject::RemoveChart(CZynChartVisualObject* chart, BOOL redraw)
{
    const auto found = std::find(m_charts.begin(), m_charts.end(), chart);
    if (found == m_charts.end())
        return FALSE;
    // Taken off before the chart is told, so a call back to RemoveChart finds nothing and ends
    // there.
    m_charts.erase(found);
    chart->RemoveRelatedLegend(this);
    OnChartChanged(redraw);
    return TRUE;
}

CZynChartVisualObject* CZynChartLegendVisualObject::GetChart(int index) const
{
    return index >= 0 && index < int(m_charts.size()) ? m_charts[index] : nullptr;
}

void CZynChartLegendVisualObject::OnChartChanged(BOOL redraw)
{
    // The cells stay until the next layout, for one of them may be what changes the chart, but what they point at may
    // be about to go.
    for (const auto& entry : m_entries)
        for (const auto& cell : entry->m_cells) {
            cell->m_pChart = nullptr;
            cell->m_pSeries = nullptr;
        }
    // The host sees this record in messages and must not find a cell of the old content there.
    m_lastHit.m_pCell = nullptr;
    m_bContentCreated = FALSE;
    InvalidateLayout(redraw);
}

void CZynChartLegendVisualObject::UpdateColorsFromChart(BOOL force, CZynChartVisualObject* chart)
{
    if (!chart)
        chart = GetChart();
    if (!chart)
        return;
    // A colour once taken counts as the legend's own, so later changes of the chart come through
    // only with force.
    const auto take = [force](CZynBrush& own, const CZynBrush& charts) {
        if (force || own.IsFullyEmpty())
            own = charts;
    };
    const CZynBrush *fill, *outline;
    chart->GetElementColors(chart->m_chartAreaFormat, ZynElementChartArea, fill, outline);
    take(m_format.m_brBackground, *fill);
    chart->GetElementColors(chart->m_legendFormat, ZynElementLegend, fill, outline);
    take(m_format.m_brBox, *fill);
    take(m_format.m_outlineFormat.m_brLine, *outline);
    const CZynBrush& title = chart->m_titleFormat.m_brText;
    take(m_format.m_titleFormat.m_brText, title.IsFullyEmpty() ? chart->m_theme.GetBrush(ZynBrushTitleText) : title);
}

void CZynChartLegendVisualObject::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynBaseVisualObject::CopyFrom(other);
    const auto* legend = dynamic_cast<const CZynChartLegendVisualObject*>(&other);
    if (!legend || legend == this)
        return;
    // RemoveChart shortens the list by one each time. The test for itself above matters here:
    // copying onto itself would empty the very list that is read next.
    while (!m_charts.empty())
        RemoveChart(m_charts.back(), FALSE);
    // Rows aren't copied, for taking over a chart marks the content to be built anew.
    for (CZynChartVisualObject* chart : legend->m_charts)
        AddChart(chart, FALSE);
    m_format = legend->m_format;
    m_strTitle = legend->m_strTitle;
    m_bVertical = legend->m_bVertical;
    m_nHorizontalAlignment = legend->m_nHorizontalAlignment;
    m_nVerticalAlignment = legend->m_nVerticalAlignment;
    m_pCellClass = legend->m_pCellClass;
    m_dblScrollStep = legend->m_dblScrollStep;
    m_bHideScrollButtons = legend->m_bHideScrollButtons;
    InvalidateLayout();
}

// --- Content

void CZynChartLegendVisualObject::CreateContent()
{
    RemoveAllEntries();
    for (CZynChartVisualObject* chart : m_charts)
        for (CZynChartSeries* series : chart->GetAllSeries()) {
            if (!series->IsInLegend())
                continue;
            if (!series->m_bLegendPerPoint) {
                AddEntry(chart, series, -1);
                continue;
            }
            // A hidden point gets no row, but the others keep their index in the data.
            for (int i = 0, count = series->GetLegendEntryCount(); i < count; ++i)
                if (series->IsDataPointVisible(i))
                    AddEntry(chart, series, i);
        }
    m_bContentCreated = TRUE; // the owner may ask for the size at once
    OnContentCreated();
    // Comes after the message so that rows the host adds there are scaled too, and after
    // UpdateFormat, which would undo the scaling.
    for (const auto& entry : m_entries)
        entry->SetScaleRatio(m_szScaleRatio);
}

CZynChartLegendCell* CZynChartLegendVisualObject::CreateCell(CZynChartVisualObject* chart, CZynChartSeries* series,
                                                             int dataPoint, int kind)
{
    auto* cell = m_pCellClass ? DYNAMIC_DOWNCAST(CZynChartLegendCell, m_pCellClass->CreateObject()) : nullptr;
    if (!cell)
        return new CZynChartLegendCell(chart, series, dataPoint, kind);
    // A host's class is made by its default constructor, so the cell learns what it stands for
    // here, and UpdateFormat has to wait until all four fields are set.
    cell->m_pChart = chart;
    cell->m_pSeries = series;
    cell->m_nDataPoint = dataPoint;
    cell->m_nKind = kind;
    cell->UpdateFormat();
    return cell;
}

CZynChartLegendEntry* CZynChartLegendVisualObject::CreateEntry()
{
    auto* entry = new CZynChartLegendEntry;
    // Set before cells are added, because a custom cell may look for its chart through it.
    entry->m_pLegend = this;
    return entry;
}

CZynChartLegendEntry* CZynChartLegendVisualObject::AddEntry(CZynChartVisualObject* chart, CZynChartSeries* series,
                                                            int dataPoint)
{
    CZynChartLegendEntry* entry = CreateEntry();
    // The order fixes the columns: name, key and label make three, and without chart names there
    // are two. RecalcLayout counts on the key being column 1 of three.
    if (m_format.m_bChartNames)
        entry->AddCell(CreateCell(chart, series, -1, ZynLegendCellChartName));
    entry->AddCell(CreateCell(chart, series, dataPoint, ZynLegendCellKey));
    entry->AddCell(CreateCell(chart, series, dataPoint, ZynLegendCellLabel));
    m_entries.emplace_back(entry);
    return entry;
}

void CZynChartLegendVisualObject::RemoveAllEntries()
{
    // The record points into the rows about to be deleted.
    m_lastHit.m_pCell = nullptr;
    m_entries.clear();
}

// --- Sizes

CZynSize CZynChartLegendVisualObject::GetLegendSize(BOOL withPadding, CZynGraphicsManager* manager)
{
    if (m_charts.empty()) {
        m_szLegend = {};
        return m_szLegend;
    }
    // Either flag alone calls for new measuring; otherwise the stored size is given and no manager
    // is needed.
    if (!m_bContentCreated || !m_bLayoutValid)
        m_szLegend = CalcContentSize(manager);
    if (!withPadding)
        return m_szLegend;
    // A legend of 100 by 60 with a padding of 8 by 4 and ratio 1 needs 116 by 68.
    return {m_szLegend.cx + 2 * m_format.m_szPadding.cx * m_szScaleRatio.cx,
            m_szLegend.cy + 2 * m_format.m_szPadding.cy * m_szScaleRatio.cy};
}

CZynSize CZynChartLegendVisualObject::CalcTitleSize(CZynGraphicsManager* manager)
{
    const CZynChartTextElementFormat& format = m_format.m_titleFormat;
    if (!manager || m_strTitle.IsEmpty() || !m_format.m_bTitle)
        return {};
    const double maxWidth =
        format.m_textFormat.IsWordWrap() ? format.m_dblMaxTextWidth * GetLargerRatio(format.m_szScaleRatio) : 0;
    const CZynSize text = manager->GetTextSize(m_strTitle, format.m_textFormat, maxWidth),
                   padding = format.GetContentPadding();
    return {text.cx + 2 * padding.cx, text.cy + 2 * padding.cy};
}

CZynSize CZynChartLegendVisualObject::CalcContentSize(CZynGraphicsManager* manager)
{
    // Set before the work, for RecalcLayout and the host's content message may ask for the size
    // again and would otherwise start the measuring anew, without end.
    m_bLayoutValid = TRUE;
    std::unique_ptr<CZynGraphicsManager> own;
    if (!manager) {
        own.reset(CZynGraphicsManager::CreateManager());
        manager = own.get();
    }
    if (!manager)
        return {};
    if (!m_bContentCreated)
        CreateContent();

    m_columnWidths.clear();
    m_dblRowHeight = 0;
    CZynSize size;
    for (const auto& entry : m_entries) {
        const CZynSize row = entry->CalcSize(manager);
        m_dblRowHeight = std::max(m_dblRowHeight, row.cy);
        size.cx += row.cx;
        size.cy += row.cy;
        // Rows may differ in length; a new column starts at 0 and a shorter row takes none away.
        m_columnWidths.resize(std::max(m_columnWidths.size(), entry->m_cells.size()));
        for (int i = 0; m_bVertical && i < int(entry->m_cells.size()); ++i)
            m_columnWidths[i] = std::max(m_columnWidths[i], entry->GetCellWidth(i));
    }
    m_szTitle = CalcTitleSize(manager);
    if (m_bVertical) {
        // Rows of 10, 20 and 12 take 60 in all instead of 42.
        if (m_format.m_bEqualRowHeights)
            size.cy = m_dblRowHeight * double(m_entries.size());
        size.cx = 0;
        for (double width : m_columnWidths)
            size.cx += width;
        // Rows as wide as the title look better than a title that stands out.
        const double missing = m_szTitle.cx - size.cx, least = m_szTitle.cx;
        // The width inside the padding, so the result depends on the legend's rectangle as well as
        // its content.
        const double room = m_rect.Width() - 2 * m_format.m_szPadding.cx * m_szScaleRatio.cx;
        if (missing > 0 && !m_columnWidths.empty() && (m_format.m_bStretchColumns || room >= least)) {
            // Columns of 20 and 60 under a title of 100 lack 20 and become 30 and 70. When they
            // are not widened, the title may have to be trimmed.
            for (double& width : m_columnWidths)
                width += missing / double(m_columnWidths.size());
            size.cx = least;
        }
    } else {
        size.cy = m_dblRowHeight;
        size.cx = std::max(size.cx, m_szTitle.cx);
    }
    size.cy += m_szTitle.cy;
    // Stored before RecalcLayout, which reads it back through GetLegendSize.
    m_szLegend = size;
    RecalcLayout(manager);
    return size;
}

// --- Layout

void CZynChartLegendVisualObject::InvalidateLayout(BOOL redraw)
{
    m_bLayoutValid = FALSE;
    // No redraw is asked for while the legend is drawing, since one drawing could then call for
    // the next.
    SetDirty(TRUE, redraw && !m_bDrawing);
}

double CZynChartLegendVisualObject::GetColumnWidth(int index) const
{
    return index >= 0 && index < int(m_columnWidths.size()) ? m_columnWidths[index] : 0;
}

// Narrows a range to the size; 0 keeps its start, 1 its middle, 2 its end. What is too small stays whole.
static void Fit(double& start, double& end, double size, int alignment)
{
    // From 10 to 61 with a size of 20, 31 are free: the start stays 10, or becomes 25 for the
    // middle (15.5 rounded down) or 41 for the end.
    const double free = end - start - size;
    if (free <= 0)
        return;
    start += alignment == 1 ? std::floor(free / 2) : alignment == 2 ? free : 0;
    end = start + size;
}

void CZynChartLegendVisualObject::CalcBoxRect(CZynGraphicsManager* manager)
{
    const CZynSize size = GetLegendSize(FALSE, manager);
    // TRUE means the box has been settled there, and padding and alignment are skipped.
    if (OnCalcBoxRect(size, m_rect, m_rectBox))
        return;
    m_rectBox = m_rect;
    m_rectBox.DeflateRect(m_format.m_szPadding.cx * m_szScaleRatio.cx, m_format.m_szPadding.cy * m_szScaleRatio.cy);
    Fit(m_rectBox.left, m_rectBox.right, size.cx, m_nHorizontalAlignment);
    Fit(m_rectBox.top, m_rectBox.bottom, size.cy, m_nVerticalAlignment);
}

void CZynChartLegendVisualObject::RecalcLayout(CZynGraphicsManager* manager)
{
    CalcBoxRect(manager);
    if (m_bVertical && m_format.m_bChartNames && m_columnWidths.size() == 3) {
        // In a narrow box the charts' names leave room for the keys and at least half of the rest for their names.
        const double room = m_rectBox.Width() - m_columnWidths[1];
        // In a box of 100 with columns of 60, 20 and 70, 80 is left beside the key; the first
        // column becomes max(10, 40) = 40 and leaves 40 to the last. It can only shrink here and
        // grows back when the sizes are measured anew.
        m_columnWidths[0] = std::min(m_columnWidths[0], std::max({room - m_columnWidths[2], room / 2, 0.0}));
    }
    CZynPoint corner(m_rectBox.left, m_rectBox.top + m_szTitle.cy);
    for (const auto& entry : m_entries) {
        // Has to come before AdjustCells, which hands the height on to the cells.
        if (m_format.m_bEqualRowHeights || !m_bVertical)
            entry->m_szRow.cy = m_dblRowHeight;
        entry->m_ptTopLeft = corner;
        // Also sums up the row's width, by which the next row moves on when they stand side by
        // side.
        entry->AdjustCells();
        (m_bVertical ? corner.y : corner.x) += m_bVertical ? entry->m_szRow.cy : entry->m_szRow.cx;
    }
}

CZynRect CZynChartLegendVisualObject::GetTitleBand() const
{
    // No scroll offset here: the title stays put while the rows move.
    return {m_rectBox.left, m_rectBox.right, m_rectBox.top, m_rectBox.top + m_szTitle.cy};
}

CZynRect CZynChartLegendVisualObject::GetEntryRect(const CZynChartLegendEntry& entry) const
{
    CZynRect rect(entry.m_ptTopLeft, entry.m_szRow);
    // The offset is zero or negative once clamped, so rows move up or to the left.
    rect.OffsetRect(m_bVertical ? 0 : m_dblScrollOffset, m_bVertical ? m_dblScrollOffset : 0);
    return rect;
}

// --- Scrolling

void CZynChartLegendScrollButton::CalcRect(const CZynChartLegendVisualObject& legend)
{
    // An empty rectangle means no button, for drawing and for the mouse alike.
    m_rect = {};
    const CZynRect& box = legend.m_rectBox;
    const BOOL fits = legend.m_bVertical ? box.Height() >= legend.m_szLegend.cy : box.Width() >= legend.m_szLegend.cx;
    if (fits)
        return;
    const CZynSize size(16 * legend.m_szScaleRatio.cx, 16 * legend.m_szScaleRatio.cy);
    // Forward sits at the bottom right; back goes to the bottom left of a horizontal legend or the
    // top right of a vertical one.
    CZynPoint corner(box.right - size.cx, box.bottom - size.cy);
    if (m_bBack && !legend.m_bVertical)
        corner.x = box.left;
    if (m_bBack && legend.m_bVertical) {
        // Below the line that ends the title or the box.
        const BOOL hasTitle = legend.m_szTitle.cy > 0;
        const BOOL hasLine = hasTitle ? legend.m_format.m_bTitleSeparator : legend.m_format.m_bBorder;
        corner.y = box.top + legend.m_szTitle.cy + (hasLine ? legend.m_format.m_outlineFormat.m_dblWidth / 2 : 0);
    }
    m_rect = {corner, size};
}

void CZynChartLegendVisualObject::CalcScrollButtons()
{
    m_backButton.CalcRect(*this);
    m_forwardButton.CalcRect(*this);
    // Nothing to scroll, so an offset left from a smaller box is dropped.
    if (m_backButton.m_rect.IsRectEmpty() && m_forwardButton.m_rect.IsRectEmpty())
        m_dblScrollOffset = 0;
}

void CZynChartLegendVisualObject::ClampScrollOffset()
{
    // A box of 100 and a legend of 250 give -150: an offset of -200 becomes -150 and the forward
    // button goes; at 0 the back button goes. The title counts in both heights and so cancels out.
    const double last = m_bVertical ? m_rectBox.Height() - m_szLegend.cy : m_rectBox.Width() - m_szLegend.cx;
    // When everything fits, last is not negative and min makes both bounds 0, for clamp needs the
    // lower one not to exceed the upper.
    m_dblScrollOffset = std::clamp(m_dblScrollOffset, std::min(last, 0.0), 0.0);
    if (m_dblScrollOffset <= last)
        m_forwardButton.m_rect = {};
    if (m_dblScrollOffset == 0)
        m_backButton.m_rect = {};
}

double CZynChartLegendVisualObject::GetScrollStep()
{
    if (m_dblScrollStep != 0)
        return m_dblScrollStep;
    // Half of the box by default, so a part of what was visible stays in view.
    return (m_bVertical ? m_rectBox.Height() : m_rectBox.Width()) / 2;
}

BOOL CZynChartLegendVisualObject::ScrollBy(double distance)
{
    if (distance == 0)
        return FALSE;
    m_dblScrollOffset += distance; // the next layout keeps it in bounds
    SetDirty(TRUE, !m_bDrawing);
    return TRUE;
}

static BOOL IsOn(const CZynChartLegendScrollButton& button, const CZynPoint& point)
{
    return !button.m_rect.IsRectEmpty() && button.m_rect.PtInRect(point);
}

BOOL CZynChartLegendVisualObject::ScrollByButton(const CZynPoint& point)
{
    // Going forward moves the rows back, hence the minus.
    if (IsOn(m_forwardButton, point))
        return ScrollBy(-GetScrollStep());
    return IsOn(m_backButton, point) && ScrollBy(GetScrollStep());
}

// --- Mouse

BOOL CZynChartLegendVisualObject::HitTest(const CZynPoint& point, CZynChartLegendHitInfo* hit)
{
    // FALSE means no record was given; a point that hits nothing still gives TRUE, with code 0.
    if (!hit)
        return FALSE;
    hit->m_ptHit = point;
    hit->m_pCell = nullptr;
    hit->m_nHitCode = 0;
    if (!m_rectBox.PtInRect(point))
        return TRUE;
    if (m_szTitle.cy > 0 && GetTitleBand().PtInRect(point)) {
        hit->m_nHitCode = ZynLegendHitTitle;
        return TRUE;
    }
    if (IsOn(m_forwardButton, point))
        hit->m_nHitCode = ZynLegendHitScrollForward;
    else if (IsOn(m_backButton, point))
        hit->m_nHitCode = ZynLegendHitScrollBack;
    // A button lies over the cells, so its code and that of the cell can be set together.
    hit->m_pCell = FindCell(point);
    if (hit->m_pCell)
        hit->m_nHitCode |= ZynLegendHitCell;
    return TRUE;
}

CZynChartLegendCell* CZynChartLegendVisualObject::FindCell(const CZynPoint& point) const
{
    // What is scrolled out of the box can't be seen.
    if (!m_rectBox.PtInRect(point) || (m_szTitle.cy > 0 && GetTitleBand().PtInRect(point)))
        return nullptr;
    for (const auto& entry : m_entries)
        if (CZynChartLegendCell* cell = entry->FindCell(point))
            return cell;
    return nullptr;
}

CWnd* CZynChartLegendVisualObject::GetNotificationWnd() const
{
    // The message goes one step further than the window the legend lives in: to that window's
    // owner.
    CWnd* owner = AfxGetSafeHwnd(m_pOwnerWnd) ? m_pOwnerWnd->GetOwner() : nullptr;
    return AfxGetSafeHwnd(owner) ? owner : nullptr;
}

BOOL CZynChartLegendVisualObject::NotifyParent(UINT message, int button, const CZynPoint& point, BOOL useStoredHit)
{
    CWnd* window = GetNotificationWnd();
    if (!window)
        return FALSE;
    // A stored hit keeps its cell and code; the button and the point are renewed either way.
    if (!useStoredHit)
        HitTest(point, &m_lastHit);
    m_lastHit.m_nMouseButton = button;
    m_lastHit.m_ptHit = point;
    // The host may destroy the legend or its window while it answers. That too gives TRUE, so that
    // callers return at once without touching members.
    const WeakRef<CZynChartLegendVisualObject> self(this);
    const CZynWindowGuard guard(m_pOwnerWnd);
    return window->SendMessage(message, m_nId, LPARAM(&m_lastHit)) != 0 || !guard.IsAlive() || !self;
}

BOOL CZynChartLegendVisualObject::OnMouseDown(int button, const CZynPoint& point)
{
    enum { ScrollTimer = 1001 };
    const BOOL result = CZynBaseVisualObject::OnMouseDown(button, point);
    if (NotifyParent(ZYLM_ON_CHART_LEGEND_MOUSE_DOWN, button, point))
        return FALSE;
    if (button != ZynMouseLeft)
        return result;
    // Should the buttons overlap in a tiny box, forward wins, as in ScrollByButton.
    const BOOL isForward = IsOn(m_forwardButton, point), isBack = !isForward && IsOn(m_backButton, point);
    m_forwardButton.m_bPressed = isForward;
    m_backButton.m_bPressed = isBack;
    if (!isForward && !isBack) {
        if (CZynChartLegendCell* cell = FindCell(point))
            cell->OnMouseDown(point);
        return result;
    }
    SetAutoRepeat((isForward ? m_forwardButton : m_backButton).m_rect, ScrollTimer, 0);
    ScrollByButton(point);
    return TRUE;
}

void CZynChartLegendVisualObject::IsScrollPoint(int, const CZynPoint& point)
{
    // At either end the button's rectangle is empty after the next drawing, so a point there no
    // longer scrolls.
    ScrollByButton(point);
}

void CZynChartLegendVisualObject::OnMouseUp(int button, const CZynPoint& point)
{
    if (NotifyParent(ZYLM_ON_CHART_LEGEND_MOUSE_UP, button, point) || button != ZynMouseLeft)
        return;
    ReleaseButtons();
    if (CZynChartLegendCell* cell = FindCell(point))
        cell->OnMouseUp(point);
}

void CZynChartLegendVisualObject::OnMouseLeave()
{
    ReleaseButtons();
}

void CZynChartLegendVisualObject::ReleaseButtons()
{
    SetAutoRepeat({}, 0, 0);
    // Read before the flags are cleared, so that a redraw happens just when a button looked
    // pressed.
    const BOOL wasPressed = m_backButton.m_bPressed || m_forwardButton.m_bPressed;
    m_backButton.m_bPressed = m_forwardButton.m_bPressed = FALSE;
    if (wasPressed)
        Redraw();
}

BOOL CZynChartLegendVisualObject::OnMouseWheel(const CZynPoint&, short delta)
{
    const BOOL canScroll = delta > 0 ? !m_backButton.m_rect.IsRectEmpty() : !m_forwardButton.m_rect.IsRectEmpty();
    // With the default step, a notch of -120 in a box of 100 gives 50 * -120 / 120 = -50, and
    // smaller deltas get their share.
    return canScroll && ScrollBy(GetScrollStep() * delta / WHEEL_DELTA);
}

// --- Drawing

// The legend and its cells have taken the colours of the charts, which are others on paper.
class CZynChartLegendVisualObject::PaperScope
{
public:
    // The format is saved first and the charts change to paper colours next; only then can the
    // legend take those colours and have its cells built from them.
    explicit PaperScope(CZynChartLegendVisualObject& legend) : m_legend(legend), m_format(legend.m_format)
    {
        for (CZynChartVisualObject* chart : legend.m_charts)
            m_charts.push_back(std::make_unique<PaperColors>(*chart));
        legend.UpdateColorsFromChart(TRUE, nullptr);
        legend.m_bContentCreated = FALSE;
    }
    // Runs while the charts still have their paper colours, for members go after this body; new
    // cells therefore have to wait for the next layout.
    ~PaperScope()
    {
        m_legend.m_format = m_format;
        m_legend.m_bContentCreated = FALSE;
        m_legend.m_bLayoutValid = FALSE;
    }
    PaperScope(const PaperScope&) = delete;

private:
    CZynChartLegendVisualObject& m_legend;
    CZynChartLegendFormat m_format;
    std::vector<std::unique_ptr<PaperColors>> m_charts;
};

void CZynChartLegendVisualObject::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    // A message sent while drawing may lead back here; the inner call is dropped.
    if (m_bDrawing)
        return;
    CZynValueScope drawing(m_bDrawing, TRUE);
    std::optional<PaperScope> paper;
    // The first chart decides for the whole legend.
    if (m_bPrinting && !m_charts.empty() && PaperColors::AreWanted(*m_charts[0]))
        paper.emplace(*this);
    if (!(passes & ZynDrawStatic)) {
        OnAfterDraw(manager, passes);
        return;
    }
    if (m_charts.empty()) {
        OnDrawBackground(manager);
        return;
    }
    // Comes before the placing below, because it builds and measures what is out of date.
    if (GetLegendSize(FALSE, manager).IsEmpty())
        return;
    // Scrolling sets this flag alone, so rows can move without being measured again. The order
    // counts: the buttons need the box, and the clamping takes away a button that
    // CalcScrollButtons has just set.
    if (m_bDirty) {
        RecalcLayout(manager);
        CalcScrollButtons();
        ClampScrollOffset();
        SetDirty(FALSE);
    }
    UpdateColorsFromChart(FALSE, nullptr);
    OnDrawBackground(manager);
    if (!m_rectBox.IsRectEmpty()) {
        OnFillBox(manager);
        OnDrawTitle(manager);
        CZynRect rows = m_rectBox;
        // Keeps scrolled rows off the title. With a title of 15 in a box 10 high the top stops at
        // the bottom, so the rectangle can't turn over.
        rows.top = std::min(rows.top + m_szTitle.cy, rows.bottom);
        manager->SetClipRect(rows);
        OnDrawEntries(manager);
        OnDrawGridLines(manager);
        // The separator and the border run along the edge of this area and would be cut by it.
        manager->ReleaseClip();
        OnDrawTitleSeparator(manager);
        OnDrawBorder(manager);
        if (!m_bHideScrollButtons && !m_bPrinting)
            for (CZynChartLegendScrollButton* button : {&m_backButton, &m_forwardButton})
                button->OnDraw(manager, m_format, m_bVertical);
    }
    OnAfterDraw(manager, passes);
}

void CZynChartLegendVisualObject::OnDrawBackground(CZynGraphicsManager* manager)
{
    if (!m_format.m_brBackground.IsFullyEmpty())
        manager->FillRectangle(m_rect, m_format.m_brBackground);
}

void CZynChartLegendVisualObject::OnFillBox(CZynGraphicsManager* manager)
{
    if (!m_format.m_brBox.IsFullyEmpty())
        manager->FillRectangle(m_rectBox, m_format.m_brBox);
}

void CZynChartLegendVisualObject::OnDrawTitle(CZynGraphicsManager* manager)
{
    if (!m_format.m_bTitle)
        return;
    const CZynRect band = GetTitleBand();
    const CZynChartTextElementFormat& format = m_format.m_titleFormat;
    if (!format.m_brFill.IsFullyEmpty())
        manager->FillRectangle(band, format.m_brFill);
    CZynRect inner = band;
    const CZynSize padding = format.GetContentPadding();
    inner.DeflateRect(padding.cx, padding.cy);
    const BOOL isCut = m_szTitle.cx > band.Width() + 0.5;
    // A copy, so the trimming set for this box doesn't stay in the format.
    CZynTextFormat text = format.m_textFormat;
    text.SetTrimming(isCut);
    manager->SetClipRect(inner);
    manager->DrawText(m_strTitle, isCut ? inner : band, text, format.m_brText);
    manager->ReleaseClip();
}

void CZynChartLegendVisualObject::OnDrawEntries(CZynGraphicsManager* manager)
{
    for (const auto& entry : m_entries)
        entry->OnDraw(manager, GetEntryRect(*entry));
}

void CZynChartLegendVisualObject::OnDrawGridLines(CZynGraphicsManager* manager)
{
    // A pass of its own after the cells, whose backgrounds would otherwise cover the lines of the
    // row before.
    for (const auto& entry : m_entries)
        entry->OnDrawGridLines(manager, GetEntryRect(*entry));
}

void CZynChartLegendVisualObject::OnDrawTitleSeparator(CZynGraphicsManager* manager)
{
    if (!m_format.m_bTitleSeparator || !m_format.m_bTitle)
        return;
    const CZynRect band = GetTitleBand();
    const CZynChartLineFormat& line = m_format.m_outlineFormat;
    manager->DrawLineXY(band.left, band.bottom, band.right, band.bottom, line.m_brLine, line.GetScaledWidth(),
                        &line.m_strokeStyle);
}

void CZynChartLegendVisualObject::OnDrawBorder(CZynGraphicsManager* manager)
{
    const CZynChartLineFormat& line = m_format.m_outlineFormat;
    if (m_format.m_bBorder)
        manager->DrawRectangle(m_rectBox, line.m_brLine, line.GetScaledWidth(), &line.m_strokeStyle);
}

void CZynChartLegendScrollButton::OnDraw(CZynGraphicsManager* manager, const CZynChartLegendFormat& format,
                                         BOOL vertical)
{
    if (m_rect.IsRectEmpty())
        return;
    CZynBrush face = format.m_titleFormat.m_brText;
    // The button takes the title's text colour; a dark one is lightened, which leaves room for the
    // pressed and frame shades.
    if (face.GetColor().IsDark())
        face.MakeLighter(0.4);
    if (m_bPressed)
        face.MakeDarker(0.1);
    CZynBrush frame = face;
    frame.MakeDarker(0.15);
    manager->FillRectangle(m_rect, face);
    manager->DrawRectangle(m_rect, frame);

    CZynRect arrow = m_rect;
    const CZynSize& ratio = format.m_szScaleRatio;
    // At ratio 1 a button of 16 leaves an arrow 10 wide and 6 high when vertical, 6 wide and 10
    // high otherwise.
    arrow.DeflateRect((vertical ? 3 : 5) * ratio.cx, (vertical ? 5 : 3) * ratio.cy);
    const CZynPoint middle = arrow.CenterPoint();
    CZynPointsArray points;
    if (vertical) {
        const double apex = m_bBack ? arrow.top : arrow.bottom, base = m_bBack ? arrow.bottom : arrow.top;
        points = {{middle.x, apex}, {arrow.right, base}, {arrow.left, base}};
    } else {
        const double apex = m_bBack ? arrow.left : arrow.right, base = m_bBack ? arrow.right : arrow.left;
        points = {{apex, middle.y}, {base, arrow.bottom}, {base, arrow.top}};
    }
    // Filled like the box, or like the background when the box has no brush, so the arrow looks
    // cut out.
    manager->DrawPolygonArray(points, format.m_brBox.IsFullyEmpty() ? format.m_brBackground : format.m_brBox, {});
}

// --- What others hear and read of the legend

void CZynChartLegendVisualObject::OnAfterDraw(CZynGraphicsManager* manager, DWORD passes)
{
    // The low word carries the id and the high word the passes; the host gets the manager itself
    // and can add to the drawing.
    if (CWnd* window = GetNotificationWnd())
        window->SendMessage(ZYLM_ON_CHART_LEGEND_AFTER_DRAW, MAKEWPARAM(m_nId, passes), LPARAM(manager));
}

void CZynChartLegendVisualObject::OnContentCreated()
{
    // SendMessage waits for the answer, so rows the host adds or changes here are in place before
    // they are measured.
    if (CWnd* window = GetNotificationWnd())
        window->SendMessage(ZYLM_ON_CHART_LEGEND_CONTENT_CREATED, 0, LPARAM(this));
}

HRESULT CZynChartLegendVisualObject::get_accName(VARIANT child, BSTR* name)
{
    if (!name)
        return E_INVALIDARG;
    // Cells are not offered as children; just the legend itself has a name. The string handed out
    // is the caller's to free.
    if (child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return S_FALSE;
    *name = (m_strTitle.IsEmpty() ? CString(u"ChartLegend") : m_strTitle).AllocSysString();
    return S_OK;
}

// --- The object

void CZynChartLegendVisualObject::SetRect(const CZynRect& rect, BOOL redraw)
{
    // A new width can decide whether the columns are widened to the title, so new placing alone
    // won't do.
    InvalidateLayout();
    CZynBaseVisualObject::SetRect(rect, redraw);
}

void CZynChartLegendVisualObject::SetScaleRatio(const CZynSize&)
{
    // The new ratio has to be in m_szScaleRatio already; the parameter is not used.
    if (m_format.m_szScaleRatio != m_szScaleRatio)
        m_format.SetScaleRatio(m_szScaleRatio);
    for (const auto& entry : m_entries)
        entry->SetScaleRatio(m_szScaleRatio);
    InvalidateLayout();
}

void CZynChartLegendVisualObject::OnChangeDPI(UINT dpi)
{
    // Ratio and DPI are read before the base class gets the new DPI. From 96 to 144 the factor is
    // 1.5, and a ratio of 1 becomes 1.5.
    const CZynSize previous = m_szScaleRatio;
    const double factor = double(dpi) / m_nDpi;
    CZynBaseVisualObject::OnChangeDPI(dpi);
    if (factor == 1)
        return;
    m_szScaleRatio = {previous.cx * factor, previous.cy * factor};
    SetScaleRatio(previous);
}
