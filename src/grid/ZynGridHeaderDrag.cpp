/*
 * Shows two popups while a grid column is dragged: the column's header, and a window cut into two
 * red arrows. Both are created hidden, disabled and topmost, and delete themselves in
 * PostNcDestroy, so they have to be made with new. The header window reads the grid's m_columnDrag
 * in Create, which must be filled by then, and calls back into the grid to paint.
 */
#include "grid/ZynGridHeaderDrag.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "grid/ZynGridCtrl.h"
#include "resources/grid/Ids.h"
#include "theme/ZynVisualManager.h"

BEGIN_MESSAGE_MAP(CZynGridHeaderDragWnd, CWnd)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CZynGridDropArrowsWnd, CWnd)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
END_MESSAGE_MAP()

static LPCTSTR GetWindowClass()
{
    return AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
}

// --- The header under the mouse

CZynGridHeaderDragWnd::~CZynGridHeaderDragWnd()
{
    if (!m_hRemoveCursor)
        return;
    // A cursor must not be destroyed while it is in use, so the arrow takes its place first.
    if (::GetCursor() == m_hRemoveCursor)
        ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
    ::DestroyCursor(m_hRemoveCursor);
}

BOOL CZynGridHeaderDragWnd::Create(CZynGridCtrl* grid, int column)
{
    m_pGrid = grid;
    m_nColumn = column;
    m_hRemoveCursor = CZynCommonTools::LoadCursorForDpi(IDC_GRID_REMOVE_COLUMN, grid);
    CRect rect = grid->m_columnDrag.screenRect;
    // From the group box or the chooser the size is worked out from the column's name. At 100 %
    // scale, a text 60 wide with a margin of 6 gives 66 + 49 = 115 for the group box; a chooser
    // entry 150 wide stays 150, as 66 + 20 is less.
    if (grid->m_columnDrag.fromGroupBox || grid->m_columnDrag.fromChooser) {
        CZynClientDC dc(grid);
        const HFONT oldFont = grid->SelectGridFont(&dc);
        const CSize text = dc.GetTextExtent(grid->GetColumnName(column));
        ::SelectObject(dc.m_hDC, oldFont);
        const int width = text.cx + grid->GetScaledTextMarginX();
        rect.right = rect.left + (grid->m_columnDrag.fromGroupBox
                                      ? width + grid->ScaleByDpi(49)
                                      : std::max(rect.Width(), width + grid->ScaleByDpi(20))); // as wide as the list
        rect.bottom = rect.top + text.cy + grid->ScaleByDpi(10);
    }
    return CreateEx(WS_EX_TOOLWINDOW | WS_EX_TOPMOST, GetWindowClass(), u"", WS_POPUP | WS_DISABLED, rect, nullptr, 0);
}

void CZynGridHeaderDragWnd::SetDropAllowed(BOOL allowed)
{
    if (m_bDropAllowed == allowed)
        return;
    m_bDropAllowed = allowed;
    Invalidate();
}

void CZynGridHeaderDragWnd::OnPaint()
{
    CZynPaintDC paintDC(this);
    CZynMemoryDC buffer(paintDC, this);
    CDC* dc = &buffer.GetDC();
    CRect rect;
    GetClientRect(&rect);
    const HFONT oldFont = m_pGrid->SelectGridFont(dc);
    dc->SetBkMode(TRANSPARENT);
    const COLORREF text = Theme().FillGridGroupByArea(dc, rect);
    // NoColor means that the theme leaves the choice to the system colours.
    dc->SetTextColor(text == NoColor ? SystemInfo().m_clrBtnText : text);
    m_pGrid->DrawDraggedHeader(dc, m_nColumn, rect);
    ::SelectObject(dc->m_hDC, oldFont);
}

// --- Where it would go

BOOL CZynGridDropArrowsWnd::Create(CWnd* grid, int gap)
{
    const auto scale = [grid](int value) { return CZynCommonTools::ScaleByDpi(value, grid); };
    const int side = scale(9);
    // Two squares and the gap between them: at 100 % scale a gap of 20 makes a window 9 wide and
    // 38 high.
    const CRect rect(0, 0, side, gap + 2 * side);
    if (!CreateEx(WS_EX_TOOLWINDOW | WS_EX_TOPMOST, GetWindowClass(), u"", WS_POPUP | WS_DISABLED, rect, nullptr, 0))
        return FALSE;
    // The corners are scaled here; the offset is in pixels already and must not be scaled again.
    const auto makeArrow = [&](CRgn& region, std::initializer_list<POINT> corners, int offset) {
        std::vector<POINT> points;
        for (const POINT& corner : corners)
            points.push_back(CPoint(scale(corner.x), scale(corner.y) + offset));
        region.CreatePolygonRgn(points.data(), int(points.size()), ALTERNATE);
    };
    CRgn upper, lower;
    makeArrow(upper, {{3, 0}, {3, 4}, {0, 4}, {5, 9}, {5, 8}, {9, 4}, {6, 4}, {6, 0}}, 0);
    makeArrow(lower, {{3, 9}, {3, 5}, {-1, 5}, {5, -1}, {5, 0}, {9, 5}, {6, 5}, {6, 9}}, side + gap);
    CRgn both;
    // CombineRgn needs a destination region that exists, even an empty one.
    both.CreateRectRgn(0, 0, 0, 0);
    both.CombineRgn(&upper, &lower, RGN_OR);
    // The system owns the region from here on, hence Detach.
    SetWindowRgn(HRGN(both.Detach()), FALSE);
    return TRUE;
}

void CZynGridDropArrowsWnd::ShowAt(CPoint screenPoint)
{
    CRect rect;
    GetWindowRect(&rect);
    // The middle of the gap comes to lie on the point, and the focus stays where it is.
    SetWindowPos(&wndTopMost, screenPoint.x - rect.Width() / 2, screenPoint.y - rect.Height() / 2, 0, 0,
                 SWP_NOACTIVATE | SWP_NOSIZE | SWP_SHOWWINDOW);
}

void CZynGridDropArrowsWnd::Hide()
{
    ShowWindow(SW_HIDE);
}

void CZynGridDropArrowsWnd::OnPaint()
{
    CZynPaintDC dc(this);
    CRect rect;
    GetClientRect(&rect);
    // The window's region cuts the arrows out of this plain red.
    dc.FillSolidRect(&rect, RGB(255, 0, 0));
}

BOOL CZynGridDropArrowsWnd::OnEraseBkgnd(CDC*)
{
    return TRUE;
}
