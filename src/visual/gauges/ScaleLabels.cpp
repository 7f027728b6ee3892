/*
 * Picks the labels of a scale that can be shown without overlapping each other or the cap, at the
 * smallest step that works.
 */
#include "visual/gauges/ScaleLabels.h"

#include <algorithm>

// The letters, without the room around them.
static CZynRect GetLetters(const ScaleLabel& label)
{
    CZynRect letters = label.rect;
    // Turned ones pass each other at their corners.
    const double turned = std::max(letters.Width(), letters.Height()) / 8;
    if (label.format.GetDrawingAngle() != 0)
        letters.DeflateRect(turned, turned);
    else
        letters.DeflateRect(0.5, letters.Height() / 6);
    return letters;
}

std::vector<ScaleLabel> GetLabelsWithRoom(const std::vector<ScaleLabel>& labels, const CZynRect& cap)
{
    const auto isCovered = [&](const ScaleLabel& label, const std::vector<ScaleLabel>& others) {
        const CZynRect letters = GetLetters(label);
        return CZynRect().IntersectRect(letters, cap) ||
               std::any_of(others.begin(), others.end(), [&](const ScaleLabel& other) {
                   return CZynRect().IntersectRect(letters, GetLetters(other));
               });
    };
    std::vector<ScaleLabel> shown;
    for (size_t step = 1; step <= labels.size(); ++step) {
        shown.clear();
        size_t i = 0;
        // Stops at the first label without room. Then i is still inside the list, and the next
        // wider step is tried.
        for (; i < labels.size() && !isCovered(labels[i], shown); i += step)
            shown.push_back(labels[i]);
        if (i < labels.size())
            continue;
        // i - step is the last label that was placed. Ten labels at step 4 give 0, 4 and 8, so
        // label 9 is tried as well.
        if (i - step != labels.size() - 1 && !isCovered(labels.back(), shown))
            shown.push_back(labels.back());
        return shown;
    }
    // Reached without labels, or when the cap hides the first one, with which each step begins.
    return {};
}
