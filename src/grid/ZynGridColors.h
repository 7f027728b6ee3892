#pragma once
// Colours that a grid uses in place of the theme's. NoColor means that the theme decides.

#include "controls/ZynScrollBar.h"
#include "drawing/NoColor.h"
#include "platform/platform.h"

struct CZynGridColorData {
    COLORREF m_clrBack = NoColor;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrGradient = NoColor;
    int m_nGradientAngle = 90;
    COLORREF m_clrBorder = NoColor;

    // FALSE: there is no fill, and nothing was drawn.
    BOOL Draw(CDC* dc, const CRect& rect, BOOL withBorder = TRUE) const;
};

struct CZynBasicGridColors {
    COLORREF m_clrBackground = NoColor;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrHeader = NoColor;
    CZynGridColorData m_EvenColors; // rows 0, 2 and so on
    CZynGridColorData m_OddColors;
    CZynGridColorData m_GroupColors; // left of the first column, and the captions of groups
    CZynGridColorData m_GroupSelColors;
    CZynGridColorData m_SelColors;
    CZynGridColorData m_HeaderColors;
    CZynGridColorData m_HeaderSelColors; // of columns and rows that hold the selection
    CZynGridColorData m_OffsetColors;    // the row header of a selected row
    COLORREF m_clrHorzLine = NoColor;
    COLORREF m_clrVertLine = NoColor;
    COLORREF m_clrPreviewText = NoColor;
};

struct CZynGridColors : CZynBasicGridColors {
    CZynGridColorData m_InactiveSelColors; // selected cells without the focus
    CZynGridColorData m_InactiveGroupSelColors;
    CZynGridColorData m_DataBarColors;
    CZynGridColorData m_SpareColors[5]; // part of stored data, used by nothing
    BOOL m_bFlatHeader = TRUE;
    COLORREF m_clrScaleLow = NoColor; // of colour scales
    COLORREF m_clrScaleMiddle = NoColor;
    COLORREF m_clrScaleHigh = NoColor;
    COLORREF m_clrBorder = NoColor;
    COLORREF m_clrTreeLine = NoColor;
    CZynScrollBarColors m_ScrollBarColors;
    CZynGridColorData m_HotHeaderColors;
    CZynGridColorData m_PressedHeaderColors;
    CZynGridColorData m_HighlightedRowColors; // rows in the selection but the current one

    void InitBasic() { static_cast<CZynBasicGridColors&>(*this) = {}; }
    // All that isn't basic gets its defaults.
    void AssignBasic(const CZynGridColors& other)
    {
        const CZynBasicGridColors basic = other;
        *this = {};
        static_cast<CZynBasicGridColors&>(*this) = basic;
    }
};
