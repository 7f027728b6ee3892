/*
 * Derives a palette from the desktop's Windows scheme and paints bars, captions, tabs and
 * auto-hide buttons with it. SetupColors has to run before anything is drawn: it lets the 2003
 * look fill the shared colours, has TunePalette shift them for the scheme found, and then builds
 * the brushes and the pen that the drawing methods pick up. Most drawing methods first sort out
 * the cases they leave to an older look, low colour above all, and paint the rest themselves. The
 * auto-hide methods share one outline, which serves both as clip for the ground and as path for
 * the border.
 */
#include "theme/ZynVisualManagerVS2005.h"

#include "bars/ZynCaptionButton.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynTabbedControlBar.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynValueScope.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/DrawTools.h"
#include "theme/SteppedOutline.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

IMPLEMENT_DYNCREATE(CZynVisualManagerVS2005, CZynVisualManager2003)

static ThemeRegistry registered(4, RUNTIME_CLASS(CZynVisualManagerVS2005));

namespace
{

COLORREF Percent(COLORREF color, int percent)
{
    return Painter::ScaleColorPercent(color, percent);
}

COLORREF Mix(COLORREF first, COLORREF second, double lightness, int a, int b)
{
    return Painter::BlendColorsHSV(first, second, lightness, a, b);
}

bool IsSideways(DWORD side)
{
    return side == CBRS_ALIGN_LEFT || side == CBRS_ALIGN_RIGHT;
}

}

CZynVisualManagerVS2005::CZynVisualManagerVS2005(BOOL temporary) : CZynVisualManager2003(temporary)
{
    m_bFillsAllTabs = TRUE;
    m_bTabEdges3D = FALSE;
    m_bMenuImageFrame = TRUE;
    m_bShadowUnderOpenButton = TRUE;
    m_bLineAfterLastTab = FALSE;
}

void CZynVisualManagerVS2005::SetupColors()
{
    // The member is changed for the block below, so the choice that really applies is kept in a
    // local. The base sees TRUE only when standard schemes are on and the scheme is silver; for
    // blue and olive it builds its other palette, which TunePalette then adjusts.
    const BOOL standardSchemes = m_bStandardSchemes;
    m_clrHotButtonBorder = None;
    m_nWindowsColorScheme = GetStandardWindowsTheme();
    {
        // Only silver is taken over as it is.
        CZynValueScope<BOOL> schemes(m_bStandardSchemes, standardSchemes && m_nWindowsColorScheme == SilverStyle);
        CZynVisualManager2003::SetupColors();
    }
    // Leaving here keeps the menu button brushes, the tab border colour and its pen as they were
    // before the call. Only m_clrHotButtonBorder has been reset, and the scheme number refreshed.
    if (!standardSchemes)
        return;
    constexpr int BorderColor = 3801;
    // None stays in place if there is no combo box theme, no theme function, or no such colour in
    // the style. Then no pen is made below, and active tabs get no border of their own.
    m_clrActiveTabBorder = None;
    if (COLORREF border; m_hThemeComboBox && m_pfGetThemeColor &&
                         m_pfGetThemeColor(m_hThemeComboBox, 5, 0, BorderColor, &border) == S_OK)
        m_clrActiveTabBorder = border;

    // These two are the values for low colour, where no tuning takes place. Otherwise both are
    // replaced below, so the m_clrHighlightDn read here doesn't matter even though TunePalette may
    // change it.
    COLORREF menuButton = m_clrBarBack, pressed = m_clrHighlightDn;
    if (!IsLowColor()) {
        TunePalette();
        menuButton = Percent(m_clrBarBack, 107);
        pressed = GetThemeSystemColor(COLOR_HIGHLIGHT);
        m_clrSeparator = Percent(SystemInfo().m_clrBarFace, 84);
        Renew(m_penSeparator, m_clrSeparator);
    }
    Renew(m_brMenuButtonBack, menuButton);
    Renew(m_brMenuButtonPressed, pressed);
    // The old pen goes first because a CPen that still holds a handle must not be created again,
    // and SetupColors can run more than once. It also goes when there is no colour now, since
    // DrawTab takes the mere existence of the pen as the sign to draw a border.
    m_penActiveTabBorder.DeleteObject();
    if (m_clrActiveTabBorder != None)
        m_penActiveTabBorder.CreatePen(PS_SOLID, 1, m_clrActiveTabBorder);
    m_clrInactiveTabText = SystemInfo().m_clrBtnDkShadow;
}

// The order of steps counts, as later colours are made from earlier results. For example, the
// light customize colour is mixed from the dark one before the blue branch takes that down to 90
// percent.
void CZynVisualManagerVS2005::TunePalette()
{
    const CZynSystemInfo& info = SystemInfo();
    const bool blue = m_nWindowsColorScheme == BlueStyle, olive = m_nWindowsColorScheme == OliveStyle;
    m_clrCustomizeLight = Mix(m_clrCustomizeDark, info.m_clrBarFace, 1.5, 1, 1);
    if (blue || olive) {
        m_clrToolbarDark = Percent(m_clrToolbarDark, 83);
        m_clrToolbarLight = Mix(GetBaseThemeColor(), GetThemeSystemColor(COLOR_WINDOW), 1.0, 3, 2);
    } else if (!m_bStandardScheme) {
        m_clrToolbarLight = Mix(m_clrToolbarLight, info.m_clrBarHilite, 1.05, 1, 1);
    }
    if (blue) {
        m_clrCustomizeDark = Percent(m_clrCustomizeDark, 90);
        m_clrCustomizeLight = Percent(m_clrCustomizeLight, 115);
        m_clrToolbarEdge = Percent(m_clrToolbarEdge, 85);
    } else if (olive) {
        // Both fields get the same value, 110 percent of the edge colour the base left. The
        // customize colour it had set is dropped.
        m_clrToolbarEdge = m_clrCustomizeDark = Percent(m_clrToolbarEdge, 110);
        m_clrCustomizeLight = Percent(m_clrCustomizeLight, 120);
        m_clrHighlightDn = info.m_clrHilite;
        m_clrHighlight = Percent(info.m_clrHilite, 124);
        m_clrHighlightChecked = m_clrHotDark = Percent(GetThemeSystemColor(COLOR_GRADIENTACTIVECAPTION), 98);
        m_clrHotLight = Percent(m_clrHighlightChecked, 120);
        // Brushes don't follow the colour fields, so each one whose colour changed above has to be
        // made again, or fills would still show the base's colours.
        Renew(m_brHighlight, m_clrHighlight);
        Renew(m_brHighlightDn, m_clrHighlightDn);
        Renew(m_brHighlightChecked, m_clrHighlightChecked);
    } else if (m_nWindowsColorScheme != SilverStyle) {
        m_clrToolbarEdge = m_clrToolbarDark;
    }
    // This has to follow the change of m_clrToolbarLight above: the light dock colour is 95
    // percent of the new value, not of the base's.
    if (blue || olive) {
        m_clrDockLight = Percent(m_clrToolbarLight, 95);
        m_clrDockDark = Percent(m_clrDockDark, 97);
    }
    // Mixed last, from the toolbar colours in their final state.
    m_clrImageBack = Mix(m_clrToolbarDark, m_clrToolbarLight, 0.92, 1, 2);
    m_clrHotButtonBorder = Mix(m_clrHighlightBorder, info.m_clrBarDkShadow, 0.8, 1, 2);
}

// Captions

COLORREF CZynVisualManagerVS2005::DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect,
                                                 CRect buttons)
{
    if (IsLowColor())
        return CZynVisualManagerXP::DrawBarCaption(dc, bar, active, rect, buttons);
    CZynSystemInfo& info = SystemInfo();
    // True for blue, olive and silver (1 to 3), false for OtherStyle (0) and NoStyle (-1).
    const bool known = m_nWindowsColorScheme > OtherStyle;
    // GDI fills leave out the bottom row of a rectangle, so this covers one row more.
    rect.bottom++;
    if (active && known) {
        Painter(*dc).FillGradient(rect, info.m_clrHilite, Percent(info.m_clrHilite, 130));
        return info.m_clrTextHilite;
    }
    if (active) {
        dc->FillRect(rect, &info.m_brActiveCaption);
        return info.m_clrCaptionText;
    }
    if (!known) {
        Fill(dc, rect, info.m_clrInactiveCaption);
        return info.m_clrInactiveCaptionText;
    }
    const COLORREF fill = Percent(m_clrDockDark, 87);
    Fill(dc, rect, fill);
    Frame(dc, rect, info.m_clrBarShadow);
    // The brightest channel decides the text colour. A fill of (150, 180, 192) gets white text,
    // one of (150, 180, 193) gets black.
    const bool dark = std::max({GetRValue(fill), GetGValue(fill), GetBValue(fill)}) <= 192;
    return dark ? RGB(255, 255, 255) : RGB(0, 0, 0);
}

void CZynVisualManagerVS2005::DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal,
                                                   BOOL maximized, BOOL disabled, int glyph)
{
    // Only buttons of inactive bars are drawn here; those on an active caption keep the XP look.
    if (IsLowColor() || active) {
        CZynVisualManagerXP::DrawBarCaptionButton(dc, button, active, horizontal, maximized, disabled, glyph);
        return;
    }
    const CRect rect = button->GetRect();
    const bool touched = (button->m_bPushed || button->m_bHighlighted || button->m_bFocused) && !disabled;
    if (touched)
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
    // -1 means that the caller has no glyph in mind, and the button names the one for its present
    // state.
    if (glyph == -1)
        glyph = button->GetIconID(horizontal, maximized);
    const CSize size = CZynGlyphImages::GetSize();
    // The added 1 puts an odd spare pixel on the left and top. A glyph 9 wide in a button 16 wide
    // starts 4 in and leaves 3 on the right.
    DrawCaptionButtonGlyph(
        dc, button, glyph, active, disabled,
        CPoint(rect.left + (rect.Width() - size.cx + 1) / 2, rect.top + (rect.Height() - size.cy + 1) / 2));
    if (touched)
        Frame(dc, rect, SystemInfo().m_clrBarDkShadow);
}

COLORREF CZynVisualManagerVS2005::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    if (!frame || !IsOfClass(frame->GetFirstBar(), "CZynBaseToolBar"))
        return CZynVisualManagerXP::DrawMiniFrameCaption(dc, rect, frame, active);
    dc->FillRect(rect, &m_brFloatBorder);
    return SystemInfo().m_clrBarHilite;
}

// Bars and panes

void CZynVisualManagerVS2005::DrawTasksPaneBorder(CDC* dc, CRect rect)
{
    Frame(dc, rect, SystemInfo().m_clrBarShadow);
}

void CZynVisualManagerVS2005::DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal)
{
    // Takes a fifth off both ends of the line on toolbars, while menus keep it at full length. On
    // a horizontal bar a rectangle 22 high loses 4 at the top and 4 at the bottom, which leaves
    // 14.
    if (IsOfClass(bar, "CZynToolBar") && !IsOfClass(bar, "CZynPopupMenuBar"))
        rect.DeflateRect(horizontal ? 0 : rect.Width() / 5, horizontal ? rect.Height() / 5 : 0);
    CZynVisualManagerXP::DrawSeparator(dc, bar, rect, horizontal);
}

void CZynVisualManagerVS2005::FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element)
{
    // The cast gives null for a missing element as well as for one of another class, and both end
    // up in the base's fill.
    auto* button = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, element);
    const bool ownFill = m_nWindowsColorScheme == BlueStyle || m_nWindowsColorScheme == OliveStyle;
    if (button && ownFill && !IsLowColor() && !IsOfClass(button->m_pWndParent, "CZynPopupMenuBar") &&
        button->IsDroppedDown()) {
        // The pressed brush needs a checked button and a caller that passed m_brHighlightDn
        // itself. Brushes are compared by address, so another one of the same colour doesn't
        // count.
        if (Painter::m_bAlphaCorrect)
            Box(dc, rect, m_clrBarBack, None);
        else
            dc->FillRect(rect, button->IsChecked() && brush == &m_brHighlightDn ? &m_brMenuButtonPressed
                                                                                : &m_brMenuButtonBack);
        return;
    }
    CZynVisualManager2003::FillHighlightArea(dc, rect, brush, element);
}

COLORREF CZynVisualManagerVS2005::GetPaneBackColor(CZynPropList* list)
{
    if (m_bStandardSchemes)
        return CZynVisualManager2003::GetPaneBackColor(list);
    return list ? SystemInfo().m_clrBtnLight : SystemInfo().m_clrBarLight;
}

BOOL CZynVisualManagerVS2005::FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors)
{
    // Goes straight to the XP look, so a change to the grid colours in the 2003 class would not
    // show up through this method.
    return CZynVisualManagerXP::FillGridColorRecord(grid, colors);
}

// Tabs

void CZynVisualManagerVS2005::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || tabs->IsFlatTab() || (tabs->IsSlantedStyle() && tabs->m_bIsDlgControl)) {
        CZynVisualManagerXP::DrawTabAreaBackground(dc, rect, tabs);
    } else if (tabs->IsSlantedStyle()) {
        // Slanted tabs on a bar get the plain bar face. The remaining styles try to continue the
        // ground of the parent bar, and fall back to the button face if that reports that it drew
        // nothing.
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
    } else if (!DrawParentBarBackground(dc, tabs, &rect)) {
        dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    }
}

void CZynVisualManagerVS2005::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    if (tabs->IsFlatTab() || tabs->IsSlantedStyle()) {
        // The pen is only selected here; the base draws with whatever pen the context holds. It
        // must be taken out again afterwards, because GDI can't delete a pen that is still
        // selected, and SetupColors deletes this one.
        const bool framed = active && tabs->IsVS2005Style() && m_penActiveTabBorder.GetSafeHandle();
        CPen* old = framed ? dc->SelectObject(&m_penActiveTabBorder) : nullptr;
        CZynVisualManager2003::DrawTab(dc, tab, index, active, tabs);
        if (framed)
            dc->SelectObject(old);
        return;
    }
    CZynTabRecord* record = tabs->GetTab(index);
    const bool bare = tabs->IsSlidingBoxStyle() || tabs->IsUnderlineStyle();
    // What remains below is the active tab without a colour of its own. Sliding box and underline
    // tabs get that far only in low colour.
    if (!active || !record || tabs->GetTabBkColorForDraw(index) != None || (bare && !IsLowColor())) {
        CZynVisualManagerXP::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    // The record is lent the window colour for one call, so that the base paints the tab as if the
    // colour were its own and the tab joins its page.
    CZynValueScope<COLORREF> back(record->m_clrBack, SystemInfo().m_clrWindow);
    const COLORREF before = dc->SetTextColor(SystemInfo().m_clrWindowText);
    CZynVisualManagerXP::DrawTab(dc, tab, index, active, tabs);
    dc->SetTextColor(before);
}

void CZynVisualManagerVS2005::GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight,
                                           COLORREF& face, COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush,
                                           CBrush*& darkBrush)
{
    CZynVisualManager2003::GetTabColors(tabs, shadow, text, highlight, face, darkShadow, light, faceBrush, darkBrush);
    // This has to come after the base call, which supplies darkShadow. Both shadow lines then have
    // one colour.
    shadow = darkShadow;
    if (tabs->IsVS2005Style() && m_clrActiveTabBorder != None)
        highlight = m_clrActiveTabBorder;
}

int CZynVisualManagerVS2005::GetTabbedBarTabStyle()
{
    constexpr int Rounded = 6;
    return IsLowColor() ? -1 : CZynTabbedControlBar::m_nDefaultTabStyle == Rounded ? 0 : 3;
}

// Auto-hide buttons. Their shape is found for a bar at the top and turned.

std::vector<CPoint> CZynVisualManagerVS2005::CreateAutoHideButtonOutline(CRect rect, DWORD side)
{
    side &= CBRS_ALIGN_ANY;
    // At the left and top the outline reaches the far edge of the rectangle, which lies one pixel
    // outside it, so that edge is pulled in. At the right and bottom the turning below puts the
    // far side on rect.left or rect.top, which is already inside.
    if (side == CBRS_ALIGN_LEFT)
        rect.right--;
    else if (side == CBRS_ALIGN_TOP)
        rect.bottom--;
    // For the sides, width and height change places and the origin moves to zero; the loop adds
    // the real position back.
    const CRect r = IsSideways(side) ? CRect(0, 0, rect.Height(), rect.Width()) : rect;
    std::vector<CPoint> points;
    if (m_bRoundedAutoHideButtons)
        points = SteppedOutline(r, side == CBRS_ALIGN_BOTTOM, side == CBRS_ALIGN_BOTTOM || IsSideways(side)).points;
    else
        points = {{r.right - 1, r.top},   {r.right - 1, r.bottom - 2}, {r.right - 3, r.bottom},
                  {r.left + 2, r.bottom}, {r.left, r.bottom - 2},      {r.left, r.top}};
    // At the left, a rectangle (0, 0, 24, 80) is first cut to a width of 23 and worked on as (0,
    // 0, 80, 23). Its square-cut point (77, 23) becomes (23, 77) and its start (79, 0) becomes (0,
    // 79), so the open side lies at x = 0.
    for (CPoint& point : points) {
        if (side == CBRS_ALIGN_LEFT)
            point = CPoint(rect.left + point.y, rect.top + point.x);
        else if (side == CBRS_ALIGN_RIGHT)
            point = CPoint(rect.right - point.y, rect.top + point.x);
        else if (side == CBRS_ALIGN_BOTTOM)
            point.y = rect.top + rect.bottom - point.y;
    }
    return points;
}

void CZynVisualManagerVS2005::ClipToOutline(CDC* dc, const std::vector<CPoint>& outline)
{
    // Clip regions are measured in device units, the outline in logical ones. LPtoDP converts in
    // place, hence the copy. The polygon closes itself from the last point to the first, and
    // RGN_AND keeps a clip already set by the caller.
    std::vector<POINT> corners(outline.begin(), outline.end());
    dc->LPtoDP(corners.data(), int(corners.size()));
    CRgn region;
    region.CreatePolygonRgn(corners.data(), int(corners.size()), WINDING);
    dc->SelectClipRgn(&region, RGN_AND);
}

void CZynVisualManagerVS2005::DrawAutoHideButtonBackground(CDC* dc, CRect rect, CZynAutoHideButton* button)
{
    // Square buttons get no ground from this method, only the border.
    if (!m_bRoundedAutoHideButtons || !button)
        return;
    const SavedDC saved(dc);
    ClipToOutline(dc, CreateAutoHideButtonOutline(rect, button->m_dwAlignment));
    if (IsLowColor())
        CZynVisualManager2003::DrawAutoHideButtonBackground(dc, rect, button);
    else if (button->IsHorizontal())
        Painter(*dc).FillGradient(rect, m_clrDockDark, m_clrDockLight);
    else
        Painter(*dc).FillGradient(rect, m_clrDockDark, m_clrDockLight, FALSE);
}

void CZynVisualManagerVS2005::DrawAutoHideButtonBorder(CDC* dc, CRect rect, CRect, CZynAutoHideButton* button)
{
    if (!button)
        return;
    const std::vector<CPoint> outline = CreateAutoHideButtonOutline(rect, button->m_dwAlignment);
    const SavedDC saved(dc);
    CPen pen(PS_SOLID, 1, GetAutoHideButtonBorderColor(button));
    dc->SelectObject(&pen);
    if (m_bRoundedAutoHideButtons)
        SteppedOutline::Draw(dc, outline, rect.CenterPoint(), IsSideways(button->m_dwAlignment & CBRS_ALIGN_ANY));
    else
        dc->Polyline(outline.data(), int(outline.size()));
    // The pen is declared after the saved state and so is destroyed before that state is restored.
    // Selecting a stock pen frees it in time, since GDI doesn't delete a pen that is in use.
    dc->SelectStockObject(BLACK_PEN);
}
