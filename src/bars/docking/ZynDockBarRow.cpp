#include "bars/docking/ZynDockBarRow.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "bars/ZynControlBar.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynDockBar.h"
#include "core/ZynValueScope.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynDockBarRow, CObject)

namespace
{

CZynControlBar* NextBar(const CObList& bars, POSITION& pos)
{
    return static_cast<CZynControlBar*>(bars.GetNext(pos));
}

} // namespace

// The visible bars with the places they are to get, in the dock bar's coordinates along the row. The windows follow all
// at once when the work is done; only a bar's own length changes at the spot, since the bar itself decides it.
class CZynDockBarRow::Places
{
public:
    struct Place {
        CZynControlBar* pBar;
        int nStart, nLength;
        int nWanted; // the start of the virtual rectangle
        int End() const { return nStart + nLength; }
        int Lag() const { return nWanted - nStart; }
    };

    explicit Places(CZynDockBarRow& row) : m_row(row), m_inLayout(row.m_bInLayout, TRUE)
    {
        CRect rectRow;
        row.GetRowClientRect(rectRow);
        m_nLength = row.LengthOf(rectRow);
        for (POSITION pos = row.m_bars.GetHeadPosition(); pos;) {
            CZynControlBar* pBar = NextBar(row.m_bars, pos);
            if (!row.CountsAsVisible(pBar))
                continue;
            const CRect rect = row.GetBarRect(pBar);
            const int nStart = row.StartOf(rect);
            m_places.push_back({pBar, nStart, row.LengthOf(rect), row.StartOf(pBar->GetBarRect())});
        }
    }

    BOOL IsEmpty() const { return m_places.empty() || m_nLength <= 0; }
    int Count() const { return int(m_places.size()); }
    Place& operator[](int n) { return m_places[size_t(n)]; }
    void SetLength(int nLength) { m_nLength = nLength; }
    int GetLength() const { return m_nLength; }

    int Find(const CZynControlBar* pBar) const
    {
        for (int n = 0; n < Count(); n++)
            if (m_places[size_t(n)].pBar == pBar)
                return n;
        return -1;
    }

    int GetFree() const
    {
        int nFree = m_nLength;
        for (const Place& place : m_places)
            nFree -= place.nLength;
        return nFree;
    }

    // Answers what the bar took.
    int StretchBar(int n, int nDelta)
    {
        if (!nDelta)
            return 0;
        HDWP hdwp = nullptr;
        const int nApplied = m_places[size_t(n)].pBar->StretchBar(nDelta, hdwp);
        m_places[size_t(n)].nLength += nApplied;
        return nApplied;
    }

    // From one bar outwards, each makes room for its neighbour.
    void ResolveOverlaps(int nFrom, BOOL bForward)
    {
        if (bForward)
            for (int n = nFrom + 1; n < Count(); n++)
                (*this)[n].nStart = std::max((*this)[n].nStart, (*this)[n - 1].End());
        else
            for (int n = nFrom - 1; n >= 0; n--)
                (*this)[n].nStart = std::min((*this)[n].nStart, (*this)[n + 1].nStart - (*this)[n].nLength);
    }

    // Pushes a chain of bars; the gaps between them swallow the push.
    void ShiftBars(int nFrom, int nDelta)
    {
        const int nStep = nDelta > 0 ? 1 : -1;
        for (int n = nFrom; n >= 0 && n < Count() && nDelta * nStep > 0; n += nStep) {
            const int nNext = n + nStep;
            const int nGap = nNext < 0 || nNext >= Count() ? 0
                             : nStep > 0                   ? (*this)[nNext].nStart - (*this)[n].End()
                                                           : (*this)[n].nStart - (*this)[nNext].End();
            (*this)[n].nStart += nDelta;
            nDelta -= nStep * nGap;
        }
    }

    void DistributeFreeSpace()
    {
        int nFree = GetFree();
        for (int n = 0; n < Count() && nFree > 0; n++)
            nFree -= StretchBar(n, nFree);
    }

    void Fix(const CZynControlBar* pChanged)
    {
        if (IsEmpty())
            return;
        const int nFree = GetFree();
        const int nLast = Count() - 1;
        if (!nLast && nFree < 0) {
            StretchBar(0, nFree);
            (*this)[0].nStart = 0;
            return;
        }
        if (const int nChanged = Find(pChanged); nChanged >= 0) {
            ResolveOverlaps(nChanged, FALSE);
            ResolveOverlaps(nChanged, TRUE);
        } else
            ResolveOverlaps(0, TRUE);
        if ((*this)[0].nStart < 0)
            ShiftBars(0, -(*this)[0].nStart);
        const int nOverhang = (*this)[nLast].End() - m_nLength;
        if (nOverhang <= 0)
            return;
        if (nFree >= 0) {
            ShiftBars(nLast, -nOverhang);
            return;
        }
        // Too long: the last bars give first. What none can give stays cut off at the end.
        for (int n = nLast, nMissing = -nFree; n >= 0 && nMissing > 0; n--)
            nMissing += StretchBar(n, -nMissing);
        (*this)[0].nStart = 0;
        for (int n = 1; n <= nLast; n++)
            (*this)[n].nStart = (*this)[n - 1].End();
    }

    // Bars that were pushed away come back towards the places that they want, as far as there is room.
    void ReturnBars(int nMost)
    {
        for (int n = Count() - 1; n >= 0; n--)
            if ((*this)[n].Lag() > 0) {
                const int nLimit = n + 1 < Count() ? (*this)[n + 1].nStart : m_nLength;
                const int nRoom = std::max(0, nLimit - (*this)[n].End());
                (*this)[n].nStart += std::min({(*this)[n].Lag(), nMost, nRoom});
            }
        for (int n = 0; n < Count(); n++)
            if ((*this)[n].Lag() < 0) {
                const int nRoom = std::max(0, (*this)[n].nStart - (n ? (*this)[n - 1].End() : 0));
                (*this)[n].nStart -= std::min({-(*this)[n].Lag(), nMost, nRoom});
            }
    }

    // The bar at nFrom goes to another index, here and in the row.
    int MoveInOrder(int nFrom, int nTo)
    {
        const Place place = (*this)[nFrom];
        CZynControlBar* pNeighbour = (*this)[nTo].pBar;
        m_places.erase(m_places.begin() + nFrom);
        m_places.insert(m_places.begin() + nTo, place);
        m_row.m_bars.RemoveAt(m_row.m_bars.Find(place.pBar));
        const POSITION pos = m_row.m_bars.Find(pNeighbour);
        if (nTo < nFrom)
            m_row.m_bars.InsertBefore(pos, place.pBar);
        else
            m_row.m_bars.InsertAfter(pos, place.pBar);
        return nTo;
    }

    void Apply()
    {
        HDWP hdwp = nullptr;
        for (const Place& place : m_places) {
            CRect rect = m_row.GetBarRect(place.pBar);
            if (m_row.StartOf(rect) == place.nStart)
                continue;
            m_row.IsHorizontal() ? rect.MoveToX(place.nStart) : rect.MoveToY(place.nStart);
            if (!hdwp)
                hdwp = BeginDeferWindowPos(Count());
            hdwp = place.pBar->SetWindowPos(nullptr, rect.left, rect.top, 0, 0,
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

CZynDockBarRow::CZynDockBarRow(CZynDockBar* pDockBar, int nOffset, int nHeight)
    : m_nHeight(nHeight), m_nOffset(nOffset), m_dwAlignment(pDockBar ? pDockBar->GetCurrentAlignment() : 0),
      m_pDockBar(pDockBar)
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

CRect CZynDockBarRow::GetBarRect(const CZynControlBar* pBar) const
{
    CRect rect;
    pBar->GetWindowRect(rect);
    if (m_pDockBar)
        m_pDockBar->ScreenToClient(rect);
    return rect;
}

BOOL CZynDockBarRow::CountsAsVisible(const CZynControlBar* pBar) const
{
    return pBar->GetSafeHwnd() && (m_bIncludeHidden || (pBar->GetStyle() & WS_VISIBLE));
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
        CZynControlBar* pBar = NextBar(m_bars, pos);
        if (!CountsAsVisible(pBar))
            continue;
        const int nLength = LengthOf(GetBarRect(pBar));
        IsHorizontal() ? rect.DeflateRect(nLength, 0) : rect.DeflateRect(0, nLength);
    }
}

int CZynDockBarRow::GetVisibleBarCount()
{
    int nCount = 0;
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        nCount += CountsAsVisible(NextBar(m_bars, pos)) ? 1 : 0;
    return nCount;
}

CSize CZynDockBarRow::GetExtraBorderSize(CZynControlBar* pBar, int& nAlign)
{
    nAlign = 0;
    if (m_nExtraSize) {
        nAlign = m_nExtraAlign;
        return CSize(m_nExtraSize, m_nExtraSize);
    }
    return pBar->GetExtraBorderSize(nAlign);
}

void CZynDockBarRow::SetExtraSize(int nSize, int nAlign)
{
    m_nExtraSize = nSize;
    m_nExtraAlign = nAlign;
}

CSize CZynDockBarRow::CalcFixedLayout(BOOL bStretch, BOOL bHorz)
{
    const BOOL bHorzRow = IsHorizontal();
    if (!m_bVisible)
        return bHorzRow ? CSize(32767, 0) : CSize(0, 32767);
    int nLength = 0, nThickness = 0, nExtra = -1;
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* pBar = NextBar(m_bars, pos);
        if (!CountsAsVisible(pBar))
            continue;
        const CSize size = pBar->CalcFixedLayout(bStretch, bHorz);
        nLength += bHorzRow ? size.cx : size.cy;
        nThickness = std::max(nThickness, Across(size));
        if (nExtra < 0) {
            int nAlign;
            nExtra = Across(GetExtraBorderSize(pBar, nAlign));
        }
    }
    if (nThickness > 0)
        nThickness += std::max(nExtra, 0);
    return bHorzRow ? CSize(nLength, nThickness) : CSize(nThickness, nLength);
}

int CZynDockBarRow::GetMaxBarThickness(BOOL bVisibleOnly)
{
    int nThickness = 0, nExtra = -1;
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* pBar = NextBar(m_bars, pos);
        if (bVisibleOnly && !CountsAsVisible(pBar))
            continue;
        nThickness = std::max(nThickness, Across(GetBarRect(pBar).Size()));
        if (nExtra < 0) {
            int nAlign;
            nExtra = Across(GetExtraBorderSize(pBar, nAlign));
        }
    }
    return nThickness + std::max(nExtra, 0);
}

int CZynDockBarRow::GetLastBarEnd()
{
    if (m_bars.IsEmpty())
        return 0;
    const CRect rect = GetBarRect(static_cast<CZynControlBar*>(m_bars.GetTail()));
    return StartOf(rect) + LengthOf(rect);
}

CZynControlBar* CZynDockBarRow::GetEdgeVisibleBar(BOOL bFirst)
{
    for (POSITION pos = bFirst ? m_bars.GetHeadPosition() : m_bars.GetTailPosition(); pos;) {
        auto* pBar = static_cast<CZynControlBar*>(bFirst ? m_bars.GetNext(pos) : m_bars.GetPrev(pos));
        if (CountsAsVisible(pBar))
            return pBar;
    }
    return nullptr;
}

int CZynDockBarRow::GetOverhang(CZynControlBar* pBar, BOOL bFirst)
{
    if (!pBar && !m_bars.IsEmpty())
        pBar = static_cast<CZynControlBar*>(bFirst ? m_bars.GetHead() : m_bars.GetTail());
    if (!pBar)
        return 0;
    CRect rectRow;
    GetRowClientRect(rectRow);
    const CRect rect = GetBarRect(pBar);
    return bFirst ? -StartOf(rect) : StartOf(rect) + LengthOf(rect) - LengthOf(rectRow);
}

int CZynDockBarRow::GetAvailableLength(BOOL bUseVirtual)
{
    CRect rectRow;
    GetRowClientRect(rectRow);
    int nFree = LengthOf(rectRow);
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* pBar = NextBar(m_bars, pos);
        if (CountsAsVisible(pBar))
            nFree -= LengthOf(bUseVirtual ? pBar->GetBarRect() : GetBarRect(pBar));
    }
    return nFree;
}

BOOL CZynDockBarRow::IsExclusiveRow()
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        if (!NextBar(m_bars, pos)->AllowsSharedRow())
            return TRUE;
    return FALSE;
}

// --- Bars come and go

void CZynDockBarRow::AddControlBar(CZynControlBar* pBar, int, LPCRECT lpRect, BOOL bAfterLast)
{
    if (!m_pDockBar)
        return;
    int nAlong = 0, nAcross = m_nOffset;
    if (lpRect && !IsRectEmpty(lpRect)) {
        CRect rect(lpRect);
        m_pDockBar->ScreenToClient(rect);
        nAlong = StartOf(rect);
    } else {
        if (const int nEnd = bAfterLast ? GetLastBarEnd() : 0; nEnd > 0)
            nAlong = nEnd + CZynAutoHideDockBar::m_nBarSpacing;
        int nAlign;
        const int nExtra = Across(GetExtraBorderSize(pBar, nAlign));
        nAcross += nAlign == 1 ? nExtra : nAlign == 2 ? nExtra / 2 : 0;
    }
    const CSize size = pBar->CalcFixedLayout(FALSE, IsHorizontal());
    pBar->SetWindowPos(nullptr, IsHorizontal() ? nAlong : nAcross, IsHorizontal() ? nAcross : nAlong, size.cx, size.cy,
                       SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED, nullptr);
    InsertControlBar(pBar);
    pBar->RefreshBarRect();
}

void CZynDockBarRow::AddControlBarAtCursor(CZynControlBar* pBar, int nMethod)
{
    if (!m_pDockBar)
        return;
    const CRect rect = GetBarRect(pBar);
    int nAlong = StartOf(rect);
    if (nMethod == ZYN_DOCK_DRAG) {
        // The place where the bar was gripped stays under the cursor.
        CPoint point;
        GetCursorPos(&point);
        m_pDockBar->ScreenToClient(&point);
        CRect rectClient;
        pBar->GetClientRect(rectClient);
        pBar->ClientToScreen(rectClient);
        m_pDockBar->ScreenToClient(rectClient);
        const CPoint ptGrip = pBar->GetDragStartPoint();
        nAlong = IsHorizontal() ? point.x - ptGrip.x - (rectClient.left - rect.left)
                                : point.y - ptGrip.y - (rectClient.top - rect.top);
    }
    pBar->SetWindowPos(nullptr, IsHorizontal() ? nAlong : m_nOffset, IsHorizontal() ? m_nOffset : nAlong, 0, 0,
                       SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
    InsertControlBar(pBar);
    pBar->RefreshBarRect();
}

void CZynDockBarRow::InsertControlBar(CZynControlBar* pBar)
{
    const CRect rect = GetBarRect(pBar);
    POSITION posBefore = m_bars.GetHeadPosition();
    while (posBefore && StartOf(GetBarRect(static_cast<CZynControlBar*>(m_bars.GetAt(posBefore)))) <= StartOf(rect))
        m_bars.GetNext(posBefore);
    if (posBefore)
        m_bars.InsertBefore(posBefore, pBar);
    else
        m_bars.AddTail(pBar);
    UpdateVisibleState(TRUE);
    if (const int nThickness = Across(rect.Size()); m_pDockBar && nThickness > m_nHeight) {
        int nAlign;
        m_pDockBar->ResizeRow(this, nThickness + Across(GetExtraBorderSize(pBar, nAlign)), TRUE);
    }
    pBar->SetDockBarRow(this);
    FixLayout(pBar);
}

void CZynDockBarRow::RemoveControlBar(CZynControlBar* pBar)
{
    const POSITION pos = m_bars.Find(pBar);
    if (!pos)
        return;
    if (HDWP hdwp = nullptr; pBar->GetSafeHwnd())
        pBar->StretchBar(65535, hdwp);
    m_bars.RemoveAt(pos);
    pBar->SetDockBarRow(nullptr);
    if (m_bars.IsEmpty()) {
        if (m_pDockBar)
            m_pDockBar->RemoveRow(this);
        return;
    }
    SyncVirtualRects(TRUE, pBar);
    DistributeFreeSpace();
    UpdateVisibleState(FALSE);
    if (const int nThickness = GetMaxBarThickness(FALSE); nThickness < m_nHeight && m_pDockBar)
        m_pDockBar->ResizeRow(this, nThickness, TRUE);
}

BOOL CZynDockBarRow::ReplaceControlBar(CZynControlBar* pOld, CZynControlBar* pNew)
{
    const POSITION pos = m_bars.Find(pOld);
    if (!pos)
        return FALSE;
    m_bars.SetAt(pos, pNew);
    return TRUE;
}

BOOL CZynDockBarRow::ShowControlBar(CZynControlBar* pBar, BOOL bShow, BOOL bDelay)
{
    if (!m_bars.Find(pBar))
        return FALSE;
    pBar->ShowWindow(bShow ? SW_SHOW : SW_HIDE);
    UpdateVisibleState(bDelay);
    if (!bShow)
        DistributeFreeSpace();
    else if (!bDelay) {
        pBar->AdjustSizeImmediate();
        FixLayout(pBar);
    }
    if (!bDelay && m_pDockBar) {
        CRect rect;
        m_pDockBar->GetClientRect(rect);
        m_pDockBar->RepositionBars(rect);
        GetRowClientRect(rect);
        RepositionBars(rect, -1, FALSE, 0);
    }
    return TRUE;
}

void CZynDockBarRow::UpdateVisibleState(BOOL bDelay)
{
    const CFrameWnd* pFrame = m_pDockBar ? m_pDockBar->GetDockSiteFrameWnd() : nullptr;
    const BOOL bFrameHidden = pFrame && pFrame->GetSafeHwnd() && !pFrame->IsWindowVisible();
    BOOL bVisible = FALSE;
    for (POSITION pos = m_bars.GetHeadPosition(); pos && !bVisible;) {
        CZynControlBar* pBar = NextBar(m_bars, pos);
        bVisible = bFrameHidden && pBar->IsRestoredFromRegistry() ? pBar->GetRecentVisibleState()
                                                                  : (pBar->GetStyle() & WS_VISIBLE) != 0;
    }
    if (bVisible != m_bVisible)
        ShowRow(bVisible, bDelay);
}

void CZynDockBarRow::ShowRow(BOOL bShow, BOOL bDelay)
{
    m_bVisible = bShow;
    if (m_pDockBar)
        m_pDockBar->ShowRow(this, bShow, !bDelay);
}

// --- Layout

int CZynDockBarRow::Resize(int nDelta)
{
    m_nHeight += nDelta;
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        NextBar(m_bars, pos)->AdjustLayout();
    return nDelta;
}

int CZynDockBarRow::Move(int nDelta)
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos && nDelta;)
        NextBar(m_bars, pos)->MoveAcrossDockBar(nDelta);
    return m_nOffset += nDelta;
}

void CZynDockBarRow::FixLayout(CZynControlBar* pBar)
{
    if (m_bInLayout) // a bar that is being stretched tells its row
        return;
    Places places(*this);
    places.Fix(pBar);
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

void CZynDockBarRow::SyncVirtualRects(BOOL bRestore, CZynControlBar* pExcept)
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* pBar = NextBar(m_bars, pos);
        if (pBar == pExcept || !CountsAsVisible(pBar))
            continue;
        if (!bRestore) {
            pBar->RefreshBarRect();
            continue;
        }
        CRect rect = GetBarRect(pBar);
        const CRect rectWanted = pBar->GetBarRect();
        if (rect == rectWanted)
            continue;
        if (IsHorizontal())
            rect.left = rectWanted.left, rect.right = rectWanted.right;
        else
            rect.top = rectWanted.top, rect.bottom = rectWanted.bottom;
        pBar->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                           nullptr);
    }
}

void CZynDockBarRow::RepositionBars(const CRect& rect, int nType, BOOL bGrowing, int nAmount)
{
    Places places(*this);
    if (places.IsEmpty())
        return;
    const int nNewLength = LengthOf(rect);
    if (IsExclusiveRow()) {
        const CSize size = IsHorizontal() ? CSize(nNewLength, m_nHeight) : CSize(m_nHeight, nNewLength);
        CZynControlBar* pBar = places[0].pBar;
        pBar->SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
        pBar->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
        return;
    }
    const int nWantedFree = GetAvailableLength(TRUE);
    const int nChange = nNewLength - places.GetLength();
    places.SetLength(nNewLength);
    if (bGrowing && nWantedFree < 0)
        places.DistributeFreeSpace();
    places.Fix(nullptr);
    if (bGrowing && nType != -1 && nChange + nWantedFree > 0)
        places.ReturnBars(nAmount);
    places.Apply();
}

// A dragged bar pushes its neighbours aside, and changes places with one that it pushed off the place that that one
// wants. Bars behind it come back to theirs.
void CZynDockBarRow::MoveControlBar(CZynControlBar* pBar, int dx, int dy, BOOL bAllowSwap)
{
    Places places(*this);
    int nBar = places.Find(pBar);
    if (places.IsEmpty() || nBar < 0)
        return;
    int nStep = IsHorizontal() ? dx : dy;
    if (pBar->IsInDragMode()) {
        // A bar that was stopped waits until the mouse is back where it holds the bar.
        const int nLag = places[nBar].Lag();
        nStep = nStep > 0 ? std::max(nLag, 0) : std::min(nLag, 0);
    }
    const BOOL bForward = nStep > 0;
    int nRoom = bForward ? places.GetLength() - places[nBar].End() : -places[nBar].nStart;
    for (int n = bForward ? nBar + 1 : nBar - 1; n >= 0 && n < places.Count(); n += bForward ? 1 : -1)
        nRoom += bForward ? -places[n].nLength : places[n].nLength;
    nStep = bForward ? std::min(nStep, nRoom) : std::max(nStep, nRoom);
    if (!nStep || (nStep > 0) != bForward)
        return;

    const int nTarget = places[nBar].nStart + nStep, nTargetEnd = nTarget + places[nBar].nLength;
    const int nHit = bForward ? nBar + 1 : nBar - 1;
    if (nHit >= 0 && nHit < places.Count()) {
        auto& hit = places[nHit];
        const BOOL bHit = hit.nStart < nTargetEnd && hit.End() > nTarget;
        const BOOL bWantsThere = hit.nWanted < nTargetEnd && hit.nWanted + hit.nLength > nTarget;
        const BOOL bPassed = bForward ? hit.nWanted < places[nBar].nStart : hit.nWanted >= places[nBar].nStart;
        if (bAllowSwap && bHit && bWantsThere && bPassed) {
            hit.nStart = bForward ? nTarget - hit.nLength : nTargetEnd;
            places.MoveInOrder(nHit, nBar);
            nBar = nHit;
        }
    }
    places[nBar].nStart = nTarget;
    places.ResolveOverlaps(nBar, bForward);
    places.ResolveOverlaps(nBar, !bForward);
    places.ReturnBars(std::abs(nStep));
    places.Fix(pBar);
    places.Apply();
}

void CZynDockBarRow::ArrangeInSequence(int nStart, int nSpacing)
{
    if (!m_pDockBar)
        return;
    const BOOL bFlat = CZynVisualManager::GetInstance()->IsAutoHideButtonFlat();
    BOOL bFirst = TRUE;
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* pBar = NextBar(m_bars, pos);
        if (!CountsAsVisible(pBar))
            continue;
        CRect rect = GetBarRect(pBar);
        if (!bFirst && !pBar->m_bGroupStart)
            nStart -= CZynAutoHideButton::m_nBorderSize + nSpacing + (bFlat ? Across(rect.Size()) / 2 : 0);
        IsHorizontal() ? rect.MoveToX(nStart) : rect.MoveToY(nStart);
        pBar->SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
        pBar->CalcSize(!IsHorizontal());
        nStart += LengthOf(GetBarRect(pBar)) + nSpacing;
        bFirst = FALSE;
    }
}

void CZynDockBarRow::RedrawBarFrames()
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        if (CZynControlBar* pBar = NextBar(m_bars, pos); pBar->GetSafeHwnd())
            pBar->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynDockBarRow::GetBarGroup(CZynControlBar* pBar, CObList& group)
{
    group.RemoveAll();
    POSITION pos = m_bars.Find(pBar);
    while (pos && pos != m_bars.GetHeadPosition() && !static_cast<CZynControlBar*>(m_bars.GetAt(pos))->m_bGroupStart)
        m_bars.GetPrev(pos);
    while (pos) {
        CZynControlBar* pMember = NextBar(m_bars, pos);
        group.AddTail(pMember);
        if (pMember->m_bGroupEnd)
            break;
    }
}
