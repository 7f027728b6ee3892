/*
 * Tests the managers of commands, mouse, keyboard and texts, and the workspace that they work
 * with. Many tests save a state, change it and load it, so that the expected values can come only
 * from the store. Those that store something construct a TestApp first, whose registry key gives
 * the state its place. LetterFrame and OpenLetter supply real frames with a toolbar and a pane for
 * the test with several main windows.
 */
#include <gtest/gtest.h>

#include "app/ZynKeyboardManager.h"
#include "app/ZynMouseManager.h"
#include "app/ZynWorkspace.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/WindowLists.h"
#include "core/ZynCommandManager.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "editor/ZynEditView.h"
#include "frames/ZynFrameWnd.h"
#include "support/Support.h"

namespace
{

// Constructing a CWinApp makes it the one that AfxGetApp returns, so a local variable is enough
// for a test.
struct TestApp : CWinApp {
    TestApp() { SetRegistryKey(u"Test\\Managers"); }
};

// An empty document, there so that the template can create it by its runtime class.
class Letter : public CDocument
{
    DECLARE_DYNCREATE(Letter)
};
IMPLEMENT_DYNCREATE(Letter, CDocument)

class LetterFrame : public CZynFrameWnd
{
    DECLARE_DYNCREATE(LetterFrame)

public:
    // As members, the bars live as long as their frame, and a test can reach them directly.
    CZynToolBar bar;
    CZynDockingControlBar pane;

protected:
    // Sets up both bars before the base class creates the view. Docking is enabled for the pane
    // and for the frame before the pane is docked.
    BOOL OnCreateClient(LPCREATESTRUCT createStruct, CCreateContext* context) override
    {
        pane.Create(u"Notes", this, CRect(0, 0, 100, 100), TRUE, 702, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        pane.EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->DockControlBar(&pane); // which takes the focus
        bar.Create(this);
        // Two buttons, so RemoveButton(0) takes 700 away and leaves a count of 1.
        for (UINT command : {700, 701})
            bar.InsertButton(CZynToolbarButton(command, CZynToolbarButton::NoImage));
        bar.EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->DockControlBar(&bar);
        return CZynFrameWnd::OnCreateClient(createStruct, context);
    }
};
IMPLEMENT_DYNCREATE(LetterFrame, CZynFrameWnd)

LetterFrame* OpenLetter(CMultiDocTemplate& letters)
{
    CDocument* letter = letters.OpenDocumentFile(nullptr);
    POSITION pos = letter->GetFirstViewPosition();
    return static_cast<LetterFrame*>(letter->GetNextView(pos)->GetParentFrame());
}

// A translator that answers in capitals. It returns null for "unknown", and clears the store flag
// for "often", which tells the manager not to keep that answer.
LPCTSTR Shout(const CString& text, int, void*, BOOL, BOOL* store)
{
    // Static, because the returned pointer has to outlive the call. The next call overwrites the
    // text.
    static CString answer;
    answer = text;
    answer.MakeUpper();
    *store = text != u"often";
    return text == u"unknown" ? nullptr : LPCTSTR(answer);
}

}

TEST(ManagersTest, ACommandHasOneKindOfImage)
{
    CZynCommandManager manager;
    manager.SetCmdImage(5, 3, FALSE);
    // Command 5 already has image 3 of the other kind, so 7 isn't taken: the query for this kind
    // gives -1, which means no image.
    manager.SetCmdImage(5, 7, TRUE);
    // Command 0 can't have an image, so its query gives -1 too.
    manager.SetCmdImage(0, 1, FALSE);
    EXPECT_EQ(3, manager.GetCmdImage(5));
    EXPECT_EQ(-1, manager.GetCmdImage(5, TRUE));
    EXPECT_EQ(-1, manager.GetCmdImage(0));
}

TEST(ManagersTest, MenuImagesComeBack)
{
    TestApp app;
    CZynCommandManager saved, loaded;
    saved.EnableMenuItemImage(100, FALSE);
    // Switched off twice on purpose: a single TRUE after loading must still bring the image back.
    saved.EnableMenuItemImage(100, FALSE);
    saved.EnableMenuItemImage(101, TRUE, 12);
    ASSERT_TRUE(saved.SaveState());
    ASSERT_TRUE(loaded.LoadState());
    EXPECT_TRUE(loaded.IsMenuItemWithoutImage(100));
    EXPECT_EQ(12, loaded.GetMenuUserImage(101));
    loaded.EnableMenuItemImage(100, TRUE);
    EXPECT_FALSE(loaded.IsMenuItemWithoutImage(100));
}

TEST(ManagersTest, DoubleClickCommandsReplaceEachOtherButViewsStay)
{
    TestApp app;
    CZynMouseManager manager;
    manager.AddView(3, u"Output");
    manager.SetCommandForDblClick(3, 200);
    ASSERT_TRUE(manager.SaveState());
    // Both changes come after the save. Loading replaces the commands instead of merging them:
    // view 3 has 200 again, and view 4 loses its 300.
    manager.SetCommandForDblClick(3, 0);
    manager.SetCommandForDblClick(4, 300);
    ASSERT_TRUE(manager.LoadState());
    EXPECT_EQ(200u, manager.GetViewDblClickCommand(3));
    EXPECT_EQ(0u, manager.GetViewDblClickCommand(4));
    // The view's name survives the loading, and the search for it is case-sensitive.
    EXPECT_EQ(3, manager.GetViewIdByName(u"Output"));
    EXPECT_EQ(-1, manager.GetViewIdByName(u"output"));
}

TEST(ManagersTest, TextsAreTranslatedOnceAndKept)
{
    CZynUILanguageManager manager;
    CString text = u"open";
    // With neither a translator nor a kept text there is no translation.
    EXPECT_FALSE(manager.TranslateString(text, CZynUILanguageManager::CommandLabel));
    manager.SetTranslator(Shout);
    EXPECT_TRUE(manager.TranslateString(text, 19));
    EXPECT_EQ(u"OPEN", text);
    // Without the translator, an answer can come only from the table of kept texts.
    manager.SetTranslator(nullptr);
    text = u"open";
    EXPECT_TRUE(manager.TranslateString(text, 0)) << "the two kinds share a table";
    manager.SetTranslator(Shout);
    text = u"often";
    EXPECT_TRUE(manager.TranslateString(text, 0));
    manager.SetTranslator(nullptr);
    text = u"often";
    EXPECT_FALSE(manager.TranslateString(text, 0)) << "the callback kept it to itself";
}

TEST(ManagersTest, TheFirstKeysOfAFrameWork)
{
    // This frame has no accelerator table yet, so the manager has to create the first one.
    CFrameWnd frame;
    CZynKeyboardManager manager;
    ACCEL entry{FVIRTKEY | FCONTROL | FSHIFT, VK_F5, 777};
    ASSERT_TRUE(manager.UpdateAcceleratorTable(nullptr, &entry, 1, &frame));
    ASSERT_NE(nullptr, frame.m_hAccelTable);
    CString text;
    // The static lookups take the frame as an argument and need no manager object.
    EXPECT_TRUE(CZynKeyboardManager::FindDefaultAccelerator(777, text, &frame));
    EXPECT_EQ(u"Ctrl+Shift+F5", text);
    EXPECT_EQ(777u, CZynKeyboardManager::FindCommandByKey(VK_F5, FVIRTKEY | FCONTROL | FSHIFT, &frame));
}

TEST(ManagersTest, KeysOfDocumentTemplatesComeBack)
{
    TestApp app;
    // Once added, the template belongs to the application, which deletes it.
    auto* notes = new CMultiDocTemplate(600, nullptr, nullptr, nullptr);
    app.AddDocTemplate(notes);
    CFrameWnd frame;
    CZynKeyboardManager manager;
    // 0xE110 is one of the reserved commands, so after loading F8 is still in the table, but with
    // command 0.
    const ACCEL saved[] = {{FVIRTKEY, VK_F7, 700}, {FVIRTKEY, VK_F8, 0xE110}}, other{FVIRTKEY, VK_F9, 701};
    // Reads the commands from the template's table in the order of its entries. Three slots
    // suffice, as no table here has more than two.
    const auto commands = [&] {
        ACCEL entries[3]{};
        int count = CopyAcceleratorTableW(notes->m_hAccelTable, entries, 3);
        std::vector<int> result;
        for (int i = 0; i < count; i++)
            result.push_back(entries[i].cmd);
        return result;
    };
    ASSERT_TRUE(manager.UpdateAcceleratorTable(notes, saved, 2));
    manager.SaveState(nullptr, &frame);
    // Another table takes the place of the saved one, so the next result but one must come from
    // LoadState.
    ASSERT_TRUE(manager.UpdateAcceleratorTable(notes, &other, 1));
    EXPECT_EQ(commands(), std::vector<int>{701});
    manager.LoadState(nullptr, &frame);
    EXPECT_EQ(commands(), (std::vector<int>{700, 0})) << "users can't have keys for the framework's commands";
    // The keys belong to the template, so loading them gives the frame no table.
    EXPECT_EQ(frame.m_hAccelTable, nullptr);

    // An empty table is a choice that must be saved too. If loading took it for "nothing stored",
    // 701 would remain.
    ASSERT_TRUE(manager.UpdateAcceleratorTable(notes, nullptr, 0)); // the user wants none
    manager.SaveState(nullptr, &frame);
    ASSERT_TRUE(manager.UpdateAcceleratorTable(notes, &other, 1));
    manager.LoadState(nullptr, &frame);
    EXPECT_EQ(commands(), std::vector<int>{});
}

TEST(ManagersTest, NewKeysOfAProgramReachItsUsers)
{
    TestApp app;
    CZynWorkspace workspace(TRUE);
    CZynKeyboardManager manager;
    CFrameWnd frame;
    frame.m_nIDHelp = 610;
    ACCEL chosen[] = {{FVIRTKEY, VK_F5, 700}, {FVIRTKEY, VK_F6, 701}, {FVIRTKEY, VK_F9, 701}}; // and none for 702
    ASSERT_TRUE(manager.UpdateAcceleratorTable(nullptr, chosen, 3, &frame));
    manager.SaveState(nullptr, &frame);
    // Gives the commands of F5 to F9 in this order, with 0 for a key that has none.
    const auto commands = [&] {
        std::vector<UINT> found;
        for (WORD key : {VK_F5, VK_F6, VK_F7, VK_F8, VK_F9})
            found.push_back(CZynKeyboardManager::FindCommandByKey(key, FVIRTKEY, &frame));
        return found;
    };
    manager.LoadState(nullptr, &frame);
    EXPECT_EQ(commands(), (std::vector<UINT>{700, 701, 0, 0, 701}));
    // The keys were saved under 610 and are now loaded under 611. F5 changes from 700 to 703 and
    // F8 gains 704, while the user's 701 stays on F6 and F9, and F7 stays free.
    frame.m_nIDHelp = 611;
    manager.LoadState(nullptr, &frame);
    EXPECT_EQ(commands(), (std::vector<UINT>{703, 701, 0, 704, 701}));
}

TEST(ManagersTest, SavingLeavesTheFrameItsKeys)
{
    TestApp app;
    CZynWorkspace workspace(TRUE);
    CZynKeyboardManager manager;
    CFrameWnd frame;
    frame.m_nIDHelp = 610;
    ASSERT_TRUE(frame.LoadAccelTable(MAKEINTRESOURCEW(610)));
    // Saving must leave the frame's table handle valid and its entries in place, which the lookup
    // of F5 shows.
    manager.SaveState(nullptr, &frame);
    EXPECT_EQ(CZynKeyboardManager::FindCommandByKey(VK_F5, FVIRTKEY, &frame), 700u);
    ::DestroyAcceleratorTable(frame.m_hAccelTable);
}

TEST(ManagersTest, AllMainFramesGetNewKeys)
{
    TestApp app;
    CZynWorkspace workspace;
    workspace.m_nMultiFrameCommand = 900;
    CFrameWnd frames[2];
    for (CFrameWnd& frame : frames) {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_OVERLAPPEDWINDOW, CRect(0, 0, 200, 100), nullptr, 0);
        // The update below names no frame, so the manager has to find both by itself.
        WindowLists::Add(WindowLists::Frame, frame);
    }
    CZynKeyboardManager manager;
    // The second round has to replace the tables that the first one made.
    for (WORD command : {WORD(700), WORD(701)}) {
        ACCEL entry{FVIRTKEY, VK_F7, command};
        ASSERT_TRUE(manager.UpdateAcceleratorTable(nullptr, &entry, 1));
        for (CFrameWnd& frame : frames)
            EXPECT_EQ(CZynKeyboardManager::FindCommandByKey(VK_F7, FVIRTKEY, &frame), command);
    }
    EXPECT_NE(frames[0].m_hAccelTable, frames[1].m_hAccelTable) << "each destroys its own";
}

TEST(ManagersTest, SeveralMainWindowsShareKeysAndTheNextOneHasTheSameToolbars)
{
    TestApp app;
    CZynWorkspace workspace;
    workspace.m_bPerFrameBars = TRUE;
    CZynKeyboardManager manager;
    auto* letters =
        new CMultiDocTemplate(610, RUNTIME_CLASS(Letter), RUNTIME_CLASS(LetterFrame), RUNTIME_CLASS(CZynEditView));
    app.AddDocTemplate(letters);
    LetterFrame* first = OpenLetter(*letters);
    app.m_pMainWnd = first;
    first->bar.RemoveButton(0);
    LetterFrame* second = OpenLetter(*letters);
    // The new frame starts with the one button that the first frame has left.
    EXPECT_EQ(second->bar.GetCount(), 1);
    // Now the second toolbar is empty while the first still has one button, so the two differ in
    // what they could save.
    second->bar.RemoveButton(0);
    second->bar.NotifyFrameOfChange();
    second->SendMessage(WM_CLOSE);
    EXPECT_EQ(CZynKeyboardManager::FindCommandByKey(VK_F5, FVIRTKEY, first), 700u) << "its own closed with it";
    app.m_pMainWnd = nullptr; // its end would be the program's
    // Floating the bar from code doesn't count as the user's arranging. Closing this frame with
    // its one button must not overwrite the empty toolbar of the second.
    first->bar.FloatControlBar(CRect(300, 300, 400, 350), ZYN_DOCK_UNKNOWN);
    first->SendMessage(WM_CLOSE);
    LetterFrame* next = OpenLetter(*letters);
    EXPECT_EQ(next->bar.GetCount(), 0) << "as the user has arranged them last, though the other window closed later";

    // Opens with no buttons, like the frame before it. The inserted one and OnArranged make this
    // the latest arrangement.
    LetterFrame* arranged = OpenLetter(*letters);
    arranged->bar.InsertButton(CZynToolbarButton(701, CZynToolbarButton::NoImage));
    arranged->bar.OnArranged();
    app.m_pMainWnd = next;
    next->SendMessage(WM_CLOSE); // the other one goes with it
    next = OpenLetter(*letters);
    // The count of 1 comes from the arranged frame, not from the main window with its empty
    // toolbar, whose closing took both down.
    EXPECT_EQ(next->bar.GetCount(), 1);
    next->DestroyWindow();
}

TEST(ManagersTest, CleaningWithoutAKeyDeletesNothing)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    ASSERT_TRUE(registry.CreateKey(u"SOFTWARE\\Somebody"));
    // No TestApp exists here, so the workspace has no key of its own. CleanState must then refuse,
    // or it could delete what belongs to other programs.
    CZynWorkspace workspace;
    EXPECT_FALSE(workspace.CleanState());
    registry.Close();
    EXPECT_TRUE(registry.KeyExists(u"SOFTWARE\\Somebody"));
}

TEST(ManagersTest, TheWorkspaceKnowsItsDataVersion)
{
    TestApp app;
    CZynWorkspace workspace;
    // The version is known before anything has been loaded.
    EXPECT_EQ(0x250700, workspace.GetDataVersion());
    workspace.SetPinned(TRUE, u"/tmp/Plan.txt", TRUE);
    workspace.SaveState(nullptr);
    CZynWorkspace next;
    next.LoadState(nullptr);
    // Pinned paths are compared without regard to case, also after loading.
    EXPECT_TRUE(next.IsPinned(TRUE, u"/tmp/plan.TXT"));
    EXPECT_EQ(0x250700, next.GetDataVersion());
}

TEST(ManagersTest, TheFrameworksCommandsAreReserved)
{
    // The values sit on the edges of the reserved ranges: 0xE110 and 0xE11F are inside, while
    // 0xE10F and 0xE120 below are just outside.
    for (UINT cmd : {0xE110u, 0xE11Fu, 0xE210u, 0xF000u, 0xF1EFu, 0xFF00u, 0x10000u})
        EXPECT_TRUE(IsReservedCommand(cmd)) << cmd;
    // UINT(-102) is 0xFFFFFF9A, so a large value isn't reserved merely for being above 0x10000.
    for (UINT cmd : {0u, 0xE10Fu, 0xE120u, 0xF1F0u, 0xFEFFu, UINT(-102)})
        EXPECT_FALSE(IsReservedCommand(cmd)) << cmd;
    // 500 lies outside the ranges above and is reserved only as the entry command of the user
    // tools.
    CZynValueScope tools(SystemInfo().m_nUserToolsEntryCmd, 500);
    EXPECT_TRUE(IsReservedCommand(500));
}
