// What all toolbars and menus share: their settings, how often commands are used, and the lists of commands that are
// hidden, always shown or shown in a dialog.
#include <utility>

#include "app/ZynWorkspace.h"
#include "bars/toolbars/CommandUsage.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynCommandManager.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemInfo.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{
// IsCommandRarelyUsed answers FALSE for these, however seldom they are run.
constexpr UINT AlwaysShown[] = {17020, 17021, 17024}; // the tasks pane's own commands

// How often each command was run.
class CommandUsage : public CObject
{
public:
    void Add(UINT command)
    {
        // Lookup leaves count alone for an unknown command, so the first use is stored as 1.
        UINT count = 0;
        m_counts.Lookup(command, count);
        m_counts[command] = count + 1;
        m_total++;
    }
    void Reset()
    {
        m_counts.RemoveAll();
        m_total = 0;
    }
    // Compares the command's share of all uses with m_nRareUsePercentage. With a limit of 5, 3
    // uses out of 50 make 6 and are frequent, while 2 out of 50 make 4 and are not. A share equal
    // to the limit isn't frequent either. With a limit of 0, one use is enough. An empty record
    // answers false before the division by m_total.
    bool IsFrequent(UINT command) const
    {
        UINT count = 0;
        if (m_total == 0 || !m_counts.Lookup(command, count))
            return false;
        return CZynToolBar::m_Options.m_nRareUsePercentage == 0 ||
               CZynToolBar::m_Options.m_nRareUsePercentage < LONGLONG(count) * 100 / m_total;
    }
    int GetTotal() const { return m_total; }
    // The total comes before the counts, both in storing and in loading. Changing this order would
    // make saved data unreadable.
    void Serialize(CArchive& archive) override
    {
        if (archive.IsStoring())
            archive << m_total;
        else
            archive >> m_total;
        m_counts.Serialize(archive);
    }

private:
    CMap<UINT, UINT, UINT, UINT> m_counts{10};
    int m_total = 0;
};

CommandUsage& Usage()
{
    // Allocated on first use and never deleted, so it can still be used while other static objects
    // are being destroyed.
    static auto& usage = *new CommandUsage;
    return usage;
}

// Saving and both ways of loading build their key here, which keeps them on the same place in the
// registry.
CString GetParametersKey(LPCTSTR profile)
{
    const CString section = GetWorkspace() ? GetWorkspace()->GetRegistryBase() : CString(u"ZylWorkspace");
    return GetRegistryPath(section, profile) + u"ZylToolbarParameters";
}

// Clicks while customizing are no real use. IsCommandRarelyUsed asks this too, so no command
// counts as rare in that mode.
bool IsCounted(UINT command)
{
    return !CZynToolBar::m_bCustomizeMode && command != 0 && command != UINT(-1) && !IsReservedCommand(command);
}

// Order doesn't matter. Equal counts and a one-way search are enough as long as neither list holds
// a command twice.
bool HasSameCommands(const CList<UINT, UINT>& list, const CList<UINT, UINT>& other)
{
    if (list.GetCount() != other.GetCount())
        return false;
    for (POSITION pos = list.GetHeadPosition(); pos;) {
        if (!other.Find(list.GetNext(pos)))
            return false;
    }
    return true;
}

// The target is emptied first, so from and to must be different lists.
void CopyCommands(const CList<UINT, UINT>& from, CList<UINT, UINT>& to)
{
    to.RemoveAll();
    for (POSITION pos = from.GetHeadPosition(); pos;)
        to.AddTail(from.GetNext(pos));
}
}

// --- Settings

BOOL CZynToolBar::SaveParameters(LPCTSTR profile)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    // The chain stops at the first failure and returns FALSE. Values written before it remain in
    // the registry.
    return registry.CreateKey(GetParametersKey(profile)) && registry.Write(u"Tooltips", m_Options.m_bShowTooltips) &&
           registry.Write(u"ShortcutKeys", m_Options.m_bShowShortcutKeys) &&
           registry.Write(u"LargeIcons", m_Options.m_bLargeIcons) &&
           registry.Write(u"MenuAnimation", CZynPopupMenu::m_nAnimationType) &&
           registry.Write(u"RecentlyUsedMenus", CZynPopupMenu::m_bRecentlyUsedMenus) &&
           registry.Write(u"MenuShadows", CZynPopupMenu::m_bShadows) &&
           registry.Write(u"ShowAllMenusAfterDelay", CZynPopupMenuBar::m_bShowAllAfterDelay) &&
           registry.Write(u"Look2000", Theme().IsLook2000()) && registry.Write(u"CommandsUsage", Usage());
}

// Returns FALSE both when the key is missing, in which case nothing changes, and when some value
// couldn't be read. Reading stops at the first such value, so those after it keep their present
// state as well.
BOOL CZynToolBar::LoadParameters(LPCTSTR profile)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetParametersKey(profile)))
        return FALSE;
    // What is missing keeps its present value.
    BOOL look2000 = Theme().IsLook2000();
    const BOOL isWhole = registry.Read(u"Tooltips", m_Options.m_bShowTooltips) &&
                         registry.Read(u"ShortcutKeys", m_Options.m_bShowShortcutKeys) &&
                         registry.Read(u"LargeIcons", m_Options.m_bLargeIcons) &&
                         registry.Read(u"MenuAnimation", CZynPopupMenu::m_nAnimationType) &&
                         registry.Read(u"RecentlyUsedMenus", CZynPopupMenu::m_bRecentlyUsedMenus) &&
                         registry.Read(u"MenuShadows", CZynPopupMenu::m_bShadows) &&
                         registry.Read(u"ShowAllMenusAfterDelay", CZynPopupMenuBar::m_bShowAllAfterDelay) &&
                         registry.Read(u"Look2000", look2000) && registry.Read(u"CommandsUsage", Usage());
    // Applied even after an incomplete read, so that whatever was loaded takes effect.
    SetLargeIcons(m_Options.m_bLargeIcons);
    Theme().SetLook2000(look2000);
    return isWhole;
}

// Reads this one value into the option and nothing else. Unlike LoadParameters it doesn't call
// SetLargeIcons.
BOOL CZynToolBar::LoadLargeIconsParameter(LPCTSTR profile)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    return registry.Open(GetParametersKey(profile)) && registry.Read(u"LargeIcons", m_Options.m_bLargeIcons);
}

// Clears what all toolbars share. Images that a locked bar holds for itself are untouched, but the
// counts of used commands are reset along with the rest.
void CZynToolBar::CleanUpImages()
{
    for (CZynImageStrip* strip : GetImages().All())
        strip->Clear();
    GetScaledUserImages().Clear();
    m_mapImageOffsets.RemoveAll();
    m_mapDefaultImages.RemoveAll();
    Usage().Reset();
}

// --- Use of commands

void CZynToolBar::AddCommandUsage(UINT command)
{
    // Basic commands are never rare, so they aren't counted. Counting them would raise the total
    // and push down the share of all others.
    if (IsCounted(command) && !m_lstBasicCommands.Find(command))
        Usage().Add(command);
}

void ResetCommandUsage()
{
    Usage().Reset();
}

// Until enough commands have been run, the percentages say little. Callers can use this to tell
// whether IsCommandRarelyUsed has a sound basis.
BOOL CZynToolBar::HasCommandUsage()
{
    return Usage().GetTotal() >= m_Options.m_nMinCommandUsage;
}

// Without any basic commands nothing is rare. Otherwise a command that was never run is, because
// IsFrequent doesn't find it.
BOOL CZynToolBar::IsCommandRarelyUsed(UINT command)
{
    if (!IsCounted(command) || m_lstBasicCommands.IsEmpty() || m_lstBasicCommands.Find(command))
        return FALSE;
    if (std::find(std::begin(AlwaysShown), std::end(AlwaysShown), command) != std::end(AlwaysShown))
        return FALSE;
    return !Usage().IsFrequent(command);
}

void CZynToolBar::AddBasicCommand(UINT command)
{
    if (!m_lstBasicCommands.Find(command))
        m_lstBasicCommands.AddTail(command);
}

// --- Lists of commands

void CZynToolBar::SetHiddenCommands(const CList<UINT, UINT>& commands, BOOL on, BOOL skipWhenSame)
{
    if (skipWhenSame && HasSameCommands(m_lstHiddenCommands, commands))
        return;
    CList<UINT, UINT> old;
    // The old list is needed below to find the buttons whose state really changes.
    CopyCommands(m_lstHiddenCommands, old);
    CopyCommands(commands, m_lstHiddenCommands);
    const BOOL wasOn = std::exchange(m_Options.m_bHideCommands, on);
    // With hiding off before and after, the new list is stored but no bar looks different, so none
    // is laid out.
    if (!on && !wasOn)
        return;
    ForEachToolBar([&](CZynToolBar& bar) {
        // Laying out can destroy the bar's window. The handle shows whether the bar may still be
        // used.
        const HWND hwnd = bar.m_hWnd;
        bar.FitToFixedLayout();
        bar.AdjustSizeImmediate();
        if (!::IsWindow(hwnd))
            return;
        for (int i = 0; CZynToolbarButton* button = bar.GetButton(i); i++) {
            const bool wasHidden = wasOn && old.Find(button->m_nID);
            const bool isHidden = on && m_lstHiddenCommands.Find(button->m_nID);
            // If 5 was hidden and now 5 and 7 are, only the buttons of 7 are told, with FALSE for
            // no longer shown.
            if (wasHidden != isHidden)
                button->OnHiddenCommandChanged(!isHidden);
        }
        // Has to follow the layout, since tooltips take the buttons' new rectangles.
        bar.UpdateTooltips();
        bar.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
    });
}

// Merging adds to what is hidden already: 5 and 7 with 7 and 9 give 5, 7 and 9, without
// duplicates. The result is built in a separate list because SetHiddenCommands empties
// m_lstHiddenCommands before filling it.
void CZynToolBar::SetNonPermittedCommands(const CList<UINT, UINT>& commands, BOOL, BOOL merge)
{
    CList<UINT, UINT> all;
    if (merge)
        CopyCommands(m_lstHiddenCommands, all);
    for (POSITION pos = commands.GetHeadPosition(); pos;) {
        if (const UINT command = commands.GetNext(pos); !all.Find(command))
            all.AddTail(command);
    }
    SetHiddenCommands(all);
}

// Each call replaces the excluded commands, and switching off forgets the listed ones too.
// excluded may be null.
void CZynToolBar::EnableButtonContentDialogs(BOOL on, DWORD options, const CList<UINT, UINT>* excluded)
{
    m_Options.m_bContentDialogs = on;
    m_Options.m_dwContentOptions = options;
    m_lstNoContentCommands.RemoveAll();
    if (!on) {
        m_lstContentCommands.RemoveAll();
        return;
    }
    for (POSITION pos = excluded ? excluded->GetHeadPosition() : nullptr; pos;) {
        const UINT command = excluded->GetNext(pos);
        m_lstNoContentCommands.AddTail(command);
        // A command must not be in both lists, so an excluded one is taken out of those that have
        // a dialog.
        if (const POSITION listed = m_lstContentCommands.Find(command))
            m_lstContentCommands.RemoveAt(listed);
    }
}
