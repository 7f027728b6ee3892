/*
 * Tests the schedule, where time runs from left to right and resources stand one below another.
 * Places are not written as fixed numbers: the tests ask the view for the rectangle of a time and
 * click, drag or measure there. Tests with several resources replace the planner's storage by one
 * that holds a storage for each, and then choose the current one by its ID. What is drawn or hit
 * above the cells is checked by pixels and hit areas.
 */
#include "planner/ZynPlannerViewSchedule.h"

#include "core/ZynMessages.h"
#include "planner/PlannerTest.h"
#include "planner/ZynAppointmentStorage.h"

namespace
{

struct ZynPlannerViewScheduleTest : PlannerTest {
    ZynPlannerViewScheduleTest() { planner.SetType(Planner::TypeSchedule, TRUE); }

    // Leaves the schedule while the storage is replaced and returns when the rooms are in place,
    // so that the view is set up with them. IDs start at 1, since 0 stands for no single resource.
    void UseResources(UINT count)
    {
        planner.SetType(Planner::TypeDay, TRUE);
        planner.m_bCreateMultiStorage = TRUE;
        planner.CreateStorage(nullptr);
        for (UINT id = 1; id <= count; ++id)
            planner.GetMultiStorage()->AddStorage(id, new CZynAppointmentStorage,
                                                  new CZynAppointmentResourceInfo(u"Room"), TRUE);
        planner.SetType(Planner::TypeSchedule, TRUE);
    }
    CZynPlannerView& View() { return *planner.GetCurrentView(); }
    CPoint Place(const COleDateTime& time) // in the first half of its step
    {
        const CRect rect = View().GetDayRect(time);
        return CPoint(rect.left + rect.Width() / 4, rect.CenterPoint().y);
    }
    // For appointments that the view shows in one piece.
    CRect Rect(const CZynAppointment* appointment) { return appointment->GetSinglePiece().rect; }
};

TEST_F(ZynPlannerViewScheduleTest, TimesStandWhereTheyAreReadWhereverItIsScrolled)
{
    planner.SetDateInterval(At(15), At(16), TRUE);
    CScrollBar* bar = planner.GetScrollBarCtrl(SB_HORZ);
    for (const UINT code : {SB_TOP, SB_PAGEDOWN, SB_LINEDOWN, SB_BOTTOM}) {
        planner.SendMessage(WM_HSCROLL, code, LPARAM(bar->m_hWnd));
        int seen = 0;
        // Two days have 96 half hours.
        for (int step = 0; step < 96; ++step) {
            const COleDateTime time = At(15) + COleDateTimeSpan(0, 0, 30 * step, 0);
            // Steps that are scrolled out of sight can't be hit, so they are passed over.
            if (View().HitTestArea(Place(time)) != CZynPlannerHit::Cells)
                continue;
            ++seen;
            EXPECT_EQ(View().GetDateFromPoint(Place(time)), time);
        }
        // Without this the loop would also succeed if it had passed over all of them.
        EXPECT_GE(seen, 5);
    }
}

TEST_F(ZynPlannerViewScheduleTest, EachTakesTheFirstLaneThatIsFree)
{
    // A is added while the lambda is made, before the others, so its top is the first lane. The
    // distance from there divided by the row height gives the lane's number.
    const auto lane = [this, top = Rect(Add(u"A", At(15, 9), At(15, 10))).top](CZynAppointment* appointment) {
        return (Rect(appointment).top - top) / View().GetRowHeight();
    };
    CZynAppointment* b = Add(u"B", At(15, 9, 30), At(15, 11));
    CZynAppointment* c = Add(u"C", At(15, 10), At(15, 12)); // as A ends
    CZynAppointment* d = Add(u"D", At(15, 11), At(15, 12));
    EXPECT_EQ(lane(b), 1);
    EXPECT_EQ(lane(c), 0);
    // B ends at 11 and leaves the second lane, while C keeps the first until 12.
    EXPECT_EQ(lane(d), 1);
}

TEST_F(ZynPlannerViewScheduleTest, EdgesGoBySteps)
{
    CZynAppointment* appointment = Add(u"Run", At(15, 9), At(15, 10));
    // The edges have to be in sight before the mouse can take them.
    View().EnsureTimeVisible(At(15, 9), FALSE);
    CRect rect = Rect(appointment);
    Drag(planner, {rect.right - 1, rect.CenterPoint().y}, Place(At(15, 10, 30)));
    // The right edge takes in the step it is dropped on: 10:30 lasts until 11. The left edge below
    // goes to the beginning of its step, 9:30.
    EXPECT_EQ(appointment->GetFinish(), At(15, 11));
    rect = Rect(appointment);
    Drag(planner, {rect.left + 1, rect.CenterPoint().y}, Place(At(15, 9, 30)));
    EXPECT_EQ(appointment->GetStart(), At(15, 9, 30));
    EXPECT_FALSE(appointment->IsAllDay());
}

TEST_F(ZynPlannerViewScheduleTest, WhatIsOutsideItsHoursIsntShown)
{
    CZynAppointment* night = Add(u"Night", At(15, 5), At(15, 7));
    CZynAppointment* long_ = Add(u"Trip", At(14, 12), At(16, 12));
    planner.m_dViewHourFirst = 8;
    planner.m_dViewHourLast = 17;
    planner.AdjustLayout(TRUE);
    EXPECT_TRUE(Rect(night).IsRectEmpty());
    planner.SetDateInterval(At(15), At(17), TRUE);
    // Looked up again after the interval has changed, instead of relying on the pointer from
    // before.
    long_ = Find(u"Trip", 15);
    // It ends one pixel before the step that begins at noon, so the two don't overlap.
    EXPECT_EQ(Rect(long_).right, View().GetDayRect(At(16, 12)).left - 1);
}

TEST_F(ZynPlannerViewScheduleTest, ResourcesComeAndGoWhileTheyAreShown)
{
    planner.m_bCreateMultiStorage = TRUE;
    planner.CreateStorage(nullptr);
    CZynAppointmentBaseMultiStorage& rooms = *planner.GetMultiStorage();
    for (int time = 0; time < 2; ++time) { // the second time all are made anew
        // With no resource chosen, the planner has to settle on the first one itself, as is
        // checked at the end of the round.
        planner.SetCurrentResourceID(0, FALSE, FALSE);
        for (const UINT id : {1, 2})
            rooms.RemoveStorage(id);
        for (const UINT id : {1, 2}) {
            rooms.AddStorage(id, new CZynAppointmentStorage, new CZynAppointmentResourceInfo(u"Room"), TRUE);
            auto* appointment = new CZynAppointment(At(15, 9), At(15, 10), u"Run");
            // Set before it is added, because the ID tells which storage it belongs to.
            appointment->SetResourceID(id);
            EXPECT_TRUE(planner.AddAppointment(appointment, FALSE, FALSE));
        }
        planner.QueryViewAppointments();
        planner.AdjustLayout(TRUE);
        EXPECT_EQ(planner.GetViewAppointmentsCount(), 2);
        EXPECT_EQ(planner.GetCurrentResourceID(), 1u);
    }
    rooms.RemoveStorage(1);
    planner.AdjustLayout(TRUE);
    // The current resource was the one removed, so the choice passes to the one that is left.
    EXPECT_EQ(planner.GetCurrentResourceID(), 2u);
    Add(u"New", At(15, 12), At(15, 13));
}

TEST_F(ZynPlannerViewScheduleTest, AppointmentsMoveToAnotherResource)
{
    UseResources(2);
    planner.SetCurrentResourceID(1, TRUE, TRUE);
    Add(u"Run", At(15, 9), At(15, 10));
    View().EnsureTimeVisible(At(15, 9), FALSE);
    CPoint from = Rect(Find(u"Run", 15)).CenterPoint();
    planner.SetCurrentResourceID(2, TRUE, TRUE);
    // The rectangle of a time lies in the row of the current resource, which is now the second.
    // With x unchanged the drag alters the resource and not the time.
    const CPoint to(from.x, Place(At(15, 9)).y);
    EXPECT_EQ(View().GetResourceFromPoint(from), 1u);
    EXPECT_EQ(View().GetResourceFromPoint(to), 2u);
    UINT asked = 0; // the host sees where it goes, and may refuse that
    window.on[ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT] = [&](HWND, WPARAM, LPARAM lParam) {
        asked = reinterpret_cast<CZynAppointment*>(lParam)->GetResourceID();
        // A result of -1 refuses the change, so the appointment must be back with its first
        // resource after the drag.
        return -1;
    };
    Drag(planner, from, to);
    EXPECT_EQ(asked, 2u);
    EXPECT_EQ(Find(u"Run", 15)->GetResourceID(), 1u);
    // Without the handler the same drag is accepted.
    window.on.clear();
    Drag(planner, from, to);
    ASSERT_TRUE(Find(u"Run", 15));
    EXPECT_EQ(Find(u"Run", 15)->GetResourceID(), 2u);
    EXPECT_EQ(Find(u"Run", 15)->GetStart(), At(15, 9));

    planner.SetFocus();
    Key(VK_UP);
    EXPECT_EQ(planner.GetCurrentResourceID(), 1u);
}

TEST_F(ZynPlannerViewScheduleTest, KeysLeaveAppointmentsWithTheirResourceWhileAllAreShown)
{
    UseResources(2);
    planner.SetType(Planner::TypeMonth, TRUE);
    planner.SetCurrentResourceID(2, TRUE, TRUE);
    Add(u"Run", At(15, 9), At(15, 10));
    // With 0 all resources are shown together.
    planner.SetCurrentResourceID(0, TRUE, TRUE);
    planner.SetFocus();
    // Tab goes to the appointment, and this must not make its resource the current one.
    Key(VK_TAB);
    EXPECT_EQ(planner.GetCurrentResourceID(), 0u);
    EXPECT_TRUE(planner.Cut());
    EXPECT_TRUE(planner.Paste(At(16)));
    ASSERT_TRUE(Find(u"Run", 16));
    // No resource is current when it is pasted, so the ID has to come from the appointment that
    // was cut.
    EXPECT_EQ(Find(u"Run", 16)->GetResourceID(), 2u);
}

// With some hours of a day each is only as wide as a short date.
TEST_F(ZynPlannerViewScheduleTest, DatesAreAsLongAsTheirDaysHaveRoomFor)
{
    // A derived class may name the protected member, and the pointer to it fits any object of the
    // class that declares it. So the format can be read from a plain view reference.
    struct Captions : CZynPlannerViewSchedule {
        static CString GetFormat(CZynPlannerView& view) { return view.*&Captions::m_strCaptionFormat; }
    };
    // Otherwise the theme's flags would count and not those set in the next line.
    planner.m_bDrawFlagsFromTheme = FALSE;
    planner.m_dwDrawFlags = CZynPlannerDraw::LongDateCaptions;
    planner.m_bScheduleHourScale = TRUE;
    planner.m_dViewHourFirst = 8;
    planner.m_dViewHourLast = 17;
    planner.AdjustLayout(TRUE);
    EXPECT_EQ(Captions::GetFormat(View()), u"dddd, MMMM d, yyyy");
    // Five days share the width that one had, so the long form no longer fits.
    planner.SetDateInterval(At(15), At(19), TRUE);
    EXPECT_EQ(Captions::GetFormat(View()), u"ddd MMM d");
}

TEST_F(ZynPlannerViewScheduleTest, HoursAreWrittenWhereADayHasRoomForThem)
{
    struct Bar : CZynPlannerViewSchedule {
        static CRect GetRect(CZynPlannerView& view)
        {
            // The time bar belongs to the day view, from which the schedule is derived, hence the
            // cast.
            return static_cast<CZynPlannerViewDay&>(view).*&Bar::m_rectTimeBar;
        }
    };
    planner.m_bScheduleHourScale = TRUE;
    planner.m_dViewHourFirst = 9;
    planner.m_dViewHourLast = 10;
    for (const DWORD flags : {DWORD(CZynPlannerDraw::MinutesWithHour), 0u}) {
        planner.m_bDrawFlagsFromTheme = FALSE;
        planner.m_dwDrawFlags = flags;
        // Cuts out the lower part of the time bar between the starts of the 16th and the 17th, a
        // little inside the borders. Both days are in each interval used. If any pixel differs
        // from the first one, something is written there.
        const auto isWritten = [&](int lastDay) {
            planner.SetDateInterval(At(16), At(lastDay), TRUE);
            planner.AdjustLayout(TRUE);
            Settle();
            CRect bar = Bar::GetRect(View());
            bar.left = View().GetDayRect(At(16, 9)).left + 1;
            bar.right = View().GetDayRect(At(17, 9)).left - 3;
            bar.top = bar.CenterPoint().y + 1; // below the ticks
            bar.bottom -= 2;
            const Picture picture = TakeWindow(planner).Part(bar);
            return std::ranges::count(picture.pixels, picture.pixels.front()) < std::ssize(picture.pixels);
        };
        // Two days leave each enough width for its hour; fourteen, from the 16th to the 29th, do
        // not.
        EXPECT_TRUE(isWritten(17));
        EXPECT_FALSE(isWritten(29));
    }
}

// Two lines for the day and one for the rooms, whatever the window leaves for the hours.
TEST_F(ZynPlannerViewScheduleTest, DatesKeepTheirRoomAboveTheNamesInATallWindow)
{
    UseResources(2);
    planner.m_bStyleFlagsFromTheme = FALSE;
    planner.m_dwStyleFlags = CZynPlannerStyle::TwoLineDayCaptions;
    planner.m_dViewHourFirst = 8;
    planner.m_dViewHourLast = 12;
    planner.SetType(Planner::TypeMulti, TRUE);
    int rows[2] = {};
    // Goes down a line just right of the cells' left edge, from the top of the window to the first
    // cell, and counts how many pixels belong to the dates and how many to the names.
    for (CPoint point(View().GetRect().left + 5, 0); point.y < View().GetRect().top; ++point.y) {
        const int area = View().HitTestArea(point);
        rows[0] += area == CZynPlannerHit::Header;
        rows[1] += area == CZynPlannerHit::Resource;
    }
    // Rules out that the comparison below holds because both are zero.
    EXPECT_GT(rows[1], 0);
    EXPECT_EQ(rows[0], 2 * rows[1]);
}

}
