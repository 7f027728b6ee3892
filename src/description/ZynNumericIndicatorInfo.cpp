#include "description/ZynNumericIndicatorInfo.h"

void CZynNumericIndicatorInfo::Fields(TagFields& fields)
{
    // Before the base, which reads the colours: they depend on the style.
    if (fields.IsReading())
        fields.Int(u"STYLE", m_nStyle, 0, 0, 1);
    CZynGaugeInfo::Fields(fields);
    fields.Int(u"STYLE", m_nStyle, 0, 0, 1);
    fields.Int(u"DIGIT_TYPE", m_nDigitType, 0, 0, 2);
    fields.Int(u"STATE", m_nState, 0, 0, 3);
    if (fields.IsReading() || IsPlainNumber())
        fields.Int(u"FORMAT", m_nFormat, 0, 0, 3);
    if (IsPlainNumber()) {
        fields.Int(u"CELLS", m_nCells, 7);
        fields.Int(u"DECIMALS", m_nDecimals, 1);
        fields.Bool(u"SIGN", m_bSign);
        fields.Bool(u"DECIMAL_POINT", m_bDecimalPoint);
        fields.Bool(u"LEADING_ZEROS", m_bLeadingZeros, TRUE);
    }
    const BOOL isText = m_nStyle == CZynNumericIndicatorImpl::TextStyle;
    if (fields.IsReading())
        m_nSeparatorWidth = isText;
    fields.Int(u"SEPARATOR_WIDTH", m_nSeparatorWidth, isText);
    if (isText) {
        fields.TextFormat(u"TEXTFORMAT", m_textFormat);
        fields.Bool(u"TEXTFORMAT_AUTOSIZE", m_bTextFormatAutoSize);
    } else {
        fields.Bool(u"INVISIBLE_SEGMENTS", m_bInvisibleSegments);
        fields.Int(u"ALIGN_HORZ", m_nAlignHorz, 3, 0, 3);
        fields.Int(u"ALIGN_VERT", m_nAlignVert, 1, 0, 2);
    }
    if (HasValue())
        fields.Double(u"DATA_VALUE", m_dblValue, TagFields::AlwaysDouble);
}

void CZynNumericIndicatorInfo::ColorSetFields(TagFields& fields, CZynNumericIndicatorColors& colors)
{
    using Colors = CZynNumericIndicatorColors;
    fields.Brush(u"FILL_BRUSH", colors.brushes[Colors::Fill]);
    fields.Brush(u"FILL_OUTLINE", colors.brushes[Colors::Outline]);
    fields.Brush(u"DIGIT_BRUSH", colors.brushes[Colors::Digit]);
    fields.Brush(u"DECIMAL_BRUSH", colors.brushes[Colors::Decimal]);
    fields.Brush(u"SIGN_BRUSH", colors.brushes[Colors::Sign]);
    fields.Brush(u"DOT_BRUSH", colors.brushes[Colors::Dot]);
    if (fields.IsReading() && m_nStyle != CZynNumericIndicatorImpl::TextStyle)
        colors.brushes[Colors::Separator] = colors.brushes[Colors::Digit];
    fields.Brush(u"SEPARATOR_BRUSH", colors.brushes[Colors::Separator]);
}

CZynNumericDateTimeIndicatorInfo::CZynNumericDateTimeIndicatorInfo(const CString& elementName)
    : CZynNumericIndicatorInfo(elementName)
{
    m_settings.dateTimeStyle = CZynNumericDateTimeIndicatorImpl::DateAndTime;
    m_settings.markerSeparator = CZynNumericDateTimeIndicatorImpl::Blank;
}

void CZynNumericDateTimeIndicatorInfo::Fields(TagFields& fields)
{
    CZynNumericIndicatorInfo::Fields(fields);
    fields.Int(u"DATETIME_STYLE", m_settings.dateTimeStyle, 2, 0, 3);
    fields.Int(u"DATE_FORMAT", m_settings.dateFormat, -1, -1, 2);
    fields.Int(u"DATE_PARTS", m_settings.dateParts, 0, 0, 3);
    fields.Int(u"YEAR_DIGITS", m_settings.yearDigits, -1, -1, 1);
    fields.Int(u"MONTH_LZEROS", m_settings.monthLeadingZeros, -1, -1, 1);
    fields.Int(u"DAY_LZEROS", m_settings.dayLeadingZeros, -1, -1, 1);
    fields.Int(u"DATE_SEPARATOR", m_settings.dateSeparator, 2, 0, 5);
    fields.Int(u"TIME_FORMAT", m_settings.timeFormat, -1, -1, 1);
    fields.Int(u"TIME_PARTS", m_settings.timeParts, 0, 0, 3);
    fields.Int(u"HOUR_LZEROS", m_settings.hourLeadingZeros, -1, -1, 1);
    fields.Int(u"TIME_SEPARATOR", m_settings.timeSeparator, 3, 0, 5);
    fields.Int(u"MARKER_POSITION", m_settings.markerPosition, -1, -1, 2);
    fields.Int(u"MARKER_CELLTYPE", m_settings.markerCellType, 0, 0, 2);
    fields.Int(u"MARKER_ALIGN_VERT", m_settings.markerAlignVert, 0, 0, 2);
    fields.Int(u"MARKER_SEPARATOR", m_settings.markerSeparator, 1, 0, 5);
}

void CZynDigitalClockInfo::Fields(TagFields& fields)
{
    CZynNumericDateTimeIndicatorInfo::Fields(fields);
    fields.UInt(u"ANIMATION_TIME", m_nAnimationTime);
    fields.Double(u"TIME_OFFSET", m_dblTimeOffset);
}
