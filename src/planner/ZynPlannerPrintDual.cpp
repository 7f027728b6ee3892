#include "planner/ZynPlannerPrintDual.h"

#include "core/ZynValueScope.h"

IMPLEMENT_DYNCREATE(CZynPlannerPrintDual, CZynPlannerPrint)

void CZynPlannerPrintDual::SetDrawPageHeader(BOOL on)
{
    CZynPlannerPrint::SetDrawPageHeader(on);
    m_Day.SetDrawPageHeader(on);
    m_Week.SetDrawPageHeader(on);
}

void CZynPlannerPrintDual::SetTextOptions(int options)
{
    CZynPlannerPrint::SetTextOptions(options);
    m_Day.SetTextOptions(options);
    m_Week.SetTextOptions(options);
}

void CZynPlannerPrintDual::OnBeginPrinting(CDC* dc, CPrintInfo* info, CZynPlannerManagerCtrl* control)
{
    CZynPlannerPrint::OnBeginPrinting(dc, info, control);
    for (CZynPlannerPrint* part : {static_cast<CZynPlannerPrint*>(&m_Day), static_cast<CZynPlannerPrint*>(&m_Week)}) {
        part->SetDrawPageFooter(FALSE);
        part->OnBeginPrinting(dc, info, control);
    }
}

// Both parts print the same appointments, which keep one place on paper: so each places them anew.
void CZynPlannerPrintDual::OnPrint(CDC* dc, CPrintInfo* info)
{
    CZynPlannerPrint::OnPrint(dc, info);
    const int middle = m_rectBody.left + m_rectBody.Width() / 2, gap = X(3);
    const CZynValueScope page(info->m_rectDraw,
                              CRect(m_rectBody.left, m_rectBody.top, middle - gap, m_rectBody.bottom));
    m_Day.AdjustAppointments();
    m_Day.OnPrint(dc, info);
    info->m_rectDraw = CRect(middle + gap, m_rectBody.top, m_rectBody.right, m_rectBody.bottom);
    m_Week.AdjustAppointments();
    m_Week.OnPrint(dc, info);
}
