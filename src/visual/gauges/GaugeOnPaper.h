#pragma once
#include <optional>

#include "visual/ZynVisualContainer.h"

// Paper is white, and the theme's dark ground isn't printed.
inline BOOL LosesDarkGround(const CZynVisualContainer* container, const CZynBrush& ground)
{
    return container && container->m_bPrinting && container->m_bVisualManagerColors &&
           (ground.IsFullyEmpty() ? container->m_brFill : ground).GetColor().IsDark();
}

// While this lives, a gauge in the colours of a dark theme is dark on a light ground.
template <class Colors>
class GaugeOnPaper
{
public:
    GaugeOnPaper(Colors& colors, const CZynVisualContainer* container, const CZynBrush& ground = {}) : m_colors(colors)
    {
        if (!colors.fromVisualManager || !LosesDarkGround(container, ground))
            return;
        m_screenColors = colors;
        for (CZynBrush& brush : colors.brushes)
            brush.InvertLightness();
    }
    ~GaugeOnPaper()
    {
        if (m_screenColors)
            m_colors = *m_screenColors;
    }
    GaugeOnPaper(const GaugeOnPaper&) = delete;

private:
    Colors& m_colors;
    std::optional<Colors> m_screenColors; // none: they are good for both
};
