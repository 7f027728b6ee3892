/*
 * Draws the text of cells and tells the caller whether it had to be cut. DrawItemText hands texts
 * with links to CZynHyperlinkText and the rest to DoDrawText, which measures, shortens or tightens
 * a text before it draws it. Both leave the width used in m_draw.lastTextWidth and read
 * m_draw.highlight, which packs the start of the marked text in its low word and the length in its
 * high word; a length of 0 means no highlight.
 */
#include <algorithm>
#include <optional>

#include "controls/ZynHyperlinkText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"
#include "drawing/ReadableColor.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridFilterBar.h"
#include "theme/ZynVisualManager.h"

static int CountLines(const CString& text, int position)
{
    int lines = 1;
    for (int i = 0; i < position; ++i)
        lines += text[i] == '\n';
    return lines;
}

// The lines that fit; the last of them ends in dots where some are left out.
static CString CutToLines(CString text, int lines, BOOL ellipsis)
{
    // Only line feeds count, not wrapped lines. For a, b and c on lines of their own and room for
    // 2, CountLines gives 2 at the second line feed, so a and b remain. A text with fewer line
    // feeds comes back whole.
    for (int i = 0; i < text.GetLength(); ++i)
        if (text[i] == '\n' && CountLines(text, i) == lines) {
            text = text.Left(i);
            text.TrimRight(u"\r");
            return ellipsis ? text + u"..." : text;
        }
    return text;
}

static COLORREF ChooseHighlight(COLORREF color, BOOL background)
{
    return color == 0xFF000000 || color == NoColor ? Theme().GetFindHighlightColor(background) : color;
}

BOOL CZynGridCtrl::DoDrawText(CDC* dc, const CString& given, CRect rect, UINT format, const CRect* clipRect,
                              BOOL calcOnly)
{
    // Nothing can be drawn: an empty text counts as complete, any other as cut.
    if (given.IsEmpty() || rect.IsRectEmpty()) {
        m_draw.lastTextWidth = 0;
        return !given.IsEmpty();
    }
    const int saved = clipRect ? dc->SaveDC() : 0;
    if (clipRect)
        dc->IntersectClipRect(clipRect);
    CString text = given;
    BOOL cut = FALSE;
    std::optional<int> spacing; // to be restored
    // With calcOnly a text of several lines is not measured: the result is FALSE and lastTextWidth
    // keeps its value.
    if (!(format & DT_SINGLELINE) && !calcOnly) {
        constexpr UINT lines = DT_WORDBREAK | DT_EXTERNALLEADING | DT_EDITCONTROL;
        CRect needed(0, 0, rect.Width(), 0);
        dc->DrawText(text, &needed, DT_CALCRECT | DT_NOPREFIX | lines);
        m_draw.lastTextWidth = std::min(needed.Width(), rect.Width());
        TEXTMETRIC metrics{};
        dc->GetTextMetrics(&metrics);
        // Whole lines only: a height of 40 with lines of 16 has room for 2, and the rect shrinks
        // to 32. If just one fits, the text is treated as a single line below, where line feeds
        // become blanks.
        const int room = std::max(1, int(rect.Height() / std::max(1, int(metrics.tmHeight))));
        cut = needed.Height() > rect.Height();
        if (cut && room <= 1) {
            format = (format | DT_SINGLELINE) & ~UINT(DT_WORDBREAK);
        } else if (cut) {
            rect.bottom = rect.top + room * metrics.tmHeight;
            text = CutToLines(text, room, (format & (DT_END_ELLIPSIS | DT_PATH_ELLIPSIS | DT_WORD_ELLIPSIS)) != 0);
        } else if (format & DT_VCENTER) {
            // DrawText centres and bottom-aligns single lines only, so the rect is moved instead.
            rect.top += (rect.Height() - needed.Height() + 1) / 2;
        } else if (format & DT_BOTTOM) {
            rect.top = rect.bottom - needed.Height();
        }
        if (!(format & DT_SINGLELINE))
            format |= lines;
    }
    if (format & DT_SINGLELINE) {
        if (m_bTrimText)
            text.TrimLeft();
        text.Remove('\r');
        text.Replace('\n', ' ');
        const int width = dc->GetTextExtent(text).cx;
        const int missing = width - rect.Width();
        const int margin = IsPrinting() ? ToPrinterX(GetScaledTextMarginX()) : GetScaledTextMarginX();
        if (missing > 0 && missing < margin && !(format & (DT_CENTER | DT_RIGHT)))
            rect.right += missing; // rather than cut a text that lacks a little, it takes its margin
        m_draw.lastTextWidth = std::min(width, rect.Width());
        // A printed text up to a sixteenth too wide is squeezed instead of cut. The share is
        // rounded up: 5 units missing over 40 characters take 1 from each.
        if (IsPrinting() && width > rect.Width() && missing * 16 <= width) {
            // The screen's letters are whole pixels wide, so that the paper's may need a little more. They close ranks.
            spacing = dc->SetTextCharacterExtra(-((missing + text.GetLength() - 1) / text.GetLength()));
        } else if (width > rect.Width()) { // its beginning is seen
            format &= ~UINT(DT_CENTER | DT_RIGHT);
            cut = TRUE;
        }
    }
    const int length = HIWORD(m_draw.highlight), start = LOWORD(m_draw.highlight);
    if (calcOnly) {
    } else if (length && (format & DT_SINGLELINE)) {
        // The start refers to given, so leading blanks that were trimmed have to be taken off.
        // With two of them before abc, a start of 2 becomes 2 - (5 - 3) = 0.
        CZynCommonTools::DrawTextWithHighlight(dc, text, rect, format, start - (given.GetLength() - text.GetLength()),
                                               length, ChooseHighlight(m_pFilterOptions->m_clrHighlight, TRUE),
                                               ChooseHighlight(m_pFilterOptions->m_clrHighlightText, FALSE));
    } else {
        dc->DrawText(text, &rect, format);
    }
    if (spacing)
        dc->SetTextCharacterExtra(*spacing);
    if (clipRect)
        dc->RestoreDC(saved);
    return cut;
}

BOOL CZynGridCtrl::DrawItemText(CDC* dc, CZynGridItem* item, const CString& text, CRect rect, UINT format,
                                const CRect* clipRect)
{
    CZynHyperlinkText* links = item ? item->GetHyperlinkText() : nullptr;
    if (!links)
        return DoDrawText(dc, text, rect, format, clipRect);
    const int saved = dc->SaveDC();
    if (clipRect)
        dc->IntersectClipRect(clipRect);
    links->SetOwner(this);
    links->m_bEnabled = item->IsEnabled() && (!m_hWnd || IsWindowEnabled());
    const DWORD align = item->GetItemFlags();
    links->m_bSingleLine = !(align & CZynGridItem::MultiLine);
    links->m_nVertAlign = align & CZynGridItem::AlignTop      ? CZynHyperlinkText::AlignTop
                          : align & CZynGridItem::AlignBottom ? CZynHyperlinkText::AlignBottom
                                                              : CZynHyperlinkText::AlignCenter;
    COLORREF& linkColor = links->m_Options.m_clrLink;
    // A link colour left at Default is worked out for this item and rect; one that was set is used
    // as it is.
    CZynValueScope color(linkColor, linkColor == CZynHyperlinkText::Default
                                        ? ReadableColor(dc, rect, Theme().GetGridHyperlinkColor(this, item))
                                        : linkColor);
    // The links object comes from the item and may hold the highlight of an earlier call, so it is
    // cleared when there is none now.
    if (const int length = HIWORD(m_draw.highlight))
        links->SetHighlight(text.Mid(LOWORD(m_draw.highlight), length),
                            ChooseHighlight(m_pFilterOptions->m_clrHighlightText, FALSE),
                            ChooseHighlight(m_pFilterOptions->m_clrHighlight, TRUE));
    else
        links->ClearHighlight();
    const CSize size = links->Draw(dc, rect);
    m_draw.lastTextWidth = std::min(int(size.cx), rect.Width());
    dc->RestoreDC(saved);
    return size.cx > rect.Width() || size.cy > rect.Height();
}

CString CZynGridCtrl::GetItemText(CZynGridItem* item)
{
    return item ? item->GetLabel() : CString();
}
