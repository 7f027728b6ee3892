#pragma once
// What the class library remembers for each thread and for the program: which object belongs to which handle,
// the message being handled, the window being made, where resources come from.

#include <memory>
#include <unordered_map>
#include <vector>

#include "platform/mfc/Frames.h"
#include "platform/mfc/ImageList.h"

namespace platform
{

// Objects of handles. Permanent ones belong to whoever attached them; temporary ones are made on demand for handles
// without an object and live until nobody is at work and the thread is idle.
template <class Object, class Handle>
class HandleMap
{
public:
    Object* Permanent(Handle handle) const
    {
        auto found = m_permanent.find(handle);
        return found == m_permanent.end() ? nullptr : found->second;
    }

    void Attach(Handle handle, Object* object) { m_permanent[handle] = object; }
    void Detach(Handle handle) { m_permanent.erase(handle); }

    template <class Make>
    Object* FindOrMake(Handle handle, Make make)
    {
        if (!handle)
            return nullptr;
        if (Object* object = Permanent(handle))
            return object;
        std::unique_ptr<Object>& temporary = m_temporary[handle];
        if (!temporary)
            temporary.reset(make());
        return temporary.get();
    }

    // `release` takes the handle out of an object, so that its end doesn't close what it never owned.
    template <class Release>
    void DeleteTemporaries(Release release)
    {
        auto temporaries = std::move(m_temporary);
        m_temporary.clear();
        for (auto& [handle, object] : temporaries)
            release(*object);
    }

    size_t TemporaryCount() const { return m_temporary.size(); }

private:
    std::unordered_map<Handle, Object*> m_permanent;
    std::unordered_map<Handle, std::unique_ptr<Object>> m_temporary;
};

// A window's handler at work. Others may run inside it.
class Handler
{
public:
    explicit Handler(HWND window);
    ~Handler();
    Handler(const Handler&) = delete;

    // Before a window goes, and those in it.
    static void BeforeEnd(CWnd* window);
    // Once the handlers of the object whose window goes, and of those in it, have returned; false: none is at work.
    static bool DeleteLater(CWnd* window);

private:
    struct Ending {
        CWnd* window;
        HWND handle;
        bool isDeleted;
    };
    bool IsConcernedBy(HWND ending) const;

    Handler* m_outer;
    HWND m_window;
    std::vector<HWND> m_owners; // of what has gone meanwhile
    std::vector<Ending> m_endings;
};

}

struct _AFX_THREAD_STATE {
    CWnd* m_pWndInit = nullptr;              // the object whose window is just being made; null while one is subclassed
    MSG m_lastSentMsg{};                     // the message being handled, without time and position
    platform::Handler* m_pHandler = nullptr; // the innermost one at work
    CWnd* m_pWndEnding = nullptr;            // whose window has just gone
    HWND m_hLockoutNotifyWindow = nullptr;   // its controls' notifications are ignored: UpdateData writes them
    CFrameWnd* m_pRoutingFrame = nullptr;    // the frame through which a command is just going
    CView* m_pRoutingView = nullptr;
    BOOL m_bNeedTerm = FALSE; // OLE was initialised: bars and controls register as drop targets
    CWinThread* m_pCurrentWinThread = nullptr;
    CFrameWnd* m_pFirstFrame = nullptr; // all frames, linked by m_pNextFrameWnd
    CToolTipCtrl* m_pToolTip = nullptr; // for windows with EnableToolTips
    HWND m_hLastToolTipWindow = nullptr;
    INT_PTR m_nLastToolTipHit = -1;
    HHOOK m_hHookCreate = nullptr;

    platform::HandleMap<CWnd, HWND> m_windows;
    platform::HandleMap<CMenu, HMENU> m_menus;
    platform::HandleMap<CDC, HDC> m_deviceContexts;
    platform::HandleMap<CGdiObject, HGDIOBJ> m_gdiObjects;
    platform::HandleMap<CImageList, HIMAGELIST> m_imageLists;
};
_AFX_THREAD_STATE* AfxGetThreadState();

struct AFX_MODULE_STATE {
    CWinApp* m_pCurrentWinApp = nullptr;
    HINSTANCE m_hCurrentInstanceHandle = nullptr;
    HINSTANCE m_hCurrentResourceHandle = nullptr;
    LPCTSTR m_lpszCurrentAppName = u"";
    COccManager* m_pOccManager = nullptr;
    std::vector<CString> m_arguments; // of the program, without its own name
};
AFX_MODULE_STATE* AfxGetModuleState();

// Says whose command it is for as long as it is on its way.
class CPushRoutingFrame
{
public:
    explicit CPushRoutingFrame(CFrameWnd* frame) : m_pOld(AfxGetThreadState()->m_pRoutingFrame)
    {
        AfxGetThreadState()->m_pRoutingFrame = frame;
    }
    ~CPushRoutingFrame() { AfxGetThreadState()->m_pRoutingFrame = m_pOld; }
    CPushRoutingFrame(const CPushRoutingFrame&) = delete;

private:
    CFrameWnd* m_pOld;
};

namespace platform
{

// Attaches the object to the next window that this thread makes, before the window's first message.
class CreationHook
{
public:
    explicit CreationHook(CWnd* object);
    ~CreationHook();
    CreationHook(const CreationHook&) = delete;
    bool WasUsed() const; // false: no window came to be, so none will ever tell the object that it is gone

private:
    CWnd* m_outer;
    CWnd* m_object;
};

const AFX_MSGMAP_ENTRY* FindEntry(const AFX_MSGMAP* map, AfxMsgKind kind, UINT message, int code, UINT id);

BOOL PumpMessage();
BOOL PreTranslateMessage(MSG* message);

}

// The objects that belong to no handle die here, unless a handler still works with them.
void AfxDeleteTempMaps();
