#include "core/ZynMessages.h"
#include "grid/GridFixture.h"
#include "grid/ZynGridFilterBar.h"
#include "grid/ZynGridFilterMenu.h"
#include "support/Hand.h"

namespace test
{
namespace
{

struct Marks : CZynGridItem {
    static DWORD Get(CZynGridItem* item) { return item->*&Marks::m_dwHighlight; }
};

class OpenGrid : public CZynGridCtrl
{
public:
    CEdit* GetEdit(int column) { return static_cast<CEdit*>(m_columns.GetColumnFilterEdit(column)); }
};

class ZynGridFilterTest : public GridFixture<OpenGrid>
{
protected:
    ZynGridFilterTest()
    {
        AddColumns(2);
        const char16_t* texts[][2] = {{u"Banana", u"yellow"}, {u"apple", u"red"}, {u"ANT", u"red"}, {u"", u"none"}};
        for (int i = 0; i < 4; ++i)
            AddRow(texts[i][0], texts[i][1])->SetData(DWORD_PTR(i));
    }
    using Rows = std::vector<int>;
};

TEST_F(ZynGridFilterTest, WhatIsTypedHidesTheOtherRows)
{
    grid.EnableFilterBar(TRUE, u"Search");
    Settle();
    window.records.clear();
    grid.SetFilterBarFocus(0);
    Type(u"AN");
    EXPECT_EQ(Shown(), (Rows{0, 2}));
    grid.SetFilterBarFocus(1);
    Type(u"red");
    EXPECT_EQ(Shown(), Rows{2});
    EXPECT_TRUE(grid.IsFilterActive());

    Key(VK_DOWN); // to what was found, and back
    EXPECT_EQ(GetFocus(), grid.m_hWnd);
    EXPECT_EQ(grid.GetCurSelItemID(), CZynGridItemID(2, 1));
    Key(VK_UP);
    EXPECT_EQ(GetFocus(), grid.GetEdit(1)->m_hWnd);
    Type(u"yellow"); // in place of the last search
    EXPECT_EQ(Shown(), Rows{0});

    Key(VK_ESCAPE); // this column's
    EXPECT_EQ(Shown(), (Rows{0, 2}));
    Key(VK_ESCAPE); // all of them
    EXPECT_EQ(Shown(), (Rows{0, 1, 2, 3}));
    EXPECT_EQ(GetFocus(), grid.m_hWnd);
    EXPECT_EQ(grid.GetEdit(0)->GetWindowTextLength(), 0);
}

TEST_F(ZynGridFilterTest, WhoHasScrolledSeesTheFirstRowsThatAreFound)
{
    for (int i = 0; i < 90; ++i)
        AddRow(i % 2 ? u"Cherry" : u"Plum", u"red");
    grid.EnableFilterBar(TRUE, u"Search");
    Settle();
    grid.SetVScrollPos(grid.GetTotalRowsHeight() / 3);
    ASSERT_GT(grid.GetVScrollPos(), 0);
    grid.SetFilterBarFocus(0);
    Type(u"plum");
    EXPECT_EQ(grid.GetVScrollPos(), 0);
}

TEST_F(ZynGridFilterTest, OtherColumnsLeaveTheFocusToWhoIsTypingElsewhere)
{
    grid.EnableFilterBar(TRUE);
    ::SetFocus(window);
    grid.DeleteAllColumns();
    EXPECT_EQ(GetFocus(), HWND(window));
}

TEST_F(ZynGridFilterTest, FieldsAreAsWideAsTheirColumnsBesideTheScrollBar)
{
    for (int i = 0; i < 40; ++i)
        AddRow(u"Cherry", u"red");
    grid.EnableFilterBar(TRUE, u"Search");
    Settle();
    CRect client, column, field;
    grid.GetClientRect(&client);
    const int scrollBar = client.right - grid.GetRowsArea().right;
    ASSERT_GT(scrollBar, 0);
    grid.GetColumnsInfo()->GetColumnRect(1, column);
    grid.SetWindowPos(nullptr, 0, 0, column.right + scrollBar, client.bottom, SWP_NOMOVE | SWP_NOZORDER);
    Settle();
    grid.GetEdit(1)->GetWindowRect(&field);
    EXPECT_GE(field.Width(), column.Width() - 2);
}

TEST_F(ZynGridFilterTest, CaseCountsWhereItShouldAndMatchesAreMarked)
{
    grid.EnableFilterBar(TRUE, nullptr, TRUE, nullptr, TRUE, RGB(255, 255, 0));
    grid.GetEdit(0)->SetWindowText(u"an");
    EXPECT_EQ(Shown(), Rows{0});
    CZynGridItem* item = grid.GetRowAt(0)->GetItem(0);
    EXPECT_EQ(Marks::Get(item), DWORD(MAKELONG(1, 2)));
    item->SetValue(COleVariant(u"Cyan"));
    EXPECT_EQ(item->GetLabel(), u"Cyan");
    EXPECT_EQ(Marks::Get(item), DWORD(MAKELONG(2, 2)));
    grid.GetEdit(0)->SetWindowText(u"");
    EXPECT_EQ(Marks::Get(item), 0u);
}

TEST_F(ZynGridFilterTest, GroupsGoWithTheirLastRowAndMatchingParentsKeepTheirs)
{
    CZynGridRow* parent = AddRow(u"Fruit", u"");
    parent->SetData(10);
    parent->AllowSubItems(TRUE);
    CZynGridRow* child = MakeRow(u"Cherry", u"red");
    child->SetData(11);
    parent->AddSubItem(child);
    grid.EnableFilterBar(TRUE);
    grid.GetEdit(0)->SetWindowText(u"fruit");
    EXPECT_EQ(Shown(), Rows{}); // the only row under it doesn't match
    grid.GetEdit(0)->SetWindowText(u"cher");
    EXPECT_EQ(Shown(), (Rows{10, 11}));
    grid.EnableFilterBar(TRUE, nullptr, FALSE, nullptr, TRUE, COLORREF(-1), COLORREF(-1), nullptr, TRUE);
    grid.GetEdit(0)->SetWindowText(u"fruit");
    EXPECT_EQ(Shown(), (Rows{10, 11}));
}

TEST_F(ZynGridFilterTest, AnInsertedColumnTakesNoFilterOver)
{
    grid.EnableFilterBar(TRUE);
    grid.GetEdit(1)->SetWindowText(u"red");
    grid.InsertColumn(0, u"New", 50);
    EXPECT_EQ(grid.GetColumnFilterText(2), u"red");
    grid.GetEdit(2)->SetWindowText(u"");
    EXPECT_FALSE(grid.IsFilterActive());
}

TEST_F(ZynGridFilterTest, TheBarMayComeBeforeTheWindowAndTheColumns)
{
    CZynGridCtrl other;
    other.InsertColumn(0, u"A", 80);
    other.EnableFilterBar(TRUE, u"Find");
    ASSERT_TRUE(other.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), CWnd::FromHandle(window), 8));
    other.InsertColumn(1, u"B", 80);
    other.AdjustLayout();
    for (int column = 0; column < 2; ++column) {
        CWnd* edit = other.GetColumnsInfo()->GetColumnFilterEdit(column);
        ASSERT_TRUE(AfxGetSafeHwnd(edit)) << column;
        EXPECT_TRUE(edit->IsWindowVisible()) << column;
    }
}

TEST_F(ZynGridFilterTest, TheOwnersFilterHasItsButtons)
{
    grid.EnableFilter(
        TRUE, [](CZynGridRow* row, LPARAM hidden) -> BOOL { return LPARAM(row->GetData()) == hidden; }, 1);
    EXPECT_EQ(Shown(), (Rows{0, 2, 3}));
    EXPECT_EQ(grid.GetFilterButtonImage(0, FALSE), 0);
}

TEST_F(ZynGridFilterTest, ARowStaysInViewAsItIsChanged)
{
    grid.EnableFilterBar(TRUE);
    grid.GetColumnsInfo()->GetColumn(0)->m_bUseWidth = FALSE; // it is laid out anew
    grid.SetFilterBarText(0, u"an");
    const Rows shown = Shown();
    ASSERT_FALSE(shown.empty());
    grid.SetCurSel(grid.GetNextVisibleRow(-1), 0, SM_SINGLE | SM_SELECT);
    Type(u"x");
    Key(VK_RETURN);
    EXPECT_EQ(grid.GetCurSelItem()->GetLabel(), u"x");
    EXPECT_EQ(Shown(), shown);
}

TEST_F(ZynGridFilterTest, RowsThatAreHiddenOutliveTheDeletionOfAllOthers)
{
    grid.EnableFilterBar(TRUE);
    for (const BOOL grouped : {FALSE, TRUE}) {
        if (grouped)
            grid.InsertGroupByColumn(0, 1);
        grid.SetFilterBarText(0, grouped ? u"apple" : u"an");
        const int shown = int(Shown().size()), all = grid.GetRowCount();
        ASSERT_GT(shown, 0);
        grid.SelectAll();
        EXPECT_TRUE(grid.DeleteSelectedRows());
        EXPECT_TRUE(Shown().empty());
        EXPECT_EQ(grid.GetRowCount(), all - shown + grouped); // the group is no row of its own
        grid.ClearAllFilters();
    }
}

TEST_F(ZynGridFilterTest, AFilterTakesEffectAfterARowWasMoved)
{
    grid.EnableFilterBar(TRUE);
    Settle();
    grid.MoveRow(grid.GetRowAt(3), -3, FALSE);
    grid.SetFilterBarText(0, u"apple");
    EXPECT_EQ(Shown().size(), 1u);
}

TEST_F(ZynGridFilterTest, AFilterOfTheProgramsOwnIsAsked)
{
    struct Beginning : CZynGridFilterParamsProvider {
        BOOL FilterRow(CZynGridRow* row, const CZynGridFilterParams* params) override
        {
            return row->GetItem(params->m_nColumn)->GetLabel().Find(params->m_strFilter) != 0;
        }
    };
    struct Grid : CZynGridCtrl {
        CZynGridFilterParamsProvider* CreateFilterParams() override { return new Beginning; }
    } own;
    own.Create(WS_CHILD, CRect(0, 0, 100, 100), CWnd::FromHandle(window), 8);
    own.InsertColumn(0, u"A", 80);
    for (const char16_t* text : {u"dill", u"mint"})
        own.AddRow(MakeRow(text));
    own.EnableFilterMenu(TRUE);
    own.GetFilterParams()->GetColumnParams(0)->m_strFilter = u"m";
    own.AdjustLayout();
    EXPECT_EQ(own.GetDisplayRowCount(TRUE), 1);
    own.DestroyWindow();
}

TEST_F(ZynGridFilterTest, ACaptionBetweenSelectedRowsIsNone)
{
    grid.InsertGroupByColumn(0, 1); // none, red, red, yellow
    Settle();
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    grid.SetCurSel(3, 0, SM_EXTEND | SM_SELECT);
    EXPECT_TRUE(grid.Clear(FALSE));
    EXPECT_EQ(grid.GetRowAt(3)->GetItem(0)->GetLabel(), u"");
    grid.SetCurSel(1, -1, SM_SINGLE | SM_SELECT);
    grid.SetCurSel(3, -1, SM_EXTEND | SM_SELECT);
    EXPECT_TRUE(grid.DeleteSelectedRows());
    EXPECT_EQ(grid.GetRowCount(), 2);
}

TEST_F(ZynGridFilterTest, TheMenuListsEachValueOnceAndShowsWhatIsChosen)
{
    AddRow(u"a", u"red")->SetData(4);
    CStringList values;
    const auto list = [&] {
        grid.GetColumnValues(0, values, TRUE, FALSE);
        std::u16string all;
        for (POSITION position = values.GetHeadPosition(); position;)
            all += values.GetNext(position).GetString() + std::u16string(u"|");
        return all;
    };
    EXPECT_EQ(list(), u"|ANT|Banana|a|apple|");
    for (const LONG number : {140L, 8L})
        AddRow(number, u"");
    EXPECT_EQ(list(), u"|8|140|ANT|Banana|a|apple|");
    grid.RemoveRow(6);
    grid.RemoveRow(5);

    grid.EnableFilterMenu(TRUE);
    CZynGridFilterParams* params = grid.GetFilterParams()->GetColumnParams(1);
    params->m_bAll = FALSE;
    params->m_lstValues.AddTail(u"red");
    grid.SendMessage(WM_COMMAND, CZynGridCtrl::FilterMenuId);
    EXPECT_EQ(Shown(), (Rows{1, 2, 4}));
    grid.EnableFilter(
        TRUE, [](CZynGridRow* row, LPARAM) -> BOOL { return row->GetIndex() == 2; }); // the owner's comes on top
    EXPECT_EQ(Shown(), (Rows{1, 4}));
    grid.EnableFilter(FALSE);
    EXPECT_EQ(Shown(), (Rows{1, 2, 4})); // the user's choice lasts

    // The list as the user has it: unchecks "red", checks the others
    Settle();
    grid.SetFocus();
    grid.OnColumnButtonClick(1, CRect(0, 0, 0, 0));
    Settle();
    CZynPopupMenu* popup = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(popup);
    Type(u"y");                                     // only "yellow" is left in the list
    CZynPopupMenu::CloseAllMenus(CWnd::GetFocus()); // as for the field's own menu, with Paste
    ASSERT_EQ(CZynPopupMenu::GetActiveMenu(), popup);
    Key(VK_RETURN);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_EQ(Shown(), Rows{0});
    EXPECT_EQ(GetFocus(), grid.m_hWnd);

    HMENU commands = ::CreatePopupMenu();
    ::AppendMenuW(commands, MF_STRING, 200, u"Sort");
    grid.ShowFilterPopupMenu(commands, 100, 1, nullptr, values, 0, 0, 0);
    popup = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(popup);
    EXPECT_GT(popup->GetMenuBar()->GetGutterWidth(), 0); // for the commands' pictures
    popup->SendMessage(WM_CLOSE);

    grid.OnColumnButtonClick(1, CRect(0, 0, 0, 0));
    Settle();
    EXPECT_TRUE(CZynPopupMenu::GetActiveMenu());
    grid.DestroyWindow();
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(ZynGridFilterTest, ABlankInTheMenusSearchChoosesAllRowsAndThoseThatAreChangedLater)
{
    grid.EnableFilterMenu(TRUE);
    grid.SetFocus();
    grid.OnColumnButtonClick(1, CRect(0, 0, 0, 0));
    Settle();
    Type(u" ");
    Key(VK_RETURN);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    grid.GetRowAt(0)->GetItem(1)->SetValue(COleVariant(u"green"));
    grid.AdjustLayout();
    EXPECT_EQ(Shown(), (Rows{0, 1, 2, 3}));
}

}
}
