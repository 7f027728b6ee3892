// Planner and code editor.

#include "editor/ZynEditCtrl.h"
#include "planner/ZynAppointment.h"
#include "theme/PlannerKind.h"
#include "theme/ZynVisualManagerVS2012.h"

using namespace theme;
using Painter = CZynGdiPainter;

// In high contrast the planner keeps its flat look, in the system's colours.
bool CZynVisualManagerVS2012::IsPlannerPlain()
{
    // Methods that ask this run their flat code in high contrast too. Those that ask IsLowColor()
    // alone hand over to a base class without looking at high contrast, so the two tests can't be
    // swapped.
    return IsLowColor() && !IsHighContrastMode();
}

void CZynVisualManagerVS2012::SetPlannerDrawContext(BOOL today, BOOL selected)
{
    // DrawPlannerTimeCell() isn't told whether its cell is selected or belongs to today, so it
    // reads these two flags. They keep their values until the next call, so this has to run before
    // the cell they describe is drawn.
    m_bPlannerToday = today;
    m_bPlannerSelected = selected;
}

// Columns. Today has a frame in the accent colour, which its captions continue

COLORREF CZynVisualManagerVS2012::DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today,
                                                        BOOL selected, BOOL noBorder, BOOL horizontal)
{
    // Everything below reads the view without checking it again, so a null view has to leave here.
    if (IsPlannerPlain() || !view)
        return CZynVisualManager2003::DrawPlannerDayCaption(dc, view, rect, today, selected, noBorder, horizontal);
    CZynSystemInfo& info = SystemInfo();
    COLORREF text = IsHighContrastMode() ? info.m_clrWindowText : info.m_clrBarText;
    const PlannerKind kind = KindOf(view);
    const int edges = view->GetCaptionEdges();
    const bool ofResource = view->IsDrawingResources();
    // While m_bPlannerNames is set, the week views get just a text colour: no ground is filled and
    // today gets no frame.
    if (IsByWeeks(view) && m_bPlannerNames)
        return text;

    // A caption gives up its last pixel column as a gap to its neighbour. The last caption has no
    // neighbour to the right, and today outside a schedule keeps its full width so that its frame
    // closes at the edge.
    if (kind == PlannerKind::Schedule || !today) {
        if (!(edges & CZynPlannerView::LastCaption))
            rect.right--;
    }
    const bool atLeft = rect.left <= view->GetRect().left;
    if (kind == PlannerKind::Days) {
        // Together with the step above, a caption from 100 to 200 that is neither today, first nor
        // last fills the columns 101 to 198. At the view's left edge there is no line to spare, so
        // nothing is taken off.
        if (!today && !atLeft)
            rect.left++;
        if (ofResource)
            rect.top++;
    } else if (IsByWeeks(view) && !today) {
        rect.bottom--;
    }

    COLORREF border = None;
    // Today's caption is filled in the selection colours when it stands for the whole day. With
    // resources it keeps the bar's ground and gets just the border colour, because the day is then
    // spread over several captions.
    if (today && !ofResource) {
        Fill(dc, rect, m_clrPlannerSelectionFill);
        text = Painter::ContrastingGray(m_clrPlannerSelectionFill);
        border = m_clrPlannerSelectionBorder;
    } else {
        dc->FillRect(rect, &info.m_brBarFace);
        if (today)
            border = m_clrPlannerSelectionBorder;
    }
    if (border == None || noBorder)
        return text;
    // The frame's left line moves one pixel outside the first column. DrawPlannerMarkerLine()
    // makes the same shift, so the two frames line up; change both or neither.
    if (kind == PlannerKind::Days && atLeft)
        rect.left--;
    if (!ofResource) {
        Frame(dc, rect, border);
        return text;
    }
    // With resources the frame goes around the group of captions: the first draws the left side,
    // the last the right side, those between neither, and a single caption both. In a Days view,
    // top - 1 takes back the rect.top++ made above.
    if (edges & CZynPlannerView::FirstCaption)
        Line(dc, rect.left, rect.top - 1, rect.left, rect.bottom, border);
    if (edges & CZynPlannerView::LastCaption)
        Line(dc, rect.right - 1, rect.top - 1, rect.right - 1, rect.bottom, border);
    return text;
}

void CZynVisualManagerVS2012::DrawPlannerCaptionText(CDC* dc, CZynPlannerView* view, CRect rect, const CString& text,
                                                     COLORREF color, int alignment, BOOL highlighted)
{
    // The highlight is passed on in the plain look alone. In the flat look the colour given by the
    // caller already tells the captions apart.
    CZynVisualManager::DrawPlannerCaptionText(dc, view, rect, text, color, alignment, highlighted && IsPlannerPlain());
}

void CZynVisualManagerVS2012::DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working)
{
    // A cell that isn't selected has nothing special about its ground, so the 2003 look draws it.
    // The selected state comes from SetPlannerDrawContext(), not from a parameter.
    if (IsPlannerPlain() || !m_bPlannerSelected)
        CZynVisualManager2003::DrawPlannerTimeCell(dc, view, rect, working);
    else
        dc->FillRect(rect, IsHighContrastMode() ? &SystemInfo().m_brHilite : &m_brAccent);
    // Drawn after the ground, which would otherwise cover it. Both kinds of ground can carry the
    // frame, so a selected cell of today shows the fill and the frame.
    if (!IsPlannerPlain() && m_bPlannerToday && IsByWeeks(view))
        Frame(dc, rect, m_clrPlannerSelectionBorder);
}

COLORREF CZynVisualManagerVS2012::GetPlannerWorkingBackColor(CZynPlannerView* view)
{
    // The theme's shade is meant for views in the theme's own back colour. As soon as a view
    // reports another one, Base chooses the shade. The non-working hours and the frame colour make
    // the same comparison, so the three stay in step.
    if (IsLowColor() || GetPlannerBackColor(view) != m_clrPlannerHighlight)
        return Base::GetPlannerWorkingBackColor(view);
    return SystemInfo().m_clrBarHilite;
}

COLORREF CZynVisualManagerVS2012::GetPlannerNonWorkingBackColor(CZynPlannerView* view)
{
    if (IsLowColor() || GetPlannerBackColor(view) != m_clrPlannerHighlight)
        return Base::GetPlannerNonWorkingBackColor(view);
    // Mixed from the same light bar colour that working hours use and the bar's face, so that the
    // two kinds of hours stay related. Dark themes use another proportion, 50 instead of 15.
    return Painter::BlendColors(SystemInfo().m_clrBarHilite, SystemInfo().m_clrBarFace, IsDarkTheme() ? 50 : 15);
}

COLORREF CZynVisualManagerVS2012::GetPlannerFrameColor(CZynPlannerView* view, BOOL working, BOOL hourLine)
{
    if (IsPlannerPlain() || GetPlannerBackColor(view) != m_clrPlannerHighlight)
        return CZynVisualManager2003::GetPlannerFrameColor(view, working, hourLine);
    if (hourLine)
        return GetPlannerLineColor(view);
    // Lines within an hour are mixed half and half with the ground of their cell, which makes them
    // fainter than the full hours. A line of gray level 100 on a ground of 200 comes out at about
    // 150.
    return Painter::BlendColors(GetPlannerLineColor(view),
                                working ? GetPlannerWorkingBackColor(view) : GetPlannerNonWorkingBackColor(view), 50);
}

COLORREF CZynVisualManagerVS2012::GetPlannerSelectionColor(CZynPlannerView* view)
{
    return IsLowColor() ? CZynVisualManager::GetPlannerSelectionColor(view) : m_clrAccentColor;
}

COLORREF CZynVisualManagerVS2012::GetPlannerLineColor(CZynPlannerView* view)
{
    return IsLowColor() ? CZynVisualManager::GetPlannerLineColor(view) : m_clrPlannerLine;
}

void CZynVisualManagerVS2012::DrawPlannerSelection(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today,
                                                   BOOL selected)
{
    if (IsPlannerPlain()) {
        CZynVisualManager::DrawPlannerSelection(dc, view, rect, today, selected);
    } else if (selected) {
        // One column stays free at the left so that the line between two days remains visible. The
        // first column of the view has no such line and is filled completely. Without a view the
        // column counts as an inner one.
        if (!view || rect.left != view->GetRect().left)
            rect.left++;
        Fill(dc, rect, GetPlannerSelectionColor(view));
    }
}

void CZynVisualManagerVS2012::DrawPlannerMarkerLine(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL)
{
    if (IsPlannerPlain() || !today)
        return;
    // Follows the shift that DrawPlannerDayCaption() makes for the first column, so that today's
    // frame runs on without a step.
    if (view && rect.left == view->GetRect().left)
        rect.left--;
    // One pixel is added above and below: a line in row 40 alone, from 40 to 41, becomes 39 to 42,
    // three rows high, and the frame is drawn around that.
    rect.InflateRect(0, 1);
    Frame(dc, rect, m_clrPlannerSelectionBorder);
}

// Appointments

void CZynVisualManagerVS2012::GetPlannerCellColors(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags,
                                                   COLORREF& back, COLORREF& secondBack, COLORREF& border,
                                                   COLORREF& secondBorder, COLORREF& text)
{
    // The back colour comes in as the appointment's own, or PlannerNoColor, and goes out as the
    // result. It has to be kept before Base gets the reference and may overwrite it.
    const bool hasOwn = back != PlannerNoColor;
    const COLORREF own = back;
    Base::GetPlannerCellColors(view, selected, isShort, flags, back, secondBack, border, secondBorder, text);
    if (IsLowColor())
        return;
    // With a light accent the border colour is taken, except in the Dark scheme; all other cases
    // use the fill colour. What Base put into these references is replaced from here on.
    border = m_nColorScheme != Dark && m_bAccentLight ? m_clrPlannerSelectionBorder : m_clrPlannerSelectionFill;
    secondBorder = selected ? PlannerNoColor : border;
    // Both ends of the gradient start out equal, which gives an even ground. The GradientBody flag
    // then moves the second end alone.
    back = secondBack = hasOwn ? own : GetPlannerNonWorkingBackColor(view);
    if (flags & CZynPlannerStyle::GradientBody)
        secondBack = Painter::BlendColors(back, SystemInfo().m_clrBarHilite, IsDarkTheme() ? 25 : 60);
    // An own colour can have any brightness, so its text is computed from it. The default ground
    // belongs to the theme, where the bar's text colour fits.
    text = hasOwn ? Painter::ContrastingGray(back) : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetAppointmentBackColor(CZynPlannerView* view, CZynAppointment* appointment)
{
    if (IsLowColor())
        return CZynVisualManager::GetAppointmentBackColor(view, appointment);
    const COLORREF own = appointment ? appointment->GetBackgroundColor() : PlannerNoColor;
    // A missing appointment is treated like one without a colour of its own: both get the
    // selection fill.
    return own == PlannerNoColor ? m_clrPlannerSelectionFill : own;
}

// Headers and bars

COLORREF CZynVisualManagerVS2012::DrawPlannerDayHeader(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line)
{
    if (IsLowColor())
        return CZynVisualManager::DrawPlannerDayHeader(dc, view, rect, line);
    // With this flag the header is drawn as a working time cell, so it also takes on the today and
    // selected state last given to SetPlannerDrawContext().
    if (view && view->GetDrawFlags() & CZynPlannerDraw::WorkingHoursInTimeBar)
        DrawPlannerTimeCell(dc, view, rect, TRUE);
    else
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
    line = GetPlannerLineColor(view);
    return SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2012::DrawPlannerHeaderBackground(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line)
{
    if (IsLowColor())
        CZynVisualManager::DrawPlannerHeaderBackground(dc, view, rect, line);
    else if (KindOf(view) == PlannerKind::Schedule)
        DrawPlannerDayHeader(dc, view, rect, line);
    else
        dc->FillRect(rect, &m_brWindowBack);
    // Set after all three branches, so it replaces whatever line colour the base class has put
    // there. GetPlannerLineColor() makes its own check for low colour.
    line = GetPlannerLineColor(view);
}

void CZynVisualManagerVS2012::DrawPlannerViewMarker(CDC* dc, CZynPlannerView* view, CRect rect)
{
    const COLORREF line = IsHighContrast() ? SystemInfo().m_clrHilite : m_clrPlannerMarkerBorder;
    if (IsPlannerPlain()) {
        CZynVisualManager2003::DrawPlannerViewMarker(dc, view, rect);
    } else if (KindOf(view) == PlannerKind::Schedule) {
        // A band three pixels wide with a one pixel line in its middle. With rect.right at 50 the
        // band covers the columns 49 to 51 and the line column 50. The line has to come second,
        // and both reach beyond the rect.
        Fill(dc, CRect(rect.right - 1, rect.top, rect.right + 2, rect.bottom), m_clrPlannerMarker);
        Fill(dc, CRect(rect.right, rect.top, rect.right + 1, rect.bottom), line);
    } else {
        // The same marker lying flat across the bottom edge: with rect.bottom at 200 the band
        // takes the rows 199 to 201 and the line row 200.
        Fill(dc, CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom + 2), m_clrPlannerMarker);
        Fill(dc, CRect(rect.left, rect.bottom, rect.right, rect.bottom + 1), line);
    }
}

void CZynVisualManagerVS2012::FillPlannerBackground(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsLowColor())
        CZynVisualManager::FillPlannerBackground(dc, view, rect);
    else
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
}

void CZynVisualManagerVS2012::DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsPlannerPlain() || !view) {
        CZynVisualManager::DrawPlannerHeader(dc, view, rect);
        return;
    }
    CZynSystemInfo& info = SystemInfo();
    const BOOL contrast = IsHighContrastMode();
    const COLORREF line = GetPlannerLineColor(view);
    const bool isMonth = KindOf(view) == PlannerKind::Month;
    // Outside the month view the whole rect gets the line colour, so whatever later drawing leaves
    // uncovered shows as a line. A month gets a plain ground instead.
    Fill(dc, rect, !isMonth ? line : contrast ? info.m_clrWindow : info.m_clrBarFace);
    if (contrast && isMonth) {
        Fill(dc, CRect(rect.left, rect.top, rect.left + 1, rect.bottom), line);
        Fill(dc, CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), line);
    }
    // The first pixel column would otherwise keep the line colour. With resources it starts one
    // row lower, as the captions do in DrawPlannerDayCaption().
    if (KindOf(view) == PlannerKind::Days)
        dc->FillRect(CRect(rect.left, rect.top + (view->IsDrawingResources() ? 1 : 0), rect.left + 1, rect.bottom),
                     contrast ? &info.m_brHilite : &info.m_brBarFace);
}

void CZynVisualManagerVS2012::DrawPlannerHeaderPane(CDC* dc, CZynPlannerView* view, CRect rect)
{
    // The separator stands one pixel left of the pane and reaches two pixels past it at the top
    // and bottom. Outside high contrast, views other than the month draw nothing here.
    if (IsPlannerPlain())
        CZynVisualManager::DrawPlannerHeaderPane(dc, view, rect);
    else if (KindOf(view) == PlannerKind::Month || IsHighContrastMode())
        Fill(dc, CRect(rect.left - 1, rect.top - 2, rect.left, rect.bottom + 2), GetPlannerLineColor(view));
}

void CZynVisualManagerVS2012::DrawPlannerResourceHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsPlannerPlain()) {
        CZynVisualManager::DrawPlannerResourceHeader(dc, view, rect);
        return;
    }
    // The last row is set aside for the line. A header from 0 to 20 has its ground in the rows 0
    // to 18 and the line in row 19.
    rect.bottom--;
    dc->FillRect(rect, IsHighContrastMode() ? &SystemInfo().m_brHilite : &SystemInfo().m_brBarFace);
    Fill(dc, CRect(rect.left, rect.bottom, rect.right, rect.bottom + 1), GetPlannerLineColor(view));
}

// Code editor

COLORREF CZynVisualManagerVS2012::GetEditorBackColor(CZynEditCtrl* editor)
{
    if (IsLowColor())
        return Base::GetEditorBackColor(editor);
    return m_nColorScheme == Dark ? m_clrWindowBack : SystemInfo().m_clrBarFace;
}

HBRUSH CZynVisualManagerVS2012::GetEditorBackBrush(CZynEditCtrl* editor)
{
    if (IsLowColor())
        return Base::GetEditorBackBrush(editor);
    // No brush is created for the call: one belongs to this object and the other to the system, so
    // the caller must not delete what it gets.
    return m_nColorScheme == Dark ? Handle(m_brWindowBack) : HBRUSH(::GetStockObject(WHITE_BRUSH));
}

COLORREF CZynVisualManagerVS2012::GetEditorTextColor(CZynEditCtrl* editor)
{
    if (IsLowColor())
        return Base::GetEditorTextColor(editor);
    return IsDarkTheme() ? RGB(200, 200, 200) : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetEditorMarginBackColor(CZynEditCtrl* editor)
{
    // In the Dark scheme GetEditorBackColor() returns this same colour, so the margin there merges
    // with the text area.
    return IsLowColor() ? Base::GetEditorMarginBackColor(editor) : m_clrWindowBack;
}

COLORREF CZynVisualManagerVS2012::GetEditorGutterColor(CZynEditCtrl* editor)
{
    if (IsLowColor())
        return Base::GetEditorGutterColor(editor);
    const COLORREF color = IsBlue() ? RGB(122, 122, 122) : m_clrAccentText;
    // The blue style keeps its fixed gray. Elsewhere a selection margin moves the colour a little
    // towards the ground, darker in the Dark scheme and lighter in the others; without an editor
    // or a margin it stays as it is.
    if (!editor || !editor->HasSelectionMargin() || IsBlue())
        return color;
    return m_nColorScheme == Dark ? Painter::DarkerColor(color, 0.1) : Painter::LighterColor(color, 0.1);
}

COLORREF CZynVisualManagerVS2012::GetEditorLineNumberColor(CZynEditCtrl* editor)
{
    if (IsLowColor())
        return Base::GetEditorLineNumberColor(editor);
    // The accent's hue is kept and its lightness replaced, so the numbers can be read however
    // light or dark the accent is: 0.8 for the Dark scheme, 0.1 for the others.
    return IsBlue() ? RGB(0, 0, 0) : Painter::SetColorLightness(m_clrAccentText, m_nColorScheme == Dark ? 0.8 : 0.1);
}

COLORREF CZynVisualManagerVS2012::GetEditorCurrentLineColor(CZynEditCtrl* editor)
{
    return IsLowColor() || m_nColorScheme != Dark ? Base::GetEditorCurrentLineColor(editor) : RGB(70, 70, 70);
}

COLORREF CZynVisualManagerVS2012::GetEditorDimTextColor(CZynEditCtrl* editor)
{
    return IsLowColor() ? Base::GetEditorDimTextColor(editor) : SystemInfo().m_clrBarDkShadow;
}

COLORREF CZynVisualManagerVS2012::GetEditorDimTextColorFocused(CZynEditCtrl* editor)
{
    return IsLowColor() ? Base::GetEditorDimTextColorFocused(editor) : SystemInfo().m_clrBarText;
}

// A ribbon with a notch.
void CZynVisualManagerVS2012::DrawEditorGutter(CDC* dc, CZynEditCtrl* editor, CRect rect)
{
    if (IsLowColor()) {
        Base::DrawEditorGutter(dc, editor, rect);
        return;
    }
    const CPoint center = rect.CenterPoint();
    // Whole-number arithmetic from the shorter side. A rect of 16 by 20 gives half = 7 and width =
    // 4, so with its centre at (8, 10) the ribbon spans 4 to 12 across and 3 to 17 down, and the
    // notch reaches up to (8, 13).
    const int half = std::min(rect.Width(), rect.Height()) / 2 - 1, width = half * 2 / 3;
    const POINT corners[] = {{center.x - width, center.y - half},
                             {center.x + width, center.y - half},
                             {center.x + width, center.y + half},
                             {center.x, center.y + half - width},
                             {center.x - width, center.y + half}};
    // Declared before the saved state on purpose: locals are destroyed in reverse order, so the DC
    // lets go of the brush before the brush is deleted.
    CBrush brush(m_clrAccentText);
    const SavedDC saved(dc);
    dc->SelectObject(&brush);
    // Without this the DC's current pen would draw an outline around the ribbon.
    dc->SelectStockObject(NULL_PEN);
    dc->Polygon(corners, int(std::size(corners)));
    dc->SelectStockObject(WHITE_BRUSH);
}
