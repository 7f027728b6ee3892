#pragma once
// Toolbars that users have arranged, in the program's next version or in another language: what it has changed since
// then shows, what they have made stays.

#include <vector>

#include "platform/platform.h"

class CZynRegistry;
class CZynToolBar;
class CZynToolbarButton;

// Definitions give way to those of now with the same commands, which leave their list. A bar's buttons follow them.
void TakeDefinitions(CObList& definitions, CObList& now, CZynToolBar* bar = nullptr);

// Where this version of the program has a field, an older one may have had a button or another field, and a new one
// came as a plain button. Where the last version had it too, the user wants the plain button.
void RestoreFields(CZynToolBar& bar, const CObList& now, const CObList& last);

// The same for buttons that the program's code inserts, which no resource has.
void SaveProgramButtons(const CZynToolBar& bar, CZynRegistry& registry);
void FollowProgramButtons(CZynToolBar& bar, CZynRegistry& registry);

// A program may insert a button only at times: what the user made of it, is stored with the others until then.
std::vector<CZynToolbarButton*> WithAbsentButtons(const CZynToolBar& bar, const CObList& buttons, bool withRemoved);

// For texts that no definition has: of commands that users took from the menus, and labels under images.
void SaveCommandNames(const CZynToolBar& bar, CZynRegistry& registry);
void FollowCommandNames(CZynToolBar& bar, CZynRegistry& registry);
void FollowLanguage(CZynToolBar& bar); // of the same, as it changes while the program runs
