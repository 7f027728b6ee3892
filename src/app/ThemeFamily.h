#pragma once
// What the numbers of the themes mean to an application: one row for each family, in the order in which they are
// listed. The classes behind the numbers enter themselves in theme/ThemeRegistry.h.

#include "platform/platform.h"

struct ThemeFamily {
    enum Ribbon { RoundButton, TabButton, FileTab, FlatFileTab }; // the last: minimized on the category itself

    static const ThemeFamily* Of(int theme); // null: there is no such theme

    int first, last;
    DWORD group; // of CZynThemeList; 0: not listed
    UINT names;  // the string of the first; 0: they have none
    Ribbon ribbon;
    BOOL smartDocking;
    // Of documents, as CZynMdiTabSettings has them
    int tabStyle, closeButtons;
    BOOL autoColor;
    int tabValue4; // only handed on
    BOOL boldActiveTab;
};

extern const ThemeFamily ThemeFamilies[24];
