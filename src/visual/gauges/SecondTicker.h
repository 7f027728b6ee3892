#pragma once
// Tells a clock of every second as it begins.

#include <functional>

#include "core/ZynAnimationController.h"

class SecondTicker : public CZynAnimationController
{
public:
    explicit SecondTicker(std::function<void()> tick) : m_tick(std::move(tick)) {}
    void Start();

private:
    void OnAnimationValueChanged(double, double) override;

    std::function<void()> m_tick;
};
