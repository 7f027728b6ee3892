#pragma once
// The library throws pointers; a test that expects one has to give it back.

#include "platform/base/Exceptions.h"

template <class Exception = CException, class Action>
bool Throws(Action action)
{
    try {
        action();
    } catch (Exception* exception) {
        exception->Delete();
        return true;
    }
    return false;
}
