/*
 * Hosts a chart control, and a legend control if there is one, in a scrolling view, and passes
 * focus, painting and printing on to them. OnCreate makes the chart, while the legend pointer
 * stays null unless other code sets it. Changes of size and scroll position both go through
 * FitControls to AdjustLayout, which places the two windows side by side or one above the other.
 * The view owns both controls and deletes them in OnDestroy, so the handlers check for them first.
 */
#include "charts/view/ZynChartView.h"

#include "charts/ZynChartCtrl.h"
#include "charts/ZynChartLegendCtrl.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/legend/ZynChartLegendVisualObject.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/ZynPrintPreviewView.h"
#include "frames/ZynPrintSettings.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynChartView, CZynScrollView)

BEGIN_MESSAGE_MAP(CZynChartView, CZynScrollView)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_NCPAINT()
ON_WM_SETFOCUS()
ON_WM_DESTROY()
ON_REGISTERED_MESSAGE(ZYLM_ON_PREPARE_TASKBAR_PREVIEW, &CZynChartView::OnPrepareTaskbarPreview)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynChartView::OnChangeVisualManager)
ON_COMMAND(ID_FILE_PRINT, &CZynChartView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_DIRECT, &CZynChartView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_PREVIEW, &CZynChartView::OnFilePrintPreview)
END_MESSAGE_MAP()

namespace
{

// The object alone isn't enough: it may exist before its window is created or after that is
// destroyed.
BOOL IsThere(const CWnd* control)
{
    return control && control->GetSafeHwnd();
}

// Sizes below zero become 0. With a legend 120 high in a view of 80, the chart would otherwise get
// a height of -40.
void Place(CWnd* control, int x, int y, int width, int height)
{
    control->SetWindowPos(nullptr, x, y, std::max(0, width), std::max(0, height), SWP_NOZORDER | SWP_NOACTIVATE);
}

// Deletes the object as well as its window, so the control must come from new and must not delete
// itself in PostNcDestroy. The caller's pointer is null before the destructor runs.
template <class Control>
void Destroy(Control*& control)
{
    if (!control)
        return;
    control->DestroyWindow();
    delete std::exchange(control, nullptr);
}

}

CZynChartView::CZynChartView() = default;

CZynChartView::~CZynChartView() = default;

// An override may return a control whose window exists already; OnCreate creates one only when
// there is none.
CZynChartCtrl* CZynChartView::CreateChartCtrl()
{
    return new CZynChartCtrl;
}

CZynChartLegendCtrl* CZynChartView::CreateLegendCtrl()
{
    return new CZynChartLegendCtrl;
}

// Null before OnCreate and after OnDestroy.
CZynChartVisualObject* CZynChartView::GetChart()
{
    return m_pChartCtrl ? m_pChartCtrl->GetChart() : nullptr;
}

// --- Windows

int CZynChartView::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynScrollView::OnCreate(createStruct) == -1)
        return -1;
    m_pChartCtrl = CreateChartCtrl();
    // The empty rectangle is enough, as AdjustLayout gives the chart its place. A result of -1
    // makes the creation of the view fail.
    return m_pChartCtrl && (m_pChartCtrl->m_hWnd || m_pChartCtrl->CreateCtrl(CRect(), this, 1)) ? 0 : -1;
}

void CZynChartView::OnInitialUpdate()
{
    CZynScrollView::OnInitialUpdate();
    SetScrollSizes(MM_TEXT, CSize(100, 100)); // a chart can't be read when it is smaller
}

void CZynChartView::OnDestroy()
{
    // Done before the base class handles the message, while the view's own window still exists.
    Destroy(m_pChartCtrl);
    Destroy(m_pLegendCtrl);
    CZynScrollView::OnDestroy();
}

void CZynChartView::OnSetFocus(CWnd*)
{
    Default();
    // The view has no use for keys itself; the chart gets them.
    if (IsThere(m_pChartCtrl))
        m_pChartCtrl->SetFocus();
}

void CZynChartView::OnNcPaint()
{
    if (!Theme().DrawViewBorder(this))
        Default();
}

void CZynChartView::OnSize(UINT type, int cx, int cy)
{
    // The base class goes first because it updates the scroll bars, whose styles and positions
    // AdjustLayout reads.
    CZynScrollView::OnSize(type, cx, cy);
    FitControls();
}

BOOL CZynChartView::OnScrollBy(CSize scroll, BOOL doScroll)
{
    const BOOL result = CZynScrollView::OnScrollBy(scroll, doScroll);
    // Without doScroll the caller only asks whether scrolling is possible, and nothing has moved.
    if (doScroll)
        FitControls();
    return result;
}

void CZynChartView::FitControls()
{
    CRect client;
    GetClientRect(client);
    AdjustLayout(client.Width(), client.Height());
}

void CZynChartView::AdjustLayout(int cx, int cy)
{
    if (!IsThere(m_pChartCtrl))
        return;
    // A scroll bar means that the client area is smaller than the total size. The layout then uses
    // the total and is shifted by the position: 60 pixels of 100, scrolled by 30, give cx = 100
    // and x = -30.
    int x = 0, y = 0;
    if (GetStyle() & WS_HSCROLL) {
        cx = std::max(cx, int(GetTotalSize().cx));
        x = -GetScrollPos(SB_HORZ);
    }
    if (GetStyle() & WS_VSCROLL) {
        cy = std::max(cy, int(GetTotalSize().cy));
        y = -GetScrollPos(SB_VERT);
    }
    // The style is tested rather than IsWindowVisible, which would also be false while the view or
    // its frame is hidden.
    if (!IsThere(m_pLegendCtrl) || !(m_pLegendCtrl->GetStyle() & WS_VISIBLE)) {
        Place(m_pChartCtrl, x, y, cx, cy);
        return;
    }
    const CZynSize legend = m_pLegendCtrl->GetLegend()->GetLegendSize(TRUE, nullptr);
    // One is added before the fraction is cut off, so the legend never gets too little: 80.4
    // becomes 81, and so does 80.
    const int width = int(legend.cx + 1), height = int(legend.cy + 1);
    // The legend keeps its size across the split and the chart gets the rest: of 400 pixels with a
    // legend of 81 at the right, the chart takes 319. Any other position moves neither window.
    switch (m_nLegendPosition) {
    case ZynLegendTop:
        Place(m_pLegendCtrl, x, y, cx, height);
        Place(m_pChartCtrl, x, y + height, cx, cy - height);
        break;
    case ZynLegendBottom:
        Place(m_pChartCtrl, x, y, cx, cy - height);
        Place(m_pLegendCtrl, x, y + cy - height, cx, height);
        break;
    case ZynLegendLeft:
        Place(m_pLegendCtrl, x, y, width, cy);
        Place(m_pChartCtrl, x + width, y, cx - width, cy);
        break;
    case ZynLegendRight:
    case ZynLegendTopRight:
        Place(m_pChartCtrl, x, y, cx - width, cy);
        Place(m_pLegendCtrl, x + cx - width, y, width, cy);
        break;
    }
}

// --- Looks

COLORREF CZynChartView::GetBackgroundColor()
{
    const CZynChartVisualObject* chart = GetChart();
    if (!chart)
        return NoColor;
    // The chart's own fill wins over the theme's. When both are empty the result is NoColor, and
    // the callers leave the painting to the default.
    const CZynBrush& own = chart->m_chartAreaFormat.m_brFill;
    const CZynBrush& brush = own.IsFullyEmpty() ? chart->m_theme.GetBrush(ZynBrushChartArea) : own;
    return brush.IsFullyEmpty() ? NoColor : brush.GetColor().ToCOLORREF();
}

BOOL CZynChartView::OnEraseBkgnd(CDC* dc)
{
    const COLORREF color = GetBackgroundColor();
    if (color == NoColor)
        return BOOL(Default());
    CRect client;
    GetClientRect(client);
    dc->FillSolidRect(client, color);
    return TRUE;
}

BOOL CZynChartView::OnFillScrollBarArea(CDC* dc, CRect rect, BOOL, COLORREF* thumb)
{
    const COLORREF color = GetBackgroundColor();
    if (color == NoColor)
        return FALSE;
    dc->FillSolidRect(rect, color);
    // The caller may pass null when it doesn't want a thumb colour.
    if (thumb)
        *thumb = CZynGdiPainter::ContrastingGray(color, NoColor, 0);
    return TRUE;
}

BOOL CZynChartView::HasThemedScrollBars()
{
    return (SystemInfo().m_dwThemedScrollBarKinds & ZYN_SCROLLBARS_CHART) != 0;
}

LRESULT CZynChartView::OnPrepareTaskbarPreview(WPARAM wParam, LPARAM)
{
    if (!m_pChartCtrl)
        return 0;
    // The sender supplies the device context in wParam. Only the chart is painted, not the legend;
    // the result is 1 when it was.
    m_pChartCtrl->DoPaint(CDC::FromHandle(HDC(wParam)), CRect());
    return 1;
}

LRESULT CZynChartView::OnChangeVisualManager(WPARAM, LPARAM)
{
    if (IsThere(m_pChartCtrl)) {
        GetChart()->OnChangeVisualManager();
        Invalidate();
    }
    return 0;
}

// --- Printing

void CZynChartView::OnFilePrintPreview()
{
    RunPrintPreview(this);
}

BOOL CZynChartView::OnPreparePrinting(CPrintInfo* info)
{
    // The whole chart goes on a single page.
    info->SetMaxPage(1);
    return PrepareViewPrinting(this, info);
}

// The chart takes the page, or the part of it that it has of the view when its legend is printed, too.
void CZynChartView::OnPrint(CDC* dc, CPrintInfo* info)
{
    if (!m_pChartCtrl)
        return;
    // The rectangle is the caller's. The scope is there to give it back its value after the
    // changes below.
    CZynValueScope page(info->m_rectDraw, info->m_rectDraw);
    if (m_bPrintLegend && AfxGetSafeHwnd(m_pLegendCtrl)) {
        const CRect whole = info->m_rectDraw;
        CRect client;
        GetClientRect(client);
        // The smaller ratio keeps the proportions and fits both ways: a view of 400 x 300 on an
        // area of 4000 x 6000 is scaled by 10, not 20. A side of 0 counts as 1 to avoid a division
        // by zero.
        const double scale = std::min(double(whole.Width()) / std::max(1, client.Width()),
                                      double(whole.Height()) / std::max(1, client.Height()));
        // Turns a control's place on the screen into one in the view, then into one on the page.
        // At a scale of 10, a left edge at 100 lands 1000 units right of the area's edge.
        auto placeOf = [&](CWnd* control) {
            CRect rect;
            control->GetWindowRect(rect);
            ScreenToClient(rect);
            return CRect(whole.left + int(rect.left * scale), whole.top + int(rect.top * scale),
                         whole.left + int(rect.right * scale), whole.top + int(rect.bottom * scale));
        };
        info->m_rectDraw = placeOf(m_pLegendCtrl);
        m_pLegendCtrl->DoPrint(dc, info);
        // Stays set for the chart's DoPrint at the end.
        info->m_rectDraw = placeOf(m_pChartCtrl);
    }
    m_pChartCtrl->DoPrint(dc, info);
}
