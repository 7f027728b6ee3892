#include "controls/ZynButton.h"

IMPLEMENT_DYNAMIC(CZynButton, CButton)
