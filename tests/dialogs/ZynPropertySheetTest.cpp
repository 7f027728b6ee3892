/*
 * Runs property sheets in their different looks and checks that the active page, the navigation
 * beside it and the focus agree. The fixture has an owner window, three pages and one sheet; Open
 * adds the pages, creates the sheet without a modal loop and lets it settle, so that tests can
 * click and type directly. Modal sheets get their steps through Later. The pages are steered by
 * their fields: whether they may be left, what follows them in a wizard, and what their text is;
 * applying one writes a line to the shared log.
 */
#include "dialogs/ZynPropertySheet.h"

#include "dialogs/ZynPropertySheetCtrl.h"

#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "frames/ZynFrameWnd.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Picture.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

class TestPage : public CZynPropertyPage
{
public:
    explicit TestPage(UINT id) : CZynPropertyPage(id) {}

    // A page that may not be left refuses before the base class is asked, so its fields aren't
    // read either.
    BOOL OnKillActive() override { return m_bMayLeave && CZynPropertyPage::OnKillActive(); }
    BOOL OnApply() override
    {
        // A page made from a resource number keeps that number in place of the pointer to a name,
        // so the cast gives back the number, as in "apply 901".
        Log().push_back("apply " + std::to_string(LONG_PTR(m_lpszTemplateName)));
        return CZynPropertyPage::OnApply();
    }
    // The result decides where Next leads: 0 to the page after this one, -1 nowhere, and another
    // value to the page whose template has that number.
    LRESULT OnWizardNext() override { return m_nNext; }
    void DoDataExchange(CDataExchange* pDX) override
    {
        CZynPropertyPage::DoDataExchange(pDX);
        DDX_Text(pDX, 11, m_strText);
    }

    BOOL m_bMayLeave = TRUE;
    LRESULT m_nNext = 0;
    CString m_strText = u"text";
};

struct ZynPropertySheetTest : Program {
    ZynPropertySheetTest()
    {
        TakeLog();
        owner.CreateEx(0, AfxRegisterWndClass(0), u"Owner", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 900, 700),
                       nullptr, 0);
        app.m_pMainWnd = &owner;
    }

    // To be called once per test at most, since it adds the three pages again each time. Effects,
    // groups and badges that should count from the start are set before it. A failed assertion in
    // here ends only this function, not the test.
    void Open(int look)
    {
        sheet.SetThemedLook(TRUE);
        sheet.SetLook(look, -1);
        for (TestPage* page : {&first, &second, &third})
            sheet.AddPage(page);
        ASSERT_TRUE(sheet.Create(&owner));
        Settle();
    }

    // The first page is asked without a look at its handle, so it must have been shown before; the
    // other two may not have a window yet.
    int VisiblePages()
    {
        return first.IsWindowVisible() + (second.m_hWnd && second.IsWindowVisible()) +
               (third.m_hWnd && third.IsWindowVisible());
    }

    CWnd owner;
    TestPage first{901}, second{902}, third{903};
    // Declared after the pages and so destroyed before them, while the pages it refers to still
    // exist.
    CZynPropertySheet sheet{u"Sheet"};
};

}

TEST_F(ZynPropertySheetTest, OkReadsAndAppliesThePagesThatWereSeen)
{
    CPropertySheet plain(u"Plain", &owner);
    for (TestPage* page : {&first, &second, &third})
        plain.AddPage(page);
    // The tab is clicked in one step and the page checked in the next, after the loop has made and
    // shown it. The third page is never opened, so it has no window, isn't read and is missing
    // from the log.
    Later([&] {
        EXPECT_FALSE(owner.IsWindowEnabled());
        EXPECT_EQ(plain.GetActivePage(), &first);
        EXPECT_FALSE(second.m_hWnd); // a page is made when it is first shown
        CRect tab;
        plain.GetTabControl()->GetItemRect(1, tab);
        Click(plain.GetTabControl()->m_hWnd, tab.left + 9, tab.top + 9);
        Later([&] {
            EXPECT_EQ(plain.GetActivePage(), &second);
            second.SetDlgItemText(11, u"new");
            Key(VK_RETURN);
        });
    });
    EXPECT_EQ(plain.DoModal(), IDOK);
    EXPECT_EQ(second.m_strText, u"new");
    EXPECT_EQ(TakeLog(), (Lines{"apply 901", "apply 902"}));
    EXPECT_TRUE(owner.IsWindowEnabled());
}

// A page that can't be left keeps its place, and the navigation goes on showing it.
TEST_F(ZynPropertySheetTest, TabsStayWithThePageThatStays)
{
    Open(CZynPropertySheet::LookTabs);
    first.m_bMayLeave = FALSE;
    CRect tab;
    // The rectangle serves for both clicks. The first is refused by the page, and the tab must not
    // run ahead of it; the second is the same click with the page willing.
    sheet.GetTabWnd()->GetTabRect(1, tab);
    Click(sheet.GetTabWnd()->m_hWnd, tab.left + 9, tab.top + 9);
    EXPECT_EQ(sheet.GetActiveIndex(), 0);
    EXPECT_EQ(sheet.GetTabWnd()->GetActiveTab(), 0);
    first.m_bMayLeave = TRUE;
    Click(sheet.GetTabWnd()->m_hWnd, tab.left + 9, tab.top + 9);
    EXPECT_EQ(sheet.GetActiveIndex(), 1);
    EXPECT_EQ(sheet.GetTabWnd()->GetActiveTab(), 1);
    EXPECT_EQ(VisiblePages(), 1);
    Key({VK_CONTROL, VK_TAB});
    EXPECT_EQ(sheet.GetTabWnd()->GetActiveTab(), 2);
}

TEST_F(ZynPropertySheetTest, ItsButtonsWorkOverAFrame)
{
    auto* frame = new CZynFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 600, 400));
    CZynPropertySheet buttons(u"Sheet", frame);
    buttons.SetLook(CZynPropertySheet::LookButtons, -1);
    for (TestPage* page : {&first, &second})
        buttons.AddPage(page);
    ASSERT_TRUE(buttons.Create(frame));
    auto* pane = static_cast<CZynOutlookBarPane*>(buttons.GetDlgItem(CZynPropertySheet::NavPane));
    const CPoint place = pane->GetButton(1)->GetRect().CenterPoint();
    Click(*pane, place.x, place.y);
    EXPECT_EQ(buttons.GetActiveIndex(), 1);
    buttons.DestroyWindow();
    ASSERT_TRUE(buttons.Create(frame));
    // The same pane is asked again after the second Create: it must have been emptied in between,
    // or it would hold four buttons.
    EXPECT_EQ(pane->GetCount(), 2);
    buttons.DestroyWindow();
    frame->DestroyWindow();
}

TEST_F(ZynPropertySheetTest, TabsGoOnWithoutAPage)
{
    Open(CZynPropertySheet::LookTabs);
    // The remaining pages move up: the second now has index 0 and the third index 1. Tabs and
    // pages must agree on the new numbers in both directions.
    sheet.RemovePage(0);
    EXPECT_EQ(sheet.GetPageCount(), 2);
    CZynTabWnd& tabs = *sheet.GetTabWnd();
    for (int page : {1, 0}) {
        CRect tab;
        tabs.GetTabRect(page, tab);
        Click(tabs.m_hWnd, tab.left + 9, tab.top + 9);
        EXPECT_EQ(sheet.GetActiveIndex(), page);
        EXPECT_EQ(tabs.GetActiveTab(), page);
    }
}

TEST_F(ZynPropertySheetTest, EverySheetCanBeShownAgain)
{
    sheet.SetThemedLook(TRUE);
    for (TestPage* page : {&first, &second, &third})
        sheet.AddPage(page);
    for (int look :
         {CZynPropertySheet::LookTabs, CZynPropertySheet::LookButtons, CZynPropertySheet::LookTree,
          CZynPropertySheet::LookList, CZynPropertySheet::LookUnderlinedTabs, CZynPropertySheet::LookHeaderWizard}) {
        sheet.SetLook(look, -1);
        sheet.EnableControlsLayout(look != CZynPropertySheet::LookTabs); // the others can be sized, too
        // Two rounds per look, with the rectangles of all child windows on the screen. They must
        // be equal in number, order and place, so the second showing may neither add controls nor
        // lay them out from sizes the first one left. More than three of them proves that there
        // was something to compare.
        std::vector<CRect> places[2];
        for (auto& place : places) {
            Later([&] {
                for (CWnd* window = sheet.GetWindow(GW_CHILD); window; window = window->GetNextWindow()) {
                    CRect rect;
                    window->GetWindowRect(rect);
                    place.push_back(rect);
                }
                EXPECT_TRUE(::IsChild(first, ::GetFocus())) << look;
                sheet.EndDialog(IDCANCEL);
            });
            sheet.DoModal();
        }
        EXPECT_EQ(places[0], places[1]) << look;
        EXPECT_GT(places[0].size(), 3u);
    }
}

TEST_F(ZynPropertySheetTest, TheListStaysWithThePageThatStays)
{
    // The group comes before the pages, so its caption is item 0 and the pages are items 1 to 3.
    // An item and its page therefore differ by one here.
    sheet.AddGroup(u"Group");
    Open(CZynPropertySheet::LookList);
    CZynListBox& list = *sheet.GetNavigationList();
    auto click = [&list](int item) {
        CRect rect;
        list.GetItemRect(item, rect);
        Click(list.m_hWnd, rect.left + 9, rect.CenterPoint().y);
    };
    ASSERT_EQ(list.GetCount(), 4); // with the caption
    EXPECT_EQ(list.GetCurSel(), 1);
    first.m_bMayLeave = FALSE;
    click(3);
    EXPECT_EQ(list.GetCurSel(), 1);
    EXPECT_EQ(sheet.GetActivePage(), &first);
    first.m_bMayLeave = TRUE;
    click(0); // leads nowhere
    EXPECT_EQ(sheet.GetActivePage(), &first);
    click(3);
    EXPECT_EQ(sheet.GetActivePage(), &third);
    EXPECT_EQ(VisiblePages(), 1);
}

TEST_F(ZynPropertySheetTest, ACategoryOfTheTreeLeadsToItsFirstPageAndThenToTheLastOneSeen)
{
    sheet.SetThemedLook(TRUE);
    sheet.SetLook(CZynPropertySheet::LookTree, -1);
    sheet.AddPage(&first);
    CZynPropSheetCategory* outer = sheet.AddTreeCategory(u"Outer");
    // The outer category has no page of its own, just the inner one with two pages. Selecting it
    // has to go down through both levels, and the selection ends on the item of the page that is
    // shown.
    CZynPropSheetCategory* inner = sheet.AddTreeCategory(u"Inner", -1, -1, outer);
    sheet.AddPageToTree(inner, &second);
    sheet.AddPageToTree(inner, &third);
    ASSERT_TRUE(sheet.Create(&owner));
    CZynTreeCtrl& tree = *sheet.GetNavigationTree();
    tree.SelectItem(outer->m_hTreeItem);
    EXPECT_EQ(sheet.GetActivePage(), &second);
    EXPECT_EQ(tree.GetSelectedItem(), second.m_hTreeItem);
    tree.SelectItem(third.m_hTreeItem);
    // Leaving for the first page and coming back through the category shows that it remembers the
    // third page as the last one seen, not the second.
    tree.SelectItem(first.m_hTreeItem);
    tree.SelectItem(outer->m_hTreeItem);
    EXPECT_EQ(sheet.GetActivePage(), &third);
    third.m_bMayLeave = FALSE;
    tree.SelectItem(first.m_hTreeItem);
    EXPECT_EQ(tree.GetSelectedItem(), third.m_hTreeItem);
}

TEST_F(ZynPropertySheetTest, WizardPagesDecideWhatFollows)
{
    for (const int effect : {CZynPropertySheet::NoEffect, CZynPropertySheet::Slide}) {
        CZynPropertySheet wizard(u"Wizard", &owner);
        wizard.SetThemedLook(TRUE);
        wizard.SetLook(CZynPropertySheet::LookWizard);
        wizard.SetPageTransitionEffect(effect);
        for (TestPage* page : {&first, &second, &third})
            wizard.AddPage(page);
        ASSERT_TRUE(wizard.Create(&owner));
        Settle();
        // Sends what a click on the button would send, and waits so that a sliding page has
        // arrived before the result is checked.
        auto press = [&wizard](UINT id) {
            wizard.SendMessage(WM_COMMAND, id, LPARAM(wizard.GetDlgItem(int(id))->m_hWnd));
            Pass(1000);
        };
        first.m_nNext = -1;
        press(ID_WIZNEXT);
        EXPECT_EQ(wizard.GetActivePage(), &first);
        // The first page names the third, which skips the second. Back goes by the order of the
        // pages and not by the path taken, so it leads to the second.
        first.m_nNext = 903;
        press(ID_WIZNEXT);
        EXPECT_EQ(wizard.GetActivePage(), &third);
        press(ID_WIZBACK);
        EXPECT_EQ(wizard.GetActivePage(), &second);
        EXPECT_EQ(VisiblePages(), 1);
        // The pages are used again for the other effect and must begin with the usual order.
        first.m_nNext = 0;
    }
}

// A button that goes with its page, pressed by hand, leaves the focus to the one in its place or to the page.
TEST_F(ZynPropertySheetTest, TheFocusOutlivesTheWizardsButtons)
{
    Open(CZynPropertySheet::LookWizard);
    auto buttons = [&](DWORD flags) {
        sheet.SetWizardButtons(flags);
        Settle();
        return CWnd::GetFocus();
    };
    // The click puts the focus on Next, which then goes away. With only Back left the focus moves
    // into the page, because Back would be the wrong thing to press by accident. When Next
    // returns, it doesn't take the focus from the field.
    buttons(PSWIZB_NEXT);
    Click(::GetDlgItem(sheet, ID_WIZNEXT), 9, 9);
    ASSERT_EQ(sheet.GetActiveIndex(), 1);
    EXPECT_EQ(buttons(PSWIZB_BACK), second.GetDlgItem(11)); // which wants a text first
    CWnd* next = sheet.GetDlgItem(ID_WIZNEXT);
    EXPECT_EQ(buttons(PSWIZB_BACK | PSWIZB_NEXT), second.GetDlgItem(11));
    next->SetFocus();
    // This time the focus is on Next itself, and Finish comes in its place, so Finish inherits it.
    EXPECT_EQ(buttons(PSWIZB_BACK | PSWIZB_FINISH), sheet.GetDlgItem(ID_WIZFINISH));
}

TEST_F(ZynPropertySheetTest, EnterLeadsThroughAWizard)
{
    Open(CZynPropertySheet::LookWizard);
    // The third page has to be shown once so that its field exists and can be disabled.
    sheet.SetActivePage(2);
    third.GetDlgItem(11)->EnableWindow(FALSE); // there is only something to read
    sheet.SetActivePage(0);
    for (CWnd* from : {first.GetDlgItem(11), sheet.GetDlgItem(ID_WIZNEXT)}) {
        sheet.SetActivePage(0);
        from->SetFocus();
        Key(VK_RETURN);
        ASSERT_EQ(CWnd::GetFocus(), second.GetDlgItem(11));
        // The field's text must be selected on arrival. In the second round it already holds
        // "new", and typing without a selection would give "newnew" or the like.
        Type(u"new");
        CString text;
        second.GetDlgItem(11)->GetWindowText(text);
        EXPECT_EQ(text, u"new"); // in place of the old text
    }
    // The third page has no field that could take the focus, so it ends up on the button that goes
    // on.
    Key(VK_RETURN);
    sheet.SetWizardButtons(PSWIZB_BACK | PSWIZB_FINISH);
    Settle();
    EXPECT_EQ(CWnd::GetFocus(), sheet.GetDlgItem(ID_WIZFINISH));
}

// The pages are hidden for a moment as their pictures are taken.
TEST_F(ZynPropertySheetTest, ATransitionLeavesTheFocusInThePage)
{
    sheet.SetPageTransitionEffect(CZynPropertySheet::Slide, 50, 0, nullptr, TRUE);
    Open(CZynPropertySheet::LookWizard);
    Pass(200);
    EXPECT_EQ(CWnd::GetFocus(), first.GetDlgItem(11));
    for (const auto& [button, page] : {std::pair(ID_WIZNEXT, &second), std::pair(ID_WIZBACK, &first)}) {
        sheet.PressButton(button == ID_WIZNEXT ? PSBTN_NEXT : PSBTN_BACK);
        Pass(200);
        // The page must be right before its field is asked for, as the same number is used on all
        // three pages.
        ASSERT_EQ(sheet.GetActivePage(), page);
        EXPECT_EQ(CWnd::GetFocus(), page->GetDlgItem(11));
    }
}

TEST_F(ZynPropertySheetTest, ATransitionEndsWhenTheSheetGetsAnotherSize)
{
    sheet.EnableControlsLayout();
    sheet.SetPageTransitionEffect(CZynPropertySheet::Slide);
    Open(CZynPropertySheet::LookTabs);
    EXPECT_TRUE(sheet.SetActivePageWithTransition(2));
    EXPECT_TRUE(sheet.IsTransitionRunning());
    EXPECT_FALSE(sheet.SetActivePageWithTransition(0)); // one at a time
    CRect window, before, after;
    // Measured while the transition is still running. The new size has to end it at once, show the
    // target page alone and stretch it by the same 40 and 30 pixels as the sheet.
    third.GetWindowRect(before);
    sheet.GetWindowRect(window);
    sheet.SetWindowPos(nullptr, 0, 0, window.Width() + 40, window.Height() + 30, SWP_NOMOVE | SWP_NOZORDER);
    EXPECT_FALSE(sheet.IsTransitionRunning());
    EXPECT_EQ(VisiblePages(), 1);
    third.GetWindowRect(after);
    EXPECT_EQ(after.Size(), before.Size() + CSize(40, 30));
}

TEST_F(ZynPropertySheetTest, AsAControlItFillsItsPlaceAndGoesWithItsWindow)
{
    for (const BOOL isThemed : {FALSE, TRUE}) {
        // Static because a local class can't use the other variables of the function. It counts
        // the controls that exist, and so tells whether destroying the window also deleted the
        // object, which nobody does here.
        static int alive;
        struct Control : CZynPropertySheetCtrl {
            Control() { alive++; }
            ~Control() override { alive--; }
        };
        auto* control = new Control;
        control->SetThemedLook(isThemed);
        control->AddPage(&first);
        control->AddPage(&second);
        ASSERT_TRUE(control->CreateControl(&owner, 77, WS_VISIBLE, CRect(50, 60, 450, 360)));
        EXPECT_EQ(owner.GetDlgItem(77), control);
        for (const CSize size : {CSize(400, 300), CSize(500, 350)}) {
            control->SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER);
            CRect page;
            first.GetWindowRect(page);
            control->ScreenToClient(page);
            // The page reaches almost to the right and lower edges, with up to 6 pixels for the
            // border, and leaves more than 15 at the top for the tabs.
            EXPECT_NEAR(page.right, size.cx, 6);
            EXPECT_NEAR(page.bottom, size.cy, 6);
            EXPECT_GT(page.top, 15);
        }
        control->DestroyWindow();
        EXPECT_EQ(alive, 0);
    }
}

TEST_F(ZynPropertySheetTest, AnotherLanguageRenamesThePages)
{
    sheet.GetDialogSupport()->EnableTranslation();
    second.SetBadgeNumber(3);
    Open(CZynPropertySheet::LookList);
    sheet.SetActivePage(1);
    CZynListBox& list = *sheet.GetNavigationList();
    CRect before, now;
    list.GetWindowRect(before);
    // Gives every caption of a dialog the same long name and leaves other texts alone by returning
    // null. The name is far longer than the old ones, so the list has to become wider.
    GetUILanguageManager()->SetTranslator([](const CString&, int category, void*, BOOL, BOOL* store) -> LPCTSTR {
        *store = FALSE; // for other tests
        return category == CZynUILanguageManager::DialogCaption ? u"Versicherungsnehmer und Versicherte" : nullptr;
    });
    sheet.SendMessage(ZYLM_AFTER_CHANGE_UI_LANGUAGE);
    // The manager is shared by the whole program, so the translator goes before the first check.
    GetUILanguageManager()->SetTranslator(nullptr);
    CString name;
    list.GetText(1, name);
    EXPECT_EQ(name, u"Versicherungsnehmer und Versicherte");
    // The items get new texts, but selection and badge belong to the page and must survive that.
    EXPECT_EQ(list.GetCurSel(), 1);
    EXPECT_EQ(list.GetItemBadgeNumber(1), 3);
    list.GetWindowRect(now);
    EXPECT_GT(now.Width(), before.Width());
}

TEST_F(ZynPropertySheetTest, InADocumentTheMenusKeysWorkAndTheFieldComesBack)
{
    struct Frame : CZynFrameWnd {
        BOOL OnCommand(WPARAM wParam, LPARAM) override
        {
            Log().push_back(std::to_string(LOWORD(wParam)));
            return TRUE;
        }
    };
    struct View : CView {
        void OnDraw(CDC*) override {}
    };
    auto* frame = new Frame;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 700, 600));
    // F9 means nothing to a text field and must reach the frame. Delete and Ctrl+F do belong to
    // editing, so the frame may not see them while the field has the focus, though its table lists
    // them.
    ACCEL keys[] = {{FVIRTKEY, VK_F9, 1001}, {FVIRTKEY, VK_DELETE, 1002}, {FVIRTKEY | FCONTROL, 'F', ID_EDIT_FIND}};
    frame->m_hAccelTable = ::CreateAcceleratorTableW(keys, 3);
    auto* view = new View;
    view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 600, 500), frame, AFX_IDW_PANE_FIRST);
    auto* control = new CZynPropertySheetCtrl;
    control->AddPage(&first);
    ASSERT_TRUE(control->CreateControl(view, 77, WS_VISIBLE, CRect(0, 0, 400, 300)));
    CEdit street;
    street.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 0, 50, 20), &first, 20);
    street.SetFocus();
    TakeLog();
    Key(VK_F9);
    Key(VK_DELETE);
    Key({VK_CONTROL, 'F'}); // what edits is the field's
    EXPECT_EQ(TakeLog(), Lines{"1001"});
    // The focus leaves the control and comes back to it as a whole; it has to pass it on to the
    // field that had it last.
    frame->SetFocus();
    control->SetFocus();
    EXPECT_EQ(CWnd::GetFocus(), &street);
    frame->DestroyWindow();
}

TEST_F(ZynPropertySheetTest, InAFrameItsButtonsHaveTheWholeSide)
{
    struct Frame : CZynFrameWnd {
        BOOL OnCreateClient(LPCREATESTRUCT, CCreateContext*) override
        {
            // Called while the frame is being created, so page and look must be set before that.
            // The number of the first pane makes the frame stretch the control over its client
            // area, whatever the small rectangle says.
            return sheet->CreateControl(this, AFX_IDW_PANE_FIRST, WS_VISIBLE, CRect(0, 0, 200, 100)) != nullptr;
        }
        CZynPropertySheetCtrl* sheet = new CZynPropertySheetCtrl;
    };
    auto* frame = new Frame;
    frame->sheet->AddPage(&first);
    frame->sheet->SetLook(CZynPropertySheet::LookButtons);
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 700, 600));
    Settle();
    CRect sheet, pane;
    frame->sheet->GetClientRect(sheet);
    frame->sheet->GetDlgItem(CZynPropertySheet::NavPane)->GetWindowRect(pane);
    EXPECT_GT(sheet.Height(), 400);
    EXPECT_EQ(pane.Height(), sheet.Height());
    frame->DestroyWindow();
}

// Whatever the desktop's scale was when it opened.
TEST_F(ZynPropertySheetTest, ItFollowsTheDesktopsScale)
{
    platform::Answers().perMonitorDpi = true;
    const auto setScale = [](int dpi) {
        platform::host::Memory().SetScreens({{{0, 0, 3840, 2160}, {0, 0, 3840, 2160}, true, u"Screen"}}, dpi);
        Settle();
    };
    const auto places = [this] {
        // Collects the visible children relative to the sheet, so that a sheet which moves with
        // the scale still compares equal.
        std::vector<CRect> rects;
        for (CWnd* child = sheet.GetWindow(GW_CHILD); child; child = child->GetNextWindow()) {
            CRect rect;
            child->GetWindowRect(rect);
            sheet.ScreenToClient(rect);
            if (child->GetStyle() & WS_VISIBLE)
                rects.push_back(rect);
        }
        return rects;
    };
    for (int look : {CZynPropertySheet::LookTabs, CZynPropertySheet::LookList, CZynPropertySheet::LookWizard}) {
        setScale(96);
        sheet.SetThemedLook(TRUE);
        sheet.SetLook(look, 100);
        // The sheet keeps its pages when its window is destroyed, so they are added in the first
        // round only.
        if (sheet.GetPageCount() == 0)
            for (TestPage* page : {&first, &second, &third})
                sheet.AddPage(page);
        ASSERT_TRUE(sheet.Create(&owner));
        Settle();
        const std::vector<CRect> before = places();
        setScale(144);
        CRect client;
        sheet.GetClientRect(client);
        // A rectangle that equals its part inside the client area is not cut off. That is all that
        // is asked at 144 dpi; back at 96 dpi every place must be exactly what it was, without
        // rounding errors that add up.
        for (const CRect& rect : places())
            EXPECT_EQ(CRect(rect & client), rect) << look;
        setScale(96);
        EXPECT_EQ(places(), before) << look;
        sheet.DestroyWindow();
    }
}

TEST_F(ZynPropertySheetTest, NamesBesideThePagesHaveTheSameRoomAtEachScale)
{
    platform::Answers().perMonitorDpi = true;
    platform::host::Memory().SetScreens({{{0, 0, 3840, 2160}, {0, 0, 3840, 2160}, true, u"Screen"}}, 144);
    Settle();
    sheet.SetLook(CZynPropertySheet::LookTree);
    sheet.AddPage(&first);
    ASSERT_TRUE(sheet.Create(&owner));
    // At 144 dpi a width of 100 becomes 100 * 144 / 96 = 150.
    EXPECT_EQ(sheet.GetNavigationWidth(), 150);
    sheet.DestroyWindow();
}

TEST_F(ZynPropertySheetTest, TabsLieOnTheGroundOfTheirSheet)
{
    for (int theme : {5, 9, 11}) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        for (BOOL isThemed : {TRUE, FALSE}) {
            sheet.SetThemedLook(isThemed);
            sheet.SetLook(CZynPropertySheet::LookUnderlinedTabs, -1);
            if (sheet.GetPageCount() == 0)
                sheet.AddPage(&first);
            ASSERT_TRUE(sheet.Create(&owner));
            Settle();
            CRect tabs;
            sheet.GetDlgItem(CZynPropertySheet::NavTabs)->GetWindowRect(tabs);
            const Picture screen = TakeScreen();
            // Compares two points at the same height, one 4 pixels inside the right end of the
            // tabs and one 2 pixels outside on the sheet. Different colors would mean that the
            // tabs paint a ground of their own.
            EXPECT_EQ(screen.At(tabs.right - 4, tabs.top + 4), screen.At(tabs.right + 2, tabs.top + 4))
                << theme << ", " << isThemed;
            sheet.DestroyWindow();
        }
    }
}

TEST_F(ZynPropertySheetTest, GroupsOfTheListKeepTheirPages)
{
    sheet.SetThemedLook(TRUE);
    sheet.SetLook(CZynPropertySheet::LookList, -1);
    sheet.AddGroup(u"One");
    sheet.AddPage(&first);
    sheet.AddPage(&second);
    sheet.AddGroup(u"Two");
    sheet.AddPage(&third);
    // The first group is left with one page. The second page comes back when the window exists and
    // joins the end of the list, which then reads: One, first, Two, third, second.
    sheet.RemovePage(&second); // before it is shown
    ASSERT_TRUE(sheet.Create(&owner));
    sheet.AddPage(&second);
    std::vector<std::u16string> texts;
    for (int i = 0; i < sheet.GetNavigationList()->GetCount(); ++i) {
        CString text;
        sheet.GetNavigationList()->GetText(i, text);
        texts.emplace_back(text);
    }
    ASSERT_EQ(texts.size(), 5u);
    EXPECT_EQ(texts[0], u"One");
    EXPECT_EQ(texts[2], u"Two");
    sheet.GetNavigationList()->SetFocus();
    // From the first page at item 1, Down would meet the caption at item 2; it has to go on to
    // item 3, and Up has to jump back in the same way.
    Key(VK_DOWN);
    EXPECT_EQ(sheet.GetActivePage(), &third) << "keys pass the caption";
    Key(VK_UP);
    EXPECT_EQ(sheet.GetActivePage(), &first);
}

TEST_F(ZynPropertySheetTest, TheListHasRoomForBadges)
{
    Open(CZynPropertySheet::LookList);
    const int width = sheet.GetNavigationWidth();
    sheet.DestroyWindow();
    second.SetBadgeNumber(3);
    // Gets -1 again and not the width from before, so the second window has to find its own, now
    // with the badge in it.
    sheet.SetLook(CZynPropertySheet::LookList, -1);
    ASSERT_TRUE(sheet.Create(&owner));
    EXPECT_GT(sheet.GetNavigationWidth(), width);
    sheet.DestroyWindow();
}

TEST_F(ZynPropertySheetTest, ApplyLeavesNoLettersUnderlined)
{
    Open(CZynPropertySheet::LookTabs);
    CZynButton button;
    button.Create(u"&Round", WS_CHILD | WS_VISIBLE, CRect(0, 0, 80, 20), &first, 77);
    Key(VK_MENU);
    Settle();
    // Alt has made the underlines appear in this picture. Applying takes them away, so the next
    // one must differ. Drawing the button anew then changes nothing, which shows that it was
    // repainted as a whole and not left half in the old state.
    const Picture before = TakeWindow(button);
    first.SetModified();
    sheet.PressButton(PSBTN_APPLYNOW);
    Settle();
    const Picture after = TakeWindow(button);
    EXPECT_GT(Differences(before, after), 0);
    button.Invalidate();
    Settle();
    EXPECT_EQ(Differences(after, TakeWindow(button)), 0);
}

TEST_F(ZynPropertySheetTest, ButtonsMoveUpWhenAPageGoes)
{
    Open(CZynPropertySheet::LookButtons);
    auto* pane = DYNAMIC_DOWNCAST(CZynToolBar, sheet.GetDlgItem(CZynPropertySheet::NavPane));
    ASSERT_TRUE(pane);
    // Kept from the first page's button; once that page is gone, the second page's button must lie
    // in exactly this rectangle.
    const CRect place = pane->GetButton(0)->GetRect();
    sheet.RemovePage(&first);
    EXPECT_EQ(pane->GetButton(0)->GetRect(), place);
}

TEST_F(ZynPropertySheetTest, TabsKeepTheFocusWhenKeysTurnThePages)
{
    Open(CZynPropertySheet::LookTabs);
    CWnd* tabs = sheet.GetDlgItem(CZynPropertySheet::NavTabs);
    tabs->SetFocus();
    // Ctrl+Page Down turns to the next page, which would normally draw the focus into its field;
    // as the tabs had it, they keep it.
    Key({VK_CONTROL, VK_NEXT});
    EXPECT_EQ(sheet.GetActiveIndex(), 1);
    EXPECT_EQ(CWnd::GetFocus(), tabs);
}
