#pragma once

// A series: its values, their ranges, texts and looks. The points are objects, or plain arrays of values where there
// are many, or a formula's curve; every question can be asked in each of these modes.

#include <array>
#include <map>
#include <memory>

#include "charts/ZynChartTypes.h"
#include "charts/series/PointGroups.h"
#include "charts/series/ZynChartDataPoint.h"
#include "charts/series/ZynChartSeriesFormat.h"
#include "visual/ZynVisualDataObject.h"

class CZynBaseChartImpl;
class CZynChartBaseFormula;
class CZynChartErrorBarsSeries;
struct CZynChartRotationRecord;

class CZynChartSeries : public CZynVisualDataObject
{
    DECLARE_DYNCREATE(CZynChartSeries)

public:
    enum Change { PointsAdded = 0, PointsRemoved = 1, PointsMoved = 2, PointsReplaced = 3 };

    // A series made by name belongs to no chart until one adds it.
    CZynChartSeries();
    CZynChartSeries(CZynChartVisualObject* chart, int category, int type);
    CZynChartSeries(CZynChartVisualObject* chart, const CString& name, const CZynColor& color, int category, int type);
    ~CZynChartSeries() override;

    virtual void CopyFrom(const CZynChartSeries& source);
    void CopyFrom(const CZynVisualDataObject& source) override;
    CZynVisualDataObject* CreateCopy() const override;
    virtual void GetName(CString& name) const;
    virtual void SetChart(CZynChartVisualObject* chart); // also of the renderer and of children
    void LeaveChart();                                   // before it is deleted
    virtual void SetScaleRatio(const CZynSize& ratio);

    // --- Points
    virtual int GetDataPointCount();
    // In arrays of values one object, filled again by the next call. Whoever keeps a point and gives it another value
    // later calls RecalcMinMaxValues, as after writing into the arrays themselves.
    virtual CZynChartDataPoint* GetDataPointAt(int index);
    virtual int FindDataPoint(const CZynChartDataPoint* point);
    virtual CZynChartValueArray GetDataPointValues(int index);
    virtual CZynChartValue GetDataPointValue(int index, int valueIndex);
    virtual CZynChartValue GetDataPointScreenValue(int index, int valueIndex); // what an animation shows
    virtual BOOL SetDataPointValue(int index, double value, int valueIndex = ZYN_CHART_VALUE_Y);
    virtual int AddDataPoint(const CZynChartValue& y, const CZynChartValue& x, const CZynChartValue& y1,
                             const CZynChartSeriesFormat* format = nullptr, DWORD_PTR userData = 0,
                             const CString& category = CString());
    virtual int AddDataPoint(double y, double x, const CZynChartSeriesFormat* format = nullptr, DWORD_PTR userData = 0);
    virtual int AddDataPoint(double y, const CZynChartSeriesFormat* format = nullptr, DWORD_PTR userData = 0);
    virtual int AddDataPoint(const CString& category, double y, const CZynChartSeriesFormat* format = nullptr,
                             DWORD_PTR userData = 0);
    virtual int AddDataPoint(const CZynChartDataPoint& point); // a copy
    virtual int AddDataPoint(CZynChartDataPoint* point);       // the series' from now on
    virtual int AddEmptyDataPoint(double x, DWORD_PTR userData = 0, const CZynChartSeriesFormat* format = nullptr);
    virtual int AddEmptyDataPoint(DWORD_PTR userData = 0, const CZynChartSeriesFormat* format = nullptr);
    virtual int AddEmptyDataPoint(const CString& category, DWORD_PTR userData = 0,
                                  const CZynChartSeriesFormat* format = nullptr);
    // Into the arrays where that is possible; the second makes an object of each.
    virtual int AddDataPoints(const std::vector<double>& y, const std::vector<double>* x = nullptr,
                              const std::vector<double>* y1 = nullptr, BOOL recalc = TRUE);
    virtual int AddDataPointObjects(const std::vector<double>& y, const std::vector<double>* x = nullptr,
                                    const std::vector<double>* y1 = nullptr, BOOL recalc = TRUE);
    virtual int RemoveDataPoints(int start, int count, BOOL freeExtra = FALSE);
    virtual void RemoveAllDataPoints();
    virtual void MoveDataPoints(int from, int to, int count);
    virtual void SetDataPointCount(int count);
    virtual void CopyDataPointsTo(std::vector<std::unique_ptr<CZynChartDataPoint>>& points);
    virtual void SetValueArraySize(int size, BOOL add, int valueIndex = ZYN_CHART_VALUE_Y);
    virtual BOOL IsValueArrayMode();
    virtual double GetEmptyValue() { return m_dblEmptyValue; }
    virtual int GetFirstValueIndex() { return m_nFirstValueIndex; }
    CArray<double, double>* GetAuxArray(int index); // made on first use; formulas work in them
    virtual void OnDataChanged(int change) {}
    // The newest values only.
    virtual void EnableBuffer(BOOL enable, int size, BOOL wraps = FALSE, BOOL fill = FALSE, double fillValue = 0);
    virtual void OnBufferValueAdded();
    virtual double GetIntervalWidth() { return 1; }

    // --- Ranges
    virtual void RecalcMinMaxValues(); // out of all values, whoever has changed them
    void UpdateRanges();               // the same where the series knows of all changes, or only the view is another
    virtual CZynChartValue GetMinValue(int valueIndex);
    virtual CZynChartValue GetMaxValue(int valueIndex);
    virtual void ResetMinMaxValues();
    virtual void UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index);
    void EnsureRangeValid();
    // Of a long line of plain points; null: go over them.
    const PointGroups* GetPointGroups();
    virtual BOOL HasPointLooks();                                    // points may look different from the series
    virtual void SetIgnoreEmptyValues(int mode, BOOL recalc = TRUE); // ZynEmptyPoints
    int GetEmptyPointMode() const { return m_bIgnoreEmptyValues; }
    virtual BOOL HasValues(int valueIndex);
    virtual BOOL HasXValues();
    virtual BOOL HasZValues() { return m_bHasZValues; }
    double GetMinXStep() const { return m_dblMinXStep; }
    CZynChartStackedBase GetStackedBase(int index); // the sums below this series
    double GetStackedEnd(int index);                // where its value ends above them

    // --- Layout
    virtual void OnPrepareScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) {}
    virtual void OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area);
    int GetFirstDrawnPoint();
    int GetLastDrawnPoint();
    void FindPlacesWhenAsked(BOOL enable) { m_bPlacesWhenAsked = enable; } // none is kept with the points
    virtual BOOL RestrictsToDisplayRange() { return TRUE; }
    virtual BOOL IsDataPointScreenPointsEmpty(int index);
    virtual int GetDataPointScreenPointCount(int index);
    virtual CZynPoint GetDataPointScreenPoint(int index, int which = 0);
    virtual void SetDataPointScreenPoint(int index, int which, const CZynPoint& point);
    virtual void RemoveDataPointScreenPoints(int index);
    virtual CZynPoint GetScreenPointForValues(const CZynChartValueArray& values, int index);
    virtual const CZynPointsArray& GetVirtualScreenPoints();
    virtual CZynRect GetAxesRect();
    virtual CZynRect GetExtraRect() { return {}; }            // of a caption
    virtual CZynSize GetCachedSize() { return m_sizeCached; } // the largest data label
    virtual void ResetCachedSize() { m_sizeCached = {}; }

    // --- Axes: 0 X, 1 Y, 2 Z
    CZynChartAxis* GetRelatedAxis(int which) const;
    BOOL IsRelatedAxis(const CZynChartAxis* axis) const;
    virtual void SetRelatedAxis(CZynChartAxis* axis, int which);
    virtual void SetRelatedAxes(CZynChartAxis* x, CZynChartAxis* y, CZynChartAxis* z = nullptr);
    virtual void ReplaceAxis(CZynChartAxis* old, CZynChartAxis* axis);
    virtual void BindDefaultAxes(BOOL primary = TRUE);
    BOOL UsesCustomAxes() const;
    virtual void UpdateAxisCategoryNames();
    virtual void SetIndexedX(BOOL indexed);
    virtual BOOL IsIndexedX() const { return m_bIndexedX; }
    int GetColumnOverlapPercent() const;
    int GetColumnDistancePercent() const;

    // --- Looks
    virtual const CZynChartSeriesFormat* GetColors(CZynChartSeriesBrushes& brushes, int index); // null: draw nothing
    virtual CZynChartSeriesFormat* GetDataPointFormat(int index, BOOL create = FALSE);
    virtual const CZynChartSeriesFormat* GetDataPointFormatOrDefault(int index);
    virtual void ResetDataPointFormatColors(int index);
    void SetSeriesColor(const CZynColor& color);
    // Lines, marks and texts in the theme's colours, lighter where they would disappear; again when the theme changes.
    void SetReadableColors(BOOL onDark);
    std::vector<CZynBrush*> GetBrushesForDark(); // those that it has made lighter
    virtual void FlipFillGradients();
    void SetCurveType(int type); // ZynCurveType
    int GetCurveType() const;
    int GetThemeColorKind() const;
    virtual int GetDefaultThemeColorKind() { return 0; }
    virtual BOOL IsShadowEnabled() { return m_format.m_shadow.m_bShadow; }
    virtual int GetDefaultShadowAngle() { return 315; }
    int GetShadowAngle();
    int GetShadowTransparency();
    virtual BOOL IsColorEachPoint();
    virtual void SetColorEachPoint(BOOL set, BOOL redraw = FALSE);
    virtual BOOL GetLineOption() { return FALSE; }     // each segment has its point's look
    virtual BOOL GetLineDrawOption() { return FALSE; } // a closed line is filled
    virtual BOOL SetDataPointColorIndex(int index, int colorIndex);
    virtual int GetDataPointColorIndex(int index);
    void SetDataPointMarkerShown(int index, BOOL show);
    void SetDataPointMarkerSize(int index, int size);
    void SetDataPointMarkerOptions(int index, int shape, BOOL show, int size);
    void ShowDataPointLabel(int index, BOOL show);
    void SetDataPointLabelAngle(int index, double angle);
    void SetDataPointLabelOption(int index, int content); // ZynLabelContent
    void SetDataPointLabelStyle(int index, int position); // CZynChartDataLabelOptions::Position

    // --- Renderer
    CZynBaseChartImpl* GetChartImpl(); // made on first use
    virtual CZynBaseChartImpl* CreateChartImpl(int category);
    BOOL CanChangeCategory(ZynChartCategory category);
    // Go on with the answer: another class of series may have taken this one's place.
    CZynChartSeries* ChangeCategory(ZynChartCategory category, ZynChartType type, BOOL recalc = TRUE,
                                    BOOL redraw = TRUE);
    virtual void PrepareForCategoryChange() {}
    // What a series on axes has besides its points and its look.
    void HandOver(CZynChartSeries& successor, BOOL isIndexed);
    virtual BOOL StartsNewColorGroup() { return FALSE; }
    virtual BOOL IsAltDoughnut() { return FALSE; }

    // --- What a renderer keeps with each point
    virtual CZynRect GetDataPointScreenRect(int index);
    virtual void SetDataPointScreenRect(int index, const CZynRect& rect);
    virtual CZynRect GetDataPointLabelRect(int index);
    virtual void SetDataPointLabelRect(int index, const CZynRect& rect);
    // FALSE: there is none.
    virtual BOOL GetDataPointLabelConnector(int index, CZynPoint& start, CZynPoint& anchor, CZynPoint& end);
    virtual void SetDataPointLabelConnector(int index, const CZynPoint& start, const CZynPoint& anchor,
                                            const CZynPoint& end);
    virtual double GetDataPointLabelAngle(int index);
    virtual double GetDataPointLabelDistance(int index);
    virtual void SetDataPointLabelWrapped(BOOL wrapped, int index);
    virtual BOOL IsDataPointLabelWrapped(int index);
    virtual CZynChartShape3D* GetDataPointShape3D(int index);
    virtual void SetDataPointShape3D(CZynChartShape3D* shape, int index);       // the point's from now on
    virtual BOOL SetDataPointShape3D(const CZynChartShape3D& shape, int index); // a copy
    virtual void ResetShapes3D();

    // --- Texts
    virtual BOOL SetDataPointText(int index, const CString& text);
    virtual BOOL GetDataPointText(int index, CString& text);
    virtual CString GetDataPointCategoryName(int index);
    virtual BOOL SetDataPointCategoryName(const CString& name, int index);
    virtual BOOL GetDataPointLabelText(int index, DWORD flags, CString& text); // appended
    virtual BOOL GetDataPointTableText(int index, CString& text, int decimals = -1);
    virtual BOOL GetDataPointTooltip(int index, CString& title, CString& text);
    virtual void GetDataPointDisplayName(int index, CString& text);
    virtual int GetDefaultLabelContent() { return ZYN_LABEL_X_VALUE; }

    // --- Legend
    BOOL IsInLegend();
    virtual int GetLegendEntryCount();
    virtual BOOL IsDataPointVisible(int index);
    virtual BOOL IsNegativeValueHidden() { return FALSE; }
    virtual void SetHideNegativeValues(BOOL hide) { m_bHideNegativeValues = hide; }

    // --- Mouse
    virtual BOOL HitTest(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask);
    virtual BOOL HitTestDataPoint(const CZynPoint& point, CZynChartHitInfo* hit);
    virtual BOOL HitTestDataLabel(const CZynPoint& point, CZynChartHitInfo* hit);
    virtual BOOL HitTestSeriesArea(const CZynPoint& point, CZynChartHitInfo* hit);
    virtual BOOL OnDataLabelMouse(CZynChartRotationRecord& drag) { return FALSE; }

    // --- Animation
    virtual BOOL StartAnimation(double duration, int style = 0, int transition = 0, int valueIndex = -1);
    virtual void OnAnimationStep(double factor, BOOL reset);
    void OnAnimationValueChanged(double value) override;
    void OnAnimationFinished() override;
    virtual BOOL HasDefaultAnimation() { return TRUE; }
    virtual int GetDefaultAnimationStyle() { return HasDefaultAnimation() ? ZynAnimationGrow : ZynAnimationNone; }
    virtual int GetDefaultAnimatedValueIndex(int style);
    BOOL IsAnimating() const;
    int GetAnimationStyle() const { return m_nAnimationStyle; }
    double GetAnimationProgress() const;

    // --- Error bars
    virtual BOOL CreateErrorBars(const CZynChartBaseFormula& formula, int flags);
    virtual BOOL UpdateErrorBars(int flags);
    virtual void RemoveErrorBars();
    CZynChartErrorBarsSeries* GetErrorBarsSeries() const { return m_pErrorBarsSeries.get(); }
    virtual CZynChartValue GetErrorBarsCenterValue(int index, int valueIndex);
    virtual CZynChartValue GetErrorBarsCenterScreenValue(int index, int valueIndex);
    virtual CZynPoint GetErrorBarsAnchorPoint(int index);

    // --- Formula
    void SetFormula(const CZynChartBaseFormula& formula, BOOL redraw = FALSE); // a copy
    CZynChartBaseFormula* GetComputedFormula() const;                          // null when it is virtual
    BOOL HasComputedFormula() const;
    BOOL IsVirtualFormula() const;
    virtual BOOL OnCalculateVirtualValue(double x, CZynChartValue& value, int userData) { return FALSE; }
    virtual CObject* GetAttachedObject() { return nullptr; }

    CString m_strName;
    CString m_strDefaultName = u"Series";
    BOOL m_bVisible = TRUE;
    BOOL m_bInLegend = TRUE;
    BOOL m_bInLegendWhenHidden = FALSE;
    BOOL m_bLegendPerPoint = FALSE;
    int m_nRendererOption = 5; // between the legend's key and its label
    CZynRect m_rectLegendKey;
    CZynRect m_rectLegendLabel;
    BOOL m_bDrawFirst = FALSE; // below the others: bands

    CZynChartSeriesFormat m_format;
    int m_chartCategory = ZYN_CHART_DEFAULT;
    int m_chartType = ZYN_CHART_TYPE_DEFAULT;
    int m_nStackGroup = 0;
    int m_nColumnIndex = 0; // among the columns of a category
    BOOL m_bColorEachPoint = FALSE;
    int m_nColorIndex = 0;
    int m_nThemeColorKind = 0; // a gradient (ZynGradient)
    BOOL m_bHideNegativeValues = TRUE;
    int m_bIgnoreEmptyValues = ZynEmptyPointsCount;

    // --- Points
    std::vector<std::unique_ptr<CZynChartDataPoint>> m_arDataPoints; // some may be missing
    std::vector<std::unique_ptr<CArray<double, double>>> m_arAuxArrays;
    std::vector<double> m_arYValues; // not empty: the points are in these three
    std::vector<double> m_arY1Values;
    std::vector<double> m_arXValues;
    CZynChartDataPoint m_virtualPoint; // the one that is handed out of them
    int m_nFirstValueIndex = 0;
    double m_dblEmptyValue = 0;
    int m_nValueArrayXOption1 = 32; // pixels of an interval, and points in it
    int m_nValueArrayXOption2 = 32;
    int m_nValueArrayXFlag1 = 1;
    int m_nValueArrayXFlag2 = 1;
    BOOL m_bBufferMode = FALSE;
    int m_nBufferSize = 0;
    int m_nBufferPos = 0;
    BOOL m_bBufferUpdatesAxes = TRUE;
    BOOL m_bBufferWraps = FALSE;
    int m_nBufferVisibleCount = 0;

    // --- Ranges
    CZynChartValueArray m_arMinValues;
    CZynChartValueArray m_arMaxValues;
    BOOL m_bHasXValues = FALSE;
    BOOL m_bHasZValues = FALSE;
    double m_dblMinXStep = ZynUnset;
    BOOL m_bRangeValid = FALSE; // computed since the last change
    BOOL m_bRangeLost = FALSE;  // an end of it has gone
    int m_nFirstVisiblePoint = 0;
    int m_nLastVisiblePoint = 0;
    BOOL m_bIndexedX = FALSE;

    // --- Geometry of points in arrays
    std::map<int, CZynRect> m_mapScreenRects;
    std::map<int, CZynRect> m_mapLabelRects;
    std::map<int, std::pair<CZynPoint, CZynPoint>> m_mapLabelConnectors;
    std::map<int, CZynPoint> m_mapLabelConnectorEnds;
    CZynSize m_sizeCached;
    CZynPointsArray m_arVirtualScreenPoints;

    // --- Neighbours
    CZynChartVisualObject* m_pChart = nullptr;
    CZynChartAxis* m_pXAxis = nullptr;
    CZynChartAxis* m_pYAxis = nullptr;
    CZynChartAxis* m_pZAxis = nullptr;
    CZynChartSeries* m_pParentSeries = nullptr;
    std::unique_ptr<CZynBaseChartImpl> m_pChartImpl;
    std::unique_ptr<CZynChartBaseFormula> m_pFormula;
    std::unique_ptr<CZynChartErrorBarsSeries> m_pErrorBarsSeries;

    int m_nAnimationStyle = 0;
    int m_nAnimatedValueIndex = -1;
    BOOL m_bBuildingDisplayName = FALSE;
    int m_nReserved2 = -1;

protected:
    // One end of a range, or that of the error bars where they reach further.
    void SetMinValue(double value, int valueIndex);
    void SetMaxValue(double value, int valueIndex);
    void MarkChartDirty();
    void WidenRange(double value, int valueIndex, int index);
    void LoseRange(const CZynChartValue& value,
                   int valueIndex); // it is replaced or goes
    virtual PointGroups::Point ReadPoint(int index) const;
    PointGroups m_groups{[this](int index) { return ReadPoint(index); }};
    BOOL m_bChangesKnown = FALSE; // the groups are good

private:
    std::array<CZynBrush*, 4> GetThinBrushes(); // of lines, marks and texts
    CZynColor GetColorOnDark();
    void HandOverPlace(CZynChartSeries& successor) const; // among the others, and in time
    // What labels say and where they stand, as long as nobody has chosen anything else, goes by the kind of chart.
    void FollowUsualLabels(const CZynChartDataLabelOptions& before, const CZynChartDataLabelOptions& now);
    void TakeLookOf(CZynChartSeries& predecessor, const CZynChartDataLabelOptions& usualBefore); // of another kind
    CZynChartSeries* GiveWay(const CZynChartDataLabelOptions& usualBefore, BOOL redraw); // to a series of another class
    void MakePointObjects();
    BOOL KeepsPlaces() { return !m_bPlacesWhenAsked && !IsValueArrayMode(); }
    std::pair<int, int> GetPointsNear(const CZynPoint& point);
    void UpdateTickMode();
    void LeaveIndex();
    int AddToArrays(const CZynChartDataPoint& point);
    int StoreInBuffer(std::unique_ptr<CZynChartDataPoint> point);
    void FoldIntoRanges(const CZynChartValueArray& values, int index);
    void FoldNewPoints(int first);
    void FoldGroups(const PointGroups& groups, int first, int last);
    void UpdateMinXStep(const CZynChartValue& previous, const CZynChartValue& next);
    void ShowNewPoint(int index);
    BOOL StacksLikeBars();
    std::vector<CZynChartSeries*> GetStackGroup() const;
    double GetStackedTop(double value, int index, BOOL shown, double* base);
    void CalcStackedPoint(int index);
    BOOL IsHitTestable(const CZynPoint& point, BOOL inAxes);

    BOOL m_bPlacesWhenAsked = FALSE;
    double m_dblGroupedEmptyValue = 0; // that the groups were made with
};
