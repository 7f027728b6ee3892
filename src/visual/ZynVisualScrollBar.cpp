/*
 * Keeps the geometry, position, mouse state and collapsing of a scroll bar that has no window. The
 * owner sets m_dblTotal first, then SetRect cuts the bar into two buttons and a track and
 * RecalcThumb puts the thumb on it. Scrolling by mouse or finger ends in SetPos, which tells the
 * owner the difference. Rectangles are stored as if the bar ran from left to right; MirrorRect
 * turns them for hit tests and drawing. What changes the look clears m_picture, and a timer
 * decides whether the bar collapses or unfolds.
 */
#include "visual/ZynVisualScrollBar.h"

#include <algorithm>
#include <map>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "theme/ZynVisualManager.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"

namespace
{

constexpr UINT HideMilliseconds = 500; // the mouse may pass without anything happening

// A timer without a window gives its callback nothing but its id, so this map leads back to the
// bar. Entries are raw pointers and must go before their bar does, which the destructor sees to.
std::map<UINT_PTR, CZynVisualScrollBar*>& Timers()
{
    static auto* timers = new std::map<UINT_PTR, CZynVisualScrollBar*>; // bars of static windows go later
    return *timers;
}

}

CZynVisualScrollBar::CZynVisualScrollBar()
    : m_bAutoHide(SystemInfo().m_bAutoHideScrollBars), m_bCollapsed(SystemInfo().m_bAutoHideScrollBars)
{
    m_bKeepAlive = TRUE;
}

CZynVisualScrollBar::~CZynVisualScrollBar()
{
    StopAutoHideTimer();
}

CWnd* CZynVisualScrollBar::GetOwnerWnd() const
{
    return m_pOwnerContainer ? m_pOwnerContainer->m_pOwnerWnd : m_pOwnerObject ? m_pOwnerObject->m_pOwnerWnd : nullptr;
}

// --- Layout

void CZynVisualScrollBar::Reset()
{
    m_dblTotal = m_dblPosition = 0;
    m_pressed = m_hot = NoPart;
    m_bMouseInside = FALSE;
    m_rect = m_rectTrack = m_rectThumb = m_rectPrevious = m_rectNext = CZynRect();
    m_picture.Clear();
}

void CZynVisualScrollBar::SetRect(const CZynRect& rect)
{
    // An empty rectangle hides the bar, and Reset then also drops total and position, so the owner
    // has to set the total again before the next layout that shows it.
    if (rect.IsRectEmpty())
        return Reset();
    m_picture.Clear();
    m_corner.Clear();
    m_rect = rect;
    // Puts the edges on the middle of pixels, where a line one pixel wide is sharp: 0 to 100
    // becomes 0.5 to 99.5. The width is then 99, hence the + 1 in GetPage.
    m_rect.DeflateRect(0.5, 0.5);
    m_rectTrack = m_rectPrevious = m_rectNext = m_rect;
    if (m_bHorizontal) {
        // Buttons are square unless the bar is too short, when they share its length: 16 high and
        // 20 wide gives two buttons of 10 and a track of 0, which gets no thumb.
        const double button = std::min(m_rect.Height(), m_rect.Width() / 2);
        m_rectPrevious.right = m_rectTrack.left = m_rect.left + button;
        m_rectNext.left = m_rectTrack.right = m_rect.right - button;
    } else {
        const double button = std::min(m_rect.Width(), m_rect.Height() / 2);
        m_rectPrevious.bottom = m_rectTrack.top = m_rect.top + button;
        m_rectNext.top = m_rectTrack.bottom = m_rect.bottom - button;
    }
    RecalcThumb();
}

double CZynVisualScrollBar::GetTrackLength() const
{
    return m_bHorizontal ? m_rectTrack.Width() : m_rectTrack.Height();
}

double CZynVisualScrollBar::GetPage() const
{
    return m_dblPage > 0 ? m_dblPage : m_bHorizontal ? m_rect.Width() + 1 : m_rect.Height() + 1;
}

double CZynVisualScrollBar::GetMaxPos() const
{
    return std::max(0.0, m_dblTotal - GetPage());
}

// The thumb stands at the ends of the track exactly when the content does, however short it had to be.
void CZynVisualScrollBar::RecalcThumb()
{
    m_picture.Clear();
    m_rectThumb = CZynRect();
    const double track = GetTrackLength();
    if (m_dblTotal <= 0 || track <= 0)
        return;
    const double shortest = std::min(track, CZynCommonTools::ScaleDoubleByDpi(7, GetOwnerWnd()));
    const double length = std::clamp(track * GetPage() / m_dblTotal, shortest, track);
    const double maxPos = GetMaxPos();
    // With total 1000, page 200 and a track of 160 the thumb is 32 long; position 400 of at most
    // 800 gives 0.5 * (160 - 32) = 64. SetPos may store a position out of range, so the share is
    // clamped here.
    const double offset = maxPos > 0 ? std::clamp(m_dblPosition / maxPos, 0.0, 1.0) * (track - length) : 0;
    m_rectThumb = m_rectTrack;
    if (m_bHorizontal) {
        m_rectThumb.left += offset;
        m_rectThumb.right = m_rectThumb.left + length;
    } else {
        m_rectThumb.top += offset;
        m_rectThumb.bottom = m_rectThumb.top + length;
    }
}

void CZynVisualScrollBar::SetPos(double position, BOOL recalc, BOOL notify)
{
    // Nothing is clamped here: ScrollTo and Pan do so before they call. An unchanged position
    // returns early, so the owner never hears a difference of 0.
    if (position == m_dblPosition)
        return;
    const double delta = position - m_dblPosition;
    m_dblPosition = position;
    if (recalc)
        RecalcThumb();
    if (!notify)
        return;
    if (m_pOwnerObject)
        m_pOwnerObject->OnScroll(this, delta);
    else if (m_pOwnerContainer)
        m_pOwnerContainer->OnScrollBar(this, delta);
}

void CZynVisualScrollBar::ScrollTo(double position)
{
    SetPos(std::clamp(position, 0.0, GetMaxPos()), TRUE, TRUE);
}

void CZynVisualScrollBar::Step(BOOL next)
{
    const double step = m_dblLineStep > 0 ? m_dblLineStep : GetPage() / 10;
    ScrollTo(m_dblPosition + (next ? step : -step));
}

// --- Parts. In windows that run from right to left a horizontal bar begins at the right.

CZynRect CZynVisualScrollBar::MirrorRect(const CZynRect& rect) const
{
    if (!m_bMirrored || m_bRtlOwner || !m_bHorizontal)
        return rect;
    // Reflects about the middle of the bar: in a bar from 10 to 110 a button from 10 to 26 moves
    // to 94 to 110. m_bMirrored comes from the last OnDraw.
    const double sum = m_rect.left + m_rect.right;
    return {sum - rect.right, sum - rect.left, rect.top, rect.bottom};
}

CZynRect CZynVisualScrollBar::GetPartRect(int part) const
{
    return MirrorRect(part == Previous ? m_rectPrevious : part == Thumb ? m_rectThumb : m_rectNext);
}

CZynVisualScrollBar::Part CZynVisualScrollBar::PartAt(const CZynPoint& point) const
{
    for (Part part : {Thumb, Previous, Next}) {
        if (const CZynRect rect = GetPartRect(part); !rect.IsRectEmpty() && rect.PtInRect(point))
            return part;
    }
    return NoPart;
}

// Where the point lies on the way from the first button to the last.
double CZynVisualScrollBar::Along(const CZynPoint& point) const
{
    if (!m_bHorizontal)
        return point.y;
    return MirrorRect({point.x, point.x, 0, 0}).left;
}

// --- Mouse

void CZynVisualScrollBar::SetAutoRepeat(const CZynRect& rect, int timerId)
{
    if (m_pOwnerObject)
        m_pOwnerObject->SetAutoRepeat(rect, timerId, 0);
    else if (m_pOwnerContainer)
        m_pOwnerContainer->SetAutoRepeat(rect, timerId, m_bHorizontal);
}

BOOL CZynVisualScrollBar::OnMouseDown(const CZynPoint& point)
{
    if (m_dblTotal <= 0 || !IsShown() || !m_rect.PtInRect(point))
        return FALSE;
    const double thumbStart = m_bHorizontal ? m_rectThumb.left : m_rectThumb.top;
    switch (const Part part = PartAt(point)) {
    case Thumb:
        m_dragOffset = Along(point) - thumbStart;
        m_pressed = Thumb;
        break;
    case Previous:
    case Next:
        Step(part == Next);
        SetAutoRepeat(GetPartRect(part), part == Next ? NextButton : PreviousButton);
        m_pressed = part;
        break;
    // On the bare track the view moves a page towards the mouse. m_pressed stays NoPart, so this
    // click starts neither a drag nor a repeat.
    default: ScrollTo(m_dblPosition + (Along(point) < thumbStart ? -GetPage() : GetPage())); return TRUE;
    }
    m_picture.Clear();
    RedrawRect();
    return TRUE;
}

BOOL CZynVisualScrollBar::DragThumbTo(const CZynPoint& point)
{
    if (m_pressed != Thumb || m_dblTotal <= 0)
        return FALSE;
    const double room = GetTrackLength() - (m_bHorizontal ? m_rectThumb.Width() : m_rectThumb.Height());
    const double start = m_bHorizontal ? m_rectTrack.left : m_rectTrack.top;
    // Reverses RecalcThumb: with a track from 16, 128 of room and an offset of 5, a mouse at 85
    // gives (85 - 5 - 16) / 128 = 0.5 of GetMaxPos(). A thumb that fills the track leaves no room
    // to divide by.
    if (room > 0)
        ScrollTo((Along(point) - m_dragOffset - start) / room * GetMaxPos());
    return TRUE;
}

BOOL CZynVisualScrollBar::DragThumb(const CZynPoint& from, const CZynPoint& to)
{
    if (!IsShown() || !m_rect.PtInRect(from))
        return FALSE;
    // A finger on another part of the bar counts as handled, or Pan would move the content under
    // it.
    if (PartAt(from) != Thumb)
        return TRUE;
    m_dragOffset = Along(from) - (m_bHorizontal ? m_rectThumb.left : m_rectThumb.top);
    m_pressed = Thumb;
    DragThumbTo(to);
    m_pressed = NoPart;
    return TRUE;
}

BOOL CZynVisualScrollBar::Pan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot)
{
    if (!IsShown())
        return FALSE;
    if (DragThumb(from, to))
        return TRUE;
    // The content follows the finger, so the position goes the other way: at 30, a finger 50
    // further down wants -20, gets 0 and leaves an overshoot of 20.
    const double wanted = m_dblPosition - (m_bHorizontal ? to.x - from.x : to.y - from.y);
    const double position = std::clamp(wanted, 0.0, GetMaxPos());
    SetPos(position, TRUE, TRUE);
    (m_bHorizontal ? overshoot.cx : overshoot.cy) = position - wanted;
    return TRUE;
}

void CZynVisualScrollBar::SetHot(Part part)
{
    m_hot = part;
    m_picture.Clear();
    RedrawRect();
}

BOOL CZynVisualScrollBar::OnMouseMove(const CZynPoint& point)
{
    if (!IsShown())
        return FALSE;
    m_bMouseInside = m_rect.PtInRect(point);
    // Comes before the test for a hot part because the track is none: a mouse that enters there
    // changes no part but must still unfold the bar.
    if (const BOOL collapse = IsAutoHideActive() && !m_bMouseInside && !IsPressed(); collapse != m_bCollapsed)
        StartAutoHideTimer();
    const Part part = PartAt(point);
    if (part == m_hot)
        return FALSE;
    SetHot(part);
    return TRUE;
}

void CZynVisualScrollBar::OnMouseUp()
{
    // The release point has to be in m_ptRelease beforehand; a default point counts as outside. It
    // is cleared below so that the next release can't use it again.
    m_bMouseInside = m_ptRelease != CZynPoint() && m_rect.PtInRect(m_ptRelease);
    m_hot = m_bMouseInside ? PartAt(m_ptRelease) : NoPart;
    m_ptRelease = CZynPoint();
    if (m_pressed == Previous || m_pressed == Next)
        SetAutoRepeat({}, 0);
    m_pressed = NoPart;
    // A pressed bar doesn't collapse, so a drag that ended outside has to start the timer now,
    // after m_pressed is reset.
    if (!m_bMouseInside && IsAutoHideActive() && !m_bCollapsed)
        StartAutoHideTimer();
    m_picture.Clear();
    RedrawRect();
}

void CZynVisualScrollBar::OnMouseLeave()
{
    m_bMouseInside = FALSE;
    if (m_hot != NoPart)
        SetHot(NoPart);
    if (IsAutoHideActive() && !m_bCollapsed && !IsPressed())
        StartAutoHideTimer();
}

void CZynVisualScrollBar::RedrawRect(const CZynRect* part)
{
    CZynRect rect = part ? *part : m_rect;
    if (rect.IsRectEmpty())
        return;
    rect.InflateRect(1, 1);
    if (m_pOwnerObject)
        m_pOwnerObject->RedrawRect(rect);
    else if (m_pOwnerContainer)
        m_pOwnerContainer->RedrawRect(rect);
}

// --- The thin line that the bar is while the mouse is elsewhere

BOOL CZynVisualScrollBar::IsAutoHideActive() const
{
    if (!m_bAutoHide || (m_bFollowGlobal && !SystemInfo().m_bAutoHideScrollBars))
        return FALSE;
    return m_nStyle != Themed || Theme().SupportsCompactScrollBars();
}

void CZynVisualScrollBar::EnableAutoHide(BOOL enable)
{
    m_bAutoHide = enable;
    m_bFollowGlobal = FALSE;
    SetCollapsed(IsAutoHideActive());
}

void CZynVisualScrollBar::SetCollapsed(BOOL collapsed)
{
    StopAutoHideTimer();
    m_bCollapsed = collapsed;
}

void CZynVisualScrollBar::StartAutoHideTimer()
{
    if (m_timer)
        return;
    m_timer = ::SetTimer(nullptr, 0, HideMilliseconds, AutoHideTimerProc);
    if (m_timer)
        Timers()[m_timer] = this;
}

void CZynVisualScrollBar::StopAutoHideTimer()
{
    if (!m_timer)
        return;
    Timers().erase(m_timer);
    ::KillTimer(nullptr, m_timer);
    m_timer = 0;
}

void CALLBACK CZynVisualScrollBar::AutoHideTimerProc(HWND, UINT, UINT_PTR id, DWORD)
{
    // KillTimer doesn't take back a message already posted, so the id may belong to a bar that has
    // stopped its timer or is gone.
    auto found = Timers().find(id);
    if (found == Timers().end())
        return;
    CZynVisualScrollBar* bar = found->second;
    bar->StopAutoHideTimer();
    // The mouse may have come back, or gone again.
    const BOOL collapse = bar->IsAutoHideActive() && !bar->m_bMouseInside && !bar->IsPressed();
    if (collapse == bar->m_bCollapsed)
        return;
    bar->m_bCollapsed = collapse;
    bar->RedrawRect();
}

void CZynVisualScrollBar::OnChangeVisualManager()
{
    m_picture.Clear();
    m_corner.Clear();
    if (m_nStyle == Themed)
        SetStyle(Themed);
    if (IsAutoHideActive() != m_bCollapsed)
        SetCollapsed(IsAutoHideActive());
}
