/*
 * Gathers an appointment's colours, fonts and flags once, when the painter is made, and then
 * offers the parts from which an appointment is drawn. One constructor reads them from a view and
 * the theme, the other from a print page; both end in Begin, and a null m_view tells later methods
 * that they draw on paper. Callers paint from the ground up: shadow, BeginShape, body and strip,
 * EndShape, frame, then pictures and texts. Pictures cut their room off the rectangle they get, so
 * the title has what is left. The device context is shared by these steps until the destructor
 * restores it.
 */
#include "planner/AppointmentPainter.h"

#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerPrint.h"
#include "planner/ZynPlannerViewDay.h"
#include "theme/ZynVisualManager2003.h"

using Painter = CZynGdiPainter;
using Style = CZynPlannerStyle;
using Draw = CZynPlannerDraw;

namespace
{

// Width and height of the ellipse that rounds a corner, not its radius. BeginShape and DrawFrame
// must use the same value, or the frame would leave the edge of the body.
constexpr int CornerSize = 5;

// How much of a colour is left beside its strip.
constexpr int BodyPercent = 40;        // on white
constexpr int DefaultBodyPercent = 23; // of the theme's colour, which most appointments have
constexpr int DarkBodyPercent = 38;    // on a dark cell
constexpr int TimePercent = 70;        // times are quieter than titles

// Two different values stand for "no colour", so a comparison with one of them isn't enough.
// Blending either as if it were a colour would give a wrong shade.
BOOL IsColor(COLORREF color)
{
    return color != NoColor && color != PlannerNoColor;
}

CString GetTimeText(const COleDateTime& time)
{
    CString text = CZynPlannerDates::FormatTime(time);
    text.MakeLower();
    return text;
}

}

// Members are initialised in the header's order, and some read earlier ones: m_isAcross needs
// m_isLong, m_secondBack needs m_back. SaveDC has to run before Begin changes the context.
AppointmentPainter::AppointmentPainter(CDC* dc, const CZynPlannerView& view, const CZynAppointment& appointment,
                                       DWORD pieceFlags)
    : m_dc(dc), m_view(&view), m_control(view.GetControl()), m_appointment(appointment), m_flags(pieceFlags),
      m_style(view.GetStyleFlags()), m_rowHeight(view.GetRowHeight()), m_textOptions(view.m_nTextOptions),
      m_showsFinish(view.IsShowFinishTime()), m_isLong(appointment.IsAllOrMultiDay(view.IsCrossDayAsMultiDay())),
      m_isAcross(m_isLong || view.IsTimeAcross()), m_isSelected(appointment.IsSelected()), m_before(dc->SaveDC()),
      m_back(appointment.GetBackgroundColor()), m_secondBack(m_back), m_text(appointment.GetForegroundColor())
{
    auto* themeView = const_cast<CZynPlannerView*>(&view);
    // The colours go to the theme already filled, with the appointment's own or the system's frame
    // colour, so one that it leaves alone still has a value.
    COLORREF secondBorder = m_border = SystemInfo().m_clrWindowFrame;
    Theme().GetPlannerCellColors(themeView, appointment.IsSelected(), !m_isLong, m_style, m_back, m_secondBack,
                                 m_border, secondBorder, m_text);
    m_strip = Theme().GetAppointmentBackColor(themeView, const_cast<CZynAppointment*>(&appointment));
    auto* flat = DYNAMIC_DOWNCAST(CZynVisualManager2003, &Theme());
    // The cast gives null for a theme that doesn't derive from the 2003 manager; the window colour
    // then stands for the cells.
    m_cell = flat ? flat->GetPlannerWorkingBackColor(themeView) : SystemInfo().m_clrWindow;
    // High contrast keeps the colours as they came. Mixing changes m_back, so it must be done
    // before the text colours are fitted to it.
    if (!SystemInfo().IsHighContrastMode())
        MixBody();
    m_text = view.GetContrastTextColor(m_text, m_back);
    // The theme may have no colour for times. Begin then derives one from m_text, which is why
    // that is settled first.
    m_timeText = Theme().GetAppointmentColor(themeView, appointment.IsSelected(), !m_isLong, m_style);
    if (IsColor(m_timeText))
        m_timeText = view.GetContrastTextColor(m_timeText, m_back);

    const DWORD draw = view.GetDrawFlags();
    const BOOL inCells = !view.IsKindOf(RUNTIME_CLASS(CZynPlannerViewDay)); // weeks and months
    const DWORD boldFlag = m_isLong ? Draw::BoldLong : inCells ? Draw::BoldTimedInCells : Draw::BoldTimed;
    // The plain font is fetched first because titles fall back to it when the draw flags don't ask
    // for bold ones.
    m_textFont = view.GetFont(FALSE, FALSE);
    m_titleFont = draw & boldFlag ? view.GetFont(TRUE, FALSE) : m_textFont;
    Begin();
}

// Ink on white, without pictures. Nothing is selected there.
AppointmentPainter::AppointmentPainter(CDC* dc, const CZynPlannerPrint& page, const CZynAppointment& appointment,
                                       DWORD pieceFlags)
    : m_dc(dc), m_appointment(appointment), m_flags(pieceFlags),
      m_style(page.GetStyleFlags() | Style::NoImages | Style::NoRecurrenceIcon | Style::LongTimesAsText |
              Style::StripInMonthAndWeek),
      m_unit(page.GetUnit()), m_rowHeight(page.GetRowHeight()), m_textOptions(page.GetTextOptions()),
      m_showsFinish(page.IsDrawTimeFinish()), m_isLong(page.IsLongAppointment(&appointment)), m_isAcross(m_isLong),
      m_before(dc->SaveDC())
{
    page.GetAppointmentColors(appointment, m_back, m_text, m_strip, m_border);
    // Without a duration colour the strip takes the appointment's own colour at full strength.
    // This has to happen before the next step pales m_back.
    const BOOL hasOwn = IsColor(appointment.GetBackgroundColor());
    if (hasOwn && !IsColor(appointment.GetDurationColor()))
        m_strip = m_back;
    if (hasOwn && Has(Style::FlatStrip)) // as pale as on the screen
        m_back = Painter::BlendColors(m_back, RGB(255, 255, 255), BodyPercent);
    // Equal colours make FillBody paint paper plainly, even with the gradient style.
    m_secondBack = m_back;
    // Text and ground that are both dark or both light can't be told apart, so the text becomes a
    // gray that contrasts.
    if (Painter::IsDarkColor(m_back) == Painter::IsDarkColor(m_text))
        m_text = Painter::ContrastingGray(m_back);

    const DWORD boldFlag = m_isLong ? Draw::BoldLong : page.HasHours() ? Draw::BoldTimed : Draw::BoldTimedInCells;
    m_textFont = page.GetFont(FALSE);
    m_titleFont = page.GetFont((page.GetDrawFlags() & boldFlag) != 0);
    Begin();
}

// Takes back the fonts, text colours and background mode set since construction. The context must
// therefore outlive the painter.
AppointmentPainter::~AppointmentPainter()
{
    m_dc->RestoreDC(m_before);
}

// Runs last in both constructors, as it needs the final m_text and m_back. At 70 percent, black
// text on a white body gives times a gray of about 77 in each channel.
void AppointmentPainter::Begin()
{
    if (!IsColor(m_timeText)) // on a full colour a quieter one couldn't be read
        m_timeText = Has(Style::FlatStrip) && IsColor(m_back) && !SystemInfo().IsHighContrastMode()
                         ? Painter::BlendColors(m_text, m_back, TimePercent)
                         : m_text;
    m_dc->SetBkMode(TRANSPARENT);
}

// Beside a flat strip a body of the same colour would hide it, so it is a paler one.
void AppointmentPainter::MixBody()
{
    if (!Has(Style::FlatStrip) || Has(Style::GradientBody) || !IsColor(m_strip))
        return;
    // On a light cell a blue strip of 0, 0, 255 gives a body of about 153, 153, 255 if the colour
    // is the appointment's own (40 percent). One without its own colour gets the paler 23 percent.
    // On a dark cell the mix goes towards the cell, as white would glare there.
    const BOOL isOwn = IsColor(m_appointment.GetBackgroundColor());
    m_back = m_secondBack =
        Painter::IsDarkColor(m_cell)
            ? Painter::BlendColors(m_strip, m_cell, DarkBodyPercent)
            : Painter::BlendColors(m_strip, RGB(255, 255, 255), isOwn ? BodyPercent : DefaultBodyPercent);
}

// The view knows the screen's scale; paper multiplies by its unit, so 6 becomes 24 with a unit of
// 4.
int AppointmentPainter::Scale(int value) const
{
    return m_view ? m_view->Scale(value) : value * m_unit;
}

// --- Shapes

void AppointmentPainter::BeginShape(const CRect& rect)
{
    // There is one place for the saved state, so shapes can't be nested, and EndShape must follow
    // before the next BeginShape.
    m_shapeBefore = m_dc->SaveDC();
    if (!Has(Style::RoundCorners)) {
        m_dc->IntersectClipRect(rect);
        return;
    }
    CRgn shape;
    // GDI leaves the last column and row out of a round rectangle's region, hence the 1 added at
    // the right and bottom.
    shape.CreateRoundRectRgn(rect.left, rect.top, rect.right + 1, rect.bottom + 1, CornerSize, CornerSize);
    const auto straighten = [&shape](const CRect& edge) {
        CRgn strip;
        strip.CreateRectRgnIndirect(edge);
        shape.CombineRgn(&shape, &strip, RGN_OR);
    };
    // A full strip of 4 pixels joined to the region fills both corners of an edge. Long
    // appointments go on at the left and right, timed ones at the top and bottom, unless
    // m_isAcross says otherwise.
    const int corner = CornerSize - 1;
    if (!StartsHere())
        straighten(m_isAcross ? CRect(rect.left, rect.top, rect.left + corner, rect.bottom)
                              : CRect(rect.left, rect.top, rect.right, rect.top + corner));
    if (!EndsHere())
        straighten(m_isAcross ? CRect(rect.right - corner, rect.top, rect.right, rect.bottom)
                              : CRect(rect.left, rect.bottom - corner, rect.right, rect.bottom));
    // The intersection keeps an earlier clip, such as that of the area being painted. GDI copies
    // the region, so the local one may go.
    m_dc->SelectClipRgn(&shape, RGN_AND);
}

// Fonts and colours selected since BeginShape are lost here too; text methods select their own
// again.
void AppointmentPainter::EndShape()
{
    m_dc->RestoreDC(m_shapeBefore);
}

// Has to be called before BeginShape, whose clip would cut the shadow off, and before the body,
// which covers the part beneath it. Paper and long appointments have none; a selected one has it
// just with thick selection or a visible flat strip.
void AppointmentPainter::DrawShadow(const CRect& rect)
{
    const BOOL selectedToo = Has(Style::ThickSelection) || (Has(Style::FlatStrip) && !Has(Style::NoStrip));
    if (!m_view || !m_view->UseAppointmentShadow() || Has(Style::NoShadow) || m_isLong ||
        (m_isSelected && !selectedToo))
        return;
    Painter painter(*m_dc);
    if (Has(Style::RoundCorners))
        painter.DrawShadow(rect - CPoint(3, 3), 8, 100, 70);
    else
        painter.DrawShadow(rect, 5, 100, 50);
}

// Without a colour nothing is painted, and the ground of the cell stays visible.
void AppointmentPainter::FillBody(const CRect& rect)
{
    if (!IsColor(m_back))
        return;
    if (Has(Style::GradientBody) && IsColor(m_secondBack) && m_secondBack != m_back)
        Painter(*m_dc).FillGradient(rect, m_back, m_secondBack, TRUE);
    else
        m_dc->FillSolidRect(rect, m_back);
}

void AppointmentPainter::FillStrip(const CRect& rect)
{
    // With round corners the duration colour comes before the theme's strip colour. A flat strip
    // without a colour leaves its room empty.
    if (Has(Style::FlatStrip)) {
        const COLORREF own = m_appointment.GetDurationColor();
        const COLORREF color = Has(Style::RoundCorners) && IsColor(own) ? own : m_strip;
        if (IsColor(color))
            m_dc->FillSolidRect(rect, color);
        return;
    }
    if (IsColor(m_strip))
        m_dc->FillSolidRect(rect, m_strip);
    // Older looks part strip and body by a line one pixel wide, which is there even if the strip
    // has no colour.
    m_dc->FillSolidRect(CRect(rect.right - 1, rect.top, rect.right, rect.bottom), m_border);
}

// Row by row it gets one pixel shorter: a square of 6 gives rows of 6, 5, 4, 3, 2 and 1, with the
// right angle at the top left.
void AppointmentPainter::FillMoment(const CRect& rect)
{
    const int size = std::min(rect.Width(), rect.Height());
    for (int i = 0; i < size; ++i)
        m_dc->FillSolidRect(CRect(rect.left, rect.top + i, rect.left + size - i, rect.top + i + 1), m_strip);
}

// Just the flat look with square corners does without a frame, and there too selection, paper and
// high contrast bring it back.
BOOL AppointmentPainter::HasFrame() const
{
    const BOOL flat = Has(Style::FlatStrip) && !Has(Style::RoundCorners);
    return !flat || m_isSelected || !m_view || SystemInfo().IsHighContrastMode(); // where it is as black as the day
}

void AppointmentPainter::DrawFrame(const CRect& rect)
{
    if (!HasFrame())
        return;
    const int width = m_isSelected && Has(Style::ThickSelection) ? Scale(2) : m_unit;
    CBrush brush(m_border);
    if (Has(Style::RoundCorners)) {
        CRgn shape;
        shape.CreateRoundRectRgn(rect.left, rect.top, rect.right + 1, rect.bottom + 1, CornerSize, CornerSize);
        m_dc->FrameRgn(&shape, &brush, width, width);
        return;
    }
    // An edge across which it goes on stays open.
    const BOOL left = !m_isAcross || StartsHere(), right = !m_isAcross || EndsHere();
    m_dc->FillRect(CRect(rect.left, rect.top, rect.right, rect.top + width), &brush);
    m_dc->FillRect(CRect(rect.left, rect.bottom - width, rect.right, rect.bottom), &brush);
    if (left)
        m_dc->FillRect(CRect(rect.left, rect.top, rect.left + width, rect.bottom), &brush);
    if (right)
        m_dc->FillRect(CRect(rect.right - width, rect.top, rect.right, rect.bottom), &brush);
    // The screen's constructor alone sets m_isSelected, so m_view isn't null when it is tested
    // here.
    if (m_isSelected && !m_isLong && !Has(Style::ThickSelection) && m_view->IsKindOf(RUNTIME_CLASS(CZynPlannerViewDay)))
        DrawSelectionBars(rect, brush);
}

// Older looks have no other sign of a selected one among the hours.
void AppointmentPainter::DrawSelectionBars(const CRect& rect, CBrush& border)
{
    // The bars reach outside the appointment's rectangle and overlap its edge by one pixel, so
    // their borders merge with the frame. They can't be drawn inside BeginShape and EndShape.
    const int height = GetStripWidth() - 1;
    for (const CRect& bar : {CRect(rect.left, rect.top - height, rect.right, rect.top + 1),
                             CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom + height)}) {
        m_dc->FillSolidRect(bar, IsColor(m_strip) ? m_strip : m_back);
        m_dc->FrameRect(bar, &border);
    }
}

// --- Pictures

BOOL AppointmentPainter::HasRecurrenceIcon() const
{
    return m_appointment.IsRecurrence() && !Has(Style::NoRecurrenceIcon);
}

int AppointmentPainter::GetImageCount() const
{
    // The recurrence test yields 0 or 1 and can be added as a number.
    return HasRecurrenceIcon() + (Has(Style::NoImages) ? 0 : int(m_appointment.GetImages().GetCount()));
}

int AppointmentPainter::GetImagesWidth() const
{
    // The extra pixel for each picture is the same step that DrawImages takes.
    return GetImageCount() * (CZynPlannerManagerCtrl::GetStandardIconSize().cx + 1);
}

// Moves one side of the room past each picture drawn, so the caller can go on with the rest. It
// stops at the first one without room, and those already drawn stay.
BOOL AppointmentPainter::DrawImages(CRect& room, BOOL fromRight)
{
    const CSize size = CZynPlannerManagerCtrl::GetStandardIconSize();
    if (GetImageCount() == 0 || size.cx == 0)
        return TRUE;
    std::vector<int> images;
    // The recurrence sign needs one and a half times its width, 24 pixels for an icon of 16. In
    // less room it is dropped without counting as left out.
    if (HasRecurrenceIcon() && room.Width() * 2 >= size.cx * 3)
        images.push_back(m_appointment.IsRecurrenceException() ? 1 : 0);
    if (!Has(Style::NoImages)) {
        const CList<int, int>& own = m_appointment.GetImages();
        for (POSITION position = own.GetHeadPosition(); position;)
            images.push_back(own.GetNext(position));
    }
    // Without a body colour the ground is inferred from the text: light text means a dark ground,
    // and the other way round.
    const COLORREF ground = IsColor(m_back)                 ? m_back
                            : Painter::IsLightColor(m_text) ? RGB(0, 0, 0)
                                                            : RGB(255, 255, 255);
    // Pictures are centred in the first row, not in the height of a tall box, so they stand beside
    // the first line of text.
    const int y = room.top + (std::min(room.Height(), m_rowHeight) - size.cy) / 2;
    for (const int image : images) {
        if (room.Width() < size.cx + 1)
            return FALSE;
        const int x = fromRight ? room.right - size.cx - 1 : room.left + 1;
        CZynPlannerManagerCtrl::DrawStandardIcon(m_dc, CPoint(x, y), image, ground);
        (fromRight ? room.right : room.left) += fromRight ? -size.cx - 1 : size.cx + 1;
    }
    return TRUE;
}

// --- Texts

int AppointmentPainter::GetTextWidth(const CString& text, BOOL isTitle) const
{
    // Measuring puts the earlier font back, so it may be called between selecting a font and
    // drawing with it.
    CFont* before = m_dc->SelectObject(isTitle ? m_titleFont : m_textFont);
    const int width = m_dc->GetTextExtent(text).cx;
    m_dc->SelectObject(before);
    return width;
}

int AppointmentPainter::GetLineHeight() const
{
    // Unlike GetTextWidth this leaves the title font selected; the drawing methods select theirs
    // anyway.
    m_dc->SelectObject(m_titleFont);
    TEXTMETRIC metrics;
    m_dc->GetTextMetrics(&metrics);
    return metrics.tmHeight;
}

int AppointmentPainter::GetSpaceWidth() const
{
    return GetTextWidth(u" ", FALSE);
}

CString AppointmentPainter::GetStartText() const
{
    // For one from 22:00 to 2:00 the piece on the second day starts at midnight, the beginning of
    // the day on which it finishes.
    const BOOL startsEarlier = !m_isLong && !StartsHere() && EndsHere();
    return startsEarlier ? GetTimeText(CZynPlannerDates::GetDay(m_appointment.GetFinish()))
                         : m_appointment.GetStartText();
}

CString AppointmentPainter::GetFinishText() const
{
    // The piece on the first day ends at that same midnight, so both methods ask for the day of
    // the finish.
    const BOOL endsLater = !m_isLong && StartsHere() && !EndsHere();
    return endsLater ? GetTimeText(CZynPlannerDates::GetDay(m_appointment.GetFinish())) : m_appointment.GetFinishText();
}

int AppointmentPainter::GetTimeWidth() const
{
    // The sign for the morning may be wider than the one for the evening.
    return std::max(GetTextWidth(GetTimeText(COleDateTime(2005, 1, 1, 11, 59, 0)), FALSE),
                    GetTextWidth(GetTimeText(COleDateTime(2005, 1, 1, 23, 59, 0)), FALSE));
}

void AppointmentPainter::DrawTime(const CRect& room, const CString& time, Alignment alignment)
{
    m_dc->SelectObject(m_textFont);
    m_dc->SetTextColor(ReadableColor(m_dc, room, m_timeText));
    const UINT format = alignment == Right ? DT_RIGHT : alignment == Centred ? DT_CENTER : DT_LEFT;
    m_dc->DrawText(time, CRect(room), format | DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

BOOL AppointmentPainter::DrawTitle(const CRect& room, Alignment alignment, BOOL wrap)
{
    CString title = m_appointment.GetDescription();
    if (title.IsEmpty())
        return TRUE;
    if (room.Width() < GetLineHeight()) // single letters below each other say nothing
        return FALSE;
    m_dc->SelectObject(m_titleFont);
    m_dc->SetTextColor(ReadableColor(m_dc, room, m_text));
    // A title with a line break doesn't count as fitting, however short, so drawing it on one line
    // reports FALSE.
    const BOOL fits = m_dc->GetTextExtent(title).cx <= room.Width() && title.Find(u'\n') < 0;
    const UINT format = DT_NOPREFIX | DT_END_ELLIPSIS | (alignment == Centred && fits ? DT_CENTER : DT_LEFT);
    if (!wrap || fits) {
        title.Remove(u'\r');
        title.Replace(u'\n', u' ');
        m_dc->DrawText(title, CRect(room), format | DT_SINGLELINE | (wrap ? DT_TOP : DT_VCENTER));
        return fits;
    }
    // Measured first, because drawing with an ellipsis doesn't tell what was cut. The width can
    // grow past the room when a single word is wider than it.
    CRect needed(0, 0, room.Width(), 0);
    m_dc->DrawText(title, needed, DT_NOPREFIX | DT_WORDBREAK | DT_CALCRECT);
    // DT_EDITCONTROL leaves out a last line that would be visible only in part.
    m_dc->DrawText(title, CRect(room), format | DT_WORDBREAK | DT_EDITCONTROL);
    return needed.Height() <= room.Height() && needed.Width() <= room.Width();
}
