#include "bars/docking/ZynDockBar.h"

#include <algorithm>
#include <cstdlib>

#include "bars/ZynControlBar.h"
#include "bars/docking/DockingTools.h"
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

BOOL CZynDockBar::Create(DWORD style, const RECT& rect, CWnd* parent, DWORD barOptions, LPVOID param)
{
    return CreateEx(0, style, rect, parent, barOptions, param);
}

BOOL CZynDockBar::CreateEx(DWORD exStyle, DWORD style, const RECT&, CWnd* parent, DWORD barOptions, LPVOID param)
{
    EnableDocking(GetEnabledAlignment() | (style & CBRS_ALIGN_ANY));
    SetBarAlignment(style & CBRS_ALIGN_ANY);
    CRect rect;
    parent->GetClientRect(rect);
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
    SetControlBarStyle(barOptions);
    SetDockSite(DYNAMIC_DOWNCAST(CFrameWnd, parent));
    // The alignment bits mean other things to a plain window.
    const DWORD windowStyle = (style & ~CBRS_ALL) | WS_CHILD | WS_CLIPSIBLINGS | WS_CLIPCHILDREN;
    return CWnd::CreateEx(exStyle, SystemInfo().RegisterWindowClass(u"ZynDockBar"), nullptr, windowStyle, rect, parent,
                          m_nDockBarID, param);
}

void CZynDockBar::CalcWindowRect(LPRECT clientRect, UINT adjustType)
{
    CWnd::CalcWindowRect(clientRect, adjustType);
}

BOOL CZynDockBar::SetDockBarPos(const CWnd* insertAfter, LPCRECT area, UINT flags)
{
    const CRect rect(area);
    return SetWindowPos(insertAfter, rect.left, rect.top, rect.Width(), rect.Height(), flags | SWP_NOACTIVATE);
}

int CZynDockBar::LengthAcross(CSize size) const
{
    return IsHorizontal() ? size.cy : size.cx;
}

BOOL CZynDockBar::CanAcceptBar(CZynBaseControlBar* bar) const
{
    return bar && !IsResizable();
}

// --- Bars

POSITION CZynDockBar::DockControlBar(CZynControlBar* bar, int method, LPCRECT area)
{
    const int thickness = LengthAcross(bar->CalcFixedLayout(FALSE, IsHorizontal()));
    if (const POSITION pos = m_bars.Find(bar))
        return pos;
    CRect rect(0, 0, 0, 0);
    if (area)
        rect = *area;
    BOOL before = FALSE;
    CZynDockBarRow* row = ChooseRow(bar, method, thickness, rect, before);
    const BOOL takesBar = row && !row->IsExclusiveRow() && (bar->AllowsSharedRow() || row->IsEmpty());
    if (!takesBar) {
        POSITION posBefore = before ? m_rows.GetHeadPosition() : nullptr;
        if (row) {
            posBefore = m_rows.Find(row);
            if (!before)
                m_rows.GetNext(posBefore);
        }
        row = AddRow(posBefore, thickness);
    }
    if (!row)
        return nullptr;
    // One that got its state before it is docked, as that of a document, stays closed if the user has closed it.
    const CFrameWnd* frame = GetDockSiteFrameWnd();
    if (bar->IsRestoredFromRegistry() && !bar->GetRecentVisibleState() && frame && !frame->IsWindowVisible())
        bar->ShowWindow(SW_HIDE);
    row->AddControlBar(bar, method, rect, FALSE);
    // A bar may arrange itself anew for its place.
    const int newThickness = LengthAcross(bar->CalcFixedLayout(FALSE, IsHorizontal()));
    if (newThickness != thickness)
        ResizeRow(row, newThickness, TRUE);
    const POSITION pos = m_bars.AddTail(bar);
    RecalcFrameLayout();
    ShowWindow(SW_SHOW);
    return pos;
}

CZynDockBarRow* CZynDockBar::ChooseRow(CZynControlBar* bar, int method, int thickness, CRect& rect, BOOL& before)
{
    if (method == ZYN_DOCK_DRAG) {
        CPoint point;
        GetCursorPos(&point);
        return RowFromPoint(point.x, point.y, before);
    }
    if (method != ZYN_DOCK_RECENT && method != ZYN_DOCK_RECT)
        return nullptr;

    const int index = bar->m_recentDockInfo.m_nRecentRowIndex;
    CRect recentRect = bar->m_recentDockInfo.GetRecentRect(TRUE);
    CZynDockBarRow* row = nullptr;
    if (CZynDockManager::IsRestoringLayout())
        row = RowOfStoredIndex(index, thickness);
    else if (method == ZYN_DOCK_RECENT && index >= 0 && index < m_rows.GetCount()) {
        row = static_cast<CZynDockBarRow*>(m_rows.GetAt(m_rows.FindIndex(index)));
        before = TRUE;
    } else if (method == ZYN_DOCK_RECENT) {
        if (!recentRect.IsRectEmpty())
            row = RowFromClientPoint(recentRect.left, recentRect.top);
    } else if (!rect.IsRectEmpty()) {
        CPoint point = rect.TopLeft();
        ScreenToClient(&point);
        row = RowFromClientPoint(point.x, point.y);
    }
    if (!row)
        row = AddRow(nullptr, thickness);
    // A bar that was never docked has no place yet, only the one that it was created at.
    if (index >= 0) {
        if (!recentRect.IsRectEmpty())
            ClientToScreen(recentRect);
        rect = recentRect;
    }
    return row;
}

// The bars of a stored layout come in any order, so that the rows before theirs may still have to be made.
CZynDockBarRow* CZynDockBar::RowOfStoredIndex(int index, int thickness)
{
    if (index < 0 || index >= MaxStoredRows)
        return nullptr;
    while (m_rows.GetCount() <= index) {
        if (!AddRow(nullptr, thickness))
            return nullptr;
        m_bRowsForStoredBars = TRUE;
    }
    return static_cast<CZynDockBarRow*>(m_rows.GetAt(m_rows.FindIndex(index)));
}

void CZynDockBar::RemoveEmptyRows()
{
    for (POSITION pos = m_rows.GetHeadPosition(); pos;)
        if (CZynDockBarRow* row = NextRow(m_rows, pos); row->IsEmpty())
            RemoveRow(row);
}

BOOL CZynDockBar::DockControlBarBefore(CZynControlBar* bar, CZynControlBar* neighbour)
{
    constexpr int Gap = 10;
    CZynDockBarRow* row = FindRowOfBar(neighbour);
    if (!row)
        return FALSE;
    CRect rect;
    neighbour->GetWindowRect(rect);
    ScreenToClient(rect);
    const CSize size = bar->CalcFixedLayout(FALSE, IsHorizontal());
    if (IsHorizontal())
        rect.SetRect(rect.left - size.cx - Gap, rect.top, rect.left - Gap, rect.bottom);
    else
        rect.SetRect(rect.left, rect.top - size.cy - Gap, rect.right, rect.top - Gap);
    bar->AttachToDockBar(this, ZYN_DOCK_RECT);
    ClientToScreen(rect);
    row->SetIncludeHidden(TRUE);
    row->AddControlBar(bar, ZYN_DOCK_RECT, rect, FALSE);
    const POSITION pos = m_bars.Find(neighbour);
    if (pos)
        m_bars.InsertBefore(pos, bar);
    else
        m_bars.AddTail(bar);
    RecalcFrameLayout();
    UpdateVirtualRects();
    row->SetIncludeHidden(FALSE);
    return TRUE;
}

void CZynDockBar::RemoveControlBar(CZynBaseControlBar* bar, BOOL)
{
    const POSITION pos = m_bars.Find(bar);
    if (!pos)
        return;
    auto* controlBar = static_cast<CZynControlBar*>(m_bars.GetAt(pos));
    m_bars.RemoveAt(pos);
    if (CZynDockBarRow* row = FindRowOfBar(bar))
        row->RemoveControlBar(controlBar);
}

BOOL CZynDockBar::MoveControlBar(CZynControlBar* bar, UINT, int dx, int dy)
{
    CZynDockBarRow* row = FindRowOfBar(bar);
    if (!row)
        return FALSE;
    CRect barRect = bar->GetBarRect();
    barRect.OffsetRect(dx, dy);
    ClientToScreen(barRect);
    CZynBaseControlBar* targetBar = nullptr;
    if (bar->DockTargetHitTest(DragSensitivity, targetBar)) {
        bar->FloatControlBar(barRect, ZYN_DOCK_DRAG, TRUE);
        return TRUE;
    }
    CRect rowRect;
    row->GetRowRect(rowRect);
    const BOOL horz = IsHorizontal();
    const int off = horz ? std::min(rowRect.bottom - barRect.bottom, rowRect.top - barRect.top)
                         : std::min(rowRect.right - barRect.right, rowRect.left - barRect.left);
    const int thickness = LengthAcross(barRect.Size());
    if (std::abs(off) > 2 * thickness / 3) {
        if (row->GetBars().GetCount() > 1 && off < row->GetHeight()) {
            POSITION posBefore = m_rows.Find(row);
            if (off < 0)
                GetNextVisibleRow(posBefore, TRUE);
            int align;
            if (CZynDockBarRow* fresh =
                    AddRow(posBefore, thickness + LengthAcross(row->GetExtraBorderSize(bar, align)))) {
                row->RemoveControlBar(bar);
                fresh->AddControlBarAtCursor(bar, ZYN_DOCK_DRAG);
            }
            return FALSE;
        }
        BOOL before = FALSE;
        CZynDockBarRow* target =
            RowFromPoint((barRect.left + barRect.right) / 2, (barRect.top + barRect.bottom) / 2, before);
        if (target && target != row && !target->IsEmpty()) { // empty ones go with the next layout
            CRect beforeRect, afterRect;
            GetWindowRect(beforeRect);
            SetRedraw(FALSE);
            if (row->IsExclusiveRow())
                SwapRows(target, row);
            else if (target->IsExclusiveRow())
                SwapRows(row, target);
            else {
                row->RemoveControlBar(bar);
                target->AddControlBarAtCursor(bar, ZYN_DOCK_DRAG);
            }
            SetRedraw(TRUE);
            // A bar that isn't drawn leaves its traces on the frame when it shrinks.
            GetWindowRect(afterRect);
            afterRect.UnionRect(afterRect, beforeRect);
            GetParent()->ScreenToClient(afterRect);
            GetParent()->RedrawWindow(afterRect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
            return FALSE;
        }
    }
    if (std::abs(off) < row->GetHeight())
        row->MoveControlBar(bar, dx, dy, TRUE);
    return FALSE;
}

BOOL CZynDockBar::ShowBarInRow(CZynBaseControlBar* bar, BOOL show, BOOL delay, BOOL)
{
    CZynDockBarRow* row = FindRowOfBar(bar);
    auto* controlBar = DYNAMIC_DOWNCAST(CZynControlBar, bar);
    return row && controlBar && row->ShowControlBar(controlBar, show, delay);
}

CZynControlBar* CZynDockBar::BarFromPoint(CPoint point)
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* bar = NextBar(m_bars, pos);
        CRect rect;
        bar->GetWindowRect(rect);
        if (rect.PtInRect(point))
            return bar;
    }
    return nullptr;
}

CZynControlBar* CZynDockBar::FindBarByID(UINT id)
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;) {
        CZynControlBar* bar = NextBar(m_bars, pos);
        if (UINT(bar->GetDlgCtrlID()) == id)
            return bar;
        if (IsOfClass(bar, "CZynReBar"))
            if (auto* bandBar = DYNAMIC_DOWNCAST(CZynControlBar, bar->GetDlgItem(int(id))))
                return bandBar;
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

void CZynDockBar::AdjustSizeImmediate(BOOL recalc)
{
    for (POSITION pos = m_bars.GetHeadPosition(); pos;)
        NextBar(m_bars, pos)->AdjustSizeImmediate(recalc);
}

// --- Rows

CZynDockBarRow* CZynDockBar::CreateRow(CZynDockBar* dockBar, int offset, int height)
{
    auto* row = new CZynDockBarRow(dockBar, offset, height);
    if (row->Initialize())
        return row;
    delete row;
    return nullptr;
}

CZynDockBarRow* CZynDockBar::AddRow(POSITION posBefore, int height)
{
    int offset = 0;
    for (POSITION pos = m_rows.GetHeadPosition(); pos && pos != posBefore;)
        if (CZynDockBarRow* row = NextRow(m_rows, pos); row->IsVisible())
            offset += row->GetHeight();
    CZynDockBarRow* row = CreateRow(this, offset, height);
    if (!row)
        return nullptr;
    ResizeDockBar(height, TRUE);
    if (posBefore)
        OnInsertRow(m_rows.InsertBefore(posBefore, row));
    else
        m_rows.AddTail(row);
    return row;
}

void CZynDockBar::RemoveRow(CZynDockBarRow* row)
{
    const POSITION pos = m_rows.Find(row);
    if (!pos)
        return;
    const int height = row->IsVisible() ? row->GetHeight() : 0;
    OnRemoveRow(pos);
    m_rows.RemoveAt(pos);
    delete row;
    if (height)
        ResizeDockBar(-height, TRUE);
}

int CZynDockBar::ResizeRow(CZynDockBarRow* row, int newHeight, BOOL adjustLayout)
{
    const int delta = newHeight - row->GetHeight();
    if (delta < 0 && !row->IsEmpty() && newHeight < LengthAcross(row->CalcFixedLayout(TRUE, IsHorizontal())))
        return 0;
    const int applied = ResizeRowBy(row, delta);
    ResizeDockBar(applied, adjustLayout);
    return applied;
}

int CZynDockBar::ResizeRowBy(CZynDockBarRow* row, int delta)
{
    POSITION pos = m_rows.Find(row);
    const int applied = row->Resize(delta);
    if (!pos || !row->IsVisible())
        return 0;
    for (m_rows.GetNext(pos); pos;)
        NextRow(m_rows, pos)->Move(applied);
    return applied;
}

void CZynDockBar::ShowRow(CZynDockBarRow* row, BOOL show, BOOL adjustLayout)
{
    const POSITION pos = m_rows.Find(row);
    if (!pos)
        return;
    OnShowRow(pos, show);
    ResizeDockBar(show ? row->GetHeight() : -row->GetHeight(), adjustLayout);
}

void CZynDockBar::OnInsertRow(POSITION pos)
{
    const int height = NextRow(m_rows, pos)->GetHeight();
    while (pos)
        NextRow(m_rows, pos)->Move(height);
}

int CZynDockBar::OnRemoveRow(POSITION pos, BOOL force)
{
    CZynDockBarRow* row = NextRow(m_rows, pos);
    int result = row->IsVisible() || force;
    while (pos && (row->IsVisible() || force))
        result = NextRow(m_rows, pos)->Move(-row->GetHeight());
    return result;
}

void CZynDockBar::OnShowRow(POSITION pos, BOOL show)
{
    if (show)
        OnInsertRow(pos);
    else
        OnRemoveRow(pos, TRUE);
}

void CZynDockBar::SwapRows(CZynDockBarRow* row, CZynDockBarRow* other)
{
    POSITION posRow = m_rows.Find(row), posNext = posRow, posPrevious = posRow;
    if (!posRow || !m_rows.Find(other))
        return;
    const BOOL down = GetNextVisibleRow(posNext, TRUE) == other;
    if (!down && GetNextVisibleRow(posPrevious, FALSE) != other)
        return;
    m_rows.SetAt(m_rows.Find(other), row);
    m_rows.SetAt(posRow, other);
    const int height = row->GetHeight(), otherHeight = other->GetHeight();
    other->Move(down ? -height : height);
    row->Move(down ? otherHeight : -otherHeight);
    UpdateVirtualRects();
}

CZynDockBarRow* CZynDockBar::RowFromPoint(int x, int y, BOOL& before)
{
    for (POSITION pos = m_rows.GetHeadPosition(); pos;) {
        CZynDockBarRow* row = NextRow(m_rows, pos);
        CRect rect;
        row->GetRowRect(rect);
        if (row->IsVisible() && rect.PtInRect(CPoint(x, y)))
            return row;
    }
    CRect rect;
    GetWindowRect(rect);
    before = IsHorizontal() ? y < rect.top : x < rect.left;
    return nullptr;
}

CZynDockBarRow* CZynDockBar::RowFromClientPoint(int x, int y)
{
    CPoint point(x, y);
    ClientToScreen(&point);
    BOOL before;
    return RowFromPoint(point.x, point.y, before);
}

CZynDockBarRow* CZynDockBar::FindRowOfBar(CZynBaseControlBar* bar)
{
    for (POSITION pos = m_rows.GetHeadPosition(); pos;)
        if (CZynDockBarRow* row = NextRow(m_rows, pos); row->GetBars().Find(bar))
            return row;
    return nullptr;
}

CZynDockBarRow* CZynDockBar::GetNextVisibleRow(POSITION& pos, BOOL forward)
{
    if (!pos)
        pos = forward ? m_rows.GetHeadPosition() : m_rows.GetTailPosition();
    else
        forward ? m_rows.GetNext(pos) : m_rows.GetPrev(pos);
    while (pos) {
        auto* row = static_cast<CZynDockBarRow*>(m_rows.GetAt(pos));
        if (row->IsVisible())
            return row;
        forward ? m_rows.GetNext(pos) : m_rows.GetPrev(pos);
    }
    return nullptr;
}

int CZynDockBar::GetRowIndex(const CZynDockBarRow* row) const
{
    int index = 0;
    for (POSITION pos = m_rows.GetHeadPosition(); pos; index++)
        if (NextRow(m_rows, pos) == row)
            return index;
    return 0;
}

// --- Layout

CSize CZynDockBar::CalcFixedLayout(BOOL stretch, BOOL horz)
{
    if (m_bRowsForStoredBars && !CZynDockManager::IsRestoringLayout()) {
        m_bRowsForStoredBars = FALSE;
        RemoveEmptyRows();
    }
    for (POSITION pos = m_rows.GetHeadPosition(); pos;) {
        CZynDockBarRow* row = NextRow(m_rows, pos);
        if (!row->IsVisible())
            continue;
        const int thickness = LengthAcross(row->CalcFixedLayout(stretch, horz));
        if (thickness > 0 && thickness != row->GetHeight())
            ResizeRow(row, thickness, FALSE);
    }
    CRect rect;
    GetWindowRect(rect);
    return rect.Size();
}

void CZynDockBar::ResizeDockBar(int delta, BOOL adjustLayout)
{
    if (!GetSafeHwnd())
        return;
    CRect rect;
    GetWindowRect(rect);
    GetParent()->ScreenToClient(rect);
    switch (GetCurrentAlignment()) {
    case CBRS_ALIGN_LEFT: rect.right += delta; break;
    case CBRS_ALIGN_TOP: rect.bottom += delta; break;
    case CBRS_ALIGN_RIGHT: rect.left -= delta; break;
    default: rect.top -= delta;
    }
    if (delta)
        CWnd::MoveWindow(rect, TRUE);
    if (adjustLayout)
        RecalcFrameLayout();
}

void CZynDockBar::RepositionBars(const CRect& newClientRect)
{
    CRect clientRect;
    GetClientRect(clientRect);
    const int width = newClientRect.Width() - clientRect.Width();
    const int height = newClientRect.Height() - clientRect.Height();
    for (POSITION pos = m_rows.GetHeadPosition(); pos;) {
        CZynDockBarRow* row = NextRow(m_rows, pos);
        if (!width && !height)
            row->RepositionByScratch();
        if (width)
            row->RepositionBars(newClientRect, 2, width > 0, std::abs(width));
        if (height)
            row->RepositionBars(newClientRect, 6, height > 0, std::abs(height));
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

BOOL CZynDockBar::OnEraseBkgnd(CDC* dc)
{
    CRect rect, clipRect;
    GetClientRect(rect);
    dc->GetClipBox(clipRect);
    Theme().DrawBarBackground(dc, this, rect, clipRect);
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
        if (CWnd* window = CWnd::FromHandlePermanent(reinterpret_cast<HWND>(lParam)))
            if (m_bars.Find(window))
                RemoveControlBar(static_cast<CZynControlBar*>(window));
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
