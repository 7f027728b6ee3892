/*
 * Lays out one line that holds letters written from the right, so that text offsets and x
 * positions can be turned into each other. At walks the line item by item, gathers neighbouring
 * text items into pieces that are measured as a whole, and keeps one place for each item. PlaceOf
 * and OffsetAt work on these stored places alone, so the result is a snapshot that must be made
 * anew after a change of the text, font or tab width.
 */
#include "editor/MixedLine.h"

#include <algorithm>

#include "editor/ZynEditCtrl.h"

namespace
{

constexpr int MaxLength = 2000; // longer lines aren't read but counted

// A string or a comment is read by itself, in whichever direction the program around it runs.
std::vector<CZynFoundColorBlock> BlocksOf(const CZynEditCtrl& edit, int start, int end)
{
    std::vector<CZynFoundColorBlock> blocks;
    // The line may begin inside a block that was opened earlier. The search then resumes at that
    // block's end, and is skipped when the block reaches past the line.
    if (CZynFoundColorBlock outer; start > 0 && edit.IsInsideMultiLineBlock(start, outer)) {
        blocks.push_back(outer);
        start = outer.m_nEnd;
    }
    if (start < end)
        edit.FindColorBlocks(start, end, blocks);
    return blocks;
}

}

std::optional<MixedLine> MixedLine::At(const CZynEditCtrl& edit, int offset)
{
    const int start = edit.GetLineStart(offset, TRUE), end = edit.GetLineEnd(offset, TRUE);
    if (!edit.m_hWnd || edit.m_nTabWidth <= 0 || end - start > MaxLength)
        return std::nullopt;
    if (!platform::HasLettersFromRight(edit.m_text.View(start, end - start)))
        return std::nullopt;

    MixedLine line;
    CClientDC dc(const_cast<CZynEditCtrl*>(&edit));
    CFont* oldFont = edit.SelectFont(&dc);
    size_t first = 0; // of the piece
    // Measures the gathered items as one string, because the place of a letter depends on its
    // neighbours. Places come back relative to the piece and are moved by the width of all before
    // it. Without gathered items nothing happens, so calling it twice at one offset does no harm.
    const auto finishPiece = [&] {
        if (first == line.items.size())
            return;
        const int from = line.items[first].offset, to = line.items.back().next;
        Piece piece{line.width, 0, edit.GetRange(from, to)};
        const std::vector<platform::UnitPlace> places = platform::PlacesOfUnits(dc, piece.text.GetString());
        for (; first < line.items.size(); ++first) {
            platform::UnitPlace place = places[size_t(line.items[first].offset - from)];
            piece.width += place.width;
            place.left += piece.left;
            line.places.push_back(place);
        }
        line.width += piece.width;
        line.pieces.push_back(piece);
    };
    const std::vector<CZynFoundColorBlock> blocks = BlocksOf(edit, start, end);
    for (int n = start, next = n; n < end; n = next) {
        if (std::ranges::any_of(blocks, [=](const auto& block) { return block.m_nStart == n || block.m_nEnd == n; }))
            finishPiece();
        int length = 0;
        const bool isText = edit.m_text[n] != u'\t' && !edit.FindCollapsedRange(n) &&
                            !(edit.m_bSymbols && edit.FindSymbol(n, TRUE, length));
        if (!isText)
            finishPiece();
        const int width = edit.GetItemWidth(n, line.width, next);
        // The piece is stored only later, by finishPiece, and will then get just this index.
        line.items.push_back({n, next, isText ? int(line.pieces.size()) : -1});
        if (!isText) {
            line.places.push_back({line.width, width});
            line.width += width;
            first = line.items.size();
        }
    }
    finishPiece();
    dc.SelectObject(oldFont);
    return line;
}

int MixedLine::PlaceOf(int offset) const
{
    // An offset inside a wide item finds that item: with items [5, 6) and [6, 9), offset 7 gives
    // index 1. The line's end gives items.size().
    const auto next = std::ranges::find_if(items, [=](const Item& item) { return offset < item.next; });
    return platform::CaretPlace(places, size_t(next - items.begin()));
}

int MixedLine::OffsetAt(int x) const
{
    const size_t index = platform::CaretIndex(places, x);
    return index < items.size() ? items[index].offset : items.back().next;
}
