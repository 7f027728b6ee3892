// A window with a line of text, by the platform layer; see StartBench.
#include <cstdlib>
#include <unistd.h>

#include "platform/platform.h"

// Opens one window, has its line of text drawn and then writes a single byte to standard output as
// the sign that this is done. UpdateWindow() sends WM_PAINT straight to the procedure, so the
// drawing is over before the byte goes out, and no message loop is needed. Messages other than
// WM_PAINT take their usual course.
static LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_PAINT)
        return DefWindowProcW(window, message, wParam, lParam);
    PAINTSTRUCT paint;
    HDC dc = BeginPaint(window, &paint);
    TextOutW(dc, 20, 20, u"The first picture", 17);
    EndPaint(window, &paint);
    return 0;
}

int main()
{
    WNDCLASS description{};
    description.lpfnWndProc = Procedure;
    // A system colour may stand in for a brush if one is added to its index, which keeps index 0
    // apart from having no brush.
    description.hbrBackground = reinterpret_cast<HBRUSH>(UINT_PTR(COLOR_WINDOW + 1));
    description.lpszClassName = u"First";
    RegisterClassW(&description);
    HWND window = CreateWindowExW(0, u"First", u"First picture", WS_OVERLAPPEDWINDOW, 100, 100, 800, 600, nullptr,
                                  nullptr, nullptr, nullptr);
    ShowWindow(window, SW_SHOW);
    UpdateWindow(window);
    if (write(STDOUT_FILENO, "!", 1) != 1)
        return 1;
    // Leaves at once, without destructors or exit handlers, so taking things down adds nothing to
    // the run.
    std::_Exit(0);
}
