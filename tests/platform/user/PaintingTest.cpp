/*
 * Checks which pixels windows leave on the screen, and how often and in what order they are asked
 * to paint. Painted fills itself with one colour and records its paints, so the tests create or
 * change windows, let the messages run with test::Settle, and compare pixels and records. At reads
 * a pixel through test::TakeScreen, while SeenAt copies it directly from the host for tests about
 * a moment before anything else runs. Form holds a whole set of nested windows for comparing a
 * changed picture with one drawn completely anew.
 */
#include "platform/host/Host.h"
#include "support/Support.h"

using test::TestWindow;

namespace
{

constexpr COLORREF RED = RGB(200, 0, 0), GREEN = RGB(0, 160, 0), BLUE = RGB(0, 0, 220), WHITE = RGB(255, 255, 255);

void Fill(HDC dc, const RECT& rect, COLORREF color)
{
    HBRUSH brush = CreateSolidBrush(color);
    FillRect(dc, &rect, brush);
    DeleteObject(brush);
}

// Paints its whole client area in one colour, and says so.
class Painted : public TestWindow
{
public:
    Painted(COLORREF color, DWORD style, const RECT& rect, HWND parent = nullptr, DWORD exStyle = 0)
        : TestWindow(style, rect, parent, exStyle)
    {
        // Reports the ground as erased without drawing, so the colour can only come from WM_PAINT.
        on[WM_ERASEBKGND] = [](HWND, WPARAM, LPARAM) -> LRESULT { return TRUE; };
        on[WM_PAINT] = [this, color](HWND window, WPARAM, LPARAM) -> LRESULT {
            PAINTSTRUCT paint;
            HDC dc = BeginPaint(window, &paint);
            area = paint.rcPaint;
            // Larger than the windows used here. The paint context cuts it down to the part that
            // needs painting, which area has just recorded.
            Fill(dc, {0, 0, 2000, 2000}, color);
            EndPaint(window, &paint);
            ++paints;
            order.push_back(window);
            return 0;
        };
    }

    RECT area{};
    int paints = 0;
    // Shared by all windows of this class and carried from test to test, so a test that reads it
    // has to clear it first.
    static inline std::vector<HWND> order;
};

COLORREF At(HWND window, int x, int y)
{
    POINT point{x, y};
    ClientToScreen(window, &point);
    return test::TakeScreen().At(point.x, point.y);
}

// What the user sees at this moment, before the program does anything more.
COLORREF SeenAt(HWND window, int x, int y)
{
    POINT point{x, y};
    ClientToScreen(window, &point);
    std::uint32_t pixel = 0;
    platform::host::CopyScreen({point.x, point.y, point.x + 1, point.y + 1}, &pixel, 1);
    // The host's pixel has red in its third byte, while a COLORREF has it in the lowest. RED
    // arrives as 0xC80000 and becomes 0x0000C8.
    return RGB(pixel >> 16 & 255, pixel >> 8 & 255, pixel & 255);
}

// The popups placed here without a border have their client point (x, y) at (100 + x, 100 + y) on
// the screen, in an area of 400 by 300.
constexpr RECT PLACE{100, 100, 500, 400};

TEST(PaintingTest, OverlappingSiblingsKeepToTheirOrder)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    constexpr DWORD CHILD = WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS;
    // Of two children the one created first lies above. They share 60 to 110, so (80, 80) tells
    // which is on top, (130, 130) belongs to the lower one alone and (130, 20) to the parent.
    Painted upper(RED, CHILD, {10, 10, 110, 110}, parent), lower(GREEN, CHILD, {60, 60, 160, 160}, parent);
    test::Settle();
    EXPECT_EQ(At(parent, 80, 80), RED);
    EXPECT_EQ(At(parent, 130, 130), GREEN);
    EXPECT_EQ(At(parent, 130, 20), WHITE);

    SetWindowPos(lower, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    test::Settle();
    EXPECT_EQ(At(parent, 80, 80), GREEN);

    // What comes to light is painted again, and only that.
    upper.paints = 0;
    parent.paints = 0;
    ShowWindow(lower, SW_HIDE);
    test::Settle();
    EXPECT_EQ(At(parent, 80, 80), RED);
    EXPECT_EQ(At(parent, 130, 130), WHITE);
    EXPECT_EQ(upper.paints, 1);
    // In the coordinates of upper, lower began at 60 - 10 = 50 and reached beyond its end at 100.
    RECT uncovered{50, 50, 100, 100};
    EXPECT_TRUE(EqualRect(&upper.area, &uncovered));
}

TEST(PaintingTest, AParentPaintsOverItsChildrenAndTheyAfterIt)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE, PLACE); // without WS_CLIPCHILDREN
    Painted child(RED, WS_CHILD | WS_VISIBLE, {10, 10, 110, 110}, parent);
    test::Settle();
    Painted::order.clear();
    InvalidateRect(parent, nullptr, TRUE);
    test::Settle();
    // The parent's fill runs over the child, so the child has to be damaged along with it and
    // painted afterwards, although only the parent was invalidated.
    EXPECT_EQ(Painted::order, (std::vector<HWND>{parent, child}));
    EXPECT_EQ(At(parent, 50, 50), RED);

    // Outside WM_PAINT nothing holds it back.
    HDC dc = GetDC(parent);
    // Covers the child's corner up to 60. Drawing through GetDC damages nothing, so no paint
    // follows and the green stays at (50, 50).
    Fill(dc, {0, 0, 60, 60}, GREEN);
    ReleaseDC(parent, dc);
    test::Settle();
    EXPECT_EQ(At(parent, 50, 50), GREEN);
}

TEST(PaintingTest, AWindowMayBringAChildUpToDateWhileItPaints)
{
    TestWindow parent;
    TestWindow child(WS_CHILD | WS_VISIBLE, {10, 10, 50, 50}, parent);
    parent.on[WM_PAINT] = [&](HWND window, WPARAM wParam, LPARAM lParam) {
        // Sends WM_PAINT to the child while the parent is still busy with its own and has not yet
        // validated itself. The inner paint must neither get lost nor start the outer one again.
        InvalidateRect(child, nullptr, TRUE);
        UpdateWindow(child);
        return DefWindowProcW(window, WM_PAINT, wParam, lParam);
    };
    child.records.clear();
    InvalidateRect(parent, nullptr, TRUE);
    UpdateWindow(parent);
    // Not an exact number, because the parent's painting may damage the child once more.
    EXPECT_GE(child.Count(WM_PAINT), 1);
}

// A form without WS_CLIPCHILDREN: a bordered field, a group with something in it, a button.
struct Form {
    explicit Form(bool paintsItself)
    {
        // The members are built before this body, so the windows exist when the handlers are set.
        // The white ground comes either from WM_PAINT or from WM_ERASEBKGND, and both reach over
        // the children in different steps.
        if (paintsItself) {
            window.on[WM_ERASEBKGND] = [](HWND, WPARAM, LPARAM) -> LRESULT { return TRUE; };
            window.on[WM_PAINT] = [](HWND handle, WPARAM, LPARAM) -> LRESULT {
                PAINTSTRUCT paint;
                Fill(BeginPaint(handle, &paint), {0, 0, 2000, 2000}, WHITE);
                EndPaint(handle, &paint);
                return 0;
            };
        } else {
            window.on[WM_ERASEBKGND] = [](HWND, WPARAM dc, LPARAM) -> LRESULT {
                Fill(reinterpret_cast<HDC>(dc), {0, 0, 2000, 2000}, WHITE);
                return TRUE;
            };
        }
        // Lets the first paint finish, so that a case starts from a complete picture.
        test::Settle();
    }

    void Place(HWND child, const RECT& rect)
    {
        MoveWindow(child, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top, TRUE);
    }

    // The order matters: a window must be built before the ones that name it as their parent, and
    // is destroyed after them.
    TestWindow window{WS_POPUP | WS_VISIBLE, PLACE};
    Painted field{GREEN, WS_CHILD | WS_VISIBLE | WS_BORDER, {10, 10, 200, 150}, window};
    TestWindow group{WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, {210, 10, 300, 150}, window};
    Painted inner{BLUE, WS_CHILD | WS_VISIBLE | WS_BORDER, {10, 10, 60, 60}, group};
    Painted button{RED, WS_CHILD | WS_VISIBLE | WS_BORDER, {10, 160, 90, 190}, window};
};

TEST(PaintingTest, WhateverAParentPaintsOverComesBack)
{
    struct Case {
        const char* name;
        void (*change)(Form& form);
    };
    // The first two cases end in the same layout by opposite orders. Grown to 240, the field
    // covers the button at 160 to 190 if that has not moved yet, so pixels moved along could
    // belong to the wrong window.
    const Case cases[] = {
        {"field grows, then the button gives way",
         [](Form& form) {
             form.Place(form.field, {10, 10, 205, 240});
             form.Place(form.button, {10, 250, 90, 280});
         }},
        {"the button gives way, then the field grows",
         [](Form& form) {
             form.Place(form.button, {10, 250, 90, 280});
             form.Place(form.field, {10, 10, 205, 240});
         }},
        {"all grow by a large step",
         [](Form& form) {
             // The window grows first, so the new places of the children lie inside it when they
             // move there.
             SetWindowPos(form.window, nullptr, 0, 0, 800, 700, SWP_NOMOVE | SWP_NOZORDER);
             form.Place(form.field, {10, 10, 600, 550});
             form.Place(form.group, {610, 10, 700, 150});
             form.Place(form.button, {10, 560, 90, 590});
         }},
        {"redrawn as a whole", [](Form& form) { InvalidateRect(form.window, nullptr, TRUE); }},
        {"redrawn without its ground", [](Form& form) { InvalidateRect(form.window, nullptr, FALSE); }},
        {"a part is hidden", [](Form& form) { ShowWindow(form.group, SW_HIDE); }},
        {"hidden and shown",
         [](Form& form) {
             ShowWindow(form.group, SW_HIDE);
             test::Settle();
             ShowWindow(form.group, SW_SHOW);
         }},
    };
    // Seven changes with two ways of painting give fourteen runs, each with a new form.
    for (const Case& each : cases) {
        for (bool paintsItself : {false, true}) {
            SCOPED_TRACE(std::string(each.name) + (paintsItself ? ", in WM_PAINT" : ""));
            Form form(paintsItself);
            each.change(form);
            test::Settle();
            RECT area{};
            GetWindowRect(form.window, &area);
            // The picture after the change is compared with one drawn completely anew. A remnant
            // or a missing piece that ordinary painting left shows as a difference, without a list
            // of expected pixels.
            test::Picture seen = test::TakeArea(area);
            RedrawWindow(form.window, nullptr, nullptr,
                         RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN | RDW_UPDATENOW);
            EXPECT_EQ(test::Differences(seen, test::TakeArea(area)), 0);
        }
    }
}

TEST(PaintingTest, AMinimizedDocumentKeepsItsCaption)
{
    TestWindow frame(WS_POPUP | WS_VISIBLE, PLACE);
    constexpr DWORD DOCUMENT = WS_CHILD | WS_VISIBLE | WS_OVERLAPPEDWINDOW | WS_CLIPSIBLINGS;
    TestWindow document(DOCUMENT, {0, 0, 200, 150}, frame), other(DOCUMENT, {100, 0, 380, 150}, frame);
    ShowWindow(document, SW_MINIMIZE);
    test::Settle();
    RECT bar{};
    GetWindowRect(document, &bar);
    test::Picture before = test::TakeArea(bar);
    // The bar must not be of a single colour. If it were blank, the comparisons below could hold
    // without a caption.
    EXPECT_NE(std::ranges::count(before.pixels, before.pixels[0]), std::ptrdiff_t(before.pixels.size()));
    // Moves the other document over the bar at the lower left of the frame, which the next check
    // confirms by a changed picture. Moving it back must bring the caption again, which is not
    // part of the client area.
    SetWindowPos(other, HWND_TOP, 0, 150, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
    test::Settle();
    EXPECT_NE(test::Differences(before, test::TakeArea(bar)), 0);
    SetWindowPos(other, nullptr, 100, 0, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    test::Settle();
    EXPECT_EQ(test::Differences(before, test::TakeArea(bar)), 0);
}

TEST(PaintingTest, AContainerIsNotPaintedForItsChildren)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    Painted child(RED, WS_CHILD | WS_VISIBLE, {10, 10, 110, 110}, parent);
    test::Settle();
    parent.paints = child.paints = 0;
    // Lies wholly inside the child, which spans 10 to 110. With WS_CLIPCHILDREN nothing of the
    // parent itself is damaged, and InvalidateRect does not go down to the child.
    RECT inside{20, 20, 40, 40};
    InvalidateRect(parent, &inside, TRUE);
    test::Settle();
    EXPECT_EQ(parent.paints, 0);
    EXPECT_EQ(child.paints, 0);
    RedrawWindow(parent, &inside, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN | RDW_UPDATENOW);
    EXPECT_EQ(child.paints, 1);
    // The same rectangle in the child's coordinates: 20 - 10 and 40 - 10.
    RECT part{10, 10, 30, 30};
    EXPECT_TRUE(EqualRect(&child.area, &part));
}

TEST(PaintingTest, ABorderIsDrawnAgainBelowAChildThatReachesBeyondIt)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    Painted framed(GREEN, WS_CHILD | WS_VISIBLE | WS_BORDER | WS_CLIPCHILDREN, {10, 10, 110, 110}, parent);
    // Larger than the client area of its parent, so it fills that area and meets the border on the
    // right and below.
    Painted large(RED, WS_CHILD | WS_VISIBLE, {0, 0, 200, 200}, framed);
    Painted above(BLUE, WS_CHILD | WS_VISIBLE, {50, 50, 80, 150}, parent);
    SetWindowPos(above, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    test::Settle();
    // The lower border of framed is the row 109. At x = 20 it lies free and serves as the pattern,
    // at x = 60 the window above covers it.
    const COLORREF border = At(parent, 20, 109);
    EXPECT_NE(At(parent, 60, 109), border);
    // What comes to light at (60, 109) is border, which the red child's paint cannot restore. The
    // frame has to be drawn again too.
    ShowWindow(above, SW_HIDE);
    test::Settle();
    EXPECT_EQ(At(parent, 60, 109), border);
}

TEST(PaintingTest, TransparentWindowsComeLast)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    Painted glass(RED, WS_CHILD | WS_VISIBLE, {10, 10, 60, 60}, parent, WS_EX_TRANSPARENT);
    Painted below(GREEN, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, {10, 10, 110, 110}, parent);
    // Cleared before the first Settle, so the list holds the first paints. The transparent window
    // was created first and lies above, but has to paint after the sibling below it so that its
    // red stays.
    Painted::order.clear();
    test::Settle();
    EXPECT_EQ(Painted::order, (std::vector<HWND>{parent, below, glass}));
    EXPECT_EQ(At(parent, 30, 30), RED);
}

TEST(PaintingTest, AGroupBoxHidesNothingThatStandsInIt)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    HWND group = CreateWindowExW(0, u"Button", u"Group", WS_CHILD | WS_VISIBLE | BS_GROUPBOX, 10, 10, 200, 100, parent,
                                 nullptr, nullptr, nullptr);
    // The group was created first and lies above this window, which cuts out its siblings. It must
    // still paint its whole area, as if the group were not in the way.
    Painted inside(GREEN, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, {30, 40, 90, 60}, parent);
    test::Settle();
    EXPECT_EQ(At(parent, 60, 50), GREEN);
    // Drawing the group alone must not wipe out what stands in it either.
    InvalidateRect(group, nullptr, TRUE);
    test::Settle();
    EXPECT_EQ(At(parent, 60, 50), GREEN);
}

TEST(PaintingTest, ATabControlHidesNothingThatStandsOnItsPage)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    HWND tabs = CreateWindowExW(0, u"SysTabControl32", u"", WS_CHILD | WS_VISIBLE, 10, 10, 200, 100, parent, nullptr,
                                nullptr, nullptr);
    Painted plain(GREEN, WS_CHILD | WS_VISIBLE, {30, 40, 90, 60}, parent);
    Painted careful(GREEN, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, {100, 40, 160, 60}, parent);
    // Goes through both orders of the siblings and both ways of causing a redraw, since either the
    // page or a control on it may be the one to paint last.
    for (HWND place : {HWND_TOP, HWND_BOTTOM}) {
        SetWindowPos(tabs, place, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
        for (HWND redrawn : {HWND(parent), tabs}) {
            InvalidateRect(redrawn, nullptr, TRUE);
            // Brings one control up to date ahead of the rest, so that the tab control paints its
            // page after it and could cover it.
            UpdateWindow(plain);
            test::Settle();
            EXPECT_EQ(At(parent, 60, 50), GREEN);
            EXPECT_EQ(At(parent, 130, 50), GREEN);
        }
    }
}

TEST(PaintingTest, UpdateReachesTheScreenInsideTheCall)
{
    Painted window(GREEN, WS_POPUP | WS_VISIBLE, PLACE);
    // No Settle before this: the window still has its first paint ahead of it, and UpdateWindow
    // must deliver it at once instead of leaving it to the queue.
    window.paints = 0;
    UpdateWindow(window);
    EXPECT_EQ(window.paints, 1);
    EXPECT_EQ(SeenAt(window, 5, 5), GREEN);
    UpdateWindow(window);
    EXPECT_EQ(window.paints, 1) << "nothing was damaged";
}

TEST(PaintingTest, ASleepingLoopIsSeen)
{
    Painted window(GREEN, WS_POPUP | WS_VISIBLE, PLACE);
    test::Settle();
    HDC dc = GetDC(window);
    Fill(dc, {0, 0, 50, 50}, RED);
    Sleep(10); // a fade step: nobody looks into the queue
    // The context is not released and no message has been fetched, so it is Sleep that has to
    // bring the drawing to the screen.
    EXPECT_EQ(SeenAt(window, 5, 5), RED);
    ReleaseDC(window, dc);
}

TEST(PaintingTest, PaintComesAfterInput)
{
    Painted window(GREEN, WS_POPUP | WS_VISIBLE, PLACE);
    test::Settle();
    window.records.clear();
    InvalidateRect(window, nullptr, FALSE);
    PostMessageW(window, WM_APP, 0, 0);
    test::Key('A');
    // The posted message goes before the paint, which waits until the queue holds nothing else.
    // The paint is done before the key comes in.
    EXPECT_EQ(window.Order({WM_APP, WM_KEYDOWN, WM_CHAR, WM_PAINT}),
              (std::vector<UINT>{WM_APP, WM_PAINT, WM_KEYDOWN, WM_CHAR}));
}

TEST(PaintingTest, ThePictureMovesWithAChild)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    Painted child(RED, WS_CHILD | WS_VISIBLE, {10, 10, 110, 110}, parent);
    test::Settle();
    HDC dc = GetDC(child);
    // WM_PAINT would never draw this patch, so it tells moved pixels from painted ones.
    Fill(dc, {0, 0, 20, 20}, BLUE); // drawn at any time, and kept
    ReleaseDC(child, dc);
    child.paints = 0;
    SetWindowPos(child, nullptr, 13, 25, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    test::Settle();
    EXPECT_EQ(child.paints, 0);
    EXPECT_EQ(At(child, 0, 0), BLUE);
    EXPECT_EQ(At(child, 19, 19), BLUE);
    EXPECT_EQ(At(child, 20, 20), RED);
    // Both points belonged to the child before it moved from (10, 10) to (13, 25), and now show
    // the parent again.
    EXPECT_EQ(At(parent, 11, 11), WHITE);
    EXPECT_EQ(At(parent, 12, 30), WHITE);
}

TEST(PaintingTest, AMovedChildDoesNotTakeAlongWhatAGrownNeighbourHasDrawnOverIt)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    Painted grown(RED, WS_CHILD | WS_VISIBLE, {0, 0, 100, 100}, parent);
    Painted moved(GREEN, WS_CHILD | WS_VISIBLE, {100, 0, 200, 100}, parent);
    test::Settle();
    SetWindowPos(grown, nullptr, 0, 0, 150, 100, SWP_NOZORDER);
    // Puts red into the left half of moved, from 100 to 150, before that window goes away. Copying
    // its old pixels unchecked would take the red along to (10, 10) at the new place.
    UpdateWindow(grown);
    SetWindowPos(moved, nullptr, 150, 0, 100, 100, SWP_NOZORDER);
    test::Settle();
    EXPECT_EQ(At(moved, 10, 10), GREEN);
    // Nor does it leave its own picture in a neighbour that makes room a little later.
    SetWindowPos(moved, nullptr, 0, 0, 100, 100, SWP_NOZORDER);
    // Until now moved lay over 0 to 100 of grown, which still began at 0. The green there must not
    // travel along when grown goes to 100.
    SetWindowPos(grown, nullptr, 100, 0, 150, 100, SWP_NOZORDER);
    test::Settle();
    EXPECT_EQ(At(grown, 10, 10), RED);
}

TEST(PaintingTest, ADeviceContextFollowsItsWindow)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    Painted child(RED, WS_CHILD | WS_VISIBLE, {10, 10, 110, 110}, parent);
    HDC dc = GetDC(child);
    SetWindowPos(child, nullptr, 200, 100, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    test::Settle();
    // The context was fetched before the move and still draws at the child's new place, in the
    // child's own coordinates.
    Fill(dc, {0, 0, 10, 10}, BLUE);
    EXPECT_EQ(GetPixel(dc, 5, 5), BLUE);
    DestroyWindow(child);
    EXPECT_FALSE(Rectangle(dc, 0, 0, 5, 5)) << "it died with the window";
}

TEST(PaintingTest, RedrawOffCountsAsHidden)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    Painted child(RED, WS_CHILD | WS_VISIBLE, {10, 10, 110, 110}, parent);
    test::Settle();
    child.paints = 0;
    SendMessageW(child, WM_SETREDRAW, FALSE, 0);
    EXPECT_FALSE(IsWindowVisible(child));
    // Damage to a window with redraw off must not lead to a paint, just as for a hidden one.
    InvalidateRect(child, nullptr, TRUE);
    test::Settle();
    EXPECT_EQ(child.paints, 0);
    SendMessageW(child, WM_SETREDRAW, TRUE, 0);
    // Damages the window anew after redraw is on again, which gives exactly one paint.
    RedrawWindow(child, nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
    EXPECT_EQ(child.paints, 1);
}

TEST(PaintingTest, UnderAnUpdateLockPaintRunsUnseen)
{
    Painted window(GREEN, WS_POPUP | WS_VISIBLE, PLACE);
    test::Settle();
    EXPECT_TRUE(LockWindowUpdate(window));
    EXPECT_FALSE(LockWindowUpdate(window)) << "one at a time";
    window.paints = 0;
    HDC dc = GetDC(window);
    // Drawn under the lock, so it must not show on the screen.
    Fill(dc, {0, 0, 50, 50}, RED);
    ReleaseDC(window, dc);
    InvalidateRect(window, nullptr, FALSE);
    UpdateWindow(window);
    // The lock does not hold back WM_PAINT itself: the window is asked as usual, only the result
    // stays unseen.
    EXPECT_EQ(window.paints, 1);
    EXPECT_EQ(At(window, 5, 5), GREEN);
    // Ending the lock damages the window once more, which makes the second paint.
    LockWindowUpdate(nullptr);
    test::Settle();
    EXPECT_EQ(window.paints, 2);
    EXPECT_EQ(At(window, 5, 5), GREEN);
}

TEST(PaintingTest, ScrollingKeepsThePictureAndPaintsTheRest)
{
    Painted window(GREEN, WS_POPUP | WS_VISIBLE, PLACE);
    TestWindow child(WS_CHILD | WS_VISIBLE, {100, 100, 150, 150}, window);
    test::Settle();
    HDC dc = GetDC(window);
    Fill(dc, {0, 100, 50, 150}, RED);
    ReleaseDC(window, dc);
    // Without a rectangle the children move along: the child goes from 100 to 60 in the window,
    // which is 160 on the screen. The red band moves from 100 to 60 as well and ends before 110.
    ScrollWindow(window, 0, -40, nullptr, nullptr);
    EXPECT_EQ(GetWindow(window, GW_CHILD), child);
    RECT rect;
    GetWindowRect(child, &rect);
    EXPECT_EQ(rect.top, 100 + 100 - 40);
    test::Settle();
    // The picture moves up by 40 in a window 300 high, so only the last 40 rows need painting.
    RECT uncovered{0, 260, 400, 300};
    EXPECT_TRUE(EqualRect(&window.area, &uncovered));
    EXPECT_EQ(At(window, 10, 62), RED);
    EXPECT_EQ(At(window, 10, 111), GREEN);

    // With a rectangle the children stay where they are.
    RECT part{0, 0, 400, 200};
    ScrollWindow(window, 0, 10, &part, &part);
    GetWindowRect(child, &rect);
    EXPECT_EQ(rect.top, 160);
}

TEST(PaintingTest, PrintsHiddenWindowsWithFrameAndChildren)
{
    // Never shown, so the picture can only come from the print messages and not from the screen.
    TestWindow window(WS_POPUP | WS_BORDER, {0, 0, 100, 80});
    TestWindow child(WS_CHILD | WS_VISIBLE, {10, 10, 30, 30}, window);
    window.on[WM_PRINTCLIENT] = [](HWND, WPARAM dc, LPARAM) -> LRESULT {
        // Reaches far beyond the window. Printing has to clip each handler to its client area, or
        // the point beside the window would not stay black.
        Fill(reinterpret_cast<HDC>(dc), {0, 0, 500, 500}, GREEN);
        return 0;
    };
    child.on[WM_PRINTCLIENT] = [](HWND, WPARAM dc, LPARAM) -> LRESULT {
        Fill(reinterpret_cast<HDC>(dc), {0, 0, 500, 500}, RED);
        return 0;
    };
    HDC screen = GetDC(nullptr);
    HDC memory = CreateCompatibleDC(screen);
    HBITMAP bitmap = CreateCompatibleBitmap(screen, 120, 100);
    HGDIOBJ old = SelectObject(memory, bitmap);
    SendMessageW(window, WM_PRINT, reinterpret_cast<WPARAM>(memory),
                 PRF_CLIENT | PRF_NONCLIENT | PRF_ERASEBKGND | PRF_CHILDREN);
    // The border is one pixel wide, so the client area begins at (1, 1) and ends at (98, 78). The
    // child at 10 to 30 therefore covers the pixels 11 to 30 of the bitmap.
    EXPECT_EQ(GetPixel(memory, 0, 0), GetSysColor(COLOR_WINDOWFRAME));
    EXPECT_EQ(GetPixel(memory, 1, 1), GREEN);
    EXPECT_EQ(GetPixel(memory, 11, 11), RED);
    EXPECT_EQ(GetPixel(memory, 30, 30), RED);
    EXPECT_EQ(GetPixel(memory, 31, 31), GREEN);
    EXPECT_EQ(GetPixel(memory, 98, 78), GREEN);
    EXPECT_EQ(GetPixel(memory, 105, 90), RGB(0, 0, 0)) << "nothing beside the window";
    SelectObject(memory, old);
    DeleteObject(bitmap);
    DeleteDC(memory);
    ReleaseDC(nullptr, screen);
}

// --- The screen

TEST(PaintingTest, TheScreenShowsOurWindows)
{
    Painted below(GREEN, WS_POPUP | WS_VISIBLE, PLACE);
    Painted above(RED, WS_POPUP | WS_VISIBLE, {150, 150, 200, 200});
    test::Settle();
    HDC screen = GetDC(nullptr);
    EXPECT_EQ(GetPixel(screen, 120, 120), GREEN);
    EXPECT_EQ(GetPixel(screen, 170, 170), RED);
    HDC memory = CreateCompatibleDC(screen);
    HBITMAP bitmap = CreateCompatibleBitmap(screen, 50, 50);
    HGDIOBJ old = SelectObject(memory, bitmap);
    // The copy begins at (130, 130) on the screen, so the red window at 150 begins at 20 in the
    // bitmap: 5 shows green and 40 shows red.
    BitBlt(memory, 0, 0, 50, 50, screen, 130, 130, SRCCOPY);
    EXPECT_EQ(GetPixel(memory, 5, 5), GREEN);
    EXPECT_EQ(GetPixel(memory, 40, 40), RED);
    SelectObject(memory, old);
    DeleteObject(bitmap);
    DeleteDC(memory);
    ReleaseDC(nullptr, screen);
}

TEST(PaintingTest, ADragRectangleDrawnTwiceIsGone)
{
    Painted window(GREEN, WS_POPUP | WS_VISIBLE, PLACE);
    test::Settle();
    HDC screen = GetDC(nullptr);
    RECT frame{150, 150, 250, 200};
    DrawFocusRect(screen, &frame);
    test::Picture with = test::TakeScreen();
    // Two booleans that differ mean that exactly one of the neighbours has changed, whichever the
    // pattern begins with.
    EXPECT_NE(with.At(150, 150) == GREEN, with.At(151, 150) == GREEN) << "every other pixel";
    EXPECT_EQ(with.At(160, 160), GREEN);
    // The outline inverts the pixels it meets, so drawing it again at the same place restores
    // them.
    DrawFocusRect(screen, &frame);
    EXPECT_EQ(test::TakeScreen().At(150, 150), GREEN);
    EXPECT_EQ(test::TakeScreen().At(151, 150), GREEN);
    ReleaseDC(nullptr, screen);
}

TEST(PaintingTest, AMenuFindsThePictureUnderIt)
{
    Painted frame(GREEN, WS_POPUP | WS_VISIBLE, PLACE);
    test::Settle();
    TestWindow menu(WS_POPUP, {150, 150, 200, 200}, frame, WS_EX_TOOLWINDOW);
    COLORREF under = 0;
    // Draws nothing and only reads the context, which must already hold the green of the window
    // below when the ground is to be erased.
    menu.on[WM_ERASEBKGND] = [&](HWND, WPARAM dc, LPARAM) -> LRESULT {
        under = GetPixel(reinterpret_cast<HDC>(dc), 3, 3);
        return TRUE;
    };
    ShowWindow(menu, SW_SHOWNOACTIVATE);
    test::Settle();
    EXPECT_EQ(under, GREEN);
}

TEST(PaintingTest, AMenuThatComesToTheTopKeepsItsPicture)
{
    Painted frame(GREEN, WS_POPUP | WS_VISIBLE, PLACE);
    Painted menu(RED, WS_POPUP | WS_VISIBLE, {150, 150, 250, 250}, frame, WS_EX_TOOLWINDOW);
    test::Settle();
    // The window was not covered before, so raising it must leave its pixels alone, neither blank
    // nor replaced by the green below.
    SetWindowPos(menu, HWND_TOPMOST, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    test::Settle();
    EXPECT_EQ(At(menu, 50, 50), RED);
}

TEST(PaintingTest, LayersHaveOpacityAndHoles)
{
    Painted below(GREEN, WS_POPUP | WS_VISIBLE, PLACE);
    Painted layer(RED, WS_POPUP | WS_VISIBLE, {150, 150, 250, 250}, below, WS_EX_LAYERED);
    // 128 of 255 is about a half: red becomes 200 / 2 = 100 and the green below it 160 / 2 = 80.
    // The tolerance of 2 leaves room for rounding.
    SetLayeredWindowAttributes(layer, 0, 128, LWA_ALPHA);
    test::Settle();
    COLORREF mixed = At(layer, 50, 50);
    EXPECT_NEAR(GetRValue(mixed), 100, 2);
    EXPECT_NEAR(GetGValue(mixed), 80, 2);
    // Fully transparent is not hidden: the window below shows through, but the layer still counts
    // as visible.
    SetLayeredWindowAttributes(layer, 0, 0, LWA_ALPHA);
    EXPECT_EQ(At(layer, 50, 50), GREEN);
    EXPECT_TRUE(IsWindowVisible(layer));

    // Pixels in the key colour become holes whatever the opacity. The blue square drawn below is
    // therefore seen as the green behind it.
    SetLayeredWindowAttributes(layer, BLUE, 255, LWA_ALPHA | LWA_COLORKEY);
    HDC dc = GetDC(layer);
    Fill(dc, {10, 10, 20, 20}, BLUE);
    ReleaseDC(layer, dc);
    test::Settle();
    EXPECT_EQ(At(layer, 15, 15), GREEN);
    EXPECT_EQ(At(layer, 25, 25), RED);
}

TEST(PaintingTest, ALayeredChildLetsItsParentThrough)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    parent.on[WM_ERASEBKGND] = [](HWND, WPARAM wParam, LPARAM) -> LRESULT {
        Fill(reinterpret_cast<HDC>(wParam), {0, 0, 2000, 2000}, WHITE);
        return TRUE;
    };
    TestWindow child(WS_CHILD | WS_VISIBLE, {10, 10, 60, 60}, parent, WS_EX_LAYERED);
    BITMAPINFO info{};
    // The negative height puts the top row first in memory, so that filling from the start fills
    // the upper half.
    info.bmiHeader = {sizeof(BITMAPINFOHEADER), 50, -50, 1, 32};
    void* bits = nullptr;
    HDC dc = CreateCompatibleDC(nullptr);
    HBITMAP bitmap = CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &bits, nullptr, 0);
    HGDIOBJ old = SelectObject(dc, bitmap);
    // Opaque pixels in the colour of RED for 25 of the 50 rows. A new DIB section starts with
    // zeros, so the lower half has no opacity and lets the parent's white through.
    std::fill_n(static_cast<std::uint32_t*>(bits), 25 * 50, 0xFFC80000); // the upper half
    SIZE size{50, 50};
    POINT corner{};
    BLENDFUNCTION blend{AC_SRC_OVER, 0, 255, AC_SRC_ALPHA};
    EXPECT_TRUE(UpdateLayeredWindow(child, nullptr, nullptr, &size, dc, &corner, 0, &blend, ULW_ALPHA));
    // The second pass comes after an invalidation, which must not cost the window the picture it
    // got from UpdateLayeredWindow.
    for (int pass = 0; pass < 2; ++pass) {
        EXPECT_EQ(At(child, 10, 20), RED);
        EXPECT_EQ(At(child, 10, 30), WHITE);
        InvalidateRect(child, nullptr, TRUE); // it keeps its picture
        test::Settle();
    }
    SelectObject(dc, old);
    DeleteObject(bitmap);
    DeleteDC(dc);
}

TEST(PaintingTest, ARegionCutsWindowsAndUncoversOthers)
{
    Painted parent(WHITE, WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, PLACE);
    Painted child(RED, WS_CHILD | WS_VISIBLE, {10, 10, 110, 110}, parent);
    test::Settle();
    // The window takes over the region, so the test does not delete it. The right side does not
    // belong to it: 49 is the last column inside and 50 already shows the parent.
    SetWindowRgn(child, CreateRectRgn(0, 0, 50, 100), TRUE);
    test::Settle();
    EXPECT_EQ(At(child, 49, 50), RED);
    EXPECT_EQ(At(child, 50, 50), WHITE);
    // The parent's place plus the child's place plus (60, 50) inside the child. That is beyond the
    // region, so the mouse finds the parent there as well.
    POINT point{100 + 10 + 60, 100 + 10 + 50};
    EXPECT_EQ(WindowFromPoint(point), parent);
    SetWindowRgn(child, nullptr, TRUE);
    test::Settle();
    EXPECT_EQ(At(child, 50, 50), RED);
}

}
