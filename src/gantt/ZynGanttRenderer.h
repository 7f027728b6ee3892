#pragma once
// Draws the bars, brackets, diamonds and links of a Gantt chart. Derive from it for another look.

#include "platform/platform.h"

class CZynGanttItem;
struct CZynGanttConnection;

// One item, or a link with its source.
struct CZynGanttItemDrawData {
    CZynGanttItemDrawData(CZynGanttItem* item, CDC* dc);

    CZynGanttItem* item;
    CDC* dc;
    CRect clipRect = CRect(0, 0, 0, 0);
    CRect barRect = CRect(0, 0, 0, 0);
    COLORREF fillColor;
    COLORREF progressColor;
    COLORREF borderColor;
};

class CZynGanttRenderer : public CObject
{
    DECLARE_DYNCREATE(CZynGanttRenderer)

public:
    virtual void DrawShadow(CZynGanttItemDrawData& data);
    virtual void DrawItem(CZynGanttItemDrawData& data);
    virtual void DrawSelection(CZynGanttItemDrawData& data); // a rim in the fill colour
    virtual void DrawConnection(CZynGanttItemDrawData& data, const CZynGanttConnection& link);

protected:
    virtual void DrawTask(CZynGanttItemDrawData& data);
    virtual void DrawGroup(CZynGanttItemDrawData& data);
    virtual void DrawMilestone(CZynGanttItemDrawData& data);
    virtual void DrawConnectionSegment(CZynGanttItemDrawData& data, CPoint from, CPoint to, BOOL first, BOOL last);
    virtual void DrawGroupShape(CDC& dc, const CRect& rect); // a bar with two feet
    virtual void DrawDiamond(CDC& dc, const CRect& rect);

private:
    void FillParts(CZynGanttItemDrawData& data, const CRect& rect, double shade, BOOL divided);
};
