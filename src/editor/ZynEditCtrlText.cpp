// Draws the text: line by line, in runs of one look.

#include <algorithm>

#include "editor/ZynEditCtrl.h"
#include "editor/ZynEditMarker.h"

namespace
{

constexpr COLORREF NoColor = COLORREF(-1);

struct Look {
    COLORREF clrText = 0;
    COLORREF clrBack = 0;
    bool bLink = false;

    bool operator==(const Look&) const = default;
};

struct Run {
    int nLeft = 0;
    int nWidth = 0;
    int nOffset = 0;
    std::u16string strText; // empty: only ground, or the box or image that stands at the offset
    bool bTab = false;
    const CZynEditRange* pCollapsed = nullptr;
    const CZynEditSymbol* pSymbol = nullptr;
    Look look;
};

class TextPainter
{
public:
    TextPainter(CZynEditCtrl& edit, CDC* pDC, const CRect& rectClip, int nFirst, int nLast)
        : m_edit(edit), m_pDC(pDC), m_rectClip(rectClip), m_bDark(edit.m_bDarkBackground && !edit.m_bPrinting)
    {
        m_default = {edit.GetDefaultTextColor(), edit.GetDefaultBackColor()};
        m_selected = m_default;
        edit.OnApplySelectionColors(m_selected.clrText, m_selected.clrBack);
        if (!edit.m_bPrinting) {
            if (edit.m_bColumnSelection)
                m_rectSelection = edit.GetColumnSelectionRect();
            else
                m_selection = edit.GetSelRange();
        }
        m_bHiliteMarkers = edit.HasMarkers(CZynEditMarker::Hilite);
        m_bLineMarkers = edit.HasMarkers(CZynEditMarker::LineColor);
        FindBlocks(nFirst, nLast);
    }

    void DrawLine(int nStart, int nTop)
    {
        m_runs.clear();
        m_nTop = nTop;
        m_nBottom = nTop + m_edit.m_nLineHeight;
        const int nEnd = m_edit.GetLineEnd(nStart, TRUE);
        const int nLine = m_edit.OffsetToLine(nStart);
        FindLinks(nStart, nEnd);
        m_lineMarker = {NoColor, NoColor};
        m_bLineMarker =
            m_bLineMarkers && m_edit.GetLineColorMarkerColors(nLine, m_lineMarker.clrText, m_lineMarker.clrBack);

        const int nLeft = m_edit.m_rectText.left + m_edit.m_nTextIndent - m_edit.m_nHorzScroll * m_edit.m_nMaxCharWidth;
        int nWidth = 0;
        m_nWordEnd = nStart;
        for (int n = nStart, nNext = n; n < nEnd && nLeft + nWidth < m_rectClip.right; n = nNext) {
            const int nItem = m_edit.GetItemWidth(n, nWidth, nNext);
            Add(n, nNext, nLeft + nWidth, nItem);
            nWidth += nItem;
        }

        const int nTextEnd = nLeft + nWidth;
        if (m_bLineMarkers && nTextEnd < m_edit.m_rectText.right)
            m_edit.OnDrawLineColorMarkers(
                m_pDC, nLine,
                CRect(std::max<int>(nTextEnd, m_edit.m_rectText.left), m_nTop, m_edit.m_rectText.right, m_nBottom));
        // Grounds first: italic letters lean over into the next run.
        for (const Run& run : m_runs)
            if (run.look.clrBack != m_default.clrBack)
                m_pDC->FillSolidRect(run.nLeft, m_nTop, run.nWidth, m_nBottom - m_nTop, run.look.clrBack);
        if (nEnd < m_edit.GetLength() && nEnd >= m_selection.m_nStart && nEnd < m_selection.m_nEnd)
            m_pDC->FillSolidRect(nTextEnd, m_nTop, m_edit.m_nAvgCharWidth, m_nBottom - m_nTop, m_selected.clrBack);
        for (const Run& run : m_runs)
            DrawRun(run);
        if (m_edit.m_bErrorWords && !m_edit.m_bPrinting)
            CheckWords();
    }

private:
    void FindBlocks(int nFirst, int nLast)
    {
        // A line that ends with the escape character goes on in the next one.
        while (nFirst > 1 && m_edit.m_strEscapeChar.Find(m_edit.m_text[nFirst - 2]) >= 0)
            nFirst = m_edit.GetLineStart(nFirst - 1);
        CZynFoundColorBlock outer;
        if (nFirst > 0 && m_edit.IsInsideMultiLineBlock(nFirst, outer)) {
            m_blocks.push_back(outer);
            nFirst = outer.m_nEnd;
        }
        if (nFirst < nLast)
            m_edit.FindColorBlocks(nFirst, nLast, m_blocks);
    }

    void FindLinks(int nStart, int nEnd)
    {
        m_links.clear();
        if (!m_edit.m_bHyperlinks)
            return;
        for (int n = nStart; n < nEnd;) {
            n = m_edit.SkipBlanks(n);
            int nWordEnd = n;
            while (nWordEnd < nEnd && m_edit.m_strBlanks.Find(m_edit.m_text[nWordEnd]) < 0)
                ++nWordEnd;
            CString strUrl;
            int nOffset = -1;
            while (n < nWordEnd && m_edit.FindHyperlink(n, nWordEnd, strUrl, nOffset) && strUrl.GetLength() > 0) {
                m_links.push_back({nOffset, nOffset + strUrl.GetLength()});
                n = nOffset + strUrl.GetLength();
            }
            n = std::max(nWordEnd, n + 1);
        }
    }

    bool IsSelected(int nOffset, int nLeft, int nWidth) const
    {
        if (m_edit.m_bColumnSelection)
            return m_rectSelection.top < m_nBottom && m_rectSelection.bottom > m_nTop &&
                   m_rectSelection.left < nLeft + nWidth && m_rectSelection.right > nLeft;
        return nOffset >= m_selection.m_nStart && nOffset < m_selection.m_nEnd;
    }

    const CZynFoundColorBlock* BlockAt(int nOffset)
    {
        while (m_nBlock < m_blocks.size() && m_blocks[m_nBlock].m_nEnd <= nOffset)
            ++m_nBlock;
        return m_nBlock < m_blocks.size() && m_blocks[m_nBlock].m_nStart <= nOffset ? &m_blocks[m_nBlock] : nullptr;
    }

    void FindWord(int nOffset)
    {
        const CZynEditText& text = m_edit.m_text;
        m_nWordEnd = nOffset;
        while (m_nWordEnd < text.GetLength() && !m_edit.IsWordDelimiter(text[m_nWordEnd]))
            ++m_nWordEnd;
        m_word = m_default;
        if (m_nWordEnd > nOffset)
            m_edit.GetWordColor(text.Mid(nOffset, m_nWordEnd - nOffset), m_word.clrText, m_word.clrBack);
        else
            ++m_nWordEnd;
    }

    Look LookAt(int nOffset, bool bSelected)
    {
        Look look = m_default;
        const bool bKeepSyntax = m_edit.m_bKeepSyntaxColorsInSelection;
        bool bColored = false;
        if (bSelected && !bKeepSyntax) {
            look = m_selected;
            bColored = true;
        } else if (const CZynFoundColorBlock* pBlock = BlockAt(nOffset)) {
            const COLORREF clr = m_bDark && pBlock->m_clrBack == NoColor ? pBlock->m_clrDark : pBlock->m_clrText;
            if (clr != NoColor)
                look.clrText = clr;
            if (pBlock->m_clrBack != NoColor)
                look.clrBack = pBlock->m_clrBack;
            bColored = true;
        }
        if (m_edit.OnGetCharColors(nOffset, look.clrText, look.clrBack))
            bColored = true;
        if (nOffset >= m_nWordEnd)
            FindWord(nOffset);
        if (!bColored) {
            look = m_word;
            bColored = look != m_default;
        }
        if (m_bHiliteMarkers)
            m_edit.GetHiliteMarkerColors(nOffset, look.clrText, look.clrBack);
        if (!bColored)
            m_edit.OnGetCharDefaultColors(nOffset, look.clrText, look.clrBack);
        for (const CZynEditRange& link : m_links) {
            if (nOffset < link.m_nStart || nOffset >= link.m_nEnd)
                continue;
            look.bLink = true;
            if (!bSelected)
                look.clrText = LinkColor(look.clrText);
        }
        if (m_bLineMarker && !bSelected)
            m_edit.OnApplyLineColorMarkerColors(m_lineMarker.clrText, m_lineMarker.clrBack, look.clrText, look.clrBack);
        if (bSelected && bKeepSyntax)
            look.clrBack = m_selected.clrBack;
        return look;
    }

    COLORREF LinkColor(COLORREF clrText) const
    {
        if (m_edit.m_clrHyperlink == NoColor)
            return m_default.clrText;
        if (!m_edit.m_bHyperlinkColor)
            return clrText;
        if (!m_bDark)
            return m_edit.m_clrHyperlink;
        if (m_edit.m_clrHyperlinkDark == NoColor)
            m_edit.m_clrHyperlinkDark = CZynEditCtrl::MakeDarkModeColor(m_edit.m_clrHyperlink);
        return m_edit.m_clrHyperlinkDark;
    }

    void Add(int nOffset, int nNext, int nLeft, int nWidth)
    {
        const Look look = LookAt(nOffset, IsSelected(nOffset, nLeft, nWidth));
        if (nLeft + nWidth <= m_rectClip.left)
            return;
        const CZynEditRange* pCollapsed = m_edit.m_bOutlining ? m_edit.FindCollapsedRange(nOffset) : nullptr;
        int nLength = 0;
        const CZynEditSymbol* pSymbol =
            m_edit.m_bSymbols && !pCollapsed ? m_edit.FindSymbol(nOffset, TRUE, nLength) : nullptr;
        const bool bTab = !pCollapsed && !pSymbol && m_edit.m_text[nOffset] == u'\t';
        const bool bText = !pCollapsed && !pSymbol && !bTab;
        if (!bText || m_runs.empty() || m_runs.back().strText.empty() || m_runs.back().look != look)
            m_runs.push_back({nLeft, 0, nOffset, {}, bTab, pCollapsed, pSymbol, look});
        Run& run = m_runs.back();
        run.nWidth = nLeft + nWidth - run.nLeft;
        if (bText)
            for (int n = nOffset; n < nNext; ++n)
                run.strText += m_edit.m_text[n];
    }

    void DrawRun(const Run& run)
    {
        const CRect rect(run.nLeft, m_nTop, run.nLeft + run.nWidth, m_nBottom);
        if (run.pCollapsed) {
            if (const CZynOutlineNode* pNode = m_edit.GetCollapsedBlockAt(run.nOffset))
                m_edit.DrawCollapsedText(m_pDC, pNode, rect, run.look.clrText, NoColor);
            return;
        }
        if (run.pSymbol) {
            if (!m_edit.OnDrawSymbolImage(m_pDC, rect.TopLeft(), *run.pSymbol) && m_edit.m_pSymbolImages)
                m_edit.m_pSymbolImages->Draw(m_pDC, run.pSymbol->m_nImage, rect.TopLeft(), ILD_TRANSPARENT);
            return;
        }
        if (run.bTab) {
            if (m_edit.m_bShowWhitespace && !m_edit.m_bPrinting)
                m_edit.OnDrawTextRun(m_pDC, u"\t", rect, run.nLeft, NoColor);
            return;
        }
        m_pDC->SetTextColor(run.look.clrText);
        CFont* pOldFont = run.look.bLink ? m_edit.SelectFont(m_pDC, TRUE) : nullptr;
        m_edit.OnDrawTextRun(m_pDC, CString(run.strText), rect, run.nLeft, NoColor);
        if (pOldFont)
            m_pDC->SelectObject(pOldFont);
    }

    // Runs of different looks that follow each other may share a word.
    void CheckWords()
    {
        for (size_t n = 0; n < m_runs.size();) {
            Run all = m_runs[n++];
            if (all.strText.empty())
                continue;
            for (; n < m_runs.size() && !m_runs[n].strText.empty(); ++n) {
                all.strText += m_runs[n].strText;
                all.nWidth += m_runs[n].nWidth;
            }
            m_edit.CheckDrawnWords(m_pDC, CString(all.strText),
                                   CRect(all.nLeft, m_nTop, all.nLeft + all.nWidth, m_nBottom), all.nOffset, -1);
        }
    }

    CZynEditCtrl& m_edit;
    CDC* m_pDC;
    CRect m_rectClip;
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
    std::vector<CZynEditRange> m_links;
    bool m_bLineMarker = false;
    Look m_lineMarker;
    int m_nWordEnd = 0;
    Look m_word;
};

}

void CZynEditCtrl::OnDrawText(CDC* pDC)
{
    if (m_text.IsEmpty() || m_nLineHeight == 0)
        return;
    CRect rect = m_rectText;
    if (!m_bPrinting) {
        CRect rectClip;
        pDC->GetClipBox(&rectClip);
        if (!rect.IntersectRect(&rect, &rectClip))
            return;
    }
    const int nFirstLine = m_nFirstVisibleLine + (rect.top - m_rectText.top) / m_nLineHeight;
    const int nLastLine =
        std::min(m_nFirstVisibleLine + (rect.bottom - 1 - m_rectText.top) / m_nLineHeight, GetLineCount(TRUE) - 1);
    const int nFirst = LineToOffset(nFirstLine, TRUE);
    if (nFirst == -1 || nLastLine < nFirstLine)
        return;
    const int nLast = GetLineEnd(LineToOffset(nLastLine, TRUE), TRUE);

    const COLORREF clrOldText = pDC->GetTextColor();
    const int nOldMode = pDC->SetBkMode(TRANSPARENT);
    if (m_bColumnSelection && !m_bPrinting) {
        COLORREF clrText = GetDefaultTextColor(), clrBack = GetDefaultBackColor();
        OnApplySelectionColors(clrText, clrBack);
        pDC->FillSolidRect(GetColumnSelectionRect(), clrBack);
    }
    TextPainter painter(*this, pDC, rect, nFirst, nLast);
    int nTop = m_rectText.top + (nFirstLine - m_nFirstVisibleLine) * m_nLineHeight;
    for (int nLine = nFirstLine, nOffset = nFirst; nLine <= nLastLine; ++nLine, nTop += m_nLineHeight) {
        painter.DrawLine(nOffset, nTop);
        nOffset = GetLineEnd(nOffset, TRUE) + 1;
    }
    pDC->SetBkMode(nOldMode);
    pDC->SetTextColor(clrOldText);
}

int CZynEditCtrl::OnDrawTextRun(CDC* pDC, const CString& strText, CRect rect, int nTabOrigin, COLORREF clrBack)
{
    if (rect.IsRectEmpty())
        rect.right = rect.left + GetTextExtent(pDC, strText, strText.GetLength()).cx;
    if (clrBack != NoColor)
        pDC->FillSolidRect(&rect, clrBack);
    if (m_bShowWhitespace && !m_bPrinting) {
        const COLORREF clrOld = pDC->SetTextColor(m_bDarkBackground ? RGB(27, 96, 110) : RGB(43, 145, 175));
        CRect rectCell = rect;
        for (int n = 0; n < strText.GetLength(); ++n) {
            const bool bTab = strText[n] == u'\t';
            rectCell.right = rectCell.left + (bTab ? m_nTabWidth - (rectCell.left - nTabOrigin) % m_nTabWidth
                                                   : GetCharWidth(strText[n]));
            rectCell.right = std::min(rectCell.right, rect.right);
            if (bTab || strText[n] == u' ')
                pDC->DrawText(bTab ? u"»" : u"·", 1, &rectCell, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
            rectCell.left = rectCell.right;
        }
        pDC->SetTextColor(clrOld);
    }
    const int nTop = rect.top + m_nLineSpacing / 2;
    if (m_bKeepTabs && strText.Find(u'\t') >= 0)
        pDC->TabbedTextOut(rect.left, nTop, strText, 1, &m_nTabWidth, nTabOrigin);
    else
        pDC->TextOut(rect.left, nTop, strText);
    return rect.Width();
}

CSize CZynEditCtrl::GetTextExtent(CDC* pDC, LPCTSTR lpszText, int nLength) const
{
    const CString strText(lpszText, nLength);
    if (m_bKeepTabs && m_nTabWidth > 0 && strText.Find(u'\t') >= 0)
        return pDC->GetTabbedTextExtent(strText, 1, const_cast<int*>(&m_nTabWidth));
    return pDC->GetTextExtent(lpszText, nLength);
}

void CZynEditCtrl::OnDrawLineColorMarkers(CDC* pDC, int nLine, CRect rect)
{
    UINT nPriority = 0;
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* pMarker = dynamic_cast<CZynLineColorMarker*>(m_markers.GetNext(pos));
        if (!pMarker || !pMarker->m_bFullLine || pMarker->IsInLineRange(nLine, nLine) == CZynEditMarker::Outside)
            continue;
        if (pMarker->m_nPriority < nPriority)
            return;
        nPriority = pMarker->m_nPriority;
        COLORREF clrText = NoColor, clrBack = NoColor;
        pMarker->GetColors(m_bDarkBackground && !m_bPrinting, clrText, clrBack);
        pDC->FillSolidRect(&rect, clrBack == NoColor ? GetDefaultBackColor() : clrBack);
    }
}
