/*
 * Opens popup menus with TrackPopupMenu and checks how mouse, keys and events from outside end
 * them. That call returns only after the menu has closed, so the tests queue their actions with
 * test::Later and call it afterwards, mostly through Track. The queued steps ask the open menu for
 * the places of its items, which do not exist earlier. The fixture shares one owner window and one
 * menu with a submenu among the helpers.
 */
#include "support/Support.h"

#include "platform/host/MemoryDesktop.h"

// A menu with "&Open" (1), "&Close" (2, gray), a line, "&More" > ("&First" (11), "&Second" (12)), "&Quit" (4).
class MenusTrackingTest : public testing::Test
{
protected:
    void SetUp() override
    {
        AppendMenuW(m_menu, MF_STRING, 1, u"&Open\tCtrl+O");
        AppendMenuW(m_menu, MF_STRING | MF_GRAYED, 2, u"&Close");
        AppendMenuW(m_menu, MF_SEPARATOR, 0, nullptr);
        AppendMenuW(m_more, MF_STRING, 11, u"&First");
        AppendMenuW(m_more, MF_STRING, 12, u"&Second");
        AppendMenuW(m_menu, MF_POPUP, UINT_PTR(m_more), u"&More");
        AppendMenuW(m_menu, MF_STRING, 4, u"&Quit");
        // Taken after the menus are built, so a later difference can only come from what tracking
        // left behind.
        m_alive = test::Left();
    }
    // Takes m_more along, which hangs in m_menu as a submenu.
    void TearDown() override { DestroyMenu(m_menu); }

    // With TPM_RETURNCMD the result is the id of the chosen item, or 0 when the menu ended without
    // a choice.
    int Track(UINT flags = TPM_RETURNCMD, POINT at = {300, 200})
    {
        int result = TrackPopupMenu(m_menu, flags, at.x, at.y, 0, m_owner, nullptr);
        test::Settle(); // the key that ended it is released
        return result;
    }
    static POINT Middle(HMENU menu, UINT position)
    {
        RECT rect{};
        EXPECT_TRUE(GetMenuItemRect(nullptr, menu, position, &rect));
        return {(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
    }
    static void ClickItem(HMENU menu, UINT position, int button = VK_LBUTTON)
    {
        POINT point = Middle(menu, position);
        test::Click(nullptr, point.x, point.y, button);
    }
    // An item has a rectangle on the screen only while its menu is shown, so the call's success is
    // the answer.
    static bool IsOpen(HMENU menu)
    {
        RECT rect;
        return GetMenuItemRect(nullptr, menu, 0, &rect);
    }

    test::TestWindow m_owner{WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 700, 500}};
    HMENU m_menu = CreatePopupMenu();
    HMENU m_more = CreatePopupMenu();
    std::string m_alive;
};

TEST_F(MenusTrackingTest, TheMouseChoosesAlsoInSubmenus)
{
    test::Later([&] { ClickItem(m_menu, 1); });
    test::Later([&] { EXPECT_TRUE(IsOpen(m_menu)) << "a gray item chooses nothing"; });
    test::Later([&] {
        POINT point = Middle(m_menu, 3);
        test::Move(nullptr, point.x, point.y);
    });
    // Resting on the item opens the submenu after a delay, so the step first finds it closed and
    // then lets enough time pass for the next step to click in it.
    test::Later([&] {
        EXPECT_FALSE(IsOpen(m_more)) << "not at once";
        test::Pass(450);
    });
    test::Later([&] { ClickItem(m_more, 1); });
    EXPECT_EQ(Track(), 12);
    EXPECT_FALSE(IsOpen(m_menu));
    EXPECT_EQ(m_owner.Count(WM_COMMAND), 0) << "the caller gets the answer, nobody else";
    EXPECT_EQ(test::Left(), m_alive);
}

TEST_F(MenusTrackingTest, KeysWalkAndChoose)
{
    struct Case {
        std::vector<int> keys;
        int result;
    };
    // Gray items can be marked, the line cannot: in the third case three steps down go over Open
    // and Close to More, Right opens it with First marked, and one more step gives 12. In the case
    // with C, Enter does nothing on the gray item, so it takes Escape to end the menu with 0.
    for (const Case& entry : {
             Case{{VK_DOWN, VK_RETURN}, 1},
             Case{{VK_UP, VK_RETURN}, 4},
             Case{{VK_DOWN, VK_DOWN, VK_DOWN, VK_RIGHT, VK_DOWN, VK_RETURN}, 12},
             Case{{'M', 'F'}, 11},
             Case{{VK_END, VK_UP, VK_RIGHT, VK_LEFT, VK_DOWN, VK_RETURN}, 4},
             Case{{'M', VK_ESCAPE, 'Q'}, 4},
             Case{{'C', VK_RETURN, VK_ESCAPE}, 0},
             Case{{VK_MENU}, 0},
         }) {
        test::Later([&] {
            for (int key : entry.keys)
                test::Key(key);
        });
        EXPECT_EQ(Track(), entry.result) << "first key " << entry.keys[0];
        EXPECT_EQ(m_owner.Count(WM_CHAR), 0) << "the owner sees none of them";
    }
}

TEST_F(MenusTrackingTest, KeysWalkBetweenColumns)
{
    HMENU menu = CreatePopupMenu();
    // The break before 4 makes two columns, 1 to 3 and 4 to 6. Left and Right keep the row: from 2
    // to 5, and from 6 to 3.
    for (UINT id = 1; id <= 6; ++id)
        AppendMenuW(menu, MF_STRING | (id == 4 ? UINT(MF_MENUBARBREAK) : 0), id, u"Item");
    for (const auto& [keys, result] : {std::pair(std::vector<int>{VK_DOWN, VK_DOWN, VK_RIGHT, VK_RETURN}, 5),
                                       std::pair(std::vector<int>{VK_END, VK_LEFT, VK_RETURN}, 3)}) {
        test::Later([&] {
            for (int key : keys)
                test::Key(key);
        });
        EXPECT_EQ(TrackPopupMenu(menu, TPM_RETURNCMD, 300, 300, 0, m_owner, nullptr), result);
    }
    DestroyMenu(menu);
}

TEST_F(MenusTrackingTest, LettersOfAllLanguagesChoose)
{
    HMENU menu = CreatePopupMenu();
    AppendMenuW(menu, MF_STRING, 1, u"&Öffnen");
    // Without an & the first letter of the text counts.
    AppendMenuW(menu, MF_STRING, 2, u"Über");
    for (auto [typed, result] : {std::pair(u'ö', 1), std::pair(u'Ö', 1), std::pair(u'ü', 2)}) {
        // Posted as characters, because test::Key takes key codes and these letters depend on the
        // keyboard layout.
        test::Later([&] { PostMessageW(m_owner, WM_CHAR, typed, 0); });
        EXPECT_EQ(TrackPopupMenu(menu, TPM_RETURNCMD, 300, 300, 0, m_owner, nullptr), result);
    }
    DestroyMenu(menu);
}

TEST_F(MenusTrackingTest, TellsItsOwnerEachStep)
{
    std::vector<std::pair<WORD, WORD>> selected; // item, flags
    m_owner.on[WM_MENUSELECT] = [&](HWND, WPARAM wParam, LPARAM) {
        selected.emplace_back(LOWORD(wParam), HIWORD(wParam));
        return 0;
    };
    // The message comes before the submenu is shown, so an item added here already takes part. Its
    // low word is the submenu's place in the parent, 3 for More.
    m_owner.on[WM_INITMENUPOPUP] = [&](HWND, WPARAM menu, LPARAM position) {
        if (reinterpret_cast<HMENU>(menu) == m_more) {
            EXPECT_EQ(LOWORD(position), 3);
            AppendMenuW(m_more, MF_STRING, 13, u"&Third"); // filled when it is needed
        }
        return 0;
    };
    m_owner.records.clear();
    // M opens the submenu with First marked. T can only find Third if the item added by the
    // handler is there.
    test::Later([&] {
        test::Key('M');
        test::Key('T');
    });
    // Without TPM_RETURNCMD the choice reaches the owner as WM_COMMAND, and only after the menu
    // loop has ended.
    EXPECT_EQ(Track(0), TRUE);
    test::Settle();
    // The two messages of each kind belong to m_menu and m_more.
    EXPECT_EQ(m_owner.Order(
                  {WM_ENTERMENULOOP, WM_INITMENU, WM_INITMENUPOPUP, WM_UNINITMENUPOPUP, WM_EXITMENULOOP, WM_COMMAND}),
              (std::vector<UINT>{WM_ENTERMENULOOP, WM_INITMENU, WM_INITMENUPOPUP, WM_INITMENUPOPUP, WM_UNINITMENUPOPUP,
                                 WM_UNINITMENUPOPUP, WM_EXITMENULOOP, WM_COMMAND}));
    EXPECT_EQ(m_owner.Last(WM_COMMAND)->wParam, 13u);
    ASSERT_EQ(selected.size(), 4u);
    EXPECT_EQ(selected[0].first, 3) << "a submenu by its place";
    EXPECT_TRUE(selected[0].second & MF_POPUP);
    EXPECT_EQ(selected[1].first, 11);
    EXPECT_EQ(selected[2].first, 13);
    // Item 0 with all flags set tells the owner that the menu is closed.
    EXPECT_EQ(selected[3], (std::pair<WORD, WORD>(0, 0xFFFF)));

    m_owner.records.clear();
    test::Later([] { test::Key('Q'); });
    EXPECT_EQ(Track(TPM_NONOTIFY | TPM_RETURNCMD), 4);
    EXPECT_EQ(m_owner.Count(WM_INITMENUPOPUP) + m_owner.Count(WM_MENUSELECT), 0);
}

TEST_F(MenusTrackingTest, UnknownLettersGoToTheOwner)
{
    m_owner.on[WM_MENUCHAR] = [&](HWND, WPARAM wParam, LPARAM menu) -> LRESULT {
        EXPECT_EQ(reinterpret_cast<HMENU>(menu), m_menu);
        // The high word of the answer says what to do, the low word names the item by its place.
        // Place 4 is Quit, whose id happens to be 4 as well. The X key arrives as a small letter
        // because Shift is not down.
        return LOWORD(wParam) == u'x' ? MAKELRESULT(4, MNC_EXECUTE) : MAKELRESULT(0, MNC_CLOSE);
    };
    test::Later([] { test::Key('X'); });
    EXPECT_EQ(Track(), 4);
    test::Later([] { test::Key('Z'); });
    EXPECT_EQ(Track(), 0);
}

TEST_F(MenusTrackingTest, EndsByWhateverComesFromOutside)
{
    // A click beside it still reaches what lies there.
    int presses = 0;
    m_owner.on[WM_LBUTTONDOWN] = [&](HWND, WPARAM, LPARAM) { return ++presses; };
    test::Later([&] { test::Click(m_owner, 5, 5); });
    EXPECT_EQ(Track(), 0);
    test::Settle();
    EXPECT_EQ(presses, 1);

    test::Later([&] { SendMessageW(m_owner, WM_CANCELMODE, 0, 0); });
    EXPECT_EQ(Track(), 0);
    test::Later([&] { platform::host::Memory().SwitchToOtherProgram(); });
    EXPECT_EQ(Track(), 0);
    // Whoever takes the capture ends the menu, and the menu must not take it away again on its way
    // out.
    test::Later([&] { SetCapture(m_owner); });
    EXPECT_EQ(Track(), 0);
    EXPECT_EQ(GetCapture(), HWND(m_owner));
    ReleaseCapture();
    test::Later([&] { DestroyWindow(m_owner); });
    EXPECT_EQ(Track(), 0);
    // The two menus of the fixture were never set on the owner, so they outlive it and TearDown
    // can still destroy them.
    EXPECT_EQ(test::Left(), "2 menus");
}

TEST_F(MenusTrackingTest, TimersRunWhileItIsOpen)
{
    int ticks = 0;
    m_owner.on[WM_TIMER] = [&](HWND, WPARAM, LPARAM) {
        // Ending from inside the handler proves that the menu's own loop delivers timer messages
        // to the owner.
        if (++ticks == 3)
            EndMenu();
        return 0;
    };
    SetTimer(m_owner, 1, 50, nullptr);
    EXPECT_EQ(Track(), 0);
    EXPECT_EQ(ticks, 3);
    KillTimer(m_owner, 1);
}

TEST_F(MenusTrackingTest, StaysOnTheScreenAndBesideWhatMustBeSeen)
{
    auto rectOf = [&](POINT at, const RECT* exclude, UINT flags) {
        RECT rect{};
        // The menu's window has no handle that the test knows, so it is looked up under the first
        // item while the menu is open. Escape then lets the tracking call return.
        test::Later([&] {
            GetWindowRect(WindowFromPoint(Middle(m_menu, 0)), &rect);
            test::Key(VK_ESCAPE);
        });
        TPMPARAMS parameters{sizeof parameters, exclude ? *exclude : RECT{}};
        TrackPopupMenuEx(m_menu, TPM_RETURNCMD | flags, at.x, at.y, m_owner, exclude ? &parameters : nullptr);
        test::Settle();
        return rect;
    };
    RECT corner = rectOf({1900, 1070}, nullptr, 0);
    EXPECT_EQ(corner.right, 1920);
    EXPECT_EQ(corner.bottom, 1070) << "above the point when there is no room below";
    RECT right = rectOf({800, 300}, nullptr, TPM_RIGHTALIGN);
    EXPECT_EQ(right.right, 800);
    // Below the button only 50 of the 1080 rows are left, so the menu goes above it and ends at
    // 1000. TPM_VERTICAL makes it give way up or down and not sideways, so the left side stays at
    // 200.
    RECT button{200, 1000, 300, 1030};
    RECT above = rectOf({200, 1030}, &button, TPM_VERTICAL);
    EXPECT_EQ(above.bottom, 1000);
    EXPECT_EQ(above.left, 200);
}

TEST_F(MenusTrackingTest, AMenuHigherThanTheScreenScrolls)
{
    // These follow the five items of the fixture, so the item at position p has the id p + 95: 104
    // is 199 and 103 is 198.
    for (int id = 100; id < 200; ++id)
        AppendMenuW(m_menu, MF_STRING, UINT_PTR(id), u"Item");
    test::Later([&] {
        test::Key(VK_END);
        test::Key(VK_RETURN);
    });
    EXPECT_EQ(Track(), 199);
    test::Later([&] {
        test::Key(VK_END);
        // Queued from inside the step, so that the menu has scrolled to its end before the places
        // are read.
        test::Later([&] {
            RECT last{};
            GetMenuItemRect(nullptr, m_menu, 104, &last);
            EXPECT_LE(last.bottom, 1080);
            ClickItem(m_menu, 103);
        });
    });
    EXPECT_EQ(Track(), 198);
}
