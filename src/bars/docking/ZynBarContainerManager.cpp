#include "bars/docking/ZynBarContainerManager.h"

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynBarContainer.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"

IMPLEMENT_DYNCREATE(CZynBarContainerManager, CObject)

namespace
{

constexpr DWORD LeftOrTop = CBRS_ALIGN_LEFT | CBRS_ALIGN_TOP;

BOOL IsShown(const CWnd* pWnd)
{
    return pWnd && pWnd->GetSafeHwnd() && (pWnd->GetStyle() & WS_VISIBLE);
}

std::vector<CZynDockingControlBar*> PanesOf(const CObList& panes)
{
    return ObjectsOf<CZynDockingControlBar>(panes);
}

} // namespace

CZynBarContainerManager::~CZynBarContainerManager()
{
    for (CZynSlider* pSlider : ObjectsOf<CZynSlider>(m_sliders))
        if (m_bOwnsTree)
            pSlider->SetManager(nullptr);
    if (m_bOwnsTree)
        CZynBarContainer::DeleteTree(m_pRoot);
}

BOOL CZynBarContainerManager::Create(CWnd* pDockSite, CZynSlider* pDefaultSlider, CRuntimeClass* pNodeClass)
{
    m_pDockSite = pDockSite;
    m_pNodeClass = pNodeClass;
    m_pDefaultSlider = pDefaultSlider;
    m_pRoot = CreateNode();
    return TRUE;
}

CZynBarContainer* CZynBarContainerManager::CreateNode()
{
    auto* pNode = m_pNodeClass ? static_cast<CZynBarContainer*>(m_pNodeClass->CreateObject()) : new CZynBarContainer;
    pNode->SetManager(this, FALSE);
    return pNode;
}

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

BOOL CZynBarContainerManager::IsRightToLeft() const
{
    return m_pDockSite && m_pDockSite->GetSafeHwnd() && (m_pDockSite->GetExStyle() & WS_EX_LAYOUTRTL);
}

CRect CZynBarContainerManager::GetRectInDockSite(const CWnd* pWnd) const
{
    CRect rect;
    pWnd->GetWindowRect(rect);
    m_pDockSite->ScreenToClient(rect);
    return rect;
}

// --- Panes join

BOOL CZynBarContainerManager::AddPane(CZynDockingControlBar* pPane)
{
    if (!m_pRoot || !pPane)
        return FALSE;
    m_pRoot->SetPane(pPane, TRUE);
    m_panes.AddTail(pPane);
    return TRUE;
}

// Cuts a target's place in two. The newcomer gets its size across the slider, but no more than half.
BOOL CZynBarContainerManager::Divide(CRect rectTarget, CSize sizeNew, DWORD dwAlignment, Division& division) const
{
    dwAlignment &= CBRS_ALIGN_ANY;
    // In mirrored coordinates left and right mean the other side.
    if (IsRightToLeft() && (dwAlignment & CBRS_ORIENT_VERT))
        dwAlignment ^= CBRS_ORIENT_VERT;
    CRect rectNew = rectTarget, rectSlider = rectTarget, rectRest = rectTarget;
    const int nWidth = std::min<int>(rectTarget.Width() / 2, sizeNew.cx);
    const int nHeight = std::min<int>(rectTarget.Height() / 2, sizeNew.cy);
    switch (dwAlignment) {
    case CBRS_ALIGN_LEFT:
        rectSlider.left = rectNew.right = rectTarget.left + nWidth;
        rectRest.left = rectSlider.right = rectSlider.left + m_nSliderThickness;
        break;
    case CBRS_ALIGN_TOP:
        rectSlider.top = rectNew.bottom = rectTarget.top + nHeight;
        rectRest.top = rectSlider.bottom = rectSlider.top + m_nSliderThickness;
        break;
    case CBRS_ALIGN_RIGHT:
        rectSlider.right = rectNew.left = rectTarget.right - nWidth;
        rectRest.right = rectSlider.left = rectSlider.right - m_nSliderThickness;
        break;
    case CBRS_ALIGN_BOTTOM:
        rectSlider.bottom = rectNew.top = rectTarget.bottom - nHeight;
        rectRest.bottom = rectSlider.top = rectSlider.bottom - m_nSliderThickness;
        break;
    default: return FALSE;
    }
    division = {rectNew, rectSlider, rectRest, (dwAlignment & LeftOrTop) != 0,
                DWORD(dwAlignment & CBRS_ORIENT_HORZ ? ZYN_SLIDER_HORIZONTAL : ZYN_SLIDER_VERTICAL)};
    return TRUE;
}

BOOL CZynBarContainerManager::InsertPane(CZynDockingControlBar* pNew, CZynDockingControlBar* pTarget, DWORD dwAlignment)
{
    BOOL bFirst;
    if (!pTarget || pNew == pTarget || !m_panes.Find(pTarget) || !FindContainer(pTarget, bFirst))
        return FALSE;
    CSize sizeNew = GetRectInDockSite(pNew).Size(), sizeMin;
    pNew->GetMinSize(sizeMin);
    sizeNew = CSize(std::max(sizeNew.cx, sizeMin.cx), std::max(sizeNew.cy, sizeMin.cy));
    Division division;
    if (!Divide(GetRectInDockSite(pTarget), sizeNew, dwAlignment, division))
        return FALSE;
    CZynSlider* pSlider = CreateSlider(division.rectSlider, division.dwSliderStyle);
    if (!pSlider)
        return FALSE;

    auto place = [](CZynDockingControlBar* pPane, const CRect& rect) {
        pPane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                            nullptr);
    };
    place(pTarget, division.rectRest);
    place(pNew, division.rectNew);
    const POSITION pos = m_panes.Find(pTarget);
    if (dwAlignment & LeftOrTop)
        m_panes.InsertBefore(pos, pNew);
    else
        m_panes.InsertAfter(pos, pNew);

    CZynBarContainer* pNode = CreateNode();
    pNode->SetPane(pNew, division.bNewFirst);
    pNode->SetPane(pTarget, !division.bNewFirst);
    pNode->m_pSlider = pSlider;
    m_pRoot->AttachNode(pNode, !division.bNewFirst);
    m_pRoot->UpdateSliderVisibility(); // the pane may come hidden
    return TRUE;
}

BOOL CZynBarContainerManager::DockTreeBeside(CZynDockingControlBar* pTarget, CZynBarContainer* pTree, DWORD dwAlignment)
{
    CRect rectTree;
    pTree->GetContentRect(rectTree);
    CSize sizeMin;
    pTree->GetMinSize(sizeMin);
    const CSize sizeTree(std::max<int>(rectTree.Width(), sizeMin.cx), std::max<int>(rectTree.Height(), sizeMin.cy));
    Division division;
    if (!Divide(GetRectInDockSite(pTarget), sizeTree, dwAlignment, division))
        return FALSE;
    CZynSlider* pSlider = CreateSlider(division.rectSlider, division.dwSliderStyle);
    if (!pSlider)
        return FALSE;
    pTarget->MoveWindow(division.rectRest);
    HDWP hdwp = nullptr;
    pTree->Resize(division.rectNew, hdwp);
    pSlider->SetWindowPos(&CWnd::wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);

    CZynBarContainer* pNode = CreateNode();
    pNode->SetPane(pTarget, !division.bNewFirst);
    pNode->m_pSlider = pSlider;
    m_pRoot->AttachNode(pNode, !division.bNewFirst);
    pNode->SetChild(pTree, division.bNewFirst);
    return TRUE;
}

BOOL CZynBarContainerManager::AddManagerBeside(CZynDockingControlBar* pTarget, DWORD dwAlignment,
                                               CZynBarContainerManager& other, BOOL bCopy)
{
    BOOL bFirst;
    if (&other == this || !pTarget || !m_panes.Find(pTarget) || !FindContainer(pTarget, bFirst) || !other.m_pRoot)
        return FALSE;
    CObList panes, sliders;
    other.CollectVisible(&panes, &sliders);
    CWnd* pOldDockSite = other.GetDockSite();
    // The windows move before their tree, since a tree measures them where they are.
    CZynCommonTools::ReparentBars(panes, m_pDockSite, TRUE);
    CZynCommonTools::ReparentBars(sliders, m_pDockSite, TRUE);
    CZynBarContainer* pTree = bCopy ? other.m_pRoot->CloneVisible(m_pRoot) : other.m_pRoot;
    pTree->SetManager(this, TRUE);
    if (!DockTreeBeside(pTarget, pTree, dwAlignment)) {
        CZynCommonTools::ReparentBars(panes, pOldDockSite, TRUE);
        CZynCommonTools::ReparentBars(sliders, pOldDockSite, TRUE);
        pTree->SetManager(&other, TRUE);
        if (bCopy)
            other.m_pRoot->TakeBack(pTree);
        return FALSE;
    }
    if (bCopy) {
        other.RemoveListed(panes, sliders);
    } else {
        other.m_bOwnsTree = FALSE;
        other.m_pRoot = nullptr;
        other.m_panes.RemoveAll();
        other.m_sliders.RemoveAll();
    }

    POSITION pos = m_panes.Find(pTarget);
    for (CZynDockingControlBar* pPane : PanesOf(panes))
        if (dwAlignment & LeftOrTop)
            m_panes.InsertBefore(pos, pPane);
        else
            pos = m_panes.InsertAfter(pos, pPane);
    TakeSliders(sliders);
    FinishTakeOver();
    return TRUE;
}

BOOL CZynBarContainerManager::TakeOverManager(CZynBarContainerManager& other, BOOL bOuter)
{
    CZynDockManager* pDockManager = GetDockManager();
    if (&other == this || !m_pRoot || !m_pRoot->IsEmpty() || !other.m_pRoot || !pDockManager)
        return FALSE;
    m_panes.RemoveAll();
    m_sliders.RemoveAll();
    other.CollectVisible(&m_panes, &m_sliders);
    CZynCommonTools::ReparentBars(m_panes, m_pDockSite, TRUE);
    CZynCommonTools::ReparentBars(m_sliders, m_pDockSite, TRUE);
    other.RemoveListed(m_panes, m_sliders);
    // What the root still holds are empty nodes that somebody may remember.
    CZynBarContainer::DeleteTree(std::exchange(m_pRoot->m_pFirstChild, nullptr));
    CZynBarContainer* pTree = other.m_pRoot->CloneVisible(m_pRoot);
    pTree->SetManager(this, TRUE);
    m_pRoot->SetChild(pTree, TRUE);
    for (CZynSlider* pSlider : ObjectsOf<CZynSlider>(m_sliders))
        pSlider->SetManager(this);
    for (CZynDockingControlBar* pPane : PanesOf(m_panes)) {
        if (m_pDefaultSlider) {
            pPane->SetDefaultSlider(m_pDefaultSlider->GetSafeHwnd());
            pPane->SetBarAlignment(m_pDefaultSlider->GetCurrentAlignment());
        }
        pDockManager->AddControlBar(pPane, !bOuter, FALSE, bOuter);
    }
    FinishTakeOver();
    return TRUE;
}

void CZynBarContainerManager::TakeSliders(const CObList& sliders)
{
    for (CZynSlider* pSlider : ObjectsOf<CZynSlider>(sliders)) {
        m_sliders.AddTail(pSlider);
        pSlider->SetManager(this);
    }
}

void CZynBarContainerManager::FinishTakeOver()
{
    for (CZynDockingControlBar* pPane : PanesOf(m_panes)) {
        pPane->EnableGripper(TRUE);
        pPane->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
    }
    m_pRoot->UpdateSliderVisibility();
    m_pRoot->RecalcPercents();
}

BOOL CZynBarContainerManager::AttachManagerAsTabs(CZynDockingControlBar* pTarget, CZynBarContainerManager& other)
{
    BOOL bFirst;
    if (!FindContainer(pTarget, bFirst))
        return FALSE;
    for (CZynDockingControlBar* pPane : PanesOf(other.m_panes)) {
        if (!IsShown(pPane))
            continue;
        CZynDockingControlBar* pTabbed = nullptr;
        pPane->AttachToTabWnd(pTarget, ZYN_DOCK_DRAG, TRUE, &pTabbed);
        if (pTabbed)
            pTarget = pTabbed;
    }
    return TRUE;
}

CZynDockingControlBar* CZynBarContainerManager::AddPaneToRecentContainer(CZynDockingControlBar* pPane,
                                                                         CZynBarContainer* pNode)
{
    if (!m_pRoot || !m_pRoot->FindNode(pNode, CZynBarContainer::FindNodeItself))
        return nullptr;
    // Sliders that went away with visible panes are made again.
    auto restoreSlider = [this](CZynBarContainer* pWithout) {
        if (!pWithout->m_pSlider && pWithout->m_dwSavedSliderStyle)
            pWithout->m_pSlider = CreateSlider(pWithout->m_rectSavedSlider, pWithout->m_dwSavedSliderStyle);
    };
    if (!pNode->IsEmpty())
        restoreSlider(pNode);
    else
        for (CZynBarContainer* pAncestor = pNode->m_pParent; pAncestor && pAncestor != m_pRoot;
             pAncestor = pAncestor->m_pParent)
            restoreSlider(pAncestor);

    const std::vector<HWND> arNeighbours = pPane->m_recentDockInfo.GetSide(!IsFloating()).m_arPanes;
    CZynDockingControlBar* pResult = pNode->InsertRecentPane(pPane);
    if (pResult != pPane)
        return pResult;
    m_pRoot->UpdateSliderVisibility();
    // Behind the nearest of the panes that stood before it.
    POSITION posBefore = nullptr;
    for (HWND hwnd : arNeighbours) {
        if (hwnd == pPane->GetSafeHwnd())
            break;
        if (const POSITION pos = m_panes.Find(CWnd::FromHandlePermanent(hwnd)))
            posBefore = pos;
    }
    if (posBefore)
        m_panes.InsertAfter(posBefore, pPane);
    else
        m_panes.AddHead(pPane);
    return pPane;
}

BOOL CZynBarContainerManager::RemovePane(CZynDockingControlBar* pPane)
{
    BOOL bFirst;
    CZynBarContainer* pNode = FindContainer(pPane, bFirst);
    if (!pNode)
        return FALSE;
    pNode->RemovePane(pPane, !bFirst);
    m_pRoot->UpdateSliderVisibility();
    if (const POSITION pos = m_panes.Find(pPane)) {
        std::vector<HWND>& arPanes = pPane->m_recentDockInfo.GetSide(!IsFloating()).m_arPanes;
        arPanes.clear();
        for (CZynDockingControlBar* pListed : PanesOf(m_panes))
            arPanes.push_back(pListed->GetSafeHwnd());
        m_panes.RemoveAt(pos);
    }
    return TRUE;
}

BOOL CZynBarContainerManager::ReplacePane(CZynDockingControlBar* pOld, CZynDockingControlBar* pNew)
{
    const POSITION pos = m_panes.Find(pOld);
    if (!pos) {
        m_panes.AddTail(pNew);
        return TRUE;
    }
    BOOL bFirst;
    if (CZynBarContainer* pNode = FindContainer(pOld, bFirst))
        pNode->SetPane(pNew, bFirst);
    m_panes.SetAt(pos, pNew);
    return TRUE;
}

CZynBarContainer* CZynBarContainerManager::FindContainer(CZynDockingControlBar* pPane, BOOL& bFirst)
{
    bFirst = FALSE;
    if (!m_pRoot)
        return nullptr;
    if (CZynBarContainer* pNode = m_pRoot->FindNode(pPane, CZynBarContainer::FindFirstPane)) {
        bFirst = TRUE;
        return pNode;
    }
    return m_pRoot->FindNode(pPane, CZynBarContainer::FindSecondPane);
}

void CZynBarContainerManager::StoreRecentContainerOf(CZynDockingControlBar* pPane)
{
    BOOL bFirst;
    if (CZynBarContainer* pNode = FindContainer(pPane, bFirst))
        pNode->StoreRecentContainer(pPane);
}

// --- Sizes

void CZynBarContainerManager::OnSliderMove(CZynSlider* pSlider, int nDelta, HDWP& hdwp)
{
    if (!m_pRoot || !pSlider)
        return;
    if (!pSlider->IsDefaultSlider()) {
        if (CZynBarContainer* pNode = m_pRoot->FindNode(pSlider, CZynBarContainer::FindSlider))
            pNode->ResizeByDelta(nDelta, hdwp);
        return;
    }
    CRect rect;
    m_pRoot->GetContentRect(rect);
    m_pDockSite->ScreenToClient(rect);
    CSize sizeMin;
    m_pRoot->GetMinSize(sizeMin);
    switch (pSlider->GetCurrentAlignment()) {
    case CBRS_ALIGN_LEFT: rect.right = std::max(rect.right + nDelta, rect.left + sizeMin.cx); break;
    case CBRS_ALIGN_TOP: rect.bottom = std::max(rect.bottom + nDelta, rect.top + sizeMin.cy); break;
    case CBRS_ALIGN_RIGHT: rect.left = std::min(rect.left + nDelta, rect.right - sizeMin.cx); break;
    case CBRS_ALIGN_BOTTOM: rect.top = std::min(rect.top + nDelta, rect.bottom - sizeMin.cy); break;
    }
    ResizeTree(rect, hdwp);
}

void CZynBarContainerManager::GetSliderLimits(CZynSlider* pSlider, int& nMin, int& nMax, int& nLengthLimit)
{
    nMin = nMax = 0;
    nLengthLimit = -1;
    if (!m_pRoot || !pSlider)
        return;
    CRect rectSlider, rect;
    pSlider->GetWindowRect(rectSlider);
    if (!pSlider->IsDefaultSlider()) {
        CZynBarContainer* pNode = m_pRoot->FindNode(pSlider, CZynBarContainer::FindSlider);
        if (!pNode)
            return;
        pNode->GetContentRect(rect);
        CSize sizeFirst, sizeSecond;
        pNode->GetFirstMinSize(sizeFirst);
        pNode->GetSecondMinSize(sizeSecond);
        if (IsRightToLeft() && !pSlider->IsHorizontal())
            std::swap(sizeFirst, sizeSecond); // the first part lies on the right
        if (pSlider->IsHorizontal()) {
            nMin = rect.top + sizeFirst.cy - rectSlider.top + 1;
            nMax = rect.bottom - sizeSecond.cy - rectSlider.bottom - 1;
        } else {
            nMin = rect.left + sizeFirst.cx - rectSlider.left;
            nMax = rect.right - sizeSecond.cx - rectSlider.right - 1;
        }
        nLengthLimit = pNode->GetLengthLimit();
        return;
    }
    m_pRoot->GetContentRect(rect);
    CSize sizeMin;
    m_pRoot->GetMinSize(sizeMin);
    // The shrunk rectangle turns inside out when the group is smaller than twice its minimum; its edges still count.
    rect.SetRect(rect.left + sizeMin.cx, rect.top + sizeMin.cy, rect.right - sizeMin.cx, rect.bottom - sizeMin.cy);
    CRect rectFree(0, 0, 0, 0);
    if (CZynDockManager* pDockManager = GetDockManager())
        rectFree = pDockManager->GetClientBounds();
    else
        m_pDockSite->GetClientRect(rectFree);
    m_pDockSite->ClientToScreen(rectFree);
    rectFree.DeflateRect(m_nDockSiteMargin, m_nDockSiteMargin);
    DWORD dwAlignment = pSlider->GetCurrentAlignment();
    if (IsRightToLeft() && (dwAlignment & CBRS_ORIENT_VERT))
        dwAlignment ^= CBRS_ORIENT_VERT; // rectangles are the screen's
    switch (dwAlignment) {
    case CBRS_ALIGN_LEFT:
        nMin = rect.left - rectSlider.left + 1;
        nMax = rectFree.right - rectSlider.right - 1;
        break;
    case CBRS_ALIGN_TOP:
        nMin = rect.top - rectSlider.top + 1;
        nMax = rectFree.bottom - rectSlider.bottom - 1;
        break;
    case CBRS_ALIGN_RIGHT:
        nMin = rectFree.left - rectSlider.left + 1;
        nMax = rect.right - rectSlider.right - 1;
        break;
    case CBRS_ALIGN_BOTTOM:
        nMin = rectFree.top - rectSlider.top + 1;
        nMax = rect.bottom - rectSlider.bottom - 1;
        break;
    }
    nLengthLimit = m_pRoot->GetLengthLimit();
}

void CZynBarContainerManager::ResizeTree(CRect rect, HDWP& hdwp)
{
    if (m_pRoot)
        m_pRoot->Resize(rect, hdwp);
}

int CZynBarContainerManager::StretchTree(int nSide, BOOL bGrow, int nDelta, HDWP& hdwp)
{
    const BOOL bAlongX = nSide == 1 || nSide == 2;
    return m_pRoot ? m_pRoot->Stretch(bGrow ? nDelta : -nDelta, bAlongX, TRUE, TRUE, hdwp) : 0;
}

void CZynBarContainerManager::GetRootRect(CRect& rect)
{
    rect.SetRectEmpty();
    if (m_pRoot)
        m_pRoot->GetContentRect(rect);
}

void CZynBarContainerManager::GetUncoveredRect(CRect& rect)
{
    CRect rectAll, rectCovered(0, 0, 0, 0), rectWindow;
    GetRootRect(rectAll);
    for (const CObList* pList : {&m_panes, &m_sliders})
        for (CWnd* pWnd : ObjectsOf<CWnd>(*pList)) {
            pWnd->GetWindowRect(rectWindow);
            rectCovered.UnionRect(rectCovered, rectWindow);
        }
    rect.SubtractRect(rectAll, rectCovered);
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
    return m_panes.IsEmpty() ? nullptr : static_cast<CZynDockingControlBar*>(m_panes.GetHead());
}

CZynDockingControlBar* CZynBarContainerManager::GetFirstVisiblePane()
{
    for (CZynDockingControlBar* pPane : PanesOf(m_panes))
        if (IsShown(pPane))
            return pPane;
    return nullptr;
}

BOOL CZynBarContainerManager::CanFloatAny()
{
    return std::ranges::any_of(PanesOf(m_panes), [](const auto* pPane) { return pPane->CanFloat(); });
}

BOOL CZynBarContainerManager::AllowsOuterInsertAny()
{
    return std::ranges::any_of(PanesOf(m_panes), [](const auto* pPane) { return pPane->AllowsOuterInsert(); });
}

BOOL CZynBarContainerManager::CanAllBeAttached()
{
    return std::ranges::all_of(PanesOf(m_panes), [](const auto* pPane) { return pPane->CanBeAttached(); });
}

BOOL CZynBarContainerManager::IsAnyPaneActive()
{
    return std::ranges::any_of(PanesOf(m_panes), [](const auto* pPane) {
        return pPane->GetCaptionVisualState(CZynDockingControlBar::CaptionAsIs) != COLORREF(-1);
    });
}

void CZynBarContainerManager::EnableGrippers(BOOL bEnable)
{
    for (CZynDockingControlBar* pPane : PanesOf(m_panes))
        pPane->EnableGripper(bEnable);
}

void CZynBarContainerManager::HideAll()
{
    for (const CObList* pList : {&m_panes, &m_sliders})
        for (CWnd* pWnd : ObjectsOf<CWnd>(*pList))
            pWnd->ShowWindow(SW_HIDE);
}

void CZynBarContainerManager::SetKeepSlidOut(BOOL bKeep)
{
    for (CZynDockingControlBar* pPane : PanesOf(m_panes))
        pPane->SetKeepSlidOut(bKeep);
}

void CZynBarContainerManager::CollectVisible(CObList* pPanes, CObList* pSliders)
{
    for (CZynDockingControlBar* pPane : PanesOf(m_panes))
        if (pPanes && IsShown(pPane))
            pPanes->AddTail(pPane);
    for (CZynSlider* pSlider : ObjectsOf<CZynSlider>(m_sliders))
        if (pSliders && IsShown(pSlider))
            pSliders->AddTail(pSlider);
}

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

CZynDockingControlBar* CZynBarContainerManager::PaneFromPoint(CPoint point, int nSensitivity, BOOL bExactOnly,
                                                              BOOL& bTabArea, BOOL& bCaption)
{
    bTabArea = FALSE;
    const std::vector<CZynDockingControlBar*> panes = PanesOf(m_panes);
    for (CZynDockingControlBar* pPane : panes) {
        if (!IsShown(pPane))
            continue;
        CRect rectTop(0, 0, 0, 0), rectBottom(0, 0, 0, 0), rect;
        pPane->GetTabArea(rectTop, rectBottom);
        if (rectTop.PtInRect(point) || rectBottom.PtInRect(point)) {
            bTabArea = TRUE;
            return pPane;
        }
        if (pPane->HitTest(point, TRUE) == HTCAPTION) {
            bCaption = TRUE;
            return pPane;
        }
        pPane->GetWindowRect(rect);
        rect.top += pPane->GetCaptionHeight();
        rect.bottom -= rectBottom.Height();
        if (!rect.PtInRect(point))
            continue;
        CZynDockManager* pDockManager = GetDockManager();
        if (CZynSmartDockingManager* pSmart = pDockManager ? pDockManager->GetActiveSmartDocking() : nullptr) {
            if (pSmart->m_nHighlighted >= CZynSmartDockingManager::PaneLeft)
                bCaption = pSmart->m_nHighlighted == CZynSmartDockingManager::PaneTab;
            return pPane;
        }
        CRect rectInner = rect;
        rectInner.DeflateRect(nSensitivity, nSensitivity);
        if (!nSensitivity || !rectInner.PtInRect(point))
            return pPane;
    }
    if (bExactOnly)
        return nullptr;
    for (CZynDockingControlBar* pPane : panes) {
        CRect rect;
        pPane->GetWindowRect(rect);
        rect.InflateRect(nSensitivity, nSensitivity);
        if (IsShown(pPane) && rect.PtInRect(point))
            return pPane;
    }
    return nullptr;
}

BOOL CZynBarContainerManager::CaptionHitTest(CPoint point, CZynDockingControlBar*& pPane)
{
    const CZynMiniFrameWnd* pMiniFrame = GetMiniFrame();
    if (!pMiniFrame || GetVisiblePaneCount() > 1)
        return FALSE;
    pMiniFrame->ScreenToClient(&point);
    const CRect rectBorders = pMiniFrame->GetBorderSize();
    point.Offset(rectBorders.left, rectBorders.top + pMiniFrame->GetCaptionHeight());
    if (!pMiniFrame->GetCaptionRect().PtInRect(point))
        return FALSE;
    pPane = GetFirstVisiblePane();
    return pPane != nullptr;
}

// --- Sliders

CZynSlider* CZynBarContainerManager::CreateSlider(CRect rect, DWORD dwSliderStyle, int nID)
{
    if (nID == -1)
        nID = m_nNextSliderId++;
    else
        m_nNextSliderId = std::max(m_nNextSliderId, nID + 1);
    for (CZynSlider* pSlider : ObjectsOf<CZynSlider>(m_sliders))
        if (pSlider->GetDlgCtrlID() == nID)
            nID = m_nNextSliderId++;
    CZynSlider* pSlider = CZynSlider::CreateSliderObject(FALSE, m_pDockSite);
    if (!pSlider->Create(dwSliderStyle, rect, m_pDockSite, UINT(nID))) {
        delete pSlider;
        return nullptr;
    }
    pSlider->ShowWindow(SW_SHOW);
    pSlider->SetManager(this);
    m_sliders.AddTail(pSlider);
    return pSlider;
}

void CZynBarContainerManager::RemoveSlider(CZynSlider* pSlider)
{
    if (const POSITION pos = m_sliders.Find(pSlider))
        m_sliders.RemoveAt(pos);
    if (CZynBarContainer* pNode = m_pRoot ? m_pRoot->FindNode(pSlider, CZynBarContainer::FindSlider) : nullptr)
        pNode->m_pSlider = nullptr;
    pSlider->SetManager(nullptr);
}

void CZynBarContainerManager::NotifyDefaultSlider()
{
    if (m_pDefaultSlider && m_pDefaultSlider->GetSafeHwnd())
        m_pDefaultSlider->CheckEmpty();
}

// --- Tree

BOOL CZynBarContainerManager::IsPaneValid(CZynDockingControlBar* pPane)
{
    auto* pTabbed = dynamic_cast<CZynBaseTabbedBar*>(pPane);
    if (pPane->GetSafeHwnd() && (pPane->GetDlgCtrlID() != -1 || (pTabbed && pTabbed->GetTabsNum() > 0)))
        return TRUE;
    if (const POSITION pos = m_panes.Find(pPane))
        m_panes.RemoveAt(pos);
    return FALSE;
}

CZynDockingControlBar* CZynBarContainerManager::FindPaneByTabId(UINT nID)
{
    return m_pRoot ? m_pRoot->FindPaneByTabId(nID) : nullptr;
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
    if (CZynMiniFrameWnd* pMiniFrame = GetMiniFrame())
        return CZynCommonTools::GetDockManager(pMiniFrame->GetOwner());
    return m_pDockSite ? CZynCommonTools::GetDockManager(m_pDockSite) : nullptr;
}

// --- The stored layout

CZynSlider* CZynBarContainerManager::LoadSlider(CArchive& ar)
{
    CZynSlider* pSlider = CZynSlider::CreateSliderObject(FALSE, m_pDockSite);
    m_sliders.AddTail(pSlider);
    pSlider->SetManager(this);
    pSlider->Serialize(ar);
    return pSlider;
}

void CZynBarContainerManager::Serialize(CArchive& ar)
{
    if (!m_pRoot)
        return;
    if (ar.IsStoring()) {
        m_pRoot->ReleaseRedundantNodes();
        m_pRoot->Serialize(ar);
        std::vector<int> arEntries;
        int nCount = 0;
        for (CZynDockingControlBar* pPane : PanesOf(m_panes)) {
            const int nID = pPane->GetDlgCtrlID();
            if (nID == -1) {
                auto* pTabbed = dynamic_cast<CZynBaseTabbedBar*>(pPane);
                const CWnd* pFirst = pTabbed ? pTabbed->GetTabBar(0, FALSE) : nullptr;
                if (!pFirst)
                    continue;
                arEntries.push_back(-1);
                arEntries.push_back(pFirst->GetDlgCtrlID());
            } else
                arEntries.push_back(nID);
            nCount++;
        }
        ar << nCount;
        for (int nEntry : arEntries)
            ar << nEntry;
        return;
    }

    m_arLoadedTabbed.clear();
    try {
        m_pRoot->Serialize(ar);
        CZynDockManager* pDockManager = GetDockManager();
        if (!pDockManager)
            AfxThrowArchiveException(CArchiveException::none);
        int nCount = 0;
        for (ar >> nCount; nCount > 0; nCount--) {
            int nID = 0;
            ar >> nID;
            CZynDockingControlBar* pPane;
            if (nID == -1) {
                ar >> nID;
                pPane = FindPaneByTabId(UINT(nID));
            } else {
                pPane = dynamic_cast<CZynDockingControlBar*>(pDockManager->FindBarById(UINT(nID), TRUE));
                if (pPane)
                    m_pRoot->BindPaneById(nID, pPane);
            }
            if (pPane && !m_panes.Find(pPane))
                m_panes.AddTail(pPane);
        }
    } catch (...) {
        // A broken layout leaves no windows behind. The sliders go with the tree.
        for (HWND hwnd : m_arLoadedTabbed)
            if (CWnd* pWnd = CWnd::FromHandlePermanent(hwnd))
                pWnd->DestroyWindow();
        m_panes.RemoveAll();
        CZynBarContainer::DeleteTree(m_pRoot);
        m_pRoot = CreateNode();
        throw;
    }
}

void CZynBarContainerManager::OnTabbedPaneLoaded(CZynDockingControlBar* pPane)
{
    m_arLoadedTabbed.push_back(pPane->GetSafeHwnd());
}
