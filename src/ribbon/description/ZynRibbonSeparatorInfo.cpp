/*
 * Reads and writes the fields of separators, button groups, sliders and progress bars. Sliders and
 * progress bars share DescribeRange and DescribeLabels, which their Fields methods call at the
 * point where these fields belong. Groups read their members as objects of their own, each of the
 * kind that its element name says.
 */
#include "ribbon/description/ZynRibbonSeparatorInfo.h"

#include <algorithm>

void CZynRibbonSeparatorInfo::Fields(TagFields& fields)
{
    // Skips the direct base class on purpose of its fields, so APPLICATION_MODES has to be handled
    // below. Its usual value has all bits set.
    CZynRibbonInfo::Fields(fields);
    fields.Bool(u"HORIZ", m_bHorz);
    fields.Bool(u"VISIBLE", m_bVisible, TRUE);
    fields.UInt(u"APPLICATION_MODES", m_nApplicationModes, UINT(-1));
}

void CZynRibbonButtonsGroupInfo::Fields(TagFields& fields)
{
    CZynRibbonBaseElementInfo::Fields(fields);
    ImageField(fields, u"IMAGE", m_images);
    ImageField(fields, u"IMAGE_MEDIUM", m_mediumImages);
    // A member can be a group again, so groups may be nested.
    InfosField(fields, u"ELEMENTS", u"ELEMENT", m_elements);
}

void CZynRibbonRangeInfo::DescribeRange(TagFields& fields)
{
    fields.Int(u"MIN", m_nMin);
    fields.Int(u"MAX", m_nMax, 100);
    // MIN has to be read before this: with a MIN of 10 and no POS, the position starts at 10 and
    // not at 0.
    if (fields.IsReading())
        m_nPos = m_nMin; // where it starts when nothing is said
    fields.Int(u"POS", m_nPos, m_nMin);
    // In a range of 0 to 100, 150 becomes 100 and -5 becomes 0. The upper bound is applied last,
    // so it wins if MIN is larger than MAX: 50 and 20 give 20. This runs on writing too.
    m_nPos = std::min(std::max(m_nPos, m_nMin), m_nMax);
}

void CZynRibbonRangeInfo::DescribeLabels(TagFields& fields)
{
    fields.Text(u"TEXTEXT", m_strSecondLabel);
    fields.Text(u"TEXTEXT_FIXED", m_strWidthText);
}

void CZynRibbonSliderInfo::Fields(TagFields& fields)
{
    CZynRibbonBaseElementInfo::Fields(fields);
    fields.UInt(u"STYLE", m_nStyle);
    fields.Length(u"WIDTH", m_nWidth, 100);
    DescribeRange(fields);
    fields.Bool(u"ZOOM_BUTTONS", m_bZoomButtons);
    fields.Text(u"TOOLTIP_ZOOMIN", m_strZoomInToolTip);
    fields.Text(u"TOOLTIP_ZOOMOUT", m_strZoomOutToolTip);
    DescribeLabels(fields);
    fields.UInt(u"PROGRESS_COLOR", m_clrChannel, NoColor);
}

// Its text also stands under an older name.
void CZynRibbonProgressBarInfo::Fields(TagFields& fields)
{
    // Read ahead of the common fields, so that a text found among those replaces this one.
    if (fields.IsReading())
        fields.Text(u"TEXT_2", m_strText);
    CZynRibbonBaseElementInfo::Fields(fields);
    if (!fields.IsReading())
        fields.Text(u"TEXT_2", m_strText);
    fields.Length(u"WIDTH", m_nWidth, 100);
    fields.Length(u"HEIGHT", m_nHeight, 22);
    DescribeRange(fields);
    fields.Bool(u"INFINITE", m_bInfinite);
    fields.Bool(u"VERTICAL", m_bVertical);
    fields.Bool(u"NARROW_CHANNEL", m_bThin);
    DescribeLabels(fields);
}
