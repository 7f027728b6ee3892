// Tabs, task panes, lists and controls of the 2003 look.

#include "controls/ZynButton.h"
#include "controls/ZynCalendarColors.h"
#include "controls/ZynTabCtrl.h"
#include "core/ZynToolTipParams.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "editor/ZynEditCtrl.h"
#include "grid/ZynGridColors.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynTasksPane.h"
#include "theme/ControlColors.h"
#include "theme/PlannerKind.h"
#include "theme/ZynVisualManager2003.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// True for either flag. The tab methods below that test it then leave the work to
// CZynVisualManagerXP, or keep the colours it gave. It reads through the pointer at once, so a
// caller that may hold null has to test for that first, as DrawTabButton does.
bool IsInDialog(const CZynBaseTabWnd* tabs)
{
    return tabs->m_bIsDlgControl || tabs->UsesDialogColors();
}

// The control draws its own strip behind these.
bool HasBareStrip(const CZynBaseTabWnd* tabs)
{
    return tabs->IsSlidingBoxStyle() || tabs->IsUnderlineStyle();
}

}

// Tab windows

void CZynVisualManager2003::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    // The order of the cases matters, since the first match wins: a slanted or flat strip gets a
    // plain brush whatever its location, and only the remaining styles get the toolbar gradient.
    // That gradient is turned over for tabs that are not on top, so its dark end lies next to the
    // tabs' window in both layouts.
    if (IsLowColor() || IsInDialog(tabs) || HasBareStrip(tabs))
        CZynVisualManagerXP::DrawTabAreaBackground(dc, rect, tabs);
    else if (tabs->IsSlantedStyle())
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
    else if (tabs->IsFlatTab())
        dc->FillRect(rect, &SystemInfo().m_brWindow);
    else if (tabs->m_location == CZynBaseTabWnd::Top)
        FillDown(dc, rect, m_clrToolbarLight, m_clrToolbarDark);
    else
        FillDown(dc, rect, m_clrToolbarDark, m_clrToolbarLight);
}

// Draws only slanted OneNote tabs here; other styles go to the XP look. It settles the face colour
// first, then paints the shape under a clip, then records the colour and hands the area right of
// the slope to DrawTabContent.
void CZynVisualManager2003::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    const CRect strip = tabs->GetTabsRect();
    const int height = tab.Height();
    // The slope runs at 45 degrees, so it is as wide as the tab is high. A tab must have room for
    // the slope plus 10 scaled pixels: at height 20 and scale 1, a tab 29 wide goes to the XP look
    // and one 30 wide is drawn here.
    if (IsLowColor() || !tabs->IsOneNoteStyle() || !tabs->IsSlantedStyle() || IsInDialog(tabs) ||
        tab.Width() < height + Scale(10, tabs)) {
        CZynVisualManagerXP::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    // A tab wholly outside the strip is skipped before anything changes, so m_clrCurrentTab keeps
    // the colour of the tab painted before it.
    if (tab.left >= strip.right || tab.right <= strip.left)
        return;

    const CZynSystemInfo& info = SystemInfo();
    COLORREF face = tabs->GetTabBkColorForDraw(index);
    // None stands for "no colour set". The dialog back colour may itself be None, so the test that
    // follows must stay separate and come second; it then covers active and inactive tabs alike.
    if (face == None && active)
        face = GetTabDialogBackColor(tabs);
    if (face == None)
        face = info.m_clrBarWindow;
    // The active tab does not count as hot, so it keeps its face colour under the mouse and goes
    // on matching the join painted below it.
    const bool hot = !active && tabs->GetHotTab() == index;
    if (hot)
        face = Painter::ScaleColorPercent(
            Painter::IsDarkColor(face) ? Painter::DarkerColor(face, 0.08) : Painter::LighterColor(face, 0.08), 122);

    const bool top = tabs->m_location == CZynBaseTabWnd::Top;
    // For a tab from (0, 0) to (100, 20) the points are (0, 20), (20, 0), (98, 0), (100, 2) and
    // (100, 20): a slope on the left and a corner cut by 2 on the right. The shape is not closed,
    // so Polyline leaves the side towards the window without a line.
    POINT outline[] = {{tab.left, tab.bottom},
                       {tab.left + height, tab.top},
                       {tab.right - 2, tab.top},
                       {tab.right, tab.top + 2},
                       {tab.right, tab.bottom}};
    // Turns the shape upside down within the same rectangle. With top 0 and bottom 20, y = 2
    // becomes 18, and the open side is now at the top.
    if (!top) {
        for (POINT& point : outline)
            point.y = tab.top + tab.bottom - point.y;
    }
    {
        // Two nested saves keep two clips apart. The outer one holds the tab inside the strip for
        // both fill and outline; the inner one adds the tab's shape and must end before the
        // outline is drawn, because a polygon region leaves out its right and bottom edge and
        // would cut the line there.
        SavedDC saved(dc);
        // The neighbour before it lies over the foot of its slope.
        CRect shown(strip.left, tab.top - 1, strip.right, tab.bottom + 2);
        // The active tab, the first tab and the first one shown keep their whole slope. For the
        // others the clip moves right: with left 100, height 20 and a scaled margin of 4 it starts
        // at 100 + 20 - 8 - 1 = 111. The maximum keeps it from starting left of the strip.
        if (!active && !tabs->IsFirstTab(index) && index != tabs->GetFirstShownTab())
            shown.left =
                std::max(int(shown.left), int(tab.left) + height - 2 * Scale(CZynBaseTabWnd::m_nTabMargin, tabs) - 1);
        dc->IntersectClipRect(shown);
        {
            SavedDC inner(dc);
            POINT corners[5];
            std::copy(std::begin(outline), std::end(outline), corners);
            // GDI takes clip regions in device units, while the outline is in logical ones. The
            // points are converted in a copy because Polyline needs the logical ones later.
            dc->LPtoDP(corners, 5);
            CRgn region;
            region.CreatePolygonRgn(corners, 5, WINDING);
            dc->SelectClipRgn(&region, RGN_AND);
            const COLORREF light = Painter::ScaleColorPercent(face, 120);
            // The active tab is filled flat even when gradients are on, so its colour runs
            // unbroken into the join with the window. Other tabs fade from the lighter tone at the
            // outer edge to the face colour at the window side.
            if (!m_bGradientTabs || active)
                Fill(dc, tab, face);
            else if (top)
                FillDown(dc, tab, light, face);
            else
                FillDown(dc, tab, face, light);
            // Its outer edge shines.
            CRect edge = tab;
            (top ? edge.bottom : edge.top) = top ? tab.top + 3 : tab.bottom - 3;
            // Covers just the 3 rows at the outer edge, over the fill already made, and still
            // under the shape's clip so that it cannot spill past the slope or the cut corner.
            FillDown(dc, edge, top ? light : face, top ? face : light);
        }
        const bool dark = IsDarkTheme();
        CPen pen(PS_SOLID, 1,
                 active ? (dark ? info.m_clrBarHilite : info.m_clrBarDkShadow)
                        : (dark ? info.m_clrBarLight : info.m_clrBarShadow));
        // The old pen goes back before the new one is destroyed at the end of the block; GDI
        // cannot delete a pen that is still selected.
        CPen* old = dc->SelectObject(&pen);
        dc->Polyline(outline, 5);
        dc->SelectObject(old);
        // This has to follow the outline, as it paints over what lies on the window side. For a
        // top tab with bottom 20 it fills rows 20 and 21, which is why the clip above reaches 2
        // beyond the tab.
        if (active) { // open to its window
            CRect join(tab.left + 1, top ? tab.bottom : tab.top - 2, tab.right, top ? tab.bottom + 2 : tab.top + 1);
            Fill(dc, join, face);
        }
    }
    // Set before the content is drawn, and also by FillTabBackground, so the member holds the face
    // of the last tab painted by either method.
    m_clrCurrentTab = face;
    // Text and icon start where the slope has reached its full height. A tab that runs past the
    // strip has its content cut 2 pixels before the strip's end, as the clip from the block above
    // no longer applies here.
    CRect content(tab.left + height, tab.top, std::min(tab.right, strip.right - 2), tab.bottom);
    content.right -= Scale(CZynBaseTabWnd::m_nTabMargin, tabs);
    DrawTabContent(dc, content, index, active, tabs, tabs->GetTabTextColor(index));
}

void CZynVisualManager2003::FillTabBackground(CDC* dc, CRect rect, CBrush* fill, int index, BOOL active,
                                              CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || IsInDialog(tabs) || HasBareStrip(tabs) || tabs->IsStandardStyle() || tabs->IsDotsStyle()) {
        CZynVisualManagerXP::FillTabBackground(dc, rect, fill, index, active, tabs);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    COLORREF face = tabs->GetTabBkColorForDraw(index);
    // An active tab without a colour of its own, or with just the plain bar window colour, is
    // filled flat and returns here. The dark theme takes the bar face first; otherwise the dialog
    // back colour counts, and the window colour if that is None. An active tab with a real colour
    // goes on to the shared path below.
    if (active && (face == None || face == info.m_clrBarWindow)) {
        COLORREF own = GetTabDialogBackColor(tabs);
        m_clrCurrentTab = IsDarkTheme() ? info.m_clrBarFace : own == None ? info.m_clrWindow : own;
        Fill(dc, rect, m_clrCurrentTab);
        return;
    }
    // Reached with None only by inactive tabs, since active ones have returned. They get the dock
    // colour at 105 percent, which sets them off a little from an area filled with m_clrDockDark.
    if (face == None)
        face = Painter::ScaleColorPercent(m_clrDockDark, 105);
    m_clrCurrentTab = face;
    const COLORREF light = Painter::ScaleColorPercent(face, 120);
    if (!m_bGradientTabs)
        Fill(dc, rect, face);
    else if (tabs->m_location == CZynBaseTabWnd::Top)
        FillDown(dc, rect, light, face);
    else
        FillDown(dc, rect, face, light);
}

BOOL CZynVisualManager2003::FillTabAreaWithTabColor(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || IsInDialog(tabs))
        return CZynVisualManagerXP::FillTabAreaWithTabColor(dc, rect, tabs);
    // The area takes the active tab's colour, not one of its own. If there is none, slanted and
    // rounded styles try the dialog back colour and then the window colour, while the other styles
    // end up with the dock colour.
    COLORREF color = tabs->GetTabBkColorForDraw(tabs->GetActiveTab());
    if (color == None && (tabs->IsSlantedStyle() || tabs->IsRoundedStyle())) {
        color = GetTabDialogBackColor(tabs);
        if (color == None)
            color = SystemInfo().m_clrWindow;
    }
    Fill(dc, rect, color == None ? m_clrDockDark : color);
    return TRUE;
}

void CZynVisualManager2003::DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs)
{
    // The null test must stand before IsInDialog, which reads through the pointer.
    if (IsLowColor() || !tabs || IsInDialog(tabs)) {
        CZynVisualManagerXP::DrawTabButton(dc, rect, button, tabs);
        return;
    }
    if (button->hot) {
        // Being pushed counts only while the button is hot. A button that is pushed but no longer
        // hot falls through to the strip background.
        if (button->pushed)
            FillDown(dc, rect, m_clrPressedLight, m_clrPressedDark);
        else
            FillDown(dc, rect, m_clrHotLight, m_clrHotDark);
        return;
    }
    // The strip shows through.
    SavedDC saved(dc);
    // The strip is painted at its full height to keep its gradient in step with the area beside
    // the button, so the clip is what holds the painting to the button.
    dc->IntersectClipRect(rect);
    CRect strip = tabs->GetTabsRect();
    // The strip is in the tab window's coordinates. A button with a window of its own draws in its
    // own coordinates, so the rectangle is moved over; without two windows there is nothing to map
    // and it is used as it is.
    if (button->GetSafeHwnd() && tabs->GetSafeHwnd())
        tabs->MapWindowPoints(button, strip);
    // Left and right come from the button, top and bottom from the strip. The maximum gives an
    // empty strip one row of height.
    DrawTabAreaBackground(dc, CRect(rect.left, strip.top, rect.right, std::max(strip.bottom, strip.top + 1)), tabs);
}

void CZynVisualManager2003::DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state,
                                                CZynBaseTabWnd* tabs)
{
    if (button->IsPressed() || button->IsChecked() || button->hot)
        Frame(dc, rect, m_clrHighlightBorder);
}

void CZynVisualManager2003::GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight,
                                         COLORREF& face, COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush,
                                         CBrush*& darkBrush)
{
    // The base fills all the outputs first, so the early return below still leaves a full set, and
    // the text colour and both brushes stay as the base chose them.
    CZynVisualManagerXP::GetTabColors(tabs, shadow, text, highlight, face, darkShadow, light, faceBrush, darkBrush);
    if (IsLowColor() || !m_bStandardScheme || IsInDialog(tabs))
        return;
    const CZynSystemInfo& info = SystemInfo();
    // A colour set on the active tab wins, so the face is replaced only where there is none.
    if (tabs->GetTabBkColorForDraw(tabs->GetActiveTab()) == None)
        face = info.m_clrBarWindow;
    shadow = info.m_clrBarShadow;
    highlight = tabs->IsRoundedStyle() ? info.m_clrBarShadow : info.m_clrBarLight;
    darkShadow = info.m_clrBarDkShadow;
    light = info.m_clrBarFace;
}

COLORREF CZynVisualManager2003::GetTabCtrlBackColor(CZynTabCtrl* tabs)
{
    // A null control is allowed and gets the toolbar colour, or whatever the base answers in low
    // colour.
    if (IsLowColor() || (tabs && tabs->m_bParentBackground))
        return CZynVisualManagerXP::GetTabCtrlBackColor(tabs);
    return m_clrToolbarLight;
}

// Task panes

void CZynVisualManager2003::FillTasksPaneBackground(CDC* dc, CRect rect)
{
    FillDown(dc, rect, m_clrTaskPaneTop, m_clrTaskPaneBottom);
}

void CZynVisualManager2003::DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected,
                                                 BOOL canCollapse)
{
    CZynTasksPane* pane = group->m_pPane;
    if (IsLowColor() || pane->UsesFlatCaptions() || pane->IsToolBoxStyle()) {
        CZynVisualManagerXP::DrawTaskGroupCaption(dc, group, hot, selected, canCollapse);
        return;
    }
    const CRect rect = group->m_rect;
    {
        SavedDC saved(dc);
        // The path goes round the caption and back to its start, with the two upper corners cut by
        // 2. For (0, 0) to (100, 20) the cuts run from (0, 2) to (2, 0) and from (98, 0) to (100,
        // 2). The clip made from it ends with this block, so text and button are not cut by it.
        POINT corners[] = {{rect.left, rect.bottom},   {rect.left, rect.top + 2},  {rect.left + 2, rect.top},
                           {rect.right - 2, rect.top}, {rect.right, rect.top + 2}, {rect.right, rect.bottom},
                           {rect.left, rect.bottom}};
        dc->LPtoDP(corners, 7);
        CRgn region;
        region.CreatePolygonRgn(corners, 7, WINDING);
        dc->SelectClipRgn(&region, RGN_AND);
        if (group->m_bSpecial)
            FillAcross(dc, rect, m_clrSpecialFirst, m_clrSpecialSecond);
        else
            FillAcross(dc, rect, m_clrTaskCaptionLeft, m_clrTaskCaptionRight);
    }

    // Font, background mode and text colour are changed below without being put back by hand. This
    // object restores them on both ways out, including the early return before the button.
    SavedDC saved(dc);
    // The hot colour needs a group that can collapse and a hot colour of its own. If the result is
    // still None, special groups take a gray chosen against their caption colour, or the task
    // border colour, and plain groups use the pane's text colour.
    COLORREF text = hot && canCollapse && group->m_clrTextHot != None ? group->m_clrTextHot : group->m_clrText;
    if (text == None && group->m_bSpecial) {
        COLORREF readable = Painter::ContrastingGray(m_clrSpecialFirst, m_clrTaskBorder);
        text = readable == None ? m_clrTaskBorder : readable;
    } else if (text == None) {
        text = m_clrTaskTextHot;
    }
    // Zero or more is an offset set by the pane and is used unscaled, so 0 really means no offset.
    // A negative value asks for the default from the metrics table, which is scaled.
    auto metric = [&](int own, int index) { return own >= 0 ? own : Scale(m_nTasksPaneMetrics[index], pane); };
    CRect label = rect;
    if (group->m_hIcon) {
        DrawTaskGroupIcon(dc, group, 5, hot, selected, canCollapse);
        label.left += group->m_sizeIcon.cx + 5;
    }
    label.left += metric(pane->m_nCaptionHorzOffset, 4);
    label.top += metric(pane->m_nCaptionVertOffset, 5);
    // Keeps a square as wide as the caption is high for the button: with right 200 and height 24
    // the text ends at 176. The maximum stops the label from turning inside out in a very narrow
    // pane.
    if (canCollapse)
        label.right = std::max(label.left, rect.right - rect.Height());
    dc->SelectObject(pane->GetBoldFont());
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(text);
    KeepTextReadable(dc, label);
    dc->DrawText(group->GetShownName(), label, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
    // A group without a name gets no button, even if it can collapse.
    if (!canCollapse || group->m_strName.IsEmpty())
        return;

    const CSize size = CZynGlyphImages::GetSize();
    // The button is centred in the space the label left free, so it depends on label.right set
    // above. It is 4 larger than the glyph each way: a glyph of 9 by 9 gives a box of 13 by 13.
    CRect square = CZynCommonTools::AlignRect(CRect(label.right, rect.top, rect.right, rect.bottom),
                                              CSize(size.cx + 4, size.cy + 4), CZynCommonTools::AlignCenter,
                                              CZynCommonTools::AlignCenter);
    if (hot)
        Frame(dc, square, SystemInfo().m_clrWindow, SystemInfo().m_clrBarShadow);
    // The caption fades from left to right and the glyph sits at the right end, so its variant is
    // picked against the second colour of the gradient.
    COLORREF ground = group->m_bSpecial ? m_clrSpecialSecond : m_clrTaskCaptionRight;
    CZynGlyphImages::DrawCentered(dc, group->m_bCollapsed ? CZynGlyphImages::Down : CZynGlyphImages::Up, square,
                                  VariantOn(ground));
}

void CZynVisualManager2003::DrawTasksPaneSeparator(CDC* dc, CRect rect)
{
    if (IsLowColor())
        CZynVisualManagerXP::DrawTasksPaneSeparator(dc, rect);
    else
        FillDown(dc, rect, m_clrTaskAreaTop, m_clrTaskAreaBottom);
}

void CZynVisualManager2003::DrawTaskGroupTopLine(CDC* dc, CRect rect, BOOL special, BOOL closed)
{
    Frame(dc, rect, m_clrTaskBorder);
}

void CZynVisualManager2003::DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL selected)
{
    // Only a separator in full colour is drawn below; ordinary tasks, and separators in low
    // colour, go through the base.
    if (!task->m_bSeparator || IsLowColor()) {
        const BOOL isDark = IsDarkTheme() && task->m_clrText == None;
        // Lends the task a text colour that reads on the dark theme, for the length of the base
        // call. The scope object must keep its name: an unnamed one would end at once, before the
        // task is drawn. A task with its own colour is just given the same value again.
        const CZynValueScope<COLORREF> text(task->m_clrText, isDark ? SystemInfo().m_clrBarText : task->m_clrText);
        CZynVisualManagerXP::DrawTask(dc, task, images, hot, selected);
        return;
    }
    int y = task->m_rect.CenterPoint().y;
    Line(dc, task->m_rect.left, y, task->m_rect.right, y, m_clrSeparator);
}

void CZynVisualManager2003::DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot)
{
    CZynSystemInfo& info = SystemInfo();
    CRect ground = rect;
    // Only the background grows upwards by the offset, so the button stays put. With top 100 and
    // offset 4, painting starts at 96.
    ground.top -= offset;
    dc->FillRect(ground, &info.m_brBarFace);
    // The colour is needed even when the button is not hot and only framed: it then equals the
    // background just painted, and the glyph variant is chosen against it.
    COLORREF fill = !hot ? info.m_clrBarFace : IsLowColor() ? info.m_clrBarWindow : MenuHighlightOrHot();
    if (hot)
        Box(dc, rect, fill, m_clrHighlightBorder);
    else
        Frame(dc, rect, info.m_clrBarShadow);
    CZynGlyphImages::DrawCentered(dc, glyph, rect, VariantOn(fill));
}

// Property lists, containers, calendars, tiles

void CZynVisualManager2003::DrawTreeExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color)
{
    // Both the theme handle and the loaded function are needed; if either is missing the base
    // draws the box. The theme brings its own colours, so the colour argument counts only for the
    // base.
    if (m_hThemeTree && m_pfDrawThemeBackground)
        m_pfDrawThemeBackground(m_hThemeTree, dc->GetSafeHdc(), 2, expanded ? 2 : 1, rect, nullptr);
    else
        CZynVisualManagerXP::DrawTreeExpandBox(dc, rect, expanded, color);
}

COLORREF CZynVisualManager2003::FillPropListNameCell(CDC* dc, CZynProp* prop, CZynPropList* list, CRect rect,
                                                     BOOL selected)
{
    if (IsLowColor())
        return CZynVisualManagerXP::FillPropListNameCell(dc, prop, list, rect, selected);
    // Fills the cell and returns the text colour that goes with that fill, so both have to change
    // together.
    if (selected) {
        FillHighlightArea(dc, rect, &m_brHighlight);
        return GetHighlightedMenuTextColor(nullptr);
    }
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2003::GetPaneBackColor(CZynPropList* list)
{
    // Calls CZynVisualManager by name, not the XP class as most methods here do, so an XP version
    // of this method would be passed over. The same goes for the group text colour below.
    return CZynVisualManager::GetPaneBackColor(list);
}

COLORREF CZynVisualManager2003::GetPropListGroupTextColor(CZynPropList* list)
{
    return CZynVisualManager::GetPropListGroupTextColor(list);
}

COLORREF CZynVisualManager2003::GetVisualContainerBackColor(void*)
{
    return IsLowColor() ? SystemInfo().m_clrBarFace : m_clrDockDark;
}

void CZynVisualManager2003::GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors)
{
    // The base must come first: it fills the whole record, and only some fields are replaced
    // afterwards.
    CZynVisualManagerXP::GetCalendarColors(calendar, colors);
    if (IsLowColor())
        return;
    const CZynSystemInfo& info = SystemInfo();
    colors.clrCaption = m_clrDockDark;
    colors.clrSelected = m_bStandardScheme ? RGB(251, 230, 148) : MenuHighlightOrHot();
    colors.clrTodayBorder = RGB(187, 85, 3);
    // A null calendar, or one without a window, counts as enabled, since only a real window can be
    // asked. When disabled, all three text colours turn gray; when enabled, clrText keeps the
    // value from the base.
    if (calendar && calendar->GetSafeHwnd() && !calendar->IsWindowEnabled()) {
        colors.clrCaptionText = colors.clrSelectedText = colors.clrText = info.m_clrGrayText;
        colors.clrSeparator = info.m_clrBtnLight;
    } else {
        colors.clrCaptionText = colors.clrSelectedText = info.m_clrBarText;
    }
}

void CZynVisualManager2003::GetTilesColors(CZynTilesColors& colors)
{
    CZynVisualManagerXP::GetTilesColors(colors);
    if (IsLowColor())
        return;
    const CZynSystemInfo& info = SystemInfo();
    colors.captionButtonFrame = CZynBrush(CZynColor(info.m_clrBarShadow));
    // A tile has the same fill hot or not, so of the colours set here only the border tells that
    // the mouse is over it.
    colors.tile = colors.hotTile = CZynBrush(CZynColor(info.m_clrBarFace));
    colors.tileText = colors.captionText = CZynColor(info.m_clrBarText);
    colors.border = CZynColor(info.m_clrBarShadow);
    colors.hotBorder = colors.focus = CZynColor(m_clrHighlightBorder);
    colors.pressedBorder = CZynColor(m_clrHotDark);
}

// Check boxes, borders, tooltips, links, markers

int CZynVisualManager2003::DrawCheckBox(CDC* dc, CRect rect, int state, BOOL hot, BOOL pressed, BOOL enabled)
{
    // Zero means that the theme drew nothing, and the base steps in. The themed helper takes its
    // arguments in another order (hot, state, enabled, pressed), and since BOOL is an int, the
    // compiler would not notice a mix-up.
    if (int drawn = DrawThemedCheckBox(dc, rect, hot, state, enabled, pressed))
        return drawn;
    return CZynVisualManagerXP::DrawCheckBox(dc, rect, state, hot, pressed, enabled);
}

void CZynVisualManager2003::DrawRadioButton(CDC* dc, CRect rect, BOOL checked, BOOL hot, BOOL pressed, BOOL enabled)
{
    // The argument order differs from the base here too: hot, checked, enabled, pressed.
    if (!DrawThemedRadioButton(dc, rect, hot, checked, enabled, pressed))
        CZynVisualManagerXP::DrawRadioButton(dc, rect, checked, hot, pressed, enabled);
}

void CZynVisualManager2003::GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner)
{
    CZynVisualManagerXP::GetControlBorderColors(window, outer, second, inner);
    HTHEME theme = GetHandlesForWindow(window)->m_hThemeComboBox;
    COLORREF border = 0;
    // The handle and the function are tested before the call, and the colour is used only on S_OK;
    // otherwise the 0 it starts with is ignored. The inner colour is replaced only on this themed
    // path.
    if (theme && m_pfGetThemeColor && m_pfGetThemeColor(theme, 5, 0, 3801, &border) == S_OK) {
        outer = second = border;
        inner = SystemInfo().m_clrBarWindow;
    } else if (!IsLowColor() && !IsOfClass(window, "CComboBox")) { // which has a whole frame already
        outer = second = SystemInfo().m_clrBarDkShadow;
    }
}

BOOL CZynVisualManager2003::GetToolTipParams(CZynToolTipParams& params, int kind)
{
    CZynVisualManagerXP::GetToolTipParams(params, kind);
    if (IsLowColor())
        return TRUE;
    const CZynSystemInfo& info = SystemInfo();
    params.m_bVisualManagerLook = params.m_bDrawIcon = params.m_bDrawDescription = params.m_bBoldLabel = TRUE;
    params.m_nMaxDescrWidth = 0;
    params.m_clrFill = info.m_clrBarHilite;
    params.m_clrFillGradient = info.m_clrBarFace;
    params.m_clrText = info.m_clrBarText;
    params.m_clrBorder = info.m_clrBarShadow;
    return TRUE;
}

COLORREF CZynVisualManager2003::GetLinkButtonColor(CWnd* button, BOOL visited, BOOL hot)
{
    // The condition groups as (high contrast and hot); a link that is not hot keeps the base
    // colour even in high contrast.
    return IsHighContrast() && hot ? SystemInfo().m_clrTextHilite
                                   : CZynVisualManagerXP::GetLinkButtonColor(button, visited, hot);
}

COLORREF CZynVisualManager2003::GetMarkerBaseColor(CWnd*)
{
    return IsLowColor() ? SystemInfo().m_clrBarFace : m_clrDockDark;
}

COLORREF CZynVisualManager2003::GetMarkerTextColor(CWnd* window)
{
    // Derived from the marker's own base colour, so changing GetMarkerBaseColor moves the text
    // colour along with it.
    return IsLowColor() ? CZynVisualManagerXP::GetMarkerTextColor(window)
                        : Painter::ContrastingGray(GetMarkerBaseColor(window));
}

// Planner

COLORREF CZynVisualManager2003::DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today,
                                                      BOOL selected, BOOL noBorder, BOOL horizontal)
{
    // Only today's caption, with a border and in full colour, is special. Other days use the base,
    // which also supplies their text colour.
    if (IsLowColor() || !today || noBorder)
        return CZynVisualManagerXP::DrawPlannerDayCaption(dc, view, rect, today, selected, noBorder, horizontal);
    // Leaves one pixel free on each side, so the gradient and the line under it stay inside the
    // caption's edge.
    rect.DeflateRect(1, 1);
    if (horizontal)
        FillDown(dc, rect, SystemInfo().m_clrBtnFace, GetPlannerMarkerColor(view));
    else
        FillAcross(dc, rect, GetPlannerMarkerColor(view), SystemInfo().m_clrBtnFace);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, GetPlannerMarkerBorderColor(view));
    return SystemInfo().m_clrBtnText;
}

void CZynVisualManager2003::DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working)
{
    Fill(dc, rect, working ? GetPlannerWorkingBackColor(view) : GetPlannerNonWorkingBackColor(view));
}

COLORREF CZynVisualManager2003::GetPlannerFrameColor(CZynPlannerView* view, BOOL working, BOOL hourLine)
{
    if (IsLowColor())
        return CZynVisualManagerXP::GetPlannerFrameColor(view, working, hourLine);
    // In full colour one tone serves each line: working hours and hour lines make a difference
    // only in the base.
    return Painter::DarkerColor(GetPlannerNonWorkingBackColor(view), 0.2);
}

void CZynVisualManager2003::DrawPlannerViewMarker(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawPlannerViewMarker(dc, view, rect);
        return;
    }
    const COLORREF face = SystemInfo().m_clrBtnFace, marker = GetPlannerMarkerColor(view);
    const COLORREF border = GetPlannerMarkerBorderColor(view);
    // The gradient needs the full rectangle, so it is drawn before the rectangle shrinks to its
    // last column or row. With right 50 the schedule's border is column 49, and the shared Fill at
    // the end paints it.
    if (KindOf(view) == PlannerKind::Schedule) {
        FillAcross(dc, rect, face, marker);
        rect.left = rect.right - 1;
    } else {
        FillDown(dc, rect, face, marker);
        rect.top = rect.bottom - 1;
    }
    Fill(dc, rect, border);
}

// Grid and Gantt chart

void CZynVisualManager2003::DrawGridExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawGridExpandBox(dc, rect, expanded, color);
        return;
    }
    // An odd size has a middle.
    rect.right += 1 - rect.Width() % 2;
    rect.bottom += 1 - rect.Height() % 2;
    // Moving the left and top edge in by one makes the odd size even, so the next two lines take
    // one more off. A width of 10 grows to 11, drops to 10 and ends at 9; a width of 9 drops to 8
    // and ends at 7.
    rect.DeflateRect(1, 1, 0, 0);
    rect.right -= 1 - rect.Width() % 2;
    rect.bottom -= 1 - rect.Height() % 2;
    Painter(*dc).FillAngleGradient(rect, m_clrExpandBoxLight,
                                   m_clrExpandBoxDark == None ? m_clrToolbarDark : m_clrExpandBoxDark, 45);
    Frame(dc, rect, Painter::ScaleColorPercent(m_clrToolbarEdge, 210),
          Painter::ScaleColorPercent(m_clrToolbarEdge, 75));
    const CPoint middle(rect.left + rect.Width() / 2, rect.top + rect.Height() / 2);
    // With a width of 9 the arm is 4 - 2 = 2, so the sign is 5 pixels long, evenly around the
    // middle. The extra 1 in the rectangles below is there because their right and bottom edges
    // are not filled. Very small boxes keep an arm of 1.
    const int arm = std::max(1, rect.Width() / 2 - 2);
    const COLORREF sign = SystemInfo().m_clrBarText;
    Fill(dc, CRect(middle.x - arm, middle.y, middle.x + arm + 1, middle.y + 1), sign);
    // The horizontal stroke is there in both states; the upright one turns the minus into a plus
    // for a closed row.
    if (!expanded)
        Fill(dc, CRect(middle.x, middle.y - arm, middle.x + 1, middle.y + arm + 1), sign);
}

void CZynVisualManager2003::FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsLowColor())
        CZynVisualManagerXP::FillGridHeaderBackground(grid, dc, rect);
    else
        FillDown(dc, rect, m_clrToolbarLight, m_clrToolbarDark);
}

BOOL CZynVisualManager2003::DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (!m_hThemeHeader || !m_pfDrawThemeBackground || IsLowColor())
        return CZynVisualManagerXP::DrawGridHeaderItemBorder(grid, dc, rect, pressed);
    m_pfDrawThemeBackground(m_hThemeHeader, dc->GetSafeHdc(), 1, 1, rect, nullptr);
    return TRUE;
}

BOOL CZynVisualManager2003::DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (IsLowColor())
        return CZynVisualManagerXP::DrawGridRowHeaderBorder(grid, dc, rect, pressed);
    // Left, right and top get a line, the bottom none. The right line sits at right - 1, the last
    // column inside the rectangle.
    Line(dc, rect.left, rect.top, rect.left, rect.bottom, m_clrSeparator);
    Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, m_clrSeparator);
    Line(dc, rect.left, rect.top, rect.right, rect.top, m_clrSeparator);
    return TRUE;
}

void CZynVisualManager2003::FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL)
{
    // Goes through the header's own method, so the corner box matches the header in low colour as
    // well.
    FillGridHeaderBackground(grid, dc, rect);
}

void CZynVisualManager2003::DrawGridSelectAllMark(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected)
{
    if (IsLowColor())
        CZynVisualManagerXP::DrawGridSelectAllMark(grid, dc, rect, selected);
    else
        DrawGridHeaderSeparatorLine(grid, dc, rect, selected ? m_clrGridHeaderSeparator : m_clrSeparator);
}

BOOL CZynVisualManager2003::DrawGridSelectAllBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    return DrawGridHeaderItemBorder(grid, dc, rect, pressed);
}

void CZynVisualManager2003::DrawGridSortArrow(CDC* dc, CRect rect, BOOL ascending, CZynGridCtrl*)
{
    DrawHeaderSortArrow(nullptr, dc, rect, ascending);
}

void CZynVisualManager2003::DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsLowColor())
        CZynVisualManagerXP::DrawGridGroupRowLine(grid, dc, rect);
    else
        Fill(dc, rect, m_clrToolbarEdge);
}

COLORREF CZynVisualManager2003::FillGridSelectedHeader(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL horizontal)
{
    if (IsLowColor())
        return CZynVisualManagerXP::FillGridSelectedHeader(grid, dc, rect, horizontal);
    Fill(dc, rect, m_clrHotDark);
    // The text colour is worked out against the fill just used; change both together.
    return Painter::ContrastingGray(m_clrHotDark, SystemInfo().m_clrBarText);
}

COLORREF CZynVisualManager2003::GetGridLineStyleColor(CZynGridCtrl* grid)
{
    return IsLowColor() ? CZynVisualManagerXP::GetGridLineStyleColor(grid) : SystemInfo().m_clrBarShadow;
}

void CZynVisualManager2003::DrawGridFocusFrame(CDC* dc, CRect rect, CZynGridCtrl*)
{
    Frame(dc, rect, m_clrHotDark);
    // The rectangle was passed by value, so shrinking it for the second, inner frame does not
    // reach the caller.
    rect.DeflateRect(1, 1);
    Frame(dc, rect, m_clrHotDark);
}

HBRUSH CZynVisualManager2003::GetGridCaptionRowBrush(CZynGridCtrl* grid)
{
    // The brush belongs to this manager, so a caller must not delete the handle. If it has not
    // been created the handle is null and the base brush is used.
    auto brush = HBRUSH(m_brToolbarLight.GetSafeHandle());
    return IsLowColor() || !brush ? CZynVisualManagerXP::GetGridCaptionRowBrush(grid) : brush;
}

BOOL CZynVisualManager2003::FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors)
{
    BOOL result = CZynVisualManagerXP::FillGridColorRecord(grid, colors);
    if (IsLowColor())
        return result;
    const COLORREF text = SystemInfo().m_clrBarText;
    // Writes the three colours that the header, group and offset records have in common. The
    // selection is set apart below because its text has to suit a different background, and its
    // gradient stays as the base left it.
    auto set = [text](CZynGridColorData& data, COLORREF back, COLORREF gradient) {
        data.m_clrBack = back;
        data.m_clrGradient = gradient;
        data.m_clrText = text;
    };
    set(colors.m_HeaderColors, m_clrToolbarDark, m_clrToolbarLight);
    set(colors.m_HeaderSelColors, m_clrHotDark, m_clrHotLight);
    set(colors.m_GroupColors, Painter::BlendColorsHSV(m_clrToolbarDark, m_clrToolbarLight, 1.0, 1, 1), None);
    set(colors.m_OffsetColors, m_clrToolbarDark, m_clrToolbarLight);
    colors.m_SelColors.m_clrBack = MenuHighlightOrHot();
    // Reads the background set on the line before, so the two must stay in this order.
    colors.m_SelColors.m_clrText = TextOn(colors.m_SelColors.m_clrBack);
    return result;
}

void CZynVisualManager2003::GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme)
{
    using Colors = CZynGanttChartColors;
    // The base fills the table first; called later, it could overwrite the three entries set
    // below.
    CZynVisualManagerXP::GetGanttChartColors(chart, colors, scheme);
    auto& c = colors.colors;
    c[Colors::Selection] = c[Colors::SelectionOutline] = m_clrHighlight;
    c[Colors::MajorLine] = SystemInfo().m_clrWindowFrame;
}

void CZynVisualManager2003::DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                                                BOOL highlighted)
{
    CZynVisualManagerXP::DrawGanttHeaderCell(chart, dc, cell, highlighted);
}

// Lit from above; `shade` tells how far down.
void CZynVisualManager2003::FillGanttBar(CZynGanttItem* item, CDC* dc, CRect rect, COLORREF color, double shade)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::FillGanttBar(item, dc, rect, color, shade);
        return;
    }
    CRect upper = rect;
    // Runs from right to left: the split row becomes the new top of the lower part and the bottom
    // of the upper one, so the two meet without a gap. With top 0, height 20 and shade 0.5 the
    // split is at 10. The clamp keeps it inside the bar, and a shade of 0 leaves the upper part
    // empty.
    upper.bottom = rect.top = rect.top + int(rect.Height() * std::clamp(shade, 0.0, 1.0));
    FillDown(dc, upper, Painter::LighterColor(color, 0.3), Painter::LighterColor(color, 0.15));
    FillDown(dc, rect, color, Painter::LighterColor(color, 0.2));
}

void CZynVisualManager2003::DrawEditorGutter(CDC* dc, CZynEditCtrl* editor, CRect rect)
{
    editor->DrawBookmark(dc, rect, TRUE);
}
