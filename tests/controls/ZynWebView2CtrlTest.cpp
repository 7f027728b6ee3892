#include "controls/ZynWebView2Ctrl.h"

#include "support/Program.h"
#include "support/ScriptedWeb.h"

using platform::host::WebNews;
using platform::host::WebNewsType;

namespace
{

class Control final : public CZynWebView2Ctrl
{
public:
    void OnError(HRESULT result) override { errors.push_back(result); }
    void OnWebViewCreated() override { ++created; }
    void OnNavigationStarting(CZynWebView2NavigationStarting& event) override
    {
        event.m_bCancel = event.m_strUri == u"no://";
    }
    void OnWebMessageReceived(CZynWebView2WebMessageReceived& event) override
    {
        messages.push_back(event.m_strJson + u"|" + event.m_strText);
    }
    void OnWebResourceResponseReceived(CZynWebView2ResponseReceived& event) override { event.m_bGetContent = TRUE; }
    void OnGetResponseContentCompleted(CZynWebView2ResponseContent& event) override
    {
        char bytes[8] = {};
        event.m_pContent->Read(bytes, sizeof bytes, nullptr);
        content = bytes;
    }
    void OnExecuteScriptCompleted(CZynWebView2ScriptCompleted& event) override { answer = event.m_strJson; }

    std::vector<HRESULT> errors;
    std::vector<CString> messages;
    CStringA content;
    CString answer;
    int created = 0;
};

struct ZynWebView2CtrlTest : Program {
    ZynWebView2CtrlTest()
    {
        platform::host::SetWebEngineHook([this](const auto&) {
            ++starts;
            return web;
        });
    }
    ~ZynWebView2CtrlTest() override { platform::host::SetWebEngineHook(nullptr); }

    test::WebPageRecord& Open()
    {
        control.Create(CRect(0, 0, 300, 200), CWnd::FromHandle(frame), 1);
        test::Settle();
        web->pages.back()->Tell(WebNewsType::Opened);
        return *web->pages.back();
    }
    void ShowPage(test::WebPageRecord& page)
    {
        page.Tell(WebNewsType::Painted);
        page.Tell({.type = WebNewsType::Picture, .rect = {0, 0, 300, 200}});
        test::Settle();
    }

    std::shared_ptr<test::ScriptedWeb> web = std::make_shared<test::ScriptedWeb>();
    int starts = 0;
    test::TestWindow frame;
    Control control;
};

TEST_F(ZynWebView2CtrlTest, AddressesAreCompletedAndWaitForTheBrowser)
{
    control.Navigate(u"early.example");
    test::WebPageRecord& page = Open();
    EXPECT_EQ(control.created, 1);
    for (LPCTSTR address : {u"about:blank", u"https://a.example", u"C:\\page.html", u"/my/page #1.html", u""})
        control.Navigate(address);
    EXPECT_EQ(page.addresses,
              (std::vector<std::u16string>{u"http://early.example", u"about:blank", u"https://a.example",
                                           u"file://C:\\page.html", u"file:///my/page %231.html"}));
    control.NavigateRaw(u"a.example");
    EXPECT_EQ(control.errors, std::vector<HRESULT>{E_INVALIDARG});
    EXPECT_EQ(page.size.cx, 300);
}

TEST_F(ZynWebView2CtrlTest, ThePageIsSeenAndUsed)
{
    test::WebPageRecord& page = Open();
    ShowPage(page);
    EXPECT_EQ(test::TakeWindow(control).At(150, 100), RGB(0x33, 0x66, 0x99));
    test::Click(control, 20, 30);
    test::Type(u"x");
    std::u16string typed;
    for (const auto& event : page.input)
        if (event.type == platform::host::EventType::Text)
            typed += event.text;
    EXPECT_EQ(typed, u"x");
    auto pressed = std::ranges::find(page.input, platform::host::EventType::MouseDown, &platform::host::Event::type);
    ASSERT_NE(pressed, page.input.end());
    EXPECT_EQ(pressed->position.x, 20);
    test::Key({VK_MENU, VK_LEFT});
    EXPECT_EQ(page.steps, -1);
}

TEST_F(ZynWebView2CtrlTest, MenusAroundThePageHaveTheirKeys)
{
    struct Frame : CFrameWnd {
        void PostNcDestroy() override {}
        BOOL OnCommand(WPARAM wParam, LPARAM) override { return commands.push_back(LOWORD(wParam)), TRUE; }
        std::vector<UINT> commands;
    } menuFrame;
    ASSERT_TRUE(menuFrame.Create(nullptr, u"Letters"));
    ACCEL keys[] = {{FVIRTKEY | FCONTROL, 'S', ID_FILE_SAVE}, {FVIRTKEY | FCONTROL, 'C', ID_EDIT_COPY}};
    menuFrame.m_hAccelTable = ::CreateAcceleratorTableW(keys, 2);
    test::WebPageRecord& page = Open();
    control.SetParent(&menuFrame);
    menuFrame.ShowWindow(SW_SHOW);
    ShowPage(page);
    test::Click(control, 20, 30);
    test::Key({VK_CONTROL, 'S'});
    test::Key({VK_CONTROL, 'C'}); // the page's own
    EXPECT_EQ(menuFrame.commands, std::vector<UINT>{ID_FILE_SAVE});
    control.DestroyWindow();
    menuFrame.DestroyWindow();
}

TEST_F(ZynWebView2CtrlTest, KeysWaitForThePage)
{
    test::WebPageRecord& page = Open();
    control.SetFocus();
    test::Type(u"Early");
    test::Settle();
    EXPECT_TRUE(page.input.empty());
    ShowPage(page);
    test::Type(u", late");
    std::u16string typed;
    for (const auto& event : page.input)
        if (event.type == platform::host::EventType::Text)
            typed += event.text;
    EXPECT_EQ(typed, u"Early, late");
}

TEST_F(ZynWebView2CtrlTest, EventsReachTheHooks)
{
    test::WebPageRecord& page = Open();
    page.Tell({.type = WebNewsType::NavigationStarting, .address = u"no://"});
    page.Tell({.type = WebNewsType::NavigationStarting, .address = u"yes://"});
    EXPECT_EQ(page.answers, (std::vector<bool>{false, true}));
    page.Tell({.type = WebNewsType::Message, .text = u"{\"a\":1}"});
    page.Tell({.type = WebNewsType::Message, .text = u"\"a\\n\\u00e9\""});
    EXPECT_EQ(control.messages, (std::vector<CString>{u"{\"a\":1}|", u"\"a\\n\\u00e9\"|a\n\u00e9"}));
    page.Tell({.type = WebNewsType::Response, .address = u"http://a", .status = 200});
    EXPECT_EQ(control.content, "hi");
    control.ExecuteScript(u"6 * 7", TRUE);
    EXPECT_EQ(control.answer, u"42");
    EXPECT_TRUE(control.errors.empty());
}

TEST_F(ZynWebView2CtrlTest, WindowsOpenOnlyWhereTheyMay)
{
    test::WebPageRecord& page = Open();
    page.Tell({.type = WebNewsType::WindowRequested, .window = 1});
    EXPECT_EQ(web->refused, std::vector<std::uint64_t>{1});
    control.m_bAllowNewWindows = TRUE;
    page.Tell({.type = WebNewsType::WindowRequested, .window = 2});
    EXPECT_EQ(web->accepted, std::vector<std::uint64_t>{2});
    web->pages.back()->Tell(WebNewsType::CloseRequested);
    test::Settle();
    EXPECT_FALSE(web->pages.back()->isOpen);
}

TEST_F(ZynWebView2CtrlTest, TheUserSaysWhereAFileGoes)
{
    test::WebPageRecord& page = Open();
    ShowPage(page);
    test::Later([] {
        test::Type(u"/tmp/panoply offered.txt");
        test::Key(VK_RETURN);
    });
    page.Tell({.type = WebNewsType::FileOffered, .text = u"a.txt"});
    EXPECT_EQ(page.files, std::vector<std::u16string>{u"/tmp/panoply offered.txt"});
    test::Later([] { test::Key(VK_ESCAPE); });
    page.Tell({.type = WebNewsType::FileOffered, .text = u"a.txt"});
    EXPECT_EQ(page.files, std::vector<std::u16string>{u""});
}

TEST_F(ZynWebView2CtrlTest, APageThatOffersWithoutEndIsRefusedOnce)
{
    test::WebPageRecord& page = Open();
    ShowPage(page);
    auto offer = [&](std::string request) {
        page.Tell({.type = WebNewsType::FileOffered, .text = u"a.txt", .request = std::move(request)});
    };
    int dialogs = 0;
    test::Later([&] {
        offer("2");
        offer("3");
        page.Tell({.type = WebNewsType::FileLost, .text = u"a.txt"});
        for (HWND window = GetTopWindow(nullptr); window; window = GetWindow(window, GW_HWNDNEXT))
            dialogs += IsWindowVisible(window) && GetWindow(window, GW_OWNER) == frame;
        test::Key(VK_ESCAPE);
    });
    offer("1");
    EXPECT_EQ(dialogs, 1);
    offer("4");
    EXPECT_EQ(page.refused, (std::vector<std::string>{"1", "2", "3", "4"}));

    test::Click(control, 20, 30); // what comes now may be wanted
    test::Later([&] { test::Key(VK_ESCAPE); });
    offer("5");
    EXPECT_EQ(page.refused.size(), 5u);
}

TEST_F(ZynWebView2CtrlTest, AWindowOfAPageSaysWhoseItIs)
{
    test::WebPageRecord& page = Open();
    control.m_bAllowNewWindows = TRUE;
    page.Tell({.type = WebNewsType::SourceChanged, .address = u"https://a.example/"});
    page.Tell({.type = WebNewsType::WindowRequested, .window = 1});
    const HWND window = GetActiveWindow();
    auto title = [&](LPCWSTR address) {
        web->pages.back()->Tell({.type = WebNewsType::SourceChanged, .address = address});
        web->pages.back()->Tell({.type = WebNewsType::TitleChanged, .text = u"Panoply"});
        WCHAR text[100];
        GetWindowTextW(window, text, 100);
        return std::u16string(text);
    };
    EXPECT_EQ(title(u"about:blank"), u"a.example - Panoply");
    EXPECT_EQ(title(u"http://panoply:login@b.example:81?x=/@c"), u"b.example:81 - Panoply");
    DestroyWindow(window);
    test::Settle();
}

TEST_F(ZynWebView2CtrlTest, TheStatusBarTellsWhereALinkLeads)
{
    test::WebPageRecord& page = Open();
    ShowPage(page);
    const WebNews hovered{.type = WebNewsType::LinkHovered, .address = u"http://a.example/"};
    auto corner = [&] { return test::TakeWindow(control).At(2, 198); };
    page.Tell(hovered);
    EXPECT_EQ(corner(), RGB(0x33, 0x66, 0x99));
    control.EnableStatusBar(TRUE);
    page.Tell(hovered);
    EXPECT_EQ(corner(), GetSysColor(COLOR_INFOBK));
    page.Tell(WebNewsType::LinkHovered);
    EXPECT_EQ(corner(), RGB(0x33, 0x66, 0x99));
    EXPECT_TRUE(control.errors.empty());
}

TEST_F(ZynWebView2CtrlTest, WithoutABrowserItSaysSoAndTriesAgain)
{
    platform::host::SetWebEngineHook(nullptr);
    control.m_strBrowserFolder = u"/nowhere";
    control.Navigate(u"a.example");
    ASSERT_TRUE(control.Create(CRect(0, 0, 300, 200), CWnd::FromHandle(frame), 1));
    EXPECT_EQ(control.errors, std::vector<HRESULT>{HRESULT(0x80070002)});
    CString text;
    control.GetWindowText(text);
    EXPECT_GE(text.Find(u"chromium"), 0);

    platform::host::SetWebEngineHook([this](const auto&) { return web; });
    control.SetFocus();
    test::Key(VK_RETURN);
    web->pages.back()->Tell(WebNewsType::Opened);
    EXPECT_EQ(web->pages.back()->addresses, std::vector<std::u16string>{u"http://a.example"});
    control.GetWindowText(text);
    EXPECT_TRUE(text.IsEmpty());
}

TEST_F(ZynWebView2CtrlTest, ABrowserThatEndsIsStartedAgain)
{
    test::WebPageRecord& page = Open();
    ShowPage(page);
    page.Tell({.type = WebNewsType::SourceChanged, .address = u"http://a.example/"});
    page.Tell(WebNewsType::Crashed);
    test::Settle();
    control.SetFocus();
    test::Key(VK_RETURN);
    EXPECT_EQ(page.reloads, 1);

    page.Tell(WebNewsType::Gone);
    EXPECT_FALSE(page.isOpen);
    EXPECT_EQ(control.GetController(), nullptr);
    control.SetFocus();
    test::Key(VK_RETURN);
    web->pages.back()->Tell(WebNewsType::Opened);
    EXPECT_EQ(starts, 2);
    EXPECT_EQ(web->pages.back()->addresses, std::vector<std::u16string>{u"http://a.example/"});
}

TEST_F(ZynWebView2CtrlTest, ClosedAtAnyMoment)
{
    for (int moment = 0; moment < 4; ++moment) {
        auto early = std::make_unique<Control>();
        early->Create(CRect(0, 0, 300, 200), CWnd::FromHandle(frame), 1);
        if (moment > 0)
            test::Settle();
        if (moment > 1)
            web->pages.back()->Tell(WebNewsType::Opened);
        if (moment > 2)
            ShowPage(*web->pages.back());
        early->DestroyWindow();
        early.reset();
        test::Settle();
        if (!web->pages.empty()) {
            web->pages.back()->Tell(WebNewsType::Opened);
            EXPECT_FALSE(web->pages.back()->isOpen) << moment;
        }
    }
}

}
