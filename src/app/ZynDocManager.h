#pragma once
#include "platform/platform.h"

// Asks for names of files through the application's own dialog (CZynWinApp::CreateFileDialog), and which kind of
// document is wanted where there are several.
class CZynDocManager : public CDocManager
{
public:
    void OnFileNew() override;
    BOOL DoPromptFileName(CString& fileName, UINT idsTitle, DWORD lFlags, BOOL openFileDialog,
                          CDocTemplate* docTemplate) override;
};
