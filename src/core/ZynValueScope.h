#pragma once
// Gives a variable another value for the length of a scope:
//     CZynValueScope mirrored(SystemInfo().m_bRTL, TRUE);

#include <utility>

template <class Value>
class CZynValueScope
{
public:
    template <class Other>
    CZynValueScope(Value& variable, Other&& value)
        : m_variable(variable), m_old(std::exchange(variable, std::forward<Other>(value)))
    {
    }
    ~CZynValueScope() { m_variable = std::move(m_old); }
    CZynValueScope(const CZynValueScope&) = delete;

private:
    Value& m_variable;
    Value m_old;
};
