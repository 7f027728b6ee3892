#include "grid/ZynGridCtrl.h"

#include "drawing/ZynPaintDC.h"

void CZynGridCtrl::OnDraw(CDC* dc) {}

void CZynGridCtrl::OnFillBackground(CDC* dc, CRect rect) {}

COLORREF CZynGridCtrl::OnFillSelItem(CDC* dc, CRect rect, CZynGridItem* item)
{
    return COLORREF(-1);
}

void CZynGridCtrl::OnFillLeftOffset(CDC* dc, CRect rect, CZynGridRow* row, BOOL lines) {}

void CZynGridCtrl::OnDrawList(CDC* dc) {}

BOOL CZynGridCtrl::OnDrawRow(CDC* dc, CZynGridRow* row)
{
    return FALSE;
}

void CZynGridCtrl::OnDrawTreeLines(CDC* dc, CZynGridRow* row, CRect rect) {}

void CZynGridCtrl::OnFillTopBand(CDC* dc) {}

void CZynGridCtrl::OnFillBottomBand(CDC* dc) {}

void CZynGridCtrl::OnDrawSelectionBorder(CDC* dc) {}

void CZynGridCtrl::OnDrawFreezeLines(CDC* dc) {}

void CZynGridCtrl::OnDrawColumnDropMarker(CDC* dc) {}

void CZynGridCtrl::OnDrawColumnDragFrame(CDC* dc) {}

void CZynGridCtrl::OnDrawCheckBox(CDC* dc, CRect& rect, int state, BOOL highlighted, BOOL pressed, BOOL enabled,
                                  int horzAlign, UINT vertAlign)
{
}

void CZynGridCtrl::OnDrawExpandBox(const CZynGridExpandBox& box) {}

void CZynGridCtrl::OnDrawBorder(CDC* dc, CRect rect) {}

BOOL CZynGridCtrl::DrawStripImage(CDC* dc, CRect& rect, CZynImageStrip* images, int image, int horzAlign, int vertAlign,
                                  double zoom)
{
    return FALSE;
}

CSize CZynGridCtrl::FitSizeToRect(CSize size, const CRect& rect, BOOL square)
{
    return CSize(0, 0);
}

const CZynGridColorData* CZynGridCtrl::GetColumnDataBarColors(int column) const
{
    return nullptr;
}

void CZynGridCtrl::SetColumnDataBarColors(int column, const CZynGridColorData& colors) {}

CZynImageStrip* CZynGridCtrl::GetColumnIconStrip(int column, BOOL* reversed, BOOL* atRight)
{
    return nullptr;
}

void CZynGridCtrl::SetColumnIconStrip(int column, std::unique_ptr<CZynImageStrip> icons, BOOL reversed, BOOL atRight) {}

void CZynGridCtrl::OnPaint()
{
    CZynPaintDC dc(this);
    OnDraw(&dc);
}

LRESULT CZynGridCtrl::OnEraseCompactScrollBar(WPARAM wParam, LPARAM lParam)
{
    return Default();
}

LRESULT CZynGridCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    return Default();
}

LRESULT CZynGridCtrl::OnPrint(WPARAM wParam, LPARAM lParam)
{
    return Default();
}
