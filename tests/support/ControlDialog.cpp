/*
 * Builds a modeless dialog from an empty template in memory and then fills it with controls from a
 * table. The template supplies the font, the font sets the size of the dialog units, and these
 * place the controls, so the dialog has to exist first. The caller's command travels as the
 * creation parameter into a window property and goes with the window. DialogKeys hooks the message
 * queue, so that a loop which knows nothing of the dialog still gives it its keys.
 */
#include "support/ControlDialog.h"

#include <algorithm>
#include <string_view>

namespace test
{

namespace
{

using Command = std::function<void(HWND, int, int)>;

// The layout that the dialog functions read straight from memory, so order and sizes are fixed.
// The three zero words mean no menu, the standard dialog class and an empty title; size and face
// are read only because DS_SETFONT is set. The face needs 9 units: 8 characters and the closing
// zero.
struct Template {
    DLGTEMPLATE head{};
    WORD menu = 0, windowClass = 0, title = 0, size = 9;
    char16_t face[9] = u"Segoe UI";
};

INT_PTR CALLBACK Procedure(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam)
{
    // Null before WM_INITDIALOG and after WM_DESTROY; a WM_COMMAND that comes then is swallowed.
    auto* command = static_cast<Command*>(GetPropW(dialog, u"Command"));
    switch (message) {
    // FALSE keeps the system from setting the focus to a control.
    case WM_INITDIALOG: SetPropW(dialog, u"Command", reinterpret_cast<HANDLE>(lParam)); return FALSE;
    case WM_COMMAND:
        if (command && *command)
            (*command)(dialog, LOWORD(DWORD_PTR(wParam)), HIWORD(DWORD_PTR(wParam)));
        return TRUE;
    case WM_DESTROY:
        // The property goes before the command is deleted, so that later messages can't find a
        // dangling pointer.
        RemovePropW(dialog, u"Command");
        delete command;
        return TRUE;
    default: return FALSE;
    }
}

// A hook procedure gets no context of its own, so the dialog is kept here. There is one place for
// it: the DialogKeys made last decides.
HWND g_dialog = nullptr;

LRESULT CALLBACK GiveKeys(int code, WPARAM wParam, LPARAM lParam)
{
    auto* message = reinterpret_cast<MSG*>(lParam);
    bool isKey = message->message >= WM_KEYFIRST && message->message <= WM_KEYLAST;
    // An open menu has the keys for itself, as it has in a program with a loop of its own.
    HWND menu = FindWindowW(u"#32768", nullptr);
    bool isFree = !menu || !IsWindowVisible(menu);
    // Only a message that is really taken out counts; one that is merely peeked at would be
    // handled twice. What the dialog has used becomes WM_NULL, so the loop dispatches nothing of
    // it.
    if (code == HC_ACTION && wParam == PM_REMOVE && isKey && isFree && IsDialogMessageW(g_dialog, message))
        message->message = WM_NULL;
    return CallNextHookEx(nullptr, code, wParam, lParam);
}

}

// A dialog's size follows its font, which grows in steps: in a window that it fills a little room may be missing.
static void GiveRoom(HWND window, HWND dialog)
{
    RECT client, whole, wanted;
    GetClientRect(window, &client);
    GetWindowRect(window, &whole);
    GetWindowRect(dialog, &wanted);
    // A client area starts at 0, so its right and bottom are its size. A dialog 205 wide in a
    // client area of 200 makes the whole window 5 wider; a smaller dialog gives 0, and the window
    // never shrinks.
    const LONG width = std::max(wanted.right - wanted.left - client.right, LONG());
    const LONG height = std::max(wanted.bottom - wanted.top - client.bottom, LONG());
    if (width || height)
        SetWindowPos(window, nullptr, 0, 0, whole.right - whole.left + width, whole.bottom - whole.top + height,
                     SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

HWND CreateControlDialog(HWND owner, DWORD style, int width, int height, const std::vector<ControlSpec>& controls,
                         Command command)
{
    Template layout;
    layout.head.style = style | DS_SETFONT;
    layout.head.cx = SHORT(width);
    layout.head.cy = SHORT(height);
    HWND dialog = CreateDialogIndirectParamW(nullptr, &layout.head, owner, Procedure,
                                             reinterpret_cast<LPARAM>(new Command(std::move(command))));
    if (style & WS_CHILD)
        GiveRoom(owner, dialog);
    auto font = SendMessageW(dialog, WM_GETFONT, 0, 0);
    for (const ControlSpec& spec : controls) {
        RECT rect{spec.x, spec.y, spec.x + spec.width, spec.y + spec.height};
        // Turns dialog units into pixels by the dialog's font. Both corners are mapped, so width
        // and height are taken from the result.
        MapDialogRect(dialog, &rect);
        // Dialogs give their fields the deeper edge.
        bool hasBorder = spec.style & WS_BORDER;
        DWORD exStyle = hasBorder ? spec.exStyle | WS_EX_CLIENTEDGE : spec.exStyle;
        DWORD style = (spec.style & ~WS_BORDER) | WS_CHILD | WS_VISIBLE;
        HWND control = CreateWindowExW(exStyle, spec.className, spec.text, style, rect.left, rect.top,
                                       rect.right - rect.left, rect.bottom - rect.top, dialog,
                                       reinterpret_cast<HMENU>(UINT_PTR(spec.id)), nullptr, nullptr);
        // Controls made one by one don't inherit the dialog's font and would show the system's.
        SendMessageW(control, WM_SETFONT, WPARAM(font), FALSE);
    }
    return dialog;
}

DialogKeys::DialogKeys(HWND dialog) : m_hook(SetWindowsHookExW(WH_GETMESSAGE, GiveKeys, nullptr, 0))
{
    g_dialog = dialog;
}

DialogKeys::~DialogKeys()
{
    UnhookWindowsHookEx(m_hook);
}

}
