#pragma once
// The texts at both ends of a slider or a progress bar: the element's own before it, a second one, such as the value,
// after it. The second may keep the room of its longest text, so that nothing moves while it changes.

#include "platform/platform.h"

class CZynBaseRibbonElement;

class SideLabels
{
public:
    void SetSecond(LPCTSTR text, BOOL setsWidth);
    void OnFontChanged();
    void CopyFrom(const SideLabels& other); // without the places

    // Below and above a vertical element. Without a text 0 x 0; copies on the quick access toolbar have none.
    CSize GetFirstSize(CDC* dc, CZynBaseRibbonElement& element, BOOL vertical) const;
    CSize GetSecondSize(CDC* dc, CZynBaseRibbonElement& element, BOOL vertical);
    // Takes their strips off the room. TRUE: there is one.
    BOOL Place(CDC* dc, CZynBaseRibbonElement& element, BOOL vertical, CRect& room);
    void Clear();
    void Draw(CDC* dc, CZynBaseRibbonElement& element, BOOL vertical) const;
    BOOL IsAt(CPoint point) const { return m_firstRect.PtInRect(point) || m_secondRect.PtInRect(point); }

private:
    enum : int { OwnWidth = 0, Unmeasured = -1 };

    CString m_second;
    CString m_widthText; // whose width the second one keeps
    int m_width = OwnWidth;
    CRect m_firstRect = CRect(0, 0, 0, 0);
    CRect m_secondRect = CRect(0, 0, 0, 0);
};
