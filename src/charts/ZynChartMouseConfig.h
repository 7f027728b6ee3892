#pragma once

// Which buttons and keys zoom, pan and scroll a chart. -1 is none; a key of 0 means that none is needed.

struct CZynChartMouseConfig {
    enum WheelMode { WheelOff = 0, WheelZooms = 1, WheelScrolls = 2 };

    void SetPreset(int preset);
    // Less than a notch counts as one.
    static double GetWheelSteps(short delta);

    int m_nRectangleButton = -1;
    int m_nRectangleKey = -1;
    int m_nZoomButton = -1;
    int m_nZoomKey = -1;
    int m_nZoomOutKey = -1;
    int m_nClickInButton = -1;
    int m_nClickOutButton = -1;
    int m_nClickInKey = -1;
    int m_nClickOutKey = -1;
    int m_nZoomStep = 2;
    int m_nZoomFactor3D = 2;
    int m_nPanButton = -1;
    int m_nPanKey = -1;
    int m_nWheelMode = WheelOff;
    int m_nWheelKey = -1; // scrolls the vertical axes
    int m_nPreset = 0;
};
