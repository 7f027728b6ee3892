/*
 * Draws the ribbon, bars, menus, lists and planner in the 2010 manner, and falls back on the 2007
 * base for what it doesn't handle itself. One static style number is shared by all instances;
 * SetStyle() changes it and, if this look is installed, has SetupColors() load the matching
 * resource and then repaints the windows. ReadRibbonSection() takes the backstage pictures and
 * text colours from the style's text, and the drawing methods use them later. Most of those
 * methods ask IsSkinned() first, and many hand the call to the base when it is false.
 */
#pragma once
// The 2010 look: the 2007 look with flat panels on one page, its own styles, and the backstage view.

#include "theme/ZynVisualManager2007.h"

// A Draw or Fill method that returns a COLORREF gives back the colour for the text on what it has
// painted, so callers should draw first and write afterwards.
class CZynVisualManager2010 : public CZynVisualManager2007
{
    DECLARE_DYNCREATE(CZynVisualManager2010)

public:
    // The values index the prefixes in GetStyleResourceID(), whose range check also needs Blue to
    // stay first and Black last.
    enum { Blue, Silver, Black }; // the other order than in 2007

    // The default argument lets DECLARE_DYNCREATE make an object without arguments.
    explicit CZynVisualManager2010(BOOL temporary = FALSE);

    // Returns FALSE when the installed look can't find the style's resource, and the style then
    // stays as it was. The second argument is ignored.
    static BOOL SetStyle(int style, int reserved = 0); // as in the base
    static int GetStyle() { return m_nStyle2010; }
    static void CleanStyle();
    static CString GetStyleResourceID(int style);

    int GetStyleNumber() const override { return 2010; }
    void ReadRibbonSection(const CString& text) override;
    void SetupColors() override;

    // These fixed answers, down to the caption spacing, hold whether or not a style is loaded.
    BOOL UseSmallMenuBarSysButtons() override { return TRUE; }
    BOOL UseNormalPaneCaptionButtons() override { return FALSE; }
    BOOL IsCaptionAreaDraggable() override { return TRUE; }
    BOOL IsRibbonPanelFlat() override { return TRUE; }
    int GetCaptionBarMargin() override { return 0; }
    int GetShortcutBarButtonMargin() override { return 6; }
    int GetQatExtraOffset() override { return 0; }
    int GetQatLeftOffset() override { return 13; }
    int GetRibbonGroupInset() override { return 3; }
    int GetRibbonCaptionSpacing() override { return 3; }

    void SetMainButtonColor(COLORREF color) override;
    void DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonBarOverlay(CDC* dc, CZynRibbonBar* bar, CRect rect) override;
    void DrawRibbonBarFrame(CDC* dc, CRect rect) override;
    void DrawRibbonMinimizeButton(CDC* dc, CZynRibbonButton* button, CRect rect) override;
    // Has to agree with DrawRibbonMinimizeButton() on when the style's own icon is used.
    CSize GetRibbonMinimizeButtonSize(CSize size) override;
    void DrawRibbonPanelSeparator(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    COLORREF DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    COLORREF FillRibbonButton(CDC* dc, CZynRibbonButton* button) override;
    CFont* GetRibbonButtonFont(CZynBaseRibbonElement* element) override;
    void DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect) override;
    void DrawRibbonContextCaptionText(CDC* dc, CZynRibbonContextCaption* caption, CRect rect,
                                      const CString& text) override;
    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient = FALSE) override;
    COLORREF GetCaptionBarTextColor(CZynCaptionBar* bar) override;
    void DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect) override;
    COLORREF DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                         BOOL disabled, BOOL dropDown, BOOL closes = FALSE) override;
    void DrawCaptionBarMessageButtonBorder(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                           BOOL disabled, BOOL dropDown, BOOL closes = FALSE) override;
    COLORREF DrawMenuLabel(CDC* dc, CRect rect) override;
    void DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed) override;
    void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text) override;
    void DrawShortcutBarSeparatorLine(CDC* dc, CRect rect) override;
    void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    BOOL DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text) override;
    void DrawControlSeparator(CDC* dc, CWnd* control, CRect rect, BOOL horizontal) override;
    COLORREF DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                      BOOL selected) override;
    COLORREF GetListCtrlItemBackColor(CWnd* list, int focused, BOOL disabled) override;
    COLORREF GetListItemBackColor(CWnd* list, BOOL selected) override;
    COLORREF GetTreeCtrlItemBackColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled) override;
    COLORREF GetTabCtrlBackColor(CZynTabCtrl* tabs) override;
    COLORREF GetTabCtrlBorderColor(CZynTabCtrl* tabs) override;
    COLORREF GetGridLineColor(CZynGridCtrl* grid) override;
    COLORREF GetGridTreeLineColor(CZynGridCtrl* grid) override;
    void GetTilesColors(CZynTilesColors& colors) override;
    void DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect) override;
    COLORREF DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected, BOOL noBorder,
                                   BOOL horizontal) override;

protected:
    COLORREF GetMainButtonTextColor(const CZynRibbonButton* button) const override;
    void DrawTabSkin(CDC* dc, CRect rect, CZynSkin& skin, BOOL active, BOOL hot, BOOL pressed) override;
    void DrawSeparatorLinesDefault(CDC* dc, CRect rect, BOOL horizontal) override;

    // Static, so it outlives the look: a style chosen before the look is created is found by its
    // constructor. CleanStyle() puts it back to Silver.
    static inline int m_nStyle2010 = Silver;
};
