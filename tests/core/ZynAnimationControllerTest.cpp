/*
 * Drives the animation controller through simulated time and checks which values and end
 * notifications arrive. Mover records both kinds of notification and passes them to optional
 * callbacks, from which the tests restart, slow down or destroy the running controller. The
 * parameterized tests run once per listed transition, while the last test relies on the default
 * transition of Start. Durations given to Start are in seconds, those given to Pass in
 * milliseconds.
 */
#include "core/ZynAnimationController.h"

#include "core/ZynSystemInfo.h"
#include "support/Support.h"

using namespace test;

namespace
{

// In both overrides the callback comes last, after the recording, because it may delete this
// object; nothing of the object may be touched after it.
class Mover : public CZynAnimationController
{
public:
    void OnAnimationValueChanged(double, double value) override
    {
        values.push_back(value);
        if (onValue)
            onValue(value);
    }
    void OnAnimationFinished() override
    {
        finished++;
        if (onFinished)
            onFinished();
    }

    std::vector<double> values;
    int finished = 0;
    std::function<void(double)> onValue;
    std::function<void()> onFinished;
};

class ZynAnimationControllerTest : public testing::TestWithParam<int>
{
public:
    static void SetUpTestSuite() { SystemInfo(); } // its drawing objects stay, whichever test runs first
};

}

TEST_P(ZynAnimationControllerTest, ARunStartedByTheLastNotificationGoesOn)
{
    // Through onFinished, each of the three runs reports its own end. Through onValue, the new
    // Start replaces a run before it has reported, so just the third run, from 20 to 30, counts as
    // finished.
    for (bool byValue : {false, true}) {
        Mover mover;
        int runs = 1;
        const auto next = [&] {
            if (runs++ < 3)
                mover.Start(mover.GetValue(), mover.GetValue() + 10, 0.5, GetParam());
        };
        if (byValue)
            mover.onValue = [&](double value) {
                if (value == 10 * runs && mover.IsRunning())
                    next();
            };
        else
            mover.onFinished = next;
        ASSERT_TRUE(mover.Start(0, 10, 0.5, GetParam()));
        Pass(5000);
        EXPECT_EQ(mover.GetValue(), 30) << byValue;
        EXPECT_FALSE(mover.IsRunning());
        EXPECT_EQ(mover.finished, byValue ? 1 : 3);
        EXPECT_TRUE(std::is_sorted(mover.values.begin(), mover.values.end()));
    }
}

TEST_P(ZynAnimationControllerTest, TheOwnerMayGoWithTheLastNotification)
{
    auto mover = std::make_unique<Mover>();
    const auto leave = [&] { mover.reset(); };
    mover->onFinished = leave;
    // The last argument delays the start by one second, so at 900 ms the value is still 10.
    ASSERT_TRUE(mover->Start(10, 0, 0.3, GetParam(), nullptr, 1));
    Pass(900);
    EXPECT_EQ(mover->GetValue(), 10) << "it waits first";
    Pass(2000);
    EXPECT_EQ(mover, nullptr);

    mover = std::make_unique<Mover>();
    mover->onValue = [&](double value) {
        if (value == 0)
            leave();
    };
    ASSERT_TRUE(mover->Start(10, 0, 0.3, GetParam()));
    Pass(2000);
    EXPECT_EQ(mover, nullptr);
    EXPECT_EQ(Left(), "");
}

TEST_P(ZynAnimationControllerTest, ItEndsWhileAStepIsStillDrawn)
{
    for (int slow = 20; slow <= 200; slow += 20) {
        Mover mover;
        // A single notification takes up to 200 ms, as long as the whole run, so the end time can
        // pass inside a callback.
        mover.onValue = [=](double) { platform::MoveClock(slow); };
        ASSERT_TRUE(mover.Start(0, 10, 0.2, GetParam()));
        Pass(2000);
        EXPECT_FALSE(mover.IsRunning()) << slow;
        EXPECT_EQ(mover.finished, 1) << slow;
        EXPECT_EQ(mover.GetValue(), 10) << slow;
    }
}

INSTANTIATE_TEST_SUITE_P(Transitions, ZynAnimationControllerTest,
                         testing::Values(CZynAnimationController::None, CZynAnimationController::AccelerateDecelerate,
                                         CZynAnimationController::Linear, CZynAnimationController::SmoothStop));

TEST(ZynAnimationControllerTest, StepsPulsesAndRefusals)
{
    Mover mover;
    EXPECT_FALSE(mover.Start(5, 5, 1));
    EXPECT_FALSE(mover.Start(0, 5, 0));
    ASSERT_TRUE(mover.Start(0, 10, 0.5));
    Pass(440);
    EXPECT_EQ(mover.finished, 0);
    Pass(20);
    EXPECT_EQ(mover.finished, 1);
    EXPECT_EQ(mover.values.size(), 6u);
    EXPECT_EQ(mover.values.back(), 10);

    mover.values.clear();
    ASSERT_TRUE(mover.StartPulse(0.5));
    // A pulse comes every 0.5 s, so 1600 ms hold three of them, beginning with 1.
    Pass(1600);
    EXPECT_EQ(mover.values, (std::vector<double>{1, 0, 1}));
    mover.Stop();
    Pass(1000);
    EXPECT_EQ(mover.values.size(), 3u);
}
