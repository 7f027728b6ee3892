/*
 * Works the File button of a ribbon from end to end, in both of its forms: a menu that drops down
 * and a backstage view that covers the frame. The fixture puts the button on the bar and a plain
 * window into the frame; a test then calls AddMenu or AddBackstage, opens the result and drives it
 * with mouse and keys. Tests look at the open window through Shown or Backstage, and at the
 * commands that reached the program through TakeLog. Settings that outlast a test, such as the
 * visual manager and the desktop's scale, are put back at its end.
 */
#include "ribbon/ZynRibbonMainPanel.h"

#include "app/ZynWorkspace.h"
#include "dialogs/ZynDialog.h"
#include "drawing/ZynGdiPainter.h"
#include "grid/ZynGridCtrl.h"
#include "menus/ZynPopupMenu.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerView.h"
#include "platform/host/MemoryDesktop.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/NotesPane.h"
#include "ribbon/RibbonFrame.h"
#include "ribbon/ZynRibbonBackstagePageRecent.h"
#include "ribbon/ZynRibbonBackstageView.h"
#include "ribbon/ZynRibbonBackstageViewItem.h"
#include "ribbon/ZynRibbonBackstageViewPanel.h"
#include "ribbon/ZynRibbonEdit.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonMainPanelButton.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "ribbon/ZynRibbonRecentFilesList.h"
#include "ribbon/ZynRibbonSearchBox.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager2022.h"

namespace
{

using Lines = std::vector<std::string>;
// Save is the 3002 in the expected logs. PageField is a control on the page that is made from
// PageTemplate.
enum : UINT { New = 3001, Save = 3002, PageTemplate = 920, PageField = 11 };

class FileMenuTest : public RibbonProgram
{
protected:
    FileMenuTest()
    {
        // A static setting for all popup menus. Without animation a menu stands in its final place
        // as soon as it is shown.
        CZynPopupMenu::m_nAnimationType = CZynPopupMenu::NoAnimation;
        button.SetTabText(u"File");
        bar.SetMainButton(&button, CSize(40, 40));
        bar.SetTabStyleMainButton(TRUE, FALSE);
        // The frame gives the room left in its client area to the window with this id, so the size
        // of 1 x 1 is just a start.
        view.Create(AfxRegisterWndClass(0), u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 1, 1), frame, AFX_IDW_PANE_FIRST);
    }
    // The button is a member and is destroyed before the base class. The bar must let go of it
    // first, or it would keep a pointer to a button that is gone.
    ~FileMenuTest() override { bar.SetMainButton(nullptr, CSize(0, 0)); }

    // Tests rely on the order in which the commands are added: element 0 is New and element 1 is
    // Save.
    CZynRibbonMainPanel* AddMenu()
    {
        bar.AddMainCategory(u"File");
        auto* panel = dynamic_cast<CZynRibbonMainPanel*>(bar.GetMainCategory()->GetPanel(0));
        Add(panel, New, u"&New");
        Add(panel, Save, u"&Save");
        panel->AddRecentFilesList(u"Recent", 300, TRUE);
        panel->EnableCommandSearch(TRUE, u"Search");
        Relayout();
        return panel;
    }

    // The form added as a subitem is what makes this entry a page. Save in AddBackstage has none
    // and runs as a command instead.
    CZynRibbonButton* AddPage(CZynRibbonPanel* panel, LPCTSTR name)
    {
        CZynRibbonButton* command = Add(panel, 0, name);
        command->AddSubItem(new CZynRibbonBackstageViewItemForm(PageTemplate));
        return command;
    }
    // The order gives the indexes that tests use: 0 Info, 1 New, 2 Share, 3 Save. The letters
    // behind the ampersands, N and H, are the keys that choose a page.
    void AddBackstage()
    {
        bar.AddBackstageCategory(u"File");
        CZynRibbonPanel* panel = bar.GetBackstageCategory()->GetPanel(0);
        // Disabled, so that the view has to skip index 0 when it picks its first page.
        AddPage(panel, u"Info")->m_bDisabled = TRUE;
        AddPage(panel, u"&New");
        AddPage(panel, u"S&hare");
        Add(panel, Save, u"Save");
        bar.SetBackstageEnabled(TRUE);
        Relayout();
    }

    // The panel inside the open menu, or null if no menu is open or it is of another kind.
    // Elements to be clicked come from here and not from the panel that AddMenu returns.
    static CZynRibbonMainPanel* Shown()
    {
        auto* popup = dynamic_cast<CZynRibbonPanelMenu*>(CZynPopupMenu::GetActiveMenu());
        return popup ? dynamic_cast<CZynRibbonMainPanel*>(popup->GetPanelMenuBar().GetPanel()) : nullptr;
    }
    CZynRibbonBackstageView* Backstage() { return frame->GetFrameSupport()->GetBackstageView(); }
    // The window and the point are taken before any input, because the click may close the menu
    // and take the element with it.
    static void ClickOn(const CZynBaseRibbonElement* element)
    {
        const CPoint middle = element->GetRect().CenterPoint();
        const HWND host = element->GetParentWnd()->m_hWnd;
        test::Move(host, middle.x, middle.y);
        test::Click(host, middle.x, middle.y);
    }

    CZynRibbonMainButton button;
    CWnd view;
};

TEST_F(FileMenuTest, ACommandClosesTheMenuAndArrivesOnce)
{
    AddMenu();
    ASSERT_TRUE(button.ShowMainMenu());
    test::Settle();
    ASSERT_NE(Shown(), nullptr);
    ClickOn(Shown()->GetElement(1));
    EXPECT_EQ(Shown(), nullptr);
    // Comparing with the whole log also catches a command that arrives twice.
    EXPECT_EQ(TakeLog(), Lines{"command 3002"});
}

TEST_F(FileMenuTest, AnOpenMenuOutlivesTheRibbonThatItWasMadeFor)
{
    AddMenu();
    ASSERT_TRUE(button.ShowMainMenu());
    test::Settle();
    const CZynBaseRibbonElement* save = Shown()->GetElement(1);
    // Puts a new main category in place of the one that the open menu was made from. The pointer
    // in save must stay good, but its link to the old category has to be cleared, or the click
    // would follow it to an object that is gone.
    bar.AddMainCategory(u"Datei"); // the program changes to another language
    EXPECT_FALSE(save->m_pParentCategory);
    ClickOn(save);
    EXPECT_EQ(TakeLog(), Lines{"command 3002"});
}

TEST_F(FileMenuTest, EscapeClosesTheMenuAndLeavesWhatIsBeingWritten)
{
    AddMenu();
    // Typing comes before the menu, so an editor with unsaved text is open when Escape is pressed.
    // The key must close the menu alone; if it reached the editor as well, the text would be lost.
    const auto openAndClose = [this] {
        test::Type(u"new");
        ASSERT_TRUE(button.ShowMainMenu());
        test::Settle();
        ASSERT_NE(Shown(), nullptr);
        test::Key(VK_ESCAPE);
        EXPECT_EQ(Shown(), nullptr);
    };
    CZynGridCtrl grid;
    grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 200, 100), &view, 7);
    grid.InsertColumn(0, u"A", 80);
    grid.AddRow(grid.CreateRow(1));
    // Typing starts an edit in the selected cell, so the grid needs both a selection and the
    // focus.
    grid.SetCurSel(CZynGridItemID(0, 0));
    grid.SetFocus();
    openAndClose();
    EXPECT_TRUE(grid.IsEditing());
    // Stores the text in the cell, which shows that the editor still held all of it.
    grid.EndEditItem(TRUE);
    EXPECT_EQ(std::u16string(grid.GetRow(0)->GetItem(0)->GetLabel()), u"new");
    grid.DestroyWindow();

    CZynPlannerManagerCtrl planner;
    planner.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 500, 300), &view, 8);
    // A fixed day, also set as the date of the planner, so that the appointment from 10 to 12 is
    // in view.
    const COleDateTime start(2027, 1, 4, 10, 0, 0);
    planner.SetDate(start, FALSE);
    auto* talk = new CZynAppointment(start, start + COleDateTimeSpan(0, 2, 0, 0), u"old");
    planner.AddAppointment(talk, TRUE, TRUE);
    planner.SelectAppointment(talk, TRUE, TRUE);
    planner.SetFocus();
    // Opens the editor on the selected appointment; the assertion makes sure that the letters have
    // somewhere to go.
    test::Key(VK_F2);
    ASSERT_TRUE(talk->GetEdit());
    openAndClose();
    planner.GetCurrentView()->EndEditAppointment();
    // The result is "new" and not "oldnew": what is typed takes the place of the whole
    // description.
    EXPECT_EQ(talk->GetDescription(), u"new");
    planner.DestroyWindow();
}

TEST_F(FileMenuTest, ACommandThatAUserPutsIntoAGroupLooksAsTheOthersThere)
{
    // This is the element in the bar's own category, the one that a user would copy from.
    CZynBaseRibbonElement* save = AddMenu()->GetElement(1);
    button.ShowMainMenu();
    test::Settle();
    // Closes the menu by way of the window that holds the panel.
    Shown()->GetParentMenu()->GetPopupMenu()->SendMessage(WM_CLOSE);
    // In the menu the text stands to the right of the image. The copy for a group must not take
    // that over, or it would look unlike its neighbours.
    EXPECT_TRUE(save->m_bTextOnRight);
    const std::unique_ptr<CZynBaseRibbonElement> copy(save->CreateCustomCopy());
    EXPECT_FALSE(copy->m_bTextOnRight);
}

TEST_F(FileMenuTest, TheRoundButtonShowsItsPicture)
{
    bar.SetTabStyleMainButton(FALSE, FALSE);
    CZynBitmapRef picture(CZynGdiPainter::CreateDIB32(CSize(27, 27)));
    button.SetImage(picture);
    Relayout();
    // The picture is shown at its own 27 x 27, while the button keeps the 40 x 40 that the
    // constructor gave it.
    EXPECT_EQ(button.GetImageSize(FALSE), CSize(27, 27));
    EXPECT_EQ(button.GetRect().Size(), CSize(40, 40));
}

TEST_F(FileMenuTest, WhatIsFoundStandsInPlaceOfTheCommands)
{
    AddMenu();
    // The same command now stands in two places, but a search has to list it once.
    Add(insert->GetPanel(0), Replace, u"Replace"); // a second time
    button.ShowMainMenu();
    test::Settle();
    CZynRibbonMainPanel* panel = Shown();
    ASSERT_NE(panel, nullptr);
    const int count = panel->GetCount();
    panel->OnSearchTextChanged(u"r"); // too short
    EXPECT_FALSE(panel->IsSearching());
    panel->OnSearchTextChanged(u"Repl");
    // The match is appended behind the commands, at index count. The commands stay in the panel
    // and are hidden by an empty rectangle, so indexes below count still mean the same elements.
    ASSERT_EQ(panel->GetCount(), count + 1);
    EXPECT_TRUE(panel->GetElement(0)->GetRect().IsRectEmpty());
    EXPECT_EQ(panel->GetElement(count)->GetID(), UINT(Replace));
    // An empty text ends the search: the match is removed and the commands get their places back.
    panel->OnSearchTextChanged(u"");
    EXPECT_EQ(panel->GetCount(), count);
    EXPECT_FALSE(panel->GetElement(0)->GetRect().IsRectEmpty());
}

TEST_F(FileMenuTest, ButtonsStandBelowASearchBoxThatTakesTheWholeRow)
{
    bar.AddMainCategory(u"File");
    auto* panel = dynamic_cast<CZynRibbonMainPanel*>(bar.GetMainCategory()->GetPanel(0));
    Add(panel, New, u"&New");
    panel->AddToBottom(new CZynRibbonMainPanelButton(Save, u"E&xit", -1));
    panel->EnableCommandSearch(TRUE, u"Search");
    Relayout();
    button.ShowMainMenu();
    test::Settle();
    ASSERT_NE(Shown(), nullptr);
    // Element 1 is the button at the bottom and element 2 the search box, so the button has to
    // start where the box ends or lower.
    EXPECT_GE(Shown()->GetElement(1)->GetRect().top, Shown()->GetElement(2)->GetRect().bottom);
}

TEST_F(FileMenuTest, ACommandWithoutAnImageStandsInLineWithTheOthers)
{
    bar.AddMainCategory(u"File");
    CZynRibbonPanel* panel = bar.GetMainCategory()->GetPanel(0);
    // A system icon is shared and needn't be destroyed. It gives New an image, while the next line
    // takes the image from the other command.
    Add(panel, New, u"&New")->m_hSmallIcon = LoadIconW(nullptr, IDI_WARNING);
    Add(panel, Save, u"E&xit")->SetImageIndex(-1, TRUE);
    Relayout();
    button.ShowMainMenu();
    test::Settle();
    ASSERT_NE(Shown(), nullptr);
    auto* exit = static_cast<CZynRibbonButton*>(Shown()->GetElement(1));
    // Room is kept for an image even where there is none; otherwise the text would start further
    // left and the row could be lower.
    EXPECT_EQ(exit->GetImageSize(FALSE), Shown()->GetElement(0)->GetImageSize(FALSE));
    EXPECT_EQ(exit->GetRect().Height(), Shown()->GetElement(0)->GetRect().Height());
}

TEST_F(FileMenuTest, TheBackstageViewGivesBackExactlyWhatItHid)
{
    AddBackstage();
    CWnd hidden;
    // Made without WS_VISIBLE. The view must remember which windows it hid itself: showing all
    // children when it closes would bring this one up too.
    hidden.Create(AfxRegisterWndClass(0), u"", WS_CHILD, CRect(0, 0, 9, 9), frame, 77);
    bar.ShowBackstageView();
    test::Settle();
    ASSERT_NE(Backstage(), nullptr);
    EXPECT_FALSE(view.IsWindowVisible());
    EXPECT_EQ(Backstage()->GetViewPanel()->GetSelectedIndex(), 1); // the first that isn't disabled
    // The button has no menu to show while the backstage view is open.
    EXPECT_FALSE(button.ShowMainMenu());
    Backstage()->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_EQ(Backstage(), nullptr);
    EXPECT_FALSE(bar.IsBackstageMode());
    EXPECT_TRUE(view.IsWindowVisible());
    EXPECT_FALSE(hidden.IsWindowVisible());
}

TEST_F(FileMenuTest, ADocumentKeepsItsSizeUnderTheBackstageView)
{
    struct : CWnd {
        int sizes = 0; // each may scroll it
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            sizes += message == WM_SIZE;
            return CWnd::WindowProc(message, wParam, lParam);
        }
    } document;
    AddBackstage();
    NotesPane notes(frame);
    // The document takes over the id of the main pane, so the window that had it must go first.
    view.DestroyWindow();
    document.Create(AfxRegisterWndClass(0), u"", WS_CHILD | WS_VISIBLE, CRect(), frame, AFX_IDW_PANE_FIRST);
    frame->RecalcLayout();
    test::Settle();
    // Creating and laying out the document sends sizes of its own; counting starts after them.
    document.sizes = 0;
    bar.ShowBackstageView();
    test::Settle();
    test::Key(VK_ESCAPE);
    test::Settle();
    EXPECT_TRUE(document.IsWindowVisible());
    // Hidden and shown again without a single WM_SIZE, so its scroll position isn't disturbed.
    EXPECT_EQ(document.sizes, 0);
    bar.ShowBackstageView();
    // The frame changes size while the document is covered. The new size may not be dropped; it
    // has to reach the document by the time the view is closed.
    frame->SetWindowPos(nullptr, 0, 0, 700, 500, SWP_NOMOVE | SWP_NOZORDER);
    test::Key(VK_ESCAPE);
    test::Settle();
    EXPECT_GT(document.sizes, 0); // the room that there is now
}

TEST_F(FileMenuTest, WhoWasWritingInAPaneGoesOnThereAfterTheBackstageView)
{
    AddBackstage();
    NotesPane notesPane(frame);
    auto& [pane, notes] = notesPane;
    // Opens the view with the focus in the given window and leaves it with Escape. True means that
    // the focus went to the notes, which is right when it came from there and wrong when it came
    // from the main window.
    const auto openAndClose = [&](CWnd& from) {
        test::Settle();
        from.SetFocus();
        bar.ShowBackstageView();
        EXPECT_NE(CWnd::GetFocus(), &from);
        test::Key(VK_ESCAPE);
        EXPECT_FALSE(Backstage());
        return CWnd::GetFocus() == &notes;
    };
    EXPECT_TRUE(openAndClose(notes));
    EXPECT_FALSE(openAndClose(view));
    notes.SetFocus();
    bar.ShowBackstageView();
    frame->onCommand = [this] {
        // Takes the handler out of the frame, so that a further command doesn't run it again, and
        // keeps it alive while it is still running.
        const auto running = std::exchange(frame->onCommand, nullptr);
        // The message box holds up this function until it is closed, so the Escape that closes it
        // has to be arranged beforehand.
        test::Later([] { test::Key(VK_ESCAPE); });
        AfxMessageBox(u"Saved.");
    };
    ClickOn(Backstage()->GetViewPanel()->GetElement(3));
    test::Settle();
    EXPECT_FALSE(Backstage());
    // The box took the focus while the view was closing. It must still end up in the notes, where
    // it was before the view opened.
    EXPECT_EQ(CWnd::GetFocus(), &notes);
    // The pane now floats in a window of its own, and the way back has to work from the frame to
    // there.
    pane.FloatControlBar(CRect(500, 300, 700, 450), ZYN_DOCK_UNKNOWN);
    EXPECT_TRUE(openAndClose(notes));
}

TEST_F(FileMenuTest, TheBackstageViewFillsItsFrame)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(33)); // its frame, commands and pages all differ
    AddBackstage();
    test::Settle();
    const int low = 470;
    // The colour of the frame's edge before the view opens, kept to see that it returns
    // afterwards.
    const COLORREF border = test::TakeWindow(frame->m_hWnd).At(2, low);
    bar.ShowBackstageView();
    test::Settle();
    ASSERT_NE(Backstage(), nullptr);
    const test::Picture picture = test::TakeWindow(frame->m_hWnd);
    const int right = picture.width - 20;
    // Compares the outermost columns with points further in on the same row. Equal colours mean
    // that the view is painted up to the edge and no strip of the frame's border is left.
    EXPECT_EQ(picture.At(2, low), picture.At(20, low)) << "beside the commands";
    EXPECT_EQ(picture.At(picture.width - 3, low), picture.At(right, low)) << "beside the page";
    Backstage()->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_EQ(test::TakeWindow(frame->m_hWnd).At(2, low), border);
    // The manager class holds for the whole program, so later tests would otherwise run in this
    // theme.
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManager));
}

TEST_F(FileMenuTest, TheBackstageViewGrowsWithTheDesktopsScale)
{
    const auto scaleTo = [](int dpi) {
        platform::host::Memory().SetScreens({{{0, 0, 3840, 2160}, {0, 0, 3840, 2160}, true, u"Screen"}}, dpi);
        test::Settle();
    };
    // Makes the windows follow a change of scale themselves instead of being stretched by the
    // system.
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    AddBackstage();
    bar.ShowBackstageView();
    // 144 dpi is one and a half times the usual 96, set here while the view is open.
    scaleTo(144);
    ASSERT_NE(Backstage(), nullptr);
    const int changed = Backstage()->GetViewPanel()->GetCommandColumn().Width();
    EXPECT_EQ(bar.GetBackstageNavigationWidth(), changed); // it reaches up to the caption
    Backstage()->SendMessage(WM_CLOSE);
    bar.ShowBackstageView();
    // A view that is opened at this scale must be as wide as the one that was rescaled while open;
    // a factor applied twice or not at all would make them differ.
    EXPECT_EQ(Backstage()->GetViewPanel()->GetCommandColumn().Width(), changed);
    Backstage()->SendMessage(WM_CLOSE);
    // The screens are shared with other tests, so they go back to 96.
    scaleTo(96);
}

TEST_F(FileMenuTest, FieldsBesideTheTabsDontStandInTheBackstageView)
{
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManager2022));
    auto* field = new CZynRibbonEdit(Save, 60);
    bar.AddTabElement(field);
    AddBackstage();
    ASSERT_TRUE(field->GetHostedWindow()->IsWindowVisible());
    bar.ShowBackstageView();
    test::Settle();
    ASSERT_NE(Backstage(), nullptr);
    // The field has a real window of its own, which would stand in front of the view unless it is
    // hidden. Closing the view has to show it again.
    EXPECT_FALSE(field->GetHostedWindow()->IsWindowVisible());
    Backstage()->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_TRUE(field->GetHostedWindow()->IsWindowVisible());
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManager));
}

TEST_F(FileMenuTest, TheBackstageViewRemembersItsPageAndRunsCommands)
{
    AddBackstage();
    bar.ShowBackstageView();
    test::Settle();
    ASSERT_NE(Backstage(), nullptr);
    // Chooses the page at index 2. The two keys then go to New at 1 and back to Share at 2, so the
    // view is left on a page that isn't its default.
    ClickOn(Backstage()->GetViewPanel()->GetElement(2));
    EXPECT_EQ(Backstage()->GetViewPanel()->GetSelectedIndex(), 2);
    Backstage()->OnKey('N');
    EXPECT_EQ(Backstage()->GetViewPanel()->GetSelectedIndex(), 1);
    Backstage()->OnKey('H');
    EXPECT_EQ(Backstage()->GetViewPanel()->GetSelectedIndex(), 2);
    // Save has no page, so the click closes the view and sends the command, and the selection
    // stays at 2.
    ClickOn(Backstage()->GetViewPanel()->GetElement(3));
    test::Settle();
    EXPECT_EQ(Backstage(), nullptr);
    EXPECT_EQ(TakeLog(), Lines{"command 3002"});
    bar.ShowBackstageView();
    test::Settle();
    ASSERT_NE(Backstage(), nullptr);
    // A view opened for the first time would start at 1, the first page that isn't disabled.
    EXPECT_EQ(Backstage()->GetViewPanel()->GetSelectedIndex(), 2);
}

TEST_F(FileMenuTest, EnterOnWhatWasFoundRunsIt)
{
    AddMenu();
    button.ShowMainMenu();
    test::Settle();
    ASSERT_NE(Shown(), nullptr);
    // Finds the search box by its class, since its index depends on what else the panel holds.
    for (int i = 0; i < Shown()->GetCount(); ++i)
        if (Shown()->GetElement(i)->IsKindOf(RUNTIME_CLASS(CZynRibbonSearchBox)))
            ClickOn(Shown()->GetElement(i));
    // Small letters find the command as well; Enter then runs the match without a click or an
    // arrow key.
    test::Type(u"repl");
    test::Key(VK_RETURN);
    EXPECT_EQ(Shown(), nullptr);
    EXPECT_EQ(TakeLog(), Lines{"command 1012"});
}

TEST_F(FileMenuTest, EscapeLeavesTheBackstageViewFromItsPageAndEnterStays)
{
    AddBackstage();
    bar.ShowBackstageView();
    test::Settle();
    ASSERT_NE(Backstage(), nullptr);
    // TRUE looks among the permanent window objects only, so the pointer can be compared with what
    // GetFocus returns.
    CWnd* const field = Backstage()->GetDescendantWindow(PageField, TRUE);
    ASSERT_NE(field, nullptr);
    // The focus must not be in the field yet, or the next step would prove nothing.
    ASSERT_NE(CWnd::GetFocus(), field);
    test::Key(u'N'); // of the page that is shown already
    EXPECT_EQ(CWnd::GetFocus(), field);
    // Enter in a dialog usually closes it. Here the page has to stay, with its field still
    // visible.
    test::Key(VK_RETURN);
    ASSERT_NE(Backstage(), nullptr);
    EXPECT_TRUE(field->IsWindowVisible());
    test::Key(VK_ESCAPE);
    EXPECT_EQ(Backstage(), nullptr);
    EXPECT_FALSE(bar.IsBackstageMode());
}

// A pinned file stands above, once; its folder is its own item in the other list.
TEST_F(FileMenuTest, TheRecentPageOpensFilesAndKeepsThePinnedOnesAbove)
{
    CRecentFileList recent(0, u"Recent", u"File%d", 4);
    CWinApp* const app = AfxGetApp();
    // The page reads its files from the application's list. The old pointer is kept and put back
    // at the end, because this list lives on the stack.
    CRecentFileList* const before = std::exchange(app->m_pRecentFileList, &recent);
    // Each file goes to the front, so the list reads three, two, one afterwards.
    recent.Add(u"/a/one.txt");
    recent.Add(u"/a/two.txt");
    recent.Add(u"/b/three.txt");
    CZynWorkspace workspace;
    workspace.SetPinned(TRUE, u"/a/two.txt", TRUE);

    CZynRibbonBackstagePageRecent page;
    ASSERT_TRUE(page.Create(IDD_RECENT_PAGE, frame));
    // The paths of a list box from top to bottom, with "-" for the caption between pinned and
    // other files.
    const auto texts = [&](int id) {
        auto* list = static_cast<CZynRecentFilesListBox*>(page.GetDlgItem(id));
        Lines lines;
        for (int i = 0; i < list->GetCount(); ++i)
            lines.push_back(list->IsCaptionItem(i) ? "-" : std::string(CStringA(list->GetItemPath(i))));
        return lines;
    };
    EXPECT_EQ(texts(IDC_RECENT_FILES), (Lines{"/a/two.txt", "-", "/b/three.txt", "/a/one.txt"}));
    // Folders follow their newest file, so /b leads. /a stands there once, though two files are in
    // it.
    EXPECT_EQ(texts(IDC_RECENT_FOLDERS), (Lines{"/b", "/a"}));
    auto* files = static_cast<CZynRecentFilesListBox*>(page.GetDlgItem(IDC_RECENT_FILES));
    // Row 3 is /a/one.txt. Once pinned it moves up behind two.txt, the caption slides to row 2 and
    // three.txt becomes row 3.
    files->OnClickPin(3);
    EXPECT_EQ(texts(IDC_RECENT_FILES), (Lines{"/a/two.txt", "/a/one.txt", "-", "/b/three.txt"}));
    // Nothing is selected and just the caret stands on row 3, so Enter has to go by the caret.
    files->SetCurSel(-1);
    files->SetCaretIndex(3); // as Tab leads there
    files->OnReturnKey();
    test::Settle();
    // Although it is in row 3, three.txt is the newest file, and so the first in the application's
    // list. The command follows that list and not the row.
    EXPECT_EQ(TakeLog(), Lines{"command " + std::to_string(ID_FILE_MRU_FILE1)});
    const CRect place(0, 0, 500, 300);
    page.SetWindowPos(&CWnd::wndTop, 0, 0, place.right, place.bottom, SWP_SHOWWINDOW);
    CRect item;
    files->GetItemRect(3, item);
    CEdit below; // where the page was
    // Made without WS_VISIBLE in the same place as the page, so that it can come to light under
    // the pointer later.
    below.Create(WS_CHILD, place, frame, 8);
    test::Click(files->m_hWnd, item.left + 40, item.CenterPoint().y);
    test::Settle();
    EXPECT_EQ(TakeLog(), Lines{"command " + std::to_string(ID_FILE_MRU_FILE1)});

    page.DestroyWindow();
    below.SetWindowPos(&CWnd::wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_SHOWWINDOW);
    // Goes to wherever the pointer was left by the click on the file. The page is gone and the
    // edit stands there now; it must not take this press as a click of its own.
    test::Press(); // the second half of a double click
    test::Release();
    EXPECT_NE(CWnd::GetFocus(), &below);
    // A click that starts afresh does count, so the edit isn't shut off for good.
    test::Click(below.m_hWnd, 50, 50);
    EXPECT_EQ(CWnd::GetFocus(), &below);
    below.DestroyWindow();
    app->m_pRecentFileList = before;
}

}
