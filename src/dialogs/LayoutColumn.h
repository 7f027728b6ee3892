#pragma once
// Things that lie one below the other:
//     LayoutColumn column{left, right, top, gap};
//     m_wndText.MoveWindow(column.Add(textHeight));

#include "platform/platform.h"

struct LayoutColumn {
    int left, right;
    int y;       // where the next one begins
    int gap = 0; // below each

    int GetWidth() const { return right - left; }

    // What has no height leaves no gap either.
    CRect Add(int height)
    {
        const CRect place(left, y, right, y + height);
        if (height > 0)
            y += height + gap;
        return place;
    }
};
