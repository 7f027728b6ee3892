#pragma once
// The colour sets that charts, gauges, switches, tiles and Gantt charts let the theme fill.

#include <array>

#include "drawing/NoColor.h"
#include "graphics/ZynBrush.h"

class CWnd;
class CZynCircularGaugeImpl;

namespace theme
{

inline CZynBrush Solid(COLORREF color)
{
    return CZynBrush(CZynColor(color));
}

}

struct CZynChartThemeColors {
    CZynColor text, background, line, plotArea, selection;
    CZynColor gradientA, gradientB; // empty: no gradient
    double ratio = 0.04;
};

struct CZynGaugeColors {
    enum {
        Pointer,
        PointerOutline,
        Scale,
        ScaleOutline,
        Text,
        Frame,
        FrameInverted,
        FrameOutline,
        Face,
        Cap,
        CapOutline,
        TickMark,
        TickMarkOutline,
        Count
    };

    std::array<CZynBrush, Count> brushes;
    BOOL fromVisualManager = FALSE;

    // 0 to 4 are built in, 5 is the current theme's.
    void SetTheme(int theme, CZynCircularGaugeImpl* gauge = nullptr);
};

struct CZynLinearGaugeColors {
    enum {
        Pointer,
        PointerOutline,
        Scale,
        ScaleOutline,
        Text,
        Frame,
        FrameOutline,
        Face,
        TickMark,
        TickMarkOutline,
        Count
    };

    std::array<CZynBrush, Count> brushes;
    BOOL fromVisualManager = FALSE;

    void SetTheme(int theme); // as above
};

struct CZynNumericIndicatorColors {
    enum { Fill, Outline, Separator, Digit, Decimal, Sign, Dot, Count };

    explicit CZynNumericIndicatorColors(BOOL digital = FALSE, BOOL fromVisualManager = FALSE);

    std::array<CZynBrush, Count> brushes;
    BOOL fromVisualManager;
};

struct CZynSwitchColors {
    enum {
        Fill,
        TrackOutline,
        ThumbOutline,
        ThumbOnOutline,
        Thumb,
        ThumbOn,
        FillOn,
        FillOff,
        OnOutline,
        LabelOn,
        LabelOff,
        Focus,
        Count
    };

    explicit CZynSwitchColors(BOOL fromVisualManager = FALSE, CWnd* control = nullptr, BOOL controlLook = FALSE);

    std::array<CZynBrush, Count> brushes;
    BOOL fromVisualManager;
    BOOL controlLook; // of a window's control rather than a gauge
};

// Colours of UnsetColor are not set yet; only those are filled.
struct CZynRatingColors {
    COLORREF fill = UnsetColor;
    COLORREF outline = UnsetColor;
};

struct CZynTilesColors {
    CZynBrush back, captionButtonFrame, tile;
    CZynColor border, hotBorder, focus;
    CZynBrush hotTile;
    CZynColor tileText, captionText;
    double cornerRadius = 0;
    CZynBrush pressedTile;   // empty: as hotTile
    CZynColor pressedBorder; // empty: as hotBorder
};

// Colours of 0xFF000000 are not set: the chart derives them.
struct CZynGanttChartColors {
    enum {
        Background,
        WorkingDay,
        NonWorkingDay,
        Task,
        Group,
        Completed,
        MajorLine,
        MinorLine,
        Link,
        Shadow,
        Selection,
        SelectionOutline,
        Count
    };

    CZynGanttChartColors() { colors.fill(UnsetColor); }

    std::array<COLORREF, Count> colors;

    // Days, tasks, lines, links and shadows in shades of one colour.
    void Derive(COLORREF base);
};
