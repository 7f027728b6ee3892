/*
 * Works a CZynSliderCtrl with mouse and keys inside a small popup and checks the position it ends
 * at. Each test calls Make first, as the fixture doesn't create the slider's window by itself; the
 * parent notes the scroll messages that the slider sends.
 */
#include "controls/ZynSliderCtrl.h"

#include "core/ZynMessages.h"
#include "support/Hand.h"
#include "support/Program.h"

namespace
{

using test::Click;
using test::Drag;

class Parent : public CWnd
{
public:
    Parent() { CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 300, 200, nullptr, nullptr); }
    ~Parent() override { DestroyWindow(); }

    std::vector<int> codes; // of what the slider told

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // The low word holds the scroll code; both directions count, and the message still goes on
        // to the base class.
        if (message == UINT(WM_HSCROLL) || message == UINT(WM_VSCROLL))
            codes.push_back(LOWORD(wParam));
        return CWnd::WindowProc(message, wParam, lParam);
    }
};

struct ZynSliderCtrlTest : Program {
    void Make(DWORD style = TBS_NOTICKS)
    {
        slider.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | style, CRect(10, 10, 210, 40), &parent, 7);
        slider.SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        test::Settle();
    }
    CPoint Thumb()
    {
        CRect rect;
        slider.GetThumbRect(rect);
        return rect.CenterPoint();
    }

    Parent parent;
    CZynSliderCtrl slider;
};

TEST_F(ZynSliderCtrlTest, TheThumbFollowsTheMouse)
{
    Make();
    Drag(slider, Thumb(), CPoint(500, 15));
    // The drag ends far beyond the right end, so the position stops at 100, the end of the range.
    EXPECT_EQ(slider.GetPos(), 100);
    Drag(slider, Thumb(), CPoint(100, 15));
    EXPECT_NEAR(slider.GetPos(), 50, 1);
    test::Key(VK_LEFT);
    EXPECT_NEAR(slider.GetPos(), 49, 1);
    EXPECT_FALSE(parent.codes.empty());
}

TEST_F(ZynSliderCtrlTest, AReversedSliderCountsFromTheRight)
{
    Make();
    slider.SetReversed(CZynSliderCtrl::ReversedHorz);
    const CPoint start = Thumb();
    EXPECT_GT(start.x, 180);
    Drag(slider, start, CPoint(100, 15));
    EXPECT_NEAR(slider.GetPos(), 50, 1);
    EXPECT_NEAR(Thumb().x, 100, 3);
    const int middle = slider.GetPos();
    test::Key(VK_LEFT);
    // Left is the rising side when reversed, so the key adds one.
    EXPECT_EQ(slider.GetPos(), middle + 1);
    Click(slider, 195, 15); // a page down, towards the press
    EXPECT_EQ(slider.GetPos(), middle + 1 - 20);
}

TEST_F(ZynSliderCtrlTest, ZoomButtonsStepOnceOrRepeat)
{
    Make();
    slider.SetZoomButtons(TRUE, 200, 10);
    test::Settle();
    CRect client;
    slider.GetClientRect(client);
    // The buttons take 40 of the 200 pixels out of the client area, so clicks on them lie outside
    // it, at right + 10 or at -10.
    EXPECT_EQ(client.Width(), 160);
    Click(slider, client.right + 10, 15);
    EXPECT_EQ(slider.GetPos(), 10);
    test::Move(slider, client.right + 10, 15);
    test::Press();
    test::Pass(650);
    // Held for 650 ms at 200 ms a step: three steps of 10 lead from 10 to 40, and letting go adds
    // none.
    EXPECT_EQ(slider.GetPos(), 40);
    test::Release();
    EXPECT_EQ(slider.GetPos(), 40);
    Click(slider, -10, 15);
    EXPECT_EQ(slider.GetPos(), 30);
}

TEST_F(ZynSliderCtrlTest, ALabelTakesExactlyOneNumber)
{
    Make();
    CString text;
    // Formats without exactly one number give an empty label; a width is allowed, so %3d pads 42
    // with a space.
    for (auto [format, label] : {std::pair{u"%d %%", u"42 %"}, {u"%s", u""}, {u"%d %d", u""}, {u"at %3d", u"at  42"}}) {
        slider.SetLabel(format);
        slider.FormatLabel(42, text);
        EXPECT_EQ(std::u16string(text), label);
    }
}

}
