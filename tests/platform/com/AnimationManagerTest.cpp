/*
 * Runs animations in real time and checks the values that come out. Mover joins timer, manager and
 * transition library: at each tick the timer calls OnPreUpdate, which brings the manager to the
 * current time, notes the value of the variable and counts an end once the manager is idle. The
 * tests call Start, let some milliseconds pass with test::Pass and look at the noted values.
 */
#include <cmath>

#include "platform/com/AnimationManager.h"
#include "support/Support.h"

namespace
{

// What a moving thing in a window does: at each tick it brings the manager up to date and looks at its value.
struct Mover : IUIAnimationTimerEventHandler {
    Mover()
    {
        manager.CoCreateInstance(CLSID_UIAnimationManager);
        library.CoCreateInstance(CLSID_UIAnimationTransitionLibrary);
        timer.CoCreateInstance(CLSID_UIAnimationTimer);
        CComPtr<IUIAnimationTimerUpdateHandler> updates;
        manager.QueryInterface(&updates);
        // With this behaviour the timer switches itself off when the manager has nothing left to
        // move; the first test checks that through IsEnabled.
        timer->SetTimerUpdateHandler(updates, UI_ANIMATION_IDLE_BEHAVIOR_DISABLE);
        timer->SetTimerEventHandler(this);
    }
    HRESULT QueryInterface(REFIID, void**) override { return E_NOINTERFACE; }
    // Nothing is counted: a Mover lives on the stack of its test, and references to it don't keep
    // it alive.
    ULONG AddRef() override { return 1; }
    ULONG Release() override { return 1; }
    HRESULT OnPostUpdate() override { return S_OK; }
    HRESULT OnRenderingTooSlow(UINT) override { return E_NOTIMPL; }
    HRESULT OnPreUpdate() override
    {
        double now = 0, value = 0;
        timer->GetTime(&now);
        // The update has to come before the reading, or the value noted would be that of the tick
        // before.
        manager->Update(now);
        variable->GetValue(&value);
        values.push_back(value);
        auto status = UI_ANIMATION_MANAGER_BUSY;
        manager->GetStatus(&status);
        if (status == UI_ANIMATION_MANAGER_IDLE) {
            ++ends;
            // Emptied before it is called, since the function may start another animation, whose
            // end must not call it again.
            if (atEnd)
                std::exchange(atEnd, nullptr)();
        }
        return S_OK;
    }

    // Takes over the caller's reference to the transition, so each transition serves for one
    // start. The delay is in seconds.
    void Start(double from, IUIAnimationTransition* made, double delay = 0)
    {
        CComPtr<IUIAnimationTransition> transition;
        transition.Attach(made);
        variable.Release();
        manager->CreateAnimationVariable(from, &variable);
        CComPtr<IUIAnimationStoryboard> storyboard;
        manager->CreateStoryboard(&storyboard);
        storyboard->AddTransition(variable, transition);
        double now = 0;
        timer->Enable();
        // The start is scheduled on the timer's own clock, so the time is read from it once it is
        // enabled.
        timer->GetTime(&now);
        storyboard->Schedule(now + delay);
    }
    void Stop()
    {
        // Running storyboards get up to a second to finish, but with the timer off no tick moves
        // them on. The second test checks that such a rest doesn't delay the end of the next
        // animation.
        manager->FinishAllStoryboards(1.0);
        variable.Release();
        timer->Disable();
    }
    IUIAnimationTransition* Linear(double duration, double final)
    {
        IUIAnimationTransition* transition = nullptr;
        library->CreateLinearTransition(duration, final, &transition);
        return transition;
    }

    CComPtr<IUIAnimationManager> manager;
    CComPtr<IUIAnimationTransitionLibrary> library;
    CComPtr<IUIAnimationTimer> timer;
    CComPtr<IUIAnimationVariable> variable;
    std::vector<double> values;
    std::function<void()> atEnd;
    int ends = 0;
};

}

TEST(AnimationManagerTest, AValueMovesSmoothlyAndArrivesOnce)
{
    Mover mover;
    // Half a second from 10 to 20, after a wait of 0.1 seconds. At 90 ms nothing has moved; 260 ms
    // later, 250 ms of the way are done, which gives 15.
    mover.Start(10, mover.Linear(0.5, 20), 0.1);
    test::Pass(90);
    EXPECT_EQ(mover.values.back(), 10) << "the start was put off";
    mover.values.clear();
    test::Pass(260);
    EXPECT_NEAR(mover.values.back(), 15, 0.4);
    // 14 ticks in 260 ms allow about 19 ms from one to the next.
    EXPECT_GE(mover.values.size(), 14u);
    test::Pass(2000);
    EXPECT_EQ(mover.values.back(), 20);
    EXPECT_EQ(mover.ends, 1);
    EXPECT_EQ(mover.timer->IsEnabled(), S_FALSE);
    EXPECT_EQ(test::Left(), "");
}

TEST(AnimationManagerTest, AStoppedAndRestartedAnimationReportsItsEndOnce)
{
    Mover mover;
    mover.Start(0, mover.Linear(10, 1));
    test::Pass(100);
    mover.Stop();
    mover.atEnd = [&] { mover.Start(5, mover.Linear(0.1, 6)); };
    mover.Start(0, mover.Linear(0.2, 1));
    test::Pass(230);
    EXPECT_EQ(mover.ends, 1) << "the animation before it must not hold it up";
    test::Pass(1000);
    EXPECT_EQ(mover.ends, 2);
    EXPECT_EQ(mover.values.back(), 6);
}

TEST(AnimationManagerTest, EachTransitionHasItsCurve)
{
    Mover mover;
    IUIAnimationTransition* transition = nullptr;
    // Notes the value at the given second, then lets the animation run out: whatever the curve, it
    // must end at exactly 100.
    auto run = [&](double checkAt) {
        mover.values.clear();
        mover.Start(0, transition);
        test::Pass(int(checkAt * 1000));
        double value = mover.values.back();
        test::Pass(3000);
        EXPECT_EQ(mover.values.back(), 100);
        return value;
    };
    // Speed rises for 0.3 seconds and falls for 0.7. To cover 100 it must peak at 200 a second, so
    // 0.3 * 200 / 2 = 30 are done at the peak.
    mover.library->CreateAccelerateDecelerateTransition(1, 100, 0.3, 0.7, &transition);
    EXPECT_NEAR(run(0.3), 30, 4); // the whole first part is spent getting up to speed
    mover.library->CreateSmoothStopTransition(1, 100, &transition);
    EXPECT_GT(run(0.5), 70);
    // Ending with a speed backwards means going too far first.
    mover.library->CreateCubicTransition(1, 100, -144, &transition);
    // Starting from rest, the curve is 444t² - 344t³, with its peak of about 109.6 near 0.86
    // seconds.
    EXPECT_GT(run(0.86), 105);
    mover.library->CreateParabolicTransitionFromAcceleration(100, -70, 700, &transition);
    EXPECT_GT(run(0.82), 100);

    // A duration of zero is refused, and so are two shares that add up to more than the whole. The
    // pointer is null after a refusal.
    EXPECT_EQ(mover.library->CreateLinearTransition(0, 1, &transition), E_INVALIDARG);
    EXPECT_EQ(mover.library->CreateAccelerateDecelerateTransition(1, 1, 0.8, 0.7, &transition), E_INVALIDARG);
    EXPECT_EQ(transition, nullptr);
}
