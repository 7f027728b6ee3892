#pragma once

#include "charts/ZynChartTypes.h"

// Lets a manager show as much of a series as its animation has reached, while it lives.
class AnimationScope
{
public:
    // Wipes uncover `area`, but nothing outside `clip`, unless that is empty.
    AnimationScope(CZynGraphicsManager* manager, const CZynChartSeries& series, const CZynRect& area,
                   const CZynRect& clip);
    AnimationScope(CZynGraphicsManager* manager, const CZynChartSeries& series); // fades only
    ~AnimationScope();
    AnimationScope(const AnimationScope&) = delete;
    AnimationScope& operator=(const AnimationScope&) = delete;

private:
    CZynGraphicsManager* m_manager;
    BOOL m_fades = FALSE;
    BOOL m_isClipped = FALSE;
};
