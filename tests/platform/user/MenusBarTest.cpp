/*
 * Works a window's menu bar with mouse and keys and checks which command comes out. A test takes
 * places from GetMenuItemRect, sends input, and reads the latest WM_COMMAND that the window has
 * recorded. A click or key that opens a menu does not come back until the menu has closed, so
 * whatever is meant for the open menu is queued with test::Later before it.
 */
#include "support/Support.h"

class MenusBarTest : public testing::Test
{
protected:
    void SetUp() override
    {
        AppendMenuW(m_file, MF_STRING, 11, u"&New");
        AppendMenuW(m_edit, MF_STRING, 21, u"&Copy");
        AppendMenuW(m_bar, MF_POPUP, UINT_PTR(m_file), u"&File");
        AppendMenuW(m_bar, MF_POPUP, UINT_PTR(m_edit), u"&Edit");
        AppendMenuW(m_bar, MF_STRING, 30, u"&Help");
        SetMenu(m_window, m_bar);
        test::Settle();
    }
    POINT Item(int index)
    {
        RECT rect{};
        EXPECT_TRUE(GetMenuItemRect(m_window, m_bar, UINT(index), &rect));
        return {(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
    }
    // Gives 0 when no WM_COMMAND is on record. The records pile up from step to step until a test
    // clears them.
    int Command() const { return m_window.Last(WM_COMMAND) ? int(m_window.Last(WM_COMMAND)->wParam) : 0; }

    test::TestWindow m_window;
    HMENU m_bar = CreateMenu(), m_file = CreatePopupMenu(), m_edit = CreatePopupMenu();
};

TEST_F(MenusBarTest, TheMouseOpensAndChangesMenus)
{
    RECT client{}, first{};
    GetClientRect(m_window, &client);
    MapWindowPoints(m_window, nullptr, reinterpret_cast<POINT*>(&client), 2);
    GetMenuItemRect(m_window, m_bar, 0, &first);
    EXPECT_EQ(first.bottom, client.top) << "right above the client area";

    POINT file = Item(0), edit = Item(1), help = Item(2);
    test::Later([&] { test::Move(nullptr, edit.x, edit.y); });
    test::Later([&] {
        RECT copy{};
        // Without a window the call finds an item only in a menu that is open, so this also proves
        // that moving from File to Edit was enough to change menus.
        ASSERT_TRUE(GetMenuItemRect(nullptr, m_edit, 0, &copy));
        RECT word{};
        GetMenuItemRect(m_window, m_bar, 1, &word);
        EXPECT_GE(copy.left, word.left);
        EXPECT_LE(copy.left, word.left + 5) << "below its word";
        EXPECT_GE(copy.top, word.bottom);
        test::Click(nullptr, copy.left + 5, copy.top + 5);
    });
    test::Click(nullptr, file.x, file.y);
    EXPECT_EQ(Command(), 21);
    test::Click(nullptr, help.x, help.y);
    EXPECT_EQ(Command(), 30);
    // A click opens, the next one closes.
    test::Later([&] { test::Click(nullptr, file.x, file.y); });
    test::Click(nullptr, file.x, file.y);
    EXPECT_FALSE(GetCapture());
}

TEST_F(MenusBarTest, ASunkenEdgeBeginsBelowIt)
{
    const POINT before = Item(0);
    SetWindowLongPtrW(m_window, GWL_EXSTYLE, GetWindowLongPtrW(m_window, GWL_EXSTYLE) | WS_EX_CLIENTEDGE);
    SetWindowPos(m_window, nullptr, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_FRAMECHANGED);
    EXPECT_EQ(Item(0).x, before.x);
    EXPECT_EQ(Item(0).y, before.y);
}

TEST_F(MenusBarTest, PicturesAreShownWithTheirBlack)
{
    HDC screen = GetDC(nullptr), dc = CreateCompatibleDC(screen);
    HBITMAP picture = CreateCompatibleBitmap(screen, 40, 12);
    HGDIOBJ old = SelectObject(dc, picture);
    RECT whole{0, 0, 40, 12};
    FillRect(dc, &whole, HBRUSH(GetStockObject(BLACK_BRUSH)));
    // A bitmap can be selected into one device context at a time, so it must leave this one before
    // the menu can draw it.
    SelectObject(dc, old);
    DeleteDC(dc);
    ReleaseDC(nullptr, screen);
    AppendMenuW(m_bar, MF_BITMAP, 31, reinterpret_cast<LPCWSTR>(picture));
    DrawMenuBar(m_window);
    test::Settle();
    EXPECT_EQ(test::TakeScreen().At(Item(3).x, Item(3).y), RGB(0, 0, 0));
    // The menu does not own its bitmap, so the test deletes it.
    DeleteObject(picture);
}

TEST_F(MenusBarTest, KeysSelectTheFirstItemOfWhatTheyOpen)
{
    test::Later([] { test::Key(VK_RETURN); });
    test::Key({VK_MENU, 'F'});
    EXPECT_EQ(Command(), 11);
    test::Later([] { test::Key(VK_RIGHT); });
    test::Later([] { test::Key(VK_RETURN); });
    test::Key({VK_MENU, 'F'});
    EXPECT_EQ(Command(), 21);
}

TEST_F(MenusBarTest, KeysOpenAndWalk)
{
    struct Case {
        // The inner lists are keys held together, the outer list is the strokes one after the
        // other.
        std::vector<std::vector<int>> keys;
        int command;
    };
    for (const Case& entry :
         {Case{{{VK_MENU, 'F'}, {VK_RIGHT}, {VK_DOWN}, {VK_RETURN}}, 21},
          Case{{{VK_MENU}, {VK_RIGHT}, {VK_RIGHT}, {VK_RETURN}}, 30}, Case{{{VK_MENU}, {'F'}, {'N'}}, 11},
          Case{{{VK_F10}, {VK_LEFT}, {'E'}, {'C'}}, 21}, Case{{{VK_MENU}, {VK_ESCAPE}}, 0}}) {
        // Otherwise the last case, which expects 0, would find the command of the case before it.
        m_window.records.clear();
        test::Later([&] {
            // Starts at 1 because the first stroke is sent below and enters the menu. In the
            // fourth case F10 marks File, Left goes round to Help, E opens Edit and C chooses
            // Copy, which is 21.
            for (size_t index = 1; index < entry.keys.size(); ++index)
                test::Key(entry.keys[index]);
        });
        test::Key(entry.keys[0]);
        EXPECT_EQ(Command(), entry.command);
    }
}
