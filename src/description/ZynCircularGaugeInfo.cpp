/*
 * Lists the fields of dials, knobs, clocks and progress rings, with one set of calls for reading
 * and writing. Each Fields method calls its base class first and then adds its own values, with
 * defaults that match the initial values of the members. Where order matters, a value that others
 * depend on comes first: CLOSED before the angles, the sub-gauges before the index into them.
 * Knobs and dials share one Fields method and differ in CreatePointer.
 */
#include "description/ZynCircularGaugeInfo.h"

// --- Parts

void CZynCircularGaugeScaleInfo::Fields(TagFields& fields)
{
    CZynGaugeScaleInfo::Fields(fields);
    fields.Bool(u"CLOSED", m_bClosed);
    // A closed scale makes a full turn: from 90 down to 90 - 360 = -270. This is set before the
    // angles are read, and it replaces the 225 and -45 that an open scale begins with.
    if (fields.IsReading() && m_bClosed) {
        m_dblStartAngle = 90;
        m_dblFinishAngle = -270;
    }
    // CLOSED has to be known by now, as it chooses the default.
    fields.Double(u"START_ANGLE", m_dblStartAngle, m_bClosed ? 90 : 225);
    if (m_bClosed) { // it ends where it starts
        // The finish angle of a closed scale is accepted on reading but not written.
        if (fields.IsReading())
            fields.Double(u"FINISH_ANGLE", m_dblFinishAngle);
        fields.Bool(u"DRAW_LAST_TICKMARK", m_bDrawLastTickMark, TRUE);
        fields.Bool(u"ANIMATION_THROUGH_START", m_bAnimationThroughStart, TRUE);
    } else {
        fields.Double(u"FINISH_ANGLE", m_dblFinishAngle, -45);
    }
    fields.Bool(u"ROTATE_LABELS", m_bRotateLabels);
    fields.Bool(u"EQUIDISTANT_LABELS", m_bEquidistantLabels, TRUE);
}

void CZynCircularGaugePointerInfo::Fields(TagFields& fields)
{
    CZynGaugeDataInfo::Fields(fields);
    // Behind the default stand the lowest and the highest value, here 0 and 1.
    fields.Double(u"SIZE", m_dblSize, 0, 0, 1);
    fields.Double(u"WIDTH", m_dblWidth);
    fields.Bool(u"EXTRALEN", m_bExtraLength);
    fields.Int(u"STYLE", m_nStyle, 0, 0, 7);
}

void CZynKnobPointerInfo::Fields(TagFields& fields)
{
    CZynGaugeDataInfo::Fields(fields);
    fields.Double(u"OFFSET_CENTER", m_dblOffsetFromCenter);
    fields.Double(u"WIDTH", m_dblWidth);
    // Knob pointers have styles 0 to 2, while those of dials go up to 7.
    fields.Int(u"STYLE", m_nStyle, 0, 0, 2);
}

// --- Dials

CZynCircularGaugeInfo::CZynCircularGaugeInfo(const CString& elementName) : CZynColoredInfo(elementName)
{
    // The same theme as in CreateColorSet, so the gauge's own colours and a new set begin alike.
    m_colors.SetTheme(0);
}

void CZynCircularGaugeInfo::Fields(TagFields& fields)
{
    CZynGaugeInfo::Fields(fields);
    // The lambda calls the virtual CreatePointer, so a knob gets knob pointers here without a
    // Fields method of its own.
    PartFields<CZynCircularGaugeScaleInfo>(fields, m_pointers,
                                           [this](TagFields& pointer) { return CreatePointer(pointer); });
    fields.Double(u"CAP_SIZE", m_dblCapSize, 15);
    fields.Bool(u"SHAPE_AREA", m_bShapeArea);
    fields.Bool(u"SHAPE_AREA_BESTFIT", m_bShapeAreaBestFit);
    fields.Bool(u"LABELS_OUTSIDE", m_bLabelsOutside);
    fields.Bool(u"SCALE_OUTSIDE_FACE", m_bScaleOutsideFace);
    fields.TextFormat(u"TEXTFORMAT", m_textFormat);
    // The kind of each sub-gauge is found by the name in its tag, so a dial can hold gauges of
    // other kinds.
    fields.Objects(u"ELEMENTS", u"ELEMENT", m_subGauges, CreateFromTag<CreateGaugeByName>, FALSE);
}

std::unique_ptr<CZynGaugeDataInfo> CZynCircularGaugeInfo::CreatePointer(TagFields& fields) const
{
    return CZynVisualDataInfo::CreateFromTag<CZynCircularGaugePointerInfo>(fields);
}

std::unique_ptr<CZynGaugeDataInfo> CZynKnobInfo::CreatePointer(TagFields& fields) const
{
    // Only the type differs from the dial's version; Fields then treats both through their base
    // class.
    return CZynVisualDataInfo::CreateFromTag<CZynKnobPointerInfo>(fields);
}

CZynGaugeColors CZynCircularGaugeInfo::CreateColorSet() const
{
    CZynGaugeColors colors;
    colors.SetTheme(0);
    return colors;
}

void CZynCircularGaugeInfo::ColorSetFields(TagFields& fields, CZynGaugeColors& colors)
{
    // The order is that of colors.brushes: a name belongs to the brush with the same index. If
    // Count grows and no name is added, the array still compiles, with a null pointer at its end.
    static constexpr LPCWSTR Names[CZynGaugeColors::Count] = {
        u"POINTER_BRUSH", u"POINTER_OUTLINE", u"SCALE_BRUSH",      u"SCALE_OUTLINE", u"TEXT_BRUSH",
        u"FRAME_BRUSH",   u"FRAME_BRUSH_INV", u"FRAME_OUTLINE",    u"FILL_BRUSH",    u"CAP_BRUSH",
        u"CAP_OUTLINE",   u"TICKMARK_BRUSH",  u"TICKMARK_OUTLINE",
    };
    fields.Brushes(Names, colors.brushes);
}

// --- Clocks

void CZynAnalogClockInfo::Fields(TagFields& fields)
{
    // Has to come first, because it reads the sub-gauges that the index below is checked against.
    CZynCircularGaugeInfo::Fields(fields);
    fields.Int(u"DATE_INDEX", m_nDateIndex, -1);
    // With two sub-gauges 0 and 1 are kept, while 2 or more becomes -1, so that the index can't
    // point past the end.
    if (fields.IsReading() && m_nDateIndex >= int(m_subGauges.size()))
        m_nDateIndex = -1;
    fields.Bool(u"SECONDS_SMOOTH_MOVEMENT", m_bSmoothSeconds);
    fields.Double(u"TIME_OFFSET", m_dblTimeOffset);
}

// --- Progress rings

void CZynCircularProgressIndicatorInfo::Fields(TagFields& fields)
{
    CZynGaugeInfo::Fields(fields);
    // A new set of options supplies the defaults, so they are defined in one place only, the
    // options' own type.
    const CZynCircularProgressIndicatorOptions fresh;
    fields.Bool(u"MARQUEE", m_options.marquee, fresh.marquee);
    fields.Double(u"WIDTH", m_options.width, fresh.width);
    fields.Int(u"SHAPE_TYPE", m_options.shape, fresh.shape, 0, 5);
    fields.Bool(u"FADE_COLOR", m_options.fadeColor, fresh.fadeColor);
    fields.Bool(u"FADE_SIZE", m_options.fadeSize, fresh.fadeSize);
    fields.Bool(u"CLOCKWISE", m_options.clockwise, fresh.clockwise);
    fields.Double(u"START_ANGLE", m_options.startAngle, fresh.startAngle);
    fields.Double(u"SWEEP_ANGLE", m_options.sweepAngle, fresh.sweepAngle);
    fields.Text(u"VALUE_FORMAT", m_options.valueFormat, TRUE);
    fields.Double(u"START_VALUE", m_dblStart);
    // The same 100 that the member starts with.
    fields.Double(u"FINISH_VALUE", m_dblFinish, 100);
    fields.Double(u"STEP", m_dblStep);
    fields.Double(u"DATA_VALUE", m_dblValue);
    fields.Text(u"TEXT_VALUE", m_strText);
    fields.Text(u"TRAILING_SIGN", m_options.trailingSign);
    fields.Double(u"TRAILING_SIGN_RATIO", m_options.trailingSignRatio, fresh.trailingSignRatio);
}

void CZynCircularProgressIndicatorInfo::ColorSetFields(TagFields& fields, CZynCircularProgressIndicatorColors& colors)
{
    fields.Brush(u"FILL_BRUSH", colors.fill);
    fields.Brush(u"FRAME_OUTLINE", colors.frameOutline);
    fields.Brush(u"PROGRESS_FILL_BRUSH", colors.progressFill);
    fields.Brush(u"PROGRESS_OUTLINE_BRUSH", colors.progressOutline);
    fields.Brush(u"PROGRESS_FILL_GRADIENT_BRUSH", colors.progressFillGradient);
    fields.Brush(u"PROGRESS_OUTLINE_GRADIENT_BRUSH", colors.progressOutlineGradient);
    // The tags say NONCOMPLETE for what the members call the track.
    fields.Brush(u"PROGRESS_FILL_NONCOMPLETE_BRUSH", colors.trackFill);
    fields.Brush(u"PROGRESS_OUTLINE_NONCOMPLETE_BRUSH", colors.trackOutline);
    fields.Brush(u"VALUE_BRUSH", colors.value);
    fields.Brush(u"LABEL_BRUSH", colors.label);
    fields.Brush(u"TRAILING_SIGN_BRUSH", colors.trailingSign);
}
