// From offsets to lines, columns and points, and back.

#include <algorithm>

#include "editor/ZynEditCtrl.h"

// --- Collapsed blocks

void CZynEditCtrl::OnCollapsedRangesChanged()
{
    m_bCollapsedValid = FALSE;
}

void CZynEditCtrl::UpdateCollapsedRanges() const
{
    if (m_bCollapsedValid)
        return;
    m_bCollapsedValid = TRUE;
    m_collapsed.clear();
    m_hiddenLines.clear();
    if (m_bOutlining && !m_bManyChanges)
        CollectCollapsedRanges(m_collapsed);
    int nHidden = 0;
    for (const CZynEditRange& range : m_collapsed) {
        const int nLine = m_text.LineFromOffset(range.m_nStart);
        nHidden += m_text.LineFromOffset(std::min(range.m_nEnd + 1, m_text.GetLength())) - nLine;
        m_hiddenLines.emplace_back(nLine, nHidden);
    }
}

const std::vector<CZynEditRange>& CZynEditCtrl::GetCollapsedRanges() const
{
    UpdateCollapsedRanges();
    return m_collapsed;
}

const CZynEditRange* CZynEditCtrl::FindCollapsedRange(int nOffset) const
{
    UpdateCollapsedRanges();
    auto it = std::upper_bound(m_collapsed.begin(), m_collapsed.end(), nOffset,
                               [](int nValue, const CZynEditRange& range) { return nValue < range.m_nStart; });
    if (it == m_collapsed.begin())
        return nullptr;
    --it;
    return nOffset <= it->m_nEnd ? &*it : nullptr;
}

// --- Lines

int CZynEditCtrl::GetLineStart(int nOffset, BOOL bSkipCollapsed) const
{
    int nStart = m_text.GetLineStart(m_text.LineFromOffset(std::clamp(nOffset, 0, m_text.GetLength())));
    while (bSkipCollapsed && nStart > 0) {
        const CZynEditRange* pRange = FindCollapsedRange(nStart - 1);
        if (!pRange)
            break;
        nStart = m_text.GetLineStart(m_text.LineFromOffset(pRange->m_nStart));
    }
    return nStart;
}

int CZynEditCtrl::GetLineEnd(int nOffset, BOOL bSkipCollapsed) const
{
    const int nLength = m_text.GetLength();
    int nEnd = m_text.GetLineEnd(m_text.LineFromOffset(std::clamp(nOffset, 0, nLength)));
    while (bSkipCollapsed && nEnd < nLength) {
        const CZynEditRange* pRange = FindCollapsedRange(nEnd);
        if (!pRange)
            break;
        nEnd = m_text.GetLineEnd(m_text.LineFromOffset(std::min(pRange->m_nEnd + 1, nLength)));
    }
    return nEnd;
}

int CZynEditCtrl::GetLineCount(BOOL bVisible) const
{
    const int nLines = m_text.GetLineFeedCount() + 1;
    if (!bVisible)
        return nLines;
    UpdateCollapsedRanges();
    return m_hiddenLines.empty() ? nLines : nLines - m_hiddenLines.back().second;
}

int CZynEditCtrl::OffsetToLine(int nOffset, BOOL bVisible) const
{
    const int nLine = m_text.LineFromOffset(std::clamp(nOffset, 0, m_text.GetLength()));
    if (!bVisible)
        return nLine;
    UpdateCollapsedRanges();
    const auto it = std::lower_bound(m_hiddenLines.begin(), m_hiddenLines.end(), nLine,
                                     [](const auto& hidden, int nValue) { return hidden.first < nValue; });
    if (it == m_hiddenLines.begin())
        return nLine;
    const int nBefore = it - m_hiddenLines.begin() > 1 ? (it - 2)->second : 0;
    const int nOwn = (it - 1)->second - nBefore;
    return nLine - nBefore - std::min(nOwn, nLine - (it - 1)->first);
}

int CZynEditCtrl::LineToOffset(int nLine, BOOL bVisible) const
{
    if (nLine <= 0)
        return 0;
    if (bVisible) {
        UpdateCollapsedRanges();
        // The last block that begins on a visible line above this one.
        int nHidden = 0;
        size_t nFirst = 0, nCount = m_hiddenLines.size();
        while (nCount > 0) {
            const size_t nHalf = nCount / 2;
            const size_t n = nFirst + nHalf;
            if (m_hiddenLines[n].first - (n > 0 ? m_hiddenLines[n - 1].second : 0) < nLine) {
                nHidden = m_hiddenLines[n].second;
                nFirst = n + 1;
                nCount -= nHalf + 1;
            } else {
                nCount = nHalf;
            }
        }
        nLine += nHidden;
    }
    return nLine > m_text.GetLineFeedCount() ? -1 : m_text.GetLineStart(nLine);
}

int CZynEditCtrl::CountChar(const CString& strText, char16_t ch)
{
    const LPCTSTR lpszText = strText;
    return int(std::count(lpszText, lpszText + strText.GetLength(), ch));
}

int CZynEditCtrl::CountChar(char16_t ch, int nStart, int nEnd, BOOL bSkipCollapsed) const
{
    nStart = std::max(nStart, 0);
    nEnd = std::min(nEnd, m_text.GetLength());
    int nCount = 0;
    for (int n = nStart; n < nEnd; ++n) {
        const CZynEditRange* pRange = bSkipCollapsed ? FindCollapsedRange(n) : nullptr;
        if (pRange)
            n = pRange->m_nEnd;
        else if (m_text[n] == ch)
            ++nCount;
    }
    return nCount;
}

// --- Columns

int CZynEditCtrl::OffsetToColumn(int nOffset, BOOL bCollapsed) const
{
    nOffset = std::clamp(nOffset, 0, m_text.GetLength());
    const int nStart = GetLineStart(nOffset, bCollapsed);
    if (!m_bKeepTabs && m_collapsed.empty())
        return nOffset - nStart;
    int nColumn = 0;
    for (int n = nStart; n < nOffset; ++n) {
        const CZynEditRange* pRange = bCollapsed ? FindCollapsedRange(n) : nullptr;
        if (pRange) {
            nColumn += GetCollapsedColumns(pRange->m_nStart);
            n = pRange->m_nEnd;
        } else if (m_bKeepTabs && m_text[n] == u'\t') {
            nColumn += m_nTabSize - nColumn % m_nTabSize;
        } else {
            ++nColumn;
        }
    }
    return nColumn;
}

int CZynEditCtrl::ColumnToOffset(int nColumn, int nLineOffset) const
{
    const int nEnd = GetLineEnd(nLineOffset, TRUE);
    int n = GetLineStart(nLineOffset, TRUE);
    for (int nReached = 0; n < nEnd && nReached < nColumn;) {
        const CZynEditRange* pRange = FindCollapsedRange(n);
        if (pRange) {
            nReached += GetCollapsedColumns(pRange->m_nStart);
            n = pRange->m_nEnd + 1;
            continue;
        }
        nReached += m_bKeepTabs && m_text[n] == u'\t' ? m_nTabSize - nReached % m_nTabSize : 1;
        ++n;
    }
    if (n > 0 && n < nEnd && (m_text[n] & 0xFC00) == 0xDC00 && (m_text[n - 1] & 0xFC00) == 0xD800)
        ++n;
    return std::min(n, nEnd);
}

int CZynEditCtrl::SkipBlanks(int nOffset) const
{
    while (nOffset < m_text.GetLength() && m_text[nOffset] != u'\n' && m_strBlanks.Find(m_text[nOffset]) >= 0)
        ++nOffset;
    return nOffset;
}

int CZynEditCtrl::GetCurrLineStart() const
{
    return GetLineStart(m_nCaret, TRUE);
}

int CZynEditCtrl::GetCurrLineFirstChar() const
{
    return SkipBlanks(GetCurrLineStart());
}

void CZynEditCtrl::UpdateMaxLineLength()
{
    m_bLongestLineDirty = FALSE;
    // Through a buffer: the text itself may lie in two pieces.
    char16_t buffer[4096];
    int nLongest = 0, nColumn = 0;
    for (int nOffset = 0; nOffset < m_text.GetLength();) {
        const int nCount = std::min(int(std::size(buffer)), m_text.GetLength() - nOffset);
        m_text.Copy(nOffset, nCount, buffer);
        nOffset += nCount;
        for (int n = 0; n < nCount; ++n) {
            const char16_t ch = buffer[n];
            if (ch > u'\n') {
                ++nColumn;
            } else if (ch == u'\n') {
                nLongest = std::max(nLongest, nColumn);
                nColumn = 0;
            } else {
                nColumn += ch == u'\t' && m_bKeepTabs ? m_nTabSize - nColumn % m_nTabSize : 1;
            }
        }
    }
    m_nLongestLine = std::max(nLongest, nColumn);
}

void CZynEditCtrl::UpdateLineWidth(int nOffset)
{
    if (!m_bLongestLineDirty)
        m_nLongestLine = std::max(m_nLongestLine, OffsetToColumn(GetLineEnd(nOffset), FALSE));
}

// --- Points

int CZynEditCtrl::GetItemWidth(int nOffset, int nX, int& nNext) const
{
    if (const CZynEditRange* pRange = FindCollapsedRange(nOffset)) {
        nNext = pRange->m_nEnd + 1;
        return GetCollapsedWidth(pRange->m_nStart);
    }
    nNext = nOffset + 1;
    int nLength = 0;
    if (const CZynEditSymbol* pSymbol = m_bSymbols ? FindSymbol(nOffset, TRUE, nLength) : nullptr) {
        IMAGEINFO info{};
        if (m_pSymbolImages && m_pSymbolImages->GetImageInfo(pSymbol->m_nImage, &info)) {
            nNext = nOffset + 1 + nLength;
            return info.rcImage.right - info.rcImage.left;
        }
    }
    const char16_t ch = m_text[nOffset];
    if (ch == u'\t' && m_bKeepTabs)
        return m_nTabWidth - nX % m_nTabWidth;
    if ((ch & 0xFC00) == 0xD800 && nNext < m_text.GetLength() && (m_text[nNext] & 0xFC00) == 0xDC00)
        return GetCharWidth(0x10000 + ((char32_t(ch) & 0x3FF) << 10) + (m_text[nNext++] & 0x3FF));
    return GetCharWidth(ch);
}

CPoint CZynEditCtrl::OffsetToPoint(int nOffset, int* pnColumn, int* pnLine, int* pnHorzScroll) const
{
    nOffset = std::clamp(nOffset, 0, m_text.GetLength());
    const int nLine = OffsetToLine(nOffset, TRUE);
    int nWidth = 0;
    for (int n = GetLineStart(nOffset, TRUE), nNext = n; n < nOffset; n = nNext) {
        const int nItem = m_nTabWidth > 0 ? GetItemWidth(n, nWidth, nNext) : (++nNext, 0);
        if (nNext > nOffset)
            break; // inside a block or character: what begins there
        nWidth += nItem;
    }
    const int nScrolled = m_nHorzScroll * m_nMaxCharWidth;
    const int nLeft = m_rectText.left + m_nTextIndent;
    CPoint point(std::max(nLeft - nScrolled, nLeft + nWidth - nScrolled - 1),
                 m_rectText.top + (nLine - m_nFirstVisibleLine) * m_nLineHeight);
    if (pnColumn)
        *pnColumn = OffsetToColumn(nOffset);
    if (pnLine)
        *pnLine = nLine;
    if (pnHorzScroll) {
        *pnHorzScroll = m_nHorzScroll;
        if (m_nMaxCharWidth > 0 && m_nWidthOfW > 0) {
            if (point.x < nLeft + m_nMaxCharWidth && m_nHorzScroll > 0) {
                *pnHorzScroll = nWidth / m_nMaxCharWidth - m_nLeftScrollMargin;
            } else if (point.x > m_rectText.right - m_nMaxCharWidth) {
                const int nJump = std::max(1, m_rectText.Width() / m_nWidthOfW * m_nHorzJump / 100);
                *pnHorzScroll = m_nHorzScroll + nJump + (point.x - m_rectText.right) / m_nMaxCharWidth;
            }
            *pnHorzScroll = std::max(0, *pnHorzScroll);
        }
    }
    return point;
}

int CZynEditCtrl::HitTest(CPoint& point, BOOL bUpdatePoint, BOOL bAllowOutside) const
{
    if (m_nLineHeight == 0 || (!bAllowOutside && !m_rectText.PtInRect(point)))
        return -1;
    const int nY = point.y - m_rectText.top + m_nFirstVisibleLine * m_nLineHeight;
    int nOffset = LineToOffset(std::max(0, nY) / m_nLineHeight, TRUE);
    if (nOffset == -1) {
        nOffset = m_text.GetLength();
    } else {
        const int nEnd = GetLineEnd(nOffset, TRUE);
        const int nWanted = point.x - m_rectText.left - m_nTextIndent + m_nHorzScroll * m_nMaxCharWidth;
        for (int nX = 0, nNext = nOffset; nOffset < nEnd; nOffset = nNext) {
            const int nWidth = GetItemWidth(nOffset, nX, nNext);
            if (nWanted < nX + (nWidth + 1) / 2)
                break;
            nX += nWidth;
        }
        nOffset = std::min(nOffset, nEnd);
    }
    if (bUpdatePoint)
        point = OffsetToPoint(nOffset);
    return nOffset;
}

// --- Words

BOOL CZynEditCtrl::GetWordBounds(int nOffset, int& nStart, int& nEnd) const
{
    const int nLength = m_text.GetLength();
    nStart = nEnd = std::clamp(nOffset, 0, nLength);
    if (nLength == 0 || nOffset < 0)
        return FALSE;
    int n = std::min(nOffset, nLength - 1);
    while (n > 0 && m_strBlanks.Find(m_text[n]) >= 0)
        --n;
    nStart = n;
    while (nStart > 0 && !IsWordDelimiter(m_text[nStart - 1]))
        --nStart;
    nEnd = n;
    while (nEnd < nLength && !IsWordDelimiter(m_text[nEnd]))
        ++nEnd;
    return nEnd > nStart;
}

BOOL CZynEditCtrl::GetCurrLineText(CString& strText) const
{
    const int nStart = GetLineStart(m_nCaret);
    strText = GetRange(nStart, GetLineEnd(m_nCaret));
    return TRUE;
}

CString CZynEditCtrl::GetWordAtPoint(CPoint point) const
{
    CPoint ptChar = point;
    const int nOffset = HitTest(ptChar, TRUE);
    int nStart = 0, nEnd = 0;
    if (nOffset == -1 || std::abs(ptChar.x - point.x) > m_nMaxCharWidth || !GetWordBounds(nOffset, nStart, nEnd))
        return CString();
    return GetRange(nStart, nEnd);
}

// --- Search

BOOL CZynEditCtrl::CompareStrings(const char16_t* pszFirst, const char16_t* pszSecond, int nLength, BOOL bMatchCase)
{
    if (bMatchCase)
        return std::equal(pszFirst, pszFirst + nLength, pszSecond);
    return std::equal(pszFirst, pszFirst + nLength, pszSecond, [](char16_t chFirst, char16_t chSecond) {
        return chFirst == chSecond || towlower(wint_t(chFirst)) == towlower(wint_t(chSecond));
    });
}

int CZynEditCtrl::FindString(const CZynEditText& text, const CString& strFind, int nStart, int nStop, BOOL bMatchCase,
                             BOOL bForward, BOOL bWholeWord, const CString& strDelimiters)
{
    const int nLength = text.GetLength();
    const int nFind = strFind.GetLength();
    if (nFind == 0 || nStart < 0 || nStart >= nLength)
        return -1;
    const LPCTSTR lpszFind = strFind;
    const char16_t chFirst = lpszFind[0];
    const char16_t chOther = bMatchCase                                     ? chFirst
                             : towlower(wint_t(chFirst)) == wint_t(chFirst) ? char16_t(towupper(wint_t(chFirst)))
                                                                            : char16_t(towlower(wint_t(chFirst)));
    const auto isDelimiter = [&](int nOffset) { return strDelimiters.Find(text[nOffset]) >= 0; };
    const int nLast =
        bForward ? (nStop == -1 ? nLength - nFind : std::min(nStop, nLength - nFind)) : std::max(nStop, 0);
    if (!bForward)
        nStart = std::min(nStart, nLength - nFind);
    const std::u16string_view all = text.View(0, nLength);
    for (int n = nStart; bForward ? n <= nLast : n >= nLast; n += bForward ? 1 : -1) {
        const char16_t ch = all[size_t(n)];
        if ((ch != chFirst && ch != chOther) || !CompareStrings(&all[size_t(n)], lpszFind, nFind, bMatchCase))
            continue;
        if (!bWholeWord || strDelimiters.IsEmpty() ||
            ((n == 0 || isDelimiter(n - 1)) && (n + nFind == nLength || isDelimiter(n + nFind))))
            return n;
    }
    return -1;
}
