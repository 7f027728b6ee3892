#pragma once

// The looks of a chart's parts. An empty brush stands for the one that the chart's theme has for that part.

#include <array>

#include "graphics/ZynBrush.h"
#include "graphics/ZynPoint.h"
#include "graphics/ZynStrokeStyle.h"
#include "graphics/ZynTextFormat.h"

// The font that every text of a chart begins with.
const CString& GetChartFontFamily();

// Formats come from outside too: one that doesn't fit a number is passed over.
CString FormatChartNumber(double value, const CString& format);

// The bigger part of a scale ratio: lines stay as thick across as along.
inline double GetLargerRatio(const CZynSize& ratio)
{
    return ratio.cx > ratio.cy ? ratio.cx : ratio.cy;
}

struct CZynChartLineFormat {
    CZynChartLineFormat();

    void Reset(); // the scale ratio stays
    void CopyFrom(const CZynChartLineFormat& other) { *this = other; }
    double GetScaledWidth(BOOL scaled = TRUE) const;

    double m_dblWidth = 1;
    CZynStrokeStyle m_strokeStyle;
    CZynBrush m_brLine;
    CZynSize m_szScaleRatio{1, 1};
};

struct CZynChartElementEffect {
    BOOL m_bShadow = FALSE;
    CZynColor m_colorOnLight{169 / 255.0, 169 / 255.0, 169 / 255.0};
    CZynColor m_colorOnDark{50 / 255.0, 50 / 255.0, 50 / 255.0};
    int m_nTransparency = 35; // percent
    int m_nAngle = -1;        // degrees; negative: the owner's
    int m_nDistance = 3;
    int m_nReserved1 = 1;
    int m_nReserved2 = 0;
};

struct CZynChartElementOptions {
    int m_nReserved1 = 0;
    int m_nReserved2 = 0;
    int m_nReserved3 = 0;
    int m_nReserved4 = 100;
    int m_nReserved5 = 0;
};

struct CZynChartElementFormat {
    CZynChartElementFormat() = default;
    CZynChartElementFormat(const CZynChartElementFormat&) = default;
    CZynChartElementFormat& operator=(const CZynChartElementFormat&) = default;
    virtual ~CZynChartElementFormat() = default;

    virtual void SetScaleRatio(const CZynSize& ratio);
    void CopyFrom(const CZynChartElementFormat& other) { *this = other; }
    void Reset();
    CZynSize GetContentPadding(BOOL scaled = TRUE) const;

    CZynBrush m_brFill;
    std::array<CZynBrush, 12> m_brAux;
    CZynChartLineFormat m_outlineFormat;
    CZynChartLineFormat m_auxLineFormat1;
    CZynChartLineFormat m_auxLineFormat2;
    CZynChartElementEffect m_effect;
    CZynChartElementOptions m_options;
    CZynSize m_szContentPadding{3, 3};
    CZynSize m_szScaleRatio{1, 1};
};

struct CZynChartTextElementFormat : CZynChartElementFormat {
    CZynChartTextElementFormat();

    void SetScaleRatio(const CZynSize& ratio) override;
    void CopyFrom(const CZynChartTextElementFormat& other) { *this = other; }
    void Reset();

    // The chart's font in points, centred; larger where the library scales fonts itself.
    void CreateTextFormat(float size);
    // For a thumbnail and back; a factor near 0 is two thirds.
    void SetThumbnailMode(BOOL on, double fontScale);

    CZynTextFormat m_textFormat;
    CZynBrush m_brText;
    BOOL m_bSmallFont = FALSE;    // 8 points instead of 12; also while the font is shrunk for a thumbnail
    float m_fSavedFontSize = 0;   // before that
    double m_dblFontDpiScale = 1; // that the font's size is for
    double m_dblMaxTextWidth = 0; // where words wrap
};

struct CZynChartSelectionFormat : CZynChartElementFormat {
    enum Direction { Horizontal = 0, Vertical = 1, Both = 2 };
    int m_nDirection = Both; // which ranges the rectangle zooms
};

struct CZynChartDataTableFormat {
    CZynChartDataTableFormat() = default;
    CZynChartDataTableFormat(const CZynChartDataTableFormat&) = default;
    CZynChartDataTableFormat& operator=(const CZynChartDataTableFormat&) = default;
    virtual ~CZynChartDataTableFormat() = default;

    virtual void SetScaleRatio(const CZynSize& ratio);
    void CopyFrom(const CZynChartDataTableFormat& other) { *this = other; }
    void Reset(); // the alternate brush stays

    CZynBrush m_brFill;
    CZynChartLineFormat m_outlineFormat;
    CZynChartLineFormat m_columnLineFormat;
    CZynChartLineFormat m_rowLineFormat;
    BOOL m_bAlternateRows = FALSE;
    CZynBrush m_brAlternate;
    CZynChartTextElementFormat m_textFormat;
    BOOL m_bHorizontalLines = TRUE;
    BOOL m_bVerticalLines = TRUE;
    BOOL m_bOutline = TRUE;
    BOOL m_bLegendKeys = FALSE;
    BOOL m_bUserAlternateBrush = FALSE;
    BOOL m_bShrinkValues = TRUE; // what doesn't fit loses decimals
    CZynSize m_szCellInset{3, 2};
    CZynSize m_szScaleRatio{1, 1};
};
