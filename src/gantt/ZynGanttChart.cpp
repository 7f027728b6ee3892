/*
 * Runs the window of a Gantt chart: its creation, the two headers, the rows and bars, and the
 * messages to its owner. Changes mostly just note in m_nPending what is out of date and invalidate
 * the window; RecalcLayout then does it all once. There the headers and scroll bars take their
 * share of the client area, m_rectChart is what remains, and rows and bars are placed in it. In a
 * CZynGanttControl, heights and the vertical position are kept in step with the table beside it.
 * Items belong to m_pStorage, which exists from OnCreate to OnDestroy, so methods that may run
 * outside that time test it.
 */
#include "gantt/ZynGanttChart.h"

#include <algorithm>

#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "gantt/ZynGanttAccHeader.h"
#include "gantt/ZynGanttControl.h"
#include "gantt/ZynGanttGrid.h"
#include "gantt/ZynGanttItem.h"
#include "theme/ZynVisualManager.h"

static constexpr int HeaderHeight = 21; // of each of the two, unless a line needs more

IMPLEMENT_DYNCREATE(CZynGanttChart, CZynWnd)

BEGIN_MESSAGE_MAP(CZynGanttChart, CZynWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_WM_MOUSEWHEEL()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_RBUTTONDOWN()
ON_WM_RBUTTONDBLCLK()
ON_WM_MBUTTONDOWN()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_CONTEXTMENU()
ON_WM_CANCELMODE()
ON_WM_SETCURSOR()
ON_WM_SETTINGCHANGE()
ON_MESSAGE(WM_SETFONT, &CZynGanttChart::OnSetFont)
ON_MESSAGE(WM_PRINTCLIENT, &CZynGanttChart::OnPrintClient)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynGanttChart::OnDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_NM_GANTT_STORAGECHANGED, &CZynGanttChart::OnStorageChanged)
ON_REGISTERED_MESSAGE(ZYLM_NM_GANTT_LINKADDED, &CZynGanttChart::OnLinkChanged)
ON_REGISTERED_MESSAGE(ZYLM_NM_GANTT_LINKREMOVED, &CZynGanttChart::OnLinkChanged)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynGanttChart::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, &CZynGanttChart::OnEraseCompactScrollBar)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynGanttChart::OnNeedTipText)
END_MESSAGE_MAP()

CZynGanttChart::CZynGanttChart()
{
    m_scale.leftMostTime = COleDateTime::GetCurrentTime();
    m_scale.delta = COleDateTimeSpan(0, 0, 20, 0);
    m_dataRange = {m_scale.leftMostTime, m_scale.leftMostTime};
}

CZynGanttChart::~CZynGanttChart()
{
    // Screen readers may hold these objects longer than the chart lives, so they have to be told
    // that it is gone.
    for (CZynGanttAccHeader* header : m_accHeaders)
        CZynGanttAccHeader::Release(header);
}

// --- Window

int CZynGanttChart::S(int pixels) const
{
    return CZynCommonTools::ScaleByDpi(pixels, this);
}

BOOL CZynGanttChart::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(SystemInfo().RegisterWindowClass(u"ZynGanttChart"), u"", style, rect, parent, id);
}

BOOL CZynGanttChart::PreCreateWindow(CREATESTRUCT& cs)
{
    // The scroll bars are child controls, so the window's own are taken away; WS_CLIPCHILDREN
    // keeps the painting off them.
    cs.style = (cs.style & ~LONG(WS_HSCROLL | WS_VSCROLL)) | WS_CLIPCHILDREN;
    return CZynWnd::PreCreateWindow(cs);
}

int CZynGanttChart::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynWnd::OnCreate(createStruct) == -1)
        return -1;
    // OnDpiChanged needs this first value to know by how much to scale.
    m_nDpi = int(CZynCommonTools::GetDpiForWindow(this));
    m_nRowHeight = GetOwnRowHeight();
    m_headers[0].height = m_headers[1].height = S(HeaderHeight);
    m_headers[1].textFormat = DT_CENTER;
    m_pStorage.reset(CreateStorage());
    m_scale.leftMostTime = COleDateTime::GetCurrentTime() - COleDateTimeSpan(1, 0, 0, 0);
    // Both bars start without a size; RecalcLayout places them.
    m_wndHorzBar.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 0, 0), this, 1);
    m_wndVertBar.Create(WS_CHILD | WS_VISIBLE | WS_DISABLED | SBS_VERT, CRect(0, 0, 0, 0), this, 2);
    // The handler is called directly to create the first tip, just as when the settings for tips
    // change.
    OnUpdateToolTips(CZynTooltipFactory::GanttCharts, 0);
    UpdateScale();
    CZynGestureConfig gestures;
    gestures.EnablePan(TRUE, GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                                 GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
    CZynGestureApi::SetGestureConfig(m_hWnd, gestures);
    return 0;
}

void CZynGanttChart::OnDestroy()
{
    m_pStorage = nullptr;
    m_pRenderer = nullptr;
    // Both point to items of the storage that has just gone.
    m_pAnchor = m_pHotItem = nullptr;
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    CZynWnd::OnDestroy();
}

CZynGanttItemStorageBase* CZynGanttChart::CreateStorage()
{
    return new CZynGanttItemStorage(this);
}

CZynGanttRenderer* CZynGanttChart::CreateRenderer()
{
    return new CZynGanttRenderer;
}

CScrollBar* CZynGanttChart::GetScrollBarCtrl(int bar) const
{
    const CZynScrollBar& control = bar == SB_HORZ ? m_wndHorzBar : m_wndVertBar;
    // Null until the control has a window.
    return AfxGetSafeHwnd(&control) ? const_cast<CZynScrollBar*>(&control) : nullptr;
}

void CZynGanttChart::OnSize(UINT type, int cx, int cy)
{
    CZynWnd::OnSize(type, cx, cy);
    RequestUpdate(UpdateLayout);
    // Done at once instead of at the next painting, because ShowTimeRange below needs the new
    // width.
    RecalcLayout();
    if (m_bRangeWanted)
        ShowTimeRange(m_wantedRange.start, m_wantedRange.end);
}

LRESULT CZynGanttChart::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    // Must be measured before the base class takes the new font: it tells whether a header was
    // only as high as the old font required.
    const int oldLeast = GetLowestHeaderTextHeight();
    const LRESULT result = CZynWnd::OnSetFont(wParam, lParam);
    if (!m_bCustomRowHeight)
        m_nRowHeight = GetOwnRowHeight();
    // At least a line; those that a larger font has made higher come back.
    const auto getHeight = [&](int height) { return height == oldLeast ? std::min(height, S(HeaderHeight)) : height; };
    // If a large font had raised a header to 28 and the new one needs 20, it goes back to 21 at 96
    // DPI. A header set to 40 stays at 40, unless the new font needs more.
    SetHeaderHeights(getHeight(m_headers[0].height), getHeight(m_headers[1].height));
    UpdateScale();
    RedrawAll();
    return result;
}

LRESULT CZynGanttChart::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    const int dpi = int(CZynCommonTools::GetDpiForWindow(this));
    const int oldDpi = std::exchange(m_nDpi, dpi);
    if (oldDpi && oldDpi != dpi) {
        // A height that was set is scaled, 30 becoming 45 from 96 to 144 DPI; the chart's own is
        // measured anew.
        m_nRowHeight = m_bCustomRowHeight ? MulDiv(m_nRowHeight, dpi, oldDpi) : GetOwnRowHeight();
        for (CZynGanttChartHeader& header : m_headers)
            header.height = MulDiv(header.height, dpi, oldDpi);
        // The span is the time for one pixel, so it shrinks as pixels get smaller: from 96 to 144
        // DPI, 20 minutes become 13 minutes 20 seconds.
        m_scale.delta.m_span *= double(oldDpi) / dpi; // bars keep their length beside the texts
    }
    UpdateScale();
    RedrawAll();
    return result;
}

void CZynGanttChart::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynWnd::OnSettingChange(flags, section);
    // The zeros are raised to the lowest height the text needs, so this fits both headers to the
    // new system font.
    if (flags == SPI_SETICONTITLELOGFONT || flags == SPI_SETNONCLIENTMETRICS || flags == SPI_SETWORKAREA)
        SetHeaderHeights(0, 0);
}

// --- Items

void CZynGanttChart::AddItem(CZynGanttItem* item)
{
    if (m_pStorage)
        m_pStorage->AddItem(item);
}

CZynGanttConnection* CZynGanttChart::AddConnection(CZynGanttItem* source, CZynGanttItem* target, int type)
{
    return m_pStorage ? m_pStorage->AddConnection(source, target, type) : nullptr;
}

BOOL CZynGanttChart::IsWorkingDay(const CZynGanttItem*, const COleDateTime& date) const
{
    // GetDayOfWeek counts from 1 for Sunday to 7 for Saturday.
    constexpr int Sunday = 1, Saturday = 7;
    const int day = date.GetDayOfWeek();
    return day != Sunday && day != Saturday;
}

// The range only grows here, which takes no walk through the items. UpdateDataRange is what can
// make it smaller again.
void CZynGanttChart::WidenDataRange(const CZynGanttItem& item)
{
    m_dataRange.start = std::min(m_dataRange.start, item.GetStart());
    m_dataRange.end = std::max(m_dataRange.end, item.GetFinish());
}

void CZynGanttChart::UpdateDataRange()
{
    const CZynGanttItem* first = m_pStorage ? m_pStorage->GetItem(0) : nullptr;
    const COleDateTime now = COleDateTime::GetCurrentTime();
    // Starts from the first item and not from now, or the present day would always belong to the
    // range. Without items it is empty and lies at now.
    m_dataRange = {first ? first->GetStart() : now, first ? first->GetFinish() : now};
    for (int i = 1; first && i < m_pStorage->GetCount(); ++i)
        WidenDataRange(*m_pStorage->GetItem(i));
}

LRESULT CZynGanttChart::OnStorageChanged(WPARAM wParam, LPARAM lParam)
{
    using Notification = CZynGanttStorageNotification;
    const auto* change = reinterpret_cast<const Notification*>(lParam);
    if (!change || !m_pStorage)
        return 0;
    constexpr int Moves = CZynGanttItem::VisibilityChanged;
    if (change->type == Notification::Removed) {
        // These may point to what is being deleted.
        m_pAnchor = m_pHotItem = nullptr;
        // A drag goes on with the selected bars that are left.
        if (m_nMouseState == Pressed || ((m_nMouseState == Moving || m_nMouseState == Resizing) && !HasSelectedItems()))
            EndDrag();
    }
    if (change->type == Notification::Changed && change->item) {
        if (change->flags & CZynGanttItem::TimesChanged) {
            const CZynGanttPeriod before = m_dataRange;
            WidenDataRange(*change->item);
            if (m_dataRange.start != before.start || m_dataRange.end != before.end)
                UpdateScrollBars(); // one can scroll to it at once
        }
        // An item that is no longer selected can't be the anchor.
        if (change->item == m_pAnchor && !change->item->IsSelected())
            m_pAnchor = nullptr;
    }
    // A change that names no item may concern all of them, so it counts as one that moves rows.
    // Other changes, such as new times, need only a repaint.
    const BOOL rowsMove = change->type == Notification::Added || change->type == Notification::Removed ||
                          (change->type == Notification::Changed && (!change->item || (change->flags & Moves)));
    if (rowsMove)
        RequestUpdate(UpdateRows);
    else
        InvalidateRect(m_rectChart, FALSE);
    // The owner hears of it last, when the chart's own pointers and pending work are in order, and
    // its answer is returned.
    return Send(ZYLM_NM_GANTT_STORAGECHANGED, wParam, lParam);
}

LRESULT CZynGanttChart::OnLinkChanged(WPARAM wParam, LPARAM lParam)
{
    if (!m_pStorage)
        return 0;
    InvalidateRect(m_rectChart, FALSE);
    // One handler serves both adding and removing, so the message is taken from the one being
    // handled.
    return Send(GetCurrentMessage()->message, wParam, lParam);
}

// --- Layout: at the next painting, once for all that has changed

void CZynGanttChart::RequestUpdate(int what)
{
    // Requests add up, so several changes before a painting cost one layout. Without a window they
    // just wait.
    m_nPending |= what;
    if (m_hWnd)
        Invalidate(FALSE);
}

void CZynGanttChart::RedrawAll()
{
    RequestUpdate(UpdateLayout | UpdateRows);
}

void CZynGanttChart::RecalcLayout()
{
    // The table and the scroll bars are told of changes from in here and may call back;
    // m_bInLayout stops a second run inside the first.
    if (!m_hWnd || m_bInLayout || !m_pStorage)
        return;
    CZynValueScope running(m_bInLayout, TRUE);
    // Cleared before the work starts, so what is requested meanwhile stays pending for the next
    // run.
    const int pending = std::exchange(m_nPending, 0);

    CRect client;
    GetClientRect(client);
    const int barWidth = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    const int barHeight = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL);
    m_rectChart = client;
    // A window no wider than a scroll bar gives up no room for it, so the chart's width can't
    // become negative; likewise the height.
    m_rectChart.right -= client.Width() > barWidth ? barWidth : 0;
    m_rectChart.bottom -= client.Height() > barHeight ? barHeight : 0;
    CZynGanttControl* control = GetGanttControl();
    CZynGanttGrid* table = control ? control->GetGrid() : nullptr;
    if (!AfxGetSafeHwnd(table) || !table->IsWindowVisible())
        table = nullptr; // hidden, it doesn't follow
    // The order matters: the headers cut their part from m_rectChart before its left edge becomes
    // the start of the scale.
    PlaceHeaders(table);
    m_scale.left = m_rectChart.left;
    PlaceScrollBars(client.Width(), client.Height(), barWidth, barHeight);
    if (pending & UpdateLayout) {
        if (m_pToolTip)
            m_pToolTip->SetToolRect(this, 1, client);
        if (control)
            control->SyncLayout(this);
    }
    if (pending & UpdateRows)
        RebuildRows();
    if (pending && table)
        m_nVertOffset = table->GetVScrollPos(); // which the rows that there were before may have kept it from
    // Comes after the rows are rebuilt, since fewer rows lower the greatest position and the old
    // one could lie beyond it.
    m_nVertOffset = std::clamp<LONGLONG>(m_nVertOffset, 0, GetMaxVScrollPos());
    UpdateScrollBars();
}

// Rows begin where the table's do: what that needs above them makes these headers higher, as long as it does. The lower
// one stands beside its filter bar.
void CZynGanttChart::PlaceHeaders(CZynGanttGrid* table)
{
    // Works on copies, so the heights that were set come back when the table needs less.
    int heights[] = {m_headers[0].height, m_headers[1].height};
    int above = 0, filterBar = 0;
    if (table)
        table->GetOwnHeaderHeights(above, filterBar);
    const auto isAbove = [this](int index) { return m_headers[index].visible && m_headers[index].atTop; };
    const int needed = above + filterBar;
    if (isAbove(0) && isAbove(1)) {
        const int total = std::max(heights[0] + heights[1], needed);
        const BOOL hasRoom = filterBar >= GetLowestHeaderTextHeight(); // not in a table that is made small
        // With 21 for each header and a table that needs 24 above a filter bar of 26, the lower
        // gets 26 and the upper 24. With 50 above and no filter bar, the 8 missing pixels are
        // shared: 25 and 25.
        heights[1] = hasRoom ? filterBar : heights[1] + (total - heights[0] - heights[1]) / 2;
        heights[0] = total - heights[1];
    } else if (isAbove(0) || isAbove(1)) {
        int& height = heights[isAbove(0) ? 0 : 1];
        height = std::max(height, needed);
    } else {
        // No header is at the top to fill the space beside the table's, so the chart itself begins
        // lower.
        m_rectChart.top = std::min(m_rectChart.top + needed, m_rectChart.bottom);
    }
    // Each header cuts its strip from what is left of the chart. The first goes first, so at the
    // top it is above the second, and at the bottom below it. The limits keep the chart from
    // turning inside out in a small window.
    for (int i = 0; i < 2; ++i) {
        m_headerRects[i].SetRectEmpty();
        if (!m_headers[i].visible)
            continue;
        m_headerRects[i] = m_rectChart;
        if (m_headers[i].atTop)
            m_headerRects[i].bottom = m_rectChart.top = std::min(m_rectChart.top + heights[i], m_rectChart.bottom);
        else
            m_headerRects[i].top = m_rectChart.bottom = std::max(m_rectChart.bottom - heights[i], m_rectChart.top);
    }
}

void CZynGanttChart::RebuildRows()
{
    std::vector<int> heights(m_pStorage->GetCount());
    const CZynGanttControl* control = GetGanttControl();
    // A row that is filtered out gets height 0 and isn't dropped, so row numbers stay the same as
    // the indexes in the storage.
    for (int i = 0; i < int(heights.size()); ++i)
        heights[i] = control && control->IsRowFilteredOut(i) ? 0 : GetItemRowHeight(m_pStorage->GetItem(i));
    m_rows.Build(heights);
    UpdateDataRange();
}

int CZynGanttChart::GetItemRowHeight(const CZynGanttItem* item) const
{
    return item && item->IsVisible() ? m_nRowHeight : 0;
}

int CZynGanttChart::GetItemBarHeight(const CZynGanttItem* item) const
{
    // At 96 DPI a row of 30 gives a bar of 18, and one of 23 gives 12, the least.
    return std::max(GetItemRowHeight(item) - S(12), S(12));
}

CRect CZynGanttChart::GetRowRect(int row) const
{
    // The offset counts pixels from the top of the first row: with rows of 23 and an offset of 10,
    // row 2 begins 36 below the top of the chart.
    const int top = int(m_rectChart.top + m_rows.GetTop(row) - m_nVertOffset);
    return {m_rectChart.left, top, m_rectChart.right, top + m_rows.GetHeight(row)};
}

CRect CZynGanttChart::GetItemRowRect(const CZynGanttItem* item) const
{
    const int row = m_pStorage ? m_pStorage->IndexOf(item) : -1;
    // An item added since the last RebuildRows has an index but no row yet, so it gets an empty
    // rectangle, as hidden ones do.
    return row >= 0 && row < m_rows.GetCount() && m_rows.IsShown(row) ? GetRowRect(row) : CRect(0, 0, 0, 0);
}

CRect CZynGanttChart::GetItemBarRect(const CZynGanttItem* item) const
{
    const CRect row = GetItemRowRect(item);
    return row.IsRectEmpty() ? row : GetBarRect(*item, row);
}

CRect CZynGanttChart::GetBarRect(const CZynGanttItem& item, const CRect& row) const
{
    // At least two pixels stay free above and below at 96 DPI. A row of 23 has a bar of 12 that
    // begins 5 below its top.
    const int height = std::min(GetItemBarHeight(&item), row.Height() - S(4));
    const int top = row.top + (row.Height() - height) / 2;
    const int start = TimeToX(item.GetStart());
    // A milestone has no length and stands around its start: with a height of 12 and a start at
    // 100 it reaches from 93 to 106, 13 wide and 13 high.
    if (item.IsMilestone())
        return {start - height / 2 - 1, top, start - height / 2 + height, top + height + 1};
    return {start, top, TimeToX(item.GetFinish()), top + height};
}

int CZynGanttChart::GetOwnRowHeight() const
{
    return std::max(S(23), GetLowestHeaderTextHeight() + S(3));
}

// With keeps, the height survives a change of font and the table takes it over. Without it, the
// next new font replaces it, and the table isn't told.
void CZynGanttChart::SetRowHeight(int height, BOOL keeps)
{
    if (height <= 0 || height == m_nRowHeight)
        return;
    m_nRowHeight = height;
    m_bCustomRowHeight = keeps;
    RequestUpdate(UpdateRows);
    if (CZynGanttControl* control = keeps ? GetGanttControl() : nullptr)
        control->SyncLayout(this); // the table's rows become as high
}

// --- Headers

void CZynGanttChart::GetHeaderHeights(int& upper, int& lower) const
{
    upper = m_headers[0].height;
    lower = m_headers[1].height;
}

int CZynGanttChart::GetLowestHeaderTextHeight() const
{
    // A context of the screen, so this works before the window exists. Without a font of its own
    // the chart measures the regular one.
    CClientDC dc(nullptr);
    CZynFontSelector font(dc, m_hFont ? CFont::FromHandle(m_hFont) : CZynCommonTools::GetRegularFont(this));
    TEXTMETRIC metrics;
    dc.GetTextMetrics(&metrics);
    // Small text gets less room around it: 13 becomes 15, but 16 becomes 21.
    return metrics.tmHeight + (metrics.tmHeight < 15 ? 2 : 5);
}

void CZynGanttChart::SetHeaderHeights(int upper, int lower)
{
    // No header can be lower than its text, so zeros ask for the least possible height.
    const int least = GetLowestHeaderTextHeight();
    upper = std::max(upper, least);
    lower = std::max(lower, least);
    if (upper == m_headers[0].height && lower == m_headers[1].height)
        return;
    m_headers[0].height = upper;
    m_headers[1].height = lower;
    RequestUpdate(UpdateLayout);
}

void CZynGanttChart::ShowHeader(int index, BOOL show)
{
    if (!IsHeader(index) || m_headers[index].visible == show)
        return;
    m_headers[index].visible = show;
    RequestUpdate(UpdateLayout);
}

void CZynGanttChart::SetHeaderAtTop(int index, BOOL top)
{
    if (!IsHeader(index) || m_headers[index].atTop == top)
        return;
    m_headers[index].atTop = top;
    RequestUpdate(UpdateLayout);
}

void CZynGanttChart::SetShowEmptyRows(BOOL show)
{
    if (show == m_bShowEmptyRows)
        return;
    m_bShowEmptyRows = show;
    // Rows and headers keep their places, so painting the chart again is enough and no layout is
    // requested.
    if (m_hWnd)
        InvalidateRect(m_rectChart, FALSE);
}

// --- Messages to the owner

CZynGanttControl* CZynGanttChart::GetGanttControl() const
{
    // In the control a splitter lies between.
    CWnd* parent = GetParent();
    CWnd* above = parent ? parent->GetParent() : nullptr;
    // The control is looked for two levels up, or as the direct parent if there is nothing above
    // that. Null means that the chart stands alone.
    return DYNAMIC_DOWNCAST(CZynGanttControl, above ? above : parent);
}

CWnd* CZynGanttChart::GetNotifyTarget() const
{
    // Alone, the chart reports to its parent.
    CZynGanttControl* control = GetGanttControl();
    return control ? control : GetParent();
}

LRESULT CZynGanttChart::Send(UINT message, WPARAM wParam, LPARAM lParam) const
{
    CWnd* target = GetNotifyTarget();
    return AfxGetSafeHwnd(target) ? target->SendMessage(message, wParam, lParam) : 0;
}

BOOL CZynGanttChart::IsGanttMessage(UINT message) const
{
    // Registered messages get their numbers at run time, so they can't be the cases of a switch.
    for (const UINT own :
         {ZYLM_GANTT_ITEM_CLICK, ZYLM_GANTT_HEADER_CLICK, ZYLM_GANTT_CHART_CLICK, ZYLM_GANTT_ITEM_DBLCLICK,
          ZYLM_GANTT_HEADER_DBLCLICK, ZYLM_GANTT_CHART_DBLCLICK, ZYLM_GANTT_ITEM_MOVING, ZYLM_GANTT_CHART_ITEM_RESIZING,
          ZYLM_GANTT_SCALE_CHANGING, ZYLM_GANTT_SCALE_CHANGED, ZYLM_NM_GANTT_STORAGECHANGED, ZYLM_NM_GANTT_LINKADDED,
          ZYLM_NM_GANTT_LINKREMOVED}) {
        if (message == own)
            return TRUE;
    }
    return FALSE;
}

// --- Tips

LRESULT CZynGanttChart::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    // wParam is a set of bits for kinds of controls; a change that doesn't concern Gantt charts is
    // ignored.
    if (!(wParam & CZynTooltipFactory::GanttCharts) ||
        !CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::GanttCharts))
        return 0;
    CRect client;
    GetClientRect(client);
    // The number 1 is the one RecalcLayout uses to fit the tool to a new size. The text is asked
    // for when a tip is about to show, through OnNeedTipText.
    m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, client, 1);
    return 0;
}
