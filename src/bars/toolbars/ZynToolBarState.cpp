// What a toolbar remembers from one run of the program to the next, and how it is reset. What the next version of the
// program changes in it comes by NextVersion.h.
#include <memory>
#include <utility>

#include "app/ZynWorkspace.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/toolbars/ButtonList.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/NextVersion.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynRegistry.h"
#include "core/ZynResourceScope.h"
#include "core/ZynUILanguageManager.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynMenuBar.h"
#include "resources/bars/Ids.h"

namespace
{
// Both strings are part of the stored format. Saving, loading and removal build their key from the
// first, and LoadState takes a key without the second for one with no state, so a changed spelling
// would lose what users have stored.
constexpr LPCTSTR StateName = u"ZylToolBar", ButtonsValue = u"Buttons";

// Without a workspace the answer is no. SaveState then leaves out the original and program
// buttons, and LoadState passes FALSE to Merge.
bool KeepsOriginalItems()
{
    const CZynWorkspace* workspace = GetWorkspace();
    return workspace && workspace->m_bResourceSmartUpdate;
}
}

// A broken stream throws and leaves the bar as it was.
void CZynToolBar::Serialize(CArchive& archive)
{
    // The base part comes first in both directions, since an archive has to be read in the order
    // it was written. A locked bar stores nothing after it.
    CZynBaseToolBar::Serialize(archive);
    if (m_bLocked)
        return;
    if (archive.IsStoring()) {
        CObList stored;
        ButtonList standIns;
        // The list that is written only borrows its buttons, as a CObList doesn't delete its
        // elements. standIns is declared outside the loop so that it lasts until the list has been
        // serialized.
        for (auto* button : WithAbsentButtons(*this, m_Buttons, false))
            if (button->CanBeDragged())
                stored.AddTail(GetStandIn(button, standIns));
        stored.Serialize(archive);
        CString name;
        if (GetSafeHwnd())
            GetWindowText(name);
        // The reading branch takes these three in the same order: labels, name, length.
        archive << m_bTextLabels << name << m_nMRUWidth;
        return;
    }

    // Streams with a lower data version end after the name, so reading a length from them would
    // run past their data. With 0x60100 the length stays at the bar's present m_nMRUWidth; with
    // 0x60200, with -1 or without a workspace it is read.
    constexpr int versionWithLength = 0x60200;
    // Everything below goes into locals first, and the bar's own buttons are touched only from
    // ReplaceButtons on.
    ButtonList read;
    BOOL textLabels;
    CString name;
    int length = m_nMRUWidth;
    CZynToolbarButton::ReadList(archive, read.m_buttons);
    archive >> textLabels >> name;
    const CZynWorkspace* workspace = GetWorkspace();
    if (!workspace || workspace->GetDataVersion() == -1 || workspace->GetDataVersion() >= versionWithLength)
        archive >> length;

    for (POSITION pos = read.m_buttons.GetHeadPosition(); pos;) {
        // GetNext moves pos on, so the place of this button is kept for SetAt.
        const POSITION place = pos;
        auto* button = static_cast<CZynToolbarButton*>(read.m_buttons.GetNext(pos));
        // A replacement takes the old button's place in the list. The exchange then deletes the
        // old button and lets the rest of the loop work on the new one.
        if (auto own = MakeOwnButton(*button, this)) {
            read.m_buttons.SetAt(place, own.get());
            delete std::exchange(button, own.release());
        }
        // Checked and pressed describe a moment of the last run, so a button that is read begins
        // without them.
        button->m_nStyle &= ~(CZynToolbarButton::Checked | CZynToolbarButton::Pressed);
        // That all of it opens the menu isn't stored, but the program's own button knows.
        const auto* own = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, FindButton(button->m_nID));
        if (auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button); menu && own && own->m_bMenuOnly)
            menu->SetMenuOnly();
    }
    // FindButton in the loop above needs the program's buttons still on the bar, so the exchange
    // can't come earlier. It leaves the list that was read empty.
    ReplaceButtons(read.m_buttons);
    if (AllowShowTextLabels())
        m_bTextLabels = textLabels;
    m_nMRUWidth = length;
    if (GetSafeHwnd())
        SetWindowText(name);
    // When such commands are allowed, pos starts as null and the loop doesn't run.
    for (POSITION pos = m_Options.m_bAllowNonPermittedCommands ? nullptr : m_lstNonPermittedCommands.GetHeadPosition();
         pos;)
        RemoveButton(CommandToIndex(m_lstNonPermittedCommands.GetNext(pos)));
    LayoutButtons();
}

// The bar takes the buttons over and keeps its customize button.
void CZynToolBar::ReplaceButtons(CObList& buttons)
{
    // RemoveAllButtons would take the customize button along, so a copy is made before and put
    // back last.
    std::unique_ptr<CCustomizeButton> customize = CopyCustomizeButton();
    RemoveAllButtons();
    // Each button leaves the caller's list before it joins the bar, so it never has two owners. An
    // empty list just clears the bar, which RestoreOriginalState uses.
    while (!buttons.IsEmpty()) {
        auto* button = static_cast<CZynToolbarButton*>(buttons.RemoveHead());
        m_Buttons.AddTail(button);
        button->OnChangeParentWnd(this);
    }
    RestoreCustomizeButton(std::move(customize));
}

// --- The registry

void CZynToolBar::OnArranged()
{
    // The mark is what SaveState and LoadState later compare by key. The menu bar gets the same
    // mark, so a change in one of its menus counts as a change of the menu bar.
    m_arrangement.Change();
    const CZynFrameSupport* support = CZynFrameSupport::Of(GetTopLevelFrame());
    if (CZynToolBar* menuBar = support ? support->GetMenuBar() : nullptr)
        menuBar->m_arrangement = m_arrangement; // this may be one of its menus
}

BOOL CZynToolBar::SaveState(LPCTSTR profile, int index, UINT id)
{
    const CString key = GetStateKey(ZYN_CONTROL_BARS_SECTION, StateName, profile, index, id);
    // A bar that stored how it lacked its resource would stay empty with it, too.
    BOOL isSaved = (m_bLacksResource && !CanReset()) || (index == -1 && m_arrangement.IsOlder(key));
    if (!isSaved) {
        m_arrangement.OnStored(key);
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
        if (registry.CreateKey(key)) {
            if (GetSafeHwnd()) {
                CString name;
                GetWindowText(name);
                registry.Write(u"Name", LPCTSTR(name));
            }
            // Success depends on this value alone. The results of the original, reset and command
            // name parts are not looked at, and the first two are written only when the buttons
            // were.
            isSaved = registry.Write(ButtonsValue, *this);
            if (isSaved && KeepsOriginalItems()) {
                SaveOriginalState(registry);
                SaveProgramButtons(*this, registry);
            }
            SaveResetState(registry);
            SaveCommandNames(*this, registry);
        }
    }
    // The base is called first so that it stores its part even when the buttons failed; the other
    // way round, && would skip it.
    return CZynBaseToolBar::SaveState(profile, index, id) && isSaved;
}

BOOL CZynToolBar::LoadState(LPCTSTR profile, int index, UINT id)
{
    NextVersion next(*this); // before buttons of the user take the place of the program's
    const CString key = GetStateKey(ZYN_CONTROL_BARS_SECTION, StateName, profile, index, id);
    // Other bars with the same key and a newer arrangement are saved now, so that the read below
    // finds their latest buttons.
    if (!IsRestoredFromRegistry()) // a new one begins with what the user has arranged in another since the start
        ForEachToolBar([&](CZynToolBar& other) {
            if (other.m_arrangement.IsNewer(key) &&
                other.GetStateKey(ZYN_CONTROL_BARS_SECTION, StateName, profile, index, id) == key)
                other.SaveState(profile, index, id);
        });
    m_arrangement.OnLoaded(key);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    // With no key or no buttons stored, the bar keeps the buttons it has, and neither the merge
    // nor the base part runs.
    if (!registry.Open(key) || !registry.ValueExists(ButtonsValue))
        return FALSE;
    // A read that fails puts the program's buttons back where the bar can be reset. The merge and
    // the base part still follow, but the result stays FALSE.
    BOOL isWhole = registry.Read(ButtonsValue, *this);
    if (!isWhole && CanReset())
        RestoreOriginalState();
    next.Merge(registry, isWhole && KeepsOriginalItems());
    isWhole = CZynBaseToolBar::LoadState(profile, index, id) && isWhole;
    if (!GetSafeHwnd())
        return isWhole;
    AdjustSizeImmediate();
    // A row is as deep as the bar is across: a horizontal bar of 200 by 26 passes its height 26, a
    // vertical one of 26 by 200 its width 26.
    if (CZynDockBarRow* row = GetDockBarRow(); row && GetParentDockBar()) {
        const CSize barSize = CalcFixedLayout(FALSE, IsHorizontal());
        GetParentDockBar()->ResizeRow(row, IsHorizontal() ? barSize.cy : barSize.cx);
    }
    return isWhole;
}

BOOL CZynToolBar::RemoveStateFromRegistry(LPCTSTR profile, int index, UINT id)
{
    const CString key = GetStateKey(ZYN_CONTROL_BARS_SECTION, StateName, profile, index, id);
    // Change comes before OnStored, so that the removal itself counts as the latest arrangement
    // for this key.
    m_arrangement.Change(); // other windows may still have the bar
    m_arrangement.OnStored(key);
    CZynRegistryHolder holder;
    return holder.GetRegistry(FALSE, FALSE).DeleteKey(key);
}

// --- Buttons as they were defined

BOOL CZynToolBar::SaveOriginalState(CZynRegistry& registry)
{
    // With no original buttons nothing is written and the result is FALSE, which SaveState
    // ignores.
    return !m_OrigButtons.IsEmpty() && registry.Write(u"OriginalItems", m_OrigButtons);
}

BOOL CZynToolBar::LoadLastOriginalState(CZynRegistry& registry)
{
    ButtonList stored;
    // The merge runs only after a successful read. The stored buttons belong to the local list
    // meanwhile.
    return registry.Read(u"OriginalItems", stored.m_buttons, RUNTIME_CLASS(CZynToolbarButton)) &&
           MergeWithOriginalButtons(stored.m_buttons);
}

void CZynToolBar::SaveResetState(CZynRegistry& registry)
{
    CObList stored;
    ButtonList standIns;
    for (auto* button : ObjectsOf<CZynToolbarButton>(m_OrigResetButtons))
        stored.AddTail(GetStandIn(button, standIns));
    // An empty list isn't written, just as LoadResetState ignores an empty one.
    if (!stored.IsEmpty())
        registry.Write(u"OrigResetItems", stored);
}

// The result is TRUE even when nothing was stored. The present reset buttons are deleted only once
// a list with at least one button has been read.
BOOL CZynToolBar::LoadResetState(CZynRegistry& registry)
{
    ButtonList stored;
    if (registry.Read(u"OrigResetItems", stored.m_buttons, RUNTIME_CLASS(CZynToolbarButton)) &&
        !stored.m_buttons.IsEmpty()) {
        DeleteAll(m_OrigResetButtons);
        MoveButtons(stored.m_buttons, m_OrigResetButtons);
    }
    return TRUE;
}

// A negative index appends and one beyond the end is refused. With three buttons, 1 inserts before
// the second and returns 1, 3 and -1 append and return 3, and 4 returns -1, as does a button that
// can't be copied.
int CZynToolBar::InsertResetItem(const CZynToolbarButton& button, int index)
{
    const int count = int(m_OrigResetButtons.GetCount());
    auto copy = index > count ? nullptr : Copy(button);
    if (!copy)
        return -1;
    if (const POSITION pos = index < 0 ? nullptr : m_OrigResetButtons.FindIndex(index)) {
        m_OrigResetButtons.InsertBefore(pos, copy.release());
        return index;
    }
    m_OrigResetButtons.AddTail(copy.release());
    return count;
}

BOOL CZynToolBar::RemoveResetItem(UINT command)
{
    CZynToolbarButton* button = FindCommand(m_OrigResetButtons, command);
    if (!button)
        return FALSE;
    // The list doesn't own its buttons, so the button is taken out first and then deleted here.
    m_OrigResetButtons.RemoveAt(m_OrigResetButtons.Find(button));
    delete button;
    return TRUE;
}

BOOL CZynToolBar::ResetAllImages()
{
    if (m_bLocked)
        return TRUE;
    for (auto* button : ObjectsOf<CZynToolbarButton>(m_Buttons))
        button->ResetImageToDefault();
    // A button without a default image may turn into text and change its width, so a floating bar
    // is fitted again.
    if (IsFloating())
        AdjustSizeImmediate();
    return TRUE;
}

BOOL CZynToolBar::RestoreOriginalState()
{
    if (!CanReset())
        return FALSE;
    // Serialize stores absent buttons along with the bar's own, so those of the old arrangement
    // have to go before the reset.
    m_AbsentButtons.clear();
    const BOOL isLoaded = m_nResourceId == 0 || LoadToolBar(m_nResourceId, 0, 0, m_bLocked);
    // Without a resource the bar is cleared, except for its customize button, and filled from
    // m_ProgramButtons, which itself stays as it is for the next reset.
    if (m_nResourceId == 0) { // code has filled it
        CObList none;
        ReplaceButtons(none);
        for (const auto* button : ObjectsOf<CZynToolbarButton>(m_ProgramButtons))
            InsertButton(*button);
        UpdateTooltips();
    }
    if (!GetSafeHwnd())
        return isLoaded;
    // Resizing may destroy the window and this object with it. The handle is kept in a local so
    // that the test below reads no member, and after a failed test only the local result is
    // returned.
    const HWND hwnd = m_hWnd;
    AdjustSizeImmediate();
    if (!::IsWindow(hwnd))
        return isLoaded;
    FitToFixedLayout();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME);
    NotifyFrameOfChange();
    return isLoaded;
}

void CZynToolBar::NotifyFrameOfChange()
{
    // The arrangement is marked for locked bars too; they merely have no frame to tell.
    OnArranged();
    CZynLibraryFrame* frame = m_bLocked ? nullptr : CZynLibraryFrame::Around(this);
    if (frame && CZynCommonTools::IsWorkspaceLoadingState())
        frame->OnToolbarChanged(this);
}

LRESULT CZynToolBar::OnPromptReset(WPARAM, LPARAM)
{
    CString name, text;
    GetWindowText(name);
    name.Trim();
    {
        CZynResourceScope scope;
        if (name.IsEmpty())
            name = LoadTranslatedText(IDS_ZYN_UNTITLED_TOOLBAR);
        else
            GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::ControlBar, this);
        text.Format(LoadTranslatedText(IDS_ZYN_RESET_TOOLBAR), LPCTSTR(name));
    }
    if (MessageBox(text, nullptr, MB_YESNO | MB_ICONWARNING) == IDYES)
        RestoreOriginalState();
    return 0;
}
