/*
 * Makes broken input from sound input with one to four random changes. Bytes are flipped,
 * overwritten, cut or doubled; in a text about half of the changes aim at its numbers and its
 * syntax instead. The generator is seeded from the seed of the test run, so the same seed and the
 * same calls give the same damage.
 */
#include "support/Damage.h"

#include <gtest/gtest.h>

#include <cctype>
#include <cstdint>
#include <cstring>

namespace test
{

constexpr size_t LargestInput = 1 << 18;

Damager::Damager() : m_random(unsigned(1 + testing::UnitTest::GetInstance()->random_seed())) {}

// The data must not be empty: Below() divides by its size. Damage() checks this before each
// change.
void Damager::ChangeBytes(std::string& data)
{
    static const std::uint32_t limits[] = {0,      1,       0xFF,       0x100,      0x7FFF,     0x8000,
                                           0xFFFF, 0x10000, 0x40000000, 0x7FFFFFFF, 0x80000000, 0xFFFFFFFF};
    const size_t at = size_t(Below(int(data.size())));
    switch (Below(6)) {
    case 0: data[at] = char(data[at] ^ 1 << Below(8)); break;
    case 1: data[at] = char(Below(256)); break;
    case 2: { // a number at the edge of what fits
        // 1, 2 or 4 bytes, but never past the end: with 2 bytes left a width of 4 writes 2.
        const size_t width = std::min(size_t(1) << Below(3), data.size() - at);
        std::memcpy(&data[at], &limits[Below(int(std::size(limits)))], width);
        break;
    }
    // Three times in four 1 to 8 bytes go, otherwise up to 400; erase() stops at the end by
    // itself.
    case 3: data.erase(at, size_t(1 + Below(Below(4) ? 8 : 400))); break;
    case 4: data.insert(at, data.substr(size_t(Below(int(data.size()))), size_t(1 + Below(200)))); break;
    default:
        // Cutting the tail takes much away from later changes, so it happens in one of six such
        // cases; in the others the data stays as it is.
        if (Below(6) == 0)
            data.resize(at);
        break;
    }
}

void Damager::ChangeText(std::string& text)
{
    static const char* const numbers[] = {"0",           "-1",         "",       "1e308", "1e-308",
                                          "99999999999", "2147483647", "nan",    "inf",   "0.0000001",
                                          "-2147483648", "4294967295", "1000000"};
    static const char* const pieces[] = {
        "<",     ">", "</", "/>", "'",    "\"", "<![CDATA[", "]]>",  "<!--",
        "&#10;", "&", "%",  "\n", "\r\n", "/*", "*/",        "{",    "}",
        ";",     ",", "\t", "\\", "#a",   "em", "url(#a)",   "\xff", "\xf0\x9f\x98\x80"};
    const size_t at = size_t(Below(int(text.size())));
    if (Below(2)) {
        text.insert(at, pieces[Below(int(std::size(pieces)))]);
        return;
    }
    // The search may start inside a number, and then only its rest is replaced: "x=1250" from
    // position 3 can become "x=1nan". Without a digit further on, the text stays unchanged.
    const size_t digit = text.find_first_of("0123456789", at);
    if (digit == std::string::npos)
        return;
    size_t end = digit;
    while (end < text.size() && (std::isdigit(static_cast<unsigned char>(text[end])) || text[end] == '.'))
        ++end;
    text.replace(digit, end - digit, numbers[Below(int(std::size(numbers)))]);
}

std::string Damager::Damage(std::string data, bool isText)
{
    for (int changes = 1 + Below(4); changes > 0 && !data.empty(); --changes)
        if (isText && Below(2))
            ChangeText(data);
        else
            ChangeBytes(data);
    // Also shortens input that was longer than this before any change.
    if (data.size() > LargestInput)
        data.resize(LargestInput);
    return data;
}

}
