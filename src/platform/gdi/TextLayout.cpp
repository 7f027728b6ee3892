// Text in rectangles: lines, words, tabs, access keys and ellipses.

#include <algorithm>
#include <optional>
#include <string>

#include "platform/gdi/Font.h"
#include "platform/gdi/LineBreaks.h"
#include "platform/system/Settings.h"

using namespace platform;

namespace
{

// Lays text out in a rectangle, or along tab stops on one line, and either draws it or reports its
// size. DrawTextExW turns the rectangle into device pixels, takes the access key marks out of the
// text and gives both to a TextBox, which splits paragraphs into lines and shortens, aligns, draws
// or measures them. The results are turned back into logical units at the end. TabbedTextOutW and
// GetTabbedTextExtentW do without the box and share PrepareTabs and ForEachPart, the walk that the
// box also uses for expanded tabs.
constexpr std::u16string_view Ellipsis = u"...";

bool IsBlank(char16_t c)
{
    return c == u' ' || c == u'\t';
}

// Stops in pixels from the start of the line.
class Tabs
{
public:
    // A distance below 1 is raised to 1, because Next divides by it.
    explicit Tabs(int distance) : m_distance(std::max(distance, 1)) {}
    Tabs(std::vector<int> stops, int distance) : m_stops(std::move(stops)), m_distance(std::max(distance, 1)) {}

    // The stop lies strictly right of x, so a tab that begins on a stop goes to the next one. Own
    // stops are tried in the order they were given. Past them the multiples of the distance count
    // from 0, not from the last stop: with stops 50 and 120 and a distance of 56, x = 130 leads to
    // 168.
    int Next(int x) const
    {
        for (int stop : m_stops)
            if (stop > x)
                return stop;
        return (x / m_distance + 1) * m_distance;
    }

private:
    std::vector<int> m_stops;
    int m_distance;
};

// Text between tabs, with its place on the line.
template <class Use>
int ForEachPart(const DeviceContext& dc, const DeviceFont& font, std::u16string_view line, const Tabs& tabs, int origin,
                Use use)
{
    int x = origin;
    for (size_t start = 0;;) {
        size_t tab = line.find(u'\t', start);
        std::u16string_view part = line.substr(start, tab == line.npos ? line.npos : tab - start);
        // Empty parts are handed over too, so a callback that draws has to check for them. With
        // stops every 64 pixels, "ab\tc" gives "ab" at 0 and "c" with start 3 at 64.
        use(start, part, x);
        x += MeasureText(dc, font, part);
        if (tab == line.npos)
            return x;
        x = tabs.Next(x);
        // A tab at the very end brings one more round with an empty part, so the returned end
        // includes the tab's width.
        start = tab + 1;
    }
}

// Text as it is shown: without the marks of access keys.
struct Shown {
    std::u16string text;
    std::vector<size_t> keys; // the underlined characters
};

// A doubled mark stands for the character itself, and a single mark at the end vanishes. "&File &&
// &Edit" becomes "File & Edit" with the key at index 7; the earlier key at 0 is replaced.
Shown ReadPrefixes(std::u16string_view text)
{
    Shown shown;
    shown.text.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == u'&') {
            if (++i == text.size())
                break;
            if (text[i] != u'&')
                shown.keys.assign(1, shown.text.size()); // the last one counts
        }
        shown.text += text[i];
    }
    return shown;
}

// Works in device pixels throughout and serves for one Run. Run goes to Show either directly or by
// way of Paragraph; Show shortens the line, records its width and draws it. Width, Bottom and
// Changed have their results after that.
class TextBox
{
public:
    TextBox(DeviceContext& dc, FontObject& font, UINT format, const RECT& area, int tabLength)
        : m_dc(dc), m_object(font), m_font(SizeFor(font, dc)), m_format(format), m_area(area),
          m_tabs(tabLength * m_font.metrics.tmAveCharWidth)
    {
        m_lineHeight = m_font.metrics.tmHeight;
        if (format & DT_EXTERNALLEADING)
            m_lineHeight += m_font.metrics.tmExternalLeading;
    }

    // Lays the text out, and draws it unless it is only measured.
    void Run(const Shown& shown)
    {
        // Show looks up the access keys through this pointer, so the text must outlive the run.
        m_shown = &shown;
        std::u16string_view text = shown.text;
        bool isMeasuring = m_format & DT_CALCRECT;
        int top = m_area.top;
        // Line breaks aren't looked for here, and only a single line can stand at the bottom or in
        // the middle. Measuring ignores both and starts at the top.
        if (m_format & DT_SINGLELINE) {
            if (!isMeasuring && (m_format & DT_BOTTOM))
                top = m_area.bottom - m_lineHeight;
            else if (!isMeasuring && (m_format & DT_VCENTER))
                top += (m_area.bottom - m_area.top - m_lineHeight) / 2;
            Show(text, 0, top, true);
            m_bottom = top + m_lineHeight;
            return;
        }
        size_t at = 0;
        // The body runs at least once, so a text without characters still takes a line. A break at
        // the very end adds none: after "a\n" the index equals the size and the loop ends, while
        // "a\n\nb" gets an empty line in between.
        do {
            size_t end = text.find_first_of(u"\r\n", at);
            bool isLast = end == text.npos;
            std::u16string_view paragraph = text.substr(at, isLast ? text.npos : end - at);
            top = Paragraph(paragraph, at, top, isLast);
            if (isLast)
                break;
            at = end + (text.substr(end, 2) == u"\r\n" ? 2 : 1);
            if (IsFull(top))
                break;
        } while (at < text.size());
        m_bottom = top;
    }

    int Width() const { return m_width; }
    int Bottom() const { return m_bottom; }
    const std::optional<std::u16string>& Changed() const { return m_changed; }

private:
    int Room() const { return m_area.right - m_area.left; }

    // Nothing of the next line would be seen; a text field shows no half lines.
    bool IsFull(int top) const
    {
        // Measuring needs the height of the whole text, and without clipping the lines below the
        // rectangle are seen as well.
        if (m_format & (DT_CALCRECT | DT_NOCLIP))
            return false;
        return (m_format & DT_EDITCONTROL ? top + m_font.metrics.tmHeight > m_area.bottom : top >= m_area.bottom);
    }

    int Measure(std::u16string_view line) const
    {
        if (!(m_format & DT_EXPANDTABS))
            return MeasureText(m_dc, m_font, line);
        return ForEachPart(m_dc, m_font, line, m_tabs, 0, [](size_t, std::u16string_view, int) {});
    }

    // How many characters without tabs fit from x on. Long text is measured no further than a line can reach.
    size_t FittingPart(std::u16string_view part, int x, int room) const
    {
        // A first guess of one character for every three pixels, and 16 more: 300 pixels give 116
        // characters, then 232 if all of those fit. Negative room is taken as 0 before it becomes
        // an unsigned number.
        size_t tried = size_t(std::max(room - x, 0)) / 3 + 16;
        for (;; tried *= 2) {
            tried = std::min(tried, part.size());
            m_extents.resize(tried);
            MeasureText(m_dc, m_font, part.substr(0, tried), m_extents.data());
            size_t fitting = 0;
            // The extents run up from the start of the part, so each one is the right edge of its
            // character.
            while (fitting < tried && x + m_extents[fitting] <= room)
                ++fitting;
            // The guess was enough if a character failed to fit or nothing is left to measure.
            // When the whole part fits, the last extent is its full width; Fitting relies on that.
            if (fitting < tried || tried == part.size())
                return fitting;
        }
    }

    // The part of the text that fits into a width.
    size_t Fitting(std::u16string_view line, int room) const
    {
        size_t fitting = 0;
        for (int x = 0;;) {
            size_t tab = m_format & DT_EXPANDTABS ? line.find(u'\t', fitting) : line.npos;
            std::u16string_view part = line.substr(fitting, tab == line.npos ? line.npos : tab - fitting);
            size_t count = FittingPart(part, x, room);
            fitting += count;
            // Past this point the whole part has fitted and a tab follows it.
            if (count < part.size() || tab == line.npos)
                break;
            // FittingPart has just left the part's extents in the shared buffer, so no other
            // measuring may come in between. An empty part leaves none, and back() must not be
            // called then.
            x = m_tabs.Next(x + (part.empty() ? 0 : m_extents.back()));
            if (x > room)
                break;
            // The tab itself fits only if its stop is still within the room.
            ++fitting;
        }
        // Never half of a pair.
        if (fitting > 0 && fitting < line.size() && (line[fitting] & 0xFC00) == 0xDC00)
            --fitting;
        return fitting;
    }

    // Returns the top for whatever follows. The offset is the paragraph's index in the shown text
    // and moves along with each line, because the access keys are counted from the start of that
    // text.
    int Paragraph(std::u16string_view paragraph, size_t offset, int top, bool isLast)
    {
        if (!(m_format & DT_WORDBREAK)) {
            Show(paragraph, offset, top, isLast);
            return top + m_lineHeight;
        }
        // An empty paragraph passes once and takes the height of a line. Otherwise each round uses
        // up at least one character: where LineLength gives 0, a blank comes first, and the
        // skipping of blanks below removes it.
        do {
            size_t length = LineLength(paragraph);
            // The last line in sight shows by an ellipsis that there is more.
            if ((m_format & DT_END_ELLIPSIS) && !(m_format & DT_CALCRECT) && length < paragraph.size() &&
                top + 2 * m_lineHeight > m_area.bottom)
                length = paragraph.size();
            std::u16string_view line = paragraph.substr(0, length);
            size_t next = length;
            if (length < paragraph.size()) {
                // Blanks around a wrap belong to neither line, so they don't shift centred or
                // right-aligned text. A paragraph's last line keeps its blanks.
                while (!line.empty() && IsBlank(line.back()))
                    line.remove_suffix(1);
                while (next < paragraph.size() && IsBlank(paragraph[next]))
                    ++next;
            }
            Show(line, offset, top, isLast && length == paragraph.size());
            top += m_lineHeight;
            offset += next;
            paragraph.remove_prefix(next);
            if (IsFull(top))
                break;
        } while (!paragraph.empty());
        return top;
    }

    // How much of the paragraph stands on its first line.
    size_t LineLength(std::u16string_view paragraph) const
    {
        size_t fitting = Fitting(paragraph, Room());
        if (fitting == paragraph.size())
            return fitting;
        if (IsBlank(paragraph[fitting]))
            return fitting;
        // Here i is the length of the line. If "one t" of "one two" fits, i goes from 5 down to 4,
        // where the blank before it allows a break; Paragraph then drops that blank.
        for (size_t i = fitting; i > 0; --i)
            if (IsBlank(paragraph[i - 1]) || MayBreakBetween(paragraph[i - 1], paragraph[i])) {
                // A line that starts with blanks and one long word has nothing to break.
                if (std::all_of(paragraph.begin(), paragraph.begin() + i, IsBlank))
                    break;
                return i;
            }
        // A text field breaks inside the word. At least one whole character is taken, two units
        // for a pair, or Paragraph would make no progress.
        if (m_format & DT_EDITCONTROL)
            return std::max<size_t>(fitting, (paragraph[0] & 0xFC00) == 0xD800 && paragraph.size() > 1 ? 2 : 1);
        // Elsewhere the word stays whole and runs over the edge, up to the next place where a
        // break is allowed.
        size_t end = std::max<size_t>(fitting, 1);
        while (end < paragraph.size() && !IsBlank(paragraph[end]) &&
               !MayBreakBetween(paragraph[end - 1], paragraph[end]))
            ++end;
        return end;
    }

    // Cuts a line that is too long, as the format wants it.
    std::optional<std::u16string> Shorten(std::u16string_view line, bool isLast) const
    {
        if (!(m_format & DT_PATH_ELLIPSIS) && !(m_format & DT_WORD_ELLIPSIS) &&
            !((m_format & DT_END_ELLIPSIS) && isLast))
            return {};
        // A measuring caller without a width wants to know the whole one.
        if (((m_format & DT_CALCRECT) && Room() <= 0) || Measure(line) <= Room())
            return {};
        // Can be negative in a narrow rectangle. The ellipsis is then kept all the same and the
        // text around it is dropped.
        int room = Room() - Measure(Ellipsis);
        std::u16string_view tail;
        if (m_format & DT_PATH_ELLIPSIS) {
            // The name at the end matters more than the folders.
            size_t separator = line.find_last_of(u"\\/");
            // The tail begins with the separator. "/usr/share/doc/readme" with room for five
            // characters before the ellipsis becomes "/usr/.../readme". Without a separator the
            // tail is empty and the cut comes at the end.
            tail = separator == line.npos ? std::u16string_view() : line.substr(separator);
            if (Measure(tail) > room) {
                size_t kept = Fitting(tail, std::max(room, 0));
                return std::u16string(Ellipsis) + std::u16string(tail.substr(0, kept)) +
                       (m_format & DT_END_ELLIPSIS ? u"..." : u"");
            }
            room -= Measure(tail);
            line.remove_suffix(tail.size());
        }
        std::u16string_view head = line.substr(0, room > 0 ? Fitting(line, room) : 0);
        return std::u16string(head) + std::u16string(Ellipsis) + std::u16string(tail);
    }

    void Show(std::u16string_view line, size_t offset, int top, bool isLast)
    {
        std::optional<std::u16string> shortened = Shorten(line, isLast);
        if (shortened) {
            // The view now points into the local string, which lives until the end of this method,
            // as long as the drawing below needs it.
            line = *shortened;
            m_changed = shortened;
        }
        bool isMeasuring = m_format & DT_CALCRECT;
        int width = 0;
        // Left-aligned drawing needs no width, so the measuring is spared; Width has a meaning for
        // the caller only with DT_CALCRECT.
        if (isMeasuring || (m_format & (DT_CENTER | DT_RIGHT)))
            width = Measure(line);
        m_width = std::max(m_width, width);
        if (isMeasuring)
            return;

        int left = m_area.left;
        if (m_format & DT_CENTER)
            left += (Room() - width) / 2;
        else if (m_format & DT_RIGHT)
            left += Room() - width;
        RunOptions options;
        options.clip = m_format & DT_NOCLIP ? nullptr : &m_area;
        options.rightToLeft = m_format & DT_RTLREADING || m_dc.state.textAlign & TA_RTLREADING;
        auto draw = [&](size_t start, std::u16string_view part, int x) {
            if (!(m_format & DT_PREFIXONLY) && !part.empty())
                DrawCell(m_dc, m_object, part, {left + x, top}, options);
            // Keys count from the start of the shown text, the part from the start of its line.
            // Key 15 in a line with offset 10 and a part with start 3 is the character with index
            // 2. Underlines are drawn even when DT_PREFIXONLY leaves the letters out.
            for (size_t key : m_shown->keys)
                if (!(m_format & DT_HIDEPREFIX) && key >= offset + start && key < offset + start + part.size() &&
                    (!shortened || IsKept(line, key - offset)))
                    Underline(part, key - offset - start, {left + x, top}, options.clip);
        };
        if (m_format & DT_EXPANDTABS)
            ForEachPart(m_dc, m_font, line, m_tabs, 0, draw);
        else
            draw(0, line, 0);
    }

    // Whether a shortened line still shows the character at its old place.
    bool IsKept(std::u16string_view line, size_t index) const { return index < line.find(Ellipsis); }

    void Underline(std::u16string_view part, size_t index, POINT corner, const RECT* clip)
    {
        m_extents.resize(part.size());
        MeasureText(m_dc, m_font, part, m_extents.data());
        int left = index ? m_extents[index - 1] : 0, right = m_extents[index];
        if (m_dc.IsMirrored() && !host::StartsRightToLeft(part)) { // the letters aren't turned over
            // In a text 50 pixels wide, a stretch from 10 to 18 becomes 40 to 32, and the swap
            // puts the ends in order again.
            left = m_extents.back() - left;
            right = m_extents.back() - right;
            std::swap(left, right);
        }
        const int top = m_font.metrics.tmAscent + m_font.underlineTop;
        FillAlongText(m_dc, m_font, corner, {left, top, right, top + m_font.underlineHeight}, clip,
                      m_dc.Color(m_dc.state.textColor));
    }

    DeviceContext& m_dc;
    FontObject& m_object;
    // Must stay declared before the tabs, whose constructor argument reads its metrics.
    const DeviceFont& m_font;
    const UINT m_format;
    const RECT m_area;
    const Tabs m_tabs;
    int m_lineHeight;
    const Shown* m_shown = nullptr;
    int m_width = 0;
    int m_bottom = 0;
    // The last line that was shortened, without the rest of the text.
    std::optional<std::u16string> m_changed;
    // Scratch space for character extents, kept to save allocations and mutable because const
    // methods measure too. Every measuring with extents overwrites it.
    mutable std::vector<int> m_extents;
};

struct TabbedText {
    DeviceContext* dc;
    std::shared_ptr<FontObject> font;
    Tabs tabs{1};
};

// Without a context or a font the result has a null font, which callers check before they touch
// the rest.
TabbedText PrepareTabs(HDC handle, int tabCount, const int* positions)
{
    TabbedText text{FindDC(handle), nullptr};
    text.font = text.dc ? SelectedFont(*text.dc) : nullptr;
    if (!text.font)
        return text;
    int standard = 8 * SizeFor(*text.font, *text.dc).metrics.tmAveCharWidth;
    auto toDevice = [&](int position) {
        return text.dc->state.mapMode == MM_TEXT ? position : text.dc->ToDeviceWidth(position);
    };
    // One position is a distance that repeats: 100 gives stops at 100, 200 and 300. Several are
    // single stops, followed by the standard ones: 100 and 150 with a standard of 56 go on at 168.
    // A single position of 0 or less falls through to the standard.
    if (tabCount == 1 && positions && positions[0] > 0) {
        text.tabs = Tabs(toDevice(positions[0]));
    } else if (tabCount > 1 && positions) {
        std::vector<int> stops;
        for (int i = 0; i < tabCount; ++i)
            stops.push_back(std::abs(toDevice(positions[i])));
        text.tabs = Tabs(std::move(stops), standard);
    } else {
        text.tabs = Tabs(standard);
    }
    return text;
}

}

int DrawTextExW(HDC dc, LPWSTR text, int length, LPRECT rect, UINT format, LPDRAWTEXTPARAMS params)
{
    auto context = FindDC(dc);
    auto font = context ? SelectedFont(*context) : nullptr;
    if (!font || !text || !rect)
        return 0;
    std::u16string_view given = length < 0 ? std::u16string_view(text) : std::u16string_view(text, size_t(length));
    if (params)
        params->uiLengthDrawn = UINT(given.size());

    DeviceContext& target = *context;
    const DeviceFont& sized = SizeFor(*font, target);
    // No box is needed for this; the height of one line is returned even though the measured
    // rectangle may stay flat.
    if (given.empty()) {
        if (format & DT_CALCRECT) {
            rect->right = rect->left;
            rect->bottom = rect->top + (format & DT_SINGLELINE ? ToLogicalHeight(target, sized.metrics.tmHeight) : 0);
        }
        return ToLogicalHeight(target, sized.metrics.tmHeight);
    }

    RECT area = target.ToDevice(*rect);
    int tabLength = 8;
    if (params) {
        // Margins come in average character widths and are taken off in device pixels, after the
        // conversion of the rectangle.
        area.left += params->iLeftMargin * sized.metrics.tmAveCharWidth;
        area.right -= params->iRightMargin * sized.metrics.tmAveCharWidth;
        if ((format & DT_TABSTOP) && params->iTabLength > 0)
            tabLength = params->iTabLength;
    }
    Shown shown;
    if (format & DT_NOPREFIX || given.find(u'&') == given.npos)
        shown.text = given;
    else
        shown = ReadPrefixes(given);

    TextBox box(target, *font, format, area, tabLength);
    box.Run(shown);
    if ((format & DT_MODIFYSTRING) && box.Changed()) {
        std::copy(box.Changed()->begin(), box.Changed()->end(), text);
        text[box.Changed()->size()] = 0;
    }
    // Counted from the top of the rectangle, so for a single line at the bottom or in the middle
    // it includes the space above the text.
    int height = box.Bottom() - area.top;
    if (format & DT_CALCRECT) {
        int width = ToLogicalWidth(target, box.Width());
        // The box measured only the text between the margins, so they are added again. A text of
        // 90 with margins of 2 and 3 characters at 7 pixels gives 125 where units are pixels.
        int margins =
            params ? ToLogicalWidth(target, (params->iLeftMargin + params->iRightMargin) * sized.metrics.tmAveCharWidth)
                   : 0;
        rect->right = rect->left + width + margins;
        rect->bottom = rect->top + ToLogicalHeight(target, height);
    }
    return ToLogicalHeight(target, height);
}

// The byte in which DT_TABSTOP may bring a tab length also holds DT_CALCRECT and its neighbours. They are taken as
// such: text with tabs has to be measured.
int DrawTextW(HDC dc, LPCWSTR text, int length, LPRECT rect, UINT format)
{
    // Only DrawTextEx may write to the text.
    return DrawTextExW(dc, const_cast<LPWSTR>(text), length, rect, format & ~UINT(DT_MODIFYSTRING), nullptr);
}

LONG TabbedTextOutW(HDC dc, int x, int y, LPCWSTR text, int length, int tabCount, const int* tabs, int tabOrigin)
{
    TabbedText tabbed = PrepareTabs(dc, tabCount, tabs);
    if (!tabbed.font || !text)
        return 0;
    std::u16string_view line = length < 0 ? std::u16string_view(text) : std::u16string_view(text, size_t(length));
    DeviceContext& target = *tabbed.dc;
    const DeviceFont& font = SizeFor(*tabbed.font, target);
    POINT start = target.ToDevice(POINT{x, y});
    // Stops are counted from the origin, which lies left of text that continues a line.
    int origin = target.ToDevice(POINT{tabOrigin, y}).x, before = start.x - origin;
    // Positions in the walk are relative to the origin. Text that starts at 100 with its origin at
    // 60 begins at 40, and a stop at 64 lies at pixel 124.
    int end = ForEachPart(target, font, line, tabbed.tabs, before, [&](size_t, std::u16string_view part, int at) {
        if (!part.empty())
            DrawCell(target, *tabbed.font, part, {origin + at, start.y}, {});
    });
    // The lead from the origin to the start isn't part of the width.
    return MAKELONG(ToLogicalWidth(target, end - before), ToLogicalHeight(target, font.metrics.tmHeight));
}

DWORD GetTabbedTextExtentW(HDC dc, LPCWSTR text, int length, int tabCount, const int* tabs)
{
    TabbedText tabbed = PrepareTabs(dc, tabCount, tabs);
    if (!tabbed.font || !text)
        return 0;
    std::u16string_view line = length < 0 ? std::u16string_view(text) : std::u16string_view(text, size_t(length));
    const DeviceFont& font = SizeFor(*tabbed.font, *tabbed.dc);
    int width = ForEachPart(*tabbed.dc, font, line, tabbed.tabs, 0, [](size_t, std::u16string_view, int) {});
    return DWORD(MAKELONG(ToLogicalWidth(*tabbed.dc, width), ToLogicalHeight(*tabbed.dc, font.metrics.tmHeight)));
}

BOOL GrayStringW(HDC dc, HBRUSH brush, GRAYSTRINGPROC output, LPARAM data, int length, int x, int y, int width,
                 int height)
{
    LOGBRUSH record{};
    COLORREF gray = GetSysColor(COLOR_GRAYTEXT);
    // Only a solid brush has a colour to take; with any other, or none, the system's gray stays.
    if (brush && GetObjectW(brush, sizeof record, &record) && record.lbStyle == BS_SOLID)
        gray = record.lbColor;
    // Everything changed below is undone by the one restore, so no return may come between the
    // two.
    int saved = SaveDC(dc);
    if (!saved)
        return FALSE;
    SetTextColor(dc, gray);
    SetBkMode(dc, TRANSPARENT);
    BOOL isDrawn = FALSE;
    if (output) { // it draws at its own (0, 0)
        // The clip is given in the caller's coordinates and has to be set before the origin moves.
        if (width > 0 && height > 0)
            IntersectClipRect(dc, x, y, x + width, y + height);
        OffsetWindowOrgEx(dc, -x, -y, nullptr);
        isDrawn = output(dc, data, length);
    } else if (auto text = reinterpret_cast<LPCWSTR>(data)) {
        // Without a callback the data is the text itself, and a length of 0 or less means up to
        // its closing zero.
        isDrawn = TextOutW(dc, x, y, text, length > 0 ? length : int(std::u16string_view(text).size()));
    }
    RestoreDC(dc, saved);
    return isDrawn;
}
