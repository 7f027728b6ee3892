// Colour sets of charts, gauges and switches, the code editor, breadcrumbs, tooltips, desktop alerts, toolboxes and
// property lists of the flat look.

#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynBreadcrumb.h"
#include "controls/ZynBreadcrumbImpl.h"
#include "controls/ZynButton.h"
#include "core/ZynToolTipParams.h"
#include "drawing/ReadableColor.h"
#include "frames/ZynPopupWindow.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2012.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// Builds the diagonal gradient that both gauge kinds use for their frame and tick marks. The
// system colours are read at each call, so the brush reflects what SystemInfo() holds at that
// moment.
CZynBrush FaceToHighlight()
{
    const CZynSystemInfo& info = SystemInfo();
    return CZynBrush(CZynColor(info.m_clrBarFace), CZynColor(info.m_clrBarHilite), ZynGradientDiagonalDown);
}

// Fills a colour slot only while it still holds UnsetColor, so a colour the caller has already
// chosen survives. The methods below run it before they call Base, which then receives the slot
// already filled.
void SetIfUnset(COLORREF& color, COLORREF value)
{
    if (color == UnsetColor)
        color = value;
}

}

void CZynVisualManagerVS2012::GetChartThemeColors(CZynChartThemeColors& colors)
{
    // Base goes first because the lines below replace only some of the fields. gradientA and
    // gradientB, for instance, are set here for the Dark scheme alone and otherwise keep what they
    // held after this call.
    Base::GetChartThemeColors(colors);
    if (IsLowColor())
        return;
    const CZynSystemInfo& info = SystemInfo();
    const bool dark = m_nColorScheme == Dark;
    colors.background = CZynColor(dark ? info.m_clrBarFace : info.m_clrBarHilite);
    // Outside the Dark scheme the plot area copies the background, so the background has to be
    // assigned before this line.
    colors.plotArea = dark ? CZynColor(Painter::DarkerColor(info.m_clrBarLight, 0.2)) : colors.background;
    colors.text = CZynColor(dark ? Painter::DarkerColor(info.m_clrBarText, 0.4) : info.m_clrBarText);
    if (dark) {
        colors.line = colors.text;
        colors.gradientA = CZynColor(info.m_clrBarLight);
        colors.gradientB = CZynColor(info.m_clrBarHilite);
        colors.ratio = 0.2;
    } else {
        // The Dark scheme is already ruled out in this branch, so IsDarkTheme() is a separate test
        // here. Where it holds, the line takes m_clrBarLight and the ratio is halved from 0.08 to
        // 0.04.
        colors.line = CZynColor(IsDarkTheme() ? info.m_clrBarLight : info.m_clrBarDkShadow);
        colors.ratio = IsDarkTheme() ? 0.04 : 0.08;
    }
}

void CZynVisualManagerVS2012::GetCircularGaugeColors(CZynGaugeColors& colors)
{
    using Colors = CZynGaugeColors;
    Base::GetCircularGaugeColors(colors);
    if (IsLowColor())
        return;
    const CZynSystemInfo& info = SystemInfo();
    auto& b = colors.brushes;
    b[Colors::Pointer] = Solid(m_clrAccentColor);
    b[Colors::PointerOutline] = Solid(m_clrAccentText);
    b[Colors::Text] = Solid(m_nColorScheme == Dark ? Painter::DarkerColor(info.m_clrBarText, 0.4) : info.m_clrBarText);
    // The gradient is built once and copied into both slots, so the frame and the tick marks
    // match.
    b[Colors::Frame] = b[Colors::TickMark] = FaceToHighlight();
    b[Colors::FrameOutline] = b[Colors::CapOutline] = b[Colors::TickMarkOutline] = Solid(info.m_clrBarDkShadow);
    b[Colors::Face] = Solid(m_clrWindowBack);
    b[Colors::Cap] = Solid(info.m_clrBarLight);
}

// Takes the same sources as the circular gauge for the slots they share; the cap and its outline
// are set only there. A colour changed in one of the two methods has to be changed in the other if
// both gauges are to keep matching.
void CZynVisualManagerVS2012::GetLinearGaugeColors(CZynLinearGaugeColors& colors)
{
    using Colors = CZynLinearGaugeColors;
    Base::GetLinearGaugeColors(colors);
    if (IsLowColor())
        return;
    const CZynSystemInfo& info = SystemInfo();
    auto& b = colors.brushes;
    b[Colors::Pointer] = Solid(m_clrAccentColor);
    b[Colors::PointerOutline] = Solid(m_clrAccentText);
    b[Colors::Text] = Solid(m_nColorScheme == Dark ? Painter::DarkerColor(info.m_clrBarText, 0.4) : info.m_clrBarText);
    b[Colors::Frame] = b[Colors::TickMark] = FaceToHighlight();
    b[Colors::FrameOutline] = b[Colors::TickMarkOutline] = Solid(info.m_clrBarDkShadow);
    b[Colors::Face] = Solid(m_clrWindowBack);
}

void CZynVisualManagerVS2012::GetSwitchColors(CZynSwitchColors& colors, CWnd* control)
{
    using Colors = CZynSwitchColors;
    // Base comes first, so that slots not assigned below keep its colours, and controlLook is read
    // only after its call.
    Base::GetSwitchColors(colors, control);
    const bool modern = colors.controlLook, dark = m_nColorScheme == Dark;
    // On blue, a switch with the control look keeps the colours from Base as they are, while one
    // without it still goes through the code below.
    if (IsLowColor() || (modern && IsBlue()))
        return;
    const CZynSystemInfo& info = SystemInfo();
    // A light accent is replaced by its text variant. In the Dark scheme a very dark accent is
    // then brought to a lightness of 0.5, so that the switched-on state can be told from the
    // ground.
    COLORREF on = m_bAccentLight ? m_clrAccentText : m_clrAccentColor;
    if (dark && m_bAccentVeryDark)
        on = Painter::SetColorLightness(on, 0.5);
    auto& b = colors.brushes;
    b[Colors::TrackOutline] = Solid(dark ? info.m_clrBarShadow : info.m_clrBarDkShadow);
    b[Colors::Thumb] = Solid(m_clrPaneBack);
    if (modern) {
        constexpr double ThumbContrast = 3; // much darker, it would be lost on a dark ground
        // Only a light colour in the Dark scheme is reworked, measured against white. This has to
        // happen before the end of the method, where the result goes into three slots at once.
        if (dark && !Painter::IsDarkColor(on))
            on = ReadableColor(on, RGB(255, 255, 255), ThumbContrast);
        b[Colors::TrackOutline] = Solid(dark ? RGB(205, 205, 205) : RGB(93, 93, 93));
        b[Colors::FillOff] = Solid(dark ? RGB(34, 40, 50) : m_clrWindowBack);
    } else {
        b[Colors::Fill] = Solid(m_clrWindowBack);
        // Copies the outline assigned before the branch, so an off track without the control look
        // is filled in the colour of its own outline. That earlier assignment must stay ahead of
        // this line.
        b[Colors::FillOff] = b[Colors::TrackOutline];
        // Replaces the m_clrPaneBack thumb set above. ThumbOn is assigned only in this case;
        // otherwise it keeps the value from Base.
        if (dark)
            b[Colors::Thumb] = b[Colors::ThumbOn] = Solid(info.m_clrBarText);
    }
    // Stays last because the control look may still have changed the colour above.
    b[Colors::ThumbOnOutline] = b[Colors::FillOn] = b[Colors::OnOutline] = Solid(on);
}

void CZynVisualManagerVS2012::GetRatingColors(CWnd* control, CZynRatingColors& colors)
{
    if (!IsLowColor()) {
        SetIfUnset(colors.fill, GetLinkColor());
        SetIfUnset(colors.outline, SystemInfo().m_clrBarDkShadow);
    }
    // Base runs after the defaults here, unlike in the gauge methods: the colours are input as
    // well as output, and those given by the control must take precedence over the theme's.
    Base::GetRatingColors(control, colors);
}

void CZynVisualManagerVS2012::GetInfoBoxColors(void* infoBox, COLORREF& back, COLORREF& text, COLORREF& border,
                                               COLORREF& link)
{
    // Only dark themes supply defaults. In the others the unset slots reach Base untouched, and
    // the text colour is left to Base in both cases.
    if (!IsLowColor() && IsDarkTheme()) {
        SetIfUnset(back, m_clrWindowBack);
        SetIfUnset(border, m_clrSeparator);
        SetIfUnset(link, m_clrAccentText);
    }
    Base::GetInfoBoxColors(infoBox, back, text, border, link);
}

COLORREF CZynVisualManagerVS2012::GetVisualContainerBackColor(void* owner)
{
    return IsLowColor() ? Base::GetVisualContainerBackColor(owner) : SystemInfo().m_clrBarFace;
}

// Breadcrumbs

namespace
{

// The values are powers of two, but the code here compares them whole with == and never tests
// single bits. A combined state such as Pressed and Hot, 1 + 64 = 65, therefore matches none of
// them and is treated like a part at rest by FillBreadcrumbPart.
enum BreadcrumbState : UINT { Pressed = 1, Normal = 32, Hot = 64, Near = 2048 };

}

// Gives the ground that belongs to a state, with the window's ground for Normal and for values
// that aren't listed. The glyph methods ask it too, so that their image variant suits the fill
// that FillBreadcrumbPart uses by default.
COLORREF CZynVisualManagerVS2012::GetBreadcrumbFill(UINT state) const
{
    return state == Pressed ? m_clrHighlightDn : state == Hot || state == Near ? m_clrHighlight : m_clrWindowBack;
}

void CZynVisualManagerVS2012::FillBreadcrumbPart(CDC* dc, const CRect& rect, UINT state, COLORREF color)
{
    // In other states nothing is painted, which leaves the ground laid by FillBreadcrumbBackground
    // visible. A colour of None means that the caller has none of its own, and the fill then
    // follows the state. Only blue adds a border.
    if (state == Pressed || state == Hot || state == Near)
        Box(dc, rect, color == None ? GetBreadcrumbFill(state) : color, IsBlue() ? m_clrHighlightBorder : None);
}

COLORREF CZynVisualManagerVS2012::FillBreadcrumbBackground(CDC* dc, CZynBreadcrumb* breadcrumb, CRect rect)
{
    // A null breadcrumb or one without a window is accepted: it skips the checks that need a
    // window and gets the flat ground with normal text. This flag also guards the SendMessage and
    // IsWindowEnabled calls below.
    const bool exists = breadcrumb && breadcrumb->GetSafeHwnd();
    if (IsLowColor() || (exists && (!breadcrumb->m_bVisualManagerStyle || // as the field in which its path is typed
                                    COLORREF(breadcrumb->SendMessage(BRCM_GETBKCOLOR)) != None)))
        return Base::FillBreadcrumbBackground(dc, breadcrumb, rect);
    dc->FillRect(rect, &m_brWindowBack);
    return exists && !breadcrumb->IsWindowEnabled() ? m_clrTextDisabled : SystemInfo().m_clrBarText;
}

// How far a folder has been read.
void CZynVisualManagerVS2012::DrawBreadcrumbEditBack(CDC* dc, CZynBreadcrumb* breadcrumb, CRect rect, UINT state)
{
    if (IsLowColor() || IsBlue())
        Base::DrawBreadcrumbEditBack(dc, breadcrumb, rect, state);
    else
        Box(dc, rect, IsDarkTheme() ? Painter::BlendColors(m_clrAccentColor, m_clrWindowBack, 60) : m_clrAccentHot,
            None);
}

void CZynVisualManagerVS2012::DrawBreadcrumbItemBack(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state,
                                                     COLORREF color)
{
    if (IsLowColor())
        Base::DrawBreadcrumbItemBack(dc, item, rect, state, color);
    else
        FillBreadcrumbPart(dc, rect, state, color);
}

void CZynVisualManagerVS2012::DrawBreadcrumbItemText(CDC* dc, CZynBreadcrumb* breadcrumb, const CString& text,
                                                     CRect rect, UINT state, COLORREF color)
{
    // A pressed part is filled with m_clrHighlightDn, so its text must contrast with that colour
    // instead of the window's ground. A colour passed in by the caller goes through unchanged, and
    // Base does the drawing either way.
    if (!IsLowColor() && color == None)
        color = state == Pressed ? Painter::ContrastingGray(m_clrHighlightDn) : SystemInfo().m_clrBarText;
    Base::DrawBreadcrumbItemText(dc, breadcrumb, text, rect, state, color);
}

void CZynVisualManagerVS2012::DrawBreadcrumbArrowBack(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state,
                                                      COLORREF color)
{
    if (IsLowColor())
        Base::DrawBreadcrumbArrowBack(dc, item, rect, state, color);
    else
        FillBreadcrumbPart(dc, rect, state, color);
}

void CZynVisualManagerVS2012::DrawBreadcrumbArrowGlyph(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state)
{
    // At rest the part has no fill of its own, so Base draws its arrow. In the other states the
    // image variant is picked for the fill beneath it, and a pressed part shows the drop arrow in
    // place of the one pointing right.
    if (IsLowColor() || state == Normal)
        Base::DrawBreadcrumbArrowGlyph(dc, item, rect, state);
    else
        CZynGlyphImages::DrawCentered(dc, state == Pressed ? GetDropArrowGlyph(FALSE) : int(CZynGlyphImages::Right),
                                      rect, VariantOn(GetBreadcrumbFill(state)));
}

void CZynVisualManagerVS2012::DrawBreadcrumbButtonBack(CDC* dc, CZynBreadcrumbItem* button, CRect rect, UINT state,
                                                       COLORREF color)
{
    if (IsLowColor())
        Base::DrawBreadcrumbButtonBack(dc, button, rect, state, color);
    else
        FillBreadcrumbPart(dc, rect, state, color);
}

void CZynVisualManagerVS2012::DrawBreadcrumbButtonGlyph(CDC* dc, CZynBreadcrumbItem* button, CRect rect, UINT state)
{
    if (IsLowColor() || state == Normal)
        Base::DrawBreadcrumbButtonGlyph(dc, button, rect, state);
    else
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::HiddenFolders, rect, VariantOn(GetBreadcrumbFill(state)));
}

// Tooltips and desktop alerts

void CZynVisualManagerVS2012::FillToolTipBackground(CDC* dc, CZynToolTipCtrl* tooltip, CRect rect, COLORREF& text,
                                                    COLORREF& border)
{
    if (IsLowColor()) {
        Base::FillToolTipBackground(dc, tooltip, rect, text, border);
        return;
    }
    const COLORREF back = GetToolTipBackColor(tooltip);
    Fill(dc, rect, back);
    // Text and border are derived from the ground actually painted, not from the theme's colours,
    // because GetToolTipBackColor may return a colour that belongs to the tooltip. A dark ground
    // gets a lighter border and a light one a darker border.
    text = Painter::ContrastingGray(back);
    border = Painter::IsDarkColor(back) ? Painter::LighterColor(back, 0.4) : Painter::DarkerColor(back, 0.25);
}

COLORREF CZynVisualManagerVS2012::GetToolTipBackColor(CZynToolTipCtrl* tooltip)
{
    const COLORREF color = Base::GetToolTipBackColor(tooltip);
    // The system's window colour is taken as the sign that no colour was chosen, and only then
    // does the theme's replace it.
    if (IsLowColor() || color != ::GetSysColor(COLOR_WINDOW)) // it has its own
        return color;
    return IsBlue() ? SystemInfo().m_clrBarLight : SystemInfo().m_clrBarFace;
}

BOOL CZynVisualManagerVS2012::GetToolTipParams(CZynToolTipParams& params, int kind)
{
    // Base is called even with few colours, so params may have been changed although FALSE is
    // returned.
    if (!Base::GetToolTipParams(params, kind) || IsLowColor())
        return FALSE;
    params.m_clrFill = IsBlue() ? SystemInfo().m_clrBarLight : SystemInfo().m_clrBarFace;
    params.m_clrFillGradient = None;
    // In dark themes the border is derived from the fill, so m_clrFill has to be set first.
    params.m_clrBorder = IsDarkTheme() ? Painter::LighterColor(params.m_clrFill, 0.4) : SystemInfo().m_clrBarShadow;
    return TRUE;
}

void CZynVisualManagerVS2012::DrawPopupWindowBackground(CDC* dc, CRect rect)
{
    if (IsLowColor())
        Base::DrawPopupWindowBackground(dc, rect);
    else
        dc->FillRect(rect, &m_brDialogBack);
}

void CZynVisualManagerVS2012::DrawPopupWindowBorder(CDC* dc, CRect rect)
{
    if (IsLowColor())
        Base::DrawPopupWindowBorder(dc, rect);
    else
        Frame(dc, rect, m_clrAccentColor);
}

COLORREF CZynVisualManagerVS2012::GetPopupWindowBorderColor()
{
    return IsLowColor() ? Base::GetPopupWindowBorderColor() : m_clrAccentColor;
}

void CZynVisualManagerVS2012::DrawPopupWindowRoundedBorder(CDC* dc, CRect rect, int corner)
{
    if (IsLowColor())
        Base::DrawPopupWindowRoundedBorder(dc, rect, corner);
    else
        Painter(*dc).DrawRoundRect(rect, CSize(corner + 1, corner + 1), None, m_clrAccentColor);
}

COLORREF CZynVisualManagerVS2012::DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup)
{
    if (IsLowColor())
        return Base::DrawPopupWindowCaption(dc, rect, popup);
    // The popup trims the rectangle to the part that the caption may paint. It is used without a
    // check, so it must not be null once the low colour case has returned.
    rect = popup->GetCaptionGround(rect);
    DrawPopupWindowBackground(dc, rect);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetPopupWindowTextColor(CZynPopupWindow* popup, CZynButton* button)
{
    return IsLowColor() ? Base::GetPopupWindowTextColor(popup, button) : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetPopupWindowLinkColor(CZynPopupWindow* popup, BOOL visited)
{
    return IsLowColor() ? Base::GetPopupWindowLinkColor(popup, visited) : m_clrAccentText;
}

// One that the mouse isn't over shows the window's ground.
void CZynVisualManagerVS2012::DrawPopupWindowButton(CDC* dc, CRect rect, CZynButton* button)
{
    if (IsLowColor())
        Base::DrawPopupWindowButton(dc, rect, button);
    else if (!button->hot && !button->IsPressed())
        DrawPopupWindowBackground(dc, rect);
    else
        dc->FillRect(rect, !button->IsPressed()      ? &m_brHighlight
                           : m_nColorScheme == Light ? &m_brHighlightChecked
                                                     : &m_brHighlightDn);
}

void CZynVisualManagerVS2012::DrawPopupWindowButtonBorder(CDC* dc, CRect rect, CZynButton* button)
{
    if (IsLowColor())
        Base::DrawPopupWindowButtonBorder(dc, rect, button);
    else if (button->pushed || button->hot || (button->GetSafeHwnd() && ::GetFocus() == button->GetSafeHwnd()))
        DrawScaledFrameRect(dc, rect, m_clrAccentColor, None, button, 0);
}

// Toolboxes

BOOL CZynVisualManagerVS2012::DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox,
                                                       CZynToolbarButton* item)
{
    if (IsLowColor())
        return Base::DrawToolBoxItemHighlight(dc, rect, toolbox, item);
    // A checked item keeps its checked fill even while highlighted, and one that is neither gets
    // no paint at all. The result is TRUE in each of these cases.
    if (item->IsChecked())
        Fill(dc, rect, IsBlue() ? m_clrHighlightDn : m_clrAccentHot);
    else if (item->m_bHighlighted)
        dc->FillRect(rect, &m_brHighlight);
    return TRUE;
}

BOOL CZynVisualManagerVS2012::DrawToolBoxItemBorder(CDC* dc, CRect rect, CZynToolbarButton* item)
{
    if (IsLowColor())
        return Base::DrawToolBoxItemBorder(dc, rect, item);
    if (IsBlue() && item->IsChecked())
        Frame(dc, rect, m_clrHighlightBorder);
    return TRUE;
}

COLORREF CZynVisualManagerVS2012::GetToolBoxItemTextColor(CZynToolbarButton* item)
{
    if (IsLowColor())
        return Base::GetToolBoxItemTextColor(item);
    // Disabled is tested first, so an item that is both checked and disabled has gray text. A null
    // item is allowed and gets the normal text colour. Outside blue, checked text contrasts with
    // m_clrAccentHot, the fill used by DrawToolBoxItemHighlight.
    if (item && item->IsDisabled())
        return m_clrTextDisabled;
    return item && item->IsChecked() && !IsBlue() ? Painter::ContrastingGray(m_clrAccentHot)
                                                  : SystemInfo().m_clrBarText;
}

int CZynVisualManagerVS2012::GetToolBoxItemImageEffect(CZynToolbarButton* item)
{
    enum { AsIs, Monochrome, Inverted };
    if (IsLowColor() || IsBlue())
        return Base::GetToolBoxItemImageEffect(item);
    // The ground is inferred from the text drawn on it: light text means a dark ground.
    const bool onDark = !Painter::IsDarkColor(GetToolBoxItemTextColor(item)); // later themes have other grounds
    // An image is changed only when a checked item's ground is the opposite of the scheme. In the
    // Light scheme, a dark m_clrAccentHot gives light text, so onDark is true and the result is
    // Monochrome; in the Dark scheme a light one gives Inverted.
    if (!item || !item->IsChecked() || onDark == (m_nColorScheme == Dark))
        return AsIs;
    return onDark ? Monochrome : Inverted;
}

// Property lists; without one it is asked for a bar's look

COLORREF CZynVisualManagerVS2012::FillPropListBackground(CDC* dc, CZynPropList* list, CRect rect, COLORREF& back)
{
    if (IsLowColor())
        return Base::FillPropListBackground(dc, list, rect, back);
    dc->FillRect(rect, &m_brWindowBack);
    // Tells the caller which ground the text will stand on, so it has to change together with the
    // brush used above.
    back = m_clrWindowBack;
    return SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2012::FillPropListPane(CDC* dc, CZynPropList* list, CRect rect)
{
    if (IsLowColor())
        Base::FillPropListPane(dc, list, rect);
    else
        dc->FillRect(rect, &m_brDialogBack);
}

COLORREF CZynVisualManagerVS2012::FillPropListNameCell(CDC* dc, CZynProp* prop, CZynPropList* list, CRect rect,
                                                       BOOL selected)
{
    const CZynSystemInfo& info = SystemInfo();
    if (IsLowColor())
        return Base::FillPropListNameCell(dc, prop, list, rect, selected);
    if (!selected) {
        Fill(dc, rect, IsDarkTheme() ? info.m_clrBarLight : info.m_clrBarShadow);
        return info.m_clrBarText;
    }
    Fill(dc, rect, IsBlue() ? m_clrHighlight : m_clrAccentHot);
    // Outside blue the text is near white or near black, depending on how dark the accent fill
    // just painted is.
    return IsBlue() ? info.m_clrBarText : Painter::IsDarkColor(m_clrAccentHot) ? RGB(241, 241, 241) : RGB(30, 30, 30);
}

COLORREF CZynVisualManagerVS2012::GetPaneBackColor(CZynPropList* list)
{
    return IsLowColor() ? Base::GetPaneBackColor(list) : m_clrPaneBack;
}

COLORREF CZynVisualManagerVS2012::GetPropListGroupTextColor(CZynPropList* list)
{
    if (IsLowColor())
        return Base::GetPropListGroupTextColor(list);
    return m_nColorScheme == Dark ? SystemInfo().m_clrBarText : RGB(30, 30, 30);
}

COLORREF CZynVisualManagerVS2012::GetPropListDisabledTextColor(CZynPropList* list)
{
    return IsLowColor() ? Base::GetPropListDisabledTextColor(list) : SystemInfo().m_clrBarDkShadow;
}

COLORREF CZynVisualManagerVS2012::GetPropListCommandTextColor(CZynPropList* list)
{
    return IsLowColor() ? Base::GetPropListCommandTextColor(list) : m_clrAccentText;
}

COLORREF CZynVisualManagerVS2012::FillPropListGroupArea(CDC* dc, CZynPropList* list, CRect rect)
{
    if (IsLowColor())
        return Base::FillPropListGroupArea(dc, list, rect);
    // Painted through FillPropListPane, so the group area and the pane keep the same ground. The
    // colour returned is a border colour, not the text colour that FillPropListBackground returns.
    FillPropListPane(dc, list, rect);
    return IsDarkTheme() ? m_clrControlBorder : m_clrMenuBorder;
}

void CZynVisualManagerVS2012::DrawSplitterBar(CDC* dc, CZynSplitterWnd* splitter, CRect rect)
{
    if (IsLowColor())
        Base::DrawSplitterBar(dc, splitter, rect);
    else
        Fill(dc, rect, SystemInfo().m_clrBarShadow);
}

int CZynVisualManagerVS2012::GetSmartDockingStyle()
{
    return IsLowColor() ? 1 : IsBlue() ? 3 : m_nColorScheme == Dark ? 5 : 4;
}

COLORREF CZynVisualManagerVS2012::GetPrintPreviewBackColor()
{
    // Names CZynVisualManager directly instead of Base, which bypasses an override in any class
    // between the two, and does so whatever the number of colours.
    return CZynVisualManager::GetPrintPreviewBackColor();
}

COLORREF CZynVisualManagerVS2012::GetMarkerBaseColor(CWnd* window)
{
    return IsLowColor() ? Base::GetMarkerBaseColor(window) : SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManagerVS2012::DrawMarkerStrip(CDC* dc, CWnd* window, CRect rect)
{
    if (IsLowColor())
        return Base::DrawMarkerStrip(dc, window, rect);
    // The Dark and blue strips are lightened from the marker base, so they follow a change in
    // GetMarkerBaseColor. The remaining schemes use a fixed near white.
    const COLORREF base = GetMarkerBaseColor(window);
    Fill(dc, rect,
         m_nColorScheme == Dark ? Painter::LighterColor(base, 0.9)
         : IsBlue()             ? Painter::LighterColor(base, 0.075)
                                : RGB(254, 254, 254));
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetPrintPreviewPageFrameColor(BOOL selected)
{
    if (IsLowColor())
        return Base::GetPrintPreviewPageFrameColor(selected);
    return selected ? m_clrAccentColor : SystemInfo().m_clrBarDkShadow;
}
