/*
 * Sends simulated keys to a small ribbon and checks, as each test needs, the level of the key
 * tips, the window that has the focus, and the logged commands. The level is -1 without tips, 0 at
 * the tabs and 1 within a tab's page. The fixture gives each test a fresh frame and puts the focus
 * into a plain child window that stands for the document, so a test can see whether the ribbon
 * takes the focus and gives it back. A test that adds tabs or elements calls Relayout before it
 * sends keys to them.
 */
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "controls/ZynDateTimeCtrl.h"
#include "grid/ZynGridCtrl.h"
#include "menus/ZynPopupMenu.h"
#include "platform/host/MemoryDesktop.h"
#include "ribbon/NotesPane.h"
#include "ribbon/RibbonFrame.h"
#include "ribbon/ZynRibbonComboBox.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonUserChanges.h"
#include "support/Picture.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

struct RibbonKeyboardTest : RibbonProgram {
    RibbonKeyboardTest()
    {
        // The base class has already made the frame, so it can be the parent here. The focus has
        // to start outside the bar, or the checks that it left the bar would prove little.
        view.Create(u"Static", u"", WS_CHILD | WS_VISIBLE, CRect(0, 200, 200, 230), frame, 5);
        view.SetFocus();
    }

    CWnd view;
};

}

TEST_F(RibbonKeyboardTest, AltLeadsFromTipToTip)
{
    test::Key(VK_MENU);
    EXPECT_EQ(bar.GetKeyTipLevel(), 0);
    test::Key('I');
    EXPECT_EQ(bar.GetActiveCategory(), insert);
    EXPECT_EQ(bar.GetKeyTipLevel(), 1);
    test::Key('T');
    EXPECT_EQ(TakeLog(), Lines{"command 1021"});
    EXPECT_EQ(bar.GetKeyTipLevel(), -1);
}

TEST_F(RibbonKeyboardTest, LettersTypedAtOnceFindWhatHasBecomePossibleMeanwhile)
{
    CZynRibbonCmdUI before; // when the page was last seen
    before.m_pElement = bar.FindOriginal(Table);
    before.Enable(FALSE);
    // The letters go straight to the bar with no Settle between them, so Table may still carry the
    // disabled state from above. The command must come all the same, because the frame enables
    // whatever it is asked about.
    bar.OnProcessKey('I');
    bar.OnProcessKey('T');
    test::Settle();
    EXPECT_EQ(TakeLog(), Lines{"command 1021"});
}

// As those of the user's own tabs have
TEST_F(RibbonKeyboardTest, AltAndTheFirstOfTwoLettersWaitForTheSecond)
{
    CZynRibbonCategory* review = bar.AddCategory(u"Review\nJR");
    Relayout();
    // Pressed together, as Alt+J. No tab has J alone, but JR begins with it, so the bar has to
    // keep the focus until R decides.
    test::Key({VK_MENU, 'J'});
    EXPECT_EQ(CWnd::GetFocus(), &bar);
    test::Key('R');
    EXPECT_EQ(bar.GetActiveCategory(), review);
    EXPECT_EQ(bar.GetKeyTipLevel(), 1);
}

TEST_F(RibbonKeyboardTest, EscapeGoesBackAndOut)
{
    test::Key(VK_MENU);
    test::Key('H');
    EXPECT_EQ(bar.GetKeyTipLevel(), 1);
    // Each Escape goes up one level, from 1 to 0 and then to -1, and only the last one gives the
    // focus away.
    test::Key(VK_ESCAPE);
    EXPECT_EQ(bar.GetKeyTipLevel(), 0);
    test::Key(VK_ESCAPE);
    EXPECT_EQ(bar.GetKeyTipLevel(), -1);
    EXPECT_NE(CWnd::GetFocus(), &bar);
}

TEST_F(RibbonKeyboardTest, WhoLooksAtTheKeysWhileHeTypesInACellGoesOnThere)
{
    CZynGridCtrl grid;
    grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 200, 300, 400), frame, 6);
    grid.InsertColumn(0, u"Name", 100);
    CZynGridRow* row = grid.CreateRow(1);
    row->GetItem(0)->SetValue(COleVariant(u"text"));
    grid.AddRow(row);
    grid.SetFocus();
    // Typing replaces the cell's "text" with "Ab". The c that is typed after the visit to the
    // ribbon must be added to that same edit; had a new edit begun, the cell would end as "c" and
    // not as "Abc".
    test::Type(u"Ab");
    test::Key(VK_MENU);
    EXPECT_EQ(CWnd::GetFocus(), &bar);
    test::Key(VK_ESCAPE);
    grid.SetFocus(); // as the view does that it fills
    test::Settle();
    test::Type(u"c");
    test::Key(VK_RETURN);
    EXPECT_EQ(row->GetItem(0)->FormatItem(), u"Abc");
}

TEST_F(RibbonKeyboardTest, AltGoesInAndOut)
{
    test::Key(VK_MENU);
    EXPECT_EQ(CWnd::GetFocus(), &bar);
    test::Key(VK_MENU);
    EXPECT_EQ(bar.GetKeyTipLevel(), -1);
    EXPECT_NE(CWnd::GetFocus(), &bar);
}

TEST_F(RibbonKeyboardTest, TipsGoWithAltWhereTheDesktopHasTakenAKeyWithIt)
{
    test::HoldKey(VK_MENU);
    test::Pass(250);
    EXPECT_EQ(bar.GetKeyTipLevel(), 0);
    // No ReleaseKey follows, so the bar has to find out by itself that Alt is no longer down. The
    // last two lines make sure that the next Alt works as usual.
    platform::host::Memory().LoseKey(VK_MENU);
    test::Pass(250);
    EXPECT_EQ(bar.GetKeyTipLevel(), -1);
    EXPECT_EQ(CWnd::GetFocus(), &view);
    test::Key(VK_MENU);
    EXPECT_EQ(bar.GetKeyTipLevel(), 0);
}

// In the document, what is typed next would replace the selected cell.
TEST_F(RibbonKeyboardTest, WhoWasWritingInAPaneGoesOnThereAfterACommandByItsLetters)
{
    NotesPane notesPane(frame);
    auto& [pane, notes] = notesPane;
    test::Settle();
    // Three ways out of the ribbon: a command by its letters, Escape, and a second Alt. Each must
    // lead back to the notes and not to the view.
    for (const std::vector<UINT>& keys :
         {std::vector<UINT>{VK_MENU, 'I', 'T'}, {VK_MENU, VK_ESCAPE}, {VK_MENU, VK_MENU}}) {
        notes.SetFocus();
        for (UINT key : keys)
            test::Key(key);
        EXPECT_EQ(CWnd::GetFocus(), &notes) << keys.size() << " keys, the last " << keys.back();
    }
    // The same once more with the pane floating, outside the frame's own layout.
    pane.FloatControlBar(CRect(500, 300, 700, 450), ZYN_DOCK_UNKNOWN);
    notes.SetFocus();
    test::Key(VK_MENU);
    test::Key(VK_ESCAPE);
    EXPECT_EQ(CWnd::GetFocus(), &notes) << "floating";
    // The ribbon must return to where the user was last, so the notes, remembered from the round
    // before, may not get the focus now.
    view.SetFocus();
    test::Key(VK_MENU);
    test::Key(VK_ESCAPE);
    EXPECT_NE(CWnd::GetFocus(), &notes);
}

TEST_F(RibbonKeyboardTest, AltWithALetterAlsoLeadsThereFromAFloatingPane)
{
    NotesPane notesPane(frame);
    auto& [pane, notes] = notesPane;
    pane.FloatControlBar(CRect(500, 300, 700, 450), ZYN_DOCK_UNKNOWN);
    for (int before : {0, 250}) { // tips come after a moment
        // The round before has left Insert active, and without this step the check for it below
        // would pass whatever the letter did.
        bar.SetActiveCategory(bar.GetCategory(0));
        notes.SetFocus();
        test::HoldKey(VK_MENU);
        test::Pass(before);
        // With no wait, the letter comes before the tips are up (-1); after 250 they are there
        // (0). Both ways must lead to Insert, and T must then bring the focus back to the pane.
        EXPECT_EQ(bar.GetKeyTipLevel(), before ? 0 : -1);
        test::Key('I');
        test::ReleaseKey(VK_MENU);
        EXPECT_EQ(bar.GetActiveCategory(), insert);
        test::Key('T');
        EXPECT_EQ(CWnd::GetFocus(), &notes);
    }
}

TEST_F(RibbonKeyboardTest, WhoWasWritingInAFieldGoesOnThereToo)
{
    auto* size = new CZynRibbonEdit(2001, 80);
    home->AddPanel(u"Text")->Add(size);
    Relayout();
    CZynToolBar tools;
    tools.Create(frame);
    tools.InsertButton(CZynToolbarEditBoxButton(1, -1, 100));
    tools.SetButtonStyle(0, 0);
    // X is Cut's letter. A 1 is typed before each way through the ribbon and a 2 after it, and
    // "12" shows that the caret is where it was; if coming back selected the text, the 2 would
    // replace it and leave "2".
    for (const std::vector<UINT>& keys :
         {std::vector<UINT>{VK_MENU, 'H', 'X'}, {VK_MENU, VK_ESCAPE}, {VK_MENU, VK_MENU}, {VK_F10, VK_ESCAPE}}) {
        // One field belongs to the ribbon itself and the other to a toolbar, so the focus is given
        // back both within the bar and outside it.
        for (CWnd* field : {size->GetHostedWindow(), CWnd::FromHandle(tools.GetButton(0)->GetHwnd())}) {
            field->SetWindowText(u"");
            field->SetFocus();
            test::Type(u"1");
            for (UINT key : keys)
                test::Key(key);
            test::Type(u"2");
            CString text;
            field->GetWindowText(text);
            EXPECT_EQ(text, u"12") << keys.size() << " keys, the last " << keys.back();
        }
    }
    size->GetHostedWindow()->SetFocus();
    test::Key(VK_MENU);
    test::Key(VK_ESCAPE);
    test::Key(VK_ESCAPE); // this one is the field's
    EXPECT_NE(CWnd::GetFocus(), size->GetHostedWindow());
    // The toolbar is a local object while its parent frame lives on, so its window has to go
    // before the object does.
    tools.DestroyWindow();
}

TEST_F(RibbonKeyboardTest, AHiddenRibbonLeavesTheKeysToTheText)
{
    bar.ShowWindow(SW_HIDE);
    test::HoldKey(VK_MENU);
    test::Key('I');
    test::ReleaseKey(VK_MENU);
    EXPECT_EQ(CWnd::GetFocus(), &view);
    EXPECT_EQ(bar.GetKeyTipLevel(), -1);
}

TEST_F(RibbonKeyboardTest, AltAndDownOpenAListAndNoTips)
{
    CZynGridCtrl grid;
    grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 230, 200, 300), frame, 6);
    grid.InsertColumn(0, u"Doctor", 80);
    auto* item = new CZynGridItem(COleVariant(u"Adler"));
    item->AddOption(u"Adler");
    item->SetItemFlags(CZynGridItem::OptionsList);
    CZynGridRow* row = grid.NewRow();
    row->AddItem(item);
    grid.AddRow(row);
    CZynDateTimeCtrl date;
    date.Create(u"", WS_CHILD | WS_VISIBLE, CRect(0, 300, 200, 320), frame, 7);
    test::Settle();
    // Alt+Down acts on the selected cell, so the row with the list has to be current first.
    grid.SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
    // The wait gives the checks for -1 their meaning: if Alt had started the tips as well, they
    // would be up by then.
    const auto press = [](CWnd& control) {
        control.SetFocus();
        test::Key({VK_MENU, VK_DOWN});
        test::Pass(300); // tips come after a moment
    };
    press(grid);
    EXPECT_TRUE(item->IsComboDroppedDown());
    EXPECT_EQ(bar.GetKeyTipLevel(), -1);
    // Clears the grid's list away before the date control gets the same keys.
    test::Key(VK_ESCAPE);
    test::Key(VK_ESCAPE);
    press(date);
    EXPECT_TRUE(date.IsDroppedDown());
    EXPECT_EQ(bar.GetKeyTipLevel(), -1);
    date.DestroyWindow();
    grid.DestroyWindow();
}

TEST_F(RibbonKeyboardTest, TipsGoWhenTheirWindowMoves)
{
    test::Key(VK_MENU);
    // MakeFrame puts the window at 50, 50, so this is a real move; the size and the order of
    // windows stay as they are.
    frame->SetWindowPos(nullptr, 90, 90, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    EXPECT_EQ(bar.GetKeyTipLevel(), -1);
    EXPECT_NE(CWnd::GetFocus(), &bar);
}

TEST_F(RibbonKeyboardTest, ACollapsedPanelOpensAndHasLettersOfItsOwn)
{
    home->GetPanel(0)->SetAlwaysCollapsed(TRUE);
    Relayout();
    ASSERT_TRUE(home->GetPanel(0)->IsCollapsed());
    test::Key(VK_MENU);
    test::Key('H');
    // The collapsed panel answers to its own key, C, and opens as a popup. X is then looked up
    // among the letters of that popup and finds Cut.
    test::Key('C');
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    test::Key(VK_ESCAPE); // back to the letters of the category
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_EQ(bar.GetKeyTipLevel(), 1);
    test::Key('C');
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    test::Key('X');
    EXPECT_EQ(TakeLog(), Lines{"command 1002"});
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(RibbonKeyboardTest, TabLeadsFromFieldToFieldOfACollapsedPanel)
{
    auto* first = new CZynRibbonEdit(1031, 60, u"First\nF");
    auto* last = new CZynRibbonEdit(1032, 60, u"Last\nL");
    CZynRibbonPanel* panel = home->AddPanel(u"Names\nN");
    panel->Add(first);
    panel->Add(last);
    panel->SetAlwaysCollapsed(TRUE);
    Relayout();
    // N opens the collapsed panel and F goes into its first field. The casts give the list a
    // single type, as VK_MENU is an int.
    for (int key : {VK_MENU, int('H'), int('N'), int('F')})
        test::Key(key);
    test::Type(u"Ada");
    // Tab has to move on within the popup without closing it and without losing "Ada"; Return then
    // ends the entry in the last field.
    test::Key(VK_TAB);
    test::Type(u"Lee");
    test::Key(VK_RETURN);
    EXPECT_EQ(first->GetEditText(), u"Ada");
    EXPECT_EQ(last->GetEditText(), u"Lee");
    // A fresh Alt must begin at the tabs again, which shows that nothing of the popup's key
    // handling was left behind.
    test::Key(VK_MENU);
    EXPECT_EQ(bar.GetKeyTipLevel(), 0);
}

TEST_F(RibbonKeyboardTest, APageOfAMinimizedRibbonDropsDownWithItsLetters)
{
    bar.ToggleMinimize();
    test::Settle();
    test::Key(VK_MENU);
    test::Key('I');
    // With the ribbon minimized, the page has no place in the bar and comes as a popup. T must run
    // the command and close the popup, but leave the ribbon minimized.
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    test::Key('T');
    EXPECT_EQ(TakeLog(), Lines{"command 1021"});
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_TRUE(bar.IsMinimized());
}

TEST_F(RibbonKeyboardTest, LettersThatBeginAlikeWaitForTheNext)
{
    test::Key(VK_MENU);
    test::Key('H');
    // F begins both FC (Copy) and FD (Find), so no command may run and the level stays 1. The D
    // leaves only Find, 1011.
    test::Key('F');
    EXPECT_EQ(TakeLog(), Lines{});
    EXPECT_EQ(bar.GetKeyTipLevel(), 1);
    test::Key('D');
    EXPECT_EQ(TakeLog(), Lines{"command 1011"});
}

TEST_F(RibbonKeyboardTest, HeldAltShowsTheTipsAndChoosesWithTheLetter)
{
    test::HoldKey(VK_MENU);
    test::Pass(250);
    EXPECT_EQ(bar.GetKeyTipLevel(), 0);
    test::Key('I');
    test::ReleaseKey(VK_MENU);
    EXPECT_EQ(bar.GetActiveCategory(), insert);
    EXPECT_EQ(bar.GetKeyTipLevel(), 1); // the letter's end doesn't take the tips away
}

TEST_F(RibbonKeyboardTest, AltThatIsHeldForTheMouseShowsNoTips)
{
    // With 0 the click comes before the tips and must stop them from appearing; with 300 they are
    // already up and must go. Letting go of Alt afterwards may not start them either.
    for (int before : {0, 300}) { // tips come after a moment
        test::HoldKey(VK_MENU);
        test::Pass(before);
        test::Click(view, 5, 5);
        test::Pass(300);
        EXPECT_EQ(bar.GetKeyTipLevel(), -1);
        test::ReleaseKey(VK_MENU);
        EXPECT_EQ(bar.GetKeyTipLevel(), -1);
        EXPECT_NE(CWnd::GetFocus(), &bar);
    }
}

TEST_F(RibbonKeyboardTest, ArrowsWalkTheRibbon)
{
    test::Key(VK_F10);
    ASSERT_EQ(CWnd::GetFocus(), &bar);
    test::Key(VK_TAB); // to the active tab
    ASSERT_EQ(bar.GetFocused(), &home->GetTab());
    test::Key(VK_RIGHT);
    EXPECT_EQ(bar.GetActiveCategory(), insert);
    test::Key(VK_LEFT);
    EXPECT_EQ(bar.GetActiveCategory(), home);
    // Down leads from the tab to the first element of its page, and Tab goes on from there in the
    // order in which the elements were added.
    test::Key(VK_DOWN);
    ASSERT_TRUE(bar.GetFocused());
    EXPECT_EQ(bar.GetFocused()->GetID(), UINT(Paste));
    test::Key(VK_TAB);
    EXPECT_EQ(bar.GetFocused()->GetID(), UINT(Cut));
    test::Key(VK_RETURN);
    EXPECT_EQ(TakeLog(), Lines{"command 1002"});
}

TEST_F(RibbonKeyboardTest, AButtonThatIsOnShowsTheFocusToo)
{
    CZynBaseRibbonElement* cut = bar.FindOriginal(Cut);
    cut->m_bChecked = TRUE;
    // Draws the bar anew first, so that the picture shows the present state, and keeps only the
    // part that Cut covers.
    const auto picture = [&] {
        bar.RedrawWindow();
        return test::TakeWindow(bar).Part(cut->GetRect());
    };
    for (int theme : {1, 20, 44}) {
        // Another theme may give the elements other sizes, so the layout is renewed before Cut's
        // rectangle is used.
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        Relayout();
        const test::Picture before = picture();
        // F10 enters the bar, Tab goes to the active tab, Down to Paste and Tab to Cut. Cut is
        // checked in both pictures, so the focus is what can make them differ.
        for (int key : {VK_F10, VK_TAB, VK_DOWN, VK_TAB})
            test::Key(key);
        ASSERT_EQ(bar.GetFocused(), cut);
        EXPECT_GT(test::Differences(before, picture(), 40), 30) << theme;
        // Leads out of the ribbon again, so that the next theme's first picture is taken without
        // the focus.
        for (int i = 0; i < 3; ++i)
            test::Key(VK_ESCAPE);
    }
    // The manager is shared by the whole process; without this, later tests would draw with the
    // last theme.
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(RibbonKeyboardTest, AButtonWhoseDialogWasLeftIsNotHighlightedForEver)
{
    auto* button = new CZynRibbonButton(1031, u"Size\nS");
    button->SetPopupDialog(920);
    home->GetPanel(0)->Add(button);
    Relayout();
    test::Key({VK_MENU, 'H'});
    test::Key('S');
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    test::Key(VK_ESCAPE);
    ASSERT_FALSE(CZynPopupMenu::GetActiveMenu());
    // The button had the focus when its dialog closed. Once the focus goes to the view, the
    // highlight must go too.
    view.SetFocus();
    EXPECT_FALSE(button->IsHighlighted());

    test::Key({VK_MENU, 'H'});
    test::Key('S');
    // This time the keyboard was in use inside the dialog when Escape closes it, and no element
    // may keep the ribbon's focus.
    test::Type(u"12"); // in its field
    test::Key(VK_ESCAPE);
    ASSERT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_EQ(bar.GetFocused(), nullptr);

    button->ShowPopupMenu();
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    // The popup belongs to a button that now leaves its panel, so it has to close by itself. The
    // test doesn't touch the button after this.
    home->GetPanel(0)->RemoveAll(); // the program takes the button away
    test::Settle();
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(RibbonKeyboardTest, AButtonLosesTheFocusThatTheDocumentTookWhileItsMenuWasOpen)
{
    auto* button = new CZynRibbonButton(1031, u"Size\nS");
    button->AddSubItem(new CZynRibbonButton(1032, u"Small"));
    home->GetPanel(0)->Add(button);
    Relayout();
    test::Key({VK_MENU, 'H'});
    test::Key('S');
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    view.SetFocus(); // as a click there does before the menu closes
    // The order matters: the menu closes when the focus is already in the view, and closing must
    // not hand the focus back to the button.
    CZynPopupMenu::GetActiveMenu()->CloseMenu();
    EXPECT_EQ(bar.GetFocused(), nullptr);
}

TEST_F(RibbonKeyboardTest, ArrowsWalkAMirroredRibbonAsItIsSeen)
{
    bar.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    test::Key(VK_F10);
    test::Key(VK_TAB);
    // Mirrored, Insert lies to the left of Home, so Left leads to it, where Right does in the
    // unmirrored ribbon.
    test::Key(VK_LEFT);
    EXPECT_EQ(bar.GetActiveCategory(), insert);
    test::Key(VK_RIGHT);
    EXPECT_EQ(bar.GetActiveCategory(), home);
}

TEST_F(RibbonKeyboardTest, KeysOfWhatTheUserMadeAreCounted)
{
    // One character follows the prefix: a digit up to 9, then letters, so 10 gives A and 11 gives
    // B. The cases stand on both sides of that change.
    const std::pair<int, const char16_t*> cases[] = {{1, u"Y1"}, {9, u"Y9"}, {10, u"YA"}, {11, u"YB"}};
    for (const auto& [number, keys] : cases)
        EXPECT_EQ(CZynRibbonBar::FormatCustomKeyTip(u"Y", number), keys);
}

TEST_F(RibbonKeyboardTest, TooltipsNameTheKeysOnce)
{
    ACCEL key{FVIRTKEY | FCONTROL, 'V', Paste};
    // The frame has this table just for the test; at the end it is taken out of the frame before
    // it is destroyed, so no dead handle stays there.
    frame->m_hAccelTable = ::CreateAcceleratorTableW(&key, 1);
    CZynBaseRibbonElement* paste = home->FindByID(Paste);
    // The first text lacks the keys and gets " (Ctrl+V)" added; the second has them already and
    // must not get them twice.
    for (LPCTSTR tip : {u"Paste", u"Paste (Ctrl+V)"}) {
        paste->SetToolTipText(tip);
        EXPECT_EQ(paste->GetToolTipText(), u"Paste (Ctrl+V)");
    }
    ::DestroyAcceleratorTable(std::exchange(frame->m_hAccelTable, nullptr));
}

TEST_F(RibbonKeyboardTest, AClickOnATipIsForTheButtonBelow)
{
    CZynCommandIdList commands;
    commands.AddTail(Cut);
    bar.SetQuickAccessToolbarOnTop(FALSE);
    bar.SetQuickAccessCommands(commands);
    Relayout();
    test::Key(VK_MENU);
    // The tips are up at this moment, and one may lie over the button. The click must still run
    // Cut and end the tips.
    Click(bar.GetQuickAccessToolbar().GetButton(0)->GetRect());
    EXPECT_EQ(TakeLog(), Lines{"command 1002"});
    EXPECT_EQ(bar.GetKeyTipLevel(), -1);
}

TEST_F(RibbonKeyboardTest, AChoiceFromAListLeadsBack)
{
    auto* list = new CZynRibbonComboBox(2001, FALSE, 80, u"List\nL");
    list->AddItem(u"One");
    home->GetPanel(0)->Add(list);
    Relayout();
    test::Key(VK_MENU);
    // Typed as small letters, which must find the tips H and L just as capitals do.
    test::Type(u"hl");
    test::Key(VK_DOWN);
    test::Key(VK_RETURN);
    EXPECT_EQ(list->GetCurSel(), 0);
    EXPECT_EQ(CWnd::GetFocus(), frame);
}

TEST_F(RibbonKeyboardTest, EscapeLeadsFromAListBackToItsBox)
{
    auto* units = new CZynRibbonComboBox(2001, FALSE, 90, u"Unit:\nU");
    units->AddItem(u"Inches");
    auto* styles = new CZynRibbonPaletteButton(2002, u"Styles\nL", -1, -1, CSize(40, 30), 4);
    // Both kinds open their list directly by their letters. Escape closes the list but keeps the
    // focus on the element, so Return can open it again; a choice then leads out of the ribbon.
    // The casts give the list one element type.
    for (CZynRibbonButton* element : {static_cast<CZynRibbonButton*>(units), static_cast<CZynRibbonButton*>(styles)}) {
        home->GetPanel(1)->Add(element);
        Relayout();
        test::Key(VK_MENU);
        test::Key('H');
        test::Key(element == units ? 'U' : 'L');
        ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
        test::Key(VK_ESCAPE);
        EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
        EXPECT_TRUE(bar.GetFocused());
        test::Key(VK_RETURN);
        EXPECT_TRUE(CZynPopupMenu::GetActiveMenu());
        test::Key(VK_DOWN);
        test::Key(VK_RETURN);
        EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
        EXPECT_NE(CWnd::GetFocus(), &bar);
    }
}

TEST_F(RibbonKeyboardTest, TheDocumentHasTheKeysAgainWhenTheProgramTakesATabFromUnderTheTips)
{
    test::Key(VK_MENU);
    ASSERT_EQ(CWnd::GetFocus(), &bar);
    // Insert isn't the active tab, but its tip is among those shown. The ribbon has to end its key
    // handling and not wait for a letter that may lead to a tab that is gone.
    bar.RemoveCategory(1);
    test::Settle();
    EXPECT_NE(CWnd::GetFocus(), &bar);
}

TEST_F(RibbonKeyboardTest, TheKeysOfAContextsPageGoWithIt)
{
    CZynRibbonCategory* page = bar.AddContextCategory(u"Layout\nJ", u"Table", 1, 1);
    Add(page->AddPanel(u"Cells\nZ"), 1090, u"Merge\nM");
    bar.ShowContextCategories(1);
    Relayout();
    test::Key(VK_MENU);
    test::Key('J');
    ASSERT_EQ(bar.GetActiveCategory(), page);
    bar.ShowContextCategories(1, FALSE);
    // Empties the log, so that the check sees only what M causes. M was Merge's letter on the page
    // that has just been hidden.
    TakeLog();
    test::Key('M');
    EXPECT_EQ(TakeLog(), std::vector<std::string>());
}

TEST_F(RibbonKeyboardTest, ItsMenusDontFollowTheUserIntoAnotherFrame)
{
    RibbonFrame* other = MakeFrame(400);
    // The new frame may have come to the front when it was made, so the first is brought back
    // before its menu opens.
    frame->SetForegroundWindow();
    bar.ToggleMinimize();
    bar.SetActiveCategory(insert);
    // On a minimized ribbon, making a tab active drops its page down as a popup, which is the menu
    // that must close below.
    ASSERT_NE(CZynPopupMenu::GetActiveMenu(), nullptr);
    other->SetForegroundWindow();
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
    // The fixture knows only its own frame, so the second has to be closed here.
    other->DestroyWindow();
}
