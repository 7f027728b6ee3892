// The layout of a frame from one start to the next: one binary value in the registry.

#include <algorithm>
#include <cstdio>
#include <map>

#include "app/ZynWorkspace.h"
#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/DockingTools.h"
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
#include "core/ZynStoredData.h"
#include "core/ZynValueScope.h"
#include "menus/ZynBaseTabWnd.h"

namespace
{

constexpr LPCTSTR LayoutValue = u"DockingCBAndSliders";
constexpr int LastVersionWithoutDocuments = 0x901FF;

enum ItemKind { SliderItem = 0, PaneItem = 1 };
constexpr int TabbedPane = -1; // its first tab's id follows

// Of a tabbed pane without an id of its own; -1: it has no tabs.
int GetFirstTabId(CZynDockingControlBar* pane)
{
    auto* tabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pane);
    const CWnd* tab = tabbedBar ? tabbedBar->GetTabBar(0, FALSE) : nullptr;
    return AfxGetSafeHwnd(tab) ? tab->GetDlgCtrlID() : -1;
}

// One with panes that stand at the frame's edge now. Where tabs were pinned away, an empty tabbed pane waits for them.
BOOL IsGroup(CZynSlider* slider)
{
    if (!slider->IsDefaultSlider() || !slider->GetManager())
        return FALSE;
    return std::ranges::any_of(ObjectsOf<CZynDockingControlBar>(slider->GetManager()->GetPanes()), [](auto* pane) {
        const auto* tabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pane);
        return !tabbedBar || !tabbedBar->CanFloat() || tabbedBar->GetTabsNum() > 0;
    });
}

// Those that float or are pinned to their edge. An empty slider waits for them where their group stood.
std::vector<CZynDockingControlBar*> GetPanesAway(CZynDockManager& manager)
{
    CObList bars;
    manager.GetControlBarList(bars, TRUE, nullptr, TRUE);
    std::vector<CZynDockingControlBar*> panes = ObjectsOf<CZynDockingControlBar>(bars);
    std::erase_if(panes, [](auto* pane) { return !pane->IsAutoHideMode() && !pane->GetParentMiniFrame(TRUE); });
    return panes;
}

CZynDockingControlBar* GetOwner(CZynDockingControlBar* pane)
{
    CZynDockingControlBar* tabbedBar = pane->GetParentTabbedBar();
    return tabbedBar ? tabbedBar : pane;
}

// So that they return between the same groups also in a later run: counted from the outermost on.
void CountGroups(CZynDockManager& manager)
{
    std::multimap<CZynSlider*, CZynDockingControlBar*> away;
    for (CZynDockingControlBar* pane : GetPanesAway(manager))
        away.emplace(CZynRecentDockInfo::GetSliderFromHandle(GetOwner(pane)->m_recentDockInfo.m_hwndRecentSlider),
                     pane);
    int index = 0;
    for (auto* slider : ObjectsOf<CZynSlider>(manager.GetBars())) {
        const BOOL stands = IsGroup(slider);
        BOOL waits = FALSE;
        index += stands ? 1 : 0;
        for (auto [it, last] = away.equal_range(slider); it != last; ++it) {
            it->second->m_recentDockInfo.m_nRecentRowIndex = stands ? -1 : index; // -1: it returns into the group
            waits = waits || !stands;
        }
        index += waits ? 1 : 0;
    }
}

void ForgetGroup(CZynRecentDockInfo& recent, HWND waiting)
{
    const HWND old = std::exchange(recent.m_hwndRecentSlider, waiting);
    recent.m_docked.m_container.Reset();
    recent.m_docked.m_tabContainer.Reset();
    if (CZynSlider* slider = old != waiting ? CZynRecentDockInfo::GetSliderFromHandle(old) : nullptr)
        slider->CheckEmpty();
}

// The groups of panes that are away are those of the program's own layout, or of the one before. Those that stood in
// one group have one slider, and find each other there.
void MakeWaitingSliders(CZynDockManager& manager, CFrameWnd* frame)
{
    std::map<int, HWND> sliders;
    for (CZynDockingControlBar* pane : GetPanesAway(manager)) {
        if (pane->m_recentDockInfo.m_nRecentRowIndex < 0)
            continue;
        CZynDockingControlBar* owner = GetOwner(pane);
        HWND& slider = sliders[pane->m_recentDockInfo.m_nRecentRowIndex];
        if (!slider)
            if (auto* fresh = pane->CreateDefaultSlider(pane->m_recentDockInfo.m_dwRecentAlignment, frame)) {
                slider = fresh->m_hWnd;
                fresh->CheckVisibility();
                manager.AddControlBar(fresh, TRUE);
            }
        for (CZynRecentDockInfo* recent : {&pane->m_recentDockInfo, &owner->m_recentDockInfo})
            ForgetGroup(*recent, slider);
    }
}

void PlaceWaitingSliders(CZynDockManager& manager)
{
    std::map<int, CZynSlider*> waiting;
    for (CZynDockingControlBar* pane : GetPanesAway(manager)) {
        const CZynRecentDockInfo& recent = pane->m_recentDockInfo;
        CZynSlider* slider = CZynRecentDockInfo::GetSliderFromHandle(recent.m_hwndRecentSlider);
        if (recent.m_nRecentRowIndex >= 0 && slider && manager.GetBars().Find(slider) && !IsGroup(slider))
            waiting[recent.m_nRecentRowIndex] = slider;
    }
    std::vector<CZynSlider*> groups = ObjectsOf<CZynSlider>(manager.GetBars());
    std::erase_if(groups, [](auto* slider) { return !IsGroup(slider); });
    int others = 0; // that wait further outside
    for (const auto& [index, slider] : waiting) {
        const size_t outside = size_t(index - others++);
        manager.RemoveControlBar(slider, FALSE, FALSE);
        if (outside >= groups.size() || !manager.InsertControlBar(slider, groups[outside], FALSE))
            manager.AddControlBar(slider, TRUE);
    }
}

// Stands in for the tabs of a pane that is no longer there, so that what follows them can be read.
struct CSkippedTabs : CZynBaseTabWnd {
};

} // namespace

CString CZynDockManager::GetStateKey(LPCTSTR profileName, UINT frameID) const
{
    CString key;
    key.Format(u"%sZynDockManager-%d", LPCTSTR(GetRegistryPath(u"ZynDockManagers", profileName)), int(frameID));
    return key;
}

// Toolbars are kept by the frame, mini-frames speak for their bars.
std::vector<CZynControlBar*> CZynDockManager::GetBarsWithState()
{
    std::vector<CZynControlBar*> bars;
    for (auto* bar : ObjectsOf<CZynControlBar>(m_lstBars))
        if (AfxGetSafeHwnd(bar) && !dynamic_cast<CZynToolBar*>(bar) && !bar->GetParentMiniFrame(TRUE))
            bars.push_back(bar);
    for (auto* slider : ObjectsOf<CZynSlider>(m_lstAutoHide))
        if (CZynDockingControlBar* pane = slider->IsDefaultSlider() ? slider->GetFirstPane() : nullptr)
            bars.push_back(pane);
    for (HWND hwnd : m_arMDITabbed)
        if (auto* pane = WindowOf<CZynControlBar>(hwnd))
            bars.push_back(pane);
    return bars;
}

// --- Saving

BOOL CZynDockManager::SaveState(LPCTSTR profileName, UINT frameID)
{
    CZynValueScope saving(m_bSavingLayout, TRUE);
    CountGroups(*this);
    for (CZynControlBar* bar : GetBarsWithState())
        bar->SaveState(profileName);
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        miniFrame->SaveState(profileName);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    return registry.CreateKey(GetStateKey(profileName, frameID)) && registry.Write(LayoutValue, *this);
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
    for (auto* tabbedBar : ObjectsOf<CZynBaseTabbedBar>(m_lstBars))
        if (m_lstBars.Find(tabbedBar) && tabbedBar->GetTabsNum() == 0 && tabbedBar->CanFloat())
            tabbedBar->UndockControlBar(TRUE);
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        miniFrame->RemoveNonValidBars();

    // Tabbed panes that stay where they are, with their tabs.
    std::vector<CZynBaseTabbedBar*> fixed = ObjectsOf<CZynBaseTabbedBar>(m_lstBars);
    std::erase_if(fixed, [](auto* bar) { return bar->CanFloat(); });
    ar << int(fixed.size());
    for (CZynBaseTabbedBar* tabbedBar : fixed) {
        ar << tabbedBar->GetDlgCtrlID();
        tabbedBar->SerializeTabWnd(ar);
    }

    // Panes and the sliders that hold their groups, innermost first.
    std::vector<CZynBaseControlBar*> items;
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(m_lstBars)) {
        auto* slider = dynamic_cast<CZynSlider*>(bar);
        auto* pane = dynamic_cast<CZynDockingControlBar*>(bar);
        const BOOL group =
            slider && slider->IsDefaultSlider() && slider->GetManager() && !slider->GetManager()->IsEmpty();
        if (group || (pane && pane->CanFloat() && (pane->GetDlgCtrlID() != -1 || GetFirstTabId(pane) != -1)))
            items.push_back(bar);
    }
    ar << int(items.size());
    for (auto it = items.rbegin(); it != items.rend(); ++it) {
        if (auto* pane = dynamic_cast<CZynDockingControlBar*>(*it)) {
            ar << int(PaneItem);
            if (pane->GetDlgCtrlID() == -1)
                ar << TabbedPane << GetFirstTabId(pane);
            else
                ar << pane->GetDlgCtrlID();
        } else {
            ar << int(SliderItem);
            (*it)->Serialize(ar);
        }
    }

    SortMiniFramesByZOrder();
    std::vector<CZynMiniFrameWnd*> miniFrames = ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames);
    std::erase_if(miniFrames, [](auto* miniFrame) { return miniFrame->GetControlBarCount() == 0; });
    std::ranges::reverse(miniFrames); // they are laid upon each other
    ar << int(miniFrames.size());
    for (CZynMiniFrameWnd* miniFrame : miniFrames)
        ar.WriteObject(miniFrame);

    std::vector<CZynSlider*> autoHide = ObjectsOf<CZynSlider>(m_lstAutoHide);
    std::erase_if(autoHide, [](auto* slider) { return !slider->GetFirstPane(); });
    ar << int(autoHide.size());
    for (CZynSlider* slider : autoHide)
        StoreAutoHideRecord(ar, slider);

    ar << int(m_arMDITabbed.size());
    for (HWND hwnd : m_arMDITabbed) {
        const auto* pane = WindowOf<CZynDockingControlBar>(hwnd);
        ar << (pane ? pane->GetDlgCtrlID() : -1);
    }
}

void CZynDockManager::StoreAutoHideRecord(CArchive& ar, CZynSlider* slider)
{
    CZynDockingControlBar* pane = slider->GetFirstPane();
    CRect rect;
    pane->GetWindowRect(rect);
    if (rect.IsRectEmpty())
        rect = pane->m_recentDockInfo.GetRecentRect(TRUE);
    const CZynAutoHideToolBar* toolBar = pane->GetAutoHideToolBar();
    ar << pane->GetDlgCtrlID() << int(pane->GetCurrentAlignment());
    ar << int(pane->IsAutoHideAllowedGlobally() ? pane->IsVisible() : TRUE);
    ar << 0; // ids of panes that went with it: each has a record of its own
    ar << rect;
    ar << int(!toolBar || toolBar->m_bGroupStart) << int(!toolBar || toolBar->m_bGroupEnd)
       << int(!toolBar || toolBar->m_bGroupActive);
}

// --- Reading

// What is saved of one would change the other.
static void TellOfEqualNumbers(const std::vector<CZynControlBar*>& bars)
{
    std::map<int, CZynControlBar*> panes;
    for (CZynControlBar* bar : bars)
        if (const int id = bar->GetDlgCtrlID(); bar->IsDockingPane() && id != -1)
            if (panes.emplace(id, bar).first->second != bar)
                std::fprintf(stderr, "Two panes have the number %d. Give each its own.\n", id);
}

BOOL CZynDockManager::LoadState(LPCTSTR profileName, UINT frameID)
{
    const std::vector<CZynControlBar*> bars = GetBarsWithState();
    TellOfEqualNumbers(bars);
    for (CZynControlBar* bar : bars)
        bar->LoadState(profileName);
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        miniFrame->LoadState(profileName);

    BYTE* bytes = nullptr;
    UINT size = 0;
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetStateKey(profileName, frameID)) || !registry.Read(LayoutValue, &bytes, &size))
        return FALSE;
    const std::unique_ptr<BYTE[]> data(bytes);
    try {
        CMemFile file(bytes, size);
        CArchive ar(&file, CArchive::load);
        const CZynValueScope documents(m_bSearchMDITabbed, TRUE); // they may have been docked then
        Serialize(ar);
        m_bLoadFailed = FALSE;
        return TRUE;
    } catch (CException* exception) {
        exception->Delete();
    } catch (const std::exception&) {
    }
    DropLoaded();
    m_bLoadFailed = TRUE;
    return FALSE;
}

void CZynDockManager::DropLoaded()
{
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(m_lstLoadedBars)) {
        if (auto* slider = dynamic_cast<CZynSlider*>(bar)) {
            // Tabbed panes were made with their group; all others live on where they are.
            if (CZynBarContainerManager* group = slider->GetManager())
                for (auto* tabbedBar : ObjectsOf<CZynBaseTabbedBar>(group->GetPanes()))
                    if (tabbedBar->GetDlgCtrlID() == -1 && tabbedBar->GetTabsNum() == 0)
                        tabbedBar->DestroyWindow();
            slider->DestroyWindow();
        } else
            bar->SetRestoredFromRegistry(FALSE);
    }
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstLoadedMiniFrames))
        miniFrame->DestroyWindow();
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

    for (int count = ReadInt(ar); count > 0; --count) {
        if (auto* tabbedBar = dynamic_cast<CZynBaseTabbedBar*>(FindBarById(UINT(ReadInt(ar)), TRUE))) {
            tabbedBar->SerializeTabWnd(ar);
            m_lstLoadedTabbed.AddTail(tabbedBar);
        } else {
            CSkippedTabs().Serialize(ar);
        }
    }
    ReadPanesAndSliders(ar);
    for (int count = ReadInt(ar); count > 0; --count)
        m_lstLoadedMiniFrames.AddTail(ReadNewObject(ar, RUNTIME_CLASS(CZynMiniFrameWnd)).release());
    for (int count = ReadInt(ar); count > 0; --count)
        m_arAutoHideRecords.push_back(ReadAutoHideRecord(ar));
    const CZynWorkspace* workspace = GetWorkspace();
    if (workspace && workspace->GetDataVersion() <= LastVersionWithoutDocuments)
        return;
    for (int count = ReadInt(ar); count > 0; --count)
        m_arLoadedMDITabbed.push_back(ReadInt(ar));
}

// The sliders are made here, and their groups know which panes they will get.
void CZynDockManager::ReadPanesAndSliders(CArchive& ar)
{
    for (int count = ReadInt(ar); count > 0; --count) {
        if (ReadInt(ar) == SliderItem) {
            CZynSlider* slider = CZynSlider::CreateSliderObject(TRUE, m_pDockSite);
            if (!slider)
                AfxThrowMemoryException();
            slider->Load(ar);
            m_lstLoadedBars.AddHead(slider);
            continue;
        }
        const int id = ReadInt(ar);
        if (id == TabbedPane) {
            ReadInt(ar); // such a pane comes with its slider
            continue;
        }
        if (auto* pane = dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(id), TRUE)))
            if (!m_lstLoadedBars.Find(pane))
                m_lstLoadedBars.AddHead(pane);
    }
}

CZynDockManager::AutoHideRecord CZynDockManager::ReadAutoHideRecord(CArchive& ar)
{
    AutoHideRecord record;
    record.nID = ReadInt(ar);
    record.dwAlignment = DWORD(ReadInt(ar)) & CBRS_ALIGN_ANY;
    record.bVisible = ReadInt(ar) != 0;
    for (int count = ReadInt(ar); count > 0; --count)
        ReadInt(ar);
    record.rect = ReadScreenPlace(ar);
    for (BOOL& flag : record.arGroupFlags)
        flag = ReadInt(ar) != 0;
    return record;
}

// --- Moving the bars to their places

// Panes that are shown as documents but weren't then.
static void TakeOutOfDocuments(CZynDockManager& manager, const std::vector<int>& staying)
{
    for (HWND hwnd : std::vector(manager.GetMDITabbedPanes())) {
        auto* pane = WindowOf<CZynDockingControlBar>(hwnd);
        if (!pane)
            continue;
        if (std::ranges::find(staying, pane->GetDlgCtrlID()) != staying.end()) {
            if (!pane->GetRecentVisibleState())
                pane->ShowControlBar(FALSE, FALSE, FALSE);
            continue;
        }
        CWnd *const document = pane->GetParent(), *const dockSite = pane->GetDockSiteFrameWnd();
        pane->ShowWindow(SW_HIDE);
        pane->SetParent(dockSite);
        pane->SetMDITabbed(FALSE);
        manager.RemoveMDITabbedPane(pane);
        manager.AddControlBar(pane);
        if (document != dockSite) // else it was closed
            document->PostMessage(WM_CLOSE);
    }
}

// The tabs that the program has made, by their tabbed panes.
using TabGroups = std::map<HWND, std::vector<CZynDockingControlBar*>>;

static TabGroups FindTabGroups(const CObList& bars)
{
    TabGroups groups;
    for (auto* tabbedBar : ObjectsOf<CZynBaseTabbedBar>(bars))
        for (int i = 0; tabbedBar->GetDlgCtrlID() == -1 && i < tabbedBar->GetTabsNum(); i++)
            if (auto* tab = dynamic_cast<CZynDockingControlBar*>(tabbedBar->GetTabBar(i, FALSE)))
                groups[tabbedBar->m_hWnd].push_back(tab);
    return groups;
}

// All that the layout knows have left them. A pane of another version of the program, which is still there, follows
// its neighbour.
static void FollowNeighbours(const TabGroups& groups)
{
    for (const auto& [hwnd, tabs] : groups) {
        const auto stays = [hwnd = hwnd](auto* tab) { return AfxGetSafeHwnd(tab->GetParentTabbedBar()) == hwnd; };
        const auto leads = [&](auto* tab) {
            return !stays(tab) && !tab->IsMDITabbed() && (tab->IsAutoHideMode() || tab->GetRecentVisibleState());
        };
        const auto neighbour = std::ranges::find_if(tabs, leads);
        for (CZynDockingControlBar* tab : tabs) {
            if (neighbour == tabs.end() || !stays(tab))
                continue;
            if ((*neighbour)->IsAutoHideMode())
                tab->SetAutoHideMode(TRUE, (*neighbour)->GetCurrentAlignment(), nullptr, FALSE);
            else
                tab->AttachToTabWnd(*neighbour, ZYN_DOCK_UNKNOWN, FALSE);
        }
    }
}

BOOL CZynDockManager::ApplyLoadedLayout()
{
    if (m_bLoadFailed)
        return TRUE;
    if (m_lstLoadedBars.IsEmpty() && m_lstLoadedMiniFrames.IsEmpty() && m_lstLoadedTabbed.IsEmpty() &&
        m_arAutoHideRecords.empty() && m_lstBars.IsEmpty())
        return FALSE;

    // Panes that are pinned to another edge than their own return to that one. Those of now may be moved on the way.
    std::map<CZynDockingControlBar*, DWORD> edges;
    for (const AutoHideRecord& record : m_arAutoHideRecords)
        if (auto* pane = dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(record.nID), TRUE)))
            edges[pane] = pane->m_recentDockInfo.m_dwRecentAlignment;
    TakeOutOfDocuments(*this, m_arLoadedMDITabbed);
    const TabGroups groups = FindTabGroups(m_lstBars);
    CZynValueScope restoring(m_bRestoringLayout, TRUE);
    std::vector<HWND> floating; // from below
    {
        CZynValueScope locked(m_bLayoutLocked, TRUE);
        for (auto* slider : ObjectsOf<CZynSlider>(m_lstAutoHide)) {
            CZynDockingControlBar* pane = m_lstAutoHide.Find(slider) ? slider->GetFirstPane() : nullptr;
            if (pane && pane->IsAutoHideMode())
                pane->SetAutoHideMode(FALSE, CBRS_ALIGN_ANY, nullptr, TRUE);
        }
        for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstLoadedMiniFrames))
            if (m_lstLoadedMiniFrames.Find(miniFrame))
                miniFrame->RestoreLoadedBars(this);
        for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstLoadedMiniFrames))
            floating.push_back(AfxGetSafeHwnd(miniFrame->GetControlBar()));
        RestoreToolbars();
        for (auto* slider : ObjectsOf<CZynSlider>(m_lstLoadedBars))
            RestoreGroup(slider);
    }
    AdjustDockingLayout();

    for (const AutoHideRecord& record : m_arAutoHideRecords) {
        auto* pane = dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(record.nID), TRUE));
        if (const auto edge = edges.find(pane); edge != edges.end())
            pane->m_recentDockInfo.m_dwRecentAlignment = edge->second;
        RestoreAutoHidden(record);
    }
    for (int id : m_arLoadedMDITabbed) {
        auto* pane = id != -1 ? dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(id), TRUE)) : nullptr;
        if (!pane)
            continue;
        TakeOut(pane);
        pane->ShowWindow(SW_HIDE);
        pane->SetMDITabbed(TRUE);
        AddMDITabbedPane(pane);
    }
    FollowNeighbours(groups);
    for (auto* tabbedBar : ObjectsOf<CZynBaseTabbedBar>(m_lstLoadedTabbed))
        tabbedBar->ApplyRestoredTabInfo(TRUE);
    DropEmptyGroups();
    MakeWaitingSliders(*this, m_pDockSite);
    PlaceWaitingSliders(*this);
    // What was shown or got a new frame meanwhile has come to the top.
    for (HWND hwnd : floating) {
        auto* bar = WindowOf<CZynControlBar>(hwnd);
        if (CWnd* miniFrame = bar ? bar->GetParentMiniFrame(TRUE) : nullptr)
            miniFrame->SetWindowPos(&CWnd::wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    }
    if (m_bMaximizeFloating && m_bMaximizeOnDblClick)
        for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
            const auto* bar = dynamic_cast<CZynControlBar*>(miniFrame->GetControlBar());
            if (bar && bar->m_bMaximized && miniFrame->IsWindowVisible())
                miniFrame->Maximize();
        }
    RecalcLayout(TRUE);
    // Panes that had their size before their edge have found out only now whether they can be pinned.
    CObList panes;
    GetControlBarList(panes, TRUE, nullptr, TRUE);
    for (auto* pane : ObjectsOf<CZynDockingControlBar>(panes))
        pane->SetWindowPos(nullptr, 0, 0, 0, 0,
                           SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED, nullptr);
    m_lstLoadedBars.RemoveAll();
    m_lstLoadedMiniFrames.RemoveAll();
    m_lstLoadedTabbed.RemoveAll();
    m_arAutoHideRecords.clear();
    m_arLoadedMDITabbed.clear();
    return FALSE;
}

// One that stood in the frame itself, without a dock bar, stays there.
static bool WasElsewhere(const CZynControlBar& bar)
{
    return bar.m_bWasFloating || bar.m_recentDockInfo.m_nRecentRowIndex != -1;
}

// Toolbars know themselves where they were.
void CZynDockManager::RestoreToolbars()
{
    std::vector<CZynControlBar*> bars;
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(m_lstBars)) {
        if (auto* dockBar = dynamic_cast<CZynDockBar*>(bar)) {
            for (auto* docked : ObjectsOf<CZynControlBar>(dockBar->GetBars()))
                bars.push_back(docked);
            continue;
        }
        auto* controlBar = dynamic_cast<CZynControlBar*>(bar);
        if (!controlBar || dynamic_cast<CZynDockingControlBar*>(bar))
            continue;
        if (controlBar->CanFloat() && controlBar->GetEnabledAlignment() && WasElsewhere(*controlBar))
            bars.push_back(controlBar);
        else if (controlBar->IsRestoredFromRegistry())
            controlBar->ShowControlBar(controlBar->GetRecentVisibleState(), TRUE, FALSE);
    }
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        if (auto* bar = dynamic_cast<CZynControlBar*>(miniFrame->GetControlBar());
            bar && !dynamic_cast<CZynDockingControlBar*>(bar))
            bars.push_back(bar);

    std::erase_if(bars, [](auto* bar) { return bar->IsTabbed(); });
    if (std::ranges::none_of(bars, [](auto* bar) { return bar->IsRestoredFromRegistry(); }))
        return;
    std::erase_if(bars, [](auto* bar) { return !bar->IsRestoredFromRegistry() && !bar->GetDockBarRow(); });
    for (CZynControlBar* bar : bars) {
        // New ones, which the layout doesn't know yet, keep the row that the program gave them, or they would be the
        // first. So does one that stood in the frame itself.
        if (bar->GetDockBarRow() && !(bar->IsRestoredFromRegistry() && WasElsewhere(*bar)))
            bar->StoreRecentDockInfo();
        if (!bar->IsRestoredFromRegistry())
            bar->m_bRecentVisible = (bar->GetStyle() & WS_VISIBLE) != 0;
    }
    for (CZynControlBar* bar : bars) {
        if (bar->IsRestoredFromRegistry())
            bar->FloatControlBar(bar->m_recentDockInfo.m_rectRecentFloat, ZYN_DOCK_RECENT_PANE, FALSE);
        if (bar->GetDockBarRow()) // hidden ones don't float, but the rows are counted without them
            bar->UndockControlBar(TRUE);
    }
    for (CZynControlBar* bar : bars)
        bar->DockToRecentPos(this);
}

void CZynDockManager::TakeOut(CZynDockingControlBar* pane)
{
    if (pane->IsAutoHideMode())
        pane->SetAutoHideMode(FALSE, CBRS_ALIGN_ANY, nullptr, TRUE);
    if (pane->IsTabbed()) {
        CZynBaseTabbedBar* tabbedBar = pane->GetParentTabbedBar();
        pane->SetParent(m_pDockSite);
        if (tabbedBar)
            tabbedBar->RemoveControlBar(pane);
        pane->EnableGripper(TRUE);
    } else if (CZynMiniFrameWnd* miniFrame = pane->GetParentMiniFrame(TRUE)) {
        miniFrame->RemoveControlBar(pane, FALSE, FALSE);
        pane->EnableGripper(TRUE);
    } else {
        pane->UndockControlBar(TRUE);
    }
    pane->SetParent(m_pDockSite);
}

// A slider that was read stands where it was, with an arranged but still empty group: its panes come now.
void CZynDockManager::RestoreGroup(CZynSlider* slider)
{
    CZynBarContainerManager* group = slider->GetManager();
    const DWORD alignment = slider->GetCurrentAlignment();
    // Where the groups of now stand, so that the bars that are always there stay inside or outside of them.
    CZynSlider* present = nullptr;
    for (auto* other : ObjectsOf<CZynSlider>(m_lstBars))
        if (!present && !m_lstLoadedBars.Find(other))
            present = other;
    if (!present || !InsertControlBar(slider, present, FALSE))
        AddControlBar(slider, TRUE);
    if (!group)
        return;
    for (auto* pane : ObjectsOf<CZynDockingControlBar>(group->GetPanes())) {
        auto* tabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pane);
        const BOOL newTabbed = tabbedBar && pane->GetDlgCtrlID() == -1;
        if (!newTabbed) {
            TakeOut(pane);
            // The group measures its panes where they stand.
            if (const CRect& rect = pane->m_rectRecentDockedRead; !rect.IsRectEmpty())
                pane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                                   SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
        }
        pane->SetDefaultSlider(slider->m_hWnd);
        pane->SetBarAlignment(alignment);
        AddControlBar(pane, TRUE);
        pane->EnableGripper(TRUE);
        // The group takes its division from the panes as they stand.
        const CRect rect = pane->m_recentDockInfo.GetRecentRect(TRUE);
        if (!rect.IsRectEmpty())
            pane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                               nullptr);
        if (newTabbed) {
            BOOL first;
            CZynBarContainer* container = group->FindContainer(pane, first);
            RestoreTabs(tabbedBar, container ? container->GetTabIdList(pane) : nullptr);
        }
        const BOOL visible = pane->GetRecentVisibleState() && (!newTabbed || tabbedBar->GetVisibleTabsNum() > 0);
        pane->ShowWindow(visible ? SW_SHOWNOACTIVATE : SW_HIDE);
    }
    group->UpdateVisibility();
    slider->CheckVisibility();
}

void CZynDockManager::RestoreTabs(CZynBaseTabbedBar* tabbedBar, const CList<UINT, UINT>* ids)
{
    for (POSITION pos = ids ? ids->GetHeadPosition() : nullptr; pos;) {
        auto* pane = dynamic_cast<CZynDockingControlBar*>(FindBarById(ids->GetNext(pos), TRUE));
        if (!pane || pane->GetParentTabbedBar() == tabbedBar)
            continue;
        TakeOut(pane);
        pane->AttachToTabWnd(tabbedBar, ZYN_DOCK_UNKNOWN, FALSE);
    }
    if (tabbedBar->GetTabsNum() > 0) {
        tabbedBar->ApplyRestoredTabInfo(FALSE);
        tabbedBar->AdjustLayout();
    }
}

void CZynDockManager::RestoreAutoHidden(const AutoHideRecord& record)
{
    auto* pane = dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(record.nID), TRUE));
    if (!pane || !record.dwAlignment)
        return;
    const DWORD edge = pane->m_recentDockInfo.m_dwRecentAlignment & CBRS_ALIGN_ANY;
    const BOOL isElsewhere = edge && edge != record.dwAlignment && !pane->m_rectRecentDockedRead.IsRectEmpty();
    TakeOut(pane);
    const auto place = [pane](const CRect& rect) {
        pane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                           nullptr);
    };
    CRect rect = record.rect;
    m_pDockSite->ScreenToClient(rect);
    const CRect dockedRect = isElsewhere ? pane->m_rectRecentDockedRead : rect;
    pane->DockToFrameWindow(isElsewhere ? edge : record.dwAlignment, dockedRect);
    // Docked, it gets no more than its share of the frame; sliding out it may be as large as the user has made it.
    place(dockedRect);
    CZynAutoHideToolBar* toolBar = pane->SetAutoHideMode(TRUE, record.dwAlignment, nullptr, FALSE);
    if (isElsewhere)
        place(rect);
    if (pane->m_recentDockInfo.m_nRecentRowIndex < 0) // it finds its group by the place that it had there
        ForgetGroup(pane->m_recentDockInfo, nullptr);
    if (!pane->m_rectRecentDockedRead.IsRectEmpty())
        pane->m_recentDockInfo.m_docked.m_rect = pane->m_rectRecentDockedRead;
    if (toolBar) {
        toolBar->m_bGroupStart = record.arGroupFlags[0];
        toolBar->m_bGroupEnd = record.arGroupFlags[1];
        toolBar->m_bGroupActive = record.arGroupFlags[2];
        toolBar->m_bRecentVisible = record.bVisible;
    }
    if (pane->IsAutoHideAllowedGlobally())
        pane->ShowControlBar(record.bVisible, FALSE, FALSE);
}

// Groups and tabbed panes whose panes have all gone elsewhere.
void CZynDockManager::DropEmptyGroups()
{
    for (auto* tabbedBar : ObjectsOf<CZynBaseTabbedBar>(m_lstBars))
        if (m_lstBars.Find(tabbedBar) && tabbedBar->GetTabsNum() == 0 && tabbedBar->CanFloat()) {
            const HWND hwnd = tabbedBar->m_hWnd;
            tabbedBar->UndockControlBar(TRUE);
            if (::IsWindow(hwnd))
                ::DestroyWindow(hwnd);
        }
    for (auto* slider : ObjectsOf<CZynSlider>(m_lstBars))
        if (m_lstBars.Find(slider) && slider->IsDefaultSlider())
            slider->CheckEmpty();
    for (auto* slider : ObjectsOf<CZynSlider>(m_lstBars))
        slider->CheckVisibility();
}
