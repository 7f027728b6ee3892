#pragma once

// Places the points of a series, their labels and markers on the screen and draws them. A renderer keeps no geometry:
// that is in the data points, and good from one layout to the next.

#include <vector>

#include "charts/ZynChartTypes.h"
#include "graphics/ZynPointsArray.h"

class CZynChartErrorBarsSeries;
class CZynChartShape3D;
class CZynChartSide3D;
struct CZynChartDataPoint;
struct CZynChartLegendCellFormat;
struct CZynChartSeriesFormat;

class CZynBaseChartImpl : public CObject
{
    DECLARE_DYNAMIC(CZynBaseChartImpl)

public:
    enum Axes { NoAxes = 0, CartesianAxes = 1, PolarAxes = 2 };

    explicit CZynBaseChartImpl(CZynChartVisualObject* chart = nullptr);
    ~CZynBaseChartImpl() override;

    virtual int HasAxes() const = 0;

    // --- Layout
    virtual void CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series);
    virtual void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                             int index);
    virtual void CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point, const CZynRect& plotArea,
                                   CZynChartSeries* series, int index);
    virtual CZynSize CalcDataLabelSize(CZynGraphicsManager* manager, const CString& text, CZynChartDataPoint* point,
                                       CZynChartSeries* series, int index);
    // As the host wants it, or by the text.
    CZynSize MeasureDataLabel(CZynGraphicsManager* manager, CZynChartDataPoint* point, CZynChartSeries* series,
                              int index);
    virtual CZynPoint GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index);
    virtual CZynPoint TransformScreenPoint(const CZynPoint& point, CZynChartSeries* series, int index,
                                           BOOL isDataPoint);

    // --- Drawing
    virtual void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area,
                            CZynChartSeries* series) = 0; // null: all of a three-dimensional chart
    virtual void DrawMarkers(CZynGraphicsManager* manager, CZynChartSeries* series, const CZynRect& clip);
    virtual void DrawMarker(CZynGraphicsManager* manager, CZynChartSeries* series, int index, CZynChartDataPoint* point,
                            const CZynChartSeriesFormat& format, const CZynRect& clip);
    virtual void DrawDataLabels(CZynGraphicsManager* manager, CZynChartSeries* series);
    virtual void DrawDataLabel(CZynGraphicsManager* manager, const CString& text, CZynChartSeries* series, int index,
                               CZynChartDataPoint* point, const CZynChartSeriesFormat& format);
    virtual void DrawErrorBars(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series);
    virtual void DrawErrorBarsRange(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series,
                                    int first, int last);
    void SetClipRect(const CZynRect& clip) { m_clipRect = clip; } // around a drawing; an empty one after it

    // --- Legend
    virtual CZynSize GetLegendKeySize(const CZynChartSeries* series, int index);
    virtual CZynSize GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries* series);
    virtual void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                               CZynChartSeries* series, int index);
    virtual void DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                   const CZynChartLegendCellFormat& format, CZynChartSeries* series);

    // --- Hit test
    virtual BOOL HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index);
    virtual BOOL HitTestDataLabel(const CZynPoint& point, CZynChartSeries* series, int index);
    virtual BOOL HitTestSeries(const CZynPoint& point, CZynChartSeries* series);

    // --- In three dimensions
    virtual void Draw3DShapes();
    virtual void Collect3DShapes(CPtrList& back, CPtrList& drawing);
    virtual void Sort3DShapes(CPtrList& drawing);
    virtual double ScaleDepth3D(double depth);
    virtual BOOL NeedsShapePreparation3D() { return FALSE; }
    const CPtrList& GetFaces() const { return m_faces; } // CZynChartSide3D, in the order of drawing
    void ForgetFaces();                                  // their shapes go

    CZynChartErrorBarsSeries* GetErrorBarsSeries(const CZynChartSeries* series) const;
    // Where empty points are gaps, the runs between them; else all of the visible range.
    void GetDataPointRuns(CZynChartSeries* series, std::vector<int>& first, std::vector<int>& last);

    CZynChartVisualObject* m_pChart = nullptr;

protected:
    // Every placement of a label starts with its text's size and its anchor; FALSE: there is no label. It ends with
    // the label pushed into the axes' area, where it fits, and joined to the anchor.
    BOOL PrepareDataLabel(CZynGraphicsManager* manager, CZynChartDataPoint* point, const CZynRect& plotArea,
                          CZynChartSeries* series, int index, CZynSize& size, CZynPoint& anchor);
    void PlaceDataLabel(CZynRect label, const CZynPoint& anchor, CZynChartSeries* series, int index);
    // With its near side towards the anchor: degrees clockwise from above.
    static CZynRect GetLabelRectAt(const CZynPoint& anchor, const CZynSize& size, double angle, double distance);
    static CString GetLabelText(CZynChartSeries* series, int index);

    // Series have rows of their own in the depth, or share one. The first point to be placed chooses the depth of all.
    double GetRowDepth(CZynChartSeries* series, int index) const;
    void ProposeDepth(CZynChartSeries* series);
    // Nothing clips solids at the walls, so they are made no longer than the part of the way from one point to the next
    // that lies between them. It begins and ends at 0 to 1; where there is none, the end isn't behind the beginning.
    static BOOL IsBetweenWalls(CZynChartSeries* series, const CZynPoint& point);
    static std::pair<double, double> GetPartBetweenWalls(CZynChartSeries* series, const CZynPoint& from,
                                                         const CZynPoint& to);
    // Projects a point's solid and gives the point a copy.
    void KeepShape3D(CZynChartShape3D& shape, CZynChartSeries* series, int index, BOOL keep = TRUE);

    // How many pixels of the X axis belong to one point of the series.
    static double GetPointWidth(CZynChartSeries* series);

    // Legend keys that are a box with the look of the series.
    void DrawLegendBox(CZynGraphicsManager* manager, const CZynRect& rect, CZynChartSeries* series, int index);
    void DrawLegendCellBox(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartLegendCellFormat& format);
    // Legend keys that are a line. It becomes thinner where the key is too low for it.
    void DrawLegendLine(CZynGraphicsManager* manager, const CZynRect& rect, CZynChartSeries* series, int index);
    static void DrawLegendCellLine(CZynGraphicsManager* manager, const CZynRect& rect,
                                   const CZynChartLegendCellFormat& format, double width);

    // The points from the first to the last drawn one that are there and not empty.
    static std::vector<int> GetDrawnPoints(CZynChartSeries* series);
    // The same, apart for each run.
    std::vector<std::vector<int>> GetRuns(CZynChartSeries* series);

    CPtrList m_backFaces;
    CPtrList m_faces;
    CZynRect m_clipRect;
};
