/*
 * Pairs a two-button counter with a neighbouring window whose text shows the count. Mouse presses,
 * repeat timer ticks and arrow keys all arrive in Handle and end in Step, which first takes in
 * what the buddy's text says, then lets the parent refuse or change the step, and only then stores
 * the position and writes it back. The buddy is subclassed when its arrow keys are wanted, and the
 * link for that belongs to the buddy, not to the control. Many calls here run other windows' code,
 * so the control checks that it is still alive before it goes on.
 */
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/com/Accessibility.h"
#include "platform/com/WrittenNumber.h"
#include "platform/controls/Control.h"
#include "platform/controls/RangeControls.h"
#include "platform/gdi/Gdi.h"
#include "platform/system/Locale.h"
#include "platform/system/RunTimeLocale.h"
#include "platform/system/Settings.h"
#include "platform/system/Time.h"
#include "platform/user/Dialogs.h"

namespace platform
{

namespace
{

// One property name serves every up-down control, so a window has at most one link, whichever
// control it currently counts for.
constexpr LPCWSTR BuddyLink = u"UpDownBuddyLink";

// Hangs on a buddy whose arrow keys the up-down control hears.
struct KeyLink {
    // Null once the control has let go of the buddy. IsWindowEnabled then answers FALSE and the
    // arrow keys pass on to the buddy's earlier procedure.
    HWND upDown;
    WNDPROC next;
};

LRESULT CALLBACK BuddyProcedure(HWND buddy, UINT message, WPARAM wParam, LPARAM lParam)
{
    auto* link = static_cast<KeyLink*>(GetPropW(buddy, BuddyLink));
    if (!link)
        return DefWindowProcW(buddy, message, wParam, lParam);
    // Copied out first because WM_NCDESTROY frees the link before the message is passed on.
    const WNDPROC next = link->next;
    if (message == WM_KEYDOWN && (wParam == VK_UP || wParam == VK_DOWN) && IsWindowEnabled(link->upDown)) {
        // The control's own WM_KEYDOWN does the step. The key isn't passed on, so the buddy
        // doesn't also move its caret.
        SendMessageW(link->upDown, message, wParam, lParam);
        return 0;
    }
    // The last message a window gets, so the link is freed here and nowhere else.
    if (message == WM_NCDESTROY) {
        RemovePropW(buddy, BuddyLink);
        delete link;
    }
    return CallWindowProcW(next, buddy, message, wParam, lParam);
}

class UpDown final : public Control
{
public:
    using Control::Control;
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    static constexpr UINT_PTR RepeatTimer = 0x7001;
    enum Half { None, Up, Down };

    void Paint(HDC dc, const RECT& client) override;

    Half HalfAt(POINT point) const;
    RECT HalfRect(Half half) const;
    // The buddy can be destroyed without the control hearing of it, so the stored handle is tested
    // at each use.
    HWND Buddy() const { return IsWindow(m_buddy) ? m_buddy : nullptr; }
    HWND SetBuddy(HWND buddy);
    void Align();
    char16_t Thousand() const; // what it parts them with; 0: nothing
    bool ReadBuddy();
    void ReadDecimals(bool goesUp);
    void WriteBuddy() const;
    int Clamped(int64_t position) const;
    int SetPosition(int position);
    void Step(Half half, int size);
    int StepSize() const;
    void Release();

    int m_lower = 100, m_upper = 0, m_position = 0; // so upwards counts down until a range is set
    int m_base = 10;
    std::vector<UDACCEL> m_acceleration{{0, 1}, {2, 5}, {5, 20}};
    HWND m_buddy = nullptr;
    Half m_hot = None, m_pressed = None;
    DWORD m_pressTime = 0;
};

// --- The buddy

HWND UpDown::SetBuddy(HWND buddy)
{
    const HWND old = Buddy();
    // Only a link that still names this control is cut. If another up-down has taken over the
    // buddy, its link stays as it is.
    if (auto* link = old ? static_cast<KeyLink*>(GetPropW(old, BuddyLink)) : nullptr; link && link->upDown == m_window)
        link->upDown = nullptr; // others may have subclassed it since, so the procedure stays
    m_buddy = buddy;
    if (!Buddy())
        return old;
    if (Has(UDS_ARROWKEYS)) {
        // An existing link is redirected, not made anew: subclassing twice would store
        // BuddyProcedure as its own next procedure, and it would call itself without end.
        if (auto* link = static_cast<KeyLink*>(GetPropW(buddy, BuddyLink))) {
            link->upDown = m_window;
        } else {
            link = new KeyLink{m_window, reinterpret_cast<WNDPROC>(GetWindowLongPtrW(buddy, GWLP_WNDPROC))};
            // The property is set before the procedure is swapped, since a message that finds no
            // link goes to DefWindowProcW and misses the buddy's own procedure.
            SetPropW(buddy, BuddyLink, link);
            SetWindowLongPtrW(buddy, GWLP_WNDPROC, reinterpret_cast<LONG_PTR>(&BuddyProcedure));
        }
    }
    Align();
    return old;
}

// It takes its place from the buddy's end.
void UpDown::Align()
{
    if (!(Style() & (UDS_ALIGNLEFT | UDS_ALIGNRIGHT)))
        return;
    RECT buddy{}, own{};
    GetWindowRect(m_buddy, &buddy);
    GetWindowRect(m_window, &own);
    // SetWindowPos takes a child's place in its parent's client coordinates, while GetWindowRect
    // gives screen ones. The control's own rectangle isn't mapped because only its width is used.
    MapWindowPoints(nullptr, GetParent(m_window), reinterpret_cast<POINT*>(&buddy), 2);
    int width = int(own.right - own.left);
    // A control with no width, or one that would take more than half of the buddy, gets the width
    // of a scroll bar.
    if (width <= 0 || width > (buddy.right - buddy.left) / 2)
        width = GetSystemMetrics(SM_CXVSCROLL);
    RECT place = buddy;
    // The buddy shrinks by what the control takes. With a buddy from 100 to 200 and a width of 17,
    // right alignment leaves it 100 to 183 and puts the control at 183 to 200. If both styles are
    // set, right wins.
    if (Has(UDS_ALIGNRIGHT))
        place.left = buddy.right -= width;
    else
        place.right = buddy.left += width;
    constexpr UINT flags = SWP_NOZORDER | SWP_NOACTIVATE;
    SetWindowPos(m_buddy, nullptr, buddy.left, buddy.top, buddy.right - buddy.left, buddy.bottom - buddy.top, flags);
    SetWindowPos(m_window, nullptr, place.left, place.top, place.right - place.left, place.bottom - place.top, flags);
}

char16_t UpDown::Thousand() const
{
    WCHAR sign[8]{};
    if (m_base == 10 && !Has(UDS_NOTHOUSANDS))
        GetLocaleInfoW(LOCALE_USER_DEFAULT, LOCALE_STHOUSAND, sign, int(std::size(sign)));
    return sign[0] == RunTimePoint() ? u'\0' : sign[0]; // the program would read 12.500 as 12.5
}

// FALSE: the buddy holds no number that fits.
bool UpDown::ReadBuddy()
{
    // Without UDS_SETBUDDYINT or a buddy there is no text to disagree with, so the stored position
    // counts as valid.
    if (!Has(UDS_SETBUDDYINT) || !Buddy())
        return true;
    char16_t written[64]{};
    GetWindowTextW(m_buddy, written, int(std::size(written)));
    int64_t number = 0;
    if (m_base == 16) {
        LPWSTR end = nullptr;
        number = int64_t(wcstoul(written, &end, m_base));
        // Text left over after the digits makes the whole entry invalid, and so does having no
        // digits.
        if (end == written || *end)
            return false;
    } else {
        CString text(written);
        if (const char16_t thousand = Thousand(); thousand && written[0] != u'0')
            text.Remove(thousand); // who takes a digit out of 12,500 leaves 12,50
        if (!ReadWrittenWhole(text, number))
            return false;
    }
    // A number outside the range is refused, not pulled to its edge, and m_position keeps its last
    // good value.
    if (number != Clamped(number))
        return false;
    m_position = int(number);
    return true;
}

// From 17.10 one step leads to 18 or 17, and not on from what the arrows have counted before.
void UpDown::ReadDecimals(bool goesUp)
{
    char16_t written[64]{};
    GetWindowTextW(m_buddy, written, int(std::size(written)));
    // Reached when ReadBuddy has refused the text. Going up, 17.10 is floored to 17 and the step
    // makes 18; going down, it is raised to 18 and the step makes 17.
    const double number = m_base == 10 ? ReadWrittenReal(written).value_or(m_position) : m_position;
    const double start = goesUp ? std::floor(number) : std::ceil(number);
    // Compared as a double before the cast, so a number too large for an int never reaches it. Out
    // of range, the old position stays the start.
    if (start >= std::min(m_lower, m_upper) && start <= std::max(m_lower, m_upper))
        m_position = int(start);
}

void UpDown::WriteBuddy() const
{
    if (!Has(UDS_SETBUDDYINT) || !Buddy())
        return;
    const bool isNegative = m_base == 10 && m_position < 0;
    // Widened before the sign is turned, because the lowest int has no positive counterpart. In
    // base 16 a negative position shows its 32-bit pattern, so -1 becomes 0xFFFFFFFF.
    uint64_t rest = isNegative ? uint64_t(-int64_t(m_position)) : uint64_t(uint32_t(m_position));
    const char16_t thousand = Thousand();
    std::u16string text;
    int digits = 0;
    // Digits come out last first, so the prefix and the sign are added reversed as well and the
    // whole is turned at the end: 12500 grows as 005,21 and ends as 12,500. The loop runs at least
    // once so that zero is written as 0.
    do {
        if (thousand && digits && digits % 3 == 0)
            text += thousand;
        text += u"0123456789ABCDEF"[rest % uint64_t(m_base)];
        rest /= uint64_t(m_base);
        ++digits;
    } while (rest);
    if (m_base == 16)
        text += u"x0";
    if (isNegative)
        text += u'-';
    std::reverse(text.begin(), text.end());
    SetWindowTextW(m_buddy, text.c_str());
}

// --- Counting

int UpDown::Clamped(int64_t position) const
{
    // The limits may stand either way round, and std::clamp needs them ordered. The wide argument
    // lets callers pass a sum that has left the range of int.
    return int(std::clamp<int64_t>(position, std::min(m_lower, m_upper), std::max(m_lower, m_upper)));
}

int UpDown::SetPosition(int position)
{
    // The old position is returned as the answer to UDM_SETPOS. The buddy is rewritten even if the
    // number is unchanged, which also replaces text that was no valid number.
    const int old = std::exchange(m_position, Clamped(position));
    WriteBuddy();
    if (m_position != old)
        TellReaders(EVENT_OBJECT_VALUECHANGE);
    return old;
}

int UpDown::StepSize() const
{
    // Unsigned subtraction stays right when the tick count wraps round to zero.
    const DWORD seconds = (GetTickCount() - m_pressTime) / 1000;
    int size = 1;
    // The last entry whose time has come wins, so entries must stand in rising order of seconds.
    // With the initial table, a button held for 3 seconds steps by 5, and for 6 seconds by 20.
    for (const UDACCEL& step : m_acceleration)
        if (m_pressed != None && seconds >= step.nSec)
            size = int(step.nInc);
    return size;
}

void UpDown::Step(Half half, int size)
{
    if (half == None)
        return;
    // With the upper limit below the lower one, the up half lowers the number: at the initial 100
    // to 0, Up gives a delta of -1.
    const bool goesUp = (half == Up) == (m_upper >= m_lower);
    if (!ReadBuddy())
        ReadDecimals(goesUp);
    NMUPDOWN change{{m_window, UINT_PTR(GetDlgCtrlID(m_window)), UDN_DELTAPOS}, m_position, goesUp ? size : -size};
    // A nonzero answer refuses the step. The parent may also have changed iDelta, which is why the
    // sum is made afterwards.
    if (SendMessageW(Parent(), WM_NOTIFY, change.hdr.idFrom, reinterpret_cast<LPARAM>(&change)) || !IsAlive())
        return;
    const int64_t wanted = int64_t(m_position) + change.iDelta;
    int position = Clamped(wanted);
    // Past an end, wrapping goes to the opposite limit and drops the excess: from 98 in 0 to 100,
    // a step of 5 gives 0, not 2.
    if (position != wanted && Has(UDS_WRAP))
        position = wanted > position ? std::min(m_lower, m_upper) : std::max(m_lower, m_upper);
    if (position == m_position)
        return;
    SetPosition(position);
    if (IsAlive() && Has(UDS_SETBUDDYINT) && Buddy() && GetFocus() == m_buddy)
        SendMessageW(m_buddy, EM_SETSEL, 0, -1); // so that a number that is typed now takes its place
    // MAKEWPARAM keeps only the low 16 bits of the position, so 70000 arrives as 4464.
    // UDM_GETPOS32 gives the whole number.
    if (IsAlive())
        SendMessageW(Parent(), Has(UDS_HORZ) ? WM_HSCROLL : WM_VSCROLL, MAKEWPARAM(SB_THUMBPOSITION, m_position),
                     reinterpret_cast<LPARAM>(m_window));
}

void UpDown::Release()
{
    // Clearing the half first makes a second call do nothing, so a button release and a
    // WM_CANCELMODE can't both report the end of scrolling.
    if (std::exchange(m_pressed, None) == None)
        return;
    KillTimer(m_window, RepeatTimer);
    if (GetCapture() == m_window)
        ReleaseCapture();
    Redraw();
    SendMessageW(Parent(), Has(UDS_HORZ) ? WM_HSCROLL : WM_VSCROLL, MAKEWPARAM(SB_ENDSCROLL, m_position),
                 reinterpret_cast<LPARAM>(m_window));
}

LRESULT UpDown::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    const POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    switch (message) {
    case WM_CREATE:
        // The automatic buddy is the sibling just before the control in the z-order.
        if (Has(UDS_AUTOBUDDY))
            SetBuddy(GetWindow(m_window, GW_HWNDPREV));
        return 0;
    // Cuts the link, so that a buddy that outlives the control stops sending it keys.
    case WM_DESTROY: SetBuddy(nullptr); break;

    case UDM_GETBUDDY: return reinterpret_cast<LRESULT>(Buddy());
    case UDM_SETBUDDY: return reinterpret_cast<LRESULT>(SetBuddy(reinterpret_cast<HWND>(wParam)));
    case UDM_GETRANGE: return MAKELONG(m_upper, m_lower);
    case UDM_SETRANGE:
        // The words are signed, so the cast to SHORT keeps negative limits. The stored position
        // isn't adjusted until the next step or set.
        m_upper = SHORT(LOWORD(lParam));
        m_lower = SHORT(HIWORD(lParam));
        return 0;
    case UDM_GETRANGE32:
        if (wParam)
            *reinterpret_cast<int*>(wParam) = m_lower;
        if (lParam)
            *reinterpret_cast<int*>(lParam) = m_upper;
        return 0;
    case UDM_SETRANGE32:
        m_lower = int(wParam);
        m_upper = int(lParam);
        return 0;
    case UDM_GETPOS: {
        // Asking takes over a number typed into the buddy. If the text is refused, the last good
        // position is returned with the high word set to 1.
        const bool isNumber = ReadBuddy();
        return MAKELONG(m_position, isNumber ? 0 : 1);
    }
    case UDM_GETPOS32: {
        const bool isNumber = ReadBuddy();
        if (lParam)
            *reinterpret_cast<BOOL*>(lParam) = !isNumber;
        return m_position;
    }
    case UDM_SETPOS: return SetPosition(SHORT(LOWORD(lParam)));
    case UDM_SETPOS32: return SetPosition(int(lParam));
    case UDM_GETBASE: return m_base;
    case UDM_SETBASE:
        // Zero reports refusal, as it can never be a previous base.
        if (wParam != 10 && wParam != 16)
            return 0;
        return std::exchange(m_base, int(wParam));
    case UDM_GETACCEL:
        std::copy_n(m_acceleration.begin(), std::min(size_t(wParam), m_acceleration.size()),
                    reinterpret_cast<UDACCEL*>(lParam));
        // Returns the full count even if fewer were copied, so a caller can ask with 0 to learn
        // the size it needs.
        return LRESULT(m_acceleration.size());
    case UDM_SETACCEL: {
        if (!wParam || !lParam)
            return FALSE;
        auto* steps = reinterpret_cast<const UDACCEL*>(lParam);
        m_acceleration.assign(steps, steps + wParam);
        return TRUE;
    }

    case WM_KEYDOWN:
        if (wParam != VK_UP && wParam != VK_DOWN)
            break;
        Step(wParam == VK_UP ? Up : Down, 1);
        return 0;
    // The class has CS_DBLCLKS, so the second of two quick clicks comes as a double click and must
    // step as well.
    case WM_LBUTTONDBLCLK:
    case WM_LBUTTONDOWN:
        m_pressed = HalfAt(point);
        // Set before the step, since StepSize measures from it and a new press must start with the
        // smallest size.
        m_pressTime = GetTickCount();
        SetCapture(m_window);
        SetTimer(m_window, RepeatTimer, 500, nullptr);
        Redraw();
        if (Buddy() && IsWindowEnabled(m_buddy))
            SetFocus(m_buddy);
        if (IsAlive())
            Step(m_pressed, StepSize());
        return 0;
    case WM_TIMER: {
        if (wParam != RepeatTimer)
            break;
        // The same timer id replaces the first wait of 500 ms with 50 ms repeats.
        SetTimer(m_window, RepeatTimer, 50, nullptr);
        POINT cursor;
        GetCursorPos(&cursor);
        ScreenToClient(m_window, &cursor);
        // While the cursor is outside nothing is counted, but the timer runs on, so coming back
        // resumes the count. Entering the other half turns the direction without restarting the
        // acceleration.
        if (const RECT client = Client(); PtInRect(&client, cursor)) {
            m_pressed = HalfAt(cursor);
            Step(m_pressed, StepSize());
        }
        return 0;
    }
    case WM_LBUTTONUP:
    case WM_CANCELMODE: Release(); return 0;
    case WM_MOUSEMOVE:
        if (const Half half = HalfAt(point); std::exchange(m_hot, half) != half) {
            Redraw();
            // Tracking ends with each WM_MOUSELEAVE. That message resets m_hot, so the next move
            // over a half differs from it and asks again.
            TRACKMOUSEEVENT track{sizeof track, TME_LEAVE, m_window, 0};
            TrackMouseEvent(&track);
        }
        return 0;
    case WM_MOUSELEAVE:
        m_hot = None;
        Redraw();
        return 0;
    }
    return Control::Handle(message, wParam, lParam);
}

// --- Halves

RECT UpDown::HalfRect(Half half) const
{
    RECT rect = Client();
    // Side by side, Up is the right half; stacked, it is the top one. A height of 21 gives 0 to 10
    // and 10 to 21, and PtInRect leaves out the lower edge, so no point lies in both.
    if (Has(UDS_HORZ))
        (half == Up ? rect.left : rect.right) = rect.right / 2;
    else
        (half == Up ? rect.bottom : rect.top) = rect.bottom / 2;
    return rect;
}

UpDown::Half UpDown::HalfAt(POINT point) const
{
    for (Half half : {Up, Down})
        if (const RECT rect = HalfRect(half); PtInRect(&rect, point))
            return half;
    return None;
}

void UpDown::Paint(HDC dc, const RECT&)
{
    const HBRUSH ground = AskColors(dc, WM_CTLCOLORSCROLLBAR);
    if (!IsAlive())
        return;
    // A brush other than the system's means that custom colors were given, and the faces are then
    // mixed from those instead of the usual button colors.
    const bool isColored = ground != GetSysColorBrush(COLOR_SCROLLBAR);
    const COLORREF back = GetBkColor(dc), ink = GetTextColor(dc);
    for (Half half : {Up, Down}) {
        const Mood mood = !IsEnabled()        ? Mood::Disabled
                          : m_pressed == half ? Mood::Pressed
                          : m_hot == half     ? Mood::Hot
                                              : Mood::Normal;
        FaceColors colors = ButtonColors(mood, false, false);
        if (isColored)
            colors = {Mix(back, ink,
                          mood == Mood::Pressed ? 30
                          : mood == Mood::Hot   ? 15
                                                : 0),
                      Mix(back, ink, 30), mood == Mood::Disabled ? Mix(back, ink, 50) : ink};
        const RECT rect = HalfRect(half);
        Fill(dc, rect, colors.face);
        Outline(dc, rect, colors.border, LineWidth());
        const char16_t sign = Has(UDS_HORZ) ? (half == Up ? u'4' : u'3') : (half == Up ? u'5' : u'6');
        DrawSign(dc, rect, sign, std::min(Scaled(12), int(std::min(rect.right - rect.left, rect.bottom - rect.top))),
                 colors.text);
    }
}

// The two redraw styles repaint the whole window on resizing, because the border between the
// halves moves with the size.
const SystemClass g_upDown(UPDOWN_CLASSW, ControlProcedure<UpDown>, CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW,
                           sizeof(void*));

}

}
