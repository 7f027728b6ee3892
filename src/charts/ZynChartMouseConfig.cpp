#include "charts/ZynChartMouseConfig.h"

#include <cstdlib>

#include "platform/platform.h"

double CZynChartMouseConfig::GetWheelSteps(short delta)
{
    if (std::abs(delta) < WHEEL_DELTA)
        return delta == 0 ? 0 : delta > 0 ? 1 : -1;
    return double(delta) / WHEEL_DELTA;
}

void CZynChartMouseConfig::SetPreset(int preset)
{
    enum { Left = 0, Right = 1, NoKey = 0 };
    *this = CZynChartMouseConfig();
    m_nPreset = preset;
    switch (preset) {
    case 1: // drags pan, the wheel zooms
        m_nPanButton = Left;
        m_nPanKey = NoKey;
        m_nWheelMode = WheelZooms;
        break;
    case 2: // clicks zoom, the wheel scrolls
        m_nClickInButton = Left;
        m_nClickOutButton = Right;
        m_nClickInKey = m_nClickOutKey = NoKey;
        m_nWheelMode = WheelScrolls;
        m_nWheelKey = VK_CONTROL;
        break;
    case 3: // drags draw a rectangle to zoom into, with Alt out of it
        m_nZoomButton = Left;
        m_nZoomKey = NoKey;
        m_nZoomOutKey = VK_MENU;
        m_nWheelMode = WheelScrolls;
        m_nWheelKey = VK_CONTROL;
        break;
    }
}
