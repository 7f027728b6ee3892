/*
 * Carries data between windows and programs by drag and drop or the clipboard. Windows register a
 * COleDropTarget in one map, and a Drag finds the target under the mouse, asks it what it would do
 * and hands it the data. DoDragDrop drives a Drag from its own message loop while the mouse is
 * inside the program, and passes it to the desktop through DragOutside when the mouse leaves.
 * Drags of other programs arrive in OnDesktopDrag and are kept in a ForeignDrag between steps. Any
 * call to a target can run foreign code, so windows are looked up again by handle.
 */
#include "platform/mfc/DragDrop.h"

#include <algorithm>
#include <cstring>
#include <memory>
#include <set>
#include <utility>

#include "platform/base/File.h"
#include "platform/com/DataFormats.h"
#include "platform/host/Drag.h"
#include "platform/mfc/State.h"
#include "platform/system/Time.h"
#include "platform/user/Messages.h"
#include "platform/user/Windows.h"

using namespace platform;

namespace
{
// In milliseconds: holding the button this long starts a drag even if the mouse rests.
constexpr DWORD DragDelay = 200;

// A static inside the function is made at first use, so it doesn't depend on the order in which
// files are initialized. The map doesn't own the targets; Register and Revoke keep it current.
std::map<HWND, COleDropTarget*>& Targets()
{
    static std::map<HWND, COleDropTarget*> targets;
    return targets;
}

// The caller owns the copy and has to free it. A null source, or one that can't be allocated for,
// gives null.
HGLOBAL CopyMemory(HGLOBAL source)
{
    const SIZE_T size = source ? GlobalSize(source) : 0;
    HGLOBAL copy = source ? GlobalAlloc(GMEM_MOVEABLE, size) : nullptr;
    if (!copy)
        return nullptr;
    std::memcpy(GlobalLock(copy), GlobalLock(source), size);
    GlobalUnlock(copy);
    GlobalUnlock(source);
    return copy;
}

// A window, or one around it, that said DragAcceptFiles.
HWND FindFileTaker(HWND window)
{
    while (window && !(::GetWindowLongPtrW(window, GWL_EXSTYLE) & WS_EX_ACCEPTFILES))
        window = ::GetParent(window);
    // The search ends at null if no window accepts files; a null handle isn't enabled, so that
    // case gives null as well. A disabled taker is refused without looking further up.
    return ::IsWindowEnabled(window) ? window : nullptr;
}

// Posted, for the window may ask its user something, and the other program waits. The names stay until the next drop.
DROPEFFECT TellFiles(HWND window, const COleDataObject& data)
{
    static HGLOBAL files = nullptr;
    // Takes a fresh copy of the names and frees the one from the drop before.
    GlobalFree(std::exchange(files, data.GetGlobalData(CF_HDROP)));
    return files && ::PostMessageW(window, WM_DROPFILES, WPARAM(files), 0) ? DROPEFFECT_COPY : DROPEFFECT_NONE;
}

// File managers name the files in a text, too. It isn't one to insert: the files are meant.
bool HasOnlyNamesAsText(const host::DragStep& step)
{
    // Without a file list the text is real text.
    if (std::ranges::find(step.types, UriListType) == step.types.end())
        return false;
    std::set<std::string> files; // asked at each move of the mouse, with thousands of them
    for (const std::string& line : LinesOf(step.read(UriListType)))
        if (std::string file = FileOfUri(line); !file.empty())
            files.insert(std::move(file));
    const auto isName = [&](const std::string& line) {
        return line.empty() || files.contains(line) || files.contains(FileOfUri(line));
    };
    // If the list names /a and /b, the text "/a" and "/b" on two lines counts as names, while "see
    // /a" makes it text to insert. A list without any file proves nothing and gives false.
    return !files.empty() && std::ranges::all_of(LinesOf(step.read(TypeOf(CF_UNICODETEXT))), isName);
}

DWORD GetKeyState()
{
    DWORD state = 0;
    // A negative value from the system's GetKeyState means the key is down. Left button and Ctrl
    // together give MK_LBUTTON | MK_CONTROL, 1 | 8 = 9.
    auto add = [&](int key, DWORD flag) { state |= ::GetKeyState(key) < 0 ? flag : 0; };
    add(VK_LBUTTON, MK_LBUTTON);
    add(VK_RBUTTON, MK_RBUTTON);
    add(VK_MBUTTON, MK_MBUTTON);
    add(VK_CONTROL, MK_CONTROL);
    add(VK_SHIFT, MK_SHIFT);
    return state;
}

// One drag. The window under the mouse may change, and vanish, with every call.
class Drag
{
public:
    Drag(COleDataSource& source, DROPEFFECT allowed) : m_data(&source), m_allowed(allowed) {}
    // Reads step->allowed at once and keeps the pointer, so the step has to be filled before and
    // outlive the drag.
    explicit Drag(const host::DragStep* step) : m_data(step), m_allowed(DROPEFFECT(step->allowed)) {}

    // Finds the target under the mouse, tells the old one of its loss, then asks the new one:
    // first about scrolling, then with OnDragEnter or OnDragOver. Returns the effect to show,
    // which Drop later carries out.
    DROPEFFECT Move(DWORD keys)
    {
        POINT point;
        ::GetCursorPos(&point);
        const HWND window = ::WindowFromPoint(point);
        const HWND over = FindTarget(window);
        m_fileTaker = nullptr;
        // The mouse is over another target, or none, so the old one hears of it before the new one
        // is asked.
        if (over != m_over) {
            Leave();
            m_over = over;
        }
        m_effect = Ask(point, [&](COleDropTarget& target, CWnd* window, CPoint at) {
            return target.OnDragScroll(window, keys, at);
        });
        // While the window scrolls it isn't asked about the data, and m_isInside stays as it was,
        // so OnDragEnter still comes first later.
        if (m_effect & DROPEFFECT_SCROLL)
            return m_effect;
        const bool wasInside = std::exchange(m_isInside, true);
        m_effect = Ask(point, [&](COleDropTarget& target, CWnd* window, CPoint at) {
            return wasInside ? target.OnDragOver(window, &m_data, keys, at)
                             : target.OnDragEnter(window, &m_data, keys, at);
        });
        // Files go to a window that accepts them the older way, but only if no target wants the
        // data and the source permits copying.
        if (m_effect == DROPEFFECT_NONE && (m_allowed & DROPEFFECT_COPY) && m_data.IsDataAvailable(CF_HDROP))
            m_fileTaker = FindFileTaker(window);
        return m_fileTaker ? DROPEFFECT_COPY : m_effect;
    }

    void Leave()
    {
        // GetTarget gives null for a window that has vanished, so its target isn't called.
        if (COleDropTarget* target = GetTarget())
            target->OnDragLeave(CWnd::FromHandle(m_over));
        m_over = nullptr;
        m_isInside = false;
        m_effect = DROPEFFECT_NONE;
        m_fileTaker = nullptr;
    }

    DROPEFFECT Drop()
    {
        const DROPEFFECT effect = m_effect & ~DROPEFFECT_SCROLL;
        if (effect == DROPEFFECT_NONE) {
            // Saved because Leave clears m_fileTaker.
            const HWND taker = m_fileTaker;
            Leave();
            return taker ? TellFiles(taker, m_data) : DROPEFFECT_NONE;
        }
        POINT point;
        ::GetCursorPos(&point);
        return Ask(point, [&](COleDropTarget& target, CWnd* window, CPoint at) {
            const DROPEFFECT answer = target.OnDropEx(window, &m_data, effect, m_allowed, at);
            // OnDropEx answers -1 when it leaves the drop to OnDrop, which says just yes or no;
            // yes means the effect agreed on in the last Move.
            if (answer != DROPEFFECT(-1))
                return answer;
            return target.OnDrop(window, &m_data, effect, at) ? effect : DROPEFFECT_NONE;
        });
    }

    // As the desktop tells it.
    DROPEFFECT Follow(host::DragStep::Kind kind, DWORD keys)
    {
        if (kind == host::DragStep::Leave) {
            Leave();
            return DROPEFFECT_NONE;
        }
        // A drop also moves first, so that the target is the window under the mouse now and has
        // been entered.
        const DROPEFFECT effect = Move(keys);
        return (kind == host::DragStep::Drop ? Drop() : effect) & ~DROPEFFECT_SCROLL;
    }

private:
    static HWND FindTarget(HWND window)
    {
        // Climbs from the window under the mouse to the nearest registered parent; null if there
        // is none.
        while (window && !Targets().contains(window))
            window = ::GetParent(window);
        return window;
    }

    COleDropTarget* GetTarget() const
    {
        const auto found = Targets().find(m_over);
        // Both tests are needed: the target may have been revoked, or the window destroyed while
        // still in the map.
        return found != Targets().end() && ::IsWindow(m_over) ? found->second : nullptr;
    }

    // Turns the screen point into the target window's own coordinates, makes the call and limits
    // the answer to what the source allows.
    template <class Call>
    DROPEFFECT Ask(POINT point, Call call)
    {
        COleDropTarget* target = GetTarget();
        if (!target)
            return DROPEFFECT_NONE;
        ::ScreenToClient(m_over, &point);
        DROPEFFECT answer = call(*target, CWnd::FromHandle(m_over), CPoint(point));
        // It can't know that the source keeps its data.
        if ((answer & DROPEFFECT_MOVE) && !(m_allowed & DROPEFFECT_MOVE))
            answer = (answer & ~DROPEFFECT_MOVE) | DROPEFFECT_COPY;
        // The scroll bit isn't a permission of the source and must pass the mask, for Move tests
        // it.
        return answer & (m_allowed | DROPEFFECT_SCROLL);
    }

    COleDataObject m_data;
    DROPEFFECT m_allowed;
    HWND m_over = nullptr;
    bool m_isInside = false; // the target knows
    DROPEFFECT m_effect = DROPEFFECT_NONE;
    HWND m_fileTaker = nullptr; // gets files that no target wants
};

// --- Drags that the desktop runs: another program's, and ours while they are outside

Drag* g_pOutside = nullptr; // our own

DWORD GetKeyState(const host::DragStep& step)
{
    // Button 2 is the right one; others count as the left.
    DWORD state = step.button == 2 ? MK_RBUTTON : MK_LBUTTON;
    if (g_pOutside)
        return state | (step.held & host::HeldControl ? MK_CONTROL : 0) | (step.held & host::HeldShift ? MK_SHIFT : 0);
    // Another program's user expects what that program proposes; here these keys ask for it.
    return state | (step.proposed & (host::DragCopy | host::DragLink) ? MK_CONTROL : 0) |
           (step.proposed & (host::DragMove | host::DragLink) ? MK_SHIFT : 0);
}

// Another program's drag over our windows. They are asked again while the mouse rests, and scroll. What a window has
// read is kept, for the other program answers only while it waits itself.
class ForeignDrag
{
public:
    explicit ForeignDrag(const host::DragStep& step) : m_step(step), m_seen(::GetTickCount())
    {
        // At least 10 milliseconds apart, however small the interval is set. The timer has no
        // window, so OnTimer finds the drag through Present.
        m_timer = ::SetTimer(nullptr, 0, UINT(std::max(COleDropTarget::nScrollInterval, 10)), &OnTimer);
    }
    ~ForeignDrag() { ::KillTimer(nullptr, m_timer); }

    static std::unique_ptr<ForeignDrag>& Present()
    {
        static std::unique_ptr<ForeignDrag> drag;
        return drag;
    }

    // Handles one step from the other program. Its read function works for the length of this call
    // only, so m_step gets one that fills m_read now and one that looks things up there
    // afterwards.
    DROPEFFECT Take(const host::DragStep& step)
    {
        m_step = step;
        m_seen = ::GetTickCount();
        m_step.read = [&](const std::string& type) {
            // Each type is read from the other program once; an empty result is kept too and not
            // asked for again.
            const auto [known, isNew] = m_read.try_emplace(type);
            if (isNew)
                known->second = step.read(type);
            return known->second;
        };
        const DROPEFFECT effect = m_drag.Follow(step.kind, GetKeyState(step));
        m_step.read = [this](const std::string& type) { // what is still unread can be read with the next step
            // An unread type gives nothing now and isn't entered in m_read, so Take can still
            // fetch it at the next step.
            const auto known = m_read.find(type);
            return known == m_read.end() ? std::vector<std::uint8_t>() : known->second;
        };
        return effect;
    }

private:
    static void CALLBACK OnTimer(HWND, UINT, UINT_PTR, DWORD)
    {
        ForeignDrag* drag = Present().get();
        if (!drag)
            return;
        constexpr DWORD Patience = 1000; // between the button's release and the drop
        // A held button proves the drag is alive even without news, and Move lets the window
        // scroll while the mouse rests.
        if (::GetAsyncKeyState(VK_LBUTTON) < 0 || ::GetAsyncKeyState(VK_RBUTTON) < 0) {
            drag->m_seen = ::GetTickCount();
            drag->m_drag.Move(GetKeyState(drag->m_step));
        } else if (::GetTickCount() - drag->m_seen > Patience) { // the other program is gone
            // Taken out of Present before Leave calls the target, so a new drag that begins
            // meanwhile finds the place free. The object dies at the end of this line.
            std::exchange(Present(), nullptr)->m_drag.Leave();
        }
    }

    host::DragStep m_step;
    DWORD m_seen; // when the drag was alive
    std::map<std::string, std::vector<std::uint8_t>> m_read;
    // Has to stand after m_step, whose address and contents its constructor uses. That address
    // must not change, so the object lives behind a unique_ptr.
    Drag m_drag{&m_step};
    UINT_PTR m_timer = 0;
};

int OnDesktopDrag(const host::DragStep& step)
{
    // Our own drag comes back over our windows with its original data, which needs no detour
    // through the desktop's types.
    if (g_pOutside)
        return int(g_pOutside->Follow(step.kind, GetKeyState(step)));
    std::unique_ptr<ForeignDrag>& present = ForeignDrag::Present();
    // A Leave without a drag has nothing to end; any other step may be the first one seen.
    if (!present && step.kind != host::DragStep::Leave)
        present = std::make_unique<ForeignDrag>(step);
    if (!present)
        return DROPEFFECT_NONE;
    // The drag stays for the next step. Leave and Drop go on below and end it.
    if (step.kind == host::DragStep::Over)
        return int(present->Take(step));
    // The window may ask its user something, and the next drag come meanwhile.
    const std::unique_ptr<ForeignDrag> last = std::move(present);
    const int effect = int(last->Take(step));
    ::PostMessageW(nullptr, WM_NULL, 0, 0); // toolbars follow in idle time, which comes after a message
    return effect;
}

// Initializing this constant installs the hook before the program's own code runs; the value
// itself is just true.
const bool g_isHooked = (host::SetDragHook(&OnDesktopDrag), true);

// Other programs can ask for the data after the drop, so they get them whole.
std::vector<host::DataItem> ForDesktop(const COleDataSource& source)
{
    std::vector<host::DataItem> items;
    for (const auto& [format, data] : source.GetAll())
        if (std::string type = TypeOf(format); !type.empty())
            items.push_back({type, ToDesktop(format, data)});
    return items;
}

// Empties the queue while the desktop runs our drag, so windows still paint and timers run. Mouse
// and key messages are dropped, for they belong to the drag.
void RunOneTurn()
{
    MSG message;
    while (::PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE)) {
        if (message.message == WM_QUIT) {
            ::PostQuitMessage(int(message.wParam));
            return;
        }
        const bool isMouse = message.message >= WM_MOUSEFIRST && message.message <= WM_MOUSELAST;
        const bool isKey = message.message >= WM_KEYFIRST && message.message <= WM_KEYLAST;
        if (!isMouse && !isKey)
            ::DispatchMessageW(&message);
    }
}

// The mouse has left the program with the button held, and may come back.
DROPEFFECT DragOutside(Drag& drag, const COleDataSource& data, DROPEFFECT allowed)
{
    // The target that the mouse just left hears of it before the desktop takes over.
    drag.Leave();
    g_pOutside = &drag;
    const int effect = host::RunDrag(ForDesktop(data), int(allowed & ~DROPEFFECT_SCROLL), &RunOneTurn);
    g_pOutside = nullptr;
    MSG release; // the drag's own, no window's
    // The empty loop throws away what the mouse sent during the drag; otherwise a window would get
    // a release without its press.
    while (::PeekMessageW(&release, nullptr, WM_MOUSEFIRST, WM_MOUSELAST, PM_REMOVE)) {
    }
    return DROPEFFECT(effect);
}
}

// --- The source

BOOL COleDropSource::OnBeginDrag(CWnd* window)
{
    m_bDragStarted = FALSE;
    m_dwButtonDrop = ::GetKeyState(VK_LBUTTON) < 0 ? MK_LBUTTON : ::GetKeyState(VK_RBUTTON) < 0 ? MK_RBUTTON : 0;
    // The other one of the two buttons: with MK_LBUTTON, 1 ^ 3 = 2, which is MK_RBUTTON.
    m_dwButtonCancel = m_dwButtonDrop ^ (MK_LBUTTON | MK_RBUTTON);
    if (!m_dwButtonDrop)
        return FALSE;
    const HWND hwnd = AfxGetSafeHwnd(window);
    const DWORD start = ::GetTickCount();
    ::SetCapture(hwnd);
    // The window may be destroyed, or the capture taken, by a message that arrives meanwhile.
    while (!m_bDragStarted && ::IsWindow(hwnd) && ::GetCapture() == hwnd) {
        MSG message;
        if (::PeekMessageW(&message, nullptr, WM_MOUSEFIRST, WM_MOUSELAST, PM_REMOVE)) {
            if (message.message == WM_LBUTTONUP || message.message == WM_RBUTTONUP)
                break;
        } else if (::PeekMessageW(&message, nullptr, WM_KEYFIRST, WM_KEYLAST, PM_REMOVE)) {
            if (message.message == WM_KEYDOWN && message.wParam == VK_ESCAPE)
                break;
        } else {
            ::Sleep(10);
        }
        POINT point;
        ::GetCursorPos(&point);
        // Checked after each message and each pause, so the delay also runs out while the mouse
        // rests.
        m_bDragStarted = !m_rectStartDrag.PtInRect(point) || ::GetTickCount() - start >= DragDelay;
    }
    if (::GetCapture() == hwnd)
        ::ReleaseCapture();
    return m_bDragStarted;
}

HRESULT COleDropSource::QueryContinueDrag(BOOL escapePressed, DWORD keyState)
{
    // Escape or the second button cancels, even while the first is held.
    if (escapePressed || (keyState & m_dwButtonCancel)) {
        m_bDragStarted = FALSE;
        return DRAGDROP_S_CANCEL;
    }
    if (keyState & m_dwButtonDrop)
        return S_OK;
    // The starting button is up, which means a drop if the drag had begun.
    return m_bDragStarted ? DRAGDROP_S_DROP : DRAGDROP_S_CANCEL;
}

HRESULT COleDropSource::GiveFeedback(DROPEFFECT)
{
    return m_bDragStarted ? DRAGDROP_S_USEDEFAULTCURSORS : S_OK;
}

COleDataSource::~COleDataSource()
{
    Empty();
}

void COleDataSource::Empty()
{
    // The source owns its blocks, so they are freed here, also from the destructor.
    for (const auto& [format, data] : m_data)
        GlobalFree(data);
    m_data.clear();
}

// Takes over the block; an earlier one of the same format is freed.
void COleDataSource::CacheGlobalData(CLIPFORMAT format, HGLOBAL data)
{
    if (const auto old = m_data.find(format); old != m_data.end())
        GlobalFree(old->second);
    m_data[format] = data;
}

HGLOBAL COleDataSource::Find(CLIPFORMAT format) const
{
    // The block stays with the source. Whoever hands it on copies it first, as GetGlobalData does.
    const auto found = m_data.find(format);
    return found == m_data.end() ? nullptr : found->second;
}

void COleDataSource::SetClipboard()
{
    if (!::OpenClipboard(nullptr))
        return;
    ::EmptyClipboard();
    for (const auto& [format, data] : m_data)
        ::SetClipboardData(format, data);
    // The clipboard owns the blocks now, so they are forgotten here without being freed. If it
    // couldn't be opened, the source still has them.
    m_data.clear();
    ::CloseClipboard();
}

// Returns what was done with the data, or DROPEFFECT_NONE if the drag didn't begin, was cancelled
// or found no taker.
DROPEFFECT COleDataSource::DoDragDrop(DROPEFFECT allowed, const RECT* startRect, COleDropSource* dropSource)
{
    COleDropSource usual;
    COleDropSource& source = dropSource ? *dropSource : usual;
    POINT point;
    ::GetCursorPos(&point);
    source.m_rectStartDrag = startRect ? CRect(*startRect) : CRect(point.x, point.y, point.x, point.y);
    // Without a usable rectangle the mouse gets two pixels of play each way: at (100, 50) it is 98
    // to 102 across and 48 to 52 down.
    if (source.m_rectStartDrag.IsRectNull() || source.m_rectStartDrag.IsRectEmpty()) {
        source.m_rectStartDrag = CRect(point.x, point.y, point.x, point.y);
        source.m_rectStartDrag.InflateRect(2, 2);
    }
    HWND owner = ::GetCapture() ? ::GetCapture() : ::GetActiveWindow();
    CWnd* window = owner ? CWnd::FromHandle(owner) : AfxGetMainWnd();
    if (!window || !source.OnBeginDrag(window))
        return DROPEFFECT_NONE;

    // Read again from the window, for it may be the main window and owner still null.
    owner = AfxGetSafeHwnd(window);
    ::SetCapture(owner);
    // Windows scroll on while the mouse rests.
    const UINT_PTR steps = ::SetTimer(nullptr, 0, UINT(std::max(COleDropTarget::nScrollInterval, 10)), nullptr);
    bool isStep = true; // not with each message: a window that scrolls gets one more to paint, and would race away
    Drag drag(*this, allowed);
    HRESULT going = S_OK;
    while (going == S_OK) {
        // Another window took the mouse, or the owner is gone, so no release would reach this
        // loop.
        if (!::IsWindow(owner) || ::GetCapture() != owner) {
            going = DRAGDROP_S_CANCEL;
            break;
        }
        // The desktop's drag needs the mouse for itself, so timer and capture are given up first,
        // and the result is final.
        if (source.m_bMayLeave && host::IsOverOtherProgram()) {
            ::KillTimer(nullptr, steps);
            ::ReleaseCapture();
            const DROPEFFECT effect = DragOutside(drag, *this, allowed);
            source.m_bDragStarted = effect != DROPEFFECT_NONE;
            return effect;
        }
        if (std::exchange(isStep, false)) {
            const DROPEFFECT effect = drag.Move(GetKeyState());
            if (source.GiveFeedback(effect) == DRAGDROP_S_USEDEFAULTCURSORS)
                ::SetCursor(::LoadCursorW(nullptr, effect == DROPEFFECT_NONE ? IDC_NO : IDC_ARROW));
        }

        MSG message;
        if (::GetMessageW(&message, nullptr, 0, 0) <= 0) {
            ::PostQuitMessage(int(message.wParam));
            going = DRAGDROP_S_CANCEL;
            break;
        }
        const bool isMouse = message.message >= WM_MOUSEFIRST && message.message <= WM_MOUSELAST;
        const bool isKey = message.message >= WM_KEYFIRST && message.message <= WM_KEYLAST;
        // Timers of windows carry a handle, so the test for none singles out this loop's own.
        isStep = isMouse || isKey || (message.message == WM_TIMER && message.wParam == steps && !message.hwnd);
        // Mouse and keys steer the drag and aren't passed on; other messages are dispatched so
        // that windows go on working.
        if (isMouse || isKey)
            going =
                source.QueryContinueDrag(message.message == WM_KEYDOWN && message.wParam == VK_ESCAPE, GetKeyState());
        else
            ::DispatchMessageW(&message);
    }
    ::KillTimer(nullptr, steps);
    if (::GetCapture() == owner)
        ::ReleaseCapture();
    // The capture is released by now, so a target that opens a menu or a question has the mouse.
    if (going == DRAGDROP_S_DROP)
        return drag.Drop();
    source.m_bDragStarted = FALSE;
    drag.Leave();
    return DROPEFFECT_NONE;
}

// --- The data

BOOL COleDataObject::AttachClipboard()
{
    // Just marks the clipboard as the source; its contents are read when a format is asked for.
    m_bClipboard = TRUE;
    return TRUE;
}

BOOL COleDataObject::IsDataAvailable(CLIPFORMAT format) const
{
    // A drag from another program is asked first, then the clipboard, then our own source. Text
    // that merely names the dragged files is hidden.
    if (m_pForeign)
        return std::ranges::find(m_pForeign->types, TypeOf(format)) != m_pForeign->types.end() &&
               !(format == CF_UNICODETEXT && HasOnlyNamesAsText(*m_pForeign));
    return m_bClipboard ? ::IsClipboardFormatAvailable(format) : m_pSource && m_pSource->Find(format);
}

HGLOBAL COleDataObject::GetGlobalData(CLIPFORMAT format) const
{
    // Asked again here, so a caller that skips IsDataAvailable doesn't get hidden text either.
    if (m_pForeign)
        return IsDataAvailable(format) ? FromDesktop(format, m_pForeign->read(TypeOf(format))) : nullptr;
    if (!m_bClipboard)
        return m_pSource ? CopyMemory(m_pSource->Find(format)) : nullptr;
    if (!::OpenClipboard(nullptr))
        return nullptr;
    // The clipboard keeps its block, which may be used just until it is closed, so the copy is
    // made before that. The caller frees it.
    HGLOBAL copy = CopyMemory(HGLOBAL(::GetClipboardData(format)));
    ::CloseClipboard();
    return copy;
}

CFile* COleDataObject::GetFileData(CLIPFORMAT format) const
{
    HGLOBAL data = GetGlobalData(format);
    if (!data)
        return nullptr;
    auto* file = new CSharedFile;
    // FALSE means the block may not grow. The caller gets the file and has to delete it.
    file->SetHandle(data, FALSE);
    return file;
}

// --- The target

int COleDropTarget::nScrollInset = 11;
int COleDropTarget::nScrollDelay = 50;
// In milliseconds; 50 gives up to 20 steps a second to a window that scrolls under a resting
// mouse.
int COleDropTarget::nScrollInterval = 50;

COleDropTarget::~COleDropTarget()
{
    // The map holds a bare pointer, which must not outlast the target.
    Revoke();
}

BOOL COleDropTarget::Register(CWnd* window)
{
    const HWND hwnd = AfxGetSafeHwnd(window);
    // A window has one target at most: a second Register is refused and the first target stays.
    if (!hwnd || !Targets().try_emplace(hwnd, this).second)
        return FALSE;
    m_hWnd = hwnd;
    return TRUE;
}

void COleDropTarget::Revoke()
{
    if (m_hWnd)
        Targets().erase(std::exchange(m_hWnd, nullptr));
}
