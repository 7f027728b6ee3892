// Planner. Today's column has a trace of the planner's colour; everything else is as white as the window.

#include "theme/PlannerKind.h"
#include "theme/ZynVisualManager2022.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// Brightness alone moves, because the colour goes through HSV and keeps its hue and saturation.
COLORREF ScaleValue(COLORREF color, double factor)
{
    double hue, saturation, value;
    Painter::RGBToHSV(color, &hue, &saturation, &value);
    // The clamp matters for factors above 1: a value of 0.9 times 1.29 is 1.161 and is cut to 1.0.
    return Painter::HSVToRGB(hue, saturation, std::clamp(value * factor, 0.0, 1.0));
}
}

DWORD CZynVisualManager2022::GetPlannerStyleFlags()
{
    constexpr DWORD NotHere =
        CZynPlannerStyle::SmallHours | CZynPlannerStyle::UpperCaseWeekdays | CZynPlannerStyle::UpperCaseCaptions;
    // Clears three bits only, so other style flags that Base sets stay as they are.
    return Base::GetPlannerStyleFlags() & ~NotHere;
}

DWORD CZynVisualManager2022::GetPlannerDrawFlags()
{
    // The mask is a plain number with bits 8 and 10 clear, so a flag given a new bit does not get
    // in by itself.
    return IsPlannerPlain() ? 0 : 0x1AFF; // all of CZynPlannerDraw, but for BoldTimedInCells and WeekAsksDayKind
}

COLORREF CZynVisualManager2022::GetPlannerWorkingBackColor(CZynPlannerView* view)
{
    return IsLowColor() ? Base::GetPlannerWorkingBackColor(view) : SystemInfo().m_clrBarHilite;
}

COLORREF CZynVisualManager2022::GetPlannerNonWorkingBackColor(CZynPlannerView* view)
{
    return IsLowColor() ? Base::GetPlannerNonWorkingBackColor(view) : SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManager2022::GetPlannerMarkerBorderColor(CZynPlannerView* view)
{
    // Derived from the planner's own colour: lighter in black, darker in the other schemes. A
    // value of 0.8 becomes 0.696 at 0.87 and is capped at 1.0 at 1.29.
    return IsLowColor() ? Base::GetPlannerMarkerBorderColor(view)
                        : ScaleValue(GetPlannerBase(view), GetScheme() == Black ? 1.29 : 0.87);
}

// Of today.
COLORREF CZynVisualManager2022::TintPlannerCell(CZynPlannerView* view, COLORREF color)
{
    // Black first cuts the planner's colour to 29% of its brightness, so a value of 0.8 blends as
    // 0.232. The blend's last argument goes by IsDarkTheme instead, so the two choices are
    // separate.
    const COLORREF base = GetPlannerBase(view);
    return Painter::BlendColors(color, GetScheme() == Black ? ScaleValue(base, 0.29) : base, IsDarkTheme() ? 73 : 93);
}

void CZynVisualManager2022::DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working)
{
    // Today and selected come from members, not parameters, so they must already describe the cell
    // being drawn. A selected cell goes to Base even when it is today's.
    const bool isTinted = m_bPlannerToday && !m_bPlannerSelected && !IsLowColor();
    if (!isTinted)
        Base::DrawPlannerTimeCell(dc, view, rect, working);
    else
        Fill(dc, rect,
             TintPlannerCell(view, working ? GetPlannerWorkingBackColor(view) : GetPlannerNonWorkingBackColor(view)));
}

// Paints the caption's ground and lines but no text; the colour for the text is returned. Today
// outranks selected in both the fill and the text.
COLORREF CZynVisualManager2022::DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today,
                                                      BOOL selected, BOOL noBorder, BOOL horizontal)
{
    // From here on the view is used without further tests, so a missing one has to leave now.
    if (IsPlannerPlain() || !view)
        return Base::DrawPlannerDayCaption(dc, view, rect, today, selected, noBorder, horizontal);
    const bool contrast = IsHighContrastMode(), isFlat = IsPlannerCaptionFlat(view), byWeeks = IsByWeeks(view);
    const PlannerKind kind = KindOf(view);
    // While names are drawn in these views, today is dropped here, before the text colour and the
    // fill are chosen, so neither of them shows it.
    if (m_bPlannerNames && (byWeeks || view->IsDrawingResources()))
        today = FALSE;
    const COLORREF ground = GetPlannerSelectionColor(view);
    COLORREF text = m_clrPlannerCaptionText;
    // High contrast takes the stored colours as they are; otherwise today's text is fitted to the
    // ground it will stand on.
    if (contrast)
        text = today || (selected && byWeeks) ? m_clrPlannerCaptionTextToday : m_clrPlannerCaptionText;
    else if (today || (selected && byWeeks))
        text = view->GetContrastTextColor(m_clrPlannerCaptionTextToday, ground);
    else if (isFlat)
        text = selected ? m_clrPlannerCaptionTextFlatSel : m_clrPlannerCaptionTextFlat;
    if (byWeeks && !m_bPlannerNames) { // in the cell, which is filled already
        // A selected cell that is not today gets no fill here, only its text colour.
        if (today)
            Fill(dc, rect, ground);
        return text;
    }

    // Columns other than the first start one pixel further right, which leaves a gap between
    // neighbours. In a schedule that is not flat, a caption from 100 to 200 is filled from 101 to
    // 199.
    const bool atLeft = rect.left <= view->GetRect().left;
    if (kind == PlannerKind::Schedule) {
        rect.left += !atLeft && !isFlat;
        rect.right--;
    } else if (kind == PlannerKind::Days) {
        rect.left += !atLeft;
    }
    // The bool counts as pixels: a flat caption leaves its lowest row unpainted.
    rect.bottom -= isFlat;
    rect.top += view->IsDrawingResources();

    COLORREF fill = m_clrPlannerBack;
    if (today)
        fill = ground;
    else if (selected && !contrast)
        fill = TintPlannerCell(view, fill);
    Fill(dc, rect, fill);
    // Names of weeks end here and get neither the top line nor the side lines.
    if (byWeeks)
        return text;
    const COLORREF border = GetPlannerMarkerBorderColor(view);
    if (!isFlat)
        Line(dc, rect.left, rect.top, rect.right, rect.top, contrast ? GetPlannerLineColor(view) : m_clrToolbarDark);
    // Only the first and last captions get a side line, so a run of selected days has one frame
    // around it. The bits are tested apart, so one caption can have both.
    if (selected && !noBorder) {
        if (view->GetCaptionEdges() & CZynPlannerView::FirstCaption)
            Line(dc, rect.left, rect.top, rect.left, rect.bottom, border);
        if (view->GetCaptionEdges() & CZynPlannerView::LastCaption)
            Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, border);
    }
    return text;
}

void CZynVisualManager2022::DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsPlannerPlain())
        Base::DrawPlannerHeader(dc, view, rect);
    else
        Fill(dc, rect, GetPlannerLineColor(view));
}

void CZynVisualManager2022::DrawPlannerSelection(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected)
{
    if (IsPlannerPlain()) {
        Base::DrawPlannerSelection(dc, view, rect, today, selected);
        return;
    }
    // An ordinary cell is left untouched, whatever was painted there before.
    if (!today && !selected)
        return;
    // The same one pixel gap as in the day captions, so that cell and caption line up.
    if (KindOf(view) == PlannerKind::Days && view && rect.left != view->GetRect().left)
        rect.left++;
    Fill(dc, rect,
         selected               ? GetPlannerSelectionColor(view)
         : IsHighContrastMode() ? m_clrPlannerBack
                                : TintPlannerCell(view, m_clrPlannerBack));
}

void CZynVisualManager2022::GetPlannerCellColors(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags,
                                                 COLORREF& back, COLORREF& secondBack, COLORREF& border,
                                                 COLORREF& secondBorder, COLORREF& text)
{
    // Base has to run first because it fills in the colours; only the border is then replaced.
    Base::GetPlannerCellColors(view, selected, isShort, flags, back, secondBack, border, secondBorder, text);
    if (selected && !IsLowColor())
        border = m_clrPlannerSelectionFill;
}
