/*
 * Works the grid as a user does, with mouse, wheel, keys and an input method, and checks what is
 * selected, edited, stored and reported to the owner. The main fixture has 30 rows of a text, a
 * number, a yes or no and another text, and its helpers find, click and read a cell by row and
 * column. Many tests type part of a text, let something interrupt, type on and read the value that
 * was stored at the end. Settle lets pending work run, and Later queues a step that can run while
 * a message box, a menu or a held mouse button keeps the caller waiting. Small derived grids and
 * items provide the overrides that some tests need.
 */
#include "core/ZynSystemInfo.h"
#include "drawing/ReadableColor.h"
#include "grid/GridFixture.h"
#include "grid/ZynGridCheckItem.h"
#include "grid/ZynGridColorItem.h"
#include "grid/ZynGridDateTimeItem.h"
#include "menus/ZynPopupMenu.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Hand.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace test
{
namespace
{

class ZynGridCtrlInputTest : public GridFixture<>
{
protected:
    ZynGridCtrlInputTest()
    {
        AddColumns(4, 70);
        for (int row = 0; row < 30; ++row)
            AddRow(u"text", LONG(row), row % 2 == 0, u"more");
        Settle();
        // Building the grid may already have sent messages to its owner; after this the counts in
        // a test begin at zero.
        window.records.clear();
    }
    // An ID is given as row, column, whereas a range such as {0, 2, 2, 4} is left, top, right,
    // bottom. The cell has to exist, as the pointer is used without a check, and to be in view if
    // the point is to be clicked.
    CPoint At(int row, int column) { return grid.GetItemByID({row, column})->GetRect().CenterPoint(); }
    void ClickAt(int row, int column)
    {
        const CPoint point = At(row, column);
        Click(grid, point.x, point.y);
    }
    std::u16string Text(int row, int column) { return grid.GetItemByID({row, column})->GetLabel().GetString(); }
    // Gives (-1, -1) where no cell is current, as after the selected rows were removed. While a
    // range is extended with Shift, this stays at the cell where the range began.
    std::pair<int, int> Active() { return {grid.GetCurSelItemID().m_nRow, grid.GetCurSelItemID().m_nColumn}; }
    using Cell = std::pair<int, int>;
    CZynGridDateTimeItem* SelectADate()
    {
        auto* date = new CZynGridDateTimeItem;
        date->SetValue(COleVariant(COleDateTime(2027, 1, 15, 0, 0, 0)));
        // Replaces the text in row 1, column 0 by 15 January 2027. The layout is adjusted before
        // the cell is selected, so the new item has its place by then.
        grid.GetRow(1)->ReplaceItem(0, date);
        grid.AdjustLayout();
        grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
        return date;
    }
    // Why editing has ended, as the owner reads it.
    DWORD_PTR EndReason()
    {
        // Settle comes first so that a message still on its way is counted. The result is 0 if no
        // end of editing was reported.
        Settle();
        const auto* record = window.Last(ZYLM_GRID_ITEM_ENDINPLACEEDIT);
        return record ? reinterpret_cast<const CZynGridNotifyRecord*>(record->lParam)->m_nExtra : 0;
    }
};

TEST_F(ZynGridCtrlInputTest, AnEditorTakesTheKeysOfTheClipboardBeforeItsFrame)
{
    ClickAt(1, 0);
    Key(VK_F2);
    CWnd* edit = grid.GetItemByID({1, 0})->GetInPlaceWnd();
    ASSERT_TRUE(AfxGetSafeHwnd(edit));
    HoldKey(VK_CONTROL);
    MSG copy{edit->m_hWnd, WM_KEYDOWN, 'C'}, undo{edit->m_hWnd, WM_KEYDOWN, 'Z'};
    EXPECT_TRUE(static_cast<CWnd&>(grid).PreTranslateMessage(&copy));
    // The first Ctrl+Z is left to the frame, because the editor has nothing to undo. EM_REPLACESEL
    // with TRUE puts its change on the editor's undo list, and from then on the editor takes the
    // same key for itself.
    EXPECT_FALSE(static_cast<CWnd&>(grid).PreTranslateMessage(&undo)) << "nothing was typed";
    edit->SendMessage(EM_REPLACESEL, TRUE, LPARAM(u"new"));
    EXPECT_TRUE(static_cast<CWnd&>(grid).PreTranslateMessage(&undo));
    ReleaseKey(VK_CONTROL);
}

TEST_F(ZynGridCtrlInputTest, ARefusedTextComesBackIntoViewForWhoWantsToLeaveIt)
{
    ClickAt(1, 1);
    // Column 1 holds numbers, so these letters can't be stored and the editor has to stay open in
    // all three rounds.
    Type(u"abc"); // for a number
    for (const int way : {0, 1, 2}) {
        Wheel(-20);
        Settle();
        const CWnd* edit = grid.GetItemByID({1, 1})->GetInPlaceWnd();
        // The wheel has moved the row out of view: the editor still exists but is hidden. Each way
        // of leaving it has to bring it back and give it the focus, so that the user sees which
        // text is refused; the next round then starts with the same editor.
        ASSERT_TRUE(AfxGetSafeHwnd(edit) && !edit->IsWindowVisible());
        if (way == 0)
            Click(grid, 30, 100);
        else if (way == 1)
            Key(VK_RETURN);
        else
            ::SetFocus(nullptr); // as closing the window does
        EXPECT_TRUE(edit->IsWindowVisible());
        EXPECT_EQ(::GetFocus(), edit->m_hWnd);
    }
}

TEST_F(ZynGridCtrlInputTest, TheMouseKeepsTheScrollBarWhileTheListIsFilledAgain)
{
    // The point lies just to the right of the rows, on the scroll bar, and 25 pixels below its
    // top.
    const CPoint thumb(grid.GetRowsArea().right + 5, grid.GetRowsArea().top + 25);
    Move(grid, thumb.x, thumb.y);
    Later([&] { Move(grid, thumb.x, thumb.y + 20); });
    // Runs while the button is still held down. Removing the rows puts the position back to 0, and
    // a further move of the same press has to scroll the new rows, which the last check sees after
    // the release.
    Later([&] {
        EXPECT_GT(grid.GetVScrollPos(), 0);
        grid.RemoveAll();
        for (int row = 0; row < 30; ++row)
            AddRow(u"new");
        EXPECT_EQ(grid.GetVScrollPos(), 0);
        Move(grid, thumb.x, thumb.y + 40);
    });
    Later([] { Release(); });
    // Comes after the steps were queued, since they belong to the time during which the button is
    // down.
    Press();
    EXPECT_GT(grid.GetVScrollPos(), 0);
}

TEST_F(ZynGridCtrlInputTest, AClickEditsAndALongPressSelects)
{
    ClickAt(1, 0);
    EXPECT_TRUE(grid.IsEditing());
    EXPECT_EQ(Active(), Cell(1, 0));
    Key(VK_ESCAPE);

    const CPoint point = At(2, 0);
    Move(grid, point.x, point.y);
    Press();
    // The wait between pressing and releasing is the whole difference from the click above: held
    // for 300 ms, the mouse selects the cell and opens no editor.
    Pass(300);
    Release();
    EXPECT_FALSE(grid.IsEditing());
    EXPECT_EQ(Active(), Cell(2, 0));
}

struct ListToDragFrom : CZynGridCtrl {
    // Says that a row need not be selected before it is dragged. A press might then begin a drag
    // or a click, and the first click still must not open the editor.
    BOOL IsDragBeforeSelect() override { return FALSE; }
};
using ZynGridListTest = GridFixture<ListToDragFrom>;

TEST_F(ZynGridListTest, TheFirstClickOnlySelectsARowThatCouldBeDragged)
{
    AddColumns(1);
    AddRow(u"text");
    Settle();
    grid.m_bDragSelection = TRUE;
    grid.m_bEditOnFirstClick = FALSE;
    const CPoint point = grid.GetRowAt(0)->GetItem(0)->GetRect().CenterPoint();
    Click(grid, point.x, point.y);
    EXPECT_FALSE(grid.IsEditing());
    Pass(1000); // no double click
    Click(grid, point.x, point.y);
    EXPECT_TRUE(grid.IsEditing());
}

TEST_F(ZynGridCtrlInputTest, WhatIsDraggedScrollsWhereItRestsAtTheEdge)
{
    const CPoint edge(100, grid.GetRowsArea().bottom - 5);
    grid.OnDragScroll(0, edge);
    Pass(50);
    // After 50 ms at the edge nothing may scroll yet, because the mouse may only be passing
    // through. After another 200 ms in the same place it counts as resting there, and the grid
    // scrolls.
    grid.OnDragScroll(0, edge); // on its way
    EXPECT_EQ(grid.GetVScrollPos(), 0);
    Pass(200);
    grid.OnDragScroll(0, edge);
    EXPECT_GT(grid.GetVScrollPos(), 0);
}

TEST_F(ZynGridCtrlInputTest, WhatIsTypedWhereAShortRowHasNoCellChangesNoOther)
{
    AddRow(u"only");
    grid.EnsureVisible(grid.GetRow(30), FALSE);
    Settle();
    // Row 30 has a single cell, so there is no item at column 2 to ask for its place. The point is
    // put together from the column of the row above and the height of the row's first cell.
    Click(grid, At(29, 2).x, At(30, 0).y);
    EXPECT_EQ(Active(), Cell(30, 2));
    Type(u"x");
    Key(VK_RETURN);
    // The place without a cell becomes the current one, but what is typed there must not fall back
    // to the cell the row does have.
    EXPECT_EQ(Text(30, 0), u"only");
}

TEST_F(ZynGridCtrlInputTest, AGroupFoldsByOneKeyAlsoAfterAClickBesideItsTitle)
{
    CZynGridRow* group = AddRow(u"Shapes");
    group->AllowSubItems(TRUE);
    auto* child = new CZynGridRow;
    child->AddItem(new CZynGridItem(COleVariant(u"Circle")));
    group->AddSubItem(child);
    grid.ExpandRow(group, TRUE);
    grid.EnsureVisible(group, FALSE);
    Settle();
    const int row = group->GetIndex();
    // Clicks to the right of the title, at the height of the group's row and in column 2 of the
    // row above. One press of the left arrow has to fold the group; it must not be used up by
    // moving to the title first.
    Click(grid, At(row - 1, 2).x, At(row, 0).y);
    Key(VK_LEFT);
    EXPECT_FALSE(group->IsExpanded());
}

TEST_F(ZynGridCtrlInputTest, ACellThatIsCutOffComesIntoViewUnderTheClick)
{
    const int bottom = grid.GetRowsArea().bottom;
    // Scrolling by 7 pixels leaves a row cut off at the lower edge. The two checks that follow
    // make sure the test really has hit such a row.
    grid.SetVScrollPos(7);
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    ASSERT_TRUE(grid.HitTest(CPoint(20, bottom - 2), id, item));
    ASSERT_GT(item->GetRect().bottom, bottom);
    Move(grid, 20, bottom - 2);
    Press();
    Settle();
    EXPECT_LE(item->GetRect().bottom, bottom);
    // Pressing has moved the rows up, so the mouse now rests over another row than the one
    // pressed. This small move must not be taken for dragging a selection there: one cell stays
    // selected, and its editor opens on release.
    Move(grid, 21, bottom - 2); // no hand is quite still
    Release();
    EXPECT_EQ(Active(), Cell(id.m_nRow, 0));
    EXPECT_EQ(grid.GetSelectedItemCount(), 1);
    EXPECT_TRUE(grid.IsEditing());
}

TEST_F(ZynGridCtrlInputTest, TheOwnerHearsOfADoubleClickThatBeganAnEdit)
{
    const CPoint point = At(1, 0);
    DoubleClick(grid, point.x, point.y);
    // The first of the two clicks has already opened the editor, so the second one falls on the
    // editor's window. The owner still has to hear of the double click, and of one only, even
    // after a third click.
    EXPECT_EQ(window.Count(ZYLM_GRID_ITEM_DBLCLICK), 1);
    EXPECT_TRUE(grid.IsEditing());
    Click(grid, point.x, point.y); // a third one is none
    EXPECT_EQ(window.Count(ZYLM_GRID_ITEM_DBLCLICK), 1);
}

TEST_F(ZynGridCtrlInputTest, AValueFromElsewhereAppearsInTheOpenEditor)
{
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Key(VK_F2);
    CZynGridItem* item = grid.GetItemByID({1, 0});
    item->SetValue(COleVariant(u"other"));
    Settle();
    ASSERT_TRUE(AfxGetSafeHwnd(item->GetInPlaceWnd()));
    CString text;
    item->GetInPlaceWnd()->GetWindowText(text);
    EXPECT_EQ(text, u"other");
    // The editor takes the new value without being closed and opened again: there is no message
    // about an end, and the begin is still counted once after Return has ended the edit.
    EXPECT_EQ(window.Count(ZYLM_GRID_ITEM_ENDINPLACEEDIT), 0);
    Key(VK_RETURN);
    EXPECT_EQ(window.Count(ZYLM_GRID_ITEM_BEGININPLACEEDIT), 1);
    EXPECT_EQ(EndReason(), DWORD_PTR(ZynGridEndByEnter));
}

TEST_F(ZynGridCtrlInputTest, WhoTypesIsNotDisturbedByCellsThatAreRefreshed)
{
    // Sets all cells to the values they already have and selects the current cell once more, as a
    // program does that refreshes its list on a timer.
    const auto refresh = [this] {
        for (int column = 0; column < 4; ++column)
            for (int row = 0; row < 30; ++row) {
                CZynGridItem* item = grid.GetItemByID({row, column});
                item->SetValue(COleVariant(item->GetValue()));
            }
        grid.SetCurSel(grid.GetCurSelItemID(), SM_SINGLE | SM_SELECT);
        Settle();
    };
    for (const int column : {0, 1}) {
        grid.SetCurSel(1, column, SM_SINGLE | SM_SELECT);
        for (const LPCTSTR part : {u"4", u"0", u"7"}) {
            Type(part);
            refresh();
        }
        Key(VK_RETURN);
        // If a refresh closed the editor or selected its text again, the next digit would replace
        // those before it and 7 would be left instead of 407. A text and a number column are both
        // tried, as they turn the typed text into a value in different ways.
        EXPECT_EQ(grid.GetItemByID({1, column})->FormatItem(), u"407");
    }
}

TEST_F(ZynGridCtrlInputTest, AnEditorOpenedByKeyGoesOnWhereTheTextEnds)
{
    const std::u16string before = Text(1, 0);
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Key(VK_F2);
    Type(u"7");
    Key(VK_RETURN);
    // F2 puts the caret behind the old text, so "text" becomes "text7". Typing without F2 replaces
    // the text, as other tests show.
    EXPECT_EQ(Text(1, 0), before + u"7");
}

TEST_F(ZynGridCtrlInputTest, TheEndOfALongTextIsSeenAndItsColumnGrowsWithIt)
{
    CZynGridItem* item = grid.GetItemByID({1, 0});
    item->SetValue(COleVariant(u"much more than this column can show"));
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Key(VK_F2);
    CWnd* edit = item->GetInPlaceWnd();
    ASSERT_TRUE(AfxGetSafeHwnd(edit));
    CRect field;
    edit->GetClientRect(field);
    const LRESULT last = edit->SendMessage(EM_POSFROMCHAR, WPARAM(edit->GetWindowTextLength() - 1));
    // EM_POSFROMCHAR gives x in the low word. It is read as a short because it is negative for a
    // character that has been scrolled out to the left. The last character has to start within the
    // field, or the user would not see where he types.
    EXPECT_LT(short(LOWORD(last)), field.right);

    grid.GetColumnsInfo()->GetColumn(0)->m_bUseWidth = FALSE;
    grid.AdjustLayout();
    Type(u", and more of it");
    Key(VK_RETURN);
    CRect header;
    grid.GetColumnsInfo()->GetColumnRect(1, header);
    // Without a fixed width the column grows with the longer text. The cells of the next column
    // have to move as far as its heading does, or the two would no longer stand in line.
    EXPECT_EQ(grid.GetItemByID({1, 1})->GetRect().left, header.left);
}

TEST_F(ZynGridCtrlInputTest, EveryPixelBelongsToWhatIsSeenThere)
{
    const auto hit = [this](int x, int y) {
        CZynGridItemID id;
        CZynGridItem* item = nullptr;
        grid.HitTest(CPoint(x, y), id, item);
        return Cell(id.m_nRow, id.m_nColumn);
    };
    grid.SetWindowPos(nullptr, 0, 0, 200, 250, SWP_NOMOVE | SWP_NOZORDER);
    grid.FreezeColumns(1);
    grid.SetHScrollPos(20);
    const int edge = grid.GetFrozenAreaRight(), y = At(1, 0).y;
    // The frozen column ends at edge - 1, and the pixel at edge belongs to what scrolls. With the
    // grid shifted by 20 pixels, column 1 begins underneath the frozen one and is hit at edge,
    // where it is first seen.
    EXPECT_EQ(hit(edge - 1, y), Cell(1, 0));
    EXPECT_EQ(hit(edge, y), Cell(1, 1));

    grid.FreezeColumns(0);
    grid.SetWindowPos(nullptr, 0, 0, 300, 250, SWP_NOMOVE | SWP_NOZORDER);
    grid.GetColumnsInfo()->SetColumnVisible(3, FALSE);
    grid.GetColumnsInfo()->SetColumnVisible(2, FALSE);
    grid.InsertGroupByColumn(0, 2);
    const CRect group = grid.GetRowAt(0)->GetRect(); // its band goes on to the right
    EXPECT_LT(group.right, grid.GetRowsArea().right - 5);
    // The band of a group is drawn beyond the last column. A point there, 5 pixels from the right
    // edge, belongs to the group's row but to no column, which is -1.
    EXPECT_EQ(hit(grid.GetRowsArea().right - 5, group.CenterPoint().y), Cell(0, -1));

    grid.EnableRowHeader(TRUE);
    grid.EnableHeader(FALSE);
    CRect column;
    grid.GetColumnsInfo()->GetColumnRect(0, column);
    // With the headings switched off, the rectangle of a column still has to start where the rows
    // start, behind the row header.
    EXPECT_EQ(column.left, grid.GetRowsArea().left);
}

TEST_F(ZynGridCtrlInputTest, TypedTextIsTakenByTabAndGoesOn)
{
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Type(u"new");
    EXPECT_TRUE(grid.IsEditing());
    Key(VK_TAB);
    EXPECT_EQ(Text(1, 0), u"new");
    EXPECT_FALSE(grid.IsEditing());
    EXPECT_EQ(Active(), Cell(1, 1));
    EXPECT_EQ(EndReason(), DWORD_PTR(ZynGridEndByTab));
    EXPECT_EQ(window.Count(ZYLM_GRID_ITEM_CHANGED), 1);
    // The begin is counted once, so Tab stores the text and selects the next cell without opening
    // an editor there.
    EXPECT_EQ(window.Count(ZYLM_GRID_ITEM_BEGININPLACEEDIT), 1);
}

TEST_F(ZynGridCtrlInputTest, LettersOfAltGrBeginAText)
{
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    HoldKey(VK_CONTROL);
    HoldKey(VK_MENU);
    // AltGr reaches a window as Ctrl and Alt together. The grid must not take the character for a
    // shortcut while both are down, or such letters could not begin a text.
    grid.SendMessage(WM_CHAR, u'\u0141'); // Polish
    ReleaseKey(VK_MENU);
    ReleaseKey(VK_CONTROL);
    Key(VK_RETURN);
    EXPECT_EQ(Text(1, 0), u"\u0141");
}

TEST_F(ZynGridCtrlInputTest, InputMethodsWriteIntoTheChosenCell)
{
    grid.SetFocus();
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Settle();
    platform::host::Memory().Compose(u"sakana");
    Settle();
    CRect composed;
    ::GetWindowRect(::FindWindowW(u"IME", nullptr), &composed);
    grid.ScreenToClient(composed);
    const CRect cell = grid.GetItemByID({1, 0})->GetRect();
    EXPECT_TRUE(cell.PtInRect(composed.TopLeft()));
    EXPECT_NEAR(composed.right, cell.right, 3) << "the old text is covered";
    platform::host::Memory().ComposeText(u"\u3055\u304B\u306A");
    Settle();
    Key(VK_RETURN);
    EXPECT_EQ(Text(1, 0), u"\u3055\u304B\u306A");

    platform::host::Memory().Compose(u"\u306D\u3053"); // left unfinished
    Settle();
    ClickAt(4, 0);
    // A composition that was left unfinished is stored when the user clicks into another cell,
    // just as a text typed by keys would be.
    EXPECT_EQ(Text(1, 0), u"\u306D\u3053");
}

TEST_F(ZynGridCtrlInputTest, EscapeDropsTheTextAndABadOneStays)
{
    grid.SetCurSel(1, 1, SM_SINGLE | SM_SELECT);
    Type(u"77");
    Key(VK_ESCAPE);
    EXPECT_EQ(Text(1, 1), u"1");
    EXPECT_FALSE(grid.IsEditing());

    Type(u"x");
    Key(VK_RETURN);
    EXPECT_TRUE(grid.IsEditing());
    EXPECT_EQ(Text(1, 1), u"1");
    // While the editor holds a text that can't be stored, a click elsewhere neither closes it nor
    // changes the current cell. Escape is the way out and keeps the old value, 1.
    ClickAt(4, 0); // swallowed
    EXPECT_TRUE(grid.IsEditing());
    EXPECT_EQ(Active(), Cell(1, 1));
    Key(VK_ESCAPE);
    EXPECT_FALSE(grid.IsEditing());
}

TEST_F(ZynGridCtrlInputTest, TypedTextOutlivesWhateverEndsItsEditor)
{
    // Starts a new text in row 1, column 0. An interrupted edit may come back by itself, so Return
    // closes it first; otherwise the text would be added to the one before.
    const auto type = [this](const char16_t* text) {
        Settle();
        Key(VK_RETURN); // it may have opened again
        grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
        Type(text);
    };
    type(u"a");
    grid.SendMessage(WM_VSCROLL, SB_LINEDOWN);
    EXPECT_EQ(Text(1, 0), u"a");
    type(u"b");
    grid.SetWindowPos(nullptr, 0, 0, 300, 200, SWP_NOMOVE | SWP_NOZORDER);
    EXPECT_EQ(Text(1, 0), u"b");
    type(u"d");
    ::SetFocus(window);
    Settle();
    EXPECT_EQ(Text(1, 0), u"d");
}

TEST_F(ZynGridCtrlInputTest, ATextThatWasTypedOverComesBackByCtrlZ)
{
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Type(u"new");
    Key({VK_CONTROL, 'Z'});
    Key(VK_RETURN);
    // The first letter replaced the old text, yet that change has to be on the editor's undo list.
    // Return after Ctrl+Z therefore stores "text" again.
    EXPECT_EQ(Text(1, 0), u"text");
}

TEST_F(ZynGridCtrlInputTest, WhoTypesGoesOnAfterAMessage)
{
    // Shows a message box and, while it is open, runs meanwhile and closes the box with Return.
    // Both steps are queued first, because MessageBoxW returns only when the box has gone. The
    // focus is then set to the grid, not to the editor, so the grid has to open the editor again
    // itself.
    const auto getMessage = [this](std::function<void()> meanwhile) {
        Later([=] {
            meanwhile();
            Key(VK_RETURN);
        });
        ::MessageBoxW(window, u"A call", u"", MB_OK);
        grid.SetFocus(); // as frames and dialogs do
        Settle();
    };
    ClickAt(1, 0);
    Key({VK_CONTROL, 'A'});
    Type(u"Meer");
    Key(VK_LEFT);
    Key(VK_LEFT);
    getMessage([this] { EXPECT_EQ(Text(1, 0), u"Meer") << "for whoever reads it now"; });
    // The caret stood between "Me" and "er" when the box came. It has to be there again for the i
    // to make Meier; at the end of the text it would give Meeri.
    Type(u"i");
    getMessage([this] { EXPECT_EQ(Text(1, 0), u"Meier"); });
    Key(VK_ESCAPE);
    // The text was stored during each message, so the cell's own value has changed by now. Escape
    // still has to return to the value from before the first letter.
    EXPECT_EQ(Text(1, 0), u"text");

    ClickAt(2, 1);
    Key({VK_CONTROL, 'A'});
    // A lone minus sign can't be stored as a number, so this edit can't be interrupted and
    // continued by way of the cell's value; the editor has to keep the text itself.
    Type(u"-"); // no number yet, and still open
    getMessage([] {});
    Type(u"7");
    Key(VK_RETURN);
    EXPECT_EQ(Text(2, 1), u"-7");

    ClickAt(2, 0);
    Type(u"a");
    getMessage([this] { grid.GetItemByID({2, 0})->SetValue(COleVariant(u"the owner's")); });
    // A value from the owner has replaced the text meanwhile, so there is nothing left to go on
    // with and the edit is over. The same holds below, where the row itself is removed.
    EXPECT_FALSE(grid.IsEditing());
    EXPECT_EQ(Text(2, 0), u"the owner's");
    ClickAt(2, 0);
    Type(u"a");
    getMessage([this] { grid.RemoveRow(grid.GetRow(2)); });
    Type(u"b"); // not into the first cell
    EXPECT_FALSE(grid.IsEditing());
}

TEST_F(ZynGridCtrlInputTest, WhoScrollsOrGetsNewRowsWhileHeTypesGoesOnThere)
{
    CZynGridItem* item = grid.GetItemByID({1, 0});
    // Four ways of closing or moving an open editor: scrolling, zooming, a new row above and the
    // program ending the edit. The tests follow item and not its row number, since the third way
    // moves the row down by one.
    const std::function<void()> ways[] = {[] { Wheel(-5); }, [&] { grid.SetScale(grid.GetScale() * 1.25); },
                                          [&] { grid.InsertRowAfter(0, MakeRow(u"new"), TRUE); },
                                          [&] { grid.EndEditItem(); }}; // to save all
    grid.SetScaleRange(1, 2);
    grid.EnableRowCheckBoxes(TRUE); // ticked by the space bar where nobody types
    for (const auto& happen : ways) {
        const CPoint point = item->GetRect().CenterPoint();
        Click(grid, point.x, point.y);
        Key({VK_CONTROL, 'A'});
        Type(u"Mei");
        happen();
        Settle();
        EXPECT_TRUE(grid.IsEditing() || item->FormatItem() == u"Mei");
        // The blank has to go into the text. With check boxes switched on, a grid that did not
        // know the user was still typing would tick the row instead.
        Type(u" er");
        Key(VK_RETURN);
        EXPECT_EQ(item->FormatItem(), u"Mei er");
        const CPoint pointNow = item->GetRect().CenterPoint();
        Click(grid, pointNow.x, pointNow.y);
        Key({VK_CONTROL, 'A'});
        Type(u"Maa");
        happen();
        Settle();
        Key(VK_BACK);
        Type(u"x");
        Key(VK_RETURN);
        // Backspace has to take away one letter, so Maa becomes Ma and with the x Max. If the
        // editor came back with its whole text selected, the key would delete everything and x
        // would be left.
        EXPECT_EQ(item->FormatItem(), u"Max");
        Type(u"x"); // he had ended it
        Key(VK_RETURN);
        EXPECT_EQ(item->FormatItem(), u"x");
        // The wheel may have moved the row out of view, and the next round clicks into it.
        grid.SetVScrollPos(0);
    }
    const CPoint point = item->GetRect().CenterPoint();
    Click(grid, point.x, point.y);
    Wheel(-5);
    Type(u"new"); // over what is only selected
    // Here nothing was typed before scrolling, so the old text is merely selected and "new"
    // replaces it: 3 letters remain.
    EXPECT_EQ(item->GetInPlaceWnd()->GetWindowTextLength(), 3);
}

TEST_F(ZynGridCtrlInputTest, WhatIsMarkedInACellStaysSoWhenNewRowsComeAndItsMenuWorks)
{
    ClickAt(1, 0);
    Key(VK_HOME);
    Key({VK_SHIFT, VK_RIGHT});
    CZynGridItem* item = grid.GetItemByID({1, 0});
    // Runs while the editor's context menu is open. The key that chooses the menu's command is
    // queued from inside, so that it comes after the new rows are there.
    Later([&] {
        AddRow(u"last");
        grid.InsertRowBefore(0, MakeRow(u"first"), TRUE);
        Later([] { Key('D'); }); // Delete
    });
    item->GetInPlaceWnd()->SendMessage(WM_CONTEXTMENU, WPARAM(item->GetInPlaceWnd()->m_hWnd), MAKELPARAM(200, 200));
    Settle();
    Key(VK_LEFT); // moves the caret
    Type(u"n");
    for (int row = 0; row < 30; ++row)
        grid.InsertRowBefore(0, MakeRow(u"first"), FALSE);
    grid.AdjustLayout(); // his row is out of sight
    Type(u"i");
    Key(VK_RETURN);
    // The t that was marked is deleted by the menu, which leaves "ext". The n goes in front of it,
    // and after 30 more rows have pushed the cell out of sight the i goes behind the n. So the
    // selection, then the caret, has survived each interruption.
    EXPECT_EQ(item->FormatItem(), u"niext");
}

TEST_F(ZynGridCtrlInputTest, RowsAreReadInPeaceWhileOthersComeAndGoAboveThem)
{
    // Measures how far a row lies below the upper edge of the rows area. This is what the reader
    // sees, and it has to stay the same even where the scroll position changes.
    const auto top = [&](CZynGridRow* row) { return int(row->GetRect().top - grid.GetRowsArea().top); };
    CZynGridRow* row = grid.GetRow(12);
    // Adds a row at the end and removes the first one, so the number of rows is the same
    // afterwards and can't tell the grid that anything has moved.
    const auto replaceFirst = [&] {
        AddRow(u"last");
        grid.RemoveRow(0);
        Settle();
    };
    for (const BOOL sorted : {FALSE, TRUE}) {
        if (sorted)
            grid.SetSortColumn(1, TRUE);
        grid.SetVScrollPos(150);
        const int before = top(row);
        // The value -1 is lower than all others in column 1, so in the sorted round the new row
        // also comes above the one being read.
        grid.InsertRowBefore(0, MakeRow(u"first", LONG(-1)), TRUE);
        Settle();
        EXPECT_EQ(top(row), before);
        replaceFirst();
        EXPECT_EQ(top(row), before);
    }
    grid.SetVScrollPos(0); // he sees what comes
    grid.InsertRowBefore(0, MakeRow(u"first", LONG(-1)), TRUE);
    Settle();
    EXPECT_EQ(grid.GetVScrollPos(), 0);
    grid.SetVScrollPos(10000); // and here
    // The position asked for lies far beyond the end, so the one actually reached is read back. At
    // the very top and at the very end the position itself stays, and new rows are seen coming in.
    const LONGLONG end = grid.GetVScrollPos();
    replaceFirst();
    EXPECT_EQ(grid.GetVScrollPos(), end);
}

TEST_F(ZynGridCtrlInputTest, RowsStaySelectedWhileOthersComeAndGo)
{
    // Collects the selected rows in the order in which they are shown. The rows are compared as
    // pointers, because their numbers change when others come and go.
    const auto selected = [&] {
        std::vector<CZynGridRow*> rows;
        for (int place = 0; place < grid.GetRowCount(); ++place)
            if (grid.IsRowSelected(grid.GetRowAt(place)->GetIndex()))
                rows.push_back(grid.GetRowAt(place));
        return rows;
    };
    const std::vector<CZynGridRow*> rows = {grid.GetRow(2), grid.GetRow(3), grid.GetRow(4)};
    const std::function<void()> ways[] = {[&] { AddRow(u"last"); }, [&] { grid.InsertRowBefore(0, MakeRow(u"first")); },
                                          [&] { grid.RemoveRow(0); }, [&] { AddRow(u"zz"); }};
    for (const auto& happen : ways) {
        // The last way sorts downwards by text first, so that "zz" lands above the selected rows
        // instead of at the end.
        if (&happen == &ways[3])
            grid.SetSortColumn(0, FALSE, FALSE); // the new row comes before them
        std::vector<CZynGridRow*> expected = rows;
        // Sorting and inserting may have changed the order, so the three rows are put in the order
        // of their present numbers. The first of them is where the selection begins and must still
        // be the current row afterwards.
        std::ranges::sort(expected, {}, &CZynGridRow::GetIndex);
        grid.SetCurSel(expected[0]->GetIndex(), -1, SM_SINGLE | SM_SELECT);
        grid.SetCurSel(expected[2]->GetIndex(), -1, SM_EXTEND | SM_SELECT);
        happen();
        Settle();
        EXPECT_EQ(selected(), expected) << &happen - ways;
        EXPECT_EQ(grid.GetCurSelRow(), expected[0]) << &happen - ways;
    }
    grid.SetCurSel(-1, 0, SM_SINGLE | SM_SELECT);
    AddRow(u"x");
    Settle();
    EXPECT_TRUE(grid.IsColumnSelected(0));
    grid.InsertGroupByColumn(0, 0); // a group's caption, too
    grid.SelectRow(grid.GetRowAt(0));
    const CString caption = grid.GetRowAt(0)->GetItem(0)->FormatItem();
    AddRow(u"a");
    AddRow(u"zzz");
    Settle();
    ASSERT_TRUE(grid.GetCurSelRow());
    EXPECT_EQ(grid.GetCurSelRow()->GetItem(0)->FormatItem(), caption);
    grid.RemoveGroupByColumn(0);
    // One that comes between them must not be deleted with them.
    grid.RemoveSortColumn(0);
    grid.AdjustLayout();
    grid.SetCurSel(1, -1, SM_SINGLE | SM_SELECT);
    grid.SetCurSel(3, -1, SM_EXTEND | SM_SELECT);
    for (int place : {2, 4}) {
        grid.InsertRowBefore(place, MakeRow(u"between"));
        Settle();
    }
    // Rows 1 to 3 are selected. The row inserted before 2 makes them 1, 3 and 4, and the next one,
    // before 4, makes them 1, 3 and 5; the rows in between stay unselected.
    EXPECT_EQ(selected(), (std::vector{grid.GetRow(1), grid.GetRow(3), grid.GetRow(5)}));
    grid.SetCurSel(0, -1, SM_EXTEND | SM_SELECT); // with Shift
    // Extending starts from the current row, 1, and replaces the selection with one unbroken range
    // up to row 0. Rows 3 and 5 are no longer in it.
    EXPECT_EQ(selected(), (std::vector{grid.GetRow(0), grid.GetRow(1)}));
}

TEST_F(ZynGridCtrlInputTest, TheNextKeyAfterNewRowsMeansTheCellThatWasSelected)
{
    const auto addRow = [&] {
        grid.InsertRowBefore(0, MakeRow(u"new"), TRUE);
        Settle();
    };
    CZynGridRow* row = grid.GetRow(3);
    ClickAt(3, 0);
    Key({VK_CONTROL, 'A'});
    Type(u"Meier");
    addRow();
    // The new row has pushed the edited one down by one. Tab has to store Meier there and go to
    // the next cell of the same row; going by the old row number would put both texts into a row
    // above.
    Key(VK_TAB);
    Type(u"12");
    Key(VK_RETURN);
    EXPECT_EQ(row->GetItem(0)->FormatItem(), u"Meier");
    EXPECT_EQ(row->GetItem(1)->FormatItem(), u"12");
    grid.SetCurSel(row->GetIndex(), 3, SM_SINGLE | SM_SELECT);
    addRow();
    Type(u"late");
    Key(VK_RETURN);
    EXPECT_EQ(row->GetItem(3)->FormatItem(), u"late");
    addRow();
    // The grid remembers the selected cell over new rows, but a program that clears the selection
    // must win. Down then starts elsewhere and not from the old cell.
    grid.SelectRow(nullptr); // the program's wish
    Key(VK_DOWN);
    EXPECT_NE(grid.GetCurSelRow(), row);
    EXPECT_EQ(Text(0, 0), u"new");
}

TEST_F(ZynGridCtrlInputTest, ARowThatIsTypedInStaysAlthoughHalfATextDoesNotMatchTheFilter)
{
    grid.EnableFilterBar(TRUE);
    grid.SetFilterBarFocus(0);
    Type(u"text");
    Settle();
    CZynGridItem* item = grid.GetRowAt(1)->GetItem(0);
    const CPoint point = item->GetRect().CenterPoint();
    Click(grid, point.x, point.y);
    Key({VK_CONTROL, 'A'});
    // After each part another row is added, which makes the grid filter again. The half text in
    // this row no longer matches "text", yet the row must not vanish while someone types in it.
    for (const LPCTSTR part : {u"an", u"other", u" one"}) {
        Type(part);
        AddRow(u"text");
        Settle();
    }
    EXPECT_TRUE(grid.IsRowShown(item->GetRow()));
    Key(VK_RETURN);
    EXPECT_EQ(item->FormatItem(), u"another one");
    AddRow(u"text");
    Settle();
    // The edit is over, so the next filtering hides the row. Nothing may be selected in its place,
    // since a command such as removing the row would then hit a wrong one.
    EXPECT_FALSE(grid.IsRowShown(item->GetRow()));
    EXPECT_FALSE(grid.GetCurSelRow()) << "he might remove it";
    Key(VK_DOWN);
    EXPECT_EQ(grid.GetCurSelRow(), grid.GetRowAt(2));
}

TEST_F(ZynGridCtrlInputTest, WhoTypesOrIsInACellGoesOnThereWhenTheProgramFilters)
{
    grid.EnableFilterBar(TRUE);
    CZynGridItem* item = grid.GetItemByID({2, 0});
    const std::u16string first = Text(0, 0);
    for (const BOOL isTyping : {TRUE, FALSE}) {
        grid.SetCurSel(item->GetID(), SM_SINGLE | SM_SELECT);
        if (isTyping)
            Type(u"Mei");
        // The filter is changed twice in both rounds, in opposite order, so the rows are hidden or
        // shown around the cell while it keeps its place.
        grid.SetFilterBarText(0, isTyping ? u"" : u"e");
        grid.SetFilterBarText(0, isTyping ? u"e" : u"");
        Type(u"er");
        Key(VK_RETURN);
        // In the first round the letters continue the interrupted text and give Meier. In the
        // second nothing had been typed, so they replace the cell's text and give er.
        EXPECT_EQ(item->FormatItem(), isTyping ? u"Meier" : u"er");
        EXPECT_EQ(Text(0, 0), first);
    }
}

TEST_F(ZynGridCtrlInputTest, WhoRemovesRowsGoesOnAtTheNextOne)
{
    const auto removeRows = [&](int first, int last) { // one by one, as programs do
        // Goes from the last row to the first, as removing a row lowers the numbers of those
        // behind it.
        for (int row = last; row >= first; --row)
            grid.RemoveRow(grid.GetRow(row));
        Settle();
    };
    CZynGridRow *next = grid.GetRow(7), *end = grid.GetRow(27);
    ClickAt(3, 3);
    Key({VK_SHIFT, VK_DOWN});
    removeRows(3, 6);
    // Removing the selected rows leaves nothing selected, so that pressing Delete again can't
    // remove another row by accident. The place is remembered all the same: Down goes to the row
    // that followed, in the same column, even after a new row has come above.
    EXPECT_EQ(Active(), Cell(-1, -1));
    grid.InsertRowBefore(0, MakeRow(u"new"), TRUE);
    Settle();
    Key(VK_DELETE); // finds nothing selected
    EXPECT_EQ(Active(), Cell(-1, -1));
    Key(VK_DOWN);
    EXPECT_EQ(grid.GetCurSelRow(), next);
    EXPECT_EQ(grid.GetCurSelItemID().m_nColumn, 3);
    grid.SetCurSel(grid.GetRowCount() - 1, 3, SM_SINGLE | SM_SELECT);
    // By now there are 30 - 4 + 1 = 27 rows, and the last two of them go. Nothing follows them, so
    // typing goes on in the row before, which was row 27 at the start.
    removeRows(grid.GetRowCount() - 2, grid.GetRowCount() - 1);
    Type(u"late");
    Key(VK_RETURN);
    EXPECT_EQ(end->GetItem(3)->FormatItem(), u"late");
}

TEST_F(ZynGridCtrlInputTest, TheRestOfATextWhoseRowHasGoneReplacesNothing)
{
    const std::function<void()> ways[] = {[&] { grid.RemoveRow(grid.GetRow(1)); },
                                          [&] {
                                              grid.EndEditItem();
                                              grid.RemoveAll();
                                              grid.AddRow(MakeRow(u"first"));
                                          }};
    for (const auto& go : ways) {
        ClickAt(1, 0);
        Type(u"Mei");
        // The pause is longer than one between two letters of a word. The letters after it must
        // nevertheless be recognised as the rest of the lost text and be dropped.
        Pass(1500); // he thinks
        go();
        Settle();
        const std::u16string first = Text(0, 0);
        Type(u"er");
        EXPECT_EQ(Text(0, 0), first);
        EXPECT_FALSE(grid.IsEditing());
        Pass(1500);
        // After another pause the grid takes a letter as the start of a new text again, so
        // dropping the rest must not last for good.
        Type(u"x"); // another text
        EXPECT_TRUE(grid.IsEditing());
        Key(VK_ESCAPE);
        ClickAt(0, 0);
        Type(u"x");
        Key(VK_RETURN);
        EXPECT_EQ(Text(0, 0).back(), u'x');
    }
}

TEST_F(ZynGridCtrlInputTest, EscapeKeepsATextThatTheProgramHasStored)
{
    for (const BOOL isStored : {TRUE, FALSE}) {
        // Read in each round, because the first one has changed the cell.
        const std::u16string before = Text(1, 0);
        ClickAt(1, 0);
        Key({VK_CONTROL, 'A'});
        Type(isStored ? u"Meier" : u"Mei");
        // EndEditItem is the program's wish to store, so Escape has nothing to take back
        // afterwards. A new row merely interrupts the edit, and Escape then returns to the text
        // from before it.
        if (isStored)
            grid.EndEditItem();
        else
            AddRow(u"new");
        Settle();
        Key(VK_ESCAPE);
        EXPECT_EQ(Text(1, 0), isStored ? u"Meier" : before);
    }
}

TEST_F(ZynGridCtrlInputTest, EscapeKeepsAValueThatHasComeFromTheProgramMeanwhile)
{
    ClickAt(1, 0);
    Type(u"Mei");
    AddRow(u"new");
    Settle();
    Type(u"e"); // it is open again
    grid.GetItemByID({1, 0})->SetValue(COleVariant(u"the owner's"));
    // The value that Escape would return to was remembered before the first letter. The owner has
    // set a newer one since, and putting back the remembered one would destroy it.
    Key(VK_ESCAPE);
    EXPECT_EQ(Text(1, 0), u"the owner's");
}

TEST_F(ZynGridCtrlInputTest, ATextGoesOnInItsNewRowOnceThatIsSelected)
{
    ClickAt(1, 0);
    Key({VK_CONTROL, 'A'});
    Type(u"Mei");
    grid.EndEditItem();
    const CString typed = grid.GetItemByID({1, 0})->FormatItem();
    grid.RemoveAll();
    for (const LPCTSTR name : {u"first", LPCTSTR(typed)})
        grid.AddRow(MakeRow(name));
    grid.AdjustLayout();
    // The refilled list has the typed text in row 1 again, though in a new row object. Once that
    // cell is selected, the next letters belong to the same text: Mei and er give Meier instead of
    // er alone.
    grid.SetCurSel({1, 0}, SM_SINGLE | SM_SELECT);
    Type(u"er");
    Key(VK_RETURN);
    EXPECT_EQ(Text(1, 0), u"Meier");
}

// As where new windows wear the theme, while the program hasn't given the grid its colours.
struct PlainGrid : CZynGridCtrl {
    // The flag is set before the window exists, and SetVisualManagerColorTheme is not called, so
    // the grid wears the theme while its own colours are still the usual ones.
    PlainGrid() { m_bVisualManagerStyle = TRUE; }
};
using ZynGridPlainColoursTest = GridFixture<PlainGrid>;

TEST_F(ZynGridPlainColoursTest, ACellIsEditedInTheColoursInWhichItIsSeen)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    AddColumns(1);
    AddRow(u"text");
    Settle();
    const CPoint cell = grid.GetItemByID({0, 0})->GetRect().CenterPoint();
    Click(grid, cell.x, cell.y);
    Key(VK_F2);
    const CWnd* edit = grid.GetItemByID({0, 0})->GetInPlaceWnd();
    ASSERT_TRUE(AfxGetSafeHwnd(edit));
    CClientDC dc(&grid);
    // Sends the message that an edit control sends before it paints, with a device context of the
    // test's own, from which the chosen colours can then be read.
    grid.SendMessage(WM_CTLCOLOREDIT, WPARAM(dc.m_hDC), LPARAM(edit->m_hWnd));
    EXPECT_EQ(dc.GetBkColor(), SystemInfo().m_clrWindow);
    EXPECT_GE(GetContrast(dc.GetTextColor(), dc.GetBkColor()), ReadableContrast);
    CZynVisualManager::SetManagerClass(nullptr);
}

class AskingItem : public CZynGridItem
{
public:
    AskingItem() : CZynGridItem(COleVariant(u"text")) { SetItemFlags(BrowseButton); }
    // Stays in the message box until it is closed, so whatever opened it, a click or a key, has
    // not returned while the next step runs.
    void OnClickButton(CPoint) override { ::MessageBoxW(GetGrid()->GetParent()->m_hWnd, u"Which one?", u"", MB_OK); }
};

TEST_F(ZynGridCtrlInputTest, ADialogOfTheCellsOwnLeavesItClosed)
{
    auto* item = new AskingItem;
    grid.GetRow(1)->ReplaceItem(0, item);
    grid.AdjustLayout();
    ClickAt(1, 0);
    ASSERT_TRUE(grid.IsEditing());
    const CPoint button = item->GetButtonRect().CenterPoint(), other = At(2, 0);
    // Gives the double click the same effect as the button: the owner opens a dialog for the cell
    // while handling the message.
    window.on[ZYLM_GRID_ITEM_DBLCLICK] = [item](HWND, WPARAM, LPARAM) {
        item->OnClickButton({});
        return 1;
    };
    const std::function<void()> ways[] = {[&] { Click(grid, button.x, button.y); }, [] { Key(VK_F4); },
                                          [&] { DoubleClick(grid, other.x, other.y); }};
    for (const auto& open : ways) {
        // The first step opens the box and waits in it, and the second runs inside its message
        // loop, finds another window active and closes it.
        Later(open);
        Later([this] {
            EXPECT_FALSE(window == ::GetActiveWindow());
            Key(VK_RETURN);
        });
        Settle();
        grid.SetFocus();
        Settle();
        // Unlike a message that interrupts someone typing, this dialog was the way in which the
        // value is chosen. The editor must not come back when the grid gets the focus again.
        EXPECT_FALSE(grid.IsEditing());
        grid.m_bEditOnFirstClick = FALSE;
    }
}

class RefusingItem : public CZynGridItem
{
public:
    RefusingItem() : CZynGridItem(COleVariant(u"text")) {}
    BOOL TextToVar(const CString&) override
    {
        ::MessageBoxW(GetGrid()->GetParent()->m_hWnd, u"Not that", u"", MB_OK);
        GetGrid()->SetFocus(); // as frames do
        return FALSE;
    }
};

TEST_F(ZynGridCtrlInputTest, WhoIsToldWhyATextIsRefusedCorrectsIt)
{
    grid.GetRow(1)->ReplaceItem(0, new RefusingItem);
    grid.AdjustLayout();
    ClickAt(1, 0);
    Key({VK_CONTROL, 'A'});
    Type(u"12x");
    // This Return closes the message box; the one in the next line is pressed in the editor and
    // brings the box up.
    Later([] { Key(VK_RETURN); });
    Key(VK_RETURN);
    Settle();
    Key(VK_BACK);
    CString text;
    ASSERT_TRUE(grid.IsEditing());
    grid.GetItemByID({1, 0})->GetInPlaceWnd()->GetWindowText(text);
    // Backspace removes just the x, so the editor is open again with its text and the caret behind
    // it.
    EXPECT_EQ(text, u"12");
    Key(VK_ESCAPE);
}

TEST_F(ZynGridCtrlInputTest, WhoGoesOnElsewhereFindsTheInterruptedCellClosed)
{
    TestWindow search(WS_POPUP | WS_VISIBLE, {800, 100, 900, 200}, window);
    // Leaves a half typed text in row 1, column 3 by giving the focus to another window. The
    // editor would come back with the focus, unless the user or the program has gone to other
    // cells meanwhile.
    const auto interrupt = [&] {
        Settle();
        grid.EndEditItem();
        ClickAt(1, 3);
        Type(u"a");
        ::SetFocus(search);
        Settle();
    };
    interrupt();
    Drag(grid, At(1, 3), At(3, 2));
    EXPECT_FALSE(grid.IsEditing()) << "cells were selected";
    interrupt();
    grid.SelectRow(grid.GetRow(1));
    grid.SetFocus();
    Settle();
    EXPECT_FALSE(grid.IsEditing()) << "the row's first cell";
}

TEST_F(ZynGridCtrlInputTest, HalfADayGoesOnAfterAMessage)
{
    CZynGridDateTimeItem* date = SelectADate();
    Key(VK_F2);
    Key(VK_RIGHT);
    Type(u"2");
    Later([] { Key(VK_RETURN); });
    ::MessageBoxW(window, u"A call", u"", MB_OK);
    grid.SetFocus();
    Settle();
    Type(u"1");
    // The right arrow leads from the month to the day, where 2 is the first digit typed. The 1
    // after the message has to complete it to 21; a field that had forgotten the 2 would give day
    // 1.
    EXPECT_EQ(COleDateTime(date->GetValue().date).GetDay(), 21);
}

TEST_F(ZynGridCtrlInputTest, WhoScrollsGoesOnTypingAlsoWhereTheFirstPartIsTheOldValue)
{
    CZynGridDateTimeItem* date = SelectADate();
    date->SetValue(COleVariant(COleDateTime(2020, 1, 15, 0, 0, 0)));
    // Month, day and half of the year make up the date that the cell already has, 15 January 2020.
    // The grid can't tell from a changed value that someone is typing, yet 27 has to complete the
    // year to 2027.
    Type(u"011520");
    grid.SendMessage(WM_VSCROLL, SB_LINEDOWN);
    EXPECT_FALSE(grid.IsEditing());
    Type(u"27");
    EXPECT_EQ(COleDateTime(date->GetValue().date).GetYear(), 2027);
    Key(VK_RETURN);
    grid.SetCurSel(2, 0, SM_SINGLE | SM_SELECT);
    Type(u"text");
    grid.SendMessage(WM_VSCROLL, SB_LINEUP);
    Type(u"ile");
    Key(VK_RETURN);
    // The same with a text: "text" equals the old value, so nothing differs when scrolling ends
    // the editor, and "ile" still has to be added to it.
    EXPECT_EQ(Text(2, 0), u"textile");
}

TEST_F(ZynGridCtrlInputTest, AnOpenEditorTakesTheNewFont)
{
    grid.SetScaleRange(1, 2);
    grid.SetScale(2);
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Type(u"text");
    CFont large;
    large.CreatePointFont(200, u"Segoe UI");
    grid.SetFont(&large);
    ASSERT_TRUE(grid.IsEditing());
    CWnd* edit = grid.GetItemByID({1, 0})->GetInPlaceWnd();
    EXPECT_EQ(HFONT(edit->SendMessage(WM_GETFONT)), grid.GetGridFont());
    // The handle has to be that of a living font. An editor that kept one which the grid had
    // deleted would pass neither this nor the line before.
    EXPECT_EQ(::GetObjectType(grid.GetGridFont()), DWORD(OBJ_FONT));
    Key(VK_ESCAPE);
    // Puts the usual font back while large still exists, since it is destroyed when the test ends.
    grid.SendMessage(WM_SETFONT);
}

// What is chosen there goes to the current cell, which is another one by then.
TEST_F(ZynGridCtrlInputTest, AnOpenEditorTakesTheNewBackground)
{
    ClickAt(1, 0);
    ASSERT_TRUE(grid.IsEditing());
    CClientDC dc(&grid);
    // Two colours in a row, while the editor stays open: a brush kept from the first round would
    // show in the second.
    for (const COLORREF back : {RGB(255, 255, 255), RGB(40, 40, 40)}) {
        CZynGridColors colors = grid.GetColorTheme();
        colors.m_clrBackground = back;
        grid.SetColorTheme(colors);
        LOGBRUSH brush{};
        ::GetObjectW(grid.GetCurSelItem()->GetEditBrush(&dc), sizeof(brush), &brush);
        EXPECT_EQ(brush.lbColor, back);
    }
}

TEST_F(ZynGridCtrlInputTest, TextsAreReadableWhileTheyAreTypedIntoAColouredCell)
{
    grid.SetTextColor(RGB(240, 240, 240)); // as dark themes have it
    CClientDC dc(&grid);
    CZynGridItem* item = grid.GetItemByID({1, 0});
    item->SetBackgroundColor(RGB(180, 230, 180));
    item->GetEditBrush(&dc);
    // Nearly white text on light green can't be read, so the editor has to choose another colour.
    // A colour that the owner has set for the cell itself is taken as it is.
    EXPECT_GE(GetContrast(dc.GetTextColor(), dc.GetBkColor()), ReadableContrast);
    item->SetTextColor(RGB(200, 200, 0)); // the owner's own
    item->GetEditBrush(&dc);
    EXPECT_EQ(dc.GetTextColor(), RGB(200, 200, 0));
}

TEST_F(ZynGridCtrlInputTest, APaletteGoesWithItsEditor)
{
    grid.GetRowAt(1)->ReplaceItem(0, new CZynGridColorItem(RGB(255, 0, 0)));
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Key({VK_MENU, VK_SHIFT, VK_DOWN}); // the program's
    EXPECT_FALSE(grid.IsEditing());
    Key({VK_MENU, VK_DOWN});
    EXPECT_TRUE(CZynPopupMenu::GetActiveMenu());
    // The palette belongs to an item that is destroyed with its row. Both the edit and the open
    // menu have to end before that.
    grid.RemoveRow(1);
    Settle();
    EXPECT_FALSE(grid.IsEditing());
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());

    grid.GetRowAt(1)->ReplaceItem(0, new CZynGridColorItem(RGB(255, 0, 0)));
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Key({VK_MENU, VK_DOWN});
    EXPECT_TRUE(CZynPopupMenu::GetActiveMenu());
    grid.ShowWindow(SW_HIDE);
    Settle();
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    // The grid is hidden by now, so closing the palette must not hand the focus back to it.
    EXPECT_NE(::GetFocus(), grid.m_hWnd);
}

TEST_F(ZynGridCtrlInputTest, AYesOrNoIsChosenByMouseAndKeys)
{
    grid.SetCurSel(1, 2, SM_SINGLE | SM_SELECT);
    EXPECT_EQ(Text(1, 2), u"False");
    Type(u"t");
    // The letter is stored at once, with no Return. Escape therefore finds nothing to take back,
    // and the value stays True.
    EXPECT_EQ(Text(1, 2), u"True");
    Key(VK_ESCAPE);
    EXPECT_EQ(Text(1, 2), u"True");
}

TEST_F(ZynGridCtrlInputTest, ABoxIsTickedByMouseAndSpace)
{
    auto* box = new CZynGridCheckItem;
    box->AllowEdit(TRUE); // as all cells of a table that is unlocked
    grid.GetRow(1)->ReplaceItem(2, box);
    ClickAt(1, 2);
    EXPECT_EQ(box->GetState(), 1);
    // The click changes the box itself instead of opening an editor, even though editing is
    // allowed for the cell.
    EXPECT_FALSE(grid.IsEditing());
    Type(u" ");
    EXPECT_EQ(box->GetState(), 0);
}

TEST_F(ZynGridCtrlInputTest, OptionsAreTypedAsLettersOrWords)
{
    CZynGridItem* item = grid.GetItemByID({1, 0});
    for (const char16_t* option : {u"Order", u"Return", u"Offer"})
        item->AddOption(option);
    item->SetReadOnly(TRUE);
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    // Order and Offer begin with the same letter, so "offer" has to be matched as a word and must
    // not stop at Order. The rounds follow each other without a pause or a key between them, so a
    // new word also has to be told from the rest of the old one.
    for (const auto& [typed, chosen] :
         {std::pair(u"order", u"Order"), {u"offer", u"Offer"}, {u"r", u"Return"}, {u"oo", u"Order"}}) {
        Type(typed);
        EXPECT_EQ(item->GetLabel(), chosen) << "after a word that didn't fit, too";
    }
}

TEST_F(ZynGridCtrlInputTest, AMaskGoesOnBehindItsTextAndRefusesOthers)
{
    CZynGridItem* item = grid.GetItemByID({1, 0});
    item->SetValue(COleVariant(u""));
    item->SetEditMask(u"DDD DD", u"___-__");
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    for (const char16_t* typed : {u"12", u"34"}) {
        Key(VK_F2);
        Type(typed);
        Key(VK_RETURN);
    }
    // The caret has to return behind what is there: 12 is completed by the 3, the dash is skipped
    // and the 4 comes after it. The last place is still empty and is stored as a blank.
    EXPECT_EQ(item->GetLabel(), u"123-4 ");
    Type(u"x");
    Key(VK_RETURN);
    EXPECT_EQ(item->GetLabel(), u"123-4 ");
}

TEST_F(ZynGridCtrlInputTest, AListThatMayNotBeEditedStaysClosed)
{
    CZynGridItem* item = grid.GetItemByID({1, 0});
    item->AddOption(u"text");
    item->AddOption(u"other");
    item->SetItemFlags(CZynGridItem::OptionsList);
    for (const BOOL allowed : {TRUE, FALSE}) {
        item->AllowEdit(allowed);
        grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
        const CPoint button = item->GetButtonRect().CenterPoint();
        Click(grid, button.x, button.y);
        EXPECT_EQ(item->IsComboDroppedDown(), allowed);
        // One Escape closes the list and the other the editor, so that the next round starts with
        // neither.
        Key(VK_ESCAPE);
        Key(VK_ESCAPE);
    }
}

TEST_F(ZynGridCtrlInputTest, AListOpensAboveOrBelowAHighCellNotOverIt)
{
    CZynGridItem* item = grid.GetItemByID({1, 0});
    item->GetRow()->SetLines(4);
    item->AddOption(u"text");
    item->SetItemFlags(CZynGridItem::OptionsList);
    grid.AdjustLayout();
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    ASSERT_TRUE(grid.EditItem(item->GetRow()));
    CRect field, cell = item->GetRect();
    item->GetInPlaceCombo()->GetWindowRect(&field);
    grid.ScreenToClient(&field);
    EXPECT_LE(field.top, cell.top);
    // The field has to cover the whole height of a cell of four lines. The list hangs on the
    // field's edges, so it then opens beyond the cell and leaves its text in view.
    EXPECT_EQ(field.bottom, cell.bottom + 1);
}

TEST_F(ZynGridCtrlInputTest, AnImageThatComesWhileACellIsEditedHasItsRoom)
{
    CImageList images;
    images.Create(16, 16, ILC_COLOR24, 0, 1);
    images.SetImageCount(1);
    grid.SetImageList(&images);
    CZynGridItem* item = grid.GetItemByID({1, 0});
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    ASSERT_TRUE(grid.EditItem(item->GetRow()));
    CRect before, after;
    item->GetInPlaceWnd()->GetWindowRect(&before);
    item->SetImage(0);
    item->GetInPlaceWnd()->GetWindowRect(&after);
    // The image is 16 pixels wide. The editor gives way on its left by at least that much and
    // keeps its right edge, so it gets narrower and does not slide out of the cell.
    EXPECT_GE(after.left, before.left + 16);
    EXPECT_EQ(after.right, before.right);
    grid.EndEditItem();
    // The list is taken from the grid before images is destroyed at the end of the test.
    grid.SetImageList(nullptr);
}

TEST_F(ZynGridCtrlInputTest, ACellThatIsSelectedBeforeItIsSeenHasItsButton)
{
    grid.RemoveAll();
    CZynGridRow* row = MakeRow(u"text");
    row->GetItem(0)->SetItemFlags(CZynGridItem::OptionsList);
    grid.AddRow(row, FALSE);
    grid.AdjustLayout();
    // The cell is selected before the new row has been painted for the first time, so the place of
    // its button can't depend on painting having come first.
    grid.SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
    Settle();
    EXPECT_FALSE(row->GetItem(0)->GetButtonRect().IsRectEmpty());
}

TEST_F(ZynGridCtrlInputTest, KeysMoveAndExtend)
{
    grid.SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
    Key(VK_DOWN);
    EXPECT_EQ(Active(), Cell(1, 0));
    Key({VK_SHIFT, VK_DOWN});
    Key({VK_SHIFT, VK_RIGHT});
    EXPECT_EQ(Active(), Cell(1, 0));
    // Rows 1 and 2 by columns 0 and 1 make 4 cells. The current cell remains the one where the
    // range began.
    EXPECT_EQ(grid.GetSelectedItemCount(), 4);
    Key({VK_CONTROL, VK_END});
    EXPECT_EQ(Active(), Cell(29, 3));
    Key(VK_TAB); // there is nothing behind it
    EXPECT_EQ(Active(), Cell(29, 3));
    Key(VK_HOME);
    EXPECT_EQ(Active(), Cell(29, 0));
    Key({VK_SHIFT, VK_TAB});
    // Shift+Tab from the first cell of a row goes to the last cell of the row above.
    EXPECT_EQ(Active(), Cell(28, 3));
    const int before = Active().first;
    Key(VK_PRIOR);
    EXPECT_LT(Active().first, before - 3);
    EXPECT_EQ(Active().second, 3);
    Key(VK_NEXT);
    // Page up and page down have to cancel out, so both must move by the same number of rows.
    EXPECT_EQ(Active().first, before);
}

TEST_F(ZynGridCtrlInputTest, TabGoesOnAlsoInAPaneUnlessItLeadsElsewhere)
{
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    const auto tab = [this] {
        MSG message{grid, WM_KEYDOWN, VK_TAB, 1, 0, {}};
        // A dialog or pane hands its keys to IsDialogMessageW, which asks the grid whether it
        // wants Tab. With nowhere else to go the key moves to the next cell; once a button with
        // WS_TABSTOP exists, it goes there and the cell stays.
        EXPECT_TRUE(IsDialogMessageW(window, &message)); // as panes do
        return Active();
    };
    EXPECT_EQ(tab(), Cell(1, 1));
    CButton other;
    other.Create(u"Other", WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(400, 0, 450, 20), &parent, 8);
    EXPECT_EQ(tab(), Cell(1, 1));
    EXPECT_EQ(GetFocus(), other.m_hWnd);
}

TEST_F(ZynGridCtrlInputTest, InAMirroredGridArrowsGoWhereTheEyeGoes)
{
    grid.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    grid.SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
    Key(VK_LEFT);
    // Columns run from right to left here, so the left arrow leads to the next higher column. Tab
    // follows the order of the columns and not the eye, so it goes on to column 2 as in any grid.
    EXPECT_EQ(Active(), Cell(0, 1));
    Key(VK_TAB);
    EXPECT_EQ(Active(), Cell(0, 2));
    Key(VK_RIGHT);
    EXPECT_EQ(Active(), Cell(0, 1));
}

TEST_F(ZynGridCtrlInputTest, TheMouseSelectsRangesAndResizesColumns)
{
    const CPoint from = At(1, 0), to = At(3, 2);
    Drag(grid, from, to);
    EXPECT_EQ(grid.GetSelectedItemCount(), 9);
    EXPECT_FALSE(grid.IsEditing());

    CRect header;
    grid.GetColumnsInfo()->GetColumnRect(1, header);
    const int y = header.CenterPoint().y, width = grid.GetColumnWidth(1);
    Drag(grid, {header.right, y}, {header.right + 20, y});
    EXPECT_EQ(grid.GetColumnWidth(1), width + 20);

    grid.m_bLiveColumnResize = TRUE;
    // The edge was moved by 20 pixels before, so the mouse has to take it at its new place. Moving
    // to 50 makes the column 50 wider than at first, and Escape goes back to the width at the time
    // of pressing, which is 20 more.
    Move(grid, header.right + 20, y);
    Press();
    Move(grid, header.right + 50, y);
    EXPECT_EQ(grid.GetColumnWidth(1), width + 50);
    Key(VK_ESCAPE);
    EXPECT_EQ(grid.GetColumnWidth(1), width + 20);
    Release();
    EXPECT_EQ(grid.GetColumnWidth(1), width + 20);
}

TEST_F(ZynGridCtrlInputTest, HeadersSortAndAreDragged)
{
    CRect header, last;
    grid.GetColumnsInfo()->GetColumnRect(1, header);
    const CPoint point = header.CenterPoint();
    Click(grid, point.x, point.y);
    EXPECT_EQ(grid.GetColumnsInfo()->GetColumnSortState(1), 1);
    EXPECT_EQ(window.Count(ZYLM_GRID_COLUMN_CLICK), 1);
    Click(grid, point.x, point.y);
    EXPECT_EQ(grid.GetColumnsInfo()->GetColumnSortState(1), -1);
    // Sorted downwards, the number 29 of the last row comes first.
    EXPECT_EQ(grid.GetRowAt(0)->GetItem(1)->GetLabel(), u"29");

    grid.GetColumnsInfo()->GetColumnRect(3, last);
    Drag(grid, point, last.CenterPoint());
    EXPECT_EQ(grid.GetColumnsInfo()->GetColumnPosition(1), 3);
    // Dragging a heading moves the column and must not count as a click on it, which would have
    // turned the order round.
    EXPECT_EQ(grid.GetColumnsInfo()->GetColumnSortState(1), -1);
}

TEST_F(ZynGridCtrlInputTest, AClickMayStrayWhereColumnsCantBeMoved)
{
    grid.EnableHeader(TRUE, ZynGridHeaderSort);
    CRect header;
    grid.GetColumnsInfo()->GetColumnRect(1, header);
    const CPoint point = header.CenterPoint();
    Drag(grid, point, {point.x + 12, point.y});
    EXPECT_EQ(grid.GetColumnsInfo()->GetColumnSortState(1), 1);
    Drag(grid, point, {header.right + 12, point.y}); // let go over the next one
    // The press and the release were over different headings, so this is no click. Had it counted
    // as one, the state would have become -1.
    EXPECT_EQ(grid.GetColumnsInfo()->GetColumnSortState(1), 1);
}

TEST_F(ZynGridCtrlInputTest, ABlockStaysWholeWithoutItsFirstColumn)
{
    CZynGridItem* main = grid.MergeRange({0, 2, 2, 4});
    ASSERT_TRUE(main);
    main->SetValue(COleVariant(u"block"));
    grid.GetColumnsInfo()->SetColumnVisible(0, FALSE);
    grid.InsertRowBefore(0, MakeRow(u"first"));
    Settle();
    EXPECT_EQ(Text(4, 1), u"block");
    ClickAt(4, 1);
    Key(VK_ESCAPE);
    CZynGridRange range;
    ASSERT_TRUE(grid.GetSelectionRange(0, range));
    // The new row moves the block from rows 2 to 4 to rows 3 to 5. With column 0 hidden the
    // selection covers columns 1 and 2, although the item that holds the text lies in column 0.
    EXPECT_EQ(range, CZynGridRange(1, 3, 2, 5));
    EXPECT_TRUE(grid.Clear(FALSE));
    EXPECT_EQ(main->GetLabel(), u"");

    grid.GetColumnsInfo()->SetColumnVisible(0, TRUE);
    grid.AdjustLayout();
    ASSERT_TRUE(main->GetMergedCellRange(range));
    EXPECT_EQ(range, CZynGridRange(0, 3, 2, 5));

    grid.GetColumnsInfo()->ChangeColumnOrder(0, 2); // within the block
    grid.AdjustLayout();
    ASSERT_TRUE(main->GetMergedCellRange(range));
    // Left and right name the columns at the two ends as they are seen. In the order 2, 0, 1 the
    // block runs from column 2 to column 1, so left can be the greater number.
    EXPECT_EQ(range, CZynGridRange(2, 3, 1, 5));
}

TEST_F(ZynGridCtrlInputTest, ABlockKeepsItsTextAndTakesItsEdit)
{
    CZynGridItem* main = grid.MergeRange({0, 2, 1, 4});
    ASSERT_TRUE(main);
    main->SetValue(COleVariant(u"block"));
    grid.SetSortColumn(1, FALSE);
    // Sorted downwards, row 3 stands at place 29 - 3 = 26. The rows of the block are no longer
    // neighbours then, so the cells show their own values, and the block has to come together
    // again when the sorting ends.
    EXPECT_EQ(grid.GetRowAt(26)->GetItem(1)->GetLabel(), u"3"); // its own value while the rows stand apart
    grid.RemoveSortColumn(1);
    grid.AdjustLayout();
    grid.InsertRowBefore(0, MakeRow(u"first"));
    Settle();
    EXPECT_EQ(Text(5, 1), u"block");
    CZynGridRange range;
    ASSERT_TRUE(grid.GetItemByID({5, 1})->GetMergedCellRange(range));
    EXPECT_EQ(range, CZynGridRange(0, 3, 1, 5));

    grid.SetCurSel(4, 1, SM_SINGLE | SM_SELECT);
    Type(u"typed");
    Key(VK_RETURN);
    // The cell selected was row 4, column 1, inside the block. What is typed goes to the item that
    // stands for the whole block.
    EXPECT_EQ(main->GetLabel(), u"typed");
    Key(VK_DOWN);
    // The block ends in row 5, so Down has to leave it at once instead of going through the rows
    // that it covers.
    EXPECT_EQ(Active().first, 6);

    ClickAt(5, 1); // not in its first row
    ASSERT_TRUE(grid.IsEditing());
    Key(VK_END);
    Type(u" more");
    ::SetFocus(window);
    Settle();
    EXPECT_EQ(main->GetLabel(), u"typed more");
    EXPECT_FALSE(main->GetInPlaceWnd());
}

TEST_F(ZynGridCtrlInputTest, ABlockThatIsReachedFromBehindIsSeenAsAWhole)
{
    CZynGridItem* main = grid.MergeRange({1, 2, 2, 4});
    ASSERT_TRUE(main);
    grid.FreezeColumns(1);
    grid.SetWindowPos(nullptr, 0, 0, 270, 250, SWP_NOMOVE | SWP_NOZORDER);
    Settle();
    grid.SetCurSel(2, 3, SM_SINGLE | SM_SELECT);
    Key(VK_END);
    // End has scrolled the grid to the right, which hides the start of the block behind the frozen
    // column. Going back from column 3 enters the block at its far side, and the whole of it has
    // to come into view, not just the column that was reached.
    ASSERT_LT(main->GetMergedCellsRect().left, grid.GetFrozenAreaRight());
    Key(VK_LEFT);
    EXPECT_GE(main->GetMergedCellsRect().left, grid.GetFrozenAreaRight());
}

TEST_F(ZynGridCtrlInputTest, TheButtonOfADateLeavesItsTextFreeInAHighRow)
{
    CZynGridRow* row = grid.GetRow(1);
    auto* date = new CZynGridDateTimeItem;
    date->SetDateTimeFlags(CZynGridDateTimeItem::ShowDate);
    row->ReplaceItem(0, date);
    // Gives 0 if no editor opens, which the check after the first call excludes.
    const auto getEditorHeight = [&] {
        grid.AdjustLayout();
        grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
        Key(VK_F2);
        CRect editor(0, 0, 0, 0);
        if (CWnd* wnd = date->GetInPlaceWnd())
            wnd->GetWindowRect(editor);
        Key(VK_ESCAPE);
        return editor.Height();
    };
    const int height = getEditorHeight();
    EXPECT_GT(height, 0);
    row->SetLines(3);
    EXPECT_NEAR(getEditorHeight(), height, 1); // the button is as wide as high
}

TEST_F(ZynGridCtrlInputTest, F4OpensTheCalendarOfADateThatIsBeingEdited)
{
    auto* date = new CZynGridDateTimeItem;
    grid.GetRow(1)->ReplaceItem(0, date);
    grid.AdjustLayout();
    ClickAt(1, 0);
    ASSERT_TRUE(date->GetInPlaceWnd());
    Key({VK_CONTROL, VK_F4}); // closes the document
    // With Ctrl the same key is a command of the frame, so the cell has to leave it alone.
    EXPECT_FALSE(date->IsComboDroppedDown());
    Key(VK_F4);
    EXPECT_TRUE(date->IsComboDroppedDown());
    grid.EndEditItem(); // as saving does; the calendar had the keys
    // The calendar is a window of its own and has the focus when the edit is ended. The focus has
    // to return to the grid, or the next key would reach nobody.
    EXPECT_EQ(::GetFocus(), grid.m_hWnd);
}

TEST_F(ZynGridCtrlInputTest, ListsAndCalendarsStayOpenWhenNewRowsCome)
{
    // Adds one row below and one above the edited cell. The first leaves the cell where it is and
    // the second moves it, so the open window has to follow.
    const auto addRows = [&] {
        AddRow(u"last");
        Settle();
        grid.InsertRowBefore(0, MakeRow(u"first"), TRUE);
        Settle();
    };
    CZynGridItem* list = grid.GetItemByID({1, 0});
    // Measures how far the combo box begins above the text field. The date and the colour have no
    // such box; for them the two values compared below have nothing to say.
    const auto getListPlace = [&] { // the next one opens there
        CRect edit, combo;
        if (list->GetInPlaceCombo()) {
            list->GetInPlaceWnd()->GetWindowRect(edit);
            list->GetInPlaceCombo()->GetWindowRect(combo);
        }
        return int(edit.top - combo.top);
    };
    for (LPCTSTR wood : {u"Oak", u"Beech"})
        list->AddOption(wood);
    list->SetItemFlags(CZynGridItem::OptionsList);
    auto* date = new CZynGridDateTimeItem;
    date->SetValue(COleVariant(COleDateTime(2027, 1, 15, 0, 0, 0)));
    auto* color = new CZynGridColorItem(RGB(255, 0, 0));
    CZynGridRow* row = grid.GetRow(1);
    row->ReplaceItem(1, date);
    row->ReplaceItem(2, color);
    grid.AdjustLayout();
    // A colour opens a popup menu and the other two a drop-down of the item, so each has to be
    // asked in its own way.
    const auto isOpen = [&](CZynGridItem* item) {
        return item == color ? CZynPopupMenu::GetActiveMenu() != nullptr : item->IsComboDroppedDown() != FALSE;
    };
    for (CZynGridItem* item : std::initializer_list<CZynGridItem*>{list, date, color}) {
        const CString before = item->FormatItem();
        // The row's number is asked for anew, as the round before has put one more row above it.
        grid.SetCurSel(row->GetIndex(), item->GetColumn(), SM_SINGLE | SM_SELECT);
        Key(VK_F4);
        const int place = getListPlace();
        addRows();
        EXPECT_EQ(getListPlace(), place);
        EXPECT_TRUE(isOpen(item));
        EXPECT_EQ(grid.GetCurSelItem(), item);
        Key(VK_DOWN);
        Key(VK_RETURN);
        EXPECT_FALSE(isOpen(item));
        EXPECT_NE(item->FormatItem(), before);
        // Closes the editor that may still be open after the choice, before the next item has its
        // turn.
        Key(VK_RETURN);
    }
}

TEST_F(ZynGridCtrlInputTest, CtrlZInACellTakesBackWhatWasChosenFromItsList)
{
    CZynGridItem* item = grid.GetItemByID({1, 0});
    item->SetValue(COleVariant(u"Oak"));
    for (LPCTSTR wood : {u"Oak", u"Beech"})
        item->AddOption(wood);
    item->SetItemFlags(CZynGridItem::OptionsList);
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Key(VK_F4);
    ASSERT_TRUE(item->IsComboDroppedDown());
    Key(VK_DOWN);
    Key(VK_RETURN);
    EXPECT_EQ(item->GetLabel(), u"Beech");
    // The choice is stored already and the text field is still open. Undoing there, followed by
    // Return, has to store Oak again, so the field must remember the text it had before the list
    // changed it.
    Key({VK_CONTROL, 'Z'});
    Key(VK_RETURN);
    EXPECT_EQ(item->GetLabel(), u"Oak");
}

TEST_F(ZynGridCtrlInputTest, TabTakesWhatAnOpenListHasAndGoesOn)
{
    CZynGridItem* item = grid.GetItemByID({1, 0});
    for (LPCTSTR wood : {u"Oak", u"Beech"})
        item->AddOption(wood);
    item->SetItemFlags(CZynGridItem::OptionsList);
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Key(VK_F4);
    Key(VK_DOWN);
    Key(VK_TAB);
    // The old value, "text", is not in the list, so the first press of Down leads to the first
    // option.
    EXPECT_EQ(item->GetLabel(), u"Oak");
    EXPECT_FALSE(grid.IsEditing());
    EXPECT_EQ(grid.GetCurSelItemID(), CZynGridItemID(1, 1));

    CZynGridDateTimeItem* date = SelectADate();
    Key(VK_F4);
    Key(VK_RIGHT);
    Key(VK_TAB);
    // The calendar opens on the 15th and the right arrow moves to the 16th. Tab takes that day
    // without a Return before it, closes the editor and goes on to column 1.
    EXPECT_EQ(COleDateTime(date->GetValue().date).GetDay(), 16);
    EXPECT_FALSE(grid.IsEditing());
    EXPECT_EQ(grid.GetCurSelItemID(), CZynGridItemID(1, 1));
}

TEST_F(ZynGridCtrlInputTest, DeleteAfterADateWasPickedIsForItsCellNotForTheEditor)
{
    CZynGridDateTimeItem* date = SelectADate();
    Key(VK_F4);
    Key(VK_RIGHT);
    Key(VK_RETURN);
    ASSERT_EQ(COleDateTime(date->GetValue().date).GetDay(), 16);
    // Picking a day with Return has to end the edit as well. If the editor stayed open, Delete
    // would be taken by it and not by the program's command for the selected cell.
    ASSERT_FALSE(grid.IsEditing());
    Key(VK_DELETE);
    EXPECT_FALSE(grid.IsEditing()) << "the program's command for this key finds a selected cell";
}

TEST_F(ZynGridCtrlInputTest, AClearedDateProposesTodayAndStaysEmptyUntilOneIsChosen)
{
    auto* date = new CZynGridDateTimeItem;
    date->SetDateTimeFlags(CZynGridDateTimeItem::ShowDate);
    grid.GetRow(1)->ReplaceItem(0, date);
    date->ResetValue(FALSE);
    grid.AdjustLayout();
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Key(VK_F2);
    auto* picker = dynamic_cast<CZynDateTimeCtrl*>(date->GetInPlaceWnd());
    ASSERT_TRUE(picker);
    const COleDateTime today = COleDateTime::GetCurrentTime();
    // The editor shows today's date as a proposal, although the cell is empty. Return without a
    // change must not store it, or looking into a cell would fill it.
    EXPECT_EQ(COleDateTime(picker->GetDateTime()).GetYear(), today.GetYear());
    Key(VK_RETURN);
    EXPECT_FALSE(date->GetInPlaceWnd());
    EXPECT_EQ(date->GetLabel(), u"");

    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Key(VK_F2);
    Key(VK_F4);
    Key(VK_RETURN); // takes the day on which the calendar opens
    EXPECT_FALSE(date->GetInPlaceWnd());
    EXPECT_EQ(date->GetValue().vt, VT_DATE);
    // The whole part of such a value is the day and the fraction is the time, so the conversion
    // compares the days alone.
    EXPECT_EQ(int(date->GetValue().date), int(today.m_dt));

    date->SetValue(COleVariant()); // a number becomes 0, which as a date is one of 1899
    EXPECT_EQ(date->GetLabel(), u"");
}

TEST_F(ZynGridCtrlInputTest, AClearedDateWithACheckBoxOpensWithoutItsTick)
{
    auto* date = new CZynGridDateTimeItem;
    date->SetDateTimeFlags(CZynGridDateTimeItem::ShowDate | CZynGridDateTimeItem::CheckBox);
    grid.GetRow(1)->ReplaceItem(0, date);
    date->ResetValue(FALSE);
    grid.AdjustLayout();
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    Key(VK_F2);
    auto* picker = dynamic_cast<CZynDateTimeCtrl*>(date->GetInPlaceWnd());
    ASSERT_TRUE(picker);
    // The box is how this kind of cell shows that it has no date. It has to start without its
    // tick; the space bar sets it, and the date proposed, today's, is stored with it.
    EXPECT_FALSE(picker->GetState() & CZynDateTimeCtrl::Checked);
    Key(VK_SPACE); // ticks it
    Key(VK_RETURN);
    EXPECT_EQ(int(date->GetValue().date), int(COleDateTime::GetCurrentTime().m_dt));
    EXPECT_TRUE(date->HasValue());
}

TEST_F(ZynGridCtrlInputTest, TheBorderOfACellAtTheEdgeIsWhole)
{
    grid.GetColumnsInfo()->SetColumnWidth(0, 500);
    grid.GetColumnsInfo()->SetColumnWidth(1, 90);
    grid.AdjustLayout();
    grid.SetCurSel(1, 1, SM_SINGLE | SM_SELECT);
    grid.EnsureVisible(grid.GetRow(1));
    // The border of a selected cell is drawn up to 2 pixels beyond its right edge, so bringing the
    // cell just into view is not enough.
    EXPECT_LE(grid.GetRow(1)->GetItem(1)->GetRect().right + 2, grid.GetRowsArea().right);
}

TEST_F(ZynGridCtrlInputTest, TheCellOfASelectedRowComesIntoViewToBeEdited)
{
    grid.EnableWholeRowSelection(TRUE);
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    grid.GetColumnsInfo()->SetColumnWidth(1, 900);
    grid.AdjustLayout();
    grid.SetHScrollPos(500);
    Key(VK_F2);
    EXPECT_TRUE(grid.IsEditing());
    // The whole row is selected, but the current cell is in column 0, which has been scrolled out
    // to the left. Opening its editor has to scroll back to it.
    EXPECT_EQ(grid.GetHScrollPos(), 0);
}

TEST_F(ZynGridCtrlInputTest, AllLinesOfACellAreSeenWhileTheyAreEdited)
{
    CZynGridItem* item = grid.GetItemByID({1, 1});
    item->SetItemFlags(CZynGridItem::MultiLine);
    item->SetValue(COleVariant(u"one\r\ntwo\r\nthree"));
    grid.GetRow(1)->SetLines(3);
    grid.AdjustLayout();
    ClickAt(1, 1);
    Key({VK_CONTROL, VK_END});
    ASSERT_TRUE(item->GetInPlaceWnd());
    // Ctrl+End puts the caret on the third line. The editor would scroll if it had room for fewer
    // than three, and its first visible line would no longer be 0.
    EXPECT_EQ(item->GetInPlaceWnd()->SendMessage(EM_GETFIRSTVISIBLELINE), 0);
}

class OverwrittenGrid : public CZynGridCtrl
{
public:
    // Asks for the whole text to be selected whenever an editor opens, whatever selection the grid
    // would have chosen itself.
    DWORD GetEditSelectionMode(CZynGridItem*, DWORD) override { return SelectAllText; }
};
using ZynGridOverwriteTest = GridFixture<OverwrittenGrid>;

TEST_F(ZynGridOverwriteTest, AClickLeavesTheTextSelectedWhereTheGridWantsIt)
{
    AddColumns(1);
    CZynGridItem* item = AddRow(u"12.50")->GetItem(0);
    grid.AdjustLayout();
    const CPoint point = item->GetRect().CenterPoint();
    Click(grid, point.x, point.y);
    ASSERT_TRUE(item->GetInPlaceWnd());
    // EM_GETSEL gives the start in the low word and the end in the high word. From 0 to 5 are all
    // the characters of "12.50"; a click alone must not reduce this to a caret at the mouse.
    EXPECT_EQ(item->GetInPlaceWnd()->SendMessage(EM_GETSEL), MAKELONG(0, 5));
}

} // namespace
} // namespace test
