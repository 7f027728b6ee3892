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
    for (const auto& [window, isDeleted] : m_endings)
        if (isDeleted)
            delete window;
}

bool Handler::IsOf(HWND window) const
{
    return IsIn(m_window, window) ||
           std::any_of(m_owners.begin(), m_owners.end(), [=](HWND owner) { return IsIn(owner, window); });
}

void Handler::BeforeEnd(CWnd* window)
{
    Handler* outermost = nullptr;
    for (Handler* handler = AfxGetThreadState()->m_pHandler; handler; handler = handler->m_outer)
        if (handler->IsOf(window->m_hWnd)) {
            handler->m_owners.push_back(OwnerOf(window->m_hWnd));
            outermost = handler;
        }
    if (outermost)
        outermost->m_endings.push_back({window, false});
}

bool Handler::DeleteLater(CWnd* window)
{
    for (Handler* handler = AfxGetThreadState()->m_pHandler; handler; handler = handler->m_outer) {
        auto& endings = handler->m_endings;
        const auto found =
            std::find_if(endings.begin(), endings.end(), [=](auto& each) { return each.window == window; });
        if (found == endings.end())
            continue;
        endings.erase(found);
        endings.push_back({window, true}); // in the order in which they would be deleted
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
