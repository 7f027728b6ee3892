#include "editor/MixedLine.h"

#include <algorithm>

#include "editor/ZynEditCtrl.h"
#include "platform/gdi/TextOrder.h"

namespace
{

constexpr int MaxLength = 2000; // longer lines aren't read but counted

// A string or a comment is read by itself, in whichever direction the program around it runs.
std::vector<CZynFoundColorBlock> BlocksOf(const CZynEditCtrl& edit, int start, int end)
{
    std::vector<CZynFoundColorBlock> blocks;
    if (CZynFoundColorBlock outer; start > 0 && edit.IsInsideMultiLineBlock(start, outer)) {
        blocks.push_back(outer);
        start = outer.m_nEnd;
    }
    if (start < end)
        edit.FindColorBlocks(start, end, blocks);
    return blocks;
}

bool IsFromRight(char16_t ch)
{
    return ch >= 0x590 &&
           (ch < 0x900 || ch == 0x200F || (ch >= 0xFB1D && ch < 0xFE00) || (ch >= 0xFE70 && ch < 0xFEFF));
}

}

std::optional<MixedLine> MixedLine::At(const CZynEditCtrl& edit, int offset)
{
    const int start = edit.GetLineStart(offset, TRUE), end = edit.GetLineEnd(offset, TRUE);
    if (!edit.m_hWnd || edit.m_nTabWidth <= 0 || end - start > MaxLength)
        return std::nullopt;
    bool isMixed = false;
    for (int n = start; n < end && !isMixed; ++n)
        isMixed = IsFromRight(edit.m_text[n]);
    if (!isMixed)
        return std::nullopt;

    MixedLine line;
    CClientDC dc(const_cast<CZynEditCtrl*>(&edit));
    CFont* oldFont = edit.SelectFont(&dc);
    size_t first = 0; // of the piece
    const auto finishPiece = [&] {
        if (first == line.items.size())
            return;
        const int from = line.items[first].offset, to = line.items.back().next;
        Piece piece{line.width, 0, edit.GetRange(from, to)};
        const std::vector<platform::UnitPlace> places = platform::PlacesOfUnits(dc, piece.text.GetString());
        for (; first < line.items.size(); ++first) {
            Item& item = line.items[first];
            const platform::UnitPlace& place = places[size_t(item.offset - from)];
            item.left = piece.left + place.left;
            item.width = place.width;
            item.fromRight = place.fromRight;
            piece.width += place.width;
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
        line.items.push_back({n, next, line.width, width, false, isText ? int(line.pieces.size()) : -1});
        if (!isText) {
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
    const auto next = std::ranges::find_if(items, [=](const Item& item) { return offset < item.next; });
    const Item* before = next == items.begin() ? nullptr : &*(next - 1);
    // Between two directions it stands where a letter from the right would follow.
    if (next == items.end() || (before && before->fromRight && !next->fromRight))
        return !before ? 0 : before->fromRight ? before->left : before->left + before->width;
    return next->fromRight ? next->left + next->width : next->left;
}

int MixedLine::OffsetAt(int x) const
{
    x = std::clamp(x, 0, std::max(0, width - 1));
    for (const Item& item : items)
        if (x >= item.left && x < item.left + item.width)
            return (x < item.left + (item.width + 1) / 2) != item.fromRight ? item.offset : item.next;
    return items.back().next;
}
