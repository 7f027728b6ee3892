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
        LONG nLine = -1;
        DWORD nPriority = 0;
        ar >> nLine >> m_dwType >> nPriority;
        m_nLine = nLine;
        m_nPriority = nPriority;
    }
    SerializeData(ar);
}

void CZynEditMarker::SerializeData(CArchive& ar)
{
    if (ar.IsStoring()) {
        ar << DWORD(m_dwData);
    } else {
        DWORD dwData = 0;
        ar >> dwData;
        m_dwData = dwData;
    }
}

CZynEditMarker* CZynEditMarker::Assign(const CZynEditMarker* pOther)
{
    if (pOther && pOther != this)
        CopyFrom(pOther);
    return this;
}

void CZynEditMarker::CopyFrom(const CZynEditMarker* pOther)
{
    m_nLine = pOther->m_nLine;
    m_dwType = pOther->m_dwType;
    m_nPriority = pOther->m_nPriority;
    CopyData(pOther->m_dwData);
}

CZynEditMarker* CZynEditMarker::Clone() const
{
    auto* pClone = static_cast<CZynEditMarker*>(GetRuntimeClass()->CreateObject());
    return pClone ? pClone->Assign(this) : nullptr;
}

int CZynEditMarker::IsInLineRange(int nFirst, int nLast) const
{
    return m_nLine >= nFirst && m_nLine <= nLast ? Inside : Outside;
}

void CZynLineColorMarker::CopyFrom(const CZynEditMarker* pOther)
{
    CZynEditMarker::CopyFrom(pOther);
    if (auto* pColor = dynamic_cast<const CZynLineColorMarker*>(pOther)) {
        m_clrText = pColor->m_clrText;
        m_clrBack = pColor->m_clrBack;
        m_nExtraLines = pColor->m_nExtraLines;
        m_bFullLine = pColor->m_bFullLine;
        m_bAdaptDark = pColor->m_bAdaptDark;
    }
}

int CZynLineColorMarker::IsInLineRange(int nFirst, int nLast) const
{
    const int nEnd = m_nLine + m_nExtraLines;
    if (nLast < m_nLine || nEnd < nFirst)
        return Outside;
    return m_nLine < nFirst || nEnd > nLast ? Partly : Inside;
}

void CZynLineColorMarker::UpdateLineRange(int nFirst, int nLast)
{
    const int nEnd = m_nLine + m_nExtraLines;
    if (m_nLine < nFirst) {
        m_nExtraLines = nEnd <= nLast ? nFirst - m_nLine - 1 : m_nExtraLines - (nLast - nFirst + 1);
    } else if (nEnd > nLast) {
        m_nLine = nFirst;
        m_nExtraLines = nEnd - nLast - 1;
    }
}

void CZynLineColorMarker::GetColors(BOOL bDark, COLORREF& clrText, COLORREF& clrBack) const
{
    clrText = m_clrText;
    clrBack = m_clrBack;
    if (!bDark || !m_bAdaptDark)
        return;
    if (clrText != COLORREF(-1))
        clrText = CZynGdiPainter::InvertLightness(clrText, FALSE);
    if (clrBack != COLORREF(-1))
        clrBack = CZynGdiPainter::InvertLightness(clrBack, FALSE);
}

void CZynHiliteMarker::Serialize(CArchive& ar)
{
    CZynEditMarker::Serialize(ar);
    if (ar.IsStoring()) {
        ar << LONG(m_nStart) << LONG(m_nEnd);
    } else {
        LONG nStart = -1, nEnd = -1;
        ar >> nStart >> nEnd;
        m_nStart = nStart;
        m_nEnd = nEnd;
    }
}

void CZynHiliteMarker::CopyFrom(const CZynEditMarker* pOther)
{
    CZynEditMarker::CopyFrom(pOther);
    if (auto* pHilite = dynamic_cast<const CZynHiliteMarker*>(pOther)) {
        m_nStart = pHilite->m_nStart;
        m_nEnd = pHilite->m_nEnd;
        m_clrText = pHilite->m_clrText;
        m_clrBack = pHilite->m_clrBack;
    }
}

int CZynHiliteMarker::IsInOffsetRange(int nFirst, int nLast) const
{
    if (m_nStart == m_nEnd)
        return m_nStart == nFirst || (m_nStart > nFirst && m_nStart < nLast) ? Inside : Outside;
    if (m_nEnd <= nFirst || m_nStart >= nLast)
        return Outside;
    return m_nStart >= nFirst && m_nEnd <= nLast ? Inside : Partly;
}

void CZynHiliteMarker::UpdateOffsetRange(int nFirst, int nLast)
{
    const int nLength = nLast - nFirst;
    if (m_nStart < nFirst) {
        m_nEnd = m_nEnd <= nLast ? nFirst : m_nEnd - nLength;
    } else if (m_nEnd > nLast) {
        m_nStart = nFirst;
        m_nEnd -= nLength;
    }
}
