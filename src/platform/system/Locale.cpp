/*
 * Answers the Windows questions about locales, formats dates, times and numbers, and keeps the C
 * library's locale. An id or a name leads through DataOf to a LocaleData entry that is loaded once
 * and then shared. The formatters build a string from that entry, and Give measures it or copies
 * it to the caller's buffer. Dates and clock times share ForEachPart, which reads their pictures.
 * _wsetlocale writes the record that FormatTime and RunTimePoint read through RunTimeData, whereas
 * the Windows formatting calls get their locale as an argument.
 */
#include "platform/system/Locale.h"

#include <algorithm>
#include <chrono>
#include <cstring>
#include <map>
#include <mutex>
#include <string_view>

#include "platform/base/String.h"
#include "platform/host/LocaleData.h"
#include "platform/system/Errors.h"
#include "platform/system/RunTimeLocale.h"
#include "platform/system/Settings.h"

namespace platform
{

namespace
{

using host::LocaleData;

struct KnownLocale {
    LCID id;
    const char16_t* name;
};

// The order matters: when an exact match fails, DataOf and IdOf take the first entry of the same
// language. 0x1407 isn't listed, so it ends at 0x0407, de-DE, because that stands before de-CH and
// de-AT.
constexpr KnownLocale KnownLocales[] = {
    {0x0401, u"ar-SA"}, {0x0402, u"bg-BG"}, {0x0403, u"ca-ES"}, {0x0404, u"zh-TW"}, {0x0405, u"cs-CZ"},
    {0x0406, u"da-DK"}, {0x0407, u"de-DE"}, {0x0408, u"el-GR"}, {0x0409, u"en-US"}, {0x040B, u"fi-FI"},
    {0x040C, u"fr-FR"}, {0x040D, u"he-IL"}, {0x040E, u"hu-HU"}, {0x040F, u"is-IS"}, {0x0410, u"it-IT"},
    {0x0411, u"ja-JP"}, {0x0412, u"ko-KR"}, {0x0413, u"nl-NL"}, {0x0414, u"nb-NO"}, {0x0415, u"pl-PL"},
    {0x0416, u"pt-BR"}, {0x0418, u"ro-RO"}, {0x0419, u"ru-RU"}, {0x041A, u"hr-HR"}, {0x041B, u"sk-SK"},
    {0x041D, u"sv-SE"}, {0x041E, u"th-TH"}, {0x041F, u"tr-TR"}, {0x0421, u"id-ID"}, {0x0422, u"uk-UA"},
    {0x0424, u"sl-SI"}, {0x0425, u"et-EE"}, {0x0426, u"lv-LV"}, {0x0427, u"lt-LT"}, {0x042A, u"vi-VN"},
    {0x042D, u"eu-ES"}, {0x0439, u"hi-IN"}, {0x0804, u"zh-CN"}, {0x0807, u"de-CH"}, {0x0809, u"en-GB"},
    {0x080A, u"es-MX"}, {0x080C, u"fr-BE"}, {0x0810, u"it-CH"}, {0x0813, u"nl-BE"}, {0x0816, u"pt-PT"},
    {0x081D, u"sv-FI"}, {0x0C04, u"zh-HK"}, {0x0C07, u"de-AT"}, {0x0C09, u"en-AU"}, {0x0C0A, u"es-ES"},
    {0x0C0C, u"fr-CA"}, {0x1004, u"zh-SG"}, {0x1009, u"en-CA"}, {0x100C, u"fr-CH"}, {0x1404, u"zh-MO"},
    {0x1409, u"en-NZ"}, {0x1809, u"en-IE"}, {0x241A, u"sr-RS"}, {0x4009, u"en-IN"},
};

// What the Windows interface calls the invariant locale, and C programs the locale "C".
LocaleData InvariantData()
{
    // Starts from American English, so whatever isn't replaced below, such as the names of days
    // and months, stays English.
    LocaleData data = host::LoadLocaleData(u"en-US");
    data.name = u"";
    data.country = data.nativeCountry = u"Invariant Country";
    data.shortDate = u"MM/dd/yyyy";
    data.longDate = u"dddd, dd MMMM yyyy";
    data.time = u"HH:mm:ss";
    data.currency = u"\u00A4";
    return data;
}

// Entries stay where they are, so that references to them hold.
const LocaleData& DataOf(const std::u16string& name)
{
    static std::mutex lock;
    // Never freed, so references also hold while static objects are destroyed at exit. A std::map
    // doesn't move its entries when others are added.
    static auto* known = new std::map<std::u16string, LocaleData>;
    // Held during loading too, so two threads asking for the same name load it once. The mutex
    // can't be locked twice by one thread, which is why InvariantData goes to the host directly
    // and not through DataOf.
    std::lock_guard guard(lock);
    auto found = known->find(name);
    if (found == known->end())
        found = known->emplace(name, name == u"C" ? InvariantData() : host::LoadLocaleData(name)).first;
    return found->second;
}

const LocaleData& DataOf(LCID locale)
{
    // LANGIDFROMLCID drops the sort order, so ids that differ only in that give the same data. The
    // default locales are read from the settings at each call, so a changed setting counts from
    // the next call on.
    switch (LANGIDFROMLCID(locale)) {
    case LOCALE_NEUTRAL:
    case LOCALE_USER_DEFAULT: return DataOf(Answers().userLocale);
    case LOCALE_SYSTEM_DEFAULT: return DataOf(Answers().systemLocale);
    case LOCALE_INVARIANT: return DataOf(u"C");
    }
    for (const KnownLocale& known : KnownLocales)
        if (known.id == LANGIDFROMLCID(locale))
            return DataOf(known.name);
    // The language alone, in its first country.
    for (const KnownLocale& known : KnownLocales)
        if (PRIMARYLANGID(known.id) == PRIMARYLANGID(locale))
            return DataOf(known.name);
    return DataOf(u"C");
}

LCID IdOf(const LocaleData& data)
{
    // An exact name goes first, so de-AT gets its own 0x0C07, while de-LI, which isn't listed,
    // falls through to the first German entry, 0x0407.
    for (const KnownLocale& known : KnownLocales)
        if (data.name == known.name)
            return known.id;
    // The same language in another country; any other language counts as one that has no number.
    std::u16string_view language = std::u16string_view(data.name).substr(0, data.name.find(u'-') + 1);
    // The prefix keeps its hyphen so that only whole language codes match: "fil-" doesn't fit
    // "fi-FI". A name without a hyphen, such as the invariant locale's empty one, gives an empty
    // prefix and must not match, since every name starts with an empty text.
    for (const KnownLocale& known : KnownLocales)
        if (!language.empty() && std::u16string_view(known.name).starts_with(language))
            return known.id;
    return 0x1000;
}

bool IsLetterOf(char16_t letter, std::u16string_view letters)
{
    return letters.find(letter) != std::u16string_view::npos;
}

// Takes a picture apart: quoted text, runs of one of the letters, and what stands between them.
template <class Run, class Literal>
void ForEachPart(std::u16string_view picture, std::u16string_view letters, Run run, Literal literal)
{
    for (size_t i = 0; i < picture.size();) {
        if (picture[i] == u'\'') {
            // Two quotes in a row inside quoted text stand for one: 'o''clock' gives o'clock. A
            // single quote ends the text and is stepped over; without one, the text runs to the
            // end of the picture.
            for (++i; i < picture.size(); ++i) {
                if (picture[i] == u'\'' && (++i >= picture.size() || picture[i] != u'\''))
                    break;
                literal(picture[i]);
            }
        } else if (IsLetterOf(picture[i], letters)) {
            // A run ends where the letter changes, so "ddMM" arrives as d twice and then M twice.
            // At the end of the picture the search finds nothing, and the minimum keeps the run
            // inside.
            size_t end = std::min(picture.find_first_not_of(picture[i], i), picture.size());
            run(picture[i], end - i);
            i = end;
        } else {
            literal(picture[i++]);
        }
    }
}

// Pads with zeros but never cuts: 5 with a least length of 2 gives "05", 2024 stays "2024".
// Callers that want two digits of a year take the remainder by 100 first.
std::u16string Digits(int number, size_t least)
{
    std::string digits = std::to_string(number);
    std::u16string text(digits.size() < least ? least - digits.size() : 0, u'0');
    text.append(digits.begin(), digits.end());
    return text;
}

int DayFromMonday(const SYSTEMTIME& date)
{
    using namespace std::chrono;
    // Worked out from year, month and day; wDayOfWeek isn't read. The ISO number runs from 1 for
    // Monday to 7 for Sunday, so the result, 0 to 6, fits as an index into the day names. The date
    // must have passed IsDate.
    weekday day(sys_days(year(date.wYear) / month(date.wMonth) / std::chrono::day(date.wDay)));
    return int(day.iso_encoding()) - 1;
}

bool IsDate(const SYSTEMTIME& date)
{
    using namespace std::chrono;
    // Knows month lengths and leap years. It has to come before FormatDate and DayFromMonday,
    // because a month of 0 would become a huge index into the month names.
    return (year(date.wYear) / month(date.wMonth) / day(date.wDay)).ok();
}

std::u16string FormatDate(const LocaleData& data, std::u16string_view picture, const SYSTEMTIME& date)
{
    // The letter g is listed so that its runs are swallowed; no branch below writes anything for
    // them.
    constexpr std::u16string_view letters = u"dMyg";
    bool hasDay = false;
    // A first pass looks for a day number anywhere, since it may stand behind the month. Some
    // languages inflect the month beside a day: Russian has "май" alone but "5 мая". Day names,
    // three letters or more, don't count.
    ForEachPart(
        picture, letters, [&](char16_t letter, size_t count) { hasDay |= letter == u'd' && count < 3; },
        [](char16_t) {});
    std::u16string text;
    size_t day = size_t(DayFromMonday(date)), month = size_t(date.wMonth - 1);
    ForEachPart(
        picture, letters,
        [&](char16_t letter, size_t count) {
            // The length of the run picks the form. For 2005, "y" gives 5, "yy" gives 05 and three
            // or more give 2005; four or more d or M give the full name.
            if (letter == u'd')
                text += count == 1   ? Digits(date.wDay, 1)
                        : count == 2 ? Digits(date.wDay, 2)
                        : count == 3 ? data.shortDays[day]
                                     : data.days[day];
            else if (letter == u'M')
                text += count == 1   ? Digits(date.wMonth, 1)
                        : count == 2 ? Digits(date.wMonth, 2)
                        : count == 3 ? data.shortMonths[month]
                                     : (hasDay ? data.monthsInDates : data.months)[month];
            else if (letter == u'y')
                text += count < 3 ? Digits(date.wYear % 100, count) : Digits(date.wYear, 4);
        },
        [&](char16_t letter) { text += letter; });
    return text;
}

std::u16string FormatClock(const LocaleData& data, std::u16string_view picture, DWORD flags, const SYSTEMTIME& time)
{
    bool leavesSeconds = flags & (TIME_NOSECONDS | TIME_NOMINUTESORSECONDS);
    bool leavesMark = flags & (TIME_NOTIMEMARKER | TIME_FORCE24HOURFORMAT);
    // Example: "h:mm:ss tt" without seconds at five past nine. The second colon waits, is thrown
    // away when the seconds are left out, and the blank then waits for the mark: "9:05 AM".
    std::u16string text, between; // `between`: separators that wait for the part behind them
    auto add = [&](const std::u16string& part) {
        text += between + part;
        between.clear();
    };
    ForEachPart(
        picture, u"hHmst",
        [&](char16_t letter, size_t count) {
            size_t least = std::min<size_t>(count, 2);
            bool isLeft = (letter == u's' && leavesSeconds) || (letter == u'm' && (flags & TIME_NOMINUTESORSECONDS)) ||
                          (letter == u't' && leavesMark);
            if (isLeft) {
                between.clear();
                return;
            }
            switch (letter) {
            case u'h':
                // Hours 0 and 12 both show as 12, and 13 as 1. When 24 hours are forced, the
                // letter h is treated like H.
                if (!(flags & TIME_FORCE24HOURFORMAT)) {
                    add(Digits((time.wHour + 11) % 12 + 1, least));
                    break;
                }
                [[fallthrough]];
            case u'H': add(Digits(time.wHour, least)); break;
            case u'm': add(Digits(time.wMinute, least)); break;
            case u's': add(Digits(time.wSecond, least)); break;
            case u't': {
                const std::u16string& mark = time.wHour < 12 ? data.am : data.pm;
                add(count == 1 ? mark.substr(0, 1) : mark);
                break;
            }
            }
        },
        [&](char16_t letter) { between += letter; });
    // Literal text behind the last part has nothing to wait for and is added as it is.
    text += between;
    // Leaving out a part at the front can strand a blank: "tt h:mm" without its mark begins with
    // one. When no part is left out, the caller's own blanks stay.
    if (leavesMark || leavesSeconds) {
        size_t start = std::min(text.find_first_not_of(u' '), text.size());
        text.erase(0, start);
        text.erase(text.find_last_not_of(u' ') + 1);
    }
    return text;
}

// What stands between the first two parts of a picture.
std::u16string Separator(const std::u16string& picture, std::u16string_view letters)
{
    // In "dd.MM.yyyy" the first part starts at 0, the separator at 2 and the next part at 3, which
    // gives ".". A failed search is handed down the chain, so a picture with fewer than two parts
    // gives an empty text.
    size_t first = picture.find_first_of(letters);
    size_t start = first == std::u16string::npos ? first : picture.find_first_not_of(letters, first);
    size_t end = start == std::u16string::npos ? start : picture.find_first_of(letters, start);
    return end == std::u16string::npos ? u"" : picture.substr(start, end - start);
}

int Order(const std::u16string& picture)
{
    size_t day = picture.find(u'd'), month = picture.find(u'M'), year = picture.find(u'y');
    // Day names at the front of long dates are no days of the month.
    if (size_t name = picture.find(u"dddd"); name != std::u16string::npos)
        day = picture.find(u'd', name + 4) == std::u16string::npos ? day : picture.find(u'd', name + 4);
    // 0 means month first, 1 day first, 2 year first. In "dddd, MMMM d, yyyy" the day is found at
    // 11 behind the month at 6, so the answer is 0; counting the day name at 0 would give 1. A
    // missing letter counts as last.
    return year < month && year < day ? 2 : day < month ? 1 : 0;
}

std::u16string Number(int value)
{
    return Digits(value, 1);
}

std::u16string Info(const LocaleData& data, LCTYPE type)
{
    auto has = [](const std::u16string& picture, std::u16string_view part) {
        return Number(picture.find(part) != std::u16string::npos);
    };
    // The types for names are consecutive, so the distance from the first is the index; day 1 is
    // Monday, as in DayFromMonday.
    if (type >= LOCALE_SDAYNAME1 && type <= LOCALE_SDAYNAME7)
        return data.days[type - LOCALE_SDAYNAME1];
    if (type >= LOCALE_SABBREVDAYNAME1 && type <= LOCALE_SABBREVDAYNAME7)
        return data.shortDays[type - LOCALE_SABBREVDAYNAME1];
    if (type >= LOCALE_SMONTHNAME1 && type <= LOCALE_SMONTHNAME12)
        return data.months[type - LOCALE_SMONTHNAME1];
    if (type >= LOCALE_SABBREVMONTHNAME1 && type <= LOCALE_SABBREVMONTHNAME12)
        return data.shortMonths[type - LOCALE_SABBREVMONTHNAME1];
    switch (type) {
    // Four hexadecimal digits without a prefix, such as 0407 for de-DE.
    case LOCALE_ILANGUAGE: {
        char digits[8];
        std::snprintf(digits, sizeof digits, "%04X", IdOf(data));
        return std::u16string(digits, digits + 4);
    }
    case LOCALE_SLANGUAGE: return data.language + u" (" + data.country + u")";
    case LOCALE_SNATIVELANGNAME: return data.nativeLanguage;
    case LOCALE_SENGLANGUAGE: return data.language;
    case LOCALE_SENGCOUNTRY: return data.country;
    case LOCALE_SCOUNTRY: return data.nativeCountry;
    case LOCALE_SNAME: return data.name;
    case LOCALE_SISO639LANGNAME: return data.name.substr(0, data.name.find(u'-'));
    // Searches from the end, so a script in the middle is passed over: "zh-Hant-TW" gives "TW".
    case LOCALE_SISO3166CTRYNAME: return data.name.substr(std::min(data.name.rfind(u'-') + 1, data.name.size()));
    case LOCALE_SLIST: return data.list;
    // Windows answers 0 for metric and 1 for American measures, hence the negation.
    case LOCALE_IMEASURE: return Number(!data.metric);
    case LOCALE_SDECIMAL:
    case LOCALE_SMONDECIMALSEP: return data.decimal;
    case LOCALE_STHOUSAND:
    case LOCALE_SMONTHOUSANDSEP: return data.thousand;
    case LOCALE_SGROUPING: return u"3;0";
    case LOCALE_IDIGITS:
    case LOCALE_ICURRDIGITS: return u"2";
    case LOCALE_ILZERO: return u"1";
    case LOCALE_INEGNUMBER: return u"1";
    case LOCALE_SCURRENCY: return data.currency;
    case LOCALE_SPOSITIVESIGN: return u"";
    case LOCALE_SNEGATIVESIGN: return data.minus;
    case LOCALE_SDATE: return Separator(data.shortDate, u"dMy");
    case LOCALE_STIME: return Separator(data.time, u"hHms");
    case LOCALE_SSHORTDATE: return data.shortDate;
    case LOCALE_SLONGDATE: return data.longDate;
    case LOCALE_SYEARMONTH: return data.yearMonth;
    case LOCALE_STIMEFORMAT: return data.time;
    case LOCALE_IDATE: return Number(Order(data.shortDate));
    case LOCALE_ILDATE: return Number(Order(data.longDate));
    case LOCALE_ITIME: return has(data.time, u"H");
    case LOCALE_ICENTURY: return has(data.shortDate, u"yyyy");
    case LOCALE_ITLZERO:
        return Number(data.time.find(u"HH") != std::u16string::npos || data.time.find(u"hh") != std::u16string::npos);
    case LOCALE_IDAYLZERO: return has(data.shortDate, u"dd");
    case LOCALE_IMONLZERO: return has(data.shortDate, u"MM");
    case LOCALE_ITIMEMARKPOSN: return Number(data.time.starts_with(u"t"));
    case LOCALE_S1159: return data.am;
    case LOCALE_S2359: return data.pm;
    case LOCALE_IDEFAULTANSICODEPAGE: return u"1252";
    case LOCALE_IFIRSTDAYOFWEEK: return Number(data.firstDay);
    // The first week is the one with 1 January, or in most countries that begin on Monday the first with four days.
    case LOCALE_IFIRSTWEEKOFYEAR: return Number(data.firstDay == 0 ? 2 : 0);
    default: return u"";
    }
}

int Give(std::u16string_view text, LPWSTR buffer, int length)
{
    // A length of 0 asks for the room needed, with the closing zero: "09:05" needs 6. A buffer of
    // 5 is refused, and nothing is written to it.
    if (length == 0)
        return int(text.size() + 1);
    if (!buffer || length < 0 || size_t(length) <= text.size()) {
        SetLastError(ERROR_INSUFFICIENT_BUFFER);
        return 0;
    }
    std::copy(text.begin(), text.end(), buffer);
    buffer[text.size()] = 0;
    return int(text.size() + 1);
}

int Refuse()
{
    SetLastError(ERROR_INVALID_PARAMETER);
    return 0;
}

// Rounds a number's digits, halves away from zero, to so many behind the point.
void Round(std::u16string& whole, std::u16string& fraction, size_t digits)
{
    // Works on the digits as text, so no binary fraction disturbs the halves. 9.996 to two digits:
    // the 6 rounds up, 999 turns into 000 with a carry left over, a 1 goes in front, and 1000
    // splits into 10 and 00.
    bool up = fraction.size() > digits && fraction[digits] >= u'5';
    fraction.resize(digits, u'0');
    std::u16string all = whole + fraction;
    // `up` is the carry: the loop goes left through nines and stops at the first digit that can
    // grow.
    for (size_t i = all.size(); up && i-- > 0;) {
        up = all[i] == u'9';
        all[i] = up ? u'0' : char16_t(all[i] + 1);
    }
    if (up)
        all.insert(0, 1, u'1');
    whole = all.substr(0, all.size() - digits);
    fraction = all.substr(all.size() - digits);
}

// Group sizes as digits: 3 means 3 again and again, 32 a group of 3 and then twos, 30 one group of 3 only.
std::u16string Group(const std::u16string& whole, UINT grouping, std::u16string_view separator)
{
    // Goes from right to left and repeats the last size. 1234567 becomes 1,234,567 with 3,
    // 12,34,567 with 32 and 1234,567 with 30. A size of 0 ends the grouping, and the check against
    // `end` keeps a separator from standing in front of the first digit.
    std::string sizes = std::to_string(grouping);
    std::u16string text = whole;
    size_t end = text.size(), index = 0;
    while (true) {
        size_t size = size_t(sizes[std::min(index++, sizes.size() - 1)] - '0');
        if (size == 0 || end <= size)
            return text;
        end -= size;
        text.insert(end, separator);
    }
}

// --- The C library's locale

struct RunTimeLocale {
    std::u16string name = u"C"; // as _wsetlocale answers it
    std::u16string data = u"C"; // as DataOf wants it
};

RunTimeLocale& TheRunTimeLocale()
{
    // One for the whole process and without a lock, so calls to _wsetlocale must not overlap with
    // its readers. Begins as "C", as the C standard asks.
    static RunTimeLocale locale;
    return locale;
}

std::u16string RunTimeName(const LocaleData& data)
{
    // Gives for example "German_Germany.1252". _wsetlocale cuts the code page off and compares the
    // rest with the same two names, so a program can save this answer and hand it back later.
    return data.language + u"_" + data.country + u".1252";
}

}

static const LocaleData& RunTimeData()
{
    const std::u16string& name = TheRunTimeLocale().data;
    // "user" is a marker, not the name of a locale: it is looked up at each use and so follows the
    // setting.
    return DataOf(name == u"user" ? Answers().userLocale : name);
}

char16_t RunTimePoint()
{
    const LocaleData& data = RunTimeData();
    return data.decimal.empty() ? u'.' : data.decimal[0];
}

std::u16string FormatTime(LPCWSTR format, const SYSTEMTIME& time)
{
    const RunTimeLocale& locale = TheRunTimeLocale();
    const LocaleData& data = RunTimeData();
    bool isC = locale.data == u"C";
    std::u16string text;
    // An impossible date gives an empty text; the names below are indexed by its month and
    // weekday.
    if (!IsDate(time))
        return text;
    using namespace std::chrono;
    sys_days day = year(time.wYear) / month(time.wMonth) / std::chrono::day(time.wDay);
    int dayOfYear = int((day - sys_days(year(time.wYear) / 1 / 1)).count());
    int fromMonday = DayFromMonday(time);
    for (std::u16string_view rest = format; !rest.empty();) {
        char16_t letter = rest[0];
        rest.remove_prefix(1);
        // A percent sign at the very end has no letter behind it and is copied as it is.
        if (letter != u'%' || rest.empty()) {
            text += letter;
            continue;
        }
        // "%#d" gives 5 where "%d" gives 05. The # counts only when a letter follows it.
        bool isAlternative = rest[0] == u'#' && rest.size() > 1; // without leading zeros, or a long date
        letter = rest[isAlternative];
        rest.remove_prefix(isAlternative ? 2 : 1);
        size_t two = isAlternative ? 1 : 2;
        auto shortDate = [&] {
            // In the C locale %x has a two-digit year, while the invariant data has four digits in
            // its short date, so the picture is given here.
            return isAlternative ? FormatDate(data, data.longDate, time)
                   : isC         ? FormatDate(data, u"MM/dd/yy", time)
                                 : FormatDate(data, data.shortDate, time);
        };
        switch (letter) {
        case u'a': text += data.shortDays[size_t(fromMonday)]; break;
        case u'A': text += data.days[size_t(fromMonday)]; break;
        case u'b': text += data.shortMonths[size_t(time.wMonth - 1)]; break;
        case u'B': text += data.months[size_t(time.wMonth - 1)]; break;
        case u'c': text += shortDate() + u" " + FormatClock(data, data.time, 0, time); break;
        case u'd': text += Digits(time.wDay, two); break;
        case u'H': text += Digits(time.wHour, two); break;
        case u'I': text += Digits((time.wHour + 11) % 12 + 1, two); break;
        case u'j': text += Digits(dayOfYear + 1, isAlternative ? 1 : 3); break;
        case u'm': text += Digits(time.wMonth, two); break;
        case u'M': text += Digits(time.wMinute, two); break;
        case u'p': text += time.wHour < 12 ? data.am : data.pm; break;
        case u'S': text += Digits(time.wSecond, two); break;
        // Weeks begin on Sunday, and days before the first Sunday are in week 0. If 1 January is a
        // Monday, it gives (0 + 7 - 1) / 7 = 0, and the Sunday after it (6 + 7 - 0) / 7 = 1. %W
        // does the same with Monday.
        case u'U': text += Digits((dayOfYear + 7 - (fromMonday + 1) % 7) / 7, two); break;
        case u'w': text += Digits((fromMonday + 1) % 7, 1); break;
        case u'W': text += Digits((dayOfYear + 7 - fromMonday) / 7, two); break;
        case u'x': text += shortDate(); break;
        case u'X': text += FormatClock(data, data.time, 0, time); break;
        case u'y': text += Digits(time.wYear % 100, two); break;
        case u'Y': text += Digits(time.wYear, isAlternative ? 1 : 4); break;
        case u'%': text += u'%'; break;
        // An unknown letter disappears together with its percent sign.
        default: break;
        }
    }
    return text;
}

}

using namespace platform;

int GetLocaleInfoW(LCID locale, LCTYPE type, LPWSTR text, int length)
{
    // The low 16 bits name the item; flags such as LOCALE_RETURN_NUMBER lie above them.
    std::u16string info = Info(DataOf(locale), type & 0xFFFF);
    if (!(type & LOCALE_RETURN_NUMBER))
        return Give(info, text, length);
    // The number is stored as a DWORD in the text buffer, but lengths still count in WCHARs: 2 of
    // them for 4 bytes.
    constexpr int Size = sizeof(DWORD) / sizeof(WCHAR);
    if (length == 0)
        return Size;
    if (!text || length < Size)
        return Refuse();
    DWORD number = 0;
    for (char16_t digit : info) {
        // Only plain digits can become a number; the grouping "3;0", for one, is refused.
        if (digit < u'0' || digit > u'9')
            return Refuse();
        number = number * 10 + digit - u'0';
    }
    // Copied as bytes, because a buffer of WCHARs needn't be aligned for a DWORD.
    std::memcpy(text, &number, sizeof number);
    return Size;
}

int GetDateFormatW(LCID locale, DWORD flags, const SYSTEMTIME* date, LPCWSTR picture, LPWSTR text, int length)
{
    SYSTEMTIME now;
    if (!date) {
        GetLocalTime(&now);
        date = &now;
    }
    if (!IsDate(*date))
        return Refuse();
    const LocaleData& data = DataOf(locale);
    // The caller's picture wins over the flags, and the long date over year and month. The view
    // may point into the shared entry, which stays in place.
    std::u16string_view used = picture                  ? std::u16string_view(picture)
                               : flags & DATE_LONGDATE  ? data.longDate
                               : flags & DATE_YEARMONTH ? data.yearMonth
                                                        : data.shortDate;
    return Give(FormatDate(data, used, *date), text, length);
}

int GetTimeFormatW(LCID locale, DWORD flags, const SYSTEMTIME* time, LPCWSTR picture, LPWSTR text, int length)
{
    SYSTEMTIME now;
    if (!time) {
        GetLocalTime(&now);
        time = &now;
    }
    // Checks the clock fields alone; the date in the structure may be anything, since FormatClock
    // doesn't read it.
    if (time->wHour > 23 || time->wMinute > 59 || time->wSecond > 59)
        return Refuse();
    const LocaleData& data = DataOf(locale);
    return Give(FormatClock(data, picture ? std::u16string_view(picture) : data.time, flags, *time), text, length);
}

int GetNumberFormatW(LCID locale, DWORD flags, LPCWSTR number, const NUMBERFMT* format, LPWSTR text, int length)
{
    const LocaleData& data = DataOf(locale);
    // NUMBERFMT wants pointers to writable text, so these are copies, and they have to live as
    // long as `used`. With the default format and English signs, -1234.567 becomes -1,234.57.
    std::u16string decimal = data.decimal, thousand = data.thousand;
    NUMBERFMT used = format ? *format : NUMBERFMT{2, 1, 3, decimal.data(), thousand.data(), 1};
    std::u16string_view digits = number ? number : u"";
    bool isNegative = digits.starts_with(u'-');
    digits.remove_prefix(isNegative);
    size_t point = std::min(digits.find(u'.'), digits.size());
    std::u16string whole(digits.substr(0, point));
    std::u16string fraction(digits.substr(std::min(point + 1, digits.size())));
    // Accepts digits with one minus in front and one point. A second point ends up in the fraction
    // and is refused here, as are blanks, a plus sign, an exponent and a null or empty number.
    if ((whole + fraction).find_first_not_of(u"0123456789") != std::u16string::npos || (whole + fraction).empty() ||
        used.NumDigits > 9 || used.Grouping > 9999 || !used.lpDecimalSep || !used.lpThousandSep)
        return Refuse();

    // Leading zeros would otherwise be grouped like other digits. A number of zeros only becomes
    // empty here and gets its zero back below.
    whole.erase(0, whole.find_first_not_of(u'0'));
    Round(whole, fraction, used.NumDigits);
    // Has to wait for the rounding: -0.004 with two digits is 0.00 and loses its minus.
    if ((whole + fraction).find_first_not_of(u'0') == std::u16string::npos)
        isNegative = false;
    // Without LeadingZero, 0.5 gives ".50"; when there are no decimals either, the zero is written
    // anyway, so that the result isn't empty.
    if (whole.empty() && (used.LeadingZero || fraction.empty()))
        whole = u"0";
    std::u16string result = Group(whole, used.Grouping, used.lpThousandSep);
    if (!fraction.empty())
        result += used.lpDecimalSep + fraction;
    if (isNegative) {
        const std::u16string& minus = data.minus;
        // Order 1, the usual minus directly in front, is handled by the default together with
        // unknown values. Order 0 shows brackets in place of the minus.
        switch (used.NegativeOrder) {
        case 0: result = u"(" + result + u")"; break;
        case 2: result = minus + u" " + result; break;
        case 3: result += minus; break;
        case 4: result += u" " + minus; break;
        default: result = minus + result;
        }
    }
    return Give(result, text, length);
}

LCID GetUserDefaultLCID()
{
    // Goes through the table, so a user locale that isn't listed answers with the id of its
    // language's first entry, or 0x1000 if there is none.
    return IdOf(DataOf(Answers().userLocale));
}

LCID GetSystemDefaultLCID()
{
    return IdOf(DataOf(Answers().systemLocale));
}

LANGID GetUserDefaultLangID()
{
    return LANGIDFROMLCID(GetUserDefaultLCID());
}

LANGID GetSystemDefaultLangID()
{
    return LANGIDFROMLCID(GetSystemDefaultLCID());
}

LANGID GetUserDefaultUILanguage()
{
    return GetUserDefaultLangID();
}

LCID GetThreadLocale()
{
    // No locale is kept for single threads, so this is the user's.
    return GetUserDefaultLCID();
}

UINT GetACP()
{
    // The same code page stands in RunTimeName and in the answer to LOCALE_IDEFAULTANSICODEPAGE;
    // the three have to change together.
    return 1252;
}

const WCHAR* _wsetlocale(int, const WCHAR* name)
{
    RunTimeLocale& locale = TheRunTimeLocale();
    // Null only asks for the current name. The pointer leads into the shared record, so a caller
    // who needs the name beyond the next change must copy it. The category is ignored: a change
    // applies to all of them.
    if (!name)
        return locale.name.c_str();
    std::u16string_view wanted = name;
    wanted = wanted.substr(0, wanted.find(u'.'));
    if (wanted == u"C") {
        locale = {};
        return locale.name.c_str();
    }
    if (wanted.empty()) {
        locale = {RunTimeName(DataOf(Answers().userLocale)), u"user"};
        return locale.name.c_str();
    }
    // By English names ("German_Germany", "German") or by code ("de-DE").
    std::u16string_view language = wanted.substr(0, wanted.find(u'_'));
    // Without an underscore the country is empty, and the language alone decides.
    std::u16string_view country = wanted.substr(std::min(language.size() + 1, wanted.size()));
    auto matches = [&](const LocaleData& data) {
        return _wcsicmp(data.name.c_str(), std::u16string(wanted).c_str()) == 0 ||
               (data.language == language && (country.empty() || data.country == country));
    };
    // The user's own locale is tried before the table, so "German" on an Austrian system means
    // de-AT and not de-DE, which the table would give.
    if (matches(DataOf(Answers().userLocale))) {
        locale = {RunTimeName(DataOf(Answers().userLocale)), Answers().userLocale};
        return locale.name.c_str();
    }
    // Comparing English names needs each entry's data, so a name far down the table, or an unknown
    // one, loads the entries before it; they then stay in memory.
    for (const KnownLocale& known : KnownLocales) {
        if (matches(DataOf(known.name))) {
            locale = {RunTimeName(DataOf(known.name)), known.name};
            return locale.name.c_str();
        }
    }
    // An unknown name leaves the current locale as it was.
    return nullptr;
}
