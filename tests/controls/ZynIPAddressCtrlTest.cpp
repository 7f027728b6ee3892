#include "controls/ZynIPAddressCtrl.h"

#include "core/ZynMessages.h"
#include "support/Program.h"

using namespace test;

namespace
{

class ZynIPAddressCtrlTest : public Program
{
protected:
    ZynIPAddressCtrlTest()
    {
        // The window is created by the native class and attached afterwards, so its fields were
        // not made by the library and have to be taken over.
        address.SubclassWindow(::CreateWindowExW(WS_EX_CLIENTEDGE, WC_IPADDRESSW, nullptr, WS_CHILD | WS_VISIBLE, 10,
                                                 10, 180, 24, window, nullptr, nullptr, nullptr));
        address.SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        address.SetAddress(10, 0, 0, 1);
        Settle();
    }
    ~ZynIPAddressCtrlTest() override
    {
        address.DestroyWindow();
        Settle();
    }

    TestWindow window;
    CZynIPAddressCtrl address;
};

}

TEST_F(ZynIPAddressCtrlTest, FieldsAreEditsOfTheLibraryAndTypeOnFromOneToTheNext)
{
    int fields = 0;
    for (CWnd* child = address.GetWindow(GW_CHILD); child; child = child->GetNextWindow()) {
        auto* edit = DYNAMIC_DOWNCAST(CZynEdit, child);
        ASSERT_TRUE(edit);
        EXPECT_TRUE(edit->m_bVisualManagerStyle);
        ++fields;
    }
    EXPECT_EQ(fields, 4);
    address.SetFieldFocus(0);
    Type(u"192168.7.20");
    DWORD value = 0;
    EXPECT_EQ(address.GetAddress(value), 4);
    EXPECT_EQ(value, 0xC0A80714u);
}

TEST_F(ZynIPAddressCtrlTest, ColoursReachBorderGroundAndFields)
{
    CZynEditColorTheme colors;
    colors.clrBackground = RGB(0, 0, 80);
    colors.clrText = RGB(255, 255, 0);
    colors.clrBorder = RGB(255, 0, 0);
    colors.clrBorderFocused = RGB(0, 255, 0);
    address.SetColorTheme(colors);
    Settle();
    Picture picture = TakeWindow(address);
    // The middle of the upper edge, as the control is 180 pixels wide.
    EXPECT_EQ(picture.At(90, 0), colors.clrBorder);
    int ground = 0, dots = 0;
    for (int x = 3; x < 177; ++x) {
        for (int y = 3; y < 21; ++y) {
            ground += picture.At(x, y) == colors.clrBackground;
            dots += picture.At(x, y) == colors.clrText;
        }
    }
    // The loops leave out 3 pixels on each side. Of the 174 by 18 pixels within, more than half,
    // 1566, must be background, as the text covers some of the rest.
    EXPECT_GT(ground, 174 * 18 / 2);
    EXPECT_GT(dots, 3);

    // The focus goes to a field, a child window, and still the border of the whole control has to
    // change.
    address.SetFieldFocus(2);
    Settle();
    EXPECT_EQ(TakeWindow(address).At(90, 0), colors.clrBorderFocused);
}
