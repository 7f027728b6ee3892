#include "controls/ZynURLLinkButton.h"

#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "support/Hand.h"
#include "support/Program.h"

namespace
{

struct ZynURLLinkButtonTest : Program {
    ZynURLLinkButtonTest()
    {
        parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 300, 200, nullptr, nullptr);
        link.Create(u"www.example.org", WS_CHILD | WS_VISIBLE, CRect(10, 10, 200, 30), &parent, 5);
    }
    ~ZynURLLinkButtonTest() override { parent.DestroyWindow(); }

    class Parent : public CWnd
    {
    public:
        int clicks = 0;

    protected:
        BOOL OnCommand(WPARAM, LPARAM) override { return ++clicks; }
    } parent;
    CZynURLLinkButton link;
};

TEST_F(ZynURLLinkButtonTest, OpensNothingButWebAndMailAddresses)
{
    const std::pair<const char16_t*, const char16_t*> cases[] = {
        {nullptr, u"https://www.example.org"},
        {u"HTTP://example.org/a b", u"HTTP://example.org/a b"},
        {u"mailto:a@example.org", u"mailto:a@example.org"},
        {u"/bin/sh", u""},
        {u"file:///etc/passwd", u""},
        {u"javascript:http://", u""},
    };
    for (const auto& [url, address] : cases) {
        link.SetURL(url);
        EXPECT_EQ(std::u16string(link.GetAddress()), address);
    }
    link.SetURL(u"example.org");
    link.SetURLPrefix(u"https://");
    EXPECT_EQ(std::u16string(link.GetAddress()), u"https://example.org");
}

TEST_F(ZynURLLinkButtonTest, WithoutNavigationTheParentGetsTheClick)
{
    link.noNavigation = TRUE;
    test::Click(link, 20, 10);
    EXPECT_EQ(parent.clicks, 1);
}

TEST_F(ZynURLLinkButtonTest, ItIsAsLargeAsItsTranslatedText)
{
    const int before = link.SizeToText().cx;
    GetUILanguageManager()->SetTranslator([](const CString&, int, void*, BOOL, BOOL* store) -> LPCTSTR {
        *store = FALSE;
        return u"Die Seite des Herstellers";
    });
    link.SendMessage(ZYLM_ENABLECONTROLTRANSLATION, TRUE);
    CRect rect;
    link.GetWindowRect(rect);
    EXPECT_GT(rect.Width(), before);
    GetUILanguageManager()->SetTranslator(nullptr);
}

TEST_F(ZynURLLinkButtonTest, AControlAsHighAsItsTextShowsAllOfIt)
{
    const CSize size = link.SizeToText(); // with a margin of three pixels
    const auto countInk = [&](int height) {
        link.SetWindowPos(nullptr, 10, 10, size.cx, height, SWP_NOZORDER);
        test::Settle();
        const auto screen = test::TakeScreen();
        const COLORREF ground = screen.At(110 + size.cx - 1, 110);
        int count = 0;
        for (int y = 110; y < 110 + height; ++y)
            for (int x = 110; x < 110 + size.cx; ++x)
                count += screen.At(x, y) != ground;
        return count;
    };
    EXPECT_EQ(countInk(size.cy - 6), countInk(size.cy));
}

}
