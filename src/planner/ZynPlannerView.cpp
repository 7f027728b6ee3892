/*
 * Holds what the planner's views share: day arithmetic, the selection, fonts, layout, hit testing
 * and drawing, most of which reaches the window through m_pControl. That pointer is set on
 * activation and null otherwise, so it decides whether a view may work at all. AdjustLayout fills
 * m_rect and the row height, lets the subclass place days and appointments, and picks a caption
 * format; hit tests and painting then read those results. Calls that may end in the host are
 * followed by a check of a CZynPlannerViewGuard before members are used again. While something is
 * dragged, GetPlaced adds the preview to the control's appointments, so visibility, icons and
 * painting treat both alike.
 */
#include "planner/ZynPlannerView.h"

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynPaintDC.h"
#include "planner/AppointmentPainter.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerViewDay.h"
#include "planner/ZynPlannerViewMonth.h"
#include "theme/ZynVisualManager.h"

using Dates = CZynPlannerDates;
using Style = CZynPlannerStyle;
using Hit = CZynPlannerHit;

IMPLEMENT_DYNAMIC(CZynPlannerView, CObject)

namespace
{

// Not yet scaled; AdjustCaptionFormat passes it through Scale before use.
constexpr int CaptionMargin = 6;

}

// The window handle is copied now, because the view can't be asked for it once it is destroyed. A
// view without a control gives null, which IsGone doesn't count as gone.
CZynPlannerViewGuard::CZynPlannerViewGuard(const CZynPlannerView& view) : m_view(view), m_hWnd(view.GetControlWindow())
{
}

bool CZynPlannerViewGuard::IsActive() const
{
    // The order matters: m_view is a reference that may point to nothing after the window is
    // destroyed, so the handle is tested first and the view is touched only if that succeeds.
    return ::IsWindow(m_hWnd) && m_view.IsActive(); // the view goes with the window
}

// --- Scrolling positions

void CZynPlannerView::Scroll::Clamp()
{
    // With a range of 47 and a page of 10 the highest position is 38, which shows 38 to 47. If the
    // page is larger than the whole range, the inner maximum keeps the limit at 0.
    position = std::clamp(position, 0, std::max(range - page + 1, 0));
}

// Answers by comparing the position before and after clamping, so a step against the end counts as
// no move: at 38 of the example in Clamp, a page down gives 48, is cut to 38 and returns FALSE.
BOOL CZynPlannerView::Scroll::Move(UINT code, UINT newPosition)
{
    const int before = position;
    switch (code) {
    case SB_LINEUP: --position; break;
    case SB_LINEDOWN: ++position; break;
    case SB_PAGEUP: position -= page; break;
    case SB_PAGEDOWN: position += page; break;
    case SB_TOP: position = 0; break;
    // Deliberately too far; Clamp brings it back to the last full page.
    case SB_BOTTOM: position = range; break;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION: position = int(newPosition); break;
    // Codes that carry no movement, such as SB_ENDSCROLL, leave the position alone.
    default: return FALSE;
    }
    Clamp();
    return position != before;
}

// --- Beginning and end

CZynPlannerView::CZynPlannerView() = default;
// Defined here and not in the header, since the unique_ptr to CZynAppointmentStorage needs the
// complete type to delete it, and the header only declares that class.
CZynPlannerView::~CZynPlannerView() = default;

void CZynPlannerView::OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView*)
{
    // A second activation without OnDeactivate between is ignored, so scroll positions survive it.
    if (m_pControl)
        return;
    m_pControl = control;
    m_HeaderScroll = m_VertScroll = Scroll();
    // Made after m_pControl is set, because the guard takes its window handle from there. Each of
    // the following steps may reach the host, so the next one runs only if the view is still
    // active.
    const CZynPlannerViewGuard view(*this);
    QueryAppointments();
    if (view.IsActive())
        UpdateResources();
    if (view.IsActive())
        AdjustLayout(TRUE);
}

void CZynPlannerView::OnDeactivate(CZynPlannerManagerCtrl*)
{
    if (!m_pControl)
        return;
    // The edit, the timer and the preview are ended while the control can still be reached;
    // m_pControl is cleared last, and from then on IsActive is FALSE.
    EndEditAppointment();
    StopEditTimer();
    ClearDragPreview();
    m_pResized = nullptr;
    m_pControl = nullptr;
}

void CZynPlannerView::OnAppointmentDeleted(CZynAppointment* appointment)
{
    // The view doesn't own the appointment it resizes, so the pointer has to be dropped before the
    // object goes.
    if (m_pResized == appointment)
        m_pResized = nullptr;
}

HWND CZynPlannerView::GetControlWindow() const
{
    return m_pControl ? m_pControl->GetSafeHwnd() : nullptr;
}

int CZynPlannerView::Scale(int value) const
{
    return CZynCommonTools::ScaleByDpi(value, m_pControl);
}

DWORD CZynPlannerView::GetStyleFlags() const
{
    // Without a control all styles read as off, so callers need no check of their own.
    return m_pControl ? m_pControl->GetStyleFlags() : 0;
}

DWORD CZynPlannerView::GetDrawFlags() const
{
    return m_pControl ? m_pControl->GetDrawFlags() : 0;
}

COLORREF CZynPlannerView::GetBackColor() const
{
    return m_pControl && m_pControl->GetStorage() ? m_pControl->GetStorage()->m_clrBack : PlannerNoColor;
}

// --- Fonts

HFONT CZynPlannerView::SetFont(HFONT font)
{
    // Stores the handle first and leaves early when it is the same one, which saves rebuilding the
    // fonts and a layout.
    const HFONT before = std::exchange(m_hFont, font);
    if (before == font)
        return before;
    // A CFont must be empty before CreateFontIndirect attaches a new handle. If no font is given
    // or it can't be read, the four stay empty and GetFont falls back to the library's.
    for (CFont* made : {&m_fontRegular, &m_fontBold, &m_fontLarge, &m_fontLargeBold})
        made->DeleteObject();
    LOGFONT look{};
    if (font && ::GetObjectW(font, sizeof look, &look)) {
        m_fontRegular.CreateFontIndirect(&look);
        LOGFONT other = look;
        other.lfWeight = FW_BOLD;
        m_fontBold.CreateFontIndirect(&other);
        other = look;
        // Multiplied before dividing to lose less in integers, and the sign is kept: a height of
        // -12 becomes -15.
        other.lfHeight = look.lfHeight * 5 / 4;
        m_fontLarge.CreateFontIndirect(&other);
        other.lfWeight = FW_BOLD;
        m_fontLargeBold.CreateFontIndirect(&other);
    }
    AdjustLayout(TRUE);
    return before;
}

CFont* CZynPlannerView::GetFont(BOOL bold, BOOL large) const
{
    constexpr DWORD boldTexts =
        Style::BoldCaptions | Style::BoldTodayAndFirst | Style::BoldWeekdays | Style::BoldWeekdayOfToday;
    // A request for bold is dropped unless at least one of the bold styles is set, so layout code
    // can ask for bold without looking at the style.
    bold = bold && (GetStyleFlags() & boldTexts);
    const CFont& font = bold ? (large ? m_fontLargeBold : m_fontBold) : large ? m_fontLarge : m_fontRegular;
    if (font.GetSafeHandle())
        return const_cast<CFont*>(&font);
    if (large)
        return bold ? CZynCommonTools::GetEnlargedBoldFont(m_pControl) : CZynCommonTools::GetEnlargedFont(m_pControl);
    return bold ? CZynCommonTools::GetBoldFont(m_pControl) : CZynCommonTools::GetRegularFont(m_pControl);
}

LOGFONT CZynPlannerView::GetVerticalFont() const
{
    LOGFONT look{};
    GetFont(FALSE, FALSE)->GetLogFont(&look);
    // Both angles are in tenths of a degree, so 900 turns the text by 90 degrees to read upwards.
    // They are set alike because GDI's compatible graphics mode expects equal values.
    look.lfEscapement = look.lfOrientation = 900;
    return look;
}

CFont* CZynPlannerView::SelectFont(CDC* dc, BOOL bold, BOOL large) const
{
    // Returns the font that was selected before; the caller has to select it again before the DC
    // is released.
    return dc->SelectObject(GetFont(bold, large));
}

int CZynPlannerView::GetCaptionRowHeight() const
{
    // The same 5/4 as the large fonts: a row of 20 becomes 25.
    return GetStyleFlags() & Style::LargeCaptions ? m_nRowHeight * 5 / 4 : m_nRowHeight;
}

// --- Dates and the selected time

int CZynPlannerView::GetDayCount() const
{
    // Both ends count, hence the 1: if the day numbers differ by 6, seven days are shown.
    return Dates::GetDayNumber(m_dtLast) - Dates::GetDayNumber(m_dtFirst) + 1;
}

int CZynPlannerView::GetDayIndex(const COleDateTime& date) const
{
    const int index = Dates::GetDayNumber(date) - Dates::GetDayNumber(m_dtFirst);
    return index >= 0 && index < GetDayCount() ? index : -1;
}

COleDateTime CZynPlannerView::GetDay(int index) const
{
    // The whole part of a DATE counts days, so a bare day number is midnight of that day. The
    // index isn't checked against GetDayCount.
    return COleDateTime(DATE(Dates::GetDayNumber(m_dtFirst) + index));
}

void CZynPlannerView::SetCurrentDate(const COleDateTime& date)
{
    m_dtCurrent = Dates::GetDay(date);
}

void CZynPlannerView::SetDate(const COleDateTime& date)
{
    const CZynPlannerViewGuard view(*this);
    SetCurrentDate(date);
    QueryAppointments();
    // IsGone and not a plain test for inactivity: a view that has no window yet still takes the
    // date and the selection, and AdjustLayout then returns by itself.
    if (view.IsGone())
        return;
    SetSelection(m_dtCurrent, m_dtCurrent, FALSE);
    AdjustLayout(TRUE);
}

void CZynPlannerView::QueryAppointments()
{
    if (m_pControl)
        m_pControl->QueryViewAppointments();
}

void CZynPlannerView::SetSelection(const COleDateTime& start, const COleDateTime& end, BOOL redraw)
{
    // Each end is brought into the shown period on its own. The two aren't swapped, so the start
    // may stay the later one and readers must take the minimum and maximum.
    const auto clamped = [this](const COleDateTime& time) {
        return time < m_dtFirst ? m_dtFirst : time > m_dtLast ? m_dtLast : time;
    };
    m_dtSelStart = clamped(start);
    m_dtSelEnd = clamped(end);
    if (redraw && m_pControl && m_pControl->IsWindowVisible())
        m_pControl->Redraw();
}

BOOL CZynPlannerView::IsDateInSelection(const COleDateTime& date) const
{
    // Both ends belong to the selection, whichever way it was drawn.
    return date >= std::min(m_dtSelStart, m_dtSelEnd) && date <= std::max(m_dtSelStart, m_dtSelEnd);
}

CString CZynPlannerView::GetSelectionText() const
{
    // The added second turns an end at the last shown second, 23:59:59, into the following
    // midnight.
    return Dates::FormatDateRange(std::min(m_dtSelStart, m_dtSelEnd),
                                  std::max(m_dtSelStart, m_dtSelEnd) + COleDateTimeSpan(0, 0, 0, 1));
}

int CZynPlannerView::GetDayKind(UINT resource, const COleDateTime& start, const COleDateTime& end,
                                CZynPlannerDayDetails& details) const
{
    // Reset before the control is asked, so colors left over from an earlier day can't be taken
    // for an answer.
    details.workingColor = details.nonWorkingColor = PlannerNoColor;
    return m_pControl->GetDayKind(resource, start, end, details);
}

void CZynPlannerView::OnViewHook(const COleDateTime& firstDay, const COleDateTime& lastDay, CString& weekBarText)
{
    m_pControl->OnViewHook(firstDay, lastDay, weekBarText);
}

// --- Layout

void CZynPlannerView::AdjustLayout(BOOL redraw)
{
    // m_bInLayout stops a nested layout, as moving scroll bars sends window messages that can lead
    // back here while the rectangles are half built.
    if (!GetControlWindow() || m_bInLayout)
        return;
    const CZynPlannerViewGuard view(*this);
    // Interrupting an edit can end in the host, so this comes before anything is measured and the
    // view is checked again afterwards.
    m_pControl->InterruptEdit(*this);
    if (!view.IsActive())
        return;
    {
        // Set for this block alone, so the painting that RDW_UPDATENOW forces below runs with the
        // flag released.
        const CZynValueScope inLayout(m_bInLayout, TRUE);
        CZynClientDC dc(m_pControl);
        CFont* before = SelectFont(&dc, TRUE, FALSE);
        m_sizePanStep = CSize(Scale(4), Scale(4));
        TEXTMETRIC metrics;
        dc.GetTextMetrics(&metrics);
        // The tallest content sets the row. With a draw style of 0, a text height of 16 and icons
        // of 16, the text asks for 20 and the icons for 18, so the row gets 20.
        m_nRowHeight = std::max({Theme().GetPlannerDrawStyle() + int(metrics.tmHeight) + 4,
                                 int(m_pControl->GetClockIconSize().cy) + 2,
                                 int(CZynPlannerManagerCtrl::GetStandardIconSize().cy) + 2});

        CRect client;
        m_pControl->GetClientRect(client);
        m_rect = client;
        // The order from here on is fixed: headers come off m_rect first, the scroll bars need its
        // new top, the days need what the bars leave, and the caption format needs the widths of
        // the days.
        AdjustLayoutRects(&dc, client);
        PlaceScrollBars(client);
        m_arDayRects.clear();
        ClearUpDownIcons();
        AdjustDayRects();
        AdjustCaptionFormat(&dc);
        AdjustAppointments();
        // Clamps the old selection again, since the shown period may have changed since it was
        // set. No redraw here, as the layout isn't finished.
        SetSelection(m_dtSelStart, m_dtSelEnd, FALSE);
        dc.SelectObject(before);
    }
    if (redraw) // with the scroll bars: they may have changed while nothing was drawn
        m_pControl->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

void CZynPlannerView::PlaceScrollBars(const CRect& client)
{
    const auto place = [](CZynScrollBar& bar, BOOL show, const CRect& rect) {
        if (show)
            bar.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                             SWP_NOZORDER | SWP_NOACTIVATE | SWP_SHOWWINDOW);
        else if (bar.GetSafeHwnd())
            bar.ShowWindow(SW_HIDE);
    };
    // This one option switches all three bars, not just the vertical one.
    const BOOL allowed = m_pControl->m_bVertScrollBar;
    const BOOL header = allowed && m_pControl->m_bHeaderScrollBar && HasHeaderScrollBar();
    const BOOL vertical = allowed && IsScrollBarVisible(VerticalBar);
    const BOOL horizontal = allowed && IsScrollBarVisible(HorizontalBar);
    // The header bar and the vertical bar share one column, so its width is taken off once even
    // when both are shown.
    if (header || vertical)
        m_rect.right -= CZynCommonTools::GetSystemMetricsForWindow(m_pControl, SM_CXVSCROLL);
    if (horizontal)
        m_rect.bottom -= CZynCommonTools::GetSystemMetricsForWindow(m_pControl, SM_CYHSCROLL);
    // Ends at m_rect.right, which leaves the corner under the vertical bar free.
    place(m_pControl->m_wndHorzScrollBar, horizontal, CRect(m_rect.left, m_rect.bottom, m_rect.right, client.bottom));
    place(m_pControl->m_wndHeaderScrollBar, header, CRect(m_rect.right, client.top, client.right, m_rect.top));
    // Starts below the header bar if there is one, otherwise at the top of the client area.
    place(m_pControl->m_wndVertScrollBar, vertical,
          CRect(m_rect.right, header ? m_rect.top : client.top, client.right, m_rect.bottom));
}

void CZynPlannerView::AdjustScrollSizes()
{
    const auto set = [](CScrollBar& bar, const Scroll& state) {
        if (!bar.GetSafeHwnd())
            return;
        // The range goes in as the maximum. Windows lets a thumb go up to maximum - page + 1, the
        // same limit as in Clamp, so bar and view agree on the last position.
        SCROLLINFO info{sizeof info, SIF_RANGE | SIF_PAGE | SIF_POS, 0, state.range, UINT(state.page), state.position};
        bar.SetScrollInfo(&info);
        bar.EnableScrollBar(ESB_ENABLE_BOTH);
        bar.EnableWindow();
    };
    if (m_pControl->m_bHeaderScrollBar)
        set(m_pControl->m_wndHeaderScrollBar, m_HeaderScroll);
    if (IsScrollBarVisible(VerticalBar))
        set(m_pControl->m_wndVertScrollBar, m_VertScroll);
    if (IsScrollBarVisible(HorizontalBar))
        set(m_pControl->m_wndHorzScrollBar, m_HorzScroll);
}

void CZynPlannerView::AdjustCaptionFormat(CDC* dc)
{
    CStringArray formats;
    GetCaptionFormats(formats);
    const DWORD style = GetStyleFlags();
    const BOOL twoLines = IsKindOf(RUNTIME_CLASS(CZynPlannerViewDay)) && (style & Style::TwoLineDayCaptions);
    const BOOL isMonth = IsKindOf(RUNTIME_CLASS(CZynPlannerViewMonth));
    // Measures with the widest font a caption might get: if only some days are drawn bold, the
    // format still has to fit those.
    const BOOL bold = (style & (Style::BoldCaptions | Style::BoldTodayAndFirst)) ||
                      ((isMonth || twoLines) && (style & (Style::BoldWeekdays | Style::BoldWeekdayOfToday)));
    const BOOL large = (style & Style::LargeCaptions) || (isMonth && (style & Style::LargeWeekdays));
    CFont* before = SelectFont(dc, bold, large);

    const auto fits = [&](CString format) {
        // Changes only the copy that is measured; m_strCaptionFormat keeps its line break.
        if ((style & Style::SplitCaptions) && !twoLines)
            format.Replace(u"\n", u" d ");
        // One format serves all days, so a single column that is too narrow rejects it. Without
        // any day rectangles every format fits and the first one is taken.
        for (size_t i = 0; i < m_arDayRects.size(); ++i) {
            CString text;
            GetCaptionText(GetDay(int(i)), text, format);
            int width = 0;
            // Tokenize sets start to -1 when no line is left, which ends the loop. The result is
            // the width of the widest line, not the sum of them.
            for (int start = 0; start >= 0;)
                width = std::max(width, int(dc->GetTextExtent(text.Tokenize(u"\n", start)).cx));
            if (m_arDayRects[i].Width() < width + Scale(CaptionMargin))
                return false;
        }
        return true;
    };
    m_strCaptionFormat.Empty();
    for (INT_PTR i = 0; i < formats.GetSize(); ++i) {
        m_strCaptionFormat = formats[i];
        // The last and shortest format is taken unmeasured, so there is a caption even in columns
        // too narrow for it.
        if (i == formats.GetUpperBound() || fits(m_strCaptionFormat))
            break;
    }
    dc->SelectObject(before);
}

void CZynPlannerView::CheckVisibleAppointments(const COleDateTime& date, const CRect& rect, BOOL whole)
{
    for (CZynAppointment* appointment : GetPlaced()) {
        if (!appointment->IsOnDate(date))
            continue;
        const CRect ofDay = appointment->GetRect(date);
        // The height of the overlap in pixels; it is zero or negative when the two don't meet.
        const int seen = std::min(ofDay.bottom, rect.bottom) - std::max(ofDay.top, rect.top);
        // For a rectangle from 100 to 200, an appointment from 180 to 210 shows 20 pixels: seen,
        // but not whole. One from 160 to 200 isn't whole either, since its bottom must lie above
        // 200. The answer is kept per date, as one appointment can span several days.
        appointment->SetVisible(whole ? seen == ofDay.Height() && seen > 0 && ofDay.bottom < rect.bottom : seen > 1,
                                date);
    }
}

// --- More appointments than can be seen

CSize CZynPlannerView::GetMoreIconSize() const
{
    return m_pControl->m_szImage;
}

void CZynPlannerView::ClearUpDownIcons()
{
    m_arUpIcons.clear();
    m_arDownIcons.clear();
}

void CZynPlannerView::AdjustUpDownIcons(BOOL all)
{
    ClearUpDownIcons();
    const auto placed = GetPlaced();
    // An icon size of 0 by 0 switches the icons off. The old ones are already cleared at this
    // point.
    if (GetMoreIconSize() == CSize(0, 0) || placed.empty())
        return;
    for (size_t i = 0; i < m_arDayRects.size(); ++i) {
        const COleDateTime day = GetDay(int(i));
        const CRect& cell = m_arDayRects[i];
        int sides = 0;
        for (const CZynAppointment* appointment : placed) {
            // Relies on the flags that CheckVisibleAppointments has set for this day, so that has
            // to run first.
            if (!appointment->IsOnDate(day) || appointment->IsVisible(day))
                continue;
            const CRect rect = appointment->GetRect(day);
            // Without all, the place decides. In a cell from 100 to 200, a bottom at 100 is above
            // and a top at 199 is below, since only the last pixel row would remain. One that is
            // hidden but fits neither gives no icon.
            if (all)
                sides |= Below;
            else if (!cell.IsRectEmpty())
                sides |= (cell.top >= rect.bottom ? Above : 0) | (rect.top + 1 >= cell.bottom ? Below : 0);
            // Both sides are known, so the remaining appointments can't add anything.
            if (sides == (Above | Below))
                break;
        }
        // The base version of AddUpDownIcon does nothing; a view that wants icons overrides it.
        if (sides)
            AddUpDownIcon(sides, cell);
    }
}

void CZynPlannerView::DrawMoreIcon(CDC* dc, int image, CPoint point)
{
    m_pControl->m_ImageList.Draw(dc, image, point, ILD_NORMAL);
}

void CZynPlannerView::OnDrawUpDownIcons(CDC* dc)
{
    if ((GetStyleFlags() & Style::NoMoreIcons) || m_rect.Height() < GetMoreIconSize().cy)
        return;
    const auto draw = [&](const std::vector<CRect>& rects, int image) {
        const CSize size = m_pControl->m_szImage;
        for (const CRect& rect : rects)
            DrawMoreIcon(dc, image,
                         rect.TopLeft() + CSize((rect.Width() - size.cx) / 2, (rect.Height() - size.cy) / 2));
    };
    // Image 0 of the control's list is for up and image 1 for down.
    draw(m_arUpIcons, 0);
    draw(m_arDownIcons, 1);
}

// --- What stands where

int CZynPlannerView::HitTest(CPoint point) const
{
    const int area = HitTestArea(point);
    // The icons lie over the cells and win over an appointment beneath them. Nowhere is searched
    // as well, so appointments outside m_rect can be hit.
    const int appointment = area == Hit::Nowhere || area == Hit::Cells ? HitTestAppointment(point) : 0;
    return appointment ? appointment : area;
}

int CZynPlannerView::HitTestArea(CPoint point) const
{
    if (!m_rect.PtInRect(point))
        return Hit::Nowhere;
    if (GetStyleFlags() & Style::NoMoreIcons)
        return Hit::Cells;
    const auto isIn = [point](const std::vector<CRect>& rects) {
        return std::any_of(rects.begin(), rects.end(), [point](const CRect& rect) { return rect.PtInRect(point); });
    };
    return isIn(m_arUpIcons) ? Hit::UpIcon : isIn(m_arDownIcons) ? Hit::DownIcon : Hit::Cells;
}

int CZynPlannerView::HitTestAppointment(CPoint point) const
{
    const CZynAppointment* appointment = GetAppointmentFromPoint(point);
    const int hit = appointment ? appointment->HitTest(point, IsCrossDayAsMultiDay()) : 0;
    // Moves the appointment's own codes into the planner's numbering and keeps the distance:
    // HitBody becomes Hit::Appointment, and HitBody + 2 becomes Hit::Appointment + 2. 0 stays free
    // for no hit.
    return hit ? hit - CZynAppointment::HitBody + Hit::Appointment : 0;
}

CZynAppointment* CZynPlannerView::GetAppointmentFromPoint(CPoint point) const
{
    // The first match in the control's order wins. The preview of a drag isn't searched, unlike in
    // GetPlaced, and entries of the list may be null.
    for (CZynAppointment* appointment : m_pControl->GetViewAppointments()) {
        if (appointment && appointment->PointInRect(point))
            return appointment;
    }
    return nullptr;
}

COleDateTime CZynPlannerView::GetDateFromPoint(CPoint point) const
{
    for (size_t i = 0; i < m_arDayRects.size(); ++i) {
        CRect rect = m_arDayRects[i];
        // The widened cells can overlap their neighbors by a pixel; the one with the lower index
        // gets it.
        rect.right++; // the line beside a cell is its own
        rect.bottom++;
        if (rect.PtInRect(point))
            return GetDay(int(i));
    }
    return COleDateTime();
}

CRect CZynPlannerView::GetDayRect(const COleDateTime& date) const
{
    const int index = GetDayIndex(date);
    // The rectangles are cleared and refilled during a layout, so their number is compared before
    // indexing; until it matches, the day counts as not shown.
    return index >= 0 && int(m_arDayRects.size()) == GetDayCount() ? m_arDayRects[index] : CRect(0, 0, 0, 0);
}

UINT CZynPlannerView::GetResourceFromPoint(CPoint) const
{
    return m_pControl->GetCurrentResourceID();
}

CString CZynPlannerView::GetToolTipText(CPoint point) const
{
    const CZynAppointment* appointment = GetAppointmentFromPoint(point);
    return appointment ? appointment->GetSummary() : CString();
}

void CZynPlannerView::RefreshToolTips()
{
    // The flag is cleared before the update, so a call that comes back here meanwhile doesn't
    // start another one.
    if (std::exchange(m_bToolTipsOutdated, FALSE))
        m_pControl->UpdateToolTips();
}

// --- What is shown while something is dragged

BOOL CZynPlannerView::IsPreviewShown() const
{
    // Works together with IsHiddenByDrag. A copy shows the original and the preview, a move to
    // another place shows only the preview, and a move over the old place shows only the original.
    return !m_arPreview.IsEmpty() &&
           !(m_pControl->m_bDragDrop && !(m_pControl->m_DropEffect & DROPEFFECT_COPY) && IsDragUnchanged());
}

std::vector<CZynAppointment*> CZynPlannerView::GetPlaced() const
{
    std::vector<CZynAppointment*> placed;
    for (CZynAppointment* appointment : m_pControl->GetViewAppointments()) {
        if (appointment)
            placed.push_back(appointment);
    }
    // Previews go to the end of the list, and painting follows the list, so they are drawn over
    // the others.
    if (IsPreviewShown())
        placed.insert(placed.end(), m_arPreview.begin(), m_arPreview.end());
    return placed;
}

BOOL CZynPlannerView::IsDragged(const CZynAppointment* appointment) const
{
    // DROPEFFECT_NONE is 0, so where dropping isn't possible nothing counts as dragged and the
    // originals look as usual.
    return m_pControl->m_bDragDrop && m_pControl->m_DropEffect &&
           m_pControl->m_lsSelectedApps.Find(const_cast<CZynAppointment*>(appointment));
}

BOOL CZynPlannerView::IsHiddenByDrag(const CZynAppointment* appointment) const
{
    return IsDragged(appointment) && !(m_pControl->m_DropEffect & DROPEFFECT_COPY) && !IsDragUnchanged();
}

// --- Drawing. The theme paints; here stands what is painted.

void CZynPlannerView::OnFillBackground(CDC* dc, const CRect& rect)
{
    Theme().FillPlannerBackground(dc, this, rect);
}

int CZynPlannerView::OnDrawAppointments(CDC* dc, const CRect& clip, const COleDateTime& date)
{
    int hidden = 0;
    for (CZynAppointment* appointment : GetPlaced()) {
        // For the null date everything is drawn without asking for visibility, and the answer is
        // 0.
        if (!Dates::IsNull(date)) {
            if (!appointment->IsOnDate(date))
                continue;
            if (!appointment->IsVisible(date)) {
                // An appointment whose bottom is at or over the top of the clip is hidden above;
                // any other hidden one is reported as below.
                hidden |= clip.top >= appointment->GetRect(date).bottom ? Above : Below;
                continue;
            }
        }
        DrawPlaced(dc, appointment, date);
    }
    return hidden;
}

void CZynPlannerView::DrawPlaced(CDC* dc, CZynAppointment* appointment, const COleDateTime& date)
{
    if (IsHiddenByDrag(appointment))
        return;
    const BOOL isDragged = IsDragged(appointment); // the preview is what looks selected
    if (isDragged)
        appointment->SetSelected(FALSE);
    appointment->OnDraw(dc, this, date);
    // Setting TRUE restores the former state, because IsDragged holds only for appointments in the
    // selected list.
    if (isDragged)
        appointment->SetSelected(TRUE);
}

void CZynPlannerView::OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentViewPiece& piece)
{
    if (dc && dc->GetSafeHdc() && appointment)
        AppointmentPainter(dc, *this, *appointment, piece.flags)
            .DrawInCell(piece, IsDateInSelection(Dates::GetDay(appointment->GetStart())));
}

void CZynPlannerView::OnDrawHeader(CDC* dc, const CRect& rect, int dayWidth)
{
    // A width of 0 would keep the loop below from ever advancing.
    if (dayWidth < 1)
        return;
    Theme().DrawPlannerHeader(dc, this, rect);
    // Draws separators between the days only. For a header from 0 to 700 with days of 100 they
    // stand at 100 to 600; the 4 pixels keep one from appearing at the right edge.
    for (int x = rect.left + dayWidth; x < rect.right - 4; x += dayWidth)
        Theme().DrawPlannerHeaderPane(dc, this, CRect(x, rect.top + 2, x + 2, rect.bottom - 2));
}

void CZynPlannerView::GetCaptionText(const COleDateTime& date, CString& text, const CString& format)
{
    // AdjustCaptionFormat measures through this same method, so an override or upper case is
    // already part of the widths it compares.
    text = Dates::FormatDate(date, format);
    if (GetStyleFlags() & Style::UpperCaseCaptions)
        text.MakeUpper();
}

void CZynPlannerView::OnDrawCaption(CDC* dc, const CRect& rect, const COleDateTime& date, COLORREF color, int alignment,
                                    BOOL highlighted)
{
    CString text;
    // Uses the format that the last layout chose, so a caption is only right after AdjustLayout.
    GetCaptionText(date, text, m_strCaptionFormat);
    OnDrawCaptionText(dc, rect, text, color, alignment, highlighted);
}

void CZynPlannerView::OnDrawCaptionText(CDC* dc, const CRect& rect, const CString& text, COLORREF color, int alignment,
                                        BOOL highlighted)
{
    Theme().DrawPlannerCaptionText(dc, this, rect, text, color, alignment, highlighted);
}

COLORREF CZynPlannerView::OnDrawDayCaption(CDC* dc, const CRect& rect, BOOL today, BOOL selected, BOOL noBorder)
{
    return Theme().DrawPlannerDayCaption(dc, this, rect, today, selected, noBorder, TRUE);
}

void CZynPlannerView::OnFillTimeCell(CDC* dc, const CRect& rect, BOOL working)
{
    Theme().DrawPlannerTimeCell(dc, this, rect, working);
}

COLORREF CZynPlannerView::GetFrameColor(BOOL working, BOOL hourLine) const
{
    return Theme().GetPlannerFrameColor(const_cast<CZynPlannerView*>(this), working, hourLine);
}

COLORREF CZynPlannerView::GetContrastTextColor(COLORREF text, COLORREF back) const
{
    const auto isColor = [](COLORREF color) { return color != NoColor && color != PlannerNoColor; };
    // The text color stays if either color is unset or if one is dark and the other light. Black
    // on white is kept; black on a dark blue is replaced by a gray that stands out.
    if (!isColor(text) || !isColor(back) || CZynGdiPainter::IsDarkColor(text) != CZynGdiPainter::IsDarkColor(back))
        return text;
    return CZynGdiPainter::ContrastingGray(back, NoColor, 0);
}
