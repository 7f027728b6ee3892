#include "planner/ZynPlannerManagerView.h"

IMPLEMENT_DYNCREATE(CZynPlannerManagerView, CView)

CZynPlannerManagerView::CZynPlannerManagerView() {}

CZynPlannerManagerView::~CZynPlannerManagerView() {}

int CZynPlannerManagerView::HitTest(CPoint point)
{
    return {};
}

LRESULT CZynPlannerManagerView::OnAddAppointment(CZynAppointment* appointment)
{
    return {};
}

int CZynPlannerManagerView::OnCreate(LPCREATESTRUCT createStruct)
{
    return {};
}

void CZynPlannerManagerView::OnSize(UINT type, int cx, int cy) {}

void CZynPlannerManagerView::OnSetFocus(CWnd* oldWnd) {}

void CZynPlannerManagerView::OnNcPaint() {}

void CZynPlannerManagerView::OnEditCopy() {}

void CZynPlannerManagerView::OnEditCut() {}

void CZynPlannerManagerView::OnEditPaste() {}

void CZynPlannerManagerView::OnUpdateEditCopy(CCmdUI* cmdUI) {}

void CZynPlannerManagerView::OnUpdateEditCut(CCmdUI* cmdUI) {}

void CZynPlannerManagerView::OnUpdateEditPaste(CCmdUI* cmdUI) {}

LRESULT CZynPlannerManagerView::OnTimeChange(WPARAM wParam, LPARAM lParam)
{
    return {};
}

LRESULT CZynPlannerManagerView::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    return {};
}

BOOL CZynPlannerManagerView::OnWndMsg(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    return {};
}

BEGIN_MESSAGE_MAP(CZynPlannerManagerView, CView)
END_MESSAGE_MAP()
