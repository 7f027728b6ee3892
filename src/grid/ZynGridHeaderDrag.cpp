#include "grid/ZynGridHeaderDrag.h"

#include "drawing/ZynPaintDC.h"
#include "grid/ZynGridCtrl.h"

BEGIN_MESSAGE_MAP(CZynGridHeaderDragWnd, CWnd)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CZynGridDropArrowsWnd, CWnd)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
END_MESSAGE_MAP()

BOOL CZynGridHeaderDragWnd::Create(CZynGridCtrl* grid, int column)
{
    return FALSE;
}

void CZynGridHeaderDragWnd::SetDropAllowed(BOOL allowed) {}

void CZynGridHeaderDragWnd::OnPaint()
{
    CZynPaintDC dc(this);
}

BOOL CZynGridDropArrowsWnd::Create(int gap)
{
    return FALSE;
}

void CZynGridDropArrowsWnd::ShowAt(CPoint screenPoint) {}

void CZynGridDropArrowsWnd::Hide() {}

void CZynGridDropArrowsWnd::OnPaint()
{
    CZynPaintDC dc(this);
}

BOOL CZynGridDropArrowsWnd::OnEraseBkgnd(CDC* dc)
{
    return BOOL(Default());
}
