/*
 * Declares the manager that repaints bars, menus and ribbon over the XP look. SetupColors prepares
 * the palette that the drawing overrides read; whatever isn't overridden here is inherited.
 */
#pragma once
// The Scenic look: the desktop's own style with a plain white ribbon.

#include "theme/ZynWinXPVisualManager.h"

class CZynVisualManagerScenic : public CZynWinXPVisualManager
{
    DECLARE_DYNCREATE(CZynVisualManagerScenic)

public:
    // DYNCREATE builds the object without arguments, so the parameter needs its default.
    explicit CZynVisualManagerScenic(BOOL temporary = FALSE);

    // May be called repeatedly, as it starts again from the system's button colours.
    void SetupColors() override;
    BOOL GetToolTipParams(CZynToolTipParams& params, int kind) override;

    // Bars and menus
    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient = FALSE) override;
    void FillPopupMenuBackground(CDC* dc, CRect rect) override;
    void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text) override;

    // Ribbon
    int GetQatLeftOffset() override { return 13; }
    void DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button) override;
    // The COLORREF results in this group are for the caller to use; this one and
    // FillRibbonPanelCaption paint nothing themselves.
    COLORREF DrawRibbonBottomLine(CDC* dc, CZynRibbonBar* bar, CRect rect) override;
    COLORREF DrawRibbonPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect, CRect caption) override;
    COLORREF FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button) override;
    void DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonCaptionButton(CDC* dc, CZynRibbonCaptionButton* button) override;
};
