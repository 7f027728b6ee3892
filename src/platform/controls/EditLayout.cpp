// Where the text of an edit control stands, scrolling and its picture.
#include <algorithm>

#include "platform/base/Geometry.h"
#include "platform/controls/Edit.h"
#include "platform/controls/EditMeter.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/LineBreaks.h"
#include "platform/gdi/TextOrder.h"
#include "platform/system/Settings.h"
#include "platform/user/Caret.h"
#include "platform/user/TrackedPosition.h"

namespace platform
{

// --- Lines

void Edit::SetFont(HFONT font)
{
    // The order matters: the margins are made from the average width, the lines are wrapped
    // between the margins, and the bars count the lines.
    m_font = font;
    {
        Meter meter(m_window, m_font);
        TEXTMETRIC metrics{};
        GetTextMetricsW(meter.dc, &metrics);
        // PageLines and PositionAt divide by the height, so it may not be zero.
        m_lineHeight = std::max<int>(metrics.tmHeight, 1);
        m_average = std::max<int>(metrics.tmAveCharWidth, 1);
    }
    // Margins set before are replaced with each new font.
    SetMargins(EC_LEFTMARGIN | EC_RIGHTMARGIN, EC_USEFONTINFO, EC_USEFONTINFO);
    WrapAgain();
    UpdateBars();
    if (HasFocus()) { // the caret is as high as a line
        // The size of a caret is fixed when it is created, so it needs a new one.
        DestroyCaret();
        CreateCaret(m_window, nullptr, LineWidth(), m_lineHeight);
        UpdateCaret();
        ShowCaret(m_window);
    }
}

void Edit::SetMargins(UINT which, int left, int right)
{
    // A third of an average character: with a width of 7 it is 2 pixels. Here only the numbers
    // change; laying out the text again is left to the caller, as SetFont does.
    int usual = std::max(m_average / 3, 1);
    if (which & EC_LEFTMARGIN)
        m_leftMargin = left == EC_USEFONTINFO ? usual : left;
    if (which & EC_RIGHTMARGIN)
        m_rightMargin = right == EC_USEFONTINFO ? usual : right;
}

RECT Edit::TextRect() const
{
    // The caller's rectangle counts only in a multi-line edit and only if it has a width.
    if (m_rect.right > m_rect.left && IsMultiLine())
        return m_rect;
    RECT rect = Client();
    // In a window narrower than its margins the width becomes zero, not negative: margins of 5 in
    // 6 pixels give 5 for both sides.
    rect.left = std::min<int>(rect.left + m_leftMargin, rect.right);
    rect.right = std::max<int>(rect.right - m_rightMargin, rect.left);
    int height = rect.bottom;
    // Many lines begin a border's width below the top if there is height for it; a single line
    // stands in the middle, 2 pixels down for a line of 16 in 20. The bottom stays that of the
    // client area.
    if (IsMultiLine())
        rect.top = height > m_lineHeight + LineWidth() ? LineWidth() : 0;
    else
        rect.top = std::max((height - m_lineHeight) / 2, 0);
    return rect;
}

int Edit::PageLines() const
{
    RECT rect = TextRect();
    // Whole lines only, 6 of 16 pixels in 100, but at least one, so that callers can scroll by it
    // in the lowest window.
    return std::max(int(rect.bottom - rect.top) / m_lineHeight, 1);
}

// The right edges of a line's characters.
std::vector<int> Edit::Edges(const Meter& meter, int start, int length) const
{
    std::vector<int> edges(size_t(length), 0);
    if (!length)
        return edges;
    // All signs are equally wide, so the edges tell only the number of characters: 8, 16, 24 for
    // three of 8 pixels. Everything that places the caret or the selection goes by these too.
    if (IsSecret()) {
        int width = meter.Width(m_secretSign);
        for (int index = 0; index < length; ++index)
            edges[size_t(index)] = (index + 1) * width;
        return edges;
    }
    std::u16string_view text = std::u16string_view(m_text).substr(size_t(start), size_t(length));
    int x = 0;
    // Each round measures the stretch up to the next tab. The measuring starts from zero every
    // time, so x, the edge reached so far, is added afterwards.
    for (size_t from = 0; from < text.size();) {
        size_t tab = std::min(text.find(u'\t', from), text.size());
        if (tab > from) {
            SIZE size{};
            GetTextExtentExPointW(meter.dc, text.data() + from, int(tab - from), 0, nullptr, edges.data() + from,
                                  &size);
            for (size_t index = from; index < tab; ++index)
                edges[index] += x;
            x = edges[tab - 1];
        }
        // The tab reaches to its stop. With an average width of 6 and no stops set, a stretch
        // ending at 50 gives the tab the edge 96.
        if (tab < text.size())
            edges[tab] = x = NextTab(x);
        from = tab + 1;
    }
    return edges;
}

bool Edit::ReadsFromRight(const Line& line) const
{
    // In a program that runs from the right, each paragraph reads in its own direction, as it does elsewhere there.
    return HasEx(WS_EX_RTLREADING) && (line.isFromRight || !HasEx(WS_EX_RIGHT | WS_EX_LEFTSCROLLBAR));
}

// One place for each unit of the line, in the order of the text, not of the screen. An empty
// answer tells PlaceOf, PositionInLine and Paint to go by Edges instead.
std::vector<UnitPlace> Edit::MixedPlaces(const Meter& meter, const Line& line) const
{
    const std::u16string_view text = std::u16string_view(m_text).substr(size_t(line.start), size_t(line.length));
    std::vector<UnitPlace> places;
    if (IsSecret() || !HasLettersFromRight(text))
        return places;
    const bool readsFromRight = ReadsFromRight(line);
    const std::vector<int> edges = Edges(meter, line.start, line.length);
    // The number of places found is also the index of the next unit. Only the units between two
    // tabs change their order; the stretches themselves follow each other from the left, each
    // moved to where Edges has it begin.
    while (places.size() < text.size()) {
        const size_t from = places.size(), tab = std::min(text.find(u'\t', from), text.size());
        const int left = from ? edges[from - 1] : 0;
        for (UnitPlace place : PlacesOfUnits(meter.dc, text.substr(from, tab - from), readsFromRight)) {
            place.left += left;
            places.push_back(place);
        }
        if (tab < text.size()) {
            // The tab takes the room from the edge before it to its own.
            const int start = tab ? edges[tab - 1] : 0;
            places.push_back({start, edges[tab] - start});
        }
    }
    return places;
}

int Edit::NextTab(int x) const
{
    // With several stops the first one beyond x counts, and after the last the usual steps go on.
    // A stop is given in quarters of the average width: 32 at a width of 6 is 48 pixels.
    if (m_tabs.size() > 1) {
        for (int units : m_tabs)
            if (int stop = MulDiv(units, m_average, 4); stop > x)
                return stop;
    }
    // A single stop is repeated as a step, and without any a step is 8 characters. A step of 32
    // takes x 32 on to 64: a tab never has a width of zero.
    int step = m_tabs.size() == 1 ? MulDiv(m_tabs[0], m_average, 4) : 8 * m_average;
    step = std::max(step, 1);
    return (x / step + 1) * step;
}

// The lines of a part of the text, which begins and ends with whole paragraphs. After a line break at the very end
// there is one more.
std::vector<Edit::Line> Edit::Break(const Meter& meter, int start, int end, bool isLast) const
{
    std::vector<Line> lines;
    bool isMultiLine = IsMultiLine(), wraps = Wraps();
    RECT rect = TextRect();
    int room = std::max<int>(rect.right - rect.left, m_average);
    // True at first, so that an empty text too gets its one line; the others rely on m_lines
    // having at least one. "a" with a line break gives two, the second of them empty.
    bool endsWithBreak = true;
    while (start < end || (isLast && endsWithBreak)) {
        int stop = start;
        // A paragraph ends at \n or \r\n; a \r alone is a character like others. In a single-line
        // edit nothing ends it.
        while (stop < end &&
               !(isMultiLine && (m_text[size_t(stop)] == u'\n' || (m_text[size_t(stop)] == u'\r' && stop + 1 < end &&
                                                                   m_text[size_t(stop) + 1] == u'\n'))))
            ++stop;
        int next = stop;
        if (stop < end)
            next += m_text[size_t(stop)] == u'\r' ? 2 : 1;
        endsWithBreak = next > stop;

        // Decided for the whole paragraph and given to each line it is wrapped into. The qualified
        // name is needed because the member of the same name hides the function.
        const bool isFromRight =
            platform::ReadsFromRight(std::u16string_view(m_text).substr(size_t(start), size_t(stop - start)));
        // The paragraph is measured once; offset is the edge where the current line begins and is
        // taken off for each width.
        std::vector<int> edges = Edges(meter, start, stop - start);
        int first = 0, count = stop - start, offset = 0;
        // Take "one two" with 10 pixels a character and room for 50. Five characters fit, the cut
        // goes back from 5 to 4, behind the space, and "one " becomes a line. Offset is then 40,
        // the remaining 30 fit, and "two" is left for the line after the loop.
        while (wraps && count && edges.back() - offset > room) {
            int fitting =
                int(std::ranges::upper_bound(edges.begin() + first, edges.end(), offset + room) - edges.begin());
            // Spaces may stand over the edge; words go to the next line whole, if they fit there.
            int cut = fitting;
            while (cut < count && m_text[size_t(start + cut)] == u' ')
                ++cut;
            if (cut == fitting)
                while (cut > first && m_text[size_t(start + cut) - 1] != u' ' &&
                       !MayBreakBetween(m_text[size_t(start + cut) - 1], m_text[size_t(start + cut)]))
                    --cut;
            // A word wider than the room is cut where the room ends. At least one unit is taken
            // even if none fits, or the loop would not get on.
            if (cut == first)
                cut = std::max(fitting, first + 1);
            // Only spaces hang over the edge, so the rest is one line.
            if (cut >= count)
                break;
            lines.push_back(
                {start + first, cut - first, start + cut, edges[size_t(cut) - 1] - offset, false, isFromRight});
            offset = edges[size_t(cut) - 1];
            first = cut;
        }
        // The last or only line of the paragraph. Its end includes the line break, its length does
        // not.
        lines.push_back({start + first, count - first, next, count > first ? edges.back() - offset : 0, endsWithBreak,
                         isFromRight});
        start = next;
    }
    return lines;
}

void Edit::LayOut()
{
    Meter meter(m_window, m_font);
    m_lines = Break(meter, 0, Length(), true);
    // The text may have fewer lines now, and m_top must remain the index of one.
    m_top = std::clamp(m_top, 0, int(m_lines.size()) - 1);
}

void Edit::WrapAgain()
{
    // Lines that do not wrap stay the same in any width, and before the first painting nobody has
    // read anything that should stay in view.
    if (!Wraps() || !m_isShown) {
        LayOut();
        m_page = PageLines();
        return;
    }
    // The character at the top when wrapping first changed is kept over all further changes. Taken
    // anew each time, it would slip back to the start of its line with every step of a resize.
    const int kept = m_keptTop < 0 ? m_lines[size_t(m_top)].start : m_keptTop;
    // Asked before LayOut, because it needs the old lines and the old number of them on a page.
    const int caretLine = LineOf(m_caret) - m_top;
    const bool sawCaret = caretLine >= 0 && caretLine < m_page;
    LayOut();
    m_page = PageLines();
    m_top = std::clamp(LineOf(kept), 0, std::max(int(m_lines.size()) - m_page, 0));
    if (sawCaret)
        ShowCaretPlace();
    // Last, because ShowCaretPlace may scroll, and SetScroll forgets the kept place.
    m_keptTop = kept;
}

// Only the paragraphs that change are measured again.
void Edit::Exchange(int start, int end, std::u16string_view text)
{
    // Found in the old lines, before the text changes. From there it widens to whole paragraphs,
    // since a change in one wrapped line can move the words of all its others, and Break wants
    // whole paragraphs.
    size_t first = size_t(LineOf(start)), last = size_t(LineOf(end));
    while (first > 0 && !m_lines[first - 1].isBroken)
        --first;
    while (last + 1 < m_lines.size() && !m_lines[last].isBroken)
        ++last;
    // Three characters replaced by five make 2. With it the end of the old part becomes its end in
    // the new text.
    int delta = int(text.size()) - (end - start);
    int from = m_lines[first].start, to = m_lines[last].end + delta;
    // Only the part that reaches the end of the text may get the empty line after a final line
    // break.
    bool isLast = last + 1 == m_lines.size();

    m_text.replace(size_t(start), size_t(end - start), text);
    m_keptTop = -1;
    Meter meter(m_window, m_font);
    std::vector<Line> lines = Break(meter, from, to, isLast);
    // Lines after the change keep their widths and only shift. Each line then starts again where
    // the one before it ends.
    for (size_t index = last + 1; index < m_lines.size(); ++index) {
        m_lines[index].start += delta;
        m_lines[index].end += delta;
    }
    auto place = m_lines.erase(m_lines.begin() + std::ptrdiff_t(first), m_lines.begin() + std::ptrdiff_t(last) + 1);
    m_lines.insert(place, lines.begin(), lines.end());
    // Keeps both inside a text that became shorter.
    m_anchor = std::min(m_anchor, Length());
    m_caret = std::min(m_caret, Length());
}

int Edit::LineOf(int position) const
{
    // The last line that starts at or before the position. Where a line is wrapped at 10, position
    // 10 thus belongs to the second one. Positions past the end give the last line.
    auto next = std::ranges::upper_bound(m_lines, position, {}, &Line::start);
    return std::max(int(next - m_lines.begin()) - 1, 0);
}

// --- Places

// Among mirrored neighbours left and right have changed places.
DWORD Edit::Alignment() const
{
    const DWORD align = Style() & (ES_CENTER | ES_RIGHT);
    // ES_LEFT is zero, so an answer of zero means left; LeftOf tests for it that way.
    if (!HasEx(WS_EX_RIGHT) || align == ES_CENTER)
        return align;
    return align == ES_RIGHT && HasEx(WS_EX_RTLREADING) ? ES_LEFT : ES_RIGHT;
}

int Edit::LeftOf(const Line& line) const
{
    RECT rect = TextRect();
    int room = int(rect.right - rect.left) - line.width;
    DWORD align = Alignment();
    int offset = room <= 0 || !align ? 0 : align == ES_CENTER ? room / 2 : room;
    return rect.left + offset - m_left;
}

POINT Edit::PlaceOf(int position) const
{
    int index = LineOf(position);
    const Line& line = m_lines[size_t(index)];
    // A position within the line break stands at the end of the visible text.
    int count = std::min(position - line.start, line.length);
    Meter meter(m_window, m_font);
    const int y = TextRect().top + (index - m_top) * m_lineHeight;
    if (const std::vector<UnitPlace> places = MixedPlaces(meter, line); !places.empty())
        return {LeftOf(line) + CaretPlace(places, size_t(count)), y};
    std::vector<int> edges = Edges(meter, line.start, count);
    return {LeftOf(line) + (count ? edges.back() : 0), y};
}

int Edit::PositionInLine(int index, int x) const
{
    // The way back from PlaceOf: x is in the window, and LeftOf takes off margin, alignment and
    // scrolling.
    const Line& line = m_lines[size_t(index)];
    Meter meter(m_window, m_font);
    std::vector<int> edges = Edges(meter, line.start, line.length);
    x -= LeftOf(line);
    int count = 0, before = 0;
    // The middle of a character decides. With edges at 10 and 20, x 14 falls before the second
    // character and x 15 after it. Mixed directions have no such simple row of edges, so there the
    // places are asked.
    if (const std::vector<UnitPlace> places = MixedPlaces(meter, line); !places.empty())
        count = int(CaretIndex(places, x));
    else
        while (count < line.length && x >= (before + edges[size_t(count)]) / 2)
            before = edges[size_t(count++)];
    int position = line.start + count;
    // Never into the middle of a character, nor behind the space where the line was wrapped.
    if (int begin = PreviousCharacter(position); position > line.start && NextCharacter(begin) != position)
        position = begin;
    if (!line.isBroken && position == line.end && position > line.start && index + 1 < int(m_lines.size()))
        position = PreviousCharacter(position);
    return position;
}

int Edit::PositionAt(POINT point) const
{
    int row = point.y - TextRect().top;
    // Division rounds towards zero, so rows above the text are shifted first: with lines of 16,
    // row -1 gives -1 instead of 0. The line need not be in sight, which is how a drag outside the
    // window scrolls, and faster the farther away it is.
    int index = m_top + (row < 0 ? (row - m_lineHeight + 1) : row) / m_lineHeight;
    return PositionInLine(std::clamp(index, 0, int(m_lines.size()) - 1), point.x);
}

void Edit::UpdateCaret()
{
    if (!HasFocus())
        return;
    POINT place = PlaceOf(m_caret);
    // The caret of a full line stands inside.
    place.x = std::min<int>(place.x, std::max<int>(Client().right - LineWidth(), 0));
    SetCaretPos(place.x, place.y);
}

// --- Scrolling

void Edit::SetScroll(int topLine, int left)
{
    // Only the limits that keep m_top a valid index and m_left from being negative. Callers that
    // want a full last page clamp more tightly before.
    topLine = std::clamp(topLine, 0, std::max(int(m_lines.size()) - 1, 0));
    left = std::max(left, 0);
    if (topLine == m_top && left == m_left)
        return;
    m_top = topLine;
    m_left = left;
    // What is at the top was now chosen anew, so WrapAgain has to start from there.
    m_keptTop = -1;
    UpdateBars();
    UpdateCaret();
    Redraw();
}

void Edit::ShowCaretPlace()
{
    RECT rect = TextRect();
    int line = LineOf(m_caret), top = m_top, left = m_left, width = rect.right - rect.left;
    if (IsMultiLine()) {
        top = std::min(top, line);
        top = std::max(top, line - PageLines() + 1);
        // No emptiness under the last line while there are lines above.
        top = std::min(top, std::max(int(m_lines.size()) - PageLines(), 0));
    }
    if (!Wraps()) {
        // Measured in the unscrolled text, like m_left. The jump of a quarter of the width saves
        // scrolling at each character: width 100, x 130 and a longest line of 300 give 55, not 30.
        // At the very end of the longest line there is nothing more to show, so no jump.
        int x = PlaceOf(m_caret).x - rect.left + m_left, jump = width / 4;
        int longest = std::ranges::max(m_lines, {}, &Line::width).width;
        if (x < left)
            left = x - jump;
        else if (x > left + width)
            left = x - width + (x < longest ? jump : 0);
        left = std::clamp(left, 0, std::max(longest - width, 0));
    }
    SetScroll(top, left);
    // SetScroll returns early when nothing scrolls, but the caret may have moved all the same.
    UpdateCaret();
}

void Edit::UpdateBars()
{
    if (!IsMultiLine())
        return;
    // A bar without use is greyed and not taken away, which would change the width of the client
    // area and so the wrapping.
    SCROLLINFO info{sizeof(info), SIF_RANGE | SIF_PAGE | SIF_POS | SIF_DISABLENOSCROLL, 0, 0, 0, 0, 0};
    if (Has(WS_VSCROLL)) {
        // The range includes its last value. Ten lines with 4 on a page give 9, and the bar stops
        // at 9 - 4 + 1 = 6, the same last top line that Scroll reckons with.
        info.nMax = int(m_lines.size()) - 1;
        info.nPage = UINT(PageLines());
        info.nPos = m_top;
        SetScrollInfo(m_window, SB_VERT, &info, TRUE);
    }
    if (HasHorzBar()) {
        RECT rect = TextRect();
        info.nMax = std::max(std::ranges::max(m_lines, {}, &Line::width).width - 1, 0);
        info.nPage = UINT(std::max<int>(rect.right - rect.left, 1));
        info.nPos = m_left;
        SetScrollInfo(m_window, SB_HORZ, &info, TRUE);
    }
}

void Edit::Scroll(int bar, int code, int position)
{
    if (!IsMultiLine())
        return;
    bool isVertical = bar == SB_VERT;
    SCROLLINFO info{sizeof(info), SIF_ALL, 0, 0, 0, 0, 0};
    GetScrollInfo(m_window, bar, &info);
    int now = isVertical ? m_top : m_left, unit = isVertical ? 1 : 4 * m_average;
    // A page leaves a little of the old one in sight: a line, or four average characters. 200
    // pixels with a unit of 24 turn by 176.
    int page = isVertical ? std::max(PageLines() - 1, 1) : std::max(int(info.nPage) - unit, unit);
    int last = isVertical ? std::max(int(m_lines.size()) - PageLines(), 0) : info.nMax - int(info.nPage) + 1;
    switch (code) {
    case SB_LINEUP: now -= unit; break;
    case SB_LINEDOWN: now += unit; break;
    case SB_PAGEUP: now -= page; break;
    case SB_PAGEDOWN: now += page; break;
    case SB_TOP: now = 0; break;
    case SB_BOTTOM: now = last; break;
    case SB_THUMBTRACK:
    // The position in the message has only 16 bits, so the bar's own info goes along with it.
    case SB_THUMBPOSITION: now = TrackedPosition(info, position); break;
    default: return;
    }
    now = std::clamp(now, 0, std::max(last, 0));
    int before = isVertical ? m_top : m_left;
    SetScroll(isVertical ? now : m_top, isVertical ? m_left : now);
    // The parent hears only of a real change, not of a push against the end.
    if (now != before)
        Notify(isVertical ? EN_VSCROLL : EN_HSCROLL);
    // Paints at once, so that the text keeps up while the thumb is dragged.
    UpdateWindow(m_window);
}

// --- Painting

void Edit::DrawLine(HDC dc, const Meter& meter, const Line& line, int y, COLORREF color, const RECT& clip) const
{
    // Draws the whole line and lets clip cut out what is wanted. Paint uses this to draw a
    // selected part again in other colours with each letter exactly where it was.
    SetTextColor(dc, color);
    int left = LeftOf(line);
    if (IsSecret()) {
        std::u16string signs(size_t(line.length), m_secretSign);
        ExtTextOutW(dc, left, y, ETO_CLIPPED, &clip, signs.c_str(), UINT(signs.size()), nullptr);
        return;
    }
    std::u16string_view text = std::u16string_view(m_text).substr(size_t(line.start), size_t(line.length));
    UINT options = ETO_CLIPPED;
    if (ReadsFromRight(line))
        options |= ETO_RTLREADING;
    if (text.find(u'\t') == text.npos) {
        ExtTextOutW(dc, left, y, options, &clip, text.data(), UINT(text.size()), nullptr);
        return;
    }
    std::vector<int> edges = Edges(meter, line.start, line.length);
    // A tab is not drawn but only leaves room, so each stretch between tabs is put at the edge
    // that Edges gives.
    for (size_t from = 0; from < text.size();) {
        size_t tab = std::min(text.find(u'\t', from), text.size());
        int x = left + (from ? edges[from - 1] : 0);
        ExtTextOutW(dc, x, y, options, &clip, text.data() + from, UINT(tab - from), nullptr);
        from = tab + 1;
    }
}

HBRUSH Edit::ChooseColors(HDC dc)
{
    // A disabled or read-only edit asks for its colours as a static text would.
    HBRUSH background = AskColors(dc, IsEnabled() && !IsReadOnly() ? WM_CTLCOLOREDIT : WM_CTLCOLORSTATIC);
    if (!IsEnabled() && GetTextColor(dc) == GetSysColor(COLOR_WINDOWTEXT)) // else the parent has one of its own
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    return background;
}

void Edit::Paint(HDC dc, const RECT& client)
{
    // From now on WrapAgain keeps the line at the top in view.
    m_isShown = true;
    HBRUSH background = ChooseColors(dc);
    // Asking for the colours runs code of the parent, which may destroy the window.
    if (!IsAlive())
        return;
    FillRect(dc, &client, background);
    COLORREF color = GetTextColor(dc);
    SetBkMode(dc, TRANSPARENT);
    RECT rect = TextRect();
    RECT area{rect.left, rect.top, rect.right, client.bottom};
    bool hasFocus = HasFocus();
    if (m_text.empty() && !m_cue.empty() && (!hasFocus || m_cueStays)) {
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
        UINT format = DT_NOPREFIX | (IsMultiLine() ? DT_WORDBREAK : DT_SINGLELINE | DT_END_ELLIPSIS);
        format |= Alignment() == ES_CENTER ? DT_CENTER : Alignment() == ES_RIGHT ? DT_RIGHT : DT_LEFT;
        if (HasEx(WS_EX_RTLREADING) && platform::ReadsFromRight(m_cue))
            format |= DT_RTLREADING;
        DrawTextW(dc, m_cue.c_str(), int(m_cue.size()), &area, format);
        return;
    }

    Meter meter(m_window, m_font);
    // Without the focus the selection is hidden unless ES_NOHIDESEL is set, and a disabled edit
    // does not show it at all.
    bool showsSelection = HasSelection() && (hasFocus || Has(ES_NOHIDESEL)) && IsEnabled();
    int start = SelectionStart(), end = SelectionEnd(), y = rect.top;
    for (size_t index = size_t(m_top); index < m_lines.size() && y < area.bottom; ++index, y += m_lineHeight) {
        if (y + m_lineHeight > area.bottom && y > rect.top) // lines are shown whole
            break;
        const Line& line = m_lines[index];
        RECT row{area.left, y, area.right, std::min<LONG>(y + m_lineHeight, area.bottom)};
        // Rows outside the part to be painted are skipped; y still advances in the head of the
        // loop.
        if (!RectVisible(dc, &row))
            continue;
        DrawLine(dc, meter, line, y, color, row);
        if (!showsSelection || end <= line.start || start >= line.end)
            continue;
        // Lays the highlight over the line already drawn and draws the text again inside it. What
        // falls outside the row is cut off, and an empty piece draws nothing.
        const auto choose = [&](int left, int right) {
            RECT chosen{left, y, right, row.bottom};
            if (!IntersectRect(&chosen, &chosen, &row))
                return;
            Fill(dc, chosen, GetSysColor(COLOR_HIGHLIGHT));
            DrawLine(dc, meter, line, y, GetSysColor(COLOR_HIGHLIGHTTEXT), chosen);
        };
        // A selected line break shows as the width of a character.
        const int lineBreak = line.isBroken && end >= line.end ? m_average : 0;
        // Counted from the start of the line. For a line from 10 with 8 characters, a selection of
        // 5 to 15 becomes 0 to 5.
        const int from = std::max(start - line.start, 0), to = std::clamp(end - line.start, 0, line.length);
        // With mixed directions a selection without gaps in the text can be several pieces on the
        // screen, so each is filled by itself.
        if (const std::vector<UnitPlace> places = MixedPlaces(meter, line); !places.empty()) {
            for (const auto& [left, right] : PartsOf(places, size_t(from), size_t(to)))
                choose(LeftOf(line) + left, LeftOf(line) + right);
            if (lineBreak)
                choose(LeftOf(line) + line.width, LeftOf(line) + line.width + lineBreak);
            continue;
        }
        const std::vector<int> edges = Edges(meter, line.start, line.length);
        const auto edge = [&](int count) { return LeftOf(line) + (count ? edges[size_t(count) - 1] : 0); };
        // A selection that begins inside the line break starts beyond the last edge, so it is held
        // at the length, and only the width of the break is filled.
        choose(edge(std::min(from, line.length)), edge(to) + lineBreak);
    }
}

}
