// What screen readers are told of a Gantt chart: first its rows, then the two headers and the two scroll bars.

#include "core/AccessibleParts.h"
#include "gantt/ZynGanttAccHeader.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttItem.h"

// Made at the first request and kept in m_accHeaders, so that later requests get the same object.
// The index must be 0 or 1, since it goes into the array unchecked.
CZynGanttAccHeader* CZynGanttChart::GetAccHeader(int index)
{
    if (!m_accHeaders[index])
        m_accHeaders[index] = new CZynGanttAccHeader(this, index);
    return m_accHeaders[index];
}

LONG CZynGanttChart::GetAccChildCount()
{
    // The four extra children follow the shown rows in the order that get_accChild expects: with
    // 10 shown rows, 11 and 12 are the headers, 13 is the horizontal bar and 14 the vertical one.
    return m_rows.GetShownCount() + 4;
}

HRESULT CZynGanttChart::get_accChild(VARIANT child, IDispatch** ppChild)
{
    if (!ppChild || child.vt != VT_I4)
        return E_INVALIDARG;
    *ppChild = nullptr;
    const int other = child.lVal - m_rows.GetShownCount();
    if (other == 1 || other == 2)
        return AnswerObject(GetAccHeader(other - 1), ppChild);
    if (other == 3 || other == 4)
        return AnswerWindow((other == 3 ? m_wndHorzBar : m_wndVertBar).m_hWnd, ppChild);
    // A row has no object of its own: S_FALSE with a null pointer makes the caller ask the chart
    // about it by its number.
    return S_FALSE;
}

HRESULT CZynGanttChart::get_accName(VARIANT child, BSTR* name)
{
    if (!name || child.vt != VT_I4)
        return E_INVALIDARG;
    CString text;
    GetWindowText(text);
    if (child.lVal != CHILDID_SELF || !text.IsEmpty())
        return CZynWnd::get_accName(child, name);
    *name = CString(u"GanttChart").AllocSysString();
    return S_OK;
}

HRESULT CZynGanttChart::get_accRole(VARIANT child, VARIANT* role)
{
    const HRESULT result = CZynWnd::get_accRole(child, role);
    if (SUCCEEDED(result) && child.lVal == CHILDID_SELF) {
        role->vt = VT_I4;
        role->lVal = ROLE_SYSTEM_DIAGRAM;
    }
    return result;
}

HRESULT CZynGanttChart::get_accState(VARIANT child, VARIANT* state)
{
    const HRESULT result = CZynWnd::get_accState(child, state);
    if (SUCCEEDED(result) && child.lVal == CHILDID_SELF) {
        state->vt = VT_I4;
        state->lVal = IsWindowVisible() ? 0 : STATE_SYSTEM_INVISIBLE;
    }
    return result;
}

BOOL CZynGanttChart::OnSetAccData(long child)
{
    m_accData = CZynAccessibilityData();
    // Children count from 1 and skip hidden rows: if row 1 of the rows 0 to 2 is hidden, child 2
    // is row 2.
    const int row = child >= 1 && child <= m_rows.GetShownCount() ? m_rows.GetShown(child - 1) : -1;
    const CZynGanttItem* item = row >= 0 && m_pStorage ? m_pStorage->GetItem(row) : nullptr;
    if (!item)
        return FALSE;
    item->FillAccessibilityData(this, m_accData);
    CString text, description, progress;
    GetItemTooltip(item, text, description);
    progress.Format(u"- Progress=%d%%", int(item->GetProgress() * 100 + 0.5));
    m_accData.m_strValue = (item->IsMilestone() ? text : description) + progress;

    const CRect bar = GetItemBarRect(item);
    CRect seen;
    // A bar that shows even in part is not off screen; the rectangle reported below is still that
    // of the whole bar.
    if (!seen.IntersectRect(bar, m_rectChart))
        m_accData.m_nState = STATE_SYSTEM_OFFSCREEN;
    m_accData.m_rect = bar;
    ClientToScreen(m_accData.m_rect);
    return TRUE;
}

HRESULT CZynGanttChart::HitTestAccChild(CPoint point, VARIANT* child)
{
    for (int i = 0; i < 2; ++i) {
        if (m_headerRects[i].PtInRect(point))
            return AnswerObject(GetAccHeader(i), child);
    }
    child->vt = VT_I4;
    child->lVal = CHILDID_SELF;
    if (const CZynGanttItem* item = HitTestItem(point)) {
        // The reverse of the lookup in OnSetAccData: the shown rows before the item, plus one.
        child->lVal = m_rows.GetShownCount(0, m_pStorage->IndexOf(item)) + 1;
        OnSetAccData(child->lVal);
    }
    return S_OK;
}
