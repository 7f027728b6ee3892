#include "editor/ZynOutlineParser.h"

#include <algorithm>
#include <string_view>
#include <unordered_map>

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

CZynOutlineParser::CZynOutlineParser()
{
    m_strWordDelimiters = u" \t\n,./?<>;:\"'{[}]~`%^&*()-+=!";
}

void CZynOutlineParser::SetDefaults()
{
    AddEscapeSequence(u"\\\"");
    AddEscapeSequence(u"\\\\");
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

void CZynOutlineParser::AddEscapeSequence(const CString& strSequence)
{
    if (strSequence.IsEmpty() ||
        std::find(m_escapeSequences.begin(), m_escapeSequences.end(), strSequence) != m_escapeSequences.end())
        return;
    m_escapeSequences.push_back(strSequence);
    UpdateFirstChars();
}

void CZynOutlineParser::RemoveAllBlockTypes()
{
    m_blockTypes.clear();
    UpdateFirstChars();
}

void CZynOutlineParser::UpdateFirstChars()
{
    m_firstChars = {};
    const auto add = [this](const CString& strText) {
        if (strText.IsEmpty())
            return;
        for (char16_t ch : {strText[0], towlower(strText[0]), towupper(strText[0])})
            if (ch < 128)
                m_firstChars[ch] = true;
    };
    for (const CString& strSequence : m_escapeSequences)
        add(strSequence);
    for (const BlockType& type : m_blockTypes) {
        add(type.m_strStart);
        if (type.m_bNested)
            add(type.m_strEnd);
    }
}

BOOL CZynOutlineParser::IsBlockChar(char16_t ch) const
{
    const auto has = [ch](const CString& strText) { return strText.Find(ch) >= 0; };
    return std::any_of(m_blockTypes.begin(), m_blockTypes.end(),
                       [&](const BlockType& type) { return has(type.m_strStart) || has(type.m_strEnd); }) ||
           std::any_of(m_escapeSequences.begin(), m_escapeSequences.end(), has);
}

// --- Scanning

bool CZynOutlineParser::MatchesAt(std::u16string_view text, size_t nOffset, const CString& strPart) const
{
    const size_t nLength = size_t(strPart.GetLength());
    if (nLength == 0 || nOffset + nLength > text.size())
        return false;
    for (size_t n = 0; n < nLength; ++n) {
        const char16_t ch = text[nOffset + n], chPart = strPart[int(n)];
        if (ch != chPart && (m_bCaseSensitive || towlower(ch) != towlower(chPart)))
            return false;
    }
    if (!m_bWholeWords || strPart.SpanIncluding(m_strWordDelimiters) == strPart)
        return true;
    const auto isDelimiter = [&](size_t n) { return m_strWordDelimiters.Find(text[n]) >= 0; };
    return (nOffset == 0 || isDelimiter(nOffset - 1)) &&
           (nOffset + nLength == text.size() || isDelimiter(nOffset + nLength));
}

// Behind the block whose inside begins there; npos when it never ends.
size_t CZynOutlineParser::FindEnd(std::u16string_view text, size_t nOffset, const BlockType& type) const
{
    for (size_t n = nOffset; n < text.size();) {
        const auto escape = std::find_if(m_escapeSequences.begin(), m_escapeSequences.end(),
                                         [&](const CString& strSequence) { return MatchesAt(text, n, strSequence); });
        if (escape != m_escapeSequences.end()) {
            n += size_t(escape->GetLength());
            continue;
        }
        if (text[n] == u'\n' && (type.m_bOneLine || type.m_strEnd == u"\n"))
            return n;
        if (MatchesAt(text, n, type.m_strEnd))
            return n + size_t(type.m_strEnd.GetLength());
        ++n;
    }
    return !type.m_bIgnore || type.m_bOneLine || type.m_strEnd == u"\n" ? text.size() : text.npos;
}

CZynOutlineParser::Scan CZynOutlineParser::ScanRange(std::u16string_view text) const
{
    Scan scan;
    std::vector<size_t> open; // blocks without an end yet
    for (size_t n = 0; n < text.size();) {
        if (text[n] < 128 && !m_firstChars[text[n]]) {
            ++n;
            continue;
        }
        const auto escape = std::find_if(m_escapeSequences.begin(), m_escapeSequences.end(),
                                         [&](const CString& strSequence) { return MatchesAt(text, n, strSequence); });
        if (escape != m_escapeSequences.end()) {
            n += size_t(escape->GetLength());
            continue;
        }
        size_t nNext = n + 1;
        for (size_t nType = 0; nType < m_blockTypes.size(); ++nType) {
            const BlockType& type = m_blockTypes[nType];
            const bool bStarts = MatchesAt(text, n, type.m_strStart);
            if (bStarts && !type.m_bNested) {
                const size_t nEnd = FindEnd(text, n + size_t(type.m_strStart.GetLength()), type);
                if (nEnd == text.npos)
                    continue;
                scan.m_blocks.push_back({int(n), int(nEnd) - 1, int(nType)});
                nNext = std::max(nEnd, nNext);
                // An end that only the end of the text made.
                const size_t nLeast = n + size_t(type.m_strStart.GetLength() + type.m_strEnd.GetLength());
                if (nEnd == text.size() && !type.m_bOneLine &&
                    (nEnd < nLeast || !MatchesAt(text, nEnd - size_t(type.m_strEnd.GetLength()), type.m_strEnd)))
                    scan.m_bBalanced = FALSE;
                break;
            }
            if (bStarts) {
                open.push_back(scan.m_blocks.size());
                scan.m_blocks.push_back({int(n), -1, int(nType)});
                nNext = n + size_t(type.m_strStart.GetLength());
                break;
            }
            if (!type.m_bNested || !MatchesAt(text, n, type.m_strEnd))
                continue;
            nNext = n + size_t(type.m_strEnd.GetLength());
            while (!open.empty() && scan.m_blocks[open.back()].m_nType != int(nType)) {
                const bool bHasPartner = std::any_of(
                    open.begin(), open.end(), [&](size_t nOpen) { return scan.m_blocks[nOpen].m_nType == int(nType); });
                if (!bHasPartner)
                    break;
                open.pop_back();
                scan.m_bBalanced = FALSE;
            }
            if (open.empty() || scan.m_blocks[open.back()].m_nType != int(nType)) {
                scan.m_bBalanced = FALSE;
            } else {
                scan.m_blocks[open.back()].m_nEnd = int(nNext) - 1;
                open.pop_back();
            }
            break;
        }
        n = nNext;
    }
    if (!open.empty())
        scan.m_bBalanced = FALSE;
    std::erase_if(scan.m_blocks, [](const Block& block) { return block.m_nEnd == -1; });
    return scan;
}

// What stands before a block and stays visible: "class Name", "if (...)". The block then begins at the end of that.
void CZynOutlineParser::FindHeader(std::u16string_view text, const std::vector<Block>& blocks, size_t nBlock,
                                   int& nStart, int& nNameLength) const
{
    const BlockType& type = m_blockTypes[size_t(blocks[nBlock].m_nType)];
    nStart = blocks[nBlock].m_nStart;
    nNameLength = 0;
    if (type.m_keywords.empty())
        return;
    const size_t nBrace = size_t(nStart);
    const size_t nLimit = nBrace > MaxHeaderLength ? nBrace - MaxHeaderLength : 0;
    size_t nPrevious = nBlock;
    size_t nHeaderEnd = 0;
    char16_t chAfter = 0; // the next one that isn't blank
    for (size_t n = nBrace; n > nLimit;) {
        // Comments and strings are passed by.
        while (nPrevious > 0 && blocks[nPrevious - 1].m_nStart >= int(n))
            --nPrevious;
        if (nPrevious > 0 && !m_blockTypes[size_t(blocks[nPrevious - 1].m_nType)].m_bNested &&
            blocks[nPrevious - 1].m_nEnd >= int(n) - 1) {
            n = size_t(blocks[nPrevious - 1].m_nStart);
            --nPrevious;
            continue;
        }
        const char16_t ch = text[n - 1];
        if (IsBlank(ch)) {
            --n;
            continue;
        }
        if (ch == u';' || ch == u'{' || ch == u'}')
            return;
        if (nHeaderEnd == 0)
            nHeaderEnd = n;
        if (m_strWordDelimiters.Find(ch) >= 0) {
            chAfter = ch;
            --n;
            continue;
        }
        size_t nWord = n;
        while (nWord > nLimit && m_strWordDelimiters.Find(text[nWord - 1]) < 0)
            --nWord;
        const CString strWord{std::u16string(text.substr(nWord, n - nWord))};
        const bool bKeyword = std::any_of(type.m_keywords.begin(), type.m_keywords.end(), [&](const CString& strKey) {
            return m_bCaseSensitive ? strKey == strWord : strKey.CompareNoCase(strWord) == 0;
        });
        if (bKeyword || chAfter == u'(') {
            nStart = int(nHeaderEnd);
            nNameLength = int(nHeaderEnd - nWord);
            return;
        }
        chAfter = text[nWord];
        n = nWord;
    }
}

// --- The tree

void CZynOutlineParser::ReplaceNodes(std::u16string_view text, int nOffset, const Scan& scan, size_t nFirstBlock,
                                     CZynOutlineNode* pParent, size_t nFirstChild, size_t nEndChild,
                                     CZynOutlineChanges& changes) const
{
    // Nodes whose block is still there stay what they are, collapsed or with the host's data.
    const auto key = [](int nStart, int nEnd) { return (ULONGLONG(UINT(nStart)) << 32) | UINT(nEnd); };
    std::unordered_map<ULONGLONG, std::unique_ptr<CZynOutlineNode>> old;
    const auto first = pParent->m_children.begin() + ptrdiff_t(nFirstChild);
    const auto end = pParent->m_children.begin() + ptrdiff_t(nEndChild);
    std::vector<CZynOutlineNode*> nodes(first, end);
    pParent->m_children.erase(first, end);
    while (!nodes.empty()) {
        CZynOutlineNode* pNode = nodes.back();
        nodes.pop_back();
        nodes.insert(nodes.end(), pNode->m_children.begin(), pNode->m_children.end());
        pNode->m_children.clear();
        auto& pSlot = old[key(pNode->m_nStart, pNode->m_nEnd)];
        if (pSlot)
            changes.m_removed.push_back(std::move(pSlot));
        pSlot.reset(pNode);
    }

    const BOOL bOneLineBlocks = m_pOwner && m_pOwner->m_bOutlineOneLineBlocks;
    for (size_t n = nFirstBlock; n < scan.m_blocks.size(); ++n) {
        const Block& block = scan.m_blocks[n];
        const BlockType& type = m_blockTypes[size_t(block.m_nType)];
        if (type.m_bIgnore)
            continue;
        int nStart = 0, nNameLength = 0;
        FindHeader(text, scan.m_blocks, n, nStart, nNameLength);
        const std::u16string_view inside = text.substr(size_t(nStart), size_t(block.m_nEnd - nStart));
        if (!bOneLineBlocks && inside.find(u'\n') == inside.npos)
            continue;
        const auto it = old.find(key(nOffset + nStart, nOffset + block.m_nEnd));
        if (it != old.end() && it->second && it->second->m_nBlockType == block.m_nType) {
            CZynOutlineNode* pNode = it->second.release();
            pNode->m_nNameLength = nNameLength;
            pNode->m_nFlags = CZynOutlineBaseNode::Complete;
            pParent->InsertNode(pNode);
            continue;
        }
        auto* pNode = new CZynOutlineNode;
        pNode->m_nStart = nOffset + nStart;
        pNode->m_nEnd = nOffset + block.m_nEnd;
        pNode->m_nNameLength = nNameLength;
        pNode->m_strReplace = type.m_strReplace;
        pNode->m_nBlockType = block.m_nType;
        pParent->InsertNode(pNode, &changes);
    }
    for (auto& [nKey, pNode] : old)
        if (pNode)
            changes.m_removed.push_back(std::move(pNode));
}

// Mostly little needs to be read: from the block before the change to the end of the one behind it.
bool CZynOutlineParser::ParseBetween(const CZynEditText& text, int nStart, int nEnd, CZynOutlineNode* pParent,
                                     bool bRoot, CZynOutlineChanges& changes, int nMaxLength) const
{
    const auto& children = pParent->m_children;
    const size_t nFirst = pParent->FindChild(nStart);
    size_t nNext = nFirst;
    while (nNext < children.size() && children[nNext]->m_nStart - children[nNext]->m_nNameLength <= nEnd)
        ++nNext;
    const CZynOutlineNode* pNext = nNext < children.size() ? children[nNext] : nullptr;
    if (!bRoot && (nFirst == 0 || !pNext))
        return false;
    const int nFrom = nFirst > 0 ? children[nFirst - 1]->m_nEnd + 1 : 0;
    const int nTo = pNext ? pNext->m_nEnd + 1 : text.GetLength();
    if (nTo - nFrom > nMaxLength || nTo > text.GetLength())
        return false;
    const std::u16string_view part = text.View(nFrom, nTo - nFrom);
    const Scan scan = ScanRange(part);
    const bool bSameEnd = !pNext || std::any_of(scan.m_blocks.begin(), scan.m_blocks.end(), [&](const Block& block) {
        return block.m_nType == pNext->m_nBlockType && nFrom + block.m_nEnd == pNext->m_nEnd;
    });
    if (!scan.m_bBalanced || !bSameEnd)
        return false;
    ReplaceNodes(part, nFrom, scan, 0, pParent, nFirst, pNext ? nNext + 1 : nNext, changes);
    return true;
}

BOOL CZynOutlineParser::Parse(const CZynEditText& text, int nStart, int nLength, CZynOutlineNode* pRoot,
                              CZynOutlineChanges& changes, int nMaxLength)
{
    // The innermost block around the change with all its parents. As long as such a block is balanced in itself,
    // nothing outside can have changed. Delimiters may reach a little beyond the change.
    constexpr int reach = 8;
    std::vector<CZynOutlineNode*> around;
    pRoot->ForEach(nStart, nStart + nLength, [&](CZynOutlineNode* pNode) {
        if (pNode->m_nStart + reach >= nStart || pNode->m_nEnd < nStart + nLength + reach)
            return false;
        around.push_back(pNode);
        return true;
    });
    if (ParseBetween(text, nStart - reach, nStart + nLength + reach, around.empty() ? pRoot : around.back(),
                     around.empty(), changes, nMaxLength))
        return TRUE;
    for (; !around.empty(); around.pop_back()) {
        CZynOutlineNode* pNode = around.back();
        if (pNode->m_nBlockType < 0 || pNode->m_nBlockType >= int(m_blockTypes.size()) ||
            !m_blockTypes[size_t(pNode->m_nBlockType)].m_bNested || pNode->m_nEnd >= text.GetLength())
            continue;
        const int nCount = pNode->m_nEnd + 1 - pNode->m_nStart;
        if (nCount > nMaxLength)
            return FALSE;
        const std::u16string_view part = text.View(pNode->m_nStart, nCount);
        const Scan scan = ScanRange(part);
        // Comments may stand between a header and its block.
        const auto own = std::find_if(scan.m_blocks.begin(), scan.m_blocks.end(),
                                      [&](const Block& block) { return block.m_nType == pNode->m_nBlockType; });
        if (scan.m_bBalanced && own != scan.m_blocks.end() && own->m_nEnd == nCount - 1) {
            ReplaceNodes(part, pNode->m_nStart, scan, size_t(own - scan.m_blocks.begin()) + 1, pNode, 0,
                         pNode->m_children.size(), changes);
            return TRUE;
        }
    }
    if (text.GetLength() > nMaxLength)
        return FALSE;
    const std::u16string_view all = text.View(0, text.GetLength());
    ReplaceNodes(all, 0, ScanRange(all), 0, pRoot, 0, pRoot->m_children.size(), changes);
    return TRUE;
}
