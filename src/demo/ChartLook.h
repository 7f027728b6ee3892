#pragma once
// What the program's charts have in common.

class CZynChartVisualObject;

// Lines of the grid and frames that keep behind the data on this ground.
void SoftenLines(CZynChartVisualObject& chart, COLORREF ground);
