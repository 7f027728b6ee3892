#include "controls/ZynListBox.h"

IMPLEMENT_DYNAMIC(CZynListBox, CListBox)
