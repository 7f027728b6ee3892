// A cell for screen readers: itself, and its editor as its child.

#include "grid/ZynGridAccessible.h"
#include "grid/ZynGridCtrl.h"

static BOOL IsKnownChild(const VARIANT& child)
{
    return child.vt == VT_I4 && (child.lVal == CHILDID_SELF || child.lVal == 1);
}

CWnd* CZynGridItem::GetParentWnd() const
{
    return GetGrid();
}

BOOL CZynGridItem::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = {};
    CZynGridCtrl* grid = GetGrid();
    if (!grid || !m_pRow)
        return FALSE;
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
    if (!grid->IsRowShown(m_pRow))
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
    else if (!seen.IntersectRect(rect, grid->GetRowsArea()))
        data.m_nState |= STATE_SYSTEM_INVISIBLE | STATE_SYSTEM_OFFSCREEN;
    if (grid->m_hWnd)
        grid->ClientToScreen(&rect);
    data.m_rect = rect;
    return TRUE;
}

HRESULT CZynGridItem::get_accParent(IDispatch** parent)
{
    return parent ? GiveAccessible(m_pRow, parent) : E_INVALIDARG;
}

HRESULT CZynGridItem::get_accChildCount(LONG* count)
{
    if (!count)
        return E_INVALIDARG;
    *count = 1;
    return S_OK;
}

HRESULT CZynGridItem::get_accName(VARIANT child, BSTR* name)
{
    CZynAccessibilityData data;
    if (!name || !IsKnownChild(child) || !SetAccData(GetGrid(), data))
        return S_FALSE;
    *name = data.m_strName.AllocSysString();
    return S_OK;
}

HRESULT CZynGridItem::get_accValue(VARIANT child, BSTR* value)
{
    CZynAccessibilityData data;
    if (!value || !IsKnownChild(child) || !SetAccData(GetGrid(), data))
        return S_FALSE;
    *value = data.m_strValue.AllocSysString();
    return S_OK;
}

HRESULT CZynGridItem::get_accRole(VARIANT child, VARIANT* role)
{
    if (!role || !IsKnownChild(child))
        return S_FALSE;
    role->vt = VT_I4;
    role->lVal = child.lVal == CHILDID_SELF ? ROLE_SYSTEM_CELL
                 : m_dwFlags & OptionsList  ? ROLE_SYSTEM_COMBOBOX
                                            : ROLE_SYSTEM_TEXT;
    return S_OK;
}

HRESULT CZynGridItem::get_accState(VARIANT child, VARIANT* state)
{
    CZynAccessibilityData data;
    if (!state || child.vt != VT_I4)
        return E_INVALIDARG;
    if (!IsKnownChild(child) || !SetAccData(GetGrid(), data))
        return S_FALSE;
    state->vt = VT_I4;
    state->lVal = LONG(data.m_nState);
    if (child.lVal == 1)
        state->lVal =
            m_bEnabled ? state->lVal & ~(STATE_SYSTEM_SELECTED | STATE_SYSTEM_SELECTABLE) : STATE_SYSTEM_UNAVAILABLE;
    return S_OK;
}

HRESULT CZynGridItem::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    CZynGridCtrl* grid = GetGrid();
    CZynAccessibilityData data;
    if (!left || !top || !width || !height || child.vt != VT_I4)
        return E_INVALIDARG;
    if (!grid || !grid->m_hWnd || !SetAccData(grid, data))
        return S_FALSE;
    *left = data.m_rect.left;
    *top = data.m_rect.top;
    *width = data.m_rect.Width();
    *height = data.m_rect.Height();
    return S_OK;
}

HRESULT CZynGridItem::accHitTest(LONG x, LONG y, VARIANT* child)
{
    CZynGridCtrl* grid = GetGrid();
    if (!child || !grid || !grid->m_hWnd)
        return S_FALSE;
    CPoint point(x, y);
    grid->ScreenToClient(&point);
    if (!HitTest(point, nullptr))
        return S_FALSE;
    child->vt = VT_I4;
    child->lVal = 1;
    return S_OK;
}
