/*
 * Checks the frames of windows: their measures, moving and sizing by the mouse, caption buttons
 * and scroll bars. Each test builds a TestWindow, drives it through the test:: mouse helpers or
 * plain API calls, then compares rectangles, pixels or the messages kept in its records. A handler
 * put into the window's on table answers that message in place of the default, so a test can play
 * a window that draws or measures its own frame. Drag and click points count from the client
 * area's corner, so a negative y lies in the caption; with nullptr as the window they are screen
 * points.
 */
#include "support/Picture.h"
#include "support/Support.h"

using test::TestWindow;

namespace
{

RECT RectOf(HWND window)
{
    RECT rect;
    GetWindowRect(window, &rect);
    return rect;
}

// RECT has no comparison of its own, and as text a failed check prints both sides readably.
// Position comes first, then size: {100, 100, 300, 250} gives "100,100 200x150".
std::string Text(const RECT& rect)
{
    return std::to_string(rect.left) + "," + std::to_string(rect.top) + " " + std::to_string(rect.right - rect.left) +
           "x" + std::to_string(rect.bottom - rect.top);
}

TEST(FrameTest, MetricsFrameAndClientAreaAgree)
{
    constexpr DWORD STYLES[][2] = {{WS_OVERLAPPEDWINDOW, 0},
                                   {WS_POPUP | WS_CAPTION, WS_EX_WINDOWEDGE},
                                   {WS_POPUP | WS_CAPTION | WS_THICKFRAME, WS_EX_TOOLWINDOW},
                                   {WS_POPUP | WS_BORDER, WS_EX_CLIENTEDGE},
                                   {WS_POPUP | WS_DLGFRAME, WS_EX_DLGMODALFRAME | WS_EX_STATICEDGE}};
    for (auto [style, exStyle] : STYLES) {
        RECT rect{100, 100, 300, 250};
        // Grows the wanted client area outwards by the frame. The window is then created with the
        // grown rectangle, so its client area must come out as 200x150 again, whatever the styles
        // add.
        AdjustWindowRectEx(&rect, style, FALSE, exStyle);
        TestWindow window(style, rect, nullptr, exStyle);
        RECT client;
        GetClientRect(window, &client);
        EXPECT_EQ(Text(client), "0,0 200x150") << std::hex << style;
        // The size alone would also fit if the left and right borders were mixed up, so the client
        // corner must lie at (100, 100) on the screen, too.
        POINT corner{};
        ClientToScreen(window, &corner);
        EXPECT_EQ(corner.x, 100);
        EXPECT_EQ(corner.y, 100);
    }
}

// SWP_FRAMECHANGED has the client area calculated anew though nothing moves or grows. If that
// calculation began from the last client area instead of the whole window, borders and scroll bars
// would be taken off again each time, and two rounds would show it.
TEST(FrameTest, AskingTwiceForTheClientAreaTakesNothingTwice)
{
    TestWindow window(WS_OVERLAPPEDWINDOW | WS_VISIBLE | WS_VSCROLL | WS_HSCROLL);
    RECT before, after;
    GetClientRect(window, &before);
    for (int count = 0; count < 2; ++count)
        SetWindowPos(window, nullptr, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_FRAMECHANGED);
    GetClientRect(window, &after);
    EXPECT_EQ(Text(after), Text(before));
    // Edited by hand, as library windows do it: the argument is the whole window each time.
    window.on[WM_NCCALCSIZE] = [](HWND window, WPARAM wParam, LPARAM lParam) -> LRESULT {
        // Whatever wParam says, the first thing at lParam is the window's new rectangle in screen
        // coordinates. It is checked before the default procedure runs, as that writes the client
        // area into the same memory.
        RECT whole = *reinterpret_cast<RECT*>(lParam);
        EXPECT_EQ(Text(whole), Text(RectOf(window)));
        return DefWindowProcW(window, WM_NCCALCSIZE, wParam, lParam);
    };
    SetWindowPos(window, nullptr, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_FRAMECHANGED);
}

TEST(FrameTest, TheCaptionMovesAndTheBorderSizes)
{
    TestWindow window(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 500, 400});
    window.records.clear();
    // The pull goes 30 to the right and 40 down, so the corner moves from (100, 100) to (130, 140)
    // while the size stays 400x300.
    test::Drag(window, {50, -10}, {80, 30});
    EXPECT_EQ(Text(RectOf(window)), "130,140 400x300");
    auto order = window.Order({WM_ENTERSIZEMOVE, WM_MOVING, WM_MOVE, WM_EXITSIZEMOVE});
    EXPECT_EQ(order.front(), UINT(WM_ENTERSIZEMOVE));
    EXPECT_EQ(order.back(), UINT(WM_EXITSIZEMOVE));
    // Each announced step must also be carried out: one WM_MOVE for one WM_MOVING.
    EXPECT_EQ(window.Count(WM_MOVING), window.Count(WM_MOVE));

    RECT client;
    GetClientRect(window, &client);
    // One pixel beyond the client area is the right border. The 50 to the right widen 400 to 450;
    // the 100 downwards count for nothing, since this border changes the width only.
    test::Drag(window, {client.right + 1, 100}, {client.right + 51, 200});
    EXPECT_EQ(Text(RectOf(window)), "130,140 450x300");
    EXPECT_EQ(window.Last(WM_SIZING)->wParam, WPARAM(WMSZ_RIGHT));

    // Esc brings the old place back.
    test::Move(window, 50, -10);
    // Both steps are queued before the press, because the press starts the loop that moves the
    // window and they have to run inside it. The second one first makes sure that the window has
    // moved, or Esc would have nothing to undo.
    test::Later([&] { test::Move(nullptr, 400, 300); });
    test::Later([&] {
        EXPECT_NE(Text(RectOf(window)), "130,140 450x300");
        test::Key(VK_ESCAPE);
    });
    test::Press();
    test::Release();
    EXPECT_EQ(Text(RectOf(window)), "130,140 450x300");
}

// A window without any frame lends the system's by its answers, and callers start a move by hand.
TEST(FrameTest, HitCodesAloneMoveAndSize)
{
    // Without a frame the client area is the whole window, so the points of the drags below count
    // from the window's corner.
    TestWindow window(WS_POPUP | WS_VISIBLE, {100, 100, 300, 200});
    window.on[WM_NCHITTEST] = [](HWND, WPARAM, LPARAM) -> LRESULT { return HTBOTTOMRIGHT; };
    window.on[WM_GETMINMAXINFO] = [](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        reinterpret_cast<MINMAXINFO*>(lParam)->ptMinTrackSize = {150, 90};
        return 0;
    };
    window.on[WM_SIZING] = [](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        auto& rect = *reinterpret_cast<RECT*>(lParam);
        rect.right = rect.left + (rect.right - rect.left) / 10 * 10; // the handler's rectangle counts
        return TRUE;
    };
    // The pull adds 23 and 9 to 200x100. The handler rounds the width of 223 down to 220, the
    // height becomes 109.
    test::Drag(window, {190, 90}, {213, 99});
    EXPECT_EQ(Text(RectOf(window)), "100,100 220x109");
    // This would turn the size negative; the minimum from WM_GETMINMAXINFO stops it at 150x90.
    test::Drag(window, {190, 90}, {-200, -200});
    EXPECT_EQ(Text(RectOf(window)), "100,100 150x90");

    // Takes the hit code away as well, so that the press arrives as an ordinary WM_LBUTTONDOWN.
    window.on.clear();
    window.on[WM_LBUTTONDOWN] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
        ReleaseCapture();
        POINT point;
        GetCursorPos(&point);
        // Posted, not sent: the handler returns before the move begins.
        PostMessageW(window, WM_NCLBUTTONDOWN, HTCAPTION, MAKELPARAM(point.x, point.y));
        return 0;
    };
    test::Drag(window, {50, 50}, {60, 70});
    EXPECT_EQ(Text(RectOf(window)), "110,120 150x90");
}

// Library windows answer with numbers of their own, among them those of the system's buttons.
TEST(FrameTest, PrivateHitCodesDoNothing)
{
    // One that has drawn its frame itself from the beginning.
    TestWindow drawn(WS_POPUP | WS_CAPTION | WS_SYSMENU);
    drawn.on[WM_NCPAINT] = [](HWND, WPARAM, LPARAM) -> LRESULT { return 0; };
    drawn.on[WM_NCACTIVATE] = [](HWND, WPARAM, LPARAM) -> LRESULT { return TRUE; };
    ShowWindow(drawn, SW_SHOW);
    RECT before = RectOf(drawn);
    for (int code : {8, 9, 18, 19, 20, 21, 25, 26, 30, 37}) {
        drawn.on[WM_NCHITTEST] = [code](HWND, WPARAM, LPARAM) -> LRESULT { return code; };
        test::Drag(drawn, {50, 50}, {80, 80});
        ASSERT_TRUE(IsWindow(drawn)) << code;
        EXPECT_TRUE(IsWindowVisible(drawn) && !IsZoomed(drawn) && !IsIconic(drawn)) << code;
        EXPECT_EQ(Text(RectOf(drawn)), Text(before)) << code;
        // The code still reaches the window unchanged, so that it can act on it by itself.
        EXPECT_EQ(drawn.Last(WM_NCLBUTTONDOWN)->wParam, WPARAM(code));
    }
}

TEST(FrameTest, CaptionButtonsWorkOnRelease)
{
    TestWindow window(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 500, 400});
    test::Settle();
    TITLEBARINFOEX info{sizeof(info)};
    // The rectangles come in screen coordinates and are asked for once. They stay right because
    // each SW_RESTORE below brings the window back to its place.
    SendMessageW(window, WM_GETTITLEBARINFOEX, 0, reinterpret_cast<LPARAM>(&info));
    auto middle = [&](int button) {
        const RECT& rect = info.rgrect[button];
        return POINT{(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
    };
    constexpr int MINIMIZE = 2, MAXIMIZE = 3, CLOSE = 5;
    // The press is on the button, the release at (300, 300) inside the window, so nothing may
    // close.
    test::Drag(nullptr, middle(CLOSE), {300, 300});
    EXPECT_TRUE(IsWindow(window)) << "released elsewhere";
    test::Click(nullptr, middle(MAXIMIZE).x, middle(MAXIMIZE).y);
    EXPECT_TRUE(IsZoomed(window));
    ShowWindow(window, SW_RESTORE);
    test::Click(nullptr, middle(MINIMIZE).x, middle(MINIMIZE).y);
    EXPECT_TRUE(IsIconic(window));
    ShowWindow(window, SW_RESTORE);
    test::Click(nullptr, middle(CLOSE).x, middle(CLOSE).y);
    EXPECT_FALSE(IsWindow(window));
}

TEST(FrameTest, ADoubleClickMaximizesAndPullingRestores)
{
    TestWindow window(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 500, 400});
    test::DoubleClick(window, 50, -10);
    EXPECT_TRUE(IsZoomed(window));
    test::Drag(window, {900, -10}, {800, 200});
    EXPECT_FALSE(IsZoomed(window));
    EXPECT_EQ(RectOf(window).right - RectOf(window).left, 400);
    POINT cursor;
    GetCursorPos(&cursor);
    RECT rect = RectOf(window);
    // The old place ended at x = 500, far left of the mouse. The restored window therefore has to
    // be put under the mouse and not back where it was.
    EXPECT_TRUE(PtInRect(&rect, cursor));
}

// --- Scroll bars

SCROLLINFO InfoOf(HWND window, int bar = SB_VERT)
{
    // SIF_ALL includes nTrackPos, which the mouse test below reads during a drag.
    SCROLLINFO info{sizeof(info), SIF_ALL};
    GetScrollInfo(window, bar, &info);
    return info;
}

TEST(FrameTest, ScrollBarsComeAndGoWithTheirRange)
{
    TestWindow window(WS_POPUP | WS_VISIBLE, {100, 100, 300, 300});
    SCROLLINFO info{sizeof(info), SIF_RANGE | SIF_PAGE | SIF_POS, 0, 99, 20, 500};
    // The position of 500 is cut to the largest one allowed: 99 - 20 + 1 = 80.
    EXPECT_EQ(SetScrollInfo(window, SB_VERT, &info, TRUE), 80) << "the last place from which a page is full";
    EXPECT_TRUE(GetWindowLongPtrW(window, GWL_STYLE) & WS_VSCROLL);
    RECT client;
    GetClientRect(window, &client);
    EXPECT_EQ(client.right, 200 - GetSystemMetrics(SM_CXVSCROLL));
    // A page of 100 holds the whole range from 0 to 99, so there is nothing to scroll and the bar
    // goes, with its style bit.
    info.nPage = 100;
    SetScrollInfo(window, SB_VERT, &info, TRUE);
    EXPECT_FALSE(GetWindowLongPtrW(window, GWL_STYLE) & WS_VSCROLL);
    // With this flag a bar that isn't needed is disabled instead of hidden, so the one shown by
    // hand must outlast the next call.
    info.fMask |= SIF_DISABLENOSCROLL;
    ShowScrollBar(window, SB_VERT, TRUE);
    SetScrollInfo(window, SB_VERT, &info, TRUE);
    EXPECT_TRUE(GetWindowLongPtrW(window, GWL_STYLE) & WS_VSCROLL);
}

TEST(FrameTest, ScrollBarsAnswerTheMouse)
{
    TestWindow window(WS_POPUP | WS_VISIBLE | WS_VSCROLL, {100, 100, 300, 300});
    // The range goes beyond 16 bits on purpose: the last position is 99'999 - 20'000 + 1 = 80'000,
    // which WM_VSCROLL can't carry.
    SCROLLINFO info{sizeof(info), SIF_RANGE | SIF_PAGE, 0, 99'999, 20'000, 0};
    SetScrollInfo(window, SB_VERT, &info, TRUE);
    test::Settle();
    std::vector<int> codes;
    int lastTrack = 0;
    window.on[WM_VSCROLL] = [&](HWND, WPARAM wParam, LPARAM) -> LRESULT {
        // Equal codes in a row count once, so the number of repeats or thumb steps doesn't matter.
        if (codes.empty() || codes.back() != LOWORD(wParam))
            codes.push_back(LOWORD(wParam));
        if (LOWORD(wParam) == SB_THUMBTRACK)
            lastTrack = InfoOf(window).nTrackPos; // 32 bits, where the message has 16
        return 0;
    };
    int bar = 200 - GetSystemMetrics(SM_CXVSCROLL) / 2;
    // The bar is 200 high: 195 lies in the lower arrow, 150 between thumb and arrow, and 25 on the
    // thumb, which stands at the top.
    test::Click(window, bar, 195);
    EXPECT_EQ(codes, (std::vector<int>{SB_LINEDOWN, SB_ENDSCROLL}));
    codes.clear();
    test::Click(window, bar, 150);
    EXPECT_EQ(codes, (std::vector<int>{SB_PAGEDOWN, SB_ENDSCROLL}));
    codes.clear();
    test::Drag(window, {bar, 25}, {bar, 199});
    EXPECT_EQ(codes, (std::vector<int>{SB_THUMBTRACK, SB_THUMBPOSITION, SB_ENDSCROLL}));
    EXPECT_EQ(lastTrack, 80'000);
    EXPECT_EQ(InfoOf(window).nTrackPos, 0) << "outside a drag it is the position";

    // Held down, an arrow repeats.
    int lines = 0;
    window.on[WM_VSCROLL] = [&](HWND, WPARAM wParam, LPARAM) -> LRESULT {
        lines += LOWORD(wParam) == SB_LINEDOWN;
        return 0;
    };
    test::Move(window, bar, 195);
    // Queued before the press, so that time passes while the arrow is held and the release comes
    // afterwards.
    test::Later([] { test::Pass(600); });
    test::Later([] { test::Release(); });
    test::Press();
    EXPECT_GE(lines, 4);
}

TEST(FrameTest, TheStateNeverPaintsOverForeignBars)
{
    TestWindow own(WS_POPUP | WS_VSCROLL, {400, 100, 600, 300});
    own.on[WM_NCPAINT] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
        HDC dc = GetWindowDC(own);
        RECT all{0, 0, 200, 200};
        FillRect(dc, &all, GetSysColorBrush(COLOR_HIGHLIGHT));
        ReleaseDC(own, dc);
        return 0;
    };
    ShowWindow(own, SW_SHOWNA);
    test::Settle();
    // Both calls ask for a redraw, yet the bar belongs to the window's own painting. The point
    // checked, 5 pixels from the right edge, lies where the bar would be.
    SetScrollPos(own, SB_VERT, 50, TRUE);
    SetScrollRange(own, SB_VERT, 0, 500, TRUE);
    EXPECT_EQ(test::TakeScreen().At(595, 200), GetSysColor(COLOR_HIGHLIGHT));
}
TEST(FrameTest, HoveringNeverPaintsOverAForeignCaption)
{
    TestWindow window(WS_OVERLAPPEDWINDOW, {100, 100, 500, 400});
    window.on[WM_NCPAINT] = [](HWND, WPARAM, LPARAM) -> LRESULT { return 0; };
    SendMessageW(window, WM_NCACTIVATE, TRUE, 0); // while hidden, it comes to the layer
    ShowWindow(window, SW_SHOWNA);
    test::Settle();
    const test::Picture before = test::TakeWindow(window);
    // By default the button under the mouse would light up; here no pixel may change.
    SendMessageW(window, WM_NCMOUSEMOVE, HTMAXBUTTON, 0);
    EXPECT_EQ(test::TakeWindow(window).pixels, before.pixels);
    SendMessageW(window, WM_NCMOUSELEAVE, 0, 0);
}

}
