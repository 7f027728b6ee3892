#pragma once

// What is written or drawn over a chart and moves with it: boxes, lines, ranges, callouts and marks at an axis.

#include "charts/ZynChartFormats.h"
#include "charts/ZynChartTypes.h"

enum CZynChartObjectCoordinateMode {
    ZynObjectPercent = 0,         // inward from each edge
    ZynObjectPixels = 1,          // inward from each edge
    ZynObjectOffsetAndSize = 2,   // pixels
    ZynObjectValues = 3,          // on the axes
    ZynObjectCallout = 4,         // values of the anchor; distance and angle
    ZynObjectAxisMarkInside = 5,  // at a value of an axis, on the side of the plot
    ZynObjectAxisMarkOutside = 6, // on the other side
};

class CZynChartObject : public CObject
{
    DECLARE_DYNCREATE(CZynChartObject)

public:
    CZynChartObject();
    ~CZynChartObject() override;

    virtual BOOL HitTest(const CZynPoint& point);
    virtual void OnCalcScreenPoints(CZynGraphicsManager* manager);
    virtual void OnDraw(CZynGraphicsManager* manager, const CZynRect& area);
    virtual BOOL IsVisible() const { return m_bVisible; }
    virtual void SetScaleRatio(const CZynSize& ratio, BOOL redraw = FALSE);
    virtual BOOL GetToolTip(const CZynPoint& point, CString& text, CString& description);
    virtual CZynRect GetReferenceRect();
    virtual CZynSize CalcTextSize(CZynGraphicsManager* manager);
    virtual void OnDrawShape(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawText(CZynGraphicsManager* manager, const CZynRect& rect);
    void SetThumbnailMode(BOOL on, double fontScale);
    BOOL HasCoordinates() const;

    // What a host sets is copied with a chart, in ZynChartVisualObjectCopy.cpp.
    CZynChartTextElementFormat m_format;
    CString m_strText;
    int m_nId = -1;
    CZynRect m_rectScreen;    // from the layout; empty: not shown
    CZynRect m_rectReference; // what the coordinates were measured in
    CZynPoint m_ptAnchor;
    CZynSize m_szCornerRadii;
    CZynSize m_szFixedText;
    double m_dblShadowOffset = 0; // of lines unset: a little more than their width
    int m_nCoordinateMode = ZynObjectPercent;
    BOOL m_bVisible = TRUE;
    BOOL m_bForeground = TRUE; // FALSE: below the series
    CZynRect m_coordinates{ZynUnset, ZynUnset, ZynUnset, ZynUnset};
    CZynChartAxis* m_pXAxis = nullptr;
    CZynChartAxis* m_pYAxis = nullptr;
    CZynChartVisualObject* m_pChart = nullptr;
    CZynBrush m_brShadow{CZynColor(0.1, 0.1, 0.1, 0.1)};
    CString m_strToolTip;
    CString m_strDescription;
    BOOL m_bThumbnail = FALSE;
};

// From one corner to the other.
class CZynChartLineObject : public CZynChartObject
{
    DECLARE_DYNCREATE(CZynChartLineObject)

public:
    BOOL HitTest(const CZynPoint& point) override;
    void OnDrawShape(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnDrawText(CZynGraphicsManager* manager, const CZynRect& rect) override {}
};

class CZynChartRangeObject : public CZynChartObject
{
    DECLARE_DYNCREATE(CZynChartRangeObject)

public:
    CZynChartRangeObject() { m_bForeground = FALSE; }
};

class CZynChartTextObject : public CZynChartObject
{
    DECLARE_DYNCREATE(CZynChartTextObject)

public:
    virtual BOOL IsCallout() const { return m_bCallout; }
    void OnDrawShape(CZynGraphicsManager* manager, const CZynRect& rect) override;

    BOOL m_bCallout = FALSE;
};

class CZynChartAxisMarkObject : public CZynChartObject
{
    DECLARE_DYNCREATE(CZynChartAxisMarkObject)
};
