/*
 * Offers a field's selected text to the host, and pastes the host's selected text where the mouse
 * clicks. SelectionChanged hands over a function instead of the text, so TextIn reads the window
 * only when that function is called. The handle in `offered` keeps one field from being offered
 * again while its selection merely changes; an empty selection there clears it, and the next one
 * counts as new.
 */
#include "platform/user/SelectedText.h"

#include <algorithm>

#include "platform/controls/StandardControls.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

constexpr DWORD None = DWORD(-1);

struct Selection {
    DWORD start = None, end = None; // None: the window has no text that can be selected
    bool IsEmpty() const { return start == end; }
};

Selection SelectionOf(HWND window)
{
    Selection selection;
    SendMessageW(window, EM_GETSEL, WPARAM(&selection.start), LPARAM(&selection.end));
    if (selection.start > selection.end)
        std::swap(selection.start, selection.end);
    return selection;
}

std::u16string TextIn(HWND window)
{
    // A default Selection has None at both ends and so counts as empty: a window that is gone
    // gives no text.
    Selection selection = IsWindow(window) ? SelectionOf(window) : Selection();
    if (selection.IsEmpty())
        return {};
    // WM_GETTEXT counts the closing null in the size it takes but not in its result: "abc" needs 4
    // and is cut back to 3.
    std::u16string text(size_t(std::max<LRESULT>(SendMessageW(window, WM_GETTEXTLENGTH, 0, 0), 0)) + 1, 0);
    text.resize(size_t(SendMessageW(window, WM_GETTEXT, text.size(), LPARAM(text.data()))));
    return selection.start < text.size() ? text.substr(selection.start, selection.end - selection.start)
                                         : std::u16string();
}

}

void SelectionChanged(HWND handle)
{
    static HWND offered = nullptr;
    // What dialogs select when the focus comes to a field isn't meant.
    bool isUsers = GetKeyState(VK_LBUTTON) < 0 || GetKeyState(VK_SHIFT) < 0 || GetKeyState(VK_CONTROL) < 0;
    Window* window = WindowOf(handle);
    if (!window || SelectionOf(handle).IsEmpty()) {
        if (offered == handle)
            offered = nullptr;
        return;
    }
    if (!isUsers || offered == handle || SendMessageW(handle, EM_GETPASSWORDCHAR, 0, 0))
        return;
    offered = handle;
    host::OfferSelection([handle] { return TextIn(handle); });
}

void PasteSelectedText(HWND window, LPARAM place)
{
    if (SelectionOf(window).start == None || !IsWindowEnabled(window))
        return;
    std::u16string text = host::SelectedText(); // first: a click takes the selection away
    // The click puts the caret at `place`, where the text then goes in.
    SendMessageW(window, WM_LBUTTONDOWN, MK_LBUTTON, place);
    SendMessageW(window, WM_LBUTTONUP, 0, place);
    if (!text.empty() && !(GetWindowLongPtrW(window, GWL_STYLE) & ES_READONLY))
        SendMessageW(window, EM_REPLACESEL, TRUE, LPARAM(text.c_str()));
}

}
