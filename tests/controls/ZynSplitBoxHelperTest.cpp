#include "controls/ZynSplitBoxHelper.h"

#include "controls/ZynSplitterWnd.h"
#include "diagram/ZynDiagramView.h"
#include "editor/ZynEditView.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridView.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Hand.h"
#include "support/Program.h"
#include "support/TestWindow.h"
#include "visual/tiles/ZynWinUITiles.h"
#include "visual/tiles/ZynWinUITilesView.h"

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

class TilesView : public CZynWinUITilesView // more tiles than it can show
{
    DECLARE_DYNCREATE(TilesView)

protected:
    void OnInitialUpdate() override
    {
        CZynWinUITilesView::OnInitialUpdate();
        GetTiles()->SetHorizontal(FALSE);
        for (int i = 0; i < 100; ++i)
            GetTiles()->AddTile(new CZynWinUITile(u"Tile"));
    }
};
IMPLEMENT_DYNCREATE(TilesView, CZynWinUITilesView)

class ZynSplitBoxHelperTest : public Program
{
protected:
    ZynSplitBoxHelperTest()
    {
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN | WS_VISIBLE, CRect(0, 0, 500, 400));
    }
    ~ZynSplitBoxHelperTest() override { frame->DestroyWindow(); }

    CWnd& Show(CZynSplitterWnd& splitter, CRuntimeClass* viewClass) // in a splitter that may have two rows
    {
        CCreateContext context;
        context.m_pNewViewClass = viewClass;
        EXPECT_TRUE(splitter.Create(frame, 2, 1, CSize(10, 10), &context));
        splitter.MoveWindow(0, 0, 400, 300);
        CWnd& view = *splitter.GetPane(0, 0);
        view.SendMessage(WM_INITIALUPDATE);
        Settle();
        return view;
    }

    CFrameWnd* frame = new CFrameWnd;
};
}

TEST_F(ZynSplitBoxHelperTest, PanesKeepTheirShareAtAnotherScale)
{
    const auto scaleTo = [](int dpi) {
        const CRect screen(0, 0, 1920, 1080);
        platform::host::Memory().SetScreens({{screen, screen, true, u"Screen"}}, dpi);
        Settle();
    };
    platform::Answers().perMonitorDpi = true;
    CZynSplitterWnd splitter;
    ASSERT_TRUE(splitter.CreateStatic(frame, 1, 2));
    for (int column : {0, 1})
        ASSERT_TRUE(splitter.CreateView(0, column, RUNTIME_CLASS(RowsView), CSize(201, 100), nullptr));
    frame->RecalcLayout();
    const auto width = [&] {
        CRect rect;
        splitter.GetPane(0, 0)->GetWindowRect(rect);
        return rect.Width();
    };
    const int before = width();
    scaleTo(144);
    EXPECT_NEAR(width(), before * 3 / 2, 2);
    scaleTo(96);
    EXPECT_EQ(width(), before);
}

TEST_F(ZynSplitBoxHelperTest, AGridsScrollBarsMakeRoomForTheBoxesThatSplitIt)
{
    CZynSplitterWnd splitter;
    CZynGridCtrl* grid = static_cast<RowsView&>(Show(splitter, RUNTIME_CLASS(RowsView))).GetGrid();
    CRect client;
    grid->GetClientRect(&client);
    EXPECT_EQ(grid->GetSplitBoxes().HitTestSplitBox(CPoint(client.right - 5, 5)), 1);
    EXPECT_EQ(grid->GetSplitBoxes().HitTestSplitBox(CPoint(5, client.bottom - 5)), 0); // one column is all there may be
    DoubleClick(*grid, client.right - 5, 5);
    EXPECT_EQ(splitter.GetRowCount(), 2);
    EXPECT_EQ(grid->GetSplitBoxes().HitTestSplitBox(CPoint(client.right - 5, 5)), 0);
}

TEST_F(ZynSplitBoxHelperTest, AllViewsWithScrollBarsOfTheirOwnHaveBoxes)
{
    for (CRuntimeClass* viewClass :
         {RUNTIME_CLASS(TilesView), RUNTIME_CLASS(CZynDiagramView), RUNTIME_CLASS(CZynEditView)}) {
        SCOPED_TRACE(viewClass->m_lpszClassName);
        CZynSplitterWnd splitter;
        const CWnd& view = Show(splitter, viewClass);
        CRect client;
        view.GetClientRect(&client);
        DoubleClick(view, client.right - 7, 6);
        EXPECT_EQ(splitter.GetRowCount(), 2);
        // Neither pane may be split again.
        DoubleClick(view, client.right - 7, 6);
        EXPECT_EQ(splitter.GetRowCount(), 2);
        splitter.DestroyWindow();
    }
}
