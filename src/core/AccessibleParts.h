#pragma once
// How parts without a window hand out one another to screen readers.

#include "core/ZynBaseAccessibleObject.h"

// S_FALSE: there is no such object.
inline HRESULT AnswerObject(CZynBaseAccessibleObject* object, IDispatch** answer)
{
    IUnknown* found = object && object->HasAccessibility() ? object->GetInterface(&IID_IAccessible) : nullptr;
    *answer = static_cast<IAccessible*>(found);
    if (!found)
        return S_FALSE;
    found->AddRef();
    return S_OK;
}

inline HRESULT AnswerWindow(HWND window, IDispatch** answer)
{
    IAccessible* found = nullptr;
    if (!IsWindow(window) || FAILED(AccessibleObjectFromWindow(window, DWORD(OBJID_CLIENT), IID_IAccessible,
                                                               reinterpret_cast<void**>(&found))))
        found = nullptr;
    *answer = found;
    return found ? S_OK : S_FALSE;
}

inline HRESULT AnswerObject(CZynBaseAccessibleObject* object, VARIANT* answer)
{
    answer->vt = VT_EMPTY;
    IDispatch* found = nullptr;
    const HRESULT result = AnswerObject(object, &found);
    if (found) {
        answer->vt = VT_DISPATCH;
        answer->pdispVal = found;
    }
    return result;
}

// The place of a part in its host's client area, on the screen.
inline HRESULT AnswerLocation(CWnd* host, CRect rect, LONG* left, LONG* top, LONG* width, LONG* height)
{
    if (!AfxGetSafeHwnd(host))
        return S_FALSE;
    host->ClientToScreen(rect);
    *left = rect.left;
    *top = rect.top;
    *width = rect.Width();
    *height = rect.Height();
    return S_OK;
}
