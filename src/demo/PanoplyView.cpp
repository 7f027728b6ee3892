/*
 * Gives the opening page its text, caption and margin, all in the constructor, before the view has
 * a window.
 */
#include "demo/PanoplyView.h"

IMPLEMENT_DYNCREATE(CPanoplyView, CZynInfoBoxView)

CPanoplyView::CPanoplyView()
{
    m_strBody =
        u"This sample application demonstrates all CView-derived windows introduced by the Quorvel Pro library. "
        u"Please choose the view by clicking the shortcut bar icon on the left side.\r\n\r\n"
        u"Please note that this sample illustrates the very basic functionality of each view type, so please refer "
        u"to a view-specific example (like ZynGridExample or ZynChartExample) to explore all functionality of this "
        u"type of view.";
    // Added to the caption that the base constructor has left.
    m_strCaption += u" sample application";
    SetHorzMargin(20);
}
