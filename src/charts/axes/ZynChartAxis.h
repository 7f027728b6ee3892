#pragma once

// An axis: the range it shows and its units, the way from values to points and back, its labels, its place and its
// drawing. Derived axes say where the range comes from and which axis crosses them.

#include <list>
#include <tuple>

#include "charts/ZynChartFormats.h"
#include "charts/ZynChartTypes.h"
#include "charts/axes/ZynChartAxisScaleBreakOptions.h"

class CZynChartSide3D;

enum AxisSide {
    SideUnset = -1,
    SideLeft = 0,
    SideBottom = 1,
    SideRight = 2,
    SideTop = 3,
    SideDepthNear = 4,
    SideDepthFar = 5,
};

// Where the line lies on the axis that crosses it.
enum CrossingMode {
    CrossAuto = 0, // at 0 when it is in view
    CrossAtMaximum = 1,
    CrossAtMinimum = 2,
    CrossAtValue = 3,
    CrossAtDefaultSide = 4,
    CrossAtPlotEdge = 5,
};

enum TickStyle { TickNone = 0, TickInside = 1, TickOutside = 2, TickCross = 3 };

enum LabelPlacement {
    LabelsNone = 0,
    LabelsNextToAxis = 1,
    LabelsHigh = 2, // right of the plot area or above it
    LabelsLow = 3,  // left of it or below it
};

// Where a value falls between the marks.
enum AxisRounding { RoundNone = 0, RoundDown = 1, RoundUp = 2, RoundNearest = 3 };

class CZynChartAxis : public CObject
{
    DECLARE_DYNCREATE(CZynChartAxis)

public:
    CZynChartAxis();
    CZynChartAxis(int id, int position, CZynChartVisualObject* chart);
    ~CZynChartAxis() override;

    virtual void CommonInit();
    virtual void Reset();
    virtual void ResetView(); // range, zoom and scrolling; what series and host have chosen stays
    void SetDefaultPosition(int position);
    virtual BOOL IsAxisVisible();
    virtual BOOL HasVisibleSeries();
    virtual BOOL CanShowLabels();
    BOOL IsCustom() const;
    // What depends on the direction: the chart's ratio along the axis and across it.
    double GetScaleAlong() const;
    double GetScaleAcross() const;
    // Whether one of the series' axes is this one, and the series is shown.
    BOOL IsUsedBy(const CZynChartSeries* series) const;
    // The shown ones, and along X also the hidden ones that a shown curve is computed from.
    std::vector<CZynChartSeries*> GetRangeSeries();

    // --- Neighbours
    virtual CZynChartAxis* GetPerpendicularAxis() { return nullptr; }
    virtual CZynChartAxis* GetOppositeAxis() { return nullptr; }
    virtual void GetPerpendicularAxes(CZynChartAxis*& primary, CZynChartAxis*& secondary);
    virtual int GetComponentIndex() { return ZYN_CHART_VALUE_Y; }

    // --- Range and units
    virtual BOOL CalcMinMaxValues(); // the values' range; FALSE when there is none
    virtual void CalcDisplayRange(CZynGraphicsManager* manager, int unitCount = -1);
    virtual void UpdateDisplayedRange(BOOL fromData, double margin);
    virtual int GetUnitCountToDisplay(int hint = -1);
    virtual int GetMaxUnitCount() { return unitCountLimit; }
    virtual double GetMajorUnit();
    // The smallest unit of 1, 2 or 5 times a power of ten that so many of cover the value, with room by the margin.
    double GetNiceUnit(int count, double value, double margin) const;
    // The first multiple above the value, or the next one where that leaves less room than the margin asks for.
    double RoundToUnit(double value, double unit, double margin);
    virtual BOOL SetFixedDisplayRange(double minimum, double maximum, double unit = 0);
    virtual void OnAdjustFixedDisplayRange(double& minimum, double& maximum) {}
    virtual BOOL SetFixedMinimum(double value, BOOL keepScrollRange = FALSE); // TRUE: the other end is fixed too
    virtual BOOL SetFixedMaximum(double value, BOOL keepScrollRange = FALSE);
    virtual BOOL IsFixedDisplayRange() { return rangeFixed; }
    virtual BOOL IsFixedMinimum() { return minFixed; }
    virtual BOOL IsFixedMaximum() { return maxFixed; }
    void ResetRange();
    virtual void SetMajorUnit(double unit, BOOL fixed);
    // Each point has the same number of pixels; negative points switch that off.
    virtual void SetFixedIntervalWidth(int width, int points);
    virtual void SetIndexedSeries(CZynChartSeries* series);
    virtual BOOL IsIndexedMode();
    virtual BOOL AllowsNegativeInIntervalMode();
    virtual BOOL IsLogScale() { return isLogarithmic; }
    virtual BOOL IsNumeric() { return IsScaleNumeric(); }
    virtual BOOL IsScaleNumeric() { return TRUE; }
    double GetLogValue(double value, BOOL toLog) const;
    double GetValueTolerance() const;
    int GetIntervalOffsetUnits(); // that it goes on behind the last point
    double GetFirstDay() const;   // of the dates, whatever is in view
    virtual BOOL IsDisplayDataBetweenTickMarks() { return FALSE; }
    virtual BOOL CanDisplayDataBetweenTickMarks() { return TRUE; }
    virtual BOOL SetDisplayDataBetweenTickMarks(BOOL on, BOOL redraw = FALSE);

    // --- From values to points and back
    virtual double ValueToPoint(double value, BOOL noCenter = FALSE, BOOL raw = TRUE); // along the axis
    virtual CZynPoint PointFromValue(double value, BOOL noCenter = FALSE, BOOL onWall = FALSE, BOOL raw = TRUE);
    virtual double PointToValue(const CZynPoint& point, int rounding = RoundNone);
    virtual double PointToValueInScrollRange(const CZynPoint& point, int rounding = RoundNone);
    virtual double ValueSpanToSize(double span);
    double ValueToScene(double value, const CZynPoint& start, double length, BOOL center, int component, BOOL raw);
    double GetUnitSize();                          // pixels of 1
    virtual double GetAxisSize(BOOL in3D = FALSE); // negative where the values run backwards
    virtual double GetBaseUnitSize();
    BOOL IsChart3D() const;
    BOOL IsPointOnAxis(const CZynPoint& point) const;
    BOOL IsValueInBox3D(double coordinate) const;

    // --- Scrolling and zoom
    void SetScrollRange(double a, double b, BOOL replace);
    void SaveState();
    void RestoreState();
    virtual BOOL Scroll(double distance, BOOL inValues); // steps of the wheel, or a difference of values
    virtual BOOL ScrollTo(double value);
    virtual BOOL Zoom(int steps, const CZynPoint& point);
    virtual void UnZoom();
    void EndIntervalZoom();
    virtual BOOL CanZoom();
    virtual BOOL CanScrollAxis();
    virtual BOOL CanScroll(); // there is more than what is shown
    virtual BOOL IsZoomOverAxisOnly() { return wheelZoomOnAxisOnly; }
    BOOL ShowScrollBar(BOOL show, BOOL redraw = FALSE); // reaches new values after SetScrollRange
    virtual BOOL IsScrollBarVisible();
    virtual BOOL IsScrollBarAlwaysVisible() { return scrollBarPinned; }
    virtual void UpdateScrollBarRects();
    BOOL DragThumbHandle(int handle, const CZynPoint& point, double grabOffset);
    double GetScrollBarSize(BOOL scaled = TRUE) const;
    double GetMinThumbSize(BOOL scaled = TRUE) const;

    // --- Labels
    CString GetDisplayFormat(double value);
    virtual void FormatValue(double value, CString& text);
    virtual void FormatAxisValue(double value, CString& text);
    virtual void CalcMaxLabelSize(CZynGraphicsManager* manager);
    virtual BOOL HasRotatedLabels() { return FALSE; }
    virtual BOOL IsMarked(double value) { return TRUE; } // with a tick and a label
    virtual double GetDrawingAngle(double value) { return 0; }
    void SetThumbnailMode(BOOL on, double fontScale);

    // --- Place
    virtual BOOL IsVertical() const { return isVertical; }
    void SetVertical(BOOL vertical);
    virtual void SwapDirection();
    int GetMajorTickLength(BOOL scaled = TRUE) const;
    int GetMinorTickLength(BOOL scaled = TRUE) const;
    double GetAxisThickness() const;
    virtual void SetScaleRatio(const CZynSize& ratio);
    virtual double GetCrossValue(BOOL inScreen = FALSE);
    virtual void CalcAxisPos(const CZynRect& area, BOOL keepPrevious);
    virtual void UpdateAxisPos(const CZynRect& area);
    virtual void CalcLabelsRect(const CZynRect& area);
    virtual void OnAfterCalcLabelsRect() {}
    virtual void AdjustPlotArea(CZynRect& area, const CZynRect& outer);
    virtual void CalcTitleRect(CZynGraphicsManager* manager, CZynRect& area, const CZynRect& outer, BOOL secondPass);
    BOOL HasLabels(); // they are shown, if there is anything to say
    // Left of a vertical axis or below a horizontal one: what stands beside the line, and the labels.
    virtual BOOL IsOutwardLow();
    BOOL AreLabelsLow();
    virtual CZynRect GetBounds(BOOL withLabels, BOOL withTicks, BOOL withScrollBar);
    virtual CZynRect GetAxisPlotRect(); // spanned with the axis that crosses it

    // --- Parts of an axis that share the plot area
    virtual CZynRect CollectPlotRects(CArray<CZynRect, const CZynRect&>& rects);
    virtual CZynChartAxis* Split(double percent, int gap = 10, CRuntimeClass* axisClass = nullptr, BOOL farEnd = TRUE);
    virtual BOOL CanResize(const CZynPoint& offset, BOOL atEnd);
    void SetAxisOffsets(double start, double end, int gap);
    double GetAxisPartGap() const;
    BOOL UpdateAxisOffsets(const CZynPoint& offset, BOOL atEnd, const CZynRect& plotArea);

    // --- Hit test
    virtual BOOL HitTest(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask);
    virtual BOOL HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit);
    virtual BOOL HitTestAxisLine(const CZynPoint& point, double tolerance);
    virtual BOOL HitTestAxisShape(const CZynPoint& point);
    virtual BOOL HitTestAxisLabels(const CZynPoint& point);

    // --- Drawing
    virtual void OnDraw(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawAxisLine(CZynGraphicsManager* manager);
    virtual void OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawAxisLabels(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnFillInterlace(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawScrollBar(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void DrawScrollBar(CZynGraphicsManager* manager);

    // --- In three dimensions
    virtual void UpdateAxisPos3D(const CZynRect& plotArea, BOOL fixed);
    virtual CZynPoint GetPoint3D(double coordinate, BOOL onWall);
    virtual void GetGridLinePoints3D(double value, CZynPoint& first, CZynPoint& second);
    virtual CZynRect CalcLabelRect3D(const CZynPoint& anchor, const CZynSize& size);
    virtual void OnDrawAxisName3D(CZynGraphicsManager* manager);
    virtual void OnDrawAxisOnWall(CZynGraphicsManager* manager, const CZynChartSide3D& face);
    virtual void OnFillInterlaceOnWall(CZynGraphicsManager* manager, const CZynChartSide3D& face, BOOL firstWall);
    virtual void OnDrawGridLinesOnWall(CZynGraphicsManager* manager, const CZynChartSide3D& face, BOOL firstWall);

    // --- Scale breaks
    virtual BOOL CanDisplayScaleBreaks();
    virtual void UpdateScaleBreaks();
    virtual void CreateSegmentsFromBreaks();
    BOOL HasScaleBreaks() const; // more than one segment is in view
    int GetVisibleSegmentCount() const;
    void BuildSegments(); // out of the values, or of the host's breaks
    void CalcSegmentPositions();
    void CalcSegmentRanges(CZynGraphicsManager* manager);
    void CalcSegmentLabelSizes(CZynGraphicsManager* manager);
    virtual double ValueToPointWithBreaks(double value, BOOL noCenter);
    virtual double PointToValueWithBreaks(const CZynPoint& point, int rounding);
    BOOL FindSegmentByValue(double value, const CZynChartAxisSegment*& segment) const;
    BOOL FindSegmentByPoint(const CZynPoint& point, const CZynChartAxisSegment*& segment, int& index) const;
    BOOL FindScaleBreak(double value, const CZynChartAxisScaleBreak*& scaleBreak, int& index) const;
    BOOL GetScaleBreakAtPoint(const CZynPoint& point, CZynChartAxisScaleBreak& scaleBreak, int& index) const;
    virtual void OnDrawScaleBreaks(CZynGraphicsManager* manager, const CZynRect& rect);

    // What a host sets is copied with a chart, in ZynChartVisualObjectCopy.cpp.

    // --- Identity
    BOOL rangeComputed = FALSE;
    int axisId = -1;
    int side = SideUnset;
    CZynChartVisualObject* ownerChart = nullptr;

    // --- Looks
    CZynChartLineFormat lineStyle; // of the line, the ticks and the scroll bar
    CZynBrush bandFill;
    CZynBrush bandFill2;
    double labelGap = 2;
    double titleGap = 0;
    BOOL titleShown = FALSE;
    CString titleText = u"Axis Title";
    CZynRect titleRect;
    CZynChartTextElementFormat titleStyle;
    CString labelSizeSample; // measured instead of the labels
    CZynSize fixedLabelSize;
    CZynSize largestLabelSize;
    CZynRect labelsRect;
    CZynChartTextElementFormat labelStyle;
    int majorTicks = TickOutside;
    int minorTicks = TickNone;
    int labelPlacement = LabelsNextToAxis;
    CZynChartLineFormat majorGridStyle;
    CZynChartLineFormat minorGridStyle;

    // --- Crossing, format, visibility
    int crossingMode = CrossAuto;
    double crossingValue = 0;
    CString valueFormat;
    BOOL isReversed = FALSE;
    BOOL isShown = TRUE;
    BOOL shownWithoutSeries = FALSE;
    int unitCountLimit = 9;
    BOOL dateValues = FALSE;
    BOOL unanchoredRange = FALSE; // 0 doesn't attract the range
    CZynPoint dragPoint;          // of a pan
    BOOL thumbnailMode = FALSE;
    BOOL labelsForcedLow = FALSE; // a data table stands below
    BOOL exactClip = FALSE;       // the series' clip is not a pixel larger
    BOOL clampsValues3D = TRUE;   // values stay inside fixed ends

    // --- Scale
    double shownMax = 0;
    double shownMin = 0;
    int shownUnitCount = 0; // 0: not laid out
    int thinningThreshold = 3;
    BOOL majorGridShown = TRUE;
    BOOL minorGridShown = FALSE;
    int minorPerMajor = 5;
    BOOL isLogarithmic = FALSE;
    double logBase = 10;
    double labelDivisor = 0;
    int majorTickLength = 6;
    int minorTickLength = 3;

    // --- Geometry. Start and end change places on a reversed axis.
    CZynPoint lineStart;
    CZynPoint lineEnd;
    CZynPoint keptLineStart;
    CZynPoint keptLineEnd;

    // --- For series and renderers
    BOOL pointsBetweenTicks = FALSE;
    int barOverlapPercent = -1;
    int categoryGapPercent = 150; // of a bar
    BOOL borrowedScale = FALSE;   // the opposite axis' own
    CZynChartSeries* indexSeries = nullptr;
    BOOL isVertical = FALSE;

    // --- Fixed range and units
    BOOL rangeFixed = FALSE;
    BOOL minFixed = FALSE;
    BOOL maxFixed = FALSE;
    BOOL intervalMode = FALSE;
    int intervalWidth = 10;
    int pointsPerInterval = 1;
    int intervalShift = 0;
    BOOL intervalLinear = TRUE;
    BOOL partialIntervalCounted = FALSE;
    BOOL isSecondary = FALSE;
    double rangeMin = 0;
    double rangeMax = 0;
    BOOL majorUnitFixed = FALSE;
    double majorUnit = 0; // on a logarithmic axis the base
    double minorUnit = 0;
    BOOL denseCategoryUnits = TRUE; // FALSE: no steps past the last name
    BOOL unitCountFixed = FALSE;
    int fixedUnitCount = 10;
    double majorUnitMultiple = 0;
    int majorUnitPixels = 0;

    // --- Scroll and zoom
    struct SavedRange {
        BOOL rangeFixed = FALSE;
        BOOL minFixed = FALSE;
        BOOL maxFixed = FALSE;
        double rangeMin = 0;
        double rangeMax = 0;
        double shownMin = 0;
        double shownMax = 0;
        int intervalWidth = 0;
        int pointsPerInterval = 0;
    } savedRange;
    BOOL rangeSaved = FALSE; // the axis is scrolled or zoomed
    BOOL wheelZoomOnAxisOnly = FALSE;
    BOOL resetZoomOnNewData = FALSE;
    BOOL bandsShown = FALSE;
    int firstBand = 0;
    int bandStep = 2;
    BOOL zoomAllowed = TRUE;
    BOOL scrollAllowed = TRUE;
    int unzoomedPoints = 0;      // in an interval, before the zoom; 0: there is none
    double scrollMin = -DBL_MAX; // the lowest and the highest number: no limit
    double scrollMax = DBL_MAX;
    double ownScrollMin = -DBL_MAX; // the last range that a layout has set: another one is the host's
    double ownScrollMax = DBL_MAX;
    double zoomLimit = 1000;
    BOOL scrollBarShown = FALSE;
    BOOL scrollBarPinned = FALSE;
    CZynRect scrollBarRect;
    double scrollBarThickness = 8;
    double thumbMinLength = 16;
    BOOL thumbHandles = FALSE;   // they resize it
    BOOL scrollBarOuter = FALSE; // right of the axis or above it
    CZynRect thumbRect;
    CZynRect thumbStartHandleRect;
    CZynRect thumbEndHandleRect;
    BOOL intervalNegativesAllowed = TRUE;

    // --- Labels, parts and links
    BOOL firstLabelRounded = TRUE;
    BOOL labelThinning = TRUE; // FALSE: each name that has room
    CZynChartAxis* perpendicularOverride = nullptr;
    BOOL gridToCrossingAxis = TRUE; // not over the whole plot area
    CZynChartAxis* previousPart = nullptr;
    CZynChartAxis* nextPart = nullptr;
    int partHitMargin = 3;
    double startOffsetPercent = 0;
    double endOffsetPercent = 0;
    int partGap = 10;
    std::vector<CRect> majorGridRects; // where the last drawing has put the lines
    std::vector<CRect> minorGridRects;
    double minPointSpacing = ZynUnset;
    BOOL breaksEnabled = FALSE;
    std::list<CZynChartAxisScaleBreak> breakList;
    std::list<CZynChartAxisSegment> segmentList;
    CZynChartAxisScaleBreakOptions breakOptions;

    // --- In three dimensions
    double sceneLength = 0; // on the screen
    CZynPoint sceneStart;
    CZynPoint sceneEnd;
    BOOL bandsOnFirstWall = TRUE;
    BOOL bandsOnSecondWall = TRUE;
    BOOL gridOnFirstWall = TRUE;
    BOOL gridOnSecondWall = TRUE;
    // What it has taken from its opposite, when a series of its own comes.
    void ReturnScale();

protected:
    static constexpr int GridHitMargin = 4;
    // TRUE, for the test that has found the axis.
    BOOL ReportHit(CZynChartHitInfo* hit, DWORD kind, int index = -1, double distance = 0) const;
    const CZynBrush& GetBandFill(CZynGraphicsManager* manager) const;
    void UpdateScrollRange(); // by what is shown now

private:
    void CollectSegments();
    double GetRoomOutside(const CZynRect& area); // for labels and scroll bar
    void DrawGridLines(CZynGraphicsManager* manager, const CZynRect& rect, BOOL major);
    // What it takes from its opposite while it has no series itself, and what it had before.
    using Scale = std::tuple<BOOL, BOOL, BOOL, double, double, double, int, int, BOOL, BOOL, BOOL, CString>;
    auto TieScale()
    {
        return std::tie(rangeFixed, minFixed, maxFixed, rangeMin, rangeMax, majorUnitMultiple, unitCountLimit,
                        majorUnitPixels, unanchoredRange, firstLabelRounded, dateValues, valueFormat);
    }
    Scale ownScale;
    BOOL IsOwnScrollRange() const;
};
