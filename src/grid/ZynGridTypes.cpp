/*
 * Cuts a rectangle into one, two or four parts and marks each with the corners it stands for.
 */
#include "grid/ZynGridTypes.h"

void CZynGridRectParts::Split(const CRect& rect, int x, int y)
{
    m_parts.clear();
    const BOOL cutsX = x > rect.left && x < rect.right;
    const BOOL cutsY = y > rect.top && y < rect.bottom;
    // An axis that isn't cut leaves both its sides in the bits. With x = 100 a rect from 0 to 100
    // stays whole, and its parts count as left and right alike.
    const int left = cutsX ? TopLeft | BottomLeft : TopLeft | TopRight | BottomLeft | BottomRight;
    const int top = cutsY ? TopLeft | TopRight : TopLeft | TopRight | BottomLeft | BottomRight;
    const int right = TopRight | BottomRight;
    const int bottom = BottomLeft | BottomRight;

    const int middleX = cutsX ? x : rect.right;
    const int middleY = cutsY ? y : rect.bottom;
    m_parts.push_back({CRect(rect.left, rect.top, middleX, middleY), left & top});
    if (cutsX)
        m_parts.push_back({CRect(x, rect.top, rect.right, middleY), right & top});
    if (cutsY)
        m_parts.push_back({CRect(rect.left, y, middleX, rect.bottom), left & bottom});
    if (cutsX && cutsY)
        m_parts.push_back({CRect(x, y, rect.right, rect.bottom), right & bottom});
}
