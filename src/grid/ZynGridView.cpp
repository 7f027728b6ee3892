/*
 * Fills a view with a grid, which is made and destroyed together with the view's window. Before
 * and after that m_pGrid is null, so handlers test it before they use it. Size, focus, printing
 * and changes of theme are handed on to the grid. The rest deals with documents in an MDI frame:
 * leaving a view ends its editing, a document whose editor stays open is brought back to the
 * front, and the grid's find dialog and column chooser are hidden while another document covers
 * it.
 */
#include "grid/ZynGridView.h"

#include "core/ZynMessages.h"
#include "frames/StoreField.h"
#include "frames/ZynPrintPreviewView.h"
#include "grid/ZynGridColumnChooser.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridPrinting.h"
#include "platform/mfc/DocumentMessages.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynGridView, CView)

BEGIN_MESSAGE_MAP(CZynGridView, CView)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_SETFOCUS()
ON_WM_SHOWWINDOW()
ON_WM_DESTROY()
ON_WM_NCPAINT()
ON_COMMAND(ID_FILE_PRINT, &CZynGridView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_DIRECT, &CZynGridView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_PREVIEW, &CZynGridView::OnFilePrintPreview)
ON_MESSAGE(WM_STOREWRITTEN, &CZynGridView::OnStoreWritten)
ON_MESSAGE(CZynGridView::ViewLeft, &CZynGridView::OnViewLeft)
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynGridView::OnIdleUpdateCmdUI)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynGridView::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_MDI_TOP_LEVEL_FRAME_CHANGED, &CZynGridView::OnTopLevelFrameChanged)
END_MESSAGE_MAP()

CZynGridView::~CZynGridView()
{
    delete m_pGrid; // only when the view's window was never made whole
}

CZynGridCtrl* CZynGridView::CreateGrid()
{
    return new CZynGridCtrl;
}

static CWnd* GetOpenEditor(CZynGridCtrl& grid)
{
    CZynGridItem* item = grid.IsEditing() ? grid.GetCurSelItem() : nullptr;
    return item ? item->GetInPlaceWnd() : nullptr;
}

LRESULT CZynGridView::OnStoreWritten(WPARAM, LPARAM)
{
    // An editor that won't close stops the work here: its window handle is the answer, and
    // TellOfWrittenCells isn't reached.
    if (m_pGrid && m_pGrid->IsEditing() && !m_pGrid->EndEditItem(TRUE))
        return LRESULT(AfxGetSafeHwnd(GetOpenEditor(*m_pGrid)));
    TellOfWrittenCells();
    return 0;
}

int CZynGridView::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CView::OnCreate(createStruct) == -1)
        return -1;
    m_pGrid = CreateGrid();
    // CreateGrid may return a grid that has its window already. Otherwise it is created empty
    // here, and OnSize gives it its extent. The -1 makes the creation of the view's window fail.
    if (!m_pGrid || (!m_pGrid->m_hWnd && !m_pGrid->Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 0, 0), this, 1)))
        return -1;
    m_pGrid->GetSplitBoxes().AttachToPane(this);
    return 0;
}

void CZynGridView::OnDestroy()
{
    if (m_pGrid) {
        // The window goes while the object is still whole. The pointer is cleared before the
        // delete, so the destructor finds nothing to free a second time.
        m_pGrid->DestroyWindow();
        delete std::exchange(m_pGrid, nullptr);
    }
    CView::OnDestroy();
}

void CZynGridView::OnSize(UINT type, int cx, int cy)
{
    CView::OnSize(type, cx, cy);
    // AfxGetSafeHwnd accepts a null pointer, so this one test covers a missing grid and a grid
    // without a window.
    if (AfxGetSafeHwnd(m_pGrid))
        m_pGrid->SetWindowPos(nullptr, 0, 0, cx, cy, SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOZORDER);
}

void CZynGridView::OnSetFocus(CWnd* oldWnd)
{
    CView::OnSetFocus(oldWnd);
    if (AfxGetSafeHwnd(m_pGrid))
        m_pGrid->SetFocus();
}

// Windows that belong to the grid don't stay over the view that takes its place.
static void HideOwnedWindows(CZynGridCtrl* grid)
{
    if (!AfxGetSafeHwnd(grid))
        return;
    grid->CloseFindDialog();
    CZynGridColumnChooser::HideWith(*grid);
}

void HideCoveredGridWindows(CWnd* view, CZynGridCtrl* grid)
{
    auto* child = dynamic_cast<CMDIChildWnd*>(view->GetParentFrame());
    CMDIFrameWnd* frame = child ? child->GetMDIFrame() : nullptr;
    CMDIChildWnd* active = frame ? frame->MDIGetActive() : nullptr;
    // Outside an MDI frame there is no active child, and the document in front covers itself with
    // nothing: both leave the windows alone.
    if (!active || active == child)
        return;
    CRect above, rect, seen;
    active->GetWindowRect(&above);
    child->GetWindowRect(&rect);
    // SubtractRect returns zero when nothing is left over. A child from 0 to 100 under an active
    // one of the same place is covered, and its windows go. If the active one ends at 60, a strip
    // from 60 to 100 remains and they stay.
    if (!seen.SubtractRect(&rect, &above))
        HideOwnedWindows(grid);
}

void CZynGridView::OnShowWindow(BOOL show, UINT status)
{
    CView::OnShowWindow(show, status);
    if (!show)
        HideOwnedWindows(m_pGrid);
}

void CZynGridView::OnActivateView(BOOL activate, CView* activateView, CView* deactiveView)
{
    // A frame that was minimized tells it twice: the second time the editor that has stayed open has the focus already.
    if (!activate || !AfxGetSafeHwnd(m_pGrid) || !m_pGrid->IsEditing() || !::IsChild(*m_pGrid, ::GetFocus()))
        CView::OnActivateView(activate, activateView, deactiveView);
    if (activate)
        return;
    PostMessage(ViewLeft);
    // Its editor has stayed open for a user who was in another program and comes back to another document.
    if (AfxGetSafeHwnd(m_pGrid) && m_pGrid->IsEditing() && !::IsChild(*m_pGrid, ::GetFocus()))
        m_pGrid->EndEditItem(TRUE);
}

// A text that is refused keeps the keys.
LRESULT CZynGridView::OnViewLeft(WPARAM, LPARAM)
{
    auto* left = dynamic_cast<CMDIChildWnd*>(GetParentFrame());
    CMDIFrameWnd* frame = left ? left->GetMDIFrame() : nullptr;
    CMDIChildWnd* active = frame ? frame->MDIGetActive() : nullptr;
    // Goes through the MDI children from the top and activates the first one, other than that in
    // front, whose grid is still editing. One is enough, as only one can be active.
    for (CWnd* each = active ? active->GetWindow(GW_HWNDFIRST) : nullptr; each; each = each->GetWindow(GW_HWNDNEXT)) {
        auto* child = dynamic_cast<CMDIChildWnd*>(each);
        auto* view = child && child != active ? dynamic_cast<CZynGridView*>(child->GetActiveView()) : nullptr;
        // A frame is disabled while a modal dialog is open over it; no document is brought forward
        // then.
        if (view && AfxGetSafeHwnd(view->m_pGrid) && view->m_pGrid->IsEditing() && frame->IsWindowEnabled()) {
            frame->MDIActivate(child);
            break;
        }
    }
    return 0;
}

// Not when the view is left: one beside it may have been the active one then.
LRESULT CZynGridView::OnIdleUpdateCmdUI(WPARAM, LPARAM)
{
    // MFC sends this message whenever it becomes idle, so a child that was moved or resized is
    // noticed too, and not just one that was activated.
    HideCoveredGridWindows(this, m_pGrid);
    return 0;
}

// --- Printing

void CZynGridView::OnFilePrintPreview()
{
    if (AfxGetSafeHwnd(m_pGrid))
        m_pGrid->CloseFindDialog();
    RunPrintPreview(this);
}

BOOL CZynGridView::OnPreparePrinting(CPrintInfo* info)
{
    return PrepareGridPrinting(this, m_pGrid, info);
}

void CZynGridView::OnBeginPrinting(CDC* dc, CPrintInfo* info)
{
    BeginGridPrinting(m_pGrid, dc, info);
}

// Replaces the base class's way through OnDraw, which is empty here because the grid's own window
// paints the screen. MFC calls this once for each page, between OnBeginPrinting and OnEndPrinting.
void CZynGridView::OnPrint(CDC* dc, CPrintInfo* info)
{
    PrintGridPage(m_pGrid, dc, info);
}

void CZynGridView::OnEndPrinting(CDC* dc, CPrintInfo* info)
{
    EndGridPrinting(m_pGrid, dc, info);
}

void CZynGridView::OnNcPaint()
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    // When the theme draws no border, Default lets Windows draw the usual one.
    if (!theme->DrawViewBorder(this, theme->GetGridViewBorderColor(this, TRUE),
                               theme->GetGridViewBorderColor(this, FALSE)))
        Default();
}

LRESULT CZynGridView::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); // the border is the theme's
    // The grid gets the message with the same parameters, and its answer is returned; without a
    // window the answer is 0.
    return AfxGetSafeHwnd(m_pGrid) ? m_pGrid->SendMessage(ZYLM_CHANGEVISUALMANAGER, wParam, lParam) : 0;
}

LRESULT CZynGridView::OnTopLevelFrameChanged(WPARAM, LPARAM)
{
    if (AfxGetSafeHwnd(m_pGrid))
        m_pGrid->CloseFindDialog();
    return 0;
}
