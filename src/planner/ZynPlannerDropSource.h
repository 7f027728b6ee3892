#pragma once
// The mouse pointer while appointments are dragged out of a planner.

#include "platform/platform.h"

class CZynPlannerDropSource : public COleDropSource
{
public:
    void Reset();
    BOOL OnBeginDrag(CWnd* window) override { return TRUE; } // the planner has waited for the mouse to move
};
