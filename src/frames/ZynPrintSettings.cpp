/*
 * Carries the settings chosen beforehand for a job to the view that prints it, through one shared
 * slot that this view's next preparation empties.
 */
#include "frames/ZynPrintSettings.h"

#include <utility>

#include "core/ZynValueScope.h"

CZynPendingPrint& PendingPrint()
{
    static CZynPendingPrint pending;
    return pending;
}

BOOL PrepareViewPrinting(CView* view, CPrintInfo* info)
{
    if (!PendingPrint().isPending || PendingPrint().view != view->m_hWnd)
        return view->DoPreparePrinting(info);
    // Taken out before anything can fail, so a cancelled job or a preview uses the choice up too
    // and the next print asks again.
    const CZynPendingPrint pending = std::exchange(PendingPrint(), {});
    if (info->m_bDirect || info->m_bPreview)
        return view->DoPreparePrinting(info);
    CZynValueScope<BOOL> direct(info->m_bDirect, TRUE);
    if (!view->DoPreparePrinting(info))
        return FALSE;
    PRINTDLG& settings = info->m_pPD->m_pd;
    settings.Flags = (settings.Flags & ~CZynPendingPrint::Choices) | pending.flags;
    if (pending.flags & PD_PAGENUMS) {
        settings.nFromPage = pending.fromPage;
        settings.nToPage = pending.toPage;
    }
    settings.nCopies = pending.copies;
    return TRUE;
}
