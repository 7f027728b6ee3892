/*
 * Declares a property page whose check boxes each have a member that data exchange fills.
 */
#pragma once
#include "dialogs/customize/CustomizePageBase.h"

// What holds for all toolbars and menus. Every choice counts at once.
class CZynOptionsPage : public CCustomizePageBase
{
    DECLARE_DYNAMIC(CZynOptionsPage)

public:
    explicit CZynOptionsPage(BOOL hasMenuBar);

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;

    afx_msg void OnTooltips();
    afx_msg void OnRecentMenus();
    afx_msg void OnLargeIcons();
    afx_msg void OnLook2000();
    afx_msg void OnResetUsage();
    DECLARE_MESSAGE_MAP()

private:
    void EnableDependents();

    // Set once by the constructor; without a menu bar the controls for recently used menus are
    // hidden.
    BOOL m_bHasMenuBar;
    BOOL m_bTooltips;
    BOOL m_bShortcutKeys;
    BOOL m_bLargeIcons;
    BOOL m_bLook2000;
    BOOL m_bRecentMenus;
    BOOL m_bFullMenus;
};
