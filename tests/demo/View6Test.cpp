/*
 * Checks that a letter pressed in the planner's context menu narrows three shown days to the
 * first.
 */
#include "demo/View6.h"

#include "demo/DemoTest.h"

namespace
{

using View6Test = DemoTest;

TEST_F(View6Test, OneOfSeveralDaysIsShownByTheMenu)
{
    auto* view = Show<CView6>(ID_VIEW_FIRST + 6);
    ASSERT_TRUE(view);
    CZynPlannerManagerCtrl& planner = view->GetManagerCtrl();
    const COleDateTime first(2027, 1, 18, 0, 0, 0);
    planner.SetDateInterval(first, first + COleDateTimeSpan(2, 0, 0, 0), TRUE);
    ASSERT_EQ(planner.GetViewDuration(), 3);
    // Queued beforehand, as SendMessage doesn't return while the menu is open.
    test::Later([] { test::Key('A'); });
    view->SendMessage(WM_CONTEXTMENU, WPARAM(view->m_hWnd), -1);
    EXPECT_EQ(planner.GetViewDuration(), 1);
    EXPECT_EQ(planner.GetDate(), first);
}

}
