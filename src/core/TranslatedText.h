#pragma once
#include "core/LibraryText.h"
#include "core/ZynUILanguageManager.h"

// A text of the library's own resources, as the program's translator gives it.
inline CString LoadTranslatedText(UINT id)
{
    CString text = LoadLibraryText(id);
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString);
    return text;
}

// With these values in its places
template <class... Values>
CString FormatTranslatedText(UINT id, const Values&... values)
{
    CString text;
    text.Format(LoadTranslatedText(id), values...);
    return text;
}
