/*
 * Opens a menu from a caption button, which must look pressed while the menu is open and
 * afterwards hold the chosen command, or 0 after Esc.
 */
#include "bars/ZynCaptionMenuButton.h"

#include "support/Program.h"

using ZynCaptionMenuButtonTest = Program;

TEST_F(ZynCaptionMenuButtonTest, KeepsWhatWasChosen)
{
    CFrameWnd* frame = new CFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 500, 400));
    app.m_pMainWnd = frame;
    CZynCaptionMenuButton button(frame);
    button.m_point = CPoint(50, 5);
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, 7, u"&Seven");

    bool wasPressed = false;
    // ShowMenu returns when the menu is closed, so what happens in between is queued first.
    test::Later([&] {
        wasPressed = button.IsPressed();
        test::Key('S');
    });
    button.ShowMenu(menu, frame);
    EXPECT_TRUE(wasPressed);
    EXPECT_EQ(button.m_nChosenCommand, 7u);
    EXPECT_FALSE(button.IsPressed());

    test::Later([] { test::Key(VK_ESCAPE); });
    button.ShowMenu(menu, frame);
    EXPECT_EQ(button.m_nChosenCommand, 0u);
}
