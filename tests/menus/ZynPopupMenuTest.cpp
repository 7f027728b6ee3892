/*
 * Drives popup menus with mouse, keyboard and passing time, and checks what becomes of them. Many
 * of the tests open a menu from a Windows menu handle, send input, and then compare the logged
 * commands, the highlighted item or the active menu. Items are looked up by command id, where
 * UINT(-1) finds the one that leads to a submenu. Calls that block while a menu is tracked get
 * their input beforehand through test::Later. Hidden commands, the visual manager class and the
 * tear-off ids are static or global state, so the tests that change them set them back at their
 * end.
 */
#include "app/ZynContextMenuManager.h"
#include "app/ZynUserToolsManager.h"
#include "app/ZynWorkspace.h"
#include "core/ZynValueScope.h"
#include "menus/PopupProgram.h"
#include "menus/ZynMenuCache.h"
#include "menus/ZynTearOffIds.h"
#include "theme/ZynVisualManager2022.h"

// Empty, as it just gives the tests below a suite name of their own; what they need for set-up is
// inherited.
class ZynPopupMenuTest : public PopupProgram
{
};

TEST_F(ZynPopupMenuTest, ACommandArrivesOnceAndAllMenusAreGone)
{
    CZynPopupMenu* menu = Open(Sample());
    ASSERT_TRUE(menu);
    Click(menu, Item(menu, 1));
    // Reading the log also empties it: the later comparison in this test expects command 22 alone,
    // without command 1 before it.
    EXPECT_EQ(TakeLog(), Lines{"command 1"});

    menu = Open(Sample());
    Over(menu, Item(menu, UINT(-1)));
    // Hovering opens nothing by itself. The outer menu stays the active one until the delay has
    // run out, hence the one millisecond more in the next step.
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
    test::Pass(CZynPopupMenuBar::m_nSubMenuDelay + 1);
    CZynPopupMenu* inner = CZynPopupMenu::GetActiveMenu();
    ASSERT_NE(inner, menu);
    EXPECT_EQ(inner->GetParentPopupMenu(), menu);
    Click(inner, Item(inner, 22));
    EXPECT_EQ(TakeLog(), Lines{"command 22"});
    // A command chosen in the submenu has to close the whole chain, not just the menu it was
    // chosen in.
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(ZynPopupMenuTest, TheKeyboardWalksThroughTheMenus)
{
    CZynPopupMenu* menu = Open(Sample());
    test::Key(VK_DOWN);
    EXPECT_EQ(Highlighted(menu), 1u);
    test::Key(VK_UP); // round to the last
    EXPECT_EQ(Highlighted(menu), 5u);
    // The letter of a submenu item opens the submenu and highlights its first item, 21, so the
    // keyboard can go on from there.
    test::Key('M');
    CZynPopupMenu* inner = CZynPopupMenu::GetActiveMenu();
    ASSERT_NE(inner, menu);
    EXPECT_EQ(Highlighted(inner), 21u);
    // Escape closes one level: the submenu goes and its parent becomes active again.
    test::Key(VK_ESCAPE);
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
    test::Key(VK_RIGHT);
    inner = CZynPopupMenu::GetActiveMenu();
    EXPECT_EQ(Highlighted(inner), 21u);
    test::Key(VK_LEFT);
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
    // Right opens the submenu with 21 highlighted, Down moves on to 22 and Return chooses it.
    test::Key(VK_RIGHT);
    test::Key(VK_DOWN);
    test::Key(VK_RETURN);
    EXPECT_EQ(TakeLog(), Lines{"command 22"});
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());

    menu = Open(Sample());
    // The letter of a disabled item sends no command, yet it ends the menu.
    test::Key('N'); // disabled
    EXPECT_EQ(TakeLog(), Lines{});
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(ZynPopupMenuTest, ALetterOfSeveralItemsLeadsFromOneToTheNext)
{
    HMENU source = CreatePopupMenu();
    for (const char16_t* text : {u"&Rename", u"&Open", u"&Remove"})
        AppendMenuW(source, MF_STRING, UINT_PTR(GetMenuItemCount(source) + 1), text);
    AppendMenuW(source, MF_STRING, 99, u"&Open with"); // disabled
    CZynPopupMenu* menu = Open(source);
    // Items 1 and 3 share the letter R, so it just moves the highlight: to 1, on to 3, and round
    // to 1 again. No command is sent by it.
    for (const UINT expected : {1u, 3u, 1u}) {
        test::Key('R');
        EXPECT_EQ(Highlighted(menu), expected);
    }
    // Two items have the letter O, but 99 is disabled. With a single candidate left, the letter
    // chooses it at once instead of highlighting it.
    test::Key('O');
    EXPECT_EQ(TakeLog(), Lines{"command 2"}) << "as the other can't be chosen";
}

// The way from an item into its submenu leads over the items below it.
TEST_F(ZynPopupMenuTest, ASubmenuWaitsForTheMouse)
{
    CZynPopupMenu* menu = Open(Sample());
    Over(menu, Item(menu, UINT(-1)));
    test::Pass(CZynPopupMenuBar::m_nSubMenuDelay + 1);
    CZynPopupMenu* inner = CZynPopupMenu::GetActiveMenu();
    ASSERT_NE(inner, menu);
    // The handle is kept because the test asks later whether the submenu still exists. IsWindow
    // can answer that without touching the menu object, which may be gone by then.
    const HWND hwndInner = inner->m_hWnd;
    // On its way to the submenu the mouse crosses item 5. The highlight follows at once, while the
    // submenu stays open for the delay.
    Over(menu, Item(menu, 5));
    EXPECT_EQ(Highlighted(menu), 5u);
    test::Pass(CZynPopupMenuBar::m_nSubMenuDelay / 2);
    // Reaching the submenu after half the delay calls off its closing. Two more full delays pass
    // to show that no timer is still pending, and the highlight returns to the item the submenu
    // belongs to.
    Over(inner, Item(inner, 21));
    test::Pass(2 * CZynPopupMenuBar::m_nSubMenuDelay);
    EXPECT_TRUE(IsWindow(hwndInner));
    EXPECT_EQ(Highlighted(menu), UINT(-1));
    // This time the mouse stays on another item of the outer menu for the full delay, so the
    // submenu does close.
    Over(menu, Item(menu, 1));
    test::Pass(CZynPopupMenuBar::m_nSubMenuDelay + 1);
    EXPECT_FALSE(IsWindow(hwndInner));
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
}

// The program may take an item away while its submenu waits to close.
TEST_F(ZynPopupMenuTest, AnItemMayGoUnderItsSubmenu)
{
    CZynPopupMenu* menu = Open(Sample());
    const CZynToolbarButton* const more = Item(menu, UINT(-1));
    Over(menu, more);
    test::Pass(CZynPopupMenuBar::m_nSubMenuDelay + 1);
    ASSERT_NE(CZynPopupMenu::GetActiveMenu(), menu);
    Over(menu, Item(menu, 5));
    // The removal falls between leaving the item and the end of the delay, when the pending close
    // still concerns it. From here on the pointer must not be used, so its index is looked up
    // within the call.
    menu->RemoveItem(menu->GetMenuBar()->ButtonToIndex(more));
    Over(menu, Item(menu, 1));
    test::Pass(CZynPopupMenuBar::m_nSubMenuDelay + 1);
    // Closing has to work without the removed item: the outer menu is active again and the
    // highlight is on the item under the mouse.
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
    EXPECT_EQ(Highlighted(menu), 1u);
}

TEST_F(ZynPopupMenuTest, MenusStayOnTheMonitor)
{
    CRect work = CZynCommonTools::GetMonitorRectFromPoint(CPoint(0, 0));
    // One point in each corner of the monitor. At three pixels from the right or lower edge a menu
    // can't fit beyond the point, so it has to be placed elsewhere.
    const CPoint places[] = {{work.left, work.top},
                             {work.right - 3, work.top},
                             {work.left, work.bottom - 3},
                             {work.right - 3, work.bottom - 3}};
    for (CPoint place : places) {
        CZynPopupMenu* menu = Open(Sample(), place.x, place.y);
        ASSERT_TRUE(menu);
        CRect outer, inner;
        menu->GetWindowRect(outer);
        // The rectangle is built from the final size, so the check doesn't depend on the size the
        // window has at this moment.
        outer.right = outer.left + menu->GetFinalSize().cx;
        outer.bottom = outer.top + menu->GetFinalSize().cy;
        // The intersection equals the menu's rectangle just when no part of it lies outside the
        // monitor.
        EXPECT_EQ(work & outer, outer);
        test::Key('M');
        CZynPopupMenu* sub = CZynPopupMenu::GetActiveMenu();
        ASSERT_NE(sub, menu);
        sub->GetWindowRect(inner);
        // Compares two truths: at the left edge the submenu must open to the right of its parent,
        // and at the right edge it must not.
        EXPECT_EQ(inner.left > outer.left, place.x == work.left) << "at " << place.x << " " << place.y;
        menu->CloseMenu();
    }
}

TEST_F(ZynPopupMenuTest, MenusRunFromRightToLeftWithTheirFrame)
{
    frame.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    CZynPopupMenu* menu = Open(Sample(), 500, 200);
    CRect outer, inner;
    menu->GetWindowRect(outer);
    // In a mirrored frame the given point is the right upper corner of the menu, which extends to
    // the left from x = 500.
    EXPECT_EQ(outer.right, 500);
    test::Key('M');
    CZynPopupMenu* sub = CZynPopupMenu::GetActiveMenu();
    sub->GetWindowRect(inner);
    EXPECT_LT(inner.left, outer.left);
    // The submenu adjoins the left edge of its parent, which is the right edge less the final
    // width. Two pixels of difference are allowed.
    EXPECT_NEAR(inner.right, outer.right - menu->GetFinalSize().cx, 2);
    // The arrow keys are mirrored too, so Right does here what Left does in a menu that runs from
    // left to right.
    test::Key(VK_RIGHT); // back
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
}

TEST_F(ZynPopupMenuTest, ALongMenuScrolls)
{
    HMENU many = CreatePopupMenu();
    // Eighty items are meant to be higher than the monitor, so that the menu is cut to its height
    // and has to scroll.
    for (UINT i = 1; i <= 80; ++i)
        AppendMenuW(many, MF_STRING, i, u"Item");
    CZynPopupMenu* menu = Open(many);
    CRect work = CZynCommonTools::GetMonitorRectFromPoint(CPoint(0, 0)), client;
    EXPECT_LE(menu->GetFinalSize().cy, work.Height());
    EXPECT_TRUE(menu->IsScrollDownAvailable());
    EXPECT_FALSE(menu->IsScrollUpAvailable());
    test::Key(VK_END);
    menu->GetMenuBar()->GetClientRect(client);
    CRect last = Item(menu, 80)->GetRect();
    // The last item must be visible in full: its rectangle lies within the client area of the bar
    // that holds the items.
    EXPECT_EQ(client & last, last);
    EXPECT_FALSE(menu->IsScrollDownAvailable());
    test::Key(VK_HOME);
    EXPECT_FALSE(menu->IsScrollUpAvailable());
    // The mouse on the lower button
    CRect window;
    menu->GetClientRect(window);
    // Half the width and six pixels above the lower edge is a point on the scroll button. The
    // height comes from the final size, not from the current window.
    test::Move(*menu, window.right / 2, menu->GetFinalSize().cy - 6);
    test::Pass(400);
    // A lower bound, as the mouse resting on the button keeps the menu scrolling: at least four
    // rows must have gone by.
    EXPECT_GE(menu->GetMenuBar()->m_nFirstRow, 4);
}

TEST_F(ZynPopupMenuTest, ItemsComeFromAMenuAndGoBack)
{
    HMENU source = CreatePopupMenu(), sub = CreatePopupMenu();
    AppendMenuW(sub, MF_STRING, 7, u"Seven");
    AppendMenuW(source, MF_SEPARATOR, 0, nullptr); // first, double and last ones are left out
    AppendMenuW(source, MF_STRING | MF_CHECKED, 1, u"Checked");
    AppendMenuW(source, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(source, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(source, MF_POPUP, UINT_PTR(sub), u"Sub");
    AppendMenuW(source, MF_STRING, 99, u"Disabled by its handler");
    AppendMenuW(source, MF_SEPARATOR, 0, nullptr);
    SetMenuDefaultItem(source, 1, FALSE);
    CZynPopupMenu* menu = Open(source);
    // Of the seven entries four remain: the checked item, one separator, the submenu and item 99.
    // The submenu is thus at index 2 in the exported menu below.
    ASSERT_EQ(menu->GetMenuItemCount(), 4);
    // The source menu doesn't mark 99 as disabled, so this state comes from asking the program
    // when the menu opens.
    EXPECT_TRUE(Item(menu, 99)->IsDisabled());
    HMENU copy = menu->GetMenuBar()->ExportToMenu();
    ASSERT_EQ(GetMenuItemCount(copy), 4);
    EXPECT_EQ(GetMenuDefaultItem(copy, FALSE, 0), 1u);
    EXPECT_EQ(GetMenuItemID(GetSubMenu(copy, 2), 0), 7u);
    // The exported menu belongs to the caller. Destroying it takes its submenu along.
    DestroyMenu(copy);
}

TEST_F(ZynPopupMenuTest, APaletteKeepsItsImagesWhileMenusAreCustomized)
{
    CMenu source;
    source.CreatePopupMenu();
    for (const UINT id : {1, 2, 3})
        source.AppendMenu(MF_STRING, id, u"Item");
    CZynToolbarMenuButton palette(70, source, -1, u"Palette");
    palette.SetMenuPaletteMode();
    CZynToolBar bar;
    bar.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 11);
    bar.InsertButton(palette);
    auto* button = static_cast<CZynToolbarMenuButton*>(bar.GetButton(0));
    // Customization is switched on after the bar has been filled and holds for the rest of this
    // scope.
    CZynValueScope customize(CZynToolBar::m_bCustomizeMode, TRUE);
    ASSERT_TRUE(button->OpenPopupMenu());
    button->OnCancelMode();
    // Opening and cancelling the menu in customize mode must leave the palette's three items in
    // the button.
    EXPECT_EQ(button->GetItems().GetCount(), 3);
}

TEST_F(ZynPopupMenuTest, SeparatorsGoWithHiddenCommands)
{
    // Opens a menu of four items with a separator between each two, hides the given commands and
    // returns how many separators can still be seen.
    auto countShown = [&](std::initializer_list<UINT> hidden) {
        HMENU source = CreatePopupMenu();
        for (const UINT id : {1, 0, 2, 0, 3, 0, 4})
            AppendMenuW(source, id ? MF_STRING : MF_SEPARATOR, id, u"Item");
        CList<UINT, UINT> commands;
        for (const UINT id : hidden)
            commands.AddTail(id);
        // The list is static and outlives the menu. The last call below passes an empty one, so no
        // command remains hidden for other tests.
        CZynToolBar::SetHiddenCommands(commands, !commands.IsEmpty());
        const CZynPopupMenuBar& items = *Open(source)->GetMenuBar();
        int count = 0;
        // Hidden entries stay in the bar and merely have an empty rectangle, so the number of
        // buttons alone would say nothing.
        for (int i = 0; i < items.GetCount(); ++i)
            count += items.GetButton(i)->IsSeparator() && !items.GetButton(i)->GetRect().IsRectEmpty();
        CZynPopupMenu::CloseAllMenus();
        return count;
    };
    // Without 2 its two separators would meet, so one of them goes and two of three remain.
    EXPECT_EQ(countShown({2}), 2);
    // Without 1 and 4 the outer separators would stand at the ends of the menu. The one between 2
    // and 3 is left.
    EXPECT_EQ(countShown({1, 4}), 1);
    EXPECT_EQ(countShown({2, 3, 4}), 0);
    EXPECT_EQ(countShown({}), 3);
}

TEST_F(ZynPopupMenuTest, ASubmenuGoesWithTheLastOfItsCommands)
{
    // Returns whether the submenu with commands 2 and 3 is shown, at index 1, while the given
    // commands are hidden.
    auto isShown = [&](std::initializer_list<UINT> hidden) {
        CList<UINT, UINT> commands;
        for (const UINT id : hidden)
            commands.AddTail(id);
        CZynToolBar::SetHiddenCommands(commands, !commands.IsEmpty());
        HMENU source = CreatePopupMenu(), submenu = CreatePopupMenu();
        AppendMenuW(source, MF_STRING, 1, u"Item");
        for (const UINT id : {2, 3})
            AppendMenuW(submenu, MF_STRING, id, u"Item");
        AppendMenuW(source, MF_POPUP, UINT_PTR(submenu), u"More");
        AppendMenuW(source, MF_POPUP, UINT_PTR(CreatePopupMenu()), u"Filled as it opens");
        const CZynPopupMenuBar& items = *Open(source)->GetMenuBar();
        const bool shown = !items.GetButton(1)->GetRect().IsRectEmpty();
        // A submenu without items must not be taken for one whose commands are all hidden, since a
        // program may fill it later.
        EXPECT_FALSE(items.GetButton(2)->GetRect().IsRectEmpty());
        CZynPopupMenu::CloseAllMenus();
        return shown;
    };
    // Command 3 is still there, so the submenu stays. It goes when both are hidden, and the empty
    // list at the end brings it back.
    EXPECT_TRUE(isShown({2}));
    EXPECT_FALSE(isShown({2, 3}));
    EXPECT_TRUE(isShown({}));
}

TEST_F(ZynPopupMenuTest, RecentFilesAreNamedAsTheyAre)
{
    CRecentFileList files(0, u"Recent File List", u"File%d", 4);
    files.Add(u"/tmp/R&D.txt");
    // Declared after the list, so this scope ends before the list it points to is destroyed.
    CZynValueScope recent(app.m_pRecentFileList, &files);
    HMENU source = CreatePopupMenu();
    AppendMenuW(source, MF_STRING, ID_FILE_MRU_FILE1, u"Recent File");
    const CZynToolbarButton* item = Open(source)->GetMenuBar()->GetButton(0);
    CString text;
    item->GetText(text);
    // The ampersand belongs to the file name and must be shown as such. The mnemonic is the number
    // in front, 1, and not the D that follows the ampersand.
    EXPECT_EQ(text.Right(7), u"R&D.txt");
    EXPECT_EQ(CZynToolbarButton::GetTextMnemonic(item->m_strText), u'1');
}

// What a menu button keeps of its menu
TEST_F(ZynPopupMenuTest, AButtonKeepsItsMenu)
{
    HMENU source = Sample();
    CheckMenuRadioItem(source, 1, 2, 2, MF_BYCOMMAND);
    EnableMenuItem(source, 5, MF_BYCOMMAND | MF_GRAYED);
    MENUITEMINFO info{};
    info.cbSize = sizeof info;
    info.fMask = MIIM_DATA;
    info.dwItemData = 4711;
    SetMenuItemInfoW(source, 1, FALSE, &info);
    SetMenuDefaultItem(source, 2, FALSE);
    CZynToolbarMenuButton button(10, source, -1, u"Menu"), copy;
    // Destroyed before anything is read back, so the button must have copied the items, their
    // states and their data instead of keeping the handle.
    DestroyMenu(source);
    copy.CopyFrom(button);
    EXPECT_TRUE(copy.CompareWith(button));
    HMENU menu = copy.CreateMenu();
    ASSERT_EQ(GetMenuItemCount(menu), 6);
    EXPECT_TRUE(GetMenuState(menu, 2, MF_BYCOMMAND) & MF_CHECKED);
    EXPECT_TRUE(GetMenuState(menu, 5, MF_BYCOMMAND) & (MF_GRAYED | MF_DISABLED));
    // Cleared first, so that 4711 below can't be left over from setting it.
    info.dwItemData = 0;
    GetMenuItemInfoW(menu, 1, FALSE, &info);
    EXPECT_EQ(info.dwItemData, 4711u);
    EXPECT_EQ(GetMenuDefaultItem(menu, FALSE, 0), 2u);
    EXPECT_EQ(GetMenuItemCount(GetSubMenu(menu, 3)), 2);
    DestroyMenu(menu);
}

TEST_F(ZynPopupMenuTest, TheCacheKeepsTheLastItemsOfAMenu)
{
    // What a bar writes of its items is its own business: here the id of the first.
    struct Bar : CZynPopupMenuBar {
        explicit Bar(UINT id = 0) : written(id) { InsertButton(CZynToolbarMenuButton(1, nullptr, -1, u"Item")); }
        // Stores or reads one number, or throws as if memory had run out, which lets the test
        // break off a save midway.
        void Serialize(CArchive& archive) override
        {
            if (fails)
                AfxThrowMemoryException();
            archive.IsStoring() ? archive << written : archive >> written;
        }
        UINT written;
        bool fails = false;
    };
    CZynMenuCache cache;
    // The cache uses the handle as a key here, so it needn't be a real menu.
    HMENU menu = HMENU(UINT_PTR(77));
    Bar first(1), second(2), reader;
    EXPECT_FALSE(cache.LoadMenuBar(menu, reader));
    EXPECT_TRUE(cache.SaveMenuBar(menu, first));
    // Saving again under the same handle replaces the earlier items, so 2 is read below and not 1.
    EXPECT_TRUE(cache.SaveMenuBar(menu, second));
    // Loading twice shows that reading leaves the entry in the cache. The number is cleared each
    // time to prove that it was read anew.
    for (int i = 0; i < 2; ++i) {
        reader.written = 0;
        EXPECT_TRUE(cache.LoadMenuBar(menu, reader));
        EXPECT_EQ(reader.written, 2u);
    }
    second.fails = true;
    // The exception must not leave the cache: the save reports FALSE, the older entry is dropped
    // and the cache is no longer active.
    EXPECT_FALSE(cache.SaveMenuBar(menu, second));
    EXPECT_FALSE(cache.LoadMenuBar(menu, reader)); // not the items of before
    EXPECT_FALSE(cache.IsActive());
}

TEST_F(ZynPopupMenuTest, SubmenusGetTheIdsOfToolbars)
{
    // Reserves just two ids, 40000 and 40001, for three submenus.
    EnableTearOffMenus(40000, 40001);
    HMENU menu = CreatePopupMenu();
    for (int i = 0; i < 3; ++i)
        AppendMenuW(menu, MF_POPUP | MF_MENUBARBREAK, UINT_PTR(CreatePopupMenu()), u"&Sub");
    GetTearOffIds()->SetupMenu(menu);
    const UINT expected[] = {40000, 40001, 0}; // there is none for the third
    for (UINT i = 0; i < 3; ++i) {
        CString text;
        CMenu::FromHandle(menu)->GetMenuString(i, text, MF_BYPOSITION);
        // Parse takes the id out of the text and leaves the plain label. Without an id it returns
        // 0 and the text stays as it is.
        EXPECT_EQ(CZynTearOffIds::Parse(text), expected[i]);
        EXPECT_EQ(text, u"&Sub");
        EXPECT_TRUE(GetSubMenu(menu, int(i)));
    }
    EXPECT_EQ(GetTearOffIds()->GetFreeID(), 0u);
    // Given back twice on purpose: the second call must do no harm, and the id is free again
    // afterwards.
    GetTearOffIds()->SetInUse(40001, FALSE);
    GetTearOffIds()->SetInUse(40001, FALSE);
    EXPECT_EQ(GetTearOffIds()->GetFreeID(), 40001u);
    DestroyMenu(menu);
    DisableTearOffMenus();
}

// A frame may refuse a menu while it is being made.
TEST_F(ZynPopupMenuTest, AMenuMayEndBeforeItIsOpen)
{
    class Refused : public CZynPopupMenu
    {
        BOOL InitMenuBar() override
        {
            // Closing happens within Create, before the menu is open. Create must then report
            // failure, and no active menu may remain. The test keeps no pointer to the object, as
            // it may not outlive the call.
            CloseMenu();
            return FALSE;
        }
    };
    EXPECT_FALSE((new Refused)->Create(&frame, 10, 10, Sample()));
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(ZynPopupMenuTest, ContextMenusHandTheirCommandBack)
{
    CZynContextMenuManager manager;
    HMENU menu = Sample(), top = CreateMenu();
    // The manager takes a menu whose first entry holds the actual context menu, so the sample is
    // put into an otherwise empty top menu.
    AppendMenuW(top, MF_POPUP, UINT_PTR(menu), u"");
    ASSERT_TRUE(manager.AddMenu(u"Sample", 500, top));
    UINT id = 0;
    EXPECT_EQ(manager.GetMenuByName(u"Sample", &id), top);
    EXPECT_EQ(id, 500u);

    // TrackPopupMenu doesn't return until the menu has ended, so the key has to be arranged before
    // the call.
    test::Later([] { test::Key('E'); });
    EXPECT_EQ(manager.TrackPopupMenu(menu, 200, 200, &frame), 5u);
    test::Later([] { test::Key(VK_ESCAPE); });
    EXPECT_EQ(manager.TrackPopupMenu(menu, 200, 200, &frame), 0u);
    // A click on the frame outside the menu ends it without a choice, with the same result of 0 as
    // Escape.
    test::Later([&] { test::Click(frame, 600, 400); });
    EXPECT_EQ(manager.TrackPopupMenu(menu, 200, 200, &frame), 0u);
    EXPECT_EQ(TakeLog(), Lines{}); // nothing was sent
    // Tracking leaves the menu handle alive, as it belongs to the manager's menu and is shown
    // again below.
    EXPECT_TRUE(IsMenu(menu));

    EXPECT_FALSE(manager.ShowPopupMenu(501, 10, 10, &frame));
    // The position -1, -1 means that there is no mouse point. The menu then opens at 5, 5 in the
    // client area of the frame.
    EXPECT_TRUE(manager.ShowPopupMenu(500, -1, -1, &frame));
    CRect window;
    CPoint corner(5, 5);
    frame.ClientToScreen(&corner);
    CZynPopupMenu::GetActiveMenu()->GetWindowRect(window);
    EXPECT_EQ(window.TopLeft(), corner);
    // Unlike TrackPopupMenu above, ShowPopupMenu returns while the menu is open, and the choice
    // goes to the frame as a command.
    test::Key('O');
    EXPECT_EQ(TakeLog(), Lines{"command 1"});
}

TEST_F(ZynPopupMenuTest, TheSystemsMenusWearTheTheme)
{
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManager2022));
    const HMENU menu = Sample();
    test::Later([] {
        EXPECT_TRUE(CZynPopupMenu::GetActiveMenu());
        test::Key('E');
    });
    // The program calls the Windows function directly, yet one of the themed menus appears. It
    // must keep to the rules of that function: with TPM_RETURNCMD the id is the result.
    EXPECT_EQ(::TrackPopupMenu(menu, TPM_RETURNCMD, 200, 200, 0, frame, nullptr), 5);
    test::Later([] { test::Key('O'); });
    EXPECT_TRUE(::TrackPopupMenu(menu, 0, 200, 200, 0, frame, nullptr));
    // Without TPM_RETURNCMD the command comes as a message, which has to be handled before the log
    // is read.
    test::Settle();
    EXPECT_EQ(TakeLog(), Lines{"command 1"});

    // The theme's have no room for pictures of the program.
    HMENU colors = CreatePopupMenu();
    AppendMenuW(colors, MF_STRING, 30, u"Red");
    AppendMenuW(menu, MF_POPUP, UINT_PTR(colors), u"&Color");
    CBitmap red;
    red.CreateBitmap(16, 16, 1, 32, nullptr);
    SetMenuItemBitmaps(colors, 30, MF_BYCOMMAND, red, nullptr);
    // The first round has the bitmap on item 30, which is removed at its end. In the second round
    // the owner-drawn item alone must be enough to keep the theme away.
    for (UINT type : {MF_STRING, MF_OWNERDRAW}) {
        AppendMenuW(colors, type, 31, u"Blue");
        test::Later([] {
            // No themed menu is active, so it is the one of Windows that receives the key and
            // returns 5.
            EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
            test::Key('E');
        });
        EXPECT_EQ(::TrackPopupMenu(menu, TPM_RETURNCMD, 200, 200, 0, frame, nullptr), 5);
        SetMenuItemBitmaps(colors, 30, MF_BYCOMMAND, nullptr, nullptr);
    }
    DestroyMenu(menu);
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynPopupMenuTest, WhatAProgramAddsToTheSystemMenuCanBeChosen)
{
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManager2022));
    CMenu* menu = frame.GetSystemMenu(FALSE);
    ASSERT_TRUE(menu);
    menu->AppendMenu(MF_STRING, 99, u"Always on &top"); // which the frame turns grey in its own menus
    test::Later([] { test::Key('T'); });
    // The result is 99 just if the item could be chosen, so the frame's way of disabling 99 must
    // not reach into its system menu.
    EXPECT_EQ(::TrackPopupMenu(menu->m_hMenu, TPM_RETURNCMD, 200, 200, 0, frame, nullptr), 99);
    CZynVisualManager::SetManagerClass(nullptr);
}

// What a user made of a context menu is there again after the next start.
TEST_F(ZynPopupMenuTest, ContextMenusAreKept)
{
    auto makeTop = [] {
        HMENU top = CreateMenu();
        AppendMenuW(top, MF_POPUP, UINT_PTR(Sample()), u"");
        return top;
    };
    {
        // The inner scope plays the first run of the program. Its manager is gone before the
        // second one is made.
        CZynContextMenuManager manager;
        HMENU top = makeTop();
        manager.AddMenu(u"Sample", 500, top);
        CZynPopupMenu* menu = Open(GetSubMenu(top, 0));
        // The popup is part of the top menu and is needed after closing, so the opened menu must
        // not destroy it.
        menu->m_bOwnsMenu = FALSE;
        menu->RemoveItem(0);
        // The cache files the items under the popup's handle. This has to happen before SaveState
        // and while the menu still exists.
        ASSERT_TRUE(GetMenuCache().SaveMenuBar(GetSubMenu(top, 0), *menu->GetMenuBar()));
        menu->CloseMenu();
        EXPECT_TRUE(manager.SaveState());
        manager.ResetState();
    }
    CZynContextMenuManager manager;
    // The second run has new menu handles. The menu is added first, so that the loaded state finds
    // the menu it belongs to.
    manager.AddMenu(u"Sample", 500, makeTop());
    EXPECT_TRUE(manager.LoadState());
    EXPECT_TRUE(manager.ShowPopupMenu(500, 200, 200, &frame));
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    EXPECT_FALSE(Item(menu, 1));
    EXPECT_TRUE(Item(menu, 2));
    ASSERT_TRUE(Item(menu, UINT(-1)));
    // The sample has six entries, and the first was removed before saving.
    EXPECT_EQ(menu->GetMenuItemCount(), 5);
    menu->CloseMenu();
    // Resetting drops the user's changes, so item 1 is back when the menu is shown again.
    manager.ResetState();
    EXPECT_TRUE(manager.ShowPopupMenu(500, 200, 200, &frame));
    EXPECT_TRUE(Item(CZynPopupMenu::GetActiveMenu(), 1));
}

TEST_F(ZynPopupMenuTest, AnArrangedContextMenuKeepsTheProgramsItems)
{
    CZynWorkspace workspace(TRUE); // it compares them with those in the resources
    // The first round adds an item and saves. The second loads it with a new manager, and both
    // must show the same items.
    for (const bool isRestart : {false, true}) {
        CZynContextMenuManager manager;
        ASSERT_TRUE(manager.AddMenu(u"File", 911));
        HMENU popup = GetSubMenu(manager.GetMenuByName(u"File"), 0);
        // LoadState runs in the second round alone, as the first condition already decides the
        // other one.
        EXPECT_TRUE(!isRestart || manager.LoadState());
        CZynPopupMenu* menu = Open(popup);
        menu->m_bOwnsMenu = FALSE;
        if (!isRestart) {
            menu->GetMenuBar()->InsertButton(CZynToolbarMenuButton(7, nullptr, -1, u"Mine"));
            ASSERT_TRUE(GetMenuCache().SaveMenuBar(popup, *menu->GetMenuBar()));
            EXPECT_TRUE(manager.SaveState());
        }
        // 1 and 3 come from the program's menu and 7 was added by the user. Neither side may
        // displace the other.
        for (UINT id : {1u, 3u, 7u})
            EXPECT_TRUE(Item(menu, id)) << id;
        menu->CloseMenu();
        manager.ResetState();
    }
}

TEST_F(ZynPopupMenuTest, ToolsStandInThePlaceOfTheirCommand)
{
    // Command 500 is the placeholder, and the tools get their ids from 501 on.
    CZynUserToolsManager tools(500, 501, 510);
    // Opens a menu of the given commands, where 0 is a separator, and returns the ids it really
    // shows.
    auto items = [this](std::vector<UINT> commands) {
        HMENU handle = CreatePopupMenu();
        for (UINT id : commands)
            AppendMenuW(handle, id ? MF_STRING : MF_SEPARATOR, id, u"Item");
        CZynPopupMenu* menu = Open(handle);
        std::vector<UINT> ids;
        for (int i = 0; i < menu->GetMenuBar()->GetCount(); ++i)
            ids.push_back(menu->GetMenuBar()->GetButton(i)->m_nID);
        CZynPopupMenu::CloseAllMenus();
        return ids;
    };
    // Without tools the placeholder vanishes, and so does a separator that would be left at either
    // end.
    EXPECT_EQ(items({1, 500, 2}), (std::vector<UINT>{1, 2}));
    EXPECT_EQ(items({1, 0, 500}), (std::vector<UINT>{1}));
    EXPECT_EQ(items({500, 0, 2}), (std::vector<UINT>{2}));
    tools.CreateNewTool()->m_strLabel = u"Calculator";
    tools.CreateNewTool()->m_strLabel = u"Editor";
    // The tools are set apart from their neighbours by separators. Those already there aren't
    // doubled, and none is put at the ends of the menu.
    EXPECT_EQ(items({1, 500, 2}), (std::vector<UINT>{1, 0, 501, 502, 0, 2}));
    EXPECT_EQ(items({1, 0, 500, 0, 2}), (std::vector<UINT>{1, 0, 501, 502, 0, 2}));
    EXPECT_EQ(items({1, 0, 500}), (std::vector<UINT>{1, 0, 501, 502}));
    EXPECT_EQ(items({500}), (std::vector<UINT>{501, 502}));
}

TEST_F(ZynPopupMenuTest, AnOpenMenuTakesANewTheme)
{
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManager2022));
    CZynPopupMenu* menu = Open(Sample());
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManager));
    test::Settle();
    // Taken before the forced redraw. If the two pictures are equal, the change of theme had
    // already repainted the open menu completely, including its frame.
    const test::Picture changed = test::TakeWindow(*menu);
    menu->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_ERASE | RDW_INVALIDATE | RDW_ALLCHILDREN | RDW_UPDATENOW);
    EXPECT_EQ(test::Differences(changed, test::TakeWindow(*menu)), 0);
    CZynVisualManager::SetManagerClass(nullptr);
}
