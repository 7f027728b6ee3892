#include "frames/ZynFrameSupport.h"

#include "app/ZynWinApp.h"
#include "bars/toolbars/ZynToolBar.h"
#include "frames/ZynFrameWnd.h"
#include "support/Support.h"

namespace
{

struct ZynFrameSupportTest : testing::Test {
    struct App : CZynWinApp {
        App()
        {
            SetRegistryKey(u"Test\\Support");
            InitInstance();
        }
        ~App() override { m_pMainWnd = nullptr; }
    };

    static CZynFrameWnd* Start()
    {
        auto* frame = new CZynFrameWnd;
        frame->GetFrameSupport()->InitUserToolbars(u"UserBars", 5000, 5001);
        frame->LoadFrame(1, WS_OVERLAPPEDWINDOW);
        frame->ShowWindow(SW_SHOW);
        return frame;
    }

    App app;
};

}

TEST_F(ZynFrameSupportTest, ToolbarsTornOffMenusComeBackUnlessTheyWereHidden)
{
    CZynFrameWnd* frame = Start();
    for (int i = 0; i < 3; i++) {
        auto* bar = new CZynToolBar;
        ASSERT_TRUE(bar->Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT(6000 + i)));
        bar->SetWindowText(i == 2 ? u"Third" : u"Other");
        frame->GetFrameSupport()->AddTearOffBar(bar);
        if (i == 1)
            bar->ShowWindow(SW_HIDE);
    }
    frame->SendMessage(WM_CLOSE);

    frame = Start();
    std::vector<int> ids;
    CZynToolBar::ForEachToolBar([&](CZynToolBar& bar) { ids.push_back(bar.GetDlgCtrlID()); });
    EXPECT_EQ(ids, (std::vector{6000, 6002}));
    frame->DestroyWindow();
}

TEST_F(ZynFrameSupportTest, TheUsersToolbarsFillTheirRangeAndComeBack)
{
    CZynFrameWnd* frame = Start();
    CZynToolBar* first = frame->GetFrameSupport()->CreateNewToolbar(u"Mine");
    CZynToolBar* second = frame->GetFrameSupport()->CreateNewToolbar(u"Another");
    ASSERT_TRUE(first && second);
    EXPECT_EQ(frame->GetFrameSupport()->GetFreeUserToolbarId(), 0u);
    EXPECT_TRUE(frame->GetFrameSupport()->DeleteToolbar(second));
    EXPECT_EQ(frame->GetFrameSupport()->GetFreeUserToolbarId(), 5001u);
    frame->SendMessage(WM_CLOSE);

    frame = Start();
    CZynBaseControlBar* back = frame->GetControlBar(5000);
    ASSERT_TRUE(back);
    CString name;
    back->GetWindowText(name);
    EXPECT_EQ(name, u"Mine");
    EXPECT_EQ(frame->GetControlBar(5001), nullptr);
    frame->DestroyWindow();
}
