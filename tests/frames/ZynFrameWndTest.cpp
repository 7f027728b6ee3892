/*
 * Drives a frame window on a simulated desktop and checks how it shares its area among bars and
 * views, where the focus goes between panes, toolbar fields and other programs, and how themes
 * draw its caption, border and shadow. The fixture puts the frame at a fixed place on the screen,
 * so tests can click at plain coordinates. Work for the time a message box or menu is open is
 * queued before it opens. The frame is deleted with its window, while bars and panes are local to
 * a test, which is why many tests destroy the frame before they end.
 */
#include "frames/ZynFrameWnd.h"

#include "app/ZynWinApp.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynStatusBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarDateTimeCtrl.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "controls/ZynCheckListBox.h"
#include "controls/ZynSplitterWnd.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynMessageLightBox.h"
#include "editor/ZynEditView.h"
#include "frames/ZynFrameShadow.h"
#include "frames/ZynScrollView.h"
#include "grid/ZynGridCtrl.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynToolBox.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/user/Window.h"
#include "ribbon/ZynRibbonBar.h"
#include "support/Picture.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Draws captions itself.
class Painted : public CZynVisualManager
{
    DECLARE_DYNCREATE(Painted)

public:
    BOOL DrawsFrameNcArea() override { return TRUE; }
    // Three such buttons take the right-hand 120 pixels of the caption, which the hit tests at 20,
    // 60 and 100 from the right edge rely on.
    CSize GetCaptionButtonSize() override { return CSize(40, 20); }
    BOOL DrawFrameNcArea(CWnd* window, CRect) override
    {
        CWindowDC dc(window);
        CRect rect;
        window->GetWindowRect(rect);
        dc.FillSolidRect(0, 0, rect.Width(), 4, RGB(200, 0, 0));
        return TRUE;
    }
};
IMPLEMENT_DYNCREATE(Painted, CZynVisualManager)

class Sheet : public CView
{
    DECLARE_DYNCREATE(Sheet)

public:
    int themeChanges = 0;

protected:
    void OnDraw(CDC*) override {}
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        themeChanges += message == ZYLM_CHANGEVISUALMANAGER;
        return CView::WindowProc(message, wParam, lParam);
    }
};
IMPLEMENT_DYNCREATE(Sheet, CView)

class Letter : public CDocument
{
    DECLARE_DYNCREATE(Letter)
};
IMPLEMENT_DYNCREATE(Letter, CDocument)

class LetterFrame : public CZynFrameWnd
{
    DECLARE_DYNCREATE(LetterFrame)

public:
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override
    {
        // MFC sends other codes through here too, such as the one for updating a menu item, so the
        // code is compared as well as the id.
        m_nNew += id == ID_FILE_NEW && code == CN_COMMAND;
        return CZynFrameWnd::OnCmdMsg(id, code, extra, handlerInfo);
    }
    int m_nNew = 0;
};
IMPLEMENT_DYNCREATE(LetterFrame, CZynFrameWnd)

struct ZynFrameWndTest : Program {
    ZynFrameWndTest() : frame(new CZynFrameWnd)
    {
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 700, 500));
        // Kept beside the pointer, since the frame object deletes itself with its window and a
        // test may still ask whether the window exists.
        window = frame->m_hWnd;
        frame->ShowWindow(SW_SHOW);
        test::Settle();
    }
    ~ZynFrameWndTest() override
    {
        // Several tests destroy the frame themselves. The map of permanent handles then no longer
        // has the window, and the stale pointer is not touched.
        if (CWnd::FromHandlePermanent(window))
            frame->DestroyWindow();
        Wear(nullptr);
        CZynVisualManager::DestroyInstance(FALSE);
    }

    static void Wear(CRuntimeClass* theme)
    {
        CZynVisualManager::SetManagerClass(theme);
        test::Settle();
    }
    // Counts from the frame's right edge at 700 and its top at 100: HitTest(60, 12) asks about the
    // screen point (640, 112).
    UINT HitTest(int fromRight, int fromTop) const
    {
        return UINT(::SendMessageW(window, WM_NCHITTEST, 0, MAKELPARAM(700 - fromRight, 100 + fromTop)));
    }

    CZynFrameWnd* frame;
    HWND window = nullptr;
};

}

TEST_F(ZynFrameWndTest, GivesTheViewWhatTheBarsLeave)
{
    CZynStatusBar bar;
    ASSERT_TRUE(bar.Create(frame));
    CWnd view;
    // This id marks the child that MFC's layout stretches over what the bars leave. The view
    // starts with 1 by 1 pixel, so its later size comes from the layout.
    view.Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 1, 1), frame, AFX_IDW_PANE_FIRST);
    frame->RecalcLayout();
    CRect client, rectBar, rectView;
    frame->GetClientRect(client);
    bar.GetWindowRect(rectBar);
    view.GetWindowRect(rectView);
    EXPECT_GT(rectBar.Height(), 10);
    EXPECT_EQ(rectView.Width(), client.Width());
    EXPECT_EQ(rectView.Height(), client.Height() - rectBar.Height());

    frame->SendMessage(WM_COMMAND, ID_VIEW_STATUS_BAR);
    view.GetWindowRect(rectView);
    EXPECT_EQ(rectView.Height(), client.Height());
    frame->DestroyWindow(); // before the bar's object
}

TEST_F(ZynFrameWndTest, AToolboxStaysWhenAToolIsPicked)
{
    CZynToolBoxEx box; // with the number of the command that shows and hides it
    box.Create(u"Tools", frame, CRect(0, 0, 150, 200), TRUE, ID_VIEW_TOOLBAR, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    frame->GetDockManager()->DockControlBar(&box);
    box.AddToolPage(u"Fields")->AddTool(u"Text", -1, 1);
    // If the pick reached the frame as a command with the pane's id, it would hide the toolbox
    // just like the command sent further down.
    box.GetToolPage(0)->ClickTool(0);
    test::Settle();
    EXPECT_TRUE(box.IsVisible());
    frame->SendMessage(WM_COMMAND, ID_VIEW_TOOLBAR);
    EXPECT_FALSE(box.IsVisible());
    frame->DestroyWindow(); // before the pane's object
}

TEST_F(ZynFrameWndTest, TheKeyForTheNextPaneLeadsThroughASplitterAndTheDockedPanes)
{
    CZynDockingControlBar pane;
    ASSERT_TRUE(pane.Create(u"Pane", frame, CRect(0, 0, 150, 150), TRUE, 101, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT));
    pane.EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->DockControlBar(&pane);
    CZynSplitterWnd splitter;
    // Without wrapping, the splitter gives the focus on at its last view instead of returning to
    // its first, so the docked pane gets its turn.
    splitter.m_bWrapActivation = FALSE;
    ASSERT_TRUE(splitter.CreateStatic(frame, 1, 2));
    CCreateContext context;
    for (int column : {0, 1})
        ASSERT_TRUE(splitter.CreateView(0, column, RUNTIME_CLASS(Sheet), CSize(100, 100), &context));
    frame->RecalcLayout();
    frame->SetActiveView(static_cast<CView*>(splitter.GetPane(0, 0)));

    const auto press = [&](UINT command) {
        frame->SendMessage(WM_COMMAND, MAKEWPARAM(command, 1));
        const HWND focus = ::GetFocus();
        return focus == pane.m_hWnd                      ? "pane"
               : focus == splitter.GetPane(0, 0)->m_hWnd ? "first"
               : focus == splitter.GetPane(0, 1)->m_hWnd ? "second"
                                                         : "nothing";
    };
    std::string way;
    // From the first view, three steps forward go second, pane, first, and three back go pane,
    // second, first, so both directions close the circle.
    for (UINT command : {ID_NEXT_PANE, ID_NEXT_PANE, ID_NEXT_PANE, ID_PREV_PANE, ID_PREV_PANE, ID_PREV_PANE})
        way += std::string(press(command)) + " ";
    EXPECT_EQ(way, "second pane first pane second first ");

    // The second pane is a splitter itself.
    splitter.GetPane(0, 1)->DestroyWindow();
    CZynSplitterWnd inner;
    inner.m_bWrapActivation = FALSE;
    // Takes the id of the cell whose view was just destroyed, since a splitter finds its panes by
    // that id.
    ASSERT_TRUE(inner.CreateStatic(&splitter, 2, 1, WS_CHILD | WS_VISIBLE, UINT(splitter.IdFromRowCol(0, 1))));
    for (int row : {0, 1})
        ASSERT_TRUE(inner.CreateView(row, 0, RUNTIME_CLASS(Sheet), CSize(100, 100), &context));
    frame->RecalcLayout();
    const auto follow = [&](UINT command) {
        std::string places;
        // There are four places, so the fifth step shows where the circle closes. A call goes on
        // from where the one before ended: the forward one ends on upper, and the first step back
        // leads to first.
        for (int i = 0; i < 5; i++) {
            frame->SendMessage(WM_COMMAND, MAKEWPARAM(command, 1));
            const HWND focus = ::GetFocus();
            places += focus == pane.m_hWnd                      ? "pane "
                      : focus == splitter.GetPane(0, 0)->m_hWnd ? "first "
                      : focus == inner.GetPane(0, 0)->m_hWnd    ? "upper "
                      : focus == inner.GetPane(1, 0)->m_hWnd    ? "lower "
                                                                : "nothing ";
        }
        return places;
    };
    EXPECT_EQ(follow(ID_NEXT_PANE), "upper lower pane first upper ");
    EXPECT_EQ(follow(ID_PREV_PANE), "first pane lower upper first ");
    // Wrapping leaves the docked pane out: the circle has the three places first, upper and lower.
    // The inner splitter still lets go at its end, although its own flag is set as well.
    splitter.m_bWrapActivation = inner.m_bWrapActivation = TRUE;
    EXPECT_EQ(follow(ID_NEXT_PANE), "upper lower first upper lower ");
    EXPECT_EQ(follow(ID_PREV_PANE), "upper first lower upper first ");
    frame->DestroyWindow(); // before the bar's object
}

TEST_F(ZynFrameWndTest, WithoutADocumentAllViewsHearOfAnotherTheme)
{
    CZynSplitterWnd splitter;
    ASSERT_TRUE(splitter.CreateStatic(frame, 1, 2));
    CCreateContext context;
    for (int column : {0, 1})
        ASSERT_TRUE(splitter.CreateView(0, column, RUNTIME_CLASS(Sheet), CSize(100, 100), &context));
    context.m_pNewViewClass = RUNTIME_CLASS(Sheet);
    auto* hidden = static_cast<Sheet*>(frame->CreateView(&context, 300)); // takes turns with the splitter
    hidden->ShowWindow(SW_HIDE);
    Sheet* sheets[] = {static_cast<Sheet*>(splitter.GetPane(0, 0)), static_cast<Sheet*>(splitter.GetPane(0, 1)),
                       hidden};
    int changes = 0;
    // The active view changes between the rounds, first one in the splitter and then the hidden
    // one. Each sheet has to count one message a round, so an active view that is told twice would
    // fail too.
    for (Sheet* active : {sheets[0], hidden}) {
        frame->SetActiveView(active);
        frame->SendMessage(ZYLM_CHANGEVISUALMANAGER);
        ++changes;
        for (Sheet* sheet : sheets)
            EXPECT_EQ(sheet->themeChanges, changes);
    }
    frame->DestroyWindow(); // before the splitter's object
}

TEST_F(ZynFrameWndTest, TheFocusComesBackToADockedPane)
{
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    CZynDockingControlBar pane;
    pane.Create(u"Pane", frame, CRect(0, 0, 150, 100), TRUE, 300, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    pane.DockToFrameWindow(CBRS_ALIGN_LEFT);
    CEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), &pane, 1);
    edit.SetFocus();
    edit.SetWindowText(u"one two");
    // Queued beforehand because the message box does not return until it is closed; the work runs
    // inside its loop.
    test::Later([&] {
        edit.SetSel(4, 7); // as a search or a list of words does
        test::Key(VK_ESCAPE);
    });
    AfxMessageBox(u"Saved.");
    EXPECT_EQ(::GetFocus(), edit.m_hWnd);
    // 4 to 7 is the word "two", selected while the box was open. Giving the focus back must not
    // put another selection in its place.
    EXPECT_EQ(edit.GetSel(), DWORD(MAKELONG(4, 7)));

    ZYN_MSGBOXPARAMS params;
    params.lpszText = u"Saved.";
    CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nOpenAnimation = look.nCloseAnimation = CZynLightBoxDialog::NoAnimation;
    CZynMessageLightBox box(params, &look);
    test::Later([&] { box.EndLightBox(IDOK); });
    box.DoModal();
    test::Settle();
    EXPECT_EQ(::GetFocus(), edit.m_hWnd);

    // A minimized frame holds no focus even when it is activated, and must still know the field
    // when it is restored.
    frame->ShowWindow(SW_MINIMIZE);
    frame->SetActiveWindow(); // as some window managers do first
    EXPECT_FALSE(::GetFocus());
    frame->ShowWindow(SW_RESTORE);
    EXPECT_EQ(::GetFocus(), edit.m_hWnd);

    // As the editor of a cell, which is gone by then.
    CEdit field;
    // The field is a child of the edit control and is destroyed while the box is open, so the
    // focus cannot go back to it and falls to its parent.
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 20, 20), &edit, 1);
    field.SetFocus();
    test::Later([&] {
        field.DestroyWindow();
        test::Key(VK_ESCAPE);
    });
    AfxMessageBox(u"Saved.");
    EXPECT_EQ(::GetFocus(), edit.m_hWnd);

    frame->SetFocus(); // as without a view
    frame->SendMessage(WM_COMMAND, ID_FILE_MRU_FILE1);
    EXPECT_EQ(::GetFocus(), frame->m_hWnd);
}

TEST_F(ZynFrameWndTest, AFurtherWindowWithPanesBeginsInItsDocument)
{
    // Leaves the focus in its pane while it is still being created. InitialUpdateFrame has to move
    // it to the active view, though there is no document.
    struct Further : CZynFrameWnd {
        BOOL OnCreateClient(LPCREATESTRUCT, CCreateContext*) override
        {
            view = static_cast<CView*>(RUNTIME_CLASS(Sheet)->CreateObject());
            view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 9, 9), this, AFX_IDW_PANE_FIRST, nullptr);
            SetActiveView(view);
            pane.Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 9, 9), this, 1);
            ShowWindow(SW_SHOW); // as the place that comes back does
            pane.SetFocus();
            return TRUE;
        }
        CView* view = nullptr;
        CWnd pane;
    };
    auto* further = new Further;
    ASSERT_TRUE(further->LoadFrame(1, WS_OVERLAPPEDWINDOW, nullptr, nullptr));
    further->InitialUpdateFrame(nullptr, TRUE);
    EXPECT_EQ(::GetFocus(), further->view->m_hWnd);
    further->DestroyWindow();
}

TEST_F(ZynFrameWndTest, ATextThatItsCellRefusesHoldsTheNextDocumentBackOnce)
{
    app.AddDocTemplate(
        new CSingleDocTemplate(202, RUNTIME_CLASS(Letter), RUNTIME_CLASS(LetterFrame), RUNTIME_CLASS(Sheet)));
    app.OnFileNew();
    auto* letters = static_cast<LetterFrame*>(app.m_pMainWnd);
    CZynGridCtrl grid;
    ASSERT_TRUE(grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), letters->GetActiveView(), 7));
    grid.InsertColumn(0, u"Pages", 100);
    grid.AddRow(grid.CreateRow(1));
    grid.AdjustLayout();
    CZynGridItem* item = grid.GetRow(0)->GetItem(0);
    // A LONG makes the cell numeric, so the text 1a entered further down cannot become its value.
    item->SetValue(COleVariant(LONG(7)));
    test::Settle();
    const CPoint cell = item->GetRect().CenterPoint();
    test::Click(grid.m_hWnd, cell.x, cell.y);
    ASSERT_TRUE(grid.IsEditing());
    item->GetInPlaceWnd()->SetWindowText(u"1a");
    // The first command meets the refused text, is dropped and leaves the cell in editing; the
    // same command sent again goes through. The count thus goes from 0 to 1 and not to 2.
    letters->SendMessage(WM_COMMAND, ID_FILE_NEW);
    EXPECT_EQ(letters->m_nNew, 0);
    EXPECT_TRUE(grid.IsEditing());
    letters->SendMessage(WM_COMMAND, ID_FILE_NEW);
    EXPECT_EQ(letters->m_nNew, 1);
    grid.DestroyWindow();
}

TEST_F(ZynFrameWndTest, CaptionButtonsOfAThemeWorkAsTheSystems)
{
    DWORD style = frame->GetStyle();
    CRect before, after;
    frame->GetClientRect(before);
    Wear(RUNTIME_CLASS(Painted));
    // The points lie in the middle of the 40 pixel wide buttons, counted from the right. 300 is in
    // the empty caption, and 590 is 10 pixels from the left edge, where the icon is.
    EXPECT_EQ(HitTest(20, 12), CZynCaptionButton::HitClose);
    EXPECT_EQ(HitTest(60, 12), CZynCaptionButton::HitMaximize);
    EXPECT_EQ(HitTest(100, 12), CZynCaptionButton::HitMinimize);
    EXPECT_EQ(HitTest(300, 12), UINT(HTCAPTION));
    EXPECT_EQ(HitTest(590, 12), UINT(HTSYSMENU));
    EXPECT_EQ(HitTest(300, 200), UINT(HTCLIENT));

    // The first round leaves the menu item for maximizing grayed. The second shows that the button
    // of the restored frame works all the same.
    for (int i = 0; i < 2; i++) {
        test::Click(nullptr, 700 - 60, 112);
        EXPECT_TRUE(frame->IsZoomed());
        frame->GetSystemMenu(FALSE)->EnableMenuItem(SC_MAXIMIZE, MF_GRAYED); // as it is when it opens
        frame->ShowWindow(SW_RESTORE);
        test::Settle();
    }
    frame->ModifyStyle(WS_MAXIMIZEBOX | WS_MINIMIZEBOX, 0);
    test::Settle();
    EXPECT_EQ(HitTest(60, 12), UINT(HTCAPTION));
    frame->ModifyStyle(0, WS_MAXIMIZEBOX | WS_MINIMIZEBOX);
    test::Settle();

    Wear(nullptr);
    frame->GetClientRect(after);
    EXPECT_EQ(frame->GetStyle(), style);
    EXPECT_EQ(after, before);
}

TEST_F(ZynFrameWndTest, AClickOnItsIconOpensTheSystemMenuOnItsMonitor)
{
    const auto useScreens = [](std::vector<platform::host::Screen> screens) {
        platform::host::Memory().SetScreens(screens, 96);
        test::Settle();
    };
    useScreens({{{0, 0, 960, 1080}, {0, 0, 960, 1080}, true, u"Left"},
                {{960, 0, 1920, 1080}, {960, 0, 1920, 1080}, false, u"Right"}});
    Wear(RUNTIME_CLASS(CZynVisualManager));
    // Lies wholly on the right screen, from 1100 to 1700, so it is maximized there and its left
    // edge is at 960. The click at 972 is thus 12 pixels into the frame.
    frame->SetWindowPos(nullptr, 1100, 100, 600, 400, SWP_NOZORDER);
    frame->ShowWindow(SW_MAXIMIZE);
    CRect menu(0, 0, 0, 0);
    test::Later([&menu] {
        if (const CWnd* open = CZynPopupMenu::GetActiveMenu())
            open->GetWindowRect(menu);
        test::Key(VK_ESCAPE);
    });
    test::Click(nullptr, 972, 10);
    EXPECT_GT(menu.Width(), 0);
    EXPECT_GE(menu.left, 960);
    useScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}});
}

TEST_F(ZynFrameWndTest, AClosingButtonThatIsOffStaysQuiet)
{
    frame->GetSystemMenu(FALSE)->EnableMenuItem(SC_CLOSE, MF_BYCOMMAND | MF_GRAYED);
    Wear(RUNTIME_CLASS(Painted));
    test::Click(nullptr, 700 - 20, 112);
    ASSERT_TRUE(::IsWindow(window));
    frame->GetSystemMenu(FALSE)->EnableMenuItem(SC_CLOSE, MF_BYCOMMAND | MF_ENABLED);
    frame->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    test::Click(nullptr, 700 - 20, 112);
    EXPECT_FALSE(::IsWindow(window));
}

TEST_F(ZynFrameWndTest, IsDrawnActiveWhenTheFocusCameBeforeItWasShown)
{
    Wear(CRuntimeClass::FromName("CZynVisualManager2022"));
    // The activation comes while the window is hidden, so the theme has to find the frame active
    // when it is shown, with no further activation to tell it.
    frame->ShowWindow(SW_HIDE);
    frame->SetActiveWindow();
    frame->ShowWindow(SW_SHOW);
    EXPECT_TRUE(Theme().IsWindowActiveCached(frame));
}

TEST_F(ZynFrameWndTest, OnlyTheFrameThatTheUserComesBackToIsDrawnActive)
{
    Wear(CRuntimeClass::FromName("CZynVisualManager2022"));
    test::TestWindow other(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {800, 100, 1200, 400});
    frame->SetActiveWindow();
    platform::host::Memory().SwitchToOtherProgram();
    // The frame was active when the user left, but he returns by way of the other window, so
    // having been active last must not mark the frame.
    test::Click(other, 100, 100);
    EXPECT_FALSE(Theme().IsWindowActiveCached(frame));
    test::Click(window, 100, 200);
    EXPECT_TRUE(Theme().IsWindowActiveCached(frame));

    Wear(RUNTIME_CLASS(CZynVisualManager)); // leaves frames to the system
    SetActiveWindow(other);
    Wear(CRuntimeClass::FromName("CZynVisualManager2022"));
    EXPECT_FALSE(Theme().IsWindowActiveCached(frame));
}

TEST_F(ZynFrameWndTest, WhoTypesInAToolbarsFieldCanSaveButEditsNothingBehindIt)
{
    struct Frame : CZynFrameWnd {
        BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
        {
            // lParam is 0 for menus and keys and holds the window for a control's own
            // notifications, such as those of the toolbar's field.
            if (!lParam)
                commands.push_back(LOWORD(wParam));
            return TRUE;
        }
        std::vector<UINT> commands;
    };
    constexpr UINT Save = 61, Next = 62, Delete = 63, Copy = 64;
    auto* letters = new Frame;
    letters->Create(nullptr, u"Letters", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 500, 400));
    ACCEL keys[] = {{FVIRTKEY | FCONTROL, 'S', Save},
                    {FVIRTKEY, VK_F3, Next},
                    {FVIRTKEY, VK_DELETE, Delete},
                    {FVIRTKEY | FCONTROL, 'C', Copy}};
    letters->m_hAccelTable = ::CreateAcceleratorTableW(keys, 4);
    CZynToolBar bar;
    bar.Create(letters);
    bar.InsertButton(CZynToolbarEditBoxButton(900, -1, 100));
    bar.LayoutButtons();
    bar.GetButton(0)->TakeFocus();
    // Home and Delete act in the field and turn ab into b, and Ctrl+C stays there too. F3 and
    // Ctrl+S mean nothing to the field and go to the frame, in that order: 62, then 61.
    test::Type(u"ab");
    test::Key(VK_HOME);
    test::Key(VK_DELETE);
    test::Key(VK_F3);
    test::Key({VK_CONTROL, 'C'});
    test::Key({VK_CONTROL, 'S'});
    EXPECT_EQ(letters->commands, (std::vector{Next, Save}));
    EXPECT_EQ(static_cast<CZynToolbarEditBoxButton*>(bar.GetButton(0))->GetContents(), u"b");
    EXPECT_TRUE(bar.GetButton(0)->HasFocus());
    letters->DestroyWindow();
}

TEST_F(ZynFrameWndTest, WhoComesBackTypesOnInTheFieldOfAToolbar)
{
    constexpr UINT Find = 900, Due = 901;
    CZynToolBar bar;
    bar.Create(frame);
    bar.InsertButton(CZynToolbarEditBoxButton(Find, -1, 100));
    bar.InsertButton(CZynToolbarDateTimeCtrl2(Due, -1, 0, 100));
    bar.LayoutButtons();
    const COleDateTime date(2027, 1, 5, 0, 0, 0);
    static_cast<CZynToolbarDateTimeCtrl2*>(bar.GetButton(1))->SetTime(&date);
    // Both kinds of field go through the same: 1 is typed, the program is left, the scale changes
    // while it is away, and 2 is typed after the return. The text 12 of the edit field shows that
    // the second digit was added and did not replace a selection.
    for (int i : {0, 1}) {
        bar.SetButtonStyle(i, 0); // it was disabled without a handler
        bar.GetButton(i)->TakeFocus();
        test::Type(u"1");
        platform::host::Memory().SwitchToOtherProgram(); // where the user changes the scale
        test::Settle();
        bar.SendMessage(ZYLM_POSTDPICHANGED);
        platform::host::Memory().SwitchBack(platform::WindowOf(*frame)->top->id);
        test::Settle();
        test::Type(u"2");
        EXPECT_TRUE(bar.GetButton(i)->HasFocus()) << i;
    }
    EXPECT_EQ(static_cast<CZynToolbarEditBoxButton*>(bar.GetButton(0))->GetContents(), u"12");
    bar.DestroyWindow();

    CZynStatusBar status;
    status.Create(frame);
    CEdit zoom;
    zoom.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), &status, 1);
    zoom.SetFocus();
    test::Later([] { test::Key(VK_ESCAPE); });
    AfxMessageBox(u"Saved.");
    EXPECT_EQ(::GetFocus(), zoom.m_hWnd);
}

TEST_F(ZynFrameWndTest, WhoComesBackTypesOnInTheFieldOfAFloatingToolbar)
{
    CZynDockManager* manager = frame->GetDockManager();
    manager->EnableDocking(CBRS_ALIGN_ANY);
    CZynToolBar bar;
    bar.Create(frame);
    bar.InsertButton(CZynToolbarEditBoxButton(900, -1, 100));
    bar.EnableDocking(CBRS_ALIGN_ANY);
    manager->DockControlBar(&bar);
    bar.FloatControlBar(CRect(300, 300, 420, 350), ZYN_DOCK_UNKNOWN, TRUE);
    bar.SetButtonStyle(0, 0);
    bar.GetButton(0)->TakeFocus();
    // The later digits each follow another way of losing the focus: 2 comes after another program,
    // 3 after a message box, 4 after minimizing and 5 after a click on a docked toolbar's button.
    // The text 12345 at the end shows that none went elsewhere.
    test::Type(u"1");
    platform::host::Memory().SwitchToOtherProgram();
    test::Settle();
    // The floating toolbar is hidden while another program is in front, so the focus has to return
    // to a window that was not visible in between.
    EXPECT_FALSE(bar.IsWindowVisible());
    platform::host::Memory().SwitchBack(platform::WindowOf(*frame)->top->id);
    test::Settle();
    test::Type(u"2");
    test::Later([] { test::Key(VK_RETURN); });
    frame->MessageBox(u"New mail has come.");
    test::Type(u"3");
    frame->ShowWindow(SW_MINIMIZE);
    test::Settle();
    frame->ShowWindow(SW_RESTORE);
    test::Settle();
    test::Type(u"4");
    CZynToolBar docked;
    docked.Create(frame);
    docked.InsertButton(CZynToolbarButton(901, -1, u"Bold"));
    docked.EnableDocking(CBRS_ALIGN_ANY);
    manager->DockControlBar(&docked);
    const CPoint bold = docked.GetButton(0)->GetRect().CenterPoint();
    test::Click(docked, bold.x, bold.y);
    test::Type(u"5");
    EXPECT_EQ(static_cast<CZynToolbarEditBoxButton*>(bar.GetButton(0))->GetContents(), u"12345");
}

TEST_F(ZynFrameWndTest, WhoClosesAFloatingPaneGoesOnInTheDockedOneWhereHeWas)
{
    CZynDockManager* manager = frame->GetDockManager();
    manager->EnableDocking(CBRS_ALIGN_ANY);
    CZynDockingControlBar docked, floating;
    CEdit notes;
    for (CZynDockingControlBar* pane : {&docked, &floating}) {
        const UINT id = pane == &docked ? 700 : 701;
        pane->Create(u"Pane", frame, CRect(0, 0, 150, 200), TRUE, id, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        pane->EnableDocking(CBRS_ALIGN_ANY);
        manager->DockControlBar(pane);
    }
    notes.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 100, 100), &docked, 8);
    floating.FloatControlBar(CRect(300, 300, 450, 500), ZYN_DOCK_UNKNOWN);
    notes.SetFocus();
    test::Click(floating, 20, 60);
    // The click gives the focus to the floating pane itself. Hiding it must lead back to the
    // control inside the docked pane and not just to that pane.
    EXPECT_EQ(::GetFocus(), floating.m_hWnd);
    floating.ShowControlBar(FALSE, FALSE, FALSE);
    EXPECT_EQ(::GetFocus(), notes.m_hWnd);
    for (CZynDockingControlBar* pane : {&docked, &floating})
        pane->DestroyWindow();
}

TEST(ZynFrameWndTestPlace, ComesBackOntoTheScreen)
{
    struct App : CZynWinApp {
        App()
        {
            SetRegistryKey(u"Test\\Frames");
            InitInstance();
        }
        ~App() override { m_pMainWnd = nullptr; }
    } app;
    auto start = [] {
        auto* made = new CZynFrameWnd;
        made->LoadFrame(1, WS_OVERLAPPEDWINDOW);
        made->ShowWindow(SW_SHOW);
        return made;
    };
    auto placeOf = [](CWnd* made) {
        CRect rect;
        made->GetWindowRect(rect);
        return rect;
    };
    CZynFrameWnd* first = start();
    first->MoveWindow(200, 150, 640, 480);
    first->SendMessage(WM_CLOSE);
    CZynFrameWnd* second = start();
    // Width and height are added to the corner: 200 + 640 is 840 and 150 + 480 is 630.
    EXPECT_EQ(placeOf(second), CRect(200, 150, 840, 630));
    // Puts the frame wholly beyond the 1920 pixels of the screen, as when a second monitor has
    // been removed since. Taken over unchanged, this place would leave the next frame unseen.
    second->MoveWindow(5000, 150, 640, 480);
    second->SendMessage(WM_CLOSE);
    CZynFrameWnd* third = start();
    CRect visible;
    EXPECT_TRUE(visible.IntersectRect(placeOf(third), CRect(0, 0, 1920, 1080)));
    third->DestroyWindow();
}

TEST_F(ZynFrameWndTest, AShadowLiesRoundTheFrameAndSizesIt)
{
    CZynFrameShadow shadow(frame, TRUE);
    ASSERT_TRUE(shadow.Create(CSize(8, 8)));
    shadow.Reposition();
    using Side = CZynShadowSideWnd;
    CRect place;
    shadow.GetSide(Side::Top)->GetWindowRect(place);
    // The side lies 8 pixels above the frame and reaches 8 past it at both ends, so it also covers
    // the corners: (95, 95) sizes diagonally, (400, 95) just upwards.
    EXPECT_EQ(place, CRect(92, 92, 708, 100));
    EXPECT_EQ(shadow.GetSide(Side::Top)->HitTest(CPoint(95, 95)), UINT(HTTOPLEFT));
    EXPECT_EQ(shadow.GetSide(Side::Top)->HitTest(CPoint(400, 95)), UINT(HTTOP));
    EXPECT_EQ(shadow.GetSide(Side::Right)->HitTest(CPoint(702, 300)), UINT(HTRIGHT));
    EXPECT_EQ(shadow.GetSide(Side::Bottom)->HitTest(CPoint(400, 505)), UINT(HTBOTTOM));

    frame->SetActiveWindow();
    // Takes hold of the shadow right of the frame and pulls it by 50, which moves the right edge
    // from 700 to 750.
    test::Drag(nullptr, {704, 300}, {754, 300});
    frame->GetWindowRect(place);
    EXPECT_EQ(place, CRect(100, 100, 750, 500));
    EXPECT_EQ(::GetActiveWindow(), frame->m_hWnd); // with the shadow the hand would lose the edge

    frame->ShowWindow(SW_MAXIMIZE);
    shadow.Reposition();
    EXPECT_FALSE(shadow.GetSide(Side::Left)->IsWindowVisible());
    frame->ShowWindow(SW_RESTORE);
    shadow.Reposition();
    EXPECT_TRUE(shadow.GetSide(Side::Left)->IsWindowVisible());
}

// As while a floating pane docks.
TEST_F(ZynFrameWndTest, ItsShadowOutlastsAMomentWithoutPainting)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    frame->SetActiveWindow();
    frame->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    const CZynFrameShadow* shadow = frame->GetFrameSupport()->GetFrameShadow();
    ASSERT_TRUE(shadow);
    CWnd* side = shadow->GetSide(CZynShadowSideWnd::Left);
    EXPECT_TRUE(side->IsWindowVisible());
    // WM_SETREDRAW with FALSE takes the visible style off the window, so during the frame change
    // it looks hidden. The shadow must not go because of that.
    frame->SetRedraw(FALSE);
    frame->SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_FRAMECHANGED);
    frame->SetRedraw(TRUE);
    EXPECT_TRUE(side->IsWindowVisible());
    frame->ShowWindow(SW_MINIMIZE);
    frame->ShowWindow(SW_MAXIMIZE);
    EXPECT_FALSE(side->IsWindowVisible());
    CZynVisualManager::SetManagerClass(nullptr);
}

// However often the focus comes and goes, and whatever is painted on the way.
TEST_F(ZynFrameWndTest, ThemesMarkTheViewThatHasTheFocus)
{
    Wear(ThemeRegistry::Prepare(44));
    auto* view = static_cast<CView*>(RUNTIME_CLASS(CZynEditView)->CreateObject());
    ASSERT_TRUE(view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(0, 0, 9, 9), frame,
                             AFX_IDW_PANE_FIRST));
    CEdit field;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), frame, 7);
    frame->SetActiveView(view);
    // Stretches the view from its 9 by 9 pixels, so that the point 50 down its left edge, which is
    // compared below, lies on it.
    frame->RecalcLayout();
    frame->SetActiveWindow();
    const auto getBorderAfter = [&](const std::vector<CWnd*>& focused) {
        // A window gets the focus after the view's border was painted for the state before, and
        // the last change is left unpainted. The idle message then has to bring the border up to
        // date.
        for (CWnd* window : focused) { // the last one before anything is painted
            view->SendMessage(WM_NCPAINT, 1);
            window->SetFocus();
        }
        frame->SendMessage(WM_IDLEUPDATECMDUI, TRUE);
        return test::TakeWindow(*view).At(0, 50);
    };
    const COLORREF marked = getBorderAfter({view}), plain = getBorderAfter({&field});
    EXPECT_NE(marked, plain);
    EXPECT_EQ(getBorderAfter({view, &field}), plain);
    EXPECT_EQ(getBorderAfter({view}), marked);
    EXPECT_EQ(getBorderAfter({&field, view}), marked);

    auto* page = static_cast<CView*>(RUNTIME_CLASS(CZynEditView)->CreateObject()); // as on a tab
    ASSERT_TRUE(page->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(9, 9, 20, 20), view, 1));
    frame->SetActiveView(page);
    // The picture is still taken of the outer view, which has to be marked although the focus and
    // the active view are the page inside it.
    EXPECT_EQ(getBorderAfter({page}), marked);
    EXPECT_EQ(getBorderAfter({&field}), plain);

    class Drawing : public CZynScrollView
    {
        void OnDraw(CDC*) override {}
    };
    // getBorderAfter holds view by reference, so from here on it paints and reads the new window.
    // Its height of 100 makes room for the point at 50.
    view = new Drawing; // goes with its window
    ASSERT_TRUE(view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(0, 0, 50, 100), frame, 8));
    frame->SetActiveView(view);
    EXPECT_EQ(getBorderAfter({view}), marked);
    EXPECT_EQ(getBorderAfter({&field}), plain);
}

TEST_F(ZynFrameWndTest, ItsRibbonFillsTheMonitorAgainAfterTheFullScreen)
{
    CZynRibbonBar ribbon;
    ASSERT_TRUE(ribbon.Create(frame));
    frame->ShowWindow(SW_MAXIMIZE);
    frame->GetFrameSupport()->EnableFullScreenMode(1);
    frame->GetFrameSupport()->ShowFullScreen();
    // The same call leaves the full screen again. The maximized frame's ribbon must then span the
    // monitor from 0 to 1920.
    frame->GetFrameSupport()->ShowFullScreen();
    test::Settle();
    CRect place;
    ribbon.GetWindowRect(place);
    EXPECT_EQ(place.left, 0);
    EXPECT_EQ(place.right, 1920);
    frame->DestroyWindow(); // before the ribbon goes
}

TEST_F(ZynFrameWndTest, StrongColoursAreTheSameWhetherItBeganWithThemOrNot)
{
    Wear(ThemeRegistry::Prepare(43));
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    CZynDockingControlBar pane; // its buttons are glyphs
    ASSERT_TRUE(pane.Create(u"Pane", frame, CRect(0, 0, 200, 200), TRUE, 7, WS_CHILD | WS_VISIBLE | CBRS_LEFT));
    frame->GetDockManager()->DockControlBar(&pane);
    CZynCheckListBox list; // with lines as high as the theme wants them
    list.m_bVisualManagerStyle = TRUE;
    // Windows asks for the line height of such a list once, when it is created, so a change of
    // colours that alters it has to be passed on later.
    list.Create(WS_CHILD | WS_VISIBLE | LBS_OWNERDRAWFIXED | LBS_HASSTRINGS, CRect(0, 0, 90, 90), &pane, 1);
    list.SetCheck(list.AddString(u"One"), BST_CHECKED);
    list.AddString(u"Two");
    const auto take = [&] {
        test::Settle();
        return test::TakeWindow(window);
    };
    const auto setContrast = [](bool isHigh) {
        platform::host::Palette palette = platform::host::DesktopPalette();
        palette.highContrast = isHigh;
        platform::host::Memory().SetPalette(palette);
    };
    const test::Picture before = take();
    // The picture strong comes from a theme already worn when the contrast rose, and the one after
    // Wear from a theme put on under it; they must not differ in a pixel. Lowering the contrast
    // then has to lead the second one back to before.
    setContrast(true);
    const test::Picture strong = take();
    Wear(ThemeRegistry::Prepare(43));
    EXPECT_EQ(test::Differences(strong, take()), 0);
    setContrast(false);
    EXPECT_EQ(test::Differences(before, take()), 0);
}
