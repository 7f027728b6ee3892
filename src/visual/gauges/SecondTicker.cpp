/*
 * Runs pulses that end just after the next full second, each starting its successor.
 */
#include "visual/gauges/SecondTicker.h"

void SecondTicker::Start()
{
    SYSTEMTIME now;
    GetLocalTime(&now);
    // At 250 ms this waits 0.751 s.
    StartPulse((1001 - now.wMilliseconds) / 1000.0); // not before it has begun
}

void SecondTicker::OnAnimationValueChanged(double, double)
{
    Start();
    m_tick();
}
