#pragma once

// The look of a series or of a single data point: its body, markers, data labels and texts in the data table.

#include "charts/ZynChartFormats.h"
#include "charts/ZynChartTypes.h"

struct CZynChartDataLabelOptions {
    enum Position { Automatic = 0, Center = 1, InsideEnd = 2, InsideBase = 3, OutsideEnd = 4 };

    void Reset(); // the scale ratio stays
    // An angle of -1 and a content of 0 mean that the target keeps its own.
    void CopyFrom(const CZynChartDataLabelOptions& other);

    BOOL m_bShown = FALSE;
    int m_nPosition = Automatic;
    double m_dblAngle = 45; // from the data point to the label: degrees clockwise from above
    int m_nContent = 0;     // ZynLabelContent
    CString m_strSeparator = u", ";
    double m_dblDistance = 15;
    BOOL m_bLegendKey = FALSE;
    int m_nKeyGap = 3;
    BOOL m_bConnector = TRUE;
    BOOL m_bUnderline = FALSE; // the connector runs on under the text
    BOOL m_bFrame = TRUE;
    BOOL m_bWordWrap = FALSE;
    double m_dblMaxAspectRatio = 6; // wider texts are wrapped
    double m_dblWrapDivisor = 1.2;
    CString m_strValueFormat;
    BOOL m_bNoClip = FALSE;
    CZynSize m_szScaleRatio{1, 1};
};

struct CZynChartMarkerFormat : CZynChartElementFormat {
    enum Shape {
        Circle,
        Triangle,
        Square,
        Rhombus,
        TriangleLeft,
        TriangleDown,
        TriangleRight,
        Pentagon,
        Hexagon,
        Star,
        Cross,
    };
    int m_nMarkerShape = Circle;
    BOOL m_bShowMarker = FALSE;
    int m_nMarkerSize = 7;
};

struct CZynChartDataLabelFormat : CZynChartTextElementFormat {
    CZynChartDataLabelFormat();

    void SetScaleRatio(const CZynSize& ratio) override;
    void CopyFrom(const CZynChartDataLabelFormat& other);
    void Reset();

    CZynChartDataLabelOptions m_options;
};

struct CZynChartTableTextOptions {
    int m_nContent = 0; // 1 the value, 2 the number of the point before it
    CString m_strSeparator = u", ";
    CString m_strFormat;
    CZynSize m_szScaleRatio{1, 1};
};

struct CZynChartSeriesFormat {
    CZynChartSeriesFormat() = default;
    CZynChartSeriesFormat(const CZynChartSeriesFormat&) = default;
    CZynChartSeriesFormat& operator=(const CZynChartSeriesFormat&) = default;
    virtual ~CZynChartSeriesFormat() = default;

    virtual void SetScaleRatio(const CZynSize& ratio);
    void CopyFrom(const CZynChartSeriesFormat& other);
    void Reset(); // shadow and options stay

    CZynChartMarkerFormat m_markerFormat;
    CZynChartElementFormat m_seriesFormat;
    CZynChartElementEffect m_shadow;
    CZynChartElementOptions m_seriesOptions;
    CZynChartTextElementFormat m_auxTextFormat; // of the legend's label
    int m_nLabelContent = 1;                    // of names in the legend; 0: as the kind of series wants
    CZynChartDataLabelFormat m_dataLabelFormat;
    CZynChartTableTextOptions m_tableTextOptions;
    int m_nShowLine = ZynCurveDefault;
    double m_dblLine3DWidth = 1;
    double m_dblOption = -1; // the opacity of the fill; -1: the theme's
};
