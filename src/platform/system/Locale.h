/*
 * Declares the Windows-style questions about a country's habits and the constants that go into
 * them. A language id packs a main language and a variant into 16 bits, a locale id adds a sort
 * order above them, and the small helpers here build these numbers and take them apart. A caller
 * hands such a locale to GetLocaleInfoW with one LCTYPE, or to a formatting function with flags
 * and a picture, and gets text in its own buffer. _wsetlocale and FormatTime go another way, by
 * language name instead of number, and the choice has to be made before the formatting that relies
 * on it.
 */
#pragma once
// What the user's country writes: names of days and months, pictures of dates, times and numbers.

#include <string>

#include "platform/base/Types.h"
#include "platform/system/Time.h"

using LCTYPE = DWORD;

constexpr WORD LANG_NEUTRAL = 0x00;
constexpr WORD LANG_CHINESE = 0x04;
constexpr WORD LANG_GERMAN = 0x07;
constexpr WORD LANG_ENGLISH = 0x09;
constexpr WORD LANG_FRENCH = 0x0C;
constexpr WORD LANG_JAPANESE = 0x11;
constexpr WORD LANG_KOREAN = 0x12;
constexpr WORD LANG_RUSSIAN = 0x19;
constexpr WORD SUBLANG_NEUTRAL = 0x00;
constexpr WORD SUBLANG_DEFAULT = 0x01;
constexpr WORD SUBLANG_SYS_DEFAULT = 0x02;
constexpr WORD SUBLANG_ENGLISH_US = 0x01;
constexpr DWORD SORT_DEFAULT = 0;

// The main language takes the low 10 bits, the variant the 6 above: English (0x09) with variant
// 0x01 gives 0x0400 | 0x09 = 0x0409. Nothing is masked, so a language above 0x3FF would spill into
// the variant.
constexpr LANGID MAKELANGID(int language, int sublanguage)
{
    return LANGID(sublanguage << 10 | language);
}
constexpr WORD PRIMARYLANGID(DWORD language)
{
    return WORD(language & 0x3FF);
}
// Takes a whole locale id too, which is why the sort order is masked off first: 0x10409 gives 1,
// without the mask it would give 0x41.
constexpr WORD SUBLANGID(DWORD language)
{
    return WORD((language & 0xFFFF) >> 10);
}
// The sort order lies in the high word, so with SORT_DEFAULT the locale id is the same number as
// its language id.
constexpr LCID MAKELCID(DWORD language, DWORD sorting)
{
    return sorting << 16 | (language & 0xFFFF);
}
constexpr LANGID LANGIDFROMLCID(LCID locale)
{
    return LANGID(locale);
}

// The neutral language with SUBLANG_DEFAULT, 1 << 10; the system's is SUBLANG_SYS_DEFAULT, 2 <<
// 10. The two LCIDs below repeat these numbers with a sort order of 0.
constexpr LANGID LANG_USER_DEFAULT = 0x0400;
constexpr LANGID LANG_SYSTEM_DEFAULT = 0x0800;
constexpr LCID LOCALE_USER_DEFAULT = 0x0400;
constexpr LCID LOCALE_SYSTEM_DEFAULT = 0x0800;
constexpr LCID LOCALE_NEUTRAL = 0x0000;
constexpr LCID LOCALE_INVARIANT = 0x007F;

// This and the next are flags to be ored onto a type. The types themselves stay below 0x2000, so
// the bits can't meet.
constexpr LCTYPE LOCALE_NOUSEROVERRIDE = 0x80000000;
constexpr LCTYPE LOCALE_RETURN_NUMBER = 0x20000000;
constexpr LCTYPE LOCALE_ILANGUAGE = 0x0001;
constexpr LCTYPE LOCALE_SLANGUAGE = 0x0002;
constexpr LCTYPE LOCALE_SABBREVLANGNAME = 0x0003;
constexpr LCTYPE LOCALE_SNATIVELANGNAME = 0x0004;
constexpr LCTYPE LOCALE_SCOUNTRY = 0x0006;
constexpr LCTYPE LOCALE_SLIST = 0x000C;
constexpr LCTYPE LOCALE_IMEASURE = 0x000D;
constexpr LCTYPE LOCALE_SDECIMAL = 0x000E;
constexpr LCTYPE LOCALE_STHOUSAND = 0x000F;
constexpr LCTYPE LOCALE_SGROUPING = 0x0010;
constexpr LCTYPE LOCALE_IDIGITS = 0x0011;
constexpr LCTYPE LOCALE_ILZERO = 0x0012;
constexpr LCTYPE LOCALE_SCURRENCY = 0x0014;
constexpr LCTYPE LOCALE_SMONDECIMALSEP = 0x0016;
constexpr LCTYPE LOCALE_SMONTHOUSANDSEP = 0x0017;
constexpr LCTYPE LOCALE_ICURRDIGITS = 0x0019;
constexpr LCTYPE LOCALE_SDATE = 0x001D;
constexpr LCTYPE LOCALE_STIME = 0x001E;
constexpr LCTYPE LOCALE_SSHORTDATE = 0x001F;
constexpr LCTYPE LOCALE_SLONGDATE = 0x0020;
constexpr LCTYPE LOCALE_IDATE = 0x0021;
constexpr LCTYPE LOCALE_ILDATE = 0x0022;
constexpr LCTYPE LOCALE_ITIME = 0x0023;
constexpr LCTYPE LOCALE_ICENTURY = 0x0024;
constexpr LCTYPE LOCALE_ITLZERO = 0x0025;
constexpr LCTYPE LOCALE_IDAYLZERO = 0x0026;
constexpr LCTYPE LOCALE_IMONLZERO = 0x0027;
constexpr LCTYPE LOCALE_S1159 = 0x0028;
constexpr LCTYPE LOCALE_S2359 = 0x0029;
// The seven days lie in a row from Monday, while SYSTEMTIME counts from Sunday as 0. Add
// (wDayOfWeek + 6) % 7: Wednesday, 3, gives 2 and so 0x002C; Sunday gives 6 and so 0x0030. The
// short names follow in the same order.
constexpr LCTYPE LOCALE_SDAYNAME1 = 0x002A; // Monday
constexpr LCTYPE LOCALE_SDAYNAME7 = 0x0030;
constexpr LCTYPE LOCALE_SABBREVDAYNAME1 = 0x0031;
constexpr LCTYPE LOCALE_SABBREVDAYNAME7 = 0x0037;
// Months count from 1, so add wMonth - 1: March is 0x003A. A month of 13 would already land on the
// first short name.
constexpr LCTYPE LOCALE_SMONTHNAME1 = 0x0038;
constexpr LCTYPE LOCALE_SMONTHNAME12 = 0x0043;
constexpr LCTYPE LOCALE_SABBREVMONTHNAME1 = 0x0044;
constexpr LCTYPE LOCALE_SABBREVMONTHNAME12 = 0x004F;
constexpr LCTYPE LOCALE_SPOSITIVESIGN = 0x0050;
constexpr LCTYPE LOCALE_SNEGATIVESIGN = 0x0051;
constexpr LCTYPE LOCALE_SISO639LANGNAME = 0x0059;
constexpr LCTYPE LOCALE_SISO3166CTRYNAME = 0x005A;
constexpr LCTYPE LOCALE_SNAME = 0x005C;
constexpr LCTYPE LOCALE_SENGLANGUAGE = 0x1001;
constexpr LCTYPE LOCALE_SENGCOUNTRY = 0x1002;
constexpr LCTYPE LOCALE_STIMEFORMAT = 0x1003;
constexpr LCTYPE LOCALE_IDEFAULTANSICODEPAGE = 0x1004;
constexpr LCTYPE LOCALE_ITIMEMARKPOSN = 0x1005;
constexpr LCTYPE LOCALE_SYEARMONTH = 0x1006;
constexpr LCTYPE LOCALE_IFIRSTDAYOFWEEK = 0x100C; // 0 is Monday
constexpr LCTYPE LOCALE_IFIRSTWEEKOFYEAR = 0x100D;
constexpr LCTYPE LOCALE_INEGNUMBER = 0x1010;

// Date and time flags share their bits: DATE_LONGDATE and TIME_NOSECONDS are both 0x02. Each set
// suits its own function only.
constexpr DWORD DATE_SHORTDATE = 0x01;
constexpr DWORD DATE_LONGDATE = 0x02;
constexpr DWORD DATE_YEARMONTH = 0x08;
constexpr DWORD TIME_NOMINUTESORSECONDS = 0x01;
constexpr DWORD TIME_NOSECONDS = 0x02;
constexpr DWORD TIME_NOTIMEMARKER = 0x04;
constexpr DWORD TIME_FORCE24HOURFORMAT = 0x08;

struct NUMBERFMT {
    UINT NumDigits;
    UINT LeadingZero;
    UINT Grouping;
    // Both separators are bare pointers, so their texts must stay alive as long as the format is
    // in use.
    LPWSTR lpDecimalSep;
    LPWSTR lpThousandSep;
    UINT NegativeOrder;
};
using NUMBERFMTW = NUMBERFMT;

int GetLocaleInfoW(LCID locale, LCTYPE type, LPWSTR text, int length);
int GetDateFormatW(LCID locale, DWORD flags, const SYSTEMTIME* date, LPCWSTR picture, LPWSTR text, int length);
int GetTimeFormatW(LCID locale, DWORD flags, const SYSTEMTIME* time, LPCWSTR picture, LPWSTR text, int length);
int GetNumberFormatW(LCID locale, DWORD flags, LPCWSTR number, const NUMBERFMT* format, LPWSTR text, int length);

LCID GetUserDefaultLCID();
LCID GetSystemDefaultLCID();
LANGID GetUserDefaultLangID();
LANGID GetSystemDefaultLangID();
LANGID GetUserDefaultUILanguage();
LCID GetThreadLocale();
UINT GetACP();

// Chooses the language of day and month names in CTime and COleDateTime pictures: u"English_United States",
// u"de-DE", u"" for the user's own, u"C". Answers the name in force, null for one it doesn't know.
const WCHAR* _wsetlocale(int category, const WCHAR* name);

namespace platform
{

// Writes a date and time by strftime's letters, with the names that _wsetlocale chose.
std::u16string FormatTime(LPCWSTR format, const SYSTEMTIME& time);

}
