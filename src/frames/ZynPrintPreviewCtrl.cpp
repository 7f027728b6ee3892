/*
 * Shows a view's printed pages on the screen by letting the view print through a CPreviewDC, which
 * measures like the printer but draws into a bitmap. PreparePreview begins the view's printing;
 * EndPreview and then ReleasePreview end it, in that order. RecalcLayout turns zoom, paper and
 * window size into a scale and a grid of pages, and UpdateScrollBars decides whether scrolling
 * goes by pixels or by rows. DrawPreview renders the visible pages into m_View, which later paints
 * copy until m_bNeedsRedraw is set. When a page turns out not to exist, the last page is
 * corrected.
 */
#include "frames/ZynPrintPreviewCtrl.h"

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "menus/ZynPopupMenu.h"
#include "platform/user/TrackedPosition.h"
#include "resources/frames/Ids.h"
#include "svg/ZynSVGImage.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT Open = 0xFFFF;      // nobody knows how many pages there are
constexpr UINT Countable = 0x7FFF; // ranges beyond are taken as open
constexpr int LeastGridZoom = 10;  // below, a single page is shown

}

IMPLEMENT_DYNCREATE(CZynPrintPreviewCtrl, CZynWnd)

BEGIN_MESSAGE_MAP(CZynPrintPreviewCtrl, CZynWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_WM_MOUSEWHEEL()
ON_WM_MOUSEACTIVATE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_KEYDOWN()
ON_WM_GETDLGCODE()
ON_WM_SYSCOLORCHANGE()
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynPrintPreviewCtrl::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROBACKSTAGEMMODE, &CZynPrintPreviewCtrl::OnSetControlBackstageMode)
ON_MESSAGE(WM_DPICHANGED_BEFOREPARENT, &CZynPrintPreviewCtrl::OnDpiChangedBeforeParent)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynPrintPreviewCtrl::OnDpiChangedAfterParent)
ON_MESSAGE(WM_PRINTCLIENT, &CZynPrintPreviewCtrl::OnPrintClient)
END_MESSAGE_MAP()

CZynPrintPreviewCtrl::CZynPrintPreviewCtrl() = default;

CZynPrintPreviewCtrl::~CZynPrintPreviewCtrl()
{
    // The view is not told here; that is done in OnDestroy, while the window still exists. A
    // second release does no harm, since the first leaves m_pPreviewDC null.
    ReleasePreview();
    if (m_bOwnInfo)
        delete m_pInfo;
}

BOOL CZynPrintPreviewCtrl::Canvas::SetSize(CSize newSize, CWnd* window)
{
    // The same size keeps the bitmap with its content, on which DrawPreview relies when it only
    // copies the last picture. Another size brings a new bitmap without that content.
    if (newSize == size && bitmap.m_hObject)
        return TRUE;
    CClientDC screen(window); // whose direction it takes
    if (!dc.m_hDC)
        dc.CreateCompatibleDC(&screen);
    CBitmap fresh;
    if (!fresh.CreateCompatibleBitmap(&screen, std::max<int>(1, newSize.cx), std::max<int>(1, newSize.cy)))
        return FALSE;
    // The new bitmap is selected before the old one is deleted, because a bitmap cannot be deleted
    // while it is selected. If creating it failed above, the old bitmap and its size are still in
    // place.
    dc.SelectObject(&fresh);
    bitmap.DeleteObject();
    bitmap.Attach(fresh.Detach());
    size = newSize;
    return TRUE;
}

// --- Window

BOOL CZynPrintPreviewCtrl::Create(const RECT& rect, CWnd* parent, UINT id, DWORD style)
{
    return CreateEx(0, style, rect, parent, id);
}

BOOL CZynPrintPreviewCtrl::CreateEx(DWORD exStyle, DWORD style, const RECT& rect, CWnd* parent, UINT id,
                                    CCreateContext* context)
{
    // A plain border is exchanged for the sunken edge, so the window does not get both.
    if (style & WS_BORDER) {
        style &= ~DWORD(WS_BORDER);
        exStyle |= WS_EX_CLIENTEDGE;
    }
    return CZynWnd::CreateEx(exStyle, SystemInfo().RegisterWindowClass(u"ZynPrintPreviewCtrl"), u"", style | WS_CHILD,
                             rect, parent, id, context);
}

int CZynPrintPreviewCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynWnd::OnCreate(createStruct) == -1)
        return -1;
    LoadPageShadow();
    // The room that the shadow takes around a page is known only after it has been loaded.
    // DrawPreview enlarges the frame of a page by it.
    m_PageFrame = m_PageShadow.m_Params.rectSides;
    return 0;
}

// The current page glows in the theme's accent colour.
void CZynPrintPreviewCtrl::LoadPageShadow()
{
    m_PageShadow.Create(
        CZynRendererSpec(IDR_ZYN_PAGE_SHADOW, CRect(0, 0, 42, 41), CRect(21, 20, 20, 20), CRect(10, 7, 9, 12)));
    const CZynSVGImage* glow = m_PageShadow.m_Images.GetSVG(1);
    const COLORREF accent = Theme().GetAccentColor();
    // Without a glow image or an accent colour the loaded image stays as it is.
    if (!glow || accent == NoColor)
        return;
    auto* own = new CZynSVGImage(*glow); // the loaded one is shared
    own->ReplaceColor(RGB(0, 0x78, 0xD4), accent);
    m_PageShadow.m_Images.SetSVG(1, own);
}

void CZynPrintPreviewCtrl::OnDestroy()
{
    // The view gets m_pPreviewDC in OnEndPrinting, so this has to come before ReleasePreview
    // deletes it.
    EndPreview();
    ReleasePreview();
    CZynWnd::OnDestroy();
}

CSize CZynPrintPreviewCtrl::GetMargins() const
{
    return CSize(CZynCommonTools::ScalePointByDpi(10, 10, this));
}

CSize CZynPrintPreviewCtrl::GetPageGap() const
{
    return CSize(CZynCommonTools::ScalePointByDpi(6, 6, this));
}

void CZynPrintPreviewCtrl::FillScrollBarArea(CDC* dc, const CRect& rect)
{
    // Tells DrawBackground that this is the ground of the scroll bars, for which the parent is not
    // asked to erase as well.
    m_bErasedByHost = TRUE;
    DrawBackground(dc, rect);
    m_bErasedByHost = FALSE;
}

// --- The view and its pages

CPrintInfo* CZynPrintPreviewCtrl::CreatePrintInfo()
{
    return new CPrintInfo;
}

CView* CZynPrintPreviewCtrl::GetLiveView() const
{
    // The view may have been destroyed in the meantime, so its pointer is only compared and not
    // followed. The handle must still lead to the same object; otherwise there is no view.
    return m_pView && CWnd::FromHandlePermanent(m_hView) == m_pView ? m_pView : nullptr;
}

void CZynPrintPreviewCtrl::SetPrintView(CView* view, CPrintInfo* info)
{
    if (!view)
        return;
    EndPreview(); // of the view before
    ReleasePreview();
    // An info made here is deleted when another takes its place, but not when the very same one is
    // passed in. This comes after EndPreview, which still hands the old info to the old view.
    if (m_bOwnInfo && m_pInfo != info)
        delete m_pInfo;
    m_bOwnInfo = !info;
    m_pView = view;
    m_hView = view->m_hWnd;
    m_pInfo = info ? info : CreatePrintInfo();
    m_pInfo->m_bPreview = TRUE;
    m_pInfo->SetMinPage(1);
    // The range stays open until the view sets its own in OnPreparePrinting or OnBeginPrinting.
    m_pInfo->SetMaxPage(Open);
    PreparePreview();
    RedrawPreview();
}

BOOL CZynPrintPreviewCtrl::PreparePreview()
{
    CView* view = GetLiveView();
    if (!view || !m_pInfo)
        return FALSE;
    if (!view->OnPreparePrinting(m_pInfo))
        return FALSE;
    // The DC is taken out of the dialog's data so that it has one owner: m_PrinterDC, which
    // deletes it in ReleasePreview.
    HDC printer = std::exchange(m_pInfo->m_pPD->m_pd.hDC, nullptr);
    if (!printer)
        return FALSE;
    m_pPreviewDC = new CPreviewDC;
    m_PrinterDC.Attach(printer);
    m_PrinterDC.m_bPrinting = TRUE;
    CPoint paper;
    ::Escape(printer, GETPHYSPAGESIZE, 0, nullptr, &paper);
    m_PaperSize = CSize(paper);
    CalcRatio();
    // The view measures with the printer's metrics from here on, so this must come before
    // OnBeginPrinting, where views commonly work out their fonts and number of pages.
    m_pPreviewDC->SetAttribDC(printer);
    view->OnBeginPrinting(m_pPreviewDC, m_pInfo);
    m_nCurrentPage = std::max<int>(1, int(m_pInfo->m_nCurPage));
    // Read after OnBeginPrinting, because the view may set the last page there.
    m_nLastPage = m_pInfo->GetMaxPage();
    RecalcLayout(FALSE);
    // A range left open gives 0xFFFF - 1, which is more than 0x7FFF, so the pages are counted. The
    // layout is made again afterwards, as a known number of pages can call for a scroll bar.
    if (m_nLastPage - m_pInfo->GetMinPage() > Countable)
        CountPages();
    RecalcLayout(TRUE);
    SetCurrentPage(m_nCurrentPage, FALSE);
    return TRUE;
}

// Finds how many printer pixels make one screen pixel: 600 dpi against 96 gives 6.25, so a sheet
// 4960 pixels wide measures 793.6 at 100 percent. With the printer's scale one stands for one.
void CZynPrintPreviewCtrl::CalcRatio()
{
    m_dRatioX = m_dRatioY = 1;
    if (UsesPrinterScale())
        return;
    const double dpi = ::GetDpiForWindow(m_hWnd);
    m_dRatioX = m_PrinterDC.GetDeviceCaps(LOGPIXELSX) / dpi;
    m_dRatioY = m_PrinterDC.GetDeviceCaps(LOGPIXELSY) / dpi;
}

LRESULT CZynPrintPreviewCtrl::OnDpiChangedBeforeParent(WPARAM, LPARAM)
{
    // Kept until the parent has been resized, since the WM_SIZE in between may already change both
    // values.
    m_ScrollBefore = m_Scroll;
    m_PageBefore = m_FirstPageRect.Size();
    return Default();
}

LRESULT CZynPrintPreviewCtrl::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    if (IsPrepared()) {
        CalcRatio();
        RecalcLayout(FALSE);
        // The same spot of the page stays in view: a position of 300 on a page that grows from
        // 1000 to 1500 becomes 450. UpdateScrollBars then limits it to the new range.
        if (m_PageBefore.cx > 0 && m_PageBefore.cy > 0)
            m_Scroll = CPoint(MulDiv(m_ScrollBefore.x, m_FirstPageRect.Width(), m_PageBefore.cx),
                              MulDiv(m_ScrollBefore.y, m_FirstPageRect.Height(), m_PageBefore.cy));
        UpdateScrollBars();
        RedrawPreview();
    }
    return Default();
}

// Draws them one by one, small, until there is none.
void CZynPrintPreviewCtrl::CountPages()
{
    constexpr int share = 10;
    Canvas small;
    if (!small.SetSize(CSize(m_PaperSize.cx / share, m_PaperSize.cy / share), this))
        return;
    const UINT first = m_pInfo->GetMinPage();
    UINT page = first;
    while (page - first <= Countable && RenderPage(&small.dc, CRect(CPoint(), small.size), page))
        ++page;
    // `page` is the first one that failed, so the last is the one before it; an empty print-out
    // still counts as one page.
    m_nLastPage = std::max(first, page - 1);
}

void CZynPrintPreviewCtrl::EndPreview()
{
    // m_pPreviewDC tells that printing has begun. ReleasePreview has to follow, or the next call
    // would tell the view a second time.
    if (CView* view = GetLiveView(); view && m_pPreviewDC)
        view->OnEndPrinting(m_pPreviewDC, m_pInfo);
}

void CZynPrintPreviewCtrl::ReleasePreview()
{
    delete std::exchange(m_pPreviewDC, nullptr);
    m_PrinterDC.DeleteDC();
}

void CZynPrintPreviewCtrl::RefreshPreview()
{
    if (!GetLiveView() || !m_pInfo)
        return;
    EndPreview();
    ReleasePreview();
    m_pInfo->SetMinPage(1);
    m_pInfo->SetMaxPage(Open);
    // PreparePreview takes the current page from the info, so the user stays on the same page,
    // while scrolling starts again at the top.
    m_pInfo->m_nCurPage = UINT(m_nCurrentPage);
    m_Scroll = CPoint();
    PreparePreview();
    RedrawPreview();
}

// Lets the view print one page into `rect`. The answer is FALSE when there is no such page, and
// the rectangle is left white then.
BOOL CZynPrintPreviewCtrl::RenderPage(CDC* dc, CRect rect, UINT page)
{
    dc->PatBlt(rect.left, rect.top, rect.Width(), rect.Height(), WHITENESS);
    CView* view = GetLiveView();
    if (!view || !m_pPreviewDC || page < m_pInfo->GetMinPage() || page > m_nLastPage || !m_PaperSize.cx)
        return FALSE;
    CPoint corner;
    ::Escape(m_PrinterDC.m_hDC, GETPRINTINGOFFSET, 0, nullptr, &corner);
    // OnPrepareDC and OnPrint may change the mapping of the printer's DC. Saving and restoring it
    // gives the next page the same start.
    const int saved = m_PrinterDC.SaveDC();
    m_pPreviewDC->SetScaleRatio(rect.Width(), m_PaperSize.cx);
    // The view draws from the corner of the printable area, which lies inside the sheet. With an
    // offset of 100 on paper 5000 wide and a page drawn 500 wide, the drawing begins 10 pixels in.
    m_pPreviewDC->SetTopLeftOffset(CSize(rect.left + MulDiv(corner.x, rect.Width(), m_PaperSize.cx),
                                         rect.top + MulDiv(corner.y, rect.Height(), m_PaperSize.cy)));
    m_pPreviewDC->SetOutputDC(dc->m_hDC);
    m_pInfo->m_nCurPage = page;
    // Set before each page, because a view that has no such page clears it in OnPrepareDC, and an
    // earlier refusal would otherwise count for this page too.
    m_pInfo->m_bContinuePrinting = TRUE;
    view->OnPrepareDC(m_pPreviewDC, m_pInfo);
    const BOOL exists = m_pInfo->m_bContinuePrinting;
    if (exists) {
        m_pInfo->m_rectDraw.SetRect(0, 0, m_PrinterDC.GetDeviceCaps(HORZRES), m_PrinterDC.GetDeviceCaps(VERTRES));
        // The printable area is turned into logical units only now, after OnPrepareDC has set the
        // view's mapping.
        m_pPreviewDC->DPtoLP(&m_pInfo->m_rectDraw);
        view->OnPrint(m_pPreviewDC, m_pInfo);
    }
    m_pPreviewDC->ReleaseOutputDC();
    m_PrinterDC.RestoreDC(saved);
    return exists;
}

// --- Layout

BOOL CZynPrintPreviewCtrl::IsRangeKnown() const
{
    const UINT first = m_pInfo->GetMinPage();
    // A single page gives FALSE as well; RecalcLayout takes TRUE to mean that there are further
    // pages to scroll to.
    return m_nLastPage > first && m_nLastPage - first <= Countable;
}

// Works out scale, grid and place of the first page, without asking the view. Nothing happens
// before the paper size is known or while a layout is under way, as when a changing scroll bar
// sends WM_SIZE.
void CZynPrintPreviewCtrl::RecalcLayout(BOOL updateScrollBars)
{
    const CSize margins = GetMargins(), gap = GetPageGap();
    if (m_bInLayout || !m_hWnd || !m_PaperSize.cx || !m_PaperSize.cy)
        return;
    m_bInLayout = TRUE;
    const double before = m_dScale;
    const int barWidth = ::GetSystemMetrics(SM_CXVSCROLL), barHeight = ::GetSystemMetrics(SM_CYHSCROLL);
    CRect client;
    GetClientRect(client);
    const DWORD shown = GetScrollStyles();
    // The room is counted as if no bar were shown. Otherwise the result would depend on the bars
    // of the last layout and could swing to and fro.
    CSize room(client.Width() + (shown & WS_VSCROLL ? barWidth : 0),
               client.Height() + (shown & WS_HSCROLL ? barHeight : 0));
    const CSize border(2 * (margins.cx + gap.cx), 2 * (margins.cy + gap.cy));
    CSize area(std::max<int>(1, room.cx - border.cx), std::max<int>(1, room.cy - border.cy));
    const double width = m_PaperSize.cx / m_dRatioX, height = m_PaperSize.cy / m_dRatioY;
    const BOOL hasMore = IsRangeKnown();
    m_bVertBar = m_bHorzBar = FALSE;
    // The exchange lets the width of the bar be taken off only once, however many of the tests
    // below ask for it.
    auto needVertical = [&] {
        if (!std::exchange(m_bVertBar, TRUE))
            area.cx = std::max<int>(1, area.cx - barWidth);
    };
    auto needHorizontal = [&] {
        if (!std::exchange(m_bHorzBar, TRUE))
            area.cy = std::max<int>(1, area.cy - barHeight);
    };
    switch (m_nZoom) {
    case WholePage:
        if (hasMore)
            needVertical();
        // The tighter side decides: 800 x 1100 in an area of 600 x 660 gives min(0.75, 0.6) = 0.6.
        // The bar has to be reserved first, because it narrows the area.
        m_dScale = std::min(area.cx / width, area.cy / height);
        break;
    case PageWidth:
        // The middle term is the page's height once its width fills the area; if that is too much,
        // the bar takes room and the width is fitted to what is left.
        if (hasMore || height * area.cx / width > area.cy)
            needVertical();
        m_dScale = area.cx / width;
        break;
    case PageHeight:
        if (hasMore || width * area.cy / height > area.cx)
            needHorizontal();
        m_dScale = area.cy / height;
        break;
    default: m_dScale = m_nZoom / 100.;
    }
    constexpr double least = 0.01;
    // Cut to a whole percent, downwards, so that a fitted page does not outgrow its area: 0.567
    // becomes 0.56.
    m_dScale = std::clamp(std::trunc(m_dScale * 100) / 100, least, std::max(least, m_nMaxZoom / 100.));
    const CSize page(std::max(1, int(width * m_dScale)), std::max(1, int(height * m_dScale)));

    m_nColumns = m_nRows = 1;
    if (m_nZoom >= LeastGridZoom) {
        const BOOL reserved = hasMore && !m_bVertBar;
        if (reserved)
            needVertical();
        // Counts whole cells, at least one: 900 pixels with cells of 306 hold two. A limit of 0
        // means that there is none.
        auto fitting = [](int free, int cell, int limit) {
            const int count = std::max(1, free / std::max(1, cell));
            return limit > 0 ? std::min(count, limit) : count;
        };
        m_nColumns = fitting(area.cx, page.cx + gap.cx, m_MaxGrid.cx);
        m_nRows = fitting(area.cy, page.cy + gap.cy, m_MaxGrid.cy);
        // The height is tested after the width, because a horizontal bar takes away some of it and
        // may make the vertical one necessary.
        if (m_nColumns == 1 && m_nRows == 1) {
            if (page.cx > area.cx)
                needHorizontal();
            if (page.cy > area.cy)
                needVertical();
        }
    }
    const CSize block(m_nColumns * page.cx + (m_nColumns - 1) * gap.cx, m_nRows * page.cy + (m_nRows - 1) * gap.cy);
    // The block is centred in the area. A block larger than the area begins at the margin, so that
    // its upper left part can be reached by scrolling.
    const CPoint start(margins.cx + gap.cx + std::max<int>(0, (area.cx - block.cx) / 2),
                       margins.cy + gap.cy + std::max<int>(0, (area.cy - block.cy) / 2));
    m_FirstPageRect = CRect(start, page);
    m_Page.SetSize(page, this);
    m_bInLayout = FALSE;
    // m_bInLayout is already FALSE here, since UpdateScrollBars sets and clears it itself.
    if (updateScrollBars)
        UpdateScrollBars();
    m_bNeedsRedraw = TRUE;
    // The owner is told only if the scale really changed. SetZoom clears the command for a moment
    // to keep this quiet.
    if (before != m_dScale && m_nZoomCommand)
        OnZoomChanged();
}

UINT CZynPrintPreviewCtrl::GetFirstVisiblePage() const
{
    // With pages from 1, three columns and first row 2, this is 1 + 2 * 3 = 7.
    return m_pInfo ? m_pInfo->GetMinPage() + UINT(m_nFirstRow * m_nColumns) : 1;
}

void CZynPrintPreviewCtrl::SetBar(int bar, BOOL needed, int range, int page, int position)
{
    // A bar that is not needed gets an empty range, which makes Windows hide it. The greatest
    // value belongs to the range, hence range - 1 below.
    SCROLLINFO info{sizeof info, SIF_ALL};
    if (needed) {
        info.nMax = range - 1;
        info.nPage = UINT(page);
        info.nPos = position;
    }
    SetScrollInfo(bar, &info);
}

void CZynPrintPreviewCtrl::UpdateScrollBars()
{
    const CSize margins = GetMargins(), gap = GetPageGap();
    if (!m_pInfo || !m_PaperSize.cx)
        return;
    CRect client;
    GetClientRect(client);
    const CSize page = m_FirstPageRect.Size();
    const CSize extent(page.cx + 2 * (margins.cx + gap.cx), page.cy + 2 * (margins.cy + gap.cy));
    // Pixels are used only for a single page that does not fit. Otherwise scrolling goes by rows
    // of the grid, and a whole page is stepped page by page.
    m_bPixelScroll = m_nColumns == 1 && m_nRows == 1 && (extent.cx > client.Width() || extent.cy > client.Height()) &&
                     m_nZoom != WholePage;
    m_bInLayout = TRUE; // showing a bar changes the size
    const int pages = int(m_nLastPage - m_pInfo->GetMinPage()) + 1;
    if (m_bPixelScroll) {
        m_Scroll.x = std::clamp<int>(m_Scroll.x, 0, std::max(0, int(extent.cx) - client.Width()));
        m_Scroll.y = std::clamp<int>(m_Scroll.y, 0, std::max(0, int(extent.cy) - client.Height()));
        SetBar(SB_VERT, extent.cy > client.Height(), extent.cy, client.Height(), m_Scroll.y);
        SetBar(SB_HORZ, extent.cx > client.Width(), extent.cx, client.Width(), m_Scroll.x);
    } else {
        m_Scroll = CPoint();
        // Rounded up, so that a last row that is not full counts too: 10 pages in 3 columns make 4
        // rows. With 2 rows in view the first row can be 2 at most.
        const int rows = (pages + m_nColumns - 1) / m_nColumns;
        m_nFirstRow = std::clamp(m_nFirstRow, 0, std::max(0, rows - m_nRows));
        SetBar(SB_VERT, pages > m_nColumns * m_nRows, rows, m_nRows, m_nFirstRow);
        SetBar(SB_HORZ, FALSE, 0, 0, 0);
    }
    m_bInLayout = FALSE;
}

void CZynPrintPreviewCtrl::SetMaxGrid(int columns, int rows)
{
    m_MaxGrid = CSize(columns, rows);
    if (!IsPrepared())
        return;
    // New columns change the row in which the current page stands, so it is brought into view
    // again after the layout.
    RecalcLayout(TRUE);
    SetCurrentPage(m_nCurrentPage, FALSE);
    RedrawPreview();
}

void CZynPrintPreviewCtrl::ShowFocusRect(BOOL show)
{
    m_bShowFocusRect = show;
    RedrawPreview();
}

void CZynPrintPreviewCtrl::SetZoom(int zoom, BOOL redraw)
{
    zoom = std::clamp(zoom, 0, m_nMaxZoom);
    if (zoom == m_nZoom)
        return;
    m_nZoom = zoom;
    // Whoever sets a percentage knows it.
    const UINT command = m_nZoomCommand;
    if (zoom >= LeastGridZoom)
        m_nZoomCommand = 0;
    RecalcLayout(TRUE);
    // Put back at once, so that later changes of a fitted scale, such as by resizing, are reported
    // again.
    m_nZoomCommand = command;
    SetCurrentPage(m_nCurrentPage, redraw);
    if (redraw)
        RedrawPreview();
}

void CZynPrintPreviewCtrl::SetCurrentPage(int page, BOOL redraw)
{
    if (!m_pInfo)
        return;
    const int first = int(m_pInfo->GetMinPage());
    // The lower limit is applied last, so the first page wins even if the last one lies before it.
    page = std::max(first, std::min(page, int(m_nLastPage)));
    const int row = (page - first) / m_nColumns, before = m_nFirstRow;
    // Moves by as few rows as possible: with rows 0 and 1 in view, a page in row 3 makes row 2 the
    // first, and a page in row 1 moves nothing.
    if (row < m_nFirstRow)
        m_nFirstRow = row;
    else if (row >= m_nFirstRow + m_nRows)
        m_nFirstRow = row - m_nRows + 1;
    if (m_nFirstRow != before)
        UpdateScrollBars();
    if (std::exchange(m_nCurrentPage, page) != page && m_nPageCommand)
        OnPageChanged();
    if (redraw)
        RedrawPreview();
}

int CZynPrintPreviewCtrl::HitTestPage(CPoint point) const
{
    const CSize gap = GetPageGap();
    const CSize step(m_FirstPageRect.Width() + gap.cx, m_FirstPageRect.Height() + gap.cy);
    for (int i = 0; m_pPreviewDC && i < m_nColumns * m_nRows; ++i) {
        CRect cell = m_FirstPageRect;
        // The same reckoning as in DrawPreview, and the two must stay alike, or clicks would meet
        // the wrong page. With three columns, i = 4 is column 1 in row 1.
        cell.OffsetRect(i % m_nColumns * step.cx - m_Scroll.x, i / m_nColumns * step.cy - m_Scroll.y);
        const UINT page = GetFirstVisiblePage() + UINT(i);
        if (cell.PtInRect(point))
            return page <= m_nLastPage ? int(page) : 0;
    }
    // 0 stands for no page, also for a gap or an empty cell after the last page.
    return 0;
}

// --- Drawing

void CZynPrintPreviewCtrl::RedrawPreview()
{
    m_bNeedsRedraw = TRUE;
    // The frame is included because the scroll bars lie in it. Painting is done before this
    // returns.
    if (m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_UPDATENOW);
}

void CZynPrintPreviewCtrl::OnPaint()
{
    CPaintDC dc(this);
    // While the scroll bars are being set, the layout is only half valid. The CPaintDC is made all
    // the same, since without it Windows would go on sending WM_PAINT.
    if (!m_bInLayout)
        DrawPreview(&dc);
}

void CZynPrintPreviewCtrl::DrawBackground(CDC* dc, CRect rect)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (m_bBackstageMode) {
        theme->FillPropertySheetBackground(dc, GetParent(), rect);
        // The parent paints its own ground into this DC, with the origin moved so that its picture
        // continues behind the preview without a break.
        if (!m_bErasedByHost && GetParent()) {
            CPoint place;
            MapWindowPoints(GetParent(), &place, 1);
            const CPoint old = dc->OffsetWindowOrg(place.x, place.y);
            GetParent()->SendMessage(WM_ERASEBKGND, WPARAM(dc->m_hDC));
            dc->SetWindowOrg(old.x, old.y);
        }
        return;
    }
    const HBRUSH brush = m_bVisualManagerStyle ? theme->GetDialogBackBrush(this) : ::GetSysColorBrush(COLOR_BTNFACE);
    ::FillRect(dc->m_hDC, rect, brush);
}

void CZynPrintPreviewCtrl::DrawPageImage(CDC* dc, CRect dest, CDC* pageDC, CRect source)
{
    dc->StretchBlt(dest.left, dest.top, dest.Width(), dest.Height(), pageDC, source.left, source.top, source.Width(),
                   source.Height(), SRCCOPY);
}

// Paints into m_View first and then copies it, so the view has to print its pages only when
// something has changed.
void CZynPrintPreviewCtrl::DrawPreview(CDC* target)
{
    const CSize gap = GetPageGap();
    CRect client;
    GetClientRect(client);
    if (client.IsRectEmpty() || !m_View.SetSize(client.Size(), this))
        return;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    COLORREF backstage = m_clrBackstage;
    // In backstage mode the ground can change colour without a call to RedrawPreview. Comparing it
    // with the colour of the last drawing brings a new picture in that case.
    if (m_bBackstageMode) {
        LOGBRUSH brush{};
        ::GetObjectW(theme->GetDialogBackBrush(GetParent()), sizeof brush, &brush);
        backstage = brush.lbColor;
    }
    if (!m_bNeedsRedraw && backstage == m_clrBackstage) {
        target->BitBlt(0, 0, client.Width(), client.Height(), &m_View.dc, 0, 0, SRCCOPY);
        return;
    }
    // Cleared before drawing, so that a change reported while the view prints is not lost and
    // leads to another drawing.
    m_bNeedsRedraw = FALSE;
    m_clrBackstage = backstage;
    CDC& dc = m_View.dc;
    const int saved = dc.SaveDC();
    DrawBackground(&dc, client);
    const UINT last = m_nLastPage;
    dc.SetStretchBltMode(HALFTONE);
    const CSize step(m_FirstPageRect.Width() + gap.cx, m_FirstPageRect.Height() + gap.cy);
    for (int i = 0; m_pPreviewDC && i < m_nColumns * m_nRows; ++i) {
        const UINT page = GetFirstVisiblePage() + UINT(i);
        if (page > m_nLastPage)
            break;
        const CRect image(CPoint(), m_Page.size);
        if (!RenderPage(&m_Page.dc, image, page)) {
            // The view has refused this page, so the one before it is the last. The user meets
            // this when the pages could not be counted beforehand.
            m_nLastPage = std::max(m_pInfo->GetMinPage(), page - 1);
            break;
        }
        CRect place = m_FirstPageRect;
        place.OffsetRect(i % m_nColumns * step.cx - m_Scroll.x, i / m_nColumns * step.cy - m_Scroll.y);
        const BOOL isCurrent = int(page) == m_nCurrentPage;
        CRect frame = place;
        if (theme->UsePrintPreviewPageShadow()) {
            // Shadow or frame is drawn first and the page over it, so only the part beside the
            // page remains visible.
            frame.InflateRect(m_PageFrame);
            m_PageShadow.DrawFrame(&dc, frame, isCurrent ? 1 : 0, 255);
        } else {
            const COLORREF color = theme->GetPrintPreviewPageFrameColor(isCurrent);
            frame.InflateRect(1, 1);
            dc.Draw3dRect(frame, color, color);
        }
        DrawPageImage(&dc, place, &m_Page.dc, image);
        if (m_nColumns * m_nRows > 1)
            dc.ExcludeClipRect(place); // the next one's shadow falls beside it
    }
    // Takes away the exclusions of the pages, which would otherwise leave gaps in the focus
    // rectangle.
    dc.RestoreDC(saved);
    if (m_bShowFocusRect && ::GetFocus() == m_hWnd)
        dc.DrawFocusRect(client);
    target->BitBlt(0, 0, client.Width(), client.Height(), &dc, 0, 0, SRCCOPY);
    // Done after the copying, because the new number of pages may change the scroll bars and with
    // them the size of the window.
    if (last != m_nLastPage) {
        UpdateScrollBars();
        if (m_nPageCommand)
            OnPageChanged();
    }
}

LRESULT CZynPrintPreviewCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_CLIENT)
        DrawPreview(CDC::FromHandle(HDC(wParam)));
    return 0;
}

// --- Notifications

void CZynPrintPreviewCtrl::SetZoomCommand(UINT id, BOOL post)
{
    m_nZoomCommand = id;
    m_bPostZoom = post;
}

void CZynPrintPreviewCtrl::SetPageCommand(UINT id, BOOL post)
{
    m_nPageCommand = id;
    m_bPostPage = post;
}

void CZynPrintPreviewCtrl::Notify(UINT id, BOOL post)
{
    // An id of 0 means that nobody wants to hear of it. A posted command reaches the parent only
    // after the current message is done.
    CWnd* parent = id ? GetParent() : nullptr;
    if (parent && post)
        parent->PostMessage(WM_COMMAND, id);
    else if (parent)
        parent->SendMessage(WM_COMMAND, id);
}

void CZynPrintPreviewCtrl::OnZoomChanged()
{
    Notify(m_nZoomCommand, m_bPostZoom);
}

void CZynPrintPreviewCtrl::OnPageChanged()
{
    Notify(m_nPageCommand, m_bPostPage);
}

// --- Input

void CZynPrintPreviewCtrl::OnSize(UINT type, int cx, int cy)
{
    CZynWnd::OnSize(type, cx, cy);
    // A minimized window has no room to lay out; keeping the old layout spares a useless change of
    // scale.
    if (cx <= 0 || cy <= 0)
        return;
    m_bNeedsRedraw = TRUE;
    RecalcLayout(TRUE);
    Invalidate(FALSE);
}

void CZynPrintPreviewCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    CZynWnd::OnLButtonDown(flags, point);
    if (!TakeFocus(this))
        return;
    if (const int page = HitTestPage(point))
        SetCurrentPage(page);
}

void CZynPrintPreviewCtrl::OnLButtonDblClk(UINT, CPoint point)
{
    const int page = HitTestPage(point);
    if (!page || m_nZoom == WholePage)
        return;
    // Not drawn here, because SetZoom draws right after it, and the pages would be printed twice.
    SetCurrentPage(page, FALSE);
    SetZoom(WholePage);
}

int CZynPrintPreviewCtrl::ScrolledTo(int bar, UINT code, UINT tracked, int position)
{
    SCROLLINFO info{sizeof info, SIF_ALL};
    GetScrollInfo(bar, &info, SIF_ALL);
    switch (code) {
    case SB_LINEUP: position -= 1; break;
    case SB_LINEDOWN: position += 1; break;
    case SB_PAGEUP: position -= int(info.nPage); break;
    case SB_PAGEDOWN: position += int(info.nPage); break;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION: position = platform::TrackedPosition(info, int(tracked)); break;
    case SB_TOP: position = info.nMin; break;
    case SB_BOTTOM: position = info.nMax; break;
    }
    // The greatest position leaves one full page in view: nMax 999 with a page of 400 gives 600.
    // The unit is pixels or rows, whichever the bar was set to.
    return std::clamp(position, 0, std::max(0, info.nMax - int(info.nPage) + 1));
}

void CZynPrintPreviewCtrl::OnHScroll(UINT code, UINT pos, CScrollBar*)
{
    const int position = ScrolledTo(SB_HORZ, code, pos, m_Scroll.x);
    if (!m_bPixelScroll || position == m_Scroll.x)
        return;
    m_Scroll.x = position;
    UpdateScrollBars();
    RedrawPreview();
}

void CZynPrintPreviewCtrl::OnVScroll(UINT code, UINT pos, CScrollBar*)
{
    const int before = m_bPixelScroll ? m_Scroll.y : m_nFirstRow, position = ScrolledTo(SB_VERT, code, pos, before);
    if (position == before)
        return;
    if (m_bPixelScroll) {
        m_Scroll.y = position;
    } else {
        m_nFirstRow = position;
        // When scrolling by rows the first visible page becomes the current one, and the owner
        // hears of it through SetCurrentPage.
        SetCurrentPage(int(GetFirstVisiblePage()), FALSE);
    }
    UpdateScrollBars();
    RedrawPreview();
}

BOOL CZynPrintPreviewCtrl::OnMouseWheel(UINT flags, short delta, CPoint)
{
    if (CZynPopupMenu::GetActiveMenu())
        return TRUE;
    if (flags & MK_CONTROL) {
        constexpr int step = 10;
        // Starts from the real scale, because m_nZoom may hold a fitting mode: a page fitted at 56
        // percent goes to 66 or 46. The 0.5 rounds off what the floating-point product loses.
        const int zoom = std::clamp(int(m_dScale * 100 + 0.5) + (delta > 0 ? step : -step), step, m_nMaxZoom);
        if (zoom != m_nZoom) {
            SetZoom(zoom);
            // SetZoom keeps quiet about percentages, but here the user has turned the wheel, so
            // the owner has to be told.
            OnZoomChanged();
        }
        return TRUE;
    }
    const DWORD bars = GetScrollStyles();
    // The wheel moves sideways if there is no vertical bar, or with Shift if there is a horizontal
    // one.
    const BOOL isHorizontal = !(bars & WS_VSCROLL) || ((flags & MK_SHIFT) && (bars & WS_HSCROLL));
    if (!(bars & (WS_VSCROLL | WS_HSCROLL)))
        return TRUE;
    int count = std::max(1, std::abs(CZynCommonTools::NormalizeWheelDelta(int(delta), TRUE)));
    UINT code = delta > 0 ? SB_LINEUP : SB_LINEDOWN;
    if (m_bPixelScroll) {
        UINT lines = 3;
        ::SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &lines, 0);
        constexpr int lineHeight = 16;
        if (lines == WHEEL_PAGESCROLL)
            code = delta > 0 ? SB_PAGEUP : SB_PAGEDOWN;
        else
            count *= int(lines) * lineHeight;
    }
    const CPoint before = m_Scroll;
    for (int i = 0; i < count; ++i) {
        // Single pixels are added up without limits or drawing; UpdateScrollBars below brings the
        // sum into range and the page is drawn once. Pages and rows go through the scroll
        // handlers, which do both themselves.
        if (m_bPixelScroll && (code == SB_LINEUP || code == SB_LINEDOWN)) {
            (isHorizontal ? m_Scroll.x : m_Scroll.y) += code == SB_LINEUP ? -1 : 1; // drawn once, below
            continue;
        }
        if (isHorizontal)
            OnHScroll(code, 0, nullptr);
        else
            OnVScroll(code, 0, nullptr);
    }
    if (m_Scroll != before) {
        // m_Scroll does not change when scrolling by rows, so this is left out then.
        UpdateScrollBars();
        RedrawPreview();
    }
    return TRUE;
}

void CZynPrintPreviewCtrl::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    switch (key) {
    // Goes to another page even if the current one is only partly seen; SetCurrentPage keeps the
    // number in range. The arrow keys scroll instead, by one pixel or one row.
    case VK_PRIOR: SetCurrentPage(m_nCurrentPage - 1); break;
    case VK_NEXT: SetCurrentPage(m_nCurrentPage + 1); break;
    case VK_HOME: SetCurrentPage(1); break;
    case VK_END: SetCurrentPage(int(m_nLastPage)); break;
    case VK_UP: OnVScroll(SB_LINEUP, 0, nullptr); break;
    case VK_DOWN: OnVScroll(SB_LINEDOWN, 0, nullptr); break;
    case VK_LEFT: OnHScroll(SB_LINEUP, 0, nullptr); break;
    case VK_RIGHT: OnHScroll(SB_LINEDOWN, 0, nullptr); break;
    default: CZynWnd::OnKeyDown(key, repeat, flags);
    }
}

int CZynPrintPreviewCtrl::OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message)
{
    const int result = CZynWnd::OnMouseActivate(desktopWnd, hitTest, message);
    // The focus is taken only if the click may activate the window.
    if (result != MA_NOACTIVATE && result != MA_NOACTIVATEANDEAT)
        SetFocus();
    return result;
}

void CZynPrintPreviewCtrl::OnSetFocus(CWnd* oldWnd)
{
    CZynWnd::OnSetFocus(oldWnd);
    // The focus rectangle is part of the stored picture, so the picture has to be made anew when
    // the focus comes or goes.
    if (m_bShowFocusRect)
        RedrawPreview();
}

void CZynPrintPreviewCtrl::OnKillFocus(CWnd* newWnd)
{
    CZynWnd::OnKillFocus(newWnd);
    if (m_bShowFocusRect)
        RedrawPreview();
}

void CZynPrintPreviewCtrl::OnSysColorChange()
{
    CZynWnd::OnSysColorChange();
    RedrawPreview();
}

LRESULT CZynPrintPreviewCtrl::OnChangeVisualManager(WPARAM, LPARAM)
{
    // Loaded before the drawing, since the glow carries the accent colour of the theme that was
    // there before.
    LoadPageShadow();
    RedrawPreview();
    return 0;
}

LRESULT CZynPrintPreviewCtrl::OnSetControlBackstageMode(WPARAM, LPARAM)
{
    m_bBackstageMode = TRUE;
    return 0;
}
