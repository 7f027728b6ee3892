/*
 * Prints grids into a bitmap, a preview or a PDF device and checks what arrives on the pages. Most
 * tests go through Print, which runs the whole sequence from BeginPrinting to ReleasePrintFonts on
 * a small page, while items made for the test note the rectangle, font or area they were given.
 * The notes are read after Print returns. The tests of previews use BeginGridPrinting and
 * EndGridPrinting with a CPrintInfo instead.
 */
#include <map>

#include "grid/GridFixture.h"
#include "grid/ZynGridPrinting.h"
#include "platform/user/Resolution.h"

namespace test
{
namespace
{

// How much of each cell all pages show together: its area in pixels.
std::map<std::pair<int, int>, int>& Printed()
{
    // One map serves all tests of the process, as the items have no way to the fixture. Print
    // empties it first, so it tells of the last printing only.
    static std::map<std::pair<int, int>, int> printed;
    return printed;
}

class PrintedItem : public CZynGridItem
{
public:
    using CZynGridItem::CZynGridItem;
    void OnPrintValue(CDC* dc, CRect rect) override
    {
        CRect seen;
        // Only the part inside the area for rows counts, and parts on several pages add up. A cell
        // that lies wholly outside gets no entry, which is what lets a test count the entries.
        if (seen.IntersectRect(rect, GetGrid()->GetPrintRowsRect()))
            Printed()[{GetRow()->GetIndex(), GetColumn()}] += seen.Width() * seen.Height();
        CZynGridItem::OnPrintValue(dc, rect);
    }
};

class ZynGridCtrlPrintTest : public GridFixture<>
{
protected:
    void Fill(int rows, int columns)
    {
        AddColumns(columns);
        for (int row = 0; row < rows; ++row) {
            CZynGridRow* added = grid.NewRow();
            for (int column = 0; column < columns; ++column)
                added->AddItem(new PrintedItem(COleVariant(LONG(row))));
            // Row 7 is asked for first because 7 % 4 is 3 as well. Its 30 lines are higher than a
            // page, so it has to be split; rows 3, 11, 15 and so on have two lines.
            added->SetLines(row == 7 ? 30 : row % 4 == 3 ? 2 : 1);
            grid.AddRow(added, FALSE);
        }
        grid.AdjustLayout();
    }
    // The scale that Print puts in force once printing has begun. It starts as the system's own,
    // so nothing changes unless a test sets it.
    UINT scaleMeanwhile = GetDpiForSystem();
    int grey = 0; // pixels left of the cells, where groups have their boxes

    // Prints all pages and gives their number.
    int Print()
    {
        Printed().clear();
        grey = 0;
        CClientDC screen(&grid);
        CDC page;
        page.CreateCompatibleDC(&screen);
        CBitmap bitmap;
        bitmap.CreateCompatibleBitmap(&screen, 400, 300);
        // The old bitmap is kept because GDI doesn't delete one that is still selected, and bitmap
        // is destroyed before page. It is put back at the end for that reason.
        CBitmap* old = page.SelectObject(&bitmap);
        grid.BeginPrinting(nullptr, 0, grid.GetDisplayRowCount() - 1);
        // The page is 400 by 300 with a margin of 10, which leaves 380 by 280 for the grid.
        grid.SetPrintDC(&page, CRect(10, 10, 390, 290));
        const UINT scale = GetDpiForSystem();
        // The change comes after the print area is set and before the fonts are made and the pages
        // counted, so these work under another scale than the one printing began with. The old
        // scale has to be put back before the layout below, or the grid would be laid out for the
        // wrong one.
        platform::SetDpiInForce(scaleMeanwhile);
        grid.CreatePrintFonts(&page, nullptr);
        const int pages = grid.PreparePrinting(&page, nullptr);
        for (int number = 0; number < pages; ++number) {
            // All pages share one bitmap, so it is wiped each time; otherwise grey would be
            // counted again from the page before.
            page.FillSolidRect(0, 0, 400, 300, RGB(255, 255, 255));
            grid.SetPrintPage(number);
            grid.PrintPage(&page, nullptr);
            // Looks down one line of pixels, 4 to the right of the margin, and adds up over all
            // pages.
            for (int y = 0; y < 300; ++y)
                grey += page.GetPixel(14, y) == RGB(192, 192, 192);
        }
        grid.ReleasePrintFonts(&page, nullptr);
        grid.SetPrintDC(nullptr);
        platform::SetDpiInForce(scale);
        page.SelectObject(old);
        grid.AdjustLayout();
        return pages;
    }
};

TEST_F(ZynGridCtrlPrintTest, EveryCellIsPrintedOnceAndWhole)
{
    grid.EnableRowHeader(TRUE);
    Fill(40, 9);
    // Kept to show that printing leaves the places on the screen as they were.
    const CRect before = grid.GetItemByID({3, 1})->GetRect();
    // Nine columns of 80 make 720 pixels where a page has 380, so the pages go on sideways as well
    // as down.
    EXPECT_GT(Print(), 6);
    for (int row = 0; row < 40; ++row)
        for (int column = 0; column < 9; ++column) {
            const int lines = row == 7 ? 30 : row % 4 == 3 ? 2 : 1;
            const int height = 4 + 15 * lines; // the same as on the screen
            // A cell cut off or left out gives less than its area, and one printed twice gives
            // more. Row 7 should come to 80 * (4 + 15 * 30) = 36320, gathered from several pages.
            EXPECT_EQ((Printed()[{row, column}]), 80 * height) << row << " " << column;
        }
    EXPECT_EQ(grid.GetItemByID({3, 1})->GetRect(), before);
}

// How heavy its text was on paper
// The preview draws itself anew at once, and the grid behind it hears of the scale after that.
TEST_F(ZynGridCtrlPrintTest, ColumnsKeepTheirWidthsOnPaperWhileTheScaleChanges)
{
    // Nine columns don't fit on one page, so widths that followed the scale would show in the
    // number of pages.
    Fill(3, 9);
    const int pages = Print();
    scaleMeanwhile *= 2;
    EXPECT_EQ(Print(), pages);
}

class WeighedItem : public CZynGridItem
{
public:
    void OnPrintValue(CDC* dc, CRect rect) override
    {
        // Reads the font selected for this item before the base class draws with it. The weight
        // stays 0 if the item is never printed.
        LOGFONT font{};
        dc->GetCurrentFont()->GetLogFont(&font);
        weight = font.lfWeight;
        CZynGridItem::OnPrintValue(dc, rect);
    }
    LONG weight = 0;
};

TEST_F(ZynGridCtrlPrintTest, MergedTitlesAreAsBoldAsTheirRow)
{
    AddColumns(2);
    WeighedItem* titles[2];
    for (WeighedItem*& title : titles) {
        CZynGridRow* row = grid.NewRow();
        row->AddItem(title = new WeighedItem);
        row->AddItem(new WeighedItem);
        // True for the first element only, since title is a reference into the array: row 0 is
        // bold and row 1 is not.
        row->SetBold(&title == titles);
        grid.AddRow(row);
    }
    // Column, row, column, row: each range joins the two cells of one row, and the title in column
    // 0 is the one printed for it.
    grid.MergeRange({0, 0, 1, 0});
    grid.MergeRange({0, 1, 1, 1});
    Print();
    EXPECT_EQ(titles[0]->weight, FW_BOLD);
    EXPECT_NE(titles[1]->weight, FW_BOLD);
}

TEST_F(ZynGridCtrlPrintTest, TheFirstColumnBeginsUnderItsHeader)
{
    struct Item : CZynGridItem {
        void OnPrintValue(CDC*, CRect rect) override { left = rect.left; }
        LONG left = 0;
    };
    AddColumns(2);
    CZynGridRow* row = grid.NewRow();
    auto* item = new Item;
    row->AddItem(item);
    grid.AddRow(row);
    grid.AdjustLayout();
    Print();
    // 10 is the left edge of the area given to SetPrintDC in Print.
    EXPECT_EQ(item->left, 10); // without room for the mark of the current row
}

TEST_F(ZynGridCtrlPrintTest, AdornmentsStandBehindTheirTextsOnPaperToo)
{
    struct Badge : CZynGridItemAdornment {
        // Writes to the test's own rectangle through a reference, so that must live until printing
        // is over.
        explicit Badge(CRect& shown) : place(shown) { m_bPrint = TRUE; }
        CSize GetSize(CDC*) override { return CSize(10, 8); }
        void Draw(CDC*, CRect rect, COLORREF) override { place = rect; }
        CRect& place;
    };
    Fill(1, 2);
    CRect place(0, 0, 0, 0);
    grid.GetItemByID({0, 1})->SetAdornment(new Badge(place));
    Print();
    EXPECT_GT(place.left, 90); // where the second column begins
    // The second column goes from 10 + 80 = 90 to 170.
    EXPECT_LT(place.right, 170);
}

TEST_F(ZynGridCtrlPrintTest, HiddenRowsAndGroupsTakeTheirPlace)
{
    Fill(12, 2);
    grid.InsertGroupByColumn(0, 0);
    grid.SetVisualManagerColorTheme(FALSE);
    const int pages = Print();
    EXPECT_GT(pages, 1);
    // Fill gives each row a value of its own, so there are twelve groups of one row; 12 rows by 2
    // columns make 24 cells, and the group rows add none.
    EXPECT_EQ(Printed().size(), 24u);
    EXPECT_GT(grey, 100);
    grid.SetVisualManagerColorTheme(TRUE);
    Print();
    EXPECT_LT(grey, 30); // only lines, as on the screen
    // The number of rows is asked for anew at each step, because closing a group takes its rows
    // out of the display.
    for (int place = 0; place < grid.GetDisplayRowCount(); ++place)
        if (grid.GetRowAt(place)->IsAutoGroup())
            grid.GetRowAt(place)->Expand(FALSE);
    EXPECT_LT(Print(), pages);
    EXPECT_TRUE(Printed().empty());
}

TEST_F(ZynGridCtrlPrintTest, APreviewHasAsManyPagesAsThePaper)
{
    Fill(200, 2);
    CDC paper;
    ASSERT_TRUE(paper.CreateDC(nullptr, u"PDF file", nullptr, nullptr));
    CPreviewDC preview;
    // The preview has only the paper's device to measure by, so both runs should divide the rows
    // alike.
    preview.SetAttribDC(paper.m_hDC);
    const auto pages = [this](CDC& dc) {
        CPrintInfo info;
        BeginGridPrinting(&grid, &dc, &info);
        EndGridPrinting(&grid, &dc, &info);
        return info.GetMaxPage();
    };
    EXPECT_EQ(pages(preview), pages(paper));
}

// Tells which texts are cut.
class CuttingGrid : public CZynGridCtrl
{
public:
    BOOL DoDrawText(CDC* dc, const CString& text, CRect rect, UINT format, const CRect* clipRect,
                    BOOL calcOnly) override
    {
        const BOOL cut = CZynGridCtrl::DoDrawText(dc, text, rect, format, clipRect, calcOnly);
        // Drawing on the screen goes through here too, and only what is cut during printing is of
        // interest.
        if (cut && IsPrinting())
            texts += text + u"; ";
        return cut;
    }

    CString texts;
};

class ZynGridPaperTest : public GridFixture<CuttingGrid>
{
};

// Letters on paper are a little wider here and there than those on the screen.
TEST_F(ZynGridPaperTest, WhatFitsOnTheScreenFitsOnPaper)
{
    const LPCTSTR texts[] = {u"12/31/2027", u"Deployment and Maintenance", u"100 %", u"WWW", u"Progress", u"1,234,567"};
    CZynGridRow* row = grid.NewRow();
    for (int column = 0; column < int(std::size(texts)); ++column) {
        grid.InsertColumn(column, texts[column], 10);
        row->AddItem(new CZynGridItem(COleVariant(texts[column])));
    }
    grid.AddRow(row);
    for (int column = 0; column < int(std::size(texts)); ++column) {
        grid.GetColumnsInfo()->SetColumnAlign(column, column % 2 ? HDF_RIGHT : HDF_LEFT);
        // Replaces the width of 10 with the one the screen's own measure finds best. That leaves
        // no generous room, so text that grows on paper would be cut.
        grid.SetColumnWidth(column, grid.CalcColumnBestWidth(column, FALSE));
    }
    grid.AdjustLayout();
    CDC paper;
    ASSERT_TRUE(paper.CreateDC(nullptr, u"PDF file", nullptr, nullptr));
    CPreviewDC preview;
    preview.SetAttribDC(paper.m_hDC);
    CPrintInfo info;
    BeginGridPrinting(&grid, &preview, &info);
    for (info.m_nCurPage = info.GetMinPage(); info.m_nCurPage <= info.GetMaxPage(); ++info.m_nCurPage)
        PrintGridPage(&grid, &preview, &info);
    EndGridPrinting(&grid, &preview, &info);
    // Comparing the collected texts, not just a flag, makes a failure name the ones that were cut.
    EXPECT_EQ(grid.texts, CString());
}

} // namespace
} // namespace test
