#pragma once
// What a theme decides beside its drawing: how bars are dragged, which buttons panes have. Each theme gives a whole
// record, so that none leaves anything behind for the next. Switches that follow the theme belong here, not into its
// constructor.

#include "platform/platform.h"

struct CZynThemeSwitches {
    void Apply() const;                // when the theme is installed
    static CZynThemeSwitches Modern(); // of the themes that show markers while panes are dragged

    BOOL m_bSmartDocking = FALSE;             // bars are dragged over markers; as an outline otherwise
    int m_nMarkerTheme = 0;                   // 0: as the theme draws them
    BOOL m_bCaptionMenuButton = FALSE;        // panes have a button for the docking menu
    BOOL m_bOverlappedAutoHideButtons = TRUE; // in a group only the active one shows its text
};
