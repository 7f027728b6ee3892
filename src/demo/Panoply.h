#pragma once
#include "core/ZynWinApp.h"

class CPanoplyApp : public CZynWinApp
{
public:
    CPanoplyApp();

    BOOL InitInstance() override;

protected:
    afx_msg void OnAppAbout();

    DECLARE_MESSAGE_MAP()
};
