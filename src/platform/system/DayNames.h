#pragma once
// Names of weekdays for headings that have room for a few letters.

#include <algorithm>
#include <array>
#include <string>

namespace platform
{

// In some languages most days begin alike, with "day" or an article. There these letters are left out.
inline std::u16string ShortenDayName(const std::array<std::u16string, 7>& names, size_t day, size_t letters)
{
    const std::u16string& name = names[day];
    auto beginsAlike = [&](size_t length, int least = 4) {
        return length <= name.size() && std::ranges::count_if(names, [&](const std::u16string& other) {
                                            return other.starts_with(name.substr(0, length));
                                        }) >= least;
    };
    size_t same = beginsAlike(letters) ? letters : beginsAlike(1, 7) ? 1 : 0;
    while (same && beginsAlike(same + 1))
        ++same;
    return name.substr(same, letters);
}

}
