// Boxes, buttons and the other controls.

#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynCalendarColors.h"
#include "controls/ZynSliderCtrl.h"
#include "core/ZynValueScope.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2026.h"

using namespace theme;
using Painter = CZynGdiPainter;

// Gives push buttons, check boxes, scroll bars, calculator, calendar, slider and other controls
// the theme's look. A function either hands the call to Base or answers with the theme's own
// colours, and low colour is one of the usual reasons to hand it over. Where only Base's colours
// are wrong, they are lent: a CZynValueScope puts another value into a member or into the shared
// SystemInfo() record while Base draws, or the Base call runs inside WithButtonColors. Check box
// border, check glyph and radio dot all derive from GetCheckBoxFillColor, so a change there
// reaches all three.
BOOL CZynVisualManagerVS2026::DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text)
{
    if (IsLowColor() || IsOfClass(button, "CZynColorButton"))
        return Base::DrawButtonBackground(dc, rect, button, text);
    COLORREF& border = SystemInfo().m_clrBarShadow;
    // A null button gives a null handle here, so IsWindowEnabled is not reached without a window.
    const bool enabled = button->GetSafeHwnd() && button->IsWindowEnabled();
    // Both scopes need names: an unnamed one would end at its semicolon, before Base has drawn.
    CZynValueScope<COLORREF> face(m_clrWindowBack, m_clrPushButtonFace);
    // For a disabled button the border is set to itself, which leaves Base's grey in place.
    CZynValueScope<COLORREF> line(border, enabled ? m_clrPushButtonBorder : border);
    return WithButtonColors([&] { return Base::DrawButtonBackground(dc, rect, button, text); });
}

// The system's etched line is too bright on dark dialogs.
BOOL CZynVisualManagerVS2026::UseDefaultSeparatorLook(CWnd* control)
{
    return IsLowColor() || !IsOfClass(control, "CZynStatic");
}

CSize CZynVisualManagerVS2026::GetCheckBoxSize()
{
    if (IsLowColor())
        return Base::GetCheckBoxSize();
    const int side = Scale(16, CZynCommonTools::GetDpiContextWnd());
    return CSize(side, side);
}

COLORREF CZynVisualManagerVS2026::GetCheckBoxFillColor(BOOL hot, int state, BOOL enabled, BOOL pressed)
{
    // The ground of an empty box. Disabled boxes keep it even when checked, because the accent
    // below needs both enabled and a state other than 0.
    COLORREF color = IsDarkTheme() ? m_clrWindowBack : SystemInfo().m_clrBarHilite;
    if (enabled && state != 0)
        color = m_bAccentLight ? m_clrAccentText : m_clrAccentColor;
    if (!hot && !pressed)
        return color;
    // Moves away from the colour's own brightness, so the change shows on dark and light fills
    // alike. Pressed wins over hot and is the weaker step: a dark fill gets 0.2 lighter under the
    // mouse and 0.1 when pressed, a light one 0.1 and 0.05 darker.
    return Painter::IsDarkColor(color) ? Painter::LighterColor(color, pressed ? 0.1 : 0.2)
                                       : Painter::DarkerColor(color, pressed ? 0.05 : 0.1);
}

COLORREF CZynVisualManagerVS2026::GetCheckBoxBorderColor(BOOL hot, int state, BOOL enabled, BOOL pressed)
{
    const CZynSystemInfo& info = SystemInfo();
    // A checked box has its fill as border, including the hot and pressed shift, so no separate
    // outline shows.
    return !enabled     ? info.m_clrBarShadow
           : state != 0 ? GetCheckBoxFillColor(hot, state, enabled, pressed)
                        : info.m_clrBarDkShadow;
}

int CZynVisualManagerVS2026::GetCheckGlyphVariant(BOOL, int state, BOOL enabled, BOOL)
{
    if (!enabled)
        return IsDarkTheme() ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray;
    // Asks for the fill as if neither hot nor pressed; otherwise the glyph could change colour
    // while the mouse passes over the box.
    return Painter::IsDarkColor(GetCheckBoxFillColor(FALSE, state, TRUE, FALSE)) ? CZynGlyphImages::White
                                                                                 : CZynGlyphImages::Own2;
}

COLORREF CZynVisualManagerVS2026::GetRadioDotColor(BOOL hot, BOOL enabled, BOOL pressed)
{
    // State 0 asks for the ground of an empty box rather than the accent, but the hot and pressed
    // shift still applies.
    return enabled ? GetCheckBoxFillColor(hot, 0, TRUE, pressed) : m_clrTextDisabled;
}

COLORREF CZynVisualManagerVS2026::GetScrollThumbColor(BOOL hot, BOOL pressed)
{
    if (!IsDarkTheme())
        return Base::GetScrollThumbColor(hot, pressed);
    return pressed ? m_clrScrollThumbPressed : hot ? m_clrScrollThumbHot : m_clrScrollThumb;
}

COLORREF CZynVisualManagerVS2026::GetScrollBarButtonColor(BOOL, BOOL, BOOL)
{
    return m_clrScrollBarBack;
}

BOOL CZynVisualManagerVS2026::DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory)
{
    if (IsLowColor() || !IsColorful())
        return Base::DrawCalculatorDisplay(dc, rect, text, hasMemory);
    Painter(*dc).DrawRoundRect(rect, GetRoundedCornerSize(), m_clrBarCaptionActive, m_clrButtonPressed);
    return TRUE;
}

BOOL CZynVisualManagerVS2026::DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state,
                                                   int command)
{
    if (IsLowColor() || !IsColorful())
        return Base::DrawCalculatorButton(dc, rect, button, state, command);
    // Base is given the push button face through the shared bar face, which must be back in place
    // before bars are painted again.
    CZynValueScope<COLORREF> face(SystemInfo().m_clrBarFace, m_clrPushButtonFace);
    return WithButtonColors([&] { return Base::DrawCalculatorButton(dc, rect, button, state, command); });
}

void CZynVisualManagerVS2026::GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors)
{
    // Base fills the whole record first; only the two caption colours are replaced afterwards, and
    // not for a disabled calendar.
    Base::GetCalendarColors(calendar, colors);
    if (IsLowColor() || !calendar || !calendar->GetSafeHwnd() || !calendar->IsWindowEnabled())
        return;
    colors.clrCaption = m_clrToolbarDark;
    colors.clrCaptionText = SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2026::GetVisualContainerBackColor(void* owner)
{
    if (IsLowColor())
        return Base::GetVisualContainerBackColor(owner);
    return IsDarkTheme() ? SystemInfo().m_clrBarShadow : SystemInfo().m_clrBarFace;
}

void CZynVisualManagerVS2026::GetSliderThumbColors(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, COLORREF& fill,
                                                   COLORREF& border)
{
    // Has to come first, since the fill that is darkened below is the one Base returns.
    Base::GetSliderThumbColors(slider, hot, pressed, fill, border);
    if (IsDarkTheme() && (hot || pressed) && slider && slider->HasSelectionRange())
        fill = Painter::DarkerColor(fill, 0.5); // apart from the selection under it
}

int CZynVisualManagerVS2026::DrawSpinButtonHighlight(CDC* dc, CRect half, BOOL pressed, BOOL first, CWnd* window)
{
    if (IsLowColor() || !window || !IsOfClass(window->GetParent(), "CZynBaseToolBar"))
        return Base::DrawSpinButtonHighlight(dc, half, pressed, first, window);
    const COLORREF fill = pressed ? m_clrButtonPressed : m_clrButtonHot;
    Fill(dc, half, fill);
    // Taken from the fill just painted, so that the glyph suits a pressed half as well as a hot
    // one.
    return VariantOn(fill);
}

BOOL CZynVisualManagerVS2026::DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state)
{
    if (!IsDarkTheme())
        return Base::DrawEditBrowseButton(dc, rect, edit, state);
    return WithButtonColors([&] { return Base::DrawEditBrowseButton(dc, rect, edit, state); });
}

BOOL CZynVisualManagerVS2026::DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox,
                                                       CZynToolbarButton* item)
{
    if (IsLowColor())
        return Base::DrawToolBoxItemHighlight(dc, rect, toolbox, item);
    if (item->IsChecked() || item->m_bHighlighted)
        Painter(*dc).DrawRoundRect(rect, GetRoundedCornerSize(), m_clrHighlight, None);
    // Drawn after the highlight, which would otherwise cover it. An item that is only highlighted
    // gets no marker.
    if (item->IsChecked())
        DrawSelectionMarker(dc, rect, item->m_pWndParent);
    return TRUE;
}

COLORREF CZynVisualManagerVS2026::DrawMarkerStrip(CDC* dc, CWnd* window, CRect rect)
{
    if (IsLowColor() || !IsColorful())
        return Base::DrawMarkerStrip(dc, window, rect);
    const bool dark = IsDarkTheme();
    const int corner = Scale(7, window);
    Painter(*dc).DrawRoundRect(rect, CSize(corner, corner),
                               dark ? Painter::LighterColor(GetBackgroundColor(), 0.35)
                                    : Painter::SetColorLightness(m_clrToolbarDark, 0.97),
                               dark ? Painter::DarkerColor(SystemInfo().m_clrBarFace, 0.35) : m_clrBarBorderBlue);
    return m_clrBarCaptionTextActive;
}
