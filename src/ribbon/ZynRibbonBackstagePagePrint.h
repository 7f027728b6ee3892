#pragma once
#include "dialogs/ZynDialog.h"

// The page of the backstage view that prints the document: printer, settings and preview.
class CZynRibbonBackstagePagePrint : public CZynDialog
{
    DECLARE_DYNCREATE(CZynRibbonBackstagePagePrint)

public:
    int m_nPreviewZoom = 100; // percent, at most
};
