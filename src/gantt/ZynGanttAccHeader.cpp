/*
 * Tells screen readers the name, the place and the cells of one header row of a Gantt chart.
 * GetCells works the cells out from the chart's scale at each call, and child n is cells[n - 1];
 * the same number can mean another period after scrolling. Once Release has cleared m_pChart,
 * there are no cells and questions about the place fail.
 */
#include "gantt/ZynGanttAccHeader.h"

#include "core/AccessibleParts.h"
#include "gantt/ZynGanttChart.h"

IMPLEMENT_DYNAMIC(CZynGanttAccHeader, CZynBaseAccessibleObject)

void CZynGanttAccHeader::Release(CZynGanttAccHeader* header)
{
    if (!header)
        return;
    // This has to come before the release, after which the object may no longer exist.
    header->m_pChart = nullptr;
    ReleaseAccessibleObject(header);
}

CWnd* CZynGanttAccHeader::GetParentWnd() const
{
    return m_pChart;
}

std::vector<CZynGanttHeaderCell> CZynGanttAccHeader::GetCells() const
{
    std::vector<CZynGanttHeaderCell> cells;
    // A hidden header has no cells, so its child count is 0.
    if (!m_pChart || !m_pChart->IsHeaderVisible(m_nIndex))
        return cells;
    const CRect& rect = m_pChart->m_headerRects[m_nIndex];
    const CZynGanttChartHeader& header = m_pChart->m_headers[m_nIndex];
    m_pChart->m_scale.ForEachPeriod(header.unit, rect.right, [&](const CZynGanttPeriod& period) {
        CZynGanttHeaderCell cell;
        cell.cellRect = CRect(m_pChart->TimeToX(period.start), rect.top, m_pChart->TimeToX(period.end), rect.bottom);
        // A period that begins or ends outside the view keeps only its visible part as a
        // rectangle; start and length below still describe the whole period.
        cell.cellRect.IntersectRect(cell.cellRect, rect);
        cell.start = period.start;
        cell.length = period.end - period.start;
        cell.header = &header;
        cells.push_back(cell);
        return TRUE;
    });
    return cells;
}

HRESULT CZynGanttAccHeader::get_accParent(IDispatch** parent)
{
    return parent && m_pChart ? AnswerWindow(m_pChart->m_hWnd, parent) : E_INVALIDARG;
}

LONG CZynGanttAccHeader::GetAccChildCount()
{
    return LONG(GetCells().size());
}

BOOL CZynGanttAccHeader::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    data.m_strName = m_nIndex == 0 ? u"MonthHeader" : u"DateHeader";
    data.m_nRole = ROLE_SYSTEM_ROW;
    data.m_nState = STATE_SYSTEM_READONLY;
    return TRUE;
}

BOOL CZynGanttAccHeader::OnSetAccData(LONG child)
{
    // Emptied before the number is checked, so a wrong one leaves nothing of the child asked for
    // earlier.
    m_accData = CZynAccessibilityData();
    const std::vector<CZynGanttHeaderCell> cells = GetCells();
    if (child < 1 || child > LONG(cells.size()))
        return FALSE;
    m_accData.m_strName = cells[child - 1].GetText();
    m_accData.m_nRole = ROLE_SYSTEM_COLUMNHEADER;
    m_accData.m_nState = STATE_SYSTEM_READONLY;
    return TRUE;
}

HRESULT CZynGanttAccHeader::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || child.vt != VT_I4 || !m_pChart)
        return E_INVALIDARG;
    CRect rect = m_pChart->m_headerRects[m_nIndex];
    if (child.lVal != CHILDID_SELF) {
        const std::vector<CZynGanttHeaderCell> cells = GetCells();
        if (child.lVal < 1 || child.lVal > LONG(cells.size()))
            return E_INVALIDARG;
        rect = cells[child.lVal - 1].cellRect;
    }
    return AnswerLocation(m_pChart, rect, left, top, width, height);
}

HRESULT CZynGanttAccHeader::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child || !m_pChart)
        return E_INVALIDARG;
    CPoint point(x, y);
    m_pChart->ScreenToClient(&point);
    const std::vector<CZynGanttHeaderCell> cells = GetCells();
    child->vt = VT_I4;
    // The row itself is the answer where no cell lies under the point.
    child->lVal = CHILDID_SELF;
    for (size_t i = 0; i < cells.size(); ++i) {
        if (cells[i].cellRect.PtInRect(point))
            child->lVal = LONG(i) + 1;
    }
    return S_OK;
}
