/*
 * Builds a small single-document program, with its document, frame and view, and checks how they
 * work together: focus, commands from keys and menus, idle-time updates, floating windows and
 * shutdown. The handlers write lines to a shared log; TakeLog hands them over and empties it, so a
 * check sees what came since the one before. FrameTest does the set-up, makes an accelerator table
 * and puts away the start-up lines before a test begins.
 */
#include <list>
#include <thread>

#include "platform/com/AccessibleTraits.h"
#include "platform/mfc/State.h"
#include "support/Program.h"

namespace
{

// idBold is carried out by the document while the view reports its state; idGrey has a handler in
// the frame, which also disables it; idNobody has no handler here.
constexpr UINT idBold = 0x8001;
constexpr UINT idGrey = 0x8002;
constexpr UINT idNobody = 0x8003;
constexpr UINT idApplication = 0x8004;

class Document : public CDocument
{
    DECLARE_DYNCREATE(Document)
public:
    void OnBold() { Log().push_back("document: bold"); }
    DECLARE_MESSAGE_MAP()
};
IMPLEMENT_DYNCREATE(Document, CDocument)

BEGIN_MESSAGE_MAP(Document, CDocument)
ON_COMMAND(idBold, &Document::OnBold)
END_MESSAGE_MAP()

class View : public CView
{
    DECLARE_DYNCREATE(View)
public:
    void OnDraw(CDC* dc) override { dc->FillSolidRect(0, 0, 4000, 4000, RGB(10, 200, 30)); }
    void OnInitialUpdate() override
    {
        Log().push_back("view: initial update");
        CView::OnInitialUpdate();
    }
    // What an edit control does: keys that mean something to it go past the accelerators.
    BOOL PreTranslateMessage(MSG* message) override
    {
        // TRUE ends the handling of the message before accelerators are tried, so Delete reaches
        // the document as a command while isEditing is false and stays in the view while it is
        // true.
        if (message->message != UINT(WM_KEYDOWN) || message->wParam != WPARAM(VK_DELETE) || !isEditing)
            return CView::PreTranslateMessage(message);
        Log().push_back("view: edit key");
        return TRUE;
    }
    void OnKeyDown(UINT key, UINT, UINT)
    {
        // Ctrl arrives as a key of its own before the B of Ctrl+B and would add a line to the log.
        if (key != UINT(VK_CONTROL))
            Log().push_back("view: key");
    }
    void OnUpdateBold(CCmdUI* ui)
    {
        ui->Enable();
        ui->SetCheck(isBold);
    }
    bool isBold = true;
    bool isEditing = false;
    DECLARE_MESSAGE_MAP()
};
IMPLEMENT_DYNCREATE(View, CView)

BEGIN_MESSAGE_MAP(View, CView)
ON_WM_KEYDOWN()
ON_UPDATE_COMMAND_UI(idBold, &View::OnUpdateBold)
END_MESSAGE_MAP()

class Frame : public CFrameWnd
{
    DECLARE_DYNCREATE(Frame)
public:
    void OnGrey() { Log().push_back("frame: grey"); }
    void OnUpdateGrey(CCmdUI* ui) { ui->Enable(FALSE); }
    DECLARE_MESSAGE_MAP()
};
IMPLEMENT_DYNCREATE(Frame, CFrameWnd)

BEGIN_MESSAGE_MAP(Frame, CFrameWnd)
ON_COMMAND(idGrey, &Frame::OnGrey)
ON_UPDATE_COMMAND_UI(idGrey, &Frame::OnUpdateGrey)
END_MESSAGE_MAP()

}

class FrameTest : public Program
{
public:
    FrameTest()
    {
        app.AddDocTemplate(
            new CSingleDocTemplate(0x7001, RUNTIME_CLASS(Document), RUNTIME_CLASS(Frame), RUNTIME_CLASS(View)));
        app.OnFileNew();
        frame = static_cast<Frame*>(app.m_pMainWnd);
        view = static_cast<View*>(frame->GetActiveView());
        ACCEL entries[] = {
            {FVIRTKEY | FCONTROL, 'B', idBold}, {FVIRTKEY, VK_DELETE, idBold}, {FVIRTKEY, VK_F5, idGrey}};
        // keys stays with the fixture because a test takes the table away from the frame for a
        // while, and the frame may be gone when the destructor frees it.
        frame->m_hAccelTable = keys = CreateAcceleratorTableW(entries, 3);
        test::Settle();
        start = TakeLog();
    }
    ~FrameTest() override { DestroyAcceleratorTable(keys); }

    HACCEL keys;
    Frame* frame;
    View* view;
    Lines start;
};

TEST_F(FrameTest, NewMakesDocumentFrameAndActiveView)
{
    ASSERT_NE(view, nullptr);
    EXPECT_EQ(start, Lines{"view: initial update"});
    EXPECT_EQ(frame->GetActiveDocument(), view->GetDocument());
    EXPECT_EQ(GetFocus(), view->m_hWnd);
    EXPECT_TRUE(frame->IsWindowVisible());
    CString title;
    frame->GetWindowText(title);
    EXPECT_EQ(title, u"Untitled");

    CRect inside, pane;
    frame->GetClientRect(&inside);
    view->GetWindowRect(&pane);
    frame->ScreenToClient(&pane);
    EXPECT_TRUE(pane == inside);
}

TEST_F(FrameTest, AProgramStartsInItsDocumentThoughAPaneTookTheFocusMeanwhile)
{
    CWnd pane;
    pane.Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 50), frame, 1);
    pane.SetFocus();
    frame->InitialUpdateFrame(view->GetDocument(), TRUE);
    EXPECT_EQ(GetFocus(), pane.m_hWnd) << "the next document leaves the focus alone";
    // InitialUpdateFrame uses up m_nCmdShow when it first shows the main window. Setting it again
    // makes the next call count as the start of the program, where the focus belongs to the view.
    app.m_nCmdShow = SW_SHOWNORMAL;
    frame->InitialUpdateFrame(view->GetDocument(), TRUE);
    EXPECT_EQ(GetFocus(), view->m_hWnd);

    frame->ShowWindow(SW_HIDE); // as a further window of the program is at first
    pane.SetFocus();
    frame->InitialUpdateFrame(view->GetDocument(), TRUE);
    EXPECT_EQ(GetFocus(), view->m_hWnd);
}

TEST_F(FrameTest, CommandsArriveOnceWhereverTheyComeFrom)
{
    test::Key({VK_CONTROL, 'B'});
    EXPECT_EQ(TakeLog(), Lines{"document: bold"});
    frame->SendMessage(WM_COMMAND, idBold);
    EXPECT_EQ(TakeLog(), Lines{"document: bold"});
    test::Key(VK_F6); // nobody's accelerator
    EXPECT_EQ(TakeLog(), Lines{"view: key"});

    // The same key is an accelerator, or the view's own while it edits.
    test::Key(VK_DELETE);
    view->isEditing = true;
    test::Key(VK_DELETE);
    EXPECT_EQ(TakeLog(), (Lines{"document: bold", "view: edit key"}));

    // A key whose command is disabled does nothing.
    test::Key(VK_F5);
    EXPECT_TRUE(TakeLog().empty());

    // The table is read at every key.
    frame->m_hAccelTable = nullptr;
    test::Key(VK_F5);
    EXPECT_EQ(TakeLog(), Lines{"view: key"});
    frame->m_hAccelTable = keys;
}

TEST_F(FrameTest, OnlyFramesWithoutKeysOfTheirOwnKnowThoseOfTheMainOne)
{
    // With resource 0 the second frame has no keys of its own and Delete finds the main frame's
    // table; with 0x7002 it doesn't, and the log stays empty.
    for (UINT resource : {0u, 0x7002u}) {
        // A CFrameWnd deletes itself when its window is destroyed, hence new without delete.
        auto* second = new CFrameWnd;
        ASSERT_TRUE(second->Create(nullptr, u"Letter"));
        second->m_nIDHelp = resource;
        second->SetFocus();
        test::Key(VK_DELETE);
        EXPECT_EQ(TakeLog(), resource ? Lines{} : Lines{"document: bold"});
        second->DestroyWindow();
    }
}

TEST_F(FrameTest, QuestionsStandOverTheFrameWhereTheUserWorks)
{
    auto* second = new CFrameWnd;
    ASSERT_TRUE(second->Create(nullptr, u"Letter", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(500, 0, 900, 300)));
    CWnd search;
    search.CreateEx(0, u"Static", u"", WS_POPUP | WS_CAPTION | WS_VISIBLE, CRect(600, 50, 700, 100), second, 0);
    search.SetActiveWindow();
    EXPECT_EQ(CWnd::GetSafeOwner(), &search) << "also in a dialog of that frame";
    search.DestroyWindow();

    const CPushRoutingFrame command(second);
    {
        // Puts second into force once more and, at the end of the block, brings back what was
        // there before, which is second again, by then destroyed. The owner found afterwards must
        // be the main frame, not that one.
        const CPushRoutingFrame closing(second);
        second->DestroyWindow();
    }
    EXPECT_EQ(CWnd::GetSafeOwner(), frame) << "the command has closed its frame";
}

TEST_F(FrameTest, SubMenusAreKnownAfterTheyWereDetached)
{
    CMenu menu, popup;
    menu.CreatePopupMenu();
    popup.CreatePopupMenu();
    popup.AppendMenu(MF_STRING, idBold, u"Item");
    // Detach gives up popup's hold on the handle, so its destructor leaves alone the menu that now
    // belongs to its parent.
    menu.AppendMenu(MF_POPUP, UINT_PTR(popup.Detach()), u"Popup");
    // The CMenu from GetSubMenu loses its handle here; FromHandle has to supply an object that
    // holds it again.
    const HMENU detached = menu.GetSubMenu(0)->Detach();
    ASSERT_EQ(CMenu::FromHandle(detached)->m_hMenu, detached);
    frame->SendMessage(WM_INITMENUPOPUP, WPARAM(detached), 0); // which had never ended
    EXPECT_EQ(::GetMenuState(detached, idBold, MF_BYCOMMAND), MF_CHECKED);
}

TEST_F(FrameTest, MenusShowTheStateOfTheirCommands)
{
    CMenu menu;
    menu.CreatePopupMenu();
    for (UINT id : {idBold, idGrey, idNobody, UINT(ID_APP_EXIT)})
        menu.AppendMenu(MF_STRING, id, u"Item");
    frame->SendMessage(WM_INITMENUPOPUP, WPARAM(menu.m_hMenu), 0);
    EXPECT_EQ(menu.GetMenuState(idBold, MF_BYCOMMAND), MF_CHECKED);
    EXPECT_EQ(menu.GetMenuState(idGrey, MF_BYCOMMAND) & MF_GRAYED, MF_GRAYED);
    EXPECT_EQ(menu.GetMenuState(idNobody, MF_BYCOMMAND) & MF_GRAYED, MF_GRAYED);
    // MF_ENABLED is 0, so equality also rules out a check mark. The application handles this
    // command, so it isn't greyed.
    EXPECT_EQ(menu.GetMenuState(ID_APP_EXIT, MF_BYCOMMAND), MF_ENABLED);

    view->isBold = false;
    // Stops the greying of commands without a handler. idNobody was greyed by the first round, so
    // it is enabled by hand and must stay so; idBold is still updated by its handler.
    frame->m_bAutoMenuEnable = FALSE;
    menu.EnableMenuItem(idNobody, MF_BYCOMMAND | MF_ENABLED);
    frame->SendMessage(WM_INITMENUPOPUP, WPARAM(menu.m_hMenu), 0);
    EXPECT_EQ(menu.GetMenuState(idBold, MF_BYCOMMAND), MF_UNCHECKED);
    EXPECT_EQ(menu.GetMenuState(idNobody, MF_BYCOMMAND), MF_ENABLED);
}

namespace
{

// A bar with two things that look like buttons.
class Bar : public CWnd
{
public:
    explicit Bar(CFrameWnd* frame)
    {
        Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(), frame, AFX_IDW_TOOLBAR);
        // A list builds each button in place and leaves it there, so references such as box in the
        // idle test stay good.
        for (UINT id : {idBold, idGrey})
            buttons.emplace_back(WS_CHILD | WS_VISIBLE, RECT{0, 0, 20, 20}, m_hWnd, id);
    }
    LRESULT OnIdle(WPARAM disable, LPARAM)
    {
        UpdateDialogControls(GetParentFrame(), BOOL(disable));
        return 0;
    }
    // Takes a strip 30 high off the top of the space that the frame shares out: a rect from top 0
    // leaves the view to start at 30. Without hDWP the frame is just measuring, so nothing moves
    // but the strip still counts.
    LRESULT OnSizeParent(WPARAM, LPARAM lParam)
    {
        auto* layout = reinterpret_cast<AFX_SIZEPARENTPARAMS*>(lParam);
        if (layout->hDWP)
            layout->hDWP = DeferWindowPos(layout->hDWP, m_hWnd, nullptr, layout->rect.left, layout->rect.top,
                                          layout->rect.right - layout->rect.left, 30, SWP_NOZORDER | SWP_NOACTIVATE);
        layout->rect.top += 30;
        return 0;
    }
    struct Button : test::TestWindow {
        Button(DWORD style, const RECT& rect, HWND parent, UINT id) : TestWindow(style, rect, parent)
        {
            SetWindowLongPtrW(*this, GWLP_ID, id);
            // Windows that don't call themselves buttons get neither a check mark nor the
            // disabling of commands without a handler.
            on[WM_GETDLGCODE] = [](HWND, WPARAM, LPARAM) { return DLGC_BUTTON; };
        }
    };
    std::list<Button> buttons;
    DECLARE_MESSAGE_MAP()
};

BEGIN_MESSAGE_MAP(Bar, CWnd)
ON_MESSAGE(WM_IDLEUPDATECMDUI, &Bar::OnIdle)
ON_MESSAGE(WM_SIZEPARENT, &Bar::OnSizeParent)
END_MESSAGE_MAP()

}

TEST_F(FrameTest, IdleTimeUpdatesBarsAndLayout)
{
    Bar bar(frame);
    Idle();
    EXPECT_TRUE(IsWindowEnabled(bar.buttons.front()));
    ASSERT_TRUE(bar.buttons.front().Last(BM_SETCHECK));
    EXPECT_EQ(bar.buttons.front().Last(BM_SETCHECK)->wParam, 1u);
    EXPECT_FALSE(IsWindowEnabled(bar.buttons.back()));
    // A check box is no command, also where it draws itself.
    test::TestWindow& box = bar.buttons.back();
    SetWindowLongPtrW(box, GWLP_ID, idNobody);
    SetWindowLongPtrW(box, GWL_STYLE, GetWindowLongPtrW(box, GWL_STYLE) | BS_OWNERDRAW);
    for (bool isCheck : {false, true}) {
        // Captures isCheck by value, as the handler stays in place when this round's variable is
        // gone.
        box.on[WM_GETTRAITS] = [=](HWND, WPARAM, LPARAM lParam) {
            reinterpret_cast<AccessibleTraits*>(lParam)->role = isCheck ? ROLE_SYSTEM_CHECKBUTTON : 0;
            return 0;
        };
        // The first round leaves the box disabled; without this the second couldn't show that a
        // check box is left alone.
        EnableWindow(box, TRUE);
        Idle();
        EXPECT_EQ(IsWindowEnabled(box) != FALSE, isCheck);
    }

    // Puts the layout off until idle time, so the pane is measured after Idle.
    frame->DelayRecalcLayout();
    Idle();
    CRect pane, inside;
    view->GetWindowRect(&pane);
    frame->ScreenToClient(&pane);
    frame->GetClientRect(&inside);
    EXPECT_EQ(pane.top, 30);
    EXPECT_EQ(pane.bottom, inside.bottom);
    CPoint middle = pane.CenterPoint();
    frame->ClientToScreen(&middle);
    EXPECT_EQ(test::TakeScreen().At(middle.x, middle.y), COLORREF(RGB(10, 200, 30)));
}

TEST_F(FrameTest, TheStatusBarForgetsAnItemThatIsChosenAsSoonAsSelected)
{
    CWnd bar;
    bar.Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(), frame, AFX_IDW_STATUS_BAR);
    frame->SendMessage(WM_SETMESSAGESTRING, 0, LPARAM(u"Ready"));
    CMenu menu;
    menu.CreatePopupMenu();
    frame->SendMessage(WM_MENUSELECT, idBold, LPARAM(menu.m_hMenu));
    frame->SendMessage(WM_MENUSELECT, MAKEWPARAM(0, 0xFFFF), 0);
    frame->SendMessage(WM_SETMESSAGESTRING, 0, LPARAM(u"Saved")); // by the command
    // Work that the selection left in the queue runs here and must not cover the newer text.
    test::Settle();
    CString text;
    bar.GetWindowText(text);
    EXPECT_EQ(text, u"Saved");
}

TEST_F(FrameTest, FloatingWindowsKeepTheFrameActive)
{
    auto* tool = new CMiniFrameWnd;
    // MFS_SYNCACTIVE ties the tool's activation to the frame's, so activating the tool sets
    // WF_STAYACTIVE in the frame.
    ASSERT_TRUE(tool->Create(nullptr, u"Tool", WS_POPUP | WS_CAPTION | WS_VISIBLE | MFS_SYNCACTIVE,
                             CRect(300, 300, 400, 400), frame));
    tool->SetActiveWindow();
    EXPECT_TRUE(frame->m_nFlags & WF_STAYACTIVE);
    frame->SetActiveWindow();

    // A modal dialog over the frame stops what floats around it.
    frame->EnableWindow(FALSE);
    EXPECT_FALSE(tool->IsWindowEnabled());
    frame->EnableWindow(TRUE);
    EXPECT_TRUE(tool->IsWindowEnabled());
    tool->DestroyWindow();
}

TEST_F(FrameTest, TheFrameIsActiveWithItsPaneOnly)
{
    struct Pane : CWnd {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            return message == WM_FLOATSTATUS ? (wParam & FS_SYNCACTIVE) != 0
                                             : CWnd::WindowProc(message, wParam, lParam);
        }
    } pane;
    test::TestWindow other;
    pane.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(300, 300, 400, 400), frame, 0);
    // The second round shows that the flag is set again after it was cleared.
    for (int round = 0; round < 2; ++round) {
        pane.SetActiveWindow();
        EXPECT_TRUE(frame->m_nFlags & WF_STAYACTIVE);
        SetActiveWindow(other);
        EXPECT_FALSE(frame->m_nFlags & WF_STAYACTIVE);
    }
    pane.DestroyWindow();
}

namespace
{

// Whoever uses it after its end falls over it at once.
class ClosingFrame : public CMiniFrameWnd
{
public:
    static void* operator new(size_t size) { return ::operator new(size); }
    static void operator delete(void* memory, size_t size)
    {
        // volatile keeps these writes from being dropped as useless just before the memory is
        // freed. The size is that of the whole object, as the destructor is virtual.
        auto* bytes = static_cast<volatile BYTE*>(memory);
        std::fill(bytes, bytes + size, BYTE(0xEE));
        ::operator delete(memory);
    }
};

}

TEST_F(FrameTest, AFrameMayCloseWhileItIsActivated)
{
    auto* tool = new ClosingFrame;
    ASSERT_TRUE(tool->Create(nullptr, u"Tool", WS_POPUP | WS_CAPTION | WS_VISIBLE, CRect(300, 300, 400, 400), frame));
    HWND window = tool->m_hWnd;
    // A calendar closes when it loses the focus, and takes its shadow along.
    test::TestWindow calendar(WS_POPUP | WS_VISIBLE);
    // Activating the tool takes the focus from the calendar, and this handler destroys the tool in
    // the middle of it. Since the frame deletes itself, a use of it further on would meet the 0xEE
    // bytes.
    calendar.on[WM_KILLFOCUS] = [&](HWND, WPARAM, LPARAM) -> LRESULT { return ::DestroyWindow(window), 0; };
    ::SetFocus(calendar);
    ::SetFocus(window);
    EXPECT_FALSE(::IsWindow(window));
}

TEST_F(FrameTest, AFloatingFieldMayKeepTheFocus)
{
    struct Field : CWnd {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // The limit of 50 ends the struggle if the frame keeps taking the focus back.
            if (message == WM_KILLFOCUS && ++losses < 50)
                SetFocus();
            return CWnd::WindowProc(message, wParam, lParam);
        }
        int losses = 0;
    } field;
    field.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(300, 300, 400, 400), frame, 0);
    field.SetFocus();
    frame->SetActiveWindow();
    EXPECT_LT(field.losses, 5);
    EXPECT_EQ(GetFocus(), field.m_hWnd);
    // From now on a lost focus isn't fetched back, so the field can be destroyed.
    field.losses = 50;
    field.DestroyWindow();
}

TEST_F(FrameTest, OtherThreadsFindTheMainWindow)
{
    const CWnd* found = nullptr;
    // The new thread has no main window of its own, so the application's must be found. join comes
    // before found is read.
    std::thread([&] { found = AfxGetMainWnd(); }).join();
    EXPECT_EQ(found, frame);
}

TEST_F(FrameTest, AFileIsOpenedWhateverFollowsOnTheCommandLine)
{
    CCommandLineInfo info; // a program keeps its own switches to itself
    // The last argument says that more parameters follow; the file must be noted as the command
    // even so.
    info.ParseParam(u"plan", FALSE, FALSE);
    EXPECT_EQ(info.m_nShellCommand, CCommandLineInfo::FileOpen);
}

TEST_F(FrameTest, BarsFollowBesideADrawingThatNeverRests)
{
    Bar bar(frame);
    HWND grey = bar.buttons.back();
    test::TestWindow drawing;
    int drawn = 0;
    // Each tick uses up 20 while the timer runs at 10, so the next one is due at once and the
    // queue gets no rest. The bars must be updated all the same: grey is enabled at the first tick
    // and has to be disabled again by the fiftieth.
    drawing.on[WM_TIMER] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
        platform::MoveClock(20); // longer than until the next one
        if (++drawn == 1)
            EnableWindow(grey, TRUE);
        if (drawn == 50) {
            EXPECT_FALSE(IsWindowEnabled(grey));
            frame->PostMessage(WM_CLOSE);
        }
        return 0;
    };
    SetTimer(drawing, 1, 10, nullptr);
    app.Run();
}

TEST_F(FrameTest, ClosingTheMainFrameEndsTheProgram)
{
    // The frame object is deleted with its window, so the handle is kept to ask about it
    // afterwards.
    HWND window = frame->m_hWnd;
    test::Later([=] { PostMessageW(window, WM_CLOSE, 0, 0); });
    EXPECT_EQ(app.Run(), 0);
    EXPECT_FALSE(IsWindow(window));
    // No pointer to the deleted frame may stay behind.
    EXPECT_EQ(app.m_pMainWnd, nullptr);
    EXPECT_EQ(AfxGetThreadState()->m_pFirstFrame, nullptr);
}
