#include "bars/docking/ZynDockBar.h"

#include "bars/docking/ZynDockBarRow.h"

IMPLEMENT_DYNCREATE(CZynDockBar, CZynBaseControlBar)

BEGIN_MESSAGE_MAP(CZynDockBar, CZynBaseControlBar)
END_MESSAGE_MAP()

CZynDockBar::~CZynDockBar() {}

BOOL CZynDockBar::Create(DWORD dwStyle, const RECT& rect, CWnd* pParent, DWORD dwBarOptions, LPVOID lpParam)
{
    return {};
}

BOOL CZynDockBar::CreateEx(DWORD dwExStyle, DWORD dwStyle, const RECT& rect, CWnd* pParent, DWORD dwBarOptions,
                           LPVOID lpParam)
{
    return {};
}

BOOL CZynDockBar::SetDockBarPos(const CWnd* pInsertAfter, LPCRECT lpRect, UINT nFlags)
{
    return {};
}

POSITION CZynDockBar::DockControlBar(CZynControlBar* pBar, int nMethod, LPCRECT lpRect)
{
    return {};
}

BOOL CZynDockBar::DockControlBarBefore(CZynControlBar* pBar, CZynControlBar* pNeighbour)
{
    return {};
}

void CZynDockBar::RemoveControlBar(CZynBaseControlBar* pBar, BOOL bReserved) {}

BOOL CZynDockBar::MoveControlBar(CZynControlBar* pBar, UINT nFlags, int dx, int dy)
{
    return {};
}

BOOL CZynDockBar::ShowBarInRow(CZynBaseControlBar* pBar, BOOL bShow, BOOL bDelay, BOOL bActivate)
{
    return {};
}

CZynControlBar* CZynDockBar::BarFromPoint(CPoint point)
{
    return {};
}

CZynControlBar* CZynDockBar::FindBarByID(UINT nID)
{
    return {};
}

BOOL CZynDockBar::HasBarInDragMode()
{
    return {};
}

CZynDockBarRow* CZynDockBar::CreateRow(CZynDockBar* pDockBar, int nOffset, int nHeight)
{
    return {};
}

CZynDockBarRow* CZynDockBar::AddRow(POSITION posBefore, int nHeight)
{
    return {};
}

void CZynDockBar::RemoveRow(CZynDockBarRow* pRow) {}

int CZynDockBar::ResizeRow(CZynDockBarRow* pRow, int nNewHeight, BOOL bAdjustLayout)
{
    return {};
}

int CZynDockBar::ResizeRowBy(CZynDockBarRow* pRow, int nDelta)
{
    return {};
}

void CZynDockBar::ShowRow(CZynDockBarRow* pRow, BOOL bShow, BOOL bAdjustLayout) {}

void CZynDockBar::SwapRows(CZynDockBarRow* pRow, CZynDockBarRow* pOther) {}

void CZynDockBar::OnInsertRow(POSITION pos) {}

int CZynDockBar::OnRemoveRow(POSITION pos, BOOL bForce)
{
    return {};
}

void CZynDockBar::OnShowRow(POSITION pos, BOOL bShow) {}

CZynDockBarRow* CZynDockBar::RowFromPoint(int x, int y, BOOL& bBefore)
{
    return {};
}

CZynDockBarRow* CZynDockBar::RowFromClientPoint(int x, int y)
{
    return {};
}

CZynDockBarRow* CZynDockBar::FindRowOfBar(CZynBaseControlBar* pBar)
{
    return {};
}

CZynDockBarRow* CZynDockBar::GetNextVisibleRow(POSITION& pos, BOOL bForward)
{
    return {};
}

int CZynDockBar::GetRowIndex(const CZynDockBarRow* pRow) const
{
    return {};
}

void CZynDockBar::RemoveEmptyRows() {}

void CZynDockBar::ResizeDockBar(int nDelta, BOOL bAdjustLayout) {}

void CZynDockBar::RepositionBars(const CRect& rectNewClient) {}

void CZynDockBar::UpdateVirtualRects() {}

BOOL CZynDockBar::RecalcFrameLayout()
{
    return {};
}

CSize CZynDockBar::CalcFixedLayout(BOOL bStretch, BOOL bHorz)
{
    return {};
}

void CZynDockBar::AdjustSizeImmediate(BOOL bRecalc) {}

BOOL CZynDockBar::CanAcceptBar(CZynBaseControlBar* pBar) const
{
    return {};
}

void CZynDockBar::CalcWindowRect(LPRECT lpClientRect, UINT nAdjustType) {}

void CZynDockBar::PostNcDestroy() {}

void CZynDockBar::OnPaint() {}

BOOL CZynDockBar::OnEraseBkgnd(CDC* pDC)
{
    return {};
}

void CZynDockBar::OnContextMenu(CWnd* pWnd, CPoint point) {}

void CZynDockBar::OnDestroy() {}

CZynDockBarRow* CZynDockBar::ChooseRow(CZynControlBar* pBar, int nMethod, int nThickness, CRect& rect, BOOL& bBefore)
{
    return {};
}

CZynDockBarRow* CZynDockBar::RowOfStoredIndex(int nIndex, int nThickness)
{
    return {};
}

int CZynDockBar::LengthAcross(CSize size)
{
    return {};
}
