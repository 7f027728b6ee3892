/*
 * Thins out the labels of a gauge by trying wider and wider steps until no two of those left
 * touch.
 */
#include "visual/gauges/GaugeLabels.h"

#include <algorithm>

// Turned labels stand beside each other all the way round.
static BOOL Touch(const GaugeLabel& a, const GaugeLabel& b)
{
    // Boxes of differently turned labels can't be compared, so the distance of the centres is:
    // widths of 20 and 30 need 25.
    if (a.format.GetDrawingAngle() != b.format.GetDrawingAngle())
        return a.rect.CenterPoint().DistanceTo(b.rect.CenterPoint()) < (a.rect.Width() + b.rect.Width()) / 2;
    const auto getLetters = [](CZynRect rect) {
        rect.DeflateRect(-rect.Height() / 16, rect.Height() / 5); // a narrow space stays between them
        return rect;
    };
    return CZynRect().IntersectRect(getLetters(a.rect), getLetters(b.rect));
}

static BOOL HaveRoom(const std::vector<GaugeLabel>& labels)
{
    for (size_t i = 0; i < labels.size(); ++i)
        for (size_t other = 0; other < i; ++other)
            if (Touch(labels[i], labels[other]))
                return FALSE;
    return TRUE;
}

std::vector<GaugeLabel> LeaveOutCrowded(const std::vector<GaugeLabel>& labels, BOOL isClosed)
{
    const int last = labels.empty() ? 0 : labels.back().order;
    std::vector<GaugeLabel> left = labels;
    // Each try filters the full list again, not the last result. At the widest step only order 0
    // can stay.
    for (int step = 2; step <= last + 1 && !HaveRoom(left); ++step) {
        // With 12 as the last order, steps 2, 3, 4, 6 and 12 are tried, but not 5.
        if (isClosed && last % step != 0) // they would be uneven where the ends meet
            continue;
        left.clear();
        std::ranges::copy_if(labels, std::back_inserter(left),
                             [=](const GaugeLabel& label) { return label.order % step == 0; });
    }
    return left;
}
