/*
 * Fills a view with a main control and, if wanted, one above and one below it, and prints the main
 * control. OnCreate gets the controls from the Create methods, AdjustLayout shares out the client
 * area at each change of size or DPI, and OnDestroy takes the controls down. For printing,
 * OnBeginPrinting counts the pages from GetPrintedRows, and OnPrint makes the control as high as
 * one page's rows, has PrintControl copy it as a picture and then restores the layout.
 */
#include "frames/ZynControlView.h"

#include <utility>
#include <vector>

#include "controls/ControlBorder.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "drawing/PaperPicture.h"
#include "frames/ZynPrintPreviewView.h"
#include "frames/ZynPrintSettings.h"
#include "menus/ZynBaseTabWnd.h"
#include "platform/controls/LabelEdit.h"
#include "platform/mfc/DocumentMessages.h"
#include "theme/ZynVisualManager.h"

namespace
{

enum { LayOutLater = WM_USER + 101 };
enum { ControlId = 101, TopId, BottomId };

BOOL IsShown(const CWnd* control)
{
    // Asks for the control's own style, unlike IsWindowVisible, which is false as long as a parent
    // is hidden. The layout is thus right before the frame is shown.
    return AfxGetSafeHwnd(control) && (control->GetStyle() & WS_VISIBLE);
}

}

IMPLEMENT_DYNAMIC(CZynControlView, CView)

BEGIN_MESSAGE_MAP(CZynControlView, CView)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_SETFOCUS()
ON_WM_DESTROY()
ON_WM_NCPAINT()
ON_COMMAND(ID_FILE_PRINT, &CZynControlView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_DIRECT, &CZynControlView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_PREVIEW, &CZynControlView::OnFilePrintPreview)
ON_MESSAGE(WM_STOREWRITTEN, &CZynControlView::OnStoreWritten)
ON_MESSAGE(LayOutLater, &CZynControlView::OnAdjustLayout)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynControlView::OnAdjustLayout)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynControlView::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynControlView::~CZynControlView()
{
    for (CWnd* control : {m_pControl, m_pTopControl, m_pBottomControl})
        delete control; // only when the view's window was never made whole
}

BOOL CZynControlView::PreCreateWindow(CREATESTRUCT& cs)
{
    cs.style |= WS_CLIPSIBLINGS | WS_CLIPCHILDREN;
    return CView::PreCreateWindow(cs);
}

int CZynControlView::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CView::OnCreate(createStruct) == -1)
        return -1;
    // The main control is required, and without it the creation of the view fails. The other two
    // may be null.
    m_pControl = CreateControl(ControlId);
    if (!AfxGetSafeHwnd(m_pControl))
        return -1;
    m_pTopControl = CreateTopControl(TopId, m_nTopHeight);
    m_pBottomControl = CreateBottomControl(BottomId, m_nBottomHeight);
    // Posted, so that the controls are laid out after the creation of the view is over.
    if (m_pTopControl || m_pBottomControl)
        PostMessage(LayOutLater);
    OnChangeVisualManager(0, 0);
    return 0;
}

LRESULT CZynControlView::OnStoreWritten(WPARAM, LPARAM)
{
    const BOOL hasLabels = m_pControl && (m_pControl->IsKindOf(RUNTIME_CLASS(CTreeCtrl)) ||
                                          m_pControl->IsKindOf(RUNTIME_CLASS(CListCtrl)));
    if (hasLabels)
        m_pControl->SendMessage(platform::LabelEdit::EndMessage, TRUE, TRUE); // the user writes on after it is saved
    return 0;
}

void CZynControlView::OnFilePrintPreview()
{
    RunPrintPreview(this);
}

BOOL CZynControlView::OnPreparePrinting(CPrintInfo* info)
{
    // The page size does not matter here: whatever it is, the result is 0 when there are no rows
    // or all of them are in view, and then one page is enough.
    if (!GetRowsPerPage(GetPrintedRows(), CSize(1, 1)))
        info->SetMaxPage(1);
    return PrepareViewPrinting(this, info);
}

// The page has the control's width and the paper's proportions. A control 400 wide on paper of
// 2000 by 3000 gives a height of 600; with titles of 20 and rows of 20 that makes (600 - 20) / 20
// = 29 rows. A result of 0 means that the control is printed as it stands, otherwise it is at
// least 1, so callers can divide by it.
int CZynControlView::GetRowsPerPage(const PrintedRows& rows, CSize page) const
{
    CRect client;
    if (!rows.count || !AfxGetSafeHwnd(m_pControl))
        return 0;
    m_pControl->GetClientRect(client);
    if (rows.titles + rows.count * rows.height <= client.Height())
        return 0;
    const int height = MulDiv(client.Width(), page.cy, std::max<int>(page.cx, 1));
    return std::max((height - rows.titles) / std::max(rows.height, 1), 1);
}

void CZynControlView::OnBeginPrinting(CDC* dc, CPrintInfo* info)
{
    const PrintedRows rows = GetPrintedRows();
    // Rounded up, so that the last rows get a page: 100 rows at 29 a page give 128 / 29 = 4 pages.
    if (const int perPage = GetRowsPerPage(rows, {dc->GetDeviceCaps(HORZRES), dc->GetDeviceCaps(VERTRES)}))
        info->SetMaxPage(UINT((rows.count + perPage - 1) / perPage));
}

void CZynControlView::OnPrint(CDC* dc, CPrintInfo* info)
{
    const PrintedRows rows = GetPrintedRows();
    const int perPage = GetRowsPerPage(rows, info->m_rectDraw.Size());
    if (!perPage) {
        PrintControl(dc, info->m_rectDraw);
        return;
    }
    // For a moment the control is as high as the page, and shows its rows.
    const int first = int(info->m_nCurPage - 1) * perPage;
    // The last page is cut to the rows that are left. With 100 rows at 29 a page, page 4 starts at
    // row 87 and has 13 rows, so it does not repeat earlier ones.
    const int height = rows.titles + std::clamp(rows.count - first, 1, perPage) * rows.height;
    for (int i = 0; i < 3; ++i) { // scroll bars come and go
        CRect window, client;
        m_pControl->GetWindowRect(window);
        m_pControl->GetClientRect(client);
        // SetWindowPos takes the outer height, so the window grows by what the client area lacks.
        // A scroll bar that goes or comes with the new size changes the client area again, hence
        // the further rounds.
        if (client.Height() != height)
            m_pControl->SetWindowPos(nullptr, 0, 0, window.Width(), window.Height() + height - client.Height(),
                                     SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW);
    }
    ShowFromRow(first);
    PrintControl(dc, info->m_rectDraw);
    // The size is put back before the scroll position, because the rows in view depend on the
    // height.
    AdjustLayout();
    ShowFromRow(rows.top);
}

// As it is seen, as wide as the page. Views that know their contents print them better.
void CZynControlView::PrintControl(CDC* dc, const CRect& page)
{
    CRect control;
    if (!AfxGetSafeHwnd(m_pControl))
        return;
    m_pControl->GetClientRect(control);
    CClientDC screen(m_pControl);
    CDC memory;
    CBitmap bitmap;
    memory.CreateCompatibleDC(&screen);
    if (control.IsRectEmpty() || !bitmap.CreateCompatibleBitmap(&screen, control.Width(), control.Height()))
        return;
    CBitmap* old = memory.SelectObject(&bitmap);
    // WM_PRINT has the control draw itself into the bitmap, so windows that cover it on the screen
    // don't show on the paper.
    m_pControl->SendMessage(WM_PRINT, WPARAM(memory.m_hDC), PRF_CLIENT | PRF_CHILDREN | PRF_ERASEBKGND);
    TurnLightForPaper(&memory, CRect(CPoint(), control.Size()));
    // The smaller ratio fits both ways and keeps the proportions: 400 by 600 on a page of 2000 by
    // 2400 gives 4, thus 1600 by 2400.
    const double scale = std::min(double(page.Width()) / control.Width(), double(page.Height()) / control.Height());
    const int mode = dc->SetStretchBltMode(HALFTONE);
    dc->StretchBlt(page.left, page.top, int(control.Width() * scale), int(control.Height() * scale), &memory, 0, 0,
                   control.Width(), control.Height(), SRCCOPY);
    dc->SetStretchBltMode(mode);
    // A bitmap can't be deleted while it is selected into a DC, so the old one goes back before
    // the destructors run.
    memory.SelectObject(old);
}

void CZynControlView::AdjustLayout()
{
    if (!AfxGetSafeHwnd(m_pControl))
        return;
    CRect rect;
    GetClientRect(rect);
    auto place = [](CWnd* control, const CRect& place) {
        control->SetWindowPos(nullptr, place.left, place.top, place.Width(), place.Height(),
                              SWP_NOACTIVATE | SWP_NOZORDER);
    };
    // The outer controls cut their heights from rect, and the main control gets the rest: of 500
    // pixels, 30 above and 20 below leave it 30 to 480.
    if (IsShown(m_pTopControl)) {
        CRect top = rect;
        rect.top = top.bottom = top.top + CZynCommonTools::ScaleByDpi(m_nTopHeight, this);
        place(m_pTopControl, top);
    }
    if (IsShown(m_pBottomControl)) {
        CRect bottom = rect;
        rect.bottom = bottom.top = bottom.bottom - CZynCommonTools::ScaleByDpi(m_nBottomHeight, this);
        place(m_pBottomControl, bottom);
    }
    // In a very low view the two outer controls may overlap. With 40 pixels, 30 above and 20
    // below, the rest would run from 30 to 20; it becomes empty instead.
    rect.bottom = std::max(rect.top, rect.bottom);
    place(m_pControl, rect);
}

BOOL CZynControlView::CycleFocus(BOOL forward)
{
    std::vector<CWnd*> controls;
    for (CWnd* control : {m_pTopControl, m_pControl, m_pBottomControl}) {
        if (AfxGetSafeHwnd(control))
            controls.push_back(control);
    }
    for (size_t i = 0; controls.size() > 1 && i < controls.size(); i++) {
        if (HasFocusWithin(*controls[i])) {
            // Going back adds size - 1 instead of taking 1 away, as the index is unsigned: from
            // the first of three, (0 + 2) % 3 is the last.
            controls[(i + (forward ? 1 : controls.size() - 1)) % controls.size()]->SetFocus();
            return TRUE;
        }
    }
    return FALSE;
}

BOOL CZynControlView::PreTranslateMessage(MSG* msg)
{
    // Ctrl+Tab is left to others. If there are fewer than two controls or none has the focus, Tab
    // is handled as usual.
    if (m_bTabCycling && msg->message == WM_KEYDOWN && msg->wParam == VK_TAB && ::GetKeyState(VK_CONTROL) >= 0 &&
        CycleFocus(::GetKeyState(VK_SHIFT) >= 0))
        return TRUE;
    return CView::PreTranslateMessage(msg);
}

void CZynControlView::OnSize(UINT type, int cx, int cy)
{
    CView::OnSize(type, cx, cy);
    AdjustLayout();
}

LRESULT CZynControlView::OnAdjustLayout(WPARAM, LPARAM)
{
    LRESULT result = Default();
    AdjustLayout();
    return result;
}

BOOL CZynControlView::OnEraseBkgnd(CDC* dc)
{
    // The control covers the view, so erasing beneath it would just flicker. TRUE tells Windows
    // that the background is done.
    return IsShown(m_pControl) || CView::OnEraseBkgnd(dc);
}

void CZynControlView::OnSetFocus(CWnd* oldWnd)
{
    CView::OnSetFocus(oldWnd);
    if (IsShown(m_pControl))
        m_pControl->SetFocus();
}

void CZynControlView::OnDestroy()
{
    for (CWnd** control : {&m_pControl, &m_pTopControl, &m_pBottomControl}) {
        if (AfxGetSafeHwnd(*control))
            (*control)->DestroyWindow(); // lists tell of each item that goes, and the view asks them for it
        // The pointer is cleared after DestroyWindow, so the view can still reach the control
        // while it goes, and the destructor finds nothing left to delete.
        DeleteLater(std::exchange(*control, nullptr));
    }
    CView::OnDestroy();
}

void CZynControlView::OnNcPaint()
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    // The view's own border comes first, unless a focused view is highlighted; then the theme may
    // draw, and if it declines, the system does.
    if (m_bOwnBorder && !CZynCommonTools::IsFocusedViewHighlighted(this))
        PaintControlBorder(this);
    else if (!theme->DrawViewBorder(this))
        Default();
}

LRESULT CZynControlView::OnChangeVisualManager(WPARAM, LPARAM)
{
    for (CWnd* control : {m_pControl, m_pTopControl, m_pBottomControl}) {
        if (!AfxGetSafeHwnd(control))
            continue;
        control->SendMessage(ZYLM_CHANGEVISUALMANAGER);
        // Panes tell all that is in them, but here nobody else tells the pages.
        auto* tabs = DYNAMIC_DOWNCAST(CZynBaseTabWnd, control);
        for (int i = 0; tabs && i < tabs->GetTabsNum(); ++i) {
            if (CWnd* page = tabs->GetTabWnd(i); AfxGetSafeHwnd(page))
                page->SendMessage(ZYLM_CHANGEVISUALMANAGER);
        }
    }
    return 0;
}
