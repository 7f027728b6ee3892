/*
 * Creates a control as a child of a TestWindow and gathers the codes of its WM_COMMAND messages
 * for tests to compare. The handler is in place before the control exists and holds a pointer to
 * this object, so a host must stay where it was built. Tests act on the control, then call
 * TakeCodes, which returns the record and leaves it empty.
 */
#pragma once
// A control in a window that notes what the control tells it.

#include <vector>

#include "support/Support.h"

namespace test
{

class ControlHost
{
public:
    static constexpr int ID = 7;

    ControlHost(const char16_t* className, DWORD style, const RECT& rect = {20, 20, 180, 50},
                const char16_t* text = u"Text", DWORD exStyle = 0)
    {
        window.on[WM_COMMAND] = [this](HWND, WPARAM wParam, LPARAM) -> LRESULT {
            if (LOWORD(DWORD_PTR(wParam)) == ID)
                codes.push_back(SHORT(HIWORD(DWORD_PTR(wParam))));
            return 0;
        };
        control = CreateWindowExW(exStyle, className, text, style | WS_CHILD | WS_VISIBLE, rect.left, rect.top,
                                  rect.right - rect.left, rect.bottom - rect.top, window,
                                  reinterpret_cast<HMENU>(UINT_PTR(ID)), nullptr, nullptr);
        Settle();
        // What the control told while it was being created isn't part of a test.
        codes.clear();
    }

    LRESULT Send(UINT message, WPARAM wParam = 0, LPARAM lParam = 0)
    {
        return SendMessageW(control, message, wParam, lParam);
    }
    LRESULT Send(UINT message, WPARAM wParam, const std::u16string& text)
    {
        return SendMessageW(control, message, wParam, reinterpret_cast<LPARAM>(text.c_str()));
    }
    std::u16string Text() const
    {
        // Holds 255 characters and the closing zero; longer texts are cut.
        char16_t text[256]{};
        GetWindowTextW(control, text, 256);
        return text;
    }
    std::vector<int> TakeCodes() { return std::exchange(codes, {}); }

    TestWindow window;
    HWND control = nullptr;
    std::vector<int> codes; // of WM_COMMAND, in their order
};

}
