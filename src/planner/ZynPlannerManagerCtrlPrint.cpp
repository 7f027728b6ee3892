// Printing what is shown, on one page. The hosting view calls these in the order of a print job.

#include "core/ZynValueScope.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerPrintDual.h"
#include "planner/ZynPlannerPrintMonth.h"
#include "planner/ZynPlannerView.h"

// A day, a day with its week, a week or a month, like the view.
CRuntimeClass* CZynPlannerManagerCtrl::GetPrintClass() const
{
    // What is neither a week nor a month goes by its length: one day is printed as a day, three
    // days as a day with its week.
    switch (m_Type) {
    case TypeWorkWeek:
    case TypeWeek:
    case TypeFullWeek: return RUNTIME_CLASS(CZynPlannerPrintWeek);
    case TypeMonth: return RUNTIME_CLASS(CZynPlannerPrintMonth);
    default: return GetViewDuration() == 1 ? RUNTIME_CLASS(CZynPlannerPrintDay) : RUNTIME_CLASS(CZynPlannerPrintDual);
    }
}

void CZynPlannerManagerCtrl::OnPreparePrinting(CPrintInfo* info, CRuntimeClass* printClass)
{
    // Only a class derived from CZynPlannerPrint is taken, which the cast below relies on. Null or
    // any other class gives the page that fits the view.
    const BOOL isPage = printClass && printClass->IsDerivedFrom(RUNTIME_CLASS(CZynPlannerPrint));
    m_pPrinter.reset(static_cast<CZynPlannerPrint*>((isPage ? printClass : GetPrintClass())->CreateObject()));
    if (m_pPrinter)
        m_pPrinter->OnPreparePrinting(info);
}

// The options are those of the view that looks like the page.
const CZynPlannerView* CZynPlannerManagerCtrl::GetViewOfPage() const
{
    // A work week is printed as a week and so takes the options of TypeWeek, and both day pages
    // take those of TypeDay. Any other page class goes by the current type.
    const int type = m_pPrinter->IsKindOf(RUNTIME_CLASS(CZynPlannerPrintWeek))    ? TypeWeek
                     : m_pPrinter->IsKindOf(RUNTIME_CLASS(CZynPlannerPrintMonth)) ? TypeMonth
                     : m_pPrinter->IsKindOf(RUNTIME_CLASS(CZynPlannerPrintDay)) ||
                             m_pPrinter->IsKindOf(RUNTIME_CLASS(CZynPlannerPrintDual))
                         ? TypeDay
                         : m_Type;
    const CZynPlannerView* view = GetView(type);
    return view ? view : m_pCurrentView;
}

void CZynPlannerManagerCtrl::OnBeginPrinting(CDC* dc, CPrintInfo* info)
{
    // For a caller that has left out the preparation.
    if (!m_pPrinter)
        OnPreparePrinting(info, nullptr);
    if (!m_pPrinter || !m_pCurrentView)
        return;
    const CZynPlannerView* view = GetViewOfPage();
    m_pPrinter->SetTextOptions(view->m_nTextOptions);
    m_pPrinter->SetDrawTimeFinish(view->IsShowFinishTime());
    m_pPrinter->SetCompressWeekend(view->IsCompressWeekend());
    m_pPrinter->SetWeekBarStyle(view->GetWeekBarStyle());
    m_pPrinter->SetLongCrossMidnight(view->IsCrossDayAsMultiDay());

    CZynAppointmentBaseMultiStorage* storage = GetMultiStorage();
    // If the storage is at 0 and the view at resource 2, the storage is at 2 during the call and
    // at 0 again after it. What the page needs from this one resource it has to fetch within
    // OnBeginPrinting.
    const UINT before = storage ? storage->GetCurrentResourceID() : 0;
    if (storage) // a page is for one resource
        storage->SetCurrentResourceID(GetCurrentResourceID());
    m_pPrinter->OnBeginPrinting(dc, info, this);
    if (storage)
        storage->SetCurrentResourceID(before);
}

void CZynPlannerManagerCtrl::OnPrint(CDC* dc, CPrintInfo* info)
{
    if (m_pPrinter)
        m_pPrinter->OnPrint(dc, info);
}

void CZynPlannerManagerCtrl::OnEndPrinting(CDC*, CPrintInfo*)
{
    // The page lasts for one job, and without it OnPrint draws nothing.
    m_pPrinter.reset();
    AdjustLayout(TRUE);
}
