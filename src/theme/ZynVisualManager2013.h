#pragma once
// A white, flat office: grey lines, highlights in a pale accent colour, and no frames where space will do. Its three
// schemes differ in how much grey the bars have. The later office looks derive from it.

#include "theme/ZynVisualManagerVS2012.h"

class CZynVisualManager2013 : public CZynVisualManagerVS2012
{
    DECLARE_DYNCREATE(CZynVisualManager2013)

public:
    enum Scheme { White, LightGray, DarkGray };

    explicit CZynVisualManager2013(BOOL temporary = FALSE);

    static void SetScheme(int scheme);
    static int GetScheme() { return m_nScheme; }

    // What derived themes change
    virtual COLORREF GetMiniFrameBorderColor(CZynMiniFrameWnd* frame, BOOL active) { return COLORREF(-1); }
    virtual COLORREF GetScrollBarButtonColor(BOOL hot, BOOL pressed, BOOL disabled);
    virtual COLORREF GetToolbarComboBorderColor(CZynToolbarComboBoxButton* button);

    void SetupColors() override;
    void UpdateBarColors() override;
    void SetupSchemeColors() override;
    COLORREF GetThemePaletteColor(int index) override;
    BOOL IsDarkTheme() override { return FALSE; }
    BOOL UseThemedIcons() override { return FALSE; }
    COLORREF GetDockingBarBorderColor() override { return COLORREF(-1); }
    COLORREF GetTabSeparatorColor(CZynBaseTabWnd*, BOOL) override { return COLORREF(-1); }
    BOOL UseFlatTabbedBarLayout() override;
    BOOL UseLargeCaptionFont() override;
    BOOL UseLayeredPopupWindows() override;
    BOOL IsCaptionBarMessageFramed() override { return FALSE; }
    BOOL UsePropertySheetFlatNav() override { return TRUE; }
    BOOL IsGridHeaderFlat() override { return TRUE; }
    BOOL UseWhiteDialogBackground() override { return TRUE; }
    BOOL IsMenuBarTextUpperCase() override { return FALSE; }

protected:
    using Base = CZynVisualManagerVS2012;

    void SetPlannerSystemColors();

    static int m_nScheme;

    COLORREF m_clrPaletteIconBorder = COLORREF(-1); // of gallery icons
    COLORREF m_clrPaletteIconBorderHot = COLORREF(-1);
    BOOL m_bUseBasePalette = FALSE; // the accent colours of the family
    COLORREF m_clrPlannerBack = 0xFF000000;
    COLORREF m_clrPlannerCaptionText = 0xFF000000;
    COLORREF m_clrPlannerCaptionTextToday = 0xFF000000;
    COLORREF m_clrPlannerCaptionTextFlat = 0xFF000000;
    COLORREF m_clrPlannerCaptionTextFlatSel = 0xFF000000;
    COLORREF m_clrPlannerCellText = 0xFF000000;
    COLORREF m_clrPlannerExtra = 0xFF000000;
    COLORREF m_clrPlannerSelectionBase = 0xFF000000; // unset: from the planner's own colour
    COLORREF m_clrBarCaptionActive = COLORREF(-1);
    COLORREF m_clrBarCaptionInactive = COLORREF(-1);
    COLORREF m_clrBarCaptionTextActive = COLORREF(-1);
    COLORREF m_clrBarCaptionTextInactive = COLORREF(-1);
    COLORREF m_clrTabTextActive = COLORREF(-1); // of documents
    COLORREF m_clrTabText = COLORREF(-1);
    COLORREF m_clrTabTextActiveInBar = COLORREF(-1); // of panes
    COLORREF m_clrTabTextInBar = COLORREF(-1);
    COLORREF m_clrTabAreaInBar = COLORREF(-1); // hot tabs; -1: as other highlights
    // Edit and combo boxes on docked toolbars; -1: as elsewhere.
    COLORREF m_clrToolbarEditBack = COLORREF(-1);
    COLORREF m_clrToolbarEditBorder = COLORREF(-1);
    COLORREF m_clrToolbarEditBorderDisabled = COLORREF(-1);
    COLORREF m_clrToolbarComboButton = COLORREF(-1);
    COLORREF m_clrToolbarComboButtonHot = COLORREF(-1);
    COLORREF m_clrToolbarEditReadOnly = COLORREF(-1);
    CBrush m_brToolbarEditBack;
    CBrush m_brToolbarComboButton;
    CBrush m_brToolbarComboButtonHot;
    CBrush m_brToolbarEditReadOnly;
};
