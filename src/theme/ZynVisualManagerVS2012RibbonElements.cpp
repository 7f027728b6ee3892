// What stands on the ribbon besides its buttons: edits, sliders, progress bars, galleries, the panel of the application
// button.

#include "controls/ZynButton.h"
#include "drawing/ReadableColor.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonMainPanel.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/ZynRibbonProgressBar.h"
#include "ribbon/ZynRibbonSlider.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2012.h"

using namespace theme;
using Painter = CZynGdiPainter;

// --- The box of an edit. The edit that lives in it asks for the same colour.

COLORREF CZynVisualManagerVS2012::FillRibbonEdit(CDC* dc, CZynRibbonButton* edit)
{
    // An open drop-down counts as hot, so the box keeps that colour while its list is open and the
    // mouse is elsewhere.
    const BOOL hot = edit->IsHighlighted() || edit->IsDroppedDown();
    FillRibbonButtonPart(dc, edit, edit->GetRect(),
                         GetRibbonEditBackColor(nullptr, hot, edit->IsFocused(), edit->IsDisabled()));
    return edit->IsDisabled() ? m_clrTextDisabled : SystemInfo().m_clrBarText;
}

// Hover, focus and an open list all lead to the same focus colour. A disabled edit gets the
// disabled colour even if one of these still holds.
void CZynVisualManagerVS2012::DrawRibbonEditBorder(CDC* dc, CZynRibbonButton* edit, int corner)
{
    const BOOL active = edit->IsHighlighted() || edit->IsFocused() || edit->IsDroppedDown();
    const COLORREF color =
        active && !edit->IsDisabled() ? m_clrFocusBorder : GetRibbonEditBorderColor(edit->IsDisabled());
    DrawScaledFrameRect(dc, edit->GetRect(), color, None, nullptr, corner);
}

// Gives the colours at rest only. DrawRibbonEditBorder picks the focus colour itself before it
// asks here.
COLORREF CZynVisualManagerVS2012::GetRibbonEditBorderColor(BOOL disabled) const
{
    return disabled ? m_clrTextDisabled : m_clrControlBorder;
}

void CZynVisualManagerVS2012::DrawRibbonComboDropButton(CDC* dc, CZynBaseRibbonElement* combo, CRect rect,
                                                        BOOL disabled, BOOL dropped, BOOL hot)
{
    if (IsLowColor()) {
        Base::DrawRibbonComboDropButton(dc, combo, rect, disabled, dropped, hot);
        return;
    }
    // This colour isn't painted here. It stands for the edit's ground behind the arrow, so that
    // VariantOn can choose a glyph that fits when no highlight is drawn.
    COLORREF back = GetRibbonEditBackColor(nullptr, hot, FALSE, disabled);
    // An open list wins over hover: with dropped and hot both set, the button takes
    // m_clrHighlightDn. The same variable then steers the glyph, so arrow and fill can't disagree.
    if (!disabled && (dropped || hot)) {
        back = dropped ? m_clrHighlightDn : m_clrHighlight;
        Painter(*dc).DrawRoundRect(rect, CSize(Scale(5), Scale(5)), back, None);
    }
    CZynGlyphImages::DrawCentered(
        dc, CZynGlyphImages::ChevronDown, rect,
        disabled ? (m_nColorScheme == Dark ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray) : VariantOn(back));
}

// --- Sliders: a line, a narrow thumb, signs without a ground

// Without an element it is a control on a dialog.
COLORREF CZynVisualManagerVS2012::GetRibbonElementGround(const CZynBaseRibbonElement* element)
{
    // The slider and progress bar methods pass their element on without a test of their own, so
    // the null case must stay here.
    return element ? GetRibbonGround(GetRibbonPlace(element)) : m_clrPaneBack;
}

// Frame and glyph get one colour and fill is None, so a caller that paints with the glyph colour
// alone loses nothing. All three are set on each path that doesn't go to the base class.
void CZynVisualManagerVS2012::GetRibbonSliderButtonColors(CZynRibbonSlider* slider, BOOL hot, BOOL pressed,
                                                          BOOL disabled, COLORREF& frame, COLORREF& fill,
                                                          COLORREF& glyph)
{
    if (IsLowColor()) {
        Base::GetRibbonSliderButtonColors(slider, hot, pressed, disabled, frame, fill, glyph);
        return;
    }
    const COLORREF ground = GetRibbonElementGround(slider);
    // Decides both the gray and the fallback for the accent. If ground and accent text are both
    // dark, the first test below fails and the marked colour is white; if both are light, it is
    // RGB(10, 10, 10).
    const bool onDark = Painter::IsDarkColor(ground);
    const COLORREF plain = onDark ? RGB(210, 210, 210) : RGB(97, 97, 97);
    // On a ground in the accent colour itself only white and black are left.
    const COLORREF accent =
        Painter::IsDarkColor(m_clrAccentText) != onDark && Painter::ColorsDiffer(m_clrAccentText, ground, 0.2)
            ? m_clrAccentText
        : onDark ? RGB(255, 255, 255)
                 : RGB(10, 10, 10);
    fill = None;
    // Disabled is tested first, so a disabled slider under the mouse stays faded. Hot and pressed
    // look the same.
    frame = glyph = disabled ? Painter::BlendColors(plain, ground, 40) : hot || pressed ? accent : plain;
}

void CZynVisualManagerVS2012::DrawRibbonSliderChannel(CDC* dc, CZynRibbonSlider* slider, CRect rect)
{
    if (IsLowColor()) {
        Base::DrawRibbonSliderChannel(dc, slider, rect);
        return;
    }
    const COLORREF ground = GetRibbonElementGround(slider);
    const CPoint middle = rect.CenterPoint();
    const COLORREF line = Painter::BlendColors(Painter::ContrastingGray(ground), ground, 45);
    // The direction comes from the rectangle and not from the slider, which may be null. A square
    // counts as horizontal: 20 by 100 gives an upright line, 20 by 20 a level one.
    if (rect.Width() < rect.Height())
        Line(dc, middle.x, rect.top, middle.x, rect.bottom, line);
    else
        Line(dc, rect.left, middle.y, rect.right, middle.y, line);
    // The coloured part goes over the line, so it must be drawn after it. The intersection keeps
    // it inside the channel.
    if (slider && slider->GetChannelColor() != None)
        Fill(dc, slider->GetChannelFillRect() & rect, slider->GetChannelColor());
}

void CZynVisualManagerVS2012::DrawSliderThumb(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL hot, BOOL pressed,
                                              BOOL disabled)
{
    if (IsLowColor()) {
        Base::DrawSliderThumb(dc, slider, rect, hot, pressed, disabled);
        return;
    }
    // Only glyph is used below; the other two are there because the call fills three references.
    COLORREF frame = 0, fill = 0, glyph = 0;
    GetRibbonSliderButtonColors(slider, hot, pressed, disabled, frame, fill, glyph);
    // The thumb stands across the channel, so it is upright on a horizontal slider. Without a
    // slider, horizontal is assumed.
    const bool upright = !slider || !slider->IsVertical();
    // The long side is limited by the rectangle. Where Scale leaves numbers as they are, a height
    // of 20 gives a thumb of 4 by 12 and a height of 9 gives 4 by 9.
    const CSize size = upright ? CSize(Scale(4), std::min<int>(rect.Height(), Scale(12)))
                               : CSize(std::min<int>(rect.Width(), Scale(12)), Scale(4));
    const CPoint middle = rect.CenterPoint();
    // Centred by half the size: with the middle at 50 and a width of 4, the thumb runs from 48 to
    // 52.
    Box(dc, CRect(CPoint(middle.x - size.cx / 2, middle.y - size.cy / 2), size), glyph, None);
}

void CZynVisualManagerVS2012::DrawRibbonSliderZoomButton(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL zoomIn,
                                                         BOOL hot, BOOL pressed, BOOL disabled)
{
    if (IsLowColor()) {
        Base::DrawRibbonSliderZoomButton(dc, slider, rect, zoomIn, hot, pressed, disabled);
        return;
    }
    COLORREF frame = 0, fill = 0, glyph = 0;
    GetRibbonSliderButtonColors(slider, hot, pressed, disabled, frame, fill, glyph);
    constexpr double SignContrast = 3;
    // GetRibbonSliderButtonColors took m_clrPaneBack as the ground for a null slider, which may
    // not be what lies here. The sign is therefore adjusted to the ground at the rectangle's
    // corner, with a separate contrast for disabled signs.
    if (!slider) // on a toolbar or in a dialog, which may have another colour than the ribbon
        glyph = ReadableColor(glyph, GroundColor(dc, rect.TopLeft()), disabled ? DisabledContrast : SignContrast);
    // The length is rounded down to even and then given the parity of the thickness, so that the
    // two bars share a centre. Thickness 2 with a scaled 9 gives 8, thickness 3 with a scaled 13
    // gives 13. With 9 and 2 the plus would have arms of 4 and 3 pixels.
    const int thickness = std::max(2, Scale(2)), length = std::max(9, Scale(9)) / 2 * 2 + thickness % 2;
    const CPoint middle = rect.CenterPoint();
    auto bar = [&](CSize size) {
        Box(dc, CRect(CPoint(middle.x - size.cx / 2, middle.y - size.cy / 2), size), glyph, None);
    };
    // The level bar alone is the minus sign; the second bar makes it a plus.
    bar(CSize(length, thickness));
    if (zoomIn)
        bar(CSize(thickness, length));
}

// The accent colour isn't seen on a bar that has it.
void CZynVisualManagerVS2012::DrawRibbonProgressBar(CDC* dc, CZynRibbonProgressBar* progress, CRect rect, CRect filled,
                                                    BOOL infinite)
{
    // With a null progress bar this is the pane's colour, as for a slider on a dialog.
    const COLORREF ground = GetRibbonElementGround(progress);
    // The base class draws whenever the state colour stands out from the ground. The gray bar
    // below is only for grounds close to that colour.
    if (IsLowColor() || Painter::ColorsDiffer(ground, GetProgressStateColor(1), 0.15)) {
        Base::DrawRibbonProgressBar(dc, progress, rect, filled, infinite);
        return;
    }
    const COLORREF bar = Painter::ContrastingGray(ground);
    // The track is the bar's own gray mixed with the ground, so the filled part stands out from it
    // on light and dark grounds alike. It covers the whole rectangle and must come first.
    Box(dc, rect, Painter::BlendColors(bar, ground, 30), None);
    // At zero progress the filled part is empty and only the track is left.
    if (!filled.IsRectEmpty())
        Box(dc, filled, bar, None);
}

// --- Galleries

COLORREF CZynVisualManagerVS2012::GetRibbonPaletteBorderColor(BOOL marked) const
{
    return marked ? m_clrHighlightBorder : m_clrSeparator;
}

void CZynVisualManagerVS2012::DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon)
{
    if (IsLowColor()) {
        Base::DrawRibbonPaletteIcon(dc, icon);
        return;
    }
    // The fill comes before the frame, since both use the icon's whole rectangle and the fill
    // would cover the line.
    FillRibbonButton(dc, icon);
    // Disabled overrules the rest: an icon that is disabled and highlighted keeps the plain
    // separator colour.
    const BOOL marked = !icon->IsDisabled() && (icon->IsHighlighted() || icon->IsPressed() || icon->IsDroppedDown());
    DrawScaledFrameRect(dc, icon->GetRect(), GetRibbonPaletteBorderColor(marked), None, nullptr, 0);
}

void CZynVisualManagerVS2012::DrawRibbonPaletteIconGlyph(CDC* dc, CZynRibbonPaletteIcon* icon, CRect rect, int glyph)
{
    if (IsLowColor()) {
        Base::DrawRibbonPaletteIconGlyph(dc, icon, rect, glyph);
        return;
    }
    const int gray = m_nColorScheme == Dark ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray;
    // An enabled glyph is matched to the ground the icon has in its present state, so it can
    // change between variants when the icon lights up.
    CZynGlyphImages::DrawCentered(dc, glyph, rect,
                                  icon->IsDisabled() ? gray : VariantOn(GetRibbonButtonGround(icon, FALSE)));
}

// The frame around the gallery is never marked; only the icons inside it react to the mouse.
void CZynVisualManagerVS2012::DrawRibbonPaletteFrame(CDC* dc, CZynRibbonPaletteButton* palette, CRect rect)
{
    if (IsLowColor())
        Base::DrawRibbonPaletteFrame(dc, palette, rect);
    else
        Frame(dc, rect, GetRibbonPaletteBorderColor(FALSE));
}

// Of a colour under the mouse: seen on every colour.
void CZynVisualManagerVS2012::DrawRibbonColorBoxBorder(CDC* dc, CZynBaseRibbonElement* element, CRect rect, BOOL hot,
                                                       BOOL pressed)
{
    if (IsLowColor()) {
        Base::DrawRibbonColorBoxBorder(dc, element, rect, hot, pressed);
        return;
    }
    // At rest the colour box has no border of its own here.
    if (!hot && !pressed)
        return;
    // A strong ring outside and a pale one inside: where one is close to the box's colour, the
    // other still shows. Pressed wins over hot and changes the outer ring only.
    Frame(dc, rect, pressed ? RGB(239, 72, 16) : RGB(242, 148, 54));
    rect.DeflateRect(1, 1);
    Frame(dc, rect, RGB(255, 226, 148));
}

// --- Push buttons that a ribbon hosts

void CZynVisualManagerVS2012::DrawRibbonHostedButton(CDC* dc, CZynButton* button, CRect rect)
{
    if (IsLowColor()) {
        Base::DrawRibbonHostedButton(dc, button, rect);
        return;
    }
    // A button without a window counts as enabled. The handle is tested first because
    // IsWindowEnabled needs a window.
    const bool disabled = button->GetSafeHwnd() && !button->IsWindowEnabled();
    // Pushed shows only while the mouse is over the button. A checked button under the mouse gets
    // the hot colour, and m_clrEditBack returns when the mouse leaves.
    if (button->hot && !disabled)
        Box(dc, rect, button->pushed ? m_clrHighlightDn : m_clrHighlight, m_clrHighlightBorder);
    else
        Box(dc, rect, button->IsChecked() && !disabled ? m_clrEditBack : SystemInfo().m_clrBarFace, None);
}

// A square: flat looks have no triangle.
void CZynVisualManagerVS2012::DrawDropTriangle(CDC* dc, CRect rect, BOOL disabled, BOOL horizontal)
{
    if (IsLowColor()) {
        Base::DrawDropTriangle(dc, rect, disabled, horizontal);
        return;
    }
    // The method gets no window to scale for, so CWnd::wndTop is passed instead.
    const auto scaled = [](int pixels) { return CZynCommonTools::ScaleByDpi(pixels, &CWnd::wndTop); };
    const CZynSystemInfo& info = SystemInfo();
    // Growing a square of one pixel keeps the side odd and the centre exact: a scaled 6 gives 1 +
    // 6 + 6 = 13 pixels, whatever the size of the rectangle passed in.
    CRect square(rect.CenterPoint(), CSize(1, 1));
    square.InflateRect(scaled(6), scaled(6));
    // In high contrast a single colour is used, as an outline and a core. With a scaled 3, the
    // core of the 13 pixel square is 7 pixels wide.
    if (info.IsHighContrastMode()) {
        const COLORREF color = disabled ? m_clrTextDisabled : info.m_clrBarText;
        Box(dc, square, None, color);
        square.DeflateRect(scaled(3), scaled(3));
        Box(dc, square, color, None);
        return;
    }
    Box(dc, square, disabled ? info.m_clrGrayText : m_clrDropTriangle,
        disabled ? info.m_clrBtnShadow : m_clrDropTriangleHot);
    // A light line just inside the frame. It has no fill, so the colour painted before stays
    // visible in the middle.
    square.DeflateRect(scaled(1), scaled(1));
    Box(dc, square, None, disabled ? RGB(192, 192, 192) : RGB(244, 248, 246));
}

// --- The panel of the application button

void CZynVisualManagerVS2012::DrawRibbonMainPanelFrame(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (IsLowColor()) {
        Base::DrawRibbonMainPanelFrame(dc, panel, rect);
        return;
    }
    // Lines part its areas; the frame is the menu's.
    Line(dc, rect.left, rect.bottom, rect.right, rect.bottom, m_clrSeparator);
    // The cast gives null for other panels, which get the bottom line only. The upright line is
    // left out when the command column reaches the right edge, as there is then nothing to part.
    if (const auto* main = DYNAMIC_DOWNCAST(CZynRibbonMainPanel, panel))
        if (const int x = main->GetCommandColumn().right; x < rect.right)
            Line(dc, x, rect.top, x, rect.bottom, m_clrSeparator);
}

void CZynVisualManagerVS2012::FillRibbonMainPanelBottom(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    // FillRecentFileButton reckons with this same ground for buttons it leaves unpainted, so a
    // change here has to be made there too.
    if (IsLowColor())
        Base::FillRibbonMainPanelBottom(dc, panel, rect);
    else
        Fill(dc, rect, GetRibbonGround(RibbonMenu));
}

COLORREF CZynVisualManagerVS2012::FillRecentFileButton(CDC* dc, CZynRibbonButton* button, BOOL& lightGlyph)
{
    if (IsLowColor())
        return Base::FillRecentFileButton(dc, button, lightGlyph);
    // Focus or the mouse on the menu area lights the whole button. The mouse on the command area
    // alone lights just m_rectCommand.
    const bool whole = button->IsMenuAreaHighlighted() || button->IsFocused();
    const bool marked = whole || button->IsCommandAreaHighlighted();
    // An unmarked button isn't filled at all and shows the panel behind it.
    if (marked)
        Fill(dc, whole ? button->GetRect() : button->m_rectCommand, m_clrHighlight);
    // Judged by the colour that now lies under the glyph: the highlight if one was painted, the
    // menu's ground if not.
    lightGlyph = Painter::IsDarkColor(marked ? m_clrHighlight : GetRibbonGround(RibbonMenu));
    return SystemInfo().m_clrBarText;
}
