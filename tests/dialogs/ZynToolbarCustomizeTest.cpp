/*
 * Runs the customize dialog against a live frame with a menu bar and a docked toolbar, and checks
 * what users can arrange there: commands, toolbars, keys, tools and menus. A typical test opens
 * the dialog at a page, works its controls by messages or real input, and closes it. Where changes
 * must last, Restart saves the state, destroys the frame and loads the state into a new one.
 * Pointers into the old frame are stale after that, so tests go through the frame member again.
 */
#include "dialogs/customize/ZynToolbarCustomize.h"

#include "app/ZynContextMenuManager.h"
#include "app/ZynKeyboardManager.h"
#include "app/ZynUserToolsManager.h"
#include "app/ZynWorkspace.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynTabbedToolbar.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "controls/ZynCheckListBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "core/ZynUILanguageManager.h"
#include "dialogs/customize/ZynCustomizeMenuButton.h"
#include "frames/ZynFrameSupport.h"
#include "menus/MenuBarProgram.h"
#include "menus/ZynOutlookBarPane.h"
#include "menus/ZynTabWnd.h"
#include "resources/customize/Ids.h"

using namespace test;

namespace
{

class ToolbarFrame : public MenuBarFrame
{
public:
    ToolbarFrame()
    {
        // New and Copy have keys from the start, so tests can take a key over or remove one. A
        // restarted frame gets this same table before the saved state is loaded.
        ACCEL keys[] = {{FVIRTKEY | FCONTROL, 'N', 1}, {FVIRTKEY | FCONTROL, 'C', 2}};
        m_hAccelTable = ::CreateAcceleratorTableW(keys, 2);
        bar.Create(this, WS_CHILD | WS_VISIBLE | CBRS_TOP, 500);
        bar.SetWindowText(u"Standard");
        bar.m_nResourceId = 1;
        for (const auto& [id, text] : {std::pair(1U, u"New"), std::pair(2U, u"Copy"), std::pair(3U, u"Help")}) {
            CZynToolbarButton button(id, CZynToolbarButton::NoImage, text);
            button.m_bText = TRUE;
            bar.InsertButton(button);
            // A separate object on the heap, as the local button ends with this round. Removing a
            // button from the bar leaves this list as it is, and so the bar can be put back to
            // what the program gave it.
            bar.m_OrigButtons.AddTail(new CZynToolbarButton(id, CZynToolbarButton::NoImage, text));
        }
        // Adds one more button behind the three, which Buttons() leaves out.
        bar.EnableCustomizeButton(TRUE, 950, u"Customize...");
        bar.EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->DockControlBar(&bar);
        m_Support.InitUserToolbars(nullptr, 5000, 5001);
        RecalcLayout();
    }

    CZynToolBar bar;
};

struct ZynToolbarCustomizeTest : Program {
    ZynToolbarCustomizeTest()
    {
        // Has to come before Start, which already loads the state stored under this key.
        app.SetRegistryKey(u"Customize");
        Start();
    }

    // The frame is built with the program's own buttons first, and the saved state is then laid
    // over them. With nothing saved, the buttons stay as the constructor made them.
    void Start()
    {
        frame = new ToolbarFrame;
        app.m_pMainWnd = frame;
        workspace.LoadState(nullptr, frame->GetFrameSupport());
        Settle();
    }

    // Saves while the frame still exists. The main window is cleared before it is destroyed, since
    // MFC ends a program along with its main window. The workspace and the keyboard manager remain
    // the same objects; only the frame is new.
    void Restart()
    {
        workspace.SaveState(nullptr, frame->GetFrameSupport());
        app.m_pMainWnd = nullptr;
        frame->DestroyWindow();
        Start();
    }

    // The index counts the pages that are there: page 2 has the tools once InitUserToolsManager
    // was called, and the keys otherwise. A test that wants the tools must therefore call that
    // first.
    CWnd* Open(int page)
    {
        sheet = new CZynToolbarCustomize(frame, TRUE);
        sheet->EnableUserDefinedToolbars();
        sheet->SetActivePage(page);
        EXPECT_TRUE(sheet->Create());
        // A dialog on top of the bars would catch the mouse when something is dragged to them.
        sheet->SetWindowPos(nullptr, 800, 100, 0, 0, SWP_NOSIZE | SWP_NOZORDER); // beside the toolbars
        Settle();
        return sheet->GetActivePage();
    }
    // Ends the dialog by its own button, as a user would. Afterwards the sheet pointer must not be
    // used until the next Open sets it.
    void Close()
    {
        sheet->GetDlgItem(IDCANCEL)->SendMessage(BM_CLICK);
        Settle();
        EXPECT_EQ(CZynToolbarCustomize::GetOpenSheet(), nullptr);
    }

    // List boxes don't notify their parent when the selection is set by code, so the page is told
    // by hand. If the text isn't found, the selection becomes -1 and the assertion fails, but it
    // leaves just this function and the test goes on.
    static void Choose(CWnd* page, UINT id, LPCTSTR text)
    {
        auto* list = static_cast<CListBox*>(page->GetDlgItem(int(id)));
        list->SetCurSel(list->FindStringExact(-1, text));
        ASSERT_GE(list->GetCurSel(), 0);
        page->SendMessage(WM_COMMAND, MAKEWPARAM(id, LBN_SELCHANGE), LPARAM(list->m_hWnd));
    }
    static void Press(CWnd* page, UINT id)
    {
        // BM_CLICK doesn't ask what a user could do, so a disabled button has to be caught here.
        ASSERT_TRUE(page->GetDlgItem(int(id))->IsWindowEnabled()) << id;
        page->GetDlgItem(int(id))->SendMessage(BM_CLICK);
    }

    // Lists the commands of a bar in order, with a minus behind hidden ones: "2 3- " means that 2
    // is visible and 3 is hidden. Separators and the customize button don't count. Each entry ends
    // in a space, the last one too.
    std::string Buttons(CZynToolBar& bar)
    {
        std::string text;
        for (int i = 0; i < bar.GetCount(); i++)
            if (bar.GetButton(i)->HasCommand() && bar.GetButton(i) != static_cast<void*>(bar.m_pCustomizeButton))
                text += std::to_string(bar.GetButton(i)->m_nID) + (bar.GetButton(i)->m_bVisible ? " " : "- ");
        return text;
    }

    CZynWorkspace workspace{FALSE};
    CZynKeyboardManager keys;
    ToolbarFrame* frame = nullptr;
    CZynToolbarCustomize* sheet = nullptr;
};

}

TEST_F(ZynToolbarCustomizeTest, ItSpeaksTheLanguageOfTheProgram)
{
    // Set before the dialog opens, as its texts are translated when it is made. The quotation
    // marks show which texts came through here. The result is static because the returned pointer
    // must outlive the call; the next call overwrites it.
    GetUILanguageManager()->SetTranslator([](const CString& text, int, void*, BOOL, BOOL* store) -> LPCTSTR {
        static CString translated;
        *store = FALSE;
        return translated = u"\u00ab" + text + u"\u00bb";
    });
    const CWnd* page = Open(1);
    const auto getText = [](const CWnd* window) {
        CString text;
        window->GetWindowText(text);
        return text;
    };
    EXPECT_EQ(getText(sheet), u"\u00abCustomize\u00bb");
    EXPECT_EQ(getText(sheet->GetDlgItem(IDCANCEL)), u"\u00abClose\u00bb");
    // Only windows of the Button class must be translated; edit fields and lists may hold
    // anything.
    for (const CWnd* child = page->GetWindow(GW_CHILD); child; child = child->GetWindow(GW_HWNDNEXT)) {
        const CString text = getText(child);
        EXPECT_TRUE(!CZynCommonTools::IsWindowClass(child, u"Button") || text[0] == u'\u00ab');
    }
    char16_t label[40];
    TCITEM tab{};
    tab.mask = TCIF_TEXT;
    tab.pszText = label;
    tab.cchTextMax = 40;
    sheet->GetTabControl()->GetItem(1, &tab);
    EXPECT_EQ(CString(label), u"\u00abToolbars\u00bb");
    Close();
    // The manager isn't part of the fixture, so the translator would go on marking the texts of
    // later tests.
    GetUILanguageManager()->SetTranslator(nullptr);
}

TEST_F(ZynToolbarCustomizeTest, ItsSizeFollowsTheScaleOfTheDesktop)
{
    // Doesn't use Open, since the sheet needs the flags that make it resizable and let it remember
    // its place.
    const auto open = [this] {
        sheet = new CZynToolbarCustomize(frame, TRUE,
                                         CZynToolbarCustomize::Resizable | CZynToolbarCustomize::SavePlacement);
        EXPECT_TRUE(sheet->Create());
        Settle();
        CRect rect;
        sheet->GetWindowRect(rect);
        return rect.Size();
    };
    open();
    sheet->SetWindowPos(nullptr, 100, 100, 900, 750, SWP_NOZORDER);
    Close();
    EXPECT_EQ(open(), CSize(900, 750));
    Close();
    // Has to live as long as the reference taken from it.
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    ASSERT_TRUE(registry.Open(GetRegistryPath(workspace.GetRegistryBase()) + u"ZynDialog-CZynToolbarCustomize"));
    registry.Write(u"DPI", 144); // the desktop had another scale then
    // The saved size is taken as one for 144 DPI and scaled to the desktop's 96: 900 * 96 / 144 =
    // 600 and 750 * 96 / 144 = 500.
    EXPECT_EQ(open(), CSize(600, 500));
    Close();
}

TEST_F(ZynToolbarCustomizeTest, OffersEveryCommandOnce)
{
    CCommandCatalogue catalogue(frame);
    catalogue.m_nExcludedId = 99;
    // The second round must add nothing, neither categories nor commands.
    for (int i = 0; i < 2; i++) {
        catalogue.AddFrameMenus();
        catalogue.AddToolbarCommands();
    }
    std::vector<std::string> found;
    for (const auto& category : catalogue.GetCategories()) {
        std::string line;
        for (int i = 0; i < category->name.GetLength(); i++)
            line += char(category->name[i]);
        for (const auto& button : category->buttons)
            line += " " + std::to_string(int(button->m_nID));
        found.push_back(line);
    }
    // Each line is a category with the ids of its commands. 1 and 2 are both in the menus and on
    // the toolbar but appear once among all commands; 3 comes from the toolbar alone.
    EXPECT_EQ(found, (Lines{"File 1 11", "Edit 2", "New Menu 0", "All Commands 1 11 2 3 0"}));
}

TEST_F(ZynToolbarCustomizeTest, ACommandIsDraggedOntoAToolbarAndStaysThere)
{
    CWnd* page = Open(0);
    // The program's view takes no input while things are arranged. It is enabled again once the
    // dialog is closed.
    EXPECT_FALSE(frame->view.IsWindowEnabled());
    Choose(page, IDC_CATEGORIES, u"File");
    Choose(page, IDC_COMMANDS, u"Poem");
    auto* list = static_cast<CListBox*>(page->GetDlgItem(IDC_COMMANDS));
    // Drag takes both points in coordinates of the list, so the target goes from the bar to the
    // screen and from there to the list. Two pixels inside the left edge of Copy means in front of
    // it, and so 11 lands between 1 and 2.
    CRect item, target = frame->bar.GetButton(1)->GetRect();
    list->GetItemRect(list->GetCurSel(), item);
    frame->bar.ClientToScreen(target);
    list->ScreenToClient(target);
    Drag(list->m_hWnd, item.CenterPoint(), CPoint(target.left + 2, target.CenterPoint().y));
    EXPECT_EQ(Buttons(frame->bar), "1 11 2 3 ");
    Close();
    EXPECT_TRUE(frame->view.IsWindowEnabled());
    EXPECT_FALSE(CZynToolBar::m_bCustomizeMode);
    Restart();
    EXPECT_EQ(Buttons(frame->bar), "1 11 2 3 ");
}

TEST_F(ZynToolbarCustomizeTest, ACommandIsDraggedIntoAMenuAndStaysThere)
{
    CWnd* page = Open(0);
    Choose(page, IDC_CATEGORIES, u"File");
    Choose(page, IDC_COMMANDS, u"New");
    auto* list = static_cast<CListBox*>(page->GetDlgItem(IDC_COMMANDS));
    // Finds Edit by its text, as its index may change, and opens it with a real click. The popup
    // exists only after that click, so its bar is fetched last.
    const auto openEdit = [&] {
        CZynMenuBar& menus = frame->menuBar; // of the frame that is there now
        CZynToolbarMenuButton* edit = nullptr;
        for (int i = 0; i < menus.GetCount(); i++)
            if (menus.GetButton(i)->m_strText == u"&Edit")
                edit = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, menus.GetButton(i));
        const CPoint at = edit->GetRect().CenterPoint();
        Click(menus.m_hWnd, at.x, at.y);
        return edit->m_pPopupMenu->GetMenuBar();
    };
    CZynPopupMenuBar* menu = openEdit();
    ASSERT_EQ(Buttons(*menu), "2 ");
    CRect item, first = menu->GetButton(0)->GetRect();
    list->GetItemRect(list->GetCurSel(), item);
    menu->ClientToScreen(first);
    list->ScreenToClient(first);
    // Near the upper edge of the first item means above it, so New comes before Copy.
    Drag(list->m_hWnd, item.CenterPoint(), CPoint(first.CenterPoint().x, first.top + 2));
    EXPECT_EQ(Buttons(*menu), "1 2 ");
    EXPECT_EQ(menu->GetButton(0)->m_strText, u"&New\tCtrl+N") << "as in its own menu, and so it is translated";
    list->SetFocus(); // the menu stays open, and the keys are the dialog's
    const int chosen = list->GetCurSel();
    Key({VK_DOWN});
    EXPECT_EQ(list->GetCurSel(), chosen + 1);
    Close();
    Restart();
    // The menu from before belonged to the old frame; this one is built from what was saved.
    EXPECT_EQ(Buttons(*openEdit()), "1 2 ");
}

TEST_F(ZynToolbarCustomizeTest, KeysAreAssignedTakenOverAndRemoved)
{
    CWnd* page = Open(2);
    // Picks the command and types the keys into the field, but doesn't assign them yet. The
    // category comes first because it decides which commands the list offers. The combo box, too,
    // sends no notice when its selection is set by code.
    auto assign = [&](LPCTSTR category, LPCTSTR command, std::vector<int> chord) {
        auto* categories = static_cast<CComboBox*>(page->GetDlgItem(IDC_CATEGORIES));
        categories->SelectString(-1, category);
        page->SendMessage(WM_COMMAND, MAKEWPARAM(IDC_CATEGORIES, CBN_SELCHANGE), LPARAM(categories->m_hWnd));
        Choose(page, IDC_KEY_COMMANDS, command);
        page->GetDlgItem(IDC_NEW_KEY)->SetFocus();
        Key(std::move(chord));
    };
    // Gives the focus back to the view, so that keys reach the frame's accelerators and not the
    // dialog. The log is emptied first, and what is returned comes from these keys alone.
    auto type = [this](std::vector<int> chord) {
        frame->SetActiveWindow();
        frame->view.SetFocus();
        TakeLog();
        Key(std::move(chord));
        return TakeLog();
    };
    assign(u"File", u"Poem", {VK_CONTROL, VK_SHIFT, 'P'});
    CString text;
    page->GetDlgItemText(IDC_NEW_KEY, text);
    EXPECT_EQ(text, u"Ctrl+Shift+P");
    Key(VK_TAB); // to the button that assigns it
    Key(VK_RETURN);
    // A key that another command has goes over to this one.
    assign(u"Edit", u"Copy", {VK_CONTROL, 'N'});
    // The page names the present owner of the keys before they are taken from it.
    page->GetDlgItemText(IDC_KEY_ASSIGNED_TO, text);
    EXPECT_EQ(text, u"New");
    Press(page, IDC_KEY_ASSIGN);
    // Its own key needs no second entry.
    assign(u"Edit", u"Copy", {VK_CONTROL, 'C'});
    EXPECT_FALSE(page->GetDlgItem(IDC_KEY_ASSIGN)->IsWindowEnabled());
    auto* current = static_cast<CListBox*>(page->GetDlgItem(IDC_CURRENT_KEYS));
    // Ctrl+C from the start and Ctrl+N, just taken from New.
    ASSERT_EQ(current->GetCount(), 2);
    Choose(page, IDC_CURRENT_KEYS, u"Ctrl+C");
    Press(page, IDC_KEY_REMOVE);
    Close();
    EXPECT_EQ(type({VK_CONTROL, VK_SHIFT, 'P'}), Lines{"command 11"});
    EXPECT_EQ(type({VK_CONTROL, 'N'}), Lines{"command 2"});
    EXPECT_EQ(type({VK_CONTROL, 'C'}), Lines{});
    Restart();
    EXPECT_EQ(type({VK_CONTROL, VK_SHIFT, 'P'}), Lines{"command 11"});
    // The new frame's own table has Ctrl+C again, so this holds only if the saved removal wins
    // over it.
    EXPECT_EQ(type({VK_CONTROL, 'C'}), Lines{});
}

TEST_F(ZynToolbarCustomizeTest, TabLeadsFromTheNameOfANewToolToItsCommand)
{
    workspace.InitUserToolsManager(6000, 6001, 6009);
    CWnd* page = Open(2);
    page->GetDlgItem(IDC_TOOLS)->SetFocus();
    // Adds a tool and opens a field for its name. That field has the focus, which is how the next
    // line reaches it.
    Key(VK_INSERT);
    ::SetWindowTextW(::GetFocus(), u"Calculator");
    Key(VK_TAB);
    EXPECT_EQ(CWnd::GetFocus(), page->GetDlgItem(IDC_TOOL_COMMAND));
    // The tool is in the manager while the dialog is still open; it doesn't wait for Close.
    ASSERT_EQ(GetUserToolsManager()->GetUserTools().GetCount(), 1);
    EXPECT_EQ(static_cast<CZynUserTool*>(GetUserToolsManager()->GetUserTools().GetHead())->m_strLabel, u"Calculator");
    Close();
}

TEST_F(ZynToolbarCustomizeTest, TypingGoesOnBehindWhatWasChosenForTheArgumentsOfATool)
{
    class Menus : public CZynContextMenuManager
    {
        // Answers with the first item at once. A real menu would wait here for the user.
        UINT TrackPopupMenu(HMENU menu, int, int, CWnd*, BOOL) override { return GetMenuItemID(menu, 0); }
    } menus;
    workspace.InitUserToolsManager(6000, 6001, 6009, nullptr, 906);
    CWnd* page = Open(2);
    page->GetDlgItem(IDC_TOOLS)->SetFocus();
    Key(VK_INSERT);
    ::SetWindowTextW(::GetFocus(), u"Print");
    Key(VK_TAB);
    page->GetDlgItem(IDC_TOOL_ARGUMENTS_MENU)->SetFocus();
    Press(page, IDC_TOOL_ARGUMENTS_MENU);
    // Goes to whatever has the focus, so the choice must have moved it to the arguments. The caret
    // has to be behind the inserted text, with nothing selected, or typing would go before it or
    // replace it.
    Type(u" -p");
    CString text;
    page->GetDlgItem(IDC_TOOL_ARGUMENTS)->GetWindowText(text);
    EXPECT_EQ(text, u"$(File) -p");
    Close();
}

TEST_F(ZynToolbarCustomizeTest, ToolbarsAreMadeRenamedAndDeleted)
{
    CZynOutlookBarPane shortcuts; // which users don't arrange
    shortcuts.Create(frame, CZynOutlookBarPane::Style, 520, 0);
    CWnd* page = Open(1);
    EXPECT_EQ(static_cast<CZynCheckListBox*>(page->GetDlgItem(IDC_TOOLBARS))->FindString(-1, u"Shortcuts"), LB_ERR);
    shortcuts.DestroyWindow();
    // Must be called before the button is pressed, because the press doesn't return until the
    // dialog for the name is closed. OK is posted, so this step is over before that dialog ends.
    auto answer = [](LPCTSTR name) {
        Later([name] {
            HWND dialog = ::GetActiveWindow();
            ::SetDlgItemTextW(dialog, IDC_TOOLBAR_NAME, name);
            ::PostMessageW(dialog, WM_COMMAND, IDOK, 0);
        });
    };
    const HWND sheet = ::GetAncestor(page->m_hWnd, GA_ROOT);
    // Puts the dialog over the middle of the monitor, so that a new toolbar has to keep clear of
    // it.
    const CPoint center = CZynCommonTools::GetMonitorRectFromWindow(frame).CenterPoint();
    ::SetWindowPos(sheet, nullptr, center.x - 50, center.y - 50, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    answer(u"Mine");
    Press(page, IDC_TOOLBAR_NEW);
    CRect dialog, covered;
    ::GetWindowRect(sheet, &dialog);
    // Asks for the places anew each time. It expects user toolbars to float, as a docked one has
    // no mini frame.
    auto findToolbars = [] {
        std::vector<CRect> places;
        CZynToolBar::ForEachToolBar([&places](CZynToolBar& bar) {
            if (bar.IsUserDefinedToolbar())
                bar.GetParentMiniFrame()->GetWindowRect(places.emplace_back());
        });
        return places;
    };
    ASSERT_EQ(findToolbars().size(), 1u);
    EXPECT_FALSE(covered.IntersectRect(dialog, findToolbars()[0])) << "it can't be filled";
    answer(u"Other");
    Press(page, IDC_TOOLBAR_NEW);
    ASSERT_EQ(findToolbars().size(), 2u);
    EXPECT_FALSE(covered.IntersectRect(findToolbars()[0], findToolbars()[1])) << "both can be seen";
    answer(u"Nuts & bolts");
    Choose(page, IDC_TOOLBARS, u"Mine");
    Press(page, IDC_TOOLBAR_RENAME);
    // The renamed toolbar is listed with a single ampersand, as typed, and is still the chosen
    // one.
    EXPECT_EQ(page->GetDlgItem(IDC_TOOLBARS)->SendMessage(LB_FINDSTRINGEXACT, WPARAM(-1), LPARAM(u"Nuts & bolts")),
              page->GetDlgItem(IDC_TOOLBARS)->SendMessage(LB_GETCURSEL));
    Choose(page, IDC_TOOLBARS, u"Other");
    // Answers the question whether to delete it. Like the names, this is queued before the press.
    Later([] { ::PostMessageW(::GetActiveWindow(), WM_COMMAND, IDYES, 0); });
    Press(page, IDC_TOOLBAR_DELETE);
    Close();
    Restart();
    std::vector<CString> names;
    CZynToolBar::ForEachToolBar([&](CZynToolBar& bar) {
        CString name;
        bar.GetWindowText(name);
        if (bar.IsUserDefinedToolbar())
            names.push_back(name);
    });
    // Other was deleted and Mine has its new name. The window text has the ampersand doubled,
    // unlike the list.
    EXPECT_EQ(names, std::vector<CString>{u"Nuts && bolts"}) << "menus show one of them";
}

TEST_F(ZynToolbarCustomizeTest, ACleanStateHasTheProgramsOwnButtons)
{
    frame->bar.RemoveButton(0);
    workspace.SaveState(nullptr, frame->GetFrameSupport());
    EXPECT_TRUE(workspace.CleanState());
    app.m_pMainWnd = nullptr;
    // Restart can't be used here, as it would save the bar without New again. Saving is also
    // turned off before the frame goes, so that the cleaned state stays empty.
    workspace.m_bSaveEnabled = FALSE;
    frame->DestroyWindow();
    Start();
    EXPECT_EQ(Buttons(frame->bar), "1 2 3 ");
}

TEST_F(ZynToolbarCustomizeTest, ToolbarsOnTabsAreArrangedAsOthers)
{
    CZynToolBar inTabs[2];
    CZynTabbedToolbar tabbed;
    tabbed.Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 510);
    for (int i = 0; i < 2; ++i) {
        inTabs[i].Create(&tabbed, WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT(511 + i));
        inTabs[i].SetWindowText(i ? u"Parts" : u"Measuring");
        inTabs[i].InsertButton(CZynToolbarButton(UINT(1 + i), CZynToolbarButton::NoImage, u"Command"));
        tabbed.AddTab(&inTabs[i], TRUE, i == 0);
    }
    tabbed.EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->DockControlBar(&tabbed);
    frame->RecalcLayout();

    CWnd* page = Open(1);
    auto& list = static_cast<CZynCheckListBox&>(*page->GetDlgItem(IDC_TOOLBARS));
    const int parts = list.FindStringExact(-1, u"Parts");
    // Checked means that the tab can be seen, not that it is the active one: Measuring is active
    // here.
    EXPECT_TRUE(list.GetCheck(parts)) << "its tab is there";
    // Hides the tab and then shows it again, which leaves it there for the click that follows.
    for (const BOOL isShown : {FALSE, TRUE}) {
        list.SetCheck(parts, isShown);
        page->SendMessage(WM_COMMAND, MAKEWPARAM(IDC_TOOLBARS, CLBN_CHKCHANGE), LPARAM(list.m_hWnd));
        EXPECT_EQ(tabbed.GetTabWnd()->IsTabVisible(1), isShown);
    }
    CRect tab;
    tabbed.GetTabWnd()->GetTabRect(1, tab);
    Click(tabbed.GetTabWnd()->m_hWnd, tab.CenterPoint().x, tab.CenterPoint().y);
    EXPECT_EQ(tabbed.GetTabWnd()->GetActiveTab(), 1);
    const CPoint button = inTabs[1].GetButton(0)->GetRect().CenterPoint();
    Click(inTabs[1].m_hWnd, button.x, button.y);
    // A click on a button selects it for arranging while the dialog is open.
    EXPECT_EQ(inTabs[1].m_nSelected, 0);
    Close();

    // And come back as they were left.
    CZynTabWnd& tabs = *tabbed.GetTabWnd();
    // Saved with the first tab hidden and the second active. Both are then turned round, so that
    // loading has to restore both.
    tabs.ShowTab(0, FALSE);
    EXPECT_TRUE(tabbed.SaveState(u"Tabs\\"));
    tabs.ShowTab(0);
    tabs.SetActiveTab(0);
    EXPECT_TRUE(tabbed.LoadState(u"Tabs\\"));
    EXPECT_FALSE(tabs.IsTabVisible(0));
    EXPECT_EQ(tabs.GetActiveTab(), 1);
    // The bars are locals, so their windows are destroyed here, while the objects still exist.
    frame->DestroyWindow();
    app.m_pMainWnd = nullptr;
}

TEST_F(ZynToolbarCustomizeTest, MenusAreArrangedAndStaySo)
{
    CZynContextMenuManager menus;
    // The menu manager gets a menu whose first submenu is the one to show; the same submenu is
    // passed to ShowPopupMenu later.
    HMENU root = ::CreateMenu();
    ::AppendMenuW(root, MF_POPUP, UINT_PTR(MenuBarFrame::Sample()), u"");
    menus.AddMenu(u"View", 77, root);
    CWnd* page = Open(3);
    const HWND sheet = ::GetAncestor(page->m_hWnd, GA_ROOT);
    ::SetWindowPos(sheet, nullptr, 150, 150, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    frame->menuBar.RemoveButton(1); // as dragged off it
    auto* names = static_cast<CComboBox*>(page->GetDlgItem(IDC_CONTEXT_MENU));
    ASSERT_GE(names->SelectString(-1, u"View"), 0);
    page->SendMessage(WM_COMMAND, MAKEWPARAM(IDC_CONTEXT_MENU, CBN_SELCHANGE), LPARAM(names->m_hWnd));
    Settle();
    CZynPopupMenu* open = nullptr;
    // The menu was opened by the page, which gives no pointer to it. So the top-level windows are
    // searched from the front; those that have no permanent object give null and are passed over.
    for (HWND window = ::GetTopWindow(nullptr); window && !open; window = ::GetWindow(window, GW_HWNDNEXT))
        open = DYNAMIC_DOWNCAST(CZynPopupMenu, CWnd::FromHandlePermanent(window));
    ASSERT_TRUE(open);
    // Kept because the object may be gone after Close, while a handle can still be asked about.
    const HWND window = open->m_hWnd;
    CRect dialog, menu, covered;
    ::GetWindowRect(sheet, &dialog);
    open->GetWindowRect(menu);
    EXPECT_FALSE(covered.IntersectRect(dialog, menu)) << "commands can't be dragged there";
    EXPECT_EQ(open->GetMenuItemCount(), 3);
    open->RemoveItem(1);
    Close();
    EXPECT_FALSE(::IsWindow(window));
    EXPECT_EQ(frame->menuBar.GetCount(), 2);

    // Shown from the same handle as before, yet with two items instead of three: the arranged menu
    // takes the place of the one in the handle.
    CZynPopupMenu* shown = menus.ShowPopupMenu(::GetSubMenu(root, 0), 300, 300, frame);
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->GetMenuItemCount(), 2);
    shown->SendMessage(WM_CLOSE);
    Restart();
    EXPECT_EQ(frame->menuBar.GetCount(), 2);
}

TEST_F(ZynToolbarCustomizeTest, AMenuStaysOpenWhenTheMouseLeaves)
{
    Open(0);
    const CPoint place = frame->menuBar.GetButton(0)->GetRect().CenterPoint();
    ::PostMessageW(frame->menuBar.m_hWnd, WM_LBUTTONUP, 0, MAKELPARAM(place.x, place.y));
    Click(frame->menuBar.m_hWnd, place.x, place.y);
    ASSERT_TRUE(frame->menuBar.GetDroppedDownMenu());
    // Sent by hand, as the test's mouse doesn't really leave the bar. An open menu must survive
    // it, or nothing could be dragged there from the dialog.
    frame->menuBar.SendMessage(WM_MOUSELEAVE);
    Settle();
    EXPECT_TRUE(frame->menuBar.GetDroppedDownMenu());
}

TEST_F(ZynToolbarCustomizeTest, AltF4EndsTheArrangingNotTheProgram)
{
    Open(0);
    const HWND window = frame->m_hWnd;
    // Makes the frame the active window, so that Alt+F4 goes to it and not to the dialog. The
    // frame has to close the dialog and stay.
    Click(window, 300, 300);
    Key({VK_MENU, VK_F4});
    Settle();
    EXPECT_TRUE(::IsWindow(window));
    EXPECT_EQ(CZynToolbarCustomize::GetOpenSheet(), nullptr);
}

// Items of the menu go on meaning their buttons when one comes back among them.
TEST_F(ZynToolbarCustomizeTest, ButtonsAreHiddenShownAndPutBack)
{
    frame->bar.RemoveButton(0);
    ASSERT_EQ(Buttons(frame->bar), "2 3 ");
    // Gives the original of button 1 another class than the one removed from the bar. When it
    // comes back, its class tells whether it was made from this list.
    frame->bar.RemoveResetItem(1);
    frame->bar.InsertResetItem(CZynToolbarComboBoxButton(1, CZynToolbarButton::NoImage), 0);
    auto* menu = new CZynPopupMenu;
    CZynCustomizeMenuButton::FillMenu(*menu, frame->bar);
    ASSERT_TRUE(menu->Create(frame, 300, 300, nullptr));
    // Looks the item up by its command at each click, so it doesn't depend on the order in the
    // menu.
    auto click = [&](UINT id) {
        const CZynPopupMenuBar& items = *menu->GetMenuBar();
        const CRect rect = items.GetButton(items.CommandToIndex(id))->GetRect();
        Click(items.m_hWnd, rect.left + 9, rect.CenterPoint().y);
    };
    // An item here shows or hides a button and doesn't run its command, so it has to work even
    // when that command is disabled.
    for (int i = 0; i < menu->GetMenuItemCount(); i++) // their commands are, just now
        menu->GetMenuBar()->SetButtonStyle(i, CZynToolbarButton::Disabled);
    click(3);
    EXPECT_EQ(Buttons(frame->bar), "2 3- ");
    // Button 1 isn't hidden but missing, so it is put back from the original list, in its old
    // place at the front. 3 stays hidden, and the items for 2 and 3 must still find their buttons
    // although these moved up by one.
    click(1);
    EXPECT_EQ(Buttons(frame->bar), "1 2 3- ");
    EXPECT_TRUE(frame->bar.GetButton(0)->IsKindOf(RUNTIME_CLASS(CZynToolbarComboBoxButton)))
        << "as the program made it";
    click(3);
    click(2);
    EXPECT_EQ(Buttons(frame->bar), "1 2- 3 ");
    // Fixes the layout while 2 is hidden. Shown again, it needs more room than was measured, and
    // must not be left out for that.
    frame->bar.FitToFixedLayout(); // as after a restart
    click(2);
    EXPECT_FALSE(frame->bar.GetButton(1)->m_bHiddenByLayout) << "the bar grows with its buttons";
    menu->SendMessage(WM_CLOSE);
}

TEST_F(ZynToolbarCustomizeTest, TheViewHasTheFocusAfterwards)
{
    struct View : CView {
        void OnDraw(CDC*) override {}
    };
    // On the heap, because a CView deletes itself when its window is destroyed.
    auto* view = new View;
    view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 50), frame, AFX_IDW_PANE_FIRST);
    frame->SetActiveView(view);
    Open(0);
    ASSERT_FALSE(view->IsWindowEnabled());
    Close();
    // Windows gives no focus to a disabled window, so the view has to be enabled before it is
    // given back.
    EXPECT_EQ(::GetFocus(), view->m_hWnd);
}

// From the toolbar's own menu, as the user finds it.
TEST(ZynToolbarCustomizeTestMenu, OpensTheDialog)
{
    // Uses a whole application instead of the fixture, as the customize button has to come from
    // its frame options. They are set before InitInstance.
    struct App : CZynWinApp {
        App()
        {
            SetRegistryKey(u"Customize");
            m_FrameOptions.m_bApply = TRUE;
            m_FrameOptions.m_nCustomizeCommand = 950;
            InitInstance();
        }
    } app;
    // Lets messages go through MFC's own pump, with its translation of keys. PumpMessage waits if
    // there is nothing to do, so the queue is looked at first; the result is false when it is
    // empty or the program is to quit.
    SetPump([] {
        MSG next;
        return PeekMessageW(&next, nullptr, 0, 0, PM_NOREMOVE) && AfxGetThread()->PumpMessage();
    });
    auto* frame = new ToolbarFrame;
    app.m_pMainWnd = frame;
    // Takes away the button that the frame's constructor added. The one clicked later must then
    // come from LoadState and the options.
    frame->bar.EnableCustomizeButton(FALSE, 0, u"");
    app.LoadState(nullptr, frame->GetFrameSupport());
    Settle();
    EXPECT_EQ(frame->menuBar.GetCount(), 3) << "only toolbars get the button";
    CZynToolBar* own = frame->GetFrameSupport()->CreateNewToolbar(u"Mine");
    // The first round checks a toolbar made after the state was loaded; the others load it again
    // and must not lose the menu button in its caption.
    for (int times = 0; times < 3; ++times) {
        if (times)
            app.LoadState(nullptr, frame->GetFrameSupport());
        EXPECT_TRUE(own->GetParentMiniFrame()->GetCaptionButtons() & CZynMiniFrameWnd::MenuButton) << times;
    }
    frame->GetFrameSupport()->DeleteToolbar(own);
    CZynToolBar& bar = frame->bar;
    const CPoint button = bar.GetButton(bar.GetCount() - 1)->GetRect().CenterPoint();
    Click(bar.m_hWnd, button.x, button.y);
    // The first round rests on the last item until its submenu opens, and that is the active menu
    // in the second round. There the last item is clicked, which opens the dialog.
    for (const BOOL isCommand : {FALSE, TRUE}) { // Add or Remove Buttons, Customize...: both are the last
        const CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
        ASSERT_TRUE(menu);
        const CZynPopupMenuBar& items = *menu->GetMenuBar();
        const CPoint place = items.GetButton(items.GetCount() - 1)->GetRect().CenterPoint();
        Move(items.m_hWnd, place.x, place.y);
        Pass(1000); // the menu beside it opens
        if (isCommand)
            Click(items.m_hWnd, place.x, place.y);
    }
    ASSERT_TRUE(CZynToolbarCustomize::GetOpenSheet());
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_TRUE(CZynToolBar::m_bCustomizeMode);
    Key(VK_ESCAPE);
    EXPECT_FALSE(CZynToolbarCustomize::GetOpenSheet());
    EXPECT_FALSE(CZynToolBar::m_bCustomizeMode);
    frame->DestroyWindow();
    MSG message;
    // Empties the queue, including the quit message that may follow the end of a main window; the
    // next test would otherwise receive it.
    while (PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE)) {
    }
    // The pump depends on the application, which ends with this test.
    SetPump(nullptr);
}
