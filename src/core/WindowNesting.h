#pragma once
// Which window lies in which.

#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "platform/platform.h"

// Or is it itself.
inline BOOL IsWithin(HWND around, HWND window)
{
    return window && (window == around || ::IsChild(around, window));
}

inline BOOL HasFocusWithin(HWND around)
{
    return IsWithin(around, ::GetFocus());
}

// The child of that parent in which the window lies, or which it is: of the edit box in a combo box, the combo box.
inline HWND ChildAround(HWND window, HWND parent)
{
    while (window && ::GetParent(window) != parent)
        window = ::GetParent(window);
    return window;
}

// The innermost window of that class in which this one lies, or which it is. From a floating one the way leads on to
// its owner.
template <class Class>
Class* WindowAround(HWND window)
{
    while (window && !WindowOf<Class>(window))
        window = ::GetParent(window);
    return WindowOf<Class>(window);
}

// Such a document counts as visible, but another one lies over it.
inline BOOL IsInCoveredDocument(HWND window)
{
    const auto* document = WindowAround<CMDIChildWnd>(window);
    const CMDIFrameWnd* frame = document ? document->GetMDIFrame() : nullptr;
    return frame && frame->MDIGetActive() != document;
}

// In a dialog, a form or a dialog bar, however deep, be it in a frame that is a part of it. The keys that lead from
// control to control, or out, are its.
inline BOOL IsOnDialog(const CWnd* window)
{
    const auto isTopFrame = [](const CWnd* around) { return around->IsFrameWnd() && !(around->GetStyle() & WS_CHILD); };
    for (CWnd* around = window->GetParent(); around && !isTopFrame(around); around = around->GetParent())
        if (CZynCommonTools::IsWindowClass(around, u"#32770"))
            return TRUE;
    return FALSE;
}

// The dialog that it lies in, where that has a window of its own. Null in the main window and its panes, also floating
// ones: dialogs there are parts of the frame.
inline CWnd* DialogWindowAround(const CWnd* window)
{
    CWnd* top = CWnd::FromHandle(::GetAncestor(window->m_hWnd, GA_ROOT));
    return CZynCommonTools::IsWindowClass(top, u"#32770") ? top : nullptr;
}
