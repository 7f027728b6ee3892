/*
 * Copies, archives and adjusts the markers of an edited text. Assign and Clone lead to the virtual
 * CopyFrom, in which a derived class runs the base's version and then takes its own fields if the
 * source has them. A line range includes its last line, an offset range ends before its last
 * offset. The Update methods expect a marker that overlaps the removed range; one that is Inside
 * they leave unchanged.
 */
#include "editor/ZynEditMarker.h"

#include "drawing/ZynGdiPainter.h"

IMPLEMENT_SERIAL(CZynEditMarker, CObject, 1)
IMPLEMENT_SERIAL(CZynLineColorMarker, CZynEditMarker, 1)
IMPLEMENT_SERIAL(CZynHiliteMarker, CZynEditMarker, 1)

void CZynEditMarker::Serialize(CArchive& ar)
{
    if (ar.IsStoring())
        ar << LONG(m_nLine) << m_dwType << DWORD(m_nPriority);
    else {
        LONG line = -1;
        DWORD priority = 0;
        ar >> line >> m_dwType >> priority;
        m_nLine = line;
        m_nPriority = priority;
    }
    SerializeData(ar);
}

void CZynEditMarker::SerializeData(CArchive& ar)
{
    if (ar.IsStoring()) {
        ar << DWORD(m_dwData);
    } else {
        DWORD data = 0;
        ar >> data;
        m_dwData = data;
    }
}

CZynEditMarker* CZynEditMarker::Assign(const CZynEditMarker* other)
{
    if (other && other != this)
        CopyFrom(other);
    return this;
}

void CZynEditMarker::CopyFrom(const CZynEditMarker* other)
{
    m_nLine = other->m_nLine;
    m_dwType = other->m_dwType;
    m_nPriority = other->m_nPriority;
    // The base's CopyData does nothing, so m_dwData stays as it was, 0 in a fresh clone, unless an
    // override takes it over.
    CopyData(other->m_dwData);
}

CZynEditMarker* CZynEditMarker::Clone() const
{
    // The runtime class makes an object of the marker's own type. A derived class needs its own
    // DECLARE_SERIAL or DECLARE_DYNCREATE for that.
    auto* clone = static_cast<CZynEditMarker*>(GetRuntimeClass()->CreateObject());
    return clone ? clone->Assign(this) : nullptr;
}

int CZynEditMarker::IsInLineRange(int first, int last) const
{
    return m_nLine >= first && m_nLine <= last ? Inside : Outside;
}

void CZynLineColorMarker::CopyFrom(const CZynEditMarker* other)
{
    CZynEditMarker::CopyFrom(other);
    if (auto* color = dynamic_cast<const CZynLineColorMarker*>(other)) {
        m_clrText = color->m_clrText;
        m_clrBack = color->m_clrBack;
        m_nExtraLines = color->m_nExtraLines;
        m_bFullLine = color->m_bFullLine;
        m_bAdaptDark = color->m_bAdaptDark;
    }
}

int CZynLineColorMarker::IsInLineRange(int first, int last) const
{
    const int end = m_nLine + m_nExtraLines;
    if (last < m_nLine || end < first)
        return Outside;
    return m_nLine < first || end > last ? Partly : Inside;
}

void CZynLineColorMarker::UpdateLineRange(int first, int last)
{
    const int end = m_nLine + m_nExtraLines;
    if (m_nLine < first) {
        m_nExtraLines = end <= last ? first - m_nLine - 1 : m_nExtraLines - (last - first + 1);
    } else if (end > last) {
        m_nLine = first;
        m_nExtraLines = end - last - 1;
    }
}

void CZynLineColorMarker::GetColors(BOOL dark, COLORREF& textColor, COLORREF& backColor) const
{
    textColor = m_clrText;
    backColor = m_clrBack;
    if (!dark || !m_bAdaptDark)
        return;
    // NoColor is a mark, not a colour, and has to stay as it is.
    if (textColor != NoColor)
        textColor = CZynGdiPainter::InvertLightness(textColor, FALSE);
    if (backColor != NoColor)
        backColor = CZynGdiPainter::InvertLightness(backColor, FALSE);
}

void CZynHiliteMarker::Serialize(CArchive& ar)
{
    CZynEditMarker::Serialize(ar);
    if (ar.IsStoring()) {
        ar << LONG(m_nStart) << LONG(m_nEnd);
    } else {
        LONG start = -1, end = -1;
        ar >> start >> end;
        m_nStart = start;
        m_nEnd = end;
    }
}

void CZynHiliteMarker::CopyFrom(const CZynEditMarker* other)
{
    CZynEditMarker::CopyFrom(other);
    if (auto* hilite = dynamic_cast<const CZynHiliteMarker*>(other)) {
        m_nStart = hilite->m_nStart;
        m_nEnd = hilite->m_nEnd;
        m_clrText = hilite->m_clrText;
        m_clrBack = hilite->m_clrBack;
    }
}

int CZynHiliteMarker::IsInOffsetRange(int first, int last) const
{
    // An empty marker belongs to the range that starts at it, not to one that ends there: at 5 it
    // is Inside 5 to 8, but Outside 2 to 5.
    if (m_nStart == m_nEnd)
        return m_nStart == first || (m_nStart > first && m_nStart < last) ? Inside : Outside;
    if (m_nEnd <= first || m_nStart >= last)
        return Outside;
    return m_nStart >= first && m_nEnd <= last ? Inside : Partly;
}

void CZynHiliteMarker::UpdateOffsetRange(int first, int last)
{
    const int length = last - first;
    if (m_nStart < first) {
        // Of 10 to 20, removing 15 to 25 leaves 10 to 15, and removing 12 to 14 leaves 10 to 18.
        // In the other branch, removing 5 to 12 leaves 5 to 13.
        m_nEnd = m_nEnd <= last ? first : m_nEnd - length;
    } else if (m_nEnd > last) {
        m_nStart = first;
        m_nEnd -= length;
    }
}
