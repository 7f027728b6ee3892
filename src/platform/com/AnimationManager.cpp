/*
 * Moves numbers along curves as time passes. A storyboard gathers the steps for its variables in a
 * Schedule; scheduling shares that with the manager, so it plays on even after the storyboard is
 * released. On a tick the timer passes its clock time to the manager, whose schedules write value
 * and speed into the Value records that variables and tracks share. Transitions must be added
 * before scheduling, and the scheduled time must come from the clock that drives the updates.
 * Timer and storyboards hold the manager, while it knows the timer only by a plain pointer, so no
 * ring of references arises.
 */
#include "platform/com/AnimationManager.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "platform/system/Time.h"
#include "platform/user/Windows.h"

namespace platform
{

namespace
{

// --- Transitions

// A movement from where and how fast the variable is when it begins.
class Curve
{
public:
    virtual ~Curve() = default;
    // Has to come before Duration and ValueAt, since some curves work out their length and shape
    // from these two. Advance calls it only when the step's turn comes, as the variable's place is
    // not known earlier.
    virtual void Begin(double value, double velocity) = 0;
    virtual double Duration() const = 0;
    virtual double ValueAt(double time) const = 0; // for times within the duration
    virtual double FinalValue() const = 0;
    // In units per second. The next step of the track starts with it; 0 means that the curve ends
    // at rest.
    virtual double FinalVelocity() const { return 0; }
};

// With a duration of 0, Advance finishes it in the same pass that begins it and goes straight on
// to the next step.
class Instantaneous final : public Curve
{
public:
    explicit Instantaneous(double final) : m_final(final) {}
    void Begin(double, double) override {}
    double Duration() const override { return 0; }
    double ValueAt(double) const override { return m_final; }
    double FinalValue() const override { return m_final; }

private:
    double m_final;
};

// Holds whatever value it begins with, which makes a pause between two moves.
class Constant final : public Curve
{
public:
    explicit Constant(double duration) : m_duration(duration) {}
    void Begin(double value, double) override { m_value = value; }
    double Duration() const override { return m_duration; }
    double ValueAt(double) const override { return m_value; }
    double FinalValue() const override { return m_value; }

private:
    double m_duration;
    double m_value = 0;
};

// Ignores the speed it meets but reports its own at the end, so that a cubic that follows can go
// on without a jolt: from 0 to 50 in 0.5 s it ends at 100 per second.
class Linear final : public Curve
{
public:
    Linear(double duration, double final) : m_duration(duration), m_final(final) {}
    void Begin(double value, double) override { m_start = value; }
    double Duration() const override { return m_duration; }
    double ValueAt(double time) const override { return std::lerp(m_start, m_final, time / m_duration); }
    double FinalValue() const override { return m_final; }
    double FinalVelocity() const override { return (m_final - m_start) / m_duration; }

private:
    double m_duration, m_final;
    double m_start = 0;
};

// Reckons the way as a share from 0 to 1 and only then stretches it over the distance, so the same
// formula serves both directions.
class AccelerateDecelerate final : public Curve
{
public:
    AccelerateDecelerate(double duration, double final, double acceleration, double deceleration)
        : m_duration(duration), m_final(final), m_acceleration(acceleration), m_deceleration(deceleration)
    {
    }
    void Begin(double value, double) override { m_start = value; }
    double Duration() const override { return m_duration; }
    double ValueAt(double time) const override
    {
        double part = time / m_duration;
        // The shares of the way must add up to 1, and the two ramps cover only half of what full
        // speed would. Ratios of 0.25 each give 1 / 0.75, about 1.33 times the average speed.
        double speed = 1 / (1 - m_acceleration / 2 - m_deceleration / 2); // in the middle
        double way;
        // A ratio of 0 never reaches the division by it: part is not below 0, and without
        // deceleration the middle branch extends to 1. With 0.25 for both, part 0.25 gives a way
        // of about 0.167 and part 0.5 gives 0.5.
        if (part < m_acceleration)
            way = speed * part * part / (2 * m_acceleration);
        else if (part <= 1 - m_deceleration)
            way = speed * (part - m_acceleration / 2);
        else
            way = 1 - speed * (1 - part) * (1 - part) / (2 * m_deceleration);
        return m_start + (m_final - m_start) * way;
    }
    double FinalValue() const override { return m_final; }

private:
    double m_duration, m_final, m_acceleration, m_deceleration;
    double m_start = 0;
};

// Takes over the speed the variable has and arrives with the one asked for, so that it joins its
// neighbours smoothly.
class Cubic final : public Curve
{
public:
    Cubic(double duration, double final, double finalVelocity)
        : m_duration(duration), m_final(final), m_finalVelocity(finalVelocity)
    {
    }
    void Begin(double value, double velocity) override
    {
        m_start = value;
        m_velocity = velocity;
    }
    double Duration() const override { return m_duration; }
    double ValueAt(double time) const override
    {
        double s = time / m_duration, s2 = s * s, s3 = s2 * s;
        // The cubic Hermite form. The weights of the speeds are 0 at both ends, those of the
        // places go from 1 to 0 and from 0 to 1. Speeds are per second while s runs from 0 to 1,
        // hence the factor m_duration. From 0 to 10 without speeds, s = 0.5 gives 10 * (0.75 - 0.5
        // * 0.5) = 5.
        return m_start * (2 * s3 - 3 * s2 + 1) + m_velocity * m_duration * (s3 - 2 * s2 + s) +
               m_final * (3 * s2 - 2 * s3) + m_finalVelocity * m_duration * (s3 - s2);
    }
    double FinalValue() const override { return m_final; }
    double FinalVelocity() const override { return m_finalVelocity; }

private:
    double m_duration, m_final, m_finalVelocity;
    double m_start = 0, m_velocity = 0;
};

// Comes to rest at the end, slower and slower. Who moves there already keeps the speed; who stands starts at full
// speed.
class SmoothStop final : public Curve
{
public:
    SmoothStop(double maximum, double final) : m_maximum(maximum), m_duration(maximum), m_final(final) {}
    void Begin(double value, double velocity) override
    {
        m_start = value;
        double way = m_final - value;
        // Standing still, being there already or moving away would make the division below useless
        // or its result negative.
        bool isOnItsWay = velocity != 0 && way != 0 && (velocity > 0) == (way > 0);
        // The curve sets off at 2 * way / duration, so this length makes that equal to the present
        // speed: 100 to go at 400 per second take 0.5 s. If the maximum is shorter, it sets off
        // faster than the variable was moving.
        m_duration = isOnItsWay ? std::min(2 * way / velocity, m_maximum) : m_maximum;
    }
    double Duration() const override { return m_duration; }
    double ValueAt(double time) const override
    {
        // The distance left shrinks with the square: at half time a quarter of it remains.
        double left = 1 - time / m_duration;
        return m_final - (m_final - m_start) * left * left;
    }
    double FinalValue() const override { return m_final; }

private:
    double m_maximum, m_duration, m_final;
    double m_start = 0;
};

// Two parabolas: speeding up one way, then the other way, so that place and speed are right at the end.
class Parabolic final : public Curve
{
public:
    // The sign is dropped because Begin finds out by itself which way to speed up first.
    Parabolic(double final, double finalVelocity, double acceleration)
        : m_final(final), m_finalVelocity(finalVelocity), m_acceleration(std::abs(acceleration))
    {
    }
    void Begin(double value, double velocity) override
    {
        m_start = value;
        m_velocity = velocity;
        m_first = m_second = 0;
        double way = m_final - value;
        // Speeding up towards the target is tried first. If that needs a negative time, the other
        // order is taken: with 10 to go at 100 per second, an acceleration of 100 and rest at the
        // end, the variable cannot stop in time, so it brakes, overshoots and comes back.
        for (double direction : {way < 0 ? -1.0 : 1.0, way < 0 ? 1.0 : -1.0}) {
            // The square of the speed at the turn between the parabolas, from the rule that the
            // ways of both parts add up to the whole. From rest to rest over 100 at an
            // acceleration of 100 it is 10000: a peak of 100, reached after 1 s, and 1 s to slow
            // down.
            double square =
                direction * m_acceleration * way + (velocity * velocity + m_finalVelocity * m_finalVelocity) / 2;
            // A negative square has no root; the clamp only keeps the arithmetic defined, and the
            // test below drops this direction.
            double peak = direction * std::sqrt(std::max(square, 0.0));
            double first = direction * (peak - velocity) / m_acceleration;
            double second = direction * (peak - m_finalVelocity) / m_acceleration;
            if (square < 0 || first < 0 || second < 0)
                continue;
            m_signed = direction * m_acceleration;
            m_first = first;
            m_second = second;
            return;
        }
    }
    // Stays 0 when neither direction works, and Advance then goes to the final value at once.
    double Duration() const override { return m_first + m_second; }
    double ValueAt(double time) const override
    {
        // Up to the turn only the first parabola counts. After it, value holds the place of the
        // turn and the second one goes on from the peak speed: in the example of 100 from rest,
        // 1.5 s gives 50 + 50 - 12.5 = 87.5.
        double t = std::min(time, m_first);
        double value = m_start + m_velocity * t + m_signed * t * t / 2;
        if (time <= m_first)
            return value;
        t = time - m_first;
        return value + (m_velocity + m_signed * m_first) * t - m_signed * t * t / 2;
    }
    double FinalValue() const override { return m_final; }
    double FinalVelocity() const override { return m_finalVelocity; }

private:
    double m_final, m_finalVelocity, m_acceleration;
    double m_start = 0, m_velocity = 0, m_signed = 0;
    double m_first = 0, m_second = 0;
};

class Transition final : public ComObject<IUIAnimationTransition>
{
public:
    explicit Transition(std::shared_ptr<Curve> curve) : curve(std::move(curve)) {}

    HRESULT SetInitialValue(double value) override
    {
        initialValue = value;
        return S_OK;
    }
    HRESULT SetInitialVelocity(double velocity) override
    {
        initialVelocity = velocity;
        return S_OK;
    }

    // Shared with the steps made from it, so it lives on when the transition is released.
    std::shared_ptr<Curve> curve;
    // When empty, the step begins at the place and speed the variable has at that moment.
    std::optional<double> initialValue, initialVelocity;
};

class TransitionLibrary final : public ComObject<IUIAnimationTransitionLibrary>
{
public:
    HRESULT CreateInstantaneousTransition(double final, IUIAnimationTransition** transition) override
    {
        return Make<Instantaneous>(transition, std::isfinite(final), final);
    }
    HRESULT CreateConstantTransition(double duration, IUIAnimationTransition** transition) override
    {
        // Comparing this way round also turns away a duration that is not a number.
        return Make<Constant>(transition, duration > 0, duration);
    }
    HRESULT CreateLinearTransition(double duration, double final, IUIAnimationTransition** transition) override
    {
        return Make<Linear>(transition, duration > 0, duration, final);
    }
    HRESULT CreateAccelerateDecelerateTransition(double duration, double final, double acceleration,
                                                 double deceleration, IUIAnimationTransition** transition) override
    {
        constexpr double rounding = 1e-9; // 0.3 and 0.7 make 1
        // Ramps longer than the whole duration would overlap and leave no middle part for ValueAt.
        bool isSound =
            duration > 0 && acceleration >= 0 && deceleration >= 0 && acceleration + deceleration <= 1 + rounding;
        return Make<AccelerateDecelerate>(transition, isSound, duration, final, acceleration, deceleration);
    }
    HRESULT CreateCubicTransition(double duration, double final, double finalVelocity,
                                  IUIAnimationTransition** transition) override
    {
        return Make<Cubic>(transition, duration > 0, duration, final, finalVelocity);
    }
    HRESULT CreateSmoothStopTransition(double maximum, double final, IUIAnimationTransition** transition) override
    {
        return Make<SmoothStop>(transition, maximum > 0, maximum, final);
    }
    HRESULT CreateParabolicTransitionFromAcceleration(double final, double finalVelocity, double acceleration,
                                                      IUIAnimationTransition** transition) override
    {
        // Begin divides by the acceleration, so 0 has to be stopped here.
        return Make<Parabolic>(transition, acceleration != 0 && std::isfinite(acceleration), final, finalVelocity,
                               acceleration);
    }

private:
    // For unsound arguments the caller's pointer is set to null and no curve is built.
    template <class Kind, class... Arguments>
    static HRESULT Make(IUIAnimationTransition** transition, bool isSound, Arguments... arguments)
    {
        if (!transition)
            return E_POINTER;
        *transition = isSound ? new Transition(std::make_shared<Kind>(arguments...)) : nullptr;
        return isSound ? S_OK : E_INVALIDARG;
    }
};

// --- Variables and storyboards

struct Value {
    // Written by Advance and merely read by GetValue, so between two updates it does not move.
    double value = 0;
    double velocity = 0;
    double final = 0;
    bool isWatched = true;       // somebody still holds the variable
    const void* mover = nullptr; // the storyboard that moves it; a newer one takes over
};

// Only the handle that callers hold. Tracks share its state instead of the object, so a running
// storyboard does not keep the variable alive.
class Variable final : public ComObject<IUIAnimationVariable>
{
public:
    explicit Variable(double initial) : state(std::make_shared<Value>()) { state->value = state->final = initial; }

    HRESULT GetValue(double* value) override
    {
        if (!value)
            return E_POINTER;
        *value = state->value;
        return S_OK;
    }
    HRESULT GetFinalValue(double* value) override
    {
        if (!value)
            return E_POINTER;
        *value = state->final;
        return S_OK;
    }

    std::shared_ptr<Value> state;

protected:
    // The state may live on in tracks; the flag makes Advance pass over them.
    ~Variable() override { state->isWatched = false; }
};

// What a storyboard does to one variable.
struct Track {
    struct Step {
        std::shared_ptr<Curve> curve;
        std::optional<double> initialValue, initialVelocity;
    };
    std::shared_ptr<Value> value;
    std::vector<Step> steps;
    size_t current = 0;
    // Belongs to the current step and goes back to false when the next one takes its place.
    bool hasBegun = false;
    double stepStart = 0; // on the storyboard's own time
};

// Held by the storyboard and, while it plays, by the manager. Its own time is negative until the
// start.
struct Schedule {
    std::vector<Track> tracks;
    double start = 0; // when the storyboard's time is 0
    // Set once and not taken back, not even by Abandon.
    bool isScheduled = false;
    double hurryFrom = 0; // from this moment on its time runs faster, to be done by a deadline
    double pace = 1;

    double TimeAt(double now) const
    {
        // With start 10, hurryFrom 11 and pace 3, the moment 11.5 gives 1 + 0.5 * 3 = 2.5. At
        // hurryFrom both forms agree, so the variables do not jump.
        return pace == 1 || now < hurryFrom ? now - start : hurryFrom - start + (now - hurryFrom) * pace;
    }

    // Moves the variables to where they are at that time. False when all have arrived or nobody looks any more.
    bool Advance(double now, bool& changed)
    {
        double time = TimeAt(now);
        bool isMoving = false;
        for (Track& track : tracks) {
            Value& value = *track.value;
            // The mover is only compared, not followed, so it may name a schedule that is gone.
            // Tracks passed over here do not count as moving; a schedule with no others is dropped
            // by Update.
            if (!value.isWatched || value.mover != this)
                continue;
            double old = value.value;
            // One late update can pass several steps: with lengths 0.1 and 0.2, time 0.15 finishes
            // the first and shows the second at 0.05. Before the start the time is below 0 and
            // nothing begins.
            while (time >= track.stepStart && track.current < track.steps.size()) {
                Track::Step& step = track.steps[track.current];
                // Begun no sooner, because the previous step or an older storyboard decides where
                // the variable is by now.
                if (!std::exchange(track.hasBegun, true))
                    step.curve->Begin(step.initialValue.value_or(value.value),
                                      step.initialVelocity.value_or(value.velocity));
                // Duration is asked after Begin, which may have changed it.
                double inside = time - track.stepStart, duration = step.curve->Duration();
                if (inside < duration) {
                    // The speed is measured as the change over the next moment, so curves need not
                    // supply it. The second sample stays within the duration, as ValueAt promises
                    // nothing beyond.
                    constexpr double moment = 1e-4;
                    value.value = step.curve->ValueAt(inside);
                    value.velocity = (step.curve->ValueAt(std::min(inside + moment, duration)) - value.value) / moment;
                    break;
                }
                value.value = step.curve->FinalValue();
                value.velocity = step.curve->FinalVelocity();
                // Adds the planned length and not the time of the update, so that lateness does
                // not pile up from step to step.
                track.stepStart += duration;
                track.hasBegun = false;
                ++track.current;
            }
            // After the last step the variable rests, even if its curve ended in motion, and a
            // later storyboard starts from speed 0. A track still waiting for its start counts as
            // moving, which keeps the schedule in the manager's list.
            if (track.current == track.steps.size())
                value.velocity = 0;
            else
                isMoving = true;
            changed |= value.value != old;
        }
        return isMoving;
    }

    // Speeds up the storyboard's time and leaves its steps as they are, so they keep their shape
    // and order. The deadline is a span counted from now. The longest track decides; if it ends
    // early enough, nothing changes.
    void HurryTo(double now, double deadline)
    {
        // How much is left is known only for steps that have begun; the others are taken at their length from rest.
        double end = 0;
        for (Track& track : tracks) {
            double length = track.stepStart;
            for (size_t i = track.current; i < track.steps.size(); ++i)
                length += track.steps[i].curve->Duration();
            end = std::max(end, length);
        }
        double left = end - TimeAt(now);
        if (left <= deadline)
            return;
        double time = TimeAt(now);
        // Moves the start so that now - start is the time reached so far, also when an earlier
        // hurry had bent it. TimeAt then goes on from here without a jump.
        start = now - time;
        hurryFrom = now;
        // With 3 s left and a deadline of 1 s the pace is 3. A deadline of 0 cannot be divided by;
        // the huge pace carries the time past the end at the next later update.
        pace = deadline > 0 ? left / deadline : 1e9;
    }
};

// Can be driven by a timer through OnUpdate or by a caller through Update; both take the same
// path.
class Manager final : public ComObject<IUIAnimationManager, IUIAnimationTimerUpdateHandler>
{
public:
    HRESULT CreateAnimationVariable(double initial, IUIAnimationVariable** variable) override
    {
        if (!variable)
            return E_POINTER;
        *variable = new Variable(initial);
        return S_OK;
    }
    HRESULT CreateStoryboard(IUIAnimationStoryboard** storyboard) override;

    HRESULT FinishAllStoryboards(double deadline) override
    {
        // The negated test also refuses a deadline that is not a number.
        if (!(deadline >= 0))
            return E_INVALIDARG;
        for (auto& schedule : m_schedules)
            schedule->HurryTo(m_now, deadline);
        return S_OK;
    }
    HRESULT AbandonAllStoryboards() override
    {
        // The variables stay where the last update left them.
        m_schedules.clear();
        TellTimer();
        return S_OK;
    }
    HRESULT Update(double time, UI_ANIMATION_UPDATE_RESULT* result) override
    {
        // Kept because Finish and FinishAllStoryboards count their deadlines from the last update,
        // not from the clock.
        m_now = time;
        bool changed = false;
        // The predicate does the moving itself, once for each schedule, and what has nothing more
        // to move leaves the list.
        std::erase_if(m_schedules, [&](const auto& schedule) { return !schedule->Advance(time, changed); });
        if (result)
            *result = changed ? UI_ANIMATION_UPDATE_VARIABLES_CHANGED : UI_ANIMATION_UPDATE_NO_CHANGE;
        TellTimer();
        return S_OK;
    }
    HRESULT GetStatus(UI_ANIMATION_MANAGER_STATUS* status) override
    {
        if (!status)
            return E_POINTER;
        *status = m_schedules.empty() ? UI_ANIMATION_MANAGER_IDLE : UI_ANIMATION_MANAGER_BUSY;
        return S_OK;
    }

    HRESULT OnUpdate(double time, UI_ANIMATION_UPDATE_RESULT* result) override { return Update(time, result); }
    HRESULT SetTimerClientEventHandler(IUIAnimationTimerClientEventHandler* handler) override
    {
        m_timer = handler;
        return S_OK;
    }
    HRESULT ClearTimerClientEventHandler() override
    {
        m_timer = nullptr;
        return S_OK;
    }

    // Takes the variables from the storyboard that moved them before, at once, even if the start
    // lies ahead. A track exists only with a step in it, since AddTransition adds both together;
    // back() relies on that.
    void Start(std::shared_ptr<Schedule> schedule)
    {
        for (Track& track : schedule->tracks) {
            track.value->mover = schedule.get();
            track.value->final = track.steps.back().curve->FinalValue();
        }
        m_schedules.push_back(std::move(schedule));
        TellTimer();
    }
    void Remove(const std::shared_ptr<Schedule>& schedule)
    {
        std::erase(m_schedules, schedule);
        TellTimer();
    }
    double Now() const { return m_now; }

private:
    // Has to follow every change of m_schedules, or a timer meant to stop when idle would tick on.
    // It speaks only when the status differs from the last one.
    void TellTimer()
    {
        auto status = m_schedules.empty() ? UI_ANIMATION_TIMER_CLIENT_IDLE : UI_ANIMATION_TIMER_CLIENT_BUSY;
        // Stored before the handler is called, and also when there is none.
        auto before = std::exchange(m_toldStatus, status);
        if (before != status && m_timer)
            m_timer->OnTimerClientStatusChanged(status, before);
    }

    std::vector<std::shared_ptr<Schedule>> m_schedules;
    double m_now = 0;
    IUIAnimationTimerClientEventHandler* m_timer = nullptr; // it holds us
    UI_ANIMATION_TIMER_CLIENT_STATUS m_toldStatus = UI_ANIMATION_TIMER_CLIENT_IDLE;
};

class Storyboard final : public ComObject<IUIAnimationStoryboard>
{
public:
    // Inside this class the bare name Schedule means the method, hence the qualified type.
    explicit Storyboard(Manager* manager) : m_manager(manager), m_schedule(std::make_shared<platform::Schedule>()) {}

    HRESULT AddTransition(IUIAnimationVariable* variable, IUIAnimationTransition* transition) override
    {
        if (!variable || !transition)
            return E_POINTER;
        if (m_schedule->isScheduled)
            return E_UNEXPECTED;
        // The casts here and below are unchecked: variable and transition must be objects of this
        // file's own classes.
        auto& state = static_cast<Variable*>(variable)->state;
        auto& tracks = m_schedule->tracks;
        // One track for each variable: its transitions queue up, while different variables move
        // side by side.
        auto track = std::find_if(tracks.begin(), tracks.end(), [&](const Track& t) { return t.value == state; });
        if (track == tracks.end())
            track = tracks.insert(tracks.end(), Track{state, {}});
        auto* own = static_cast<Transition*>(transition);
        // The initial values are copied, so setting them on the transition later does not reach
        // this step.
        track->steps.push_back({own->curve, own->initialValue, own->initialVelocity});
        return S_OK;
    }
    HRESULT Schedule(double time, UI_ANIMATION_SCHEDULING_RESULT* result) override
    {
        if (result)
            *result =
                m_schedule->isScheduled ? UI_ANIMATION_SCHEDULING_ALREADY_SCHEDULED : UI_ANIMATION_SCHEDULING_SUCCEEDED;
        if (m_schedule->isScheduled)
            return S_OK;
        m_schedule->isScheduled = true;
        m_schedule->start = time;
        // An empty storyboard counts as scheduled too, but the manager has nothing to play.
        if (!m_schedule->tracks.empty())
            m_manager->Start(m_schedule);
        return S_OK;
    }
    HRESULT Finish(double deadline) override
    {
        if (!(deadline >= 0))
            return E_INVALIDARG;
        m_schedule->HurryTo(m_manager->Now(), deadline);
        return S_OK;
    }
    HRESULT Abandon() override
    {
        m_manager->Remove(m_schedule);
        return S_OK;
    }

private:
    CComPtr<Manager> m_manager;
    std::shared_ptr<platform::Schedule> m_schedule;
};

// Stands here because it needs the complete Storyboard, which in turn uses the manager's methods.
HRESULT Manager::CreateStoryboard(IUIAnimationStoryboard** storyboard)
{
    if (!storyboard)
        return E_POINTER;
    *storyboard = new Storyboard(this);
    return S_OK;
}

// --- The timer

class Timer final : public ComObject<IUIAnimationTimer, IUIAnimationTimerClientEventHandler>
{
public:
    HRESULT SetTimerUpdateHandler(IUIAnimationTimerUpdateHandler* handler,
                                  UI_ANIMATION_IDLE_BEHAVIOR idleBehavior) override
    {
        // The old handler has to forget this timer before it is let go, or it would go on
        // reporting its status here. A null handler just detaches.
        if (m_updated)
            m_updated->ClearTimerClientEventHandler();
        m_updated = handler;
        m_idleBehavior = idleBehavior;
        return handler ? handler->SetTimerClientEventHandler(this) : S_OK;
    }
    HRESULT SetTimerEventHandler(IUIAnimationTimerEventHandler* handler) override
    {
        m_listener = handler;
        return S_OK;
    }
    HRESULT Enable() override
    {
        constexpr UINT frame = 16; // milliseconds; the values follow the clock, not the ticks
        if (m_id)
            return S_OK;
        m_id = SetTimer(nullptr, 0, frame, &Timer::OnTick);
        Enabled().push_back(this);
        return m_id ? S_OK : E_FAIL;
    }
    HRESULT Disable() override
    {
        // The id is cleared first, so a second Disable finds nothing to do.
        if (UINT_PTR id = std::exchange(m_id, 0)) {
            KillTimer(nullptr, id);
            std::erase(Enabled(), this);
        }
        return S_OK;
    }
    HRESULT IsEnabled() override { return m_id ? S_OK : S_FALSE; }
    HRESULT GetTime(double* seconds) override
    {
        if (!seconds)
            return E_POINTER;
        *seconds = Now();
        return S_OK;
    }
    // Becoming idle can stop the timer, but becoming busy does not start it; that takes Enable.
    HRESULT OnTimerClientStatusChanged(UI_ANIMATION_TIMER_CLIENT_STATUS status,
                                       UI_ANIMATION_TIMER_CLIENT_STATUS) override
    {
        return status == UI_ANIMATION_TIMER_CLIENT_IDLE && m_idleBehavior == UI_ANIMATION_IDLE_BEHAVIOR_DISABLE
                   ? Disable()
                   : S_OK;
    }

protected:
    // The update handler's pointer back to this timer is not counted and would dangle if it were
    // not cleared here.
    ~Timer() override
    {
        Disable();
        if (m_updated)
            m_updated->ClearTimerClientEventHandler();
    }

private:
    static double Now()
    {
        // Counted from a point the system chooses, so only differences between two times mean
        // anything.
        LARGE_INTEGER count, frequency;
        QueryPerformanceCounter(&count);
        QueryPerformanceFrequency(&frequency);
        return double(count.QuadPart) / double(frequency.QuadPart);
    }
    // The callback gets just an id, and this list leads from it to the object. There is no lock,
    // so timers must stay on one thread. The vector is never deleted and is still there for a
    // timer released at program end.
    static std::vector<Timer*>& Enabled()
    {
        static auto* timers = new std::vector<Timer*>;
        return *timers;
    }
    static void CALLBACK OnTick(HWND, UINT, UINT_PTR id, DWORD)
    {
        // A tick that arrives after Disable matches no id and is dropped.
        auto found = std::find_if(Enabled().begin(), Enabled().end(), [=](Timer* timer) { return timer->m_id == id; });
        if (found != Enabled().end())
            CComPtr<Timer>(*found)->Tick(); // it may lose its last owner in here
    }
    void Tick()
    {
        // Also of a listener that takes its time: else the end might come behind its back, and nobody would tell it.
        const double now = Now();
        if (m_listener)
            m_listener->OnPreUpdate();
        // The pair leaves the count as it was and serves only to read it. The test needs the
        // caller to hold exactly one reference, as OnTick does.
        AddRef();
        if (Release() == 1) // only the caller is left: the listener took everything down with it
            return;
        auto result = UI_ANIMATION_UPDATE_NO_CHANGE;
        // A reference of its own, because m_updated may be replaced during the update. m_id is
        // asked again since OnPreUpdate may have disabled the timer.
        CComPtr<IUIAnimationTimerUpdateHandler> updated = m_updated;
        if (updated && m_id)
            updated->OnUpdate(now, &result);
        // Goes by the result and not by m_id: the update that brings the last variable home can
        // make the manager idle and so disable the timer, yet that change must still be told.
        if (m_listener && result == UI_ANIMATION_UPDATE_VARIABLES_CHANGED)
            m_listener->OnPostUpdate();
    }

    CComPtr<IUIAnimationTimerUpdateHandler> m_updated;
    IUIAnimationTimerEventHandler* m_listener = nullptr;
    UI_ANIMATION_IDLE_BEHAVIOR m_idleBehavior = UI_ANIMATION_IDLE_BEHAVIOR_CONTINUE;
    UINT_PTR m_id = 0;
};

// Only these three can be created by CLSID; variables and storyboards come from the manager,
// transitions from the library.
const ComClassRegistration registrations[] = {
    {CLSID_UIAnimationManager, &CreateComObject<Manager>},
    {CLSID_UIAnimationTransitionLibrary, &CreateComObject<TransitionLibrary>},
    {CLSID_UIAnimationTimer, &CreateComObject<Timer>},
};

}

}
