// Bars, menus, captions and tabs of the native look.

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynCaptionBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynStatusBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynProgressCtrl.h"
#include "core/ZynValueScope.h"
#include "frames/ZynPopupWindow.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenuBar.h"
#include "theme/DrawTools.h"
#include "theme/FrameParts.h"
#include "theme/ZynWinXPVisualManager.h"

using namespace theme;
using XP = CZynVisualManagerXP;
using Base = CZynVisualManager;

namespace
{

// State numbers as DrawPart takes them, counted from 1 without gaps, so that Checked is 5 and
// HotChecked 6. They are handed on unconverted, so a new value in the middle would shift the look
// of the toolbar, combo box, button and window parts drawn below.
enum { Normal = 1, Hot, Pressed, Disabled, Checked, HotChecked };

// Reduces three flags to one state in a fixed order of precedence: disabled beats pressed, and
// pressed beats hot. A button that is both pressed and hot gives 3, and a disabled one gives 4
// whatever the other two say.
int StateOf(BOOL disabled, BOOL pressed, BOOL hot)
{
    return disabled ? Disabled : pressed ? Pressed : hot ? Hot : Normal;
}

}

// --- Bars

int CZynWinXPVisualManager::DrawThemedParentBackground(CDC* dc, CWnd* bar, CRect rect)
{
    // Names Base outright, so an override in XP would be passed by. DrawBarBackground ends here
    // for bars that have no look of their own.
    return Base::DrawThemedParentBackground(dc, bar, rect);
}

// Chooses the ground by the class of the bar. Bars in dialog colours and a few named classes go to
// XP before the themed branches are tried, so a class added to that first test will not reach the
// code after it.
void CZynWinXPVisualManager::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip,
                                               BOOL nonClient)
{
    const CZynUxThemeHandles* handles = GetHandlesForWindow(bar);
    const bool isStatus = IsOfClass(bar, "CZynStatusBar") || IsOfClass(bar, "CZynRibbonStatusBar");
    if (!IsThemed() || !bar || bar->UsesDialogColors() || IsOfClass(bar, "CZynCalculator") ||
        IsOfClass(bar, "CZynColorBar") || IsOfClass(bar, "CZynRibbonBar")) {
        XP::DrawBarBackground(dc, bar, client, clip, nonClient);
        return;
    }
    if (IsOfClass(bar, "CZynOutlookBarPane")) {
        dc->FillRect(client, &SystemInfo().m_brWindow);
    } else if (auto* caption = DYNAMIC_DOWNCAST(CZynCaptionBar, bar)) {
        // A message bar, or a caption bar that was given its own background colour, keeps the XP
        // drawing. GetCaptionBarTextColor tests the same two conditions, and the two must change
        // together, or the text colour will belong to another ground than the one painted.
        if (caption->IsMessageBarMode() || caption->m_clrBackground != None)
            XP::DrawBarBackground(dc, bar, client, clip, nonClient);
        else
            DrawPart(dc, handles->m_hThemeToolTip, 1, 0, client);
    } else if (isStatus) {
        DrawPart(dc, handles->m_hThemeStatusBar, 0, 0, client);
    } else if (auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar)) {
        constexpr int PopupGutter = 13;
        // An empty clip rectangle stands for no limit here, so the whole client area is filled in
        // its place.
        FillPopupMenuBackground(dc, clip.IsRectEmpty() ? client : clip);
        if (menu->m_bNoImageColumn)
            return;
        // The gutter is the strip behind the menu images. It runs two pixels past the width the
        // menu reports and stays one pixel clear of the top and bottom: a client area from 0 to
        // 200 high with a gutter width of 24 gives a strip 26 wide, from 1 to 199. It goes on
        // after the background, which would otherwise cover it.
        CRect gutter = client;
        gutter.right = gutter.left + menu->GetGutterWidth() + 2;
        gutter.DeflateRect(0, 1);
        DrawPart(dc, handles->m_hThemeMenu, PopupGutter, 0, gutter);
    } else {
        DrawThemedParentBackground(dc, bar, client);
    }
}

void CZynWinXPVisualManager::DrawBarBorder(CDC* dc, CZynBaseControlBar* bar, CRect& rect)
{
    Base::DrawBarBorder(dc, bar, rect);
}

void CZynWinXPVisualManager::DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu)
{
    // The themed border is an outline alone: None as the fill colour leaves the menu's inside as
    // it was painted.
    if (IsThemed())
        Box(dc, rect, None, SystemInfo().m_clrBarShadow);
    else
        XP::DrawPopupMenuBorder(dc, rect, menu);
}

// Draws the themed grip for a bar that has a window and a rebar theme. Docking control bars keep
// the XP grip even when themes are on.
void CZynWinXPVisualManager::DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar)
{
    const HTHEME theme = GetHandlesForWindow(bar)->m_hThemeRebar;
    if (!IsThemed() || !theme || !bar->GetSafeHwnd() || IsOfClass(bar, "CZynDockingControlBar")) {
        XP::DrawBarGripper(dc, rect, horizontal, bar);
        return;
    }
    constexpr int Gripper = 1, GripperVert = 2, Width = 6;
    // The horizontal flag describes the bar, so the grip itself stands upright at its left end.
    // With a rectangle of 100 by 24 at the origin the grip covers x from 2 to 8 and y from 2 to
    // 22; for a vertical bar the axes change places.
    if (horizontal) {
        rect.DeflateRect(0, 2);
        rect.left += 2;
        rect.right = rect.left + Width;
    } else {
        rect.DeflateRect(2, 0);
        rect.top += 2;
        rect.bottom = rect.top + Width;
    }
    DrawPart(dc, theme, horizontal ? Gripper : GripperVert, 0, rect);
}

// A separator in a popup menu comes from the menu theme and spans the menu, while those on other
// bars come from the toolbar theme. Without a toolbar theme XP draws both kinds, because that test
// stands first.
void CZynWinXPVisualManager::DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal)
{
    const CZynUxThemeHandles* handles = GetHandlesForWindow(bar);
    if (!IsThemed() || !handles->m_hThemeToolBar || (bar && bar->UsesDialogColors())) {
        XP::DrawSeparator(dc, bar, rect, horizontal);
        return;
    }
    auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar);
    if (menu && !horizontal && !menu->IsRibbonPanel() && handles->m_hThemeMenu) {
        CRect client;
        menu->GetClientRect(client);
        // The line's ends are taken from the client area and not from the rectangle passed in. It
        // starts after the image gutter, or at the left edge when the menu has no image column.
        rect.left = client.left + (menu->m_bNoImageColumn ? 0 : menu->GetGutterWidth());
        rect.right = client.right;
        rect.top = (rect.top + rect.bottom) / 2 - 3;
        rect.bottom = (rect.top + rect.bottom) / 2 + 3;
        constexpr int PopupSeparator = 15;
        DrawPart(dc, handles->m_hThemeMenu, PopupSeparator, 0, rect);
        return;
    }
    // Gives a very thin rectangle one more column, so that a width of 1 becomes 2 before the part
    // is drawn into it.
    if (horizontal && rect.Width() < 2)
        rect.right++;
    constexpr int Separator = 5, SeparatorVert = 6;
    DrawPart(dc, handles->m_hThemeToolBar, horizontal ? Separator : SeparatorVert, 0, rect);
}

// --- Captions

COLORREF CZynWinXPVisualManager::DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect,
                                                CRect buttons)
{
    if (!IsThemed())
        return XP::DrawBarCaption(dc, bar, active, rect, buttons);
    // Active and inactive captions share one ground and differ in the returned text colour, which
    // the caller gets instead of any painted highlight.
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    return active ? GetLinkColor() : SystemInfo().m_clrBarText;
}

void CZynWinXPVisualManager::DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal,
                                                  BOOL maximized, BOOL disabled, int glyph)
{
    if (!IsThemed()) {
        XP::DrawBarCaptionButton(dc, button, active, horizontal, maximized, disabled, glyph);
        return;
    }
    // Keyboard focus counts as hovering. The pushed flag matters only while the button is lit, so
    // a button pushed and then left by the mouse is drawn as Normal.
    const bool lit = button->m_bHighlighted || button->m_bFocused;
    const CRect rect = button->GetRect();
    DrawPart(dc, m_hThemeToolBar, 1, disabled ? Disabled : lit ? (button->m_bPushed ? Pressed : Hot) : Normal, rect);
    // A glyph of -1 asks for the button's own icon, which depends on the bar's direction and on
    // whether it is maximized. This must be settled before the glyph is drawn below.
    if (glyph == -1)
        glyph = button->GetIconID(horizontal, maximized);
    const CSize size = CZynGlyphImages::GetSize();
    const CPoint place(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2);
    // The glyph's shade is picked to suit the ground behind it, so the face has to be on the
    // device context before this call. A disabled button takes the grey glyph and leaves the
    // ground out of account.
    const COLORREF ground = GetCaptionGround(dc, place, SystemInfo().m_clrBarFace);
    CZynGlyphImages::Draw(dc, glyph, place, disabled ? int(CZynGlyphImages::Gray) : VariantOn(ground));
}

int CZynWinXPVisualManager::GetCloseButtonGlyph()
{
    // An index into the glyph images, not a size. DrawLightBoxCloseButton takes its glyph from
    // this method too, so a change here shows in both places.
    constexpr int ThinClose = 48;
    return IsThemed() ? ThinClose : XP::GetCloseButtonGlyph();
}

void CZynWinXPVisualManager::DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL hot)
{
    if (!IsThemed()) {
        XP::DrawMenuBarSystemButton(dc, rect, command, state, hot);
        return;
    }
    enum { DocumentMinimize = 16, DocumentClose = 20, DocumentRestore = 22 };
    // Commands other than these three give part 0, and then nothing is painted, not even by XP.
    const int part = command == SC_MINIMIZE  ? DocumentMinimize
                     : command == SC_CLOSE   ? DocumentClose
                     : command == SC_RESTORE ? DocumentRestore
                                             : 0;
    if (part)
        DrawPart(dc, m_hThemeWindow, part, StateOf((state & ODS_DISABLED) != 0, (state & ODS_SELECTED) != 0, hot),
                 rect);
}

COLORREF CZynWinXPVisualManager::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    if (!IsThemed())
        return XP::DrawMiniFrameCaption(dc, rect, frame, active);
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    return active ? GetLinkColor() : SystemInfo().m_clrBarText;
}

void CZynWinXPVisualManager::DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border)
{
    // XP draws first and the themed frame goes over its outer edge. While the frame has a docking
    // pending, the XP border is left as it is.
    XP::DrawMiniFrameBorder(dc, frame, rect, border);
    if (IsThemed() && frame->GetPendingDock() == CZynMiniFrameWnd::DockNone)
        Frame(dc, rect, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarDkShadow);
}

void CZynWinXPVisualManager::DrawToolbarFrameBorder(CDC* dc, CZynBaseToolBar* toolbar, CRect rect, CRect border)
{
    XP::DrawToolbarFrameBorder(dc, toolbar, rect, border);
    if (IsThemed())
        Frame(dc, rect, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarDkShadow);
}

COLORREF CZynWinXPVisualManager::GetHotFrameButtonColor(UINT command, BOOL pressed)
{
    constexpr COLORREF red = RGB(196, 43, 28), pressedRed = RGB(199, 64, 49), pale = RGB(229, 234, 239),
                       pressedPale = RGB(232, 238, 243);
    if (!IsThemed())
        return XP::GetHotFrameButtonColor(command, pressed);
    // The close command gets the two reds, and other commands share the two pale tones. In both
    // pairs pressed is a slightly different shade of hot.
    return command == SC_CLOSE ? (pressed ? pressedRed : red) : pressed ? pressedPale : pale;
}

// --- Status bar and progress

void CZynWinXPVisualManager::DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar* bar, CRect rect, int pane, UINT style)
{
    const HTHEME theme = GetHandlesForWindow(bar)->m_hThemeStatusBar;
    constexpr int Pane = 1;
    if (!IsThemed() || !theme)
        XP::DrawStatusBarPaneBorder(dc, bar, rect, pane, style);
    else if (!(style & SBPS_NOBORDERS))
        DrawPart(dc, theme, Pane, 0, rect);
}

void CZynWinXPVisualManager::DrawStatusBarSizeBox(CDC* dc, CZynStatusBar* bar, CRect rect)
{
    constexpr int Gripper = 3;
    // The test relies on short-circuit order: DrawPart is tried only when themes are on, and a
    // false result from it hands the grip to Base.
    if (!IsThemed() || !DrawPart(dc, GetHandlesForWindow(bar)->m_hThemeStatusBar, Gripper, 0, rect))
        Base::DrawStatusBarSizeBox(dc, bar, rect);
}

void CZynWinXPVisualManager::DrawStatusBarProgress(CDC* dc, CZynStatusBar* bar, CRect rect, int total, int current,
                                                   COLORREF barColor, COLORREF barEndColor, COLORREF text,
                                                   BOOL showPercent)
{
    if (!DrawThemedProgress(dc, bar, rect, total, current, barColor, barEndColor, text, showPercent))
        Base::DrawStatusBarProgress(dc, bar, rect, total, current, barColor, barEndColor, text, showPercent);
}

// --- Buttons on bars

void CZynWinXPVisualManager::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // These are the values of the state argument, not theme states: 0 is at rest, 1 pushed and 2
    // lit. They are turned into the theme's numbers below.
    enum { Pushed = 1, Lit };
    if (!IsThemed() || !button || IsOfClass(button, "CZynOutlookButton")) {
        XP::DrawMenuImageFrame(dc, button, rect, state);
        return;
    }
    // A menu item at rest has no frame, whereas a toolbar button at rest goes on and is drawn as
    // Normal.
    if (IsInMenu(button) && state == 0)
        return;
    const bool lit = state == Lit;
    int part = Normal;
    if (button->IsDisabled())
        part = Disabled;
    else if (lit && ((button->m_nStyle & CZynToolbarButton::Pressed) || button->IsDroppedDown()))
        part = Pressed;
    else if (button->IsChecked())
        part = lit ? HotChecked : Checked;
    else if (lit || state == Pushed)
        part = lit ? Hot : Pressed;
    DrawPart(dc, m_hThemeToolBar, 1, part, rect);
}

void CZynWinXPVisualManager::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (!IsThemed()) // else it is part of the face
        XP::DrawButtonBorder(dc, button, rect, state);
}

void CZynWinXPVisualManager::DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text)
{
    // Paints the highlight and passes its text colour back through the reference.
    // GetHighlightedMenuTextColor must agree with this result.
    if (IsThemed())
        text = DrawItemHighlight(dc, rect, button && button->IsDisabled());
    else
        XP::DrawMenuItemHighlight(dc, button, rect, text);
}

COLORREF CZynWinXPVisualManager::GetHighlightedMenuTextColor(CZynToolbarMenuButton* button)
{
    if (!IsThemed())
        return XP::GetHighlightedMenuTextColor(button);
    // Calls the same helper with no device context and an empty rectangle, for the colour alone.
    // Going through DrawItemHighlight keeps this answer equal to the one DrawMenuItemHighlight
    // gives for the same button.
    return DrawItemHighlight(nullptr, CRect(), button && button->IsDisabled());
}

void CZynWinXPVisualManager::DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // Part and state numbers of the menu theme, which differ from the toolbar's: Enabled is 2
    // here, the number that means Hot in the enum above.
    constexpr int CheckBack = 12, Enabled = 2;
    if (!IsThemed())
        DrawMenuImageFrame(dc, button, rect, state);
    else if (button && button->IsChecked())
        DrawPart(dc, m_hThemeMenu, CheckBack, Enabled, rect);
}

COLORREF CZynWinXPVisualManager::GetToolbarButtonTextColor(CZynToolbarButton* button, int state)
{
    if (!IsThemed() || IsOfClass(button, "CZynOutlookButton"))
        return XP::GetToolbarButtonTextColor(button, state);
    const bool disabled = button && button->IsDisabled();
    const CZynSystemInfo& info = SystemInfo();
    // The system colour passed last matches the state asked for, so a disabled button has grey
    // text to go with and others have the bar's text colour.
    return GetPartColor(m_hThemeToolBar, 1, disabled ? Disabled : Normal, ThemeTextColor,
                        disabled ? info.m_clrGrayText : info.m_clrBarText);
}

void CZynWinXPVisualManager::DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (!IsThemed())
        XP::DrawMenuImageBorder(dc, button, rect, state);
    else if (button->IsChecked() && button->GetImage() >= 0)
        Frame(dc, rect, m_clrSeparator);
}

void CZynWinXPVisualManager::DrawMenuButtonBorder(CDC* dc, CZynToolbarMenuButton* button, CRect rect, int state,
                                                  int split)
{
    constexpr int Separator = 5, SeparatorVert = 6;
    if (!IsThemed() || !DrawPart(dc, m_hThemeToolBar, split ? Separator : SeparatorVert, 0, rect))
        XP::DrawMenuButtonBorder(dc, button, rect, state, split);
}

void CZynWinXPVisualManager::DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active)
{
    constexpr int Dots = 6;
    if (!IsThemed()) {
        XP::DrawMenuTearOffBar(dc, rect, active);
        return;
    }
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, &info.m_brWindow);
    CZynGdiPainter(*dc).DrawGripDots(rect, active ? GetLinkColor() : info.m_clrWindowText, Dots, nullptr, TRUE);
}

void CZynWinXPVisualManager::DrawMenuResizeBar(CDC* dc, CRect rect, int gripperStyle)
{
    // XP draws its grip with m_clrSeparator, so the member is given the darker colour around that
    // call. The scope object must be declared before the call and live through it. Without themes
    // the member is set to its own value, which changes nothing.
    const CZynValueScope grip(m_clrSeparator, IsThemed() ? SystemInfo().m_clrBarDkShadow : m_clrSeparator);
    XP::DrawMenuResizeBar(dc, rect, gripperStyle);
}

void CZynWinXPVisualManager::DrawEmbeddedPaletteBorder(CDC* dc, CRect rect)
{
    constexpr int Darker = 94; // percent
    if (!IsThemed()) {
        XP::DrawEmbeddedPaletteBorder(dc, rect);
        return;
    }
    // The right edge is worked out from the left one after its shift. With left at 0, images 16
    // wide and a margin of 3, the strip runs from -1 to -1 + 16 + 6 + 2 = 23.
    rect.left--;
    rect.right = rect.left + GetMenuImageSize().cx + 2 * GetMenuImageMargin() + 2;
    CZynGdiPainter(*dc).HighlightRect(rect, Darker);
}

COLORREF CZynWinXPVisualManager::DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected)
{
    if (!IsThemed())
        return XP::DrawCustomizeSelectionFrame(dc, rect, selected);
    // Base is told that the item is not selected, so that it draws the plain state. The themed
    // highlight then goes on top for a selected item, and its text colour replaces the one from
    // Base.
    const COLORREF text = Base::DrawCustomizeSelectionFrame(dc, rect, FALSE);
    return selected ? DrawItemHighlight(dc, rect, FALSE) : text;
}

void CZynWinXPVisualManager::DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                                 CZynToolbarComboBoxButton* button)
{
    // An open list shows its button as pressed, because dropped is passed in the place of pressed.
    if (!IsThemed() || !DrawPart(dc, m_hThemeComboBox, 1, StateOf(disabled, dropped, hot), rect))
        XP::DrawComboDropButton(dc, rect, disabled, dropped, hot, button);
}

void CZynWinXPVisualManager::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                             CZynToolbarComboBoxButton* button)
{
    if (!IsThemed()) {
        XP::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
        return;
    }
    rect.DeflateRect(1, 1);
    Box(dc, rect, None, dropped || hot ? SystemInfo().m_clrHilite : SystemInfo().m_clrBarShadow);
}

void CZynWinXPVisualManager::DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot,
                                                   CZynToolbarEditBoxButton* button)
{
    if (!IsThemed()) {
        XP::DrawToolbarEditBorder(dc, rect, disabled, hot, button);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    // Disabled is tested before hot. A disabled box gets a border in the bar's face colour, which
    // blends into a bar of that colour.
    Box(dc, rect, None, disabled ? info.m_clrBarFace : hot ? info.m_clrHilite : info.m_clrBarShadow);
}

COLORREF CZynWinXPVisualManager::GetCaptionBarTextColor(CZynCaptionBar* bar)
{
    if (!IsThemed() || !bar || bar->IsMessageBarMode() || bar->m_clrBackground != None)
        return XP::GetCaptionBarTextColor(bar);
    return GetPartColor(m_hThemeToolTip, 1, 0, ThemeTextColor, SystemInfo().m_clrBarText);
}

COLORREF CZynWinXPVisualManager::DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                             BOOL hot, BOOL disabled, BOOL dropDown, BOOL closes)
{
    if (!IsThemed() || !DrawPart(dc, m_hThemeButton, 1, StateOf(disabled, pressed, hot), rect))
        return XP::DrawCaptionBarMessageButton(dc, bar, rect, pressed, hot, disabled, dropDown, closes);
    return SystemInfo().m_clrBarText;
}

void CZynWinXPVisualManager::DrawCaptionBarMessageButtonBorder(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                               BOOL hot, BOOL disabled, BOOL dropDown, BOOL closes)
{
    if (!IsThemed())
        XP::DrawCaptionBarMessageButtonBorder(dc, bar, rect, pressed, hot, disabled, dropDown, closes);
}

// --- Shortcut bar

void CZynWinXPVisualManager::DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text)
{
    if (!IsThemed()) {
        Base::DrawShortcutBarCaption(dc, rect, text);
        return;
    }
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    text = SystemInfo().m_clrBarText;
}

void CZynWinXPVisualManager::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                         COLORREF& text)
{
    if (!IsThemed()) {
        Base::DrawShortcutBarScrollButton(dc, rect, highlighted, pressed, text);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    // Leaves the last pixel column unpainted, on the themed path alone.
    rect.right--;
    const COLORREF fill = pressed ? info.m_clrBarFace : highlighted ? info.m_clrBarLight : info.m_clrBarWindow;
    Box(dc, rect, fill, pressed ? info.m_clrBarShadow : info.m_clrBarLight); // else it is lost on white pages
    text = info.m_clrBarText;
}

void CZynWinXPVisualManager::DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed)
{
    if (!IsThemed())
        Base::DrawShortcutBarScrollButtonBorder(dc, rect, highlighted, pressed);
}

void CZynWinXPVisualManager::DrawShortcutBarSeparatorLine(CDC* dc, CRect rect)
{
    if (!IsThemed())
        Base::DrawShortcutBarSeparatorLine(dc, rect);
}

COLORREF CZynWinXPVisualManager::DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                           BOOL onCaption)
{
    if (!IsThemed())
        return XP::DrawShortcutBarPageButton(dc, rect, highlighted, pressed, onCaption);
    // At rest nothing is painted, so the ground already there shows. Pressed wins when both flags
    // are set.
    if (highlighted || pressed)
        DrawPart(dc, m_hThemeToolBar, 1, pressed ? Pressed : Hot, rect);
    return SystemInfo().m_clrBarText;
}

// --- Tabs

bool CZynWinXPVisualManager::HasNativeTabs(const CZynBaseTabWnd* tabs) const
{
    // The common gate for the tab colours, the strip, the tabs and the ground of the tab buttons.
    // They all ask here so that one tab window is not drawn half natively and half by XP. A null
    // window gives false.
    return m_bNativeTabs && IsThemed() && m_hThemeTab && tabs && tabs->IsStandardStyle();
}

void CZynWinXPVisualManager::GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight,
                                          COLORREF& face, COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush,
                                          CBrush*& darkBrush)
{
    // XP fills in all eight values first, and the three edge colours are then replaced by a single
    // one. The other five stay as XP set them.
    XP::GetTabColors(tabs, shadow, text, highlight, face, darkShadow, light, faceBrush, darkBrush);
    if (HasNativeTabs(tabs)) // the page's frame continues that of the tabs
        shadow = highlight = darkShadow =
            GetPartColor(m_hThemeTab, 1, 0, ThemeEdgeFillColor, SystemInfo().m_clrBarShadow);
}

void CZynWinXPVisualManager::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    if (!HasNativeTabs(tabs)) {
        XP::DrawTabAreaBackground(dc, rect, tabs);
        return;
    }
    constexpr int Page = 9;
    const bool top = tabs->m_location == CZynBaseTabWnd::Top;
    const SavedDC saved(dc);
    dc->IntersectClipRect(rect);
    // The desktop knows tabs above their page alone, and has its line there: below the page it goes out of sight.
    DrawPart(dc, m_hThemeTab, Page, 0, CRect(rect.left, rect.top, rect.right, rect.bottom + (top ? 0 : rect.Height())));
    // The page's own line has been pushed out of the clip when the tabs are not on top, so the
    // line along the strip's upper edge is drawn by hand. For a strip 30 high the part is drawn 60
    // high, and its lower half is clipped away.
    if (!top)
        Line(dc, rect.left, rect.top, rect.right, rect.top,
             GetPartColor(m_hThemeTab, 1, 0, ThemeEdgeFillColor, SystemInfo().m_clrBarShadow));
}

void CZynWinXPVisualManager::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    if (!HasNativeTabs(tabs)) {
        XP::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    enum { Item = 1, FirstItem };
    enum { Rest = 1, Lit, Selected };
    const bool top = tabs->m_location == CZynBaseTabWnd::Top;
    // The active tab is Selected even under the mouse; hot is looked at for the others.
    const int part = index == 0 ? FirstItem : Item, state = active ? Selected : index == tabs->GetHotTab() ? Lit : Rest;
    CRect item = tab;
    // The part is drawn one column wider than the tab. The active tab also reaches two pixels
    // towards its page: one from 0 to 24 ends at 26 when tabs are on top, and starts at -2 when
    // they are not.
    item.right++;
    if (active) // open to its page
        (top ? item.bottom : item.top) += top ? 2 : -2;
    DrawPart(dc, m_hThemeTab, part, state, item);
    // A colour set for this tab goes before the theme's, and None means that it has none. The
    // content is laid out in the original rectangle, so the label does not move when the tab is
    // widened.
    COLORREF text = tabs->GetTabTextColor(index);
    if (text == None)
        text = GetPartColor(m_hThemeTab, part, state, ThemeTextColor, SystemInfo().m_clrWindowText);
    DrawTabContent(dc, tab, index, active, tabs, text);
}

void CZynWinXPVisualManager::DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs)
{
    if (!HasNativeTabs(tabs) || !button->GetSafeHwnd() || !tabs->GetSafeHwnd()) {
        XP::DrawTabButton(dc, rect, button, tabs);
        return;
    }
    // The strip shows through.
    const SavedDC saved(dc);
    dc->IntersectClipRect(rect);
    // The strip is mapped into the button's coordinates and its full height is used, so that the
    // background lines up with the strip around the button. Since it may be taller than the
    // button, the clip set above keeps the painting inside.
    CRect strip = tabs->GetTabsRect();
    tabs->MapWindowPoints(button, strip);
    DrawTabAreaBackground(dc, CRect(rect.left, strip.top, rect.right, strip.bottom), tabs);
}

void CZynWinXPVisualManager::DrawTabCloseButton(CDC* dc, CRect rect, CZynBaseTabWnd* tabs, BOOL highlighted,
                                                BOOL pressed, BOOL disabled)
{
    if (!IsThemed()) {
        Base::DrawTabCloseButton(dc, rect, tabs, highlighted, pressed, disabled);
        return;
    }
    constexpr int Close = 5;
    // Pressed counts only together with highlighted, so a press dragged off the button no longer
    // looks pressed.
    DrawPart(dc, m_hThemeToolBar, 1, StateOf(disabled, highlighted && pressed, highlighted), rect);
    CZynGlyphImages::DrawCentered(dc, Close, rect, CZynGlyphImages::Base);
}

void CZynWinXPVisualManager::DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state,
                                                 CZynBaseTabWnd* tabs)
{
    if (!IsThemed() || !button->GetSafeHwnd()) {
        XP::DrawTabButtonBorder(dc, rect, button, state, tabs);
        return;
    }
    DrawPart(dc, m_hThemeToolBar, 1, StateOf(!button->IsWindowEnabled(), button->IsPressed(), button->hot), rect);
}

COLORREF CZynWinXPVisualManager::GetAutoHideButtonTextColor(CZynAutoHideButton* button)
{
    return IsThemed() ? SystemInfo().m_clrBarText : XP::GetAutoHideButtonTextColor(button);
}

// --- Desktop alerts

COLORREF CZynWinXPVisualManager::DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup)
{
    if (!IsThemed())
        return XP::DrawPopupWindowCaption(dc, rect, popup);
    Fill(dc, popup->GetCaptionGround(rect),
         popup->m_bSmallCaption ? SystemInfo().m_clrWindow : SystemInfo().m_clrBarFace);
    return GetPopupWindowTextColor(popup, nullptr);
}

COLORREF CZynWinXPVisualManager::GetPopupWindowTextColor(CZynPopupWindow* popup, CZynButton* button)
{
    if (!IsThemed())
        return XP::GetPopupWindowTextColor(popup, button);
    // The text follows the ground chosen in DrawPopupWindowCaption: window text on a small
    // caption's window colour, bar text on the bar face. A null popup gets bar text, and the
    // button is ignored here.
    return popup && popup->m_bSmallCaption ? SystemInfo().m_clrWindowText : SystemInfo().m_clrBarText;
}

void CZynWinXPVisualManager::DrawPopupWindowButton(CDC* dc, CRect rect, CZynButton* button)
{
    if (IsThemed()) // the face comes with the border
        Base::DrawPopupWindowButton(dc, rect, button);
    else
        XP::DrawPopupWindowButton(dc, rect, button);
}

void CZynWinXPVisualManager::DrawPopupWindowButtonBorder(CDC* dc, CRect rect, CZynButton* button)
{
    // Draws the whole face, not just an outline, which is why DrawPopupWindowButton leaves it out.
    // It must therefore run before the button's content is drawn.
    const int state = StateOf(!button->IsWindowEnabled(), button->IsPressed(), button->hot);
    if (!IsThemed() || !DrawPart(dc, m_hThemeToolBar, 1, state, rect))
        XP::DrawPopupWindowButtonBorder(dc, rect, button);
}
