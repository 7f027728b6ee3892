#pragma once
#include "platform/platform.h"

struct IZynAccessibleProxy;

// The window behind a proxy.
class CZynAccessibleSite
{
public:
    // The proxy says that it serves the window or, with null, that it is gone.
    virtual void SetAccDataProvider(IZynAccessibleProxy* proxy) = 0;
    virtual HWND GetAccessibleHwnd() const = 0;

protected:
    ~CZynAccessibleSite() = default;
};

struct IZynAccessibleProxy : IUnknown {
    // Takes no references. Nulls disconnect.
    virtual HRESULT Attach(IAccessible* accessible, CZynAccessibleSite* site) = 0;
};
INTERFACE_ID(IZynAccessibleProxy, IUnknown, "7a7d9dcf-b7a1-4019-9031-258268846980")

// What a window hands out in place of itself: readers may keep it when the window is gone, and then hear so.
HRESULT CreateAccessibleProxy(IZynAccessibleProxy** proxy);
