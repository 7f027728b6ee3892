// The text on paper: black on white, in the printer's units for as long as a page is drawn.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "editor/ZynEditCtrl.h"

namespace
{

// What the text's painter measures with, which is put back when a page is done.
class PrinterMetrics
{
public:
    // Fields that get their own value here are merely saved; the constructor's body or the caller
    // then sets them. This covers m_rectText, which the caller changes after construction.
    PrinterMetrics(CZynEditCtrl& edit, CDC* dc)
        : m_printing(edit.m_bPrinting, TRUE), m_text(edit.m_rectText, edit.m_rectText),
          m_firstLine(edit.m_nFirstVisibleLine, 0), m_scroll(edit.m_nHorzScroll, 0), m_spacing(edit.m_nLineSpacing, 0),
          m_height(edit.m_nLineHeight, edit.m_nLineHeight), m_average(edit.m_nAvgCharWidth, edit.m_nAvgCharWidth),
          m_tab(edit.m_nTabWidth, edit.m_nTabWidth)
    {
        CFont* oldFont = edit.SelectFont(dc);
        TEXTMETRIC metrics{};
        dc->GetTextMetrics(&metrics);
        // At least 1, because the page methods divide by the line height.
        edit.m_nLineHeight = std::max(1, int(metrics.tmHeight));
        edit.m_nAvgCharWidth = std::max(1, int(metrics.tmAveCharWidth));
        // Measures with the printer's font, so it has to come before the old font is put back.
        edit.CalcTabWidth(dc);
        dc->SelectObject(oldFont);
    }

private:
    CZynValueScope<BOOL> m_printing;
    CZynValueScope<CRect> m_text;
    CZynValueScope<int> m_firstLine, m_scroll, m_spacing, m_height, m_average, m_tab;
};

// The margins are two lines wide.
CRect TextArea(CRect page, int lineHeight)
{
    // Taken off on all four sides: with a line height of 40 a page 1000 wide keeps 840 for the
    // text.
    page.DeflateRect(2 * lineHeight, 2 * lineHeight);
    return page;
}

}

void CZynEditCtrl::BeginPrinting(CDC* dc)
{
    m_fontPrint.DeleteObject();
    LOGFONT font{};
    ::GetObjectW(GetTextFont(), sizeof font, &font);
    const int dpi = int(CZynCommonTools::GetDpiForWindow(this));
    // Scaled from the window's resolution to the printer's: -16 at 96 dpi becomes -100 at 600.
    // Height and width are scaled separately, as a printer can differ in the two directions. A
    // width of 0 stays 0 and leaves the choice to the system.
    font.lfHeight = MulDiv(font.lfHeight, dc->GetDeviceCaps(LOGPIXELSY), dpi);
    font.lfWidth = MulDiv(font.lfWidth, dc->GetDeviceCaps(LOGPIXELSX), dpi);
    m_fontPrint.CreateFontIndirect(&font);
}

void CZynEditCtrl::EndPrinting()
{
    m_fontPrint.DeleteObject();
    // An empty list makes the next PrintPage break the text again.
    m_printRows.clear();
}

// What doesn't fit beside the margin goes on in the next row, with a whole word where that's possible.
void CZynEditCtrl::BreakIntoPrintRows()
{
    m_nPrintRowsWidth = m_rectText.Width();
    m_printRows.clear();
    const int room = m_nPrintRowsWidth - m_nTextIndent;
    // The end of the text is included, so an empty text still gets one row.
    for (int start = 0; start <= m_text.GetLength(); ++start) {
        m_printRows.push_back(start);
        const int end = GetLineEnd(start, TRUE);
        for (int n = start, next = n, word = n, width = 0; n < end; n = next) {
            const int item = GetItemWidth(n, width, next);
            const bool isBlank = m_strBlanks.Find(m_text[n]) >= 0;
            // Blanks may hang over the margin and don't start a row. A row takes at least one
            // item, however wide, or the loop would stay where it is.
            if (!isBlank && width + item > room && n > start) {
                // Goes back to the start of the word, or cuts it here if it fills the row alone.
                // With room for 10 equal characters, "abcd efghijk" breaks when j at 10 doesn't
                // fit, and the next row starts at 5 with e.
                next = start = word > start ? word : n;
                m_printRows.push_back(start);
                width = 0;
                continue;
            }
            width += item;
            if (isBlank)
                word = next;
        }
        start = end;
    }
}

int CZynEditCtrl::GetPrintPageCount(CDC* dc, CRect rect)
{
    // Emptied before PrinterMetrics measures anything, and put back at the end.
    const CZynValueScope asciiWidths(m_asciiWidths, decltype(m_asciiWidths){}); // are those of the screen's font
    const CZynValueScope charWidths(m_charWidths, decltype(m_charWidths){});
    PrinterMetrics metrics(*this, dc);
    m_rectText = TextArea(rect, m_nLineHeight);
    BreakIntoPrintRows();
    const int lines = std::max(1, m_rectText.Height() / m_nLineHeight);
    // Rounded up: 101 rows at 50 a page make 3 pages.
    return (int(m_printRows.size()) + lines - 1) / lines;
}

void CZynEditCtrl::PrintPage(CDC* dc, CPrintInfo* info)
{
    const CZynValueScope asciiWidths(m_asciiWidths, decltype(m_asciiWidths){});
    const CZynValueScope charWidths(m_charWidths, decltype(m_charWidths){});
    PrinterMetrics metrics(*this, dc);
    m_rectText = TextArea(info->m_rectDraw, m_nLineHeight);
    // The rows are kept from page to page and broken again only if the width differs.
    if (m_printRows.empty() || m_nPrintRowsWidth != m_rectText.Width())
        BreakIntoPrintRows();
    const int lines = std::max(1, m_rectText.Height() / m_nLineHeight);
    // Cut to whole lines, so that no part of the next page's first row shows at the bottom.
    m_rectText.bottom = m_rectText.top + lines * m_nLineHeight;
    // Pages count from 1: with 50 lines, page 3 starts at row 100.
    m_nFirstVisibleLine = int(info->m_nCurPage - 1) * lines;
    info->m_bContinuePrinting = m_nFirstVisibleLine < int(m_printRows.size());
    if (!info->m_bContinuePrinting)
        return;
    // Brings back clipping and font after the page.
    const int saved = dc->SaveDC();
    dc->IntersectClipRect(&m_rectText);
    SelectFont(dc);
    OnDrawText(dc);
    dc->RestoreDC(saved);
}
