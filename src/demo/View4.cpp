/*
 * Sets up a source editor once, then shows either the document's file or a built-in example.
 * ShowFile runs on each initial update that finds an editor and compares the document's path with
 * the one shown last, so the read-only state changes only when the path does.
 */
#include "demo/View4.h"

#include "core/ZynResourceData.h"
#include "resources/demo/Ids.h"

IMPLEMENT_DYNCREATE(CView4, CZynEditView)

void CView4::OnInitialUpdate()
{
    CZynEditView::OnInitialUpdate();
    CZynEditCtrl* edit = GetEditCtrl();
    if (!edit)
        return;
    if (!m_bIsFilled)
        SetUp(*edit);
    m_bIsFilled = TRUE;
    ShowFile(*edit);
}

void CView4::SetUp(CZynEditCtrl& edit)
{
    edit.LoadXMLSettingsFromResource(IDR_EDITOR_SETTINGS, u"EDITOR_XML_SETTINGS");
    ShowExample(edit);

    edit.EnableToolTips(TRUE);
    edit.SetOutlineMargin(TRUE, 20);
    edit.SetLineNumbersMargin(TRUE, 30, 10);
    edit.EnableOutlining(TRUE);
    edit.EnableAutoOutlining(TRUE);
    edit.SetOutlineMarginMode(2);
    edit.SetGutterMode(TRUE);
    edit.SetCurrentLineHighlight(TRUE, 0, TRUE);
    edit.EnableContextMenu(TRUE);
    edit.m_bStandardEditKeys = TRUE;
}

void CView4::ShowExample(CZynEditCtrl& edit)
{
    CString text;
    if (CZynResourceData(IDR_EDITOR_EXAMPLE, u"EDITOR_EXAMPLES").GetAsString(text))
        edit.SetWindowText(text);
}

void CView4::ShowFile(CZynEditCtrl& edit)
{
    const CDocument* document = GetDocument();
    const CString path = document ? document->GetPathName() : CString();
    if (!path.IsEmpty()) {
        CFile file;
        // Sharing lets a file be shown while another program has it open for writing.
        if (!file.Open(path, CFile::modeRead | CFile::shareDenyNone) || !edit.LoadText(&file)) {
            edit.SetWindowText(u""); // not the text of another one
            CString text;
            AfxFormatString1(text, IDS_CANT_SHOW_FILE, path);
            AfxMessageBox(text);
        }
    }
    if (path != m_strFile)
        edit.SetReadOnly(!path.IsEmpty(), TRUE);
    // Only going back from a file brings the example again; with no file before or now, the user's
    // changes to it stay.
    if (path.IsEmpty() && !m_strFile.IsEmpty())
        ShowExample(edit);
    m_strFile = path;
}
