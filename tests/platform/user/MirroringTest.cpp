// Windows whose client coordinates run from the right.

#include "platform/user/Menus.h"
#include "support/Support.h"

using test::TestWindow;

namespace
{

constexpr RECT Place{100, 100, 500, 400}; // 400 wide

// The parent has no border, so its client area is the whole window. An edge at client x lies at
// 500 - x on the screen, and a pixel at 499 - x.
class MirroringTest : public testing::Test
{
protected:
    static RECT OnScreen(HWND window)
    {
        RECT rect{};
        GetWindowRect(window, &rect);
        return rect;
    }
    static bool IsMirrored(HWND window) { return GetWindowLongPtrW(window, GWL_EXSTYLE) & WS_EX_LAYOUTRTL; }

    TestWindow parent{WS_POPUP | WS_VISIBLE, Place, nullptr, WS_EX_LAYOUTRTL};
};

TEST_F(MirroringTest, ChildrenAreCountedFromTheRightAndFollowIt)
{
    // From 10 to 60 counted from the right edge at 500 gives 490 and 440. The layout style comes
    // from the parent, since the child does not ask for it.
    TestWindow child(WS_CHILD | WS_VISIBLE, {10, 20, 60, 40}, parent);
    EXPECT_TRUE(IsMirrored(child));
    EXPECT_EQ(OnScreen(child).right, 490);
    EXPECT_EQ(OnScreen(child).left, 440);

    SetWindowPos(child, nullptr, 30, 0, 100, 20, SWP_NOZORDER);
    EXPECT_EQ(OnScreen(child).right, 470);
    SetWindowPos(child, nullptr, 0, 0, 50, 20, SWP_NOZORDER | SWP_NOMOVE);
    EXPECT_EQ(OnScreen(child).right, 470) << "what stays is the side where x begins";

    // The parent is a popup and keeps its left side at 100, so its right edge goes from 500 to 400
    // and the child follows to 400 - 30.
    SetWindowPos(parent, nullptr, 0, 0, 300, 300, SWP_NOZORDER | SWP_NOMOVE);
    EXPECT_EQ(OnScreen(child).right, 370);
    RECT inside = OnScreen(child);
    // The child covers 320 to 370 on the screen. Mapped one by one the points would give 80 and
    // 30, so a pair is taken as a rectangle and its sides are exchanged to keep left below right.
    MapWindowPoints(nullptr, parent, reinterpret_cast<POINT*>(&inside), 2);
    EXPECT_EQ(inside.left, 30);
    EXPECT_EQ(inside.right, 80) << "the sides of a rectangle change places";
}

TEST_F(MirroringTest, InheritanceCanBeStoppedAndThePlaceStaysMirrored)
{
    TestWindow stop(WS_CHILD, {0, 0, 100, 100}, parent, WS_EX_NOINHERITLAYOUT);
    // The style on stop only keeps its children from inheriting. Their place is still counted in
    // the mirrored coordinates of stop, whose right edge is at 500, hence 495.
    TestWindow plain(WS_CHILD, {5, 0, 25, 20}, stop);
    EXPECT_TRUE(IsMirrored(stop));
    EXPECT_FALSE(IsMirrored(plain));
    EXPECT_EQ(OnScreen(plain).right, 495);
    TestWindow owned(WS_POPUP, {10, 10, 60, 60}, parent);
    EXPECT_FALSE(IsMirrored(owned)) << "owned windows choose for themselves";
    EXPECT_EQ(OnScreen(owned).left, 10);
}

TEST_F(MirroringTest, PointsGoThereAndBackAndTheMouseAgrees)
{
    POINT point{0, 5};
    ClientToScreen(parent, &point);
    EXPECT_EQ(point.x, 499) << "the outermost pixel";
    ScreenToClient(parent, &point);
    EXPECT_EQ(point.x, 0);

    TestWindow child(WS_CHILD | WS_VISIBLE, {10, 20, 60, 40}, parent);
    // The child covers the pixels 440 to 489, so the rightmost one is x = 0 for it.
    test::Move(nullptr, 489, 125);
    ASSERT_TRUE(child.Last(WM_MOUSEMOVE));
    EXPECT_EQ(GET_X_LPARAM(child.Last(WM_MOUSEMOVE)->lParam), 0);
    EXPECT_EQ(ChildWindowFromPoint(parent, {10, 25}), HWND(child));
    EXPECT_EQ(ChildWindowFromPoint(parent, {60, 25}), HWND(parent));
}

TEST_F(MirroringTest, PaintingRunsAlong)
{
    RECT painted{};
    parent.on[WM_PAINT] = [&](HWND window, WPARAM, LPARAM) -> LRESULT {
        PAINTSTRUCT paint;
        HDC dc = BeginPaint(window, &paint);
        painted = paint.rcPaint;
        EXPECT_EQ(GetLayout(dc), DWORD(LAYOUT_RTL));
        RECT rect{0, 0, 400, 300};
        FillRect(dc, &rect, HBRUSH(GetStockObject(WHITE_BRUSH)));
        // The first ten columns in client coordinates are the last ten of the picture, 390 to 399.
        rect = {0, 0, 10, 10};
        FillRect(dc, &rect, HBRUSH(GetStockObject(BLACK_BRUSH)));
        EndPaint(window, &paint);
        return 0;
    };
    test::Settle();
    const test::Picture picture = test::TakeWindow(parent);
    EXPECT_EQ(picture.At(395, 5), RGB(0, 0, 0));
    EXPECT_EQ(picture.At(5, 5), RGB(255, 255, 255));

    // The rectangle must come back as it was given, both from GetUpdateRect and in rcPaint.
    // Counted from the left it would be 350 to 380.
    const RECT part{20, 30, 50, 60};
    InvalidateRect(parent, &part, FALSE);
    RECT update{};
    GetUpdateRect(parent, &update, FALSE);
    EXPECT_TRUE(EqualRect(&update, &part));
    test::Settle();
    EXPECT_TRUE(EqualRect(&painted, &part));
}

TEST_F(MirroringTest, ScrollingMovesPictureAndChildrenTheSameWay)
{
    // Accepts the update without drawing, so that what the test draws below stays in the window.
    parent.on[WM_PAINT] = [&](HWND window, WPARAM, LPARAM) -> LRESULT {
        PAINTSTRUCT paint;
        EndPaint(window, (BeginPaint(window, &paint), &paint));
        return 0;
    };
    test::Settle();
    TestWindow child(WS_CHILD, {10, 20, 60, 40}, parent);
    HDC dc = GetDC(parent);
    RECT mark{0, 0, 10, 300}, all{0, 0, 400, 300};
    FillRect(dc, &all, HBRUSH(GetStockObject(WHITE_BRUSH)));
    FillRect(dc, &mark, HBRUSH(GetStockObject(BLACK_BRUSH)));
    ReleaseDC(parent, dc);
    RECT uncovered{};
    // A positive step goes towards larger x, which is to the left on the screen. The mark moves
    // from 0 to 25, so its pixel 30 is black, and the child moves from 10 to 35.
    ScrollWindowEx(parent, 25, 0, nullptr, nullptr, nullptr, &uncovered, SW_SCROLLCHILDREN);
    const test::Picture picture = test::TakeWindow(parent);
    EXPECT_EQ(picture.At(399 - 30, 5), RGB(0, 0, 0));
    EXPECT_EQ(uncovered.left, 0);
    EXPECT_EQ(uncovered.right, 25);
    EXPECT_EQ(OnScreen(child).right, 500 - 35);
}

TEST_F(MirroringTest, TheStyleCanChangeWhileTheWindowLives)
{
    TestWindow window(WS_POPUP | WS_VISIBLE, Place);
    TestWindow child(WS_CHILD | WS_VISIBLE, {10, 20, 60, 40}, window);
    HWND field = CreateWindowExW(0, u"Edit", u"", WS_CHILD, 100, 0, 50, 20, window, nullptr, nullptr, nullptr);
    // Kept for the end, because the edit field exchanges the mirrored layout for right alignment
    // and has to give that back too.
    const LONG_PTR plain = GetWindowLongPtrW(field, GWL_EXSTYLE);
    // Changing the style moves the children at once: the one at x = 10 goes from the left side to
    // the right, with its edge at 490, without being moved itself.
    SetWindowLongPtrW(window, GWL_EXSTYLE, WS_EX_LAYOUTRTL);
    EXPECT_EQ(OnScreen(child).right, 490);
    EXPECT_TRUE(IsMirrored(child));
    EXPECT_EQ(OnScreen(field).right, 400);
    EXPECT_FALSE(IsMirrored(field)) << "people write there as always";
    EXPECT_TRUE(GetWindowLongPtrW(field, GWL_EXSTYLE) & WS_EX_RIGHT);
    SetWindowLongPtrW(window, GWL_EXSTYLE, 0);
    EXPECT_EQ(OnScreen(child).left, 110);
    EXPECT_FALSE(IsMirrored(child));
    EXPECT_EQ(GetWindowLongPtrW(field, GWL_EXSTYLE), plain);
}

TEST_F(MirroringTest, ScrollBarAndCaptionButtonsChangeSides)
{
    TestWindow window(WS_OVERLAPPEDWINDOW | WS_VSCROLL | WS_VISIBLE, Place, nullptr, WS_EX_LAYOUTRTL);
    RECT client{};
    GetClientRect(window, &client);
    MapWindowPoints(window, nullptr, reinterpret_cast<POINT*>(&client), 2);
    // The bar stands on the left, so the gap on that side must be wider than the mere border on
    // the right.
    EXPECT_GT(client.left - Place.left, Place.right - client.right + 10);
    EXPECT_EQ(SendMessageW(window, WM_NCHITTEST, 0, MAKELPARAM(client.left - 5, 300)), HTVSCROLL);
    TITLEBARINFOEX info{};
    info.cbSize = sizeof info;
    SendMessageW(window, WM_GETTITLEBARINFOEX, 0, reinterpret_cast<LPARAM>(&info));
    // Element 5 of the title bar information is the close button. Below 200 it lies in the left
    // part of a window that reaches from 100 to 500.
    const RECT& close = info.rgrect[5];
    EXPECT_LT(close.right, 200);
    EXPECT_EQ(SendMessageW(window, WM_NCHITTEST, 0, MAKELPARAM((close.left + close.right) / 2, close.top + 5)),
              HTCLOSE);
    EXPECT_EQ(SendMessageW(window, WM_NCHITTEST, 0, MAKELPARAM(Place.left, 300)), HTLEFT) << "sizes go by the eye";
}

TEST_F(MirroringTest, WindowsPrintThemselvesAsTheyLook)
{
    parent.on[WM_PRINTCLIENT] = [](HWND, WPARAM dc, LPARAM) -> LRESULT {
        const RECT rect{0, 0, 10, 300};
        return FillRect(HDC(dc), &rect, HBRUSH(GetStockObject(WHITE_BRUSH)));
    };
    HDC dc = CreateCompatibleDC(nullptr);
    HBITMAP bitmap = CreateBitmap(600, 300, 1, 32, nullptr);
    HGDIOBJ old = SelectObject(dc, bitmap);
    // The window is printed 100 pixels into the bitmap, which leaves 100 free on either side.
    // GetPixel counts from this origin, so 405 lies just beyond the window's right edge and must
    // stay untouched.
    SetViewportOrgEx(dc, 100, 0, nullptr);
    SendMessageW(parent, WM_PRINT, WPARAM(dc), PRF_CLIENT | PRF_NONCLIENT);
    // The device context counts from the left, but the handler's first ten columns belong at the
    // right side, 390 to 399.
    EXPECT_EQ(GetPixel(dc, 395, 100), RGB(255, 255, 255));
    EXPECT_EQ(GetPixel(dc, 5, 100), RGB(0, 0, 0));
    EXPECT_EQ(GetPixel(dc, 405, 100), RGB(0, 0, 0));
    SelectObject(dc, old);
    DeleteObject(bitmap);
    DeleteDC(dc);
}

TEST_F(MirroringTest, MenusOpenToTheLeftAndArrowsFollow)
{
    HMENU menu = CreatePopupMenu(), sub = CreatePopupMenu();
    AppendMenuW(sub, MF_STRING, 7, u"Inner");
    AppendMenuW(menu, MF_POPUP, UINT_PTR(sub), u"Outer");
    RECT outer{}, inner{};
    test::Later([&] {
        GetMenuItemRect(nullptr, menu, 0, &outer);
        test::Key(VK_DOWN);
        // In a mirrored menu Left goes into the submenu, as Right does elsewhere.
        test::Key(VK_LEFT);
        // Queued a second time, so that the submenu is open when its item is looked up.
        test::Later([&] {
            GetMenuItemRect(nullptr, sub, 0, &inner);
            test::Key(VK_RETURN);
        });
    });
    EXPECT_EQ(TrackPopupMenu(menu, TPM_RETURNCMD, 800, 300, 0, parent, nullptr), 7);
    EXPECT_LE(outer.right, 800);
    EXPECT_LE(inner.right, outer.left + 10);
    DestroyMenu(menu);
}

TEST_F(MirroringTest, TheWholeProgramCanRunFromTheRight)
{
    SetProcessDefaultLayout(LAYOUT_RTL);
    TestWindow window(WS_POPUP, Place), owned(WS_POPUP, Place, window);
    // The setting belongs to the whole process, so it is taken back before the checks and does not
    // reach later tests. It acts on windows created without a parent or owner while it is set.
    SetProcessDefaultLayout(0);
    EXPECT_TRUE(IsMirrored(window));
    EXPECT_FALSE(IsMirrored(owned));
}

}
