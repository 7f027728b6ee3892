#pragma once
#include "platform/platform.h"

// A button in the caption of a docked pane, a mini-frame or a tab window.
class CZynCaptionButton : public CObject
{
    DECLARE_DYNAMIC(CZynCaptionButton)

public:
    explicit CZynCaptionButton(UINT hit = HTNOWHERE) : m_nHit(hit) {}

    CRect GetRect() const { return m_rect; }
    BOOL IsPressed() const { return (m_bPushed && m_bHighlighted) || m_bFocused; }
    virtual int GetGlyph(BOOL horizontal, BOOL maximized) const;

    UINT m_nHit; // the answer to WM_NCHITTEST over it
    CRect m_rect;
    BOOL m_bPushed = FALSE;
    BOOL m_bHighlighted = FALSE;
    BOOL m_bFocused = FALSE;
    COLORREF m_clrForeground = COLORREF(-1);
};
