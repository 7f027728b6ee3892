#include "bars/ZynDockingControlBar.h"

#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "support/DockingFrame.h"
#include "support/Program.h"

namespace
{

class ZynDockingControlBarTest : public Program
{
protected:
    ZynDockingControlBarTest() { app.m_pMainWnd = &frame; }
    ~ZynDockingControlBarTest() override
    {
        panes.clear();
        frame.DestroyWindow();
        app.m_pMainWnd = nullptr;
    }

    CZynDockingControlBar& Add(const char16_t* caption, DWORD side, int size = 200)
    {
        panes.push_back(std::make_unique<CZynDockingControlBar>());
        CZynDockingControlBar& pane = *panes.back();
        EXPECT_TRUE(pane.Create(caption, &frame, CRect(0, 0, size, size), TRUE, UINT(1000 + panes.size()),
                                WS_CHILD | WS_VISIBLE | side | CBRS_FLOAT_MULTI));
        pane.EnableDocking(CBRS_ALIGN_ANY);
        frame.GetDockManager()->DockControlBar(&pane);
        return pane;
    }

    DockingFrame frame;
    std::vector<std::unique_ptr<CZynDockingControlBar>> panes;
};

TEST_F(ZynDockingControlBarTest, StandsAtItsEdge)
{
    CZynDockingControlBar& left = Add(u"Files", CBRS_ALIGN_LEFT);
    CZynDockingControlBar& bottom = Add(u"Output", CBRS_ALIGN_BOTTOM, 120);
    test::Settle();
    test::TakeWindow(frame.m_hWnd).Save("/tmp/panes.png");
    CRect client;
    frame.GetClientRect(client);
    EXPECT_EQ(frame.RectOf(left), CRect(0, 0, 200, client.bottom));
    EXPECT_EQ(frame.RectOf(bottom), CRect(206, client.bottom - 120, client.right, client.bottom));
    EXPECT_EQ(frame.RectOf(frame.m_view), CRect(206, 0, client.right, client.bottom - 126));
}

}
