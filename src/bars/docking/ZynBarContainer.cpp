/*
 * Lays out docked panes as a binary tree: a node has two parts, a part holds a pane or a child
 * node, and a slider divides them. Resize hands a rectangle down the tree, while the measuring
 * methods read the windows back in screen coordinates, so panes moved in a deferred batch still
 * report their old places until it ends. RemovePane and InsertRecentPane let panes leave and
 * return by the percentages kept on panes and nodes. A node owns its child nodes but not its
 * panes, and one that is still referenced is retired to a shared list instead of deleted.
 */
#include "bars/docking/ZynBarContainer.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynSlider.h"
#include "bars/docking/DockingTools.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "core/ZynStoredData.h"
#include "core/ZynSystemInfo.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynBarContainer, CObject)

namespace
{

// The direction in which a slider divides: down for a horizontal slider, to the right for a vertical one.
struct Axis {
    BOOL isDown;

    int Near(const CRect& rect) const { return isDown ? rect.top : rect.left; }
    int Far(const CRect& rect) const { return isDown ? rect.bottom : rect.right; }
    int Length(const CRect& rect) const { return Far(rect) - Near(rect); }
    int Length(CSize size) const { return isDown ? size.cy : size.cx; }
    // Replaces the extent along the axis and keeps the other one. With isDown, cutting (0, 0, 200,
    // 100) to 30 and 60 gives (0, 30, 200, 60).
    CRect Cut(CRect rect, int near, int far) const
    {
        (isDown ? rect.top : rect.left) = near;
        (isDown ? rect.bottom : rect.right) = far;
        return rect;
    }
};

void Place(CZynBaseControlBar* bar, const CRect& rect, HDWP& hdwp)
{
    // The handle must be taken from each call, since deferring a move can return a different one.
    // A pane without a window is skipped and leaves the batch as it was.
    if (bar->GetSafeHwnd())
        hdwp = bar->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                                 SWP_NOZORDER | SWP_NOACTIVATE, hdwp);
}

// A share of nothing or of everything says nothing about where a hidden part belongs.
int SoundPercent(int percent)
{
    return percent <= 0 || percent >= 100 ? 50 : percent;
}

// Takes the maximum of each dimension on its own, so the result may equal neither size: 100x50 and
// 80x60 give 100x60.
CSize LargerOf(CSize a, CSize b)
{
    return CSize(std::max(a.cx, b.cx), std::max(a.cy, b.cy));
}

// Nodes out of their trees that panes may still point to.
std::vector<std::unique_ptr<CZynBarContainer>>& ReleasedNodes()
{
    // The list holds retired nodes until the program ends, so a pointer kept elsewhere stays valid
    // however late its Release comes.
    static std::vector<std::unique_ptr<CZynBarContainer>> nodes;
    return nodes;
}

} // namespace

CZynBarContainer::CZynBarContainer(CZynBarContainerManager* manager, CZynDockingControlBar* first,
                                   CZynDockingControlBar* second, CZynSlider* slider)
    : m_pFirstPane(first), m_pSecondPane(second), m_pSlider(slider), m_pManager(manager), m_rectSavedSlider(0, 0, 0, 0)
{
}

// DeleteTree decides for each child whether it can be deleted or has to be retired because it is
// still referenced. Panes are left alone, as the tree only points to them.
CZynBarContainer::~CZynBarContainer()
{
    DeleteTree(m_pFirstChild);
    DeleteTree(m_pSecondChild);
    DestroySlider();
}

void CZynBarContainer::DestroySlider()
{
    // The member is cleared before the window goes, so nothing that runs during DestroyWindow
    // finds the slider through this node. A default slider is only let go, not destroyed.
    CZynSlider* slider = std::exchange(m_pSlider, nullptr);
    if (slider && !slider->IsDefaultSlider() && slider->GetSafeHwnd())
        slider->DestroyWindow();
}

void CZynBarContainer::DeleteTree(CZynBarContainer* root)
{
    if (!root)
        return;
    // Without references the destructor takes the subtrees along. A referenced node is emptied
    // here instead, and its children are judged one by one by their own counts.
    if (root->m_nRefCount <= 0) {
        delete root;
        return;
    }
    // The child pointers are cleared before the recursion, so that the node never points to a
    // deleted child.
    DeleteTree(std::exchange(root->m_pFirstChild, nullptr));
    DeleteTree(std::exchange(root->m_pSecondChild, nullptr));
    root->Retire();
}

// Turns the node into an empty shell owned by ReleasedNodes. All links are cleared, so its
// destructor finds nothing more to delete. The caller must already have taken it out of its parent
// and must not delete it afterwards.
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

// Without a slider the saved direction answers. This is the case after CloneVisible has moved the
// slider to the copy, and measures must still run along the same axis.
BOOL CZynBarContainer::IsHorizontal() const
{
    return m_pSlider ? m_pSlider->IsHorizontal() : m_bSavedHorizontal;
}

// Gives the window rectangle in screen coordinates, or an empty one for a pane without a window or
// one excluded from the layout outside auto-hide mode. A collapsed width or height is replaced by
// the pane's minimum, so the pane still counts in unions and divisions.
CRect CZynBarContainer::GetPaneRect(CZynDockingControlBar* pane, BOOL first) const
{
    CRect rect(0, 0, 0, 0);
    if (!pane || !pane->GetSafeHwnd() || (pane->m_bExcludedFromLayout && !IsAutoHideMode()))
        return rect;
    pane->GetWindowRect(rect);
    CSize minSize;
    pane->GetMinSize(minSize);
    if (!rect.Width())
        rect.right += minSize.cx;
    if (!rect.Height())
        rect.bottom += minSize.cy;
    // The frame shows the caption of a pane that floats alone. Beside others it needs room for its own.
    if (m_bCaptionSpace && pane->IsFloating()) {
        CZynVisualManager* vm = CZynVisualManager::GetInstance();
        const int caption = vm->GetBarCaptionExtraHeight() + vm->GetBarCaptionPadding().cy + pane->GetGripperHeight();
        first ? rect.bottom += caption : rect.top -= caption;
    }
    return rect;
}

// Unites the rectangles of both parts in screen coordinates. UnionRect ignores empty rectangles,
// so parts that are not there don't pull the result towards the origin. With ignoreVisibility, or
// in auto-hide mode, hidden panes count too.
void CZynBarContainer::GetContentRect(CRect& rect, BOOL ignoreVisibility)
{
    rect.SetRectEmpty();
    const BOOL all = ignoreVisibility || IsAutoHideMode();
    for (BOOL first : {TRUE, FALSE}) {
        CZynDockingControlBar* pane = first ? m_pFirstPane : m_pSecondPane;
        if (pane && (all || IsShown(pane)))
            rect.UnionRect(rect, GetPaneRect(pane, first));
        CZynBarContainer* child = first ? m_pFirstChild : m_pSecondChild;
        if (child && (all || child->HasVisiblePanes())) {
            CRect childRect;
            child->GetContentRect(childRect, ignoreVisibility);
            rect.UnionRect(rect, childRect);
        }
    }
}

// With a shown slider, the minimum sizes add up along its axis and the larger one counts across
// it. Parts of 100x50 and 80x60 under a horizontal slider 4 thick need 100x114.
void CZynBarContainer::GetMinSize(CSize& size)
{
    const BOOL all = IsAutoHideMode();
    CSize sizes[4] = {CSize(0, 0), CSize(0, 0), CSize(0, 0), CSize(0, 0)};
    if (m_pFirstPane && (all || IsShown(m_pFirstPane)))
        m_pFirstPane->GetMinSize(sizes[0]);
    if (m_pSecondPane && (all || IsShown(m_pSecondPane)))
        m_pSecondPane->GetMinSize(sizes[1]);
    if (m_pFirstChild)
        m_pFirstChild->GetMinSize(sizes[2]);
    if (m_pSecondChild)
        m_pSecondChild->GetMinSize(sizes[3]);

    if (m_pSlider && (all || IsShown(m_pSlider))) {
        const BOOL down = m_pSlider->IsHorizontal();
        size = CSize(0, 0);
        for (CSize part : sizes)
            size = down ? CSize(std::max(size.cx, part.cx), size.cy + part.cy)
                        : CSize(size.cx + part.cx, std::max(size.cy, part.cy));
        (down ? size.cy : size.cx) += m_pSlider->GetThickness();
        return;
    }
    // Without a shown slider there is nothing to add up: the panes give the larger size, and a
    // child with visible panes replaces it with its own.
    size = LargerOf(sizes[0], sizes[1]);
    if (m_pFirstChild && m_pFirstChild->HasVisiblePanes())
        size = sizes[2];
    if (m_pSecondChild && m_pSecondChild->HasVisiblePanes())
        size = sizes[3];
}

// Unlike GetMinSize, this counts the pane even while it is hidden. A child still reports what its
// own GetMinSize finds.
CSize CZynBarContainer::GetPartMinSize(CZynDockingControlBar* pane, CZynBarContainer* child)
{
    CSize paneSize(0, 0), childSize(0, 0);
    if (pane)
        pane->GetMinSize(paneSize);
    if (child)
        child->GetMinSize(childSize);
    return LargerOf(paneSize, childSize);
}

void CZynBarContainer::GetFirstMinSize(CSize& size)
{
    size = GetPartMinSize(m_pFirstPane, m_pFirstChild);
}

void CZynBarContainer::GetSecondMinSize(CSize& size)
{
    size = GetPartMinSize(m_pSecondPane, m_pSecondChild);
}

// The largest limit in the subtree wins. The result is -1 when there is no pane at all.
int CZynBarContainer::GetLengthLimit()
{
    int limit = -1;
    for (CZynDockingControlBar* pane : {m_pFirstPane, m_pSecondPane})
        if (pane)
            limit = std::max(limit, pane->GetLengthLimit());
    for (CZynBarContainer* child : {m_pFirstChild, m_pSecondChild})
        if (child)
            limit = std::max(limit, child->GetLengthLimit());
    return limit;
}

// Hidden panes count as content here. A node is empty only when no pane is left anywhere below it.
BOOL CZynBarContainer::IsEmpty() const
{
    return IsFirstEmpty(FALSE) && IsSecondEmpty(FALSE);
}

static BOOL IsPartEmpty(const CZynDockingControlBar* pane, const CZynBarContainer* child, BOOL checkVisibility)
{
    if (pane && (!checkVisibility || IsShown(pane)))
        return FALSE;
    // A child node may exist without holding a pane, so its presence alone doesn't fill the part.
    return !child || child->IsEmpty() || (checkVisibility && !child->HasVisiblePanes());
}

BOOL CZynBarContainer::IsFirstEmpty(BOOL checkVisibility) const
{
    return IsPartEmpty(m_pFirstPane, m_pFirstChild, checkVisibility);
}

BOOL CZynBarContainer::IsSecondEmpty(BOOL checkVisibility) const
{
    return IsPartEmpty(m_pSecondPane, m_pSecondChild, checkVisibility);
}

BOOL CZynBarContainer::HasVisiblePanes() const
{
    return IsShown(m_pFirstPane) || IsShown(m_pSecondPane) || (m_pFirstChild && m_pFirstChild->HasVisiblePanes()) ||
           (m_pSecondChild && m_pSecondChild->HasVisiblePanes());
}

CRect CZynBarContainer::GetPartRect(BOOL first)
{
    CZynDockingControlBar* pane = first ? m_pFirstPane : m_pSecondPane;
    CZynBarContainer* child = first ? m_pFirstChild : m_pSecondChild;
    const BOOL all = IsAutoHideMode();
    CRect rect(0, 0, 0, 0);
    if (pane && (all || IsShown(pane)))
        rect = GetPaneRect(pane, first);
    if (child && (all || child->HasVisiblePanes()))
        child->GetContentRect(rect);
    return rect;
}

// Reads the share from the pane or else from the child. A stored 0 or 100 comes back as 50,
// because RecalcPercents writes 100 for a part that was alone.
int CZynBarContainer::GetPartPercent(BOOL first) const
{
    const CZynDockingControlBar* pane = first ? m_pFirstPane : m_pSecondPane;
    const CZynBarContainer* child = first ? m_pFirstChild : m_pSecondChild;
    return SoundPercent(pane ? pane->m_nDockPercent : child ? child->m_nPercent : 50);
}

void CZynBarContainer::SetPartPercent(BOOL first, int percent)
{
    if (CZynDockingControlBar* pane = first ? m_pFirstPane : m_pSecondPane)
        pane->m_nDockPercent = percent;
    if (CZynBarContainer* child = first ? m_pFirstChild : m_pSecondChild)
        child->m_nPercent = percent;
}

// --- Layout

void CZynBarContainer::PlacePart(BOOL first, const CRect& rect, HDWP& hdwp)
{
    if (CZynDockingControlBar* pane = first ? m_pFirstPane : m_pSecondPane)
        Place(pane, rect, hdwp);
    // The recursion shares the caller's batch, so the whole subtree moves in one step.
    if (CZynBarContainer* child = first ? m_pFirstChild : m_pSecondChild)
        child->Resize(rect, hdwp);
}

// Hidden panes stay within their node, or they would stretch it when they appear again.
void CZynBarContainer::MoveHiddenPart(BOOL first, const CRect& rect, HDWP& hdwp)
{
    if (CZynBarContainer* child = first ? m_pFirstChild : m_pSecondChild) {
        child->MoveHiddenPart(TRUE, rect, hdwp);
        child->MoveHiddenPart(FALSE, rect, hdwp);
    }
    CZynDockingControlBar* pane = first ? m_pFirstPane : m_pSecondPane;
    if (!pane || !pane->GetSafeHwnd())
        return;
    CRect oldRect;
    pane->GetWindowRect(oldRect);
    oldRect = ToDockSite(oldRect);
    const Axis axis{IsHorizontal()};
    // Limiting the length to that of the node keeps the clamp's bounds in order. In a node from 0
    // to 300, a hidden pane from 250 to 450 moves to 100 to 300.
    const int length = std::min(axis.Length(oldRect), axis.Length(rect));
    const int near = std::clamp(axis.Near(oldRect), axis.Near(rect), axis.Far(rect) - length);
    if (const CRect newRect = axis.Cut(rect, near, near + length); newRect != oldRect)
        Place(pane, newRect, hdwp);
}

// Lays out the subtree in a rectangle in the dock site's client coordinates. With one filled part,
// that part gets everything. With two, the new division is worked out from the last sizes the user
// chose, then corrected for minimum sizes, recorded and passed on to the parts.
void CZynBarContainer::Resize(CRect rect, HDWP& hdwp)
{
    const BOOL checkVisibility = !IsAutoHideMode();
    const BOOL firstEmpty = IsFirstEmpty(checkVisibility), secondEmpty = IsSecondEmpty(checkVisibility);
    if (firstEmpty && secondEmpty)
        return;
    if (firstEmpty || secondEmpty) {
        // The rectangle may grow beyond what was passed in, as the minimum size comes before the
        // room available.
        if (m_bKeepMinSizes) {
            const CSize minSize = secondEmpty ? GetPartMinSize(m_pFirstPane, m_pFirstChild)
                                              : GetPartMinSize(m_pSecondPane, m_pSecondChild);
            rect.right = std::max(rect.right, rect.left + minSize.cx);
            rect.bottom = std::max(rect.bottom, rect.top + minSize.cy);
        }
        // The flags double as the part to address: an empty second part means that the first one
        // is placed, and an empty first part means that the first one is hidden.
        PlacePart(secondEmpty, rect, hdwp);
        MoveHiddenPart(firstEmpty, rect, hdwp);
        return;
    }

    const Axis axis{IsHorizontal()};
    CRect contentRect;
    GetContentRect(contentRect);
    // Read from the windows before anything moves. Only lengths are taken, so the screen
    // coordinates do no harm.
    const Sizes now{axis.Length(contentRect), MeasureDivision(axis.Length(contentRect)).nFirst};
    const int thickness = m_pSlider ? m_pSlider->GetThickness() : 0;
    // All sizes follow from those that the user last saw fit, not from the steps in between: a slow hand at the frame's
    // edge and a fast one come to the same, and back to where they began. Where there was no room for the second part,
    // the windows can't say what they got.
    const BOOL hadRoom = m_sizesPlaced.nLength < 0 || m_sizesPlaced.nFirst + thickness < m_sizesPlaced.nLength;
    // Windows that differ from what was last placed were moved by something other than this
    // method, such as a dragged slider, and their sizes become the new starting point. If they
    // match, the older choice stays, so that rounding doesn't add up over many steps.
    if (now != m_sizesPlaced && hadRoom)
        m_sizesChosen = now;
    const auto [nLength, nChosenFirst] = m_sizesChosen;
    double share = nLength > 0 ? 100.0 * nChosenFirst / nLength : 50;
    if (share <= 0 || share >= 100)
        share = 50;
    // With 100 of 400 chosen for the first part, its share is 25. Growing to 600 gives it 75% of
    // the additional 200, so 250; shrinking to 200 takes 25% of the missing 200, leaving 50.
    const int growth = axis.Length(rect) - nLength;
    // The smaller part gains more than its share, and the parts lose by their shares.
    const int first = nChosenFirst + int((growth > 0 ? 100 - share : share) * growth / 100);

    int end = axis.Near(rect) + first;
    CRect secondRect = axis.Cut(rect, end + thickness, axis.Far(rect));
    if (m_bKeepMinSizes) {
        const CSize firstSize = GetPartMinSize(m_pFirstPane, m_pFirstChild);
        const CSize secondSize = GetPartMinSize(m_pSecondPane, m_pSecondChild);
        // The second part's minimum is secured first, by pulling the slider back. If the first
        // part then falls below its own minimum, it wins and the second is pushed out past the
        // rectangle. From 0 to 100, with two minimums of 60 and a slider of 4, the first ends at
        // 60 and the second runs from 64 to 124.
        end = std::min(end, axis.Far(rect) - axis.Length(secondSize) - thickness);
        secondRect = axis.Cut(rect, end + thickness, axis.Far(rect));
        if (end - axis.Near(rect) < axis.Length(firstSize)) {
            end = axis.Near(rect) + axis.Length(firstSize);
            secondRect = axis.Cut(rect, end + thickness, end + thickness + axis.Length(secondSize));
        }
        // Under a horizontal slider both parts share one width, so the first part's minimum widens
        // them together.
        if (axis.isDown && rect.Width() < firstSize.cx)
            rect.right = secondRect.right = rect.left + firstSize.cx;
    }
    // A very small rectangle has no room for the slider and both parts.
    end = std::max(end, axis.Near(rect));
    if (axis.Length(secondRect) < 0)
        secondRect = axis.Cut(secondRect, axis.Near(secondRect), axis.Near(secondRect));

    // Stores what the first part got after all corrections. The next call compares the windows
    // with exactly this to tell a user's change from its own.
    m_sizesPlaced = {axis.Length(rect), end - axis.Near(rect)};
    // Rounded, so that a part that goes and comes back again and again keeps its size.
    const int percent = int(std::lround(100.0 * m_sizesPlaced.nFirst / std::max(m_sizesPlaced.nLength, 1)));
    SetPartPercent(TRUE, percent);
    SetPartPercent(FALSE, 100 - percent);
    PlacePart(TRUE, axis.Cut(rect, axis.Near(rect), end), hdwp);
    PlacePart(FALSE, secondRect, hdwp);
    if (IsShown(m_pSlider))
        Place(m_pSlider, axis.Cut(rect, end, end + thickness), hdwp);
}

// The length of the first part as the windows show it. When one of the parts fills the node, the other has just
// appeared and gets back the share that it had.
CZynBarContainer::Division CZynBarContainer::MeasureDivision(int length)
{
    const Axis axis{IsHorizontal()};
    // A hidden part measures 0 along the axis. Equal to the whole length, on the other hand, means
    // that a part still has the room it took while it was alone.
    const int first = axis.Length(GetPartRect(TRUE)), second = axis.Length(GetPartRect(FALSE));
    if (first > 0 && second > 0 && length >= first + second)
        return {first, -1};
    if (first == length) {
        // If the second part returns with a share of 30 to a length of 200, the first keeps 200 -
        // 60 = 140 and the percentage is 70.
        const int percent = GetPartPercent(FALSE);
        return {length - length * percent / 100, 100 - percent};
    }
    if (second == length) {
        const int percent = GetPartPercent(TRUE);
        return {length * percent / 100, percent};
    }
    // A percentage of -1 tells RecalcPercents to work it out from the length.
    return {first, axis.isDown ? 50 : -1};
}

// Updates the stored shares from the present windows without moving anything. Children come first,
// but each node uses only its own division.
void CZynBarContainer::RecalcPercents()
{
    if (m_pFirstChild)
        m_pFirstChild->RecalcPercents();
    if (m_pSecondChild)
        m_pSecondChild->RecalcPercents();
    const BOOL checkVisibility = !IsAutoHideMode();
    const BOOL firstEmpty = IsFirstEmpty(checkVisibility), secondEmpty = IsSecondEmpty(checkVisibility);
    if (firstEmpty || secondEmpty) {
        // The part that is alone gets 100, while the hidden one keeps its old share for its
        // return.
        if (!firstEmpty || !secondEmpty)
            SetPartPercent(secondEmpty, 100);
        return;
    }
    const Axis axis{IsHorizontal()};
    CRect rect;
    GetContentRect(rect);
    const int length = axis.Length(rect);
    const Division division = MeasureDivision(length);
    const int percent = division.nPercent >= 0                   ? division.nPercent
                        : length > 0 && division.nFirst < length ? int(std::lround(100.0 * division.nFirst / length))
                                                                 : 50;
    SetPartPercent(TRUE, percent);
    SetPartPercent(FALSE, 100 - percent);
}

// Gives a hidden part the share that its window still has of the visible room, so that
// MeasureDivision can restore it later. It applies to nodes where exactly one part is hidden and
// that part still holds a pane.
void CZynBarContainer::TakeSharesOfHidden()
{
    for (CZynBarContainer* child : {m_pFirstChild, m_pSecondChild})
        if (child)
            child->TakeSharesOfHidden();
    const BOOL firstHidden = IsFirstEmpty(TRUE);
    if (firstHidden == IsSecondEmpty(TRUE) || (firstHidden ? IsFirstEmpty(FALSE) : IsSecondEmpty(FALSE)))
        return;
    CZynDockingControlBar* pane = firstHidden ? m_pFirstPane : m_pSecondPane;
    CRect rect = GetPaneRect(pane, firstHidden), contentRect;
    if (CZynBarContainer* child = firstHidden ? m_pFirstChild : m_pSecondChild; child && !pane)
        child->GetContentRect(rect, TRUE);
    GetContentRect(contentRect);
    const Axis axis{IsHorizontal()};
    // A second part's share includes the slider, since MeasureDivision subtracts it from the whole
    // to get the first part. With 400 visible, a hidden pane of 96 and a slider of 4 the share is
    // 25: the first part gets 300, the slider follows, and 96 remain.
    const int length = axis.Length(contentRect), thickness = m_pSlider && !firstHidden ? m_pSlider->GetThickness() : 0;
    if (length > 0)
        SetPartPercent(firstHidden, int(std::lround(100.0 * (axis.Length(rect) + thickness) / length)));
}

// Without a dock site window the rectangle comes back unchanged, still in screen coordinates.
CRect CZynBarContainer::ToDockSite(CRect rect) const
{
    if (CWnd* dockSite = m_pManager ? m_pManager->GetDockSite() : nullptr; dockSite && dockSite->GetSafeHwnd())
        dockSite->ScreenToClient(rect);
    return rect;
}

// Moves the part's edge at the slider and keeps its outer edge, but never goes below the part's
// minimum size.
void CZynBarContainer::ResizePart(int delta, BOOL first, HDWP& hdwp)
{
    if (!m_pSlider)
        return;
    const Axis axis{IsHorizontal()};
    CRect rect = ToDockSite(GetPartRect(first));
    CSize minSize;
    first ? GetFirstMinSize(minSize) : GetSecondMinSize(minSize);
    const int min = axis.Length(minSize);
    if (first)
        rect = axis.Cut(rect, axis.Near(rect), std::max(axis.Far(rect) + delta, axis.Near(rect) + min));
    else
        rect = axis.Cut(rect, std::min(axis.Near(rect) + delta, axis.Far(rect) - min), axis.Far(rect));
    PlacePart(first, rect, hdwp);
}

// Follows a slider by delta: with parts from 0 to 100 and 104 to 200, a delta of 20 gives 0 to 120
// and 124 to 200. The slider itself isn't moved here. Each part checks its minimum separately, so
// delta must already suit both, or their edges no longer match.
void CZynBarContainer::ResizeByDelta(int delta, HDWP& hdwp)
{
    ResizePart(delta, TRUE, hdwp);
    ResizePart(delta, FALSE, hdwp);
}

void CZynBarContainer::MoveTo(int x, int y, HDWP& hdwp)
{
    constexpr UINT Flags = SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE;
    // Measured before the first part is moved, because its length determines where the slider and
    // the second part go.
    const CRect firstRect = GetPartRect(TRUE);
    if (m_pFirstPane)
        hdwp = m_pFirstPane->SetWindowPos(nullptr, x, y, 0, 0, Flags, hdwp);
    if (m_pFirstChild)
        m_pFirstChild->MoveTo(x, y, hdwp);
    if (m_pSlider) {
        // The reference picks the coordinate that advances, so the same lines serve both
        // directions. A hidden slider is moved too, but takes no room from the second part.
        int& along = m_pSlider->IsHorizontal() ? y : x;
        along += m_pSlider->IsHorizontal() ? firstRect.Height() : firstRect.Width();
        hdwp = m_pSlider->SetWindowPos(nullptr, x, y, 0, 0, Flags, hdwp);
        along += IsShown(m_pSlider) ? m_pSlider->GetThickness() : 0;
    }
    if (m_pSecondPane)
        hdwp = m_pSecondPane->SetWindowPos(nullptr, x, y, 0, 0, Flags, hdwp);
    if (m_pSecondChild)
        m_pSecondChild->MoveTo(x, y, hdwp);
}

// Growth is unlimited, while shrinking stops at the minimum size. With a length of 200 and a
// minimum of 150, moving the far edge by -80 becomes -50, and moving the near edge by 80 becomes
// 50.
int CZynBarContainer::ClampStretch(int delta, BOOL alongX, BOOL atEnd)
{
    const Axis axis{!alongX};
    CRect rect;
    GetContentRect(rect);
    CSize minSize;
    GetMinSize(minSize);
    const int growth = atEnd ? delta : -delta;
    const int most = std::max(axis.Length(rect) - axis.Length(minSize), 0);
    return -growth <= most ? delta : delta > 0 ? most : -most;
}

int CZynBarContainer::CalcStretchDelta(int delta, CZynDockingControlBar* pane, CZynBarContainer* child, BOOL alongX,
                                       BOOL atEnd)
{
    if (child)
        return child->ClampStretch(delta, alongX, atEnd);
    if (!pane)
        return delta;
    const Axis axis{!alongX};
    CRect rect;
    pane->GetWindowRect(rect);
    rect = atEnd ? axis.Cut(rect, axis.Near(rect), axis.Far(rect) + delta)
                 : axis.Cut(rect, axis.Near(rect) + delta, axis.Far(rect));
    // The change in length has the sign of the edge's movement at the far end and the opposite
    // sign at the near end.
    const int change = axis.Length(pane->CalcSizeChange(rect));
    return atEnd ? change : -change;
}

int CZynBarContainer::StretchOne(int delta, CZynDockingControlBar* pane, CZynBarContainer* child, BOOL alongX,
                                 BOOL atEnd, HDWP& hdwp)
{
    if (child)
        return child->StretchBy(delta, alongX, atEnd, TRUE, hdwp);
    if (!pane)
        return 0;
    const Axis axis{!alongX};
    CRect rect;
    pane->GetWindowRect(rect);
    rect = atEnd ? axis.Cut(rect, axis.Near(rect), axis.Far(rect) + delta)
                 : axis.Cut(rect, axis.Near(rect) + delta, axis.Far(rect));
    Place(pane, ToDockSite(rect), hdwp);
    return delta;
}

// Mirrors a horizontal delta for right-to-left layouts once, at the entry. The recursion goes
// through StretchBy, or each level would flip the sign again.
int CZynBarContainer::Stretch(int delta, BOOL alongX, BOOL atEnd, BOOL moveSlider, HDWP& hdwp)
{
    return StretchBy(SystemInfo().m_bRTL && alongX ? -delta : delta, alongX, atEnd, moveSlider, hdwp);
}

int CZynBarContainer::StretchBy(int delta, BOOL alongX, BOOL atEnd, BOOL moveSlider, HDWP& hdwp)
{
    delta = ClampStretch(delta, alongX, atEnd);
    if (!delta)
        return 0;
    // A horizontal slider divides downwards, so it lies in the direction of the stretch exactly
    // when the stretch is not along x. Only then do the parts have to share delta.
    if (m_pSlider && m_pSlider->IsHorizontal() == !alongX) {
        // The part at that end takes it; what it can't give comes from the other one, and the slider moves along.
        CZynDockingControlBar* pane = atEnd ? m_pSecondPane : m_pFirstPane;
        CZynBarContainer* child = atEnd ? m_pSecondChild : m_pFirstChild;
        const int taken = CalcStretchDelta(delta, pane, child, alongX, atEnd);
        const int rest = delta - taken;
        StretchOne(taken, pane, child, alongX, atEnd, hdwp);
        if (rest && moveSlider) {
            StretchOne(rest, atEnd ? m_pFirstPane : m_pSecondPane, atEnd ? m_pFirstChild : m_pSecondChild, alongX,
                       atEnd, hdwp);
            CRect rect;
            m_pSlider->GetWindowRect(rect);
            rect.OffsetRect(alongX ? rest : 0, alongX ? 0 : rest);
            Place(m_pSlider, ToDockSite(rect), hdwp);
        }
        return delta;
    }
    // Across the slider's axis both parts span the node, so each takes the whole delta, and the
    // slider is lengthened to match.
    StretchOne(delta, m_pFirstPane, m_pFirstChild, alongX, atEnd, hdwp);
    StretchOne(delta, m_pSecondPane, m_pSecondChild, alongX, atEnd, hdwp);
    if (moveSlider && IsShown(m_pSlider)) {
        const Axis axis{!alongX};
        CRect rect;
        m_pSlider->GetWindowRect(rect);
        rect = atEnd ? axis.Cut(rect, axis.Near(rect), axis.Far(rect) + delta)
                     : axis.Cut(rect, axis.Near(rect) + delta, axis.Far(rect));
        Place(m_pSlider, ToDockSite(rect), hdwp);
    }
    return delta;
}

// A slider shows only between two parts that both have something visible. With one part hidden,
// there is nothing to divide.
void CZynBarContainer::UpdateSliderVisibility()
{
    if (m_pFirstChild)
        m_pFirstChild->UpdateSliderVisibility();
    if (m_pSecondChild)
        m_pSecondChild->UpdateSliderVisibility();
    if (m_pSlider && m_pSlider->GetSafeHwnd())
        m_pSlider->ShowWindow(!IsFirstEmpty(TRUE) && !IsSecondEmpty(TRUE) ? SW_SHOW : SW_HIDE);
}

// Gives the node's whole room, including that of hidden panes, to a pane other than skip, or to a
// child if there is none. With done set it does nothing.
void CZynBarContainer::FitRemainingPane(CZynDockingControlBar* skip, BOOL done)
{
    if (done)
        return;
    CRect rect;
    GetContentRect(rect, TRUE);
    rect = ToDockSite(rect);
    HDWP hdwp = nullptr;
    for (CZynDockingControlBar* pane : {m_pFirstPane, m_pSecondPane})
        if (pane && pane != skip) {
            Place(pane, rect, hdwp);
            return;
        }
    if (CZynBarContainer* child = m_pFirstChild ? m_pFirstChild : m_pSecondChild)
        child->Resize(rect, hdwp);
}

// --- Panes leave and return

void CZynBarContainer::RemovePaneFromTree(CZynDockingControlBar* pane)
{
    // A variable declared in the condition is still in scope in the else branch, where it is null
    // and takes the second search.
    if (CZynBarContainer* node = FindNode(pane, FindFirstPane))
        node->RemovePane(pane, FALSE);
    else if ((node = FindNode(pane, FindSecondPane)))
        node->RemovePane(pane, TRUE);
}

CZynBarContainer* CZynBarContainer::GetNonEmptyAncestor() const
{
    CZynBarContainer* node = m_pParent;
    while (node && node->IsEmpty())
        node = node->m_pParent;
    return node;
}

// Takes the pane out of its slot and lets what remains fill the gap. The node stays in the tree
// even if it is now empty; ReleaseIfRedundant removes it separately.
void CZynBarContainer::RemovePane(CZynDockingControlBar* pane, BOOL second)
{
    CZynDockingControlBar*& part = second ? m_pSecondPane : m_pFirstPane;
    if (!pane || part != pane)
        return;
    // What stays takes the whole room: the other part, or all that the next node above still holds.
    CZynBarContainer* rest = this;
    CRect rect;
    // Measured while the pane is still in the tree, since afterwards its room would no longer
    // count.
    GetContentRect(rect);
    part = nullptr;
    if (IsEmpty()) {
        // The pane is put back for the search: the nodes above must still count this part as
        // filled, so that the nearest one with two filled parts is found and measured with the
        // pane's room included. It is then removed for good before the resize.
        part = pane;
        rest = m_pParent;
        while (rest && (rest->IsFirstEmpty(FALSE) || rest->IsSecondEmpty(FALSE)))
            rest = rest->m_pParent;
        if (rest)
            rest->GetContentRect(rect);
        part = nullptr;
    }
    // If nothing was visible there is no room to hand on, and the windows stay where they are.
    if (rest && !rect.IsRectEmpty()) {
        HDWP hdwp = BeginDeferWindowPos(10);
        rest->Resize(ToDockSite(rect), hdwp);
        if (hdwp)
            EndDeferWindowPos(hdwp);
    }
}

void CZynBarContainer::StoreRecentContainer(CZynDockingControlBar* pane)
{
    if (!pane)
        return;
    const CZynSlider* slider = pane->GetDefaultSlider();
    // The node is not recorded for a pane that has an auto-hide slider and sits outside a mini
    // frame.
    if (!slider || !slider->IsAutoHideMode() || pane->GetParentMiniFrame())
        pane->m_recentDockInfo.StoreDockInfo(this);
}

// Puts a pane back where its recent dock information says it was. Returns the pane itself, or the
// tabbed pane that took it in when its slot was occupied, which is null if none came of it.
CZynDockingControlBar* CZynBarContainer::InsertRecentPane(CZynDockingControlBar* pane)
{
    const BOOL docked = !m_pManager || !m_pManager->IsFloating();
    const CZynRecentDockSiteInfo& info = pane->m_recentDockInfo.GetSide(docked);
    const BOOL first = info.m_bLeftBar;
    // The slot may have been divided since the pane left, so the search goes on downwards until
    // the side has no child.
    if (CZynBarContainer* child = first ? m_pFirstChild : m_pSecondChild)
        return child->InsertRecentPane(pane);

    CRect nodeRect, ancestorRect(0, 0, 0, 0);
    GetContentRect(nodeRect);
    CZynBarContainer* ancestor = IsEmpty() ? GetNonEmptyAncestor() : nullptr;
    if (ancestor)
        ancestor->GetContentRect(ancestorRect);
    // The room comes from the node's visible content, else from the nearest ancestor that still
    // holds panes, and only then from the saved rectangle. It is then widened to the pane's
    // minimum size.
    CRect rect = info.m_rect;
    if (!nodeRect.IsRectEmpty())
        rect = ToDockSite(nodeRect);
    else if (!ancestorRect.IsRectEmpty())
        rect = ToDockSite(ancestorRect);
    else if (docked && m_pManager)
        rect = m_pManager->KeepRoomOf(info.m_rect);
    CSize minSize;
    pane->GetMinSize(minSize);
    rect.right = std::max(rect.right, rect.left + minSize.cx);
    rect.bottom = std::max(rect.bottom, rect.top + minSize.cy);

    const Axis axis{IsHorizontal()};
    const int thickness = m_pSlider ? m_pSlider->GetThickness() : 0;
    CRect paneRect = rect;
    if (!nodeRect.IsRectEmpty() && m_pSlider) {
        // At a length of 400, a share of 25 and a slider of 4, a first pane gets 0 to 100 and a
        // second one 304 to 400. The second part's share includes the slider, as in
        // TakeSharesOfHidden.
        const int percent = SoundPercent(info.m_nPercent), length = axis.Length(rect);
        if (first)
            paneRect = axis.Cut(rect, axis.Near(rect), axis.Near(rect) + percent * length / 100);
        else
            paneRect = axis.Cut(rect, axis.Near(rect) + length * (100 - percent) / 100 + thickness, axis.Far(rect));
    }

    CZynDockingControlBar*& part = first ? m_pFirstPane : m_pSecondPane;
    // Someone else has taken the slot, so the two panes share it as tabs. The tree must then point
    // to the tabbed pane instead of the old one.
    if (part && part != pane) {
        CZynDockingControlBar* old = part;
        CZynDockingControlBar* tabbed = nullptr;
        pane->AttachToTabWnd(old, ZYN_DOCK_RECENT, TRUE, &tabbed);
        if (tabbed && m_pManager)
            m_pManager->ReplacePane(old, tabbed);
        return tabbed;
    }

    HDWP hdwp = BeginDeferWindowPos(10);
    Place(pane, paneRect, hdwp);
    part = pane;
    if (m_pSlider && !nodeRect.IsRectEmpty()) {
        const int slider = first ? axis.Far(paneRect) : axis.Near(paneRect) - thickness;
        const CRect otherRect =
            first ? axis.Cut(rect, slider + thickness, axis.Far(rect)) : axis.Cut(rect, axis.Near(rect), slider);
        PlacePart(!first, otherRect, hdwp);
        Place(m_pSlider, axis.Cut(rect, slider, slider + thickness), hdwp);
    }
    // The handle is null when deferring has failed, and then there is no batch to end. The batch
    // has to be finished before the ancestor is resized below, because Resize reads the window
    // positions.
    if (hdwp)
        EndDeferWindowPos(hdwp);
    if (m_pSlider && m_pSlider->GetSafeHwnd())
        m_pSlider->ShowWindow(IsFirstEmpty(FALSE) || IsSecondEmpty(FALSE) ? SW_HIDE : SW_SHOW);
    if (ancestor) {
        // The node had no room of its own: the rest of the ancestor gives its share back.
        hdwp = nullptr;
        ancestor->Resize(ToDockSite(ancestorRect), hdwp);
    }
    return pane;
}

// Moves the visible panes and sliders into a new tree of the same shape. Hidden panes stay here,
// and every node is copied, even one with nothing to show, so that TakeBack finds a counterpart
// for each.
CZynBarContainer* CZynBarContainer::CloneVisible(CZynBarContainer* newParent)
{
    CZynBarContainer* copy = m_pManager ? m_pManager->CreateNode() : new CZynBarContainer;
    copy->m_pManager = m_pManager;
    copy->m_pParent = newParent;
    copy->m_nPercent = m_nPercent;
    if (IsShown(m_pFirstPane))
        copy->m_pFirstPane = std::exchange(m_pFirstPane, nullptr);
    if (IsShown(m_pSecondPane))
        copy->m_pSecondPane = std::exchange(m_pSecondPane, nullptr);
    if (m_pFirstChild)
        copy->m_pFirstChild = m_pFirstChild->CloneVisible(copy);
    if (m_pSecondChild)
        copy->m_pSecondChild = m_pSecondChild->CloneVisible(copy);
    if (IsShown(m_pSlider)) {
        // The slider leaves this node, so its style, direction and place are noted. IsHorizontal
        // depends on the saved direction from now on.
        m_dwSavedSliderStyle = m_pSlider->GetSliderStyle();
        m_bSavedHorizontal = m_pSlider->IsHorizontal();
        m_pSlider->GetWindowRect(m_rectSavedSlider);
        m_rectSavedSlider = ToDockSite(m_rectSavedSlider);
        copy->m_pSlider = std::exchange(m_pSlider, nullptr);
    } else
        copy->m_bSavedHorizontal = IsHorizontal();
    return copy;
}

// Reverses CloneVisible and deletes the clone. This tree must still have a child wherever the
// clone has one, as the recursion doesn't check for it.
void CZynBarContainer::TakeBack(CZynBarContainer* clone)
{
    for (auto member : {&CZynBarContainer::m_pFirstPane, &CZynBarContainer::m_pSecondPane})
        if (clone->*member)
            this->*member = std::exchange(clone->*member, nullptr);
    if (clone->m_pSlider)
        m_pSlider = std::exchange(clone->m_pSlider, nullptr);
    // The child is detached from the clone before it is handed over, because it deletes itself
    // there. Otherwise the clone's destructor would delete it a second time.
    for (auto member : {&CZynBarContainer::m_pFirstChild, &CZynBarContainer::m_pSecondChild})
        if (clone->*member)
            (this->*member)->TakeBack(std::exchange(clone->*member, nullptr));
    delete clone;
}

// --- Tree

BOOL CZynBarContainer::AttachNode(CZynBarContainer* fresh, BOOL firstIsExisting)
{
    CZynDockingControlBar* existing = firstIsExisting ? fresh->m_pFirstPane : fresh->m_pSecondPane;
    BOOL first = TRUE;
    CZynBarContainer* node = FindNode(existing, FindFirstPane);
    if (!node) {
        node = FindNode(existing, FindSecondPane);
        first = FALSE;
    }
    if (!node)
        return FALSE;
    // The new node takes over the pane's share of the parent, so the division above it stays the
    // same.
    fresh->m_nPercent = existing->m_nDockPercent;
    node->SetPane(nullptr, first);
    node->SetChild(fresh, first);
    return TRUE;
}

CZynBarContainer* CZynBarContainer::FindNode(const CObject* key, FindKind kind)
{
    // Without this check a null key would match the first empty slot.
    if (!key)
        return nullptr;
    // The kind of search is the index into this array, so the order here and the values of
    // FindKind must agree.
    const CObject* keys[] = {m_pFirstPane, m_pSecondPane, m_pSlider, this};
    if (keys[kind] == key)
        return this;
    for (CZynBarContainer* child : {m_pFirstChild, m_pSecondChild})
        if (CZynBarContainer* found = child ? child->FindNode(key, kind) : nullptr)
            return found;
    return nullptr;
}

void CZynBarContainer::SetPane(CZynDockingControlBar* pane, BOOL first)
{
    (first ? m_pFirstPane : m_pSecondPane) = pane;
}

// The former child is neither deleted nor told that it has lost its parent; that is up to the
// caller.
void CZynBarContainer::SetChild(CZynBarContainer* node, BOOL first)
{
    (first ? m_pFirstChild : m_pSecondChild) = node;
    if (node)
        node->m_pParent = this;
}

void CZynBarContainer::SetManager(CZynBarContainerManager* manager, BOOL recursive)
{
    m_pManager = manager;
    for (CZynBarContainer* child : {m_pFirstChild, m_pSecondChild})
        if (child && recursive)
            child->SetManager(manager, TRUE);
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

// At zero the node may leave the tree, but Retire keeps the object alive, so the caller's pointer
// doesn't dangle. A node already retired has nothing left to undo.
int CZynBarContainer::Release()
{
    if (--m_nRefCount > 0)
        return m_nRefCount;
    if (!m_bReleased)
        ReleaseIfRedundant();
    return 0;
}

// Removes a node that no longer divides anything and moves its single pane or child up into its
// place in the parent. A node with two filled parts or with references stays.
void CZynBarContainer::ReleaseIfRedundant()
{
    const int filled = !!m_pFirstPane + !!m_pSecondPane + !!m_pFirstChild + !!m_pSecondChild;
    if (filled > 1 || m_nRefCount > 0)
        return;
    // A node with the default slider, the root and its direct children stay even when they divide
    // nothing. The manager is told instead.
    if ((m_pSlider && m_pSlider->IsDefaultSlider()) || !m_pParent || !m_pParent->m_pParent) {
        if (m_pManager)
            m_pManager->NotifyDefaultSlider();
        return;
    }
    const BOOL first = m_pParent->m_pFirstChild == this;
    CZynDockingControlBar* pane = m_pFirstPane ? m_pFirstPane : m_pSecondPane;
    CZynBarContainer* child = m_pFirstChild ? m_pFirstChild : m_pSecondChild;
    m_pParent->SetChild(child, first);
    if (pane) {
        m_pParent->SetPane(pane, first);
        // What remains takes over the node's share in the parent: in a node with 30, a pane that
        // had 100 there now gets 30.
        pane->m_nDockPercent = m_nPercent;
    } else if (child)
        child->m_nPercent = m_nPercent;
    Retire();
}

// Works from the bottom up, so a chain of nodes with one part each collapses in one pass. What
// moves up has already been dealt with.
void CZynBarContainer::ReleaseRedundantNodes()
{
    // Children may leave while they are asked.
    if (CZynBarContainer* child = m_pFirstChild)
        child->ReleaseRedundantNodes();
    if (CZynBarContainer* child = m_pSecondChild)
        child->ReleaseRedundantNodes();
    if (m_pParent && m_pParent->m_pParent)
        ReleaseIfRedundant();
}

const CList<UINT, UINT>* CZynBarContainer::GetTabIdList(const CZynDockingControlBar* pane) const
{
    // An empty slot is null as well, so a null pane would otherwise be given the list of that
    // slot.
    if (!pane)
        return nullptr;
    return pane == m_pFirstPane ? &m_firstTabIds : pane == m_pSecondPane ? &m_secondTabIds : nullptr;
}

// Connects a pane with the slot whose id Serialize has read. Empty parts are stored with id 0, so
// 0 must not be passed.
BOOL CZynBarContainer::BindPaneById(int id, CZynDockingControlBar* pane)
{
    if (m_nFirstId == id || m_nSecondId == id) {
        SetPane(pane, m_nFirstId == id);
        return TRUE;
    }
    return (m_pFirstChild && m_pFirstChild->BindPaneById(id, pane)) ||
           (m_pSecondChild && m_pSecondChild->BindPaneById(id, pane));
}

// Finds the tabbed pane that was stored with a tab of this id. The lists are filled only by
// LoadPane.
CZynDockingControlBar* CZynBarContainer::FindPaneByTabId(UINT id)
{
    if (m_firstTabIds.Find(id))
        return m_pFirstPane;
    if (m_secondTabIds.Find(id))
        return m_pSecondPane;
    for (CZynBarContainer* child : {m_pFirstChild, m_pSecondChild})
        if (CZynDockingControlBar* pane = child ? child->FindPaneByTabId(id) : nullptr)
            return pane;
    return nullptr;
}

void CZynBarContainer::DropInvalidPanes()
{
    // Only the pointers are cleared. The nodes remain, and without a manager nothing can be
    // checked or dropped.
    for (CZynDockingControlBar** pane : {&m_pFirstPane, &m_pSecondPane})
        if (*pane && m_pManager && !m_pManager->IsPaneValid(*pane))
            *pane = nullptr;
    for (CZynBarContainer* child : {m_pFirstChild, m_pSecondChild})
        if (child)
            child->DropInvalidPanes();
}

// --- The stored layout

namespace
{

constexpr int TabbedPaneFollows = -1;

} // namespace

// Writes the control id, or 0 for an empty part or a pane without a window. For a tabbed bar the
// marker comes first, then its tab ids, the object, the style and the tab window. LoadPane must
// read them in the same order.
void CZynBarContainer::StorePane(CArchive& ar, CZynDockingControlBar* pane)
{
    const int id = pane && pane->GetSafeHwnd() ? pane->GetDlgCtrlID() : 0;
    auto* tabbed = id == TabbedPaneFollows ? DYNAMIC_DOWNCAST(CZynBaseTabbedBar, pane) : nullptr;
    if (!tabbed || tabbed->GetTabsNum() <= 0) {
        // A tabbed bar without tabs is stored as an empty part, so no empty bar appears on
        // loading.
        ar << (tabbed ? 0 : id);
        return;
    }
    ar << TabbedPaneFollows;
    tabbed->SaveTabInfo(ar);
    ar.WriteObject(tabbed);
    ar << int(tabbed->GetStyle());
    tabbed->SerializeTabWnd(ar);
}

// For an ordinary pane only the id is returned, to be matched with a window later by BindPaneById.
// A tabbed bar is created here, with its window, and goes straight into its slot.
int CZynBarContainer::LoadPane(CArchive& ar, BOOL first)
{
    const int id = ReadInt(ar);
    if (id != TabbedPaneFollows)
        return id;
    CList<UINT, UINT>& ids = first ? m_firstTabIds : m_secondTabIds;
    CZynBaseTabbedBar::LoadTabInfo(ar, ids);
    std::unique_ptr<CObject> object = ReadNewObject(ar, RUNTIME_CLASS(CZynBaseTabbedBar));
    auto* tabbed = static_cast<CZynBaseTabbedBar*>(object.get());
    CWnd* dockSite = m_pManager ? m_pManager->GetDockSite() : nullptr;
    const DWORD style = DWORD(ReadInt(ar));
    // The bar needs a parent window, so the loading is broken off. The object read so far is freed
    // by its unique_ptr.
    if (!dockSite)
        AfxThrowArchiveException(CArchiveException::badClass);
    const BOOL autoDestroy = tabbed->IsAutoDestroy();
    tabbed->SetAutoDestroy(FALSE); // without its window it belongs to this function
    const CRect floatRect = tabbed->m_recentDockInfo.m_rectRecentFloat; // a new window takes its own
    if (!tabbed->Create(u"", dockSite, tabbed->m_recentDockInfo.GetRecentRect(TRUE), TRUE, UINT(TabbedPaneFollows),
                        style, tabbed->GetControlBarStyle(), ZYN_BAR_ALL)) {
        // No bar stands behind these ids now, and FindPaneByTabId must not stop at them.
        ids.RemoveAll();
        return id;
    }
    tabbed->SetAutoDestroy(autoDestroy);
    tabbed->m_recentDockInfo.m_rectRecentFloat = floatRect;
    // With its window created, the bar no longer belongs to this function. Ownership is given up
    // before the manager and the tree receive the pointer.
    object.release();
    m_pManager->OnTabbedPaneLoaded(tabbed);
    // Tabbed bars are all created with the same id, so BindPaneById couldn't tell them apart.
    SetPane(tabbed, first);
    tabbed->SerializeTabWnd(ar);
    return id;
}

// Stores the tree from the top down: both parts, the slider's id with its data, then for each
// child a flag and, if it is 1, the child in the same form. Loading must follow this order
// exactly, as nothing in the stream marks where a node begins.
void CZynBarContainer::Serialize(CArchive& ar)
{
    if (ar.IsStoring()) {
        StorePane(ar, m_pFirstPane);
        StorePane(ar, m_pSecondPane);
        ar << (m_pSlider ? m_pSlider->GetDlgCtrlID() : 0);
        if (m_pSlider)
            m_pSlider->Serialize(ar);
        for (CZynBarContainer* child : {m_pFirstChild, m_pSecondChild}) {
            ar << (child ? 1 : 0);
            if (child)
                child->Serialize(ar);
        }
        return;
    }
    m_nFirstId = LoadPane(ar, TRUE);
    m_nSecondId = LoadPane(ar, FALSE);
    m_nSliderId = ReadInt(ar);
    // LoadSlider has to consume exactly what the slider's Serialize wrote, because the child flags
    // follow directly.
    if (m_nSliderId && m_pManager)
        m_pSlider = m_pManager->LoadSlider(ar);
    for (BOOL first : {TRUE, FALSE})
        if (ReadInt(ar)) {
            CZynBarContainer* child = m_pManager ? m_pManager->CreateNode() : new CZynBarContainer;
            // The manager must be set before the child loads, since LoadPane gets the dock site
            // from it and throws if there is none.
            child->m_pManager = m_pManager;
            SetChild(child, first);
            child->Serialize(ar);
        }
}
