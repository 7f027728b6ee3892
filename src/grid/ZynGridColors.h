#pragma once
// Colours that a grid uses in place of the theme's. COLORREF(-1) means that the theme decides.

#include "controls/ZynScrollBar.h"
#include "platform/platform.h"

struct CZynGridColorData {
    COLORREF m_clrBack = COLORREF(-1);
    COLORREF m_clrText = COLORREF(-1);
    COLORREF m_clrGradient = COLORREF(-1);
    int m_nGradientAngle = 90;
    COLORREF m_clrBorder = COLORREF(-1);

    // FALSE: there is no fill, and nothing was drawn.
    BOOL Draw(CDC* dc, const CRect& rect, BOOL withBorder = TRUE) const;
};

struct CZynBasicGridColors {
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

struct CZynGridColors : CZynBasicGridColors {
    CZynGridColorData m_InactiveSelColors; // selected cells without the focus
    CZynGridColorData m_InactiveGroupSelColors;
    CZynGridColorData m_DataBarColors;
    CZynGridColorData m_SpareColors[5]; // part of stored data, used by nothing
    BOOL m_bFlatHeader = TRUE;
    COLORREF m_clrScaleLow = COLORREF(-1); // of colour scales
    COLORREF m_clrScaleMiddle = COLORREF(-1);
    COLORREF m_clrScaleHigh = COLORREF(-1);
    COLORREF m_clrBorder = COLORREF(-1);
    COLORREF m_clrTreeLine = COLORREF(-1);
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
