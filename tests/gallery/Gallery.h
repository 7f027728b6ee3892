#pragma once
// A page shows something that the program itself doesn't. It is one file here, which registers itself:
//
//     static gallery::Page page(u"Edges", [](HWND window) { ...make controls in the window... });
//
// `gallery Edges` opens it in a window, `gallery --picture edges.png Edges` saves its picture without a screen.

#include <functional>
#include <string>

#include "platform/platform.h"

namespace gallery
{

struct Page {
    // `open` fills the empty window, whose client area has the page's size in pixels of 96 DPI.
    Page(const char16_t* name, std::function<void(HWND window)> open, int width = 640, int height = 480);

    const char16_t* name;
    std::function<void(HWND)> open;
    int width, height;
    Page* next; // the chain of all pages
};

// The theme of a page that opens something later; unless the caller chose one.
void WearTheme(CRuntimeClass* own);
bool HasChosenTheme();
// Over its page, where the picture shows it.
void ShowOver(const CWnd& page, CWnd& dialog);
// Shows a window of its own over the page, beginning at a point of the page's client area.
void ShowAt(HWND window, HWND page, POINT place);

// For pages that only draw: called whenever the window needs it.
std::function<void(HWND)> Drawing(std::function<void(HDC dc, const RECT& client)> draw);

// Of the window and all that it holds.
void ChangeTheme(HWND window, CRuntimeClass* theme);
void TellOfTheme(HWND window); // once it has changed

}
