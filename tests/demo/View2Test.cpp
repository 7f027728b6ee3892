#include "demo/View2.h"

#include "demo/MainFrame.h"
#include "demo/Panoply.h"
#include "grid/ZynGridCtrl.h"
#include "resources/demo/Ids.h"
#include "support/Hand.h"
#include "support/Support.h"
#include "theme/ZynVisualManager.h"

namespace
{

// The grid wants the focus back for an entry that it can't take, and the dialog's shadow the dialog in front.
TEST(View2Test, SearchingBesideAnEntryThatIsRefused)
{
    test::SetPump([] {
        MSG next;
        if (!PeekMessageW(&next, nullptr, 0, 0, PM_NOREMOVE))
            return false;
        AfxGetThread()->PumpMessage();
        return true;
    });
    auto app = std::make_unique<CPanoplyApp>();
    ASSERT_TRUE(app->InitInstance());
    auto* frame = static_cast<CMainFrame*>(app->m_pMainWnd);
    test::Settle();
    frame->SendMessage(WM_COMMAND, ID_VIEW_FIRST + 2);
    test::Settle();
    auto* view = DYNAMIC_DOWNCAST(CView2, frame->GetActiveView());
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

    frame->SendMessage(WM_CLOSE);
    test::Settle();
    MSG message;
    while (PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE)) {
    }
    app->ExitInstance();
    app.reset();
    test::SetPump(nullptr);
    CZynVisualManager::SetManagerClass(nullptr);
}

}
