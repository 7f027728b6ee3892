/*
 * Lets a running animation act on the graphics manager for as long as a scope lives: a fade sets
 * the manager's opacity factor, a wipe from the left or right sets a clip rectangle, and the
 * destructor takes back whichever was set.
 */
#include "charts/renderers/AnimationScope.h"

#include "charts/series/ZynChartSeries.h"
#include "graphics/ZynGraphicsManager.h"

AnimationScope::AnimationScope(CZynGraphicsManager* manager, const CZynChartSeries& series) : m_manager(manager)
{
    m_fades = series.IsAnimating() && series.GetAnimationStyle() == ZynAnimationFade;
    if (m_fades)
        m_manager->m_opacityFactor = series.GetAnimationProgress();
}

AnimationScope::AnimationScope(CZynGraphicsManager* manager, const CZynChartSeries& series, const CZynRect& area,
                               const CZynRect& clip)
    : AnimationScope(manager, series)
{
    const int style = series.GetAnimationStyle();
    if (!series.IsAnimating() || area.IsRectEmpty() ||
        (style != ZynAnimationFromLeft && style != ZynAnimationFromRight))
        return;
    // At a progress of 0.25 an area from 100 to 500 shows 100 to 200 from the left, or 400 to 500
    // from the right.
    const double width = series.GetAnimationProgress() * area.Width();
    CZynRect uncovered = area;
    if (style == ZynAnimationFromLeft)
        uncovered.right = area.left + width;
    else
        uncovered.left = area.right - width;
    if (!clip.IsRectEmpty())
        uncovered.IntersectRect(clip);
    m_manager->SetClipRect(uncovered);
    m_isClipped = TRUE;
}

AnimationScope::~AnimationScope()
{
    if (m_isClipped)
        m_manager->ReleaseClip();
    // The factor goes back to -1, not to its earlier value, so a fade inside another would end
    // both.
    if (m_fades)
        m_manager->m_opacityFactor = -1;
}
