// Tab windows of the flat look: the active tab is a filled rectangle, the others are text on the strip.

#include "controls/ZynButton.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2012.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// DrawTab and DrawTabFrame both ask here, so the active tab and the edge below or above it change
// colour together when the focus moves.
bool IsActiveGroup(CZynBaseTabWnd* tabs)
{
    return tabs->IsActiveDocumentGroup() && tabs->IsDocumentAreaFocused();
}

}

// The one source for the strip's colour. The strip's background, tabs without a fill, tab buttons
// and the icon variant all rely on it, so they stay in step.
COLORREF CZynVisualManagerVS2012::GetTabStripColor(CZynBaseTabWnd* tabs)
{
    return IsBlue() && tabs->IsMDITabGroup() ? m_clrTabStripBorder : SystemInfo().m_clrBarFace;
}

void CZynVisualManagerVS2012::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    // Tabs placed on a dialog as a control keep the older look, unless they belong to a property
    // sheet that doesn't use dialog colours.
    if (IsLowColor() || (tabs->m_bIsDlgControl && !tabs->IsInPropertySheet()) || tabs->UsesDialogColors())
        CZynVisualManagerXP::DrawTabAreaBackground(dc, rect, tabs);
    else
        Fill(dc, rect, GetTabStripColor(tabs));
}

COLORREF CZynVisualManagerVS2012::GetTabTextColor(CZynBaseTabWnd* tabs, BOOL active, BOOL focused, int)
{
    const CZynSystemInfo& info = SystemInfo();
    // Outside document groups, active and focused both mean the accent colour. DrawTab uses this
    // by passing a hot tab as focused.
    if (!tabs->IsMDITabGroup())
        return active || focused ? m_clrAccentText : info.m_clrBarText;
    if (active && focused)
        return m_clrActiveGroundText;
    // Inactive document tabs in the blue theme stand on a strip of another colour than the bar,
    // hence white. An active tab in a group without focus gets the bar's text colour.
    return IsBlue() && !active ? RGB(255, 255, 255) : info.m_clrBarText;
}

void CZynVisualManagerVS2012::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || !tabs->IsStandardStyle()) {
        CZynVisualManagerXP::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    // Focused can be true for document tabs only, so tool window tabs look the same with and
    // without focus.
    const bool documents = tabs->IsMDITabGroup(), focused = documents && IsActiveGroup(tabs);
    // The active tab is never hot, which keeps its fill steady under the mouse.
    const bool hot = !active && tabs->GetHotTab() == index;
    const COLORREF own = tabs->GetTabBkColorForDraw(index);
    COLORREF fill = own;
    COLORREF text = GetTabTextColor(tabs, active, focused || hot, index);
    // The order of the cases matters. A tab's own colour beats active and hot, and its text is
    // then derived from that colour and not from the theme.
    if (own != None) {
        text = Painter::ContrastingGray(own);
    } else if (documents && active) {
        fill = focused ? m_clrActiveGround : IsDarkTheme() ? info.m_clrBarLight : info.m_clrBarShadow;
    } else if (documents && hot) {
        // The text found above was meant for the strip, so it is derived anew for the hot fill.
        fill = IsBlue() ? m_clrPaneCaption : m_clrAccentActive;
        text = Painter::ContrastingGray(fill);
    } else if (active) {
        fill = m_clrWindowBack;
    } else if (hot) {
        fill = m_clrHighlight;
    }

    const CRect strip = tabs->GetTabsRect();
    // A tab that runs past the strip is cut at its edge: from 180 to 230 on a strip that ends at
    // 200, it is painted to 200.
    tab.right = std::min(tab.right, strip.right);
    if (fill != None)
        Fill(dc, tab, fill);
    // Must be set before DrawTabContent, which reads it, as does DrawGlyphButton for buttons on
    // the tab. Without a fill, the strip's colour is what lies under them.
    m_clrCurrentTab = fill != None ? fill : GetTabStripColor(tabs);
    // No line on either side of the active tab. With tab 2 active, tabs 0 and 3 get a line at
    // their right, while 1 and 2 don't. It lies one pixel outside the tab and stops 3 pixels short
    // at both ends.
    if (!documents && !active && index + 1 != tabs->GetActiveTab())
        Fill(dc, CRect(tab.right, tab.top + 3, tab.right + 1, tab.bottom - 3), m_clrSeparator);
    // A text colour set for the tab replaces the theme's, even when the tab is hot. It is passed
    // over on the active tab and on tabs with their own ground, where it might not be readable.
    if (COLORREF chosen = tabs->GetTabTextColor(index); chosen != None && own == None && !active)
        text = chosen;
    DrawTabContent(dc, tab, index, active, tabs, text);
}

// Tabs without a ground of their own stand on the strip.
void CZynVisualManagerVS2012::DrawTabContent(CDC* dc, CRect rect, int index, BOOL active, CZynBaseTabWnd* tabs,
                                             COLORREF text)
{
    const bool isSheet = active && tabs->IsFlatTab(); // the tabs of a workbook
    // Only a text of None is filled in here; a colour already chosen, as by DrawTab, goes to the
    // base class unchanged. The second case is for the active workbook tab in a dark theme, whose
    // text has to contrast with the ground it really has.
    if (!IsLowColor() && text == None && m_clrCurrentTab == None && !isSheet && !tabs->UsesDialogColors() &&
        (!tabs->m_bIsDlgControl || tabs->IsInPropertySheet()))
        text = active ? m_clrAccentText : SystemInfo().m_clrBarText;
    else if (!IsLowColor() && text == None && isSheet && IsDarkTheme() && m_clrCurrentTab != None)
        text = Painter::ContrastingGray(m_clrCurrentTab);
    Base::DrawTabContent(dc, rect, index, active, tabs, text);
}

void CZynVisualManagerVS2012::DrawTabFrame(CDC* dc, CZynBaseTabWnd* tabs, CRect rect, COLORREF frame, CPen& pen)
{
    if (IsLowColor() || !tabs->IsStandardStyle()) {
        CZynVisualManagerXP::DrawTabFrame(dc, tabs, rect, frame, pen);
        return;
    }
    // The colour and pen passed in serve the older look only.
    Frame(dc, rect, tabs->IsMDITabGroup() ? m_clrTabBack : m_clrSeparator);
    if (!tabs->IsMDITabGroup())
        return;
    // The strip's edge has the active tab's colour.
    const COLORREF own = tabs->GetTabBkColorForDraw(tabs->GetActiveTab());
    const CZynSystemInfo& info = SystemInfo();
    // The same order of choice as for the active tab's fill in DrawTab: own colour, focused group,
    // dark theme, the rest. If one of them changes alone, a seam shows between tab and edge.
    const COLORREF line = own != None           ? own
                          : IsActiveGroup(tabs) ? m_clrActiveGround
                          : IsDarkTheme()       ? info.m_clrBarLight
                                                : info.m_clrBarShadow;
    // The edge may exceed the border by one pixel at most and never vanishes. A scaled 2 with no
    // border gives 1, and a scaled 4 with a border of 2 gives 3.
    const int width = std::max(1, std::min(Scale(2, tabs), tabs->GetTabBorderSize() + 1));
    // The edge lies on the side where the tabs are; each location other than Top is treated as the
    // bottom.
    if (tabs->m_location == CZynBaseTabWnd::Top)
        Fill(dc, CRect(rect.left, rect.top, rect.right, rect.top + width), line);
    else
        Fill(dc, CRect(rect.left, rect.bottom - width, rect.right, rect.bottom), line);
}

void CZynVisualManagerVS2012::DrawTabStripBorder(CDC* dc, CZynBaseTabWnd* tabs, BOOL vertical, CRect rect,
                                                 CBrush* brush, CPen* pen)
{
    // For blue document groups the border has the very colour GetTabStripColor gives the strip, so
    // the two merge.
    if (IsLowColor() || tabs->IsFlatTab())
        CZynVisualManager::DrawTabStripBorder(dc, tabs, vertical, rect, brush, pen);
    else
        Fill(dc, rect, IsBlue() && tabs->IsMDITabGroup() ? m_clrTabStripBorder : m_clrDockDark);
}

void CZynVisualManagerVS2012::DrawTabActiveMarker(CDC* dc, CZynBaseTabWnd* tabs, int shape, CRect rect, int index,
                                                  BOOL hot, BOOL active)
{
    if (IsLowColor() || IsBlue()) {
        Base::DrawTabActiveMarker(dc, tabs, shape, rect, index, hot, active);
        return;
    }
    const COLORREF own = tabs->GetTabBkColorForDraw(index);
    COLORREF color = hot || active ? m_clrAccentColor : SystemInfo().m_clrBarDkShadow;
    // A tab's own colour is shown only on markers wider than 7 pixels. As colour then no longer
    // tells the state, size does: at rest a marker of 16 pixels shrinks to 12, and under the mouse
    // or when active it has the full 16.
    if (constexpr int Wide = 7; own != None && rect.Width() > Wide) {
        color = own;
        if (!hot && !active)
            rect.DeflateRect(2, 2);
    }
    // Names for the values 0 and 1 of shape; with another value nothing is drawn.
    enum { Dot, Square };
    if (shape == Dot)
        Painter(*dc).DrawEllipse(rect, color, color);
    else if (shape == Square)
        Box(dc, rect, color, color);
}

void CZynVisualManagerVS2012::GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight,
                                           COLORREF& face, COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush,
                                           CBrush*& darkBrush)
{
    // The base class has to run first, because it fills all the references, brushes included. Only
    // the three edge colours are replaced afterwards.
    CZynVisualManager::GetTabColors(tabs, shadow, text, highlight, face, darkShadow, light, faceBrush, darkBrush);
    if (IsLowColor() || tabs->UsesDialogColors() || !tabs->IsStandardStyle())
        return;
    shadow = highlight = darkShadow = IsDarkTheme() ? SystemInfo().m_clrBarShadow : m_clrSeparator;
}

BOOL CZynVisualManagerVS2012::FillTabAreaWithTabColor(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || !tabs->IsStandardStyle())
        return CZynVisualManagerXP::FillTabAreaWithTabColor(dc, rect, tabs);
    // Here the area takes the bar's face colour, whatever colour the tabs have.
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    return TRUE;
}

// Of an active tab without a colour of its own; the system's window colour is white.
COLORREF CZynVisualManagerVS2012::GetTabDialogBackColor(CZynBaseTabWnd* tabs)
{
    // A colour that the base class finds is kept. The null test has to stay before IsFlatTab.
    const COLORREF own = Base::GetTabDialogBackColor(tabs);
    return own != None || IsLowColor() || !IsDarkTheme() || !tabs || !tabs->IsFlatTab() ? own : m_clrWindowBack;
}

BOOL CZynVisualManagerVS2012::UseTabOwnColor(CZynBaseTabWnd* tabs, int index)
{
    // In the other themes the answer for standard tabs is FALSE without asking the base class.
    return (IsLowColor() || IsBlue() || !tabs->IsStandardStyle()) && Base::UseTabOwnColor(tabs, index);
}

void CZynVisualManagerVS2012::DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || !tabs || tabs->UsesDialogColors()) {
        CZynVisualManagerXP::DrawTabButton(dc, rect, button, tabs);
        return;
    }
    // Pushed counts only under the mouse. Otherwise the strip's colour is painted again, which
    // wipes out an earlier highlight.
    if (button->hot)
        dc->FillRect(rect, button->pushed ? &m_brHighlightDn : &m_brHighlight);
    else
        Fill(dc, rect, GetTabStripColor(tabs));
}

void CZynVisualManagerVS2012::DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state,
                                                  CZynBaseTabWnd* tabs)
{
    // Only the blue theme frames a hot button; elsewhere the fill from DrawTabButton is the sole
    // sign.
    if (IsLowColor())
        Base::DrawTabButtonBorder(dc, rect, button, state, tabs);
    else if (IsBlue() && button->hot)
        Frame(dc, rect, m_clrHighlightBorder);
}

// Close and menu buttons lie on a tab, whose colour is known while it is drawn.
void CZynVisualManagerVS2012::DrawGlyphButton(CDC* dc, CRect rect, CWnd* window, int glyph, BOOL highlighted,
                                              BOOL pressed, BOOL spare)
{
    if (IsLowColor()) {
        Base::DrawGlyphButton(dc, rect, window, glyph, highlighted, pressed, spare);
        return;
    }
    // None means that no tab colour is known, and the bar's face is assumed.
    COLORREF ground = m_clrCurrentTab == None ? SystemInfo().m_clrBarFace : m_clrCurrentTab;
    if (highlighted) {
        // The highlight is a step away from the ground, so it shows on tabs of any colour. On dark
        // grounds pressing takes a smaller step than hovering, 0.1 against 0.25; on light ones a
        // larger, 0.3 against 0.15.
        ground = Painter::IsDarkColor(ground) ? Painter::LighterColor(ground, pressed ? 0.1 : 0.25)
                                              : Painter::DarkerColor(ground, pressed ? 0.3 : 0.15);
        rect.DeflateRect(1, 0);
        Box(dc, rect, ground, None);
    }
    // Chosen after the highlight, since a lighter or darker ground may need the other glyph
    // variant.
    CZynGlyphImages::DrawCentered(dc, glyph, rect, VariantOn(ground));
}

void CZynVisualManagerVS2012::DrawActiveTabIndicator(CDC* dc, CZynBaseTabWnd* tabs, CRect rect)
{
    if (IsLowColor() || !tabs || (tabs->IsInPropertySheet() && tabs->UsesDialogColors())) {
        Base::DrawActiveTabIndicator(dc, tabs, rect);
        return;
    }
    // Only tabs in the main client area can belong to a group that isn't active. The handle is
    // tested before GetParent, so tabs without a window get the accent colour.
    const bool otherGroup =
        tabs->GetSafeHwnd() && IsOfClass(tabs->GetParent(), "CZynMainClientAreaWnd") && !tabs->IsActiveDocumentGroup();
    Fill(dc, rect, otherGroup ? SystemInfo().m_clrBarShadow : m_clrAccentActive);
}

COLORREF CZynVisualManagerVS2012::GetTabSeparatorColor(CZynBaseTabWnd*, BOOL)
{
    return IsLowColor() || IsBlue() ? None : SystemInfo().m_clrBarShadow;
}

COLORREF CZynVisualManagerVS2012::GetTabFrameColor(CZynBaseTabWnd* tabs)
{
    return IsLowColor() ? Base::GetTabFrameColor(tabs) : m_clrSeparator;
}

int CZynVisualManagerVS2012::GetTabIconEffect(CZynBaseTabWnd* tabs, int index)
{
    if (IsLowColor() || !tabs || tabs->UsesDialogColors())
        return Base::GetTabIconEffect(tabs, index);
    // The variant follows the strip and not the fill of the single tab, so each index gets the
    // same answer.
    return VariantOn(GetTabStripColor(tabs));
}
