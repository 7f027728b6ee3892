#pragma once
#include "platform/platform.h"

// Where the first of the words that a text holds begins in it, in any case of letters; -1: it holds none.
inline int FindHighlightWord(const CString& text, const CStringArray& words, int& length)
{
    CString lower = text;
    lower.MakeLower();
    for (INT_PTR i = 0; i < words.GetSize(); ++i) {
        CString word = words[i];
        word.MakeLower();
        const int start = word.IsEmpty() ? -1 : lower.Find(word);
        if (start < 0)
            continue;
        length = word.GetLength();
        return start;
    }
    return -1;
}
