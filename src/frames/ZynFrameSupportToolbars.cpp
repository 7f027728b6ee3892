// Toolbars that the user made or tore off a menu, and the state of all the frame's toolbars.

#include <algorithm>

#include "app/ZynWinApp.h"
#include "app/ZynWorkspace.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynValueScope.h"
#include "frames/ZynFrameSupport.h"
#include "resources/frames/Ids.h"
#include "ribbon/ZynRibbonBar.h"

namespace
{

// Makes, saves, restores and deletes the toolbars a frame owns, and loads and saves the state of
// the others. User toolbars and torn-off bars sit in two lists of owned pointers, and a bar enters
// its list only once its window exists. User toolbars are found again by their number within a
// fixed range, torn-off bars by consecutive registry keys. Frames share bar states through a
// profile: one saves, the others load.
constexpr DWORD ToolbarStyle = WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_HIDE_INPLACE | CBRS_GRIPPER;
constexpr DWORD Helpful = CBRS_TOOLTIPS | CBRS_FLYBY | CBRS_SIZE_DYNAMIC;

// Without an index this is the common section; with index 2 a closing backslash comes off and "-2"
// is added, so the numbered keys lie beside the section and not in it.
CString TearOffKey(int index = -1)
{
    CString key = GetWorkspace()->GetRegSectionPath(u"ControlBars-TearOff");
    if (index >= 0) {
        key.TrimRight(u'\\');
        // Format writes into key while reading its argument, so it gets a copy.
        key.Format(u"%s-%d", LPCTSTR(CString(key)), index);
    }
    return key;
}

void Erase(std::vector<CZynToolBar*>& bars, const CZynToolBar* bar)
{
    std::erase(bars, bar);
}

// The window goes first, while the object is still whole: its handlers could no longer reach a
// derived class from the base destructor.
void Destroy(CZynToolBar* bar)
{
    if (bar->GetSafeHwnd())
        bar->DestroyWindow();
    delete bar;
}

}

std::vector<CZynToolBar*> CZynFrameSupport::GetToolBars() const
{
    std::vector<CZynToolBar*> bars;
    CZynToolBar::ForEachToolBar([&](CZynToolBar& bar) {
        // Compared by top-level frame, so bars deeper in the frame, inside other windows, are
        // found too.
        if (bar.GetTopLevelFrame() == m_pFrame)
            bars.push_back(&bar);
    });
    return bars;
}

void CZynFrameSupport::LoadToolbarParameters()
{
    if (GetWorkspace())
        CZynToolBar::LoadParameters(GetWorkspace()->GetRegSectionPath());
}

// Of all frames, unless the program keeps them apart.
void CZynFrameSupport::ForEachToolBarWithState(const std::function<void(CZynToolBar&)>& call) const
{
    CZynToolBar::ForEachToolBar([&](CZynToolBar& bar) {
        // The number of the program's first one is also that of a print preview's, and of those in panes and dialogs
        // that were given none.
        if (bar.GetDlgCtrlID() == AFX_IDW_TOOLBAR && !bar.HasDockingPlace() && !bar.GetOwner()->IsFrameWnd())
            return;
        if (!GetWorkspace()->m_bPerFrameBars || bar.GetTopLevelFrame() == m_pFrame)
            call(bar);
    });
}

void CZynFrameSupport::LoadToolbarStates(LPCTSTR profileName)
{
    BOOL merged = FALSE;
    ForEachToolBarWithState([&](CZynToolBar& bar) { // an open menu goes with the buttons of its bar
        // Floating bars are passed over and neither load their state nor count as merged.
        if (bar.IsFloating())
            return;
        bar.LoadState(profileName);
        merged = merged || bar.IsMergeChanged();
    });
    // A new layout is made only if the workspace forces it, or if a bar was merged with changed
    // resources and smart update is on.
    if (!GetWorkspace()->m_bForceBarLayout && !(merged && GetWorkspace()->m_bResourceSmartUpdate))
        return;
    CZynToolBar::ForEachToolBar([](CZynToolBar& bar) { bar.AdjustSizeImmediate(); });
    m_pFrame->RecalcLayout();
}

void CZynFrameSupport::SaveToolbarStates(LPCTSTR profileName)
{
    // Further windows have bars of the same numbers: those of this one have the last word.
    for (const bool isOwn : {false, true})
        ForEachToolBarWithState([&](CZynToolBar& bar) {
            // The first pass takes the bars of other frames, the second those of this one, which
            // overwrite entries of the same number.
            if ((bar.GetTopLevelFrame() == m_pFrame) == isOwn)
                bar.SaveState(profileName);
        });
}

// Takes over the object: if it is null, of another class or gets no window, it is deleted here and
// the caller has nothing to free.
CZynToolBar* CZynFrameSupport::CreateToolbar(CObject* object, UINT id)
{
    auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, object);
    if (!bar || !bar->Create(m_pFrame, ToolbarStyle, id)) {
        delete object;
        return nullptr;
    }
    return bar;
}

// --- Made by the user

void CZynFrameSupport::InitUserToolbars(LPCTSTR profile, UINT first, UINT last)
{
    m_strToolbarProfile = profile;
    m_nUserToolbarFirst = first;
    m_nUserToolbarLast = last;
}

CZynToolBar* CZynFrameSupport::MakeUserToolbar(UINT id)
{
    CRuntimeClass* own = m_pToolbarClass ? m_pToolbarClass : RUNTIME_CLASS(CZynToolBar);
    return CreateToolbar(own->CreateObject(), id);
}

void CZynFrameSupport::LoadUserToolbars()
{
    // UINT(-1) as the first number means that no range was set by InitUserToolbars.
    if (m_nUserToolbarFirst == UINT(-1))
        return;
    for (UINT id = m_nUserToolbarFirst; id <= m_nUserToolbarLast; id++) {
        auto listed = [id](CZynToolBar* bar) { return UINT(bar->GetDlgCtrlID()) == id; };
        // Numbers already in the list are skipped, so a second call adds only what is missing.
        if (std::ranges::any_of(m_arUserToolbars, listed))
            continue;
        CZynToolBar* bar = MakeUserToolbar(id);
        if (!bar)
            continue;
        // Whether a number was ever saved shows only by loading it into a real bar; one without a
        // saved state is thrown away again.
        if (!bar->LoadState(m_strToolbarProfile)) {
            Destroy(bar);
            continue;
        }
        bar->SetBarStyle(bar->GetBarStyle() | Helpful);
        bar->EnableDocking(CBRS_ALIGN_ANY);
        if (CZynDockManager* docking = GetDockManager())
            docking->DockControlBar(bar);
        m_arUserToolbars.push_back(bar);
    }
}

void CZynFrameSupport::SaveUserToolbars(BOOL)
{
    for (CZynToolBar* bar : m_arUserToolbars)
        bar->SaveState(m_strToolbarProfile);
}

BOOL CZynFrameSupport::IsUserToolbar(const CZynBaseControlBar* bar) const
{
    return std::ranges::find(m_arUserToolbars, bar) != m_arUserToolbars.end();
}

UINT CZynFrameSupport::GetFreeUserToolbarId() const
{
    if (m_nUserToolbarFirst == UINT(-1))
        return 0;
    // The lowest free number wins: in a range of 100 to 104 with 100 and 102 taken, this gives
    // 101. 0 stands for none left.
    for (UINT id = m_nUserToolbarFirst; id <= m_nUserToolbarLast; id++) {
        auto listed = [id](CZynToolBar* bar) { return UINT(bar->GetDlgCtrlID()) == id; };
        if (std::ranges::none_of(m_arUserToolbars, listed))
            return id;
    }
    return 0;
}

CZynToolBar* CZynFrameSupport::CreateNewToolbar(LPCTSTR name)
{
    UINT id = GetFreeUserToolbarId();
    if (!id) {
        // Both ends of the range count, so 100 to 104 makes 5 toolbars.
        int count = m_nUserToolbarFirst == UINT(-1) ? 0 : int(m_nUserToolbarLast - m_nUserToolbarFirst + 1);
        AfxMessageBox(FormatTranslatedText(IDS_TOO_MANY_TOOLBARS, count), MB_OK | MB_ICONINFORMATION);
        return nullptr;
    }
    CZynToolBar* bar = MakeUserToolbar(id);
    if (!bar)
        return nullptr;
    bar->SetWindowText(name);
    bar->OnArranged();
    if (auto* app = dynamic_cast<CZynWinApp*>(AfxGetApp()); app && app->m_FrameOptions.m_bApply) {
        const CZynFrameOptions& options = app->m_FrameOptions;
        bar->EnableCustomizeButton(TRUE, int(options.m_nCustomizeCommand), options.m_strCustomizeText,
                                   options.m_bAddOrRemoveButtons, options.m_nCustomizeLook);
    }
    bar->SetBarStyle(bar->GetBarStyle() | Helpful);
    bar->EnableDocking(CBRS_ALIGN_ANY);
    CPoint place = CZynCommonTools::GetMonitorRectFromWindow(m_pFrame).CenterPoint();
    // Below those that float at that height still: the customize dialog moves all of them aside, out of its way.
    for (const CZynToolBar* other : m_arUserToolbars) {
        // A bar that does not float leaves this rectangle empty, and then no height can lie in it.
        CRect taken(0, 0, 0, 0);
        if (const CZynMiniFrameWnd* miniFrame = other->GetParentMiniFrame(TRUE))
            miniFrame->GetWindowRect(taken);
        // From a centre at 540, a bar from 500 to 560 moves the place to 560, and a next one from
        // 560 to 620 moves it to 620.
        if (taken.top <= place.y && place.y < taken.bottom)
            place.y = taken.bottom;
    }
    bar->FloatControlBar(CRect(place, bar->CalcFixedLayout(FALSE, TRUE)), ZYN_DOCK_UNKNOWN);
    m_arUserToolbars.push_back(bar);
    m_pFrame->RecalcLayout();
    return bar;
}

// Bars that are not in the user's list are refused. The saved state has to go as well, or
// LoadUserToolbars would bring the toolbar back under its number.
BOOL CZynFrameSupport::DeleteToolbar(CZynToolBar* bar)
{
    if (!IsUserToolbar(bar))
        return FALSE;
    Erase(m_arUserToolbars, bar);
    bar->RemoveStateFromRegistry(m_strToolbarProfile);
    bar->UndockControlBar();
    Destroy(bar);
    m_pFrame->RecalcLayout();
    return TRUE;
}

void CZynFrameSupport::DeleteOwnToolbars()
{
    // Each list is emptied before its bars are destroyed, so a bar that calls RemoveTearOffBar on
    // its way out cannot change the vector being walked.
    for (auto* list : {&m_arUserToolbars, &m_arTearOffBars}) {
        for (CZynToolBar* bar : std::exchange(*list, {}))
            Destroy(bar);
    }
}

// --- Torn off a menu

void CZynFrameSupport::AddTearOffBar(CZynToolBar* bar)
{
    m_arTearOffBars.push_back(bar);
}

void CZynFrameSupport::RemoveTearOffBar(CZynToolBar* bar)
{
    Erase(m_arTearOffBars, bar);
}

// Writes the visible torn-off bars under numbers without gaps, which both the deletion here and
// LoadTearOffBars rely on, as each stops at the first missing one.
void CZynFrameSupport::SaveTearOffBars(BOOL)
{
    // Old keys go first. If three bars were saved before and one is now, the keys 1 and 2 would
    // otherwise come back at the next load.
    for (int i = 0;; i++) {
        CZynRegistryHolder holder;
        if (!holder.GetRegistry(FALSE, FALSE).DeleteKey(TearOffKey(i)))
            break;
    }
    int written = 0;
    for (CZynToolBar* bar : m_arTearOffBars) {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
        // The key is created last in the condition, so a hidden bar leaves no empty key that would
        // end the loading early.
        if (!bar->GetSafeHwnd() || !(bar->GetStyle() & WS_VISIBLE) || !registry.CreateKey(TearOffKey(written)))
            continue;
        CString name;
        bar->GetWindowText(name);
        registry.Write(u"ID", bar->GetDlgCtrlID());
        registry.Write(u"Name", LPCTSTR(name));
        registry.Write(u"State", static_cast<CObject*>(bar));
        // The number moves on only here, after a bar has been written; skipped bars use none up.
        bar->SaveState(TearOffKey(), written++);
    }
}

void CZynFrameSupport::LoadTearOffBars()
{
    // Bars already there are replaced, not added to.
    for (CZynToolBar* bar : std::exchange(m_arTearOffBars, {}))
        Destroy(bar);
    for (int i = 0;; i++) {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
        int id = 0;
        CString name;
        CObject* object = nullptr;
        // The first key that is missing or incomplete ends the loading; this is also the normal
        // way out.
        if (!registry.Open(TearOffKey(i)) || !registry.Read(u"ID", id) || !registry.Read(u"Name", name) ||
            !registry.Read(u"State", object, RUNTIME_CLASS(CZynToolBar)))
            return;
        CZynToolBar* bar = CreateToolbar(object, UINT(id));
        if (!bar)
            return;
        bar->SetWindowText(name);
        bar->SetBarStyle(bar->GetBarStyle() | Helpful);
        bar->EnableDocking(CBRS_ALIGN_ANY);
        m_arTearOffBars.push_back(bar);
        // The index is the number under which SaveTearOffBars stored this bar's state.
        bar->LoadState(TearOffKey(), i);
        if (CZynDockManager* docking = GetDockManager())
            docking->DockControlBar(bar);
    }
}

// --- Several frames with the same bars

BOOL CZynFrameSupport::SaveBarsState(LPCTSTR profile, UINT what)
{
    BOOL saved = FALSE;
    // Bit 1 stands for the ribbon and bit 2 for the toolbars, so 3 saves both.
    if ((what & 1) && AfxGetSafeHwnd(m_pRibbonBar))
        saved = m_pRibbonBar->SaveState(profile);
    if (what & 2) {
        for (CZynToolBar* bar : GetToolBars()) {
            // SaveState stands before the ||, so each unlocked bar is saved even when an earlier
            // one has already succeeded.
            if (!bar->m_bLocked)
                saved = bar->SaveState(profile) || saved;
        }
    }
    return saved;
}

// The profile is the way across: this frame writes its state there and the other frames read it.
// The result tells whether anything was written.
BOOL CZynFrameSupport::SyncBarsWithOtherFrames(LPCTSTR profile, const std::vector<CFrameWnd*>& exclude)
{
    BOOL saved = SaveBarsState(profile, 3);
    for (CFrameWnd* frame : GetFrames()) {
        CZynFrameSupport* other = Of(frame);
        // If nothing was saved, no frame loads, since the profile could hold only an older state.
        if (!saved || !other || other == this || std::ranges::find(exclude, frame) != exclude.end())
            continue;
        if (AfxGetSafeHwnd(m_pRibbonBar) && AfxGetSafeHwnd(other->m_pRibbonBar))
            other->m_pRibbonBar->LoadState(profile);
        for (CZynToolBar* bar : other->GetToolBars()) {
            bar->LoadState(profile);
            bar->AdjustSizeImmediate();
            bar->RedrawWindow();
        }
        frame->RecalcLayout();
    }
    return saved;
}
