#pragma once
#include "app/ZynWinApp.h"

class CPanoplyApp : public CZynWinApp
{
public:
    CPanoplyApp();

    BOOL InitInstance() override;
    int ExitInstance() override;
    CDocument* OpenDocumentFile(LPCTSTR fileName) override;
    BOOL OnShowEditContextMenu(CWnd* edit, CPoint screenPoint) override;

    // Of the views, in their order.
    CStringArray m_arViewNames;
    CStringArray m_arViewDescriptions;

protected:
    afx_msg void OnAppAbout();

    DECLARE_MESSAGE_MAP()

private:
    BOOL m_bStarted = FALSE; // with what the command line asked for
};
