#include "bars/docking/ZynDragFrameImpl.h"

CZynDragFrameImpl::~CZynDragFrameImpl() {}
CZynDockManager* CZynDragFrameImpl::Init(CWnd* pDraggedWnd)
{
    return {};
}
void CZynDragFrameImpl::MoveDragFrame(BOOL bForce) {}
void CZynDragFrameImpl::EndDrawDragFrame(BOOL bClearInternalRects) {}
void CZynDragFrameImpl::ResetState() {}
void CZynDragFrameImpl::PlaceTabPreDocking(CObject* pTabbedBar, BOOL bFirstTime) {}
void CZynDragFrameImpl::RemoveTabPreDocking(CObject* pBar) {}
void CZynDragFrameImpl::SetTarget(CObject* pBar) {}
void CZynDragFrameImpl::ShowTabbedPlace(CObject* pBar, BOOL bHide) {}
void CZynDragFrameImpl::ShowFrame(CRect rect, int nShape, HWND hwndTarget) {}
void CZynDragFrameImpl::LockUpdate(BOOL bLock) {}
