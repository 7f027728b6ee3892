/*
 * Converts a VARIANT from one kind to another and reads numbers and dates as people of a locale
 * write them. VariantChangeTypeEx takes its own copy of the source, and Converter reads it either
 * as a double or as decimal digits with an exponent, then writes the wanted kind. Keeping digits
 * apart from doubles lets 64-bit integers, currencies and decimals pass without binary rounding.
 * Text goes through Parse or ParseDate, which ask the locale for its signs, names and order. The
 * functions in platform use the same rules for text that needs no VARIANT.
 */
#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <vector>

#include "platform/com/Variant.h"
#include "platform/com/WrittenNumber.h"
#include "platform/system/DateTime.h"
#include "platform/system/Locale.h"
#include "platform/system/RunTimeLocale.h"

namespace
{

using Wide = unsigned __int128;

constexpr int MostScale = 28;
// The largest 96-bit number, 79228162514264337593543950335. It has 29 digits, but not every number
// of 29 digits fits.
constexpr Wide MostDecimal = (Wide(1) << 96) - 1;
constexpr int DoubleDigits = 15;
constexpr int FloatDigits = 7;

// An empty thousand or currency sign means the locale gave none; the decimal sign is never empty.
struct Signs {
    std::u16string decimal, thousand, currency;
};

Signs SignsOf(LCID locale, USHORT flags)
{
    LCTYPE option = flags & VARIANT_NOUSEROVERRIDE ? LOCALE_NOUSEROVERRIDE : 0;
    auto ask = [&](LCTYPE type) {
        WCHAR text[16];
        // The length counts the closing zero, so 1 is an empty sign and 0 a failed call. Both end
        // as an empty string.
        int length = GetLocaleInfoW(locale, type | option, text, std::size(text));
        return length > 1 ? std::u16string(text, length - 1) : std::u16string();
    };
    Signs signs{ask(LOCALE_SDECIMAL), ask(LOCALE_STHOUSAND), ask(LOCALE_SCURRENCY)};
    if (signs.decimal.empty())
        signs.decimal += u'.';
    return signs;
}

// A number as it was written: digits times a power of ten.
struct Written {
    std::string digits; // without leading zeros; empty for 0
    // Digits "12345" with exponent -2 are 123.45, and "15" with exponent 2 are 1500.
    int exponent = 0;
    bool negative = false;
};

// The same as DECIMAL and CY can hold it.
struct Exact {
    // The value is digits divided by ten to the power of scale: 12345 with scale 2 is 123.45.
    Wide digits = 0;
    int scale = 0;
    bool negative = false;
};

// Exponents of 0 and below give 1. The largest power that fits 128 bits is 38, and callers must
// keep to it.
Wide PowerOfTen(int exponent)
{
    Wide power = 1;
    while (exponent-- > 0)
        power *= 10;
    return power;
}

// Halves go to the even neighbour.
Wide DividedByPower(Wide digits, int exponent)
{
    // The largest 128-bit number is about 3.4e38, so a divisor of 1e39 or more leaves less than a
    // half, which rounds to 0.
    if (exponent > 38)
        return 0;
    Wide divisor = PowerOfTen(exponent), result = digits / divisor, rest = digits % divisor;
    // By ten, 25 gives 2 with rest 5, a tie, and 2 is even and stays. 35 gives 3 with rest 5, and
    // the odd 3 goes up to 4.
    if (rest > divisor - rest || (rest == divisor - rest && (result & 1)))
        ++result;
    return result;
}

// Gives an empty string for 0, which is how Written keeps a zero.
std::string DigitsOf(Wide number)
{
    std::string digits;
    for (; number; number /= 10)
        digits.insert(0, 1, char('0' + int(number % 10)));
    return digits;
}

// Rounds to the significant digits that the type can promise, so 0.1 + 0.2 comes out as 3 with
// exponent -1 and not with a stray 4 at the end. The value must be finite, since an infinity has
// no digits to take apart.
Written FromDouble(double value, int significant)
{
    char buffer[40];
    auto end = std::to_chars(buffer, std::end(buffer), std::abs(value), std::chars_format::scientific, significant - 1);
    std::string_view text(buffer, end.ptr - buffer);
    size_t mark = text.find('e');
    Written written;
    written.negative = std::signbit(value);
    for (char c : text.substr(0, mark)) {
        if (c != '.')
            written.digits += c;
    }
    // The text has one digit in front of the point, the digits here are a whole number. For 7.5
    // and 15 digits they are 75 and thirteen zeros with exponent 0 - 14; without the zeros that is
    // "75" and -1. A zero loses all its digits.
    written.exponent = std::atoi(std::string(text.substr(mark + 1)).c_str()) - (significant - 1);
    while (!written.digits.empty() && written.digits.back() == '0') {
        written.digits.pop_back();
        ++written.exponent;
    }
    return written;
}

// Fits the digits into 96 bits with a scale from 0 to 28. Decimals that don't fit are rounded
// away, but false comes back when the whole part is too large.
bool ToExact(const Written& written, Exact& exact)
{
    // 36 digits always fit 128 bits, and a DECIMAL holds at most 29. Digits cut off here are made
    // up for in the exponent.
    constexpr size_t Enough = 36;
    std::string digits = written.digits.substr(0, Enough);
    int exponent = written.exponent + int(written.digits.size() - digits.size());
    exact = {0, 0, written.negative && !digits.empty()};
    for (char c : digits)
        exact.digits = exact.digits * 10 + unsigned(c - '0');
    if (!exact.digits)
        return true;
    if (exponent > 0) {
        // More than 29 digits can't fit, and stopping here keeps the product inside 128 bits. With
        // exactly 29 the last line decides: 5e28 passes, 9e28 doesn't.
        if (int(digits.size()) + exponent > 29)
            return false;
        exact.digits *= PowerOfTen(exponent);
        exponent = 0;
    }
    exact.scale = -exponent;
    // What has too many digits loses the last ones, once.
    int drop = std::max(0, exact.scale - MostScale);
    // Each try divides the original digits again. Rounding step by step would go wrong: 2451
    // without its last two digits is 25, but by way of 245 it would become 24. When no decimals
    // are left to drop, the number is too large.
    while (drop < exact.scale && drop < 38 && DividedByPower(exact.digits, drop) > MostDecimal)
        ++drop;
    exact.digits = DividedByPower(exact.digits, drop);
    exact.scale -= drop;
    return exact.digits <= MostDecimal;
}

double ToDouble(const Written& written)
{
    if (written.digits.empty())
        return 0;
    std::string text = written.digits + 'e' + std::to_string(written.exponent);
    double value = 0;
    // The same error stands for too large and too small, and the place of the point tells them
    // apart. For 1e400 it is 1 + 400, which gives infinity; for 1e-400 it is negative, which gives
    // 0.
    if (std::from_chars(text.data(), text.data() + text.size(), value).ec == std::errc::result_out_of_range)
        value = int(written.digits.size()) + written.exponent > 0 ? HUGE_VAL : 0;
    return written.negative ? -value : value;
}

// A single point that parts no thousands, as in 7.5 where 7,5 is usual, begins the decimals: calculators and number
// pads write it.
bool FixPoint(std::u16string& text, const Signs& signs)
{
    // The sign that could be a misplaced decimal point: the locale's own thousands sign if that is
    // a comma or a point, else a point.
    const char16_t other = signs.thousand == u"," || signs.thousand == u"." ? signs.thousand[0] : u'.';
    const auto find = [&](size_t from) {
        size_t at = text.find(other, from);
        while (at != text.npos && at > 0 && iswalpha(text[at - 1])) // "kr."
            at = text.find(other, at + 1);
        return at;
    };
    const size_t at = find(0);
    // Nothing to mend if the sign is missing, the true decimal sign is there too, or the groups
    // are right. With a point for thousands, 1.234 stays as it is, while 7.5 goes on and becomes
    // 7,5.
    if (at == text.npos || text.find(signs.decimal) != text.npos ||
        (signs.thousand[0] == other && platform::PartsThousands(text, other)))
        return true;
    // A second one makes it neither groups nor decimals, as in 1.2.3.
    if (find(at + 1) != text.npos)
        return false;
    text.replace(at, 1, signs.decimal);
    return true;
}

// Reads a number as people of the locale write it: blanks, a currency sign, digits in groups, a sign in front or
// behind, parentheses for negative numbers.
bool Parse(std::u16string_view given, const Signs& signs, Written& written)
{
    // Spreadsheets keep groups together with blanks that don't break.
    std::u16string plain(given);
    std::ranges::replace_if(
        plain, [](char16_t c) { return c == 0x00A0 || c == 0x202F; }, u' ');
    std::ranges::replace(plain, char16_t(0x2212), u'-'); // web pages have the mathematical minus
    if (!FixPoint(plain, signs))
        return false;
    // With decimals there is no doubt about the other signs: who takes the 3 out of 1,234.50 leaves 1,24.50.
    const bool isParted = plain.find(signs.decimal) != plain.npos ||
                          (!signs.thousand.empty() && platform::PartsThousands(plain, signs.thousand[0]));
    // Looks into plain, which mustn't change from here on.
    std::u16string_view text = plain;
    // Once closed is set, no digit, point or exponent may follow, only blanks and the signs
    // allowed behind a number. That is why "1 2" is refused rather than read as 12.
    bool point = false, any = false, parentheses = false, sign = false, currency = false, closed = false;
    auto take = [&text](const std::u16string& part) {
        bool found = !part.empty() && text.starts_with(part);
        if (found)
            text.remove_prefix(part.size());
        return found;
    };
    while (!text.empty()) {
        char16_t c = text[0];
        if (c >= u'0' && c <= u'9' && !closed) {
            any = true;
            // Digits behind the point lower the exponent by one each, even zeros that aren't kept:
            // 0.05 becomes "5" with exponent -2.
            written.exponent -= point;
            if (c != u'0' || !written.digits.empty())
                written.digits += char(c);
            text.remove_prefix(1);
        } else if (!closed && !point && take(signs.decimal)) {
            point = true;
        } else if (isParted && !closed && any && !point && take(signs.thousand)) {
        } else if (!currency && take(signs.currency)) {
            // One currency sign is allowed, in front or behind. Behind digits it ends the number.
            currency = true;
            closed = any;
        } else if (iswspace(c)) {
            closed = any || point;
            text.remove_prefix(1);
        } else if ((c == u'-' || c == u'+') && !sign && !parentheses) {
            sign = true;
            written.negative = c == u'-';
            closed = any;
            text.remove_prefix(1);
        } else if (c == u'(' && !any && !sign && !parentheses) {
            // Left set until the closing one is found, so the last line can refuse "(5".
            parentheses = written.negative = true;
            text.remove_prefix(1);
        } else if (c == u')' && any && parentheses) {
            parentheses = false;
            closed = true;
            text.remove_prefix(1);
        } else if ((c == u'e' || c == u'E') && any && !closed) {
            size_t next = 1;
            bool negative = next < text.size() && text[next] == u'-';
            if (next < text.size() && (text[next] == u'-' || text[next] == u'+'))
                ++next;
            int exponent = 0;
            size_t first = next;
            // The limit keeps a long row of digits from overflowing the int, and 100000 is far
            // beyond what a double can hold. In 1.5e3 the exponent is -1 + 3, so "15" stands for
            // 1500.
            for (; next < text.size() && iswdigit(text[next]); ++next)
                exponent = std::min(exponent * 10 + (text[next] - u'0'), 100000);
            if (next == first)
                return false;
            written.exponent += negative ? -exponent : exponent;
            text.remove_prefix(next);
            closed = true;
        } else {
            return false;
        }
    }
    return any && !parentheses;
}

// Whether a date of this locale has the word in the place of a picture, such as "MMMM" for the month's name.
bool IsWritten(std::u16string_view word, LCID locale, const SYSTEMTIME& day, std::u16string_view picture)
{
    WCHAR text[80]{};
    GetDateFormatW(locale, 0, &day, std::u16string(picture).c_str(), text, int(std::size(text)));
    std::u16string_view written = text;
    // Leaves the bare name: "1 May" from the picture "d MMMM" becomes "May". Dots behind it go as
    // well, because ParseDate ends a word before a dot.
    written.remove_prefix(std::min(written.find_first_not_of(u"0123456789. "), written.size()));
    written = written.substr(0, written.find_last_not_of(u'.') + 1);
    auto lower = [](char16_t c) { return char16_t(std::towlower(c)); };
    return std::ranges::equal(word, written, {}, lower, lower);
}

// The month of this name, 0 for a word that a date only decorates (a weekday, "de"), -1 for any other.
int MonthOf(std::u16string_view word, LCID locale)
{
    constexpr std::u16string_view Pictures[] = {u"MMMM", u"MMM", u"d MMMM"}; // some change beside a number
    for (WORD month = 1; month <= 12; ++month) {
        SYSTEMTIME first{2024, month, 0, 1};
        for (std::u16string_view picture : Pictures)
            if (IsWritten(word, locale, first, picture))
                return month;
    }
    for (WORD day = 1; day <= 7; ++day) {
        // 1 January 2024 was a Monday, so days 1 to 7 give each weekday once, and day % 7 is its
        // number with Sunday as 0.
        SYSTEMTIME each{2024, 1, WORD(day % 7), day};
        if (IsWritten(word, locale, each, u"dddd") || IsWritten(word, locale, each, u"ddd"))
            return 0;
    }
    WCHAR picture[80]{};
    // Words such as "de" stand in the locale's own long picture. Any part of that picture counts,
    // in the same case.
    GetLocaleInfoW(locale, LOCALE_SLONGDATE, picture, int(std::size(picture)));
    return std::u16string_view(picture).find(word) == std::u16string_view::npos ? -1 : 0;
}

// How many digits were written matters as much as the value: 005 is a year, 5 isn't.
struct Figure {
    int value, digits;
    bool IsYear() const { return digits > 2 || value > 31; }
};

// Puts the figures of a date in their places. Without a year it is this one, without a day the month's first.
bool PlaceFigures(const std::vector<Figure>& figures, int month, LCID locale, SYSTEMTIME& date)
{
    SYSTEMTIME now{};
    GetLocalTime(&now);
    // A month given by name takes the place of one figure, so two or three parts must come
    // together in all. This also makes sure that there is at least one figure below.
    size_t missing = month ? 1 : 0;
    if (figures.size() + missing < 2 || figures.size() + missing > 3)
        return false;
    WCHAR order[4] = u"0"; // 0 month, day, year; 1 day, month, year; 2 year, month, day
    GetLocaleInfoW(locale, LOCALE_IDATE, order, int(std::size(order)));
    std::vector<Figure> rest = figures;
    int year = now.wYear;
    auto takeYear = [&](size_t index) {
        year = rest[index].value;
        // Two digits mean 1930 to 2029: 29 becomes 2029 and 30 becomes 1930. Written with three or
        // four digits, a small year stays as it is.
        if (year < 100 && rest[index].digits < 3)
            year += year < 30 ? 2000 : 1900;
        rest.erase(rest.begin() + std::ptrdiff_t(index));
    };
    bool isComplete = rest.size() + missing == 3, yearFirst = rest.front().IsYear();
    // A figure that can only be a year decides before the locale does. Two figures without one, as
    // in 3/4, are a day and a month of this year, while 5/2024 loses its year here and keeps the
    // month.
    if (yearFirst || (isComplete && !month && order[0] == u'2'))
        takeYear(0);
    else if (isComplete || rest.back().IsYear())
        takeYear(rest.size() - 1);
    int day = 1;
    if (month) {
        if (!rest.empty())
            day = rest[0].value;
    } else if (rest.size() == 1) {
        month = rest[0].value;
    } else {
        // After a leading year the month comes next in every locale. Otherwise 3/4/2024 is 3 April
        // where the day goes first and 4 March elsewhere.
        bool dayFirst = order[0] == u'1' && !yearFirst;
        month = rest[dayFirst ? 1 : 0].value;
        day = rest[dayFirst ? 0 : 1].value;
    }
    date = {WORD(year), WORD(month), 0, WORD(day)};
    // Only a rough check; a day such as 31 April is left to SetDateTime in ParseDate. Figures have
    // four digits at most, so the casts to WORD lose nothing.
    return month >= 1 && month <= 12 && day >= 1 && day <= 31;
}

// The halves of the day have many names, some with dots: "a.m."
std::u16string WithEnglishHalves(std::u16string text, LCID locale)
{
    // For a half at the very start, at - 1 wraps to the largest size_t and counts as no letter.
    // The test keeps a short name from being found inside a longer word.
    auto isLetterAt = [&](size_t at) { return at < text.size() && (iswalpha(text[at]) || text[at] >= 0xAA); };
    for (auto [type, english] : {std::pair(LOCALE_S1159, u" AM "), std::pair(LOCALE_S2359, u" PM ")}) {
        WCHAR own[40]{};
        GetLocaleInfoW(locale, type, own, int(std::size(own)));
        const size_t length = wcslen(own), at = length ? text.find(own) : text.npos;
        if (at != text.npos && !isLetterAt(at - 1) && !isLetterAt(at + length))
            return text.replace(at, length, english);
    }
    return text;
}

// Reads dates and times as the locale writes them, in figures or with the month's name.
bool ParseDate(std::u16string_view written, LCID locale, COleDateTime& result)
{
    // Has to come first, since the loop below takes the dots of "a.m." for separators.
    const std::u16string text = WithEnglishHalves(std::u16string(written), locale);
    constexpr std::u16string_view Separators = u"/.-:,\u5E74\u6708\u65E5\uB144\uC6D4\uC77C"; // year, month, day
    std::vector<Figure> day;
    // Hours, minutes and seconds in the order they were written, as day holds the figures of the
    // date.
    std::vector<int> time;
    bool inTime = false, afternoon = false, half = false;
    int month = 0;
    for (size_t i = 0; i < text.size();) {
        size_t end = i;
        auto isLetter = [](char16_t c) { return iswalpha(c) || c >= 0xAA; };
        if (iswdigit(text[i])) {
            int value = 0;
            // Stops after four digits, so the value can't overflow; what is left of a longer row
            // becomes the next figure.
            for (; end < text.size() && iswdigit(text[end]) && end - i < 4; ++end)
                value = value * 10 + (text[end] - u'0');
            // Some write dots in times, too. They come after a whole date.
            const bool dots = day.size() + (month ? 1 : 0) == 3;
            auto joins = [&](size_t at) { return text[at] == u':' || (dots && text[at] == u'.'); };
            const bool minutes = end < text.size() && joins(end);
            // A figure belongs to the time if a joining sign follows it, or stands between it and
            // an earlier figure of the time. In 3.4.2024 10.30 the first three figures make up the
            // date, and only then do dots join 10 and 30.
            inTime = minutes || (inTime && i > 0 && joins(i - 1));
            if (inTime)
                time.push_back(value);
            else
                day.push_back({value, int(end - i)});
        } else if (iswspace(text[i]) || Separators.find(text[i]) != Separators.npos) {
            ++end;
        } else if (isLetter(text[i])) {
            auto joins = [&](size_t at) { return text[at] == u'-' && at + 1 < text.size() && isLetter(text[at + 1]); };
            while (end < text.size() && (isLetter(text[end]) || joins(end)))
                ++end;
            std::u16string word(text.substr(i, end - i));
            bool isAfternoon = !_wcsicmp(word.c_str(), u"PM");
            if (!half && (isAfternoon || !_wcsicmp(word.c_str(), u"AM"))) {
                afternoon = isAfternoon;
                half = true;
            } else {
                int named = MonthOf(word, locale);
                // Refuses unknown words and a second month. Words that only decorate give 0 and
                // change nothing.
                if (named < 0 || (named && month))
                    return false;
                month = named ? named : month;
            }
        } else {
            return false;
        }
        i = end;
    }
    bool hasDay = !day.empty() || month;
    // Hours alone are no time, so at least the minutes must be there.
    if ((!hasDay && time.empty()) || time.size() == 1 || time.size() > 3)
        return false;
    // Missing seconds become 0, and a date without a time gets midnight.
    time.resize(3);
    // Refuses 13 PM, and also a half of the day without any time, because the hour is then 0.
    if (half && (time[0] < 1 || time[0] > 12))
        return false;
    // 12 AM becomes 0, 12 PM stays 12 and 3 PM becomes 15.
    if (half)
        time[0] = time[0] % 12 + (afternoon ? 12 : 0);
    if (!hasDay)
        return result.SetTime(time[0], time[1], time[2]) == COleDateTime::valid;
    SYSTEMTIME date{};
    // A month's name alone isn't enough for a date; it needs a figure for the day or the year.
    return !day.empty() && PlaceFigures(day, month, locale, date) &&
           result.SetDateTime(date.wYear, date.wMonth, date.wDay, time[0], time[1], time[2]) == COleDateTime::valid;
}

// Serves one conversion: Read adds to m_written and doesn't reset it, so a second call of To on
// the same object would start from old digits.
class Converter
{
public:
    Converter(const VARIANT& source, LCID locale, USHORT flags) : m_source(source), m_locale(locale), m_flags(flags) {}

    HRESULT To(VARTYPE type, VARIANT& result)
    {
        result = {};
        result.vt = type;
        // Equal types never get here, which is why a null can still be "converted" to a null by
        // VariantChangeTypeEx.
        if (m_source.vt == VT_NULL || m_source.vt == VT_ERROR || type == VT_EMPTY || type == VT_NULL ||
            type == VT_ERROR)
            return DISP_E_TYPEMISMATCH;
        if (m_source.vt == VT_DISPATCH || m_source.vt == VT_UNKNOWN || type == VT_DISPATCH || type == VT_UNKNOWN)
            return ToObject(type, result);
        if (type == VT_BSTR)
            return ToText(result);
        if (type == VT_DATE && m_source.vt == VT_BSTR)
            return ToDate(result);
        // Names are tried first. Any other text must be a number, so "0" is false and "2" is true.
        if (type == VT_BOOL && m_source.vt == VT_BSTR && ToBoolByName(result))
            return S_OK;
        if (HRESULT read = Read(); FAILED(read))
            return read;
        return ToNumber(type, result);
    }

private:
    bool IsReal() const { return m_source.vt == VT_R4 || m_source.vt == VT_R8 || m_source.vt == VT_DATE; }

    // Takes the source as a number: a double, or digits.
    HRESULT Read()
    {
        auto integer = [this](LONGLONG value) {
            m_written.negative = value < 0;
            // Negating in 128 bits gives the size of even the smallest LONGLONG, 2 to the power of
            // 63, which has no positive LONGLONG.
            m_written.digits = DigitsOf(value < 0 ? -Wide(value) & UINT64_MAX : Wide(value));
            return S_OK;
        };
        auto natural = [this](ULONGLONG value) {
            m_written.digits = DigitsOf(value);
            return S_OK;
        };
        switch (m_source.vt) {
        // Without digits the number is 0.
        case VT_EMPTY: return S_OK;
        // The cast makes the sign certain, whatever CHAR is.
        case VT_I1: return integer(static_cast<signed char>(m_source.cVal));
        case VT_I2:
        case VT_BOOL: return integer(m_source.iVal);
        case VT_I4:
        case VT_INT: return integer(m_source.lVal);
        case VT_I8: return integer(m_source.llVal);
        case VT_UI1: return natural(m_source.bVal);
        case VT_UI2: return natural(m_source.uiVal);
        case VT_UI4:
        case VT_UINT: return natural(m_source.ulVal);
        case VT_UI8: return natural(m_source.ullVal);
        // Currencies count ten-thousandths: 1.5 is stored as 15000 and read as "15000" with
        // exponent -4.
        case VT_CY: m_written.exponent = -4; return integer(m_source.cyVal.int64);
        case VT_DECIMAL:
            m_written.digits = DigitsOf(Wide(m_source.decVal.Hi32) << 64 | m_source.decVal.Lo64);
            m_written.exponent = -int(m_source.decVal.scale);
            m_written.negative = m_source.decVal.sign != 0;
            return S_OK;
        case VT_R4: m_real = double(m_source.fltVal); return S_OK;
        case VT_R8:
        case VT_DATE: m_real = m_source.dblVal; return S_OK;
        case VT_BSTR: {
            std::u16string_view text(m_source.bstrVal ? m_source.bstrVal : u"", SysStringLen(m_source.bstrVal));
            return Parse(text, SignsOf(m_locale, m_flags), m_written) ? S_OK : DISP_E_TYPEMISMATCH;
        }
        default: return DISP_E_TYPEMISMATCH;
        }
    }

    double Real() const { return IsReal() ? m_real : ToDouble(m_written); }

    bool GetExact(Exact& exact) const
    {
        if (!IsReal())
            return ToExact(m_written, exact);
        // Infinities and NaN must be kept from FromDouble. The limit lies above the largest
        // DECIMAL, so it refuses nothing that could fit.
        return std::isfinite(m_real) && std::abs(m_real) < 1e29 &&
               ToExact(FromDouble(m_real, m_source.vt == VT_R4 ? FloatDigits : DoubleDigits), exact);
    }

    template <class Integer>
    HRESULT ToInteger(Integer& result) const
    {
        using Limits = std::numeric_limits<Integer>;
        // True has all bits set in any integer: -1 in a signed one, 255 in a BYTE. As an ordinary
        // number, -1 would overflow the unsigned types.
        if (m_source.vt == VT_BOOL) {
            result = m_source.boolVal ? Integer(-1) : Integer(0);
            return S_OK;
        }
        if (IsReal()) {
            // In the usual rounding mode halves go to the even neighbour, as they do for digits:
            // 2.5 becomes 2. The negated test below refuses NaN too, which fails every comparison.
            double rounded = std::nearbyint(m_real);
            // The upper limit itself may not be a double.
            if (!(rounded >= double(Limits::min()) && rounded < std::ldexp(1.0, Limits::digits)))
                return DISP_E_OVERFLOW;
            result = Integer(rounded);
            return S_OK;
        }
        Exact exact;
        if (!ToExact(m_written, exact))
            return DISP_E_OVERFLOW;
        Wide digits = DividedByPower(exact.digits, exact.scale);
        // Signed types reach one further below zero: a SHORT allows 32767, but 32768 with a minus.
        // Unsigned ones allow only 0, so -0.4 passes after rounding and -1 doesn't.
        Wide most =
            exact.negative ? Wide(std::is_signed_v<Integer> ? Wide(Limits::max()) + 1 : 0) : Wide(Limits::max());
        if (digits > most)
            return DISP_E_OVERFLOW;
        // Negated without a sign, since the smallest LONGLONG can't be negated as a signed number.
        result = Integer(exact.negative ? -ULONGLONG(digits) : ULONGLONG(digits));
        return S_OK;
    }

    HRESULT ToNumber(VARTYPE type, VARIANT& result) const
    {
        Exact exact;
        switch (type) {
        case VT_I1: {
            signed char value = 0;
            HRESULT converted = ToInteger(value);
            result.cVal = value;
            return converted;
        }
        case VT_I2: return ToInteger(result.iVal);
        case VT_I4:
        case VT_INT: return ToInteger(result.lVal);
        case VT_I8: return ToInteger(result.llVal);
        case VT_UI1: return ToInteger(result.bVal);
        case VT_UI2: return ToInteger(result.uiVal);
        case VT_UI4:
        case VT_UINT: return ToInteger(result.ulVal);
        case VT_UI8: return ToInteger(result.ullVal);
        case VT_BOOL: result.boolVal = Real() != 0 ? VARIANT_TRUE : VARIANT_FALSE; return S_OK;
        // An infinity that was the source itself is passed on. One that came from digits means
        // they were too large.
        case VT_R8: result.dblVal = Real(); return std::isinf(result.dblVal) && !IsReal() ? DISP_E_OVERFLOW : S_OK;
        case VT_R4:
            if (std::abs(Real()) > std::numeric_limits<float>::max())
                return DISP_E_OVERFLOW;
            result.fltVal = float(Real());
            return S_OK;
        case VT_DATE:
            result.date = Real();
            // Written so that NaN fails as well.
            return result.date > -657435.0 && result.date < 2958466.0 ? S_OK : DISP_E_OVERFLOW;
        case VT_CY:
            if (!GetExact(exact))
                return DISP_E_OVERFLOW;
            // Brings the digits to four decimals. A number already beyond 63 bits is replaced by
            // one that is sure to fail the test below. With more decimals it is rounded: 1.23456
            // has digits 123456 and scale 5, and becomes 12346, or 1.2346.
            if (exact.scale < 4)
                exact.digits = exact.digits > INT64_MAX ? Wide(UINT64_MAX) : exact.digits * PowerOfTen(4 - exact.scale);
            else
                exact.digits = DividedByPower(exact.digits, exact.scale - 4);
            // The added 1 admits the lowest currency, whose size is one more than the highest.
            if (exact.digits > Wide(INT64_MAX) + exact.negative)
                return DISP_E_OVERFLOW;
            result.cyVal.int64 = LONGLONG(exact.negative ? -ULONGLONG(exact.digits) : ULONGLONG(exact.digits));
            return S_OK;
        case VT_DECIMAL:
            if (!GetExact(exact))
                return DISP_E_OVERFLOW;
            // The first field lies over vt, so the type has to be put there again.
            result.decVal = {type, BYTE(exact.scale), BYTE(exact.negative ? 0x80 : 0), ULONG(exact.digits >> 64),
                             ULONGLONG(exact.digits)};
            return S_OK;
        default: return DISP_E_BADVARTYPE;
        }
    }

    bool ToBoolByName(VARIANT& result) const
    {
        for (const auto& [name, value] : {std::pair{u"True", VARIANT_TRUE}, std::pair{u"False", VARIANT_FALSE},
                                          std::pair{u"#TRUE#", VARIANT_TRUE}, std::pair{u"#FALSE#", VARIANT_FALSE}}) {
            if (m_source.bstrVal && !_wcsicmp(m_source.bstrVal, name)) {
                result.boolVal = value;
                return true;
            }
        }
        return false;
    }

    HRESULT ToDate(VARIANT& result) const
    {
        COleDateTime date;
        if (!ParseDate({m_source.bstrVal ? m_source.bstrVal : u"", SysStringLen(m_source.bstrVal)}, m_locale, date))
            return DISP_E_TYPEMISMATCH;
        result.date = date.m_dt;
        return S_OK;
    }

    HRESULT ToText(VARIANT& result)
    {
        CString text;
        // Without one of these flags a boolean is written as a number, -1 or 0.
        if (m_source.vt == VT_BOOL && (m_flags & (VARIANT_ALPHABOOL | VARIANT_LOCALBOOL))) {
            text = m_source.boolVal ? u"True" : u"False";
        } else if (m_source.vt == VT_DATE) {
            COleDateTime date(m_source.date);
            if (date.GetStatus() != COleDateTime::valid)
                return E_INVALIDARG;
            text = date.Format(m_flags & VARIANT_NOUSEROVERRIDE ? LOCALE_NOUSEROVERRIDE : 0, m_locale);
        } else if (m_source.vt != VT_EMPTY) {
            if (HRESULT read = Read(); FAILED(read))
                return read;
            // These have no digits for NumberText to work with.
            if (IsReal() && !std::isfinite(m_real))
                text.Format(u"%f", m_real);
            else
                text = NumberText();
        }
        // An empty source arrives here with empty text and gives an empty BSTR. The result owns
        // the new text.
        result.bstrVal = SysAllocStringLen(text, text.GetLength());
        return result.bstrVal ? S_OK : E_OUTOFMEMORY;
    }

    CString NumberText() const
    {
        int significant = m_source.vt == VT_R4 ? FloatDigits : DoubleDigits;
        Written written = IsReal() ? FromDouble(m_real, significant) : m_written;
        if (written.digits.empty())
            return u"0";
        std::string& digits = written.digits;
        // Only what the kind of number doesn't promise is left out.
        while (written.exponent < 0 && digits.size() > 1 && digits.back() == '0') {
            digits.pop_back();
            ++written.exponent;
        }
        // Digits "15" with exponent -1 have 2 - 1 = 1 in front, giving 1.5. It is 0 or negative
        // when zeros must follow the point.
        int before = int(digits.size()) + written.exponent; // digits in front of the point
        std::string tail;
        // Only doubles, floats and the like get an exponent; integers, currencies and decimals are
        // written out. 1e20 has 21 digits in front, more than 15, and becomes 1E+20.
        if (IsReal() && (before > significant || -written.exponent > significant)) {
            char exponent[16];
            std::snprintf(exponent, sizeof exponent, "E%+03d", before - 1);
            tail = exponent;
            before = 1;
        } else if (before <= 0) {
            // For 0.05, "5" with exponent -2 gives -1, so two zeros go in front: "005", cut after
            // the first digit.
            digits.insert(0, size_t(1 - before), '0');
            before = 1;
        } else if (before > int(digits.size())) {
            // The zeros that the exponent stands for: "15" with exponent 2 has 4 digits in front
            // and becomes "1500".
            digits.append(size_t(before) - digits.size(), '0');
        }
        CString text = written.negative ? u"-" : u"";
        text += CString(digits.substr(0, size_t(before)).c_str());
        if (size_t(before) < digits.size()) {
            text += SignsOf(m_locale, m_flags).decimal.c_str();
            text += CString(digits.substr(size_t(before)).c_str());
        }
        return text + CString(tail.c_str());
    }

    HRESULT ToObject(VARTYPE type, VARIANT& result) const
    {
        bool fromObject = m_source.vt == VT_DISPATCH || m_source.vt == VT_UNKNOWN;
        if (!fromObject || (type != VT_DISPATCH && type != VT_UNKNOWN))
            return DISP_E_TYPEMISMATCH;
        // No object remains no object; only the type changes.
        if (!m_source.punkVal)
            return S_OK;
        // The reference that QueryInterface adds belongs to the result. The one in the source is
        // released by the caller's VariantClear.
        HRESULT asked = m_source.punkVal->QueryInterface(type == VT_DISPATCH ? IID_IDispatch : IID_IUnknown,
                                                         reinterpret_cast<void**>(&result.punkVal));
        return SUCCEEDED(asked) ? S_OK : DISP_E_TYPEMISMATCH;
    }

    // Not a copy, so the source must outlive the converter.
    const VARIANT& m_source;
    LCID m_locale;
    USHORT m_flags;
    // Holds the number unless IsReal is true; then m_real does.
    Written m_written;
    double m_real = 0;
};

}

HRESULT VariantChangeType(VARIANTARG* target, const VARIANTARG* source, USHORT flags, VARTYPE type)
{
    return VariantChangeTypeEx(target, source, LOCALE_USER_DEFAULT, flags, type);
}

HRESULT VariantChangeTypeEx(VARIANTARG* target, const VARIANTARG* source, LCID locale, USHORT flags, VARTYPE type)
{
    if (!target || !source)
        return E_INVALIDARG;
    VARIANT value{}, result{};
    // An own copy with references followed, so target and source may be the same VARIANT.
    if (HRESULT copied = VariantCopyInd(&value, source); FAILED(copied))
        return copied;
    HRESULT converted = S_OK;
    // The same type needs no conversion. The swap hands over the copy and leaves value empty for
    // the clearing below.
    if (value.vt == type)
        std::swap(value, result);
    else
        converted = Converter(value, locale, flags).To(type, result);
    VariantClear(&value);
    if (FAILED(converted))
        return converted;
    // Touched only after success; a failed conversion leaves the target with its old value.
    VariantClear(target);
    *target = result;
    return S_OK;
}

namespace platform
{

bool PartsThousands(std::u16string_view text, char16_t sign)
{
    const auto countDigits = [&](size_t from) {
        size_t end = from;
        while (end < text.size() && text[end] >= u'0' && text[end] <= u'9')
            ++end;
        return end - from;
    };
    size_t at = std::min(text.find_first_of(u"0123456789"), text.size()), digits = countDigits(at);
    if (!digits || digits > 3 || text[at] == u'0')
        return false;
    at += digits;
    bool isParted = false;
    while (at < text.size() && text[at] == sign && countDigits(at + 1)) {
        digits = countDigits(at + 1);
        at += 1 + digits;
        // Holds for the latest group only, so 12,34 ends as not parted.
        isParted = digits == 3;
        if (digits != 3 && digits != 2)
            return false;
    }
    return isParted;
}

std::optional<double> ReadWrittenReal(CString text)
{
    text.Trim();
    // First as it is shown. Beside another sign for the decimals, a point parts thousands.
    const char16_t point = RunTimePoint();
    CString plain = text;
    plain.Replace(point, u'.');
    LPTSTR end = nullptr;
    double value = wcstod(plain, &end);
    // The locale's rules take over if characters are left, or if there is a point where the
    // program shows another decimal sign: 1.234 may then mean 1234.
    if (plain.IsEmpty() || *end || (point != u'.' && text.Find(u'.') >= 0)) {
        COleVariant number(text);
        if (FAILED(VariantChangeType(&number, &number, 0, VT_R8)))
            return {};
        value = number.dblVal;
    }
    // wcstod also accepts words for infinity and NaN, which are no result here.
    return std::isfinite(value) ? std::optional(value) : std::nullopt;
}

std::optional<__int128> ReadWrittenWhole(CString text)
{
    text.Trim();
    text.Replace(u'\u00A0', u' '); // spreadsheets keep groups together
    text.Replace(u'\u202F', u' ');
    const std::u16string thousand = SignsOf(LOCALE_USER_DEFAULT, 0).thousand;
    // The sign is removed only from proper groups. Otherwise it stays and the loop below refuses
    // the text.
    if (!thousand.empty() && PartsThousands(text.GetString(), thousand[0]))
        text.Remove(thousand[0]);
    const bool isNegative = !text.IsEmpty() && text[0] == u'-';
    int at = isNegative || (!text.IsEmpty() && text[0] == u'+') ? 1 : 0;
    // True for empty text and for a sign without digits.
    if (at == text.GetLength())
        return {};
    __int128 number = 0;
    for (; at < text.GetLength(); ++at) {
        const int digit = text[at] - u'0';
        // Tested before the next digit is added, which keeps the product far inside 128 bits. The
        // result may therefore still be up to ten times too large for 64 bits, and callers must
        // check it against their own type.
        if (digit < 0 || digit > 9 || number > UINT64_MAX) // no type holds more
            return {};
        number = number * 10 + digit;
    }
    return isNegative ? -number : number;
}

}
