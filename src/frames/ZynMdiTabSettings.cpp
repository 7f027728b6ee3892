#include "frames/ZynMdiTabSettings.h"

void CZynMdiTabSettings::Serialize(CArchive& ar)
{
    for (int* value : {&m_nLocation, &m_nStyle, &m_bStripCloseButton, &m_bIcons, &m_bAutoColor, &m_bTabList,
                       &m_bTabSwap, &m_nBorderSize}) {
        if (ar.IsStoring())
            ar << *value;
        else
            ar >> *value;
    }
    if (ar.IsLoading() && (m_nLocation < 0 || m_nLocation > 1 || m_nStyle < 0 || m_nStyle > 10))
        AfxThrowArchiveException(CArchiveException::badIndex);
}
