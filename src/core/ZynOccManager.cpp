#include "core/ZynOccManager.h"

const DLGTEMPLATE* CZynOccManager::PreCreateDialog(AFX_OCCDIALOGINFO* occDialogInfo, const DLGTEMPLATE* origTemplate)
{
    CString face;
    WORD size = 0;
    if (m_strFaceName.IsEmpty() || !CDialogTemplate::GetFont(origTemplate, face, size) || size == 0 ||
        face.CompareNoCase(u"MS Sans Serif") != 0)
        return origTemplate;
    CDialogTemplate changed(origTemplate);
    if (!changed.SetFont(m_strFaceName, size))
        return origTemplate;
    const auto* bytes = reinterpret_cast<const BYTE*>(changed.GetTemplate());
    occDialogInfo->m_replacement.assign(bytes, bytes + CDialogTemplate::GetTemplateSize(changed.GetTemplate()));
    return reinterpret_cast<const DLGTEMPLATE*>(occDialogInfo->m_replacement.data());
}
