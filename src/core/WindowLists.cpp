/*
 * Keeps one list of window handles per kind for the whole program, and repaints all of them on
 * request.
 */
#include "core/WindowLists.h"

#include <algorithm>

// Each access comes through here and first drops dead handles, so no window has to call Remove
// before it ends.
static std::vector<HWND>& List(WindowLists::Kind kind)
{
    static std::vector<HWND> lists[WindowLists::Count];
    std::erase_if(lists[kind], [](HWND window) { return !::IsWindow(window); });
    return lists[kind];
}

void WindowLists::Add(Kind kind, HWND window)
{
    auto& list = List(kind);
    if (std::find(list.begin(), list.end(), window) == list.end())
        list.push_back(window);
}

void WindowLists::Remove(Kind kind, HWND window)
{
    std::erase(List(kind), window);
}

std::vector<HWND> WindowLists::Get(Kind kind)
{
    return List(kind);
}

void WindowLists::InvalidateAll()
{
    for (const Kind kind : {Frame, Dialog, MiniFrame}) {
        for (HWND window : Get(kind))
            ::RedrawWindow(window, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_FRAME);
    }
}
