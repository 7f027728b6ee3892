#include <gtest/gtest.h>

#include "platform/platform.h"
#include "platform/system/DayNames.h"

namespace
{

constexpr SYSTEMTIME Morning{2024, 5, 0, 7, 9, 5, 3, 0};
constexpr SYSTEMTIME Evening{987, 11, 0, 30, 21, 45, 0, 0};

std::u16string Date(LCID locale, DWORD flags, const SYSTEMTIME& time, LPCWSTR picture)
{
    char16_t text[100] = u"";
    int length = GetDateFormatW(locale, flags, &time, picture, text, 100);
    EXPECT_EQ(length, int(std::u16string(text).size()) + 1);
    return text;
}

std::u16string Clock(LCID locale, DWORD flags, const SYSTEMTIME& time, LPCWSTR picture)
{
    char16_t text[100] = u"";
    GetTimeFormatW(locale, flags, &time, picture, text, 100);
    return text;
}

std::u16string Number(LCID locale, LPCWSTR number, const NUMBERFMT* format = nullptr)
{
    char16_t text[100] = u"failed";
    GetNumberFormatW(locale, 0, number, format, text, 100);
    return text;
}

std::u16string Info(LCTYPE type)
{
    char16_t text[100] = u"";
    GetLocaleInfoW(LOCALE_USER_DEFAULT, type, text, 100);
    return text;
}

constexpr LCID American = 0x0409, German = 0x0407, Korean = 0x0412, Russian = 0x0419;

}

TEST(LocaleTest, DatePictures)
{
    struct {
        LCID locale;
        DWORD flags;
        SYSTEMTIME time;
        LPCWSTR picture;
        std::u16string_view text;
    } const cases[] = {
        {American, DATE_SHORTDATE, Morning, nullptr, u"5/7/2024"},
        {American, DATE_LONGDATE, Morning, nullptr, u"Tuesday, May 7, 2024"},
        {German, 0, Morning, nullptr, u"07.05.2024"},
        {German, DATE_LONGDATE, Morning, nullptr, u"Dienstag, 7. Mai 2024"},
        {Russian, 0, Morning, u"d MMMM", u"7 мая"},
        {Russian, 0, Morning, u"MMMM yyyy", u"май 2024"},
        {American, 0, Morning, u"'d''M' ddd dd-MM-yy y", u"d'M Tue 07-05-24 24"},
        {American, 0, Evening, u"dddd d/M/yyyy", u"Friday 30/11/0987"},
        {LOCALE_INVARIANT, 0, Morning, nullptr, u"05/07/2024"},
    };
    for (const auto& test : cases)
        EXPECT_EQ(Date(test.locale, test.flags, test.time, test.picture), test.text);

    SYSTEMTIME impossible{2023, 2, 0, 29, 0, 0, 0, 0};
    char16_t text[30], small[5] = u"old";
    EXPECT_EQ(GetDateFormatW(American, 0, &impossible, nullptr, text, 30), 0);
    EXPECT_EQ(GetDateFormatW(American, 0, &Morning, nullptr, small, 5), 0);
    EXPECT_EQ(std::u16string_view(small), u"old");
    EXPECT_EQ(GetDateFormatW(American, 0, &Morning, nullptr, nullptr, 0), 9);
}

TEST(LocaleTest, TimePictures)
{
    struct {
        LCID locale;
        DWORD flags;
        SYSTEMTIME time;
        LPCWSTR picture;
        std::u16string_view text;
    } const cases[] = {
        {American, 0, Morning, nullptr, u"9:05:03 AM"},
        {American, TIME_NOSECONDS, Evening, nullptr, u"9:45 PM"},
        {American, TIME_NOMINUTESORSECONDS, Evening, nullptr, u"9 PM"},
        {American, TIME_FORCE24HOURFORMAT, Evening, nullptr, u"21:45:00"},
        {American, TIME_NOTIMEMARKER, Evening, nullptr, u"9:45:00"},
        {German, TIME_NOSECONDS, Morning, nullptr, u"09:05"},
        {Korean, TIME_NOSECONDS, Evening, nullptr, u"오후 9:45"},
        {American, 0, Morning, u"H' h 'm:ss APM", u"9 h 5:03 APM"},
        {American, 0, Evening, u"hh.mm t", u"09.45 P"},
    };
    for (const auto& test : cases)
        EXPECT_EQ(Clock(test.locale, test.flags, test.time, test.picture), test.text);
}

TEST(LocaleTest, Numbers)
{
    EXPECT_EQ(Number(American, u"-1234567.895"), u"-1,234,567.90");
    EXPECT_EQ(Number(German, u"1234"), u"1.234,00");
    EXPECT_EQ(Number(American, u"999.999"), u"1,000.00");
    EXPECT_EQ(Number(American, u"-0.001"), u"0.00");
    EXPECT_EQ(Number(American, u"12x"), u"failed");
    char16_t point[] = u".", comma[] = u",";
    NUMBERFMT format{0, 1, 32, point, comma, 0};
    EXPECT_EQ(Number(American, u"-12345678.5", &format), u"(1,23,45,679)");
}

TEST(LocaleTest, UserSettings)
{
    platform::AnswersScope scope;
    platform::Answers().userLocale = u"de-DE";
    EXPECT_EQ(Info(LOCALE_SDATE) + Info(LOCALE_STIME) + Info(LOCALE_SDECIMAL), u".:,");
    EXPECT_EQ(Info(LOCALE_IDATE) + Info(LOCALE_ILDATE) + Info(LOCALE_ITIME) + Info(LOCALE_IFIRSTDAYOFWEEK), u"1110");
    DWORD number = 9;
    EXPECT_EQ(GetLocaleInfoW(LOCALE_USER_DEFAULT, LOCALE_IDAYLZERO | LOCALE_RETURN_NUMBER,
                             reinterpret_cast<LPWSTR>(&number), sizeof number / sizeof(WCHAR)),
              2);
    EXPECT_EQ(number, 1u);
    platform::Answers().userLocale = u"en-US";
    EXPECT_EQ(Info(LOCALE_IDATE) + Info(LOCALE_ILDATE) + Info(LOCALE_ITIME) + Info(LOCALE_IFIRSTDAYOFWEEK), u"0006");
}

TEST(LocaleTest, DayNamesAreShortenedToWhatDiffers)
{
    EXPECT_EQ(platform::ShortenDayName({u"Mon", u"Tue", u"Wed", u"Thu", u"Fri", u"Sat", u"Sun"}, 6, 2), u"Su");
    EXPECT_EQ(platform::ShortenDayName({u"周一", u"周二", u"周三", u"周四", u"周五", u"周六", u"周日"}, 6, 2), u"日");
}

TEST(LocaleTest, MonthNamesFollowTheRunTimesLocale)
{
    platform::AnswersScope scope;
    platform::Answers().userLocale = u"de-DE";
    CTime date(2024, 5, 7, 15, 0, 0);
    EXPECT_EQ(date.Format(u"%#d. %B %y, %I %p"), u"7. May 24, 03 PM");
    std::u16string before = _wsetlocale(0, nullptr);
    std::u16string name = Info(LOCALE_SENGLANGUAGE) + u"_" + Info(LOCALE_SENGCOUNTRY);
    ASSERT_NE(_wsetlocale(0, name.c_str()), nullptr);
    EXPECT_EQ(date.Format(u"%A, %d. %B"), u"Dienstag, 07. Mai");
    EXPECT_EQ(_wsetlocale(0, u"Klingon_Empire"), nullptr);
    _wsetlocale(0, before.c_str());
    EXPECT_EQ(date.Format(u"%b %j %U %W"), u"May 128 18 19");
}
