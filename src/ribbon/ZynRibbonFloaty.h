#pragma once
#include "ribbon/ZynRibbonPanelMenu.h"

// The small toolbar beside a selection. It fades as the mouse moves away, and closes.
class CZynRibbonFloaty : public CZynRibbonPanelMenu
{
    DECLARE_DYNCREATE(CZynRibbonFloaty)

public:
    CZynRibbonFloaty();
    ~CZynRibbonFloaty() override;

    // Shows copies of the elements above a point, or below it where there is no room. With a context menu, which is
    // shown next, it stays until something on it is clicked, and goes with the menu.
    BOOL ShowAt(CZynRibbonBar* bar, const CZynRibbonElementArray& elements, CPoint screen,
                BOOL withContextMenu = FALSE);
    BOOL IsWithContextMenu() const { return m_bWithContextMenu; }
    void CloseContextMenu();               // something on it was clicked
    void LeaveContextMenu();               // from now on it is one like any other
    static CZynRibbonFloaty* GetCurrent(); // null: none is open

    BOOL IsFloaty() const override { return TRUE; }
    HRESULT get_accName(VARIANT child, BSTR* name) override;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnTimer(UINT_PTR idEvent);
    DECLARE_MESSAGE_MAP()

private:
    enum : UINT_PTR { FadeTimer = 101 };

    BOOL UpdateTransparency(); // TRUE: it is another
    void ApplyTransparency();

    static inline CZynRibbonFloaty* m_pCurrent = nullptr;

    BOOL m_bWithContextMenu = FALSE;
    BYTE m_nAlpha = 0;
    BOOL m_bMouseWasInside = FALSE; // it leaves later then
    BOOL m_bKeepOpaque = FALSE;     // something has dropped from it, until the mouse is back
};
