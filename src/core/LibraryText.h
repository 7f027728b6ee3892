#pragma once
#include "core/ZynResourceScope.h"
#include "platform/platform.h"

// A text of the library's own resources.
inline CString LoadLibraryText(UINT id)
{
    const CZynResourceScope scope;
    CString text;
    text.LoadString(id);
    return text;
}
