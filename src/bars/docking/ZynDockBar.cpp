#include "bars/docking/ZynDockBar.h"

#include <algorithm>
#include <cstdlib>

#include "bars/ZynControlBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynClassTests.h"
#include "core/ZynSystemInfo.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynDockBar, CZynBaseControlBar)

BEGIN_MESSAGE_MAP(CZynDockBar, CZynBaseControlBar)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_CONTEXTMENU()
ON_WM_PARENTNOTIFY()
ON_WM_DESTROY()
END_MESSAGE_MAP()

namespace
{

constexpr int DragSensitivity = 15;
// A stored layout names the row of a bar. No frame has more rows than this at an edge.
constexpr int MaxStoredRows = 64;

CZynControlBar* NextBar(const CObList& bars, POSITION& pos)
{
    return static_cast<CZynControlBar*>(bars.GetNext(pos));
}

CZynDockBarRow* NextRow(const CObList& rows, POSITION& pos)
{
    return static_cast<CZynDockBarRow*>(rows.GetNext(pos));
}

} // namespace

CZynDockBar::~CZynDockBar()
{
    for (POSITION pos = m_rows.GetHeadPosition(); pos;)
        delete NextRow(m_rows, pos);
}

BOOL CZynDockBar::Create(DWORD dwStyle, const RECT& rect, CWnd* pParent, DWORD dwBarOptions, LPVOID lpParam)
{
    return CreateEx(0, dwStyle, rect, pParent, dwBarOptions, lpParam);
}

BOOL CZynDockBar::CreateEx(DWORD dwExStyle, DWORD dwStyle, const RECT&, CWnd* pParent, DWORD dwBarOptions,
                           LPVOID lpParam)
{
    EnableDocking(GetEnabledAlignment() | (dwStyle & CBRS_ALIGN_ANY));
    SetBarAlignment(dwStyle & CBRS_ALIGN_ANY);
    CRect rect;
    pParent->GetClientRect(rect);
    switch (GetCurrentAlignment()) {
    case CBRS_ALIGN_LEFT:
        rect.right = rect.left;
        m_nDockBarID = AFX_IDW_DOCKBAR_LEFT;
        break;
    case CBRS_ALIGN_TOP:
        rect.bottom = rect.top;
        m_nDockBarID = AFX_IDW_DOCKBAR_TOP;
        break;
    case CBRS_ALIGN_RIGHT:
        rect.left = rect.right;
        m_nDockBarID = AFX_IDW_DOCKBAR_RIGHT;
        break;
    default: rect.top = rect.bottom; m_nDockBarID = AFX_IDW_DOCKBAR_BOTTOM;
    }
    SetControlBarStyle(dwBarOptions);
    SetDockSite(DYNAMIC_DOWNCAST(CFrameWnd, pParent));
    // The alignment bits mean other things to a plain window.
    const DWORD dwWindowStyle = (dwStyle & ~CBRS_ALL) | WS_CHILD | WS_CLIPSIBLINGS | WS_CLIPCHILDREN;
    return CWnd::CreateEx(dwExStyle, SystemInfo().RegisterWindowClass(u"ZynDockBar"), nullptr, dwWindowStyle, rect,
                          pParent, m_nDockBarID, lpParam);
}

void CZynDockBar::CalcWindowRect(LPRECT lpClientRect, UINT nAdjustType)
{
    CWnd::CalcWindowRect(lpClientRect, nAdjustType);
}

BOOL CZynDockBar::SetDockBarPos(const CWnd* pInsertAfter, LPCRECT lpRect, UINT nFlags)
{
    const CRect rect(lpRect);
    return SetWindowPos(pInsertAfter, rect.left, rect.top, rect.Width(), rect.Height(), nFlags | SWP_NOACTIVATE);
}

int CZynDockBar::LengthAcross(CSize size) const
{
    return IsHorizontal() ? size.cy : size.cx;
}

BOOL CZynDockBar::CanAcceptBar(CZynBaseControlBar* pBar) const
{
    return pBar && !IsResizable();
}

// --- Bars

POSITION CZynDockBar::DockControlBar(CZynControlBar* pBar, int nMethod, LPCRECT lpRect)
{
    const int nThickness = LengthAcross(pBar->CalcFixedLayout(FALSE, IsHorizontal()));
    if (const POSITION pos = m_bars.Find(pBar))
        return pos;
    CRect rect(0, 0, 0, 0);
    if (lpRect)
        rect = *lpRect;
    BOOL bBefore = FALSE;
    CZynDockBarRow* pRow = ChooseRow(pBar, nMethod, nThickness, rect, bBefore);
    const BOOL bTakesBar = pRow && !pRow->IsExclusiveRow() && (pBar->AllowsSharedRow() || pRow->IsEmpty());
    if (!bTakesBar) {
        POSITION posBefore = bBefore ? m_rows.GetHeadPosition() : nullptr;
        if (pRow) {
            posBefore = m_rows.Find(pRow);
            if (!bBefore)
                m_rows.GetNext(posBefore);
        }
        pRow = AddRow(posBefore, nThickness);
    }
    if (!pRow)
        return nullptr;
    pRow->AddControlBar(pBar, nMethod, rect, FALSE);
    // A bar may arrange itself anew for its place.
    const int nNewThickness = LengthAcross(pBar->CalcFixedLayout(FALSE, IsHorizontal()));
    if (nNewThickness != nThickness)
        ResizeRow(pRow, nNewThickness, TRUE);
    const POSITION pos = m_bars.AddTail(pBar);
    RecalcFrameLayout();
    ShowWindow(SW_SHOW);
    return pos;
}

CZynDockBarRow* CZynDockBar::ChooseRow(CZynControlBar* pBar, int nMethod, int nThickness, CRect& rect, BOOL& bBefore)
{
    if (nMethod == ZYN_DOCK_DRAG) {
        CPoint point;
        GetCursorPos(&point);
        return RowFromPoint(point.x, point.y, bBefore);
    }
    if (nMethod != ZYN_DOCK_RECENT && nMethod != ZYN_DOCK_RECT)
        return nullptr;

    const int nIndex = pBar->m_recentDockInfo.m_nRecentRowIndex;
    CRect rectRecent = pBar->m_recentDockInfo.GetRecentRect(TRUE);
    CZynDockBarRow* pRow = nullptr;
    if (CZynDockManager::IsRestoringLayout())
        pRow = RowOfStoredIndex(nIndex, nThickness);
    else if (nMethod == ZYN_DOCK_RECENT && nIndex >= 0 && nIndex < m_rows.GetCount()) {
        pRow = static_cast<CZynDockBarRow*>(m_rows.GetAt(m_rows.FindIndex(nIndex)));
        bBefore = TRUE;
    } else if (nMethod == ZYN_DOCK_RECENT) {
        if (!rectRecent.IsRectEmpty())
            pRow = RowFromClientPoint(rectRecent.left, rectRecent.top);
    } else if (!rect.IsRectEmpty()) {
        CPoint point = rect.TopLeft();
        ScreenToClient(&point);
        pRow = RowFromClientPoint(point.x, point.y);
    }
    if (!pRow)
        pRow = AddRow(nullptr, nThickness);
    // A bar that was never docked has no place yet, only the one that it was created at.
    if (nIndex >= 0) {
        if (!rectRecent.IsRectEmpty())
            ClientToScreen(rectRecent);
        rect = rectRecent;
    }
    return pRow;
}

// The bars of a stored layout come in any order, so that the rows before theirs may still have to be made.
CZynDockBarRow* CZynDockBar::RowOfStoredIndex(int nIndex, int nThickness)
{
    if (nIndex < 0 || nIndex >= MaxStoredRows)
        return nullptr;
    while (m_rows.GetCount() <= nIndex) {
        if (!AddRow(nullptr, nThickness))
            return nullptr;
        m_bRowsForStoredBars = TRUE;
    }
    return static_cast<CZynDockBarRow*>(m_rows.GetAt(m_rows.FindIndex(nIndex)));
}

void CZynDockBar::RemoveEmptyRows()
{
    for (POSITION pos = m_rows.GetHeadPosition(); pos;)
        if (CZynDockBarRow* pRow = NextRow(m_rows, pos); pRow->IsEmpty())
            RemoveRow(pRow);
}

BOOL CZynDockBar::DockControlBarBefore(CZynControlBar* pBar, CZynControlBar* pNeighbour)
{
    constexpr int Gap = 10;
    CZynDockBarRow* pRow = FindRowOfBar(pNeighbour);
    if (!pRow)
        return FALSE;
    CRect rect;
    pNeighbour->GetWindowRect(rect);
    ScreenToClient(rect);
    const CSize size = pBar->CalcFixedLayout(FALSE, IsHorizontal());
    if (IsHorizontal())
        rect.SetRect(rect.left - size.cx - Gap, rect.top, rect.left - Gap, rect.bottom);
    else
        rect.SetRect(rect.left, rect.top - size.cy - Gap, rect.right, rect.top - Gap);
    pBar->AttachToDockBar(this, ZYN_DOCK_RECT);
    ClientToScreen(rect);
    pRow->SetIncludeHidden(TRUE);
    pRow->AddControlBar(pBar, ZYN_DOCK_RECT, rect, FALSE);
    const POSITION pos = m_bars.Find(pNeighbour);
    if (pos)
        m_bars.InsertBefore(pos, pBar);
    else
        m_bars.AddTail(pBar);
    RecalcFrameLayout();
    UpdateVirtualRects();
    pRow->SetIncludeHidden(FALSE);
    return TRUE;
}

void CZynDockBar::RemoveControlBar(CZynBaseControlBar* pBar, BOOL)
{
    const POSITION pos = m_bars.Find(pBar);
    if (!pos)
        return;
    auto* pControlBar = static_cast<CZynControlBar*>(m_bars.GetAt(pos));
    m_bars.RemoveAt(pos);
    if (CZynDockBarRow* pRow = FindRowOfBar(pBar))
        pRow->RemoveControlBar(pControlBar);
}

BOOL CZynDockBar::MoveControlBar(CZynControlBar* pBar, UINT, int dx, int dy)
{
    CZynDockBarRow* pRow = FindRowOfBar(pBar);
    if (!pRow)
        return FALSE;
    CRect rectBar = pBar->GetBarRect();
    rectBar.OffsetRect(dx, dy);
    ClientToScreen(rectBar);
    CZynBaseControlBar* pTargetBar = nullptr;
    if (pBar->DockTargetHitTest(DragSensitivity, pTargetBar)) {
        pBar->FloatControlBar(rectBar, ZYN_DOCK_DRAG, TRUE);
        return TRUE;
    }
    CRect rectRow;
    pRow->GetRowRect(rectRow);
    const BOOL bHorz = IsHorizontal();
    const int nOff = bHorz ? std::min(rectRow.bottom - rectBar.bottom, rectRow.top - rectBar.top)
                           : std::min(rectRow.right - rectBar.right, rectRow.left - rectBar.left);
    const int nThickness = LengthAcross(rectBar.Size());
    if (std::abs(nOff) > 2 * nThickness / 3) {
        if (pRow->GetBars().GetCount() > 1 && nOff < pRow->GetHeight()) {
            POSITION posBefore = m_rows.Find(pRow);
            if (nOff < 0)
                GetNextVisibleRow(posBefore, TRUE);
            int nAlign;
            if (CZynDockBarRow* pNew =
                    AddRow(posBefore, nThickness + LengthAcross(pRow->GetExtraBorderSize(pBar, nAlign)))) {
                pRow->RemoveControlBar(pBar);
                pNew->AddControlBarAtCursor(pBar, ZYN_DOCK_DRAG);
            }
            return FALSE;
        }
        BOOL bBefore = FALSE;
        CZynDockBarRow* pTarget =
            RowFromPoint((rectBar.left + rectBar.right) / 2, (rectBar.top + rectBar.bottom) / 2, bBefore);
        if (pTarget && pTarget != pRow) {
            CRect rectBefore, rectAfter;
            GetWindowRect(rectBefore);
            SetRedraw(FALSE);
            if (pRow->IsExclusiveRow())
                SwapRows(pTarget, pRow);
            else if (pTarget->IsExclusiveRow())
                SwapRows(pRow, pTarget);
            else {
                pRow->RemoveControlBar(pBar);
                pTarget->AddControlBarAtCursor(pBar, ZYN_DOCK_DRAG);
            }
            SetRedraw(TRUE);
            // A bar that isn't drawn leaves its traces on the frame when it shrinks.
            GetWindowRect(rectAfter);
            rectAfter.UnionRect(rectAfter, rectBefore);
            GetParent()->ScreenToClient(rectAfter);
            GetParent()->RedrawWindow(rectAfter, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
            return FALSE;
        }
    }
    if (std::abs(nOff) < pRow->GetHeight())
        pRow->MoveControlBar(pBar, dx, dy, TRUE);
    return FALSE;
}

BOOL CZynDockBar::ShowBarInRow(CZynBaseControlBar* pBar, BOOL bShow, BOOL bDelay, BOOL)
{
    CZynDockBarRow* pRow = FindRowOfBar(pBar);
    auto* pControlBar = DYNAMIC_DOWNCAST(CZynControlBar, pBar);
    return pRow && pControlBar && pRow->ShowControlBar(pControlBar, bShow, bDelay);
}

CZynControlBar* CZynDockBar::BarFromPoint(CPoint point)
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* pBar = NextBar(m_bars, pos);
        CRect rect;
        pBar->GetWindowRect(rect);
        if (rect.PtInRect(point))
            return pBar;
    }
    return nullptr;
}

CZynControlBar* CZynDockBar::FindBarByID(UINT nID)
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* pBar = NextBar(m_bars, pos);
        if (UINT(pBar->GetDlgCtrlID()) == nID)
            return pBar;
        if (IsOfClass(pBar, "CZynReBar"))
            if (auto* pBandBar = DYNAMIC_DOWNCAST(CZynControlBar, pBar->GetDlgItem(int(nID))))
                return pBandBar;
    }
    return nullptr;
}

BOOL CZynDockBar::HasBarInDragMode()
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        if (NextBar(m_bars, pos)->IsInDragMode())
            return TRUE;
    return FALSE;
}

void CZynDockBar::AdjustSizeImmediate(BOOL bRecalc)
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        NextBar(m_bars, pos)->AdjustSizeImmediate(bRecalc);
}

// --- Rows

CZynDockBarRow* CZynDockBar::CreateRow(CZynDockBar* pDockBar, int nOffset, int nHeight)
{
    auto* pRow = new CZynDockBarRow(pDockBar, nOffset, nHeight);
    if (pRow->Initialize())
        return pRow;
    delete pRow;
    return nullptr;
}

CZynDockBarRow* CZynDockBar::AddRow(POSITION posBefore, int nHeight)
{
    int nOffset = 0;
    for (POSITION pos = m_rows.GetHeadPosition(); pos && pos != posBefore;)
        if (CZynDockBarRow* pRow = NextRow(m_rows, pos); pRow->IsVisible())
            nOffset += pRow->GetHeight();
    CZynDockBarRow* pRow = CreateRow(this, nOffset, nHeight);
    if (!pRow)
        return nullptr;
    ResizeDockBar(nHeight, TRUE);
    if (posBefore)
        OnInsertRow(m_rows.InsertBefore(posBefore, pRow));
    else
        m_rows.AddTail(pRow);
    return pRow;
}

void CZynDockBar::RemoveRow(CZynDockBarRow* pRow)
{
    const POSITION pos = m_rows.Find(pRow);
    if (!pos)
        return;
    const int nHeight = pRow->IsVisible() ? pRow->GetHeight() : 0;
    OnRemoveRow(pos);
    m_rows.RemoveAt(pos);
    delete pRow;
    if (nHeight)
        ResizeDockBar(-nHeight, TRUE);
}

int CZynDockBar::ResizeRow(CZynDockBarRow* pRow, int nNewHeight, BOOL bAdjustLayout)
{
    const int nDelta = nNewHeight - pRow->GetHeight();
    if (nDelta < 0 && !pRow->IsEmpty() && nNewHeight < LengthAcross(pRow->CalcFixedLayout(TRUE, IsHorizontal())))
        return 0;
    const int nApplied = ResizeRowBy(pRow, nDelta);
    ResizeDockBar(nApplied, bAdjustLayout);
    return nApplied;
}

int CZynDockBar::ResizeRowBy(CZynDockBarRow* pRow, int nDelta)
{
    POSITION pos = m_rows.Find(pRow);
    const int nApplied = pRow->Resize(nDelta);
    if (!pos || !pRow->IsVisible())
        return 0;
    for (m_rows.GetNext(pos); pos;)
        NextRow(m_rows, pos)->Move(nApplied);
    return nApplied;
}

void CZynDockBar::ShowRow(CZynDockBarRow* pRow, BOOL bShow, BOOL bAdjustLayout)
{
    const POSITION pos = m_rows.Find(pRow);
    if (!pos)
        return;
    OnShowRow(pos, bShow);
    ResizeDockBar(bShow ? pRow->GetHeight() : -pRow->GetHeight(), bAdjustLayout);
}

void CZynDockBar::OnInsertRow(POSITION pos)
{
    const int nHeight = NextRow(m_rows, pos)->GetHeight();
    while (pos)
        NextRow(m_rows, pos)->Move(nHeight);
}

int CZynDockBar::OnRemoveRow(POSITION pos, BOOL bForce)
{
    CZynDockBarRow* pRow = NextRow(m_rows, pos);
    int nResult = pRow->IsVisible() || bForce;
    while (pos && (pRow->IsVisible() || bForce))
        nResult = NextRow(m_rows, pos)->Move(-pRow->GetHeight());
    return nResult;
}

void CZynDockBar::OnShowRow(POSITION pos, BOOL bShow)
{
    if (bShow)
        OnInsertRow(pos);
    else
        OnRemoveRow(pos, TRUE);
}

void CZynDockBar::SwapRows(CZynDockBarRow* pRow, CZynDockBarRow* pOther)
{
    POSITION posRow = m_rows.Find(pRow), posNext = posRow, posPrevious = posRow;
    if (!posRow || !m_rows.Find(pOther))
        return;
    const BOOL bDown = GetNextVisibleRow(posNext, TRUE) == pOther;
    if (!bDown && GetNextVisibleRow(posPrevious, FALSE) != pOther)
        return;
    m_rows.SetAt(m_rows.Find(pOther), pRow);
    m_rows.SetAt(posRow, pOther);
    const int nHeight = pRow->GetHeight(), nOtherHeight = pOther->GetHeight();
    pOther->Move(bDown ? -nHeight : nHeight);
    pRow->Move(bDown ? nOtherHeight : -nOtherHeight);
    UpdateVirtualRects();
}

CZynDockBarRow* CZynDockBar::RowFromPoint(int x, int y, BOOL& bBefore)
{
    for (POSITION pos = m_rows.GetHeadPosition(); pos;) {
        CZynDockBarRow* pRow = NextRow(m_rows, pos);
        CRect rect;
        pRow->GetRowRect(rect);
        if (pRow->IsVisible() && rect.PtInRect(CPoint(x, y)))
            return pRow;
    }
    CRect rect;
    GetWindowRect(rect);
    bBefore = IsHorizontal() ? y < rect.top : x < rect.left;
    return nullptr;
}

CZynDockBarRow* CZynDockBar::RowFromClientPoint(int x, int y)
{
    CPoint point(x, y);
    ClientToScreen(&point);
    BOOL bBefore;
    return RowFromPoint(point.x, point.y, bBefore);
}

CZynDockBarRow* CZynDockBar::FindRowOfBar(CZynBaseControlBar* pBar)
{
    for (POSITION pos = m_rows.GetHeadPosition(); pos;)
        if (CZynDockBarRow* pRow = NextRow(m_rows, pos); pRow->GetBars().Find(pBar))
            return pRow;
    return nullptr;
}

CZynDockBarRow* CZynDockBar::GetNextVisibleRow(POSITION& pos, BOOL bForward)
{
    if (!pos)
        pos = bForward ? m_rows.GetHeadPosition() : m_rows.GetTailPosition();
    else
        bForward ? m_rows.GetNext(pos) : m_rows.GetPrev(pos);
    while (pos) {
        auto* pRow = static_cast<CZynDockBarRow*>(m_rows.GetAt(pos));
        if (pRow->IsVisible())
            return pRow;
        bForward ? m_rows.GetNext(pos) : m_rows.GetPrev(pos);
    }
    return nullptr;
}

int CZynDockBar::GetRowIndex(const CZynDockBarRow* pRow) const
{
    int nIndex = 0;
    for (POSITION pos = m_rows.GetHeadPosition(); pos; nIndex++)
        if (NextRow(m_rows, pos) == pRow)
            return nIndex;
    return 0;
}

// --- Layout

CSize CZynDockBar::CalcFixedLayout(BOOL bStretch, BOOL bHorz)
{
    if (m_bRowsForStoredBars && !CZynDockManager::IsRestoringLayout()) {
        m_bRowsForStoredBars = FALSE;
        RemoveEmptyRows();
    }
    for (POSITION pos = m_rows.GetHeadPosition(); pos;) {
        CZynDockBarRow* pRow = NextRow(m_rows, pos);
        if (!pRow->IsVisible())
            continue;
        const int nThickness = LengthAcross(pRow->CalcFixedLayout(bStretch, bHorz));
        if (nThickness > 0 && nThickness != pRow->GetHeight())
            ResizeRow(pRow, nThickness, FALSE);
    }
    CRect rect;
    GetWindowRect(rect);
    return rect.Size();
}

void CZynDockBar::ResizeDockBar(int nDelta, BOOL bAdjustLayout)
{
    if (!GetSafeHwnd())
        return;
    CRect rect;
    GetWindowRect(rect);
    GetParent()->ScreenToClient(rect);
    switch (GetCurrentAlignment()) {
    case CBRS_ALIGN_LEFT: rect.right += nDelta; break;
    case CBRS_ALIGN_TOP: rect.bottom += nDelta; break;
    case CBRS_ALIGN_RIGHT: rect.left -= nDelta; break;
    default: rect.top -= nDelta;
    }
    if (nDelta)
        CWnd::MoveWindow(rect, TRUE);
    if (bAdjustLayout)
        RecalcFrameLayout();
}

void CZynDockBar::RepositionBars(const CRect& rectNewClient)
{
    CRect rectClient;
    GetClientRect(rectClient);
    const int nWidth = rectNewClient.Width() - rectClient.Width();
    const int nHeight = rectNewClient.Height() - rectClient.Height();
    for (POSITION pos = m_rows.GetHeadPosition(); pos;) {
        CZynDockBarRow* pRow = NextRow(m_rows, pos);
        if (!nWidth && !nHeight)
            pRow->RepositionByScratch();
        if (nWidth)
            pRow->RepositionBars(rectNewClient, 2, nWidth > 0, std::abs(nWidth));
        if (nHeight)
            pRow->RepositionBars(rectNewClient, 6, nHeight > 0, std::abs(nHeight));
    }
}

void CZynDockBar::UpdateVirtualRects()
{
    for (POSITION pos = m_rows.GetHeadPosition(); pos;)
        NextRow(m_rows, pos)->SyncVirtualRects(FALSE);
}

BOOL CZynDockBar::RecalcFrameLayout()
{
    return GetDockSiteFrameWnd() ? AdjustDockingLayout() : FALSE;
}

// --- The window

void CZynDockBar::OnPaint()
{
    CPaintDC dc(this); // the background is all there is
}

BOOL CZynDockBar::OnEraseBkgnd(CDC* pDC)
{
    CRect rect, rectClip;
    GetClientRect(rect);
    pDC->GetClipBox(rectClip);
    CZynVisualManager::GetInstance()->DrawBarBackground(pDC, this, rect, rectClip);
    return TRUE;
}

void CZynDockBar::OnContextMenu(CWnd*, CPoint point)
{
    if (!CZynPopupMenu::GetActiveMenu() && !CZynToolBar::m_bCustomizeMode && !HasBarInDragMode())
        OnShowControlBarMenu(GetTopLevelFrame(), point);
}

void CZynDockBar::OnParentNotify(UINT message, LPARAM lParam)
{
    // A bar that is destroyed where it lies leaves no gap and no pointer.
    if (LOWORD(message) == WM_DESTROY)
        if (CWnd* pWnd = CWnd::FromHandlePermanent(reinterpret_cast<HWND>(lParam)))
            if (m_bars.Find(pWnd))
                RemoveControlBar(static_cast<CZynControlBar*>(pWnd));
    CZynBaseControlBar::OnParentNotify(message, lParam);
}

void CZynDockBar::OnDestroy()
{
    // The bars go with their window, one by one, but the rows no longer care.
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        NextBar(m_bars, pos)->SetDockBarRow(nullptr);
    m_bars.RemoveAll();
    TakeOutOfDockManager(this, FALSE, FALSE);
    CZynBaseControlBar::OnDestroy();
}

void CZynDockBar::PostNcDestroy()
{
    delete this;
}
