#pragma once
#include "platform/platform.h"

// A control that creates its own window, for whoever hosts it without knowing its class.
class CZynHostedWindow
{
public:
    virtual CWnd* CreateHostedWindow(const CRect& rect, CWnd* parentWnd, UINT id, DWORD style) = 0; // null: it failed

protected:
    ~CZynHostedWindow() = default;
};
