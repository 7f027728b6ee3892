/*
 * Puts a caption bar into a plain window and checks its links, button, close box and height. The
 * window records the messages the bar sends, and Find looks up elements by their accessible names,
 * so the tests click where things really are instead of at fixed points.
 */
#include "bars/ZynCaptionBar.h"

#include "core/ZynMessages.h"
#include "support/DockingFrame.h"
#include "support/Program.h"

using namespace test;

namespace
{

class ZynCaptionBarTest : public Program
{
protected:
    ZynCaptionBarTest()
    {
        window.on[WM_COMMAND] = [this](HWND, WPARAM wParam, LPARAM) {
            commands.push_back(LOWORD(wParam));
            return 0;
        };
        window.on[ZYLM_ON_CLICK_CAPTIONBAR_HYPERLINK] = [this](HWND, WPARAM wParam, LPARAM) {
            links.push_back(int(wParam));
            return 0;
        };
    }
    // A test that doesn't create this bar can end here too: without a window DestroyWindow just
    // returns FALSE.
    ~ZynCaptionBarTest() override { bar.DestroyWindow(); }

    void Make(BOOL message)
    {
        ASSERT_TRUE(bar.Create(WS_CHILD | WS_VISIBLE | CBRS_TOP, CWnd::FromHandle(window), 1, -1, message));
        // The character 7 opens and closes a link. It is no part of the plain text, and the links
        // count from 0, so "that" is link 1.
        bar.SetText(u"See \x07this\x07 or \x07that\x07.");
        bar.SetButton(u"Options", 77, CZynCaptionBar::ALIGN_RIGHT, FALSE);
        // Comes after text and button, since the height is taken from the content.
        bar.MoveWindow(CRect(0, 0, 380, bar.CalcFixedLayout(FALSE, TRUE).cy));
        bar.UpdateWindow();
    }

    // The middle of what a screen reader finds under that name, in the bar's client coordinates.
    CPoint Find(LPCTSTR name)
    {
        LONG count = 0;
        bar.get_accChildCount(&count);
        // Child numbers start at 1, because 0 means the bar itself.
        for (LONG child = 1; child <= count; ++child) {
            CComVariant id(child);
            BSTR text = nullptr;
            bar.get_accName(id, &text);
            // The CString holds a copy, so the BSTR can be freed before the loop goes on or
            // returns.
            const BOOL found = CString(text) == name;
            ::SysFreeString(text);
            if (!found)
                continue;
            LONG x, y, width, height;
            bar.accLocation(&x, &y, &width, &height, id);
            CPoint point(x + width / 2, y + height / 2);
            // accLocation answers in screen coordinates.
            bar.ScreenToClient(&point);
            return point;
        }
        return CPoint(-1, -1);
    }

    TestWindow window;
    CZynCaptionBar bar;
    std::vector<int> commands, links;
};

TEST_F(ZynCaptionBarTest, ItsFrameForgetsItWhenItGoes)
{
    DockingFrame frame;
    CZynCaptionBar own;
    own.Create(WS_CHILD | WS_VISIBLE | CBRS_TOP, &frame, 2, -1, FALSE);
    // Fetches the list anew for each question, as it is a copy of what the manager knows at that
    // moment.
    const auto isKnown = [&] {
        CObList bars;
        frame.GetDockManager()->GetControlBarList(bars);
        return bars.Find(&own) != nullptr;
    };
    EXPECT_TRUE(isKnown());
    own.DestroyWindow();
    EXPECT_FALSE(isKnown());
    frame.DestroyWindow();
}

TEST_F(ZynCaptionBarTest, LinksAndTheButtonAnswerTheMouse)
{
    Make(FALSE);
    EXPECT_EQ(bar.GetPlainText(), u"See this or that.");
    EXPECT_EQ(bar.GetLinkText(1), u"that");
    const CPoint that = Find(u"that"), options = Find(u"Options");
    Click(bar, that.x, that.y);
    EXPECT_EQ(links, std::vector{1});
    Click(bar, options.x, options.y);
    EXPECT_EQ(commands, std::vector{77});

    Move(bar, options.x, options.y);
    Press();
    Move(bar, that.x, that.y);
    Release();
    // The two are the link and the command from the clicks above.
    EXPECT_EQ(links.size() + commands.size(), 2u) << "a press that ends elsewhere does nothing";

    bar.EnableButton(FALSE);
    Click(bar, options.x, options.y);
    EXPECT_EQ(commands.size(), 1u);
    EXPECT_EQ(Find(u"Close"), CPoint(-1, -1));
}

TEST_F(ZynCaptionBarTest, AMessageCanBeClosed)
{
    Make(TRUE);
    const CPoint close = Find(u"Close");
    Click(bar, close.x, close.y);
    EXPECT_FALSE(bar.IsWindowVisible());
}

TEST_F(ZynCaptionBarTest, ItIsAsHighAsToldOrAsItsContentNeeds)
{
    bar.Create(WS_CHILD | WS_VISIBLE, CWnd::FromHandle(window), 1, 50);
    EXPECT_EQ(bar.CalcFixedLayout(FALSE, TRUE).cy, 50);
    // With -1 the content decides instead of the fixed 50.
    bar.SetHeight(-1);
    const int plain = bar.CalcFixedLayout(FALSE, TRUE).cy;
    // 60 pixels high, which is more than the text needs, so the bar has to grow with it.
    bar.SetBitmap(::CreateBitmap(40, 60, 1, 32, nullptr));
    EXPECT_GE(bar.CalcFixedLayout(FALSE, TRUE).cy, plain + 30);
    EXPECT_GE(bar.CalcFixedLayout(FALSE, TRUE).cy, 60);
}

}
