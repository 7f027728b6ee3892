/*
 * Holds one text with its brush and font, and measures and draws it. Two scales are kept apart:
 * ScaleFont writes the zoom into the stored format, while the resolution gathers in m_dblTextScale
 * and is applied only to the copy that GetDrawnFormat returns. Measuring and drawing both start
 * from this copy, so their sizes agree. A changed text, format or resolution marks the owner
 * dirty, if there is one.
 */
#include "diagram/ZynDiagramTextDataObject.h"

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "diagram/ZynDiagramVisualObject.h"

IMPLEMENT_DYNCREATE(CZynDiagramTextDataObject, CZynVisualDataObject)

CZynDiagramTextDataObject::CZynDiagramTextDataObject(const CString& text, const CZynBrush& brush)
    : m_brText(brush), m_strText(text)
{
}

// --- The text

BOOL CZynDiagramTextDataObject::SetText(const CString& text, BOOL redraw)
{
    m_strText = text;
    if (m_pOwner)
        m_pOwner->SetDirty(TRUE, redraw);
    return TRUE;
}

void CZynDiagramTextDataObject::SetTextAndBrush(const CString& text, const CZynBrush& brush, BOOL redraw)
{
    // Stored first, so that a redraw started by SetText already shows the new brush.
    m_brText = brush;
    SetText(text, redraw);
}

// --- Its font

// The interface's own, in the middle of the item.
void CZynDiagramTextDataObject::EnsureTextFormat() const
{
    // An empty font family means that no format has been set yet. The default is filled in once,
    // on first use, and a format that was set is left alone.
    if (!m_textFormat.GetFontFamily().IsEmpty())
        return;
    LOGFONT font{};
    if (CFont* regular = CZynCommonTools::GetRegularFont(m_pOwner ? m_pOwner->m_pOwnerWnd : nullptr))
        regular->GetLogFont(&font);
    m_textFormat.CreateFromLogFont(font);
    m_textFormat.SetTextAlignment(ZynTextCenter);
    m_textFormat.SetParagraphAlignment(ZynParagraphCenter);
}

const CZynTextFormat& CZynDiagramTextDataObject::GetTextFormat() const
{
    EnsureTextFormat();
    return m_textFormat;
}

// Heights of fonts are whole pixels in every resolution: a text that was stored in another one is as high as a new one.
CZynTextFormat CZynDiagramTextDataObject::GetDrawnFormat() const
{
    CZynTextFormat format = GetTextFormat();
    if (m_dblTextScale == 1)
        return format;
    // Takes the zoom out again to see the unzoomed height. At -13 and a scale of 1.25, -16.25 is
    // rounded to -16, so the factor becomes 16 / 13 instead of 1.25. Other heights are scaled as
    // they are.
    const double height = format.GetFontSize() / (m_pOwner ? m_pOwner->m_szScaleRatio.cy : 1);
    const BOOL isWhole = height < 0 && std::abs(height - std::round(height)) < 0.01;
    format.ScaleFontSize(isWhole ? std::round(height * m_dblTextScale) / height : m_dblTextScale, FALSE);
    return format;
}

void CZynDiagramTextDataObject::SetTextFormat(const CZynTextFormat& format)
{
    m_textFormat = format;
    if (m_pOwner)
        m_pOwner->SetDirty(TRUE);
}

void CZynDiagramTextDataObject::ScaleFont(double ratio)
{
    EnsureTextFormat();
    // A ratio of 0 can't be a zoom: it puts back the kept size, and only once, as the exchange
    // leaves 0 behind.
    if (ratio != 0) {
        // The format holds only a float; the double beside it carries the exact size. If they
        // differ, the font was changed in between, and zooming starts from the new size.
        if (float(m_dblFontSize) != m_textFormat.GetFontSize())
            m_dblFontSize = m_textFormat.GetFontSize();
        m_dblFontSize *= ratio; // what is zoomed back comes back exactly
        m_textFormat.SetFontSize(float(m_dblFontSize));
    } else if (m_fKeptFontSize != 0)
        m_textFormat.SetFontSize(std::exchange(m_fKeptFontSize, 0.0f));
}

void CZynDiagramTextDataObject::OnChangeDPI(UINT dpi)
{
    // Successive changes multiply: 96 to 144 to 192 gives 1.5 * 4 / 3 = 2. m_nDpi isn't updated
    // here, so the caller has to store the new value afterwards.
    if (m_nDpi && dpi)
        m_dblTextScale *= double(dpi) / m_nDpi;
    if (m_pOwner)
        m_pOwner->SetDirty(TRUE);
}

// --- Measuring and drawing

CZynSize CZynDiagramTextDataObject::GetTextSize(CZynGraphicsManager* manager, const CZynDiagramVisualObject* item) const
{
    const CString text = m_strText.IsEmpty() ? CString(u"Wq") : m_strText;
    CZynTextFormat format = GetDrawnFormat();
    double limit = 0;
    if (format.IsWordWrap() && item)
        limit = item->m_rect.Width() - 2 * CZynDiagramVisualObject::GetTextInset(item) * item->m_szScaleRatio.cx;
    // Without an item, or with no width left between the insets, there is nothing to wrap to.
    if (limit <= 0)
        format.SetWordWrap(FALSE);
    const CZynSize size = manager->GetTextSize(text, format, std::max(0.0, limit));
    return {m_strText.IsEmpty() ? 0 : size.cx, size.cy};
}

// An item that is still to be enlarged for the window's resolution is measured without that.
CZynSize CZynDiagramTextDataObject::MeasureForLayout(CZynGraphicsManager* manager,
                                                     const CZynDiagramVisualObject* item) const
{
    const CZynSize size = GetTextSize(manager, item);
    // A width of 30 with a pending zoom of 1.5 is reported as 20, and is 30 again once the item
    // has been enlarged.
    const double later = item ? item->m_dblPendingZoom : 1;
    return {size.cx / later, size.cy / later};
}

double CZynDiagramTextDataObject::GetLineExtent(CZynGraphicsManager* manager, double gap) const
{
    // With no item the text isn't wrapped. The gap follows the resolution only, not the zoom.
    return GetTextSize(manager, nullptr).cy + gap * m_dblTextScale;
}

// What doesn't fit is read from its beginning.
void CZynDiagramTextDataObject::Draw(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (rect.IsRectEmpty() || m_strText.IsEmpty())
        return;
    CZynTextFormat format = GetDrawnFormat();
    // A centred text that is too large would lose both its ends, so each direction that overflows
    // is aligned to its start.
    const CZynSize size = manager->GetTextSize(m_strText, format, rect.Width());
    if (size.cx > rect.Width())
        format.SetTextAlignment(ZynTextLeading);
    if (size.cy > rect.Height())
        format.SetParagraphAlignment(ZynParagraphNear);
    format.SetClip(TRUE);
    manager->DrawText(m_strText, rect, format, m_brText);
}

// --- Copies

CZynVisualDataObject* CZynDiagramTextDataObject::CreateCopy() const
{
    auto* copy = new CZynDiagramTextDataObject;
    copy->CopyFrom(*this);
    return copy;
}

void CZynDiagramTextDataObject::CopyFrom(const CZynVisualDataObject& other)
{
    CZynVisualDataObject::CopyFrom(other);
    const auto* text = dynamic_cast<const CZynDiagramTextDataObject*>(&other);
    if (!text || text == this)
        return;
    // The resolution and the scales belong together: the next OnChangeDPI multiplies
    // m_dblTextScale by a ratio taken from m_nDpi.
    m_nDpi = text->m_nDpi;
    m_strText = text->m_strText;
    m_brText = text->m_brText;
    m_textFormat = text->m_textFormat;
    m_ptLayout = text->m_ptLayout;
    m_szLayout = text->m_szLayout;
    m_fKeptFontSize = text->m_fKeptFontSize;
    m_dblFontSize = text->m_dblFontSize;
    m_dblTextScale = text->m_dblTextScale;
}
