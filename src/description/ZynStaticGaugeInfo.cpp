#include "description/ZynStaticGaugeInfo.h"

// --- What they share

namespace
{

void BackFields(TagFields& fields, CZynStaticGaugeColors& back)
{
    if (fields.IsReading())
        back = {CZynBrush(CZynColor(1, 1, 1)), CZynBrush(CZynColor(0, 0, 0))};
    fields.Brush(u"BACK_BRUSH", back.fill);
    fields.Brush(u"BACK_OUTLINE", back.outline);
}

}

void CZynStaticGaugeInfo::Fields(TagFields& fields)
{
    CZynGaugeInfo::Fields(fields);
    BackFields(fields, m_back);
    fields.Double(u"OPACITY", m_dblOpacity, 1, 0, 1);
    fields.UInt(u"DRAW_FLAGS", m_dwDrawFlags, m_dwDefaultDrawFlags);
}

void CZynStaticGaugeInfo::VisualThemeFields(TagFields& fields, int index)
{
    if (fields.IsReading()) {
        m_backThemes.emplace_back();
        BackFields(fields, m_backThemes.back());
    } else {
        BackFields(fields, index < int(m_backThemes.size()) ? m_backThemes[index] : m_back);
    }
}

// --- Frames

void CZynStaticFrameInfo::Fields(TagFields& fields)
{
    CZynStaticGaugeInfo::Fields(fields);
    fields.StrokeStyle(u"STROKESTYLE", m_strokeStyle);
    fields.Double(u"FRAME_SIZE", m_dblFrameWidth, 1);
}

// --- Lamps

void CZynColorIndicatorInfo::Fields(TagFields& fields)
{
    CZynStaticGaugeInfo::Fields(fields);
    fields.Int(u"STYLE", m_nStyle, 0, 0, 1);
    fields.Bool(u"STRETCHED", m_bStretched);
}

void CZynColorIndicatorInfo::ColorSetFields(TagFields& fields, CZynColorIndicatorColors& colors)
{
    fields.Brush(u"FILL_BRUSH", colors.fill);
    fields.Brush(u"FILL_OUTLINE", colors.outline);
}

// --- Texts

CZynTextGaugeInfo::CZynTextGaugeInfo(const CString& elementName) : CZynColoredInfo(elementName, ZynDrawDynamic)
{
    m_colors.outline = CZynBrush(CZynColor(0, 0, 0));
}

void CZynTextGaugeInfo::Fields(TagFields& fields)
{
    CZynStaticGaugeInfo::Fields(fields);
    fields.Text(u"DATA_VALUE", m_strText);
    fields.Text(u"TRAILING_SIGN", m_strSign);
    fields.Double(u"TRAILING_SIGN_RATIO", m_dblSignRatio, 0.5);
    fields.TextFormat(u"TEXTFORMAT", m_textFormat);
    fields.Bool(u"THEME_VM", m_bFillFromTheme);
}

void CZynTextGaugeInfo::ColorSetFields(TagFields& fields, CZynTextGaugeColors& colors)
{
    fields.Brush(u"FILL_BRUSH", colors.fill);
    fields.Brush(u"FILL_OUTLINE", colors.outline);
    fields.Brush(u"TEXT_BRUSH", colors.text);
}

void CZynPushButtonGaugeInfo::Fields(TagFields& fields)
{
    CZynTextGaugeInfo::Fields(fields);
    fields.Int(u"ICON_LOCATION", m_nIconLocation);
}

void CZynPushButtonGaugeInfo::EffectFields(TagFields& fields)
{
    CZynTextGaugeInfo::EffectFields(fields);
    fields.Block(u"EFFECT_STATES", [this](TagFields& states) {
        static constexpr LPCWSTR Names[] = {u"EFFECT_SHAPE_REGULAR", u"EFFECT_SHAPE_HIGHLIGHTED",
                                            u"EFFECT_SHAPE_PRESSED"};
        for (int look = 0; look < CZynTextGaugeImpl::LooksCount; ++look)
            states.Block(Names[look], [&](TagFields& effect) { m_lookEffects[look].Fields(effect); });
    });
}

void CZynPushButtonGaugeInfo::ColorSetFields(TagFields& fields, CZynTextGaugeColors& colors)
{
    fields.Brush(u"FILL_BRUSH", colors.fill);
    fields.Brush(u"FILL_HIGHLIGHTED_BRUSH", colors.fillHighlighted);
    fields.Brush(u"FILL_PRESSED_BRUSH", colors.fillPressed);
    fields.Brush(u"FILL_OUTLINE", colors.outline);
    fields.Brush(u"FILL_HIGHLIGHTED_OUTLINE", colors.outlineHighlighted);
    fields.Brush(u"FILL_PRESSED_OUTLINE", colors.outlinePressed);
    fields.Brush(u"TEXT_BRUSH", colors.text);
    fields.Brush(u"TEXT_HIGHLIGHTED_BRUSH", colors.textHighlighted);
    fields.Brush(u"TEXT_PRESSED_BRUSH", colors.textPressed);
}

// --- Pictures

void CZynImageGaugeInfo::Fields(TagFields& fields)
{
    CZynStaticGaugeInfo::Fields(fields);
    fields.Block(u"IMAGE", [this](TagFields& image) { m_image.Fields(image); });
    fields.Int(u"ALIGN_HORZ", m_nAlignHorz, 0, 0, 3);
    fields.Int(u"ALIGN_VERT", m_nAlignVert, 0, 0, 3);
    fields.Bool(u"ASPECT_RATIO", m_bKeepAspectRatio, TRUE);
}

// --- Switches

void CZynSwitchInfo::Fields(TagFields& fields)
{
    CZynStaticGaugeInfo::Fields(fields);
    fields.Int(u"STYLE", m_nStyle, 0, 0, 5);
    fields.TextFormat(u"TEXTFORMAT", m_textFormat);
    fields.Text(u"LABEL_OFF", m_strOffLabel, TRUE);
    fields.Text(u"LABEL_ON", m_strOnLabel, TRUE);
    fields.Bool(u"DRAW_LABEL", m_bDrawLabel);
    fields.Bool(u"DATA_VALUE", m_bOn);
    fields.UInt(u"ANIMATION_TIME", m_nAnimationTime, 200);
}

void CZynSwitchInfo::ColorSetFields(TagFields& fields, CZynSwitchColors& colors)
{
    using Colors = CZynSwitchColors;
    static constexpr std::pair<LPCWSTR, int> Brushes[] = {
        {u"FILL_BRUSH", Colors::Fill},
        {u"FILL_OUTLINE", Colors::TrackOutline},
        {u"FILL_ON_OUTLINE", Colors::OnOutline},
        {u"THUMB_BRUSH", Colors::Thumb},
        {u"THUMB_ON_BRUSH", Colors::ThumbOn},
        {u"THUMB_OUTLINE", Colors::ThumbOutline},
        {u"THUMB_ON_OUTLINE", Colors::ThumbOnOutline},
        {u"FILL_OFF_BRUSH", Colors::FillOff},
        {u"FILL_ON_BRUSH", Colors::FillOn},
        {u"LABEL_OFF_BRUSH", Colors::LabelOff},
        {u"LABEL_ON_BRUSH", Colors::LabelOn},
        {u"FOCUS_BRUSH", Colors::Focus},
    };
    for (const auto& [name, brush] : Brushes)
        fields.Brush(name, colors.brushes[brush]);
}
