#include "controls/ZynSplitBoxHelper.h"

#include "controls/ZynSplitterWnd.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridView.h"
#include "support/Hand.h"
#include "support/Program.h"
#include "support/TestWindow.h"

using namespace test;

namespace
{

class RowsView : public CZynGridView // a grid that has something to scroll
{
    DECLARE_DYNCREATE(RowsView)

protected:
    void OnInitialUpdate() override
    {
        CZynGridView::OnInitialUpdate();
        m_pGrid->InsertColumn(0, u"A", 2000);
        for (int row = 0; row < 100; ++row)
            m_pGrid->AddRow(m_pGrid->CreateRow(1), FALSE);
        m_pGrid->AdjustLayout();
    }
};
IMPLEMENT_DYNCREATE(RowsView, CZynGridView)

using ZynSplitBoxHelperTest = Program;

}

TEST_F(ZynSplitBoxHelperTest, AGridsScrollBarsMakeRoomForTheBoxesThatSplitIt)
{
    CFrameWnd* frame = new CFrameWnd;
    ASSERT_TRUE(frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 500, 400)));
    CZynSplitterWnd splitter;
    CCreateContext context;
    context.m_pNewViewClass = RUNTIME_CLASS(RowsView);
    ASSERT_TRUE(splitter.Create(frame, 2, 1, CSize(10, 10), &context));
    splitter.MoveWindow(0, 0, 400, 300);
    splitter.GetPane(0, 0)->SendMessage(WM_INITIALUPDATE);
    Settle();
    CZynGridCtrl* grid = static_cast<RowsView*>(splitter.GetPane(0, 0))->GetGrid();
    CRect client;
    grid->GetClientRect(&client);
    EXPECT_EQ(grid->GetSplitBoxes().HitTestSplitBox(CPoint(client.right - 5, 5)), 1);
    EXPECT_EQ(grid->GetSplitBoxes().HitTestSplitBox(CPoint(5, client.bottom - 5)), 0); // one column is all there may be
    DoubleClick(*grid, client.right - 5, 5);
    EXPECT_EQ(splitter.GetRowCount(), 2);
    EXPECT_EQ(grid->GetSplitBoxes().HitTestSplitBox(CPoint(client.right - 5, 5)), 0);
    frame->DestroyWindow();
}
