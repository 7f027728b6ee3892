#pragma once
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"

// The popup window of the ribbon: a collapsed panel, or the menu of a button.
class CZynRibbonPanelMenu : public CZynPopupMenu
{
    DECLARE_DYNCREATE(CZynRibbonPanelMenu)

public:
    CZynRibbonPanelMenu() = default;
    explicit CZynRibbonPanelMenu(CZynRibbonPanel* panel) : m_wndRibbonBar(panel) {}
    CZynRibbonPanelMenu(CZynRibbonBar* bar, const CZynRibbonElementArray& elements, int rowMode = 0,
                        BOOL fillTexts = FALSE, BOOL simplified = FALSE)
        : m_wndRibbonBar(bar, elements, rowMode, fillTexts, simplified)
    {
    }

    explicit CZynRibbonPanelMenu(CZynRibbonPaletteButton* gallery);

    // Of a minimized ribbon; it stands exactly where it is put.
    CZynRibbonPanelMenu(CZynRibbonCategory* category, int width, int height)
        : m_wndRibbonBar(category, CSize(width, height))
    {
        m_bKeepOnScreen = FALSE;
    }

    CZynPopupMenuBar* GetMenuBar() override { return &m_wndRibbonBar; }
    CZynRibbonPanelMenuBar& GetPanelMenuBar() { return m_wndRibbonBar; }

    BOOL IsCloseWithSubMenu() const override { return m_bCloseWithSubMenu || m_wndRibbonBar.IsMainPanel(); }
    BOOL PassesOutsideClick() const override { return IsFloaty() && !m_wndRibbonBar.m_bQATMenuLook; }
    BOOL IsScrollUpAvailable() const override { return m_wndRibbonBar.m_nFirstRow > 0; }
    BOOL IsScrollDownAvailable() const override;
    BOOL DrawFrame(CDC* dc) override;
    void UpdateCommandUI() override;
    int GetBorderSize() const override;
    int GetMaxFirstRow() const override;
    void RecalcLayout(BOOL notify = TRUE) override;
    virtual void OnHighlightElement(CZynBaseRibbonElement* element) {} // by mouse or keyboard; null: none any more

    BOOL m_bCloseWithSubMenu = FALSE; // a command of a submenu closes this one, too

protected:
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg BOOL OnMouseWheel(UINT flags, short delta, CPoint point);
    afx_msg void OnDestroy();
    DECLARE_MESSAGE_MAP()

    CZynRibbonPanelMenuBar m_wndRibbonBar;

private:
    BOOL m_bInWheel = FALSE;
};
