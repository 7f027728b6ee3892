#pragma once
#include "platform/platform.h"

// Asks for names of files through the application's own dialog (CZynWinApp::CreateFileDialog).
class CZynDocManager : public CDocManager
{
public:
    BOOL DoPromptFileName(CString& fileName, UINT idsTitle, DWORD lFlags, BOOL openFileDialog,
                          CDocTemplate* docTemplate) override;
};
