#pragma once
// Sections of funnels, pyramids and cones, from `top` to `bottom` below their rectangle's top: one geometry for what
// draws them, puts labels beside them and finds them under the mouse.

#include <array>

#include "graphics/ZynPointsArray.h"

struct SectionOutline {
    BOOL Contains(const CZynPoint& point) const;

    CZynPolygon body;
    CZynEllipse upper; // ends of round bodies
    CZynEllipse lower;
    CZynPoint left; // in the middle of its sides
    CZynPoint right;
};

// The sides run straight from the full width to the neck, which goes down to the end.
struct FunnelSection {
    FunnelSection(const CZynRect& rect, double depth, double neckHeight, double neckWidth, double top, double bottom);
    double GetHalfWidth(double y) const;
    SectionOutline GetOutline() const;

    BOOL isRound;
    BOOL hasShoulder;  // it reaches into the neck
    CZynEllipse upper; // the edges; only those of round bodies are bent
    CZynEllipse lower;
    double neckTop;
    double neck; // half of its width

private:
    double bodyTop;
    double halfWidth;
};

struct PyramidSection {
    // The skew is how far a square base has turned: its corner's distance from the middle.
    PyramidSection(const CZynRect& rect, double depth, double skew, double top, double bottom, BOOL solid,
                   BOOL conical);
    SectionOutline GetOutline() const;

    BOOL isSolid;
    BOOL isConical;
    double depth;
    // Left, front, right and back corner: four below, four above. A flat one has no depth.
    std::array<CZynPoint, 8> corners;
    CZynEllipse upper; // of a cone
    CZynEllipse lower;
    double sine; // of the angle at which a cone's outline touches its ends; from 1 on its base hides the rest
};
