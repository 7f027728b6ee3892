#include "demo/View4.h"

#include "core/ZynResourceData.h"
#include "resources/demo/Ids.h"

IMPLEMENT_DYNCREATE(CView4, CZynEditView)

void CView4::OnInitialUpdate()
{
    CZynEditView::OnInitialUpdate();
    CZynEditCtrl* pEdit = GetEditCtrl();
    if (m_bIsFilled || !pEdit)
        return;
    pEdit->LoadXMLSettingsFromResource(IDR_EDITOR_SETTINGS, u"EDITOR_XML_SETTINGS");
    CString text;
    if (CZynResourceData(IDR_EDITOR_EXAMPLE, u"EDITOR_EXAMPLES").GetAsString(text))
        pEdit->SetWindowText(text);

    pEdit->EnableToolTips(TRUE);
    pEdit->SetOutlineMargin(TRUE, 20);
    pEdit->SetLineNumbersMargin(TRUE, 30, 10);
    pEdit->EnableOutlining(TRUE);
    pEdit->EnableAutoOutlining(TRUE, FALSE);
    pEdit->UpdateAutoOutliningRange();
    pEdit->SetOutlineMarginMode(2);
    pEdit->SetGutterMode(TRUE);
    pEdit->SetCurrentLineHighlight(TRUE, 0, TRUE);
    pEdit->EnableContextMenu(TRUE);
    m_bIsFilled = TRUE;
}
