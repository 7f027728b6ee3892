#include "bars/docking/ZynBarContainer.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "core/ZynSystemInfo.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynBarContainer, CObject)

namespace
{

// The direction in which a slider divides: down for a horizontal slider, to the right for a vertical one.
struct Axis {
    BOOL bDown;

    int Near(const CRect& rect) const { return bDown ? rect.top : rect.left; }
    int Far(const CRect& rect) const { return bDown ? rect.bottom : rect.right; }
    int Length(const CRect& rect) const { return Far(rect) - Near(rect); }
    int Length(CSize size) const { return bDown ? size.cy : size.cx; }
    CRect Cut(CRect rect, int nNear, int nFar) const
    {
        (bDown ? rect.top : rect.left) = nNear;
        (bDown ? rect.bottom : rect.right) = nFar;
        return rect;
    }
};

BOOL IsShown(const CWnd* pWnd)
{
    return pWnd && pWnd->GetSafeHwnd() && (pWnd->GetStyle() & WS_VISIBLE);
}

void Place(CZynBaseControlBar* pBar, const CRect& rect, HDWP& hdwp)
{
    if (pBar->GetSafeHwnd())
        hdwp = pBar->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                                  SWP_NOZORDER | SWP_NOACTIVATE, hdwp);
}

// A share of nothing or of everything says nothing about where a hidden part belongs.
int SoundPercent(int nPercent)
{
    return nPercent <= 0 || nPercent >= 100 ? 50 : nPercent;
}

CSize LargerOf(CSize a, CSize b)
{
    return CSize(std::max(a.cx, b.cx), std::max(a.cy, b.cy));
}

// Nodes out of their trees that panes may still point to.
std::vector<std::unique_ptr<CZynBarContainer>>& ReleasedNodes()
{
    static std::vector<std::unique_ptr<CZynBarContainer>> nodes;
    return nodes;
}

} // namespace

CZynBarContainer::CZynBarContainer(CZynBarContainerManager* pManager, CZynDockingControlBar* pFirst,
                                   CZynDockingControlBar* pSecond, CZynSlider* pSlider)
    : m_pFirstPane(pFirst), m_pSecondPane(pSecond), m_pSlider(pSlider), m_pManager(pManager),
      m_rectSavedSlider(0, 0, 0, 0)
{
}

CZynBarContainer::~CZynBarContainer()
{
    DeleteTree(m_pFirstChild);
    DeleteTree(m_pSecondChild);
    DestroySlider();
}

void CZynBarContainer::DestroySlider()
{
    CZynSlider* pSlider = std::exchange(m_pSlider, nullptr);
    if (pSlider && !pSlider->IsDefaultSlider() && pSlider->GetSafeHwnd())
        pSlider->DestroyWindow();
}

void CZynBarContainer::DeleteTree(CZynBarContainer* pRoot)
{
    if (!pRoot)
        return;
    if (pRoot->m_nRefCount <= 0) {
        delete pRoot;
        return;
    }
    DeleteTree(std::exchange(pRoot->m_pFirstChild, nullptr));
    DeleteTree(std::exchange(pRoot->m_pSecondChild, nullptr));
    pRoot->Retire();
}

void CZynBarContainer::Retire()
{
    DestroySlider();
    m_pFirstPane = m_pSecondPane = nullptr;
    m_pFirstChild = m_pSecondChild = m_pParent = nullptr;
    m_pManager = nullptr;
    m_bReleased = TRUE;
    ReleasedNodes().emplace_back(this);
}

// --- Measures

BOOL CZynBarContainer::IsAutoHideMode() const
{
    return m_pManager && m_pManager->IsAutoHideMode();
}

BOOL CZynBarContainer::IsHorizontal() const
{
    return m_pSlider ? m_pSlider->IsHorizontal() : m_bSavedHorizontal;
}

CRect CZynBarContainer::GetPaneRect(CZynDockingControlBar* pPane, BOOL bFirst) const
{
    CRect rect(0, 0, 0, 0);
    if (!pPane || !pPane->GetSafeHwnd() || (pPane->m_bExcludedFromLayout && !IsAutoHideMode()))
        return rect;
    pPane->GetWindowRect(rect);
    CSize sizeMin;
    pPane->GetMinSize(sizeMin);
    if (!rect.Width())
        rect.right += sizeMin.cx;
    if (!rect.Height())
        rect.bottom += sizeMin.cy;
    // The frame shows the caption of a pane that floats alone. Beside others it needs room for its own.
    if (m_bCaptionSpace && pPane->IsFloating()) {
        CZynVisualManager* pVM = CZynVisualManager::GetInstance();
        const int nCaption =
            pVM->GetBarCaptionExtraHeight() + pVM->GetBarCaptionPadding().cy + pPane->GetGripperHeight();
        bFirst ? rect.bottom += nCaption : rect.top -= nCaption;
    }
    return rect;
}

void CZynBarContainer::GetContentRect(CRect& rect, BOOL bIgnoreVisibility)
{
    rect.SetRectEmpty();
    const BOOL bAll = bIgnoreVisibility || IsAutoHideMode();
    for (BOOL bFirst : {TRUE, FALSE}) {
        CZynDockingControlBar* pPane = bFirst ? m_pFirstPane : m_pSecondPane;
        if (pPane && (bAll || IsShown(pPane)))
            rect.UnionRect(rect, GetPaneRect(pPane, bFirst));
        CZynBarContainer* pChild = bFirst ? m_pFirstChild : m_pSecondChild;
        if (pChild && (bAll || pChild->HasVisiblePanes())) {
            CRect rectChild;
            pChild->GetContentRect(rectChild, bIgnoreVisibility);
            rect.UnionRect(rect, rectChild);
        }
    }
}

void CZynBarContainer::GetMinSize(CSize& size)
{
    const BOOL bAll = IsAutoHideMode();
    CSize sizes[4] = {CSize(0, 0), CSize(0, 0), CSize(0, 0), CSize(0, 0)};
    if (m_pFirstPane && (bAll || IsShown(m_pFirstPane)))
        m_pFirstPane->GetMinSize(sizes[0]);
    if (m_pSecondPane && (bAll || IsShown(m_pSecondPane)))
        m_pSecondPane->GetMinSize(sizes[1]);
    if (m_pFirstChild)
        m_pFirstChild->GetMinSize(sizes[2]);
    if (m_pSecondChild)
        m_pSecondChild->GetMinSize(sizes[3]);

    if (m_pSlider && (bAll || IsShown(m_pSlider))) {
        const BOOL bDown = m_pSlider->IsHorizontal();
        size = CSize(0, 0);
        for (CSize part : sizes)
            size = bDown ? CSize(std::max(size.cx, part.cx), size.cy + part.cy)
                         : CSize(size.cx + part.cx, std::max(size.cy, part.cy));
        (bDown ? size.cy : size.cx) += m_pSlider->GetThickness();
        return;
    }
    size = LargerOf(sizes[0], sizes[1]);
    if (m_pFirstChild && m_pFirstChild->HasVisiblePanes())
        size = sizes[2];
    if (m_pSecondChild && m_pSecondChild->HasVisiblePanes())
        size = sizes[3];
}

CSize CZynBarContainer::GetPartMinSize(CZynDockingControlBar* pPane, CZynBarContainer* pChild)
{
    CSize sizePane(0, 0), sizeChild(0, 0);
    if (pPane)
        pPane->GetMinSize(sizePane);
    if (pChild)
        pChild->GetMinSize(sizeChild);
    return LargerOf(sizePane, sizeChild);
}

void CZynBarContainer::GetFirstMinSize(CSize& size)
{
    size = GetPartMinSize(m_pFirstPane, m_pFirstChild);
}

void CZynBarContainer::GetSecondMinSize(CSize& size)
{
    size = GetPartMinSize(m_pSecondPane, m_pSecondChild);
}

int CZynBarContainer::GetLengthLimit()
{
    int nLimit = -1;
    for (CZynDockingControlBar* pPane : {m_pFirstPane, m_pSecondPane})
        if (pPane)
            nLimit = std::max(nLimit, pPane->GetLengthLimit());
    for (CZynBarContainer* pChild : {m_pFirstChild, m_pSecondChild})
        if (pChild)
            nLimit = std::max(nLimit, pChild->GetLengthLimit());
    return nLimit;
}

BOOL CZynBarContainer::IsEmpty() const
{
    return IsFirstEmpty(FALSE) && IsSecondEmpty(FALSE);
}

static BOOL IsPartEmpty(const CZynDockingControlBar* pPane, const CZynBarContainer* pChild, BOOL bCheckVisibility)
{
    if (pPane && (!bCheckVisibility || IsShown(pPane)))
        return FALSE;
    return !pChild || pChild->IsEmpty() || (bCheckVisibility && !pChild->HasVisiblePanes());
}

BOOL CZynBarContainer::IsFirstEmpty(BOOL bCheckVisibility) const
{
    return IsPartEmpty(m_pFirstPane, m_pFirstChild, bCheckVisibility);
}

BOOL CZynBarContainer::IsSecondEmpty(BOOL bCheckVisibility) const
{
    return IsPartEmpty(m_pSecondPane, m_pSecondChild, bCheckVisibility);
}

BOOL CZynBarContainer::HasVisiblePanes() const
{
    return IsShown(m_pFirstPane) || IsShown(m_pSecondPane) || (m_pFirstChild && m_pFirstChild->HasVisiblePanes()) ||
           (m_pSecondChild && m_pSecondChild->HasVisiblePanes());
}

CRect CZynBarContainer::GetPartRect(BOOL bFirst)
{
    CZynDockingControlBar* pPane = bFirst ? m_pFirstPane : m_pSecondPane;
    CZynBarContainer* pChild = bFirst ? m_pFirstChild : m_pSecondChild;
    const BOOL bAll = IsAutoHideMode();
    CRect rect(0, 0, 0, 0);
    if (pPane && (bAll || IsShown(pPane)))
        rect = GetPaneRect(pPane, bFirst);
    if (pChild && (bAll || pChild->HasVisiblePanes()))
        pChild->GetContentRect(rect);
    return rect;
}

int CZynBarContainer::GetPartPercent(BOOL bFirst) const
{
    const CZynDockingControlBar* pPane = bFirst ? m_pFirstPane : m_pSecondPane;
    const CZynBarContainer* pChild = bFirst ? m_pFirstChild : m_pSecondChild;
    return SoundPercent(pPane ? pPane->m_nDockPercent : pChild ? pChild->m_nPercent : 50);
}

void CZynBarContainer::SetPartPercent(BOOL bFirst, int nPercent)
{
    if (CZynDockingControlBar* pPane = bFirst ? m_pFirstPane : m_pSecondPane)
        pPane->m_nDockPercent = nPercent;
    if (CZynBarContainer* pChild = bFirst ? m_pFirstChild : m_pSecondChild)
        pChild->m_nPercent = nPercent;
}

// --- Layout

void CZynBarContainer::PlacePart(BOOL bFirst, const CRect& rect, HDWP& hdwp)
{
    if (CZynDockingControlBar* pPane = bFirst ? m_pFirstPane : m_pSecondPane)
        Place(pPane, rect, hdwp);
    if (CZynBarContainer* pChild = bFirst ? m_pFirstChild : m_pSecondChild)
        pChild->Resize(rect, hdwp);
}

void CZynBarContainer::Resize(CRect rect, HDWP& hdwp)
{
    const BOOL bCheckVisibility = !IsAutoHideMode();
    const BOOL bFirstEmpty = IsFirstEmpty(bCheckVisibility), bSecondEmpty = IsSecondEmpty(bCheckVisibility);
    if (bFirstEmpty && bSecondEmpty)
        return;
    if (bFirstEmpty || bSecondEmpty) {
        if (m_bKeepMinSizes) {
            const CSize sizeMin = bSecondEmpty ? GetPartMinSize(m_pFirstPane, m_pFirstChild)
                                               : GetPartMinSize(m_pSecondPane, m_pSecondChild);
            rect.right = std::max(rect.right, rect.left + sizeMin.cx);
            rect.bottom = std::max(rect.bottom, rect.top + sizeMin.cy);
        }
        PlacePart(bSecondEmpty, rect, hdwp);
        return;
    }

    const Axis axis{IsHorizontal()};
    CRect rectContent;
    GetContentRect(rectContent);
    const Sizes now{axis.Length(rectContent), MeasureDivision(axis.Length(rectContent)).nFirst};
    // All sizes follow from those that the user last saw fit, not from the steps in between: a slow hand at the frame's
    // edge and a fast one come to the same, and back to where they began.
    if (now != m_sizesPlaced)
        m_sizesChosen = now;
    const auto [nLength, nChosenFirst] = m_sizesChosen;
    double dblShare = nLength > 0 ? 100.0 * nChosenFirst / nLength : 50;
    if (dblShare <= 0 || dblShare >= 100)
        dblShare = 50;
    const int nGrowth = axis.Length(rect) - nLength;
    // The smaller part gains more than its share, and the parts lose by their shares.
    const int nFirst = nChosenFirst + int((nGrowth > 0 ? 100 - dblShare : dblShare) * nGrowth / 100);

    const int nThickness = m_pSlider ? m_pSlider->GetThickness() : 0;
    int nEnd = axis.Near(rect) + nFirst;
    CRect rectSecond = axis.Cut(rect, nEnd + nThickness, axis.Far(rect));
    if (m_bKeepMinSizes) {
        const CSize sizeFirst = GetPartMinSize(m_pFirstPane, m_pFirstChild);
        const CSize sizeSecond = GetPartMinSize(m_pSecondPane, m_pSecondChild);
        nEnd = std::min(nEnd, axis.Far(rect) - axis.Length(sizeSecond) - nThickness);
        rectSecond = axis.Cut(rect, nEnd + nThickness, axis.Far(rect));
        if (nEnd - axis.Near(rect) < axis.Length(sizeFirst)) {
            nEnd = axis.Near(rect) + axis.Length(sizeFirst);
            rectSecond = axis.Cut(rect, nEnd + nThickness, nEnd + nThickness + axis.Length(sizeSecond));
        }
        if (axis.bDown && rect.Width() < sizeFirst.cx)
            rect.right = rectSecond.right = rect.left + sizeFirst.cx;
    }
    // A very small rectangle has no room for the slider and both parts.
    nEnd = std::max(nEnd, axis.Near(rect));
    if (axis.Length(rectSecond) < 0)
        rectSecond = axis.Cut(rectSecond, axis.Near(rectSecond), axis.Near(rectSecond));

    m_sizesPlaced = {axis.Length(rect), nEnd - axis.Near(rect)};
    // Rounded, so that a part that goes and comes back again and again keeps its size.
    const int nPercent = int(std::lround(100.0 * m_sizesPlaced.nFirst / std::max(m_sizesPlaced.nLength, 1)));
    SetPartPercent(TRUE, nPercent);
    SetPartPercent(FALSE, 100 - nPercent);
    PlacePart(TRUE, axis.Cut(rect, axis.Near(rect), nEnd), hdwp);
    PlacePart(FALSE, rectSecond, hdwp);
    if (IsShown(m_pSlider))
        Place(m_pSlider, axis.Cut(rect, nEnd, nEnd + nThickness), hdwp);
}

// The length of the first part as the windows show it. When one of the parts fills the node, the other has just
// appeared and gets back the share that it had.
CZynBarContainer::Division CZynBarContainer::MeasureDivision(int nLength)
{
    const Axis axis{IsHorizontal()};
    const int nFirst = axis.Length(GetPartRect(TRUE)), nSecond = axis.Length(GetPartRect(FALSE));
    if (nFirst > 0 && nSecond > 0 && nLength >= nFirst + nSecond)
        return {nFirst, -1};
    if (nFirst == nLength) {
        const int nPercent = GetPartPercent(FALSE);
        return {nLength - nLength * nPercent / 100, 100 - nPercent};
    }
    if (nSecond == nLength) {
        const int nPercent = GetPartPercent(TRUE);
        return {nLength * nPercent / 100, nPercent};
    }
    return {nFirst, axis.bDown ? 50 : -1};
}

void CZynBarContainer::RecalcPercents()
{
    if (m_pFirstChild)
        m_pFirstChild->RecalcPercents();
    if (m_pSecondChild)
        m_pSecondChild->RecalcPercents();
    const BOOL bCheckVisibility = !IsAutoHideMode();
    const BOOL bFirstEmpty = IsFirstEmpty(bCheckVisibility), bSecondEmpty = IsSecondEmpty(bCheckVisibility);
    if (bFirstEmpty || bSecondEmpty) {
        if (!bFirstEmpty || !bSecondEmpty)
            SetPartPercent(bSecondEmpty, 100);
        return;
    }
    const Axis axis{IsHorizontal()};
    CRect rect;
    GetContentRect(rect);
    const int nLength = axis.Length(rect);
    const Division division = MeasureDivision(nLength);
    const int nPercent = division.nPercent >= 0 ? division.nPercent
                         : nLength > 0 && division.nFirst < nLength
                             ? int(std::lround(100.0 * division.nFirst / nLength))
                             : 50;
    SetPartPercent(TRUE, nPercent);
    SetPartPercent(FALSE, 100 - nPercent);
}

CRect CZynBarContainer::ToDockSite(CRect rect) const
{
    if (CWnd* pDockSite = m_pManager ? m_pManager->GetDockSite() : nullptr; pDockSite && pDockSite->GetSafeHwnd())
        pDockSite->ScreenToClient(rect);
    return rect;
}

void CZynBarContainer::ResizePart(int nDelta, BOOL bFirst, HDWP& hdwp)
{
    if (!m_pSlider)
        return;
    const Axis axis{IsHorizontal()};
    CRect rect = ToDockSite(GetPartRect(bFirst));
    CSize sizeMin;
    bFirst ? GetFirstMinSize(sizeMin) : GetSecondMinSize(sizeMin);
    const int nMin = axis.Length(sizeMin);
    if (bFirst)
        rect = axis.Cut(rect, axis.Near(rect), std::max(axis.Far(rect) + nDelta, axis.Near(rect) + nMin));
    else
        rect = axis.Cut(rect, std::min(axis.Near(rect) + nDelta, axis.Far(rect) - nMin), axis.Far(rect));
    PlacePart(bFirst, rect, hdwp);
}

void CZynBarContainer::ResizeByDelta(int nDelta, HDWP& hdwp)
{
    ResizePart(nDelta, TRUE, hdwp);
    ResizePart(nDelta, FALSE, hdwp);
}

void CZynBarContainer::MoveTo(int x, int y, HDWP& hdwp)
{
    constexpr UINT Flags = SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE;
    const CRect rectFirst = GetPartRect(TRUE);
    if (m_pFirstPane)
        hdwp = m_pFirstPane->SetWindowPos(nullptr, x, y, 0, 0, Flags, hdwp);
    if (m_pFirstChild)
        m_pFirstChild->MoveTo(x, y, hdwp);
    if (m_pSlider) {
        int& nAlong = m_pSlider->IsHorizontal() ? y : x;
        nAlong += m_pSlider->IsHorizontal() ? rectFirst.Height() : rectFirst.Width();
        hdwp = m_pSlider->SetWindowPos(nullptr, x, y, 0, 0, Flags, hdwp);
        nAlong += IsShown(m_pSlider) ? m_pSlider->GetThickness() : 0;
    }
    if (m_pSecondPane)
        hdwp = m_pSecondPane->SetWindowPos(nullptr, x, y, 0, 0, Flags, hdwp);
    if (m_pSecondChild)
        m_pSecondChild->MoveTo(x, y, hdwp);
}

int CZynBarContainer::ClampStretch(int nDelta, BOOL bAlongX, BOOL bAtEnd)
{
    const Axis axis{!bAlongX};
    CRect rect;
    GetContentRect(rect);
    CSize sizeMin;
    GetMinSize(sizeMin);
    const int nGrowth = bAtEnd ? nDelta : -nDelta;
    const int nMost = std::max(axis.Length(rect) - axis.Length(sizeMin), 0);
    return -nGrowth <= nMost ? nDelta : nDelta > 0 ? nMost : -nMost;
}

int CZynBarContainer::CalcStretchDelta(int nDelta, CZynDockingControlBar* pPane, CZynBarContainer* pChild, BOOL bAlongX,
                                       BOOL bAtEnd)
{
    if (pChild)
        return pChild->ClampStretch(nDelta, bAlongX, bAtEnd);
    if (!pPane)
        return nDelta;
    const Axis axis{!bAlongX};
    CRect rect;
    pPane->GetWindowRect(rect);
    rect = bAtEnd ? axis.Cut(rect, axis.Near(rect), axis.Far(rect) + nDelta)
                  : axis.Cut(rect, axis.Near(rect) + nDelta, axis.Far(rect));
    const int nChange = axis.Length(pPane->CalcSizeChange(rect));
    return bAtEnd ? nChange : -nChange;
}

int CZynBarContainer::StretchOne(int nDelta, CZynDockingControlBar* pPane, CZynBarContainer* pChild, BOOL bAlongX,
                                 BOOL bAtEnd, HDWP& hdwp)
{
    if (pChild)
        return pChild->StretchBy(nDelta, bAlongX, bAtEnd, TRUE, hdwp);
    if (!pPane)
        return 0;
    const Axis axis{!bAlongX};
    CRect rect;
    pPane->GetWindowRect(rect);
    rect = bAtEnd ? axis.Cut(rect, axis.Near(rect), axis.Far(rect) + nDelta)
                  : axis.Cut(rect, axis.Near(rect) + nDelta, axis.Far(rect));
    Place(pPane, ToDockSite(rect), hdwp);
    return nDelta;
}

int CZynBarContainer::Stretch(int nDelta, BOOL bAlongX, BOOL bAtEnd, BOOL bMoveSlider, HDWP& hdwp)
{
    return StretchBy(SystemInfo().m_bRTL && bAlongX ? -nDelta : nDelta, bAlongX, bAtEnd, bMoveSlider, hdwp);
}

int CZynBarContainer::StretchBy(int nDelta, BOOL bAlongX, BOOL bAtEnd, BOOL bMoveSlider, HDWP& hdwp)
{
    nDelta = ClampStretch(nDelta, bAlongX, bAtEnd);
    if (!nDelta)
        return 0;
    if (m_pSlider && m_pSlider->IsHorizontal() == !bAlongX) {
        // The part at that end takes it; what it can't give comes from the other one, and the slider moves along.
        CZynDockingControlBar* pPane = bAtEnd ? m_pSecondPane : m_pFirstPane;
        CZynBarContainer* pChild = bAtEnd ? m_pSecondChild : m_pFirstChild;
        const int nTaken = CalcStretchDelta(nDelta, pPane, pChild, bAlongX, bAtEnd);
        const int nRest = nDelta - nTaken;
        StretchOne(nTaken, pPane, pChild, bAlongX, bAtEnd, hdwp);
        if (nRest && bMoveSlider) {
            StretchOne(nRest, bAtEnd ? m_pFirstPane : m_pSecondPane, bAtEnd ? m_pFirstChild : m_pSecondChild, bAlongX,
                       bAtEnd, hdwp);
            CRect rect;
            m_pSlider->GetWindowRect(rect);
            rect.OffsetRect(bAlongX ? nRest : 0, bAlongX ? 0 : nRest);
            Place(m_pSlider, ToDockSite(rect), hdwp);
        }
        return nDelta;
    }
    StretchOne(nDelta, m_pFirstPane, m_pFirstChild, bAlongX, bAtEnd, hdwp);
    StretchOne(nDelta, m_pSecondPane, m_pSecondChild, bAlongX, bAtEnd, hdwp);
    if (bMoveSlider && IsShown(m_pSlider)) {
        const Axis axis{!bAlongX};
        CRect rect;
        m_pSlider->GetWindowRect(rect);
        rect = bAtEnd ? axis.Cut(rect, axis.Near(rect), axis.Far(rect) + nDelta)
                      : axis.Cut(rect, axis.Near(rect) + nDelta, axis.Far(rect));
        Place(m_pSlider, ToDockSite(rect), hdwp);
    }
    return nDelta;
}

void CZynBarContainer::UpdateSliderVisibility()
{
    if (m_pFirstChild)
        m_pFirstChild->UpdateSliderVisibility();
    if (m_pSecondChild)
        m_pSecondChild->UpdateSliderVisibility();
    if (m_pSlider && m_pSlider->GetSafeHwnd())
        m_pSlider->ShowWindow(!IsFirstEmpty(TRUE) && !IsSecondEmpty(TRUE) ? SW_SHOW : SW_HIDE);
}

void CZynBarContainer::FitRemainingPane(CZynDockingControlBar* pSkip, BOOL bDone)
{
    if (bDone)
        return;
    CRect rect;
    GetContentRect(rect, TRUE);
    rect = ToDockSite(rect);
    HDWP hdwp = nullptr;
    for (CZynDockingControlBar* pPane : {m_pFirstPane, m_pSecondPane})
        if (pPane && pPane != pSkip) {
            Place(pPane, rect, hdwp);
            return;
        }
    if (CZynBarContainer* pChild = m_pFirstChild ? m_pFirstChild : m_pSecondChild)
        pChild->Resize(rect, hdwp);
}

// --- Panes leave and return

void CZynBarContainer::RemovePaneFromTree(CZynDockingControlBar* pPane)
{
    if (CZynBarContainer* pNode = FindNode(pPane, FindFirstPane))
        pNode->RemovePane(pPane, FALSE);
    else if ((pNode = FindNode(pPane, FindSecondPane)))
        pNode->RemovePane(pPane, TRUE);
}

CZynBarContainer* CZynBarContainer::GetNonEmptyAncestor() const
{
    CZynBarContainer* pNode = m_pParent;
    while (pNode && pNode->IsEmpty())
        pNode = pNode->m_pParent;
    return pNode;
}

void CZynBarContainer::RemovePane(CZynDockingControlBar* pPane, BOOL bSecond)
{
    CZynDockingControlBar*& pPart = bSecond ? m_pSecondPane : m_pFirstPane;
    if (!pPane || pPart != pPane)
        return;
    // What stays takes the whole room: the other part, or all that the next node above still holds.
    CZynBarContainer* pRest = this;
    CRect rect;
    GetContentRect(rect);
    pPart = nullptr;
    if (IsEmpty()) {
        pPart = pPane;
        pRest = m_pParent;
        while (pRest && (pRest->IsFirstEmpty(FALSE) || pRest->IsSecondEmpty(FALSE)))
            pRest = pRest->m_pParent;
        if (pRest)
            pRest->GetContentRect(rect);
        pPart = nullptr;
    }
    if (pRest && !rect.IsRectEmpty()) {
        HDWP hdwp = BeginDeferWindowPos(10);
        pRest->Resize(ToDockSite(rect), hdwp);
        if (hdwp)
            EndDeferWindowPos(hdwp);
    }
}

void CZynBarContainer::StoreRecentContainer(CZynDockingControlBar* pPane)
{
    if (!pPane)
        return;
    const CZynSlider* pSlider = pPane->GetDefaultSlider();
    if (!pSlider || !pSlider->IsAutoHideMode() || pPane->GetParentMiniFrame())
        pPane->m_recentDockInfo.StoreDockInfo(this);
}

CZynDockingControlBar* CZynBarContainer::InsertRecentPane(CZynDockingControlBar* pPane)
{
    const BOOL bDocked = !m_pManager || !m_pManager->IsFloating();
    const CZynRecentDockSiteInfo& info = pPane->m_recentDockInfo.GetSide(bDocked);
    const BOOL bFirst = info.m_bLeftBar;
    if (CZynBarContainer* pChild = bFirst ? m_pFirstChild : m_pSecondChild)
        return pChild->InsertRecentPane(pPane);

    CRect rectNode, rectAncestor(0, 0, 0, 0);
    GetContentRect(rectNode);
    CZynBarContainer* pAncestor = IsEmpty() ? GetNonEmptyAncestor() : nullptr;
    if (pAncestor)
        pAncestor->GetContentRect(rectAncestor);
    CRect rect = !rectNode.IsRectEmpty()       ? ToDockSite(rectNode)
                 : !rectAncestor.IsRectEmpty() ? ToDockSite(rectAncestor)
                                               : info.m_rect;
    CSize sizeMin;
    pPane->GetMinSize(sizeMin);
    rect.right = std::max(rect.right, rect.left + sizeMin.cx);
    rect.bottom = std::max(rect.bottom, rect.top + sizeMin.cy);

    const Axis axis{IsHorizontal()};
    const int nThickness = m_pSlider ? m_pSlider->GetThickness() : 0;
    CRect rectPane = rect;
    if (!rectNode.IsRectEmpty() && m_pSlider) {
        const int nPercent = SoundPercent(info.m_nPercent), nLength = axis.Length(rect);
        if (bFirst)
            rectPane = axis.Cut(rect, axis.Near(rect), axis.Near(rect) + nPercent * nLength / 100);
        else
            rectPane = axis.Cut(rect, axis.Near(rect) + nLength * (100 - nPercent) / 100 + nThickness, axis.Far(rect));
    }

    CZynDockingControlBar*& pPart = bFirst ? m_pFirstPane : m_pSecondPane;
    if (pPart && pPart != pPane) {
        CZynDockingControlBar* pOld = pPart;
        CZynDockingControlBar* pTabbed = nullptr;
        pPane->AttachToTabWnd(pOld, ZYN_DOCK_RECENT, TRUE, &pTabbed);
        if (pTabbed && m_pManager)
            m_pManager->ReplacePane(pOld, pTabbed);
        return pTabbed;
    }

    HDWP hdwp = BeginDeferWindowPos(10);
    Place(pPane, rectPane, hdwp);
    pPart = pPane;
    if (m_pSlider && !rectNode.IsRectEmpty()) {
        const int nSlider = bFirst ? axis.Far(rectPane) : axis.Near(rectPane) - nThickness;
        const CRect rectOther =
            bFirst ? axis.Cut(rect, nSlider + nThickness, axis.Far(rect)) : axis.Cut(rect, axis.Near(rect), nSlider);
        PlacePart(!bFirst, rectOther, hdwp);
        Place(m_pSlider, axis.Cut(rect, nSlider, nSlider + nThickness), hdwp);
    }
    if (hdwp)
        EndDeferWindowPos(hdwp);
    if (m_pSlider && m_pSlider->GetSafeHwnd())
        m_pSlider->ShowWindow(IsFirstEmpty(FALSE) || IsSecondEmpty(FALSE) ? SW_HIDE : SW_SHOW);
    if (pAncestor) {
        // The node had no room of its own: the rest of the ancestor gives its share back.
        hdwp = nullptr;
        pAncestor->Resize(ToDockSite(rectAncestor), hdwp);
    }
    return pPane;
}

CZynBarContainer* CZynBarContainer::CloneVisible(CZynBarContainer* pNewParent)
{
    CZynBarContainer* pCopy = m_pManager ? m_pManager->CreateNode() : new CZynBarContainer;
    pCopy->m_pManager = m_pManager;
    pCopy->m_pParent = pNewParent;
    pCopy->m_nPercent = m_nPercent;
    if (IsShown(m_pFirstPane))
        pCopy->m_pFirstPane = std::exchange(m_pFirstPane, nullptr);
    if (IsShown(m_pSecondPane))
        pCopy->m_pSecondPane = std::exchange(m_pSecondPane, nullptr);
    if (m_pFirstChild)
        pCopy->m_pFirstChild = m_pFirstChild->CloneVisible(pCopy);
    if (m_pSecondChild)
        pCopy->m_pSecondChild = m_pSecondChild->CloneVisible(pCopy);
    if (IsShown(m_pSlider)) {
        m_dwSavedSliderStyle = m_pSlider->GetSliderStyle();
        m_bSavedHorizontal = m_pSlider->IsHorizontal();
        m_pSlider->GetWindowRect(m_rectSavedSlider);
        m_rectSavedSlider = ToDockSite(m_rectSavedSlider);
        pCopy->m_pSlider = std::exchange(m_pSlider, nullptr);
    } else
        pCopy->m_bSavedHorizontal = IsHorizontal();
    return pCopy;
}

void CZynBarContainer::TakeBack(CZynBarContainer* pClone)
{
    for (auto member : {&CZynBarContainer::m_pFirstPane, &CZynBarContainer::m_pSecondPane})
        if (pClone->*member)
            this->*member = std::exchange(pClone->*member, nullptr);
    if (pClone->m_pSlider)
        m_pSlider = std::exchange(pClone->m_pSlider, nullptr);
    for (auto member : {&CZynBarContainer::m_pFirstChild, &CZynBarContainer::m_pSecondChild})
        if (pClone->*member)
            (this->*member)->TakeBack(std::exchange(pClone->*member, nullptr));
    delete pClone;
}

// --- Tree

BOOL CZynBarContainer::AttachNode(CZynBarContainer* pNew, BOOL bFirstIsExisting)
{
    CZynDockingControlBar* pExisting = bFirstIsExisting ? pNew->m_pFirstPane : pNew->m_pSecondPane;
    BOOL bFirst = TRUE;
    CZynBarContainer* pNode = FindNode(pExisting, FindFirstPane);
    if (!pNode) {
        pNode = FindNode(pExisting, FindSecondPane);
        bFirst = FALSE;
    }
    if (!pNode)
        return FALSE;
    pNew->m_nPercent = pExisting->m_nDockPercent;
    pNode->SetPane(nullptr, bFirst);
    pNode->SetChild(pNew, bFirst);
    return TRUE;
}

CZynBarContainer* CZynBarContainer::FindNode(const CObject* pKey, FindKind kind)
{
    if (!pKey)
        return nullptr;
    const CObject* keys[] = {m_pFirstPane, m_pSecondPane, m_pSlider, this};
    if (keys[kind] == pKey)
        return this;
    for (CZynBarContainer* pChild : {m_pFirstChild, m_pSecondChild})
        if (CZynBarContainer* pFound = pChild ? pChild->FindNode(pKey, kind) : nullptr)
            return pFound;
    return nullptr;
}

void CZynBarContainer::SetPane(CZynDockingControlBar* pPane, BOOL bFirst)
{
    (bFirst ? m_pFirstPane : m_pSecondPane) = pPane;
}

void CZynBarContainer::SetChild(CZynBarContainer* pNode, BOOL bFirst)
{
    (bFirst ? m_pFirstChild : m_pSecondChild) = pNode;
    if (pNode)
        pNode->m_pParent = this;
}

void CZynBarContainer::SetManager(CZynBarContainerManager* pManager, BOOL bRecursive)
{
    m_pManager = pManager;
    for (CZynBarContainer* pChild : {m_pFirstChild, m_pSecondChild})
        if (pChild && bRecursive)
            pChild->SetManager(pManager, TRUE);
}

int CZynBarContainer::CountNodes() const
{
    return 1 + (m_pFirstChild ? m_pFirstChild->CountNodes() : 0) + (m_pSecondChild ? m_pSecondChild->CountNodes() : 0);
}

int CZynBarContainer::GetTotalRefCount() const
{
    return m_nRefCount + (m_pFirstChild ? m_pFirstChild->GetTotalRefCount() : 0) +
           (m_pSecondChild ? m_pSecondChild->GetTotalRefCount() : 0);
}

int CZynBarContainer::Release()
{
    if (--m_nRefCount > 0)
        return m_nRefCount;
    if (!m_bReleased)
        ReleaseIfRedundant();
    return 0;
}

void CZynBarContainer::ReleaseIfRedundant()
{
    const int nFilled = !!m_pFirstPane + !!m_pSecondPane + !!m_pFirstChild + !!m_pSecondChild;
    if (nFilled > 1 || m_nRefCount > 0)
        return;
    if ((m_pSlider && m_pSlider->IsDefaultSlider()) || !m_pParent || !m_pParent->m_pParent) {
        if (m_pManager)
            m_pManager->NotifyDefaultSlider();
        return;
    }
    const BOOL bFirst = m_pParent->m_pFirstChild == this;
    CZynDockingControlBar* pPane = m_pFirstPane ? m_pFirstPane : m_pSecondPane;
    CZynBarContainer* pChild = m_pFirstChild ? m_pFirstChild : m_pSecondChild;
    m_pParent->SetChild(pChild, bFirst);
    if (pPane) {
        m_pParent->SetPane(pPane, bFirst);
        pPane->m_nDockPercent = m_nPercent;
    } else if (pChild)
        pChild->m_nPercent = m_nPercent;
    Retire();
}

void CZynBarContainer::ReleaseRedundantNodes()
{
    // Children may leave while they are asked.
    if (CZynBarContainer* pChild = m_pFirstChild)
        pChild->ReleaseRedundantNodes();
    if (CZynBarContainer* pChild = m_pSecondChild)
        pChild->ReleaseRedundantNodes();
    if (m_pParent && m_pParent->m_pParent)
        ReleaseIfRedundant();
}

const CList<UINT, UINT>* CZynBarContainer::GetTabIdList(const CZynDockingControlBar* pPane) const
{
    if (!pPane)
        return nullptr;
    return pPane == m_pFirstPane ? &m_firstTabIds : pPane == m_pSecondPane ? &m_secondTabIds : nullptr;
}

BOOL CZynBarContainer::BindPaneById(int nID, CZynDockingControlBar* pPane)
{
    if (m_nFirstId == nID || m_nSecondId == nID) {
        SetPane(pPane, m_nFirstId == nID);
        return TRUE;
    }
    return (m_pFirstChild && m_pFirstChild->BindPaneById(nID, pPane)) ||
           (m_pSecondChild && m_pSecondChild->BindPaneById(nID, pPane));
}

CZynDockingControlBar* CZynBarContainer::FindPaneByTabId(UINT nID)
{
    if (m_firstTabIds.Find(nID))
        return m_pFirstPane;
    if (m_secondTabIds.Find(nID))
        return m_pSecondPane;
    for (CZynBarContainer* pChild : {m_pFirstChild, m_pSecondChild})
        if (CZynDockingControlBar* pPane = pChild ? pChild->FindPaneByTabId(nID) : nullptr)
            return pPane;
    return nullptr;
}

void CZynBarContainer::DropInvalidPanes()
{
    for (CZynDockingControlBar** ppPane : {&m_pFirstPane, &m_pSecondPane})
        if (*ppPane && m_pManager && !m_pManager->IsPaneValid(*ppPane))
            *ppPane = nullptr;
    for (CZynBarContainer* pChild : {m_pFirstChild, m_pSecondChild})
        if (pChild)
            pChild->DropInvalidPanes();
}

// --- The stored layout

namespace
{

constexpr int TabbedPaneFollows = -1;

int ReadInt(CArchive& ar)
{
    int nValue = 0;
    ar >> nValue;
    return nValue;
}

} // namespace

void CZynBarContainer::StorePane(CArchive& ar, CZynDockingControlBar* pPane)
{
    const int nID = pPane && pPane->GetSafeHwnd() ? pPane->GetDlgCtrlID() : 0;
    auto* pTabbed = nID == TabbedPaneFollows ? DYNAMIC_DOWNCAST(CZynBaseTabbedBar, pPane) : nullptr;
    if (!pTabbed || pTabbed->GetTabsNum() <= 0) {
        ar << (pTabbed ? 0 : nID);
        return;
    }
    ar << TabbedPaneFollows;
    pTabbed->SaveTabInfo(ar);
    ar.WriteObject(pTabbed);
    ar << int(pTabbed->GetStyle());
    pTabbed->SerializeTabWnd(ar);
}

int CZynBarContainer::LoadPane(CArchive& ar, BOOL bFirst)
{
    const int nID = ReadInt(ar);
    if (nID != TabbedPaneFollows)
        return nID;
    CList<UINT, UINT>& ids = bFirst ? m_firstTabIds : m_secondTabIds;
    CZynBaseTabbedBar::LoadTabInfo(ar, ids);
    std::unique_ptr<CObject> pObject(ar.ReadObject(RUNTIME_CLASS(CZynBaseTabbedBar)));
    auto* pTabbed = static_cast<CZynBaseTabbedBar*>(pObject.get());
    CWnd* pDockSite = m_pManager ? m_pManager->GetDockSite() : nullptr;
    const DWORD dwStyle = DWORD(ReadInt(ar));
    if (!pTabbed || !pDockSite)
        AfxThrowArchiveException(CArchiveException::badClass);
    if (!pTabbed->Create(u"", pDockSite, pTabbed->m_recentDockInfo.GetRecentRect(TRUE), TRUE, UINT(TabbedPaneFollows),
                         dwStyle, pTabbed->GetControlBarStyle(), ZYN_BAR_ALL)) {
        ids.RemoveAll();
        return nID;
    }
    pObject.release();
    m_pManager->OnTabbedPaneLoaded(pTabbed);
    SetPane(pTabbed, bFirst);
    pTabbed->SerializeTabWnd(ar);
    return nID;
}

void CZynBarContainer::Serialize(CArchive& ar)
{
    if (ar.IsStoring()) {
        StorePane(ar, m_pFirstPane);
        StorePane(ar, m_pSecondPane);
        ar << (m_pSlider ? m_pSlider->GetDlgCtrlID() : 0);
        if (m_pSlider)
            m_pSlider->Serialize(ar);
        for (CZynBarContainer* pChild : {m_pFirstChild, m_pSecondChild}) {
            ar << (pChild ? 1 : 0);
            if (pChild)
                pChild->Serialize(ar);
        }
        return;
    }
    m_nFirstId = LoadPane(ar, TRUE);
    m_nSecondId = LoadPane(ar, FALSE);
    m_nSliderId = ReadInt(ar);
    if (m_nSliderId && m_pManager)
        m_pSlider = m_pManager->LoadSlider(ar);
    for (BOOL bFirst : {TRUE, FALSE})
        if (ReadInt(ar)) {
            CZynBarContainer* pChild = m_pManager ? m_pManager->CreateNode() : new CZynBarContainer;
            pChild->m_pManager = m_pManager;
            SetChild(pChild, bFirst);
            pChild->Serialize(ar);
        }
}
