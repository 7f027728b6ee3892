/*
 * Fills a view with a web control that CreateWebViewCtrl makes, which derived views may replace by
 * their own kind. Navigation, printing and the title all go through GetWebViewCtrl, and the three
 * print commands end in one script that lets the browser print the page.
 */
#include "controls/ZynWebView2View.h"

#include "controls/ZynWebView2Ctrl.h"

IMPLEMENT_DYNCREATE(CZynWebView2View, CZynControlView)

BEGIN_MESSAGE_MAP(CZynWebView2View, CZynControlView)
ON_COMMAND(ID_FILE_PRINT, &CZynWebView2View::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_DIRECT, &CZynWebView2View::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_PREVIEW, &CZynWebView2View::OnFilePrint)
END_MESSAGE_MAP()

CZynWebView2Ctrl* CZynWebView2View::CreateWebViewCtrl()
{
    return new CZynWebView2Ctrl;
}

CWnd* CZynWebView2View::CreateControl(UINT)
{
    constexpr UINT ControlId = 1;
    CZynWebView2Ctrl* control = CreateWebViewCtrl();
    if (control)
        control->Create(CRect(0, 0, 0, 0), this, ControlId);
    return control;
}

CZynWebView2Ctrl* CZynWebView2View::GetWebViewCtrl() const
{
    auto* control = DYNAMIC_DOWNCAST(CZynWebView2Ctrl, GetControl());
    // A control without a window counts as none, so calls before its creation or after its end do
    // nothing.
    return AfxGetSafeHwnd(control) ? control : nullptr;
}

void CZynWebView2View::Navigate(LPCTSTR address)
{
    if (CZynWebView2Ctrl* control = GetWebViewCtrl(); control && address)
        control->Navigate(address);
}

void CZynWebView2View::Print()
{
    if (CZynWebView2Ctrl* control = GetWebViewCtrl())
        control->ExecuteScript(u"window.print();");
}

void CZynWebView2View::OnDocumentTitleChanged()
{
    if (CZynWebView2Ctrl* control = GetWebViewCtrl(); control && GetDocument())
        GetDocument()->SetTitle(control->GetDocumentTitle());
}
