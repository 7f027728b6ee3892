/*
 * Compares pictures of the grid's window, by the number of pixels that differ or by the colour at
 * a point. The usual way is to change something, take a picture, have the window painted anew and
 * take another: any difference is something that partial painting forgot or left behind. One
 * fixture starts with 60 rows of mixed height for scrolling and selecting, another with an empty
 * grid in which a test measures a few cells, and a third uses a grid that writes sums into its
 * group rows. The visual manager's class is set for the whole program, so tests that change it set
 * it again at their end.
 */
#include <set>

#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "grid/GridFixture.h"
#include "grid/ZynGridCheckItem.h"
#include "grid/ZynGridFilterBar.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/system/Settings.h"
#include "support/Hand.h"
#include "support/Picture.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace test
{
namespace
{

class ZynGridCtrlDrawTest : public GridFixture<>
{
protected:
    ZynGridCtrlDrawTest()
    {
        grid.SetVisualManagerColorTheme(TRUE);
        grid.EnableRowHeader(TRUE);
        AddColumns(6);
        for (int row = 0; row < 60; ++row) {
            CZynGridRow* added =
                MakeRow(LONG(row), u"text", row * 1.5, row % 2 != 0, u"a text that is cut", LONG(-row));
            // Rows 3, 10, 17 and so on have two lines, so the rows differ in height and scrolling
            // by a row does not move the picture by the same distance each time.
            added->SetLines(row % 7 == 3 ? 2 : 1);
            grid.AddRow(added);
        }
        Settle();
    }

    // What scrolling has left on the screen is what painting everything puts there.
    void ExpectWholePicture(const char* where)
    {
        // The first Settle lets the partial painting finish that the last action has caused.
        // RedrawWindow then invalidates the whole client area, so the second picture owes nothing
        // to pixels that were moved by scrolling.
        Settle();
        const Picture scrolled = TakeWindow(grid);
        grid.RedrawWindow();
        Settle();
        const Picture painted = TakeWindow(grid);
        EXPECT_EQ(Differences(scrolled, painted), 0) << where;
        if (Differences(scrolled, painted)) {
            // The names are made from where alone, so a later failure with the same word replaces
            // the pictures of an earlier one.
            scrolled.Save(std::string(where) + "-scrolled.png");
            painted.Save(std::string(where) + "-painted.png");
        }
    }
    // Each check ends with a full painting, so the next step starts from a freshly painted window
    // and a failure belongs to the step just made. The last line down comes after the sideways
    // steps, so that the grid scrolls vertically while it is also shifted to the side.
    void ScrollAround(const char* where)
    {
        for (const UINT code : {SB_LINEDOWN, SB_LINEDOWN, SB_PAGEDOWN, SB_LINEUP, SB_BOTTOM, SB_PAGEUP, SB_TOP}) {
            grid.SendMessage(WM_VSCROLL, code);
            ExpectWholePicture(where);
        }
        grid.SetVScrollPos(33); // between two rows
        ExpectWholePicture(where);
        for (const UINT code : {SB_LINERIGHT, SB_PAGERIGHT, SB_LINELEFT}) {
            grid.SendMessage(WM_HSCROLL, code);
            ExpectWholePicture(where);
        }
        grid.SendMessage(WM_VSCROLL, SB_LINEDOWN);
        ExpectWholePicture(where);
    }
};

TEST_F(ZynGridCtrlDrawTest, WhatAProgramSetsIsSeenAtOnce)
{
    grid.EnableRowCheckBoxes(TRUE);
    CZynGridRow* row = grid.GetRowAt(2);
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"bar", [&] { row->GetItem(0)->SetDataBarValue(60); }},
        {"scale", [&] { row->GetItem(1)->SetColorScaleValue(40); }},
        {"icon", [&] { row->GetItem(2)->SetIconSetValue(80); }},
        {"tick", [&] { row->SetCheck(1); }},
    };
    for (const auto& [name, change] : changes) {
        const Picture before = TakeWindow(grid);
        change();
        // The test itself asks for no redraw between the change and this picture, so the setters
        // have to invalidate what they touch. The check that follows makes sure they invalidate
        // enough: a cell painted in part would pass here and fail there.
        EXPECT_GT(Differences(TakeWindow(grid), before), 0) << name;
        ExpectWholePicture(name);
    }
}

TEST_F(ZynGridCtrlDrawTest, TheBorderFollowsTheFocus)
{
    CZynVisualManager::SetManagerClass(CRuntimeClass::FromName("CZynVisualManagerVS2012"));
    // A new border alters the area outside the client area, which Windows works out again only
    // when told so by SWP_FRAMECHANGED.
    grid.ModifyStyle(0, WS_BORDER, SWP_FRAMECHANGED);
    for (const BOOL themed : {FALSE, TRUE}) {
        grid.SetVisualManagerColorTheme(themed);
        std::set<COLORREF> colors;
        for (const HWND focus : {HWND(window), grid.m_hWnd}) {
            ::SetFocus(focus);
            Settle();
            const Picture seen = TakeWindow(grid);
            // The point (0, 100) lies on the left border. A set keeps equal colours once, so its
            // size is 2 only if the border looks different with the focus in the grid and outside
            // it.
            colors.insert(seen.At(0, 100));
            // RDW_FRAME has the border painted as well; without it the comparison would say
            // nothing about the part this test is for.
            grid.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
            Settle();
            EXPECT_EQ(Differences(seen, TakeWindow(grid)), 0);
        }
        EXPECT_EQ(colors.size(), 2u) << themed;
    }
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynGridCtrlDrawTest, AScrolledWindowIsTheWholePicture)
{
    // The selection reaches from row 3, column 2 to row 6, column 4, so its frame and colours are
    // moved along with the cells when the window scrolls.
    grid.SetCurSel(3, 2, SM_SINGLE | SM_SELECT);
    grid.SetCurSel(6, 4, SM_EXTEND | SM_SELECT);
    ScrollAround("plain");
}

TEST_F(ZynGridCtrlDrawTest, TheFilterBarShowsItsIconUnlessToldNot)
{
    grid.EnableFilterBar(TRUE);
    const auto take = [&] {
        grid.RedrawWindow();
        Settle();
        return TakeWindow(grid);
    };
    const Picture with = take();
    grid.m_bFilterIcon = FALSE;
    grid.EnableFilterBar(TRUE);
    EXPECT_GT(Differences(with, take()), 10);
}

TEST_F(ZynGridCtrlDrawTest, FrozenRowsAndColumnsStay)
{
    grid.FreezeRows(2);
    grid.FreezeColumns(1);
    // The selection begins in the frozen part and ends outside it, at row 5, column 3, so its
    // frame has to be split where the two parts meet.
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    grid.SetCurSel(5, 3, SM_EXTEND | SM_SELECT);
    ASSERT_TRUE(grid.MergeRange({2, 8, 4, 11}));
    // Columns 0 and 1 of row 0 are merged while only column 0 is frozen, so this block lies across
    // the edge. The one before it, columns 2 to 4 of rows 8 to 11, lies wholly in the part that
    // scrolls.
    ASSERT_TRUE(grid.MergeRange({0, 0, 1, 0}));
    ScrollAround("frozen");
}

TEST_F(ZynGridCtrlDrawTest, GroupsAndTreesScrollWhole)
{
    // Column 3 holds nothing but yes and no, which gives two groups of 30 rows each. Their
    // captions scroll along with the cells.
    grid.InsertGroupByColumn(0, 3);
    grid.SetCurSel(3, 2, SM_SINGLE | SM_SELECT);
    ScrollAround("groups");
}

// Where no selected cell has a border
TEST_F(ZynGridCtrlDrawTest, WhatIsWrittenInAGroupHasAFrame)
{
    grid.InsertGroupByColumn(0, 3);
    Settle();
    CZynGridRow* row = grid.GetRowAt(2);
    const CRect cell = row->GetItem(1)->GetRect();
    Click(grid, cell.CenterPoint().x, cell.CenterPoint().y);
    ASSERT_TRUE(row->GetItem(1)->IsEditing());
    Settle();
    // The frame is looked for one pixel above the cell, so it lies outside the cell's own
    // rectangle. When editing ends, that strip has to be painted again as well, which the last
    // check of the test finds out.
    EXPECT_EQ(TakeWindow(grid).At(cell.CenterPoint().x, cell.top - 1), Theme().GetAccentColor());
    grid.EndEditItem();
    ExpectWholePicture("frame");
}

TEST_F(ZynGridCtrlDrawTest, TheCurrentCellIsSeenInAGroupAndAmongOtherSelectedOnes)
{
    grid.m_bEditOnFirstClick = FALSE;
    const auto expectFrame = [&](const char* where) {
        Settle();
        const CRect cell = grid.GetCurSelItem()->GetRect();
        const Picture picture = TakeWindow(grid);
        // Two points at the same height, one on the left edge and one 3 pixels further in, differ
        // only if something is drawn along the edge. A cell that is merely filled with the colour
        // of the selection would fail here.
        EXPECT_NE(picture.At(cell.left, cell.top + 3), picture.At(cell.left + 3, cell.top + 3)) << where;
        ExpectWholePicture(where);
    };
    grid.SetFocus();
    grid.SetCurSel(3, 2, SM_SINGLE | SM_SELECT);
    grid.SetCurSel(6, 4, SM_ADD);
    expectFrame("two cells");
    grid.InsertGroupByColumn(0, 3);
    for (const int column : {1, 2}) {
        grid.SetCurSel(grid.GetRowAt(2)->GetIndex(), column, SM_SINGLE | SM_SELECT);
        expectFrame("group");
    }
}

TEST_F(ZynGridCtrlDrawTest, ChangingASelectionPaintsWhatItTouches)
{
    // A column of -1 stands for a whole row and a row of -1 for a whole column. The step with
    // SM_TOGGLE hits row 3, column 2, which lies inside the range from (2, 1) to (5, 3), so the
    // painting has to cope with a change in the middle of a selection.
    const struct {
        int row, column;
        DWORD mode;
    } steps[] = {{2, 1, SM_SINGLE},  {5, 3, SM_EXTEND},  {7, 0, SM_ADD},   {3, 2, SM_ADD | SM_TOGGLE},
                 {4, -1, SM_SINGLE}, {-1, 2, SM_SINGLE}, {1, 1, SM_SINGLE}};
    for (const auto& step : steps) {
        grid.SetCurSel(step.row, step.column, step.mode | SM_SELECT);
        ExpectWholePicture("selection");
    }
    grid.EnableWholeRowSelection(TRUE);
    for (const int row : {3, 8, 2}) {
        grid.SelectRowByIndex(row);
        ExpectWholePicture("row");
    }
}

class ZynGridCellDrawTest : public GridFixture<>
{
protected:
    // What differs from an empty cell of the same height
    int Ink(CZynGridItem* item, const COleVariant& value)
    {
        // Both pictures show the same cell in the same state, once with an empty text and once
        // with the value, so background, lines and selection cancel out and what is counted is the
        // value alone. The cell keeps the value afterwards.
        const auto take = [&](const COleVariant& shown) {
            item->SetValue(shown);
            Settle();
            return TakeWindow(grid).Part(item->GetRect());
        };
        const Picture empty = take(COleVariant(u""));
        return Differences(take(value), empty);
    }
};

TEST_F(ZynGridCellDrawTest, LettersKeepTheirFeet)
{
    AddColumns(1, 200);
    CZynGridRow* row = AddRow(u"");
    grid.AdjustLayout();
    const int ink = Ink(row->GetItem(0), u"gjpqy,;");
    EXPECT_GT(ink, 20);
    grid.SetCustomRowHeights(40, 40);
    grid.AdjustLayout();
    // A row of 40 pixels has ample room. If the usual height cut off the lower ends of these
    // letters, the high row would show more ink than the first count.
    EXPECT_EQ(Ink(row->GetItem(0), u"gjpqy,;"), ink);

    grid.SetCustomRowHeights(0, 0);
    row->SetLines(2);
    row->GetItem(0)->SetItemFlags(CZynGridItem::MultiLine);
    grid.AdjustLayout();
    // Two lines with the same letters have to give exactly twice the ink, so neither may be cut
    // off or run into the other.
    EXPECT_EQ(Ink(row->GetItem(0), u"gjpqy,;\ngjpqy,;"), 2 * ink);
}

TEST_F(ZynGridCellDrawTest, RowsHaveRoomForTheirPictures)
{
    AddColumns(1, 200);
    CZynGridRow* row = AddRow(u"");
    CBitmap picture;
    picture.Attach(CZynGdiPainter::CreateDIB24(CSize(60, 40)));
    grid.GetImages().m_sizeImage = CSize(60, 40);
    grid.GetImages().AddImage(picture);
    grid.AdjustLayout();
    const auto take = [&](int image) {
        row->GetItem(0)->SetImage(image);
        grid.RedrawWindow();
        Settle();
        return TakeWindow(grid).Part(row->GetItem(0)->GetRect());
    };
    const Picture without = take(-1);
    // The picture has 60 times 40, that is 2400 pixels, and every one has to differ from the cell
    // without it. A row that was too low would cut some off and the count would fall short.
    EXPECT_GE(Differences(take(0), without), 60 * 40);
}

TEST_F(ZynGridCellDrawTest, MergedCellsKeepTheLineBelowThem)
{
    grid.m_bItemGridLines = FALSE;
    AddColumns(2);
    for (int i = 0; i < 3; ++i)
        AddRow(u"", u"");
    grid.AdjustLayout();
    grid.MergeRange({0, 0, 1, 1});
    Settle();
    const CRect block = grid.GetItemByID({0, 0})->GetMergedCellsRect();
    const Picture picture = TakeWindow(grid);
    // The point is 20 pixels from the left, away from the corner of the block. The line at its
    // bottom has to stand out from the empty cell 3 pixels further down, even with
    // m_bItemGridLines off.
    EXPECT_NE(picture.At(block.left + 20, block.bottom), picture.At(block.left + 20, block.bottom + 3));
}

TEST_F(ZynGridCellDrawTest, LongTextsGoOnInEmptyCellsOnly)
{
    AddColumns(3, 40);
    CZynGridRow* row = grid.NewRow();
    for (CZynGridItem* item : std::initializer_list<CZynGridItem*>{
             new CZynGridItem(COleVariant(u"much more than fits")), new CZynGridItem, new CZynGridCheckItem(TRUE)})
        row->AddItem(item);
    grid.AddRow(row);
    const auto take = [&](BOOL spill) {
        // The field is set directly, so the grid has to be invalidated by hand before the change
        // can be seen.
        grid.m_bTextSpill = spill;
        grid.Invalidate();
        Settle();
        return TakeWindow(grid);
    };
    const auto difference = [&](const Picture& a, const Picture& b, int column) {
        const CRect cell = row->GetItem(column)->GetRect();
        return Differences(a.Part(cell), b.Part(cell));
    };
    // The order matters: the text spills in the second picture and must have gone again in the
    // third, so anything it left in the neighbouring cell would show as a difference between
    // before and after.
    const Picture before = take(FALSE), spilled = take(TRUE), after = take(FALSE);
    EXPECT_GT(difference(before, spilled, 1), 20);
    EXPECT_EQ(difference(before, spilled, 2), 0); // its box stays
    EXPECT_EQ(Differences(before, after), 0);
}

TEST_F(ZynGridCellDrawTest, ADisabledTextIsSeenWhereItIsSelected)
{
    AddColumns(1, 200);
    CZynGridRow* row = AddRow(u"text");
    row->EnableRow(FALSE);
    CZynGridColors colors = grid.GetColorTheme();
    // The selection gets the very grey of the system's disabled text. A disabled text drawn in
    // that colour would vanish on it, and Ink would count next to nothing.
    colors.m_SelColors.m_clrBack = SystemInfo().m_clrGrayText;
    grid.SetColorTheme(colors);
    grid.SetFocus();
    grid.EnableWholeRowSelection(TRUE);
    grid.SelectRow(row);
    EXPECT_GT(Ink(row->GetItem(0), u"text"), 20);
}

TEST_F(ZynGridCellDrawTest, TheTextOfAColouredCellIsSeenWhereItIsSelected)
{
    AddColumns(1, 200);
    CZynGridRow* row = AddRow(u"text");
    row->GetItem(0)->SetBackgroundColor(RGB(250, 214, 120));
    row->GetItem(0)->SetTextColor(RGB(0, 0, 0));
    CZynGridColors colors = grid.GetColorTheme();
    // The cell's own text is black and so is the selection now, while NoColor gives no colour for
    // selected text. Keeping the cell's colour would write black on black.
    colors.m_SelColors.m_clrBack = RGB(0, 0, 0);
    colors.m_SelColors.m_clrText = NoColor; // as in dark themes
    grid.SetColorTheme(colors);
    grid.SetFocus();
    grid.EnableWholeRowSelection(TRUE);
    grid.SelectRow(row);
    EXPECT_GT(Ink(row->GetItem(0), u"text"), 20);
}

TEST_F(ZynGridCellDrawTest, CheckBoxesGrowWithTheGrid)
{
    AddColumns(1, 200);
    CZynGridRow* row = grid.NewRow();
    row->AddItem(new CZynGridCheckItem(TRUE));
    grid.AddRow(row);
    const auto width = [&] {
        grid.AdjustLayout();
        Settle();
        const Picture cell = TakeWindow(grid).Part(row->GetItem(0)->GetRect());
        // Looks along the middle line of the cell for the first and the last pixel that differ
        // from the background at (2, 2), leaving out 2 pixels on either side. If there is none,
        // the start values remain and a cell 200 wide gives -1 - 200 + 1 = -200, which the check
        // for more than 8 refuses.
        int first = cell.width, last = -1;
        for (int x = 2; x < cell.width - 2; ++x)
            if (cell.At(x, cell.height / 2) != cell.At(2, 2)) {
                first = std::min(first, x);
                last = x;
            }
        return last - first + 1;
    };
    const int before = width();
    EXPECT_GT(before, 8);
    grid.SetScaleRange(0.5, 4);
    grid.SetScale(2);
    // Twice the scale has to give more than one and a half times the width: for a box of 13 pixels
    // that is more than 19, as the division drops the half. This leaves room for rounding.
    EXPECT_GT(width(), before * 3 / 2);
}

TEST_F(ZynGridCellDrawTest, LinesBetweenColumnsGoThroughTheFilterBar)
{
    AddColumns(3, 80);
    const CZynGridRow* row = AddRow(u"one", u"two", u"three");
    grid.EnableFilterBar(TRUE);
    Settle();
    const Picture picture = TakeWindow(grid);
    const int y = grid.GetFilterBarArea().CenterPoint().y;
    for (int column = 0; column < 3; ++column) {
        const CRect cell = row->GetItem(column)->GetRect();
        const COLORREF line = picture.At(cell.right, cell.CenterPoint().y);
        // Makes sure that cell.right really is a line and not just more of the cell; otherwise the
        // comparison with the filter bar would also pass where no line is drawn at all.
        EXPECT_NE(line, picture.At(cell.right - 1, cell.CenterPoint().y));
        EXPECT_EQ(picture.At(cell.right, y), line) << column;
    }
}

TEST_F(ZynGridCellDrawTest, TicksAndDotsGrowWithTheGrid)
{
    CRuntimeClass* before = Theme().GetRuntimeClass();
    AddColumns(1, 60);
    CZynGridRow* row = grid.NewRow();
    auto* box = new CZynGridCheckItem(FALSE);
    row->AddItem(box);
    grid.AddRow(row);
    grid.SetScaleRange(0.5, 4);
    const auto take = [&](int state) {
        box->SetState(state);
        Settle();
        return TakeWindow(grid);
    };
    for (const auto& [theme, style] : {std::pair(9, CZynGridCheckItem::CheckBox),
                                       {24, CZynGridCheckItem::CheckBox},
                                       {37, CZynGridCheckItem::CheckBox},
                                       {5, CZynGridCheckItem::RadioButton},
                                       {43, CZynGridCheckItem::RadioButton}}) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        grid.SendMessage(ZYLM_CHANGEVISUALMANAGER);
        box->SetStyle(style);
        int usual = 0;
        for (const double scale : {1., 3.}) {
            grid.SetScale(scale);
            const int tick = Differences(take(0), take(1), 50); // its pixels
            // At scale 1 usual is still 0, so the tick merely has to be seen. At scale 3 it needs
            // more than three times as many pixels, say over 60 after 20, which a mark that grew
            // in its length alone would not reach.
            EXPECT_GT(tick, usual * 3) << theme;
            usual = tick;
        }
    }
    CZynVisualManager::SetManagerClass(before);
}

// The newest themes' scroll bars are painted at once, with what lies below them.
TEST_F(ZynGridCellDrawTest, AnEditedCellIsScrolledWhole)
{
    CRuntimeClass* before = Theme().GetRuntimeClass();
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    grid.SendMessage(ZYLM_CHANGEVISUALMANAGER);
    AddColumns(2, 100);
    for (int number = 0; number < 60; ++number)
        grid.AddRow(MakeRow(u"text", LONG(number)), FALSE);
    grid.AdjustLayout();
    Settle();
    for (const int row : {4, 8, 12}) {
        const CPoint cell = grid.GetItemByID({row, 0})->GetRect().CenterPoint();
        Click(grid, cell.x, cell.y);
        EXPECT_TRUE(grid.IsEditing());
        Wheel(-1);
        Pass(600);
        const Picture seen = TakeWindow(grid);
        // The editor is a window of its own inside the grid, so RDW_ALLCHILDREN is needed for it
        // and other children to be painted anew as well.
        grid.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
        Settle();
        EXPECT_EQ(Differences(seen, TakeWindow(grid)), 0) << row;
    }
    CZynVisualManager::SetManagerClass(before);
}

TEST_F(ZynGridCellDrawTest, TheSameRowsAreSeenWhenTheirHeightChanges)
{
    AddColumns(1, 200);
    for (int number = 0; number < 5000; ++number)
        grid.AddRow(MakeRow(LONG(number)), FALSE);
    grid.AdjustLayout();
    const auto top = [&] { return grid.GetRowLayout().FindAt(grid.GetVScrollPos()); };
    // The position is 5 pixels into row 3000, not at its top. Restoring the font or the scale has
    // to lead back to this exact position, which would fail if the part of a row were lost on the
    // way.
    grid.SetVScrollPos(grid.GetRowLayout().GetTop(3000) + 5);
    const LONGLONG position = grid.GetVScrollPos();
    CFont large;
    large.CreatePointFont(160, u"Segoe UI");
    grid.SetFont(&large);
    EXPECT_EQ(top(), 3000);
    grid.SendMessage(WM_SETFONT, 0, TRUE);
    EXPECT_EQ(grid.GetVScrollPos(), position);
    grid.SetScaleRange(0.5, 4);
    grid.SetScale(2);
    EXPECT_EQ(top(), 3000);
    grid.SetScale(1);
    EXPECT_EQ(grid.GetVScrollPos(), position);

    // The desktop's scale; the window grows first.
    window.on[WM_SIZE] = [this](HWND, WPARAM, LPARAM lParam) {
        // The grid fills its parent here, so a new desktop scale resizes it as well. The row at
        // the top must survive both the new size and the new row height.
        return LRESULT(grid.SetWindowPos(nullptr, 0, 0, LOWORD(lParam), HIWORD(lParam), SWP_NOMOVE | SWP_NOZORDER));
    };
    platform::Answers().perMonitorDpi = true;
    for (const int dpi : {144, 192, 96}) {
        platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, dpi);
        Settle();
        EXPECT_EQ(top(), 3000) << dpi;
    }
    window.on.clear();

    // The wheel zooms about the mouse.
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    const CPoint mouse(20, 150);
    // Remembers which row lies under the mouse. After zooming, the same point has to hit the same
    // row, although the rows above it have become higher.
    CZynGridRow* row = grid.HitTest(mouse, id, item);
    Move(grid, mouse.x, mouse.y);
    HoldKey(VK_CONTROL);
    Wheel(5);
    ReleaseKey(VK_CONTROL);
    EXPECT_GT(grid.GetScale(), 1);
    EXPECT_EQ(grid.HitTest(mouse, id, item), row);
}

TEST_F(ZynGridCellDrawTest, ARowThatAProgramDrawsGrowsWithTheDesktopsScale)
{
    struct Row : CZynGridRow {
        void OnAdjustRowRect(CRect* rect) override { rect->bottom = rect->top + height; }
        int NotifyItems(int oldDpi, int newDpi) override
        {
            // The row keeps its height in pixels, so it has to convert it itself when the
            // resolution changes: 40 becomes 60 at 144 dpi, and 60 becomes 40 again at 96.
            height = MulDiv(height, newDpi, oldDpi);
            return CZynGridRow::NotifyItems(oldDpi, newDpi);
        }
        int height = 40;
    };
    AddColumns(1);
    grid.AddRow(new Row);
    platform::Answers().perMonitorDpi = true;
    for (const int dpi : {144, 96}) {
        platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, dpi);
        Settle();
        EXPECT_EQ(grid.GetRowRectAt(0).Height(), 40 * dpi / 96);
    }
}

// Writes the sum of column 1 over a group's rows as its caption, so the caption depends on cells
// that lie in other rows. It reads lVal, so those cells must hold LONG values.
class SumGrid : public CZynGridCtrl
{
    BOOL GetGroupRowText(CZynGridRow* row, CString& text) override
    {
        CZynGridRowPtrList rows;
        row->GetSubItems(rows, TRUE);
        LONG sum = 0;
        for (POSITION position = rows.GetHeadPosition(); position;)
            sum += rows.GetNext(position)->GetItem(1)->GetValue().lVal;
        text.Format(u"%d", int(sum));
        return TRUE;
    }
};
using ZynGridSumTest = GridFixture<SumGrid>;

TEST_F(ZynGridSumTest, AChangedCellChangesTheSumOfItsGroup)
{
    AddColumns(2);
    AddRow(u"Rent", LONG(700));
    CZynGridRow* row = AddRow(u"Rent", LONG(11));
    grid.InsertGroupByColumn(0, 0);
    Settle();
    // The sum goes from 700 + 11 = 711 to 700 + 888 = 1588. The cell's own row is not the one that
    // shows it, so the group's row has to be painted again, too, or the full painting below would
    // differ.
    row->GetItem(1)->SetValue(COleVariant(LONG(888)));
    Settle();
    const Picture changed = TakeWindow(grid);
    grid.RedrawWindow();
    Settle();
    EXPECT_EQ(Differences(changed, TakeWindow(grid)), 0);
}

} // namespace
} // namespace test
