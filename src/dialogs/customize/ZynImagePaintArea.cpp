#include "dialogs/customize/ZynImagePaintArea.h"

#include <vector>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/customize/ZynImageEditDlg.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynSelectors.h"
#include "resources/customize/Ids.h"

IMPLEMENT_DYNAMIC(CZynImagePaintArea, CButton)

BEGIN_MESSAGE_MAP(CZynImagePaintArea, CButton)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_CANCELMODE()
ON_WM_SETCURSOR()
ON_WM_SIZE()
END_MESSAGE_MAP()

void CZynImagePaintArea::PreSubclassWindow()
{
    CButton::PreSubclassWindow();
    constexpr UINT ids[] = {IDC_CURSOR_PENCIL,    IDC_CURSOR_FILL,    IDC_CURSOR_LINE,
                            IDC_CURSOR_RECTANGLE, IDC_CURSOR_ELLIPSE, IDC_CURSOR_PICK};
    for (int tool = Pencil; tool <= PickColor; tool++)
        if (!m_Cursors[tool])
            m_Cursors[tool] = CZynCommonTools::LoadCursorForDpi(ids[tool], this);
}

CZynImagePaintArea::~CZynImagePaintArea()
{
    for (HCURSOR cursor : m_Cursors)
        ::DestroyCursor(cursor);
}

void CZynImagePaintArea::SetBitmap(CBitmap* bitmap)
{
    m_pBitmap = bitmap;
    m_Bits.Reset();
    BITMAP record{};
    if (bitmap)
        bitmap->GetBitmap(&record);
    m_sizeImage = CSize(record.bmWidth, std::abs(record.bmHeight));
    if (record.bmBitsPixel == 32 && record.bmBits)
        m_Bits.Attach(*bitmap);
    UpdateCells();
}

// --- Geometry: cells share the lines between them

void CZynImagePaintArea::UpdateCells()
{
    if (!m_hWnd || m_sizeImage.cx <= 0 || m_sizeImage.cy <= 0)
        return;
    CRect client;
    GetClientRect(client);
    const int side =
        std::max<int>(std::min((client.Width() - 1) / m_sizeImage.cx, (client.Height() - 1) / m_sizeImage.cy), 1);
    m_sizeCell = CSize(side, side);
}

CSize CZynImagePaintArea::GetContentSize() const
{
    return CSize(m_sizeImage.cx * m_sizeCell.cx + 1, m_sizeImage.cy * m_sizeCell.cy + 1);
}

CPoint CZynImagePaintArea::PointToPixel(CPoint point) const
{
    return CPoint(std::clamp<int>((point.x - 1) / m_sizeCell.cx, 0, m_sizeImage.cx - 1),
                  std::clamp<int>((point.y - 1) / m_sizeCell.cy, 0, m_sizeImage.cy - 1));
}

CRect CZynImagePaintArea::GetCell(CPoint pixel) const
{
    return CRect(pixel.x * m_sizeCell.cx + 1, pixel.y * m_sizeCell.cy + 1, (pixel.x + 1) * m_sizeCell.cx,
                 (pixel.y + 1) * m_sizeCell.cy);
}

BOOL CZynImagePaintArea::IsOverImage(CPoint point) const
{
    return m_pBitmap && CRect(CPoint(0, 0), GetContentSize()).PtInRect(point);
}

void CZynImagePaintArea::OnSize(UINT type, int cx, int cy)
{
    CButton::OnSize(type, cx, cy);
    UpdateCells();
    Invalidate();
}

// --- Drawing the enlarged picture

void CZynImagePaintArea::DrawItem(LPDRAWITEMSTRUCT draw)
{
    CDC* target = CDC::FromHandle(draw->hDC);
    CZynMemoryDC memory(*target, this);
    CDC* dc = &memory.GetDC();
    m_pDialog->EraseArea(dc, draw->rcItem);
    if (!m_pBitmap)
        return;

    const CSize size = GetContentSize();
    const COLORREF grid = SystemInfo().m_clrBtnShadow;
    dc->FillSolidRect(CRect(CPoint(0, 0), size), grid);
    CZynBitmapDC image(*m_pBitmap);
    for (int y = 0; y < m_sizeImage.cy; y++) {
        for (int x = 0; x < m_sizeImage.cx; x++) {
            const CRect cell = GetCell(CPoint(x, y));
            const BYTE alpha = HasAlpha() ? m_Bits.Row(y)[4 * x + 3] : BYTE(255);
            if (alpha < 255)
                m_pDialog->EraseArea(dc, cell);
            if (!HasAlpha())
                dc->FillSolidRect(cell, image.GetPixel(x, y));
            else if (alpha > 0)
                CZynGdiPainter::DrawAlpha(dc, cell, &image, CRect(x, y, x + 1, y + 1));
        }
    }
}

void CZynImagePaintArea::OnImageChanged()
{
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
    m_pDialog->RedrawPreview();
}

// --- Changing the image

COLORREF CZynImagePaintArea::GetColorAt(CPoint pixel) const
{
    if (!HasAlpha())
        return CZynBitmapDC(*m_pBitmap).GetPixel(pixel.x, pixel.y);
    const BYTE* value = m_Bits.Row(pixel.y) + 4 * pixel.x;
    const int alpha = value[3];
    auto channel = [alpha](int part) { return BYTE(alpha ? std::min(part * 255 / alpha, 255) : 0); };
    return RGB(channel(value[2]), channel(value[1]), channel(value[0]));
}

void CZynImagePaintArea::SetPixelAt(CDC& dc, CPoint pixel)
{
    if (!HasAlpha()) {
        dc.SetPixel(pixel.x, pixel.y, m_clr == NoColor ? Transparent : m_clr);
        return;
    }
    BYTE* value = m_Bits.Row(pixel.y) + 4 * pixel.x;
    const bool isNone = m_clr == NoColor;
    value[0] = isNone ? BYTE(0) : GetBValue(m_clr);
    value[1] = isNone ? BYTE(0) : GetGValue(m_clr);
    value[2] = isNone ? BYTE(0) : GetRValue(m_clr);
    value[3] = isNone ? BYTE(0) : BYTE(255);
}

// A quick hand leaves no gaps.
void CZynImagePaintArea::DrawFreehand(CPoint from, CPoint to)
{
    CZynBitmapDC dc(*m_pBitmap);
    const int steps = std::max({std::abs(int(to.x - from.x)), std::abs(int(to.y - from.y)), 1});
    for (int i = 0; i <= steps; i++)
        SetPixelAt(dc, CPoint(from.x + (to.x - from.x) * i / steps, from.y + (to.y - from.y) * i / steps));
}

void CZynImagePaintArea::RestoreImage()
{
    if (!m_Before.GetSafeHandle())
        return;
    CZynBitmapDC from(m_Before), to(*m_pBitmap);
    to.BitBlt(0, 0, m_sizeImage.cx, m_sizeImage.cy, &from, 0, 0, SRCCOPY);
}

void CZynImagePaintArea::DrawShape()
{
    if (m_ptStart == m_ptEnd || (HasAlpha() && m_clr == NoColor))
        return;
    CRect rect(m_ptStart, m_ptEnd);
    rect.NormalizeRect();
    rect.InflateRect(0, 0, 1, 1); // with the last pixels
    CZynBitmapDC dc(*m_pBitmap);
    // Two pixels and fewer have no room for a curve.
    const bool isFlat = rect.Width() <= 2 || rect.Height() <= 2;
    if (HasAlpha()) {
        CZynGdiPainter painter(dc);
        if (m_nTool == Line) {
            painter.DrawAntialiasedLine(m_ptStart.x, m_ptStart.y, m_ptEnd.x, m_ptEnd.y, m_clr);
            SetPixelAt(dc, m_ptStart); // smooth lines fade at their ends
            SetPixelAt(dc, m_ptEnd);
        } else if (m_nTool == Rectangle || isFlat)
            painter.DrawRect(rect, NoColor, m_clr);
        else
            painter.DrawEllipse(rect, NoColor, m_clr);
        return;
    }
    const COLORREF color = m_clr == NoColor ? Transparent : m_clr;
    CZynPenSelector pen(dc, color);
    CZynBrushSelector brush(dc);
    if (m_nTool == Line) {
        dc.MoveTo(m_ptStart);
        dc.LineTo(m_ptEnd);
        dc.SetPixel(m_ptEnd.x, m_ptEnd.y, color); // lines leave it out
    } else if (m_nTool == Rectangle || isFlat) {
        dc.Rectangle(rect);
    } else {
        dc.Ellipse(rect);
    }
}

void CZynImagePaintArea::FillAt(CPoint pixel)
{
    if (HasAlpha()) {
        FloodFill32(pixel);
        return;
    }
    CZynBitmapDC dc(*m_pBitmap);
    CZynBrushSelector brush(dc, m_clr == NoColor ? Transparent : m_clr);
    dc.ExtFloodFill(pixel.x, pixel.y, dc.GetPixel(pixel.x, pixel.y), FLOODFILLSURFACE);
}

void CZynImagePaintArea::FloodFill32(CPoint pixel)
{
    auto at = [this](CPoint place) -> DWORD& { return *reinterpret_cast<DWORD*>(m_Bits.Row(place.y) + 4 * place.x); };
    const DWORD old = at(pixel);
    const DWORD value =
        m_clr == NoColor ? 0
                         : 0xFF000000 | DWORD(GetRValue(m_clr)) << 16 | DWORD(GetGValue(m_clr)) << 8 | GetBValue(m_clr);
    if (old == value)
        return;
    std::vector<CPoint> todo{pixel};
    at(pixel) = value;
    while (!todo.empty()) {
        const CPoint next = todo.back();
        todo.pop_back();
        for (const CPoint step : {CPoint(0, -1), CPoint(0, 1), CPoint(-1, 0), CPoint(1, 0)}) {
            const CPoint place = next + step;
            if (!CRect(CPoint(0, 0), m_sizeImage).PtInRect(place) || at(place) != old)
                continue;
            at(place) = value;
            todo.push_back(place);
        }
    }
}

// --- The mouse

void CZynImagePaintArea::OnLButtonDown(UINT, CPoint point)
{
    if (!IsOverImage(point))
        return;
    SetCapture();
    m_bDrawing = TRUE;
    m_ptStart = m_ptEnd = PointToPixel(point);
    if (IsShapeTool()) {
        m_Before.DeleteObject();
        m_Before.Attach(CZynImageStrip::CopyBitmap(*m_pBitmap));
    } else if (m_nTool == Pencil) {
        DrawFreehand(m_ptEnd, m_ptEnd);
        OnImageChanged();
    }
}

void CZynImagePaintArea::OnMouseMove(UINT, CPoint point)
{
    if (!m_bDrawing)
        return;
    const CPoint old = std::exchange(m_ptEnd, PointToPixel(point));
    if (m_ptEnd == old)
        return;
    if (m_nTool == Pencil) {
        DrawFreehand(old, m_ptEnd);
    } else if (IsShapeTool()) {
        RestoreImage();
        DrawShape();
    } else {
        return;
    }
    OnImageChanged();
}

void CZynImagePaintArea::OnLButtonUp(UINT flags, CPoint point)
{
    if (!m_bDrawing)
        return;
    OnMouseMove(flags, point);
    m_bDrawing = FALSE;
    m_Before.DeleteObject();
    ReleaseCapture();
    if (m_nTool == PickColor) {
        m_pDialog->OnColorPicked(GetColorAt(m_ptEnd));
    } else if (m_nTool == Fill) {
        FillAt(m_ptEnd);
        OnImageChanged();
    }
}

void CZynImagePaintArea::OnCancelMode()
{
    CButton::OnCancelMode();
    if (!std::exchange(m_bDrawing, FALSE))
        return;
    RestoreImage();
    m_Before.DeleteObject();
    if (GetCapture() == this)
        ReleaseCapture();
    OnImageChanged();
}

BOOL CZynImagePaintArea::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (!IsOverImage(point) || !m_Cursors[m_nTool])
        return CButton::OnSetCursor(window, hitTest, message);
    ::SetCursor(m_Cursors[m_nTool]);
    return TRUE;
}
