/*
 * Gives a view with scroll bars of its own the split boxes of a dynamic splitter. CalcSplitBox
 * cuts each box off its scroll bar and stores it; hit testing, mouse handling and drawing all work
 * from the stored rectangles. It therefore has to run again whenever the bars move.
 */
#include "controls/ZynSplitBoxHelper.h"

#include <algorithm>

#include "controls/ZynSplitterWnd.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "graphics/ZynGraphicsManager.h"
#include "theme/ZynVisualManager.h"

void CZynSplitBoxHelper::Attach(CSplitterWnd* splitter)
{
    // Null detaches: IsDynamic is then false, so no box is offered or hit.
    m_pSplitter = splitter;
    if (AfxGetSafeHwnd(splitter) && splitter->GetScrollStyle())
        splitter->SetScrollStyle(0);
}

BOOL CZynSplitBoxHelper::IsDynamic() const
{
    return AfxGetSafeHwnd(m_pSplitter) && (m_pSplitter->GetStyle() & CSplitterWnd::SPLS_DYNAMIC_SPLIT);
}

void CZynSplitBoxHelper::AttachToPane(const CWnd* view)
{
    // TRUE finds the splitter even while a frame around it is minimized.
    auto* splitter = DYNAMIC_DOWNCAST(CZynSplitterWnd, CView::GetParentSplitter(view, TRUE));
    if (splitter && SystemInfo().m_bSplitBoxes)
        Attach(splitter);
}

BOOL CZynSplitBoxHelper::HasSplitBox(BOOL rows) const
{
    // With at most 2 rows, a single row leaves a box; once split, 2 < 2 fails and it goes.
    return IsDynamic() && (rows ? m_pSplitter->GetRowCount() < m_pSplitter->m_nMaxRows
                                : m_pSplitter->GetColumnCount() < m_pSplitter->m_nMaxCols);
}

BOOL CZynSplitBoxHelper::CalcSplitBox(BOOL rows, CRect& bar)
{
    CRect& box = m_boxes[!rows];
    // Emptied first, so that an early return leaves no old box to hit or draw.
    box.SetRectEmpty();
    if (bar.IsRectEmpty() || !HasSplitBox(rows))
        return FALSE;
    const int side = CZynCommonTools::ScaleByDpi(10, m_pSplitter);
    // Copied before the bar is cut. With a side of 10, a bar from 0 to 200 gives a box from 0 to
    // 10 and starts at 10 itself; a bar only 6 long goes to the box entirely.
    box = bar;
    if (rows)
        box.bottom = bar.top = std::min(bar.bottom, bar.top + LONG(side));
    else
        box.right = bar.left = std::min(bar.right, bar.left + LONG(side));
    return TRUE;
}

int CZynSplitBoxHelper::HitTestSplitBox(CPoint point) const
{
    if (!IsDynamic())
        return 0;
    return m_boxes[0].PtInRect(point) ? 1 : m_boxes[1].PtInRect(point) ? 2 : 0;
}

BOOL CZynSplitBoxHelper::OnSetCursor(CPoint point)
{
    const int box = HitTestSplitBox(point);
    if (box)
        m_pSplitter->SetSplitCursor(box);
    return box != 0;
}

BOOL CZynSplitBoxHelper::OnMouseDown(CPoint point)
{
    const int box = HitTestSplitBox(point);
    if (box)
        m_pSplitter->StartTracking(box);
    return box != 0;
}

BOOL CZynSplitBoxHelper::OnDoubleClick(CPoint point)
{
    const int box = HitTestSplitBox(point);
    if (!box)
        return FALSE;
    // The first click of the pair may have begun a drag, which ends here without splitting. A
    // first row 300 high is then split at 150.
    m_pSplitter->StopTracking(FALSE);
    int size = 0, minimum = 0;
    if (box == 1) {
        m_pSplitter->GetRowInfo(0, size, minimum);
        m_pSplitter->SplitRow(size / 2);
    } else {
        m_pSplitter->GetColumnInfo(0, size, minimum);
        m_pSplitter->SplitColumn(size / 2);
    }
    return TRUE;
}

namespace
{

void DrawBoxOfView(CDC* dc, CSplitterWnd* window, const CRect& rect)
{
    // Null for a splitter of another class, which the theme then gets. The flag holds only during
    // the call.
    auto* splitter = dynamic_cast<CZynSplitterWnd*>(window);
    if (splitter)
        splitter->m_bDrawingViewBox = TRUE;
    Theme().DrawSplitterBox(dc, splitter, rect);
    if (splitter)
        splitter->m_bDrawingViewBox = FALSE;
}

}

void CZynSplitBoxHelper::Draw(CDC* dc)
{
    for (const CRect& box : m_boxes)
        if (!box.IsRectEmpty())
            DrawBoxOfView(dc, m_pSplitter, box);
}

void CZynSplitBoxHelper::Draw(CZynGraphicsManager* manager)
{
    for (const CRect& box : m_boxes) {
        CDC dc;
        if (box.IsRectEmpty() || !dc.CreateCompatibleDC(nullptr))
            continue;
        // Drawn at the origin of a 32-bit bitmap, then placed at the box's corner by the manager.
        HBITMAP picture = CZynGdiPainter::CreateDIB32(box.Size());
        HGDIOBJ old = ::SelectObject(dc, picture);
        DrawBoxOfView(&dc, m_pSplitter, CRect(CPoint(), box.Size()));
        ::SelectObject(dc, old);
        manager->DrawImage(CZynImage(picture, TRUE, TRUE), CZynPoint(box.TopLeft()));
    }
}
