// Grid and planner.

#include "grid/ZynGridCtrl.h"
#include "theme/PlannerKind.h"
#include "theme/ZynVisualManager2013.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// A null grid counts as one without the bar look, so overrides that test this first can use the
// pointer freely on their own drawing path and leave null to the base class.
bool HasBarLook(const CZynGridCtrl* grid)
{
    return grid && grid->IsVisualManagerStyle();
}

// Sets every second pixel counted from top, with bottom left out: top 10 and bottom 15 give pixels
// at 10, 12 and 14.
void DottedLine(CDC* dc, int x, int top, int bottom, COLORREF color)
{
    for (int y = top; y < bottom; y += 2)
        Fill(dc, CRect(x, y, x + 1, y + 1), color);
}

// What captions and headers stand on in front of the planner's colour.
COLORREF Pale(COLORREF color)
{
    return Painter::BlendColors(color, RGB(255, 255, 255), Painter::IsDarkColor(color) ? 75 : 40);
}

}

// Grid. Only those that wear the bars' colours look different.

BOOL CZynVisualManager2013::DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (IsLowColor() || !HasBarLook(grid))
        return Base::DrawGridHeaderItemBorder(grid, dc, rect, pressed);
    const COLORREF line = SystemInfo().m_clrBarDkShadow;
    // Half the item's height is the tolerance for telling the rows of a stacked header apart. With
    // items 20 high and the header area at 0, an item at 0 gives 0 > 10 and is in the upper row,
    // one at 20 gives 20 > 10 and is in a lower one.
    const bool isLowerRow = rect.top - grid->GetHeaderArea().top > rect.Height() / 2;
    // The shift comes before the pressed fill, so the highlight and the solid side line both start
    // a pixel further down.
    if (isLowerRow)
        rect.top++;
    if (pressed)
        dc->FillRect(rect, &m_brHighlightDn);
    if (isLowerRow)
        Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, line);
    else
        DottedLine(dc, rect.right - 1, rect.top, rect.bottom, line);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, line);
    return FALSE;
}

BOOL CZynVisualManager2013::DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (IsLowColor() || !HasBarLook(grid))
        return Base::DrawGridRowHeaderBorder(grid, dc, rect, pressed);
    const COLORREF line = SystemInfo().m_clrBarDkShadow; // the line above is that of the row before
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, m_clrSeparator);
    Line(dc, rect.left, rect.top, rect.left, rect.bottom, line);
    Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, line);
    return FALSE;
}

COLORREF CZynVisualManager2013::GetGridHeaderItemColor(CZynGridCtrl* grid, BOOL selected, BOOL inGroupBox)
{
    return IsLowColor() || !HasBarLook(grid) ? Base::GetGridHeaderItemColor(grid, selected, inGroupBox)
                                             : SystemInfo().m_clrBarText;
}

void CZynVisualManager2013::FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (IsLowColor() || !HasBarLook(grid)) {
        Base::FillGridSelectAllBox(grid, dc, rect, pressed);
        return;
    }
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    rect.DeflateRect(5, 5);
    // The mark is a square held in the bottom right corner, sized by the tightest of three limits.
    // A 40 by 20 box beside a 40 wide row header shrinks to 30 by 10, so the side is min(30, 10,
    // 35) = 10.
    const int side = std::min({rect.Width(), rect.Height(), grid->GetRowHeaderWidth() - 5});
    DrawGridHeaderSeparatorLine(grid, dc, CRect(rect.right - side, rect.bottom - side, rect.right, rect.bottom),
                                m_clrSeparator);
}

COLORREF CZynVisualManager2013::GetGridGroupByTextColor()
{
    return IsLowColor() ? Base::GetGridGroupByTextColor() : SystemInfo().m_clrBarDkShadow;
}

void CZynVisualManager2013::DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid)
{
    if (IsLowColor() || !HasBarLook(grid))
        Base::DrawGridColumnBox(dc, rect, grid);
    else
        Box(dc, rect, SystemInfo().m_clrBarFace, SystemInfo().m_clrBarDkShadow);
}

COLORREF CZynVisualManager2013::GetGridLineColor(CZynGridCtrl* grid)
{
    if (IsLowColor())
        return Base::GetGridLineColor(grid);
    return HasBarLook(grid) || m_nScheme != DarkGray ? SystemInfo().m_clrBarLight : SystemInfo().m_clrBtnShadow;
}

void CZynVisualManager2013::FillGridRowArea(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsLowColor() || !HasBarLook(grid))
        Base::FillGridRowArea(grid, dc, rect);
    else
        Fill(dc, rect, m_clrSeparator);
}

// Has to stay in step with FillGridGroupRow, which paints the ground for this text: a focused
// selection is filled with m_clrAccentHot, so its text is worked out against that colour. Graying
// is tested first and wins over selection, though the fill ignores it.
COLORREF CZynVisualManager2013::GetGridGroupRowTextColor(CZynGridCtrl* grid, BOOL selected)
{
    if (IsLowColor() || !HasBarLook(grid))
        return Base::GetGridGroupRowTextColor(grid, selected);
    if (grid->IsGrayed())
        return SystemInfo().m_clrBarShadow;
    if (!selected)
        return SystemInfo().m_clrBarText;
    return grid->HasGridFocus() ? ReadableColor(Painter::ContrastingGray(m_clrAccentHot), m_clrAccentHot)
                                : m_clrAccentText;
}

BOOL CZynVisualManager2013::UseGridClassicLook()
{
    return IsLowColor();
}

void CZynVisualManager2013::DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsLowColor() || !HasBarLook(grid))
        Base::DrawGridGroupRowLine(grid, dc, rect);
    else
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
}

COLORREF CZynVisualManager2013::FillGridGroupRow(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected)
{
    if (IsLowColor() || !HasBarLook(grid))
        return Base::FillGridGroupRow(grid, dc, rect, selected);
    // A selected row in a grid without focus is not filled: what was painted there before stays
    // visible, and within this method just the text colour tells it apart.
    if (!selected || grid->HasGridFocus())
        Fill(dc, rect, selected ? m_clrAccentHot : SystemInfo().m_clrBarShadow);
    return GetGridGroupRowTextColor(grid, selected);
}

COLORREF CZynVisualManager2013::FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected,
                                                      BOOL active, BOOL sorted)
{
    // The active item goes to the base class even when selected, as does every unselected one. The
    // sorted flag has an effect only through that call.
    if (IsLowColor() || !HasBarLook(grid) || !selected || active)
        return Base::FillGridItemSelection(grid, dc, rect, selected, active, sorted);
    if (!grid->HasGridFocus()) {
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
        return m_clrAccentText;
    }
    Fill(dc, rect, m_clrAccentHot);
    return ReadableColor(Painter::ContrastingGray(m_clrAccentHot), m_clrAccentHot);
}

COLORREF CZynVisualManager2013::GetGridLineStyleColor(CZynGridCtrl* grid)
{
    const CZynSystemInfo& info = SystemInfo();
    if (IsLowColor())
        return Base::GetGridLineStyleColor(grid);
    if (!HasBarLook(grid))
        return m_clrSeparator;
    return m_nScheme == DarkGray    ? info.m_clrBtnDkShadow
           : m_nScheme == LightGray ? info.m_clrBtnShadow
                                    : info.m_clrBarDkShadow;
}

HBRUSH CZynVisualManager2013::GetGridCaptionRowBrush(CZynGridCtrl* grid)
{
    // The white scheme names the VS2005 manager instead of Base. There is no low colour test here,
    // so this holds in that mode as well.
    return m_nScheme == White ? CZynVisualManagerVS2005::GetGridCaptionRowBrush(grid)
                              : Base::GetGridCaptionRowBrush(grid);
}

COLORREF CZynVisualManager2013::GetGridTreeLineColor(CZynGridCtrl* grid)
{
    return IsLowColor() ? Base::GetGridTreeLineColor(grid) : m_clrSeparator;
}

BOOL CZynVisualManager2013::FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors)
{
    // The base class fills the record first, since the lines below replace just some of its
    // entries and the white scheme derives its odd rows from the background found there.
    const BOOL result = Base::FillGridColorRecord(grid, colors);
    if (IsLowColor())
        return result;
    const CZynSystemInfo& info = SystemInfo();
    if (m_nScheme == White) {
        colors.m_OddColors.m_clrBack = Painter::DarkerColor(colors.m_clrBackground, 0.04);
    } else {
        colors.m_EvenColors.m_clrBack = Painter::BlendColorsHSV(info.m_clrBarFace, info.m_clrBarHilite, 1, 1, 1);
        colors.m_OddColors.m_clrBack = info.m_clrBarLight;
    }
    for (CZynGridColorData* data : {&colors.m_HeaderColors, &colors.m_HeaderSelColors, &colors.m_OffsetColors})
        data->m_clrBorder = RGB(171, 171, 171);
    colors.m_clrHorzLine = colors.m_clrVertLine = m_clrSeparator;
    colors.m_OffsetColors.m_clrBack = None;
    return result;
}

// Planner. In high contrast it keeps its flat look, in the system's colours.

COLORREF CZynVisualManager2013::GetPlannerBase(CZynPlannerView* view)
{
    // PlannerNoColor means that no selection base has been set. The view's own background stands
    // in, and the marker colours then follow it.
    return m_clrPlannerSelectionBase == PlannerNoColor ? GetPlannerBackColor(view) : m_clrPlannerSelectionBase;
}

COLORREF CZynVisualManager2013::GetPlannerMarkerColor(CZynPlannerView* view)
{
    if (IsLowColor())
        return m_clrPlannerSelectionFill;
    const COLORREF base = GetPlannerBase(view);
    if (m_nScheme == DarkGray || IsDarkTheme())
        return Painter::DarkerColor(base, 0.25);
    // Lighter themes get a stronger tone of the same hue, clamped to the range HSV allows.
    // Saturation 0.90 becomes 1.0, not 1.03, and value 0.95 becomes 0.88.
    double hue, saturation, value;
    Painter::RGBToHSV(base, &hue, &saturation, &value);
    return Painter::HSVToRGB(hue, std::min(saturation + 0.13, 1.0), std::max(value - 0.07, 0.0));
}

COLORREF CZynVisualManager2013::GetPlannerMarkerBorderColor(CZynPlannerView* view)
{
    return IsLowColor() ? m_clrPlannerSelectionBorder : GetPlannerMarkerColor(view);
}

COLORREF CZynVisualManager2013::GetPlannerWorkingBackColor(CZynPlannerView* view)
{
    if (IsLowColor())
        return Base::GetPlannerWorkingBackColor(view);
    return IsDarkTheme() ? m_clrWindowBack : SystemInfo().m_clrBarHilite;
}

COLORREF CZynVisualManager2013::GetPlannerNonWorkingBackColor(CZynPlannerView* view)
{
    if (IsLowColor())
        return Base::GetPlannerNonWorkingBackColor(view);
    return IsDarkTheme() ? Painter::BlendColors(SystemInfo().m_clrBarHilite, SystemInfo().m_clrBarFace, 50)
                         : RGB(240, 240, 240);
}

DWORD CZynVisualManager2013::GetPlannerStyleFlags()
{
    constexpr DWORD Own = CZynPlannerStyle::TwoLineDayCaptions | CZynPlannerStyle::StripInMonthAndWeek |
                          CZynPlannerStyle::WeekBarWideAsCaption | CZynPlannerStyle::WeekBarBesideCaption;
    // The plain look answers 0 and drops the base class's flags too. The | binds tighter than the
    // conditional, so Own is added on the other branch alone.
    return IsPlannerPlain() ? 0 : Base::GetPlannerStyleFlags() | Own;
}

DWORD CZynVisualManager2013::GetPlannerDrawFlags()
{
    return IsPlannerPlain() ? 0 : CZynPlannerDraw::BoldLong | CZynPlannerDraw::BoldTimed;
}

void CZynVisualManager2013::GetPlannerCellColors(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags,
                                                 COLORREF& back, COLORREF& secondBack, COLORREF& border,
                                                 COLORREF& secondBorder, COLORREF& text)
{
    // Must be read before the base call, which gets back by reference and may overwrite it. Read
    // later, a colour given by the caller could not be told from one filled in there.
    const bool hasOwn = back != PlannerNoColor;
    Base::GetPlannerCellColors(view, selected, isShort, flags, back, secondBack, border, secondBorder, text);
    if (IsLowColor())
        return;
    if (!hasOwn) {
        back = m_nScheme == DarkGray && m_nColorScheme == Dark
                   ? Painter::DarkerColor(GetPlannerMarkerBorderColor(view), 0.25)
                   : Painter::BlendColors(GetPlannerWorkingBackColor(view), GetPlannerBackColor(view), 25);
        secondBack = back;
        if (selected && KindOf(view) != PlannerKind::Days)
            text = m_clrPlannerCellText;
    }
    // The second colour is derived from the final back colour, be it the caller's or the one set
    // above, so this has to come after that block.
    if (flags & CZynPlannerStyle::GradientBody)
        secondBack = Pale(back);
    border = GetPlannerMarkerColor(view);
    if (!selected)
        secondBorder = border;
}

void CZynVisualManager2013::DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working)
{
    if (IsPlannerPlain()) {
        Base::DrawPlannerTimeCell(dc, view, rect, working);
        return;
    }
    const COLORREF own = working ? GetPlannerWorkingBackColor(view) : GetPlannerNonWorkingBackColor(view);
    // The selection wins over working hours. It comes from a member and not from an argument, so
    // m_bPlannerSelected has to be right before the call. A colour of PlannerNoColor falls back to
    // the view's background.
    Fill(dc, rect,
         m_bPlannerSelected      ? GetPlannerSelectionColor(view)
         : own == PlannerNoColor ? GetPlannerBackColor(view)
                                 : own);
}

COLORREF CZynVisualManager2013::GetPlannerNamesColor(CZynPlannerView* view)
{
    const COLORREF color = GetPlannerBackColor(view);
    return IsDarkTheme() && !IsHighContrastMode() ? Painter::BlendColors(color, m_clrPlannerBack, 25) : Pale(color);
}

// The names of weekdays and resources.
bool CZynVisualManager2013::IsPlannerCaptionFlat(const CZynPlannerView* view) const
{
    return m_bPlannerNames && !(view && view->IsDrawingResources());
}

// Paints the ground of a caption and returns the colour for its text, which is not drawn here.
// Three paths follow the shared setup: flat name captions, captions in views by weeks, and the
// rest. Each fills differently, so the text colour picked beforehand has to suit the fill of its
// own path.
COLORREF CZynVisualManager2013::DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today,
                                                      BOOL selected, BOOL noBorder, BOOL horizontal)
{
    if (IsPlannerPlain() || !view)
        return Base::DrawPlannerDayCaption(dc, view, rect, today, selected, noBorder, horizontal);
    const bool contrast = IsHighContrastMode(), isFlat = IsPlannerCaptionFlat(view);
    const PlannerKind kind = KindOf(view);
    const int edges = view->GetCaptionEdges();
    if (view->IsDrawingResources())
        today = FALSE; // the day above them is marked
    const COLORREF marker = GetPlannerMarkerColor(view), ground = GetPlannerSelectionColor(view);
    COLORREF text = m_clrPlannerCaptionText;
    // Order matters: flat captions ignore today, and today wins over a selection, as its fill does
    // further down.
    if (isFlat)
        text = selected ? m_clrPlannerCaptionTextFlatSel : m_clrPlannerCaptionTextFlat;
    else if (today)
        text = Painter::ContrastingGray(ground);
    else if (selected && !contrast)
        text = Painter::ContrastingGray(m_clrPlannerBack, marker);

    if (IsByWeeks(view) && !selected)
        rect.bottom--;
    if (kind == PlannerKind::Schedule) {
        // The negated flag test counts as 1, which leaves a pixel free on each inner side. A
        // middle caption from 100 to 200 becomes 101 to 199, while the first keeps its left at 100
        // and the last its right at 200.
        rect.left += !(edges & CZynPlannerView::FirstCaption);
        rect.right -= !(edges & CZynPlannerView::LastCaption);
    }
    if (isFlat) {
        const COLORREF fill = selected ? marker : contrast ? m_clrPlannerBack : GetPlannerNamesColor(view);
        Fill(dc, rect, fill);
        // In a dark theme outside high contrast the text is worked out anew from the actual fill,
        // and the flat text colour chosen above is dropped.
        return contrast || !IsDarkTheme() ? text : Painter::ContrastingGray(fill);
    }
    if (IsByWeeks(view)) {
        // The strip for the selection is drawn over today's fill, so both stay visible. A caption
        // that is neither gets no fill and keeps the background already there.
        if (today)
            Fill(dc, rect, ground);
        if (selected)
            Fill(dc, CRect(rect.left, rect.top, rect.right, rect.top + Scale(3)), marker);
        return text;
    }
    Fill(dc, rect, today ? ground : m_clrPlannerBack);
    if (selected && !contrast && !noBorder) {
        const COLORREF border = GetPlannerMarkerBorderColor(view);
        // Just the outer ends of a run get a border. The left one lies outside the rectangle, in
        // the last column of the caption before it if the two touch; the right one lies inside.
        if (edges & CZynPlannerView::FirstCaption)
            Line(dc, rect.left - 1, rect.top, rect.left - 1, rect.bottom, border);
        if (edges & CZynPlannerView::LastCaption)
            Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, border);
    }
    return text;
}

void CZynVisualManager2013::DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsPlannerPlain() || !view) {
        Base::DrawPlannerHeader(dc, view, rect);
        return;
    }
    const bool isMonth = KindOf(view) == PlannerKind::Month;
    const COLORREF line = GetPlannerLineColor(view);
    // Outside high contrast, unselected flat captions are filled with the same names' colour, so
    // they merge with this ground. Other views get the line colour all over, so whatever is not
    // painted over later looks like a line.
    Fill(dc, rect, isMonth || IsPlannerCaptionFlat(view) ? GetPlannerNamesColor(view) : line);
    if (isMonth && IsHighContrastMode())
        Fill(dc, CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), line);
}

void CZynVisualManager2013::DrawPlannerHeaderPane(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsPlannerPlain())
        Base::DrawPlannerHeaderPane(dc, view, rect);
}

COLORREF CZynVisualManager2013::GetPlannerFrameColor(CZynPlannerView* view, BOOL working, BOOL hourLine)
{
    if (IsPlannerPlain())
        return Base::GetPlannerFrameColor(view, working, hourLine);
    const COLORREF line = GetPlannerLineColor(view);
    if (hourLine)
        return line;
    // Lines within the hour are mixed with the cell's own background, so they look fainter than
    // hour lines and differ between working and other times.
    return Painter::BlendColors(working ? GetPlannerWorkingBackColor(view) : GetPlannerNonWorkingBackColor(view), line,
                                50);
}

COLORREF CZynVisualManager2013::DrawPlannerDayHeader(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line)
{
    if (IsLowColor())
        return Base::DrawPlannerDayHeader(dc, view, rect, line);
    Fill(dc, rect, m_clrPlannerBack);
    line = GetPlannerLineColor(view);
    return SystemInfo().m_clrBarText;
}

void CZynVisualManager2013::FillPlannerBackground(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsPlannerPlain())
        Base::FillPlannerBackground(dc, view, rect);
    else
        Fill(dc, rect, m_clrPlannerBack);
}

void CZynVisualManager2013::DrawPlannerResourceHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsPlannerPlain()) {
        Base::DrawPlannerResourceHeader(dc, view, rect);
        return;
    }
    Fill(dc, rect, m_clrPlannerBack);
    Fill(dc, CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), GetPlannerLineColor(view));
}

void CZynVisualManager2013::DrawPlannerMarkerLine(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL)
{
    if (IsLowColor() || !today)
        return;
    // At the left edge of the view the frame moves a pixel outwards. With the view starting at 0,
    // a rectangle from 0 to 100 with bottom 50 ends up from -1 to 99 with bottom 51; elsewhere
    // left stays put.
    if (view && rect.left == view->GetRect().left)
        rect.left--;
    rect.bottom++;
    rect.right--;
    Frame(dc, rect, GetPlannerMarkerBorderColor(view));
}
