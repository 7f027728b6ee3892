#include "core/ZynAnimationController.h"

#include <map>

#include "core/ZynSystemInfo.h"

namespace
{

constexpr double TickSeconds = 0.075; // of the timer's steps

enum { NotTried = -1, Missing = 0, Ready = 1 };
int theAvailability = NotTried; // of the animation manager, for the whole process

std::map<UINT_PTR, CZynAnimationController*>& Timers()
{
    static std::map<UINT_PTR, CZynAnimationController*> timers;
    return timers;
}

}

class CZynAnimationController::TimerEvents : public platform::ComObject<IUIAnimationTimerEventHandler>
{
public:
    explicit TimerEvents(CZynAnimationController* owner) : m_owner(owner) {}
    void Forget() { m_owner = nullptr; }

    HRESULT OnPreUpdate() override
    {
        if (m_owner)
            m_owner->OnManagerUpdate();
        return S_OK;
    }
    HRESULT OnPostUpdate() override { return S_OK; }
    HRESULT OnRenderingTooSlow(UINT) override { return E_NOTIMPL; }

private:
    CZynAnimationController* m_owner;
};

CZynAnimationController::~CZynAnimationController()
{
    if (m_bRunning)
        Stop(FALSE);
    if (m_animationTimer)
        m_animationTimer->SetTimerEventHandler(nullptr);
    if (m_events)
        m_events->Forget();
}

BOOL CZynAnimationController::IsAnimationManagerAvailable()
{
    if (theAvailability == NotTried)
        CZynAnimationController().InitManager();
    return theAvailability == Ready;
}

BOOL CZynAnimationController::InitManager()
{
    if (theAvailability == Missing)
        return FALSE;
    if (m_manager)
        return TRUE;
    if (!SystemInfo().InitCOM())
        return FALSE;
    theAvailability = Missing;
    CComPtr<IUIAnimationManager> manager;
    CComPtr<IUIAnimationTransitionLibrary> library;
    CComPtr<IUIAnimationTimer> timer;
    CComPtr<IUIAnimationTimerUpdateHandler> updates;
    if (FAILED(manager.CoCreateInstance(CLSID_UIAnimationManager)) ||
        FAILED(library.CoCreateInstance(CLSID_UIAnimationTransitionLibrary)) ||
        FAILED(timer.CoCreateInstance(CLSID_UIAnimationTimer)) || FAILED(manager.QueryInterface(&updates)) ||
        FAILED(timer->SetTimerUpdateHandler(updates, UI_ANIMATION_IDLE_BEHAVIOR_DISABLE)))
        return FALSE;
    m_events = new TimerEvents(this);
    m_eventHandler.Attach(m_events);
    if (FAILED(timer->SetTimerEventHandler(m_eventHandler)))
        return FALSE;
    m_manager = manager;
    m_library = library;
    m_animationTimer = timer;
    theAvailability = Ready;
    return TRUE;
}

BOOL CZynAnimationController::Start(double startValue, double endValue, double duration, int transition,
                                    const Parameters* parameters, double delay)
{
    Stop(FALSE);
    if (!(duration > 0) || startValue == endValue)
        return FALSE;
    m_value = startValue;
    m_endValue = endValue;
    m_bPulse = FALSE;
    if (transition != None && InitManager()) {
        if (!StartTransition(startValue, duration, transition, parameters ? *parameters : Parameters(), delay))
            return FALSE;
        BeginRun();
        OnAnimationValueChanged(startValue, startValue);
        return TRUE;
    }
    BeginRun();
    m_bDelayed = delay > 0;
    double steps = duration / TickSeconds - 1;
    m_step = (endValue - startValue) / (steps > 0 ? steps : 1);
    StartTimer(m_bDelayed ? delay : TickSeconds);
    return TRUE;
}

BOOL CZynAnimationController::StartTransition(double startValue, double duration, int transition,
                                              const Parameters& parameters, double delay)
{
    CComPtr<IUIAnimationStoryboard> storyboard;
    if (FAILED(m_manager->CreateAnimationVariable(startValue, &m_variable)) ||
        FAILED(m_manager->CreateStoryboard(&storyboard)))
        return FALSE;

    double velocity = parameters.velocity;
    if (velocity == 0)
        velocity = (transition == Cubic ? 1.44 : 0.7) * std::abs(m_endValue - startValue) / duration;
    if (m_endValue > startValue)
        velocity = -velocity;
    double acceleration = parameters.acceleration != 0 ? parameters.acceleration : std::abs(velocity / duration) * 10;

    CComPtr<IUIAnimationTransition> move;
    HRESULT result = S_OK;
    switch (transition) {
    case AccelerateDecelerate:
        result = m_library->CreateAccelerateDecelerateTransition(duration, m_endValue, parameters.accelerationRatio,
                                                                 parameters.decelerationRatio, &move);
        break;
    case Cubic: result = m_library->CreateCubicTransition(duration, m_endValue, velocity, &move); break;
    case Linear: result = m_library->CreateLinearTransition(duration, m_endValue, &move); break;
    case SmoothStop: result = m_library->CreateSmoothStopTransition(duration, m_endValue, &move); break;
    case Parabolic:
        result = m_library->CreateParabolicTransitionFromAcceleration(m_endValue, velocity, acceleration, &move);
        break;
    }
    if (FAILED(result))
        return FALSE;
    if (!move)
        return TRUE; // an unknown transition moves nothing
    double now = 0;
    return SUCCEEDED(m_animationTimer->Enable()) && SUCCEEDED(storyboard->AddTransition(m_variable, move)) &&
           SUCCEEDED(m_animationTimer->GetTime(&now)) && SUCCEEDED(storyboard->Schedule(now + delay));
}

BOOL CZynAnimationController::StartPulse(double interval)
{
    Stop(FALSE);
    if (!(interval > 0))
        return FALSE;
    m_value = m_endValue = m_step = 0;
    m_bPulse = TRUE;
    BeginRun();
    StartTimer(interval);
    return TRUE;
}

void CZynAnimationController::Stop(BOOL notify)
{
    KillTimer();
    if (m_manager) {
        UI_ANIMATION_MANAGER_STATUS status;
        if (SUCCEEDED(m_manager->GetStatus(&status)))
            m_manager->FinishAllStoryboards(1.0);
        m_variable = nullptr;
        m_animationTimer->Disable();
    }
    m_bRunning = FALSE;
    m_run.reset();
    if (notify)
        OnAnimationFinished();
}

void CZynAnimationController::BeginRun()
{
    m_bRunning = TRUE;
    m_bInStep = FALSE;
    m_run = std::make_shared<char>();
}

void CZynAnimationController::StartTimer(double seconds)
{
    m_timer = ::SetTimer(nullptr, 0, UINT(seconds * 1000), TimerProc);
    Timers()[m_timer] = this;
}

void CZynAnimationController::KillTimer()
{
    if (UINT_PTR timer = std::exchange(m_timer, 0)) {
        ::KillTimer(nullptr, timer);
        Timers().erase(timer);
    }
}

void CALLBACK CZynAnimationController::TimerProc(HWND, UINT, UINT_PTR timer, DWORD)
{
    auto found = Timers().find(timer);
    if (found != Timers().end())
        found->second->OnTimer();
}

void CZynAnimationController::Step()
{
    if (!m_bRunning || m_bInStep)
        return;
    std::weak_ptr run = m_run;
    m_bInStep = TRUE;
    OnAnimationStep();
    if (!run.expired())
        m_bInStep = FALSE;
}

void CZynAnimationController::Report(double value)
{
    double old = std::exchange(m_value, value);
    OnAnimationValueChanged(old, value);
}

void CZynAnimationController::OnTimer()
{
    std::weak_ptr run = m_run;
    Step();
    if (run.expired())
        return;
    if (m_bPulse) {
        Report(m_value == 0 ? 1 : 0);
        return;
    }
    if (m_bDelayed) {
        m_bDelayed = FALSE;
        KillTimer();
        StartTimer(TickSeconds);
        return;
    }
    double value = m_value + m_step;
    bool finished = m_step >= 0 ? value >= m_endValue : value <= m_endValue;
    Report(finished ? m_endValue : value);
    if (finished && !run.expired())
        Stop(TRUE);
}

void CZynAnimationController::OnManagerUpdate()
{
    if (!m_variable)
        return;
    std::weak_ptr run = m_run;
    double time = 0, value = m_value;
    if (SUCCEEDED(m_animationTimer->GetTime(&time)) && SUCCEEDED(m_manager->Update(time)) &&
        SUCCEEDED(m_variable->GetValue(&value)) && value != m_value)
        Report(value);
    if (run.expired())
        return;
    UI_ANIMATION_MANAGER_STATUS status;
    if (FAILED(m_manager->GetStatus(&status)))
        return;
    if (status == UI_ANIMATION_MANAGER_IDLE) {
        m_bRunning = FALSE;
        m_run.reset();
        OnAnimationFinished();
    } else {
        Step();
    }
}
