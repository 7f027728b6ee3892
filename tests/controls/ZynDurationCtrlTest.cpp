/*
 * Types, steps and clicks in a control that holds a duration as days, hours, minutes and seconds.
 * The fixture creates it in a test window that counts EN_CHANGE notifications, and Value() joins
 * the four fields into one text for comparison. The tests build on the current part, which typing,
 * arrow keys, clicks and focus changes move.
 */
#include "controls/ZynDurationCtrl.h"

#include "support/Picture.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

class ZynDurationCtrlTest : public Program
{
protected:
    ZynDurationCtrlTest()
    {
        window.on[WM_COMMAND] = [this](HWND, WPARAM wParam, LPARAM) {
            changes += HIWORD(wParam) == EN_CHANGE;
            return 0;
        };
        duration.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(10, 10, 250, 34), CWnd::FromHandle(window), 7);
        duration.SetFocus();
        Settle();
    }
    ~ZynDurationCtrlTest() override { duration.DestroyWindow(); }

    std::string Value()
    {
        CString text;
        text.Format(u"%d %d:%d:%d", duration.GetField(CZynDurationCtrl::Days),
                    duration.GetField(CZynDurationCtrl::Hours), duration.GetField(CZynDurationCtrl::Minutes),
                    duration.GetField(CZynDurationCtrl::Seconds));
        return platform::ToUtf8(text.GetString());
    }
    void ClickPart(CZynDurationCtrl::Part part)
    {
        const CPoint center = duration.GetPartRect(part).CenterPoint();
        Click(duration, center.x, center.y);
    }

    TestWindow window;
    CZynDurationCtrl duration;
    int changes = 0;
};

}

TEST_F(ZynDurationCtrlTest, TypingGoesOnInTheNextField)
{
    // The leading zero uses up no place: 45 leaves room for a third digit, so the days stay
    // current until the 6 makes 456.
    Type(u"045");
    EXPECT_EQ(Value(), "45 0:0:0");
    EXPECT_EQ(duration.GetCurrentPart(), CZynDurationCtrl::Days);
    Type(u"6");
    EXPECT_EQ(Value(), "456 0:0:0");
    // The 5 is dropped, and the hours stay current with 2 waiting for another digit.
    Type(u"25"); // no such hour
    EXPECT_EQ(Value(), "456 2:0:0");
    EXPECT_EQ(changes, 5);
    // The 3 completes 23 hours, 07 fills the minutes and moves on, and 1 begins the seconds.
    Type(u"3071");
    EXPECT_EQ(Value(), "456 23:7:1");
    Type(u"8");
    EXPECT_EQ(Value(), "456 23:7:18");
    // 18 is complete, so the 9 starts the seconds afresh.
    Type(u"9"); // there is no next field
    EXPECT_EQ(Value(), "456 23:7:9");
    EXPECT_EQ(duration.GetCurrentPart(), CZynDurationCtrl::Seconds);
    ClickPart(CZynDurationCtrl::Hours);
    // The colon ends the hours after one digit.
    Type(u"7:30");
    EXPECT_EQ(Value(), "456 7:30:9");
    SetFocus(window);
    duration.SetFocus();
    Type(u"123");
    EXPECT_EQ(Value(), "123 7:30:9") << "who comes back begins at the start";
}

TEST_F(ZynDurationCtrlTest, StepsCarryAndBorrow)
{
    // Each case is run twice: with fields that carry into their neighbours and with independent
    // ones, which turn round by themselves. At the ends there is nothing to carry to: a minute
    // less than zero stays zero, and 999 days stay while 23 hours turn to 0. The days never turn
    // round.
    struct Case {
        int value[4];
        CZynDurationCtrl::Part part;
        int key;
        const char *carried, *independent;
    };
    for (const Case& c : {
             Case{{0, 0, 0, 59}, CZynDurationCtrl::Seconds, VK_UP, "0 0:1:0", "0 0:0:0"},
             Case{{0, 23, 59, 59}, CZynDurationCtrl::Seconds, VK_UP, "1 0:0:0", "0 23:59:0"},
             Case{{1, 0, 0, 0}, CZynDurationCtrl::Seconds, VK_DOWN, "0 23:59:59", "1 0:0:59"},
             Case{{0, 0, 0, 0}, CZynDurationCtrl::Minutes, VK_DOWN, "0 0:0:0", "0 0:59:0"},
             Case{{999, 23, 0, 0}, CZynDurationCtrl::Hours, VK_UP, "999 0:0:0", "999 0:0:0"},
             Case{{999, 0, 0, 0}, CZynDurationCtrl::Days, VK_UP, "999 0:0:0", "999 0:0:0"},
             Case{{0, 5, 0, 0}, CZynDurationCtrl::Days, VK_DOWN, "0 5:0:0", "0 5:0:0"},
         })
        for (BOOL independent : {FALSE, TRUE}) {
            duration.m_bIndependentFields = independent;
            duration.SetValue(c.value[0], c.value[1], c.value[2], c.value[3]);
            duration.SetCurrentPart(c.part);
            Key(c.key);
            EXPECT_EQ(Value(), independent ? c.independent : c.carried);
        }
}

TEST_F(ZynDurationCtrlTest, TheMouseChoosesAndSteps)
{
    // A click on a label chooses the field it belongs to.
    ClickPart(CZynDurationCtrl::MinutesLabel);
    EXPECT_EQ(duration.GetCurrentPart(), CZynDurationCtrl::Minutes);
    CRect client;
    duration.GetClientRect(client);
    Click(duration, client.right - 8, 5); // the spin button's upper half
    EXPECT_EQ(Value(), "0 0:1:0");
    Click(duration, client.right - 8, client.bottom - 5);
    EXPECT_EQ(Value(), "0 0:0:0");
    Wheel(-1);
    EXPECT_EQ(Value(), "0 0:1:0");
    // Leaves only hours and minutes, so both arrows turn round between these two.
    duration.SetFields(FALSE, TRUE, FALSE);
    Key(VK_RIGHT);
    EXPECT_EQ(duration.GetCurrentPart(), CZynDurationCtrl::Hours);
    Key(VK_LEFT);
    EXPECT_EQ(duration.GetCurrentPart(), CZynDurationCtrl::Minutes);
}

TEST_F(ZynDurationCtrlTest, ADisabledOneIsDarkInADarkTheme)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    duration.SetThemeMode(TRUE);
    duration.EnableWindow(FALSE);
    Settle();
    EXPECT_LT(GetRValue(TakeWindow(duration).At(2, 2)), 100);
    // Puts the shared visual manager back, so that later tests don't run in the dark theme.
    CZynVisualManager::SetManagerClass(nullptr);
}
