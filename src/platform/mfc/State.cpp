#include "platform/mfc/State.h"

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

Handler::Handler() : m_outer(AfxGetThreadState()->m_pHandler), m_number(++AfxGetThreadState()->m_nHandlers)
{
    AfxGetThreadState()->m_pHandler = this;
}

Handler::~Handler()
{
    AfxGetThreadState()->m_pHandler = m_outer;
    for (CWnd* window : m_ended)
        delete window;
}

bool Handler::DeleteLater(CWnd* window)
{
    Handler* outermost = nullptr;
    for (Handler* handler = AfxGetThreadState()->m_pHandler; handler; handler = handler->m_outer)
        if (handler->m_number >= window->m_nFirstHandler)
            outermost = handler;
    if (outermost)
        outermost->m_ended.push_back(window);
    return outermost;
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
