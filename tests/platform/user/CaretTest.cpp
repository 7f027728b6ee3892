/*
 * Checks the caret by looking at single pixels of the screen, and the window that shows a word
 * still being composed. Most caret tests create a caret, show it and then move it, cover it or let
 * time pass, and look again. The composition tests have the desktop in memory start a word and
 * check where it appears and in which order its characters reach the windows.
 */
#include "support/Support.h"

#include "platform/host/MemoryDesktop.h"

// The caret is a mark over the window's picture: what lies below must never change.
class CaretTest : public testing::Test
{
protected:
    COLORREF ScreenAt(int x, int y)
    {
        POINT point{x, y};
        ClientToScreen(m_window, &point);
        return test::TakeArea({point.x, point.y, point.x + 1, point.y + 1}).At(0, 0);
    }
    // The caret inverts what is below it, so it is black only over the white of an untouched
    // window.
    bool IsMarked(int x, int y) { return ScreenAt(x, y) == RGB(0, 0, 0); }

    void SetUp() override { test::Settle(); }
    // There is one caret for all windows, so it must not live on into the next test.
    void TearDown() override { DestroyCaret(); }

    test::TestWindow m_window;
};

TEST_F(CaretTest, BlinksAboveThePictureAndLeavesItAlone)
{
    ASSERT_TRUE(CreateCaret(m_window, nullptr, 2, 12));
    SetCaretPos(20, 30);
    EXPECT_FALSE(IsMarked(20, 30)) << "hidden at first";
    ShowCaret(m_window);
    EXPECT_TRUE(IsMarked(20, 30));
    // A caret of 2 by 12 at (20, 30) reaches to (21, 41); the next two points lie just outside.
    EXPECT_TRUE(IsMarked(21, 41));
    EXPECT_FALSE(IsMarked(22, 30));
    EXPECT_FALSE(IsMarked(20, 42));
    // After 600 ms the caret has gone out once, and 500 ms later it is back.
    test::Pass(600);
    EXPECT_FALSE(IsMarked(20, 30));
    test::Pass(500);
    EXPECT_TRUE(IsMarked(20, 30));

    // Painting below it doesn't wipe it out, and it leaves no trace.
    HDC dc = GetDC(m_window);
    SetPixel(dc, 20, 30, RGB(0, 255, 255));
    ReleaseDC(m_window, dc);
    test::Settle();
    // The inverse of the new color: 0, 255, 255 becomes 255, 0, 0.
    EXPECT_EQ(ScreenAt(20, 30), RGB(255, 0, 0));
    SetCaretPos(50, 30);
    EXPECT_EQ(ScreenAt(20, 30), RGB(0, 255, 255));
    EXPECT_TRUE(IsMarked(50, 30));
}

TEST_F(CaretTest, HidingCountsAndShowingDoesNot)
{
    CreateCaret(m_window, nullptr, 1, 10);
    ShowCaret(m_window);
    // A second show isn't saved up, so the single hide below is enough.
    ShowCaret(m_window);
    HideCaret(m_window);
    EXPECT_FALSE(IsMarked(0, 0));
    HideCaret(m_window);
    // Two hides need two shows; this first one leaves the caret hidden.
    ShowCaret(m_window);
    EXPECT_FALSE(IsMarked(0, 0));
    ShowCaret(m_window);
    EXPECT_TRUE(IsMarked(0, 0));
    EXPECT_FALSE(HideCaret(GetDesktopWindow())) << "another window's";
}

TEST_F(CaretTest, GoesWithItsWindowAndUnderOthers)
{
    // The bitmap handle 1 asks for a gray caret. It isn't black, so this test compares with white
    // and doesn't use IsMarked.
    CreateCaret(m_window, reinterpret_cast<HBITMAP>(1), 4, 10);
    ShowCaret(m_window);
    EXPECT_NE(ScreenAt(0, 0), RGB(255, 255, 255)) << "gray";
    {
        // Covers columns 0 and 1 and rows 0 to 4 of the caret, so (2, 0) and (0, 5) still show it.
        test::TestWindow child(WS_CHILD | WS_VISIBLE, {0, 0, 2, 5}, m_window);
        test::Settle();
        EXPECT_EQ(ScreenAt(0, 0), RGB(255, 255, 255)) << "covered";
        EXPECT_NE(ScreenAt(2, 0), RGB(255, 255, 255));
        EXPECT_NE(ScreenAt(0, 5), RGB(255, 255, 255));
    }
    SetWindowPos(m_window, nullptr, 300, 300, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    test::Settle();
    EXPECT_NE(ScreenAt(3, 9), RGB(255, 255, 255));
    ShowWindow(m_window, SW_HIDE);
    ShowWindow(m_window, SW_SHOW);
    test::Settle();
    EXPECT_NE(ScreenAt(3, 9), RGB(255, 255, 255));
    test::TestWindow other(WS_OVERLAPPEDWINDOW, {0, 0, 100, 100});
    // The new caret belongs to a window that isn't shown, yet the old one is gone at once.
    CreateCaret(other, nullptr, 1, 10);
    EXPECT_EQ(ScreenAt(3, 9), RGB(255, 255, 255)) << "there is only one";
    DestroyWindow(other);
    EXPECT_FALSE(DestroyCaret()) << "gone with its window";
}

TEST_F(CaretTest, MovesWithWhatIsScrolled)
{
    CreateCaret(m_window, nullptr, 1, 10);
    SetCaretPos(5, 40);
    // The whole client area moves, and the caret with it from 40 to 25, even though it was never
    // shown.
    ScrollWindowEx(m_window, 0, -15, nullptr, nullptr, nullptr, nullptr, 0);
    POINT place{};
    GetCaretPos(&place);
    EXPECT_EQ(place.y, 25);
    // The caret now covers rows 25 to 34, outside this area, so it stays.
    RECT elsewhere{0, 50, 20, 60};
    ScrollWindowEx(m_window, 0, -15, &elsewhere, nullptr, nullptr, nullptr, 0);
    GetCaretPos(&place);
    EXPECT_EQ(place.y, 25);
}

TEST_F(CaretTest, StaysAtItsPlaceInAMaximizedWindow)
{
    test::TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {50, 50, 250, 200});
    test::TestWindow page(WS_CHILD | WS_VISIBLE, {0, 0, 100, 50}, frame);
    ShowWindow(frame, SW_MAXIMIZE); // its border lies outside the screen
    test::Settle();
    CreateCaret(page, nullptr, 2, 10);
    SetCaretPos(20, 30);
    ShowCaret(page);
    POINT place{20, 30};
    ClientToScreen(page, &place);
    // Four pixels with the caret's corner at the lower right: its neighbors to the left and above
    // must be white, which shows that it isn't off by one.
    const auto picture = test::TakeArea({place.x - 1, place.y - 1, place.x + 1, place.y + 1});
    EXPECT_EQ(picture.At(0, 1), RGB(255, 255, 255));
    EXPECT_EQ(picture.At(1, 0), RGB(255, 255, 255));
    EXPECT_EQ(picture.At(1, 1), RGB(0, 0, 0));
}

TEST_F(CaretTest, AnUnfinishedWordStaysInItsField)
{
    test::TestWindow first(WS_CHILD | WS_VISIBLE, {0, 0, 100, 20}, m_window),
        second(WS_CHILD | WS_VISIBLE, {0, 30, 100, 50}, m_window);
    SetFocus(first);
    platform::host::Memory().Compose(u"ni");
    test::Settle();
    SetFocus(second);
    test::Settle();
    EXPECT_EQ(first.Count(WM_CHAR), 2);
    EXPECT_EQ(second.Count(WM_CHAR), 0);
    // The word is typed before the focus leaves, or its characters would go to the second field.
    EXPECT_EQ(first.Order({WM_CHAR, WM_KILLFOCUS}), (std::vector<UINT>{WM_CHAR, WM_CHAR, WM_KILLFOCUS}));
}

TEST_F(CaretTest, ComposedTextStandsAtTheCaretUntilItIsTyped)
{
    CreateCaret(m_window, nullptr, 1, 10);
    SetCaretPos(40, 50);
    platform::host::Memory().Compose(u"nihao");
    test::Settle();
    HWND composition = FindWindowW(u"IME", nullptr);
    ASSERT_TRUE(IsWindowVisible(composition));
    RECT rect;
    GetWindowRect(composition, &rect);
    POINT caret{40, 50};
    ClientToScreen(m_window, &caret);
    EXPECT_EQ(rect.left, caret.x);
    EXPECT_EQ(rect.top, caret.y);
    // The composition window must not take the focus, or the finished text would miss its target.
    EXPECT_EQ(GetFocus(), HWND(m_window));
    platform::host::Memory().ComposeText(u"\u4F60\u597D");
    test::Settle();
    EXPECT_FALSE(IsWindow(composition));
    // Two characters are the finished text alone; the five letters were never typed.
    EXPECT_EQ(m_window.Count(WM_CHAR), 2);
    EXPECT_EQ(m_window.Last(WM_CHAR)->wParam, 0x597Du);
}

TEST_F(CaretTest, ComposedTextCoversWhatItWillReplaceAndStaysOnTheScreen)
{
    const HWND field = CreateWindowExW(0, u"EDIT", u"old words", WS_CHILD | WS_VISIBLE, 10, 10, 150, 20, m_window,
                                       nullptr, nullptr, nullptr);
    SetFocus(field);
    // Selects from the fourth unit to the end. The caret then stands behind the selection, so the
    // start has to be asked for separately.
    SendMessageW(field, EM_SETSEL, 4, -1);
    POINT caret, start{GET_X_LPARAM(SendMessageW(field, EM_POSFROMCHAR, 4, 0)), 0};
    GetCaretPos(&caret);
    ClientToScreen(field, &caret);
    ClientToScreen(field, &start);
    const auto place = [](std::u16string_view text) {
        platform::host::Memory().Compose(text);
        test::Settle();
        RECT rect{};
        GetWindowRect(FindWindowW(u"IME", nullptr), &rect);
        return rect;
    };
    EXPECT_EQ(place(u"i").left, start.x);
    EXPECT_GE(place(u"i").right, caret.x);
    SetWindowPos(m_window, nullptr, GetSystemMetrics(SM_CXSCREEN) - 300, 0, 0, 0, SWP_NOSIZE);
    // Sixty wide letters don't fit into the last 300 pixels, so the window moves left until it
    // ends at the edge.
    EXPECT_EQ(place(std::u16string(60, u'W')).right, GetSystemMetrics(SM_CXSCREEN));
    // An empty text ends the composition.
    place({});
}

TEST_F(CaretTest, KeysLeftToTheProgramComeAfterTheUnfinishedWord)
{
    SetFocus(m_window);
    platform::host::Memory().Compose(u"ni");
    test::Settle();
    test::Key({VK_CONTROL, 'S'});
    test::Settle();
    // Ctrl alone doesn't finish the word. The S does, so "n" and "i" come before its own key
    // message, and the last character is the one that Ctrl+S makes.
    EXPECT_EQ(m_window.Order({WM_CHAR, WM_KEYDOWN}),
              (std::vector<UINT>{WM_KEYDOWN, WM_CHAR, WM_CHAR, WM_KEYDOWN, WM_CHAR}));
}
