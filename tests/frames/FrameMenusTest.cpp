/*
 * Drives a frame window with simulated keys and clicks to check who gets the input while a popup
 * menu is open, and what closes that menu. The fixture opens a two-item menu over a focused edit
 * control before each test, so the tests that need another menu or none begin with Escape.
 * Commands that reach the frame from menus or accelerators are written to a log, which the
 * expectations then compare. The later tests put dialogs and panes between the focus and the frame
 * to see that the keys still find their way.
 */
#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "dialogs/ZynDialog.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynFrameWnd.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenu.h"
#include "support/Program.h"

namespace
{

class Frame : public CZynFrameWnd
{
public:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // lParam is the control's window handle for a notification and zero for a menu or
        // accelerator, so the messages of the edit control stay out of the log.
        if (!lParam)
            Log().push_back("command " + std::to_string(LOWORD(wParam)));
        return CZynFrameWnd::OnCommand(wParam, lParam);
    }
};

struct FrameMenusTest : Program {
    FrameMenusTest() : frame(new Frame)
    {
        TakeLog();
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 700, 500));
        // MFC would otherwise grey commands without a handler, and nothing here handles 1001 or
        // 1002, so Enter could not choose them.
        frame->m_bAutoMenuEnable = FALSE;
        app.m_pMainWnd = frame;
        edit.Create(u"Edit", u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 200, 30), frame, 5);
        // The edit control holds the focus before the menu opens, so keys that slip past the menu
        // have somewhere to show up.
        edit.SetFocus();
        HMENU items = ::CreatePopupMenu();
        ::AppendMenuW(items, MF_STRING, 1001, u"&First");
        ::AppendMenuW(items, MF_STRING, 1002, u"&Second");
        menu = new CZynPopupMenu;
        menu->m_bNoAnimation = TRUE;
        menu->Create(frame, 300, 250, items);
        test::Settle();
    }

    CString EditText()
    {
        CString text;
        edit.GetWindowText(text);
        return text;
    }

    Frame* frame;
    CWnd edit;
    CZynPopupMenu* menu;
};

}

TEST_F(FrameMenusTest, KeysGoToTheOpenMenuAndNotToTheFocus)
{
    ASSERT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
    // The first Down selects First and the second one Second, so Enter must send 1002.
    test::Key(VK_DOWN);
    test::Key(VK_DOWN);
    test::Key(VK_RETURN);
    EXPECT_EQ(TakeLog(), Lines{"command 1002"});
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
    // The menu is gone, so this letter has to reach the edit control, whose focus was never set
    // again.
    test::Type(u"x");
    EXPECT_EQ(EditText(), u"x");
}

TEST_F(FrameMenusTest, EscapeClosesTheMenu)
{
    test::Key(VK_ESCAPE);
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
    EXPECT_EQ(TakeLog(), Lines{});
    EXPECT_EQ(CWnd::GetFocus(), &edit);
}

TEST_F(FrameMenusTest, AClickBesideTheMenuClosesIt)
{
    // The frame begins at x 100 on the screen, so this point is near x 120, well left of the menu
    // at x 300.
    test::Click(frame->m_hWnd, 20, 300);
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
    EXPECT_EQ(TakeLog(), Lines{});
}

TEST_F(FrameMenusTest, ADialogThatOpensByItselfClosesTheMenu)
{
    // A dialog template in memory. The header counts no controls, and the three zero words that
    // have to follow it directly mean no menu, the standard dialog class and an empty title.
    struct {
        DLGTEMPLATE dialog{WS_POPUP | WS_CAPTION | WS_VISIBLE, 0, 0, 0, 0, 60, 40};
        WORD menuClassTitle[3] = {};
    } dialogTemplate;
    ASSERT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
    CZynDialog dialog;
    // WS_VISIBLE in the template shows the dialog as it is created, with no key or click that
    // could have closed the menu first.
    ASSERT_TRUE(dialog.CreateIndirect(&dialogTemplate.dialog, frame));
    test::Settle();
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
    EXPECT_EQ(::GetActiveWindow(), dialog.m_hWnd);
    dialog.DestroyWindow();
}

TEST_F(FrameMenusTest, AQuestionClosesTheMenuThatIsOpenInADialog)
{
    // Closes the fixture's menu, so that the active menu checked below can only be the one of the
    // dialog.
    test::Key(VK_ESCAPE);
    struct Dialog : CZynDialog {
        DLGTEMPLATE header{WS_POPUP | WS_VISIBLE, 0, 0, 0, 0, 150, 80};
        WORD noMenuClassTitle[3]{};
    } dialog;
    ASSERT_TRUE(dialog.CreateIndirect(&dialog.header, frame));
    HMENU items = ::CreatePopupMenu();
    ::AppendMenuW(items, MF_STRING, 1001, u"&First");
    menu = new CZynPopupMenu;
    menu->m_bNoAnimation = TRUE;
    menu->Create(&dialog, 300, 250, items);
    ASSERT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
    // A modal question disables its owner in the same way. No Settle follows, so the menu has to
    // close within this call.
    dialog.EnableWindow(FALSE);
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
    dialog.DestroyWindow();
}

TEST_F(FrameMenusTest, APlaceholderBecomesTheListOfPanesWhichShowsAndHidesThem)
{
    test::Key(VK_ESCAPE);
    CZynDockingControlBar pane;
    ASSERT_TRUE(
        pane.Create(u"Classes", frame, CRect(0, 0, 150, 150), TRUE, 101, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT));
    pane.EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->DockControlBar(&pane);
    // The fixture turned this off. With it on, the entry for the pane must count as handled, or
    // Enter would not choose it.
    frame->m_bAutoMenuEnable = TRUE;
    frame->GetFrameSupport()->SetPanesMenu(1001, FALSE);
    // The pane starts out visible, so choosing its entry first hides it and the second round shows
    // it again. Each round needs a new menu, because choosing an entry closes the old one.
    for (const BOOL visible : {FALSE, TRUE}) {
        HMENU items = ::CreatePopupMenu();
        ::AppendMenuW(items, MF_STRING, 1001, u"Panes");
        auto* panes = new CZynPopupMenu;
        panes->m_bNoAnimation = TRUE;
        panes->Create(frame, 300, 250, items);
        test::Settle();
        Idle();
        test::Key(VK_DOWN);
        test::Key(VK_RETURN);
        EXPECT_EQ(pane.IsVisible(), visible);
    }
    frame->DestroyWindow(); // before the bar's object
    // The frame's window is gone by now, so the application must not keep pointing at it while the
    // rest is torn down.
    app.m_pMainWnd = nullptr;
}

TEST_F(FrameMenusTest, KeysOfTheFrameWorkInADialogInAPaneAlsoWhereThatFloats)
{
    test::Key(VK_ESCAPE);
    CMenu items, file;
    items.CreateMenu();
    file.CreatePopupMenu();
    file.AppendMenu(MF_STRING, 1001, u"&Print");
    // Detach hands the popup to the menu that contains it; otherwise the destructor of file would
    // destroy it as well.
    items.AppendMenu(MF_POPUP, UINT_PTR(file.Detach()), u"&File");
    frame->SetMenu(&items);
    frame->GetFrameSupport()->CreateMenuBarFromMenu();

    struct Child : CZynDialog {
        DLGTEMPLATE header{WS_CHILD | WS_VISIBLE | DS_CONTROL, 0, 0, 0, 0, 150, 80};
        WORD noMenuClassTitle[3]{};
    } dialog;
    ACCEL save{FVIRTKEY | FCONTROL, 'S', ID_FILE_SAVE};
    frame->m_hAccelTable = ::CreateAcceleratorTableW(&save, 1);
    CZynDockingControlBar pane;
    pane.Create(u"Form", frame, CRect(0, 0, 150, 150), TRUE, 101, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT);
    pane.EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->DockControlBar(&pane);
    ASSERT_TRUE(dialog.CreateIndirect(&dialog.header, &pane));
    CButton field;
    field.Create(u"&Name", WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 0, 90, 24), &dialog, 6);
    CZynToolBar tools;
    tools.Create(&dialog);
    tools.InsertButton(CZynToolbarEditBoxButton(7, -1, 60));
    tools.SetWindowPos(nullptr, 0, 30, 90, 30, SWP_NOZORDER | SWP_SHOWWINDOW);
    tools.LayoutButtons();
    CWnd* bar = frame->GetFrameSupport()->GetMenuBar();
    // The same checks run twice, first with the pane docked in the frame and then with it
    // floating.
    for (const bool floats : {false, true}) {
        if (floats)
            pane.FloatControlBar(CRect(750, 100, 950, 300), ZYN_DOCK_UNKNOWN);
        for (const std::vector<int>& keys : {std::vector<int>{VK_MENU}, {VK_F10}}) {
            field.SetFocus();
            test::Key(keys);
            EXPECT_EQ(CWnd::GetFocus(), bar);
            test::Key(VK_ESCAPE);
            EXPECT_EQ(CWnd::GetFocus(), &field);
        }
        edit.SetFocus();
        field.SetFocus();
        // Alt+N belongs to the button &Name in the dialog, so no menu may open. Nothing in the
        // dialog answers to Alt+F, so that has to go on to &File in the menu bar.
        test::Key({VK_MENU, 'N'});
        EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr); // the field's own letter
        test::Key({VK_MENU, 'F'});
        EXPECT_NE(CZynPopupMenu::GetActiveMenu(), nullptr);
        test::Key(VK_ESCAPE);
        field.SetFocus();
        // Empties the log, so that the comparison below sees the accelerator's command alone.
        TakeLog();
        test::Key({VK_CONTROL, 'S'});
        EXPECT_EQ(TakeLog(), Lines{"command " + std::to_string(ID_FILE_SAVE)});
        static_cast<CZynToolbarEditBoxButton*>(tools.GetButton(0))->GetEditCtrl()->SetFocus();
        test::Key(VK_ESCAPE);
        // IsChild is true at any depth, so Escape in the toolbar's edit box must take the focus
        // out of the pane altogether, not just back to the dialog.
        EXPECT_FALSE(pane.IsChild(CWnd::GetFocus()));
        // In a plain dialog these keys arrive as IDCANCEL and IDOK, and the default handlers call
        // EndDialog, which merely hides a modeless dialog. That is why visibility is checked.
        for (const int key : {VK_ESCAPE, VK_RETURN}) {
            field.SetFocus();
            test::Key(key);
            EXPECT_TRUE(dialog.IsWindowVisible()) << key; // the pane would be empty
        }
    }
    frame->DestroyWindow(); // before the pane's object
    app.m_pMainWnd = nullptr;
}
