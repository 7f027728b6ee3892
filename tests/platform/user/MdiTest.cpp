/*
 * Tests the MDI client window: how it fills its frame, lends a maximized document's name and
 * buttons to the frame, drops its scroll bars and treats documents that are icons. The fixture
 * passes the frame's size, text and command messages to DefFrameProcW together with m_client,
 * which is how the frame lays out the client and composes its title. The tests open documents
 * through WM_MDICREATE and then read rectangles, styles, the title or the focus.
 */
#include "platform/user/Mdi.h"
#include "support/Support.h"

// Frame and documents that use the plain interface, with nothing of the class library.
class MdiTest : public testing::Test
{
protected:
    MdiTest()
    {
        AppendMenuW(m_menu, MF_STRING, 1, u"&File");
        SetMenu(m_frame, m_menu);
        // The handlers read m_client when a message arrives, so they can be set before the client
        // exists and still follow it when a test replaces it.
        for (UINT message : {WM_SIZE, WM_SETTEXT, WM_COMMAND})
            m_frame.on[message] = [this, message](HWND frame, WPARAM wParam, LPARAM lParam) {
                return DefFrameProcW(frame, m_client, message, wParam, lParam);
            };
        WNDCLASS document{};
        document.lpfnWndProc = &DefMDIChildProcW;
        document.lpszClassName = u"Document";
        RegisterClassW(&document);
        CLIENTCREATESTRUCT wishes{nullptr, 100};
        // Created without a size: the WM_SIZE from the last call below lets DefFrameProcW stretch
        // it over the frame's client area.
        m_client = CreateWindowExW(0, u"MDICLIENT", nullptr, WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 0, 0,
                                   m_frame, nullptr, nullptr, &wishes);
        SetWindowTextW(m_frame, u"Frame");
        SetWindowPos(m_frame, nullptr, 0, 0, 600, 400, SWP_NOMOVE | SWP_NOZORDER);
    }
    ~MdiTest() override { UnregisterClassW(u"Document", nullptr); }

    HWND Open(const char16_t* title)
    {
        MDICREATESTRUCT create{u"Document", title, nullptr, CW_USEDEFAULT, 0, CW_USEDEFAULT, 0, 0, 0};
        return reinterpret_cast<HWND>(SendMessageW(m_client, WM_MDICREATE, 0, reinterpret_cast<LPARAM>(&create)));
    }
    std::u16string Title()
    {
        char16_t text[64]{};
        GetWindowTextW(m_frame, text, 64);
        return text;
    }

    test::TestWindow m_frame;
    HMENU m_menu = CreateMenu();
    HWND m_client = nullptr;
};

TEST_F(MdiTest, DocumentsFillTheirFrame)
{
    HWND document = Open(u"One");
    EXPECT_TRUE(IsWindowVisible(document));
    RECT inside{}, client{};
    GetClientRect(m_frame, &inside);
    GetWindowRect(m_client, &client);
    EXPECT_EQ(client.right - client.left, inside.right);
    EXPECT_EQ(client.bottom - client.top, inside.bottom);
}

TEST_F(MdiTest, AMaximizedDocumentHasItsNameAndButtonsInTheFrame)
{
    HWND document = Open(u"One");
    EXPECT_EQ(Title(), u"Frame");
    ShowWindow(document, SW_SHOWMAXIMIZED);
    EXPECT_EQ(Title(), u"Frame - [One]");
    RECT frame{}, client{};
    GetWindowRect(m_frame, &frame);
    GetWindowRect(m_client, &client);
    int side = GetSystemMetrics(SM_CYMENU);
    // The buttons are squares as wide as the bar is high. With a height of 20, the middle of the
    // second one from the right lies 30 left of the client's edge and 10 above it.
    test::Click(nullptr, client.right - side * 3 / 2, client.top - side / 2); // the middle one
    EXPECT_FALSE(IsZoomed(document));
    EXPECT_EQ(Title(), u"Frame");
}

TEST_F(MdiTest, ScrollBarsGoOnceTheDocumentsFitWithoutThem)
{
    DestroyWindow(m_client);
    CLIENTCREATESTRUCT wishes{nullptr, 100};
    m_client = CreateWindowExW(0, u"MDICLIENT", nullptr, WS_CHILD | WS_VISIBLE | WS_HSCROLL | WS_VSCROLL, 0, 0, 0, 0,
                               m_frame, nullptr, nullptr, &wishes);
    const DWORD both = WS_HSCROLL | WS_VSCROLL;
    auto shown = [&] { return DWORD(GetWindowLongW(m_client, GWL_STYLE)) & both; };
    auto resize = [&](int cx, int cy) { SetWindowPos(m_frame, nullptr, 0, 0, cx, cy, SWP_NOMOVE | SWP_NOZORDER); };
    resize(601, 400);
    Open(u"One");
    SendMessageW(m_client, WM_MDITILE, MDITILE_HORIZONTAL, 0); // fills it
    EXPECT_EQ(shown(), 0u);
    resize(601, 390);
    EXPECT_EQ(shown(), both); // the first one covers a part of the width
    // At the old height each bar would be needed only because the other takes room, so the fit has
    // to be judged as if neither were there.
    resize(601, 400);
    EXPECT_EQ(shown(), 0u);
}

TEST_F(MdiTest, AnIconTakesTheKeysFromTheDocumentBeforeAndStaysInItsPlace)
{
    HWND first = Open(u"One"), second = Open(u"Two"), document = Open(u"Three");
    for (HWND icon : {first, second})
        ShowWindow(icon, SW_SHOWMINNOACTIVE);
    RECT before{}, after{};
    GetWindowRect(second, &before);
    SetFocus(document);
    ASSERT_EQ(GetFocus(), document);
    // An icon can be the active document but cannot hold the focus, so the client takes it until
    // the icon is restored.
    SendMessageW(m_client, WM_MDIACTIVATE, reinterpret_cast<WPARAM>(second), 0);
    EXPECT_EQ(GetFocus(), m_client);
    SendMessageW(m_client, WM_MDIICONARRANGE, 0, 0);
    GetWindowRect(second, &after);
    EXPECT_EQ(after.left, before.left);
    ShowWindow(second, SW_RESTORE);
    EXPECT_EQ(GetFocus(), second);
}
