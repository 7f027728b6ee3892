#pragma once
// A part of a ring round a dial's centre, or all of it. Angles are in degrees, counter-clockwise from three o'clock.

#include "graphics/ZynGraphicsManager.h"

struct DialBand {
    static CZynEllipse Circle(const CZynPoint& center, double radius) { return {center, radius, radius}; }
    static CZynPoint At(const CZynPoint& center, double radius, double angle);

    BOOL IsEmpty() const
    {
        return startAngle == finishAngle || !(outer > 0) || (inner >= outer && innerFinish >= outer);
    }
    BOOL IsRing() const;
    // Gradients run over the whole ring, however much of it is filled.
    void Draw(CZynGraphicsManager& manager, const CZynBrush& fill, const CZynBrush& outline,
              double lineWidth = 1) const;

    CZynPoint center;
    double outer = 0;
    double inner = 0;       // at the start
    double innerFinish = 0; // a band may grow or shrink
    double startAngle = 0;
    double finishAngle = 0; // lower: clockwise
};
