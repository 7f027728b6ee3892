#pragma once
// The system's colour dialog. It wears the theme where the library's own dialogs do.

#include "core/ZynDialogHost.h"
#include "dialogs/ZynDialogSupport.h"

class CZynColorDialog : public CColorDialog, public CZynDialogHost
{
    DECLARE_DYNAMIC(CZynColorDialog)

public:
    explicit CZynColorDialog(COLORREF color = 0, CWnd* parent = nullptr);

    CZynDialogSupport* GetDialogSupport() override { return &m_Support; }
    CFont* GetHostFont(int kind, const CString& face) override { return m_Support.GetDerivedFont(kind, face); }
    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnInitDialog() override;
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor);
    DECLARE_MESSAGE_MAP()

private:
    CZynDialogSupport m_Support;
};
