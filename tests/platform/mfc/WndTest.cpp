/*
 * Follows window objects from creation or subclassing through the handling of messages to their
 * end. The helper classes write what happens to them into the log behind Log(), and the tests
 * compare it through TakeLog(), which also empties it, so a later comparison sees only newer
 * lines. The order of the lines is the point: it shows when an object is attached, who gets a
 * notification first and whether an object is deleted before or after its handler has returned.
 */
#include "platform/mfc/State.h"
#include "support/Program.h"

namespace
{

class Recorder : public CWnd
{
public:
    void PreSubclassWindow() override
    {
        // While a CWnd is being created the thread state points to it, and when an existing window
        // is subclassed it doesn't. In both cases the handle must already be attached here.
        bool isBeingMade = AfxGetThreadState()->m_pWndInit != nullptr;
        Log().push_back(isBeingMade ? "made" : "subclassed");
        EXPECT_TRUE(::IsWindow(m_hWnd));
        EXPECT_EQ(FromHandlePermanent(m_hWnd), this);
    }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // Lines are written before the base class acts, so WM_NCDESTROY comes ahead of the
        // PostNcDestroy that it leads to.
        for (auto [number, name] : {std::pair{UINT(WM_NCCREATE), "WM_NCCREATE"},
                                    {UINT(WM_CREATE), "WM_CREATE"},
                                    {UINT(WM_SIZE), "WM_SIZE"},
                                    {UINT(WM_NCDESTROY), "WM_NCDESTROY"}})
            if (message == number)
                Log().push_back(name);
        return CWnd::WindowProc(message, wParam, lParam);
    }
    void PostNcDestroy() override { Log().push_back("PostNcDestroy"); }
};

LRESULT CALLBACK OwnProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    // The 42 shows that this procedure was reached, since DefWindowProcW() gives no such answer to
    // WM_APP.
    return message == WM_APP ? 42 : DefWindowProcW(window, message, wParam, lParam);
}

const WCHAR* OwnClass()
{
    WNDCLASS own{};
    own.lpfnWndProc = &OwnProcedure;
    own.lpszClassName = u"Own";
    // Registering a class a second time through MFC succeeds, so each test may call this. The name
    // returned is a literal and outlives the local structure.
    AfxRegisterClass(&own);
    return own.lpszClassName;
}

}

class WndTest : public Program
{
};

TEST_F(WndTest, CreationAttachesBeforeTheFirstMessage)
{
    Recorder object;
    ASSERT_TRUE(object.CreateEx(0, nullptr, u"", WS_POPUP, CRect(0, 0, 50, 50), nullptr, 0));
    // The object is attached before WM_NCCREATE, so that it sees even the first message.
    EXPECT_EQ(TakeLog(), (Lines{"made", "WM_NCCREATE", "WM_CREATE", "WM_SIZE"}));
    object.DestroyWindow();
    EXPECT_EQ(TakeLog(), (Lines{"WM_NCDESTROY", "PostNcDestroy"}));
    EXPECT_EQ(object.m_hWnd, nullptr);
}

TEST_F(WndTest, SubclassingKeepsTheWindowsOwnProcedure)
{
    HWND window = CreateWindowExW(0, OwnClass(), u"", WS_POPUP, 0, 0, 50, 50, nullptr, nullptr, nullptr, nullptr);
    Recorder object;
    ASSERT_TRUE(object.SubclassWindow(window));
    EXPECT_EQ(TakeLog(), Lines{"subclassed"});
    // Recorder has no handler for WM_APP, so the message must go on to the procedure that the
    // window had before.
    EXPECT_EQ(SendMessageW(window, WM_APP, 0, 0), 42);

    EXPECT_EQ(object.UnsubclassWindow(), window);
    EXPECT_EQ(WNDPROC(GetWindowLongPtrW(window, GWLP_WNDPROC)), &OwnProcedure);
    DestroyWindow(window);
    // After unsubclassing the object no longer hears of the window, not even of its end.
    EXPECT_TRUE(TakeLog().empty());
}

TEST_F(WndTest, ASecondObjectForAWindowKeepsItsOwnProcedure)
{
    HWND window = CreateWindowExW(0, OwnClass(), u"", WS_POPUP, 0, 0, 50, 50, nullptr, nullptr, nullptr, nullptr);
    CWnd first, second;
    first.SubclassWindow(window);
    ASSERT_TRUE(second.SubclassWindow(window));
    EXPECT_EQ(SendMessageW(window, WM_APP, 0, 0), 42);
    // A CWnd that still has a handle destroys the window in its destructor, so the first object
    // lets go before the second one ends the window.
    first.Detach();
    second.DestroyWindow();
}

// Typed look-ups must find the object that the program made, never a wrapper made in passing.
TEST_F(WndTest, OnlyPermanentObjectsHaveATypeOfTheirOwn)
{
    CWnd parent;
    parent.CreateEx(0, nullptr, u"", WS_POPUP, CRect(0, 0, 50, 50), nullptr, 0);
    HWND child = CreateWindowExW(0, OwnClass(), u"", WS_CHILD, 0, 0, 9, 9, parent, HMENU(7), nullptr, nullptr);
    // No object belongs to this handle, so a plain CWnd is made in passing. It has the right
    // handle but can't be cast to CEdit.
    CWnd* temporary = parent.GetDlgItem(7);
    EXPECT_EQ(temporary->m_hWnd, child);
    EXPECT_EQ(DYNAMIC_DOWNCAST(CEdit, temporary), nullptr);
    EXPECT_EQ(parent.GetDescendantWindow(7, TRUE), nullptr);

    CEdit edit;
    // The window's class is still "Own". It is the C++ object attached to it that decides whether
    // the cast succeeds.
    edit.SubclassWindow(child);
    EXPECT_EQ(DYNAMIC_DOWNCAST(CEdit, parent.GetDlgItem(7)), &edit);
    EXPECT_EQ(parent.GetDescendantWindow(7, TRUE), &edit);
}

TEST_F(WndTest, TemporaryObjectsOutliveTheHandlerThatHoldsThem)
{
    class Idler : public CWnd
    {
    public:
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            if (message != WM_APP)
                return CWnd::WindowProc(message, wParam, lParam);
            CWnd* desktop = GetDesktopWindow();
            // Idle work is where MFC frees temporary objects. This call comes from inside a
            // handler that still holds one, so it has to spare them.
            AfxGetThread()->OnIdle(1); // as a loop inside a handler does it
            EXPECT_EQ(desktop->m_hWnd, ::GetDesktopWindow());
            return 0;
        }
    } object;
    object.CreateEx(0, nullptr, u"", WS_POPUP, CRect(0, 0, 50, 50), nullptr, 0);
    object.SendMessage(WM_APP);
    EXPECT_GT(AfxGetThreadState()->m_windows.TemporaryCount(), 0u);
    // Now no handler is running, and the same work has to free them all.
    Idle();
    EXPECT_EQ(AfxGetThreadState()->m_windows.TemporaryCount(), 0u);
}

// --- Objects that end while they work

namespace
{

class Mortal : public CWnd
{
public:
    enum class End { DestroyWindow, Delete } end = End::DestroyWindow;

    explicit Mortal(End how) : end(how)
    {
        CreateEx(0, nullptr, u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, 50, 50), nullptr, 0);
    }
    ~Mortal() override { Log().push_back("deleted"); }

    // When the window's end is to end the object, this is the place to delete it, as it is the
    // last call for the window.
    void PostNcDestroy() override
    {
        if (end == End::DestroyWindow)
            delete this;
    }
    // Either way the object ends within its own handler. DestroyWindow() leads to PostNcDestroy(),
    // which deletes it, and delete takes the window along in the base destructor.
    void Die()
    {
        if (end == End::DestroyWindow)
            DestroyWindow();
        else
            delete this;
    }
    afx_msg void OnLButtonDown(UINT, CPoint) { Die(); }
    afx_msg void OnCommandDie() { Die(); }
    afx_msg void OnTimer(UINT_PTR) { Die(); }
    DECLARE_MESSAGE_MAP()
};

BEGIN_MESSAGE_MAP(Mortal, CWnd)
ON_WM_LBUTTONDOWN()
ON_WM_TIMER()
ON_COMMAND(100, &Mortal::OnCommandDie)
END_MESSAGE_MAP()

}

TEST_F(WndTest, ObjectsMayEndInTheirOwnHandlers)
{
    for (auto end : {Mortal::End::DestroyWindow, Mortal::End::Delete}) {
        // Keeps only the handle, since the object is gone after the click.
        HWND clicked = (new Mortal(end))->m_hWnd;
        test::Click(clicked, 5, 5);
        EXPECT_FALSE(IsWindow(clicked));

        HWND commanded = (new Mortal(end))->m_hWnd;
        SendMessageW(commanded, WM_COMMAND, 100, 0);
        EXPECT_FALSE(IsWindow(commanded));

        auto* timed = new Mortal(end);
        HWND window = timed->m_hWnd;
        timed->SetTimer(1, 20);
        // Waits longer than the timer's 20 milliseconds. The timer goes with its window, so it
        // fires once for the object.
        test::Pass(50);
        EXPECT_FALSE(IsWindow(window));
        // Three objects were made in this round, and each must be deleted exactly once.
        EXPECT_EQ(TakeLog(), (Lines{"deleted", "deleted", "deleted"}));
    }
}

TEST_F(WndTest, AnObjectStaysUntilTheHandlersOfItsMembersHaveReturned)
{
    struct Button : CWnd {
        BOOL OnCommand(WPARAM, LPARAM) override
        {
            // The parent deletes itself at its end, and this button is a member of it. The label
            // read afterwards exists only if the deletion waits until this handler has returned.
            GetParent()->DestroyWindow();
            Log().push_back(label);
            return TRUE;
        }
        std::string label = "the button goes on";
    };
    struct Dialog : CWnd {
        ~Dialog() override { Log().push_back("deleted"); }
        void PostNcDestroy() override { delete this; }
        Button button;
    };
    auto* dialog = new Dialog;
    ASSERT_TRUE(dialog->CreateEx(0, nullptr, u"", WS_POPUP, CRect(0, 0, 50, 50), nullptr, 0));
    ASSERT_TRUE(dialog->button.Create(nullptr, u"", WS_CHILD, CRect(0, 0, 20, 20), dialog, 1));
    dialog->button.SendMessage(WM_COMMAND, 100);
    EXPECT_EQ(TakeLog(), (Lines{"the button goes on", "deleted"}));

    // A command that goes through a frame to its view may close both.
    struct View : Dialog {
        BOOL OnCommand(WPARAM, LPARAM) override
        {
            GetParent()->DestroyWindow();
            Log().push_back("the view goes on");
            return TRUE;
        }
    };
    struct Frame : Dialog {
        // Calls the view directly and not through a message to its window, so the view must be
        // kept alive although no message of its own is being handled.
        BOOL OnCommand(WPARAM wParam, LPARAM lParam) override { return view->OnCommand(wParam, lParam); }
        View* view = new View;
    };
    auto* frame = new Frame;
    ASSERT_TRUE(frame->CreateEx(0, nullptr, u"", WS_POPUP, CRect(0, 0, 50, 50), nullptr, 0));
    ASSERT_TRUE(frame->view->Create(nullptr, u"", WS_CHILD, CRect(0, 0, 20, 20), frame, 1));
    frame->SendMessage(WM_COMMAND, 100);
    EXPECT_EQ(TakeLog(), (Lines{"the view goes on", "deleted", "deleted"}));

    // Handlers of others don't keep it.
    dialog = new Dialog;
    ASSERT_TRUE(dialog->CreateEx(0, nullptr, u"", WS_POPUP, CRect(0, 0, 50, 50), nullptr, 0));
    test::TestWindow other;
    // Here the handler belongs to a window that has nothing to do with the dialog, so the dialog
    // is deleted at once and must not be used after DestroyWindow().
    other.on[WM_APP] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
        dialog->DestroyWindow();
        Log().push_back("the other goes on");
        return 0;
    };
    ::SendMessageW(other, WM_APP, 0, 0);
    EXPECT_EQ(TakeLog(), (Lines{"deleted", "the other goes on"}));
}

TEST_F(WndTest, NobodyGoesOnWithAWindowThatItsHandlerEnded)
{
    struct Ending : CWnd {
        // FALSE says that the command wasn't handled, which would normally send it on to
        // DefWindowProc(). As the window is gone by then, it must not get there.
        BOOL OnCommand(WPARAM, LPARAM) override
        {
            DestroyWindow();
            return FALSE;
        }
        LRESULT DefWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            EXPECT_NE(message, UINT(WM_COMMAND));
            return CWnd::DefWindowProc(message, wParam, lParam);
        }
    };
    Ending object;
    ASSERT_TRUE(object.CreateEx(0, nullptr, u"", WS_POPUP, CRect(0, 0, 50, 50), nullptr, 0));
    object.SendMessage(WM_COMMAND, 100);
    EXPECT_EQ(object.m_hWnd, nullptr);
}

TEST_F(WndTest, AnExceptionEndsTheMessageAndNotTheProgram)
{
    class Thrower : public CWnd
    {
    public:
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            if (message == trap)
                AfxThrowUserException();
            return CWnd::WindowProc(message, wParam, lParam);
        }
        UINT trap = WM_CREATE;
    } object;
    // An exception in WM_CREATE must make the creation fail and leave the object without a handle,
    // so that it can be used again below.
    EXPECT_FALSE(object.CreateEx(0, nullptr, u"", WS_POPUP, CRect(0, 0, 50, 50), nullptr, 0));
    EXPECT_EQ(object.m_hWnd, nullptr);

    object.trap = WM_PAINT;
    ASSERT_TRUE(object.CreateEx(0, nullptr, u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, 50, 50), nullptr, 0));
    object.UpdateWindow();
    // The handler threw before anything was painted. The area has to be marked as valid all the
    // same, because Windows sends WM_PAINT for as long as some of it isn't.
    EXPECT_FALSE(object.GetUpdateRect(nullptr)); // or it would be asked to paint for ever
}

// --- Notifications come back to the control first

namespace
{

class Control : public CWnd
{
public:
    void OnChange() { Log().push_back("control: change"); }
    // FALSE lets the parent have the notification as well, while OnChange() keeps it by the kind
    // of its map entry.
    BOOL OnUpdate()
    {
        Log().push_back("control: update");
        return FALSE;
    }
    void OnNotification(NMHDR*, LRESULT* result)
    {
        Log().push_back("control: notify");
        *result = 5;
    }
    // The text colour is set in the DC that the parent was given, and the brush becomes the
    // parent's answer. A null brush leaves the answer to the parent.
    HBRUSH CtlColor(CDC* dc, UINT type)
    {
        EXPECT_EQ(type, UINT(CTLCOLOR_EDIT));
        dc->SetTextColor(RGB(1, 2, 3));
        return color;
    }
    HBRUSH color = HBRUSH(GetStockObject(WHITE_BRUSH));
    DECLARE_MESSAGE_MAP()
};

BEGIN_MESSAGE_MAP(Control, CWnd)
ON_CONTROL_REFLECT(EN_CHANGE, &Control::OnChange)
ON_CONTROL_REFLECT_EX(EN_UPDATE, &Control::OnUpdate)
ON_NOTIFY_REFLECT(-900, &Control::OnNotification)
ON_WM_CTLCOLOR_REFLECT()
END_MESSAGE_MAP()

class Parent : public CWnd
{
public:
    void OnChange() { Log().push_back("parent: change"); }
    void OnUpdate() { Log().push_back("parent: update"); }
    void OnNotification(NMHDR*, LRESULT*) { Log().push_back("parent: notify"); }
    // The range in the map covers all ids of 16 bits, so the id is passed in. TRUE ends the search
    // for a handler.
    BOOL OnTip(UINT id, NMHDR*, LRESULT*)
    {
        Log().push_back("parent: tip " + std::to_string(id));
        return TRUE;
    }
    DECLARE_MESSAGE_MAP()
};

BEGIN_MESSAGE_MAP(Parent, CWnd)
ON_EN_CHANGE(7, &Parent::OnChange)
ON_CONTROL(EN_UPDATE, 7, &Parent::OnUpdate)
ON_NOTIFY(-900, 7, &Parent::OnNotification)
ON_NOTIFY_EX_RANGE(-901, 0, 0xFFFF, &Parent::OnTip)
END_MESSAGE_MAP()

}

TEST_F(WndTest, NotificationsGoToTheControlAndOnOnlyWhenItSaysSo)
{
    Parent parent;
    parent.CreateEx(0, nullptr, u"", WS_POPUP, CRect(0, 0, 50, 50), nullptr, 0);
    Control control;
    control.Create(nullptr, u"", WS_CHILD, CRect(0, 0, 9, 9), &parent, 7);

    // Sent by hand as a control would send it: the id is in the lower half, the code in the upper
    // half, and the control's handle in lParam.
    parent.SendMessage(WM_COMMAND, MAKEWPARAM(7, EN_CHANGE), LPARAM(control.m_hWnd));
    parent.SendMessage(WM_COMMAND, MAKEWPARAM(7, EN_UPDATE), LPARAM(control.m_hWnd));
    NMHDR header{control.m_hWnd, 7, UINT(-900)};
    // The 5 was set by the control's handler and has to come back as the result of the parent's
    // message.
    EXPECT_EQ(parent.SendMessage(WM_NOTIFY, 7, LPARAM(&header)), 5);
    // The control has no entry for this code, so it goes to the parent's range handler.
    header.code = UINT(-901);
    parent.SendMessage(WM_NOTIFY, 7, LPARAM(&header));
    // The change stops at the control, the update reaches both because the control returned FALSE,
    // and the notification stops there too. Only the last code goes to the parent alone.
    EXPECT_EQ(TakeLog(),
              (Lines{"control: change", "control: update", "parent: update", "control: notify", "parent: tip 7"}));

    CClientDC dc(&parent);
    auto brush = HBRUSH(parent.SendMessage(WM_CTLCOLOREDIT, WPARAM(dc.m_hDC), LPARAM(control.m_hWnd)));
    EXPECT_EQ(brush, control.color);
    EXPECT_EQ(dc.GetTextColor(), COLORREF(RGB(1, 2, 3)));
    control.color = nullptr; // no opinion: the system's colours
    EXPECT_NE(parent.SendMessage(WM_CTLCOLOREDIT, WPARAM(dc.m_hDC), LPARAM(control.m_hWnd)), 0);
}
