/*
 * Paints bars, menus and the ribbon in a flat, light look on top of the Windows XP manager.
 * SetupColors derives a palette from the system's button colours, stores it partly in SystemInfo()
 * and partly in the manager's own members, and renews the brushes and the pen made from it. The
 * drawing methods only read that palette, so it has to be set up before any of them runs, which
 * the constructor ensures. On displays with few colours several of them hand over to the base
 * class or use plain system colours.
 */
#include "theme/ZynVisualManagerScenic.h"

#include "core/ZynToolTipParams.h"
#include "menus/ZynPopupMenuBar.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCaptionButton.h"
#include "ribbon/ZynRibbonPanel.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;
using Base = CZynWinXPVisualManager;

IMPLEMENT_DYNCREATE(CZynVisualManagerScenic, CZynWinXPVisualManager)

namespace
{

// Registered during static initialization. The number 12 is also the one under which the style
// variant puts itself in place of this class.
ThemeRegistry scenic(12, RUNTIME_CLASS(CZynVisualManagerScenic));

// Keyboard focus counts like the mouse, so an element reached by key looks the same as one under
// the pointer.
bool IsHot(const CZynBaseRibbonElement* element)
{
    return element->IsHighlighted() || element->IsFocused();
}

}

CZynVisualManagerScenic::CZynVisualManagerScenic(BOOL temporary) : CZynWinXPVisualManager(temporary)
{
    // While the base constructor runs, a virtual call can't reach this class yet, so its own
    // palette has to be set up here.
    CZynVisualManagerScenic::SetupColors();
}

void CZynVisualManagerScenic::SetupColors()
{
    // From the system's own, however often it is called.
    CZynSystemInfo& info = SystemInfo();
    // The bar colours are lightened in place further down. Without this reset a second call would
    // lighten colours that are light already, and the look would fade with each change of the
    // system's settings.
    info.m_clrBarFace = info.m_clrBtnFace;
    info.m_clrBarShadow = info.m_clrBtnShadow;
    info.m_clrBarHilite = info.m_clrBtnHilite;
    info.m_clrBarText = info.m_clrBtnText;
    info.m_clrBarDkShadow = info.m_clrBtnDkShadow;
    info.m_clrBarLight = info.m_clrBtnLight;
    // The base has to see the bar colours as they were just reset, so the lightening waits until
    // after this call.
    Base::SetupColors();
    if (IsLowColor())
        return;
    const auto lighten = [](COLORREF& color, double ratio) { color = Painter::LighterColor(color, ratio); };
    for (COLORREF* color : {&info.m_clrBarFace, &info.m_clrBarDkShadow, &info.m_clrBarLight, &info.m_clrBarHilite})
        lighten(*color, 0.03);
    lighten(info.m_clrBarShadow, 0.2);
    lighten(info.m_clrBarText, 0.1);
    m_clrInactiveTabText = info.m_clrBarText;
    // Taken before the next line lightens m_clrHighlight, so a pressed item keeps the stronger
    // colour. The checked colour comes after it, from the lightened one.
    m_clrHighlightDn = m_clrHighlight;
    lighten(m_clrHighlight, 0.09);
    m_clrHighlightChecked = Painter::DarkerColor(m_clrHighlight, 0.05);
    lighten(m_clrHighlightBorder, 0.3);
    m_clrMenuBack = info.m_clrBarHilite;
    // Brushes and pens keep the colour they were created with. They are renewed last, when the
    // colours they depend on are final.
    Renew(info.m_brBarFace, info.m_clrBarFace);
    Renew(m_brHighlight, m_clrHighlight);
    Renew(m_brHighlightDn, m_clrHighlightDn);
    Renew(m_brHighlightChecked, m_clrHighlightChecked);
    Renew(m_brMenuBack, m_clrMenuBack);
    Renew(m_penHighlightBorder, m_clrHighlightBorder);
}

BOOL CZynVisualManagerScenic::GetToolTipParams(CZynToolTipParams& params, int kind)
{
    if (IsLowColor())
        return Base::GetToolTipParams(params, kind);
    params.m_bDrawIcon = params.m_bDrawDescription = params.m_bRoundedCorners = params.m_bBoldLabel = TRUE;
    params.m_bDrawSeparator = FALSE;
    params.m_clrFill = RGB(255, 255, 255);
    params.m_clrFillGradient = m_clrHighlight;
    params.m_clrText = SystemInfo().m_clrBarText;
    params.m_clrBorder = SystemInfo().m_clrBarDkShadow;
    return TRUE;
}

// --- Bars and menus

void CZynVisualManagerScenic::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip,
                                                BOOL nonClient)
{
    auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar);
    if (!IsLowColor() && IsOfClass(bar, "CZynRibbonBar")) {
        Fill(dc, client, RGB(255, 255, 255));
    } else if (!IsLowColor() && menu) {
        // An empty clip rectangle stands for the whole client area.
        FillPopupMenuBackground(dc, clip.IsRectEmpty() ? client : clip);
        // The line marks the end of the image column, so menus without such a column, colour bars
        // and calculators go without it.
        if (!menu->m_bNoImageColumn && !IsOfClass(bar, "CZynColorBar") && !IsOfClass(bar, "CZynCalculator")) {
            const int x = client.left + menu->GetGutterWidth();
            Line(dc, x, client.top + 1, x, client.bottom - 1, m_clrSeparator);
        }
    } else {
        Base::DrawBarBackground(dc, bar, client, clip, nonClient);
    }
}

void CZynVisualManagerScenic::FillPopupMenuBackground(CDC* dc, CRect rect)
{
    dc->FillRect(rect, &m_brMenuBack);
}

void CZynVisualManagerScenic::DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text)
{
    // Names the older ancestor instead of Base, which bypasses whatever the direct base class does
    // for menu highlights.
    CZynVisualManagerXP::DrawMenuItemHighlight(dc, button, rect, text);
}

// --- Ribbon

void CZynVisualManagerScenic::DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button)
{
    CRect rect = button->GetRect();
    if (IsLowColor()) {
        Fill(dc, rect, SystemInfo().m_clrBarWindow);
        return;
    }
    rect.top += 2;
    // None means that no colour was chosen for the main button; the system's highlight colour then
    // takes its place.
    const COLORREF color = m_clrMainButton == None ? SystemInfo().m_clrHilite : m_clrMainButton;
    const bool down = button->IsPressed() || button->IsDroppedDown();
    Box(dc, rect,
        down            ? Painter::DarkerColor(color, 0.1)
        : IsHot(button) ? Painter::LighterColor(color, 0.1)
                        : color,
        None);
}

COLORREF CZynVisualManagerScenic::DrawRibbonBottomLine(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    // Paints nothing itself. Only high contrast gets a colour back; None is the answer otherwise.
    return SystemInfo().m_bHighContrast ? SystemInfo().m_clrBtnText : None;
}

COLORREF CZynVisualManagerScenic::DrawRibbonPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect, CRect caption)
{
    if (IsLowColor() || panel->IsMainPanel())
        return Base::DrawRibbonPanel(dc, panel, rect, caption);
    // Panels have no frame, just this divider. It lies at right - 1 because the right bound of a
    // rectangle is exclusive.
    Line(dc, rect.right - 1, rect.top + 1, rect.right - 1, rect.bottom - 1, SystemInfo().m_clrBarShadow);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerScenic::FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    return IsLowColor() ? SystemInfo().m_clrBarText : RGB(90, 90, 90);
}

void CZynVisualManagerScenic::DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button)
{
    if (IsLowColor() || button->IsQATCopy() || button->IsMenuMode()) {
        Base::DrawRibbonDefaultPanelButton(dc, button);
        return;
    }
    // An idle button gets no box at all. The content comes last, since the box would cover it.
    const bool down = button->IsPressed() || button->IsDroppedDown();
    if (down || IsHot(button))
        Box(dc, button->GetRect(), down ? m_clrHighlightDn : m_clrHighlight, m_clrHighlightBorder);
    DrawRibbonDefaultPanelButtonContent(dc, button);
}

void CZynVisualManagerScenic::DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    if (IsLowColor() || !IsOfClass(button, "CZynRibbonEdit")) {
        Base::DrawRibbonButtonBorder(dc, button);
        return;
    }
    // With None as fill only the frame is drawn. Disabled is tested first, so a disabled field
    // doesn't light up under the mouse.
    Box(dc, button->GetRect(), None,
        button->IsDisabled()                       ? SystemInfo().m_clrBarShadow
        : IsHot(button) || button->IsDroppedDown() ? m_clrHighlightBorder
                                                   : m_clrSeparator);
}

void CZynVisualManagerScenic::DrawRibbonCaptionButton(CDC* dc, CZynRibbonCaptionButton* button)
{
    // Part and state numbers as the window theme knows them. Part 0 is left for buttons with
    // another ID.
    enum { Normal = 1, Hot, Pressed, Disabled, Inactive };
    enum { Minimize = 15, Maximize = 17, Close = 18, Restore = 21, Help = 23 };
    int part = 0;
    switch (button->GetID()) {
    case SC_MINIMIZE: part = Minimize; break;
    case SC_MAXIMIZE: part = Maximize; break;
    case SC_CLOSE: part = Close; break;
    case SC_RESTORE: part = Restore; break;
    case SC_CONTEXTHELP: part = Help; break;
    }
    CRect rect = button->GetRect();
    rect.DeflateRect(2, 2);
    const CZynRibbonBar* bar = button->GetOwnerRibbonBar();
    const bool active = !bar || IsWindowActiveCached(bar->GetFrame());
    // Pressed only shows while the button is also hot: when the mouse is dragged off it, it falls
    // back to one of the other states. A button without a ribbon bar counts as being in an active
    // window.
    const int state = IsHot(button)          ? (button->IsPressed() ? Pressed : Hot)
                      : button->IsDisabled() ? Disabled
                      : active               ? Normal
                                             : Inactive;
    // The base draws the button if its ID has no part or if the theme couldn't draw it.
    if (!part || !DrawPart(dc, m_hThemeWindow, part, state, rect))
        Base::DrawRibbonCaptionButton(dc, button);
}
