#pragma once
#include "platform/platform.h"

// Asks for names of files through the application's own dialog (CZynWinApp::CreateFileDialog).
class CZynDocManager : public CDocManager
{
public:
    BOOL DoPromptFileName(CString& fileName, UINT nIDSTitle, DWORD lFlags, BOOL bOpenFileDialog,
                          CDocTemplate* pTemplate) override;
};
