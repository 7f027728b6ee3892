#pragma once
// The message box inside the main window, on the dark glass of a light box.

#include "dialogs/ZynLightBoxDialog.h"
#include "dialogs/ZynMessageBox.h"

class CZynMessageLightBox : public CZynLightBoxDialog, public CZynMessageBoxImpl
{
    DECLARE_DYNAMIC(CZynMessageLightBox)

public:
    // DoModal gives the id of the button.
    explicit CZynMessageLightBox(const ZYN_MSGBOXPARAMS& params, const LIGHTBOXPARAMS* lightBoxParams = nullptr);

    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    CRect GetWorkArea(int& allowedWidth) override;
    void OnClose(UINT id) override { End(int(id)); }
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void OnOK() override {}
    void OnCancel() override;

    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor);
    afx_msg LRESULT OnDpiChangedMessage(WPARAM wParam, LPARAM);
    DECLARE_MESSAGE_MAP()
};
