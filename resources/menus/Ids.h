#pragma once
// Texts of the menu bar; popup menus share those of bars.

#include "resources/bars/Ids.h"

#define IDS_ZYN_MENU_BAR 16006
#define IDR_TASKS_NAVIGATION 17052 // back, forward, home
#define IDS_ZYN_MINIMIZE 17487
#define IDS_ZYN_RESTORE 17488
#define IDS_ZYN_MAXIMIZE 17489
#define IDS_ZYN_DOCUMENT_WINDOW 17502
