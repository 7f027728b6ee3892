#pragma once
// Cells of the grid view that the library doesn't have: a bar for a share, and a chart.

#include <memory>

#include "graphics/ZynGraphicsManager.h"
#include "grid/ZynGridItem.h"

class CZynChartVisualObject;

class CProgressGridItem : public CZynGridItem
{
    DECLARE_SERIAL(CProgressGridItem)

public:
    void OnDrawValue(CDC* dc, CRect rect) override;
    CString FormatItem() override;
    BOOL TextToVar(const CString& text) override;
    int GetContentWidth(CDC* dc) override;

    int m_nMax = 50;

private:
    double GetNumber() const;
};

class CChartGridItem : public CZynGridItem
{
    DECLARE_SERIAL(CChartGridItem)

public:
    ~CChartGridItem() override;

    void OnDrawValue(CDC* dc, CRect rect) override;
    void OnDrawBorders(CDC* dc, CRect rect) override;
    void OnPrintValue(CDC* dc, CRect rect) override;
    void OnPosSizeChanged(CRect oldRect) override;
    BOOL CanBeEdited() override { return FALSE; }
    void UpdateColors(); // another theme

private:
    void CreateChart();
    void FollowScale();
    CZynGraphicsManager* GetManager();

    CZynChartVisualObject* m_pChart = nullptr;
    std::unique_ptr<CZynGraphicsManager> m_manager;
    CZynImage m_picture; // drawn again when the chart has changed
    CSize m_pictureSize = CSize(0, 0);
    COLORREF m_ground = RGB(255, 255, 255); // of the chart
};
