/*
 * Drives scroll bars that the theme draws itself, first as controls and then as the bars of an
 * edit, a list box and an open combo box. The fixture installs a theme that asks for such bars and
 * records every scroll message its host window gets, code and position side by side. MakeBar and
 * MakeEdit create the control a test needs after that, with sizes that let thumb and arrow
 * positions be worked out by hand. Mouse input then goes to these points, and the recorded codes,
 * the scroll position or a picture tell the result.
 */
#include "controls/ZynScrollBar.h"

#include "controls/ZynComboBox.h"
#include "controls/ZynEdit.h"
#include "controls/ZynListBox.h"
#include "controls/ZynNcScrollBars.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

// A theme that draws scroll bars, as the newer ones do.
class DrawingTheme : public CZynVisualManager
{
    // SetManagerClass is given a runtime class and not an object, so the theme needs one.
    DECLARE_DYNCREATE(DrawingTheme)

public:
    BOOL DrawsOwnScrollBars() override { return TRUE; }
};
IMPLEMENT_DYNCREATE(DrawingTheme, CZynVisualManager)

constexpr int Arrow = 17;

class ZynScrollBarTest : public Program
{
protected:
    ZynScrollBarTest()
    {
        CZynVisualManager::SetManagerClass(RUNTIME_CLASS(DrawingTheme));
        for (UINT message : {WM_HSCROLL, WM_VSCROLL})
            window.on[message] = [this](HWND, WPARAM wParam, LPARAM lParam) {
                codes.push_back(LOWORD(wParam));
                // The upper word is a position for SB_THUMBTRACK and SB_THUMBPOSITION; with the
                // other codes it carries none.
                positions.push_back(HIWORD(wParam));
                // The message is noted before the test's handler runs, so the record is complete
                // even if the handler destroys the bar.
                if (onScroll)
                    onScroll(HWND(lParam), LOWORD(wParam));
                return 0;
            };
    }
    ~ZynScrollBarTest() override
    {
        // A handler may have destroyed the bar already during the test.
        if (bar.m_hWnd)
            bar.DestroyWindow();
        CZynVisualManager::SetManagerClass(nullptr);
    }

    // 200 pixels long, 100 positions, a page of 20: the thumb has 33 of the 166 pixels between the arrows.
    void MakeBar(DWORD style = SBS_HORZ)
    {
        const CRect rect = style & SBS_VERT ? CRect(10, 10, 27, 210) : CRect(10, 10, 210, 27);
        bar.Create(WS_CHILD | WS_VISIBLE | style, rect, CWnd::FromHandle(window), 1);
        // With a page of 20, the last position that can be reached is 99 - 20 + 1 = 80.
        SCROLLINFO info{sizeof(info), SIF_ALL, 0, 99, 20, 0, 0};
        bar.SetScrollInfo(&info);
        Settle();
    }

    TestWindow window;
    CZynScrollBar bar;
    std::vector<int> codes, positions;
    std::function<void(HWND, int)> onScroll;
};

TEST_F(ZynScrollBarTest, TheThumbStandsWhereThePositionIs)
{
    struct Case {
        int length;
        SCROLLINFO info;
        int start, end; // of the thumb; equal: there is none
    };
    constexpr UINT size = sizeof(SCROLLINFO);
    // The first two rows: 20 of 100 positions on 166 pixels make a thumb of 33, which leaves 133
    // to travel, so position 80 begins at 17 + 133 = 150. The fourth has more positions than an
    // int can count, and half of the 149 pixels left beside the smallest thumb puts it at 92.
    const Case cases[] = {
        {200, {size, SIF_ALL, 0, 99, 20, 0, 0}, 17, 50},
        {200, {size, SIF_ALL, 0, 99, 20, 80, 0}, 150, 183},
        {200, {size, SIF_ALL, 0, 99999, 20, 0, 0}, 17, 34},                 // never shorter than an arrow
        {200, {size, SIF_ALL, -2000000000, 2000000000, 20, 0, 0}, 92, 109}, // in the middle
        {200, {size, SIF_ALL, 0, 10, 20, 0, 0}, 0, 0},                      // all is in sight
        {51, {size, SIF_ALL, 0, 99, 1, 50, 0}, 17, 34},                     // it fills its track
        {30, {size, SIF_ALL, 0, 99, 20, 0, 0}, 0, 0},                       // no room between the arrows
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.length);
        CZynScrollBarImpl impl(TRUE, TRUE);
        // The calculation needs a window handle but no scroll bar window, so the host lends its
        // own.
        impl.m_hWnd = window;
        impl.m_rectBar = CRect(0, 0, each.length, Arrow);
        const CRect thumb = impl.GetThumbRect(TRUE, each.info);
        // A thumb for a page beyond the range would cover the arrows; who draws and hits leaves it out.
        if (each.start == each.end)
            EXPECT_TRUE(thumb.IsRectEmpty() || thumb.left < Arrow || thumb.right > each.length - Arrow);
        else
            EXPECT_EQ(thumb, CRect(each.start, 0, each.end, Arrow));
    }
}

TEST_F(ZynScrollBarTest, ADragTellsThePositionOnTheWayAndAtItsEnd)
{
    MakeBar();
    int tracked = -1;
    onScroll = [&](HWND from, int code) {
        // The message has 16 bits for the position; the full value is asked from the bar while the
        // message is being handled.
        SCROLLINFO info{sizeof(info), SIF_TRACKPOS, 0, 0, 0, 0, 0};
        GetScrollInfo(from, SB_CTL, &info);
        if (code == SB_THUMBTRACK)
            tracked = info.nTrackPos;
    };
    // 30 lies on the thumb, which covers 17 to 50. The press itself already reports position 0,
    // and 133 pixels are the whole way to 80.
    Move(bar, 30, 8);
    Press();
    Move(bar, 30 + 133, 8); // as far as it goes
    EXPECT_EQ(tracked, 80);
    Release();
    EXPECT_EQ(codes, (std::vector<int>{SB_THUMBTRACK, SB_THUMBTRACK, SB_THUMBPOSITION, SB_ENDSCROLL}));
    EXPECT_EQ(positions, (std::vector<int>{0, 80, 80, 0}));
    // The handler sets no position, so it is the bar that keeps the 80.
    EXPECT_EQ(bar.GetScrollPos(), 80);

    const Picture shown = TakeWindow(bar);
    // A full repaint must give the same picture as the one the drag left behind.
    bar.RedrawWindow();
    EXPECT_EQ(Differences(shown, TakeWindow(bar)), 0) << "the thumb stays where it was left";
}

TEST_F(ZynScrollBarTest, AThumbGoesBackWhileTheMouseIsFarFromTheBar)
{
    MakeBar();
    Move(bar, 30, 8);
    Press();
    Move(bar, 100, 8);
    EXPECT_GT(positions.back(), 0);
    // At 150 pixels from where the thumb was taken the position falls back to 0, and at 149 the
    // drag is on again. Letting go while far away leaves the old position.
    Move(bar, 100, 8 + 150);
    EXPECT_EQ(positions.back(), 0);
    Move(bar, 100, 8 + 149);
    EXPECT_GT(positions.back(), 0);
    Move(bar, 100, 8 + 150);
    Release();
    EXPECT_EQ(bar.GetScrollPos(), 0);
}

TEST_F(ZynScrollBarTest, AButtonHeldFromElsewhereLightsNothing)
{
    MakeBar();
    // The button goes down over the host, so the bar must not light a part when the mouse arrives
    // with it held.
    Move(window, 100, 100);
    Press();
    Move(bar, 100, 5);
    EXPECT_EQ(bar.GetImpl().m_nHotPart, CZynScrollBarImpl::NoPart);
    Release();
}

TEST_F(ZynScrollBarTest, PagingRepeatsUntilTheThumbIsUnderTheMouse)
{
    MakeBar(SBS_VERT);
    // The handler scrolls as a program would. The thumb starts at 17 to 50 and moves about 33
    // pixels a page; after three pages it covers 117 to 150, and with it the mouse at 120.
    onScroll = [&](HWND, int code) {
        if (code == SB_PAGEDOWN)
            bar.SetScrollPos(bar.GetScrollPos() + 20);
    };
    Move(bar, 8, 120);
    Press();
    EXPECT_EQ(codes, std::vector<int>{SB_PAGEDOWN});
    Pass(3000);
    EXPECT_GT(codes.size(), 2u);
    const size_t count = codes.size();
    // The button is still down here. The count was taken before, so any message sent for the
    // cancelling or after it would fail the test.
    bar.SendMessage(WM_CANCELMODE);
    Pass(3000);
    EXPECT_EQ(codes.size(), count);
    Release();
}

TEST_F(ZynScrollBarTest, AHandlerMayDestroyTheBar)
{
    MakeBar();
    // The bar is gone before its own SB_LINEUP returns. It must not go on with the click, so no
    // SB_ENDSCROLL follows either.
    onScroll = [&](HWND from, int) { DestroyWindow(from); };
    Click(bar, 5, 8);
    EXPECT_EQ(bar.m_hWnd, nullptr);
    EXPECT_EQ(codes, std::vector<int>{SB_LINEUP});
}

TEST_F(ZynScrollBarTest, OneDragCanBeDoneByTheProgram)
{
    MakeBar();
    CRect rect;
    bar.GetWindowRect(rect);
    // This start lies 5 pixels outside the bar, so the drag is refused and nothing is sent. The
    // next one begins on the thumb and goes 30 pixels, and 30 * 80 / 133 gives 18.
    EXPECT_FALSE(bar.DoDrag(CPoint(rect.left - 5, rect.top + 5), CPoint(rect.right, rect.top + 5)));
    EXPECT_TRUE(codes.empty());
    EXPECT_TRUE(bar.DoDrag(CPoint(rect.left + 30, rect.top + 5), CPoint(rect.left + 60, rect.top + 5)));
    EXPECT_EQ(bar.GetScrollPos(), 18);
    EXPECT_EQ(codes.back(), SB_ENDSCROLL);
}

TEST_F(ZynScrollBarTest, MissingColoursComeFromTheTracks)
{
    // With just the track given, the thumb's colour is worked out from it: 204 is four fifths of
    // 255. The hot colour stays at -1, which marks it as not set.
    bar.m_Colors.clrTrack = RGB(255, 255, 255);
    bar.UpdateCustomColors();
    EXPECT_EQ(bar.m_Colors.clrThumb, RGB(204, 204, 204));
    EXPECT_EQ(bar.m_Colors.clrThumbHot, COLORREF(-1));
}

// --- A window's own bars

class ZynScrollBarTestWindow : public ZynScrollBarTest
{
protected:
    // Runs before the base class's destructor, so the edit is gone before the theme is reset.
    ~ZynScrollBarTestWindow() override { edit.DestroyWindow(); }

    // Fills the edit with far more lines than its 200 pixels can show, so there is something to
    // scroll. The style flag has to be set before the window is made.
    void MakeEdit(DWORD exStyle = 0)
    {
        edit.m_bVisualManagerStyle = TRUE;
        edit.CreateEx(exStyle, u"Edit", u"", WS_CHILD | WS_VISIBLE | ES_MULTILINE | WS_VSCROLL | ES_AUTOVSCROLL,
                      CRect(10, 10, 210, 210), CWnd::FromHandle(window), 2);
        CString text;
        for (int i = 0; i < 200; ++i)
            text += u"line\r\n";
        edit.SetWindowText(text);
        Settle();
    }
    // Takes a point of the host window; WM_NCHITTEST wants it in screen coordinates.
    int HitAt(int x, int y)
    {
        CPoint point(x, y);
        ClientToScreen(window, &point);
        return int(edit.SendMessage(WM_NCHITTEST, 0, MAKELPARAM(point.x, point.y)));
    }

    CZynEdit edit;
};

TEST_F(ZynScrollBarTestWindow, TheBarHasItsRoomOnItsSide)
{
    MakeEdit();
    CRect client;
    edit.GetClientRect(client);
    EXPECT_EQ(client.Width(), 200 - 17);
    // The edit covers 10 to 210 in the host, so its bar begins at 193 and 192 still belongs to the
    // text.
    EXPECT_EQ(HitAt(10 + 200 - 17, 100), HTVSCROLL); // the first column already
    EXPECT_EQ(HitAt(10 + 200 - 18, 100), HTCLIENT);
    edit.DestroyWindow();

    MakeEdit(WS_EX_LEFTSCROLLBAR);
    CPoint origin(0, 0);
    // With the bar on the left, the client area itself begins 17 pixels further right.
    edit.ClientToScreen(&origin);
    ScreenToClient(window, &origin);
    EXPECT_EQ(origin.x, 10 + 17);
    EXPECT_EQ(HitAt(12, 100), HTVSCROLL);
}

TEST_F(ZynScrollBarTestWindow, ItsThumbScrollsTheText)
{
    MakeEdit();
    // This is the thumb at the top of the bar, pulled down by 75 pixels. The limits below are wide
    // because the exact line depends on the height of the font.
    Move(window, 10 + 192, 10 + 25);
    Press();
    Move(window, 10 + 192, 10 + 100);
    const int middle = edit.GetFirstVisibleLine();
    EXPECT_GT(middle, 70);
    EXPECT_LT(middle, 130);
    Release();
    // Letting go must not scroll once more.
    EXPECT_EQ(edit.GetFirstVisibleLine(), middle);
    // The lower arrow takes the last 17 pixels, 183 to 200, and one short press is one line.
    Move(window, 10 + 192, 10 + 195);
    Press();
    Release();
    EXPECT_EQ(edit.GetFirstVisibleLine(), middle + 1);
}

TEST_F(ZynScrollBarTestWindow, AThinBarIsThinAgainWhenTheMouseHasClickedAndGone)
{
    // A named local lasts until the end of the test, and so the setting holds for all of it.
    const CZynValueScope hides(SystemInfo().m_bAutoHideScrollBars, TRUE);
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    MakeEdit();
    // Waits until the bar has finished changing, then takes just its 17 columns at the right edge.
    const auto look = [&] {
        Pass(700);
        return TakeWindow(edit).Part(CRect(183, 0, 200, 200));
    };
    const Picture thin = look();
    Move(window, 10 + 192, 10 + 195);
    const Picture wide = look();
    EXPECT_GT(Differences(thin, wide), 100);
    // The click is on the lower arrow and may also move the text and the thumb a little, so the
    // last picture need not equal the first one exactly.
    Click(window, 10 + 192, 10 + 195);
    Move(window, 300, 250);
    EXPECT_LT(Differences(thin, look()), 10);
}

TEST_F(ZynScrollBarTestWindow, TheBarFollowsTheKeyboard)
{
    MakeEdit();
    const Picture before = TakeWindow(edit);
    edit.SetFocus();
    Key({VK_CONTROL, VK_END});
    const CRect bar(183, 0, 200, 200);
    // The text has changed as well, so only the columns of the bar are compared.
    EXPECT_GT(Differences(before.Part(bar), TakeWindow(edit).Part(bar)), 100);
}

TEST_F(ZynScrollBarTestWindow, AnotherThemeBringsTheSystemsBarsBack)
{
    MakeEdit();
    const Picture own = TakeWindow(edit);
    CZynVisualManager::SetManagerClass(nullptr);
    // Registering the same name gives the same message number everywhere, so the edit receives the
    // one that tells of a new theme.
    edit.SendMessage(RegisterWindowMessageW(u"ZYLM_CHANGEVISUALMANAGER"));
    Settle();
    CRect client;
    edit.GetClientRect(client);
    // The room beside the text stays as wide as before; it is the look of the bar that has to
    // change.
    EXPECT_EQ(client.Width(), 200 - 17);
    const CRect bar(183, 0, 200, 200);
    EXPECT_GT(Differences(own.Part(bar), TakeWindow(edit).Part(bar)), 100);
    Move(window, 10 + 192, 10 + 195);
    Later([] { Release(); }); // the system's have a loop of their own
    Press();
    EXPECT_EQ(edit.GetFirstVisibleLine(), 1);
}

TEST_F(ZynScrollBarTest, ListsFollowTheThumb)
{
    CZynListBox list;
    list.m_bVisualManagerStyle = TRUE;
    // LBS_NOINTEGRALHEIGHT keeps the list at its full 200 pixels. Otherwise it would shrink to
    // whole items, and the points used on its bar would be off.
    list.Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | LBS_NOTIFY | LBS_NOINTEGRALHEIGHT, CRect(10, 10, 210, 210),
                CWnd::FromHandle(window), 3);
    for (int i = 0; i < 200; ++i)
        list.AddString(u"Item");
    Settle();
    Move(window, 10 + 192, 10 + 25);
    Press();
    Move(window, 10 + 192, 10 + 100);
    Release();
    EXPECT_GT(list.GetTopIndex(), 70);
    EXPECT_LT(list.GetTopIndex(), 130);
    // Pressing and dragging on the bar must not select an item.
    EXPECT_EQ(list.GetCurSel(), -1);
    list.DestroyWindow();
}

TEST_F(ZynScrollBarTest, AnOpenComboScrollsAndStaysOpen)
{
    CZynComboBox combo;
    combo.m_bVisualManagerStyle = TRUE;
    combo.Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS,
                 CRect(10, 10, 210, 160), CWnd::FromHandle(window), 4);
    for (int i = 0; i < 200; ++i)
        combo.AddString(u"Item");
    combo.ShowDropDown();
    COMBOBOXINFO info{sizeof(info)};
    // The open list is a window of its own, not a child at a known place, so its handle is asked
    // for and its screen rectangle used for the mouse.
    GetComboBoxInfo(combo, &info);
    CRect rect;
    GetWindowRect(info.hwndList, rect);
    const int x = rect.right - 10;
    Move(nullptr, x, rect.top + 25);
    Press();
    Move(nullptr, x, rect.CenterPoint().y);
    Release();
    const int top = combo.GetTopIndex();
    EXPECT_GT(top, 60);
    EXPECT_LT(top, 110);
    // The lower arrow scrolls by one. The list must stay open and choose nothing, although the
    // click is outside the combo's own window.
    Click(nullptr, x, rect.bottom - 8);
    EXPECT_EQ(combo.GetTopIndex(), top + 1);
    EXPECT_TRUE(combo.GetDroppedState());
    EXPECT_EQ(combo.GetCurSel(), -1);
    // A click on the first visible row does choose and close. After that one line, the row is top
    // + 1.
    Click(nullptr, rect.left + 20, rect.top + 10);
    EXPECT_FALSE(combo.GetDroppedState());
    EXPECT_EQ(combo.GetCurSel(), top + 1);
    combo.DestroyWindow();
}

}
