/*
 * Tests a menu bar that takes over the frame's menu, mostly through keys and clicks on a running
 * frame. State writes the highlighted menu and item as one string, Buttons writes the row of
 * buttons, and the log tells which commands and resets have arrived; TakeLog empties it with each
 * look. The first tests follow the keyboard and mouse and check where the focus is afterwards. The
 * later ones cover the buttons of a maximized document, stored state, several menus on one bar,
 * and docking. Input that has to answer something modal is queued with test::Later before the call
 * that waits for it.
 */
#include "menus/ZynMenuBar.h"

#include <functional>

#include "bars/ZynMiniFrameWnd.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynCommandManager.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "grid/ZynGridCtrl.h"
#include "menus/MenuBarProgram.h"
#include "menus/ZynToolbarSystemMenuButton.h"
#include "resources/customize/Ids.h"
#include "visual/tiles/ZynWinUITilesCtrl.h"

using test::Key;

namespace
{

struct ZynMenuBarTest : Program {
    // The frame has to be made before bar, which refers to a member of it. Whatever was logged
    // while it came up is thrown away, so a test starts with an empty log.
    ZynMenuBarTest() : frame(new MenuBarFrame), bar(frame->menuBar)
    {
        app.m_pMainWnd = frame;
        test::Settle();
        TakeLog();
    }

    // The texts of the open menus' items, the highlighted top item in brackets before them
    std::string State() const
    {
        std::string state;
        const CZynToolbarButton* top = bar.GetDroppedDownMenu();
        // With no menu open, a highlighted button counts only while the bar has the focus. So a
        // bar at rest gives "", the bar alone "[&File]", a menu without a chosen item "[&File]
        // open", and with one "[&File] &New".
        if (!top && ::GetFocus() == bar.m_hWnd)
            top = bar.GetButton(bar.m_nHighlighted);
        if (top)
            state = "[" + Narrow(top->m_strText) + "]";
        if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu()) {
            CZynToolbarMenuButton* item = menu->GetHighlightedMenuButton();
            state += item ? " " + Narrow(item->m_strText) : " open";
        }
        return state;
    }
    static std::string Narrow(const CString& text)
    {
        // Stops at a tab, behind which menus have their key hints, and cuts each UTF-16 unit to
        // one char, which suits ASCII only.
        std::u16string_view view(text, size_t(text.GetLength()));
        return std::string(view.begin(), std::ranges::find(view, u'\t'));
    }
    std::string Buttons() const
    {
        // A button without text still adds its stroke, so the buttons of a maximized document show
        // up as empty places.
        std::string texts;
        for (int i = 0; i < bar.GetCount(); i++)
            texts += Narrow(bar.GetButton(i)->m_strText) + "|";
        return texts;
    }
    void ClickButton(int index)
    {
        const CPoint center = bar.GetButton(index)->GetRect().CenterPoint();
        test::Click(bar, center.x, center.y);
    }

    MenuBarFrame* frame;
    CZynMenuBar& bar;
};

}

TEST_F(ZynMenuBarTest, TakesTheFramesMenuOver)
{
    EXPECT_EQ(Buttons(), "&File|&Edit|&Help|");
    EXPECT_FALSE(frame->GetMenu());
    CRect client, own;
    frame->GetClientRect(client);
    bar.GetWindowRect(own);
    EXPECT_EQ(own.Width(), client.Width());
}

// Left from File goes round to Help, and right from Help back to File. Escape takes one step at a
// time: first the menu closes and the bar keeps the keys, then the view gets them back.
TEST_F(ZynMenuBarTest, FollowsTheKeyboard)
{
    Key(VK_MENU);
    EXPECT_EQ(State(), "[&File]");
    Key(VK_RIGHT);
    EXPECT_EQ(State(), "[&Edit]");
    Key(VK_LEFT);
    Key(VK_LEFT);
    EXPECT_EQ(State(), "[&Help]");
    Key(VK_RIGHT);
    Key(VK_DOWN);
    EXPECT_EQ(State(), "[&File] &New");
    Key(VK_RIGHT); // New has no submenu: the next menu opens
    EXPECT_EQ(State(), "[&Edit] &Copy");
    Key(VK_ESCAPE);
    EXPECT_EQ(State(), "[&Edit]");
    Key(VK_ESCAPE);
    EXPECT_EQ(State(), "");
    EXPECT_EQ(::GetFocus(), frame->view.m_hWnd);

    Key(VK_F10);
    EXPECT_EQ(State(), "[&File]");
    // Help has no menu, so its letter runs the command at once and the focus goes back.
    Key('H');
    EXPECT_EQ(TakeLog(), Lines{"command 3"});
    EXPECT_EQ(::GetFocus(), frame->view.m_hWnd);

    Key({VK_MENU, 'F'});
    EXPECT_EQ(State(), "[&File] &New");
    // R opens a submenu and runs nothing yet; P then chooses in it.
    Key('R');
    Key('P');
    EXPECT_EQ(TakeLog(), Lines{"command 11"});
    EXPECT_EQ(State(), "");
    EXPECT_EQ(::GetFocus(), frame->view.m_hWnd);
}

TEST_F(ZynMenuBarTest, AltWithOtherKeysLeavesItAlone)
{
    // Alt alone would highlight File. The X that comes with it has to prevent that, though no menu
    // has this letter.
    Key({VK_MENU, 'X'});
    EXPECT_EQ(::GetFocus(), frame->view.m_hWnd);
    Key(VK_MENU);
    Key(VK_MENU);
    EXPECT_EQ(::GetFocus(), frame->view.m_hWnd);
    Key({VK_MENU, 'E'});
    EXPECT_EQ(State(), "[&Edit] &Copy");
    Key(VK_MENU);
    EXPECT_EQ(State(), "");
    EXPECT_EQ(::GetFocus(), frame->view.m_hWnd);
}

TEST_F(ZynMenuBarTest, LettersStayUnderlinedOnlyForWhoGoesToTheBar)
{
    // A reference, so that each check reads the flag as it is at that moment.
    const BOOL& shown = SystemInfo().m_bShowKeyboardCues;
    Key(VK_MENU);
    EXPECT_TRUE(shown);
    Key(VK_MENU);
    Key({VK_MENU, 'F'});
    EXPECT_TRUE(shown);
    Key(VK_ESCAPE);
    Key(VK_ESCAPE);
    Key({VK_MENU, VK_RETURN});
    EXPECT_FALSE(shown);
    test::HoldKey(VK_MENU);
    EXPECT_TRUE(shown);
    // The box waits for its answer, so the keys are queued before it opens. Alt was pressed in the
    // frame but is released in the box, and the letters mustn't stay underlined for that.
    test::Later([] { // a question, as before closing
        test::ReleaseKey(VK_MENU);
        Key(VK_ESCAPE);
    });
    AfxMessageBox(u"Save?", MB_OKCANCEL);
    EXPECT_FALSE(shown);
    auto* other = new MenuBarFrame;
    auto* floating = new CZynMiniFrameWnd; // to which the activation goes first
    floating->Create(u"Floating", WS_POPUP | WS_VISIBLE | MFS_SYNCACTIVE, CRect(300, 300, 500, 400), other);
    other->SetActiveWindow();
    test::HoldKey(VK_MENU);
    EXPECT_TRUE(shown);
    // Alt is still down, so its release comes too late for this window. Its end has to clear the
    // flag.
    other->DestroyWindow(); // by Alt+F4
    EXPECT_FALSE(shown);
    test::ReleaseKey(VK_MENU);
    CWnd plain; // another window of the program, from which Alt+Tab leads back
    plain.CreateEx(0, AfxRegisterWndClass(0), u"Plain", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 200, 100),
                   nullptr, 0);
    plain.SetActiveWindow();
    test::HoldKey(VK_MENU);
    EXPECT_TRUE(shown);
    // The same with a change of windows: Alt went down in one and is released in the other.
    frame->SetActiveWindow();
    EXPECT_FALSE(shown);
    test::ReleaseKey(VK_MENU);
}

TEST_F(ZynMenuBarTest, GetsTheKeysWhileACellIsEditedAndGivesThemBack)
{
    CZynGridCtrl grid;
    grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 200, 100), &frame->view, 7);
    grid.InsertColumn(0, u"A", 80);
    CZynGridRow* row = grid.NewRow();
    row->AddItem(new CZynGridItem(COleVariant(u"text")));
    grid.AddRow(row);
    grid.SetCurSel(CZynGridItemID(0, 0));
    grid.SetFocus();
    test::Type(u"new");
    ASSERT_TRUE(grid.IsEditing());
    Key({VK_MENU, 'E'});
    Key(VK_RETURN);
    EXPECT_EQ(TakeLog(), Lines{"command 2"});
    EXPECT_TRUE(grid.IsEditing());

    Key({VK_MENU, 'F'});
    Key(VK_ESCAPE);
    EXPECT_EQ(State(), "[&File]");
    Key(VK_ESCAPE);
    // The text typed so far is in the row although the edit goes on. Typing er afterwards adds to
    // it and gives newer, so the caret is where it was.
    EXPECT_EQ(row->GetItem(0)->GetLabel(), u"new");
    EXPECT_TRUE(grid.IsEditing());
    test::Type(u"er");
    Key(VK_MENU);
    EXPECT_EQ(row->GetItem(0)->GetLabel(), u"newer");

    CWnd beside;
    beside.Create(u"Static", u"", WS_CHILD | WS_VISIBLE, CRect(0, 200, 50, 220), frame, 8);
    // This time the focus goes to another control and not to the bar, so coming back doesn't take
    // the edit up again.
    beside.SetFocus();
    grid.SetFocus();
    test::Settle();
    EXPECT_FALSE(grid.IsEditing()) << "he has worked elsewhere";
}

TEST_F(ZynMenuBarTest, AltThatHasClosedAMenuLeavesTheNextF10Alone)
{
    Key({VK_MENU, 'F'});
    // The second Alt closes the menu before X arrives. If the bar still remembered that Alt
    // afterwards, F10 would be lost on it.
    Key({VK_MENU, 'X'}); // of something in the view
    EXPECT_EQ(State(), "");
    Key(VK_F10);
    EXPECT_EQ(State(), "[&File]");
}

TEST_F(ZynMenuBarTest, GetsTheKeysOfTheControlWithTheFocus)
{
    CZynButton box;
    box.Create(u"Paid", WS_CHILD | WS_VISIBLE | BS_AUTOCHECKBOX, CRect(0, 0, 90, 20), &frame->view, 7);
    box.SetFocus();
    Key({VK_MENU, 'E'});
    // An automatic check box would change its state if the key got there. Enter below would
    // likewise reach the tile instead of the menu.
    Key(VK_SPACE);
    EXPECT_EQ(box.GetCheck(), BST_UNCHECKED);
    Key(VK_ESCAPE);
    Key(VK_ESCAPE);

    CZynWinUITilesCtrl tiles;
    tiles.CreateCtrl(CRect(0, 30, 300, 300), &frame->view, 8);
    auto* tile = new CZynWinUITile(u"Tile");
    tile->SetView(RUNTIME_CLASS(CZynWinUITilesCtrl));
    tiles.GetTiles()->AddTile(tile);
    tiles.SetFocus();
    tiles.GetTiles()->SetFocusedElement(tile);
    Key({VK_MENU, 'E'});
    Key(VK_RETURN);
    EXPECT_EQ(TakeLog(), Lines{"command 2"});
    EXPECT_FALSE(tiles.GetTiles()->GetPopupWnd());
}

TEST_F(ZynMenuBarTest, GivesTheKeysBackToAFloatingWindow)
{
    CWnd floating;
    floating.CreateEx(0, AfxRegisterWndClass(0), u"Floating", WS_POPUP | WS_CAPTION | WS_VISIBLE,
                      CRect(300, 300, 500, 400), frame, 0);
    floating.SetFocus();
    Key(VK_MENU);
    EXPECT_EQ(State(), "[&File]");
    Key(VK_ESCAPE);
    // The focus goes back to the window that had it, and not to the view of the frame that the bar
    // belongs to.
    EXPECT_EQ(::GetFocus(), floating.m_hWnd);
    Key(VK_MENU);
    Key('E');
    Key(VK_RETURN);
    EXPECT_EQ(TakeLog(), Lines{"command 2"});
    EXPECT_EQ(::GetFocus(), floating.m_hWnd);
}

TEST_F(ZynMenuBarTest, GivesTheKeysBackToTheFieldOfAToolbar)
{
    CZynToolBar tools;
    tools.Create(frame);
    tools.InsertButton(CZynToolbarEditBoxButton(1, -1, 100));
    tools.InsertButton(CZynToolbarComboBoxButton(2, -1, CBS_DROPDOWN, 100));
    bar.InsertButton(CZynToolbarEditBoxButton(3, -1, 100));
    bar.LayoutButtons();
    // A text field and a combo box on another toolbar, then a field on the menu bar itself, where
    // the keys come back within the same window. Each is tried with both keys, which makes six
    // rounds.
    for (CZynToolbarButton* field : {tools.GetButton(0), tools.GetButton(1), bar.GetButton(bar.GetCount() - 1)}) {
        for (int key : {VK_MENU, VK_F10}) {
            field->m_nStyle = 0;
            field->TakeFocus();
            Key(key);
            EXPECT_EQ(State(), "[&File]");
            Key(VK_ESCAPE);
            EXPECT_TRUE(field->HasFocus()) << field->m_nID << " " << key;
        }
    }
}

TEST_F(ZynMenuBarTest, AClickLeavesTheKeysInAFloatingPane)
{
    CZynMiniFrameWnd floating;
    floating.Create(u"Floating", WS_POPUP | WS_VISIBLE | MFS_SYNCACTIVE, CRect(300, 300, 500, 400), frame);
    CWnd field;
    field.Create(u"Static", u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 90, 20), &floating, 1);
    field.SetFocus();
    // A click opens the menu but leaves the focus in the field, unlike Alt. Down has to reach the
    // menu all the same.
    ClickButton(0);
    EXPECT_EQ(::GetFocus(), field.m_hWnd);
    Key(VK_DOWN);
    EXPECT_EQ(State(), "[&File] &New");
    Key(VK_ESCAPE);
    Key(VK_ESCAPE);
    EXPECT_EQ(::GetFocus(), field.m_hWnd);
}

TEST_F(ZynMenuBarTest, FollowsTheMouse)
{
    ClickButton(0);
    EXPECT_EQ(State(), "[&File] open");
    const CPoint edit = bar.GetButton(1)->GetRect().CenterPoint();
    test::Move(bar, edit.x, edit.y); // its menu opens in place of the other
    EXPECT_EQ(State(), "[&Edit] open");
    // Edit is open already because the mouse has moved there, so this click closes it.
    ClickButton(1);
    EXPECT_EQ(State(), "");
    ClickButton(0);
    Key(VK_ESCAPE); // the keys stay with the bar
    EXPECT_EQ(State(), "[&File]");
    Key(VK_RIGHT);
    EXPECT_EQ(State(), "[&Edit]");
    ClickButton(2);
    EXPECT_EQ(TakeLog(), Lines{"command 3"});
    ClickButton(0);
    test::Click(frame->view, 300, 200);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_EQ(::GetFocus(), frame->view.m_hWnd);
}

TEST_F(ZynMenuBarTest, SubmenusStayOpenWhileTheMouseRestsOnTheBar)
{
    ClickButton(0);
    // The submenu is opened by its letter while the mouse still rests on File. However long it
    // stays there, that mustn't count as leaving the submenu.
    Key('R');
    const std::string state = State();
    test::Pass(10000);
    EXPECT_EQ(State(), state);
}

TEST_F(ZynMenuBarTest, HiddenOneComesForTheKeyboardOnly)
{
    // A hidden bar appears when Alt calls it and goes as soon as the keys are given back, be it by
    // Escape or by a command.
    bar.SetHiddenMode(TRUE);
    test::Settle();
    EXPECT_FALSE(bar.IsWindowVisible());
    Key(VK_MENU);
    EXPECT_TRUE(bar.IsWindowVisible());
    EXPECT_EQ(State(), "[&File]");
    Key(VK_ESCAPE);
    EXPECT_FALSE(bar.IsWindowVisible());
    Key({VK_MENU, 'E'});
    EXPECT_EQ(State(), "[&Edit] &Copy");
    Key(VK_RETURN);
    EXPECT_EQ(TakeLog(), Lines{"command 2"});
    EXPECT_FALSE(bar.IsWindowVisible());

    // Static, so it holds for the program and not just for this bar, and has to be switched off
    // again.
    CZynToolBar::SetCustomizeMode(TRUE);
    EXPECT_TRUE(bar.IsWindowVisible());
    CZynToolBar::SetCustomizeMode(FALSE);
    EXPECT_FALSE(bar.IsWindowVisible());
}

TEST_F(ZynMenuBarTest, WrapsIntoRowsWhereTheFrameIsNarrow)
{
    // With these two the bar has five buttons, the last at index 4. In a frame 220 wide that one
    // has to stand lower than File; at 600 the bar gets its old height back.
    for (LPCTSTR text : {u"Something &longer", u"&Another command"}) {
        CZynToolbarButton button(4, CZynToolbarButton::NoImage, text);
        button.m_bText = TRUE;
        button.m_bImage = FALSE;
        bar.InsertButton(button);
    }
    bar.AdjustSizeImmediate();
    CRect wide, narrow;
    bar.GetWindowRect(wide);
    frame->SetWindowPos(nullptr, 0, 0, 220, 400, SWP_NOMOVE | SWP_NOZORDER);
    test::Settle();
    bar.GetWindowRect(narrow);
    EXPECT_GT(narrow.Height(), wide.Height() + 10);
    EXPECT_GT(bar.GetButton(4)->GetRect().top, bar.GetButton(0)->GetRect().top);
    frame->SetWindowPos(nullptr, 0, 0, 600, 400, SWP_NOMOVE | SWP_NOZORDER);
    test::Settle();
    bar.GetWindowRect(narrow);
    EXPECT_EQ(narrow.Height(), wide.Height());
}

// --- A maximized document window

namespace
{

// Plays the maximized document. It is a child frame that logs each system command and does nothing
// else about it, so it is still there after a close unless onClose says otherwise.
struct Document : CFrameWnd {
    explicit Document(CWnd* parent, DWORD style = 0)
    {
        Create(nullptr, u"Document", WS_CHILD | WS_VISIBLE | WS_SYSMENU | style, CRect(0, 0, 300, 200), parent);
    }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message != WM_SYSCOMMAND)
            return CFrameWnd::WindowProc(message, wParam, lParam);
        Log().push_back(wParam == SC_CLOSE ? "close" : wParam == SC_RESTORE ? "restore" : "other");
        if (wParam == SC_CLOSE && onClose)
            onClose();
        return 0;
    }
    // CFrameWnd would delete the object here, but the documents are locals of their tests.
    void PostNcDestroy() override {}

    std::function<void()> onClose;
};

}

TEST_F(ZynMenuBarTest, CarriesTheButtonsOfAMaximizedDocument)
{
    Document document(&frame->view, WS_MINIMIZEBOX | WS_MAXIMIZEBOX);
    frame->document = &document;
    bar.SetMaximizeMode(TRUE, &document);
    test::Settle();
    // Seven buttons: the icon of the document at 0, the menus at 1 to 3, and three without text at
    // 4 to 6, of which 5 restores and 6 closes.
    EXPECT_EQ(Buttons(), "|&File|&Edit|&Help||||");
    ClickButton(5);
    ClickButton(6);
    EXPECT_EQ(TakeLog(), (Lines{"restore", "close"}));

    // They stand in line with the menus, also where the theme leaves room below.
    CRect window;
    bar.GetWindowRect(window);
    // Goes straight to CWnd, past any version of the bar's own, to make the window 8 pixels higher
    // than the bar needs.
    bar.CWnd::SetWindowPos(nullptr, 0, 0, window.Width(), window.Height() + 8, SWP_NOMOVE | SWP_NOZORDER);
    EXPECT_LE(abs(bar.GetButton(6)->GetRect().CenterPoint().y - bar.GetButton(1)->GetRect().CenterPoint().y), 1);

    Key(VK_MENU); // neither end takes part
    EXPECT_EQ(State(), "[&File]");
    Key(VK_ESCAPE);
    ClickButton(0);
    EXPECT_TRUE(CZynPopupMenu::GetActiveMenu());
    Key('C');
    EXPECT_EQ(TakeLog(), Lines{"close"});
    const CPoint icon = bar.GetButton(0)->GetRect().CenterPoint();
    // The first click opens the system menu and the second closes the document, which must be told
    // once only.
    test::DoubleClick(bar, icon.x, icon.y);
    EXPECT_EQ(TakeLog(), Lines{"close"});

    bar.SaveState(u"Software\\Test\\");
    EXPECT_EQ(Buttons(), "|&File|&Edit|&Help||||");
    document.GetSystemMenu(FALSE)->EnableMenuItem(SC_CLOSE, MF_GRAYED);
    // Leaving the mode takes the buttons away and entering it makes new ones, which then find
    // Close grayed.
    bar.SetMaximizeMode(FALSE);
    EXPECT_EQ(Buttons(), "&File|&Edit|&Help|");
    bar.SetMaximizeMode(TRUE, &document);
    EXPECT_TRUE(bar.GetButton(bar.GetCount() - 1)->IsDisabled());
    // The document is a local, so the frame and the bar have to let go of it before the test ends.
    frame->document = nullptr;
    bar.SetMaximizeMode(FALSE);
}

TEST_F(ZynMenuBarTest, ADocumentThatIsClosedByItsIconLeavesNoMenuOpen)
{
    Document document(&frame->view);
    frame->document = &document;
    bar.SetMaximizeMode(TRUE, &document);
    test::Settle();
    // The document leaves while the bar is still busy with the double click, so the icon under the
    // mouse disappears in the middle of it. The menu that the first click opened has to be gone as
    // well.
    document.onClose = [this] {
        frame->document = nullptr;
        bar.SetMaximizeMode(FALSE);
    };
    const CPoint icon = bar.GetButton(0)->GetRect().CenterPoint();
    test::DoubleClick(bar, icon.x, icon.y);
    EXPECT_EQ(Buttons(), "&File|&Edit|&Help|");
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(ZynMenuBarTest, ComesBackAsTheUserLeftIt)
{
    constexpr LPCTSTR path = u"Software\\Test\\";
    auto button = std::make_unique<CZynToolbarButton>(77, CZynToolbarButton::NoImage, u"&Find");
    button->m_bText = TRUE;
    button->m_bImage = FALSE;
    // The bar owns the button from here on. It isn't part of the menu, so a frame that loads the
    // state later comes up without it.
    bar.AddCommandButton(std::move(button));
    EXPECT_EQ(Buttons(), "&File|&Edit|&Help|&Find|");
    bar.RemoveButton(1);
    bar.SaveState(path);
    EXPECT_EQ(Buttons(), "&File|&Help|&Find|");
    // Saving must neither close the open menu nor change the row of buttons.
    bar.DropDownMenu(bar.GetButton(0));
    bar.SaveState(path); // now and then, while the user chooses
    EXPECT_TRUE(CZynPopupMenu::GetActiveMenu());
    EXPECT_EQ(Buttons(), "&File|&Help|&Find|");
    Key(VK_ESCAPE);
    Key(VK_ESCAPE);

    auto* next = new MenuBarFrame;
    next->menuBar.LoadState(path);
    std::string texts;
    for (int i = 0; i < next->menuBar.GetCount(); i++)
        texts += Narrow(next->menuBar.GetButton(i)->m_strText) + "|";
    EXPECT_EQ(texts, "&File|&Help|"); // without the application's command
    next->DestroyWindow();
}

TEST_F(ZynMenuBarTest, ARestartKeepsPlaceAndButtons)
{
    app.SetRegistryKey(u"Test\\MenuBar");
    CZynWorkspace workspace(TRUE);
    bar.RemoveButton(1);
    frame->GetDockManager()->DockControlBar(&bar, AFX_IDW_DOCKBAR_BOTTOM);
    test::Settle();
    CRect place, next;
    bar.GetWindowRect(place);
    EXPECT_GT(place.top, 400);
    // The frame is closed with a menu open, and its state has to be stored properly even then.
    bar.DropDownMenu(bar.GetButton(0));
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    frame->SendMessage(WM_CLOSE);
    test::Settle();

    // frame and bar belong to the closed window, so only the new frame is used from here on.
    auto* again = new MenuBarFrame;
    app.m_pMainWnd = again;
    // Brings the stored state back: two buttons, since Edit was removed, and the place at the
    // bottom.
    again->GetFrameSupport()->OnLoadFrame();
    test::Settle();
    EXPECT_EQ(again->menuBar.GetCount(), 2);
    again->menuBar.GetWindowRect(next);
    EXPECT_EQ(next, place);
}

// What the user removes is kept for each menu apart. The first one loses Help and the other one
// Back, and both are found that way when they return to the bar.
TEST_F(ZynMenuBarTest, EachMenuKeepsItsButtons)
{
    const HMENU usual = bar.GetMenuHandle();
    HMENU other = CreateMenu();
    AppendMenuW(other, MF_STRING, 31, u"&Back");
    AppendMenuW(other, MF_STRING, 32, u"F&orward");
    bar.RemoveButton(2);
    bar.CreateFromMenu(other);
    EXPECT_EQ(Buttons(), "&Back|F&orward|");
    bar.RemoveButton(0);
    bar.CreateFromMenu(usual);
    EXPECT_EQ(Buttons(), "&File|&Edit|");
    bar.CreateFromMenu(other);
    EXPECT_EQ(Buttons(), "F&orward|");
    bar.CreateFromMenu(usual);
}

TEST_F(ZynMenuBarTest, EachMenuKeepsTheImagesOfItsOwnToolbar)
{
    const HMENU usual = bar.GetMenuHandle();
    HMENU other = CreateMenu();
    AppendMenuW(other, MF_STRING, 31, u"&Back");
    GetCommandManager()->SetCmdImage(31, 5, FALSE);
    bar.CreateFromMenu(other);
    bar.CreateFromMenu(usual);
    GetCommandManager()->SetCmdImage(31, 6, FALSE); // another kind of document has its own one for it
    bar.CreateFromMenu(other);
    // The button had image 5 when its menu was last shown and keeps it, though the command itself
    // has 6 by now.
    EXPECT_EQ(bar.GetButton(0)->GetImage(), 5);
    bar.CreateFromMenu(usual);

    CZynToolBar nextVersion; // there the stored image is another command's
    ASSERT_TRUE(nextVersion.Create(frame));
    // Image 5 now belongs to command 99, so the 5 kept for command 31 would show the wrong
    // picture. The button has to take 6, the present one of its command.
    nextVersion.InsertButton(CZynToolbarButton(99, 5));
    GetCommandManager()->SetCmdImage(31, 6, FALSE);
    bar.CreateFromMenu(other);
    EXPECT_EQ(bar.GetButton(0)->GetImage(), 6);
    bar.CreateFromMenu(usual);
    // The command manager serves the whole program, so the images would otherwise outlast this
    // test.
    GetCommandManager()->ClearAllCmdImages();
}

TEST_F(ZynMenuBarTest, MnemonicsAreWhatTheLayoutTypes)
{
    const HMENU usual = bar.GetMenuHandle();
    HMENU other = CreateMenu();
    AppendMenuW(other, MF_STRING, 31, u"&; stands for letters that no key has for its number");
    AppendMenuW(other, MF_STRING, 32, u"&\u00dcber");
    bar.CreateFromMenu(other);
    // A key code has to be turned into the character that the key types. VK_OEM_5 is 0xDC, which
    // is also the number of the letter in the second text, so comparing numbers would find a menu
    // that this key doesn't stand for. VK_OEM_1 is 0xBA and types a semicolon on a US keyboard.
    EXPECT_TRUE(bar.HasMnemonic(VK_OEM_1));
    EXPECT_FALSE(bar.HasMnemonic(VK_OEM_5)) << "a key whose number is that of a letter";
    bar.CreateFromMenu(usual);
}

TEST_F(ZynMenuBarTest, AnotherMenuInTheProgramTakesThePlaceOfWhatWasStored)
{
    app.SetRegistryKey(u"Test\\MenuBarReset");
    CZynWorkspace workspace(TRUE);
    constexpr LPCTSTR path = u"Software\\Test\\Reset\\";
    // path needs no capture, as it is a constant of which only the value is used.
    auto open = [](UINT id) {
        auto* next = new MenuBarFrame(id);
        next->menuBar.LoadState(path);
        return next;
    };
    MenuBarFrame* first = open(910);
    EXPECT_EQ(TakeLog(), Lines{"reset 910"}); // nothing was stored yet
    first->menuBar.RemoveButton(0);
    first->menuBar.SaveState(path);
    // The stored state comes from the same menu, so the one button that the user has left is kept
    // and nothing is reset.
    MenuBarFrame* second = open(910);
    EXPECT_EQ(second->menuBar.GetCount(), 1);
    EXPECT_EQ(TakeLog(), Lines{});
    second->menuBar.RestoreResourceMenus();
    EXPECT_EQ(second->menuBar.GetCount(), 2);
    EXPECT_EQ(TakeLog(), Lines{"reset 910"});
    // What was stored belongs to 910, so it is dropped and the three menus of 911 come up as they
    // are, with a reset told to the program.
    MenuBarFrame* third = open(911);
    EXPECT_EQ(third->menuBar.GetCount(), 3);
    EXPECT_EQ(TakeLog(), Lines{"reset 911"});
    // Puts a state of 910 in store once more, so that 913 too meets one that isn't its own.
    second->menuBar.SaveState(path);
    MenuBarFrame* german = open(913);
    EXPECT_EQ(german->menuBar.GetButton(0)->m_strText, u"&Datei");
    EXPECT_EQ(TakeLog(), Lines{"reset 913"});
    for (MenuBarFrame* opened : {first, second, third, german})
        opened->DestroyWindow();
}

TEST_F(ZynMenuBarTest, MenusThatWereStoredWithoutTheProgramsOwnStayAsTheUserHasThem)
{
    app.SetRegistryKey(u"Test\\MenuBarOfOldState");
    constexpr LPCTSTR path = u"Software\\Test\\OldState\\";
    // The order matters. The first pass finds nothing stored, removes one of two buttons and
    // saves. The second reads that state under a workspace that takes changes, and has to keep the
    // single button instead of resetting to two.
    for (const BOOL takesChanges : {FALSE, TRUE}) {
        CZynWorkspace workspace(takesChanges);
        auto* frame = new MenuBarFrame(910);
        frame->menuBar.LoadState(path);
        EXPECT_EQ(frame->menuBar.GetCount(), takesChanges ? 1 : 2);
        frame->menuBar.RemoveButton(0);
        if (!takesChanges)
            frame->menuBar.SaveState(path);
        frame->DestroyWindow();
    }
}

TEST_F(ZynMenuBarTest, ItsMenusComeBackWithAllToolbars)
{
    CZynWorkspace workspace;
    auto* other = new MenuBarFrame(910);
    other->menuBar.RemoveButton(0);
    auto* sheet = new CZynToolbarCustomize(other);
    constexpr int ToolbarsPage = 1;
    sheet->SetActivePage(ToolbarsPage);
    ASSERT_TRUE(sheet->Create());
    // The click below is sent and returns only after the question it raises has been answered, so
    // the Y is queued first.
    test::Later([] { Key('Y'); });
    sheet->GetActivePage()->GetDlgItem(IDC_TOOLBAR_RESET_ALL)->SendMessage(BM_CLICK);
    EXPECT_EQ(other->menuBar.GetCount(), 2);
    EXPECT_EQ(TakeLog(), Lines{"reset 910"});
    sheet->SendMessage(WM_CLOSE);
    other->DestroyWindow();
}

TEST_F(ZynMenuBarTest, IsMadeForFramesWithAMenuWhereTheWorkspaceWantsIt)
{
    CZynWorkspace workspace;
    workspace.m_bAutoMenuBar = TRUE;
    auto* plain = new CZynFrameWnd;
    plain->Create(nullptr, u"Plain", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 500, 300));
    // The frame has no bar of its own. Its menu has to be there before OnLoadFrame, which makes
    // the bar from it and takes it off the frame.
    plain->SetMenu(CMenu::FromHandle(MenuBarFrame::Sample()));
    plain->GetFrameSupport()->OnLoadFrame();
    test::Settle();
    CZynMenuBar* made = plain->GetFrameSupport()->GetMenuBar();
    ASSERT_TRUE(made);
    EXPECT_FALSE(made->AllowsOuterInsert()) << "no pane docks beside the menu";
    EXPECT_TRUE(made->IsWindowVisible());
    EXPECT_EQ(made->GetCount(), 3);
    EXPECT_FALSE(plain->GetMenu());
    plain->DestroyWindow();
}

TEST_F(ZynMenuBarTest, WorksUprightAndFloating)
{
    // At the left side the bar runs along the height of the frame and stays narrower than 40. Down
    // still opens the highlighted menu, although the bar is upright.
    frame->GetDockManager()->DockControlBar(&bar, AFX_IDW_DOCKBAR_LEFT);
    test::Settle();
    EXPECT_FALSE(bar.IsHorizontal());
    CRect client, own;
    frame->GetClientRect(client);
    bar.GetWindowRect(own);
    EXPECT_EQ(own.Height(), client.Height());
    EXPECT_LT(own.Width(), 40);
    Key(VK_MENU);
    Key(VK_DOWN);
    EXPECT_EQ(State(), "[&File] &New");
    Key(VK_ESCAPE);
    Key(VK_ESCAPE);

    // Floating, the bar has a window outside the frame, yet Alt pressed in the frame has to find
    // it and the command has to get back.
    bar.FloatControlBar(CRect(300, 300, 600, 330), ZYN_DOCK_UNKNOWN);
    test::Settle();
    EXPECT_TRUE(bar.IsFloating());
    Key(VK_MENU);
    Key(VK_RIGHT);
    Key(VK_DOWN);
    EXPECT_EQ(State(), "[&Edit] &Copy");
    Key(VK_RETURN);
    EXPECT_EQ(TakeLog(), Lines{"command 2"});
}
