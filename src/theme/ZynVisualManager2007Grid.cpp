// Tabs, headers, grid, Gantt chart and planner of the 2007 look.

#include "bars/docking/ZynAutoHideButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynHeaderCtrl.h"
#include "gantt/ZynGanttTimeScale.h"
#include "grid/ZynGridCtrl.h"
#include "menus/ZynBaseTabWnd.h"
#include "planner/ZynAppointment.h"
#include "theme/ControlColors.h"
#include "theme/PlannerKind.h"
#include "theme/ZynVisualManager2007.h"

using namespace theme;
using namespace skin;
using Painter = CZynGdiPainter;
using Base = CZynVisualManager2003;

namespace
{

// One colour of a family: the planner and the Gantt chart take all of theirs from one.
COLORREF Tone(COLORREF color, double saturation, double value)
{
    // Hue stays, while saturation and value are multiplied, each capped at 1. With s 0.5 and v
    // 0.95, Tone(color, 0.2, 1.14) gives s 0.1 and v 1.0, since 1.083 is cut. A grey has no
    // saturation to scale, so it stays grey whatever the factor.
    double h, s, v;
    Painter::RGBToHSV(color, &h, &s, &v);
    return Painter::HSVToRGB(h, std::min(s * saturation, 1.0), std::min(v * value, 1.0));
}

// Slanted, rounded and other tabs have shapes of their own; so have those in dialogs and with own colours.
bool IsPainted(const CZynBaseTabWnd* tabs, int index = -1)
{
    // Styles 4 to 8 and 10 are left out; 9 lies in that range but is let back in. With the default
    // index of -1 the question is about the strip as a whole, so no single tab's colour is looked
    // at.
    const int style = tabs->GetTabStyle();
    return !tabs->m_bIsDlgControl && !tabs->UsesDialogColors() && (style < 4 || style > 10 || style == 9) &&
           (index < 0 || tabs->GetTabBkColorForDraw(index) == None);
}

}

// --- Tab windows

void CZynVisualManager2007::GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight,
                                         COLORREF& face, COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush,
                                         CBrush*& darkBrush)
{
    // The base runs first because it fills every output, the two brushes included. What follows
    // replaces just the colours the style names itself.
    Base::GetTabColors(tabs, shadow, text, highlight, face, darkShadow, light, faceBrush, darkBrush);
    if (!IsSkinned() || tabs->UsesDialogColors())
        return;
    const TabFace& own = tabs->IsFlatTab() ? m_style.tabFlat : m_style.tab3D;
    const std::pair<COLORREF*, COLORREF> colors[] = {{&shadow, own.dark},           {&text, own.black},
                                                     {&highlight, own.highlight},   {&face, own.face},
                                                     {&darkShadow, own.darkShadow}, {&light, own.light}};
    // Derived marks a colour the style leaves open; there the value from the base stays.
    for (const auto& [color, given] : colors)
        *color = given == Derived ? *color : given;
}

void CZynVisualManager2007::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    // Asked without an index, so one tab with its own colour does not take the skin off the whole
    // strip.
    if (!IsSkinned() || !IsPainted(tabs)) {
        Base::DrawTabAreaBackground(dc, rect, tabs);
        return;
    }
    const bool top = tabs->m_location == CZynBaseTabWnd::Top;
    if (tabs->IsFlatTab())
        Skin(top ? TabFlatTop : TabFlat).Draw(dc, rect);
    else
        FillDown(dc, rect, top ? m_clrDockLight : m_clrDockDark, top ? m_clrDockDark : m_clrDockLight);
}

COLORREF CZynVisualManager2007::GetTabDialogTextColor(CZynBaseTabWnd* tabs, int index, BOOL active)
{
    // A null tabs counts as style 0 here, and the test for it below comes before the first use of
    // the pointer. Unlike IsPainted, this method turns away just styles 4, 8 and 10, so 5, 6 and 7
    // get the style's text colour. A text of None means the style has none to give.
    const int style = tabs ? tabs->GetTabStyle() : 0;
    const COLORREF text = active ? m_style.tabTextActive : m_style.tabTextInactive;
    if (!IsSkinned() || !tabs || text == None || tabs->m_bIsDlgControl || tabs->UsesDialogColors() || style == 4 ||
        style == 8 || style == 10 || tabs->GetTabBkColorForDraw(index) != None)
        return Base::GetTabDialogTextColor(tabs, index, active);
    return text;
}

void CZynVisualManager2007::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    // Decided tab by tab: one with its own background goes to the base while its neighbours in the
    // same strip are skinned.
    if (!IsSkinned() || !IsPainted(tabs, index)) {
        Base::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    const CRect strip = tabs->GetTabsRect();
    // Tabs scrolled wholly out of the strip are skipped. Edges that just touch count as outside:
    // with a strip from 10 to 200, a tab from 200 to 260 is not drawn.
    if (tab.left >= strip.right || tab.right <= strip.left)
        return;
    const bool top = tabs->m_location == CZynBaseTabWnd::Top, hot = tabs->GetHotTab() == index;
    const Texts& texts = tabs->IsFlatTab() ? m_style.tabFlat.text : m_style.tab3D.text;
    // A colour set on the tab itself wins; otherwise active goes before hot, and hot before
    // normal.
    COLORREF text = tabs->GetTabTextColor(index);
    if (text == None)
        text = active ? texts.active : hot ? texts.hot : texts.normal;
    // The text keeps to the tab's own rectangle even where the face below is enlarged, so it does
    // not jump when a tab becomes active.
    CRect content = tab;
    if (tabs->IsFlatTab()) {
        // A flat tab is a trapezoid, wide where it meets its window. For a tab from x 100 to 180
        // and y 0 to 20 with tabs 20 high, slope is 10 and the points are (100,0), (110,19),
        // (170,19), (180,0).
        const int slope = tabs->GetTabsHeight() / 2;
        POINT outline[] = {{tab.left, tab.top},
                           {tab.left + slope, tab.bottom - 1},
                           {tab.right - slope, tab.bottom - 1},
                           {tab.right, tab.top}};
        // Tabs above their window use the same shape upside down. In the example y 0 becomes 20
        // and 19 becomes 1.
        if (top) {
            for (POINT& point : outline)
                point.y = tab.top + tab.bottom - point.y;
        }
        // Covers the whole flat branch, so the pen in use before comes back at its end.
        const SavedDC saved(dc);
        {
            // An inner scope of its own: the clipping must be gone before the outline is drawn,
            // because a polygon region leaves out its right and bottom edge pixels and would cut
            // the lines there.
            const SavedDC clipped(dc);
            POINT corners[4];
            // Clip regions are in device units, so the points are converted. That is done on a
            // copy, as Polyline below still needs the logical ones.
            std::copy(std::begin(outline), std::end(outline), corners);
            dc->LPtoDP(corners, 4);
            CRgn region;
            region.CreatePolygonRgn(corners, 4, WINDING);
            // RGN_AND narrows the clipping already set instead of replacing it. GDI copies the
            // region, so the local one may be destroyed afterwards.
            dc->SelectClipRgn(&region, RGN_AND);
            constexpr int Other = 1, Lit = 2;
            Skin(top ? TabFlatTop : TabFlat).Draw(dc, tab, active || hot ? Lit : Other);
        }
        // The pen is local to each call, so the stock pen goes back in before it is destroyed; GDI
        // does not delete a pen that is still selected.
        const auto draw = [&](COLORREF color) {
            CPen pen(PS_SOLID, 1, color);
            dc->SelectObject(&pen);
            dc->Polyline(outline, 4);
            dc->SelectStockObject(BLACK_PEN);
        };
        // BOOL may hold any nonzero value; comparing with 0 makes it a valid index of 0 or 1.
        draw(m_style.tabOuter[active != 0]);
        // The second line is optional and lies one pixel inside the first. The left points move
        // right, the right ones left, and the two at the narrow end move inwards: (110,19) becomes
        // (111,18), or (111,2) for the upside-down shape. The points are changed in place, so the
        // outer line has to be drawn before this.
        if (const COLORREF inner = m_style.tabInner[active != 0]; inner != None) {
            for (int i = 0; i < 4; ++i)
                outline[i].x += i < 2 ? 1 : -1;
            for (int i : {1, 2})
                outline[i].y += top ? 1 : -1;
            draw(inner);
        }
    } else {
        constexpr int Active = 3;
        CRect face = tab;
        // The active tab grows two pixels towards the window, covering the line between them:
        // downwards when the tabs are on top, upwards otherwise.
        if (active) // open to its window
            (top ? face.bottom : face.top) += top ? 2 : -2;
        const SavedDC saved(dc);
        // Sideways the strip is the limit, so a half-scrolled tab does not paint over what lies
        // beside it. Up and down the enlarged face counts, or the two extra pixels would be cut
        // off.
        dc->IntersectClipRect(CRect(strip.left, face.top, strip.right, face.bottom));
        // States are 0 for normal, 1 for hot, 3 for active and 4 for active and hot.
        Skin(top ? Tab3DTop : Tab3D).Draw(dc, face, (active ? Active : 0) + hot);
    }
    // Chosen by how dark the text is, not by the tab's state: dark text gives the face colour of
    // 3D tabs, on flat tabs too, and light text the dark dock colour. It is set before the content
    // is drawn and stays set afterwards.
    m_clrCurrentTab = Painter::IsDarkColor(text) ? m_style.tab3D.face : m_clrDockDark;
    const COLORREF before = dc->SetTextColor(text);
    DrawTabContent(dc, content, index, active, tabs, text);
    dc->SetTextColor(before);
}

void CZynVisualManager2007::DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs)
{
    // A button the mouse is not over goes to the base, even if it is pushed. The skin thus needs
    // two states here, and pushed wins over hot.
    if (!IsSkinned() || !tabs || !IsPainted(tabs) || !button->hot) {
        Base::DrawTabButton(dc, rect, button, tabs);
        return;
    }
    constexpr int Hot = 1, Pressed = 2;
    Skin(ToolbarButton).Draw(dc, rect, button->pushed ? Pressed : Hot);
}

void CZynVisualManager2007::DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state,
                                                CZynBaseTabWnd* tabs)
{
    // On a skinned strip no border is drawn and rect is left as it came; elsewhere the base may
    // change it.
    if (!IsSkinned() || !tabs || !IsPainted(tabs))
        Base::DrawTabButtonBorder(dc, rect, button, state, tabs);
}

// The buttons beside the tabs stand on the same ground.
int CZynVisualManager2007::GetTabIconEffect(CZynBaseTabWnd* tabs, int index)
{
    // An index of -1 stands for the buttons beside the tabs. Icons on the tabs themselves are left
    // to the base.
    if (!IsSkinned() || index != -1 || !tabs || !IsPainted(tabs))
        return Base::GetTabIconEffect(tabs, index);
    return VariantOn(tabs->IsFlatTab() ? m_clrToolbarLight : m_clrDockDark);
}

COLORREF CZynVisualManager2007::GetTabFrameColor(CZynBaseTabWnd* tabs)
{
    if (!IsSkinned())
        return Base::GetTabFrameColor(tabs);
    return m_style.tabUnderlineRule == Derived ? m_clrToolbarEdge : m_style.tabUnderlineRule;
}

void CZynVisualManager2007::DrawTabActiveMarker(CDC* dc, CZynBaseTabWnd* tabs, int shape, CRect rect, int index,
                                                BOOL hot, BOOL active)
{
    // The style number is not asked here, so tabs that IsPainted turns away for their shape still
    // get the skinned marker.
    if (!IsSkinned() || tabs->UsesDialogColors() || tabs->GetTabBkColorForDraw(index) != None) {
        Base::DrawTabActiveMarker(dc, tabs, shape, rect, index, hot, active);
        return;
    }
    // Hot wins over active, the other way round from the text colour in DrawTab. A shape other
    // than 0 or 1 draws nothing.
    const int state = hot ? 1 : active ? 2 : 0;
    if (shape == 0)
        Skin(TabDotEllipse).DrawCentered(dc, rect, state);
    else if (shape == 1)
        Skin(TabDotRectangle).Draw(dc, rect, state);
}

void CZynVisualManager2007::DrawActiveTabIndicator(CDC* dc, CZynBaseTabWnd* tabs, CRect rect)
{
    if (!IsSkinned()) {
        Base::DrawActiveTabIndicator(dc, tabs, rect);
        return;
    }
    // The window handle is checked first because GetParent needs a real window. Just tabs inside
    // the main client area can belong to another group; those anywhere else are treated as active.
    const bool otherGroup =
        tabs->GetSafeHwnd() && IsOfClass(tabs->GetParent(), "CZynMainClientAreaWnd") && !tabs->IsActiveDocumentGroup();
    // The shadow colour sets off a document group that is not the active one. Otherwise the
    // style's underline is used, or the first caption colour if the style leaves it open.
    Fill(dc, rect,
         otherGroup                        ? SystemInfo().m_clrBarShadow
         : m_style.tabUnderline == Derived ? m_style.captionTitle[0]
                                           : m_style.tabUnderline);
}

// --- Auto-hide buttons

void CZynVisualManager2007::DrawAutoHideButtonBackground(CDC* dc, CRect rect, CZynAutoHideButton* button)
{
    if (!IsSkinned()) {
        Base::DrawAutoHideButtonBackground(dc, rect, button);
        return;
    }
    // Without a button the result is the plain, horizontal look.
    const bool hot = button && button->IsHighlighted();
    const COLORREF light = hot ? m_clrHotLight : m_clrToolbarLight, dark = hot ? m_clrHotDark : m_clrToolbarDark;
    if (!button || button->IsHorizontal())
        FillDown(dc, rect, light, dark);
    else
        FillAcross(dc, rect, light, dark);
}

COLORREF CZynVisualManager2007::GetAutoHideButtonTextColor(CZynAutoHideButton* button)
{
    return IsSkinned() ? SystemInfo().m_clrBarText : Base::GetAutoHideButtonTextColor(button);
}

// --- Headers

void CZynVisualManager2007::DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL hot)
{
    // A null header is skinned too. GetHeaderTextColor makes the same test, so text and ground
    // come from the same look; change both together.
    if (!IsSkinned() || (header && header->UsesButtonColors())) {
        Base::DrawHeaderItemBorder(header, dc, rect, pressed, hot);
        return;
    }
    const Face& face = m_style.header.Of(FALSE, pressed, hot);
    FillDown(dc, rect, face.start, face.finish);
    Fill(dc, CRect(rect.right - 1, rect.top, rect.right, rect.bottom), face.border);
    Fill(dc, CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), face.border);
    // In the normal state the right line of the item before already separates the two. A pressed
    // or hot item adds its own left line and so is framed on three sides.
    if (pressed || hot)
        Fill(dc, CRect(rect.left, rect.top, rect.left + 1, rect.bottom), face.border);
}

COLORREF CZynVisualManager2007::GetHeaderTextColor(CZynHeaderCtrl* header, BOOL pressed, BOOL hot)
{
    if (!IsSkinned() || (header && header->UsesButtonColors()))
        return Base::GetHeaderTextColor(header, pressed, hot);
    return pressed ? m_style.headerText.active : hot ? m_style.headerText.hot : m_style.headerText.normal;
}

// --- Grid

void CZynVisualManager2007::FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsSkinned())
        FillDown(dc, rect, m_style.gridHeader.start, m_style.gridHeader.finish);
    else
        Base::FillGridHeaderBackground(grid, dc, rect);
}

BOOL CZynVisualManager2007::DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (!IsSkinned())
        return Base::DrawGridHeaderItemBorder(grid, dc, rect, pressed);
    const Face& face = pressed ? m_style.gridHeaderPressed : m_style.gridHeader;
    FillDown(dc, rect, face.start, face.finish);
    constexpr DWORD FullSeparators = 0x100;
    // The separator stops a fifth of the height short at both ends: in a header 20 high it runs
    // from 4 below the top to 4 above the bottom. The flag makes it full height; without a grid it
    // is the short one.
    const int inset = grid && (grid->GetHeaderFlags() & FullSeparators) ? 0 : rect.Height() / 5;
    Line(dc, rect.right - 1, rect.top + inset, rect.right - 1, rect.bottom - inset, m_style.gridSeparator);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, face.border);
    return TRUE;
}

void CZynVisualManager2007::FillGridRowHeader(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (!IsSkinned()) {
        Base::FillGridRowHeader(grid, dc, rect);
        return;
    }
    // Leaves the topmost pixel row as it is. The rectangle is a copy, so the caller's is not
    // moved.
    rect.top++;
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
}

BOOL CZynVisualManager2007::DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (!IsSkinned())
        return Base::DrawGridRowHeaderBorder(grid, dc, rect, pressed);
    // Column headers turned on their side: the gradient runs across, the separator lies at the
    // bottom and the border at the right. The separator is not shortened here.
    const Face& face = pressed ? m_style.gridHeaderPressed : m_style.gridHeader;
    FillAcross(dc, rect, face.start, face.finish);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, m_style.gridSeparator);
    Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, face.border);
    return TRUE;
}

void CZynVisualManager2007::FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (!IsSkinned()) {
        Base::FillGridSelectAllBox(grid, dc, rect, pressed);
        return;
    }
    // Ground, mark and border of this box each choose between the same two sets. Ground and border
    // go by pressed, the mark by selected.
    const SelectAllBox& box = pressed ? m_style.gridAllPressed : m_style.gridAll;
    FillDown(dc, rect, box.backStart, box.backFinish);
}

void CZynVisualManager2007::DrawGridSelectAllMark(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected)
{
    if (!IsSkinned()) {
        Base::DrawGridSelectAllMark(grid, dc, rect, selected);
        return;
    }
    const SelectAllBox& box = selected ? m_style.gridAllPressed : m_style.gridAll;
    // The mark is a triangle filling the lower right half of rect. The gradient is still laid over
    // the whole rectangle and clipped to it, with the corners in device units as the region needs.
    POINT corners[] = {{rect.right, rect.top}, {rect.right, rect.bottom}, {rect.left, rect.bottom}};
    const SavedDC saved(dc);
    dc->LPtoDP(corners, 3);
    CRgn region;
    region.CreatePolygonRgn(corners, 3, WINDING);
    dc->SelectClipRgn(&region, RGN_AND);
    FillDown(dc, rect, box.signStart, box.signFinish);
}

BOOL CZynVisualManager2007::DrawGridSelectAllBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (!IsSkinned())
        return Base::DrawGridSelectAllBorder(grid, dc, rect, pressed);
    const SelectAllBox& box = pressed ? m_style.gridAllPressed : m_style.gridAll;
    // The outer line takes the border of the column headers, so the box joins up with them; the
    // light and dark bevel lies one pixel inside.
    Frame(dc, rect, (pressed ? m_style.gridHeaderPressed : m_style.gridHeader).border);
    rect.DeflateRect(1, 1);
    Frame(dc, rect, box.borderLight, box.borderDark);
    return TRUE;
}

COLORREF CZynVisualManager2007::FillGridGroupByArea(CDC* dc, CRect rect)
{
    if (!IsSkinned())
        return Base::FillGridGroupByArea(dc, rect);
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2007::FillGridGroupByItem(CDC* dc, CRect rect)
{
    // Skinned, nothing is painted: the item stands on the ground laid by FillGridGroupByArea and
    // gets the same text colour.
    return IsSkinned() ? SystemInfo().m_clrBarText : Base::FillGridGroupByItem(dc, rect);
}

void CZynVisualManager2007::DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid)
{
    if (!IsSkinned()) {
        Base::DrawGridColumnBox(dc, rect, grid);
        return;
    }
    FillDown(dc, rect, m_style.gridHeader.start, m_style.gridHeader.finish);
    Frame(dc, rect, m_style.gridHeader.border);
}

COLORREF CZynVisualManager2007::GetGridLineColor(CZynGridCtrl* grid)
{
    return IsSkinned() ? m_style.gridLeftOffset : Base::GetGridLineColor(grid);
}

void CZynVisualManager2007::DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsSkinned())
        Fill(dc, rect, m_style.gridGroupLine);
    else
        Base::DrawGridGroupRowLine(grid, dc, rect);
}

COLORREF CZynVisualManager2007::GetGridLineStyleColor(CZynGridCtrl* grid)
{
    // The grid must ask for this look itself; a null grid or any other goes to the base.
    return IsSkinned() && grid && grid->IsVisualManagerStyle() ? m_style.gridHeader.border
                                                               : Base::GetGridLineStyleColor(grid);
}

HBRUSH CZynVisualManager2007::GetGridCaptionRowBrush(CZynGridCtrl* grid)
{
    // The member keeps ownership of the brush, so the caller must not delete it. If it has not
    // been created, the base supplies one.
    return IsSkinned() && m_brMenuGroup.GetSafeHandle() ? HBRUSH(m_brMenuGroup.GetSafeHandle())
                                                        : Base::GetGridCaptionRowBrush(grid);
}

COLORREF CZynVisualManager2007::GetGridTreeLineColor(CZynGridCtrl* grid)
{
    return IsSkinned() ? SystemInfo().m_clrBarShadow : Base::GetGridTreeLineColor(grid);
}

BOOL CZynVisualManager2007::FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors)
{
    if (!IsSkinned())
        return Base::FillGridColorRecord(grid, colors);
    colors.AssignBasic(m_style.grid);
    // Set after AssignBasic, so that a selection in a grid without focus takes the bar colours
    // whatever the style's record holds.
    colors.m_InactiveSelColors.m_clrBack = SystemInfo().m_clrBarFace;
    colors.m_InactiveSelColors.m_clrText = SystemInfo().m_clrBarText;
    return TRUE;
}

// --- Gantt chart

void CZynVisualManager2007::GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme)
{
    using Colors = CZynGanttChartColors;
    if (!IsSkinned()) {
        Base::GetGanttChartColors(chart, colors, scheme);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    const bool isOwn = scheme != Derived;
    // A scheme of Derived means the chart has no colour of its own and takes the planner's.
    const COLORREF base = isOwn ? scheme : m_clrPlannerHighlight;
    // The base gets the resolved colour, not Derived, and fills the whole record; the entries
    // below then overwrite part of it.
    Base::GetGanttChartColors(chart, colors, base);
    const auto bar = [](COLORREF color) {
        double h, s, l;
        Painter::RGBToHSL(color, &h, &s, &l);
        // Lightness is raised to at least 0.85 and then lowered by 0.3, so bars end up between
        // 0.55 and 0.7. The green of completed work has about 0.68 and gets 0.55; a colour of 0.95
        // gets 0.65.
        return Painter::SetColorLightness(color, std::max(l, 0.85) - 0.3);
    };
    auto& c = colors.colors;
    c[Colors::Background] = c[Colors::WorkingDay] = info.m_clrBarWindow;
    // The factors match those of the planner: 0.2 and 1.14 for non-working time, 1.6 and 0.85 for
    // lines, 1.88 and 0.56 for the selection. Change them in both places to keep the two alike.
    c[Colors::NonWorkingDay] = Tone(base, 0.2, 1.14);
    c[Colors::Task] = bar(info.m_clrBarShadow);
    c[Colors::Completed] = bar(RGB(139, 210, 165));
    c[Colors::MajorLine] = c[Colors::Selection] = Tone(base, 1.6, 0.85);
    c[Colors::MinorLine] = isOwn ? Tone(base, 0.77, 1.03) : info.m_clrBarFace;
    c[Colors::Link] = c[Colors::SelectionOutline] = Tone(base, 1.88, 0.56);
    c[Colors::Shadow] = m_style.menuShadow;
}

void CZynVisualManager2007::DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                                                BOOL highlighted)
{
    if (!IsSkinned()) {
        Base::DrawGanttHeaderCell(chart, dc, cell, highlighted);
        return;
    }
    // The highlight does not alter the cell; it shows in the text colour from
    // GetGanttHeaderTextColor.
    CRect rect = cell.cellRect;
    const int inset = rect.Height() / 5;
    FillDown(dc, rect, m_style.gridHeader.start, m_style.gridHeader.finish);
    Line(dc, rect.right - 1, rect.top + inset, rect.right - 1, rect.bottom - inset, m_style.gridSeparator);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, m_style.gridHeader.border);
}

COLORREF CZynVisualManager2007::GetGanttHeaderTextColor(BOOL highlighted)
{
    if (!IsSkinned())
        return Base::GetGanttHeaderTextColor(highlighted);
    return highlighted ? SystemInfo().m_clrHotLinkText : m_style.headerText.normal;
}

// --- Planner

COLORREF CZynVisualManager2007::GetPlannerFrameColor(CZynPlannerView* view, BOOL working, BOOL hourLine)
{
    if (!IsSkinned())
        return Base::GetPlannerFrameColor(view, working, hourLine);
    const COLORREF base = GetPlannerBackColor(view);
    // An hour line goes before working time. From s 0.4 and v 0.9, hour lines get s 0.31 and v
    // 0.93, working time s 0.08 and other time s 0.14, both of these with v capped at 1.
    return hourLine ? Tone(base, 0.77, 1.03) : working ? Tone(base, 0.2, 1.14) : Tone(base, 0.34, 1.12);
}

COLORREF CZynVisualManager2007::GetPlannerWorkingBackColor(CZynPlannerView* view)
{
    return IsSkinned() ? SystemInfo().m_clrBarWindow : Base::GetPlannerWorkingBackColor(view);
}

COLORREF CZynVisualManager2007::GetPlannerNonWorkingBackColor(CZynPlannerView* view)
{
    return IsSkinned() ? Tone(GetPlannerBackColor(view), 0.2, 1.14) : Base::GetPlannerNonWorkingBackColor(view);
}

COLORREF CZynVisualManager2007::GetPlannerSelectionColor(CZynPlannerView* view)
{
    return IsSkinned() ? Tone(GetPlannerBackColor(view), 1.88, 0.56) : Base::GetPlannerSelectionColor(view);
}

COLORREF CZynVisualManager2007::GetPlannerLineColor(CZynPlannerView* view)
{
    return IsSkinned() ? Tone(GetPlannerBackColor(view), 1.6, 0.85) : Base::GetPlannerLineColor(view);
}

DWORD CZynVisualManager2007::GetPlannerStyleFlags()
{
    // High contrast gets the same flags even without a skin. Otherwise the answer is 0, and the
    // base is not asked.
    return IsSkinned() || IsHighContrastMode() ? 0x6F1F : 0;
}

void CZynVisualManager2007::SetPlannerDrawContext(BOOL today, BOOL selected)
{
    // Kept for DrawPlannerTimeCell, which has no parameters for them. They hold until the next
    // call, so they must be set before a cell whose state differs.
    m_bPlannerToday = today;
    m_bPlannerSelected = selected;
}

void CZynVisualManager2007::FillPlannerBackground(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsSkinned())
        Fill(dc, rect, m_style.plannerArea);
    else
        Base::FillPlannerBackground(dc, view, rect);
}

void CZynVisualManager2007::DrawPlannerCaptionText(CDC* dc, CZynPlannerView* view, CRect rect, const CString& text,
                                                   COLORREF color, int alignment, BOOL highlighted)
{
    // With a skin the base is told there is no highlight, so the text is drawn in the colour
    // passed in.
    Base::DrawPlannerCaptionText(dc, view, rect, text, color, alignment, highlighted && !IsSkinned());
}

COLORREF CZynVisualManager2007::DrawPlannerDayHeader(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line)
{
    if (!IsSkinned())
        return Base::DrawPlannerDayHeader(dc, view, rect, line);
    // Drawn as a working time cell when the time bar shows working hours, and so subject to the
    // state left by SetPlannerDrawContext. The line colour goes out through the parameter, the
    // text colour as the result.
    if (view && view->GetDrawFlags() & CZynPlannerDraw::WorkingHoursInTimeBar)
        DrawPlannerTimeCell(dc, view, rect, TRUE);
    else
        Fill(dc, rect, m_style.plannerArea);
    line = m_style.plannerAreaLine;
    return m_style.plannerAreaText;
}

void CZynVisualManager2007::DrawPlannerHeaderBackground(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line)
{
    // The base paints in either case; a skin replaces just the line colour it reports.
    Base::DrawPlannerHeaderBackground(dc, view, rect, line);
    if (IsSkinned())
        line = GetPlannerLineColor(view);
}

void CZynVisualManager2007::DrawPlannerViewMarker(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (!IsSkinned()) {
        Base::DrawPlannerViewMarker(dc, view, rect);
        return;
    }
    const COLORREF marker = GetPlannerMarkerColor(view);
    // A schedule fades sideways and has its edge at the right; other views fade downwards with the
    // edge at the bottom. After the gradient, rect shrinks to that one-pixel edge, which the last
    // Fill paints.
    if (KindOf(view) == PlannerKind::Schedule) {
        FillAcross(dc, rect, m_style.plannerArea, marker);
        rect.left = rect.right - 1;
    } else {
        FillDown(dc, rect, m_style.plannerArea, marker);
        rect.top = rect.bottom - 1;
    }
    Fill(dc, rect, GetPlannerMarkerBorderColor(view));
}

void CZynVisualManager2007::DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (!IsSkinned())
        Base::DrawPlannerHeader(dc, view, rect);
    else
        Fill(dc, rect, KindOf(view) == PlannerKind::Month ? m_style.plannerArea : GetPlannerBackColor(view));
}

void CZynVisualManager2007::DrawPlannerHeaderPane(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (!IsSkinned())
        Base::DrawPlannerHeaderPane(dc, view, rect);
    else if (KindOf(view) == PlannerKind::Month)
        Line(dc, rect.right - 1, rect.top - 2, rect.right - 1, rect.bottom + 2, m_style.plannerAreaLine);
}

void CZynVisualManager2007::DrawPlannerResourceHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsSkinned())
        Fill(dc, rect, GetPlannerNonWorkingBackColor(view));
    else
        Base::DrawPlannerResourceHeader(dc, view, rect);
}

void CZynVisualManager2007::DrawPlannerSelection(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected)
{
    if (!IsSkinned()) {
        Base::DrawPlannerSelection(dc, view, rect, today, selected);
    } else if (selected) {
        // Spares the first pixel column. An unselected cell is not painted at all, and today makes
        // no difference with a skin.
        rect.left++;
        Fill(dc, rect, GetPlannerSelectionColor(view));
    }
}

void CZynVisualManager2007::DrawPlannerMarkerLine(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected)
{
    // Without a skin nothing is drawn, and the base is not called.
    if (!IsSkinned() || !today)
        return;
    rect.InflateRect(0, 1);
    Frame(dc, rect, m_style.todayBorder);
}

void CZynVisualManager2007::DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working)
{
    if (!IsSkinned()) {
        Base::DrawPlannerTimeCell(dc, view, rect, working);
        return;
    }
    if (m_bPlannerSelected)
        Fill(dc, rect, Tone(GetPlannerBackColor(view), 1.2, 0.95));
    else
        Base::DrawPlannerTimeCell(dc, view, rect, working);
    // The frame comes last, or the fill would cover it. Both flags are those from
    // SetPlannerDrawContext.
    if (m_bPlannerToday && IsByWeeks(view))
        Frame(dc, rect, m_style.todayBorder);
}

// Captions shine in the middle; that of today is orange.
void CZynVisualManager2007::FillPlannerCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL horizontal)
{
    // Does not check for a skin; DrawPlannerDayCaption does so before calling. The four tones
    // share one hue, and b, with a fifth of the saturation, is the palest. For upright captions
    // the two colours within each half change places.
    const COLORREF base = GetPlannerBackColor(view);
    const COLORREF a = Tone(base, 0.4, 1.09), b = Tone(base, 0.2, 1.12), c = Tone(base, 0.37, 1.1),
                   d = Tone(base, 0.48, 1.08);
    if (horizontal)
        Painter(*dc).FillFourColorGradient(rect, a, b, c, d, TRUE);
    else
        Painter(*dc).FillFourColorGradient(rect, b, a, d, c, FALSE);
}

COLORREF CZynVisualManager2007::DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today,
                                                      BOOL selected, BOOL noBorder, BOOL horizontal)
{
    // From here on view is known to be there and is used without further checks.
    if (!IsSkinned() || !view)
        return Base::DrawPlannerDayCaption(dc, view, rect, today, selected, noBorder, horizontal);
    const PlannerKind kind = KindOf(view);
    // Month views showing names return before anything is painted, so the ground already there
    // stays.
    if (kind == PlannerKind::Month && m_bPlannerNames)
        return m_style.plannerAreaText;
    const bool ofResource = view->IsDrawingResources(), isDays = kind == PlannerKind::Days;
    // Leaves the bottom pixel row free in a month. In day views a caption is drawn one pixel
    // smaller on each side, unless it is today's and not a resource's.
    if (kind == PlannerKind::Month && !today)
        rect.bottom--;
    if (isDays && (!today || ofResource))
        rect.DeflateRect(1, 1);

    COLORREF border = GetPlannerBackColor(view);
    // A resource caption of today keeps the ordinary ground and shows the day by its border alone.
    const bool isLit = today && !ofResource;
    const COLORREF text = !isLit && Painter::IsDarkColor(border) ? SystemInfo().m_clrBarText : RGB(0, 0, 0);
    if (!isLit) {
        FillPlannerCaption(dc, view, rect, horizontal);
        if (today)
            border = m_style.todayBorder;
    } else {
        // Two gradients meet at the centre: a caption from 0 to 20 is split at 10. The first pair
        // is passed finish first, so both start colours lie next to the middle.
        CRect first = rect, second = rect;
        if (horizontal) {
            first.bottom = second.top = rect.CenterPoint().y;
            FillDown(dc, first, m_style.todayFinish[0], m_style.todayStart[0]);
            FillDown(dc, second, m_style.todayStart[1], m_style.todayFinish[1]);
        } else {
            first.right = second.left = rect.CenterPoint().x;
            FillAcross(dc, first, m_style.todayFinish[0], m_style.todayStart[0]);
            FillAcross(dc, second, m_style.todayStart[1], m_style.todayFinish[1]);
        }
        border = m_style.todayBorder;
    }
    if (noBorder)
        return text;
    // One pixel wider on both sides, so that the frames of neighbouring captions overlap instead
    // of doubling.
    if (!isDays)
        rect.InflateRect(1, 0);
    if (!ofResource || !today) {
        Frame(dc, rect, border);
        return text;
    }
    // Resources of today get no frame each: just the first has a two-pixel bar at the left and the
    // last one at the right, so the row reads as one box. A caption with both flags gets both
    // bars. In day views the inflation undoes the earlier deflation.
    rect.InflateRect(1, 1);
    const int edges = view->GetCaptionEdges();
    if (edges & CZynPlannerView::FirstCaption)
        Fill(dc, CRect(rect.left, rect.top, rect.left + 2, rect.bottom), border);
    if (edges & CZynPlannerView::LastCaption)
        Fill(dc, CRect(rect.right - 2, rect.top, rect.right, rect.bottom), border);
    return text;
}

COLORREF CZynVisualManager2007::GetAppointmentColor(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags)
{
    if (!IsSkinned() || isShort)
        return Base::GetAppointmentColor(view, selected, isShort, flags);
    // Hue and saturation of the planner's selection, but slightly darker: a base value of 0.9
    // gives 0.45 here against 0.50 there. Selected and flags have no effect with a skin.
    return Tone(GetPlannerBackColor(view), 1.88, 0.5);
}
