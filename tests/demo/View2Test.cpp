#include "demo/View2.h"

#include "demo/DemoTest.h"
#include "grid/ZynGridCtrl.h"

namespace
{

using View2Test = DemoTest;

// The grid wants the focus back for an entry that it can't take, and the dialog's shadow the dialog in front.
TEST_F(View2Test, SearchingBesideAnEntryThatIsRefused)
{
    auto* view = Show<CView2>(ID_VIEW_FIRST + 2);
    ASSERT_TRUE(view);
    CZynGridCtrl* grid = view->GetGrid();
    CZynGridItem* const number = grid->GetRow(0)->GetItem(0);
    const CString before = number->GetLabel();
    const CPoint center = number->GetRect().CenterPoint();
    test::Click(*grid, center.x, center.y);
    test::Key(VK_F2);
    test::Type(u"w");
    ASSERT_TRUE(AfxGetSafeHwnd(number->GetInPlaceWnd()));
    frame->SendMessage(WM_COMMAND, ID_EDIT_FIND);
    test::Settle();
    EXPECT_EQ(number->GetLabel(), before);
}

}
