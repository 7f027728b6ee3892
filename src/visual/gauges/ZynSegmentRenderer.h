#pragma once
// Characters as segment displays show them: each lights some of the bars or dots of one shape, which is scaled to its
// cell.

#include "graphics/ZynGraphicsManager.h"

class CZynSegmentRenderer
{
public:
    enum Type { SevenSegments, SevenDottedSegments, SixteenSegments };

    explicit CZynSegmentRenderer(int type) : m_type(type) {}

    // The largest shape in the middle of a cell; with room for a decimal point at its right.
    CZynRect Fit(const CZynRect& cell, BOOL withPoint) const;
    static CZynSize GetDefaultCellSize(BOOL withPoint);
    static double GetPointRoom(const CZynRect& box); // of a box with room for a point

    // Unlit segments are drawn as faint as that; with 0 they aren't. A tab lights none, an unknown character is not
    // drawn.
    void DrawChar(CZynGraphicsManager& manager, const CZynBrush& brush, char16_t character, const CZynRect& box,
                  BOOL withPoint, double unlitOpacity) const;
    void DrawDecimalPoint(CZynGraphicsManager& manager, const CZynBrush& brush, const CZynRect& box) const;

private:
    int m_type;
};
