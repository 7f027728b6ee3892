#pragma once
#include "platform/platform.h"

class CZynAutoHideToolBar;
class CZynDockingControlBar;
struct CZynAccessibilityData;

// The button of an auto-hidden pane at the edge of the frame.
class CZynAutoHideButton : public CObject
{
    DECLARE_DYNCREATE(CZynAutoHideButton)

public:
    static inline int m_nBorderSize = 1;
    static inline int m_nMargin = 2;
    static inline int m_nTextOffset = 2;
    static inline int m_nFlatTextOffset = 10;
    static inline BOOL m_bFlatLook = TRUE; // buttons of a group overlap, only the active one shows its text; by theme
    static inline int m_nNoIconSpacing = 0;

    virtual BOOL Create(CZynAutoHideToolBar* toolBar, CZynDockingControlBar* pane, DWORD alignment);
    virtual void ShowButton(BOOL show) { m_bVisible = show; }
    virtual BOOL IsVisible() { return m_bVisible; }
    virtual void HighlightButton(BOOL on) { m_bHighlighted = on; }
    virtual BOOL IsHighlighted() { return m_bHighlighted; }
    virtual void OnDraw(CDC* dc);
    virtual void OnFillBackground(CDC* dc, CRect rect);
    virtual void OnDrawBorder(CDC* dc, CRect rect, CRect borderWidthsRect);
    // With a leader the pane becomes a tab of it, with none it goes back to its place.
    virtual void UnpinPane(CZynDockingControlBar* leader);
    virtual BOOL GetAccessibilityData(long reserved, CZynAccessibilityData& data);
    virtual CSize GetTextSize();

    CSize CalcSize(BOOL ignoreRow);
    void ShowPane(BOOL show); // slides it out or in
    BOOL IsHorizontal() const { return (m_dwAlignment & CBRS_ORIENT_HORZ) != 0; }

    CRect m_rect{0, 0, 0, 0}; // in the toolbar
    DWORD m_dwAlignment = 0;
    BOOL m_bVisible = FALSE;
    BOOL m_bHighlighted = FALSE;
    CZynAutoHideToolBar* m_pToolBar = nullptr;
    CZynDockingControlBar* m_pPane = nullptr;

private:
    static BOOL IsFlat();
    CString GetText() const;
    CString GetDrawnText() const;
    CFont* GetFont() const;
    CSize GetIconSize(HICON icon) const;
};
