// How messages find their handlers: the window procedure, the message map, commands, notifications and their
// way back to the control that they are about.
#include "platform/mfc/Wnd.h"

#include <array>
#include <new>

#include "platform/base/Exceptions.h"
#include "platform/mfc/State.h"

BEGIN_MESSAGE_MAP(CWnd, CCmdTarget)
ON_WM_DESTROY()
ON_WM_NCDESTROY()
ON_WM_SETFOCUS()
ON_WM_SYSCOLORCHANGE()
ON_WM_SETTINGCHANGE()
ON_WM_PARENTNOTIFY()
ON_WM_CTLCOLOR()
ON_WM_DRAWITEM()
ON_WM_MEASUREITEM()
ON_WM_DELETEITEM()
ON_WM_COMPAREITEM()
ON_WM_CHARTOITEM()
ON_WM_VKEYTOITEM()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_WM_HELPINFO()
ON_MESSAGE(WM_ACTIVATETOPLEVEL, &CWnd::OnActivateTopLevel)
ON_MESSAGE(WM_DISPLAYCHANGE, &CWnd::OnDisplayChange)
END_MESSAGE_MAP()

namespace platform::arg
{

// A temporary object is a plain CWnd. It may be spoken to as the control that it stands for, since the controls'
// classes add nothing but functions.
CListBox* ListBox(const AfxMsgCall& c)
{
    return static_cast<CListBox*>(LWnd(c));
}

CScrollBar* ScrollBar(const AfxMsgCall& c)
{
    return static_cast<CScrollBar*>(LWnd(c));
}

}

namespace
{

// The message being handled; nested ones put the outer one back.
class CurrentMessage
{
public:
    CurrentMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
        : m_handler(window), m_state(*AfxGetThreadState()), m_outer(m_state.m_lastSentMsg)
    {
        m_state.m_lastSentMsg = {};
        m_state.m_lastSentMsg.hwnd = window;
        m_state.m_lastSentMsg.message = message;
        m_state.m_lastSentMsg.wParam = wParam;
        m_state.m_lastSentMsg.lParam = lParam;
    }
    ~CurrentMessage() { m_state.m_lastSentMsg = m_outer; }
    CurrentMessage(const CurrentMessage&) = delete;

private:
    const platform::Handler m_handler;
    _AFX_THREAD_STATE& m_state;
    MSG m_outer;
};

LRESULT ReportException(CException& exception)
{
    MSG message = AfxGetThreadState()->m_lastSentMsg;
    CWinThread* thread = AfxGetThread();
    return thread ? thread->ProcessWndProcException(&exception, &message) : 0;
}

}

LRESULT AfxCallWndProc(CWnd* window, HWND handle, UINT msg, WPARAM wParam, LPARAM lParam)
{
    CurrentMessage current(handle, msg, wParam, lParam);
    if (msg == WM_DESTROY)
        platform::Handler::BeforeEnd(window);
    try {
        return window->WindowProc(msg, wParam, lParam);
    } catch (CException* exception) {
        LRESULT result = ReportException(*exception);
        exception->Delete();
        return result;
    } catch (const std::bad_alloc&) {
        CMemoryException exception(FALSE);
        return ReportException(exception);
    }
}

LRESULT CALLBACK AfxWndProc(HWND window, UINT msg, WPARAM wParam, LPARAM lParam)
{
    if (msg == WM_QUERYAFXWNDPROC)
        return 1;
    CWnd* object = CWnd::FromHandlePermanent(window);
    return object ? AfxCallWndProc(object, window, msg, wParam, lParam) : ::DefWindowProcW(window, msg, wParam, lParam);
}

const MSG* CWnd::GetCurrentMessage()
{
    MSG& message = AfxGetThreadState()->m_lastSentMsg;
    message.time = DWORD(::GetMessageTime());
    DWORD position = ::GetMessagePos();
    message.pt = {SHORT(LOWORD(position)), SHORT(HIWORD(position))};
    return &message;
}

LRESULT CWnd::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    LRESULT result = 0;
    const HWND window = m_hWnd;
    if (OnWndMsg(message, wParam, lParam, &result))
        return result;
    const bool isGone = window && !::IsWindow(window); // by a handler that leaves the rest to others
    return isGone ? 0 : DefWindowProc(message, wParam, lParam);
}

LRESULT CWnd::DefWindowProc(UINT msg, WPARAM wParam, LPARAM lParam)
{
    WNDPROC own = *GetSuperWndProcAddr();
    return own ? ::CallWindowProcW(own, m_hWnd, msg, wParam, lParam) : ::DefWindowProcW(m_hWnd, msg, wParam, lParam);
}

LRESULT CWnd::Default()
{
    const MSG& message = AfxGetThreadState()->m_lastSentMsg;
    return DefWindowProc(message.message, message.wParam, message.lParam);
}

// --- The message map

namespace
{

bool IsControlColor(UINT message)
{
    return message >= UINT(WM_CTLCOLORMSGBOX) && message <= UINT(WM_CTLCOLORSTATIC);
}

// Most messages of most windows have no handler, and learning that takes a walk through all maps of the class.
const AFX_MSGMAP_ENTRY* FindMessageEntry(const AFX_MSGMAP* map, UINT message)
{
    struct Known {
        const AFX_MSGMAP* map = nullptr;
        UINT message = 0;
        const AFX_MSGMAP_ENTRY* entry = nullptr;
    };
    static thread_local std::array<Known, 1024> cache;
    Known& known = cache[(reinterpret_cast<UINT_PTR>(map) / 16 ^ message) % cache.size()];
    // The numbers of registered messages may be drawn after the first look, so these are searched each time.
    bool isRegistered = message >= 0xC000;
    if (!isRegistered && known.map == map && known.message == message)
        return known.entry;
    const AFX_MSGMAP_ENTRY* entry = platform::FindEntry(map, AfxMsgKind::Window, message, 0, 0);
    if (!entry && IsControlColor(message))
        entry = platform::FindEntry(map, AfxMsgKind::Window, WM_CTLCOLOR, 0, 0);
    if (!isRegistered)
        known = {map, message, entry};
    return entry;
}

// A press on a disabled window leads to the dialog that keeps it disabled.
bool ActivateWhatDisables(CWnd& window, int hit, UINT mouseMessage)
{
    bool isPress = mouseMessage == WM_LBUTTONDOWN || mouseMessage == WM_MBUTTONDOWN || mouseMessage == WM_RBUTTONDOWN;
    if (hit != HTERROR || !isPress)
        return false;
    HWND owner = AfxGetSafeHwnd(window.GetTopLevelOwner());
    HWND popup = ::GetLastActivePopup(owner);
    if (!popup || popup == ::GetActiveWindow() || !::IsWindowEnabled(popup))
        return false;
    ::SetForegroundWindow(popup);
    return true;
}

// Both top-level windows hear that the activation went from one to the other, even when child frames pass it on.
void TellTopLevelWindows(CWnd& window, WPARAM state, HWND other)
{
    if (window.GetStyle() & WS_CHILD)
        return;
    CWnd* top = window.GetTopLevelParent();
    CWnd* otherTop = other ? CWnd::FromHandle(other)->GetTopLevelParent() : nullptr;
    if (!top || top == otherTop)
        return;
    HWND windows[2] = {window.m_hWnd, other};
    top->SendMessage(WM_ACTIVATETOPLEVEL, LOWORD(state), LPARAM(windows));
}

}

BOOL CWnd::OnWndMsg(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* answer)
{
    LRESULT result = 0;
    if (message == WM_COMMAND || message == WM_NOTIFY) {
        if (message == WM_COMMAND ? !OnCommand(wParam, lParam) : !OnNotify(wParam, lParam, &result))
            return FALSE;
        if (answer)
            *answer = message == WM_COMMAND ? 1 : result;
        return TRUE;
    }
    if (message == WM_ACTIVATE)
        TellTopLevelWindows(*this, wParam, HWND(lParam));
    if (message == WM_SETCURSOR && ActivateWhatDisables(*this, SHORT(LOWORD(lParam)), HIWORD(lParam))) {
        if (answer)
            *answer = TRUE;
        return TRUE;
    }

    const AFX_MSGMAP_ENTRY* entry = FindMessageEntry(GetMessageMap(), message);
    if (!entry)
        return FALSE;
    AfxMsgCall call;
    call.message = message;
    call.wParam = wParam;
    call.lParam = lParam;
    if (!entry->thunk(this, call))
        return FALSE;
    if (answer)
        *answer = call.result;
    return TRUE;
}

// --- Commands and notifications

namespace
{

// Only learns whether a command is enabled just now.
class CommandTest final : public CCmdUI
{
public:
    explicit CommandTest(UINT id) { m_nID = id; }
    void Enable(BOOL on) override
    {
        m_bEnableChanged = TRUE;
        isEnabled = on;
    }
    void SetCheck(int) override {}
    void SetRadio(BOOL) override {}
    void SetText(LPCTSTR) override {}

    BOOL isEnabled = TRUE;
};

}

BOOL CWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    UINT id = LOWORD(wParam);
    auto control = HWND(lParam);
    if (control) {
        if (AfxGetThreadState()->m_hLockoutNotifyWindow == m_hWnd)
            return TRUE;
        HWND window = m_hWnd;
        if (ReflectLastMsg(control))
            return TRUE;
        return id != 0 && ::IsWindow(window) && OnCmdMsg(id, HIWORD(wParam), nullptr, nullptr);
    }
    if (id == 0)
        return FALSE;
    // An accelerator may still stand for a command that is grey by now.
    CommandTest test(id);
    OnCmdMsg(id, CN_UPDATE_COMMAND_UI, &test, nullptr);
    return !test.isEnabled || OnCmdMsg(id, CN_COMMAND, nullptr, nullptr);
}

BOOL CWnd::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    auto* header = reinterpret_cast<NMHDR*>(lParam);
    if (!header->hwndFrom)
        return FALSE;
    if (AfxGetThreadState()->m_hLockoutNotifyWindow == m_hWnd)
        return TRUE;
    HWND window = m_hWnd;
    if (ReflectLastMsg(header->hwndFrom, result))
        return TRUE;
    if (!::IsWindow(window))
        return TRUE;
    // The window's own id holds: tooltips send the one of their tool.
    auto id = UINT(::GetDlgCtrlID(header->hwndFrom));
    AFX_NOTIFY notification{result, header};
    return OnCmdMsg(id, int(MAKELONG(DWORD_PTR(header->code), WM_NOTIFY)), &notification, nullptr);
}

BOOL CWnd::ReflectLastMsg(HWND wndChild, LRESULT* result)
{
    CWnd* control = FromHandlePermanent(wndChild);
    return control && control->SendChildNotifyLastMsg(result);
}

BOOL CWnd::SendChildNotifyLastMsg(LRESULT* result)
{
    MSG message = AfxGetThreadState()->m_lastSentMsg;
    return OnChildNotify(message.message, message.wParam, message.lParam, result);
}

BOOL CWnd::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    return ReflectChildNotify(message, wParam, lParam, result);
}

BOOL CWnd::ReflectChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    AfxMsgCall call;
    call.message = message;
    call.wParam = wParam;
    call.lParam = lParam;
    int code = 0;
    if (message == WM_COMMAND) {
        code = HIWORD(wParam);
    } else if (message == WM_NOTIFY) {
        auto* header = reinterpret_cast<NMHDR*>(lParam);
        call.pExtra = header;
        code = int(header->code);
        if (result)
            call.result = *result;
    }
    UINT wanted = IsControlColor(message) ? UINT(WM_CTLCOLOR) : message;
    const AFX_MSGMAP_ENTRY* entry = platform::FindEntry(GetMessageMap(), AfxMsgKind::Reflected, wanted, code, 0);
    if (!entry)
        return FALSE;
    BOOL handled = entry->thunk(this, call);
    if (result && (handled || message == WM_NOTIFY))
        *result = call.result;
    return handled;
}

// --- What a parent hears about its controls goes to the control first.

HBRUSH CWnd::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    LRESULT brush = 0;
    return HBRUSH(ReflectLastMsg(AfxGetSafeHwnd(window), &brush) && brush ? brush : Default());
}

void CWnd::OnDrawItem(int idCtl, LPDRAWITEMSTRUCT drawItemStruct)
{
    if (drawItemStruct->CtlType == ODT_MENU) {
        if (CMenu* menu = CMenu::FromHandlePermanent(reinterpret_cast<HMENU>(drawItemStruct->hwndItem))) {
            menu->DrawItem(drawItemStruct);
            return;
        }
    } else if (ReflectLastMsg(drawItemStruct->hwndItem)) {
        return;
    }
    Default();
}

// The message names an item only; its menu is the one that holds it.
static CMenu* FindMenuWithItem(HMENU menu, UINT id)
{
    int count = menu ? ::GetMenuItemCount(menu) : 0;
    for (int position = 0; position < count; ++position) {
        if (HMENU subMenu = ::GetSubMenu(menu, position)) {
            if (CMenu* found = FindMenuWithItem(subMenu, id))
                return found;
        } else if (::GetMenuItemID(menu, position) == id) {
            return CMenu::FromHandlePermanent(menu);
        }
    }
    return nullptr;
}

void CWnd::OnMeasureItem(int idCtl, LPMEASUREITEMSTRUCT measureItemStruct)
{
    if (measureItemStruct->CtlType == ODT_MENU) {
        if (CMenu* menu = FindMenuWithItem(::GetMenu(m_hWnd), measureItemStruct->itemID)) {
            menu->MeasureItem(measureItemStruct);
            return;
        }
    } else {
        CWnd* control = GetDescendantWindow(int(measureItemStruct->CtlID), TRUE);
        if (control && control->SendChildNotifyLastMsg())
            return;
    }
    Default();
}

void CWnd::OnDeleteItem(int idCtl, LPDELETEITEMSTRUCT deleteItemStruct)
{
    if (!ReflectLastMsg(deleteItemStruct->hwndItem))
        Default();
}

int CWnd::OnCompareItem(int idCtl, LPCOMPAREITEMSTRUCT compareItemStruct)
{
    LRESULT result = 0;
    return int(ReflectLastMsg(compareItemStruct->hwndItem, &result) ? result : Default());
}

int CWnd::OnCharToItem(UINT character, CListBox* listBox, UINT index)
{
    LRESULT result = 0;
    return int(ReflectLastMsg(HWND(GetCurrentMessage()->lParam), &result) ? result : Default());
}

int CWnd::OnVKeyToItem(UINT key, CListBox* listBox, UINT index)
{
    LRESULT result = 0;
    return int(ReflectLastMsg(HWND(GetCurrentMessage()->lParam), &result) ? result : Default());
}

void CWnd::OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    if (!ReflectLastMsg(HWND(GetCurrentMessage()->lParam)))
        Default();
}

void CWnd::OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    if (!ReflectLastMsg(HWND(GetCurrentMessage()->lParam)))
        Default();
}

void CWnd::OnParentNotify(UINT message, LPARAM lParam)
{
    bool isAboutChild = LOWORD(message) == WM_CREATE || LOWORD(message) == WM_DESTROY;
    if (!isAboutChild || !ReflectLastMsg(HWND(lParam)))
        Default();
}

// --- Changes of the system, passed on to those that have an object

void CWnd::OnSysColorChange()
{
    if (AfxGetMainWnd() == this)
        afxData.UpdateSysColors();
    if (!(GetStyle() & WS_CHILD))
        SendMessageToDescendants(WM_SYSCOLORCHANGE, 0, 0, TRUE, TRUE);
    Default();
}

void CWnd::OnSettingChange(UINT flags, LPCTSTR section)
{
    if (AfxGetMainWnd() == this)
        afxData.UpdateSysMetrics();
    if (!(GetStyle() & WS_CHILD))
        SendMessageToDescendants(WM_SETTINGCHANGE, flags, LPARAM(section), TRUE, TRUE);
    Default();
}

LRESULT CWnd::OnDisplayChange(WPARAM wParam, LPARAM lParam)
{
    if (AfxGetMainWnd() == this)
        afxData.UpdateSysMetrics();
    if (!(GetStyle() & WS_CHILD))
        SendMessageToDescendants(WM_DISPLAYCHANGE, wParam, lParam, TRUE, TRUE);
    return Default();
}

void CWnd::SendMessageToDescendants(HWND window, UINT message, WPARAM wParam, LPARAM lParam, BOOL deep, BOOL onlyPerm)
{
    std::vector<HWND> children; // any of them may go, or change places, while the others hear
    for (HWND child = ::GetTopWindow(window); child; child = ::GetWindow(child, GW_HWNDNEXT))
        children.push_back(child);
    for (HWND child : children) {
        if (!onlyPerm)
            ::SendMessageW(child, message, wParam, lParam);
        else if (CWnd* object = FromHandlePermanent(child))
            AfxCallWndProc(object, child, message, wParam, lParam);
        if (deep && ::GetTopWindow(child))
            SendMessageToDescendants(child, message, wParam, lParam, deep, onlyPerm);
    }
}

// --- Before a message is dispatched

BOOL CWnd::PreTranslateMessage(MSG* msg)
{
    if (!(m_nFlags & WF_TOOLTIPS))
        return FALSE;
    const HWND window = m_hWnd;
    FilterToolTipMessage(msg);
    return !::IsWindow(window); // nobody is left to go on
}

BOOL CWnd::PreTranslateInput(LPMSG msg)
{
    bool isInput = (msg->message >= UINT(WM_KEYFIRST) && msg->message <= UINT(WM_KEYLAST)) ||
                   (msg->message >= UINT(WM_MOUSEFIRST) && msg->message <= UINT(WM_MOUSELAST));
    return isInput && ::IsDialogMessageW(m_hWnd, msg);
}

BOOL CWnd::WalkPreTranslateTree(HWND wndStop, MSG* msg)
{
    const platform::Handler handler(msg->hwnd);
    for (HWND window = msg->hwnd; window; window = ::GetParent(window)) {
        CWnd* object = FromHandlePermanent(window);
        if (object && object->PreTranslateMessage(msg))
            return TRUE;
        if (window == wndStop)
            break;
    }
    return FALSE;
}
