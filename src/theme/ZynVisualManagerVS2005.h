#pragma once
// The look of a workshop: tabs that continue the ground of their bar, captions in the highlight colour, auto-hide
// buttons shaped like tabs. All later looks of the family derive from it.

#include <vector>

#include "drawing/NoColor.h"
#include "theme/ZynVisualManager2003.h"

class CZynVisualManagerVS2005 : public CZynVisualManager2003
{
    DECLARE_DYNCREATE(CZynVisualManagerVS2005)

public:
    explicit CZynVisualManagerVS2005(BOOL temporary = FALSE);

    static inline BOOL m_bRoundedAutoHideButtons = FALSE;

    // Of an auto-hide button at that side of the frame (CBRS_ALIGN_...); tabs have the same shape. Open towards the
    // frame's edge.
    virtual std::vector<CPoint> CreateAutoHideButtonOutline(CRect rect, DWORD side);

    CZynThemeSwitches GetSwitches() const override { return CZynThemeSwitches::Modern(); }
    void SetupColors() override;
    void FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element = nullptr) override;

    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    void DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal, BOOL maximized,
                              BOOL disabled, int glyph) override;
    int GetBarCaptionExtraHeight() override { return -2; }
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawTasksPaneBorder(CDC* dc, CRect rect) override;
    void DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal) override;
    COLORREF GetPaneBackColor(CZynPropList* list) override;
    BOOL HasShortcutBarBorders(CZynOutlookWnd*) override { return FALSE; }
    BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) override;

    void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight, COLORREF& face,
                      COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush, CBrush*& darkBrush) override;
    int GetMdiTabStyle() override { return 1; }
    int GetTabbedBarTabStyle() override;

    BOOL IsAutoHideButtonFlat() override { return m_bRoundedAutoHideButtons; }
    void DrawAutoHideButtonBackground(CDC* dc, CRect rect, CZynAutoHideButton* button) override;
    void DrawAutoHideButtonBorder(CDC* dc, CRect rect, CRect widths, CZynAutoHideButton* button) override;

protected:
    enum WindowsScheme { NoStyle = -1, OtherStyle, BlueStyle, OliveStyle, SilverStyle };

    void ClipToOutline(CDC* dc, const std::vector<CPoint>& outline); // besides the clip that there is

    COLORREF m_clrActiveTabBorder = NoColor; // from the desktop's visual style
    CPen m_penActiveTabBorder;
    CBrush m_brMenuButtonBack; // menu buttons under the mouse
    CBrush m_brMenuButtonPressed;
    int m_nWindowsColorScheme = BlueStyle;

private:
    void TunePalette();
};
