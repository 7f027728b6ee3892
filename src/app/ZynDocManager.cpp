#include "app/ZynDocManager.h"

#include <memory>

#include "app/ZynWinApp.h"
#include "core/ZynUILanguageManager.h"
#include "dialogs/ZynFileDialogEx.h"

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
    filters.Replace(u'|', u'\0');

    // The dialog may write a name of any length that the system has.
    std::u16string name = fileName.GetString();
    name.resize(std::max<size_t>(name.size() + 1, 4096));
    OPENFILENAME& ofn = dialog->m_ofn;
    ofn.Flags |= lFlags;
    ofn.lpstrFilter = filters;
    ofn.nFilterIndex = 1;
    ofn.lpstrDefExt = defaultExtension;
    ofn.lpstrTitle = title;
    ofn.lpstrFile = name.data();
    ofn.nMaxFile = DWORD(name.size());
    if (dialog->DoModal() != IDOK)
        return FALSE;
    fileName = dialog->GetPathName();
    return TRUE;
}
