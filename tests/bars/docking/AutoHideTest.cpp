#include "bars/docking/ZynAutoHideButton.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "support/DockFrame.h"
#include "support/Support.h"

namespace
{

using namespace test;

TEST(AutoHideTest, PaneSlidesOutWhereTheMouseRestsAndComesBack)
{
    auto* frame = new DockFrame;
    CZynDockingControlBar* pane = frame->AddPane(u"Tools", 101, CBRS_ALIGN_LEFT);
    CZynDockingControlBar* other = frame->AddPane(u"Files", 102, CBRS_ALIGN_LEFT);
    frame->AddPane(u"Output", 103, CBRS_ALIGN_BOTTOM)->ToggleAutoHide();
    const std::string place = frame->PlaceOf(*pane);
    Move(nullptr, 1000, 100);
    pane->ToggleAutoHide();
    other->ToggleAutoHide();
    Pass(3000);
    EXPECT_FALSE(pane->IsWindowVisible());
    CRect client;
    frame->GetClientRect(client);
    EXPECT_GT(frame->GetDockManager()->GetClientBounds().Width(), client.Width() - 40);

    CZynAutoHideToolBar* toolBar = pane->GetAutoHideToolBar();
    ASSERT_TRUE(toolBar);
    Move(toolBar->m_hWnd, 5, 20);
    Pass(300);
    EXPECT_FALSE(pane->IsWindowVisible());
    Pass(1000);
    EXPECT_TRUE(pane->IsWindowVisible());
    Move(nullptr, 1000, 100);
    Pass(3000);
    EXPECT_FALSE(pane->IsWindowVisible());

    pane->ToggleAutoHide();
    Pass(1000);
    EXPECT_TRUE(pane->IsWindowVisible());
    EXPECT_TRUE(other->IsAutoHideMode());
    EXPECT_TRUE(other->GetAutoHideToolBar());
    frame->DestroyWindow();
}

}
