#pragma once

// A surface over a grid of points, cut into triangles and these into bands of equal height.

#include "charts/series/ZynChartSeries.h"

class CZynChartDiagram3D;

enum ZynSurfaceColorMode {
    ZYN_SURFACE_COLORS_SINGLE = 0,
    ZYN_SURFACE_COLORS_PALETTE = 1,
    ZYN_SURFACE_COLORS_SPECTRUM = 2,
    ZYN_SURFACE_COLORS_CUSTOM = 3,
    ZYN_SURFACE_COLORS_SERIES = 4,
};

enum ZynSurfaceLevelRange {
    ZYN_SURFACE_RANGE_SERIES = 0,
    ZYN_SURFACE_RANGE_AXIS = 1,
    ZYN_SURFACE_RANGE_CUSTOM = 2,
};

// The part of a triangle that lies in one band of heights. There may be millions: the points stand in place.
struct CZynSurfacePolygon {
    static constexpr int MaxPoints = 6;

    std::array<CZynPoint, MaxPoints> m_points; // on the screen
    int m_nPoints = 0;
    int m_nLevel = 0;
    const CZynBrush* m_pFill = nullptr; // the series' brushes; the last two are for backs
    const CZynBrush* m_pLine = nullptr;
    const CZynBrush* m_pFillSide = nullptr;
    const CZynBrush* m_pLineSide = nullptr;
};

// Half of a cell of the grid. The first half has the corners (c, c + row + 1, c + row), the second (c, c + 1, c + row +
// 1), where c is the cell's first point: they share the diagonal.
struct CZynSurfaceTriangle {
    std::array<CZynPoint, 3> m_corners;
    std::array<CZynPoint, 3> m_screen;
    double m_dblMinDepth = DBL_MAX;
    int m_nFirstPolygon = 0; // of the series
    int m_nPolygons = 0;
    int m_nLevel = 0; // of the first of them
    int m_nCellPoint = -1;
    BOOL m_bFirstOfCell = TRUE;
    BOOL m_bBackFacing = FALSE;
    BOOL m_bInvalid = FALSE; // a corner has no value
    BOOL m_bCut = FALSE;     // it lies in several levels

    std::array<int, 3> GetPoints(int rowSize) const
    {
        const int next = m_nCellPoint + rowSize;
        return m_bFirstOfCell ? std::array{m_nCellPoint, next + 1, next}
                              : std::array{m_nCellPoint, m_nCellPoint + 1, next + 1};
    }
};

class CZynChartSurfaceSeries : public CZynChartSeries
{
    DECLARE_DYNCREATE(CZynChartSurfaceSeries)

public:
    CZynChartSurfaceSeries();
    explicit CZynChartSurfaceSeries(CZynChartVisualObject* chart);
    ~CZynChartSurfaceSeries() override;

    void SetLevelCount(int count);
    const CZynBrush* GetLevelFillBrush(int level) const;
    const CZynBrush* GetLevelLineBrush(int level) const;
    const CZynBrush* GetLevelFillSideBrush(int level) const;
    const CZynBrush* GetLevelLineSideBrush(int level) const;
    void GetLevelRange(double& minimum, double& maximum);
    int GetDataPointLevel(int index);
    virtual void GetLevelLabel(int level, CString& text);
    virtual void GetLegendLabel(int entry, CString& text);
    virtual void AssignPolygonBrushes(CZynSurfacePolygon& polygon);
    void ClearLegendEntries();
    void AddLegendEntry(const CZynRect& key, const CZynRect& label, const CString& text);
    void GetLegendEntryRects(int entry, CZynRect& key, CZynRect& label) const;
    void SetLegendEntryRects(int entry, const CZynRect& key, const CZynRect& label);

    using CZynChartSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;
    void SetChart(CZynChartVisualObject* chart) override;
    using CZynChartSeries::AddDataPoint;
    int AddDataPoint(CZynChartDataPoint* point) override;
    int AddDataPoints(const std::vector<double>& y, const std::vector<double>* x = nullptr,
                      const std::vector<double>* y1 = nullptr, BOOL recalc = TRUE) override;
    int AddDataPointObjects(const std::vector<double>& y, const std::vector<double>* x = nullptr,
                            const std::vector<double>* y1 = nullptr, BOOL recalc = TRUE) override;
    void OnDataChanged(int change) override;
    void OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) override;
    const CZynChartSeriesFormat* GetColors(CZynChartSeriesBrushes& brushes, int index) override;
    BOOL IsShadowEnabled() override { return FALSE; }
    void ResetShapes3D() override;
    int GetLegendEntryCount() override;
    BOOL HitTestDataPoint(const CZynPoint& point, CZynChartHitInfo* hit) override;
    BOOL HasDefaultAnimation() override { return FALSE; }

    CString m_strLevelLabelFormat = u"%.2G";
    std::vector<CZynColor> m_arCustomColors;
    int m_nRowSize = -1; // points in a row of the grid
    int m_nLevels = 16;
    int m_nColorMode = ZYN_SURFACE_COLORS_PALETTE;
    BOOL m_bRangeLabels = FALSE;
    std::vector<CZynSurfaceTriangle> m_arTriangles; // two for each cell
    std::vector<CZynSurfacePolygon> m_arPolygons;   // those of one triangle beside one another
    int m_nShading = 1;                             // 0 one level for each cell, 1 bands
    int m_nFrameStyle = 1;                          // 0 none, 1 the grid, 2 the levels, 3 both
    CZynBrush m_brFrame;
    BOOL m_bNoFill = FALSE;
    double m_dblFlatLevel = 0;
    BOOL m_bFlat = FALSE;
    double m_dblOpacity = 1;
    BOOL m_bOpaqueFrame = FALSE;
    int m_nLevelRangeMode = ZYN_SURFACE_RANGE_AXIS;
    double m_dblLevelRangeMin = 0;
    double m_dblLevelRangeMax = 0;
    std::vector<double> m_arLevelCoords;
    std::vector<std::unique_ptr<CZynBrush>> m_arFillBrushes;
    std::vector<std::unique_ptr<CZynBrush>> m_arLineBrushes;
    std::vector<std::unique_ptr<CZynBrush>> m_arFillSideBrushes;
    std::vector<std::unique_ptr<CZynBrush>> m_arLineSideBrushes;
    std::vector<CZynRect> m_arLegendKeyRects;
    std::vector<CZynRect> m_arLegendLabelRects;
    std::vector<CString> m_arLegendLabels;
    BOOL m_bJoinedLegendKeys = TRUE;
    double m_dblHitRadius = 0;

private:
    void CommonInit();
    void FindRowSize();
    void ClearLevelBrushes();
    void MakeLevelBrushes(const std::vector<CZynColor>& colors, double opacity, BOOL line);
    int GetLevelOfCoord(double height, double step) const;
    BOOL FindPlaces();
    void CutTriangles(double step);
    void CutTriangle(CZynSurfaceTriangle& triangle, int firstLevel, int lastLevel, double step);
    void ProjectTriangles();

    // Up to six triangles share a point.
    struct Corner {
        BOOL isThere = FALSE;
        CZynPoint place, turned, screen;
    };
    std::vector<Corner> m_grid;
    std::vector<CZynPoint> m_cutPlaces; // of the polygons of cut triangles, one after the other
    std::pair<int, int> m_cutOptions{-1, -1};
};
