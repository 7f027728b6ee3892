/*
 * Implements the trackbar, a thumb that mouse, wheel, keys or messages move along a channel
 * between a minimum and a maximum. Handle takes the messages and hands input to Press, PageTo,
 * PressKey and Release; the number changes in SetPosition, and Tell reports to the parent as a
 * scroll message. Layout isn't stored: GetLayout derives it from client size and style whenever it
 * is needed, so painting, hit testing and the conversion between numbers and pixels agree. The
 * parent runs its own code while it is told something and may destroy the window, which is why
 * IsAlive is asked before going on.
 */
#include <algorithm>
#include <cstdint>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/com/Accessibility.h"
#include "platform/controls/Control.h"
#include "platform/controls/RangeControls.h"
#include "platform/gdi/Gdi.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"

namespace platform
{

namespace
{

class Trackbar final : public Control
{
public:
    using Control::Control;
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    static constexpr UINT_PTR PageTimer = 0x7001; // classes over this one have timers of their own

    // Where the parts lie, along the bar and across it.
    struct Layout {
        int length, thumbWidth, thumbTop, thumbBottom;
        int channelStart, channelEnd, channelTop, channelBottom;
    };

    void Paint(HDC dc, const RECT& client) override;

    bool IsVertical() const { return Has(TBS_VERT); }
    int Range() const { return std::max(m_maximum - m_minimum, 0); }
    // A page of 0 means that none was given, and a fifth of the range stands in: 20 for 0 to 100,
    // but 1 for 0 to 3, so that a page step still moves.
    int PageSize() const { return m_page > 0 ? m_page : std::max(Range() / 5, 1); }
    RECT Place(int start, int top, int end, int bottom) const;
    Layout GetLayout() const;
    RECT ThumbRect() const;
    int PlaceOf(int number) const; // the middle of the thumb, along the bar
    int NumberAt(int place) const;
    int TickCount() const; // without the first and the last
    // Doesn't check the index; callers ask HasTick first or stay below TickCount.
    int TickNumber(LONG_PTR index) const;
    bool HasTick(LONG_PTR index) const;

    void SetPosition(int position, bool redraws);
    void SetRange(int minimum, int maximum, bool redraws);
    void Tell(int code);
    void Step(int delta, int code);
    void PageTo(POINT point);
    void Press(POINT point);
    void Release();
    bool PressKey(WPARAM key);

    // SetPosition keeps m_position between the two limits. If the maximum lies below the minimum,
    // the range counts as empty and the position is the minimum.
    int m_minimum = 0, m_maximum = 100, m_position = 0;
    int m_selectionStart = 0, m_selectionEnd = 0;
    int m_page = 0, m_line = 1;
    int m_tickFrequency = 1;
    std::vector<int> m_ticks; // set one by one
    int m_thumbLength = 0;    // the caller's
    // Press leaves Idle and Release returns to it. In both other states the window has asked for
    // the mouse capture; the page timer belongs to Paging.
    enum { Idle, Dragging, Paging } m_state = Idle;
    int m_grip = 0; // from the middle of the thumb
    bool m_isHot = false;
};

// --- Layout

RECT Trackbar::Place(int start, int top, int end, int bottom) const
{
    // Lets the rest of the code think in one direction: Place(10, 2, 21, 22) is {10, 2, 21, 22} in
    // a horizontal bar and {2, 10, 22, 21} in a vertical one.
    return IsVertical() ? RECT{top, start, bottom, end} : RECT{start, top, end, bottom};
}

Trackbar::Layout Trackbar::GetLayout() const
{
    const RECT client = Client();
    const int thickness = IsVertical() ? client.right : client.bottom;
    const DWORD style = Style();
    const bool hasTicks = !(style & TBS_NOTICKS), isBoth = style & TBS_BOTH;
    const int tickRoom = hasTicks ? Scaled(6) : 0, margin = Scaled(2);

    Layout layout{};
    layout.length = IsVertical() ? client.bottom : client.right;
    int thumb = m_thumbLength && style & TBS_FIXEDLENGTH ? m_thumbLength : Scaled(20);
    // The thumb shrinks to leave room for margins and ticks, but not below Scaled(8). With Scaled
    // leaving numbers as they are and a thickness of 30, ticks on one side leave 30 - 4 - 6 = 20,
    // ticks on both sides 30 - 4 - 12 = 14.
    thumb = std::max(std::min(thumb, thickness - 2 * margin - (isBoth ? 2 : 1) * tickRoom), Scaled(8));
    // Setting the lowest bit makes the width odd, so the thumb has a true middle pixel: a length
    // of 20 gives 10 | 1 = 11, with 5 pixels on either side.
    layout.thumbWidth = (thumb / 2) | 1;
    layout.thumbTop = isBoth || !hasTicks ? (thickness - thumb) / 2 : style & TBS_TOP ? margin + tickRoom : margin;
    layout.thumbBottom = layout.thumbTop + thumb;
    layout.channelStart = Scaled(4);
    layout.channelEnd = std::max(layout.length - Scaled(4), layout.channelStart);
    const int channel = Scaled(style & TBS_ENABLESELRANGE ? 8 : 4);
    layout.channelTop = layout.thumbTop + (thumb - channel) / 2;
    layout.channelBottom = layout.channelTop + channel;
    return layout;
}

int Trackbar::PlaceOf(int number) const
{
    const Layout layout = GetLayout();
    // The middle of the thumb starts half a thumb inside the channel, so its edges stay within.
    // With a channel from 4 to 115 and a width of 11, the start is 9 and the room 100; in a range
    // of 0 to 100 the number 50 lies at 59.
    const int start = layout.channelStart + layout.thumbWidth / 2;
    const int room = std::max(layout.channelEnd - layout.channelStart - layout.thumbWidth, 0);
    // The product is formed in 64 bits, as a wide range times the room can exceed an int. An empty
    // range has one place, and testing for it avoids a division by zero.
    return Range() ? start + int((int64_t(number) - m_minimum) * room / Range()) : start;
}

int Trackbar::NumberAt(int place) const
{
    const Layout layout = GetLayout();
    const int start = layout.channelStart + layout.thumbWidth / 2;
    const int room = layout.channelEnd - layout.channelStart - layout.thumbWidth;
    // A bar too short for the thumb to travel says nothing about the number, so the present one
    // stays.
    if (room <= 0)
        return m_position;
    const int64_t offset = std::clamp(place - start, 0, room);
    // Adding half the room rounds to the nearest number. With a room of 100 and a range of 0 to
    // 10, an offset of 26 gives (260 + 50) / 100 = 3, where plain division would give 2.
    return m_minimum + int((offset * Range() + room / 2) / room);
}

RECT Trackbar::ThumbRect() const
{
    const Layout layout = GetLayout();
    const int start = PlaceOf(m_position) - layout.thumbWidth / 2;
    return Place(start, layout.thumbTop, start + layout.thumbWidth, layout.thumbBottom);
}

int Trackbar::TickCount() const
{
    // Automatic ticks stand for each number strictly between the limits: 0 to 10 has 9, and index
    // 0 is the number 1. The tick frequency plays no part here; those who count or draw apply it.
    return Has(TBS_AUTOTICKS) ? std::max(Range() - 1, 0) : int(m_ticks.size());
}

bool Trackbar::HasTick(LONG_PTR index) const
{
    return index >= 0 && index < TickCount();
}

int Trackbar::TickNumber(LONG_PTR index) const
{
    return Has(TBS_AUTOTICKS) ? m_minimum + 1 + int(index) : m_ticks[size_t(index)];
}

// --- Changes

void Trackbar::SetPosition(int position, bool redraws)
{
    // The upper bound is raised to the minimum because std::clamp is undefined when its bounds are
    // the wrong way round.
    position = std::clamp(position, m_minimum, std::max(m_minimum, m_maximum));
    if (position == std::exchange(m_position, position))
        return;
    if (redraws)
        Redraw();
    // Accessibility clients are told of each change, but the parent isn't: callers acting for the
    // user do that with Tell, so a program's own TBM_SETPOS doesn't echo back to it.
    TellReaders(EVENT_OBJECT_VALUECHANGE);
}

void Trackbar::SetRange(int minimum, int maximum, bool redraws)
{
    m_minimum = minimum;
    m_maximum = maximum;
    // Pulls the old position into the new limits. It doesn't redraw, since the whole bar is
    // redrawn below if wanted.
    SetPosition(m_position, false);
    m_selectionStart = std::clamp(m_selectionStart, minimum, std::max(minimum, maximum));
    m_selectionEnd = std::clamp(m_selectionEnd, minimum, std::max(minimum, maximum));
    if (redraws)
        Redraw();
}

void Trackbar::Tell(int code)
{
    // Just these two codes carry the position, and MAKEWPARAM keeps its low 16 bits. A parent with
    // larger numbers has to ask with TBM_GETPOS.
    const bool hasNumber = code == TB_THUMBPOSITION || code == TB_THUMBTRACK;
    SendMessageW(Parent(), IsVertical() ? WM_VSCROLL : WM_HSCROLL, MAKEWPARAM(code, hasNumber ? m_position : 0),
                 reinterpret_cast<LPARAM>(m_window));
}

void Trackbar::Step(int delta, int code)
{
    const int before = m_position;
    // Summed in 64 bits and clamped before narrowing, so a large page near the end of the int
    // range can't wrap round.
    const int64_t wanted = int64_t(m_position) + delta;
    SetPosition(int(std::clamp<int64_t>(wanted, m_minimum, std::max(m_minimum, m_maximum))), true);
    if (m_position != before)
        Tell(code);
}

// Moves one page towards the point. Where the point is level with the thumb nothing happens, which
// ends repeated paging once the thumb has arrived there.
void Trackbar::PageTo(POINT point)
{
    const int place = IsVertical() ? point.y : point.x;
    const RECT thumb = ThumbRect();
    const int start = IsVertical() ? thumb.top : thumb.left, end = IsVertical() ? thumb.bottom : thumb.right;
    if (place < start)
        Step(-PageSize(), TB_PAGEUP);
    else if (place >= end)
        Step(PageSize(), TB_PAGEDOWN);
}

void Trackbar::Press(POINT point)
{
    if (!TakeFocus(m_window))
        return;
    SetCapture(m_window);
    const RECT thumb = ThumbRect();
    if (!Has(TBS_NOTHUMB) && PtInRect(&thumb, point)) {
        m_state = Dragging;
        // Remembers how far from the thumb's middle it was gripped, so the first move doesn't make
        // it jump. With the middle at 59 and a press at 62 the grip is 3, and a move to 72 is read
        // as 69.
        m_grip = (IsVertical() ? point.y : point.x) - PlaceOf(m_position);
        Redraw();
        return;
    }
    m_state = Paging;
    // Waits 400 ms before the first repeat; WM_TIMER then shortens the interval. The timer runs
    // before PageTo tells the parent, so a release caused from there finds it and stops it.
    SetTimer(m_window, PageTimer, 400, nullptr);
    PageTo(point);
}

void Trackbar::Release()
{
    // Going Idle first makes a nested or second call return at once, so the end of a track is told
    // once. A button released without a press ends here too.
    const auto state = std::exchange(m_state, Idle);
    if (state == Idle)
        return;
    KillTimer(m_window, PageTimer);
    if (GetCapture() == m_window)
        ReleaseCapture();
    Redraw();
    if (state == Dragging)
        Tell(TB_THUMBPOSITION);
    if (IsAlive())
        Tell(TB_ENDTRACK);
}

// Answers whether the key belongs to the bar, not whether the thumb moved; Handle sends
// TB_ENDTRACK even after a step that changed nothing.
bool Trackbar::PressKey(WPARAM key)
{
    switch (key) {
    case VK_LEFT:
    case VK_UP: Step(-m_line, TB_LINEUP); return true;
    case VK_RIGHT:
    case VK_DOWN: Step(m_line, TB_LINEDOWN); return true;
    case VK_PRIOR: Step(-PageSize(), TB_PAGEUP); return true;
    case VK_NEXT: Step(PageSize(), TB_PAGEDOWN); return true;
    case VK_HOME: Step(m_minimum - m_position, TB_TOP); return true;
    case VK_END: Step(m_maximum - m_position, TB_BOTTOM); return true;
    default: return false;
    }
}

LRESULT Trackbar::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    const POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    const int number = int(lParam);
    switch (message) {
    case TBM_GETPOS: return m_position;
    case TBM_GETRANGEMIN: return m_minimum;
    case TBM_GETRANGEMAX: return m_maximum;
    case TBM_SETPOS: SetPosition(number, wParam != 0); return 0;
    // Both limits are signed 16-bit halves of one parameter, so this message reaches from -32768
    // to 32767; wider limits come through the two messages below.
    case TBM_SETRANGE: SetRange(SHORT(LOWORD(lParam)), SHORT(HIWORD(lParam)), wParam != 0); return 0;
    case TBM_SETRANGEMIN: SetRange(number, m_maximum, wParam != 0); return 0;
    case TBM_SETRANGEMAX: SetRange(m_minimum, number, wParam != 0); return 0;

    // The 2 counts the ticks at the limits. For 0 to 100 with a frequency of 10 that is 2 + 99 /
    // 10 = 11.
    case TBM_GETNUMTICS: return Has(TBS_NOTICKS) ? 0 : 2 + TickCount() / (Has(TBS_AUTOTICKS) ? m_tickFrequency : 1);
    case TBM_GETTIC: return HasTick(LONG_PTR(wParam)) ? TickNumber(LONG_PTR(wParam)) : -1;
    case TBM_GETTICPOS: return HasTick(LONG_PTR(wParam)) ? PlaceOf(TickNumber(LONG_PTR(wParam))) : -1;
    case TBM_SETTIC:
        if (number <= m_minimum || number >= m_maximum)
            return FALSE;
        // Keeps the ticks sorted; a number set twice is stored twice.
        m_ticks.insert(std::lower_bound(m_ticks.begin(), m_ticks.end(), number), number);
        Redraw();
        return TRUE;
    case TBM_SETTICFREQ:
        m_tickFrequency = std::max(int(wParam), 1);
        Redraw();
        return 0;
    case TBM_CLEARTICS:
        m_ticks.clear();
        if (wParam)
            Redraw();
        return 0;

    case TBM_GETSELSTART: return m_selectionStart;
    case TBM_GETSELEND: return m_selectionEnd;
    case TBM_SETSEL:
        m_selectionStart = SHORT(LOWORD(lParam));
        m_selectionEnd = SHORT(HIWORD(lParam));
        // The limits don't change: SetRange is called for its clamping of the selection and its
        // redraw. The other selection messages use it the same way.
        SetRange(m_minimum, m_maximum, wParam != 0);
        return 0;
    case TBM_SETSELSTART:
        m_selectionStart = number;
        SetRange(m_minimum, m_maximum, wParam != 0);
        return 0;
    case TBM_SETSELEND:
        m_selectionEnd = number;
        SetRange(m_minimum, m_maximum, wParam != 0);
        return 0;
    case TBM_CLEARSEL:
        m_selectionStart = m_selectionEnd = m_minimum;
        if (wParam)
            Redraw();
        return 0;

    case TBM_GETPAGESIZE: return PageSize();
    case TBM_SETPAGESIZE: {
        const int old = PageSize();
        m_page = std::max(number, 0);
        return old;
    }
    case TBM_GETLINESIZE: return m_line;
    case TBM_SETLINESIZE: return std::exchange(m_line, std::max(number, 1));
    case TBM_GETTHUMBRECT: *reinterpret_cast<RECT*>(lParam) = ThumbRect(); return 0;
    case TBM_GETCHANNELRECT: {
        const Layout layout = GetLayout();
        *reinterpret_cast<RECT*>(lParam) = {layout.channelStart, layout.channelTop, layout.channelEnd,
                                            layout.channelBottom};
        return 0;
    }
    case TBM_GETTHUMBLENGTH: {
        const Layout layout = GetLayout();
        return layout.thumbBottom - layout.thumbTop;
    }
    case TBM_SETTHUMBLENGTH:
        m_thumbLength = int(wParam);
        Redraw();
        return 0;

    case WM_GETDLGCODE: return DLGC_WANTARROWS;
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
    case WM_SIZE: Redraw(); return 0;
    case WM_KEYDOWN:
        if (!PressKey(wParam))
            break;
        if (IsAlive())
            Tell(TB_ENDTRACK);
        return 0;
    case WM_MOUSEWHEEL: Step(SHORT(HIWORD(wParam)) > 0 ? -m_line : m_line, TB_THUMBPOSITION); return 0;
    case WM_LBUTTONDOWN: Press(point); return 0;
    case WM_LBUTTONUP: Release(); return 0;
    case WM_CANCELMODE: Release(); return 0;
    case WM_TIMER:
        if (wParam != PageTimer)
            break;
        // Setting a timer with the same number replaces it, so repeats after the first come every
        // 60 ms. The timer message brings no mouse position, hence the question for the cursor.
        SetTimer(m_window, PageTimer, 60, nullptr);
        POINT cursor;
        GetCursorPos(&cursor);
        ScreenToClient(m_window, &cursor);
        PageTo(cursor);
        return 0;
    case WM_MOUSEMOVE: {
        if (m_state == Dragging) {
            const int before = m_position;
            SetPosition(NumberAt((IsVertical() ? point.y : point.x) - m_grip), true);
            if (m_position != before)
                Tell(TB_THUMBTRACK);
            return 0;
        }
        const RECT thumb = ThumbRect();
        if (const bool isHot = PtInRect(&thumb, point); std::exchange(m_isHot, isHot) != isHot) {
            Redraw();
            // Leave tracking has to be requested anew after it has fired. Without it a pointer
            // that goes straight from the thumb out of the window would leave the thumb drawn as
            // hot.
            TRACKMOUSEEVENT track{sizeof track, TME_LEAVE, m_window, 0};
            TrackMouseEvent(&track);
        }
        return 0;
    }
    case WM_MOUSELEAVE:
        if (std::exchange(m_isHot, false))
            Redraw();
        return 0;
    }
    return Control::Handle(message, wParam, lParam);
}

// --- Painting

void Trackbar::Paint(HDC dc, const RECT& client)
{
    HBRUSH background = AskColors(dc, WM_CTLCOLORSTATIC);
    if (!IsAlive())
        return;
    FillRect(dc, &client, background);
    const Layout layout = GetLayout();
    const COLORREF face = GetSysColor(COLOR_3DFACE), shadow = GetSysColor(COLOR_3DSHADOW);
    const RECT channel = Place(layout.channelStart, layout.channelTop, layout.channelEnd, layout.channelBottom);
    Fill(dc, channel, Mix(face, shadow, 30));
    Outline(dc, channel, Mix(face, shadow, 80), LineWidth());
    if (Has(TBS_ENABLESELRANGE) && m_selectionEnd > m_selectionStart)
        Fill(dc,
             Place(PlaceOf(m_selectionStart), layout.channelTop + LineWidth(), PlaceOf(m_selectionEnd),
                   layout.channelBottom - LineWidth()),
             GetSysColor(COLOR_HIGHLIGHT));

    const DWORD style = Style();
    if (!(style & TBS_NOTICKS)) {
        const int length = Scaled(3), gap = Scaled(1);
        auto draw = [&](int number) {
            const int place = PlaceOf(number);
            if (style & (TBS_BOTH | TBS_TOP))
                Fill(dc, Place(place, layout.thumbTop - gap - length, place + LineWidth(), layout.thumbTop - gap),
                     shadow);
            if (style & TBS_BOTH || !(style & TBS_TOP))
                Fill(dc, Place(place, layout.thumbBottom + gap, place + LineWidth(), layout.thumbBottom + gap + length),
                     shadow);
        };
        draw(m_minimum);
        const int step = style & TBS_AUTOTICKS ? m_tickFrequency : 1;
        // With at least as many ticks as pixels they would merge into a solid bar, so just the two
        // at the limits are drawn. This also bounds the loop for huge ranges.
        if (TickCount() / step < layout.length) {
            // Index 0 is one above the minimum, so the loop starts at step - 1: with a step of 10
            // from 0, index 9 is the number 10.
            for (int i = step - 1; i < TickCount(); i += step)
                draw(TickNumber(i));
        }
        draw(m_maximum);
    }
    if (!(style & TBS_NOTHUMB)) {
        const Mood mood = !IsEnabled()          ? Mood::Disabled
                          : m_state == Dragging ? Mood::Pressed
                          : m_isHot             ? Mood::Hot
                                                : Mood::Normal;
        const FaceColors colors = ButtonColors(mood, false, false);
        const RECT thumb = ThumbRect();
        Fill(dc, thumb, colors.face);
        Outline(dc, thumb, colors.border, LineWidth());
    }
    if (HasFocus() && !(HiddenCues() & UISF_HIDEFOCUS))
        DrawFocus(dc, client);
}

// Both redraw styles are needed because thumb, channel and ticks depend on the width as well as
// the height.
const SystemClass g_trackbar(TRACKBAR_CLASSW, ControlProcedure<Trackbar>, CS_HREDRAW | CS_VREDRAW, sizeof(void*));

}

}
