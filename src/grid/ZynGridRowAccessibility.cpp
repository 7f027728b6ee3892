// A row as a child of its grid, and its cells as its own children. On a grid with row headers the first child is the
// header.

#include <algorithm>

#include "grid/ZynGridAccessible.h"
#include "grid/ZynGridCtrl.h"

CWnd* CZynGridRow::GetParentWnd() const
{
    return m_pGrid;
}

HRESULT CZynGridRow::get_accParent(IDispatch** parent)
{
    if (!parent || !m_pGrid || !m_pGrid->m_hWnd)
        return S_FALSE;
    *parent = nullptr;
    // The pointer was cleared before, so whether it is set afterwards tells if the call worked;
    // the call's own result isn't read.
    AccessibleObjectFromWindow(m_pGrid->m_hWnd, DWORD(OBJID_CLIENT), IID_IAccessible, reinterpret_cast<void**>(parent));
    return *parent ? S_OK : S_FALSE;
}

int CZynGridRow::GetFirstAccItem() const
{
    // Child numbers start at 1, as 0 is CHILDID_SELF. With row headers number 1 is the header and
    // the cells start at 2.
    return m_pGrid && m_pGrid->IsRowHeaderEnabled() ? 2 : 1;
}

LONG CZynGridRow::GetAccChildCount()
{
    // With a header, five cells and an extra object this gives 2 - 1 + 5 + 1 = 7. A row that
    // doesn't show its items counts none of them.
    return GetFirstAccItem() - 1 + (ShowsItems() ? LONG(m_items.size()) : 0) + (GetExtraAccessibleObject() ? 1 : 0);
}

HRESULT CZynGridRow::get_accChild(VARIANT child, IDispatch** ppChild)
{
    if (!ppChild || child.vt != VT_I4)
        return E_INVALIDARG;
    *ppChild = nullptr;
    const int number = int(child.lVal) - GetFirstAccItem();
    CZynBaseAccessibleObject* object = ShowsItems() ? GetItem(number) : nullptr;
    // The extra object is numbered right after the last cell, or where the first cell would be if
    // none are shown. With a header and five cells it is child 7: 7 - 2 = 5, the item count.
    if (!object && number == (ShowsItems() ? GetItemCount() : 0))
        object = GetExtraAccessibleObject();
    return GiveAccessible(object, ppChild);
}

BOOL CZynGridRow::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = {};
    if (!m_pGrid || !m_pGrid->m_hWnd)
        return FALSE;
    data.m_strValue = m_bGroup || m_items.empty() || !ShowsItems() ? GetRowName() : GetRowText();
    if (m_pGrid->m_bTextAsAccName)
        data.m_strName = data.m_strValue;
    else
        data.m_strName.Format(u"Row %d", m_nIndex + 1);
    data.m_strDescription = GetRowName();
    data.m_nRole = ROLE_SYSTEM_ROW;
    data.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE;
    if (IsSelectedOrCurrent())
        data.m_nState |= STATE_SYSTEM_SELECTED | STATE_SYSTEM_FOCUSED;
    // Bit 2 wins over bit 1, so a check value of 3 is reported as mixed, 1 as checked and 0 as
    // neither.
    if (HasCheckBox())
        data.m_nState |= m_nCheck & 2 ? STATE_SYSTEM_MIXED : m_nCheck & 1 ? STATE_SYSTEM_CHECKED : 0;
    if (m_bGroup) {
        data.m_nState |= m_bExpanded ? STATE_SYSTEM_EXPANDED : STATE_SYSTEM_COLLAPSED;
        data.m_strDefaultAction = u"Double-click";
    }
    if (!m_bEnabled || (m_bGroup && !ShowsItems()))
        data.m_nState |= STATE_SYSTEM_READONLY;

    CRect rect = GetRect();
    CRect clientRect;
    m_pGrid->GetClientRect(&clientRect);
    // A row without a place still has a name, role and state, so this is a success; its rectangle
    // stays as the reset above left it.
    if (rect.IsRectEmpty()) {
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
        return TRUE;
    }
    if (rect.bottom <= m_pGrid->GetRowsArea().top || rect.top >= m_pGrid->GetRowsArea().bottom)
        data.m_nState |= STATE_SYSTEM_OFFSCREEN | STATE_SYSTEM_INVISIBLE;
    if (m_pGrid->IsRowHeaderEnabled())
        rect.left = m_pGrid->GetRowHeaderArea().left;
    // The clipping must come before ClientToScreen, because clientRect is in client coordinates.
    rect.left = std::max(rect.left, clientRect.left);
    rect.right = std::min(rect.right, clientRect.right);
    m_pGrid->ClientToScreen(&rect);
    data.m_rect = rect;
    return TRUE;
}

// The header of the row is a button without an object of its own.
BOOL CZynGridRow::OnSetAccData(LONG child)
{
    m_accData = {};
    if (!m_pGrid || !m_pGrid->m_hWnd)
        return FALSE;
    const int first = GetFirstAccItem();
    // Number 1 is the header only if the cells start at 2; without headers it is the first cell
    // and is handled below.
    if (child == 1 && first == 2) {
        CRect rect = GetRect();
        rect.left = m_pGrid->GetRowHeaderArea().left;
        rect.right = m_pGrid->GetRowHeaderArea().right;
        m_pGrid->ClientToScreen(&rect);
        m_accData.m_strName.Format(u"Select Row %d", m_nIndex + 1);
        m_accData.m_strDefaultAction = u"Select";
        m_accData.m_nRole = ROLE_SYSTEM_ROWHEADER;
        m_accData.m_rect = rect;
        return TRUE;
    }
    CZynGridItem* item = GetItem(int(child) - first);
    if (!item || !item->SetAccData(m_pGrid, m_accData))
        return FALSE;
    m_accData.m_strDefaultAction = u"Select";
    return TRUE;
}

HRESULT CZynGridRow::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || child.vt != VT_I4)
        return E_INVALIDARG;
    *left = *top = *width = *height = 0;
    // Both calls leave their answer in m_accData, which the rectangle is then read from. Asking
    // for a location therefore overwrites what an earlier query stored there.
    if (!(child.lVal == CHILDID_SELF ? SetAccData(m_pGrid, m_accData) : OnSetAccData(child.lVal)))
        return S_FALSE;
    const CRect& rect = m_accData.m_rect;
    *left = rect.left;
    *top = rect.top;
    *width = rect.Width();
    *height = rect.Height();
    return S_OK;
}

HRESULT CZynGridRow::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    child->vt = VT_EMPTY;
    if (!m_pGrid || !m_pGrid->m_hWnd)
        return S_FALSE;
    // The point comes in screen coordinates, while the row's rectangles and its hit test work in
    // those of the grid's client area.
    CPoint point(x, y);
    m_pGrid->ScreenToClient(&point);
    int column = -1;
    CZynGridItem* item = nullptr;
    if (!HitTest(point, column, item, nullptr))
        return S_FALSE;
    // A hit on the row but on none of its cells is answered with the row itself.
    if (item)
        return GiveAccessible(item, child);
    return Answer(child, CHILDID_SELF);
}
