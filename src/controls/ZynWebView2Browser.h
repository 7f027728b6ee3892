#pragma once
// For the sources of the browser control: what it has of the browser.

#include <functional>
#include <vector>

#include "controls/ZynWebView2Ctrl.h"
#include "controls/ZynWebView2Handler.h"

struct CZynWebView2Ctrl::Browser {
    CComPtr<ICoreWebView2Environment> environment;
    CComPtr<ICoreWebView2Controller> controller;
    CComPtr<ICoreWebView2> page;
    CComPtr<ICoreWebView2Settings> settings;
    std::vector<std::function<void()>> registrations; // each takes one back
};

// Texts that the browser hands out are freed here.
template <class Args>
CString CZynWebView2Ctrl::ReadText(Args* args, HRESULT (Args::*getter)(LPWSTR*))
{
    LPWSTR text = nullptr;
    Check((args->*getter)(&text));
    CString copy(text);
    ::CoTaskMemFree(text);
    return copy;
}

template <class Args, class Value, class Target>
void CZynWebView2Ctrl::Read(Args* args, HRESULT (Args::*getter)(Value*), Target& target)
{
    Value value{};
    if (Check((args->*getter)(&value)))
        target = Target(value);
}
