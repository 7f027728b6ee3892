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
    HBITMAP bitmap = CreateCompatibleBitmap(screen, client.right, client.bottom);
    HGDIOBJ old = SelectObject(dc, bitmap);
    FillRect(dc, &client, GetSysColorBrush(COLOR_WINDOW));
    SendMessageW(control, WM_PRINTCLIENT, reinterpret_cast<WPARAM>(dc), PRF_CLIENT | PRF_ERASEBKGND);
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
        EXPECT_FALSE(std::ranges::all_of(painted.pixels, isFirst));
    }
}
