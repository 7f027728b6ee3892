#pragma once
// What lies in a control without being a window: the items of lists, trees and menus, column heads, tabs.

#include <memory>
#include <string>

#include "platform/com/Accessibility.h"
#include "platform/user/Windows.h"

namespace platform
{

// Items are counted from 0.
class AccessibleItems
{
public:
    explicit AccessibleItems(HWND window) : m_window(window) {}
    virtual ~AccessibleItems() = default;

    virtual int Count() const = 0;
    virtual LONG Role() const = 0;
    virtual std::u16string Text(int item) const = 0;
    virtual std::u16string Shortcut(int item) const { return {}; }
    virtual RECT Place(int item) const = 0; // in the control, menus' on the screen
    virtual LONG State(int item) const = 0; // besides what the control's own state says of all
    virtual int Focused() const = 0;        // -1: none
    virtual int Selected() const { return Focused(); }
    virtual int At(POINT point) const; // in the control
    virtual void Select(int item) = 0;

protected:
    LRESULT Send(UINT message, WPARAM wParam = 0, LPARAM lParam = 0) const
    {
        return SendMessageW(m_window, message, wParam, lParam);
    }

    const HWND m_window;
};

// Null for a control that has none.
std::unique_ptr<AccessibleItems> ItemsOf(HWND window);

}
