#pragma once
// Texts of docking panes and tabs: their caption buttons' tips and the docking menu.

#define IDS_ZYN_CLOSE 16032
#define IDS_ZYN_AUTOHIDE 16033
#define IDS_ZYN_AUTOHIDE_ALL 16036
#define IDS_ZYN_WINDOW_POSITION 17038
#define IDS_ZYN_DOCKING_FLOATING 17039
#define IDS_ZYN_DOCKING_DOCKING 17040
#define IDS_ZYN_DOCKING_AUTOHIDE 17041
#define IDS_ZYN_DOCKING_HIDE 17042
#define IDS_ZYN_DOCKING_TABBED 17088
