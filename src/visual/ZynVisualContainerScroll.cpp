// Layout, scrolling and zoom of a container.

#include <algorithm>
#include <array>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerLayout.h"

// --- Layout

// Thousands of objects may come one after the other.
void CZynVisualContainer::RequestLayout()
{
    // While loading, a request is dropped, not kept for later.
    if (m_bLoading)
        return;
    // Only a mark: however many objects ask, EnsureLayout calculates once, when the result is
    // needed.
    m_bLayoutRequested = TRUE;
    m_cache.Destroy();
    if (AfxGetSafeHwnd(m_pOwnerWnd))
        m_pOwnerWnd->Invalidate(FALSE);
}

void CZynVisualContainer::EnsureLayout()
{
    if (m_bLayoutRequested)
        RecalcLayout();
}

void CZynVisualContainer::RecalcLayout()
{
    // A request that is pending here stays marked, so a later EnsureLayout still serves it.
    if (m_bLoading || m_bPrinting || m_bExporting)
        return;
    // Cleared before the work, so that an EnsureLayout called from within it doesn't start it
    // again.
    m_bLayoutRequested = FALSE;
    m_cache.Destroy();
    // The objects are placed before the bars are measured, because the extent of the content may
    // come from the objects' bounds.
    if (m_pLayout)
        m_pLayout->AdjustLayout();
    AdjustLayout(TRUE);
}

void CZynVisualContainer::EnableLayout(BOOL enable)
{
    // The anchors go with the old layout, even if it is only enabled a second time; the objects
    // must then be added again.
    delete m_pLayout;
    m_pLayout = enable ? new CZynVisualContainerLayout(this) : nullptr;
}

CZynSize CZynVisualContainer::GetContentSize() const
{
    // A least size in both directions saves asking for the objects' bounds. With a least width of
    // 400, no least height and a zoom of 1.5, the content is 600 wide and reaches down to the
    // bounds' bottom. Right and bottom are taken, not width and height, so the space before the
    // first object counts as content.
    const CSize least = m_pLayout ? m_pLayout->GetMinSize() : CSize(0, 0);
    if (least.cx && least.cy)
        return CZynSize(least.cx * m_szScaleRatio.cx, least.cy * m_szScaleRatio.cy);
    const CZynRect bounds = GetObjectsBounds(FALSE);
    return {least.cx ? least.cx * m_szScaleRatio.cx : bounds.right,
            least.cy ? least.cy * m_szScaleRatio.cy : bounds.bottom};
}

// A bar that appears takes room from the other direction, which may then need one too.
void CZynVisualContainer::AdjustLayout(BOOL redraw)
{
    if (m_bLoading)
        return;
    // What the user sees of the scrolling; it is compared at the end, so that a call without
    // redraw still paints if one of these has changed.
    const auto getView = [this] {
        return std::array{m_barVert.m_dblTotal, m_barVert.m_dblPage, m_ptScrollOffset.y,
                          m_barHorz.m_dblTotal, m_barHorz.m_dblPage, m_ptScrollOffset.x};
    };
    const auto before = getView();
    const BOOL inFrame = m_bNcScrollBars && AfxGetSafeHwnd(m_pOwnerWnd);
    CZynRect outer = m_rect;
    if (inFrame) {
        CRect window;
        m_pOwnerWnd->GetWindowRect(window);
        // The -1 matches the border of 1 pixel that GetNcMargins keeps at the top, and at the left
        // unless the window is laid out from right to left.
        outer = {-1, window.Width() - 1.0, -1, window.Height() - 1.0}; // in client coordinates
    }
    const double barWidth = CZynCommonTools::GetSystemMetricsForWindow(m_pOwnerWnd, SM_CXVSCROLL) + (inFrame ? 1 : 0);
    const double barHeight = CZynCommonTools::GetSystemMetricsForWindow(m_pOwnerWnd, SM_CYHSCROLL) + (inFrame ? 1 : 0);
    const CZynSize view{outer.Width() - (inFrame ? 2 : 0), outer.Height() - (inFrame ? 2 : 0)};
    const CZynSize content = m_bScrollBars ? GetContentSize() : CZynSize();
    // A split box shares the track of a bar, so that bar is shown even if the content fits.
    const BOOL splitsColumns = m_bScrollBars && m_splitBoxes.HasSplitBox(FALSE);
    // Take a view of 300 x 200, bars of 17 and content of 290 x 250. No horizontal bar is needed
    // at first, but 250 > 200 asks for a vertical one, which leaves 283 of the width; 290 > 283
    // then brings the horizontal bar too, and the page is 283 x 183. A third test isn't needed:
    // the second can only turn the horizontal bar on if the vertical one is there already.
    BOOL horz = splitsColumns || content.cx > view.cx;
    const BOOL vert =
        (m_bScrollBars && m_splitBoxes.HasSplitBox(TRUE)) || content.cy > view.cy - (horz ? barHeight : 0);
    horz = splitsColumns || content.cx > view.cx - (vert ? barWidth : 0);
    const CZynSize page{view.cx - (vert ? barWidth : 0), view.cy - (horz ? barHeight : 0)};

    m_rectCorner = CZynRect();
    auto place = [&](CZynVisualScrollBar& bar, BOOL shown, double total, double pageLength, const CZynRect& rect) {
        // A bar is also hidden if the other one leaves it no page. CalcSplitBox is called even
        // then, with an empty track.
        const BOOL isShown = shown && pageLength > 0;
        CRect track = isShown ? CRect(rect) : CRect(0, 0, 0, 0);
        const BOOL hasBox = m_splitBoxes.CalcSplitBox(&bar == &m_barVert, track);
        if (!isShown)
            return bar.Reset();
        // If the page holds everything, as when a bar stands there only for its split box, the
        // total is 0: nothing to scroll.
        bar.m_dblTotal = total > pageLength ? total : 0;
        bar.m_dblPage = pageLength;
        // Only a track shortened by a split box is in whole pixels; otherwise the bar keeps the
        // exact rectangle.
        bar.SetRect(hasBox ? CZynRect(track) : rect);
    };
    const double right = outer.right - 1, bottom = outer.bottom - 1;
    // The extra pixel of a bar in the frame belongs to the room it takes, not to the bar, so it
    // comes off again.
    const double thickness = barWidth - (inFrame ? 1 : 0), height = barHeight - (inFrame ? 1 : 0);
    place(m_barVert, vert, content.cy, page.cy,
          {right - thickness, right, outer.top + 1, bottom - (horz ? height : 0)});
    place(m_barHorz, horz, content.cx, page.cx,
          {outer.left + 1, right - (vert ? thickness : 0), bottom - height, bottom});
    if (vert && horz)
        m_rectCorner = {right - thickness, right, bottom - height, bottom};
    // A step of zero still clamps the position to the new ranges, so this must follow the placing
    // of both bars. If the farthest position falls from 200 to 120, an offset of 200 becomes 120.
    // The painting is left to the end of this method.
    ScrollBy({}, TRUE, FALSE); // what is scrolled may have become less
    RefreshFrame();
    // Bars in the frame lie outside the client area and are painted again only with RDW_FRAME.
    if ((redraw || getView() != before) && AfxGetSafeHwnd(m_pOwnerWnd))
        m_pOwnerWnd->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | (inFrame ? RDW_FRAME : 0));
}

// The client area leaves room for the bars that stand in the frame.
void CZynVisualContainer::RefreshFrame()
{
    CZynRect margins;
    GetNcMargins(margins);
    if (!m_bNcScrollBars || !AfxGetSafeHwnd(m_pOwnerWnd) || margins == m_frameMargins)
        return;
    // Kept before the call: SetWindowPos sends its messages at once, and a layout they start finds
    // equal margins here and stops.
    m_frameMargins = margins;
    m_pOwnerWnd->SetWindowPos(nullptr, 0, 0, 0, 0,
                              SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynVisualContainer::GetNcMargins(CZynRect& margins)
{
    // The margins stay as the caller set them, so they must be initialized before the call.
    if (!m_bNcScrollBars || !m_bScrollBars)
        return;
    const double vert = m_barVert.IsShown() ? m_barVert.GetRect().Width() + 2 : 0;
    const double horz = m_barHorz.IsShown() ? m_barHorz.GetRect().Height() + 2 : 0;
    const BOOL atLeft = AfxGetSafeHwnd(m_pOwnerWnd) && (m_pOwnerWnd->GetExStyle() & WS_EX_LAYOUTRTL);
    // The order is left, right, top, bottom. A vertical bar 17 wide and no horizontal one give 1,
    // 20, 1, 1; from right to left it is 20, 1, 1, 1.
    margins = {1 + (atLeft ? vert : 0), 1 + (atLeft ? 0 : vert), 1, 1 + horz};
}

// --- Scrolling

void CZynVisualContainer::EnableScrollBars(BOOL enable, const CZynVisualScrollBarColors* colors, int style)
{
    m_bScrollBars = enable;
    for (CZynVisualScrollBar* bar : {&m_barVert, &m_barHorz}) {
        if (colors) {
            bar->m_colors = *colors;
            bar->m_colors.Complete();
        }
        // With the visual manager's colors on, the style passed in is ignored.
        bar->SetStyle(m_bVisualManagerColors ? int(CZynVisualScrollBar::Themed) : style);
    }
    RequestLayout();
}

void CZynVisualContainer::EnableScrollBarsAutoHide(BOOL autoHide)
{
    m_barHorz.EnableAutoHide(autoHide);
    m_barVert.EnableAutoHide(autoHide);
}

void CZynVisualContainer::ScrollBy(const CZynPoint& offset, BOOL updateObjects, BOOL redraw)
{
    // The offset is kept in whole pixels. The upper limit is rounded up so that the last part of a
    // pixel can be reached: with a farthest position of 120.4, a wanted 150.6 becomes 151 and then
    // 121.
    const CZynPoint wanted = m_ptScrollOffset + offset;
    const CZynPoint position(std::clamp(std::round(wanted.x), 0.0, std::ceil(m_barHorz.GetMaxPos())),
                             std::clamp(std::round(wanted.y), 0.0, std::ceil(m_barVert.GetMaxPos())));
    // The bars are set before the early return: one dragged to 40.3 is given 40, although the
    // content doesn't move.
    m_barHorz.SetPos(position.x, TRUE, FALSE);
    m_barVert.SetPos(position.y, TRUE, FALSE);
    if (position == m_ptScrollOffset)
        return;
    m_ptScrollOffset = position;
    m_cache.Destroy();
    // The objects get the whole offset, not the step, so one that missed a call is right again
    // after the next.
    for (int i = 0; updateObjects && i < GetCount(); ++i)
        m_arObjects[i]->SetScrollOffset(position);
    if (redraw)
        Redraw();
}

void CZynVisualContainer::ScrollTo(const CZynPoint& position, BOOL redraw)
{
    // The clamp in ScrollBy needs the bars' ranges, which are stale while a layout is pending.
    EnsureLayout();
    ScrollBy(position - m_ptScrollOffset, TRUE, redraw);
}

void CZynVisualContainer::OnScrollBar(CZynVisualScrollBar* bar, double delta)
{
    // The bar has moved already, by parts of pixels too.
    const double position = bar->m_dblPosition;
    const CZynPoint target =
        bar == &m_barHorz ? CZynPoint(position, m_ptScrollOffset.y) : CZynPoint(m_ptScrollOffset.x, position);
    ScrollBy(target - m_ptScrollOffset, TRUE, TRUE);
}

// --- Zoom

void CZynVisualContainer::SetScaleRatio(const CZynSize& ratio)
{
    // Written as !(x > 0) so that NaN is turned away too, since its comparisons are false.
    if (ratio == m_szScaleRatio || !(ratio.cx > 0 && ratio.cy > 0) || !std::isfinite(ratio.cx) ||
        !std::isfinite(ratio.cy))
        return;
    const Placing placing(this);
    const CZynSize previous = m_szScaleRatio;
    m_szScaleRatio = ratio;
    m_cache.Destroy();
    for (int i = 0; i < GetCount(); ++i) {
        CZynBaseVisualObject* object = m_arObjects[i];
        // What is zoomed back comes back exactly.
        if (previous == CZynSize(1, 1))
            object->m_rectUnscaled = object->m_rect;
        object->ApplyZoom(ratio);
    }
    // Changes the objects' rectangles, so the unscaled ones must have been noted in the loop
    // before.
    OnScaleRatioChanged(previous);
    // What is at the view's corner stays there.
    const CZynPoint corner(m_ptScrollOffset.x * ratio.cx / previous.cx, m_ptScrollOffset.y * ratio.cy / previous.cy);
    // The ranges must fit the new zoom before ScrollTo clamps to them. An offset of 100 becomes
    // 150 when the zoom goes from 1 to 1.5. The corner is calculated earlier because AdjustLayout
    // may itself change the offset.
    AdjustLayout(FALSE);
    ScrollTo(corner, FALSE);
    if (AfxGetSafeHwnd(m_pOwnerWnd))
        m_pOwnerWnd->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | (m_bNcScrollBars ? RDW_FRAME : 0));
}

void CZynVisualContainer::OnScaleRatioChanged(const CZynSize& previous)
{
    // The previous ratio is a divisor below.
    if (previous.IsEmpty())
        return;
    for (int i = 0; i < GetCount(); ++i) {
        CZynBaseVisualObject* object = m_arObjects[i];
        // At a zoom of 1 the noted rectangle is put back, and only an object that can't do so is
        // multiplied. Going from 1 to 3 and back by factors alone could leave small errors.
        if (object->IsConnector() || (m_szScaleRatio == CZynSize(1, 1) && object->RestoreUnscaledRect()))
            continue;
        object->Rescale(m_szScaleRatio.cx / previous.cx, m_szScaleRatio.cy / previous.cy);
    }
}
