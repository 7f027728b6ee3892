#pragma once
// Toolbars that users have arranged, in the program's next version or in another language: what it has changed since
// then shows, what they have made stays.

#include <vector>

#include "bars/toolbars/ButtonList.h"

class CZynRegistry;
class CZynToolBar;

// A bar as the program has made it, taken before the user's buttons come into it.
class NextVersion
{
public:
    explicit NextVersion(CZynToolBar& bar);

    // Into the user's buttons, which the bar has by now. Without the arrangement none comes, goes or moves.
    void Merge(CZynRegistry& registry, bool withArrangement);

private:
    CZynToolBar& m_bar;
    ButtonList m_program;
    const bool m_isFirst; // it is the start of the program
};

// For buttons that the program's code inserts, which no resource has.
void SaveProgramButtons(const CZynToolBar& bar, CZynRegistry& registry);

// A program may insert a button only at times: what the user made of it, is stored with the others until then.
std::vector<CZynToolbarButton*> WithAbsentButtons(const CZynToolBar& bar, const CObList& buttons, bool withRemoved);

// The button of the last run that does the same; null where there is none, or code has inserted its own since.
CZynToolbarButton* FindReturned(const CZynToolBar& bar, const CZynToolbarButton& button);

// For texts that no definition has: of commands that users took from the menus, and labels under images.
void SaveCommandNames(const CZynToolBar& bar, CZynRegistry& registry);
void FollowLanguage(CZynToolBar& bar); // of the same, as it changes while the program runs
