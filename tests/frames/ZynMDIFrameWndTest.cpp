/*
 * Drives an MDI frame whose documents stand as framed windows, as tabs, in tab groups or in
 * torn-off frames of their own, next to panes, toolbars, menus, a ribbon and grid cells. A typical
 * test writes a few letters, sends commands or simulated input, lets the pending work run with
 * test::Settle() and compares tab labels, where "Ann Bob|Cleo" means two groups. Much of it is
 * about where the focus goes, when a half-written text is stored, and which document a command
 * reaches. Tests of saved state restart the program or load into the running one and expect the
 * same arrangement. Bars and panes are often local objects, so their windows or the whole frame
 * are destroyed before those go out of scope.
 */
#include "DocumentsProgram.h"

#include <filesystem>
#include <fstream>
#include <unistd.h>
#include <utility>

#include "app/ZynKeyboardManager.h"
#include "app/ZynThemeLook.h"
#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynTabbedControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynDateTimeCtrl.h"
#include "controls/ZynDurationCtrl.h"
#include "controls/ZynEdit.h"
#include "controls/ZynMaskEdit.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/ZynFindReplaceDialog.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "editor/ZynEditView.h"
#include "frames/ZynFrameWnd.h"
#include "frames/ZynPrintPreviewView.h"
#include "frames/ZynWindowsDialog.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridView.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynPopupMenuBar.h"
#include "platform/host/Drag.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/mfc/State.h"
#include "platform/user/Window.h"
#include "resources/frames/Ids.h"
#include "ribbon/ZynRibbonBackstageView.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonEdit.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

// The document template creates documents, frames and views from their runtime classes, which
// needs these macros. The note is serializable with schema number 1, which an archive stores and
// compares when it reads such an object.
IMPLEMENT_DYNCREATE(LetterDocument, CDocument)
IMPLEMENT_DYNCREATE(LetterView, CView)
IMPLEMENT_DYNCREATE(LetterFrame, CZynMDIChildWnd)
IMPLEMENT_SERIAL(LetterNote, CObject, 1)

using ZynMDIFrameWndTest = DocumentsProgram;

class PageView : public CZynEditView
{
    DECLARE_DYNCREATE(PageView)

public:
    // Lets the tests activate another document while the find dialog is open, which a disabled
    // main window would prevent.
    PageView() { m_bDisableMainWindowForFind = FALSE; }
};
IMPLEMENT_DYNCREATE(PageView, CZynEditView)

TEST_F(ZynMDIFrameWndTest, OpenDocumentsGetNewKeys)
{
    CZynKeyboardManager manager;
    const ACCEL before{FVIRTKEY, VK_F7, 700}, now{FVIRTKEY, VK_F8, 701};
    manager.UpdateAcceleratorTable(letters, &before, 1);
    LetterFrame* ann = Write(u"Ann");
    // The letter was opened between the two updates, so its frame has already met the table with
    // F7. Looking up F8 for that frame has to give 701 from the second table, without the document
    // being opened again.
    manager.UpdateAcceleratorTable(letters, &now, 1);
    EXPECT_EQ(CZynKeyboardManager::FindCommandByKey(VK_F8, FVIRTKEY, ann), 701u);
}

TEST_F(ZynMDIFrameWndTest, WhoIsLedToAHiddenFieldDoesNotTypeInTheDocumentBehind)
{
    LetterFrame *ann = Write(u"Ann"), *ben = Write(u"Ben");
    CEdit hidden;
    // Created without WS_VISIBLE, so it can take the focus by a call but nobody sees it. After the
    // switch from Ann to Ben the focus has to end in Ben's view, neither in this field nor in the
    // letter behind.
    hidden.Create(WS_CHILD, CRect(0, 0, 50, 20), ben->GetActiveView(), 1);
    frame->ActivateChild(ann);
    test::Settle();
    frame->ActivateChild(ben);
    hidden.SetFocus();
    test::Settle();
    EXPECT_EQ(CWnd::GetFocus(), ben->GetActiveView());
}

TEST_F(ZynMDIFrameWndTest, TheFindDialogSearchesTheDocumentThatIsSeen)
{
    auto* pages =
        new CMultiDocTemplate(1, RUNTIME_CLASS(LetterDocument), RUNTIME_CLASS(LetterFrame), RUNTIME_CLASS(PageView));
    app.AddDocTemplate(pages);
    PageView* views[2];
    for (PageView*& view : views) {
        CDocument* page = pages->OpenDocumentFile(nullptr);
        POSITION first = page->GetFirstViewPosition();
        view = static_cast<PageView*>(page->GetNextView(first));
        view->GetEditCtrl()->SetWindowText(u"one two");
    }
    // Opens the dialog from a given view and returns it. FromHandlePermanent finds only windows
    // that have a C++ object of their own, and the cast gives null when the active window is
    // something else, which the callers check.
    const auto open = [](PageView* view) {
        view->SendMessage(WM_COMMAND, ID_EDIT_REPLACE);
        test::Settle();
        return dynamic_cast<CZynFindReplaceDialog*>(CWnd::FromHandlePermanent(::GetActiveWindow()));
    };
    CZynFindReplaceDialog* dialog = open(views[1]);
    ASSERT_TRUE(dialog);
    dialog->SetDlgItemText(1002, u"2");
    // The dialog was opened from the second page, but the first is in front when the command
    // comes. So "one two" becomes "2 two" in the first page and stays as it was in the second.
    frame->MDIActivate(views[0]->GetParentFrame());
    dialog->SendMessage(WM_COMMAND, 1008); // all
    EXPECT_TRUE(views[0]->GetEditCtrl()->m_text.GetText() == u"2 two");
    EXPECT_TRUE(views[1]->GetEditCtrl()->m_text.GetText() == u"one two");
    Write(u"Ann"); // nothing to search in
    dialog->SendMessage(WM_COMMAND, 1008);
    EXPECT_EQ(frame->MDIGetActive(), views[1]->GetParentFrame()) << "its text has changed unseen";

    // Opening it from another page replaces the dialog instead of adding one, so the old window
    // handle has to be dead afterwards. The handle is kept because the old object can't be asked
    // any more.
    const HWND before = dialog->m_hWnd;
    EXPECT_TRUE(open(views[0]));
    EXPECT_FALSE(::IsWindow(before));
}

TEST_F(ZynMDIFrameWndTest, ADocumentIsMarkedOnlyWhileItHasTheFocus)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    auto* pages =
        new CMultiDocTemplate(1, RUNTIME_CLASS(LetterDocument), RUNTIME_CLASS(LetterFrame), RUNTIME_CLASS(PageView));
    app.AddDocTemplate(pages);
    CDocument* page = pages->OpenDocumentFile(nullptr);
    POSITION first = page->GetFirstViewPosition();
    CView* view = page->GetNextView(first);
    CEdit field;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), frame, 7);
    // Gives the windows the focus one after the other, lets the view's frame do its idle update
    // and returns the colour at the left edge of the view, 50 pixels down, where the border is
    // drawn. The tests compare such colours, so no theme colour is written down here.
    const auto getBorderAfter = [&](const std::vector<CWnd*>& focused) {
        for (CWnd* window : focused) {
            window->SetFocus();
            if (window == view) // it has the focus for a moment as the frame becomes active
                view->SendMessage(WM_NCPAINT, 1);
        }
        view->GetParentFrame()->SendMessage(WM_IDLEUPDATECMDUI, TRUE);
        return test::TakeWindow(*view).At(0, 50);
    };
    const COLORREF marked = getBorderAfter({view}), plain = getBorderAfter({&field});
    EXPECT_NE(marked, plain);
    // The view was painted with the mark while it briefly had the focus. The idle update has to
    // take the mark away again once the focus has gone on to the field.
    EXPECT_EQ(getBorderAfter({view, &field}), plain);
    EXPECT_EQ(getBorderAfter({view}), marked);
    // No idle update is sent in this loop. The painting itself has to look at the focus, as idle
    // work may not come while a dialog is open.
    for (CWnd* window : {static_cast<CWnd*>(&field), static_cast<CWnd*>(view)}) { // as a dialog, and back
        window->SetFocus();
        view->SendMessage(WM_NCPAINT, 1);
        EXPECT_EQ(test::TakeWindow(*view).At(0, 50), window == view ? marked : plain);
    }
    field.DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynMDIFrameWndTest, AGridsOwnWindowsStayWithItsTab)
{
    auto* tables = new CMultiDocTemplate(1, RUNTIME_CLASS(LetterDocument), RUNTIME_CLASS(LetterFrame),
                                         RUNTIME_CLASS(CZynGridView));
    app.AddDocTemplate(tables);
    frame->EnableMDITabs();
    CZynGridView* views[2];
    for (CZynGridView*& view : views) {
        CDocument* table = tables->OpenDocumentFile(nullptr);
        POSITION first = table->GetFirstViewPosition();
        view = static_cast<CZynGridView*>(table->GetNextView(first));
    }
    CZynGridCtrl& grid = *views[1]->GetGrid();
    grid.InsertColumn(0, u"Name", 50);
    grid.ShowColumnChooser(TRUE);
    views[1]->GetParentFrame()->SetActiveView(nullptr); // it may stand beside the active one
    // The bool is the index: false activates the first table, true the one whose grid has the
    // column chooser. The chooser is a window of its own, so it has to be hidden and shown along
    // with the tab.
    for (const bool seen : {false, true}) {
        frame->MDIActivate(views[seen]->GetParentFrame());
        test::Settle();
        app.OnIdle(0);
        EXPECT_EQ(grid.IsColumnChooserVisible(), BOOL(seen));
    }
    views[1]->GetParentFrame()->SetActiveView(views[1]);

    // A text that is refused keeps the keys, so its document stays in front of the others.
    CZynGridRow* row = grid.NewRow();
    row->AddItem(new CZynGridItem(COleVariant(1.5)));
    grid.AddRow(row);
    grid.AdjustLayout();
    grid.SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
    // The column holds a number, so "2 m" is refused and "2" is taken. With refused as the index,
    // the second table is expected to stay in front in the first round, while in the second round
    // the first table comes to the front. EndEditItem(FALSE) then drops what is still being
    // edited.
    for (const bool refused : {true, false}) {
        ASSERT_TRUE(grid.EditItem(row));
        grid.GetCurSelItem()->GetInPlaceWnd()->SetWindowText(refused ? u"2 m" : u"2");
        frame->MDIActivate(views[0]->GetParentFrame());
        test::Settle();
        EXPECT_EQ(frame->MDIGetActive(), views[refused]->GetParentFrame());
        EXPECT_EQ(grid.IsEditing(), BOOL(refused));
        grid.EndEditItem(FALSE);
    }

    // One that is only left open for a user in another program doesn't.
    frame->MDIActivate(views[1]->GetParentFrame());
    ASSERT_TRUE(grid.EditItem(row));
    grid.GetCurSelItem()->GetInPlaceWnd()->SetWindowText(u"3");
    // The editor stays open when the whole program loses the focus. Activating the other document
    // afterwards has to store the 3, shown as "3.00" in this column, and must not be held up by
    // the open cell.
    platform::host::Memory().SwitchToOtherProgram();
    test::Settle();
    EXPECT_TRUE(grid.IsEditing());
    frame->MDIActivate(views[0]->GetParentFrame());
    test::Settle();
    EXPECT_EQ(frame->MDIGetActive(), views[0]->GetParentFrame());
    EXPECT_EQ(grid.GetCurSelItem()->GetLabel(), u"3.00");

    // Closed from the taskbar, the program waits once for what its cell refuses.
    platform::host::MemoryDesktop& desktop = platform::host::Memory();
    // The desktop knows the frame by the id of its top-level window. It is used to switch back to
    // the program and then to close it from outside, as a taskbar does.
    const auto window = platform::WindowOf(*frame)->top->id;
    desktop.SwitchBack(window);
    test::Settle();
    frame->MDIActivate(views[1]->GetParentFrame());
    ASSERT_TRUE(grid.EditItem(row));
    grid.GetCurSelItem()->GetInPlaceWnd()->SetWindowText(u"4 m");
    desktop.SwitchToOtherProgram();
    test::Settle();
    desktop.CloseWindowFromOutside(window);
    test::Settle();
    EXPECT_TRUE(grid.IsEditing());
}

TEST_F(ZynMDIFrameWndTest, OneStripOfTabsFollowsTheDocuments)
{
    LetterFrame* ann = Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    CRect framed, now;
    // The place as a framed window is kept for the end of the test, where switching the tabs off
    // has to put the letter back exactly there.
    ann->GetWindowRect(framed);

    frame->EnableMDITabs();
    CZynTabWnd& tabs = Client().GetTabWnd();
    EXPECT_EQ(Labels(tabs), "Ann Bob");
    LetterFrame* cleo = Write(u"Cleo");
    EXPECT_EQ(Labels(tabs), "Ann Bob Cleo");

    // Every document fills the page.
    CRect client;
    Client().GetClientRect(client);
    Client().ClientToScreen(client);
    // Checks all three letters and not just the active one, as those behind must have the size of
    // the page too before they come to the front. It runs again after a click on a tab.
    const auto fill = [&] {
        for (LetterFrame* child : {ann, bob, cleo}) {
            child->GetWindowRect(now);
            EXPECT_EQ(now, client);
        }
    };
    fill();
    const CPoint tab = TabCenter(tabs, ann);
    test::Click(tabs.m_hWnd, tab.x, tab.y);
    fill();
    EXPECT_EQ(Active(), "Ann");
    EXPECT_EQ(Name(frame), "Ann - Letters");
    EXPECT_TRUE(::IsChild(ann->m_hWnd, ::GetFocus()));

    frame->ApplyThemeLook(CZynThemeLook::Of(4));
    EXPECT_EQ(tabs.GetTabStyle(), CZynTabWnd::VS2005);
    EXPECT_EQ(Labels(tabs), "Ann Bob Cleo");

    // A hidden document loses its tab without being closed, and showing it brings the tab back
    // between the others. When Cleo closes afterwards, "Ann Bob" is left.
    bob->ShowWindow(SW_HIDE);
    test::Settle();
    EXPECT_EQ(Labels(tabs), "Ann Cleo");
    bob->ShowWindow(SW_SHOW);
    test::Settle();
    cleo->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_EQ(Labels(tabs), "Ann Bob");

    frame->EnableMDITabs(FALSE);
    ann->GetWindowRect(now);
    EXPECT_EQ(now, framed);
}

TEST_F(ZynMDIFrameWndTest, TabsKeepTheirOrderWhenTheyAreShownInAnotherWay)
{
    LetterFrame* ann = Write(u"Ann");
    Write(u"Bob");
    Write(u"Cleo");
    CZynMdiTabSettings settings;
    for (const int position : {CZynBaseTabWnd::AtEnd, CZynBaseTabWnd::AtStart, CZynBaseTabWnd::AtActive}) {
        settings.m_nInsertPosition = position;
        frame->EnableMDITabs(TRUE, settings);
        // Swapping the first two tabs gives an order that comes from the user. It has to survive
        // the step to framed windows, on to tabbed groups and back to the single strip, for
        // whatever insert position is set, and Ann has to stay active throughout.
        Client().GetTabWnd().MoveTab(0, 1);
        const std::string order = Labels(Client().GetTabWnd());
        frame->MDIActivate(ann);
        frame->EnableMDITabs(FALSE);
        frame->EnableMDITabbedGroups(TRUE, settings);
        EXPECT_EQ(Labels(*Client().GetGroups()[0]), order);
        frame->EnableMDITabbedGroups(FALSE);
        frame->EnableMDITabs(TRUE, settings);
        EXPECT_EQ(Labels(Client().GetTabWnd()), order);
        EXPECT_EQ(Active(), "Ann");
    }
}

TEST_F(ZynMDIFrameWndTest, TheKeyForTheNextPaneLeadsFromTheDocumentThroughAllPanesAndOutOfTheirDialogs)
{
    ACCEL key{FVIRTKEY, VK_F6, ID_NEXT_PANE};
    frame->m_hAccelTable = ::CreateAcceleratorTableW(&key, 1);
    CZynDockingControlBar towns, form;
    UINT id = 101;
    for (CZynDockingControlBar* pane : {&towns, &form}) {
        pane->Create(u"Pane", frame, CRect(0, 0, 150, 150), TRUE, id++, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT);
        pane->EnableDocking(CBRS_ALIGN_ANY);
        frame->GetDockManager()->DockControlBar(pane);
    }
    // A dialog template in memory is followed by its menu, window class and title. A zero word for
    // each means no menu, the standard dialog class and an empty title, so the three words have to
    // lie directly behind the header.
    struct {
        DLGTEMPLATE dialog{WS_CHILD | WS_VISIBLE, 0, 0, 0, 0, 60, 40};
        WORD menuClassTitle[3] = {};
    } dialogTemplate;
    CZynDialog dialog;
    ASSERT_TRUE(dialog.CreateIndirect(&dialogTemplate.dialog, &form));
    CEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 0, 50, 20), &dialog, 1);
    LetterFrame* ann = Write(u"Ann");

    // Each press of F6 adds the place where the focus lands. Starting in the letter it goes to
    // towns, form, back to the letter and to towns again, which gives "towns form letter towns ".
    std::string way;
    for (int i = 0; i < 4; i++) {
        test::Key(VK_F6);
        const HWND focus = ::GetFocus();
        way += ::IsChild(ann->m_hWnd, focus) ? "letter " : focus == towns.m_hWnd ? "towns " : "form ";
        // Moves the focus from the pane into a field of the dialog inside it. The next F6 then
        // comes from within a dialog, where the keys could be taken by the dialog's own handling,
        // and still has to lead on to the letter.
        if (focus == form.m_hWnd)
            edit.SetFocus();
    }
    EXPECT_EQ(way, "towns form letter towns ");
    // Both panes now share one place as tabs. Going back from the form has to lead to the document
    // and not to the tab beside it, or the user would circle among the tabs.
    form.AttachToTabWnd(&towns, ZYN_DOCK_UNKNOWN);
    form.SetFocus();
    frame->SendMessage(WM_COMMAND, MAKEWPARAM(ID_PREV_PANE, 1));
    EXPECT_TRUE(::IsChild(ann->m_hWnd, ::GetFocus())) << "tabs keep the focus";

    CEdit elsewhere; // as in a pane that has slid out
    elsewhere.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), frame, 1);
    elsewhere.SetFocus();
    test::Key(VK_F6);
    EXPECT_TRUE(::IsChild(ann->m_hWnd, ::GetFocus()));
    frame->DestroyWindow(); // before the bars' objects
}

TEST_F(ZynMDIFrameWndTest, AnActiveDocumentsTabStaysInSightWhenItGrows)
{
    // The second round keeps the twenty letters of the first open, so the groups start with a
    // strip that is already crowded.
    for (bool inGroups : {false, true}) {
        inGroups ? frame->EnableMDITabbedGroups() : frame->EnableMDITabs();
        LetterFrame* last = nullptr;
        for (int i = 0; i < 20; i++)
            last = Write(u"Letter");
        // The active tab was already scrolled into sight when it was opened. A longer title widens
        // it afterwards, so the strip has to scroll again to keep both of its edges within the
        // tabs' area.
        last->GetActiveDocument()->SetTitle(u"A letter with a longer title");
        test::Settle();
        CZynTabWnd& tabs = inGroups ? *last->GetTabGroup() : Client().GetTabWnd();
        CRect tab;
        tabs.GetTabRect(tabs.GetActiveTab(), tab);
        EXPECT_LE(tab.right, tabs.GetTabsRect().right);
        EXPECT_GE(tab.left, tabs.GetTabsRect().left);
    }
}

TEST_F(ZynMDIFrameWndTest, AListedTabThatHasComeToTheFrontStaysThereWhenAnotherIsClosed)
{
    CZynMdiTabSettings settings;
    settings.m_bTabList = TRUE;
    frame->EnableMDITabs(TRUE, settings);
    LetterFrame* first = Write(u"Letter");
    for (int i = 0; i < 20; i++)
        Write(u"Letter");
    // With 21 letters the active tab has been brought to a visible place. Closing the first letter
    // shifts the tabs before it, yet the active one must not move on the screen.
    const CPoint place = TabCenter(Client().GetTabWnd(), static_cast<LetterFrame*>(frame->MDIGetActive()));
    first->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_EQ(TabCenter(Client().GetTabWnd(), static_cast<LetterFrame*>(frame->MDIGetActive())), place);
}

TEST_F(ZynMDIFrameWndTest, TabsMoveBetweenGroupsByDragging)
{
    frame->EnableMDITabbedGroups();
    LetterFrame* ann = Write(u"Ann");
    CRect client;
    Client().GetClientRect(client);
    DragTab(ann, CPoint(client.right - 5, client.bottom / 2));
    EXPECT_EQ(Groups(), "Ann"); // nothing would be left of the first group

    Write(u"Bob");
    LetterFrame* cleo = Write(u"Cleo");
    const CPoint tab = TabCenter(*cleo->GetTabGroup(), cleo);
    // The drag is made step by step instead of with DragTab, because Escape has to come before the
    // button is released. The release after it must then drop nothing.
    test::Move(cleo->GetTabGroup()->m_hWnd, tab.x, tab.y);
    test::Press();
    test::Move(Client().m_hWnd, client.right - 5, client.bottom / 2);
    test::Key(VK_ESCAPE); // given up
    test::Release();
    EXPECT_EQ(Groups(), "Ann Bob Cleo");
    const CPoint firstTab = TabCenter(*cleo->GetTabGroup(), ann);
    test::Move(cleo->GetTabGroup()->m_hWnd, tab.x, tab.y);
    test::Press();
    // Within a group the tab changes its place while it is dragged, before the release: "Ann Bob
    // Cleo" becomes "Cleo Ann Bob". Escape therefore has to undo a change that was already made,
    // not just forget a target.
    test::Move(cleo->GetTabGroup()->m_hWnd, firstTab.x, firstTab.y);
    EXPECT_EQ(Groups(), "Cleo Ann Bob");
    test::Key(VK_ESCAPE);
    test::Release();
    EXPECT_EQ(Groups(), "Ann Bob Cleo");
    // Dropped at the right edge of the client area, the tab opens a second group beside the first.
    // The same drop with Ann alone did nothing earlier, as it would have emptied the group it came
    // from.
    DragTab(cleo, CPoint(client.right - 5, client.bottom / 2));
    EXPECT_EQ(Groups(), "Ann Bob|Cleo");
    EXPECT_EQ(Client().GetOrientation(), CZynMainClientAreaWnd::SideBySide);
    EXPECT_EQ(Active(), "Cleo");

    // Each document lies in its group's page.
    CRect group, child;
    Client().GetGroups()[1]->GetWindowRect(group);
    cleo->GetWindowRect(child);
    // IntersectRect returns zero for an empty intersection, so this checks that the letter
    // overlaps its group at all before the left edges are compared.
    EXPECT_EQ(CRect().IntersectRect(group, child), TRUE);
    EXPECT_GE(child.left, group.left);

    // Shares stay as they are when the frame's edge is dragged.
    for (int width = 800; width <= 1200; ++width)
        frame->SetWindowPos(nullptr, 0, 0, width, 700, SWP_NOMOVE | SWP_NOZORDER);
    CRect first, second;
    Client().GetGroups()[0]->GetWindowRect(first);
    Client().GetGroups()[1]->GetWindowRect(second);
    EXPECT_NEAR(first.Width(), second.Width(), 3);

    // The drop point lies inside the page of the second group and not at an edge, so Ann joins
    // that group behind Cleo instead of opening a third one.
    DragTab(ann, CPoint(Client().GetGroups()[1]->GetPageArea().left + client.Width() * 3 / 4, 200));
    EXPECT_EQ(Groups(), "Bob|Cleo Ann");
    frame->MDIActivate(Client().GetGroups()[0]->GetActiveWnd());
    // The first group holds Bob alone and is the first of two, so moving on to the next group is
    // the one choice left. Taking it empties the group, and the frame falls back to a single one
    // with Bob at the end.
    EXPECT_EQ(Client().GetTabGroupMenuFlags(), CZynMainClientAreaWnd::ToNextGroup);
    EXPECT_TRUE(Client().MoveActiveTab(CZynMainClientAreaWnd::ToNextGroup));
    EXPECT_EQ(Groups(), "Cleo Ann Bob");
    EXPECT_EQ(Client().GetOrientation(), CZynMainClientAreaWnd::OneGroup);
}

TEST_F(ZynMDIFrameWndTest, ADragEndsWhenTheProgramShowsAnotherDocument)
{
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    LetterFrame *bob = Write(u"Bob"), *cleo = Write(u"Cleo");
    // While Bob's tab is held, the first round activates Cleo and the second closes Bob. The later
    // move and release belong to a drag that is over, so they must not carry off the tab that has
    // become active in the meantime.
    for (const bool isClosed : {false, true}) {
        CZynTabWnd& tabs = *bob->GetTabGroup();
        const CPoint tab = TabCenter(tabs, bob);
        test::Move(tabs.m_hWnd, tab.x, tab.y);
        test::Press();
        CRect client;
        Client().GetClientRect(client);
        test::Move(Client().m_hWnd, client.right - 3, 200);
        if (isClosed)
            bob->SendMessage(WM_CLOSE);
        else
            frame->MDIActivate(cleo);
        test::Move(Client().m_hWnd, client.right - 2, 200);
        test::Release();
        EXPECT_EQ(Groups(), isClosed ? "Ann Cleo" : "Ann Bob Cleo") << "another one was moved";
    }
}

TEST_F(ZynMDIFrameWndTest, ADocumentThatIsMaximizedLeavesTheTabsInSight)
{
    frame->EnableMDITabbedGroups();
    LetterFrame* ann = Write(u"Ann");
    CRect before, after;
    // In tabbed groups a document already fills the page. Maximizing it must not change its
    // rectangle, or it would cover the tabs.
    ann->GetWindowRect(before);
    frame->MDIMaximize(ann);
    ann->GetWindowRect(after);
    EXPECT_EQ(after, before);
}

TEST_F(ZynMDIFrameWndTest, NewDocumentsOpenWhereTheSettingsSayAndStayThere)
{
    CZynMdiTabSettings settings;
    // Each new letter goes in front of the active one: Ann, then "Bob Ann", then "Cleo Bob Ann".
    // Loading must put the tabs in the stored order, as inserting them by the same rule once more
    // would turn it round.
    settings.m_nInsertPosition = CZynBaseTabWnd::AtActive;
    frame->EnableMDITabbedGroups(TRUE, settings);
    for (LPCTSTR to : {u"Ann", u"Bob", u"Cleo"})
        Write(to);
    EXPECT_EQ(Groups(), "Cleo Bob Ann");
    SaveAndLoad();
    EXPECT_EQ(Groups(), "Cleo Bob Ann");
}

TEST_F(ZynMDIFrameWndTest, DocumentsLeaveForFramesOfTheirOwnAndComeBack)
{
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    CRect client;
    Client().GetClientRect(client);
    // The point lies 300 pixels beyond the right edge of the client area, outside every group, so
    // the drop gives the letter a frame of its own.
    DragTab(bob, CPoint(client.right + 300, 100));
    ASSERT_EQ(CZynMDIFrameWnd::GetDetachedFrames().size(), 1u);
    CZynMDIFrameWnd* detached = CZynMDIFrameWnd::GetDetachedFrames()[0];
    EXPECT_EQ(bob->GetOwnerFrame(), detached);
    EXPECT_EQ(Name(detached), "Bob - Letters");
    EXPECT_EQ(Groups(), "Ann");
    EXPECT_EQ(Name(frame), "Ann - Letters");
    LetterNote note;
    // The torn-off frame can't open the path itself and passes the request on. The main frame has
    // to receive the very same note, which is compared by address.
    EXPECT_FALSE(detached->OpenDocumentWindow(u"/nowhere", &note));
    EXPECT_EQ(frame->m_pAskedFor, &note) << "only the program's own frame knows what that means";

    // A document that won't close keeps its frame.
    auto* letter = static_cast<LetterDocument*>(bob->GetActiveDocument());
    letter->m_bMayClose = FALSE;
    // Closing the torn-off frame and closing the document's own window are two ways to the same
    // question. Either way the refusal has to leave the frame standing, and the question has to
    // stand over that frame and not over the main one.
    for (CWnd* closed : {static_cast<CWnd*>(detached), static_cast<CWnd*>(bob)}) {
        letter->m_pAskedOver = nullptr;
        closed->SendMessage(WM_CLOSE);
        EXPECT_EQ(CZynMDIFrameWnd::GetDetachedFrames().size(), 1u);
        EXPECT_EQ(letter->m_pAskedOver, detached) << "the question stands over another window";
    }

    bob->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    CZynToolBar tools;
    tools.Create(bob, WS_CHILD | WS_VISIBLE | CBRS_TOP, 700);
    tools.EnableDocking(CBRS_ALIGN_ANY);
    // The toolbar belongs to the letter's own frame and floats in a window of its own. When the
    // letter goes back to the main frame, the toolbar has to be handed over before the torn-off
    // frame is destroyed.
    tools.FloatControlBar(CRect(950, 500, 1100, 550), ZYN_DOCK_UNKNOWN);

    EXPECT_TRUE(frame->AttachChild(bob));
    test::Settle();
    EXPECT_EQ(Groups(), "Ann Bob");
    EXPECT_TRUE(CZynMDIFrameWnd::GetDetachedFrames().empty());
    EXPECT_TRUE(::IsWindowVisible(tools.m_hWnd)) << "it went with the frame that the document left";
}

TEST_F(ZynMDIFrameWndTest, WhoGetsTornOffDocumentsBackGoesOnWhereHeWas)
{
    for (const bool isDetached : {false, true}) {
        frame->EnableDetach();
        frame->EnableMDITabbedGroups();
        LetterFrame *ann = Write(u"Ann"), *bob = Write(u"Bob"), *cleo = Write(u"Cleo");
        frame->DetachChild(bob, CRect(950, 100, 1350, 500));
        frame->DetachChild(cleo, CRect(950, 500, 1350, 900));
        (isDetached ? bob : ann)->GetMDIFrame()->SetActiveWindow();
        test::Settle();
        // Switching the groups off brings the torn-off letters back into the main frame. The
        // active one afterwards has to be the letter in which the user was: Ann in the first
        // round, Bob from his own frame in the second.
        frame->EnableMDITabbedGroups(FALSE);
        test::Settle();
        EXPECT_EQ(Active(), isDetached ? "Bob" : "Ann");
        Client().CloseChildren();
    }
}

TEST_F(ZynMDIFrameWndTest, WhoClosesATornOffDocumentGoesOnInTheMainFrameNotInAFloatingPane)
{
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    CZynDockingControlBar pane;
    pane.Create(u"Notes", frame, CRect(0, 0, 150, 200), TRUE, 700, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    pane.EnableDocking(CBRS_ALIGN_ANY);
    pane.FloatControlBar(CRect(950, 500, 1100, 700), ZYN_DOCK_UNKNOWN);
    CZynMDIFrameWnd* detached = frame->DetachChild(bob, CRect(950, 100, 1350, 500));
    ASSERT_TRUE(detached);
    pane.GetParentMiniFrame()->BringWindowToTop();
    detached->SetActiveWindow();
    // The point 1000,650 lies in the floating pane, which reaches from 500 to 700, and below the
    // torn-off frame, which ends at 500. So the click takes the user from Bob's frame into the
    // pane.
    test::Click(nullptr, 1000, 650);
    EXPECT_EQ(::GetActiveWindow(), pane.GetParentMiniFrame()->m_hWnd);
    pane.GetParentMiniFrame()->SendMessage(WM_CLOSE);
    EXPECT_EQ(::GetActiveWindow(), detached->m_hWnd) << "who closes the pane goes on in the document that he came from";
    // The pane is shown again so that it is there as a possible next window when Bob closes. The
    // main frame has to be chosen all the same.
    pane.ShowControlBar(TRUE, FALSE, FALSE);
    bob->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_TRUE(CZynMDIFrameWnd::GetDetachedFrames().empty());
    EXPECT_EQ(::GetActiveWindow(), frame->m_hWnd);
    pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, AFieldInAFrameOfItsOwnKeepsItsKeysFromAllFrames)
{
    ACCEL key{FVIRTKEY, VK_DELETE, 500};
    frame->m_hAccelTable = ::CreateAcceleratorTableW(&key, 1);
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    // Both the main frame and the letter's own frame turn Delete into a command. The field has to
    // hold off both of them, or the key would never reach the text.
    bob->m_hAccelTable = ::CreateAcceleratorTableW(&key, 1); // as documents have that share the frame's resources
    ASSERT_TRUE(frame->DetachChild(bob, CRect(950, 100, 1350, 500)));
    test::Settle();
    CZynEdit field;
    field.m_bNoFrameAccelerators = TRUE;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), bob->GetActiveView(), 8);
    field.SetWindowText(u"ab");
    field.SetFocus();
    test::Key(VK_DELETE);
    // The caret stands at the start of "ab", so Delete takes away the a. A frame that still
    // grabbed the key would leave "ab".
    EXPECT_EQ(Name(&field), "b");
    field.DestroyWindow();
    EXPECT_TRUE(frame->m_hAccelTable);
}

TEST_F(ZynMDIFrameWndTest, TheMainFramesKeysWorkInATornOffDocument)
{
    ACCEL key{FVIRTKEY, VK_F7, ID_VIEW_TOOLBAR};
    frame->m_hAccelTable = ::CreateAcceleratorTableW(&key, 1);
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    CZynDockingControlBar tools;
    tools.Create(u"Tools", frame, CRect(0, 0, 150, 200), TRUE, ID_VIEW_TOOLBAR, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    tools.EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->DockControlBar(&tools);
    Write(u"Ann");
    CZynMDIFrameWnd* detached = frame->DetachChild(Write(u"Bob"), CRect(950, 100, 1350, 500));
    ASSERT_TRUE(detached);
    test::Settle();
    // The pane starts visible, so the first F7 hides it and the second shows it again. The key is
    // pressed in the torn-off frame, which has to stay active although the command belongs to the
    // main one.
    for (const BOOL isShown : {FALSE, TRUE}) {
        test::Key(VK_F7);
        EXPECT_EQ(tools.IsVisible(), isShown);
        EXPECT_EQ(::GetActiveWindow(), detached->m_hWnd);
    }
    tools.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, AFileThatIsOpenInAFrameOfItsOwnComesToTheFront)
{
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    bob->GetActiveDocument()->SetPathName(u"/letters/bob", FALSE);
    CZynMDIFrameWnd* detached = frame->DetachChild(bob, CRect(950, 100, 1350, 500));
    // Puts the main frame in front, so that the next call has to change something. Opening the
    // path again must return the document that is already open and raise the frame in which it
    // stands.
    frame->SetForegroundWindow();
    test::Settle();
    ASSERT_EQ(::GetForegroundWindow(), frame->m_hWnd);
    EXPECT_EQ(app.OpenDocumentFile(u"/letters/bob"), bob->GetActiveDocument());
    EXPECT_EQ(::GetForegroundWindow(), detached->m_hWnd);
}

TEST_F(ZynMDIFrameWndTest, FilesMayBeDroppedOnATornOffDocument)
{
    frame->DragAcceptFiles();
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann")->GetActiveDocument()->SetPathName(u"/letters/ann", FALSE);
    CZynMDIFrameWnd* detached = frame->DetachChild(Write(u"Bob"), CRect(950, 100, 1350, 500));
    test::Move(*detached, 200, 200);
    // Describes a drop from another program. The data is fetched through the read callback, which
    // refers to the local text, so that text has to live until the hook has returned. In a URI
    // list each entry ends with a carriage return and a line feed.
    platform::host::DragStep step{.kind = platform::host::DragStep::Drop, .types = {"text/uri-list"}};
    const std::string_view files = "file:///letters/ann\r\n";
    step.read = [&](const std::string&) { return std::vector<std::uint8_t>(files.begin(), files.end()); };
    EXPECT_EQ(platform::host::CallDragHook(step), platform::host::DragCopy);
    test::Settle();
    EXPECT_EQ(::GetForegroundWindow(), frame->m_hWnd) << "it was open there";
}

TEST_F(ZynMDIFrameWndTest, WhoArrangesToolbarsGoesOnInTheFrameWhereHeWorked)
{
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    CZynMDIFrameWnd* detached = frame->DetachChild(Write(u"Bob"), CRect(950, 100, 1350, 500));
    test::Settle();
    ASSERT_EQ(::GetForegroundWindow(), detached->m_hWnd);
    // The sheet is made for the main frame although the user works in the torn-off one. Closing it
    // must return to the frame that was in the foreground before, not to the sheet's owner.
    auto* sheet = new CZynToolbarCustomize(frame);
    ASSERT_TRUE(sheet->Create());
    test::Settle();
    sheet->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_EQ(::GetForegroundWindow(), detached->m_hWnd);
}

TEST_F(ZynMDIFrameWndTest, DetachedDocumentsAreReadFromTheSameSide)
{
    // Set before the letter is torn off, as the style is taken over when the new frame is made.
    // Without it a program that reads from right to left would show its torn-off documents
    // mirrored.
    frame->ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    CZynMDIFrameWnd* detached = frame->DetachChild(Write(u"Bob"), CRect(950, 100, 1350, 500));
    ASSERT_TRUE(detached);
    EXPECT_TRUE(detached->GetExStyle() & WS_EX_LAYOUTRTL);
}

namespace
{

// Leaves to the main frame what it doesn't know, as programs do.
class AskingFrame : public CZynMDIFrameWnd
{
    DECLARE_DYNCREATE(AskingFrame)

public:
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (CZynMDIFrameWnd::OnCmdMsg(id, code, extra, info) || id != 5 || code != CN_COMMAND)
            return FALSE;
        // Without an argument this gives the window that a message box would get as its owner at
        // this moment. Recording it stands for asking a real question, which would block the test.
        m_pAskedOver = GetSafeOwner();
        return TRUE;
    }
    CWnd* m_pAskedOver = nullptr;
};
IMPLEMENT_DYNCREATE(AskingFrame, CZynMDIFrameWnd)

}

TEST_F(ZynMDIFrameWndTest, QuestionsAboutADetachedDocumentStandOverIt)
{
    // The second argument names the class of the torn-off frames. DetachChild then creates an
    // AskingFrame, which is what makes the cast below valid.
    frame->EnableDetach(TRUE, RUNTIME_CLASS(AskingFrame));
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    auto* detached = static_cast<AskingFrame*>(frame->DetachChild(Write(u"Bob"), CRect(950, 100, 1350, 500)));
    ASSERT_TRUE(detached);
    test::Settle();
    // The command is sent to the torn-off frame itself and to the main frame, as from a menu
    // there. While the torn-off frame is active, both ways have to reach it and put the question
    // over it.
    for (CWnd* commanded : {static_cast<CWnd*>(detached), static_cast<CWnd*>(frame)}) {
        detached->m_pAskedOver = nullptr;
        detached->SetActiveWindow();
        commanded->SendMessage(WM_COMMAND, 5);
        EXPECT_EQ(detached->m_pAskedOver, detached);
    }
    detached->SetActiveWindow();
    EXPECT_EQ(CWnd::GetSafeOwner(), detached) << "also of a timer";

    CWnd question;
    question.CreateEx(0, u"Static", u"", WS_POPUP | WS_CAPTION | WS_VISIBLE, CRect(1000, 150, 1100, 200), detached, 0);
    question.SetActiveWindow();
    // Disabling the owner while the popup stays enabled is the state in which a modal dialog
    // leaves the program. The main frame has to be disabled with it, which the next assertion
    // makes sure of before the activation is tried.
    detached->EnableWindow(FALSE);
    question.EnableWindow();
    ASSERT_FALSE(frame->IsWindowEnabled());
    platform::HostActivated(frame->m_hWnd); // and raised, by a click
    EXPECT_EQ(::GetActiveWindow(), question.m_hWnd) << "the program would look as if it had hung";
    platform::host::Memory().SwitchToOtherProgram();
    platform::host::Memory().CloseWindowFromOutside(platform::WindowOf(frame->m_hWnd)->top->id);
    test::Settle();
    EXPECT_EQ(::GetForegroundWindow(), question.m_hWnd) << "also when it is closed from the desktop's list";
    detached->EnableWindow(TRUE);
    question.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, TheMainMenuIsThatOfTheDetachedDocumentThatOneComesFrom)
{
    // Detach takes the handle out of the local CMenu, whose destructor would otherwise destroy the
    // menu on return. The caller then holds the handle.
    const auto makeMenu = [](LPCTSTR text) {
        CMenu menu;
        menu.CreateMenu();
        menu.AppendMenu(MF_STRING, 5, text);
        return menu.Detach();
    };
    frame->m_hMenuDefault = makeMenu(u"&File");
    frame->SetMenu(CMenu::FromHandle(frame->m_hMenuDefault));
    CZynMenuBar menuBar;
    ASSERT_TRUE(menuBar.Create(frame));
    frame->GetDockManager()->AddControlBar(&menuBar, FALSE);
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    bob->SetSharedMenu(makeMenu(u"&Letter"), nullptr);
    CZynMDIFrameWnd* detached = frame->DetachChild(bob, CRect(950, 100, 1350, 500));
    ASSERT_TRUE(detached);
    test::Settle();
    const auto text = [&] { return std::u16string(menuBar.GetButton(0)->m_strText); };
    EXPECT_EQ(text(), u"&File");

    detached->SetActiveWindow();
    // Bob's frame is active when the press on the main menu bar arrives. The bar has to show Bob's
    // menu already at the press, before the release opens anything, and has to go back to the main
    // one once the program is idle.
    test::Move(menuBar.m_hWnd, 300, 5);
    test::Press();
    EXPECT_EQ(text(), u"&Letter");
    EXPECT_EQ(CZynMDIFrameWnd::GetLastActiveDetachedFrame(), detached) << "for the main frame's handlers";
    test::Release();
    Idle();
    test::Settle();
    EXPECT_EQ(text(), u"&File");
    EXPECT_EQ(CZynMDIFrameWnd::GetLastActiveDetachedFrame(), nullptr);

    // A click that is over when the desktop tells of the activation; then a later one.
    for (int delay : {-50, 500}) {
        detached->SetActiveWindow();
        frame->SetActiveWindow();
        // A press that is dated 50 ms before the activation is the click that caused it, so the
        // menu is Bob's. One dated 500 ms after it is a new click in the main frame and gets the
        // main menu. Adding -50 to the unsigned tick count wraps round and yields the earlier
        // time.
        MSG press{menuBar.m_hWnd, WM_LBUTTONDOWN, 0, 0, ::GetTickCount() + delay, {}};
        frame->PreTranslateMessage(&press);
        EXPECT_EQ(CZynMDIFrameWnd::GetLastActiveDetachedFrame(), delay < 0 ? detached : nullptr);
        EXPECT_EQ(text(), delay < 0 ? u"&Letter" : u"&File");
        Idle();
        test::Settle();
    }
    // The program's pointer is cleared first and the window destroyed after it, so nobody can
    // reach the frame through the pointer while it goes. The same step ends the tests that have a
    // ribbon on the frame.
    std::exchange(app.m_pMainWnd, nullptr)->DestroyWindow(); // before the bar goes
}

TEST_F(ZynMDIFrameWndTest, OpenDocumentsComeBackInTheirFramesAndGroups)
{
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    LetterFrame* dan = Write(u"Dan");
    for (LPCTSTR to : {u"Ann", u"Bob", u"Cleo"})
        Write(to);
    ASSERT_TRUE(Client().MoveActiveTab(CZynMainClientAreaWnd::NewGroupBelow));
    ASSERT_TRUE(frame->DetachChild(dan, CRect(950, 100, 1350, 500)));
    frame->m_bSaveDocuments = TRUE;
    Restart();
    frame->EnableDetach();
    // Eve is open when the state is loaded and is missing from the groups afterwards. Loading
    // replaces the documents that are open instead of adding to them.
    Write(u"Eve");
    ASSERT_TRUE(frame->LoadMDIState());
    test::Settle();
    EXPECT_EQ(Groups(), "Ann Bob|Cleo");
    const std::vector<CZynMDIFrameWnd*> detached = CZynMDIFrameWnd::GetDetachedFrames();
    ASSERT_EQ(detached.size(), 1u);
    EXPECT_EQ(Groups(*detached[0]), "Dan");
    EXPECT_EQ(Client().GetOrientation(), CZynMainClientAreaWnd::Stacked);
    EXPECT_EQ(Active(), "Cleo");
    EXPECT_EQ(::GetActiveWindow(), frame->m_hWnd) << "beside the torn-off document";

    // A document that won't close stays with those behind it, and no others come.
    auto* cleo = static_cast<LetterDocument*>(frame->MDIGetActive()->GetActiveDocument());
    cleo->m_bMayClose = FALSE;
    EXPECT_FALSE(frame->LoadMDIState());
    test::Settle();
    EXPECT_EQ(Groups(), "Ann Bob|Cleo");
    EXPECT_EQ(CZynMDIFrameWnd::GetDetachedFrames().size(), 1u);
    cleo->m_bMayClose = TRUE;
    ASSERT_TRUE(frame->LoadMDIState());
    test::Settle();

    // A damaged record changes nothing.
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    ASSERT_TRUE(registry.Open(CZynMainClientAreaWnd::GetStateKey(nullptr, 0)));
    BYTE* data = nullptr;
    UINT size = 0;
    // Read allocates the buffer and the caller has to release it with delete[]. Half of the bytes
    // are written back, so the record breaks off in the middle. Loading has to notice that before
    // it closes anything.
    ASSERT_TRUE(registry.Read(u"MDITabsState", &data, &size));
    ASSERT_TRUE(registry.Write(u"MDITabsState", data, size / 2));
    delete[] data;
    EXPECT_FALSE(frame->LoadMDIState());
    EXPECT_EQ(Groups(), "Ann Bob|Cleo");
}

TEST_F(ZynMDIFrameWndTest, TheActiveDocumentIsTheSameWhereOneBeforeItDoesNotComeBack)
{
    frame->EnableMDITabbedGroups();
    for (LPCTSTR to : {u"Ann", u"Bob", u"Cleo", u"Dan"})
        Write(to);
    frame->MDINext(); // round to Ann
    frame->MDINext();
    frame->MDINext();
    ASSERT_EQ(Active(), "Cleo");
    // The stored order is Ann, Bob, Cleo, Dan with Cleo active. Without Ann the others move up by
    // one, so a plain index would pick Dan. The active document has to be found again in spite of
    // the gap.
    frame->m_strGone = u"Ann";
    SaveAndLoad();
    EXPECT_EQ(Active(), "Cleo");
    // Now the active one itself is missing from Bob, Cleo and Dan. The one that followed it takes
    // its place, so Dan is active.
    frame->m_strGone = u"Cleo";
    SaveAndLoad();
    EXPECT_EQ(Active(), "Dan");
}

TEST_F(ZynMDIFrameWndTest, WindowsOfOneDocumentComeBackInTheirFrames)
{
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    // The process id in the name keeps test runs at the same time from sharing the file. The
    // unnamed stream that writes it is closed at the end of its statement, so the text is complete
    // before the program opens it.
    const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("WindowsOfOneDocument" + std::to_string(getpid()));
    std::ofstream(file) << "Dear Ann";
    CDocument* letter = app.OpenDocumentFile(file.u16string().c_str());
    ASSERT_TRUE(letter);
    letter->SetTitle(file.u16string().c_str()); // that is the name which is stored
    frame->SendMessage(WM_COMMAND, ID_WINDOW_NEW);
    CZynWindowListEntry listed;
    static_cast<CZynMDIChildWnd*>(frame->MDIGetActive())->GetDocumentInfo(listed);
    EXPECT_EQ(listed.m_strTitle.Right(2), u":2");
    ASSERT_TRUE(frame->DetachChild(frame->MDIGetActive(), CRect(950, 100, 1350, 500)));
    // Counts the children of the main frame first and then those of each torn-off frame. {1, 1}
    // means that one window of the letter stands in the main frame and one in a frame of its own.
    const auto windows = [this] {
        std::vector<size_t> counts{Client().GetChildren().size()};
        for (CZynMDIFrameWnd* detached : CZynMDIFrameWnd::GetDetachedFrames())
            counts.push_back(detached->GetClientArea().GetChildren().size());
        return counts;
    };
    EXPECT_EQ(windows(), (std::vector<size_t>{1, 1}));
    ASSERT_TRUE(frame->SaveMDIState());
    // Once by a key that was pressed in one of them, once in a new run.
    {
        // Stays alive for the length of the block and marks the view as being inside a message of
        // its own. Loading closes that very view, so it must not pull the window away from under
        // the code that is still running in it.
        const platform::Handler key(frame->MDIGetActive()->GetActiveView()->m_hWnd);
        ASSERT_TRUE(frame->LoadMDIState());
    }
    test::Settle();
    EXPECT_EQ(windows(), (std::vector<size_t>{1, 1}));
    Restart();
    frame->EnableDetach();
    ASSERT_TRUE(frame->LoadMDIState());
    test::Settle();
    EXPECT_EQ(windows(), (std::vector<size_t>{1, 1}));
    std::filesystem::remove(file);
}

TEST_F(ZynMDIFrameWndTest, GroupsWithWindowsOfOneDocumentShowTheirActiveTabs)
{
    frame->EnableMDITabbedGroups();
    const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("GroupsOfOneDocument" + std::to_string(getpid()));
    std::ofstream(file) << "Dear Ann";
    CDocument* letter = app.OpenDocumentFile(file.u16string().c_str());
    ASSERT_TRUE(letter);
    letter->SetTitle(file.u16string().c_str()); // that is the name which is stored
    // Two more windows make three of one letter. The active third one moves to a new group, which
    // leaves two tabs in the first.
    for (int i = 0; i < 2; ++i)
        frame->SendMessage(WM_COMMAND, ID_WINDOW_NEW);
    ASSERT_TRUE(Client().MoveActiveTab(CZynMainClientAreaWnd::NewGroupBeside));
    SaveAndLoad();
    ASSERT_EQ(Client().GetGroups().size(), 2u);
    CZynTabWnd& first = *Client().GetGroups()[0];
    ASSERT_EQ(first.GetRealTabsNum(), 2);
    EXPECT_EQ(first.GetActiveTab(), 1);
    // The children come in their order from the top. The window of the active tab has to lie above
    // that of the other tab, since both fill the same page and the lower one is covered.
    const std::vector<CWnd*> fromTheTop = Client().GetChildren();
    EXPECT_LT(std::ranges::find(fromTheTop, first.GetTabWndRaw(1)),
              std::ranges::find(fromTheTop, first.GetTabWndRaw(0)));
    std::filesystem::remove(file);
}

TEST_F(ZynMDIFrameWndTest, APaneInAFrameOfItsOwnComesBackThere)
{
    CZynDockingControlBar pane;
    // Run once now and once after the restart, as the new frame has none of these settings and the
    // pane needs a window again. The stored state is loaded only after this, when the pane exists
    // and can be found.
    const auto start = [&] {
        frame->EnableDetach();
        frame->EnablePanesAsDocuments();
        frame->EnableMDITabbedGroups();
        DockNotes(pane);
        test::Settle();
    };
    start();
    LetterFrame* ann = Write(u"Ann");
    Write(u"Bob");
    // The pane becomes the active document here, so the call that follows tears off the pane and
    // not Bob. Ann is activated afterwards to be the active one in the stored state.
    pane.OnMDITabbedChange(TRUE);
    ASSERT_TRUE(frame->DetachChild(frame->MDIGetActive(), CRect(950, 100, 1350, 500)));
    ann->MDIActivate();
    frame->GetFrameSupport()->SaveDockState(u"SOFTWARE\\Test\\");
    ASSERT_TRUE(frame->SaveMDIState());
    Restart();
    start();
    ASSERT_TRUE(frame->GetFrameSupport()->LoadDockState(u"SOFTWARE\\Test\\"));
    // The bars' state is applied before the documents' state. The pane has to be known as a
    // document by the time the frames and tabs are put together again.
    frame->GetFrameSupport()->ApplyDockState();
    ASSERT_TRUE(frame->LoadMDIState());
    test::Settle();
    EXPECT_EQ(Groups(), "Ann Bob");
    EXPECT_EQ(Active(), "Ann");
    ASSERT_EQ(CZynMDIFrameWnd::GetDetachedFrames().size(), 1u);
    EXPECT_EQ(Groups(*CZynMDIFrameWnd::GetDetachedFrames()[0]), "Notes");
    EXPECT_TRUE(pane.IsWindowVisible());
    pane.OnMDITabbedChange(FALSE);
    test::Settle();
    EXPECT_TRUE(pane.IsWindowVisible());
    // After it was docked once, the pane becomes a tab of the main frame and no longer opens the
    // frame in which it stood before.
    pane.OnMDITabbedChange(TRUE);
    EXPECT_EQ(Groups(), "Ann Bob Notes");
    pane.FloatControlBar(CRect(950, 100, 1350, 500), ZYN_DOCK_UNKNOWN); // as a program's own command does
    test::Settle();
    EXPECT_TRUE(pane.IsFloating());
    EXPECT_EQ(Groups(), "Ann Bob");
    pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, DetachedFramesComeBackUponEachOther)
{
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    for (LPCTSTR name : {u"Ann", u"Bob", u"Cleo", u"Dora"})
        Write(name);
    for (int i = 0; i < 3; ++i)
        ASSERT_TRUE(frame->DetachChild(frame->MDIGetActive(), CRect(950, 100, 1350, 500)));
    // The three frames have the same rectangle, so only their order tells them apart. Raising the
    // middle one makes that order differ from the one in which they were made, or loading could be
    // right by chance.
    CZynMDIFrameWnd::GetDetachedFrames()[1]->BringWindowToTop();
    test::Settle();
    const auto order = [this] {
        std::vector<CString> titles;
        // Walks the top-level windows from the top to the bottom and collects the titles of those
        // that are torn-off frames. emplace_back returns the new string, which GetWindowText then
        // fills.
        for (HWND window = ::GetWindow(frame->m_hWnd, GW_HWNDFIRST); window; window = ::GetWindow(window, GW_HWNDNEXT))
            for (CZynMDIFrameWnd* detached : CZynMDIFrameWnd::GetDetachedFrames())
                if (detached->m_hWnd == window)
                    detached->GetWindowText(titles.emplace_back());
        return titles;
    };
    const std::vector<CString> before = order();
    EXPECT_EQ(before.size(), 3u);
    SaveAndLoad();
    EXPECT_EQ(order(), before);
}

TEST_F(ZynMDIFrameWndTest, OpenDocumentsComeBackAfterTheUserHasLoggedOut)
{
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    Write(u"Bob");
    frame->m_bSaveDocuments = TRUE;
    // With TRUE this message says that the session really ends, and the program may get no other
    // chance to store its documents. The list has to be written while it is handled.
    frame->SendMessage(WM_ENDSESSION, TRUE);
    frame->m_bSaveDocuments = FALSE; // it isn't closed by hand as well
    Restart();
    frame->EnableMDITabbedGroups();
    ASSERT_TRUE(frame->LoadMDIState());
    test::Settle();
    EXPECT_EQ(Groups(), "Ann Bob");
}

TEST_F(ZynMDIFrameWndTest, TabbedDocumentsComeBackWithAndWithoutGroups)
{
    frame->EnableMDITabs();
    Write(u"Ann");
    Write(u"Bob");
    SaveAndLoad();
    EXPECT_EQ(Labels(Client().GetTabWnd()), "Ann Bob");

    frame->EnableMDITabs(FALSE);
    frame->EnableMDITabbedGroups();
    ASSERT_TRUE(Client().MoveActiveTab(CZynMainClientAreaWnd::NewGroupBelow));
    // Collects the groups' window rectangles. Comparing them before and after shows that the
    // groups get back their sizes as well as their tabs.
    const auto shares = [this] {
        std::vector<CRect> rects;
        for (CZynTabWnd* group : Client().GetGroups())
            group->GetWindowRect(rects.emplace_back());
        return rects;
    };
    const std::vector<CRect> before = shares();
    ASSERT_EQ(before.size(), 2u);
    SaveAndLoad();
    EXPECT_EQ(shares(), before);
}

TEST_F(ZynMDIFrameWndTest, FramedDocumentsComeBackInTheirPlaces)
{
    // The numbers are left, top, width and height, so the rectangle runs to 310,220, which is what
    // the end of the test expects. It is read from the window placement, after Bob was maximized,
    // stored, loaded and restored in front of it.
    Write(u"Ann")->MoveWindow(10, 20, 300, 200);
    Write(u"Bob");
    frame->MDIMaximize(frame->MDIGetActive());
    SaveAndLoad();
    EXPECT_EQ(Active(), "Bob");
    EXPECT_TRUE(frame->MDIGetActive()->IsZoomed());
    frame->MDIRestore(frame->MDIGetActive());
    frame->MDINext();
    WINDOWPLACEMENT placement;
    frame->MDIGetActive()->GetWindowPlacement(&placement);
    EXPECT_EQ(CRect(placement.rcNormalPosition), CRect(10, 20, 310, 220));
}

TEST_F(ZynMDIFrameWndTest, AClickOnADocumentsIconOpensItsMenu)
{
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManager));
    Write(u"Ann")->MoveWindow(10, 20, 300, 200);
    CRect place;
    frame->MDIGetActive()->GetWindowRect(place);
    bool isOpen = false;
    // The click may not return while the menu is open, so the check is put off to run during it.
    // It notes whether a menu is up and closes it with Escape, which lets the click end.
    test::Later([&isOpen] {
        isOpen = CZynPopupMenu::GetActiveMenu() != nullptr;
        test::Key(VK_ESCAPE);
    });
    test::Click(nullptr, place.left + 14, place.top + 14);
    EXPECT_TRUE(isOpen);
    CZynVisualManager::SetManagerClass(nullptr);
}

// The ribbon stands for the menu, whatever documents come and go.
TEST_F(ZynMDIFrameWndTest, NoMenuComesBackUnderARibbon)
{
    CMenu menu;
    menu.CreateMenu();
    menu.AppendMenu(MF_STRING, 1, u"&Letter");
    // The letters have a menu of their own, which a frame without a ribbon would show as soon as
    // one is active. Opening and closing a letter are the two moments at which a menu could slip
    // in under the ribbon.
    letters->m_hMenuShared = menu.Detach();
    CMenu first;
    first.CreateMenu();
    first.AppendMenu(MF_STRING, 2, u"&File");
    frame->m_hMenuDefault = first.GetSafeHmenu();
    frame->SetMenu(&first);
    first.Detach();

    CZynRibbonBar ribbon;
    ASSERT_TRUE(ribbon.Create(frame));
    test::Settle();
    LetterFrame* ann = Write(u"Ann");
    EXPECT_EQ(frame->GetMenu(), nullptr);
    ann->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_EQ(frame->GetMenu(), nullptr);
    std::exchange(app.m_pMainWnd, nullptr)->DestroyWindow(); // before the ribbon goes
}

TEST_F(ZynMDIFrameWndTest, AltThatHasClosedAnotherWindowDoesNotLeadToTheRibbon)
{
    CZynRibbonBar ribbon;
    ribbon.Create(frame);
    ribbon.AddCategory(u"Home", 0);
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    CZynMDIFrameWnd* detached = frame->DetachChild(Write(u"Bob"), CRect(950, 100, 1350, 500));
    detached->SetForegroundWindow();
    test::Settle();
    // Alt goes down over the torn-off frame and comes up over the main one, as with Alt+F4. The
    // main frame sees a release without the press before it and must not take it for a tap that
    // leads to the ribbon.
    test::HoldKey(VK_MENU);
    detached->SendMessage(WM_CLOSE); // the desktop takes F4 for itself
    test::Settle();
    test::ReleaseKey(VK_MENU);
    EXPECT_EQ(::GetForegroundWindow(), frame->m_hWnd);
    EXPECT_NE(::GetFocus(), ribbon.m_hWnd);
    std::exchange(app.m_pMainWnd, nullptr)->DestroyWindow(); // before the bar goes
}

TEST_F(ZynMDIFrameWndTest, NothingOfAMaximizedRibbonIsCutOff)
{
    CZynRibbonBar ribbon;
    ASSERT_TRUE(ribbon.Create(frame));
    frame->ShowWindow(SW_MAXIMIZE);
    test::Settle();
    // The client area is turned into screen coordinates and has to match the monitor's rectangle
    // exactly. A maximized window usually reaches beyond the screen by its frame, which would cut
    // off the edges of the ribbon.
    CRect client;
    frame->GetClientRect(client);
    frame->ClientToScreen(client);
    EXPECT_EQ(client, CZynCommonTools::GetMonitorRectFromWindow(frame, TRUE));
    std::exchange(app.m_pMainWnd, nullptr)->DestroyWindow(); // before the ribbon goes
}

TEST_F(ZynMDIFrameWndTest, TheRibbonShowsThePreviewOfItsDocumentOnly)
{
    CZynRibbonBar ribbon;
    ASSERT_TRUE(ribbon.Create(frame));
    CZynRibbonCategory* home = ribbon.AddCategory(u"Home");
    LetterFrame* ann = Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    RunPrintPreview(bob->GetActiveView());
    ASSERT_TRUE(ribbon.GetPrintPreviewCategory());
    EXPECT_EQ(ribbon.GetActiveCategory(), ribbon.GetPrintPreviewCategory());
    // The preview belongs to Bob alone. Going to Ann has to bring back the usual category, and
    // returning to Bob the category of the preview, which is still open there.
    frame->MDIActivate(ann);
    EXPECT_EQ(ribbon.GetActiveCategory(), home);
    frame->MDIActivate(bob);
    EXPECT_EQ(ribbon.GetActiveCategory(), ribbon.GetPrintPreviewCategory());
    std::exchange(app.m_pMainWnd, nullptr)->DestroyWindow(); // before the ribbon goes
}

TEST_F(ZynMDIFrameWndTest, WindowsOfADocumentKeepTheirNumbersDuringAPreview)
{
    LetterFrame* first = Write(u"Ann");
    frame->SendMessage(WM_COMMAND, ID_WINDOW_NEW);
    CMDIChildWnd* second = frame->MDIGetActive();
    ASSERT_NE(second, first);
    // Both windows show one document and are numbered 1 and 2. Starting the preview in the second
    // must not have them counted anew.
    RunPrintPreview(second->GetActiveView());
    EXPECT_EQ(first->m_nWindow, 1);
    EXPECT_EQ(second->m_nWindow, 2);
}

TEST_F(ZynMDIFrameWndTest, TheClickAfterTheLastDocumentWasClosedCounts)
{
    CZynMdiTabSettings settings;
    settings.m_bActiveTabCloseButton = TRUE;
    frame->EnableMDITabs(TRUE, settings);
    Write(u"Ann");
    Write(u"Bob");
    test::Settle();
    // The first middle click closes the tab under the pointer, and the remaining one moves there.
    // The second press comes without a move of the mouse, so the strip has to find out by itself
    // which tab now lies under it.
    test::Click(frame->GetClientArea().GetTabWnd(), 20, 10, VK_MBUTTON);
    test::Press(VK_MBUTTON); // the hand stays where it is
    test::Release(VK_MBUTTON);
    EXPECT_FALSE(frame->MDIGetActive());
    EXPECT_FALSE(::GetCapture());
    EXPECT_TRUE(::GetFocus()) << "without the focus anywhere, letters open menus";
}

TEST_F(ZynMDIFrameWndTest, TheWindowMenuListsNineDocuments)
{
    // Builds a popup whose Cascade command marks it as the window menu, so that the list of
    // documents is added to it. The handle is detached from the local CMenu, and the popup is
    // closed by the caller.
    auto open = [this] {
        CMenu menu;
        menu.CreatePopupMenu();
        menu.AppendMenu(MF_STRING, ID_WINDOW_CASCADE, u"&Cascade");
        auto* popup = new CZynPopupMenu;
        popup->Create(frame, 200, 200, menu.Detach());
        return popup;
    };
    for (int i = 1; i <= 9; i++) {
        Write(CString(char16_t(u'0' + i)));
        CZynPopupMenu* popup = open();
        CZynPopupMenuBar* bar = popup->GetMenuBar();
        const int first = bar->CommandToIndex(AFX_IDM_FIRST_MDICHILD);
        EXPECT_EQ(bar->GetButton(first)->m_strText, u"&1 " + CString(char16_t(u'0' + i)));
        EXPECT_TRUE(bar->GetButton(first)->IsChecked());
        // Up to eight letters there is one entry for each. With nine there are ten entries, so a
        // further one follows the documents. The newest letter heads the list with a check mark,
        // for example "&1 3" after the third.
        EXPECT_EQ(bar->GetCount() - first, i < 9 ? i : 10);
        popup->SendMessage(WM_CLOSE);
        test::Settle();
    }
    CZynPopupMenu* popup = open();
    // The second entry of the list is the letter that was active before the newest one. With 9 in
    // front, that is 8.
    frame->SendMessage(WM_COMMAND, AFX_IDM_FIRST_MDICHILD + 1);
    EXPECT_EQ(Active(), "8");
    popup->SendMessage(WM_CLOSE);
}

TEST_F(ZynMDIFrameWndTest, APaneBecomesADocumentAndGoesBack)
{
    frame->EnablePanesAsDocuments();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    CZynDockingControlBar pane;
    ASSERT_TRUE(
        pane.Create(u"R&&D", frame, CRect(0, 0, 150, 200), TRUE, ID_VIEW_REBAR, WS_CHILD | WS_VISIBLE | CBRS_LEFT));
    pane.EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->DockControlBar(&pane);
    // Counts how often the message about a new theme arrives, the comparison adding 1 when it
    // does. The field has to get it exactly once: a pane among the documents could be reached as a
    // child of the frame and as a bar of the dock manager.
    struct Edit : CEdit {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            themeChanges += message == ZYLM_CHANGEVISUALMANAGER;
            return CEdit::WindowProc(message, wParam, lParam);
        }
        int themeChanges = 0;
    } edit;
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 90, 20), &pane, 1);
    test::Settle();
    CRect docked, client;
    Client().GetWindowRect(docked);

    ASSERT_TRUE(pane.GetMDITabHost());
    pane.OnMDITabbedChange(TRUE);
    test::Settle();
    // The doubled ampersand in the pane's name stands for a literal one, so the tab reads "R&D".
    EXPECT_EQ(Groups(), "Ann R&D");
    EXPECT_TRUE(pane.IsWindowVisible());
    EXPECT_EQ(::GetFocus(), edit.m_hWnd);
    AFX_CMDHANDLERINFO handler; // a toolbar in the pane asks there
    // With a handler structure OnCmdMsg only looks for a handler and doesn't run the command. The
    // pane's parent frame is now its document window, which has to lead on to the main frame's
    // commands.
    EXPECT_TRUE(pane.GetParentFrame()->OnCmdMsg(ID_WINDOW_NEW, CN_COMMAND, nullptr, &handler));
    Client().GetWindowRect(client);
    EXPECT_GT(client.Width(), docked.Width());
    edit.themeChanges = 0;
    frame->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    EXPECT_EQ(edit.themeChanges, 1);

    frame->SendMessage(WM_COMMAND, ID_VIEW_REBAR); // closes it, and opens it again
    test::Settle();
    EXPECT_EQ(Groups(), "Ann");
    frame->SendMessage(WM_COMMAND, ID_VIEW_REBAR);
    test::Settle();
    EXPECT_EQ(Groups(), "Ann R&D");

    pane.OnMDITabbedChange(FALSE);
    test::Settle();
    EXPECT_EQ(Groups(), "Ann");
    EXPECT_TRUE(pane.IsWindowVisible());
    Client().GetWindowRect(client);
    // The documents get exactly the room that they had at first, so the pane has returned to its
    // old place with its old width.
    EXPECT_EQ(client, docked);
}

TEST_F(ZynMDIFrameWndTest, NoEmptyDocumentStaysWhereAProgramPutsAPaneElsewhere)
{
    frame->EnablePanesAsDocuments();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->EnableAutoHide(CBRS_ALIGN_ANY);
    CZynDockingControlBar pane, other;
    for (CZynDockingControlBar* each : {&pane, &other}) {
        each->Create(u"Notes", frame, CRect(0, 0, 150, 200), TRUE, each == &pane ? 700 : 701,
                     WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        each->EnableDocking(CBRS_ALIGN_ANY);
        frame->GetDockManager()->DockControlBar(each);
    }
    // Four ways in which a program can move a pane without telling the documents: to an edge,
    // beside another pane, into its tabs, or into hiding. Each round makes the pane a document
    // again first, and its empty window has to be gone after the move.
    for (const std::function<void()>& put : std::initializer_list<std::function<void()>>{
             [&] { pane.DockToFrameWindow(CBRS_ALIGN_RIGHT); },
             [&] { pane.DockToControlBar(&other, CBRS_ALIGN_BOTTOM); },
             [&] { pane.AttachToTabWnd(&other, ZYN_DOCK_UNKNOWN); },
             [&] { pane.SetAutoHideMode(TRUE, CBRS_ALIGN_LEFT, nullptr, FALSE); }}) {
        pane.OnMDITabbedChange(TRUE);
        ASSERT_EQ(Groups(), "Ann Notes");
        put();
        test::Settle();
        EXPECT_EQ(Groups(), "Ann");
        // A pane that hides at the edge has no visible window, so for the last way the auto-hide
        // mode counts instead.
        EXPECT_TRUE(pane.IsWindowVisible() || pane.IsAutoHideMode());
    }
}

TEST_F(ZynMDIFrameWndTest, PanesThatShareAFrameBecomeDocumentsTogetherAndGoBackOneByOne)
{
    frame->EnablePanesAsDocuments();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    CZynDockingControlBar panes[2];
    for (int i = 0; i < 2; i++) {
        panes[i].Create(i ? u"Links" : u"Notes", frame, CRect(0, 0, 150, 200), TRUE, 700 + i,
                        WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        panes[i].EnableDocking(CBRS_ALIGN_ANY);
    }
    frame->GetDockManager()->DockControlBar(&panes[0]);
    panes[1].AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN);
    ASSERT_TRUE(panes[0].GetParentTabbedBar());
    // The bar that holds both tabs is floated, not a single pane, so the two share one floating
    // window. Converting that window has to turn each of them into a document of its own, in the
    // order of their tabs.
    panes[0].GetParentTabbedBar()->FloatControlBar(CRect(300, 300, 450, 500), ZYN_DOCK_UNKNOWN);
    test::Settle();
    ASSERT_TRUE(panes[0].GetParentMiniFrame());
    panes[0].GetParentMiniFrame()->ConvertToTabbedDocument();
    test::Settle();
    EXPECT_EQ(Groups(), "Ann Notes Links");
    EXPECT_TRUE(panes[1].IsWindowVisible());
    for (CZynDockingControlBar& pane : panes) {
        pane.OnMDITabbedChange(FALSE);
        test::Settle();
        EXPECT_TRUE(pane.IsWindowVisible());
    }
    EXPECT_EQ(Groups(), "Ann");
}

TEST_F(ZynMDIFrameWndTest, ADocumentThatADialogOpensHasTheFocusAlsoWhenAPaneHadItBefore)
{
    Write(u"Ann");
    CZynDockingControlBar pane;
    pane.Create(u"Notes", frame, CRect(0, 0, 150, 200), TRUE, 700, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    pane.DockToFrameWindow(CBRS_ALIGN_LEFT);
    pane.SetFocus();
    // Runs while the message box below is open. The box remembers that the pane had the focus and
    // would give it back on closing, so the letter that was opened meanwhile has to win.
    test::Later([&] {
        Write(u"Bob");
        test::Key(VK_ESCAPE);
    });
    AfxMessageBox(u"Which letter?");
    EXPECT_TRUE(::IsChild(frame->MDIGetActive()->m_hWnd, ::GetFocus()));
    EXPECT_EQ(Active(), "Bob");
    pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, APaneThatIsADocumentIsOneAfterTheNextStart)
{
    for (const bool withDocuments : {false, true}) {
        CZynDockingControlBar pane, upper;
        // Needed before and after the restart, as the panes' objects live on while their windows
        // go with the old frame. The pane is docked after the one above it.
        const auto start = [&] {
            frame->EnablePanesAsDocuments();
            frame->EnableMDITabbedGroups();
            frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
            pane.Create(u"Notes", frame, CRect(0, 0, 150, 200), TRUE, 700, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
            pane.EnableDocking(CBRS_ALIGN_ANY);
            upper.Create(u"Tasks", frame, CRect(0, 0, 150, 200), TRUE, 701, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
            for (CZynDockingControlBar* each : {&upper, &pane})
                frame->GetDockManager()->DockControlBar(each);
            test::Settle();
        };
        start();
        Write(u"Ann");
        pane.DockToControlBar(&upper, CBRS_ALIGN_BOTTOM);
        pane.OnMDITabbedChange(TRUE);
        frame->GetFrameSupport()->SaveDockState(u"SOFTWARE\\Test\\");
        ASSERT_TRUE(frame->SaveMDIState());
        Restart();
        start();
        ASSERT_TRUE(frame->GetFrameSupport()->LoadDockState(u"SOFTWARE\\Test\\"));
        frame->GetFrameSupport()->ApplyDockState();
        // The bars' state alone has to bring the pane back as a document, which gives "Notes".
        // With the documents' state as well it is "Ann Notes", and the pane must not appear twice.
        if (withDocuments) {
            EXPECT_TRUE(frame->LoadMDIState());
        }
        test::Settle();
        EXPECT_EQ(Groups(), withDocuments ? "Ann Notes" : "Notes");
        EXPECT_TRUE(pane.IsWindowVisible());
        pane.OnMDITabbedChange(FALSE);
        test::Settle();
        EXPECT_TRUE(pane.IsWindowVisible());
        // The pane had been docked below the other one before it became a document. Sharing the
        // divider with it shows that this place was stored too, and not just the side of the
        // frame.
        EXPECT_EQ(pane.GetDefaultSlider(), upper.GetDefaultSlider()) << "it stood below the other one";
        Client().CloseChildren();
        pane.DestroyWindow();
        upper.DestroyWindow();
    }
}

TEST_F(ZynMDIFrameWndTest, APaneWhoseDocumentIsClosedIsADocumentWhenItIsShownAgain)
{
    CZynDockingControlBar pane;
    const auto start = [&] {
        frame->EnablePanesAsDocuments();
        frame->EnableMDITabbedGroups();
        DockNotes(pane);
        Write(u"Ann");
    };
    start();
    pane.OnMDITabbedChange(TRUE);
    for (int i = 0; i < 2; i++) {
        frame->MDIGetActive()->SendMessage(WM_CLOSE);
        test::Settle();
        EXPECT_EQ(Groups(), "Ann");
        EXPECT_FALSE(pane.IsVisible());
        // The first round shows the pane again and checks that it returns as a document. The
        // second leaves after closing it, so that the state below is stored with the pane closed.
        if (i == 1)
            break;
        pane.ShowControlBar(TRUE, FALSE, TRUE);
        EXPECT_EQ(Groups(), "Ann Notes");
        // Leads away to Ann, so that showing a pane that is already open has to bring it to the
        // front.
        frame->MDINext();
        pane.ShowControlBar(TRUE, FALSE, TRUE);
        EXPECT_EQ(Active(), "Notes");
    }
    pane.ShowControlBar(FALSE, FALSE, FALSE);
    frame->GetFrameSupport()->SaveDockState(u"SOFTWARE\\Test\\");
    Restart();
    start();
    ASSERT_TRUE(frame->GetFrameSupport()->LoadDockState(u"SOFTWARE\\Test\\"));
    frame->GetFrameSupport()->ApplyDockState();
    EXPECT_FALSE(pane.IsVisible());
    // The pane was stored hidden, but also as a document. Showing it after the restart therefore
    // opens a tab and doesn't dock it.
    pane.ShowControlBar(TRUE, FALSE, TRUE);
    EXPECT_EQ(Groups(), "Ann Notes");
    frame->MDIGetActive()->SendMessage(WM_CLOSE);
    pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, APaneAmongTheDocumentsHasTheTitleThatItsProgramGivesIt)
{
    frame->EnableMDITabbedGroups();
    CZynDockingControlBar pane;
    pane.Create(u"Errors", frame, CRect(0, 0, 150, 200), TRUE, 700, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    pane.OnMDITabbedChange(TRUE);
    const auto expectTitle = [&](LPCTSTR title) {
        EXPECT_EQ(Client().GetGroups()[0]->GetTabLabel(0), title);
        // The std::string is made from the UTF-16 characters one by one, which is right for the
        // plain ASCII titles used here and for no others. The frame shows the pane's title as it
        // would a document's, as in "Errors - Letters".
        EXPECT_EQ(Name(frame), std::string(title, title + CString(title).GetLength()) + " - Letters");
    };
    expectTitle(u"Errors");
    pane.SetWindowText(u"Errors (3)");
    expectTitle(u"Errors (3)");
    // Knows a single text and returns null for all others, which leaves them as they are. The
    // manager is shared by the whole program, so the translator is taken out again at the end.
    GetUILanguageManager()->SetTranslator([](const CString& text, int, void*, BOOL, BOOL*) -> LPCTSTR {
        return text == u"Errors (3)" ? u"Fehler" : nullptr;
    });
    frame->MDIGetActive()->SendMessage(ZYLM_AFTER_CHANGE_UI_LANGUAGE);
    expectTitle(u"Fehler");
    GetUILanguageManager()->SetTranslator(nullptr);
    pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, APaneThatIsHiddenAndShownInOneCommandIsThere)
{
    frame->EnableMDITabbedGroups();
    CZynDockingControlBar pane;
    DockNotes(pane);
    Write(u"Ann");
    pane.OnMDITabbedChange(TRUE);
    frame->GetFrameSupport()->SaveDockState(u"SOFTWARE\\Test\\");
    for (const bool isByLayout : {false, true}) {
        // Nothing settles between hiding and showing. The closing of the document window may still
        // be pending when the pane is wanted again, and must not take it away afterwards.
        pane.ShowControlBar(FALSE, FALSE, FALSE);
        EXPECT_FALSE(pane.IsVisible());
        if (isByLayout) {
            ASSERT_TRUE(frame->GetFrameSupport()->LoadDockState(u"SOFTWARE\\Test\\"));
            frame->GetFrameSupport()->ApplyDockState();
        } else {
            pane.ShowControlBar(TRUE, FALSE, TRUE);
        }
        test::Settle();
        EXPECT_EQ(Groups(), "Ann Notes");
        EXPECT_TRUE(pane.IsVisible());
    }
    pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, ALayoutTakesBackAPaneThatHasBecomeADocument)
{
    frame->EnablePanesAsDocuments();
    frame->EnableMDITabbedGroups();
    CZynDockingControlBar pane;
    DockNotes(pane);
    Write(u"Ann");
    frame->GetFrameSupport()->SaveDockState(u"SOFTWARE\\Test\\");
    CRect before, after;
    pane.GetWindowRect(before);
    // The layout was stored while the pane was docked. It has to put the pane back in the same
    // rectangle whether its document is still open or was closed before the layout is loaded.
    for (const bool isClosed : {false, true}) {
        pane.OnMDITabbedChange(TRUE);
        if (isClosed)
            frame->MDIGetActive()->SendMessage(WM_CLOSE);
        ASSERT_TRUE(frame->GetFrameSupport()->LoadDockState(u"SOFTWARE\\Test\\"));
        frame->GetFrameSupport()->ApplyDockState();
        test::Settle();
        EXPECT_EQ(Groups(), "Ann");
        EXPECT_TRUE(pane.IsWindowVisible());
        pane.GetWindowRect(after);
        EXPECT_EQ(after, before);
    }

    // The way there leaves the user in the letter that he writes, or in the pane.
    pane.OnMDITabbedChange(TRUE);
    frame->GetFrameSupport()->SaveDockState(u"SOFTWARE\\Test2\\");
    frame->MDINext();
    // Changes between the layout with the docked pane and the one where it is a document. In the
    // first round Ann stays active both times. In the second the pane gets the focus after the
    // first layout, so the second layout, which makes it a document, has to leave "Notes" active.
    for (const bool isInPane : {false, true})
        for (LPCTSTR layout : {u"SOFTWARE\\Test\\", u"SOFTWARE\\Test2\\"}) {
            ASSERT_TRUE(frame->GetFrameSupport()->LoadDockState(layout));
            frame->GetFrameSupport()->ApplyDockState();
            test::Settle();
            EXPECT_EQ(Active(), isInPane && pane.IsMDITabbed() ? "Notes" : "Ann");
            if (isInPane)
                pane.SetFocus();
        }
    EXPECT_TRUE(pane.IsMDITabbed());

    // One that the layout doesn't know stays a document.
    CZynDockingControlBar fresh;
    fresh.Create(u"Fresh", frame, CRect(0, 0, 150, 200), TRUE, 701, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    fresh.EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->DockControlBar(&fresh);
    fresh.OnMDITabbedChange(TRUE);
    // The layout was stored before this pane existed. The first round finds it open and closes it
    // at the end, the second finds it closed, and in both it has to stay what it was.
    for (const bool isOpen : {true, false}) {
        ASSERT_TRUE(frame->GetFrameSupport()->LoadDockState(u"SOFTWARE\\Test\\"));
        frame->GetFrameSupport()->ApplyDockState();
        test::Settle();
        EXPECT_TRUE(fresh.IsMDITabbed());
        EXPECT_EQ(fresh.IsWindowVisible() != FALSE, isOpen);
        EXPECT_EQ(Groups(), isOpen ? "Ann Fresh" : "Ann");
        if (isOpen)
            fresh.GetParentFrame()->SendMessage(WM_CLOSE);
    }
    fresh.DestroyWindow();
    pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, ALayoutTakesBackAPageThatHasBecomeADocument)
{
    frame->EnablePanesAsDocuments();
    frame->EnableMDITabbedGroups();
    CZynTabbedControlBar tabs;
    CZynDockingControlBar pages[2];
    const CRect place(0, 0, 150, 200);
    tabs.Create(u"Pages", frame, place, TRUE, 700, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    frame->GetDockManager()->DockControlBar(&tabs);
    for (CZynDockingControlBar& page : pages) {
        // The distance from the start of the array gives the pages the ids 701 and 702. The ids
        // must differ, as a stored layout finds its bars by them.
        page.Create(u"Page", frame, place, TRUE, UINT(701 + (&page - pages)), WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        tabs.AddTab(&page);
    }
    frame->GetFrameSupport()->SaveDockState(u"SOFTWARE\\Test\\");
    pages[0].OnMDITabbedChange(TRUE);
    ASSERT_TRUE(pages[0].IsMDITabbed() && frame->GetFrameSupport()->LoadDockState(u"SOFTWARE\\Test\\"));
    frame->GetFrameSupport()->ApplyDockState();
    test::Settle();
    EXPECT_FALSE(pages[0].IsMDITabbed());
    // The page has to return into the bar that held it, not to some place of its own in the frame.
    EXPECT_EQ(pages[0].GetParentTabbedBar(), &tabs);
    tabs.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, TheDocumentsGetTheRoomOfAPaneThatALayoutHides)
{
    frame->EnablePanesAsDocuments();
    frame->EnableMDITabbedGroups();
    CZynDockingControlBar pane;
    DockNotes(pane, CBRS_RIGHT);
    pane.OnMDITabbedChange(TRUE);
    frame->MDIGetActive()->SendMessage(WM_CLOSE);
    CRect before, after;
    frame->GetClientArea().GetWindowRect(before);
    // Stored while the pane is a closed document and the letters have the whole width. The pane is
    // then docked, which takes room from them, and loading has to hide it and give that room back.
    frame->GetFrameSupport()->SaveDockState(u"SOFTWARE\\Test\\");
    pane.ShowControlBar(TRUE, FALSE, FALSE);
    pane.OnMDITabbedChange(FALSE);
    ASSERT_TRUE(frame->GetFrameSupport()->LoadDockState(u"SOFTWARE\\Test\\"));
    frame->GetFrameSupport()->ApplyDockState();
    test::Settle();
    frame->GetClientArea().GetWindowRect(after);
    EXPECT_EQ(after, before);
    pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, WhoComesBackWritesIntoThePaneThatHeSees)
{
    frame->EnablePanesAsDocuments();
    frame->EnableMDITabbedGroups();
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    CZynDockingControlBar panes[2];
    for (int i : {0, 1}) {
        panes[i].Create(u"Pane", frame, CRect(0, 0, 150, 200), TRUE, UINT(700 + i), WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        panes[i].EnableDocking(CBRS_ALIGN_ANY);
        frame->GetDockManager()->DockControlBar(&panes[i]);
        panes[i].OnMDITabbedChange(TRUE);
        if (i == 0)
            frame->MDIGetActive()->SendMessage(WM_CLOSE);
    }
    panes[1].SetFocus();
    frame->ShowWindow(SW_MINIMIZE);
    // The first pane is shown while the frame is minimized and becomes the active document. On
    // restoring, the focus must go there and not to the second pane, which had it when the frame
    // was minimized and now lies behind.
    panes[0].ShowControlBar(TRUE, FALSE, FALSE);
    frame->ShowWindow(SW_RESTORE);
    test::Settle();
    EXPECT_EQ(frame->MDIGetActive(), panes[0].GetParentFrame());
    EXPECT_EQ(CWnd::GetFocus(), &panes[0]);
    for (CZynDockingControlBar& pane : panes)
        pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, WhoWasInAPaneThatALayoutHidesGoesOnInTheDocument)
{
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    CZynDockingControlBar panes[3];
    for (int i = 0; i < 3; ++i) {
        panes[i].Create(u"Pane", frame, CRect(0, 0, 150, 200), TRUE, UINT(700 + i), WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        panes[i].EnableDocking(CBRS_ALIGN_ANY);
        frame->GetDockManager()->DockControlBar(&panes[i]);
    }
    panes[2].AttachToTabWnd(&panes[1], ZYN_DOCK_UNKNOWN, TRUE);
    LetterFrame* letter = Write(u"Ann");
    panes[0].ShowControlBar(FALSE, FALSE, FALSE);
    frame->GetFrameSupport()->SaveDockState(u"SOFTWARE\\Test\\");
    // Turns the stored layout round: the pane that was hidden is shown and the two tabbed ones are
    // hidden. Loading then hides exactly the pane in which the user is, so the focus has to go to
    // the letter.
    for (int i = 2; i >= 0; --i)
        panes[i].ShowControlBar(i == 0, FALSE, FALSE);
    panes[0].SetFocus();
    ASSERT_TRUE(frame->GetFrameSupport()->LoadDockState(u"SOFTWARE\\Test\\"));
    frame->GetFrameSupport()->ApplyDockState();
    test::Settle();
    EXPECT_TRUE(panes[2].IsWindowVisible());
    EXPECT_EQ(CWnd::GetFocus(), letter->GetActiveView());

    // Who is in another window stays there.
    auto* other = new CZynFrameWnd;
    other->Create(nullptr, u"Other", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 300, 200));
    for (int i = 2; i >= 0; --i)
        panes[i].ShowControlBar(i == 0, FALSE, FALSE);
    other->SetFocus();
    ASSERT_TRUE(frame->GetFrameSupport()->LoadDockState(u"SOFTWARE\\Test\\"));
    frame->GetFrameSupport()->ApplyDockState();
    test::Settle();
    EXPECT_EQ(CWnd::GetFocus(), other);
    other->DestroyWindow();
    for (CZynDockingControlBar& pane : panes)
        pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, AFloatingBarComesAndGoesWithItsDocument)
{
    LetterFrame* ann = Write(u"Ann");
    ann->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    auto bar = std::make_unique<CZynToolBar>();
    bar->Create(ann, WS_CHILD | WS_VISIBLE | CBRS_TOP, 700);
    bar->InsertButton(CZynToolbarButton(1, -1, u"Text"));
    bar->EnableDocking(CBRS_ALIGN_ANY);
    ann->GetDockManager()->DockControlBar(bar.get());
    bar->FloatControlBar(CRect(300, 300, 400, 350), ZYN_DOCK_UNKNOWN);
    // Keeps the handle of the floating window, because the bar can't be asked for it once the
    // document has closed. The window hides when Bob comes to the front, returns with Ann and is
    // destroyed with her.
    const HWND mini = AfxGetSafeHwnd(bar->GetParentMiniFrame());
    ASSERT_TRUE(mini);
    EXPECT_EQ(ann->GetDockManager()->FindBarById(700, TRUE), bar.get());
    EXPECT_FALSE(frame->GetDockManager()->FindBarById(700, TRUE)); // it belongs to the document
    LetterFrame* bob = Write(u"Bob");
    EXPECT_FALSE(::IsWindowVisible(mini));
    frame->MDIActivate(ann);
    EXPECT_TRUE(::IsWindowVisible(mini));
    bob->SendMessage(WM_CLOSE);
    EXPECT_TRUE(::IsWindowVisible(mini));
    ann->SendMessage(WM_CLOSE);
    EXPECT_FALSE(::IsWindow(mini));
    test::Settle();
}

TEST_F(ZynMDIFrameWndTest, ADocumentThatGetsItsNameWhileTheProgramClosesComesBack)
{
    frame->EnableMDITabbedGroups();
    frame->m_bSaveDocuments = TRUE;
    Write(u"Ann");
    // This letter has no name until it is saved on closing, when it becomes Bob. The list of open
    // documents must therefore be written after the question, or it would hold an entry that can't
    // be opened again.
    static_cast<LetterDocument*>(Write(u"")->GetActiveDocument())->m_strSaveAs = u"Bob";
    Restart();
    ASSERT_TRUE(frame->LoadMDIState());
    test::Settle();
    EXPECT_EQ(Groups(), "Ann Bob");
}

TEST_F(ZynMDIFrameWndTest, NoTabStaysOfADocumentThatGoesWhileTheUserIsAskedForAnother)
{
    frame->EnableMDITabbedGroups();
    CDocument* ann = Write(u"Ann")->GetActiveDocument();
    auto* bob = static_cast<LetterDocument*>(Write(u"Bob")->GetActiveDocument());
    bob->m_bMayClose = FALSE;
    // While Bob is asked whether he may close, Ann goes away altogether. Bob then refuses, so the
    // frame stays, and the one tab that is left has to be his.
    bob->m_whenAsked = [&] { ann->OnCloseDocument(); };
    frame->SendMessage(WM_CLOSE);
    EXPECT_EQ(Client().GetGroups()[0]->GetRealTabsNum(), 1);
}

TEST_F(ZynMDIFrameWndTest, GroupsWithoutDocumentsLeaveNoWindowsBehind)
{
    frame->EnableMDITabbedGroups();
    size_t windows = 0;
    for (int i = 0; i < 4; ++i) {
        Write(u"Ann")->SendMessage(WM_CLOSE);
        test::Settle();
        frame->GetClientArea().SendMessage(WM_IDLEUPDATECMDUI);
        // The count is taken in the first round only and kept in the later ones. Windows that are
        // made once and reused are thus part of it, while a window left behind in each round would
        // raise the final count.
        windows = i ? windows : platform::Windows().Count();
    }
    EXPECT_EQ(platform::Windows().Count(), windows);
}

TEST_F(ZynMDIFrameWndTest, ATornOffFrameAsksForADocumentThatFillsSeveralOfItsWindows)
{
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    auto* letter = static_cast<LetterDocument*>(bob->GetActiveDocument());
    // Opens a second window for the same letter through the template. InitialUpdateFrame has to
    // follow, as it gives the new view its first update and shows the frame.
    auto* second = static_cast<CMDIChildWnd*>(letters->CreateNewFrame(letter, bob));
    letters->InitialUpdateFrame(second, letter);
    CZynMDIFrameWnd* detached = frame->DetachChild(bob, CRect(950, 100, 1350, 500));
    ASSERT_TRUE(detached);
    ASSERT_TRUE(detached->AttachChild(second));
    test::Settle();
    // Both windows of the letter stand in the torn-off frame, so closing that frame would close
    // the document. It has to ask, although neither window by itself is the last one of the
    // letter.
    letter->m_bMayClose = FALSE;
    const HWND window = detached->m_hWnd;
    detached->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_TRUE(::IsWindow(window));

    ASSERT_TRUE(frame->AttachChild(second)); // where it stays
    // With one window back in the main frame the letter stays open anyway. The frame now closes
    // without asking, even though the letter would still refuse.
    detached->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_FALSE(::IsWindow(window));
    EXPECT_EQ(second->GetActiveDocument(), letter);
}

TEST_F(ZynMDIFrameWndTest, WhatIsWrittenInACellIsStoredBeforeAWindowCloses)
{
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    // The refusal keeps the windows open through all the attempts to close that follow, so the
    // cell can be looked at after each of them.
    static_cast<LetterDocument*>(bob->GetActiveDocument())->m_bMayClose = FALSE;
    CZynGridCtrl grid;
    ASSERT_TRUE(grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), bob->GetActiveView(), 7));
    grid.InsertColumn(0, u"To", 100);
    grid.AddRow(grid.CreateRow(1));
    grid.AdjustLayout();
    // Clicks into the cell, which opens its editor, and sets the text without leaving it. Nothing
    // is stored until something ends the editing. A failed ASSERT leaves only this lambda, and the
    // test goes on behind the call.
    const auto write = [&](LPCTSTR text) {
        const CPoint cell = grid.GetRow(0)->GetItem(0)->GetRect().CenterPoint();
        test::Click(grid.m_hWnd, cell.x, cell.y);
        ASSERT_TRUE(grid.IsEditing());
        grid.GetRow(0)->GetItem(0)->GetInPlaceWnd()->SetWindowText(text);
    };
    const auto stored = [&] { return std::u16string(grid.GetRow(0)->GetItem(0)->GetLabel()); };
    write(u"one");
    bob->SendMessage(WM_CLOSE);
    EXPECT_EQ(stored(), u"one");
    write(u"two");
    frame->SendMessage(WM_CLOSE);
    EXPECT_EQ(stored(), u"two");
    EXPECT_EQ(::GetFocus(), grid.m_hWnd);
    CWnd palette; // floats over the frame
    ASSERT_TRUE(palette.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(900, 500, 1200, 700),
                                 CWnd::FromHandle(frame->m_hWnd), 0));
    grid.SetParent(&palette);
    write(u"beside it");
    frame->SendMessage(WM_CLOSE);
    EXPECT_EQ(stored(), u"beside it");
    // The grid returns to the letter before the palette is destroyed, as a window takes its
    // children with it.
    grid.SetParent(bob->GetActiveView());
    palette.DestroyWindow();
    for (auto [command, text] : {std::pair(ID_FILE_CLOSE, u"before a command"), {ID_FILE_MRU_FILE1, u"and another"}}) {
        write(text);
        frame->SendMessage(WM_COMMAND, WPARAM(command));
        EXPECT_EQ(stored(), text);
        EXPECT_EQ(::GetFocus(), grid.m_hWnd);
    }
    write(u"before logging out");
    // Zero is the answer that refuses to end the session, since the letter may not close. The cell
    // is stored all the same, before the question is put.
    EXPECT_FALSE(frame->SendMessage(WM_QUERYENDSESSION));
    EXPECT_EQ(stored(), u"before logging out");
    EXPECT_EQ(::GetFocus(), grid.m_hWnd);
    CZynMDIFrameWnd* detached = frame->DetachChild(bob, CRect(950, 100, 1350, 500));
    ASSERT_TRUE(detached);
    test::Settle();
    write(u"three");
    detached->SendMessage(WM_CLOSE);
    EXPECT_EQ(stored(), u"three");
    grid.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, ATextThatItsCellRefusesKeepsTheWindowOnce)
{
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    auto& letter = static_cast<LetterDocument&>(*bob->GetActiveDocument());
    letter.m_bMayClose = FALSE;
    CZynGridCtrl grid;
    ASSERT_TRUE(grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), bob->GetActiveView(), 7));
    grid.InsertColumn(0, u"Pages", 100);
    grid.AddRow(grid.CreateRow(1));
    grid.AdjustLayout();
    CZynGridItem* item = grid.GetRow(0)->GetItem(0);
    item->SetValue(COleVariant(LONG(7)));
    const auto write = [&](LPCTSTR text) {
        if (!grid.IsEditing()) {
            const CPoint cell = item->GetRect().CenterPoint();
            test::Click(grid.m_hWnd, cell.x, cell.y);
        }
        ASSERT_TRUE(grid.IsEditing());
        item->GetInPlaceWnd()->SetWindowText(text);
    };
    // Tells whether the closing got as far as the letter. It clears the mark first, so an earlier
    // question doesn't count.
    const auto isAsked = [&](CWnd* window, UINT message, WPARAM command = 0) {
        letter.m_pAskedOver = nullptr;
        window->SendMessage(message, command);
        return letter.m_pAskedOver != nullptr;
    };
    // The first attempt stops at the cell, which keeps its text and the focus, and the letter
    // isn't asked. The second attempt with the same text goes past the cell to the letter, so a
    // text that nobody can correct doesn't hold the window for ever.
    const auto staysOnce = [&](LPCTSTR text, CWnd* window, UINT message, WPARAM command = 0) {
        write(text);
        EXPECT_FALSE(isAsked(window, message, command));
        ASSERT_TRUE(grid.IsEditing());
        EXPECT_EQ(::GetFocus(), item->GetInPlaceWnd()->m_hWnd);
        EXPECT_TRUE(isAsked(window, message, command)) << "nobody is locked in";
    };
    staysOnce(u"1a", bob, WM_CLOSE);
    staysOnce(u"2a", frame, WM_SYSCOMMAND, SC_CLOSE);
    staysOnce(u"3a", frame, WM_COMMAND, ID_FILE_CLOSE);
    // The letter is asked at the very first attempt here, unlike in the cases above.
    write(u"4a");
    EXPECT_TRUE(isAsked(frame, WM_QUERYENDSESSION)) << "logging out doesn't wait for cells";
    CZynMDIFrameWnd* detached = frame->DetachChild(bob, CRect(950, 100, 1350, 500));
    ASSERT_TRUE(detached);
    test::Settle();
    staysOnce(u"5a", detached, WM_CLOSE);
    write(u"8");
    EXPECT_TRUE(isAsked(detached, WM_CLOSE));
    EXPECT_EQ(std::u16string(item->GetLabel()), u"8");
    grid.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, WhoLooksIntoAnotherDocumentGoesOnTyping)
{
    frame->EnableMDITabbedGroups();
    LetterFrame* ann = Write(u"Ann");
    CZynDurationCtrl way;
    way.SetFields(FALSE, TRUE, FALSE);
    ASSERT_TRUE(way.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 150, 20), ann->GetActiveView(), 7));
    way.SetFocus();
    test::Key('0');
    Write(u"Bob");
    frame->ActivateChild(ann);
    way.SetFocus();
    for (int key : {'2', '1', '5'})
        test::Key(key);
    // The 0 was typed before the look at Bob, the 2, 1 and 5 after it. Together they read 02:15,
    // which is 2 * 60 + 15 = 135 minutes. Had the field begun anew, the digits would have fallen
    // into other places.
    EXPECT_EQ(way.GetValue().GetTotalMinutes(), 2 * 60 + 15);
    way.DestroyWindow();

    CZynGridCtrl grid;
    ASSERT_TRUE(grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), ann->GetActiveView(), 7));
    grid.InsertColumn(0, u"Result", 100);
    grid.AddRow(grid.CreateRow(1));
    grid.AdjustLayout();
    grid.SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
    grid.SetFocus();
    test::Type(u"4");
    LetterFrame* cleo = Write(u"Cleo");
    // Leaves the letter once by activating another document and twice by Ctrl+Tab. Each return
    // adds a 2 behind what was there, so "4" grows to "4222". This loop variable hides the
    // duration field of the same name.
    for (int way : {0, 1, 2}) {
        frame->ActivateChild(ann);
        grid.SetFocus();
        test::Settle();
        test::Type(u"2");
        if (way == 0)
            frame->ActivateChild(cleo);
        else
            test::Key({VK_CONTROL, VK_TAB});
    }
    frame->ActivateChild(ann);
    EXPECT_EQ(std::u16string(grid.GetRow(0)->GetItem(0)->GetLabel()), u"4222");

    // Between a document and what stands beside it, he leaves a cell himself.
    CEdit notes, text;
    notes.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), frame, 8);
    text.Create(WS_CHILD | WS_VISIBLE, CRect(300, 0, 350, 20), ann->GetActiveView(), 9);
    for (CEdit* other : {&notes, &text}) {
        // The grid is placed on the other side from the field: in the letter when the field stands
        // in the frame, in the frame when the field stands in the letter. Either way the user
        // leaves the cell by his own choice, so it must not open again when he returns.
        grid.SetParent(other == &notes ? text.GetParent() : frame);
        grid.SetFocus();
        test::Type(u"4");
        other->SetFocus();
        test::Settle();
        grid.SetFocus();
        test::Settle();
        EXPECT_FALSE(grid.IsEditing());
    }
    grid.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, WhoComesBackFromAnotherFieldOrADocumentBeginsAnew)
{
    CWnd* document = Write(u"Ann")->GetActiveView();
    CEdit name;
    CZynDateTimeCtrl date;
    CZynMaskEdit number;
    CZynDurationCtrl way;
    way.SetFields(FALSE, TRUE, FALSE);
    name.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 150, 20), frame, 8);
    date.Create(u"", WS_CHILD | WS_VISIBLE, CRect(0, 20, 150, 40), frame, 9);
    number.Create(WS_CHILD | WS_VISIBLE, CRect(0, 40, 150, 60), frame, 10);
    way.Create(WS_CHILD | WS_VISIBLE, CRect(0, 60, 150, 80), frame, 11);
    date.SetDateTime(COleDateTime(2026, 1, 1, 0, 0, 0));
    number.SetMask(u"DDDD", u"____", u'_');
    for (const BOOL intoDocument : {TRUE, FALSE}) { // or another program, and then the field before
        // Types into a field and then leaves it, either for the document or for no window at all,
        // as when another program takes over, followed by the name field. Each second call has to
        // start the field from its beginning.
        const auto type = [&](CWnd& field, std::u16string_view digits) {
            field.SetFocus();
            test::Type(digits);
            ::SetFocus(intoDocument ? document->m_hWnd : nullptr);
            if (!intoDocument)
                name.SetFocus();
        };
        type(date, u"12");
        type(date, u"03");
        // The second entry is taken for the month again. If the typing had gone on where it
        // stopped, the 03 would have gone to the next part and the month would still be 12.
        EXPECT_EQ(COleDateTime(date.GetDateTime()).GetMonth(), 3);
        type(number, u"12");
        type(number, u"3");
        EXPECT_EQ(number.GetInputValue(FALSE), u"3");
        type(way, u"1");
        type(way, u"2");
        // The 2 replaces the 1 as the hour and gives 120 minutes. Going on behind the 1 would have
        // made it 12 hours.
        EXPECT_EQ(way.GetValue().GetTotalMinutes(), 2 * 60);
    }
}

TEST_F(ZynMDIFrameWndTest, WhoSavesGoesOnTypingInHisCell)
{
    CZynGridCtrl grid;
    ASSERT_TRUE(grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), frame, 7));
    grid.InsertColumn(0, u"Result", 100);
    // One cell starts empty, the other with the number 1, so that both a text and a number are
    // tried as the value before.
    for (const COleVariant& before : {COleVariant(u""), COleVariant(LONG(1))}) {
        grid.RemoveAll();
        grid.AddRow(grid.CreateRow(1));
        grid.GetRow(0)->GetItem(0)->SetValue(before);
        grid.AdjustLayout();
        grid.SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
        grid.SetFocus();
        // Saving after the 4 stores the cell, yet the 2 that follows has to be added to it and not
        // replace it. Escape then finds "42" already saved and must not go back to an earlier
        // value.
        for (const CString typed : {u"4", u"2"}) {
            test::Type(typed.GetString());
            frame->SendMessage(WM_COMMAND, ID_FILE_SAVE);
            test::Settle();
        }
        test::Key(VK_ESCAPE);
        EXPECT_EQ(std::u16string(grid.GetRow(0)->GetItem(0)->FormatItem()), u"42") << "as it was saved";
    }
    grid.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, WhatIsWrittenBesideADocumentIsStoredBeforeTheNextOneIsActive)
{
    struct Grid : CZynGridCtrl {
        // Notes which document is active at the moment when the cell is stored. A program that
        // writes the value into the active document would otherwise put it into the wrong one.
        void OnItemChanged(CZynGridItem*, int, int) override { changed = GetTopLevelFrame()->GetActiveFrame(); }
        CFrameWnd* changed = nullptr;
    } grid;
    frame->EnableMDITabbedGroups();
    LetterFrame* ann = Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    ASSERT_TRUE(grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), frame, 7));
    grid.InsertColumn(0, u"To", 100);
    grid.AddRow(grid.CreateRow(1));
    grid.AdjustLayout();
    CZynGridItem* item = grid.GetRow(0)->GetItem(0);
    grid.SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
    ASSERT_TRUE(grid.EditItem(item->GetRow()));
    item->GetInPlaceWnd()->SetWindowText(u"Bob");
    // The cell stands beside the letters and was filled in while Bob was active. It has to be
    // stored before Ann takes over, so the note says Bob although Ann has the focus afterwards.
    frame->ActivateChild(ann);
    EXPECT_EQ(grid.changed, bob);
    EXPECT_TRUE(::IsChild(ann->m_hWnd, ::GetFocus()));

    grid.SetFocus();
    ASSERT_TRUE(grid.EditItem(item->GetRow()));
    item->GetInPlaceWnd()->SetWindowText(u"Ann");
    test::Key({VK_CONTROL, VK_TAB});
    EXPECT_EQ(grid.changed, ann);
    EXPECT_EQ(frame->GetActiveFrame(), bob) << "and what is typed now would land in the wrong one";
    frame->ActivateChild(ann);
    grid.DestroyWindow();

    struct Field : CEdit {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // Looks at the active document before the base class handles the message, thus at the
            // moment when the field is left.
            if (message == WM_KILLFOCUS)
                left = GetTopLevelFrame()->GetActiveFrame();
            return CEdit::WindowProc(message, wParam, lParam);
        }
        CFrameWnd* left = nullptr;
    } field;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), frame, 8);
    field.SetFocus();
    const LetterFrame* cleo = Write(u"Cleo");
    EXPECT_EQ(field.left, ann);
    field.SetFocus();
    // Closes Cleo by key while the field has the focus. The field has to be left while Cleo is
    // still the active document, so that its text goes to her.
    test::Key({VK_CONTROL, VK_F4});
    EXPECT_EQ(field.left, cleo);

    ann->MDIActivate();
    field.SetParent(ann->GetActiveView());
    field.SetFocus();
    // The field now stands in Ann, who is active, and Bob closes behind her. The pointer has to
    // stay null, as the user's field must not lose the focus even for a moment.
    field.left = nullptr;
    bob->SendMessage(WM_CLOSE);
    EXPECT_FALSE(field.left) << "the user is disturbed in another document";
    field.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, WhoWorksBesideADocumentGoesOnThereWhenItCloses)
{
    frame->EnableMDITabbedGroups();
    Write(u"Ann");
    CZynDockingControlBar pane;
    pane.Create(u"Files", frame, CRect(0, 0, 150, 200), TRUE, 700, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    CEdit field;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), frame, 8);
    CListBox files;
    files.Create(WS_CHILD | WS_VISIBLE, CRect(0, 20, 50, 90), &pane, 9);
    // One field stands directly in the frame, the other in a docked pane. When the document closes
    // by a call of the program, Ann becomes active, but the focus has to stay in the field.
    for (CWnd* beside : {static_cast<CWnd*>(&field), static_cast<CWnd*>(&files)}) {
        CDocument* bob = Write(u"Bob")->GetActiveDocument();
        beside->SetFocus();
        bob->OnCloseDocument();
        EXPECT_EQ(Active(), "Ann");
        EXPECT_EQ(::GetFocus(), beside->m_hWnd);
    }
    field.DestroyWindow();
    pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, WhoWritesBesideADocumentGoesOnThereWhenItsTabWontClose)
{
    CZynMdiTabSettings settings;
    settings.m_bActiveTabCloseButton = TRUE;
    frame->EnableMDITabbedGroups(TRUE, settings);
    LetterFrame* ann = Write(u"Ann");
    static_cast<LetterDocument*>(ann->GetActiveDocument())->m_bMayClose = FALSE;
    CEdit field;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), frame, 8);
    CZynTabWnd& tabs = *ann->GetTabGroup();
    // Puts the focus into the field beside the letters before each click. On the cross the letter
    // refuses to close and the focus returns to the field, whereas a click on the tab itself leads
    // into the letter.
    const auto click = [&](CPoint point) {
        field.SetFocus();
        test::Click(tabs.m_hWnd, point.x, point.y);
    };
    click(tabs.GetTab(0)->m_rectClose.CenterPoint());
    EXPECT_EQ(::GetFocus(), field.m_hWnd);
    click(TabCenter(tabs, ann));
    EXPECT_TRUE(::IsChild(ann->m_hWnd, ::GetFocus()));
    field.DestroyWindow();

    CZynRibbonBar ribbon;
    ASSERT_TRUE(ribbon.Create(frame));
    // The ribbon takes room at the top and moves the tabs down, so the place of the cross is read
    // again after the layout.
    frame->RecalcLayout();
    ribbon.SetFocus(); // as Alt does
    const CPoint close = tabs.GetTab(0)->m_rectClose.CenterPoint();
    test::Click(tabs.m_hWnd, close.x, close.y);
    // The ribbon had the focus by a key and not because somebody was writing in it. So here the
    // refused close leads into the letter instead of back.
    EXPECT_TRUE(::IsChild(ann->m_hWnd, ::GetFocus()));
    std::exchange(app.m_pMainWnd, nullptr)->DestroyWindow(); // before the ribbon goes
}

static CZynRibbonEdit* AddTitle(CZynRibbonBar& ribbon)
{
    auto* title = new CZynRibbonEdit(1001, 80);
    ribbon.AddCategory(u"Home")->AddPanel(u"Letter")->Add(title);
    // The category was added after the frame had been laid out. The edit field gets its place in
    // this pass, before a test puts the focus into it.
    ribbon.ForceRecalcLayout();
    return title;
}

TEST_F(ZynMDIFrameWndTest, WhatIsWrittenInTheRibbonBelongsToTheDocumentBefore)
{
    CZynRibbonBar ribbon;
    ASSERT_TRUE(ribbon.Create(frame));
    CZynRibbonEdit* title = AddTitle(ribbon);
    LetterFrame* ann = Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    // Types into the ribbon without pressing Enter, so the command is still due when the test goes
    // on. The record of the last command is cleared first, which lets each case see only its own.
    const auto write = [&] {
        bob->MDIActivate();
        test::Settle();
        frame->m_strCommanded.clear();
        title->GetHostedWindow()->SetFocus();
        test::Type(u"Dear Bob");
    };
    for (BOOL groups : {FALSE, TRUE}) {
        frame->EnableMDITabs(!groups);
        frame->EnableMDITabbedGroups(groups);
        write();
        CZynTabWnd& tabs = groups ? *Client().GetGroups()[0] : Client().GetTabWnd();
        const CPoint tab = TabCenter(tabs, ann);
        test::Click(tabs.m_hWnd, tab.x, tab.y);
        // The field is left by the click on Ann's tab, and its command has to reach Bob before Ann
        // becomes active.
        EXPECT_EQ(frame->m_strCommanded, "Bob") << groups;
        EXPECT_EQ(Active(), "Ann");
        EXPECT_TRUE(::IsChild(ann->m_hWnd, ::GetFocus()));
    }
    write();
    frame->ActivateChild(ann);
    EXPECT_EQ(frame->m_strCommanded, "Bob");
    std::exchange(app.m_pMainWnd, nullptr)->DestroyWindow(); // before the ribbon goes
}

TEST_F(ZynMDIFrameWndTest, WhoWritesInAPaneGoesOnThereWhenTheProgramClosesADocument)
{
    CZynDockingControlBar pane;
    DockNotes(pane);
    CEdit note;
    note.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 100, 100), &pane, 8);
    for (LPCTSTR to : {u"Ann", u"Bob", u"Cleo", u"Dan", u"Eve"})
        Write(to);
    // Each round closes two letters, one through the document and one through its window, first
    // with the pane docked and then floating. Of the five, Ann is left after four.
    for (const bool isFloating : {false, true}) {
        if (isFloating)
            pane.FloatControlBar(CRect(950, 500, 1100, 700), ZYN_DOCK_UNKNOWN);
        note.SetFocus();
        frame->MDIGetActive()->GetActiveDocument()->OnCloseDocument();
        EXPECT_EQ(::GetFocus(), note.m_hWnd);
        frame->MDIGetActive()->SendMessage(WM_CLOSE);
        EXPECT_EQ(::GetFocus(), note.m_hWnd);
    }
    EXPECT_EQ(Active(), "Ann");
    pane.DestroyWindow();
}

TEST_F(ZynMDIFrameWndTest, WhoClosesADocumentByTheCrossBesideTheTabsGoesOnInTheNextOne)
{
    frame->EnableMDITabs();
    LetterFrame* ann = Write(u"Ann");
    Write(u"Bob");
    test::Settle();
    CWnd* cross = nullptr;
    // The strip has several buttons beside the tabs. The loop goes on to the end, so it keeps the
    // last one that is enabled, which is the cross.
    for (CWnd* child = frame->GetClientArea().GetTabWnd().GetWindow(GW_CHILD); child; child = child->GetNextWindow())
        if (child->IsKindOf(RUNTIME_CLASS(CZynTabButton)) && child->IsWindowEnabled())
            cross = child;
    test::Click(*cross, 5, 5);
    test::Settle();
    EXPECT_EQ(Active(), "Ann");
    EXPECT_TRUE(::IsChild(*ann, ::GetFocus()));
}

static void AddFilePage(CZynRibbonBar& ribbon, CZynRibbonMainButton& button)
{
    ribbon.SetMainButton(&button, CSize(40, 40));
    ribbon.AddBackstageCategory(u"File");
    ribbon.SetBackstageEnabled(TRUE);
}

TEST_F(ZynMDIFrameWndTest, WhoOpensADocumentFromTheFilePageGoesOnThereNotInAPane)
{
    CZynRibbonBar ribbon;
    ASSERT_TRUE(ribbon.Create(frame));
    CZynRibbonMainButton button;
    AddFilePage(ribbon, button);
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    CZynDockingControlBar pane;
    pane.Create(u"Notes", frame, CRect(0, 0, 150, 200), TRUE, 700, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    frame->GetDockManager()->DockControlBar(&pane);
    CEdit note;
    note.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 100, 100), &pane, 8);
    Write(u"Ann");
    const auto closePage = [&] { frame->GetFrameSupport()->GetBackstageView()->SendMessage(WM_CLOSE); };
    // Does something while a message box is open and then closes the box with Escape. The box was
    // opened from the file page and wants to give the focus back there, although the page may be
    // gone by then.
    const auto inDialog = [](const std::function<void()>& act) {
        test::Later([&] {
            act();
            test::Key(VK_ESCAPE);
        });
        AfxMessageBox(u"Which letter?");
    };
    // The flag says whether a letter is opened on the way. If so, the focus has to end in its
    // view; if not, it returns to the note in the pane, where the user was before the page. The
    // letter comes once before the page closes and once after it, inside a dialog.
    const std::pair<bool, std::function<void()>> cases[] = {
        {false, closePage},
        {true, [&] { Write(u"Bob"), closePage(); }},
        {false, [&] { inDialog(closePage); }},
        {true, [&] { inDialog([&] { closePage(), Write(u"Cleo"); }); }},
        {false, [&] { frame->MDIGetActive()->SendMessage(WM_CLOSE), closePage(); }}};
    for (const auto& [opens, act] : cases) {
        note.SetFocus();
        ribbon.ShowBackstageView();
        ASSERT_TRUE(frame->GetFrameSupport()->GetBackstageView());
        act();
        EXPECT_EQ(::GetFocus(), opens ? frame->MDIGetActive()->GetActiveView()->m_hWnd : note.m_hWnd);
    }
    std::exchange(app.m_pMainWnd, nullptr)->DestroyWindow(); // before the ribbon goes
}

TEST_F(ZynMDIFrameWndTest, AClickOnTheShadowOfAMenuLeavesTheUserOnTheFilePage)
{
    CZynRibbonBar ribbon;
    ASSERT_TRUE(ribbon.Create(frame));
    CZynRibbonMainButton button;
    AddFilePage(ribbon, button);
    Write(u"Ann");
    ribbon.ShowBackstageView();
    CMenu items;
    items.CreatePopupMenu();
    items.AppendMenu(MF_STRING, 900, u"Printer");
    auto* menu = new CZynPopupMenu;
    ASSERT_TRUE(menu->Create(frame, 300, 300, items.Detach()));
    test::Settle();
    CRect rect;
    menu->GetWindowRect(rect);
    // The last pixel at the lower right belongs to the shadow, which is part of the menu's window
    // but holds no item. A click there closes the menu and must not reach the frame behind, which
    // would take the focus from the file page.
    ASSERT_EQ(menu->HitTest(rect.BottomRight() - CSize(1, 1)), CZynPopupMenu::HitRightShadow);
    test::Click(nullptr, rect.right - 1, rect.bottom - 1);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_EQ(CWnd::GetFocus(), frame->GetFrameSupport()->GetBackstageView());
    std::exchange(app.m_pMainWnd, nullptr)->DestroyWindow(); // before the ribbon goes
}

TEST_F(ZynMDIFrameWndTest, WhatIsWrittenInTheRibbonIsSavedAndGoesOn)
{
    CZynRibbonBar ribbon;
    ASSERT_TRUE(ribbon.Create(frame));
    CZynRibbonEdit* title = AddTitle(ribbon);
    title->GetHostedWindow()->SetFocus();
    test::Type(u"Dear ");
    frame->SendMessage(WM_COMMAND, ID_FILE_SAVE);
    // Saving takes over the text as if the field had been left. The field must keep its focus and
    // its caret all the same, or "Bob" would replace "Dear " instead of following it.
    EXPECT_EQ(title->GetLastChange(), CZynRibbonEdit::FocusLost);
    test::Type(u"Bob");
    EXPECT_EQ(title->GetEditText(), u"Dear Bob");
    std::exchange(app.m_pMainWnd, nullptr)->DestroyWindow(); // before the ribbon goes
}

TEST_F(ZynMDIFrameWndTest, WhatIsWrittenInTheRibbonIsForTheDetachedDocumentThatOneComesFrom)
{
    frame->EnableDetach();
    frame->EnableMDITabbedGroups();
    CZynRibbonBar ribbon;
    ASSERT_TRUE(ribbon.Create(frame));
    auto* title = new CZynRibbonEdit(LetterDocument::TitleCommand, 80);
    ribbon.AddCategory(u"Home")->AddPanel(u"Letter")->Add(title);
    ribbon.ForceRecalcLayout();
    LetterFrame* ann = Write(u"Ann");
    LetterFrame* bob = Write(u"Bob");
    CZynMDIFrameWnd* detached = frame->DetachChild(bob, CRect(950, 100, 1350, 500));
    ASSERT_TRUE(detached);
    // Returns how many titles the letter got and sets the counter back to zero, so that each check
    // counts from the one before.
    const auto titled = [](LetterFrame* letter) {
        return std::exchange(static_cast<LetterDocument*>(letter->GetActiveDocument())->m_nTitled, 0);
    };
    // Starts from the torn-off frame and clicks into the ribbon of the main one, which makes the
    // main frame active. The text is nevertheless meant for Bob, and no Enter is pressed here.
    const auto write = [&] {
        detached->SetForegroundWindow();
        test::Settle();
        test::Click(title->GetHostedWindow()->m_hWnd, 10, 5);
        Idle();
        test::Type(u"Dear Bob");
    };
    write();
    test::Key(VK_RETURN);
    test::Settle();
    EXPECT_EQ(titled(bob), 1);
    EXPECT_EQ(titled(ann), 0);
    // After Enter the user is taken back to the torn-off frame he came from. When he leaves the
    // field by a click in the main frame, as in the cases below, Bob still gets the title but the
    // main frame stays in front.
    EXPECT_EQ(::GetForegroundWindow(), detached->m_hWnd);
    write();
    test::Click(ann->GetActiveView()->m_hWnd, 50, 50);
    test::Settle();
    EXPECT_EQ(titled(bob), 1);
    EXPECT_EQ(::GetForegroundWindow(), frame->m_hWnd);

    CEdit note; // in the main frame, beside the documents
    note.Create(WS_CHILD | WS_VISIBLE, CRect(0, 300, 100, 400), frame, 8);
    note.BringWindowToTop();
    write();
    test::Click(note.m_hWnd, 50, 50);
    test::Settle();
    EXPECT_EQ(titled(bob), 1);
    EXPECT_EQ(::GetFocus(), note.m_hWnd);
    note.DestroyWindow();
    std::exchange(app.m_pMainWnd, nullptr)->DestroyWindow(); // before the ribbon goes
}

TEST_F(ZynMDIFrameWndTest, TheWindowsDialogClosesUntilOneRefuses)
{
    LetterFrame* ann = Write(u"Ann");
    Write(u"Bob");
    Write(u"Cleo");
    static_cast<LetterDocument*>(ann->GetActiveDocument())->m_bMayClose = FALSE;
    // The dialog is modal, so this runs while ShowWindowsDialog is waiting. It works on the dialog
    // through its handles and ends it with OK, without which the call would not return.
    test::Later([&] {
        HWND dialog = ::GetActiveWindow(), list = ::GetDlgItem(dialog, IDC_WINDOWS_LIST);
        auto isOn = [=](int id) { return ::IsWindowEnabled(::GetDlgItem(dialog, id)); };
        EXPECT_EQ(::SendMessageW(list, LB_GETSELCOUNT, 0, 0), 1);
        EXPECT_TRUE(isOn(IDC_WINDOWS_ACTIVATE));
        EXPECT_FALSE(isOn(IDC_WINDOWS_CASCADE));
        ::SendMessageW(list, LB_SETSEL, TRUE, -1);
        ::SendMessageW(dialog, WM_COMMAND, MAKEWPARAM(IDC_WINDOWS_LIST, LBN_SELCHANGE), LPARAM(list));
        EXPECT_FALSE(isOn(IDC_WINDOWS_ACTIVATE));
        EXPECT_TRUE(isOn(IDC_WINDOWS_CASCADE));
        ::SendMessageW(dialog, WM_COMMAND, IDC_WINDOWS_CLOSE, 0);
        // Bob and Cleo close, Ann refuses, so one of the three lines is left and Ann is active at
        // the end.
        EXPECT_EQ(::SendMessageW(list, LB_GETCOUNT, 0, 0), 1);
        ::SendMessageW(dialog, WM_COMMAND, IDOK, 0);
    });
    frame->ShowWindowsDialog();
    EXPECT_EQ(Active(), "Ann");
}

TEST_F(ZynMDIFrameWndTest, CtrlTabGoesToTheNextDocumentAndWithShiftBack)
{
    for (LPCTSTR to : {u"Ann", u"Bob", u"Cleo"})
        Write(to);
    for (int key : {VK_TAB, VK_F6}) {
        const std::string before = Active();
        test::Key({VK_CONTROL, key});
        EXPECT_NE(Active(), before);
        test::Key({VK_CONTROL, VK_SHIFT, key});
        EXPECT_EQ(Active(), before);
    }
}

TEST_F(ZynMDIFrameWndTest, CtrlTabSwitchesDocumentsWhenCtrlIsReleased)
{
    frame->GetFrameSupport()->EnableWindowsNavigator();
    for (LPCTSTR to : {u"Ann", u"Bob", u"Cleo"})
        Write(to);
    // The navigator lets the user choose while Ctrl is held, so the documents change only on its
    // release. The letters stand in the order of their last use: from Cleo, one Tab leads to Bob.
    test::HoldKey(VK_CONTROL);
    test::Key(VK_TAB);
    test::Pass(50);
    EXPECT_EQ(Active(), "Cleo");
    test::ReleaseKey(VK_CONTROL);
    test::Pass(50);
    EXPECT_EQ(Active(), "Bob");

    test::HoldKey(VK_CONTROL);
    test::Key(VK_TAB);
    // Bob was used last now, before Cleo and Ann, so two steps lead to Ann. In the order of the
    // tabs they would lead elsewhere.
    test::Key(VK_TAB);
    test::ReleaseKey(VK_CONTROL);
    test::Pass(50);
    EXPECT_EQ(Active(), "Ann");

    test::HoldKey(VK_CONTROL);
    test::Key(VK_TAB);
    test::Key(VK_ESCAPE);
    test::ReleaseKey(VK_CONTROL);
    test::Pass(50);
    EXPECT_EQ(Active(), "Ann");
}

TEST_F(ZynMDIFrameWndTest, TheProgramsOwnKeysSwitchDocumentsToo)
{
    constexpr WORD next = 500, previous = 501;
    // Both keys work with Ctrl, which has to stay down for the choice to go on. Two steps forward
    // and one back make one step from Cleo, which is Bob.
    ACCEL keys[] = {{FVIRTKEY | FCONTROL, VK_F8, next}, {FVIRTKEY | FCONTROL, VK_F7, previous}};
    frame->m_hAccelTable = ::CreateAcceleratorTableW(keys, 2);
    frame->GetFrameSupport()->m_nNextWindowCommand = next;
    frame->GetFrameSupport()->m_nPreviousWindowCommand = previous;
    for (LPCTSTR to : {u"Ann", u"Bob", u"Cleo"})
        Write(to);
    test::HoldKey(VK_CONTROL);
    test::Key(VK_F8);
    test::Key(VK_F8);
    test::Key(VK_F7);
    test::ReleaseKey(VK_CONTROL);
    test::Pass(50);
    EXPECT_EQ(Active(), "Bob");
}

TEST_F(ZynMDIFrameWndTest, ADocumentThatGetsItsFrameBackShowsWhetherItIsActive)
{
    CZynVisualManager::SetManagerClass(CRuntimeClass::FromName("CZynVisualManager2022"));
    LetterFrame *ann = Write(u"Ann"), *bob = Write(u"Bob");
    // Bob is maximized, but it is Ann who is restored after the change between them. Both get
    // their own frames back in that step, and the theme has to know at once that Ann is active and
    // Bob is not.
    frame->MDIMaximize(bob);
    frame->MDIActivate(ann);
    frame->MDIRestore(ann);
    EXPECT_TRUE(Theme().IsWindowActiveCached(ann));
    EXPECT_FALSE(Theme().IsWindowActiveCached(bob));

    test::TestWindow other(WS_OVERLAPPEDWINDOW | WS_VISIBLE);
    ::SetActiveWindow(other);
    // The new theme starts without knowledge of the windows while another window is active. It
    // must find out that Ann isn't active instead of taking her for the active one as the last
    // document in front.
    CZynVisualManager::SetManagerClass(CRuntimeClass::FromName("CZynVisualManager2019"));
    EXPECT_FALSE(Theme().IsWindowActiveCached(ann));
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynMDIFrameWndTest, NothingOfAMaximizedDocumentStaysOnTheScreen)
{
    CZynMenuBar menuBar;
    menuBar.Create(frame);
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    menuBar.EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->DockControlBar(&menuBar);
    for (int i = 0; i < 4; i++)
        letters->OpenDocumentFile(nullptr);
    CWnd* last = frame->MDIGetActive();
    frame->MDIMaximize(last);
    test::Settle();
    last->SendMessage(WM_SYSCOMMAND, SC_RESTORE);
    // Taken right after the restore, before a full repaint. If anything of the maximized window or
    // its buttons were left over, the picture after the forced redraw would differ from this one
    // in some pixels.
    const test::Picture seen = test::TakeWindow(frame->m_hWnd);
    frame->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
    EXPECT_EQ(test::Differences(seen, test::TakeWindow(frame->m_hWnd)), 0);
}
