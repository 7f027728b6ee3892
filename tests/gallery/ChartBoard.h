#pragma once
// What pages of charts have in common: calm colours, thin lines, a quiet grid across the values only.

#include <memory>

#include "charts/ZynChartCtrl.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisX.h"
#include "charts/series/ZynChartSeries.h"
#include "gallery/Board.h"

namespace gallery
{

class ChartBoard : public Board
{
public:
    explicit ChartBoard(CWnd* parent) : Board(parent) {}

protected:
    // Its place in pixels of 96 DPI.
    CZynChartVisualObject& Add(int x, int y, int width, int height, const char16_t* title);
    // Makes the charts; again when the theme changes, for some colours are theirs.
    virtual void Fill() = 0;

private:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    void FillAnew();

    std::vector<std::unique_ptr<CZynChartCtrl>> m_charts;
    bool m_isOutdated = false, m_isFilling = false;
};

BOOL HaveChartsDarkGround(); // not in every dark theme

// Without `x` the values are those of categories.
CZynChartSeries& AddLine(CZynChartVisualObject& chart, const char16_t* name, const std::vector<double>& y,
                         const std::vector<double>& x = {}, int yAxis = ZynAxisY);

}
