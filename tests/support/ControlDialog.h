#pragma once
// A real dialog with controls from a table, in dialog units, for tests and gallery pages.

#include <functional>
#include <vector>

#include "platform/platform.h"

namespace test
{

struct ControlSpec {
    const char16_t* className;
    const char16_t* text;
    DWORD style; // WS_CHILD and WS_VISIBLE come by themselves
    int id;
    int x, y, width, height;
    DWORD exStyle = 0;
};

// Modeless, without the focus set. `command` hears of WM_COMMAND: id and code.
HWND CreateControlDialog(HWND owner, DWORD style, int width, int height, const std::vector<ControlSpec>& controls,
                         std::function<void(HWND dialog, int id, int code)> command = {});

// Lets the program's message loop give the dialog its keys, as IsDialogMessage does.
class DialogKeys
{
public:
    explicit DialogKeys(HWND dialog);
    ~DialogKeys();
    DialogKeys(const DialogKeys&) = delete;

private:
    HHOOK m_hook;
};

}
