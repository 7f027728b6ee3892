#pragma once
// The split boxes of a view that shows scroll bars of its own: beside them, not beside those that the splitter would
// share among its panes.

#include "platform/platform.h"

class CZynGraphicsManager;

class CZynSplitBoxHelper
{
public:
    void Attach(CSplitterWnd* splitter); // not owned; its own scroll bars go
    void AttachToPane(const CWnd* view); // to a themed splitter round the view, where the program has split boxes

    BOOL HasSplitBox(BOOL rows) const; // its scroll bar is needed even with nothing to scroll
    // Cuts a box off the scroll bar's rectangle: the one above the vertical bar splits rows, the one left of the
    // horizontal bar columns. FALSE: there is none.
    BOOL CalcSplitBox(BOOL rows, CRect& bar);
    void Clear() { m_boxes[0] = m_boxes[1] = CRect(0, 0, 0, 0); }

    int HitTestSplitBox(CPoint point) const; // 0: neither; 1: of rows; 2: of columns
    BOOL OnSetCursor(CPoint point);
    BOOL OnMouseDown(CPoint point);   // drags a new bar out of the box
    BOOL OnDoubleClick(CPoint point); // splits in half
    void Draw(CDC* dc);
    void Draw(CZynGraphicsManager* manager);

private:
    BOOL IsDynamic() const;

    CSplitterWnd* m_pSplitter = nullptr;
    CRect m_boxes[2] = {CRect(0, 0, 0, 0), CRect(0, 0, 0, 0)};
};
