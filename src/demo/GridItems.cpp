/*
 * Draws two kinds of grid cell: a percentage with its bar, and a small column chart. The bar cell
 * derives its text, its bar and the meaning of typed input from one value between 0 and m_nMax.
 * The chart cell makes its chart when it first gets a size, or at the latest when it is printed.
 * On the screen it shows a stored picture, which is renewed when the chart is dirty or the size
 * has changed; on paper the chart itself is drawn at the printer's scale.
 */
#include "demo/GridItems.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartSeries.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "demo/ChartLook.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "grid/ZynGridCtrl.h"
#include "theme/ZynVisualManager.h"
#include "visual/PaintedBitmap.h"

IMPLEMENT_SERIAL(CProgressGridItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_SERIAL(CChartGridItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

// --- A bar

double CProgressGridItem::GetNumber() const
{
    // The conversion works on a copy, so the cell's value keeps its type. With m_nMax at 50, a
    // value of 70 counts as 50 and one of -3 as 0. m_nMax must not be negative, since clamp needs
    // its bounds in order.
    COleVariant value = GetValue();
    value.ChangeType(VT_R8);
    return std::clamp<double>(value.dblVal, 0, m_nMax);
}

CString CProgressGridItem::FormatItem()
{
    CString text;
    // The fraction is dropped: 12.7 of 50 is 25.4 and reads 25%. A maximum of 0 is divided by as 1
    // and gives 0%.
    text.Format(u"%d%%", int(GetNumber() * 100 / std::max(m_nMax, 1)));
    return text;
}

// What is typed is the percentage that is shown.
BOOL CProgressGridItem::TextToVar(const CString& text)
{
    ChangeType(VT_R8); // it may lie between two whole numbers
    if (!CZynGridItem::TextToVar(text))
        return FALSE;
    // The base has stored the percentage; this puts the share in its place. With m_nMax at 50, a
    // typed 30 becomes 15, and 130 is taken as 100 and becomes 50.
    SetValue(COleVariant(std::clamp<double>(GetValue().dblVal, 0, 100) * m_nMax / 100), FALSE);
    return TRUE;
}

// Text and a bar that is long enough to be compared
int CProgressGridItem::GetContentWidth(CDC* dc)
{
    constexpr int Bar = 60;
    CZynGridCtrl* grid = GetGrid();
    return int(dc->GetTextExtent(u"100%").cx) + (grid ? grid->ScaleByDpi(Bar) : Bar);
}

void CProgressGridItem::OnDrawValue(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return;
    const COLORREF textColor = OnFillBackground(dc, rect);
    const CZynTextColorSelector color(*dc, textColor);
    rect.DeflateRect(grid->GetScaledTextMarginX(), 0);
    dc->DrawText(FormatItem(), rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);

    // All bars begin at the same place.
    auto scaled = [grid](int pixels) { return grid->ScaleByDpi(pixels); };
    rect.left += dc->GetTextExtent(u"100%").cx + scaled(3);
    // The bar leaves at least two pixels of the row free and is centred in it: 11 high in a row of
    // 20, it begins 4 pixels down.
    const int height = std::min(scaled(11), rect.Height() - 2);
    rect.top += (rect.Height() - height) / 2;
    rect.bottom = rect.top + height;
    // In a narrow column the text stands alone.
    if (rect.Width() <= 10)
        return;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    // NoColor means that filling the background gave no text colour, so the one set in the DC
    // counts.
    const COLORREF track = CZynGdiPainter::BlendColors(textColor == NoColor ? dc->GetTextColor() : textColor,
                                                       grid->GetBackgroundColor(), 10);
    CZynGdiPainter painter(*dc);
    painter.DrawRoundRect(rect, CSize(height, height), track, NoColor);
    rect.DeflateRect(1, 1);
    const int saved = dc->SaveDC();
    // The filled bar is drawn at its whole length and clipped to the share, so its left end stays
    // round and the cut is straight. With 80 pixels inside the track, 20 of 50 shows 32. RestoreDC
    // takes the clipping away again.
    const int filled = int(rect.Width() * GetNumber() / std::max(m_nMax, 1));
    dc->IntersectClipRect(rect.left, rect.top, rect.left + filled, rect.bottom);
    painter.DrawRoundRect(rect, CSize(height - 2, height - 2), theme->GetAccentColor(), NoColor);
    dc->RestoreDC(saved);
}

// --- A chart

CChartGridItem::~CChartGridItem()
{
    CZynBaseVisualObject::Release(m_pChart);
}

void CChartGridItem::CreateChart()
{
    // Must run only while m_pChart is null, or the earlier chart would be lost; both callers check
    // this.
    m_pChart = new CZynChartVisualObject;
    m_pChart->SetChartType(ZYN_CHART_COLUMN, ZYN_CHART_TYPE_SIMPLE, FALSE);
    m_pChart->SetLegendPosition(ZynLegendNone, FALSE, FALSE);
    m_pChart->m_rectPlotMargins = CZynRect(2, 2, 2, 2); // the cell has its own
    m_pChart->GetChartAxis(ZynAxisX)->majorGridShown = FALSE;
    CZynChartSeries* series = m_pChart->CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_COLUMN);
    for (const double value : {1.5, 2.5, 4.0, 6.0, 9.0})
        series->AddDataPoint(value);
    UpdateColors();
}

void CChartGridItem::UpdateColors()
{
    constexpr int ColorTheme = 34;
    if (!m_pChart)
        return;
    m_pChart->SetColors(ColorTheme, TRUE);
    // The cell's ground shows through where the chart's texts can be read on it.
    CZynGridCtrl* grid = GetGrid();
    const CZynColor& own = m_pChart->m_theme.GetBrush(ZynBrushPlotArea).GetColor();
    // If the grid's ground and the theme's plot area are both dark or both light, the chart's
    // texts suit either, and its areas are made transparent. Otherwise they keep the theme's fill,
    // and m_ground becomes that colour.
    const BOOL isClear = grid && CZynGdiPainter::IsDarkColor(grid->GetBackgroundColor()) == own.IsDark();
    for (CZynChartElementFormat* area : {&m_pChart->m_chartAreaFormat, &m_pChart->m_plotAreaFormat}) {
        area->m_brFill.Empty();
        if (isClear)
            area->m_brFill.SetColor(CZynColor(1, 1, 1), 0);
    }
    m_ground = isClear ? grid->GetBackgroundColor() : own.ToCOLORREF();
    // m_ground has to be settled by now: the lines are blended with it, and OnPrintValue returns
    // to it.
    SoftenLines(*m_pChart, m_ground);
    m_pChart->SetDirty(TRUE);
    Redraw();
}

// Its letters and lines grow with the grid's.
void CChartGridItem::FollowScale()
{
    // Needs a chart, which both callers make sure of. It is asked at each drawing, so a change of
    // DPI is noticed then, and the dirty mark makes OnDrawValue renew the picture.
    const UINT dpi = CZynCommonTools::GetDpiForWindow(GetGrid());
    if (m_pChart->IsSameDPI(dpi))
        return;
    m_pChart->OnChangeDPI(dpi);
    m_pChart->m_nDpi = dpi;
    m_pChart->SetDirty(TRUE, TRUE);
}

void CChartGridItem::OnPosSizeChanged(CRect oldRect)
{
    CZynGridItem::OnPosSizeChanged(oldRect);
    if (!m_pChart && !GetRect().IsRectEmpty())
        CreateChart();
}

CZynGraphicsManager* CChartGridItem::GetManager()
{
    if (!m_manager)
        m_manager.reset(CZynGraphicsManager::CreateManager());
    return m_manager.get();
}

void CChartGridItem::OnDrawValue(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    OnFillBackground(dc, rect);
    if (!grid || !m_pChart)
        return;
    if (!IsSelected())
        dc->FillSolidRect(&rect, grid->GetBackgroundColor()); // as the chart's, whichever row it stands in
    FollowScale();
    const int margin = grid->ScaleByDpi(4);
    const CSize size(rect.Width() - 2 * margin, rect.Height() - 2 * margin);
    if (size.cx <= 0 || size.cy <= 0)
        return;
    CRect client;
    grid->GetClientRect(client);
    // Bound to the whole client area, not to the cell, so that the picture can be placed in the
    // grid's own coordinates.
    GetManager()->BindDCAndRect(dc, client);
    if (!m_manager->BeginDraw())
        return;
    if (m_picture.IsEmpty() || m_pChart->m_bDirty || size != m_pictureSize) {
        // The picture has coordinates of its own that begin at 0; the cell's place and the margin
        // come in when it is drawn below.
        m_pChart->SetRect(CRect(CPoint(0, 0), size));
        m_picture.Clear();
        // The chart runs as the grid does, and its picture is turned over with the cell.
        const CZynValueScope mirrored(m_manager->m_isRightToLeft, CZynCommonTools::IsWindowRTL(grid));
        m_pChart->DrawOffscreen(m_manager.get(), m_picture, CZynBrush(grid->GetBackgroundColor()));
        // Cleared once the picture is there. Together with the stored size this lets the next
        // drawing reuse it.
        m_pChart->SetDirty(FALSE);
        m_pictureSize = size;
    }
    m_manager->DrawImage(m_picture, CZynPoint(rect.left + margin, rect.top + margin));
    m_manager->EndDraw();
    m_manager->BindDC(nullptr);
}

// In place of the lines between the cells
void CChartGridItem::OnDrawBorders(CDC* dc, CRect rect)
{
    const COLORREF frame = SystemInfo().m_clrBarShadow;
    // One pixel outside the cell, where the lines would run.
    rect.InflateRect(1, 1);
    dc->Draw3dRect(rect, frame, frame);
}

void CChartGridItem::OnPrintValue(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return;
    // A cell can be printed before it has ever had a size on the screen.
    if (!m_pChart)
        CreateChart();
    FollowScale();
    const int unit = grid->ScaleByDpi(4);
    // Printer pixels for one screen pixel, measured over a long stretch to keep rounding small. If
    // 400 pixels become 2500, the scale is 6.25, and a space 1250 wide holds a chart laid out 200
    // wide. The lower bound of 1 keeps the scale above zero for the divisions below.
    const double scale = double(std::max(grid->ToPrinterX(100 * unit), 1)) / (100 * unit);
    rect.DeflateRect(int(unit * scale), int(unit * scale));
    if (rect.IsRectEmpty())
        return;
    m_pChart->SetRect(CRect(0, 0, int(rect.Width() / scale), int(rect.Height() / scale)));
    const CZynValueScope printing(m_pChart->m_bPrinting, TRUE);
    // Paper is white whatever the theme is, so the lines are blended for white and set back for
    // the screen afterwards.
    SoftenLines(*m_pChart, RGB(255, 255, 255));
    PaintPage(GetManager(), dc, rect, scale, [&] { m_pChart->DrawWhole(m_manager.get(), CZynBrush()); });
    SoftenLines(*m_pChart, m_ground);
}
