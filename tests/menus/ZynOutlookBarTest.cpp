/*
 * Drives a bar of stacked pages with simulated mouse, keyboard and timer input, then checks
 * geometry, focus, received commands, saved state and window pictures. The first fixture hosts
 * bars of a chosen height in a plain popup window that records command IDs. The second derives
 * from it, hides that window and docks a bar in navigation pane mode, with pages A to D, in a real
 * frame. Both fill their pages through one helper whose button IDs count up from 1000, so a
 * recorded ID tells which button was hit. State tests save, change something, load again and
 * compare, since a load into an unchanged bar would prove nothing.
 */
#include "menus/ZynOutlookBar.h"

#include "app/ZynWorkspace.h"
#include "bars/ZynSlider.h"
#include "controls/ZynCheckListBox.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "dialogs/ZynDialog.h"
#include "frames/ZynFrameWnd.h"
#include "menus/ZynOutlookBarToolBar.h"
#include "menus/ZynOutlookWnd.h"
#include "menus/ZynPopupMenu.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "platform/host/MemoryDesktop.h"
#include "resources/dialogs/Ids.h"
#include "resources/drawing/Ids.h"
#include "resources/menus/Ids.h"
#include "support/Hand.h"
#include "support/Picture.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Stands in for the program's main window. Returning TRUE ends the handling of a command here, so
// nothing else acts on it and a test can read what arrived and how often.
class Frame : public CWnd
{
public:
    std::vector<UINT> commands;

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM) override
    {
        // The low word is the ID. The notification code in the high word is dropped, so a message
        // from a child control is recorded just like a click on a shortcut.
        commands.push_back(LOWORD(wParam));
        return TRUE;
    }
};

class ZynOutlookBarTest : public Program
{
public:
    ZynOutlookBarTest()
    {
        app.SetRegistryKey(u"Test\\Shortcuts");
        // The window is 400 wide and the bars are 150 wide, so a point such as 300, 300 is on the
        // frame but beside the bar. Tests use it to take the mouse away.
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 400, 600, nullptr, nullptr);
    }
    // The locals of a test body are gone before this runs. Destroying the frame also destroys the
    // windows of children that still exist.
    ~ZynOutlookBarTest() override { frame.DestroyWindow(); }

    std::unique_ptr<CZynOutlookBar> MakeBar(int height)
    {
        auto bar = std::make_unique<CZynOutlookBar>();
        CRect rect(0, 0, 150, height);
        bar->Create(u"Shortcuts", &frame, rect, 7, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT, 0);
        // The qualified name calls the plain move of CWnd, even if the bar has a MoveWindow of its
        // own, so that the bar gets just the height the test asked for.
        bar->CWnd::MoveWindow(rect);
        return bar;
    }
    // Makes a page of shortcuts with the IDs 1000, 1001 and so on. Buttons 0, 3, 6 and 9 get the
    // long name, so the heights differ and a test can't work out positions from a single button
    // height.
    void Fill(CZynOutlookBar& bar, CZynOutlookBarPane& pane, const char16_t* name, int buttons = 10)
    {
        // The control ID comes from the number of pages so far: 50 for the first, 51 for the
        // second. Saved state is matched to pages by this ID, so two pages of a bar must not share
        // one.
        pane.Create(&bar, CZynOutlookBarPane::Style, UINT(50 + bar.GetTabsNum()), 0);
        // Shortcuts send their commands to the owner of the pane. Without this line frame.commands
        // would not show the clicks.
        pane.SetOwner(&frame);
        for (int i = 0; i < buttons; i++) // some of them need two lines
            pane.AddButton(i % 3 ? u"View" : u"A view with a name of two lines", UINT(1000 + i), -1);
        // FALSE means that the page can't be dragged out of the bar. It then is a tab itself, with
        // no further pane around it.
        bar.GetTabWnd()->AddTab(&pane, name, -1, FALSE);
    }
    // Takes the button's place as it is now, in the coordinates of the pane. The button must be
    // scrolled into view, or the click lands outside the page.
    static void ClickButton(CZynOutlookBarPane& pane, int button)
    {
        CPoint point = pane.GetButton(button)->GetRect().CenterPoint();
        test::Click(pane, point.x, point.y);
    }

    Frame frame;
};

}

// Else F6 would lead to a place where no key works.
TEST_F(ZynOutlookBarTest, TakesTheFocusForPagesWithKeysOnly)
{
    auto bar = MakeBar(600);
    CZynOutlookBarPane pane;
    Fill(*bar, pane, u"Views");
    EXPECT_FALSE(bar->CanFocus());
    CZynCheckListBox list;
    list.Create(WS_CHILD | WS_VISIBLE, CRect(), bar.get(), 60);
    bar->GetTabWnd()->AddTab(&list, u"List", -1, FALSE);
    bar->GetTabWnd()->SetActiveTab(1);
    EXPECT_TRUE(bar->CanFocus());
}

TEST_F(ZynOutlookBarTest, AClickSendsItsCommandOnce)
{
    auto bar = MakeBar(600);
    CZynOutlookBarPane pane;
    Fill(*bar, pane, u"Views");
    ClickButton(pane, 4);
    // Button 4 has the ID 1000 + 4. Comparing the whole list finds a wrong command as well as one
    // that was sent twice.
    EXPECT_EQ(std::vector<UINT>{1004}, frame.commands);
}

TEST_F(ZynOutlookBarTest, ATouchOfAnotherButtonPutsOutTheLastOne)
{
    auto bar = MakeBar(600);
    CZynOutlookBarPane pane;
    Fill(*bar, pane, u"Views");
    pane.SetFocus(); // it keeps its button then
    ClickButton(pane, 0);
    test::Move(frame, 300, 300);
    const CPoint point = pane.GetButton(4)->GetRect().CenterPoint();
    for (UINT message : {WM_LBUTTONDOWN, WM_LBUTTONUP}) // no mouse has moved there
        pane.SendMessage(message, 0, MAKELPARAM(point.x, point.y));
    test::Settle();
    // The first picture shows what the clicks left on the screen, the second a full redraw. A
    // button that is no longer lit but was never repainted makes the two differ.
    const test::Picture seen = test::TakeWindow(pane);
    pane.RedrawWindow();
    EXPECT_EQ(test::Differences(seen, test::TakeWindow(pane)), 0);
}

TEST_F(ZynOutlookBarTest, TheFocusGoesOnToAPageThatHasKeys)
{
    auto bar = MakeBar(600);
    CZynCheckListBox folders;
    folders.Create(WS_CHILD | WS_VISIBLE | LBS_OWNERDRAWFIXED | LBS_HASSTRINGS, CRect(), bar->GetOutlookWnd(), 60);
    bar->GetTabWnd()->AddTab(&folders, u"Folders", -1, FALSE);
    // The focus starts outside the bar, so that the next line really moves it and the bar has to
    // pass it on to the list.
    frame.SetFocus();
    bar->SetFocus();
    EXPECT_EQ(GetFocus(), folders.m_hWnd);
}

TEST_F(ZynOutlookBarTest, WhoLeavesANameAsItWasGoesOnOnThePage)
{
    auto bar = MakeBar(600);
    CZynCheckListBox folders;
    folders.Create(WS_CHILD | WS_VISIBLE | LBS_OWNERDRAWFIXED | LBS_HASSTRINGS, CRect(), bar->GetOutlookWnd(), 60);
    bar->GetTabWnd()->AddTab(&folders, u"Folders", -1, FALSE);
    bar->GetTabWnd()->EnableInPlaceEdit();
    ASSERT_TRUE(bar->GetTabWnd()->StartRenameTab(0));
    // The field for the name has the focus and gets this key. As the text is unchanged there is
    // nothing to rename, yet the focus must still go to the list rather than stay on the bar.
    test::Key(VK_RETURN);
    EXPECT_EQ(GetFocus(), folders.m_hWnd);
}

TEST_F(ZynOutlookBarTest, ScrollingBackEndsAtTheTop)
{
    auto bar = MakeBar(120);
    CZynOutlookBarPane pane;
    Fill(*bar, pane, u"Views");
    ASSERT_TRUE(pane.CanScrollDown());
    // Holds the offset before each of the four steps down. Going back compares from the end of the
    // list, so every step up must undo exactly one step down, though the buttons differ in height,
    // and the last one returns to the first offset.
    std::vector<int> offsets;
    for (int i = 0; i < 4; i++) {
        offsets.push_back(pane.GetScrollOffset());
        pane.ScrollDown();
        EXPECT_EQ(0, pane.GetButton(i + 1)->GetRect().top) << "the next one is the first";
    }
    for (; !offsets.empty(); offsets.pop_back()) {
        pane.ScrollUp();
        EXPECT_EQ(offsets.back(), pane.GetScrollOffset());
    }

    // Button 9 is the last of ten. Once it is wholly in view there must be nothing left to scroll
    // to, whereas ScrollToButton below puts its button at the very top.
    pane.EnsureVisible(9);
    CRect client;
    pane.GetClientRect(client);
    EXPECT_LE(pane.GetButton(9)->GetRect().bottom, client.bottom);
    EXPECT_FALSE(pane.CanScrollDown());
    pane.ScrollToButton(2);
    EXPECT_EQ(0, pane.GetButton(2)->GetRect().top);
    // Only the height changes, from 120 to 130, while the page is still scrolled to button 2. An
    // offset kept from the old size would fail the next check.
    bar->CWnd::SetWindowPos(nullptr, 0, 0, 150, 130, SWP_NOMOVE | SWP_NOZORDER);
    EXPECT_EQ(0, pane.GetScrollOffset()) << "another size starts at the top";
}

TEST_F(ZynOutlookBarTest, TheLastButtonStaysAtTheBottomWhenTheThemeMakesThemLower)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(11));
    auto bar = MakeBar(300);
    CZynOutlookBarPane pane;
    Fill(*bar, pane, u"Page", 20);
    pane.SetFlatMode(CZynOutlookBarPane::FlatByTheme);
    pane.EnsureVisible(19);
    CRect client;
    pane.GetClientRect(client);
    // The gap below the last button under the first theme. If the offset stayed the same while the
    // buttons became lower, they would move up and this gap would grow; two pixels are allowed for
    // rounding.
    const int below = client.bottom - pane.GetButton(19)->GetRect().bottom;
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(25));
    EXPECT_LE(client.bottom - pane.GetButton(19)->GetRect().bottom, below + 2);
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(3));
}

TEST_F(ZynOutlookBarTest, AHeldScrollButtonGoesOn)
{
    auto bar = MakeBar(120);
    CZynOutlookBarPane pane;
    Fill(*bar, pane, u"Views");
    CRect client;
    pane.GetClientRect(client);
    // The point 12 pixels in from the lower right corner is on the button that scrolls down. The
    // tests below use the same spot.
    test::Move(pane, client.right - 12, client.bottom - 12);
    test::Press();
    // Pressing scrolls one button at once, and holding for 450 adds two more, which makes 3. With
    // the mouse away the page rests although the button is still down, and after the release
    // nothing may start again.
    EXPECT_EQ(1, pane.GetFirstVisibleButton());
    test::Pass(450);
    EXPECT_EQ(3, pane.GetFirstVisibleButton());
    test::Move(frame, 300, 300);
    test::Pass(450);
    EXPECT_EQ(3, pane.GetFirstVisibleButton()) << "the mouse is elsewhere";
    test::Release();
    test::Pass(450);
    EXPECT_EQ(3, pane.GetFirstVisibleButton());
    // The scroll button lies over the shortcuts, so a press on it must not reach the one below.
    EXPECT_TRUE(frame.commands.empty());
}

TEST_F(ZynOutlookBarTest, WhoScrollsGoesOnTyping)
{
    auto bar = MakeBar(120);
    CZynOutlookBarPane pane;
    Fill(*bar, pane, u"Views");
    CEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(200, 0, 300, 20), &frame, 1);
    // The edit field stands for the document in which the user types. It has to keep the focus
    // through every click on the scroll button, including the last, after which that button
    // vanishes.
    edit.SetFocus();
    CRect client;
    pane.GetClientRect(client);
    while (pane.CanScrollDown()) { // with the last step the button goes
        test::Click(pane, client.right - 12, client.bottom - 12);
        ASSERT_EQ(::GetFocus(), edit.m_hWnd) << pane.GetFirstVisibleButton();
    }
    pane.SetFlatMode(CZynOutlookBarPane::Flat); // the buttons are as wide as the pane
    // One step up brings the scroll button back. The first half of the double click then scrolls
    // to the end and removes it, so the second half meets shortcut 1009 in the same place and must
    // not start it.
    pane.ScrollUp();
    test::DoubleClick(pane, client.right - 12, client.bottom - 12);
    EXPECT_FALSE(pane.CanScrollDown());
    // Looks for the one ID instead of an empty list, because the edit field also reports to the
    // frame through WM_COMMAND, for example when it gets the focus.
    EXPECT_EQ(std::ranges::count(frame.commands, UINT(1009)), 0) << "the shortcut that lay below it";
}

TEST_F(ZynOutlookBarTest, PagesLieBetweenTheirButtons)
{
    auto bar = MakeBar(400);
    CZynOutlookBarPane panes[3];
    Fill(*bar, panes[0], u"One");
    Fill(*bar, panes[1], u"Two");
    Fill(*bar, panes[2], u"Three");
    CZynOutlookWnd* tabs = bar->GetOutlookWnd();
    int height = tabs->GetTabsHeight();
    CZynOutlookWnd::EnableAnimation();
    // With page 0 open, the buttons of pages 1 and 2 are at the bottom. For a button height of 20
    // the click is at 400 - 20 - 10 = 370, the middle of the upper one, which spans 360 to 380.
    test::Click(*tabs, 50, 400 - height - height / 2); // the second of the two at the bottom
    CZynOutlookWnd::EnableAnimation(FALSE);
    EXPECT_EQ(1, tabs->GetActiveTab());
    CRect rect;
    tabs->GetTabRect(1, rect);
    // Opening page 1 moves its button up below that of page 0. Two buttons are then above the
    // page, so it starts at twice their height, and the third button stays at the bottom edge.
    EXPECT_EQ(height, rect.top);
    tabs->GetTabRect(2, rect);
    EXPECT_EQ(400, rect.bottom);
    EXPECT_FALSE(panes[0].IsWindowVisible());
    EXPECT_TRUE(panes[1].IsWindowVisible());
    EXPECT_EQ(2 * height, tabs->GetPageRect().top);
    ClickButton(panes[1], 0);
    EXPECT_EQ(std::vector<UINT>{1000}, frame.commands);
}

TEST_F(ZynOutlookBarTest, ASecondClickOnAPagesButtonIsNoneOnTheShortcutThere)
{
    auto bar = MakeBar(300);
    CZynOutlookBarPane panes[2];
    Fill(*bar, panes[0], u"One");
    Fill(*bar, panes[1], u"Two", 20);
    // The first click opens page two, whose button leaves the bottom for the top. The second click
    // then falls on a shortcut at the same point and must not count as a click there.
    test::DoubleClick(*bar->GetOutlookWnd(), 75, 290);
    ASSERT_TRUE(panes[1].IsWindowVisible());
    EXPECT_TRUE(frame.commands.empty());
    // A later single click works as usual, so the bar doesn't go on ignoring clicks once the
    // double click is over.
    test::Click(panes[1], 75, 200);
    EXPECT_EQ(frame.commands.size(), 1u);
}

TEST_F(ZynOutlookBarTest, APageMovesToAnotherBar)
{
    auto from = MakeBar(400), to = MakeBar(400);
    CZynOutlookBarPane panes[3];
    Fill(*from, panes[0], u"One");
    Fill(*from, panes[1], u"Two");
    Fill(*to, panes[2], u"Three");
    // Fill names the tab but not the pane, so the pane gets its own text here before it moves.
    panes[1].SetWindowText(u"Two");
    EXPECT_TRUE(panes[1].PerformDock(to.get(), nullptr, ZYN_DOCK_DRAG));
    EXPECT_EQ(1, from->GetTabsNum());
    ASSERT_EQ(2, to->GetTabsNum());
    EXPECT_EQ(u"Two", to->GetTabWnd()->GetTabLabel(1));
    EXPECT_EQ(1, to->GetTabWnd()->GetActiveTab());
    EXPECT_TRUE(panes[0].IsWindowVisible());
    EXPECT_FALSE(panes[1].PerformDock(nullptr, nullptr, ZYN_DOCK_DRAG));
    // Destroying a window takes its children along. The moved page must therefore belong to the
    // other bar by now, or the click that follows would find no window.
    from->DestroyWindow();
    ClickButton(panes[1], 0);
    EXPECT_EQ(std::vector<UINT>{1000}, frame.commands);
}

TEST_F(ZynOutlookBarTest, AButtonIsCarriedOntoAnotherPage)
{
    auto bar = MakeBar(400);
    CZynOutlookBarPane panes[2];
    Fill(*bar, panes[0], u"One");
    Fill(*bar, panes[1], u"Two");
    CZynOutlookWnd* tabs = bar->GetOutlookWnd();
    COleDataSource source;
    ASSERT_TRUE(panes[0].GetButton(0)->PrepareDrag(source));
    COleDataObject data(&source);
    CRect rect;
    tabs->GetTabRect(1, rect);
    // Nothing is dropped here. Merely carrying a shortcut over the button of another page has to
    // open that page, so that the user can then choose a place on it.
    EXPECT_EQ(DROPEFFECT_MOVE, tabs->OnDragEnter(&data, 0, rect.CenterPoint()));
    EXPECT_EQ(1, tabs->GetActiveTab());
    EXPECT_TRUE(panes[1].IsWindowVisible());
}

TEST_F(ZynOutlookBarTest, PagesOfTheUserComeBackOnce)
{
    {
        auto bar = MakeBar(400);
        CZynOutlookBarPane* page = bar->AddCustomPage(u"Mine");
        ASSERT_TRUE(page);
        page->AddButton(u"First", 1001, -1);
        page->AddButton(u"Second", 1002, -1);
        // A page without buttons is saved as well and has to come back, which is why two pages are
        // expected later.
        bar->AddCustomPage(u"Empty");
        EXPECT_TRUE(bar->SaveState(u"Profile"));
        bar->DestroyWindow();
    }
    auto bar = MakeBar(400);
    EXPECT_TRUE(bar->LoadState(u"Profile"));
    // Loading a second time must replace the user's pages and not add them again, so the counts
    // below stay at two.
    EXPECT_TRUE(bar->LoadState(u"Profile"));
    ASSERT_EQ(2, bar->GetCustomPages().GetCount());
    EXPECT_EQ(2, bar->GetTabsNum());
    EXPECT_EQ(u"Mine", bar->GetTabWnd()->GetTabLabel(0));
    auto* page = static_cast<CZynOutlookBarPane*>(bar->GetCustomPages().GetHead());
    ASSERT_EQ(2, page->GetCount());
    EXPECT_EQ(UINT(1002), page->GetButton(1)->m_nID);
    EXPECT_FALSE(bar->LoadState(u"Another"));
}

TEST_F(ZynOutlookBarTest, ItDocksToItsFrameAndFillsItsHeight)
{
    // A frame window deletes its own object when its window is destroyed, hence new here and no
    // delete. The pointer is dead after DestroyWindow.
    auto* window = new CZynFrameWnd;
    ASSERT_TRUE(window->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(50, 50, 650, 450)));
    CZynOutlookBarPane pane;
    CZynOutlookBar bar;
    ASSERT_TRUE(bar.Create(u"Shortcuts", window, CRect(0, 0, 150, 150), 7, WS_CHILD | WS_VISIBLE | CBRS_LEFT));
    // Fifteen shortcuts are more than the page can show in this frame, so that the pane must still
    // offer to scroll after it has been stretched.
    Fill(bar, pane, u"Views", 15);
    window->RecalcLayout();
    test::Settle();

    CRect client, rect, page;
    window->GetClientRect(client);
    bar.GetWindowRect(rect);
    window->ScreenToClient(rect);
    EXPECT_EQ(client.left, rect.left);
    EXPECT_EQ(150, rect.Width());
    // The bar was created 150 high. Docked at the left it keeps its width, but its height has to
    // follow the client area of the frame.
    EXPECT_EQ(client.Height(), rect.Height());
    pane.GetWindowRect(page);
    EXPECT_GT(page.Height(), 300);
    EXPECT_TRUE(pane.CanScrollDown());
    window->DestroyWindow();
}

namespace
{

// A navigation pane of four pages, docked at the left
TEST_F(ZynOutlookBarTest, ImagesTurnLightOnADarkTheme)
{
    auto bar = MakeBar(400);
    CZynOutlookBarPane pane;
    pane.EnableOwnImages();
    pane.GetImages().m_nThemeKind = 1;
    Fill(*bar, pane, u"Tools", 1);
    ASSERT_TRUE(pane.LoadImages(IDR_EXPLORER_BUTTONS, 24, 24));
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    // The change of theme must bring the images up to date by itself, so that none are left
    // waiting to be loaded again.
    EXPECT_FALSE(pane.GetImages().NeedsThemeReload());
    CZynVisualManager::SetManagerClass(nullptr);
    bar->DestroyWindow();
}

// Puts the bar where it stands in a program: docked in a frame that is the main window. The pages
// have two shortcuts each and the control IDs 50 to 53, which the tests of saved state rely on.
class NavigationPaneTest : public ZynOutlookBarTest
{
public:
    NavigationPaneTest()
    {
        // The plain window would be in the way on the screen. It stays alive because Fill still
        // makes it the owner of the shortcuts.
        frame.ShowWindow(SW_HIDE);
        window->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(50, 50, 750, 550));
        app.m_pMainWnd = window;
        bar.Create(u"Shortcuts", window, CRect(0, 0, 180, 150), 7, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        bar.EnableNavigationPane();
        for (int i = 0; i < 4; i++)
            Fill(bar, panes[i], std::u16string(1, char16_t(u'A' + i)).c_str(), 2);
        tabs = bar.GetOutlookWnd();
        tabs->EnableMinimizeButton();
        window->RecalcLayout();
        test::Settle();
    }
    ~NavigationPaneTest() override
    {
        // The members still exist while this body runs, so the bar and its panes lose their
        // windows before their objects go. The frame object deletes itself here, so the main
        // window pointer must be cleared next.
        window->DestroyWindow();
        app.m_pMainWnd = nullptr;
    }
    int GetWidth() const
    {
        CRect rect;
        tabs->GetWindowRect(rect);
        return rect.Width();
    }
    void Click(CRect rect) const { test::Click(*tabs, rect.CenterPoint().x, rect.CenterPoint().y); }
    // Walks the direct children of the page window until one has the class of the icon toolbar.
    // The class check is what makes the cast valid; the result is null if there is none, so
    // callers assert it first.
    CZynToolBar* GetToolBar() const
    {
        CWnd* child = tabs->GetWindow(GW_CHILD);
        while (child && !child->IsKindOf(RUNTIME_CLASS(CZynOutlookBarToolBar)))
            child = child->GetWindow(GW_HWNDNEXT);
        return static_cast<CZynToolBar*>(child);
    }
    // Joins the one-letter labels of the visible pages from first to last. With D hidden, the
    // order A, D, B, C reads as ABC, so hidden pages have to be checked by their index.
    std::u16string GetOrder() const
    {
        std::u16string order;
        for (int i = 0; i < tabs->GetTabsNum(); i++)
            if (tabs->IsTabVisible(i))
                order += LPCTSTR(tabs->GetPageLabel(i));
        return order;
    }

    CZynFrameWnd* window = new CZynFrameWnd;
    CZynOutlookBarPane panes[4];
    CZynOutlookBar bar;
    CZynOutlookWnd* tabs = nullptr;
};

}

TEST_F(NavigationPaneTest, ItsOwnToolbarLeavesTheStateOfTheProgramsAlone)
{
    app.SetRegistryKey(u"Navigation");
    CZynWorkspace workspace(FALSE);
    // The fixture has already made the icon toolbar. Switching the mode off and on around the
    // creation of the other toolbar makes the icon toolbar the later of the two.
    bar.EnableNavigationPane(FALSE);
    CZynToolBar standard;
    standard.Create(window);
    bar.EnableNavigationPane(); // and stores its own later
    standard.InsertButton(CZynToolbarButton(300, CZynToolbarButton::NoImage, u"Print"));
    workspace.SaveState(nullptr, window->GetFrameSupport());
    // Empties the toolbar, so that button 300 can come back only from the saved state.
    standard.RemoveAllButtons();
    workspace.LoadState(nullptr, window->GetFrameSupport());
    EXPECT_TRUE(standard.FindButton(300));
    EXPECT_TRUE(standard.IsVisible());
    standard.DestroyWindow();
}

// The frame, which has keys of its own, rests behind the dialog.
TEST_F(NavigationPaneTest, OnADialogItsPagesLeaveTheKeysToTheDialog)
{
    // A modal dialog disables its owner in the same way, so the keys must not get through to the
    // frame.
    window->EnableWindow(FALSE);
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, window));
    dialog.ShowWindow(SW_SHOW);
    CZynOutlookBar pages;
    pages.Create(u"Pages", &dialog, CRect(0, 0, 100, 120), 900, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT, 0);
    pages.CWnd::MoveWindow(CRect(0, 0, 100, 120));
    pages.EnableNavigationPane();
    CZynCheckListBox list;
    list.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | LBS_OWNERDRAWFIXED | LBS_HASSTRINGS, CRect(), &pages, 901);
    for (LPCTSTR text : {u"One", u"Two"})
        list.AddString(text);
    list.SetCurSel(0);
    pages.GetTabWnd()->AddTab(&list, u"List"); // it may be taken out, and stands in a pane
    // Ctrl+Q would close the frame. If the bar passed its keys on to the frame, the window would
    // be gone after the key press.
    ACCEL key{FVIRTKEY | FCONTROL, 'Q', ID_APP_EXIT};
    window->m_hAccelTable = ::CreateAcceleratorTableW(&key, 1);

    // The handle is kept because the frame object would delete itself along with its window, and
    // the pointer could then no longer be asked.
    const HWND frame = window->m_hWnd;
    list.SetFocus();
    test::Key({VK_CONTROL, 'Q'});
    ASSERT_TRUE(::IsWindow(frame));
    test::Click(pages, 88, 110);
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    test::Key(VK_DOWN);
    EXPECT_EQ(list.GetCurSel(), 0) << "the menu has the keys";
    test::Key(VK_ESCAPE);
    test::Key(VK_TAB);
    EXPECT_FALSE(pages.IsChild(CWnd::GetFocus()));
    test::Key({VK_SHIFT, VK_TAB});
    EXPECT_EQ(CWnd::GetFocus(), &list);
    // The frame is enabled before the dialog goes, since a disabled window can't become the active
    // one.
    window->EnableWindow();
    dialog.DestroyWindow();
}

// The frame disables commands that it doesn't know, but not pages.
TEST_F(NavigationPaneTest, TheIconsAtTheBottomLeadToTheirPages)
{
    ASSERT_TRUE(window->m_bAutoMenuEnable);
    // With no page buttons wanted, the four pages are icons in the toolbar, in page order, so the
    // icon at index 2 leads to page 2.
    tabs->SetWantedPageButtons(0);
    CZynToolBar* child = GetToolBar();
    ASSERT_TRUE(child);
    const CPoint point = child->GetButton(2)->GetRect().CenterPoint();
    test::Click(*child, point.x, point.y);
    EXPECT_EQ(tabs->GetActiveTab(), 2);
}

TEST_F(NavigationPaneTest, ACollapsedPaneShowsItsPageBesideIt)
{
    const int width = GetWidth();
    ::SetFocus(panes[0]);
    // The focus is on the page that this click hides. It has to move to the frame, or keys would
    // go to a window that nobody sees.
    Click(tabs->GetMinimizeButtonRect());
    EXPECT_TRUE(tabs->IsCollapsed());
    EXPECT_EQ(::GetFocus(), window->m_hWnd) << "and not in what is hidden";
    EXPECT_EQ(25, GetWidth());
    EXPECT_FALSE(panes[0].IsWindowVisible());

    Click(tabs->GetCollapsedCaptionRect());
    ASSERT_TRUE(tabs->GetPagePopup());
    EXPECT_TRUE(panes[0].IsWindowVisible());
    CRect page, strip;
    panes[0].GetWindowRect(page);
    tabs->GetWindowRect(strip);
    EXPECT_GE(page.left, strip.right);
    test::Key(VK_ESCAPE);
    EXPECT_FALSE(tabs->GetPagePopup());
    EXPECT_FALSE(panes[0].IsWindowVisible());
    EXPECT_TRUE(::IsChild(*tabs, panes[0])) << "it is at home again";
    // The caption works as a switch: the first click opens the page beside the strip and the next
    // one closes it, without opening it again at once.
    Click(tabs->GetCollapsedCaptionRect());
    ASSERT_TRUE(tabs->GetPagePopup());
    Click(tabs->GetCollapsedCaptionRect());
    EXPECT_FALSE(tabs->GetPagePopup());

    Click(tabs->GetMinimizeButtonRect());
    EXPECT_FALSE(tabs->IsCollapsed());
    EXPECT_EQ(width, GetWidth());
    EXPECT_TRUE(panes[0].IsWindowVisible());
}

TEST_F(NavigationPaneTest, EscapeClosesAPageWithTheCalendarOfAPlanner)
{
    CZynPlannerManagerCtrl planner;
    planner.Create(WS_CHILD | WS_VISIBLE, CRect(200, 0, 500, 300), window, 8);
    CZynCalendar calendar;
    calendar.m_pPartner = &planner;
    calendar.Create(WS_CHILD | WS_VISIBLE, CRect(), tabs, 60);
    tabs->AddTab(&calendar, u"Days", -1, FALSE);
    tabs->SetActiveTab(4);
    tabs->ExpandOrCollapse(FALSE);
    Click(tabs->GetCollapsedCaptionRect());
    // Escape proves something only if the calendar really has the focus, as the key goes there
    // first and must still close the popup.
    ASSERT_EQ(CWnd::GetFocus(), &calendar);
    test::Key(VK_ESCAPE);
    EXPECT_FALSE(tabs->GetPagePopup());
}

TEST_F(NavigationPaneTest, ACollapsedPaneExpandsToItsWidthAfterTheScaleHasChanged)
{
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    const int width = GetWidth();
    tabs->ExpandOrCollapse(FALSE);
    // The pane is collapsed at each change of scale, so its expanded width has to be scaled while
    // it isn't in use. A width of 180 at 96 dpi must become 180 * 144 / 96 = 270 and then return
    // to 180, within two pixels.
    for (const int dpi : {144, 96}) {
        platform::host::Memory().SetScreens(platform::host::Memory().Screens(), dpi);
        test::Settle();
        EXPECT_TRUE(tabs->IsCollapsed());
        tabs->ExpandOrCollapse(TRUE);
        EXPECT_NEAR(GetWidth(), width * dpi / 96, 2);
        tabs->ExpandOrCollapse(FALSE);
    }
}

TEST_F(NavigationPaneTest, ACollapsedPaneExpandsToItsWidthAfterARestart)
{
    app.SetRegistryKey(u"Navigation");
    CZynWorkspace workspace(FALSE);
    const int width = GetWidth();
    tabs->ExpandOrCollapse(FALSE);
    workspace.SaveState(nullptr, window->GetFrameSupport());
    tabs->ExpandOrCollapse(TRUE);
    // Makes the pane 50 wider after saving. The load has to restore the collapsed state and also
    // the width before that, not the one set here nor that of the narrow strip.
    bar.GetDefaultSlider()->MoveSlider(CPoint(50, 0));
    ASSERT_EQ(GetWidth(), width + 50);
    workspace.LoadState(nullptr, window->GetFrameSupport());
    test::Settle();
    ASSERT_TRUE(tabs->IsCollapsed());
    tabs->ExpandOrCollapse(TRUE);
    EXPECT_EQ(GetWidth(), width);
}

TEST_F(NavigationPaneTest, TheFocusIsNeverOnAPageThatIsHidden)
{
    CZynCheckListBox lists[2];
    for (CZynCheckListBox& list : lists) {
        list.Create(WS_CHILD | WS_VISIBLE | LBS_OWNERDRAWFIXED | LBS_HASSTRINGS, CRect(), tabs, 60);
        tabs->AddTab(&list, u"List", -1, FALSE);
    }
    tabs->SetActiveTab(4);
    tabs->ExpandOrCollapse(FALSE);
    tabs->EnableInPlaceEdit();
    EXPECT_FALSE(tabs->StartRenameTab(4)) << "there is room for the icon only";
    tabs->SetFocus();
    // The second list moves to index 4. It is hidden while the pane is collapsed, so the focus
    // stays on the pane itself and reaches the list only after expanding.
    tabs->RemoveTab(4);
    EXPECT_EQ(::GetFocus(), tabs->m_hWnd);
    tabs->ExpandOrCollapse(TRUE);
    EXPECT_EQ(::GetFocus(), lists[1].m_hWnd);
}

TEST_F(NavigationPaneTest, WhoTurnsToAPageWithButtonsGoesOnInTheDocument)
{
    CZynCheckListBox list;
    list.Create(WS_CHILD | WS_VISIBLE | LBS_OWNERDRAWFIXED | LBS_HASSTRINGS, CRect(), tabs, 60);
    tabs->AddTab(&list, u"List", -1, FALSE);
    CEdit document;
    document.Create(WS_CHILD | WS_VISIBLE, CRect(200, 0, 300, 30), window, AFX_IDW_PANE_FIRST);
    document.SetFocus();
    tabs->SetActiveTab(1);
    EXPECT_EQ(::GetFocus(), document.m_hWnd);
    tabs->SetActiveTab(4);
    EXPECT_EQ(::GetFocus(), list.m_hWnd);
    // The list that had the focus is now hidden and the page of buttons doesn't want it, so the
    // focus has to leave the bar altogether.
    tabs->SetActiveTab(1);
    EXPECT_FALSE(bar.IsChild(CWnd::GetFocus()));
}

TEST_F(NavigationPaneTest, APageBesideACollapsedPaneHearsOfAnotherTheme)
{
    struct : CWnd {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // Once set, the flag stays set, whatever messages follow.
            hasHeard |= message == ZYLM_CHANGEVISUALMANAGER;
            return CWnd::WindowProc(message, wParam, lParam);
        }
        bool hasHeard = false;
    } page;
    page.Create(AfxRegisterWndClass(0), u"", WS_CHILD, CRect(), tabs, 60);
    tabs->AddTab(&page, u"Tree", -1, FALSE);
    tabs->SetActiveTab(4);
    tabs->ExpandOrCollapse(FALSE);
    Click(tabs->GetCollapsedCaptionRect());
    ASSERT_TRUE(tabs->GetPagePopup());
    // The message goes to the frame alone. The page stands in a popup at this moment, so the pane
    // has to pass the message on to it.
    window->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    EXPECT_TRUE(page.hasHeard);
}

// A page that may be dragged away stands in a pane, which passes the focus on to it.
TEST_F(NavigationPaneTest, ALoosePageKeepsNeitherTheFocusNorEscape)
{
    CZynOutlookBarPane pane;
    pane.Create(tabs, CZynOutlookBarPane::Style, 60, 0);
    pane.AddButton(u"View", 1000, -1);
    tabs->AddTab(&pane, u"Loose");
    CRect button;
    tabs->GetTabRect(4, button);
    Click(button);
    ASSERT_EQ(tabs->GetActiveTab(), 4);
    window->SetFocus();
    EXPECT_EQ(::GetFocus(), window->m_hWnd);

    Click(button);
    Click(tabs->GetMinimizeButtonRect());
    // The frame begins at 50, 50 on the screen, so this point is outside it and no part of the
    // strip is drawn as touched. The same move precedes the second picture, which leaves the
    // caption as the thing to compare.
    test::Move(nullptr, 5, 5);
    const test::Picture strip = test::TakeWindow(*tabs); // and its name there looks pressed no longer
    Click(tabs->GetCollapsedCaptionRect());
    ASSERT_TRUE(tabs->GetPagePopup());
    test::Key(VK_ESCAPE);
    EXPECT_FALSE(tabs->GetPagePopup());
    test::Move(nullptr, 5, 5);
    EXPECT_EQ(test::Differences(strip, test::TakeWindow(*tabs)), 0);
}

TEST_F(NavigationPaneTest, NamesThatUsersGiveToPagesStayWithTheirAmpersands)
{
    tabs->EnableInPlaceEdit();
    ASSERT_TRUE(tabs->StartRenameTab(0));
    test::Type(u"R&D");
    test::Key(VK_RETURN);
    EXPECT_EQ(tabs->GetPageLabel(0), u"R&&D") << "where a single one would mark a key";
    app.SetRegistryKey(u"Navigation");
    CZynWorkspace workspace(FALSE);
    workspace.SaveState(nullptr, window->GetFrameSupport());
    // Another name is set after saving, so that the load has something to undo.
    tabs->SetTabLabel(0, u"A");
    workspace.LoadState(nullptr, window->GetFrameSupport());
    EXPECT_EQ(tabs->GetPageLabel(0), u"R&&D") << "in the next run, too";
    ASSERT_TRUE(tabs->StartRenameTab(0));
    CString text;
    CWnd::FromHandle(::GetFocus())->GetWindowText(text);
    EXPECT_EQ(text, u"R&D");
    test::Key(VK_ESCAPE);
}

TEST_F(NavigationPaneTest, ANameThatIsBeingWrittenStaysOnItsPage)
{
    tabs->EnableInPlaceEdit();
    ASSERT_TRUE(tabs->StartRenameTab(0));
    const HWND field = ::GetFocus();
    // With a page fewer, the buttons take other places. The field must move along with the button
    // of page 0 and keep the focus, so that typing goes on.
    tabs->RemoveTab(3);
    ASSERT_EQ(::GetFocus(), field);
    CRect page, place;
    tabs->GetTabRect(0, page);
    ::GetWindowRect(field, place);
    tabs->ScreenToClient(place);
    EXPECT_TRUE(page.PtInRect(place.CenterPoint()));
    // The page that is being renamed goes away, and its field must go with it. The saved handle
    // can still be asked about a window that no longer exists.
    tabs->RemoveTab(0);
    EXPECT_FALSE(::IsWindow(field));
}

TEST_F(NavigationPaneTest, TheSplitterTakesPageButtonsAway)
{
    tabs->SetWantedPageButtons(3);
    EXPECT_EQ(3, tabs->GetVisiblePageButtonsNum());
    CRect first;
    tabs->GetTabRect(0, first);
    // Starts three pixels above the first page button, on the splitter, and pulls it down by two
    // button heights, so 3 - 2 = 1 button remains.
    test::Drag(*tabs, CPoint(50, first.top - 3), CPoint(50, first.top - 3 + 2 * first.Height()));
    EXPECT_EQ(1, tabs->GetVisiblePageButtonsNum());
}

// Also while the program shows icons only, and while its window is low.
TEST_F(NavigationPaneTest, ThereAreAsManyPageButtonsAsTheUserWantsWhicheverPagesComeAndGo)
{
    tabs->ShowFewerPageButtons();
    tabs->ShowFewerPageButtons();
    ASSERT_EQ(tabs->GetVisiblePageButtonsNum(), 2);
    CZynOutlookBarPane more[2];
    Fill(bar, more[0], u"New", 2);
    EXPECT_EQ(tabs->GetVisiblePageButtonsNum(), 2);
    tabs->RemoveTab(4);
    // Switches to icons only and back. The wish for two buttons must outlast a mode in which it
    // can't be seen.
    bar.EnableNavigationPane(TRUE, TRUE);
    bar.EnableNavigationPane();
    EXPECT_EQ(tabs->GetVisiblePageButtonsNum(), 2);

    tabs->ShowMorePageButtons();
    tabs->ShowMorePageButtons();
    // Two steps up from 2 reach all four pages. From then on the wish is for all of them and not
    // for the number 4, so a fifth page gets a button at once.
    Fill(bar, more[1], u"New", 2);
    EXPECT_EQ(tabs->GetVisiblePageButtonsNum(), 5) << "all means this one, too";
    window->SetWindowPos(nullptr, 0, 0, 700, 250, SWP_NOMOVE | SWP_NOZORDER);
    const int room = tabs->GetVisiblePageButtonsNum();
    ASSERT_LT(room, 5);
    // In the low window fewer buttons fit than are wanted. The step must count from those that are
    // shown, or the user would see no change: from 5 to 4 nothing would move while, say, 3 fit.
    tabs->ShowFewerPageButtons();
    EXPECT_EQ(tabs->GetVisiblePageButtonsNum(), room - 1);
    tabs->RemoveTab(4);
}

TEST_F(NavigationPaneTest, APageOfTheNextVersionHasAButtonWhereAllHadOne)
{
    app.SetRegistryKey(u"Navigation");
    CZynWorkspace workspace(FALSE);
    // The state is saved with four pages and loaded with five. A wish for 2 stays 2, while -1
    // stands for all and has to include the new page, which makes 5.
    for (const int wanted : {2, -1}) {
        tabs->SetWantedPageButtons(wanted);
        workspace.SaveState(nullptr, window->GetFrameSupport());
        CZynOutlookBarPane pane;
        Fill(bar, pane, u"New", 2);
        workspace.LoadState(nullptr, window->GetFrameSupport());
        EXPECT_EQ(tabs->GetVisiblePageButtonsNum(), wanted == -1 ? 5 : 2);
        tabs->RemoveTab(4);
    }
}

TEST_F(NavigationPaneTest, ItsMenuOffersWhatCanBeDone)
{
    CZynToolBar* child = GetToolBar();
    ASSERT_TRUE(child);
    CRect icons;
    child->GetClientRect(icons);
    test::Click(*child, icons.right - 12, icons.CenterPoint().y);
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(menu);
    // Brings the items up to date first, so that the checks below see the current state of their
    // commands.
    menu->UpdateCommandUI();
    const auto isDisabled = [menu](int item) { return menu->GetMenuBar()->GetButton(item)->IsDisabled(); };
    EXPECT_TRUE(isDisabled(0)) << "all page buttons are shown";
    EXPECT_FALSE(isDisabled(1));
    EXPECT_FALSE(isDisabled(2)) << "the options";
    // The menu doesn't show page names, so a new label must leave it open instead of closing it
    // under the user's hand.
    tabs->SetTabLabel(0, u"A (3)");
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), menu) << "nothing that it shows";
    menu->SendMessage(WM_CLOSE);
}

TEST_F(NavigationPaneTest, TipsOfItsPagesSpeakTheLanguageOfNow)
{
    tabs->ExpandOrCollapse(FALSE); // they are all that tells what an icon is for
    GetUILanguageManager()->SetTranslator([](const CString& text, int, void*, BOOL, BOOL* store) -> LPCTSTR {
        *store = FALSE;
        return text == u"A" ? u"Auf&gaben" : nullptr; // with a key, which a tip has no use for
    });
    CRect page;
    tabs->GetTabRect(0, page);
    test::Move(*tabs, page.CenterPoint().x, page.CenterPoint().y);
    test::Pass(1500);
    CString tip;
    // A tip is a window of its own on the desktop, so the search goes through the top-level
    // windows. The permanent handle map yields the real objects, whose class can be checked; other
    // windows give null and are passed over.
    for (HWND window = ::GetTopWindow(nullptr); window; window = ::GetWindow(window, GW_HWNDNEXT))
        if (DYNAMIC_DOWNCAST(CToolTipCtrl, CWnd::FromHandlePermanent(window)) && ::IsWindowVisible(window))
            CWnd::FromHandle(window)->GetWindowText(tip);
    GetUILanguageManager()->SetTranslator(nullptr);
    EXPECT_EQ(tip, u"Aufgaben");
}

TEST_F(NavigationPaneTest, ItsIconsStayWhenOneClicksTwiceBesideThem)
{
    CZynToolBar* icons = GetToolBar();
    ASSERT_TRUE(icons);
    // The point is beside the icons. A double click there must not tear the toolbar out of the
    // pane, so its parent has to stay the same.
    test::DoubleClick(*icons, 10, 10);
    EXPECT_EQ(icons->GetParent(), tabs);
}

TEST_F(NavigationPaneTest, PagesKeepTheirIconsInAnotherOrder)
{
    tabs->SetActiveTab(1); // its button looks otherwise
    tabs->SetWantedPageButtons(0);
    ASSERT_TRUE(tabs->SetToolbarImageList(IDR_EXPLORER_GLYPHS, 16));
    CZynToolBar* child = GetToolBar();
    ASSERT_TRUE(child);
    // Takes the picture of the fourth icon's place only, after pending work is done, so that the
    // two pictures can be compared whichever page is there.
    const auto takeLast = [&] {
        test::Settle();
        return test::TakeWindow(*child).Part(child->GetButton(3)->GetRect());
    };
    const test::Picture fourth = takeLast();
    // The options dialog holds up its caller until it is closed, so what the user does in it is
    // queued beforehand and runs while it is open.
    test::Later([] {
        CWnd* dialog = CWnd::GetActiveWindow(); // the first page is selected
        for (int i = 0; i < 3; i++)
            dialog->SendMessage(WM_COMMAND, IDC_NAVIGATION_PAGE_DOWN);
        dialog->SendMessage(WM_COMMAND, IDOK);
    });
    tabs->ShowOptionsDialog();
    ASSERT_EQ(u"BCDA", GetOrder());
    tabs->SetWantedPageButtons(0);
    EXPECT_GT(test::Differences(takeLast(), fourth), 0) << "it is the first page's now";
}

TEST_F(NavigationPaneTest, TheUserOrdersAndHidesPages)
{
    // Each number is the old index of the page that takes this place, so the order becomes D, A,
    // B, C. The dialog then hides D and moves it down one: A, D, B, C, which reads as ABC.
    ASSERT_TRUE(tabs->SetTabsOrder({3, 0, 1, 2})); // it comes from the last run
    test::Later([] {
        CWnd* dialog = CWnd::GetActiveWindow();
        static_cast<CZynCheckListBox*>(dialog->GetDlgItem(IDC_NAVIGATION_PAGES))->SetCheck(0, BST_UNCHECKED);
        dialog->SendMessage(WM_COMMAND, IDC_NAVIGATION_PAGE_DOWN);
        dialog->SendMessage(WM_COMMAND, IDOK);
    });
    tabs->ShowOptionsDialog();
    EXPECT_EQ(u"ABC", GetOrder());
    EXPECT_EQ(u"D", tabs->GetPageLabel(1)) << "the second, though hidden";

    test::Later([] {
        CWnd* dialog = CWnd::GetActiveWindow();
        auto* list = static_cast<CZynCheckListBox*>(dialog->GetDlgItem(IDC_NAVIGATION_PAGES));
        for (int i = 0; i < 4; i++) {
            EXPECT_TRUE(dialog->GetDlgItem(IDOK)->IsWindowEnabled());
            list->SetCheck(i, BST_UNCHECKED);
            // Setting a check mark from code doesn't tell the dialog, so the notice that a user's
            // click would cause is sent by hand. The dialog needs it to enable or disable OK.
            list->GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(IDC_NAVIGATION_PAGES, CLBN_CHKCHANGE),
                                           LPARAM(list->m_hWnd));
        }
        EXPECT_FALSE(dialog->GetDlgItem(IDOK)->IsWindowEnabled()) << "a pane without pages";
        dialog->SendMessage(WM_COMMAND, IDC_NAVIGATION_RESET);
        dialog->SendMessage(WM_COMMAND, IDOK);
    });
    tabs->ShowOptionsDialog();
    EXPECT_EQ(u"ABCD", GetOrder());
}

TEST_F(NavigationPaneTest, AHiddenPageStaysSoWhenAVersionWithoutItHasRun)
{
    const auto store = [this] {
        CMemFile file;
        CArchive ar(&file, CArchive::store);
        tabs->Serialize(ar);
        // Closing writes out what the archive still has in its buffer. Before that the length of
        // the file would be too small.
        ar.Close();
        std::vector<BYTE> data(size_t(file.GetLength()));
        file.SeekToBegin();
        file.Read(data.data(), UINT(data.size()));
        return data;
    };
    // The data comes as a copy, because the file works directly on the buffer it is given and the
    // caller may use its bytes again.
    const auto restore = [this](std::vector<BYTE> data) {
        CMemFile file(data.data(), UINT(data.size()));
        CArchive ar(&file, CArchive::load);
        tabs->Serialize(ar);
        tabs->ApplyRestoredState(TRUE);
    };
    const int last = panes[3].GetDlgCtrlID();
    tabs->SetTabsOrder({1, 0, 2, 3});
    tabs->ShowTab(1, FALSE);
    tabs->SetActiveTab(2);
    ASSERT_EQ(u"BCD", GetOrder());
    const std::vector<BYTE> first = store();

    const int id = panes[0].GetDlgCtrlID();
    // Page A now has the ID 153, so the saved entry for 50 finds no page. The state saved from
    // this bar must still carry that entry, with its place and the fact that it is hidden.
    panes[0].SetDlgCtrlID(last + 100); // another page in its place
    restore(first);
    EXPECT_EQ(u"C", tabs->GetPageLabel(tabs->GetActiveTab()));
    const std::vector<BYTE> second = store();

    panes[0].SetDlgCtrlID(id);
    // Shows the page on purpose, so that the load has to hide it again.
    tabs->ShowTab(tabs->GetTabFromHwnd(panes[0]), TRUE);
    restore(second);
    EXPECT_EQ(u"BCD", GetOrder());
    EXPECT_EQ(u"A", tabs->GetPageLabel(1));
    EXPECT_EQ(u"C", tabs->GetPageLabel(tabs->GetActiveTab()));
}

TEST_F(NavigationPaneTest, ANewPageStandsWhereTheProgramHasIt)
{
    const int id = panes[1].GetDlgCtrlID();
    // For saving, page B has the ID 151 instead of 51, and the order is A, C, D, B with C active.
    // To the bar that loads this state, B with 51 is a new page and 151 is one it lacks.
    panes[1].SetDlgCtrlID(id + 100); // not in the stored ones
    tabs->SetTabsOrder({0, 2, 3, 1});
    CMemFile file;
    CArchive stored(&file, CArchive::store);
    tabs->SetActiveTab(1);
    tabs->Serialize(stored);
    stored.Close();
    panes[1].SetDlgCtrlID(id);
    tabs->SetTabsOrder({0, 3, 1, 2});
    ASSERT_EQ(u"ABCD", GetOrder());
    file.SeekToBegin();
    CArchive ar(&file, CArchive::load);
    tabs->Serialize(ar);
    tabs->ApplyRestoredState(TRUE);
    // B keeps its place between A and C, where the program has it, instead of going to the end.
    // The active page is found by its identity, so it is still C although its index has changed.
    EXPECT_EQ(u"ABCD", GetOrder());
    EXPECT_EQ(u"C", tabs->GetPageLabel(tabs->GetActiveTab()));

    // One that this version lacks waits behind its own neighbour.
    const int absent = panes[3].GetDlgCtrlID();
    // The saved state knows the IDs 50, 52, 53 and 151. B becomes 153 and D becomes 152 here, so
    // the entry for D finds no page on this load.
    panes[1].SetDlgCtrlID(id + 102);
    panes[3].SetDlgCtrlID(id + 101);
    tabs->SetTabsOrder({0, 1, 2, 3});
    file.SeekToBegin();
    CArchive again(&file, CArchive::load);
    tabs->Serialize(again);
    tabs->ApplyRestoredState(TRUE);
    CMemFile next;
    CArchive storedNext(&next, CArchive::store);
    // Saves again while D is absent. Its entry has to be written too, so that D finds its place
    // behind C when it has its own ID again.
    tabs->Serialize(storedNext);
    storedNext.Close();
    panes[3].SetDlgCtrlID(absent);
    next.SeekToBegin();
    CArchive last(&next, CArchive::load);
    tabs->Serialize(last);
    tabs->ApplyRestoredState(TRUE);
    EXPECT_EQ(u"ABCD", GetOrder());
}

TEST_F(ZynOutlookBarTest, PageButtonsAreAsHighAsTheirFontNeeds)
{
    auto bar = MakeBar(600);
    CZynOutlookBarPane first, second;
    Fill(*bar, first, u"First");
    Fill(*bar, second, u"Second");
    const int before = bar->GetOutlookWnd()->GetPageRect().top;
    CFont font;
    // The size is in tenths of a point: 240 is 24 points, or 24 * 96 / 72 = 32 pixels at 96 dpi.
    // One page button is above the open page, so the page can't start higher than that.
    font.CreatePointFont(240, u"Arial");
    bar->SetCaptionFont(&font);
    EXPECT_GE(bar->GetOutlookWnd()->GetPageRect().top, 32);
    // Null goes back to the usual font, and the buttons must shrink to their first height again.
    bar->SetCaptionFont(nullptr);
    EXPECT_EQ(bar->GetOutlookWnd()->GetPageRect().top, before);
}
