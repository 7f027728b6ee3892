#pragma once
// The colour sets that composite controls let the theme fill, told by position as the controls use them.

#include <array>

#include "graphics/ZynBrush.h"

struct CZynChartThemeColors {
    CZynColor background, plotArea, text;
};

struct CZynGaugeColors {
    std::array<CZynBrush, 13> brushes;
};

struct CZynLinearGaugeColors {
    std::array<CZynBrush, 10> brushes;
};

struct CZynSwitchColors {
    enum { OffBorder = 1, On = 6, Off = 7 };

    std::array<CZynBrush, 12> brushes;
    BOOL highlightLook = FALSE;
};

struct CZynNumericIndicatorColors {
    std::array<CZynBrush, 7> brushes; // 0 the ground, 4 the digits
};

// Colours of 0xFF000000 are not set yet; only those are filled.
struct CZynRatingColors {
    COLORREF fill = 0xFF000000;
    COLORREF outline = 0xFF000000;
};

struct CZynTilesColors {
    CZynBrush back, backBorder, fill;
    CZynColor border, borderHighlighted, borderSelected;
    CZynBrush caption;
    CZynColor text, textHighlighted;
    int options[2] = {0, 0};
    CZynColor accent;
};
