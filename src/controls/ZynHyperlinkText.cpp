/*
 * Turns a text with tags into runs, lays them out word by word, draws them and lets the mouse and
 * the keyboard reach the links. SetText cuts the text into m_arRuns; Draw leads one Pen through
 * them, so that a run goes on where the last one ended, and stores the rectangles of the links.
 * HitTest, GetLinkRect, RedrawLink and ProcessKey work from what the last Draw stored, so a Draw
 * must come first. Even a Draw that only measures replaces these results.
 */
#include "controls/ZynHyperlinkText.h"

#include <algorithm>
#include <cstring>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "platform/gdi/LineBreaks.h"
#include "platform/gdi/TextOrder.h"

namespace
{

// Takes a bare "a", or an "a" with a blank and something more behind it, in capitals or not. Tags
// such as "abbr" or "/a" are no links.
bool IsLinkTag(const CString& tag)
{
    CString lower(tag);
    lower.MakeLower();
    return lower == u"a" || (lower.GetLength() >= 3 && lower.Left(2) == u"a ");
}

// The address is found if href stands first and in double quotes; otherwise the result is empty.
// From a href="x.htm" Mid(2) leaves href="x.htm", then the six characters before the address go,
// and at last the closing quote, which gives x.htm.
CString FindHref(const CString& tag)
{
    constexpr int attributeLength = 6;
    CString attributes = tag.Mid(2);
    attributes.Trim();
    CString start = attributes.Left(attributeLength);
    start.MakeLower();
    if (start != u"href=\"")
        return {};
    CString href = attributes.Mid(attributeLength);
    return href.Left(std::max(href.GetLength() - 1, 0));
}

CString Escaped(CString text)
{
    // The ampersand goes first: replaced later, it would also hit the entities just written, and <
    // would end as &amp;lt;.
    text.Replace(u"&", u"&amp;");
    text.Replace(u"<", u"&lt;");
    text.Replace(u">", u"&gt;");
    text.Replace(u"\"", u"&quot;");
    return text;
}

}

// --- Text

void CZynHyperlinkText::AddRun(CString text, const CString& tag)
{
    // Without the \r a line end is a single \n, which is where DrawRun splits the text.
    text.Remove(u'\r');
    CZynHyperlinkRun& run = m_arRuns.emplace_back();
    run.m_strText = text;
    run.m_strTag = tag;
    if (IsLinkTag(tag)) {
        // Links are numbered in the order of the text and without gaps, so valid numbers run from
        // 0 to m_nLinks - 1.
        run.m_nLink = m_nLinks++;
        run.m_strHref = FindHref(tag);
    }
}

void CZynHyperlinkText::SetText(const CString& text)
{
    m_arRuns.clear();
    m_nLinks = m_nVisibleLinkWords = 0;
    // An empty text returns before m_bActive is set. SetActive(FALSE) relies on this: it clears
    // the text and stays inactive.
    if (text.IsEmpty())
        return;
    m_bActive = TRUE;
    if (text.Find(u'<') < 0 || text.Find(u'>') < 0) {
        AddRun(text, CString());
        return;
    }
    CString tag; // any tag ends the one before it
    // For example, See <a href="x">manual</a>. becomes the plain run "See ", link 0 with "manual"
    // and the plain run ".".
    for (int pos = 0; pos < text.GetLength();) {
        const int open = text.Find(u'<', pos);
        if (open < 0) {
            AddRun(text.Mid(pos), CString());
            return;
        }
        if (open > pos || open == 0)
            AddRun(text.Mid(pos, open - pos), tag);
        const int close = text.Find(u'>', open);
        if (close < 0)
            return;
        // The name of the second tag is not looked at: while a tag is in force, the next one only
        // ends it. A <b> inside a link would thus end the link and begin nothing.
        tag = tag.IsEmpty() ? text.Mid(open + 1, close - open - 1) : CString();
        pos = close + 1;
    }
}

void CZynHyperlinkText::CopyFrom(const CZynHyperlinkText& other)
{
    // How the focus is framed belongs to this object, so its value outlasts the copied options.
    // The owner, the focused link and the highlight stay its own as well.
    const BOOL focusRectPerLine = m_Options.m_bFocusRectPerLine;
    m_Options = other.m_Options;
    m_Options.m_bFocusRectPerLine = focusRectPerLine;
    m_bAdjustContrast = other.m_bAdjustContrast;
    m_bSingleLine = other.m_bSingleLine;
    m_nVertAlign = other.m_nVertAlign;
    m_arRuns = other.m_arRuns;
    m_nLinks = other.m_nLinks;
    m_bActive = other.m_bActive;
    m_nVisibleLinkWords = 0;
}

void CZynHyperlinkText::SetOptions(const Options* options)
{
    if (options)
        m_Options = *options;
}

void CZynHyperlinkText::SetActive(BOOL active)
{
    m_bActive = active;
    if (!active)
        SetText(CString());
}

void CZynHyperlinkText::SetHighlight(const CString& text, COLORREF textColor, COLORREF backColor)
{
    // This is only stored and shows with the next Draw. An empty text, or NoColor for the text,
    // turns the marking off in PlaceWord.
    m_strHighlight = text;
    m_clrHighlightText = textColor;
    m_clrHighlightBack = backColor;
}

CString CZynHyperlinkText::GetPlainText() const
{
    CString text;
    for (const CZynHyperlinkRun& run : m_arRuns)
        text += run.m_strText;
    return text;
}

// Only links keep a tag; the text of other tags comes out plain. Where nothing has been added, a
// non-breaking space is returned instead of an empty string.
CString CZynHyperlinkText::ExportToHTML() const
{
    CString html;
    for (const CZynHyperlinkRun& run : m_arRuns) {
        const CString text = Escaped(run.m_strText);
        if (run.m_nLink < 0)
            html += text;
        else if (run.m_strHref.IsEmpty())
            html += u"<a>" + text + u"</a>";
        else
            html += u"<a href=\"" + Escaped(run.m_strHref) + u"\">" + text + u"</a>";
    }
    return html.IsEmpty() ? CString(u"&nbsp;") : html;
}

// --- Links

const CZynHyperlinkRun* CZynHyperlinkText::FindLink(int link) const
{
    // Plain runs carry -1 as their link, so a search for -1 would find the first of them.
    if (link < 0)
        return nullptr;
    auto found = std::find_if(m_arRuns.begin(), m_arRuns.end(),
                              [&](const CZynHyperlinkRun& run) { return run.m_nLink == link; });
    return found == m_arRuns.end() ? nullptr : &*found;
}

// Only links are given rectangles in PlaceWord, so what is hit is a link. With enabledOnly a
// disabled one counts as a miss.
int CZynHyperlinkText::HitTest(POINT point, BOOL enabledOnly) const
{
    for (const CZynHyperlinkRun& run : m_arRuns)
        for (const CRect& rect : run.m_arRects)
            if (rect.PtInRect(point))
                return enabledOnly && !run.m_bEnabled ? -1 : run.m_nLink;
    return -1;
}

CRect CZynHyperlinkText::GetLinkRect(int link, int line) const
{
    // UnionRect ignores an empty rectangle, so starting from zeros does not stretch the result to
    // the origin. A link or line that does not exist gives this empty rectangle too.
    CRect result(0, 0, 0, 0);
    const CZynHyperlinkRun* run = FindLink(link);
    if (!run)
        return result;
    if (line >= 0)
        return line < int(run->m_arRects.size()) ? run->m_arRects[size_t(line)] : result;
    for (const CRect& rect : run->m_arRects)
        result.UnionRect(result, rect);
    return result;
}

BOOL CZynHyperlinkText::IsLinkVisible(int link) const
{
    const CZynHyperlinkRun* run = FindLink(link);
    return run && run->m_bVisible;
}

BOOL CZynHyperlinkText::IsLinkEnabled(int link) const
{
    const CZynHyperlinkRun* run = FindLink(link);
    return run && run->m_bEnabled;
}

BOOL CZynHyperlinkText::GetLinkText(int link, CString& text) const
{
    const CZynHyperlinkRun* run = FindLink(link);
    // Without such a link the caller's string stays as it was.
    if (run)
        text = run->m_strText;
    return run != nullptr;
}

BOOL CZynHyperlinkText::GetLinkHref(int link, CString& href) const
{
    const CZynHyperlinkRun* run = FindLink(link);
    if (run)
        href = run->m_strHref;
    return run != nullptr;
}

// --- Focus

BOOL CZynHyperlinkText::RedrawLink(int link) const
{
    CRect rect = GetLinkRect(link);
    // The rectangle is also empty for link -1 and for a link that has not been laid out; then
    // there is nothing to redraw.
    if (!AfxGetSafeHwnd(m_pOwner) || rect.IsRectEmpty())
        return FALSE;
    rect.InflateRect(2, 2);
    return m_pOwner->RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

BOOL CZynHyperlinkText::SetFocusedLink(int link)
{
    // The new focus is stored before anything is redrawn, since RDW_UPDATENOW paints at once and
    // Draw reads m_nFocusedLink. The number is not checked here; ProcessKey checks it before it
    // calls.
    const int old = std::exchange(m_nFocusedLink, link);
    if (old == link)
        return FALSE;
    if (m_bFocusShown) {
        RedrawLink(old);
        RedrawLink(link);
    }
    return TRUE;
}

BOOL CZynHyperlinkText::ShowFocus(BOOL show)
{
    m_bFocusShown = show;
    // The first link is chosen only if none has the focus. Hiding the focus keeps the number, so
    // it comes back to the same link.
    if (show && m_nFocusedLink < 0 && m_nLinks > 0)
        m_nFocusedLink = 0;
    return RedrawLink(m_nFocusedLink);
}

BOOL CZynHyperlinkText::ProcessKey(UINT key, BOOL wrap)
{
    if (key == VK_TAB) { // after the last link it goes on to the next control
        key = ::GetKeyState(VK_SHIFT) & 0x8000 ? VK_LEFT : VK_RIGHT;
        wrap = FALSE;
    }
    // Without links this is -1. Then no key finds a visible target, and the result is FALSE.
    const int last = m_nLinks - 1;
    int target = m_nFocusedLink;
    switch (key) {
    case VK_HOME: target = 0; break;
    case VK_END: target = last; break;
    // With three links and the focus on 0, going left leads to 2 if wrap is set; otherwise the
    // target stays 0 and the result is FALSE.
    case VK_LEFT:
    case VK_UP: target = target > 0 ? target - 1 : wrap ? last : target; break;
    case VK_RIGHT:
    case VK_DOWN: target = target < last ? target + 1 : wrap ? 0 : target; break;
    }
    // An invisible target is not skipped in favour of the one behind it: the focus stays where it
    // is.
    return target != m_nFocusedLink && IsLinkVisible(target) && SetFocusedLink(target);
}

// --- Drawing

// Where the next word goes, and what it is drawn with.
struct CZynHyperlinkText::Pen {
    CDC* m_pDC;
    CRect m_rect;
    BOOL m_bCalcOnly;
    BOOL m_bDottedFocus;
    int m_nLineHeight = 0;
    int m_nBlank = 0; // the width of one
    // Counted as if the lines ran along with the layout, even where they do not; Place turns this
    // into the real position.
    int x = 0, y = 0;
    CSize m_size{0, 0};
    BOOL m_bUnderlined = FALSE;            // the link font is selected
    BOOL m_bGap = FALSE;                   // a blank stands before the next word
    BOOL m_bFocused = FALSE;               // the present run has the focus
    CRect m_rectFocus = CRect(0, 0, 0, 0); // not drawn yet

    BOOL m_bFromRight = FALSE;           // the lines are read so
    BOOL m_bAgainstLayout = FALSE;       // the lines are read the other way than the window runs
    std::vector<int> m_lineWidths = {0}; // of those before, or measured beforehand
    size_t m_nLine = 0;

    CRect Place(int width) const
    {
        const CRect word(x, y, x + width, y + m_nLineHeight);
        if (!m_bAgainstLayout)
            return word;
        const int ends = 2 * m_rect.left + std::min<int>(m_lineWidths[m_nLine], m_rect.Width());
        return CRect(ends - word.right, word.top, ends - word.left, word.bottom);
    }

    // Words that are read the other way than their line make one phrase, as the last of them would come first. The
    // answer is where the phrase ends that begins with the word from start to blank.
    int EndOfPhrase(const CString& text, int start, int blank, int end, BOOL isEndless) const
    {
        // Sorts a word by its letters, measured against the direction of the line. One without
        // letters is a Number if it has a digit, otherwise a Sign.
        const auto kindOf = [&](int from, int to) {
            const CString word = text.Mid(from, to - from);
            const LPCWSTR signs = word.GetString();
            if (platform::HasLettersFromRight(signs))
                return m_bFromRight ? Usual : Other;
            if (std::any_of(signs, signs + word.GetLength(), IsCharAlphaW))
                return m_bFromRight ? Other : Usual;
            return std::any_of(signs, signs + word.GetLength(), IsCharAlphaNumericW) ? Number : Sign;
        };
        if (kindOf(start, blank) != Other)
            return blank;
        const int first = m_pDC->GetTextExtent(text.Mid(start, blank - start)).cx;
        // If even the first word does not fit on the rest of this line, the phrase will begin on
        // the next one and is measured from the left edge.
        const int left = x + first > m_rect.right ? m_rect.left : x;
        int phraseEnd = blank;
        for (int next = blank; next < end;) {
            const int word = next + 1;
            next = text.Find(u' ', word);
            if (next < 0 || next > end)
                next = end;
            const WordKind kind = kindOf(word, next);
            if (kind == Usual ||
                (!isEndless && left + m_pDC->GetTextExtent(text.Mid(start, next - start)).cx > m_rect.right))
                break;
            // Signs join only if a word or number of the phrase follows. In a line from the left,
            // with two words from the right, a dash and a Latin word, the phrase ends before the
            // dash.
            if (kind != Sign)
                phraseEnd = next;
        }
        return phraseEnd;
    }
    enum WordKind { Usual, Other, Number, Sign };

    // Where the part of a word ends that stands on this line. Chinese and Japanese have no blanks.
    int EndOfPart(const CString& text, int start, int end) const
    {
        const auto mayEnd = [&](int i) { return platform::MayBreakBetween(text[i - 1], text[i]); };
        // Looks for the first place where the word may be broken at all. Without one it is
        // returned whole, and PlaceWord moves it to a new line if needed.
        int first = start + 1;
        while (first < end && !mayEnd(first))
            ++first;
        if (first >= end)
            return end;
        int fitting = 0;
        CSize size;
        ::GetTextExtentExPointW(m_pDC->GetSafeHdc(), text.GetString() + start, end - start,
                                std::max<int>(m_rect.right - x, 0), &fitting, nullptr, &size);
        int part = start + fitting;
        if (part >= end)
            return end;
        while (part > start && !mayEnd(part))
            --part;
        // Returning start means that nothing fits here, and DrawRun tries again on a new line. At
        // the left edge that would never end, so the shortest part is returned there even if it is
        // too wide.
        return part > start || x > m_rect.left ? part : first;
    }

    void BreakLine()
    {
        x = m_rect.left;
        y += m_nLineHeight;
        m_bGap = FALSE;
        // Widths measured beforehand are kept; a new entry is made only for a line beyond them.
        if (++m_nLine == m_lineWidths.size())
            m_lineWidths.push_back(0);
    }
};

void CZynHyperlinkText::UpdateLinkFont(CDC* dc)
{
    LOGFONT wanted{}, present{};
    // The link font is the font now selected in dc, underlined, so the caller must have selected
    // its own before. Without underlining the font is deleted, and Draw takes the missing handle
    // as the sign to keep the plain one.
    CFont* current = m_Options.m_bUnderline ? dc->GetCurrentFont() : nullptr;
    if (!current || !current->GetLogFont(&wanted)) {
        m_fontLink.DeleteObject();
        return;
    }
    wanted.lfUnderline = TRUE;
    // The font of the last drawing is used again as long as it still matches the one in dc.
    if (m_fontLink.GetSafeHandle() && m_fontLink.GetLogFont(&present) &&
        std::memcmp(&wanted, &present, sizeof(LOGFONT)) == 0)
        return;
    m_fontLink.DeleteObject();
    m_fontLink.CreateFontIndirect(&wanted);
}

void CZynHyperlinkText::GetLinkColors(CDC* dc, COLORREF& linkColor, COLORREF& hotColor, COLORREF& disabledColor) const
{
    const CZynSystemInfo& info = SystemInfo();
    hotColor = m_Options.m_clrLinkHot == Default ? m_Options.m_clrLink : m_Options.m_clrLinkHot;
    disabledColor = m_Options.m_clrLinkDisabled == Default ? info.m_clrGrayText : m_Options.m_clrLinkDisabled;
    // In a disabled text links get Default, which Draw turns into the colour of the plain text.
    linkColor = !m_bEnabled ? Default : m_Options.m_clrLink == Default ? info.m_clrHotLinkText : m_Options.m_clrLink;
    const COLORREF text = dc->GetTextColor();
    if (!m_bAdjustContrast || linkColor == Default || text == Default || text == NoColor)
        return;
    // The text colour tells what the background is like: dark text stands on a light one, where a
    // light link would be lost and is darkened. With light text it is the other way round.
    if (CZynGdiPainter::IsDarkColor(text)) {
        if (CZynGdiPainter::IsLightColor(linkColor))
            linkColor = CZynGdiPainter::SetColorLightness(linkColor, 0.11);
    } else if (CZynGdiPainter::IsDarkColor(linkColor)) {
        linkColor = CZynGdiPainter::SetColorLightness(linkColor, 0.89);
    }
}

void CZynHyperlinkText::DrawFocus(Pen& pen) const
{
    // Taking the rectangle out of the pen makes a second call harmless, so this may be called
    // after every line and every run.
    const CRect rect = std::exchange(pen.m_rectFocus, CRect(0, 0, 0, 0));
    if (rect.IsRectEmpty())
        return;
    if (pen.m_bDottedFocus) {
        CZynGdiPainter(*pen.m_pDC).DrawDottedRect(rect, RGB(127, 127, 127));
        return;
    }
    // The system's focus rectangle is drawn by XOR, so black and white are set instead of the
    // colours of the link.
    CZynTextColorSelector colors(*pen.m_pDC, RGB(0, 0, 0), RGB(255, 255, 255));
    pen.m_pDC->DrawFocusRect(rect);
}

void CZynHyperlinkText::PlaceWord(CZynHyperlinkRun& run, const CString& wordText, BOOL lineEnd, Pen& pen)
{
    const int width = wordText.IsEmpty() ? 0 : pen.m_pDC->GetTextExtent(wordText).cx;
    // With the right edge at 100, a word of 30 that would start at 80 goes to the next line.
    if (pen.x + width > pen.m_rect.right && !m_bSingleLine) {
        pen.BreakLine();
        // The rectangle still holds the words of the line just left, as the new word is added to
        // it only further down.
        if (m_Options.m_bFocusRectPerLine)
            DrawFocus(pen);
    }
    const CRect word = pen.Place(width);
    const int end = pen.x + width;
    // A single line runs out at the right edge, several lines run out at the bottom. Once one word
    // is seen, the whole run counts as visible.
    if (m_bSingleLine ? pen.x < pen.m_rect.right : word.top < pen.m_rect.bottom)
        run.m_bVisible = TRUE;
    if (run.m_bVisible && run.m_nLink >= 0) {
        ++m_nVisibleLinkWords;
        // Words on the same line share one rectangle, so a link has one for each line and clicks
        // between its words hit it too.
        if (!run.m_arRects.empty() && run.m_arRects.back().top == word.top) {
            CRect& line = run.m_arRects.back();
            line.left = std::min(line.left, word.left);
            line.right = std::max(line.right, word.right);
        } else {
            run.m_arRects.push_back(word);
        }
    }
    if (!pen.m_bCalcOnly) {
        const int marked =
            m_strHighlight.IsEmpty() || m_clrHighlightText == NoColor ? -1 : wordText.Find(m_strHighlight);
        if (marked >= 0)
            CZynCommonTools::DrawTextWithHighlight(pen.m_pDC, wordText, word, DT_SINGLELINE | DT_NOPREFIX, marked,
                                                   m_strHighlight.GetLength(), m_clrHighlightBack, m_clrHighlightText);
        else
            pen.m_pDC->TextOut(word.left, word.top, wordText);
        if (pen.m_bUnderlined && pen.m_bGap) // the line runs on under the gap
            pen.m_pDC->TextOut(pen.m_bAgainstLayout ? word.right : word.left - pen.m_nBlank, word.top, u" ");
        // Only collected here: the frame is drawn when the line or the run is complete.
        if (pen.m_bFocused) {
            if (pen.m_rectFocus.IsRectEmpty())
                pen.m_rectFocus = word;
            else
                pen.m_rectFocus.UnionRect(pen.m_rectFocus, word);
        }
    }
    // The width ends with the word, without the blank behind it, so that Place mirrors the line by
    // what is seen.
    pen.m_lineWidths[pen.m_nLine] = std::max<int>(pen.m_lineWidths[pen.m_nLine], end - pen.m_rect.left);
    pen.m_size.cx = std::max<LONG>(pen.m_size.cx, end - pen.m_rect.left);
    pen.m_size.cy = m_bSingleLine ? pen.m_nLineHeight : word.bottom - pen.m_rect.top;
    pen.x = end + (lineEnd ? 0 : pen.m_nBlank);
    pen.m_bGap = !lineEnd;
}

void CZynHyperlinkText::DrawRun(CZynHyperlinkRun& run, Pen& pen)
{
    const CString& text = run.m_strText;
    for (int start = 0;;) {
        int end = text.Find(u'\n', start);
        const BOOL isLast = end < 0;
        if (isLast)
            end = text.GetLength();
        for (int word = start; word < end;) {
            int blank = text.Find(u' ', word);
            if (blank >= 0 && blank < end - 1)
                blank = pen.EndOfPhrase(text, word, blank, end, m_bSingleLine);
            // A blank at the end of the line belongs to its last word.
            const BOOL isLineEnd = blank < 0 || blank >= end - 1;
            // In "See the " the last word is "the " with its blank, so the next run can follow
            // without a gap of its own.
            if (isLineEnd)
                blank = end;
            // Cuts off what fits on this line, breaks, and goes on with the rest until it fits
            // whole. If part equals word, nothing fitted and only the line is broken.
            for (int part; !m_bSingleLine && (part = pen.EndOfPart(text, word, blank)) < blank; word = part) {
                if (part > word)
                    PlaceWord(run, text.Mid(word, part - word), TRUE, pen);
                pen.BreakLine();
                if (m_Options.m_bFocusRectPerLine)
                    DrawFocus(pen);
            }
            PlaceWord(run, text.Mid(word, blank - word), isLineEnd, pen);
            word = blank + 1;
        }
        if (isLast)
            return;
        // In a single line the \n is passed over and the next word follows directly.
        if (!m_bSingleLine) {
            pen.BreakLine();
            if (m_Options.m_bFocusRectPerLine)
                DrawFocus(pen);
        }
        start = end + 1;
    }
}

CSize CZynHyperlinkText::Draw(CDC* dc, const RECT& rect, BOOL calcOnly, BOOL dottedFocus)
{
    m_nVisibleLinkWords = 0;
    Pen pen{dc, rect, calcOnly, dottedFocus};
    TEXTMETRIC metrics;
    dc->GetTextMetrics(&metrics);
    pen.m_nLineHeight = metrics.tmHeight + metrics.tmExternalLeading;
    pen.m_nBlank = dc->GetTextExtent(u" ", 1).cx;
    pen.x = pen.m_rect.left;
    pen.y = pen.m_rect.top;
    const BOOL isAgainstLayout = platform::ReadsAgainstLayout(dc->GetSafeHdc(), GetPlainText().GetString());
    pen.m_bFromRight = (::GetLayout(dc->GetSafeHdc()) & LAYOUT_RTL) && !isAgainstLayout;

    int saved = 0;
    COLORREF link = Default, hot = Default, disabled = Default;
    if (!calcOnly) {
        if (m_nVertAlign != AlignTop) {
            // The height is known only after a layout, so Draw first runs through the text without
            // drawing; the words counted there are dropped again. A text higher than the rectangle
            // stays at the top.
            const int height = m_bSingleLine ? pen.m_nLineHeight : Draw(dc, rect, TRUE).cy;
            m_nVisibleLinkWords = 0;
            if (height < pen.m_rect.Height() && m_nVertAlign == AlignCenter)
                pen.y = (pen.m_rect.bottom + pen.m_rect.top) / 2 - height / 2;
            else if (height < pen.m_rect.Height() && m_nVertAlign == AlignBottom)
                pen.y = pen.m_rect.bottom - height;
        }
        // A mirrored word is placed from the far end of its line, so the widths must be known
        // before the first one is drawn. A copy of the pen collects them; the rectangles it leaves
        // in the runs are cleared below.
        if (isAgainstLayout) {
            Pen measuring = pen;
            measuring.m_bCalcOnly = TRUE;
            for (CZynHyperlinkRun& run : m_arRuns)
                DrawRun(run, measuring);
            m_nVisibleLinkWords = 0;
            pen.m_lineWidths = std::move(measuring.m_lineWidths);
            pen.m_bAgainstLayout = TRUE;
        }
        UpdateLinkFont(dc);
        GetLinkColors(dc, link, hot, disabled);
        if (m_bAdjustContrast) {
            const CRect line(pen.x, pen.y, pen.x, pen.y + pen.m_nLineHeight);
            for (COLORREF* color : {&link, &hot, &disabled}) {
                const bool isPale = color == &disabled || !m_bEnabled;
                // Default is no colour but means that of the plain text, so there is nothing to
                // adjust.
                if (*color != Default)
                    *color = ReadableColor(dc, line, *color, isPale ? DisabledContrast : ReadableContrast);
            }
        }
        // Clipping is undone by RestoreDC at the end; saved stays 0 when only measuring, where dc
        // is not changed.
        saved = dc->SaveDC();
        dc->IntersectClipRect(&rect);
    }
    const COLORREF plain = dc->GetTextColor();
    CFont* font = dc->GetCurrentFont();
    for (CZynHyperlinkRun& run : m_arRuns) {
        run.m_arRects.clear();
        run.m_bVisible = FALSE;
        if (run.m_nLink >= 0 && !calcOnly) {
            pen.m_bFocused = m_bFocusShown && run.m_nLink == m_nFocusedLink;
            // A focused link looks hot only if a hot colour was set.
            const BOOL isHot = run.m_bHot || (pen.m_bFocused && m_Options.m_clrLinkHot != Default);
            const COLORREF color = !run.m_bEnabled ? disabled : isHot ? hot : link;
            dc->SetTextColor(color == Default || color == NoColor ? plain : color);
            pen.m_bUnderlined = m_fontLink.GetSafeHandle() != nullptr;
            if (pen.m_bUnderlined)
                dc->SelectObject(&m_fontLink);
        }
        DrawRun(run, pen);
        // Closes the frame of the last line, or the one around the whole link if it is not drawn
        // line by line.
        DrawFocus(pen);
        if (run.m_nLink >= 0 && !calcOnly) {
            dc->SetTextColor(plain);
            dc->SelectObject(font);
            pen.m_bUnderlined = pen.m_bFocused = FALSE;
        }
    }
    if (saved)
        dc->RestoreDC(saved);
    // A focus on a link out of sight is given up, so that the keys start anew from a visible one.
    if (!IsLinkVisible(m_nFocusedLink))
        m_nFocusedLink = -1;
    return pen.m_size;
}
