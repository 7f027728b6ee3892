#pragma once
// Damaged and hostile input, made from sound one. A test runs some rounds of it; --gtest_repeat=1000 --gtest_shuffle
// does it as often with new seeds.

#include <random>
#include <string>
#include <vector>

namespace test
{

class Damager
{
public:
    Damager();

    // Some places changed: bits, numbers, pieces left out, doubled or moved. Texts get hostile numbers and brackets,
    // too.
    std::string Damage(std::string data, bool isText);

    int Below(int count) { return int(m_random() % unsigned(count)); }

private:
    void ChangeBytes(std::string& data);
    void ChangeText(std::string& text);

    std::mt19937 m_random;
};

}
