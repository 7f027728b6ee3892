#pragma once
#include "dialogs/ZynDialog.h"

// What a program derives its own page from that prints the document. The print command opens that page in place of the
// preview; by itself this class shows nothing.
class CZynRibbonBackstagePagePrint : public CZynDialog
{
    DECLARE_DYNCREATE(CZynRibbonBackstagePagePrint)

public:
    int m_nPreviewZoom = 100; // percent, at most
};
