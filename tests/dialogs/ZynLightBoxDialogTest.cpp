/*
 * Opens light boxes over frame windows and checks where they lie, who has the focus and the keys,
 * and what is left when they close. MakeFrame sets up a plain frame with one child; tests that
 * need documents or a frame of the library build their own. A modal box is driven by functions
 * queued with Later before DoModal, a modeless one directly after CreateLightBox. Where the
 * animation isn't switched off, Pass(500) lets it run to its end. Modeless boxes come from new and
 * aren't touched once they are closed, so tests keep the window handle to ask about them.
 */
#include "dialogs/ZynLightBoxDialog.h"

#include <array>

#include "dialogs/ZynMessageLightBox.h"
#include "frames/ZynFrameWnd.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Program.h"
#include "support/TestWindow.h"

using namespace test;

namespace
{

class ZynLightBoxDialogTest : public Program
{
protected:
    // The child is the witness for the lock: tests ask whether it is enabled, not the frame. The
    // frame is also made the main window, before a box is opened.
    void MakeFrame()
    {
        frame = new CFrameWnd; // deletes itself
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 900, 700));
        app.m_pMainWnd = frame;
        child.Create(u"Work", WS_CHILD | WS_VISIBLE, CRect(0, 0, 100, 100), frame, 5);
    }

    CFrameWnd* frame = nullptr;
    CStatic child;
};

ZYN_MSGBOXPARAMS Question()
{
    ZYN_MSGBOXPARAMS params;
    params.lpszText = u"Save?";
    params.lpszCaption = u"Title";
    params.dwStyle = MB_YESNOCANCEL;
    return params;
}

TEST_F(ZynLightBoxDialogTest, TheFrameRestsUntilTheQuestionIsAnswered)
{
    MakeFrame();
    CZynMessageLightBox box(Question());
    bool wasDisabled = false;
    CRect place;
    // The steps are nested because each needs the loop of the box to run in between: first it
    // slides in, then state and place are read while it still stands, then the click answers, and
    // the last wait lets it slide out so that DoModal can return.
    Later([&] {
        Pass(500); // it slides in
        Later([&] {
            wasDisabled = !child.IsWindowEnabled();
            box.GetWindowRect(place);
            Click(::GetDlgItem(box.m_hWnd, IDNO), 5, 5);
            Later([] { Pass(500); });
        });
    });
    EXPECT_EQ(box.DoModal(), IDNO);
    EXPECT_TRUE(wasDisabled);
    EXPECT_TRUE(child.IsWindowEnabled());
    CRect client;
    frame->GetClientRect(client);
    frame->ClientToScreen(client);
    EXPECT_NEAR(place.CenterPoint().x, client.CenterPoint().x, 1);
    EXPECT_NEAR(place.CenterPoint().y, client.CenterPoint().y, 1);
    EXPECT_FALSE(CZynLightBoxDialog::GetActiveLightBox(frame));
}

TEST_F(ZynLightBoxDialogTest, TheNextQuestionHasTheKeysAtOnce)
{
    MakeFrame();
    CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nOpenAnimation = look.nCloseAnimation = CZynLightBoxDialog::NoAnimation;
    // The second round shows whether the first box left anything behind that keeps the focus from
    // its successor.
    for (int i = 0; i < 2; ++i) {
        CZynMessageLightBox box(Question(), &look);
        Later([&] {
            EXPECT_TRUE(::IsChild(box.m_hWnd, ::GetFocus())) << i;
            box.EndLightBox(IDNO);
        });
        box.DoModal();
    }
}

TEST_F(ZynLightBoxDialogTest, AMessageBelowHasTheKeysAgain)
{
    MakeFrame();
    // Plays a message box that is already open: a popup owned by the frame, with the frame
    // disabled. When the light box above it closes, the foreground has to go back to this popup
    // and not to the frame.
    TestWindow message(WS_POPUP | WS_CAPTION | WS_VISIBLE, {200, 200, 400, 300}, frame->m_hWnd);
    frame->EnableWindow(FALSE);
    CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nOpenAnimation = look.nCloseAnimation = CZynLightBoxDialog::NoAnimation;
    CZynMessageLightBox box(Question(), &look);
    Later([&] { box.EndLightBox(IDNO); });
    box.DoModal();
    EXPECT_EQ(::GetForegroundWindow(), message);
    frame->EnableWindow();
}

TEST_F(ZynLightBoxDialogTest, AnyTemplateServes)
{
    constexpr UINT ForAPage = 905;
    MakeFrame();
    auto* box = new CZynLightBoxDialog(ForAPage, frame);
    ASSERT_TRUE(box->CreateLightBox());
    Pass(500);
    // The template may be one for a page, with the child style, but the box has to stand as a
    // window of its own to be centered over the frame.
    EXPECT_FALSE(box->GetStyle() & WS_CHILD);
    CRect place, client;
    box->GetWindowRect(place);
    frame->GetClientRect(client);
    frame->ClientToScreen(client);
    EXPECT_NEAR(place.CenterPoint().x, client.CenterPoint().x, 1);
    EXPECT_NEAR(place.CenterPoint().y, client.CenterPoint().y, 1);
    box->EndLightBox(IDNO);
    Pass(500);
}

// As a menu it would lie above other programs, and above the questions that it asks.
TEST_F(ZynLightBoxDialogTest, ToTheDesktopItIsNoMenu)
{
    using namespace platform::host;
    MakeFrame();
    CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nOpenAnimation = look.nCloseAnimation = CZynLightBoxDialog::NoAnimation;
    auto* box = new CZynMessageLightBox(Question(), &look);
    ASSERT_TRUE(box->CreateLightBox());
    const auto isMenu = [](const auto& window) {
        return window.state != ShowState::Hidden && window.options.kind == WindowKind::Popup;
    };
    // Counts the desktop's own windows, not the HWNDs: one that isn't hidden and is of the popup
    // kind would be a menu to it.
    EXPECT_EQ(std::ranges::count_if(Memory().Windows(), isMenu), 0);

    const HWND window = box->m_hWnd, owner = frame->m_hWnd;
    HoldKey(VK_MENU); // the desktop takes F4, and knows the frame only
    // With Alt held, the close request stands for Alt+F4 as the desktop passes it on. It names the
    // active desktop window, yet the box has to take it: the box goes and the frame stays. Alt is
    // released afterwards so that the key doesn't stay down for what follows.
    Memory().Enqueue({.type = EventType::CloseRequested, .window = Memory().ActiveWindow()});
    Settle();
    ReleaseKey(VK_MENU);
    EXPECT_FALSE(::IsWindow(window));
    EXPECT_TRUE(::IsWindow(owner));
}

TEST_F(ZynLightBoxDialogTest, TheFrameIsSeenThroughTheGlassOnAnyDesktop)
{
    MakeFrame();
    CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nOpenAnimation = look.nCloseAnimation = CZynLightBoxDialog::NoAnimation;
    int gray[2]{};
    // The order matters: the pass without compositing comes first and fills gray[0], which both
    // passes then compare with.
    for (bool blends : {false, true}) {
        platform::host::Memory().SetCompositing(blends);
        auto* box = new CZynMessageLightBox(Question(), &look);
        ASSERT_TRUE(box->CreateLightBox());
        Settle();
        std::uint32_t pixel = 0;
        platform::host::Memory().CopyScreen({300, 650, 301, 651}, &pixel, 1);
        gray[blends] = int(pixel & 255);
        CWnd menu; // begins with what lies under it, for its shadow
        // The class has no background brush, so nothing paints over what the window began with,
        // and the pixel read from it below shows what it took from the screen. That must be the
        // frame seen through the glass, as gray as gray[0].
        menu.CreateEx(WS_EX_TOPMOST, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(320, 650, 340, 660), box,
                      0);
        Settle();
        EXPECT_NEAR(int(CClientDC(&menu).GetPixel(5, 5) & 255), gray[0], 2) << blends;
        menu.DestroyWindow();
        CStatic news; // comes while the glass lies over it
        CPoint place(300, 650);
        frame->ScreenToClient(&place);
        news.Create(u"", WS_CHILD | WS_VISIBLE | SS_BLACKRECT, CRect(place, CSize(10, 10)), frame);
        Settle();
        // The point lies inside the black square, which covers (300, 650) to (310, 660). The glass
        // brightens it, so the limit is 100 and not zero.
        platform::host::Memory().CopyScreen({305, 655, 306, 656}, &pixel, 1);
        EXPECT_LT(pixel & 255, 100u) << blends;
        box->EndLightBox(IDNO);
    }
    EXPECT_GT(gray[1], 100);
    EXPECT_NEAR(gray[0], gray[1], 2);
}

TEST_F(ZynLightBoxDialogTest, AClickOnTheGlassClosesItOverDocumentsToo)
{
    auto* documents = new CZynMDIFrameWnd;
    documents->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 900, 700));
    app.m_pMainWnd = documents;
    (new CZynMDIChildWnd)
        ->Create(nullptr, u"Letter", WS_CHILD | WS_VISIBLE | WS_OVERLAPPEDWINDOW, CFrameWnd::rectDefault, documents);
    CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nOpenAnimation = look.nCloseAnimation = CZynLightBoxDialog::NoAnimation;
    auto* box = new CZynLightBoxDialog(0, nullptr, &look);
    ASSERT_TRUE(box->CreateLightBox());
    const HWND window = box->m_hWnd;
    // The owner of the box is the glass, which covers the frame; a click there counts as leaving
    // the box.
    Click(::GetWindow(window, GW_OWNER), 5, 5);
    EXPECT_FALSE(::IsWindow(window));
    documents->DestroyWindow();
}

TEST_F(ZynLightBoxDialogTest, WhatIsTypedWhileItOpensIsThere)
{
    MakeFrame();
    CEdit field;
    CString text;
    CZynMessageLightBox box(Question());
    Later([&] {
        // Not idle means that the opening is still running. The field is made and typed into
        // during that time; Return must not answer the question, but the letters must arrive. The
        // text is copied before the click, because the field goes with the box.
        EXPECT_FALSE(box.IsIdle());
        field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), &box, 5);
        field.SetFocus();
        Key(VK_RETURN); // no answer yet
        Type(u"ab");
        Later([&] {
            EXPECT_FALSE(box.IsIdle());
            field.GetWindowText(text);
            Pass(500);
            Click(::GetDlgItem(box.m_hWnd, IDNO), 5, 5);
            Later([] { Pass(500); });
        });
    });
    EXPECT_EQ(box.DoModal(), IDNO);
    EXPECT_EQ(text, u"ab");
}

TEST_F(ZynLightBoxDialogTest, WhoGoesOnWhileItOpensTypesIntoTheNextField)
{
    MakeFrame();
    auto* box = new CZynLightBoxDialog(0, nullptr);
    ASSERT_TRUE(box->CreateLightBox());
    CEdit fields[2];
    for (int i = 0; i < 2; i++)
        fields[i].Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 30 * i, 50, 30 * i + 20), box, 5 + i);
    fields[0].SetFocus();
    // The test means something only if the box is still opening when Tab is pressed.
    ASSERT_FALSE(box->IsIdle());
    Key(VK_TAB);
    Type(u"ab");
    CString text;
    fields[1].GetWindowText(text);
    EXPECT_EQ(text, u"ab");
    // No time has passed since the keys, yet the glass already has its final opacity: typing
    // brings the opening to its end at once.
    BYTE opacity = 0;
    ::GetLayeredWindowAttributes(::GetWindow(box->m_hWnd, GW_OWNER), nullptr, &opacity, nullptr);
    EXPECT_EQ(opacity, box->GetParams().nOpacity);
    box->EndLightBox(IDCANCEL, TRUE);
}

TEST_F(ZynLightBoxDialogTest, WhoGoesOnWhileItClosesTypesIntoTheFieldBelow)
{
    auto* documents = new CZynMDIFrameWnd;
    documents->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 900, 700));
    app.m_pMainWnd = documents;
    auto* form = new CZynLightBoxDialog(0, nullptr);
    ASSERT_TRUE(form->CreateLightBox());
    Pass(500);
    CEdit field;
    field.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 0, 50, 20), form, 5);
    field.SetFocus();
    CZynMessageLightBox box(Question());
    Later([&] {
        Pass(500);
        Later([&] {
            // The click starts the closing, and the keys follow without a pause. The extra Return
            // must not reach the form below as an answer, while the letters belong to its field,
            // which had the focus before the question came.
            Click(::GetDlgItem(box.m_hWnd, IDNO), 5, 5);
            Key(VK_RETURN); // one too much
            Type(u"ab");
        });
    });
    EXPECT_EQ(box.DoModal(), IDNO);
    Settle();
    CString text;
    field.GetWindowText(text);
    EXPECT_EQ(text, u"ab");
    form->EndLightBox(IDCANCEL, TRUE);
    documents->DestroyWindow();
}

TEST_F(ZynLightBoxDialogTest, AQuestionCanBeAskedAgain)
{
    MakeFrame();
    CZynMessageLightBox box(Question());
    CRect places[2];
    // Both rounds use the same object, so the place must be worked out anew and not start from
    // where the first round ended.
    for (CRect& place : places) {
        Later([&] {
            Pass(500);
            Later([&] {
                box.GetWindowRect(place);
                Click(::GetDlgItem(box.m_hWnd, IDNO), 5, 5);
                Later([] { Pass(500); });
            });
        });
        EXPECT_EQ(box.DoModal(), IDNO);
    }
    EXPECT_EQ(places[0], places[1]);
}

TEST_F(ZynLightBoxDialogTest, AtAnEdgeItHasTheWholeSideAndFollowsTheFrame)
{
    MakeFrame();
    CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nPosition = CZynLightBoxDialog::RightEdge;
    look.nOpenAnimation = look.nCloseAnimation = CZynLightBoxDialog::NoAnimation;
    auto* box = new CZynMessageLightBox(Question(), &look);
    ASSERT_TRUE(box->CreateLightBox());
    const HWND window = box->m_hWnd;
    frame->SetWindowPos(nullptr, 150, 120, 700, 500, SWP_NOZORDER);
    // The test asks for the new layout itself after it has moved and resized the frame; FALSE and
    // no animation let the result be measured right away.
    box->UpdateLayout(FALSE);
    CRect client, place;
    frame->GetClientRect(client);
    frame->ClientToScreen(client);
    ::GetWindowRect(window, place);
    EXPECT_EQ(place.right, client.right);
    EXPECT_EQ(place.Height(), client.Height());
    EXPECT_TRUE(box->EndLightBox(IDCANCEL));
    EXPECT_FALSE(::IsWindow(window));
    EXPECT_TRUE(child.IsWindowEnabled());
}

TEST_F(ZynLightBoxDialogTest, AModelessQuestionGoesWithItsAnswer)
{
    MakeFrame();
    CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nOpenAnimation = look.nCloseAnimation = CZynLightBoxDialog::NoAnimation;
    auto* box = new CZynMessageLightBox(Question(), &look);
    ASSERT_TRUE(box->CreateLightBox());
    const HWND window = box->m_hWnd;
    EXPECT_FALSE(child.IsWindowEnabled());
    // Nobody calls EndLightBox here: the button alone has to close the box, drop it as the active
    // one and enable the child again.
    Click(::GetDlgItem(window, IDNO), 5, 5);
    EXPECT_FALSE(::IsWindow(window));
    EXPECT_FALSE(CZynLightBoxDialog::GetActiveLightBox(frame));
    EXPECT_TRUE(child.IsWindowEnabled());
}

TEST_F(ZynLightBoxDialogTest, WhoComesBackToTheFrameCanAnswerWithTheKeyboard)
{
    auto* own = new CZynFrameWnd;
    own->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 900, 700));
    app.m_pMainWnd = own;
    own->SetActiveWindow();
    CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nOpenAnimation = look.nCloseAnimation = CZynLightBoxDialog::NoAnimation;
    auto* box = new CZynMessageLightBox(Question(), &look);
    ASSERT_TRUE(box->CreateLightBox());
    const HWND window = box->m_hWnd;
    TestWindow other(WS_OVERLAPPEDWINDOW | WS_VISIBLE);
    ::SetForegroundWindow(other);
    Settle();
    own->SetForegroundWindow();
    Settle();
    Key(VK_ESCAPE);
    Settle();
    EXPECT_FALSE(::IsWindow(window));
    EXPECT_EQ(::GetActiveWindow(), own->m_hWnd);
    own->DestroyWindow();
    // The frame is destroyed by now, and the pointer would lead nowhere.
    app.m_pMainWnd = nullptr;
}

// Asks another question from its own loop.
class AskingBox : public CZynMessageLightBox
{
public:
    using CZynMessageLightBox::CZynMessageLightBox;
    // WM_APP runs the next box to its end inside this handler, so the loop of the one below can't
    // go on before the one above has been answered.
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_APP)
            return answer = int(next->DoModal());
        return CZynMessageLightBox::WindowProc(message, wParam, lParam);
    }

    CZynLightBoxDialog* next = nullptr;
    int answer = 0;
};

// The frame had gone on to close the one below, which waits for the other, and never came to an end.
TEST_F(ZynLightBoxDialogTest, AFrameWithABoxOverABoxMovesWithBothAndCloses)
{
    auto* own = new CZynFrameWnd;
    own->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 900, 700));
    app.m_pMainWnd = own;
    const HWND window = own->m_hWnd;
    CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nOpenAnimation = look.nCloseAnimation = CZynLightBoxDialog::NoAnimation;
    CZynMessageLightBox above(Question(), &look);
    AskingBox below(Question(), &look);
    below.next = &above;
    const auto places = [&] {
        std::array<CRect, 2> rects;
        below.GetWindowRect(rects[0]);
        above.GetWindowRect(rects[1]);
        return rects;
    };
    Later([&] {
        // The message is posted, not sent, so that this function returns first. The one queued
        // after it then runs inside the loop of the upper box, while the lower one is stuck in its
        // handler.
        below.PostMessage(WM_APP);
        Later([&] {
            EXPECT_EQ(CZynLightBoxDialog::GetActiveLightBox(own), &above);
            const auto before = places();
            // The frame goes from (100, 100) to (130, 120), so both boxes must have moved by (30,
            // 20), with no call for a layout from here.
            own->SetWindowPos(nullptr, 130, 120, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
            const auto after = places();
            for (int i = 0; i < 2; ++i)
                EXPECT_EQ(after[i].TopLeft() - before[i].TopLeft(), CSize(30, 20)) << i;
            own->PostMessage(WM_CLOSE);
        });
    });
    // Closing has to work from the top down: the upper box is cancelled first, which lets the
    // handler of the lower one return, then the lower one, and then the frame goes.
    EXPECT_EQ(below.DoModal(), IDCANCEL);
    EXPECT_EQ(below.answer, IDCANCEL);
    Settle();
    EXPECT_FALSE(::IsWindow(window));
    app.m_pMainWnd = nullptr;
}

TEST_F(ZynLightBoxDialogTest, WithoutAFrameItIsCancelled)
{
    // No function is queued that could answer, so DoModal has to come back by itself.
    EXPECT_EQ(CZynMessageLightBox(Question()).DoModal(), IDCANCEL);
}

}
