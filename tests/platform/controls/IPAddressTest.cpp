/*
 * Types into the four fields of an IP address control and reads them back as a packed address and
 * as text. The address has the first field in its highest byte, and the count that comes with it
 * tells empty fields from zeros.
 */
#include <gmock/gmock.h>

#include "platform/controls/ControlHost.h"

using namespace test;

namespace
{

class IPAddressTest : public testing::Test
{
protected:
    DWORD Address(int filled = 4)
    {
        // An empty field counts as 0 here, so the number of filled ones is checked along with it.
        DWORD address = 0;
        EXPECT_EQ(host.Send(IPM_GETADDRESS, 0, LPARAM(&address)), filled);
        return address;
    }

    ControlHost host{WC_IPADDRESSW, WS_TABSTOP | WS_BORDER, {20, 20, 180, 44}, u""};
};

TEST_F(IPAddressTest, TypingLeadsFromFieldToField)
{
    EXPECT_TRUE(host.Send(IPM_ISBLANK));
    SetFocus(host.control);
    Type(u"192");
    // The full field before has already led on, and this one leads on too, so the point behind 168
    // must not skip a further field.
    Type(u"168.");
    Type(u"0.7");
    EXPECT_EQ(Address(), 0xC0A80007u);
    EXPECT_EQ(host.Text(), u"192.168.0.7");
    Key(VK_BACK);
    Key(VK_BACK); // at the start of a field: on in the one before
    Key(VK_BACK);
    EXPECT_EQ(Address(2), 0xC0A80000u);
    Click(GetWindow(host.control, GW_CHILD), 2, 8);
    Type(u"51"); // the field is full
    EXPECT_EQ(Address(2), 0xC0A80000u);
    EXPECT_THAT(host.TakeCodes(), testing::Contains(EN_CHANGE));
}

TEST_F(IPAddressTest, ATextIsShownInTheFields)
{
    SetWindowTextW(host.control, u"10.0.300.7");
    // 300 becomes 255, the most a field can hold, while the others are taken as they are.
    EXPECT_EQ(Address(), 0x0A00FF07u);
    SetWindowTextW(host.control, u"10..x");
    EXPECT_EQ(Address(1), 0x0A000000u);
    EXPECT_EQ(host.Text(), u"10...");
    SetWindowTextW(host.control, nullptr);
    EXPECT_TRUE(host.Send(IPM_ISBLANK));
}

TEST_F(IPAddressTest, ValuesOutOfRangeArePutRightWhenTheFieldIsLeft)
{
    // The low byte is the least and the high byte the greatest value, so the second field takes 10
    // to 20.
    host.Send(IPM_SETRANGE, 1, MAKEWORD(10, 20));
    std::vector<int> told;
    host.window.on[WM_NOTIFY] = [&](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        auto* changed = reinterpret_cast<NMIPADDRESS*>(lParam);
        if (changed->hdr.code == IPN_FIELDCHANGED)
            told.insert(told.end(), {changed->iField, changed->iValue});
        return 0;
    };
    SetFocus(host.control);
    Type(u"999");
    Type(u"5.");
    SetFocus(host.window);
    EXPECT_EQ(Address(2), 0xFF0A0000u);
    // Pairs of field and value: 999 was cut to 255 in field 0, and 5 was raised to 10 in field 1.
    EXPECT_EQ(told, (std::vector{0, 255, 1, 10}));
    host.Send(IPM_SETADDRESS, 0, LPARAM(0x01020304));
    // The range holds for addresses set by the program too, so the 2 becomes 10.
    EXPECT_EQ(host.Text(), u"1.10.3.4");
}

}
