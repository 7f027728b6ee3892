/*
 * Shows a run of whole days as cells and moves through time by weeks. The range from m_dtFirst to
 * m_dtLast is what the parts share: activation, changed week settings and scrolling set it through
 * SetRange, and the current date and the selection must then follow it. Layout puts the
 * appointments into m_arDayRects, and drawing and hit tests read the same rectangles, so both
 * layout and drawing stop when their number differs from the day count. Arrow keys that lead out
 * of the range scroll first and select afterwards.
 */
#include "planner/ZynPlannerViewCells.h"

#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "planner/AppointmentPlacement.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "theme/ZynVisualManager.h"

using Dates = CZynPlannerDates;
using Hit = CZynPlannerHit;
using Style = CZynPlannerStyle;

IMPLEMENT_DYNAMIC(CZynPlannerViewCells, CZynPlannerView)

namespace
{

constexpr int DaysInWeek = 7;
constexpr int Gap = 3; // between appointments
constexpr int CaptionInset = 6;
constexpr int CaptionMargin = 4; // the theme leaves it free

enum Alignment { Left, Centred, Right };

}

// --- Dates

void CZynPlannerViewCells::OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous)
{
    // The date of the previous view comes first, because the page to show is worked out from it.
    if (previous)
        SetCurrentDate(previous->GetDate());
    SetRange(GetPageStart(*control, m_dtCurrent), GetPageLength());
    // A page need not contain the date it was asked for; the current date must lie in the range,
    // so it falls back to the first day.
    if (GetDayIndex(m_dtCurrent) < 0)
        SetCurrentDate(m_dtFirst);
    if (previous)
        SetSelection(previous->GetSelectionStart(), previous->GetSelectionEnd(), FALSE);
    else
        SetSelection(m_dtCurrent, m_dtCurrent, FALSE);
    CZynPlannerView::OnActivate(control, previous);
}

COleDateTime CZynPlannerViewCells::CalculateDateStart(const COleDateTime& date) const
{
    return GetPageStart(*m_pControl, date);
}

COleDateTime CZynPlannerViewCells::GetWeekStart(const CZynPlannerManagerCtrl& control, const COleDateTime& date) const
{
    constexpr int Sunday = 1, Monday = 2;
    const int first = control.GetFirstDayOfWeek() + 1;
    // The control counts weekdays from 0, the date functions from 1. A setting of 0 gives 1,
    // Sunday, which turns into Monday where the weekend shares a cell.
    return Dates::GetWeekStart(Dates::GetDay(date), first == Sunday && IsWeekendTogether() ? Monday : first);
}

BOOL CZynPlannerViewCells::FollowWeekSettings()
{
    constexpr int HalfWeek = 3; // the nearest beginning: the days don't wander off when a setting goes to and fro
    if (GetWeekStart(*m_pControl, m_dtFirst) == m_dtFirst)
        return FALSE;
    // If Monday the 10th is first and weeks now begin on Sunday, three days on is the 13th, whose
    // week starts on the 9th. Switching back goes from the 9th to the 12th and so to the 10th
    // again. Without the three days it would end at the 3rd.
    SetRange(GetWeekStart(*m_pControl, m_dtFirst + Dates::Days(HalfWeek)), GetDayCount());
    // The last moment of the range is the end of a day, so its day is taken as the upper limit.
    CZynPlannerView::SetDate(std::clamp(m_dtCurrent, m_dtFirst, Dates::GetDay(m_dtLast)));
    return TRUE;
}

void CZynPlannerViewCells::SetRange(const COleDateTime& first, int days)
{
    m_dtFirst = Dates::GetDay(first);
    // Both ends count: seven days from the 10th end with the 16th, not the 17th.
    m_dtLast = Dates::GetDayEnd(m_dtFirst + Dates::Days(days - 1));
}

void CZynPlannerViewCells::SetSelection(const COleDateTime& start, const COleDateTime& end, BOOL redraw)
{
    // A selection may run backwards. From the 14th to the 12th it starts at the end of the 14th
    // and ends at the beginning of the 12th, so both days are covered and the direction is kept.
    if (start <= end)
        CZynPlannerView::SetSelection(Dates::GetDay(start), Dates::GetDayEnd(end), redraw);
    else
        CZynPlannerView::SetSelection(Dates::GetDayEnd(start), Dates::GetDay(end), redraw);
}

void CZynPlannerViewCells::SetOption(BOOL& option, BOOL on)
{
    // The layout is costly, so it is done again just when the value really changes.
    if (std::exchange(option, on) != on)
        AdjustLayout(TRUE);
}

// --- Layout

void CZynPlannerViewCells::AdjustAppointments()
{
    const auto placed = GetPlaced();
    // With nothing to place, or rectangles that don't match the range yet, icons of an earlier
    // layout must still go.
    if (placed.empty() || int(m_arDayRects.size()) != GetDayCount()) {
        ClearUpDownIcons();
        return;
    }
    const int gap = Scale(Gap);
    const CellPlacement placement{
        m_arDayRects,           m_dtFirst, GetCaptionRowHeight(), m_nRowHeight, m_nRowHeight + gap - 1, 1, gap,
        IsCrossDayAsMultiDay(), FALSE};
    placement.Place(placed, IsPreviewShown() ? size_t(GetPreview().GetSize()) : 0);
    for (size_t day = 0; day < m_arDayRects.size(); ++day)
        CheckVisibleAppointments(GetDay(int(day)), m_arDayRects[day], TRUE);
    AdjustUpDownIcons(TRUE);
    m_bToolTipsOutdated = TRUE;
}

void CZynPlannerViewCells::AddUpDownIcon(int sides, const CRect& dayRect)
{
    // One icon in the lower right corner serves for whatever sides are reported.
    if (sides)
        m_arDownIcons.emplace_back(dayRect.BottomRight() - GetMoreIconSize(), GetMoreIconSize());
}

int CZynPlannerViewCells::HitTestArea(CPoint point) const
{
    const int area = CZynPlannerView::HitTestArea(point);
    if (area != Hit::Cells)
        return area;
    const BOOL inCaption = std::any_of(m_arDayRects.begin(), m_arDayRects.end(), [&](const CRect& cell) {
        return cell.PtInRect(point) && point.y < cell.top + GetCaptionRowHeight();
    });
    return inCaption ? Hit::DayCaption : Hit::Cells;
}

BOOL CZynPlannerViewCells::CanResize(int hit) const
{
    // Relies on the order of the hit values: those below LeftEdge can't be resized here.
    return hit >= Hit::LeftEdge && CZynPlannerView::CanResize(hit);
}

// --- Drawing

void CZynPlannerViewCells::OnDrawClient(CDC* dc, const CRect& rect)
{
    if (int(m_arDayRects.size()) != GetDayCount())
        return;
    dc->FillSolidRect(rect, Theme().GetPlannerLineColor(this)); // the cells leave the lines between them free
    for (size_t i = 0; i < m_arDayRects.size(); ++i)
        DrawDay(dc, m_arDayRects[i], GetDay(int(i)));
    // DrawDay leaves the state of its day in the theme; later drawing must not inherit that of the
    // last cell.
    Theme().SetPlannerDrawContext(FALSE, FALSE);
}

static BOOL IsToday(const COleDateTime& day)
{
    return Dates::IsSameDay(day, COleDateTime::GetCurrentTime());
}

void CZynPlannerViewCells::FillDay(CDC* dc, const CRect& cell, const COleDateTime& day)
{
    Theme().SetPlannerDrawContext(IsToday(day), IsDateInSelection(day));
    OnFillTimeCell(dc, cell, IsBrightDay(day));
}

// Its colour suits the theme's ground. Selected days may be dark in light themes, and the other way round.
void CZynPlannerViewCells::DrawMoreIcon(CDC* dc, int image, CPoint point)
{
    const auto cell = std::ranges::find_if(m_arDayRects, [=](const CRect& rect) { return rect.PtInRect(point); });
    // If no cell holds the point, this is the day after the last one; the next check leaves before
    // it is used.
    const COleDateTime day = GetDay(int(cell - m_arDayRects.begin()));
    if (cell == m_arDayRects.end() || !IsDateInSelection(day))
        return CZynPlannerView::DrawMoreIcon(dc, image, point);
    // Not from what is seen there: of the cell only a part may be drawn now.
    CDC memory;
    memory.CreateCompatibleDC(dc);
    CBitmap bitmap;
    bitmap.CreateCompatibleBitmap(dc, 9, 9);
    CBitmap* old = memory.SelectObject(&bitmap);
    // The day is painted into a small bitmap and the pixel in its middle read, away from whatever
    // the theme does at the edges.
    FillDay(&memory, CRect(0, 0, 9, 9), day);
    Theme().SetPlannerDrawContext(FALSE, FALSE);
    const COLORREF ground = memory.GetPixel(4, 4), black = RGB(0, 0, 0), white = RGB(255, 255, 255);
    // A bitmap can't be deleted while a device context holds it, and this one is destroyed before
    // the context is.
    memory.SelectObject(old);
    const bool onDark = GetContrast(white, ground) > GetContrast(black, ground);
    const bool madeForDark = CZynGdiPainter::IsDarkColor(Theme().GetWindowBackColor());
    // The picture stays as it is where the ground is as dark or light as the theme it was made
    // for. Otherwise it is blended with white or black, whichever stands out more.
    const UINT style = onDark == madeForDark ? ILD_NORMAL : ILD_BLEND50;
    m_pControl->m_ImageList.DrawEx(dc, image, point, CSize(0, 0), CLR_DEFAULT, onDark ? white : black, style);
}

void CZynPlannerViewCells::DrawDay(CDC* dc, const CRect& cell, const COleDateTime& day)
{
    const DWORD style = GetStyleFlags();
    const BOOL today = IsToday(day), selected = IsDateInSelection(day);
    FillDay(dc, cell, day);

    CRect caption = cell;
    caption.bottom = std::min(cell.top + GetCaptionRowHeight(), int(cell.bottom));
    const BOOL bold =
        (style & Style::BoldCaptions) || ((style & Style::BoldTodayAndFirst) && (today || day.GetDay() == 1));
    const BOOL large = (style & Style::LargeCaptions) != 0;
    // Must be selected before the caption is chosen and measured, as both depend on the font.
    const CZynFontSelector font(*dc, GetFont(bold, large));
    const COLORREF color = OnDrawDayCaption(dc, caption, today, selected, FALSE);
    const CString text = GetDayCaption(dc, day, cell.Width());
    const int lineEnd = text.Find(u'\n');
    const BOOL highlighted = today && selected;
    if (lineEnd < 0) {
        const int spare = cell.Width() - CaptionMargin - dc->GetTextExtent(text).cx; // little in narrow cells
        // Unscaled, a cell of 100 with a text of 84 has 12 to spare and gets the full inset of 6.
        // A text of 92 leaves 4 and gets 2; a longer one gets down to none.
        caption.DeflateRect(std::clamp(spare / 2, 0, Scale(CaptionInset)), 0);
        OnDrawCaptionText(dc, caption, text, color, style & Style::SplitCaptions ? Left : Right, highlighted);
        return;
    }
    caption.DeflateRect(Scale(CaptionInset), 0);
    // The left one last: texts look at their left end for the ground that they must stand out from.
    OnDrawCaptionText(dc, caption, text.Mid(lineEnd + 1), color, Centred, highlighted);
    OnDrawCaptionText(dc, caption, text.Left(lineEnd), color, Left, highlighted);
}

// --- Scrolling. The thumb begins in the middle, and does so again where it comes to an end.

void CZynPlannerViewCells::AdjustScrollSizes()
{
    if (m_VertScroll.page == 0)
        m_VertScroll = GetScrollMiddle();
    CZynPlannerView::AdjustScrollSizes();
}

BOOL CZynPlannerViewCells::OnVScroll(UINT code, UINT position, CScrollBar* bar)
{
    // Tried on a copy, so nothing has changed if the move is refused or the view goes away.
    Scroll moved = m_VertScroll;
    if (!moved.Move(code, position) && code <= SB_PAGEDOWN) {
        // Line and page steps that hit an end start again from the middle. The member is set too,
        // so the jump itself isn't counted as weeks below.
        m_VertScroll = moved = GetScrollMiddle();
        moved.Move(code, position);
    }
    // One position is one week: two positions down move all dates by 14 days.
    const COleDateTimeSpan span = Dates::Days((moved.position - m_VertScroll.position) * DaysInWeek);
    if (moved.position == m_VertScroll.position || (m_dtFirst + span).GetStatus() != COleDateTime::valid ||
        (m_dtLast + span).GetStatus() != COleDateTime::valid)
        return FALSE;
    const CZynPlannerViewGuard view(*this);
    m_pControl->InterruptEdit(*this, TRUE); // before its appointment goes
    if (view.IsGone())
        return TRUE;
    m_VertScroll = moved;
    // Read before the range and the current date move, then shifted by the same span, so the
    // selection keeps its cells.
    const COleDateTime start = m_dtSelStart + span, end = m_dtSelEnd + span;
    SetRange(m_dtFirst + span, GetDayCount());
    SetCurrentDate(m_dtCurrent + span);
    SetSelection(start, end, FALSE);
    QueryAppointments();
    return !view.IsActive() || CZynPlannerView::OnVScroll(code, position, bar);
}

// What is dragged to an edge is asked to scroll many times a second. A week is too much for that.
BOOL CZynPlannerViewCells::OnScroll(UINT code, UINT position, BOOL doScroll)
{
    constexpr DWORD Interval = 500;
    // The unsigned difference stays right when the tick count wraps round to zero.
    const DWORD now = ::GetTickCount(), passed = now - m_dwLastScroll;
    if (!doScroll)
        return CZynPlannerView::OnScroll(code, position, FALSE);
    if (passed < Interval)
        return TRUE;
    m_dwLastScroll = now;
    // After a pause of more than a second the request only starts the clock. Asked at 10000, 10200
    // and 10500, it scrolls at the last one.
    return passed > 2 * Interval || CZynPlannerView::OnScroll(code, position, TRUE); // not when it just got there
}

// --- Keys

BOOL CZynPlannerViewCells::OnKeyDown(UINT key, UINT, UINT)
{
    const auto isHeld = [](int key) { return ::GetKeyState(key) < 0; };
    const auto scroll = [this](UINT code) { OnVScroll(code, 0, m_pControl->GetScrollBarCtrl(SB_VERT)); };
    if (m_pResized) {
        m_pControl->SendMessage(WM_CANCELMODE);
        return TRUE;
    }
    // Arrow keys go on from the end of the selection, not from the current date.
    COleDateTime target = Dates::GetDay(m_dtSelEnd);
    switch (key) {
    case VK_PRIOR: scroll(SB_PAGEUP); return TRUE;
    case VK_NEXT: scroll(SB_PAGEDOWN); return TRUE;
    case VK_HOME: target = isHeld(VK_CONTROL) ? m_dtFirst : GetWeekStart(*m_pControl, m_dtCurrent); break;
    case VK_END:
        target = isHeld(VK_CONTROL) ? Dates::GetDay(m_dtLast)
                                    : GetWeekStart(*m_pControl, m_dtCurrent) + Dates::Days(DaysInWeek - 1);
        break;
    case VK_LEFT:
    case VK_RIGHT:
    case VK_UP:
    case VK_DOWN: target = GetNeighbour(target, key); break;
    default: return FALSE;
    }

    const CZynPlannerViewGuard view(*this);
    // Kept from before the scroll, which changes the range that it is measured against.
    const BOOL leaves = GetDayIndex(target) < 0;
    if (leaves)
        scroll(target < m_dtFirst ? SB_LINEUP : SB_LINEDOWN);
    if (!view.IsActive())
        return TRUE;
    // Shift has no effect on a step that scrolls: the selection starts anew with the target day.
    const BOOL extends = isHeld(VK_SHIFT) && !leaves;
    // While a selection grows, the current date moves only to earlier days: from the 12th, Shift
    // and Right leave it there, Shift and Left take it to the 11th.
    if (!extends || target < m_dtCurrent)
        SetCurrentDate(target);
    SetSelection(extends ? m_dtSelStart : target, target, TRUE);
    return TRUE;
}
