/*
 * Asks which kind of document to create, and for the name of a file to open or save. Both tasks
 * fall back on the MFC document manager: the first when there is no choice to offer, the second
 * when the application supplies no file dialog of the library.
 */
#include "app/ZynDocManager.h"

#include <memory>

#include "app/ZynWinApp.h"
#include "controls/ZynDocTemplateListBox.h"
#include "core/ZynUILanguageManager.h"
#include "dialogs/ZynFileDialogEx.h"
#include "resources/dialogs/Ids.h"

namespace
{

class NewDocumentDialog : public CZynDialog
{
public:
    NewDocumentDialog() : CZynDialog(IDD_NEW_DOCUMENT)
    {
        m_bPreferLibraryResources = TRUE;
        SetThemedLook(TRUE, TRUE);
    }

    CDocTemplate* m_pChosen = nullptr;

protected:
    void DoDataExchange(CDataExchange* dx) override
    {
        CZynDialog::DoDataExchange(dx);
        DDX_Control(dx, IDC_DOCUMENT_KINDS, m_wndKinds);
    }
    BOOL OnInitDialog() override
    {
        CZynDialog::OnInitDialog();
        // Comes after the base class, during whose initialization DoDataExchange binds the list
        // box to its window.
        m_wndKinds.Fill();
        return TRUE;
    }
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // A double click on a kind counts as OK.
        if (LOWORD(wParam) != IDC_DOCUMENT_KINDS || HIWORD(wParam) != LBN_DBLCLK)
            return CZynDialog::OnCommand(wParam, lParam);
        OnOK();
        return TRUE;
    }
    void OnOK() override
    {
        m_pChosen = m_wndKinds.GetSelectedTemplate();
        // Without a selection the dialog stays open. Thus IDOK guarantees a template, and
        // OnFileNew uses it without a test.
        if (m_pChosen)
            CZynDialog::OnOK();
    }

private:
    CZynDocTemplateListBox m_wndKinds;
};

}

void CZynDocManager::OnFileNew()
{
    if (CZynDocTemplateListBox::GetKinds().size() < 2) {
        CDocManager::OnFileNew();
        return;
    }
    NewDocumentDialog dialog;
    if (dialog.DoModal() == IDOK)
        dialog.m_pChosen->OpenDocumentFile(nullptr);
}

BOOL CZynDocManager::DoPromptFileName(CString& fileName, UINT idsTitle, DWORD lFlags, BOOL openFileDialog,
                                      CDocTemplate* docTemplate)
{
    auto* app = DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp());
    std::unique_ptr<CZynFileDialogEx> dialog(
        app && app->m_bLibraryFileDialog
            ? app->CreateFileDialog(openFileDialog, OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT, nullptr)
            : nullptr);
    if (!dialog)
        return CDocManager::DoPromptFileName(fileName, idsTitle, lFlags, openFileDialog, docTemplate);

    CString title, filters, defaultExtension;
    title.LoadString(idsTitle);
    GetUILanguageManager()->TranslateString(title, CZynUILanguageManager::DialogCaption);
    GetFilters_(docTemplate, filters, defaultExtension);
    // OPENFILENAME wants its filter parts separated by null characters, not by bars.
    filters.Replace(u'|', u'\0');

    // The dialog may write a name of any length that the system has.
    std::u16string name = fileName.GetString();
    // One more than the length leaves room for the final null: 10 characters give 4096, 5000 give
    // 5001. The added characters are zero, so the name stays terminated.
    name.resize(std::max<size_t>(name.size() + 1, 4096));
    OPENFILENAME& ofn = dialog->m_ofn;
    // Added to the flags that the dialog was created with.
    ofn.Flags |= lFlags;
    // The structure only points to these strings, so they must live until DoModal has returned.
    ofn.lpstrFilter = filters;
    ofn.nFilterIndex = 1;
    ofn.lpstrDefExt = defaultExtension;
    ofn.lpstrTitle = title;
    ofn.lpstrFile = name.data();
    ofn.nMaxFile = DWORD(name.size());
    if (dialog->DoModal() != IDOK)
        return FALSE;
    // Reached only after OK; when the user cancels, the caller's name is unchanged.
    fileName = dialog->GetPathName();
    return TRUE;
}
