// A cell for screen readers, and its editor as its child.

#include "grid/ZynGridAccessible.h"
#include "grid/ZynGridCtrl.h"

// Answers a screen reader's questions about a cell from its live state. SetAccData is the common
// source: it works out name, value, role, state and screen rectangle. OnSetAccData runs it for
// child 1, the editor, then replaces role and state, while accLocation runs it again before it
// copies the rectangle. Both leave their answer in m_accData, so a later query overwrites an
// earlier one. SetAccData needs a grid and a row and returns FALSE without them.
CWnd* CZynGridItem::GetParentWnd() const
{
    return GetGrid();
}

HRESULT CZynGridItem::get_accParent(IDispatch** parent)
{
    return parent ? GiveAccessible(m_pRow, parent) : E_INVALIDARG;
}

LONG CZynGridItem::GetAccChildCount()
{
    return 1;
}

BOOL CZynGridItem::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = {};
    CZynGridCtrl* grid = GetGrid();
    if (!grid || !m_pRow)
        return FALSE;
    // Cells of a merged block all take the position of its main item. IDs count from 0, so row 0,
    // column 2 is read as "Row 1, Column 3".
    CZynGridItem* main = GetMergedMainItem();
    const CZynGridItemID id = main ? main->GetID() : GetID();
    data.m_strValue = FormatItem();
    if (grid->m_bTextAsAccName)
        data.m_strName = data.m_strValue = grid->GetItemText(this);
    else
        data.m_strName.Format(u"Row %d, Column %d", id.m_nRow + 1, id.m_nColumn + 1);
    data.m_nRole = ROLE_SYSTEM_CELL;
    data.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE;
    if (IsSelected())
        data.m_nState |= STATE_SYSTEM_SELECTED | STATE_SYSTEM_FOCUSED;
    if (m_bReadOnly)
        data.m_nState |= STATE_SYSTEM_READONLY;
    if (!m_bEnabled)
        data.m_nState |= STATE_SYSTEM_UNAVAILABLE;
    CRect rect = GetMerged() ? GetMergedCellsRect() : GetRect();
    CRect seen;
    // Both tests need client coordinates, so they must come before ClientToScreen moves the
    // rectangle.
    if (!grid->IsRowShown(m_pRow))
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
    else if (!seen.IntersectRect(rect, grid->GetRowsArea()))
        data.m_nState |= STATE_SYSTEM_INVISIBLE | STATE_SYSTEM_OFFSCREEN;
    if (grid->m_hWnd)
        grid->ClientToScreen(&rect);
    data.m_rect = rect;
    return TRUE;
}

BOOL CZynGridItem::OnSetAccData(LONG child)
{
    if (child != 1 || !SetAccData(GetGrid(), m_accData)) {
        m_accData = {};
        return FALSE;
    }
    m_accData.m_nRole = m_dwFlags & OptionsList ? ROLE_SYSTEM_COMBOBOX : ROLE_SYSTEM_TEXT;
    // An enabled editor keeps the cell's other states, such as read-only; a disabled one loses
    // them all.
    if (m_bEnabled)
        m_accData.m_nState &= ~(STATE_SYSTEM_SELECTED | STATE_SYSTEM_SELECTABLE);
    else
        m_accData.m_nState = STATE_SYSTEM_UNAVAILABLE;
    return TRUE;
}

HRESULT CZynGridItem::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    CZynGridCtrl* grid = GetGrid();
    if (!left || !top || !width || !height || child.vt != VT_I4)
        return E_INVALIDARG;
    // Worked out anew, since scrolling may have moved the cell.
    if (!grid || !grid->m_hWnd || !SetAccData(grid, m_accData))
        return S_FALSE;
    *left = m_accData.m_rect.left;
    *top = m_accData.m_rect.top;
    *width = m_accData.m_rect.Width();
    *height = m_accData.m_rect.Height();
    return S_OK;
}

HRESULT CZynGridItem::accHitTest(LONG x, LONG y, VARIANT* child)
{
    CZynGridCtrl* grid = GetGrid();
    if (!child || !grid || !grid->m_hWnd)
        return S_FALSE;
    CPoint point(x, y);
    grid->ScreenToClient(&point);
    return HitTest(point, nullptr) ? Answer(child, 1) : S_FALSE;
}
