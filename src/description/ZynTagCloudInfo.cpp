#include "description/ZynTagCloudInfo.h"

#include "core/ZynSystemInfo.h"

void CZynTagCloudItemInfo::Fields(TagFields& fields)
{
    fields.Double(u"VALUE", m_dblValue);
    fields.Text(u"LABEL", m_strLabel);
    fields.Brush(u"FILL_BRUSH", m_brFill, FALSE);
    fields.Color(u"TEXT_BRUSH", m_textColor);
    fields.Color(u"TEXT_HIGHLIGHTED_BRUSH", m_textColorHighlighted);
    fields.Color(u"FILL_OUTLINE", m_borderColor);
}

CZynTagCloudInfo::CZynTagCloudInfo() : CZynVisualElementInfo(u"TagCloud")
{
    LOGFONT font;
    SystemInfo().m_fontRegular.GetLogFont(&font);
    font.lfHeight *= 2;
    m_textFormat = CZynTextFormat(font);
    m_textFormat.SetTextAlignment(2);
    m_textFormat.SetParagraphAlignment(2);
}

void CZynTagCloudInfo::Fields(TagFields& fields)
{
    CZynVisualElementInfo::Fields(fields);
    fields.Int(u"SORT_ORDER", m_nSortOrder, 0, 0, 2);
    fields.Bool(u"SORT_DESCENDING", m_bSortDescending);
    fields.Int(u"MAX_WEIGHT", m_nMaxWeight, 5);
    fields.Double(u"FONT_SIZE_STEP", m_dblFontSizeStep);
    fields.Double(u"MARGIN_HORZ", m_dblHorzMargin, 5);
    fields.Double(u"MARGIN_VERT", m_dblVertMargin, 5);
    fields.TextFormat(u"TEXTFORMAT", m_textFormat);
    fields.Brush(u"FILL_BRUSH", m_brFill);
    fields.Color(u"TEXT_BRUSH", m_textColor, CZynColor(0, 0, 0));
    fields.Color(u"TEXT_HIGHLIGHTED_BRUSH", m_textColorHighlighted, CZynColor(RGB(70, 130, 180)));
    fields.Items(
        u"DATA_OBJECTS", u"DATA_OBJECT", m_items,
        [](TagFields& itemFields, CZynTagCloudItemInfo& item) { item.Fields(itemFields); }, FALSE);
}
