/*
 * Drives a date and time picker by keys, clicks and typed text, and reads its value back through
 * Date(). The fixture starts with 31 January 2024, 15:30, in the order day, month, year, with the
 * focus on the picker; its parent counts the change notifications. Two derived fixtures switch to
 * the drop-down calendar and to the popup with wheels. That popup runs a message loop of its own,
 * so steps inside it are queued before the key or click that opens it.
 */
#include "controls/ZynDateTimeCtrl.h"

#include "controls/ZynDateTimeListPopup.h"
#include "core/ZynMessages.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Hand.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

struct Parent : CWnd {
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // 5 is the picker's control ID and 0 the notification code of a change; the comparison
        // adds 1 or 0.
        changes += LOWORD(wParam) == 5 && HIWORD(wParam) == 0;
        return CWnd::OnCommand(wParam, lParam);
    }
    int changes = 0;
};

struct ZynDateTimeCtrlTest : Program {
    ZynDateTimeCtrlTest()
    {
        parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 500, 300, nullptr, nullptr);
        picker.m_nDateOrder = CZynDateTimeCtrl::DayMonthYear;
        Show(0xDF & ~CZynDateTimeCtrl::ShowCheckBox);
        picker.Create(u"", WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(10, 10, 110, 34), &parent, 5);
        Set(2024, 1, 31, 15, 30);
        picker.SetFocus();
        test::Settle();
    }
    ~ZynDateTimeCtrlTest() override { parent.DestroyWindow(); }

    void Show(int options) { picker.SetState(WORD(options), 0x1BF); }
    void Set(int year, int month, int day, int hour = 0, int minute = 0)
    {
        picker.SetDateTime(COleDateTime(year, month, day, hour, minute, 0));
    }
    void Keys(std::initializer_list<int> keys)
    {
        for (int key : keys)
            test::Key(key);
    }
    std::string Date()
    {
        // The format yields only ASCII characters, so each UTF-16 unit can be narrowed to one
        // char.
        const std::u16string text(COleDateTime(picker.GetDateTime()).Format(u"%Y-%m-%d %H:%M"));
        return std::string(text.begin(), text.end());
    }

    Parent parent;
    CZynDateTimeCtrl picker;
};

TEST_F(ZynDateTimeCtrlTest, ArrowsStepPartsWithinTheCalendar)
{
    // The day turns round within its month: up from 31 gives 1, and January stays.
    Keys({VK_UP});
    EXPECT_EQ(Date(), "2024-01-01 15:30");
    // Down returns to the 31st, and a month later February has only 29 days in 2024.
    Keys({VK_DOWN, VK_RIGHT, VK_UP});
    EXPECT_EQ(Date(), "2024-02-29 15:30");
    // March shows the 31st again, so the shortened day in February was not the last word on it.
    Keys({VK_UP, VK_RIGHT, VK_DOWN});
    EXPECT_EQ(Date(), "2023-03-31 15:30");
    // From March the first J leads to June and the second to July.
    Keys({VK_LEFT, 'J', 'J'});
    test::Key({VK_CONTROL, 'A'}); // isn't August
    EXPECT_EQ(Date(), "2023-07-31 15:30");
    // Ctrl+A has gone back to the day, from where left leads round to the half of the day; A then
    // makes 15:30 into 03:30.
    Keys({VK_LEFT, 'A'});
    EXPECT_EQ(Date(), "2023-07-31 03:30");
    // Five arrow steps, two J and one A changed the value. Moving between parts and Ctrl+A notify
    // nobody.
    EXPECT_EQ(parent.changes, 8);
}

TEST_F(ZynDateTimeCtrlTest, DigitsFillOnePartAfterTheOther)
{
    // The second digit of 12 completes the day and moves to the month, which the right arrow
    // skips. Then 95, 12 and 45 fill the year, the hour and the minute; as the time was in the
    // afternoon, 12 stays noon.
    Keys({'1', '2', VK_RIGHT, '9', '5', '1', '2', '4', '5'});
    EXPECT_EQ(Date(), "1995-01-12 12:45");
    // A day that doesn't exist leaves the first digit standing.
    Keys({VK_HOME, VK_LEFT, VK_LEFT, VK_LEFT, VK_LEFT, VK_LEFT, VK_LEFT});
    Set(2024, 1, 31);
    // Losing the focus to another window and getting it back makes typing begin at the day.
    parent.SetFocus();
    picker.SetFocus();
    Keys({'4', '5'});
    EXPECT_EQ(Date(), "2024-01-04 00:00");
}

TEST_F(ZynDateTimeCtrlTest, SeparatorsMayBeTyped)
{
    picker.m_nMonthFormat = CZynDateTimeCtrl::MonthNumber;
    for (auto [text, date] : {std::pair(u"5/3/26/9:05p", "2026-03-05 21:05"),
                              {u"05/12/27", "2027-12-05 15:30"},
                              {u"1-1-25-01:30a", "2025-01-01 01:30"},
                              {u"5 3 20 9:05p", "2020-03-05 21:05"}}) {
        Set(2024, 1, 31, 15, 30);
        test::Settle();
        // This point lies on the day, the first part, so every text begins there, wherever the one
        // before has ended.
        test::Click(picker, 8, 10);
        test::Type(text);
        EXPECT_EQ(Date(), date);
    }
}

TEST_F(ZynDateTimeCtrlTest, MonthsShownByNameAreTypedByNameOrNumber)
{
    // A letter after a digit ends the day without a separator, as in 7jul19, and the letters of
    // february beyond those needed do no harm. In 070927 the digits 09 are taken as the month
    // although it is shown by name.
    for (auto [text, date] : {std::pair(u"9 jan 27", "2027-01-09 15:30"),
                              {u"31/may/25", "2025-05-31 15:30"},
                              {u"3 february 26", "2026-02-03 15:30"},
                              {u"05mar2019", "2019-03-05 15:30"},
                              {u"7jul19", "2019-07-07 15:30"},
                              {u"070927", "2027-09-07 15:30"},
                              {u"2/9/27", "2027-09-02 15:30"}}) {
        Set(2024, 1, 31, 15, 30);
        test::Settle();
        test::Click(picker, 8, 10);
        test::Type(text);
        EXPECT_EQ(Date(), date);
    }
}

TEST_F(ZynDateTimeCtrlTest, AfterCtrlAAWholeDateIsTyped)
{
    picker.m_nMonthFormat = CZynDateTimeCtrl::MonthNumber;
    // Leaves a year half typed; Ctrl+A has to drop that 2 as well as go back to the day.
    Keys({VK_RIGHT, VK_RIGHT, '2'});
    test::Key({VK_CONTROL, 'A'});
    Keys({'0', '5', '0', '3', '2', '7'});
    EXPECT_EQ(Date(), "2027-03-05 15:30");
}

TEST_F(ZynDateTimeCtrlTest, AClickBesideTheDateLeavesThePartThatIsTyped)
{
    Set(2024, 1, 31);
    Show(CZynDateTimeCtrl::ShowDate);
    CRect rect;
    picker.GetClientRect(rect);
    // Just inside the right edge, beside the text. The day must stay the current part, so that 07
    // becomes the day and not the year.
    test::Click(picker, rect.right - 2, 10);
    Keys({'0', '7'});
    EXPECT_EQ(Date(), "2024-01-07 00:00");
}

TEST_F(ZynDateTimeCtrlTest, ADayIsKeptForTheMonthAndTheYearThatAreTypedNext)
{
    picker.m_nMonthFormat = CZynDateTimeCtrl::MonthNumber;
    Set(2023, 9, 4);
    // September has no 31st, yet the typed 31 has to survive until 12 and 24 make it a valid date.
    Keys({'3', '1', '1', '2', '2', '4'});
    EXPECT_EQ(Date(), "2024-12-31 00:00");
    Set(2023, 9, 4);
    test::Settle();
    test::Click(picker, 8, 10);
    // The single 2 is enough for the month, as no month begins with it and has a second digit. 29
    // February doesn't exist in 2023 and becomes valid with the year 24.
    Keys({'2', '9', '2', '2', '4'});
    EXPECT_EQ(Date(), "2024-02-29 00:00");
    test::Click(picker, 8, 10);
    // Without another month behind it, the 31 can't come true in February, and the 29th stays.
    Keys({'3', '1'});
    EXPECT_EQ(Date(), "2024-02-29 00:00");
}

TEST_F(ZynDateTimeCtrlTest, ABirthYearMayBeTypedWithFourDigits)
{
    Show(CZynDateTimeCtrl::ShowDate);
    // After 19 the year still waits for two more digits, so 50 completes 1950.
    Keys({VK_RIGHT, VK_RIGHT, '1', '9', '5', '0'});
    EXPECT_EQ(Date(), "1950-01-31 00:00");
    // 2027 is complete with its fourth digit, so 84 begins a new year and gives 2084.
    Keys({'2', '0', '2', '7', '8', '4'});
    EXPECT_EQ(Date(), "2084-01-31 00:00");
    // Joined to the 19 before the arrow key, 71 would have made 1971.
    Keys({'0', '3', '1', '9', VK_UP, '7', '1'}); // another key begins anew
    EXPECT_EQ(Date(), "2071-01-31 00:00");

    Keys({'1', '9', VK_CONTROL});
    ::SetFocus(nullptr); // a look into another program
    // Focus that went to no window of this program doesn't end the entry: 19 is still waiting and
    // 50 completes it. Focus that went to the parent would start again at the day.
    picker.SetFocus();
    Keys({'5', '0'});
    EXPECT_EQ(Date(), "1950-01-31 00:00");

    // Nor does a time behind it take the last two for itself.
    Show(CZynDateTimeCtrl::ShowDate | CZynDateTimeCtrl::ShowTime | CZynDateTimeCtrl::Clock24);
    // 20 is followed by 26 in the year, and only then do 09 and 15 go to the hour and the minute.
    Keys({VK_RIGHT, VK_RIGHT, '2', '0', '2', '6', '0', '9', '1', '5'});
    EXPECT_EQ(Date(), "2026-01-31 09:15");
    Keys({'4', '5'}); // and the last part may be typed again
    EXPECT_EQ(Date(), "2026-01-31 09:45");
}

TEST_F(ZynDateTimeCtrlTest, TheCheckBoxSwitchesTheDateOff)
{
    Show(0xDF);
    test::Click(picker, 8, 10);
    EXPECT_EQ(picker.GetDateTime(), 0);
    // While the date is switched off, arrow keys change nothing, and the space bar brings back the
    // old value.
    Keys({VK_UP});
    EXPECT_EQ(picker.GetDateTime(), 0);
    Keys({VK_SPACE});
    EXPECT_EQ(Date(), "2024-01-31 15:30");
    // A default COleDateTime holds 0, which the picker takes as no date and switches itself off.
    picker.SetDateTime(COleDateTime());
    EXPECT_EQ(picker.GetDateTime(), 0);
}

TEST_F(ZynDateTimeCtrlTest, TheMarkMovesWithTheArrowsInAMirroredControl)
{
    picker.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    picker.RedrawWindow();
    test::Key(VK_RIGHT);
    const test::Picture shown = test::TakeWindow(picker);
    picker.RedrawWindow();
    // What the key repainted must equal a full redraw, or traces of the old mark would remain.
    EXPECT_EQ(test::Differences(shown, test::TakeWindow(picker)), 0);
}

TEST_F(ZynDateTimeCtrlTest, LimitsHold)
{
    picker.SetMaxDate(COleDateTime(2024, 2, 10, 12, 0, 0));
    // 29 February at 15:30 lies beyond the maximum, so the value stops at the maximum itself, time
    // included.
    Keys({VK_RIGHT, VK_UP});
    EXPECT_EQ(Date(), "2024-02-10 12:00");
    picker.SetMinDate(COleDateTime(2024, 3, 1, 0, 0, 0)); // beyond the maximum
    // The minimum is beyond the maximum and doesn't hold; otherwise the step back to January would
    // be refused.
    Keys({VK_DOWN});
    EXPECT_EQ(Date(), "2024-01-10 12:00");
    picker.SetMaxDate(COleDateTime(2024, 1, 5, 0, 0, 0));
    // With a maximum at midnight the value ends up in the last minute of the day before, whereas
    // noon, above, could itself be reached.
    EXPECT_EQ(Date(), "2024-01-04 23:59");
}

struct ZynDateTimeCtrlTestCalendar : ZynDateTimeCtrlTest {
    // Runs after the base constructor and replaces the options chosen there.
    ZynDateTimeCtrlTestCalendar() { Show(CZynDateTimeCtrl::ShowDate | CZynDateTimeCtrl::DropButton); }
    CZynCalendar* Open()
    {
        CRect rect;
        picker.GetClientRect(rect);
        test::Click(picker, rect.right - 6, 8);
        // Null when the focus is not on a calendar. Tests use that to see whether the click on the
        // drop button opened one or closed it.
        return DYNAMIC_DOWNCAST(CZynCalendar, CWnd::GetFocus());
    }
};

TEST_F(ZynDateTimeCtrlTestCalendar, ADayIsPickedWithTheMouse)
{
    CZynCalendar* calendar = Open();
    ASSERT_TRUE(calendar);
    const CPoint day = calendar->GetDateRect(COleDateTime(2024, 1, 9, 0, 0, 0)).CenterPoint();
    test::Click(*calendar, day.x, day.y);
    EXPECT_EQ(Date(), "2024-01-09 00:00");
    EXPECT_EQ(parent.changes, 1);
    EXPECT_EQ(CWnd::GetFocus(), &picker);
}

TEST_F(ZynDateTimeCtrlTestCalendar, ADayIsPickedWithTheKeyboard)
{
    test::Key({VK_MENU, VK_DOWN});
    ASSERT_TRUE(DYNAMIC_DOWNCAST(CZynCalendar, CWnd::GetFocus()));
    // Left goes to the 30th and up a week back to the 23rd; Return takes it. The Escape below
    // leaves the value alone.
    Keys({VK_LEFT, VK_UP, VK_RETURN});
    EXPECT_EQ(Date(), "2024-01-23 00:00");
    test::Key({VK_MENU, VK_DOWN});
    Keys({VK_LEFT, VK_ESCAPE});
    EXPECT_EQ(Date(), "2024-01-23 00:00");
    EXPECT_EQ(CWnd::GetFocus(), &picker);
}

TEST_F(ZynDateTimeCtrlTestCalendar, TheButtonClosesWhatItOpened)
{
    ASSERT_TRUE(Open());
    EXPECT_FALSE(Open());
    EXPECT_EQ(::GetFocus(), picker.m_hWnd);
    EXPECT_TRUE(Open());
    parent.DestroyWindow();
    EXPECT_FALSE(DYNAMIC_DOWNCAST(CZynCalendar, CWnd::GetFocus()));
}

TEST_F(ZynDateTimeCtrlTestCalendar, ItClosesWhenTheScaleChanges)
{
    platform::Answers().perMonitorDpi = true;
    ASSERT_TRUE(Open());
    // The first change closes the calendar. In the second round none is open, and the focus has to
    // stay with the picker.
    for (int dpi : {192, 96}) {
        platform::host::Memory().SetScreens(platform::host::Memory().Screens(), dpi);
        test::Settle();
        EXPECT_EQ(::GetFocus(), picker.m_hWnd);
    }
}

TEST_F(ZynDateTimeCtrlTestCalendar, TwoPickersShareARange)
{
    CZynDateTimeCtrl end;
    end.SetState(CZynDateTimeCtrl::ShowDate | CZynDateTimeCtrl::DropButton, 0x1BF);
    end.Create(u"", WS_CHILD | WS_VISIBLE, CRect(200, 10, 300, 34), &parent, 6);
    end.SetDateTime(COleDateTime(2024, 2, 3, 0, 0, 0));
    picker.m_hwndLinked = end;
    picker.m_bRangeStart = TRUE;
    CZynCalendar* calendar = Open();
    ASSERT_TRUE(calendar);
    EXPECT_EQ(calendar->GetSelectionBound(FALSE), COleDateTime(2024, 2, 3, 0, 0, 0));
    const auto at = [&](int day) { return calendar->GetDateRect(COleDateTime(2024, 1, day, 0, 0, 0)).CenterPoint(); };
    // The first day dragged over goes to this picker and the last one to the linked picker, which
    // loses its 3 February.
    test::Drag(*calendar, at(10), at(12));
    EXPECT_EQ(Date(), "2024-01-10 00:00");
    EXPECT_EQ(COleDateTime(end.GetDateTime()), COleDateTime(2024, 1, 12, 0, 0, 0));
}

// In a popup with a loop of its own: its steps come later.
struct ZynDateTimeCtrlTestList : ZynDateTimeCtrlTest {
    ZynDateTimeCtrlTestList() { picker.SetListMode(); }
    // Works only while the popup is open, because the result of the cast is dereferenced
    // unchecked.
    CWnd* List()
    {
        return DYNAMIC_DOWNCAST(CZynDateTimeListPopup, CWnd::FromHandle(picker.m_hwndListPopup))->GetMenuBar();
    }
};

TEST_F(ZynDateTimeCtrlTestList, KeysTurnTheWheels)
{
    // Queued first, because the Key() call below returns only after the popup has closed.
    test::Later([&] {
        ASSERT_TRUE(::IsWindow(picker.m_hwndListPopup));
        // On the wheels down leads to the next value, unlike in the picker: January becomes
        // February with 29 days. Tab goes on to the hour, where up leads from 15 to 14.
        Keys({VK_RIGHT, VK_DOWN, VK_TAB, VK_UP, VK_RETURN});
    });
    test::Key(VK_SPACE);
    EXPECT_EQ(Date(), "2024-02-29 14:30");
    EXPECT_FALSE(picker.m_hwndListPopup);
    EXPECT_EQ(parent.changes, 1);
    test::Later([&] { Keys({VK_DOWN, VK_ESCAPE}); });
    test::Key(VK_DOWN);
    EXPECT_EQ(Date(), "2024-02-29 14:30");
}

TEST_F(ZynDateTimeCtrlTestList, ValuesAreDraggedAndClicked)
{
    test::Later([&] {
        CRect client;
        List()->GetClientRect(client);
        // Nine rows are visible, with the current value in the middle one.
        const int row = client.Height() / 9;
        const int middle = client.Height() / 2;
        // Days stand at the left: two and a half rows up are three days on.
        test::Drag(*List(), {10, middle}, {10, middle - 5 * row / 2 - 1});
        // Two rows above the middle in the year's wheel: from 2024 to 2022. The days wrapped from
        // 31 to 3 without touching the month.
        test::Click(*List(), client.right - 10, middle - 2 * row);
        test::Pass(1000);
        test::Click(*List(), 10, client.bottom - 5);
    });
    test::Click(picker, 30, 8);
    EXPECT_EQ(Date(), "2022-01-03 15:30");
}

TEST_F(ZynDateTimeCtrlTestList, APressElsewhereClosesIt)
{
    test::Later([&] { test::Click(parent, 400, 280); });
    test::Key(VK_SPACE);
    EXPECT_FALSE(picker.m_hwndListPopup);
    // The message is handled in the popup's own loop, which has to end as well, or Key() would not
    // return. The value stays as it was.
    test::Later([&] { parent.PostMessage(WM_CLOSE); });
    test::Key(VK_SPACE);
    EXPECT_EQ(Date(), "2024-01-31 15:30");
}

TEST_F(ZynDateTimeCtrlTestList, ADoubleClickOpensNoSecondOne)
{
    test::DoubleClick(picker, 30, 8); // the test has no step left that would close it
    EXPECT_FALSE(picker.m_hwndListPopup);
}

TEST_F(ZynDateTimeCtrlTest, ItFollowsTheThemeAndItsColorAtOnce)
{
    CRuntimeClass* before = CZynVisualManager::GetManagerClass();
    Show(0x1BF);
    picker.SetThemedLook();
    const auto fit = [&](int theme) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        picker.SendMessage(ZYLM_CHANGEVISUALMANAGER);
        CRect rect;
        picker.GetWindowRect(rect);
        return rect.Width();
    };
    EXPECT_NE(fit(5), fit(44)) << "their check boxes have two sizes";
    // The manager class is shared by the whole program, so the former one has to be put back for
    // later tests.
    CZynVisualManager::SetManagerClass(before);

    picker.SetBackgroundColor(RGB(255, 255, 200));
    test::Settle();
    const test::Picture shown = test::TakeWindow(picker);
    picker.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
    EXPECT_EQ(test::Differences(shown, test::TakeWindow(picker)), 0);
}

TEST_F(ZynDateTimeCtrlTest, AWholeDateIsTypedEachTimeTheUserComes)
{
    picker.m_nMonthFormat = CZynDateTimeCtrl::MonthNumber;
    Show(CZynDateTimeCtrl::ShowDate);
    test::Type(u"24122025");
    EXPECT_EQ(Date(), "2025-12-24 00:00");
    parent.SetFocus();
    picker.SetFocus();
    test::Type(u"05032026");
    EXPECT_EQ(Date(), "2026-03-05 00:00");
    picker.SetState(CZynDateTimeCtrl::ShowDate, 0xFFFF); // there is no check box that could be off
    EXPECT_EQ(Date(), "2026-03-05 00:00");
    Show(CZynDateTimeCtrl::ShowDate | CZynDateTimeCtrl::ShowCheckBox);
    EXPECT_EQ(picker.GetDateTime(), 0);
    Show(CZynDateTimeCtrl::ShowDate | CZynDateTimeCtrl::ShowCheckBox | CZynDateTimeCtrl::Checked);
    // Left leads to the check box; after off and on, typing must again begin at the day.
    Keys({VK_LEFT, VK_SPACE, VK_SPACE}); // off and on
    test::Type(u"24122025");
    EXPECT_EQ(Date(), "2025-12-24 00:00");
}

TEST_F(ZynDateTimeCtrlTest, TypingGoesOnInANewThemeOrSize)
{
    picker.m_nMonthFormat = CZynDateTimeCtrl::MonthNumber;
    Show(CZynDateTimeCtrl::ShowDate);
    // Stops after the first digit of the year. The change of theme and the change of size each
    // interrupt the entry, yet 1, 9 and 95 must still add up to 1995.
    test::Type(u"24121");
    picker.SendMessage(ZYLM_CHANGEVISUALMANAGER);
    test::Type(u"9");
    picker.SetWindowPos(nullptr, 0, 0, 200, 30, SWP_NOMOVE | SWP_NOZORDER);
    test::Type(u"95");
    EXPECT_EQ(Date(), "1995-12-24 00:00");
}

TEST(ZynDateTimeListTest, TellsScreenReadersWhatStandsInItsRows)
{
    CWnd parent;
    parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 500, 300, nullptr, nullptr);
    CZynDateTimeList list;
    list.SetPages(CZynDateTimeList::DateOrTime);
    list.SetDateOrder(CZynDateTimeCtrl::DayMonthYear);
    list.SetValue(COleDateTime(2024, 5, 31, 9, 30, 0));
    ASSERT_TRUE(list.CreateControl(&parent, CRect(10, 10, 210, 210), 3));
    CRect window;
    list.GetWindowRect(window);
    VARIANT child{};
    // The first row below the middle, which the head of the pages moves down.
    list.accHitTest(window.left + 20, window.CenterPoint().y + 35, &child);
    BSTR name = nullptr;
    ASSERT_EQ(list.get_accName(child, &name), S_OK);
    // A row is read across the wheels, each one step on by itself: 31 becomes 01, May becomes Jun
    // and 2024 becomes 2025.
    EXPECT_EQ(std::u16string(name), u"01 Jun 2025");
    SysFreeString(name);
    child.lVal = 100;
    EXPECT_EQ(list.get_accName(child, &name), E_INVALIDARG);
    parent.DestroyWindow();
}

}
