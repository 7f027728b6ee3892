#pragma once
// What the ribbon's page for printing has chosen for the next job: the view then prints without asking again.

#include "platform/platform.h"

struct CZynPendingPrint {
    // Of the dialog's settings, the ones that such a page decides.
    static constexpr DWORD Choices = PD_SELECTION | PD_PAGENUMS | PD_COLLATE | PD_PRINTTOFILE;

    DWORD flags = 0;
    WORD fromPage = 0;
    WORD toPage = 0;
    WORD copies = 0;
    bool isPending = false;
    HWND view = nullptr; // the one whose job it is; others ask as usual
};
CZynPendingPrint& PendingPrint();

// The library's views call it where others call DoPreparePrinting.
BOOL PrepareViewPrinting(CView* view, CPrintInfo* info);
