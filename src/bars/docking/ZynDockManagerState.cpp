// The layout of a frame from one start to the next: one binary value in the registry.

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynBarContainer.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynClassTests.h"
#include "core/ZynObjects.h"
#include "core/ZynRegistry.h"
#include "core/ZynValueScope.h"
#include "core/ZynWorkspace.h"
#include "menus/ZynBaseTabWnd.h"

namespace
{

constexpr LPCTSTR LayoutValue = u"DockingCBAndSliders";
constexpr int LastVersionWithoutDocuments = 0x901FF;

enum ItemKind { SliderItem = 0, PaneItem = 1 };
constexpr int TabbedPane = -1; // its first tab's id follows

int ReadInt(CArchive& ar)
{
    int nValue;
    ar >> nValue;
    return nValue;
}

// Of a tabbed pane without an id of its own; -1: it has no tabs.
int GetFirstTabId(CZynDockingControlBar* pPane)
{
    auto* pTabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pPane);
    const CWnd* pTab = pTabbedBar ? pTabbedBar->GetTabBar(0, FALSE) : nullptr;
    return AfxGetSafeHwnd(pTab) ? pTab->GetDlgCtrlID() : -1;
}

// Stands in for the tabs of a pane that is no longer there, so that what follows them can be read.
struct CSkippedTabs : CZynBaseTabWnd {
};

} // namespace

CString CZynDockManager::GetStateKey(LPCTSTR lpszProfileName, UINT nFrameID) const
{
    CString strKey;
    strKey.Format(u"%sZynDockManager-%d", LPCTSTR(GetRegistryPath(u"ZynDockManagers", lpszProfileName)), int(nFrameID));
    return strKey;
}

// Toolbars are kept by the frame, mini-frames speak for their bars.
std::vector<CZynControlBar*> CZynDockManager::GetBarsWithState()
{
    std::vector<CZynControlBar*> arBars;
    for (auto* pBar : ObjectsOf<CZynControlBar>(m_lstBars))
        if (AfxGetSafeHwnd(pBar) && !dynamic_cast<CZynToolBar*>(pBar) && !pBar->GetParentMiniFrame(TRUE))
            arBars.push_back(pBar);
    for (auto* pSlider : ObjectsOf<CZynSlider>(m_lstAutoHide))
        if (CZynDockingControlBar* pPane = pSlider->IsDefaultSlider() ? pSlider->GetFirstPane() : nullptr)
            arBars.push_back(pPane);
    return arBars;
}

// --- Saving

BOOL CZynDockManager::SaveState(LPCTSTR lpszProfileName, UINT nFrameID)
{
    CZynValueScope saving(m_bSavingLayout, TRUE);
    for (CZynControlBar* pBar : GetBarsWithState())
        pBar->SaveState(lpszProfileName);
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        pMiniFrame->SaveState(lpszProfileName);
    try {
        CMemFile file;
        CArchive ar(&file, CArchive::store);
        Serialize(ar);
        ar.Close();
        const UINT nSize = UINT(file.GetLength());
        std::unique_ptr<BYTE, void (*)(void*)> pData(file.Detach(), &free);
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry();
        return registry.CreateKey(GetStateKey(lpszProfileName, nFrameID)) &&
               registry.Write(LayoutValue, pData.get(), nSize);
    } catch (CException* pException) {
        pException->Delete();
        return FALSE;
    }
}

void CZynDockManager::Serialize(CArchive& ar)
{
    if (ar.IsStoring())
        StoreLayout(ar);
    else
        ReadLayout(ar);
}

void CZynDockManager::StoreLayout(CArchive& ar)
{
    for (auto* pTabbedBar : ObjectsOf<CZynBaseTabbedBar>(m_lstBars))
        if (m_lstBars.Find(pTabbedBar) && pTabbedBar->GetTabsNum() == 0 && pTabbedBar->CanFloat())
            pTabbedBar->UndockControlBar(TRUE);
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        pMiniFrame->RemoveNonValidBars();

    // Tabbed panes that stay where they are, with their tabs.
    std::vector<CZynBaseTabbedBar*> arFixed = ObjectsOf<CZynBaseTabbedBar>(m_lstBars);
    std::erase_if(arFixed, [](auto* pBar) { return pBar->CanFloat(); });
    ar << int(arFixed.size());
    for (CZynBaseTabbedBar* pTabbedBar : arFixed) {
        ar << pTabbedBar->GetDlgCtrlID();
        pTabbedBar->SerializeTabWnd(ar);
    }

    // Panes and the sliders that hold their groups, innermost first.
    std::vector<CZynBaseControlBar*> arItems;
    for (auto* pBar : ObjectsOf<CZynBaseControlBar>(m_lstBars)) {
        auto* pSlider = dynamic_cast<CZynSlider*>(pBar);
        auto* pPane = dynamic_cast<CZynDockingControlBar*>(pBar);
        const BOOL bGroup =
            pSlider && pSlider->IsDefaultSlider() && pSlider->GetManager() && !pSlider->GetManager()->IsEmpty();
        if (bGroup || (pPane && pPane->CanFloat() && (pPane->GetDlgCtrlID() != -1 || GetFirstTabId(pPane) != -1)))
            arItems.push_back(pBar);
    }
    ar << int(arItems.size());
    for (auto it = arItems.rbegin(); it != arItems.rend(); ++it) {
        if (auto* pPane = dynamic_cast<CZynDockingControlBar*>(*it)) {
            ar << int(PaneItem);
            if (pPane->GetDlgCtrlID() == -1)
                ar << TabbedPane << GetFirstTabId(pPane);
            else
                ar << pPane->GetDlgCtrlID();
        } else {
            ar << int(SliderItem);
            (*it)->Serialize(ar);
        }
    }

    std::vector<CZynMiniFrameWnd*> arMiniFrames = ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames);
    std::erase_if(arMiniFrames, [](auto* pMiniFrame) { return pMiniFrame->GetControlBarCount() == 0; });
    ar << int(arMiniFrames.size());
    for (CZynMiniFrameWnd* pMiniFrame : arMiniFrames)
        ar.WriteObject(pMiniFrame);

    std::vector<CZynSlider*> arAutoHide = ObjectsOf<CZynSlider>(m_lstAutoHide);
    std::erase_if(arAutoHide, [](auto* pSlider) { return !pSlider->GetFirstPane(); });
    ar << int(arAutoHide.size());
    for (CZynSlider* pSlider : arAutoHide)
        StoreAutoHideRecord(ar, pSlider);

    ar << int(m_arMDITabbed.size());
    for (HWND hwnd : m_arMDITabbed) {
        const auto* pPane = WindowOf<CZynDockingControlBar>(hwnd);
        ar << (pPane ? pPane->GetDlgCtrlID() : -1);
    }
}

void CZynDockManager::StoreAutoHideRecord(CArchive& ar, CZynSlider* pSlider)
{
    CZynDockingControlBar* pPane = pSlider->GetFirstPane();
    CRect rect;
    pPane->GetWindowRect(rect);
    if (rect.IsRectEmpty())
        rect = pPane->m_recentDockInfo.GetRecentRect(TRUE);
    const CZynAutoHideToolBar* pToolBar = pPane->GetAutoHideToolBar();
    ar << pPane->GetDlgCtrlID() << int(pPane->GetCurrentAlignment());
    ar << int(pPane->IsAutoHideAllowedGlobally() ? pPane->IsVisible() : TRUE);
    ar << 0; // ids of panes that went with it: each has a record of its own
    ar << rect;
    ar << int(!pToolBar || pToolBar->m_bGroupStart) << int(!pToolBar || pToolBar->m_bGroupEnd)
       << int(!pToolBar || pToolBar->m_bGroupActive);
}

// --- Reading

BOOL CZynDockManager::LoadState(LPCTSTR lpszProfileName, UINT nFrameID)
{
    for (CZynControlBar* pBar : GetBarsWithState())
        pBar->LoadState(lpszProfileName);
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        pMiniFrame->LoadState(lpszProfileName);

    BYTE* pBytes = nullptr;
    UINT nSize = 0;
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetStateKey(lpszProfileName, nFrameID)) || !registry.Read(LayoutValue, &pBytes, &nSize))
        return FALSE;
    const std::unique_ptr<BYTE[]> pData(pBytes);
    try {
        CMemFile file(pBytes, nSize);
        CArchive ar(&file, CArchive::load);
        Serialize(ar);
        m_bLoadFailed = FALSE;
        return TRUE;
    } catch (CException* pException) {
        pException->Delete();
    } catch (const std::exception&) {
    }
    DropLoaded();
    m_bLoadFailed = TRUE;
    return FALSE;
}

void CZynDockManager::DropLoaded()
{
    for (auto* pBar : ObjectsOf<CZynBaseControlBar>(m_lstLoadedBars)) {
        if (auto* pSlider = dynamic_cast<CZynSlider*>(pBar)) {
            // Tabbed panes were made with their group; all others live on where they are.
            if (CZynBarContainerManager* pGroup = pSlider->GetManager())
                for (auto* pTabbedBar : ObjectsOf<CZynBaseTabbedBar>(pGroup->GetPanes()))
                    if (pTabbedBar->GetDlgCtrlID() == -1 && pTabbedBar->GetTabsNum() == 0)
                        pTabbedBar->DestroyWindow();
            pSlider->DestroyWindow();
        } else
            pBar->SetRestoredFromRegistry(FALSE);
    }
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstLoadedMiniFrames))
        pMiniFrame->DestroyWindow();
    m_lstLoadedBars.RemoveAll();
    m_lstLoadedMiniFrames.RemoveAll();
    m_lstLoadedTabbed.RemoveAll();
    m_arAutoHideRecords.clear();
    m_arLoadedMDITabbed.clear();
}

void CZynDockManager::ReadLayout(CArchive& ar)
{
    m_lstLoadedBars.RemoveAll();
    m_lstLoadedTabbed.RemoveAll();
    m_lstLoadedMiniFrames.RemoveAll();
    m_arAutoHideRecords.clear();
    m_arLoadedMDITabbed.clear();
    CZynValueScope loadingFrame(m_pLoadingFrame, m_pDockSite);

    for (int nCount = ReadInt(ar); nCount > 0; --nCount) {
        if (auto* pTabbedBar = dynamic_cast<CZynBaseTabbedBar*>(FindBarById(UINT(ReadInt(ar)), TRUE))) {
            pTabbedBar->SerializeTabWnd(ar);
            m_lstLoadedTabbed.AddTail(pTabbedBar);
        } else {
            CSkippedTabs().Serialize(ar);
        }
    }
    ReadPanesAndSliders(ar);
    for (int nCount = ReadInt(ar); nCount > 0; --nCount)
        m_lstLoadedMiniFrames.AddTail(ar.ReadObject(RUNTIME_CLASS(CZynMiniFrameWnd)));
    for (int nCount = ReadInt(ar); nCount > 0; --nCount)
        m_arAutoHideRecords.push_back(ReadAutoHideRecord(ar));
    const CZynWorkspace* pWorkspace = GetWorkspace();
    if (!pWorkspace || pWorkspace->GetDataVersion() <= LastVersionWithoutDocuments)
        return;
    for (int nCount = ReadInt(ar); nCount > 0; --nCount)
        m_arLoadedMDITabbed.push_back(ReadInt(ar));
}

// The sliders are made here, and their groups know which panes they will get.
void CZynDockManager::ReadPanesAndSliders(CArchive& ar)
{
    for (int nCount = ReadInt(ar); nCount > 0; --nCount) {
        if (ReadInt(ar) == SliderItem) {
            CZynSlider* pSlider = CZynSlider::CreateSliderObject(TRUE, m_pDockSite);
            if (!pSlider)
                AfxThrowMemoryException();
            try {
                pSlider->Serialize(ar);
            } catch (...) {
                if (AfxGetSafeHwnd(pSlider))
                    pSlider->DestroyWindow();
                else
                    delete pSlider;
                throw;
            }
            m_lstLoadedBars.AddHead(pSlider);
            continue;
        }
        const int nID = ReadInt(ar);
        if (nID == TabbedPane) {
            ReadInt(ar); // such a pane comes with its slider
            continue;
        }
        if (auto* pPane = dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(nID), TRUE)))
            if (!m_lstLoadedBars.Find(pPane))
                m_lstLoadedBars.AddHead(pPane);
    }
}

CZynDockManager::AutoHideRecord CZynDockManager::ReadAutoHideRecord(CArchive& ar)
{
    AutoHideRecord record;
    record.nID = ReadInt(ar);
    record.dwAlignment = DWORD(ReadInt(ar)) & CBRS_ALIGN_ANY;
    record.bVisible = ReadInt(ar) != 0;
    for (int nCount = ReadInt(ar); nCount > 0; --nCount)
        ReadInt(ar);
    ar >> record.rect;
    for (BOOL& bFlag : record.arGroupFlags)
        bFlag = ReadInt(ar) != 0;
    return record;
}

// --- Moving the bars to their places

BOOL CZynDockManager::ApplyLoadedLayout()
{
    if (m_bLoadFailed)
        return TRUE;
    if (m_lstLoadedBars.IsEmpty() && m_lstLoadedMiniFrames.IsEmpty() && m_lstLoadedTabbed.IsEmpty() &&
        m_arAutoHideRecords.empty() && m_lstBars.IsEmpty())
        return FALSE;

    CZynValueScope restoring(m_bRestoringLayout, TRUE);
    {
        CZynValueScope locked(m_bLayoutLocked, TRUE);
        for (auto* pSlider : ObjectsOf<CZynSlider>(m_lstAutoHide)) {
            CZynDockingControlBar* pPane = m_lstAutoHide.Find(pSlider) ? pSlider->GetFirstPane() : nullptr;
            if (pPane && pPane->IsAutoHideMode())
                pPane->SetAutoHideMode(FALSE, CBRS_ALIGN_ANY, nullptr, TRUE);
        }
        for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstLoadedMiniFrames))
            if (m_lstLoadedMiniFrames.Find(pMiniFrame))
                pMiniFrame->RestoreLoadedBars(this);
        RestoreToolbars();
        for (auto* pSlider : ObjectsOf<CZynSlider>(m_lstLoadedBars))
            RestoreGroup(pSlider);
    }
    AdjustDockingLayout();

    for (const AutoHideRecord& record : m_arAutoHideRecords)
        RestoreAutoHidden(record);
    for (int nID : m_arLoadedMDITabbed) {
        auto* pPane = nID != -1 ? dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(nID), TRUE)) : nullptr;
        if (!pPane)
            continue;
        TakeOut(pPane);
        pPane->ShowWindow(SW_HIDE);
        pPane->SetMDITabbed(TRUE);
        AddMDITabbedPane(pPane);
    }
    for (auto* pTabbedBar : ObjectsOf<CZynBaseTabbedBar>(m_lstLoadedTabbed))
        pTabbedBar->ApplyRestoredTabInfo(TRUE);
    DropEmptyGroups();
    if (m_bMaximizeFloating && m_bMaximizeOnDblClick)
        for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
            const auto* pBar = dynamic_cast<CZynControlBar*>(pMiniFrame->GetControlBar());
            if (pBar && pBar->m_bMaximized && pMiniFrame->IsWindowVisible())
                pMiniFrame->Maximize();
        }
    RecalcLayout(TRUE);
    m_lstLoadedBars.RemoveAll();
    m_lstLoadedMiniFrames.RemoveAll();
    m_lstLoadedTabbed.RemoveAll();
    m_arAutoHideRecords.clear();
    m_arLoadedMDITabbed.clear();
    return FALSE;
}

// Toolbars know themselves where they were.
void CZynDockManager::RestoreToolbars()
{
    std::vector<CZynControlBar*> arBars;
    for (auto* pBar : ObjectsOf<CZynBaseControlBar>(m_lstBars)) {
        if (auto* pDockBar = dynamic_cast<CZynDockBar*>(pBar)) {
            for (auto* pDocked : ObjectsOf<CZynControlBar>(pDockBar->GetBars()))
                arBars.push_back(pDocked);
            continue;
        }
        auto* pControlBar = dynamic_cast<CZynControlBar*>(pBar);
        if (!pControlBar || dynamic_cast<CZynDockingControlBar*>(pBar))
            continue;
        if (pControlBar->CanFloat())
            arBars.push_back(pControlBar);
        else if (pControlBar->IsRestoredFromRegistry())
            pControlBar->ShowControlBar(pControlBar->GetRecentVisibleState(), TRUE, FALSE);
    }
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        if (auto* pBar = dynamic_cast<CZynControlBar*>(pMiniFrame->GetControlBar());
            pBar && !dynamic_cast<CZynDockingControlBar*>(pBar))
            arBars.push_back(pBar);

    std::erase_if(arBars, [](auto* pBar) { return !pBar->IsRestoredFromRegistry() || pBar->IsTabbed(); });
    for (CZynControlBar* pBar : arBars)
        pBar->FloatControlBar(pBar->m_recentDockInfo.m_rectRecentFloat, ZYN_DOCK_RECENT_PANE, FALSE);
    for (CZynControlBar* pBar : arBars)
        pBar->DockToRecentPos(this);
}

void CZynDockManager::TakeOut(CZynDockingControlBar* pPane)
{
    if (pPane->IsAutoHideMode())
        pPane->SetAutoHideMode(FALSE, CBRS_ALIGN_ANY, nullptr, TRUE);
    if (pPane->IsTabbed()) {
        CZynBaseTabbedBar* pTabbedBar = pPane->GetParentTabbedBar();
        pPane->SetParent(m_pDockSite);
        if (pTabbedBar)
            pTabbedBar->RemoveControlBar(pPane);
        pPane->EnableGripper(TRUE);
    } else if (CZynMiniFrameWnd* pMiniFrame = pPane->GetParentMiniFrame(TRUE)) {
        pMiniFrame->RemoveControlBar(pPane, FALSE, FALSE);
        pPane->EnableGripper(TRUE);
    } else {
        pPane->UndockControlBar(TRUE);
    }
    pPane->SetParent(m_pDockSite);
}

// A slider that was read stands where it was, with an arranged but still empty group: its panes come now.
void CZynDockManager::RestoreGroup(CZynSlider* pSlider)
{
    CZynBarContainerManager* pGroup = pSlider->GetManager();
    const DWORD dwAlignment = pSlider->GetCurrentAlignment();
    // Where the groups of now stand, so that the bars that are always there stay inside or outside of them.
    CZynSlider* pPresent = nullptr;
    for (auto* pOther : ObjectsOf<CZynSlider>(m_lstBars))
        if (!pPresent && !m_lstLoadedBars.Find(pOther))
            pPresent = pOther;
    if (!pPresent || !InsertControlBar(pSlider, pPresent, FALSE))
        AddControlBar(pSlider, TRUE);
    if (!pGroup)
        return;
    for (auto* pPane : ObjectsOf<CZynDockingControlBar>(pGroup->GetPanes())) {
        auto* pTabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pPane);
        const BOOL bNewTabbed = pTabbedBar && pPane->GetDlgCtrlID() == -1;
        if (!bNewTabbed) {
            TakeOut(pPane);
            // The group measures its panes where they stand.
            if (const CRect& rect = pPane->m_rectRecentDockedRead; !rect.IsRectEmpty())
                pPane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                                    SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
        }
        pPane->SetDefaultSlider(pSlider->m_hWnd);
        pPane->SetBarAlignment(dwAlignment);
        AddControlBar(pPane, TRUE);
        pPane->EnableGripper(TRUE);
        // The group takes its division from the panes as they stand.
        const CRect rect = pPane->m_recentDockInfo.GetRecentRect(TRUE);
        if (!rect.IsRectEmpty())
            pPane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                                SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
        if (bNewTabbed) {
            BOOL bFirst;
            CZynBarContainer* pContainer = pGroup->FindContainer(pPane, bFirst);
            RestoreTabs(pTabbedBar, pContainer ? pContainer->GetTabIdList(pPane) : nullptr);
        }
        const BOOL bVisible = bNewTabbed ? pTabbedBar->GetVisibleTabsNum() > 0 : pPane->GetRecentVisibleState();
        pPane->ShowWindow(bVisible ? SW_SHOWNOACTIVATE : SW_HIDE);
    }
    pGroup->UpdateVisibility();
    pSlider->CheckVisibility();
}

void CZynDockManager::RestoreTabs(CZynBaseTabbedBar* pTabbedBar, const CList<UINT, UINT>* pIds)
{
    for (POSITION pos = pIds ? pIds->GetHeadPosition() : nullptr; pos;) {
        auto* pPane = dynamic_cast<CZynDockingControlBar*>(FindBarById(pIds->GetNext(pos), TRUE));
        if (!pPane || pPane->GetParentTabbedBar() == pTabbedBar)
            continue;
        TakeOut(pPane);
        pPane->AttachToTabWnd(pTabbedBar, ZYN_DOCK_UNKNOWN, FALSE);
    }
    if (pTabbedBar->GetTabsNum() > 0) {
        pTabbedBar->ApplyRestoredTabInfo(FALSE);
        pTabbedBar->AdjustLayout();
    }
}

void CZynDockManager::RestoreAutoHidden(const AutoHideRecord& record)
{
    auto* pPane = dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(record.nID), TRUE));
    if (!pPane || !record.dwAlignment)
        return;
    TakeOut(pPane);
    CRect rect = record.rect;
    m_pDockSite->ScreenToClient(rect);
    pPane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                        nullptr);
    pPane->DockToFrameWindow(record.dwAlignment, rect);
    CZynAutoHideToolBar* pToolBar = pPane->SetAutoHideMode(TRUE, record.dwAlignment, nullptr, FALSE);
    if (pToolBar) {
        pToolBar->m_bGroupStart = record.arGroupFlags[0];
        pToolBar->m_bGroupEnd = record.arGroupFlags[1];
        pToolBar->m_bGroupActive = record.arGroupFlags[2];
        pToolBar->m_bRecentVisible = record.bVisible;
    }
    if (pPane->IsAutoHideAllowedGlobally())
        pPane->ShowControlBar(record.bVisible, FALSE, FALSE);
}

// Groups and tabbed panes whose panes have all gone elsewhere.
void CZynDockManager::DropEmptyGroups()
{
    for (auto* pTabbedBar : ObjectsOf<CZynBaseTabbedBar>(m_lstBars))
        if (m_lstBars.Find(pTabbedBar) && pTabbedBar->GetTabsNum() == 0 && pTabbedBar->CanFloat()) {
            const HWND hwnd = pTabbedBar->m_hWnd;
            pTabbedBar->UndockControlBar(TRUE);
            if (::IsWindow(hwnd))
                ::DestroyWindow(hwnd);
        }
    for (auto* pSlider : ObjectsOf<CZynSlider>(m_lstBars))
        if (m_lstBars.Find(pSlider) && pSlider->IsDefaultSlider())
            pSlider->CheckEmpty();
    for (auto* pSlider : ObjectsOf<CZynSlider>(m_lstBars))
        pSlider->CheckVisibility();
}
