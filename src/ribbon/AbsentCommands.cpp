/*
 * Keeps the places of toolbar commands and whole groups that the ribbon bar does not have now, and
 * puts them back among the toolbar's commands when these are stored. ReadGroups loads the stored
 * groups, FollowGroups gives those that are found their present numbers and leaves only the absent
 * ones in m_groups, and Note then records absent commands by place. Note relies on that order,
 * since GetGroup looks in m_groups. Write merges both records with what the toolbar shows.
 */
#include "ribbon/AbsentCommands.h"

#include <algorithm>

#include "core/ZynRegistry.h"
#include "core/ZynTagParser.h"
#include "ribbon/RibbonBarParts.h"
#include "ribbon/RibbonVersions.h"

static CString Describe(const CZynRibbonPanel& panel)
{
    const CZynRibbonCategory* category = panel.GetParentCategory();
    return category ? category->GetName() + u'\t' + panel.GetName() : CString();
}

AbsentCommands::Groups AbsentCommands::GetGroups(const CZynRibbonQuickAccessToolbar& toolbar)
{
    Groups groups;
    for (int i = 0; i < toolbar.GetCount(); ++i)
        if (const auto* button = DYNAMIC_DOWNCAST(CZynRibbonDefaultPanelButton, toolbar.GetButton(i));
            button && button->m_pPanel)
            groups.push_back({button->GetQATCommandID(), Describe(*button->m_pPanel), ListCommands(*button->m_pPanel)});
    return groups;
}

const AbsentCommands::Group* AbsentCommands::GetGroup(UINT id) const
{
    const auto found = std::ranges::find(m_groups, id, &Group::id);
    return found == m_groups.end() ? nullptr : &*found;
}

BOOL AbsentCommands::Write(CZynRegistry& registry, const CZynRibbonQuickAccessToolbar& toolbar,
                           std::vector<UINT>& commands) const
{
    Groups groups = GetGroups(toolbar);
    for (const auto& [place, command] : m_commands) {
        const Group* group = GetGroup(command);
        const BOOL isBack =
            std::ranges::any_of(groups, [group](const Group& other) { return group && other.name == group->name; });
        if (isBack || std::ranges::find(commands, command) != commands.end())
            continue; // its tab came later, and the user has put it back
        // Places rise, as Note counted along the list, so each insertion finds those before it
        // done: 20 with place 1 goes into {10, 30} as {10, 20, 30}. A place behind the end is cut
        // to the end.
        commands.insert(commands.begin() + std::min(place, int(commands.size())), command);
        if (group)
            groups.push_back(*group);
    }
    CStringArray names, contents;
    for (const Group& group : groups) {
        // The number goes out signed, 0x80000000 as -2147483648, and the cast in ReadGroups makes
        // a UINT of it again.
        CString id;
        id.Format(u"%d\t", int(group.id));
        names.Add(id + group.name);
        contents.Add(group.commands);
    }
    return registry.Write(u"QuickAccessToolbarGroups", names) &&
           registry.Write(u"QuickAccessToolbarGroupCommands", contents);
}

void AbsentCommands::ReadGroups(CZynRegistry& registry)
{
    CStringArray names, contents;
    registry.Read(u"QuickAccessToolbarGroups", names);
    registry.Read(u"QuickAccessToolbarGroupCommands", contents);
    m_groups.clear();
    for (INT_PTR i = 0; i < names.GetSize(); ++i) {
        // Only the first tab character ends the number; the one between tab name and group name
        // stays in the name.
        const int end = names[i].Find(u'\t');
        if (int id = 0; end >= 0 && CZynTagParser::ParseInt(names[i].Left(end), id))
            m_groups.push_back({UINT(id), names[i].Mid(end + 1), i < contents.GetSize() ? contents[i] : CString()});
    }
}

// Several groups of a tab may have one name, or none.
UINT AbsentCommands::Find(const CZynRibbonBar& bar, const Group& group)
{
    UINT found = 0;
    int best = 0;
    for (int i = 0; i < bar.GetCategoryCount(); ++i)
        for (int k = 0; k < bar.GetCategory(i)->GetPanelCount(); ++k) {
            CZynRibbonPanel& panel = *bar.GetCategory(i)->GetPanel(k);
            // A name counts 2 and equal commands 1, so a name outweighs commands and both together
            // win with 3. With 0 nothing is found, and of equals the first stays.
            const int likeness = 2 * (Describe(panel) == group.name) +
                                 (!group.commands.IsEmpty() && ListCommands(panel) == group.commands);
            if (likeness > best) {
                best = likeness;
                found = panel.GetDefaultButton().GetID();
            }
        }
    return found;
}

void AbsentCommands::FollowGroups(const CZynRibbonBar& bar, std::vector<UINT>& commands)
{
    const std::vector<UINT> before = commands;
    UINT absent = 0x80000000; // no group that is there has such a number
    std::erase_if(m_groups, [&](Group& group) {
        UINT now = Find(bar, group);
        if (!now && group.commands.IsEmpty()) // only its number may tell, as in older settings
            now = group.id;
        const UINT old = std::exchange(group.id, now ? now : absent++);
        // Compared with the copy, for a new number may equal the old one of a later group: if 5
        // becomes 6 and 6 becomes 5, both end right.
        for (size_t k = 0; k < commands.size(); ++k)
            if (before[k] == old)
                commands[k] = group.id;
        return now != 0;
    });
}

void AbsentCommands::Note(const CZynRibbonBar& bar, const CList<UINT, UINT>& commands)
{
    m_commands.clear();
    int place = 0;
    for (POSITION position = commands.GetHeadPosition(); position; ++place)
        if (const UINT command = commands.GetNext(position);
            GetGroup(command) || (command && command < 0xFFFF && !bar.FindOriginal(command)))
            m_commands.emplace_back(place, command);
}

void AbsentCommands::Forget()
{
    m_commands.clear();
    m_groups.clear();
}
