#include "menus/PopupProgram.h"

class MenuAnimationTest : public PopupProgram, public testing::WithParamInterface<CZynPopupMenu::AnimationType>
{
};

// What is seen first is the ground, last the menu, and the time between doesn't depend on the steps.
TEST_P(MenuAnimationTest, TheMenuGrowsOverWhatWasThere)
{
    CZynPopupMenu::m_nAnimationType = GetParam();
    CZynPopupMenu* menu = Open(Sample());
    ASSERT_TRUE(menu);
    EXPECT_FALSE(menu->IsIdle());
    CRect rect;
    menu->GetWindowRect(rect);
    test::Picture first = test::TakeArea(rect);
    test::Pass(45);
    test::Picture middle = test::TakeArea(rect);
    test::Pass(400);
    EXPECT_TRUE(menu->IsIdle());
    EXPECT_TRUE(menu->GetMenuBar()->IsWindowVisible());
    test::Picture last = test::TakeArea(rect);
    EXPECT_GT(test::Differences(first, middle), 50);
    EXPECT_GT(test::Differences(middle, last), 50);
    CZynPopupMenu::m_nAnimationType = CZynPopupMenu::NoAnimation;
    menu->CloseMenu();
    menu = Open(Sample());
    EXPECT_EQ(test::Differences(last, test::TakeArea(rect)), 0); // as if it had not moved
    CZynPopupMenu::m_nAnimationType = CZynPopupMenu::SystemDefault;
}

INSTANTIATE_TEST_SUITE_P(All, MenuAnimationTest,
                         testing::Values(CZynPopupMenu::Unfold, CZynPopupMenu::Slide, CZynPopupMenu::Fade));
