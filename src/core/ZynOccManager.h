#pragma once
#include "platform/platform.h"

// Gives dialogs that still ask for the old system face another one:
//     static CZynOccManager manager(u"MS Shell Dlg");
//     AfxEnableControlContainer(&manager);
class CZynOccManager : public COccManager
{
public:
    explicit CZynOccManager(LPCTSTR lpszFaceName) : m_strFaceName(lpszFaceName) { m_strFaceName.Trim(); }

    const DLGTEMPLATE* PreCreateDialog(AFX_OCCDIALOGINFO* pOccDialogInfo, const DLGTEMPLATE* lpOrigTemplate) override;

private:
    CString m_strFaceName;
};
