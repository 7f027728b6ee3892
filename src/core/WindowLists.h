#pragma once
// The windows that follow a change of theme or colours. They enter themselves when made; the handles of dead ones are
// dropped when the list is read.

#include <vector>

#include "platform/platform.h"

class WindowLists
{
public:
    enum Kind { Frame, Dialog, MiniFrame, Count };

    static void Add(Kind kind, HWND window);
    static void Remove(Kind kind, HWND window);
    static std::vector<HWND> Get(Kind kind); // a copy, since windows may die while it is walked

    static std::vector<HWND> Frames() { return Get(Frame); }
    static std::vector<HWND> Dialogs() { return Get(Dialog); }
    static std::vector<HWND> MiniFrames() { return Get(MiniFrame); }

    static void InvalidateAll(); // with their frames and all that stands in them
};
