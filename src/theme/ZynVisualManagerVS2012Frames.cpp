// Frames and dialogs of the flat look: a plain caption with small buttons, and a border of one pixel.

#include "bars/ZynCaptionButtonRow.h"
#include "core/FramePlaces.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialogSupport.h"
#include "drawing/ZynMemoryDC.h"
#include "frames/ZynFrameSupport.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/DrawTools.h"
#include "theme/FrameParts.h"
#include "theme/ZynVisualManagerVS2012.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// The state travels as a plain int from DrawCaptionSysButton to GetCaptionButtonGlyphStyle, which
// compares it with these names. Normal is the resting state: no fill is painted for it, so the
// glyph then stands on the caption itself.
enum ButtonState { Normal, Pressed, Hot };

// Picks the glyph from the hit code and the window's present state, so one button changes its
// picture: maximize gives 49 on a normal window and 50 on a maximized one, and minimize gives 50
// instead of 51 once the window is iconic. For a hit code not listed here the result is -1, and
// DrawCaptionSysButton then draws no glyph.
int GlyphOf(CWnd* window, UINT hit)
{
    switch (hit) {
    case CZynCaptionButton::HitClose: return 48;
    case CZynCaptionButton::HitMaximize: return window->IsZoomed() ? 50 : 49;
    case CZynCaptionButton::HitMinimize: return window->IsIconic() ? 50 : 51;
    case CZynCaptionButton::HitHelp: return 44;
    default: return -1;
    }
}

int GetCustomKind(CWnd* window)
{
    // CMDIChildWnd derives from CFrameWnd, so it is asked for first; a test that accepts derived
    // classes would otherwise count child frames as plain frame windows. The 0 for other windows
    // matches no bit of the mask in GetCustomColor.
    return IsOfClass(window, "CMDIChildWnd") ? CZynVisualManagerVS2012::ChildFrames
           : IsOfClass(window, "CFrameWnd")  ? CZynVisualManagerVS2012::FrameWindows
           : IsDialogWindow(window)          ? CZynVisualManagerVS2012::DialogWindows
                                             : 0;
}

// -1 for windows that don't wear them.
COLORREF GetCustomColor(CWnd* window, BOOL active, COLORREF activeColor, COLORREF inactiveColor)
{
    if (!(CZynVisualManagerVS2012::m_nCustomCaptionWindows & GetCustomKind(window)))
        return None;
    // An inactive colour that isn't set falls back to the active one, so setting one colour is
    // enough for both states. If neither is set the result is None, and callers go on to the
    // theme's own colours.
    return active || inactiveColor == None ? activeColor : inactiveColor;
}

}

// Measures the top-level parent of the window that sets the DPI context, so that the size fits
// that window. Without such a window the size stays (0, 0), which is also taken as no answer, and
// the base theme decides.
CSize CZynVisualManagerVS2012::GetFrameBorderSize()
{
    CWnd* window = CZynCommonTools::GetDpiContextWnd();
    CSize size = window && window->GetSafeHwnd() ? CZynCommonTools::GetFrameBorderSize(window->GetTopLevelParent())
                                                 : CSize(0, 0);
    return size == CSize(0, 0) ? Base::GetFrameBorderSize() : size;
}

// Gives the frame square corners by setting a plain rectangle as its region. A maximized frame
// gets none and the answer is FALSE.
BOOL CZynVisualManagerVS2012::GetFrameWindowRegion(CWnd* frame, int width, int height)
{
    if (IsLowColor())
        return Base::GetFrameWindowRegion(frame, width, height);
    if (!frame || !frame->GetSafeHwnd() || frame->IsZoomed())
        return FALSE;
    CRgn region;
    // GDI leaves the right and bottom edges out of a rectangular region. For a width of 100 this
    // one covers the columns 0 to 100, one more than the window has, so nothing of the frame is
    // cut off.
    region.CreateRectRgn(0, 0, width + 1, height + 1);
    // After SetWindowRgn the region belongs to the system. Detach takes it from the CRgn, whose
    // destructor would otherwise delete a region in use.
    frame->SetWindowRgn(HRGN(region.Detach()), TRUE);
    return TRUE;
}

BOOL CZynVisualManagerVS2012::IsWindowSkinned(CWnd* window)
{
    if (!window || !window->GetSafeHwnd())
        return FALSE;
    // A frame drawn by this theme counts at once. For others the base theme is asked, but only if
    // the window has frame support.
    return OwnsFrame(window) || (CZynFrameSupport::Of(window) && Base::IsWindowSkinned(window));
}

COLORREF CZynVisualManagerVS2012::GetFrameBorderColor(CWnd* window, BOOL active)
{
    // The border uses the same pair of custom colours as the caption, so that on such a window
    // both are of one colour.
    COLORREF own = GetCustomColor(window, active, m_clrCaptionActiveCustom, m_clrCaptionInactiveCustom);
    if (own != None)
        return own;
    if (SystemInfo().m_nAccentFrameBorder != 0)
        return active ? m_clrAccentText : m_clrFrameBorder;
    // Without the accent colour the active frame is the stronger one.
    return active                   ? m_clrFrameBorder
           : m_nColorScheme == Dark ? Painter::DarkerColor(m_clrFrameBorder, 0.2)
                                    : Painter::LighterColor(m_clrFrameBorder, IsBlue() ? 0.1 : 0.2);
}

COLORREF CZynVisualManagerVS2012::GetFrameAccentBorderColor(BOOL active)
{
    return IsLowColor() ? Base::GetFrameAccentBorderColor(active) : GetFrameBorderColor(nullptr, active);
}

// A custom colour wins, then dialogs take the ground of panes and other windows that of the
// caption bar. DrawCaptionSysButton relies on this split when it picks glyphs for a dialog.
COLORREF CZynVisualManagerVS2012::GetCaptionBackColor(CWnd* window, BOOL active)
{
    COLORREF own = GetCustomColor(window, active, m_clrCaptionActiveCustom, m_clrCaptionInactiveCustom);
    return own != None ? own : IsDialogWindow(window) ? m_clrPaneBack : m_clrCaptionBar;
}

COLORREF CZynVisualManagerVS2012::GetFrameBackColor()
{
    return SystemInfo().m_clrBarFace;
}

// Paints from large to small: the caption first, which is then clipped away, next the ground of
// the whole frame, then the strips beside a ribbon, a backstage or a status bar, and the border
// last. Each step paints over the one before, so their order matters. Coordinates are those of the
// window, with its top left corner at (0, 0).
BOOL CZynVisualManagerVS2012::DrawFrameNcArea(CWnd* window, CRect update)
{
    if (IsLowColor() || !window || !window->GetSafeHwnd())
        return Base::DrawFrameNcArea(window, update);
    CWindowDC dc(window);
    CRect frame;
    window->GetWindowRect(frame);
    frame.OffsetRect(-frame.TopLeft());
    const CRect client = ClientInFrame(*window);
    const BOOL active = IsWindowActiveCached(window);
    CZynRibbonBar* ribbon = GetFrameNcHelper(window);
    // A frame whose caption is a ribbon gets an empty rectangle here, which skips the caption
    // step; its top is filled further down. An iconic window shows nothing but a caption, so there
    // the whole frame becomes one.
    CRect caption = ribbon ? CRect(0, 0, 0, 0) : GetCaptionRect(window);
    if (window->IsIconic())
        caption = frame;
    else if (!caption.IsRectEmpty())
        caption = CRect(frame.left, frame.top, frame.right, std::max(caption.bottom, client.top));

    // The client area is taken out of the clip region first, so the later fills can cover the
    // whole frame without painting over the window's contents.
    dc.ExcludeClipRect(client);
    if (!update.IsRectEmpty())
        dc.IntersectClipRect(update);
    if (!caption.IsRectEmpty()) {
        {
            // The caption is composed in memory so that its ground, buttons and title don't
            // flicker one after the other. The block ends before the clip region changes below, so
            // what the memory DC does in its destructor can still reach the caption.
            CZynMemoryDC memory(dc, caption);
            DrawFrameCaption(&memory.GetDC(), window, caption, active);
        }
        const int edge = window->IsIconic(); // nothing lies below it
        // Keeps the finished caption from the fills below but leaves its outermost pixels open for
        // the border. A caption of (0, 0, 200, 30) gives (1, 1, 199, 30); on an iconic window the
        // bottom is 29, because the border's lower line runs there.
        dc.ExcludeClipRect(CRect(caption.left + 1, caption.top + 1, caption.right - 1, caption.bottom - edge));
    }
    const COLORREF own = GetCustomColor(window, active, m_clrCaptionActiveCustom, m_clrCaptionInactiveCustom);
    const CZynFrameSupport* support = CZynFrameSupport::Of(window);
    CZynRibbonBar* bar = support ? support->GetRibbonBar() : nullptr; // also one below the frame's own caption
    const BOOL isBackstage = AfxGetSafeHwnd(bar) && bar->IsBackstageMode() && IsRibbonFlat();
    // The first case that applies gives the ground: a custom colour, then an open backstage, then
    // a dialog, then the general frame colour. Client area and caption are clipped out, so this
    // colours the edges around them.
    Fill(&dc, frame,
         own != None              ? own
         : isBackstage            ? BrushColor(GetDialogBackBrush(bar)) // that of its pages
         : IsDialogWindow(window) ? m_clrPaneBack
                                  : GetFrameBackColor());
    if (ribbon) { // its caption and what looks like one reach to the frame's edges
        CRect top = frame;
        top.bottom = client.top + ribbon->GetCaptionRect().bottom;
        // If the tab row has the ground of the caption, the strip goes on beside it. With the
        // client at 8, a caption down to 30 and tabs 24 high, it ends at 62 instead of 38.
        if (GetRibbonGround(RibbonTabRow) == GetRibbonGround(RibbonCaption))
            top.bottom += ribbon->GetTabsHeight();
        Fill(&dc, top, GetRibbonGround(RibbonCaption));
    }
    if (isBackstage) // its commands reach to the edges, too
        DrawRibbonPanelBackground(
            &dc, nullptr, CRect(frame.left, frame.top, client.left + bar->GetBackstageNavigationWidth(), frame.bottom));
    // TRUE limits the search to windows with a permanent MFC object, so no temporary wrapper is
    // made for the bar. In a backstage the edges already have their colours, so no bar is looked
    // for.
    CWnd* status =
        IsDialogWindow(window) || isBackstage ? nullptr : window->GetDescendantWindow(AFX_IDW_STATUS_BAR, TRUE);
    if (status && status->IsWindowVisible() &&
        (IsOfClass(status, "CZynStatusBar") || IsOfClass(status, "CZynRibbonStatusBar"))) {
        CRect bar;
        status->GetWindowRect(bar);
        // The bar's screen rectangle is turned into frame coordinates, and from its top downwards
        // the full width is filled. So the edges beside and below the bar take its colour.
        DrawFrameStatusBarArea(&dc, window, CRect(frame.left, ToFrame(*window, bar).top, frame.right, frame.bottom),
                               active);
    }
    // Comes last so that none of the fills covers it. A maximized window has no border.
    if (!window->IsZoomed())
        DrawScaledFrameRect(&dc, frame, GetFrameBorderColor(window, active), None, window, 0);
    return TRUE;
}

void CZynVisualManagerVS2012::DrawFrameStatusBarArea(CDC* dc, CWnd*, CRect rect, BOOL)
{
    Fill(dc, rect, GetStatusBarBackColor());
}

// Draws from both ends towards the middle: the icon gives the left end of the title, the buttons
// its right end, and the title gets what is left. The whole of rect is filled, but icon and title
// keep to the row from GetCaptionRect.
void CZynVisualManagerVS2012::DrawFrameCaption(CDC* dc, CWnd* window, CRect rect, BOOL active)
{
    Fill(dc, rect, GetCaptionBackColor(window, active));
    CRect row = GetCaptionRect(window);
    int left = DrawCaptionIcon(dc, window, row), right = row.right;
    if (const CZynCaptionButtonRow* buttons = GetCaptionButtons(window)) {
        for (POSITION position = buttons->GetButtons().GetHeadPosition(); position;) {
            auto* button = static_cast<CZynFrameCaptionButton*>(buttons->GetButtons().GetNext(position));
            // An empty rectangle marks a button without a place in the row. It must not take part
            // in the minimum below, or its left edge could push the title away.
            if (button->GetRect().IsRectEmpty())
                continue;
            DrawCaptionSysButton(dc, window, button, active);
            // Ends up as the left edge of the leftmost button, whatever their order in the list:
            // edges at 160, 130 and 100 give 100, and the title then ends at 99.
            right = std::min(right, int(button->GetRect().left));
        }
    }
    CString title;
    window->GetWindowText(title);
    if (!title.IsEmpty() && left < right)
        DrawCaptionTitle(dc, window, CRect(left, row.top, right - 1, row.bottom), title, active);
    if (!window->IsZoomed())
        DrawScaledFrameRect(dc, CRect(rect.left, rect.top, rect.right, rect.bottom + Scale(4, window)),
                            GetFrameBorderColor(window, active), None, window, 0);
}

void CZynVisualManagerVS2012::DrawCaptionTitle(CDC* dc, CWnd* window, CRect rect, const CString& title, BOOL active)
{
    // Font, text colour and background mode are put back when this goes out of scope, also for the
    // caller's later drawing.
    SavedDC saved(dc);
    COLORREF text = GetCustomColor(window, active, m_clrCaptionTextActiveCustom, m_clrCaptionTextInactiveCustom);
    dc->SelectObject(CZynCommonTools::GetRegularFont(window));
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(
        text != None ? text : ReadableTitle(dc, rect, active ? m_clrCaptionText : m_clrCaptionTextInactive, active));
    rect.left += Scale(4, window);
    // Without DT_NOPREFIX an ampersand in the title would vanish and underline the next letter.
    // DT_VCENTER has an effect only together with DT_SINGLELINE.
    UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS;
    if (window->GetExStyle() & WS_EX_LAYOUTRTL)
        format |= DT_RTLREADING;
    dc->DrawText(title, rect, format);
}

void CZynVisualManagerVS2012::DrawCaptionSysButton(CDC* dc, CWnd* window, CZynCaptionButton* button, BOOL active)
{
    const CRect rect = button->GetRect();
    // A button that is pushed while the mouse has moved off it isn't highlighted, so it looks
    // normal until the mouse comes back.
    const int state = !button->m_bHighlighted ? Normal : button->m_bPushed ? Pressed : Hot;
    COLORREF ground = GetCustomColor(window, active, m_clrCaptionActiveCustom, m_clrCaptionInactiveCustom);
    bool custom = ground != None;
    if (state != Normal) {
        // From here on custom means that the glyph has to be chosen by its ground. The close
        // button is asked for by its own command; if its fill differs from that of the other
        // buttons, the glyph styles meant for those don't apply. GetCaptionButtonFill of this
        // class ignores the command, so with it custom stays false.
        if (!custom) {
            const UINT command = button->m_nHit == CZynCaptionButton::HitClose ? SC_CLOSE : 0;
            ground = GetCaptionButtonFill(command, state == Pressed);
            // On a custom ground the highlight is a shade of that colour, lighter on a dark
            // caption and darker on a light one, so it shows on either.
            custom = ground != GetCaptionButtonFill(0, state == Pressed);
        } else if (Painter::IsDarkColor(ground))
            ground = Painter::LighterColor(ground, state == Pressed ? 0.3 : 0.35);
        else
            ground = Painter::DarkerColor(ground, state == Pressed ? 0.2 : 0.1);
        Fill(dc, rect, ground);
    }
    if (button->IsCustom())
        button->OnDrawIcon(dc);
    else if (int glyph = GlyphOf(window, button->m_nHit); glyph != -1) {
        // On a custom ground the glyph's contrast decides, otherwise the theme's table. For an
        // enabled button at rest on a light dialog a white or light gray glyph would hardly show,
        // so it is replaced by one that suits the pane's ground.
        int variant = custom ? VariantOn(ground) : GetCaptionButtonGlyphStyle(state, active, button->m_bEnabled);
        // A dialog's caption can be light where those of frames are dark.
        if (!custom && state == Normal && button->m_bEnabled && IsDialogWindow(window) &&
            !Painter::IsDarkColor(m_clrPaneBack) &&
            (variant == CZynGlyphImages::White || variant == CZynGlyphImages::LightGray))
            variant = active ? VariantOn(m_clrPaneBack) : CZynGlyphImages::Gray;
        CZynGlyphImages::DrawCentered(dc, glyph, rect, variant);
    }
    if (state != Normal && IsBlue())
        DrawScaledFrameRect(dc, rect, m_clrHighlightBorder, None, window, 0);
}

COLORREF CZynVisualManagerVS2012::GetCaptionButtonFill(UINT, BOOL pressed)
{
    return pressed ? m_clrMdiTabActiveFocused : m_clrMdiTabActive;
}

// The order of the tests is the rule: hot and pressed come before disabled and inactive, so a
// highlighted button in an inactive window can still get a strong glyph. In the Light scheme a
// pressed button of an active window gets White, unless the accent is light, which gives DarkGray
// earlier.
int CZynVisualManagerVS2012::GetCaptionButtonGlyphStyle(int state, BOOL active, BOOL enabled)
{
    const bool dark = m_nColorScheme == Dark;
    if (state == Hot && !dark)
        return CZynGlyphImages::Own;
    if (state == Pressed && m_bAccentLight)
        return CZynGlyphImages::DarkGray;
    if (state != Normal && m_bAccentVeryDark && dark)
        return state == Hot ? CZynGlyphImages::White : CZynGlyphImages::LightGray;
    if (!enabled)
        return dark ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray;
    if (!active)
        return CZynGlyphImages::Gray; // pale, but a window that isn't active can be closed, too
    return dark || (state == Pressed && m_nColorScheme == Light) ? CZynGlyphImages::White : CZynGlyphImages::Base;
}

int CZynVisualManagerVS2012::DrawFrameSysButton(CDC* dc, CWnd* frame, CZynCaptionButton* button, UINT command)
{
    // The base theme draws the button first, as its fill would cover a border drawn before it.
    int result = Base::DrawFrameSysButton(dc, frame, button, command);
    if (!IsLowColor() && IsBlue() && button->m_bHighlighted)
        Frame(dc, button->GetRect(), m_clrHighlightBorder);
    return result;
}

// The active caption is filled with the accent colour, a glyph on it is white or black.
void CZynVisualManagerVS2012::DrawCaptionButtonGlyph(CDC* dc, CZynCaptionButton* button, int glyph, BOOL active,
                                                     BOOL disabled, CPoint topLeft)
{
    if (IsLowColor()) {
        Base::DrawCaptionButtonGlyph(dc, button, glyph, active, disabled, topLeft);
        return;
    }
    COLORREF ground = active ? m_clrActiveGround : m_clrPaneCaption;
    const bool pressed = button->m_bPushed && button->m_bHighlighted;
    if (!disabled && (button->m_bHighlighted || button->m_bPushed)) {
        if (IsBlue())
            ground = m_clrHighlight;
        else if (active)
            ground = pressed == (m_nColorScheme == Dark) ? m_clrAccentHot : m_clrAccentText;
        else
            ground = pressed ? m_clrAccentColor : m_clrHighlight;
    } else
        ground = GetCaptionGround(dc, topLeft, ground);
    // The ground worked out above decides between the variants, but a disabled glyph is gray on
    // any ground.
    CZynGlyphImages::Draw(dc, glyph, topLeft, disabled ? int(CZynGlyphImages::Gray) : VariantOn(ground));
}

COLORREF CZynVisualManagerVS2012::GetMainInstructionColor(CWnd* dialog)
{
    return IsLowColor() ? Base::GetMainInstructionColor(dialog) : m_clrAccentText;
}

COLORREF CZynVisualManagerVS2012::GetMenuButtonBorderColor(CZynToolbarMenuButton* button, int state)
{
    // In the other cases neither the button nor its state matters: the border is the text colour
    // made darker in the Dark scheme, or the dark shadow made a little lighter.
    if (IsLowColor() || IsBlue())
        return Base::GetMenuButtonBorderColor(button, state);
    return m_nColorScheme == Dark ? Painter::DarkerColor(SystemInfo().m_clrBarText, 0.3)
                                  : Painter::LighterColor(SystemInfo().m_clrBarDkShadow, 0.1);
}

COLORREF CZynVisualManagerVS2012::GetSplitterBoxBorderColor(CZynSplitterWnd* splitter)
{
    if (IsLowColor())
        return Base::GetSplitterBoxBorderColor(splitter);
    return IsBlue() ? SystemInfo().m_clrBarShadow : m_clrScrollThumb;
}

// Dialogs

HBRUSH CZynVisualManagerVS2012::GetDialogBackBrush(CWnd* dialog)
{
    return IsLowColor() ? Base::GetDialogBackBrush(dialog) : Handle(m_brDialogBack);
}

COLORREF CZynVisualManagerVS2012::GetDialogTextColor(CWnd* dialog)
{
    return IsLowColor() ? Base::GetDialogTextColor(dialog) : SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2012::FillPropertySheetBackground(CDC* dc, CWnd* sheet, CRect rect)
{
    // Uses the brush that GetDialogBackBrush hands out, so that a sheet and the dialogs on it join
    // without a visible edge.
    if (IsLowColor())
        Base::FillPropertySheetBackground(dc, sheet, rect);
    else
        dc->FillRect(rect, &m_brDialogBack);
}

void CZynVisualManagerVS2012::DrawDialogDecoration(CDC* dc, CWnd* dialog, CRect rect)
{
    if (IsLowColor()) {
        Base::DrawDialogDecoration(dc, dialog, rect);
        return;
    }
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    // Covers the top pixel row of the fill, so the line must come after it. It parts the strip
    // from the dialog above.
    Fill(dc, CRect(rect.left, rect.top, rect.right, rect.top + 1), m_clrSeparator);
}

COLORREF CZynVisualManagerVS2012::GetDialogIconColor()
{
    return IsLowColor() ? Base::GetDialogIconColor() : m_clrCaptionText;
}
