#include "description/ZynGaugeInfo.h"

// --- Parts

void CZynGaugeScaleInfo::Fields(TagFields& fields)
{
    fields.Double(u"START", m_dblStart);
    fields.Double(u"FINISH", m_dblFinish, 100);
    fields.Double(u"STEP", m_dblStep, 5);
    fields.Double(u"OFFSET_FRAME", m_dblOffset, 5);
    fields.Text(u"LABEL_FORMAT", m_strLabelFormat);
    fields.Double(u"MAJOR_TICKMARK_STEP", m_dblMajorTickStep, 2);
    fields.Double(u"MINOR_TICKMARK_SIZE", m_dblMinorTickSize, 5);
    fields.Double(u"MAJOR_TICKMARK_SIZE", m_dblMajorTickSize, 10);
    fields.Int(u"MINOR_TICKMARK_STYLE", m_nMinorTickStyle, 0, 0, 4);
    fields.Int(u"MAJOR_TICKMARK_STYLE", m_nMajorTickStyle, 0, 0, 4);
    fields.Int(u"MINOR_TICKMARK_POSITION", m_nMinorTickPosition, 0, 0, 2);
    LookFields(fields, [](TagFields& lookFields, CZynGaugeScaleColors& colors) {
        lookFields.Brush(u"FILL_BRUSH", colors.fill);
        lookFields.Brush(u"FILL_OUTLINE", colors.outline);
        lookFields.Brush(u"TEXT_BRUSH", colors.text);
        lookFields.Brush(u"TICKMARK_MINOR_BRUSH", colors.minorTick);
        lookFields.Brush(u"TICKMARK_MINOR_OUTLINE_BRUSH", colors.minorTickOutline);
        lookFields.Brush(u"TICKMARK_MAJOR_BRUSH", colors.majorTick);
        lookFields.Brush(u"TICKMARK_MAJOR_OUTLINE_BRUSH", colors.majorTickOutline);
    });
}

void CZynGaugeColoredRangeInfo::Fields(TagFields& fields)
{
    fields.Int(u"SCALE_ID", m_nScale, TagFields::AlwaysInt);
    fields.Double(u"START_VALUE", m_dblStart);
    fields.Double(u"FINISH_VALUE", m_dblFinish);
    fields.Double(u"START_WIDTH", m_dblStartWidth);
    fields.Double(u"FINISH_WIDTH", m_dblFinishWidth);
    fields.Double(u"OFFSET_FRAME", m_dblOffset);
    LookFields(fields, [](TagFields& lookFields, CZynGaugeColoredRangeColors& colors) {
        lookFields.Brush(u"FILL_BRUSH", colors.fill);
        lookFields.Brush(u"FILL_OUTLINE", colors.outline);
        lookFields.Brush(u"TICKMARK_BRUSH", colors.tick);
        lookFields.Brush(u"TICKMARK_OUTLINE", colors.tickOutline);
        lookFields.Brush(u"TEXT_BRUSH", colors.text);
    });
}

void CZynGaugeLevelBarInfo::Fields(TagFields& fields)
{
    fields.Int(u"SCALE_ID", m_nScale, TagFields::AlwaysInt);
    fields.Double(u"LEVEL_VALUE", m_dblValue);
    fields.Double(u"WIDTH", m_dblWidth);
    fields.Double(u"OFFSET_FRAME", m_dblOffset);
    fields.Int(u"STYLE", m_nStyle, 0, 0, 2);
    LookFields(fields, [](TagFields& lookFields, CZynGaugeLevelBarColors& colors) {
        lookFields.Brush(u"FILL_BRUSH", colors.fill);
        lookFields.Brush(u"FILL_OUTLINE", colors.outline);
        lookFields.Brush(u"VALUE_BRUSH", colors.value);
    });
}

void CZynGaugeDataInfo::Fields(TagFields& fields)
{
    CZynVisualDataInfo::Fields(fields);
    fields.Int(u"SCALE_ID", m_nScale, TagFields::AlwaysInt);
    const auto list = [](TagFields& lookFields, CZynGaugePointerColors& colors) {
        lookFields.Brush(u"FILL_BRUSH", colors.fill);
        lookFields.Brush(u"FILL_OUTLINE", colors.outline);
    };
    LookFields(fields, list, {CZynBrush(CZynColor(1, 1, 1)), CZynBrush(CZynColor(0, 0, 0))});
}

// --- Gauges

void CZynGaugeEffectsInfo::Fields(TagFields& fields)
{
    const auto effect = [&](LPCWSTR name, CZynVisualEffect& value) {
        CZynVisualEffectInfo info;
        static_cast<CZynVisualEffect&>(info) = value;
        fields.Block(name, [&](TagFields& effectFields) { info.Fields(effectFields); });
        value = info;
    };
    effect(u"EFFECT_POINTER", pointer);
    effect(u"EFFECT_LABEL", label);
    effect(u"EFFECT_TICKMARK", tickMark);
    effect(u"EFFECT_CAP", cap);
}

void CZynGaugeInfo::Fields(TagFields& fields)
{
    CZynVisualElementInfo::Fields(fields);
    if (const int frameSize = GetDefaultFrameSize(); frameSize >= 0)
        fields.Int(u"FRAME_SIZE", m_nFrameSize, frameSize);
    fields.Double(u"RADIUS", m_dblCornerRadius);
    fields.Int(u"POS", m_nPosition, 0, 0, 5);
    fields.Point(u"OFFSET", m_ptOffset);
    fields.Bool(u"INTERACTIVE", m_bInteractive);
    fields.Text(u"TOOLTIP", m_strToolTip);
    fields.Text(u"DESCRIPTION", m_strDescription);
    ColorsAndThemes(fields);
}

void CZynGaugeInfo::EffectFields(TagFields& fields)
{
    CZynVisualElementInfo::EffectFields(fields);
    fields.Block(u"EFFECTS", [this](TagFields& effectFields) { m_effects.Fields(effectFields); });
}
