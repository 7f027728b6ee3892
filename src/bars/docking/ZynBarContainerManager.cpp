/*
 * Keeps the panes and sliders of one dock site, a docking area or a floating mini frame, in two
 * flat lists beside a tree of nodes that says how they share the space. Whatever adds, moves or
 * removes a pane has to keep list and tree in step. A newcomer cuts the place of an existing pane
 * in two: Divide works out the rectangles, CreateSlider makes the slider between them, and a new
 * node is hooked in at the target's place. Whole groups move from manager to manager with their
 * windows first and their tree afterwards. Slider drags and size changes are handed on to the
 * tree, and Serialize stores the tree before the list of panes, because loading the list needs the
 * tree.
 */
#include "bars/docking/ZynBarContainerManager.h"

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/DockingTools.h"
#include "bars/docking/ZynBarContainer.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"

IMPLEMENT_DYNCREATE(CZynBarContainerManager, CObject)

namespace
{

// Alignments that put the newcomer before the target, both as first part of a node and in the list
// of panes.
constexpr DWORD LeftOrTop = CBRS_ALIGN_LEFT | CBRS_ALIGN_TOP;

// Returns a vector of its own, so a loop over it goes on undisturbed when its body changes the
// list, as attaching or removing panes may do.
std::vector<CZynDockingControlBar*> PanesOf(const CObList& panes)
{
    return ObjectsOf<CZynDockingControlBar>(panes);
}

} // namespace

// A manager that has handed its tree over has m_bOwnsTree at FALSE and must leave nodes and
// sliders alone, since they serve another manager by then. Otherwise the sliders forget this
// manager before the tree is deleted, so that they don't call back into an object that is half
// gone.
CZynBarContainerManager::~CZynBarContainerManager()
{
    for (CZynSlider* slider : ObjectsOf<CZynSlider>(m_sliders))
        if (m_bOwnsTree)
            slider->SetManager(nullptr);
    if (m_bOwnsTree)
        CZynBarContainer::DeleteTree(m_pRoot);
}

BOOL CZynBarContainerManager::Create(CWnd* dockSite, CZynSlider* defaultSlider, CRuntimeClass* nodeClass)
{
    m_pDockSite = dockSite;
    m_pNodeClass = nodeClass;
    m_pDefaultSlider = defaultSlider;
    // CreateNode reads m_pNodeClass, so the class has to be stored before this call.
    m_pRoot = CreateNode();
    return TRUE;
}

// A node class given to Create must derive from CZynBarContainer and be creatable at run time, for
// the cast is not checked. The new node knows its manager but has no place in the tree yet.
CZynBarContainer* CZynBarContainerManager::CreateNode()
{
    auto* node = m_pNodeClass ? static_cast<CZynBarContainer*>(m_pNodeClass->CreateObject()) : new CZynBarContainer;
    node->SetManager(this, FALSE);
    return node;
}

// The type of the dock site alone tells a floating group from a docked one. Without a dock site
// the cast gives null, which counts as docked.
CZynMiniFrameWnd* CZynBarContainerManager::GetMiniFrame() const
{
    return dynamic_cast<CZynMiniFrameWnd*>(m_pDockSite);
}

BOOL CZynBarContainerManager::IsFloating() const
{
    return GetMiniFrame() != nullptr;
}

BOOL CZynBarContainerManager::IsAutoHideMode() const
{
    return m_pDefaultSlider && m_pDefaultSlider->IsAutoHideMode();
}

// The window handle is tested before the style is read, so a dock site that has no window yet
// counts as not mirrored.
BOOL CZynBarContainerManager::IsRightToLeft() const
{
    return m_pDockSite && m_pDockSite->GetSafeHwnd() && (m_pDockSite->GetExStyle() & WS_EX_LAYOUTRTL);
}

CRect CZynBarContainerManager::GetRectInDockSite(const CWnd* window) const
{
    CRect rect;
    window->GetWindowRect(rect);
    // For a mirrored window MFC swaps left and right after the conversion, so the rectangle keeps
    // a positive width.
    m_pDockSite->ScreenToClient(rect);
    return rect;
}

// --- Panes join

BOOL CZynBarContainerManager::AddPane(CZynDockingControlBar* pane)
{
    if (!m_pRoot || !pane)
        return FALSE;
    // The first pane fills the first part of the root and needs no slider. Further ones come
    // through InsertPane, which needs a pane that is already here as its target.
    m_pRoot->SetPane(pane, TRUE);
    m_panes.AddTail(pane);
    return TRUE;
}

// Cuts a target's place in two. The newcomer gets its size across the slider, but no more than half.
BOOL CZynBarContainerManager::Divide(CRect targetRect, CSize newSize, DWORD alignment, Division& division) const
{
    // Other style bits are dropped, so that the switch below can compare with a single side. No
    // side at all, or several at once, ends in its default branch and returns FALSE.
    alignment &= CBRS_ALIGN_ANY;
    // In mirrored coordinates left and right mean the other side.
    if (IsRightToLeft() && (alignment & CBRS_ORIENT_VERT))
        alignment ^= CBRS_ORIENT_VERT;
    // The slider's thickness is taken from what the target keeps, not from the newcomer. Example
    // for the left side: a target from 0 to 300, a newcomer 200 wide and a slider of 4 give a
    // width of min(150, 200) = 150, so the new part is 0 to 150, the slider 150 to 154 and the
    // rest 154 to 300.
    CRect newRect = targetRect, sliderRect = targetRect, restRect = targetRect;
    const int width = std::min<int>(targetRect.Width() / 2, newSize.cx);
    const int height = std::min<int>(targetRect.Height() / 2, newSize.cy);
    switch (alignment) {
    case CBRS_ALIGN_LEFT:
        sliderRect.left = newRect.right = targetRect.left + width;
        restRect.left = sliderRect.right = sliderRect.left + m_nSliderThickness;
        break;
    case CBRS_ALIGN_TOP:
        sliderRect.top = newRect.bottom = targetRect.top + height;
        restRect.top = sliderRect.bottom = sliderRect.top + m_nSliderThickness;
        break;
    case CBRS_ALIGN_RIGHT:
        sliderRect.right = newRect.left = targetRect.right - width;
        restRect.right = sliderRect.left = sliderRect.right - m_nSliderThickness;
        break;
    case CBRS_ALIGN_BOTTOM:
        sliderRect.bottom = newRect.top = targetRect.bottom - height;
        restRect.bottom = sliderRect.top = sliderRect.bottom - m_nSliderThickness;
        break;
    default: return FALSE;
    }
    // Taken from the alignment after mirroring, so "first" means left or top in the dock site's
    // own coordinates, as the nodes use it. A newcomer above or below gets a horizontal slider.
    division = {newRect, sliderRect, restRect, (alignment & LeftOrTop) != 0,
                DWORD(alignment & CBRS_ORIENT_HORZ ? ZYN_SLIDER_HORIZONTAL : ZYN_SLIDER_VERTICAL)};
    return TRUE;
}

// Docks one pane beside another that is already here. Each refusal comes before a window is moved
// or the tree is touched, so after FALSE the layout is as it was.
BOOL CZynBarContainerManager::InsertPane(CZynDockingControlBar* fresh, CZynDockingControlBar* target, DWORD alignment)
{
    BOOL first;
    // The target must be known to both the list and the tree, since the new pane is entered in
    // both relative to it.
    if (!target || fresh == target || !m_panes.Find(target) || !FindContainer(target, first))
        return FALSE;
    CSize newSize = GetRectInDockSite(fresh).Size(), minSize;
    fresh->GetMinSize(minSize);
    // The wish is raised to the pane's minimum first, and Divide then caps it at half of the
    // target. In a small target the pane can therefore still get less than its minimum.
    newSize = CSize(std::max(newSize.cx, minSize.cx), std::max(newSize.cy, minSize.cy));
    Division division;
    if (!Divide(GetRectInDockSite(target), newSize, alignment, division))
        return FALSE;
    CZynSlider* slider = CreateSlider(division.rectSlider, division.dwSliderStyle);
    if (!slider)
        return FALSE;

    auto place = [](CZynDockingControlBar* pane, const CRect& rect) {
        pane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                           nullptr);
    };
    // The windows take their places before the node is built, because the tree measures windows
    // where they stand.
    place(target, division.rectRest);
    place(fresh, division.rectNew);
    const POSITION pos = m_panes.Find(target);
    if (alignment & LeftOrTop)
        m_panes.InsertBefore(pos, fresh);
    else
        m_panes.InsertAfter(pos, fresh);

    // The node takes both panes and replaces the single place that the target had. AttachNode is
    // told which of the two parts is the one the tree knows already.
    CZynBarContainer* node = CreateNode();
    node->SetPane(fresh, division.bNewFirst);
    node->SetPane(target, !division.bNewFirst);
    node->m_pSlider = slider;
    m_pRoot->AttachNode(node, !division.bNewFirst);
    m_pRoot->UpdateSliderVisibility(); // the pane may come hidden
    return TRUE;
}

// Does for a whole tree what InsertPane does for one pane. Both refusals come before any window is
// moved, and AddManagerBeside counts on that when it undoes its own steps. The lists of panes and
// sliders of the tree are left to the caller; only the new slider is entered here.
BOOL CZynBarContainerManager::DockTreeBeside(CZynDockingControlBar* target, CZynBarContainer* tree, DWORD alignment)
{
    CRect treeRect;
    tree->GetContentRect(treeRect);
    CSize minSize;
    tree->GetMinSize(minSize);
    // Like a single pane, the tree asks for its present size but at least for its minimum, and
    // Divide limits that to half of the target.
    const CSize treeSize(std::max<int>(treeRect.Width(), minSize.cx), std::max<int>(treeRect.Height(), minSize.cy));
    Division division;
    if (!Divide(GetRectInDockSite(target), treeSize, alignment, division))
        return FALSE;
    CZynSlider* slider = CreateSlider(division.rectSlider, division.dwSliderStyle);
    if (!slider)
        return FALSE;
    target->MoveWindow(division.rectRest);
    HDWP hdwp = nullptr;
    tree->Resize(division.rectNew, hdwp);
    // Changes only the order of the windows: the slider comes to the top and keeps its place and
    // size.
    slider->SetWindowPos(&CWnd::wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);

    // The node goes into the tree with the target and the slider alone, and the docked tree joins
    // it as the other part afterwards.
    CZynBarContainer* node = CreateNode();
    node->SetPane(target, !division.bNewFirst);
    node->m_pSlider = slider;
    m_pRoot->AttachNode(node, !division.bNewFirst);
    node->SetChild(tree, division.bNewFirst);
    return TRUE;
}

// Docks the content of another manager beside a pane of this one. With copy, the visible content
// moves into a clone and the other manager keeps its own tree with the rest. Without it, the tree
// itself changes hands and the other manager is left with neither tree nor panes.
BOOL CZynBarContainerManager::AddManagerBeside(CZynDockingControlBar* target, DWORD alignment,
                                               CZynBarContainerManager& other, BOOL copy)
{
    BOOL first;
    if (&other == this || !target || !m_panes.Find(target) || !FindContainer(target, first) || !other.m_pRoot)
        return FALSE;
    // These lists are made before anything moves. Both the undo and the removal from the other
    // manager go by them, so the two deal with exactly the windows that were moved.
    CObList panes, sliders;
    other.CollectVisible(&panes, &sliders);
    CWnd* oldDockSite = other.GetDockSite();
    // The windows move before their tree, since a tree measures them where they are.
    CZynCommonTools::ReparentBars(panes, m_pDockSite, TRUE);
    CZynCommonTools::ReparentBars(sliders, m_pDockSite, TRUE);
    CZynBarContainer* tree = copy ? other.m_pRoot->CloneVisible(m_pRoot) : other.m_pRoot;
    tree->SetManager(this, TRUE);
    if (!DockTreeBeside(target, tree, alignment)) {
        // Undoes the steps in the order they were made: the windows return to their old site
        // first, then the tree to its old manager. A clone finally gives back to the original tree
        // what it had taken.
        CZynCommonTools::ReparentBars(panes, oldDockSite, TRUE);
        CZynCommonTools::ReparentBars(sliders, oldDockSite, TRUE);
        tree->SetManager(&other, TRUE);
        if (copy)
            other.m_pRoot->TakeBack(tree);
        return FALSE;
    }
    if (copy) {
        other.RemoveListed(panes, sliders);
    } else {
        // From here on this manager owns the nodes. With the flag cleared, the other manager's
        // destructor touches neither the tree nor its sliders.
        other.m_bOwnsTree = FALSE;
        other.m_pRoot = nullptr;
        other.m_panes.RemoveAll();
        other.m_sliders.RemoveAll();
    }

    // Both ways keep the order of the newcomers. With A, T in the list and X, Y docked beside T,
    // the left or top side inserts each before T and gives A, X, Y, T. On the other side pos moves
    // along with each insertion, which gives A, T, X, Y.
    POSITION pos = m_panes.Find(target);
    for (CZynDockingControlBar* pane : PanesOf(panes))
        if (alignment & LeftOrTop)
            m_panes.InsertBefore(pos, pane);
        else
            pos = m_panes.InsertAfter(pos, pane);
    TakeSliders(sliders);
    FinishTakeOver();
    return TRUE;
}

// Fills an empty manager with the visible content of another one, which keeps its tree and its
// hidden panes. It refuses when this tree still holds a pane or when there is no dock manager to
// register the panes with. All of that is tested before anything changes.
BOOL CZynBarContainerManager::TakeOverManager(CZynBarContainerManager& other, BOOL outer)
{
    CZynDockManager* dockManager = GetDockManager();
    if (&other == this || !m_pRoot || !m_pRoot->IsEmpty() || !other.m_pRoot || !dockManager)
        return FALSE;
    m_panes.RemoveAll();
    m_sliders.RemoveAll();
    // CollectVisible appends to the lists it is given, so both were emptied first. They now serve
    // as the manager's own lists and as the record of what moves.
    other.CollectVisible(&m_panes, &m_sliders);
    CZynCommonTools::ReparentBars(m_panes, m_pDockSite, TRUE);
    CZynCommonTools::ReparentBars(m_sliders, m_pDockSite, TRUE);
    other.RemoveListed(m_panes, m_sliders);
    // What the root still holds are empty nodes that somebody may remember.
    CZynBarContainer::DeleteTree(std::exchange(m_pRoot->m_pFirstChild, nullptr));
    CZynBarContainer* tree = other.m_pRoot->CloneVisible(m_pRoot);
    tree->SetManager(this, TRUE);
    // The root stays in place as the top of the tree, and the clone becomes its first part.
    m_pRoot->SetChild(tree, TRUE);
    for (CZynSlider* slider : ObjectsOf<CZynSlider>(m_sliders))
        slider->SetManager(this);
    for (CZynDockingControlBar* pane : PanesOf(m_panes)) {
        // A docked group hangs on a default slider, and its panes take over that slider and its
        // side. Without one they keep what they had.
        if (m_pDefaultSlider) {
            pane->SetDefaultSlider(m_pDefaultSlider->GetSafeHwnd());
            pane->SetBarAlignment(m_pDefaultSlider->GetCurrentAlignment());
        }
        dockManager->AddControlBar(pane, !outer, FALSE, outer);
    }
    FinishTakeOver();
    return TRUE;
}

// Expects only the sliders that came with the other manager. The slider that DockTreeBeside made
// is in the list already.
void CZynBarContainerManager::TakeSliders(const CObList& sliders)
{
    for (CZynSlider* slider : ObjectsOf<CZynSlider>(sliders)) {
        m_sliders.AddTail(slider);
        slider->SetManager(this);
    }
}

// The last step of both takeovers, when tree and lists are complete. It goes through all panes,
// also those that were here before. The sliders' visibility is settled before the shares are
// worked out anew.
void CZynBarContainerManager::FinishTakeOver()
{
    for (CZynDockingControlBar* pane : PanesOf(m_panes)) {
        pane->EnableGripper(TRUE);
        pane->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
    }
    m_pRoot->UpdateSliderVisibility();
    m_pRoot->RecalcPercents();
}

// Turns the visible panes of another manager into tabs of the target; hidden ones stay where they
// are. TRUE means that the target was found in this tree, not that a pane was attached.
BOOL CZynBarContainerManager::AttachManagerAsTabs(CZynDockingControlBar* target, CZynBarContainerManager& other)
{
    BOOL first;
    if (!FindContainer(target, first))
        return FALSE;
    for (CZynDockingControlBar* pane : PanesOf(other.m_panes)) {
        if (!IsShown(pane))
            continue;
        CZynDockingControlBar* tabbed = nullptr;
        // Attaching to a plain pane may produce a tabbed window that takes its place. It becomes
        // the target for the panes that follow, so that they all end up together.
        pane->AttachToTabWnd(target, ZYN_DOCK_DRAG, TRUE, &tabbed);
        if (tabbed)
            target = tabbed;
    }
    return TRUE;
}

// Brings a pane back to the node it remembers. The result is null when that node is not in this
// tree. It can also be another pane than the one given, when InsertRecentPane put it up elsewhere,
// and then the list of panes stays untouched.
CZynDockingControlBar* CZynBarContainerManager::AddPaneToRecentContainer(CZynDockingControlBar* pane,
                                                                         CZynBarContainer* node)
{
    if (!m_pRoot || !m_pRoot->FindNode(node, CZynBarContainer::FindNodeItself))
        return nullptr;
    // Sliders that went away with visible panes are made again.
    auto restoreSlider = [this](CZynBarContainer* without) {
        // A saved style of 0 means that the node gave no slider away, so none is made.
        if (!without->m_pSlider && without->m_dwSavedSliderStyle)
            without->m_pSlider = CreateSlider(without->m_rectSavedSlider, without->m_dwSavedSliderStyle);
    };
    // A node that has content gets a second part now and needs its own slider. In an empty node
    // the pane will stand alone, but the nodes above it gain a filled part and may need theirs.
    // The root is left out of that.
    if (!node->IsEmpty())
        restoreSlider(node);
    else
        for (CZynBarContainer* ancestor = node->m_pParent; ancestor && ancestor != m_pRoot;
             ancestor = ancestor->m_pParent)
            restoreSlider(ancestor);

    // A copy, so the order of the neighbours stays as RemovePane wrote it, whatever the insertion
    // does to the pane's memory.
    const std::vector<HWND> neighbours = pane->m_recentDockInfo.GetSide(!IsFloating()).m_arPanes;
    CZynDockingControlBar* result = node->InsertRecentPane(pane);
    if (result != pane)
        return result;
    m_pRoot->UpdateSliderVisibility();
    // Behind the nearest of the panes that stood before it.
    POSITION posBefore = nullptr;
    // The remembered list includes the pane itself, which ends the search. With A, B, P, C
    // remembered for P, it goes behind B, or behind A when B is no longer here. When neither is
    // here, it goes to the head. Windows that were destroyed meanwhile have no permanent object
    // and are passed over.
    for (HWND hwnd : neighbours) {
        if (hwnd == pane->GetSafeHwnd())
            break;
        if (const POSITION pos = m_panes.Find(CWnd::FromHandlePermanent(hwnd)))
            posBefore = pos;
    }
    if (posBefore)
        m_panes.InsertAfter(posBefore, pane);
    else
        m_panes.AddHead(pane);
    return pane;
}

BOOL CZynBarContainerManager::RemovePane(CZynDockingControlBar* pane)
{
    BOOL first;
    CZynBarContainer* node = FindContainer(pane, first);
    if (!node)
        return FALSE;
    // The node asks whether the pane is the second part, FindContainer told whether it is the
    // first.
    node->RemovePane(pane, !first);
    m_pRoot->UpdateSliderVisibility();
    if (const POSITION pos = m_panes.Find(pane)) {
        // The order is written down while the pane is still in the list, so that its own handle
        // marks its place in it. AddPaneToRecentContainer reads this when the pane comes back.
        std::vector<HWND>& panes = pane->m_recentDockInfo.GetSide(!IsFloating()).m_arPanes;
        panes.clear();
        for (CZynDockingControlBar* listed : PanesOf(m_panes))
            panes.push_back(listed->GetSafeHwnd());
        m_panes.RemoveAt(pos);
        // Remembers the room the pane had, for KeepRoomOf.
        m_rectEmptied = pane->m_recentDockInfo.GetRecentRect(!IsFloating());
    }
    return TRUE;
}

// Gives the rectangle at least the size of the room that was kept, at its own top left corner. A
// rectangle of 100 by 400 and a kept room of 250 by 300 give 250 by 400. The result is kept in
// turn, so repeated calls never shrink it; the next pane removed sets it anew.
CRect CZynBarContainerManager::KeepRoomOf(const CRect& rect)
{
    // Not where they stood: strips of pinned panes have come or gone between them.
    m_rectEmptied = CRect(rect.TopLeft(), CSize(std::max(rect.Width(), m_rectEmptied.Width()),
                                                std::max(rect.Height(), m_rectEmptied.Height())));
    return m_rectEmptied;
}

// Only the size is scaled. The position doesn't matter, as KeepRoomOf takes that from its
// argument.
void CZynBarContainerManager::ScaleKeptRoom(UINT oldDpi, UINT dpi)
{
    m_rectEmptied =
        CRect(m_rectEmptied.TopLeft(), CSize(CZynCommonTools::ScaleByDpiRatio(m_rectEmptied.Width(), oldDpi, dpi),
                                             CZynCommonTools::ScaleByDpiRatio(m_rectEmptied.Height(), oldDpi, dpi)));
}

// Puts a pane in the place of another, in its node as well as in the list. When the old one is not
// listed, the tree stays as it is and the new one is only added to the end of the list, once at
// most. The result is TRUE in each case.
BOOL CZynBarContainerManager::ReplacePane(CZynDockingControlBar* old, CZynDockingControlBar* fresh)
{
    const POSITION pos = m_panes.Find(old);
    if (!pos) {
        if (!m_panes.Find(fresh)) // it may have taken that place already
            m_panes.AddTail(fresh);
        return TRUE;
    }
    BOOL first;
    if (CZynBarContainer* node = FindContainer(old, first))
        node->SetPane(fresh, first);
    m_panes.SetAt(pos, fresh);
    return TRUE;
}

// Looks for the node that holds the pane directly. The flag is FALSE both for a second part and
// for a pane that isn't found, so it means something only when the returned node is not null.
CZynBarContainer* CZynBarContainerManager::FindContainer(CZynDockingControlBar* pane, BOOL& first)
{
    first = FALSE;
    if (!m_pRoot)
        return nullptr;
    if (CZynBarContainer* node = m_pRoot->FindNode(pane, CZynBarContainer::FindFirstPane)) {
        first = TRUE;
        return node;
    }
    return m_pRoot->FindNode(pane, CZynBarContainer::FindSecondPane);
}

void CZynBarContainerManager::StoreRecentContainerOf(CZynDockingControlBar* pane)
{
    BOOL first;
    if (CZynBarContainer* node = FindContainer(pane, first))
        node->StoreRecentContainer(pane);
}

// --- Sizes

void CZynBarContainerManager::OnSliderMove(CZynSlider* slider, int delta, HDWP& hdwp)
{
    if (!m_pRoot || !slider)
        return;
    // A slider inside the group shifts the border between the two parts of its node. The default
    // slider, handled below, lies at the edge of the group and changes the size of all of it.
    if (!slider->IsDefaultSlider()) {
        if (CZynBarContainer* node = m_pRoot->FindNode(slider, CZynBarContainer::FindSlider))
            node->ResizeByDelta(delta, hdwp);
        return;
    }
    CRect rect;
    m_pRoot->GetContentRect(rect);
    // GetContentRect answers in screen coordinates, while Resize wants those of the dock site.
    m_pDockSite->ScreenToClient(rect);
    CSize minSize;
    m_pRoot->GetMinSize(minSize);
    DWORD alignment = slider->GetCurrentAlignment();
    if (IsRightToLeft() && (alignment & CBRS_ORIENT_VERT))
        alignment ^= CBRS_ORIENT_VERT; // sides are the screen's, rectangles the dock site's
    // Only the edge at the slider moves, and it stops where the group reaches its minimum. For a
    // group at the left from 0 to 200 with a minimum of 80, a delta of -150 gives max(50, 80) = 80
    // as the new right edge.
    switch (alignment) {
    case CBRS_ALIGN_LEFT: rect.right = std::max(rect.right + delta, rect.left + minSize.cx); break;
    case CBRS_ALIGN_TOP: rect.bottom = std::max(rect.bottom + delta, rect.top + minSize.cy); break;
    case CBRS_ALIGN_RIGHT: rect.left = std::min(rect.left + delta, rect.right - minSize.cx); break;
    case CBRS_ALIGN_BOTTOM: rect.top = std::min(rect.top + delta, rect.bottom - minSize.cy); break;
    }
    ResizeTree(rect, hdwp);
}

// The limits are distances the slider may move from where it is now, not positions. An unknown
// slider leaves 0, 0 and -1. All rectangles in here are the screen's.
void CZynBarContainerManager::GetSliderLimits(CZynSlider* slider, int& min, int& max, int& lengthLimit)
{
    min = max = 0;
    lengthLimit = -1;
    if (!m_pRoot || !slider)
        return;
    CRect sliderRect, rect;
    slider->GetWindowRect(sliderRect);
    if (!slider->IsDefaultSlider()) {
        CZynBarContainer* node = m_pRoot->FindNode(slider, CZynBarContainer::FindSlider);
        if (!node)
            return;
        node->GetContentRect(rect);
        CSize firstSize, secondSize;
        node->GetFirstMinSize(firstSize);
        node->GetSecondMinSize(secondSize);
        if (IsRightToLeft() && !slider->IsHorizontal())
            std::swap(firstSize, secondSize); // the first part lies on the right
        // Each part keeps its minimum. With a node from 0 to 400, minimums of 50 and 60 and a
        // horizontal slider from 200 to 204, min is 0 + 50 - 200 + 1 = -149 and max is 400 - 60 -
        // 204 - 1 = 135.
        if (slider->IsHorizontal()) {
            min = rect.top + firstSize.cy - sliderRect.top + 1;
            max = rect.bottom - secondSize.cy - sliderRect.bottom - 1;
        } else {
            min = rect.left + firstSize.cx - sliderRect.left;
            max = rect.right - secondSize.cx - sliderRect.right - 1;
        }
        lengthLimit = node->GetLengthLimit();
        return;
    }
    m_pRoot->GetContentRect(rect);
    CSize minSize;
    m_pRoot->GetMinSize(minSize);
    // The shrunk rectangle turns inside out when the group is smaller than twice its minimum; its edges still count.
    rect.SetRect(rect.left + minSize.cx, rect.top + minSize.cy, rect.right - minSize.cx, rect.bottom - minSize.cy);
    // The group can grow only into the room that is still free in the frame. The dock manager
    // knows it; without one, the client area of the dock site serves.
    CRect freeRect(0, 0, 0, 0);
    if (CZynDockManager* dockManager = GetDockManager())
        freeRect = dockManager->GetClientBounds();
    else
        m_pDockSite->GetClientRect(freeRect);
    m_pDockSite->ClientToScreen(freeRect);
    freeRect.DeflateRect(m_nDockSiteMargin, m_nDockSiteMargin);
    // One limit comes from the group's minimum, the other from the free room. For a group at the
    // left edge 0 with a minimum width of 80, a slider from 200 to 204 and free room up to 1000,
    // min is 80 - 200 + 1 = -119 and max is 1000 - 204 - 1 = 795.
    switch (slider->GetCurrentAlignment()) {
    case CBRS_ALIGN_LEFT:
        min = rect.left - sliderRect.left + 1;
        max = freeRect.right - sliderRect.right - 1;
        break;
    case CBRS_ALIGN_TOP:
        min = rect.top - sliderRect.top + 1;
        max = freeRect.bottom - sliderRect.bottom - 1;
        break;
    case CBRS_ALIGN_RIGHT:
        min = freeRect.left - sliderRect.left + 1;
        max = rect.right - sliderRect.right - 1;
        break;
    case CBRS_ALIGN_BOTTOM:
        min = freeRect.top - sliderRect.top + 1;
        max = rect.bottom - sliderRect.bottom - 1;
        break;
    }
    lengthLimit = m_pRoot->GetLengthLimit();
}

void CZynBarContainerManager::ResizeTree(CRect rect, HDWP& hdwp)
{
    if (m_pRoot)
        m_pRoot->Resize(rect, hdwp);
}

int CZynBarContainerManager::StretchTree(int side, BOOL grow, int delta, HDWP& hdwp)
{
    // Sides 1 and 2 stretch the tree along x, all other values along y. Without grow the delta
    // changes its sign.
    const BOOL alongX = side == 1 || side == 2;
    return m_pRoot ? m_pRoot->Stretch(grow ? delta : -delta, alongX, TRUE, TRUE, hdwp) : 0;
}

void CZynBarContainerManager::GetRootRect(CRect& rect)
{
    rect.SetRectEmpty();
    if (m_pRoot)
        m_pRoot->GetContentRect(rect);
}

void CZynBarContainerManager::GetUncoveredRect(CRect& rect)
{
    CRect allRect, coveredRect(0, 0, 0, 0), windowRect;
    GetRootRect(allRect);
    for (const CObList* list : {&m_panes, &m_sliders})
        for (CWnd* window : ObjectsOf<CWnd>(*list)) {
            window->GetWindowRect(windowRect);
            // UnionRect ignores an empty rectangle, so the empty start value doesn't pull the
            // result towards the origin.
            coveredRect.UnionRect(coveredRect, windowRect);
        }
    // Windows can subtract only when a rectangle remains. If the windows cover 0 to 200 of a root
    // from 0 to 300 at full height, the result is 200 to 300. If an L shape would remain, the
    // whole root rectangle comes back.
    rect.SubtractRect(allRect, coveredRect);
}

void CZynBarContainerManager::GetMinSize(CSize& size)
{
    size = CSize(0, 0);
    if (m_pRoot)
        m_pRoot->GetMinSize(size);
}

// --- Questions to all panes, and orders

BOOL CZynBarContainerManager::UpdateVisibility()
{
    // The sliders are brought up to date before the question is answered, so a call after panes
    // were shown or hidden does both.
    if (m_pRoot)
        m_pRoot->UpdateSliderVisibility();
    return IsTreeVisible();
}

BOOL CZynBarContainerManager::IsTreeVisible()
{
    return m_pRoot && m_pRoot->HasVisiblePanes();
}

int CZynBarContainerManager::GetVisiblePaneCount()
{
    return int(std::ranges::count_if(PanesOf(m_panes), IsShown));
}

CZynDockingControlBar* CZynBarContainerManager::GetFirstPane()
{
    // The first in the list, whether visible or not; GetFirstVisiblePane skips the hidden ones.
    return m_panes.IsEmpty() ? nullptr : static_cast<CZynDockingControlBar*>(m_panes.GetHead());
}

CZynDockingControlBar* CZynBarContainerManager::GetFirstVisiblePane()
{
    for (CZynDockingControlBar* pane : PanesOf(m_panes))
        if (IsShown(pane))
            return pane;
    return nullptr;
}

BOOL CZynBarContainerManager::CanFloatAny()
{
    return std::ranges::any_of(PanesOf(m_panes), [](const auto* pane) { return pane->CanFloat(); });
}

BOOL CZynBarContainerManager::AllowsOuterInsertAny()
{
    return std::ranges::any_of(PanesOf(m_panes), [](const auto* pane) { return pane->AllowsOuterInsert(); });
}

BOOL CZynBarContainerManager::CanAllBeAttached()
{
    // An empty list gives TRUE here, whereas the questions for any pane give FALSE.
    return std::ranges::all_of(PanesOf(m_panes), [](const auto* pane) { return pane->CanBeAttached(); });
}

BOOL CZynBarContainerManager::IsAnyPaneActive()
{
    // Whether a pane is active is read from the state in which its caption is drawn.
    return std::ranges::any_of(PanesOf(m_panes), [](const auto* pane) {
        return pane->GetCaptionVisualState(CZynDockingControlBar::CaptionAsIs) != NoColor;
    });
}

void CZynBarContainerManager::EnableGrippers(BOOL enable)
{
    for (CZynDockingControlBar* pane : PanesOf(m_panes))
        pane->EnableGripper(enable);
}

void CZynBarContainerManager::HideAll()
{
    for (const CObList* list : {&m_panes, &m_sliders})
        for (CWnd* window : ObjectsOf<CWnd>(*list))
            window->ShowWindow(SW_HIDE);
}

void CZynBarContainerManager::SetKeepSlidOut(BOOL keep)
{
    for (CZynDockingControlBar* pane : PanesOf(m_panes))
        pane->SetKeepSlidOut(keep);
}

// Appends to the lists it is given and doesn't empty them. Either may be null when the caller has
// no use for it.
void CZynBarContainerManager::CollectVisible(CObList* panes, CObList* sliders)
{
    for (CZynDockingControlBar* pane : PanesOf(m_panes))
        if (panes && IsShown(pane))
            panes->AddTail(pane);
    for (CZynSlider* slider : ObjectsOf<CZynSlider>(m_sliders))
        if (sliders && IsShown(slider))
            sliders->AddTail(slider);
}

// Takes the visible windows out of the lists only. The tree still refers to them, and the windows
// themselves stay as they are.
void CZynBarContainerManager::RemoveVisible()
{
    CObList panes, sliders;
    CollectVisible(&panes, &sliders);
    RemoveListed(panes, sliders);
}

void CZynBarContainerManager::RemoveListed(const CObList& panes, const CObList& sliders)
{
    auto remove = [](CObList& from, const CObList& what) {
        for (POSITION pos = what.GetHeadPosition(); pos;)
            if (const POSITION posFound = from.Find(what.GetNext(pos)))
                from.RemoveAt(posFound);
    };
    remove(m_panes, panes);
    remove(m_sliders, sliders);
}

// --- What lies under the mouse

CZynDockingControlBar* CZynBarContainerManager::PaneFromPoint(CPoint point, int sensitivity, BOOL exactOnly,
                                                              BOOL& tabArea, BOOL& caption)
{
    // Only tabArea is cleared here. The caller must set caption to a start value, as it is written
    // only for some of the hits.
    tabArea = FALSE;
    const std::vector<CZynDockingControlBar*> panes = PanesOf(m_panes);
    for (CZynDockingControlBar* pane : panes) {
        if (!IsShown(pane))
            continue;
        CRect topRect(0, 0, 0, 0), bottomRect(0, 0, 0, 0), rect;
        pane->GetTabArea(topRect, bottomRect);
        if (topRect.PtInRect(point) || bottomRect.PtInRect(point)) {
            tabArea = TRUE;
            return pane;
        }
        if (pane->HitTest(point, TRUE) == HTCAPTION) {
            caption = TRUE;
            return pane;
        }
        // What is left is the body of the pane, without its caption and the tabs at the bottom.
        pane->GetWindowRect(rect);
        rect.top += pane->GetCaptionHeight();
        rect.bottom -= bottomRect.Height();
        if (!rect.PtInRect(point))
            continue;
        CZynDockManager* dockManager = GetDockManager();
        // While the docking markers are shown, the whole body counts as a hit. A highlighted pane
        // marker then decides about caption: the one for tabs stands for a drop on the caption,
        // the others don't.
        if (CZynSmartDockingManager* smart = dockManager ? dockManager->GetActiveSmartDocking() : nullptr) {
            if (smart->m_nHighlighted >= CZynSmartDockingManager::PaneLeft)
                caption = smart->m_nHighlighted == CZynSmartDockingManager::PaneTab;
            return pane;
        }
        // Without markers only a border strip inside the body counts. With a sensitivity of 10, a
        // point 5 from the edge is a hit and the middle is passed over. A sensitivity of 0 makes
        // the whole body count.
        CRect innerRect = rect;
        innerRect.DeflateRect(sensitivity, sensitivity);
        if (!sensitivity || !innerRect.PtInRect(point))
            return pane;
    }
    if (exactOnly)
        return nullptr;
    // The second round takes whole windows, enlarged by the sensitivity. It finds points just
    // outside a pane and also those in the middle that the first round let by. Where enlarged
    // panes overlap, the one earlier in the list wins.
    for (CZynDockingControlBar* pane : panes) {
        CRect rect;
        pane->GetWindowRect(rect);
        rect.InflateRect(sensitivity, sensitivity);
        if (IsShown(pane) && rect.PtInRect(point))
            return pane;
    }
    return nullptr;
}

BOOL CZynBarContainerManager::CaptionHitTest(CPoint point, CZynDockingControlBar*& pane)
{
    const CZynMiniFrameWnd* miniFrame = GetMiniFrame();
    // With several visible panes the frame's caption belongs to none of them. With no visible pane
    // the test goes on, and the last line returns FALSE.
    if (!miniFrame || GetVisiblePaneCount() > 1)
        return FALSE;
    miniFrame->ScreenToClient(&point);
    const CRect bordersRect = miniFrame->GetBorderSize();
    // Client coordinates start inside the borders and below the caption, so a point on the caption
    // has a negative y. The offset counts from the frame's outer corner instead: with a border of
    // 4 and a caption of 20, y = -10 becomes 14.
    point.Offset(bordersRect.left, bordersRect.top + miniFrame->GetCaptionHeight());
    if (!miniFrame->GetCaptionRect().PtInRect(point))
        return FALSE;
    pane = GetFirstVisiblePane();
    return pane != nullptr;
}

// --- Sliders

CZynSlider* CZynBarContainerManager::CreateSlider(CRect rect, DWORD sliderStyle, int id)
{
    // An id of -1 asks for the next number. A given id pushes the counter past itself: 7 with the
    // counter at 3 leaves it at 8, so later sliders don't get the same one.
    if (id == -1)
        id = m_nNextSliderId++;
    else
        m_nNextSliderId = std::max(m_nNextSliderId, id + 1);
    // An id that a listed slider already has is given up for the next number from the counter.
    for (CZynSlider* slider : ObjectsOf<CZynSlider>(m_sliders))
        if (slider->GetDlgCtrlID() == id)
            id = m_nNextSliderId++;
    CZynSlider* slider = CZynSlider::CreateSliderObject(FALSE, m_pDockSite);
    if (!slider->Create(sliderStyle, rect, m_pDockSite, UINT(id)))
        return nullptr; // it has deleted itself
    slider->ShowWindow(SW_SHOW);
    slider->SetManager(this);
    m_sliders.AddTail(slider);
    return slider;
}

// Cuts all ties between a slider and this manager: the list, its node and its pointer back. The
// window isn't destroyed here.
void CZynBarContainerManager::RemoveSlider(CZynSlider* slider)
{
    if (const POSITION pos = m_sliders.Find(slider))
        m_sliders.RemoveAt(pos);
    // The root can be null while a tree is being deleted, since Serialize takes it off the manager
    // before that.
    if (CZynBarContainer* node = m_pRoot ? m_pRoot->FindNode(slider, CZynBarContainer::FindSlider) : nullptr)
        node->m_pSlider = nullptr;
    slider->SetManager(nullptr);
}

void CZynBarContainerManager::NotifyDefaultSlider()
{
    if (m_pDefaultSlider && m_pDefaultSlider->GetSafeHwnd())
        m_pDefaultSlider->CheckEmpty();
}

// --- Tree

BOOL CZynBarContainerManager::IsPaneValid(CZynDockingControlBar* pane)
{
    // A tabbed window may have -1 for an id and is then valid as long as it holds a tab. Other
    // panes need an id of their own. A pane that fails also drops out of the list, so this
    // question has a side effect.
    auto* tabbed = dynamic_cast<CZynBaseTabbedBar*>(pane);
    if (pane->GetSafeHwnd() && (pane->GetDlgCtrlID() != -1 || (tabbed && tabbed->GetTabsNum() > 0)))
        return TRUE;
    if (const POSITION pos = m_panes.Find(pane))
        m_panes.RemoveAt(pos);
    return FALSE;
}

CZynDockingControlBar* CZynBarContainerManager::FindPaneByTabId(UINT id)
{
    return m_pRoot ? m_pRoot->FindPaneByTabId(id) : nullptr;
}

int CZynBarContainerManager::CountNodes()
{
    return m_pRoot ? m_pRoot->CountNodes() : 0;
}

int CZynBarContainerManager::GetTotalRefCount()
{
    return m_pRoot ? m_pRoot->GetTotalRefCount() : 0;
}

void CZynBarContainerManager::DropInvalidPanes()
{
    if (m_pRoot)
        m_pRoot->DropInvalidPanes();
}

CZynDockManager* CZynBarContainerManager::GetDockManager() const
{
    if (CZynMiniFrameWnd* miniFrame = GetMiniFrame())
        return miniFrame->GetDockManager(); // of a frame inside another one, it is not the owner's
    return m_pDockSite ? CZynCommonTools::GetDockManager(m_pDockSite) : nullptr;
}

// --- The stored layout

CZynSlider* CZynBarContainerManager::LoadSlider(CArchive& ar)
{
    // The slider is listed and knows its manager before its data is read, whereas CreateSlider
    // enters one only after its window exists.
    CZynSlider* slider = CZynSlider::CreateSliderObject(FALSE, m_pDockSite);
    m_sliders.AddTail(slider);
    slider->SetManager(this);
    slider->Load(ar);
    return slider;
}

void CZynBarContainerManager::Serialize(CArchive& ar)
{
    if (!m_pRoot)
        return;
    if (ar.IsStoring()) {
        // Nodes that nobody needs any more go first, so that they aren't written.
        m_pRoot->ReleaseRedundantNodes();
        m_pRoot->Serialize(ar);
        // The entries are gathered before the count is written, because panes without an id and
        // without tabs are left out. A pane 101 and a tabbed window whose first tab is 205 are
        // stored as 2, 101, -1, 205: the count is of panes, not of numbers.
        std::vector<int> entries;
        int count = 0;
        for (CZynDockingControlBar* pane : PanesOf(m_panes)) {
            const int id = pane->GetDlgCtrlID();
            if (id == -1) {
                auto* tabbed = dynamic_cast<CZynBaseTabbedBar*>(pane);
                const CWnd* first = tabbed ? tabbed->GetTabBar(0, FALSE) : nullptr;
                if (!first)
                    continue;
                entries.push_back(-1);
                entries.push_back(first->GetDlgCtrlID());
            } else
                entries.push_back(id);
            count++;
        }
        ar << count;
        for (int entry : entries)
            ar << entry;
        return;
    }

    m_arLoadedTabbed.clear();
    try {
        // The tree comes first in the archive and must be read first. The ids that follow are
        // matched with the ids its nodes have loaded.
        m_pRoot->Serialize(ar);
        CZynDockManager* dockManager = GetDockManager();
        // Thrown inside the try block, so that a missing dock manager gets the same cleanup as a
        // broken archive.
        if (!dockManager)
            AfxThrowArchiveException(CArchiveException::none);
        int count = 0;
        for (ar >> count; count > 0; count--) {
            int id = 0;
            ar >> id;
            CZynDockingControlBar* pane;
            if (id == -1) {
                ar >> id;
                pane = FindPaneByTabId(UINT(id));
            } else {
                pane = dynamic_cast<CZynDockingControlBar*>(dockManager->FindBarById(UINT(id), TRUE));
                if (pane)
                    m_pRoot->BindPaneById(id, pane);
            }
            // An id for which no pane exists is skipped, and a pane that is listed already isn't
            // entered twice.
            if (pane && !m_panes.Find(pane))
                m_panes.AddTail(pane);
        }
    } catch (...) {
        // A broken layout leaves no windows behind. The sliders go with the tree.
        for (HWND hwnd : m_arLoadedTabbed)
            if (CWnd* window = CWnd::FromHandlePermanent(hwnd))
                window->DestroyWindow();
        m_panes.RemoveAll();
        CZynBarContainer::DeleteTree(std::exchange(m_pRoot, nullptr)); // its sliders look for themselves in there
        // The manager gets an empty root again, so it stays usable for a caller that catches the
        // exception.
        m_pRoot = CreateNode();
        throw;
    }
}

// Notes windows that come into being while a layout is read, so that Serialize can destroy them if
// the reading fails. Handles are kept instead of pointers, since a window may be gone by then and
// its handle is simply not found.
void CZynBarContainerManager::OnTabbedPaneLoaded(CZynDockingControlBar* pane)
{
    m_arLoadedTabbed.push_back(pane->GetSafeHwnd());
}
