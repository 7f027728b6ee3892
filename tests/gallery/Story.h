#pragma once
#include "frames/ZynPrintSettings.h"

// A view of nine pages to print, each with text, a rectangle and an ellipse.
class Story : public CView
{
public:
    BOOL OnPreparePrinting(CPrintInfo* info) override
    {
        info->SetMaxPage(9);
        return PrepareViewPrinting(this, info);
    }
    void OnPrint(CDC* dc, CPrintInfo* info) override;
    void OnDraw(CDC*) override {}

protected:
    DECLARE_MESSAGE_MAP()
};
