/*
 * Checks a status bar that is the child of a test window, by calling its methods and sending it
 * messages and then reading back pane rectangles, styles, texts and drawn pixels. The fixture
 * gives the bar three panes with set widths, so a test that needs other panes calls SetIndicators
 * again. Painting is checked either in a picture taken of the bar or with a derived bar that notes
 * its DrawPane calls.
 */
#include "bars/ZynStatusBar.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ReadableColor.h"
#include "support/Picture.h"
#include "support/Program.h"

using namespace test;

namespace
{

class ZynStatusBarTest : public Program
{
protected:
    ZynStatusBarTest()
    {
        window.on[WM_COMMAND] = [this](HWND, WPARAM wParam, LPARAM) {
            commands.push_back(LOWORD(wParam));
            return 0;
        };
        const UINT panes[] = {0, 0, 0};
        bar.Create(CWnd::FromHandle(window));
        bar.SetIndicators(panes, 3);
        bar.SetPaneWidth(0, 50);
        bar.SetPaneWidth(1, 40);
        bar.SetPaneWidth(2, 60);
        bar.MoveWindow(CRect(0, 0, 380, 24));
    }
    // The bar's window goes while its parent still exists, since the members are destroyed after
    // this body.
    ~ZynStatusBarTest() override { bar.DestroyWindow(); }

    CRect PaneRect(int index)
    {
        CRect rect;
        bar.GetItemRect(index, rect);
        return rect;
    }

    TestWindow window;
    CZynStatusBar bar;
    std::vector<int> commands;
};

TEST_F(ZynStatusBarTest, OnePaneTakesTheRoomThatTheOthersLeave)
{
    // Panes 1 and 2 come out 4 pixels wider than the widths set for them, 40 giving 44 and 60
    // giving 64, at both bar widths. The gaps of 2 are fixed as well, so pane 0 has to take up the
    // change.
    for (int width : {380, 300}) {
        bar.MoveWindow(CRect(0, 0, width, 24));
        EXPECT_EQ(PaneRect(1).Width(), 44);
        EXPECT_EQ(PaneRect(2).Width(), 64);
        EXPECT_EQ(PaneRect(0).right + 2, PaneRect(1).left);
        EXPECT_EQ(PaneRect(1).right + 2, PaneRect(2).left);
        EXPECT_EQ(PaneRect(2).right, bar.GetSizeBoxRect().left);
        EXPECT_LE(bar.GetSizeBoxRect().right, width);
    }
    // StretchPane stands for the pane that stretches, here pane 0. With that pane's style cleared
    // there is none, so the text must land in no pane.
    EXPECT_EQ(bar.GetPaneStyle(CZynStatusBar::StretchPane), bar.GetPaneStyle(0));
    bar.SetPaneStyle(0, 0);
    bar.SetPaneText(CZynStatusBar::StretchPane, u"nowhere");
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(bar.GetPaneText(i), u"");
}

TEST_F(ZynStatusBarTest, AKeysNameHasRoomInEachLanguage)
{
    const UINT panes[] = {ID_INDICATOR_CAPS};
    bar.SetIndicators(panes, 1);
    const int width = PaneRect(0).Width();
    GetUILanguageManager()->SetTranslator([](const CString&, int, void*, BOOL, BOOL* store) -> LPCTSTR {
        *store = FALSE;
        return u"Feststelltaste";
    });
    // The width must follow the text on this message: more than double for the long name, and
    // exactly the first width once the translator is gone.
    bar.SendMessage(ZYLM_AFTER_CHANGE_UI_LANGUAGE);
    EXPECT_GT(PaneRect(0).Width(), 2 * width);
    GetUILanguageManager()->SetTranslator(nullptr);
    bar.SendMessage(ZYLM_AFTER_CHANGE_UI_LANGUAGE);
    EXPECT_EQ(PaneRect(0).Width(), width);
}

TEST_F(ZynStatusBarTest, APaneThatFitsCutsItsTextInsteadOfPushingTheOthers)
{
    bar.m_bFitStretchPane = TRUE;
    const UINT panes[] = {0, 0, 0};
    bar.SetIndicators(panes, 3);
    bar.SetPaneWidth(1, 40);
    bar.SetPaneWidth(2, 60);
    // Panes 1 and 2 take 44 + 64 = 108 of the 160 pixels, so less than 52 is left for pane 0, the
    // gaps and the size box.
    bar.MoveWindow(CRect(0, 0, 160, 24));
    EXPECT_EQ(PaneRect(1).Width(), 44);
    EXPECT_GT(PaneRect(0).Width(), 0);
    EXPECT_LT(PaneRect(0).right, PaneRect(1).left);
}

TEST_F(ZynStatusBarTest, TheWindowsTextIsThatOfTheMessagePane)
{
    EXPECT_EQ(bar.SendMessage(WM_SETTEXT, 0, LPARAM(u"Ready")), 0);
    EXPECT_EQ(bar.GetPaneText(0), u"Ready");
    EXPECT_EQ(bar.SendMessage(WM_GETTEXTLENGTH), 5);
    WCHAR buffer[8] = u"xxxxxxx";
    // The size of 4 counts the terminator, so three letters and a null are copied and 4 is
    // returned. The fifth character is still the x from before, which shows that nothing was
    // written past the size.
    EXPECT_EQ(bar.SendMessage(WM_GETTEXT, 4, LPARAM(buffer)), 4);
    EXPECT_EQ(std::u16string(buffer, 5), std::u16string(u"Rea\0x", 5));

    bar.SetIndicators(nullptr, 0);
    EXPECT_EQ(bar.SendMessage(WM_SETTEXT, 0, LPARAM(u"Ready")), -1);
}

TEST_F(ZynStatusBarTest, CommandsEnableCheckAndNamePanes)
{
    class Target : public CFrameWnd
    {
    public:
        BOOL OnCmdMsg(UINT, int code, void* extra, AFX_CMDHANDLERINFO*) override
        {
            auto* update = static_cast<CCmdUI*>(extra);
            if (code != CN_UPDATE_COMMAND_UI || update->m_nIndex != 1)
                return FALSE;
            update->Enable(enable);
            update->SetCheck(!enable);
            update->SetText(enable ? u"on" : u"off");
            return TRUE;
        }
        BOOL enable = FALSE;
    } target;
    const UINT panes[] = {0, AFX_IDS_IDLEMESSAGE};
    ASSERT_TRUE(bar.SetIndicators(panes, 2));
    EXPECT_NE(bar.GetPaneText(1), u"");
    bar.OnUpdateCmdUI(&target, FALSE);
    EXPECT_EQ(bar.GetPaneStyle(1), SBPS_DISABLED | SBPS_POPOUT);
    EXPECT_EQ(bar.GetPaneText(1), u"off");
    target.enable = TRUE;
    bar.OnUpdateCmdUI(&target, FALSE);
    EXPECT_EQ(bar.GetPaneStyle(1), 0u);
    EXPECT_EQ(bar.GetPaneText(1), u"on");
}

TEST_F(ZynStatusBarTest, AColorOfTheProgramCanBeReadOnTheGroundOfTheTheme)
{
    // Taken before a text is set, so this pixel is bare background. The text then gets that very
    // color and would vanish if it were drawn unchanged.
    const COLORREF ground = TakeWindow(bar).At(5, 12);
    bar.SetPaneText(0, u"00:15");
    bar.SetPaneTextColor(0, ground);
    const Picture pane = TakeWindow(bar).Part(PaneRect(0));
    // A contrast of 1 means equal colors. The best pixel counts, because smoothed edges of letters
    // stand out less than their cores.
    double best = 1;
    for (int y = 0; y < pane.height; ++y)
        for (int x = 0; x < pane.width; ++x)
            best = std::max(best, GetContrast(pane.At(x, y), ground));
    EXPECT_GT(best, 4);
}

TEST_F(ZynStatusBarTest, ManySmallStepsOfAProgressAreDrawnOnlyWhereItMoves)
{
    struct CountingBar : CZynStatusBar {
        void DrawPane(CDC* dc, CZynStatusPaneRecord* pane) override
        {
            drawn.push_back(pane->nProgressCurr);
            CZynStatusBar::DrawPane(dc, pane);
        }
        std::vector<int> drawn;
    } counting;
    const UINT pane = 0;
    counting.Create(CWnd::FromHandle(window));
    counting.SetIndicators(&pane, 1);
    counting.MoveWindow(CRect(0, 30, 380, 54));
    counting.EnablePaneProgressBar(0, 100000);
    counting.UpdateWindow();
    counting.drawn.clear();
    for (int step = 1; step <= 100000; ++step)
        counting.SetPaneProgress(0, step);
    // 100000 steps cross a pane less than 380 pixels wide, so drawing has to follow the visible
    // movement and not each call. The last value must be drawn even so.
    EXPECT_GT(counting.drawn.size(), 300u);
    EXPECT_LT(counting.drawn.size(), 2000u);
    EXPECT_EQ(counting.drawn.back(), 100000);

    // The program may draw only now and then by itself.
    counting.SetPaneProgress(0, 0);
    counting.drawn.clear();
    // The third argument is true for each thousandth step, which makes 100000 / 1000 = 100
    // drawings.
    for (int step = 1; step <= 100000; ++step)
        counting.SetPaneProgress(0, step, step % 1000 == 0);
    EXPECT_EQ(counting.drawn.size(), 100u);
    counting.DestroyWindow();
}

TEST_F(ZynStatusBarTest, AnAnimationShowsItsFramesAgainAndAgain)
{
    CImageList frames;
    frames.Create(16, 16, ILC_COLOR32, 3, 1);
    for (int i = 0; i < 3; ++i)
        frames.Add(CZynCommonTools::GetStandardIcon(&bar, UINT_PTR(IDI_INFORMATION), FALSE));
    bar.SetPaneAnimation(0, frames.m_hImageList, 10000);
    const auto* pane = bar.HitTestPane(PaneRect(0).CenterPoint());
    ASSERT_TRUE(pane);
    std::vector<int> shown;
    for (int i = 0; i < 4; ++i) {
        shown.push_back(pane->nCurrFrame);
        // Sending WM_TIMER by hand steps the frames without waiting. Each frame is noted before
        // its step, so the fourth entry shows the return from frame 2 to 0.
        bar.SendMessage(WM_TIMER, 0);
    }
    EXPECT_EQ(shown, (std::vector{0, 1, 2, 0}));
    bar.SetPaneAnimation(0, nullptr);
    EXPECT_EQ(pane->hImageList, nullptr);
}

}
