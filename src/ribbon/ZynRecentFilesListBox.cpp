#include "ribbon/ZynRecentFilesListBox.h"

IMPLEMENT_DYNCREATE(CZynRecentFilesListBox, CZynListBox)
