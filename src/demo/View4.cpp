#include "demo/View4.h"

#include "core/ZynResourceData.h"
#include "resources/demo/Ids.h"

IMPLEMENT_DYNCREATE(CView4, CZynEditView)

void CView4::OnInitialUpdate()
{
    CZynEditView::OnInitialUpdate();
    CZynEditCtrl* edit = GetEditCtrl();
    if (m_bIsFilled || !edit)
        return;
    edit->LoadXMLSettingsFromResource(IDR_EDITOR_SETTINGS, u"EDITOR_XML_SETTINGS");
    CString text;
    if (CZynResourceData(IDR_EDITOR_EXAMPLE, u"EDITOR_EXAMPLES").GetAsString(text))
        edit->SetWindowText(text);

    edit->EnableToolTips(TRUE);
    edit->SetOutlineMargin(TRUE, 20);
    edit->SetLineNumbersMargin(TRUE, 30, 10);
    edit->EnableOutlining(TRUE);
    edit->EnableAutoOutlining(TRUE, FALSE);
    edit->UpdateAutoOutliningRange();
    edit->SetOutlineMarginMode(2);
    edit->SetGutterMode(TRUE);
    edit->SetCurrentLineHighlight(TRUE, 0, TRUE);
    edit->EnableContextMenu(TRUE);
    m_bIsFilled = TRUE;
}
