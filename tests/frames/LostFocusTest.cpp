/*
 * Checks where the keyboard goes when the window with the focus is disabled, hidden or destroyed,
 * and whether the user gets it back once that window can be used again. LostFocusTest supplies a
 * frame with a document view and a docked pane of three edit fields, the second of which has the
 * focus. Form is a dialog for the cases in which pressing a button disables that button. Tests
 * that change a window directly call Settle before they look at the focus, so that pending
 * messages have been handled.
 */
#include "frames/LostFocus.h"

#include "dialogs/ZynDialog.h"
#include "menus/ZynPopupMenu.h"
#include "resources/dialogs/Ids.h"
#include "support/DockFrame.h"
#include "support/Hand.h"
#include "support/Program.h"

using test::Key;
using test::Settle;
using test::Type;

namespace
{

// CView leaves OnDraw pure virtual, so even a view that shows nothing has to define it.
struct Document : CView {
    void OnDraw(CDC*) override {}
};

// Who was in the second of three fields of a pane...
struct LostFocusTest : Program {
    LostFocusTest()
    {
        document->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(300, 0, 400, 100), frame, AFX_IDW_PANE_FIRST + 1);
        // A frame passes the focus on to its active view, which makes the document the place to go
        // when the pane has no usable field.
        frame->SetActiveView(document);
        for (int i = 0; i < 3; i++)
            fields[i].Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, i * 20, 90, i * 20 + 20), pane, UINT(i + 1));
        fields[1].SetFocus();
        Type(u"Mei");
    }
    // Runs before the members are destroyed, so the windows of the edit fields go while their
    // objects are still alive.
    ~LostFocusTest() override { frame->DestroyWindow(); }

    // The order of these members matters: pane is made by calling AddPane on frame, so frame must
    // be initialized first.
    test::DockFrame* frame = new test::DockFrame;
    Document* document = new Document;
    CZynDockingControlBar* pane = frame->AddPane(u"Pane", 100, CBRS_ALIGN_LEFT);
    CEdit fields[3];
};

// Borrows the dialog resource IDD_FIND for its window, but replaces the controls with two edit
// fields and two buttons in a known tab order: first, second, save, clear.
struct Form : CZynDialog {
    explicit Form(CWnd* owner)
    {
        Create(IDD_FIND, owner);
        // Asks for the first child again each time, since the previous one no longer exists; the
        // loop ends when none is left.
        while (CWnd* child = GetWindow(GW_CHILD))
            ::DestroyWindow(*child);
        constexpr DWORD Style = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
        first.Create(Style, CRect(0, 0, 90, 20), this, 1001);
        second.Create(Style, CRect(0, 20, 90, 40), this, 1002);
        save.Create(u"Save", Style, CRect(0, 40, 90, 60), this, 1003);
        clear.Create(u"Clear", Style, CRect(0, 60, 90, 80), this, 1004);
        ShowWindow(SW_SHOW);
    }
    ~Form() override { DestroyWindow(); }

    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // Compares the whole wParam, so just a click gets through: BN_CLICKED is zero in the high
        // word, and any other notification would change the number.
        if (wParam != 1003)
            return CZynDialog::OnCommand(wParam, lParam);
        ++saved;
        // A test has to set work before it presses the button, because calling an empty
        // std::function throws.
        work();
        return TRUE;
    }

    CEdit first, second;
    CButton save, clear;
    int saved = 0;
    std::function<void()> work;
};

}

TEST_F(LostFocusTest, KeysGoOnInTheNextFieldOfThePaneOrInTheDocument)
{
    // Each case starts with the focus in the second field. Disabling or hiding that field leads to
    // the third one, while losing the whole pane leads to the document. The case that destroys the
    // field must stay last, since the loop cannot restore it.
    const struct {
        const char* what;
        std::function<void()> happens;
        const CWnd* next;
    } cases[] = {{"disabled", [&] { fields[1].EnableWindow(FALSE); }, &fields[2]},
                 {"hidden", [&] { fields[1].ShowWindow(SW_HIDE); }, &fields[2]},
                 {"hidden as it is laid out",
                  [&] { fields[1].SetWindowPos(nullptr, 0, 0, 0, 0, SWP_HIDEWINDOW | SWP_NOSIZE | SWP_NOZORDER); },
                  &fields[2]},
                 {"disabled for a moment",
                  [&] {
                      // Nothing is settled between the two calls, so the field is usable again
                      // before the focus is looked at and should keep it.
                      fields[1].EnableWindow(FALSE);
                      fields[1].EnableWindow(TRUE);
                  },
                  &fields[1]},
                 {"disabled, and the program says where to go on",
                  [&] {
                      fields[1].EnableWindow(FALSE);
                      // A focus that the program sets itself wins over the next field in order.
                      fields[0].SetFocus();
                  },
                  &fields[0]},
                 {"pane disabled", [&] { pane->EnableWindow(FALSE); }, document},
                 {"pane hidden", [&] { pane->ShowControlBar(FALSE, FALSE, FALSE); }, document},
                 {"gone", [&] { fields[1].DestroyWindow(); }, &fields[0]}};
    for (const auto& each : cases) {
        each.happens();
        Settle();
        EXPECT_EQ(CWnd::GetFocus(), each.next) << each.what;
        if (!fields[1].m_hWnd)
            break;
        // Undoes whatever the case did, the pane before the field, because a field in a hidden or
        // disabled pane can't be used.
        pane->ShowControlBar(TRUE, FALSE, FALSE);
        pane->EnableWindow(TRUE);
        fields[1].EnableWindow(TRUE);
        fields[1].ShowWindow(SW_SHOW);
        fields[1].SetFocus();
        Settle();
    }
}

TEST_F(LostFocusTest, AnOpenMenuKeepsItsKeysUntilItCloses)
{
    auto* menu = new CZynPopupMenu;
    menu->GetMenuBar()->InsertButton(CZynToolbarMenuButton(200, nullptr, -1, u"Item"));
    menu->Create(frame, 100, 100, nullptr);
    fields[1].EnableWindow(FALSE);
    Settle();
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
    // While the menu is open no window has the focus; the third field gets it after the menu has
    // closed.
    EXPECT_FALSE(CWnd::GetFocus());
    menu->DestroyWindow();
    Settle();
    EXPECT_EQ(CWnd::GetFocus(), &fields[2]);
}

TEST_F(LostFocusTest, ADocumentThatIsDisabledOrHiddenWhileTheProgramWorksHasTheKeysAgain)
{
    const std::function<void(BOOL)> ways[] = {[&](BOOL on) { document->EnableWindow(on); },
                                              [&](BOOL on) { document->ShowWindow(on ? SW_SHOW : SW_HIDE); }};
    for (const auto& set : ways) {
        document->SetFocus();
        Settle();
        set(FALSE);
        Settle();
        // Settling in between makes this more than a moment's change, so the frame holds the focus
        // until the document can take it back.
        EXPECT_EQ(CWnd::GetFocus(), frame);
        set(TRUE);
        Settle();
        EXPECT_EQ(CWnd::GetFocus(), document);
    }
}

TEST_F(LostFocusTest, ADialogThatIsDisabledWhileItWorksGoesOnWhereTheUserWas)
{
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_FIND, frame));
    dialog.ShowWindow(SW_SHOW);
    CEdit field;
    field.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 0, 90, 20), &dialog, 900);
    field.SetFocus();
    Type(u"Mei");
    const auto enable = [&](BOOL on) {
        for (CWnd* each = dialog.GetWindow(GW_CHILD); each; each = each->GetNextWindow())
            each->EnableWindow(on);
        Settle();
    };
    enable(FALSE);
    // With every child disabled there is no field to go to, so the dialog itself keeps the keys.
    EXPECT_EQ(CWnd::GetFocus(), &dialog);
    enable(TRUE);
    // "Mei" and "er" give "Meier" only if the caret is still at the end. Had the text been
    // selected on return, "er" would have replaced it.
    Type(u"er");
    CString text;
    field.GetWindowText(text);
    EXPECT_EQ(text, u"Meier");
    dialog.DestroyWindow();
}

TEST_F(LostFocusTest, EnterPressesAButtonAgainThatWasDisabledWhileItWorked)
{
    Form form(frame);
    form.work = [&] { form.save.EnableWindow(FALSE); };
    form.save.SetFocus();
    Settle();
    for (const int key : {VK_SPACE, VK_RETURN}) {
        Key(key);
        // Clear follows Save in the tab order, so it takes over until Save is enabled again.
        EXPECT_EQ(CWnd::GetFocus(), &form.clear);
        form.save.EnableWindow(TRUE);
        Settle();
        EXPECT_EQ(CWnd::GetFocus(), &form.save);
    }
    EXPECT_EQ(form.saved, 2);
    Key(VK_SPACE);
    // Clear is the last control and Save is disabled, so Tab goes round to the first field.
    // Enabling Save must then leave the focus there.
    Key(VK_TAB); // the user has gone on
    const CWnd* next = CWnd::GetFocus();
    form.save.EnableWindow(TRUE);
    Settle();
    EXPECT_EQ(CWnd::GetFocus(), next);
}

TEST_F(LostFocusTest, AButtonThatAsksFirstAndIsDisabledThenLeavesTheUserWhereHeWrote)
{
    Form form(frame);
    form.work = [&] {
        // Queued beforehand, because MessageBox does not return until the Enter key has answered
        // it.
        test::Later([] { Key(VK_RETURN); });
        form.MessageBox(u"Save?");
        form.save.EnableWindow(FALSE);
    };
    form.second.SetFocus();
    Type(u"Meier");
    test::Click(form.save, 5, 5);
    // The click moved the focus to Save, but the user was writing in the second field, so that is
    // where it returns rather than to Clear.
    EXPECT_EQ(CWnd::GetFocus(), &form.second);
}

TEST_F(LostFocusTest, AButtonThatIsEnabledByTheFocusElsewhereDoesNotTakeItForEver)
{
    Form form(frame);
    form.save.SetFocus();
    Type(u"x");
    int changes = 0;
    for (int i = 0; i < 100; i++) {
        // Save is enabled exactly while the focus is elsewhere. Giving the focus back each time
        // would therefore disable it again and go on without end.
        const BOOL isElsewhere = CWnd::GetFocus() != &form.save;
        // Adds one when the button's state is about to flip. Endless swapping would flip it in
        // most of the 100 rounds, so fewer than 50 means that it settled.
        changes += form.save.IsWindowEnabled() != isElsewhere;
        form.save.EnableWindow(isElsewhere);
        Settle();
    }
    EXPECT_LT(changes, 50);
    EXPECT_NE(CWnd::GetFocus(), &form.save);
}
