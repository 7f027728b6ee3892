/*
 * Plays a user who clicks, types and turns the wheel in the text fields of a ribbon, and checks
 * the text, the focus and the commands that reach the frame. The fixture puts two edits and a
 * combo box in a panel of their own, which later tests reach as panel 2 of home. A typical test
 * clicks a field, empties the log with TakeLog, types, ends the editing in some way and then reads
 * the log through Sent. The order matters: a log that isn't emptied after the click would mix
 * earlier lines with those under test.
 */
#include "ribbon/ZynRibbonEdit.h"

#include "core/ZynMessages.h"
#include "dialogs/ZynMessageLightBox.h"
#include "menus/ZynDropDownList.h"
#include "menus/ZynPopupMenu.h"
#include "platform/host/MemoryDesktop.h"
#include "ribbon/RibbonFrame.h"
#include "ribbon/ZynRibbonCaptionButton.h"
#include "ribbon/ZynRibbonColorComboBox.h"
#include "ribbon/ZynRibbonCommandsComboBox.h"
#include "ribbon/ZynRibbonFontComboBox.h"
#include "ribbon/ZynRibbonFontSizeComboBox.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonSlider.h"
#include "support/Hand.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

struct EditTest : RibbonProgram {
    // Name is given to two edits on purpose, so that a text sent from one can be seen to arrive in
    // the other.
    enum : UINT { Name = 1041, Size = 1042, Other = 1043 };

    EditTest()
    {
        CZynRibbonPanel* panel = home->AddPanel(u"Text");
        panel->Add(edit = new CZynRibbonEdit(Name, 80, u"Name"));
        panel->Add(twin = new CZynRibbonEdit(Name, 60));
        panel->Add(combo = new CZynRibbonFontSizeComboBox(Size, TRUE, 60));
        Relayout();
        // This reaches the twin as well, which has the same ID: the first test finds "old" there
        // without having set it.
        edit->SetEditText(u"old");
    }

    // The point is in client coordinates of the hosted window, near its left edge and at half its
    // height. The field must have been laid out before, since the height comes from the window
    // itself.
    void ClickOn(CZynRibbonEdit& element)
    {
        CRect rect;
        element.GetHostedWindow()->GetClientRect(rect);
        test::Click(*element.GetHostedWindow(), 5, rect.Height() / 2);
    }
    BOOL IsTyping() const { return CWnd::GetFocus() == edit->GetHostedWindow(); }
    // Commands may still be waiting in the queue when a key has been handled, so the queue is
    // emptied first. Without that, an expected empty log would prove nothing.
    Lines Sent()
    {
        test::Settle();
        return TakeLog();
    }

    CZynRibbonEdit* edit;
    CZynRibbonEdit* twin;
    CZynRibbonFontSizeComboBox* combo;
};

TEST_F(EditTest, EnterSendsTheTextOnceAndGivesTheFrameTheFocus)
{
    ClickOn(*edit);
    ASSERT_TRUE(IsTyping());
    TakeLog();
    test::Type(u"new"); // the first click has selected all
    EXPECT_EQ(edit->GetEditText(), u"new");
    EXPECT_EQ(twin->GetEditText(), u"old");
    // Typing alone sends nothing and leaves the twin at "old". Only Enter passes "new" on to both.
    EXPECT_EQ(Sent(), Lines{});
    test::Key(VK_RETURN);
    EXPECT_EQ(Sent(), Lines{"command 1041"});
    EXPECT_EQ(edit->GetLastChange(), CZynRibbonEdit::EnterPressed);
    EXPECT_EQ(twin->GetEditText(), u"new");
    EXPECT_EQ(twin->GetLastChange(), CZynRibbonEdit::EnterPressed);
    EXPECT_FALSE(IsTyping());
}

TEST_F(EditTest, EscapeBringsTheTextBackAndSendsNothing)
{
    ClickOn(*edit);
    TakeLog();
    test::Type(u"new");
    test::Key(VK_ESCAPE);
    EXPECT_EQ(edit->GetEditText(), u"old");
    EXPECT_FALSE(IsTyping());
    EXPECT_EQ(Sent(), Lines{});
}

TEST_F(EditTest, TheProgramGetsTheTextBeforeItsFrameCloses)
{
    ClickOn(*edit);
    TakeLog();
    test::Type(u"new");
    // Neither Enter nor a change of focus comes before this, so closing itself has to send the
    // text that is still pending.
    frame->SendMessage(WM_CLOSE);
    EXPECT_EQ(Sent(), Lines{"command 1041"});
}

TEST_F(EditTest, TheProgramGetsTheTextBeforeItRemovesTheTab)
{
    ClickOn(*edit);
    test::Type(u"new");
    CString stored;
    // The field is looked up at the moment the command arrives. If the tab were gone by then, the
    // lookup would give null, stored would stay empty and the comparison below would fail.
    frame->onCommand = [&] {
        if (const auto* field = DYNAMIC_DOWNCAST(CZynRibbonEdit, bar.FindOriginal(Name)))
            stored = field->GetEditText();
    };
    bar.RemoveCategory(0);
    EXPECT_EQ(stored, u"new");
    EXPECT_EQ(CWnd::GetFocus(), frame);
    // Replaced before the queue runs on, so that a command sent a second time, after the tab has
    // been removed, fails the test.
    frame->onCommand = [] { ADD_FAILURE() << "there is no field to read any more"; };
    test::Settle();
}

TEST_F(EditTest, LeavingTheEditSendsItsText)
{
    ClickOn(*edit);
    TakeLog();
    test::Type(u"new");
    frame->SetFocus();
    EXPECT_EQ(Sent(), Lines{"command 1041"});
    EXPECT_EQ(edit->GetLastChange(), CZynRibbonEdit::FocusLost);
    EXPECT_EQ(twin->GetEditText(), u"new");
}

TEST_F(EditTest, TypingGoesOnAfterAWayToAnotherProgram)
{
    ClickOn(*edit);
    test::Type(u"Mill Lne");
    // Two steps to the left put the caret between "L" and "ne". The "a" typed after the return
    // makes "Mill Lane" only if the caret is still there; if coming back selected all, as a first
    // click does, "a" would be the whole text.
    test::Key(VK_LEFT);
    test::Key(VK_LEFT);
    platform::host::MemoryDesktop& desktop = platform::host::Memory();
    const auto window = desktop.ActiveWindow();
    desktop.SwitchToOtherProgram();
    test::Settle();
    desktop.SwitchBack(window);
    test::Settle();
    test::Type(u"a");
    EXPECT_TRUE(IsTyping());
    EXPECT_EQ(edit->GetEditText(), u"Mill Lane");

    CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nOpenAnimation = look.nCloseAnimation = CZynLightBoxDialog::NoAnimation;
    CZynMessageLightBox box({}, &look);
    // DoModal doesn't return while the box is open, so what closes it has to be queued beforehand.
    test::Later([&] { box.EndLightBox(IDOK); });
    box.DoModal();
    test::Settle();
    // The caret now stands behind the "a", so the "s" goes between "La" and "ne". A dialog of the
    // program itself must disturb the caret as little as another program does.
    test::Type(u"s");
    EXPECT_EQ(edit->GetEditText(), u"Mill Lasne");
}

TEST_F(EditTest, TypingGoesOnWhileTheDesktopsScaleAndTheThemeChange)
{
    const auto scaleTo = [](int dpi) {
        platform::host::Memory().SetScreens({{{0, 0, 3840, 2160}, {0, 0, 3840, 2160}, true, u"Screen"}}, dpi);
        test::Settle();
    };
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    CZynRibbonBar ribbon;
    auto* captionless = new CZynFrameWnd;
    captionless->Create(nullptr, u"Notes", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(50, 50, 950, 550));
    ribbon.Create(captionless);
    CZynRibbonPanel* panel = ribbon.AddCategory(u"Home")->AddPanel(u"Text");
    // Three fields with different IDs, of which the last is typed in. Focus that came back to the
    // wrong field after a new layout would show as missing letters.
    std::vector<CZynRibbonEdit*> fields;
    for (int i = 0; i < 3; i++)
        panel->Add(fields.emplace_back(new CZynRibbonEdit(UINT(Other + i), 80, u"Name")));
    ribbon.ForceRecalcLayout();
    test::Settle();
    ClickOn(*fields[2]);
    // A letter is typed before each change and one more after the last: two for the scales, three
    // for the themes and one at the end make the six that are expected. A change that took the
    // focus or selected the text would leave fewer.
    for (int dpi : {144, 96}) {
        test::Type(u"a");
        scaleTo(dpi);
    }
    for (int theme : {25, 43, 25}) { // of different heights
        test::Type(u"a");
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        test::Settle();
    }
    test::Type(u"a");
    // The manager is set through a static function, so the theme would otherwise outlast this
    // ribbon.
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManager));
    EXPECT_EQ(fields[2]->GetEditText(), u"aaaaaa");
    captionless->DestroyWindow();
}

TEST_F(EditTest, WhoTypesInAFieldThatGoesIsLedBackToTheDocument)
{
    ClickOn(*edit);
    // The edit's tab is no longer the active one, so the focus has to go elsewhere, but not to the
    // bar, and no key tips may appear.
    bar.SetActiveCategory(insert);
    test::Settle();
    EXPECT_FALSE(IsTyping());
    EXPECT_NE(CWnd::GetFocus(), &bar);
    EXPECT_EQ(bar.GetKeyTipLevel(), -1);

    bar.SetActiveCategory(home);
    test::Settle();
    ClickOn(*edit);
    ASSERT_TRUE(IsTyping());
    // Disables the field through the same kind of object that a command update uses, while the
    // caret is in it.
    CZynRibbonCmdUI state;
    state.m_pElement = edit;
    state.Enable(FALSE); // what it was about is gone
    EXPECT_EQ(CWnd::GetFocus(), frame);
}

TEST_F(EditTest, AClickElsewhereOnTheRibbonLeadsBackToTheDocument)
{
    ClickOn(*edit);
    Click(bar.FindByID(Cut)->GetRect());
    EXPECT_EQ(CWnd::GetFocus(), frame);
    test::Key(VK_MENU); // the key tips have the focus
    Click(bar.FindByID(Cut)->GetRect());
    EXPECT_EQ(CWnd::GetFocus(), frame);
}

TEST_F(EditTest, AClickBesideAnOpenListClosesItAndCounts)
{
    CZynCommandIdList commands;
    commands.AddTail(Cut);
    bar.SetQuickAccessToolbarOnTop(FALSE);
    bar.SetQuickAccessCommands(commands);
    bar.EnableCommandSearch(TRUE);
    Relayout();
    // Two targets, each with the list of the combo box and with that of the search, give four
    // rounds. Both targets carry the command Cut. Their rectangles are copied once, after the
    // layout, so nothing may move them between the rounds.
    for (const CRect& target : {home->FindByID(Cut)->GetRect(), bar.GetQuickAccessToolbar().GetButton(0)->GetRect()})
        for (BOOL search : {FALSE, TRUE}) {
            if (search) {
                Click(bar.GetSearchBox()->GetRect());
                test::Type(u"paste");
            } else {
                combo->DropDown();
            }
            ASSERT_NE(CZynPopupMenu::GetActiveMenu(), nullptr);
            TakeLog();
            Click(target);
            EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
            const Lines sent = Sent(); // that of the field first, which loses the focus
            // Only the last line is compared, as the field that loses the focus may put a command
            // of its own before it.
            EXPECT_TRUE(!sent.empty() && sent.back() == "command 1002");
        }
    combo->DropDown();
    // A click into another field has to do both things at once: close the list and start typing
    // there.
    ClickOn(*edit);
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
    EXPECT_TRUE(IsTyping());
}

TEST_F(EditTest, EscapeClosesAnOpenGroupWhoseFieldWasLeft)
{
    CZynRibbonPanel* panel = home->GetPanel(2);
    panel->Add(new CZynRibbonSlider(1044));
    panel->SetAlwaysCollapsed(TRUE);
    Relayout();
    Click(panel->GetDefaultButton().GetRect());
    auto* popup = dynamic_cast<CZynRibbonPanelMenu*>(CZynPopupMenu::GetActiveMenu());
    ASSERT_NE(popup, nullptr);
    const CZynRibbonPanel& shown = *popup->GetPanelMenuBar().GetPanel();
    // The elements come in the order in which they were added: 0 and 1 are the edits, 2 is the
    // combo box and 3 the slider. They are taken from the panel that the popup shows, not from the
    // members of the fixture.
    dynamic_cast<CZynRibbonEdit*>(shown.GetElement(2))->DropDown();
    const CPoint slider = shown.GetElement(3)->GetRect().CenterPoint();
    test::Click(popup->GetPanelMenuBar(), slider.x, slider.y);
    // The click on the slider closes the list of the combo box but not the group around it, so the
    // Escape that follows is meant for the group.
    ASSERT_EQ(CZynPopupMenu::GetActiveMenu(), popup);
    test::Key(VK_ESCAPE);
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
}

TEST_F(EditTest, InAnOpenGroupTabLeadsFromTheClickedFieldToTheNext)
{
    CZynRibbonPanel* panel = home->GetPanel(2);
    panel->SetAlwaysCollapsed(TRUE);
    Relayout();
    Click(panel->GetDefaultButton().GetRect());
    auto* popup = dynamic_cast<CZynRibbonPanelMenu*>(CZynPopupMenu::GetActiveMenu());
    ASSERT_NE(popup, nullptr);
    const CZynRibbonPanel& shown = *popup->GetPanelMenuBar().GetPanel();
    ClickOn(*dynamic_cast<CZynRibbonEdit*>(shown.GetElement(1)));
    test::Key(VK_TAB);
    EXPECT_EQ(CWnd::GetFocus(), shown.GetElement(2)->GetHostedWindow());
    popup->CloseMenu();
}

TEST_F(EditTest, ALimitCanBeLifted)
{
    edit->SetTextLimit(2);
    ClickOn(*edit);
    test::Type(u"long");
    EXPECT_EQ(edit->GetEditText(), u"lo");
    // Zero means no limit here. The caret stands behind "lo", so "ng" completes the word; with the
    // limit of 2 still in force nothing more would fit.
    edit->SetTextLimit(0);
    test::Type(u"ng");
    EXPECT_EQ(edit->GetEditText(), u"long");
}

TEST_F(EditTest, TheFramesKeysComeBackWhenTheEditGoes)
{
    ACCEL key{FVIRTKEY, 'N', 1011};
    frame->m_hAccelTable = CreateAcceleratorTableW(&key, 1);
    const HACCEL table = frame->m_hAccelTable;
    ClickOn(*edit);
    // While the edit has the focus the frame has no accelerator table. Otherwise the plain N would
    // be taken as command 1011 and never reach the text.
    EXPECT_EQ(frame->m_hAccelTable, nullptr);
    TakeLog();
    test::Type(u"n");
    EXPECT_EQ(edit->GetEditText(), u"n");
    EXPECT_EQ(Sent(), Lines{});
    // The edit goes without first losing the focus to a click or key, and the frame must still get
    // the same table handle back.
    home->GetPanel(2)->RemoveAll(); // with the edit in it
    EXPECT_EQ(frame->m_hAccelTable, table);
}

TEST_F(EditTest, SpinButtonsSendTheSteppedText)
{
    edit->EnableSpinButtons(1, 10);
    edit->SetEditText(u"9");
    TakeLog();
    const CRect rect = edit->GetRect();
    // The point lies in the upper spin button. The first click steps from 9 to 10, the second
    // stays at 10, the upper end of the range.
    test::Click(bar, rect.right - 8, rect.top + 6);
    EXPECT_EQ(Sent(), Lines{"command 1041"});
    EXPECT_EQ(edit->GetEditText(), u"10");
    EXPECT_EQ(edit->GetLastChange(), CZynRibbonEdit::SpinStep);
    test::Click(bar, rect.right - 8, rect.top + 6);
    EXPECT_EQ(edit->GetEditText(), u"10");

    edit->SetEditText(u"5");
    edit->OnSetFocus(TRUE);
    // The step from 5 to 6 is sent at once, so Escape goes back to 6 and not to 5. Typed text is
    // different: it isn't sent until the editing ends, and Escape drops it.
    test::Key(VK_UP);
    test::Key(VK_ESCAPE);
    EXPECT_EQ(edit->GetEditText(), u"6"); // which the program has got
}

TEST_F(EditTest, ItIsNoLongerHotWhenTheMouseLeavesOverItsSpinButtons)
{
    edit->EnableSpinButtons(0, 9);
    Relayout();
    const CRect rect = edit->GetRect();
    test::Move(bar, rect.right - 9, rect.CenterPoint().y);
    EXPECT_TRUE(edit->IsHighlighted());
    test::Move(*frame, 300, 400);
    EXPECT_FALSE(edit->IsHighlighted());
}

TEST_F(EditTest, ListsOfferTheSizesInTheirOrder)
{
    combo->AddItem(u"13");
    EXPECT_EQ(CString(combo->GetItem(5)), u"13");
    combo->SelectItemByIndex(0);
    const CRect rect = combo->GetRect();
    TakeLog();
    // Eight pixels from the right edge is the arrow that opens the list. From item 0 one step down
    // leads to "9", and Enter takes it.
    test::Click(bar, rect.right - 8, rect.CenterPoint().y);
    ASSERT_NE(CZynPopupMenu::GetActiveMenu(), nullptr);
    test::Key(VK_DOWN);
    test::Key(VK_RETURN);
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
    EXPECT_EQ(combo->GetEditText(), u"9");
    EXPECT_EQ(Sent(), Lines{"command 1042"});
    EXPECT_EQ(combo->GetLastChange(), CZynRibbonEdit::ListChoice);
}

TEST_F(EditTest, ListsHighlightWhatIsUnderTheMouseAsTheWheelTurns)
{
    // Sixty more items make the list long enough to scroll.
    for (int size = 100; size < 160; ++size)
        combo->AddItem(CString(std::to_string(size).c_str()));
    combo->DropDown();
    auto* list = dynamic_cast<CZynDropDownList*>(CZynPopupMenu::GetActiveMenu());
    ASSERT_NE(list, nullptr);
    test::Move(*list->GetMenuBar(), 10, 30);
    const int before = list->GetCurSel();
    // The mouse stays where it is while the rows move under it by two, so the selection has to
    // move on by two as well.
    test::Wheel(-2);
    EXPECT_EQ(list->GetCurSel(), before + 2);
    list->CloseMenu();
}

TEST_F(EditTest, TheChoiceStaysWhenItemsComeAndGo)
{
    CZynRibbonComboBox box(Other);
    for (LPCTSTR text : {u"b", u"c", u"d"})
        box.AddItem(text);
    // A fourth item would have index 3. The answer 2 is still the last index of b, c, d, so "C"
    // counts as the same as "c".
    EXPECT_EQ(box.AddItem(u"C"), 2); // is there already
    box.SelectItemByIndex(1);
    // The selection follows the item, not its index: c moves from 1 to 2 and, when the first item
    // is deleted, back to 1.
    box.InsertItem(0, u"a");
    EXPECT_EQ(CString(box.GetItem()), u"c");
    box.DeleteItem(0);
    EXPECT_EQ(CString(box.GetItem()), u"c");
    box.InsertSeparator(1);
    // With TRUE the separator counts as a row, here b, separator, c, d, and gives null. Without it
    // only the items count, so the two deletions below take d and then c, and the selection falls
    // back to b.
    EXPECT_EQ(box.GetItem(1, TRUE), nullptr);
    EXPECT_EQ(CString(box.GetItem(2, TRUE)), u"c");
    box.DeleteItem(2);
    box.DeleteItem(1); // the selected one, and the last
    EXPECT_EQ(CString(box.GetItem()), u"b");

    CZynRibbonComboBox sorted(Other, FALSE, -1, nullptr, -1, CZynRibbonComboBox::Descending);
    for (LPCTSTR text : {u"b", u"A", u"c"})
        sorted.AddItem(text);
    EXPECT_EQ(CString(sorted.GetItem(0)), u"c");
    EXPECT_EQ(CString(sorted.GetItem(2)), u"A");
    // A sorted list takes no separator, as its place would have no meaning.
    EXPECT_EQ(sorted.AddSeparator(), -1);
}

TEST_F(EditTest, CopiesOfAFontBoxShareItsFonts)
{
    CZynRibbonFontComboBox fonts(Other), copy(Other); // neither has looked them up
    copy.TakeItems(fonts);
    ASSERT_GT(copy.GetCount(), 0);
    EXPECT_EQ(copy.GetItemData(0), fonts.GetItemData(0));
}

TEST_F(EditTest, TypingCompletesTheFontAndCanGoOn)
{
    auto* fonts = new CZynRibbonFontComboBox(Other);
    home->GetPanel(2)->Add(fonts);
    Relayout();
    ClickOn(*fonts);
    const CString first = fonts->GetItem(0);
    ASSERT_GT(first.GetLength(), 2);
    test::Type(std::u16string(first.Left(1).GetString()));
    EXPECT_EQ(fonts->GetEditText(), first);
    // The completed rest is selected, so the next character replaces it and only the first letter
    // of the font name stays.
    test::Type(u"\u00a7");
    EXPECT_EQ(fonts->GetEditText(), first.Left(1) + u"\u00a7");
}

TEST_F(EditTest, AltAndDownOpenTheList)
{
    auto* fonts = new CZynRibbonFontComboBox(Other);
    home->GetPanel(2)->Add(fonts);
    Relayout();
    ClickOn(*fonts);
    // Alt is part of the shortcut here and mustn't bring up the key tips as it does when pressed
    // alone.
    test::Key({VK_MENU, VK_DOWN});
    EXPECT_TRUE(fonts->IsDroppedDown());
    EXPECT_EQ(bar.GetKeyTipLevel(), -1);
}

TEST_F(EditTest, EscapeAfterTheCalculatorLeavesTheNumberThatTheProgramKnows)
{
    auto* price = new CZynRibbonComboBox(Other, TRUE, 80);
    price->EnableCalculator(TRUE);
    price->SetEditText(u"5");
    home->GetPanel(2)->Add(price);
    Relayout();
    ClickOn(*price);
    test::Key({VK_MENU, VK_DOWN});
    test::Type(u"3*4=");
    ASSERT_EQ(price->GetEditText(), u"12");
    // The result 12 is in the field but hasn't been sent. The first Escape closes the calculator
    // and keeps it, the second gives up the editing and brings back 5.
    test::Key(VK_ESCAPE); // closes it
    TakeLog();
    test::Key(VK_ESCAPE);
    EXPECT_EQ(price->GetEditText(), u"5");
    EXPECT_EQ(Sent(), Lines{});
}

TEST_F(EditTest, TheFontsAreKnownBeforeTheListOpens)
{
    auto* fonts = new CZynRibbonFontComboBox(Other);
    home->GetPanel(2)->Add(fonts);
    Relayout();
    ASSERT_GT(fonts->GetCount(), 0);
    const CString name = fonts->GetItem(0);
    EXPECT_TRUE(fonts->SelectItemByIndex(fonts->FindItem(name)));
    EXPECT_EQ(fonts->GetEditText(), name);
}

TEST_F(EditTest, TheSearchListsEachCommandOnceAndNoneOfHiddenTabs)
{
    CZynRibbonPanel* panel = insert->AddPanel(u"Borders");
    for (UINT id = 2001; id <= 2003; ++id)
        Add(panel, id, u"Border");
    // These two match by their description only, the three above by their text. The panel is
    // called "Borders" and matches too, but must not appear, even with its button in the toolbar.
    for (UINT id = 2004; id <= 2005; ++id)
        Add(panel, id, u"Line")->SetDescription(u"Draws a border");
    const auto find = [&](LPCTSTR word = u"border") {
        CStringArray words;
        words.Add(word);
        CZynRibbonElementArray found;
        bar.BuildSearchResults(words, found, 10);
        std::vector<UINT> ids;
        for (int i = 0; i < found.GetSize(); ++i)
            ids.push_back(found[i]->GetID());
        return ids;
    };
    CZynRibbonBar::Commands toolbar;
    toolbar.AddTail(panel->GetDefaultButton().GetID());
    bar.SetQuickAccessCommands(toolbar); // a group has no row in the list
    EXPECT_EQ(find(), (std::vector<UINT>{2001, 2002, 2003, 2004, 2005}));
    bar.GetCustomization().ShowCategory(insert, FALSE);
    EXPECT_EQ(find(), std::vector<UINT>());
    bar.GetCaptionButton(2).m_strToolTip = u"Close";
    EXPECT_EQ(find(u"close"), std::vector<UINT>()) << "the button of the window is no command of the ribbon";
}

TEST_F(EditTest, WhatIsTypedFindsCommands)
{
    bar.EnableCommandSearch(TRUE, u"Search", 150);
    Relayout();
    auto* box = DYNAMIC_DOWNCAST(CZynRibbonCommandsComboBox, bar.GetSearchBox());
    ASSERT_NE(box, nullptr);
    ClickOn(*box);
    TakeLog();
    test::Type(u"rep");
    ASSERT_NE(CZynPopupMenu::GetActiveMenu(), nullptr);
    EXPECT_EQ(box->GetEditText(), u"rep"); // who types goes on typing
    test::Key(VK_RETURN);
    EXPECT_EQ(Sent(), Lines{"command 1012"});
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
    EXPECT_EQ(box->GetEditText(), u"");

    ClickOn(*box);
    test::Type(u"xyz");
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
    test::Key(VK_ESCAPE);
    EXPECT_EQ(Sent(), Lines{});

    auto* menu = new CZynRibbonButton(2000, u"Sort"); // what was found may have a menu
    menu->SetDefaultCommand(FALSE);
    menu->AddSubItem(new CZynRibbonButton(2001, u"Up"));
    menu->AddSubItem(new CZynRibbonButton(2002, u"Down"));
    home->GetPanel(0)->Add(menu);
    Relayout();
    ClickOn(*box);
    test::Type(u"sort");
    // The first Enter opens the menu of the button that was found, Down goes from its first entry
    // to its second, and the last Enter sends that one.
    for (int key : {VK_RETURN, VK_DOWN, VK_RETURN})
        test::Key(key);
    EXPECT_EQ(Sent(), Lines{"command 2002"});
}

}

TEST_F(EditTest, ScreenReadersHearTheNameOfTheElementInItsWindow)
{
    CComPtr<IAccessible> window;
    ASSERT_EQ(AccessibleObjectFromWindow(edit->GetHostedWindow()->m_hWnd, DWORD(OBJID_CLIENT), IID_IAccessible,
                                         reinterpret_cast<void**>(&window)),
              S_OK);
    // A zeroed VARIANT of type VT_I4 is CHILDID_SELF, which asks for the object itself and not for
    // a child.
    VARIANT self{};
    self.vt = VT_I4;
    BSTR name = nullptr, value = nullptr;
    VARIANT role{};
    window->get_accName(self, &name);
    window->get_accValue(self, &value);
    window->get_accRole(self, &role);
    EXPECT_EQ(std::u16string(name ? name : u""), u"Name");
    EXPECT_EQ(std::u16string(value ? value : u""), u"old");
    EXPECT_EQ(role.lVal, ROLE_SYSTEM_TEXT);
    SysFreeString(name);
    SysFreeString(value);
    edit->DestroyChildWindows();
    // The old string has been freed, so the pointer is cleared; else the check for null would see
    // its stale value.
    name = nullptr;
    window->get_accName(self, &name); // the reader is later than the window
    EXPECT_EQ(name, nullptr);
}
