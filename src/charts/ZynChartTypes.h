#pragma once

// Numbers, values and small records that all parts of a chart share.

#include <array>
#include <cfloat>
#include <vector>

#include "graphics/ZynBrush.h"
#include "graphics/ZynRect.h"

class CZynChartAxis;
class CZynChartObject;
class CZynChartSeries;
class CZynChartVisualObject;
class CZynGraphicsManager;
class CZynStrokeStyle;

// A coordinate, a distance or an end of a range that nobody has set.
inline constexpr double ZynUnset = DBL_MAX;

// Numbers of any size, and those that aren't numbers, become whole ones: the nearest that there is, or 0.
int ClampToInt(double value);

// What a series looks like; it decides the class of the series and of its renderer.
enum ZynChartCategory {
    ZYN_CHART_DEFAULT = 0,
    ZYN_CHART_LINE = 1,
    ZYN_CHART_PIE = 2,
    ZYN_CHART_PIE_3D = 3,
    ZYN_CHART_PYRAMID = 4,
    ZYN_CHART_PYRAMID_3D = 5,
    ZYN_CHART_FUNNEL = 6,
    ZYN_CHART_FUNNEL_3D = 7,
    ZYN_CHART_COLUMN = 8,
    ZYN_CHART_BAR = 9,
    ZYN_CHART_HISTOGRAM = 10,
    ZYN_CHART_AREA = 11,
    ZYN_CHART_STOCK = 12,
    ZYN_CHART_BUBBLE = 13,
    ZYN_CHART_LONG_DATA = 14,
    ZYN_CHART_HISTORICAL_LINE = 15,
    ZYN_CHART_POLAR = 16,
    ZYN_CHART_DOUGHNUT = 17,
    ZYN_CHART_DOUGHNUT_3D = 18,
    ZYN_CHART_TORUS_3D = 19,
    ZYN_CHART_TERNARY = 20,
    ZYN_CHART_COLUMN_3D = 21,
    ZYN_CHART_BAR_3D = 22,
    ZYN_CHART_LINE_3D = 23,
    ZYN_CHART_AREA_3D = 24,
    ZYN_CHART_SURFACE_3D = 25,
    ZYN_CHART_DOUGHNUT_ALT = 26, // concentric rings
    ZYN_CHART_BOX_PLOT = 27,
    ZYN_CHART_BAR_ALT = 28, // horizontal bars, the last series on top
    ZYN_CHART_BAR_ALT_3D = 29,
};

// How the values of a series combine with those of the others.
enum ZynChartType {
    ZYN_CHART_TYPE_DEFAULT = 0, // only as an argument: the chart's own
    ZYN_CHART_TYPE_SIMPLE = 1,
    ZYN_CHART_TYPE_STACKED = 2,
    ZYN_CHART_TYPE_STACKED_100 = 3,
    ZYN_CHART_TYPE_RANGE = 4, // each point spans two values
};

constexpr BOOL IsHorizontalBar(int category)
{
    return category == ZYN_CHART_BAR || category == ZYN_CHART_BAR_3D || category == ZYN_CHART_BAR_ALT ||
           category == ZYN_CHART_BAR_ALT_3D;
}

constexpr BOOL IsStackedType(int type)
{
    return type == ZYN_CHART_TYPE_STACKED || type == ZYN_CHART_TYPE_STACKED_100;
}

// Prices, bubbles, boxes and the long lines stand for themselves.
constexpr int GetPossibleType(int category, int type)
{
    const bool isAlone =
        (category >= ZYN_CHART_STOCK && category <= ZYN_CHART_HISTORICAL_LINE) || category == ZYN_CHART_BOX_PLOT;
    return isAlone && IsStackedType(type) ? ZYN_CHART_TYPE_SIMPLE : type;
}

// The values of a data point.
enum ZynChartValueIndex {
    ZYN_CHART_VALUE_Y = 0,
    ZYN_CHART_VALUE_X = 1,
    ZYN_CHART_VALUE_Z = 2,
    ZYN_CHART_VALUE_Y1 = 3, // the height of a range, the size of a bubble
    ZYN_CHART_VALUE_Y2 = 4, // the third component of ternary charts
};

// What a data label says; several together.
enum ZynLabelContent {
    ZYN_LABEL_SERIES_NAME = 0x0001,
    ZYN_LABEL_CATEGORY = 0x0002,
    ZYN_LABEL_Y_VALUE = 0x0004,
    ZYN_LABEL_PERCENT = 0x0008,
    ZYN_LABEL_X_VALUE = 0x0010,
    ZYN_LABEL_Y1_VALUE = 0x0020,
    ZYN_LABEL_B_VALUE = 0x0040, // of ternary charts; A has the two of Y
    ZYN_LABEL_C_VALUE = 0x0080,
    ZYN_LABEL_B_PERCENT = 0x0100,
    ZYN_LABEL_C_PERCENT = 0x0200,
    ZYN_LABEL_POINT_NUMBER = 0x0400,
};

// How the points of a series are joined.
enum ZynCurveType {
    ZynCurveDefault = -1, // as the chart says
    ZynCurveNone = 0,
    ZynCurveLine = 1,
    ZynCurveSpline = 2,
    ZynCurveChordSpline = 3, // evener where the points stand unevenly
    ZynCurveStep = 4,
    ZynCurveReversedStep = 5, // first along the value's direction
};

// How a series appears.
enum ZynChartAnimation {
    ZynAnimationDefault = 0, // as the kind of series wants
    ZynAnimationNone = 1,
    ZynAnimationGrow = 2, // the values, from 0
    ZynAnimationFade = 3,
    ZynAnimationFromLeft = 4,
    ZynAnimationFromRight = 5,
};

enum ZynEmptyPoints {
    ZynEmptyPointsCount = 0,  // as zeros
    ZynEmptyPointsBridge = 1, // left out, the line runs on
    ZynEmptyPointsGap = 2,    // left out, the line is interrupted
};

enum CZynChartLegendPosition {
    ZynLegendNone = 0,
    ZynLegendTop = 1,
    ZynLegendBottom = 2,
    ZynLegendLeft = 3,
    ZynLegendRight = 4,
    ZynLegendTopRight = 5,    // right, with the top of the plot area
    ZynLegendTopLeft = 6,     // left, with the top of the plot area
    ZynLegendBottomRight = 7, // right, with the bottom of the plot area
    ZynLegendBottomLeft = 8,
    ZynLegendTopAlignRight = 9, // above the plot area
    ZynLegendTopAlignLeft = 10,
    ZynLegendBottomAlignRight = 11, // below it
    ZynLegendBottomAlignLeft = 12,
};

// The places in a chart's list of axes. There is none at 5.
enum ZynChartAxisId {
    ZynAxisY = 0,
    ZynAxisSecondaryY = 1,
    ZynAxisX = 2,
    ZynAxisSecondaryX = 3,
    ZynAxisZ = 4,
    ZynAxisPolarY = 6,
    ZynAxisPolarX = 7,
    ZynAxisTernaryA = 8,
    ZynAxisTernaryB = 9,
    ZynAxisTernaryC = 10,
    ZynAxisFirstCustom = 11,
};

// Parts with a box of their own; the theme has a fill and an outline for each.
enum ZynChartElement {
    ZynElementChartArea = 0,
    ZynElementPlotArea = 1,
    ZynElementTitle = 2,
    ZynElementLegend = 3,
    ZynElementSelection = 4,
    ZynElementAxisName = 5,
    ZynElementAxisLabel = 6,
    ZynElementLegendLabel = 7, // has no colours in the theme
};

// What lies under a point. The bits also make the masks of hit tests, info tips and notifications.
enum ZynChartHit : DWORD {
    ZynChartHitNothing = 0,
    ZynChartHitChartArea = 0x2,
    ZynChartHitAxis = 0x4,
    ZynChartHitGridLine = 0x8,
    ZynChartHitLegend = 0x10,
    ZynChartHitLegendEntry = 0x20,
    ZynChartHitChartTitle = 0x40,
    ZynChartHitAxisName = 0x80,
    ZynChartHitPlotArea = 0x100,
    ZynChartHitDataPoint = 0x200,
    ZynChartHitDataLabel = 0x400,
    ZynChartHitScrollBar = 0x800,
    ZynChartHitScrollThumb = 0x1000,
    ZynChartHitPaneDivider = 0x2000,
    ZynChartHitChartObject = 0x4000,
    ZynChartHitScaleBreak = 0x8000,
    ZynChartHitDataTable = 0x10000,
    ZynChartHitSeries = 0x20000,
};

// What a chart keeps when it is shown as a thumbnail.
enum ZynChartThumbnail : DWORD {
    ZynThumbnailDataLabels = 0x1,
    ZynThumbnailAxisNames = 0x2,
    ZynThumbnailTitle = 0x4,
    ZynThumbnailNoAxisLabels = 0x8, // this one takes something away
    ZynThumbnailObjects = 0x10,
};

// The theme's brushes. An outline follows its fill.
enum ZynChartBrush {
    ZynBrushChartArea = 0,
    ZynBrushChartAreaLine = 1,
    ZynBrushPlotArea = 2,
    ZynBrushPlotAreaLine = 3,
    ZynBrushTitleText = 4,
    ZynBrushTitle = 5,
    ZynBrushTitleLine = 6,
    ZynBrushObjectText = 7,
    ZynBrushObject = 8,
    ZynBrushObjectLine = 9,
    ZynBrushLegend = 10,
    ZynBrushLegendLine = 11,
    ZynBrushLegendText = 12,
    ZynBrushSelection = 13,
    ZynBrushSelectionLine = 14,
    ZynBrushAxisLine = 15,
    ZynBrushMajorGrid = 16, // also around walls
    ZynBrushMinorGrid = 17,
    ZynBrushBand = 18,
    ZynBrushWallBand = 19,
    ZynBrushPlainBand = 20, // where the manager has no effects
    ZynBrushPlainWallBand = 21,
    ZynBrushFloor = 22, // each wall has a bottom, an edge and a top further on
    ZynBrushSideWall = 23,
    ZynBrushBackWall = 24,
    ZynBrushFloorBottom = 25,
    ZynBrushSideWallBottom = 28,
    ZynBrushBackWallBottom = 31,
    ZynBrushAxisLabel = 34,
    ZynBrushAxisLabelLine = 35,
    ZynBrushAxisLabelText = 36,
    ZynBrushAxisName = 37,
    ZynBrushAxisNameLine = 38,
    ZynBrushAxisNameText = 39,
    ZynBrushVerticalThumb = 40,
    ZynBrushHorizontalThumb = 41,
    ZynChartBrushCount = 42,
};

// The brushes of a series.
enum ZynSeriesBrush {
    ZynSeriesFill = 0,
    ZynSeriesLine = 1,
    ZynSeriesBottom = 2, // of three-dimensional shapes
    ZynSeriesSide = 3,
    ZynSeriesTop = 4,
    ZynSeriesMarker = 5,
    ZynSeriesMarkerLine = 6,
    ZynSeriesLight = 7,
    ZynSeriesDark = 8,
    ZynSeriesLabel = 9,
    ZynSeriesLabelLine = 10,
    ZynSeriesLabelText = 11,
    ZynSeriesBrushCount = 12,
};

// Which pair of them a drawing hook takes.
enum ZynSeriesElement { SeriesBody = 8, SeriesMarker = 9 };

// A value, or none.
struct CZynChartValue {
    CZynChartValue() = default;
    CZynChartValue(double value) : m_bEmpty(FALSE), m_dblValue(value) {}

    BOOL IsEmpty() const { return m_bEmpty; }
    void SetEmpty() { *this = CZynChartValue(); }
    bool operator==(const CZynChartValue&) const = default;

    void* m_pData = nullptr; // the caller's
    BOOL m_bEmpty = TRUE;
    double m_dblValue = 0;
};

using CZynChartValueArray = std::vector<CZynChartValue>; // by ZynChartValueIndex

// The value at an index, or none.
CZynChartValue GetValueAt(const CZynChartValueArray& values, int index);

// What a hit test found. The first index is a series, an axis or a chart object, the second a data point or a part.
struct CZynChartHitInfo {
    DWORD m_nHitKind = ZynChartHitNothing;
    int m_nIndex1 = -1;
    int m_nIndex2 = -1;
    int m_nShapeIndex = -1; // the face of a three-dimensional shape, in the order of drawing
    double m_dblValue1 = 0;
    double m_dblValue2 = 0;
    CZynChartObject* m_pObject = nullptr;
    CZynPoint m_ptHit;
    int m_nMouseButton = -1;
};

// A gap in an axis, as it is handed to the drawing.
struct CZynChartScaleBreakMark {
    CZynGraphicsManager* manager = nullptr;
    CZynRect band;
    int style = 0; // 0 none, 1 gap, 2 lines, 3 box, 4 waves, 5 zigzag
    const CZynBrush* fill = nullptr;
    const CZynBrush* line = nullptr;
    double lineWidth = 1;
    const CZynStrokeStyle* strokeStyle = nullptr;
    double below = 0; // the values next to the gap
    double above = 0;
    const CZynChartAxis* axis = nullptr;
    CZynRect limit; // the marks stay in it
};

// The brushes that one series or data point is drawn with, good until the next question.
struct CZynChartSeriesBrushes {
    CZynChartSeriesBrushes() = default;
    CZynChartSeriesBrushes(const CZynChartSeriesBrushes&) = delete;

    const CZynBrush& operator[](int index) const; // never null: an empty brush where there is none

    std::array<const CZynBrush*, ZynSeriesBrushCount> brushes{};
    CZynBrush fill;                 // the first one, with the opacity of the series
    std::array<CZynBrush, 3> sides; // of a solid that has a colour of its own
};

// The sums that a point of a stacked series stands on.
struct CZynChartStackedBase {
    double all = 0;
    double positive = 0;
    double negative = 0;
    double total = 0;
};

// Things that follow a chart's layout and are drawn with it.
class CZynChartAttachedObject : public CObject
{
public:
    virtual void OnAfterLayout(CZynGraphicsManager* manager) {}
    virtual void OnDrawBack(CZynGraphicsManager* manager) {}
    virtual void OnDraw(CZynGraphicsManager* manager) {}
};
