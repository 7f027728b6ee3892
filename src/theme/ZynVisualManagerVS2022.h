/*
 * Restyles CZynVisualManagerVS2019 by overriding its colour and drawing hooks. An override handles
 * the schemes that need another look and passes the rest, low-colour displays among them, to the
 * base class, so a change there shows through here too. The drawing methods hold no state: they
 * read palette members that the base classes keep and two caption text colours added here. The
 * palette therefore has to be set up before anything is drawn, and again after the scheme changes.
 */
#pragma once
// Darker dark, softer blue: framed highlights, and in the dark scheme captions that a thin strip of the accent colour
// marks as active.

#include "drawing/NoColor.h"
#include "theme/ZynVisualManagerVS2019.h"

class CZynVisualManagerVS2022 : public CZynVisualManagerVS2019
{
    DECLARE_DYNCREATE(CZynVisualManagerVS2022)

public:
    explicit CZynVisualManagerVS2022(BOOL temporary = FALSE);

    void UpdateBarColors() override;
    void SetupSchemeColors() override;
    void DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    void DrawBarCaptionText(CDC* dc, CZynBaseControlBar* bar, BOOL active, const CString& text, CRect rect) override;
    void DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal, BOOL maximized,
                              BOOL disabled, int glyph) override;
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text) override;
    void DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border) override;
    COLORREF GetAutoHideButtonTextColor(CZynAutoHideButton* button) override;
    COLORREF GetTabTextColor(CZynBaseTabWnd* tabs, BOOL active, BOOL focused, int index) override;
    COLORREF GetInactiveTabBackColor(CZynBaseTabWnd* tabs, int index) override;
    BOOL UseTabOwnColor(CZynBaseTabWnd* tabs, int index) override;
    COLORREF DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected) override;
    void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;

    int GetSmartDockingStyle() override;

    // Boxes
    void DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                          CZynToolbarComboBoxButton* button) override;
    void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                         CZynToolbarComboBoxButton* button) override;
    void DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot, CZynToolbarEditBoxButton* button) override;
    void DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                             CZynToolbarComboBoxButton* button) override;
    COLORREF DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused, BOOL selected) override;
    COLORREF GetComboBorderColor(CWnd* combo, BOOL hot) override;
    COLORREF GetComboInnerBorderColor(CWnd* combo) override;
    HBRUSH GetEditBackBrush(CWnd* edit) override;
    void GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner) override;
    void GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link) override;

    // Other controls
    BOOL DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text) override;
    COLORREF DrawListBoxCaption(CDC* dc, CWnd* list, CRect rect) override;
    void DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL lower,
                            BOOL disabled) override;
    BOOL DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command) override;
    void GetSwitchColors(CZynSwitchColors& colors, CWnd* control) override;
    COLORREF GetVisualContainerBackColor(void* owner) override;
    void GetTilesColors(CZynTilesColors& colors) override;

protected:
    using Base = CZynVisualManagerVS2019;

private:
    // Where this is false, many overrides go straight to the base, so that one test covers the
    // light and blue schemes and low colour together.
    bool IsDark() const; // and drawn in many colours
    // Gives edit boxes, combo boxes and drop buttons one background, so that the parts of a combo
    // box match when they are drawn one after the other.
    COLORREF GetBoxFill(BOOL disabled, BOOL marked) const;

    // In the dark scheme it also serves highlighted auto-hide buttons, active or focused tabs and
    // the links of edit boxes, so a new value changes these as well.
    COLORREF m_clrFlatCaptionTextActive = NoColor;
    // The counterpart for the remaining auto-hide buttons and tabs, and for the prompt text of
    // edit boxes. Both stay NoColor until the setup assigns them.
    COLORREF m_clrFlatCaptionTextInactive = NoColor;
};
