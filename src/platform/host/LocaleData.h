#pragma once
// What the desktop's language data say about a country, in the terms of the Windows interface.

#include <array>
#include <string>

namespace platform::host
{

struct LocaleData {
    std::u16string name;              // "de-DE"
    std::u16string language, country; // in English
    std::u16string nativeLanguage, nativeCountry;
    std::u16string shortDate, longDate, yearMonth; // pictures of d, M and y
    std::u16string time;                           // a picture of h or H, m, s and tt
    std::u16string am, pm;
    std::array<std::u16string, 7> days, shortDays; // from Monday
    std::array<std::u16string, 12> months, shortMonths;
    std::array<std::u16string, 12> monthsInDates; // as they stand beside a day
    std::u16string decimal, thousand, minus, plus, list, currency;
    int firstDay = 0; // 0 is Monday
    bool metric = true;
};

// An empty name is the user's own.
LocaleData LoadLocaleData(const std::u16string& name);

}
