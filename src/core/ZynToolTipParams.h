#pragma once
#include "drawing/NoColor.h"
#include "platform/platform.h"

// How a tooltip looks. Colours of -1 are the theme's or the system's; the delays are in milliseconds, 0 the system's.
struct CZynToolTipParams {
    BOOL m_bBalloonTooltip = FALSE; // the system's own balloon, drawn by the system
    BOOL m_bDrawIcon = TRUE;
    BOOL m_bDrawDescription = TRUE;
    int m_nMaxDescrWidth = 200;
    BOOL m_bRoundedCorners = FALSE;
    BOOL m_bBoldLabel = TRUE; // when there is a description
    COLORREF m_clrFill = NoColor;
    COLORREF m_clrFillGradient = NoColor;
    int m_nGradientAngle = -1; // -1: 90 degrees
    COLORREF m_clrText = NoColor;
    COLORREF m_clrBorder = NoColor;
    BOOL m_bDrawSeparator = FALSE;
    BOOL m_bVisualManagerLook = FALSE; // asks the theme for these values at every show
    int m_nExtraHorzPadding = 0;
    int m_nExtraVertPadding = 0;
    int m_nAutoPopDelay = 0;
    int m_nInitialDelay = 0;
    int m_nReshowDelay = 0;
    int m_nAutomaticDelay = 0; // sets the other three
    HICON m_hFooterIcon = nullptr;
    BOOL m_bHideRepeatedDescription = FALSE;
    BOOL m_bScaleByDpi = FALSE;
};
