#include "core/ZynOccManager.h"

const DLGTEMPLATE* CZynOccManager::PreCreateDialog(AFX_OCCDIALOGINFO* pOccDialogInfo, const DLGTEMPLATE* lpOrigTemplate)
{
    CString face;
    WORD size = 0;
    if (m_strFaceName.IsEmpty() || !CDialogTemplate::GetFont(lpOrigTemplate, face, size) || size == 0 ||
        face.CompareNoCase(u"MS Sans Serif") != 0)
        return lpOrigTemplate;
    CDialogTemplate changed(lpOrigTemplate);
    if (!changed.SetFont(m_strFaceName, size))
        return lpOrigTemplate;
    const auto* bytes = reinterpret_cast<const BYTE*>(changed.GetTemplate());
    pOccDialogInfo->m_replacement.assign(bytes, bytes + CDialogTemplate::GetTemplateSize(changed.GetTemplate()));
    return reinterpret_cast<const DLGTEMPLATE*>(pOccDialogInfo->m_replacement.data());
}
