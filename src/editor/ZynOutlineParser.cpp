/*
 * Finds the blocks of a text by their delimiters and keeps a tree of outline nodes that matches
 * them. A scan yields a list of blocks in the order of their starts, DescribeBlock turns one into
 * a node's range, header and type, and ReplaceNodes rebuilds part of the tree, reusing old nodes
 * where range and type agree. After a change Parse tries a small stretch first and then wider
 * ones; a whole text above the limit is read in pieces by ReadOn, whose state lives in m_pReading
 * between calls. Node offsets must already fit the changed text.
 */
#include "editor/ZynOutlineParser.h"

#include <algorithm>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

#include "editor/ZynEditCtrl.h"
#include "editor/ZynOutlineNode.h"

namespace
{

constexpr size_t MaxHeaderLength = 256;

bool IsBlank(char16_t ch)
{
    return ch == u' ' || ch == u'\t' || ch == u'\n';
}

}

void CZynOutlineParser::SetDefaults()
{
    // Escape sequences are tried before delimiters. A doubled backslash is read as a pair, so a
    // quote behind it still ends the string, while a quote behind a single backslash doesn't.
    AddEscapeSequence(u"\\\"");
    AddEscapeSequence(u"\\\\");
    // The order matters: at the same place the first type that matches wins, and its index is what
    // nodes store as m_nBlockType. Strings and line comments are read so that a brace in them
    // doesn't count, but they get no node.
    AddBlockType({u"\"", u"\"", u"\"\"", FALSE, TRUE, {}, TRUE});
    AddBlockType({u"//", u"\n", u"/**/", TRUE, TRUE, {}, TRUE});
    AddBlockType({u"/*", u"*/", u"/**/", FALSE, FALSE, {}, FALSE});
    AddBlockType({u"{",
                  u"}",
                  u"...",
                  TRUE,
                  FALSE,
                  {u"if", u"else", u"while", u"for", u"do", u"switch", u"class", u"union", u"struct", u"namespace",
                   u"catch", u"try", u"operator"},
                  FALSE});
}

void CZynOutlineParser::AddBlockType(const BlockType& type)
{
    if (type.m_strStart.IsEmpty())
        return;
    BlockType added = type;
    if (added.m_strEnd.IsEmpty()) {
        if (!added.m_bOneLine) {
            // A start without an end makes no block, so the text is merely skipped wherever it
            // stands.
            AddEscapeSequence(added.m_strStart);
            return;
        }
        added.m_strEnd = u"\n";
    }
    // Every line feed would end such a block, also where none is open.
    if (added.m_strEnd == u"\n")
        added.m_bNested = FALSE;
    m_blockTypes.push_back(added);
    UpdateFirstChars();
}

void CZynOutlineParser::AddEscapeSequence(const CString& sequence)
{
    if (sequence.IsEmpty() ||
        std::find(m_escapeSequences.begin(), m_escapeSequences.end(), sequence) != m_escapeSequences.end())
        return;
    m_escapeSequences.push_back(sequence);
    UpdateFirstChars();
}

void CZynOutlineParser::RemoveAllBlockTypes()
{
    m_blockTypes.clear();
    UpdateFirstChars();
}

void CZynOutlineParser::UpdateFirstChars()
{
    // A quick filter for ScanOn: the ASCII characters that can begin an escape sequence, a start
    // or the end of a nested block. Both upper and lower case go in, whatever m_bCaseSensitive
    // says, since MatchesAt decides in the end. The ends of other blocks aren't needed, as FindEnd
    // looks for those itself. It has to be built again whenever one of the lists changes.
    m_firstChars = {};
    const auto add = [this](const CString& text) {
        if (text.IsEmpty())
            return;
        for (char16_t ch : {text[0], towlower(text[0]), towupper(text[0])})
            if (ch < 128)
                m_firstChars[ch] = true;
    };
    for (const CString& sequence : m_escapeSequences)
        add(sequence);
    for (const BlockType& type : m_blockTypes) {
        add(type.m_strStart);
        if (type.m_bNested)
            add(type.m_strEnd);
    }
}

// TRUE for a character that occurs anywhere in a delimiter or escape sequence, not just at its
// beginning: a * typed behind a / can open a comment.
BOOL CZynOutlineParser::IsBlockChar(char16_t ch) const
{
    if (m_bWholeWords) // any character may part a word, or make it another one
        return TRUE;
    const auto has = [&](const CString& text) {
        return text.Find(ch) >= 0 ||
               (!m_bCaseSensitive && (text.Find(towlower(ch)) >= 0 || text.Find(towupper(ch)) >= 0));
    };
    return std::any_of(m_blockTypes.begin(), m_blockTypes.end(),
                       [&](const BlockType& type) { return has(type.m_strStart) || has(type.m_strEnd); }) ||
           std::any_of(m_escapeSequences.begin(), m_escapeSequences.end(), has);
}

// --- Scanning

bool CZynOutlineParser::MatchesAt(std::u16string_view text, size_t offset, const CString& part) const
{
    const size_t length = size_t(part.GetLength());
    if (length == 0 || offset + length > text.size())
        return false;
    for (size_t n = 0; n < length; ++n) {
        const char16_t ch = text[offset + n], chPart = part[int(n)];
        if (ch != chPart && (m_bCaseSensitive || towlower(ch) != towlower(chPart)))
            return false;
    }
    // Parts made of delimiters alone, such as {, match anywhere. Others need a delimiter or the
    // edge of the text on both sides, so "begin" isn't found in "beginning".
    if (!m_bWholeWords || part.SpanIncluding(m_strWordDelimiters) == part)
        return true;
    const auto isDelimiter = [&](size_t n) { return m_strWordDelimiters.Find(text[n]) >= 0; };
    return (offset == 0 || isDelimiter(offset - 1)) && (offset + length == text.size() || isDelimiter(offset + length));
}

// Of a block that is read as a whole, whatever stands in it. FALSE: its end lies beyond the limit.
bool CZynOutlineParser::FindEnd(std::u16string_view text, Scan& scan, size_t limit) const
{
    const BlockType& type = m_blockTypes[size_t(scan.m_nWholeType)];
    const bool ofLine = type.m_bOneLine || type.m_strEnd == u"\n";
    size_t n = scan.m_nNext;
    bool found = false;
    while (n < limit && !found) {
        const auto escape = std::find_if(m_escapeSequences.begin(), m_escapeSequences.end(),
                                         [&](const CString& sequence) { return MatchesAt(text, n, sequence); });
        if (escape != m_escapeSequences.end()) {
            // Passed by before the end is looked for, so an escaped end delimiter doesn't close
            // the block.
            n += size_t(escape->GetLength());
        } else if (text[n] == u'\n' && ofLine) {
            // The line feed ends the block but isn't part of it: n stays on it, and the block's
            // last character is the one before.
            found = true;
        } else if (MatchesAt(text, n, type.m_strEnd)) {
            n += size_t(type.m_strEnd.GetLength());
            found = true;
        } else {
            ++n;
        }
    }
    // When the limit comes first, the position and m_nWholeType stay in the scan, and the next
    // call goes on inside the block.
    scan.m_nNext = n;
    if (!found && n < text.size())
        return false;
    const size_t start = scan.m_nWholeStart;
    if (!found && type.m_bIgnore && !ofLine) { // there is none, so nothing has begun
        // The scan goes back to the opening delimiter and tries the types after this one there, so
        // the rest of the text isn't swallowed by a block without an end.
        scan.m_nNext = start;
        scan.m_nFirstType = size_t(scan.m_nWholeType) + 1;
    } else {
        scan.m_blocks.push_back({int(start), int(n) - 1, scan.m_nWholeType});
        scan.m_nNext = std::max(n, start + 1);
        // Reaching the end of the text without the delimiter is off balance, except for blocks
        // that are bound to one line.
        scan.m_bBalanced = scan.m_bBalanced && (found || type.m_bOneLine);
    }
    scan.m_nWholeType = -1;
    return true;
}

// A delimiter of blocks that may hold others. Where another block is open, that one has no end.
void CZynOutlineParser::CloseBlock(Scan& scan, int type, int end) const
{
    // If ( were a nested type as well, the } in "{ ( }" would close the { two levels up. The (
    // would then leave m_open with its end still -1, for ScanOn to drop, and the scan would be off
    // balance, as it is for an end without any partner.
    const auto isOpen = [&](size_t block) { return scan.m_blocks[block].m_nType == type; };
    const auto partner = std::find_if(scan.m_open.rbegin(), scan.m_open.rend(), isOpen);
    if (partner == scan.m_open.rend() || partner != scan.m_open.rbegin())
        scan.m_bBalanced = FALSE;
    if (partner == scan.m_open.rend())
        return;
    scan.m_blocks[*partner].m_nEnd = end;
    scan.m_open.erase(std::prev(partner.base()), scan.m_open.end());
}

// Reads so many characters more. TRUE: that was the last of them.
bool CZynOutlineParser::ScanOn(std::u16string_view text, Scan& scan, size_t count) const
{
    // Compared this way round, a huge count can't overflow the sum. A block being read as a whole
    // keeps the loop going even at the limit, so that FindEnd can settle it at the end of the
    // text.
    const size_t limit = count < text.size() - scan.m_nNext ? scan.m_nNext + count : text.size();
    while (scan.m_nNext < limit || scan.m_nWholeType >= 0) {
        if (scan.m_nWholeType >= 0) {
            if (!FindEnd(text, scan, limit))
                return false;
            continue;
        }
        size_t n = scan.m_nNext;
        while (n < limit && text[n] < 128 && !m_firstChars[text[n]])
            ++n;
        scan.m_nNext = n;
        if (n == limit)
            break;
        // Other than 0 when FindEnd has just given up a block that began at this character. It
        // counts once.
        const size_t firstType = std::exchange(scan.m_nFirstType, 0);
        const auto escape = std::find_if(m_escapeSequences.begin(), m_escapeSequences.end(),
                                         [&](const CString& sequence) { return MatchesAt(text, n, sequence); });
        if (escape != m_escapeSequences.end()) {
            scan.m_nNext += size_t(escape->GetLength());
            continue;
        }
        scan.m_nNext = n + 1;
        for (size_t index = firstType; index < m_blockTypes.size(); ++index) {
            const BlockType& type = m_blockTypes[index];
            if (MatchesAt(text, n, type.m_strStart)) {
                scan.m_nNext = n + size_t(type.m_strStart.GetLength());
                if (type.m_bNested) {
                    scan.m_open.push_back(scan.m_blocks.size());
                    // Listed at its start, with the end still open, so that the list stays in the
                    // order of starts, which FindHeader and InsertNext rely on.
                    scan.m_blocks.push_back({int(n), -1, int(index)});
                } else {
                    scan.m_nWholeType = int(index);
                    scan.m_nWholeStart = n;
                }
                break;
            }
            if (type.m_bNested && MatchesAt(text, n, type.m_strEnd)) {
                scan.m_nNext = n + size_t(type.m_strEnd.GetLength());
                CloseBlock(scan, int(index), int(scan.m_nNext) - 1);
                break;
            }
        }
    }
    if (scan.m_nNext < text.size())
        return false;
    if (!scan.m_open.empty())
        scan.m_bBalanced = FALSE;
    // This has to wait for the end of the text: m_open holds indices into the list, which erasing
    // would shift.
    std::erase_if(scan.m_blocks, [](const Block& block) { return block.m_nEnd == -1; });
    return true;
}

CZynOutlineParser::Scan CZynOutlineParser::ScanRange(std::u16string_view text) const
{
    Scan scan;
    ScanOn(text, scan, text.size());
    return scan;
}

// What stands before a block and stays visible: "class Name", "if (...)". The block then begins at the end of that.
void CZynOutlineParser::FindHeader(std::u16string_view text, const std::vector<Block>& blocks, size_t block, int& start,
                                   int& nameLength) const
{
    const BlockType& type = m_blockTypes[size_t(blocks[block].m_nType)];
    start = blocks[block].m_nStart;
    nameLength = 0;
    if (type.m_keywords.empty())
        return;
    // Take "if (a)" with the brace on the next line, at 7. The walk back passes the line feed,
    // sets headerEnd to 6, behind the ), and stops at the keyword at 0: start 6, header length 6,
    // so the hidden part begins with the line feed. In "int main()" the word before the ( will do,
    // and the header begins at "main".
    const size_t brace = size_t(start);
    const size_t limit = brace > MaxHeaderLength ? brace - MaxHeaderLength : 0;
    size_t previous = block;
    size_t headerEnd = 0;
    char16_t chAfter = 0; // the next one that isn't blank
    for (size_t n = brace; n > limit;) {
        // Comments and strings are passed by.
        while (previous > 0 && blocks[previous - 1].m_nStart >= int(n))
            --previous;
        if (previous > 0 && !m_blockTypes[size_t(blocks[previous - 1].m_nType)].m_bNested &&
            blocks[previous - 1].m_nEnd >= int(n) - 1) {
            // Jumps to the start of a string or comment that covers the character before n, so
            // that a semicolon or a keyword in it doesn't count.
            n = size_t(blocks[previous - 1].m_nStart);
            --previous;
            continue;
        }
        const char16_t ch = text[n - 1];
        if (IsBlank(ch)) {
            --n;
            continue;
        }
        // An earlier statement or block ends here, or an outer one begins, so there is no header
        // and the block starts at its own delimiter.
        if (ch == u';' || ch == u'{' || ch == u'}')
            return;
        if (headerEnd == 0)
            headerEnd = n;
        if (m_strWordDelimiters.Find(ch) >= 0) {
            chAfter = ch;
            --n;
            continue;
        }
        size_t word = n;
        while (word > limit && m_strWordDelimiters.Find(text[word - 1]) < 0)
            --word;
        const CString wordText{std::u16string(text.substr(word, n - word))};
        const bool keyword = std::any_of(type.m_keywords.begin(), type.m_keywords.end(), [&](const CString& key) {
            return m_bCaseSensitive ? key == wordText : key.CompareNoCase(wordText) == 0;
        });
        if (keyword || chAfter == u'(') {
            start = int(headerEnd);
            nameLength = int(headerEnd - word);
            return;
        }
        chAfter = text[word];
        n = word;
    }
}

// --- The tree

namespace
{

CZynOutlineNode* CreateNode(const CZynOutlineBaseNode& found)
{
    auto* node = new CZynOutlineNode;
    node->CopyFrom(&found);
    return node;
}

// Blocks come in the order of their starts: the next one lies in the last one or in one around that.
void InsertNext(CZynOutlineNode* node, CZynOutlineNode* top, CZynOutlineNode*& last, CZynOutlineChanges* changes)
{
    // Climbs from the last node to the nearest one that holds the new range, which saves a search
    // from the top for each block. After [5, 10] in [0, 50], a node [20, 30] goes up once and
    // lands beside [5, 10].
    while (last != top && node->CompareRange(last->m_nStart, last->m_nEnd) != CZynOutlineBaseNode::Inside)
        last = last->m_pParent;
    last->InsertNode(node, changes);
    last = node;
}

}

// FALSE: it can't be collapsed.
bool CZynOutlineParser::DescribeBlock(std::u16string_view text, const std::vector<Block>& blocks, size_t index,
                                      CZynOutlineBaseNode& node) const
{
    const Block& block = blocks[index];
    const BlockType& type = m_blockTypes[size_t(block.m_nType)];
    if (type.m_bIgnore)
        return false;
    FindHeader(text, blocks, index, node.m_nStart, node.m_nNameLength);
    node.m_nEnd = block.m_nEnd;
    node.m_strReplace = type.m_strReplace;
    node.m_nBlockType = block.m_nType;
    // The test begins at the header's end, so a line feed between the header and the brace is
    // enough. The block's last character isn't looked at.
    return CanFold(text.substr(size_t(node.m_nStart), size_t(node.m_nEnd - node.m_nStart)));
}

bool CZynOutlineParser::CanFold(std::u16string_view block) const
{
    return (m_pOwner && m_pOwner->m_bOutlineOneLineBlocks) || block.find(u'\n') != block.npos;
}

void CZynOutlineParser::ReplaceNodes(std::u16string_view text, int offset, const Scan& scan, size_t firstBlock,
                                     CZynOutlineNode* parent, size_t firstChild, size_t endChild,
                                     CZynOutlineChanges& changes) const
{
    // Nodes whose block is still there stay what they are, collapsed or with the host's data.
    const auto key = [](int start, int endOffset) { return (ULONGLONG(UINT(start)) << 32) | UINT(endOffset); };
    // The old nodes of the stretch at all depths, each by itself under its range, with the start
    // in the upper 32 bits and the end in the lower.
    std::unordered_map<ULONGLONG, std::unique_ptr<CZynOutlineNode>> old;
    const auto first = parent->m_children.begin() + ptrdiff_t(firstChild);
    const auto end = parent->m_children.begin() + ptrdiff_t(endChild);
    std::vector<CZynOutlineNode*> nodes(first, end);
    parent->m_children.erase(first, end);
    while (!nodes.empty()) {
        CZynOutlineNode* node = nodes.back();
        nodes.pop_back();
        nodes.insert(nodes.end(), node->m_children.begin(), node->m_children.end());
        // The map is to own each node by itself; left in this list, the children would be deleted
        // twice.
        node->m_children.clear();
        auto& slot = old[key(node->m_nStart, node->m_nEnd)];
        if (slot)
            changes.m_removed.push_back(std::move(slot));
        slot.reset(node);
    }

    CZynOutlineNode* last = parent;
    for (size_t n = firstBlock; n < scan.m_blocks.size(); ++n) {
        CZynOutlineBaseNode found;
        if (!DescribeBlock(text, scan.m_blocks, n, found))
            continue;
        // The scan counts from the beginning of the part, the keys from the beginning of the text.
        found.Offset(offset);
        const auto it = old.find(key(found.m_nStart, found.m_nEnd));
        if (it != old.end() && it->second && it->second->m_nBlockType == found.m_nBlockType) {
            CZynOutlineNode* node = it->second.release();
            node->m_nNameLength = found.m_nNameLength;
            node->m_nFlags = found.m_nFlags;
            // The node was there before, so it is reported neither as added nor as removed.
            InsertNext(node, parent, last, nullptr);
        } else {
            InsertNext(CreateNode(found), parent, last, &changes);
        }
    }
    for (auto& [nKey, pNode] : old)
        if (pNode)
            changes.m_removed.push_back(std::move(pNode));
}

// Mostly little needs to be read: from the block before the change to the end of the one behind it.
bool CZynOutlineParser::ParseBetween(const CZynEditText& text, int start, int end, CZynOutlineNode* parent, bool root,
                                     CZynOutlineChanges& changes, int maxLength) const
{
    const auto& children = parent->m_children;
    const size_t first = parent->FindChild(start);
    size_t next = first;
    while (next < children.size() && children[next]->m_nStart - children[next]->m_nNameLength <= end)
        ++next;
    const CZynOutlineNode* nextNode = next < children.size() ? children[next] : nullptr;
    // Within a block, a sibling on each side must fence the stretch in; at the root the ends of
    // the text will do.
    if (!root && (first == 0 || !nextNode))
        return false;
    // With children [30, 40] and [60, 70], both without headers, and a stretch from 42 to 50, the
    // part that is read runs from 41 to 70: from behind the child before the change to the end of
    // the one after it.
    const int from = first > 0 ? children[first - 1]->m_nEnd + 1 : 0;
    const int to = nextNode ? nextNode->m_nEnd + 1 : text.GetLength();
    if (to - from > maxLength || to > text.GetLength())
        return false;
    const std::u16string_view part = text.View(from, to - from);
    const Scan scan = ScanRange(part);
    // The block behind must still end where it did and be of the same type. Otherwise the change
    // reaches further, and the caller has to read a wider stretch.
    const bool sameEnd = !nextNode || std::any_of(scan.m_blocks.begin(), scan.m_blocks.end(), [&](const Block& block) {
        return block.m_nType == nextNode->m_nBlockType && from + block.m_nEnd == nextNode->m_nEnd;
    });
    if (!scan.m_bBalanced || !sameEnd)
        return false;
    ReplaceNodes(part, from, scan, 0, parent, first, nextNode ? next + 1 : next, changes);
    return true;
}

BOOL CZynOutlineParser::Parse(const CZynEditText& text, int start, int length, CZynOutlineNode* root,
                              CZynOutlineChanges& changes, int maxLength)
{
    // The innermost block around the change with all its parents. As long as such a block is balanced in itself,
    // nothing outside can have changed. Delimiters may reach a little beyond the change.
    constexpr int reach = 8;
    std::vector<CZynOutlineNode*> around;
    // Outer nodes come first, so the innermost one is at the back. Blocks with an edge close to
    // the change are left out, as their own delimiters may have changed.
    root->ForEach(start, start + length, [&](CZynOutlineNode* node) {
        if (node->m_nStart + reach >= start || node->m_nEnd < start + length + reach)
            return false;
        around.push_back(node);
        return true;
    });
    if (ParseBetween(text, start - reach, start + length + reach, around.empty() ? root : around.back(), around.empty(),
                     changes, maxLength))
        return TRUE;
    // Each reading takes in at least twice as much as the one before: in deep nesting every block might be off balance.
    for (int least = 0; !around.empty(); around.pop_back()) {
        CZynOutlineNode* node = around.back();
        if (node->m_nBlockType < 0 || node->m_nBlockType >= int(m_blockTypes.size()) ||
            !m_blockTypes[size_t(node->m_nBlockType)].m_bNested || node->m_nEnd >= text.GetLength())
            continue;
        const int count = node->m_nEnd + 1 - node->m_nStart;
        if (count > maxLength)
            return FALSE;
        if (count < least)
            continue;
        // After a block of 100 characters those below 200 are skipped, so all these readings
        // together stay below twice the longest one.
        least = 2 * count;
        const std::u16string_view part = text.View(node->m_nStart, count);
        if (!CanFold(part)) // its lines were joined
            continue;
        const Scan scan = ScanRange(part);
        // Comments may stand between a header and its block.
        const auto own = std::find_if(scan.m_blocks.begin(), scan.m_blocks.end(),
                                      [&](const Block& block) { return block.m_nType == node->m_nBlockType; });
        // The block must still close at the very last character. Then its node stays, and what
        // lies in it is replaced by the blocks listed after its own.
        if (scan.m_bBalanced && own != scan.m_blocks.end() && own->m_nEnd == count - 1) {
            ReplaceNodes(part, node->m_nStart, scan, size_t(own - scan.m_blocks.begin()) + 1, node, 0,
                         node->m_children.size(), changes);
            return TRUE;
        }
    }
    // For part of a long text FALSE means that the tree is unchanged and the whole has to be asked
    // for. For the whole of a long text it means that pieces are left, and the call has to be
    // repeated until it returns TRUE.
    const bool whole = start == 0 && length == text.GetLength();
    if (!whole && text.GetLength() > maxLength)
        return FALSE;
    if (text.GetLength() > maxLength)
        return ReadOn(text, root, changes, size_t(maxLength));
    const std::u16string_view all = text.View(0, text.GetLength());
    ReplaceNodes(all, 0, ScanRange(all), 0, root, 0, root->m_children.size(), changes);
    return TRUE;
}

// --- A large text, in pieces: its blocks, then a tree of its own for them, which takes the other's place

struct CZynOutlineParser::Reading {
    Scan scan;
    size_t block = 0; // the next one for the tree
    CZynOutlineNode root;
    // Points into this very object at first, so a Reading must not be copied or moved; it stays
    // where make_unique put it.
    CZynOutlineNode* last = &root;
    CZynOutlineChanges changes;
    BOOL isOutdated = FALSE; // another text has begun since
};

CZynOutlineParser::CZynOutlineParser()
{
    m_strWordDelimiters = u" \t\n,./?<>;:\"'{[}]~`%^&*()-+=!";
}

CZynOutlineParser::~CZynOutlineParser() = default;

// All of it may be much to delete, and somebody is typing.
void CZynOutlineParser::OnTextChanged()
{
    if (m_pReading)
        m_pReading->isOutdated = TRUE;
}

bool CZynOutlineParser::ReadOn(const CZynEditText& text, CZynOutlineNode* root, CZynOutlineChanges& changes,
                               size_t count)
{
    if (!m_pReading || m_pReading->isOutdated)
        m_pReading = std::make_unique<Reading>();
    Reading& reading = *m_pReading;
    reading.root.m_pOwner = root->m_pOwner;
    const std::u16string_view all = text.View(0, text.GetLength());
    // A call does one kind of work: it reads characters or, once they are all read, puts blocks
    // into the new tree. The old tree stays in place until TakeTree.
    if (reading.scan.m_nNext < all.size()) {
        ScanOn(all, reading.scan, count);
        return false;
    }
    constexpr size_t CharactersForABlock = 50; // to look for, in the time that it takes to put one into the tree
    const std::vector<Block>& blocks = reading.scan.m_blocks;
    // A count of 100000 gives 2000 blocks a call; below 50 it would give none.
    const size_t end = std::min(reading.block + count / CharactersForABlock, blocks.size());
    for (; reading.block < end; ++reading.block) {
        if (CZynOutlineBaseNode found; DescribeBlock(all, blocks, reading.block, found))
            InsertNext(CreateNode(found), &reading.root, reading.last, &reading.changes);
    }
    if (reading.block < blocks.size())
        return false;
    TakeTree(reading, root, changes);
    m_pReading = nullptr;
    return true;
}

// Those that are collapsed or have the host's data stay what they are, where their block is still there.
void CZynOutlineParser::TakeTree(Reading& reading, CZynOutlineNode* root, CZynOutlineChanges& changes)
{
    // The new tree goes in first, so that FindSame can look there for the blocks of the old nodes.
    std::vector<CZynOutlineNode*> old = std::exchange(root->m_children, std::move(reading.root.m_children));
    for (CZynOutlineNode* node : root->m_children)
        node->m_pParent = root;
    std::unordered_set<CZynOutlineNode*> replaced;
    while (!old.empty()) {
        CZynOutlineNode* node = old.back();
        old.pop_back();
        old.insert(old.end(), node->m_children.begin(), node->m_children.end());
        // These are in the old list now. GiveWayTo would overwrite them here, and a removed node
        // would delete them along with itself.
        node->m_children.clear();
        // Plain nodes have nothing to keep, so they go without a search for their twin.
        const bool isPlain = node->m_bCollapsed == CZynOutlineBaseNode::m_bCollapseNew && node->m_nData == 0 &&
                             node->GetRuntimeClass() == RUNTIME_CLASS(CZynOutlineNode);
        CZynOutlineNode* const twin = isPlain ? nullptr : root->FindSame(*node);
        if (twin) {
            replaced.insert(twin);
            twin->GiveWayTo(node);
        } else {
            node->m_pParent = nullptr;
            changes.m_removed.emplace_back(node);
        }
    }
    changes.m_added = std::move(reading.changes.m_added);
    // The twins were listed as added when the new tree was built. They leave that list before they
    // are deleted, or it would keep dangling pointers.
    if (!replaced.empty())
        std::erase_if(changes.m_added, [&](CZynOutlineNode* node) { return replaced.contains(node); });
    for (CZynOutlineNode* node : replaced)
        delete node;
}
