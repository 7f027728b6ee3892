// Code editor and planner.

#include "drawing/ReadableColor.h"
#include "editor/ZynEditCtrl.h"
#include "planner/ZynAppointment.h"
#include "theme/PlannerKind.h"
#include "theme/ZynVisualManager.h"

using Painter = CZynGdiPainter;
using namespace theme;

// --- Code editor

COLORREF CZynVisualManager::GetEditorSelectionBackColor(CZynEditCtrl*, BOOL focused)
{
    // The array holds pairs: 0 and 1 are back and text colour with focus, 2 and 3 the same
    // without. GetEditorSelectionTextColor relies on this order.
    return m_clrEditorSelection[focused ? 0 : 2];
}

COLORREF CZynVisualManager::GetEditorSelectionTextColor(CZynEditCtrl*, BOOL focused)
{
    return m_clrEditorSelection[focused ? 1 : 3];
}

HBRUSH CZynVisualManager::GetEditorBackBrush(CZynEditCtrl*)
{
    // The brush stays the property of the system info, so the caller must not delete it.
    return HBRUSH(SystemInfo().m_brWindow.GetSafeHandle());
}

COLORREF CZynVisualManager::GetEditorTextColor(CZynEditCtrl*)
{
    return ::GetSysColor(COLOR_WINDOWTEXT);
}

COLORREF CZynVisualManager::GetEditorDimTextColor(CZynEditCtrl*)
{
    return IsHighContrast() ? SystemInfo().m_clrBarText : RGB(128, 128, 128);
}

COLORREF CZynVisualManager::GetEditorCurrentLineColor(CZynEditCtrl*)
{
    return IsHighContrast() ? SystemInfo().m_clrBarText : RGB(232, 232, 232);
}

COLORREF CZynVisualManager::GetEditorCurrentLineBorderColor(CZynEditCtrl* editor)
{
    if (IsHighContrast())
        return SystemInfo().m_clrBarFace;
    // The border is derived from the line colour, so changing GetEditorCurrentLineColor changes
    // both.
    const COLORREF frame = GetEditorCurrentLineColor(editor);
    return Painter::IsDarkColor(frame) ? Painter::DarkerColor(frame, 0.2) : Painter::LighterColor(frame, 0.06);
}

COLORREF CZynVisualManager::GetEditorCurrentLineFrameColor(CZynEditCtrl*)
{
    return GetSeparatorAccentColor(nullptr);
}

void CZynVisualManager::FillEditorOutlineArea(CDC* dc, CZynEditCtrl*, CRect rect)
{
    Fill(dc, rect, IsHighContrast() ? SystemInfo().m_clrBarFace : SystemInfo().m_clrBarLight);
}

void CZynVisualManager::DrawEditorGutter(CDC* dc, CZynEditCtrl* editor, CRect rect)
{
    editor->DrawBookmark(dc, rect, FALSE);
}

// --- Planner

COLORREF CZynVisualManager::DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected,
                                                  BOOL noBorder, BOOL horizontal)
{
    CZynSystemInfo& info = SystemInfo();
    const BOOL contrast = IsHighContrastMode();
    // When the view draws resources, today is treated like any other day. From here on, today also
    // takes precedence over selected.
    today = today && !(view && view->IsDrawingResources());
    COLORREF text = today || !contrast ? info.m_clrBtnText : info.m_clrWindowText;
    // An ordinary day in the month view gets no background or line, but the caller still receives
    // its text colour.
    if (KindOf(view) == PlannerKind::Month && !today && !selected && !horizontal)
        return text;
    rect.DeflateRect(1, 1);
    if (selected && !today) {
        dc->FillRect(rect, &info.m_brHilite);
        text = info.m_clrTextHilite;
    } else {
        // These brushes belong to the text colours chosen above: button text on the light and face
        // brushes, window text on the window brush. Change them together, or the returned colour
        // may not suit the background.
        dc->FillRect(rect, today ? &info.m_brLight : contrast ? &info.m_brWindow : &info.m_brBtnFace);
    }
    if (!noBorder)
        Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1,
             contrast ? GetPlannerLineColor(view)
             : today  ? info.m_clrBarShadow
                      : info.m_clrBtnShadow);
    return text;
}

void CZynVisualManager::DrawPlannerCaptionText(CDC* dc, CZynPlannerView*, CRect rect, const CString& text,
                                               COLORREF color, int alignment, BOOL highlighted)
{
    // Values other than 0 and 1 are treated as right.
    enum { Left, Centre, Right };
    if (highlighted) {
        CRect box = rect;
        box.DeflateRect(1, 1);
        // The width is measured with the font selected in dc, so the caller has to select it
        // beforehand. Four pixels are added, and a long text is cut to the box. For a box of 100
        // and a text of 36, width is 40 and room 60, so the box moves by 0, 30 or 60 for left,
        // centre or right.
        const int width = std::min(dc->GetTextExtent(text).cx + 4, LONG(box.Width()));
        const int room = box.Width() - width;
        box.left += alignment == Left ? 0 : alignment == Centre ? room / 2 : room;
        box.right = box.left + width;
        dc->FillRect(box, &SystemInfo().m_brHilite);
        // The caller's colour is dropped here, as it was meant for the normal background and not
        // for the highlight.
        color = SystemInfo().m_clrTextHilite;
    } else {
        color = ReadableColor(dc, rect, color);
    }
    rect.DeflateRect(2, 0);
    const COLORREF before = dc->SetTextColor(color);
    const UINT format = alignment == Left ? DT_LEFT : alignment == Centre ? DT_CENTER : DT_RIGHT;
    dc->DrawText(text, rect, format | DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    dc->SetTextColor(before);
}

void CZynVisualManager::DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working)
{
    CZynSystemInfo& info = SystemInfo();
    if (IsHighContrastMode()) {
        dc->FillRect(rect, &info.m_brWindow);
        return;
    }
    // PlannerNoColor stands for "nothing of its own" and must be replaced before drawing; both
    // branches below do so with different defaults.
    const COLORREF own = view && !IsHighContrast() ? view->GetBackColor() : PlannerNoColor;
    if (IsByWeeks(view)) {
        if (!working)
            dc->FillRect(rect, &info.m_brBtnFace);
        else
            Fill(dc, rect, own == PlannerNoColor ? info.m_clrWindow : own);
        return;
    }
    // The brush is made on first use and kept. It is monochrome and holds no colours, so one brush
    // serves all views and both kinds of hours.
    if (!m_brPlannerTimeCell.GetSafeHandle()) {
        const WORD rows[] = {0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55};
        CBitmap pattern;
        // CreateBitmap expects rows aligned to 16 bits, hence WORD for eight pixels. The bitmap
        // may go at the end of the block, because the brush doesn't depend on it afterwards.
        pattern.CreateBitmap(8, 8, 1, 1, rows);
        m_brPlannerTimeCell.CreatePatternBrush(&pattern);
    }
    // A monochrome pattern takes its two colours from the device context when it is filled, so
    // both must be set before FillRect. The old ones are put back for the caller.
    const COLORREF text = dc->SetTextColor(own == PlannerNoColor ? m_clrPlannerHighlight : own);
    const COLORREF back = dc->SetBkColor(working ? RGB(255, 255, 255) : RGB(208, 208, 200));
    dc->FillRect(rect, &m_brPlannerTimeCell);
    dc->SetBkColor(back);
    dc->SetTextColor(text);
}

// back and text are also input: a value other than PlannerNoColor is kept unless the selection
// replaces it. The other three are output and get a value on every path.
void CZynVisualManager::GetPlannerCellColors(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags,
                                             COLORREF& back, COLORREF& secondBack, COLORREF& border,
                                             COLORREF& secondBorder, COLORREF& text)
{
    const CZynSystemInfo& info = SystemInfo();
    const BOOL contrast = IsHighContrastMode();
    const bool isColorful = contrast || ((flags & CZynPlannerStyle::GradientBody) && !IsLowColor());
    // With ThickSelection the selection doesn't change back or text, though it still affects
    // secondBorder at the end.
    const bool isMarked = selected && !(flags & CZynPlannerStyle::ThickSelection);
    const bool isDayView = !IsByWeeks(view);
    if (isMarked && !isDayView) {
        back = info.m_clrHilite;
        // A selected short cell in a day view matches neither branch and goes on with the normal
        // colours.
        text = info.m_clrTextHilite;
    } else if (isMarked && !isShort) {
        back = contrast ? info.m_clrWindow : info.m_clrBtnFace;
        text = contrast ? info.m_clrWindowText : info.m_clrBtnText;
    }
    bool isThemeColor = false;
    if (back == PlannerNoColor) {
        if (isColorful || (flags & CZynPlannerStyle::PlannerColorInBody)) {
            back = GetPlannerBackColor(view);
            // True when the view has no colour of its own, which later decides the text colour and
            // the second background.
            isThemeColor = !view || view->GetBackColor() == PlannerNoColor;
        } else if (isDayView || !isShort) {
            // A short cell in a week view is left out, so its back can remain PlannerNoColor for
            // the caller to handle.
            back = info.m_clrBarWindow;
        }
    }
    if (text == PlannerNoColor)
        text = isThemeColor && !isColorful && !IsHighContrast() ? info.m_clrBarText : info.m_clrWindowText;
    // Equal pairs mean a flat cell. They are the result unless the colourful part below is
    // reached.
    secondBack = back;
    border = secondBorder = info.m_clrWindowFrame;
    // The mixing below needs a real colour, so PlannerNoColor must not get past this point. High
    // contrast counted as colourful just to get its background from GetPlannerBackColor, and stays
    // flat.
    if (!isColorful || contrast || back == PlannerNoColor)
        return;
    // A marked cell keeps secondBack equal to back and so has no gradient.
    if (!isMarked)
        secondBack = isThemeColor                 ? RGB(255, 255, 255)
                     : Painter::IsDarkColor(back) ? Painter::LighterColor(back, 0.4)
                                                  : Painter::InterpolateColor(back, RGB(255, 255, 255), 0.25);
    border = Painter::InterpolateColor(back, RGB(0, 0, 0), 0.75);
    // A selected cell keeps the window frame colour here, which sets its second border apart from
    // the mixed one.
    if (!selected)
        secondBorder = border;
}

COLORREF CZynVisualManager::GetAppointmentBackColor(CZynPlannerView*, CZynAppointment* appointment)
{
    const COLORREF own = appointment ? appointment->GetBackgroundColor() : PlannerNoColor;
    return own == PlannerNoColor ? SystemInfo().m_clrBarWindow : own;
}

COLORREF CZynVisualManager::GetAppointmentColor(CZynPlannerView*, BOOL, BOOL, DWORD)
{
    // No appointment gets a special colour from this manager, whatever its state.
    return UnsetColor;
}

COLORREF CZynVisualManager::GetPlannerFrameColor(CZynPlannerView*, BOOL, BOOL)
{
    // This is the manager's own line colour, unlike GetPlannerLineColor, which returns the
    // system's window frame colour.
    return m_clrPlannerLine;
}

COLORREF CZynVisualManager::DrawPlannerDayHeader(CDC* dc, CZynPlannerView*, CRect rect, COLORREF& line)
{
    CZynSystemInfo& info = SystemInfo();
    const BOOL contrast = IsHighContrastMode();
    dc->FillRect(rect, contrast ? &info.m_brWindow : &info.m_brBtnFace);
    line = contrast ? info.m_clrWindowFrame : info.m_clrBtnShadow;
    return contrast ? info.m_clrWindowText : info.m_clrBtnText;
}

void CZynVisualManager::DrawPlannerHeaderBackground(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line)
{
    dc->FillRect(rect, &SystemInfo().m_brWindow);
    // The background is the same in both modes; just the line differs, with the button shadow for
    // the schedule outside high contrast.
    line = KindOf(view) == PlannerKind::Schedule && !IsHighContrastMode() ? SystemInfo().m_clrBtnShadow
                                                                          : GetPlannerLineColor(view);
}

void CZynVisualManager::DrawPlannerViewMarker(CDC* dc, CZynPlannerView* view, CRect rect)
{
    // The whole marker is filled first, then rect is narrowed to a one-pixel strip and painted
    // over it: the right edge in the schedule, the bottom edge elsewhere. A rect from 0 to 100
    // leaves 99 to 100.
    dc->FillRect(rect, &SystemInfo().m_brActiveCaption);
    if (KindOf(view) == PlannerKind::Schedule)
        rect.left = rect.right - 1;
    else
        rect.top = rect.bottom - 1;
    Fill(dc, rect, SystemInfo().m_clrHilite);
}

void CZynVisualManager::FillPlannerBackground(CDC* dc, CZynPlannerView*, CRect rect)
{
    dc->FillRect(rect, IsHighContrastMode() ? &SystemInfo().m_brWindow : &SystemInfo().m_brBtnFace);
}

COLORREF CZynVisualManager::GetPlannerBackColor(CZynPlannerView* view)
{
    // High contrast ignores the view's colour. GetPlannerCellColors takes its background from
    // here, so both follow the same rule.
    const COLORREF own = view && !IsHighContrastMode() ? view->GetBackColor() : PlannerNoColor;
    return own == PlannerNoColor ? m_clrPlannerHighlight : own;
}

void CZynVisualManager::DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    if (IsHighContrastMode()) {
        dc->FillRect(rect, &info.m_brWindow);
        Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, GetPlannerLineColor(view));
    } else {
        dc->FillRect(rect, &info.m_brBtnFace);
        Frame(dc, rect, info.m_clrBtnHilite, info.m_clrBtnShadow);
    }
}

void CZynVisualManager::DrawPlannerHeaderPane(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsHighContrastMode())
        Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, GetPlannerLineColor(view));
    else
        Frame(dc, rect, SystemInfo().m_clrBtnShadow, SystemInfo().m_clrBtnHilite);
}

void CZynVisualManager::DrawPlannerResourceHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    if (IsHighContrastMode())
        DrawPlannerHeader(dc, view, rect);
    else
        Fill(dc, rect, SystemInfo().m_clrBtnShadow);
}

void CZynVisualManager::DrawPlannerSelection(CDC* dc, CZynPlannerView*, CRect rect, BOOL, BOOL selected)
{
    // An unselected area is left untouched, so what was drawn before stays visible. Outside high
    // contrast the selection has the window colour, not the highlight colour.
    if (selected)
        dc->FillRect(rect, IsHighContrastMode() ? &SystemInfo().m_brHilite : &SystemInfo().m_brWindow);
}

COLORREF CZynVisualManager::GetPlannerSelectionColor(CZynPlannerView*)
{
    return SystemInfo().m_clrHilite;
}

COLORREF CZynVisualManager::GetPlannerLineColor(CZynPlannerView*)
{
    return SystemInfo().m_clrWindowFrame;
}
