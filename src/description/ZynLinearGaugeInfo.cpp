#include "description/ZynLinearGaugeInfo.h"

void CZynLinearGaugePointerInfo::Fields(TagFields& fields)
{
    CZynGaugeDataInfo::Fields(fields);
    fields.Double(u"SIZE", m_dblSize, 0, 0, 1);
    fields.Double(u"WIDTH", m_dblWidth);
    fields.Int(u"STYLE", m_nStyle, 0, 0, 4);
    fields.Int(u"POSITION", m_nPosition, 0, 0, 2);
}

CZynLinearGaugeInfo::CZynLinearGaugeInfo() : CZynColoredInfo(u"LinearGauge")
{
    m_colors.SetTheme(0);
}

void CZynLinearGaugeInfo::Fields(TagFields& fields)
{
    CZynGaugeInfo::Fields(fields);
    PartFields<CZynGaugeScaleInfo>(fields, m_pointers, CZynVisualDataInfo::CreateFromTag<CZynLinearGaugePointerInfo>);
    fields.Bool(u"VERTICAL", m_bVertical);
    fields.TextFormat(u"TEXTFORMAT", m_textFormat);
}

CZynLinearGaugeColors CZynLinearGaugeInfo::CreateColorSet() const
{
    CZynLinearGaugeColors colors;
    colors.SetTheme(0);
    return colors;
}

void CZynLinearGaugeInfo::ColorSetFields(TagFields& fields, CZynLinearGaugeColors& colors)
{
    static constexpr LPCWSTR Names[CZynLinearGaugeColors::Count] = {
        u"POINTER_BRUSH", u"POINTER_OUTLINE", u"SCALE_BRUSH", u"SCALE_OUTLINE",  u"TEXT_BRUSH",
        u"FRAME_BRUSH",   u"FRAME_OUTLINE",   u"FILL_BRUSH",  u"TICKMARK_BRUSH", u"TICKMARK_OUTLINE",
    };
    fields.Brushes(Names, colors.brushes);
}
