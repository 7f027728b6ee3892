#pragma once
// Which theme class stands behind a theme's number. Themes enter themselves, so that the application knows the numbers
// only; one that isn't there is shown by the best that is.

#include "platform/platform.h"

class ThemeRegistry
{
public:
    // `prepare` chooses the scheme of a theme that serves several numbers.
    ThemeRegistry(int theme, CRuntimeClass* themeClass, void (*prepare)(int theme) = nullptr);

    static CRuntimeClass* Prepare(int theme); // null when nobody entered the number
    static CRuntimeClass* Best();             // the flattest look there is, prepared like any other
};
