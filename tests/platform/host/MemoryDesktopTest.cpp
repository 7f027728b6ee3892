/*
 * Runs windows on a desktop held in memory and checks what passes between the two: how many pixels
 * are presented, which window gets a mouse message, and how a change of colours arrives. Settle
 * lets the outstanding work finish, so counts are read only after it.
 */
#include "support/Support.h"

#include "platform/host/MemoryDesktop.h"

using platform::host::Memory;

// What of a window reaches the screen, counted in pixels.
namespace
{

// A running total over all windows, so the tests compare it before and after a step.
size_t Presented()
{
    size_t pixels = 0;
    for (const auto& window : Memory().Windows())
        pixels += window.pixelsPresented;
    return pixels;
}

}

TEST(MemoryDesktopTest, OnlyWhatChangedIsPresented)
{
    test::TestWindow window(WS_POPUP | WS_VISIBLE, {100, 100, 900, 700});
    test::Settle();
    size_t before = Presented();

    RECT first{10, 10, 30, 20}, second{700, 500, 720, 510};
    InvalidateRect(window, &first, FALSE);
    InvalidateRect(window, &second, FALSE);
    // The handler fills the whole window, but BeginPaint clips it to the two invalid corners. That
    // makes 400 pixels; a rectangle around both would have 710 * 500 = 355,000.
    window.on[WM_PAINT] = [](HWND handle, WPARAM, LPARAM) {
        PAINTSTRUCT paint;
        HDC dc = BeginPaint(handle, &paint);
        RECT all{0, 0, 800, 600};
        FillRect(dc, &all, GetSysColorBrush(COLOR_HIGHLIGHT));
        EndPaint(handle, &paint);
        return 0;
    };
    test::Settle();
    EXPECT_EQ(Presented() - before, 2u * 20 * 10) << "two corners, not the area between them";

    before = Presented();
    HDC dc = GetDC(window);
    SetPixel(dc, 5, 5, 0);
    ReleaseDC(window, dc);
    test::Settle();
    EXPECT_LE(Presented() - before, 64u) << "drawing outside of WM_PAINT arrives too";
    EXPECT_EQ(test::TakeWindow(window).At(5, 5), RGB(0, 0, 0));
    before = Presented();
    // With nothing drawn in between, settling once more must present nothing.
    test::Settle();
    EXPECT_EQ(Presented(), before);
}

TEST(MemoryDesktopTest, AButtonPressedInOneWindowIsReleasedInAnother)
{
    test::TestWindow first(WS_POPUP | WS_VISIBLE, {100, 100, 300, 300});
    test::TestWindow second(WS_POPUP | WS_VISIBLE, {400, 100, 600, 300});
    second.on[WM_LBUTTONUP] = [&](HWND, WPARAM, LPARAM position) {
        // Drag counts from the first window: 100 + 350 is 450 on the screen, which is 50 in the
        // second window at 400.
        EXPECT_EQ(GET_X_LPARAM(position), 50);
        return 0;
    };
    // The native window under the press gets everything; the layer gives it to whom it belongs.
    test::Drag(first, {50, 50}, {350, 50});
    EXPECT_EQ(first.Count(WM_LBUTTONDOWN), 1);
    EXPECT_EQ(first.Count(WM_LBUTTONUP), 0);
    EXPECT_EQ(second.Count(WM_LBUTTONUP), 1);

    // The capture moves to a window that appears while the button is down.
    first.on[WM_LBUTTONDOWN] = [&](HWND, WPARAM, LPARAM) {
        SetCapture(second);
        return 0;
    };
    // Forgets the release of the first part, which would otherwise be counted again.
    second.records.clear();
    second.on[WM_LBUTTONUP] = [&](HWND, WPARAM, LPARAM position) {
        // Released at 250 on the screen, still over the first window. The capture sends it to the
        // second, where 250 - 400 gives -150.
        EXPECT_EQ(GET_X_LPARAM(position), -150);
        ReleaseCapture();
        return 0;
    };
    test::Drag(first, {50, 50}, {150, 50});
    EXPECT_EQ(second.Count(WM_LBUTTONUP), 1);
    EXPECT_EQ(first.Count(WM_LBUTTONUP), 0);
}

TEST(MemoryDesktopTest, AChangeOfColorsReachesEveryWindow)
{
    test::TestWindow window;
    // Lets the window finish its start before the colours change.
    test::Settle();
    Memory().SetPalette({true, RGB(1, 2, 3), RGB(1, 2, 3), RGB(255, 255, 255)});
    test::Settle();
    // The message about the colours has to come before the one about the settings, and each of
    // them once.
    EXPECT_EQ(window.Order({WM_SYSCOLORCHANGE, WM_SETTINGCHANGE}),
              (std::vector<UINT>{WM_SYSCOLORCHANGE, WM_SETTINGCHANGE}));
    EXPECT_EQ(GetSysColor(COLOR_HIGHLIGHT), RGB(1, 2, 3));
}
