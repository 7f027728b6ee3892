// A host that acts on what it is told: it closes the planner, empties it, or shows something else in it.

#include "controls/ZynCalendar.h"
#include "core/ZynMessages.h"
#include "dialogs/ZynDialog.h"
#include "frames/ZynFrameWnd.h"
#include "planner/PlannerTest.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerView.h"
#include "platform/host/MemoryDesktop.h"

namespace
{

class ZynPlannerHostTest : public Program
{
protected:
    void Open()
    {
        planner = std::make_unique<Planner>();
        planner->m_TimeScale = 1;
        planner->Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 500, 450), CWnd::FromHandle(window), 1);
        planner->SetType(Planner::TypeWorkWeek, TRUE);
        for (const int hour : {10, 13}) {
            auto* appointment = new CZynAppointment(At(15, hour), At(15, hour + 2), u"Talk");
            planner->AddAppointment(appointment, TRUE, TRUE);
        }
        Settle();
    }
    void Close()
    {
        if (planner)
            planner->DestroyWindow();
        planner = nullptr;
    }
    CPoint At15(int hour) const // in the 15th's column
    {
        return planner->GetCurrentView()->GetDayRect(At(15, hour)).CenterPoint();
    }

    TestWindow window{WS_OVERLAPPEDWINDOW | WS_VISIBLE, {50, 50, 1250, 650}};
    std::unique_ptr<Planner> planner;
};

}

TEST_F(ZynPlannerHostTest, DoesWhatItLikesWhileItIsTold)
{
    const UINT messages[] = {ZYN_PLANNER_ADD_APPOINTMENT,
                             ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT,
                             ZYN_PLANNER_UPDATE_APPOINTMENT,
                             ZYN_PLANNER_UPDATED_ALL_APPOINTMENTS,
                             ZYN_PLANNER_REMOVE_APPOINTMENT,
                             ZYN_PLANNER_REMOVE_ALL_APPOINTMENTS,
                             ZYN_PLANNER_BEFORE_SELECT_APPOINTMENT,
                             ZYN_PLANNER_SELECT_APPOINTMENT,
                             ZYN_PLANNER_TYPE_CHANGED,
                             ZYN_PLANNER_DATE_CHANGED,
                             ZYN_PLANNER_LBUTTONDBLCLK,
                             ZYN_PLANNER_KEYDOWN,
                             ZYN_PLANNER_DAYCAPTION_CLICK,
                             ZYN_PLANNER_DROP_APPOINTMENTS,
                             ZYN_PLANNER_DRAG_APPOINTMENTS,
                             ZYN_PLANNER_BEGIN_CHANGE_OPERATION,
                             ZYN_PLANNER_END_CHANGE_OPERATION};
    const std::function<void()> acts[] = {[this] { Close(); }, [this] { planner->RemoveAllAppointments(TRUE); },
                                          [this] { planner->SetType(Planner::TypeMonth, TRUE); },
                                          [this] { planner->SetDate(At(29), TRUE); },
                                          [this] { planner->QueryViewAppointments(); }};
    const std::function<void()> gestures[] = {
        [this] { Click(*planner, At15(10).x, At15(10).y); },
        [this] { Click(*planner, At15(13).x, At15(13).y); },
        [this] { Click(*planner, At15(9).x, At15(9).y); },
        [this] {
            Later([] { Key(VK_ESCAPE); }); // the menu of a text that is being edited
            Click(*planner, At15(10).x, At15(10).y, VK_RBUTTON);
        },
        [this] { Drag(*planner, At15(10), At15(16)); },
        [this] { DoubleClick(*planner, At15(13).x, At15(13).y); },
        [this] { Key(VK_TAB); },
        [this] { Key(VK_F2); },
        [this] { Type(u"Other"); },
        [this] { planner->SetType(Planner::TypeWeek, TRUE); },
        [this] {
            const CRect day = planner->GetCurrentView()->GetDayRect(At(14));
            Click(*planner, day.CenterPoint().x, day.top + 3);
        },
        [this] { Key(VK_DOWN); },
        [this] { Key(VK_NEXT); },
        [this] { planner->SetDate(At(15), TRUE); },
        [this] { Key(VK_TAB); },
        [this] { planner->Copy(); },
        [this] { planner->Paste(At(16)); },
        [this] { Key(VK_TAB); },
        [this] { planner->RemoveSelectedAppointments(TRUE, TRUE); },
        [this] { planner->SetType(Planner::TypeDay, TRUE); },
        [this] { planner->RemoveAllAppointments(TRUE); },
    };
    for (const UINT message : messages) {
        for (const auto& act : acts) {
            window.on.clear();
            Open();
            int times = 0;
            window.on[message] = [&](HWND, WPARAM, LPARAM) {
                if (planner && ++times < 4) // what it does is told, too
                    act();
                return 0;
            };
            for (const auto& gesture : gestures) {
                if (planner)
                    gesture();
            }
            EXPECT_GT(times, 0) << "message " << message - ZYN_PLANNER_ADD_APPOINTMENT;
            window.on.clear();
            Close();
        }
    }
}

TEST_F(ZynPlannerHostTest, WhatIsTypedIsKeptWhenTheHostChangesOtherAppointments)
{
    Open();
    CZynRecurrenceRuleDaily rule;
    rule.SetStartDate(At(14));
    rule.SetTime({0, 16, 0, 0}, {0, 17, 0, 0});
    auto* master = new CZynAppointment;
    master->SetRecurrenceRule(&rule);
    planner->AddAppointment(master, TRUE, TRUE);
    Click(*planner, At15(16).x, At15(16).y);
    Key(VK_F2);
    Type(u"Typed");
    planner->AddAppointment(new CZynAppointment(At(15, 8), At(15, 9), u"Synchronized"), TRUE, TRUE);
    int typed = 0;
    for (CZynAppointment* shown : planner->GetViewAppointments())
        typed += shown->GetDescription() == u"Typed";
    EXPECT_EQ(typed, 1);
    Close();
}

TEST_F(ZynPlannerHostTest, TheFramesCommandsWorkAfterAClickInTheCalendar)
{
    constexpr WORD save = 500;
    struct Frame : CZynFrameWnd {
        BOOL OnCommand(WPARAM wParam, LPARAM) override { return ++commands[LOWORD(wParam)]; }
        void PostNcDestroy() override {}
        std::map<int, int> commands;
    } frame;
    frame.Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(50, 50, 850, 550));
    ACCEL key{FVIRTKEY | FCONTROL, 'S', save};
    frame.m_hAccelTable = ::CreateAcceleratorTableW(&key, 1);
    Planner week;
    week.Create(WS_CHILD | WS_VISIBLE, CRect(200, 0, 700, 450), &frame, 1);
    week.SetType(Planner::TypeWorkWeek, TRUE);
    CZynCalendar calendar;
    calendar.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 200, 200), &frame, 2);
    calendar.m_pPartner = &week;
    calendar.SetFocus();

    Key({VK_CONTROL, 'S'});
    EXPECT_EQ(frame.commands[save], 1);
    const COleDateTime before = week.GetSelectionStart();
    Key(VK_DOWN); // no command: it is the planner's
    EXPECT_GT(week.GetSelectionStart(), before);
    ::DestroyAcceleratorTable(std::exchange(frame.m_hAccelTable, nullptr));
    frame.DestroyWindow();
}

TEST_F(ZynPlannerHostTest, OnADialogTabLeadsOnFromTheCalendarAndEscapeCloses)
{
    struct Dialog : CZynDialog {
        DLGTEMPLATE header{WS_POPUP | WS_VISIBLE, 0, 0, 0, 0, 400, 200};
        WORD noMenuClassTitle[3]{};
    } dialog;
    ASSERT_TRUE(dialog.CreateIndirect(&dialog.header, CWnd::FromHandle(window)));
    CZynCalendar calendar;
    calendar.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 0, 200, 200), &dialog, 1);
    Planner week;
    week.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(200, 0, 600, 300), &dialog, 2);
    calendar.m_pPartner = &week;
    calendar.SetFocus();
    Key(VK_TAB);
    EXPECT_EQ(CWnd::GetFocus(), &week);
    Key(VK_TAB);
    EXPECT_EQ(CWnd::GetFocus(), &calendar);
    const COleDateTime before = week.GetSelectionStart();
    Key(VK_DOWN);
    EXPECT_GT(week.GetSelectionStart(), before);
    Key(VK_ESCAPE);
    EXPECT_FALSE(dialog.IsWindowVisible());
    dialog.DestroyWindow();
}

TEST_F(ZynPlannerHostTest, ACalendarKeepsItsKeysWhileAnotherDocumentLiesBeforeItsPlanner)
{
    auto* frame = new CMDIFrameWnd;
    frame->Create(nullptr, u"Program", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 900, 600));
    const auto open = [&] {
        auto* child = new CMDIChildWnd;
        child->Create(nullptr, u"Document", WS_CHILD | WS_VISIBLE | WS_OVERLAPPEDWINDOW, CMDIFrameWnd::rectDefault,
                      frame);
        return child;
    };
    CMDIChildWnd* dates = open();
    Planner week;
    week.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 300), dates, 1);
    CZynCalendar calendar;
    calendar.Create(WS_CHILD | WS_VISIBLE, CRect(600, 0, 800, 200), frame, 2);
    calendar.m_pPartner = &week;
    calendar.SetDate(At(10));
    const COleDateTime shown = week.GetDate();
    open();
    calendar.SetFocus();
    Key(VK_RIGHT);
    EXPECT_EQ(calendar.GetDate(), At(11));
    EXPECT_EQ(week.GetDate(), shown);
    frame->MDIActivate(dates);
    calendar.SetFocus();
    Key(VK_RIGHT);
    EXPECT_NE(week.GetDate(), shown);
    calendar.m_pPartner = nullptr;
    frame->DestroyWindow();
}

TEST_F(ZynPlannerHostTest, ACalendarKeepsItsKeysWhileItsPlannerIsHiddenOrGone)
{
    CZynCalendar calendar;
    calendar.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 200, 200), CWnd::FromHandle(window), 2);
    const COleDateTime day(2026, 6, 10, 0, 0, 0);
    calendar.SetDate(day);
    calendar.SetFocus();
    {
        Planner week;
        week.Create(WS_CHILD, CRect(200, 0, 700, 450), CWnd::FromHandle(window), 1);
        calendar.m_pPartner = &week;
        Key(VK_DOWN);
        EXPECT_GT(calendar.GetDate(), day);
    }
    calendar.SetDate(day);
    Key(VK_DOWN);
    EXPECT_GT(calendar.GetDate(), day);
}

TEST_F(ZynPlannerHostTest, ATextIsWrittenOnAfterAWayToAnotherProgram)
{
    struct Document : CDocument {
    } document;
    document.m_bAutoDelete = FALSE;
    auto* view = new CZynPlannerManagerView;
    ASSERT_TRUE(
        view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 600, 400), CWnd::FromHandle(window), 9));
    document.AddView(view);
    auto* talk = new CZynAppointment(At(15, 10), At(15, 12), u"old");
    Planner& week = view->GetManagerCtrl();
    week.SetDate(At(15), TRUE);
    week.AddAppointment(talk, TRUE, TRUE);
    week.SelectAppointment(talk, TRUE, TRUE);
    week.SetFocus();
    Key(VK_F2);
    Type(u"Crew ");
    platform::host::MemoryDesktop& desktop = platform::host::Memory();
    const auto own = desktop.ActiveWindow();
    desktop.SwitchToOtherProgram();
    Settle();
    desktop.SwitchBack(own);
    Settle();
    Type(u"C");
    Key(VK_RETURN);
    EXPECT_EQ(talk->GetDescription(), u"Crew C");
    view->DestroyWindow();
}

TEST_F(ZynPlannerHostTest, ADocumentIsSavedWithTheTextThatIsBeingWritten)
{
    struct View : CZynPlannerManagerView {
        void OnUpdateAllAppointments() override { changed = TRUE; }
        BOOL changed = FALSE;
    };
    auto* view = new View;
    ASSERT_TRUE(
        view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 600, 400), CWnd::FromHandle(window), 9));
    auto* talk = new CZynAppointment(At(15, 10), At(15, 12), u"old");
    Planner& week = view->GetManagerCtrl();
    week.SetDate(At(15), TRUE);
    week.AddAppointment(talk, TRUE, TRUE);
    week.SelectAppointment(talk, TRUE, TRUE);
    week.SetFocus();
    Key(VK_F2);
    ASSERT_TRUE(talk->GetEdit());
    Type(u"new");
    view->OnCmdMsg(ID_FILE_SAVE, CN_COMMAND, nullptr, nullptr);
    EXPECT_EQ(talk->GetDescription(), u"new");
    EXPECT_TRUE(std::exchange(view->changed, FALSE));
    Settle();
    EXPECT_FALSE(view->changed); // the host would take what was saved for changed
    ASSERT_TRUE(talk->GetEdit()) << "what is typed next would replace it";
    Type(u"er");
    Key(VK_RETURN);
    EXPECT_EQ(talk->GetDescription(), u"newer");
    Settle();
    view->changed = FALSE;

    struct Document : CDocument {
    } document;
    document.m_bAutoDelete = FALSE;
    document.AddView(view);
    Key(VK_F2);
    Type(u"last");
    document.SaveModified();
    EXPECT_TRUE(view->changed) << "else it would close without asking";
    view->DestroyWindow();
}
