/*
 * Tests a container of visual objects in a 300 by 200 window: editing with mouse and keys, zoom
 * and resolution, scrolling, right-to-left layout, printing, hosted windows and copies. The
 * fixture's Add puts coloured bars into the container, and what the container tells its parent is
 * kept as words in heard. Many tests change something, take a picture, force a full redraw and
 * compare, so a part that was not redrawn shows as a difference. Settle lets pending work finish
 * before a test looks. Rectangles are written left, right, top, bottom throughout.
 */
#include "visual/ZynVisualContainer.h"

#include <filesystem>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/objects/ZynChartObject.h"
#include "charts/series/ZynChartSeries.h"
#include "controls/ZynSliderCtrl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"
#include "visual/TestObjects.h"
#include "visual/ZynEditVisualObject.h"
#include "visual/ZynTagCloud.h"
#include "visual/ZynTreeMap.h"
#include "visual/ZynVisualContainerCtrl.h"
#include "visual/ZynVisualContainerLayout.h"
#include "visual/gauges/ZynCircularGaugeImpl.h"
#include "visual/gauges/ZynCircularProgressIndicatorImpl.h"
#include "visual/gauges/ZynLinearGaugeImpl.h"
#include "visual/gauges/ZynTextGaugeImpl.h"
#include "visual/tiles/ZynWinUITiles.h"

using namespace test;

namespace
{

constexpr COLORREF Red = RGB(255, 0, 0);

class ZynVisualContainerTest : public Program
{
protected:
    ZynVisualContainerTest()
    {
        for (UINT message :
             {ZYLM_CONTAINER_BEFORE_OBJECT_MOVE, ZYLM_CONTAINER_OBJECT_MOVED, ZYLM_CONTAINER_SELCHANGED}) {
            // Takes message by value, because the loop variable is gone when the handler runs. Of
            // the move messages, "same place" is the one whose wParam is 0.
            window.on[message] = [this, message](HWND, WPARAM wParam, LPARAM lParam) {
                EXPECT_EQ(lParam, LPARAM(&container));
                heard.push_back(message == ZYLM_CONTAINER_SELCHANGED           ? "selected"
                                : message == ZYLM_CONTAINER_BEFORE_OBJECT_MOVE ? "before"
                                : wParam                                       ? "moved"
                                                                               : "same place");
                return 0;
            };
        }
        control.CreateCtrl(CRect(0, 0, 300, 200), CWnd::FromHandle(window), 7);
    }
    ~ZynVisualContainerTest() override { control.DestroyWindow(); }

    // The bar belongs to the container after AddObject, and the reference holds as long as it
    // stays there. takesMouse is off so that presses reach the container; a test that wants the
    // bar itself to hear the mouse turns it on.
    Bar& Add(double left, double top, double width = 60, double height = 30)
    {
        auto* bar = new Bar;
        bar->takesMouse = FALSE;
        bar->SetRect({left, left + width, top, top + height});
        container.AddObject(bar);
        bar->SetValue(100);
        return *bar;
    }
    COLORREF At(int x, int y) { return TakeWindow(control).At(x, y); }
    // Replaces the desktop by a single screen of the given resolution and lets the windows react
    // to it. The tests that use it make the process aware of each monitor's resolution.
    static void ScaleDesktop(int dpi)
    {
        platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, dpi);
        Settle();
    }

    TestWindow window;
    CZynVisualContainerCtrl control;
    CZynVisualContainer& container = *control.GetVisualContainer();
    std::vector<std::string> heard;
};

TEST_F(ZynVisualContainerTest, ADragMovesAllSelectedObjectsToTheGrid)
{
    Bar& first = Add(20, 20);
    Bar& second = Add(100, 20);
    container.SetEditMode(TRUE, ZynEditGrid | ZynEditSnapToGrid);
    // Ends at y 40 while the bars reach down to 50, so touching an object is enough to select it.
    Drag(control, {5, 5}, {200, 40}); // a rubber band
    EXPECT_EQ(container.GetSelection().size(), 2u);
    // 16 to the right and 23 down would put the first bar at (36, 43); the grid makes it (40, 40).
    // The second moves by the same 20 and 20.
    Drag(control, {40, 30}, {56, 53});
    EXPECT_EQ(first.m_rect, CZynRect(40, 100, 40, 70));
    EXPECT_EQ(second.m_rect, CZynRect(120, 180, 40, 70));
    // The band reports one selection for both bars, and the drag one move for both.
    EXPECT_EQ(heard, (std::vector<std::string>{"selected", "before", "moved"}));
    Settle();
    EXPECT_EQ(At(45, 60), Red);
    EXPECT_NE(At(25, 25), Red);
}

// A dial has its handles from 150 pixels on. Smaller ones had stayed where they were, with a frame somewhere else.
TEST_F(ZynVisualContainerTest, SmallDialsAreMovedToo)
{
    auto* dial = new CZynCircularGaugeImpl;
    dial->SetRect({20, 180, 20, 180});
    container.AddObject(dial);
    container.SetEditMode(TRUE, ZynEditArrowKeys);
    Click(control, 100, 100);
    // The dial of 160 pixels is now 80 on the screen, below the limit of 150, but the limit is
    // held against its size without the zoom.
    container.SetScaleRatio({0.5, 0.5});
    EXPECT_EQ(dial->m_rectTracker, dial->m_rect);
    EXPECT_EQ(dial->m_trackers.size(), 8u); // it is large enough without the zoom
    // Given at the current zoom of a half, so this dial is small with or without it.
    dial->SetRect({20, 80, 20, 80});
    Drag(control, {50, 50}, {90, 60});
    SendMessageW(control, WM_KEYDOWN, VK_RIGHT, 0);
    // The drag adds 40 and 10, the arrow key one more pixel to the right: 20 + 40 + 1 = 61.
    EXPECT_EQ(dial->m_rect, CZynRect(61, 121, 30, 90));
    EXPECT_EQ(dial->m_rectTracker, dial->m_rect);
}

TEST_F(ZynVisualContainerTest, AKeptPictureShowsWhatIsVisible)
{
    Bar& bar = Add(20, 20);
    bar.SetValue(0); // leaves the part that stands still
    container.m_bCacheContent = TRUE;
    for (const BOOL isVisible : {TRUE, FALSE, TRUE}) {
        bar.m_bVisible = isVisible;
        bar.Redraw();
        Settle();
        // The ground at (5, 5) is the measure: the bar differs from it while it is visible and
        // must be gone from the kept picture when it is not.
        EXPECT_EQ(At(25, 25) != At(5, 5), isVisible != FALSE);
    }
    container.m_bDynamicOnTop = FALSE;
    control.RedrawWindow();
    // With the moving parts no longer on top, the new value has to get through the kept picture.
    bar.SetValue(100);
    Settle();
    EXPECT_EQ(At(25, 25), Red);
}

TEST_F(ZynVisualContainerTest, NothingStaysBehindOfWhatHasChanged)
{
    Bar& bar = Add(20, 20);
    auto* dial = new CZynCircularGaugeImpl; // keeps a picture of its own
    dial->SetRect({120, 270, 120, 270});
    container.AddObject(dial);
    container.EnableScrollBars(TRUE);
    container.SetEditMode(TRUE, 0);
    container.Select(&bar, FALSE);
    // They build on each other and run in this order: the selection goes from the bar to the dial,
    // the third presses the button and the fourth releases it.
    const std::function<void()> changes[] = {
        [&] {
            bar.SetRect({60, 120, 20, 50}, TRUE);
        },
        [&] { container.Select(dial, FALSE); },
        [&] {
            Move(control, 195, 150);
            Press();
            Move(control, 195, 250); // below the window, which scrolls
        },
        [&] { Release(); },
        [&] {
            container.SetScaleRatio({2, 2});
        },
    };
    for (const auto& change : changes) {
        Settle();
        // Begins with a full drawing, so a difference comes from this change alone.
        control.RedrawWindow();
        change();
        Settle();
        const Picture picture = TakeWindow(control);
        // Draws everything again, the frame with the scroll bars included, as the measure for what
        // the change had redrawn by itself.
        control.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_UPDATENOW);
        // The pointer difference is the number of the change that failed.
        EXPECT_EQ(Differences(TakeWindow(control), picture, 6), 0) << &change - changes;
    }
}

TEST_F(ZynVisualContainerTest, AHandleSizesAndACancelledDragDoesNothing)
{
    Bar& bar = Add(20, 20);
    container.SetEditMode(TRUE, 0);
    Click(control, 40, 30);
    // Takes the handle at the lower right corner, so the other corner stays at (20, 20).
    Drag(control, {80, 50}, {130, 90});
    EXPECT_EQ(bar.m_rect, CZynRect(20, 130, 20, 90));
    heard.clear();
    const Picture before = TakeWindow(control);

    Move(control, 60, 40);
    Press();
    Move(control, 150, 100);
    // While the button is down the frame runs ahead by 90 and 60; after Escape the object still
    // has its old rectangle.
    EXPECT_EQ(bar.m_rectTracker, CZynRect(110, 220, 80, 150));
    Key(VK_ESCAPE);
    Release();
    EXPECT_EQ(bar.m_rect, CZynRect(20, 130, 20, 90));
    EXPECT_EQ(bar.m_rectTracker, bar.m_rect);
    EXPECT_EQ(Differences(TakeWindow(control), before), 0); // its handles are back
    // Not even the message before a move is sent for a drag that was given up.
    EXPECT_TRUE(heard.empty());
}

TEST_F(ZynVisualContainerTest, ZoomAndBackPutsEveryObjectWhereItWas)
{
    Bar& bar = Add(10.1, 20.3, 33.3, 17.7);
    const CZynRect before = bar.m_rect;
    // The factors and the fractions of the bar would add up rounding errors if each zoom started
    // from the result of the one before.
    for (double zoom : {1.1, 0.3, 2.7, 1.0})
        container.SetScaleRatio({zoom, zoom});
    EXPECT_EQ(bar.m_rect, before);

    container.SetScaleRatio({2, 2});
    EXPECT_EQ(bar.GetScale(), 2);
    // Set at zoom 2, the rectangle is in zoomed units and halves on the way back to 1.
    bar.SetRect({40, 60, 40, 60});
    container.SetScaleRatio({1, 1});
    EXPECT_EQ(bar.m_rect, CZynRect(20, 30, 20, 30));
    // Factors of zero or below are refused, and the old ratio stays.
    container.SetScaleRatio({0, -1});
    EXPECT_EQ(container.m_szScaleRatio, CZynSize(1, 1));
}

TEST_F(ZynVisualContainerTest, ObjectsGrowOnceWithTheResolution)
{
    Bar& bar = Add(10, 20, 30, 40);
    const UINT dpi = container.m_nDpi;
    control.OnChangeDPI(2 * dpi);
    EXPECT_EQ(bar.m_rect, CZynRect(20, 80, 40, 120));
    EXPECT_EQ(Bar::ScaleDoubleByDpi(&bar, 5), 5.0 * 2 * dpi / 96);
    // The same resolution again must not double the sizes once more.
    control.OnChangeDPI(2 * dpi);
    container.SetScaleRatio({2, 2});
    // The resolution goes back while the zoom is 2, and both still come apart cleanly: at zoom 1
    // the first rectangle is there again.
    control.OnChangeDPI(dpi);
    container.SetScaleRatio({1, 1});
    EXPECT_EQ(bar.m_rect, CZynRect(10, 40, 20, 60));
}

TEST_F(ZynVisualContainerTest, WhatIsScrolledIsHitAndDrawnWhereItIsSeen)
{
    Bar& bar = Add(500, 400);
    bar.takesMouse = TRUE;
    container.EnableScrollBars(TRUE);
    Settle();
    ASSERT_TRUE(container.m_barVert.IsShown());
    // Far past the end, so the offset stops where the bar's lower right corner meets that of the
    // client area.
    container.ScrollTo({1000, 1000}, TRUE);
    CRect client;
    control.GetClientRect(client);
    EXPECT_EQ(bar.ToWindow(bar.m_rect), CZynRect(client.right - 60, client.right, client.bottom - 30, client.bottom));
    EXPECT_EQ(At(290 - 20, 180), Red);
    // Places for the mouse are window places; the container has to add the scroll offset to find
    // the bar at 500, 400.
    Move(control, client.right - 30, client.bottom - 10);
    Press();
    Release();
    EXPECT_EQ(bar.said, "down up ");

    // The bar's thumb, in the frame.
    const CZynPoint thumb = container.m_barVert.GetThumbRect().CenterPoint();
    // Pulled above the window, the thumb stops at the top and the offset at 0.
    Drag(control, {int(thumb.x), int(thumb.y)}, {int(thumb.x), -50});
    EXPECT_EQ(container.m_ptScrollOffset.y, 0);
    Move(control, 100, 100);
    Wheel(-1);
    EXPECT_GT(container.m_ptScrollOffset.y, 0);

    // Its arrows count every click of a quick hand.
    const double before = container.m_ptScrollOffset.y;
    const CZynPoint arrow = container.m_barVert.GetButtonRect(TRUE).CenterPoint();
    Click(control, int(arrow.x), int(arrow.y));
    const double step = container.m_ptScrollOffset.y - before;
    EXPECT_GT(step, 0);
    DoubleClick(control, int(arrow.x), int(arrow.y));
    // One step from the click and two from the double click, whose second press must count as
    // well.
    EXPECT_EQ(container.m_ptScrollOffset.y, before + 3 * step);
}

TEST_F(ZynVisualContainerTest, TheWheelScrollsOverHostedFieldsAndLeavesTheirValuesAlone)
{
    // Reaches down to 930, which gives the container something to scroll.
    Add(0, 900);
    container.EnableScrollBars(TRUE);
    const auto create = [this](LPCTSTR kind, DWORD style, int top) {
        return CreateWindowExW(0, kind, nullptr, WS_CHILD | WS_VISIBLE | style, 10, top, 100, 20, control, nullptr,
                               nullptr, nullptr);
    };
    const HWND edit = create(u"Edit", 0, 10), combo = create(u"ComboBox", CBS_DROPDOWNLIST, 50);
    for (LPCTSTR text : {u"Brie", u"Feta"})
        SendMessageW(combo, CB_ADDSTRING, 0, LPARAM(text));
    SendMessageW(combo, CB_SETCURSEL, 0, 0);
    Settle();
    double before = container.m_ptScrollOffset.y;
    for (const HWND field : {edit, combo}) {
        Move(field, 20, 8);
        // Neither field has the focus, so the notch goes on to the container.
        Wheel(-1);
        EXPECT_GT(container.m_ptScrollOffset.y, before);
        before = container.m_ptScrollOffset.y;
    }
    // Passing over the list has not changed its selection.
    EXPECT_EQ(SendMessageW(combo, CB_GETCURSEL, 0, 0), 0);

    SetFocus(combo); // now it is meant
    // The mouse is still over the list from the loop. With the focus, the list takes the notch and
    // the container stays.
    Wheel(-1);
    EXPECT_EQ(SendMessageW(combo, CB_GETCURSEL, 0, 0), 1);
    EXPECT_EQ(container.m_ptScrollOffset.y, before);
}

TEST_F(ZynVisualContainerTest, AFieldThatTabLeadsToIsScrolledIntoView)
{
    container.EnableScrollBars(TRUE);
    for (const double place : {10, 700}) {
        auto* edit = new CZynEditVisualObject;
        edit->SetRect({place, place + 100, place, place + 20});
        container.AddObject(edit);
    }
    Settle();
    const auto getField = [this](int index) {
        return static_cast<CZynEditVisualObject*>(container.GetAt(index))->GetEdit();
    };
    for (const int index : {1, 0}) {
        getField(index)->SetFocus();
        Key(VK_TAB);
        CRect place, seen;
        getField(index)->GetWindowRect(place);
        control.ScreenToClient(place);
        control.GetClientRect(seen);
        CRect part;
        part.IntersectRect(place, seen);
        // The part inside the client area equals the field when nothing of it is cut off.
        EXPECT_EQ(part, place);
    }
}

TEST_F(ZynVisualContainerTest, TheLastLineIsReachedInAWindowWithABorderToo)
{
    CZynVisualContainerCtrl bordered;
    bordered.CreateCtrl(CRect(0, 0, 200, 150), CWnd::FromHandle(window), 8, WS_CHILD | WS_VISIBLE | WS_BORDER);
    CZynVisualContainer& content = *bordered.GetVisualContainer();
    auto* text = new CZynTextGaugeImpl(u"End");
    text->SetRect({10, 60, 480, 500});
    content.AddObject(text);
    content.EnableScrollBars(TRUE);
    Settle();
    content.ScrollTo({0, 1000}, TRUE);
    CRect client;
    bordered.GetClientRect(client);
    // The border makes the client area smaller than the window. The end of scrolling has to be
    // reckoned with the client area, or the last pixels would stay out of reach.
    EXPECT_EQ(text->ToWindow(text->m_rect).bottom, client.bottom);
    bordered.DestroyWindow();
}

// Readers and owners find the parts of a mirrored object where they are seen.
TEST_F(ZynVisualContainerTest, MirroredObjectsKnowTheirPlacesInTheWindow)
{
    control.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    Bar& bar = Add(100, 50, 100);
    bar.m_nRtlMode = CZynBaseVisualObject::Mirrored;
    control.Invalidate();
    Settle();
    // The flag is set by drawing, so the places are asked for after Settle.
    ASSERT_TRUE(bar.m_bDrawnMirrored);
    // The bar from 100 to 200 is mirrored within itself, x becoming 300 - x: 100 to 130 is seen at
    // 170 to 200, and 110 at 190.
    EXPECT_EQ(bar.ToWindow(CZynRect(100, 130, 50, 80)), CZynRect(170, 200, 50, 80));
    EXPECT_EQ(bar.FromWindow({190, 60}), CZynPoint(110, 60));
    EXPECT_EQ(bar.ToWindow(CZynPoint(110, 60)), CZynPoint(190, 60));
}

TEST_F(ZynVisualContainerTest, FromRightToLeftWhatIsScrolledAndMovedIsSeenWhereItIs)
{
    control.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    Bar& bar = Add(100, 50, 100);
    // Makes the content wide enough to scroll sideways.
    Add(900, 50);
    container.EnableScrollBars(TRUE);
    for (const BOOL isMirrored : {FALSE, TRUE}) {
        // One of the two is mirrored in each round: first the bar in a plain container, then the
        // container with a plain bar.
        container.m_bRightToLeft = isMirrored;
        bar.m_nRtlMode = isMirrored ? CZynBaseVisualObject::Plain : CZynBaseVisualObject::Mirrored;
        container.ScrollTo({0, 0}, TRUE);
        const auto getStart = [&] { // of the bar on the screen
            const Picture picture = TakeWindow(control);
            // The first red column at y 60, or the width of the picture if there is none.
            int x = 0;
            while (x < picture.width && picture.At(x, 60) != Red)
                ++x;
            return x;
        };
        const int start = getStart();
        container.ScrollTo({30, 0}, TRUE);
        // The window's own layout counts x from the right, so scrolling by 30 moves the content to
        // the right on the screen; a container that mirrors itself turns this round.
        EXPECT_EQ(getStart(), isMirrored ? start - 30 : start + 30);
        bar.SetRect({150, 250, 50, 80}, TRUE);
        const Picture picture = TakeWindow(control);
        control.RedrawWindow();
        // What SetRect redrew, at the old place and the new one, must equal a full drawing.
        EXPECT_EQ(Differences(TakeWindow(control), picture), 0);
        // Puts the bar back for the next round.
        bar.SetRect({100, 200, 50, 80});
    }
}

TEST_F(ZynVisualContainerTest, PrintedWithItsFrameItLooksAsOnTheScreen)
{
    // Larger than the window both ways, so that both scroll bars are in the frame.
    Add(20, 20, 400, 300);
    container.EnableScrollBars(TRUE);
    container.ScrollTo({10, 10}, TRUE);
    const Picture screen = TakeWindow(control);
    CClientDC dc(&control);
    CDC memory;
    memory.CreateCompatibleDC(&dc);
    CBitmap bitmap;
    bitmap.CreateCompatibleBitmap(&dc, screen.width, screen.height);
    CBitmap* old = memory.SelectObject(&bitmap);
    control.SendMessage(WM_PRINT, WPARAM(memory.m_hDC), PRF_NONCLIENT | PRF_CLIENT | PRF_ERASEBKGND);
    EXPECT_EQ(Differences(TakeDC(memory.m_hDC, screen.width, screen.height), screen), 0);
    // The bitmap is destroyed before the device context, and GDI doesn't delete one that is still
    // selected.
    memory.SelectObject(old);
}

TEST_F(ZynVisualContainerTest, APictureOfTheWholeStartsAtItsBeginning)
{
    Add(0, 0, 30, 30);
    Add(500, 400);
    container.EnableScrollBars(TRUE);
    container.ScrollTo({200, 200}, FALSE);
    const std::string path = std::filesystem::temp_directory_path() / "container-test.png";
    // Writes the picture while the container is scrolled; the file must show the content from (0,
    // 0) all the same.
    ASSERT_TRUE(control.ExportImage2Ex(CString(path.c_str())));
    CZynImage saved;
    saved.SetPath(CString(path.c_str()));
    const CZynSize size = saved.GetSize(control.GetGraphicsManager());
    EXPECT_GE(size.cx, 560);
    HBITMAP bitmap = control.GetGraphicsManager()->ExportImageToBitmap(saved);
    HDC dc = CreateCompatibleDC(nullptr);
    HGDIOBJ old = SelectObject(dc, bitmap);
    EXPECT_EQ(GetPixel(dc, 10, 10), Red);
    EXPECT_EQ(GetPixel(dc, 510, 410), Red);
    // The second bar would cover this point if the picture began at the offset: 500 - 200 = 300
    // and 400 - 200 = 200.
    EXPECT_NE(GetPixel(dc, 300, 210), Red);
    // The old bitmap goes back first, since a selected one can't be deleted.
    SelectObject(dc, old);
    DeleteDC(dc);
    DeleteObject(bitmap);
    std::filesystem::remove(path);
    // Exporting leaves the scroll offset as it was.
    EXPECT_EQ(container.m_ptScrollOffset, CZynPoint(200, 200));
}

// A dark theme's texts stand on paper then.
TEST_F(ZynVisualContainerTest, WhiteTextsArePrintedDark)
{
    auto* text = new CZynTextGaugeImpl(u"MMMMMM", CZynColor(1, 1, 1));
    text->SetRect({10, 200, 10, 60});
    container.AddObject(text);
    container.m_bVisualManagerColors = TRUE;
    for (const BOOL isPrinted : {FALSE, TRUE}) {
        // Sets the flag for this round and puts the old value back when the round ends.
        CZynValueScope printing(container.m_bPrinting, isPrinted);
        CBitmap bitmap;
        bitmap.Attach(container.CreateBitmap(control.GetGraphicsManager(), FALSE, CZynBrush(CZynColor(1, 1, 1))));
        CDC dc;
        dc.CreateCompatibleDC(nullptr);
        CBitmap* old = dc.SelectObject(&bitmap);
        const Picture place = TakeDC(dc, 300, 200).Part(CRect(10, 10, 200, 60));
        // One colour channel is enough to tell: white text on white leaves no pixel below 150 on
        // the screen, while printed text must have some.
        EXPECT_EQ(std::ranges::any_of(place.pixels, [](std::uint32_t pixel) { return (pixel & 0xFF) < 150; }),
                  isPrinted == TRUE);
        dc.SelectObject(old);
    }
}

TEST_F(ZynVisualContainerTest, DarkWordsAndTilesHaveALightGroundOnPaper)
{
    // The manager holds for the whole program, so it is set back at the end of the test.
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    CZynBaseVisualObject* const objects[] = {new CZynTagCloud, new CZynWinUITiles};
    for (int i = 0; i < 2; ++i) {
        // Two squares of 80 pixels side by side, at 10 and at 110.
        objects[i]->SetRect({10.0 + 100 * i, 90.0 + 100 * i, 10, 90});
        container.AddObject(objects[i]);
    }
    container.EnableVisualManagerColors(TRUE, FALSE, TRUE);
    for (const BOOL isPrinted : {FALSE, TRUE}) {
        CZynValueScope printing(container.m_bPrinting, isPrinted);
        CBitmap bitmap;
        bitmap.Attach(container.CreateBitmap(control.GetGraphicsManager(), FALSE, CZynBrush(CZynColor(1, 1, 1))));
        CDC dc;
        dc.CreateCompatibleDC(nullptr);
        CBitmap* old = dc.SelectObject(&bitmap);
        for (const int x : {15, 115})
            EXPECT_EQ(dc.GetPixel(x, 80) == RGB(255, 255, 255), isPrinted == TRUE) << x;
        dc.SelectObject(old);
    }
    CZynVisualManager::SetManagerClass(nullptr);
}

// And its dials are light.
TEST_F(ZynVisualContainerTest, DarkDialsArePrintedLight)
{
    auto* dial = new CZynCircularGaugeImpl;
    dial->SetRect({10, 170, 10, 170});
    container.AddObject(dial);
    container.m_bVisualManagerColors = TRUE;
    constexpr int BuiltInDark = 3;
    dial->m_colors.SetTheme(BuiltInDark);
    dial->m_colors.fromVisualManager = TRUE;
    const auto isDarkBelowCap = [&] {
        CBitmap bitmap;
        bitmap.Attach(container.CreateBitmap(control.GetGraphicsManager(), FALSE, CZynBrush(CZynColor(1, 1, 1))));
        CDC dc;
        dc.CreateCompatibleDC(nullptr);
        CBitmap* old = dc.SelectObject(&bitmap);
        // The dial's centre is (90, 90), so this looks 35 pixels below it.
        const COLORREF color = dc.GetPixel(90, 125);
        dc.SelectObject(old);
        return CZynColor(color).IsDark();
    };
    EXPECT_TRUE(isDarkBelowCap());
    {
        CZynValueScope printing(container.m_bPrinting, TRUE);
        EXPECT_FALSE(isDarkBelowCap());
    }
    // Dark again after printing, so the light colours must not stay in the dial.
    EXPECT_TRUE(isDarkBelowCap());
}

TEST_F(ZynVisualContainerTest, TheWhiteTrackOfARingIsSeenOnPaper)
{
    auto* ring = new CZynCircularProgressIndicatorImpl;
    ring->SetRect({10, 170, 10, 170});
    container.AddObject(ring);
    container.m_bVisualManagerColors = ring->m_colors.fromVisualManager = TRUE;
    container.m_brFill = CZynColor(0, 0, 0);
    CZynCircularProgressIndicatorColors colors = ring->GetColors();
    // With fill and outline empty, nothing but the track can colour the pixel that is read.
    colors.fill.Empty();
    colors.frameOutline.Empty();
    colors.trackFill = CZynBrush(CZynColor(1, 1, 1), 0.1);
    ring->SetColors(colors);
    CZynValueScope printing(container.m_bPrinting, TRUE);
    CBitmap bitmap;
    bitmap.Attach(container.CreateBitmap(control.GetGraphicsManager(), FALSE, CZynBrush(CZynColor(1, 1, 1))));
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap* old = dc.SelectObject(&bitmap);
    // Three pixels inside the left edge, on the track. White on white paper would vanish, so the
    // track needs another colour when printed.
    EXPECT_NE(dc.GetPixel(13, 90), COLORREF(RGB(255, 255, 255)));
    dc.SelectObject(old);
}

TEST_F(ZynVisualContainerTest, OnlyWhatChangedIsDrawnAgain)
{
    Bar& first = Add(10, 10);
    Bar& second = Add(10, 100);
    Settle();
    const int before = second.drawn;
    // Moves the first bar near its old place and far from the second, which begins at y 100. Its
    // counter of drawings must not go up.
    first.SetRect({20, 80, 15, 45}, TRUE);
    Settle();
    // Inside the new rectangle but outside the old one, which ended at 70 and 40.
    EXPECT_EQ(At(75, 42), Red);
    EXPECT_EQ(second.drawn, before);
}

TEST_F(ZynVisualContainerTest, ADescriptionFillsTheWindowThatThereIs)
{
    Add(20, 20);
    CString text;
    container.SaveToBuffer(text);
    // The text was saved at 300 by 200. After loading, the container has the size of the window,
    // not the saved one.
    control.SetWindowPos(nullptr, 0, 0, 350, 250, SWP_NOMOVE | SWP_NOZORDER);
    ASSERT_TRUE(container.LoadFromBuffer(text));
    EXPECT_EQ(container.m_rect, CZynRect(0, 350, 0, 250));
}

TEST_F(ZynVisualContainerTest, InEditModeGaugesAreMovedNotSet)
{
    auto* gauge = new CZynLinearGaugeImpl;
    gauge->m_bInteractive = TRUE;
    gauge->AddPointer(CZynLinearGaugePointer(CZynLinearGaugePointer::Box));
    gauge->SetRect({20, 180, 20, 80});
    gauge->SetValue(20);
    container.AddObject(gauge);
    container.SetEditMode(TRUE, 0);
    Settle();
    Drag(control, {100, 50}, {120, 60});
    EXPECT_EQ(gauge->m_rect, CZynRect(40, 200, 30, 90));
    // The drag moved the gauge by 20 and 10, while outside edit mode an interactive gauge would
    // take it for its pointer.
    EXPECT_EQ(gauge->GetDataValue(0), 20);
}

TEST_F(ZynVisualContainerTest, AHiddenObjectsWindowIsHidden)
{
    auto* edit = new CZynEditVisualObject;
    edit->SetRect({20, 140, 30, 90});
    container.AddObject(edit);
    for (const BOOL isVisible : {TRUE, FALSE, TRUE}) {
        edit->m_bVisible = isVisible;
        // m_bVisible is a plain field; the hosted window follows it with the next drawing.
        container.Redraw();
        Settle();
        EXPECT_EQ(BOOL(edit->GetEdit()->IsWindowVisible()), isVisible);
    }
}

TEST_F(ZynVisualContainerTest, AHostedWindowThatWentComesAgain)
{
    auto* edit = new CZynEditVisualObject;
    edit->SetRect({20, 140, 30, 90});
    container.AddObject(edit);
    ::DestroyWindow(edit->GetEdit()->m_hWnd);
    container.Redraw();
    Settle();
    // GetEdit is asked anew, as the window that was destroyed may have taken its object along.
    EXPECT_TRUE(edit->GetEdit() && edit->GetEdit()->IsWindowVisible());
}

TEST_F(ZynVisualContainerTest, TheBackgroundIsSeenBehindHostedControls)
{
    container.SetFillBrush(CZynBrush(CZynColor(0, 0, 1), CZynColor(1, 0, 0), ZynGradientHorizontal));
    container.Redraw();
    // One pixel inside the corner where the slider will be, taken before it is there.
    const COLORREF before = At(201, 51);
    CZynSliderCtrl slider;
    slider.m_bVisualManagerStyle = TRUE;
    slider.Create(WS_CHILD | WS_VISIBLE, CRect(200, 50, 280, 80), &control, 5);
    Settle();
    EXPECT_EQ(At(201, 51), before);
    // The gradient goes on across the slider; one colour for all of its ground would make both
    // places alike.
    EXPECT_NE(At(270, 51), before);
}

TEST_F(ZynVisualContainerTest, ScrollBarsTakeAsMuchRoomAsTheyNeedAtEachScale)
{
    Add(0, 900);
    container.EnableScrollBars(TRUE);
    Settle();
    const auto getBarRoom = [&] {
        CRect window, client;
        control.GetWindowRect(window);
        // The scroll bars lie outside the client area, so the difference of the widths is the room
        // they take.
        control.GetClientRect(client);
        return window.Width() - client.Width();
    };
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    const int room = getBarRoom();
    for (const int dpi : {192, 96}) {
        ScaleDesktop(dpi);
        // Always reckoned from the first measurement, so 96 must lead back to it; a few pixels are
        // allowed for rounding.
        EXPECT_NEAR(getBarRoom(), room * dpi / 96, 4);
    }
}

TEST_F(ZynVisualContainerTest, WhatIsSeenStaysInViewWhenTheScaleChanges)
{
    Add(0, 970);
    container.EnableScrollBars(TRUE);
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    container.ScrollTo({0, 700}, TRUE);
    // Plays the owner who enlarges the control with the resolution: 300 by 200 becomes 600 by 400
    // at 192.
    window.on[WM_DPICHANGED] = [this](HWND, WPARAM wParam, LPARAM) {
        const int dpi = LOWORD(wParam);
        control.SetWindowPos(nullptr, 0, 0, 300 * dpi / 96, 200 * dpi / 96, SWP_NOMOVE | SWP_NOZORDER);
        return 0;
    };
    for (const int dpi : {192, 96}) {
        ScaleDesktop(dpi);
        // The same content stays at the top: 700 becomes 1400 and then 700 again.
        EXPECT_EQ(container.m_ptScrollOffset, CZynPoint(0, 700.0 * dpi / 96));
    }
}

TEST_F(ZynVisualContainerTest, WhatWasEnlargedForTheDesktopGoesOnFollowingIt)
{
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    ScaleDesktop(192);
    const Bar& bar = Add(10, 20);
    const double width = bar.m_rect.Width();
    // The bar was added in unscaled units on a desktop of 192, so this doubles it once.
    CZynCommonTools::ScaleVisualContainerByDpi(&container, 0, &control);
    EXPECT_EQ(bar.m_rect.Width(), 2 * width);
    for (const int dpi : {96, 192, 96}) {
        ScaleDesktop(dpi);
        // The enlargement is remembered as belonging to 192: at 96 the bar has its first width,
        // and at 192 twice that.
        EXPECT_EQ(bar.m_rect.Width(), width * dpi / 96);
    }
}

// Its text is the user's, and it goes where the container goes.
TEST_F(ZynVisualContainerTest, AnEditBoxLivesAmongTheObjects)
{
    auto* edit = new CZynEditVisualObject;
    edit->SetRect({20, 140, 30, 90});
    container.AddObject(edit);
    Settle();
    ASSERT_TRUE(edit->GetEdit());
    HWND box = edit->GetEdit()->m_hWnd;
    Click(box, 10, 10);
    Type(u"hello");
    EXPECT_EQ(edit->GetText(), u"hello");

    edit->m_strName = u"Greeting";
    VARIANT self{}, role{};
    self.vt = VT_I4;
    BSTR name = nullptr;
    edit->get_accName(self, &name);
    edit->get_accRole(self, &role);
    EXPECT_EQ(CString(name), u"Greeting");
    EXPECT_EQ(role.lVal, ROLE_SYSTEM_TEXT);
    ::SysFreeString(name);

    Add(0, 900);
    container.EnableScrollBars(TRUE);
    container.ScrollTo({0, 10}, TRUE);
    CRect place;
    GetWindowRect(box, place);
    control.ScreenToClient(place);
    // The offset of 10 moves the box from y 30 to 20; x stays.
    EXPECT_EQ(place.TopLeft(), CPoint(20, 20));
    // One line of text needs less than the 60 pixels the object has, so the box is lower than its
    // object.
    EXPECT_LT(place.Height(), 40);

    const Picture used = TakeWindow(control).Part(CRect(0, 0, 200, 100));
    // The box would take the mouse while objects are moved, so it is hidden and the object draws a
    // likeness of it.
    container.SetEditMode(TRUE, 0);
    Settle();
    EXPECT_FALSE(IsWindowVisible(box));
    EXPECT_LT(Differences(used, TakeWindow(control).Part(CRect(0, 0, 200, 100)), 40), 200); // the caret, the focus
    Drag(control, {40, 30}, {60, 50});
    container.SetEditMode(FALSE, 0);
    Settle();
    EXPECT_TRUE(IsWindowVisible(box));
    GetWindowRect(box, place);
    control.ScreenToClient(place);
    // Moved by 20 both ways from (20, 20), still scrolled by 10.
    EXPECT_EQ(place.TopLeft(), CPoint(40, 40));
}

TEST_F(ZynVisualContainerTest, ACopyShowsTheSameAsItsOriginal)
{
    const CZynRect place{10, 290, 10, 190};
    auto* chart = new CZynChartVisualObject;
    chart->SetChartTitle(u"Sales");
    chart->SetLegendPosition(ZynLegendBottom, FALSE, FALSE);
    chart->SetColors(5);
    chart->AddChartData(3);
    chart->AddChartData(7);
    // A second axis that a series refers to: the copy needs its own axis and has to tie its own
    // series to it.
    CZynChartAxis* upper = chart->GetChartAxis(ZynAxisY)->Split(50);
    CZynChartSeries* line = chart->CreateAndAddSeries(u"Costs", {}, ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_LINE);
    line->AddDataPoint(2);
    line->AddDataPoint(4);
    line->SetRelatedAxis(upper, 1);
    auto* note = new CZynChartTextObject;
    note->m_strText = u"Note";
    note->m_coordinates = {30, 40, 30, 40};
    chart->AddChartObject(note);
    auto* cloud = new CZynTagCloud;
    cloud->Add(new CZynTagCloudElement(u"Word", 3, CZynColor(1, 0, 0)));
    cloud->Add(new CZynTagCloudElement(u"Another", 1));
    auto* map = new CZynTreeMap;
    auto* group = new CZynTreeMapGroup(CZynBrush(CZynColor(0.2, 0.4, 0.8)), u"Group");
    for (double value : {2, 5, 2})
        group->AddSubNode(new CZynTreeMapNode(value, u"Leaf"));
    map->AddGroup(group);
    auto* tiles = new CZynWinUITiles;
    tiles->SetGroupCaption(0, u"First");
    tiles->AddTile(new CZynWinUITile(u"Tile", CZynWinUITile::Wide, {}, CZynBrush(CZynColor(0.6, 0, 0))));

    const Picture empty = TakeWindow(control);
    for (CZynBaseVisualObject* object : std::initializer_list<CZynBaseVisualObject*>{chart, cloud, map, tiles}) {
        SCOPED_TRACE(object->GetRuntimeClass()->m_lpszClassName);
        object->SetRect(place);
        container.AddObject(object);
        const Picture original = TakeWindow(control);
        // Makes sure the object draws something, as two empty pictures would be equal too.
        EXPECT_GT(Differences(original, empty), 500);
        ASSERT_TRUE(container.CreateObjectCopy(object, place));
        // The original goes before the copy is drawn, so a copy that leaned on its parts would be
        // found out.
        container.RemoveObject(object, TRUE);
        control.RedrawWindow();
        EXPECT_EQ(Differences(TakeWindow(control), original), 0);
        // The copy is the one object left; without it the next round starts empty.
        container.RemoveObject(container.GetAt(0), TRUE);
    }
}

TEST_F(ZynVisualContainerTest, AnchoredObjectsFollowTheContainer)
{
    Bar& bar = Add(200, 150);
    container.EnableLayout(TRUE);
    container.m_pLayout->AddObject(&bar, CZynStaticLayout::Both, CZynStaticLayout::None);
    control.SetWindowPos(nullptr, 0, 0, 350, 240, SWP_NOMOVE | SWP_NOZORDER);
    // The window grew by 50 and 40, and an object that moves both ways goes along without growing.
    EXPECT_EQ(bar.m_rect, CZynRect(250, 310, 190, 220));

    container.SetEditMode(TRUE, ZynEditArrowKeys);
    container.Select(&bar, FALSE);
    control.SetFocus();
    Key(VK_LEFT);
    control.SetWindowPos(nullptr, 0, 0, 300, 200, SWP_NOMOVE | SWP_NOZORDER);
    // The key had put it at 249. Shrinking by 50 and 40 starts from there and gives 199 and 150,
    // not the first place.
    EXPECT_EQ(bar.m_rect, CZynRect(199, 259, 150, 180)); // where the user has put it
}

// Objects of others leave by themselves, and whatever was going on with them ends.
TEST_F(ZynVisualContainerTest, AnObjectMayGoWhileItHasTheMouse)
{
    auto guest = std::make_unique<Bar>();
    guest->SetRect({10, 100, 10, 100});
    // FALSE leaves the bar with the test, which may destroy it at any time.
    container.AddObject(guest.get(), FALSE);
    container.AddColorTheme(-1, u"Night");
    Move(control, 50, 50);
    Press();
    // Goes between press and release. The bar takes itself out of the container, and the mouse
    // events that follow must not reach it.
    guest = nullptr;
    Move(control, 60, 60);
    Release();
    EXPECT_EQ(container.GetCount(), 0);
}

}
