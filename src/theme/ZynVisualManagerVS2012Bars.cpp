// Bars and panes, menus, toolbar buttons, combo and edit boxes on bars, caption bar and shortcut bar of the flat look.

#include "bars/ZynCaptionBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/ZynStatusBar.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/WorkingFocus.h"
#include "core/ZynValueScope.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2012.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// In customize mode the button's own disabled state is ignored: what counts then is whether it can
// be customized. GetToolbarButtonTextColor goes through this test, while the other methods here
// ask button->IsDisabled() directly and so take no notice of the mode.
bool IsDisabled(const CZynToolbarButton* button)
{
    return CZynToolBar::m_bCustomizeMode ? !button->CanBeCustomized() : button->IsDisabled();
}

// True for a button on a bar whose menu is down. An item inside a menu does not count even while
// its submenu shows, so the methods that join a button to its menu leave such items alone.
bool IsOpen(CZynToolbarButton* button)
{
    return !IsInMenu(button) && button->IsDroppedDown();
}

}

// Bars

void CZynVisualManagerVS2012::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip,
                                                BOOL nonClient)
{
    // With few colours the flat look is given up and the call goes to Base unchanged. Most methods
    // here start with this test, so the code after it can use the scheme's colours and brushes
    // freely.
    if (IsLowColor()) {
        Base::DrawBarBackground(dc, bar, client, clip, nonClient);
        return;
    }
    // An empty clip means the whole bar. Otherwise only the clipped part is filled, whichever
    // branch below is taken.
    const CRect rect = clip.IsRectEmpty() ? client : clip;
    // The first match wins, so the order of the tests is a ranking. A bar that uses dialog colours
    // and has a window takes its parent's dialog brush, even if it is a caption bar with a
    // background colour of its own.
    if (IsOfClass(bar, "CZynStatusBar") || IsOfClass(bar, "CZynRibbonStatusBar")) {
        Fill(dc, rect, GetStatusBarBackColor());
    } else if (IsOfClass(bar, "CZynPopupMenuBar")) {
        dc->FillRect(rect, &m_brMenuBack);
    } else if (bar && bar->UsesDialogColors() && bar->GetSafeHwnd()) {
        ::FillRect(dc->GetSafeHdc(), rect, GetDialogBackBrush(bar->GetParent()));
    } else if (auto* caption = DYNAMIC_DOWNCAST(CZynCaptionBar, bar);
               caption && !caption->IsMessageBarMode() && caption->m_clrBackground != None) {
        // Reached only outside message bar mode and with a colour set. Any other caption bar goes
        // on through the tests below.
        Fill(dc, rect, caption->m_clrBackground);
    } else if (IsOfClass(bar, "CZynToolBox") || IsOfClass(bar, "CZynToolBoxPage")) {
        dc->FillRect(rect, &m_brWindowBack);
    } else if (IsOfClass(bar, "CZynOutlookBarPane")) {
        Fill(dc, rect, SystemInfo().m_clrBarLight);
    } else if (auto* ribbon = DYNAMIC_DOWNCAST(CZynRibbonBar, bar)) {
        FillRibbonBar(dc, ribbon, rect);
    } else if (IsOfClass(bar, "CZynToolBar") && !IsOfClass(bar, "CZynMenuBar")) {
        Fill(dc, rect, m_clrToolbarDark);
        // The border follows client, not the clipped rect, so a partial repaint still puts it on
        // the bar's real edge. client is a copy, so shrinking it by a pixel at either side does
        // not reach the caller.
        if (m_clrBarBorderBlue != None && bar->IsDocked() && bar->IsHorizontal()) {
            client.DeflateRect(1, 0);
            Frame(dc, client, m_clrBarBorderBlue);
        }
    } else {
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
        // The edge line belongs to the non-client pass alone, and only to a menu bar docked at the
        // top. It is left out where the row of bars is tinted or the frame's non-client area is
        // not drawn here.
        if (nonClient && IsOfClass(bar, "CZynMenuBar") && DrawsFrameNcArea() && !IsFrameBarRowTinted() &&
            (bar->GetBarStyle() & CBRS_ALIGN_ANY) == CBRS_ALIGN_TOP && bar->IsDocked())
            Line(dc, rect.left, rect.top, rect.right, rect.top, m_clrBarBackEdge);
    }
}

// Flat, but for a strip with documents in the blue scheme.
void CZynVisualManagerVS2012::FillFrameBackground(CDC* dc, CRect rect, CWnd* window)
{
    if (IsLowColor())
        Base::FillFrameBackground(dc, rect, window);
    else
        dc->FillRect(rect, IsBlue() ? &m_brFrameDither : &SystemInfo().m_brBarFace);
}

// Of the dark scheme's colours the dark shadow is the brightest: edges take them in another order.
void CZynVisualManagerVS2012::DrawStaticFrame(CDC* dc, CWnd* window, CRect rect, BOOL hot)
{
    CZynSystemInfo& info = SystemInfo();
    if (IsLowColor() || m_nColorScheme != Dark) {
        Base::DrawStaticFrame(dc, window, rect, hot);
        return;
    }
    // Saved first, because the first scope below overwrites m_clrBarHilite and the last one still
    // needs the old value.
    const COLORREF brightest = info.m_clrBarHilite;
    // Declaration order matters: each scope reads a colour that the next one then replaces. The
    // highlight takes the shadow, the shadow takes the light, the light takes the dark shadow, and
    // the dark shadow takes the saved highlight. In another order one colour would be copied twice
    // and another lost.
    const CZynValueScope<COLORREF> highlight(info.m_clrBarHilite, info.m_clrBarShadow),
        shadow(info.m_clrBarShadow, info.m_clrBarLight), light(info.m_clrBarLight, info.m_clrBarDkShadow),
        darkShadow(info.m_clrBarDkShadow, brightest);
    // Has to run while the four scopes are alive, since the base reads the swapped colours from
    // the shared system info.
    Base::DrawStaticFrame(dc, window, rect, hot);
}

void CZynVisualManagerVS2012::DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal)
{
    // The ribbon status bar gets no separators, with few colours either. Other bars go straight to
    // the XP drawing instead of to Base.
    if (!IsOfClass(bar, "CZynRibbonStatusBar"))
        CZynVisualManagerXP::DrawSeparator(dc, bar, rect, horizontal);
}

// A plain rectangle, open towards the frame's edge.
std::vector<CPoint> CZynVisualManagerVS2012::CreateAutoHideButtonOutline(CRect rect, DWORD side)
{
    if (m_bRoundedAutoHideButtons || IsLowColor())
        return Base::CreateAutoHideButtonOutline(rect, side);
    // The mask drops the other style bits of side. Each case lists four points, and the gap
    // between the last and the first is the open side, so the order of the points decides where
    // the outline stays open.
    switch (side & CBRS_ALIGN_ANY) {
    case CBRS_ALIGN_LEFT:
        // The right edge is exclusive, hence the step back. A rect of (0, 0, 20, 60) gives (0,0),
        // (19,0), (19,59), (0,59): open at the left, where the frame's edge is.
        rect.right--;
        return {
            {rect.left, rect.top}, {rect.right, rect.top}, {rect.right, rect.bottom - 1}, {rect.left, rect.bottom - 1}};
    case CBRS_ALIGN_RIGHT:
        return {
            {rect.right, rect.top}, {rect.left, rect.top}, {rect.left, rect.bottom - 1}, {rect.right, rect.bottom - 1}};
    case CBRS_ALIGN_BOTTOM:
        // Starts and ends on rect.bottom itself, without the step back, so both legs run right to
        // the open lower side.
        return {
            {rect.left, rect.bottom}, {rect.left, rect.top}, {rect.right - 1, rect.top}, {rect.right - 1, rect.bottom}};
    // Stands for the top edge: the outline goes down, across and up again, and stays open above.
    default:
        rect.bottom--;
        return {
            {rect.left, rect.top}, {rect.left, rect.bottom}, {rect.right - 1, rect.bottom}, {rect.right - 1, rect.top}};
    }
}

void CZynVisualManagerVS2012::DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar)
{
    if (IsLowColor()) {
        Base::DrawBarGripper(dc, rect, horizontal, bar);
        return;
    }
    // Under two pixels either way there is no room for a pattern.
    if (rect.Width() < 2 || rect.Height() < 2)
        return;
    const CPoint center = rect.CenterPoint();
    // DrawBarCaptionText passes no bar at all. Outside low colour the bar is used for this test
    // only, and without one the grip takes the form of a pane's.
    const bool toolbar = IsOfClass(bar, "CZynBaseToolBar");
    // A horizontal toolbar has an upright grip: a band five pixels wide, from one left of the
    // centre to four right of it, shortened by two at both ends. The other cases get a band five
    // pixels high that lies across the rect.
    if (toolbar && horizontal) {
        rect.left = center.x - 1;
        rect.right = center.x + 4;
        rect.DeflateRect(0, 2);
    } else {
        rect.top = center.y - (toolbar ? 1 : 2);
        rect.bottom = rect.top + 5;
        if (toolbar)
            rect.DeflateRect(2, 0);
    }
    // Whole squares of the pattern and one line more, so that both ends look alike.
    LONG& from = toolbar && horizontal ? rect.top : rect.left;
    // from and to are references into rect, so the steps below trim the rect itself along the
    // grip's length.
    LONG& to = toolbar && horizontal ? rect.bottom : rect.right;
    // The pattern repeats after four pixels, so the length is cut to a multiple of four plus one.
    // At a length of 30, (30 - 1) % 4 leaves 1, nothing comes off the start and one pixel off the
    // end, which makes 29 = 7 * 4 + 1. The lower bound of 0 matters for an empty or inverted rect,
    // where the remainder would be negative and lengthen it.
    const int rest = std::max(0, int(to - from - 1) % 4);
    from += rest / 2;
    to -= rest - rest / 2;
    // The insets above can use up a small rect: one that is three pixels high loses four.
    if (rect.IsRectEmpty())
        return;

    SavedDC saved(dc);
    // The brushes get their two colours from the device context, so both are set before the fill.
    // They are read from the members at this moment, which is what lets DrawBarCaptionText swap
    // them for one call.
    dc->SetTextColor(m_clrGripperDots);
    dc->SetBkColor(m_clrGripperBack);
    // Moves the pattern along with the rect, so that the grip starts at the same point of a square
    // wherever the bar lies. A left edge of 13 gives an origin of 1, three whole squares before
    // it. The old origin is put back after the fill.
    CPoint origin = dc->SetBrushOrg(rect.left % 4, rect.top % 4);
    dc->FillRect(rect, horizontal ? &m_brGripperHorz : &m_brGripperVert);
    dc->SetBrushOrg(origin);
}

COLORREF CZynVisualManagerVS2012::DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect,
                                                 CRect buttons)
{
    if (IsLowColor())
        return Base::DrawBarCaption(dc, bar, active, rect, buttons);
    // The fill goes one row below the rect it was given. The colour returned is the text colour
    // that suits the ground just filled, so the two choices by active must stay paired.
    rect.bottom++;
    Fill(dc, rect, active ? m_clrActiveGround : m_clrPaneCaption);
    return active ? m_clrActiveGroundText : m_clrPaneCaptionText;
}

void CZynVisualManagerVS2012::DrawBarCaptionText(CDC* dc, CZynBaseControlBar* bar, BOOL active, const CString& text,
                                                 CRect rect)
{
    // The text comes first; the dots then fill what is left of the caption to its right. Blue and
    // low colour stop after the text.
    Base::DrawBarCaptionText(dc, bar, active, text, rect);
    if (IsLowColor() || IsBlue())
        return;
    // The text is measured with the font now selected into dc, so this has to be the caption's
    // font. If Scale returns its argument, a caption from 0 to 200 with text 80 wide gets dots
    // from 86 to 196.
    rect.left += dc->GetTextExtent(text).cx + Scale(6, bar);
    rect.right -= Scale(4, bar);
    // A remainder this short would show a stump of a pattern, so the dots are left out.
    if (rect.Width() <= Scale(10, bar))
        return;
    const bool onLight = m_nColorScheme == Dark || m_bAccentLight;
    // DrawBarGripper takes its colours from these two members, so they are replaced for the rest
    // of this method. An inactive caption keeps the usual dots, and an active one needs dots that
    // show on the accent colour.
    CZynValueScope<COLORREF> dots(m_clrGripperDots, !active   ? m_clrGripperDots
                                                    : onLight ? m_clrAccentText
                                                              : m_clrAccentHot);
    CZynValueScope<COLORREF> back(m_clrGripperBack, active ? m_clrAccentColor : m_clrPaneCaption);
    // With TRUE and no bar this gives the pane's form: a strip five pixels high across the middle
    // of the remaining space.
    DrawBarGripper(dc, rect, TRUE, nullptr);
}

void CZynVisualManagerVS2012::DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal,
                                                   BOOL maximized, BOOL disabled, int glyph)
{
    if (IsLowColor()) {
        Base::DrawBarCaptionButton(dc, button, active, horizontal, maximized, disabled, glyph);
        return;
    }
    const CRect rect = button->GetRect();
    // Keyboard focus counts the same as the mouse. A disabled button is neither hot nor pushed and
    // therefore gets no ground.
    const bool hot = (button->m_bHighlighted || button->m_bFocused) && !disabled;
    const bool pushed = button->m_bPushed && !disabled;
    if (hot || pushed) {
        // The strong look needs both states: a button held down with the mouse moved off it and no
        // focus looks merely hot. In an active caption the comparison both == dark swaps the two
        // colours: in the dark scheme pressing gives m_clrAccentHot and hovering m_clrAccentText,
        // in the others it is the other way round.
        const bool dark = m_nColorScheme == Dark, both = hot && pushed;
        if (IsBlue())
            DrawHighlight(dc, rect, both ? &m_brHighlightDn : &m_brHighlight);
        else if (active)
            Fill(dc, rect, both == dark ? m_clrAccentHot : m_clrAccentText);
        else
            dc->FillRect(rect, both ? &m_brAccent : &m_brHighlight);
    }
    // -1 means that the caller leaves the choice to the button.
    if (glyph == -1)
        glyph = button->GetIconID(horizontal, maximized);
    // Still no glyph: the button keeps just the ground drawn above.
    if (glyph == -1)
        return;
    // Centres the glyph, with an odd spare pixel going to the left and top. A glyph 9 wide in a
    // button 20 wide starts at (20 - 9 + 1) / 2 = 6 and leaves 5 at the right.
    const CSize size = CZynGlyphImages::GetSize();
    DrawCaptionButtonGlyph(
        dc, button, glyph, active, disabled,
        CPoint(rect.left + (rect.Width() - size.cx + 1) / 2, rect.top + (rect.Height() - size.cy + 1) / 2));
}

int CZynVisualManagerVS2012::GetCloseButtonGlyph()
{
    return IsLowColor() ? Base::GetCloseButtonGlyph() : int(CZynGlyphImages::CloseWindow);
}

COLORREF CZynVisualManagerVS2012::GetDockingBarBorderColor(BOOL)
{
    return IsLowColor() || IsBlue() ? None : SystemInfo().m_clrBarShadow;
}

void CZynVisualManagerVS2012::DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar* bar, CRect rect, int pane, UINT style)
{
    // Outside low colour nothing is drawn, so the panes have no borders.
    if (IsLowColor())
        Base::DrawStatusBarPaneBorder(dc, bar, rect, pane, style);
}

COLORREF CZynVisualManagerVS2012::GetStatusBarPaneTextColor(CZynStatusBar* bar, const CZynStatusPaneRecord* pane)
{
    // pane may be null, as when DrawStatusBarSizeBox asks for the bar's general text colour. That
    // counts as enabled.
    const bool disabled = pane && (pane->nStyle & SBPS_DISABLED);
    // A colour that the application gave the pane for its present state, enabled or disabled, goes
    // before the computed ones; Base deals with it.
    if (IsLowColor() || (pane && (disabled ? pane->clrTextDisabled : pane->clrText) != None))
        return Base::GetStatusBarPaneTextColor(bar, pane);
    // From here the colour depends on the ground that DrawBarBackground fills, so the text stays
    // readable if the status bar changes colour.
    const COLORREF back = GetStatusBarBackColor();
    if (Painter::ColorBrightness(back) >= 165)
        return disabled ? m_clrTextDisabled : RGB(0, 0, 0);
    if (!disabled)
        return GetTextOnStrong(back);
    // Disabled text on a darker ground is a lighter shade of that ground. If the shade comes out
    // very light, or less than 60 brighter than the ground, a blend of white and the ground
    // replaces it: a ground of brightness 100 with a shade of 150 differs by 50 and so takes the
    // blend.
    const COLORREF pale = Painter::LighterColor(back, 0.8);
    const int difference = Painter::ColorBrightness(pale) - Painter::ColorBrightness(back);
    return Painter::IsVeryLightColor(pale) || difference < 60 ? Painter::BlendColors(RGB(255, 255, 255), back, 45)
                                                              : pale;
}

void CZynVisualManagerVS2012::DrawStatusBarSizeBox(CDC* dc, CZynStatusBar* bar, CRect rect)
{
    if (IsLowColor() || !bar) {
        Base::DrawStatusBarSizeBox(dc, bar, rect);
        return;
    }
    // The grip takes the colour of enabled text without a pane, so it stands out from the status
    // bar's ground just as the text does.
    const COLORREF color = GetStatusBarPaneTextColor(bar, nullptr);
    CZynValueScope<COLORREF> dots(SystemInfo().m_clrBarShadow, color); // the base draws them in this colour
    CZynVisualManagerXP::DrawStatusBarSizeBox(dc, bar, rect);
}

COLORREF CZynVisualManagerVS2012::GetDockingSplitterColor(CZynSlider*)
{
    return SystemInfo().m_clrBarShadow;
}

void CZynVisualManagerVS2012::DrawDockingSplitter(CDC* dc, CZynSlider* slider, CRect rect, BOOL borderLine)
{
    if (IsLowColor() || !slider) {
        Base::DrawDockingSplitter(dc, slider, rect, borderLine);
        return;
    }
    // A line in the middle of the gap that one drags; or along it, where an application wants it quiet.
    const bool horizontal = slider->IsHorizontal();
    const COLORREF face = SystemInfo().m_clrBarFace;
    // The whole gap is painted first, because the line drawn on it is narrower than the gap.
    Fill(dc, rect, face);
    // Quiet form: the far edge is pulled to one pixel from the near one, which leaves a thin line
    // at the top or left of the gap. The conditional on the left of the assignment picks the
    // member that is written.
    if (m_bDockingSplitterAccent) {
        (horizontal ? rect.bottom : rect.right) = (horizontal ? rect.top : rect.left) + 1;
        Fill(dc, rect, m_clrControlBorder);
        return;
    }
    const COLORREF color = GetDockingSplitterColor(slider);
    if (horizontal) {
        // The second Height() already sees the moved top. For a gap of 8 the top goes down by 2,
        // the height is then 6, and the line gets (6 + 1) / 2 = 3 rows: rows 2 to 4. The minimum
        // of 1 keeps a line even where the gap has no height. The vertical case below does the
        // same sum with widths.
        rect.top += rect.Height() / 4;
        rect.bottom = rect.top + std::max(1, (rect.Height() + 1) / 2);
        Fill(dc, rect, color);
        return;
    }
    rect.left += rect.Width() / 4;
    rect.right = rect.left + std::max(1, (rect.Width() + 1) / 2);
    CRect fade = rect; // out of the bars above
    // A slider shorter than the fade is faded over its whole length and not beyond.
    fade.bottom = std::min(fade.bottom, fade.top + Scale(30, slider));
    // Solid colour first, then the fade over its upper end. The other way round the fill would
    // wipe out the fade.
    Fill(dc, rect, color);
    FillDown(dc, fade, face, color);
}

COLORREF CZynVisualManagerVS2012::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    if (IsLowColor())
        return Base::DrawMiniFrameCaption(dc, rect, frame, active);
    // The first bar in the frame decides for the whole caption. Toolbars float under a caption in
    // plain bar colours that ignores active, other bars get the caption colours of DrawBarCaption.
    const bool toolbar = IsOfClass(frame->GetFirstBar(), "CZynBaseToolBar");
    Fill(dc, rect, toolbar ? SystemInfo().m_clrBarFace : active ? m_clrActiveGround : m_clrPaneCaption);
    return toolbar ? SystemInfo().m_clrBarText : active ? m_clrActiveGroundText : m_clrPaneCaptionText;
}

void CZynVisualManagerVS2012::DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border)
{
    if (IsLowColor()) {
        Base::DrawMiniFrameBorder(dc, frame, rect, border);
        return;
    }
    // The border asks IsWorkedIn itself, as it is not handed an active flag the way
    // DrawMiniFrameCaption is.
    const bool active = IsWorkedIn(frame);
    COLORREF face = SystemInfo().m_clrBarFace;
    // Blue is tested first, so m_bAccentLight has a say only in the other schemes.
    if (active)
        face = IsBlue() ? m_clrActiveGround : m_bAccentLight ? m_clrAccentHot : m_clrAccentColor;
    CBrush brush(face);
    FrameBorder(dc, rect, border, &brush, &brush);
    // Drawn after the border, on its outermost pixels. An inactive frame is filled with the bar's
    // face colour and needs this line to be set off from what lies behind it.
    if (!active)
        Frame(dc, rect, SystemInfo().m_clrBarDkShadow);
}

COLORREF CZynVisualManagerVS2012::DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected)
{
    if (IsLowColor() || !m_bToolbarLookInLists)
        return Base::DrawCustomizeSelectionFrame(dc, rect, selected);
    // Each branch returns the text colour that belongs to the ground it has just filled.
    if (!selected) {
        dc->FillRect(rect, &m_brWindowBack);
        return SystemInfo().m_clrBarText;
    }
    Fill(dc, rect, m_clrActiveGround);
    Frame(dc, rect, IsBlue() ? m_clrHighlightBorder : GetHighlightTextOnAccent());
    return m_clrActiveGroundText;
}

// A strip along the frame's edge marks the button.
void CZynVisualManagerVS2012::DrawAutoHideButtonBorder(CDC* dc, CRect rect, CRect widths, CZynAutoHideButton* button)
{
    if (IsLowColor() || !button) {
        Base::DrawAutoHideButtonBorder(dc, rect, widths, button);
        return;
    }
    // The strip is six units thick and stops three short of both ends of the button. If Scale
    // returns its argument, a button at the left edge with the rect (0, 0, 24, 100) gets the strip
    // (0, 3, 6, 97).
    const int strip = Scale(6), inset = Scale(3);
    CRect line = rect;
    if (button->m_dwAlignment & (CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT))
        line.DeflateRect(0, inset);
    else
        line.DeflateRect(inset, 0);
    // The strip lies on the side of the button that m_dwAlignment names; anything but left, right
    // and top is taken as the bottom.
    switch (button->m_dwAlignment & CBRS_ALIGN_ANY) {
    case CBRS_ALIGN_LEFT: line.right = line.left + strip; break;
    case CBRS_ALIGN_RIGHT: line.left = line.right - strip; break;
    case CBRS_ALIGN_TOP: line.bottom = line.top + strip; break;
    default: line.top = line.bottom - strip; break;
    }
    Fill(dc, line, button->IsHighlighted() ? m_clrTabLineActive : m_clrTabLine);
}

COLORREF CZynVisualManagerVS2012::GetAutoHideButtonTextColor(CZynAutoHideButton* button)
{
    if (IsLowColor())
        return Base::GetAutoHideButtonTextColor(button);
    return button && button->IsHighlighted() ? m_clrAccentText : SystemInfo().m_clrBarText;
}

BOOL CZynVisualManagerVS2012::DrawMdiClientBackground(CDC* dc, CWnd* client, CRect rect)
{
    if (IsLowColor())
        return Base::DrawMdiClientBackground(dc, client, rect);
    Fill(dc, rect, IsBlue() ? m_clrTabStripBorder : SystemInfo().m_clrBarFace);
    return TRUE;
}

void CZynVisualManagerVS2012::GetSmartDockingColors(COLORREF& face, COLORREF& border)
{
    face = SystemInfo().m_clrBarFace;
    border = SystemInfo().m_clrBarDkShadow;
}

// Menus

void CZynVisualManagerVS2012::DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu)
{
    // True only for a menu opened from a button on a bar. Submenus hang from an item in another
    // menu, and a menu without a parent button has nothing to join.
    const bool fromBar = menu && menu->m_pParentButton && !IsInMenu(menu->m_pParentButton);
    // Switches the joining off for this one call if there is no bar button. It can never switch it
    // on where the setting is off.
    CZynValueScope<BOOL> joined(m_bJoinMenuToButton, m_bJoinMenuToButton && fromBar);
    CZynVisualManagerXP::DrawPopupMenuBorder(dc, rect, menu);
}

void CZynVisualManagerVS2012::DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active)
{
    if (IsLowColor()) {
        Base::DrawMenuTearOffBar(dc, rect, active);
        return;
    }
    Fill(dc, rect, active ? m_clrMenuItemHighlight : m_clrMenuBack);
    // A row of square dots at half height, one dot per pitch. If Scale returns its argument, a bar
    // from 0 to 30 gets dots at 6, 12, 18 and 24: the last ends at 26, within the limit of 30 - 3
    // = 27.
    const int pitch = Scale(6), dot = Scale(2), y = rect.CenterPoint().y - dot / 2;
    for (int x = rect.left + pitch; x + dot <= rect.right - pitch / 2; x += pitch)
        Fill(dc, CRect(x, y, x + dot, y + dot), active ? m_clrFocusBorder : SystemInfo().m_clrBarText);
}

void CZynVisualManagerVS2012::DrawEmbeddedPaletteBorder(CDC* dc, CRect rect)
{
    if (IsLowColor() || IsBlue()) {
        Base::DrawEmbeddedPaletteBorder(dc, rect);
        return;
    }
    // The column starts one pixel further left, and its width is counted from there, so the right
    // edge moves along with it.
    rect.left--;
    rect.right = rect.left + GetImageColumnWidth();
    dc->FillRect(rect, &m_brHighlight);
}

int CZynVisualManagerVS2012::GetShowAllButtonHeight()
{
    // Names CZynVisualManager on purpose: a plain Base call could pick up another height from a
    // class in between.
    return CZynVisualManager::GetShowAllButtonHeight();
}

COLORREF CZynVisualManagerVS2012::GetSliderChannelColor(BOOL pressed)
{
    return pressed ? m_clrHighlightDn : m_clrHighlight;
}

COLORREF CZynVisualManagerVS2012::DrawMenuLabel(CDC* dc, CRect rect)
{
    if (IsLowColor())
        return Base::DrawMenuLabel(dc, rect);
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    return SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2012::DrawMenuScrollButton(CDC* dc, CRect rect, BOOL down, BOOL highlighted, BOOL pressed,
                                                   BOOL animated)
{
    if (IsLowColor()) {
        Base::DrawMenuScrollButton(dc, rect, down, highlighted, pressed, animated);
        return;
    }
    // One row more at the top is painted, and the arrow is centred in the enlarged rect. Outside
    // low colour pressed and animated make no difference.
    rect.top--;
    const COLORREF fill = highlighted ? m_clrHighlight : SystemInfo().m_clrBarFace;
    Fill(dc, rect, fill);
    CZynGlyphImages::DrawCentered(dc, down ? CZynGlyphImages::Down : CZynGlyphImages::Up, rect, VariantOn(fill));
}

// Tells its brushes apart by their address: the pressed one is another colour where a button stays down.
void CZynVisualManagerVS2012::FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element)
{
    auto* button = DYNAMIC_DOWNCAST(CZynToolbarButton, element);
    // Items in a menu have a highlight colour of their own, and they are known by the address of
    // m_brHighlight. Callers must pass that member itself: another brush of the same colour would
    // miss this branch.
    if (!IsLowColor() && !IsBlue() && button && brush == &m_brHighlight && IsInMenu(button)) {
        Box(dc, rect, m_clrMenuItemHighlight, None);
        return;
    }
    // In blue the base is used only if there is an element to draw for. A fill without one, and
    // the remaining cases of the other schemes, go to the XP drawing.
    if (IsLowColor() || (IsBlue() && element))
        Base::FillHighlightArea(dc, rect, brush, element);
    else
        CZynVisualManagerXP::FillHighlightArea(dc, rect, brush, element);
}

void CZynVisualManagerVS2012::DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text)
{
    if (IsLowColor()) {
        Base::DrawMenuItemHighlight(dc, button, rect, text);
        return;
    }
    // A disabled item is only outlined, one pixel in from the sides, so one can see where the
    // selection is without the item looking usable. An enabled one is filled two pixels in, with
    // an outline in blue only.
    if (button->IsDisabled()) {
        rect.DeflateRect(1, 0);
        Frame(dc, rect, m_clrHighlightBorder);
    } else {
        rect.DeflateRect(2, 0);
        // Passes the address of the member, by which FillHighlightArea recognises a menu item's
        // highlight.
        FillHighlightArea(dc, rect, &m_brHighlight, button);
        if (IsBlue())
            Frame(dc, rect, m_clrHighlightBorder);
    }
    // The cast gives null for a button that is not a menu button; GetHighlightedMenuTextColor
    // allows for that.
    text = GetHighlightedMenuTextColor(DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button));
}

COLORREF CZynVisualManagerVS2012::GetHighlightedMenuTextColor(CZynToolbarMenuButton* button)
{
    if (IsLowColor())
        return Base::GetHighlightedMenuTextColor(button);
    return button && button->IsDisabled() ? m_clrTextDisabled : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetMenuItemTextColor(CZynToolbarMenuButton* button, BOOL highlighted, BOOL disabled)
{
    if (IsLowColor())
        return Base::GetMenuItemTextColor(button, highlighted, disabled);
    return disabled ? m_clrTextDisabled : SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2012::DrawMenuCheckMark(CDC* dc, CZynToolbarMenuButton* button, CRect rect, BOOL highlighted,
                                                BOOL radio)
{
    if (IsLowColor()) {
        Base::DrawMenuCheckMark(dc, button, rect, highlighted, radio);
        return;
    }
    rect.DeflateRect(0, 1);
    // A disabled item gets the gray mark; otherwise the variant is picked to show on the menu's
    // ground, whether or not the item is highlighted.
    int variant = button->IsDisabled() ? CZynGlyphImages::LightGray : VariantOn(m_clrMenuBack);
    CZynGlyphImages::DrawCentered(dc, radio ? int(CZynGlyphImages::Radio) : CZynGlyphImages::GetCheckGlyph(), rect,
                                  variant);
}

// Toolbar buttons

void CZynVisualManagerVS2012::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (IsLowColor()) {
        Base::DrawMenuImageFrame(dc, button, rect, state);
        return;
    }
    // These buttons are finished in this block and never reach the XP drawing. At rest, unchecked
    // and neither hot nor pressed, they are left as the bar painted them.
    if (IsOfClass(button, "CZynOutlookButton")) {
        const bool pressed = button->IsPressed();
        if (!button->IsChecked() && state != CZynToolbarButton::Hot && !pressed)
            return;
        Fill(dc, rect, pressed ? m_clrHighlightDn : button->IsChecked() ? m_clrHighlightChecked : m_clrHighlight);
        // The accent strip marks the chosen page at the left edge. It has to follow the fill,
        // which would cover it.
        if (button->IsChecked()) {
            rect.right = rect.left + Scale(5, button->m_pWndParent);
            dc->FillRect(rect, &m_brAccent);
        }
        return;
    }
    // An open button takes on the menu's ground and is extended to meet the menu. DrawButtonBorder
    // extends the rect by the same call, so fill and outline match; a change to one needs the
    // other.
    if (IsOpen(button)) {
        ExtendButtonRectToMenu(button, rect);
        dc->FillRect(rect, &m_brMenuBack);
        return;
    }
    CZynVisualManagerXP::DrawMenuImageFrame(dc, button, rect, state);
}

void CZynVisualManagerVS2012::DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // Only blue fills the frame of a checked image. In the other schemes nothing is drawn here,
    // and the check shows through the outline from DrawMenuImageBorder.
    if (IsLowColor())
        Base::DrawCheckedImageFrame(dc, button, rect, state);
    else if (IsBlue() && button->IsChecked())
        DrawMenuImageFrame(dc, button, rect, state);
}

void CZynVisualManagerVS2012::DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (IsLowColor()) {
        Base::DrawMenuImageBorder(dc, button, rect, state);
        return;
    }
    if (!button->IsChecked())
        return;
    // A very light pressed colour would make a weak outline, so the focus border colour stands in
    // for it. Blue and disabled buttons do not use this value.
    const COLORREF plain = Painter::IsVeryLightColor(m_clrHighlightDn) ? m_clrFocusBorder : m_clrHighlightDn;
    const COLORREF color = button->IsDisabled() ? SystemInfo().m_clrBarShadow : IsBlue() ? m_clrHighlightBorder : plain;
    DrawScaledFrameRect(dc, rect, color, None, button->m_pWndParent, 0);
}

void CZynVisualManagerVS2012::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (IsLowColor()) {
        Base::DrawButtonBorder(dc, button, rect, state);
        return;
    }
    if (IsOfClass(button, "CZynOutlookButton") ||
        (state != CZynToolbarButton::Marked && state != CZynToolbarButton::Hot))
        return;
    // None means no outline. It remains for a hot button outside blue that is neither open nor
    // checked, which then shows by its fill alone.
    COLORREF color = None;
    if (IsOpen(button)) {
        ExtendButtonRectToMenu(button, rect);
        color = m_clrMenuBorder;
    } else if (button->IsChecked()) {
        color = button->IsDisabled() ? SystemInfo().m_clrBarShadow : IsBlue() ? m_clrHighlightBorder : m_clrAccentHot;
    } else if (IsBlue()) {
        color = m_clrHighlightBorder;
    }
    if (color != None)
        DrawScaledFrameRect(dc, rect, color, None, button->m_pWndParent, 0);
}

COLORREF CZynVisualManagerVS2012::GetToolbarButtonTextColor(CZynToolbarButton* button, int state)
{
    if (IsLowColor())
        return Base::GetToolbarButtonTextColor(button, state);
    // Uses the helper above, so in customize mode a button that can be customized keeps its normal
    // text colour even if its command is disabled.
    if (IsDisabled(button)) // the shortcut bar has a lighter ground
        return m_nColorScheme == Dark && IsOfClass(button, "CZynOutlookButton") ? RGB(153, 153, 153)
                                                                                : m_clrTextDisabled;
    // Only a button held down has the accent colour behind it; one that is checked has it when the mouse is there.
    const bool down = button->IsPressed() && !IsInMenu(button) && !IsOpen(button);
    // Contrast is worked out against m_clrHighlightDn, the ground of a pressed button. Open
    // buttons and menu items are left out of down because they lie on the menu's colours. A
    // pressed button in any other state keeps the bar's text colour.
    if (down && (state == CZynToolbarButton::Hot || state == CZynToolbarButton::Marked))
        return Painter::ContrastingGray(m_clrHighlightDn);
    return SystemInfo().m_clrBarText;
}

int CZynVisualManagerVS2012::GetToolbarImageEffect(CZynToolbarButton* button, BOOL hot)
{
    // A non-zero effect from CZynVisualManager wins in all schemes. Only if it is zero does low
    // colour or blue go on to Base, and the rest to the rules below.
    if (int own = CZynVisualManager::GetToolbarImageEffect(button, hot); own != 0 || IsLowColor() || IsBlue())
        return own != 0 ? own : Base::GetToolbarImageEffect(button, hot);
    // Checked buttons, items in menus and buttons that are not pressed keep their images as they
    // are.
    if (!button->IsPressed() || IsInMenu(button) || button->IsChecked())
        return 0;
    const bool dark = Painter::IsDarkColor(m_clrHighlightDn);
    // An effect is needed only where the pressed ground goes against the scheme: 2 for a light
    // ground in the dark scheme, 1 for a dark ground in the others, and 0 where the two agree.
    return m_nColorScheme == Dark ? (dark ? 0 : 2) : dark ? 1 : 0;
}

int CZynVisualManagerVS2012::GetPushButtonImageEffect(CZynButton* button, BOOL hot, BOOL pressed, BOOL disabled)
{
    if (IsLowColor() || IsBlue())
        return Base::GetPushButtonImageEffect(button, hot, pressed, disabled);
    const bool dark = Painter::IsDarkColor(m_clrHighlightDn);
    if (!pressed)
        return 0;
    // The same choice as at the end of GetToolbarImageEffect. The two should change together, or
    // images on push buttons and on toolbars would differ when pressed.
    return m_nColorScheme == Dark ? (dark ? 0 : 2) : dark ? 1 : 0;
}

void CZynVisualManagerVS2012::DrawMenuButtonDropArrow(CDC* dc, CRect rect, BOOL highlighted)
{
    if (IsLowColor()) {
        Base::DrawMenuButtonDropArrow(dc, rect, highlighted);
        return;
    }
    // Narrows the rect to a strip at the right, as wide as a glyph plus a small margin, so
    // centring in it puts the arrow near the right edge.
    rect.left = rect.right - CZynGlyphImages::GetSize().cx - Scale(2);
    CZynGlyphImages::DrawCentered(dc, GetExpandArrowGlyph(), rect, VariantOn(SystemInfo().m_clrBarFace));
}

BOOL CZynVisualManagerVS2012::GetMenuButtonArrowStyle(CZynToolbarMenuButton* button, BOOL highlighted, BOOL pressed,
                                                      BOOL flag)
{
    if (IsLowColor() || IsBlue())
        return Base::GetMenuButtonArrowStyle(button, highlighted, pressed, flag);
    // Outside low colour and blue the result is a glyph variant and not a yes or no; BOOL is an
    // int and can carry it. The conditions follow the ground under the arrow: menu colours first,
    // then an open button, then pressed, then highlighted. If those fills change, this order has
    // to follow.
    return VariantOn(IsInMenu(button) ? (highlighted ? m_clrMenuItemHighlight : m_clrMenuBack)
                     : IsOpen(button) ? m_clrMenuBack
                     : pressed        ? m_clrHighlightDn
                     : highlighted    ? m_clrHighlight
                                      : SystemInfo().m_clrBarFace);
}

int CZynVisualManagerVS2012::GetExpandArrowGlyph()
{
    return CZynGlyphImages::ChevronRight; // the other side of GetCollapseArrowGlyph, in high contrast, too
}

// Combo and edit boxes on bars

void CZynVisualManagerVS2012::DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                                  CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawComboDropButton(dc, rect, disabled, dropped, hot, button);
        return;
    }
    // The fill is settled before anything is drawn, since the arrow's variant depends on it.
    // Disabled goes before dropped, and dropped before hot.
    COLORREF fill = button ? m_clrEditBack : m_clrWindowBack;
    if (disabled)
        fill = SystemInfo().m_clrBarFace;
    else if (dropped)
        fill = m_clrHighlightDn;
    else if (hot)
        fill = IsBlue() ? m_clrHighlight : m_clrAccentHot;
    Box(dc, rect, fill, None);
    // A line at the left parts the button from the text, but only while the box is dropped or hot.
    if (!disabled && (dropped || hot))
        Line(dc, rect.left, rect.top, rect.left, rect.bottom, IsBlue() ? m_clrHighlightBorder : m_clrFocusBorder);
    CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect,
                                  disabled ? int(CZynGlyphImages::LightGray) : VariantOn(fill));
}

void CZynVisualManagerVS2012::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                              CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    COLORREF color = m_clrControlBorder;
    // A disabled box keeps the plain border even under the mouse.
    if (!disabled && (hot || dropped))
        color = IsBlue() ? m_clrHighlightBorder : IsDarkTheme() ? info.m_clrBarLight : info.m_clrBarShadow;
    Box(dc, rect, None, color);
}

void CZynVisualManagerVS2012::DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                               CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawEditBoxFrame(dc, rect, disabled, dropped, hot, button);
        return;
    }
    // Fills and draws no border, while DrawComboBorder does the reverse: None in either place
    // makes Box leave that part out.
    Box(dc, rect, disabled ? SystemInfo().m_clrBarFace : m_clrEditBack, None);
}

void CZynVisualManagerVS2012::DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot,
                                                    CZynToolbarEditBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawToolbarEditBorder(dc, rect, disabled, hot, button);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    // Disabled is tested before hot, so the mouse does not light up a box that cannot be used.
    Box(dc, rect, None,
        disabled ? (IsDarkTheme() ? info.m_clrBarLight : info.m_clrBarShadow)
        : hot    ? m_clrFocusBorder
                 : m_clrControlBorder);
}

COLORREF CZynVisualManagerVS2012::GetComboTextColor(CZynToolbarComboBoxButton* button, BOOL disabled, BOOL hot,
                                                    BOOL dropped)
{
    if (IsLowColor())
        return Base::GetComboTextColor(button, disabled, hot, dropped);
    // Checked against the bar's face because that is what DrawEditBoxFrame fills a disabled box
    // with.
    return disabled ? ReadableColor(m_clrTextDisabled, SystemInfo().m_clrBarFace, DisabledContrast)
                    : SystemInfo().m_clrBarText;
}

HBRUSH CZynVisualManagerVS2012::GetEditCtlColors(CWnd* control, COLORREF& text, COLORREF& back)
{
    if (IsLowColor())
        return Base::GetEditCtlColors(control, text, back);
    // Without a control, or before its window exists, the colours are those of an enabled box.
    const bool disabled = control && control->GetSafeHwnd() && !control->IsWindowEnabled();
    // back is set first, because the line below measures the disabled text colour against it.
    back = disabled ? SystemInfo().m_clrBarFace : m_clrEditBack;
    text = disabled ? ReadableColor(m_clrTextDisabled, back, DisabledContrast) : SystemInfo().m_clrBarText;
    // The brush has the same colour as back, so the area around the text matches the ground behind
    // it. It is a member of the manager or of the system info, so the caller must not delete it.
    return Handle(disabled ? SystemInfo().m_brBarFace : m_brEditBack);
}

// Caption bar

COLORREF CZynVisualManagerVS2012::GetCaptionBarTextColor(CZynCaptionBar* bar)
{
    if (IsLowColor())
        return Base::GetCaptionBarTextColor(bar);
    // The ground depends on the mode: the message colour in message bar mode, otherwise the
    // background colour that DrawBarBackground fills. If none is set, the bar's usual text colour
    // is enough.
    const COLORREF own = bar->IsMessageBarMode() ? bar->m_clrMessage : bar->m_clrBackground;
    return own == None ? SystemInfo().m_clrBarText : Painter::ContrastingGray(own);
}

void CZynVisualManagerVS2012::DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect)
{
    // A message colour set by the application is left to Base, which gets the bar and can read it
    // there.
    if (IsLowColor() || bar->m_clrMessage != None) {
        Base::DrawCaptionBarMessageArea(dc, bar, rect);
        return;
    }
    dc->FillRect(rect, &m_brMenuBack);
    Frame(dc, rect, m_clrMenuBorder);
}

void CZynVisualManagerVS2012::DrawCaptionBarButton(CDC* dc, CZynCaptionBar* bar, CRect rect, COLORREF color, BOOL flat)
{
    // The caller's flat is kept only with few colours; otherwise the button is drawn flat whatever
    // was asked for.
    if (IsLowColor())
        Base::DrawCaptionBarButton(dc, bar, rect, color, flat);
    else
        CZynVisualManager::DrawCaptionBarButton(dc, bar, rect, color, TRUE);
}

COLORREF CZynVisualManagerVS2012::DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                              BOOL hot, BOOL disabled, BOOL dropDown, BOOL spare)
{
    // Buttons outside message bar mode go to Base with full colours, too, since the fills below
    // are meant for the message area.
    if (IsLowColor() || !bar->IsMessageBarMode())
        return Base::DrawCaptionBarMessageButton(dc, bar, rect, pressed, hot, disabled, dropDown, spare);
    // Idle and disabled buttons get m_clrMenuBack, the same ground as DrawCaptionBarMessageArea,
    // so only their outline shows. Pressed goes before hot and does not need it.
    const COLORREF fill = disabled || (!pressed && !hot) ? m_clrMenuBack : pressed ? m_clrHighlightDn : m_clrHighlight;
    Fill(dc, rect, fill);
    return disabled ? m_clrTextDisabled : pressed || hot ? Painter::ContrastingGray(fill) : SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2012::DrawCaptionBarMessageButtonBorder(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                                BOOL hot, BOOL disabled, BOOL dropDown, BOOL spare)
{
    // With full colours only message bar mode gets an outline. Its focus colour needs pressed and
    // hot together, whereas the fill already changes on pressed alone.
    if (IsLowColor())
        Base::DrawCaptionBarMessageButtonBorder(dc, bar, rect, pressed, hot, disabled, dropDown, spare);
    else if (bar->IsMessageBarMode())
        Frame(dc, rect, pressed && hot ? m_clrFocusBorder : SystemInfo().m_clrBarDkShadow);
}

// Shortcut bar

void CZynVisualManagerVS2012::DrawShortcutBarFrame(CDC* dc, CRect rect)
{
    if (IsLowColor()) {
        Base::DrawShortcutBarFrame(dc, rect);
        return;
    }
    Fill(dc, rect, m_clrShortcutBarFrame);
    const int dot = Scale(3), pitch = Scale(6);
    // A frame no higher than a dot stays plain.
    if (rect.Height() <= dot)
        return;
    // At most ten dots, fewer if the frame is narrow, centred as a group. If Scale returns its
    // argument, a width of 200 gives ten dots from x = 100 - 30 = 70, and a width of 40 gives six
    // from x = 20 - 18 = 2.
    const int count = std::min(10, rect.Width() / pitch);
    int x = rect.CenterPoint().x - count * pitch / 2, y = rect.CenterPoint().y - dot / 2;
    for (int i = 0; i < count; i++, x += pitch)
        Fill(dc, CRect(x, y, x + dot, y + dot), m_clrGripperDots);
}

void CZynVisualManagerVS2012::DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text)
{
    if (IsLowColor()) {
        Base::DrawShortcutBarCaption(dc, rect, text);
        return;
    }
    // Widened by a pixel at both sides, so the caption's ground reaches over the edges of its
    // rect.
    rect.InflateRect(1, 0);
    Fill(dc, rect, m_clrPaneCaption);
    text = m_clrPaneCaptionText;
}

void CZynVisualManagerVS2012::DrawShortcutBarSeparatorLine(CDC* dc, CRect rect)
{
    // The flat look has no line here, so only low colour draws one.
    if (IsLowColor())
        Base::DrawShortcutBarSeparatorLine(dc, rect);
}

COLORREF CZynVisualManagerVS2012::DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                            BOOL onCaption)
{
    if (IsLowColor())
        return Base::DrawShortcutBarPageButton(dc, rect, highlighted, pressed, onCaption);
    // At rest nothing is filled and the button shows what was painted before. There is no known
    // fill to contrast with, so the text colour is sought with dc and rect instead.
    if (!pressed && !highlighted)
        return ReadableColor(dc, rect, SystemInfo().m_clrBarText);
    const COLORREF fill = pressed ? m_clrHighlightDn : m_clrHighlight;
    Fill(dc, rect, fill);
    // Only the pressed fill gets a computed contrast; on the highlight the bar's text colour is
    // used.
    return pressed ? Painter::ContrastingGray(fill) : SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2012::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                          COLORREF& text)
{
    if (IsLowColor()) {
        Base::DrawShortcutBarScrollButton(dc, rect, highlighted, pressed, text);
        return;
    }
    // pressed decides alone and sets fill and text together. The outline in
    // DrawShortcutBarScrollButtonBorder is stricter and changes only if the button is highlighted
    // as well.
    Fill(dc, rect, pressed ? m_clrActiveGround : highlighted ? m_clrMenuBack : SystemInfo().m_clrBarFace);
    text = pressed ? m_clrActiveGroundText : SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2012::DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed)
{
    if (IsLowColor()) {
        Base::DrawShortcutBarScrollButtonBorder(dc, rect, highlighted, pressed);
        return;
    }
    Frame(dc, rect, highlighted && pressed ? SystemInfo().m_clrBarHilite : SystemInfo().m_clrBarShadow);
}
