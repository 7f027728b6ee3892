// Palette, bars, menus and captions of the XP look.

#include "theme/ZynVisualManagerXP.h"

#include "bars/ZynCaptionBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynProgressCtrl.h"
#include "core/FramePlaces.h"
#include "menus/ZynPopupMenu.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

// Supplies the runtime class that the registration below hands over. MFC creates objects through
// it without arguments, so the constructor must stay callable that way.
IMPLEMENT_DYNCREATE(CZynVisualManagerXP, CZynVisualManager)

static ThemeRegistry registered(2, RUNTIME_CLASS(CZynVisualManagerXP));

namespace
{

// (a * first + b * second) / 255 for each channel, truncated: the palette hangs on it.
COLORREF Mix(int a, COLORREF first, int b, COLORREF second, int divisor = 255)
{
    // The two weights have to add up to the divisor, or a channel can pass 255 and wrap in RGB.
    // With 219 parts of 255 and 36 parts of 236 the channel is (55845 + 8496) / 255 = 252.3,
    // stored as 252.
    return RGB((a * GetRValue(first) + b * GetRValue(second)) / divisor,
               (a * GetGValue(first) + b * GetGValue(second)) / divisor,
               (a * GetBValue(first) + b * GetBValue(second)) / divisor);
}

bool KeepsOwnLook(const CZynBaseControlBar* bar)
{
    // A null bar counts as having no look of its own, so the caller goes on with the theme's
    // drawing.
    return bar && bar->UsesDialogColors();
}

// What keeps images visible on the system's highlight colour, in high contrast.
int EffectOnHighlight()
{
    // In the light scheme a light highlight gives 2 and a dark one 0; otherwise a dark highlight
    // gives 1 and a light one 0. Zero stands for no effect, as GetToolbarImageEffect relies on.
    bool dark = Painter::IsDarkColor(SystemInfo().m_clrHilite);
    if (SystemInfo().m_bHighContrastLight)
        return dark ? 0 : 2;
    return dark ? 1 : 0;
}

// Where a menu opens from its button, as a mirrored window counts left and right.
int GetDirection(const CZynPopupMenu& menu)
{
    // Left and right swap in a mirrored window; above and below stay. ExtendButtonRectToMenu and
    // DrawPopupMenuBorder both ask here, so the grown button and the gap in the menu's border end
    // up on the same side.
    const int direction = menu.m_dropDirection;
    if (!menu.IsRightToLeft() || (direction != CZynPopupMenu::DropLeft && direction != CZynPopupMenu::DropRight))
        return direction;
    return direction == CZynPopupMenu::DropLeft ? CZynPopupMenu::DropRight : CZynPopupMenu::DropLeft;
}

// Makes a lighter and stronger shade of the face. Both branches move the lightness halfway to
// white, 0.8 to 0.9, and differ in saturation: 0.05 becomes 0.15, 0.3 becomes 0.6, and 0.7 is
// capped at 1.
void FillLightness(COLORREF face, COLORREF& result)
{
    double hue, saturation, lightness;
    Painter::RGBToHSL(face, &hue, &saturation, &lightness);
    if (saturation < 0.1) {
        lightness = std::min(lightness + (1 - lightness) * 0.5, 1.0);
        // A pure grey has no real hue, so any saturation added to it would tint it with an
        // arbitrary colour.
        saturation = saturation == 0 ? 0 : std::min(saturation + 0.1, 1.0);
    } else {
        lightness = std::min((lightness + 1) * 0.5, 1.0);
        saturation = std::min(2 * saturation, 1.0);
    }
    result = Painter::HLSToRGB(hue, lightness, saturation);
}

}

CZynVisualManagerXP::CZynVisualManagerXP(BOOL temporary) : CZynVisualManager(temporary)
{
    m_nMenuShadowDepth = 4;
    m_bMenuLook = TRUE;
    m_bShadowHighlightedImage = TRUE;
    m_bEmbossDisabledImage = FALSE;
    m_bFadeInactiveImage = TRUE;
    // The target array needs room for all eleven values, since the copy runs over the whole
    // source.
    static const int metrics[11] = {4, 4, 4, 0, 0, 0, 0, 0, 12, 5, 4};
    std::copy(std::begin(metrics), std::end(metrics), m_nTasksPaneMetrics);
    m_bMinimizeButton = FALSE;
    m_bRibbonPanelMenu = TRUE;
    // A temporary manager takes the system colours as they are and doesn't refresh the shared
    // record. The refresh has to come before SetupColors, which derives the palette from that
    // record.
    if (!temporary)
        SystemInfo().UpdateSysColors();
    // A derived class's override isn't reached from here, so a derived class has to set up its own
    // colours in its own constructor.
    CZynVisualManagerXP::SetupColors();
}

COLORREF CZynVisualManagerXP::GetMenuBackBaseColor()
{
    // SetupColors uses this colour twice, for 219 of 255 parts of the menu ground and 40 of 255
    // parts of the bar ground.
    return SystemInfo().m_clrBarWindow;
}

// Derives the palette from the system colours and then remakes the brushes and pens from it. The
// steps build on each other: the menu ground goes into the tint, the tint into the highlights, and
// the bar ground into the gutter.
void CZynVisualManagerXP::SetupColors()
{
    // The base class goes first, because the assignments below overwrite what it may have set for
    // the same members.
    CZynVisualManager::SetupColors();
    const CZynSystemInfo& info = SystemInfo();
    // lightFace and floatBorder start with the values for low colour; the other branch replaces
    // both before their brushes are made.
    COLORREF face = info.m_clrBarFace, highlight = info.m_clrHilite, lightFace = info.m_clrBtnFace;
    COLORREF floatBorder = info.m_clrBtnShadow;
    if (IsLowColor()) {
        m_clrMenuBack = info.m_clrBarWindow;
        m_clrBarBack = info.m_clrBtnFace;
        bool contrast = IsHighContrast();
        // Low colour covers two cases here: high contrast takes the system highlight, and other
        // low-colour modes stay with button face and window colours.
        m_clrHighlight = m_clrHighlightDn = contrast ? highlight : info.m_clrBtnFace;
        m_clrHighlightChecked = contrast ? highlight : info.m_clrBarWindow;
        m_clrPaletteGutter = contrast ? info.m_clrBtnFace : info.m_clrBarLight;
        m_clrInactiveTabText = m_clrMenuBorder = info.m_clrBtnDkShadow;
        m_clrSeparator = m_clrGripper = m_clrPaneBorder = info.m_clrBtnShadow;
        m_clrHighlightBorder = contrast ? info.m_clrBtnDkShadow : highlight;
        m_clrSmallCaptionButton = face;
    } else {
        m_clrMenuBack = Mix(219, GetMenuBackBaseColor(), 36, face);
        FillLightness(face, lightFace);
        // With a face of 236 and a white base, a channel is (215 * 236 + 40 * 255) / 255 = 238,
        // slightly lighter than the face. The gutter is then 94 percent of it, about 224.
        m_clrBarBack = Mix(215, face, 40, GetMenuBackBaseColor());
        m_clrPaletteGutter = Painter::ScaleColorPercent(m_clrBarBack, 94);
        m_clrInactiveTabText = m_clrMenuBorder = Painter::ScaleColorPercent(face, 55);

        // About 30 percent highlight (77 of 255) over the menu ground. The hot and pressed colours
        // below both come from this tint.
        COLORREF tint = Mix(77, highlight, 178, m_clrMenuBack);
        double hue, saturation, lightness;
        Painter::RGBToHSL(highlight, &hue, &saturation, &lightness);
        // A very light highlight hardly stands out from the menu ground, so its tint and border
        // are darkened. In this case the pressed shade (98 percent) is lighter than the hot one
        // (91); in the other it is darker, 87 percent of the hot shade.
        if (lightness > 0.8) {
            m_clrHighlight = Painter::ScaleColorPercent(tint, 91);
            m_clrHighlightDn = Painter::ScaleColorPercent(tint, 98);
            m_clrHighlightBorder = Painter::ScaleColorPercent(highlight, 84);
        } else {
            m_clrHighlight = Painter::ScaleColorPercent(tint, 102);
            m_clrHighlightDn = Painter::ScaleColorPercent(m_clrHighlight, 87);
            m_clrHighlightBorder = highlight;
        }
        // One part highlight to five parts menu ground: a highlight channel of 60 on white gives
        // (60 + 1275) / 6 = 222.
        m_clrHighlightChecked = Mix(1, highlight, 5, m_clrMenuBack, 6);
        m_clrSeparator = Painter::ScaleColorChannels(face, 0.86, 0.86, 0.86);
        m_clrPaneBorder = info.m_clrBarShadow;
        floatBorder = Painter::ScaleColorChannels(info.m_clrBarShadow, 0.85, 0.85, 0.85);
        m_clrGripper = Painter::ScaleColorPercent(info.m_clrBarShadow, 110);
        m_clrSmallCaptionButton = Painter::ScaleColorPercent(face, 91);
    }

    // A GDI brush or pen keeps the colour it was made with, so this block has to follow the last
    // colour assignment. Whoever changes one of these colours later must renew its brush or pen
    // too, or fills and borders drift apart.
    Renew(m_brBarBack, m_clrBarBack);
    Renew(m_brMenuJunction, m_clrBarBack);
    Renew(m_brPaletteGutter, m_clrPaletteGutter);
    Renew(m_brMenuBack, m_clrMenuBack);
    Renew(m_brHighlight, m_clrHighlight);
    Renew(m_brHighlightDn, m_clrHighlightDn);
    Renew(m_brHighlightChecked, m_clrHighlightChecked);
    Renew(m_brLightFace, lightFace);
    Renew(m_brFloatBorder, floatBorder);
    Renew(m_penSeparator, m_clrSeparator);
    Renew(m_penHighlightBorder, m_clrHighlightBorder);
    Renew(m_brBarShadow, info.m_clrBarShadow);
    // None means no special colour: DrawButtonBorder and DrawSmallCaptionButton then use the
    // highlight border, and DrawSeparator uses the ordinary separator colour.
    m_clrHotButtonBorder = m_clrSeparatorOverride = None;
    m_clrTaskTextHot = info.m_clrHotLinkText;
    m_clrSmallCaptionButtonBorder = info.m_clrBarShadow;
    m_clrEditBack = info.m_clrBarWindow;
    m_clrEditDisabledBack = face;
    Renew(m_brEditDisabledBack, face);
    m_brGripperHorz.DeleteObject(); // made anew for the present resolution
}

BOOL CZynVisualManagerXP::IsSystemLookFor(int kind)
{
    // Kind 8 is refused outright unless colours are low; the base class decides on the rest.
    return kind == 8 && !IsLowColor() ? FALSE : CZynVisualManager::IsSystemLookFor(kind);
}

// What the theme adds

void CZynVisualManagerXP::FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject*)
{
    // GDI's FillRect doesn't keep a usable alpha value, so in this mode Box paints instead. Box
    // takes a colour, which has to be read back from the brush.
    if (Painter::m_bAlphaCorrect)
        Box(dc, rect, BrushColor(HBRUSH(brush->GetSafeHandle())), None);
    else
        dc->FillRect(rect, brush);
}

void CZynVisualManagerXP::DrawHighlight(CDC* dc, const CRect& rect, CBrush* brush, CObject* element)
{
    // The fill covers the whole rectangle, border pixels included, so the border has to be drawn
    // after it.
    FillHighlightArea(dc, rect, brush, element);
    if (Painter::m_bAlphaCorrect)
        Box(dc, rect, None, m_clrHighlightBorder);
    else
        Frame(dc, rect, m_clrHighlightBorder);
}

void CZynVisualManagerXP::FillBarBackgroundFramed(CDC* dc, const CRect& rect)
{
    dc->FillRect(rect, &m_brBarBack);
    Frame(dc, rect, m_clrMenuBorder);
}

// Picks the glyph's variant by the strongest state: disabled, then pressed, then highlighted, then
// the button's own foreground, and active or not last. For pressed and highlighted it goes by the
// same colours that DrawBarCaptionButton uses for the fill beneath.
void CZynVisualManagerXP::DrawCaptionButtonGlyph(CDC* dc, CZynCaptionButton* button, int glyph, BOOL active,
                                                 BOOL disabled, CPoint topLeft)
{
    int variant = active ? CZynGlyphImages::White : CZynGlyphImages::Base;
    if (disabled)
        variant = CZynGlyphImages::Gray;
    else if (button->IsPressed())
        variant = VariantOn(m_clrHighlightDn);
    else if (button->m_bHighlighted)
        variant = VariantOn(m_clrHighlight);
    else if (button->m_clrForeground != None)
        variant = CZynGlyphImages::VariantForBackground(button->m_clrForeground, TRUE);
    CZynGlyphImages::Draw(dc, glyph, topLeft, variant);
}

COLORREF CZynVisualManagerXP::GetMenuButtonBorderColor(CZynToolbarMenuButton*, int)
{
    return m_clrHighlightBorder;
}

COLORREF CZynVisualManagerXP::GetSplitterBoxBorderColor(CZynSplitterWnd*)
{
    return IsHighContrast() ? SystemInfo().m_clrBarText : m_clrSeparator;
}

// Remakes the gripper brushes when they're missing or were made for another pixel size. Testing
// the horizontal brush is enough, since both are made together; that is why SetupColors deletes
// just this one to force new ones. Callers run this before they paint with either brush.
void CZynVisualManagerXP::UpdateGripperBrushes()
{
    const int pixel = Scale(1);
    // A stored size of 0 matches any scale, so existing brushes are then kept.
    if (m_brGripperHorz.GetSafeHandle() && (m_nGripperPixel == 0 || m_nGripperPixel == pixel))
        return;
    m_nGripperPixel = pixel;
    CreateGripperBrushes();
}

void CZynVisualManagerXP::CreateGripperBrushes()
{
    // Lines of one pixel, or of two and four where pixels are small.
    int size = Scale(1), width = size >= 4 ? 4 : size >= 2 ? 2 : 1;
    // CreateBitmap wants each row of a monochrome bitmap padded to 16 bits. The eight pixels sit
    // in the low byte, which comes first in memory.
    WORD lines[8], columns[8];
    for (int row = 0; row < 8; row++) {
        // With width 2, rows 0 and 1 are set, 2 and 3 clear, and so on. For the columns, 0xCC is
        // 11001100 in binary, two pixels on and two off.
        lines[row] = row / width % 2 ? 0 : 255;
        columns[row] = width == 1 ? 0xAA : width == 2 ? 0xCC : 0xF0;
    }
    CBitmap horizontal, vertical;
    horizontal.CreateBitmap(8, 8, 1, 1, lines);
    vertical.CreateBitmap(8, 8, 1, 1, columns);
    // The old brushes have to go first, because an MFC object that still holds a handle can't take
    // a new one.
    m_brGripperHorz.DeleteObject();
    m_brGripperVert.DeleteObject();
    // GDI keeps its own copy of the pattern, so the two local bitmaps may be destroyed on return.
    // The brushes hold no colours: clear bits take the text colour of the device context and set
    // bits its background colour.
    m_brGripperHorz.CreatePatternBrush(&horizontal);
    m_brGripperVert.CreatePatternBrush(&vertical);
}

// Grows a button's rectangle toward its open menu, so that the two look like one shape.
// DrawMenuImageFrame and DrawButtonBorder both call it, which keeps fill and border the same size.
int CZynVisualManagerXP::ExtendButtonRectToMenu(CZynToolbarButton* button, CRect& rect)
{
    auto* menuButton = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button);
    CZynPopupMenu* menu = menuButton ? menuButton->m_pPopupMenu : nullptr;
    // Without an open menu window, or with corners drawn by the system, there's nothing to join
    // and the rectangle stays as it is.
    if (!menu || !menu->GetSafeHwnd() || menu->m_bSystemCorners)
        return 0;
    CRect area;
    menu->GetWindowRect(area);
    // The menu's screen rectangle serves for its size alone. A button 60 wide with a menu 200 wide
    // below it grows by 4 pixels; with a menu 40 wide it grows by 1.
    int below = area.Width() < rect.Width() ? 1 : 4, beside = area.Height() < rect.Height() ? 1 : 4;
    switch (GetDirection(*menu)) {
    case CZynPopupMenu::DropBelow: rect.bottom += below; return below;
    case CZynPopupMenu::DropAbove: rect.top -= below; return below;
    case CZynPopupMenu::DropRight: rect.right += beside; return beside;
    case CZynPopupMenu::DropLeft: rect.left -= beside; return beside;
    default: return 4;
    }
}

void CZynVisualManagerXP::DrawExplorerItemBackground(CDC* dc, CWnd* window, CRect rect, UINT state)
{
    enum { Selected = 1, Hot = 0x40, Near = 0x800 };
    // The state is compared as a whole, so a combination of these values draws nothing.
    if (state != Selected && state != Hot && state != Near)
        return;
    HTHEME theme = GetHandlesForWindow(window)->m_hThemeToolBar;
    if (theme && m_pfDrawThemeBackground) {
        bool disabled = window && window->GetSafeHwnd() && !window->IsWindowEnabled();
        // A disabled window outranks the item's state. This path draws the whole item, so the
        // hand-drawn colours below serve when there's no theme handle or no drawing function.
        int look = disabled ? 4 : state == Selected ? 3 : state == Near ? 8 : 2;
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 3, look, rect, nullptr);
        return;
    }

    COLORREF outline = state == Selected ? RGB(44, 98, 139) : state == Hot ? RGB(60, 127, 177) : RGB(142, 143, 143);
    CPen pen(PS_SOLID, 1, outline);
    CPen* old = dc->SelectObject(&pen);
    // The fifth point repeats the first to close the outline. The line runs one pixel above the
    // rectangle and along its right and bottom values, which a fill leaves out, so on those three
    // sides it lies outside the item.
    POINT corners[] = {{rect.left, rect.top - 1},
                       {rect.left, rect.bottom},
                       {rect.right, rect.bottom},
                       {rect.right, rect.top - 1},
                       {rect.left, rect.top - 1}};
    dc->Polyline(corners, 5);
    // The local pen must leave the device context before it's destroyed at the end of the method.
    dc->SelectObject(old);
    // The left line does lie inside the rectangle, so the inner drawing has to start one pixel
    // further right.
    rect.left++;

    auto fill = [&](COLORREF a, COLORREF b, COLORREF c, COLORREF d) {
        Painter::FillTwoPartGradient(dc, rect.left, rect.top, rect.right, rect.bottom, a, b, c, d);
    };
    auto frame = [&](COLORREF a, COLORREF b, COLORREF c, COLORREF d) {
        Painter::DrawTwoPartGradientFrame(dc, rect.left, rect.top, rect.right, rect.bottom, a, b, c, d);
    };
    if (state == Near) {
        // Fill and frame share one rectangle, so the frame comes second; the other way round the
        // fill would paint over it.
        fill(RGB(242, 242, 242), RGB(234, 234, 234), RGB(220, 220, 220), RGB(207, 207, 207));
        frame(RGB(252, 252, 252), RGB(250, 250, 250), RGB(246, 246, 246), RGB(243, 243, 243));
    } else if (state == Hot) {
        fill(RGB(234, 246, 253), RGB(215, 239, 252), RGB(189, 230, 253), RGB(166, 217, 244));
        frame(RGB(250, 253, 254), RGB(245, 251, 254), RGB(238, 249, 254), RGB(232, 245, 252));
    } else {
        // The selected look nests two frames around the fill. After each frame the left and top
        // edges move in by a pixel while right and bottom stay, so the depth shows at the upper
        // left.
        frame(RGB(104, 135, 153), RGB(110, 141, 159), RGB(96, 134, 157), RGB(82, 126, 152));
        dc->SetPixel(rect.left, rect.top, RGB(90, 120, 138));
        rect.left++;
        rect.top++;
        frame(RGB(145, 178, 169), RGB(166, 199, 217), RGB(145, 190, 214), RGB(123, 178, 208));
        rect.left++;
        rect.top++;
        fill(RGB(194, 228, 246), RGB(194, 228, 246), RGB(169, 217, 242), RGB(144, 203, 235));
    }
}

// Bars

int CZynVisualManagerXP::DrawThemedParentBackground(CDC* dc, CWnd* bar, CRect rect)
{
    // With no owner for the background the base class answers. Otherwise the bar face is painted
    // here and 1 is returned.
    if (!FindBarBackgroundOwner(bar))
        return CZynVisualManager::DrawThemedParentBackground(dc, bar, rect);
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    return 1;
}

void CZynVisualManagerXP::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient)
{
    // An empty clip rectangle means the whole client area.
    CRect rect = clip.IsRectEmpty() ? client : clip;
    if (auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar)) {
        dc->FillRect(rect, &m_brMenuBack);
        if (!menu->m_bNoImageColumn) {
            // The image column is measured from the client area and not from the clip, so a
            // partial repaint puts it in the same place. It stays one pixel short at top and
            // bottom.
            CRect gutter = client;
            gutter.right = gutter.left + menu->GetGutterWidth();
            gutter.DeflateRect(0, 1);
            dc->FillRect(gutter, &m_brBarBack);
        }
    } else if (IsOfClass(bar, "CZynCalendarBar")) {
        dc->FillRect(rect, &m_brMenuBack);
    } else if (IsOfClass(bar, "CZynAutoHideDockBar")) {
        dc->FillRect(rect, &m_brLightFace);
    } else if (IsOfClass(bar, "CZynToolBar") && !IsOfClass(bar, "CZynMenuBar") &&
               !IsOfClass(bar, "CZynOutlookBarPane") && bar->GetSafeHwnd() &&
               IsOfClass(bar->GetParent(), "CZynMiniFrameWnd")) {
        dc->FillRect(rect, &m_brBarBack);
    } else {
        CZynVisualManager::DrawBarBackground(dc, bar, client, clip, nonClient);
    }
}

// Paints the edges named in the bar's style and takes each off the rectangle, which the caller
// gets back as the inner area. With left and bottom set, (0, 0, 100, 30) comes back as (1, 0, 100,
// 29). Each later edge starts from the reduced rectangle, so no corner is painted twice.
void CZynVisualManagerXP::DrawBarBorder(CDC* dc, CZynBaseControlBar* bar, CRect& rect)
{
    if (KeepsOwnLook(bar)) {
        CZynVisualManager::DrawBarBorder(dc, bar, rect);
        return;
    }
    DWORD style = bar->GetBarStyle();
    COLORREF face = SystemInfo().m_clrBarFace;
    if (style & CBRS_BORDER_LEFT) {
        Fill(dc, CRect(rect.left, rect.top, rect.left + 1, rect.bottom), face);
        rect.left++;
    }
    if (style & CBRS_BORDER_TOP) {
        Fill(dc, CRect(rect.left, rect.top, rect.right, rect.top + 1), face);
        rect.top++;
    }
    if (style & CBRS_BORDER_RIGHT) {
        Fill(dc, CRect(rect.right - 1, rect.top, rect.right, rect.bottom), face);
        rect.right--;
    }
    if (style & CBRS_BORDER_BOTTOM) {
        Fill(dc, CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), face);
        rect.bottom--;
    }
}

// Draws two nested frames, then opens the outer one where the menu meets its button. The fixed
// numbers for the image column and the strips assume a rectangle that starts at 0, 0, in the
// menu's own frame coordinates.
void CZynVisualManagerXP::DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu)
{
    // The full size is kept because rect is deflated for the inner frame, while the strip further
    // down lies on the outer one.
    CRect outer = rect;
    Frame(dc, rect, m_clrMenuBorder);
    rect.DeflateRect(1, 1);
    Frame(dc, rect, m_clrMenuBack);
    dc->FillRect(CRect(1, 1, 2, outer.bottom - 2), &m_brBarBack); // the image column reaches the border

    // An open menu and its button are one shape: no line between them.
    if (!m_bJoinMenuToButton || !menu || !menu->m_pParentButton || menu->GetParentPopupMenu() ||
        menu->m_bSystemCorners || IsHighContrast() || CZynToolBar::m_bCustomizeMode)
        return;
    CWnd* bar = menu->m_pParentButton->m_pWndParent;
    CRect button = menu->m_pParentButton->m_rect;
    if (button.IsRectEmpty() || !bar || !bar->GetSafeHwnd() || !menu->GetSafeHwnd())
        return;
    // The button's rectangle belongs to its bar's window, so it goes through screen coordinates to
    // reach those of the menu's frame.
    bar->ClientToScreen(button);
    button = ToFrame(*menu, button);
    CRect strip;
    switch (GetDirection(*menu)) {
    // The strip is one pixel thick and leaves out the button's own corners: a button from 10 to 60
    // over its menu gives a strip from 11 to 59.
    case CZynPopupMenu::DropBelow: strip = CRect(button.left + 1, 0, button.right - 1, 1); break;
    case CZynPopupMenu::DropAbove:
        strip = CRect(button.left + 1, outer.bottom - 1, button.right - 1, outer.bottom);
        break;
    case CZynPopupMenu::DropRight: strip = CRect(0, button.top + 1, 1, button.bottom - 1); break;
    case CZynPopupMenu::DropLeft: strip = CRect(outer.right - 1, button.top + 1, outer.right, button.bottom - 1); break;
    default: return;
    }
    bool horizontal = strip.Height() == 1;
    // A menu clearly smaller than the button keeps its full border. With a menu 40 wide and a
    // strip of 48, 42 is less than 48 and nothing is opened.
    if ((horizontal ? outer.Width() + 2 < strip.Width() : outer.Height() + 2 < strip.Height()))
        return;
    outer.InflateRect(1, 1);
    button.InflateRect(1, 1);
    // The strip must touch both shapes, with one pixel of tolerance. If the menu was placed away
    // from its button, for instance with the button ending at -3 above a menu that starts at 0,
    // the result is empty and nothing is painted.
    strip.IntersectRect(strip, outer);
    strip.IntersectRect(strip, button);
    dc->FillRect(strip, &m_brMenuJunction);
}

void CZynVisualManagerXP::DrawPopupMenuShadow(CDC* dc, CRect rect, int depth, int minBrightness, int maxBrightness,
                                              CBitmap* bottom, CBitmap* right, BOOL rightToLeft, CRect exclude)
{
    // Excluding a rectangle changes the clip region of the device context itself, so its state is
    // saved first.
    SavedDC saved(dc);
    if (!exclude.IsRectEmpty())
        dc->ExcludeClipRect(exclude); // a menu throws no shadow on its own button
    CZynVisualManager::DrawPopupMenuShadow(dc, rect, depth, minBrightness, maxBrightness, bottom, right, rightToLeft,
                                           exclude);
}

// Draws a narrow strip of lines for an ordinary bar, and for a docking pane a patterned caption
// with the window's title on top.
void CZynVisualManagerXP::DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar)
{
    if (KeepsOwnLook(bar)) {
        CZynVisualManager::DrawBarGripper(dc, rect, horizontal, bar);
        return;
    }
    // This has to come before the brushes are used, since SetupColors deletes one and the scale
    // may have changed.
    UpdateGripperBrushes();
    CZynSystemInfo& info = SystemInfo();
    SavedDC saved(dc);
    bool pane = IsOfClass(bar, "CZynDockingControlBar");
    CBrush* pattern = horizontal ? &m_brGripperHorz : &m_brGripperVert;
    // A pane's pattern covers its whole caption, 4 pixels in at left and right, and uses the
    // opposite brush, so the lines run along the caption and not across it.
    if (pane) {
        rect.DeflateRect(4, 0);
        pattern = horizontal ? &m_brGripperVert : &m_brGripperHorz;
    } else if (horizontal) {
        // The strip is centred: at scale 1 a bar from 0 to 9 has its middle at 4 and the strip
        // runs from 3 to 6. Five pixels stay free at each end.
        int middle = rect.CenterPoint().x;
        rect.left = middle - Scale(1);
        rect.right = rect.left + Scale(3);
        rect.DeflateRect(0, 5);
    } else {
        int middle = rect.CenterPoint().y;
        rect.top = middle - Scale(1);
        rect.bottom = rect.top + Scale(3);
        rect.DeflateRect(5, 0);
    }
    COLORREF back = pane || IsOfClass(bar, "CZynMenuBar") ? info.m_clrBarFace : m_clrBarBack;
    // The pattern brush gets its two colours from the device context, so both must be set before
    // the fill.
    dc->SetTextColor(m_clrGripper);
    dc->SetBkColor(back);
    dc->FillRect(rect, pattern);
    if (!pane)
        return;

    CString text;
    bar->GetWindowText(text);
    // The text is drawn opaque on the colour set above, which wipes out the lines beneath it. The
    // spaces keep a clear gap between title and pattern on both sides.
    text = u" " + text + u" ";
    dc->SetBkMode(OPAQUE);
    dc->SetTextColor(info.m_clrBarText);
    if (horizontal) {
        dc->SelectObject(CZynCommonTools::GetRegularFont(bar));
        dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER);
    } else {
        dc->SelectObject(CZynCommonTools::GetVertFont(bar));
        // Centres the rotated title: with a width of 20 and a text height of 14 it starts 3 pixels
        // in from the right. That leaves a rectangle far too narrow for the text, hence DT_NOCLIP.
        rect.left = rect.right - (rect.Width() - dc->GetTextExtent(text).cy) / 2;
        dc->DrawText(text, rect, DT_SINGLELINE | DT_NOCLIP);
    }
}

// Draws a line across the direction of the bar, so a horizontal bar gets a vertical one. The line
// starts out with no thickness, and the two ways of drawing at the end deal with that differently.
void CZynVisualManagerXP::DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal)
{
    if (KeepsOwnLook(bar)) {
        CZynVisualManager::DrawSeparator(dc, bar, rect, horizontal);
        return;
    }
    COLORREF color = m_clrSeparator;
    CRect line;
    if (horizontal) {
        int x = (rect.left + rect.right) / 2;
        line = CRect(x, rect.top, x, rect.bottom - 1);
    } else {
        int y = (rect.top + rect.bottom) / 2;
        line = CRect(rect.left, y, rect.right, y);
        if (auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar)) {
            CRect client;
            menu->GetClientRect(client);
            // Without an image column the line starts at the edge. With one it starts 5 pixels in
            // if full width is asked for, and otherwise just past the column and the image margin.
            if (menu->m_bNoImageColumn)
                line.left = 0;
            else if (menu->m_bFullWidthSeparators)
                line.left = client.left + 5;
            else
                line.left = rect.left + menu->GetGutterWidth() + GetMenuImageMargin() + 1;
            // A separator that ends near the right edge is stretched to 5 pixels before it. In a
            // client area 200 wide, one ending at 180 goes on to 195, while one ending at 120
            // keeps its end.
            if (client.Width() - rect.right < 50)
                line.right = client.right - 5;
            if (m_clrSeparatorOverride != None)
                color = m_clrSeparatorOverride;
        }
    }
    if (Painter::m_bAlphaCorrect) {
        Line(dc, line.left, line.top, line.right, line.bottom, color);
        return;
    }
    // A fill of zero width or height paints nothing, so the line gets at least one pixel each way.
    line.right = std::max(line.right, line.left + 1);
    line.bottom = std::max(line.bottom, line.top + 1);
    Fill(dc, line, color);
}

COLORREF CZynVisualManagerXP::DrawMenuLabel(CDC* dc, CRect rect)
{
    dc->FillRect(rect, &m_brBarBack);
    // The line replaces the last row of the fill, so it has to come second.
    Fill(dc, CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), SystemInfo().m_clrBarShadow);
    return SystemInfo().m_clrBarText;
}

int CZynVisualManagerXP::GetMenuItemHorzMargin()
{
    return IsLowColor() ? 0 : 1;
}

COLORREF CZynVisualManagerXP::DrawBarCaption(CDC* dc, CZynBaseControlBar*, BOOL active, CRect rect, CRect)
{
    CZynSystemInfo& info = SystemInfo();
    CPen pen(PS_SOLID, 1, active ? info.m_clrBarLight : info.m_clrBarShadow);
    SavedDC saved(dc);
    dc->SelectObject(&pen);
    dc->SelectObject(active ? &info.m_brActiveCaption : &info.m_brBarFace);
    // Growing an active caption by a pixel puts its rounded border just outside the given
    // rectangle, so the caption colour fills all of the inside but the corners.
    if (active)
        rect.InflateRect(1, 1);
    dc->RoundRect(rect, CPoint(2, 2));
    // GDI won't delete a pen that is still selected, so a stock pen takes its place before the
    // local one is destroyed.
    dc->SelectStockObject(BLACK_PEN);
    return active ? info.m_clrCaptionText : info.m_clrBarText;
}

void CZynVisualManagerXP::DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal,
                                               BOOL maximized, BOOL disabled, int glyph)
{
    if (IsLowColor()) {
        CZynVisualManager::DrawBarCaptionButton(dc, button, active, horizontal, maximized, disabled, glyph);
        return;
    }
    CRect rect = button->GetRect();
    // Pushed alone counts as touched and shows the hot fill; the pressed fill also needs the mouse
    // or the focus on the button. Disabled cancels both.
    bool touched = (button->m_bPushed || button->m_bHighlighted || button->m_bFocused) && !disabled;
    bool pressed = touched && button->m_bPushed && (button->m_bHighlighted || button->m_bFocused);
    if (touched)
        FillHighlightArea(dc, rect, pressed ? &m_brHighlightDn : &m_brHighlight);
    // -1 leaves the choice of glyph to the button.
    if (glyph == -1)
        glyph = button->GetIconID(horizontal, maximized);
    CSize size = CZynGlyphImages::GetSize();
    // The added 1 rounds an odd remainder up: a glyph 9 wide in a button of 16 leaves 7 and is
    // placed at (7 + 1) / 2 = 4.
    CPoint corner(rect.left + (rect.Width() - size.cx + 1) / 2, rect.top + (rect.Height() - size.cy + 1) / 2);
    DrawCaptionButtonGlyph(dc, button, glyph, active, disabled, corner);
    if (touched)
        DrawScaledFrameRect(dc, rect, SystemInfo().m_clrBarDkShadow, None, nullptr, 0);
}

void CZynVisualManagerXP::DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL hot)
{
    if (IsHighContrast()) {
        CZynVisualManager::DrawMenuBarSystemButton(dc, rect, command, state, hot);
        return;
    }
    // The three system commands map to a glyph each; any other command draws nothing.
    int glyph = command == SC_MINIMIZE ? 3 : command == SC_CLOSE ? 5 : command == SC_RESTORE ? 4 : -1;
    if (glyph == -1)
        return;
    bool disabled = state & ODS_DISABLED, pressed = state & ODS_SELECTED;
    int variant = disabled ? CZynGlyphImages::Gray : VariantOn(SystemInfo().m_clrBarFace);
    if (!disabled && (hot || pressed)) {
        DrawHighlight(dc, rect, pressed ? &m_brHighlightDn : &m_brHighlight);
        // The glyph has to contrast with the fill just painted and no longer with the bar face, so
        // its variant is chosen again.
        variant = VariantOn(pressed ? m_clrHighlightDn : m_clrHighlight);
    }
    CZynGlyphImages::DrawCentered(dc, glyph, rect, variant);
}

COLORREF CZynVisualManagerXP::GetHotFrameButtonColor(UINT, BOOL pressed)
{
    return pressed ? m_clrHighlightDn : m_clrHighlight;
}

int CZynVisualManagerXP::DrawFrameSysButton(CDC* dc, CWnd* frame, CZynCaptionButton* button, UINT command)
{
    if (IsLowColor())
        return CZynVisualManager::DrawFrameSysButton(dc, frame, button, command);
    int glyph;
    switch (command) {
    case SC_MINIMIZE: glyph = CZynGlyphImages::MinimizeWindow; break;
    case SC_MAXIMIZE: glyph = CZynGlyphImages::MaximizeWindow; break;
    case SC_CLOSE: glyph = CZynGlyphImages::CloseWindow; break;
    case SC_RESTORE: glyph = CZynGlyphImages::RestoreWindow; break;
    case SC_CONTEXTHELP: glyph = CZynGlyphImages::Help; break;
    default: return 0;
    }
    CRect rect = button->GetRect();
    COLORREF ground = GetMarkerBaseColor(nullptr);
    // The ground is followed along with the fill, so the glyph is matched to what really lies
    // beneath it. A button that is pushed but no longer highlighted gets no fill and keeps the
    // base ground.
    if (button->m_bHighlighted) {
        ground = GetHotFrameButtonColor(command, button->m_bPushed);
        Fill(dc, rect, ground);
    }
    CZynGlyphImages::DrawCentered(dc, glyph, rect, VariantOn(ground));
    return 0;
}

void CZynVisualManagerXP::DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar*, CRect rect, int, UINT style)
{
    if (style & SBPS_NOBORDERS)
        return;
    if (style & SBPS_POPOUT)
        Painter(*dc).DrawDottedRect(rect, SystemInfo().m_clrBarShadow);
    Frame(dc, rect, m_clrPaneBorder);
}

void CZynVisualManagerXP::DrawProgressBarChunk(CDC* dc, CZynProgressCtrl* progress, CRect chunk, BOOL vertical)
{
    // The base class draws the chunk in low colour, without the theme, or when a marquee colour is
    // set.
    if (IsLowColor() || !progress->useTheme || progress->marqueeColor != None) {
        CZynVisualManager::DrawProgressBarChunk(dc, progress, chunk, vertical);
        return;
    }
    int state = progress->GetState();
    COLORREF color = state == 1 ? SystemInfo().m_clrBarDkShadow : GetProgressStateColor(state);
    double distance = GetProgressChunkDistance(progress, chunk);
    // A chunk at a distance is blended toward the parent's background. The value is capped at 1,
    // since a larger one would overshoot that colour.
    if (distance > 0)
        color = Painter::InterpolateColor(color, progress->GetParentBackgroundColor(), std::min(distance, 1.0));
    Fill(dc, chunk, color);
}

// Combo boxes and menus

void CZynVisualManagerXP::DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                              CZynToolbarComboBoxButton* button)
{
    if (IsHighContrast()) {
        CZynVisualManager::DrawComboDropButton(dc, rect, disabled, dropped, hot, button);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    // A disabled box ignores the mouse, but one that is dropped down still gets the pressed fill,
    // because dropped is tested on its own.
    hot = hot && !disabled;
    COLORREF ground = info.m_clrBarFace;
    if (dropped || hot) {
        FillHighlightArea(dc, rect, dropped ? &m_brHighlightDn : &m_brHighlight, button);
        // The line sets the drop button apart from the field to its left.
        Line(dc, rect.left, rect.top, rect.left, rect.bottom, m_clrHighlightBorder);
        ground = dropped ? m_clrHighlightDn : m_clrHighlight;
    } else {
        if (disabled)
            rect.DeflateRect(1, 1);
        Box(dc, rect, info.m_clrBarFace, disabled ? None : info.m_clrWindow);
    }
    CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect,
                                  disabled ? CZynGlyphImages::LightGray : VariantOn(ground));
}

void CZynVisualManagerXP::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                          CZynToolbarComboBoxButton*)
{
    // In the ordinary mode a box at rest has no border. High contrast and the alpha mode go on and
    // draw one.
    if (!hot && !dropped && !IsHighContrast() && !Painter::m_bAlphaCorrect)
        return;
    rect.DeflateRect(1, 1);
    // Disabled outranks hot and dropped, so a disabled box doesn't take the highlight border.
    COLORREF color = disabled ? SystemInfo().m_clrBtnShadow : hot || dropped ? m_clrHighlightBorder : m_clrSeparator;
    if (Painter::m_bAlphaCorrect)
        Box(dc, rect, None, color);
    else
        Frame(dc, rect, color);
}

void CZynVisualManagerXP::DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot,
                                                CZynToolbarEditBoxButton* button)
{
    // A flat field shows a border just while the mouse is over it; high contrast and fields that
    // aren't flat are left to the base class.
    if (IsHighContrast() || !CZynToolbarEditBoxButton::m_bFlat)
        CZynVisualManager::DrawToolbarEditBorder(dc, rect, disabled, hot, button);
    else if (hot)
        Frame(dc, rect, m_clrHighlightBorder);
}

void CZynVisualManagerXP::DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active)
{
    const CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, &m_brMenuBack);
    int pixel = Scale(1);
    rect.DeflateRect(pixel, pixel);
    FillHighlightArea(dc, rect, active ? &m_brHighlight : &m_brBarBack);
    UpdateGripperBrushes();

    // The strip is twice as wide as a menu image, at least 20 pixels, and centred: images of 16 in
    // a bar of 100 give 32 pixels starting at 34.
    int width = std::max(2 * int(GetMenuImageSize().cx), 20), left = rect.left + (rect.Width() - width) / 2;
    CRect strip(left, rect.top + pixel, left + width, rect.bottom - pixel - 1);
    if (active)
        strip.InflateRect(0, pixel);
    SavedDC saved(dc);
    // The pattern brush takes these two colours, so the background must match the fill beneath,
    // the highlight or the bar ground, or the strip would show as a block.
    dc->SetTextColor(active ? info.m_clrBarDkShadow : info.m_clrBarShadow);
    dc->SetBkColor(active ? m_clrHighlight : m_clrBarBack);
    dc->FillRect(strip, &m_brGripperHorz);
    if (active)
        Frame(dc, rect, info.m_clrBarDkShadow);
}

void CZynVisualManagerXP::DrawMenuResizeBar(CDC* dc, CRect rect, int gripperStyle)
{
    FillHighlightArea(dc, rect, &m_brBarBack);
    DrawMenuResizeGripper(dc, rect, gripperStyle, m_clrSeparator);
    // The frame is drawn last, since the fill and the gripper share its rectangle.
    Frame(dc, rect, m_clrMenuBack);
}

void CZynVisualManagerXP::DrawMenuScrollButton(CDC* dc, CRect rect, BOOL down, BOOL highlighted, BOOL, BOOL)
{
    CZynSystemInfo& info = SystemInfo();
    rect.top--;
    dc->FillRect(rect, &info.m_brBarFace);
    CZynGlyphImages::DrawCentered(dc, down ? CZynGlyphImages::Down : CZynGlyphImages::Up, rect,
                                  VariantOn(info.m_clrBarFace));
    if (!highlighted)
        return;
    rect.DeflateRect(1, 1);
    CPen pen(PS_SOLID, 1, info.m_clrBarShadow);
    SavedDC saved(dc);
    dc->SelectObject(&pen);
    // RoundRect fills with the current brush, and a null brush keeps it from covering the arrow
    // drawn above.
    dc->SelectStockObject(NULL_BRUSH);
    dc->RoundRect(rect, CPoint(2, 2));
    dc->SelectStockObject(BLACK_PEN);
}

int CZynVisualManagerXP::GetToolbarImageEffect(CZynToolbarButton* button, BOOL hot)
{
    // An effect chosen by the base class wins; the contrast effect is added where that one is 0.
    if (int own = CZynVisualManager::GetToolbarImageEffect(button, hot))
        return own;
    if (!IsHighContrast() || CZynToolBar::m_bCustomizeMode)
        return 0;
    // A checked or pressed item in a popup menu doesn't count. DrawMenuImageFrame gives a checked
    // item there no highlight fill in high contrast, so its image needs no change.
    bool marked = (button->m_nStyle & (CZynToolbarButton::Checked | CZynToolbarButton::Pressed)) &&
                  !IsOfClass(button->m_pWndParent, "CZynPopupMenuBar");
    if (!marked && !hot)
        return 0;
    return EffectOnHighlight();
}

int CZynVisualManagerXP::GetPushButtonImageEffect(CZynButton* button, BOOL hot, BOOL pressed, BOOL)
{
    // The handle is tested first because GetFocus can return null, which would equal the handle of
    // a button without a window.
    bool focused = button && button->GetSafeHwnd() && ::GetFocus() == button->GetSafeHwnd();
    return IsHighContrast() && (hot || pressed || focused) ? EffectOnHighlight() : 0;
}

// Fills the ground behind a button or a menu item's image. The brush starts as the plain
// highlight, and later tests replace it, so their order matters. States 1 and 2 are drawn, and 2
// is the hot one.
void CZynVisualManagerXP::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if ((state != 1 && state != 2) || (CZynToolBar::m_bCustomizeMode && button->m_nImage < 0))
        return;
    auto* menuButton = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button);
    bool inMenu = menuButton && IsOfClass(button->m_pWndParent, "CZynPopupMenuBar");
    if (!inMenu && !m_bMenuImageFrame)
        return;
    bool checked = button->m_nStyle & CZynToolbarButton::Checked;
    CBrush* brush = &m_brHighlight;
    // An open menu button takes the bar ground, the colour DrawPopupMenuBorder also gives the
    // junction, and grows toward its menu so that the two join.
    if (menuButton && !inMenu && menuButton->IsDroppedDown()) {
        brush = &m_brBarBack;
        ExtendButtonRectToMenu(button, rect);
    } else if (!inMenu && (button->m_nStyle & CZynToolbarButton::Pressed)) {
        brush = &m_brHighlightDn;
    }
    if (checked) {
        // In high contrast a checked menu item gets a frame if it's enabled, and no fill. A
        // disabled toolbar button gets neither.
        if (IsHighContrast()) {
            if (inMenu && !button->IsDisabled())
                Frame(dc, rect, SystemInfo().m_clrBtnShadow);
            if (inMenu || button->IsDisabled())
                return;
        }
        // A hot checked toolbar button keeps the brush chosen above, so the mouse still shows on
        // it. In a menu the checked shade holds in both states.
        if (inMenu || state != 2)
            brush = &m_brHighlightChecked;
        if (inMenu && button->IsDisabled())
            brush = &m_brMenuBack;
    } else {
        // An unchecked ground stays a pixel inside, clear of the border that DrawButtonBorder
        // draws on the full rectangle.
        rect.DeflateRect(1, 1);
    }
    FillHighlightArea(dc, rect, brush, button);
}

void CZynVisualManagerXP::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (IsLowColor()) {
        CZynVisualManager::DrawButtonBorder(dc, button, rect, state);
        return;
    }
    if (state != 1 && state != 2)
        return;
    auto* menuButton = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button);
    bool inMenu = menuButton && IsOfClass(button->m_pWndParent, "CZynPopupMenuBar");
    bool open = menuButton && !inMenu && menuButton->IsDroppedDown();
    bool checked = button->m_nStyle & CZynToolbarButton::Checked;
    COLORREF color = m_clrHighlightBorder;
    if (open) {
        color = m_clrMenuBorder;
        // The same growth as in DrawMenuImageFrame, so that the border encloses the fill.
        ExtendButtonRectToMenu(button, rect);
        // The shadow is drawn before the border, and just for an open button, when menus have
        // shadows too and the layout isn't mirrored.
        if (m_bShadowUnderOpenButton && CZynPopupMenu::m_bShadows && !SystemInfo().m_bRTL &&
            !CZynToolBar::m_bCustomizeMode)
            Painter(*dc).DrawShadow(rect, m_nMenuShadowDepth, 100, 75);
    }
    // The special hot border is for a plain hot button. An open or checked one keeps its own
    // colour, and so does one under 6 pixels either way.
    if (state == 2 && m_clrHotButtonBorder != None && !open && !inMenu && !checked && rect.Width() >= 6 &&
        rect.Height() >= 6)
        color = m_clrHotButtonBorder;
    if (inMenu && checked) {
        if ((button->m_nStyle & 0x800000) && m_clrHotButtonBorder != None)
            color = m_clrHotButtonBorder;
        rect.bottom++;
    }
    if (Painter::m_bAlphaCorrect)
        Box(dc, rect, None, color);
    else
        Frame(dc, rect, color);
}

void CZynVisualManagerXP::DrawMenuButtonBorder(CDC* dc, CZynToolbarMenuButton* button, CRect rect, int state, int)
{
    auto* bar = DYNAMIC_DOWNCAST(CZynBaseControlBar, button->m_pWndParent);
    // On a bar docked left or right the dividing line runs along the top of the rectangle, and
    // elsewhere down its left side.
    bool vertical = bar && (bar->GetBarStyle() & (CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT));
    CRect line(rect.left, rect.top, vertical ? rect.right : rect.left + 1, vertical ? rect.top + 1 : rect.bottom);
    Fill(dc, line, GetMenuButtonBorderColor(button, state));
}

// Paints the highlight and hands the matching text colour back through the reference. A disabled
// item keeps the menu ground and shows the highlight border alone.
void CZynVisualManagerXP::DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text)
{
    rect.DeflateRect(1, 0);
    DrawHighlight(dc, rect, button->IsDisabled() ? &m_brMenuBack : &m_brHighlight, button);
    text = button->IsDisabled() ? SystemInfo().m_clrGrayText : Painter::ContrastingGray(m_clrHighlight);
}

COLORREF CZynVisualManagerXP::GetHighlightedMenuTextColor(CZynToolbarMenuButton* button)
{
    // The same rule as in DrawMenuItemHighlight, and the two must stay in step, or text and
    // highlight no longer fit together. A null button counts as enabled.
    return button && button->IsDisabled() ? SystemInfo().m_clrGrayText : Painter::ContrastingGray(m_clrHighlight);
}

void CZynVisualManagerXP::DrawEmbeddedPaletteBorder(CDC* dc, CRect rect)
{
    rect.left--;
    // The gutter holds an image with a margin on both sides and 2 pixels more: 16 + 2 * 3 + 2 = 24
    // at scale 1.
    rect.right = rect.left + GetMenuImageSize().cx + 2 * GetMenuImageMargin() + 2;
    dc->FillRect(rect, &m_brPaletteGutter);
}

void CZynVisualManagerXP::DrawMenuSplitSeparator(CDC* dc, CZynToolbarMenuButton* button, CRect rect, BOOL onMenuBar,
                                                 int state)
{
    // On the menu bar the line runs nearly the full height; in a menu it stops Scale(4) short at
    // both ends. The button may be null here.
    int inset = onMenuBar ? 1 : Scale(4, button ? button->m_pWndParent : nullptr);
    Line(dc, rect.left, rect.top + inset, rect.left, rect.bottom - inset,
         state != 0 ? SystemInfo().m_clrBarShadow : m_clrSeparator);
}

COLORREF CZynVisualManagerXP::GetToolbarButtonTextColor(CZynToolbarButton* button, int state)
{
    const CZynSystemInfo& info = SystemInfo();
    // While toolbars are being customised, a button looks disabled when it can't be customised,
    // whatever its real state.
    bool disabled = CZynToolBar::m_bCustomizeMode ? !button->CanBeCustomized() : button->IsDisabled();
    bool shortcut = IsOfClass(button, "CZynOutlookButton");
    if (IsHighContrast()) {
        if (shortcut)
            return disabled ? info.m_clrGrayText : info.m_clrWindowText;
        if (!CZynToolBar::m_bCustomizeMode && !disabled && (state == 1 || state == 2))
            return info.m_clrTextHilite;
    } else if (shortcut) {
        return disabled ? info.m_clrGrayText : info.m_clrBarText;
    } else if (state == 2 && !disabled &&
               (button->m_nStyle & (CZynToolbarButton::Checked | CZynToolbarButton::Pressed))) {
        // Such a button stands on the pressed shade, so its text is matched to that one and not to
        // the plain highlight.
        return Painter::ContrastingGray(m_clrHighlightDn);
    }
    return CZynVisualManager::GetToolbarButtonTextColor(button, state);
}

BOOL CZynVisualManagerXP::ShouldDrawImageNormal(CZynToolbarButton* button, int state)
{
    // Narrows the base class's answer: a button in any state but 0 isn't drawn with the normal
    // image.
    return state == 0 && CZynVisualManager::ShouldDrawImageNormal(button, state);
}

int CZynVisualManagerXP::GetMenuImageMargin()
{
    return Scale(3);
}

// Caption bar and shortcut bar

void CZynVisualManagerXP::DrawSmallCaptionButton(CDC* dc, CZynCaptionButton* button)
{
    CRect rect = button->GetRect();
    Fill(dc, rect, m_clrSmallCaptionButton);
    rect.DeflateRect(2, 1);
    // Pressed needs both flags. Either one alone, such as a button held down with the mouse moved
    // off it, shows as hot.
    bool pressed = button->m_bPushed && button->m_bHighlighted, hot = button->m_bPushed || button->m_bHighlighted;
    COLORREF ground = m_clrSmallCaptionButton;
    if (hot) {
        dc->FillRect(rect, pressed ? &m_brHighlightDn : &m_brHighlight);
        ground = pressed ? m_clrHighlightDn : m_clrHighlight;
    }
    CZynGlyphImages::DrawCentered(dc, button->GetIconID(FALSE, FALSE), rect, VariantOn(ground));
    COLORREF border = m_clrHotButtonBorder == None ? m_clrHighlightBorder : m_clrHotButtonBorder;
    Frame(dc, rect, hot ? border : m_clrSmallCaptionButtonBorder);
}

void CZynVisualManagerXP::DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect)
{
    if (IsLowColor()) {
        CZynVisualManager::DrawCaptionBarMessageArea(dc, bar, rect);
        return;
    }
    COLORREF own = bar->m_clrMessage;
    // A bar without a message colour gets the system's tooltip ground with the bar shadow as
    // border. With one, the border is the same colour at 80 percent, so the two match.
    Fill(dc, rect, own == None ? ::GetSysColor(COLOR_INFOBK) : own);
    Frame(dc, rect, own == None ? SystemInfo().m_clrBarShadow : Painter::ScaleColorPercent(own, 80));
}

COLORREF CZynVisualManagerXP::DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                          BOOL hot, BOOL disabled, BOOL, BOOL)
{
    // Outside message bar mode nothing is drawn, and None tells the caller that no text colour was
    // chosen.
    if (!bar->IsMessageBarMode())
        return None;
    COLORREF text = SystemInfo().m_clrBarText;
    if (hot || pressed) {
        // DrawMenuItemHighlight needs an item to ask whether it's disabled, and this temporary one
        // serves for that. It also sets the text colour.
        CZynToolbarMenuButton item;
        rect.InflateRect(1, 0); // an item's highlight is narrower than the item; the button keeps its size
        DrawMenuItemHighlight(dc, &item, rect, text);
    } else if (disabled) {
        text = SystemInfo().m_clrGrayText;
    } else {
        dc->FillRect(rect, &m_brMenuBack);
        Frame(dc, rect, m_clrHighlightBorder);
    }
    return text;
}

COLORREF CZynVisualManagerXP::DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                        BOOL onCaption)
{
    if (IsLowColor())
        return CZynVisualManager::DrawShortcutBarPageButton(dc, rect, highlighted, pressed, onCaption);
    if (pressed || highlighted)
        FillHighlightArea(dc, rect, pressed ? &m_brHighlightDn : &m_brHighlight);
    // There's no real button here, so a default one is passed for the text colour, with state 1
    // for pressed and 2 for highlighted. The call names the base class and so bypasses this
    // class's GetToolbarButtonTextColor.
    CZynToolbarButton button;
    return CZynVisualManager::GetToolbarButtonTextColor(&button, pressed ? 1 : highlighted ? 2 : 0);
}
