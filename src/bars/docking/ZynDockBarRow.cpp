#include "bars/docking/ZynDockBarRow.h"

IMPLEMENT_DYNAMIC(CZynDockBarRow, CObject)

CZynDockBarRow::CZynDockBarRow(CZynDockBar* pDockBar, int nOffset, int nHeight)
    : m_nHeight(nHeight), m_nOffset(nOffset), m_dwAlignment(0), m_pDockBar(pDockBar)
{
}

void CZynDockBarRow::GetRowRect(CRect& rect) const {}

void CZynDockBarRow::GetRowClientRect(CRect& rect) const {}

void CZynDockBarRow::GetRectWithoutBars(CRect& rect) {}

int CZynDockBarRow::GetVisibleBarCount()
{
    return {};
}

CSize CZynDockBarRow::CalcFixedLayout(BOOL bStretch, BOOL bHorz)
{
    return {};
}

int CZynDockBarRow::GetMaxBarThickness(BOOL bVisibleOnly)
{
    return {};
}

int CZynDockBarRow::GetLastBarEnd()
{
    return {};
}

CZynControlBar* CZynDockBarRow::GetEdgeVisibleBar(BOOL bFirst)
{
    return {};
}

int CZynDockBarRow::GetOverhang(CZynControlBar* pBar, BOOL bFirst)
{
    return {};
}

CSize CZynDockBarRow::GetExtraBorderSize(CZynControlBar* pBar, int& nAlign)
{
    return {};
}

void CZynDockBarRow::AddControlBar(CZynControlBar* pBar, int nMethod, LPCRECT lpRect, BOOL bAfterLast) {}

void CZynDockBarRow::AddControlBarAtCursor(CZynControlBar* pBar, int nMethod) {}

void CZynDockBarRow::RemoveControlBar(CZynControlBar* pBar) {}

void CZynDockBarRow::ArrangeInSequence(int nStart, int nSpacing) {}

int CZynDockBarRow::Resize(int nDelta)
{
    return {};
}

int CZynDockBarRow::Move(int nDelta)
{
    return {};
}

void CZynDockBarRow::FixLayout(CZynControlBar* pBar) {}

void CZynDockBarRow::RepositionBars(const CRect& rect, int nType, BOOL bGrowing, int nAmount) {}

void CZynDockBarRow::UpdateVisibleState(BOOL bDelay) {}

void CZynDockBarRow::ShowRow(BOOL bShow, BOOL bDelay) {}

BOOL CZynDockBarRow::ReplaceControlBar(CZynControlBar* pOld, CZynControlBar* pNew)
{
    return {};
}

BOOL CZynDockBarRow::ShowControlBar(CZynControlBar* pBar, BOOL bShow, BOOL bDelay)
{
    return {};
}

int CZynDockBarRow::GetAvailableLength(BOOL bUseVirtual)
{
    return {};
}

BOOL CZynDockBarRow::IsExclusiveRow()
{
    return {};
}

void CZynDockBarRow::InsertControlBar(CZynControlBar* pBar) {}

void CZynDockBarRow::MoveControlBar(CZynControlBar* pBar, int dx, int dy, BOOL bAllowSwap, HDWP& hdwp) {}

void CZynDockBarRow::RepositionByScratch() {}

void CZynDockBarRow::SyncVirtualRects(BOOL bRestore, CZynControlBar* pExcept) {}

void CZynDockBarRow::DistributeFreeSpace() {}

void CZynDockBarRow::RedrawBarFrames() {}

void CZynDockBarRow::GetBarGroup(CZynControlBar* pBar, CObList& group) {}

void CZynDockBarRow::SetExtraSize(int nSize, int nAlign) {}
