#include "platform/mfc/State.h"

#include <algorithm>

_AFX_THREAD_STATE* AfxGetThreadState()
{
    // Static objects may still let go of their handles after the thread's own data are gone, so the state is made
    // again then.
    static thread_local _AFX_THREAD_STATE* state = nullptr;
    struct End {
        ~End()
        {
            delete state;
            state = nullptr;
        }
    };
    if (!state) {
        state = new _AFX_THREAD_STATE;
        static thread_local End end;
        static_cast<void>(end);
    }
    return state;
}

AFX_MODULE_STATE* AfxGetModuleState()
{
    static auto* state = new AFX_MODULE_STATE;
    return state;
}

namespace platform
{

namespace
{

HWND OwnerOf(HWND window)
{
    HWND parent = ::GetParent(window);
    return parent ? parent : ::GetWindow(window, GW_OWNER);
}

bool IsIn(HWND window, HWND outer)
{
    while (window && window != outer)
        window = OwnerOf(window);
    return window;
}

}

Handler::Handler(HWND window) : m_outer(AfxGetThreadState()->m_pHandler), m_window(window)
{
    AfxGetThreadState()->m_pHandler = this;
}

Handler::~Handler()
{
    AfxGetThreadState()->m_pHandler = m_outer;
    for (const Ending& ending : m_endings)
        if (ending.isDeleted)
            delete ending.window;
}

// It is at work for the window or for one in it. Or it has ended the window around it: a command that goes through the
// frame to its view may close both.
bool Handler::IsConcernedBy(HWND ending) const
{
    return IsIn(m_window, ending) ||
           std::any_of(m_owners.begin(), m_owners.end(), [=](HWND owner) { return IsIn(owner, ending); }) ||
           std::any_of(m_endings.begin(), m_endings.end(),
                       [=](const Ending& outer) { return IsIn(ending, outer.handle); });
}

void Handler::BeforeEnd(CWnd* window)
{
    const HWND handle = window->m_hWnd;
    Handler* outermost = nullptr;
    for (Handler* handler = AfxGetThreadState()->m_pHandler; handler; handler = handler->m_outer)
        if (handler->IsConcernedBy(handle)) {
            handler->m_owners.push_back(OwnerOf(handle));
            outermost = handler;
        }
    if (outermost)
        outermost->m_endings.push_back({window, handle, false});
}

bool Handler::DeleteLater(CWnd* window)
{
    for (Handler* handler = AfxGetThreadState()->m_pHandler; handler; handler = handler->m_outer) {
        auto& endings = handler->m_endings;
        const auto found =
            std::find_if(endings.begin(), endings.end(), [=](auto& each) { return each.window == window; });
        if (found == endings.end())
            continue;
        std::rotate(found, found + 1, endings.end()); // in the order in which they would be deleted
        endings.back().isDeleted = true;
        return true;
    }
    return false;
}

}

void AfxDeleteTempMaps()
{
    if (AfxGetThreadState()->m_pHandler)
        return;
    CGdiObject::DeleteTempMap();
    CDC::DeleteTempMap();
    CMenu::DeleteTempMap();
    CWnd::DeleteTempMap();
    CImageList::DeleteTempMap();
}
