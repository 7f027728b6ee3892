/*
 * Declares CWnd, the object that stands for a window, beside the messages and flag bits that the
 * library adds. Many members hand m_hWnd straight to the Windows function of the same name, and
 * those that answer with a window wrap its handle by FromHandle. Creation runs from Create through
 * CreateEx and PreCreateWindow to a hook, which attaches the object before the window gets
 * WM_NCCREATE; SubclassWindow does the like for a window that exists. Messages then pass through
 * WindowProc and OnWndMsg to a handler, and Default takes them to the window's former procedure.
 * OnNcDestroy undoes the tie and calls PostNcDestroy last.
 */
#pragma once
// The window object. A permanent one owns its window: it subclasses it, gets its messages and destroys it. A temporary
// one only wraps a handle until the next idle time.

#include <new>

#include "platform/base/Geometry.h"
#include "platform/base/String.h"
#include "platform/mfc/CmdTarget.h"
#include "platform/mfc/Dc.h"
#include "platform/mfc/Menu.h"
#include "platform/user/Accelerators.h"
#include "platform/user/Caret.h"
#include "platform/user/Dialogs.h"
#include "platform/user/Windows.h"

// What follows uses these at most as pointers, so declarations are enough here.
class CDataExchange;
class CFrameWnd;
class CScrollBar;
class CToolTipCtrl;
class CListBox;
struct TOOLINFO;
struct CCreateContext;

// Messages of the class library.
constexpr UINT WM_QUERYAFXWNDPROC = 0x0360;
constexpr UINT WM_SIZEPARENT = 0x0361;       // lParam AFX_SIZEPARENTPARAMS*: a bar takes its part of the frame
constexpr UINT WM_SETMESSAGESTRING = 0x0362; // wParam id or 0, lParam text
// CWinThread::OnIdle sends it in the first round of idle time to the main window, to frames and to
// the objects inside them, so that commands show whether they can be used.
constexpr UINT WM_IDLEUPDATECMDUI = 0x0363;  // wParam: disable what has no handler
// CView answers it by OnInitialUpdate, which in turn calls OnUpdate without a sender.
constexpr UINT WM_INITIALUPDATE = 0x0364;
constexpr UINT WM_COMMANDHELP = 0x0365;
constexpr UINT WM_HELPHITTEST = 0x0366;
constexpr UINT WM_EXITHELPMODE = 0x0367;
constexpr UINT WM_RECALCPARENT = 0x0368;
constexpr UINT WM_SIZECHILD = 0x0369;
// Both message pumps take it from the queue without translating or dispatching it. Its use is to
// wake a loop that waits: in CWinThread::Run it counts as an idle message, so idle work starts
// again from count 0.
constexpr UINT WM_KICKIDLE = 0x036A;
constexpr UINT WM_QUERYCENTERWND = 0x036B;
constexpr UINT WM_DISABLEMODAL = 0x036C;
constexpr UINT WM_FLOATSTATUS = 0x036D; // wParam FS_ bits
constexpr UINT WM_ACTIVATETOPLEVEL = 0x036E;
constexpr UINT WM_POPMESSAGESTRING = 0x0375;
constexpr UINT WM_HELPPROMPTADDR = 0x0376;
constexpr UINT WM_REFLECT_BASE = 0xBC00;

// Each state has a bit of its own, so one WM_FLOATSTATUS can carry several: showing and enabling
// together is 0x11.
enum : UINT {
    FS_SHOW = 0x01,
    FS_HIDE = 0x02,
    FS_ACTIVATE = 0x04,
    FS_DEACTIVATE = 0x08,
    FS_ENABLE = 0x10,
    FS_DISABLE = 0x20,
    FS_SYNCACTIVE = 0x40,
};

// The bars get one and the same structure by pointer, one after the other, so the order of the
// bars decides who gets which edge. If rect is 400 by 300 and a bar takes 30 at the top, the next
// one finds top at 30 and 270 left in height.
struct AFX_SIZEPARENTPARAMS {
    HDWP hDWP;      // null: only asked how much room is left
    RECT rect;      // what is left of the parent's client area
    SIZE sizeTotal; // what the bars take along each side
    BOOL bStretch;
};

// Bits of CWnd::m_nFlags
enum : UINT {
    WF_TOOLTIPS = 0x0001,
    WF_TEMPHIDE = 0x0002,
    WF_STAYDISABLED = 0x0004,
    // OnNcDestroy looks at this bit: if the window ends inside its modal loop, an empty message is
    // posted so that the loop wakes and can see it.
    WF_MODALLOOP = 0x0008,
    // ContinueModal answers with this bit, so a modal loop ends once it is cleared.
    WF_CONTINUEMODAL = 0x0010,
    WF_STAYACTIVE = 0x0020,   // a frame that looks active while a window that it owns is
    WF_MODALDISABLE = 0x0080, // disabled together with what it owns
    WF_OLECTLCONTAINER = 0x0100,
    WF_NOPOPMSG = 0x0200, // the status bar shows a menu's text, not what the mouse is over
    WF_TRACKINGTOOLTIPS = 0x0400,
    WF_KEEPMINIACTIVE = 0x0800, // a small frame is just making its owner look active
};

// What WinHelp is asked for
enum : UINT {
    HELP_CONTEXT = 1,
    HELP_CONTEXTMENU = 10,
    HELP_QUIT = 2,
    HELP_INDEX = 3,
    HELP_HELPONHELP = 4,
    HELP_FINDER = 11
};

// Flags of RunModalLoop
enum : DWORD { MLF_NOIDLEMSG = 0x0001, MLF_NOKICKIDLE = 0x0002, MLF_SHOWONIDLE = 0x0004 };

// CView::CalcWindowRect adds room for scroll bars just for adjustOutside; with adjustBorder it
// leaves the rectangle as the base made it.
enum AdjustType { adjustBorder = 0, adjustOutside = 1 };

// Ties a window handle to an object through the maps in the thread state. The map of permanent
// objects is also the test of life: where a handler may end the window, code keeps the handle
// beforehand and compares FromHandlePermanent(handle) with its own address afterwards, before it
// reads a member. Because the maps belong to the thread state, an object is found in the thread
// that attached it.
class CWnd : public CCmdTarget
{
    DECLARE_DYNCREATE(CWnd)

public:
    // Makes an object without a window; Create, CreateEx, Attach or SubclassWindow gives it one.
    CWnd();
    // Destroys the window only if the map still names this object for it. Temporary objects and
    // the constants below, which hold a handle without being in that map, leave it alone.
    ~CWnd() override;
    // An object that is deleted as its window goes, mostly by itself, stays until its own handlers have returned, and
    // those of the windows in it: a button's click closes the dialog that the button belongs to.
    static void operator delete(CWnd* window, std::destroying_delete_t);
    // Plain global memory, to match the destroying delete above. That one asks for the address of
    // the whole object before it runs the destructor, because afterwards the object's type can no
    // longer be asked.
    static void* operator new(size_t size);
    static void operator delete(void* memory); // of an object whose constructor has thrown
    // So does one that its owner deletes here, in the midst of whatever it does.
    static void DeleteLater(CWnd* window);

    // For SetWindowPos. Only their addresses count.
    static const CWnd wndTop;
    static const CWnd wndBottom;
    static const CWnd wndTopMost;
    static const CWnd wndNoTopMost;

    // Null before creation and after Detach. By the time PostNcDestroy runs from OnNcDestroy it is
    // null already.
    HWND m_hWnd = nullptr;
    // A handle and not an object, since the object from FromHandle may be a temporary one that is
    // gone at the next idle time.
    HWND m_hWndOwner = nullptr;
    UINT m_nFlags = 0;
    // The procedure that the window had before AfxWndProc was put in front of it. Null means that
    // nothing was replaced; OnNcDestroy and UnsubclassWindow put it back and clear it.
    WNDPROC m_pfnSuper = nullptr;
    int m_nModalResult = 0;

    // --- Handles and objects
    operator HWND() const { return m_hWnd; }
    HWND GetSafeHwnd() const { return m_hWnd; } // not for null pointers; AfxGetSafeHwnd() is
    // Compares handles, so a temporary and a permanent object of one window are equal, and so are
    // two objects that have no window.
    bool operator==(const CWnd& wnd) const { return m_hWnd == wnd.m_hWnd; }
    // Answers with the permanent object if the window has one, and otherwise with a temporary
    // wrapper. The wrapper is deleted in the second round of idle time, so a handle should be
    // stored and not this pointer.
    static CWnd* FromHandle(HWND window);
    // Makes nothing: a window without an attached object gives null.
    static CWnd* FromHandlePermanent(HWND window);
    // The handles of the wrappers are cleared as they are deleted, so that no destructor takes the
    // window for its own.
    static void DeleteTempMap();
    // Enters the object in the map but leaves the window's procedure alone, so messages don't come
    // to the object by this alone. A null handle is refused, and the object then keeps what it
    // had.
    BOOL Attach(HWND wndNew);
    // Lets go of the window without destroying it and answers with its handle. The window's
    // procedure isn't put back; UnsubclassWindow does that first.
    HWND Detach();
    // Attaches the object, calls PreSubclassWindow and then puts AfxWndProc in front of the
    // window's own procedure. If another object had the window before, its stored procedure is
    // copied first, for by then the window itself names only AfxWndProc. FALSE comes back if there
    // is no such window or if PreSubclassWindow ended or detached it.
    BOOL SubclassWindow(HWND window);
    BOOL SubclassDlgItem(UINT id, CWnd* parent);
    HWND UnsubclassWindow();
    // Called both at creation and when an existing window is taken over, after the handle is
    // attached and before the procedure is replaced. At creation WM_CREATE hasn't arrived yet. An
    // override may destroy the window, for both callers look again before they go on.
    virtual void PreSubclassWindow() {}
    // Gives the address and not the value, because taking over, letting go and OnNcDestroy write
    // to it as well as read it.
    virtual WNDPROC* GetSuperWndProcAddr();

    // --- Life
    virtual BOOL Create(LPCTSTR className, LPCTSTR windowName, DWORD style, const RECT& rect, CWnd* parentWnd, UINT id,
                        CCreateContext* context = nullptr);
    // Refuses if the object has a window already. If PreCreateWindow says no, or the window never
    // came to be attached, PostNcDestroy is called here; an object that deletes itself there is
    // gone when this returns FALSE, so the caller mustn't touch or delete it then.
    virtual BOOL CreateEx(DWORD exStyle, LPCTSTR className, LPCTSTR windowName, DWORD style, int x, int y, int width,
                          int height, HWND wndParent, HMENU iDorHMenu, LPVOID param = nullptr);
    // Turns the corners into a size by unsigned subtraction and calls the other form. From 10 to
    // 110 gives 100; from CW_USEDEFAULT to 0 gives CW_USEDEFAULT again, where signed arithmetic
    // would overflow.
    virtual BOOL CreateEx(DWORD exStyle, LPCTSTR className, LPCTSTR windowName, DWORD style, const RECT& rect,
                          CWnd* parentWnd, UINT id, LPVOID param = nullptr);
    // The last chance to change class, style or place before the window is made. The base fills in
    // a class of the library if none is named; FALSE gives up the creation.
    virtual BOOL PreCreateWindow(CREATESTRUCT& cs);
    // The object may have deleted itself when this returns, so the caller shouldn't use its
    // members afterwards. An object that was attached without subclassing hears nothing of the end
    // and is detached here instead. Without a window the answer is FALSE.
    virtual BOOL DestroyWindow();
    // The last call that an object gets for its window, and the place where objects made for one
    // window delete themselves. It also comes when creation failed, so an override can't count on
    // the window ever having existed.
    virtual void PostNcDestroy() {}

    // --- Data of the window
    DWORD GetStyle() const { return DWORD(::GetWindowLongPtrW(m_hWnd, GWL_STYLE)); }
    DWORD GetExStyle() const { return DWORD(::GetWindowLongPtrW(m_hWnd, GWL_EXSTYLE)); }
    BOOL ModifyStyle(DWORD remove, DWORD add, UINT flags = 0) { return ModifyStyle(m_hWnd, remove, add, flags); }
    BOOL ModifyStyleEx(DWORD remove, DWORD add, UINT flags = 0) { return ModifyStyleEx(m_hWnd, remove, add, flags); }
    static BOOL ModifyStyle(HWND window, DWORD remove, DWORD add, UINT flags);
    static BOOL ModifyStyleEx(HWND window, DWORD remove, DWORD add, UINT flags);
    int GetDlgCtrlID() const { return int(::GetWindowLongPtrW(m_hWnd, GWLP_ID)); }
    int SetDlgCtrlID(int id) { return int(::SetWindowLongPtrW(m_hWnd, GWLP_ID, id)); }

    // --- Messages
    LRESULT SendMessage(UINT message, WPARAM wParam = 0, LPARAM lParam = 0) const
    {
        return ::SendMessageW(m_hWnd, message, wParam, lParam);
    }
    BOOL PostMessage(UINT message, WPARAM wParam = 0, LPARAM lParam = 0) const
    {
        return ::PostMessageW(m_hWnd, message, wParam, lParam);
    }
    BOOL SendNotifyMessage(UINT message, WPARAM wParam, LPARAM lParam)
    {
        return ::SendNotifyMessageW(m_hWnd, message, wParam, lParam);
    }
    // With deep set it goes on to the children of children; onlyPerm leaves out windows that have
    // no permanent object.
    void SendMessageToDescendants(UINT message, WPARAM wParam = 0, LPARAM lParam = 0, BOOL deep = TRUE,
                                  BOOL onlyPerm = FALSE)
    {
        SendMessageToDescendants(m_hWnd, message, wParam, lParam, deep, onlyPerm);
    }
    static void SendMessageToDescendants(HWND window, UINT message, WPARAM wParam, LPARAM lParam, BOOL deep,
                                         BOOL onlyPerm);
    static const MSG* GetCurrentMessage();
    // Sees a message before it is translated and dispatched. TRUE means that it is dealt with, and
    // the pump then does neither.
    virtual BOOL PreTranslateMessage(MSG* msg);
    BOOL PreTranslateInput(LPMSG msg); // as a dialog does it
    // Offers the message to the objects from its window upwards as far as wndStop. The pump does
    // this first, before the main window gets its turn for windows beside it.
    static BOOL WalkPreTranslateTree(HWND wndStop, MSG* msg);

    // --- Text and font
    void SetWindowText(LPCTSTR string) { ::SetWindowTextW(m_hWnd, string); }
    // The count includes the closing null: with 10, up to 9 characters are copied and the rest is
    // cut off.
    int GetWindowText(LPTSTR stringBuf, int maxCount) const { return ::GetWindowTextW(m_hWnd, stringBuf, maxCount); }
    void GetWindowText(CString& rString) const;
    int GetWindowTextLength() const { return ::GetWindowTextLengthW(m_hWnd); }
    // The window uses the font without owning it, so the font has to live as long as the window
    // shows it.
    void SetFont(CFont* font, BOOL redraw = TRUE);
    CFont* GetFont() const { return CFont::FromHandle(HFONT(SendMessage(WM_GETFONT))); }

    // --- Menu
    CMenu* GetMenu() const { return CMenu::FromHandle(::GetMenu(m_hWnd)); }
    // Null takes the menu away. The former menu isn't destroyed, so whoever replaces it has to see
    // to that.
    BOOL SetMenu(CMenu* menu) { return ::SetMenu(m_hWnd, menu ? menu->m_hMenu : nullptr); }
    void DrawMenuBar() { ::DrawMenuBar(m_hWnd); }
    // With revert set, the changed copy is thrown away and the system's own menu returns; there is
    // no menu to work on in the answer then.
    CMenu* GetSystemMenu(BOOL revert) const { return CMenu::FromHandle(::GetSystemMenu(m_hWnd, revert)); }
    BOOL HiliteMenuItem(CMenu* menu, UINT idHiliteItem, UINT hilite)
    {
        return ::HiliteMenuItem(m_hWnd, menu->m_hMenu, idHiliteItem, hilite);
    }

    // --- Place and state
    BOOL IsIconic() const { return ::IsIconic(m_hWnd); }
    BOOL IsZoomed() const { return ::IsZoomed(m_hWnd); }
    void MoveWindow(int x, int y, int width, int height, BOOL repaint = TRUE)
    {
        ::MoveWindow(m_hWnd, x, y, width, height, repaint);
    }
    void MoveWindow(LPCRECT r, BOOL repaint = TRUE)
    {
        MoveWindow(r->left, r->top, r->right - r->left, r->bottom - r->top, repaint);
    }
    // After success the region belongs to the system, and the caller may neither use nor delete
    // it.
    int SetWindowRgn(HRGN rgn, BOOL redraw) { return ::SetWindowRgn(m_hWnd, rgn, redraw); }
    int GetWindowRgn(HRGN rgn) const { return ::GetWindowRgn(m_hWnd, rgn); }
    BOOL SetWindowPos(const CWnd* wndInsertAfter, int x, int y, int cx, int cy, UINT flags);
    UINT ArrangeIconicWindows() { return 0; }
    void BringWindowToTop() { ::BringWindowToTop(m_hWnd); }
    void GetWindowRect(LPRECT rect) const { ::GetWindowRect(m_hWnd, rect); }
    void GetClientRect(LPRECT rect) const { ::GetClientRect(m_hWnd, rect); }
    BOOL GetWindowPlacement(WINDOWPLACEMENT* lpwndpl) const;
    BOOL SetWindowPlacement(const WINDOWPLACEMENT* lpwndpl);
    void CenterWindow(CWnd* alternateOwner = nullptr);
    // The rectangle comes in as the client area that is wanted and goes out as the window around
    // it. CView extends it for its scroll bars.
    virtual void CalcWindowRect(LPRECT clientRect, UINT adjustType = adjustBorder);
    // Tells whether the window was visible before, not whether the call succeeded.
    BOOL ShowWindow(int cmdShow) { return ::ShowWindow(m_hWnd, cmdShow); }
    BOOL IsWindowVisible() const { return ::IsWindowVisible(m_hWnd); }
    void ShowOwnedPopups(BOOL show = TRUE) { ::ShowOwnedPopups(m_hWnd, show); }
    BOOL IsWindowEnabled() const { return ::IsWindowEnabled(m_hWnd); }
    // Tells whether the window was disabled before, which lets a caller put back the state that it
    // found.
    BOOL EnableWindow(BOOL enable = TRUE) { return ::EnableWindow(m_hWnd, enable); }
    CWnd* SetActiveWindow() { return FromHandle(::SetActiveWindow(m_hWnd)); }
    static CWnd* GetActiveWindow() { return FromHandle(::GetActiveWindow()); }
    BOOL SetForegroundWindow() { return ::SetForegroundWindow(m_hWnd); }
    static CWnd* GetForegroundWindow() { return FromHandle(::GetForegroundWindow()); }
    // Answers with the window that had the focus before. Handlers of both windows run inside this
    // call.
    CWnd* SetFocus() { return FromHandle(::SetFocus(m_hWnd)); }
    static CWnd* GetFocus() { return FromHandle(::GetFocus()); }
    CWnd* SetCapture() { return FromHandle(::SetCapture(m_hWnd)); }
    static CWnd* GetCapture() { return FromHandle(::GetCapture()); }
    static CWnd* GetDesktopWindow() { return FromHandle(::GetDesktopWindow()); }
    BOOL SetLayeredWindowAttributes(COLORREF crKey, BYTE alpha, DWORD flags)
    {
        return ::SetLayeredWindowAttributes(m_hWnd, crKey, alpha, flags);
    }
    BOOL UpdateLayeredWindow(CDC* dstDC, POINT* pptDst, SIZE* psize, CDC* srcDC, POINT* pptSrc, COLORREF crKey,
                             BLENDFUNCTION* pblend, DWORD flags);

    void ClientToScreen(LPPOINT point) const { ::ClientToScreen(m_hWnd, point); }
    void ClientToScreen(LPRECT rect) const;
    void ScreenToClient(LPPOINT point) const { ::ScreenToClient(m_hWnd, point); }
    void ScreenToClient(LPRECT rect) const;
    void MapWindowPoints(CWnd* pwndTo, LPPOINT point, UINT count) const
    {
        ::MapWindowPoints(m_hWnd, pwndTo ? pwndTo->m_hWnd : nullptr, point, count);
    }
    void MapWindowPoints(CWnd* pwndTo, LPRECT rect) const
    {
        // A RECT lies in memory as two points, left-top and right-bottom. With a count of exactly
        // 2, Windows also keeps left and right in order between mirrored windows.
        MapWindowPoints(pwndTo, reinterpret_cast<LPPOINT>(rect), 2);
    }

    // --- Painting
    CDC* BeginPaint(LPPAINTSTRUCT paint) { return CDC::FromHandle(::BeginPaint(m_hWnd, paint)); }
    void EndPaint(LPPAINTSTRUCT paint) { ::EndPaint(m_hWnd, paint); }
    // The device context must go back by ReleaseDC once the drawing is done.
    CDC* GetDC() { return CDC::FromHandle(::GetDC(m_hWnd)); }
    CDC* GetWindowDC() { return CDC::FromHandle(::GetWindowDC(m_hWnd)); }
    CDC* GetDCEx(CRgn* prgnClip, DWORD flags)
    {
        return CDC::FromHandle(::GetDCEx(m_hWnd, prgnClip ? HRGN(*prgnClip) : nullptr, flags));
    }
    int ReleaseDC(CDC* dc) { return ::ReleaseDC(m_hWnd, dc->m_hDC); }
    void Print(CDC* dc, DWORD flags) const { SendMessage(WM_PRINT, WPARAM(dc->m_hDC), flags); }
    // A view answers this by drawing itself into dc with OnPrepareDC and OnDraw, unless it is made
    // of a control.
    void PrintClient(CDC* dc, DWORD flags) const { SendMessage(WM_PRINTCLIENT, WPARAM(dc->m_hDC), flags); }
    void UpdateWindow() { ::UpdateWindow(m_hWnd); }
    // Switched off around many changes, it spares the painting in between; after it is switched on
    // again the window has to be invalidated to show them.
    void SetRedraw(BOOL redraw = TRUE) { SendMessage(WM_SETREDRAW, WPARAM(redraw)); }
    // Has to be asked before BeginPaint, which empties the update region.
    BOOL GetUpdateRect(LPRECT rect, BOOL erase = FALSE) { return ::GetUpdateRect(m_hWnd, rect, erase); }
    int GetUpdateRgn(CRgn* rgn, BOOL erase = FALSE) { return ::GetUpdateRgn(m_hWnd, *rgn, erase); }
    void Invalidate(BOOL erase = TRUE) { ::InvalidateRect(m_hWnd, nullptr, erase); }
    void InvalidateRect(LPCRECT rect, BOOL erase = TRUE) { ::InvalidateRect(m_hWnd, rect, erase); }
    void InvalidateRgn(CRgn* rgn, BOOL erase = TRUE) { ::InvalidateRgn(m_hWnd, rgn ? HRGN(*rgn) : nullptr, erase); }
    void ValidateRect(LPCRECT rect) { ::ValidateRect(m_hWnd, rect); }
    void ValidateRgn(CRgn* rgn) { ::ValidateRgn(m_hWnd, rgn ? HRGN(*rgn) : nullptr); }
    // With the default flags the painting is done before this returns, so OnPaint runs inside the
    // call.
    BOOL RedrawWindow(LPCRECT updateRect = nullptr, CRgn* prgnUpdate = nullptr,
                      UINT flags = RDW_INVALIDATE | RDW_UPDATENOW | RDW_ERASE)
    {
        return ::RedrawWindow(m_hWnd, updateRect, prgnUpdate ? HRGN(*prgnUpdate) : nullptr, flags);
    }
    // One window at a time can be locked on the whole desktop, so the lock should be short.
    BOOL LockWindowUpdate() { return ::LockWindowUpdate(m_hWnd); }
    static void UnlockWindowUpdate() { ::LockWindowUpdate(nullptr); }

    // --- Layout: bars take their parts of the client area by WM_SIZEPARENT, one child gets what is left
    enum RepositionFlags { reposDefault = 0, reposQuery = 1, reposExtra = 2, reposNoPosLeftOver = 0x8000 };
    // Sends WM_SIZEPARENT to the children with ids from idFirst to idLast; then idLeftOver gets
    // the remaining area. With reposQuery nothing is moved, and the remaining area is written to
    // paramRect.
    void RepositionBars(UINT idFirst, UINT idLast, UINT idLeftOver, UINT flag = reposDefault,
                        LPRECT paramRect = nullptr, LPCRECT clientRect = nullptr, BOOL stretch = TRUE);

    BOOL OpenClipboard(); // for this window; ::CloseClipboard ends it

    // --- Timers
    UINT_PTR SetTimer(UINT_PTR idEvent, UINT elapse, TIMERPROC timer = nullptr)
    {
        // Without a timer procedure the ticks arrive as WM_TIMER in OnTimer. Setting an id that is
        // running replaces that timer.
        return ::SetTimer(m_hWnd, idEvent, elapse, timer);
    }
    BOOL KillTimer(UINT_PTR idEvent) { return ::KillTimer(m_hWnd, idEvent); }

    // --- Tooltips of the windows inside this one
    BOOL EnableToolTips(BOOL enable = TRUE);
    // OnDestroy calls it if the last tooltip belonged to the window that is going.
    static void CancelToolTips(BOOL keys = FALSE);
    void FilterToolTipMessage(MSG* msg);
    // The id of the tool at the point, or -1. A heap text in ti->text passes to the caller, who frees it.
    virtual INT_PTR OnToolHitTest(CPoint point, TOOLINFO* ti) const;

    // --- Dialog items
    void CheckDlgButton(int idButton, UINT check) { ::CheckDlgButton(m_hWnd, idButton, check); }
    void CheckRadioButton(int idFirst, int idLast, int idCheck)
    {
        ::CheckRadioButton(m_hWnd, idFirst, idLast, idCheck);
    }
    int GetCheckedRadioButton(int idFirst, int idLast) const;
    UINT IsDlgButtonChecked(int idButton) const { return ::IsDlgButtonChecked(m_hWnd, idButton); }
    CWnd* GetDlgItem(int id) const { return FromHandle(::GetDlgItem(m_hWnd, id)); }
    // Gives the bare handle, which stays good over idle time where the object from the form above
    // may not.
    void GetDlgItem(int id, HWND* window) const { *window = ::GetDlgItem(m_hWnd, id); }
    // Since 0 is a number as well as the answer on failure, trans is what tells the two apart.
    UINT GetDlgItemInt(int id, BOOL* trans = nullptr, BOOL isSigned = TRUE) const
    {
        return ::GetDlgItemInt(m_hWnd, id, trans, isSigned);
    }
    int GetDlgItemText(int id, LPTSTR str, int maxCount) const
    {
        return int(::GetDlgItemTextW(m_hWnd, id, str, maxCount));
    }
    int GetDlgItemText(int id, CString& rString) const;
    CWnd* GetNextDlgGroupItem(CWnd* wndCtl, BOOL previous = FALSE) const
    {
        return FromHandle(::GetNextDlgGroupItem(m_hWnd, wndCtl ? wndCtl->m_hWnd : nullptr, previous));
    }
    CWnd* GetNextDlgTabItem(CWnd* wndCtl, BOOL previous = FALSE) const
    {
        return FromHandle(::GetNextDlgTabItem(m_hWnd, wndCtl ? wndCtl->m_hWnd : nullptr, previous));
    }
    LRESULT SendDlgItemMessage(int id, UINT message, WPARAM wParam = 0, LPARAM lParam = 0)
    {
        return ::SendDlgItemMessageW(m_hWnd, id, message, wParam, lParam);
    }
    void SetDlgItemInt(int id, UINT value, BOOL isSigned = TRUE) { ::SetDlgItemInt(m_hWnd, id, value, isSigned); }
    void SetDlgItemText(int id, LPCTSTR string) { ::SetDlgItemTextW(m_hWnd, id, string); }

    // --- Scrolling. State lies in the window, or in the control that GetScrollBarCtrl names.
    virtual CScrollBar* GetScrollBarCtrl(int bar) const;
    // These work on the window's own bar unless GetScrollBarCtrl names a control. In a splitter
    // that is the bar which a view shares with the other panes of its row or column.
    int GetScrollPos(int barIndex) const;
    void GetScrollRange(int barIndex, int* minPos, int* maxPos) const;
    int SetScrollPos(int barIndex, int pos, BOOL redraw = TRUE);
    void SetScrollRange(int barIndex, int minPos, int maxPos, BOOL redraw = TRUE);
    BOOL SetScrollInfo(int barIndex, LPSCROLLINFO scrollInfo, BOOL redraw = TRUE);
    BOOL GetScrollInfo(int barIndex, LPSCROLLINFO scrollInfo, UINT mask = SIF_ALL);
    int GetScrollLimit(int bar);
    void ShowScrollBar(UINT barIndex, BOOL show = TRUE);
    void EnableScrollBarCtrl(int barIndex, BOOL enable = TRUE);
    BOOL EnableScrollBar(int sbFlags, UINT arrowFlags = ESB_ENABLE_BOTH)
    {
        return ::EnableScrollBar(m_hWnd, UINT(sbFlags), arrowFlags);
    }
    void ScrollWindow(int xAmount, int yAmount, LPCRECT area = nullptr, LPCRECT clipRect = nullptr);
    int ScrollWindowEx(int dx, int dy, LPCRECT scrollRect, LPCRECT clipRect, CRgn* prgnUpdate, LPRECT updateRect,
                       UINT flags);

    // --- Relatives
    CWnd* ChildWindowFromPoint(POINT point) const { return FromHandle(::ChildWindowFromPoint(m_hWnd, point)); }
    CWnd* ChildWindowFromPoint(POINT point, UINT flags) const
    {
        return FromHandle(::ChildWindowFromPointEx(m_hWnd, point, flags));
    }
    static CWnd* FindWindow(LPCTSTR className, LPCTSTR windowName)
    {
        return FromHandle(::FindWindowW(className, windowName));
    }
    static CWnd* WindowFromPoint(POINT point) { return FromHandle(::WindowFromPoint(point)); }
    CWnd* GetNextWindow(UINT flag = GW_HWNDNEXT) const { return GetWindow(flag); }
    CWnd* GetTopWindow() const { return FromHandle(::GetTopWindow(m_hWnd)); }
    CWnd* GetWindow(UINT cmd) const { return FromHandle(::GetWindow(m_hWnd, cmd)); }
    CWnd* GetAncestor(UINT gaFlags) const { return FromHandle(::GetAncestor(m_hWnd, gaFlags)); }
    CWnd* GetLastActivePopup() const { return FromHandle(::GetLastActivePopup(m_hWnd)); }
    // Descendants at any depth count, the window itself doesn't, and null gives FALSE.
    BOOL IsChild(const CWnd* window) const { return window && ::IsChild(m_hWnd, window->m_hWnd); }
    // For a popup window Windows answers with the owner, not with a parent.
    CWnd* GetParent() const { return FromHandle(::GetParent(m_hWnd)); }
    // Null makes the desktop the parent. WS_CHILD and WS_POPUP aren't changed by this and have to
    // be set to match.
    CWnd* SetParent(CWnd* wndNewParent)
    {
        return FromHandle(::SetParent(m_hWnd, wndNewParent ? wndNewParent->m_hWnd : nullptr));
    }
    CFrameWnd* GetParentFrame() const;
    CFrameWnd* GetTopLevelFrame() const;
    CWnd* GetTopLevelParent() const;
    CWnd* GetTopLevelOwner() const;
    CWnd* GetParentOwner() const;
    CWnd* GetOwner() const { return m_hWndOwner ? FromHandle(m_hWndOwner) : GetParent(); }
    // Notes the owner in the object for GetOwner; the owner that Windows keeps for the window
    // stays as it is. Null makes GetOwner fall back to the parent.
    void SetOwner(CWnd* ownerWnd) { m_hWndOwner = ownerWnd ? ownerWnd->m_hWnd : nullptr; }
    // The window that a message box or dialog shall belong to; what gets disabled with it goes to wndTop.
    static CWnd* GetSafeOwner(CWnd* parent = nullptr, HWND* wndTop = nullptr);
    static HWND GetSafeOwner_(HWND parent, HWND* wndTop);
    CWnd* GetDescendantWindow(int id, BOOL onlyPerm = FALSE) const { return GetDescendantWindow(m_hWnd, id, onlyPerm); }
    static CWnd* GetDescendantWindow(HWND window, int id, BOOL onlyPerm);
    BOOL IsTopParentActive() const;
    void ActivateTopParent();

    // --- Messages to the user, files, clipboard, caret
    int MessageBox(LPCTSTR text, LPCTSTR caption = nullptr, UINT type = MB_OK);
    void DragAcceptFiles(BOOL accept = TRUE)
    {
        ModifyStyleEx(accept ? 0 : WS_EX_ACCEPTFILES, accept ? WS_EX_ACCEPTFILES : 0);
    }
    // A new caret replaces the thread's former one and stays hidden until ShowCaret.
    void CreateSolidCaret(int width, int height) { ::CreateCaret(m_hWnd, nullptr, width, height); }
    // A bitmap handle of 1 is how Windows is asked for a grey caret.
    void CreateGrayCaret(int width, int height) { ::CreateCaret(m_hWnd, HBITMAP(1), width, height); }
    // The size is taken from the bitmap, so the zeros aren't used.
    void CreateCaret(CBitmap* bitmap) { ::CreateCaret(m_hWnd, *bitmap, 0, 0); }
    static CPoint GetCaretPos();
    static void SetCaretPos(POINT point) { ::SetCaretPos(point.x, point.y); }
    // Hiding adds up: after two calls it takes two of ShowCaret to see the caret again.
    void HideCaret() { ::HideCaret(m_hWnd); }
    void ShowCaret() { ::ShowCaret(m_hWnd); }
    void SetIcon(HICON icon, BOOL bigIcon) { SendMessage(WM_SETICON, WPARAM(bigIcon), LPARAM(icon)); }
    HICON GetIcon(BOOL bigIcon) const { return HICON(SendMessage(WM_GETICON, WPARAM(bigIcon))); }

    // --- Help
    virtual void WinHelp(DWORD_PTR data, UINT cmd = HELP_CONTEXT);
    virtual void HtmlHelp(DWORD_PTR data, UINT cmd = 0x000F);
    afx_msg void OnHelp();
    afx_msg void OnHelpFinder();
    afx_msg void OnHelpIndex();
    afx_msg void OnHelpUsing();

    // --- Dialogs and their data
    BOOL UpdateData(BOOL saveAndValidate = TRUE);
    // Serves both directions of UpdateData, from controls to variables and back; the base has
    // nothing to exchange.
    virtual void DoDataExchange(CDataExchange* dx) {}
    void UpdateDialogControls(CCmdTarget* target, BOOL disableIfNoHndler);
    int RunModalLoop(DWORD flags = 0);
    virtual BOOL ContinueModal() { return (m_nFlags & WF_CONTINUEMODAL) != 0; }
    virtual void EndModalLoop(int result);
    BOOL CreateDlg(LPCTSTR templateName, CWnd* parentWnd);
    BOOL CreateDlgIndirect(const DLGTEMPLATE* dialogTemplate, CWnd* parentWnd, HINSTANCE inst = nullptr);
    BOOL ExecuteDlgInit(LPCTSTR resourceName);
    BOOL ExecuteDlgInit(LPVOID resource, DWORD size);

    // --- Routing. OnWndMsg looks into the message map; what it leaves goes to DefWindowProc.
    virtual LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam);
    // TRUE means that a handler was found, and its result is in answer; FALSE sends the message
    // on.
    virtual BOOL OnWndMsg(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* answer);
    virtual LRESULT DefWindowProc(UINT msg, WPARAM wParam, LPARAM lParam);
    LRESULT Default(); // the current message with its original arguments
    virtual BOOL OnCommand(WPARAM wParam, LPARAM lParam);
    virtual BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result);
    // The control's chance to handle what it has told its parent. CTabCtrl, for one, draws its
    // tabs here and answers TRUE, which marks the message as handled.
    virtual BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result);
    BOOL ReflectChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result);
    static BOOL ReflectLastMsg(HWND wndChild, LRESULT* result = nullptr);
    BOOL SendChildNotifyLastMsg(LRESULT* result = nullptr);
    BOOL IsFrameWnd() const;
    virtual void BeginModalState();
    virtual void EndModalState();

protected:
    friend LRESULT AfxCallWndProc(CWnd* window, HWND handle, UINT msg, WPARAM wParam, LPARAM lParam);
    friend class CCmdUI;

    // Wraps a handle without entering the object in a map; FromHandle and the constants above use
    // it. Being explicit, it keeps a handle from turning into an object unnoticed.
    explicit CWnd(HWND window);

    // --- Handlers. Each passes the message on to the window's own procedure.
    afx_msg void OnActivate(UINT state, CWnd* wndOther, BOOL minimized) { Default(); }
    afx_msg void OnActivateApp(BOOL active, DWORD threadID) { Default(); }
    afx_msg void OnCancelMode() { Default(); }
    afx_msg void OnChildActivate() { Default(); }
    afx_msg void OnClose() { Default(); }
    afx_msg void OnContextMenu(CWnd* window, CPoint pos) { Default(); }
    afx_msg BOOL OnCopyData(CWnd* window, COPYDATASTRUCT* copyDataStruct) { return BOOL(Default()); }
    // An answer of -1 makes the creation fail. An override calls the base first and passes its -1
    // on, as CView does.
    afx_msg int OnCreate(LPCREATESTRUCT createStruct) { return int(Default()); }
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor);
    // The children still exist here. A tooltip that was last shown for this window is cancelled
    // before the message goes on.
    afx_msg void OnDestroy();
    afx_msg void OnEnable(BOOL enable) { Default(); }
    afx_msg void OnEndSession(BOOL ending) { Default(); }
    afx_msg void OnEnterIdle(UINT why, CWnd* who) { Default(); }
    // A nonzero answer tells Windows that the background is done; with 0 it stays marked for
    // erasing.
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return BOOL(Default()); }
    afx_msg void OnGetMinMaxInfo(MINMAXINFO* mmi) { Default(); }
    afx_msg BOOL OnHelpInfo(HELPINFO* helpInfo);
    afx_msg void OnIconEraseBkgnd(CDC* dc) { Default(); }
    afx_msg void OnKillFocus(CWnd* newWnd) { Default(); }
    afx_msg LRESULT OnMenuChar(UINT character, UINT flags, CMenu* menu) { return Default(); }
    afx_msg void OnMenuSelect(UINT itemID, UINT flags, HMENU sysMenu) { Default(); }
    afx_msg void OnMove(int x, int y) { Default(); }
    afx_msg void OnMoving(UINT side, LPRECT rect) { Default(); }
    // An override that makes a CPaintDC, like CView's, doesn't call this as well, for the area to
    // be painted is empty by then.
    afx_msg void OnPaint() { Default(); }
    afx_msg void OnParentNotify(UINT message, LPARAM lParam);
    afx_msg HCURSOR OnQueryDragIcon() { return HCURSOR(Default()); }
    afx_msg BOOL OnQueryEndSession() { return BOOL(Default()); }
    afx_msg BOOL OnQueryNewPalette() { return BOOL(Default()); }
    afx_msg BOOL OnQueryOpen() { return BOOL(Default()); }
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnShowWindow(BOOL show, UINT status) { Default(); }
    afx_msg void OnSize(UINT type, int cx, int cy) { Default(); }
    afx_msg void OnSizing(UINT fwSide, LPRECT rect) { Default(); }
    afx_msg void OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct) { Default(); }
    afx_msg void OnStyleChanging(int styleType, LPSTYLESTRUCT styleStruct) { Default(); }
    afx_msg void OnWindowPosChanging(WINDOWPOS* lpwndpos) { Default(); }
    afx_msg void OnWindowPosChanged(WINDOWPOS* lpwndpos) { Default(); }

    afx_msg BOOL OnNcActivate(BOOL active) { return BOOL(Default()); }
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp) { Default(); }
    afx_msg BOOL OnNcCreate(LPCREATESTRUCT createStruct) { return BOOL(Default()); }
    // Ends the tie between object and window, in this order: the thread forgets the window, the
    // default processing runs, the former procedure goes back if AfxWndProc is still in front, the
    // object is detached, and PostNcDestroy comes last. If it was the thread's main window, the
    // program is told to quit. An override must not use the object after calling this, as it may
    // have been deleted.
    afx_msg void OnNcDestroy();
    // Here and in the handlers for the mouse outside the client area, the point is in screen
    // coordinates.
    afx_msg LRESULT OnNcHitTest(CPoint point) { return Default(); }
    afx_msg void OnNcLButtonDblClk(UINT hitTest, CPoint point) { Default(); }
    afx_msg void OnNcLButtonDown(UINT hitTest, CPoint point) { Default(); }
    afx_msg void OnNcLButtonUp(UINT hitTest, CPoint point) { Default(); }
    afx_msg void OnNcMButtonDblClk(UINT hitTest, CPoint point) { Default(); }
    afx_msg void OnNcMButtonDown(UINT hitTest, CPoint point) { Default(); }
    afx_msg void OnNcMButtonUp(UINT hitTest, CPoint point) { Default(); }
    afx_msg void OnNcMouseMove(UINT hitTest, CPoint point) { Default(); }
    afx_msg void OnNcMouseLeave() { Default(); }
    afx_msg void OnNcMouseHover(UINT hitTest, CPoint point) { Default(); }
    afx_msg void OnNcPaint() { Default(); }
    afx_msg void OnNcRButtonDblClk(UINT hitTest, CPoint point) { Default(); }
    afx_msg void OnNcRButtonDown(UINT hitTest, CPoint point) { Default(); }
    afx_msg void OnNcRButtonUp(UINT hitTest, CPoint point) { Default(); }

    afx_msg void OnSysChar(UINT character, UINT repCnt, UINT flags) { Default(); }
    afx_msg void OnSysCommand(UINT id, LPARAM lParam) { Default(); }
    afx_msg void OnSysDeadChar(UINT character, UINT repCnt, UINT flags) { Default(); }
    afx_msg void OnSysKeyDown(UINT character, UINT repCnt, UINT flags) { Default(); }
    afx_msg void OnSysKeyUp(UINT character, UINT repCnt, UINT flags) { Default(); }
    afx_msg void OnCompacting(UINT cpuTime) { Default(); }
    afx_msg void OnDevModeChange(LPTSTR deviceName) { Default(); }
    afx_msg void OnFontChange() { Default(); }
    afx_msg void OnPaletteChanged(CWnd* focusWnd) { Default(); }
    afx_msg void OnPaletteIsChanging(CWnd* realizeWnd) { Default(); }
    afx_msg void OnSysColorChange();
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg void OnWinIniChange(LPCTSTR section) { Default(); }
    afx_msg LRESULT OnThemeChanged() { return Default(); }
    afx_msg void OnTimeChange() { Default(); }

    afx_msg void OnChar(UINT character, UINT repCnt, UINT flags) { Default(); }
    afx_msg void OnDeadChar(UINT character, UINT repCnt, UINT flags) { Default(); }
    afx_msg void OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags) { Default(); }
    afx_msg void OnKeyUp(UINT character, UINT repCnt, UINT flags) { Default(); }
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point) { Default(); }
    afx_msg void OnLButtonDown(UINT flags, CPoint point) { Default(); }
    afx_msg void OnLButtonUp(UINT flags, CPoint point) { Default(); }
    afx_msg void OnMButtonDblClk(UINT flags, CPoint point) { Default(); }
    afx_msg void OnMButtonDown(UINT flags, CPoint point) { Default(); }
    afx_msg void OnMButtonUp(UINT flags, CPoint point) { Default(); }
    // The default processing asks the parent windows first, so a parent can refuse the activation
    // for its children.
    afx_msg int OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message) { return int(Default()); }
    afx_msg void OnMouseMove(UINT flags, CPoint point) { Default(); }
    afx_msg void OnMouseHover(UINT flags, CPoint point) { Default(); }
    afx_msg void OnMouseLeave() { Default(); }
    // The point is in screen coordinates, unlike in the handlers for the buttons. A notch of a
    // common wheel gives 120 or -120, and finer wheels send smaller steps that have to be added
    // up.
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint pt) { return BOOL(Default()); }
    afx_msg void OnMouseHWheel(UINT flags, short zDelta, CPoint pt) { Default(); }
    afx_msg void OnRButtonDblClk(UINT flags, CPoint point) { Default(); }
    afx_msg void OnRButtonDown(UINT flags, CPoint point) { Default(); }
    afx_msg void OnRButtonUp(UINT flags, CPoint point) { Default(); }
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message) { return BOOL(Default()); }
    afx_msg void OnTimer(UINT_PTR idEvent) { Default(); }
    afx_msg void OnXButtonDblClk(UINT flags, UINT button, CPoint point) { Default(); }
    afx_msg void OnXButtonDown(UINT flags, UINT button, CPoint point) { Default(); }
    afx_msg void OnXButtonUp(UINT flags, UINT button, CPoint point) { Default(); }
    afx_msg void OnCaptureChanged(CWnd* window) { Default(); }

    afx_msg void OnInitMenu(CMenu* menu) { Default(); }
    afx_msg void OnInitMenuPopup(CMenu* popupMenu, UINT index, BOOL sysMenu) { Default(); }
    afx_msg void OnUnInitMenuPopup(CMenu* popupMenu, UINT flags) { Default(); }
    afx_msg void OnEnterMenuLoop(BOOL isTrackPopupMenu) { Default(); }
    afx_msg void OnExitMenuLoop(BOOL isTrackPopupMenu) { Default(); }

    afx_msg void OnAskCbFormatName(UINT maxCount, LPTSTR string) { Default(); }
    afx_msg void OnDestroyClipboard() { Default(); }
    afx_msg void OnDrawClipboard() { Default(); }
    // Comes before the clipboard's owner goes, for formats that were promised and not yet
    // delivered. The handler opens the clipboard itself.
    afx_msg void OnRenderAllFormats() { Default(); }
    // The clipboard is open already as this is called, so the handler puts in the data without
    // opening it.
    afx_msg void OnRenderFormat(UINT format) { Default(); }
    afx_msg void OnDropFiles(HDROP dropInfo) { Default(); }

    afx_msg int OnCharToItem(UINT character, CListBox* listBox, UINT index);
    afx_msg int OnCompareItem(int idCtl, LPCOMPAREITEMSTRUCT compareItemStruct);
    afx_msg void OnDeleteItem(int idCtl, LPDELETEITEMSTRUCT deleteItemStruct);
    afx_msg void OnDrawItem(int idCtl, LPDRAWITEMSTRUCT drawItemStruct);
    afx_msg UINT OnGetDlgCode() { return UINT(Default()); }
    afx_msg void OnMeasureItem(int idCtl, LPMEASUREITEMSTRUCT measureItemStruct);
    afx_msg int OnVKeyToItem(UINT key, CListBox* listBox, UINT index);
    afx_msg void OnChangeUIState(UINT action, UINT uiElement) { Default(); }
    afx_msg void OnUpdateUIState(UINT action, UINT uiElement) { Default(); }
    afx_msg UINT OnQueryUIState() { return UINT(Default()); }

    LRESULT HandleInitDialog(WPARAM wParam, LPARAM lParam);
    LRESULT OnDisplayChange(WPARAM wParam, LPARAM lParam);
    LRESULT OnActivateTopLevel(WPARAM wParam, LPARAM lParam);

    DECLARE_MESSAGE_MAP()
};

// The handle of a window that may be missing.
inline HWND AfxGetSafeHwnd(const CWnd* window)
{
    return window ? window->m_hWnd : nullptr;
}

#include "platform/mfc/MessageMap.h"
