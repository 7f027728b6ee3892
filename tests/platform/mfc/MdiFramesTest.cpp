/*
 * Drives an MDI frame with real mouse and key input and checks which child is active, where the
 * children lie and who has the focus. The fixture creates the frame and makes it the main window
 * before a test body runs. Open() then adds children to it, Active() reads the title of the active
 * one, and PlaceOf() gives a child's rectangle in coordinates of the MDI client. The children are
 * made with new and delete themselves with their windows, so a pointer to one is good only as long
 * as its window exists.
 */
#include "platform/mfc/MdiFrames.h"

#include "support/Program.h"

namespace
{

struct MdiFramesTest : Program {
    MdiFramesTest() : frame(new CMDIFrameWnd)
    {
        // Open() names no parent, and MFC then takes the main window, so this has to be set before
        // the first child is created.
        app.m_pMainWnd = frame;
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | FWS_ADDTOTITLE, CRect(100, 100, 900, 700));
        frame->ShowWindow(SW_SHOW);
        test::Settle();
    }

    CMDIChildWnd* Open(LPCTSTR title)
    {
        auto* child = new CMDIChildWnd;
        child->Create(nullptr, title);
        test::Settle();
        return child;
    }
    std::string Active() const
    {
        CString text;
        if (CMDIChildWnd* active = frame->MDIGetActive())
            active->GetWindowText(text);
        // Each UTF-16 unit is cut down to one char, so titles in these tests have to be ASCII.
        return std::string(text.GetString(), text.GetString() + text.GetLength());
    }
    CRect PlaceOf(CWnd* child) const
    {
        // GetWindowRect() answers in screen coordinates. The two corners are then mapped as two
        // POINTs into the MDI client, whose origin is what tiling and minimizing count from.
        CRect rect;
        child->GetWindowRect(rect);
        ::MapWindowPoints(nullptr, frame->m_hWndMDIClient, reinterpret_cast<POINT*>(&rect), 2);
        return rect;
    }

    CMDIFrameWnd* frame;
};

// The base class handles the loss of focus first, and then the field takes the focus back while
// isWrong holds. Each loss is counted, so a field that is asked twice shows two complaints.
struct StrictField : CEdit { // takes no number above its limit
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        const LRESULT result = CEdit::WindowProc(message, wParam, lParam);
        if (message == WM_KILLFOCUS && isWrong) {
            ++complaints;
            SetFocus();
        }
        return result;
    }
    BOOL isWrong = TRUE;
    int complaints = 0;
};

// Activates itself from within its own creation, before Create() has returned to the caller.
struct EagerDocument : CMDIChildWnd { // a pane in it takes the focus while it is being made
    BOOL OnCreateClient(LPCREATESTRUCT, CCreateContext*) override
    {
        GetMDIFrame()->MDIActivate(this);
        return TRUE;
    }
};

}

TEST_F(MdiFramesTest, MouseAndKeysLeadFromDocumentToDocument)
{
    CMDIChildWnd* a = Open(u"A");
    Open(u"B");
    // Only the handle is kept, because closing the window deletes its object, while IsWindow() can
    // still be asked about a handle.
    const HWND c = Open(u"C")->m_hWnd;
    EXPECT_EQ(Active(), "C");
    test::Click(a->m_hWnd, 2, 60);
    EXPECT_EQ(Active(), "A");
    std::string seen;
    // The click has put A above C and B. Each step brings up the next one and puts the one just
    // left at the bottom, which gives C, B, A and C again. If the one left stayed second, the
    // steps would swing between A and C.
    for (int i = 0; i < 4; i++) {
        test::Key({VK_CONTROL, VK_F6});
        seen += Active();
    }
    EXPECT_EQ(seen, "CBAC");
    test::Key({VK_CONTROL, VK_F4});
    EXPECT_FALSE(::IsWindow(c));
    EXPECT_NE(Active(), "");
    // A and B are left. The second call asks for the active document anew, so closing the first
    // has to make the other one active at once.
    frame->MDIGetActive()->SendMessage(WM_CLOSE);
    frame->MDIGetActive()->SendMessage(WM_CLOSE);
    EXPECT_EQ(frame->MDIGetActive(), nullptr);
    CString title;
    frame->GetWindowText(title);
    EXPECT_EQ(title, u"Frame");
}

TEST_F(MdiFramesTest, WhoHasToCorrectWhatHeTypedStaysInItsDocument)
{
    CMDIChildWnd *a = Open(u"A"), *b = Open(u"B");
    StrictField field;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), b, 1);
    field.SetFocus();
    // The click would move the focus to A, but the field takes it back, so B has to stay active.
    // Once isWrong is FALSE the same click gets through.
    test::Click(a->m_hWnd, 2, 60);
    EXPECT_EQ(Active(), "B");
    EXPECT_EQ(CWnd::GetFocus(), &field);
    field.isWrong = FALSE;
    test::Click(a->m_hWnd, 2, 60);
    EXPECT_EQ(Active(), "A");
}

TEST_F(MdiFramesTest, DocumentsComeUpWhileTheirFrameIsDisabled)
{
    Open(u"A")->SetFocus();
    // A modal dialog disables its owner in the same way, and a document opened meanwhile must be
    // the active one afterwards.
    frame->EnableWindow(FALSE);
    Open(u"B");
    frame->EnableWindow();
    EXPECT_EQ(Active(), "B");
}

TEST_F(MdiFramesTest, WhoClosesADocumentWithAWrongFieldIsToldOnceAndGoesOnInTheNext)
{
    CMDIChildWnd *a = Open(u"A"), *b = Open(u"B");
    // The field is on the stack and outlives its window, so its count can still be read after its
    // document is destroyed.
    StrictField field;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), b, 1);
    field.SetFocus();
    // Destroying B takes the focus from the field, which complains and tries to get it back. A
    // second complaint would mean that it got the focus and lost it again on the way.
    b->DestroyWindow();
    EXPECT_EQ(field.complaints, 1);
    EXPECT_EQ(Active(), "A");
    EXPECT_EQ(CWnd::GetFocus(), a);
}

TEST_F(MdiFramesTest, OneMaximizedDocumentFillsTheClient)
{
    CMDIChildWnd* a = Open(u"A");
    CMDIChildWnd* b = Open(u"B");
    const CRect before = PlaceOf(b);
    frame->MDIMaximize(b);
    CRect inside, client;
    // A maximized child has its borders outside the visible area, so it is its client area that
    // must equal that of the MDI client.
    b->GetClientRect(inside);
    ::GetClientRect(frame->m_hWndMDIClient, client);
    EXPECT_EQ(inside, client);

    frame->MDIActivate(a); // takes the state over
    EXPECT_TRUE(a->IsZoomed());
    EXPECT_FALSE(b->IsZoomed());
    // Having lost the maximized state, B must be back where it was before, not merely smaller.
    EXPECT_EQ(PlaceOf(b), before);

    // The frame was 800 by 600, so only its width changes here. The maximized child has to follow
    // without being activated again.
    frame->SetWindowPos(nullptr, 0, 0, 1000, 600, SWP_NOMOVE | SWP_NOZORDER);
    a->GetClientRect(inside);
    ::GetClientRect(frame->m_hWndMDIClient, client);
    EXPECT_EQ(inside, client);
}

TEST_F(MdiFramesTest, ScrollBarsLeadToDocumentsOutside)
{
    // The scroll styles given to this frame appear at its MDI client, so the fixture's frame,
    // which lacks them, won't do.
    auto* scrolled = new CMDIFrameWnd;
    scrolled->Create(nullptr, u"", WS_OVERLAPPEDWINDOW | WS_HSCROLL | WS_VSCROLL, CRect(0, 0, 500, 400));
    scrolled->ShowWindow(SW_SHOW);
    auto* child = new CMDIChildWnd;
    // The parent must be named here, as the main window is still the fixture's frame.
    child->Create(nullptr, u"A", WS_CHILD | WS_VISIBLE | WS_OVERLAPPEDWINDOW, CRect(50, 50, 250, 200), scrolled);
    const HWND client = scrolled->m_hWndMDIClient;
    auto bars = [=] { return DWORD(::GetWindowLongPtrW(client, GWL_STYLE)) & (WS_HSCROLL | WS_VSCROLL); };
    EXPECT_EQ(bars(), 0u);
    // The child now spans 450 to 650 across a frame 500 wide, but only 50 to 200 down, so just the
    // horizontal bar is due.
    child->MoveWindow(450, 50, 200, 150);
    EXPECT_EQ(bars(), WS_HSCROLL);
    ::SendMessageW(client, WM_HSCROLL, SB_BOTTOM, 0);
    // Scrolled to its end, the range must stop exactly where the right edge of the outermost child
    // meets the edge of the client.
    CRect area, rect;
    ::GetClientRect(client, area);
    child->GetWindowRect(rect);
    ::MapWindowPoints(nullptr, client, reinterpret_cast<POINT*>(&rect), 2);
    EXPECT_EQ(rect.right, area.right);
    child->MoveWindow(10, 10, 200, 150);
    EXPECT_EQ(bars(), 0u);
    scrolled->DestroyWindow();
}

TEST_F(MdiFramesTest, DocumentsAreTiledBesideTheMinimizedOnes)
{
    CMDIChildWnd* a = Open(u"A");
    CMDIChildWnd* b = Open(u"B");
    CMDIChildWnd* c = Open(u"C");
    c->ShowWindow(SW_MINIMIZE);
    CRect client;
    ::GetClientRect(frame->m_hWndMDIClient, client);
    // The minimized child sits in the lower left corner, and the top of its bar is the height left
    // for tiling.
    const CRect bar = PlaceOf(c);
    EXPECT_EQ(CPoint(bar.left, bar.bottom), CPoint(0, client.bottom));

    frame->MDITile(MDITILE_VERTICAL);
    // B is uppermost since C was minimized, so it gets the left half and A the right one.
    EXPECT_EQ(PlaceOf(b), CRect(0, 0, client.right / 2, bar.top));
    EXPECT_EQ(PlaceOf(a), CRect(client.right / 2, 0, client.right, bar.top));

    // Its title opens it again.
    const HWND minimized = *c;
    CRect screen;
    c->GetWindowRect(screen);
    // A double click on the icon at the left end of a title closes a window, so the point lies 35
    // pixels in, and the window's existence is checked before its state.
    test::DoubleClick(nullptr, screen.left + 35, screen.CenterPoint().y);
    ASSERT_TRUE(::IsWindow(minimized));
    EXPECT_FALSE(::IsIconic(minimized));
}

TEST_F(MdiFramesTest, ADocumentThatIsActiveBeforeItIsWholeHasItsOwnMenu)
{
    CMenu menu;
    menu.CreateMenu();
    menu.AppendMenu(MF_STRING, 1, u"Letter");
    CMultiDocTemplate letters(1, nullptr, nullptr, nullptr);
    // Detach() hands the menu over to the template, so that the CMenu doesn't destroy it too when
    // it ends.
    letters.m_hMenuShared = menu.Detach();
    CCreateContext context;
    context.m_pNewDocTemplate = &letters;
    auto* letter = new EagerDocument;
    letter->Create(nullptr, u"Letter", WS_CHILD | WS_VISIBLE | WS_OVERLAPPEDWINDOW, CRect(0, 0, 200, 100), frame,
                   &context);
    ASSERT_TRUE(frame->GetMenu());
    EXPECT_EQ(frame->GetMenu()->m_hMenu, letters.m_hMenuShared);
    // The document was made with a pointer to letters, a local object, and so it has to end first.
    letter->DestroyWindow();
}
