// The dialog in which users arrange the ribbon, its toolbar and its keys.
#include "ribbon/customize/ZynRibbonCustomize.h"

#include <functional>

#include "app/ZynContextMenuManager.h"
#include "app/ZynKeyboardManager.h"
#include "core/ZynMessages.h"
#include "menus/ZynMenuCache.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynPopupMenuBar.h"
#include "platform/host/MemoryDesktop.h"
#include "resources/customize/Ids.h"
#include "resources/ribbon/CustomizeIds.h"
#include "ribbon/RibbonFrame.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonUserChanges.h"
#include "ribbon/customize/ZynRibbonCustomizeContextMenuPage.h"
#include "ribbon/customize/ZynRibbonCustomizeTree.h"
#include "ribbon/customize/ZynRibbonKeyboardDlg.h"

namespace
{

// Works the customization dialog from inside its own modal loop. A test hands Run a list of steps;
// each is run by a timer or message that the loop delivers, and between two steps the dialog has
// time to react. What the dialog made of the ribbon is then compared as text.
struct ZynRibbonCustomizeTest : RibbonProgram {
    ZynRibbonCustomizeTest() { bar.EnableCustomization(); }

    using Steps = std::vector<std::function<void()>>;

    // Does the steps in the open dialog, or in one that the step before has opened, and leaves it.
    void Run(Steps steps, BOOL confirm = TRUE, BOOL toolbar = FALSE)
    {
        CZynRibbonCustomize dialog(frame, &bar, toolbar);
        sheet = &dialog;
        // The last step leaves the dialog by OK or Cancel. The click is posted, so the step has
        // returned before the dialog begins to close.
        steps.push_back([&] { dialog.GetDlgItem(confirm ? IDOK : IDCANCEL)->PostMessage(BM_CLICK); });
        size_t next = 0;
        // Runs one step and queues itself for the next. The references it holds stay good because
        // Run doesn't leave before DoModal returns. If a step has opened a further dialog, that
        // one's message loop delivers the next step.
        const std::function<void()> step = [&] {
            steps[next]();
            if (++next < steps.size())
                test::Later(step);
        };
        // Queued before DoModal, which returns only when the dialog has been closed.
        test::Later(step);
        dialog.DoModal();
        // The helpers below reach the controls through sheet, so they can be used only inside a
        // step.
        sheet = nullptr;
        test::Settle();
    }

    // Looks on the page that is active now; a control of another page isn't found.
    CWnd* Control(UINT id) const { return sheet->GetActivePage()->GetDlgItem(int(id)); }
    CZynRibbonCustomizeTree& Tree(UINT id) const { return dynamic_cast<CZynRibbonCustomizeTree&>(*Control(id)); }
    CZynRibbonCustomizeTree& Ribbon() const { return Tree(IDC_RIBBON_TREE); }

    void Push(UINT id) const
    {
        // A click on a disabled button would be lost without a sign, and the test would fail much
        // later. The message is sent, not posted, so its effects are there when Push returns.
        ASSERT_TRUE(Control(id)->IsWindowEnabled()) << id;
        Control(id)->SendMessage(BM_CLICK);
    }
    // Picks the object in the list of commands and adds it to what is selected in the ribbon's
    // tree. It hides the fixture's own Add, which puts buttons on panels and is called by its full
    // name where it is wanted.
    void Add(const CObject* source) const
    {
        Tree(IDC_RIBBON_COMMANDS).SelectObject(source, FALSE);
        Push(IDC_RIBBON_ADD);
    }
    // Opens a dialog, in which the next step stands.
    void Ask(UINT id) const { Control(id)->PostMessage(BM_CLICK); }
    static void Name(LPCTSTR name)
    {
        // The dialog that Ask opened is the active window by now, which is why this needs no
        // sheet.
        CWnd* dialog = CWnd::GetActiveWindow();
        dialog->SetDlgItemText(IDC_RIBBON_ITEM_NAME, name);
        dialog->GetDlgItem(IDOK)->PostMessage(BM_CLICK);
    }

    CZynRibbonCustomize* sheet = nullptr;
};

// The form is Tab(Group:Command Command Group:Command ), with a space behind each command. Tests
// compare with it to show that nothing has changed.
const std::string AsBuilt = "Home(Clipboard:Paste Cut Copy Editing:Find Replace )Insert(Objects:Table Chart )";

}

TEST_F(ZynRibbonCustomizeTest, MakesATabOfTheUsersOwn)
{
    Run({[this] {
             Control(IDC_RIBBON_NEW_TAB)->SetFocus();
             Push(IDC_RIBBON_NEW_TAB); // behind the active one, with a group that is selected
             EXPECT_EQ(CWnd::GetFocus(), Control(IDC_RIBBON_NEW_TAB));
             // The ribbon itself stays as it was until the dialog is confirmed.
             EXPECT_EQ(Describe(bar), AsBuilt);
             Tree(IDC_RIBBON_COMMANDS).SelectObject(bar.FindByID(Chart), FALSE);
             Control(IDC_RIBBON_ADD)->SetFocus();
             Push(IDC_RIBBON_ADD);
             EXPECT_EQ(CWnd::GetFocus(), Control(IDC_RIBBON_COMMANDS)) << "the next press would do something else";
             Add(bar.FindByID(Find));
             // Find was added last, behind Chart, and is selected. Moved up it stands first, and
             // the renaming that follows applies to it: "Seek Chart".
             EXPECT_TRUE(Control(IDC_RIBBON_UP)->IsWindowEnabled());
             Push(IDC_RIBBON_UP);
             Ask(IDC_RIBBON_RENAME);
         },
         [] { Name(u"Seek"); },
         [this] {
             // Clipboard goes below Editing, and Objects is taken out of Insert, which stays as an
             // empty tab.
             Ribbon().SelectObject(home->GetPanel(0), FALSE);
             Push(IDC_RIBBON_DOWN);
             Ribbon().SelectObject(insert->GetPanel(0), FALSE);
             Push(IDC_RIBBON_REMOVE);
         }});
    const std::string made =
        "Home(Editing:Find Replace Clipboard:Paste Cut Copy )New Tab(New Group:Seek Chart )Insert()";
    EXPECT_EQ(Describe(bar), made);

    // A group that was taken away comes back by adding it again, and a group of the user's moves to the next tab.
    Run({[this] {
        Ribbon().SelectObject(insert, FALSE);
        Add(insert->GetPanel(0));
        // The user's tab is the last in the bar's own list, although it is shown between Home and
        // Insert. Its only group is also the last there, so Down carries it over to the top of the
        // next tab.
        Ribbon().SelectObject(bar.GetCategory(bar.GetCategoryCount() - 1)->GetPanel(0), FALSE);
        Push(IDC_RIBBON_DOWN);
    }});
    EXPECT_EQ(Describe(bar), "Home(Editing:Find Replace Clipboard:Paste Cut Copy )New Tab()"
                             "Insert(New Group:Seek Chart Objects:Table Chart )");
}

TEST_F(ZynRibbonCustomizeTest, KeysAreThoseOfTheOpenMenu)
{
    CZynContextMenuManager menus;
    Run({[this] {
             Control(IDC_RIBBON_IMPORT_EXPORT)->SetFocus();
             test::Key(VK_SPACE);
         },
         [] {
             ASSERT_NE(CZynPopupMenu::GetActiveMenu(), nullptr);
             // The key has to reach the open menu, not the dialog behind it: the next step finds
             // the first item highlighted.
             test::Key(VK_DOWN);
         },
         [] {
             EXPECT_TRUE(CZynPopupMenu::GetActiveMenu()->GetMenuBar()->IsButtonHighlighted(0));
             // Escape closes the menu alone; the last step finds the dialog still open.
             test::Key(VK_ESCAPE);
         },
         [this] {
             EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
             EXPECT_TRUE(sheet->IsWindowVisible());
         }});
}

TEST_F(ZynRibbonCustomizeTest, CancellingChangesNothing)
{
    Run({[this] {
             // All kinds of changes are made, among them a name confirmed in its own dialog, and
             // then the outer dialog is cancelled.
             Push(IDC_RIBBON_NEW_TAB);
             Add(bar.FindByID(Chart));
             Ribbon().SelectObject(home, FALSE);
             Ask(IDC_RIBBON_RENAME);
         },
         [] { Name(u"Start"); },
         [this] {
             Add(insert->GetPanel(0));
             Push(IDC_RIBBON_REMOVE);
         }},
        FALSE);
    EXPECT_EQ(Describe(bar), AsBuilt);
}

TEST_F(ZynRibbonCustomizeTest, TheProgramMayTakeATabAwayMeanwhile)
{
    CZynRibbonBar::Commands toolbar;
    toolbar.AddTail(Cut);
    toolbar.AddTail(Chart);
    bar.SetQuickAccessCommands(toolbar);
    // The first page is opened before the tab goes, so that both pages have been filled from a
    // ribbon that still had it.
    Run({[this] { sheet->SetActivePage(0); },
         [this] {
             bar.RemoveCategory(1);
             sheet->SetActivePage(1);
             Ribbon().SelectObject(insert, FALSE);
             EXPECT_FALSE(Control(IDC_RIBBON_RENAME)->IsWindowEnabled());
         }});
    EXPECT_EQ(Describe(bar), "Home(Clipboard:Paste Cut Copy Editing:Find Replace )");
    // Confirming keeps the toolbar's Cut, though Chart, the other command in it, went with the
    // tab.
    EXPECT_TRUE(bar.GetQuickAccessToolbar().HasCommand(Cut));
}

TEST_F(ZynRibbonCustomizeTest, AGroupThatIsTakenBackAndAddedAgainIsThereOnce)
{
    Run({[this] {
        Push(IDC_RIBBON_NEW_TAB);
        Add(home->GetPanel(1));
        // The group just added is selected, so Remove takes that one back, and the second Add
        // starts from the same place as the first.
        Push(IDC_RIBBON_REMOVE);
        Add(home->GetPanel(1));
    }});
    // New Group has no commands, so the next group's name follows its colon directly.
    EXPECT_EQ(Describe(bar),
              "Home(Clipboard:Paste Cut Copy Editing:Find Replace )New Tab(New Group:Editing:Find Replace )"
              "Insert(Objects:Table Chart )");
}

// At 200 percent it would be taller than such a screen.
TEST_F(ZynRibbonCustomizeTest, AllOfItIsReachedWhateverTheScale)
{
    const CRect screen(0, 0, 1920, 1080), work(0, 0, 1920, 1040);
    const auto scaleTo = [&](int dpi) { platform::host::Memory().SetScreens({{screen, work, true, u"Screen"}}, dpi); };
    platform::Answers().perMonitorDpi = true;
    // The screen has the scale before the dialog opens, so it is laid out for 192 from the start.
    scaleTo(192);
    test::Settle();
    Run({[&] {
             for (const CWnd* control : {sheet->GetDlgItem(IDOK), Control(IDC_RIBBON_IMPORT_EXPORT)}) {
                 CRect rect;
                 control->GetWindowRect(rect);
                 // The part inside the work area equals the whole rectangle only if nothing sticks
                 // out of it. The lowest 40 rows of the screen don't belong to that area.
                 EXPECT_EQ(CRect(rect & work), rect);
             }
             // The scale changes under the open dialog; the next step sees the result.
             scaleTo(96);
         },
         [&] {
             LOGFONT font{};
             Control(IDC_RIBBON_RESET)->GetFont()->GetLogFont(&font);
             // At 96 dots per inch 12 pixels are 9 points: 12 * 72 / 96.
             EXPECT_EQ(font.lfHeight, -12) << "its letters were made smaller for the other scale only";
         }});
}

TEST_F(ZynRibbonCustomizeTest, ASpaceHidesATabAndShowsItAgain)
{
    // The first round hides the tab and the second, in a new dialog, shows it again. Each round
    // confirms, so the second starts from what the first left.
    for (BOOL shown : {FALSE, TRUE}) {
        Run({[this] {
            Ribbon().SelectObject(insert, FALSE);
            Ribbon().SetFocus();
            test::Key(VK_SPACE);
        }});
        EXPECT_EQ(bar.IsCategoryShown(insert), shown);
    }
}

TEST_F(ZynRibbonCustomizeTest, AnotherClickOnARowOpensNoField)
{
    Run({[this] {
        // Six rows are tried: a tab, a group and a command, in both trees.
        for (UINT id : {IDC_RIBBON_COMMANDS, IDC_RIBBON_TREE})
            for (const CObject* object : {static_cast<CObject*>(insert), static_cast<CObject*>(insert->GetPanel(0)),
                                          static_cast<CObject*>(bar.FindByID(Chart))}) {
                Tree(id).SelectObject(object, FALSE);
                EXPECT_FALSE(Tree(id).EditItem(Tree(id).GetCurSelRow()));
            }
    }});
}

TEST_F(ZynRibbonCustomizeTest, ResetCountsAtOnce)
{
    const auto ask = [this] { Ask(IDC_RIBBON_RESET); };
    // A message box takes WM_COMMAND with the ID of a button as a press of it. It is posted to the
    // active window, which is the box by then.
    const auto answer = [](int id) { CWnd::GetActiveWindow()->PostMessage(WM_COMMAND, WPARAM(id)); };
    Run({[this] {
        Push(IDC_RIBBON_NEW_TAB);
        Add(bar.FindByID(Chart));
    }});
    const std::string made = Describe(bar);
    ASSERT_NE(made, AsBuilt);
    // Answered with No, the reset leaves the user's tab, even though the dialog itself is then
    // confirmed.
    Run({ask, [&] { answer(IDNO); }});
    EXPECT_EQ(Describe(bar), made);
    Run({[&] {
             // Both pages are filled first, because the reset takes away elements that their lists
             // still show.
             sheet->SetActivePage(0); // its lists show what goes
             sheet->SetActivePage(1);
             ask();
         },
         [&] { answer(IDYES); }, [this] { EXPECT_EQ(Describe(bar), AsBuilt); }},
        FALSE);
    // This dialog was left by Cancel, and the reset holds all the same.
    EXPECT_EQ(Describe(bar), AsBuilt);
}

TEST_F(ZynRibbonCustomizeTest, AResetToolbarForgetsWhatAnotherVersionHas)
{
    constexpr LPCTSTR profile = u"Reset";
    constexpr UINT fax = 1090;
    CZynRibbonBar::Commands commands;
    commands.AddTail(Paste);
    // Set before Fax exists, so a reset goes back to Paste alone.
    bar.SetQuickAccessCommands(commands); // the program's
    commands.AddTail(fax);
    const auto addFax = [this] { RibbonProgram::Add(insert->AddPanel(u"Send"), fax, u"Fax"); };
    for (const bool reset : {false, true}) {
        // One round plays two versions of a program. The one with Fax saves a toolbar that has it;
        // the one without loads that state and can't show the command, yet still keeps it in mind
        // for the next save.
        addFax();
        bar.SetQuickAccessCommands(commands);
        ASSERT_TRUE(bar.SaveState(profile, 5));
        insert->RemovePanel(insert->GetPanelCount() - 1);
        ASSERT_TRUE(bar.LoadState(profile, 5));
        ASSERT_FALSE(bar.GetQuickAccessToolbar().HasCommand(fax));
        // Both rounds open the dialog and confirm it, so the reset is the only difference between
        // them.
        if (reset)
            Run({[this] { Ask(IDC_RIBBON_RESET); },
                 [] { CWnd::GetActiveWindow()->PostMessage(WM_COMMAND, WPARAM(IDYES)); }},
                TRUE, TRUE);
        else
            Run({}, TRUE, TRUE);
        ASSERT_TRUE(bar.SaveState(profile, 5));
        addFax();
        ASSERT_TRUE(bar.LoadState(profile, 5));
        // Fax is back on the ribbon when the state is loaded, and returns to the toolbar only if
        // no reset has made the bar forget it.
        EXPECT_EQ(bar.GetQuickAccessToolbar().HasCommand(fax), !reset);
        // Leaves insert as the next round expects it.
        insert->RemovePanel(insert->GetPanelCount() - 1);
    }
}

TEST_F(ZynRibbonCustomizeTest, ArrangesTheToolbar)
{
    CZynRibbonBar::Commands commands;
    commands.AddTail(Paste);
    commands.AddTail(Find);
    bar.SetQuickAccessCommands(commands);
    const auto choose = [this](UINT id, int index) {
        auto* list = static_cast<CListBox*>(Control(id));
        list->SetCurSel(index);
        // SetCurSel doesn't notify the parent, so the page is told of the new selection here, as a
        // click would do it.
        sheet->GetActivePage()->SendMessage(WM_COMMAND, MAKEWPARAM(id, LBN_SELCHANGE), LPARAM(list->m_hWnd));
    };
    // Starts from Paste, Find. Up gives Find, Paste; Cut goes in behind Find; Down makes it Find,
    // Paste, Cut, and the last Up ends with Find, Cut, Paste.
    const std::function<void()> arrange = [&] {
        Control(IDC_RIBBON_UP)->SetFocus();
        Push(IDC_RIBBON_UP); // the last one is selected
        // At the top Up is disabled, and a disabled button can't keep the focus, so it passes to
        // the opposite one.
        EXPECT_EQ(CWnd::GetFocus(), Control(IDC_RIBBON_DOWN));
        choose(IDC_RIBBON_COMMANDS, 1);
        Push(IDC_RIBBON_ADD); // Cut, behind the selected one
        Control(IDC_RIBBON_DOWN)->SetFocus();
        Push(IDC_RIBBON_DOWN);
        EXPECT_EQ(CWnd::GetFocus(), Control(IDC_RIBBON_UP)) << "the next press would ask to reset all";
        Push(IDC_RIBBON_UP);
    };
    const auto held = [this] {
        CZynRibbonBar::Commands list;
        bar.GetQuickAccessCommands(list);
        std::vector<UINT> ids;
        for (POSITION position = list.GetHeadPosition(); position;)
            ids.push_back(list.GetNext(position));
        return ids;
    };
    // The same steps run twice: cancelled they leave the toolbar alone, confirmed they count.
    Run({arrange}, FALSE, TRUE);
    EXPECT_EQ(held(), (std::vector<UINT>{Paste, Find}));
    EXPECT_FALSE(bar.GetQuickAccessToolbar().GetButton(0)->GetRect().IsRectEmpty());
    Run({arrange}, TRUE, TRUE);
    EXPECT_EQ(held(), (std::vector<UINT>{Find, Cut, Paste}));
}

TEST_F(ZynRibbonCustomizeTest, GivesKeysToCommands)
{
    CZynKeyboardManager keyboard;
    // Ctrl+F belongs to Find at first, so giving it to Cut means taking it from there.
    ACCEL keys[] = {{FVIRTKEY | FCONTROL, 'F', Find}};
    frame->m_hAccelTable = ::CreateAcceleratorTableW(keys, 1);
    // A button inside a group, to see that the dialog's list also reaches commands one level
    // deeper.
    auto* letters = new CZynRibbonButtonsGroup;
    letters->AddButton(new CZynRibbonButton(3000, u"Bold", 0, 0));
    home->GetPanel(0)->Add(letters);
    // Tries to give Ctrl+F to Cut and returns the command that has the first key of the frame's
    // table afterwards.
    const auto assign = [this] {
        CZynRibbonKeyboardDlg dialog(&bar, frame);
        test::Later([&] {
            auto* commands = static_cast<CListBox*>(dialog.GetDlgItem(IDC_KEY_COMMANDS));
            EXPECT_GE(commands->FindStringExact(-1, u"Bold"), 0);
            commands->SetCurSel(commands->FindStringExact(-1, u"Cut"));
            dialog.SendMessage(WM_COMMAND, MAKEWPARAM(IDC_KEY_COMMANDS, LBN_SELCHANGE), LPARAM(commands->m_hWnd));
            dialog.GetDlgItem(IDC_NEW_KEY)->SetFocus();
            test::Key({VK_CONTROL, 'F'});
            // A second round through the message loop, so that the keys have reached the field and
            // its present owner is shown before Assign is pressed.
            test::Later([&] {
                CString text;
                dialog.GetDlgItemText(IDC_KEY_ASSIGNED_TO, text);
                EXPECT_EQ(text, u"Find");
                dialog.GetDlgItem(IDC_KEY_ASSIGN)->SendMessage(BM_CLICK);
                // Leaving by Cancel doesn't undo it: a key counts from the press of Assign.
                dialog.GetDlgItem(IDCANCEL)->SendMessage(BM_CLICK);
            });
        });
        dialog.DoModal();
        ACCEL now{};
        EXPECT_EQ(::CopyAcceleratorTableW(frame->m_hAccelTable, &now, 1), 1);
        return UINT(now.cmd);
    };
    // A frame that refuses keys keeps Find on Ctrl+F; once it accepts them, the same steps bring
    // Cut.
    frame->refusedKeys = TRUE;
    EXPECT_EQ(assign(), UINT(Find));
    frame->refusedKeys = FALSE;
    EXPECT_EQ(assign(), UINT(Cut));
    ::DestroyAcceleratorTable(std::exchange(frame->m_hAccelTable, nullptr));
}

TEST_F(ZynRibbonCustomizeTest, ArrangesContextMenus)
{
    CZynContextMenuManager menus;
    HMENU items = ::CreatePopupMenu(), root = ::CreateMenu();
    ::AppendMenuW(items, MF_STRING, Paste, u"Paste\tCtrl+V");
    ::AppendMenuW(items, MF_STRING, Cut, u"Cut");
    ::AppendMenuW(root, MF_POPUP, UINT_PTR(items), u"Edit");
    ASSERT_TRUE(menus.AddMenu(u"Edit", 77, root));
    CZynPropertySheet dialog(u"Menus", frame);
    CZynRibbonCustomizeContextMenuPage page(&bar);
    dialog.AddPage(&page);
    test::Later([&] {
        // The first item is selected at the start. Down turns Paste, Cut into Cut, Paste, and Copy
        // is then added behind Paste, which is still selected.
        page.GetDlgItem(IDC_RIBBON_DOWN)->SendMessage(BM_CLICK); // Paste
        static_cast<CListBox*>(page.GetDlgItem(IDC_RIBBON_COMMANDS))->SelectString(-1, u"Copy");
        page.GetDlgItem(IDC_RIBBON_ADD)->SendMessage(BM_CLICK);
        dialog.GetDlgItem(IDOK)->PostMessage(BM_CLICK);
    });
    dialog.DoModal();
    CZynPopupMenu popup;
    // Asked for by the handle of the program's own submenu, the cache fills the popup with the
    // arrangement the user made.
    ASSERT_TRUE(GetMenuCache().LoadMenuBar(::GetSubMenu(root, 0), *popup.GetMenuBar()));
    CMenu made;
    // ExportToMenu makes a new menu, and attached to made it is destroyed at the end of the test.
    made.Attach(popup.GetMenuBar()->ExportToMenu());
    std::vector<UINT> ids;
    for (int i = 0; i < int(made.GetMenuItemCount()); ++i)
        ids.push_back(made.GetMenuItemID(i));
    EXPECT_EQ(ids, (std::vector<UINT>{Cut, Paste, Copy}));
    // The cache is reached through a global function and outlasts the test, so it is emptied here.
    GetMenuCache().CleanUp();
}
