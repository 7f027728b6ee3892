/*
 * Works out rectangles edge by edge, for callers with plain RECTs and for CRect. A rectangle with
 * no positive width or height counts as empty. The functions that combine two rectangles finish
 * their sums before they write the target, so the target may also be one of the sources. Their
 * result says whether a non-empty rectangle came out.
 */
#include "platform/base/Geometry.h"

#include <algorithm>

BOOL SetRect(LPRECT rect, int left, int top, int right, int bottom)
{
    if (!rect)
        return FALSE;
    *rect = {left, top, right, bottom};
    return TRUE;
}

BOOL SetRectEmpty(LPRECT rect)
{
    return SetRect(rect, 0, 0, 0, 0);
}

BOOL CopyRect(LPRECT target, const RECT* source)
{
    if (!target || !source)
        return FALSE;
    *target = *source;
    return TRUE;
}

BOOL IsRectEmpty(const RECT* rect)
{
    // Null counts as empty too, and so do crossed edges such as left 10, right 5.
    return !rect || rect->left >= rect->right || rect->top >= rect->bottom;
}

BOOL EqualRect(const RECT* first, const RECT* second)
{
    return first && second && first->left == second->left && first->top == second->top &&
           first->right == second->right && first->bottom == second->bottom;
}

BOOL PtInRect(const RECT* rect, POINT point)
{
    return rect && point.x >= rect->left && point.x < rect->right && point.y >= rect->top && point.y < rect->bottom;
}

BOOL InflateRect(LPRECT rect, int x, int y)
{
    // Negative amounts shrink and may cross the edges, which still returns TRUE.
    return rect && SetRect(rect, rect->left - x, rect->top - y, rect->right + x, rect->bottom + y);
}

BOOL OffsetRect(LPRECT rect, int x, int y)
{
    return rect && SetRect(rect, rect->left + x, rect->top + y, rect->right + x, rect->bottom + y);
}

BOOL IntersectRect(LPRECT target, const RECT* first, const RECT* second)
{
    if (!target || !first || !second)
        return FALSE;
    RECT common{std::max(first->left, second->left), std::max(first->top, second->top),
                std::min(first->right, second->right), std::min(first->bottom, second->bottom)};
    // Rectangles that only touch, 0 to 10 and 10 to 20, get left and right 10 and so share
    // nothing. The target is then zeroed.
    bool empty = IsRectEmpty(first) || IsRectEmpty(second) || IsRectEmpty(&common);
    *target = empty ? RECT{} : common;
    return !empty;
}

BOOL UnionRect(LPRECT target, const RECT* first, const RECT* second)
{
    if (!target || !first || !second)
        return FALSE;
    if (IsRectEmpty(first) || IsRectEmpty(second)) {
        // Copied before the target is written, as the target may be this very source. If both are
        // empty, zeros come out.
        RECT other = IsRectEmpty(first) ? *second : *first;
        *target = IsRectEmpty(&other) ? RECT{} : other;
    } else {
        *target = {std::min(first->left, second->left), std::min(first->top, second->top),
                   std::max(first->right, second->right), std::max(first->bottom, second->bottom)};
    }
    return !IsRectEmpty(target);
}

BOOL SubtractRect(LPRECT target, const RECT* source, const RECT* cut)
{
    if (!target || !source || !cut)
        return FALSE;
    RECT rest = *source, common;
    if (IsRectEmpty(source)) {
        rest = {};
    } else if (IntersectRect(&common, source, cut)) {
        if (EqualRect(&common, source)) {
            // The cut spans the full height, so a strip comes off one side: {0,0,10,10} cut by
            // {6,-5,20,20} shares {6,0,10,10} and leaves {0,0,6,10}. A cut through the middle
            // matches neither side and changes nothing.
            rest = {};
        } else if (common.top == rest.top && common.bottom == rest.bottom) {
            if (common.left == rest.left)
                rest.left = common.right;
            else if (common.right == rest.right)
                rest.right = common.left;
        } else if (common.left == rest.left && common.right == rest.right) {
            if (common.top == rest.top)
                rest.top = common.bottom;
            else if (common.bottom == rest.bottom)
                rest.bottom = common.top;
        }
    }
    *target = rest;
    return !IsRectEmpty(target);
}

void CRect::SwapLeftRight()
{
    std::swap(left, right);
}

void CRect::NormalizeRect()
{
    if (left > right)
        std::swap(left, right);
    if (top > bottom)
        std::swap(top, bottom);
}

CRect CRect::MulDiv(int multiplier, int divisor) const
{
    // The :: is needed, since the member hides the function of the same name. Position and size
    // both scale: {10,10,20,20} by 3/2 gives {15,15,30,30}.
    return {::MulDiv(left, multiplier, divisor), ::MulDiv(top, multiplier, divisor),
            ::MulDiv(right, multiplier, divisor), ::MulDiv(bottom, multiplier, divisor)};
}
