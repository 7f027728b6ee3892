/*
 * Opens the menu of a button by mouse and keyboard and checks which commands its parent hears. The
 * parent notes chosenCommand at the moment each command arrives, so the list shows both the order
 * and the choice. An open menu runs a message loop of its own; input meant for it is therefore
 * handed to Later before the click or key that opens it.
 */
#include "controls/ZynMenuButton.h"

#include "support/Hand.h"
#include "support/Program.h"

namespace
{

struct ZynMenuButtonTest : Program {
    ZynMenuButtonTest()
    {
        // OnCommand reads through this pointer, so it is set before there is a window that could
        // send anything.
        parent.button = &button;
        parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 300, 200, nullptr, nullptr);
        button.Create(u"Menu", WS_CHILD | WS_VISIBLE, CRect(10, 10, 110, 36), &parent, 5);
        menu.CreatePopupMenu();
        menu.AppendMenu(MF_STRING, 41, u"First");
        menu.AppendMenu(MF_STRING, 42, u"Second");
        button.menuHandle = menu.m_hMenu;
        test::Settle();
    }
    ~ZynMenuButtonTest() override { parent.DestroyWindow(); }

    // What the parent heard: for each command of the button the chosen item, 0 for the button itself.
    class Parent : public CWnd
    {
    public:
        CZynMenuButton* button;
        std::vector<UINT> chosen;

    protected:
        BOOL OnCommand(WPARAM wParam, LPARAM) override
        {
            EXPECT_EQ(LOWORD(wParam), 5);
            chosen.push_back(button->chosenCommand);
            return TRUE;
        }
    } parent;
    CZynMenuButton button;
    CMenu menu;
};

TEST_F(ZynMenuButtonTest, TellsTheChosenItemAsItsOwnCommand)
{
    test::Later([] {
        test::Key(VK_DOWN);
        test::Key(VK_DOWN);
        test::Key(VK_RETURN);
    });
    test::Click(button, 20, 10);
    // Escape closes the second menu without a choice, and no command is sent: the list keeps its
    // single 42.
    test::Later([] { test::Key(VK_ESCAPE); });
    test::Click(button, 20, 10);
    EXPECT_EQ(parent.chosen, std::vector{42u});
}

TEST_F(ZynMenuButtonTest, OneDragChoosesAnItem)
{
    test::Move(button, 20, 10); // which lights it
    // The button is held from Press on, and the release over the second item chooses it.
    test::Later([&] {
        test::Move(button, 30, 70);
        test::Release();
    });
    test::Press();
    EXPECT_EQ(parent.chosen, std::vector{42u});
}

TEST_F(ZynMenuButtonTest, InSplitModeOnlyTheArrowOpensTheMenu)
{
    button.splitMode = TRUE;
    button.RedrawWindow();
    // In order: the face gives 0, the arrow at the right end 41, Space and Return 0 each, Down 41.
    // The 0 after the first 41 shows that an earlier choice does not stick.
    test::Click(button, 20, 10);
    test::Later([] {
        test::Key(VK_DOWN);
        test::Key(VK_RETURN);
    });
    test::Click(button, 95, 10);
    test::Key(VK_SPACE);
    test::Key(VK_RETURN);
    test::Later([] {
        test::Key(VK_DOWN);
        test::Key(VK_RETURN);
    });
    test::Key(VK_DOWN); // is the arrow's key
    EXPECT_EQ(parent.chosen, (std::vector{0u, 41u, 0u, 0u, 41u}));
}

}
