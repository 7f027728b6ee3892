// The dock manager's lists, and what is looked up in them.

#include "bars/docking/ZynDockManager.h"

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"

CZynDockManager::CZynDockManager() = default;

CZynDockManager::~CZynDockManager() = default;

BOOL CZynDockManager::Create(CFrameWnd* pFrame)
{
    m_pDockSite = pFrame;
    return TRUE;
}

BOOL CZynDockManager::AddControlBar(CZynBaseControlBar* pBar, BOOL bAtTail, BOOL bAutoHide, BOOL bBeforeOuter)
{
    CObList& lstBars = bAutoHide ? m_lstAutoHide : m_lstBars;
    if (!pBar || lstBars.Find(pBar))
        return FALSE;
    if (bAtTail) {
        lstBars.AddTail(pBar);
    } else if (bBeforeOuter) {
        POSITION pos = lstBars.GetHeadPosition();
        while (pos && !static_cast<CZynBaseControlBar*>(lstBars.GetAt(pos))->AllowsOuterInsert())
            lstBars.GetNext(pos);
        if (pos)
            lstBars.InsertBefore(pos, pBar);
        else
            lstBars.AddTail(pBar);
    } else {
        lstBars.AddHead(pBar);
    }
    pBar->SetDockSite(m_pDockSite);
    return TRUE;
}

BOOL CZynDockManager::InsertControlBar(CZynBaseControlBar* pBar, CZynBaseControlBar* pTarget, BOOL bAfter)
{
    const POSITION pos = m_lstBars.Find(pTarget);
    if (!pBar || !pos || m_lstBars.Find(pBar))
        return FALSE;
    if (bAfter)
        m_lstBars.InsertAfter(pos, pBar);
    else
        m_lstBars.InsertBefore(pos, pBar);
    pBar->SetDockSite(m_pDockSite);
    return TRUE;
}

void CZynDockManager::RemoveControlBar(CZynBaseControlBar* pBar, BOOL bDestroy, BOOL bAdjustLayout, BOOL bAutoHide,
                                       CZynBaseControlBar* pReplacement)
{
    CObList& lstBars = bAutoHide ? m_lstAutoHide : m_lstBars;
    const POSITION pos = lstBars.Find(pBar);
    if (!pos) {
        if (pReplacement && !lstBars.Find(pReplacement))
            lstBars.AddTail(pReplacement);
        return;
    }
    if (pReplacement && !lstBars.Find(pReplacement))
        lstBars.InsertAfter(pos, pReplacement);
    lstBars.RemoveAt(pos);
    if (m_hover.pTarget == pBar)
        m_hover = {};
    if (bDestroy)
        pBar->DestroyWindow();
    if (bAdjustLayout)
        AdjustDockingLayout();
}

void CZynDockManager::GetControlBarList(CObList& lstBars, BOOL bWithAutoHide, const CRuntimeClass* pClass,
                                        BOOL bWithTabs)
{
    const auto add = [&](CObject* pBar) {
        if (pBar && (!pClass || pBar->GetRuntimeClass() == pClass))
            lstBars.AddTail(pBar);
    };
    for (auto* pBar : ObjectsOf<CZynBaseControlBar>(m_lstBars)) {
        if (auto* pDockBar = dynamic_cast<CZynDockBar*>(pBar)) {
            for (auto* pDocked : ObjectsOf<CZynBaseControlBar>(pDockBar->GetBars()))
                add(pDocked);
        }
        if (bWithTabs)
            for (CZynBaseControlBar* pTab : GetTabs(pBar))
                add(pTab);
        if (m_bBarsMenuWithRebarBands)
            for (CZynBaseControlBar* pBand : GetRebarBands(pBar))
                add(pBand);
        add(pBar);
    }
    if (bWithAutoHide)
        for (auto* pSlider : ObjectsOf<CZynSlider>(m_lstAutoHide))
            add(pSlider->GetFirstPane());
    CZynMiniFrameWnd::GetFloatingBars(lstBars, pClass, bWithTabs);
}

CZynBaseControlBar* CZynDockManager::BarFromPointWithEdge(CPoint point, int nSensitivity, DWORD& dwAlignment,
                                                          const CRuntimeClass* pClass,
                                                          const CZynBaseControlBar* pExclude)
{
    dwAlignment = 0;
    CZynBaseControlBar* pBar = BarFromPoint(point, nSensitivity, FALSE, nullptr, FALSE, pExclude);
    if (!pClass || !pBar)
        return pBar;
    if (!pBar->IsKindOf(pClass) ||
        !CZynCommonTools::GetDockAlignment(point, pBar, nSensitivity, this, FALSE, dwAlignment))
        return nullptr;
    return pBar;
}

CZynBaseControlBar* CZynDockManager::BarFromPoint(CPoint point, int nSensitivity, BOOL bExact,
                                                  const CRuntimeClass* pClass, BOOL bVisibleOnly,
                                                  const CZynBaseControlBar* pExclude)
{
    if (m_pSmartDocking && m_pSmartDocking->m_nHighlighted >= CZynSmartDockingManager::FrameLeft &&
        m_pSmartDocking->m_nHighlighted <= CZynSmartDockingManager::FrameBottom)
        return nullptr;

    const CZynMiniFrameWnd* pExcluded = pExclude ? pExclude->GetParentMiniFrame(TRUE) : nullptr;
    if (CZynMiniFrameWnd* pMiniFrame = MiniFrameFromPoint(point, pExcluded)) {
        CZynBaseControlBar* pBar = pMiniFrame->ControlBarFromPoint(point, nSensitivity, TRUE);
        if (pBar && pBar != pExclude && (!pClass || pBar->IsKindOf(pClass)))
            return pBar;
    }
    for (auto* pBar : ObjectsOf<CZynBaseControlBar>(m_lstBars)) {
        if (pBar == pExclude || !AfxGetSafeHwnd(pBar) || (pClass && !pBar->IsKindOf(pClass)) ||
            (bVisibleOnly && !pBar->IsVisible()))
            continue;
        CRect rect;
        pBar->GetWindowRect(rect);
        if (!bExact)
            rect.InflateRect(nSensitivity, nSensitivity);
        if (rect.PtInRect(point))
            return pBar;
    }
    return nullptr;
}

CZynMiniFrameWnd* CZynDockManager::MiniFrameFromPoint(CPoint point, const CZynMiniFrameWnd* pExclude, BOOL bMultiOnly)
{
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
        if (pMiniFrame == pExclude || !pMiniFrame->IsWindowVisible() ||
            (bMultiOnly && !dynamic_cast<CZynMultiMiniFrameWnd*>(pMiniFrame)))
            continue;
        CRect rect;
        pMiniFrame->GetWindowRect(rect);
        if (rect.PtInRect(point))
            return pMiniFrame;
    }
    return nullptr;
}

BOOL CZynDockManager::AddMiniFrame(CZynMiniFrameWnd* pMiniFrame)
{
    if (m_lstMiniFrames.Find(pMiniFrame))
        return FALSE;
    m_lstMiniFrames.AddTail(pMiniFrame);
    return TRUE;
}

BOOL CZynDockManager::RemoveMiniFrame(CZynMiniFrameWnd* pMiniFrame)
{
    const POSITION pos = m_lstMiniFrames.Find(pMiniFrame);
    if (!pos)
        return FALSE;
    m_lstMiniFrames.RemoveAt(pos);
    if (const POSITION posLoaded = m_lstLoadedMiniFrames.Find(pMiniFrame))
        m_lstLoadedMiniFrames.RemoveAt(posLoaded);
    if (m_pHoverMiniFrame == pMiniFrame)
        m_pHoverMiniFrame = nullptr;
    return TRUE;
}

CZynBaseControlBar* CZynDockManager::FindBarById(UINT nID, BOOL bMiniFrames)
{
    const auto hasId = [nID](CWnd* pBar) { return AfxGetSafeHwnd(pBar) && UINT(pBar->GetDlgCtrlID()) == nID; };

    for (auto* pSlider : ObjectsOf<CZynSlider>(m_lstAutoHide)) {
        CZynDockingControlBar* pPane = pSlider->GetFirstPane();
        if (pPane && hasId(pPane))
            return pPane;
    }
    for (auto* pBar : ObjectsOf<CZynBaseControlBar>(m_lstBars)) {
        if (hasId(pBar))
            return pBar;
        for (CZynBaseControlBar* pTab : GetTabs(pBar))
            if (hasId(pTab))
                return pTab;
        if (auto* pDockBar = dynamic_cast<CZynDockBar*>(pBar))
            if (CZynControlBar* pDocked = pDockBar->FindBarByID(nID))
                return pDocked;
        for (CZynBaseControlBar* pBand : GetRebarBands(pBar))
            if (hasId(pBand))
                return pBand;
    }
    if (m_bSearchMDITabbed)
        for (HWND hwnd : m_arMDITabbed)
            if (auto* pPane = WindowOf<CZynBaseControlBar>(hwnd); pPane && hasId(pPane))
                return pPane;
    if (!bMiniFrames)
        return nullptr;
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
        auto* pBar = dynamic_cast<CZynBaseControlBar*>(pMiniFrame->GetControlBar());
        if (pBar && hasId(pBar))
            return pBar;
    }
    return CZynMiniFrameWnd::FindFloatingBar(nID);
}

CZynDockBar* CZynDockManager::FindDockBarByAlignment(DWORD dwAlignment, BOOL bFromHead)
{
    std::vector<CZynDockBar*> arDockBars = ObjectsOf<CZynDockBar>(m_lstBars);
    if (!bFromHead)
        std::reverse(arDockBars.begin(), arDockBars.end());
    for (CZynDockBar* pDockBar : arDockBars)
        if (pDockBar->GetCurrentAlignment() == (dwAlignment & CBRS_ALIGN_ANY))
            return pDockBar;
    return nullptr;
}

CZynDockBar* CZynDockManager::FindDockBarOfBar(CZynBaseControlBar* pBar)
{
    for (auto* pDockBar : ObjectsOf<CZynDockBar>(m_lstBars))
        if (pDockBar->GetBars().Find(pBar))
            return pDockBar;
    return nullptr;
}

std::vector<CZynBaseControlBar*> CZynDockManager::GetTabs(CZynBaseControlBar* pBar)
{
    CObList lstPanes;
    if (auto* pTabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pBar))
        pTabbedBar->GetPaneList(lstPanes);
    return ObjectsOf<CZynBaseControlBar>(lstPanes);
}

std::vector<CZynBaseControlBar*> CZynDockManager::GetRebarBands(CZynBaseControlBar* pBar)
{
    std::vector<CZynBaseControlBar*> arBands;
    if (IsOfClass(pBar, "CZynReBar"))
        for (CWnd* pChild = pBar->GetWindow(GW_CHILD); pChild; pChild = pChild->GetNextWindow())
            if (auto* pBand = dynamic_cast<CZynBaseControlBar*>(pChild))
                arBands.push_back(pBand);
    return arBands;
}

void CZynDockManager::BringBarsToTop(DWORD dwAlignment, BOOL bSkipOwnBars)
{
    std::vector<CZynBaseControlBar*> arBars = ObjectsOf<CZynBaseControlBar>(m_lstBars);
    std::reverse(arBars.begin(), arBars.end());
    for (CZynBaseControlBar* pBar : arBars) {
        if (bSkipOwnBars) {
            if (dynamic_cast<CZynControlBar*>(pBar) || dynamic_cast<CZynSlider*>(pBar))
                continue;
            bSkipOwnBars = FALSE; // the innermost dock bar and all outside of it follow
        }
        if (dwAlignment < CBRS_ALIGN_LEFT || pBar->GetCurrentAlignment() == (dwAlignment & CBRS_ALIGN_ANY))
            pBar->BringWindowToTop();
    }
}

void CZynDockManager::SortMiniFramesByZOrder()
{
    if (m_lstMiniFrames.GetCount() < 2)
        return;
    std::vector<CZynMiniFrameWnd*> arMiniFrames = ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames);
    std::vector<HWND> arOrder;
    for (HWND hwnd = ::GetWindow(arMiniFrames[0]->m_hWnd, GW_HWNDFIRST); hwnd; hwnd = ::GetWindow(hwnd, GW_HWNDNEXT))
        arOrder.push_back(hwnd);
    const auto place = [&](CZynMiniFrameWnd* pMiniFrame) {
        return std::find(arOrder.begin(), arOrder.end(), pMiniFrame->m_hWnd);
    };
    std::stable_sort(arMiniFrames.begin(), arMiniFrames.end(),
                     [&](auto* pFirst, auto* pSecond) { return place(pFirst) < place(pSecond); });
    m_lstMiniFrames.RemoveAll();
    for (CZynMiniFrameWnd* pMiniFrame : arMiniFrames)
        m_lstMiniFrames.AddTail(pMiniFrame);
}

BOOL CZynDockManager::SendToMiniFrames(UINT nMessage, WPARAM wParam, LPARAM lParam)
{
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
        if (!m_lstMiniFrames.Find(pMiniFrame))
            continue; // gone with one before it
        if (nMessage == ZYLM_CHANGEVISUALMANAGER)
            pMiniFrame->Restore();
        pMiniFrame->SendMessage(nMessage, wParam, lParam);
    }
    return TRUE;
}

BOOL CZynDockManager::SendToBars(UINT nMessage, WPARAM wParam, LPARAM lParam)
{
    std::vector<HWND> arWindows;
    for (auto* pBar : ObjectsOf<CZynBaseControlBar>(m_lstBars))
        arWindows.push_back(AfxGetSafeHwnd(pBar));
    for (auto* pSlider : ObjectsOf<CZynSlider>(m_lstAutoHide))
        arWindows.push_back(AfxGetSafeHwnd(pSlider->GetFirstPane()));
    for (HWND hwnd : arWindows) {
        if (!::IsWindow(hwnd))
            continue;
        ::SendMessageW(hwnd, nMessage, wParam, lParam);
        if (::IsWindow(hwnd))
            CWnd::SendMessageToDescendants(hwnd, nMessage, wParam, lParam, TRUE, TRUE);
    }
    return TRUE;
}

void CZynDockManager::RedrawMiniFrames()
{
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        if (pMiniFrame->IsWindowVisible())
            pMiniFrame->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
}

void CZynDockManager::LockUpdate(BOOL bLock)
{
    if (!m_pDockSite || (bLock && (m_bUpdateLocked || GetActiveSmartDocking())))
        return;
    // What is still to be painted is painted before the outline covers it.
    std::vector<CWnd*> arWindows{m_pDockSite};
    for (auto* pWnd : ObjectsOf<CWnd>(m_lstMiniFrames))
        arWindows.push_back(pWnd);
    for (auto* pWnd : ObjectsOf<CWnd>(m_lstBars))
        arWindows.push_back(pWnd);
    for (CWnd* pWnd : arWindows)
        if (AfxGetSafeHwnd(pWnd))
            pWnd->UpdateWindow();
    if (bLock) {
        m_bUpdateLocked = m_pDockSite->LockWindowUpdate();
    } else if (m_bUpdateLocked) {
        m_pDockSite->UnlockWindowUpdate();
        m_bUpdateLocked = FALSE;
    }
}

void CZynDockManager::SetDockingMode(int nMode, int nMarkerTheme)
{
    if (nMode & ZYN_DOCKING_SMART) {
        nMode |= ZYN_DOCKING_IMMEDIATE;
        CZynSmartDockingParams::Get().m_nTheme = nMarkerTheme;
    }
    CZynBaseControlBar::m_nDefaultDockingMode = nMode;
}

CZynSmartDockingManager* CZynDockManager::GetSmartDockingManager()
{
    if (std::exchange(m_bRecreateSmartDocking, FALSE))
        m_pSmartDocking.reset();
    if (!m_pSmartDocking && m_pDockSite && (CZynBaseControlBar::m_nDefaultDockingMode & ZYN_DOCKING_SMART)) {
        CRuntimeClass* pClass = CZynSmartDockingParams::Get().m_pManagerClass;
        CObject* pObject = (pClass ? pClass : RUNTIME_CLASS(CZynSmartDockingManager))->CreateObject();
        m_pSmartDocking.reset(dynamic_cast<CZynSmartDockingManager*>(pObject));
        if (m_pSmartDocking)
            m_pSmartDocking->Create(m_pDockSite);
    }
    return m_pSmartDocking.get();
}

CZynSmartDockingManager* CZynDockManager::GetActiveSmartDocking() const
{
    return m_pSmartDocking && m_pSmartDocking->IsActive() ? m_pSmartDocking.get() : nullptr;
}

void CZynDockManager::StopSmartDocking()
{
    if (m_pSmartDocking && m_pSmartDocking->m_bStarted)
        m_pSmartDocking->Stop();
}
