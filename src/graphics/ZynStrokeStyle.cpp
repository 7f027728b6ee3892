/*
 * Keeps the looks of a line as plain values that can be compared, copied and archived. Changes
 * call Destroy before the values are altered, so that nothing made from the old ones stays in use,
 * while copying an equal style leaves everything as it is.
 */
#include "graphics/ZynStrokeStyle.h"

CZynStrokeStyle::CZynStrokeStyle(int startCap, int endCap, int dashCap, int lineJoin, float miterLimit, int dashStyle,
                                 float dashOffset)
    : m_startCap(startCap), m_endCap(endCap), m_dashCap(dashCap), m_lineJoin(lineJoin), m_miterLimit(miterLimit),
      m_dashStyle(dashStyle), m_dashOffset(dashOffset)
{
}

// The defaults come first because CopyFrom compares before it copies and would otherwise read
// unset members.
CZynStrokeStyle::CZynStrokeStyle(const CZynStrokeStyle& other) : CZynStrokeStyle()
{
    CopyFrom(other);
}

CZynStrokeStyle& CZynStrokeStyle::operator=(const CZynStrokeStyle& other)
{
    CopyFrom(other);
    return *this;
}

void CZynStrokeStyle::SetDashStyle(int style, float offset)
{
    Change(m_dashStyle, style);
    Change(m_dashOffset, offset);
}

void CZynStrokeStyle::SetCustomDashes(const std::vector<float>& dashes)
{
    // Done without a comparison, so even equal dashes have the resource made again.
    Destroy();
    m_dashes = dashes;
    m_dashStyle = ZynDashCustom;
}

BOOL CZynStrokeStyle::IsEqual(const CZynStrokeStyle& other) const
{
    return m_startCap == other.m_startCap && m_endCap == other.m_endCap && m_dashCap == other.m_dashCap &&
           m_lineJoin == other.m_lineJoin && m_miterLimit == other.m_miterLimit && m_dashStyle == other.m_dashStyle &&
           m_dashOffset == other.m_dashOffset && m_dashes == other.m_dashes;
}

void CZynStrokeStyle::CopyFrom(const CZynStrokeStyle& other)
{
    // This also covers assigning a style to itself.
    if (IsEqual(other))
        return;
    Destroy();
    m_startCap = other.m_startCap;
    m_endCap = other.m_endCap;
    m_dashCap = other.m_dashCap;
    m_lineJoin = other.m_lineJoin;
    m_miterLimit = other.m_miterLimit;
    m_dashStyle = other.m_dashStyle;
    m_dashOffset = other.m_dashOffset;
    m_dashes = other.m_dashes;
}

void CZynStrokeStyle::SerializeData(CArchive& archive)
{
    if (archive.IsStoring()) {
        // Reading takes the values in this very order, the count before the dashes, so both halves
        // must change together.
        archive << m_startCap << m_endCap << m_dashCap << m_lineJoin << m_miterLimit << m_dashStyle << m_dashOffset;
        archive.WriteCount(m_dashes.size());
        for (float dash : m_dashes)
            archive << dash;
        return;
    }
    Destroy();
    archive >> m_startCap >> m_endCap >> m_dashCap >> m_lineJoin >> m_miterLimit >> m_dashStyle >> m_dashOffset;
    m_dashes.resize(archive.ReadCount(sizeof(float)));
    for (float& dash : m_dashes)
        archive >> dash;
}

BOOL IsDefaultStrokeStyle(const CZynStrokeStyle& style)
{
    // Made once, from the default arguments of the constructor; changing those changes what counts
    // as default.
    static const CZynStrokeStyle Default;
    return style.IsEqual(Default);
}
