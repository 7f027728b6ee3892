#pragma once
// Commands and whole groups that stand on a quick access toolbar and are absent: an add-in isn't there, or this version
// of the program lacks them. They keep their places until they are there again.

#include <utility>
#include <vector>

#include "platform/platform.h"

class CZynRegistry;
class CZynRibbonBar;
class CZynRibbonQuickAccessToolbar;

class AbsentCommands
{
public:
    void ReadGroups(CZynRegistry& registry);
    void FollowGroups(const CZynRibbonBar& bar, std::vector<UINT>& commands); // to the numbers that they have now
    void Note(const CZynRibbonBar& bar, const CList<UINT, UINT>& commands);   // all that the toolbar is to have
    void Forget();                                                            // when the user resets the toolbar

    // Puts them among the toolbar's commands.
    BOOL Write(CZynRegistry& registry, const CZynRibbonQuickAccessToolbar& toolbar, std::vector<UINT>& commands) const;

private:
    // Whole groups go by numbers in the order in which they were made, which another version of the program changes. So
    // their names are kept, too, and for another language what they hold.
    struct Group {
        UINT id = 0;
        CString name; // with that of its tab
        CString commands;
    };
    using Groups = std::vector<Group>;

    static Groups GetGroups(const CZynRibbonQuickAccessToolbar& toolbar);
    static UINT Find(const CZynRibbonBar& bar, const Group& group); // 0: it is absent
    const Group* GetGroup(UINT id) const;

    std::vector<std::pair<int, UINT>> m_commands; // by their place
    Groups m_groups;                              // those among them
};
