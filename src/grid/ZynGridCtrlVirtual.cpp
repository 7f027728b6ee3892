// Rows that the owner supplies when they are needed.

#include "grid/ZynGridCtrl.h"

// Throws away all rows, whichever way the mode is switched. The window may be gone after
// RemoveAll, and then no member is touched. A grid that has no window yet passes the check, so the
// mode can be set before it is created.
void CZynGridCtrl::EnableVirtualMode(BOOL enable, int rows, ZYNGRIDDISPINFOPROC fillInfo, LPARAM lParam)
{
    const HWND hwnd = m_hWnd;
    RemoveAll();
    if (hwnd && !LivesAs(hwnd))
        return;
    m_virtual.on = enable;
    m_virtual.rows = enable ? std::max(rows, 0) : 0;
    m_virtual.fillInfo = fillInfo;
    m_virtual.lParam = lParam;
    AdjustLayout();
}

// What was being typed is noted before the editor closes, as GetTyping needs the open editor. A
// negative count is taken as 0.
void CZynGridCtrl::SetVirtualRowCount(int rows)
{
    if (!m_virtual.on)
        return;
    const HWND hwnd = m_hWnd;
    const auto typing = GetTyping();
    EndEditItem(FALSE); // the owner may have other data at its place already
    if (hwnd && !LivesAs(hwnd))
        return;
    GoOnWhenBack(typing);
    // With fewer rows the selected one may no longer exist. With as many or more, the selection
    // stays.
    if (rows < m_virtual.rows)
        SetCurSel(CZynGridItemID(), 0, FALSE);
    if (hwnd && !LivesAs(hwnd))
        return;
    // Emptied before the layout, so that rows it needs are asked for anew and not shown with old
    // data.
    m_virtual.cache.Clear();
    m_virtual.rows = std::max(rows, 0);
    AdjustLayout();
    if ((!hwnd || LivesAs(hwnd)) && m_edit.interrupted)
        m_edit.interrupted->item = GetCurSelItem(); // where it goes on if that shows the same as before
}

CZynGridRow* CZynGridCtrl::GetVirtualRow(int index)
{
    if (!m_virtual.on || index < 0 || index >= m_virtual.rows)
        return nullptr;
    // Printing has a cache of its own, which keeps its rows apart from those on the screen.
    CZynGridRowCache& cache = IsPrinting() ? m_print.cache : m_virtual.cache;
    CZynGridRow* row = nullptr;
    if (cache.Find(index, row))
        return row;
    row = CreateVirtualRow(index);
    cache.Insert(index, row);
    return row;
}

// All but row and column is reset, so that a cell doesn't inherit the colours or value of the one
// before. The callback goes first; the notification is sent only without one, and needs a window.
BOOL CZynGridCtrl::SendDispInfo(CZynGridDispInfo& info)
{
    const int row = info.m_nRow;
    const int column = info.m_nColumn;
    info = {};
    info.m_nRow = row;
    info.m_nColumn = column;
    if (m_virtual.fillInfo)
        return m_virtual.fillInfo(&info, m_virtual.lParam);
    if (!m_hWnd)
        return FALSE;
    info.m_hdr = {m_hWnd, UINT_PTR(GetDlgCtrlID()), ZYN_GRN_DISPINFO};
    return SendToOwner(WM_NOTIFY, info.m_hdr.idFrom, LPARAM(&info)) != 0;
}

// Asks once for the row itself, then once for each column. If the owner refuses the row there is
// none; if he refuses a column, the row ends before it.
CZynGridRow* CZynGridCtrl::CreateVirtualRow(int index)
{
    if (!m_virtual.on)
        return nullptr;
    CZynGridDispInfo info;
    info.m_nRow = index;
    if (!SendDispInfo(info))
        return nullptr;
    CZynGridRow* row = CreateVirtualRowObject(info);
    if (!row)
        return nullptr;
    for (int column = 0; column < m_columns.GetColumnCount(); ++column) {
        // Set again each time, since the owner gets the structure to write in and may have changed
        // them.
        info.m_nRow = index;
        info.m_nColumn = column;
        if (!SendDispInfo(info))
            break;
        row->AddItem(CreateVirtualItem(info));
    }
    row->m_nIndex = row->m_nLaidOut = index;
    return row;
}

CZynGridRow* CZynGridCtrl::CreateVirtualRowObject(const CZynGridDispInfo& info)
{
    CZynGridRow* row = NewRow();
    row->SetOwnerGrid(this);
    row->m_nIndex = info.m_nRow;
    row->SetData(info.m_dwData);
    return row;
}

CZynGridItem* CZynGridCtrl::CreateVirtualItem(const CZynGridDispInfo& info)
{
    CZynGridItem* item = CreateItem(info.m_nRow, info.m_nColumn);
    if (!item)
        return nullptr;
    const VARTYPE type = info.m_value.vt;
    // A value of a type that cells don't take becomes an empty one.
    item->m_value = type == VT_BOOL || CZynGridItem::IsTypedType(type) ? info.m_value : COleVariant();
    item->InitFlags();
    item->SetLabelDirty();
    item->m_nColumn = info.m_nColumn;
    item->m_dwData = DWORD(info.m_dwData);
    item->m_clrBack = info.m_clrBack;
    item->m_clrText = info.m_clrText;
    item->m_nImage = info.m_nImage;
    return item;
}
