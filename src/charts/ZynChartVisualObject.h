#pragma once

// A chart: it owns its axes, its series and what is drawn over them, places everything, draws it and answers the mouse.
// Nothing is placed before it is drawn: setters mark the chart dirty, and the next drawing lays it out. Looks and texts
// pass through virtual operations, so that a derived chart changes one thing in one place.

#include <memory>
#include <set>

#include "charts/ZynChartFormats.h"
#include "charts/ZynChartMouseConfig.h"
#include "charts/ZynChartTheme.h"
#include "charts/ZynChartTypes.h"
#include "charts/series/ZynChartSeriesFormat.h"
#include "visual/ZynBaseVisualObject.h"

class CZynBaseChartImpl;
class CZynChartDiagram3D;
class CZynChartLegendCell;
class CZynChartLegendVisualObject;
class CZynEngine3D;
class CZynGeometry;
class CZynSurfaceChart3DImpl;
struct CZynChartDataPoint;
struct CZynChartLegendCellFormat;
struct CZynChartRotationRecord;

// One end of a range, for an axis or for the primary axis at the same place in the list.
struct CZynChartAxisValue {
    CZynChartAxis* m_pAxis = nullptr;
    BOOL m_bEmpty = TRUE;
    double m_dblValue = 0;
};

class CZynChartVisualObject : public CZynBaseVisualObject
{
    DECLARE_DYNCREATE(CZynChartVisualObject)

public:
    explicit CZynChartVisualObject(CZynVisualContainer* container = nullptr);
    ~CZynChartVisualObject() override;

    // --- The chart as a whole
    void ShowChartTitle(BOOL show, BOOL overlap = FALSE, BOOL redraw = TRUE);
    void SetChartTitle(LPCTSTR title, const CZynChartTextElementFormat* format = nullptr, BOOL redraw = FALSE);
    void SetLegendPosition(int position, BOOL overlap = FALSE, BOOL redraw = TRUE); // CZynChartLegendPosition
    void ShowLegendBackground(BOOL show, BOOL redraw = TRUE);
    void ShowDataTable(BOOL show, const CZynChartDataTableFormat* format = nullptr);
    void SetTrackingHitMask(DWORD mask) { m_dwTrackingHitMask = mask; }
    void SetToolTipHitMask(DWORD mask) { m_dwToolTipHitMask = mask; }
    virtual void SetColors(int themeKind, BOOL visualManagerColors = FALSE);
    virtual void SetThumbnailMode(BOOL on, DWORD flags = 0);
    CZynChartDiagram3D* GetDiagram3D() const { return m_pDiagram3D; }
    void DeleteDiagram3D();
    // Empties the chart; its legends forget it.
    void CleanUp();
    virtual void OnAfterLayoutUpdate(); // colours have changed

    // --- Series. Their list may have empty slots.
    int GetSeriesCount(BOOL withEmptySlots = TRUE) const;
    // Makes series 0 of an empty chart, so loops ask for the count first.
    CZynChartSeries* GetSeries(int index, BOOL create = FALSE);
    // Those that are there, in the order of their slots.
    std::vector<CZynChartSeries*> GetAllSeries(BOOL visibleOnly = FALSE) const;
    virtual CZynChartSeries* CreateSeries(int category, int type); // not added yet: the caller's
    virtual int AddSeries(CZynChartSeries* series, int index = -1);
    CZynChartSeries* CreateAndAddSeries(const CString& name, const CZynColor& color = CZynColor(),
                                        int type = ZYN_CHART_TYPE_DEFAULT, int category = ZYN_CHART_DEFAULT,
                                        int index = -1);
    int AddSeriesWithFormat(CZynChartSeries* series, const CZynChartSeriesFormat* format, int index = -1);
    int AddChartData(double value, int seriesIndex = 0, int valueIndex = ZYN_CHART_VALUE_Y, DWORD_PTR userData = 0,
                     const CZynChartSeriesFormat* pointFormat = nullptr,
                     const CZynChartSeriesFormat* seriesFormat = nullptr);
    int FindSeriesIndex(const CZynChartSeries* series, BOOL visibleOnly = FALSE) const;
    virtual int RemoveSeries(int index, BOOL compact = TRUE); // -1: all of them
    virtual int InvalidateTrendFormulas();
    int ResetSeriesShapes3D();
    int CountSeriesByImpl(const CRuntimeClass* implClass = nullptr); // visible ones
    virtual BOOL HasAxisSeries();
    virtual int UpdateSeriesColorIndexes(BOOL redraw = FALSE);
    void SetSeriesShadow(BOOL show);
    BOOL StartAnimation(double duration, int transition = 0, int style = 0, CZynChartSeries* series = nullptr,
                        int valueIndex = -1);
    virtual int SetDirtySeries();
    CZynBaseChartImpl* GetFirstChartImpl();
    CZynSurfaceChart3DImpl* GetSurfaceRenderer();
    // Before a series is deleted: everything that points to it goes on with the successor, or without it.
    void ForgetSeries(const CZynChartSeries* series, CZynChartSeries* successor = nullptr);
    virtual BOOL SetChartType(int category, int type, BOOL redraw = TRUE, BOOL resetAxes = TRUE);

    // --- Axes, by ZynChartAxisId
    virtual CZynChartAxis* GetChartAxis(int id);
    std::vector<CZynChartAxis*> GetAxes() const; // those that are there, by their ids
    virtual CZynChartAxis* GetPrimaryAxis(BOOL horizontal);
    virtual CZynChartAxis* GetSecondaryAxis(BOOL horizontal);
    int AddAxis(CZynChartAxis* axis);
    int GetNextCustomAxisId() const;
    void ForgetAxis(const CZynChartAxis* axis); // before it is deleted
    virtual void ShowAxis(int id, BOOL show, BOOL showAlways = FALSE);
    virtual void ShowAxisIntervalInterlacing(BOOL show);
    void TurnAxes(BOOL forLyingBars);
    int UpdateAxes();
    void UpdateScaleBreaks();
    void UnZoom(BOOL recalc = TRUE, BOOL zoomedOnly = FALSE);
    void ApplyAxesValues(const std::vector<CZynChartAxisValue>& values, BOOL minimum, const void* filter = nullptr,
                         BOOL zoomableOnly = FALSE);
    void SetAxesRanges(std::vector<CZynChartAxisValue> minima, std::vector<CZynChartAxisValue> maxima,
                       const void* filter = nullptr, BOOL recalc = TRUE, BOOL check = TRUE);
    virtual void OnUpdateAxis(CZynChartAxis* axis);
    void OnAxisScrolled(CZynChartAxis* axis);
    void OnAxisZoomed(CZynChartAxis* axis);

    // --- What kind of chart it is
    BOOL IsChart3D() const;
    BOOL IsAxisBased() const;
    virtual BOOL IsDataTableAvailable();
    BOOL IsSingleRow3D(); // the depth belongs to all series together
    void SetDiagram3DDepth(double depth);
    BOOL IsReversedBarOrder();
    BOOL IsLegendReversed();

    // --- Chart objects and legends
    void AddChartObject(CZynChartObject* object, BOOL redraw = FALSE); // the chart's from now on
    void RemoveChartObject(CZynChartObject* object, BOOL redraw = FALSE);
    void RemoveAllChartObjects();
    void RemoveAllAttachedObjects();
    BOOL AddRelatedLegend(CZynChartLegendVisualObject* legend);
    void RemoveRelatedLegend(CZynChartLegendVisualObject* legend, BOOL redraw = FALSE);
    void UpdateRelatedLegends(BOOL withColors = TRUE); // their rows, and what they take of the chart's colours

    // --- Layout
    virtual void RecalcLayout(CZynGraphicsManager* manager);
    virtual void OnAfterRecalcLayout(CZynGraphicsManager* manager);
    CZynRect GetChartAreaPadding(BOOL scaled = TRUE) const; // the four widths
    CZynSize GetTitleMargin(BOOL scaled = TRUE) const;
    CZynSize GetLegendMargin(BOOL scaled = TRUE) const;
    CZynSize GetLegendInnerMargin(BOOL scaled = TRUE) const;
    CZynSize GetDataTableMargin(BOOL scaled = TRUE) const;
    // TRUE: a derived chart has placed the area.
    virtual BOOL OnCalcLegendRect(CZynGraphicsManager* manager, CZynRect& rect);
    virtual BOOL OnCalcTitleRect(CZynRect& rect);
    virtual BOOL OnCalcPlotArea(CZynRect& rect);
    void AssignBarGroups();
    virtual BOOL OnCalcScreenPositions(CZynGraphicsManager* manager, BOOL recalc); // TRUE: the axes have to follow
    void ArrangeDataLabels(CZynGraphicsManager* manager);
    CRect CalcLabelRect(const CZynPoint& anchor, const CSize& size, int angle, int distance,
                        BOOL horizontalOnly = FALSE);

    // --- Measuring
    virtual CZynSize CalcLegendSize(CZynGraphicsManager* manager);
    virtual CZynSize GetLegendKeySize(const CZynChartSeries* series, int index);
    virtual CZynSize GetLegendKeySizeEx(const CZynChartLegendCellFormat& format, const CZynChartSeries* series);
    BOOL IsLegendHorizontal() const;
    virtual CZynSize GetLegendLabelSize(CZynGraphicsManager* manager, const CZynChartSeries* series, int index);
    virtual CZynSize GetLegendCellLabelSize(CZynGraphicsManager* manager, const CString& text,
                                            const CZynChartLegendCell& cell);
    virtual CZynSize CalcTitleSize(CZynGraphicsManager* manager);
    virtual BOOL CalcDataTableSize(CZynGraphicsManager* manager, double& header, double& total, double& row,
                                   double& key);
    virtual CZynSize CalcAxisNameSize(CZynGraphicsManager* manager, const CZynChartAxis* axis);
    virtual BOOL GetAxisNameRect(const CZynChartAxis* axis, CZynRect& rect); // TRUE: the host has placed the name
    virtual double GetMaxAxisThickness();
    virtual CZynSize OnGetTextSize(CZynGraphicsManager* manager, const CString& text, const CZynTextFormat& format,
                                   double maxWidth = 0);
    virtual CZynSize GetAxisLabelSize(CZynGraphicsManager* manager, const CZynChartAxis* axis, double value,
                                      const CString& text, const CZynTextFormat& format);
    virtual BOOL OnCalcDataLabelSize(CZynGraphicsManager* manager, const CString& text, const CZynChartSeries* series,
                                     int index, CZynSize& size);

    // --- Questions to a derived chart. FALSE: the chart finds the answer itself.
    virtual BOOL OnGetAxisRange(const CZynChartAxis* axis, double& minimum, double& maximum) { return FALSE; }
    virtual BOOL OnGetAxisLabelText(const CZynChartAxis* axis, double value, CString& text) { return FALSE; }
    virtual BOOL OnCalcAxisLabelsMaxSize(const CZynChartAxis* axis, CZynSize& size) { return FALSE; }
    virtual BOOL OnGetDataPointLabelText(CString& text, const CZynChartSeries* series, int index, DWORD flags)
    {
        return FALSE;
    }
    virtual BOOL OnGetDataPointTableText(CString& text, const CZynChartSeries* series, int index, int decimals)
    {
        return FALSE;
    }
    virtual BOOL OnGetDataPointTooltipTitle(CString& title, const CZynChartSeries* series, int index) { return FALSE; }
    virtual BOOL OnGetDataPointTooltip(CString& text, const CZynChartSeries* series, int index,
                                       const CZynChartAxis* xAxis, const CZynChartAxis* yAxis, const CString& xText,
                                       const CString& yText)
    {
        return FALSE;
    }
    virtual BOOL OnDrawChartObjectShape(CZynGraphicsManager* manager, const CZynRect& rect, CZynChartObject* object)
    {
        return FALSE;
    }
    virtual BOOL OnDrawChartObjectText(CZynGraphicsManager* manager, const CZynRect& rect, CZynChartObject* object)
    {
        return FALSE;
    }

    // --- Drawing, from the back to the front
    BOOL IsPrinting() const; // by itself or with its container
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    virtual void OnDrawChartArea(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawPlotArea(CZynGraphicsManager* manager, const CZynRect& plotArea, const CZynRect& axesArea);
    virtual void OnDrawZoomSelection(CZynGraphicsManager* manager);
    virtual void OnDrawDiagram(CZynGraphicsManager* manager, const CZynRect& plotArea, const CZynRect& axesArea);
    virtual void OnDrawAxesInterlacing(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawAxesGridLines(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawPaneBorder(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawAxes(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawAxesScaleBreaks(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawAxesLabels(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual void OnDrawChartTitle(CZynGraphicsManager* manager, const CString& title, const CZynRect& rect,
                                  const CZynChartTextElementFormat& format);
    virtual void OnDrawChartElementText(CZynGraphicsManager* manager, const CString& text, const CZynRect& rect,
                                        const CZynChartTextElementFormat& format);
    virtual void OnAfterBegin3DDraw(CZynGraphicsManager* manager);
    virtual void OnBeforeEnd3DDraw(const CZynRect& rect, CZynGraphicsManager* manager);
    virtual void OnDrawChartLegend(CZynGraphicsManager* manager, const CZynRect& rect,
                                   const CZynChartElementFormat& format);
    virtual void OnDrawChartLegendEntry(CZynGraphicsManager* manager, const CZynPoint& origin, CZynChartSeries* series,
                                        CZynChartDataPoint* point, int index);
    virtual void OnDrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                 const CZynChartSeriesFormat& format, CZynChartSeries* series, int index);
    virtual void OnDrawLegendLabel(CZynGraphicsManager* manager, const CString& text, const CZynRect& rect,
                                   const CZynChartTextElementFormat& format);
    virtual void OnDrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                     const CZynChartLegendCell& cell);
    virtual void OnDrawLegendCellText(CZynGraphicsManager* manager, const CString& text, const CZynRect& rect,
                                      const CZynChartLegendCell& cell);
    virtual void OnDrawDataTable(CZynGraphicsManager* manager, const CZynRect& rect, double headerWidth);
    virtual void OnDrawDataTableRowHeader(CZynGraphicsManager* manager, const CZynRect& rect, CZynChartSeries* series,
                                          int row);
    virtual void OnDrawDataTableCell(CZynGraphicsManager* manager, const CZynRect& rect, CZynChartSeries* series,
                                     int index, int row);

    // --- Series and what lies over them
    virtual void OnBeforeDrawAttachedObjects(CZynGraphicsManager* manager);
    virtual void OnDrawAttachedObjects(CZynGraphicsManager* manager);
    virtual void OnDrawChartObjects(CZynGraphicsManager* manager, BOOL foreground);
    virtual void OnDrawSeries(CZynGraphicsManager* manager, const CZynRect& clip);
    virtual void OnDrawSeriesErrorBars(CZynGraphicsManager* manager, const CZynRect& clip);
    virtual void OnDrawSeriesMarkers(CZynGraphicsManager* manager, const CZynRect& clip);
    virtual void OnDrawSeriesDataLabels(CZynGraphicsManager* manager);

    // --- Single strokes. Everything that axes, renderers and objects draw comes through here.
    virtual void OnDrawAxisName(CZynGraphicsManager* manager, CZynChartAxis* axis);
    virtual void OnDrawTickMark(CZynGraphicsManager* manager, const CZynPoint& from, const CZynPoint& to,
                                const CZynChartLineFormat& format, double value, BOOL major);
    virtual void OnDrawGridLine(CZynGraphicsManager* manager, const CZynPoint& from, const CZynPoint& to,
                                const CZynChartAxis* axis, double value, const CZynChartLineFormat& format, BOOL major);
    virtual void OnDrawGridEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse, const CZynChartAxis* axis,
                                   double value, const CZynChartLineFormat& format, BOOL major);
    virtual void OnFillAxisInterlaceRect(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush);
    virtual void OnFillAxisInterlace(CZynGraphicsManager* manager, const CZynGeometry& geometry,
                                     const CZynBrush& brush);
    virtual void OnDrawAxisLabel(CZynGraphicsManager* manager, double value, const CString& text,
                                 const CZynChartAxis* axis, const CZynRect& rect, const CZynRect& labelsRect);
    virtual void OnDrawScaleBreak(const CZynChartScaleBreakMark& mark);
    // The brushes of a format, or the theme's (ZynChartElement).
    void GetElementColors(const CZynChartElementFormat& format, int element, const CZynBrush*& fill,
                          const CZynBrush*& outline) const;
    virtual void OnDrawElementRect(CZynGraphicsManager* manager, const CZynRect& rect,
                                   const CZynChartElementFormat& format, int element, BOOL noFill = FALSE,
                                   BOOL noOutline = FALSE);
    virtual void OnDrawElementEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse,
                                      const CZynChartElementFormat& format, int element, BOOL noFill = FALSE,
                                      BOOL noOutline = FALSE);
    virtual void OnDrawElementGeometry(CZynGraphicsManager* manager, const CZynGeometry& geometry,
                                       const CZynChartElementFormat& format, int element, BOOL noFill = FALSE,
                                       BOOL noOutline = FALSE);
    // Index -1 is the series itself; the last numbers are ZynSeriesElement.
    virtual void OnDrawSeriesLine(CZynGraphicsManager* manager, const CZynPoint& from, const CZynPoint& to,
                                  const CZynChartSeries* series, int index);
    virtual void OnDrawSeriesRect(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeries* series,
                                  int index, int element = SeriesBody, BOOL noFill = FALSE, BOOL noOutline = FALSE);
    virtual void OnDrawSeriesEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse,
                                     const CZynChartSeries* series, int index, int element = SeriesBody,
                                     BOOL noFill = FALSE, BOOL noOutline = FALSE);
    virtual void OnDrawSeriesGeometry(CZynGraphicsManager* manager, const CZynGeometry& geometry,
                                      const CZynChartSeries* series, int index, int element = SeriesBody,
                                      BOOL noFill = FALSE, BOOL noOutline = FALSE);
    virtual void OnFillDrawRect(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush* fill,
                                const CZynBrush* outline, double width, const CZynStrokeStyle* style,
                                BOOL noFill = FALSE, BOOL noOutline = FALSE);
    virtual BOOL OnFillDrawEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse, const CZynBrush* fill,
                                   const CZynBrush* outline, double width, const CZynStrokeStyle* style,
                                   BOOL noFill = FALSE, BOOL noOutline = FALSE); // TRUE: filled
    virtual void OnFillDrawGeometry(CZynGraphicsManager* manager, const CZynGeometry& geometry, const CZynBrush* fill,
                                    const CZynBrush* outline, double width, const CZynStrokeStyle* style,
                                    BOOL noFill = FALSE, BOOL noOutline = FALSE);
    virtual void OnDrawMarker(CZynGraphicsManager* manager, const CZynPoint& center,
                              const CZynChartMarkerFormat& format, const CZynChartSeries* series, int index,
                              BOOL useSeriesColors = FALSE);
    virtual void OnDrawMarkerEx(CZynGraphicsManager* manager, const CZynPoint& center, const CZynSize& size,
                                const CZynBrush& fill, const CZynChartLineFormat& outline, int shape);
    virtual void OnDrawDataLabel(CZynGraphicsManager* manager, const CZynRect& rect, const CString& text,
                                 const CZynChartSeries* series, int index);
    // A marker lies on the middle of a pixel, and its size is even.
    void CalcMarkerGeometry(CZynGraphicsManager* manager, const CZynPoint& center, double size, double lineWidth,
                            CZynPoint& markerCenter, double& markerSize) const;
    // Shapes other than circles and squares.
    BOOL BuildMarkerPolygon(const CZynPoint& center, double size, int shape, CZynPointsArray& points) const;

    // --- Hit test and mouse
    using CZynBaseVisualObject::GetHitTolerance;
    using CZynBaseVisualObject::HitTest;
    virtual BOOL HitTest(const CZynPoint& point, CZynChartHitInfo* hit);
    virtual BOOL HitTestWithMask(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask);
    virtual BOOL HitTestDataPointMarker(const CZynPoint& point, const CZynPoint& center,
                                        const CZynChartMarkerFormat& format, BOOL ignoreLineWidth);
    CZynSize GetHitTolerance(BOOL scaled) const;
    virtual BOOL OnSeriesMouseDrag(CZynChartRotationRecord& drag);
    BOOL NotifyMouseEvent(UINT message, int button, const CZynPoint& point, BOOL noHitTest = FALSE);

    // --- Zoom, pan and drags
    // Where the values of a point lie on the screen; isEmpty when one is missing.
    CZynPoint CalcScreenPoint(const CZynChartValueArray& values, int index, BOOL& isEmpty,
                              const CZynChartSeries* series);
    void ClampToAxisRange(const CZynChartAxis* axis, CZynChartValue& value) const;
    CZynChartValueArray ScreenToValues(const CZynPoint& point, int rounding = 0, BOOL selectedAxesOnly = FALSE,
                                       BOOL ignoreCenter = FALSE); // by axis id
    virtual void OnStartZoomSelection(const CZynPoint& point);
    virtual void OnTrackZoomSelection(const CZynPoint& point, BOOL redraw);
    virtual void OnEndZoomSelection(const CZynPoint& point);
    virtual void OnStartPan(const CZynPoint& point);
    virtual BOOL BeginAxisResize(int axisId, BOOL atEnd, const CZynPoint& start);
    virtual BOOL EndAxisResize(BOOL restore);
    virtual BOOL TrackAxisResize(const CZynPoint& point);
    virtual BOOL BeginThumbDrag(int axisId);
    virtual BOOL EndThumbDrag();
    virtual BOOL BeginThumbEndDrag(int axisId, int end, const CZynPoint& start, double grabOffset);
    virtual void EndThumbEndDrag();
    BOOL IsDraggingThumbEnd(const CZynChartAxis* axis) const;
    virtual void ZoomToSelection(BOOL zoomOut);
    virtual void ZoomByStep(int steps, const CZynPoint& point);
    virtual void UnZoomAll(BOOL redraw);

    // --- The object
    void OnDrawn() override {} // it is clean before the owner hears of the drawing, and may change something then
    void CopyFrom(const CZynBaseVisualObject& other) override; // shows the same then
    void SetScaleRatio(const CZynSize& previous) override;
    void OnChangeDPI(UINT dpi) override;
    COLORREF GetThemeColor(const CZynPoint& point, int kind) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accValue(VARIANT, BSTR*) override { return S_FALSE; } // the data are many
    void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) override;
    void OnChangeVisualManager() override;
    void OnSysColorChange() override;
    BOOL SetCurrentState(int state, BOOL redraw = FALSE) override;
    int AddState(int from) override;
    BOOL RemoveState(int state) override;
    void SaveCurrentState() override;
    void SetStatesCount(int count) override;
    int GetStatesCount() const override;
    BOOL OnMouseDown(int button, const CZynPoint& point) override;
    void OnMouseUp(int button, const CZynPoint& point) override;
    void OnMouseMove(const CZynPoint& point) override;
    BOOL OnMouseWheel(const CZynPoint& point, short delta) override;
    void OnCancelMode() override;
    void OnMouseLeave() override;
    BOOL OnKeyboardDown(UINT key, UINT repeat, UINT flags) override;
    BOOL OnSetCursor(const CZynPoint& point) override;
    BOOL GetToolTip(const CZynPoint& point, CString& text, CString& description) override;
    BOOL GetGestureConfig(CZynGestureConfig& config) override;
    BOOL OnGestureZoom(const CZynPoint& point, double factor) override;
    BOOL OnGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot) override;

    // --- What the chart shows
    BOOL m_bShowTitle = TRUE;
    BOOL m_bTitleOverlap = FALSE; // takes no room from the plot area
    int m_nLegendPosition = ZynLegendRight;
    BOOL m_bLegendOverlap = FALSE;
    BOOL m_bLegendBackground = TRUE;
    BOOL m_bShowDataTable = FALSE;
    BOOL m_bTwoPassLayout = FALSE;
    CZynChartTheme m_theme;
    int m_nChartCategory = ZYN_CHART_LINE; // of the series that the chart makes
    int m_nChartType = ZYN_CHART_TYPE_SIMPLE;
    CString m_strChartTitle;
    BOOL m_bLegendColorScale = TRUE; // of a surface
    BOOL m_bAxisBased = FALSE;       // whatever the category says
    BOOL m_bClipSeries = TRUE;       // to the area of their axes
    BOOL m_bAntialiasing = TRUE;

    // --- Looks
    CZynRect m_rectPlotMargins{8, 8, 4, 4}; // widths
    CZynSize m_szTitleMargin{5, 5};
    CZynSize m_szLegendMargin{6, 6};
    CZynSize m_szLegendInnerMargin{6, 4};
    CZynSize m_szDataTableMargin{4, 4};
    int m_nLegendOrderMode = 0; // 0 automatic, 1 turned round, 2 turned round for stacked columns
    BOOL m_bClipLegendEntries = FALSE;
    CZynChartElementFormat m_chartAreaFormat;
    CZynChartElementFormat m_plotAreaFormat;
    CZynChartElementFormat m_legendFormat;
    CZynChartDataTableFormat m_dataTableFormat;
    CZynChartTextElementFormat m_titleFormat;
    CZynChartSelectionFormat m_selectionFormat;
    CZynChartDataLabelOptions m_dataLabelOptions; // for the series that the chart makes
    int m_nMarkerShape = 0;
    BOOL m_bShowMarker = FALSE;
    int m_nMarkerSize = 7;
    BOOL m_bSeriesDefaultOption = TRUE; // their points are joined
    CZynTextFormat m_textFormatAux;

    // --- What the last layout found
    CZynRect m_rectPlotArea;
    CZynRect m_rectAxesArea;
    CZynRect m_rectLegend;
    CZynRect m_rectDataTable;
    CZynRect m_rectTitle;
    double m_dblTableHeaderWidth = 0;
    double m_dblTableRowHeight = 0;
    double m_dblTableKeyWidth = 0;

    // --- Parts
    std::vector<std::unique_ptr<CZynChartAxis>> m_arAxes; // by id, with gaps
    std::vector<std::unique_ptr<CZynChartObject>> m_lstChartObjects;
    std::vector<std::unique_ptr<CZynChartAttachedObject>> m_lstAttachedObjects;
    std::vector<CZynChartLegendVisualObject*> m_lstRelatedLegends; // not the chart's
    std::set<CZynChartSeries*> m_followers; // whose chart it is: its own series, and copies that nobody has added yet
    CZynChartDiagram3D* m_pDiagram3D = nullptr;
    BOOL m_bOwnsDiagram3D = TRUE;
    int m_nNextColorIndex = 0;
    BOOL m_bDirtyAllSeries = TRUE; // FALSE: those in arrays of values keep their ranges
    std::vector<CZynChartColors> m_arStates;

    // --- Arrangement of data labels
    BOOL m_bArrangeDataLabels = TRUE;
    int m_nDataLabelAngleRange = 360;
    int m_nDataLabelMaxDistance = 300; // percent of their own
    BOOL m_bDataLabelVaryAngle = TRUE;
    BOOL m_bDataLabelVaryDistance = TRUE;

    // --- Thumbnails
    BOOL m_bThumbnail = FALSE;
    DWORD m_dwThumbnailFlags = 0; // ZynChartThumbnail
    double m_dblThumbnailFontFactor = 0;

    // --- Mouse
    BOOL m_bSelectionNoKey = FALSE;
    BOOL m_bEnableZoom = FALSE;
    BOOL m_bEnableClickZoom = FALSE;
    BOOL m_bEnableScroll = FALSE;
    BOOL m_bEnablePan = FALSE;
    BOOL m_bEnableAxisResize = FALSE;
    CZynChartMouseConfig m_mouseConfig;
    DWORD m_dwTrackingHitMask = 0; // 0: nobody is told of moves
    DWORD m_dwToolTipHitMask = ZynChartHitAxis | ZynChartHitDataPoint | ZynChartHitScaleBreak | ZynChartHitDataTable;
    CZynChartHitInfo m_lastHit;
    CZynSize m_szHitTolerance{6, 6};
    CZynPoint m_ptSelStart;
    CZynPoint m_ptSelEnd;
    BOOL m_bSelecting = FALSE;
    CZynPoint m_ptPanStart;
    CZynPoint m_ptPanLast;
    BOOL m_bPanning = FALSE;
    BOOL m_bThumbDragging = FALSE;
    CZynChartAxis* m_pThumbAxis = nullptr;

    struct ThumbEndDrag {
        CZynChartAxis* axis = nullptr; // null: there is none
        int end = 0;
        CZynPoint start;
        double grabOffset = 0;
    } m_thumbEndDrag;

    struct AxisResize {
        CZynChartAxis* axis = nullptr; // null: there is none
        CZynChartAxis* neighbour = nullptr;
        BOOL atEnd = FALSE;
        CZynPoint last;
        std::array<double, 2> offsets{}; // both axes as they were before
        std::array<double, 2> neighbourOffsets{};
    } m_axisResize;

    int m_nDiagramPass = 0; // 1 the series that are drawn first, 2 the others, 0 all

protected:
    // The window that hears from the chart, or null.
    CWnd* GetNotificationWnd() const;
    void NotifyOwner(UINT message, LPARAM parameter) const;
    // The format's, or the theme's (ZynChartBrush).
    const CZynBrush& GetTextBrush(const CZynChartTextElementFormat& format, int themeBrush) const;

private:
    void TakeOver(CZynChartSeries& series); // of another chart
    void TakeOverCopies(const CZynChartVisualObject& source);
    int LeaveAxesTo(const std::vector<CZynChartSeries*>& rest, const CZynChartAxis* counted);
    void MoveDataLabels(CZynGraphicsManager* manager);
    void LeaveOutCoveredLabels();
    BOOL HitTestDataTable(const CZynPoint& point, CZynChartHitInfo& hit);
    BOOL HitTestLegend(const CZynPoint& point, CZynChartHitInfo& hit, DWORD mask);
    CZynPoint GetLegendOrigin(const CZynRect& rect) const;
    double GetLegendRoom(CZynGraphicsManager* manager);
    std::pair<double, double> GetLegendLevels() const; // that it has colours for; 0 without such
    void PanTo(const CZynPoint& point);
    void RefreshSeries(); // after their axes have moved
    CZynRect GetZoomRect() const;
    void ZoomDiagram(const CZynRect& rect, BOOL out);
    float m_fSavedFontSize = 0; // before the chart became a thumbnail

    void LayOut(CZynGraphicsManager* manager);
    void FollowWithLegends();   // names, colours and what else their owner has changed without a word
    CString m_strLegendContent; // of the last layout
    BOOL DrawAll(CZynGraphicsManager* manager);
    void DrawDiagram3D(CZynGraphicsManager* manager, const CZynRect& plotArea, const CZynRect& axesArea);
    CZynRect GetSeriesClipRect(CZynChartSeries* series) const;
    BOOL HasShadowNow(CZynChartSeries* series, BOOL enabled) const;
    std::vector<CZynChartSeries*> GetSeriesOfPass(int pass);

    // Steps of the layout. `free` is what title and legend leave of the chart.
    void PlaceTitle(CZynGraphicsManager* manager, const CZynRect& content);
    CZynRect PlacePlotArea(const CZynRect& content, const CZynSize& legend, CZynRect& free);
    void PlaceLegend(const CZynRect& content, const CZynSize& legend);
    void PlaceTernaryAxes(CZynGraphicsManager* manager, const CZynRect& free);
    void PlaceAxes(CZynGraphicsManager* manager, const CZynRect& free, double tableHeight);
    void MakeRoomForEndLabels(CZynRect& area, const CZynRect& free, double& tableHeader) const;
    BOOL m_bTitlePlaced = FALSE; // by a derived chart
    BOOL m_bLegendPlaced = FALSE;
    BOOL TakeAxisPlace(const CZynRect& text, BOOL isPart = FALSE);
    std::vector<CZynRect> m_axisPlaces; // of texts, in the drawing that goes on
};
