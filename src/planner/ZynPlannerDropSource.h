#pragma once
// A drag out of a planner, which begins at once: the planner has waited for the mouse to move.

#include "platform/platform.h"

class CZynPlannerDropSource : public COleDropSource
{
public:
    BOOL OnBeginDrag(CWnd* window) override;
};
