/*
 * Copies, cuts, pastes and drops cells and whole rows in a real grid, mostly by way of the
 * clipboard, and compares the complete texts afterwards. A paste over existing text asks the user
 * first and waits, so Later() arranges the Return key before Paste() or DropAt() is called; where
 * no key is arranged, no question is expected. The grid's own format carries types and rows, while
 * plain text is spread over the cells that are there. A refused paste must leave everything as it
 * was. The last tests send single items through an archive and check which addresses a link
 * yields.
 */
#include "grid/ZynGridSerializeManager.h"

#include "core/ZynClipboard.h"
#include "grid/GridFixture.h"
#include "grid/ZynGridCheckItem.h"
#include "grid/ZynGridColorItem.h"
#include "grid/ZynGridDateTimeItem.h"
#include "grid/ZynGridURLItem.h"
#include "support/Hand.h"

namespace test
{
namespace
{

class ZynGridSerializeManagerTest : public GridFixture<>
{
protected:
    ZynGridSerializeManagerTest()
    {
        AddColumns(3);
        // A row reads as its number, a letter and an x, so Texts() begins with 0ax|1bx| and shows
        // which cell went where.
        for (int row = 0; row < 5; ++row)
            AddRow(LONG(row), CString(char16_t(u'a' + row)), u"x")->SetData(DWORD_PTR(row));
        Settle();
    }
    void Select(int row1, int column1, int row2, int column2)
    {
        grid.SetCurSel(row1, column1, SM_SELECT | SM_SINGLE);
        grid.SetCurSel(row2, column2, SM_SELECT | SM_EXTEND);
    }
    std::u16string Texts(CZynGridCtrl& from)
    {
        std::u16string text;
        for (int row = 0; row < from.GetRowCount(); ++row) {
            for (int column = 0; column < 3; ++column)
                text += from.GetRowAt(row)->GetItem(column)->FormatItem().GetString();
            text += u"|";
        }
        return text;
    }
    std::u16string Texts() { return Texts(grid); }
    std::vector<BYTE> Bytes(UINT format)
    {
        OpenClipboard(grid);
        const HANDLE data = GetClipboardData(format);
        const auto* bytes = static_cast<const BYTE*>(GlobalLock(data));
        // The memory belongs to the clipboard, so its contents are copied before the clipboard is
        // closed. The size is that of the memory block, which can be larger than what was put in.
        const std::vector<BYTE> copy(bytes, bytes + GlobalSize(data));
        CloseClipboard();
        return copy;
    }
};

TEST_F(ZynGridSerializeManagerTest, CopiedCellsKeepTheirTypes)
{
    grid.m_bClearResetsItem = FALSE;
    Select(0, 0, 1, 1);
    ASSERT_TRUE(grid.Copy());
    Select(3, 0, 3, 0);
    Later([] { Key(VK_RETURN); }); // yes, replace them
    ASSERT_TRUE(grid.Paste());
    EXPECT_EQ(GetFocus(), grid.m_hWnd);                 // the keys go on to it
    EXPECT_EQ(window.Count(ZYLM_GRID_ITEM_CHANGED), 4); // the owner has a document to keep up to date
    EXPECT_EQ(Texts(), u"0ax|1bx|2cx|0ax|1bx|");
    // A number comes back as a number; a way through text would leave a string here.
    EXPECT_EQ(grid.GetRowAt(3)->GetItem(0)->GetValue().vt, VT_I4);
    EXPECT_EQ(grid.GetSelectedItemCount(), 4);

    Select(4, 0, 4, 0); // the second row would have no place
    // Two rows don't fit from row 4 on. The paste is refused as a whole, before any question,
    // rather than cut down to its first row.
    EXPECT_FALSE(grid.Paste());
    EXPECT_EQ(Texts(), u"0ax|1bx|2cx|0ax|1bx|");
}

TEST_F(ZynGridSerializeManagerTest, WhatOnlyTheProgramWritesStaysSoInAPastedLine)
{
    // The last cell is read-only in both rows, so the pasted line has to keep that mark there
    // without spreading it to its neighbours.
    for (int row : {0, 2})
        grid.GetRowAt(row)->GetItem(2)->SetReadOnly(TRUE);
    Select(0, 0, 0, 2);
    ASSERT_TRUE(grid.Copy());
    Select(2, 0, 2, 0);
    Later([] { Key(VK_RETURN); });
    ASSERT_TRUE(grid.Paste());
    EXPECT_EQ(Texts(), u"0ax|1bx|0ax|3dx|4ex|");
    EXPECT_FALSE(grid.GetRowAt(2)->GetItem(1)->IsReadOnly());
    EXPECT_TRUE(grid.GetRowAt(2)->GetItem(2)->IsReadOnly());
}

TEST_F(ZynGridSerializeManagerTest, WhatComesFromALockedCellCanBeTypedOver)
{
    grid.GetRowAt(0)->GetItem(1)->AllowEdit(FALSE);
    Select(0, 1, 0, 1);
    ASSERT_TRUE(grid.Copy());
    Select(2, 1, 2, 1);
    Later([] { Key(VK_RETURN); });
    ASSERT_TRUE(grid.Paste());
    EXPECT_EQ(Texts(), u"0ax|1bx|2ax|3dx|4ex|");
    // The text is taken over but not the source's lock: the target stays editable.
    EXPECT_TRUE(grid.GetRowAt(2)->GetItem(1)->IsAllowEdit());
}

TEST_F(ZynGridSerializeManagerTest, UsersAnswerForTheRowsThatTheySaw)
{
    Select(0, 1, 0, 1);
    ASSERT_TRUE(grid.Copy());
    Select(3, 1, 3, 1);
    Later([this] {
        // The sort runs while the question is open and turns the rows round, so row 3 goes from
        // place 3 to place 1. The answer counts for the row that was asked about: the text has to
        // arrive there, and the selection goes along.
        grid.SetSortColumn(0, FALSE); // as a program does whose values change
        Key(VK_RETURN);
    });
    ASSERT_TRUE(grid.Paste());
    EXPECT_EQ(Texts(), u"4ex|3ax|2cx|1bx|0ax|");
    EXPECT_EQ(grid.GetCurSelItemID(), CZynGridItemID(1, 1));

    AddRow(LONG(5), u"", u"x");
    Settle();
    // Row 5 comes first in the descending order, with an empty cell in column 1. The clipboard
    // still holds the a from before.
    grid.SetCurSel(0, 1, SM_SELECT | SM_SINGLE);
    ASSERT_TRUE(grid.Paste()); // nobody is asked about a cell without text
    EXPECT_EQ(Texts(), u"5ax|4ex|3ax|2cx|1bx|0ax|");
}

TEST_F(ZynGridSerializeManagerTest, TextsAreBrokenAsTheirRowHasRoomFor)
{
    grid.GetRowAt(3)->SetLines(2);
    const auto isBroken = [&](int row) {
        return (grid.GetRowAt(row)->GetItem(1)->GetItemFlags() & CZynGridItem::MultiLine) != 0;
    };
    // With target 3 the source is 1, and the other way round. Text pasted into the row of two
    // lines gets broken, and back in row 1 it is on one line again.
    for (const int target : {3, 1}) { // there and back
        Later([] { Key(VK_RETURN); });
        Select(4 - target, 1, 4 - target, 1);
        ASSERT_TRUE(grid.Copy());
        Select(target, 1, target, 1);
        ASSERT_TRUE(grid.Paste());
        EXPECT_EQ(isBroken(target), target == 3);
    }
    Select(3, 1, 3, 1);
    ASSERT_TRUE(grid.Clear(FALSE));
    EXPECT_TRUE(isBroken(3));

    for (const int row : {0, 2}) // notes in rows that the program makes high
        grid.GetRowAt(row)->GetItem(1)->SetItemFlags(
            CZynGridItem::AlignTop | CZynGridItem::MultiLine | CZynGridItem::WordWrap, CZynGridItem::AlignMiddle);
    Later([] { Key(VK_RETURN); });
    Select(0, 1, 0, 1);
    ASSERT_TRUE(grid.Copy());
    Select(2, 1, 2, 1);
    ASSERT_TRUE(grid.Paste());
    EXPECT_TRUE(isBroken(2));
    grid.SetCustomRowHeights(60, 60);
    grid.AdjustLayout();
    // The cut empties the cell, so pasting back needs no key, and the cell still has to come out
    // with several lines.
    ASSERT_TRUE(grid.Cut());
    ASSERT_TRUE(grid.Paste());
    EXPECT_TRUE(isBroken(2));
}

TEST_F(ZynGridSerializeManagerTest, DamagedAndForeignDataChangeNothing)
{
    Select(0, 0, 1, 1);
    ASSERT_TRUE(grid.Copy());
    const UINT format = grid.GetSerializeManager()->GetClipboardFormat();
    const std::vector<BYTE> bytes = Bytes(format);
    const std::u16string before = Texts();
    Select(2, 0, 2, 0);
    // Puts the given bytes on the clipboard as the grid's own format and expects a refusal that
    // changes nothing. ASSERT_TRUE returns without a value, so it ends this lambda and not the
    // whole test.
    const auto paste = [&](const std::vector<BYTE>& data) {
        ASSERT_TRUE(CZynClipboard(grid).Put(format, data.data(), data.size()));
        EXPECT_FALSE(grid.Paste());
        EXPECT_EQ(Texts(), before);
    };
    // Steps of 7 bytes cut the data at many different points without trying each length. No key is
    // arranged in these loops, so the refusal has to come before any question.
    for (size_t length = 1; length < bytes.size(); length += 7) // cut off anywhere
        paste({bytes.begin(), bytes.begin() + INT_PTR(length)});
    for (size_t at = 0; at < 36; ++at) { // counts and places that can't be
        if (at >= 4 && at < 12)
            continue; // where the cells stood before: any place will do
        // A fresh copy for each round keeps the damage to a single byte.
        std::vector<BYTE> damaged = bytes;
        damaged[at] = 0xFF;
        paste(damaged);
    }
}

TEST_F(ZynGridSerializeManagerTest, TextOfOtherProgramsIsSpreadOverTheCells)
{
    grid.m_bReadOnly = FALSE;
    // Empty cells take text without a question, so the first pastes need no key.
    for (int row = 0; row < 5; ++row)
        for (int column = 0; column < 3; ++column)
            grid.GetRowAt(row)->GetItem(column)->ResetValue(FALSE);
    const auto paste = [&](LPCTSTR text) {
        EXPECT_TRUE(CZynClipboard(grid).PutText(text));
        grid.SetCurSel(0, 0, SM_SELECT | SM_SINGLE);
        return grid.Paste();
    };
    EXPECT_TRUE(paste(u"a\tb\r\nc"));
    EXPECT_EQ(Texts(), u"ab|c||||");
    // Four texts in a line are one more than the columns, so nothing is pasted, not even the three
    // that would fit.
    EXPECT_FALSE(paste(u"1\t2\t3\t4"));
    EXPECT_EQ(Texts(), u"ab|c||||");

    auto* date = new CZynGridDateTimeItem;
    date->SetValue(COleVariant(COleDateTime(2027, 1, 1, 0, 0, 0)));
    grid.GetRowAt(0)->ReplaceItem(0, date);
    Later([] { Key(VK_RETURN); }); // yes, replace it
    // The text before the tab is empty, and it empties the date instead of being skipped. The
    // pointer is used on afterwards, since plain text goes into the item that is there and doesn't
    // replace it.
    EXPECT_TRUE(paste(u"\tx"));
    EXPECT_EQ(date->GetLabel(), u"");
    Later([] { Key(VK_RETURN); });
    EXPECT_TRUE(paste(u"2/3/2027\tx"));
    EXPECT_EQ(date->GetValue().vt, VT_DATE); // no text
}

TEST_F(ZynGridSerializeManagerTest, TextsSurviveTheWayThroughOtherPrograms)
{
    // Tabs, line breaks and quotes also separate or enclose cells in clipboard text, so they have
    // to be written in a way that reading can undo.
    const char16_t* hard[] = {u"tab\there", u"two\nlines", u"\"quoted\"", u"say \"hi\"", u"<b>&amp;</b>"};
    for (int row = 0; row < 5; ++row)
        grid.GetRowAt(row)->GetItem(1)->SetValue(COleVariant(hard[row]));
    Select(0, 1, 4, 1);
    ASSERT_TRUE(grid.Copy());
    std::vector<BYTE> text = Bytes(CF_UNICODETEXT);
    CString html;
    grid.ExportToHTML(html, 0);
    // The & of the text itself is escaped too: &amp; becomes &amp;amp;, and so shows as it was
    // typed.
    EXPECT_GE(html.Find(u"<TD>&lt;b&gt;&amp;amp;&lt;/b&gt;</TD>"), 0);
    for (int row = 0; row < 5; ++row)
        grid.GetRowAt(row)->GetItem(1)->SetValue(COleVariant(u""));
    // The same text is put back as another program would do it, so the paste has to rebuild the
    // cells from text alone.
    ASSERT_TRUE(CZynClipboard(grid).PutText(reinterpret_cast<LPCTSTR>(text.data())));
    grid.SetCurSel(0, 1, SM_SELECT | SM_SINGLE);
    Later([] { Key(VK_RETURN); });
    ASSERT_TRUE(grid.Paste());
    for (int row = 0; row < 5; ++row)
        EXPECT_EQ(grid.GetRowAt(row)->GetItem(1)->FormatItem(), hard[row]);
}

TEST_F(ZynGridSerializeManagerTest, RowsThatAFilterHidesArePassedOver)
{
    grid.RemoveAll();
    for (int number = 0; number < 8; ++number)
        AddRow(CString(char16_t(u'a' + number)), COleVariant(), u"");
    // A result other than 0 hides the row, so the rows with even numbers stay shown.
    grid.EnableFilter(
        TRUE, [](CZynGridRow* row, LPARAM) -> BOOL { return row->GetIndex() % 2; }, 0);
    Settle();
    const auto paste = [&] {
        grid.SetCurSel(2, 1, SM_SINGLE | SM_SELECT);
        return grid.Paste();
    };
    const auto texts = [&] {
        std::u16string all;
        for (int row = 0; row < 8; ++row)
            all += std::u16string(grid.GetRowAt(row)->GetItem(1)->FormatItem().GetString()) + u",";
        return all;
    };
    grid.SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
    grid.SetCurSel(4, 0, SM_EXTEND | SM_SELECT);
    // The selection spans rows 0 to 4, but 1 and 3 are hidden, so a, c and e are copied. They go
    // to the shown rows 2, 4 and 6 and leave those between alone.
    ASSERT_TRUE(grid.Copy());
    EXPECT_TRUE(paste());
    EXPECT_EQ(texts(), u",,a,,c,,e,,");
    // The last line break ends the second line and starts no third one; otherwise the e in row 6
    // would be overwritten.
    CZynClipboard(grid).PutText(u"x\r\ny\r\n");
    Later([] { Key(VK_RETURN); }); // yes, replace them
    EXPECT_TRUE(paste());
    EXPECT_EQ(texts(), u",,x,,y,,e,,");
}

TEST_F(ZynGridSerializeManagerTest, RowsMoveAsAWholeAndOnce)
{
    grid.EnableWholeRowSelection(TRUE);
    CZynGridSerializeManager& manager = *grid.GetSerializeManager();
    manager.SetFormat(CZynGridSerializeManager::WholeRows);
    grid.SetCurSel(1, -1, SM_SELECT | SM_SINGLE);
    grid.SetCurSel(2, -1, SM_SELECT | SM_EXTEND);
    // PrepareCopy takes up the selected rows and comes before CanDropAt and DropAt. These get the
    // target cell, then the cell where the drag began; the two flags say whether the rows are
    // moved and whether they go behind the target.
    ASSERT_TRUE(manager.PrepareCopy());
    EXPECT_FALSE(manager.CanDropAt(2, 0, 1, 0, TRUE, FALSE)); // into themselves
    ASSERT_TRUE(manager.CanDropAt(4, 0, 1, 0, TRUE, TRUE));
    ASSERT_TRUE(manager.DropAt(4, 0, 1, 0, TRUE, TRUE));
    EXPECT_EQ(Texts(), u"0ax|3dx|4ex|1bx|2cx|");
    EXPECT_TRUE(grid.IsRowSelected(3) && grid.IsRowSelected(4) && !grid.IsRowSelected(2));
    ASSERT_TRUE(manager.PrepareCopy());
    // Without the move flag the originals stay, so b and c appear twice, with the copy in front of
    // row 0.
    ASSERT_TRUE(manager.DropAt(0, 0, 3, 0, FALSE, FALSE)); // a copy
    EXPECT_EQ(Texts(), u"1bx|2cx|0ax|3dx|4ex|1bx|2cx|");
}

TEST_F(ZynGridSerializeManagerTest, RowsArentMovedUnderThemselvesPastAHiddenOne)
{
    grid.EnableWholeRowSelection(TRUE);
    CZynGridSerializeManager& manager = *grid.GetSerializeManager();
    manager.SetFormat(CZynGridSerializeManager::WholeRows);
    grid.GetRowAt(2)->AllowSubItems(TRUE);
    grid.GetRowAt(2)->AddSubItem(MakeRow(LONG(9), u"under", u"x"));
    grid.EnableFilter(
        TRUE, [](CZynGridRow* row, LPARAM) -> BOOL { return row->GetIndex() == 1; }, 0);
    Settle();
    grid.SetCurSel(0, -1, SM_SELECT | SM_SINGLE);
    grid.SetCurSel(3, -1, SM_SELECT | SM_EXTEND);
    // The rows are now 0, 1, 2, the sub row 9, 3 and 4, with 1 hidden. Place 3 is the sub row,
    // which is itself among the rows to be moved; place 5 lies outside of them.
    ASSERT_TRUE(manager.PrepareCopy());
    EXPECT_FALSE(manager.CanDropAt(3, 0, 0, 0, TRUE, FALSE));
    EXPECT_TRUE(manager.CanDropAt(5, 0, 0, 0, TRUE, FALSE));
}

TEST_F(ZynGridSerializeManagerTest, ARowIsCutWithAllThatItTakesAlongOrNotAtAll)
{
    grid.EnableWholeRowSelection(TRUE);
    grid.GetSerializeManager()->SetFormat(CZynGridSerializeManager::WholeRows);
    grid.GetRowAt(1)->AllowSubItems(TRUE);
    grid.GetRowAt(1)->AddSubItem(MakeRow(LONG(9), u"under", u"x"));
    Settle();
    grid.SetCurSel(1, -1, SM_SELECT | SM_SINGLE);
    // With the parent alone selected, a cut would take away a sub row that was not copied, so
    // nothing is cut. With both selected, the branch goes and comes back as two rows.
    EXPECT_FALSE(grid.Cut());
    EXPECT_EQ(grid.GetRowCount(), 6);
    grid.SetCurSel(2, -1, SM_SELECT | SM_EXTEND);
    EXPECT_TRUE(grid.Cut());
    EXPECT_EQ(Texts(), u"0ax|2cx|3dx|4ex|");
    EXPECT_TRUE(grid.Paste());
    EXPECT_EQ(grid.GetRowCount(), 6);
}

TEST_F(ZynGridSerializeManagerTest, ARowIsCutWithCellsThatCannotBeCleared)
{
    grid.EnableWholeRowSelection(TRUE);
    grid.GetSerializeManager()->SetFormat(CZynGridSerializeManager::WholeRows);
    grid.GetRowAt(1)->GetItem(0)->AllowEdit(FALSE);
    grid.SetCurSel(1, -1, SM_SELECT | SM_SINGLE);
    grid.m_bReadOnly = TRUE;
    // A grid that is read-only as a whole refuses the cut. A single locked cell does not, since
    // its row is removed and no cell has to be emptied.
    EXPECT_FALSE(grid.Cut());
    grid.m_bReadOnly = FALSE;
    EXPECT_TRUE(grid.CanCut());
    EXPECT_TRUE(grid.Cut());
    EXPECT_EQ(Texts(), u"0ax|2cx|3dx|4ex|");
}

TEST_F(ZynGridSerializeManagerTest, ABlockMovedOverItselfLosesNothing)
{
    Select(0, 0, 2, 1);
    CZynGridSerializeManager& manager = *grid.GetSerializeManager();
    ASSERT_TRUE(manager.PrepareCopy());
    Later([] { Key(VK_RETURN); });
    // Moves the block one row down, so rows 1 and 2 are source and target at once. Emptying the
    // source must not wipe what has just been written there; only row 0 loses its two texts.
    ASSERT_TRUE(manager.DropAt(1, 0, 0, 0, TRUE, FALSE));
    EXPECT_EQ(Texts(), u"x|0ax|1bx|2cx|4ex|");
}

// Writes one item to memory and reads it into the other; comparing them is left to the caller.
template <class Item>
void ExpectUnchanged(const Item& source, Item& copy)
{
    CMemFile file;
    {
        // The inner block ends the storing archive, whose destructor flushes it into the file
        // before the file is rewound.
        CArchive archive(&file, CArchive::store);
        const_cast<Item&>(source).WriteToArchive(archive);
    }
    file.SeekToBegin();
    CArchive archive(&file, CArchive::load);
    copy.ReadFromArchive(archive, FALSE);
}

TEST_F(ZynGridSerializeManagerTest, EveryKindOfCellComesBackAsItWas)
{
    CZynGridColorItem color(RGB(255, 0, 0)), colorCopy;
    ExpectUnchanged(color, colorCopy);
    EXPECT_EQ(colorCopy.GetColor(), RGB(255, 0, 0));
    // Red comes first in the text, although a COLORREF keeps it in the lowest byte.
    EXPECT_EQ(colorCopy.FormatItem(), u"ff0000");

    CZynGridURLItem link, linkCopy;
    link.SetURL(u"example.org");
    ExpectUnchanged(link, linkCopy);
    EXPECT_EQ(linkCopy.GetURL(), u"example.org");
    EXPECT_EQ(link.GetURL(), u"example.org");

    CZynGridDateTimeItem date, dateCopy;
    date.SetDateTimeFlags(CZynGridDateTimeItem::ShowTime);
    date.SetValue(COleVariant(COleDateTime(2027, 1, 1, 15, 30, 0)));
    ExpectUnchanged(date, dateCopy);
    EXPECT_EQ(dateCopy.FormatItem(), date.FormatItem());
    // The minutes show that the time is really part of the text; the comparison above would also
    // pass if both items left it out.
    EXPECT_GE(date.FormatItem().Find(u"30"), 0);
}

TEST_F(ZynGridSerializeManagerTest, ALinkOpensPagesAndNoPrograms)
{
    const struct {
        const char16_t* url;
        const char16_t* text;
        const char16_t* opened;
    } cases[] = {
        {u"", u"www.example.org", u"http://www.example.org"},
        {u"", u"MAILTO:me@example.org", u"MAILTO:me@example.org"},
        {u" https://a.b ", u"x", u"https://a.b"},
        {u"/bin/sh", u"x", u""},
        {u"file:///etc/passwd", u"x", u""},
        {u"", u"C:\\run.exe", u""},
        {u"javascript:alert(1)", u"x", u""},
        {u"", u"", u""},
    };
    for (const auto& entry : cases) {
        CZynGridURLItem item;
        item.SetURL(entry.url);
        item.SetValue(COleVariant(entry.text));
        EXPECT_EQ(item.GetAddress(), entry.opened) << CStringA(entry.url).GetString();
    }
}

}
}
