#pragma once
// Ids of what frames show.

#define IDS_TOO_MANY_TOOLBARS 16243
#define IDS_ZYN_CLOSE_FULL_SCREEN 17025
#define IDS_ZYN_FULL_SCREEN 17026
