/*
 * Checks painting by comparing pictures pixel by pixel. A test takes a reference picture, changes
 * the control or its parent, often back to where it began, and expects no difference, so leftovers
 * and double painting show up. Print lets a control draw into a bitmap, while ClientOf takes its
 * client area from the screen. Pending painting has to be finished before a picture is taken. A
 * few tests check geometry or input instead.
 */
#include "platform/controls/ControlHost.h"

using namespace test;

namespace
{

// What the control draws into a device context of somebody else.
Picture Print(HWND control)
{
    RECT client{};
    GetClientRect(control, &client);
    HDC screen = GetDC(nullptr), dc = CreateCompatibleDC(screen);
    // Made for the screen, because a new memory context holds a monochrome bitmap and would give
    // one of the same kind.
    HBITMAP bitmap = CreateCompatibleBitmap(screen, client.right, client.bottom);
    HGDIOBJ old = SelectObject(dc, bitmap);
    // Gives a known ground to whatever the control leaves unpainted.
    FillRect(dc, &client, GetSysColorBrush(COLOR_WINDOW));
    SendMessageW(control, WM_PRINTCLIENT, reinterpret_cast<WPARAM>(dc), PRF_CLIENT | PRF_ERASEBKGND);
    // The pixels are read while the bitmap is still selected; then the old one goes back, since a
    // selected bitmap can't be deleted.
    Picture picture = TakeDC(dc, client.right, client.bottom);
    SelectObject(dc, old);
    DeleteObject(bitmap);
    DeleteDC(dc);
    ReleaseDC(nullptr, screen);
    return picture;
}

Picture ClientOf(HWND control)
{
    RECT client{};
    GetClientRect(control, &client);
    // Two points are one rectangle: both corners go from client to screen coordinates.
    MapWindowPoints(control, nullptr, reinterpret_cast<POINT*>(&client), 2);
    return TakeArea(client);
}

}

TEST(PaintingTest, PrintedControlsLookLikePaintedOnes)
{
    struct Case {
        const char16_t* className;
        DWORD style;
    };
    const Case cases[] = {{u"Button", BS_PUSHBUTTON}, {u"Button", BS_AUTOCHECKBOX},    {u"Button", BS_AUTORADIOBUTTON},
                          {u"Static", SS_CENTER},     {u"Edit", ES_MULTILINE},         {u"Edit", WS_BORDER},
                          {u"ListBox", WS_VSCROLL},   {u"ComboBox", CBS_DROPDOWNLIST}, {u"ScrollBar", SBS_HORZ}};
    for (const Case& each : cases) {
        SCOPED_TRACE(&each - cases);
        ControlHost host(each.className, each.style, {20, 20, 180, 80}, u"Some text");
        // These go to every class in the table; those that don't know a message ignore it.
        host.Send(LB_ADDSTRING, 0, u"One");
        host.Send(CB_ADDSTRING, 0, u"One");
        host.Send(CB_SETCURSEL, 0);
        if (each.style == BS_AUTOCHECKBOX)
            host.Send(BM_SETCHECK, BST_CHECKED);
        Settle();
        Picture painted = ClientOf(host.control), printed = Print(host.control);
        EXPECT_EQ(Differences(painted, printed), 0);
        // And it isn't an empty one.
        auto isFirst = [&](std::uint32_t pixel) { return pixel == painted.pixels[0]; };
        // Two blank pictures would match as well, so some pixel has to differ from the top left
        // one.
        EXPECT_FALSE(std::ranges::all_of(painted.pixels, isFirst));
    }
}

TEST(PaintingTest, ListsAndTreesDontPaintOverThemselves)
{
    struct Case {
        const char* name;
        // Does one thing that makes the control repaint itself, in part or as a whole.
        void (*change)(ControlHost& host);
    };
    const Case cases[] = {
        {"sorted",
         [](ControlHost& host) {
             host.Send(LVM_SORTITEMS, 0, LPARAM(+[](LPARAM a, LPARAM b, LPARAM) -> int {
                           // Larger data go first, so "Item D" comes to the top and every row gets
                           // another text.
                           return a < b ? 1 : a > b ? -1 : 0;
                       }));
         }},
        {"focus comes", [](ControlHost& host) { SetFocus(host.control); }},
        {"disabled", [](ControlHost& host) { EnableWindow(host.control, FALSE); }},
        {"repainted without erasing", [](ControlHost& host) { InvalidateRect(host.control, nullptr, FALSE); }},
        {"another ground", [](ControlHost& host) { host.Send(LVM_SETBKCOLOR, 0, RGB(200, 220, 255)); }},
    };
    for (const char16_t* className : {u"SysListView32", u"SysTreeView32"}) {
        bool isList = className == std::u16string_view(u"SysListView32");
        for (const Case& each : cases) {
            SCOPED_TRACE(std::string(each.name) + (isList ? ", list" : ", tree"));
            ControlHost host(className, isList ? LVS_LIST | WS_BORDER : TVS_HASLINES | WS_BORDER, {20, 20, 220, 180});
            // Counts with the last letter of the text itself, from A to D, which makes four items
            // with indexes 0 to 3.
            for (char16_t text[] = u"Item A"; text[5] < u'E'; ++text[5]) {
                LVITEM item{};
                item.mask = LVIF_TEXT | LVIF_PARAM;
                item.iItem = text[5] - u'A';
                item.lParam = text[5];
                item.pszText = text;
                TVINSERTSTRUCT node{};
                node.item.mask = TVIF_TEXT;
                node.item.pszText = text;
                if (isList)
                    host.Send(LVM_INSERTITEMW, 0, LPARAM(&item));
                else
                    host.Send(TVM_INSERTITEMW, 0, LPARAM(&node));
            }
            Settle();
            // A tree doesn't know the list's sort message, so that case is left to the list.
            if (isList || each.name != std::string_view("sorted"))
                each.change(host);
            Settle();
            Picture seen = ClientOf(host.control);
            // Erases and paints everything anew at once. If the change had left old pixels, or
            // drawn smoothed letters twice, this picture would differ from the one before.
            RedrawWindow(host.control, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
            EXPECT_EQ(Differences(seen, ClientOf(host.control)), 0);
        }
    }
}

TEST(PaintingTest, AGroupKeepsItsPlaceCleanWhereTheParentLeavesItOut)
{
    // With WS_CLIPCHILDREN the parent doesn't erase beneath the group, so the group has to clear
    // away its own old frame and title.
    TestWindow window(WS_OVERLAPPEDWINDOW | WS_VISIBLE | WS_CLIPCHILDREN);
    HWND group = CreateWindowExW(0, u"Button", u"Group", WS_CHILD | WS_VISIBLE | BS_GROUPBOX, 20, 20, 200, 120, window,
                                 nullptr, nullptr, nullptr);
    // A sibling that lies within the frame, not a child of the group, so the group's painting
    // could cover it.
    CreateWindowExW(0, u"Button", u"Inside", WS_CHILD | WS_VISIBLE, 40, 50, 80, 24, window, nullptr, nullptr, nullptr);
    Settle();
    const Picture fresh = TakeWindow(window);
    SetWindowTextW(group, u"A much longer title");
    // Longer title and smaller frame, then both back: remains of either would show against the
    // first picture.
    SetWindowPos(group, nullptr, 0, 0, 130, 90, SWP_NOMOVE | SWP_NOZORDER);
    Settle();
    SetWindowTextW(group, u"Group");
    SetWindowPos(group, nullptr, 0, 0, 200, 120, SWP_NOMOVE | SWP_NOZORDER);
    Settle();
    EXPECT_EQ(Differences(fresh, TakeWindow(window)), 0);
    // Without erasing, smoothed letters drawn over themselves would get darker.
    InvalidateRect(group, nullptr, FALSE);
    Settle();
    EXPECT_EQ(Differences(fresh, TakeWindow(window)), 0) << "its title is painted over itself";

    window.on[WM_CTLCOLORSTATIC] = [](HWND, WPARAM, LPARAM) {
        // An empty brush gives the group no colour to clear its inside with, and the button there
        // must not suffer from that.
        return reinterpret_cast<LRESULT>(GetStockObject(NULL_BRUSH));
    };
    InvalidateRect(group, nullptr, TRUE);
    Settle();
    EXPECT_EQ(Differences(fresh, TakeWindow(window)), 0) << "what stands in it stays";
}

TEST(PaintingTest, BesideALineTheParentIsSeen)
{
    TestWindow parent(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, {0, 0, 100, 50});
    parent.on[WM_ERASEBKGND] = [](HWND window, WPARAM dc, LPARAM) -> LRESULT {
        RECT client;
        GetClientRect(window, &client);
        // FillRect returns nonzero, which also tells the caller that the ground has been erased.
        return FillRect(HDC(dc), &client, GetSysColorBrush(COLOR_3DFACE));
    };
    CreateWindowExW(0, u"Static", u"", WS_CHILD | WS_VISIBLE | SS_ETCHEDHORZ, 10, 10, 80, 2, parent, nullptr, nullptr,
                    nullptr);
    Settle();
    const Picture picture = TakeWindow(parent);
    // The line covers rows 10 and 11. The upper one must stand out from the ground, taken at row
    // 20, and the lower one must equal it.
    EXPECT_NE(picture.At(50, 10), picture.At(50, 20));
    EXPECT_EQ(picture.At(50, 11), picture.At(50, 20));
}

TEST(PaintingTest, TransparentLabelsStandOnTheirParentsGround)
{
    // Tried with and without WS_CLIPCHILDREN, as this decides whether the parent paints beneath
    // its label.
    for (DWORD style : {0u, unsigned(WS_CLIPCHILDREN)})
        for (const char16_t* className : {u"Static", u"Button"}) {
            TestWindow window(WS_OVERLAPPEDWINDOW | style);
            window.on[WM_CTLCOLORSTATIC] = [](HWND, WPARAM dc, LPARAM) {
                // The letters are drawn without a ground and the brush is empty, so old text goes
                // away only if the parent's ground is brought back.
                SetBkMode(reinterpret_cast<HDC>(dc), TRANSPARENT);
                return reinterpret_cast<LRESULT>(GetStockObject(NULL_BRUSH));
            };
            // Tells the classes apart by their first letter: "Button" becomes a check box,
            // "Static" a plain label.
            const DWORD type = *className == u'B' ? BS_AUTOCHECKBOX : SS_LEFT;
            HWND label = CreateWindowExW(0, className, u"Label", WS_CHILD | WS_VISIBLE | type, 20, 60, 200, 20, window,
                                         nullptr, nullptr, nullptr);
            ShowWindow(window, SW_SHOW);
            Settle();
            const Picture fresh = TakeWindow(window);
            SetWindowTextW(label, u"Another text");
            Settle();
            SetWindowTextW(label, u"Label");
            // Greying the label and enabling it again repaints the text twice in different
            // colours; traces of the grey would be found below.
            EnableWindow(label, FALSE);
            Settle();
            EnableWindow(label, TRUE);
            Settle();
            EXPECT_EQ(Differences(fresh, TakeWindow(window)), 0) << style;
        }
}

TEST(PaintingTest, AParentMaySetItsLabelsWhileItPaints)
{
    TestWindow window(WS_OVERLAPPEDWINDOW);
    window.on[WM_CTLCOLORSTATIC] = [](HWND, WPARAM, LPARAM) {
        return reinterpret_cast<LRESULT>(GetStockObject(NULL_BRUSH));
    };
    HWND label = CreateWindowExW(0, u"Static", u"Label", WS_CHILD | WS_VISIBLE, 20, 60, 200, 20, window, nullptr,
                                 nullptr, nullptr);
    // A limit that ends the repainting if it feeds itself, so the test fails instead of running
    // forever.
    constexpr int Many = 50;
    int paints = 0;
    window.on[WM_PAINT] = [&](HWND parent, WPARAM wParam, LPARAM lParam) {
        // The default handling marks the window as painted. Whatever the new label text
        // invalidates afterwards therefore asks for another paint.
        const LRESULT result = DefWindowProcW(parent, WM_PAINT, wParam, lParam);
        if (++paints < Many)
            SetWindowTextW(label, u"Ready");
        return result;
    };
    ShowWindow(window, SW_SHOW);
    Settle();
    InvalidateRect(window, nullptr, TRUE); // the label is known to be transparent now
    Settle();
    // Reaching the limit would mean that each setting of the label has called for the next paint.
    EXPECT_LT(paints, Many);
}

TEST(PaintingTest, TabsMoveToTheSideThatTheirNewStyleNames)
{
    ControlHost tabs(u"SysTabControl32", 0, {20, 20, 300, 200});
    TCITEM item{};
    tabs.Send(TCM_INSERTITEMW, 0, LPARAM(&item));
    // Changes the style of a control that already has its tab, so the tab must be placed anew.
    SetWindowLongPtrW(tabs.control, GWL_STYLE, GetWindowLongPtrW(tabs.control, GWL_STYLE) | TCS_BOTTOM);
    RECT tab{};
    tabs.Send(TCM_GETITEMRECT, 0, LPARAM(&tab));
    // The control is 180 pixels high, so a tab that begins below 100 is at the bottom.
    EXPECT_GT(tab.top, 100);
}

TEST(PaintingTest, ATabControlWithoutTabsOrRoomStandsTheMouse)
{
    // Only 4 pixels wide and 40 high, and without a tab, so there is nothing under the mouse to
    // find.
    ControlHost tabs(u"SysTabControl32", 0, {20, 20, 24, 60});
    Move(tabs.control, 1, 1);
    EXPECT_EQ(tabs.Send(TCM_GETCURSEL), -1);
}

TEST(PaintingTest, ControlsThatLieOverTheTabsPageCanBeSeenAndUsed)
{
    ControlHost tabs(u"SysTabControl32", 0, {20, 20, 300, 200});
    TCITEM item{};
    item.mask = TCIF_TEXT;
    for (const char16_t* text : {u"One", u"Two"}) {
        item.pszText = const_cast<LPWSTR>(text);
        tabs.Send(TCM_INSERTITEMW, 9, LPARAM(&item));
    }
    // A child of the same parent as the tab control, placed where the tab's page is.
    HWND box = CreateWindowExW(0, u"Button", u"Box", WS_CHILD | WS_VISIBLE | BS_AUTOCHECKBOX, 60, 80, 100, 20,
                               GetParent(tabs.control), nullptr, nullptr, nullptr);
    Settle();
    RECT place{};
    GetWindowRect(box, &place);
    // Screen coordinates and no window, so the click goes to whatever is on top there and not
    // straight to the box.
    Click(nullptr, place.left + 9, place.top + 9);
    EXPECT_EQ(SendMessageW(box, BM_GETCHECK, 0, 0), BST_CHECKED);
    // Takes the focus off the box before the first picture; otherwise its focus mark would vanish
    // between the two and count as a difference.
    SetFocus(GetParent(tabs.control));
    Settle();
    const Picture before = TakeArea(place);
    SetFocus(tabs.control);
    // Focus and page change both make the tab control repaint, which must not touch the box.
    tabs.Send(TCM_SETCURSEL, 1);
    Settle();
    EXPECT_EQ(Differences(TakeArea(place), before), 0);
}

// At 200 percent, a label of one line has 30 pixels for letters of 32.
TEST(PaintingTest, LabelsOfALineShowTheLowerEndsOfTheirLetters)
{
    LOGFONT look{};
    look.lfHeight = -24;
    // Copies at most 31 characters, and the zeroed structure supplies the terminator.
    std::u16string(u"Segoe UI").copy(look.lfFaceName, LF_FACESIZE - 1);
    HFONT font = CreateFontIndirectW(&look);
    // Counts the pixel rows that hold anything other than the colour of the top left corner.
    auto inkedRows = [&](LONG height) {
        ControlHost host(u"Static", SS_LEFT, {20, 20, 180, 20 + height}, u"Height");
        host.Send(WM_SETFONT, WPARAM(font), TRUE);
        Settle();
        const Picture picture = ClientOf(host.control);
        int rows = 0;
        for (LONG y = 0; y < height; ++y) {
            // The control is 160 pixels wide, from 20 to 180, so row 3 begins at pixel 480.
            auto row = std::span(picture.pixels).subspan(size_t(y) * 160, 160);
            rows += std::ranges::any_of(row, [&](std::uint32_t pixel) { return pixel != picture.pixels[0]; });
        }
        return rows;
    };
    // A height of 60 has room for whole letters. If 30 cut off the end of the "g", fewer rows
    // would be inked.
    EXPECT_EQ(inkedRows(30), inkedRows(60));
    DeleteObject(font);
}
