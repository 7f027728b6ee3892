/*
 * Runs MFC's print preview inside the main frame with this library's own bars, colours and cursor.
 * RunPrintPreview first offers the job to the ribbon's backstage print page, and only if that
 * declines does it have DoPrintPreview make the view. OnCreate then either switches a visible
 * ribbon into its preview mode or fills the preview bar with a toolbar, and later updates follow
 * that choice. PostNcDestroy undoes it. Ribbon and status bar are also remembered by window handle
 * and looked up again before later use, because the frame may destroy them earlier than the view.
 */
#include "frames/ZynPrintPreviewView.h"

#include <memory>

#include "bars/ZynStatusBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "frames/ZynFrameSupport.h"
#include "resources/drawing/Ids.h"
#include "resources/frames/Ids.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButton.h"
#include "ribbon/ZynRibbonCategory.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Set in OnCreate and cleared in PostNcDestroy. RunPrintPreview looks it up in MFC's permanent
// handle map, so a handle whose window is gone doesn't block the next preview.
HWND currentPreview = nullptr;                    // one at a time
// Made by RunPrintPreview just before DoPrintPreview and taken over by OnCreate, so it covers the
// creation of the view and its bars but not the life of the preview.
std::unique_ptr<CZynResourceScope> creationScope; // while the preview is being made

constexpr UINT RibbonId = 59398;

// A ribbon belongs to the top-level frame, so an MDI child is left for its parent first. The
// answer in isChild is written before any return and is valid even when the result is null.
CZynRibbonBar* FindRibbon(CView* view, BOOL* isChild = nullptr)
{
    CFrameWnd* frame = CZynSystemInfo::FindParentFrame(view);
    const BOOL child = dynamic_cast<CMDIChildWnd*>(frame) != nullptr;
    if (isChild)
        *isChild = child;
    if (child)
        frame = frame->GetTopLevelFrame();
    if (!frame)
        return nullptr;
    if (CZynFrameSupport* support = CZynFrameSupport::Of(frame))
        return support->GetRibbonBar();
    return DYNAMIC_DOWNCAST(CZynRibbonBar, frame->GetDlgItem(RibbonId));
}

}

// --- Toolbar

IMPLEMENT_DYNCREATE(CZynPrintPreviewToolBar, CZynToolBar)

BEGIN_MESSAGE_MAP(CZynPrintPreviewToolBar, CZynToolBar)
ON_WM_DESTROY()
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

INT_PTR CZynPrintPreviewToolBar::OnToolHitTest(CPoint point, TOOLINFO* toolInfo) const
{
    CZynResourceScope scope; // the texts are the library's
    return CZynToolBar::OnToolHitTest(point, toolInfo);
}

void CZynPrintPreviewToolBar::OnDestroy()
{
    // The docking manager must let go of the bar before the base class finishes the destruction,
    // or it would keep laying out a bar without a window.
    if (CZynDockManager* docking = CZynCommonTools::GetDockManager(GetParentFrame()))
        docking->RemoveControlBar(this, FALSE, FALSE);
    CZynToolBar::OnDestroy();
}

// --- View

IMPLEMENT_DYNCREATE(CZynPrintPreviewView, CPreviewView)

BEGIN_MESSAGE_MAP(CZynPrintPreviewView, CPreviewView)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_SETCURSOR()
ON_COMMAND(ID_FILE_PRINT, &CZynPrintPreviewView::OnPreviewPrint) // by its key
ON_UPDATE_COMMAND_UI(AFX_ID_PREVIEW_NUMPAGE, &CZynPrintPreviewView::OnUpdatePreviewNumPage)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynPrintPreviewView::OnDpiChangedAfterParent)
END_MESSAGE_MAP()

CZynPrintPreviewView::CZynPrintPreviewView() = default;

// The frame's text comes next: the object itself may live on for a while.
void CZynPrintPreviewView::PostNcDestroy()
{
    if (auto* statusBar = DYNAMIC_DOWNCAST(CZynStatusBar, CWnd::FromHandlePermanent(m_hStatusBar)))
        statusBar->SetPaneText(CZynStatusBar::StretchPane, u"");
    // The handle must still lead to the same object before the pointer is followed; a destroyed
    // ribbon is no longer in the permanent map and is skipped.
    if (m_bRibbonMode && CWnd::FromHandlePermanent(m_hRibbonBar) == m_pRibbonBar && m_pRibbonBar->IsVisible())
        m_pRibbonBar->SetPrintPreviewMode(FALSE);
    currentPreview = nullptr;
    if (m_wndToolBar.GetSafeHwnd())
        m_wndToolBar.DestroyWindow();
    // Comes last, since an MFC view deletes itself in PostNcDestroy and no member may be touched
    // afterwards.
    CZynPreviewWnd<CPreviewView>::PostNcDestroy();
}

// With one view twice it is told that another document becomes active, whose commands the ribbon then shows.
void CZynPrintPreviewView::OnActivateView(BOOL activate, CView* activateView, CView* deactiveView)
{
    CPreviewView::OnActivateView(activate, activateView, deactiveView);
    if (activateView == deactiveView && IsRibbonShown())
        m_pRibbonBar->SetPrintPreviewMode(activate);
}

int CZynPrintPreviewView::OnCreate(LPCREATESTRUCT createStruct)
{
    // Held in a local so that the scope ends with every return, including the failing one.
    const auto scope = std::move(creationScope);
    if (CPreviewView::OnCreate(createStruct) == -1)
        return -1;
    currentPreview = m_hWnd;
    BOOL isChild = FALSE;
    CZynRibbonBar* ribbon = FindRibbon(this, &isChild);
    CFrameWnd* frame = CZynSystemInfo::FindParentFrame(this);
    const BOOL hasRibbon = ribbon && ribbon->GetSafeHwnd() && ribbon->IsVisible();
    // A ribbon that doubles as the frame's caption bar doesn't get the preview mode: the toolbar
    // is made as well, placed relative to that ribbon. In an MDI child null is passed instead,
    // because the ribbon isn't in the child frame.
    if (hasRibbon && !ribbon->IsFrameCaptionBar()) {
        m_pRibbonBar = ribbon;
        m_hRibbonBar = ribbon->m_hWnd;
        m_bRibbonMode = TRUE;
        ribbon->SetPrintPreviewMode(TRUE);
    } else if (frame) {
        CreateToolBar(frame, hasRibbon && !isChild ? ribbon : nullptr);
    }
    if (auto* statusBar = frame ? DYNAMIC_DOWNCAST(CZynStatusBar, frame->GetDlgItem(AFX_IDW_STATUS_BAR)) : nullptr) {
        m_hStatusBar = statusBar->m_hWnd;
        statusBar->SetPaneText(CZynStatusBar::StretchPane, u"");
    }
    return 0;
}

BOOL CZynPrintPreviewView::CreateToolBar(CFrameWnd* frame, CZynRibbonBar* ribbon)
{
    // DoPrintPreview creates this dialog bar from its template before it creates the view, so it
    // can already be found here and serves as the toolbar's parent.
    CWnd* bar = frame->GetDlgItem(AFX_IDW_PREVIEW_BAR);
    if (!bar ||
        !m_wndToolBar.CreateEx(bar, TBSTYLE_FLAT, WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_GRIPPER | CBRS_HIDE_INPLACE,
                               CRect(0, 0, 0, 0), AFX_IDW_TOOLBAR))
        return FALSE;
    // The parent is only the dialog bar; with the view as owner the buttons' commands and updates
    // reach the preview.
    m_wndToolBar.SetOwner(this);
    CZynToolBarImageIds images;
    images.m_nImages = IDR_ZYN_PREVIEW_IMAGES;
    if (!m_wndToolBar.LoadToolBarEx(IDR_ZYN_PREVIEW_TOOLBAR, images, TRUE)) {
        m_wndToolBar.DestroyWindow();
        return FALSE;
    }
    // The last button only brings the other picture of the one for the number of pages.
    const int placeholder = m_wndToolBar.CommandToIndex(ID_ZYN_PREVIEW_ONE_PAGE);
    // This index is kept for later updates. It survives the removal below only while the
    // placeholder stands behind this button in the toolbar resource.
    m_nPagesButton = m_wndToolBar.CommandToIndex(AFX_ID_PREVIEW_NUMPAGE);
    if (CZynToolbarButton* pages = m_wndToolBar.GetButton(m_nPagesButton))
        m_nTwoPagesImage = pages->GetImage();
    if (CZynToolbarButton* other = m_wndToolBar.GetButton(placeholder)) {
        m_nOnePageImage = other->GetImage();
        m_wndToolBar.RemoveButton(placeholder);
    }
    m_wndToolBar.SetButtonTextOrStyle(m_wndToolBar.CommandToIndex(AFX_ID_PREVIEW_PRINT), nullptr, TRUE, TRUE);
    m_wndToolBar.SetButtonTextOrStyle(m_wndToolBar.CommandToIndex(AFX_ID_PREVIEW_CLOSE), nullptr, TRUE, FALSE);
    if (CZynDockManager* docking = CZynCommonTools::GetDockManager(frame)) {
        if (ribbon)
            docking->InsertControlBar(&m_wndToolBar, ribbon);
        else
            docking->AddControlBar(&m_wndToolBar);
    }
    AdjustToolbarLayout();
    return TRUE;
}

void CZynPrintPreviewView::AdjustToolbarLayout()
{
    if (!m_wndToolBar.GetSafeHwnd())
        return;
    CFrameWnd* frame = CZynSystemInfo::FindParentFrame(this);
    auto* bar = frame ? DYNAMIC_DOWNCAST(CDialogBar, frame->GetDlgItem(AFX_IDW_PREVIEW_BAR)) : nullptr;
    if (!bar)
        return;
    CRect client, place;
    frame->GetClientRect(client);
    bar->GetWindowRect(place);
    frame->ScreenToClient(place);
    const CSize size(client.Width(), m_wndToolBar.CalcFixedLayout(TRUE, TRUE).cy);
    // The frame's layout asks a dialog bar for this default size; without the change it would
    // return to the height of the template.
    bar->m_sizeDefault.cy = size.cy;
    bar->SetWindowPos(nullptr, place.left, place.top, size.cx, size.cy, SWP_SHOWWINDOW | SWP_NOACTIVATE | SWP_NOZORDER);
    m_wndToolBar.SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_SHOWWINDOW | SWP_NOACTIVATE | SWP_NOZORDER);
    // RecalcLayout can resize the view, whose OnSize calls this method again. The size is stored
    // before that call, so a second pass with, say, 800 by 28 again finds it unchanged and ends
    // the recursion.
    if (size == m_LastToolBarSize)
        return;
    m_LastToolBarSize = size;
    frame->RecalcLayout();
    frame->UpdateWindow();
}

BOOL CZynPrintPreviewView::IsRibbonShown() const
{
    return m_bRibbonMode && CWnd::FromHandlePermanent(m_hRibbonBar) == m_pRibbonBar && m_pRibbonBar->IsVisible() &&
           !m_pRibbonBar->IsFrameCaptionBar();
}

void CZynPrintPreviewView::OnUpdatePreviewNumPage(CCmdUI* cmdUI)
{
    CPreviewView::OnUpdateNumPageChange(cmdUI);
    const BOOL isOnePage = m_nZoomOutPages == 1;
    if (IsRibbonShown()) {
        CZynRibbonCategory* category = m_pRibbonBar->GetPrintPreviewCategory();
        // Looked up once and kept; while nothing is found, the next update tries again.
        if (!m_pPagesElement && category)
            m_pPagesElement = DYNAMIC_DOWNCAST(CZynRibbonButton, category->FindByID(AFX_ID_PREVIEW_NUMPAGE));
        const int image = isOnePage ? 1 : 0; // what a click brings
        if (m_pPagesElement && m_pPagesElement->GetImageIndex(FALSE) != image) {
            m_pPagesElement->SetImageIndex(image, FALSE);
            m_pPagesElement->SetImageIndex(image, TRUE);
            m_pPagesElement->Redraw();
        }
        return;
    }
    CZynToolbarButton* button = m_wndToolBar.GetSafeHwnd() ? m_wndToolBar.GetButton(m_nPagesButton) : nullptr;
    const int image = isOnePage ? m_nOnePageImage : m_nTwoPagesImage;
    // Updates arrive again and again in idle time, so the button is only repainted when its
    // picture really changes. A negative index means there is no picture to show.
    if (button && image >= 0 && button->GetImage() != image) {
        button->SetImage(image);
        m_wndToolBar.InvalidateButton(m_nPagesButton);
    }
}

void CZynPrintPreviewView::OnDisplayPageNumber(UINT page, UINT pagesDisplayed)
{
    CString format, text;
    // The description holds two formats separated by a line break: index 0 for one page, index 1
    // for several. With page 3 and two pages displayed, the second one gets 3 and 3 + 2 - 1 = 4.
    if (!AfxExtractSubString(format, m_pPreviewInfo->m_strPageDesc, pagesDisplayed > 1) || format.IsEmpty())
        return;
    GetUILanguageManager()->TranslateString(format, CZynUILanguageManager::MessageString);
    text.Format(format, page, page + pagesDisplayed - 1);
    if (auto* statusBar = DYNAMIC_DOWNCAST(CZynStatusBar, CWnd::FromHandlePermanent(m_hStatusBar)))
        statusBar->SetPaneText(CZynStatusBar::StretchPane, text);
    else if (CFrameWnd* frame = GetParentFrame())
        frame->SetMessageText(text);
}

// --- Look

void CZynPrintPreviewView::OnSize(UINT type, int cx, int cy)
{
    CPreviewView::OnSize(type, cx, cy);
    AdjustToolbarLayout();
}

BOOL CZynPrintPreviewView::OnEraseBkgnd(CDC* dc)
{
    CRect client;
    GetClientRect(client);
    dc->FillSolidRect(client, Theme().GetPrintPreviewBackColor());
    return TRUE;
}

BOOL CZynPrintPreviewView::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CPreviewView::OnSetCursor(window, hitTest, message);
    // The base class chooses first, depending on what is under the mouse. Only its cross is
    // replaced by the magnifier; system cursors are shared, so comparing handles is enough.
    if (hitTest == HTCLIENT && ::GetCursor() == ::LoadCursorW(nullptr, IDC_CROSS))
        ::SetCursor(AfxGetApp()->LoadCursor(IDC_MAGNIFY));
    return TRUE;
}

LRESULT CZynPrintPreviewView::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
    return result;
}

void CZynPrintPreviewView::FillScrollBarArea(CDC* dc, const CRect& rect)
{
    dc->FillSolidRect(rect, Theme().GetPrintPreviewBackColor());
}

// --- The command

void RunPrintPreview(CView* view, CRuntimeClass* previewClass)
{
    CZynRibbonBar* ribbon = FindRibbon(view);
    if (ribbon && ribbon->GetSafeHwnd() && ribbon->IsWindowVisible() && ribbon->ShowBackstagePrintPage())
        return;
    if (CWnd::FromHandlePermanent(currentPreview))
        return;
    // On the heap because the preview outlives this call: DoPrintPreview returns while the view is
    // still open and using the state.
    auto state = std::make_unique<CPrintPreviewState>();
    creationScope = std::make_unique<CZynResourceScope>();
    // DoPrintPreview treats the new object as a preview view without checking, so a missing or
    // unrelated class is replaced by the default one.
    if (!previewClass || !previewClass->IsDerivedFrom(RUNTIME_CLASS(CZynPrintPreviewView)))
        previewClass = RUNTIME_CLASS(CZynPrintPreviewView);
    const BOOL isDone = view->DoPrintPreview(IDD_ZYN_PREVIEW_BAR, view, previewClass, state.get());
    // Already empty if OnCreate ran; otherwise this ends the scope when the creation failed
    // earlier.
    creationScope = nullptr;
    if (isDone)
        state.release(); // the preview has it
    else
        AfxMessageBox(AFX_IDP_COMMAND_FAILURE, MB_OK);
}
