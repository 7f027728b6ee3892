/*
 * Carries a user's ribbon changes over to a program whose tabs and groups may have other numbers
 * or names. NoteProgramParts stores the present names and command lists beside the changes;
 * FollowProgramParts later compares them with the bar and rewrites keys and names. Between them
 * stands Successors, which first matches renamed parts by shared commands and then finds each part
 * by name or number. What it can't find gets a waiting number, and its name is stored under that
 * number so that a later run can find it again.
 */
#include "ribbon/RibbonVersions.h"

#include <algorithm>
#include <set>

#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonUserChanges.h"

namespace
{

using Data = CZynRibbonCustomizationInfo;
using PanelData = CZynRibbonPanelDataInfo;
using Names = std::map<int, CString>;

constexpr int NoKey = CZynRibbonPartChanges::NoKey;

const CString* FindName(const Names& names, int key)
{
    const auto found = names.find(key);
    return found == names.end() ? nullptr : &found->second;
}

BOOL HasName(const Names& names, const CString& name)
{
    return std::ranges::any_of(names, [&name](const auto& item) { return item.second == name; });
}

// With the name of the tab that it belongs to
template <class Call>
void ForEachOwnPanel(Data& data, Call call)
{
    // In a tab of the user's own, the name is that of the tab; elsewhere the panel itself keeps
    // the name of its tab. Both go out by reference, and FollowCommands changes them in place.
    for (CZynRibbonCustomCategory& category : data.m_categories.m_custom)
        for (CZynRibbonCustomPanel& panel : category.m_panels)
            call(panel, category.m_strName);
    for (auto& [key, panel] : data.m_panels.m_custom)
        call(panel, panel.m_strTab);
}

// --- Elements

CString GetProgramName(const CZynRibbonBar& bar, const CZynRibbonCustomElement& element)
{
    // Without a command, or when the bar doesn't have it, the name that was noted last stays. So
    // an element whose command is absent for a while can still be told from one that the user has
    // named.
    const CZynBaseRibbonElement* original = element.m_nCommand ? bar.FindOriginal(element.m_nCommand) : nullptr;
    return original ? CZynRibbonCustomElement(original).m_strName : element.m_strProgramName;
}

void NoteElements(Data& data, const CZynRibbonBar& bar)
{
    ForEachOwnPanel(data, [&bar](CZynRibbonCustomPanel& panel, const CString&) {
        for (CZynRibbonCustomElement& element : panel.m_elements)
            element.m_strProgramName = GetProgramName(bar, element);
    });
}

void FollowElements(Data& data, const CZynRibbonBar& bar)
{
    ForEachOwnPanel(data, [&bar](CZynRibbonCustomPanel& panel, const CString&) {
        for (CZynRibbonCustomElement& element : panel.m_elements)
            if (element.m_strName == element.m_strProgramName) // else the user has named it
                element.m_strName = GetProgramName(bar, element);
    });
}

// --- Known by their commands

struct Commands {
    explicit Commands(const std::map<int, CString>& lists)
    {
        // Splits each list that ListCommands made. A tab has the commands of all its groups
        // together; a group with an empty list gets no entry, so it can't be matched by commands.
        for (const auto& [key, list] : lists) {
            int position = 0;
            for (CString id = list.Tokenize(u" ", position); position >= 0; id = list.Tokenize(u" ", position)) {
                groups[key].insert(_wtoi(id));
                tabs[PanelData::GetCategory(key)].insert(_wtoi(id));
            }
        }
    }
    std::map<int, std::set<int>> tabs, groups;
};

// Of those whose names are gone and those whose names are new, the ones that share most commands are the same.
struct Renamed {
    Renamed(std::map<int, std::set<int>> before, std::map<int, std::set<int>> now, const Names& names,
            const Names& newNames)
    {
        // Drops parts that have no stored name and those whose name occurs on the other side as
        // well. What is left on one side has lost its name, on the other it has a new one.
        const auto dropKnown = [](auto& parts, const Names& own, const Names& others) {
            std::erase_if(parts, [&](const auto& part) {
                const CString* name = FindName(own, part.first);
                return !name || HasName(others, *name);
            });
        };
        dropKnown(before, names, newNames);
        dropKnown(now, newNames, names);
        std::vector<std::tuple<ptrdiff_t, int, int>> shared;
        for (const auto& [old, commands] : before)
            for (const auto& [key, others] : now)
                if (const auto count = std::ranges::count_if(commands, [&](int id) { return others.contains(id); }))
                    shared.emplace_back(-count, old, key);
        // The counts are negative, so the pair that shares most comes first; of equals the lower
        // old number wins. If old 4 shares three commands with 7 and one with 8, 4 goes with 7 and
        // 8 is left as added.
        std::ranges::sort(shared);
        // A part is paired once: the old one is looked up in the pairs, and the new one leaves the
        // map when it is taken.
        for (const auto& [count, old, key] : shared)
            if (!pairs.contains(old) && now.erase(key))
                pairs[old] = key;
        for (const auto& [key, commands] : now)
            added.push_back(key);
    }
    std::map<int, int> pairs; // from the old number to that of now
    std::vector<int> added;   // those that nobody had before
};

// --- Known by their names

// The tabs, or the groups, of the version that has stored the data, with the names that they have now
struct LastParts {
    // One that bears a name that none had before was renamed by the program.
    template <class Part>
    BOOL IsSame(const Part* now, const CString& name) const
    {
        // A name that is neither among the stored ones nor among the added ones is taken for a new
        // name of the same part. A name that another stored part had shows that the number now
        // belongs to that one.
        return now && (now->GetName() == name || (!HasName(names, now->GetName()) && !added.contains(now->GetName())));
    }
    Names names;
    std::set<CString> added; // names of new ones, which take nobody's number for their own
};

// The one that bears the name now, else the one that has the number. Where several bear it, as tabs of different
// contexts may, their order tells which is which.
template <class Part>
const Part* FindPart(const std::map<int, const Part*>& parts, int id, const CString& name, const Names& before)
{
    std::vector<const Part*> named;
    for (const auto& [key, part] : parts)
        if (part->GetName() == name)
            named.push_back(part);
    // Counts the namesakes with lower numbers. If 3 and 8 were both named alike and now 5 and 9
    // are, 8 has one before it and becomes 9.
    const auto place =
        std::ranges::count_if(before, [&](const auto& item) { return item.first < id && item.second == name; });
    if (before.contains(id) && size_t(place) < named.size())
        return named[size_t(place)];
    // The number counts only if nobody bears the name, or if its own part does. The part returned
    // may therefore have another name, which the callers test with IsSame.
    const auto numbered = parts.find(id);
    if (numbered != parts.end() && (named.empty() || numbered->second->GetName() == name))
        return numbered->second;
    return named.empty() ? nullptr : named.front();
}

// Answers which present tab or group stands for a stored one, and hands out keys for it. It works
// on its own copies of the stored names, so the data may be changed meanwhile. The maps of waiting
// parts fill up as keys are asked for and are complete only after the last question.
class Successors
{
public:
    Successors(Data& data, const CZynRibbonBar& bar)
        : m_bar(bar), m_tabs{data.m_categories.m_programNames, {}}, m_groups{data.m_panels.m_programNames, {}}
    {
        // Numbers of the user's own parts and of the stored tabs and groups are taken, so that no
        // new waiting number falls on one of them.
        m_usedNumbers = data.GetOwnNumbers();
        for (const auto& [id, name] : m_tabs.names)
            m_usedNumbers.insert(id);
        for (const auto& [key, name] : m_groups.names)
            m_usedNumbers.insert(PanelData::GetPanel(key));
        FollowCommands(data);
    }

    // Null: this version has none. Texts from elsewhere may lack the name; then the number counts.
    const CZynRibbonCategory* FindTab(int id, const CString& name) const
    {
        // Tabs of the user's own are left out, and the print preview tab counts only under its
        // name, so that its number alone never draws a stored key to it.
        std::map<int, const CZynRibbonCategory*> tabs;
        for (int i = 0; i < m_bar.GetCategoryCount(); ++i)
            if (const CZynRibbonCategory* tab = m_bar.GetCategory(i);
                !tab->m_bCustom && (tab != m_bar.GetPrintPreviewCategory() || tab->GetName() == name))
                tabs[tab->m_nID] = tab;
        const CZynRibbonCategory* tab = FindPart(tabs, id, name, m_tabs.names);
        return name.IsEmpty() || m_tabs.IsSame(tab, name) ? tab : nullptr;
    }

    const CZynRibbonPanel* FindGroup(const CZynRibbonCategory* tab, int key, const CString& name) const
    {
        // Without a tab the map stays empty and the answer is null, so a group that is found
        // proves that its tab was there.
        std::map<int, const CZynRibbonPanel*> groups;
        for (int i = 0; tab && i < tab->GetPanelCount(); ++i)
            if (const CZynRibbonPanel* group = tab->GetPanel(i); !group->IsMadeByUser())
                groups[group->m_nExtraIndex] = group;
        // FindPart tells namesakes apart by their order, and here that order holds within one tab.
        // So only stored groups of the same tab go in, by their own number instead of the whole
        // key.
        Names beside;
        for (const auto& [other, otherName] : m_groups.names)
            if (PanelData::GetCategory(other) == PanelData::GetCategory(key))
                beside[PanelData::GetPanel(other)] = otherName;
        const CZynRibbonPanel* group = FindPart(groups, PanelData::GetPanel(key), name, beside);
        return name.IsEmpty() || m_groups.IsSame(group, name) ? group : nullptr;
    }

    // What this version lacks waits under another number for one that has it again.
    int GetTabKey(int id)
    {
        // A stored name leads to the present tab. A number below FirstCustomID that isn't among
        // the stored names gives NoKey; the user's own numbers, and any number when no names were
        // stored, stay as they are.
        const CString* name = FindName(m_tabs.names, id);
        return name ? GetTabKey(id, *name) : IsUnknown(id, m_tabs) ? NoKey : id;
    }

    int GetTabKey(int id, const CString& name)
    {
        if (const CZynRibbonCategory* tab = FindTab(id, name))
            return tab->m_nID;
        // A part that already waits under this name is used again before a new number is taken, so
        // the same tab doesn't wait twice. The name is noted in either case, for the next run
        // finds the tab by it.
        int waiting = FindWaiting(m_tabs.names, id, name);
        if (waiting == NoKey)
            waiting = GetWaitingNumber(id, id);
        m_waitingTabs[waiting] = name;
        return waiting;
    }

    int GetGroupKey(int key)
    {
        const int oldTab = PanelData::GetCategory(key), number = PanelData::GetPanel(key);
        const CString *name = FindName(m_groups.names, key), *home = FindName(m_tabs.names, oldTab);
        if (!name || !home)
            return IsUnknown(number, m_groups) ? NoKey : key;
        if (const CZynRibbonPanel* group = FindGroup(FindTab(oldTab, *home), key, *name))
            return CZynRibbonUserChanges::GetPanelKey(group);
        // The tab may be absent as well and then has a waiting number itself. It is asked first,
        // because the group's key is built on the tab's new number and the search for a waiting
        // group is limited to that tab.
        const int tab = GetTabKey(oldTab, *home);
        int waiting = FindWaiting(m_groups.names, number, *name, tab);
        if (waiting == NoKey)
            waiting = PanelData::MakeKey(GetWaitingNumber(key, number), tab);
        m_waitingGroups[waiting] = *name;
        return waiting;
    }

    // What the program adds after the data was loaded has been stored beside what had waited for it. It is one.
    static int FindWaiting(const Names& names, int number, const CString& name, int tab = 0)
    {
        // A number that waits already finds nothing here and is kept by GetWaitingNumber. Tab 0
        // stands for any tab, as the search for tabs needs it.
        for (const auto& [key, other] : names)
            if (!CZynRibbonUserChanges::IsWaiting(number) && CZynRibbonUserChanges::IsWaiting(key) && other == name &&
                (tab == 0 || PanelData::GetCategory(key) == tab))
                return key;
        return NoKey;
    }

    int GetWaitingNumber(int key, int number)
    {
        if (CZynRibbonUserChanges::IsWaiting(number))
            return number;
        // A new entry starts as 0, which means that none was given yet. The same key gets the same
        // number on each call, so every reference to a lost part ends up with one number.
        int& waiting = m_waitingNumbers[key];
        for (int next = CZynRibbonUserChanges::FirstWaitingID; waiting == 0; ++next)
            if (m_usedNumbers.insert(next).second)
                waiting = next;
        return waiting;
    }

    const Names& GetWaitingTabs() const { return m_waitingTabs; }
    const Names& GetWaitingGroups() const { return m_waitingGroups; }

private:
    static BOOL IsUnknown(int id, const LastParts& last)
    {
        // Without stored names nothing can be called unknown, and the number is kept.
        return id < CZynRibbonUserChanges::FirstCustomID && !last.names.empty();
    }
    void FollowCommands(Data& data);

    const CZynRibbonBar& m_bar;
    LastParts m_tabs, m_groups;
    Names m_waitingTabs, m_waitingGroups;
    std::map<int, int> m_waitingNumbers; // by the last keys
    std::set<int> m_usedNumbers;
};

// What the program has renamed, or moved to another tab, gets its new names here, whatever its number is now.
void Successors::FollowCommands(Data& data)
{
    // Without stored command lists there is nothing to compare, and names and numbers alone must
    // do.
    const Commands before(data.m_panels.m_programCommands);
    if (before.groups.empty())
        return;
    // An empty set of changes, filled from the bar, gives the present names and lists in the same
    // form as the stored ones.
    Data now;
    NoteProgramParts(now, m_bar);
    const Commands after(now.m_panels.m_programCommands);

    Names &tabs = m_tabs.names, &newTabs = now.m_categories.m_programNames;
    const Renamed renamedTabs(before.tabs, after.tabs, tabs, newTabs);
    for (const auto& [old, key] : renamedTabs.pairs) {
        // The stored name becomes the present one under the old number, so that FindTab later
        // finds the tab by name. New names never occur among the old ones here, so a name replaced
        // in one round isn't replaced again in a later one.
        const CString name = std::exchange(tabs[old], newTabs[key]);
        ForEachOwnPanel(data, [&](CZynRibbonCustomPanel& panel, CString& home) {
            // The addresses tell whether the home is a tab of the program or one of the user's
            // own. The latter is renamed only if the panel was copied from the renamed tab;
            // otherwise it merely bears the same name.
            if (home == name && (&home == &panel.m_strTab || panel.m_strOriginalTab == name)) // or a copy of that tab
                home = newTabs[key];
            if (panel.m_strOriginalTab == name)
                panel.m_strOriginalTab = newTabs[key];
        });
    }
    for (int key : renamedTabs.added)
        m_tabs.added.insert(newTabs[key]);

    Names &groups = m_groups.names, &newGroups = now.m_panels.m_programNames;
    // Groups in different tabs often share a name, so they are compared together with that of
    // their tab. The tabs were renamed above, so a group in a renamed tab is not taken for a new
    // one just because of its tab.
    const auto withTabs = [](Names names, const Names& homes) {
        for (auto& [key, name] : names)
            if (const CString* home = FindName(homes, PanelData::GetCategory(key)))
                name = *home + u"\n" + name;
        return names;
    };
    const Renamed renamedGroups(before.groups, after.groups, withTabs(groups, tabs), withTabs(newGroups, newTabs));
    for (const auto& [old, key] : renamedGroups.pairs) {
        const CString home = tabs[PanelData::GetCategory(old)], newHome = newTabs[PanelData::GetCategory(key)];
        const CString name = groups[old];
        ForEachOwnPanel(data, [&](CZynRibbonCustomPanel& panel, const CString&) {
            if (panel.m_strOriginalTab != home || panel.m_strOriginalPanel != name)
                return;
            // The title changes only where it is still that of the original; one that the user
            // gave stays.
            if (panel.m_strName == name)
                panel.m_strName = newGroups[key];
            panel.m_strOriginalTab = newHome;
            panel.m_strOriginalPanel = newGroups[key];
        });
        // FindGroup searches one tab only. For a group that went to another tab the new name would
        // lead nowhere under the old key, so the stored one stays, while copies of it follow to
        // the new tab.
        if (home == newHome)
            groups[old] = newGroups[key];
    }
    for (int key : renamedGroups.added)
        m_groups.added.insert(newGroups[key]);
}

// --- Groups that the user made

// One whose original is gone waits for a version that has it again.
void FollowOriginal(CZynRibbonCustomPanel& panel, int ownKey, Successors& now)
{
    const int key = panel.m_nOriginalKey;
    const CZynRibbonCategory* tab = now.FindTab(PanelData::GetCategory(key), panel.m_strOriginalTab);
    const CZynRibbonPanel* original = now.FindGroup(tab, key, panel.m_strOriginalPanel);
    // This covers a missing tab, too. The names of the original stay untouched, for they are what
    // finds it in a later version.
    if (!original) {
        panel.m_nID = now.GetWaitingNumber(ownKey, panel.m_nID);
        panel.m_nOriginalKey = PanelData::MakeKey(panel.m_nID, 0xFFFF);
        return;
    }
    // Must come before the stored name of the original is overwritten below, or a title that the
    // user never changed would look like his own.
    if (panel.m_strName == panel.m_strOriginalPanel)
        panel.m_strName = original->GetName();
    panel.m_nOriginalKey = CZynRibbonUserChanges::GetPanelKey(original);
    panel.m_nID = original->m_nExtraIndex; // copies have the same
    panel.m_strOriginalTab = tab->GetName();
    panel.m_strOriginalPanel = original->GetName();
}

// Returns their keys, before and after.
std::map<int, int> FollowOwnPanels(Data& data, Successors& now)
{
    std::map<int, int> keys;
    const auto follow = [&](CZynRibbonCustomPanel& panel, int oldTab, int tab) {
        // Taken before FollowOriginal, which may change the number.
        const int oldKey = PanelData::MakeKey(panel.m_nID, oldTab);
        if (panel.IsCopy())
            FollowOriginal(panel, oldKey, now);
        return keys[oldKey] = PanelData::MakeKey(panel.m_nID, tab);
    };
    for (CZynRibbonCustomCategory& category : data.m_categories.m_custom)
        for (CZynRibbonCustomPanel& panel : category.m_panels) {
            // Also taken beforehand, as following the panel may change the name of its original
            // tab. The user's tab then takes that new name.
            const BOOL isNamedAlike = category.m_strName == panel.m_strOriginalTab; // a copy of that tab
            follow(panel, category.m_nID, category.m_nID);
            if (isNamedAlike)
                category.m_strName = panel.m_strOriginalTab;
        }
    std::map<int, CZynRibbonCustomPanel> panels;
    for (auto& [key, panel] : data.m_panels.m_custom) {
        const int oldTab = PanelData::GetCategory(key);
        // Uses the old name of the tab, which is replaced only afterwards. If the tab is absent,
        // the name stays and the key holds a waiting number.
        const int newKey = follow(panel, oldTab, now.GetTabKey(oldTab, panel.m_strTab));
        if (const CZynRibbonCategory* tab = now.FindTab(oldTab, panel.m_strTab))
            panel.m_strTab = tab->GetName();
        // The keys change, so a new map is filled instead of the one being walked through. Should
        // two panels come to the same key, the later one stays.
        panels.insert_or_assign(newKey, std::move(panel));
    }
    data.m_panels.m_custom = std::move(panels);
    return keys;
}

// --- The order

// Data that was stored without the program's commands has places for all. The numbers tell the order of then.
void ForgetOldOrder(Data& data)
{
    if (!data.m_panels.m_programCommands.empty())
        return;
    std::vector<int> tabs;
    for (const auto& [id, name] : data.m_categories.m_programNames) {
        tabs.push_back(id);
        std::vector<int> groups; // by their own numbers, which come first in the keys
        for (const auto& [key, groupName] : data.m_panels.m_programNames)
            if (PanelData::GetCategory(key) == id)
                groups.push_back(key);
        // A tab with a group of the user's own keeps its places, since they also say where that
        // group stands. The same holds for the order of the tabs below.
        if (std::ranges::none_of(data.m_panels.m_custom,
                                 [id](const auto& own) { return PanelData::GetCategory(own.first) == id; }))
            data.m_panels.m_places.ForgetProgramOrder(groups);
    }
    if (data.m_categories.m_custom.empty())
        data.m_categories.m_places.ForgetProgramOrder(tabs);
}

}

// Gives the numbers as text, such as "12 40 ", in the order in which the panel adds them.
// Successors splits it into sets, where order doesn't matter; AbsentCommands compares the whole
// text, where it does.
CString ListCommands(const CZynRibbonPanel& panel)
{
    CZynCommandIdList commands; // also those of its rows
    const_cast<CZynRibbonPanel&>(panel).AddCommandsToList(commands);
    CString list;
    for (POSITION position = commands.GetHeadPosition(); position;)
        if (const UINT id = commands.GetNext(position); id > 0 && id < 0xFFFF) // the whole group has another one
            list.AppendFormat(u"%u ", id);
    return list;
}

void NoteProgramParts(Data& data, const CZynRibbonBar& bar)
{
    auto &tabs = data.m_categories.m_programNames, &groups = data.m_panels.m_programNames;
    // Names of waiting parts stay, for the bar can't supply them. All others are taken anew from
    // the bar.
    std::erase_if(tabs, [](const auto& item) { return !CZynRibbonUserChanges::IsWaiting(item.first); });
    std::erase_if(groups, [](const auto& item) { return !CZynRibbonUserChanges::IsWaiting(item.first); });
    data.m_panels.m_programCommands.clear();
    for (int i = 0; i < bar.GetCategoryCount(); ++i) {
        const CZynRibbonCategory* tab = bar.GetCategory(i);
        if (tab->m_bCustom || tab->m_nID <= 0 || tab == bar.GetPrintPreviewCategory())
            continue;
        tabs[tab->m_nID] = tab->GetName();
        for (int k = 0; k < tab->GetPanelCount(); ++k)
            if (const CZynRibbonPanel* group = tab->GetPanel(k); !group->IsMadeByUser())
                if (const int key = CZynRibbonUserChanges::GetPanelKey(group); key != NoKey) {
                    groups[key] = group->GetName();
                    data.m_panels.m_programCommands[key] = ListCommands(*group);
                }
    }
    NoteElements(data, bar);
}

void FollowProgramParts(Data& data, const CZynRibbonBar& bar)
{
    // Works with the old numbers, so it has to run before anything is renumbered.
    ForgetOldOrder(data);
    Successors now(data, bar);
    // The user's own groups go first. Their new keys depend on their originals, which the
    // renumbering below can't tell from a key alone.
    const std::map<int, int> own = FollowOwnPanels(data, now);
    FollowElements(data, bar);
    data.m_panels.Renumber([&](int key) {
        const auto found = own.find(key);
        return found == own.end() ? now.GetGroupKey(key) : found->second;
    });
    data.m_categories.Renumber([&now](int id) { return now.GetTabKey(id); });
    // Only now has every key been asked for. The names of present parts are dropped here, and
    // NoteProgramParts adds them again from the bar.
    data.m_categories.m_programNames = now.GetWaitingTabs();
    data.m_panels.m_programNames = now.GetWaitingGroups();
}
