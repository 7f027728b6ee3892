// Life of a window: creation, destruction, its data and its family.

#include "platform/user/Windows.h"

#include <unistd.h>

#include <algorithm>
#include <cstring>

#include "platform/base/String.h"
#include "platform/gdi/Gdi.h"
#include "platform/system/Errors.h"
#include "platform/system/Settings.h"
#include "platform/system/Threads.h"
#include "platform/user/Caret.h"
#include "platform/user/ControlPopup.h"
#include "platform/user/Menus.h"
#include "platform/user/MenusInternal.h"
#include "platform/user/Queue.h"
#include "platform/user/Window.h"

namespace platform
{

// Keeps each window as a Window object in one table, reached by its handle, and links the windows
// into a tree below two roots that are made on first use. Creation fills in styles and place, adds
// and links the window, then lets hooks and the window's own procedure accept or refuse it;
// destruction walks the same tree twice before the table lets go. A window of the desktop carries
// a `top` record with its owner, while one inside another window has none, and much of the code
// tells the two kinds apart by that. Messages and hooks may run program code that ends windows, so
// handles are kept across such calls and looked up again with WindowOf afterwards.
WindowTable& Windows()
{
    static auto* table = new WindowTable; // outlives every static object that still has a window
    return *table;
}

namespace
{

LRESULT CALLBACK DesktopProcedure(HWND, UINT, WPARAM, LPARAM)
{
    return 0;
}

// The reference stays valid after the local shared pointer is gone because the table holds the
// window. A root has neither parent nor `top`, and the missing parent is what makes DestroyWindow,
// SetParent and SetWindowLongPtrW refuse it.
Window& MakeRoot(const WCHAR* name, DWORD style)
{
    auto window = std::make_shared<Window>();
    window->procedure = DesktopProcedure;
    window->style = style;
    auto* windowClass = new WindowClass;
    windowClass->name = name;
    windowClass->procedure = DesktopProcedure;
    windowClass->windows = 1;
    window->windowClass = windowClass;
    window->handle = Windows().Add(window);
    return *window;
}

// The parent of windows that only receive messages.
Window& MessageRoot()
{
    static Window& root = MakeRoot(u"Message", 0);
    return root;
}

}

Window& Desktop()
{
    static Window& desktop = MakeRoot(u"#32769", WS_VISIBLE | WS_CLIPCHILDREN);
    return desktop;
}

// Stops at the first window with a `top` record. Below the message root there is none, so the
// climb ends at the root itself, and callers must be ready for a result whose `top` is null.
Window& TopLevelOf(Window& window)
{
    Window* top = &window;
    while (!top->top && top->parent)
        top = top->parent;
    return *top;
}

// A window is not its own ancestor here, so SetParent tests for equality separately.
bool IsAncestor(const Window& ancestor, const Window& window)
{
    for (const Window* parent = window.parent; parent; parent = parent->parent) {
        if (parent == &ancestor)
            return true;
    }
    return false;
}

// The walk includes the root. The desktop has WS_VISIBLE and so doesn't spoil the answer, but the
// message root has style 0, which makes whatever lies below it count as not shown.
bool IsShown(const Window& window)
{
    for (const Window* each = &window; each; each = each->parent) {
        if (!(each->style & WS_VISIBLE))
            return false;
    }
    return true;
}

// Returns handles from the top of the stacking order to the bottom. It is a copy, so callers can
// run program code while they go through it, provided they look up each handle before use.
std::vector<HWND> ChildrenOf(const Window& window)
{
    std::vector<HWND> children;
    for (const Window* child = window.firstChild; child; child = child->next)
        children.push_back(child->handle);
    return children;
}

// Takes the window out of its parent's list, while its own children stay linked to it. At either
// end of the list there is no neighbour, so the parent's firstChild or lastChild is changed
// instead.
void Unlink(Window& window)
{
    if (!window.parent)
        return;
    ForgetVisibleRegions();
    (window.previous ? window.previous->next : window.parent->firstChild) = window.next;
    (window.next ? window.next->previous : window.parent->lastChild) = window.previous;
    window.parent = window.previous = window.next = nullptr;
}

// The list runs from the topmost window to the lowest. HWND_TOP, HWND_TOPMOST and HWND_NOTOPMOST
// leave `above` null, which means first place, and so does a window that has another parent.
void LinkAfter(Window& window, Window& parent, HWND after)
{
    // Unlinking comes first so that the window can't become its own neighbour: if it is already
    // the last child and goes to HWND_BOTTOM, lastChild must name the one before it by then.
    // Passing the window itself as `after` puts it on top, since it has no parent at this point.
    Unlink(window);
    Window* above = nullptr;
    if (after == HWND_BOTTOM)
        above = parent.lastChild;
    else if (after && after != HWND_TOPMOST && after != HWND_NOTOPMOST)
        above = WindowOf(after);
    if (above && above->parent != &parent)
        above = nullptr;
    ForgetVisibleRegions();
    window.parent = &parent;
    window.previous = above;
    // Both neighbours are read before either is changed. With siblings A and B and the window
    // going after A, previous is A and next is B; only then do A's next and B's previous turn to
    // the window.
    window.next = above ? above->next : parent.firstChild;
    (window.previous ? window.previous->next : parent.firstChild) = &window;
    (window.next ? window.next->previous : parent.lastChild) = &window;
}

// Each client rectangle is relative to the parent's client area, so the offsets add up: a frame
// whose client starts at (100, 80) with a child at (10, 20) gives (110, 100). The root adds
// nothing.
POINT ClientOrigin(const Window& window)
{
    POINT origin{};
    for (const Window* each = &window; each->parent; each = each->parent) {
        origin.x += each->client.left;
        origin.y += each->client.top;
    }
    return origin;
}

// The window's own outer rectangle counts here, but its ancestors count with their client areas,
// because that is what `rect` is measured from.
POINT WindowOrigin(const Window& window)
{
    if (!window.parent)
        return {};
    POINT origin = ClientOrigin(*window.parent);
    return {origin.x + window.rect.left, origin.y + window.rect.top};
}

namespace
{

// WS_POPUP wins when both bits are set, so such a window is created as a top-level one.
bool IsChildStyle(DWORD style)
{
    return (style & (WS_CHILD | WS_POPUP)) == WS_CHILD;
}

bool IsOverlapped(DWORD style)
{
    return !(style & (WS_CHILD | WS_POPUP));
}

// Style 0 becomes WS_CAPTION | WS_CLIPSIBLINGS. WS_CAPTION contains WS_DLGFRAME, so
// CompleteExStyle, which is given the completed style, then adds the window edge as well.
DWORD CompleteStyle(DWORD style)
{
    if (IsOverlapped(style))
        style |= WS_CAPTION;
    return IsChildStyle(style) ? style : style | WS_CLIPSIBLINGS;
}

DWORD CompleteExStyle(DWORD style, DWORD exStyle)
{
    // The edge follows from the other bits, whatever the caller asked for. WS_EX_DLGMODALFRAME
    // always brings it; a dialog or sizing frame brings it unless WS_EX_STATICEDGE is there;
    // otherwise the bit is taken away.
    bool hasEdge =
        exStyle & WS_EX_DLGMODALFRAME || (!(exStyle & WS_EX_STATICEDGE) && style & (WS_DLGFRAME | WS_THICKFRAME));
    return hasEdge ? exStyle | WS_EX_WINDOWEDGE : exStyle & ~WS_EX_WINDOWEDGE;
}

// CW_USEDEFAULT: each new frame a step further down and right.
void ChooseDefaultPlace(CREATESTRUCT& create)
{
    if (create.x != CW_USEDEFAULT && create.cx != CW_USEDEFAULT)
        return;
    // Only overlapped windows are placed by default; others get zeros. In both cases x decides for
    // y and cx for cy, so a y given along with a default x is ignored.
    if (!IsOverlapped(DWORD(create.style))) {
        if (create.x == CW_USEDEFAULT)
            create.x = create.y = 0;
        if (create.cx == CW_USEDEFAULT)
            create.cx = create.cy = 0;
        return;
    }
    RECT work{};
    SystemParametersInfoW(SPI_GETWORKAREA, 0, &work, 0);
    static int count = 0;
    int step = GetSystemMetrics(SM_CYCAPTION) + GetSystemMetrics(SM_CYFRAME);
    // The steps go through a quarter of the work area's height and then start again. With a height
    // of 1000 and a step of 25 there are 10 steps, so the offsets run 25, 50, up to 225, then 0.
    // Both lower limits of 1 prevent a division by zero.
    int steps = std::max(1, Height(work) / 4 / std::max(1, step));
    if (create.x == CW_USEDEFAULT) {
        int offset = ++count % steps * step;
        create.x = work.left + offset;
        create.y = work.top + offset;
    }
    // The size depends on the place chosen above, so it comes second. In a work area 1600 wide, an
    // offset of 25 gives 1200 - 12 = 1188, and windows further along the cascade get smaller.
    if (create.cx == CW_USEDEFAULT) {
        create.cx = Width(work) * 3 / 4 - std::max(0, create.x - work.left) / 2;
        create.cy = Height(work) * 3 / 4 - std::max(0, create.y - work.top) / 2;
    }
}

// Read only while a window is being created, so a change leaves existing windows as they are.
DWORD layoutOfProcess = 0;

// Children run as their parent does, windows of nobody as the whole program.
bool InheritsMirroring(const Window* relative, bool isChild)
{
    // A child has a relative here, because CreateWindowExW has already turned away children
    // without a parent.
    if (isChild)
        return IsMirrored(*relative) && !(relative->exStyle & WS_EX_NOINHERITLAYOUT);
    // A top-level window with an owner takes neither the owner's direction nor that of the
    // process.
    return !relative && layoutOfProcess & LAYOUT_RTL;
}

// Where people write, what they write keeps its direction: such a window isn't mirrored, but reads from the right.
constexpr DWORD ReadsFromRight = WS_EX_RIGHT | WS_EX_RTLREADING | WS_EX_LEFTSCROLLBAR;

// Runs at creation and again on each change of the extended style. A field that is asked to be
// mirrored loses that bit and gets the three of ReadsFromRight, which TurnOver later reads as the
// sign of a turned field. Class names are compared without regard to case.
DWORD MirroringFor(const WindowClass& windowClass, DWORD exStyle)
{
    if (!(exStyle & WS_EX_LAYOUTRTL))
        return exStyle;
    constexpr LPCWSTR Fields[] = {u"Edit", u"RichEdit20W", u"SysIPAddress32"};
    const bool isField =
        std::ranges::any_of(Fields, [&](LPCWSTR name) { return lstrcmpiW(name, windowClass.name.c_str()) == 0; });
    return isField ? (exStyle & ~WS_EX_LAYOUTRTL) | ReadsFromRight : exStyle;
}

void LimitSize(HWND window, CREATESTRUCT& create)
{
    if (!(create.style & WS_THICKFRAME) && !IsOverlapped(DWORD(create.style)))
        return;
    MINMAXINFO limits = AskMinMax(window);
    create.cx = std::clamp(create.cx, int(limits.ptMinTrackSize.x), std::max(int(limits.ptMaxTrackSize.x), 0));
    create.cy = std::clamp(create.cy, int(limits.ptMinTrackSize.y), std::max(int(limits.ptMaxTrackSize.y), 0));
}

void NotifyParent(HWND window, UINT message)
{
    Window* child = WindowOf(window);
    if (!child || !child->IsChild() || child->exStyle & WS_EX_NOPARENTNOTIFY)
        return;
    // Built once, so that every ancestor hears about the original window: the message in the low
    // word, its id in the high one. WM_CREATE (1) for id 5 gives 0x50001.
    WPARAM wParam = MAKEWPARAM(message, child->idOrMenu);
    while (child && child->IsChild()) {
        HWND parent = child->parent->handle;
        SendMessageW(parent, WM_PARENTNOTIFY, wParam, reinterpret_cast<LPARAM>(window));
        // The parent's handler may have ended the parent, so the climb goes on from a fresh
        // lookup. It stops after the first window that isn't a child itself.
        child = WindowOf(parent);
    }
}

// The window leaves the tables; nobody is told any more.
void Erase(HWND handle)
{
    Window* window = WindowOf(handle);
    if (!window)
        return;
    ReleaseDeviceContexts(handle);
    MenusWindowGone(handle);
    CaretWindowGone(handle);
    ForgetMessagesOf(handle);
    if (window->top)
        DropHostWindow(*window);
    WindowIsGone(handle);
    Unlink(*window);
    // Balances the increment in CreateWindowExW. It has to come before the table removes the
    // window, which may free the object the class is reached through.
    --window->windowClass->windows;
    Windows().Remove(handle);
}

std::vector<HWND> OwnedBy(HWND owner, bool withControlPopups)
{
    std::vector<HWND> owned;
    // Reads `top` without a check, which relies on a rule: whatever is linked below the desktop
    // has a `top` record. CreateWindowExW and SetParent keep it by making the record before they
    // link.
    for (Window* window = Desktop().firstChild; window; window = window->next) {
        if (window->top->owner == owner && (withControlPopups || !window->top->isLeftToControl))
            owned.push_back(window->handle);
    }
    return owned;
}

// Only top-level windows own others, and none owns itself.
HWND OwnerFor(const Window& window, HWND wanted)
{
    Window* owner = WindowOf(wanted);
    // A control named as owner stands for the top-level window around it.
    if (owner)
        owner = &TopLevelOf(*owner);
    // Follows the owners upwards to prevent a ring. If B already owns A and A is wanted as the
    // owner of B, the walk meets A, then B itself, and the answer is null. A candidate below the
    // message root has no `top` and is refused too.
    for (const Window* each = owner; each; each = WindowOf(each->top->owner))
        if (each == &window || !each->top)
            return nullptr;
    return owner ? owner->handle : nullptr;
}

// WM_DESTROY from the outside in.
void SendDestroy(HWND handle)
{
    SendMessageW(handle, WM_DESTROY, 0, 0);
    Window* window = WindowOf(handle);
    if (!window)
        return;
    // The children are listed after the window's own WM_DESTROY, so ones its handler removed are
    // not visited and ones it added are.
    for (HWND child : ChildrenOf(*window)) {
        Window* found = WindowOf(child);
        if (!found || found->isDying)
            continue;
        // Set before the message, so that a DestroyWindow for this child from within a handler
        // returns at once and doesn't start a second round.
        found->isDying = true;
        SendDestroy(child);
    }
}

// WM_NCDESTROY from the inside out.
void Finish(HWND handle)
{
    // Looks up the window and its first child anew on every turn, because handlers of WM_NCDESTROY
    // can change the family. Each turn erases one child, and the window itself goes when none is
    // left. For a parent P and a child C the whole order is WM_DESTROY to P, then C, and
    // WM_NCDESTROY to C, then P.
    while (Window* window = WindowOf(handle)) {
        if (!window->firstChild)
            break;
        HWND child = window->firstChild->handle;
        window->firstChild->isDying = true;
        Finish(child);
    }
    if (!WindowOf(handle))
        return;
    SendMessageW(handle, WM_NCDESTROY, 0, 0);
    Erase(handle);
}

bool BeginCreation(HWND handle, CREATESTRUCT& create)
{
    // The hook gets a pointer to the creation data itself and may change place and size, which is
    // why the rectangle is worked out again below. An answer other than zero refuses the window.
    CBT_CREATEWND details{&create, HWND_TOP};
    if (CallHooks(WH_CBT, HCBT_CREATEWND, reinterpret_cast<WPARAM>(handle), reinterpret_cast<LPARAM>(&details)))
        return false;
    if (!WindowOf(handle))
        return false;
    LimitSize(handle, create);
    // LimitSize may have asked the window for its limits, and the window may not have survived the
    // question.
    Window* window = WindowOf(handle);
    if (!window)
        return false;
    window->rect =
        InLayoutOf(*window->parent, PossibleRect(!window->IsChild(), create.x, create.y, create.cx, create.cy));
    window->client = window->rect;
    // Zero from WM_NCCREATE is a refusal. The lookup catches a window that agreed but ended itself
    // in the handler.
    return SendMessageW(handle, WM_NCCREATE, 0, reinterpret_cast<LPARAM>(&create)) && WindowOf(handle);
}

bool CompleteCreation(HWND handle, CREATESTRUCT& create)
{
    RECT client = FirstClientArea(handle, WindowOf(handle)->rect);
    Window* window = WindowOf(handle);
    if (!window)
        return false;
    window->client = client;
    // Here -1 is the refusal and 0 means success, the other way round from WM_NCCREATE.
    return SendMessageW(handle, WM_CREATE, 0, reinterpret_cast<LPARAM>(&create)) != -1 && WindowOf(handle);
}

void SendFirstSize(HWND handle)
{
    Window* window = WindowOf(handle);
    if (!window->needsSize)
        return;
    if (IsOverlapped(window->style))
        return; // frames get it when they are shown first
    // Cleared before sending, so that a handler that sizes or shows the window doesn't find the
    // first size still due.
    window->needsSize = false;
    SendMessageW(handle, WM_SIZE, SIZE_RESTORED, MAKELPARAM(Width(window->client), Height(window->client)));
    window = WindowOf(handle);
    if (window)
        TellMove(*window);
}

}

}

using namespace platform;

HWND CreateWindowExW(DWORD exStyle, LPCWSTR className, LPCWSTR title, DWORD style, int x, int y, int width, int height,
                     HWND parent, HMENU menuOrId, HINSTANCE module, LPVOID parameter)
{
    if (!IsInterfaceThread()) {
        SetLastError(ERROR_ACCESS_DENIED); // windows belong to one thread
        return nullptr;
    }
    WindowClass* windowClass = FindClass(className, module);
    if (!windowClass) {
        SetLastError(ERROR_CLASS_DOES_NOT_EXIST);
        return nullptr;
    }
    bool isMessageOnly = parent == HWND_MESSAGE;
    Window* relative = isMessageOnly ? &MessageRoot() : WindowOf(parent);
    // A message-only window counts as a child of the message root whatever its style says.
    bool isChild = isMessageOnly || IsChildStyle(style);
    // A top-level window may do without a parent, but a handle that was given must exist, and a
    // child must have one.
    if ((parent && !relative) || (isChild && !relative)) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return nullptr;
    }

    // For a child the same argument is its id, so only top-level windows fall back on the menu of
    // their class.
    if (!isChild && !menuOrId) {
        LPCWSTR name = windowClass->menuNumber ? windowClass->menuNumber : windowClass->menuName.c_str();
        if (windowClass->menuNumber || *name)
            menuOrId = LoadMenuW(windowClass->module, name);
    }
    CREATESTRUCT create{parameter, module, menuOrId, parent, height, width, y, x, 0, title, className, exStyle};
    create.style = LONG(isMessageOnly ? style : CompleteStyle(style));
    create.dwExStyle = CompleteExStyle(DWORD(create.style), exStyle);
    // Inheritance comes before MirroringFor, so that a field inside a mirrored parent has its
    // inherited bit exchanged as well.
    if (InheritsMirroring(relative, isChild))
        create.dwExStyle |= WS_EX_LAYOUTRTL;
    create.dwExStyle = MirroringFor(*windowClass, create.dwExStyle);
    ChooseDefaultPlace(create);

    auto created = std::make_shared<Window>();
    created->procedure = windowClass->procedure;
    created->windowClass = windowClass;
    // The window starts hidden and in its normal state, even during WM_CREATE. The bits left out
    // here are acted on at the end by ShowWindow, from the caller's `style`.
    created->style = DWORD(create.style) & ~(WS_VISIBLE | WS_MAXIMIZE | WS_MINIMIZE);
    created->exStyle = create.dwExStyle;
    created->module = module;
    created->idOrMenu = reinterpret_cast<UINT_PTR>(menuOrId);
    created->needsSize = true;
    created->rect = PossibleRect(!isChild, create.x, create.y, create.cx, create.cy);
    if (isChild)
        created->rect = InLayoutOf(*relative, created->rect);
    created->client = created->rect;
    // make_unique fills the extra bytes with zeros, so a program reads 0 from them until it stores
    // something.
    if (windowClass->windowExtra > 0)
        created->extra = std::make_unique<BYTE[]>(size_t(windowClass->windowExtra));
    // For a top-level window the `parent` argument names an owner and not a place in the tree. A
    // control stands for its top-level window, and the desktop counts as no owner.
    if (!isChild) {
        created->top = std::make_unique<TopLevel>();
        if (relative && relative != &Desktop())
            created->top->owner = TopLevelOf(*relative).handle;
    }
    ++windowClass->windows;
    HWND handle = Windows().Add(created);
    created->handle = handle;
    // A new child goes below its siblings, a new top-level window above the others.
    LinkAfter(*created, isChild ? *relative : Desktop(), isChild ? HWND_BOTTOM : HWND_TOP);
    // From here on this function no longer keeps the object alive, so the steps below work with
    // the handle alone.
    created.reset();
    if (!isChild && IsMenu(menuOrId))
        GiveMenuBar(handle, menuOrId);

    // Refused before WM_CREATE, so the window gets WM_NCDESTROY without a WM_DESTROY.
    if (!BeginCreation(handle, create)) {
        if (WindowOf(handle))
            Finish(handle);
        return nullptr;
    }
    // WM_CREATE has been sent by now, so a failure takes the full way out, with hooks, parent
    // notification and WM_DESTROY.
    if (!CompleteCreation(handle, create)) {
        DestroyWindow(handle);
        return nullptr;
    }
    SendFirstSize(handle);
    NotifyParent(handle, WM_CREATE);
    if (!WindowOf(handle))
        return nullptr;
    if (style & WS_MAXIMIZE)
        ShowWindow(handle, style & WS_VISIBLE ? SW_SHOWMAXIMIZED : SW_HIDE);
    // If both WS_MAXIMIZE and WS_MINIMIZE are set, the first wins.
    if (style & WS_VISIBLE && !(style & WS_MAXIMIZE))
        ShowWindow(handle, style & WS_MINIMIZE ? SW_SHOWMINIMIZED : SW_SHOW);
    return WindowOf(handle) ? handle : nullptr;
}

BOOL SetProcessDefaultLayout(DWORD layout)
{
    layoutOfProcess = layout;
    return TRUE;
}

BOOL GetProcessDefaultLayout(DWORD* layout)
{
    if (!layout)
        return FALSE;
    *layout = layoutOfProcess;
    return TRUE;
}

BOOL DestroyWindow(HWND handle)
{
    Window* window = WindowOf(handle);
    if (!window || !IsInterfaceThread() || !window->parent) {
        SetLastError(window ? ERROR_ACCESS_DENIED : ERROR_INVALID_WINDOW_HANDLE);
        return FALSE;
    }
    // Ends the recursion when a handler destroys the window that is already being destroyed.
    if (window->isDying)
        return FALSE;
    if (CallHooks(WH_CBT, HCBT_DESTROYWND, reinterpret_cast<WPARAM>(handle), 0))
        return FALSE;
    // Sent while the window is still whole. If a handler ends the window in this or a later step,
    // the caller has what it wanted, hence TRUE.
    NotifyParent(handle, WM_DESTROY);
    window = WindowOf(handle);
    if (!window || window->isDying)
        return TRUE;
    if (window->style & WS_VISIBLE) {
        if (window->IsChild())
            ShowWindow(handle, SW_HIDE);
        else
            SetWindowPos(handle, nullptr, 0, 0, 0, 0,
                         SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_HIDEWINDOW);
    }
    WindowHides(handle); // a hidden window may have the focus too
    window = WindowOf(handle);
    if (!window || window->isDying)
        return TRUE;
    // Ordinary owned windows go before their owner gets WM_DESTROY. Popups left to a control are
    // skipped in this round and dealt with after it.
    if (window->top) {
        for (HWND owned : OwnedBy(handle, false))
            DestroyWindow(owned);
        window = WindowOf(handle);
        if (!window || window->isDying)
            return TRUE;
    }
    // Set only now, so that up to here a handler could still destroy the window completely by
    // itself; the repeated lookups above notice that.
    window->isDying = true;
    SendDestroy(handle);
    // A second round, for the popups skipped before and for windows that handlers gave this owner
    // in the meantime. A popup that lives on must lose its owner, or it would keep the handle of a
    // window that is gone.
    for (HWND owned : OwnedBy(handle, true)) {
        Window* popup = WindowOf(owned);
        if (popup && popup->top && popup->top->isLeftToControl)
            popup->top->owner = nullptr; // its control has moved to another window, and lives on
        else
            DestroyWindow(owned);
    }
    if (WindowOf(handle))
        Finish(handle);
    return TRUE;
}

void platform::LeaveToControl(HWND popup)
{
    if (Window* window = WindowOf(popup); window && window->top)
        window->top->isLeftToControl = true;
}

BOOL IsWindow(HWND window)
{
    return WindowOf(window) != nullptr;
}

BOOL IsWindowUnicode(HWND window)
{
    return IsWindow(window);
}

LONG_PTR GetWindowLongPtrW(HWND handle, int index)
{
    Window* window = WindowOf(handle);
    if (!window) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return 0;
    }
    switch (index) {
    case GWLP_WNDPROC: return reinterpret_cast<LONG_PTR>(window->procedure);
    case GWLP_HINSTANCE: return reinterpret_cast<LONG_PTR>(window->module);
    // Gives the owner of any top-level window, whereas GetParent tells it only for popups.
    case GWLP_HWNDPARENT: return reinterpret_cast<LONG_PTR>(window->top ? window->top->owner : GetParent(handle));
    case GWL_STYLE: return LONG_PTR(window->style);
    case GWL_EXSTYLE: return LONG_PTR(window->exStyle);
    case GWLP_ID: return LONG_PTR(window->idOrMenu);
    case GWLP_USERDATA: return window->userData;
    default: break;
    }
    LONG_PTR value = 0;
    // A whole LONG_PTR must fit: with 16 extra bytes and 8-byte values, 8 is the last index that
    // works. memcpy allows for an index that isn't aligned.
    if (index >= 0 && index + int(sizeof(value)) <= window->windowClass->windowExtra)
        std::memcpy(&value, window->extra.get() + index, sizeof(value));
    return value;
}

namespace
{

LONG_PTR ChangeStyle(HWND handle, int index, DWORD style);

// The window runs the other way now: its children keep their client coordinates, and so change sides, and follow it.
void TurnOver(HWND handle)
{
    Window* window = WindowOf(handle);
    const int width = Width(window->client);
    for (Window* child = window->firstChild; child; child = child->next) {
        // The outer and client rectangles move by the same distance, so the client area keeps its
        // place within the frame.
        const int dx = Turned(child->rect, width).left - child->rect.left;
        child->rect = Moved(child->rect, dx, 0);
        child->client = Moved(child->client, dx, 0);
        if (child->extras)
            child->extras->normalRect = Turned(child->extras->normalRect, width);
    }
    if (window->extras && window->extras->ownDC)
        SetLayout(window->extras->ownDC, IsMirrored(*window) ? DWORD(LAYOUT_RTL) : 0);
    const bool isMirrored = IsMirrored(*window), isInherited = !(window->exStyle & WS_EX_NOINHERITLAYOUT);
    // Goes through copied handles because ChangeStyle sends messages. WS_EX_NOINHERITLAYOUT on the
    // window keeps its children as they are.
    for (HWND each : isInherited ? ChildrenOf(*window) : std::vector<HWND>()) {
        const Window* child = WindowOf(each);
        if (!child)
            continue;
        const DWORD before = child->exStyle;
        // A turned field has no WS_EX_LAYOUTRTL, because MirroringFor exchanged it, so it is
        // recognised by all three substitute bits together.
        const bool isField = (before & ReadsFromRight) == ReadsFromRight;
        // Changes only children that don't already run the new way. Towards mirrored, the layout
        // bit is enough, since ChangeStyle exchanges it for fields; on the way back, a field's
        // three bits must be cleared here.
        if ((IsMirrored(*child) || isField) != isMirrored)
            ChangeStyle(each, GWL_EXSTYLE,
                        isMirrored ? before | WS_EX_LAYOUTRTL
                                   : before & ~(WS_EX_LAYOUTRTL | (isField ? ReadsFromRight : 0)));
    }
    SetWindowPos(handle, nullptr, 0, 0, 0, 0,
                 SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    if (IsWindow(handle))
        RedrawWindow(handle, nullptr, nullptr, EVERYTHING);
}

LONG_PTR ChangeStyle(HWND handle, int index, DWORD style)
{
    Window* window = WindowOf(handle);
    if (index == GWL_EXSTYLE)
        style = MirroringFor(*window->windowClass, style);
    STYLESTRUCT styles{index == GWL_STYLE ? window->style : window->exStyle, style};
    // The program gets a pointer to the styles and may alter the new one, so the code below takes
    // styleNew and not the argument.
    SendMessageW(handle, WM_STYLECHANGING, WPARAM(index), reinterpret_cast<LPARAM>(&styles));
    window = WindowOf(handle);
    if (!window)
        return 0;
    bool isTurned = false;
    if (index == GWL_STYLE) {
        // A window can't change between child and top-level by its style alone.
        window->style = window->top ? styles.styleNew | WS_CLIPSIBLINGS : styles.styleNew;
    } else {
        // Must be worked out before the new style is stored, since it compares the two. TurnOver
        // runs only if the mirroring bit really differs.
        isTurned = (window->exStyle ^ styles.styleNew) & WS_EX_LAYOUTRTL;
        window->exStyle = styles.styleNew;
        // A window that stops being layered forgets its layer state, so that becoming layered
        // again doesn't bring the old one back.
        if (window->top && !(window->exStyle & WS_EX_LAYERED)) {
            window->top->layerIsPicture = false;
            window->top->layerFlags = 0;
        }
    }
    Window& top = TopLevelOf(*window);
    RebindDeviceContexts(top);
    // `top.top` is null for windows below the message root, where TopLevelOf returns the root.
    if (top.top && top.top->id)
        SetHostWindow(top);
    if (isTurned)
        TurnOver(handle);
    SendMessageW(handle, WM_STYLECHANGED, WPARAM(index), reinterpret_cast<LPARAM>(&styles));
    return LONG_PTR(styles.styleOld);
}

}

LONG_PTR SetWindowLongPtrW(HWND handle, int index, LONG_PTR value)
{
    Window* window = WindowOf(handle);
    if (!window || !window->parent) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return 0;
    }
    // Styles take their own way because the window is told before and after, and may have a say in
    // the result.
    if (index == GWL_STYLE || index == GWL_EXSTYLE)
        return ChangeStyle(handle, index, DWORD(value));
    LONG_PTR old = GetWindowLongPtrW(handle, index);
    switch (index) {
    case GWLP_WNDPROC: window->procedure = reinterpret_cast<WNDPROC>(value); break;
    case GWLP_HINSTANCE: window->module = reinterpret_cast<HINSTANCE>(value); break;
    case GWLP_ID: window->idOrMenu = UINT_PTR(value); break;
    case GWLP_USERDATA: window->userData = value; break;
    case GWLP_HWNDPARENT:
        if (!window->top) {
            SetParent(handle, reinterpret_cast<HWND>(value));
            break;
        }
        // OwnerFor may turn the wish down, for instance if it would form a ring; the window then
        // has no owner.
        window->top->owner = OwnerFor(*window, reinterpret_cast<HWND>(value));
        if (const Window* owner = WindowOf(window->top->owner); window->top->id && (!owner || owner->top->id))
            SetHostWindow(*window); // it lies above its owner; one that isn't there yet sees to that itself
        break;
    default:
        if (index >= 0 && index + int(sizeof(value)) <= window->windowClass->windowExtra)
            std::memcpy(window->extra.get() + index, &value, sizeof(value));
        else
            SetLastError(ERROR_INVALID_PARAMETER);
        break;
    }
    return old;
}

LONG GetWindowLongW(HWND window, int index)
{
    return LONG(GetWindowLongPtrW(window, index));
}

LONG SetWindowLongW(HWND window, int index, LONG value)
{
    return LONG(SetWindowLongPtrW(window, index, index == GWL_STYLE || index == GWL_EXSTYLE ? DWORD(value) : value));
}

int GetDlgCtrlID(HWND handle)
{
    Window* window = WindowOf(handle);
    // In a top-level window the same field holds the menu, so there is no id to report.
    return window && window->IsChild() ? int(window->idOrMenu) : 0;
}

BOOL SetWindowTextW(HWND window, LPCWSTR text)
{
    return IsWindow(window) && SendMessageW(window, WM_SETTEXT, 0, reinterpret_cast<LPARAM>(text)) != FALSE;
}

int GetWindowTextW(HWND window, LPWSTR text, int size)
{
    if (!text || size <= 0)
        return 0;
    // Leaves an empty string in the buffer even if the window doesn't answer WM_GETTEXT.
    text[0] = 0;
    return int(SendMessageW(window, WM_GETTEXT, WPARAM(size), reinterpret_cast<LPARAM>(text)));
}

int GetWindowTextLengthW(HWND window)
{
    return int(SendMessageW(window, WM_GETTEXTLENGTH, 0, 0));
}

namespace
{

// Returns the list only if the property is in it, and `found` is usable only then. The iterator
// holds until the list next changes.
std::vector<Property>* PropertiesOf(HWND handle, ATOM atom, std::vector<Property>::iterator& found)
{
    Window* window = WindowOf(handle);
    if (!window || !window->extras || !atom)
        return nullptr;
    std::vector<Property>& properties = window->extras->properties;
    found = std::find_if(properties.begin(), properties.end(), [&](const Property& each) { return each.atom == atom; });
    return found == properties.end() ? nullptr : &properties;
}

}

BOOL SetPropW(HWND handle, LPCWSTR name, HANDLE data)
{
    Window* window = WindowOf(handle);
    ATOM atom = name ? AtomOf(name, true) : 0;
    if (!window || !atom)
        return FALSE;
    std::vector<Property>::iterator found;
    // A name that is already there gets the new value, so each atom occurs once in the list. Names
    // given as a number are stored without text.
    if (PropertiesOf(handle, atom, found))
        found->data = data;
    else
        window->Extras().properties.push_back({atom, IS_INTRESOURCE(name) ? std::u16string() : name, data});
    return TRUE;
}

HANDLE GetPropW(HWND handle, LPCWSTR name)
{
    std::vector<Property>::iterator found;
    return name && PropertiesOf(handle, AtomOf(name, false), found) ? found->data : nullptr;
}

HANDLE RemovePropW(HWND handle, LPCWSTR name)
{
    std::vector<Property>::iterator found;
    std::vector<Property>* properties = name ? PropertiesOf(handle, AtomOf(name, false), found) : nullptr;
    if (!properties)
        return nullptr;
    // Read before the erase, which makes the iterator invalid. The data itself is not freed; the
    // caller gets it back.
    HANDLE data = found->data;
    properties->erase(found);
    return data;
}

int EnumPropsExW(HWND handle, PROPENUMPROCEXW procedure, LPARAM parameter)
{
    Window* window = WindowOf(handle);
    if (!window || !window->extras)
        return -1;
    int result = -1;
    auto properties = window->extras->properties; // the procedure may remove them
    for (Property& each : properties) {
        // An empty name marks a property set by number, which is handed over as an atom again. The
        // text pointer leads into the copy and is good only during the enumeration.
        LPWSTR name = each.name.empty() ? MAKEINTRESOURCEW(each.atom) : each.name.data();
        result = procedure(handle, name, each.data, ULONG_PTR(parameter));
        if (!result)
            break;
    }
    return result;
}

BOOL SetWindowContextHelpId(HWND handle, DWORD id)
{
    Window* window = WindowOf(handle);
    if (window)
        window->Extras().helpId = id;
    return window != nullptr;
}

DWORD GetWindowContextHelpId(HWND handle)
{
    // An id of 0 means none, so the question passes to the parent until one answers.
    for (Window* window = WindowOf(handle); window; window = window->parent) {
        if (window->extras && window->extras->helpId)
            return window->extras->helpId;
    }
    return 0;
}

HWND GetParent(HWND handle)
{
    Window* window = WindowOf(handle);
    if (!window || !window->parent)
        return nullptr;
    // An overlapped window reports no parent even if it has an owner.
    if (window->top)
        return window->style & WS_POPUP ? window->top->owner : nullptr;
    // A child's parent normally has a parent of its own; the message root is the exception and is
    // still reported.
    return window->parent->parent || window->parent == &MessageRoot() ? window->parent->handle : nullptr;
}

namespace
{

// A window that changes between child and top-level takes its picture along by being painted again.
void ChangeKind(Window& window, bool isTopLevel)
{
    if (isTopLevel == bool(window.top))
        return;
    if (isTopLevel) {
        window.top = std::make_unique<TopLevel>();
        return;
    }
    // Has to come before `top` is dropped, as Erase also does it while the record exists. The
    // owner goes with the record.
    DropHostWindow(window);
    window.top = nullptr;
}

}

HWND SetParent(HWND handle, HWND parent)
{
    Window* window = WindowOf(handle);
    // No parent means the desktop, so the window becomes a top-level one.
    Window* newParent = parent == HWND_MESSAGE ? &MessageRoot() : parent ? WindowOf(parent) : &Desktop();
    // Refuses roots, dying windows, and a move into the window itself or something below it, which
    // would close the tree into a ring.
    if (!window || window->isDying || !window->parent || !newParent || newParent == window ||
        IsAncestor(*window, *newParent)) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return nullptr;
    }
    HWND old = window->IsChild() ? window->parent->handle : window->top->owner;
    if (newParent == window->parent)
        return old;

    bool wasVisible = window->style & WS_VISIBLE;
    if (wasVisible) {
        ShowWindow(handle, SW_HIDE);
        window = WindowOf(handle);
        // Hiding runs handlers that may have ended either window, so both are looked up again.
        newParent = parent == HWND_MESSAGE ? &MessageRoot() : parent ? WindowOf(parent) : &Desktop();
        if (!window || !newParent)
            return nullptr;
    }
    ReleaseDeviceContexts(handle);
    // The place stays as it was relative to the old parent, as on every such move.
    const RECT place = InLayoutOf(*window->parent, window->rect);
    Unlink(*window);
    // Done between unlinking and linking, so that a window is never below the desktop without its
    // `top`. The style bits stay as they are; changing WS_CHILD or WS_POPUP is up to the program.
    ChangeKind(*window, newParent == &Desktop());
    LinkAfter(*window, *newParent, HWND_TOP);
    if (!window->top) {
        if (Input().active == handle)
            Input().active = nullptr;
        // The windows it owned pass to the top-level window now around it, which OwnerFor finds
        // from the handle. Nothing here sends messages, so the lookups need no check.
        for (HWND owned : OwnedBy(handle, true)) // it belongs to the window around it now
            WindowOf(owned)->top->owner = OwnerFor(*WindowOf(owned), handle);
    }
    const int dx = InLayoutOf(*newParent, place).left - window->rect.left;
    window->rect = Moved(window->rect, dx, 0);
    window->client = Moved(window->client, dx, 0);
    if (wasVisible) {
        ShowWindow(handle, SW_SHOWNA);
        if (!WindowOf(handle))
            return nullptr;
    }
    // A former top-level window without an owner, or an old parent that is gone, gives the
    // desktop, since null would mean failure.
    return old && WindowOf(old) ? old : Desktop().handle;
}

HWND GetAncestor(HWND handle, UINT flags)
{
    Window* window = WindowOf(handle);
    if (!window || !window->parent)
        return nullptr;
    switch (flags) {
    // For a top-level window this is the desktop, where GetParent gives its owner or null.
    case GA_PARENT: return window->parent->handle;
    case GA_ROOT: return TopLevelOf(*window).handle;
    case GA_ROOTOWNER: {
        HWND root = TopLevelOf(*window).handle;
        // GetParent yields an owner only for popups, so the climb ends at the first root that is
        // overlapped or has no owner.
        while (HWND owner = GetParent(root))
            root = GetAncestor(owner, GA_ROOT);
        return root;
    }
    default: return nullptr;
    }
}

HWND GetWindow(HWND handle, UINT relation)
{
    Window* window = WindowOf(handle);
    if (!window)
        return nullptr;
    Window* found = nullptr;
    switch (relation) {
    case GW_HWNDFIRST: found = window->parent ? window->parent->firstChild : nullptr; break;
    case GW_HWNDLAST: found = window->parent ? window->parent->lastChild : nullptr; break;
    case GW_HWNDNEXT: found = window->next; break;
    case GW_HWNDPREV: found = window->previous; break;
    case GW_CHILD: found = window->firstChild; break;
    case GW_OWNER: return window->top ? window->top->owner : nullptr;
    case GW_ENABLEDPOPUP:
        // Runs from the top of the stacking order, so the uppermost owned window that is visible
        // and enabled is found.
        for (Window* each = Desktop().firstChild; each; each = each->next) {
            if (each->top->owner == handle && each->style & WS_VISIBLE && !(each->style & WS_DISABLED))
                return each->handle;
        }
        break;
    default: break;
    }
    return found ? found->handle : nullptr;
}

HWND GetTopWindow(HWND handle)
{
    return GetWindow(handle ? handle : Desktop().handle, GW_CHILD);
}

HWND GetLastActivePopup(HWND handle)
{
    Window* window = WindowOf(handle);
    if (!window || !window->top)
        return handle;
    HWND popup = window->top->lastActivePopup;
    // Falls back on the window itself if no popup was noted or the noted one is gone.
    return WindowOf(popup) ? popup : handle;
}

HWND GetDesktopWindow()
{
    return Desktop().handle;
}

BOOL IsChild(HWND parent, HWND handle)
{
    Window* ancestor = WindowOf(parent);
    Window* window = WindowOf(handle);
    // The climb ends at a top-level window, so that window counts as an ancestor of its controls
    // but is itself no child of the desktop or of its owner.
    while (window && !window->top && window->parent) {
        window = window->parent;
        if (window == ancestor)
            return TRUE;
    }
    return FALSE;
}

namespace
{

bool EnumerateBelow(HWND parent, WNDENUMPROC procedure, LPARAM parameter)
{
    Window* window = WindowOf(parent);
    // A window ended by the procedure has nothing left to visit, and the enumeration goes on with
    // its siblings.
    if (!window)
        return true;
    for (HWND child : ChildrenOf(*window)) {
        if (!WindowOf(child))
            continue;
        // Each child comes before its own children. One FALSE from the procedure ends the
        // enumeration at all levels.
        if (!procedure(child, parameter) || !EnumerateBelow(child, procedure, parameter))
            return false;
    }
    return true;
}

}

BOOL EnumChildWindows(HWND parent, WNDENUMPROC procedure, LPARAM parameter)
{
    // Without a parent only the top-level windows are visited, not what lies inside them.
    return parent ? EnumerateBelow(parent, procedure, parameter) : EnumWindows(procedure, parameter);
}

BOOL EnumWindows(WNDENUMPROC procedure, LPARAM parameter)
{
    for (HWND window : ChildrenOf(Desktop())) {
        // Handles come from a copy, so windows ended by an earlier call are skipped.
        if (WindowOf(window) && !procedure(window, parameter))
            return FALSE;
    }
    return TRUE;
}

BOOL EnumThreadWindows(DWORD thread, WNDENUMPROC procedure, LPARAM parameter)
{
    return thread == InterfaceThread() ? EnumWindows(procedure, parameter) : FALSE;
}

HWND FindWindowExW(HWND parent, HWND childAfter, LPCWSTR className, LPCWSTR title)
{
    Window* root = parent == HWND_MESSAGE ? &MessageRoot() : parent ? WindowOf(parent) : &Desktop();
    if (!root)
        return nullptr;
    ATOM atom = className ? AtomOf(className, false) : 0;
    // A class name without an atom can't belong to a window, so there is no need to search.
    if (className && !atom)
        return nullptr;
    Window* start = WindowOf(childAfter);
    for (Window* window = start ? start->next : root->firstChild; window; window = window->next) {
        // A null class or title matches anything. The title is compared with the stored text,
        // without sending WM_GETTEXT.
        if ((!className || window->windowClass->atom == atom) && (!title || window->text == title))
            return window->handle;
    }
    return nullptr;
}

HWND FindWindowW(LPCWSTR className, LPCWSTR title)
{
    return FindWindowExW(nullptr, nullptr, className, title);
}

DWORD GetWindowThreadProcessId(HWND window, DWORD* process)
{
    if (!IsWindow(window))
        return 0;
    if (process)
        *process = DWORD(getpid());
    return InterfaceThread();
}
