/*
 * Overrides the drawing and colour hooks of the VS2005 manager for bars, popup menus, tabs,
 * docking and ribbon controls; a hook not listed here keeps the inherited look. The drawing
 * methods paint into the device context and rectangle they are given, and some also hand a colour
 * back, as the return value or through a reference. The VS2010 manager derives from this class and
 * calls these methods in its low-colour mode and for cases it does not draw itself, so a change
 * here can show in that theme too.
 */
#pragma once
// Rounded menu highlights, and one gradient across the frame under all tabs.

#include "theme/ZynVisualManagerVS2005.h"

class CZynVisualManagerVS2008 : public CZynVisualManagerVS2005
{
    DECLARE_DYNCREATE(CZynVisualManagerVS2008)

public:
    // The default argument also makes this the constructor without arguments that
    // DECLARE_DYNCREATE needs to create the object from its runtime class.
    explicit CZynVisualManagerVS2008(BOOL temporary = FALSE);

    void SetupColors() override;

    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient) override;
    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    COLORREF DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup) override;

    // text is a reference so that the override can replace the caller's text colour with one that
    // suits the highlight.
    void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text) override;
    COLORREF DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected) override;
    void DrawEmbeddedPaletteBorder(CDC* dc, CRect rect) override;
    void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    int GetMenuItemHorzMargin() override;
    // The rectangle holds four margins, not a position.
    CRect GetMenuItemPadding() override;

    void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs) override;
    void DrawTabStripBorder(CDC* dc, CZynBaseTabWnd* tabs, BOOL vertical, CRect rect, CBrush* brush,
                            CPen* pen) override;
    BOOL FillTabAreaWithTabColor(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    void GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight, COLORREF& face,
                      COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush, CBrush*& darkBrush) override;
    BOOL AlwaysHighlightHotTab() override { return TRUE; }
    int GetMdiTabStyle() override { return 4; }
    BOOL IsTabFrame3D() override { return FALSE; }

    void DrawAutoHideButtonBorder(CDC* dc, CRect rect, CRect widths, CZynAutoHideButton* button) override;
    int GetSmartDockingStyle() override;

    COLORREF FillRibbonButton(CDC* dc, CZynRibbonButton* button) override;
    COLORREF GetRibbonEditBackColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL focused, BOOL disabled) override;
    COLORREF GetRibbonEditTextColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL disabled) override;
    BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) override;

protected:
    struct HighlightColors {
        COLORREF light, dark, border;
    };

    HighlightColors GetMenuHighlightColors() const;
    // With the separator line at its right.
    void FillImageColumn(CDC* dc, CRect column, COLORREF color);
    int GetImageColumnWidth(); // of menus

    // Set after the VS2005 constructor has finished and before the body of this class's
    // constructor starts.
    BOOL m_bVistaLook = FALSE; // bars wear the colours of the desktop's explorer
};
