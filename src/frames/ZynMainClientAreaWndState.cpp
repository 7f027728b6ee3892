// The open documents, their tabs and groups, as they are stored between two runs.

#include <algorithm>

#include "app/ZynWorkspace.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynRegistry.h"
#include "core/ZynStoredData.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"

namespace
{

// Stores the open documents with their tabs, groups and places in an archive or the registry, and
// opens them again later. Reading fills a StoredState completely before RestoreState closes a
// single document, so a damaged record throws while the present ones are still open. Writing and
// reading must go through the fields in the same order, because the archive carries no names for
// them. When restoring, the old documents are closed first, then the kind of tabs is switched, the
// stored documents are opened one by one, and at last the active one is brought up.
constexpr int PanesVersion = 0x90200; // from here on the panes among the documents are stored
constexpr int MaxCount = 10000;       // more of anything is a damaged record
constexpr int PlacementLength = 44;

// Counts size vectors further on, so they are checked before any memory is taken: 10000 still
// passes, while -1 or 10001 throws.
int ReadCount(CArchive& ar)
{
    const int count = ReadInt(ar);
    if (count < 0 || count > MaxCount)
        AfxThrowArchiveException(CArchiveException::badIndex);
    return count;
}

// Stored data name the class of an object; only what the frame expects is made.
std::unique_ptr<CObject> ReadExtraObject(CArchive& ar, const CRuntimeClass* expected)
{
    // A number says whether an object follows. If one does and the frame has named no class, it
    // can't be skipped, so the whole record is refused.
    if (!ReadInt(ar))
        return nullptr;
    if (!expected)
        AfxThrowArchiveException(CArchiveException::badClass);
    return ReadNewObject(ar, expected);
}

}

// Holds one record between reading and restoring. Either tabs or children is filled, depending on
// how the documents were shown.
struct CZynMainClientAreaWnd::StoredState {
    CZynMdiTabSettings settings;
    BOOL mdiTabs = FALSE, groups = FALSE;
    int orientation = 0, minSize = 0, edgeStrip = 0;
    std::vector<StoredTabs> tabs; // one for each strip
    std::vector<StoredChild> children;
};

// --- Writing

static int PaneIdOf(CZynMDIChildWnd* child)
{
    // -1 stands for a document without a pane, and OpenStoredChild tests for the same value.
    CZynDockingControlBar* pane = child ? child->GetHostedPane() : nullptr;
    return pane ? pane->GetDlgCtrlID() : -1;
}

// Writes the document's name and its extra object, if it has one. For a child with a pane the name
// stays empty, which tells OpenStoredChild to go by the pane's id.
static void WriteName(CArchive& ar, CZynMDIChildWnd* child, std::vector<std::unique_ptr<CObject>>& extras)
{
    CObject* extra = nullptr;
    const CString name = child && !child->GetHostedPane() ? child->GetDocumentName(&extra) : CString();
    ar << name << int(extra != nullptr);
    if (extra) {
        // The object has to live until the archive is done: CArchive knows written objects by
        // their address, and a new one at the address of a deleted one would be stored as a mere
        // reference to it.
        extras.emplace_back(extra);
        ar.WriteObject(extra);
    }
}

// The counterpart of ReadTabs, field by field. tabWnd is null for caption tabs; these get an empty
// rectangle and no bar.
void CZynMainClientAreaWnd::WriteTabs(CArchive& ar, CZynTabContainer& tabs, CZynTabWnd* tabWnd, Extras& extras)
{
    ar << tabs.GetRealTabsNum() << tabs.GetActiveTab() << int(tabs.IsActiveDocumentGroup());
    for (int tab = 0; tab < tabs.GetRealTabsNum(); tab++) {
        auto* child = dynamic_cast<CZynMDIChildWnd*>(tabs.GetTabWndRaw(tab));
        WriteName(ar, child, extras);
        CString label;
        tabs.GetTabLabel(tab, label);
        // Each group but the last has a bar behind it, and its direction is stored with each of
        // the group's tabs.
        const int bar = IsTabGroup(tabWnd) && tabWnd != m_Groups.back() ? int(m_Orientation) : 0;
        ar << label << bar << tabs.GetTabBkColor(tab) << PaneIdOf(child);
    }
    const std::vector<COLORREF>& colors = tabs.GetAutoColors();
    ar << int(tabs.IsAutoColor()) << int(colors.size());
    for (COLORREF color : colors)
        ar << color;
    CRect rect(0, 0, 0, 0);
    if (tabWnd)
        tabWnd->GetWindowRect(rect);
    ar << int(tabs.IsTabListMenu()) << int(tabs.IsTabSwapEnabled()) << tabs.GetTabBorderSize() << rect;
}

// Used when the documents are plain child windows. The count comes first in the record, so the
// children are gathered before anything is written.
void CZynMainClientAreaWnd::WriteChildren(CArchive& ar, Extras& extras)
{
    std::vector<CZynMDIChildWnd*> children;
    for (CWnd* each : GetChildren()) {
        auto* child = dynamic_cast<CZynMDIChildWnd*>(each);
        CObject* extra = nullptr;
        // The name is only tested here, yet the call may hand over an extra object, which is
        // deleted below. WriteName fetches a fresh one.
        if (child && (child->GetHostedPane() || !child->GetDocumentName(&extra).IsEmpty()))
            children.insert(children.begin(), child); // from the lowest up
        delete extra;
    }
    ar << int(children.size());
    for (CZynMDIChildWnd* child : children) {
        WINDOWPLACEMENT placement{};
        child->GetWindowPlacement(&placement);
        WriteName(ar, child, extras);
        ar << int(placement.flags) << PlacementLength << CPoint(placement.ptMaxPosition)
           << CPoint(placement.ptMinPosition) << CRect(placement.rcNormalPosition) << int(placement.showCmd)
           << int(child == GetActiveChild()) << PaneIdOf(child);
    }
}

// --- Reading. The whole record is read before anything happens to the open documents.

CZynMainClientAreaWnd::StoredTabs CZynMainClientAreaWnd::ReadTabs(CArchive& ar, BOOL panes,
                                                                  const CRuntimeClass* extraClass)
{
    StoredTabs tabs;
    // The count written first sizes the vector, and the loop then reads exactly that many tabs.
    tabs.children.resize(size_t(ReadCount(ar)));
    ar >> tabs.active >> tabs.activeGroup;
    for (StoredChild& child : tabs.children) {
        ar >> child.name;
        child.object = ReadExtraObject(ar, extraClass);
        ar >> child.label >> child.resizeBar >> child.color;
        // Older records have no pane id here. Reading one all the same would shift everything
        // behind it.
        if (panes)
            ar >> child.pane;
    }
    ar >> tabs.autoColor;
    tabs.colors.resize(size_t(ReadCount(ar)));
    for (COLORREF& color : tabs.colors)
        ar >> color;
    ar >> tabs.tabList >> tabs.tabSwap >> tabs.borderSize;
    tabs.rect = ReadPlace(ar);
    return tabs;
}

std::vector<CZynMainClientAreaWnd::StoredChild> CZynMainClientAreaWnd::ReadChildren(CArchive& ar, BOOL panes,
                                                                                    const CRuntimeClass* extraClass)
{
    std::vector<StoredChild> children(size_t(ReadCount(ar)));
    for (StoredChild& child : children) {
        ar >> child.name;
        child.object = ReadExtraObject(ar, extraClass);
        CPoint maximized, minimized;
        const int flags = ReadInt(ar);
        // Compared with the value WriteChildren stores, as a check that the reading hasn't lost
        // its place in the record.
        if (ReadInt(ar) != PlacementLength)
            AfxThrowArchiveException(CArchiveException::badSchema);
        ar >> maximized >> minimized;
        const CRect normal = ReadPlace(ar);
        // The show command is the next number in the archive, after the normal rectangle. It may
        // be read inside the braces because both positions and that rectangle have been read
        // before.
        child.placement = {sizeof(WINDOWPLACEMENT), UINT(flags), UINT(ReadInt(ar)), minimized, maximized, normal};
        ar >> child.active;
        if (panes)
            ar >> child.pane;
    }
    return children;
}

// Storing writes the state straight from the members; loading reads it into a StoredState and
// hands that to RestoreState. The record doesn't tell that it came from caption tabs, so
// m_pCaptionTabs has to be set when loading just as it was when storing.
void CZynMainClientAreaWnd::Serialize(CArchive& ar)
{
    if (ar.IsStoring()) {
        Extras extras;
        m_Settings.Serialize(ar);
        ar << int(m_bMdiTabs) << int(m_bTabGroups) << int(m_bMdiTabs || m_bTabGroups) << int(m_Orientation)
           << m_nMinGroupSize << m_nEdgeStrip;
        // Exactly one of the four forms is written, and the loading part picks the matching one
        // from the flags stored above.
        if (m_pCaptionTabs) {
            WriteTabs(ar, *m_pCaptionTabs, nullptr, extras);
        } else if (m_bMdiTabs) {
            WriteTabs(ar, m_wndTabs, &m_wndTabs, extras);
        } else if (m_bTabGroups) {
            ar << int(m_Groups.size());
            for (CZynTabWnd* group : m_Groups)
                WriteTabs(ar, *group, group, extras);
        } else {
            WriteChildren(ar, extras);
        }
        return;
    }
    // Without a workspace there is no version to ask, and the record is taken to be of the newer
    // form.
    const BOOL panes = !GetWorkspace() || GetWorkspace()->GetDataVersion() >= PanesVersion;
    CZynMDIFrameWnd* frame = GetMDIFrame();
    const CRuntimeClass* extra = frame ? frame->m_pDocumentExtraClass : nullptr;
    StoredState state;
    // Starts from the current settings, so whatever the stored ones don't set keeps its present
    // value.
    state.settings = m_Settings;
    state.settings.Serialize(ar);
    ar >> state.mdiTabs >> state.groups;
    // Read only to move on to the next field; the two flags before it say the same.
    ReadInt(ar); // tabs of either kind
    ar >> state.orientation >> state.minSize >> state.edgeStrip;
    if (m_pCaptionTabs || state.mdiTabs || !state.groups) {
        if (m_pCaptionTabs || state.mdiTabs)
            state.tabs.push_back(ReadTabs(ar, panes, extra));
        else
            state.children = ReadChildren(ar, panes, extra);
    } else {
        for (int count = ReadCount(ar); count > 0; count--)
            state.tabs.push_back(ReadTabs(ar, panes, extra));
    }
    RestoreState(state);
}

// --- Putting it back

CMDIChildWnd* CZynMainClientAreaWnd::OpenStoredChild(StoredChild& child)
{
    CZynMDIFrameWnd* frame = GetMDIFrame();
    if (!frame)
        return nullptr;
    // The main frame has the panes, and the first windows of documents that have some in several frames.
    auto* main = frame->IsDetachedFrame() ? dynamic_cast<CZynMDIFrameWnd*>(AfxGetApp()->m_pMainWnd) : nullptr;
    CZynMDIFrameWnd* const owner = main ? main : frame;
    if (child.name.IsEmpty()) {
        CZynValueScope search(CZynDockManager::m_bSearchMDITabbed, TRUE); // the docking layout has put it there already
        auto* pane =
            child.pane == -1
                ? nullptr
                : dynamic_cast<CZynDockingControlBar*>(owner->GetDockManager()->FindBarById(UINT(child.pane), TRUE));
        // Remembered because the new document may become the active one in the main frame before
        // it is attached to the detached one.
        const HWND active = AfxGetSafeHwnd(owner->MDIGetActive());
        CMDIChildWnd* document = pane ? owner->CreateTabbedDocumentChild(pane) : nullptr;
        if (owner == frame || !document)
            return document;
        const BOOL isAttached = frame->AttachChild(document);
        if (::IsWindow(active)) // the pane only passed through
            ::SendMessageW(owner->m_hWndMDIClient, WM_MDIACTIVATE, WPARAM(active), 0);
        return isAttached ? document : nullptr;
    }
    if (!owner->GetClientArea().m_OpenedNames.insert(child.name).second)
        return frame->OpenDocumentWindow(child.name, child.object.get());
    return frame->CreateNewWindow(child.name, child.object.get());
}

// Opens the documents of one strip or group in their stored order and then sets colours and the
// active tab. tabWnd is null for caption tabs, and group says whether the documents are to be tied
// to tabWnd.
void CZynMainClientAreaWnd::RestoreTabs(StoredTabs& stored, CZynTabContainer& tabs, CZynTabWnd* tabWnd, BOOL group)
{
    CZynTabWnd* const window = tabWnd ? tabWnd : &m_wndTabs;
    // Whatever position the settings ask for, new tabs go to the end while this runs; otherwise
    // the stored order would be mixed up.
    const CZynWindowValueScope inOrder(window, window->m_insertPosition, CZynBaseTabWnd::AtEnd);
    int active = 0; // some don't come back: those without a file, or where it has gone
    for (StoredChild& each : stored.children) {
        // The stored index is turned into the number of tabs that are there so far. If tab 2 of
        // four was active and tab 0 didn't come back, active becomes 1.
        if (&each - stored.children.data() == stored.active)
            active = tabs.GetRealTabsNum();
        CMDIChildWnd* child = OpenStoredChild(each);
        // Opening may already have given the document a tab here, or have led to a window that has
        // one; it doesn't get a second.
        const int tab = AfxGetSafeHwnd(child) && tabs.GetTabFromHwnd(child->m_hWnd) < 0
                            ? tabs.AddTab(child, each.label, -1, TRUE)
                            : -1;
        if (tab < 0)
            continue;
        tabs.SetTabBkColor(tab, each.color);
        if (auto* own = dynamic_cast<CZynMDIChildWnd*>(child); own && group)
            own->SetTabGroup(tabWnd);
    }
    tabs.EnableAutoColor(stored.autoColor);
    tabs.SetAutoColors(stored.colors);
    tabs.EnableTabSwap(stored.tabSwap);
    tabs.SetTabBorderSize(stored.borderSize);
    if (group)
        tabWnd->SetActiveDocumentGroup(stored.activeGroup);
    // If the active document was the last and didn't come back, the index would be one too far, so
    // it is held to the last tab. With no tabs there is nothing to activate.
    if (const int count = tabs.GetRealTabsNum())
        tabs.SetActiveTab(std::min(active, count - 1));
}

void CZynMainClientAreaWnd::RestoreChildren(std::vector<StoredChild>& children)
{
    HWND active = nullptr;
    BOOL maximized = FALSE;
    for (StoredChild& each : children) {
        CMDIChildWnd* child = OpenStoredChild(each);
        if (!AfxGetSafeHwnd(child))
            continue;
        // In an MDI client the maximized state goes over to whichever child is active, so from the
        // first maximized child on, all later ones are opened that way, too.
        maximized |= each.placement.showCmd == SW_SHOWMAXIMIZED;
        if (maximized)
            each.placement.showCmd = SW_SHOWMAXIMIZED;
        child->SetWindowPlacement(&each.placement);
        if (each.active)
            active = child->m_hWnd;
    }
    // Sent after the loop, as each window opened later could take the activation away again.
    if (::IsWindow(active))
        SendMessage(WM_MDIACTIVATE, WPARAM(active));
}

static void CloseDocuments(const CZynMainClientAreaWnd& area)
{
    // Handles are gathered first, because closing one document changes the list of children and
    // may take other windows with it.
    std::vector<HWND> children;
    for (CWnd* child : area.GetChildren())
        children.push_back(child->m_hWnd);
    for (HWND child : children) {
        ::SendMessageW(child, WM_CLOSE, 0, 0);
        // A window that still exists and still has a document has refused. The exception leaves
        // before the tabs or settings have been touched.
        if (auto* kept = WindowOf<CMDIChildWnd>(child); kept && kept->GetActiveDocument())
            AfxThrowUserException(); // it refused, and the user goes on with it and those behind it
    }
}

void CZynMainClientAreaWnd::RestoreState(StoredState& state)
{
    CloseDocuments(*this);
    if (CZynMDIFrameWnd* frame = GetMDIFrame(); frame && !frame->IsDetachedFrame() && IsDetachAllowed())
        for (CZynMDIFrameWnd* detached : CZynMDIFrameWnd::GetDetachedFrames()) {
            CloseDocuments(detached->GetClientArea());
            detached->DestroyWindow(); // at once, or new documents would open there
        }
    m_OpenedNames.clear();
    if (!m_pCaptionTabs) {
        // At most one kind of tabs is on: if the record has both flags set, the strip wins and the
        // groups stay off.
        ShowMdiTabs(state.mdiTabs, state.settings);
        ShowTabGroups(state.groups && !state.mdiTabs, state.settings);
    }
    // Stored numbers are held within a usable range: 0 becomes 1 and 5000 becomes 1000.
    m_nMinGroupSize = std::clamp(state.minSize, 1, 1000);
    m_nEdgeStrip = std::clamp(state.edgeStrip, 1, 1000);
    {
        // RefreshTabGroups returns at once while this is set, so documents that open don't get a
        // tab in some group before RestoreTabs puts them into theirs.
        CZynValueScope locked(m_bUpdatesLocked, TRUE);
        if (m_bTabGroups) {
            m_Orientation = Orientation(std::clamp(state.orientation, 0, 2));
            // A place is added only for a group that stays, so places[i] belongs to m_Groups[i].
            // If the second of three stored groups comes back empty, both lists hold the first and
            // the third.
            std::vector<CRect> places;
            for (StoredTabs& stored : state.tabs) {
                CZynTabWnd* group = CreateTabGroupWnd(nullptr);
                if (!group)
                    continue;
                // In the list before its tabs are restored, since IsTabGroup accepts only listed
                // groups and the documents are tied to it on the way.
                m_Groups.push_back(group);
                RestoreTabs(stored, *group, group, TRUE);
                if (group->GetRealTabsNum() > 0) {
                    places.push_back(stored.rect);
                    continue;
                }
                m_Groups.pop_back();
                group->DestroyWindow();
                delete group;
            }
            // Their shares count, whatever room there is now. Opening a document has laid out the groups before it.
            for (size_t i = 0; i < std::min(places.size(), m_Groups.size()); i++) {
                ScreenToClient(places[i]);
                m_Groups[i]->MoveWindow(places[i], FALSE);
            }
            // Each further window of a document has brought up the first one, which covers what its group shows.
            for (CZynTabWnd* group : m_Groups)
                if (CWnd* shown = group->GetActiveWnd(); AfxGetSafeHwnd(shown))
                    shown->SetWindowPos(&CWnd::wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
            // After all groups are there, as it gives the last one no bar; if just one came back,
            // it also resets the stored orientation.
            UpdateResizeBars();
        } else if (!state.tabs.empty()) {
            RestoreTabs(state.tabs.front(), *GetTabsInUse(TRUE), m_pCaptionTabs ? nullptr : &m_wndTabs, FALSE);
        } else {
            RestoreChildren(state.children);
        }
    }
    CZynTabWnd* group = GetActiveTabGroup();
    // No group may be marked as active, for example when the one that was has come back empty; the
    // first one stands in.
    if (!group && !m_Groups.empty())
        group = m_Groups.front();
    CZynTabContainer* tabs = m_bTabGroups ? group : GetTabsInUse(TRUE);
    if (CWnd* active = tabs ? tabs->GetActiveWnd() : nullptr; AfxGetSafeHwnd(active))
        SendMessage(WM_MDIACTIVATE, WPARAM(active->m_hWnd));
    RefreshTabs(TRUE);
    RelayoutFrame();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
}

// --- The registry

CString CZynMainClientAreaWnd::GetStateKey(LPCTSTR profileName, int index)
{
    const CString path = GetRegistryPath(u"MDIClientArea", profileName);
    CString key;
    // The index keeps several areas of one profile apart: index 2 gives a key that ends in
    // MDIClientArea-2. Without a path the key stays empty, and both SaveState and LoadState give
    // up on that.
    if (!path.IsEmpty())
        key.Format(u"%sMDIClientArea-%d", path.GetString(), index);
    return key;
}

BOOL CZynMainClientAreaWnd::SaveState(LPCTSTR profileName, int index, BOOL framePlacement)
{
    const CString key = GetStateKey(profileName, index);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    // The tests run from left to right, so nothing is written unless the key exists, and the
    // resolution goes in next to the state for LoadState to read.
    if (key.IsEmpty() || !registry.CreateKey(key) || !registry.Write(u"MDITabsState", *this) ||
        !WriteStoredDpi(registry))
        return FALSE;
    WINDOWPLACEMENT placement{};
    CFrameWnd* frame = GetParentFrame();
    // The tabs are stored by now, so a missing frame placement doesn't count as a failure.
    if (!framePlacement || !frame || !frame->GetWindowPlacement(&placement))
        return TRUE;
    CRect rect = placement.rcNormalPosition;
    CZynCommonTools::AdjustRectToWorkArea(rect, FALSE);
    registry.Write(u"MDIFrameRect", rect);
    registry.Write(u"MDIFrameFlags", int(placement.flags));
    // Only maximized or normal is stored; a frame closed while minimized comes back in its normal
    // size.
    registry.Write(u"MDIFrameShowCmd", placement.showCmd == SW_SHOWMAXIMIZED ? SW_SHOWMAXIMIZED : SW_SHOWNORMAL);
    return TRUE;
}

BOOL CZynMainClientAreaWnd::LoadState(LPCTSTR profileName, int index, BOOL framePlacement)
{
    const CString key = GetStateKey(profileName, index);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (key.IsEmpty() || !registry.Open(key) || !registry.ValueExists(u"MDITabsState"))
        return FALSE;
    // Stays set until the method returns, so it covers the frame's rectangle as well as the places
    // that Serialize reads at the end.
    CZynValueScope resolution(storedDpi, ReadStoredDpi(registry));
    CRect rect;
    int flags, show;
    CFrameWnd* frame = GetParentFrame();
    WINDOWPLACEMENT placement{};
    // The frame is moved only if all its values can be read; otherwise it stays where it is, and
    // the tabs are loaded all the same.
    if (framePlacement && frame && registry.Read(u"MDIFrameRect", rect) && registry.Read(u"MDIFrameFlags", flags) &&
        registry.Read(u"MDIFrameShowCmd", show) && frame->GetWindowPlacement(&placement)) {
        CZynCommonTools::AdjustRectToWorkArea(rect, TRUE);
        placement.rcNormalPosition = FromStoredDpi(rect);
        placement.showCmd = UINT(show);
        frame->SetWindowPlacement(&placement);
    }
    // Comes after the frame has its place, so the groups are laid out in the size it will keep.
    return registry.Read(u"MDITabsState", *this);
}
