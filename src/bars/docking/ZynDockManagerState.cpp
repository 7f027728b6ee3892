// The layout of a frame from one start to the next: one binary value in the registry.

#include <algorithm>
#include <array>
#include <cstdio>
#include <map>

#include "app/ZynWorkspace.h"
#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/ZynTabbedControlBar.h"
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

// These numbers are written to the archive in front of each item, so changing them would make
// stored layouts unreadable.
enum ItemKind { SliderItem = 0, PaneItem = 1 };
constexpr int TabbedPane = -1; // its first tab's id follows
// Bits that are stored together: 3 is the first part of a place among tabs, 5 the first part of a
// place that a tabbed pane holds with its tabs.
enum PlaceFlag { FirstPart = 1, AmongTabs = 2, WithItsTabs = 4 };

// Of a tabbed pane without an id of its own; -1: it has no tabs.
int GetFirstTabId(CZynDockingControlBar* pane)
{
    // A pane that is no tabbed bar, or whose first tab has no window, gives -1 as well.
    // StoreLayout leaves out a pane that has neither this nor an id of its own.
    auto* tabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pane);
    const CWnd* tab = tabbedBar ? tabbedBar->GetTabBar(0, FALSE) : nullptr;
    return AfxGetSafeHwnd(tab) ? tab->GetDlgCtrlID() : -1;
}

// Those that float, are pinned to their edge or are documents. They know in which group they stood.
std::vector<CZynDockingControlBar*> GetPanesAway(CZynDockManager& manager)
{
    CObList bars;
    manager.GetControlBarList(bars, TRUE, nullptr, TRUE);
    std::vector<CZynDockingControlBar*> panes = ObjectsOf<CZynDockingControlBar>(bars);
    // What remains is pinned to an edge or floats in a mini-frame. Documents are added afterwards
    // from their own list of window handles.
    std::erase_if(panes, [](auto* pane) { return !pane->IsAutoHideMode() && !pane->GetParentMiniFrame(TRUE); });
    for (HWND hwnd : manager.GetMDITabbedPanes())
        if (auto* pane = WindowOf<CZynDockingControlBar>(hwnd))
            panes.push_back(pane);
    return panes;
}

// The node where the pane stood by itself, or else the node of the tabs that it stood among. May
// be null, and then StorePlaces finds no match, because GetNodes never lists a null node.
CZynBarContainer* GetPlace(const CZynDockingControlBar& pane)
{
    const CZynRecentDockInfo& recent = pane.m_recentDockInfo;
    CZynBarContainer* node = recent.GetRecentContainer(TRUE);
    return node ? node : recent.GetRecentTabContainer(TRUE);
}

// With panes, or with places that some are away from.
BOOL IsGroupToStore(CZynSlider* slider, const std::vector<CZynDockingControlBar*>& away)
{
    // Sliders that aren't the default slider of a group give no group here. An empty group counts
    // if a pane that is away still has its place in it; otherwise the place would have no node to
    // refer to when the layout is read.
    CZynBarContainerManager* group = slider && slider->IsDefaultSlider() ? slider->GetManager() : nullptr;
    return group && (!group->IsEmpty() || std::ranges::any_of(away, [group](auto* pane) {
               return group->GetRoot()->FindNode(GetPlace(*pane), CZynBarContainer::FindNodeItself);
           }));
}

// Lists a node before its first subtree, and that before its second. A root with children A and B,
// where A has a child C, gives root 0, A 1, C 2, B 3. Stored places use these positions as node
// numbers, so the order is part of the format.
void AddNodes(CZynBarContainer* node, std::vector<CZynBarContainer*>& nodes)
{
    if (!node)
        return;
    nodes.push_back(node);
    AddNodes(node->m_pFirstChild, nodes);
    AddNodes(node->m_pSecondChild, nodes);
}

// In the order in which they are stored.
std::vector<CZynBarContainer*> GetNodes(const std::vector<CZynSlider*>& groups)
{
    // The groups must come in the same order on saving and on loading, or the node numbers point
    // elsewhere. They do: StoreLayout writes its items backwards, and ReadPanesAndSliders puts
    // each one at the head of its list.
    std::vector<CZynBarContainer*> nodes;
    for (CZynSlider* slider : groups)
        AddNodes(slider->GetManager()->GetRoot(), nodes);
    return nodes;
}

// Stands in for the tabs of a pane that is no longer there, so that what follows them can be read.
struct CSkippedTabs : CZynBaseTabWnd {
};

} // namespace

CString CZynDockManager::GetStateKey(LPCTSTR profileName, UINT frameID) const
{
    // The frame's id is the end of the key, so frames with different ids keep separate layouts
    // under one profile: id 128 ends in "ZynDockManager-128".
    CString key;
    key.Format(u"%sZynDockManager-%d", LPCTSTR(GetRegistryPath(u"ZynDockManagers", profileName)), int(frameID));
    return key;
}

// Toolbars are kept by the frame, mini-frames speak for their bars.
std::vector<CZynControlBar*> CZynDockManager::GetBarsWithState()
{
    // Gathers from three places: the bars docked in the frame, the first pane of each pinned
    // group, and the panes shown as documents. SaveState and LoadState both go through this.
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

// All its tabs have gone elsewhere. Into the program's own one they may come later, or return when no longer pinned.
static BOOL IsLeftForGood(const CZynBaseTabbedBar& tabbedBar)
{
    // An empty tabbed pane without an id is given up at once. One with an id is given up if it
    // neither waits for tabs nor has a pinned one.
    return tabbedBar.GetTabsNum() == 0 && tabbedBar.CanFloat() &&
           (tabbedBar.GetDlgCtrlID() == -1 || !(tabbedBar.IsWaitingForTabs() || tabbedBar.FindPinnedTab()));
}

// --- Saving

BOOL CZynDockManager::SaveState(LPCTSTR profileName, UINT frameID)
{
    CZynValueScope saving(m_bSavingLayout, TRUE);
    for (CZynControlBar* bar : GetBarsWithState())
        bar->SaveState(profileName);
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        miniFrame->SaveState(profileName);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    return registry.CreateKey(GetStateKey(profileName, frameID)) && registry.Write(LayoutValue, *this);
}

// StoreLayout and ReadLayout have to agree item for item: the program's tabbed panes, panes and
// sliders, mini-frames, pinned panes, documents, and at last the places of panes that are away.
void CZynDockManager::Serialize(CArchive& ar)
{
    if (ar.IsStoring())
        StoreLayout(ar);
    else
        ReadLayout(ar);
}

void CZynDockManager::StoreLayout(CArchive& ar)
{
    // Empty tabbed panes and dead entries of mini-frames are cleared away before anything is
    // counted. Undocking one bar may take others along, hence the second look into the list.
    for (auto* tabbedBar : ObjectsOf<CZynBaseTabbedBar>(m_lstBars))
        if (m_lstBars.Find(tabbedBar) && IsLeftForGood(*tabbedBar))
            tabbedBar->UndockControlBar(TRUE);
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        miniFrame->RemoveNonValidBars();

    // Tabbed panes of the program's own, with their tabs; the others are made anew with the place where they stand.
    CObList bars;
    GetControlBarList(bars);
    std::vector<CZynBaseTabbedBar*> own = ObjectsOf<CZynBaseTabbedBar>(bars);
    // Drops those that can float and have no id; what stays can be found again by its id.
    std::erase_if(own, [](auto* bar) { return bar->CanFloat() && bar->GetDlgCtrlID() == -1; });
    ar << int(own.size());
    for (CZynBaseTabbedBar* tabbedBar : own) {
        // The id comes before the tabs, because the reader needs it to find the tabbed pane that
        // shall read them.
        ar << tabbedBar->GetDlgCtrlID();
        tabbedBar->SerializeTabWnd(ar);
    }

    // Panes and the sliders that hold their groups, innermost first.
    const std::vector<CZynDockingControlBar*> away = GetPanesAway(*this);
    std::vector<CZynBaseControlBar*> items;
    std::vector<CZynSlider*> groups;
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(m_lstBars)) {
        auto* slider = dynamic_cast<CZynSlider*>(bar);
        auto* pane = dynamic_cast<CZynDockingControlBar*>(bar);
        const BOOL isGroup = IsGroupToStore(slider, away);
        if (isGroup)
            groups.push_back(slider);
        // A pane is written if it can float and can be named, by its own id or by that of its
        // first tab.
        if (isGroup || (pane && pane->CanFloat() && (pane->GetDlgCtrlID() != -1 || GetFirstTabId(pane) != -1)))
            items.push_back(bar);
    }
    ar << int(items.size());
    for (auto it = items.rbegin(); it != items.rend(); ++it) {
        if (auto* pane = dynamic_cast<CZynDockingControlBar*>(*it)) {
            ar << int(PaneItem);
            // Two numbers in place of one, the mark and the tab's id. ReadPanesAndSliders has to
            // take both, or all that follows would be read out of step.
            if (pane->GetDlgCtrlID() == -1)
                ar << TabbedPane << GetFirstTabId(pane);
            else
                ar << pane->GetDlgCtrlID();
        } else {
            ar << int(SliderItem);
            (*it)->Serialize(ar);
        }
    }

    // Sorted by how they lie upon each other, and reversed further down before writing, so that
    // the order on screen can be rebuilt.
    SortMiniFramesByZOrder();
    std::vector<CZynMiniFrameWnd*> miniFrames = ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames);
    std::erase_if(miniFrames, [](auto* miniFrame) { return miniFrame->GetControlBarCount() == 0; });
    std::ranges::reverse(miniFrames); // they are laid upon each other
    ar << int(miniFrames.size());
    for (CZynMiniFrameWnd* miniFrame : miniFrames)
        ar.WriteObject(miniFrame);

    std::vector<CZynSlider*> autoHide = ObjectsOf<CZynSlider>(m_lstAutoHide);
    // StoreAutoHideRecord uses the first pane without a check, so sliders that have none must be
    // out of the list, and out of the count, before.
    std::erase_if(autoHide, [](auto* slider) { return !slider->GetFirstPane(); });
    ar << int(autoHide.size());
    for (CZynSlider* slider : autoHide)
        StoreAutoHideRecord(ar, slider);

    ar << int(m_arMDITabbed.size());
    for (HWND hwnd : m_arMDITabbed) {
        const auto* pane = WindowOf<CZynDockingControlBar>(hwnd);
        // A window that is gone still writes a number, -1, so that the count in front stays right.
        // ApplyLoadedLayout passes over it.
        ar << (pane ? pane->GetDlgCtrlID() : -1);
    }
    StorePlaces(ar, away, GetNodes(groups));
}

// At the end, and only where there are any: others who read the layout don't know of them.
void CZynDockManager::StorePlaces(CArchive& ar, const std::vector<CZynDockingControlBar*>& away,
                                  const std::vector<CZynBarContainer*>& nodes)
{
    std::vector<std::array<int, 4>> records;
    // Turns one pane's remembered place into four numbers: id, flags, node number and percentage.
    // Pane 120, once the first part of the third node with 40 percent, gives {120, 1, 2, 40}. A
    // place in a group that isn't stored is left out.
    const auto add = [&](const CZynDockingControlBar& pane, int id, int flags) {
        const auto node = std::ranges::find(nodes, GetPlace(pane));
        const CZynRecentDockSiteInfo& site = pane.m_recentDockInfo.m_docked;
        if (node == nodes.end())
            return;
        flags |= (site.m_bLeftBar ? FirstPart : 0) | (site.m_tabContainer.Get() ? AmongTabs : 0);
        records.push_back({id, flags, int(node - nodes.begin()), site.m_nPercent});
    };
    for (CZynDockingControlBar* pane : away) {
        add(*pane, pane->GetDlgCtrlID(), 0);
        // The tabbed pane has a place of its own, which is written once, with its first tab. It
        // goes under that tab's id, as it may have none itself, and WithItsTabs leads RestorePlace
        // back from the tab to its parent.
        if (CZynBaseTabbedBar* tabbedBar = pane->GetParentTabbedBar();
            tabbedBar && tabbedBar->GetTabBar(0, FALSE) == pane)
            add(*tabbedBar, pane->GetDlgCtrlID(), WithItsTabs);
    }
    // Not even a count of 0 is written. ReadPlaces takes the end of the data to mean that there
    // are no places.
    if (records.empty())
        return;
    ar << int(records.size());
    for (const auto& record : records)
        for (int value : record)
            ar << value;
}

void CZynDockManager::ReadPlaces(CArchive& ar)
{
    // Both tests are needed. The archive reads ahead in blocks, so the file can be at its end
    // while numbers still wait in the buffer.
    if (ar.IsBufferEmpty() && ar.GetFile()->GetPosition() == ar.GetFile()->GetLength())
        return;
    // Numbers the nodes of the groups just read in the way that StorePlaces did, so the sliders
    // must have been read before.
    const std::vector<CZynBarContainer*> nodes = GetNodes(ObjectsOf<CZynSlider>(m_lstLoadedBars));
    for (int count = ReadInt(ar); count > 0; --count) {
        LoadedPlace place;
        place.nID = ReadInt(ar);
        place.nFlags = ReadInt(ar);
        // As an unsigned number a negative one becomes huge, so the one comparison below turns
        // away both ends of the range. The exception makes LoadState drop the whole layout.
        const size_t node = size_t(ReadInt(ar));
        if (node >= nodes.size())
            AfxThrowArchiveException(CArchiveException::badIndex);
        place.node.Reset(nodes[node]);
        place.nPercent = ReadInt(ar);
        m_arLoadedPlaces.push_back(place);
    }
}

void CZynDockManager::StoreAutoHideRecord(CArchive& ar, CZynSlider* slider)
{
    CZynDockingControlBar* pane = slider->GetFirstPane();
    CRect rect;
    pane->GetWindowRect(rect);
    // A window without extent says nothing about its size, so the rectangle where the pane was
    // last docked is stored.
    if (rect.IsRectEmpty())
        rect = pane->m_recentDockInfo.GetRecentRect(TRUE);
    const CZynAutoHideToolBar* toolBar = pane->GetAutoHideToolBar();
    ar << pane->GetDlgCtrlID() << int(pane->GetCurrentAlignment());
    // Where pinning isn't allowed globally the pane is stored as visible, whatever it is at the
    // moment.
    ar << int(pane->IsAutoHideAllowedGlobally() ? pane->IsVisible() : TRUE);
    ar << 0; // ids of panes that went with it: each has a record of its own
    ar << rect;
    // A pane without a button bar counts as a group of its own: start, end and active are then 1.
    // ReadAutoHideRecord reads the three in this order.
    ar << int(!toolBar || toolBar->m_bGroupStart) << int(!toolBar || toolBar->m_bGroupEnd)
       << int(!toolBar || toolBar->m_bGroupActive);
}

// --- Reading

// What is saved of one would change the other.
static void TellOfEqualNumbers(CZynDockManager& manager)
{
    CObList bars;
    manager.GetControlBarList(bars, TRUE, nullptr, TRUE);
    std::map<int, CZynControlBar*> panes;
    for (auto* bar : ObjectsOf<CZynControlBar>(bars))
        if (const int id = bar->GetDlgCtrlID(); bar->IsDockingPane() && id != -1)
            if (panes.emplace(id, bar).first->second != bar)
                std::fprintf(stderr, "Two panes have the number %d. Give each its own.\n", id);
}

// Reads the states of the bars and then the arrangement, but moves nothing into place yet; that is
// left to ApplyLoadedLayout. FALSE comes both when there is no stored layout and when it can't be
// read, but m_bLoadFailed is set just in the second case.
BOOL CZynDockManager::LoadState(LPCTSTR profileName, UINT frameID)
{
    TellOfEqualNumbers(*this);
    for (CZynControlBar* bar : GetBarsWithState())
        bar->LoadState(profileName);
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        miniFrame->LoadState(profileName);

    BYTE* bytes = nullptr;
    UINT size = 0;
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetStateKey(profileName, frameID)) || !registry.Read(LayoutValue, &bytes, &size))
        return FALSE;
    // Takes over the buffer that Read has filled. The memory file uses these bytes in place and
    // doesn't free them, so the owner is declared outside the try block and outlives file and
    // archive.
    const std::unique_ptr<BYTE[]> data(bytes);
    try {
        CMemFile file(bytes, size);
        CArchive ar(&file, CArchive::load);
        const CZynValueScope documents(m_bSearchMDITabbed, TRUE); // they may have been docked then
        Serialize(ar);
        // The tabbed panes that ReadLayout has made weren't there when the states were read above,
        // so they get theirs now.
        for (HWND hwnd : m_arLoadedTabbed)
            if (auto* tabbedBar = WindowOf<CZynBaseTabbedBar>(hwnd); tabbedBar && !tabbedBar->IsRestoredFromRegistry())
                tabbedBar->LoadState(profileName); // just made
        m_bLoadFailed = FALSE;
        return TRUE;
    } catch (CException* exception) {
        // MFC exceptions are caught by pointer and have to be deleted by whoever handles them.
        exception->Delete();
    } catch (const std::exception&) {
    }
    // What was read before the error is taken back, so that half a layout is never applied. The
    // flag then makes ApplyLoadedLayout return TRUE at once.
    DropLoaded();
    m_bLoadFailed = TRUE;
    return FALSE;
}

// Undoes a reading that broke off. The lists hold two kinds of things: windows made for the
// layout, which are destroyed, and bars that were there before, which merely lose their mark as
// restored.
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
    for (HWND hwnd : m_arLoadedTabbed)
        if (auto* tabbedBar = WindowOf<CZynBaseTabbedBar>(hwnd);
            tabbedBar && tabbedBar->IsAutoDestroy() && tabbedBar->GetTabsNum() == 0)
            tabbedBar->DestroyWindow(); // made for the layout
    m_lstLoadedBars.RemoveAll();
    m_lstLoadedMiniFrames.RemoveAll();
    m_arLoadedTabbed.clear();
    m_arAutoHideRecords.clear();
    m_arLoadedMDITabbed.clear();
    m_arLoadedPlaces.clear(); // their groups are gone: nobody asks whether they are still needed
}

// One of the program's own, which went when the user put its pages into another pane. They get it back.
CZynBaseTabbedBar* CZynDockManager::MakeTabbedBar(UINT id)
{
    // Held here until the window exists and is in the manager's list; if Create fails, the object
    // goes with this pointer.
    auto tabbedBar = std::make_unique<CZynTabbedControlBar>();
    if (!tabbedBar->Create(u"", m_pDockSite, CRect(0, 0, 200, 200), TRUE, id, WS_CHILD | CBRS_LEFT | CBRS_FLOAT_MULTI))
        return nullptr;
    // Tells this pane from those of the program: DropLoaded destroys a tabbed pane from the list
    // if this is set and it has no tabs.
    tabbedBar->SetAutoDestroy(TRUE);
    tabbedBar->GetTabWnd()->ShowWindow(SW_HIDE); // until its tabs return
    AddControlBar(tabbedBar.get());
    return tabbedBar.release();
}

// Fills the m_lstLoaded and m_arLoaded lists and leaves the arranging to ApplyLoadedLayout. They
// are emptied first, so that nothing of an earlier reading is applied along with this one.
void CZynDockManager::ReadLayout(CArchive& ar)
{
    m_lstLoadedBars.RemoveAll();
    m_arLoadedTabbed.clear();
    m_lstLoadedMiniFrames.RemoveAll();
    m_arAutoHideRecords.clear();
    m_arLoadedMDITabbed.clear();
    m_arLoadedPlaces.clear();
    CZynValueScope loadingFrame(m_pLoadingFrame, m_pDockSite);

    for (int count = ReadInt(ar); count > 0; --count) {
        const UINT id = UINT(ReadInt(ar));
        CZynBaseControlBar* bar = FindBarById(id, TRUE);
        // Three cases: a tabbed pane that is there reads its tabs, a missing one is made, and an
        // id that now belongs to another kind of bar gives null.
        auto* tabbedBar = bar ? dynamic_cast<CZynBaseTabbedBar*>(bar) : MakeTabbedBar(id);
        if (!tabbedBar) {
            // The tabs have no length in front of them, so they must be read in full to reach the
            // next entry.
            CSkippedTabs().Serialize(ar);
            continue;
        }
        m_arLoadedTabbed.push_back(tabbedBar->m_hWnd);
        tabbedBar->SerializeTabWnd(ar);
        // The handle stays in m_arLoadedTabbed. That does no harm, because whoever goes through
        // the list looks the window up again and skips what is gone.
        if (!bar && !tabbedBar->GetTabWnd()->HasRestoredPanes())
            tabbedBar->DestroyWindow(); // another version of the program had it
    }
    ReadPanesAndSliders(ar);
    // release gives up ownership: the mini-frames belong to the list until they are restored, or
    // destroyed by DropLoaded.
    for (int count = ReadInt(ar); count > 0; --count)
        m_lstLoadedMiniFrames.AddTail(ReadNewObject(ar, RUNTIME_CLASS(CZynMiniFrameWnd)).release());
    for (int count = ReadInt(ar); count > 0; --count)
        m_arAutoHideRecords.push_back(ReadAutoHideRecord(ar));
    const CZynWorkspace* workspace = GetWorkspace();
    // Data up to this version ends after the pinned panes, so reading on would run past its end. A
    // version of 0x901FF stops here, 0x90200 goes on to documents and places.
    if (workspace && workspace->GetDataVersion() <= LastVersionWithoutDocuments)
        return;
    for (int count = ReadInt(ar); count > 0; --count)
        m_arLoadedMDITabbed.push_back(ReadInt(ar));
    ReadPlaces(ar);
}

// The sliders are made here, and their groups know which panes they will get.
void CZynDockManager::ReadPanesAndSliders(CArchive& ar)
{
    // Items were stored backwards, and adding at the head turns them round again, so
    // m_lstLoadedBars ends up in the order of the frame's own list.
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
        // The id has been read already, so a pane that no longer exists can be passed over without
        // losing the place in the archive. A pane that is named twice is listed once.
        if (auto* pane = dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(id), TRUE)))
            if (!m_lstLoadedBars.Find(pane))
                m_lstLoadedBars.AddHead(pane);
    }
}

CZynDockManager::AutoHideRecord CZynDockManager::ReadAutoHideRecord(CArchive& ar)
{
    AutoHideRecord record;
    record.nID = ReadInt(ar);
    // Everything but the alignment bits is masked off. If none remain, RestoreAutoHidden ignores
    // the record, but it is still read to its end.
    record.dwAlignment = DWORD(ReadInt(ar)) & CBRS_ALIGN_ANY;
    record.bVisible = ReadInt(ar) != 0;
    // This writer always stores 0 here; ids from a layout that has them are read and dropped.
    for (int count = ReadInt(ar); count > 0; --count)
        ReadInt(ar);
    record.rect = ReadScreenPlace(ar);
    for (BOOL& flag : record.arGroupFlags)
        flag = ReadInt(ar) != 0;
    return record;
}

// --- Moving the bars to their places

// Panes that are shown as documents but weren't then. Answers them, and whether they were open.
static std::vector<std::pair<HWND, BOOL>> TakeOutOfDocuments(CZynDockManager& manager, const std::vector<int>& staying)
{
    std::vector<std::pair<HWND, BOOL>> taken;
    // Goes through a copy, because RemoveMDITabbedPane changes the list that is being walked.
    for (HWND hwnd : std::vector(manager.GetMDITabbedPanes())) {
        auto* pane = WindowOf<CZynDockingControlBar>(hwnd);
        if (!pane)
            continue;
        if (std::ranges::find(staying, pane->GetDlgCtrlID()) != staying.end()) {
            if (!pane->GetRecentVisibleState())
                pane->ShowControlBar(FALSE, FALSE, FALSE);
            continue;
        }
        // Both are read before the pane gets its new parent. A parent other than the frame is the
        // document window around the pane, and that tells whether it was open.
        CWnd *const document = pane->GetParent(), *const dockSite = pane->GetDockSiteFrameWnd();
        pane->ShowWindow(SW_HIDE);
        pane->SetParent(dockSite);
        pane->SetMDITabbed(FALSE);
        manager.RemoveMDITabbedPane(pane);
        manager.AddControlBar(pane);
        taken.emplace_back(hwnd, document != dockSite); // else it was closed
        // Posted, not sent, so the emptied document window closes after the work going on here,
        // when the pane is no longer its child.
        if (document != dockSite)
            document->PostMessage(WM_CLOSE);
    }
    return taken;
}

// The tabs that the program has made, by their tabbed panes.
using TabGroups = std::map<HWND, std::vector<CZynDockingControlBar*>>;

static TabGroups FindTabGroups(const CObList& bars)
{
    // Looks just at tabbed panes without an id, and notes their tabs while they are still
    // together. The tabbed pane is kept as a handle, since it may be gone when the groups are
    // used.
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
        // A tab leads if it has left the old tabbed pane, isn't a document, and is either pinned
        // or was visible. With tabs A, B and a new C, where the layout moves A and B away, C
        // follows A. If no tab leads, nothing is moved.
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

// A docked pane of another version, and those beside it, the nearest first, each with the side of it.
struct NewPane {
    // Handles and not pointers, because windows can be destroyed between noting them and using
    // them.
    HWND pane, group;
    std::vector<std::pair<HWND, DWORD>> neighbours;
};

static std::vector<NewPane> FindNewPanes(const CObList& bars)
{
    std::vector<NewPane> found;
    for (auto* pane : ObjectsOf<CZynDockingControlBar>(bars)) {
        CZynBarContainerManager* group = pane->GetDefaultSlider() ? pane->GetDefaultSlider()->GetManager() : nullptr;
        // Takes part if the layout didn't restore it, and if it is docked in a group, can float
        // and is visible.
        if (!group || pane->IsRestoredFromRegistry() || !pane->CanFloat() || !pane->IsVisible())
            continue;
        found.push_back({pane->m_hWnd, pane->GetDefaultSliderWnd(), {}});
        BOOL isFirst = FALSE;
        // Climbs from the pane's own node to the root, so the nearest neighbours come first. Each
        // step adds the whole subtree again, so nearer ones, and the pane itself, turn up more
        // than once; FollowNeighbours sorts them out.
        for (CZynBarContainer* node = group->FindContainer(pane, isFirst); node; node = node->m_pParent) {
            const DWORD sides =
                node->IsHorizontal() ? CBRS_ALIGN_TOP | CBRS_ALIGN_BOTTOM : CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT;
            // The side of the neighbour on which the pane stood. In a horizontal node the first
            // part leaves CBRS_ALIGN_TOP of the two bits and the second CBRS_ALIGN_BOTTOM; in the
            // others it is left and right.
            const DWORD side =
                sides & (isFirst ? CBRS_ALIGN_TOP | CBRS_ALIGN_LEFT : CBRS_ALIGN_BOTTOM | CBRS_ALIGN_RIGHT);
            std::vector<CZynBarContainer*> parts;
            AddNodes(node, parts);
            for (const CZynBarContainer* part : parts)
                for (const auto* other : {part->m_pFirstPane, part->m_pSecondPane})
                    found.back().neighbours.emplace_back(AfxGetSafeHwnd(other), side);
            // For the next step up it matters whether this whole node, and no longer the pane, is
            // the first part of its parent.
            isFirst = node->m_pParent && node->m_pParent->m_pFirstChild == node;
        }
    }
    return found;
}

static void FollowNeighbours(const std::vector<NewPane>& newPanes)
{
    for (const auto& [hwnd, group, neighbours] : newPanes)
        for (const auto& [neighbourHwnd, side] : neighbours) {
            auto *pane = WindowOf<CZynDockingControlBar>(hwnd), *other = WindowOf<CZynDockingControlBar>(neighbourHwnd);
            // A tab can't be docked to, so its tabbed pane stands for it.
            if (other && other->IsTabbed())
                other = other->GetParentTabbedBar();
            // Once the pane has left its old group, by docking to the nearest neighbour that
            // qualified, the rest of the list no longer counts.
            if (!pane || pane->GetDefaultSliderWnd() != group)
                break;
            // The neighbour must have moved to another group and be docked there in the open. One
            // still in the old group, the pane itself among them, fails the comparison of sliders.
            if (other && other->GetDefaultSlider() && other->GetDefaultSliderWnd() != group &&
                (other->IsVisible() || !other->IsRestoredFromRegistry()) && !other->IsAutoHideMode() &&
                !other->IsMDITabbed() && !other->GetParentMiniFrame(TRUE))
                pane->DockToControlBar(other, side);
        }
}

// Puts what ReadLayout has gathered into effect. The order matters: documents come back and the
// old neighbourhoods are noted, then mini-frames, toolbars and groups are restored, then pinned
// panes and documents, then panes that the layout doesn't know, and at last the remembered places.
// TRUE comes back just after a failed load.
BOOL CZynDockManager::ApplyLoadedLayout()
{
    if (m_bLoadFailed)
        return TRUE;
    if (m_lstLoadedBars.IsEmpty() && m_lstLoadedMiniFrames.IsEmpty() && m_arLoadedTabbed.empty() &&
        m_arAutoHideRecords.empty() && m_lstBars.IsEmpty())
        return FALSE;

    const std::vector<std::pair<HWND, BOOL>> documents = TakeOutOfDocuments(*this, m_arLoadedMDITabbed);
    // This and the next must be noted before anything moves, because they describe where panes
    // stand now.
    const TabGroups groups = FindTabGroups(m_lstBars);
    const std::vector<NewPane> newPanes = FindNewPanes(m_lstBars);
    CZynValueScope restoring(m_bRestoringLayout, TRUE);
    std::vector<HWND> floating; // from below
    {
        // While this is set RecalcLayout and AdjustDockingLayout return at once, so the bars
        // aren't laid out for each step. The scope ends before the one pass that follows it.
        CZynValueScope locked(m_bLayoutLocked, TRUE);
        for (auto* slider : ObjectsOf<CZynSlider>(m_lstAutoHide)) {
            // Taking one pane back may remove other sliders from the list, so each is looked up
            // before use.
            CZynDockingControlBar* pane = m_lstAutoHide.Find(slider) ? slider->GetFirstPane() : nullptr;
            if (pane && pane->IsAutoHideMode())
                pane->SetAutoHideMode(FALSE, CBRS_ALIGN_ANY, nullptr, TRUE);
        }
        for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstLoadedMiniFrames))
            if (m_lstLoadedMiniFrames.Find(miniFrame))
                miniFrame->RestoreLoadedBars(this);
        // The bar's handle is noted and not that of its mini-frame, because the bar may be in
        // another one by the time the order is put right.
        for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstLoadedMiniFrames))
            floating.push_back(AfxGetSafeHwnd(miniFrame->GetControlBar()));
        RestoreToolbars();
        for (auto* slider : ObjectsOf<CZynSlider>(m_lstLoadedBars))
            RestoreGroup(slider);
    }
    AdjustDockingLayout();

    for (const AutoHideRecord& record : m_arAutoHideRecords)
        RestoreAutoHidden(record);
    // The pane must be out of its tabs, mini-frame or group before it is marked as a document and
    // listed as one.
    const auto makeDocument = [this](CZynDockingControlBar* pane) {
        TakeOut(pane);
        pane->ShowWindow(SW_HIDE);
        pane->SetMDITabbed(TRUE);
        AddMDITabbedPane(pane);
    };
    for (int id : m_arLoadedMDITabbed)
        if (auto* pane = id != -1 ? dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(id), TRUE)) : nullptr)
            makeDocument(pane);
    FollowNeighbours(groups);
    FollowNeighbours(newPanes);
    // Comes after the panes have moved, since it overwrites what they remember of their last
    // docked place.
    for (const LoadedPlace& place : m_arLoadedPlaces)
        RestorePlace(place);
    // Emptied here and not with the others below, so that no record refers to a node any more when
    // DropEmptyGroups looks for groups to remove.
    m_arLoadedPlaces.clear();
    for (HWND hwnd : m_arLoadedTabbed)
        if (auto* tabbedBar = WindowOf<CZynBaseTabbedBar>(hwnd))
            tabbedBar->ApplyRestoredTabInfo(TRUE);
    // Panes taken out of documents at the start that have found no docking place become documents
    // again, with the open or closed state noted then.
    for (const auto& [hwnd, isOpen] : documents)
        if (auto* pane = WindowOf<CZynDockingControlBar>(hwnd); pane && !pane->HasDockingPlace()) {
            pane->m_bRecentVisible = isOpen; // the layout doesn't know it: it stays what it was
            makeDocument(pane);
        }
    DropEmptyGroups();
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
    // Forgotten once applied, so a second call doesn't move the same bars again.
    m_lstLoadedBars.RemoveAll();
    m_lstLoadedMiniFrames.RemoveAll();
    m_arLoadedTabbed.clear();
    m_arAutoHideRecords.clear();
    m_arLoadedMDITabbed.clear();
    return FALSE;
}

// One that stood in the frame itself, without a dock bar, stays there.
static bool WasElsewhere(const CZynControlBar& bar)
{
    // An index of -1 means that no row is remembered.
    return bar.m_bWasFloating || bar.m_recentDockInfo.m_nRecentRowIndex != -1;
}

// Toolbars know themselves where they were.
void CZynDockManager::RestoreToolbars()
{
    // Gathers toolbars that are docked, hidden or floating, takes them out of their rows and docks
    // them again one after the other. If none of them was restored, the rows are left as the
    // program has made them.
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
    // A bar that wasn't restored and stands in no row has no place to return to, so it is left
    // alone.
    std::erase_if(bars, [](auto* bar) { return !bar->IsRestoredFromRegistry() && !bar->GetDockBarRow(); });
    for (CZynControlBar* bar : bars) {
        // New ones, which the layout doesn't know yet, keep the row that the program gave them, or they would be the
        // first. So does one that stood in the frame itself.
        if (bar->GetDockBarRow() && !(bar->IsRestoredFromRegistry() && WasElsewhere(*bar)))
            bar->StoreRecentDockInfo();
        if (!bar->IsRestoredFromRegistry())
            bar->m_bRecentVisible = (bar->GetStyle() & WS_VISIBLE) != 0;
    }
    // The rows are emptied completely before the first bar goes back. Docking while others still
    // stood there would count their rows as well.
    for (CZynControlBar* bar : bars) {
        if (bar->IsRestoredFromRegistry())
            bar->FloatControlBar(bar->m_recentDockInfo.m_rectRecentFloat, ZYN_DOCK_RECENT_PANE, FALSE);
        if (bar->GetDockBarRow()) // hidden ones don't float, but the rows are counted without them
            bar->UndockControlBar(TRUE);
    }
    for (CZynControlBar* bar : bars)
        bar->DockToRecentPos(this);
}

// Frees a pane from where it is and leaves it as a child of the frame, ready to be docked, pinned
// or tabbed anew. Pinning is undone first, as the pane may turn out to be in any of the three
// states below.
void CZynDockManager::TakeOut(CZynDockingControlBar* pane)
{
    if (pane->IsAutoHideMode())
        pane->SetAutoHideMode(FALSE, CBRS_ALIGN_ANY, nullptr, TRUE);
    if (pane->IsTabbed()) {
        // Read before SetParent, because afterwards the pane is a child of the frame and no longer
        // inside its tabbed pane.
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
    // Finds the first slider in the frame that doesn't come from the layout. The restored one goes
    // next to it, or is simply added when there is none.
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
        // A tabbed pane without an id was made with its group, so it stands nowhere else and has
        // no earlier size to set.
        if (!newTabbed) {
            TakeOut(pane);
            // The group measures its panes where they stand.
            if (const CRect& rect = pane->m_rectRecentDockedRead; !rect.IsRectEmpty())
                pane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                                   SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
        }
        // Slider and alignment are set before the pane is added to the frame, so that it enters
        // the list as a member of this group.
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
            // The node knows the ids of the tabs that belong here. Without a node there is no
            // list, and RestoreTabs attaches nothing.
            RestoreTabs(tabbedBar, container ? container->GetTabIdList(pane) : nullptr);
        }
        // A tabbed pane made for the layout is shown if at least one of its tabs is visible;
        // otherwise an empty frame would stand there.
        const BOOL visible = pane->GetRecentVisibleState() && (!newTabbed || tabbedBar->GetVisibleTabsNum() > 0);
        pane->ShowWindow(visible ? SW_SHOWNOACTIVATE : SW_HIDE);
    }
    // After the loop, because shares and visibility depend on which of the group's panes are
    // shown.
    group->GetRoot()->TakeSharesOfHidden();
    group->UpdateVisibility();
    slider->CheckVisibility();
}

void CZynDockManager::RestoreTabs(CZynBaseTabbedBar* tabbedBar, const CList<UINT, UINT>* ids)
{
    for (POSITION pos = ids ? ids->GetHeadPosition() : nullptr; pos;) {
        auto* pane = dynamic_cast<CZynDockingControlBar*>(FindBarById(ids->GetNext(pos), TRUE));
        // Panes that no longer exist are passed over, and so are those already in this tabbed
        // pane, which would else be taken out and attached again.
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

// Docks the pane to its edge first and then pins it, so that it has a docked place to come back
// to. A record without an alignment, or whose pane is gone, does nothing.
void CZynDockManager::RestoreAutoHidden(const AutoHideRecord& record)
{
    auto* pane = dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(record.nID), TRUE));
    if (!pane || !record.dwAlignment)
        return;
    TakeOut(pane);
    CRect rect = record.rect;
    // The stored rectangle is in screen coordinates, while the pane is placed as a child of the
    // frame.
    m_pDockSite->ScreenToClient(rect);
    pane->DockToFrameWindow(record.dwAlignment, rect);
    // Docked, it gets no more than its share of the frame; sliding out it may be as large as the user has made it.
    pane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                       nullptr);
    CZynAutoHideToolBar* toolBar = pane->SetAutoHideMode(TRUE, record.dwAlignment, nullptr, FALSE);
    // Docking above has given the pane a new docked rectangle. The one that was read is put back,
    // so that unpinning returns the old size.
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

// Moves nothing: it makes a pane that is away remember its node, side and percentage, so that
// docking it again leads back to the restored group.
void CZynDockManager::RestorePlace(const LoadedPlace& place)
{
    const CZynValueScope documents(m_bSearchMDITabbed, TRUE);
    auto* pane = dynamic_cast<CZynDockingControlBar*>(FindBarById(UINT(place.nID), TRUE));
    // The id names the first tab, but the place is that of the tabbed pane around it. If the tab
    // no longer stands in one, this gives null and the place is dropped.
    if (pane && place.nFlags & WithItsTabs)
        pane = pane->GetParentTabbedBar();
    CZynBarContainerManager* group = place.node.Get()->m_pManager;
    CZynSlider* slider = group ? group->GetDefaultSlider() : nullptr;
    if (!pane || !slider)
        return;
    CZynRecentDockInfo& recent = pane->m_recentDockInfo;
    const HWND old = std::exchange(recent.m_hwndRecentSlider, slider->m_hWnd);
    recent.m_dwRecentAlignment = slider->GetCurrentAlignment();
    // One of the two gets the node and the other is cleared, the same choice that GetPlace makes
    // when saving.
    recent.m_docked.m_container.Reset(place.nFlags & AmongTabs ? nullptr : place.node.Get());
    recent.m_docked.m_tabContainer.Reset(place.nFlags & AmongTabs ? place.node.Get() : nullptr);
    recent.m_docked.m_bLeftBar = (place.nFlags & FirstPart) != 0;
    recent.m_docked.m_nPercent = place.nPercent;
    group->KeepRoomOf(recent.m_docked.m_rect);
    // Asked last, when the pane no longer refers to its former group, which may have been kept
    // just for this place.
    if (CZynSlider* oldSlider = CZynRecentDockInfo::GetSliderFromHandle(old))
        oldSlider->CheckEmpty();
}

// Groups and tabbed panes whose panes have all gone elsewhere.
void CZynDockManager::DropEmptyGroups()
{
    for (auto* tabbedBar : ObjectsOf<CZynBaseTabbedBar>(m_lstBars))
        if (m_lstBars.Find(tabbedBar) && IsLeftForGood(*tabbedBar)) {
            // Undocking may already destroy the window and the object with it, so the handle is
            // noted before and tested after.
            const HWND hwnd = tabbedBar->m_hWnd;
            tabbedBar->UndockControlBar(TRUE);
            if (::IsWindow(hwnd))
                ::DestroyWindow(hwnd);
        }
    // Runs after the tabbed panes are gone, since their going may be what empties a group.
    for (auto* slider : ObjectsOf<CZynSlider>(m_lstBars))
        if (m_lstBars.Find(slider) && slider->IsDefaultSlider())
            slider->CheckEmpty();
    // The list is read again, as sliders may have left it in the loop above.
    for (auto* slider : ObjectsOf<CZynSlider>(m_lstBars))
        slider->CheckVisibility();
}
