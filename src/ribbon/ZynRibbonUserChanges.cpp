#include "ribbon/ZynRibbonUserChanges.h"

#include <algorithm>
#include <set>

#include "core/ZynTagParser.h"
#include "core/ZynValueScope.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"

namespace
{

using Changes = CZynRibbonUserChanges;
using Places = std::map<int, int>;

constexpr int NoPlace = -1, NoKey = -1;

int GetPlace(const Places& places, int key)
{
    const auto found = places.find(key);
    return found == places.end() ? NoPlace : found->second;
}

// Those from the given place on move, except hidden ones.
void ShiftPlaces(Places& places, const std::vector<int>& keys, int from, int step)
{
    for (int key : keys)
        if (auto found = places.find(key);
            found != places.end() && found->second >= from && found->second != Changes::HiddenPlace)
            found->second += step;
}

void MovePlace(Places& places, const std::vector<int>& keys, int key, int place)
{
    const int old = GetPlace(places, key);
    if (old == NoPlace || old == Changes::HiddenPlace || place < 0 || place == Changes::HiddenPlace || place == old)
        return;
    for (int other : keys)
        if (auto found = places.find(other); found != places.end()) {
            if (old < found->second && found->second <= place)
                --found->second;
            else if (place <= found->second && found->second < old)
                ++found->second;
        }
    places[key] = place;
}

// New ones stand behind the neighbour that they have in the program's own order. The others keep their place.
void PlaceNewOnes(Places& places, const std::vector<int>& keys)
{
    int next = 0;
    for (int key : keys) {
        if (GetPlace(places, key) == NoPlace) {
            ShiftPlaces(places, keys, next, 1);
            places[key] = next;
        }
        if (const int place = GetPlace(places, key); place != Changes::HiddenPlace)
            next = place + 1;
    }
}

// Places that only repeat the program's own order are forgotten, or they would hold against that of its next version.
void ForgetProgramOrder(Places& places, const std::vector<int>& keys)
{
    int last = NoPlace;
    for (int key : keys) {
        const int place = GetPlace(places, key);
        if (place == NoPlace || place == Changes::HiddenPlace)
            continue;
        if (place <= last)
            return;
        last = place;
    }
    std::erase_if(places, [&](const auto& item) {
        return item.second != Changes::HiddenPlace && std::ranges::find(keys, item.first) != keys.end();
    });
}

// Changes that were stored without the program's commands have places for all. The numbers tell the order of then.
void ForgetOldOrder(CZynRibbonCustomizationInfo& data)
{
    if (!data.m_panels.m_programCommands.empty())
        return;
    std::vector<int> tabs;
    for (const auto& [id, name] : data.m_categories.m_programNames) {
        tabs.push_back(id);
        std::vector<int> groups; // by their own numbers, which come first in the keys
        for (const auto& [key, groupName] : data.m_panels.m_programNames)
            if ((key & 0xFFFF) == id)
                groups.push_back(key);
        if (std::ranges::none_of(data.m_panels.m_custom, [id](const auto& own) { return (own.first & 0xFFFF) == id; }))
            ForgetProgramOrder(data.m_panels.m_places, groups);
    }
    if (data.m_categories.m_custom.empty())
        ForgetProgramOrder(data.m_categories.m_places, tabs);
}

void MakeRoom(Places& places, std::vector<int> keys, int newKey, int place)
{
    std::erase(keys, newKey);
    PlaceNewOnes(places, keys);
    ShiftPlaces(places, keys, place, 1);
}

BOOL IsInternal(const CZynRibbonCategory* category)
{
    const CZynRibbonBar* bar = category->GetRibbonBar();
    return bar && bar->GetPrintPreviewCategory() == category;
}

std::vector<int> GetKeys(const Changes::Categories& categories)
{
    std::vector<int> keys;
    for (INT_PTR i = 0; i < categories.GetSize(); ++i)
        if (categories[i]->m_nID > 0 && !IsInternal(categories[i]))
            keys.push_back(categories[i]->m_nID);
    return keys;
}

std::vector<int> GetSiblingKeys(const CZynRibbonCategory* category)
{
    Changes::Categories all;
    for (int i = 0; category->GetRibbonBar() && i < category->GetRibbonBar()->GetCategoryCount(); ++i)
        all.Add(category->GetRibbonBar()->GetCategory(i));
    return GetKeys(all);
}

std::vector<int> GetPanelKeys(const CZynRibbonCategory* category)
{
    std::vector<int> keys;
    for (int i = 0; category && i < category->GetPanelCount(); ++i)
        if (const int key = Changes::GetPanelKey(category->GetPanel(i), category); key != NoKey)
            keys.push_back(key);
    return keys;
}

BOOL Holds(const std::vector<int>& keys, int key)
{
    return std::ranges::find(keys, key) != keys.end();
}

int MakePanelKey(int panel, int category)
{
    return (panel & 0xFFFF) << 16 | (category & 0xFFFF);
}

const CString* FindName(const std::map<int, CString>& names, int key)
{
    const auto found = names.find(key);
    return found == names.end() ? nullptr : &found->second;
}

using Names = std::map<int, CString>;

// The one that bears the name now, else the one that has the number. Where several bear it, as tabs of different
// contexts may, their order tells which is which.
template <class Part>
const Part* FindPart(const std::map<int, const Part*>& parts, int id, const CString& name, const Names& before)
{
    std::vector<const Part*> named;
    for (const auto& [key, part] : parts)
        if (part->GetName() == name)
            named.push_back(part);
    const auto place = std::ranges::count_if(
        before, [&](const auto& item) { return item.first > 0 && item.first < id && item.second == name; });
    if (before.contains(id) && size_t(place) < named.size())
        return named[size_t(place)];
    const auto numbered = parts.find(id);
    if (numbered != parts.end() && (named.empty() || numbered->second->GetName() == name))
        return numbered->second;
    return named.empty() ? nullptr : named.front();
}

const CZynRibbonCategory* FindProgramTab(const CZynRibbonBar& bar, int id, const CString& name, const Names& before)
{
    std::map<int, const CZynRibbonCategory*> tabs;
    for (int i = 0; i < bar.GetCategoryCount(); ++i)
        if (const CZynRibbonCategory* tab = bar.GetCategory(i); !tab->m_bCustom)
            tabs[tab->m_nID] = tab;
    return FindPart(tabs, id, name, before);
}

const CZynRibbonPanel* FindProgramGroup(const CZynRibbonCategory& tab, int key, const CString& name,
                                        const Names& before)
{
    std::map<int, const CZynRibbonPanel*> groups;
    for (int i = 0; i < tab.GetPanelCount(); ++i)
        if (const CZynRibbonPanel* group = tab.GetPanel(i); !group->IsMadeByUser())
            groups[group->m_nExtraIndex] = group;
    Names beside;
    for (const auto& [other, otherName] : before)
        if (((other ^ key) & 0xFFFF) == 0)
            beside[other >> 16] = otherName;
    return FindPart(groups, key >> 16, name, beside);
}

template <class Call>
void ForEachOwnElement(CZynRibbonCustomizationInfo& data, Call call)
{
    const auto visit = [&call](CZynRibbonCustomPanel& panel) { std::ranges::for_each(panel.m_elements, call); };
    for (CZynRibbonCustomCategory& category : data.m_categories.m_custom)
        std::ranges::for_each(category.m_panels, visit);
    for (auto& [key, panel] : data.m_panels.m_custom)
        visit(panel);
}

CString GetProgramName(const CZynRibbonBar& bar, const CZynRibbonCustomElement& element)
{
    const CZynBaseRibbonElement* original = element.m_nCommand ? bar.FindOriginal(element.m_nCommand) : nullptr;
    return original ? CZynRibbonCustomElement(original).m_strName : element.m_strProgramName;
}

// The commands of tabs and groups, by which they are known when they get other names
struct ProgramCommands {
    explicit ProgramCommands(const std::map<int, CString>& lists)
    {
        for (const auto& [key, list] : lists) {
            int position = 0;
            for (CString id = list.Tokenize(u" ", position); position >= 0; id = list.Tokenize(u" ", position)) {
                groups[key].insert(_wtoi(id));
                tabs[key & 0xFFFF].insert(_wtoi(id));
            }
        }
    }
    std::map<int, std::set<int>> tabs, groups;
};

CString ListCommands(const CZynRibbonPanel& panel)
{
    CZynRibbonElementArray elements;
    const_cast<CZynRibbonPanel&>(panel).GetElements(elements, TRUE);
    CString list;
    for (INT_PTR i = 0; i < elements.GetSize(); ++i)
        if (const UINT id = elements[i]->GetID(); id > 0 && id < 0xFFFF) // the whole group has another one
            list.AppendFormat(u"%u ", id);
    return list;
}

// Of those whose names are gone and those whose names are new, the ones that share most commands are the same. New
// ones that nobody had before are noted as such, so that no other takes their number for its own.
std::map<int, int> PairRenamed(std::map<int, std::set<int>> before, std::map<int, std::set<int>> now, Names& oldNames,
                               const Names& newNames)
{
    const auto dropKnown = [](auto& parts, const Names& own, const Names& others) {
        std::erase_if(parts, [&](const auto& part) {
            const CString* name = FindName(own, part.first);
            return !name || std::ranges::any_of(others, [name](const auto& other) { return other.second == *name; });
        });
    };
    dropKnown(before, oldNames, newNames);
    dropKnown(now, newNames, oldNames);
    std::vector<std::tuple<ptrdiff_t, int, int>> shared;
    for (const auto& [old, commands] : before)
        for (const auto& [key, others] : now)
            if (const auto count = std::ranges::count_if(commands, [&](int id) { return others.contains(id); }))
                shared.emplace_back(-count, old, key);
    std::ranges::sort(shared);
    std::map<int, int> pairs;
    std::set<int> taken;
    for (const auto& [count, old, key] : shared)
        if (!pairs.contains(old) && taken.insert(key).second)
            pairs[old] = key;
    for (const auto& [key, commands] : now)
        if (!taken.contains(key))
            oldNames[-2 - key] = newNames.at(key);
    return pairs;
}

// What has no number any more is forgotten.
template <class Data, class Follow>
void Renumber(Data& data, Follow follow)
{
    std::ranges::transform(data.m_hidden, data.m_hidden.begin(), follow);
    std::erase(data.m_hidden, NoKey);
    const auto renumber = [&follow](auto& map) {
        std::remove_reference_t<decltype(map)> now;
        for (auto& [key, value] : map)
            if (const int newKey = follow(key); newKey != NoKey)
                now.insert_or_assign(newKey, std::move(value));
        map = std::move(now);
    };
    renumber(data.m_places);
    renumber(data.m_names);
}

// What the user made has numbers of its own, which no later version of the program gives to its tabs and groups. Texts
// from elsewhere may have used the program's.
void RenumberOwn(CZynRibbonCustomizationInfo& data)
{
    std::set<int> used;
    const auto note = [&used](const CZynRibbonCustomPanel& panel) { used.insert(panel.m_nID); };
    for (const CZynRibbonCustomCategory& category : data.m_categories.m_custom) {
        used.insert(category.m_nID);
        std::ranges::for_each(category.m_panels, note);
    }
    for (const auto& [key, panel] : data.m_panels.m_custom)
        note(panel);
    int next = Changes::FirstCustomID;
    const auto isOwn = [](int id) { return id >= Changes::FirstCustomID && id <= Changes::LastCustomID; };
    const auto allocate = [&] {
        while (used.contains(next))
            ++next;
        used.insert(next);
        return next;
    };
    const auto moveKey = [&data](int from, int to) {
        if (from == to)
            return;
        CZynRibbonPanelDataInfo& panels = data.m_panels;
        std::ranges::replace(panels.m_hidden, from, to);
        if (auto place = panels.m_places.extract(from)) {
            place.key() = to;
            panels.m_places.insert(std::move(place));
        }
        if (auto name = panels.m_names.extract(from)) {
            name.key() = to;
            panels.m_names.insert(std::move(name));
        }
    };

    for (CZynRibbonCustomCategory& category : data.m_categories.m_custom) {
        const int oldID = category.m_nID;
        if (!isOwn(oldID)) {
            category.m_nID = allocate();
            std::ranges::replace(data.m_categories.m_hidden, oldID, category.m_nID);
            if (auto place = data.m_categories.m_places.extract(oldID)) {
                place.key() = category.m_nID;
                data.m_categories.m_places.insert(std::move(place));
            }
        }
        for (CZynRibbonCustomPanel& panel : category.m_panels) {
            const int oldKey = MakePanelKey(panel.m_nID, oldID);
            if (!panel.IsCopy() && !isOwn(panel.m_nID))
                panel.m_nID = allocate();
            moveKey(oldKey, MakePanelKey(panel.m_nID, category.m_nID));
        }
    }
    std::map<int, CZynRibbonCustomPanel> panels;
    for (auto& [key, panel] : data.m_panels.m_custom) {
        if (!panel.IsCopy() && !isOwn(panel.m_nID))
            panel.m_nID = allocate();
        const int newKey = MakePanelKey(panel.m_nID, key);
        moveKey(key, newKey);
        panels.insert_or_assign(newKey, std::move(panel));
    }
    data.m_panels.m_custom = std::move(panels);
}

}

// --- As a whole

BOOL CZynRibbonUserChanges::Load(const CString& text, CZynRibbonBar* bar)
{
    CZynRibbonCustomizationInfo data;
    if (!data.Read(text) || (bar && !bar->CanLoadCustomization(data)))
        return FALSE;
    RenumberOwn(data);
    m_data = std::move(data);
    m_bStamped = TRUE;
    return TRUE;
}

BOOL CZynRibbonUserChanges::Save(CString& text, BOOL formatted) const
{
    const CZynValueScope<BOOL> layout(CZynTagParser::m_bFormatTags, formatted);
    text.Empty();
    m_data.Write(text);
    return !text.IsEmpty();
}

void CZynRibbonUserChanges::CopyFrom(const CZynRibbonUserChanges& other)
{
    const UINT stamp = m_data.m_nVersionStamp;
    m_data = other.m_data;
    m_data.m_nVersionStamp = stamp;
}

void CZynRibbonUserChanges::RemoveAll()
{
    const auto forget = [](auto& data) {
        data.m_hidden.clear();
        data.m_places.clear();
        data.m_names.clear();
    };
    forget(m_data.m_categories);
    forget(m_data.m_panels);
}

void CZynRibbonUserChanges::ClearAll(CZynRibbonBar* bar)
{
    RemoveAll();
    for (const auto& [key, record] : m_data.m_panels.m_custom)
        if (CZynRibbonPanel* panel = bar ? bar->FindPanelByKey(key & 0xFFFF, key >> 16) : nullptr)
            panel->m_bRemoved = TRUE;
    m_data.m_categories.m_custom.clear();
    m_data.m_panels.m_custom.clear();
}

void CZynRibbonUserChanges::StampVersion(CZynRibbonBar* bar)
{
    if (!std::exchange(m_bStamped, TRUE))
        m_data.m_nVersionStamp = UINT(bar->GetVersionStamp());
    NoteProgramNames(bar);

    Categories all;
    for (int i = 0; i < bar->GetCategoryCount(); ++i) {
        CZynRibbonCategory* category = bar->GetCategory(i);
        all.Add(category);
        BOOL hasOwn = category->m_bCustom;
        for (int k = 0; k < category->GetPanelCount(); ++k)
            hasOwn = hasOwn || category->GetPanel(k)->IsMadeByUser();
        if (!hasOwn)
            ForgetProgramOrder(m_data.m_panels.m_places, GetPanelKeys(category));
    }
    if (m_data.m_categories.m_custom.empty())
        ForgetProgramOrder(m_data.m_categories.m_places, GetKeys(all));
}

void CZynRibbonUserChanges::NoteProgramNames(const CZynRibbonBar* bar)
{
    auto &tabs = m_data.m_categories.m_programNames, &groups = m_data.m_panels.m_programNames;
    tabs.clear();
    groups.clear();
    m_data.m_panels.m_programCommands.clear();
    for (int i = 0; i < bar->GetCategoryCount(); ++i) {
        const CZynRibbonCategory* category = bar->GetCategory(i);
        if (category->m_bCustom || category->m_nID <= 0 || IsInternal(category))
            continue;
        tabs[category->m_nID] = category->GetName();
        for (int k = 0; k < category->GetPanelCount(); ++k)
            if (const CZynRibbonPanel* panel = category->GetPanel(k); !panel->IsMadeByUser())
                if (const int key = GetPanelKey(panel); key != NoKey) {
                    groups[key] = panel->GetName();
                    m_data.m_panels.m_programCommands[key] = ListCommands(*panel);
                }
    }
    ForEachOwnElement(m_data, [bar](auto& element) { element.m_strProgramName = GetProgramName(*bar, element); });
}

// What the program has renamed, or moved to another tab, gets its new names here, whatever its number is now.
void CZynRibbonUserChanges::FollowCommands(const CZynRibbonBar* bar)
{
    const ProgramCommands before(m_data.m_panels.m_programCommands);
    if (before.groups.empty())
        return;
    CZynRibbonUserChanges now;
    now.NoteProgramNames(bar);
    const ProgramCommands after(now.m_data.m_panels.m_programCommands);
    const auto forEachPanel = [this](auto visit) {
        for (CZynRibbonCustomCategory& category : m_data.m_categories.m_custom)
            for (CZynRibbonCustomPanel& panel : category.m_panels)
                visit(panel, category.m_strName);
        for (auto& [key, panel] : m_data.m_panels.m_custom)
            visit(panel, panel.m_strTab);
    };

    Names &tabs = m_data.m_categories.m_programNames, &newTabs = now.m_data.m_categories.m_programNames;
    for (const auto& [old, key] : PairRenamed(before.tabs, after.tabs, tabs, newTabs)) {
        const CString name = std::exchange(tabs[old], newTabs[key]);
        forEachPanel([&](CZynRibbonCustomPanel& panel, CString& home) {
            if (home == name && (&home == &panel.m_strTab || panel.m_strOriginalTab == name)) // or a copy of that tab
                home = newTabs[key];
            if (panel.m_strOriginalTab == name)
                panel.m_strOriginalTab = newTabs[key];
        });
    }

    Names &groups = m_data.m_panels.m_programNames, &newGroups = now.m_data.m_panels.m_programNames;
    const auto withTabs = [](Names names, const Names& homes) {
        for (auto& [key, name] : names)
            if (const CString* home = FindName(homes, key & 0xFFFF))
                name = *home + u"\n" + name;
        return names;
    };
    Names full = withTabs(groups, tabs);
    for (const auto& [old, key] : PairRenamed(before.groups, after.groups, full, withTabs(newGroups, newTabs))) {
        const CString home = tabs[old & 0xFFFF], newHome = newTabs[key & 0xFFFF], name = groups[old];
        forEachPanel([&](CZynRibbonCustomPanel& panel, CString&) {
            if (panel.m_strOriginalTab != home || panel.m_strOriginalPanel != name)
                return;
            if (panel.m_strName == name)
                panel.m_strName = newGroups[key];
            panel.m_strOriginalTab = newHome;
            panel.m_strOriginalPanel = newGroups[key];
        });
        if (home == newHome)
            groups[old] = newGroups[key];
    }
    for (const auto& [key, name] : full)
        if (key < 0) // a new one
            groups[key] = newGroups[-2 - key];
}

void CZynRibbonUserChanges::FollowNames(const CZynRibbonBar* bar)
{
    ForgetOldOrder(m_data);
    FollowCommands(bar);
    // One that bears a name that none had before was renamed by the program.
    const auto &tabNames = m_data.m_categories.m_programNames, &groupNames = m_data.m_panels.m_programNames;
    const auto isSame = [](const auto* now, const CString& name, const std::map<int, CString>& names) {
        return now && (now->GetName() == name ||
                       std::ranges::none_of(names, [now](const auto& item) { return item.second == now->GetName(); }));
    };
    const auto isGone = [&isSame](const auto* now, const CString& name, const std::map<int, CString>& names) {
        return !name.IsEmpty() && !isSame(now, name, names);
    };
    const auto followName = [&isSame](const auto* now, CString& name, const std::map<int, CString>& names) {
        if (isSame(now, name, names))
            name = now->GetName(); // the next version is looked through for this one
    };
    std::map<int, int> moved; // keys of groups that the user made, before and after
    int nextGone = LastCustomID;
    const auto follow = [&](CZynRibbonCustomPanel& panel, int oldTab, int tab) {
        const int oldKey = MakePanelKey(panel.m_nID, oldTab);
        if (panel.IsCopy()) {
            const CZynRibbonCategory* home =
                FindProgramTab(*bar, panel.m_nOriginalKey & 0xFFFF, panel.m_strOriginalTab, tabNames);
            const CZynRibbonPanel* original =
                home ? FindProgramGroup(*home, panel.m_nOriginalKey, panel.m_strOriginalPanel, groupNames) : nullptr;
            if (!original || isGone(home, panel.m_strOriginalTab, tabNames) ||
                isGone(original, panel.m_strOriginalPanel, groupNames)) {
                panel.m_nID = nextGone--; // it waits for a version that has the group again
                panel.m_nOriginalKey = MakePanelKey(panel.m_nID, 0xFFFF);
            } else {
                if (panel.m_strName == panel.m_strOriginalPanel)
                    panel.m_strName = original->GetName();
                panel.m_nOriginalKey = GetPanelKey(original);
                panel.m_nID = original->m_nExtraIndex; // copies have the same
                followName(home, panel.m_strOriginalTab, tabNames);
                followName(original, panel.m_strOriginalPanel, groupNames);
            }
        }
        return moved[oldKey] = MakePanelKey(panel.m_nID, tab);
    };
    for (CZynRibbonCustomCategory& category : m_data.m_categories.m_custom) {
        for (CZynRibbonCustomPanel& panel : category.m_panels) {
            const BOOL isNamedAlike = category.m_strName == panel.m_strOriginalTab; // a copy of that tab
            follow(panel, category.m_nID, category.m_nID);
            if (isNamedAlike)
                category.m_strName = panel.m_strOriginalTab;
        }
    }
    std::map<int, CZynRibbonCustomPanel> panels;
    for (auto& [key, panel] : m_data.m_panels.m_custom) {
        const CZynRibbonCategory* tab = FindProgramTab(*bar, key & 0xFFFF, panel.m_strTab, tabNames);
        const int newKey = follow(panel, key, tab ? tab->m_nID : key);
        followName(tab, panel.m_strTab, tabNames);
        panels.insert_or_assign(newKey, std::move(panel));
    }
    m_data.m_panels.m_custom = std::move(panels);
    ForEachOwnElement(m_data, [bar](auto& element) {
        if (element.m_strName == element.m_strProgramName)
            element.m_strName = GetProgramName(*bar, element);
    });

    // What is hidden, named or placed
    const auto findTab = [&](int id) -> const CZynRibbonCategory* {
        const CString* name = FindName(tabNames, id);
        const CZynRibbonCategory* tab = name ? FindProgramTab(*bar, id, *name, tabNames) : nullptr;
        return tab && isSame(tab, *name, tabNames) ? tab : nullptr;
    };
    const auto isUnknown = [](int id, const Names& names) { return id < FirstCustomID && !names.empty(); };
    const auto followTab = [&](int id) {
        const CZynRibbonCategory* tab = findTab(id);
        return tab ? tab->m_nID : isUnknown(id, tabNames) ? NoKey : id;
    };
    const auto followGroup = [&](int key) {
        if (const auto found = moved.find(key); found != moved.end())
            return found->second;
        const CString* name = FindName(groupNames, key);
        if (!name)
            return isUnknown(key >> 16, groupNames) ? NoKey : key;
        const CZynRibbonCategory* tab = findTab(key & 0xFFFF);
        const CZynRibbonPanel* group = tab ? FindProgramGroup(*tab, key, *name, groupNames) : nullptr;
        return isSame(group, *name, groupNames) ? GetPanelKey(group) : NoKey;
    };
    Renumber(m_data.m_panels, followGroup);
    Renumber(m_data.m_categories, followTab);
}

void CZynRibbonUserChanges::Apply(CZynRibbonBar* bar)
{
    bar->ApplyCustomization(*this);
    m_data.m_nVersionStamp = UINT(bar->GetVersionStamp());
    m_bStamped = TRUE;
    NoteProgramNames(bar);
}

// --- For the ribbon

int CZynRibbonUserChanges::GetPanelKey(const CZynRibbonPanel* panel, const CZynRibbonCategory* category)
{
    if (!category)
        category = panel->GetParentCategory();
    if (panel->m_nExtraIndex <= 0 || !category || category->m_nID < 0)
        return NoKey;
    return MakePanelKey(panel->m_nExtraIndex, category->m_nID);
}

BOOL CZynRibbonUserChanges::IsCategoryHidden(const CZynRibbonCategory* category) const
{
    return category->m_nID > 0 && Holds(m_data.m_categories.m_hidden, category->m_nID);
}

BOOL CZynRibbonUserChanges::IsPanelHidden(const CZynRibbonPanel* panel, const CZynRibbonCategory* category) const
{
    if (m_data.m_panels.m_hidden.empty())
        return FALSE;
    const int key = GetPanelKey(panel, category);
    return key != NoKey && Holds(m_data.m_panels.m_hidden, key);
}

BOOL CZynRibbonUserChanges::GetCategoryName(const CZynRibbonCategory* category, CString& name) const
{
    if (category->m_nID <= 0)
        return FALSE;
    const CZynRibbonCustomCategory* record = FindCustomCategory(category->m_nID);
    const CString* own = record ? &record->m_strName : FindName(m_data.m_categories.m_names, category->m_nID);
    if (own)
        name = *own;
    return own != nullptr;
}

BOOL CZynRibbonUserChanges::GetPanelName(const CZynRibbonPanel* panel, CString& name) const
{
    const CZynRibbonCustomPanel* record = FindCustomPanel(panel);
    const CString* own = record ? &record->m_strName : nullptr;
    if (const int key = GetPanelKey(panel); !own && key != NoKey)
        own = FindName(m_data.m_panels.m_names, key);
    if (own)
        name = *own;
    return own != nullptr;
}

UINT CZynRibbonUserChanges::GetCategoryContext(const CZynRibbonCategory* category) const
{
    const CZynRibbonCustomCategory* record = FindCustomCategory(category->m_nID);
    return record ? record->m_nContextID : category->m_nContextID;
}

// Ordinary tabs first, then those of each context.
void CZynRibbonUserChanges::GetSortedCategories(const Categories& all, Categories& list)
{
    PlaceNewOnes(m_data.m_categories.m_places, GetKeys(all));
    std::vector<CZynRibbonCategory*> sorted;
    for (INT_PTR i = 0; i < all.GetSize(); ++i)
        if (!IsInternal(all[i]))
            sorted.push_back(all[i]);
    std::ranges::stable_sort(sorted, {}, [this](const CZynRibbonCategory* category) {
        return std::pair(category->m_nContextID, GetCategoryOrder(category));
    });
    list.RemoveAll();
    for (CZynRibbonCategory* category : sorted)
        list.Add(category);
}

void CZynRibbonUserChanges::GetSortedPanels(const Panels& all, Panels& list)
{
    std::vector<int> keys;
    std::vector<CZynRibbonPanel*> sorted;
    for (INT_PTR i = 0; i < all.GetSize(); ++i) {
        sorted.push_back(all[i]);
        const int key = GetPanelKey(all[i]);
        if (key == NoKey)
            continue;
        keys.push_back(key);
        if (IsPanelHidden(all[i]))
            m_data.m_panels.m_places[key] = HiddenPlace;
    }
    PlaceNewOnes(m_data.m_panels.m_places, keys);
    std::ranges::stable_sort(sorted, {}, [this](const CZynRibbonPanel* panel) { return GetPanelOrder(panel); });
    list.RemoveAll();
    for (CZynRibbonPanel* panel : sorted)
        list.Add(panel);
}

int CZynRibbonUserChanges::GetCategoryOrder(const CZynRibbonCategory* category) const
{
    return category->m_nID > 0 ? GetPlace(m_data.m_categories.m_places, category->m_nID) : NoPlace;
}

int CZynRibbonUserChanges::GetPanelOrder(const CZynRibbonPanel* panel) const
{
    const int key = GetPanelKey(panel);
    return key != NoKey ? GetPlace(m_data.m_panels.m_places, key) : NoPlace;
}

// --- Records

CZynRibbonCustomCategory* CZynRibbonUserChanges::FindCustomCategory(int id) const
{
    auto& records = const_cast<std::vector<CZynRibbonCustomCategory>&>(m_data.m_categories.m_custom);
    const auto found = std::ranges::find(records, id, &CZynRibbonCustomCategory::m_nID);
    return found == records.end() ? nullptr : &*found;
}

CZynRibbonCustomPanel* CZynRibbonUserChanges::FindCustomPanel(int categoryID, int panelID) const
{
    if (CZynRibbonCustomCategory* category = FindCustomCategory(categoryID))
        if (CZynRibbonCustomPanel* panel = category->FindPanel(panelID))
            return panel;
    auto& records = const_cast<std::map<int, CZynRibbonCustomPanel>&>(m_data.m_panels.m_custom);
    const auto found = records.find(MakePanelKey(panelID, categoryID));
    return found == records.end() ? nullptr : &found->second;
}

CZynRibbonCustomPanel* CZynRibbonUserChanges::FindCustomPanel(const CZynRibbonPanel* panel) const
{
    const CZynRibbonCategory* category = panel->GetParentCategory();
    return panel->IsMadeByUser() && category ? FindCustomPanel(category->m_nID, panel->m_nExtraIndex) : nullptr;
}

CZynRibbonCustomPanel* CZynRibbonUserChanges::FindCustomPanelByKey(int panelID) const
{
    if (panelID < 1)
        return nullptr;
    for (auto& [key, panel] : const_cast<std::map<int, CZynRibbonCustomPanel>&>(m_data.m_panels.m_custom))
        if (panel.m_nID == panelID)
            return &panel;
    for (const CZynRibbonCustomCategory& category : m_data.m_categories.m_custom)
        if (CZynRibbonCustomPanel* panel = const_cast<CZynRibbonCustomCategory&>(category).FindPanel(panelID))
            return panel;
    return nullptr;
}

CZynRibbonCustomElement* CZynRibbonUserChanges::FindCustomElement(const CZynBaseRibbonElement* element) const
{
    const CZynRibbonPanel* panel = element->GetParentPanel();
    CZynRibbonCustomPanel* record = panel && panel->m_bCustom ? FindCustomPanel(panel) : nullptr;
    return record ? record->FindElement(element->GetID()) : nullptr;
}

int CZynRibbonUserChanges::GetElementImage(const CZynBaseRibbonElement* element) const
{
    const CZynRibbonCustomElement* record = FindCustomElement(element);
    return record ? record->m_nImage : -1;
}

BOOL CZynRibbonUserChanges::GetElementName(const CZynBaseRibbonElement* element, CString& name) const
{
    const CZynRibbonCustomElement* record = FindCustomElement(element);
    if (record)
        name = record->m_strName;
    return record != nullptr;
}

void CZynRibbonUserChanges::GetCustomElements(const CZynRibbonPanel* panel, CZynRibbonElementArray& list)
{
    const CZynRibbonCustomPanel* record = FindCustomPanel(panel);
    for (size_t i = 0; record && i < record->m_elements.size(); ++i)
        if (CZynBaseRibbonElement* element =
                const_cast<CZynRibbonPanel*>(panel)->FindByID(record->m_elements[i].m_nCommand))
            list.Add(element);
}

// --- Edits

void CZynRibbonUserChanges::ShowCategory(const CZynRibbonCategory* category, BOOL show)
{
    if (category->m_nID <= 0 || IsCategoryHidden(category) == !show)
        return;
    if (show)
        std::erase(m_data.m_categories.m_hidden, category->m_nID);
    else
        m_data.m_categories.m_hidden.push_back(category->m_nID);
}

void CZynRibbonUserChanges::ShowPanel(const CZynRibbonPanel* panel, BOOL show, const CZynRibbonCategory* category)
{
    const int key = GetPanelKey(panel, category);
    if (key == NoKey || IsPanelHidden(panel, category) == !show)
        return;
    CZynRibbonPanelDataInfo& panels = m_data.m_panels;
    if (show) {
        std::erase(panels.m_hidden, key);
        panels.m_places.erase(key); // it gets its own back with the next layout
        return;
    }
    if (const int place = GetPlace(panels.m_places, key); place != NoPlace)
        ShiftPlaces(panels.m_places, GetPanelKeys(category ? category : panel->GetParentCategory()), place + 1, -1);
    panels.m_hidden.push_back(key);
    panels.m_places[key] = HiddenPlace;
}

void CZynRibbonUserChanges::SetCategoryName(const CZynRibbonCategory* category, const CString& name)
{
    if (CZynRibbonCustomCategory* record = FindCustomCategory(category->m_nID))
        record->m_strName = name;
    else if (category->m_nID > 0)
        m_data.m_categories.m_names[category->m_nID] = name;
}

void CZynRibbonUserChanges::SetPanelName(const CZynRibbonPanel* panel, const CString& name)
{
    if (CZynRibbonCustomPanel* record = FindCustomPanel(panel))
        record->m_strName = name;
    else if (const int key = GetPanelKey(panel); key != NoKey)
        m_data.m_panels.m_names[key] = name;
}

void CZynRibbonUserChanges::SetCategoryOrder(const CZynRibbonCategory* category, int place)
{
    if (category->m_nID > 0)
        MovePlace(m_data.m_categories.m_places, GetSiblingKeys(category), category->m_nID, place);
}

void CZynRibbonUserChanges::SetPanelOrder(const CZynRibbonPanel* panel, int place)
{
    if (const int key = GetPanelKey(panel); key != NoKey)
        MovePlace(m_data.m_panels.m_places, GetPanelKeys(panel->GetParentCategory()), key, place);
}

void CZynRibbonUserChanges::AddCustomCategory(const CZynRibbonCategory* category, int place, UINT contextID)
{
    if (category->m_nID <= 0)
        return;
    m_data.m_categories.m_custom.emplace_back(category).m_nContextID = contextID;
    MakeRoom(m_data.m_categories.m_places, GetSiblingKeys(category), category->m_nID, place);
    m_data.m_categories.m_places[category->m_nID] = place;
}

void CZynRibbonUserChanges::RemoveCustomCategory(const CZynRibbonCategory* category)
{
    if (!FindCustomCategory(category->m_nID))
        return;
    if (const int place = GetCategoryOrder(category); place != NoPlace)
        ShiftPlaces(m_data.m_categories.m_places, GetSiblingKeys(category), place + 1, -1);
    m_data.m_categories.m_places.erase(category->m_nID);
    std::erase(m_data.m_categories.m_hidden, category->m_nID);
    for (int key : GetPanelKeys(category)) {
        m_data.m_panels.m_places.erase(key);
        m_data.m_panels.m_names.erase(key);
        std::erase(m_data.m_panels.m_hidden, key);
    }
    std::erase_if(m_data.m_categories.m_custom, [category](const auto& item) { return item.m_nID == category->m_nID; });
}

// Groups of a tab that the user made are kept with it, others under their key.
void CZynRibbonUserChanges::StorePanelRecord(const CZynRibbonPanel* panel, CZynRibbonCustomPanel record, int index)
{
    const CZynRibbonCategory* tab = panel->GetParentCategory();
    record.m_strTab = tab->m_bCustom ? CString() : tab->GetName();
    CZynRibbonCustomCategory* category = FindCustomCategory(tab->m_nID);
    if (!category) {
        m_data.m_panels.m_custom.insert_or_assign(GetPanelKey(panel), std::move(record));
        return;
    }
    auto& panels = category->m_panels;
    const size_t place = index < 0 ? panels.size() : std::min(size_t(index), panels.size());
    panels.insert(panels.begin() + ptrdiff_t(place), std::move(record));
}

void CZynRibbonUserChanges::TakePanelRecord(int key, CZynRibbonCustomPanel& record)
{
    const int panelID = key >> 16;
    if (CZynRibbonCustomCategory* category = FindCustomCategory(key & 0xFFFF))
        if (const CZynRibbonCustomPanel* found = category->FindPanel(panelID)) {
            record = *found;
            category->m_panels.erase(category->m_panels.begin() + (found - category->m_panels.data()));
            return;
        }
    if (auto found = m_data.m_panels.m_custom.extract(key))
        record = std::move(found.mapped());
}

void CZynRibbonUserChanges::AddCustomPanel(const CZynRibbonPanel* panel, int place)
{
    const int key = GetPanelKey(panel);
    if (key == NoKey)
        return;
    StorePanelRecord(panel, CZynRibbonCustomPanel(panel, place), place);
    std::erase(m_data.m_panels.m_hidden, key);
    MakeRoom(m_data.m_panels.m_places, GetPanelKeys(panel->GetParentCategory()), key, place);
    m_data.m_panels.m_places[key] = place;
}

void CZynRibbonUserChanges::RemoveCustomPanel(const CZynRibbonPanel* panel)
{
    const int key = GetPanelKey(panel);
    if (key == NoKey || !FindCustomPanel(panel))
        return;
    if (const int place = GetPanelOrder(panel); place != NoPlace && place != HiddenPlace)
        ShiftPlaces(m_data.m_panels.m_places, GetPanelKeys(panel->GetParentCategory()), place + 1, -1);
    m_data.m_panels.m_places.erase(key);
    std::erase(m_data.m_panels.m_hidden, key);
    CZynRibbonCustomPanel record;
    TakePanelRecord(key, record);
}

// The live panel moves, too; whoever cancels has the bar apply the changes that it knows.
BOOL CZynRibbonUserChanges::MovePanelToCategory(CZynRibbonPanel* panel, CZynRibbonCategory* target, BOOL first)
{
    CZynRibbonCategory* source = panel->GetParentCategory();
    if (!source || source == target || !FindCustomPanel(panel) ||
        target->FindPanelByID(panel->m_nExtraIndex)) // a copy keeps the number of its original
        return FALSE;
    const int oldKey = GetPanelKey(panel);
    Places& places = m_data.m_panels.m_places;
    CZynRibbonCustomPanel record;
    TakePanelRecord(oldKey, record);
    if (const int place = GetPanelOrder(panel); place != NoPlace && place != HiddenPlace)
        ShiftPlaces(places, GetPanelKeys(source), place + 1, -1);
    places.erase(oldKey);
    source->RemovePanel(source->GetPanelIndex(panel), FALSE);

    int place = 0;
    const std::vector<int> others = GetPanelKeys(target);
    for (int key : others)
        if (const int other = GetPlace(places, key); !first && other != HiddenPlace)
            place = std::max(place, other + 1);
    ShiftPlaces(places, others, place, 1);
    target->InsertCustomPanel(panel, first ? 0 : -1);
    places[GetPanelKey(panel)] = place;
    StorePanelRecord(panel, std::move(record), first ? 0 : -1);
    return TRUE;
}

CZynRibbonCustomElement* CZynRibbonUserChanges::AddCustomElement(const CZynRibbonPanel* panel,
                                                                 const CZynBaseRibbonElement* element)
{
    CZynRibbonCustomPanel* record = panel->m_bCustom ? FindCustomPanel(panel) : nullptr;
    if (!record)
        return nullptr;
    if (CZynRibbonCustomElement* known = record->FindElement(element->GetID()))
        return known;
    return &record->m_elements.emplace_back(element);
}

void CZynRibbonUserChanges::RemoveCustomElement(const CZynBaseRibbonElement* element)
{
    const CZynRibbonPanel* panel = element->GetParentPanel();
    if (CZynRibbonCustomPanel* record = panel ? FindCustomPanel(panel) : nullptr)
        record->RemoveElement(element->GetID());
}

void CZynRibbonUserChanges::SetElementName(const CZynBaseRibbonElement* element, const CString& name)
{
    if (CZynRibbonCustomElement* record = FindCustomElement(element))
        record->m_strName = name;
}

void CZynRibbonUserChanges::SetElementImage(const CZynBaseRibbonElement* element, int image)
{
    if (CZynRibbonCustomElement* record = FindCustomElement(element))
        record->m_nImage = image;
}

BOOL CZynRibbonUserChanges::MoveElement(const CZynBaseRibbonElement* element, int step)
{
    if (step == 0)
        return TRUE;
    const CZynRibbonCustomElement* record = FindCustomElement(element);
    if (!record)
        return FALSE;
    std::vector<CZynRibbonCustomElement>& elements = FindCustomPanel(element->GetParentPanel())->m_elements;
    const int from = int(record - elements.data());
    const int to = int(std::clamp<LONGLONG>(LONGLONG(from) + step, 0, LONGLONG(elements.size()) - 1));
    const auto at = [&elements](int index) { return elements.begin() + index; };
    if (from < to)
        std::rotate(at(from), at(from + 1), at(to + 1));
    else
        std::rotate(at(to), at(from), at(from + 1));
    return TRUE;
}

BOOL CZynRibbonUserChanges::MoveElementToPanel(CZynBaseRibbonElement* element, CZynRibbonPanel* target, BOOL first)
{
    const CZynRibbonCustomElement* found = FindCustomElement(element);
    CZynRibbonCustomPanel* to = target->m_bCustom ? FindCustomPanel(target) : nullptr;
    CZynRibbonPanel* source = element->GetParentPanel();
    if (!found || !to || source == target || to->FindElement(element->GetID()))
        return FALSE;
    const CZynRibbonCustomElement record = *found;
    FindCustomPanel(source)->RemoveElement(record.m_nCommand);
    to->m_elements.insert(first ? to->m_elements.begin() : to->m_elements.end(), record);
    if (const int index = source->GetIndex(element); index >= 0)
        source->RemoveAt(index, FALSE);
    return target->Insert(element, first ? 0 : -1);
}
