#include "controls/ZynEdit.h"

IMPLEMENT_DYNAMIC(CZynEdit, CEdit)
