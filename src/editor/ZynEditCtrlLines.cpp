// From offsets to lines, columns and points, and back.

#include <algorithm>

#include "editor/MixedLine.h"
#include "editor/ZynEditCtrl.h"

// --- Collapsed blocks

void CZynEditCtrl::OnCollapsedRangesChanged()
{
    // Only marks the ranges as old. They are collected again when something next asks for them, so
    // many changes in a row cost one collection.
    m_bCollapsedValid = FALSE;
    m_printRows.clear();
}

// Refills both caches if they are old. m_hiddenLines has a pair for each block: the line it begins
// on, and the number of lines hidden by it and all blocks before it.
void CZynEditCtrl::UpdateCollapsedRanges() const
{
    if (m_bCollapsedValid)
        return;
    // Set before the collecting, so that a lookup made meanwhile returns at once and doesn't start
    // over.
    m_bCollapsedValid = TRUE;
    m_collapsed.clear();
    m_hiddenLines.clear();
    // During many changes there are no collapsed blocks as far as lookups are concerned.
    if (m_bOutlining && !m_bManyChanges)
        CollectCollapsedRanges(m_collapsed);
    int hidden = 0;
    for (const CZynEditRange& range : m_collapsed) {
        const int line = m_text.LineFromOffset(range.m_nStart);
        hidden += m_text.LineFromOffset(std::min(range.m_nEnd + 1, m_text.GetLength())) - line;
        m_hiddenLines.emplace_back(line, hidden);
    }
}

const std::vector<CZynEditRange>& CZynEditCtrl::GetCollapsedRanges() const
{
    UpdateCollapsedRanges();
    return m_collapsed;
}

// Finds the last block that begins at or before offset and checks that it reaches that far; m_nEnd
// still belongs to it. The blocks must be sorted and apart. The pointer goes into m_collapsed and
// is good only until that is filled again.
const CZynEditRange* CZynEditCtrl::FindCollapsedRange(int offset) const
{
    UpdateCollapsedRanges();
    auto it = std::upper_bound(m_collapsed.begin(), m_collapsed.end(), offset,
                               [](int value, const CZynEditRange& range) { return value < range.m_nStart; });
    if (it == m_collapsed.begin())
        return nullptr;
    --it;
    return offset <= it->m_nEnd ? &*it : nullptr;
}

// --- Lines

int CZynEditCtrl::GetLineStart(int offset, BOOL skipCollapsed) const
{
    int start = m_text.GetLineStart(m_text.LineFromOffset(std::clamp(offset, 0, m_text.GetLength())));
    // If the line feed before this line is hidden, the line is shown behind a block, and the shown
    // line begins where the block's line does. Several blocks can join lines like this, hence the
    // loop.
    while (skipCollapsed && start > 0) {
        const CZynEditRange* range = FindCollapsedRange(start - 1);
        if (!range)
            break;
        start = m_text.GetLineStart(m_text.LineFromOffset(range->m_nStart));
    }
    return start;
}

// The counterpart of GetLineStart: while the line feed at the end is hidden, the shown line goes
// on with the line behind the block. The result is the offset of the line feed, or the length of
// the text on the last line.
int CZynEditCtrl::GetLineEnd(int offset, BOOL skipCollapsed) const
{
    const int length = m_text.GetLength();
    int end = m_text.GetLineEnd(m_text.LineFromOffset(std::clamp(offset, 0, length)));
    while (skipCollapsed && end < length) {
        const CZynEditRange* range = FindCollapsedRange(end);
        if (!range)
            break;
        end = m_text.GetLineEnd(m_text.LineFromOffset(std::min(range->m_nEnd + 1, length)));
    }
    return end;
}

int CZynEditCtrl::GetLineCount(BOOL visible) const
{
    const int lines = m_text.GetLineFeedCount() + 1;
    if (!visible)
        return lines;
    UpdateCollapsedRanges();
    // The last pair holds the sum over all blocks.
    return m_hiddenLines.empty() ? lines : lines - m_hiddenLines.back().second;
}

int CZynEditCtrl::OffsetToLine(int offset, BOOL visible) const
{
    const int line = m_text.LineFromOffset(std::clamp(offset, 0, m_text.GetLength()));
    if (!visible)
        return line;
    UpdateCollapsedRanges();
    // Finds the first block that begins on this line or below. The one before it, if any, is the
    // last to begin above the line.
    const auto it = std::lower_bound(m_hiddenLines.begin(), m_hiddenLines.end(), line,
                                     [](const auto& hidden, int value) { return hidden.first < value; });
    if (it == m_hiddenLines.begin())
        return line;
    const int before = it - m_hiddenLines.begin() > 1 ? (it - 2)->second : 0;
    const int own = (it - 1)->second - before;
    return line - before - std::min(own, line - (it - 1)->first);
}

// The reverse of OffsetToLine. Numbers up to 0 give the start of the text, those past the last
// line -1, which callers must check.
int CZynEditCtrl::LineToOffset(int line, BOOL visible) const
{
    if (line <= 0)
        return 0;
    if (visible) {
        UpdateCollapsedRanges();
        // The last block that begins on a visible line above this one.
        int hidden = 0;
        size_t first = 0, count = m_hiddenLines.size();
        while (count > 0) {
            const size_t half = count / 2;
            const size_t n = first + half;
            if (m_hiddenLines[n].first - (n > 0 ? m_hiddenLines[n - 1].second : 0) < line) {
                hidden = m_hiddenLines[n].second;
                first = n + 1;
                count -= half + 1;
            } else {
                count = half;
            }
        }
        line += hidden;
    }
    return line > m_text.GetLineFeedCount() ? -1 : m_text.GetLineStart(line);
}

int CZynEditCtrl::CountChar(const CString& text, char16_t ch)
{
    const LPCTSTR chars = text;
    return int(std::count(chars, chars + text.GetLength(), ch));
}

int CZynEditCtrl::CountChar(char16_t ch, int start, int end, BOOL skipCollapsed) const
{
    start = std::max(start, 0);
    end = std::min(end, m_text.GetLength());
    int count = 0;
    for (int n = start; n < end; ++n) {
        // A block is jumped over as a whole: n goes to its last character and the loop's step past
        // it.
        const CZynEditRange* range = skipCollapsed ? FindCollapsedRange(n) : nullptr;
        if (range)
            n = range->m_nEnd;
        else if (m_text[n] == ch)
            ++count;
    }
    return count;
}

// --- Columns

int CZynEditCtrl::OffsetToColumn(int offset, BOOL collapsed) const
{
    offset = std::clamp(offset, 0, m_text.GetLength());
    const int start = GetLineStart(offset, collapsed);
    int column = 0;
    for (int n = start; n < offset; ++n) {
        const CZynEditRange* range = collapsed ? FindCollapsedRange(n) : nullptr;
        if (range) {
            column += GetCollapsedColumns(range->m_nStart);
            n = range->m_nEnd;
        } else if (m_text[n] == u'\t') {
            // A tab fills up to the next multiple of the tab size: with 4, a tab at column 5 adds
            // 3 and ends at 8.
            column += m_nTabSize - column % m_nTabSize;
        } else {
            ++column;
        }
    }
    return column;
}

// Walks the shown line until the column is reached. A column inside a tab or block gives the
// offset behind it, one past the line its end.
int CZynEditCtrl::ColumnToOffset(int column, int lineOffset) const
{
    const int end = GetLineEnd(lineOffset, TRUE);
    int n = GetLineStart(lineOffset, TRUE);
    for (int reached = 0; n < end && reached < column;) {
        const CZynEditRange* range = FindCollapsedRange(n);
        if (range) {
            reached += GetCollapsedColumns(range->m_nStart);
            n = range->m_nEnd + 1;
            continue;
        }
        reached += m_text[n] == u'\t' ? m_nTabSize - reached % m_nTabSize : 1;
        ++n;
    }
    // Both halves of a surrogate pair count as a column each, so the walk may stop between them.
    // The offset then moves behind the pair.
    if (n > 0 && n < end && (m_text[n] & 0xFC00) == 0xDC00 && (m_text[n - 1] & 0xFC00) == 0xD800)
        ++n;
    return std::min(n, end);
}

// Stops at a line feed even if m_strBlanks should contain it, so the result stays on the same
// line.
int CZynEditCtrl::SkipBlanks(int offset) const
{
    offset = std::max(offset, 0);
    while (offset < m_text.GetLength() && m_text[offset] != u'\n' && m_strBlanks.Find(m_text[offset]) >= 0)
        ++offset;
    return offset;
}

int CZynEditCtrl::GetCurrLineStart() const
{
    return GetLineStart(m_nCaret, TRUE);
}

int CZynEditCtrl::GetCurrLineFirstChar() const
{
    return SkipBlanks(GetCurrLineStart());
}

// Measures the whole text in one pass, with the same tab rule as OffsetToColumn. column is carried
// from one buffer to the next, as lines don't end with the buffer.
void CZynEditCtrl::UpdateMaxLineLength()
{
    m_bLongestLineDirty = FALSE;
    // Through a buffer: the text itself may lie in two pieces.
    char16_t buffer[4096];
    int longest = 0, column = 0;
    for (int offset = 0; offset < m_text.GetLength();) {
        const int count = std::min(int(std::size(buffer)), m_text.GetLength() - offset);
        m_text.Copy(offset, count, buffer);
        offset += count;
        for (int n = 0; n < count; ++n) {
            const char16_t ch = buffer[n];
            // Tab and line feed both lie at or below this value, so one comparison settles nearly
            // all characters.
            if (ch > u'\n') {
                ++column;
            } else if (ch == u'\n') {
                longest = std::max(longest, column);
                column = 0;
            } else {
                column += ch == u'\t' ? m_nTabSize - column % m_nTabSize : 1;
            }
        }
    }
    // The last line has no line feed and is compared only here.
    m_nLongestLine = std::max(longest, column);
}

// The cheap way after a change in one line: the maximum can grow here but not shrink. If it is
// marked dirty, a full count is due anyway.
void CZynEditCtrl::UpdateLineWidth(int offset)
{
    if (!m_bLongestLineDirty)
        m_nLongestLine = std::max(m_nLongestLine, OffsetToColumn(GetLineEnd(offset), FALSE));
}

// --- Points

// On paper images are as large beside the letters as on the screen.
static int ToPaper(const CZynEditCtrl& edit, int width)
{
    LOGFONT shown{}, printed{};
    ::GetObjectW(edit.GetTextFont(), sizeof shown, &shown);
    ::GetObjectW(edit.m_fontPrint.GetSafeHandle(), sizeof printed, &printed);
    // Heights left at 0 because a font isn't there give the width unscaled. Negative heights
    // cancel out: 16 wide at -16 becomes 100 at -100.
    return shown.lfHeight && printed.lfHeight ? MulDiv(width, printed.lfHeight, shown.lfHeight) : width;
}

// Gives the width of what is shown at offset and sets next to the offset behind it. That is always
// greater than offset, so the loops that walk along a line come to an end. x is the distance from
// the line's start, which the tabs need.
int CZynEditCtrl::GetItemWidth(int offset, int x, int& next) const
{
    if (const CZynEditRange* range = FindCollapsedRange(offset)) {
        next = range->m_nEnd + 1;
        return GetCollapsedWidth(range->m_nStart);
    }
    next = offset + 1;
    int length = 0;
    if (const CZynEditSymbol* symbol = m_bSymbols ? FindSymbol(offset, TRUE, length) : nullptr) {
        IMAGEINFO info{};
        // A symbol without an image falls through and is measured as ordinary characters.
        if (m_pSymbolImages && m_pSymbolImages->GetImageInfo(symbol->m_nImage, &info)) {
            next = offset + 1 + length;
            const int width = info.rcImage.right - info.rcImage.left;
            return m_bPrinting ? ToPaper(*this, width) : width;
        }
    }
    const char16_t ch = m_text[offset];
    // With a tab width of 32, a tab at 40 is 24 wide. m_nTabWidth must not be 0 here.
    if (ch == u'\t')
        return m_nTabWidth - x % m_nTabWidth;
    // Joins a surrogate pair into one character: D83D DE00 is 0x10000 + 0xF400 + 0x200 = 0x1F600.
    // next++ steps over the second half.
    if ((ch & 0xFC00) == 0xD800 && next < m_text.GetLength() && (m_text[next] & 0xFC00) == 0xDC00)
        return GetCharWidth(0x10000 + ((char32_t(ch) & 0x3FF) << 10) + (m_text[next++] & 0x3FF));
    return GetCharWidth(ch);
}

CPoint CZynEditCtrl::OffsetToPoint(int offset, int* column, int* line, int* horzScroll) const
{
    offset = std::clamp(offset, 0, m_text.GetLength());
    const int lineIndex = OffsetToLine(offset, TRUE);
    int width = 0;
    // A mixed line brings its own places, and the loop below is then skipped.
    const std::optional<MixedLine> mixed = MixedLine::At(*this, offset);
    if (mixed)
        width = mixed->PlaceOf(offset);
    for (int n = GetLineStart(offset, TRUE), next = n; n < offset && !mixed; n = next) {
        // Before the tab width is known, GetItemWidth would divide by zero; the items count as 0
        // wide instead.
        const int item = m_nTabWidth > 0 ? GetItemWidth(n, width, next) : (++next, 0);
        if (next > offset)
            break; // inside a block or character: what begins there
        width += item;
    }
    const int scrolled = m_nHorzScroll * m_nMaxCharWidth;
    const int left = m_rectText.left + m_nTextIndent;
    // The point lies one pixel before the character, except at the line's start, where it would
    // leave the text: width 0 gives left, width 10 gives left + 9, both less what is scrolled.
    CPoint point(std::max(left - scrolled, left + width - scrolled - 1),
                 m_rectText.top + (lineIndex - m_nFirstVisibleLine) * m_nLineHeight);
    if (column)
        *column = OffsetToColumn(offset);
    if (line)
        *line = lineIndex;
    // Only a proposal for a scroll position at which the point can be seen; nothing is scrolled
    // here. If it is visible already, the present position comes back.
    if (horzScroll) {
        *horzScroll = m_nHorzScroll;
        if (m_nMaxCharWidth > 0 && m_nWidthOfW > 0) {
            if (point.x < left + m_nMaxCharWidth && m_nHorzScroll > 0) {
                *horzScroll = width / m_nMaxCharWidth - m_nLeftScrollMargin;
            } else if (point.x > m_rectText.right - m_nMaxCharWidth) {
                // The jump is m_nHorzJump percent of the W widths that fit the text area: 800
                // pixels, W 10 wide and 25 percent make 20. It is at least 1, so narrow windows
                // move too.
                const int jump = std::max(1, m_rectText.Width() / m_nWidthOfW * m_nHorzJump / 100);
                *horzScroll = m_nHorzScroll + jump + (point.x - m_rectText.right) / m_nMaxCharWidth;
            }
            *horzScroll = std::max(0, *horzScroll);
        }
    }
    return point;
}

// The reverse of OffsetToPoint. -1 means that lines have no height yet, or that the point is
// outside and allowOutside isn't set.
int CZynEditCtrl::HitTest(CPoint& point, BOOL updatePoint, BOOL allowOutside) const
{
    if (m_nLineHeight == 0 || (!allowOutside && !m_rectText.PtInRect(point)))
        return -1;
    const int y = point.y - m_rectText.top + m_nFirstVisibleLine * m_nLineHeight;
    // Points above the text count as its first visible row's height or higher lines, but never as
    // a line before 0; below the last line LineToOffset gives -1, which becomes the end of the
    // text.
    int offset = LineToOffset(std::max(0, y) / m_nLineHeight, TRUE);
    if (offset == -1) {
        offset = m_text.GetLength();
    } else {
        const int end = GetLineEnd(offset, TRUE);
        // Undoes indent and scrolling, so that wanted is measured from the line's start like x
        // below.
        const int wanted = point.x - m_rectText.left - m_nTextIndent + m_nHorzScroll * m_nMaxCharWidth;
        const std::optional<MixedLine> mixed = MixedLine::At(*this, offset);
        if (mixed)
            offset = mixed->OffsetAt(wanted);
        for (int x = 0, next = offset; offset < end && !mixed; offset = next) {
            const int width = GetItemWidth(offset, x, next);
            // The nearer edge wins: on a character 10 wide, 4 gives the offset before it and 5 the
            // one behind it.
            if (wanted < x + (width + 1) / 2)
                break;
            x += width;
        }
        offset = std::min(offset, end);
    }
    if (updatePoint)
        point = OffsetToPoint(offset);
    return offset;
}

// --- Words

BOOL CZynEditCtrl::GetWordBounds(int offset, int& start, int& end) const
{
    const int length = m_text.GetLength();
    start = end = std::clamp(offset, 0, length);
    if (length == 0 || offset < 0)
        return FALSE;
    int n = std::min(offset, length - 1);
    // Goes back over blanks, so the place right after a word still belongs to it: in "foo bar", 3
    // gives "foo".
    while (n > 0 && m_strBlanks.Find(m_text[n]) >= 0)
        --n;
    // On a delimiter that isn't a blank, end stays there and start goes back, which gives the word
    // before it: 3 in "foo(" gives 0 to 3. With no word there both are equal and the result is
    // FALSE.
    start = n;
    while (start > 0 && !IsWordDelimiter(m_text[start - 1]))
        --start;
    end = n;
    while (end < length && !IsWordDelimiter(m_text[end]))
        ++end;
    return end > start;
}

BOOL CZynEditCtrl::GetCurrLineText(CString& text) const
{
    const int start = GetLineStart(m_nCaret);
    text = GetRange(start, GetLineEnd(m_nCaret));
    return TRUE;
}

CString CZynEditCtrl::GetWordAtPoint(CPoint point) const
{
    CPoint charPoint = point;
    const int offset = HitTest(charPoint, TRUE);
    const auto isBlank = [&](int at) { return at < 0 || at >= GetLength() || m_strBlanks.Find(m_text[at]) >= 0; };
    int start = 0, end = 0;
    // HitTest gives the nearest offset even for a point far right of the line's end, so the
    // distance is checked. Between two blanks GetWordBounds would go back to an earlier word.
    if (offset == -1 || std::abs(charPoint.x - point.x) > m_nMaxCharWidth || (isBlank(offset) && isBlank(offset - 1)) ||
        !GetWordBounds(offset, start, end))
        return CString(); // the last word before an indented line isn't there
    return GetRange(start, end);
}

// --- Search

BOOL CZynEditCtrl::CompareStrings(const char16_t* first, const char16_t* second, int length, BOOL matchCase)
{
    // Both strings must have at least length characters; the callers see to that.
    if (matchCase)
        return std::equal(first, first + length, second);
    return std::equal(first, first + length, second, [](char16_t chFirst, char16_t chSecond) {
        return chFirst == chSecond || towlower(chFirst) == towlower(chSecond);
    });
}

// Returns where the first hit begins, or -1. start and stop are both places where a hit may still
// begin; forward, a stop of -1 means up to the end. A start outside the text finds nothing, and
// FindText relies on that.
int CZynEditCtrl::FindString(const CZynEditText& text, const CString& find, int start, int stop, BOOL matchCase,
                             BOOL forward, BOOL wholeWord, const CString& delimiters)
{
    const int length = text.GetLength();
    const int findLength = find.GetLength();
    if (findLength == 0 || start < 0 || start >= length)
        return -1;
    const LPCTSTR findText = find;
    const char16_t chFirst = findText[0];
    // The first character in its other case, for a quick test that spares most calls of
    // CompareStrings: 'A' gives 'a', and 'a' gives 'A'.
    const char16_t chOther = matchCase ? chFirst : towlower(chFirst) == chFirst ? towupper(chFirst) : towlower(chFirst);
    const auto isDelimiter = [&](int offset) { return delimiters.Find(text[offset]) >= 0; };
    const int last =
        forward ? (stop == -1 ? length - findLength : std::min(stop, length - findLength)) : std::max(stop, 0);
    // Further right the hit wouldn't fit and the comparison would read past the end. If find is
    // longer than the text, start gets negative and the loop doesn't run.
    if (!forward)
        start = std::min(start, length - findLength);
    // One unbroken view, because CompareStrings reads on from a pointer into it.
    const std::u16string_view all = text.View(0, length);
    for (int n = start; forward ? n <= last : n >= last; n += forward ? 1 : -1) {
        const char16_t ch = all[size_t(n)];
        if ((ch != chFirst && ch != chOther) || !CompareStrings(&all[size_t(n)], findText, findLength, matchCase))
            continue;
        // A whole word has a delimiter or the edge of the text on both sides. Without any
        // delimiters the test is dropped and each match counts.
        if (!wholeWord || delimiters.IsEmpty() ||
            ((n == 0 || isDelimiter(n - 1)) && (n + findLength == length || isDelimiter(n + findLength))))
            return n;
    }
    return -1;
}
