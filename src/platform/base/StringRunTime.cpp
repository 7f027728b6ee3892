/*
 * Supplies the string functions of the C run time and the Windows interface for UTF-16 text:
 * comparing, copying, searching, classifying, changing case and converting numbers. Character
 * tests and case mapping share one Unicode locale, made on first use, and look at one 16-bit unit
 * at a time, so surrogate pairs are not combined. Plain comparisons run through Order, which goes
 * by unit values, while lstrcmpW, lstrcmpiW and the coll functions ask the host's collation.
 * Integers are parsed by ReadInteger, whose callers decide what an overflow means, and reals by
 * ReadDouble, for narrow and wide text alike.
 */
#include <algorithm>
#include <charconv>
#include <clocale>
#include <cmath>
#include <limits>
#include <locale.h>

#include "platform/base/String.h"
#include "platform/host/Collation.h"

namespace
{

using View = std::u16string_view;

// Its character tables are Unicode's; the locale of the process may be "C", which knows only ASCII.
locale_t Unicode()
{
    // Made on the first call and kept until the process ends, so the tests and mappings can ask
    // for it each time at no cost.
    static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return locale;
}

template <int (*Test)(wint_t, locale_t)>
int Is(char16_t character)
{
    // The mask singles out the surrogates 0xD800 to 0xDFFF: 0xDC00 & 0xF800 is 0xD800. Half a pair
    // is no character, so no test holds for it.
    return (character & 0xF800) != 0xD800 && Test(character, Unicode());
}

char16_t Mapped(char16_t character, wint_t (*map)(wint_t, locale_t))
{
    wint_t mapped = map(character, Unicode());
    // A result beyond 0xFFFF doesn't fit into one unit; the character then stays as it was.
    return mapped <= 0xFFFF ? char16_t(mapped) : character;
}

inline char16_t Lower(char16_t character)
{
    // ASCII is settled without the locale: 'A' is 0x41, and 0x41 + 32 gives 0x61, 'a'.
    if (character >= 0x80)
        return Mapped(character, towlower_l);
    return character >= u'A' && character <= u'Z' ? character + 32 : character;
}

// Compares at most count units and gives -1, 0 or 1; callers without a limit pass SIZE_MAX. When
// case is ignored, units are compared in lower case, which matters for the order: '_' (0x5F) comes
// before 'A', since that counts as 'a' (0x61).
int Order(const char16_t* a, const char16_t* b, size_t count, bool ignoreCase)
{
    for (; count; --count, ++a, ++b) {
        char16_t x = *a, y = *b;
        if (x != y && ignoreCase) {
            x = Lower(x);
            y = Lower(y);
        }
        if (x != y)
            return x < y ? -1 : 1;
        // Both units are equal here, so one test finds the end of both texts. Going on would read
        // past the terminators.
        if (!x)
            break;
    }
    return 0;
}

// Null becomes an empty view, because building a view from a null pointer would read through it.
// The functions that use View(text) directly need a real text.
View Text(const char16_t* text)
{
    return text ? View(text) : View();
}

// Reads as the C run time does: blanks, a sign, digits. More digits than fit wrap around.
template <class Char>
ULONGLONG ReadInteger(const Char* text, const Char** end, int base, bool* negative, bool* overflow)
{
    const Char* next = text;
    // Codes 9 to 13 are tab, line feed, vertical tab, form feed and carriage return. Other Unicode
    // blanks aren't skipped, so a number after one isn't found.
    while (*next == ' ' || (*next >= 9 && *next <= 13))
        ++next;
    *negative = *next == '-';
    if (*next == '-' || *next == '+')
        ++next;
    auto digit = [](Char c) {
        // Letters go on after the digits, from 10 for a to 35 for z in either case. Anything else
        // gives 99, more than a base up to 36, and so ends the number.
        int value = c >= '0' && c <= '9'   ? c - '0'
                    : c >= 'a' && c <= 'z' ? c - 'a' + 10
                    : c >= 'A' && c <= 'Z' ? c - 'A' + 10
                                           : 99;
        return value;
    };
    // The prefix is skipped only if a hexadecimal digit follows. In "0xg" the number is the 0
    // alone, and the end points at the x. The tests run from left to right, so nothing behind a
    // terminator is read.
    if ((base == 0 || base == 16) && next[0] == '0' && (next[1] | 32) == 'x' && digit(next[2]) < 16) {
        next += 2;
        base = 16;
    } else if (base == 0) {
        // The leading 0 isn't skipped: it is a digit itself, so "0" still counts as a number.
        // "010" gives 8.
        base = next[0] == '0' ? 8 : 10;
    }
    ULONGLONG value = 0;
    *overflow = false;
    const Char* first = next;
    // Overflow is tested before the multiplication, while value is still exact. In base 10,
    // 1844674407370955161 can take a 5 more but not a 6. The loop runs on after an overflow, so
    // that the end lies behind the last digit.
    for (; digit(*next) < base; ++next) {
        *overflow |= value > (std::numeric_limits<ULONGLONG>::max() - digit(*next)) / base;
        value = value * base + digit(*next);
    }
    // Without a digit the end goes back to the very start, before blanks and sign, which tells the
    // caller that nothing was read.
    if (end)
        *end = next == first ? text : next;
    return value;
}

// Gathers the number as narrow ASCII in digits, so that one conversion serves both kinds of text.
// The sign is kept apart until the end. Hexadecimal forms and words such as inf aren't read:
// "0x10" gives 0 and ends at the x.
template <class Char>
double ReadDouble(const Char* text, const Char** end)
{
    const Char* next = text;
    while (*next == ' ' || (*next >= 9 && *next <= 13))
        ++next;
    bool negative = *next == '-';
    if (*next == '-' || *next == '+')
        ++next;
    std::string digits;
    auto takeDigits = [&] {
        size_t before = digits.size();
        for (; *next >= '0' && *next <= '9'; ++next)
            digits += char(*next);
        return digits.size() > before;
    };
    bool any = takeDigits();
    // Digits may be missing on one side of the point but not on both: "5." and ".5" are numbers,
    // "." isn't.
    if (*next == '.') {
        digits += '.';
        ++next;
        any |= takeDigits();
    }
    if (end)
        *end = any ? next : text;
    if (!any)
        return 0;
    // An exponent counts only if it has digits. For "2em" the text is cut back to "2" and the end
    // stays at the e.
    if (*next == 'e' || *next == 'E') {
        const Char* mark = next++;
        size_t before = digits.size();
        digits += 'e';
        if (*next == '-' || *next == '+')
            digits += char(*next++);
        if (!takeDigits())
            digits.resize(before);
        else
            mark = next;
        if (end)
            *end = mark;
    }
    if (digits[0] == '.')
        digits.insert(0, 1, '0');
    double value = 0;
    // from_chars leaves value alone when the result is out of range. strtod_l then tells the cases
    // apart: "1e400" becomes infinity, "1e-400" becomes 0.
    if (std::from_chars(digits.data(), digits.data() + digits.size(), value).ec == std::errc::result_out_of_range) {
        // Too large or too small: the digits alone don't tell, 0.000...1e400 may be either.
        value = strtod_l(digits.c_str(), nullptr, Unicode());
    }
    // Negating the finished value also keeps the sign of "-0".
    return negative ? -value : value;
}

}

namespace platform
{

double ReadReal(const char* text, const char** end)
{
    return ReadDouble(text, end);
}

double ReadReal(const char16_t* text, const char16_t** end)
{
    return ReadDouble(text, end);
}

}

// Null has the length 0 here, whereas wcslen needs a text.
int lstrlenW(LPCWSTR text)
{
    return int(Text(text).size());
}

// The host's collation sets the order, not the unit values as in wcscmp. Null compares like an
// empty text.
int lstrcmpW(LPCWSTR first, LPCWSTR second)
{
    return platform::host::Collate(Text(first), Text(second), false);
}

int lstrcmpiW(LPCWSTR first, LPCWSTR second)
{
    return platform::host::Collate(Text(first), Text(second), true);
}

LPWSTR lstrcpyW(LPWSTR target, LPCWSTR text)
{
    return target && text ? wcscpy(target, text) : nullptr;
}

LPWSTR lstrcpynW(LPWSTR target, LPCWSTR text, int size)
{
    if (!target || !text || size <= 0)
        return nullptr;
    // The size includes the terminator, so at most size - 1 units are looked at and copied. With
    // size 4, "abcdef" becomes "abc"; with size 1 only the zero is written.
    size_t length = wcsnlen(text, size_t(size) - 1);
    std::copy_n(text, length, target);
    target[length] = 0;
    return target;
}

LPWSTR lstrcatW(LPWSTR target, LPCWSTR text)
{
    return target && text ? wcscat(target, text) : nullptr;
}

size_t wcslen(const char16_t* text)
{
    return std::char_traits<char16_t>::length(text);
}

size_t wcsnlen(const char16_t* text, size_t most)
{
    // Without a terminator among the first units, find returns text + most, and the result is most
    // itself. Nothing behind that is read.
    return size_t(std::find(text, text + most, u'\0') - text);
}

int wcscmp(const char16_t* first, const char16_t* second)
{
    return Order(first, second, SIZE_MAX, false);
}

int wcsncmp(const char16_t* first, const char16_t* second, size_t count)
{
    return Order(first, second, count, false);
}

int wcscoll(const char16_t* first, const char16_t* second)
{
    return lstrcmpW(first, second);
}

int _wcsicmp(const char16_t* first, const char16_t* second)
{
    return Order(first, second, SIZE_MAX, true);
}

int _wcsnicmp(const char16_t* first, const char16_t* second, size_t count)
{
    return Order(first, second, count, true);
}

int _wcsicoll(const char16_t* first, const char16_t* second)
{
    return lstrcmpiW(first, second);
}

char16_t* wcscpy(char16_t* target, const char16_t* text)
{
    // The + 1 takes the terminator along. move allows source and target to overlap, so a text can
    // be shifted within its own buffer.
    std::char_traits<char16_t>::move(target, text, wcslen(text) + 1);
    return target;
}

// Fills what is left of count with zeros. A text of count units or more leaves no terminator:
// "abcd" with count 3 writes just "abc".
char16_t* wcsncpy(char16_t* target, const char16_t* text, size_t count)
{
    size_t length = wcsnlen(text, count);
    std::fill(std::copy_n(text, length, target), target + count, u'\0');
    return target;
}

// The target needs room for both texts and one terminator, as no size is passed.
char16_t* wcscat(char16_t* target, const char16_t* text)
{
    wcscpy(target + wcslen(target), text);
    return target;
}

// The copy comes from malloc, so its owner must release it with free. The result is null for a
// null text or when memory runs out.
char16_t* _wcsdup(const char16_t* text)
{
    auto copy = text ? static_cast<char16_t*>(std::malloc((wcslen(text) + 1) * sizeof(char16_t))) : nullptr;
    return copy ? wcscpy(copy, text) : nullptr;
}

const char16_t* wcschr(const char16_t* text, char16_t character)
{
    // The + 1 puts the terminator into the search, so that looking for 0 finds the end of the
    // text. wcsrchr does the same.
    return std::char_traits<char16_t>::find(text, wcslen(text) + 1, character);
}

const char16_t* wcsrchr(const char16_t* text, char16_t character)
{
    size_t found = View(text, wcslen(text) + 1).rfind(character);
    return found == View::npos ? nullptr : text + found;
}

// An empty part is found at 0, which returns text itself.
const char16_t* wcsstr(const char16_t* text, const char16_t* part)
{
    size_t found = View(text).find(part);
    return found == View::npos ? nullptr : text + found;
}

const char16_t* wcspbrk(const char16_t* text, const char16_t* characters)
{
    size_t found = View(text).find_first_of(characters);
    return found == View::npos ? nullptr : text + found;
}

size_t wcsspn(const char16_t* text, const char16_t* characters)
{
    // When all units match, the search gives npos, the largest size_t, and the minimum turns that
    // into the length. For "aab" the characters "ab" give 3 and "a" gives 2.
    return std::min(View(text).find_first_not_of(characters), wcslen(text));
}

size_t wcscspn(const char16_t* text, const char16_t* characters)
{
    return std::min(View(text).find_first_of(characters), wcslen(text));
}

int _stricmp(const char* first, const char* second)
{
    return _strnicmp(first, second, SIZE_MAX);
}

// Only ASCII letters are lowered; other bytes must match exactly. The result is the difference of
// the values, not just its sign: "a" against "C" gives 97 - 99 = -2.
int _strnicmp(const char* first, const char* second, size_t count)
{
    auto lower = [](unsigned char c) { return c >= 'A' && c <= 'Z' ? c + 32 : int(c); };
    for (; count; --count, ++first, ++second) {
        int difference = lower(*first) - lower(*second);
        if (difference || !*first)
            return difference;
    }
    return 0;
}

int iswalpha(char16_t character)
{
    return Is<iswalpha_l>(character);
}

int iswdigit(char16_t character)
{
    return character >= u'0' && character <= u'9';
}

int iswalnum(char16_t character)
{
    return Is<iswalnum_l>(character);
}

int iswspace(char16_t character)
{
    // The C library leaves out the blanks that don't break a line.
    return character == u'\x85' || character == u'\xA0' || character == u'\x202F' || Is<iswspace_l>(character);
}

int iswpunct(char16_t character)
{
    return Is<iswpunct_l>(character);
}

int iswupper(char16_t character)
{
    return Is<iswupper_l>(character);
}

int iswlower(char16_t character)
{
    return Is<iswlower_l>(character);
}

// Half a surrogate pair counts as printable, contrary to Is. Otherwise characters beyond 16 bits
// would look unprintable to those who test unit by unit.
int iswprint(char16_t character)
{
    return (character & 0xF800) == 0xD800 || Is<iswprint_l>(character);
}

char16_t towupper(char16_t character)
{
    if (character < 0x80)
        return character >= u'a' && character <= u'z' ? character - 32 : character;
    return Mapped(character, towupper_l);
}

char16_t towlower(char16_t character)
{
    return Lower(character);
}

char16_t* _wcsupr(char16_t* text)
{
    CharUpperBuffW(text, DWORD(wcslen(text)));
    return text;
}

char16_t* _wcslwr(char16_t* text)
{
    CharLowerBuffW(text, DWORD(wcslen(text)));
    return text;
}

LPWSTR CharUpperW(LPWSTR text)
{
    // A value up to 0xFFFF is a single character carried in the pointer and is returned the same
    // way: 0x61 gives 0x41. Null falls under this too and comes back as null.
    if (IS_INTRESOURCE(text))
        return MAKEINTRESOURCEW(towupper(char16_t(UINT_PTR(text))));
    return _wcsupr(text);
}

LPWSTR CharLowerW(LPWSTR text)
{
    if (IS_INTRESOURCE(text))
        return MAKEINTRESOURCEW(towlower(char16_t(UINT_PTR(text))));
    return _wcslwr(text);
}

// Goes by length alone: a zero among the units doesn't stop it, and text needs no terminator.
DWORD CharUpperBuffW(LPWSTR text, DWORD length)
{
    std::transform(text, text + length, text, [](char16_t c) { return towupper(c); });
    return length;
}

DWORD CharLowerBuffW(LPWSTR text, DWORD length)
{
    std::transform(text, text + length, text, [](char16_t c) { return towlower(c); });
    return length;
}

BOOL IsCharAlphaW(WCHAR character)
{
    return iswalpha(character) && !iswdigit(character);
}

BOOL IsCharAlphaNumericW(WCHAR character)
{
    return iswalnum(character) != 0;
}

BOOL IsCharUpperW(WCHAR character)
{
    return iswupper(character) != 0;
}

BOOL IsCharLowerW(WCHAR character)
{
    return iswlower(character) != 0;
}

LONG wcstol(const char16_t* text, char16_t** end, int base)
{
    LONGLONG value = _wcstoi64(text, end, base);
    // Values outside 32 bits end at the nearest limit: "3000000000" gives 2147483647. What is
    // beyond 64 bits has already been limited in the same direction by _wcstoi64.
    return LONG(std::clamp<LONGLONG>(value, INT32_MIN, INT32_MAX));
}

// A minus sign wraps around instead of failing: "-1" gives 4294967295. Digits worth more than
// UINT32_MAX give UINT32_MAX with either sign.
ULONG wcstoul(const char16_t* text, char16_t** end, int base)
{
    bool negative, overflow;
    ULONGLONG value = ReadInteger(text, const_cast<const char16_t**>(end), base, &negative, &overflow);
    if (overflow || value > UINT32_MAX)
        return UINT32_MAX;
    return ULONG(negative ? -value : value);
}

LONGLONG _wcstoi64(const char16_t* text, char16_t** end, int base)
{
    bool negative, overflow;
    ULONGLONG value = ReadInteger(text, const_cast<const char16_t**>(end), base, &negative, &overflow);
    // The negative side reaches one further: 9223372036854775808 fits only with a minus sign,
    // hence the added negative.
    if (overflow || value > ULONGLONG(INT64_MAX) + negative)
        return negative ? INT64_MIN : INT64_MAX;
    return LONGLONG(negative ? -value : value);
}

double wcstod(const char16_t* text, char16_t** end)
{
    return platform::ReadReal(text, const_cast<const char16_t**>(end));
}

// Keeps the low 32 bits where wcstol would stop at the limit: "4294967297" gives 1.
int _wtoi(const char16_t* text)
{
    return int(_wtoi64(text));
}

LONG _wtol(const char16_t* text)
{
    return LONG(_wtoi64(text));
}

// Pays no heed to overflow, so digits beyond 64 bits wrap around. Null gives 0.
LONGLONG _wtoi64(const char16_t* text)
{
    if (!text)
        return 0;
    bool negative, overflow;
    ULONGLONG value = ReadInteger(text, static_cast<const char16_t**>(nullptr), 10, &negative, &overflow);
    return LONGLONG(negative ? -value : value);
}

double _wtof(const char16_t* text)
{
    return text ? platform::ReadReal(text) : 0;
}

// Base 2 needs the most room, 32 digits and the terminator. -1 gives "-1" in base 10 but
// "ffffffff" in base 16, where the bits are written as an unsigned number.
char16_t* _itow(int value, char16_t* text, int base)
{
    char digits[34];
    // Only the decimal form has a sign.
    auto end = base == 10 ? std::to_chars(digits, std::end(digits), value, base).ptr
                          : std::to_chars(digits, std::end(digits), unsigned(value), base).ptr;
    *std::copy(digits, end, text) = 0;
    return text;
}

// Cuts at the last slash and at the last dot behind it: "a/b.c/d.txt" gives "a/b.c/", "d" and
// ".txt". Slash and dot stay with their parts, so the three joined give the path again. A null
// target is skipped.
void _wsplitpath(const char16_t* path, char16_t* drive, char16_t* folder, char16_t* name, char16_t* extension)
{
    View all(path);
    // Without a slash rfind gives npos, the largest size_t, and adding 1 wraps it to 0.
    size_t nameStart = all.rfind(u'/') + 1; // 0 without a folder
    size_t dot = all.rfind(u'.');
    // A dot in a folder's name starts no extension: in "a.b/c" the dot is at 1 and the name starts
    // at 4, so the extension is empty.
    if (dot == View::npos || dot < nameStart)
        dot = all.size();
    View parts[] = {all.substr(0, nameStart), all.substr(nameStart, dot - nameStart), all.substr(dot)};
    // One part that doesn't fit with its terminator empties all three, so that nobody goes on with
    // a shortened path.
    if (parts[0].size() >= _MAX_DIR || parts[1].size() >= _MAX_FNAME || parts[2].size() >= _MAX_EXT)
        std::fill(std::begin(parts), std::end(parts), View());
    auto store = [](char16_t* target, View part) {
        if (target)
            *std::copy(part.begin(), part.end(), target) = 0;
    };
    // Paths have no drive here; its buffer still gets a terminator.
    store(drive, {});
    store(folder, parts[0]);
    store(name, parts[1]);
    store(extension, parts[2]);
}

void _wmakepath(char16_t* path, const char16_t* drive, const char16_t* folder, const char16_t* name,
                const char16_t* extension)
{
    // Slash and dot are added only where they are missing: "a", "b" and "txt" give "a/b.txt", as
    // do "a/", "b" and ".txt". The drive isn't used.
    std::u16string result(Text(folder));
    if (!result.empty() && result.back() != u'/')
        result += u'/';
    result += Text(name);
    // The first test also covers a null extension, before its first unit is read.
    if (!Text(extension).empty() && extension[0] != u'.')
        result += u'.';
    result += Text(extension);
    // A path that leaves no room for the terminator within _MAX_PATH becomes empty instead of
    // being cut.
    if (result.size() >= _MAX_PATH)
        result.clear();
    *std::copy(result.begin(), result.end(), path) = 0;
}
