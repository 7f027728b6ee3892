#pragma once
// For the sources of the browser control: objects that the browser calls, made from functions.

#include <memory>
#include <utility>

#include "platform/com/WebView2.h"
#include "platform/platform.h"

// The control may go while the browser keeps the object: it answers E_NOTIMPL then.
template <class Interface, class Owner, class First, class Second, class Call>
class CZynWebView2Handler final : public platform::ComObject<Interface>
{
public:
    CZynWebView2Handler(std::shared_ptr<Owner*> link, Call call) : m_link(std::move(link)), m_call(std::move(call)) {}

    HRESULT Invoke(First first, Second second) override
    {
        return m_link && *m_link ? m_call(**m_link, first, second) : E_NOTIMPL;
    }

private:
    std::shared_ptr<Owner*> m_link;
    Call m_call;
};

template <class Interface, class Owner, class First, class Second, class Call>
CComPtr<Interface> MakeWebViewHandler(HRESULT (Interface::*)(First, Second), const std::shared_ptr<Owner*>& link,
                                      Call call)
{
    CComPtr<Interface> handler;
    handler.Attach(new CZynWebView2Handler<Interface, Owner, First, Second, Call>(link, std::move(call)));
    return handler;
}
