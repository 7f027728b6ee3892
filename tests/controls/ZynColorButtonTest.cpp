#include "controls/ZynColorButton.h"

#include "menus/ZynPopupMenu.h"
#include "support/Hand.h"
#include "support/Program.h"

struct ZynColorButtonTest : Program {
};

TEST_F(ZynColorButtonTest, ThePaletteLeavesItsButtonInViewAndClosesByIt)
{
    CWnd parent;
    const int bottom = ::GetSystemMetrics(SM_CYSCREEN);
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
