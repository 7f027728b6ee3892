/*
 * Tests scroll views, forms, splitters and the file dialog within a real frame window. The fixture
 * makes the frame the main window, and Show() puts one view into it, lays it out, sends the
 * initial update and returns it; tests of splitters make their panes themselves. Page draws
 * nothing but a red square at a fixed place, so pixels on the screen tell how far it is scrolled.
 * Modal dialogs are served by functions queued beforehand, which run while the dialog has its own
 * message loop.
 */
#include "platform/mfc/State.h"
#include "support/Program.h"

namespace
{

class Page : public CScrollView
{
    DECLARE_DYNCREATE(Page)
public:
    // The square covers 500 to 550 down in the contents, so it stays out of sight until the view
    // is scrolled.
    void OnDraw(CDC* dc) override { dc->FillSolidRect(0, 500, 50, 50, RGB(200, 0, 0)); }
};
IMPLEMENT_DYNCREATE(Page, CScrollView)

class Form : public CFormView
{
    DECLARE_DYNCREATE(Form)
public:
    // The template has to contain a control 1001, which the tests expect to get the focus.
    Form() : CFormView(201u) {}
};
IMPLEMENT_DYNCREATE(Form, CFormView)

// As a cell that is being edited does, it counts on keeping the focus.
class Field : public CEdit
{
public:
    int left = 0;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // The comparison adds one for each loss of focus and zero for other messages.
        left += message == WM_KILLFOCUS;
        return CEdit::WindowProc(message, wParam, lParam);
    }
};

// Opens up members of the base class that the drag tests need to find the bar.
class Splitter : public CSplitterWnd
{
public:
    using CSplitterWnd::GetHitRect;
    using CSplitterWnd::hSplitterBar1;
};

}

class ViewTest : public Program
{
public:
    ViewTest()
    {
        frame = new CFrameWnd;
        app.m_pMainWnd = frame;
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 700, 500));
    }
    template <class View>
    View* Show()
    {
        CCreateContext context;
        // RUNTIME_CLASS() builds a member's name from the word it is given and so can't take a
        // template parameter. A temporary view is asked for its class instead.
        context.m_pNewViewClass = const_cast<CRuntimeClass*>(View().GetRuntimeClass());
        auto* view = static_cast<View*>(frame->CreateView(&context));
        frame->RecalcLayout();
        // Sends the views their initial update, makes the first one active and shows the frame.
        frame->InitialUpdateFrame(nullptr, TRUE);
        test::Settle();
        return view;
    }
    CFrameWnd* frame;
};

TEST_F(ViewTest, ScrollViewsShowBarsAndMoveTheirContents)
{
    Page* page = Show<Page>();
    EXPECT_FALSE(page->GetStyle() & (WS_VSCROLL | WS_HSCROLL));
    page->SetScrollSizes(MM_TEXT, CSize(300, 1000), CSize(100, 200), CSize(10, 20));
    // The contents are 300 wide and fit into the frame, which is 600 wide, while their height of
    // 1000 is more than its 400. Only the vertical bar is due.
    EXPECT_EQ(page->GetStyle() & (WS_VSCROLL | WS_HSCROLL), WS_VSCROLL);
    page->SendMessage(WM_VSCROLL, SB_PAGEDOWN);
    page->SendMessage(WM_VSCROLL, SB_LINEDOWN);
    // One page of 200 and one line of 20, as given above.
    EXPECT_EQ(page->GetScrollPosition().y, 220);
    page->ScrollToPosition(CPoint(0, 480));
    page->UpdateWindow();
    // At position 480 the square begins 20 below the view's top, so this point lies ten pixels
    // inside it.
    CPoint mark(10, 30);
    page->ClientToScreen(&mark);
    EXPECT_EQ(test::TakeScreen().At(mark.x, mark.y), COLORREF(RGB(200, 0, 0)));
    page->SendMessage(WM_VSCROLL, SB_BOTTOM);
    CRect client;
    page->GetClientRect(&client);
    // The last position is the one where the end of the contents meets the lower edge of the view.
    EXPECT_EQ(page->GetScrollPosition().y, 1000 - client.Height());
    // The position is in the upper half of wParam and has to be taken from there, since no bar of
    // the system is being dragged.
    page->SendMessage(WM_VSCROLL, MAKEWPARAM(SB_THUMBTRACK, 130)); // from a bar that isn't the system's
    EXPECT_EQ(page->GetScrollPosition().y, 130);

    page->SetScrollSizes(MM_TEXT, CSize(30, 100)); // as when somebody zooms out
    // Contents smaller than the view leave nothing to scroll, so the position is held at zero.
    page->ScrollToPosition(CPoint(0, 50));
    EXPECT_EQ(page->GetScrollPosition(), CPoint(0, 0));

    page->SetScrollSizes(MM_TEXT, CSize(300, 1000));
    page->ScrollToPosition(CPoint(0, 200));
    // Scaling to fit shows all the contents at once, so the earlier position of 200 must be
    // dropped.
    page->SetScaleToFitSize(CSize(300, 1000)); // all of it
    EXPECT_EQ(page->GetDeviceScrollPosition(), CPoint(0, 0));
}

TEST_F(ViewTest, FormsComeFromTemplatesAndFillTheirFrame)
{
    Form* form = Show<Form>();
    ASSERT_TRUE(form);
    EXPECT_TRUE(form->IsWindowVisible());
    EXPECT_TRUE(form->GetDlgItem(1001));
    EXPECT_EQ(form->GetDlgCtrlID(), AFX_IDW_PANE_FIRST);
    EXPECT_EQ(frame->GetActiveView(), form);
    CRect inside, pane;
    frame->GetClientRect(&inside);
    form->GetWindowRect(&pane);
    EXPECT_EQ(pane.Size(), inside.Size());

    // A bar has the focus for a while, and the user goes on in the field where he was.
    CEdit last, bar;
    last.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(10, 60, 100, 80), form, 1002);
    bar.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), frame, 1003);
    last.SetFocus();
    test::Key('A');
    bar.SetFocus();
    // The frame passes the focus to its active view, and the form passes it to the control that
    // had it last.
    frame->SetFocus();
    EXPECT_EQ(CWnd::GetFocus(), &last);
    bar.SetFocus();
    // A hidden field can't be the one to go back to, so the form has to choose another.
    last.ShowWindow(SW_HIDE);
    frame->SetFocus();
    EXPECT_EQ(CWnd::GetFocus(), form->GetDlgItem(1001)) << "where he was nobody sees what he types";
}

TEST_F(ViewTest, AFieldIsLeftOnceForACalendarThatDropsFromIt)
{
    Form* form = Show<Form>();
    frame->ShowWindow(SW_SHOW);
    Field field;
    field.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(10, 60, 100, 80), form, 1002);
    field.SetFocus();
    CWnd calendar;
    calendar.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(200, 200, 300, 300), frame, 0);
    calendar.SetFocus();
    calendar.DestroyWindow();
    EXPECT_EQ(CWnd::GetFocus(), &field);
    // The calendar takes the focus once and gives it back on its end. A count of two would mean
    // that the field had it in between and lost it again.
    EXPECT_EQ(field.left, 1);
}

TEST_F(ViewTest, TheBarOfASplitterMovesWithTheMouse)
{
    Splitter splitter;
    ASSERT_TRUE(splitter.CreateStatic(frame, 1, 2));
    splitter.CreateView(0, 0, RUNTIME_CLASS(Page), CSize(150, 0), nullptr);
    splitter.CreateView(0, 1, RUNTIME_CLASS(Page), CSize(0, 0), nullptr);
    splitter.RecalcLayout();
    frame->ShowWindow(SW_SHOW);
    test::Settle();

    int width = 0, least = 0;
    splitter.GetColumnInfo(0, width, least);
    EXPECT_EQ(width, 150);
    CRect bar;
    // The rectangle is in the splitter's own coordinates, which are also the ones the drag uses.
    splitter.GetHitRect(Splitter::hSplitterBar1, bar);
    CPoint from = bar.CenterPoint();
    test::Drag(splitter.m_hWnd, from, from + CSize(100, 0));
    splitter.GetColumnInfo(0, width, least);
    // The bar follows the mouse by 100, so the first column grows from 150 to 250.
    EXPECT_EQ(width, 250);
    CRect left, right, inside;
    splitter.GetPane(0, 0)->GetWindowRect(&left);
    splitter.GetPane(0, 1)->GetWindowRect(&right);
    EXPECT_EQ(left.Width(), width);
    EXPECT_GT(right.left, left.right);
    // The edge above the pane runs on where the bar was.
    test::Picture screen = test::TakeScreen();
    // Compares two pixels of the edge above the pane, one where the bar stood before the drag and
    // one far from it. A difference would be a remnant of the bar.
    EXPECT_EQ(screen.At(left.left + 150, left.top - 2), screen.At(left.left + 20, left.top - 2));

    // Also beside a pane that has been closed.
    splitter.GetPane(0, 0)->DestroyWindow();
    // The bar has moved by 100, so the starting point moves with it. Dragging 50 back then leaves
    // 200, although the column has no pane.
    from += CSize(100, 0);
    test::Drag(splitter.m_hWnd, from, from - CSize(50, 0));
    splitter.GetColumnInfo(0, width, least);
    EXPECT_EQ(width, 200);
    splitter.DestroyWindow();
}

TEST_F(ViewTest, PanesMadeWithTheirFrameFillIt)
{
    struct SplitFrame : CFrameWnd {
        explicit SplitFrame(bool fixed) : isFixed(fixed) {}
        // The frame is on the stack, and the base class would delete it here.
        void PostNcDestroy() override {}
        BOOL OnCreateClient(LPCREATESTRUCT, CCreateContext* context) override
        {
            // The frame is created without a context, so the panes bring their own.
            CCreateContext own;
            own.m_pNewViewClass = RUNTIME_CLASS(Page);
            if (!isFixed)
                return splitter.Create(this, 2, 2, CSize(20, 20), &own);
            return splitter.CreateStatic(this, 1, 2) &&
                   splitter.CreateView(0, 0, RUNTIME_CLASS(Page), CSize(150, 0), &own) &&
                   splitter.CreateView(0, 1, RUNTIME_CLASS(Page), CSize(0, 0), &own);
        }
        Splitter splitter;
        bool isFixed;
    };
    for (bool isFixed : {false, true}) {
        SplitFrame made(isFixed);
        made.Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 700, 500));
        made.ShowWindow(SW_SHOW);
        test::Settle();
        CRect client, last;
        made.GetClientRect(&client);
        // A dynamic splitter starts with the one pane at 0, 0, while a static one has its last
        // pane in the second column. Either of them has to reach the right edge.
        made.splitter.GetPane(0, isFixed ? 1 : 0)->GetWindowRect(&last);
        made.ScreenToClient(&last);
        // The frame is 600 wide and the first static pane takes 150, which leaves a little less
        // than 450 for the second.
        EXPECT_GT(last.Width(), 400);
        // The 40 pixels leave room for a horizontal scroll bar below the pane.
        EXPECT_GT(last.bottom, client.bottom - 40);
        made.DestroyWindow();
    }
}

TEST_F(ViewTest, PanesOfOneRowShareABarAndScrollTogether)
{
    Splitter splitter;
    CCreateContext context;
    context.m_pNewViewClass = RUNTIME_CLASS(Page);
    ASSERT_TRUE(splitter.Create(frame, 2, 2, CSize(20, 20), &context));
    splitter.MoveWindow(0, 0, 350, 200);
    ASSERT_TRUE(splitter.SplitColumn(150));
    frame->ShowWindow(SW_SHOW);
    Page* panes[] = {static_cast<Page*>(splitter.GetPane(0, 0)), static_cast<Page*>(splitter.GetPane(0, 1))};
    for (Page* pane : panes) {
        pane->SetScrollSizes(MM_TEXT, CSize(300, 1000));
        EXPECT_EQ(pane->GetStyle() & (WS_VSCROLL | WS_HSCROLL), 0U); // the splitter has the bars
    }
    test::Settle();
    // Compares what the panes really show, not their positions, in the 100 by 100 pixels at their
    // upper left.
    auto first = [](Page* pane) { return test::TakeWindow(pane->m_hWnd).Part(CRect(0, 0, 100, 100)).pixels; };
    const auto before = first(panes[0]);
    test::Move(panes[1]->m_hWnd, 20, 20);
    test::Wheel(-15);
    // Without sizes of its own a page is a tenth of the contents and a line a tenth of that, here
    // 10. Fifteen notches of three lines make 450.
    EXPECT_EQ(panes[1]->GetScrollPosition().y, 450);
    // The square now lies 50 to 100 down. That the picture changed has to be checked first, or two
    // panes that both stood still would pass as equal.
    EXPECT_TRUE(first(panes[0]) != before);
    EXPECT_TRUE(first(panes[0]) == first(panes[1]));
    // Drags the bar that belongs to the splitter, and both panes have to follow it.
    test::Drag(splitter.GetDlgItem(AFX_IDW_VSCROLL_FIRST)->m_hWnd, {5, 95}, {5, 100});
    EXPECT_GT(panes[1]->GetScrollPosition().y, 450);
    EXPECT_TRUE(first(panes[0]) == first(panes[1]));
    panes[1]->ScrollToPosition(CPoint(0, 470)); // as when somebody drags the contents
    EXPECT_TRUE(first(panes[0]) == first(panes[1]));
    panes[1]->SendMessage(WM_VSCROLL, SB_LINEDOWN); // from a key
    EXPECT_EQ(panes[1]->GetScrollPosition().y, 480);
    EXPECT_TRUE(first(panes[0]) == first(panes[1]));

    // A pane stays where it was scrolled to when another one comes, and when the one before it goes.
    panes[1]->SetScrollSizes(MM_TEXT, CSize(900, 1000));
    // The greater width makes room to scroll sideways, so a lost position shows in both
    // directions.
    panes[1]->ScrollToPosition(CPoint(40, 480));
    class : public CDocument
    {
    } document;
    // The document is on the stack and must not delete itself when its last view goes.
    document.m_bAutoDelete = FALSE;
    document.AddView(panes[0]);
    // Without an active view the new panes have to get their document from a pane that is already
    // there.
    frame->SetActiveView(nullptr); // the user works elsewhere
    ASSERT_TRUE(splitter.SplitRow(80));
    EXPECT_EQ(static_cast<CView*>(splitter.GetPane(1, 1))->GetDocument(), &document);
    EXPECT_EQ(panes[1]->GetScrollPosition(), CPoint(40, 480));
    // This destroys panes[0], so the pointer must not be used from here on. The pane beside it
    // becomes column 0.
    splitter.DeleteColumn(0);
    EXPECT_EQ(panes[1]->GetScrollPosition(), CPoint(40, 480));

    auto* inner = new Page; // as on a tab: the key for the next pane leads out of it
    ASSERT_TRUE(inner->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 50), panes[1], 5, &context));
    frame->SetActiveView(inner);
    // The active view is no pane itself, so the splitter has to find the pane that contains it.
    EXPECT_EQ(splitter.GetActivePane(), panes[1]);
    splitter.ActivateNext();
    // After column 0 was deleted there are two panes, one above the other, and the next one is the
    // lower.
    EXPECT_EQ(frame->GetActiveView(), splitter.GetPane(1, 0));
    splitter.DestroyWindow();
}

TEST_F(ViewTest, TheFileDialogAcceptsOnlySoundNames)
{
    CString folder(platform::paths::FromNative("/tmp/files" + std::to_string(getpid())));
    CreateDirectoryW(folder, nullptr);
    platform::ReplaceFile(folder + u"/old.txt", std::string_view("x"));
    // Runs one dialog and gives the chosen name, or "-" if it was cancelled. An answer of 0 means
    // that no question is expected.
    auto run = [&](BOOL open, LPCTSTR name, int answer) {
        CFileDialog dialog(open, u"txt", nullptr, OFN_FILEMUSTEXIST | OFN_OVERWRITEPROMPT, u"Texts|*.txt||", frame);
        dialog.m_ofn.lpstrInitialDir = folder;
        // The function runs inside DoModal(). It queues the answer and then posts OK, because the
        // question has a message loop of its own and nothing after it would run until it is
        // closed.
        test::Later([&] {
            dialog.SetDlgItemText(AFX_IDC_FILE_NAME, name);
            if (answer) // to the question about the name
                test::Later([=] {
                    // No is given by Enter, which shows that the default button of the question is
                    // the harmless one. Other answers go straight to the box as commands.
                    if (answer == IDNO)
                        test::Key(VK_RETURN);
                    else
                        PostMessageW(GetActiveWindow(), WM_COMMAND, WPARAM(answer), 0);
                });
            // A name that is refused leaves the dialog open, so it has to be cancelled for
            // DoModal() to return.
            if (answer && answer != IDYES)
                test::Later([&] { dialog.EndDialog(IDCANCEL); });
            dialog.PostMessage(WM_COMMAND, IDOK);
        });
        return dialog.DoModal() == IDOK ? dialog.GetFileName() : CString(u"-");
    };
    // The default extension is added to a bare name before the file is looked for.
    EXPECT_EQ(run(TRUE, u"old", 0), u"old.txt");
    EXPECT_EQ(run(TRUE, u"missing.txt", IDOK), u"-");
    EXPECT_EQ(run(FALSE, u"new", 0), u"new.txt");
    EXPECT_EQ(run(FALSE, u"old.txt", IDYES), u"old.txt");
    EXPECT_EQ(run(FALSE, u"old.txt", IDNO), u"-") << "Enter twice replaces nothing";
    CFileDialog next(TRUE);
    test::Later([&] { next.EndDialog(IDCANCEL); });
    next.DoModal();
    EXPECT_EQ(next.GetFolderPath(), folder); // where the last file was chosen
    DeleteFileW(folder + u"/old.txt");
    RemoveDirectoryW(folder);
}
