// Combo and edit boxes on bars, toolbar and menu buttons, menu items.

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "drawing/NoColor.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

void CZynVisualManager::DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                            CZynToolbarComboBoxButton*)
{
    CZynSystemInfo& info = SystemInfo();
    // The text colour is kept here and put back at the end, so the caller's device context leaves
    // with the colour it came with.
    COLORREF text = dc->GetTextColor();
    if (CZynGdiPainter::m_bAlphaCorrect) {
        Box(dc, rect, info.m_clrBarFace, info.m_clrBarHilite);
        // Moving the rectangle also moves the arrow, which is centred in the same rectangle
        // further down. That gives the pressed look.
        if (dropped)
            rect.OffsetRect(1, 1);
        if (dropped || hot)
            Box(dc, rect, NoColor, info.m_clrBarShadow);
    } else {
        dc->FillRect(rect, &info.m_brBarFace);
        Frame(dc, rect, info.m_clrBarHilite);
        if (dropped) {
            rect.OffsetRect(1, 1);
            // The same two colours as for a hot button, in the opposite order: dropped looks
            // sunken and hot looks raised. High contrast draws the raised edge even at rest, so
            // that the button can be told from the bar.
            Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
        } else if (hot || IsHighContrast()) {
            Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
        }
    }
    CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect,
                                  disabled ? CZynGlyphImages::Gray : CZynGlyphImages::Base);
    dc->SetTextColor(text);
}

void CZynVisualManager::DrawComboBorder(CDC* dc, CRect rect, BOOL, BOOL dropped, BOOL hot, CZynToolbarComboBoxButton*)
{
    // At rest a border is drawn only in high contrast or with alpha-correct drawing; otherwise the
    // box stays flat until it is hot or dropped.
    if (!hot && !dropped && !IsHighContrast() && !CZynGdiPainter::m_bAlphaCorrect)
        return;
    const CZynSystemInfo& info = SystemInfo();
    if (m_bMenuLook)
        rect.DeflateRect(1, 1);
    if (CZynGdiPainter::m_bAlphaCorrect)
        Box(dc, rect, NoColor, info.m_clrBarDkShadow);
    else if (m_bMenuLook)
        Frame(dc, rect, info.m_clrBarDkShadow);
    else
        Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
}

void CZynVisualManager::DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL, BOOL, CZynToolbarComboBoxButton*)
{
    CZynSystemInfo& info = SystemInfo();
    if (CZynGdiPainter::m_bAlphaCorrect) {
        // An enabled box gets a fill and no line, a disabled one the button face with a light
        // line. The branch below keeps to the same rule with brushes.
        Box(dc, rect, disabled ? info.m_clrBtnFace : info.m_clrBarWindow, disabled ? info.m_clrBarHilite : NoColor);
        return;
    }
    dc->FillRect(rect, disabled ? &info.m_brBtnFace : &info.m_brWindow);
    if (disabled)
        Frame(dc, rect, info.m_clrBarHilite);
}

COLORREF CZynVisualManager::GetComboTextColor(CZynToolbarComboBoxButton*, BOOL disabled, BOOL, BOOL)
{
    return disabled ? SystemInfo().m_clrGrayText : SystemInfo().m_clrWindowText;
}

void CZynVisualManager::DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL, BOOL sunken, CZynToolbarEditBoxButton* button)
{
    // The themed border needs the edit control itself, so without a button even alpha-correct
    // drawing falls through to the plain edges.
    if (CZynGdiPainter::m_bAlphaCorrect && button)
        DrawControlBorder(dc, rect, button->GetEditCtrl(), TRUE);
    else if (sunken)
        dc->DrawEdge(rect, EDGE_SUNKEN, BF_RECT);
    else
        Frame(dc, rect, SystemInfo().m_clrBarShadow);
}

void CZynVisualManager::DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active)
{
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, &info.m_brBarFace);
    // The side inset is a fixed 2 pixels while the vertical one is scaled, so the grip keeps clear
    // of the menu's edge and the bar face shows around it.
    rect.DeflateRect(2, Scale(1));
    Fill(dc, rect, active ? info.m_clrActiveCaption : info.m_clrInactiveCaption);
}

void CZynVisualManager::DrawMenuResizeBar(CDC* dc, CRect rect, int gripperStyle)
{
    const CZynSystemInfo& info = SystemInfo();
    Fill(dc, rect, info.m_clrInactiveCaption);
    DrawMenuResizeGripper(dc, rect, gripperStyle, info.m_clrInactiveCaptionText);
}

// Dots are placed in square cells and centred by drawDot. An odd gripperStyle gives three dots in
// a corner, an even one a row of seven in the middle.
void CZynVisualManager::DrawMenuResizeGripper(CDC* dc, CRect rect, int gripperStyle, COLORREF color)
{
    int dot = Scale(2);
    rect.DeflateRect(dot, dot);
    auto drawDot = [&](CRect cell, int side) {
        Box(dc,
            CZynCommonTools::AlignRect(cell, CSize(side, side), CZynCommonTools::AlignCenter,
                                       CZynCommonTools::AlignCenter),
            color, NoColor);
    };

    int height = rect.Height();
    // Besides having no room for dots, a height of 0 would keep the loop at the end from
    // advancing, as it steps by height.
    if (height <= 0)
        return;
    if (gripperStyle & 1) {
        // Three dots in the corner by which the menu grows.
        int side = int((height + 1) * 0.5 + 0.5);
        // The square for the dots is as wide as the bar is high and sits at the right end. Its
        // cells are half of height + 1, rounded: a height of 8 gives int(4.5 + 0.5) = 5, a height
        // of 7 gives int(4 + 0.5) = 4.
        int left = rect.right - height;
        for (int row = 0; row < 2; row++) {
            for (int column = 0; column < 2; column++) {
                // One left cell of the two by two stays empty: the upper one for style 1, the
                // lower one for other odd styles such as 3.
                bool empty = column == 0 && row == (gripperStyle == 1 ? 0 : 1);
                if (!empty) {
                    CPoint corner(left + column * side, rect.top + row * side);
                    drawDot(CRect(corner, CSize(side, side)), std::min(dot, side));
                }
            }
        }
        return;
    }
    int center = (rect.left + rect.right) / 2;
    // Seven cells, as both ends of the range are included. With height 4 and center 50 they start
    // at 38, 42 and so on up to 62. A dot is never larger than its cell.
    for (int x = center - 3 * height; x <= center + 3 * height; x += height)
        drawDot(CRect(x, rect.top, x + height, rect.bottom), std::min(dot, height));
}

void CZynVisualManager::DrawMenuScrollButton(CDC* dc, CRect rect, BOOL down, BOOL highlighted, BOOL, BOOL)
{
    CZynSystemInfo& info = SystemInfo();
    CRect ground = rect;
    // The ground reaches 2 pixels above the button, while the glyph and the frame keep to the
    // rectangle passed in.
    ground.top -= 2;
    dc->FillRect(ground, &info.m_brBarFace);
    CZynGlyphImages::DrawCentered(dc, down ? CZynGlyphImages::Down : CZynGlyphImages::Up, rect);
    if (highlighted)
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
}

HBRUSH CZynVisualManager::GetEditCtlColors(CWnd*, COLORREF& text, COLORREF& back)
{
    CZynSystemInfo& info = SystemInfo();
    text = info.m_clrWindowText;
    back = info.m_clrBarWindow;
    // The handle still belongs to the brush in the system info, so the caller must not delete it.
    return HBRUSH(info.m_brWindow.GetSafeHandle());
}

int CZynVisualManager::GetToolbarImageEffect(CZynToolbarButton* button, BOOL)
{
    // Effects are chosen just for buttons that belong to a tooltip, because their images lie on
    // the tooltip's colour instead of the bar's. High contrast reacts to a light ground, the
    // normal look to a dark one.
    if (!button->m_pToolTip)
        return 0;
    COLORREF back = GetToolTipBackColor(button->m_pToolTip);
    if (SystemInfo().m_bHighContrast)
        return CZynGdiPainter::IsLightColor(back) ? 2 : 0;
    return CZynGdiPainter::IsDarkColor(back) ? 1 : 0;
}

void CZynVisualManager::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // This button has no checked look: it is lightened in state 2 and left alone otherwise,
    // whatever the settings below say.
    if (IsOfClass(button, "CZynShowAllButton")) {
        if (state == 2)
            CZynGdiPainter(*dc).HighlightRect(rect);
        return;
    }
    // With m_bMenuImageFrame off, the frame is still drawn for menu buttons that sit in a popup
    // menu.
    if (!m_bMenuImageFrame &&
        !(IsOfClass(button, "CZynToolbarMenuButton") && IsOfClass(button->m_pWndParent, "CZynPopupMenuBar")))
        return;
    constexpr UINT marked = CZynToolbarButton::Checked | CZynToolbarButton::Indeterminate;
    // What is left is a checked or indeterminate button that is not in state 2, outside
    // customizing. For the others the ground stays as it is.
    if (IsOfClass(button, "CZynOutlookButton") || CZynToolBar::m_bCustomizeMode || state == 2 ||
        !(button->m_nStyle & marked))
        return;
    int border = ::GetSystemMetrics(SM_CXBORDER);
    // The fill stays inside the border that DrawButtonBorder draws along the full rectangle. With
    // a border of 1 pixel the inset is 2 on each side.
    rect.DeflateRect(2 * border, 2 * border);
    CBrush& light = SystemInfo().m_brLight;
    if (CZynGdiPainter::m_bAlphaCorrect)
        Box(dc, rect, BrushColor(light), NoColor);
    else
        dc->FillRect(rect, &light);
}

void CZynVisualManager::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // States other than 1 and 2 have no border at all, so callers may pass any state without
    // checking it first.
    if (state != 1 && state != 2)
        return;
    const CZynSystemInfo& info = SystemInfo();
    if (IsHighContrast()) {
        Frame(dc, rect, info.m_clrBarDkShadow);
        return;
    }
    COLORREF dark = IsOfClass(button, "CZynOutlookButton") ? info.m_clrBarDkShadow : info.m_clrBarShadow;
    // State 1 is drawn sunken and state 2 raised by swapping the two colours. Alpha-correct
    // drawing uses one dark line for both.
    if (CZynGdiPainter::m_bAlphaCorrect)
        Box(dc, rect, NoColor, dark);
    else if (state == 1)
        Frame(dc, rect, dark, info.m_clrBarHilite);
    else
        Frame(dc, rect, info.m_clrBarHilite, dark);
}

void CZynVisualManager::DrawMenuButtonBorder(CDC* dc, CZynToolbarMenuButton* button, CRect rect, int state, int)
{
    // In the menu look an open button gets no border of its own. The cast-free call works because
    // a menu button is also a toolbar button.
    if (!m_bMenuLook || !button->IsDroppedDown())
        DrawButtonBorder(dc, button, rect, state);
}

// The text colour passed by reference is left as the caller set it; the colours that suit this
// ground come from GetHighlightedMenuTextColor and GetMenuItemTextColor.
void CZynVisualManager::DrawMenuItemHighlight(CDC* dc, CZynToolbarButton*, CRect rect, COLORREF&)
{
    dc->FillRect(rect, &SystemInfo().m_brHilite);
}

COLORREF CZynVisualManager::GetHighlightedMenuTextColor(CZynToolbarMenuButton* button)
{
    return button->IsDisabled() ? SystemInfo().m_clrGrayText : SystemInfo().m_clrTextHilite;
}

COLORREF CZynVisualManager::GetMenuItemTextColor(CZynToolbarMenuButton*, BOOL highlighted, BOOL disabled)
{
    const CZynSystemInfo& info = SystemInfo();
    // Disabled text on the highlight takes the button face colour, as opposed to the gray used on
    // the normal ground.
    if (highlighted)
        return disabled ? info.m_clrBtnFace : info.m_clrTextHilite;
    return disabled ? info.m_clrGrayText : info.m_clrWindowText;
}

void CZynVisualManager::DrawEmbeddedPaletteBorder(CDC* dc, CRect rect)
{
    CZynGdiPainter(*dc).HighlightRect(rect);
    Frame(dc, rect, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarHilite);
}

void CZynVisualManager::DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    DrawMenuImageFrame(dc, button, rect, state);
}

void CZynVisualManager::DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    DrawButtonBorder(dc, button, rect, state);
}

void CZynVisualManager::DrawMenuCheckMark(CDC* dc, CZynToolbarMenuButton* button, CRect rect, BOOL highlighted,
                                          BOOL radio)
{
    int glyph = radio ? 12 : CZynGlyphImages::GetCheckGlyph();
    int variant = button->IsDisabled() ? CZynGlyphImages::Gray : CZynGlyphImages::Base;
    // Only a highlight across the full width reaches behind the mark. In high contrast the mark
    // must then suit the highlight colour, or it could vanish in it.
    if (!button->IsDisabled() && IsHighContrast() && highlighted && IsMenuHighlightFullWidth())
        variant = CZynGlyphImages::VariantForBackground(SystemInfo().m_clrHilite);
    CZynGlyphImages::DrawCentered(dc, glyph, rect, variant);
}

void CZynVisualManager::DrawMenuSplitSeparator(CDC* dc, CZynToolbarMenuButton*, CRect rect, BOOL onMenuBar, int)
{
    // The line is 2 pixels wide and straddles the left edge, leaving one column for the shadow and
    // one for the light. With rect.left at 20 it covers 19 to 21.
    CRect line(rect.left - 1, rect.top, rect.left + 1, rect.bottom);
    // On the menu bar 1 pixel is cut from each end, in a menu 4.
    line.DeflateRect(0, onMenuBar ? 1 : 4);
    Frame(dc, line, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarHilite);
}

COLORREF CZynVisualManager::GetToolbarButtonTextColor(CZynToolbarButton* button, int state)
{
    const CZynSystemInfo& info = SystemInfo();
    // While customizing, a button looks disabled when it cannot be customized; whether its command
    // is enabled plays no part then.
    bool disabled = CZynToolBar::m_bCustomizeMode ? !button->CanBeCustomized() : button->IsDisabled();
    if (IsOfClass(button, "CZynOutlookButton")) {
        // The shortcut pane has a dark ground only when it is flat and contrast is normal. In the
        // other cases the usual window text colours are readable.
        if (IsHighContrast() || !IsShortcutPaneFlat())
            return disabled ? info.m_clrGrayText : info.m_clrWindowText;
        return disabled ? info.m_clrBtnFace : info.m_clrBarWindow; // light on the dark pane
    }
    if (disabled)
        return info.m_clrGrayText;
    // The disabled case has returned before this, so a disabled button never takes the hot colour.
    // NoColor in the options means that no hot colour was chosen, and the button text is used.
    if (state == 2)
        return CZynToolBar::m_Options.m_clrTextHot == NoColor ? info.m_clrBtnText : CZynToolBar::m_Options.m_clrTextHot;
    return info.m_clrBarText;
}

BOOL CZynVisualManager::ShouldDrawImageNormal(CZynToolbarButton* button, int)
{
    // A checked or indeterminate button has the light ground from DrawMenuImageFrame behind its
    // image, so it is not treated as normal.
    return !(button->m_nStyle & (CZynToolbarButton::Checked | CZynToolbarButton::Indeterminate));
}
