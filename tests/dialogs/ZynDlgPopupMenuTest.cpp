/*
 * Drives dialogs that drop from an edit box, a grid cell or a menu button the way a user does,
 * with clicks and keys. The control opens the dialog inside a popup menu, the test types into it,
 * and Enter hands the text to the control, where the test reads it back. The open dialog is found
 * through the active popup menu, so a closed dialog shows as a null window. Other tests put a
 * second popup, a message box or a modal dialog on top and check that the first dialog survives.
 * The controls live on the test's stack and their windows are destroyed before the test ends.
 */
#include "dialogs/ZynDlgPopupMenu.h"

#include "controls/ZynEdit.h"
#include "controls/ZynMenuButton.h"
#include "dialogs/ZynMessageBox.h"
#include "dialogs/ZynPopupDlg.h"
#include "frames/ZynFrameWnd.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridPopupDlgItem.h"
#include "support/Picture.h"
#include "support/Program.h"

using namespace test;

namespace
{

constexpr UINT DialogId = 901; // an edit box (11) and a check box

// Enter gives the text of its edit box back.
class ValueDialog : public CZynPopupDlg
{
    DECLARE_DYNCREATE(ValueDialog)

protected:
    BOOL OnInitDialog() override
    {
        // The look is set first, so it is already in force while the base class initialises the
        // dialog.
        SetThemedLook();
        return CZynPopupDlg::OnInitDialog();
    }
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // LOWORD is the control's id. Anything but IDOK, Escape's IDCANCEL included, keeps the
        // handling of the base class.
        if (LOWORD(wParam) != IDOK)
            return CZynPopupDlg::OnCommand(wParam, lParam);
        CString text;
        GetDlgItemText(11, text);
        // The base class is not told of IDOK. Nothing here closes the dialog itself, so the tests
        // that expect it gone after Enter rely on what SetValue sets off in the owner.
        m_pPopupOwner->SetValue(text, TRUE, 0);
        return TRUE;
    }
};
IMPLEMENT_DYNCREATE(ValueDialog, CZynPopupDlg)

class ZynDlgPopupMenuTest : public Program
{
protected:
    // The downcast gives null both when no menu is active and when the active one is of another
    // class, so either case reads as "no dialog". The handle is looked up at each call and must
    // not be kept across a closing.
    HWND Dialog() const
    {
        auto* menu = DYNAMIC_DOWNCAST(CZynDlgPopupMenu, CZynPopupMenu::GetActiveMenu());
        return menu ? menu->GetDialog()->m_hWnd : nullptr;
    }

    TestWindow owner;
};

TEST_F(ZynDlgPopupMenuTest, ADialogDropsFromAnEditBoxAndGivesItsText)
{
    CZynEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(10, 10, 200, 34), CWnd::FromHandle(owner), 5);
    edit.EnablePopupDialogButton(RUNTIME_CLASS(ValueDialog), DialogId);
    edit.OnBrowse();
    ASSERT_TRUE(Dialog());
    CRect rectEdit, rectDialog;
    edit.GetWindowRect(rectEdit);
    ::GetWindowRect(Dialog(), rectDialog);
    // Screen coordinates grow downwards, so this says that the dialog lies below the edit box and
    // does not cover it.
    EXPECT_GE(rectDialog.top, rectEdit.bottom);

    // The click has to count as one inside the popup, and it puts the caret into the field that
    // the following keys go to.
    Click(::GetDlgItem(Dialog(), 11), 5, 5);
    ASSERT_TRUE(Dialog()) << "a click inside closed it";
    Type(u"42 km");
    Key(VK_RETURN);
    EXPECT_FALSE(Dialog());
    CString text;
    edit.GetWindowText(text);
    EXPECT_EQ(text, u"42 km");
    EXPECT_TRUE(edit.GetModify());
    // The text has five characters, so a selection from 5 to 5 is a bare caret after the last one.
    // The start is in the low word and the end in the high word.
    EXPECT_EQ(edit.GetSel(), DWORD(MAKELONG(5, 5))) << "one types on behind it";

    edit.OnBrowse();
    ASSERT_TRUE(Dialog());
    // The key goes straight to the menu's window and not to the one with the focus, so it is the
    // menu that must lead the focus into the dialog.
    CZynPopupMenu::GetActiveMenu()->SendMessage(WM_KEYDOWN, VK_TAB);
    EXPECT_EQ(::GetFocus(), ::GetDlgItem(Dialog(), 11)) << "the keyboard leads there, too";
    edit.OnBrowse(); // the button closes what it has opened
    Settle();
    EXPECT_FALSE(Dialog());
    edit.DestroyWindow();
}

TEST_F(ZynDlgPopupMenuTest, WhoWalksThroughItByTabSeesWhereHeIs)
{
    CZynEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(10, 10, 200, 34), CWnd::FromHandle(owner), 5);
    edit.EnablePopupDialogButton(RUNTIME_CLASS(ValueDialog), DialogId);
    edit.OnBrowse();
    ASSERT_TRUE(Dialog());
    const HWND box = ::GetNextDlgTabItem(Dialog(), ::GetDlgItem(Dialog(), 11), FALSE);
    // FromHandlePermanent finds only windows that already have a lasting C++ object. FromHandle
    // would make a temporary one, and the check would say nothing about the button's class.
    ASSERT_TRUE(DYNAMIC_DOWNCAST(CZynButton, CWnd::FromHandlePermanent(box)));
    ::SetFocus(::GetDlgItem(Dialog(), 11));
    // Taken while the focus is in the edit box, so that a difference after Tab comes from the mark
    // that the check box shows for its focus.
    const Picture before = TakeWindow(box);
    Key(VK_TAB);
    ASSERT_EQ(::GetFocus(), box);
    EXPECT_GT(Differences(before, TakeWindow(box), 40), 10);
    edit.DestroyWindow();
}

// Enter and Escape press the buttons of a dialog that has some.
TEST_F(ZynDlgPopupMenuTest, ItsOwnButtonsCloseIt)
{
    CZynEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(10, 10, 200, 34), CWnd::FromHandle(owner), 5);
    for (UINT id : {IDOK, IDCANCEL}) {
        // The plain base class is used here, so it is its own handling of both ids that has to
        // close the dialog.
        edit.EnablePopupDialogButton(RUNTIME_CLASS(CZynPopupDlg), DialogId);
        edit.OnBrowse();
        ASSERT_TRUE(Dialog());
        CButton button;
        // The template has no such button, so one is put into the open dialog. Its id decides
        // whether the click arrives as IDOK or as IDCANCEL.
        button.Create(u"Close", WS_CHILD | WS_VISIBLE, CRect(10, 60, 90, 80), CWnd::FromHandle(Dialog()), id);
        Click(button.m_hWnd, 5, 5);
        EXPECT_FALSE(Dialog()) << id;
    }
    edit.DestroyWindow();
}

TEST_F(ZynDlgPopupMenuTest, InAFrameItGetsWhatIsTypedAtOnce)
{
    // An MFC frame deletes itself when its window is destroyed, so it is made with new and never
    // deleted here. The edit box is its child and a local object, and goes first.
    auto* frame = new CZynFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 700, 500));
    CZynEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(10, 10, 200, 34), frame, 5);
    edit.EnablePopupDialogButton(RUNTIME_CLASS(ValueDialog), DialogId);
    // The focus starts in the edit box and nobody clicks into the dialog, so the typed text shows
    // that opening alone is enough to lead the keys there.
    edit.SetFocus();
    edit.OnBrowse();
    ASSERT_TRUE(Dialog());
    Type(u"Km \u00e9");
    CString text;
    ::GetWindowTextW(::GetDlgItem(Dialog(), 11), text.GetBuffer(20), 20);
    text.ReleaseBuffer();
    EXPECT_EQ(text, u"Km \u00e9");
    // Alt+A has to reach the check box (12) of the dialog and tick it, without closing the popup
    // around it.
    Key({VK_MENU, 'A'});
    ASSERT_TRUE(Dialog()) << "with what was typed";
    EXPECT_TRUE(::IsDlgButtonChecked(Dialog(), 12));
    Key({VK_MENU, 'Q'}); // no letter of its own
    EXPECT_TRUE(::IsChild(Dialog(), ::GetFocus()));
    edit.DestroyWindow();
    frame->DestroyWindow();
}

TEST_F(ZynDlgPopupMenuTest, ItStaysWhileAFieldInItDropsSomething)
{
    CZynEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(10, 10, 200, 34), CWnd::FromHandle(owner), 5);
    edit.EnablePopupDialogButton(RUNTIME_CLASS(ValueDialog), DialogId);
    edit.OnBrowse();
    // Kept to compare with later: the dialog must be the same window afterwards, not a new one.
    const HWND dialog = Dialog();
    ASSERT_TRUE(dialog);
    CZynEdit sum;
    // This field sits inside the open dialog, so its calculator is a second popup above the first.
    sum.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(10, 60, 90, 80), CWnd::FromHandle(dialog), 20);
    sum.EnableCalculatorButton();
    sum.OnBrowse();
    ASSERT_TRUE(sum.GetCalculatorPopup());
    Type(u"6*7");
    // This Enter belongs to the calculator: it puts 42 into the field. Had it reached the dialog
    // too, that would have closed.
    Key(VK_RETURN);
    CString text;
    sum.GetWindowText(text);
    EXPECT_EQ(text, u"42");
    EXPECT_EQ(Dialog(), dialog);
    // The calculator is opened once more, so that closing the outer window has to take both popups
    // away.
    sum.OnBrowse();
    ::SendMessageW(::GetParent(dialog), WM_CLOSE, 0, 0);
    Settle();
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    edit.DestroyWindow();
}

TEST_F(ZynDlgPopupMenuTest, ItWaitsForTheAnswerToWhatItAsks)
{
    auto* frame = new CZynFrameWnd;
    app.m_pMainWnd = frame;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 700, 500));
    CZynEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(10, 10, 200, 34), frame, 5);
    edit.EnablePopupDialogButton(RUNTIME_CLASS(ValueDialog), DialogId);
    edit.SetFocus();
    edit.OnBrowse();
    Type(u"4");
    // ShowMessageBox does not return before it is answered, so the answer is arranged beforehand
    // and runs while the box waits. The first click hits the box beside its buttons, the second
    // presses Yes.
    Later([] {
        const HWND box = ::GetActiveWindow();
        Click(box, 5, 5);
        Click(::GetDlgItem(box, IDYES), 5, 5);
    });
    EXPECT_EQ(ShowMessageBox(Dialog(), u"Really?", u"", MB_YESNO), IDYES);
    ASSERT_TRUE(Dialog());
    CZynDialog details(904u, CWnd::FromHandle(Dialog()));
    // DoModal blocks in the same way. Escape makes it return IDCANCEL and must not reach the
    // dialog underneath.
    Later([&] {
        CRect rect;
        details.GetWindowRect(rect);
        EXPECT_GT(rect.left, 100) << "not in a corner";
        Key(VK_ESCAPE);
    });
    EXPECT_EQ(details.DoModal(), IDCANCEL);
    ASSERT_TRUE(Dialog());
    // The 4 was typed before the two questions and the 2 comes after them. The result 42 shows
    // that text, caret and focus outlived both.
    Type(u"2");
    Key(VK_RETURN);
    CString text;
    edit.GetWindowText(text);
    EXPECT_EQ(text, u"42");
    edit.DestroyWindow();
}

TEST_F(ZynDlgPopupMenuTest, KeysLeadFromACellIntoItsDialog)
{
    CZynGridCtrl grid;
    grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), CWnd::FromHandle(owner), 7);
    for (int column : {0, 1})
        grid.InsertColumn(column, u"Way", 100);
    CZynGridRow* row = grid.CreateRow(2);
    auto* item = new CZynGridPopupDlgItem;
    item->SetDialog(RUNTIME_CLASS(ValueDialog), DialogId);
    row->ReplaceItem(0, item);
    grid.AddRow(row);
    grid.AdjustLayout();
    grid.SetFocus();
    grid.SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
    // Alt+Down works on the selected cell, which is why the focus and the selection are set before
    // it.
    Key({VK_MENU, VK_DOWN});
    ASSERT_TRUE(Dialog());
    // Escape closes one level: the dialog goes, while the cell stays in editing.
    Key(VK_ESCAPE);
    EXPECT_FALSE(Dialog());
    EXPECT_TRUE(item->IsEditing()) << "what was typed in the cell is still there";

    Key({VK_MENU, VK_DOWN});
    ASSERT_TRUE(Dialog());
    // Tab has to move the focus into the dialog's field, neither closing the dialog nor going on
    // to the next cell.
    Key(VK_TAB);
    ASSERT_TRUE(Dialog());
    EXPECT_EQ(::GetFocus(), ::GetDlgItem(Dialog(), 11));
    Type(u"42 km");
    Key(VK_RETURN);
    EXPECT_FALSE(Dialog());
    EXPECT_EQ(item->GetLabel(), u"42 km");
    grid.DestroyWindow();
}

TEST_F(ZynDlgPopupMenuTest, AMenuButtonIsDownWhileItsDialogIsOpen)
{
    CZynMenuButton button;
    button.Create(u"Range", WS_CHILD | WS_VISIBLE, CRect(10, 10, 110, 34), CWnd::FromHandle(owner), 6);
    button.popupDialogClass = RUNTIME_CLASS(ValueDialog);
    button.popupDialogTemplate = DialogId;
    Click(button.m_hWnd, 90, 10);
    ASSERT_TRUE(Dialog());
    EXPECT_TRUE(button.menuOpen);
    // The second click on the same place must only close. Were the popup closed by the press and
    // opened again by the button, a dialog would be there.
    Click(button.m_hWnd, 90, 10);
    EXPECT_FALSE(Dialog());
    EXPECT_FALSE(button.menuOpen);

    // A class that is no dialog leaves nothing to open, and the button must not stay down for it.
    button.popupDialogClass = RUNTIME_CLASS(CWnd); // no dialog, no menu
    Click(button.m_hWnd, 90, 10);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_FALSE(button.menuOpen);
    button.DestroyWindow();
}

}
