#include "controls/ZynStatic.h"

IMPLEMENT_DYNAMIC(CZynStatic, CStatic)
