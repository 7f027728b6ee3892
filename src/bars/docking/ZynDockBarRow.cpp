#include "bars/docking/ZynDockBarRow.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "bars/ZynControlBar.h"
#include "bars/docking/DockingTools.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynValueScope.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynDockBarRow, CObject)

namespace
{

} // namespace

// The visible bars with the places they are to get, in the dock bar's coordinates along the row. The windows follow all
// at once when the work is done; only a bar's own length changes at the spot, since the bar itself decides it.
class CZynDockBarRow::Places
{
public:
    struct Place {
        CZynControlBar* bar;
        int start, length;
        int wanted; // the start of the virtual rectangle
        int End() const { return start + length; }
        int Lag() const { return wanted - start; }
    };

    explicit Places(CZynDockBarRow& row) : m_row(row), m_inLayout(row.m_bInLayout, TRUE)
    {
        CRect rowRect;
        row.GetRowClientRect(rowRect);
        m_nLength = row.LengthOf(rowRect);
        for (POSITION pos = row.m_bars.GetHeadPosition(); pos;) {
            CZynControlBar* bar = NextBar(row.m_bars, pos);
            if (!row.CountsAsVisible(bar))
                continue;
            const CRect rect = row.GetBarRect(bar);
            const int start = row.StartOf(rect);
            m_places.push_back({bar, start, row.LengthOf(rect), row.StartOf(bar->GetBarRect())});
        }
    }

    BOOL IsEmpty() const { return m_places.empty() || m_nLength <= 0; }
    int Count() const { return int(m_places.size()); }
    Place& operator[](int n) { return m_places[size_t(n)]; }
    void SetLength(int length) { m_nLength = length; }
    int GetLength() const { return m_nLength; }

    int Find(const CZynControlBar* bar) const
    {
        for (int n = 0; n < Count(); n++)
            if (m_places[size_t(n)].bar == bar)
                return n;
        return -1;
    }

    int GetFree() const
    {
        int free = m_nLength;
        for (const Place& place : m_places)
            free -= place.length;
        return free;
    }

    // Answers what the bar took.
    int StretchBar(int n, int delta)
    {
        if (!delta)
            return 0;
        HDWP hdwp = nullptr;
        const int applied = m_places[size_t(n)].bar->StretchBar(delta, hdwp);
        m_places[size_t(n)].length += applied;
        return applied;
    }

    // From one bar outwards, each makes room for its neighbour.
    void ResolveOverlaps(int from, BOOL forward)
    {
        if (forward)
            for (int n = from + 1; n < Count(); n++)
                (*this)[n].start = std::max((*this)[n].start, (*this)[n - 1].End());
        else
            for (int n = from - 1; n >= 0; n--)
                (*this)[n].start = std::min((*this)[n].start, (*this)[n + 1].start - (*this)[n].length);
    }

    // Pushes a chain of bars; the gaps between them swallow the push.
    void ShiftBars(int from, int delta)
    {
        const int step = delta > 0 ? 1 : -1;
        for (int n = from; n >= 0 && n < Count() && delta * step > 0; n += step) {
            const int next = n + step;
            const int gap = next < 0 || next >= Count() ? 0
                            : step > 0                  ? (*this)[next].start - (*this)[n].End()
                                                        : (*this)[n].start - (*this)[next].End();
            (*this)[n].start += delta;
            delta -= step * gap;
        }
    }

    void DistributeFreeSpace()
    {
        int free = GetFree();
        for (int n = 0; n < Count() && free > 0; n++)
            free -= StretchBar(n, free);
    }

    void Fix(const CZynControlBar* changed)
    {
        if (IsEmpty())
            return;
        const int free = GetFree();
        const int last = Count() - 1;
        if (!last && free < 0) {
            StretchBar(0, free);
            (*this)[0].start = 0;
            return;
        }
        if (const int changedIndex = Find(changed); changedIndex >= 0) {
            ResolveOverlaps(changedIndex, FALSE);
            ResolveOverlaps(changedIndex, TRUE);
        } else
            ResolveOverlaps(0, TRUE);
        if ((*this)[0].start < 0)
            ShiftBars(0, -(*this)[0].start);
        const int overhang = (*this)[last].End() - m_nLength;
        if (overhang <= 0)
            return;
        if (free >= 0) {
            ShiftBars(last, -overhang);
            return;
        }
        // Too long: the last bars give first, and all but the button for what is hidden while others can still give.
        // What none can give stays cut off at the end.
        int missing = -free;
        for (const int thicknesses : {2, 0})
            for (int n = last; n >= 0 && missing > 0; n--) {
                const int least = thicknesses * m_row.Across(m_row.GetBarRect((*this)[n].bar).Size());
                missing += StretchBar(n, -std::clamp((*this)[n].length - least, 0, missing));
            }
        (*this)[0].start = 0;
        for (int n = 1; n <= last; n++)
            (*this)[n].start = (*this)[n - 1].End();
    }

    // Bars that were pushed away come back towards the places that they want, as far as there is room.
    void ReturnBars(int most)
    {
        for (int n = Count() - 1; n >= 0; n--)
            if ((*this)[n].Lag() > 0) {
                const int limit = n + 1 < Count() ? (*this)[n + 1].start : m_nLength;
                const int room = std::max(0, limit - (*this)[n].End());
                (*this)[n].start += std::min({(*this)[n].Lag(), most, room});
            }
        for (int n = 0; n < Count(); n++)
            if ((*this)[n].Lag() < 0) {
                const int room = std::max(0, (*this)[n].start - (n ? (*this)[n - 1].End() : 0));
                (*this)[n].start -= std::min({-(*this)[n].Lag(), most, room});
            }
    }

    // The bar at from goes to another index, here and in the row.
    int MoveInOrder(int from, int to)
    {
        const Place place = (*this)[from];
        CZynControlBar* neighbour = (*this)[to].bar;
        m_places.erase(m_places.begin() + from);
        m_places.insert(m_places.begin() + to, place);
        m_row.m_bars.RemoveAt(m_row.m_bars.Find(place.bar));
        const POSITION pos = m_row.m_bars.Find(neighbour);
        if (to < from)
            m_row.m_bars.InsertBefore(pos, place.bar);
        else
            m_row.m_bars.InsertAfter(pos, place.bar);
        return to;
    }

    void Apply()
    {
        HDWP hdwp = nullptr;
        for (const Place& place : m_places) {
            CRect rect = m_row.GetBarRect(place.bar);
            if (m_row.StartOf(rect) == place.start)
                continue;
            m_row.IsHorizontal() ? rect.MoveToX(place.start) : rect.MoveToY(place.start);
            if (!hdwp)
                hdwp = BeginDeferWindowPos(Count());
            hdwp = place.bar->SetWindowPos(nullptr, rect.left, rect.top, 0, 0,
                                           SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE, hdwp);
        }
        if (hdwp)
            EndDeferWindowPos(hdwp);
    }

private:
    CZynDockBarRow& m_row;
    CZynValueScope<BOOL> m_inLayout;
    std::vector<Place> m_places;
    int m_nLength;
};

CZynDockBarRow::CZynDockBarRow(CZynDockBar* dockBar, int offset, int height)
    : m_nHeight(height), m_nOffset(offset), m_dwAlignment(dockBar ? dockBar->GetCurrentAlignment() : 0),
      m_pDockBar(dockBar)
{
}

// --- Measures

int CZynDockBarRow::StartOf(const CRect& rect) const
{
    return IsHorizontal() ? rect.left : rect.top;
}

int CZynDockBarRow::LengthOf(const CRect& rect) const
{
    return IsHorizontal() ? rect.Width() : rect.Height();
}

int CZynDockBarRow::Across(CSize size) const
{
    return IsHorizontal() ? size.cy : size.cx;
}

CRect CZynDockBarRow::GetBarRect(const CZynControlBar* bar) const
{
    CRect rect;
    bar->GetWindowRect(rect);
    if (m_pDockBar)
        m_pDockBar->ScreenToClient(rect);
    return rect;
}

BOOL CZynDockBarRow::CountsAsVisible(const CZynControlBar* bar) const
{
    return bar->GetSafeHwnd() && (m_bIncludeHidden || (bar->GetStyle() & WS_VISIBLE));
}

void CZynDockBarRow::GetRowClientRect(CRect& rect) const
{
    rect.SetRectEmpty();
    if (!m_pDockBar || !m_pDockBar->GetSafeHwnd())
        return;
    m_pDockBar->GetClientRect(rect);
    (IsHorizontal() ? rect.bottom : rect.right) = m_nHeight;
}

void CZynDockBarRow::GetRowRect(CRect& rect) const
{
    GetRowClientRect(rect);
    if (!m_pDockBar || !m_pDockBar->GetSafeHwnd())
        return;
    IsHorizontal() ? rect.OffsetRect(0, m_nOffset) : rect.OffsetRect(m_nOffset, 0);
    m_pDockBar->ClientToScreen(rect);
}

void CZynDockBarRow::GetRectWithoutBars(CRect& rect)
{
    GetRowRect(rect);
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* bar = NextBar(m_bars, pos);
        if (!CountsAsVisible(bar))
            continue;
        const int length = LengthOf(GetBarRect(bar));
        IsHorizontal() ? rect.DeflateRect(length, 0) : rect.DeflateRect(0, length);
    }
}

int CZynDockBarRow::GetVisibleBarCount()
{
    int count = 0;
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        count += CountsAsVisible(NextBar(m_bars, pos)) ? 1 : 0;
    return count;
}

CSize CZynDockBarRow::GetExtraBorderSize(CZynControlBar* bar, int& align)
{
    align = 0;
    if (m_nExtraSize) {
        align = m_nExtraAlign;
        return CSize(m_nExtraSize, m_nExtraSize);
    }
    return bar->GetExtraBorderSize(align);
}

void CZynDockBarRow::SetExtraSize(int size, int align)
{
    m_nExtraSize = size;
    m_nExtraAlign = align;
}

CSize CZynDockBarRow::CalcFixedLayout(BOOL stretch, BOOL horz)
{
    const BOOL horzRow = IsHorizontal();
    if (!m_bVisible)
        return horzRow ? CSize(32767, 0) : CSize(0, 32767);
    int length = 0, thickness = 0, extra = -1;
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* bar = NextBar(m_bars, pos);
        if (!CountsAsVisible(bar))
            continue;
        const CSize size = bar->CalcFixedLayout(stretch, horz);
        length += horzRow ? size.cx : size.cy;
        thickness = std::max(thickness, Across(size));
        if (extra < 0) {
            int align;
            extra = Across(GetExtraBorderSize(bar, align));
        }
    }
    if (thickness > 0)
        thickness += std::max(extra, 0);
    return horzRow ? CSize(length, thickness) : CSize(thickness, length);
}

int CZynDockBarRow::GetMaxBarThickness(BOOL visibleOnly)
{
    int thickness = 0, extra = -1;
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* bar = NextBar(m_bars, pos);
        if (visibleOnly && !CountsAsVisible(bar))
            continue;
        thickness = std::max(thickness, Across(GetBarRect(bar).Size()));
        if (extra < 0) {
            int align;
            extra = Across(GetExtraBorderSize(bar, align));
        }
    }
    return thickness + std::max(extra, 0);
}

int CZynDockBarRow::GetLastBarEnd()
{
    if (m_bars.IsEmpty())
        return 0;
    const CRect rect = GetBarRect(static_cast<CZynControlBar*>(m_bars.GetTail()));
    return StartOf(rect) + LengthOf(rect);
}

CZynControlBar* CZynDockBarRow::GetEdgeVisibleBar(BOOL first)
{
    for (POSITION pos = first ? m_bars.GetHeadPosition() : m_bars.GetTailPosition(); pos;) {
        auto* bar = static_cast<CZynControlBar*>(first ? m_bars.GetNext(pos) : m_bars.GetPrev(pos));
        if (CountsAsVisible(bar))
            return bar;
    }
    return nullptr;
}

int CZynDockBarRow::GetOverhang(CZynControlBar* bar, BOOL first)
{
    if (!bar && !m_bars.IsEmpty())
        bar = static_cast<CZynControlBar*>(first ? m_bars.GetHead() : m_bars.GetTail());
    if (!bar)
        return 0;
    CRect rowRect;
    GetRowClientRect(rowRect);
    const CRect rect = GetBarRect(bar);
    return first ? -StartOf(rect) : StartOf(rect) + LengthOf(rect) - LengthOf(rowRect);
}

int CZynDockBarRow::GetAvailableLength(BOOL useVirtual)
{
    CRect rowRect;
    GetRowClientRect(rowRect);
    int free = LengthOf(rowRect);
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* bar = NextBar(m_bars, pos);
        if (CountsAsVisible(bar))
            free -= LengthOf(useVirtual ? bar->GetBarRect() : GetBarRect(bar));
    }
    return free;
}

BOOL CZynDockBarRow::IsExclusiveRow()
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        if (!NextBar(m_bars, pos)->AllowsSharedRow())
            return TRUE;
    return FALSE;
}

// --- Bars come and go

void CZynDockBarRow::AddControlBar(CZynControlBar* bar, int, LPCRECT area, BOOL afterLast)
{
    if (!m_pDockBar)
        return;
    int along = 0, across = m_nOffset;
    if (area && !IsRectEmpty(area)) {
        CRect rect(area);
        m_pDockBar->ScreenToClient(rect);
        along = StartOf(rect);
    } else {
        if (const int end = afterLast ? GetLastBarEnd() : 0; end > 0)
            along = end + CZynAutoHideDockBar::m_nBarSpacing;
        int align;
        const int extra = Across(GetExtraBorderSize(bar, align));
        across += align == 1 ? extra : align == 2 ? extra / 2 : 0;
    }
    const CSize size = bar->CalcFixedLayout(FALSE, IsHorizontal());
    bar->SetWindowPos(nullptr, IsHorizontal() ? along : across, IsHorizontal() ? across : along, size.cx, size.cy,
                      SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED, nullptr);
    if (CZynDockManager::IsRestoringLayout()) {
        bar->RefreshBarRect(); // its stored place is the wanted one, even where the row is too short until all is back
        InsertControlBar(bar);
    } else {
        InsertControlBar(bar);
        bar->RefreshBarRect();
    }
}

void CZynDockBarRow::AddControlBarAtCursor(CZynControlBar* bar, int method)
{
    if (!m_pDockBar)
        return;
    const CRect rect = GetBarRect(bar);
    int along = StartOf(rect);
    if (method == ZYN_DOCK_DRAG) {
        // The place where the bar was gripped stays under the cursor.
        CPoint point;
        GetCursorPos(&point);
        m_pDockBar->ScreenToClient(&point);
        CRect clientRect;
        bar->GetClientRect(clientRect);
        bar->ClientToScreen(clientRect);
        m_pDockBar->ScreenToClient(clientRect);
        const CPoint gripPoint = bar->GetDragStartPoint();
        along = IsHorizontal() ? point.x - gripPoint.x - (clientRect.left - rect.left)
                               : point.y - gripPoint.y - (clientRect.top - rect.top);
    }
    bar->SetWindowPos(nullptr, IsHorizontal() ? along : m_nOffset, IsHorizontal() ? m_nOffset : along, 0, 0,
                      SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
    bar->RefreshBarRect(); // the place under the cursor is the wanted one, even where the bar has to give way now
    InsertControlBar(bar);
}

void CZynDockBarRow::InsertControlBar(CZynControlBar* bar)
{
    const CRect rect = GetBarRect(bar);
    // A row that is being restored may be too short until all are back, and its bars stand closer than they want to.
    const BOOL restoring = CZynDockManager::IsRestoringLayout();
    const auto startOf = [&](POSITION pos) {
        auto* other = static_cast<CZynControlBar*>(m_bars.GetAt(pos));
        return StartOf(restoring ? other->GetBarRect() : GetBarRect(other));
    };
    POSITION posBefore = m_bars.GetHeadPosition();
    while (posBefore && startOf(posBefore) <= StartOf(rect))
        m_bars.GetNext(posBefore);
    if (posBefore)
        m_bars.InsertBefore(posBefore, bar);
    else
        m_bars.AddTail(bar);
    UpdateVisibleState(TRUE);
    if (const int thickness = Across(rect.Size()); m_pDockBar && thickness > m_nHeight) {
        int align;
        m_pDockBar->ResizeRow(this, thickness + Across(GetExtraBorderSize(bar, align)), TRUE);
    }
    bar->SetDockBarRow(this);
    FixLayout(bar);
}

void CZynDockBarRow::RemoveControlBar(CZynControlBar* bar)
{
    const POSITION pos = m_bars.Find(bar);
    if (!pos)
        return;
    if (HDWP hdwp = nullptr; bar->GetSafeHwnd())
        bar->StretchBar(65535, hdwp);
    m_bars.RemoveAt(pos);
    bar->SetDockBarRow(nullptr);
    if (m_bars.IsEmpty()) {
        if (m_pDockBar)
            m_pDockBar->RemoveRow(this);
        return;
    }
    SyncVirtualRects(TRUE, bar);
    DistributeFreeSpace();
    UpdateVisibleState(FALSE);
    if (const int thickness = GetMaxBarThickness(FALSE); thickness < m_nHeight && m_pDockBar)
        m_pDockBar->ResizeRow(this, thickness, TRUE);
}

BOOL CZynDockBarRow::ReplaceControlBar(CZynControlBar* old, CZynControlBar* fresh)
{
    const POSITION pos = m_bars.Find(old);
    if (!pos)
        return FALSE;
    m_bars.SetAt(pos, fresh);
    return TRUE;
}

BOOL CZynDockBarRow::ShowControlBar(CZynControlBar* bar, BOOL show, BOOL delay)
{
    if (!m_bars.Find(bar))
        return FALSE;
    bar->ShowWindow(show ? SW_SHOW : SW_HIDE);
    UpdateVisibleState(delay);
    if (!show)
        DistributeFreeSpace();
    else if (!delay) {
        bar->AdjustSizeImmediate();
        FixLayout(bar);
    }
    if (!delay && m_pDockBar) {
        CRect rect;
        m_pDockBar->GetClientRect(rect);
        m_pDockBar->RepositionBars(rect);
        GetRowClientRect(rect);
        RepositionBars(rect, -1, FALSE, 0);
    }
    return TRUE;
}

void CZynDockBarRow::UpdateVisibleState(BOOL delay)
{
    const CFrameWnd* frame = m_pDockBar ? m_pDockBar->GetDockSiteFrameWnd() : nullptr;
    const BOOL frameHidden = frame && frame->GetSafeHwnd() && !frame->IsWindowVisible();
    BOOL visible = FALSE;
    for (POSITION pos = m_bars.GetHeadPosition(); pos && !visible;) {
        CZynControlBar* bar = NextBar(m_bars, pos);
        visible = frameHidden && bar->IsRestoredFromRegistry() ? bar->GetRecentVisibleState()
                                                               : (bar->GetStyle() & WS_VISIBLE) != 0;
    }
    if (visible != m_bVisible)
        ShowRow(visible, delay);
}

void CZynDockBarRow::ShowRow(BOOL show, BOOL delay)
{
    m_bVisible = show;
    if (m_pDockBar)
        m_pDockBar->ShowRow(this, show, !delay);
}

// --- Layout

int CZynDockBarRow::Resize(int delta)
{
    m_nHeight += delta;
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        NextBar(m_bars, pos)->AdjustLayout();
    return delta;
}

int CZynDockBarRow::Move(int delta)
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos && delta;)
        NextBar(m_bars, pos)->MoveAcrossDockBar(delta);
    return m_nOffset += delta;
}

void CZynDockBarRow::FixLayout(CZynControlBar* bar)
{
    if (m_bInLayout) // a bar that is being stretched tells its row
        return;
    Places places(*this);
    places.Fix(bar);
    places.Apply();
}

void CZynDockBarRow::DistributeFreeSpace()
{
    Places places(*this);
    places.DistributeFreeSpace();
    places.Fix(nullptr);
    places.Apply();
}

void CZynDockBarRow::RepositionByScratch()
{
    DistributeFreeSpace();
}

void CZynDockBarRow::SyncVirtualRects(BOOL restore, CZynControlBar* except)
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* bar = NextBar(m_bars, pos);
        if (bar == except || !CountsAsVisible(bar))
            continue;
        if (!restore) {
            bar->RefreshBarRect();
            continue;
        }
        CRect rect = GetBarRect(bar);
        const CRect wantedRect = bar->GetBarRect();
        if (rect == wantedRect)
            continue;
        if (IsHorizontal())
            rect.left = wantedRect.left, rect.right = wantedRect.right;
        else
            rect.top = wantedRect.top, rect.bottom = wantedRect.bottom;
        bar->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                          nullptr);
    }
}

void CZynDockBarRow::RefreshBarSize(CZynControlBar* bar)
{
    const int start = StartOf(bar->GetBarRect());
    bar->RefreshBarRect();
    CRect rect = bar->GetBarRect();
    IsHorizontal() ? rect.MoveToX(start) : rect.MoveToY(start);
    bar->SetBarRect(rect);
}

void CZynDockBarRow::ReturnBars()
{
    CRect rect;
    GetRowClientRect(rect);
    RepositionBars(rect, 1, TRUE, LengthOf(rect));
}

void CZynDockBarRow::RepositionBars(const CRect& rect, int type, BOOL growing, int amount)
{
    Places places(*this);
    const int newLength = LengthOf(rect);
    const int change = newLength - places.GetLength();
    places.SetLength(newLength); // a row that had no length may get one
    if (places.IsEmpty())
        return;
    if (IsExclusiveRow()) {
        const CSize size = IsHorizontal() ? CSize(newLength, m_nHeight) : CSize(m_nHeight, newLength);
        CZynControlBar* bar = places[0].bar;
        bar->SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
        bar->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
        return;
    }
    const int wantedFree = GetAvailableLength(TRUE);
    if (growing && wantedFree < 0)
        places.DistributeFreeSpace();
    places.Fix(nullptr);
    if (growing && type != -1 && change + wantedFree > 0)
        places.ReturnBars(amount);
    places.Apply();
}

// A dragged bar pushes its neighbours aside, and changes places with one that it pushed off the place that that one
// wants. Bars behind it come back to theirs.
void CZynDockBarRow::MoveControlBar(CZynControlBar* bar, int dx, int dy, BOOL allowSwap)
{
    Places places(*this);
    int barIndex = places.Find(bar);
    if (places.IsEmpty() || barIndex < 0)
        return;
    int step = IsHorizontal() ? dx : dy;
    if (bar->IsInDragMode()) {
        // A bar that was stopped waits until the mouse is back where it holds the bar.
        const int lag = places[barIndex].Lag();
        step = step > 0 ? std::max(lag, 0) : std::min(lag, 0);
    }
    const BOOL forward = step > 0;
    int room = forward ? places.GetLength() - places[barIndex].End() : -places[barIndex].start;
    for (int n = forward ? barIndex + 1 : barIndex - 1; n >= 0 && n < places.Count(); n += forward ? 1 : -1)
        room += forward ? -places[n].length : places[n].length;
    step = forward ? std::min(step, room) : std::max(step, room);
    if (!step || (step > 0) != forward)
        return;

    const int target = places[barIndex].start + step, targetEnd = target + places[barIndex].length;
    const int hitIndex = forward ? barIndex + 1 : barIndex - 1;
    if (hitIndex >= 0 && hitIndex < places.Count()) {
        auto& hit = places[hitIndex];
        const BOOL isHit = hit.start < targetEnd && hit.End() > target;
        const BOOL wantsThere = hit.wanted < targetEnd && hit.wanted + hit.length > target;
        const BOOL passed = forward ? hit.wanted < places[barIndex].start : hit.wanted >= places[barIndex].start;
        if (allowSwap && isHit && wantsThere && passed) {
            hit.start = forward ? target - hit.length : targetEnd;
            places.MoveInOrder(hitIndex, barIndex);
            barIndex = hitIndex;
        }
    }
    places[barIndex].start = target;
    places.ResolveOverlaps(barIndex, forward);
    places.ResolveOverlaps(barIndex, !forward);
    places.ReturnBars(std::abs(step));
    places.Fix(bar);
    places.Apply();
}

void CZynDockBarRow::ArrangeInSequence(int start, int spacing)
{
    if (!m_pDockBar)
        return;
    const BOOL flat = Theme().IsAutoHideButtonFlat();
    BOOL first = TRUE;
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* bar = NextBar(m_bars, pos);
        if (!CountsAsVisible(bar))
            continue;
        CRect rect = GetBarRect(bar);
        if (!first && !bar->m_bGroupStart)
            start -= CZynAutoHideButton::m_nBorderSize + spacing + (flat ? Across(rect.Size()) / 2 : 0);
        IsHorizontal() ? rect.MoveToX(start) : rect.MoveToY(start);
        bar->SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
        bar->CalcSize(!IsHorizontal());
        start += LengthOf(GetBarRect(bar)) + spacing;
        first = FALSE;
    }
}

void CZynDockBarRow::RedrawBarFrames()
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        if (CZynControlBar* bar = NextBar(m_bars, pos); bar->GetSafeHwnd())
            bar->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynDockBarRow::GetBarGroup(CZynControlBar* bar, CObList& group)
{
    group.RemoveAll();
    POSITION pos = m_bars.Find(bar);
    while (pos && pos != m_bars.GetHeadPosition() && !static_cast<CZynControlBar*>(m_bars.GetAt(pos))->m_bGroupStart)
        m_bars.GetPrev(pos);
    while (pos) {
        CZynControlBar* member = NextBar(m_bars, pos);
        group.AddTail(member);
        if (member->m_bGroupEnd)
            break;
    }
}
