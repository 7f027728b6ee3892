/*
 * Declares a manager whose overrides mainly serve the blue scheme and otherwise forward to the
 * base. The two colours at the end are its only own state; SetupSchemeColors assigns them, and the
 * drawing methods for buttons and combos read them.
 */
#pragma once
// As its base in the light and the dark scheme; the blue one has deep blue captions, the active ones in gold.

#include "drawing/NoColor.h"
#include "theme/ZynVisualManagerVS2013.h"

class CZynVisualManagerVS2019 : public CZynVisualManagerVS2013
{
    DECLARE_DYNCREATE(CZynVisualManagerVS2019)

public:
    // Callable without arguments, as dynamic creation requires.
    explicit CZynVisualManagerVS2019(BOOL temporary = FALSE);

    void UpdateBarColors() override;
    void SetupSchemeColors() override;
    void DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    // Paints the ground and returns the colour for the text that goes on it; the other drawing
    // methods that return a COLORREF follow the same pattern.
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border) override;
    void FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element) override;
    void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                         CZynToolbarComboBoxButton* button) override;
    void DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                             CZynToolbarComboBoxButton* button) override;
    COLORREF DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused, BOOL selected) override;
    COLORREF DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                      BOOL selected) override;
    COLORREF GetListCtrlItemBackColor(CWnd* list, int focused, BOOL disabled) override;
    COLORREF GetListCtrlItemTextColor(CWnd* list, int focused, BOOL disabled) override;
    // The colours go in both directions: a background that comes in already set is respected.
    void GetInfoBoxColors(void* infoBox, COLORREF& back, COLORREF& text, COLORREF& border, COLORREF& link) override;
    void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text) override;
    COLORREF FillRibbonButton(CDC* dc, CZynRibbonButton* button) override;
    BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) override;
    COLORREF FillGridSelectedHeader(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL horizontal) override;

protected:
    using Base = CZynVisualManagerVS2013;

    COLORREF m_clrButtonHighlight = NoColor; // buttons under the mouse, except in menus
    // Border of a hot or dropped combo. None means that the scheme has no such border, and both
    // combo methods then use the base.
    COLORREF m_clrComboBorderHot = NoColor;
};
