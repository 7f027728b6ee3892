/*
 * Declares the interfaces through which a program animates values. It creates manager, library and
 * timer by their CLSIDs, gets variables and storyboards from the manager and transitions from the
 * library, joins them with AddTransition and calls Schedule with a time based on the timer's
 * GetTime. The timer, once given the manager as update handler and enabled, calls OnUpdate; its
 * event handler then reads the variables in OnPostUpdate.
 */
#pragma once
// Values that change over time: variables, transitions that move them, storyboards that say when, and a timer that
// ticks 60 times a second on the interface thread, in whatever loop runs there.

#include "platform/com/Unknown.h"

using UI_ANIMATION_SECONDS = double;

// Busy as long as a storyboard is in the manager's list, including one whose start is still ahead.
enum UI_ANIMATION_MANAGER_STATUS { UI_ANIMATION_MANAGER_IDLE = 0, UI_ANIMATION_MANAGER_BUSY = 1 };
enum UI_ANIMATION_UPDATE_RESULT { UI_ANIMATION_UPDATE_NO_CHANGE = 0, UI_ANIMATION_UPDATE_VARIABLES_CHANGED = 1 };
enum UI_ANIMATION_IDLE_BEHAVIOR { UI_ANIMATION_IDLE_BEHAVIOR_CONTINUE = 0, UI_ANIMATION_IDLE_BEHAVIOR_DISABLE = 1 };
enum UI_ANIMATION_TIMER_CLIENT_STATUS { UI_ANIMATION_TIMER_CLIENT_IDLE = 0, UI_ANIMATION_TIMER_CLIENT_BUSY = 1 };
// The first call of Schedule gives SUCCEEDED, later ones on the same storyboard ALREADY_SCHEDULED;
// both return S_OK.
enum UI_ANIMATION_SCHEDULING_RESULT {
    UI_ANIMATION_SCHEDULING_UNEXPECTED_FAILURE = 0,
    UI_ANIMATION_SCHEDULING_INSUFFICIENT_PRIORITY = 1,
    UI_ANIMATION_SCHEDULING_ALREADY_SCHEDULED = 2,
    UI_ANIMATION_SCHEDULING_SUCCEEDED = 3,
    UI_ANIMATION_SCHEDULING_DEFERRED = 4,
};

struct IUIAnimationVariable : IUnknown {
    // The value as of the last update; asking does not calculate a new one.
    virtual HRESULT GetValue(double* value) = 0;
    virtual HRESULT GetFinalValue(double* value) = 0;
};
INTERFACE_ID(IUIAnimationVariable, IUnknown, "8ceeb155-2849-4ce5-9448-91ff70e1e4d9")

struct IUIAnimationTransition : IUnknown {
    // To be called before AddTransition, which copies the setting. Without it the movement begins
    // where the variable is.
    virtual HRESULT SetInitialValue(double value) = 0;
    virtual HRESULT SetInitialVelocity(double velocity) = 0;
};
INTERFACE_ID(IUIAnimationTransition, IUnknown, "dc6ce252-f731-41cf-b610-614b6ca049ad")

struct IUIAnimationStoryboard : IUnknown {
    // Transitions of one variable follow each other.
    virtual HRESULT AddTransition(IUIAnimationVariable* variable, IUIAnimationTransition* transition) = 0;
    // An absolute time on the clock that drives the updates: GetTime plus 0.5 starts half a second
    // from now. The storyboard takes over its variables at once, so an older one stops moving them
    // even before that.
    virtual HRESULT Schedule(UI_ANIMATION_SECONDS time, UI_ANIMATION_SCHEDULING_RESULT* result = nullptr) = 0;
    // The deadline is in seconds from the last update, not a point in time. What would end sooner
    // anyway keeps its pace; negative values give E_INVALIDARG.
    virtual HRESULT Finish(UI_ANIMATION_SECONDS completionDeadline) = 0;
    // Leaves the variables at their present values. The storyboard cannot be scheduled again.
    virtual HRESULT Abandon() = 0;
};
INTERFACE_ID(IUIAnimationStoryboard, IUnknown, "a8ff128f-9bf9-4af1-9e67-e5e410defb84")

struct IUIAnimationManager : IUnknown {
    virtual HRESULT CreateAnimationVariable(double initialValue, IUIAnimationVariable** variable) = 0;
    virtual HRESULT CreateStoryboard(IUIAnimationStoryboard** storyboard) = 0;
    // Gives every storyboard in play the same deadline, as if Finish were called on each.
    virtual HRESULT FinishAllStoryboards(UI_ANIMATION_SECONDS completionDeadline) = 0;
    virtual HRESULT AbandonAllStoryboards() = 0;
    // For callers without a timer. The result says whether any value differs from before, and may
    // be null.
    virtual HRESULT Update(UI_ANIMATION_SECONDS time, UI_ANIMATION_UPDATE_RESULT* result = nullptr) = 0;
    virtual HRESULT GetStatus(UI_ANIMATION_MANAGER_STATUS* status) = 0;
};
INTERFACE_ID(IUIAnimationManager, IUnknown, "9169896c-ac8d-4e7d-94e5-67fa4dc2f2e8")

struct IUIAnimationTransitionLibrary : IUnknown {
    virtual HRESULT CreateInstantaneousTransition(double finalValue, IUIAnimationTransition** transition) = 0;
    virtual HRESULT CreateConstantTransition(UI_ANIMATION_SECONDS duration, IUIAnimationTransition** transition) = 0;
    virtual HRESULT CreateLinearTransition(UI_ANIMATION_SECONDS duration, double finalValue,
                                           IUIAnimationTransition** transition) = 0;
    // The ratios are parts of the duration; between them the speed stays the same.
    virtual HRESULT CreateAccelerateDecelerateTransition(UI_ANIMATION_SECONDS duration, double finalValue,
                                                         double accelerationRatio, double decelerationRatio,
                                                         IUIAnimationTransition** transition) = 0;
    // The final velocity, in units per second, passes to the next transition of the variable;
    // after the last one it is set to 0.
    virtual HRESULT CreateCubicTransition(UI_ANIMATION_SECONDS duration, double finalValue, double finalVelocity,
                                          IUIAnimationTransition** transition) = 0;
    // The whole maximum is used when the variable stands still or moves away; one already heading
    // there fast enough arrives sooner.
    virtual HRESULT CreateSmoothStopTransition(UI_ANIMATION_SECONDS maximumDuration, double finalValue,
                                               IUIAnimationTransition** transition) = 0;
    // Speeds up and slows down at the same rate; the time it takes follows from that.
    virtual HRESULT CreateParabolicTransitionFromAcceleration(double finalValue, double finalVelocity,
                                                              double acceleration,
                                                              IUIAnimationTransition** transition) = 0;
};
INTERFACE_ID(IUIAnimationTransitionLibrary, IUnknown, "ca5a14b1-d24f-48b8-8fe4-c78169ba954e")

struct IUIAnimationTimerClientEventHandler : IUnknown {
    virtual HRESULT OnTimerClientStatusChanged(UI_ANIMATION_TIMER_CLIENT_STATUS newStatus,
                                               UI_ANIMATION_TIMER_CLIENT_STATUS previousStatus) = 0;
};
INTERFACE_ID(IUIAnimationTimerClientEventHandler, IUnknown, "bedb4db6-94fa-4bfb-a47f-ef2d9e408c25")

// What the timer keeps up to date; the manager is one.
struct IUIAnimationTimerUpdateHandler : IUnknown {
    virtual HRESULT OnUpdate(UI_ANIMATION_SECONDS time, UI_ANIMATION_UPDATE_RESULT* result) = 0;
    // The manager keeps this as a plain pointer, so whoever sets it must clear it before going
    // away, as the timer does.
    virtual HRESULT SetTimerClientEventHandler(IUIAnimationTimerClientEventHandler* handler) = 0;
    virtual HRESULT ClearTimerClientEventHandler() = 0;
};
INTERFACE_ID(IUIAnimationTimerUpdateHandler, IUnknown, "195509b7-5d5e-4e3e-b278-ee3759b367ad")

// Told before and after each update.
struct IUIAnimationTimerEventHandler : IUnknown {
    // Comes on each tick, even if nothing will change. The handler may disable or release the
    // timer in here.
    virtual HRESULT OnPreUpdate() = 0;
    // Comes only when the update changed a value, also for the last change before the timer stops
    // by itself.
    virtual HRESULT OnPostUpdate() = 0;
    virtual HRESULT OnRenderingTooSlow(UINT framesPerSecond) = 0;
};
INTERFACE_ID(IUIAnimationTimerEventHandler, IUnknown, "274a7dea-d771-4095-abbd-8df7abd23ce3")

struct IUIAnimationTimer : IUnknown {
    virtual HRESULT SetTimerUpdateHandler(IUIAnimationTimerUpdateHandler* handler,
                                          UI_ANIMATION_IDLE_BEHAVIOR idleBehavior) = 0;
    // The handler stays its owner's, who keeps it until the timer is gone or has another one.
    virtual HRESULT SetTimerEventHandler(IUIAnimationTimerEventHandler* handler) = 0;
    // Does nothing if the timer already runs. With the idle behavior DISABLE it has to be called
    // again for each new animation after the timer has stopped.
    virtual HRESULT Enable() = 0;
    virtual HRESULT Disable() = 0;
    virtual HRESULT IsEnabled() = 0; // S_OK or S_FALSE
    // The same clock whose times the timer passes to OnUpdate.
    virtual HRESULT GetTime(UI_ANIMATION_SECONDS* seconds) = 0;
};
INTERFACE_ID(IUIAnimationTimer, IUnknown, "6b0efad1-a053-41d6-9085-33a689144665")

inline constexpr CLSID CLSID_UIAnimationManager = platform::MakeGuid("4c1fc63a-695c-47e8-a339-1a194be3d0b8");
inline constexpr CLSID CLSID_UIAnimationTransitionLibrary = platform::MakeGuid("1d6322ad-aa85-4ef5-a828-86d71067d145");
inline constexpr CLSID CLSID_UIAnimationTimer = platform::MakeGuid("bfcd4a0c-06b6-4384-b768-0daa792c380e");
