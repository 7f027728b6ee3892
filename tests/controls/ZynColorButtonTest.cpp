/*
 * Clicks and keys open a colour button's palette, which the tests find through
 * CZynPopupMenu::GetActiveMenu(), as one popup is active at a time. They compare its window
 * rectangle with the button's, close it again or choose a colour in it. The button's parent is a
 * plain window, a mirrored one, a dialog or a frame.
 */
#include "controls/ZynColorButton.h"

#include "dialogs/ZynDialog.h"
#include "frames/ZynFrameWnd.h"
#include "menus/ZynPopupMenu.h"
#include "platform/mfc/PrintingIds.h"
#include "support/Hand.h"
#include "support/Program.h"

struct ZynColorButtonTest : Program {
};

TEST_F(ZynColorButtonTest, ThePaletteLeavesItsButtonInViewAndClosesByIt)
{
    CWnd parent;
    const int bottom = ::GetSystemMetrics(SM_CYSCREEN);
    // The window ends at the screen's lower edge and the button 25 pixels above it, so the palette
    // finds no room below and has to open upwards.
    parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, bottom - 100, 300, 100, nullptr,
                    nullptr);
    CZynColorButton button;
    button.Create(u"", WS_CHILD | WS_VISIBLE | BS_PUSHBUTTON, CRect(10, 50, 110, 75), &parent, 1);
    test::Click(button, 20, 10);
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    CRect palette, own;
    CZynPopupMenu::GetActiveMenu()->GetWindowRect(palette);
    button.GetWindowRect(own);
    EXPECT_LE(palette.bottom, own.top + 8) << "but for its shadow";
    test::Click(button, 20, 10);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    parent.DestroyWindow();
}

TEST_F(ZynColorButtonTest, ThePaletteBeginsWithItsButtonAlsoFromRightToLeft)
{
    CWnd parent;
    parent.CreateEx(WS_EX_LAYOUTRTL, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 300, 100, 500, 300, nullptr,
                    nullptr);
    CZynColorButton button;
    button.Create(u"", WS_CHILD | WS_VISIBLE | BS_PUSHBUTTON, CRect(10, 10, 310, 35), &parent, 1);
    test::Click(button, 20, 10);
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    CRect palette, own;
    CZynPopupMenu::GetActiveMenu()->GetWindowRect(palette);
    button.GetWindowRect(own);
    // In a mirrored window the button begins at its right edge, so the right edges have to meet; 8
    // pixels are allowed between them.
    EXPECT_NEAR(palette.right, own.right, 8);
    parent.DestroyWindow();
}

TEST_F(ZynColorButtonTest, KeysOpenItsPaletteInADialog)
{
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(AFX_IDD_PRINTING, nullptr));
    dialog.ShowWindow(SW_SHOW);
    CZynColorButton button;
    button.Create(u"", WS_CHILD | WS_VISIBLE | WS_TABSTOP | BS_PUSHBUTTON, CRect(10, 10, 110, 35), &dialog, 7);
    button.SetFocus();
    for (const UINT key : {VK_DOWN, VK_RETURN}) {
        test::Key(key);
        EXPECT_TRUE(CZynPopupMenu::GetActiveMenu()) << key;
        // Closes the palette before the next key, which would otherwise go to the open popup and
        // prove nothing about the button.
        test::Key(VK_ESCAPE);
    }
    dialog.DestroyWindow();
}

TEST_F(ZynColorButtonTest, AClickChoosesAColourInAFrameToo)
{
    // On the heap and without a delete, because an MFC frame window deletes itself when its window
    // is destroyed.
    auto* frame = new CZynFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 600, 400));
    CZynColorButton button;
    button.Create(u"", WS_CHILD | WS_VISIBLE | BS_PUSHBUTTON, CRect(10, 10, 110, 35), frame, 1);
    button.SetColor(RGB(1, 2, 3));
    test::Click(button, 20, 10);
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    test::Click(*CZynPopupMenu::GetActiveMenu(), 15, 15);
    EXPECT_NE(button.GetColor(), RGB(1, 2, 3));

    // The colour is set back first; without that, the choice made by the click would already
    // satisfy the last check.
    button.SetColor(RGB(1, 2, 3)); // or one drag
    test::Move(button, 20, 10);
    test::Press();
    // The palette must be open before the button is released, since the active menu is
    // dereferenced here.
    test::Move(*CZynPopupMenu::GetActiveMenu(), 15, 15);
    test::Release();
    EXPECT_NE(button.GetColor(), RGB(1, 2, 3));
    button.DestroyWindow();
    frame->DestroyWindow();
}
