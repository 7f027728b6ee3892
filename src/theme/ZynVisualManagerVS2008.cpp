/*
 * Refines the VS2005 look with gradients, rounded menu highlights and tabs painted by the
 * desktop's visual style. SetupColors runs the base version first, because that opens the theme
 * handles, and then settles m_bVistaLook, which together with the Windows scheme steers many of
 * the drawing methods. In the Vista case the toolbar and dock colours are read from the style or
 * derived from it. Tab strips, their borders and their buttons are filled through one helper, so
 * their grounds meet without a seam. Cases that a method doesn't cover go to a base class,
 * sometimes past the nearest one.
 */
#include "theme/ZynVisualManagerVS2008.h"

#include "bars/docking/ZynAutoHideButton.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynButton.h"
#include "core/ZynValueScope.h"
#include "frames/ZynPopupWindow.h"
#include "grid/ZynGridColors.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonButton.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

IMPLEMENT_DYNCREATE(CZynVisualManagerVS2008, CZynVisualManagerVS2005)

static ThemeRegistry registered(10, RUNTIME_CLASS(CZynVisualManagerVS2008));

namespace
{

constexpr COLORREF MenuColumn = RGB(241, 241, 241);

// Not in a dialog, or in one whose colours it wears.
bool IsOnBar(const CZynBaseTabWnd* tabs)
{
    return !tabs->m_bIsDlgControl || tabs->UsesDialogColors();
}

// Decides for the strip and for its buttons alike, so that both get the gradient or neither does.
bool HasFrameGround(const CZynBaseTabWnd* tabs)
{
    return tabs->IsVS2005Style() && IsOnBar(tabs);
}

// All tabs of a frame lie on one gradient, which begins at the frame's left edge.
void FillAcrossFrame(CDC* dc, const CRect& rect, CWnd* window, COLORREF left, COLORREF right)
{
    CRect area = rect;
    // Without a window the gradient simply begins at the rectangle. Otherwise the frame's client
    // area is converted to the window's coordinates: for a window 200 pixels in from the left
    // edge, area.left becomes -200, and the window shows the gradient from its 200th pixel on.
    if (CWnd* frame = window->GetSafeHwnd() ? CWnd::FromHandle(::GetAncestor(*window, GA_ROOT)) : nullptr) {
        frame->GetClientRect(area);
        frame->MapWindowPoints(window, area);
    }
    const SavedDC saved(dc);
    dc->IntersectClipRect(rect);
    // The width follows the whole virtual screen and not the frame, so resizing the frame doesn't
    // shift the colours. The clip above keeps this very wide fill inside the rectangle.
    const int width = ::GetSystemMetrics(SM_CXVIRTUALSCREEN) + 10;
    Painter(*dc).FillGradient(CRect(area.left, rect.top, area.left + width, rect.bottom), left, right, FALSE);
}

}

CZynVisualManagerVS2008::CZynVisualManagerVS2008(BOOL temporary) : CZynVisualManagerVS2005(temporary)
{
    m_bJoinMenuToButton = FALSE;
    m_bShadowUnderOpenButton = FALSE;
    // While a base constructor runs, virtual calls don't reach this class, so the colours are set
    // up again here. The same holds one level down: a look derived from this one has to call its
    // own SetupColors.
    CZynVisualManagerVS2008::SetupColors();
}

void CZynVisualManagerVS2008::SetupColors()
{
    CZynVisualManagerVS2005::SetupColors(); // opens the desktop's style
    // Can't be worked out earlier, as the base call above is what provides the theme handle.
    m_bVistaLook = SystemInfo().m_bVistaOrLater && m_hThemeExplorerBar && !IsLowColor();
    if (!m_bVistaLook || !m_pfGetThemeColor)
        return;
    enum { EdgeHighlight = 3805, GradientColor2 = 3811 };
    // A colour that the style doesn't have leaves the field alone, so the value from the VS2005
    // palette stays in use.
    const auto read = [this](int property, COLORREF& color) {
        if (COLORREF found; m_pfGetThemeColor(m_hThemeExplorerBar, 0, 0, property, &found) == S_OK)
            color = found;
    };
    m_clrMenuBack = ::GetSysColor(COLOR_MENU);
    Renew(m_brMenuBack, m_clrMenuBack);
    read(EdgeHighlight, m_clrToolbarLight);
    read(GradientColor2, m_clrToolbarDark);
    // Everything from here on is derived from the two colours just read, so the reads have to come
    // first. In the same way m_clrCustomizeDark needs m_clrDockDark, and the edge pens need
    // m_clrToolbarEdge.
    m_clrDockDark = Painter::BlendColorsHSV(m_clrToolbarDark, m_clrToolbarLight, 1.0, 2, 1);
    m_clrDockLight = m_clrVertToolbarLight = m_clrToolbarLight;
    m_clrVertToolbarDark = Painter::ScaleColorPercent(m_clrToolbarDark, 98);
    m_clrCustomizeLight = m_clrToolbarDarkShade = m_clrToolbarDark;
    m_clrCustomizeDark = m_clrDockDark;
    m_clrToolbarEdge = Painter::ScaleColorPercent(m_clrToolbarDark, 85);
    Renew(m_brLightFace, m_clrToolbarLight);
    Renew(m_brToolbarLight, m_clrToolbarLight);
    m_clrImageBack = Painter::BlendColorsHSV(m_clrToolbarDark, m_clrToolbarLight, 0.92, 1, 1);
    Renew(m_penToolbarEdge, m_clrToolbarEdge);
    Renew(m_penLightEdge, Painter::ScaleColorPercent(m_clrToolbarEdge, 210));
    Renew(m_penDarkEdge, Painter::ScaleColorPercent(m_clrToolbarEdge, 75));
}

// Bars

int CZynVisualManagerVS2008::GetImageColumnWidth()
{
    // With a margin of 2 and images 16 wide this gives 4 + 16 + 2 = 22.
    return 2 * GetMenuImageMargin() + GetMenuImageSize().cx + 2;
}

void CZynVisualManagerVS2008::FillImageColumn(CDC* dc, CRect column, COLORREF color)
{
    Fill(dc, column, color);
    // The line stands at column.right, just past the filled area, so the column takes up one pixel
    // more than its rectangle.
    Line(dc, column.right, column.top, column.right, column.bottom, m_clrSeparator);
}

void CZynVisualManagerVS2008::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip,
                                                BOOL nonClient)
{
    auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar);
    const bool palette =
        IsOfClass(bar, "CZynColorBar") || IsOfClass(bar, "CZynCalculator") || IsOfClass(bar, "CZynCalendarBar");
    // Only menus under the blue scheme without the Vista look are painted below. The colour,
    // calculator and calendar bars are kept out even if they count as menus.
    if (!menu || palette || IsLowColor() || m_bVistaLook || m_nWindowsColorScheme != BlueStyle) {
        CZynVisualManager2003::DrawBarBackground(dc, bar, client, clip, nonClient);
        return;
    }
    // An empty clip stands for the whole client area.
    dc->FillRect(clip.IsRectEmpty() ? client : clip, &m_brMenuBack);
    if (menu->m_bNoImageColumn)
        return;
    // The column is measured from the client area and not from the clip, so it keeps its place
    // when only part of the menu is repainted. One row stays free at the top and at the bottom.
    client.right = client.left + menu->GetGutterWidth();
    client.DeflateRect(0, 1);
    FillImageColumn(dc, client, MenuColumn);
}

COLORREF CZynVisualManagerVS2008::DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect,
                                                 CRect buttons)
{
    if (!m_bVistaLook)
        return CZynVisualManagerVS2005::DrawBarCaption(dc, bar, active, rect, buttons);
    const CZynSystemInfo& info = SystemInfo();
    // Covers the row that a GDI fill leaves out at the bottom, as the base does for its captions.
    rect.bottom++;
    if (active)
        FillDown(dc, rect, info.m_clrActiveCaption, ::GetSysColor(COLOR_GRADIENTACTIVECAPTION));
    else
        FillDown(dc, rect, info.m_clrInactiveCaption, ::GetSysColor(COLOR_GRADIENTINACTIVECAPTION));
    return active ? info.m_clrCaptionText : info.m_clrInactiveCaptionText;
}

COLORREF CZynVisualManagerVS2008::DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup)
{
    if (IsLowColor() || popup->m_bSmallCaption)
        return CZynVisualManagerVS2005::DrawPopupWindowCaption(dc, rect, popup);
    // The popup itself says how much lies under its caption, which need not be the rectangle
    // passed in.
    FillDown(dc, popup->GetCaptionGround(rect), m_clrPressedLight, m_clrPressedDark);
    return SystemInfo().m_clrBarText;
}

// Menus

CZynVisualManagerVS2008::HighlightColors CZynVisualManagerVS2008::GetMenuHighlightColors() const
{
    // Asked first, so the Vista colours win whatever scheme number is set.
    if (m_bVistaLook)
        return {RGB(255, 255, 255), m_clrHighlight, m_clrHighlightDn};
    if (m_nWindowsColorScheme == BlueStyle)
        return {RGB(239, 243, 250), RGB(193, 210, 238), RGB(152, 181, 226)};
    return {m_clrHotLight, m_clrHotDark, m_clrHotDark};
}

void CZynVisualManagerVS2008::DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawMenuItemHighlight(dc, button, rect, text);
        return;
    }
    const HighlightColors colors = GetMenuHighlightColors();
    // Ordinary items keep 2 pixels free on the left and right; customize buttons are filled over
    // their full width. The lambda below takes rect by reference and so fills the narrowed one.
    if (!IsOfClass(button, "CZynCustomizeMenuButton"))
        rect.DeflateRect(2, 0);
    DrawRoundBox(
        dc, rect, [&] { FillDown(dc, rect, colors.light, colors.dark); }, colors.border);
    // The text colour goes back through the reference. The cast gives null for buttons of another
    // class, so GetHighlightedMenuTextColor has to accept null; the list drawing below passes it
    // outright.
    text = GetHighlightedMenuTextColor(DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button));
}

COLORREF CZynVisualManagerVS2008::DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected)
{
    if (IsLowColor() || !m_bToolbarLookInLists)
        return CZynVisualManager2003::DrawCustomizeSelectionFrame(dc, rect, selected);
    if (selected) {
        const HighlightColors colors = GetMenuHighlightColors();
        FillDown(dc, rect, colors.light, colors.dark);
        Frame(dc, rect, colors.border);
        return GetHighlightedMenuTextColor(nullptr);
    }
    // The whole row is cleared first, then rect is cut down to the image column, which goes on
    // top.
    dc->FillRect(rect, &m_brMenuBack);
    rect.right = rect.left + GetImageColumnWidth();
    if (m_bVistaLook || m_nWindowsColorScheme == BlueStyle)
        FillImageColumn(dc, rect, MenuColumn);
    else
        FillAcross(dc, rect, m_clrToolbarLight, m_clrToolbarDark);
    return SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2008::DrawEmbeddedPaletteBorder(CDC* dc, CRect rect)
{
    if (IsLowColor() || m_nWindowsColorScheme != BlueStyle) {
        CZynVisualManager2003::DrawEmbeddedPaletteBorder(dc, rect);
        return;
    }
    // The left edge moves before the right one is computed from it, so the strip shifts by a pixel
    // and keeps the full column width. With left at 3 and a column of 22 it runs from 2 to 24.
    rect.left--;
    rect.right = rect.left + GetImageColumnWidth();
    Fill(dc, rect, RGB(225, 225, 225));
}

void CZynVisualManagerVS2008::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (!IsOnMenuBar(button)) {
        CZynVisualManager2003::DrawButtonBorder(dc, button, rect, state);
        return;
    }
    // DrawMenuImageFrame takes off the same 2 pixels. The two have to stay equal, or the fill and
    // the border of a menu bar button no longer match.
    rect.bottom -= 2;
    if (button->IsDroppedDown())
        Frame(dc, rect, m_clrHighlightBorder);
    else
        CZynVisualManager2003::DrawButtonBorder(dc, button, rect, state);
}

void CZynVisualManagerVS2008::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (!IsOnMenuBar(button)) {
        CZynVisualManager2003::DrawMenuImageFrame(dc, button, rect, state);
        return;
    }
    rect.bottom -= 2;
    // Of the menu bar buttons, only one with its menu open differs from the base. In the last
    // branch no element is passed on, so the special menu button fill of the VS2005 look is
    // skipped and the given brush goes to the 2003 fill.
    if (!button->IsDroppedDown())
        CZynVisualManager2003::DrawMenuImageFrame(dc, button, rect, state);
    else if (m_bVistaLook)
        FillDown(dc, rect, RGB(255, 255, 255), Painter::ScaleColorPercent(m_clrHighlight, 85));
    else
        FillHighlightArea(dc, rect, &m_brBarBack);
}

int CZynVisualManagerVS2008::GetMenuItemHorzMargin()
{
    return IsLowColor() ? CZynVisualManagerXP::GetMenuItemHorzMargin() : 2;
}

CRect CZynVisualManagerVS2008::GetMenuItemPadding()
{
    return CRect(Scale(4), Scale(2), 0, Scale(3));
}

// Tabs

void CZynVisualManagerVS2008::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || !HasFrameGround(tabs))
        CZynVisualManagerVS2005::DrawTabAreaBackground(dc, rect, tabs);
    else
        FillAcrossFrame(dc, rect, tabs, m_clrDockDark, m_clrDockLight);
}

void CZynVisualManagerVS2008::DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs)
{
    // Pressed and checked buttons keep the base's look so that their state shows. The others
    // repeat the ground of the strip, and since the button itself is passed as the window, its own
    // position picks the right part of the gradient.
    if (IsLowColor() || !tabs || !HasFrameGround(tabs) || button->IsPressed() || button->IsChecked())
        CZynVisualManager2003::DrawTabButton(dc, rect, button, tabs);
    else
        FillAcrossFrame(dc, rect, button, m_clrDockDark, m_clrDockLight);
}

void CZynVisualManagerVS2008::DrawTabStripBorder(CDC* dc, CZynBaseTabWnd* tabs, BOOL vertical, CRect rect,
                                                 CBrush* brush, CPen* pen)
{
    // Flat tabs and low colour go directly to the root class. In all other cases the border area
    // is covered with the ground, and the brush and pen passed in are not used.
    if (IsLowColor() || tabs->IsFlatTab())
        CZynVisualManager::DrawTabStripBorder(dc, tabs, vertical, rect, brush, pen);
    else
        FillAcrossFrame(dc, rect, tabs, m_clrDockDark, m_clrDockLight);
}

BOOL CZynVisualManagerVS2008::FillTabAreaWithTabColor(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || !tabs->IsVS2005Style())
        return CZynVisualManager2003::FillTabAreaWithTabColor(dc, rect, tabs);
    // DrawTab gives an active tab the same m_clrHighlight, so the area and the tab run together. A
    // colour of the tab's own takes precedence.
    const COLORREF own = tabs->GetTabBkColorForDraw(tabs->GetActiveTab());
    Fill(dc, rect, own == None ? m_clrHighlight : own);
    return TRUE;
}

void CZynVisualManagerVS2008::GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight,
                                           COLORREF& face, COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush,
                                           CBrush*& darkBrush)
{
    CZynVisualManagerVS2005::GetTabColors(tabs, shadow, text, highlight, face, darkShadow, light, faceBrush, darkBrush);
    // Replaces the dark shadow that the base has just put here, so it has to follow that call.
    if (!IsLowColor() && !tabs->IsFlatTab())
        shadow = SystemInfo().m_clrBarShadow;
}

void CZynVisualManagerVS2008::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    CZynTabRecord* record = tabs->GetTab(index);
    // A tab with a colour of its own goes to the base untouched, so the colours lent below never
    // hide one that was chosen for it.
    if (IsLowColor() || !record || !IsOnBar(tabs) || tabs->IsFlatTab() || tabs->IsSlidingBoxStyle() ||
        tabs->IsUnderlineStyle() || tabs->GetTabBkColorForDraw(index) != None) {
        CZynVisualManagerVS2005::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    const bool hot = !active && tabs->GetHotTab() == index;
    if (tabs->IsVS2005Style() && (active || hot || m_bVistaLook)) {
        // The colour is lent to the record for one call and the base draws it as the tab's own.
        // The last choice is reached only with the Vista look, where tabs that are neither active
        // nor hot are coloured too.
        CZynValueScope<COLORREF> own(record->m_clrBack, active ? m_clrHighlight
                                                        : hot  ? m_clrPressedDark
                                                               : GetThemeSystemColor(COLOR_ACTIVECAPTION));
        CZynVisualManagerVS2005::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    const HTHEME theme = GetHandlesForWindow(tabs)->m_hThemeTab;
    if (!theme || !m_pfDrawThemeBackground || tabs->IsSlantedStyle() || tabs->IsRoundedStyle()) {
        const SavedDC saved(dc);
        // Allows the base one column more on the right and, for the active tab only, two rows
        // below. Inactive tabs are cut off at their bottom edge.
        dc->IntersectClipRect(CRect(tab.left, tab.top, tab.right + 1, tab.bottom + (active ? 2 : 0)));
        CZynVisualManagerVS2005::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    // Hot and Selected count on from Normal, so they are 2 and 3.
    enum { TabItem = 1, Normal = 1, Hot, Selected, TextColor = 3803 };
    const int state = active ? Selected : hot ? Hot : Normal;
    const bool top = tabs->m_location == CZynBaseTabWnd::Top;
    // An active tab above its page grows by a row at both ends, and its body by one more below: 10
    // to 30 becomes 9 to 31, with the body down to 32. An inactive one ends at 29.
    if (active && top)
        tab.InflateRect(0, 1);
    else if (!active)
        tab.bottom--;
    // A tab 23 wide or less gets no body, only its content; from 24 on the style paints it.
    if (constexpr int NarrowTab = 23; tab.Width() > NarrowTab) {
        CRect item = tab;
        item.right += 2;
        item.bottom += active && top;
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), TabItem, state, item, nullptr);
        // This has to happen before DrawTabContent, or the text would be turned over as well.
        if (!top) // the style knows only those above their pages
            Painter(*dc).MirrorRect(item, FALSE);
    }
    COLORREF text = tabs->GetTabTextColor(index);
    if (text == None && active) {
        // The window text colour is what remains if the theme function is missing. A text colour
        // set for the tab itself skips both branches.
        text = SystemInfo().m_clrWindowText;
        if (m_pfGetThemeColor)
            m_pfGetThemeColor(theme, TabItem, state, TextColor, &text);
    } else if (text == None) {
        text = SystemInfo().m_clrBtnDkShadow;
    }
    DrawTabContent(dc, tab, index, active, tabs, text);
}

// Auto-hide buttons, docking markers

void CZynVisualManagerVS2008::DrawAutoHideButtonBorder(CDC* dc, CRect rect, CRect widths, CZynAutoHideButton* button)
{
    // Upright buttons, and any for which the style can't be used, get the outline border of the
    // VS2005 look.
    if (!m_hThemeTab || !m_pfDrawThemeBackground || IsLowColor() || !button || !button->IsHorizontal()) {
        CZynVisualManagerVS2005::DrawAutoHideButtonBorder(dc, rect, widths, button);
        return;
    }
    m_pfDrawThemeBackground(m_hThemeTab, dc->GetSafeHdc(), 1, button->IsHighlighted() ? 2 : 1, rect, nullptr);
    // The style draws a tab that opens downwards, while a button at the top of the frame opens
    // towards the edge above it, so the picture is turned over.
    if ((button->m_dwAlignment & CBRS_ALIGN_ANY) == CBRS_ALIGN_TOP)
        Painter(*dc).MirrorRect(rect, FALSE);
}

int CZynVisualManagerVS2008::GetSmartDockingStyle()
{
    return !IsLowColor() && SystemInfo().IsLayeredWindowSupported() ? 2 : 1;
}

// Ribbon and grid

COLORREF CZynVisualManagerVS2008::FillRibbonButton(CDC* dc, CZynRibbonButton* button)
{
    if (IsLowColor() || !IsOfClass(button, "CZynRibbonEdit"))
        return CZynVisualManagerXP::FillRibbonButton(dc, button);
    // A focused edit counts as hot too, because GetRibbonEditBackColor ignores its separate focus
    // argument.
    const BOOL hot = button->IsHighlighted() || button->IsFocused();
    // An empty command rectangle means that the edit takes up the whole button.
    Box(dc, button->m_rectCommand.IsRectEmpty() ? button->GetRect() : button->m_rectCommand,
        GetRibbonEditBackColor(nullptr, hot, button->IsFocused(), button->IsDisabled()), SystemInfo().m_clrBarShadow);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2008::GetRibbonEditBackColor(CZynRibbonEditCtrl*, BOOL hot, BOOL, BOOL disabled)
{
    // Disabled comes before hot, so a disabled edit doesn't light up under the mouse.
    return disabled ? m_clrEditDisabledBack : hot ? SystemInfo().m_clrBarHilite : m_clrEditBack;
}

COLORREF CZynVisualManagerVS2008::GetRibbonEditTextColor(CZynRibbonEditCtrl*, BOOL, BOOL disabled)
{
    return disabled ? m_clrImageBack : SystemInfo().m_clrBarText;
}

BOOL CZynVisualManagerVS2008::FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors)
{
    if (IsLowColor())
        return CZynVisualManagerXP::FillGridColorRecord(grid, colors);
    const CZynSystemInfo& info = SystemInfo();
    // Fields that are not assigned here keep what the caller put in them.
    colors.m_clrBackground = info.m_clrWindow;
    colors.m_clrText = info.m_clrWindowText;
    colors.m_GroupColors.m_clrBack = m_clrMenuBack;
    colors.m_GroupColors.m_clrText = info.m_clrBarText;
    colors.m_SelColors.m_clrBack = m_clrHighlight;
    colors.m_SelColors.m_clrText = TextOn(m_clrHighlight);
    colors.m_SelColors.m_clrBorder = m_clrHighlightBorder;
    // The header ground and both kinds of grid line share one colour, so the lines don't stand out
    // against the header.
    colors.m_HeaderColors.m_clrBack = colors.m_clrHorzLine = colors.m_clrVertLine = GetGridLineColor(grid);
    colors.m_HeaderColors.m_clrText = info.m_clrBarText;
    return TRUE;
}
