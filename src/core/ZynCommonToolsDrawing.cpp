// Rectangles, and small things that are drawn the same way everywhere.

#include <cmath>

#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"
#include "platform/gdi/TextOrder.h"

namespace
{

// An odd extent gives its larger half: 5 becomes 3, while 4 stays at 2. AlignRect and
// InterpolateRect subtract this from a centre, so the spare pixel of an odd size falls on the left
// or top side of it.
int HalfRoundedUp(int value)
{
    return int((value + 1) * 0.5);
}

// Adding 0.5 before the cut to int rounds a growing range to the nearest pixel: from 10 to 20 at
// 0.25 the step is int(2.5 + 0.5), which gives 13. The progress is not clamped here, so callers
// must keep it between 0 and 1.
int Interpolate(int start, int end, double progress)
{
    return start + int(progress * (end - start) + 0.5);
}

// Colours for a highlighted part of a text; the old ones come back at its end.
class HighlightColors
{
public:
    // The mode is switched already in the initialiser list, because SetBkMode hands back the old
    // one. Without a back colour it is TRANSPARENT, so the background under the text stays and
    // just the letters are drawn over.
    HighlightColors(CDC& dc, COLORREF backColor, COLORREF textColor)
        : m_dc(dc), m_clrOldBack(dc.GetBkColor()), m_clrOldText(dc.GetTextColor()),
          m_nOldMode(dc.SetBkMode(backColor == NoColor ? TRANSPARENT : OPAQUE))
    {
        if (backColor != NoColor)
            dc.SetBkColor(backColor);
        if (textColor != NoColor)
            dc.SetTextColor(textColor);
    }
    ~HighlightColors()
    {
        m_dc.SetBkColor(m_clrOldBack);
        m_dc.SetTextColor(m_clrOldText);
        m_dc.SetBkMode(m_nOldMode);
    }
    // A copy would put the old colours back a second time, at the end of its own life.
    HighlightColors(const HighlightColors&) = delete;

private:
    CDC& m_dc;
    COLORREF m_clrOldBack;
    COLORREF m_clrOldText;
    int m_nOldMode;
};

// How many characters stand on the line that begins at start, with the blank or line feed that ends it.
int GetLineLength(CDC& dc, const CString& text, int start, int width)
{
    int rest = text.GetLength() - start;
    // The line feed counts as part of its line: in "ab\ncd" from 0 the feed is at 2 and rest
    // becomes 3.
    if (int feed = text.Find(u'\n', start); feed >= 0)
        rest = feed - start + 1;
    int fit = 0;
    CSize size;
    LPCWSTR line = text.GetString() + start;
    GetTextExtentExPointW(dc.m_hDC, line, rest, width, &fit, nullptr, &size);
    if (fit >= rest)
        return rest;
    // The search begins at the first character that no longer fits, so a blank there may hang over
    // the edge: with "Hello world" and fit at 5, line[5] is the blank and 6 is returned. Index 0
    // is left out, as a break there would put nothing but the blank on the line.
    for (int i = fit; i > 0; --i)
        if (line[i] == u' ' || line[i] == u'\n')
            return i + 1;
    // A word wider than the line is broken where it stops fitting. At least one character is taken
    // even when none fits, or the loop in DrawHighlightedLines would never move on.
    return std::max(fit, 1);
}

bool IsMirrored(const CDC& dc)
{
    return (::GetLayout(dc.GetSafeHdc()) & LAYOUT_RTL) != 0;
}

// A part of a line in which letters from both sides stand in another order than they are read in: "draw", which draws
// the whole line, is seen through its letters.
template <typename Draw>
void HighlightMixedLine(CDC& dc, const CString& line, const CRect& place, int from, int to, const Draw& draw)
{
    const bool isMirrored = IsMirrored(dc);
    const std::vector<platform::UnitPlace> units = platform::PlacesOfUnits(
        dc.GetSafeHdc(), line.GetString(), isMirrored && platform::ReadsFromRight(line.GetString()));
    // One run of characters can lie in several separate places on the line, so each place is
    // clipped and drawn on its own. The colours must already be set in the DC, since "draw" uses
    // what it finds there.
    for (const auto& [start, end] : platform::PartsOf(units, size_t(from), size_t(to))) {
        const int left = place.left + (isMirrored ? place.Width() - end : start);
        // IntersectClipRect can only narrow the clip region. Without saving and restoring around
        // it, the second part would be cut down to its overlap with the first.
        const int saved = dc.SaveDC();
        dc.IntersectClipRect(left, place.top, left + end - start, place.bottom);
        draw();
        dc.RestoreDC(saved);
    }
}

// Draws each line plainly first and then its highlighted part on top, and returns the height of
// all lines together. The caller must have set the text alignment to left and top, because the
// positions passed to TextOut rely on it.
int DrawHighlightedLines(CDC& dc, const CString& text, const CRect& rect, int start, int length, COLORREF backColor,
                         COLORREF textColor)
{
    TEXTMETRIC tm{};
    dc.GetTextMetrics(&tm);
    int y = rect.top;
    // lineLength gets its value in the body before the step uses it, and GetLineLength returns at
    // least 1 here, so the loop ends.
    for (int line = 0, lineLength; line < text.GetLength(); line += lineLength, y += tm.tmHeight) {
        lineLength = GetLineLength(dc, text, line, rect.Width());
        // The trailing blanks and line feed still count in lineLength but are neither drawn nor
        // highlighted.
        const CString lineText = text.Mid(line, lineLength).TrimRight(u" \r\n");
        // The range is turned from positions in the text into positions in this line. With start
        // 8, length 6 and a line of 5 characters that begins at 6, from is 2 and to is 8 cut to 5.
        // A line outside the range ends with from equal to to.
        int from = std::clamp(start - line, 0, lineText.GetLength());
        int to = std::clamp(start + length - line, 0, lineText.GetLength());
        dc.TextOut(rect.left, y, lineText);
        if (from >= to)
            continue;
        if (platform::HasLettersFromRight(lineText.GetString())) {
            const CRect place(CPoint(rect.left, y), dc.GetTextExtent(lineText));
            HighlightColors colors(dc, backColor, textColor);
            HighlightMixedLine(dc, lineText, place, from, to, [&] { dc.TextOut(rect.left, y, lineText); });
            continue;
        }
        // The part stands where the whole line has it.
        const int before = IsMirrored(dc) ? dc.GetTextExtent(lineText).cx - dc.GetTextExtent(lineText.Left(to)).cx
                                          : dc.GetTextExtent(lineText.Left(from)).cx;
        HighlightColors colors(dc, backColor, textColor);
        dc.TextOut(rect.left + before, y, lineText.Mid(from, to - from));
    }
    return y - rect.top;
}

}

// Each axis is aligned by itself, and an axis that is neither centred nor at the far side keeps
// its left or top edge. A size larger than the rectangle is not cut, so the result may then reach
// beyond it.
CRect CZynCommonTools::AlignRect(CRect rect, CSize size, int horz, int vert, BOOL roundUp)
{
    const auto align = [roundUp](LONG& from, LONG& to, int extent, bool center, bool far) {
        if (to - from == extent)
            return;
        // roundUp decides where the odd pixel goes. For an extent of 5 in 0 to 10, rounding up
        // gives int(6 * 0.5) and so 3 to 8; otherwise it is 5 - 3 and so 2 to 7.
        if (center)
            from = roundUp ? int((to - extent + from + 1) * 0.5) : (from + to) / 2 - HalfRoundedUp(extent);
        else if (far)
            from = to - extent;
        to = from + extent;
    };
    align(rect.left, rect.right, size.cx, horz == AlignCenter, horz == AlignRight);
    align(rect.top, rect.bottom, size.cy, vert == AlignCenter, vert == AlignBottom);
    return rect;
}

// The same rules as in AlignRect, but with no rounding: an extent of 5 centred in 0 to 10 lies at
// 2.5 to 7.5.
CZynRect CZynCommonTools::AlignRectF(const CZynRect& rect, const CZynSize& size, int horz, int vert)
{
    CZynRect resultRect(rect);
    const auto align = [](double& from, double& to, double extent, bool center, bool far) {
        if (to - from == extent)
            return;
        if (center)
            from = (from + to) * 0.5 - extent * 0.5;
        else if (far)
            from = to - extent;
        to = from + extent;
    };
    align(resultRect.left, resultRect.right, size.cx, horz == AlignCenter, horz == AlignRight);
    align(resultRect.top, resultRect.bottom, size.cy, vert == AlignCenter, vert == AlignBottom);
    return resultRect;
}

// Changes the given rectangle and returns it; an angle not listed leaves it as it is. The result
// is not normalised: at 90 the rectangle 0, 0, 40, 20 becomes 20, 0, 0, 40, with left beyond
// right. IsRectEmpty would call that empty until NormalizeRect is used.
CRect& CZynCommonTools::RotateRect(CRect& rect, int angle)
{
    const CRect old(rect);
    switch (angle) {
    case 90: rect.SetRect(old.bottom, old.left, old.top, old.right); break;
    case 180: std::swap(rect.top, rect.bottom); break;
    case 270:
    case -90: rect.SetRect(old.top, old.right, old.bottom, old.left); break;
    }
    return rect;
}

CRect CZynCommonTools::InterpolateRect(const CRect& startRect, const CRect& endRect, double progress)
{
    const CSize size(Interpolate(startRect.Width(), endRect.Width(), progress),
                     Interpolate(startRect.Height(), endRect.Height(), progress));
    const CPoint startPoint = startRect.CenterPoint(), endPoint = endRect.CenterPoint();
    // An edge that both rectangles share stays where it is.
    CPoint cornerPoint = startRect.TopLeft();
    // Otherwise the position comes from the moving centre and the size already rounded. Between
    // 0..10 and 10..30 at 0.5 the width is 15 and the centre 13, so the left edge is 13 - 8 = 5
    // and the right one 20.
    if (startRect.left != endRect.left)
        cornerPoint.x = Interpolate(startPoint.x, endPoint.x, progress) - HalfRoundedUp(size.cx);
    if (startRect.top != endRect.top)
        cornerPoint.y = Interpolate(startPoint.y, endPoint.y, progress) - HalfRoundedUp(size.cy);
    return CRect(cornerPoint, size);
}

// With marquee 0 this is the filled part of a bar, else a segment that wanders along it. An empty
// range or rectangle, or a pos not above min, gives an empty rectangle.
CRect CZynCommonTools::CalcProgressRect(CRect rect, int min, int max, int pos, BOOL vert, int marquee)
{
    if (min >= max || rect.IsRectEmpty() || pos <= min)
        return CRect(0, 0, 0, 0);
    const int track = vert ? rect.Height() : rect.Width();
    // In 64 bits, since max - min and the product with the track can exceed an int.
    const LONGLONG done = LONGLONG(pos) - min, range = LONGLONG(max) - min;
    int from = 0, to;
    if (marquee == 0) {
        // With 0 to 200, pos 50 and a track of 120 the bar is 30 long. A pos above max is held at
        // the full track.
        to = int(std::min<LONGLONG>(done * track / range, track));
    } else {
        const int thickness = vert ? rect.Width() : rect.Height();
        const int segment = std::max(marquee == 1 ? track / 6 : track * 2 / 3, 3 * thickness);
        // The way is longer than the track by one segment, so that it slides in from before the
        // start and leaves completely at the end. With a track of 300 and a segment of 50, halfway
        // gives int(175.5) - 50 = 125, hence 125 to 175.
        from = int(double(track + segment) * double(done) / double(range) + 0.5) - segment;
        // This must come before from is clamped. With from at -30 and a segment of 50 the visible
        // end is 20; taken from a clamped 0 it would be 50.
        to = std::clamp(from + segment, 0, track);
        from = std::clamp(from, 0, track);
    }
    // A vertical bar grows upwards from the bottom edge.
    return vert ? CRect(rect.left, rect.bottom - to, rect.right, rect.bottom - from)
                : CRect(rect.left + from, rect.top, rect.left + to, rect.bottom);
}

CRect CZynCommonTools::GetNonClientPaintRect(CWnd* window, CDC* dc)
{
    if (!IsWindow(AfxGetSafeHwnd(window)))
        return CRect(0, 0, 0, 0);
    CRect rect;
    window->GetWindowRect(rect);
    if (dc) {
        CRect clientRect;
        window->GetClientRect(clientRect);
        window->ClientToScreen(clientRect);
        // From screen coordinates to those of a window DC, whose origin is the corner of the whole
        // window.
        clientRect.OffsetRect(-rect.left, -rect.top);
        // Painting the frame can then not touch the client area. The clip region stays changed in
        // the caller's DC.
        dc->ExcludeClipRect(clientRect);
    }
    return CRect(CPoint(0, 0), rect.Size());
}

// start and length count characters as they are seen, after the ampersands of prefixes are gone.
// The whole text is drawn first and its part again on top in the other colours; the height of the
// text is returned.
int CZynCommonTools::DrawTextWithHighlight(CDC* dc, const CString& text, CRect rect, UINT format, int start, int length,
                                           COLORREF backColor, COLORREF textColor)
{
    if (start < 0 || length < 1 || (backColor == NoColor && textColor == NoColor) || text.IsEmpty())
        return dc->DrawText(text, rect, format);

    CString shown(text);
    if ((format & DT_NOPREFIX) == 0)
        RemoveAmpersands(shown);
    // The inner max covers a text of which nothing is left once the ampersands are removed.
    start = std::min(start, std::max(shown.GetLength() - 1, 0));
    length = std::min(length, shown.GetLength() - start);
    int width = dc->GetTextExtent(shown).cx;

    if ((format & DT_WORDBREAK) && width >= rect.Width()) {
        const int saved = dc->SaveDC();
        if ((format & DT_NOCLIP) == 0)
            dc->IntersectClipRect(rect);
        dc->SetTextAlign(TA_LEFT | TA_TOP);
        const int height = DrawHighlightedLines(*dc, shown, rect, start, length, backColor, textColor);
        dc->RestoreDC(saved);
        return height;
    }

    const int height = dc->DrawText(text, rect, format);
    const bool isCutOff = width > rect.Width();
    if (isCutOff) { // with the dots at its end
        CRect drawn(rect);
        // DT_CALCRECT draws nothing but writes the size into the rectangle, hence the copy.
        dc->DrawText(text, drawn, format | DT_CALCRECT);
        width = drawn.Width();
    }
    CRect partRect(rect);
    if (format & DT_RIGHT)
        partRect.left = rect.right - width;
    else if (format & DT_CENTER)
        partRect.left += (rect.Width() - width) / 2;
    if (platform::HasLettersFromRight(shown.GetString())) {
        if (isCutOff && format & DT_END_ELLIPSIS) {
            CRect drawn(rect);
            // DrawTextExW may add up to four characters when it modifies the string, so the buffer
            // has room for them. The order of letters is then worked out from the shortened text
            // that is really on screen.
            const int count = shown.GetLength();
            ::DrawTextExW(dc->GetSafeHdc(), shown.GetBuffer(count + 4), count, drawn,
                          format | DT_CALCRECT | DT_MODIFYSTRING | DT_NOPREFIX, nullptr);
            shown.ReleaseBuffer();
        }
        partRect.right = partRect.left + width;
        HighlightColors colors(*dc, backColor, textColor);
        // The same call as the first drawing, so that the letters fall exactly on those already
        // there.
        HighlightMixedLine(*dc, shown, partRect, start, start + length, [&] { dc->DrawText(text, rect, format); });
        return height;
    }
    // The nudge to the left depends on the scale: a scaled value of 0.5 gives int(0.75) = 0, and
    // 1.0 gives 1.
    partRect.left += dc->GetTextExtent(shown.Left(start)).cx - int(ScaleDoubleByDpi(0.5, &CWnd::wndTop) + 0.25);
    const CString part = shown.Mid(start, length);
    const int lineLeft = partRect.left - dc->GetTextExtent(shown.Left(start)).cx;
    partRect.right = std::min(partRect.left + dc->GetTextExtent(part).cx, rect.right);
    if (IsMirrored(*dc)) {
        // Mirrors the part within its line: with lineLeft 10 and width 100, ends is 120, and a
        // part at 20 to 50 moves to 70 to 100.
        const int ends = 2 * lineLeft + width;
        partRect = CRect(std::max<int>(ends - partRect.right, rect.left), rect.top,
                         std::min<int>(ends - partRect.left, rect.right), rect.bottom);
    }
    if (partRect.left < partRect.right) {
        HighlightColors colors(*dc, backColor, textColor);
        // partRect already holds the position, so the alignment flags would move the part again.
        // The ampersands were removed before, and one that is left is a character to show.
        dc->DrawText(part, partRect, (format & ~(DT_RIGHT | DT_CENTER)) | DT_NOPREFIX);
    }
    return height;
}

BOOL CZynCommonTools::DrawParentBackground(CWnd* window, CDC* dc, const RECT* rect)
{
    return SystemInfo().EraseChildBackground(window, dc, rect);
}

// A null window stands for the main window. On success the caller's bitmap owns a 32-bit picture
// of the whole window, frame included, with every pixel opaque.
BOOL CZynCommonTools::CaptureWindowBitmap(CBitmap& bitmap, CWnd* window)
{
    // Attach needs an object without a handle, and after a failure the caller finds an empty
    // bitmap instead of an old picture.
    bitmap.DeleteObject();
    HWND hwnd = AfxGetSafeHwnd(window ? window : AfxGetMainWnd());
    if (!IsWindow(hwnd))
        return FALSE;
    CRect rect;
    GetWindowRect(hwnd, &rect);
    const CSize size = rect.Size();
    void* bits = nullptr;
    HBITMAP bitmapHandle = CZynGdiPainter::CreateDIB32(size, &bits);
    if (!bitmapHandle)
        return FALSE;

    const bool child = (GetWindowLongPtrW(hwnd, GWL_STYLE) & WS_CHILD) != 0;
    {
        CDC dc;
        dc.CreateCompatibleDC(nullptr);
        HGDIOBJ oldBitmap = SelectObject(dc.m_hDC, bitmapHandle);
        dc.FillRect(CRect(CPoint(0, 0), size), &SystemInfo().m_brBtnFace);
        constexpr UINT RenderFullContent = 2;
        if (child || !SystemInfo().PrintWindow(hwnd, dc.m_hDC, RenderFullContent))
            SendMessageW(hwnd, WM_PRINT, WPARAM(dc.m_hDC), PRF_CLIENT | PRF_NONCLIENT | PRF_CHILDREN | PRF_ERASEBKGND);
        // A bitmap should not be selected in a DC that is being destroyed, and the caller gets it
        // for use in other DCs.
        SelectObject(dc.m_hDC, oldBitmap);
    }

    // Where a frame is drawn by the window manager its picture has black holes.
    CRect clientRect(CPoint(0, 0), size);
    // The window is tested again because it has just handled messages and may be gone.
    const bool fillHoles = !child && SystemInfo().m_bIsWindows8OrLater && IsWindow(hwnd);
    if (fillHoles) {
        GetClientRect(hwnd, &clientRect);
        MapWindowPoints(hwnd, nullptr, reinterpret_cast<POINT*>(&clientRect), 2);
        clientRect.OffsetRect(-rect.left, -rect.top);
    }
    DWORD* pixel = static_cast<DWORD*>(bits);
    // The rows lie in memory from the bottom up, so y counts down while pixel runs forward; this
    // keeps y comparable with clientRect. Just opaque black outside the client area counts as a
    // hole and turns white. The other pixels get full alpha, as plain GDI drawing leaves it at 0.
    for (int y = size.cy - 1; y >= 0; --y)
        for (int x = 0; x < size.cx; ++x, ++pixel)
            if (fillHoles && *pixel == 0xFF000000 && !clientRect.PtInRect(CPoint(x, y)))
                *pixel = 0xFFFFFFFF;
            else
                *pixel |= 0xFF000000;
    return bitmap.Attach(bitmapHandle);
}
