// The pages that a view would print, shown in its place.

#include <algorithm>

#include "platform/gdi/PageSurface.h"
#include "platform/mfc/Printing.h"
#include "platform/mfc/PrintingIds.h"
#include "platform/mfc/State.h"
#include "platform/user/TrackedPosition.h"

IMPLEMENT_DYNAMIC(CPreviewDC, CDC)
IMPLEMENT_DYNAMIC(CDialogBar, CWnd)
IMPLEMENT_DYNCREATE(CPreviewView, CScrollView)

// --- The device context

CPreviewDC::~CPreviewDC()
{
    ReleaseAttribDC();
}

// Each setter rebuilds the context at once, so m_hDC is a new handle after every one of these
// calls.
void CPreviewDC::SetAttribDC(HDC dc)
{
    CDC::SetAttribDC(dc);
    Connect();
}

void CPreviewDC::SetOutputDC(HDC dc)
{
    m_output = dc;
    Connect();
}

void CPreviewDC::ReleaseAttribDC()
{
    CDC::ReleaseAttribDC();
    ReleaseOutputDC();
}

void CPreviewDC::ReleaseOutputDC()
{
    m_output = nullptr;
    Connect();
}

void CPreviewDC::SetScaleRatio(int numerator, int denominator)
{
    m_scaleNumerator = numerator;
    // Connect divides by this, so it must not be 0.
    m_scaleDenominator = std::max(denominator, 1);
    Connect();
}

void CPreviewDC::SetTopLeftOffset(CSize topLeft)
{
    m_topLeft = topLeft;
    Connect();
}

// Begins anew, with what the printer's device context holds. Without an output it only measures.
void CPreviewDC::Connect()
{
    // Whatever was selected into the old context or set on it is lost here. That is why scale,
    // offset and output must be in place before a view prepares the context.
    if (m_hDC)
        ::DeleteDC(std::exchange(m_hDC, nullptr));
    const double scale = double(m_scaleNumerator) / m_scaleDenominator;
    if (m_hAttribDC)
        m_hDC = platform::CreatePreviewDC(m_hAttribDC, m_output, {double(m_topLeft.cx), double(m_topLeft.cy)},
                                          {scale, scale});
}

// --- The bar

BEGIN_MESSAGE_MAP(CDialogBar, CWnd)
ON_MESSAGE(WM_SIZEPARENT, &CDialogBar::OnSizeParent)
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CDialogBar::OnIdleUpdateCmdUI)
END_MESSAGE_MAP()

BOOL CDialogBar::Create(CWnd* parentWnd, UINT idTemplate, DWORD style, UINT id)
{
    // A template without controls has no size either; whoever fills the bar says how high it is.
    if (!CreateDlg(MAKEINTRESOURCEW(idTemplate), parentWnd))
        return FALSE;
    // The dialog template knows nothing of the ID, so it is set afterwards.
    SetDlgCtrlID(int(id));
    CRect rect;
    GetWindowRect(&rect);
    // The height of this size is what OnSizeParent later takes from the frame.
    m_sizeDefault = rect.Size();
    ModifyStyle(0, WS_CLIPCHILDREN | WS_CLIPSIBLINGS);
    if (style & WS_VISIBLE)
        ShowWindow(SW_SHOWNA);
    return TRUE;
}

BOOL CDialogBar::OnCommand(WPARAM wParam, LPARAM lParam)
{
    // Closing the preview deletes this bar, so the button comes to its end first.
    CFrameWnd* frame = GetParentFrame();
    // A clicked button leaves the keys to the pages, where Escape closes them and Page Down turns them.
    if (CView* pages = frame && HIWORD(wParam) == BN_CLICKED ? frame->GetActiveView() : nullptr;
        pages && pages->IsKindOf(RUNTIME_CLASS(CPreviewView)))
        pages->SetFocus();
    // A command that the bar doesn't handle goes on to the frame with its ID alone; the high word
    // and the control's handle are dropped.
    return CWnd::OnCommand(wParam, lParam) || (frame && frame->PostMessage(WM_COMMAND, LOWORD(wParam)));
}

LRESULT CDialogBar::OnIdleUpdateCmdUI(WPARAM wParam, LPARAM)
{
    // The buttons are checked against the frame's command handlers, so the preview view gets to
    // enable or disable them. A hidden bar skips the work.
    if (CFrameWnd* frame = GetParentFrame(); frame && (GetStyle() & WS_VISIBLE))
        UpdateDialogControls(frame, wParam != 0);
    return 0;
}

// Takes a strip from the top of the space that the frame still has to give away. With a rectangle
// from 0 to 600 and a bar 30 high, the bar gets 0 to 30 and the rest begins at 30.
LRESULT CDialogBar::OnSizeParent(WPARAM, LPARAM lParam)
{
    auto& layout = *reinterpret_cast<AFX_SIZEPARENTPARAMS*>(lParam);
    if (!(GetStyle() & WS_VISIBLE))
        return 0;
    CRect place(layout.rect.left, layout.rect.top, layout.rect.right, layout.rect.top + m_sizeDefault.cy);
    // In a window lower than the bar, the remaining space becomes empty instead of negative.
    layout.rect.top = std::min(place.bottom, layout.rect.bottom);
    layout.sizeTotal.cy += m_sizeDefault.cy;
    // Without a handle the frame is just measuring. DeferWindowPos may return another handle, so
    // the result must replace the old one.
    if (layout.hDWP)
        layout.hDWP = ::DeferWindowPos(layout.hDWP, m_hWnd, nullptr, place.left, place.top, place.Width(),
                                       place.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
    return 0;
}

// --- The view

struct CPreviewView::Shown {
    // Page and size together are the key under which a drawn page is found again.
    UINT page;
    CSize size;
    // FALSE remembers that the view had no such page, so it isn't asked again for the same size.
    BOOL exists = FALSE;
    CBitmap bitmap;
};

struct CPreviewView::Places {
    CSize page; // in pixels of the screen
    // One rectangle for each page place in the view, in client coordinates with the scrolling
    // already taken off.
    std::vector<CRect> pages;
};

// The view that prints may be destroyed before its preview, so the preview's window keeps its handle.
static CView* PrintViewOf(const CPreviewView& preview)
{
    auto window = reinterpret_cast<HWND>(::GetWindowLongPtrW(preview.m_hWnd, GWLP_USERDATA));
    // The pointer may be stale, so it is compared with the object that belongs to the handle
    // before anybody uses it.
    CView* view = preview.m_pPrintView;
    return view && CWnd::FromHandlePermanent(window) == view ? view : nullptr;
}

BEGIN_MESSAGE_MAP(CPreviewView, CScrollView)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_PAINT()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_LBUTTONDOWN()
ON_WM_SETCURSOR()
ON_WM_VSCROLL()
ON_WM_HSCROLL()
ON_WM_MOUSEWHEEL()
ON_WM_KEYDOWN()
ON_COMMAND(AFX_ID_PREVIEW_CLOSE, &CPreviewView::OnPreviewClose)
ON_COMMAND(AFX_ID_PREVIEW_NUMPAGE, &CPreviewView::OnNumPageChange)
ON_COMMAND(AFX_ID_PREVIEW_NEXT, &CPreviewView::OnNextPage)
ON_COMMAND(AFX_ID_PREVIEW_PREV, &CPreviewView::OnPrevPage)
ON_COMMAND(AFX_ID_PREVIEW_PRINT, &CPreviewView::OnPreviewPrint)
ON_COMMAND(AFX_ID_PREVIEW_ZOOMIN, &CPreviewView::OnZoomIn)
ON_COMMAND(AFX_ID_PREVIEW_ZOOMOUT, &CPreviewView::OnZoomOut)
ON_UPDATE_COMMAND_UI(AFX_ID_PREVIEW_NUMPAGE, &CPreviewView::OnUpdateNumPageChange)
ON_UPDATE_COMMAND_UI(AFX_ID_PREVIEW_NEXT, &CPreviewView::OnUpdateNextPage)
ON_UPDATE_COMMAND_UI(AFX_ID_PREVIEW_PREV, &CPreviewView::OnUpdatePrevPage)
ON_UPDATE_COMMAND_UI(AFX_ID_PREVIEW_ZOOMIN, &CPreviewView::OnUpdateZoomIn)
ON_UPDATE_COMMAND_UI(AFX_ID_PREVIEW_ZOOMOUT, &CPreviewView::OnUpdateZoomOut)
END_MESSAGE_MAP()

CPreviewView::CPreviewView() : m_pPreviewDC(new CPreviewDC), m_pPreviewInfo(new CPrintInfo)
{
    m_pPreviewInfo->m_bPreview = TRUE;
}

CPreviewView::~CPreviewView()
{
    delete m_pPreviewDC;
    delete m_pPreviewInfo;
    // The state became this object's property when OnFilePrintPreview released it.
    delete m_pPreviewState;
}

int CPreviewView::OnCreate(LPCREATESTRUCT lpcs)
{
    return CView::OnCreate(lpcs);
}

void CPreviewView::OnDestroy()
{
    // Whoever destroys the frame doesn't close the preview first.
    if (CView* printView = PrintViewOf(*this); printView && m_dcPrint.m_hDC)
        printView->OnEndPrinting(m_pPreviewDC, m_pPreviewInfo);
    // From here on PrintViewOf gives null, so nothing can draw through the view during the rest of
    // the destruction.
    m_pPrintView = nullptr;
    CScrollView::OnDestroy();
}

BOOL CPreviewView::SetPrintView(CView* printView)
{
    // OnPreparePrinting leaves a printer context in the dialog's data. The exchange moves it to
    // m_dcPrint, so it has one owner. If either step fails, m_pPrintView is still null, and
    // OnPreviewClose then turns to m_pOrigView.
    if (!printView->OnPreparePrinting(m_pPreviewInfo) ||
        !m_dcPrint.Attach(std::exchange(m_pPreviewInfo->m_pPD->m_pd.hDC, nullptr)))
        return FALSE;
    m_pPrintView = printView;
    ::SetWindowLongPtrW(m_hWnd, GWLP_USERDATA, reinterpret_cast<LONG_PTR>(printView->m_hWnd));
    m_dcPrint.m_bPrinting = TRUE;
    m_pPreviewDC->SetAttribDC(m_dcPrint.m_hDC);
    printView->OnBeginPrinting(m_pPreviewDC, m_pPreviewInfo);
    // 0 leaves the number of pages as it is; a wish for 5 is cut to 2.
    if (m_pPreviewInfo->m_nNumPreviewPages)
        m_nPages = m_nZoomOutPages = std::min(m_pPreviewInfo->m_nNumPreviewPages, 2u);
    // Comes last, since it may draw pages to learn how many there are.
    SetCurrentPage(std::max(m_pPreviewInfo->m_nCurPage, m_pPreviewInfo->GetMinPage()));
    return TRUE;
}

// --- Pages

UINT CPreviewView::LastPage() const
{
    return m_pPreviewInfo->GetMaxPage();
}

// Draws the page as large as it is to be shown, or finds it among the last ones. Null: there is no such page.
const CPreviewView::Shown* CPreviewView::Show(UINT page, CSize size)
{
    CView* printView = PrintViewOf(*this);
    // Arrange gives an empty size when the printer reports no paper, which ends here as well.
    if (!printView || page < m_pPreviewInfo->GetMinPage() || page > LastPage() || size.cx <= 0 || size.cy <= 0)
        return nullptr;
    // Zooming or resizing changes the size, so such a page is drawn anew.
    auto same = [&](const auto& shown) { return shown->page == page && shown->size == size; };
    if (auto known = std::ranges::find_if(m_shown, same); known != m_shown.end())
        return (*known)->exists ? known->get() : nullptr;

    auto shown = std::make_unique<Shown>(page, size);
    CClientDC screen(this);
    CDC memory;
    memory.CreateCompatibleDC(&screen);
    if (!shown->bitmap.CreateCompatibleBitmap(&screen, size.cx, size.cy))
        return nullptr;
    CBitmap* old = memory.SelectObject(&shown->bitmap);
    memory.PatBlt(0, 0, size.cx, size.cy, WHITENESS);

    // The whole sheet is scaled to the bitmap, not just its printable part. With paper 5100 units
    // wide and a bitmap of 510 pixels, the scale is 0.1.
    const int paper = m_dcPrint.GetDeviceCaps(PHYSICALWIDTH);
    // The view may change the printer's context while it prepares or prints, so its state is put
    // back below for the next page.
    const int saved = m_dcPrint.SaveDC();
    m_pPreviewDC->SetScaleRatio(size.cx, paper);
    // The printer's origin is the corner of the printable area. A margin of 150 units on the sheet
    // above moves the drawing by 150 * 510 / 5100 = 15 pixels.
    m_pPreviewDC->SetTopLeftOffset({MulDiv(m_dcPrint.GetDeviceCaps(PHYSICALOFFSETX), size.cx, paper),
                                    MulDiv(m_dcPrint.GetDeviceCaps(PHYSICALOFFSETY), size.cx, paper)});
    m_pPreviewDC->SetOutputDC(memory.m_hDC);
    CPrintInfo& info = *m_pPreviewInfo;
    info.m_nCurPage = page;
    // Set before each page, since the view answers by clearing it in OnPrepareDC.
    info.m_bContinuePrinting = TRUE;
    printView->OnPrepareDC(m_pPreviewDC, &info);
    shown->exists = info.m_bContinuePrinting;
    if (shown->exists) {
        // The printable area is in device units; it is converted after OnPrepareDC, because the
        // view has set its mapping there.
        info.m_rectDraw.SetRect(0, 0, m_dcPrint.GetDeviceCaps(HORZRES), m_dcPrint.GetDeviceCaps(VERTRES));
        m_pPreviewDC->DPtoLP(&info.m_rectDraw);
        printView->OnPrint(m_pPreviewDC, &info);
    } else {
        // If page 6 doesn't exist, the document ends at 5. The end doesn't fall below the first
        // page, even if that one is missing.
        info.SetMaxPage(std::max(page - 1, info.GetMinPage()));
    }
    // The preview context must let go of the memory context before that one is destroyed at the
    // end of this method.
    m_pPreviewDC->ReleaseOutputDC();
    m_dcPrint.RestoreDC(saved);
    memory.SelectObject(old);

    // Enough for two pages in two sizes. The oldest goes first, so a pointer from an earlier call
    // may be stale after the next ones.
    constexpr size_t kept = 4;
    if (m_shown.size() >= kept)
        m_shown.erase(m_shown.begin());
    m_shown.push_back(std::move(shown));
    return m_shown.back()->exists ? m_shown.back().get() : nullptr;
}

// An open end is found by drawing the page.
BOOL CPreviewView::HasPage(UINT page)
{
    if (page < m_pPreviewInfo->GetMinPage() || page > LastPage())
        return FALSE;
    // The cheap answers come first: pages before the current one exist, and with a known end the
    // range check above is enough. 0xFFFF stands for an unknown end. The drawn page stays in
    // m_shown for painting.
    return page < m_nCurrentPage || LastPage() != 0xFFFF || Show(page, Arrange().page) != nullptr;
}

CPreviewView::Places CPreviewView::Arrange() const
{
    CRect client;
    GetClientRect(&client);
    // 12 pixels at 96 dpi, so 18 at 144.
    const int dpi = int(::GetDpiForWindow(m_hWnd)), gap = MulDiv(12, dpi, 96);
    const CSize paper(m_dcPrint.GetDeviceCaps(PHYSICALWIDTH), m_dcPrint.GetDeviceCaps(PHYSICALHEIGHT));
    const int printerDpi = m_dcPrint.GetDeviceCaps(LOGPIXELSX);
    if (!paper.cx || !paper.cy || !printerDpi)
        return {};
    const int count = int(m_nPages);
    // Shows the paper in its real size: 96 dpi on a 600 dpi printer give 0.16, and 5100 units
    // become 816 pixels.
    const double whole = double(dpi) / printerDpi;
    // The smaller of the two ratios lets all pages fit with gaps around and between them. For two
    // such pages in 1000 pixels with gaps of 12, the width allows 964 / 10200, about 0.094.
    const double fitting = std::min(double(client.Width() - gap * (count + 1)) / (paper.cx * count),
                                    double(client.Height() - gap * 2) / paper.cy);
    double scale = m_nZoomState == ZOOM_OUT ? fitting : whole;
    if (m_nZoomState == ZOOM_MIDDLE)
        scale = (fitting + whole) / 2;
    Places places;
    // In a tiny window the gaps can make the scale negative, so each side is at least one pixel.
    places.page = {std::max(1, int(paper.cx * scale)), std::max(1, int(paper.cy * scale))};
    const int width = places.page.cx * count + gap * (count - 1);
    // Centers the row while there is room, else starts one gap from the edge and lets the scroll
    // position move it.
    CPoint start(std::max(gap, (client.Width() - width) / 2) - m_scroll.x,
                 std::max(gap, (client.Height() - places.page.cy) / 2) - m_scroll.y);
    for (int i = 0; i < count; ++i, start.x += places.page.cx + gap)
        places.pages.emplace_back(start, places.page);
    return places;
}

void CPreviewView::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(&client);
    CDC memory;
    CBitmap bitmap;
    memory.CreateCompatibleDC(&dc);
    // The CPaintDC above has already marked the window as valid, so leaving early doesn't bring
    // the same message again.
    if (!bitmap.CreateCompatibleBitmap(&dc, client.Width(), client.Height()))
        return;
    CBitmap* old = memory.SelectObject(&bitmap);
    // Background and pages are put together in memory and copied in one go, which avoids flicker.
    SendMessage(WM_ERASEBKGND, WPARAM(memory.m_hDC));
    PaintPages(memory, client);
    dc.BitBlt(0, 0, client.Width(), client.Height(), &memory, 0, 0, SRCCOPY);
    memory.SelectObject(old);
}

void CPreviewView::PaintPages(CDC& dc, const CRect& client)
{
    const Places places = Arrange();
    UINT shownPages = 0;
    // Show may find the end of the document and lower the last page, which the comparison below
    // notices.
    const UINT last = LastPage();
    for (size_t i = 0; i < places.pages.size(); ++i) {
        const CRect& place = places.pages[i];
        const Shown* page = Show(m_nCurrentPage + UINT(i), places.page);
        // Pages follow each other, so after a missing one there are no more to draw.
        if (!page)
            break;
        ++shownPages;
        CDC memory;
        memory.CreateCompatibleDC(&dc);
        // Selecting needs a bitmap that isn't const; it is just read here and deselected before
        // Show can drop it.
        CBitmap* old = memory.SelectObject(const_cast<CBitmap*>(&page->bitmap));
        dc.BitBlt(place.left, place.top, place.Width(), place.Height(), &memory, 0, 0, SRCCOPY);
        memory.SelectObject(old);
        CRect frame(place);
        frame.InflateRect(1, 1);
        dc.Draw3dRect(frame, afxData.clrBtnShadow, afxData.clrBtnShadow);
    }
    if (!shownPages && m_nCurrentPage > m_pPreviewInfo->GetMinPage() && LastPage() < m_nCurrentPage)
        SetCurrentPage(LastPage()); // the document turned out to end before
    else if (last != LastPage())
        UpdateBars();
}

void CPreviewView::SetCurrentPage(UINT page)
{
    // The last pages fill the view, too.
    UINT last = LastPage(), first = m_pPreviewInfo->GetMinPage();
    // With 10 pages, two at a time, page 10 becomes 9, so that 9 and 10 are shown.
    if (last != 0xFFFF && last >= m_nPages)
        page = std::min(page, last - m_nPages + 1);
    // Applied last, so the first page wins if the limit above went below it.
    m_nCurrentPage = std::max(page, first);
    m_scroll.y = 0;
    if (!m_hWnd)
        return;
    UpdateBars();
    Invalidate();
    // With an open end this draws the second page to learn whether the status text should speak of
    // two.
    const UINT count = m_nPages > 1 && HasPage(m_nCurrentPage + 1) ? m_nPages : 1;
    OnDisplayPageNumber(m_nCurrentPage, count);
}

void CPreviewView::OnDisplayPageNumber(UINT page, UINT pagesDisplayed)
{
    CString format, text;
    CFrameWnd* frame = GetParentFrame();
    // The description holds one format for a single page and a second for several. Page 3 with two
    // pages shown passes 3 and 4.
    if (!frame || !AfxExtractSubString(format, m_pPreviewInfo->m_strPageDesc, pagesDisplayed > 1))
        return;
    text.Format(format, page, page + pagesDisplayed - 1);
    frame->SetMessageText(text);
}

void CPreviewView::OnUpdate(CView*, LPARAM, CObject*)
{
    // The drawn pages show the old content, so all must go before the repaint.
    m_shown.clear();
    Invalidate();
}

// --- Size and scrolling

void CPreviewView::OnSize(UINT type, int cx, int cy)
{
    CView::OnSize(type, cx, cy);
    // Changing the scroll bars resizes the client area and leads back here, which m_bInsideUpdate
    // stops. Until a view to print is set, there is nothing to arrange.
    if (cx > 0 && cy > 0 && m_pPrintView && !m_bInsideUpdate) {
        UpdateBars();
        Invalidate();
    }
}

// Zoomed out, the bar goes through the pages; else through the one that is larger than the view.
void CPreviewView::UpdateBars()
{
    if (m_bInsideUpdate)
        return;
    m_bInsideUpdate = TRUE;
    SCROLLINFO vertical{sizeof vertical, SIF_ALL}, horizontal{sizeof horizontal, SIF_ALL};
    CRect client;
    GetClientRect(&client);
    if (m_nZoomState == ZOOM_OUT) {
        m_scroll = {};
        const UINT last = LastPage();
        vertical.nMin = int(m_pPreviewInfo->GetMinPage());
        // While the end is unknown, the range reaches one step past the current pages. Page 3 with
        // two shown gives a maximum of 5 and, less the bar's own size of 2, a last position of 4.
        vertical.nMax = last == 0xFFFF ? int(m_nCurrentPage + m_nPages) : int(last);
        vertical.nPage = m_nPages;
        vertical.nPos = int(m_nCurrentPage);
    } else {
        const Places places = Arrange();
        const int gap = 2 * MulDiv(12, int(::GetDpiForWindow(m_hWnd)), 96);
        // The maximum is the last pixel, hence the -1. A page of 1056 with gaps of 24 in a room of
        // 600 gives 1079, and positions from 0 to 480. If everything fits, the position becomes 0.
        auto fill = [&](SCROLLINFO& bar, int page, int room, LONG& position) {
            bar.nMax = page + gap - 1;
            bar.nPage = UINT(room);
            position = std::clamp<LONG>(position, 0, std::max(0, page + gap - room));
            bar.nPos = position;
        };
        fill(vertical, places.page.cy, client.Height(), m_scroll.y);
        fill(horizontal, places.page.cx, client.Width(), m_scroll.x);
    }
    SetScrollInfo(SB_VERT, &vertical);
    // Zoomed out, this range is empty, which hides the horizontal bar.
    SetScrollInfo(SB_HORZ, &horizontal);
    m_bInsideUpdate = FALSE;
}

// Computes where a scroll command leads, without limits; the callers keep the result in range.
static int ScrolledPosition(CWnd& window, int bar, UINT code, UINT position, int line)
{
    SCROLLINFO info{sizeof info, SIF_ALL};
    window.GetScrollInfo(bar, &info, SIF_ALL);
    switch (code) {
    case SB_LINEUP: return info.nPos - line;
    case SB_LINEDOWN: return info.nPos + line;
    case SB_PAGEUP: return info.nPos - int(info.nPage);
    case SB_PAGEDOWN: return info.nPos + int(info.nPage);
    case SB_TOP: return info.nMin;
    case SB_BOTTOM: return info.nMax;
    case SB_THUMBTRACK:
    // The position in the message has just 16 bits, so the bar's own data go along.
    case SB_THUMBPOSITION: return platform::TrackedPosition(info, int(position));
    default: return info.nPos;
    }
}

constexpr int ScrollLine = 40;

void CPreviewView::OnVScroll(UINT sbCode, UINT pos, CScrollBar*)
{
    if (m_nZoomState == ZOOM_OUT) {
        // Page up near the start can go below 0, which would become a huge number as a UINT.
        const int page = std::max(1, ScrolledPosition(*this, SB_VERT, sbCode, pos, 1));
        // Going back needs no test, but a page further on may not exist yet.
        if (UINT(page) != m_nCurrentPage && (UINT(page) < m_nCurrentPage || HasPage(UINT(page))))
            SetCurrentPage(UINT(page));
        return;
    }
    m_scroll.y = ScrolledPosition(*this, SB_VERT, sbCode, pos, ScrollLine);
    // Also brings the new position back into range, so it must come before the painting.
    UpdateBars();
    Invalidate();
}

void CPreviewView::OnHScroll(UINT sbCode, UINT pos, CScrollBar*)
{
    m_scroll.x = ScrolledPosition(*this, SB_HORZ, sbCode, pos, ScrollLine);
    UpdateBars();
    Invalidate();
}

BOOL CPreviewView::OnMouseWheel(UINT flags, short zDelta, CPoint)
{
    if (flags & MK_CONTROL) {
        // Goes through the command map, like a click on the bar's button.
        SendMessage(WM_COMMAND, zDelta > 0 ? AFX_ID_PREVIEW_ZOOMIN : AFX_ID_PREVIEW_ZOOMOUT);
        return TRUE;
    }
    const UINT code = zDelta > 0 ? SB_LINEUP : SB_LINEDOWN;
    // Each message counts as one step, whatever its delta: one page when zoomed out, else three
    // lines, which are 120 pixels.
    for (int i = m_nZoomState == ZOOM_OUT ? 1 : 3; i > 0; --i)
        OnVScroll(code, 0, nullptr);
    return TRUE;
}

void CPreviewView::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    switch (character) {
    case VK_ESCAPE: PostMessage(WM_COMMAND, AFX_ID_PREVIEW_CLOSE); return; // this object must outlive its key
    case VK_NEXT: OnNextPage(); return;
    case VK_PRIOR: OnPrevPage(); return;
    case VK_HOME: SetCurrentPage(m_pPreviewInfo->GetMinPage()); return;
    case VK_END:
        // With an open end there is no last page to go to yet.
        if (LastPage() != 0xFFFF)
            SetCurrentPage(LastPage());
        return;
    case VK_UP: OnVScroll(SB_LINEUP, 0, nullptr); return;
    case VK_DOWN: OnVScroll(SB_LINEDOWN, 0, nullptr); return;
    case VK_LEFT: OnHScroll(SB_LINEUP, 0, nullptr); return;
    case VK_RIGHT: OnHScroll(SB_LINEDOWN, 0, nullptr); return;
    case VK_ADD:
    case VK_OEM_PLUS: OnZoomIn(); return;
    case VK_SUBTRACT:
    case VK_OEM_MINUS: OnZoomOut(); return;
    default: CScrollView::OnKeyDown(character, repCnt, flags);
    }
}

// --- Zoom

void CPreviewView::SetZoomState(UINT newState, UINT page, CPoint point)
{
    if (newState == m_nZoomState)
        return;
    // Must be measured before the state changes, since Arrange depends on it.
    const CSize before = Arrange().page;
    m_nZoomState = newState;
    m_nPages = newState == ZOOM_OUT ? m_nZoomOutPages : 1;
    SetCurrentPage(page);
    const CSize now = Arrange().page;
    CRect client;
    GetClientRect(&client);
    // Brings the clicked point to the middle of the view. A point at 300 on a page 400 wide lies
    // at 600 when the page is 800 wide; in a view of 600 that gives a scroll position of 300.
    // UpdateBars then limits it.
    m_scroll.x = MulDiv(point.x, now.cx, std::max<int>(before.cx, 1)) - client.Width() / 2;
    m_scroll.y = MulDiv(point.y, now.cy, std::max<int>(before.cy, 1)) - client.Height() / 2;
    UpdateBars();
}

// A click looks closer at that point, and from the largest size back at the whole page.
void CPreviewView::OnLButtonDown(UINT, CPoint point)
{
    const Places places = Arrange();
    for (size_t i = 0; i < places.pages.size(); ++i)
        if (places.pages[i].PtInRect(point)) {
            // SetZoomState wants the point relative to the corner of its page, not to the view.
            const CPoint place(point.x - places.pages[i].left, point.y - places.pages[i].top);
            // The remainder leads from the largest size back to the whole page.
            SetZoomState((m_nZoomState + 1) % (ZOOM_IN + 1), m_nCurrentPage + UINT(i), place);
            return;
        }
}

BOOL CPreviewView::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    if (hitTest != HTCLIENT)
        return CScrollView::OnSetCursor(window, hitTest, message);
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    const Places places = Arrange();
    const bool isOnPage = std::ranges::any_of(places.pages, [&](const CRect& page) { return page.PtInRect(point); });
    ::SetCursor(::LoadCursorW(nullptr, isOnPage ? IDC_CROSS : IDC_ARROW));
    return TRUE;
}

void CPreviewView::OnZoomIn()
{
    // With no point given, the position computed is negative and ends at the page's top left
    // corner.
    if (m_nZoomState < ZOOM_IN)
        SetZoomState(m_nZoomState + 1, m_nCurrentPage, {});
}

void CPreviewView::OnZoomOut()
{
    if (m_nZoomState > ZOOM_OUT)
        SetZoomState(m_nZoomState - 1, m_nCurrentPage, {});
}

void CPreviewView::OnUpdateZoomIn(CCmdUI* cmdUI)
{
    cmdUI->Enable(m_nZoomState < ZOOM_IN);
}

void CPreviewView::OnUpdateZoomOut(CCmdUI* cmdUI)
{
    cmdUI->Enable(m_nZoomState > ZOOM_OUT);
}

// --- Commands

void CPreviewView::OnNumPageChange()
{
    // Sets the pages shown now and those to return to after zooming. OnUpdateNumPageChange allows
    // it just when zoomed out.
    m_nPages = m_nZoomOutPages = m_nZoomOutPages == 1 ? 2 : 1;
    SetCurrentPage(m_nCurrentPage);
}

void CPreviewView::OnNextPage()
{
    // Asks for the page behind those shown but moves by one: from 3 and 4 it needs 5 and then
    // shows 4 and 5.
    if (HasPage(m_nCurrentPage + m_nPages))
        SetCurrentPage(m_nCurrentPage + 1);
}

void CPreviewView::OnPrevPage()
{
    if (m_nCurrentPage > m_pPreviewInfo->GetMinPage())
        SetCurrentPage(m_nCurrentPage - 1);
}

void CPreviewView::OnUpdateNumPageChange(CCmdUI* cmdUI)
{
    CString text;
    // The button names the choice it leads to, not the present one.
    VERIFY(text.LoadString(m_nZoomOutPages == 1 ? AFX_IDS_TWO_PAGES : AFX_IDS_ONE_PAGE));
    cmdUI->SetText(text);
    cmdUI->Enable(m_nZoomState == ZOOM_OUT && (m_nPages > 1 || HasPage(m_pPreviewInfo->GetMinPage() + 1)));
}

void CPreviewView::OnUpdateNextPage(CCmdUI* cmdUI)
{
    // With an open end this may draw a page ahead; later calls find it among the drawn ones.
    cmdUI->Enable(HasPage(m_nCurrentPage + m_nPages));
}

void CPreviewView::OnUpdatePrevPage(CCmdUI* cmdUI)
{
    cmdUI->Enable(m_nCurrentPage > m_pPreviewInfo->GetMinPage());
}

void CPreviewView::OnPreviewPrint()
{
    CFrameWnd* frame = GetParentFrame();
    // Closing destroys this object, so the handle is taken before, and no member may be used after
    // it.
    const HWND window = AfxGetSafeHwnd(frame);
    OnPreviewClose();
    if (::IsWindow(window))
        ::SendMessageW(window, WM_COMMAND, ID_FILE_PRINT, 0);
}

void CPreviewView::OnPreviewClose()
{
    // The member is cleared first, so nothing reaches the bar while it is destroyed.
    if (CDialogBar* bar = std::exchange(m_pToolBar, nullptr)) {
        bar->DestroyWindow();
        delete bar;
    }
    // Tells the view that ends the preview which page was shown last.
    m_pPreviewInfo->m_nCurPage = m_nCurrentPage;
    CView* view = m_pPrintView ? PrintViewOf(*this) : m_pOrigView;
    if (!view) { // gone with its document
        // The old active view was the same one and is gone too, so the frame must not activate it.
        if (m_pPreviewState->pViewActiveOld == m_pOrigView)
            m_pPreviewState->pViewActiveOld = nullptr;
        view = this;
    }
    view->OnEndPrintPreview(m_pPreviewDC, m_pPreviewInfo, CPoint(0, 0), this);
}

BOOL CPreviewView::OnEraseBkgnd(CDC* dc)
{
    CRect client;
    GetClientRect(&client);
    // The context may be the memory one from OnPaint, so the whole area is filled and not just the
    // invalid part.
    dc->FillSolidRect(client, ::GetSysColor(COLOR_APPWORKSPACE));
    return TRUE;
}

void CPreviewView::OnActivateView(BOOL activate, CView* activateView, CView* deactiveView)
{
    if (activate)
        SetFocus();
    else
        CScrollView::OnActivateView(activate, activateView, deactiveView);
}

// --- From the view that prints to its preview and back

// The frame's close button ends the preview, not the frame.
static BOOL ClosePreview(CFrameWnd* frame)
{
    auto* preview = DYNAMIC_DOWNCAST(CPreviewView, frame->GetActiveView());
    if (!preview) // the focus is elsewhere
        preview = DYNAMIC_DOWNCAST(CPreviewView, frame->GetDlgItem(AFX_IDW_PANE_FIRST));
    if (preview)
        preview->SendMessage(WM_COMMAND, AFX_ID_PREVIEW_CLOSE);
    return FALSE;
}

// TRUE means that the state belongs to the preview, or has already gone with it; after FALSE it is
// still the caller's.
BOOL CView::DoPrintPreview(UINT idResource, CView* printView, CRuntimeClass* previewViewClass,
                           CPrintPreviewState* state)
{
    CFrameWnd* frame = printView->GetParentFrame();
    // A view without a usable frame of its own is previewed in the main window.
    if (!frame || frame->IsIconic())
        frame = DYNAMIC_DOWNCAST(CFrameWnd, AfxGetMainWnd());
    // Also null if the given class isn't derived from CPreviewView.
    auto* preview = frame ? DYNAMIC_DOWNCAST(CPreviewView, previewViewClass->CreateObject()) : nullptr;
    if (!preview)
        return FALSE;
    // A caller may bring its own function for the close button.
    if (!state->lpfnCloseProc)
        state->lpfnCloseProc = &ClosePreview;
    preview->m_pOrigView = this;
    CView* active = frame->GetActiveView();

    frame->OnSetPreviewMode(TRUE, state);
    preview->m_pToolBar = new CDialogBar;
    CCreateContext context;
    context.m_pCurrentFrame = frame;
    context.m_pCurrentDoc = GetDocument();
    context.m_pLastView = this;
    if (!preview->m_pToolBar->Create(frame, idResource, WS_VISIBLE, AFX_IDW_PREVIEW_BAR) ||
        !preview->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE | WS_HSCROLL | WS_VSCROLL, CRect(), frame,
                         AFX_IDW_PANE_FIRST, &context)) {
        delete std::exchange(preview->m_pToolBar, nullptr);
        frame->OnSetPreviewMode(FALSE, state);
        return FALSE;
    }
    // Handed over after both windows exist, so the failure above leaves the state to the caller.
    preview->m_pPreviewState = state;
    state->pViewActiveOld = active;
    if (active)
        active->OnActivateView(FALSE, active, active);
    if (!preview->SetPrintView(printView)) {
        // Ends the preview as its close button would, which deletes the state, so the result must
        // not be FALSE.
        preview->OnPreviewClose();
        return TRUE; // the preview is over, and the state with it
    }
    frame->SetActiveView(preview);
    // Sets the buttons right before they are first painted.
    preview->m_pToolBar->SendMessage(WM_IDLEUPDATECMDUI, TRUE);
    frame->RecalcLayout();
    frame->UpdateWindow();
    MSG late; // the frame's own text for the status bar, which would replace the page's number
    while (::PeekMessageW(&late, frame->m_hWnd, WM_SETMESSAGESTRING, WM_SETMESSAGESTRING, PM_REMOVE))
        ;
    return TRUE;
}

void CView::OnEndPrintPreview(CDC* dc, CPrintInfo* info, POINT, CPreviewView* view)
{
    // Fetched first, since the view is gone before the last steps, which need the frame.
    CFrameWnd* frame = view->GetParentFrame();
    // The context is there if SetPrintView got as far as OnBeginPrinting, so the two calls come in
    // pairs.
    if (view->m_dcPrint.m_hDC)
        OnEndPrinting(dc, info);
    // Keeps OnDestroy, which DestroyWindow sets off below, from ending the printing a second time.
    view->m_pPrintView = nullptr;
    CPrintPreviewState* state = view->m_pPreviewState;
    frame->OnSetPreviewMode(FALSE, state);
    // Must come before DestroyWindow, as the state and its old view can't be read afterwards.
    frame->SetActiveView(state->pViewActiveOld);
    view->DestroyWindow(); // and the state with it
    frame->RecalcLayout();
    frame->SendMessage(WM_SETMESSAGESTRING, AFX_IDS_IDLEMESSAGE);
    frame->UpdateWindow();
}

void CView::OnFilePrintPreview()
{
    auto state = std::make_unique<CPrintPreviewState>();
    // The pointer frees the state on failure. After success the preview's destructor does so,
    // hence the release.
    if (DoPrintPreview(AFX_IDD_PREVIEW_BAR, this, RUNTIME_CLASS(CPreviewView), state.get()))
        state.release();
    else
        AfxMessageBox(AFX_IDP_COMMAND_FAILURE);
}
