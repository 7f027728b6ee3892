// Draws the text: line by line, in runs of one look.

#include <algorithm>

#include "drawing/ReadableColor.h"
#include "editor/MixedLine.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynEditMarker.h"

namespace
{

// Paints the lines of the editor, on screen or on paper. OnDrawText works out which lines are
// needed and hands them one by one to a TextPainter, which lives for one paint. For each line the
// painter measures item after item, asks LookAt for the colours, gathers neighbours of one look
// into runs, then fills the grounds, draws the runs and has the words checked. Colour blocks and
// the current word are followed by cursors that go forward only, so lines and offsets have to come
// in rising order.
struct Look {
    COLORREF textColor = 0;
    COLORREF backColor = 0;
    bool isLink = false;

    bool operator==(const Look&) const = default;
};

// A stretch of one line that is drawn in one go. It holds text, a tab, a collapsed range or a
// symbol, never two of them. The pointers are borrowed from the control and are used only until
// the line is finished.
struct Run {
    int left = 0;
    int width = 0;
    int offset = 0;
    std::u16string text; // empty: only ground, or the box or image that stands at the offset
    bool isTab = false;
    const CZynEditRange* collapsed = nullptr;
    const CZynEditSymbol* symbol = nullptr;
    Look look;
    int piece = -1; // of a mixed line
};

class TextPainter
{
public:
    // Collects what stays the same for the whole paint: default and selection colours, the
    // selection itself, which kinds of markers exist, and the colour blocks between first and
    // last.
    TextPainter(CZynEditCtrl& edit, CDC* dc, int first, int last)
        : m_edit(edit), m_pDC(dc), m_nLeft(edit.m_rectText.left), m_nRight(edit.m_rectText.right),
          m_bDark(edit.m_bDarkBackground && !edit.m_bPrinting)
    {
        if (!edit.m_bPrinting) { // whatever part is asked for: half a word may look, and be spelt, another way
            const int word = 32 * edit.m_nMaxCharWidth;
            m_nLeft -= word;
            m_nRight += word;
        }
        m_default = {edit.GetDefaultTextColor(), edit.GetDefaultBackColor()};
        // The selection starts from the default colours, so a colour that the hook leaves alone
        // keeps its default.
        m_selected = m_default;
        edit.OnApplySelectionColors(m_selected.textColor, m_selected.backColor);
        // On paper neither kind of selection is read. On screen only one of the two is filled, and
        // IsSelected chooses by the same flag.
        if (!edit.m_bPrinting) {
            if (edit.m_bColumnSelection)
                m_rectSelection = edit.GetColumnSelectionRect();
            else
                m_selection = edit.GetSelRange();
        }
        m_bHiliteMarkers = edit.HasMarkers(CZynEditMarker::Hilite);
        m_bLineMarkers = edit.HasMarkers(CZynEditMarker::LineColor);
        FindBlocks(first, last);
    }

    // Draws the characters from start up to, but not including, end. The runs are complete before
    // anything is painted, because grounds, letters and word checks each need a pass of their own
    // over them.
    void DrawLine(int start, int end, int top)
    {
        m_runs.clear();
        m_nTop = top;
        m_nBottom = top + m_edit.m_nLineHeight;
        const int line = m_edit.OffsetToLine(start);
        // Links are looked for in the whole line even if start lies inside it, as with a printed
        // row, so that a link broken across rows is recognised in both.
        FindLinks(m_edit.GetLineStart(start, TRUE), m_edit.GetLineEnd(start, TRUE));
        m_lineMarker = {NoColor, NoColor};
        m_bLineMarker =
            m_bLineMarkers && m_edit.GetLineColorMarkerColors(line, m_lineMarker.textColor, m_lineMarker.backColor);

        // Scrolling is counted in columns of the widest character. With the text area at 20, an
        // indent of 2 and 3 columns of 8 pixels scrolled away, the line begins at 20 + 2 - 24 =
        // -2.
        const int left = m_edit.m_rectText.left + m_edit.m_nTextIndent - m_edit.m_nHorzScroll * m_edit.m_nMaxCharWidth;
        int width = 0;
        // Makes the first LookAt of the line search for a word again, whatever the line before has
        // left here.
        m_nWordEnd = start;
        m_mixed = m_edit.m_bPrinting ? std::nullopt : MixedLine::At(m_edit, start);
        if (m_mixed) {
            for (size_t n = 0; n < m_mixed->items.size(); ++n) {
                const MixedLine::Item& item = m_mixed->items[n];
                Add(item.offset, item.next, left + m_mixed->places[n].left, m_mixed->places[n].width, item.piece);
            }
            width = m_mixed->width;
            JoinRuns();
        }
        // GetItemWidth sets next, so one turn may take several characters. The loop ends at the
        // right limit, which leaves the rest of a long line unmeasured.
        for (int n = start, next = n; n < end && left + width < m_nRight && !m_mixed; n = next) {
            const int item = m_edit.GetItemWidth(n, width, next);
            Add(n, next, left + width, item);
            width += item;
        }

        const int textEnd = left + width;
        if (m_bLineMarkers && textEnd < m_edit.m_rectText.right)
            m_edit.OnDrawLineColorMarkers(
                m_pDC, line,
                CRect(std::max<int>(textEnd, m_edit.m_rectText.left), m_nTop, m_edit.m_rectText.right, m_nBottom));
        // Grounds first: italic letters lean over into the next run.
        for (const Run& run : m_runs)
            if (run.look.backColor != m_default.backColor)
                m_pDC->FillSolidRect(run.left, m_nTop, run.width, m_nBottom - m_nTop, run.look.backColor);
        // The line feed has no width of its own. If it is selected, a strip of one average
        // character behind the text shows that. Behind the last line there is no line feed and so
        // no strip.
        if (end < m_edit.GetLength() && end >= m_selection.m_nStart && end < m_selection.m_nEnd)
            m_pDC->FillSolidRect(textEnd, m_nTop, m_edit.m_nAvgCharWidth, m_nBottom - m_nTop, m_selected.backColor);
        for (const Run& run : m_runs)
            m_mixed&& run.piece != -1 ? DrawMixedRun(run, left) : DrawRun(run);
        if (m_edit.m_bErrorWords && !m_edit.m_bPrinting)
            m_mixed ? CheckMixedWords(left) : CheckWords();
    }

private:
    void FindBlocks(int first, int last)
    {
        // A line that ends with the escape character goes on in the next one.
        while (first > 1 && m_edit.m_strEscapeChar.Find(m_edit.m_text[first - 2]) >= 0)
            first = m_edit.GetLineStart(first - 1);
        CZynFoundColorBlock outer;
        // If the start lies inside a block that began further up, that block goes in first and the
        // search continues at its end. This keeps the list in text order, which BlockAt needs.
        if (first > 0 && m_edit.IsInsideMultiLineBlock(first, outer)) {
            m_blocks.push_back(outer);
            first = outer.m_nEnd;
        }
        // The outer block may reach beyond the last line, and then there is nothing left to
        // search.
        if (first < last)
            m_edit.FindColorBlocks(first, last, m_blocks);
    }

    void FindLinks(int start, int end)
    {
        m_links.clear();
        if (!m_edit.m_bHyperlinks)
            return;
        // Takes the line apart at blanks and searches each word by itself. One word can hold
        // several links, so the search goes on behind each one found.
        for (int n = start; n < end;) {
            n = m_edit.SkipBlanks(n);
            int wordEnd = n;
            while (wordEnd < end && m_edit.m_strBlanks.Find(m_edit.m_text[wordEnd]) < 0)
                ++wordEnd;
            CString url;
            int offset = -1;
            while (n < wordEnd && m_edit.FindHyperlink(n, wordEnd, url, offset) && url.GetLength() > 0) {
                m_links.push_back({offset, offset + url.GetLength()});
                n = offset + url.GetLength();
            }
            // At least one character further, so that an empty word can't hold the loop in place.
            n = std::max(wordEnd, n + 1);
        }
        for (const CZynEditHyperlink& link : m_edit.m_visibleLinks) { // with those that the program has added
            const int linkEnd = link.m_nOffset + link.m_strUrl.GetLength();
            // An added link counts only if it lies wholly in this line and the text at its offset
            // still reads exactly like its address.
            if (link.m_nOffset >= start && linkEnd <= end && m_edit.GetRange(link.m_nOffset, linkEnd) == link.m_strUrl)
                m_links.push_back({link.m_nOffset, linkEnd});
        }
    }

    bool IsSelected(int offset, int left, int width) const
    {
        // A column selection takes a character if it covers the middle. One that starts at 100 and
        // is 9 wide has its middle at 105: a selection from 104 on takes it, one from 105 on
        // doesn't.
        const int middle = left + (width + 1) / 2; // decides what is copied, too
        if (m_edit.m_bColumnSelection)
            return m_rectSelection.top < m_nBottom && m_rectSelection.bottom > m_nTop &&
                   m_rectSelection.left < middle && m_rectSelection.right >= middle;
        return offset >= m_selection.m_nStart && offset < m_selection.m_nEnd;
    }

    // Gives the block that covers the offset, or null. The index never goes back, so a call with a
    // smaller offset could miss a block that was already passed. In exchange a whole paint walks
    // the list only once.
    const CZynFoundColorBlock* BlockAt(int offset)
    {
        while (m_nBlock < m_blocks.size() && m_blocks[m_nBlock].m_nEnd <= offset)
            ++m_nBlock;
        return m_nBlock < m_blocks.size() && m_blocks[m_nBlock].m_nStart <= offset ? &m_blocks[m_nBlock] : nullptr;
    }

    // Reads the word that begins at the offset and asks for its colours once, for LookAt to use
    // until m_nWordEnd. A delimiter counts as a word of one character with default colours, so the
    // next offset searches anew.
    void FindWord(int offset)
    {
        const CZynEditText& text = m_edit.m_text;
        m_nWordEnd = offset;
        while (m_nWordEnd < text.GetLength() && !m_edit.IsWordDelimiter(text[m_nWordEnd]))
            ++m_nWordEnd;
        m_word = m_default;
        if (m_nWordEnd > offset)
            m_edit.GetWordColor(text.Mid(offset, m_nWordEnd - offset), m_word.textColor, m_word.backColor);
        else
            ++m_nWordEnd;
    }

    // Settles the colours of one character in layers, later ones over earlier ones: selection or
    // colour block, the hook for single characters, the word, highlight markers, links, the line
    // marker. The order decides which of them wins where several apply.
    Look LookAt(int offset, bool selected)
    {
        Look look = m_default;
        const bool keepSyntax = m_edit.m_bKeepSyntaxColorsInSelection;
        bool colored = false;
        if (selected && !keepSyntax) {
            look = m_selected;
            colored = true;
        } else if (const CZynFoundColorBlock* block = BlockAt(offset)) {
            // The dark variant is used only for a block without a ground of its own. A block that
            // brings its ground keeps the text colour that belongs to it.
            const COLORREF clr = m_bDark && block->m_clrBack == NoColor ? block->m_clrDark : block->m_clrText;
            if (clr != NoColor)
                look.textColor = clr;
            if (block->m_clrBack != NoColor)
                look.backColor = block->m_clrBack;
            colored = true;
        }
        if (m_edit.OnGetCharColors(offset, look.textColor, look.backColor))
            colored = true;
        // Done even if the character already has its colour. Otherwise, where a block ends within
        // a word, the search would start in the middle and look up only the rest of that word.
        if (offset >= m_nWordEnd)
            FindWord(offset);
        // Word colours apply only where neither selection, block nor hook had a say. A word whose
        // look equals the default counts as uncoloured and leaves room for OnGetCharDefaultColors.
        if (!colored) {
            look = m_word;
            colored = look != m_default;
        }
        if (m_bHiliteMarkers)
            m_edit.GetHiliteMarkerColors(offset, look.textColor, look.backColor);
        if (!colored)
            m_edit.OnGetCharDefaultColors(offset, look.textColor, look.backColor);
        for (const CZynEditRange& link : m_links) {
            if (offset < link.m_nStart || offset >= link.m_nEnd)
                continue;
            look.isLink = true;
            if (!selected)
                look.textColor = LinkColor(look.textColor);
        }
        if (m_bLineMarker && !selected)
            m_edit.OnApplyLineColorMarkerColors(m_lineMarker.textColor, m_lineMarker.backColor, look.textColor,
                                                look.backColor);
        if (selected && keepSyntax) // in older themes syntax colours can't be read on it
            m_edit.OnApplySelectionColors(look.textColor, look.backColor);
        return look;
    }

    COLORREF LinkColor(COLORREF textColor) const
    {
        if (m_edit.m_clrHyperlink == NoColor)
            return m_default.textColor;
        if (!m_edit.m_bHyperlinkColor)
            return textColor;
        if (!m_bDark)
            return m_edit.m_clrHyperlink;
        // Worked out at first need and kept in the control, so later paints don't compute it
        // again.
        if (m_edit.m_clrHyperlinkDark == NoColor)
            m_edit.m_clrHyperlinkDark = CZynEditCtrl::MakeDarkModeColor(m_edit.m_clrHyperlink);
        return m_edit.m_clrHyperlinkDark;
    }

    // Puts one measured item into the runs, either by widening the last run or by starting a new
    // one.
    void Add(int offset, int next, int left, int width, int piece = -1)
    {
        // Comes before the test for visibility on purpose: items left of the view must still move
        // the word cursor, or the first visible letters would be looked up as a word of their own.
        const Look look = LookAt(offset, IsSelected(offset, left, width));
        if (left + width <= m_nLeft || left >= m_nRight)
            return;
        // A collapsed range goes before a symbol, a symbol before a tab, and only what is none of
        // these is text.
        const CZynEditRange* collapsed = m_edit.m_bOutlining ? m_edit.FindCollapsedRange(offset) : nullptr;
        int length = 0;
        const CZynEditSymbol* symbol =
            m_edit.m_bSymbols && !collapsed ? m_edit.FindSymbol(offset, TRUE, length) : nullptr;
        const bool tab = !collapsed && !symbol && m_edit.m_text[offset] == u'\t';
        const bool text = !collapsed && !symbol && !tab;
        const Run* last = m_runs.empty() ? nullptr : &m_runs.back();
        // The neighbour may stand on either side, since in a mixed line the next character of the
        // text can lie to the left of the last one.
        const bool isBeside =
            last && last->piece == piece && (left == last->left + last->width || left + width == last->left);
        // Tabs, symbols and collapsed ranges always get their own run, and because their text
        // stays empty, nothing is joined to them afterwards.
        if (!text || !isBeside || last->text.empty() || last->look != look)
            m_runs.push_back({left, 0, offset, {}, tab, collapsed, symbol, look, piece});
        Run& run = m_runs.back();
        run.left = std::min(run.left, left);
        run.width += width;
        if (text)
            for (int n = offset; n < next; ++n)
                run.text += m_edit.m_text[n];
    }

    // Of a mixed line. Each takes as long as its whole piece.
    void JoinRuns()
    {
        // Runs arrive in text order, but only neighbours on the screen can be joined, so they are
        // put in order of place first.
        std::ranges::stable_sort(m_runs, {}, &Run::left);
        std::vector<Run> joined;
        for (Run& run : m_runs) {
            Run* last = joined.empty() || run.piece == -1 ? nullptr : &joined.back();
            // Only the width grows and the text isn't appended, because DrawMixedRun takes its
            // text from the piece.
            if (last && last->piece == run.piece && last->look == run.look && last->left + last->width == run.left)
                last->width += run.width;
            else
                joined.push_back(std::move(run));
        }
        m_runs = std::move(joined);
    }

    void DrawSymbol(CImageList& images, int image, CRect rect)
    {
        IMAGEINFO info{};
        // On screen the image is drawn in its own size. For printing it is scaled to the width of
        // its place and keeps its proportions: an image of 16 by 16 in a place 96 wide becomes 96
        // high.
        if (!m_edit.m_bPrinting || !images.GetImageInfo(image, &info)) {
            images.Draw(m_pDC, image, rect.TopLeft(), ILD_TRANSPARENT);
            return;
        }
        const CRect size(info.rcImage);
        const HICON icon = images.ExtractIcon(image);
        ::DrawIconEx(m_pDC->m_hDC, rect.left, rect.top, icon, rect.Width(),
                     MulDiv(size.Height(), rect.Width(), std::max(1, size.Width())), 0, nullptr, DI_NORMAL);
        ::DestroyIcon(icon);
    }

    // The grounds are already filled by DrawLine, so everything here is drawn with NoColor as
    // ground. Filling again would cut off letters that lean in from the run before.
    void DrawRun(const Run& run)
    {
        const CRect rect(run.left, m_nTop, run.left + run.width, m_nBottom);
        if (run.collapsed) {
            if (const CZynOutlineNode* node = m_edit.GetCollapsedBlockAt(run.offset))
                m_edit.DrawCollapsedText(m_pDC, node, rect, run.look.textColor, NoColor);
            return;
        }
        if (run.symbol) {
            if (!m_edit.OnDrawSymbolImage(m_pDC, rect.TopLeft(), *run.symbol) && m_edit.m_pSymbolImages)
                DrawSymbol(*m_edit.m_pSymbolImages, run.symbol->m_nImage, rect);
            return;
        }
        if (run.isTab) {
            if (m_edit.m_bShowWhitespace && !m_edit.m_bPrinting)
                m_edit.OnDrawTextRun(m_pDC, u"\t", rect, run.left, NoColor);
            return;
        }
        m_pDC->SetTextColor(run.look.textColor);
        CFont* oldFont = run.look.isLink ? m_edit.SelectFont(m_pDC, TRUE) : nullptr;
        m_edit.OnDrawTextRun(m_pDC, CString(run.text), rect, run.left, NoColor);
        if (oldFont)
            m_pDC->SelectObject(oldFont);
    }

    // The letters of its piece keep their places and forms, whatever of them looks another way.
    void DrawMixedRun(const Run& run, int left)
    {
        const MixedLine::Piece& piece = m_mixed->pieces[size_t(run.piece)];
        // Saving the context is what allows the clip to be narrowed here. Restoring it brings back
        // the old clip for the next run.
        const int saved = m_pDC->SaveDC();
        m_pDC->IntersectClipRect(run.left, m_nTop, run.left + run.width, m_nBottom);
        Run whole = run;
        whole.left = left + piece.left;
        whole.width = piece.width;
        whole.text = piece.text.GetString();
        DrawRun(whole);
        m_pDC->RestoreDC(saved);
    }

    void CheckMixedWords(int left)
    {
        const std::vector<MixedLine::Item>& items = m_mixed->items;
        const auto isInWord = [&](size_t n) {
            return items[n].piece != -1 && !m_edit.IsWordDelimiter(m_edit.m_text[items[n].offset]);
        };
        for (size_t n = 0; n < items.size(); ++n) {
            if (!isInWord(n))
                continue;
            const size_t first = n;
            // Starts inside out, so that the first letter sets both edges. Minimum and maximum are
            // needed because later letters may stand further left.
            CRect rect(INT_MAX, m_nTop, 0, m_nBottom);
            for (; n < items.size() && isInWord(n); ++n) {
                const platform::UnitPlace& place = m_mixed->places[n];
                rect.left = std::min<int>(rect.left, place.left);
                rect.right = std::max<int>(rect.right, place.left + place.width);
            }
            // The places count from the start of the line, so its position is added once at the
            // end.
            rect.OffsetRect(left, 0);
            m_edit.AddErrorWord(m_pDC, rect, m_edit.GetRange(items[first].offset, items[n - 1].next),
                                items[first].offset, -1);
        }
    }

    // Runs of different looks that follow each other may share a word.
    void CheckWords()
    {
        // Joins neighbouring text runs before the check, so a word of two colours is checked as
        // one. A run without text, such as a tab or a symbol, ends the stretch.
        for (size_t n = 0; n < m_runs.size();) {
            Run all = m_runs[n++];
            if (all.text.empty())
                continue;
            for (; n < m_runs.size() && !m_runs[n].text.empty(); ++n) {
                all.text += m_runs[n].text;
                all.width += m_runs[n].width;
            }
            m_edit.CheckDrawnWords(m_pDC, CString(all.text), CRect(all.left, m_nTop, all.left + all.width, m_nBottom),
                                   all.offset, -1);
        }
    }

    CZynEditCtrl& m_edit;
    CDC* m_pDC;
    int m_nLeft, m_nRight; // of what is drawn
    bool m_bDark;
    Look m_default;
    Look m_selected;
    CZynEditRange m_selection;
    CRect m_rectSelection = CRect(0, 0, 0, 0);
    bool m_bHiliteMarkers = false;
    bool m_bLineMarkers = false;
    std::vector<CZynFoundColorBlock> m_blocks;
    size_t m_nBlock = 0;

    int m_nTop = 0; // of the line that is being drawn, as all that follows
    int m_nBottom = 0;
    std::vector<Run> m_runs;
    std::optional<MixedLine> m_mixed; // nothing for most
    std::vector<CZynEditRange> m_links;
    bool m_bLineMarker = false;
    Look m_lineMarker;
    int m_nWordEnd = 0;
    Look m_word;
};

}

void CZynEditCtrl::OnDrawText(CDC* dc)
{
    if (m_text.IsEmpty() || m_nLineHeight == 0)
        return;
    CRect rect = m_rectText;
    // On paper the whole text area is drawn. On screen only the lines that the clip box touches
    // are, and none if it misses the text.
    if (!m_bPrinting) {
        CRect clipRect;
        dc->GetClipBox(&clipRect);
        if (!rect.IntersectRect(&rect, &clipRect))
            return;
    }
    const int firstLine = m_nFirstVisibleLine + (rect.top - m_rectText.top) / m_nLineHeight;
    const bool isPaper = m_bPrinting && !m_printRows.empty();
    const int count = isPaper ? int(m_printRows.size()) : GetLineCount(TRUE);
    const int lastLine = std::min(m_nFirstVisibleLine + (rect.bottom - 1 - m_rectText.top) / m_nLineHeight, count - 1);
    if (firstLine < 0 || lastLine < firstLine)
        return;
    // Printed rows have their own list of starting offsets, as one line may fill several rows.
    // Otherwise the line number leads to the offset.
    const auto startOf = [&](int line) { return isPaper ? m_printRows[size_t(line)] : LineToOffset(line, TRUE); };
    const int first = startOf(firstLine);
    const int last = GetLineEnd(startOf(lastLine), TRUE);

    const COLORREF oldTextColor = dc->GetTextColor();
    const int oldMode = dc->SetBkMode(TRANSPARENT);
    // The rectangle is filled before the lines, so that it also shows where a line is too short to
    // reach it.
    if (m_bColumnSelection && !m_bPrinting) {
        COLORREF textColor = GetDefaultTextColor(), backColor = GetDefaultBackColor();
        OnApplySelectionColors(textColor, backColor);
        dc->FillSolidRect(GetColumnSelectionRect(), backColor);
    }
    TextPainter painter(*this, dc, GetLineStart(first, TRUE), last);
    int top = m_rectText.top + (firstLine - m_nFirstVisibleLine) * m_nLineHeight;
    for (int line = firstLine, offset = first; line <= lastLine; ++line, top += m_nLineHeight) {
        const int end = GetLineEnd(offset, TRUE);
        // A printed row stops where the next one begins, even within its line: if the line ends at
        // 180 and the next row starts at 140, it is drawn up to 140. Without such a row the next
        // line starts one behind the line feed.
        const int next = isPaper && line + 1 < count ? m_printRows[size_t(line) + 1] : end + 1;
        painter.DrawLine(offset, std::min(end, next), top);
        offset = next;
    }
    dc->SetBkMode(oldMode);
    dc->SetTextColor(oldTextColor);
}

// Draws text on one line and returns the width of its rectangle. An empty rectangle is first
// widened to the measured text. The text colour of the context is the same afterwards as before.
int CZynEditCtrl::OnDrawTextRun(CDC* dc, const CString& text, CRect rect, int tabOrigin, COLORREF backColor)
{
    if (rect.IsRectEmpty())
        rect.right = rect.left + GetTextExtent(dc, text, text.GetLength()).cx;
    if (backColor != NoColor)
        dc->FillSolidRect(&rect, backColor);
    if (m_bShowWhitespace && !m_bPrinting) {
        const COLORREF signColor = m_bDarkBackground ? RGB(27, 96, 110) : RGB(43, 145, 175);
        const COLORREF oldColor = dc->SetTextColor(ReadableColor(dc, rect, signColor, DisabledContrast));
        CRect cellRect = rect;
        for (int n = 0; n < text.GetLength(); ++n) {
            const bool tab = text[n] == u'\t';
            // A tab reaches to the next stop counted from tabOrigin. With stops every 32 and a
            // cell that starts 40 behind the origin, it is 32 - 40 % 32 = 24 wide and ends at 64.
            cellRect.right =
                cellRect.left + (tab ? m_nTabWidth - (cellRect.left - tabOrigin) % m_nTabWidth : GetCharWidth(text[n]));
            cellRect.right = std::min(cellRect.right, rect.right);
            if (tab || text[n] == u' ')
                dc->DrawText(tab ? u"»" : u"·", 1, &cellRect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
            cellRect.left = cellRect.right;
        }
        dc->SetTextColor(oldColor);
    }
    const COLORREF textColor = dc->GetTextColor();
    // The colour is adjusted only when the ground is given. With NoColor the caller's colour is
    // used unchanged.
    if (backColor != NoColor)
        dc->SetTextColor(ReadableColor(textColor, backColor));
    const int top = rect.top + m_nLineSpacing / 2;
    if (text.Find(u'\t') >= 0)
        dc->TabbedTextOut(rect.left, top, text, 1, &m_nTabWidth, tabOrigin);
    else
        dc->TextOut(rect.left, top, text);
    dc->SetTextColor(textColor);
    return rect.Width();
}

CSize CZynEditCtrl::GetTextExtent(CDC* dc, LPCTSTR text, int length) const
{
    const CString shownText(text, length);
    // Tabs need the tabbed measure, with the same single stop distance that OnDrawTextRun draws
    // with, or widths and drawing would drift apart. The cast is there because the call takes a
    // pointer that isn't const.
    if (m_nTabWidth > 0 && shownText.Find(u'\t') >= 0)
        return dc->GetTabbedTextExtent(shownText, 1, const_cast<int*>(&m_nTabWidth));
    return dc->GetTextExtent(text, length);
}

void CZynEditCtrl::OnDrawLineColorMarkers(CDC* dc, int line, CRect rect)
{
    UINT priority = 0;
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* marker = dynamic_cast<CZynLineColorMarker*>(m_markers.GetNext(pos));
        if (!marker || !marker->m_bFullLine || marker->IsInLineRange(line, line) == CZynEditMarker::Outside)
            continue;
        if (marker->m_nPriority < priority)
            return;
        priority = marker->m_nPriority;
        COLORREF textColor = NoColor, backColor = NoColor;
        marker->GetColors(m_bDarkBackground && !m_bPrinting, textColor, backColor);
        // Fills the whole rectangle, so a later marker covers an earlier one. A marker without a
        // ground colour paints the default ground.
        dc->FillSolidRect(&rect, backColor == NoColor ? GetDefaultBackColor() : backColor);
    }
}
