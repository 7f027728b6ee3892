#include "bars/ZynSlider.h"

IMPLEMENT_DYNAMIC(CZynSlider, CZynBaseControlBar)
