#pragma once
// A view that a web page fills.

#include "controls/ZynWebView2Events.h"
#include "frames/ZynControlView.h"

class CZynWebView2Ctrl;

class CZynWebView2View : public CZynControlView, public CZynWebView2Hooks
{
    DECLARE_DYNCREATE(CZynWebView2View)

public:
    void OnDocumentTitleChanged() override; // the document is called like the page
    virtual void Print();                   // asks the user in the browser's own way
    virtual CZynWebView2Ctrl* CreateWebViewCtrl();

    void Navigate(LPCTSTR address);
    CZynWebView2Ctrl* GetWebViewCtrl() const;

protected:
    CWnd* CreateControl(UINT id) override;

    afx_msg void OnFilePrint() { Print(); }
    DECLARE_MESSAGE_MAP()
};
