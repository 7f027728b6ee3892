#pragma once
#include "bars/ZynBaseControlBar.h"

// A bar under the frame's top edge that shows a caption, or a message with a button.
class CZynCaptionBar : public CZynBaseControlBar
{
    DECLARE_DYNAMIC(CZynCaptionBar)

public:
    BOOL IsMessageBarMode() const { return m_bMessageBarMode; }

    BOOL m_bMessageBarMode = FALSE;
    COLORREF m_clrBackground = COLORREF(-1); // its own, -1 the theme's
    COLORREF m_clrMessage = COLORREF(-1);
};
