/*
 * A trackbar that leaves range, position and thumb geometry to the system's control and adds its
 * own painting, a reversed direction, a fill, and zoom buttons and a label outside the client
 * area. OnNcCalcSize takes the room for those parts, PlaceNcParts finds their rectangles during
 * painting, and HitTestZoom reads the stored ones. Input handlers note the position, let the base
 * class or MoveTo change it, and have CheckPos compare the two. Such calls can reach code that
 * destroys the window, so handlers keep its handle and test it before they touch members again.
 */
#include "controls/ZynSliderCtrl.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "bars/toolbars/MenuKeys.h"
#include "controls/ControlBorder.h"
#include "core/FramePlaces.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Posted by the control to itself, so that the frame is recalculated after the current message is
// done.
constexpr UINT RecalcFrame = 2025;
// ZoomTimer repeats a zoom button that is held down, PageTimer repeats the paging of a reversed
// slider.
constexpr UINT_PTR ZoomTimer = 1, PageTimer = 2;
}

IMPLEMENT_DYNCREATE(CZynSliderCtrl, CSliderCtrl)

BEGIN_MESSAGE_MAP(CZynSliderCtrl, CSliderCtrl)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_CANCELMODE()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_TIMER()
ON_WM_KEYDOWN()
ON_WM_MOUSEWHEEL()
ON_WM_NCCALCSIZE()
ON_WM_NCHITTEST()
ON_WM_NCMOUSEMOVE()
ON_WM_NCLBUTTONDOWN()
ON_WM_NCPAINT()
ON_WM_ENABLE()
ON_MESSAGE(WM_PRINTCLIENT, &CZynSliderCtrl::OnPrintClient)
ON_MESSAGE(WM_PRINT, &CZynSliderCtrl::OnPrint)
ON_MESSAGE(TBM_SETTICFREQ, &CZynSliderCtrl::OnSetTicFreq)
ON_MESSAGE(TBM_SETRANGE, &CZynSliderCtrl::OnSetRange)
ON_MESSAGE(TBM_SETRANGEMIN, &CZynSliderCtrl::OnSetRange)
ON_MESSAGE(TBM_SETRANGEMAX, &CZynSliderCtrl::OnSetRange)
ON_MESSAGE(TBM_GETPOS, &CZynSliderCtrl::OnGetPos)
ON_MESSAGE(TBM_SETPOS, &CZynSliderCtrl::OnSetPos)
ON_MESSAGE(RecalcFrame, &CZynSliderCtrl::OnRecalcFrame)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynSliderCtrl::OnDpiChanged)
ZYN_CONTROL_LOOK_MESSAGES()
END_MESSAGE_MAP()

CZynSliderCtrl::CZynSliderCtrl() = default;

// Runs from PreSubclassWindow and again from OnCreate if the window is created rather than
// subclassed. The exchange clears the flag, so the second run doesn't post the message again.
void CZynSliderCtrl::Initialize()
{
    m_nZoomButtonSize = CZynCommonTools::ScaleByDpi(20, this);
    if (std::exchange(m_bFrameRecalcPending, FALSE))
        PostMessage(RecalcFrame);
}

void CZynSliderCtrl::PreSubclassWindow()
{
    CSliderCtrl::PreSubclassWindow();
    // Of the window before, which the mouse never left.
    m_bThumbHot = m_bThumbPressed = m_bDragging = m_bTrackingLeave = FALSE;
    // OnMouseMove returns early while a zoom button counts as pressed, so a value left from the
    // old window would keep the thumb from reacting.
    m_nZoomHot = m_nZoomPressed = m_nZoomPressedHot = NoButton;
    Initialize();
}

int CZynSliderCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CSliderCtrl::OnCreate(createStruct) == -1)
        return -1;
    Initialize();
    return 0;
}

// --- Settings

BOOL CZynSliderCtrl::IsReversed() const
{
    // Each orientation has its own flag, and the orientation belongs to the window, so without a
    // window the answer is FALSE.
    return m_nReversed && GetSafeHwnd() && (m_nReversed & (IsVertical() ? ReversedVert : ReversedHorz)) != 0;
}

// Decides whether DoPaint or the system's trackbar paints the client area. Label and zoom buttons
// don't count here, since they lie outside of it and are painted by DrawNcArea.
BOOL CZynSliderCtrl::IsCustomDrawn() const
{
    return m_bVisualManagerStyle || m_bFillMode || IsReversed() || m_clrFill != NoColor || m_bSnapSelToTicks;
}

// A fill is treated as a range from the minimum to the current position, whatever the window style
// says.
BOOL CZynSliderCtrl::HasSelectionRange() const
{
    return m_bFillMode || (GetSafeHwnd() && (GetStyle() & TBS_ENABLESELRANGE));
}

// SWP_FRAMECHANGED makes the system send WM_NCCALCSIZE, which is how OnNcCalcSize gets to measure
// the parts again. Without a window the wish is only noted, and Initialize makes up for it.
void CZynSliderCtrl::UpdateFrame(BOOL redraw)
{
    if (!GetSafeHwnd()) {
        m_bFrameRecalcPending = TRUE;
        return;
    }
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    if (redraw)
        RedrawAll();
}

void CZynSliderCtrl::SetZoomButtons(BOOL show, UINT repeatDelay, int step, BOOL redraw)
{
    m_bZoomButtons = show;
    // Empty rectangles can't be hit, so the buttons don't react at their old places before
    // PlaceNcParts has set the new ones.
    m_rectZoom[Minus].SetRectEmpty();
    m_rectZoom[Plus].SetRectEmpty();
    m_nZoomRepeatDelay = repeatDelay;
    m_nZoomStep = step;
    UpdateFrame(redraw);
}

void CZynSliderCtrl::SetLabel(LPCTSTR labelFormat, BOOL after)
{
    const CString format(labelFormat);
    // FormatLabel hands this string to Format together with a single int, so a format that doesn't
    // pass the check is replaced by an empty one.
    m_strLabelFormat = platform::IsNumberFormat(format, platform::NumberFormat::Integer) ? CString(format) : CString();
    m_bLabelAfter = after;
    UpdateFrame(TRUE);
}

void CZynSliderCtrl::SetFillMode(BOOL fill, COLORREF fillColor, BOOL redraw)
{
    // Switching the fill off keeps its colour. Unless that is NoColor, IsCustomDrawn goes on
    // answering TRUE.
    m_bFillMode = fill;
    if (fill)
        m_clrFill = fillColor;
    if (redraw && GetSafeHwnd())
        RedrawAll();
}

void CZynSliderCtrl::SetReversed(UINT flags, BOOL redraw)
{
    // No new frame is needed, since the parts keep their sizes; PlaceNcParts swaps the two buttons
    // at the next painting.
    m_nReversed = flags;
    if (redraw && GetSafeHwnd())
        RedrawAll();
}

// --- Layout

CRect CZynSliderCtrl::GetChannel() const
{
    CRect rect;
    GetChannelRect(rect);
    // The system reports the channel of a vertical trackbar as if it were horizontal, so the axes
    // are swapped back: (8, 10, 108, 14) becomes (10, 8, 14, 108).
    return IsVertical() ? CRect(rect.top, rect.left, rect.bottom, rect.right) : rect;
}

// Reflects a rectangle about the middle of the channel, along the bar only. In a channel from 10
// to 110, the span 20 to 30 becomes 90 to 100. Left and right change roles in the sum, so the
// result stays in order, and mirroring twice gives the start again.
void CZynSliderCtrl::Mirror(CRect& rect) const
{
    const CRect channel = GetChannel();
    if (IsVertical())
        rect = CRect(rect.left, channel.top + channel.bottom - rect.bottom, rect.right,
                     channel.top + channel.bottom - rect.top);
    else
        rect = CRect(channel.left + channel.right - rect.right, rect.top, channel.left + channel.right - rect.left,
                     rect.bottom);
}

// Along the bar, not mirrored; the first and the last tick come last.
std::vector<int> CZynSliderCtrl::GetTickPlaces()
{
    const CRect channel = GetChannel();
    CRect thumb;
    GetThumbRect(thumb);
    const BOOL isVertical = IsVertical(), isAuto = (GetStyle() & TBS_AUTOTICKS) != 0;
    const int start = isVertical ? channel.top : channel.left, end = isVertical ? channel.bottom : channel.right;
    // Only the size of the thumb is used, so it doesn't matter that WindowProc may have mirrored
    // its rectangle.
    const int half = (isVertical ? thumb.Height() : thumb.Width()) / 2;
    const int count = int(GetNumTics());
    std::vector<int> places;
    // With more ticks than pixels there is nothing sensible to draw. The empty result also keeps
    // DrawTicks from drawing the selection marks.
    if (end - start < count)
        return places;
    for (int i = 0; i < count; ++i) {
        const int place = GetTicPos(isAuto ? m_nTickFreq - 1 + i * m_nTickFreq : i);
        // A place of -1 means that the system has no such tick, and it is left out. The last two
        // rounds stand for the two ends, which are computed: with a channel from 10 to 110 and a
        // thumb 10 wide they lie at 15 and 104.
        if (place != -1 && i < count - 2)
            places.push_back(place);
        else if (i >= count - 2)
            places.push_back(i == count - 2 ? start + half : end - half - 1);
    }
    return places;
}

// Gives the highlighted part of the channel in client coordinates, already mirrored for a reversed
// slider. It is empty without a window, without a selection range, or if the range or the
// selection has no length.
void CZynSliderCtrl::GetSelectionRect(CRect& rect)
{
    rect.SetRectEmpty();
    if (!GetSafeHwnd() || !HasSelectionRange())
        return;
    int minimum = 0, maximum = 0, from = 0, to = 0;
    GetRange(minimum, maximum);
    GetSelection(from, to);
    if (m_bFillMode) {
        from = minimum;
        to = GetPos();
    }
    // The selection can reach beyond the range, so it is cut to it and the highlight stays on the
    // bar.
    from = std::max(from, minimum);
    to = std::min(to, maximum);
    if (minimum >= maximum || from >= to)
        return;

    const CRect channel = GetChannel();
    CRect thumb;
    GetThumbRect(thumb);
    const BOOL isVertical = IsVertical();
    const int size = isVertical ? thumb.Height() : thumb.Width();
    const int first = (isVertical ? channel.top : channel.left) + size / 2;
    // Pixels per unit. The middle of the thumb can't come nearer to the ends than half its size,
    // so one thumb length is taken off. With a channel from 10 to 110, a thumb of 10 and a range
    // from 0 to 45, the scale is 2 and the number 20 lies at 15 + 40 = 55. Doubles keep the
    // difference of extreme limits from overflowing.
    const double scale = ((isVertical ? channel.Height() : channel.Width()) - size) / (double(maximum) - minimum);
    auto place = [&](int number) { return first + int((double(number) - minimum) * scale + 0.5); };
    // A fill begins at the edge of the channel, not where the middle of the thumb would stand at
    // the minimum.
    int start = m_bFillMode ? first - size / 2 : place(from), end = place(to);
    // Widens the selection to the nearest ticks around it, or to the ends of the travel if there
    // are none. With ticks at 15, 35, 55 and 75, a selection from 40 to 60 runs from 36 to 75; the
    // pixel of the first tick stays free.
    if (m_bSnapSelToTicks && !m_bFillMode) {
        int before = first, after = first + int((double(maximum) - minimum) * scale);
        for (int tick : GetTickPlaces()) {
            if (tick <= start)
                before = std::max(before, tick);
            if (tick >= end)
                after = std::min(after, tick);
        }
        start = before + 1;
        end = after;
    }
    rect = channel;
    if (!m_bFillMode)
        rect.DeflateRect(isVertical ? 1 : 0, isVertical ? 0 : 1);
    if (isVertical)
        rect.top = start, rect.bottom = end;
    else
        rect.left = start, rect.right = end;
    // Mirrored last, because the tick places and all sums above are those of a slider that isn't
    // reversed.
    if (IsReversed())
        Mirror(rect);
}

// Corrects the thumb's rectangle after the system has filled it in, so painting and hit tests that
// use GetThumbRect see it where a reversed slider draws it. Mirror asks only for the channel, so
// this doesn't call itself again.
LRESULT CZynSliderCtrl::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CSliderCtrl::WindowProc(message, wParam, lParam);
    if (message == TBM_GETTHUMBRECT && lParam && IsReversed()) {
        CRect thumb(*reinterpret_cast<const RECT*>(lParam));
        Mirror(thumb);
        *reinterpret_cast<RECT*>(lParam) = thumb;
    }
    return result;
}

// --- Painting

void CZynSliderCtrl::DoPaint(CDC* paintDC)
{
    // GetSelectionRect asks for the position in fill mode, and that ends up in CheckFill. The flag
    // keeps CheckFill from invalidating the window while it is being painted.
    const CZynWindowValueScope painting(this, m_bPainting, TRUE);
    CZynMemoryDC buffer(*paintDC, this);
    CDC* dc = &buffer.GetDC();
    if (!Theme().DrawParentBarBackground(dc, this, nullptr))
        CZynCommonTools::DrawParentBackground(this, dc);

    const DWORD style = GetStyle();
    const BOOL isVertical = IsVertical(), isFocused = ::GetFocus() == m_hWnd;
    DrawChannel(dc, isVertical, GetChannel(), m_bOnGlass);
    CZynValueScope glass(CZynGdiPainter::m_bAlphaCorrect, m_bOnGlass);
    CRect thumb;
    GetThumbRect(thumb);
    DrawTicks(dc, thumb);
    // In fill mode the focus alone doesn't highlight the thumb; the mouse still does.
    if (!(style & TBS_NOTHUMB))
        DrawThumb(dc, thumb, m_bThumbHot || (isFocused && !m_bFillMode), m_bThumbPressed, IsDisabled(), isVertical,
                  (style & (TBS_BOTH | TBS_TOP)) != 0, (style & TBS_BOTH) || !(style & TBS_TOP), m_bOnGlass);
    if (!isFocused || m_nFocusRectMode == FocusRectNever ||
        (m_nFocusRectMode == FocusRectWithCues && !CZynCommonTools::IsFocusCueVisible(this)))
        return;
    CRect client;
    GetClientRect(client);
    if (m_bOnGlass)
        CZynGdiPainter(*dc).DrawDottedRect(client, RGB(127, 127, 127));
    else
        dc->DrawFocusRect(client);
}

void CZynSliderCtrl::DrawTicks(CDC* dc, const CRect& thumbRect)
{
    const DWORD style = GetStyle();
    const BOOL isVertical = IsVertical(), isReversed = IsReversed();
    // A third of the thumb's length along the bar, but at least 3 pixels, so that small thumbs
    // still have visible ticks.
    const int length = std::max((isVertical ? thumbRect.Height() : thumbRect.Width()) / 3, 3);
    const std::vector<int> places = GetTickPlaces();
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    for (int place : places) {
        for (BOOL isFirstSide : {TRUE, FALSE}) {
            // TBS_BOTH draws both sides. Otherwise TBS_TOP, which has the same value as TBS_LEFT,
            // picks the first side, and its absence picks the bottom or right one.
            if (!(style & TBS_BOTH) && isFirstSide != ((style & TBS_TOP) != 0))
                continue;
            CRect tick;
            if (isVertical) {
                const int x = isFirstSide ? thumbRect.left - length - 1 : thumbRect.right + 1;
                tick = CRect(x, place, x + length, place + 1);
            } else {
                const int y = isFirstSide ? thumbRect.top - length - 1 : thumbRect.bottom + 1;
                tick = CRect(place, y, place + 1, y + length);
            }
            // Tick places come unmirrored. The thumb's rectangle may be mirrored already, but only
            // its sides across the bar are used here, and Mirror leaves those alone.
            if (isReversed)
                Mirror(tick);
            theme.DrawSliderTicks(dc, this, tick, isVertical, isFirstSide, m_bOnGlass);
        }
    }
    if (places.size() > 1 && !m_bFillMode)
        DrawSelectionMarks(dc, thumbRect, length);
}

void CZynSliderCtrl::DrawSelectionMarks(CDC* dc, const CRect& thumbRect, int length)
{
    // This rectangle is mirrored already, so the marks must not be mirrored again. The start is
    // therefore the left or top end on the screen, which in a reversed slider belongs to the
    // greater number.
    CRect selection;
    GetSelectionRect(selection);
    if (selection.IsRectEmpty())
        return;
    const DWORD style = GetStyle();
    const BOOL isVertical = IsVertical();
    for (BOOL isFirstSide : {TRUE, FALSE}) {
        if (!(style & TBS_BOTH) && isFirstSide != ((style & TBS_TOP) != 0))
            continue;
        for (BOOL isStart : {TRUE, FALSE}) {
            CRect mark;
            if (isVertical) {
                const int x = isFirstSide ? thumbRect.left - length - 1 : thumbRect.right + 1;
                const int y = isStart ? selection.top : selection.bottom;
                mark = CRect(x, y, x + length, y + 1);
            } else {
                const int x = isStart ? selection.left : selection.right;
                const int y = isFirstSide ? thumbRect.top - length - 1 : thumbRect.bottom + 1;
                // The start mark lies mostly before its edge and the end mark after it. With a
                // length of 6 and an edge at 50, the start mark covers 45 to 52 and the end mark
                // 51 to 58.
                mark = CRect(x - length / 2 - 2, y, x + length / 2 - 1, y + length);
                if (!isStart)
                    mark.OffsetRect(length, 0);
            }
            Theme().DrawSliderMarks(dc, this, mark, isStart, isVertical, isFirstSide, m_bOnGlass);
        }
    }
}

void CZynSliderCtrl::DrawChannel(CDC* dc, BOOL vert, CRect rect, BOOL onGlass)
{
    Theme().DrawSliderChannel(dc, this, vert, rect, onGlass);
}

void CZynSliderCtrl::DrawThumb(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, BOOL disabled, BOOL vert,
                               BOOL ticksLeftTop, BOOL ticksRightBottom, BOOL)
{
    Theme().DrawSliderCtrlThumb(dc, this, rect, highlighted, pressed, disabled, vert, ticksLeftTop, ticksRightBottom);
}

BOOL CZynSliderCtrl::OnEraseBkgnd(CDC* dc)
{
    // TRUE tells the system that the background is done. DoPaint draws it into its buffer together
    // with the rest, which avoids a flicker between the two.
    return IsCustomDrawn() || CSliderCtrl::OnEraseBkgnd(dc);
}

void CZynSliderCtrl::OnPaint()
{
    if (!IsCustomDrawn()) {
        // Has to come before any paint DC is made: BeginPaint would validate the area, and the
        // system's trackbar would find nothing left to paint.
        Default();
        return;
    }
    CZynPaintDC dc(this);
    DoPaint(&dc);
}

LRESULT CZynSliderCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!IsCustomDrawn())
        return Default();
    if (lParam & PRF_CLIENT)
        DoPaint(CDC::FromHandle(HDC(wParam)));
    return 0;
}

// --- Beside the bar: zoom buttons and label

CFont* CZynSliderCtrl::GetLabelFont()
{
    HFONT font = nullptr;
    // FromHandle may return a temporary object, so the font is fetched anew for each use and not
    // kept.
    return CZynCommonTools::GetParentDialogFont(m_hWnd, font, FALSE) ? CFont::FromHandle(font)
                                                                     : CZynCommonTools::GetRegularFont(this);
}

void CZynSliderCtrl::FormatLabel(int value, CString& str)
{
    str.Empty();
    if (HasLabel())
        str.Format(m_strLabelFormat, value);
}

// Measures the longer of the texts for the two limits, so the room doesn't change as the thumb
// moves. With the format %d and a range from -5 to 100 that is "100". Length is counted in
// characters, and the label font has to be selected into the DC beforehand.
CSize CZynSliderCtrl::GetLabelSize(CDC* dc)
{
    CString text, other;
    FormatLabel(GetRangeMin(), text);
    FormatLabel(GetRangeMax(), other);
    if (other.GetLength() > text.GetLength())
        text = other;
    if (text.IsEmpty())
        return CSize(0, 0);
    const int margin = CZynCommonTools::ScaleByDpi(4, this);
    return dc->GetTextExtent(text) + CSize(margin, margin);
}

COLORREF CZynSliderCtrl::GetLabelTextColor()
{
    if (!m_bVisualManagerStyle)
        return IsDisabled() ? SystemInfo().m_clrGrayText : SystemInfo().m_clrBtnText;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    return IsDisabled() ? theme->GetDisabledTextColor() : theme->GetDialogTextColor(GetParent());
}

void CZynSliderCtrl::DrawLabel(CDC* dc, CRect rect)
{
    CString text;
    FormatLabel(GetPos(), text);
    // The text is aligned to the side away from the bar, so a short number leaves its spare room
    // next to the bar. DT_NOPREFIX shows an ampersand in the format as it is.
    const UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX |
                        (IsVertical()    ? DT_CENTER
                         : m_bLabelAfter ? DT_RIGHT
                                         : DT_LEFT);
    CZynFontSelector font(*dc, GetLabelFont(), GetLabelTextColor());
    if (m_bOnGlass)
        Theme().DrawControlText(dc, text, rect, format, 6, GetLabelTextColor());
    else {
        KeepTextReadable(dc, rect, IsWindowEnabled());
        dc->DrawText(text, rect, format);
    }
}

void CZynSliderCtrl::DrawZoomButton(CDC* dc, CRect rect, BOOL minus, BOOL pressed, BOOL highlighted)
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    const int inset = CZynCommonTools::ScaleByDpi(2, this);
    rect.DeflateRect(inset, inset);
    if (m_bVisualManagerStyle)
        theme.DrawRibbonSliderZoomButton(dc, nullptr, rect, !minus, highlighted, pressed, IsDisabled());
    else
        theme.CZynVisualManager::DrawRibbonSliderZoomButton(dc, nullptr, rect, !minus, highlighted, pressed,
                                                            IsDisabled());
}

void CZynSliderCtrl::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    // The base class goes first and takes off the border; the rest is cut from what it leaves.
    CSliderCtrl::OnNcCalcSize(calcValidRects, lpncsp);
    // Both forms of the message begin with this rectangle, so it can be used whatever
    // calcValidRects says.
    RECT& client = lpncsp->rgrc[0];
    const BOOL isVertical = IsVertical();
    // References to the two ends along the bar, so the lines below serve both orientations. From 0
    // to 200, with buttons of 20 and a label of 30 after the bar, 20 to 150 remains.
    LONG &start = isVertical ? client.top : client.left, &end = isVertical ? client.bottom : client.right;
    if (m_bZoomButtons) {
        start += m_nZoomButtonSize;
        end -= m_nZoomButtonSize;
    }
    // PlaceNcParts uses this size later, so it is reset even when the label has gone.
    m_sizeLabel = CSize(0, 0);
    if (HasLabel()) {
        CClientDC dc(this);
        CZynFontSelector font(dc, GetLabelFont());
        m_sizeLabel = GetLabelSize(&dc);
        // In a horizontal slider with a right-to-left layout the ends change places, and a label
        // after the bar takes its room from the left of the screen.
        const int length = isVertical ? m_sizeLabel.cy : m_sizeLabel.cx;
        // These are the screen's left and right.
        const BOOL isAtEnd = m_bLabelAfter != (!isVertical && (GetExStyle() & WS_EX_LAYOUTRTL));
        (isAtEnd ? end : start) += isAtEnd ? -length : length;
    }
    // In a window too small for the parts the client area becomes empty instead of turning inside
    // out.
    end = std::max(start, end);
}

// All in client coordinates, so outside of the client area.
void CZynSliderCtrl::PlaceNcParts(CRect& labelRect)
{
    CRect client;
    GetClientRect(client);
    const CRect channel = GetChannel();
    const BOOL isVertical = IsVertical();
    // Buttons are square and no larger than the bar is thick, though OnNcCalcSize always reserves
    // the full size along the bar.
    const int size = std::min(m_nZoomButtonSize, isVertical ? client.Width() : client.Height());
    const int across =
        std::max(0, (isVertical ? (channel.left + channel.right) / 2 : (channel.top + channel.bottom) / 2) - size / 2);
    // Centres a smaller button in its reserved room. With 20 reserved and a client area 16 high,
    // the size is 16 and the gap 2, so the first button starts at -18 and the second 2 pixels
    // behind the client area.
    const int gap = (m_nZoomButtonSize - size) / 2;
    const int start = -m_nZoomButtonSize + gap, end = (isVertical ? client.bottom : client.right) + gap;
    for (Button button : {Minus, Plus}) {
        const int along = button == Minus ? start : end;
        const CPoint corner = isVertical ? CPoint(across, along) : CPoint(along, across);
        // A reversed slider has its greater numbers at the start, so Plus goes there. The
        // subtraction swaps the two and needs Minus and Plus to be 0 and 1.
        m_rectZoom[IsReversed() ? 1 - button : button] =
            m_bZoomButtons ? CRect(corner, CSize(size, size)) : CRect(0, 0, 0, 0);
    }
    // The label lies outside the buttons, so it is moved on by the room of one button if they are
    // shown.
    const int beyond = m_bZoomButtons ? m_nZoomButtonSize : 0;
    if (isVertical) {
        const int top = m_bLabelAfter ? client.bottom + beyond : -beyond - m_sizeLabel.cy;
        labelRect = CRect(client.left, top, client.right, top + m_sizeLabel.cy);
    } else {
        const int left = m_bLabelAfter ? client.right + beyond : -beyond - m_sizeLabel.cx;
        const int top = int((channel.top + channel.bottom) / 2.0 + 0.5 - m_sizeLabel.cy / 2.0);
        labelRect = CRect(left, top, left + m_sizeLabel.cx, top + m_sizeLabel.cy);
    }
}

void CZynSliderCtrl::DrawNcArea(CDC* paintDC)
{
    CRect window, label;
    GetWindowRect(window);
    // A window DC has its origin at the corner of the window, so the rectangle is moved there from
    // the screen.
    window.OffsetRect(-window.left, -window.top);
    const CRect client = ClientInFrame(*this);
    const CPoint offset = client.TopLeft();
    // Also renews m_rectZoom, so hit tests follow the places of the latest painting.
    PlaceNcParts(label);

    const int saved = paintDC->SaveDC();
    // Keeps the background drawn below from covering the client area, which has its own painting.
    paintDC->ExcludeClipRect(client);
    {
        // The block ends the buffer's life before RestoreDC, so it is finished while the client
        // area is still excluded.
        CZynMemoryDC buffer(*paintDC, window);
        CDC* dc = &buffer.GetDC();
        // Behind the parts lies what lies behind the whole control.
        const CPoint origin = dc->GetViewportOrg();
        // PlaceNcParts works in client coordinates, so the origin moves to the client corner. With
        // an offset of 22, a window 200 wide then runs from -22 to 178.
        dc->SetViewportOrg(origin + offset);
        const CRect all = window - offset;
        if (!Theme().DrawParentBarBackground(dc, this, all))
            CZynCommonTools::DrawParentBackground(this, dc, all);
        CZynValueScope glass(CZynGdiPainter::m_bAlphaCorrect, m_bOnGlass);
        if (m_bZoomButtons) {
            // A button looks pressed only while the mouse is over the one that was pressed, so
            // dragging off it shows that letting go will do nothing.
            for (Button button : {Plus, Minus})
                DrawZoomButton(dc, m_rectZoom[button], button == Minus,
                               m_nZoomPressed == button && m_nZoomPressedHot == button,
                               m_nZoomHot == button || m_nZoomPressedHot == button);
        }
        if (HasLabel())
            DrawLabel(dc, label);
        // The border is measured from the corner of the window, so the origin goes back first.
        dc->SetViewportOrg(origin);
        if (CZynCommonTools::GetBorderType(this) > 0)
            Theme().DrawControlBorder(dc, window, this, m_bOnGlass);
    }
    paintDC->RestoreDC(saved);
}

void CZynSliderCtrl::OnNcPaint()
{
    // DrawNcArea draws the border along with the parts; without parts only the border is left to
    // do.
    if (HasNcParts()) {
        CZynWindowDC dc(this);
        DrawNcArea(&dc);
    } else {
        PaintControlBorder(this);
    }
}

LRESULT CZynSliderCtrl::OnPrint(WPARAM wParam, LPARAM lParam)
{
    CDC* dc = CDC::FromHandle(HDC(wParam));
    if ((lParam & PRF_NONCLIENT) && HasNcParts())
        DrawNcArea(dc);
    const LRESULT result = Default();
    // With parts, DrawNcArea has printed the border already.
    if (!HasNcParts())
        PrintControlBorder(this, wParam, lParam, m_bOnGlass);
    return result;
}

// --- Positions

void CZynSliderCtrl::CheckFill(int pos)
{
    // In fill mode a new position changes the bar from its start to the thumb, so the client area
    // is repainted as a whole. The last position is remembered, so repeated questions for the same
    // one cost nothing.
    if (!m_bFillMode || m_bPainting || pos == m_nLastFillPos)
        return;
    m_nLastFillPos = pos;
    Invalidate(FALSE);
}

void CZynSliderCtrl::CheckPos(int oldPos)
{
    const int pos = GetPos();
    if (pos == oldPos)
        return;
    // OnPosChanged may destroy the window and the object with it, so a local copy of the handle is
    // tested before HasLabel reads a member.
    const HWND window = m_hWnd;
    OnPosChanged(oldPos, pos);
    if (::IsWindow(window) && HasLabel())
        RedrawFrame();
}

// Posted, since the owner may do anything with the slider.
void CZynSliderCtrl::NotifyScroll(int pos, int code)
{
    // The owner is preferred to the parent, as it can be set to another window. The message has
    // the form of the system's own, with the slider's handle in lParam and 16 bits for the
    // position.
    CWnd* target = GetOwner() ? GetOwner() : GetParent();
    if (AfxGetSafeHwnd(target))
        target->PostMessage(IsVertical() ? WM_VSCROLL : WM_HSCROLL, MAKEWPARAM(code, pos), LPARAM(m_hWnd));
}

// Moves the thumb within the range and tells OnPosChanged at once and the owner by a posted
// message. FALSE means that the position was already there and nobody was told. After TRUE the
// window may be gone.
BOOL CZynSliderCtrl::MoveTo(int pos, int code)
{
    const int old = GetPos();
    // The inner max covers a range whose maximum lies below its minimum, for which std::clamp is
    // undefined.
    pos = std::clamp(pos, GetRangeMin(), std::max(GetRangeMin(), GetRangeMax()));
    if (pos == old)
        return FALSE;
    SetPos(pos);
    const HWND window = m_hWnd;
    CheckPos(old);
    if (::IsWindow(window))
        NotifyScroll(pos, code);
    return TRUE;
}

// Turns a point in client coordinates into a position and moves there. The result is that of
// MoveTo, so a final call at an unchanged place gives FALSE and sends nothing.
BOOL CZynSliderCtrl::Track(CPoint point, BOOL isFinal)
{
    const CRect channel = GetChannel();
    CRect thumb;
    GetThumbRect(thumb);
    const BOOL isVertical = IsVertical();
    int start = isVertical ? channel.top : channel.left, end = isVertical ? channel.bottom : channel.right;
    int place = isVertical ? point.y : point.x;
    // Mirrors the point instead of the channel: between 10 and 110, a click at 30 counts as 90.
    if (IsReversed())
        place = start + end - place;
    const int half = ((isVertical ? thumb.Height() : thumb.Width()) + 1) / 2;
    start += half;
    end -= half;
    // The thumb fills the channel and has no way to go; this also keeps the division below from
    // having a zero divisor.
    if (end <= start)
        return FALSE;
    const LONGLONG range = LONGLONG(GetRangeMax()) - GetRangeMin(), length = end - start;
    const LONGLONG offset = std::clamp<LONGLONG>(place - start, 0, length);
    // Half the length is added to round to the nearest position. With travel from 15 to 105 and a
    // range from 0 to 10, a point at 65 gives (50 * 10 + 45) / 90 = 6. The product is taken in 64
    // bits, as it may not fit an int.
    return MoveTo(int(GetRangeMin() + (offset * range + length / 2) / length),
                  isFinal ? TB_THUMBPOSITION : TB_THUMBTRACK);
}

LRESULT CZynSliderCtrl::OnSetTicFreq(WPARAM wParam, LPARAM)
{
    // Kept because GetTickPlaces needs it to ask for automatic ticks; at least 1, so that its
    // steps go forward.
    m_nTickFreq = std::max(int(wParam), 1);
    return Default();
}

LRESULT CZynSliderCtrl::OnSetRange(WPARAM, LPARAM)
{
    // The new range has to be in force before the label is measured with it.
    const LRESULT result = Default();
    if (HasLabel()) // which has room for the widest number
        UpdateFrame(TRUE);
    return result;
}

LRESULT CZynSliderCtrl::OnGetPos(WPARAM, LPARAM)
{
    const LRESULT pos = Default();
    // GetPos comes through here, so the fill also catches up with moves that the system's trackbar
    // made by itself.
    CheckFill(int(pos));
    return pos;
}

LRESULT CZynSliderCtrl::OnSetPos(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = Default();
    // Here wParam asks for a redraw. The system knows nothing of the mirrored drawing and would
    // refresh the wrong places, so a reversed slider is repainted as a whole.
    if (wParam && IsReversed())
        Invalidate(FALSE);
    else if (wParam)
        CheckFill(int(lParam));
    if (wParam && HasLabel())
        RedrawFrame();
    return result;
}

// --- Mouse

CZynSliderCtrl::Button CZynSliderCtrl::HitTestZoom(CPoint point) const
{
    // The point is in client coordinates, and so are the rectangles, though they lie outside the
    // client area, partly at negative coordinates.
    for (Button button : {Minus, Plus})
        if (m_bZoomButtons && m_rectZoom[button].PtInRect(point))
            return button;
    return NoButton;
}

void CZynSliderCtrl::OnZoomButton(BOOL minus)
{
    // A right-to-left window shows the two buttons on swapped sides, so their meaning is swapped
    // too.
    if (!IsVertical() && CZynCommonTools::IsWindowRTL(this))
        minus = !minus;
    // The step set with the buttons counts if it is positive, otherwise the page size; at least 1,
    // so a click can't be without effect inside the range.
    const int step = std::max(m_nZoomStep > 0 ? m_nZoomStep : GetPageSize(), 1);
    if (MoveTo(GetPos() + (minus ? -step : step), TB_THUMBPOSITION) && GetSafeHwnd())
        RedrawFrame();
}

void CZynSliderCtrl::StopPaging()
{
    // Does nothing unless paging is going on, so it can be called freely without releasing a
    // capture taken for something else.
    if (!std::exchange(m_nPageDir, 0))
        return;
    KillTimer(PageTimer);
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
}

void CZynSliderCtrl::EndZoomPress()
{
    KillTimer(ZoomTimer);
    // The state is cleared before the capture is released, so messages sent by the release find no
    // button pressed.
    m_nZoomPressed = m_nZoomPressedHot = m_nZoomHot = NoButton;
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
}

// Tries the zoom buttons first, then dragging, then paging on a reversed slider, and leaves the
// rest to the system's trackbar. OnNcLButtonDown calls it too, with a point outside the client
// area.
void CZynSliderCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    m_bDragging = FALSE;
    m_nPageDir = 0;
    if (const Button button = HitTestZoom(point); button != NoButton) {
        if (!TakeFocus(this))
            return;
        m_nZoomPressed = m_nZoomPressedHot = button;
        SetCapture();
        // Set by the timer, so that OnLButtonUp can tell a click from a press that has already
        // repeated.
        m_bZoomRepeated = FALSE;
        if (m_nZoomRepeatDelay > 0)
            SetTimer(ZoomTimer, m_nZoomRepeatDelay, nullptr);
        RedrawFrame();
        return;
    }
    const HWND window = m_hWnd;
    const int old = GetPos();
    CRect thumb;
    GetThumbRect(thumb);
    m_bThumbPressed = !(GetStyle() & TBS_NOTHUMB) && thumb.PtInRect(point);
    // A reversed thumb is dragged here, because the system would follow the mouse in the other
    // direction. With m_bTrackAnywhere the thumb also jumps to a click beside it.
    if (m_bTrackAnywhere || (IsReversed() && m_bThumbPressed)) {
        m_bThumbHot = m_bThumbPressed = m_bDragging = TRUE;
        SetCapture();
        if (!TakeFocus(this))
            return;
        Track(point, FALSE);
    } else if (IsReversed()) {
        // On a reversed slider the numbers fall to the right and downwards, so a click behind the
        // thumb pages down in value, as VK_NEXT does in ProcessReversedKey.
        const BOOL isAfter = IsVertical() ? point.y >= thumb.top : point.x >= thumb.left;
        if (!TakeFocus(this))
            return;
        SetCapture();
        m_nPageDir = isAfter ? 1 : -1;
        // The first page follows at once below; the timer adds others every half second while the
        // button is held.
        SetTimer(PageTimer, 500, nullptr);
        ProcessReversedKey(isAfter ? VK_NEXT : VK_PRIOR);
    } else {
        CSliderCtrl::OnLButtonDown(flags, point);
    }
    if (!::IsWindow(window))
        return;
    Invalidate(FALSE);
    CheckPos(old);
}

void CZynSliderCtrl::OnMouseMove(UINT flags, CPoint point)
{
    const Button button = HitTestZoom(point);
    // While a zoom button is held, the mouse only changes whether it looks pressed. The thumb must
    // not react.
    if (m_nZoomPressed != NoButton) {
        if (std::exchange(m_nZoomPressedHot, button) != button)
            RedrawFrame();
        return;
    }
    // The capture taken in OnNcMouseMove brings the moves outside the button here, and the first
    // of them ends the highlight.
    if (m_nZoomHot != NoButton && button != m_nZoomHot) {
        m_nZoomHot = NoButton;
        if (::GetCapture() == m_hWnd)
            ::ReleaseCapture();
        RedrawFrame();
    }
    const HWND window = m_hWnd;
    const int old = GetPos();
    CRect thumb;
    GetThumbRect(thumb);
    // A pressed thumb stays hot even when the mouse gets ahead of it.
    const BOOL isHot = !(GetStyle() & TBS_NOTHUMB) && (m_bThumbPressed || thumb.PtInRect(point));
    const BOOL changed = std::exchange(m_bThumbHot, isHot) != isHot;
    if (m_bDragging)
        Track(point, FALSE);
    if (!::IsWindow(window))
        return;
    // The base class would track the thumb unmirrored, or a second time during a drag of our own.
    if (!m_bDragging && !IsReversed())
        CSliderCtrl::OnMouseMove(flags, point);
    if (::IsWindow(window))
        CheckPos(old);
    if (!::IsWindow(window)) // an owner has heard of each step
        return;
    if (changed)
        Invalidate(FALSE);
    // Asked for once per visit; OnMouseLeave clears the flag, so the next visit asks again.
    if (!m_bTrackingLeave)
        m_bTrackingLeave = CZynCommonTools::TrackMouseLeave(this);
}

void CZynSliderCtrl::OnMouseLeave()
{
    m_bTrackingLeave = FALSE;
    if (std::exchange(m_bThumbHot, FALSE))
        Invalidate(FALSE);
    Default();
}

void CZynSliderCtrl::OnLButtonUp(UINT flags, CPoint point)
{
    const HWND window = m_hWnd;
    if (m_nZoomPressed != NoButton) {
        // Copied, since EndZoomPress clears the member before the click is carried out.
        const Button pressed = m_nZoomPressed;
        // A click counts only if the button is let go where it was pressed and the timer hasn't
        // stepped already, or a long press would end with one step too many.
        const BOOL isClick = HitTestZoom(point) == pressed && !std::exchange(m_bZoomRepeated, FALSE);
        EndZoomPress();
        RedrawFrame();
        CZynCommonTools::NotifyReleasedCapture(this);
        if (isClick && ::IsWindow(window))
            OnZoomButton(pressed == Minus);
        return;
    }
    StopPaging();
    if (std::exchange(m_bThumbPressed, FALSE))
        Invalidate(FALSE);
    const int old = GetPos();
    if (std::exchange(m_bDragging, FALSE)) {
        ::ReleaseCapture();
        // At the end of a drag the thumb mostly stands at the place already, and Track then sends
        // nothing. The owner still gets its TB_THUMBPOSITION, as a sign that the drag is over.
        if (!Track(point, TRUE))
            NotifyScroll(GetPos(), TB_THUMBPOSITION);
    } else {
        CSliderCtrl::OnLButtonUp(flags, point);
    }
    if (::IsWindow(window))
        CheckPos(old);
}

void CZynSliderCtrl::OnCancelMode()
{
    CSliderCtrl::OnCancelMode();
    m_bThumbHot = m_bThumbPressed = m_bZoomRepeated = FALSE;
    if (m_bZoomButtons || std::exchange(m_bDragging, FALSE))
        EndZoomPress();
    StopPaging();
    RedrawAll();
}

BOOL CZynSliderCtrl::OnMouseWheel(UINT flags, short zDelta, CPoint point)
{
    const HWND window = m_hWnd;
    const int old = GetPos();
    if (IsReversed() && (IsVertical() || !CZynCommonTools::IsWindowRTL(this))) {
        // One notch is 4 percent of the range, at least 1: 4 for a range from 0 to 100, and 1 for
        // 0 to 10, where 0.4 would round to nothing.
        const int step = std::max(int(0.04 * (double(GetRangeMax()) - GetRangeMin()) + 0.5), 1);
        MoveTo(old + step * CZynCommonTools::NormalizeWheelDelta(int(zDelta), TRUE), TB_THUMBPOSITION);
        return TRUE;
    }
    const BOOL result = CSliderCtrl::OnMouseWheel(flags, zDelta, point);
    if (::IsWindow(window))
        CheckPos(old);
    return result;
}

void CZynSliderCtrl::OnTimer(UINT_PTR idEvent)
{
    if (idEvent == ZoomTimer && m_nZoomPressed != NoButton) {
        // The timer runs on while the mouse is off the button, so the steps resume when it comes
        // back.
        if (m_nZoomPressedHot == m_nZoomPressed) {
            m_bZoomRepeated = TRUE;
            OnZoomButton(m_nZoomPressed == Minus);
        }
        return;
    }
    if (idEvent == PageTimer && m_nPageDir) {
        CPoint point;
        CRect client;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        GetClientRect(client);
        const int old = GetPos();
        // Paging pauses while the mouse is outside the client area, and the timer is kept.
        if (!client.PtInRect(point))
            return;
        ProcessReversedKey(m_nPageDir > 0 ? VK_NEXT : VK_PRIOR);
        // No change means that the end of the range is reached, so there is nothing more to
        // repeat.
        if (GetSafeHwnd() && GetPos() == old)
            StopPaging();
        return;
    }
    const HWND window = m_hWnd;
    const int old = GetPos();
    CSliderCtrl::OnTimer(idEvent);
    if (::IsWindow(window))
        CheckPos(old);
}

LRESULT CZynSliderCtrl::OnNcHitTest(CPoint point)
{
    CPoint client(point);
    ScreenToClient(&client);
    // HTBORDER makes the system send non-client mouse messages for the buttons, which the two
    // handlers below wait for.
    return HitTestZoom(client) != NoButton ? HTBORDER : CSliderCtrl::OnNcHitTest(point);
}

void CZynSliderCtrl::OnNcMouseMove(UINT hitTest, CPoint point)
{
    CPoint client(point);
    ScreenToClient(&client);
    const Button button = HitTestZoom(client);
    // From here on the capture turns the moves into client messages, so OnMouseMove is the one
    // that ends the highlight.
    if (m_nZoomPressed == NoButton && button != NoButton && button != m_nZoomHot) {
        m_nZoomHot = button;
        SetCapture(); // so that it hears when the mouse leaves the button
        RedrawFrame();
    }
    CSliderCtrl::OnNcMouseMove(hitTest, point);
}

void CZynSliderCtrl::OnNcLButtonDown(UINT hitTest, CPoint point)
{
    CPoint client(point);
    ScreenToClient(&client);
    // A press on a button goes on in client coordinates, so one handler serves both areas.
    if (HitTestZoom(client) != NoButton)
        OnLButtonDown(MK_LBUTTON, client);
    else
        CSliderCtrl::OnNcLButtonDown(hitTest, point);
}

// --- Keyboard

// Up means more here.
BOOL CZynSliderCtrl::ProcessReversedKey(UINT key)
{
    const int pos = GetPos();
    // A fifth of the range, at least 1, whatever page size the trackbar has: 20 for a range from 0
    // to 100.
    const int page = std::max(int(0.2 * (double(GetRangeMax()) - GetRangeMin()) + 0.5), 1);
    int target = pos;
    switch (key) {
    case VK_PRIOR: target = pos + page; break;
    case VK_NEXT: target = pos - page; break;
    case VK_END: target = GetRangeMax(); break;
    case VK_HOME: target = GetRangeMin(); break;
    case VK_LEFT:
    case VK_UP: target = pos + 1; break;
    case VK_RIGHT:
    case VK_DOWN: target = pos - 1; break;
    // Other keys are left to the system's trackbar. A key handled here is used up even at the end
    // of the range, where MoveTo changes nothing.
    default: return FALSE;
    }
    MoveTo(target, TB_THUMBPOSITION);
    return TRUE;
}

// All but the last line is moved at once; the system's trackbar does that one and tells its owner.
void CZynSliderCtrl::StepByKey(BOOL minus)
{
    if (!IsVertical() && CZynCommonTools::IsWindowRTL(this))
        minus = !minus;
    const int old = GetPos(), step = std::max(m_nZoomStep > 0 ? m_nZoomStep : GetPageSize(), 1);
    const HWND window = m_hWnd;
    // From 50 with a step of 10, the thumb is set to 41 and the key takes it to 40. If the step
    // would reach or pass the limit, as from 8 with a minimum of 0, VK_HOME goes there directly.
    if (minus && old - step > GetRangeMin()) {
        SetPos(old - step + 1);
        // A sent message doesn't pass through PreTranslateMessage, so ProcessReversedKey can't
        // turn its direction round.
        SendMessage(WM_KEYDOWN, VK_LEFT);
    } else if (!minus && old + step < GetRangeMax()) {
        SetPos(old + step - 1);
        SendMessage(WM_KEYDOWN, VK_RIGHT);
    } else {
        SendMessage(WM_KEYDOWN, minus ? VK_HOME : VK_END);
    }
    if (!::IsWindow(window))
        return;
    CheckPos(old);
    if (IsReversed() && !m_bFillMode)
        RedrawAll();
}

BOOL CZynSliderCtrl::PreTranslateMessage(MSG* msg)
{
    // Keys are taken here, before the trackbar sees them, because it would move a reversed thumb
    // the wrong way.
    if (msg->message == WM_KEYDOWN && ::GetFocus() == m_hWnd && !AreKeysForMenu(m_hWnd)) {
        const UINT key = UINT(msg->wParam);
        if (m_bZoomButtons && (key == VK_ADD || key == VK_SUBTRACT)) {
            StepByKey(key == VK_SUBTRACT);
            return TRUE;
        }
        if (IsReversed() && ProcessReversedKey(key))
            return TRUE;
    }
    return CSliderCtrl::PreTranslateMessage(msg);
}

void CZynSliderCtrl::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    const HWND window = m_hWnd;
    // The base class moves the thumb itself, so the old position has to be read first for the
    // comparison.
    const int old = GetPos();
    CSliderCtrl::OnKeyDown(character, repCnt, flags);
    if (::IsWindow(window))
        CheckPos(old);
}

// --- Other messages

void CZynSliderCtrl::OnEnable(BOOL enable)
{
    CSliderCtrl::OnEnable(enable);
    // The label and the zoom buttons have a disabled look too, so redrawing the bar alone wouldn't
    // do.
    RedrawAll();
}

LRESULT CZynSliderCtrl::OnRecalcFrame(WPARAM, LPARAM)
{
    UpdateFrame(TRUE);
    return 0;
}

LRESULT CZynSliderCtrl::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    // The size has to be renewed before the frame is, since OnNcCalcSize takes it off both ends:
    // 20 becomes 30 at 150 percent.
    m_nZoomButtonSize = CZynCommonTools::ScaleByDpi(20, this);
    PostMessage(RecalcFrame);
    return result;
}

void CZynSliderCtrl::OnLookChanged(LookChange change)
{
    if (change == StyleChanged)
        RedrawAll();
}
