#include "controls/ZynSpinButtonCtrl.h"

#include "controls/ZynEdit.h"
#include "core/ZynMessages.h"
#include "support/Hand.h"
#include "support/Picture.h"
#include "support/Program.h"

namespace
{

struct ZynSpinButtonCtrlTest : Program {
    ZynSpinButtonCtrlTest()
    {
        parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 300, 200, nullptr, nullptr);
        edit.CreateEx(WS_EX_CLIENTEDGE, u"Edit", u"998", WS_CHILD | WS_VISIBLE, CRect(10, 10, 110, 34), &parent, 1);
        spin.Create(WS_CHILD | WS_VISIBLE | UDS_AUTOBUDDY | UDS_ALIGNRIGHT | UDS_SETBUDDYINT | UDS_ARROWKEYS,
                    CRect(0, 0, 18, 24), &parent, 2);
        spin.SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        spin.SetRange32(0, 2000);
        test::Settle();
    }
    ~ZynSpinButtonCtrlTest() override { parent.DestroyWindow(); }
    std::u16string Text()
    {
        CString text;
        edit.GetWindowText(text);
        return std::u16string(text);
    }

    CWnd parent;
    CZynEdit edit;
    CZynSpinButtonCtrl spin;
};

TEST_F(ZynSpinButtonCtrlTest, CountsInItsEdit)
{
    CRect whole, part;
    edit.GetWindowRect(whole);
    spin.GetWindowRect(part);
    EXPECT_EQ(whole.right, part.left);
    EXPECT_EQ(whole.Height(), part.Height());

    test::Click(spin, 9, 5);
    test::Click(spin, 9, 5);
    EXPECT_EQ(Text(), u"1,000");
    test::Click(spin, 9, 20);
    EXPECT_EQ(Text(), u"999");
    test::Type(u"12"); // takes its place
    EXPECT_EQ(Text(), u"12");
    edit.SetFocus();
    test::Key(VK_UP);
    EXPECT_EQ(Text(), u"13");
    test::Move(spin, 9, 5);
    test::Press();
    test::Pass(760); // at once, after half a second, and then each twentieth
    test::Release();
    EXPECT_EQ(Text(), u"20");
}

TEST_F(ZynSpinButtonCtrlTest, IsNotPressedByWhoComesByWithTheButtonDown)
{
    const test::Picture before = test::TakeWindow(spin);
    test::Move(parent, 200, 150);
    test::Press();
    test::Move(spin, 9, 5);
    test::Move(parent, 200, 150);
    test::Release();
    EXPECT_EQ(test::Differences(before, test::TakeWindow(spin)), 0);
}

TEST_F(ZynSpinButtonCtrlTest, GoesOnFromNumbersWithDecimals)
{
    for (const auto& [text, y, next] : {std::tuple(u"17.10", 5, u"18"), {u"17.10", 20, u"17"}, {u"30.00", 5, u"31"}}) {
        edit.SetWindowText(text);
        test::Click(spin, 9, y);
        EXPECT_EQ(Text(), next);
    }
}

}
