#pragma once
#include "bars/toolbars/ZynToolBar.h"

// Floats over a frame in full screen, with the command that leaves it.
class CZynFullScreenToolBar : public CZynToolBar
{
public:
    BOOL CanBeClosed() const override { return FALSE; }
};
