/*
 * Picks days in calendars, in a toolbar button's popup and in a bar standing by itself, and checks
 * that whatever shares a command id shares one date. The fixture puts two buttons with the same
 * command on a toolbar and counts that command at the parent window. A test opens a popup or
 * creates a bar, chooses a day with mouse or keys, and then looks at the other buttons.
 */
#include "controls/ZynCalendarBar.h"

#include "controls/ZynCalendarMenuButton.h"
#include "support/Program.h"

using namespace test;

namespace
{

constexpr UINT Command = 4000;

class ZynCalendarBarTest : public Program
{
protected:
    ZynCalendarBarTest()
    {
        window.on[WM_COMMAND] = [this](HWND, WPARAM wParam, LPARAM) {
            // The whole wParam must equal the id, so a notification code in its high word keeps a
            // message from being counted.
            commands += wParam == Command;
            return 0;
        };
        toolbar.Create(CWnd::FromHandle(window), WS_CHILD | WS_VISIBLE | CBRS_TOP, 5);
        for (int i = 0; i < 2; ++i)
            toolbar.InsertButton(CZynCalendarMenuButton(Command, -1, u"Date"));
        toolbar.SetWindowPos(nullptr, 0, 0, 200, 26, SWP_NOZORDER);
        toolbar.LayoutButtons();
        Settle();
    }
    ~ZynCalendarBarTest() override
    {
        toolbar.DestroyWindow();
        Settle();
    }
    CZynCalendarMenuButton& Button(int index)
    {
        return *static_cast<CZynCalendarMenuButton*>(toolbar.GetButton(index));
    }
    void ClickButton()
    {
        const CPoint center = Button(0).GetRect().CenterPoint();
        Click(toolbar, center.x, center.y);
        Settle();
    }
    static void ClickDay(CZynCalendar& calendar, int day)
    {
        // Works just while May 2024 is shown, the month in which the popup opens here.
        const CPoint center = calendar.GetDateRect(COleDateTime(2024, 5, day, 0, 0, 0)).CenterPoint();
        Click(calendar, center.x, center.y);
        Settle();
    }

    TestWindow window;
    CZynToolBar toolbar;
    int commands = 0;
};

}

TEST_F(ZynCalendarBarTest, ADayInThePopupIsTheCommandOfItsButton)
{
    ClickButton();
    auto* popup = DYNAMIC_DOWNCAST(CCalendarPopup, Button(0).m_pPopupMenu);
    ASSERT_TRUE(popup);
    EXPECT_TRUE(popup->GetCalendarBar().GetCalendar().IsDateSelected(COleDateTime(2024, 5, 15, 0, 0, 0)));
    ClickDay(popup->GetCalendarBar().GetCalendar(), 20);
    const COleDateTime chosen(2024, 5, 20, 0, 0, 0);
    // Choosing a day closes the popup, clears the button's pointer to it, passes the date to the
    // second button and sends one command.
    EXPECT_FALSE(Button(0).m_pPopupMenu);
    EXPECT_EQ(Button(0).GetDate(), chosen);
    EXPECT_EQ(Button(1).GetDate(), chosen);
    EXPECT_EQ(CZynCalendarMenuButton::GetCommandDate(Command), chosen);
    EXPECT_EQ(commands, 1);

    ClickButton();
    ASSERT_TRUE(Button(0).m_pPopupMenu);
    Button(0).m_pPopupMenu->SendMessage(WM_KEYDOWN, VK_ESCAPE); // as frames do
    Settle();
    EXPECT_FALSE(Button(0).m_pPopupMenu);
    EXPECT_EQ(commands, 1);

    ClickButton();
    ASSERT_TRUE(Button(0).m_pPopupMenu);
    // The popup opens at the 20th chosen before, so one step to the right and Enter give the 21st.
    Button(0).m_pPopupMenu->SendMessage(WM_KEYDOWN, VK_RIGHT);
    Button(0).m_pPopupMenu->SendMessage(WM_KEYDOWN, VK_RETURN);
    Settle();
    EXPECT_FALSE(Button(0).m_pPopupMenu);
    EXPECT_EQ(Button(1).GetDate(), COleDateTime(2024, 5, 21, 0, 0, 0));
    EXPECT_EQ(commands, 2);
}

TEST_F(ZynCalendarBarTest, ABarAndTheButtonsShowTheSameDate)
{
    CZynCalendarBar bar;
    // The bar gets the command id of the buttons, which is what ties their dates together.
    ASSERT_TRUE(bar.CreateControl(CWnd::FromHandle(window), CRect(10, 40, 250, 240), Command));
    Button(0).SetDate(COleDateTime(2024, 5, 3, 0, 0, 0));
    EXPECT_EQ(bar.GetCalendar().GetDate(), COleDateTime(2024, 5, 3, 0, 0, 0));
    ClickDay(bar.GetCalendar(), 9);
    EXPECT_EQ(Button(1).GetDate(), COleDateTime(2024, 5, 9, 0, 0, 0));
    // SetDate moved the bar without a command; just the click in the bar sent one.
    EXPECT_EQ(commands, 1);
    bar.DestroyWindow();
}
