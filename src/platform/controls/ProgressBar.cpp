/*
 * Keeps a position within a range and paints it as the filled part of the control, or as a
 * wandering block with the marquee style. Messages that change the position or the range go
 * through Move, which clamps the value and tells screen readers only when it really changed. Paint
 * works everything out from the fields, so a handler that alters the look stores the value and
 * then calls Redraw.
 */
#include <algorithm>
#include <cstdint>

#include "platform/base/Geometry.h"
#include "platform/com/Accessibility.h"
#include "platform/controls/Control.h"
#include "platform/controls/RangeControls.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/ImageLists.h"
#include "platform/system/Settings.h"

namespace platform
{

namespace
{

class ProgressBar final : public Control
{
public:
    using Control::Control;
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    static constexpr UINT_PTR MarqueeTimer = 0x7001;

    void Paint(HDC dc, const RECT& client) override;
    int Move(int64_t position);
    LRESULT SetRange(int minimum, int maximum);

    int m_minimum = 0, m_maximum = 100, m_position = 0, m_step = 10;
    int m_state = PBST_NORMAL;
    COLORREF m_color = CLR_DEFAULT;
    int m_phase = 0; // of the marquee, in percent
};

// Takes 64 bits so that a sum of two ints arrives whole and is clamped, not wrapped. The upper
// bound is never below the minimum, as std::clamp demands; a reversed range therefore pins the
// position to m_minimum.
int ProgressBar::Move(int64_t position)
{
    const int old = m_position;
    m_position = int(std::clamp<int64_t>(position, m_minimum, std::max(m_minimum, m_maximum)));
    if (m_position != old) {
        Redraw();
        TellReaders(EVENT_OBJECT_VALUECHANGE);
    }
    return old;
}

LRESULT ProgressBar::SetRange(int minimum, int maximum)
{
    // The old bounds are packed as two 16-bit halves, so larger ones lose their upper bits here;
    // PBM_GETRANGE gives them whole.
    const LRESULT old = MAKELONG(m_minimum, m_maximum);
    m_minimum = minimum;
    m_maximum = maximum;
    Move(m_position);
    // Move repaints only for a new position, but the same position fills another share of a new
    // range.
    Redraw();
    return old;
}

LRESULT ProgressBar::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case PBM_SETRANGE: return SetRange(LOWORD(lParam), HIWORD(lParam));
    case PBM_SETRANGE32: return SetRange(int(wParam), int(lParam));
    case PBM_GETRANGE:
        if (lParam)
            *reinterpret_cast<PBRANGE*>(lParam) = {m_minimum, m_maximum};
        return wParam ? m_minimum : m_maximum;
    case PBM_GETPOS: return m_position;
    case PBM_SETPOS: return Move(int(wParam));
    case PBM_DELTAPOS: return Move(int64_t(m_position) + int(wParam));
    case PBM_GETSTEP: return m_step;
    case PBM_SETSTEP: return std::exchange(m_step, int(wParam));
    case PBM_STEPIT: { // past the end it begins again
        const int64_t next = int64_t(m_position) + m_step;
        // In 0 to 100 with step 10, 95 goes to 105 and so to 5, while 90 stops at exactly 100
        // first.
        return Move(next > m_maximum ? m_minimum + (next - m_maximum) : next);
    }
    case PBM_GETSTATE: return m_state;
    case PBM_SETSTATE: {
        const int old = std::exchange(m_state, int(wParam));
        Redraw();
        return old;
    }
    case PBM_SETBARCOLOR: {
        const COLORREF old = std::exchange(m_color, COLORREF(lParam));
        Redraw();
        return old;
    }
    case PBM_SETMARQUEE:
        if (wParam)
            SetTimer(m_window, MarqueeTimer, lParam ? UINT(lParam) : 30, nullptr);
        else
            KillTimer(m_window, MarqueeTimer);
        return TRUE;
    case WM_TIMER:
        if (wParam != MarqueeTimer)
            break;
        // The phase runs from 0 to 128 in steps of 2, so a round takes 65 ticks, about two seconds
        // at the default 30 ms.
        m_phase = (m_phase + 2) % 130;
        Redraw();
        return 0;
    }
    return Control::Handle(message, wParam, lParam);
}

void ProgressBar::Paint(HDC dc, const RECT& client)
{
    const COLORREF face = GetSysColor(COLOR_3DFACE), shadow = GetSysColor(COLOR_3DSHADOW);
    Fill(dc, client, Mix(face, shadow, 20));
    const bool isVertical = Has(PBS_VERTICAL);
    const int length = isVertical ? client.bottom : client.right;
    int start = 0, end = 0;
    if (Has(PBS_MARQUEE)) {
        // The block is 30 percent long and starts wholly before the edge: at length 200, phase 0
        // gives -60 to 0 and phase 80 gives 100 to 160.
        start = length * (m_phase - 30) / 100;
        end = start + length * 3 / 10;
    } else if (m_maximum > m_minimum) {
        // An empty or reversed range skips this division and leaves nothing filled. The product
        // needs 64 bits; position 50 of 0 to 200 at length 400 ends at 100.
        end = int((int64_t(m_position) - m_minimum) * length / (int64_t(m_maximum) - m_minimum));
    }
    const COLORREF color = m_state == PBST_ERROR    ? RGB(218, 38, 38)
                           : m_state == PBST_PAUSED ? RGB(218, 203, 38)
                           : m_color == CLR_DEFAULT ? GetSysColor(COLOR_HIGHLIGHT)
                                                    : m_color;
    // An upright bar grows from the bottom, so its offsets are taken from the length.
    Fill(dc, isVertical ? RECT{0, length - end, client.right, length - start} : RECT{start, 0, end, client.bottom},
         color);
    Outline(dc, client, Mix(face, shadow, 80), LineWidth());
}

const SystemClass g_progressBar(PROGRESS_CLASSW, ControlProcedure<ProgressBar>, CS_HREDRAW | CS_VREDRAW, sizeof(void*));

}

}
