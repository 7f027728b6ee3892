/*
 * Fills a docking pane with a ribbon bar that has a single vertical category. The ribbon object
 * exists from construction on, but its window and the category come with OnCreate, which is also
 * where the image IDs are used. The handlers for size and theme therefore check for the window
 * first.
 */
#include "ribbon/ZynRibbonDialogBar.h"

#include "core/ZynMessages.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"

IMPLEMENT_DYNCREATE(CZynRibbonDialogBar, CZynDockingControlBar)

BEGIN_MESSAGE_MAP(CZynRibbonDialogBar, CZynDockingControlBar)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynRibbonDialogBar::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynRibbonDialogBar::CZynRibbonDialogBar(CRuntimeClass* ribbonClass)
{
    CObject* object = ribbonClass ? ribbonClass->CreateObject() : nullptr;
    // The cast gives null for a missing object as well as for one of another class.
    m_pRibbonBar.reset(DYNAMIC_DOWNCAST(CZynRibbonBar, object));
    if (!m_pRibbonBar) {
        // The smart pointer did not take this object, so it is deleted here; null does no harm.
        delete object;
        m_pRibbonBar = std::make_unique<CZynRibbonBar>(FALSE);
    }
}

// Defined here because unique_ptr needs the complete CZynRibbonBar to delete it, and the header
// only declares that class.
CZynRibbonDialogBar::~CZynRibbonDialogBar() = default;

void CZynRibbonDialogBar::SetImages(UINT smallImages, UINT largeImages)
{
    m_nSmallImages = smallImages;
    m_nLargeImages = largeImages;
}

int CZynRibbonDialogBar::OnCreate(LPCREATESTRUCT cs)
{
    // The base comes first, since the ribbon bar becomes a child of this window. A result of -1
    // makes the creation of the pane fail.
    if (CZynDockingControlBar::OnCreate(cs) == -1 ||
        !m_pRibbonBar->Create(this, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, 0))
        return -1;
    m_pCategory = m_pRibbonBar->AddCategory(u"Main", m_nSmallImages, m_nLargeImages);
    if (!m_pCategory)
        return -1;
    m_pCategory->SetVertical(TRUE);
    return 0;
}

void CZynRibbonDialogBar::OnSize(UINT type, int cx, int cy)
{
    CZynDockingControlBar::OnSize(type, cx, cy);
    if (!AfxGetSafeHwnd(m_pRibbonBar.get()))
        return;
    m_pRibbonBar->SetWindowPos(nullptr, 0, 0, cx, cy, SWP_NOZORDER | SWP_NOACTIVATE);
    m_pRibbonBar->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
}

LRESULT CZynRibbonDialogBar::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynDockingControlBar::OnChangeVisualManager(wParam, lParam);
    if (AfxGetSafeHwnd(m_pRibbonBar.get()))
        m_pRibbonBar->OnVisualManagerChanged();
    return result;
}
