/*
 * Declares a manager that changes colours, tabs, combo borders and menu images of its base and
 * inherits the rest. It is itself a base, so the overrides here also serve derived managers that
 * call back into them.
 */
#pragma once
// The flat look with paler menus, highlights tinted by the accent colour, and menu names as they are written.

#include "theme/ZynVisualManagerVS2012.h"

class CZynVisualManagerVS2013 : public CZynVisualManagerVS2012
{
    DECLARE_DYNCREATE(CZynVisualManagerVS2013)

public:
    // The default argument makes this the default constructor as well, which dynamic creation
    // needs.
    explicit CZynVisualManagerVS2013(BOOL temporary = FALSE);

    void UpdateBarColors() override;
    void SetupSchemeColors() override;
    void DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    BOOL MarkActiveTabWithLine(CZynBaseTabWnd* tabs) override;
    BOOL UseFlatTabbedBarLayout() override;
    // Tests neither scheme nor colour depth, unlike the two BOOL overrides above.
    BOOL IsMenuBarTextUpperCase() override { return FALSE; }
    COLORREF GetTabStripColor(CZynBaseTabWnd* tabs) override;
    COLORREF GetTabTextColor(CZynBaseTabWnd* tabs, BOOL active, BOOL focused, int index) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                         CZynToolbarComboBoxButton* button) override;

protected:
    using Base = CZynVisualManagerVS2012;
};
