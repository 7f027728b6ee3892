/*
 * Drives a planner control with simulated clicks, drags, keys and wheel turns, then checks what it
 * stores, selects, draws and asks its host window. Tests mostly add appointments in May 2024, act
 * on them, and compare the sorted text lines of Stored with the expected ones. The host is played
 * by handlers in window.on, whose answers can refuse or take over a step; a handler stays in force
 * until it is erased, and asked keeps the counts of messages. Code that runs a message loop of its
 * own, such as a drag or a message box, is fed by steps queued with Later beforehand. Settings of
 * the planner end with the test's fixture, whereas the visual manager and the standard icons are
 * static and have to be put back at the end of a test.
 */
#include <random>

#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "planner/PlannerTest.h"
#include "planner/ZynAppointmentStorage.h"
#include "resources/planner/Ids.h"
#include "support/Picture.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Gives a line such as "Talk 15 10:00-12:30", or "Fair 13 00:00-13" for an all-day appointment.
// With hours the day of the finish is left out, so a finish at the same hour of a later day would
// read the same.
CString Text(CZynAppointment* appointment)
{
    return appointment->GetDescription() + appointment->GetStart().Format(u" %d %H:%M-") +
           appointment->GetFinish().Format(appointment->IsAllDay() ? u"%d" : u"%H:%M");
}

// Everything between the 1st and the end of the month, series as their occurrences.
Lines Stored(Planner& planner)
{
    Lines lines;
    CZynAppointmentArray found;
    planner.QueryAppointments(found, At(1), At(31, 23, 59));
    for (CZynAppointment* appointment : found) {
        lines.push_back(CStringA(Text(appointment)).GetString());
        // Occurrences of a series are made for the query and belong to the caller, while other
        // appointments stay with the storage. The text has to be taken before the delete.
        if (appointment->IsRecurrenceClone())
            delete appointment;
    }
    // Makes the result independent of the order of the query. Expected Lines with several entries
    // must therefore be written in sorted order.
    std::sort(lines.begin(), lines.end());
    return lines;
}

// Adds nothing to PlannerTest but a suite name. GoogleTest builds a fresh fixture for each test,
// so the settings a test changes on planner need no undoing.
class ZynPlannerManagerCtrlTest : public PlannerTest
{
};

// --- The host has the last word

TEST_F(ZynPlannerManagerCtrlTest, WhatTheHostRefusesStaysAsItIs)
{
    CZynAppointment* appointment = Add(u"Lunch", At(15, 12), At(15, 13));
    const Lines before = Stored(planner);

    Answer(ZYN_PLANNER_ADD_APPOINTMENT, -1);
    // It lives on the stack, so the planner must neither keep nor delete an appointment that was
    // refused.
    CZynAppointment refused(At(15, 9), At(15, 10), u"No");
    EXPECT_FALSE(planner.AddAppointment(&refused, TRUE, TRUE));

    // Here 1 is the refusal, whereas adding, removing and updating are refused with -1.
    Answer(ZYN_PLANNER_BEFORE_SELECT_APPOINTMENT, 1);
    Click(planner, Middle(At(15, 12)).x, Middle(At(15, 12)).y);
    EXPECT_EQ(planner.GetSelectedAppointmentsCount(), 0);
    // The refusal has to go before the appointment is selected by code, as the removal below works
    // on the selection and would otherwise have nothing to ask about.
    window.on.erase(ZYN_PLANNER_BEFORE_SELECT_APPOINTMENT);
    planner.SelectAppointment(appointment, TRUE, TRUE);

    Answer(ZYN_PLANNER_REMOVE_APPOINTMENT, -1);
    planner.RemoveSelectedAppointments(TRUE, TRUE);

    Answer(ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT, -1);
    // One pixel above the lower edge takes hold of the edge, the middle takes the whole
    // appointment. The first drag would lengthen it and the second would move it; each asks the
    // host exactly once, so the count goes from 1 to 2.
    const CRect rect = appointment->GetFirstOrLastRect(TRUE);
    Drag(planner, {rect.CenterPoint().x, rect.bottom - 1}, {rect.CenterPoint().x, rect.bottom + 60});
    EXPECT_EQ(asked[ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT], 1);
    Drag(planner, Middle(At(15, 12)), Middle(At(16, 15)));
    EXPECT_EQ(asked[ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT], 2);
    EXPECT_EQ(Stored(planner), before);
}

TEST_F(ZynPlannerManagerCtrlTest, ASeriesIsAskedForOnce)
{
    // Starts from a new series on the 13th to 16th, selects three of its four occurrences and
    // removes them, which must lead to a single question. Returns how many occurrences are left.
    // The counts are cleared because the previous call has already left a 1 there.
    const auto removeThree = [this](LRESULT answer) {
        planner.RemoveAllAppointments(TRUE);
        AddSeries(u"Run", 8);
        asked.clear();
        Answer(ZYN_PLANNER_REMOVE_APPOINTMENT, answer);
        for (int day : {13, 14, 16})
            planner.SelectAppointment(Find(u"Run", day), TRUE, FALSE);
        planner.RemoveSelectedAppointments(TRUE, TRUE);
        EXPECT_EQ(asked[ZYN_PLANNER_REMOVE_APPOINTMENT], 1);
        return Stored(planner).size();
    };
    // The one answer holds for all three: -1 keeps the four occurrences, 0 removes the selected
    // ones and leaves the 15th, 1 removes the whole series.
    EXPECT_EQ(removeThree(-1), 4u);
    EXPECT_EQ(removeThree(0), 1u);
    EXPECT_EQ(removeThree(1), 0u);
}

TEST_F(ZynPlannerManagerCtrlTest, TheHostMayDeleteWhatItIsAskedAbout)
{
    // In each round the host deletes the appointment while the planner is still in the middle of
    // telling it about it. The clicks, the drag and the removal that follow must cope with an
    // appointment that has vanished at any of these points.
    for (const UINT message : {ZYN_PLANNER_BEFORE_SELECT_APPOINTMENT, ZYN_PLANNER_SELECT_APPOINTMENT,
                               ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT, ZYN_PLANNER_REMOVE_APPOINTMENT}) {
        CZynAppointment* appointment = Add(u"Gone", At(15, 12), At(15, 13));
        window.on[message] = [this, message](HWND, WPARAM, LPARAM lParam) {
            window.on.erase(message);
            planner.GetStorage()->Remove(reinterpret_cast<CZynAppointment*>(lParam));
            return 0;
        };
        // Taken before the first click, because the pointer may be dangling from then on; the
        // steps below use just the rectangle.
        const CRect rect = appointment->GetFirstOrLastRect(TRUE);
        Click(planner, rect.CenterPoint().x, rect.CenterPoint().y);
        Drag(planner, {rect.CenterPoint().x, rect.bottom - 1}, {rect.CenterPoint().x, rect.bottom + 60});
        planner.RemoveSelectedAppointments(TRUE, TRUE);
        planner.QueryViewAppointments();
        window.on.erase(message);
        planner.RemoveAllAppointments(TRUE);
    }
    EXPECT_EQ(Stored(planner), Lines{});
}

// --- What days are shown

TEST_F(ZynPlannerManagerCtrlTest, AnIntervalChoosesItsView)
{
    // Three days stay in the day view, and so do seven that begin on a Monday, the 13th to 19th.
    // The 12th to 18th are a whole week from its first day and give the week view, and nine days
    // give the month. The schedule keeps nine days but leaves 22, the 6th to 27th, to the month.
    const struct {
        int from, type, first, last, shown;
    } cases[] = {
        {Planner::TypeDay, 0, 14, 16, Planner::TypeDay},
        {Planner::TypeDay, 0, 12, 18, Planner::TypeWeek},
        {Planner::TypeDay, 0, 13, 19, Planner::TypeDay},
        {Planner::TypeDay, 0, 12, 20, Planner::TypeMonth},
        {Planner::TypeSchedule, 0, 12, 20, Planner::TypeSchedule},
        {Planner::TypeSchedule, 0, 6, 27, Planner::TypeMonth},
    };
    for (const auto& expected : cases) {
        planner.SetType(expected.from, TRUE);
        planner.SetDateInterval(At(expected.first), At(expected.last), TRUE); // the 12th is a Sunday, weeks begin there
        EXPECT_EQ(planner.GetType(), expected.shown) << expected.first << "-" << expected.last;
    }
}

TEST_F(ZynPlannerManagerCtrlTest, SettingsOfTheWeekTakeEffect)
{
    planner.m_nWorkWeekDays = 6;
    planner.AdjustLayout(TRUE);
    EXPECT_EQ(planner.GetViewDuration(), 6);

    planner.SetType(Planner::TypeFullWeek, TRUE);
    EXPECT_EQ(planner.GetDateStart(), At(12));
    // Days count from 1 for Sunday. With 2 the full week that holds the same date begins on the
    // 13th instead of the 12th, once AdjustLayout has applied the setting.
    planner.m_nFirstDayOfWeek = 2; // Monday
    planner.AdjustLayout(TRUE);
    EXPECT_EQ(planner.GetDateStart(), At(13));
    planner.m_nFirstDayOfWeek = 1;

    planner.SetType(Planner::TypeMonth, TRUE);
    const COleDateTime first = planner.GetDateStart();
    // Switching the compressed weekend on and off must not move the first day. A start that crept
    // a little with each switch would show after six of them.
    for (int i = 0; i < 6; ++i)
        planner.GetCurrentView()->SetCompressWeekend(i % 2 != 0);
    EXPECT_EQ(planner.GetDateStart(), first);
}

TEST_F(ZynPlannerManagerCtrlTest, AWeekendShowsTheWeekBefore)
{
    // Weeks begin on Sunday here, yet the working week shown for Sunday the 19th is the 13th to
    // 17th, the one just past. The full week has a column for the 19th and begins with it.
    planner.SetDate(At(19), TRUE); // a Sunday
    EXPECT_EQ(planner.GetDateStart(), At(13));
    EXPECT_EQ(planner.GetViewDuration(), 5);
    planner.SetType(Planner::TypeFullWeek, TRUE);
    planner.SetDate(At(19), TRUE);
    EXPECT_EQ(planner.GetDateStart(), At(19));
    EXPECT_EQ(planner.GetViewDuration(), 7);
}

TEST_F(ZynPlannerManagerCtrlTest, OnAWeekendKeysStayInTheWeekThatIsShown)
{
    for (int key : {VK_HOME, VK_END, VK_PRIOR, VK_NEXT}) {
        // The detour through the day view puts the selection on Saturday the 18th. The working
        // week has no column for that day, so the key starts from a day that is not shown and must
        // land on Monday the 13th.
        planner.SetType(Planner::TypeDay, TRUE);
        planner.SetDate(At(18), TRUE);
        planner.SetType(Planner::TypeWorkWeek, TRUE);
        planner.SetFocus();
        Key(key);
        EXPECT_EQ(planner.GetSelectionStart().GetDay(), 13) << key;
    }
}

TEST_F(ZynPlannerManagerCtrlTest, OtherDaysKeepTheSelectedTime)
{
    planner.m_bUseFullWeek = TRUE;
    // Chooses 11 o'clock on the 15th. The three changes below replace the day, by the 20th, the
    // 7th and the 13th, and keep the hour.
    Click(planner, Middle(At(15, 11)).x, Middle(At(15, 11)).y);
    planner.SetDate(At(25), TRUE); // a Saturday, of whose week the working days are shown
    EXPECT_EQ(planner.GetSelectionStart(), At(20, 11));
    planner.SetDateInterval(At(7), At(9), TRUE);
    EXPECT_EQ(planner.GetSelectionStart(), At(7, 11));
    planner.SetDateInterval(At(12), At(18), TRUE);
    EXPECT_EQ(planner.GetSelectionStart(), At(13, 11));
}

TEST_F(ZynPlannerManagerCtrlTest, AllHoursFitIntoATallWindow)
{
    planner.m_TimeScale = 0;
    // Thirty heights in a row include every remainder of a division by 24, so a rounding of the
    // row height that cuts off the first or the last hour shows at one of them.
    for (int height = 660; height < 690; ++height) {
        planner.MoveWindow(0, 0, 500, height);
        const CZynPlannerView& view = *planner.GetCurrentView();
        EXPECT_GE(view.GetDayRect(At(15)).top, view.GetRect().top) << height;
        EXPECT_LE(view.GetDayRect(At(15, 23)).bottom, view.GetRect().bottom) << height;
    }
}

// --- Mouse and keys

TEST_F(ZynPlannerManagerCtrlTest, TheSameHourStaysAtTheTopOfAnotherScale)
{
    const CZynPlannerView* view = planner.GetCurrentView();
    const int top = view->GetDayRect(At(15, 8)).top;
    // At scale 0 the position is not compared. It is a stop on the way to 3, after which 8 o'clock
    // must be back at the same pixel as before.
    for (const int scale : {0, 3, 1}) {
        planner.m_TimeScale = scale;
        planner.AdjustLayout(TRUE);
        if (scale) {
            EXPECT_EQ(view->GetDayRect(At(15, 8)).top, top) << scale;
        }
    }
}

TEST_F(ZynPlannerManagerCtrlTest, TheMouseSelectsTimeInWholeRows)
{
    // Rows are half an hour high and the row under the mouse is included. Dropping on 10:30
    // therefore ends the selection at 10:59:59, one second before the next row.
    Drag(planner, Middle(At(14, 9)), Middle(At(14, 10, 30)));
    EXPECT_EQ(planner.GetSelectionStart(), At(14, 9));
    EXPECT_EQ(planner.GetSelectionEnd(), COleDateTime(2024, 5, 14, 10, 59, 59));
    // Dragged upwards, the start is later than the end: it stays with the row where the drag
    // began, at its last second, 10:29:59, and the end is the beginning of the row reached. Code
    // that reads the selection cannot take start <= end for granted.
    Drag(planner, Middle(At(14, 10)), Middle(At(14, 9)));
    EXPECT_EQ(planner.GetSelectionStart(), COleDateTime(2024, 5, 14, 10, 29, 59));
    EXPECT_EQ(planner.GetSelectionEnd(), At(14, 9));
    Click(planner, Middle(At(16, 9)).x, 5); // its caption
    EXPECT_EQ(planner.GetSelectionStart(), At(16));
    EXPECT_EQ(planner.GetSelectionEnd(), COleDateTime(2024, 5, 16, 23, 59, 59));
}

TEST_F(ZynPlannerManagerCtrlTest, KeysMoveTheSelectedTime)
{
    // Checks that the click has hit the row, so that a key is judged from a known starting point.
    // The time must be scrolled into sight first, or the click lands elsewhere.
    const auto select = [this](const COleDateTime& time) {
        Click(planner, Middle(time).x, Middle(time).y);
        EXPECT_EQ(planner.GetSelectionStart(), time);
    };
    // The last key is the one that acts, those before it are held. Shift leaves the start at 10:00
    // and moves the end alone. Home and End go to the first and last row of the working hours,
    // 9:00 and 17:30; with Ctrl they go to those of the whole day, 0:00 and 23:30.
    const struct {
        std::vector<int> keys;
        COleDateTime start, end;
    } cases[] = {
        {{VK_DOWN}, At(15, 10, 30), COleDateTime(2024, 5, 15, 10, 59, 59)},
        {{VK_UP}, At(15, 9, 30), COleDateTime(2024, 5, 15, 9, 59, 59)},
        {{VK_SHIFT, VK_DOWN}, At(15, 10), COleDateTime(2024, 5, 15, 10, 59, 59)},
        {{VK_RIGHT}, At(16, 10), COleDateTime(2024, 5, 16, 10, 29, 59)},
        {{VK_HOME}, At(15, 9), COleDateTime(2024, 5, 15, 9, 29, 59)},
        {{VK_END}, At(15, 17, 30), COleDateTime(2024, 5, 15, 17, 59, 59)},
        {{VK_CONTROL, VK_HOME}, At(15, 0), COleDateTime(2024, 5, 15, 0, 29, 59)},
        {{VK_CONTROL, VK_END}, At(15, 23, 30), COleDateTime(2024, 5, 15, 23, 59, 59)},
    };
    for (const auto& expected : cases) {
        planner.SetDate(At(15), TRUE);
        // Ctrl+Home and Ctrl+End move the selection to the ends of the day, so 10 o'clock may have
        // left the window in the round before.
        planner.GetCurrentView()->EnsureTimeVisible(At(15, 10), FALSE);
        select(At(15, 10));
        Key(expected.keys);
        EXPECT_EQ(planner.GetSelectionStart(), expected.start) << expected.keys.back();
        EXPECT_EQ(planner.GetSelectionEnd(), expected.end) << expected.keys.back();
    }
    planner.GetCurrentView()->EnsureTimeVisible(At(17, 10), FALSE);
    select(At(17, 10)); // a Friday
    // From the last column of the working week the view goes on by a week and the selection keeps
    // its column: it reaches Friday the 24th, not Monday the 20th.
    Key(VK_RIGHT);
    EXPECT_EQ(planner.GetSelectionStart(), At(24, 10));
    EXPECT_EQ(planner.GetDateStart(), At(20));
}

TEST_F(ZynPlannerManagerCtrlTest, FromAWholeDayArrowsLeadToTheNextOneOrToTheBeginningOfWork)
{
    Click(planner, Middle(At(15, 9)).x, 5); // its caption
    Key(VK_RIGHT);
    EXPECT_EQ(planner.GetSelectionStart(), At(16));
    EXPECT_EQ(planner.GetSelectionEnd(), COleDateTime(2024, 5, 16, 23, 59, 59));
    // A whole day has no row to go down from, so the first row of the working hours, 9:00 to
    // 9:29:59, is taken.
    Key(VK_DOWN);
    EXPECT_EQ(planner.GetSelectionStart(), At(16, 9));
    EXPECT_EQ(planner.GetSelectionEnd(), COleDateTime(2024, 5, 16, 9, 29, 59));
}

TEST_F(ZynPlannerManagerCtrlTest, PagesEndWithTheHoursThatAreShown)
{
    planner.m_dViewHourFirst = 8;
    planner.m_dViewHourLast = 21;
    planner.AdjustLayout(TRUE);
    planner.SetFocus();
    // Four pages down, then four up. The selection ends within the hour that begins at 21, so
    // m_dViewHourLast names the last hour that is shown and not the time at which the view ends.
    for (const auto& [key, hour] : {std::pair(VK_NEXT, 21), {VK_PRIOR, 8}}) {
        for (int i = 0; i < 4; ++i)
            Key(key);
        EXPECT_EQ(planner.GetSelectionStart().GetHour(), hour);
    }
}

// The second click of a double click would make an appointment there.
TEST_F(ZynPlannerManagerCtrlTest, ACaptionLeadsToItsDay)
{
    planner.SetType(Planner::TypeMonth, TRUE);
    const CRect cell = planner.GetCurrentView()->GetDayRect(At(22));
    const CPoint caption(cell.CenterPoint().x, cell.top + 4);
    // With 1 the host claims the click for itself, and the planner must not switch to the day.
    Answer(ZYN_PLANNER_DAYCAPTION_CLICK, 1);
    Click(planner, caption.x, caption.y);
    EXPECT_EQ(planner.GetType(), Planner::TypeMonth) << "the host has done something else";
    window.on.erase(ZYN_PLANNER_DAYCAPTION_CLICK);
    // This answer is there to have the message counted. The first click already switches to the
    // day view, so the second falls on a different layout and must not be reported as a double
    // click on a time.
    Answer(ZYN_PLANNER_LBUTTONDBLCLK, 0);
    DoubleClick(planner, caption.x, caption.y);
    EXPECT_EQ(planner.GetType(), Planner::TypeDay);
    EXPECT_EQ(planner.GetDate(), At(22));
    EXPECT_EQ(asked[ZYN_PLANNER_LBUTTONDBLCLK], 0);
}

TEST_F(ZynPlannerManagerCtrlTest, AnEdgeIsDraggedAndTakenBack)
{
    CZynAppointment* appointment = Add(u"Talk", At(15, 10), At(15, 11));
    const CRect rect = appointment->GetFirstOrLastRect(TRUE);
    const CPoint bottom(rect.CenterPoint().x, rect.bottom - 1);
    // The row under the mouse becomes part of the appointment: an edge dropped on the row of 12:00
    // gives a finish at 12:30. The upper edge takes the beginning of its row, 9:30.
    Drag(planner, bottom, Middle(At(15, 12)));
    EXPECT_EQ(Stored(planner), Lines{"Talk 15 10:00-12:30"});
    Drag(planner, {bottom.x, rect.top + 1}, Middle(At(15, 9, 30)));
    EXPECT_EQ(Stored(planner), Lines{"Talk 15 09:30-12:30"});
    // A click on a selected appointment opens its text after a delay. Waiting longer than that
    // shows that the drag of an edge was not taken for such a click.
    Pass(600);
    EXPECT_FALSE(appointment->GetEdit()); // though it was selected before the click

    const CRect now = Find(u"Talk", 15)->GetFirstOrLastRect(TRUE);
    Move(planner, bottom.x, now.bottom - 1);
    Press();
    Move(planner, bottom.x, now.bottom - 50);
    // The storage already follows the edge while the button is down. Escape must therefore restore
    // the old times, and the release after it must not apply the new ones.
    EXPECT_NE(Stored(planner), Lines{"Talk 15 09:30-12:30"});
    Key(VK_ESCAPE);
    Release();
    EXPECT_EQ(Stored(planner), Lines{"Talk 15 09:30-12:30"});
    EXPECT_FALSE(planner.m_bCaptured);

    Pass(1000);
    Drag(planner, {bottom.x, now.bottom - 2}, {bottom.x, now.bottom + 1}); // a click that shakes
    EXPECT_EQ(Stored(planner), Lines{"Talk 15 09:30-12:30"});
}

// As one that somebody else has made comes in.
TEST_F(ZynPlannerManagerCtrlTest, ANewAppointmentLeavesTheEdgeInTheHand)
{
    Add(u"Talk", At(16, 10), At(16, 11));
    AddSeries(u"Run", 13);
    Answer(ZYN_PLANNER_UPDATE_APPOINTMENT, 0);
    int come = 0;
    // Runs once with a single appointment and once with an occurrence of a series, since the
    // planner holds the latter as a clone that a new query may replace.
    for (const auto& [name, day, hour] : {std::tuple(u"Talk", 16, 12), std::tuple(u"Run", 15, 15)}) {
        const CRect rect = Find(name, day)->GetFirstOrLastRect(TRUE);
        Move(planner, rect.CenterPoint().x, rect.bottom - 1);
        Press();
        const CPoint to = Middle(At(day, hour));
        Move(planner, to.x, to.y);
        // Comes between the move and the release, while the edge is held. The release must still
        // finish the drag and report exactly one update.
        Add(u"New", At(17, 10), At(17, 11));
        Release();
        EXPECT_EQ(asked[ZYN_PLANNER_UPDATE_APPOINTMENT], ++come);
    }
    const Lines stored = Stored(planner);
    // The two appointments called New are of no interest here. Counting the dragged ones shows
    // that they were changed, and neither lost nor stored twice.
    for (const char* line : {"Talk 16 10:00-12:30", "Run 15 13:00-15:30"})
        EXPECT_EQ(std::count(stored.begin(), stored.end(), line), 1) << line;
}

TEST_F(ZynPlannerManagerCtrlTest, ATextIsEditedWhereItStands)
{
    CZynAppointment* appointment = Add(u"Old", At(15, 10), At(15, 11));
    const CPoint middle = appointment->GetFirstOrLastRect(TRUE).CenterPoint();
    // Opens the text by mouse, types and ends with the given key. A click on an appointment that
    // is not yet selected just selects it, so a second one may be needed; the text opens once the
    // waiting time is over.
    const auto edit = [&](std::u16string_view text, int key) {
        Click(planner, middle.x, middle.y);
        Pass(600);
        if (!appointment->GetEdit()) {
            Click(planner, middle.x, middle.y); // the first click has selected it
            Pass(600);
        }
        // A failure here leaves the lambda alone; the test itself goes on with its next line.
        ASSERT_TRUE(appointment->GetEdit());
        Type(text);
        Key(key);
        EXPECT_FALSE(appointment->GetEdit());
    };
    edit(u"New", VK_RETURN);
    EXPECT_EQ(appointment->GetDescription(), u"New");
    edit(u"Never", VK_ESCAPE);
    EXPECT_EQ(appointment->GetDescription(), u"New");
    // When the host refuses the update, the text box closes all the same and the description keeps
    // its former text.
    Answer(ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT, -1);
    edit(u"Refused", VK_RETURN);
    EXPECT_EQ(appointment->GetDescription(), u"New");
    window.on.erase(ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT);

    Key(VK_F2);
    ASSERT_TRUE(appointment->GetEdit());
    Type(u"By key");
    ::SetFocus(other); // going elsewhere keeps it
    Settle();
    EXPECT_EQ(appointment->GetDescription(), u"By key");
    // Closing the text box must not draw the focus back to the planner.
    EXPECT_EQ(::GetFocus(), other.m_hWnd);
}

TEST_F(ZynPlannerManagerCtrlTest, WhatIsLoadedAnewWhileItIsDraggedCanBeDroppedNowhere)
{
    Add(u"Lorry", At(15, 10), At(15, 11));
    Settle();
    const CPoint from = Middle(At(15, 10)), to = Middle(At(15, 14));
    Move(planner, from.x, from.y);
    Press();
    // The last Move starts the drag, which runs its own message loop and returns after the drop.
    // The steps are therefore queued beforehand, and nested so that each one runs after the move
    // before it has been handled.
    Later([&] { // in the drag
        Move(planner, to.x, to.y);
        Later([&] {
            EXPECT_EQ(planner.m_DropEffect, DROPEFFECT_MOVE);
            // The new appointment looks the same but is another object. What is being dragged no
            // longer exists in the planner, so no drop may be offered, and the new one must stay
            // at 10:00.
            planner.RemoveAllAppointments(FALSE);
            Add(u"Lorry", At(15, 10), At(15, 11));
            Move(planner, to.x, to.y + 60);
            Later([&] {
                EXPECT_EQ(planner.m_DropEffect, DROPEFFECT_NONE);
                Release();
            });
        });
    });
    Move(planner, from.x, from.y + 20);
    EXPECT_EQ(Stored(planner), Lines{"Lorry 15 10:00-11:00"});
}

TEST_F(ZynPlannerManagerCtrlTest, WhoTypesATextGoesOnAfterAMessageNewAppointmentsOrScrolling)
{
    CZynAppointment* appointment = Add(u"Old", At(15, 10), At(15, 11));
    planner.SelectAppointment(appointment, TRUE, TRUE);
    planner.SetFocus();
    Key(VK_F2);
    Type(u"Me");
    // Runs inside the message loop of the box below, where the text typed so far must already be
    // readable. The Return then closes the box, without which the test would not go on.
    Later([&] {
        EXPECT_EQ(appointment->GetDescription(), u"Me") << "for whoever reads it now";
        Key(VK_RETURN);
    });
    ::MessageBoxW(window, u"A call", u"", MB_OK);
    planner.SetFocus(); // as frames and dialogs do
    Settle();
    Type(u"i");
    Add(u"Call", At(15, 12), At(15, 13));
    Settle();
    Type(u"e");
    Move(planner, 100, 300);
    Wheel(-2);
    EXPECT_EQ(appointment->GetDescription(), u"Meie");
    Type(u"r");
    ASSERT_TRUE(appointment->GetEdit());
    CString text;
    appointment->GetEdit()->GetWindowText(text);
    EXPECT_EQ(text, u"Meier");
    // The interim texts "Me" and "Meie" were already written to the appointment. Escape must go
    // back beyond them, to the text from before the editing began.
    Key(VK_ESCAPE);
    EXPECT_EQ(appointment->GetDescription(), u"Old");
}

TEST_F(ZynPlannerManagerCtrlTest, WhoTypesAfterScrollingToOtherWeeksIsBackAtHisText)
{
    for (int type : {Planner::TypeWeek, Planner::TypeMonth}) {
        planner.SetType(type, TRUE);
        // Both ways of scrolling go eight steps down, far enough that no appointment is left in
        // the view. The text box goes out of sight with its appointment, and typing must bring
        // both back with "Me" still there.
        for (const BOOL byWheel : {TRUE, FALSE}) {
            CZynAppointment* appointment = Add(u"Old", At(15, 10), At(15, 11));
            planner.SelectAppointment(appointment, TRUE, TRUE);
            planner.SetFocus();
            Key(VK_F2);
            Type(u"Me");
            Move(planner, 100, 300);
            if (byWheel)
                Wheel(-8);
            else
                for (int n = 0; n < 8; ++n)
                    planner.SendMessage(WM_VSCROLL, SB_LINEDOWN, LPARAM(planner.GetScrollBarCtrl(SB_VERT)->m_hWnd));
            Settle();
            EXPECT_EQ(planner.GetViewAppointmentsCount(), 0);
            Type(u"ier");
            Key(VK_RETURN);
            EXPECT_EQ(appointment->GetDescription(), u"Meier") << type << byWheel;
            // Relies on the appointment still being selected after the scrolling and typing. It
            // also clears the way for the next round, which adds its own at the same time.
            planner.RemoveSelectedAppointments(TRUE, TRUE);
        }
    }
}

TEST_F(ZynPlannerManagerCtrlTest, KeysAfterScrollingAreForTheTextOnlyIfSomethingWasTyped)
{
    CZynAppointment* appointment = Add(u"Old", At(15, 10), At(15, 11));
    planner.SelectAppointment(appointment, TRUE, TRUE);
    planner.SetFocus();
    Move(planner, 100, 300);
    int told = 0;
    // Returns the running count, so the host answers 0 up to the first Delete and a nonzero value
    // from then on.
    window.on[ZYN_PLANNER_KEYDOWN] = [&](HWND, WPARAM key, LPARAM) { return told += key == VK_DELETE; };
    Key(VK_F2);
    Wheel(-2);
    // Nothing was typed since F2, so after the scrolling this key is meant for the appointment and
    // reaches the host.
    Key(VK_DELETE);
    EXPECT_EQ(told, 1);
    Key(VK_F2);
    Type(u"Me");
    Wheel(-2);
    // Now two letters have been typed, and the key belongs to the text although it was scrolled:
    // "Me" becomes "M", which Return then stores.
    Key(VK_BACK);
    Wheel(-2);
    Key(VK_RETURN);
    EXPECT_EQ(appointment->GetDescription(), u"M");
    EXPECT_FALSE(appointment->GetEdit());
    Key(VK_F2);
    Type(u"x");
    Wheel(-2);
    Key(VK_ESCAPE);
    EXPECT_EQ(appointment->GetDescription(), u"M");
    for (const int key : {VK_DELETE, int('V')}) { // before a frame deletes the appointment, or pastes others
        Key(VK_F2);
        Type(u"x");
        Wheel(-2);
        if (key == 'V')
            HoldKey(VK_CONTROL);
        MSG message{planner.m_hWnd, WM_KEYDOWN, WPARAM(key)};
        // TRUE means that the key has been dealt with and goes no further, so that a frame does
        // not act on it as a shortcut. The call goes through CWnd, where the method is public and
        // virtual.
        EXPECT_TRUE(static_cast<CWnd&>(planner).PreTranslateMessage(&message)) << key;
        ReleaseKey(VK_CONTROL);
        Key(VK_ESCAPE);
    }
}

TEST_F(ZynPlannerManagerCtrlTest, WhoGoesOnElsewhereFindsTheInterruptedTextClosed)
{
    CZynAppointment* talk = Add(u"Talk", At(15, 10), At(15, 11));
    const auto type = [&] {
        planner.ClearAppointmentSelection(TRUE);
        planner.SelectAppointment(talk, TRUE, TRUE);
        planner.SetFocus();
        Key(VK_F2);
        Type(u"Me");
    };
    type();
    TestWindow search(WS_POPUP | WS_VISIBLE, {1000, 100, 1100, 200}, window);
    ::SetFocus(search);
    Settle();
    const CPoint empty = Middle(At(15, 14));
    // A click on an empty time shows that the user has gone on to something else, so the
    // interrupted text must not open again.
    Click(planner, empty.x, empty.y);
    EXPECT_FALSE(talk->GetEdit());

    type();
    ::SetFocus(search);
    planner.SetFocus();
    CZynAppointment* next = Add(u"New", At(15, 12), At(15, 13));
    planner.ClearAppointmentSelection(TRUE);
    planner.SelectAppointment(next, TRUE, TRUE);
    ASSERT_TRUE(planner.GetCurrentView()->EditAppointment(next));
    Type(u"x");
    // The host clears the selection while the planner is still storing the second text. Neither
    // this nor the return of the focus may bring back the text box of the first appointment.
    window.on[ZYN_PLANNER_UPDATE_APPOINTMENT] = [&](HWND, WPARAM, LPARAM) {
        planner.ClearAppointmentSelection(TRUE); // as a query does
        return 0;
    };
    Key(VK_RETURN);
    EXPECT_FALSE(talk->GetEdit());
}

TEST_F(ZynPlannerManagerCtrlTest, AProgramOpensTheTextOfANewAppointmentInSight)
{
    for (int type : {Planner::TypeDay, Planner::TypeWeek, Planner::TypeMonth}) {
        planner.SetType(type, TRUE);
        // One finish lies on the same day and the other a full 24 hours later, so the text is
        // opened both for an appointment within a day and for one that reaches into the next.
        for (const COleDateTime& finish : {At(15, 11), At(16, 10)}) {
            CZynAppointment* appointment = Add(u"New", At(15, 10), finish);
            planner.SelectAppointment(appointment, TRUE, TRUE);
            EXPECT_TRUE(planner.GetCurrentView()->EditAppointment(appointment));
            ASSERT_TRUE(appointment->GetEdit());
            CRect edit;
            appointment->GetEdit()->GetClientRect(edit);
            // A text box can be open and yet have no area to type in, which GetEdit alone would
            // not tell.
            EXPECT_FALSE(edit.IsRectEmpty()) << type << " until " << finish.GetDay();
            planner.RemoveSelectedAppointments(TRUE, TRUE);
        }
    }
}

TEST_F(ZynPlannerManagerCtrlTest, TabGoesRoundTheAppointments)
{
    Add(u"A", At(14, 10), At(14, 11));
    Add(u"B", At(15, 10), At(15, 11));
    Add(u"C", At(16, 10), At(16, 11));
    planner.SetFocus();
    CString seen;
    for (int i = 0; i < 4; ++i) {
        Key(VK_TAB);
        seen += planner.m_lsSelectedApps.GetHead()->GetDescription();
    }
    Key({VK_SHIFT, VK_TAB});
    seen += planner.m_lsSelectedApps.GetHead()->GetDescription();
    // Tab follows the order of time and starts over after the last one, giving A, B, C, A.
    // Shift+Tab then goes back from A to C.
    EXPECT_EQ(seen, u"ABCAC");
}

// --- Appointments on the way: none is lost, none is doubled

TEST_F(ZynPlannerManagerCtrlTest, AppointmentsAreMovedAndCopiedByMouse)
{
    Add(u"Lunch", At(14, 12), At(14, 13));
    COleDateTime askedFor;
    window.on[ZYN_PLANNER_BEGIN_CHANGE_OPERATION] = [&](HWND, WPARAM, LPARAM) {
        // Notes the drop time as it stands when the host is asked, since the host may decide by
        // it.
        askedFor = planner.m_dtDrop;
        return 0;
    };
    Drag(planner, Middle(At(14, 12)), Middle(At(16, 14, 30)));
    EXPECT_EQ(Stored(planner), Lines{"Lunch 16 14:30-15:30"});
    EXPECT_EQ(askedFor, At(16, 14, 30));
    EXPECT_EQ(planner.GetDate(), At(16)); // a view of one day shows that one then
    window.on.erase(ZYN_PLANNER_BEGIN_CHANGE_OPERATION);

    Click(planner, Middle(At(16, 15)).x, Middle(At(16, 15)).y); // selected or not
    HoldKey(VK_CONTROL);
    // The appointment lasts from 14:30 to 15:30 and is held by its second row, at 15:00. That
    // distance is kept, so a drop on 10:00 makes the copy start at 9:30.
    Drag(planner, Middle(At(16, 15)), Middle(At(17, 10)));
    ReleaseKey(VK_CONTROL);
    EXPECT_EQ(Stored(planner), (Lines{"Lunch 16 14:30-15:30", "Lunch 17 09:30-10:30"}));

    Drag(planner, Middle(At(17, 10)), Middle(At(17, 10))); // a click
    EXPECT_EQ(Stored(planner).size(), 2u);
}

TEST_F(ZynPlannerManagerCtrlTest, AnOccurrenceOfWholeDaysCanGetHours)
{
    CZynRecurrenceRuleDaily rule;
    rule.SetStartDate(At(13));
    rule.SetTime({0, 0, 0, 0}, {1, 0, 0, 0});
    rule.SetLimitType(CZynRecurrenceBaseRule::AfterCount);
    rule.SetLimitCount(3);
    auto* master = new CZynAppointment;
    master->SetDescription(u"Fair");
    master->SetRecurrenceRule(&rule);
    EXPECT_TRUE(planner.AddAppointment(master, TRUE, TRUE));
    EXPECT_EQ(Stored(planner), (Lines{"Fair 13 00:00-13", "Fair 14 00:00-14", "Fair 15 00:00-15"}));
    // Just the dragged occurrence leaves the band for whole days and gets an hour; the series
    // keeps the other two as they were.
    Drag(planner, Find(u"Fair", 14)->GetFirstOrLastRect(TRUE).CenterPoint(), Middle(At(14, 12)));
    EXPECT_EQ(Stored(planner), (Lines{"Fair 13 00:00-13", "Fair 14 12:00-12:00", "Fair 15 00:00-15"}));
}

TEST_F(ZynPlannerManagerCtrlTest, AnOccurrenceMovesAlone)
{
    AddSeries(u"Run", 11);
    Drag(planner, Middle(At(14, 11)), Middle(At(14, 14)));
    EXPECT_EQ(Stored(planner),
              (Lines{"Run 13 11:00-12:00", "Run 14 14:00-15:00", "Run 15 11:00-12:00", "Run 16 11:00-12:00"}));
}

TEST_F(ZynPlannerManagerCtrlTest, BetweenBandAndHoursAnAppointmentChangesItsKind)
{
    Add(u"Party", At(14, 12), At(14, 13));
    // Five pixels above the hours lies the band for whole-day appointments.
    const int band = planner.GetCurrentView()->GetRect().top - 5;
    Drag(planner, Middle(At(14, 12)), {Middle(At(15, 12)).x, band});
    EXPECT_EQ(Stored(planner), Lines{"Party 15 00:00-15"});
    const CPoint bar = Find(u"Party", 15)->GetFirstOrLastRect(TRUE).CenterPoint();
    Drag(planner, bar, Middle(At(16, 10)));
    // The one hour it lasted at first was given up in the band. Back among the hours it begins and
    // ends at 10:00.
    EXPECT_EQ(Stored(planner), Lines{"Party 16 10:00-10:00"});
}

TEST_F(ZynPlannerManagerCtrlTest, AnotherPlannerTakesAllOrNothing)
{
    Add(u"One", At(14, 12), At(14, 13));
    CZynAppointment* two = Add(u"Two", At(15, 12), At(15, 13));
    // Drag takes points of the first planner, so the target goes through screen coordinates. The
    // held appointment moves from the 14th at 12:00 to the 15th at 10:00, and the other is shifted
    // by the same distance, from the 15th at 12:00 to the 16th at 10:00.
    const auto dragBoth = [&] {
        planner.ClearAppointmentSelection(TRUE);
        planner.SelectAppointment(two, TRUE, TRUE);
        CRect target = other.GetCurrentView()->GetDayRect(At(15, 10));
        other.ClientToScreen(target);
        planner.ScreenToClient(target);
        HoldKey(VK_SHIFT); // takes the first one along
        Drag(planner, Middle(At(14, 12)), target.CenterPoint());
        ReleaseKey(VK_SHIFT);
    };

    // The second one is refused: the first comes back.
    int added = 0;
    // Lets the first appointment in and refuses the second. By then the first is already in the
    // other planner and has to be taken out again.
    window.on[ZYN_PLANNER_ADD_APPOINTMENT] = [&added](HWND, WPARAM, LPARAM) { return ++added == 2 ? -1 : 0; };
    dragBoth();
    EXPECT_EQ(added, 2);
    EXPECT_EQ(Stored(planner), (Lines{"One 14 12:00-13:00", "Two 15 12:00-13:00"}));
    EXPECT_EQ(Stored(other), Lines{});

    window.on.erase(ZYN_PLANNER_ADD_APPOINTMENT);
    dragBoth();
    EXPECT_EQ(Stored(planner), Lines{});
    EXPECT_EQ(Stored(other), (Lines{"One 15 10:00-11:00", "Two 16 10:00-11:00"}));
    // A planner left in an unfinished operation would misjudge the next drag, so both must be back
    // at rest.
    EXPECT_EQ(planner.m_ChangeOperation, Planner::OperationNone);
    EXPECT_EQ(other.m_ChangeOperation, Planner::OperationNone);
}

class Fixed : public CZynAppointment // stays where it is
{
public:
    using CZynAppointment::CZynAppointment;
    BOOL CanTransfer() const override { return FALSE; }
};

TEST_F(ZynPlannerManagerCtrlTest, CutTakesWhatItHasCopied)
{
    CZynAppointment* lunch = Add(u"Lunch", At(14, 12), At(14, 13));
    auto* holiday = new Fixed(At(15, 9), At(15, 10), u"Holiday");
    planner.AddAppointment(holiday, TRUE, TRUE);
    planner.SelectAppointment(lunch, TRUE, FALSE);
    planner.SelectAppointment(holiday, TRUE, FALSE);
    // Both are selected, but the holiday cannot be transferred. What is not copied must not be
    // removed either, or it would be lost.
    EXPECT_TRUE(planner.Cut());
    EXPECT_EQ(Stored(planner), Lines{"Holiday 15 09:00-10:00"});

    Answer(ZYN_PLANNER_BEGIN_CHANGE_OPERATION, 1);
    EXPECT_FALSE(planner.Paste(COleDateTime()));
    window.on.erase(ZYN_PLANNER_BEGIN_CHANGE_OPERATION);
    Click(planner, Middle(At(16, 14)).x, Middle(At(16, 14)).y);
    // An empty date means the selected time, here 14:00 on the 16th. Cutting does not limit the
    // content to one use, so the next line can paste it again at a given time.
    EXPECT_TRUE(planner.Paste(COleDateTime()));
    EXPECT_TRUE(planner.Paste(At(17, 8)));
    EXPECT_EQ(Stored(planner), (Lines{"Holiday 15 09:00-10:00", "Lunch 16 14:00-15:00", "Lunch 17 08:00-09:00"}));
    planner.m_bReadOnly = TRUE;
    EXPECT_FALSE(planner.Paste(At(17, 8)));
}

// Whatever another program puts there: it is read as a whole or not at all, and nothing ends the program.
TEST_F(ZynPlannerManagerCtrlTest, DamagedDataChangeNothing)
{
    AddSeries(u"Run", 8);
    CZynAppointment* moved = Find(u"Run", 14);
    moved->SetDescription(u"Walk");
    planner.UpdateAppointment(moved, moved->GetStart(), TRUE, TRUE);
    CZynAppointmentArray all;
    planner.GetStorage()->QueryAll(all); // the series with its exception
    // Added after QueryAll, so that it is in the array once.
    all.Add(Add(u"Lunch", At(14, 12), At(14, 13)));
    CMemFile good;
    ASSERT_TRUE(Planner::WriteAppointmentsToFile(&good, all));
    std::vector<BYTE> bytes(size_t(good.GetLength()));
    good.SeekToBegin();
    good.Read(bytes.data(), UINT(bytes.size()));

    // Takes its bytes by value because CMemFile works directly on the buffer it is given and does
    // not own it; the copy lives as long as the file. Success must come with at least one
    // appointment and failure with none.
    const auto read = [](std::vector<BYTE> data) {
        CMemFile file(data.data(), UINT(data.size()));
        CZynAppointmentArray appointments;
        const BOOL done = Planner::ReadAppointmentsFromFile(&file, appointments, Planner::TypeDay, At(20, 9), 0);
        EXPECT_EQ(done != FALSE, appointments.GetSize() > 0);
        // Reading alone would not use the recurrence rules. Storing what was read and querying a
        // week makes them run, damaged values included.
        CZynAppointmentStorage storage;
        for (CZynAppointment* appointment : appointments)
            storage.Add(appointment);
        CZynAppointmentArray found;
        storage.Query(found, At(20), At(27));
        for (CZynAppointment* appointment : found) {
            if (appointment->IsRecurrenceClone())
                delete appointment;
        }
        return done;
    };
    EXPECT_TRUE(read(bytes));
    // Every shorter beginning of the data, from empty to one byte missing, must be refused.
    for (size_t length = 0; length < bytes.size(); ++length)
        EXPECT_FALSE(read({bytes.begin(), bytes.begin() + ptrdiff_t(length)})) << length;
    // The fixed seed repeats the same damage in each run, so a failure can be reproduced.
    std::mt19937 random(3);
    for (int i = 0; i < 5000; ++i) {
        std::vector<BYTE> damaged = bytes;
        for (int changes = 1 + int(random() % 4); changes > 0; --changes)
            damaged[random() % damaged.size()] = BYTE(random());
        // The result is not compared, since a changed byte in a text can still give valid data.
        // What counts are the checks inside read and that it comes back at all.
        read(damaged);
    }
}

TEST_F(PlannerTest, ScrollBarsWearTheThemeWhereControlsDo)
{
    for (const BOOL themed : {FALSE, TRUE}) {
        const CZynValueScope controls(SystemInfo().m_bControlsVisualManagerStyle, themed);
        // The control is never created as a window: the constructor alone must take the draw mode
        // from the setting, hence a new object for each value.
        EXPECT_EQ(CZynPlannerManagerCtrl().m_wndVertScrollBar.m_nDrawMode,
                  themed ? CZynScrollBar::ThemeDraw : CZynScrollBar::SystemDraw);
    }
}

TEST_F(PlannerTest, TheProgramsPicturesOutliveAChangeOfThemeAndScale)
{
    const int own = Planner::GetStandardIconCount();
    ASSERT_TRUE(Planner::LoadStandardIcons(IDR_PLANNER_ARROWS, 16, CLR_NONE, TRUE, TRUE));
    const int count = Planner::GetStandardIconCount();
    // Without a different count, the comparisons below could not tell the program's pictures from
    // the planner's own.
    ASSERT_NE(count, own);
    for (const UINT message : {ZYLM_CHANGEVISUALMANAGER, UINT(WM_DPICHANGED_AFTERPARENT)}) {
        planner.SendMessage(message);
        EXPECT_EQ(Planner::GetStandardIconCount(), count);
    }
    // Goes back to the planner's own pictures, which are shared by all planners and would
    // otherwise reach other tests.
    Planner::LoadStandardIcons(0, 0, 0, FALSE, FALSE);
    EXPECT_EQ(Planner::GetStandardIconCount(), own);
}

TEST_F(PlannerTest, WeekdaysCanBeReadBesideEveryNumber)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(9)); // light texts, captions of two parts
    planner.SetWindowPos(nullptr, 0, 0, 900, 450, SWP_NOZORDER);
    Settle();
    planner.RedrawWindow();
    CClientDC dc(&planner);
    for (int day = 13; day <= 17; ++day) {
        const CRect column = planner.GetCurrentView()->GetDayRect(At(day));
        // A quarter into the column, the caption shows plain background. The middle third is then
        // searched for the pixel that stands out most, which must belong to the weekday's text.
        const COLORREF ground = dc.GetPixel(column.left + column.Width() / 4, 9);
        double best = 0;
        for (int x = column.left + column.Width() / 3; x < column.right - column.Width() / 3; ++x)
            for (int y = 4; y < 14; ++y)
                best = std::max(best, GetContrast(dc.GetPixel(x, y), ground));
        EXPECT_GE(best, 4.5) << day;
    }
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(PlannerTest, AppointmentsThatFollowEachOtherAreToldApartInEveryTheme)
{
    for (const COLORREF color : {PlannerNoColor, RGB(180, 210, 250)}) {
        // The description is empty, so that no letter can pass for a dividing line. Both
        // appointments have the same colour, which leaves the border as the one thing to tell them
        // apart.
        Add(u"", At(15, 10), At(15, 10, 30))->SetBackgroundColor(color);
        CZynAppointment* next = Add(u"", At(15, 10, 30), At(15, 11));
        next->SetBackgroundColor(color);
        for (int theme = 0; theme <= 46; ++theme) {
            CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
            planner.RedrawWindow();
            CClientDC dc(&planner);
            const CRect rect = next->GetRect(At(15));
            const int x = rect.CenterPoint().x;
            // 1 is the contrast of two equal colours. The six rows around the common edge are
            // compared with the middle of the second appointment, and one of them must differ from
            // it.
            double best = 1;
            for (int y = rect.top - 3; y < rect.top + 3; ++y)
                best = std::max(best, GetContrast(dc.GetPixel(x, y), dc.GetPixel(x, rect.CenterPoint().y)));
            EXPECT_GT(best, 1.08) << "theme " << theme;
        }
        planner.RemoveAllAppointments(FALSE);
    }
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(PlannerTest, ATitleGoesOnBelowInANarrowDay)
{
    planner.SetWindowPos(nullptr, 0, 0, 330, 450, SWP_NOZORDER);
    for (const BOOL hasPictures : {FALSE, TRUE}) { // else its times are too wide for the first line
        // A start at 10:10 does not fall on a row, so the times have to be written out and fill
        // the first line; from 10:00 the two pictures do that.
        CZynAppointment* job = Add(u"", At(15, 10, hasPictures ? 0 : 10), At(15, 12));
        if (hasPictures)
            job->AddImage(5), job->AddImage(7);
        planner.UpdateAppointment(job, job->GetStart(), FALSE, TRUE);
        CRect below = job->GetRect(At(15));
        // Leaves out the first line. As the picture before is taken without a title, whatever
        // differs below comes from the title's continuation.
        below.top += planner.GetCurrentView()->GetRowHeight() + 2;
        const Picture before = TakeWindow(planner).Part(below);
        job->SetDescription(u"Maria Ivanova");
        planner.UpdateAppointment(job, job->GetStart(), FALSE, TRUE);
        EXPECT_GT(Differences(before, TakeWindow(planner).Part(below), 30), 20) << hasPictures;
        planner.RemoveAllAppointments(FALSE);
    }
}

TEST_F(ZynPlannerManagerCtrlTest, ASelectedAppointmentIsSeenInClassicThemesToo)
{
    for (int theme : {2, 10}) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        planner.RemoveAllAppointments(TRUE);
        for (int type : {Planner::TypeWorkWeek, Planner::TypeSchedule}) {
            planner.SetType(type, TRUE);
            CZynAppointment* lunch = Add(u"Lunch", At(15, 12), At(15, 13));
            planner.EnsureVisible(lunch, TRUE);
            CRect rect = lunch->GetFirstOrLastRect(TRUE);
            // The strip is 20 pixels wide and 3 high, 60 in all, and selecting the appointment
            // must change more than 15 of them.
            rect.top = rect.bottom + 1; // below it, where no shadow makes the difference
            rect.bottom += 4;
            rect.right = rect.left + 20;
            const Picture before = TakeWindow(planner).Part(rect);
            planner.SelectAppointment(lunch, TRUE, TRUE);
            EXPECT_GT(Differences(before, TakeWindow(planner).Part(rect), 30), 15) << theme << " " << type;
        }
    }
    CZynVisualManager::SetManagerClass(nullptr);
}

}
