#pragma once
#include "platform/platform.h"

// A button in the caption of a docked pane, a mini-frame or a tab window.
class CZynCaptionButton : public CObject
{
    DECLARE_DYNAMIC(CZynCaptionButton)

public:
    explicit CZynCaptionButton(UINT hit = HTNOWHERE) : m_nHit(hit) {}

    virtual CRect GetRect() const { return m_bHidden ? CRect(0, 0, 0, 0) : m_rect; }
    BOOL IsPressed() const { return (m_bPushed && m_bHighlighted) || m_bFocused; }
    virtual int GetGlyph(BOOL horizontal, BOOL maximized) const;
    // What screen readers tell of it; FALSE where it has no words of its own.
    virtual BOOL GetAccessibleName(CString& name) const { return FALSE; }
    virtual BOOL GetAccessibleDescription(CString& description) const { return FALSE; }

    UINT m_nHit; // the answer to WM_NCHITTEST over it
    CRect m_rect;
    BOOL m_bPushed = FALSE;
    BOOL m_bHighlighted = FALSE;
    BOOL m_bFocused = FALSE;
    BOOL m_bHidden = FALSE;
    BOOL m_bEnabled = TRUE;
    COLORREF m_clrForeground = COLORREF(-1);
};
