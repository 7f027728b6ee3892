/*
 * Puts a dark skin on the 2007 theme by overriding its colour, brush and drawing methods, which
 * controls call through the theme object. Style text comes in through ReadStyle and the section
 * readers, SetupColors is the step for the colours, and the private fields hold values that the
 * drawing overrides can share. IsDarkTheme is the central switch: the button, separator and
 * toolbar answers and the private Has test are worked out from it at each call, so they change
 * together when the style or the skin state changes.
 */
#pragma once
// The Carbon look: the 2007 look with a dark style of its own. Without that style it is the black 2007 look.

#include "drawing/NoColor.h"
#include "graphics/ZynBrush.h"
#include "theme/ZynVisualManager2007.h"

// Override signatures must match the base class exactly; the override keyword turns a mismatch
// into a compile error instead of a method that is silently not called. Because the base is the
// 2007 class, whatever is not declared here behaves as it does there.
class CZynVisualManagerCarbon : public CZynVisualManager2007
{
    // Lets MFC create the theme from its runtime class alone. It needs a matching
    // IMPLEMENT_DYNCREATE in one source file and a constructor that can be called without
    // arguments.
    DECLARE_DYNCREATE(CZynVisualManagerCarbon)

public:
    // The default argument makes this the constructor that the dynamic creation above needs, so
    // don't drop it. The explicit keyword stops a plain BOOL from being turned into a theme object
    // by accident.
    explicit CZynVisualManagerCarbon(BOOL temporary = FALSE);

    // Static, so the name can be asked for without a theme object.
    static CString GetStyleResourceName() { return u"CARBON_IDX_ZYL_STYLE"; }

    // Turns all colours and pictures of the style by so many degrees and makes them stronger or, below 0, paler: by up
    // to 1, the full strength. Greys stay. The next theme of this class begins without it.
    virtual void SetHueSaturation(double hueOffset, double saturationOffset);
    // Has no work of its own: it runs SetupColors in full. The call is virtual, so a derived class
    // that overrides SetupColors gets its own version run here as well.
    virtual void ApplyHueSaturation() { SetupColors(); }

    void SetupColors() override;
    BOOL ReadStyle(const CString& text) override;
    void ReadGlobalsSection(const CString& text) override;
    void ReadMainWndSection(const CString& text) override;
    void ReadMenuSection(const CString& text) override;
    // Needs both conditions: the flag for the own style and a loaded skin. With m_bDark set but
    // IsSkinned false the answer is FALSE, and the methods below fall back to the light behaviour.
    // Other code should ask this method rather than the flag.
    BOOL IsDarkTheme() override { return m_bDark && IsSkinned(); }
    // This answer and the next are the exact opposite of IsDarkTheme, and UseToolbarControlColors
    // equals it. None of the three is stored, so there is nothing to keep in step when the style
    // changes.
    BOOL UseClassicButtonLook() override { return !IsDarkTheme(); } // white shadows of texts
    BOOL UseDefaultSeparatorLook(CWnd* control) override { return !IsDarkTheme(); }
    BOOL UseToolbarControlColors() override { return IsDarkTheme(); }

    COLORREF GetWindowBackColor() override;
    COLORREF GetWindowTextColor() override;
    COLORREF GetPromptTextColor() override;
    COLORREF GetLinkColor() override;
    COLORREF GetMainInstructionColor(CWnd* dialog) override;
    COLORREF GetUrlLinkColor(CWnd* button, BOOL visited) override;
    COLORREF GetLinkButtonColor(CWnd* button, BOOL visited, BOOL hot) override;
    COLORREF GetPopupWindowLinkColor(CZynPopupWindow* popup, BOOL visited) override;
    COLORREF GetEditTextColor(CWnd* edit) override;
    COLORREF FillBreadcrumbBackground(CDC* dc, CZynBreadcrumb* breadcrumb, CRect rect) override;
    COLORREF GetComboTextColor(CZynToolbarComboBoxButton* button, BOOL disabled, BOOL hot, BOOL dropped) override;
    COLORREF GetComboInnerBorderColor(CWnd* combo) override;
    BOOL OwnerDrawsComboList(CWnd* combo) override;
    COLORREF GetListBoxBackColor(CZynListBox* list) override;
    HBRUSH GetListCtrlBackBrush(CWnd* list) override;
    COLORREF GetListItemBackColor(CWnd* list, BOOL selected) override;
    COLORREF GetListCtrlSortColumnColor(CWnd* list) override;
    COLORREF GetEditorBackColor(CZynEditCtrl* editor) override;
    HBRUSH GetEditorBackBrush(CZynEditCtrl* editor) override;
    COLORREF GetEditorTextColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorMarginBackColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorLineNumberColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorCurrentLineColor(CZynEditCtrl* editor) override;
    COLORREF GetPaneBackColor(CZynPropList* list) override;
    COLORREF GetPropListGroupTextColor(CZynPropList* list) override;
    COLORREF GetPropListDisabledTextColor(CZynPropList* list) override;
    COLORREF GetPropListCommandTextColor(CZynPropList* list) override;
    COLORREF GetRibbonEditTextColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL disabled) override;
    COLORREF GetRibbonComboTextColor(CZynBaseRibbonElement* element, BOOL hot, BOOL disabled, BOOL prompt) override;
    HBRUSH GetEditBackBrush(CWnd* edit) override;
    HBRUSH GetEditCtlColors(CWnd* control, COLORREF& text, COLORREF& back) override;
    COLORREF FillListBoxBackground(CDC* dc, CZynListBox* list, CRect rect) override;
    void FillTasksPaneBackground(CDC* dc, CRect rect) override;
    COLORREF FillPropListBackground(CDC* dc, CZynPropList* list, CRect rect, COLORREF& back) override;
    void FillPropListPane(CDC* dc, CZynPropList* list, CRect rect) override;
    void GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner) override;
    void GetInfoBoxColors(void* infoBox, COLORREF& back, COLORREF& text, COLORREF& border, COLORREF& link) override;
    void GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors) override;
    COLORREF GetViewBackColor(CWnd* window) override;
    COLORREF GetCalculatorDisplayTextColor() override;
    void GetPlannerCellColors(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags, COLORREF& back,
                              COLORREF& secondBack, COLORREF& border, COLORREF& secondBorder, COLORREF& text) override;
    COLORREF GetAccentColor() override;
    void DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                          CZynToolbarComboBoxButton* button) override;
    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient = FALSE) override;
    void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    void DrawTabContent(CDC* dc, CRect rect, int index, BOOL active, CZynBaseTabWnd* tabs, COLORREF text) override;
    COLORREF DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused, BOOL selected) override;
    void GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link) override;
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border) override;
    void DrawToolbarFrameBorder(CDC* dc, CZynBaseToolBar* toolbar, CRect rect, CRect border) override;
    void DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal, BOOL maximized,
                              BOOL disabled, int glyph = -1) override;
    void DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL hot = FALSE) override;
    void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text) override;
    void DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active) override;
    void DrawMenuScrollButton(CDC* dc, CRect rect, BOOL down, BOOL highlighted, BOOL pressed, BOOL animated) override;
    int DrawShowAllButton(CDC* dc, CRect rect, int state = 0) override;
    void DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot) override;
    void DrawSpinButtonBackground(CDC* dc, CRect half, BOOL first, BOOL disabled, CWnd* window) override;
    void DrawDockingSplitter(CDC* dc, CZynSlider* slider, CRect rect, BOOL borderLine) override;
    void DrawSliderTicks(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL vertical, BOOL first,
                         BOOL alternateLook) override;
    void DrawPropertySheetNavBackground(CDC* dc, CZynPropertySheet* sheet, CRect rect) override;
    void DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect) override;
    COLORREF DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected) override;
    COLORREF DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    COLORREF GetTabCtrlBackColor(CZynTabCtrl* tabs) override;
    int GetToolbarImageEffect(CZynToolbarButton* button, BOOL hot) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight, COLORREF& face,
                      COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush, CBrush*& darkBrush) override;
    void GetCircularGaugeColors(CZynGaugeColors& colors) override;
    void GetLinearGaugeColors(CZynLinearGaugeColors& colors) override;
    COLORREF FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected, BOOL active,
                                   BOOL sorted) override;
    void GetGridItemDecorColors(CZynGridCtrl* grid, COLORREF& low, COLORREF& middle, COLORREF& high) override;
    COLORREF GetGridBorderColor() override;
    void GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme) override;
    void DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                             BOOL highlighted) override;
    COLORREF GetGanttHeaderTextColor(BOOL highlighted) override;

protected:
    void DrawFrameCaption(CDC* dc, CWnd* window, CRect rect, BOOL active) override;
    void DrawFrameSides(CDC* dc, CWnd* window, CRect rect, BOOL active) override;
    void DrawCaptionSysButtonBack(CDC* dc, CRect rect, BOOL closes, int state, BOOL small) override;
    void DrawStatusBarBackground(CDC* dc, CWnd* bar, CRect strip, CPoint barCorner, BOOL active) override;

private:
    // Tests for a picture of the dark style before drawing with it. The theme is checked first, so
    // outside the dark style the skin is not looked up at all and the answer is false. Inside the
    // body the parameter hides the namespace of the same name, so Skin(skin) is a call with the
    // parameter.
    bool Has(skin::Skin skin) { return IsDarkTheme() && Skin(skin).HasImage(); }
    void ReadCaptionButtons(const CString& text);
    bool DrawMiniBorder(CDC* dc, CRect rect, CRect border);
    CZynBrush GetGaugeFrame() const;

    // Degrees, where 0 means no turn. It starts neutral, as does the saturation below, so a new
    // object shows the style's colours as they are.
    double m_dHueOffset = 0;
    // Runs from -1 to 1, with 0 as the neutral middle. Negative values make colours paler.
    double m_dSaturationOffset = 0;
    // Not enough on its own to call the theme dark; IsDarkTheme also wants a loaded skin. It
    // starts as FALSE, so until it is set the object answers as a light theme.
    BOOL m_bDark = FALSE; // the own style is in use
    // As the style gives them, whatever the tint.
    COLORREF m_clrLinkText = 0, m_clrLinkHotText = 0;
    COLORREF m_clrActionText = 0; // commands of property lists
    // Both start as NoColor and not as 0, because 0 is black and so a real colour. That keeps "not
    // given" apart from "black".
    COLORREF m_clrMenuGutterLight = NoColor, m_clrMenuGutterDark = NoColor;
    // Unlike the gutter colours this has no unset state: 0 is plain black, so it must be filled in
    // before anything is painted with it.
    COLORREF m_clrPaper = 0; // behind edits, lists and tables
    // Has no GDI handle until a brush is created in it. The member owns that handle and deletes it
    // with the theme, so a raw HBRUSH taken from it must not be kept beyond the theme's life or
    // deleted by its receiver.
    CBrush m_brPaper;
};
