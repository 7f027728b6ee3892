// Which colours the editor draws in: its own, else the theme's, else those of a plain window.

#include <algorithm>

#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynEditMarker.h"
#include "theme/ZynVisualManager.h"

namespace
{

// The candidates stand in falling precedence, and NoColor means that one is not set. All of them
// are worked out before the choice, so the theme is asked even when a colour of the control wins.
COLORREF FirstColor(std::initializer_list<COLORREF> colors)
{
    for (COLORREF clr : colors)
        if (clr != NoColor)
            return clr;
    return NoColor;
}

}

// Print is black on white, whatever the control or the theme has set; GetDefaultBackColor() does
// the other half. The theme functions take a pointer that isn't const, hence the cast.
COLORREF CZynEditCtrl::GetDefaultTextColor() const
{
    if (m_bPrinting)
        return RGB(0, 0, 0);
    auto* self = const_cast<CZynEditCtrl*>(this);
    return FirstColor({m_clrText, Theme().GetEditorTextColor(self), ::GetSysColor(COLOR_WINDOWTEXT)});
}

// Gives one colour even where the background is a brush. Contrast and dark variants are worked out
// from it, while OnFillBackground() paints with the brush itself.
COLORREF CZynEditCtrl::GetDefaultBackColor() const
{
    if (m_bPrinting)
        return RGB(255, 255, 255);
    if (m_clrBack != NoColor)
        return m_clrBack;
    LOGBRUSH brush{};
    const HBRUSH brushHandle = Theme().GetEditorBackBrush(const_cast<CZynEditCtrl*>(this));
    // Only a solid brush has a colour that stands for all of it. With a pattern or a bitmap the
    // system's window colour is taken instead.
    if (brushHandle && ::GetObjectW(brushHandle, sizeof(brush), &brush) && brush.lbStyle == BS_SOLID)
        return brush.lbColor;
    return ::GetSysColor(COLOR_WINDOW);
}

COLORREF CZynEditCtrl::GetDimTextColor() const
{
    auto* self = const_cast<CZynEditCtrl*>(this);
    const COLORREF themeColor =
        HasEditFocus() ? Theme().GetEditorDimTextColorFocused(self) : Theme().GetEditorDimTextColor(self);
    // Both colours set for the control go before the theme's, so a control with its own text
    // colour gets its line numbers in that one too.
    return FirstColor({m_clrLineNumberText, m_clrText, themeColor, RGB(128, 128, 128)});
}

// Without a background of its own the control takes the theme's colours, with greys to fall back
// on. With one, the border is derived from that background and the fill from the border, so that
// they suit it whatever the theme is; only the bar still starts from the theme.
void CZynEditCtrl::GetCurrentLineColors(COLORREF& fillColor, COLORREF& borderColor, COLORREF& frameColor) const
{
    auto* self = const_cast<CZynEditCtrl*>(this);
    // A style of 0 in the control leaves the choice to the theme.
    const BOOL styled = (m_nCurrentLineStyle ? m_nCurrentLineStyle : Theme().GetEditorCurrentLineStyle(self)) > 1;
    frameColor = FirstColor({Theme().GetEditorCurrentLineFrameColor(self), SystemInfo().m_clrBarShadow});
    if (m_clrBack == NoColor) {
        borderColor = FirstColor({Theme().GetEditorCurrentLineColor(self), RGB(232, 232, 232)});
        fillColor = Theme().GetEditorCurrentLineBorderColor(self);
        if (fillColor == NoColor)
            fillColor = CZynGdiPainter::IsDarkColor(borderColor) ? CZynGdiPainter::DarkerColor(borderColor, 0.2)
                                                                 : CZynGdiPainter::LighterColor(borderColor, 0.06);
    } else {
        const BOOL dark = CZynGdiPainter::IsDarkColor(m_clrBack);
        // Away from the ground in either case: lighter on a dark one, darker on a light one.
        borderColor = dark ? CZynGdiPainter::LighterColor(m_clrBack, 0.3) : CZynGdiPainter::DarkerColor(m_clrBack, 0.1);
        fillColor = CZynGdiPainter::IsDarkColor(borderColor) ? CZynGdiPainter::DarkerColor(borderColor, 0.1)
                                                             : CZynGdiPainter::LighterColor(borderColor, 0.06);
        // The bar must be seen on its ground.
        if (dark && CZynGdiPainter::IsDarkColor(frameColor))
            frameColor = CZynGdiPainter::SetColorLightness(frameColor, 0.8);
        else if (CZynGdiPainter::IsLightColor(m_clrBack) && CZynGdiPainter::IsLightColor(frameColor))
            frameColor = CZynGdiPainter::DarkerColor(frameColor, 0.5);
    }
    // Styles up to 1 have a border but no fill, and NoColor is what keeps OnDrawCurrentLine() from
    // filling.
    if (!styled)
        fillColor = NoColor;
}

// Looks for the word as it is written, then in upper case. Words whose case doesn't matter must
// therefore be stored in upper case. If nothing is found, both colours stay as the caller set
// them, and WriteSelectionRTF() relies on that.
BOOL CZynEditCtrl::GetWordColor(const CString& word, COLORREF& textColor, COLORREF& backColor)
{
    auto it = m_wordColors.find(word.GetString());
    if (it == m_wordColors.end()) {
        CString upper = word;
        upper.MakeUpper();
        it = m_wordColors.find(upper.GetString());
        // An entry that heeds case may happen to be stored in capitals. With such an "IF" in the
        // map, "if" gets here through its upper case and must be turned down.
        if (it == m_wordColors.end() || it->second.m_bCaseSensitive)
            return FALSE;
    }
    const CZynWordColor& color = it->second;
    // The dark variant is meant for the editor's dark ground. It doesn't fit on paper or on a
    // background that the word brings along.
    const BOOL dark = m_bDarkBackground && !m_bPrinting && color.m_clrBack == NoColor;
    textColor = FirstColor({dark ? color.m_clrDark : color.m_clrText, GetDefaultTextColor()});
    backColor = FirstColor({color.m_clrBack, GetDefaultBackColor()});
    return TRUE;
}

// The first marker in the list that covers the line decides, and later ones are not asked. The
// list holds other kinds too, which the cast sorts out. With FALSE the colours are unchanged.
BOOL CZynEditCtrl::GetLineColorMarkerColors(int line, COLORREF& textColor, COLORREF& backColor)
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* marker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        auto* color = dynamic_cast<CZynLineColorMarker*>(marker);
        if (!color || color->IsInLineRange(line, line) == 0)
            continue;
        color->GetColors(m_bDarkBackground && !m_bPrinting, textColor, backColor);
        return TRUE;
    }
    return FALSE;
}

BOOL CZynEditCtrl::GetHiliteMarkerColors(int offset, COLORREF& textColor, COLORREF& backColor)
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* marker = dynamic_cast<CZynHiliteMarker*>(m_markers.GetNext(pos));
        // The end is not part of the marker: one from 5 to 8 colours the offsets 5, 6 and 7.
        if (!marker || offset < marker->m_nStart || offset >= marker->m_nEnd)
            continue;
        // A marker may leave one of the colours or both as they are; the result is TRUE all the
        // same, and markers further down the list don't get a turn.
        OnApplyHiliteMarkerColors(marker->m_clrText, marker->m_clrBack, textColor, backColor);
        return TRUE;
    }
    return FALSE;
}

void CZynEditCtrl::OnApplySelectionColors(COLORREF& textColor, COLORREF& backColor)
{
    // While m_bShowsFound is set, the selection is drawn as if the control had the focus.
    const BOOL focused = HasEditFocus() || m_bShowsFound;
    backColor =
        FirstColor({focused ? m_clrSelBack : m_clrSelBackUnfocused, Theme().GetEditorSelectionBackColor(this, focused),
                    ::GetSysColor(focused ? COLOR_HIGHLIGHT : COLOR_BTNFACE)});
    // The background has been set by now. Leaving here keeps the text colour that the caller
    // passed in, which is how the syntax colours show through the selection.
    if (m_bKeepSyntaxColorsInSelection && Theme().IsEditorLineColorThemed(this))
        return;
    textColor =
        FirstColor({focused ? m_clrSelText : m_clrSelTextUnfocused, Theme().GetEditorSelectionTextColor(this, focused),
                    ::GetSysColor(focused ? COLOR_HIGHLIGHTTEXT : COLOR_BTNTEXT)});
}

void CZynEditCtrl::OnApplyLineColorMarkerColors(COLORREF markerTextColor, COLORREF markerBackColor, COLORREF& textColor,
                                                COLORREF& backColor)
{
    // The two colours are independent: a marker with just a background leaves the text as it was,
    // and so does the flag for a marker that has both.
    if (markerBackColor != NoColor)
        backColor = markerBackColor;
    if (markerTextColor != NoColor && !m_bKeepTextUnderLineMarkers)
        textColor = markerTextColor;
}

void CZynEditCtrl::OnApplyHiliteMarkerColors(COLORREF markerTextColor, COLORREF markerBackColor, COLORREF& textColor,
                                             COLORREF& backColor)
{
    if (markerBackColor != NoColor)
        backColor = markerBackColor;
    if (markerTextColor != NoColor && !m_bKeepTextUnderHiliteMarkers)
        textColor = markerTextColor;
}

// --- Blocks of one colour

namespace
{

// Works on its own copy of one range, with indices that count from the range's start; m_nOffset is
// added when a block is handed out. It points into the control's lists of blocks and escape
// sequences, so it must be gone before those change.
class BlockScanner
{
public:
    BlockScanner(const CZynEditCtrl& edit, int start, int end)
        : m_edit(edit), m_nOffset(start), m_strText(edit.GetRange(start, end)), m_strUpper(m_strText)
    {
        for (POSITION pos = edit.m_colorBlocks.GetHeadPosition(); pos;) {
            m_blocks.push_back(&edit.m_colorBlocks.GetNext(pos));
            // One block that ignores case is enough to need the copy in upper case. The same index
            // is used in both texts, so they have to be equally long.
            if (!m_blocks.back()->m_bCaseSensitive)
                m_bUpper = true;
        }
        for (POSITION pos = edit.m_escapeSequences.GetHeadPosition(); pos;)
            m_escapes.push_back(&edit.m_escapeSequences.GetNext(pos));
        if (m_bUpper)
            m_strUpper.MakeUpper();
    }

    // Gives the blocks in ascending order and without overlap, which the callers build on. The
    // range's start counts as outside of any block. With a range from 100 on, a block found at 5
    // to 9 is handed out as 105 to 109.
    void Find(std::vector<CZynFoundColorBlock>& blocks) const
    {
        const int length = m_strText.GetLength();
        for (int n = 0; n < length;) {
            // Escapes go first: a start delimiter that is escaped must not open a block.
            if (const int escape = EscapeAt(n)) {
                n += escape;
                continue;
            }
            const int blockIndex = BlockAt(n);
            if (blockIndex < 0) {
                ++n;
                continue;
            }
            const CZynColorBlock& block = *m_blocks[size_t(blockIndex)];
            // The search for the end begins behind the start delimiter. Otherwise a quotation mark
            // would close the string that it opens.
            const int end = EndOf(block, n + block.m_strStart.GetLength());
            blocks.push_back({m_nOffset + n, m_nOffset + end, block.m_clrText, block.m_clrDark, block.m_clrBack});
            n = std::max(end, n + 1);
        }
    }

    // The characters of an escape sequence with what it stands before; two escape characters escape nothing more.
    int EscapeAt(int n) const
    {
        // With a backslash as a sequence, a backslash and a quotation mark give 2, and a backslash
        // at the very end gives 1. A sequence of several characters counts for itself and takes
        // nothing along.
        for (const CString* escape : m_escapes)
            if (!escape->IsEmpty() && Matches(m_strText, n, *escape))
                return escape->GetLength() == 1 && n + 1 < m_strText.GetLength() ? 2 : escape->GetLength();
        return !m_escapes.empty() && IsEscapeChar(n) && IsEscapeChar(n + 1) ? 2 : 0;
    }

private:
    static bool Matches(const CString& text, int n, const CString& part)
    {
        // The length is compared first, so that nothing is read behind the text. An empty part
        // would match everywhere; the callers rule it out.
        return n + part.GetLength() <= text.GetLength() &&
               std::equal(part.GetString(), part.GetString() + part.GetLength(), text.GetString() + n);
    }

    bool IsEscapeChar(int n) const
    {
        // An index at the end of the text is allowed, because callers ask about n + 1.
        return n < m_strText.GetLength() && m_edit.m_strEscapeChar.Find(m_strText[n]) >= 0;
    }

    // Where case doesn't matter, the delimiter is compared with the text in upper case, so it has
    // to be stored that way itself. An empty delimiter matches nowhere.
    bool MatchesDelimiter(const CZynColorBlock& block, int n, const CString& delimiter) const
    {
        if (delimiter.IsEmpty() || !Matches(block.m_bCaseSensitive ? m_strText : m_strUpper, n, delimiter))
            return false;
        if (!block.m_bWholeWord || delimiter.FindOneOf(m_edit.m_strWordDelimiters) >= 0)
            return true;
        const int end = n + delimiter.GetLength();
        return (n == 0 || m_edit.IsWordDelimiter(m_strText[n - 1])) &&
               (end == m_strText.GetLength() || m_edit.IsWordDelimiter(m_strText[end]));
    }

    // The first block in the list wins. If one start delimiter begins with another, as "///" does
    // with "//", the longer one has to stand earlier in the list.
    int BlockAt(int n) const
    {
        for (size_t block = 0; block < m_blocks.size(); ++block)
            if (MatchesDelimiter(*m_blocks[block], n, m_blocks[block]->m_strStart))
                return int(block);
        return -1;
    }

    // Gives the index behind the block. In the six characters "a\"b" with their quotation marks,
    // the search starts at 1, jumps from the backslash at 2 to 4, finds the closing mark at 5 and
    // returns 6. A block over the whole text knows neither escapes nor line ends.
    int EndOf(const CZynColorBlock& block, int n) const
    {
        const int length = m_strText.GetLength();
        while (n < length) {
            if (!block.m_bWholeText) {
                if (IsEscapeChar(n) && n + 1 < length && m_strText[n + 1] == u'\n') {
                    n += 2; // goes on in the next line
                    continue;
                }
                if (const int escape = EscapeAt(n)) {
                    n += escape;
                    continue;
                }
            }
            // Comes after the escapes, or an escaped quotation mark would end the string. With an
            // empty end delimiter this is never true, and the block runs to the end of its line,
            // or of the range.
            if (MatchesDelimiter(block, n, block.m_strEnd))
                return n + block.m_strEnd.GetLength();
            if (!block.m_bWholeText && m_strText[n] == u'\n')
                return n + 1;
            ++n;
        }
        return length;
    }

    const CZynEditCtrl& m_edit;
    int m_nOffset;
    CString m_strText;
    // Declared after m_strText, from which the constructor copies it; members are initialised in
    // this order.
    CString m_strUpper;
    std::vector<const CZynColorBlock*> m_blocks;
    std::vector<const CString*> m_escapes;
    bool m_bUpper = false;
};

// Looks at a single place in the control's text without copying a range. Unlike the scanner it
// doesn't ask for whole words. Places outside the text and empty delimiters give false.
bool MatchesAt(const CZynEditCtrl& edit, int offset, const CZynColorBlock& block, const CString& delimiter)
{
    const int length = delimiter.GetLength();
    if (length == 0 || offset < 0 || offset + length > edit.GetLength())
        return false;
    for (int n = 0; n < length; ++n) {
        char16_t ch = edit.m_text[offset + n];
        if (!block.m_bCaseSensitive)
            ch = towupper(ch);
        if (ch != delimiter[n])
            return false;
    }
    return true;
}

}

// Adds to the vector without emptying it; WriteSelectionRTF() has put a first block there before.
// A scan knows nothing of what comes above, so the start should not lie inside a block.
void CZynEditCtrl::FindColorBlocks(int start, int end, std::vector<CZynFoundColorBlock>& blocks) const
{
    start = std::max(start, 0);
    end = std::min(end, m_text.GetLength());
    if (start < end && !m_colorBlocks.IsEmpty())
        BlockScanner(*this, start, end).Find(blocks);
}

// A block that is not closed reaches to the end of the text. Escapes play no part, as in the
// scanner for blocks of this kind.
int CZynEditCtrl::FindBlockEnd(const CZynColorBlock& block, int start) const
{
    for (int n = start + block.m_strStart.GetLength(); n < m_text.GetLength(); ++n)
        if (MatchesAt(*this, n, block, block.m_strEnd))
            return n + block.m_strEnd.GetLength();
    return m_text.GetLength();
}

BOOL CZynEditCtrl::IsInsideMultiLineBlock(int offset, CZynFoundColorBlock& found) const
{
    for (POSITION pos = m_colorBlocks.GetHeadPosition(); pos;) {
        const CZynColorBlock& block = m_colorBlocks.GetNext(pos);
        if (!block.m_bWholeText)
            continue;
        const int endLength = block.m_strEnd.GetLength();
        // An end delimiter counts only if it lies wholly before the offset. While the offset is
        // inside it, the block is still open.
        const auto ends = [&](int n) { return n + endLength <= offset && MatchesAt(*this, n, block, block.m_strEnd); };
        // Where the block begins that is open behind the line, -1: none is. The same for the one before it.
        const auto pass = [&](CZynEditRange line, int start) {
            if (start >= 0) {
                while (line.m_nStart < line.m_nEnd && !ends(line.m_nStart))
                    ++line.m_nStart;
                if (line.m_nStart == line.m_nEnd)
                    return start;
                line.m_nStart += endLength;
            }
            std::vector<CZynFoundColorBlock> blocks;
            FindColorBlocks(line.m_nStart, line.m_nEnd, blocks);
            while (!blocks.empty() && blocks.back().m_nStart >= offset)
                blocks.pop_back();
            // Blocks of other kinds are scanned along on purpose: a start delimiter in a string or
            // a line comment is swallowed by those and opens nothing.
            if (blocks.empty() || !MatchesAt(*this, blocks.back().m_nStart, block, block.m_strStart))
                return -1;
            start = blocks.back().m_nStart;
            const int end = blocks.back().m_nEnd - endLength;
            return end >= start + block.m_strStart.GetLength() && ends(end) ? -1 : start;
        };
        // The nearest line with a delimiter decides, unless what it does depends on those above: "/*/" ends a block or
        // begins one. What was looked through for the last picture needn't be read again.
        std::vector<CZynEditRange> undecided;
        int start = -1;
        int n = std::min(offset, m_text.GetLength()) - 1;
        CZynEditRange plain{-1, std::max(0, n - m_nMaxDelimiterLength)};
        for (; n >= 0; --n) {
            if (n >= m_rangePlain.m_nStart && n < m_rangePlain.m_nEnd) {
                n = m_rangePlain.m_nStart;
                continue;
            }
            if (!ends(n) && !MatchesAt(*this, n, block, block.m_strStart))
                continue;
            const int delimiter = n;
            // A delimiter that the offset is in has begun the block.
            const int end = std::min(GetLineEnd(n), offset + block.m_strStart.GetLength() - 1);
            const CZynEditRange line{GetLineStart(n), end};
            n = line.m_nStart;
            start = pass(line, -1);
            // The line is played through twice, as if nothing were open above it and as if
            // something were. Here n, the line's start, only stands for a block whose real start
            // isn't known yet.
            const int inside = pass(line, n);
            if (start < 0 && inside == n)
                continue; // in a string or a comment of its line it does nothing
            plain.m_nStart = std::max(plain.m_nStart, delimiter + 1);
            // If both ways end alike, what is above doesn't matter and the search is over.
            // Otherwise the line is kept for later.
            if ((start >= 0) == (inside >= 0))
                break;
            undecided.push_back(line);
            start = -1;
        }
        m_rangePlain = {std::max(plain.m_nStart, n + 1), plain.m_nEnd};
        // The lines were collected from the bottom up, so they are replayed backwards, from the
        // topmost down, each with the state that the one above leaves behind. If the text's
        // beginning was reached, that state is -1.
        for (auto line = undecided.rbegin(); line != undecided.rend(); ++line)
            start = pass(*line, start);
        if (start < 0)
            continue;
        found = {start, FindBlockEnd(block, start), block.m_clrText, block.m_clrDark, block.m_clrBack};
        if (found.m_nEnd > offset)
            return TRUE;
    }
    return FALSE;
}

// Forward it gives the length of the sequence that begins at the offset, otherwise of the one that
// ends there. In two backslashes and a quotation mark, the first two belong together: asked
// forward at 1 the answer is 0, asked backward at 2 it is 2.
int CZynEditCtrl::GetEscapeSequenceLength(int offset, BOOL forward) const
{
    // From the line's start: only so is known which escape characters are escaped themselves.
    const int start = GetLineStart(offset);
    const BlockScanner scanner(*this, start, GetLineEnd(offset));
    for (int n = start; n <= offset;) {
        const int length = scanner.EscapeAt(n - start);
        if (forward ? n == offset : length > 0 && n + length == offset)
            return length;
        n += std::max(length, 1);
    }
    return 0;
}
