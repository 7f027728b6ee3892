#pragma once
#include "platform/platform.h"

// Gives dialogs that still ask for the old system face another one:
//     static CZynOccManager manager(u"MS Shell Dlg");
//     AfxEnableControlContainer(&manager);
class CZynOccManager : public COccManager
{
public:
    explicit CZynOccManager(LPCTSTR faceName) : m_strFaceName(faceName) { m_strFaceName.Trim(); }

    const DLGTEMPLATE* PreCreateDialog(AFX_OCCDIALOGINFO* occDialogInfo, const DLGTEMPLATE* origTemplate) override;

private:
    CString m_strFaceName;
};
