#include "demo/View13.h"

#include <cstring>

#include "core/ZynResourceData.h"
#include "resources/demo/Ids.h"

IMPLEMENT_DYNCREATE(CView13, CZynWebView2View)

namespace
{

// The start page comes with the program, so that it is there without a network: the address holds all of it.
CString GetStartPage()
{
    CString page;
    CZynResourceData(IDR_START_PAGE, u"START_PAGE").GetAsString(page);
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
    Navigate(GetStartPage());
}
