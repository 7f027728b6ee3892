#pragma once
#include <vector>

#include "bars/ZynBaseTabbedBar.h"

// What docking panes become when they are dropped onto each other: one pane, with a tab for each.
class CZynTabbedControlBar : public CZynBaseTabbedBar
{
    DECLARE_SERIAL(CZynTabbedControlBar)

public:
    explicit CZynTabbedControlBar(BOOL autoDestroy = FALSE) : CZynBaseTabbedBar(autoDestroy) {}

    BOOL AreTabsAtBottom() const;

    void OnPressCloseButton() override; // closes the active tab
    void GetTabArea(CRect& topRect, CRect& bottomRect) const override;
    BOOL DetachControlBar(CWnd* bar, int tab, int method, BOOL hide = FALSE) override;
    BOOL FloatTab(CWnd* bar, int tab) override;

    // After a change of theme, and of these settings.
    static void ResetTabs();

    static inline CRuntimeClass* m_pTabWndClass = nullptr; // null: CZynTabWnd
    static inline int m_nDefaultTabStyle = 0;
    static inline BOOL m_bTabsAlwaysTop = FALSE;
    static inline BOOL m_bTabsAutoColor = FALSE;
    static inline std::vector<COLORREF> m_arTabAutoColors; // empty: the usual ones

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    DECLARE_MESSAGE_MAP()

private:
    void ApplyTabSettings();

    static inline std::vector<HWND> m_arLiving;
};
