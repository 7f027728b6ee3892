// A grid that shows a document.

#include "grid/ZynGridView.h"

#include <filesystem>

#include "grid/ZynGridCtrl.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/user/Window.h"
#include "support/Program.h"

namespace
{

struct Table : CDocument {
};
struct TableView : CZynGridView {
};

struct ZynGridViewTest : Program {
    ZynGridViewTest()
    {
        frame->Create(nullptr, u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 400, 300));
        view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), frame, 9);
        // The table is a member of the fixture. Without this the document would delete itself when
        // its last view goes.
        table.m_bAutoDelete = FALSE;
        table.AddView(view);
        frame->SetActiveView(view);
        grid().InsertColumn(0, u"A", 100);
        for (int row = 0; row < 3; ++row)
            grid().AddRow(grid().CreateRow(1));
        grid().AdjustLayout();
        grid().SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
        test::Settle();
    }
    // The frame takes the view with it, and the view signs off from its document. This has to
    // happen here, while the table still exists.
    ~ZynGridViewTest() override { frame->DestroyWindow(); }

    CZynGridCtrl& grid() { return *view->GetGrid(); }
    CString Cell(int row) { return grid().GetRow(row)->GetItem(0)->GetLabel(); }
    void Leave()
    {
        platform::host::Memory().SwitchToOtherProgram();
        test::Settle();
    }

    void Return()
    {
        platform::host::Memory().SwitchBack(platform::WindowOf(*frame)->top->id);
        test::Settle();
    }

    Table table;
    CFrameWnd* frame = new CFrameWnd; // both delete themselves
    TableView* view = new TableView;
};

}

TEST_F(ZynGridViewTest, WhoComesBackFromAnotherProgramTypesOnInHisCell)
{
    test::Type(u"12 of");
    // The caret now stands before the f, so a lost position would show: 34 must land between o and
    // f.
    test::Key(VK_LEFT);
    Leave();
    EXPECT_TRUE(grid().IsEditing());
    Return();
    test::Type(u"34");
    test::Key(VK_RETURN);
    EXPECT_EQ(Cell(0), u"12 o34f");
}

TEST_F(ZynGridViewTest, WhoComesBackGoesOnBehindTheFirstDigitsOfAMask)
{
    grid().GetRow(0)->GetItem(0)->SetEditMask(u"DD DDDD", u"__-____");
    // The digits fill the mask as 12-3___. If the caret comes back behind the 3, the next three
    // complete it to 12-3456.
    test::Type(u"123");
    Leave();
    Return();
    test::Type(u"456");
    test::Key(VK_RETURN);
    EXPECT_EQ(Cell(0), u"12-3456");
}

TEST_F(ZynGridViewTest, TheCellStaysOpenWhileTheFrameIsMinimized)
{
    test::Type(u"12");
    // Minimizing comes before the switch, so the edit has to outlast both, and 34 must follow 12
    // instead of replacing it.
    frame->ShowWindow(SW_MINIMIZE);
    Leave();
    Return();
    frame->ShowWindow(SW_RESTORE);
    test::Settle();
    test::Type(u"34");
    test::Key(VK_RETURN);
    EXPECT_EQ(Cell(0), u"1234");
}

TEST_F(ZynGridViewTest, WhatIsSavedMeanwhileHasTheTypedText)
{
    test::Type(u"12");
    Leave();
    const CString path = (std::filesystem::temp_directory_path() / "written.table").u16string().c_str();
    // No key ends the edit here and the program is still in the background; saving itself has to
    // move the typed text into the cell.
    EXPECT_TRUE(table.OnSaveDocument(path)); // as programs do from time to time
    ::DeleteFileW(path);
    EXPECT_EQ(Cell(0), u"12");
}
