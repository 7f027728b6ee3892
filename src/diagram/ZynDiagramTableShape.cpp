/*
 * Stacks an optional caption and the item's texts as rows, and gives each row an anchor at both
 * edges. Changes only set m_bLayoutDirty; the layout is redone when anchors, a text's rectangle or
 * a drawing next need it. RecalcLayout stores each place in the text object itself, where anchors,
 * hit tests and drawing read it. Connectors depend on the anchors, so RecalcAnchorPoints has to
 * run before NotifyConnectors.
 */
#include "diagram/ZynDiagramTableShape.h"

#include <algorithm>

IMPLEMENT_DYNCREATE(CZynDiagramTableShape, CZynDiagramShape)

CZynDiagramTableShape::CZynDiagramTableShape()
{
    // The caption reports its changes to its owner and takes zoom and window from it.
    m_caption.m_pOwner = this;
}

void CZynDiagramTableShape::SetCaption(const CString& text, const CZynBrush& band, const CZynBrush& textBrush)
{
    m_brCaption = band;
    m_caption.SetTextAndBrush(text, textBrush);
    ShowCaption(TRUE);
}

void CZynDiagramTableShape::ShowCaption(BOOL show)
{
    m_bShowCaption = show;
    // Has to come before the anchors: the flag makes RecalcAnchorPoints lay out the rows afresh,
    // with or without the caption.
    SetDirty(TRUE);
    RecalcAnchorPoints();
    NotifyConnectors(FALSE);
}

BOOL CZynDiagramTableShape::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    if (!CZynDiagramShape::SetAccData(parent, data))
        return FALSE;
    // A name given to the item itself goes before the caption.
    if (m_bShowCaption && m_strName.IsEmpty() && !m_caption.GetText().IsEmpty())
        data.m_strName = m_caption.GetText();
    return TRUE;
}

// --- Layout: rows below the rectangle's bottom are cut off

void CZynDiagramTableShape::SetRect(const CZynRect& rect, BOOL redraw)
{
    // Set before the base class runs, so that whatever it asks of the table meets a layout known
    // to be old.
    m_bLayoutDirty = TRUE;
    CZynDiagramShape::SetRect(rect, redraw);
}

void CZynDiagramTableShape::SetDirty(BOOL dirty, BOOL redraw)
{
    // Passing FALSE doesn't clear the flag; it stays until RecalcLayout has really placed the
    // rows.
    m_bLayoutDirty = m_bLayoutDirty || dirty;
    CZynDiagramShape::SetDirty(dirty, redraw);
}

void CZynDiagramTableShape::RecalcLayout()
{
    const CZynDiagramMeasureContext context(m_pOwnerWnd);
    // Nothing can be measured without a manager. The flag stays set, so the next caller tries
    // again.
    if (!context.GetManager())
        return;
    m_bLayoutDirty = FALSE;
    const double margin = GetRowMargin(), width = m_rect.Width() - 2 * margin;
    double y = m_rect.top + margin;
    auto place = [&](CZynDiagramTextDataObject& text) {
        text.m_ptLayout = {m_rect.left + margin, y};
        text.m_szLayout = {width, text.GetLineExtent(context.GetManager(), 0)};
        y += text.m_szLayout.cy + 2 * margin;
    };
    // A hidden caption mustn't keep the place it had when it was last shown.
    m_caption.m_ptLayout = {};
    m_caption.m_szLayout = {};
    if (m_bShowCaption)
        place(m_caption);
    for (int i = 0; i < int(m_arData.size()); ++i) {
        if (CZynDiagramTextDataObject* text = GetTextDataAt(i))
            place(*text);
    }
}

void CZynDiagramTableShape::RecalcAnchorPoints()
{
    // There may be fewer rows than last time, and anchors of lost rows would otherwise remain.
    std::erase_if(m_anchors, [](const auto& anchor) { return anchor.first >= ZynAnchorFurther; });
    CZynDiagramShape::RecalcAnchorPoints();
    if (m_bLayoutDirty)
        RecalcLayout();
    for (int i = 0; i < int(m_arData.size()); ++i) {
        const CZynDiagramTextDataObject* text = GetTextDataAt(i);
        if (!text)
            continue;
        const double middle = text->m_ptLayout.y + text->m_szLayout.cy / 2 + GetRowMargin();
        // Rows that are cut off share the bottom edge, so their connectors still end at the table.
        const double y = std::min(middle, m_rect.bottom);
        m_anchors[GetRowAnchor(i, FALSE)] = {m_rect.left, y};
        m_anchors[GetRowAnchor(i, TRUE)] = {m_rect.right, y};
    }
}

CZynSize CZynDiagramTableShape::GetDefaultSize(CZynGraphicsManager* manager, const CZynSize& wanted)
{
    // Outside a diagram the wanted ones are smaller than what lies between the rows: the last one was cut off.
    const CZynSize margins{wanted.cx, std::max(wanted.cy, 2 * GetRowMargin())};
    CZynSize size = CZynDiagramShape::GetDefaultSize(manager, margins);
    size.cy += 2 * GetRowMargin();
    if (m_bShowCaption) {
        const CZynSize caption = m_caption.MeasureForLayout(manager, this);
        // The caption shares the width with the rows but adds to the height: 120 wide with a
        // margin of 10, it widens rows of 100 to 130.
        size.cx = std::max(size.cx, caption.cx + margins.cx);
        size.cy += caption.cy + margins.cy;
    }
    return size;
}

// --- Texts

int CZynDiagramTableShape::HitTestTextPart(const CZynPoint& point)
{
    CZynRect rect;
    if (m_bShowCaption && GetTextRect(Caption, rect) && rect.PtInRect(point))
        return Caption;
    for (int i = 0; i < int(m_arData.size()); ++i) {
        if (GetTextRect(FirstRow + i, rect) && rect.PtInRect(point))
            return FirstRow + i;
    }
    return -1;
}

BOOL CZynDiagramTableShape::GetTextRect(int part, CZynRect& rect)
{
    if (m_bLayoutDirty)
        RecalcLayout();
    const CZynDiagramTextDataObject* text = GetTextData(part);
    if (!text)
        return FALSE;
    rect = {text->m_ptLayout, text->m_szLayout};
    // This closes the gaps between rows. In the example of RecalcLayout the first row reaches from
    // 0 to 24 and the second from 24 to 48, so a point between two texts still hits one.
    rect.InflateRect(0, GetRowMargin());
    return TRUE;
}

CZynDiagramTextDataObject* CZynDiagramTableShape::GetTextData(int part)
{
    // A hidden caption has no data, which makes GetTextRect fail for it. Rows count from FirstRow:
    // part 34 is row 2.
    if (part == Caption)
        return m_bShowCaption ? &m_caption : nullptr;
    return GetTextDataAt(part - FirstRow);
}

void CZynDiagramTableShape::SetTextFormat(const CZynTextFormat& format)
{
    CZynDiagramShape::SetTextFormat(format);
    m_caption.SetTextFormat(format);
}

// --- Drawing

void CZynDiagramTableShape::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes)
{
    if (!(passes & ZynDrawStatic))
        return;
    // Rows may stand elsewhere since the text was changed.
    if (m_bLayoutDirty) {
        RecalcAnchorPoints();
        NotifyConnectors(FALSE);
    }
    if (m_brCaption.IsFullyEmpty() || !m_bShowCaption) {
        CZynDiagramShape::OnDraw(manager, clip, passes);
    } else {
        DrawShadow(manager);
        // The band is the body's own geometry, clipped to the caption's height, so it follows
        // rounded corners. The outline comes after it, or the band would cover its inner half.
        const Figures body = CreateGeometry(FALSE);
        DrawFigures(manager, body, m_brFill, CZynBrush());
        CZynRect band = m_rect;
        band.bottom = std::min(m_rect.bottom, m_caption.m_ptLayout.y + m_caption.m_szLayout.cy + GetRowMargin());
        manager->SetClipRect(band, RGN_AND);
        DrawFigures(manager, body, m_brCaption, CZynBrush());
        manager->ReleaseClip();
        DrawFigures(manager, body, CZynBrush(), m_brOutline);
        DrawText(manager, clip);
    }
    if (m_bShowConnectedAnchors)
        DrawConnectedAnchors(manager);
}

void CZynDiagramTableShape::DrawText(CZynGraphicsManager* manager, const CZynRect&)
{
    // The clip cuts a row that fits only in part; rows that begin below the bottom aren't drawn at
    // all.
    manager->SetClipRect(m_rect, RGN_AND);
    if (m_bShowCaption)
        m_caption.Draw(manager, {m_caption.m_ptLayout, m_caption.m_szLayout});
    for (int i = 0; i < int(m_arData.size()); ++i) {
        CZynDiagramTextDataObject* text = GetTextDataAt(i);
        if (text && text->m_ptLayout.y < m_rect.bottom)
            text->Draw(manager, {text->m_ptLayout, text->m_szLayout});
    }
    manager->ReleaseClip();
}

// --- Copies, zoom, resolution

void CZynDiagramTableShape::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynDiagramShape::CopyFrom(other);
    const auto* table = dynamic_cast<const CZynDiagramTableShape*>(&other);
    if (!table || table == this)
        return;
    m_bShowCaption = table->m_bShowCaption;
    m_caption.CopyFrom(table->m_caption);
    // Whatever the copy brought along, changes to this caption must be reported to this table.
    m_caption.m_pOwner = this;
    m_brCaption = table->m_brCaption;
    m_bShowConnectedAnchors = table->m_bShowConnectedAnchors;
    m_bLayoutDirty = TRUE;
}

void CZynDiagramTableShape::SetScaleRatio(const CZynSize& previous)
{
    CZynDiagramShape::SetScaleRatio(previous);
    // The caption isn't in m_arData and is zoomed on its own. The test avoids a division by zero
    // as well as a ratio of zero.
    if (previous.cy != 0 && m_szScaleRatio.cy != 0)
        ZoomText(m_caption, m_szScaleRatio.cy / previous.cy);
}

void CZynDiagramTableShape::OnChangeDPI(UINT dpi)
{
    CZynDiagramShape::OnChangeDPI(dpi);
    // The caption works out its ratio from the old m_nDpi, so the new value may be stored only
    // afterwards.
    m_caption.OnChangeDPI(dpi);
    m_caption.m_nDpi = dpi;
}
