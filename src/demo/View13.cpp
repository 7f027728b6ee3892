#include "demo/View13.h"

#include <cstring>

#include "controls/ZynWebView2Ctrl.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceData.h"
#include "resources/demo/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CView13, CZynWebView2View)

BEGIN_MESSAGE_MAP(CView13, CZynWebView2View)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CView13::OnChangeVisualManager)
END_MESSAGE_MAP()

namespace
{

LPCTSTR GetColorScheme()
{
    return Theme().IsDarkTheme() ? u"dark" : u"light";
}

// The start page comes with the program, so that it is there without a network: the address holds all of it.
CString GetStartPage()
{
    CString page;
    CZynResourceData(IDR_START_PAGE, u"START_PAGE").GetAsString(page);
    page.Replace(u"light dark", GetColorScheme());
    CString address = u"data:text/html;charset=utf-8,";
    for (const char unit : platform::ToUtf8(LPCTSTR(page))) {
        if (std::isalnum(static_cast<unsigned char>(unit)) || std::strchr("-_.~:/;,()=", unit))
            address += WCHAR(unit);
        else
            address.AppendFormat(u"%%%02X", BYTE(unit));
    }
    return address;
}

}

void CView13::OnInitialUpdate()
{
    CZynWebView2View::OnInitialUpdate();
    if (CZynWebView2Ctrl* control = GetWebViewCtrl())
        control->m_bAllowNewWindows = TRUE; // many links of the web do nothing else
    Navigate(GetStartPage());
}

// The browser lets no page lead to the user's files: the start page asks for them here.
void CView13::OnWebMessageReceived(CZynWebView2WebMessageReceived& event)
{
    if (event.m_strSource.Left(5) == u"data:")
        Navigate(event.m_strText);
}

void CView13::ColorStartPage()
{
    if (CZynWebView2Ctrl* control = GetWebViewCtrl()) {
        CString script;
        script.Format(u"if (location.protocol === 'data:') document.documentElement.style.colorScheme = '%s';",
                      GetColorScheme());
        control->ExecuteScript(script);
    }
}

// Back leads to the page as it first came, in the colours of that time.
void CView13::OnDOMContentLoaded(CZynWebView2DOMContentLoaded& event)
{
    CZynWebView2View::OnDOMContentLoaded(event);
    ColorStartPage();
}

LRESULT CView13::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynWebView2View::OnChangeVisualManager(wParam, lParam);
    ColorStartPage();
    return result;
}
