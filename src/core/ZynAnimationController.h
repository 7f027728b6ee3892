#pragma once
// Moves one value from a start to an end over a time, and tells its owner of every change. Owners derive a small class
// from it. Transitions run 60 times a second; without one the value moves in equal steps on a timer. A pulse switches
// between 0 and 1 without end.

#include <memory>

#include "platform/platform.h"

class CZynAnimationController
{
public:
    enum Transition { None, AccelerateDecelerate, Cubic, Linear, SmoothStop, Parabolic };
    struct Parameters {
        double accelerationRatio = 0.3;
        double decelerationRatio = 0.7;
        double velocity = 0;     // 0: from the distance and the time
        double acceleration = 0; // 0: from the velocity
    };

    CZynAnimationController() = default;
    virtual ~CZynAnimationController();
    CZynAnimationController(const CZynAnimationController&) = delete;

    virtual void OnAnimationValueChanged(double oldValue, double newValue) {}
    virtual void OnAnimationFinished() {}
    virtual void OnAnimationStep() {}

    // Times in seconds. FALSE when there is nothing to move.
    BOOL Start(double startValue, double endValue, double duration, int transition = None,
               const Parameters* parameters = nullptr, double delay = 0);
    BOOL StartPulse(double interval);
    void Stop(BOOL notify = FALSE);

    BOOL IsRunning() const { return m_bRunning; }
    double GetValue() const { return m_value; }

    static BOOL IsAnimationManagerAvailable();

private:
    class TimerEvents;

    BOOL InitManager();
    BOOL StartTransition(double startValue, double duration, int transition, const Parameters& parameters,
                         double delay);
    void BeginRun();
    void StartTimer(double seconds);
    void KillTimer();
    void OnTimer();
    void OnManagerUpdate();
    void Step();
    void Report(double value);
    static void CALLBACK TimerProc(HWND, UINT, UINT_PTR timer, DWORD);

    BOOL m_bRunning = FALSE;
    BOOL m_bPulse = FALSE;
    BOOL m_bInStep = FALSE;
    BOOL m_bDelayed = FALSE;
    double m_value = 0;
    double m_endValue = 0;
    double m_step = 0;
    // Lives as long as a run: a notification may stop it, start the next one or delete the controller.
    std::shared_ptr<char> m_run;
    UINT_PTR m_timer = 0;
    CComPtr<IUIAnimationManager> m_manager;
    CComPtr<IUIAnimationTransitionLibrary> m_library;
    CComPtr<IUIAnimationTimer> m_animationTimer;
    CComPtr<IUIAnimationVariable> m_variable;
    CComPtr<IUIAnimationTimerEventHandler> m_eventHandler;
    TimerEvents* m_events = nullptr; // the same object
};
