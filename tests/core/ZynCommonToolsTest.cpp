/*
 * Checks the static helpers of CZynCommonTools with fixed inputs and worked results: geometry,
 * text, colors, numbers, dates, keys, timers and drawing. Most tests are independent calls on
 * literal values, several of them driven by a table of cases. Those that need a window create a
 * TestWindow, which counts the messages it receives, and move simulated keys, mouse and time. The
 * drawing tests compare pixels instead of return values.
 */
#include "core/ZynCommonTools.h"
#include "core/ZynMouseLeave.h"
#include "support/Picture.h"
#include "support/Support.h"

using Tools = CZynCommonTools;

namespace
{

// Brackets make empty items visible: the items "two" and "" give [two][].
CString Join(const CStringArray& items)
{
    CString text;
    for (INT_PTR i = 0; i < items.GetSize(); ++i)
        text += u"[" + items[i] + u"]";
    return text;
}

}

TEST(ZynCommonToolsTest, BordersOfFrames)
{
    const int frame = GetSystemMetrics(SM_CXFRAME) + GetSystemMetrics(SM_CXPADDEDBORDER);
    const CSize dialog(GetSystemMetrics(SM_CXDLGFRAME), GetSystemMetrics(SM_CYDLGFRAME));
    // The thick frame counts in full for an overlapped window and one pixel less for a popup,
    // while a child with the same style gets the dialog frame. A child without a frame style has
    // no border.
    const struct {
        DWORD style;
        CSize size;
    } cases[] = {{WS_OVERLAPPEDWINDOW, CSize(frame, frame)}, {WS_POPUP | WS_THICKFRAME, CSize(frame - 1, frame - 1)},
                 {WS_CHILD | WS_THICKFRAME, dialog},         {WS_POPUP | WS_CAPTION, dialog},
                 {WS_POPUP | DS_MODALFRAME, dialog},         {WS_CHILD, CSize(0, 0)}};
    for (auto& test : cases)
        EXPECT_EQ(Tools::CalcFrameBorderSize(test.style, 96), test.size) << std::hex << test.style;
}

TEST(ZynCommonToolsTest, LostRectanglesComeBackToTheWorkArea)
{
    // The rectangle lies outside every monitor. It keeps its size of 300 by 200 and moves to the
    // top left corner of the work area.
    CRect rect(-5000, -5000, -4700, -4800);
    Tools::AdjustRectToWorkArea(rect, TRUE);
    EXPECT_EQ(rect, CRect(Tools::GetMonitorRectFromPoint(CPoint(0, 0)).TopLeft(), CSize(300, 200)));
    // A point beyond all monitors still yields a monitor rectangle, here the full one because of
    // FALSE.
    EXPECT_EQ(Tools::GetMonitorRectFromPoint(CPoint(90000, 90000), FALSE), CRect(0, 0, 1920, 1080));
}

TEST(ZynCommonToolsTest, SystemMenuWithoutSizes)
{
    test::TestWindow window;
    CWnd* wnd = CWnd::FromHandle(window);
    Tools::RemoveSizingCommands(wnd);
    EXPECT_EQ(wnd->GetStyle() & (WS_MAXIMIZEBOX | WS_MINIMIZEBOX), 0u);
    CMenu* menu = wnd->GetSystemMenu(FALSE);
    // A count of two also proves that no separator is left between Move and Close.
    ASSERT_EQ(menu->GetMenuItemCount(), 2);
    EXPECT_EQ(menu->GetMenuItemID(0), UINT(SC_MOVE));
    EXPECT_EQ(menu->GetMenuItemID(1), UINT(SC_CLOSE));
}

TEST(ZynCommonToolsTest, RectanglesAlignedAndTurned)
{
    const CRect rect(0, 0, 11, 11);
    const CSize size(4, 4);
    // Centering leaves 11 - 4 = 7 pixels to share. Half of that rounds down to 3, or up to 4 when
    // the last argument is TRUE.
    EXPECT_EQ(Tools::AlignRect(rect, size, Tools::AlignCenter, Tools::AlignBottom), CRect(3, 7, 7, 11));
    EXPECT_EQ(Tools::AlignRect(rect, size, Tools::AlignCenter, Tools::AlignNear, TRUE), CRect(4, 0, 8, 4));
    // The rectangle serves as four edge widths that change places: at 90 degrees the left takes
    // the old bottom, 4, and the top takes the old left, 1. At 180 degrees just top and bottom are
    // exchanged, -90 equals 270, and an angle such as 45 changes nothing.
    const struct {
        int angle;
        CRect result;
    } cases[] = {{90, {4, 1, 2, 3}}, {180, {1, 4, 3, 2}}, {270, {2, 3, 4, 1}}, {-90, {2, 3, 4, 1}}, {45, {1, 2, 3, 4}}};
    for (auto& test : cases) {
        CRect turned(1, 2, 3, 4);
        EXPECT_EQ(Tools::RotateRect(turned, test.angle), test.result) << test.angle;
    }
    EXPECT_EQ(Tools::InterpolateRect({0, 0, 10, 10}, {0, 20, 30, 60}, 0.5), CRect(0, 10, 20, 35));
}

TEST(ZynCommonToolsTest, ProgressOfAnyRange)
{
    const CRect rect(0, 0, 100, 10);
    EXPECT_TRUE(Tools::CalcProgressRect(rect, 5, 10, 5, FALSE).IsRectEmpty());
    EXPECT_EQ(Tools::CalcProgressRect(rect, 0, 4, 1, FALSE), CRect(0, 0, 25, 10));
    // A vertical bar fills from the bottom, so a quarter of 100 begins at 75.
    EXPECT_EQ(Tools::CalcProgressRect({0, 0, 10, 100}, 0, 4, 1, TRUE), CRect(0, 75, 10, 100));
    // The distance from INT_MIN to INT_MAX does not fit an int, so the calculation has to use a
    // wider type to arrive at one half.
    EXPECT_EQ(Tools::CalcProgressRect(rect, INT_MIN, INT_MAX, 0, FALSE), CRect(0, 0, 50, 10));
    // The segment of a marquee comes in at one end and leaves at the other.
    EXPECT_EQ(Tools::CalcProgressRect(rect, 0, 130, 10, FALSE, 1), CRect(0, 0, 10, 10));
    // The segment is 30 wide and the range is 100 + 30, so its right end stands at the position
    // itself: at 65 it covers 35 to 65, at 10 its left part is cut off, and at 130 it has left the
    // bar.
    EXPECT_EQ(Tools::CalcProgressRect(rect, 0, 130, 65, FALSE, 1), CRect(35, 0, 65, 10));
    EXPECT_TRUE(Tools::CalcProgressRect(rect, 0, 130, 130, FALSE, 1).IsRectEmpty());
}

TEST(ZynCommonToolsTest, Mnemonics)
{
    CString text(u"&Save && Exit"), doubled(text);
    Tools::RemoveAmpersands(text);
    // With FALSE the doubled ampersand stays as it is; by default it becomes a single one.
    Tools::RemoveAmpersands(doubled, FALSE);
    EXPECT_EQ(text, u"Save & Exit");
    EXPECT_EQ(doubled, u"Save && Exit");
    EXPECT_EQ(Tools::GetMnemonicChar(u"Save && E&xit"), u'X');
    // An ampersand at the very end has no character after it, so there is no mnemonic.
    EXPECT_EQ(Tools::GetMnemonicChar(u"A&"), 0);
}

TEST(ZynCommonToolsTest, QuotedListsComeBackAsTheyWere)
{
    const CString items[] = {u"a", u"b;c", u"", u"say \"no\"", u"\"", u"end"};
    CString list;
    // An item is quoted when it is empty or contains the separator or a quote, and quotes inside
    // it are doubled. Without the quotes around the empty item it could not be told from a missing
    // one.
    for (const CString& item : items)
        Tools::AddQuotedItem(list, item, FALSE, u';');
    EXPECT_EQ(list, u"a;\"b;c\";\"\";\"say \"\"no\"\"\";\"\"\"\";end");
    int position = 0;
    // The position moves on past each token and its separator, and it ends at the length of the
    // list.
    for (const CString& item : items)
        EXPECT_EQ(Tools::GetNextToken(list, position, u";"), item);
    EXPECT_EQ(position, list.GetLength());

    CStringArray parts;
    // The argument 1 turns the parts into upper case, and empty parts are dropped.
    EXPECT_EQ(Tools::SplitString(u"One,,two;", u",;", parts, 1), 2);
    EXPECT_EQ(Join(parts), u"[ONE][TWO]");
    // With TRUE empty parts are kept, including the one after the trailing separator. The parts of
    // the previous call are gone from the array.
    Tools::SplitString(u"One,,two;", u",;", parts, 0, TRUE);
    EXPECT_EQ(Join(parts), u"[One][][two][]");
}

TEST(ZynCommonToolsTest, CopiesStayInTheirBuffer)
{
    char16_t buffer[] = u"12345678";
    // The size of 4 includes the terminator, so three characters fit and buffer[4] must keep its
    // old '5'.
    Tools::CopyString(buffer, 4, u"abcdef");
    EXPECT_EQ(CString(buffer), u"abc");
    EXPECT_EQ(buffer[4], u'5');
}

TEST(ZynCommonToolsTest, PathsAndAddresses)
{
    // A dot in a directory name does not begin an extension, as the next case shows.
    EXPECT_EQ(Tools::GetFileExtension(u"/home/a.b/c.txt"), u".txt");
    EXPECT_EQ(Tools::GetFileExtension(u"/home/a.b/c"), u"");
    EXPECT_TRUE(Tools::IsUrl(u"  MailTo:someone"));
    EXPECT_FALSE(Tools::IsUrl(u"see http://x"));
    setenv("TOOLS_TEST", "there", 1);
    // The percent sign after 50 stands alone and must not pair up with the one that opens
    // TOOLS_TEST. A variable that is not set stays in the text as written.
    CString text(u" \"50% %TOOLS_TEST%/%NOT_SET%\" ");
    EXPECT_TRUE(Tools::UnquoteAndExpand(text));
    EXPECT_EQ(text, u"50% there/%NOT_SET%");
    text = u"\"\"";
    EXPECT_FALSE(Tools::UnquoteAndExpand(text));
}

TEST(ZynCommonToolsTest, ColorsAsText)
{
    // Three digits are doubled one by one, so F80 is read as FF8800.
    EXPECT_EQ(Tools::StringToColor(u"F80", TRUE), RGB(255, 136, 0));
    // Five digits fit neither form, so the default 7 comes back. Six characters are accepted even
    // when the last is no digit: the pair "5g" then counts as 5.
    EXPECT_EQ(Tools::StringToColor(u"12345", TRUE, 7), COLORREF(7));
    EXPECT_EQ(Tools::StringToColor(u"12345g", TRUE, 7), RGB(0x12, 0x34, 5));
    EXPECT_EQ(Tools::ColorToHexString(RGB(255, 0, 16), TRUE), u"FF0010");
    EXPECT_EQ(Tools::ColorToString(RGB(1, 2, 0xAB)), u"Hex={01,02,AB}");
}

TEST(ZynCommonToolsTest, NumbersWithTheirTypes)
{
    // A suffix selects the type: f for VT_R4, b for VT_UI1, s for VT_I2. Without one, a whole
    // number is VT_I4 and a fraction or exponent makes VT_R8. Malformed text reports VT_ERROR but
    // still returns what was read, 1.2 for "1.2.3" and 12 for "1-2".
    const struct {
        const char16_t* text;
        double value;
        VARTYPE type;
    } cases[] = {{u"12.5f", 12.5, VT_R4}, {u"1e3", 1000, VT_R8},    {u"-2.5e-1", -0.25, VT_R8}, {u"7b", 7, VT_UI1},
                 {u" -42 ", -42, VT_I4},  {u"3s", 3, VT_I2},        {u"1.2.3", 1.2, VT_ERROR},  {u"1-2", 12, VT_ERROR},
                 {u"4x5", 4, VT_ERROR},   {u"1e2e3", 100, VT_ERROR}};
    for (auto& test : cases) {
        VARTYPE type = VT_EMPTY;
        EXPECT_DOUBLE_EQ(Tools::ParseNumber(test.text, &type), test.value) << CStringA(test.text);
        EXPECT_EQ(type, test.type) << CStringA(test.text);
    }
}

TEST(ZynCommonToolsTest, Variants)
{
    COleVariant value;
    Tools::VariantFromString(value, u"TRUE", VT_BOOL);
    EXPECT_EQ(value.boolVal, VARIANT_TRUE);
    Tools::VariantFromString(value, u" 2.5 ", VT_R8);
    EXPECT_EQ(value.dblVal, 2.5);
    // Spaces around a number are skipped, but a string keeps them.
    Tools::VariantFromString(value, u" 2.5 ", VT_BSTR);
    EXPECT_EQ(CString(value.bstrVal), u" 2.5 ");

    CY money{};
    CString text;
    ASSERT_TRUE(Tools::StringToCurrency(money, u"12.34"));
    // CY holds a whole number of ten-thousandths, so 12.34 is stored as 123400.
    EXPECT_EQ(money.int64, 123400);
    EXPECT_TRUE(Tools::CurrencyToString(text, money));
    EXPECT_EQ(text, u"12.34");
    EXPECT_FALSE(Tools::StringToCurrency(money, u"much"));
    DECIMAL decimal{};
    ASSERT_TRUE(Tools::StringToDecimal(decimal, u"0.125"));
    EXPECT_TRUE(Tools::DecimalToString(text, decimal));
    EXPECT_EQ(text, u"0.125");
}

TEST(ZynCommonToolsTest, WeeksOverNewYear)
{
    enum { Sunday, Monday };
    const COleDateTime sunday(2024, 5, 12, 8, 0, 0);
    COleDateTime start;
    Tools::GetWeekStart(start, sunday, Sunday);
    EXPECT_EQ(start.GetDay(), 12);
    // This day is a Sunday, so a week that begins on Monday started six days earlier.
    Tools::GetWeekStart(start, sunday, Monday);
    EXPECT_EQ(start.GetDay(), 6);

    // Rule 0 counts the week containing January 1 as the first, rule 1 the first full week, rule 2
    // the first week with at least four days. January 1, 2021 is a Friday, so under rule 2 it
    // belongs to week 53 of the year before. The time just before midnight must not push a date
    // into the next day.
    const struct {
        int year, month, day, firstDay, rule, week;
    } cases[] = {
        {2021, 1, 1, Monday, 2, 53},  {2021, 1, 4, Monday, 2, 1},    {2024, 12, 30, Monday, 2, 1},
        {2024, 12, 31, Sunday, 0, 1}, {2024, 12, 31, Sunday, 1, 52}, {2024, 1, 7, Sunday, 1, 1},
        {2024, 1, 1, Sunday, 0, 1},   {2026, 12, 31, Monday, 2, 53},
    };
    for (auto& test : cases)
        EXPECT_EQ(
            Tools::GetWeekNumber(COleDateTime(test.year, test.month, test.day, 23, 59, 59), test.firstDay, test.rule),
            test.week)
            << test.year << '-' << test.month << '-' << test.day << " rule " << test.rule;
    EXPECT_EQ(Tools::GetDaysInMonth(2, 1900), 28);
    EXPECT_EQ(Tools::GetDaysInMonth(2, 2000), 29);
}

TEST(ZynCommonToolsTest, EditKeys)
{
    test::TestWindow window;
    // With this answer a window says that it understands EM_SETSEL, as edit controls do.
    window.on[WM_GETDLGCODE] = [](HWND, WPARAM, LPARAM) { return LRESULT(DLGC_HASSETSEL); };
    CWnd* wnd = CWnd::FromHandle(window);
    BOOL changed = FALSE;
    test::HoldKey(VK_SHIFT);
    // Pasting and cutting need TRUE as the third argument, while copying and selecting all work
    // without it. The order checked at the end therefore has no WM_CUT.
    EXPECT_FALSE(Tools::ProcessEditKey(wnd, VK_INSERT, FALSE, &changed));
    EXPECT_FALSE(Tools::ProcessEditKey(wnd, VK_UP, FALSE));
    EXPECT_FALSE(changed);
    EXPECT_TRUE(Tools::ProcessEditKey(wnd, VK_INSERT, TRUE, &changed));
    EXPECT_TRUE(changed);
    test::ReleaseKey(VK_SHIFT);
    test::HoldKey(VK_CONTROL);
    EXPECT_TRUE(Tools::ProcessEditKey(wnd, 'C', FALSE));
    EXPECT_TRUE(Tools::ProcessEditKey(wnd, 'A', FALSE));
    EXPECT_FALSE(Tools::ProcessEditKey(wnd, 'X', FALSE));
    test::ReleaseKey(VK_CONTROL);
    EXPECT_EQ(window.Order({WM_PASTE, WM_CUT, WM_COPY, EM_SETSEL}), (std::vector<UINT>{WM_PASTE, WM_COPY, EM_SETSEL}));
}

TEST(ZynCommonToolsTest, WheelCountsWholeNotches)
{
    // A delta of zero counts as one notch of 120. With TRUE the result is in notches: the integer
    // version turns a quarter notch into a whole one with its sign, while the double version keeps
    // fractions.
    EXPECT_EQ(Tools::NormalizeWheelDelta(0), 120);
    EXPECT_EQ(Tools::NormalizeWheelDelta(-30, TRUE), -1);
    EXPECT_EQ(Tools::NormalizeWheelDelta(360, TRUE), 3);
    EXPECT_EQ(Tools::NormalizeWheelDelta(180.0, TRUE), 1.5);
}

TEST(ZynCommonToolsTest, MouseLeaveByTimerLeavesOtherTimersAlone)
{
    test::TestWindow window;
    // The window's own timer deliberately uses TME_LEAVE as its id. SetTimer with an id already in
    // use replaces that timer, so tracking with the same id would disturb it. In 1600 ms it must
    // fire exactly once.
    SetTimer(window, TME_LEAVE, 1000, nullptr);
    test::Move(window, 50, 50);
    EXPECT_TRUE(Tools::TrackMouseLeave(CWnd::FromHandle(window), TME_LEAVE, 0, FALSE));
    test::Pass(300);
    EXPECT_EQ(window.Count(WM_MOUSELEAVE), 0);
    test::Move(nullptr, 1, 1);
    test::Pass(300);
    EXPECT_EQ(window.Count(WM_MOUSELEAVE), 1);
    test::Pass(1000);
    EXPECT_EQ(window.Count(WM_TIMER), 1);
}

// In black on white, a highlighted word changes nothing, wherever the text is cut or broken.
TEST(ZynCommonToolsTest, HighlightedWordsStandWhereTheTextHasThem)
{
    // Draws the text on a white bitmap with four characters from start highlighted in the same
    // black on white, and returns the pixels. A start of -1 highlights nothing and gives the
    // picture to compare with.
    const auto take = [&](LPCTSTR text, DWORD layout, int width, UINT format, int start) {
        CDC dc;
        dc.CreateCompatibleDC(nullptr);
        CBitmap bitmap;
        bitmap.CreateBitmap(200, 60, 1, 32, nullptr);
        CBitmap* old = dc.SelectObject(&bitmap);
        dc.SetLayout(layout);
        dc.FillSolidRect(0, 0, 200, 60, RGB(255, 255, 255));
        dc.SetBkMode(TRANSPARENT);
        CZynCommonTools::DrawTextWithHighlight(&dc, text, CRect(10, 5, 10 + width, 55), format | DT_NOPREFIX, start, 4,
                                               RGB(255, 255, 255), RGB(0, 0, 0));
        const test::Picture picture = test::TakeDC(dc, 200, 60);
        // The bitmap is destroyed before the DC, and GDI cannot delete a bitmap that is still
        // selected.
        dc.SelectObject(old);
        return picture;
    };
    constexpr UINT single = DT_SINGLELINE | DT_END_ELLIPSIS;
    const auto compare = [&](LPCTSTR text, int width) {
        for (const DWORD layout : {0u, DWORD(LAYOUT_RTL)})
            for (const UINT format : {single, single | DT_CENTER, single | DT_RIGHT, UINT(DT_WORDBREAK)}) {
                const test::Picture plain = take(text, layout, width, format, -1);
                // Up to five differing pixels are tolerated, as the edges of letters may vary when
                // the text is drawn in pieces.
                EXPECT_LT(test::Differences(take(text, layout, width, format, 2), plain, 100), 6)
                    << layout << " " << width << " " << format;
            }
    };
    compare(u"a lamp and another lamp", 70);
    compare(u"a lamp and another lamp", 180);
    compare(u"א בגדה וזח טיכל מנסע", 180);
    for (const int width : {60, 180}) {
        // In these texts the four characters mix a space with letters or cross from one writing
        // direction to the other, so the highlighted part need not be one connected stretch.
        compare(u"תה Lipton 20x דהוז", width);
        compare(u"Tea תה 20x אבגדה", width);
    }
}

TEST(ZynCommonToolsTest, IconsInColorAndGray)
{
    HICON icon = Tools::GetStandardIcon(nullptr, 32513, TRUE); // a red one
    ASSERT_TRUE(icon);
    HICON gray = Tools::CreateGrayIcon(icon);
    EXPECT_EQ(Tools::GetIconSize(gray), CSize(32, 32));
    test::TestWindow window;
    CClientDC dc(CWnd::FromHandle(window));
    dc.FillSolidRect(0, 0, 100, 100, RGB(255, 255, 255));
    EXPECT_EQ(Tools::DrawIconAligned(&dc, gray, CRect(0, 0, 16, 20), Tools::AlignCenter, Tools::AlignNear, nullptr),
              CRect(0, 0, 16, 20));
    // The check for drawn pixels keeps the gray check from passing on an empty picture. Red and
    // blue may differ by up to 2 and still count as gray.
    bool colored = false, drawn = false;
    for (int y = 0; y < 20; ++y)
        for (int x = 0; x < 16; ++x) {
            const COLORREF color = dc.GetPixel(x, y);
            drawn |= color != RGB(255, 255, 255);
            colored |= std::abs(GetRValue(color) - GetBValue(color)) > 2;
        }
    EXPECT_TRUE(drawn);
    EXPECT_FALSE(colored);
    DestroyIcon(gray);

    EXPECT_TRUE(Tools::GetSizingCursor(TRUE, nullptr));
    EXPECT_EQ(Tools::GetSizingCursor(TRUE, nullptr), Tools::GetSizingCursor(TRUE, nullptr));
    EXPECT_TRUE(Tools::DrawSearchIcon(&dc, 0, 0, 10, 12, TRUE, nullptr, TRUE, FALSE));
}
