// Mouse and keyboard of a tree: the parent hears of clicks first, arrows go along the branches.

#include "core/HeldKeys.h"
#include "core/KeyAsShown.h"
#include "core/ZynCommonTools.h"
#include "grid/ZynTreeCtrlEx.h"

// --- The item under the mouse

CRect CZynTreeCtrlEx::GetHotRect() const
{
    if (!m_pHotItem)
        return CRect(0, 0, 0, 0);
    return m_bWholeRowSelection ? m_pHotItem->GetRow()->GetRect() : m_pHotItem->GetRect();
}

void CZynTreeCtrlEx::SetHotItem(CZynGridItem* item)
{
    if (item == m_pHotItem)
        return;
    const BOOL sameRow = item && m_pHotItem && item->GetRow() == m_pHotItem->GetRow();
    if (m_bWholeRowSelection && sameRow)
        return;
    if (m_hWnd)
        InvalidateRect(GetHotRect(), FALSE);
    m_pHotItem = item;
    if (m_hWnd)
        InvalidateRect(GetHotRect(), FALSE);
}

void CZynTreeCtrlEx::OnMouseMove(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    CZynGridCtrl::OnMouseMove(flags, point);
    if (!LivesAs(hwnd) || !m_bTrackSelect || m_bTrackHotRow || (flags & (MK_LBUTTON | MK_RBUTTON)))
        return;
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    int area = -1;
    CZynGridRow* row = CZynGridCtrl::HitTest(point, id, item, &area);
    if (row && !item && area == ZynGridHitRow && m_bWholeRowSelection && !m_bTreeLines)
        item = row->GetItem(0);
    SetHotItem(item);
    if (item)
        CZynCommonTools::TrackMouseLeave(this);
}

void CZynTreeCtrlEx::OnMouseLeave()
{
    SetHotItem(nullptr);
    CZynGridCtrl::OnMouseLeave();
}

void CZynTreeCtrlEx::OnCancelMode()
{
    const HWND hwnd = m_hWnd;
    CZynGridCtrl::OnCancelMode();
    if (LivesAs(hwnd))
        SetHotItem(nullptr);
}

// --- Clicks

// TRUE: the parent leaves it to the tree, which is still there.
BOOL CZynTreeCtrlEx::NotifyClick(int code, CPoint point)
{
    const HWND hwnd = m_hWnd;
    SetHotItem(nullptr);
    return SendTreeNotify(code, nullptr, nullptr, 0, &point) && LivesAs(hwnd);
}

void CZynTreeCtrlEx::OnLButtonDown(UINT flags, CPoint point)
{
    if (NotifyClick(NM_CLICK, point))
        CZynGridCtrl::OnLButtonDown(flags, point);
}

void CZynTreeCtrlEx::OnRButtonDown(UINT flags, CPoint point)
{
    if (NotifyClick(NM_RCLICK, point))
        CZynGridCtrl::OnRButtonDown(flags, point);
}

void CZynTreeCtrlEx::OnLButtonDblClk(UINT flags, CPoint point)
{
    if (!HitTest(point, static_cast<UINT*>(nullptr)) || NotifyClick(NM_DBLCLK, point))
        CZynGridCtrl::OnLButtonDblClk(flags, point);
}

void CZynTreeCtrlEx::OnRButtonDblClk(UINT flags, CPoint point)
{
    if (!HitTest(point, static_cast<UINT*>(nullptr)) || NotifyClick(NM_RDBLCLK, point))
        Default();
}

void CZynTreeCtrlEx::OnSetFocus(CWnd* oldWnd)
{
    const HWND hwnd = m_hWnd;
    CZynGridCtrl::OnSetFocus(oldWnd);
    if (LivesAs(hwnd))
        SendTreeNotify(NM_SETFOCUS, nullptr, nullptr);
}

// --- Keys

static CZynGridRow* DeepestLast(CZynGridRow* row)
{
    while (row && row->IsExpanded() && row->GetSubItemsCount())
        row = row->GetSubItem(row->GetSubItemsCount() - 1);
    return row;
}

CZynGridRow* CZynTreeCtrlEx::GetKeyTarget(UINT key, CZynGridRow* row)
{
    const BOOL open = row && row->IsExpanded() && row->GetSubItemsCount();
    const auto shown = [this](int place) { return m_layout.IsShown(place) ? GetRowAt(place) : nullptr; };
    switch (key) {
    case VK_HOME: return shown(m_layout.GetShown(0));
    case VK_END: return shown(m_layout.GetShown(m_layout.GetShownCount() - 1));
    case VK_LEFT: return open || !row ? nullptr : row->GetParentRow();
    case VK_RIGHT: return open ? row->GetSubItem(0) : nullptr;
    case VK_UP: {
        if (!row)
            return nullptr;
        auto* sibling = reinterpret_cast<CZynGridRow*>(GetNextSibling(row, -1));
        return sibling ? DeepestLast(sibling) : row->GetParentRow();
    }
    case VK_DOWN:
        if (open)
            return row->GetSubItem(0);
        for (; row; row = row->GetParentRow())
            if (auto* sibling = reinterpret_cast<CZynGridRow*>(GetNextSibling(row, 1)))
                return sibling;
        return nullptr;
    default: return nullptr;
    }
}

// FALSE: the parent refuses it.
BOOL CZynTreeCtrlEx::SelectByKey(CZynGridRow* row)
{
    const HWND hwnd = m_hWnd;
    const int source = std::exchange(m_mouse.source, 2);
    const BOOL selected = SelectItem(reinterpret_cast<HTREEITEM>(row), TVGN_CARET);
    if (!LivesAs(hwnd))
        return TRUE;
    m_mouse.source = source;
    return selected;
}

void CZynTreeCtrlEx::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    const BOOL plain = ::GetKeyState(VK_CONTROL) >= 0 && ::GetKeyState(VK_SHIFT) >= 0;
    if (plain && m_columns.GetColumnCount(TRUE) == 1 && !m_bWholeRowSelection) {
        CZynGridRow* target = GetKeyTarget(KeyAsShown(*this, key), GetCurSelRow());
        if (target && SelectByKey(target))
            return;
    }
    CZynGridCtrl::OnKeyDown(key, repeat, flags);
}

// --- Items found by typing

// From the current item on, or behind it, and around
CZynGridRow* CZynTreeCtrlEx::FindTyped(const CString& text, BOOL behindCurrent)
{
    CZynGridRow* current = GetCurSelRow();
    const int start = current ? GetRowPosition(current) : -1;
    const auto matches = [&](int place) {
        CZynGridItem* item = GetRowAt(place)->GetItem(0);
        return item && item->GetLabel().Left(text.GetLength()).CompareNoCase(text) == 0;
    };
    if (start >= 0 && !behindCurrent && matches(start))
        return current;
    for (int place = GetNextVisibleRow(start); place >= 0; place = GetNextVisibleRow(place))
        if (matches(place))
            return GetRowAt(place);
    for (int place = GetNextVisibleRow(-1); place >= 0 && place <= start; place = GetNextVisibleRow(place))
        if (matches(place))
            return GetRowAt(place);
    return nullptr;
}

void CZynTreeCtrlEx::OnChar(UINT ch, UINT repeat, UINT flags)
{
    constexpr DWORD pause = 1000; // then another item is meant
    const DWORD now = ::GetTickCount();
    if (now - m_nTypedAt > pause)
        m_strTyped.Empty();
    if (ch == VK_SPACE && m_strTyped.IsEmpty())
        return; // ticks a box at most, and isn't written over the label
    if (ch < VK_SPACE || IsControlAlone()) {
        CZynGridCtrl::OnChar(ch, repeat, flags);
        return;
    }
    const HWND hwnd = m_hWnd;
    if (m_edit.interrupted && now - m_edit.interrupted->time <= pause && (GoOnTyping(ch) || !LivesAs(hwnd)))
        return; // in a new name
    m_nTypedAt = now;
    const WCHAR character = WCHAR(ch);
    m_strTyped += character;
    // The same letter again goes from one item that begins with it to the next.
    const BOOL isRepeated = CString(m_strTyped).Remove(character) == m_strTyped.GetLength();
    if (CZynGridRow* row = FindTyped(isRepeated ? CString(character) : m_strTyped, isRepeated))
        SelectByKey(row);
}
