#pragma once
// Walking through the library's lists of objects.

#include <vector>

#include "platform/platform.h"

// Those objects of a list that are of a class, as they are now: what is done with one may change the list.
template <class Class>
std::vector<Class*> ObjectsOf(const CObList& lst)
{
    std::vector<Class*> objects;
    objects.reserve(size_t(lst.GetCount()));
    for (POSITION pos = lst.GetHeadPosition(); pos;)
        if (auto* object = dynamic_cast<Class*>(lst.GetNext(pos)))
            objects.push_back(object);
    return objects;
}

// The window behind a handle, where it still lives and is of that class.
template <class Class>
Class* WindowOf(HWND hwnd)
{
    return dynamic_cast<Class*>(CWnd::FromHandlePermanent(hwnd));
}
