#include "bars/toolbars/ZynToolbarButton.h"

IMPLEMENT_DYNAMIC(CZynToolbarButton, CObject)
IMPLEMENT_DYNAMIC(CZynToolbarMenuButton, CZynToolbarButton)
IMPLEMENT_DYNAMIC(CZynToolbarComboBoxButton, CZynToolbarButton)
IMPLEMENT_DYNAMIC(CZynToolbarEditBoxButton, CZynToolbarButton)
