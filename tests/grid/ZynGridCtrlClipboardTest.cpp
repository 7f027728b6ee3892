/*
 * Checks what the grid puts on the clipboard and what it writes as text and as HTML. The fixture
 * fills three columns and two rows, and some of the texts hold a quote, a semicolon or angle
 * brackets, which collide with separators and markup. Some tests select cells, copy or cut them
 * and read the clipboard back by its format; others export straight into a string. Ranges are
 * written as left, top, right, bottom, while SetCurSel takes the row first.
 */
#include <string>

#include "grid/GridFixture.h"

using namespace test;

namespace
{

class ZynGridCtrlClipboardTest : public GridFixture<>
{
protected:
    ZynGridCtrlClipboardTest()
    {
        AddColumns(3);
        AddRow(u"one", u"a\"b;c", u"<x>");
        AddRow(u"two", u"d", u"e");
    }
    // Char has to fit the format: char16_t for CF_UNICODETEXT, char for the bytes of HTML. The
    // string ends at the first zero, and a format that is absent gives an empty string, which
    // looks the same as an empty text.
    template <class Char>
    std::basic_string<Char> Taken(UINT format)
    {
        OpenClipboard(grid);
        const HANDLE data = GetClipboardData(format);
        // The text is copied before CloseClipboard, because the memory belongs to the clipboard
        // and must not be read afterwards.
        const std::basic_string<Char> text =
            data ? static_cast<const Char*>(GlobalLock(data)) : std::basic_string<Char>();
        CloseClipboard();
        return text;
    }
};

}

TEST_F(ZynGridCtrlClipboardTest, CopiesTheSelectionAsTextAndAsATable)
{
    Settle();
    EXPECT_FALSE(grid.Copy()); // nothing is selected
    grid.SetCurSel(0, 0, SM_SELECT | SM_SINGLE);
    grid.SetCurSel(1, 1, SM_SELECT | SM_EXTEND);
    ASSERT_TRUE(grid.Copy());
    // With tabs between the cells, the quote and the semicolon stay as they are; compare the
    // export below, which quotes them.
    EXPECT_EQ(Taken<char16_t>(CF_UNICODETEXT), u"one\ta\"b;c\r\ntwo\td\r\n");

    // The places in the head are those in the data.
    const std::string html = Taken<char>(RegisterClipboardFormatW(u"HTML Format"));
    // For "StartHTML" this skips the 9 letters and the colon and reads the digits that follow;
    // stoul stops at the first character that is no digit.
    const auto place = [&](const std::string& name) {
        return std::stoul(html.substr(html.find(name + ":") + name.size() + 1));
    };
    EXPECT_EQ(html.substr(place("StartHTML"), 6), "<HTML>");
    EXPECT_EQ(place("EndHTML"), html.size());
    const size_t start = place("StartFragment");
    EXPECT_EQ(html.substr(start, place("EndFragment") - start),
              "<TABLE BORDER=1>\r\n <TR>\r\n  <TH>A</TH>\r\n  <TH>B</TH>\r\n</TR>\r\n"
              " <TR>\r\n  <TD>one</TD>\r\n  <TD>a\"b;c</TD>\r\n </TR>\r\n"
              " <TR>\r\n  <TD>two</TD>\r\n  <TD>d</TD>\r\n </TR>\r\n</TABLE>\r\n");
}

TEST_F(ZynGridCtrlClipboardTest, RowsThatWereSelectedOneByOneAreAllCopied)
{
    AddRow(u"three");
    AddRow(u"four");
    Settle();
    grid.SetCurSel(3, 0, SM_SELECT | SM_SINGLE);
    grid.SetCurSel(2, 1, SM_SELECT | SM_ADD); // of another column
    grid.SetCurSel(0, 0, SM_SELECT | SM_ADD);
    grid.SetCurSel(1, 0, SM_SELECT | SM_EXTEND);
    ASSERT_TRUE(grid.Copy());
    // Column 0 is copied in the order of the grid, rows 0, 1 and 3, although row 3 was selected
    // first. Row 2, chosen in column 1, adds no line.
    EXPECT_EQ(Taken<char16_t>(CF_UNICODETEXT), u"one\r\ntwo\r\nfour\r\n");
}

TEST_F(ZynGridCtrlClipboardTest, ARowThatIsFoldedAwayIsNoTextOfTags)
{
    CZynGridRow* group = AddRow(u"group");
    group->AllowSubItems(TRUE);
    CZynGridRow* part = MakeRow(u"part");
    group->AddSubItem(part);
    Settle();
    grid.CreateSerializeManager();
    grid.SetCurSel(0, 1, SM_SELECT | SM_SINGLE);
    grid.SetCurSel(part->GetIndex(), 0, SM_SELECT | SM_ADD);
    grid.ExpandRow(group, FALSE);
    grid.Copy();
    EXPECT_EQ(Taken<char16_t>(CF_UNICODETEXT), u"");
}

TEST_F(ZynGridCtrlClipboardTest, ExportsTheWholeGridWithQuotesAndWithoutSkippedColumns)
{
    grid.m_exportSkip = {0};
    ASSERT_TRUE(grid.CopyText());
    // Column 0 is skipped in the heading, too. A text that holds the separator is put in quotes
    // and its own quote is doubled, so a"b;c becomes "a""b;c".
    EXPECT_EQ(Taken<char16_t>(CF_UNICODETEXT), u"B;C\r\n\"a\"\"b;c\";<x>\r\nd;e\r\n");
    CString html;
    grid.GetRowAt(1)->GetItem(2)->SetValue(COleVariant(u"two\r\nlines"));
    grid.ExportToHTML(html, 0);
    EXPECT_GE(html.Find(u"<TD>&lt;x&gt;</TD>"), 0);
    EXPECT_GE(html.Find(u"<TD>two<br"), 0);
}

TEST_F(ZynGridCtrlClipboardTest, CuttingEmptiesTheCellsUnlessTheyAreReadOnly)
{
    Settle();
    grid.SetCurSel(1, 0, SM_SELECT | SM_SINGLE);
    grid.m_bReadOnly = TRUE;
    EXPECT_FALSE(grid.Cut());
    EXPECT_TRUE(grid.CanCopy());
    grid.m_bReadOnly = FALSE;
    EXPECT_TRUE(grid.Cut());
    EXPECT_EQ(Taken<char16_t>(CF_UNICODETEXT), u"two\r\n");
    EXPECT_TRUE(grid.GetRowAt(1)->GetItem(0)->FormatItem().IsEmpty());
    EXPECT_EQ(grid.GetRowAt(1)->GetItem(1)->FormatItem(), u"d");
}

TEST_F(ZynGridCtrlClipboardTest, TextStaysInItsColumnBesideMergedCells)
{
    Settle();
    ASSERT_TRUE(grid.MergeRange({0, 0, 1, 1}, TRUE));
    CString text;
    grid.ExportToText(text, ZynGridExportTabs);
    // The cells that a block covers still count as empty fields, which keeps <x> and e in the
    // third column.
    EXPECT_EQ(text, u"one\t\t<x>\r\n\t\te\r\n");
}

// Else what follows a block stands beside it in a spreadsheet.
TEST_F(ZynGridCtrlClipboardTest, ATableHasAllRowsThatABlockOfMergedCellsCovers)
{
    grid.EnableFilterBar(TRUE);
    CZynGridItem* block = grid.MergeRange({0, 0, 1, 1}, TRUE);
    ASSERT_TRUE(block);
    block->SetTextColor(RGB(255, 0, 0), FALSE);
    const auto exported = [&](int lastColumn) {
        CString html;
        grid.ExportRangeToHTML(html, {0, 0, lastColumn, 1}, ZynGridExportTextColor);
        html.Remove('\r');
        html.Remove('\n');
        html.Remove(' ');
        // Cuts off the heading row; 5 is the length of </TR>. The blanks are gone by then, hence
        // TDcolspan in the expected texts.
        return CString(html.Mid(html.Find(u"</TR>") + 5));
    };
    // The second row has no cell of its own, yet its empty TR is needed for rowspan 2 to have two
    // rows to cover.
    EXPECT_EQ(exported(1), u"<TR><TDcolspan=\"2\"rowspan=\"2\"style=\"color:#ff0000;\">one</TD></TR><TR></TR></TABLE>");
    grid.GetColumnsInfo()->GetColumnFilterEdit(2)->SetWindowText(u"e"); // the block's first row goes
    Settle();
    EXPECT_EQ(exported(2), u"<TR><TDcolspan=\"2\"style=\"color:#ff0000;\">one</TD><TD>e</TD></TR></TABLE>");
}

TEST_F(ZynGridCtrlClipboardTest, AGroupedGridIsExportedToItsLastRow)
{
    grid.InsertGroupByColumn(0, 0);
    CString text;
    grid.ExportToText(text, ZynGridExportTabs);
    EXPECT_EQ(text, u"A: one\r\none\ta\"b;c\t<x>\r\nA: two\r\ntwo\td\te\r\n");
}
