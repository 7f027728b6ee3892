// Painting: what lies around and behind the text.

#include <algorithm>

#include "core/ZynSystemInfo.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynEditMarker.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Before scaling; ScaleValue() is applied wherever it is used.
constexpr int ChangeBarWidth = 3;

// The areas to the left of the text, in their order.
struct Margins {
    // Lays the areas side by side from the left offset on, each one starting where the last ended.
    // It is worked out anew from the control's fields at each use, so painting and hit testing
    // agree.
    explicit Margins(const CZynEditCtrl& edit)
    {
        CRect rect;
        edit.GetClientRect(&rect);
        int x = edit.m_nLeftOffset;
        const auto take = [&](int width) {
            const CRect areaRect(x, rect.top, x + width, rect.bottom);
            x += width;
            return areaRect;
        };
        markersRect = take(edit.ScaleValue(edit.m_nMarkerMarginWidth));
        numbersRect = take(edit.m_nLineNumberAreaWidth);
        const int change = edit.m_bChangeTracking ? edit.ScaleValue(ChangeBarWidth) : 0;
        // With line numbers the change bar lies inside their area, at its right edge, and takes no
        // room of its own: with 40 pixels for numbers and a bar of 3 it covers the last 3 of the
        // 40. Without them it gets its own strip.
        if (edit.m_nLineNumberAreaWidth > 0) {
            changesRect = numbersRect;
            changesRect.left = changesRect.right - change;
        } else {
            changesRect = take(change);
        }
        // The override is taken in pixels as it is; just the normal width is scaled.
        const int outline = !edit.m_bOutlineMargin                   ? 0
                            : edit.m_nOutlineMarginWidthOverride > 0 ? edit.m_nOutlineMarginWidthOverride
                                                                     : edit.ScaleValue(edit.m_nOutlineMarginWidth);
        outlineRect = take(outline);
        width = x;
    }

    CRect markersRect, numbersRect, changesRect, outlineRect;
    // Where the text may begin, with the left offset counted in.
    int width = 0;
};

int CurrentLineStyle(CZynEditCtrl* edit)
{
    // A style of 0 means that the control leaves it to the theme.
    return edit->m_nCurrentLineStyle ? edit->m_nCurrentLineStyle : Theme().GetEditorCurrentLineStyle(edit);
}

// The visible lines that a rectangle touches, with the offset where each begins.
template <class Function>
void ForVisibleLines(const CZynEditCtrl& edit, const CRect& rect, Function function)
{
    // Without a measured line height the division below would be one by zero.
    if (edit.m_nLineHeight == 0)
        return;
    // Whole lines above the rectangle are skipped. With the text at 10, a height of 16 and a
    // rectangle from 50 on, 40 / 16 = 2 are, and the first call gets 42 as its top.
    const int skipped = std::max<int>(0, rect.top - edit.m_rectText.top) / edit.m_nLineHeight;
    int offset = edit.LineToOffset(edit.m_nFirstVisibleLine + skipped, TRUE);
    for (int top = edit.m_rectText.top + skipped * edit.m_nLineHeight;
         offset != -1 && offset <= edit.GetLength() && top < rect.bottom; top += edit.m_nLineHeight) {
        function(offset, top);
        // The next line begins behind the line end. An empty last line begins at the text's
        // length, which is why the loop lets that offset through.
        offset = edit.GetLineEnd(offset, TRUE) + 1;
    }
}

}

// --- Margins

int CZynEditCtrl::GetLeftMarginsWidth() const
{
    return Margins(*this).width;
}

int CZynEditCtrl::GetLineNumberWidth() const
{
    return m_nLineNumberAreaWidth > 0 ? m_nLineNumberAreaWidth : m_nLineNumberWidth;
}

// TRUE means that the width has changed and the layout is out of date; RecalcLineNumberWidth()
// acts on that. A device context that is passed in gets its old font back.
BOOL CZynEditCtrl::RecalcMarginWidth(CDC* dc)
{
    if (!m_hWnd)
        return FALSE;
    int width = 0;
    if (m_bLineNumbers) {
        CClientDC clientDC(this);
        if (!dc)
            dc = &clientDC;
        CFont* oldFont = SelectFont(dc);
        CString count;
        // One line more than there are: at 99 lines there is room for three digits already. The
        // widest digit is measured, because the font needn't give all of them one width.
        count.Format(u"%d", GetLineCount() + 1);
        for (char16_t ch = u'0'; ch <= u'9'; ++ch)
            width = std::max(width, int(dc->GetTextExtent(CString(ch, count.GetLength())).cx));
        dc->SelectObject(oldFont);
        // The same sum as in OnDrawLineNumber(), which keeps this gap on the right. If one is
        // changed alone, numbers may no longer fit and are then left out.
        const int gap =
            std::max({2, ScaleValue(m_nLineNumberExtraWidth), m_bChangeTracking ? ScaleValue(ChangeBarWidth) : 0});
        width = std::max(width + gap + 1, ScaleValue(m_nLineNumberWidth));
    } else if (m_bSelectionMargin) {
        width = std::max(2 * m_nAvgCharWidth, ScaleValue(16));
    }
    if (width == m_nLineNumberAreaWidth)
        return FALSE;
    m_nLineNumberAreaWidth = width;
    return TRUE;
}

BOOL CZynEditCtrl::RecalcLineNumberWidth()
{
    if (!RecalcMarginWidth())
        return FALSE;
    // The layout goes first, since the caret's place follows from where the text begins.
    RecalcLayout();
    PlaceCaret();
    Invalidate(FALSE);
    return TRUE;
}

BOOL CZynEditCtrl::IsInOutlineMargin(CPoint point) const
{
    const CRect rect = Margins(*this).outlineRect;
    return point.x >= rect.left && point.x < rect.right;
}

BOOL CZynEditCtrl::IsInLineNumberMargin(CPoint point) const
{
    // Everything to the left of the outline margin counts, markers and change bar included.
    return point.x >= 0 && point.x < Margins(*this).outlineRect.left;
}

// --- Painting

void CZynEditCtrl::OnPaint()
{
    // Has to exist even if there is nothing to draw: its constructor and destructor tell Windows
    // that the area is painted. Without them WM_PAINT would keep coming.
    CPaintDC paintDC(this);
    CRect clipRect;
    paintDC.GetClipBox(&clipRect);
    if (clipRect.IsRectEmpty())
        return;
    CZynMemoryDC memoryDC(paintDC, clipRect);
    OnDraw(&memoryDC.GetDC(), &clipRect);
}

LRESULT CZynEditCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    // The context belongs to the sender of the message and is only wrapped here. No clip rectangle
    // is passed, so the whole client area is drawn.
    if (lParam & PRF_CLIENT)
        OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

// Paints from the back to the front, and the order matters: grounds of the margins, then the
// current line, which may reach across them, then signs and numbers, and the text after those.
void CZynEditCtrl::OnDraw(CDC* dc, LPCRECT rectClip)
{
    CRect clientRect;
    GetClientRect(&clientRect);
    const CRect clipRect = rectClip ? CRect(rectClip) : clientRect;
    // Comes before the rest, because the colours of words, markers and the side bar depend on the
    // flag set here.
    m_bDarkBackground = OnFillBackground(dc);
    CRect textRect = m_rectText;
    const BOOL isTextSeen = textRect.IntersectRect(&textRect, &clipRect);
    std::erase_if(m_errorWords, [&](const CZynEditErrorWord& word) { // its line is drawn as a whole
        return isTextSeen && word.m_rect.top < clipRect.bottom && word.m_rect.bottom > clipRect.top;
    });
    if (m_nLineHeight == 0)
        return;

    // Mode, colour and font are put back at the end, as the context may be someone else's.
    const int oldMode = dc->SetBkMode(TRANSPARENT);
    const COLORREF oldTextColor = dc->SetTextColor(GetDefaultTextColor());
    CFont* oldFont = SelectFont(dc);
    Margins margins(*this);
    const auto isSeen = [&](const CRect& rect) {
        CRect seenRect;
        return rect.Width() > 0 && seenRect.IntersectRect(&rect, &clipRect);
    };

    if (isSeen(margins.numbersRect))
        OnDrawLineNumbersBar(dc, margins.numbersRect);
    if (isSeen(margins.outlineRect))
        OnFillOutlineMargin(dc, margins.outlineRect);
    if (m_nHotOutlineButton != -1)
        OnFillHighlightedBlock(dc, m_rectText);
    if (m_bHighlightCurrentLine)
        OnDrawCurrentLine(dc, m_rectCurrentLine);
    if (isSeen(margins.markersRect))
        OnDrawSideBar(dc, margins.markersRect);
    if (m_bLineNumbers && isSeen(margins.numbersRect))
        OnDrawLineNumbers(dc, margins.numbersRect);
    if (isSeen(margins.changesRect))
        OnDrawChangeBar(dc, margins.changesRect);
    if (margins.outlineRect.Width() > 0)
        OnDrawOutlineMargin(dc, margins.outlineRect);

    if (!m_text.IsEmpty() && isTextSeen) {
        const int saved = dc->SaveDC();
        // The clip keeps characters that are scrolled halfway out from running into the margins.
        dc->IntersectClipRect(&textRect);
        OnDrawText(dc);
        dc->RestoreDC(saved);
    }
    const CRect cornerRect(m_rectText.right, m_rectText.bottom, clientRect.right, clientRect.bottom);
    if (isSeen(cornerRect) && cornerRect.Height() > 0)
        OnDrawScrollCorner(dc, cornerRect);
    m_splitBoxes.Draw(dc);
    dc->SelectObject(oldFont);
    dc->SetTextColor(oldTextColor);
    dc->SetBkMode(oldMode);
}

BOOL CZynEditCtrl::OnFillBackground(CDC* dc)
{
    CRect rect;
    GetClientRect(&rect);
    const COLORREF backColor = GetDefaultBackColor();
    // A colour set for the control beats the theme's brush. The brush is used as it is, since it
    // may hold a pattern that no single colour can give.
    const HBRUSH brush = m_clrBack == NoColor ? Theme().GetEditorBackBrush(this) : nullptr;
    if (brush)
        ::FillRect(dc->GetSafeHdc(), &rect, brush);
    else
        dc->FillSolidRect(&rect, backColor);
    double hue = 0, saturation = 0, lightness = 1;
    CZynGdiPainter::RGBToHSL(backColor, &hue, &saturation, &lightness);
    // Fairly bright grounds count as dark too: a grey of 128 has a lightness of about 0.5 and
    // does, one of 192 has about 0.75 and doesn't.
    return lightness < 0.7;
}

void CZynEditCtrl::OnDrawSideBar(CDC* dc, CRect rect)
{
    COLORREF clr = Theme().GetEditorBackColor(this);
    if (clr == NoColor && SystemInfo().IsHighContrastMode())
        clr = GetDefaultBackColor();
    if (clr == NoColor)
        clr = m_clrMarkerMargin;
    if (clr == NoColor) // beside a dark text a light stripe would be the first thing seen
        clr = m_bDarkBackground ? CZynGdiPainter::LighterColor(GetDefaultBackColor(), 0.1) : SystemInfo().m_clrBtnFace;
    dc->FillSolidRect(&rect, clr);
    // In style 3 the current line reaches across the margins, and the fill above has just covered
    // that part. It is drawn again, clipped to this area, and as a mere frame where the margin has
    // a colour of its own.
    if (m_bHighlightCurrentLine && CurrentLineStyle(this) == 3)
        OnDrawCurrentLine(dc, m_rectCurrentLine, &rect, clr != GetDefaultBackColor());

    // The most important ones come first in the list and are seen on top of the others.
    std::vector<CZynEditMarker*> markers;
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* marker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        if (marker->m_nLine >= 0) // hosts draw signs for kinds of their own
            markers.push_back(marker);
    }
    std::stable_sort(markers.begin(), markers.end(),
                     [](const auto* first, const auto* second) { return first->m_nPriority < second->m_nPriority; });
    // Drawn in ascending m_nPriority, so a higher number lies over a lower one in the same line.
    for (CZynEditMarker* marker : markers) {
        const int offset = LineToOffset(marker->m_nLine);
        if (offset == -1)
            continue;
        // A marker knows its line in the text, but what counts here is the row on the screen,
        // which differs once lines are wrapped or collapsed. Row 8 with row 3 on top and a height
        // of 16 begins 80 pixels below the text's top.
        const int top = m_rectText.top + (OffsetToLine(offset, TRUE) - m_nFirstVisibleLine) * m_nLineHeight;
        if (top + m_nLineHeight > rect.top && top < rect.bottom)
            OnDrawMarker(dc, CRect(rect.left, top, rect.right, top + m_nLineHeight), marker);
    }
}

void CZynEditCtrl::OnDrawLineNumbersBar(CDC* dc, CRect& rect)
{
    COLORREF clr = m_clrLineNumberBack;
    if (clr == NoColor)
        clr = m_clrBack;
    if (clr == NoColor)
        clr = Theme().GetEditorMarginBackColor(this);
    dc->FillSolidRect(&rect, clr == NoColor ? GetDefaultBackColor() : clr);
    if (!Theme().UseEditorMarginSeparator(this))
        return;
    // The rectangle is the caller's own, so OnDrawLineNumbers() gets it without the column of the
    // dots.
    --rect.right;
    const COLORREF dotsColor = GetDimTextColor();
    // The same ones, whatever part is painted; they scroll with the text.
    const int first = (rect.top - m_rectText.top + m_nFirstVisibleLine * m_nLineHeight) & 1;
    // Every other pixel gets a dot. Scrolling by one line of 15 pixels makes the sum above odd
    // where it was even, and the dots start one pixel lower.
    for (int y = rect.top + first; y < rect.bottom; y += 2)
        dc->SetPixelV(rect.right, y, dotsColor);
}

void CZynEditCtrl::OnDrawLineNumbers(CDC* dc, CRect rect)
{
    CRect clipRect;
    dc->GetClipBox(&clipRect);
    if (!clipRect.IntersectRect(&clipRect, &rect))
        return;
    dc->SetBkMode(TRANSPARENT);
    COLORREF clr = m_clrLineNumberText != NoColor ? m_clrLineNumberText : m_clrText;
    // A colour set for the control is used as it stands: the theme's colour for the caret's line
    // and the adjustment for readability are then left out.
    const bool own = clr != NoColor;
    if (!own)
        clr = Theme().GetEditorGutterColor(this);
    const COLORREF currentColor = own || !m_bHighlightCurrentLine ? NoColor : Theme().GetEditorLineNumberColor(this);
    const int caretLine = OffsetToLine(m_nCaret, TRUE);
    // Skips as many rows as ForVisibleLines() does for the same rectangle. The two have to stay
    // alike, or the wrong number is taken for the caret's.
    int visible = OffsetToLine(LineToOffset(m_nFirstVisibleLine, TRUE), TRUE) +
                  std::max<int>(0, clipRect.top - m_rectText.top) / m_nLineHeight;
    ForVisibleLines(*this, clipRect, [&](int offset, int top) {
        dc->SetTextColor(currentColor != NoColor && visible == caretLine ? currentColor : clr);
        if (!own)
            KeepTextReadable(dc, CRect(rect.left + 1, top, rect.right, top + m_nLineHeight));
        // The number is that of the line in the text, so behind a collapsed block the count jumps.
        OnDrawLineNumber(dc, CRect(rect.left, top, rect.right, top + m_nLineHeight), OffsetToLine(offset));
        ++visible;
    });
    dc->SetTextColor(GetDefaultTextColor());
}

void CZynEditCtrl::OnDrawLineNumber(CDC* dc, CRect rect, int line)
{
    CString number;
    number.Format(u"%d", line + 1);
    rect.top += m_nLineSpacing / 2; // on one line with the text
    rect.right -=
        std::max({2, ScaleValue(m_nLineNumberExtraWidth), m_bChangeTracking ? ScaleValue(ChangeBarWidth) : 0});
    // A number that doesn't fit is left out, as one that is cut off would read as another number.
    if (dc->GetTextExtent(number).cx <= rect.Width())
        dc->DrawText(number, &rect, DT_RIGHT | DT_SINGLELINE | DT_NOPREFIX | DT_NOCLIP);
}

void CZynEditCtrl::OnDrawChangeBar(CDC* dc, CRect rect)
{
    ForVisibleLines(*this, rect, [&](int offset, int top) {
        // A collapsed block shows what happened to any of its lines.
        const int lastLine = OffsetToLine(GetLineEnd(offset, TRUE));
        int status = 0;
        for (int line = OffsetToLine(offset); line <= lastLine; ++line)
            status = CombineLineStatus(status, GetLineStatus(line));
        // Status 1 takes the first colour, 2 the second. With 0, or a number beyond the colours,
        // nothing is drawn.
        if (status >= 1 && status <= int(m_clrLineStatus.size()))
            dc->FillSolidRect(rect.left, top, rect.Width(), m_nLineHeight, m_clrLineStatus[size_t(status - 1)]);
    });
}

void CZynEditCtrl::OnFillOutlineMargin(CDC* dc, CRect rect)
{
    dc->FillSolidRect(&rect, GetDefaultBackColor());
}

void CZynEditCtrl::OnDrawScrollCorner(CDC* dc, CRect rect)
{
    Theme().DrawScrollBarSizeBox(dc, rect, FALSE);
}

// Draws nothing while there is a selection or when printing. Without a clip rectangle the whole
// line is drawn, while an empty one means that there is nothing to do.
void CZynEditCtrl::OnDrawCurrentLine(CDC* dc, CRect rect, LPCRECT clipRect, BOOL frameOnly)
{
    if (rect.IsRectEmpty() || HasSelection() || m_bPrinting || (clipRect && ::IsRectEmpty(clipRect)))
        return;
    const int style = CurrentLineStyle(this);
    // Style 3 starts at the window's edge and runs across the margins, the others start with the
    // text.
    rect.left = style == 3 ? 0 : m_rectText.left;
    rect.right = m_rectText.right;
    COLORREF fillColor = NoColor, borderColor = NoColor, barColor = NoColor;
    GetCurrentLineColors(fillColor, borderColor, barColor);
    // Saved so that the narrower clip ends here and doesn't hold for what is drawn next.
    const int saved = dc->SaveDC();
    if (clipRect)
        dc->IntersectClipRect(clipRect);
    if (!frameOnly && fillColor != NoColor)
        dc->FillSolidRect(&rect, fillColor);
    dc->Draw3dRect(&rect, borderColor, borderColor);
    if (style == 3 && m_bCurrentLineBar)
        dc->FillSolidRect(0, rect.top, ScaleValue(3), rect.Height(), barColor);
    dc->RestoreDC(saved);
}

// --- What is out of date

void CZynEditCtrl::RedrawLines(int first, int last)
{
    // Lines are counted as rows on the screen, and -1 leaves that side open. With row 10 on top, a
    // height of 16 and the text at 0, rows 12 to 13 give 32 to 64. The margins are included, since
    // the whole width is redrawn.
    if (!m_hWnd)
        return;
    CRect rect;
    GetClientRect(&rect);
    if (first != -1)
        rect.top = std::max<int>(rect.top, m_rectText.top + (first - m_nFirstVisibleLine) * m_nLineHeight);
    if (last != -1)
        rect.bottom = std::min<int>(rect.bottom, m_rectText.top + (last + 1 - m_nFirstVisibleLine) * m_nLineHeight);
    if (rect.top < rect.bottom)
        InvalidateRect(&rect, FALSE);
}

void CZynEditCtrl::RedrawTextRange(int start, int end)
{
    if (start > end)
        std::swap(start, end);
    const int last = OffsetToLine(end, TRUE);
    // If the range reaches the end of the text, everything below goes too: after a deletion, rows
    // that no longer exist would otherwise stay on the screen.
    RedrawLines(std::max(m_nFirstVisibleLine, OffsetToLine(start, TRUE)), end >= m_text.GetLength() ? -1 : last);
}

// Keeps the rectangle that OnDraw() hands to OnDrawCurrentLine() in step with the caret. FALSE
// means that it hasn't moved.
BOOL CZynEditCtrl::UpdateCurrentLineRect(BOOL redraw)
{
    if (!m_hWnd || m_nLineHeight == 0)
        return FALSE;
    const int top = m_rectText.top + (OffsetToLine(m_nCaret, TRUE) - m_nFirstVisibleLine) * m_nLineHeight;
    const CRect rect(0, top, m_rectText.right, top + m_nLineHeight);
    if (rect == m_rectCurrentLine)
        return FALSE;
    // The new place is stored even without redrawing. Both are invalidated, the old one to remove
    // the highlight and the new one to show it.
    const CRect oldRect = std::exchange(m_rectCurrentLine, rect);
    if (redraw && m_bHighlightCurrentLine) {
        InvalidateRect(&oldRect, FALSE);
        InvalidateRect(&rect, FALSE);
    }
    return TRUE;
}
