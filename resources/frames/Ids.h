#pragma once
// Ids of what frames show.

#define IDS_TOO_MANY_TOOLBARS 16243
