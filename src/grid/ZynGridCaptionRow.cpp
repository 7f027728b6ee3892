/*
 * A grid row that shows a single caption across its width and has no sub-items. The theme paints
 * the background and proposes a text colour, and the row then draws the caption in bold over it.
 * The caption is archived after the data of the base row.
 */
#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "grid/ZynGridCtrl.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynGridCaptionRow, CZynGridRow, VERSIONABLE_SCHEMA | 1)

CZynGridCaptionRow::CZynGridCaptionRow(const CString& caption, DWORD_PTR data)
    : CZynGridRow(CString(), data), m_strCaption(caption)
{
    AllowSubItems(FALSE);
}

CRect CZynGridCaptionRow::GetCaptionRect(int offset)
{
    CRect rect = GetRect();
    // Adding the scroll position makes up for horizontal scrolling, so the caption stays in view
    // with fixed group rows or frozen columns.
    if (m_pGrid && (m_pGrid->m_bFixedGroupRows || m_pGrid->GetFrozenColumnCount()))
        rect.OffsetRect(m_pGrid->GetHScrollPos(), 0);
    return rect;
}

void CZynGridCaptionRow::OnDrawCaption(CDC* dc, CRect rect)
{
    const COLORREF text = Theme().DrawGridCaptionRow(m_pGrid, dc, rect);
    // The disabled look goes before the theme's colour, and NoColor keeps what is set. In all
    // three cases the former colour is kept for the end.
    const COLORREF oldColor = m_pGrid->IsDisabledLook() ? dc->SetTextColor(SystemInfo().m_clrGrayText)
                              : text != NoColor         ? dc->SetTextColor(text)
                                                        : dc->GetTextColor();
    const HFONT oldFont = m_pGrid->SelectBoldFont(dc);
    rect.DeflateRect(m_pGrid->GetScaledTextMarginX(), 0);
    dc->DrawText(m_strCaption, &rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    ::SelectObject(dc->m_hDC, oldFont);
    dc->SetTextColor(oldColor);
}

void CZynGridCaptionRow::OnPrintName(CDC* dc, CRect rect)
{
    PrintText(dc, rect, m_strCaption);
}

void CZynGridCaptionRow::ReadFromArchive(CArchive& archive, BOOL skip)
{
    CZynGridRow::ReadFromArchive(archive, skip);
    CString caption;
    archive >> caption;
    // The caption is read even when it is skipped; otherwise the next object would start at the
    // wrong place in the archive.
    if (!skip)
        m_strCaption = caption;
}

void CZynGridCaptionRow::WriteToArchive(CArchive& archive)
{
    CZynGridRow::WriteToArchive(archive);
    archive << m_strCaption;
}
