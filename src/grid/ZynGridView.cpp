#include "grid/ZynGridView.h"

#include "core/ZynMessages.h"
#include "grid/ZynGridCtrl.h"

IMPLEMENT_DYNCREATE(CZynGridView, CView)

BEGIN_MESSAGE_MAP(CZynGridView, CView)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_SETFOCUS()
ON_WM_DESTROY()
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynGridView::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynGridCtrl* CZynGridView::CreateGrid()
{
    return nullptr;
}

int CZynGridView::OnCreate(LPCREATESTRUCT createStruct)
{
    return int(Default());
}

void CZynGridView::OnSize(UINT type, int cx, int cy)
{
    Default();
}

void CZynGridView::OnSetFocus(CWnd* oldWnd)
{
    Default();
}

void CZynGridView::OnDestroy()
{
    Default();
}

LRESULT CZynGridView::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    return Default();
}
