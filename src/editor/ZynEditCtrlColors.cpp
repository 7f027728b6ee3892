// Which colours the editor draws in: its own, else the theme's, else those of a plain window.

#include <algorithm>

#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynEditMarker.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr COLORREF NoColor = COLORREF(-1);

CZynVisualManager& Theme()
{
    return *CZynVisualManager::GetInstance();
}

COLORREF FirstColor(std::initializer_list<COLORREF> colors)
{
    for (COLORREF clr : colors)
        if (clr != NoColor)
            return clr;
    return NoColor;
}

}

COLORREF CZynEditCtrl::GetDefaultTextColor() const
{
    if (m_bPrinting)
        return RGB(0, 0, 0);
    auto* pThis = const_cast<CZynEditCtrl*>(this);
    return FirstColor({m_clrText, Theme().GetEditorTextColor(pThis), ::GetSysColor(COLOR_WINDOWTEXT)});
}

COLORREF CZynEditCtrl::GetDefaultBackColor() const
{
    if (m_bPrinting)
        return RGB(255, 255, 255);
    if (m_clrBack != NoColor)
        return m_clrBack;
    LOGBRUSH brush{};
    const HBRUSH hBrush = Theme().GetEditorBackBrush(const_cast<CZynEditCtrl*>(this));
    if (hBrush && ::GetObjectW(hBrush, sizeof(brush), &brush) && brush.lbStyle == BS_SOLID)
        return brush.lbColor;
    return ::GetSysColor(COLOR_WINDOW);
}

COLORREF CZynEditCtrl::GetDimTextColor() const
{
    auto* pThis = const_cast<CZynEditCtrl*>(this);
    const COLORREF clrTheme =
        HasEditFocus() ? Theme().GetEditorDimTextColorFocused(pThis) : Theme().GetEditorDimTextColor(pThis);
    return FirstColor({m_clrLineNumberText, m_clrText, clrTheme, RGB(128, 128, 128)});
}

void CZynEditCtrl::GetCurrentLineColors(COLORREF& clrFill, COLORREF& clrBorder, COLORREF& clrFrame) const
{
    auto* pThis = const_cast<CZynEditCtrl*>(this);
    const BOOL bStyled = (m_nCurrentLineStyle ? m_nCurrentLineStyle : Theme().GetEditorCurrentLineStyle(pThis)) > 1;
    clrFrame = FirstColor({Theme().GetEditorCurrentLineFrameColor(pThis), SystemInfo().m_clrBarShadow});
    if (m_clrBack == NoColor) {
        clrBorder = FirstColor({Theme().GetEditorCurrentLineColor(pThis), RGB(232, 232, 232)});
        clrFill = Theme().GetEditorCurrentLineBorderColor(pThis);
        if (clrFill == NoColor)
            clrFill = CZynGdiPainter::IsDarkColor(clrBorder) ? CZynGdiPainter::DarkerColor(clrBorder, 0.2)
                                                             : CZynGdiPainter::LighterColor(clrBorder, 0.06);
    } else {
        const BOOL bDark = CZynGdiPainter::IsDarkColor(m_clrBack);
        clrBorder = bDark ? CZynGdiPainter::LighterColor(m_clrBack, 0.3) : CZynGdiPainter::DarkerColor(m_clrBack, 0.1);
        clrFill = CZynGdiPainter::IsDarkColor(clrBorder) ? CZynGdiPainter::DarkerColor(clrBorder, 0.1)
                                                         : CZynGdiPainter::LighterColor(clrBorder, 0.06);
        // The bar must be seen on its ground.
        if (bDark && CZynGdiPainter::IsDarkColor(clrFrame))
            clrFrame = CZynGdiPainter::SetColorLightness(clrFrame, 0.8);
        else if (CZynGdiPainter::IsLightColor(m_clrBack) && CZynGdiPainter::IsLightColor(clrFrame))
            clrFrame = CZynGdiPainter::DarkerColor(clrFrame, 0.5);
    }
    if (!bStyled)
        clrFill = NoColor;
}

BOOL CZynEditCtrl::GetWordColor(const CString& strWord, COLORREF& clrText, COLORREF& clrBack)
{
    auto it = m_wordColors.find(strWord.GetString());
    if (it == m_wordColors.end()) {
        CString strUpper = strWord;
        strUpper.MakeUpper();
        it = m_wordColors.find(strUpper.GetString());
        if (it == m_wordColors.end() || it->second.m_bCaseSensitive)
            return FALSE;
    }
    const CZynWordColor& color = it->second;
    const BOOL bDark = m_bDarkBackground && !m_bPrinting && color.m_clrBack == NoColor;
    clrText = FirstColor({bDark ? color.m_clrDark : color.m_clrText, GetDefaultTextColor()});
    clrBack = FirstColor({color.m_clrBack, GetDefaultBackColor()});
    return TRUE;
}

BOOL CZynEditCtrl::GetLineColorMarkerColors(int nLine, COLORREF& clrText, COLORREF& clrBack)
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* pMarker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        auto* pColor = dynamic_cast<CZynLineColorMarker*>(pMarker);
        if (!pColor || pColor->IsInLineRange(nLine, nLine) == 0)
            continue;
        pColor->GetColors(m_bDarkBackground && !m_bPrinting, clrText, clrBack);
        return TRUE;
    }
    return FALSE;
}

BOOL CZynEditCtrl::GetHiliteMarkerColors(int nOffset, COLORREF& clrText, COLORREF& clrBack)
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* pMarker = dynamic_cast<CZynHiliteMarker*>(m_markers.GetNext(pos));
        if (!pMarker || nOffset < pMarker->m_nStart || nOffset >= pMarker->m_nEnd)
            continue;
        OnApplyHiliteMarkerColors(pMarker->m_clrText, pMarker->m_clrBack, clrText, clrBack);
        return TRUE;
    }
    return FALSE;
}

void CZynEditCtrl::OnApplySelectionColors(COLORREF& clrText, COLORREF& clrBack)
{
    const BOOL bFocused = HasEditFocus();
    clrBack = FirstColor({bFocused ? m_clrSelBack : m_clrSelBackUnfocused,
                          Theme().GetEditorSelectionBackColor(this, bFocused),
                          ::GetSysColor(bFocused ? COLOR_HIGHLIGHT : COLOR_BTNFACE)});
    if (m_bKeepSyntaxColorsInSelection && Theme().IsEditorLineColorThemed(this))
        return;
    clrText = FirstColor({bFocused ? m_clrSelText : m_clrSelTextUnfocused,
                          Theme().GetEditorSelectionTextColor(this, bFocused),
                          ::GetSysColor(bFocused ? COLOR_HIGHLIGHTTEXT : COLOR_BTNTEXT)});
}

void CZynEditCtrl::OnApplyLineColorMarkerColors(COLORREF clrMarkerText, COLORREF clrMarkerBack, COLORREF& clrText,
                                                COLORREF& clrBack)
{
    if (clrMarkerBack != NoColor)
        clrBack = clrMarkerBack;
    if (clrMarkerText != NoColor && !m_bKeepTextUnderLineMarkers)
        clrText = clrMarkerText;
}

void CZynEditCtrl::OnApplyHiliteMarkerColors(COLORREF clrMarkerText, COLORREF clrMarkerBack, COLORREF& clrText,
                                             COLORREF& clrBack)
{
    if (clrMarkerBack != NoColor)
        clrBack = clrMarkerBack;
    if (clrMarkerText != NoColor && !m_bKeepTextUnderHiliteMarkers)
        clrText = clrMarkerText;
}

// --- Blocks of one colour

namespace
{

class BlockScanner
{
public:
    BlockScanner(const CZynEditCtrl& edit, int nStart, int nEnd)
        : m_edit(edit), m_nOffset(nStart), m_strText(edit.GetRange(nStart, nEnd)), m_strUpper(m_strText)
    {
        for (POSITION pos = edit.m_colorBlocks.GetHeadPosition(); pos;) {
            m_blocks.push_back(&edit.m_colorBlocks.GetNext(pos));
            if (!m_blocks.back()->m_bCaseSensitive)
                m_bUpper = true;
        }
        for (POSITION pos = edit.m_escapeSequences.GetHeadPosition(); pos;)
            m_escapes.push_back(&edit.m_escapeSequences.GetNext(pos));
        if (m_bUpper)
            m_strUpper.MakeUpper();
    }

    void Find(std::vector<CZynFoundColorBlock>& blocks) const
    {
        const int nLength = m_strText.GetLength();
        for (int n = 0; n < nLength;) {
            if (const int nEscape = EscapeAt(n)) {
                n += nEscape;
                continue;
            }
            const int nBlock = BlockAt(n);
            if (nBlock < 0) {
                ++n;
                continue;
            }
            const CZynColorBlock& block = *m_blocks[size_t(nBlock)];
            const int nEnd = EndOf(block, n + block.m_strStart.GetLength());
            blocks.push_back(
                {m_nOffset + n, m_nOffset + nEnd, block.m_clrText, block.m_clrDark, block.m_clrBack, nBlock});
            n = std::max(nEnd, n + 1);
        }
    }

    // The characters of an escape sequence with what it stands before; two escape characters escape nothing more.
    int EscapeAt(int n) const
    {
        for (const CString* pEscape : m_escapes)
            if (!pEscape->IsEmpty() && Matches(m_strText, n, *pEscape))
                return pEscape->GetLength() == 1 && n + 1 < m_strText.GetLength() ? 2 : pEscape->GetLength();
        return !m_escapes.empty() && IsEscapeChar(n) && IsEscapeChar(n + 1) ? 2 : 0;
    }

private:
    static bool Matches(const CString& strText, int n, const CString& strPart)
    {
        return n + strPart.GetLength() <= strText.GetLength() &&
               std::equal(strPart.GetString(), strPart.GetString() + strPart.GetLength(), strText.GetString() + n);
    }

    bool IsEscapeChar(int n) const
    {
        return n < m_strText.GetLength() && m_edit.m_strEscapeChar.Find(m_strText[n]) >= 0;
    }

    bool MatchesDelimiter(const CZynColorBlock& block, int n, const CString& strDelimiter) const
    {
        if (strDelimiter.IsEmpty() || !Matches(block.m_bCaseSensitive ? m_strText : m_strUpper, n, strDelimiter))
            return false;
        if (!block.m_bWholeWord || strDelimiter.FindOneOf(m_edit.m_strWordDelimiters) >= 0)
            return true;
        const int nEnd = n + strDelimiter.GetLength();
        return (n == 0 || m_edit.IsWordDelimiter(m_strText[n - 1])) &&
               (nEnd == m_strText.GetLength() || m_edit.IsWordDelimiter(m_strText[nEnd]));
    }

    int BlockAt(int n) const
    {
        for (size_t nBlock = 0; nBlock < m_blocks.size(); ++nBlock)
            if (MatchesDelimiter(*m_blocks[nBlock], n, m_blocks[nBlock]->m_strStart))
                return int(nBlock);
        return -1;
    }

    int EndOf(const CZynColorBlock& block, int n) const
    {
        const int nLength = m_strText.GetLength();
        while (n < nLength) {
            if (!block.m_bWholeText) {
                if (IsEscapeChar(n) && n + 1 < nLength && m_strText[n + 1] == u'\n') {
                    n += 2; // goes on in the next line
                    continue;
                }
                if (const int nEscape = EscapeAt(n)) {
                    n += nEscape;
                    continue;
                }
            }
            if (MatchesDelimiter(block, n, block.m_strEnd))
                return n + block.m_strEnd.GetLength();
            if (!block.m_bWholeText && m_strText[n] == u'\n')
                return n + 1;
            ++n;
        }
        return nLength;
    }

    const CZynEditCtrl& m_edit;
    int m_nOffset;
    CString m_strText;
    CString m_strUpper;
    std::vector<const CZynColorBlock*> m_blocks;
    std::vector<const CString*> m_escapes;
    bool m_bUpper = false;
};

bool MatchesAt(const CZynEditCtrl& edit, int nOffset, const CZynColorBlock& block, const CString& strDelimiter)
{
    const int nLength = strDelimiter.GetLength();
    if (nLength == 0 || nOffset < 0 || nOffset + nLength > edit.GetLength())
        return false;
    for (int n = 0; n < nLength; ++n) {
        char16_t ch = edit.m_text[nOffset + n];
        if (!block.m_bCaseSensitive)
            ch = towupper(ch);
        if (ch != strDelimiter[n])
            return false;
    }
    return true;
}

}

void CZynEditCtrl::FindColorBlocks(int nStart, int nEnd, std::vector<CZynFoundColorBlock>& blocks) const
{
    nStart = std::max(nStart, 0);
    nEnd = std::min(nEnd, m_text.GetLength());
    if (nStart < nEnd && !m_colorBlocks.IsEmpty())
        BlockScanner(*this, nStart, nEnd).Find(blocks);
}

int CZynEditCtrl::FindBlockEnd(const CZynColorBlock& block, int nStart) const
{
    for (int n = nStart + block.m_strStart.GetLength(); n < m_text.GetLength(); ++n)
        if (MatchesAt(*this, n, block, block.m_strEnd))
            return n + block.m_strEnd.GetLength();
    return m_text.GetLength();
}

BOOL CZynEditCtrl::IsInsideMultiLineBlock(int nOffset, CZynFoundColorBlock& found) const
{
    int nDefinition = -1;
    for (POSITION pos = m_colorBlocks.GetHeadPosition(); pos;) {
        const CZynColorBlock& block = m_colorBlocks.GetNext(pos);
        ++nDefinition;
        if (!block.m_bWholeText)
            continue;
        // Whichever delimiter is nearest decides: behind an end the text is outside, whatever comes before it.
        // What was looked through for the last picture needn't be read again.
        int n = std::min(nOffset, m_text.GetLength()) - 1;
        CZynEditRange plain{-1, std::max(0, n - m_nMaxDelimiterLength)};
        for (; n >= 0; --n) {
            if (n >= m_rangePlain.m_nStart && n < m_rangePlain.m_nEnd) {
                n = m_rangePlain.m_nStart;
                continue;
            }
            if (n + block.m_strEnd.GetLength() <= nOffset && MatchesAt(*this, n, block, block.m_strEnd) &&
                !(n > 0 && MatchesAt(*this, n - 1, block, block.m_strStart))) // "/*/" ends nothing
                break;
            if (!MatchesAt(*this, n, block, block.m_strStart))
                continue;
            plain.m_nStart = std::max(plain.m_nStart, n + 1);
            // It opens nothing in a string or a comment of its line.
            std::vector<CZynFoundColorBlock> blocks;
            const int nLineStart = GetLineStart(n);
            FindColorBlocks(nLineStart, GetLineEnd(n), blocks);
            const bool bInside = std::any_of(blocks.begin(), blocks.end(), [n](const CZynFoundColorBlock& other) {
                return other.m_nStart < n && other.m_nEnd > n;
            });
            if (bInside)
                continue;
            m_rangePlain = plain;
            found = {n, FindBlockEnd(block, n), block.m_clrText, block.m_clrDark, block.m_clrBack, nDefinition};
            if (found.m_nEnd > nOffset)
                return TRUE;
            break;
        }
        m_rangePlain = {std::max(plain.m_nStart, n + 1), plain.m_nEnd};
    }
    return FALSE;
}

int CZynEditCtrl::GetEscapeSequenceLength(int nOffset, BOOL bForward) const
{
    // From the line's start: only so is known which escape characters are escaped themselves.
    const int nStart = GetLineStart(nOffset);
    const BlockScanner scanner(*this, nStart, GetLineEnd(nOffset));
    for (int n = nStart; n <= nOffset;) {
        const int nLength = scanner.EscapeAt(n - nStart);
        if (bForward ? n == nOffset : nLength > 0 && n + nLength == nOffset)
            return nLength;
        n += std::max(nLength, 1);
    }
    return 0;
}
