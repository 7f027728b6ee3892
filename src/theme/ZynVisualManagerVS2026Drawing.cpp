// Bars, tabs and controls on a coloured frame.

#include <algorithm>

#include "bars/ZynCaptionBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynSplitterWnd.h"
#include "core/WorkingFocus.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "frames/ZynMDIChildWnd.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenuBar.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2026.h"

using namespace theme;
using Painter = CZynGdiPainter;

// Frames and bars

void CZynVisualManagerVS2026::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip,
                                                BOOL nonClient)
{
    // None stands for "let Base paint". It also arises when GetBackgroundColor() has no colour to
    // give, so dock bars and menu bars then fall back to Base without a test of their own.
    COLORREF ground = None;
    // The first match wins, so the order of the tests counts. The empty statement keeps None for
    // bars that must look as in Base, before a later class test can claim them.
    if (IsLowColor() || !bar || bar->UsesDialogColors() || IsOfClass(bar, "CZynPopupMenuBar") ||
        IsOfClass(bar, "CZynToolBox"))
        ;
    else if (IsOfClass(bar, "CZynDockBar") || IsOfClass(bar, "CZynMenuBar") || IsOfClass(bar, "CZynReBar") ||
             IsOfClass(bar, "CZynAutoHideToolBar"))
        ground = GetBackgroundColor();
    else if (IsOfClass(bar, "CZynToolBar"))
        ground = IsInFrame(bar) ? m_clrToolbarDark : m_clrBarCaptionActive;
    else if (auto* caption = DYNAMIC_DOWNCAST(CZynCaptionBar, bar))
        ground = !caption->IsMessageBarMode() && caption->m_clrBackground != None ? None : m_clrToolbarDark;
    else if (IsOfClass(bar, "CZynDockingControlBar"))
        ground = m_clrBarCaptionActive;

    // An empty clip rectangle means that the whole client area is to be filled.
    if (ground == None)
        Base::DrawBarBackground(dc, bar, client, clip, nonClient);
    else
        Fill(dc, clip.IsRectEmpty() ? client : clip, ground);
}

BOOL CZynVisualManagerVS2026::DrawMdiClientBackground(CDC* dc, CWnd* client, CRect rect)
{
    if (IsLowColor() || GetBackgroundColor() == None)
        return Base::DrawMdiClientBackground(dc, client, rect);
    Fill(dc, rect, GetBackgroundColor());
    return TRUE;
}

void CZynVisualManagerVS2026::DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal)
{
    if (auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar); menu && !IsLowColor()) {
        // Below the images, too.
        const CZynValueScope<BOOL> wide(menu->m_bFullWidthSeparators, TRUE);
        // The flag belongs to the menu bar itself, so it is lent for this one call and restored
        // when the block ends.
        Base::DrawSeparator(dc, bar, rect, horizontal);
        return;
    }
    // Only toolbars inside a frame get the highlight colour; floating ones and other bars keep
    // Base's separator.
    if (IsLowColor() || !IsOfClass(bar, "CZynToolBar") || !IsInFrame(bar)) {
        Base::DrawSeparator(dc, bar, rect, horizontal);
        return;
    }
    // On a horizontal bar the line stands upright, so it is shortened at top and bottom: with a
    // scaled margin of 4, a height of 28 leaves 20.
    if (horizontal)
        rect.DeflateRect(0, Scale(4, bar));
    CZynValueScope<COLORREF> color(m_clrSeparator, m_clrHighlight);
    Base::DrawSeparator(dc, bar, rect, horizontal);
}

// A strip with a line in it at the toolbar's beginning; menu bars have none.
void CZynVisualManagerVS2026::DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar)
{
    if (IsLowColor() || !IsOfClass(bar, "CZynBaseToolBar")) {
        Base::DrawBarGripper(dc, rect, horizontal, bar);
        return;
    }
    if (IsOfClass(bar, "CZynMenuBar"))
        return;
    const int width = Scale(4, bar);
    CRect line = rect;
    if (horizontal) {
        rect.right = rect.left + width;
        line = CRect(rect.left + 2, rect.top + 2, rect.right, rect.bottom - 2);
    } else {
        rect.bottom = rect.top + width;
        line = CRect(rect.left + 2, rect.top + 2, rect.right - 2, rect.bottom);
    }
    // The strip goes first because the line lies inside it and would be painted over.
    Fill(dc, rect, m_clrBarBorderBlue);
    Fill(dc, line,
         IsDarkTheme() ? Painter::DarkerColor(m_clrBarBorderBlue, 0.4) : Painter::DarkerColor(m_clrToolbarDark, 0.07));
}

COLORREF CZynVisualManagerVS2026::DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect,
                                                 CRect buttons)
{
    if (IsLowColor())
        return Base::DrawBarCaption(dc, bar, active, rect, buttons);
    // Fills one row more than the caption was given. The rectangle is a copy, so the caller's
    // stays as it was.
    rect.bottom++;
    Fill(dc, rect, m_clrBarCaptionActive);
    // The accent line lies on top of the fill and takes its height from the caption, so it must be
    // painted second.
    if (active)
        Fill(dc, CRect(rect.left, rect.top, rect.right, rect.top + Scale(2, bar)), m_clrTabLineActive);
    return active ? m_clrBarCaptionTextActive : m_clrBarCaptionTextInactive;
}

void CZynVisualManagerVS2026::DrawBarCaptionText(CDC* dc, CZynBaseControlBar* bar, BOOL active, const CString& text,
                                                 CRect rect)
{
    // Names the class on purpose: this goes past whatever Base does for caption text.
    CZynVisualManagerXP::DrawBarCaptionText(dc, bar, active, text, rect); // without dots
}

void CZynVisualManagerVS2026::DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal,
                                                   BOOL maximized, BOOL disabled, int glyph)
{
    // Active captions have the same ground as the others.
    Base::DrawBarCaptionButton(dc, button, active && IsLowColor(), horizontal, maximized, disabled, glyph);
}

COLORREF CZynVisualManagerVS2026::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    if (IsLowColor())
        return Base::DrawMiniFrameCaption(dc, rect, frame, active);
    Fill(dc, rect, m_clrBarCaptionActive);
    return active ? m_clrBarCaptionTextActive : m_clrBarCaptionTextInactive;
}

void CZynVisualManagerVS2026::DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border)
{
    // A null frame ends here as well, so the code below can rely on a window.
    if (IsLowColor() || !AfxGetSafeHwnd(frame)) {
        Base::DrawMiniFrameBorder(dc, frame, rect, border);
        return;
    }
    CBrush brush(m_clrBarCaptionActive);
    // The same brush serves both sides of the border, which makes it one even colour. The outline
    // follows, since it runs along the outer edge that this call fills.
    FrameBorder(dc, rect, border, &brush, &brush);
    Frame(dc, rect, GetMiniFrameBorderColor(frame, IsWorkedIn(frame)));
}

COLORREF CZynVisualManagerVS2026::GetMiniFrameBorderColor(CZynMiniFrameWnd*, BOOL active)
{
    // Has no low colour test of its own; DrawMiniFrameBorder has dealt with that before it asks.
    return active ? m_clrAccentColor : SystemInfo().m_clrBarShadow;
}

COLORREF CZynVisualManagerVS2026::GetDockingBarBorderColor(BOOL active)
{
    if (IsLowColor())
        return Base::GetDockingBarBorderColor(active);
    return active ? m_clrTabLineActive : SystemInfo().m_clrBarDkShadow;
}

BOOL CZynVisualManagerVS2026::IsBarCaptionFilled()
{
    // Outside low colour the answer is FALSE and Base is not asked, although DrawBarCaption does
    // fill the caption there.
    return IsLowColor() && Base::IsBarCaptionFilled();
}

int CZynVisualManagerVS2026::GetMaximizeButtonGlyph(BOOL maximized)
{
    constexpr int Pinned = 46, Unpinned = 54; // thinner than the others'
    return IsLowColor() ? Base::GetMaximizeButtonGlyph(maximized) : maximized ? Unpinned : Pinned;
}

BOOL CZynVisualManagerVS2026::MarkActiveTabWithLine(CZynBaseTabWnd* tabs)
{
    return !IsLowColor() || Base::MarkActiveTabWithLine(tabs);
}

int CZynVisualManagerVS2026::GetSmartDockingStyle()
{
    constexpr int OnDark = 6;
    return !IsLowColor() && IsDarkTheme() ? OnDark : Base::GetSmartDockingStyle();
}

COLORREF CZynVisualManagerVS2026::GetDockingSplitterColor(CZynSlider* slider)
{
    // The lack of a background colour is the only reason to ask Base here; low colour is not
    // tested separately.
    const COLORREF background = GetBackgroundColor();
    return background == None ? Base::GetDockingSplitterColor(slider) : background;
}

void CZynVisualManagerVS2026::DrawSplitterBar(CDC* dc, CZynSplitterWnd* splitter, CRect rect)
{
    // The dark accent uses the bar shadow instead of the background. DrawSplitterBorder makes the
    // same choice, and the two must agree or bar and border would differ in colour.
    if (IsLowColor() || GetBackgroundColor() == None)
        Base::DrawSplitterBar(dc, splitter, rect);
    else
        Fill(dc, rect, m_nAccentIndex == DarkAccent ? SystemInfo().m_clrBarShadow : GetBackgroundColor());
}

void CZynVisualManagerVS2026::FillSplitterBar(CDC* dc, CZynSplitterWnd* splitter, CRect rect)
{
    // Goes through DrawSplitterBar so that both ways of painting a splitter give the same colour.
    // Only in low colour does Base keep a separate fill.
    if (IsLowColor())
        Base::FillSplitterBar(dc, splitter, rect);
    else
        DrawSplitterBar(dc, splitter, rect);
}

void CZynVisualManagerVS2026::DrawSplitterBorder(CDC* dc, CZynSplitterWnd* splitter, CRect rect)
{
    // Each pass draws one frame and moves the rectangle in by one, so a border size of 3 gives
    // three nested lines without a gap. Without a splitter two lines are drawn.
    if (IsLowColor() || GetBackgroundColor() == None)
        Base::DrawSplitterBorder(dc, splitter, rect);
    else
        for (int i = 0, lines = splitter ? splitter->GetBorderSize() : 2; i < lines; ++i, rect.DeflateRect(1, 1))
            Frame(dc, rect, m_nAccentIndex == DarkAccent ? SystemInfo().m_clrBarShadow : GetBackgroundColor());
}

COLORREF CZynVisualManagerVS2026::GetAutoHideButtonTextColor(CZynAutoHideButton* button)
{
    if (IsLowColor())
        return Base::GetAutoHideButtonTextColor(button);
    // No button counts as one that is not highlighted.
    return button && button->IsHighlighted() ? m_clrBarCaptionTextActive : m_clrBarCaptionTextInactive;
}

void CZynVisualManagerVS2026::DrawCaptionBarButton(CDC* dc, CZynCaptionBar* bar, CRect rect, COLORREF color, BOOL flat)
{
    // None means that the caller has no colour for the button. Only then does the toolbar colour
    // step in; a given colour goes to Base unchanged.
    const COLORREF own = color == None && !IsLowColor() ? m_clrToolbarDark : color;
    Base::DrawCaptionBarButton(dc, bar, rect, own, flat);
}

void CZynVisualManagerVS2026::DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect)
{
    // A message colour set on the bar wins over the theme, and Base paints it. The bar must not be
    // null once low colour is ruled out.
    if (IsLowColor() || bar->m_clrMessage != None)
        Base::DrawCaptionBarMessageArea(dc, bar, rect);
    else
        Fill(dc, rect, IsDarkTheme() ? m_clrToolbarDark : m_clrBarCaptionActive);
}

COLORREF CZynVisualManagerVS2026::DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                              BOOL hot, BOOL disabled, BOOL dropDown, BOOL spare)
{
    return WithButtonColors(
        [&] { return Base::DrawCaptionBarMessageButton(dc, bar, rect, pressed, hot, disabled, dropDown, spare); });
}

void CZynVisualManagerVS2026::DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL hot)
{
    const bool pressed = state & ODS_SELECTED;
    // A disabled button gets no fill, even if it is pressed or under the mouse.
    if (!IsLowColor() && !(state & ODS_DISABLED) && (pressed || hot)) {
        Fill(dc, rect, pressed ? m_clrButtonPressed : m_clrButtonHot);
        // The ground is painted already, so Base is told that the button is neither selected nor
        // hot and adds only the rest. Other bits stay: a state of 0x11, selected and focused,
        // becomes 0x10.
        state &= ~ODS_SELECTED;
        hot = FALSE;
    }
    Base::DrawMenuBarSystemButton(dc, rect, command, state, hot);
}

CSize CZynVisualManagerVS2026::GetToolbarButtonMargin(CZynBaseToolBar* toolbar)
{
    return IsLowColor() ? Base::GetToolbarButtonMargin(toolbar) : CSize(Scale(4, toolbar), Scale(4, toolbar));
}

BOOL CZynVisualManagerVS2026::UseModernCustomizeButton(CZynBaseToolBar*)
{
    return !IsLowColor();
}

COLORREF CZynVisualManagerVS2026::GetViewBorderColor(CWnd* window)
{
    // Windows that are not views, null included, are left to Base; from here on the window is used
    // without a check.
    if (IsLowColor() || !IsOfClass(window, "CView"))
        return Base::GetViewBorderColor(window);
    // A frame has its active view painted again when it sees that the focus has changed; until then it stays as it is.
    const CFrameWnd* frame = window->GetTopLevelFrame();
    auto* document = dynamic_cast<CZynMDIChildWnd*>(window->GetParentFrame());
    // Either set from IsWorkedIn or filled by IsFocusedViewHighlighted through the pointer. That
    // call comes last in its condition, so it runs only for the active view of the top-level
    // frame; if it returns false, IsWorkedIn decides instead.
    BOOL isMarked = FALSE;
    const BOOL isKept = document && document->m_bHighlightFocusedView && HighlightFocusedViewBorder();
    // Both conditions must hold for a document's active view. If the focus leaves, IsWorkedIn
    // turns false and the mark goes at the next painting; if it arrives, the mark waits until the
    // frame has set m_bActiveViewFocused.
    if (isKept && document->GetActiveView() == window)
        isMarked = document->m_bActiveViewFocused && IsWorkedIn(window); // frames see nothing beside a dialog
    else if (!frame || frame->GetActiveView() != window ||
             !CZynCommonTools::IsFocusedViewHighlighted(window, &isMarked))
        isMarked = IsWorkedIn(window);
    return isMarked ? m_clrTabLineActive : SystemInfo().m_clrBarDkShadow;
}

COLORREF CZynVisualManagerVS2026::GetViewBorderColor2(CWnd* window)
{
    // The second border line takes the pane's ground, so only the first one tells whether the view
    // is marked.
    return IsLowColor() || !IsOfClass(window, "CView") ? Base::GetViewBorderColor2(window) : m_clrPaneBack;
}

// The shortcut bar

void CZynVisualManagerVS2026::DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text)
{
    // Base sets the text colour on this path; the code below must set it itself because the caller
    // reads it back.
    if (IsLowColor() || GetBackgroundColor() == None) {
        Base::DrawShortcutBarCaption(dc, rect, text);
        return;
    }
    Fill(dc, rect, GetBackgroundColor());
    text = SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2026::DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                            BOOL onCaption)
{
    if (IsLowColor())
        return Base::DrawShortcutBarPageButton(dc, rect, highlighted, pressed, onCaption);
    // An idle button is not filled, so the ground under it stays visible.
    if (!pressed && !highlighted)
        return SystemInfo().m_clrBarText;
    // Four looks from two flags: highlighted alone gives the highlight colour, pressed alone the
    // hot colour, and both together a shifted hot colour, 0.2 lighter in dark themes and 0.05
    // darker in light ones.
    Fill(dc, rect,
         !pressed        ? m_clrHighlight
         : !highlighted  ? m_clrButtonHot
         : IsDarkTheme() ? Painter::LighterColor(m_clrButtonHot, 0.2)
                         : Painter::DarkerColor(m_clrButtonHot, 0.05));
    return SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2026::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                          COLORREF& text)
{
    if (IsLowColor()) {
        Base::DrawShortcutBarScrollButton(dc, rect, highlighted, pressed, text);
        return;
    }
    // Highlighted is asked first, so a button that is pressed but no longer highlighted looks
    // idle.
    Fill(dc, rect, !highlighted ? m_clrToolbarDark : pressed ? m_clrButtonPressed : m_clrButtonHot);
    text = SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2026::DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed)
{
    // The border goes by pressed alone, unlike the fill: a pressed button that has lost its
    // highlight keeps the focus border around an idle fill.
    if (IsLowColor())
        Base::DrawShortcutBarScrollButtonBorder(dc, rect, highlighted, pressed);
    else
        Frame(dc, rect, pressed ? m_clrFocusBorder : m_clrPushButtonBorder);
}

// Toolbar buttons

void CZynVisualManagerVS2026::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // The border says that a button is checked.
    const bool ofPane = IsOfClass(button, "CZynOutlookButton");
    // Leaves out the frame for a button that is checked and not held down. Pane buttons and popup
    // menus are excepted and go on to Base, as does a checked button while it is pressed.
    if (!IsLowColor() && state == CZynToolbarButton::Marked && button->IsChecked() && !button->IsPressed() && !ofPane &&
        !IsOfClass(button->m_pWndParent, "CZynPopupMenuBar"))
        return;
    // Buttons on a frame's bars and pane buttons are drawn with the button colours; the parent is
    // tested for null before it is asked about its frame.
    if (ofPane || (button->m_pWndParent && IsInFrame(button->m_pWndParent)))
        WithButtonColors([&] { Base::DrawMenuImageFrame(dc, button, rect, state); });
    else
        Base::DrawMenuImageFrame(dc, button, rect, state);
}

// Tabs: documents that the user works in have a frame in the accent colour

void CZynVisualManagerVS2026::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    // Tabs used as dialog controls or with dialog colours keep Base's ground, because the frame's
    // colour would not match the dialog around them.
    if (IsLowColor() || GetBackgroundColor() == None || tabs->m_bIsDlgControl || tabs->UsesDialogColors())
        Base::DrawTabAreaBackground(dc, rect, tabs);
    else
        Fill(dc, rect, tabs->IsMDITabGroup() ? GetBackgroundColor() : m_clrToolbarDark);
}

COLORREF CZynVisualManagerVS2026::GetTabFrameColor(CZynBaseTabWnd* tabs)
{
    // GetParent needs a window, so tabs without one count as not being on a pane and get Base's
    // colour.
    const bool onPane = tabs->GetSafeHwnd() && IsOfClass(tabs->GetParent(), "CZynBaseTabbedBar");
    return IsLowColor() || !onPane || GetBackgroundColor() == None
               ? Base::GetTabFrameColor(tabs)
               : Painter::SetColorLightness(GetBackgroundColor(), IsDarkTheme() ? 0.4 : 0.6);
}

void CZynVisualManagerVS2026::DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state,
                                                  CZynBaseTabWnd* tabs)
{
    // Outside low colour nothing is drawn and the rectangle is not reduced, so the caller goes on
    // with the button's full area.
    if (IsLowColor())
        Base::DrawTabButtonBorder(dc, rect, button, state, tabs);
}

void CZynVisualManagerVS2026::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    const bool documents = !IsLowColor() && tabs->IsMDITabGroup();
    // Document tabs borrow the caption colour as window ground while Base draws them. Other tabs
    // get the member's own value, which changes nothing, so one Base call serves both.
    CZynValueScope<COLORREF> ground(m_clrWindowBack, documents ? m_clrBarCaptionActive : m_clrWindowBack);
    Base::DrawTab(dc, tab, index, active, tabs);
}

COLORREF CZynVisualManagerVS2026::GetTabSeparatorColor(CZynBaseTabWnd* tabs, BOOL active)
{
    // None, meaning no separator colour, is the answer for inactive tabs, for other tab styles and
    // without tabs.
    return !IsLowColor() && active && tabs && tabs->IsStandardStyle() ? m_clrTabLineActive : None;
}

void CZynVisualManagerVS2026::DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs)
{
    // A button that is not hot is painted as a piece of the tab area, so that it merges with the
    // strip behind it.
    if (IsLowColor() || !tabs || tabs->UsesDialogColors() || button->hot)
        Base::DrawTabButton(dc, rect, button, tabs);
    else
        DrawTabAreaBackground(dc, rect, tabs);
}

int CZynVisualManagerVS2026::GetTabCloseButtonStyle(CZynBaseTabWnd*)
{
    return 1;
}

void CZynVisualManagerVS2026::DrawGlyphButton(CDC* dc, CRect rect, CWnd* window, int glyph, BOOL highlighted,
                                              BOOL pressed, BOOL spare)
{
    // Only hot or pressed glyphs on tab windows get the rounded ground; idle ones and other
    // windows go to Base.
    if (IsLowColor() || (!highlighted && !pressed) || !DYNAMIC_DOWNCAST(CZynBaseTabWnd, window)) {
        Base::DrawGlyphButton(dc, rect, window, glyph, highlighted, pressed, spare);
        return;
    }
    const COLORREF fill = pressed ? m_clrButtonPressed : m_clrButtonHot;
    // Done before both calls below, so the glyph is centred in the smaller rectangle that is
    // really filled.
    rect.DeflateRect(1, 1);
    Painter(*dc).DrawRoundRect(rect, CSize(Scale(5, window), Scale(5, window)), fill, None);
    // Follows the fill, which would cover it, and takes its variant from that fill to stay
    // readable.
    CZynGlyphImages::DrawCentered(dc, glyph, rect, VariantOn(fill));
}

void CZynVisualManagerVS2026::DrawActiveTabIndicator(CDC* dc, CZynBaseTabWnd* tabs, CRect rect)
{
    // Base reads the accent for its mark, so the tab line colour is lent to it. In low colour the
    // member is set to itself.
    CZynValueScope<COLORREF> mark(m_clrAccentActive, IsLowColor() ? m_clrAccentActive : m_clrTabLineActive);
    Base::DrawActiveTabIndicator(dc, tabs, rect);
}
