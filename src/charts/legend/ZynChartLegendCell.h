/*
 * Holds what a cell shows, where it came from and how large it is, apart from the chart's own
 * formats, so that drawing reads the cell's copy. The virtual methods let a host's cell class
 * change the measuring, drawing and mouse handling.
 */
#pragma once

// One cell of a legend: the key of a series, a name or a text of the host's.

#include "charts/ZynChartFormats.h"
#include "charts/ZynChartTypes.h"

class CZynChartLegendEntry;

enum CZynChartLegendCellKind {
    ZynLegendCellKey = 0,
    ZynLegendCellLabel = 1,
    ZynLegendCellChartName = 2,
    ZynLegendCellCustom = 3,
};

struct CZynChartLegendCellFormat {
    CZynChartLegendCellFormat();

    CZynBrush m_brBackground;
    CZynBrush m_brKey;
    CZynChartLineFormat m_keyLineFormat;
    CZynBrush m_brMarker;
    CZynChartLineFormat m_markerLineFormat;
    int m_nMarkerShape = 0;
    BOOL m_bShowMarker = FALSE;
    int m_nMarkerSize = 7;
    CZynBrush m_brText;
    CZynTextFormat m_textFormat;
    double m_dblMaxTextWidth = 0;
    int m_nAlignment = ZynTextCenter;
    // Given unscaled and multiplied by the ratio where it is used.
    CZynSize m_szPadding{6, 3};
    CZynSize m_szScaleRatio{1, 1};
};

class CZynChartLegendCell : public CObject
{
    DECLARE_DYNCREATE(CZynChartLegendCell)

public:
    CZynChartLegendCell();
    CZynChartLegendCell(CZynChartVisualObject* chart, CZynChartSeries* series, int dataPoint, int kind);

    void Reset();
    virtual void SetScaleRatio(const CZynSize& ratio);
    virtual void OnDraw(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual CZynSize CalcSize(CZynGraphicsManager* manager);
    virtual CZynSize GetSize() { return m_szCell; }
    virtual void UpdateFormat(); // from the series
    virtual CZynSize OnCalcCustomSize(CZynGraphicsManager* manager);
    virtual void OnFillBackground(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawCustom(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnMouseDown(const CZynPoint& point) {}
    virtual void OnMouseUp(const CZynPoint& point) {}

    CZynChartLegendCellFormat m_format;
    int m_nKind = ZynLegendCellCustom;
    // Not owned; the legend sets this and the series to null when its charts change.
    CZynChartVisualObject* m_pChart = nullptr;
    CZynChartSeries* m_pSeries = nullptr;
    int m_nDataPoint = -1; // -1: the series itself
    CZynChartLegendEntry* m_pEntry = nullptr;
    // With padding; the row later replaces it by the final width of the cell and the height of the
    // row.
    CZynSize m_szCell;
    CZynSize m_szContent;
    CString m_strText;
    // Set by OnDraw and read by the row when it looks for the cell under the mouse.
    CZynRect m_rect; // where it was drawn
};
