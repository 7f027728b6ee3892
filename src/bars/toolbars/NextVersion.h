#pragma once
// Toolbars that users have arranged, in the program's next version or in another language: what it has changed since
// then shows, what they have made stays.

#include "platform/platform.h"

class CZynRegistry;
class CZynToolBar;

// Definitions give way to those of now with the same commands, which leave their list. A bar's buttons follow them.
void TakeDefinitions(CObList& definitions, CObList& now, CZynToolBar* bar = nullptr);

// Where this version of the program has a field, an older one may have had a button or another field, and a new one
// came as a plain button. Where the last version had it too, the user wants the plain button.
void RestoreFields(CZynToolBar& bar, const CObList& now, const CObList& last);

// The program's own text in place of its translation, where it is shown like that: so it follows a change of the
// language. Its mnemonic stays, as translations are found by the whole text.
CString GetTextBeforeTranslation(const CString& own, const CString& shown);

// As the program names it, with its mnemonic.
CString GetCommandName(const CZynToolBar& bar, UINT command);

// For texts that no definition has: of commands that users took from the menus, and labels under images.
void SaveCommandNames(const CZynToolBar& bar, CZynRegistry& registry);
void FollowCommandNames(CZynToolBar& bar, CZynRegistry& registry);
