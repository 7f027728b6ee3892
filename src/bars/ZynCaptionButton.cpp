#include "bars/ZynCaptionButton.h"

IMPLEMENT_DYNAMIC(CZynCaptionButton, CObject)

int CZynCaptionButton::GetGlyph(BOOL horizontal, BOOL maximized) const
{
    switch (m_nHit) {
    case HTMAXBUTTON: return maximized ? 15 : 16;
    case HTMINBUTTON: return maximized ? 46 : 47; // the pin: the pane's minimize button hides it at the edge
    default: return 5;
    }
}
