#pragma once
#include "app/ZynKeyboardManager.h"

// A key that ends one part of a date or time that is typed, and leads to the next.
inline BOOL IsSeparatorKey(UINT key)
{
    CString text;
    return CZynKeyboardManager::KeyToText(key, text) && text.GetLength() == 1 && text.FindOneOf(u"/.-:, ") == 0;
}
