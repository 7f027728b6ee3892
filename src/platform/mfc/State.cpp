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

void AfxDeleteTempMaps()
{
    if (AfxGetThreadState()->m_nHandlerDepth > 0)
        return;
    CGdiObject::DeleteTempMap();
    CDC::DeleteTempMap();
    CMenu::DeleteTempMap();
    CWnd::DeleteTempMap();
    CImageList::DeleteTempMap();
}
