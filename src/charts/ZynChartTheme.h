#pragma once

// The colours of a chart: brushes for its parts, and as many series colours as it has series.

#include <memory>

#include "charts/ZynChartTypes.h"

struct CZynChartColors {
    const CZynBrush& GetBrush(int brush) const { return m_brushes[brush]; }
    // FALSE when the flags kept the last brush from being copied.
    static BOOL CopyColors(CZynChartColors& target, const CZynChartColors& source, BOOL skipEmptySource = FALSE,
                           BOOL skipEmptyTarget = FALSE);

    std::array<CZynBrush, ZynChartBrushCount> m_brushes; // ZynChartBrush
    CZynBrush m_brLegendEntry;                           // only descriptions have boxes around the texts of legends
    CZynBrush m_brLegendEntryLine;
};

struct CZynChartSeriesColors {
    std::array<CZynBrush, ZynSeriesBrushCount> m_brushes; // ZynSeriesBrush
};

// Each round through the base colours is darker than the one before.
class CZynChartSeriesColorList : public CObject
{
public:
    void Build(const std::array<CZynChartSeriesColors, 5>& base, double step);
    // The record that is good for the series now, or -1.
    int GetSeriesColorRecord(int index, int gradientType);
    void RemoveAll();

    std::vector<std::unique_ptr<CZynChartSeriesColors>> m_records;
    int m_nBaseCount = 0;
    double m_dblStep = 0.2;
};

// The bottom, the sides and the top of a solid with this front.
std::array<CZynBrush, 3> GetSolidSides(const CZynBrush& front);

class CZynChartTheme : public CZynChartColors
{
public:
    enum { KindCount = 39 };

    explicit CZynChartTheme(int kind = 0);
    CZynChartTheme(const CZynChartTheme&) = delete;

    void Build(int kind);
    void SetOpacity(double opacity);
    // Fills in the series' brushes that are null or empty.
    void GetSeriesColors(CZynChartSeriesBrushes& brushes, int index, int gradientType);
    // Empty colours mean those that follow from the others.
    void SetBaseColors(const CZynColor& background, const CZynColor& lines, const CZynColor& text,
                       const CZynColor& selection, const CZynColor& plotArea, double ratio, BOOL dark);

    double m_dblSeriesColorStep = 0.15;
    std::array<CZynChartSeriesColors, 5> m_baseSeriesColors;
    int m_nThemeKind = 0;
    CZynChartSeriesColorList m_lstSeriesColors;
    double m_dblOpacity = 1;
    BOOL m_bFlatColors = FALSE; // no gradients, whatever a series asks for
    BOOL m_bVisualManagerColors = FALSE;

private:
    void SetWallColors(BOOL dark);
};
