#pragma once
// Colours that a grid uses in place of the theme's. COLORREF(-1) means that the theme decides.

#include "platform/platform.h"

struct CZynGridColorData {
    COLORREF m_clrBack = COLORREF(-1);
    COLORREF m_clrText = COLORREF(-1);
    COLORREF m_clrGradient = COLORREF(-1);
    int m_nGradientAngle = 90;
    COLORREF m_clrBorder = COLORREF(-1);
};

struct CZynGridColors {
    COLORREF m_clrBackground = COLORREF(-1);
    COLORREF m_clrText = COLORREF(-1);
    COLORREF m_clrHeader = COLORREF(-1);
    CZynGridColorData m_EvenColors; // rows 0, 2 and so on
    CZynGridColorData m_OddColors;
    CZynGridColorData m_GroupColors; // left of the first column, and the captions of groups
    CZynGridColorData m_GroupSelColors;
    CZynGridColorData m_SelColors;
    CZynGridColorData m_HeaderColors;
    CZynGridColorData m_HeaderSelColors; // of columns and rows that hold the selection
    CZynGridColorData m_OffsetColors;    // the row header of a selected row
    COLORREF m_clrHorzLine = COLORREF(-1);
    COLORREF m_clrVertLine = COLORREF(-1);
    COLORREF m_clrPreviewText = COLORREF(-1);
};
