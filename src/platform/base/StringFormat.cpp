/*
 * Formats text in the printf manner from typed arguments, and scans text in the scanf manner into
 * typed targets. FormatText hands over to FormatAll, which copies plain text and has Parse decode
 * each conversion; the argument's own kind then decides, along with the conversion letter, whether
 * Text, Character or Number builds the field. FormatAll and Parse share one argument index, so a
 * star takes its number before the value is taken. IsNumberFormat reuses Parse to check a format
 * without printing, while ScanText reads its own format syntax and walks format and text side by
 * side.
 */
#include <algorithm>
#include <charconv>
#include <climits>
#include <cmath>
#include <cstring>

#include "platform/base/String.h"

using platform::FormatArgument;
using platform::FormatArguments;

namespace
{

// A format may come from a file; no conversion gets wider than this.
constexpr int WidestField = 0xFFFF;

// One decoded conversion; the defaults are those of a plain "%" with nothing but a letter. A type
// of 0 means that the format ended before a letter came.
template <class Char>
struct Conversion {
    bool left = false, plus = false, blank = false, alternate = false, zero = false;
    int width = 0;
    // -1 stands for "not given" and must stay distinct from 0: "%.0f" prints no decimals, while
    // "%f" prints six.
    int precision = -1;
    int bytes = 4; // of an integer
    Char type = 0;
};

// The unnamed pointer carries no data. It picks the overload by character type, so that the
// FormatAll template can ask for text of its own width.
std::u16string Text(const FormatArgument& argument, const char16_t*)
{
    if (argument.GetKind() == FormatArgument::Kind::NarrowText)
        return argument.NarrowText() ? platform::FromAnsi(argument.NarrowText()) : u"(null)";
    return argument.WideText() ? argument.WideText() : u"(null)";
}

std::string Text(const FormatArgument& argument, const char*)
{
    if (argument.GetKind() == FormatArgument::Kind::NarrowText)
        return argument.NarrowText() ? argument.NarrowText() : "(null)";
    return argument.WideText() ? platform::ToAnsi(argument.WideText()) : "(null)";
}

// A narrow character goes through the ANSI conversion. Other kinds, integers among them, give
// their low 16 bits as one code unit, so 0x10041 becomes "A".
std::u16string Character(const FormatArgument& argument, const char16_t*)
{
    char narrow = char(argument.Signed(1));
    if (argument.GetKind() == FormatArgument::Kind::NarrowCharacter)
        return platform::FromAnsi({&narrow, 1});
    return std::u16string(1, char16_t(argument.Unsigned(2)));
}

std::string Character(const FormatArgument& argument, const char*)
{
    char16_t wide = char16_t(argument.Unsigned(2));
    if (argument.GetKind() == FormatArgument::Kind::Character)
        return platform::ToAnsi({&wide, 1});
    return std::string(1, char(wide));
}

// Precision must not be negative, as it sizes the buffer. The extra 350 covers the 309 digits that
// the largest double has before the point, along with the point or an exponent.
std::string Digits(double value, std::chars_format format, int precision)
{
    std::string text(size_t(precision) + 350, '\0');
    text.resize(std::to_chars(text.data(), text.data() + text.size(), value, format, precision).ptr - text.data());
    return text;
}

// Rounds halves away from zero, where the standard library takes the even digit.
std::string Rounded(double value, std::chars_format format, int precision)
{
    constexpr int More = 19; // all that a double can still hold after the digit in question
    if (precision < 40) {
        // Prints 19 digits more than wanted. If these are a 5 and zeros, the value is a tie, and
        // the next larger double makes the final printing round up: 2.5 without decimals gives
        // "3", not "2". This is away from zero because RealDigits passes in values without a sign.
        std::string exact = Digits(value, format, precision + More);
        size_t end = std::min(exact.find('e'), exact.size());
        if (exact.compare(end - More, More, "5000000000000000000") == 0)
            value = std::nextafter(value, HUGE_VAL);
    }
    return Digits(value, format, precision);
}

void DropZeros(std::string& text)
{
    // The mantissa ends at the exponent or, without one, at the end of the text. Text without a
    // point is left alone, so "100" keeps its zeros; "1.500e+10" becomes "1.5e+10" and "2.000"
    // becomes "2".
    size_t end = std::min(text.find('e'), text.size());
    if (text.find('.') >= end)
        return;
    size_t keep = text.find_last_not_of('0', end - 1) + 1;
    if (text[keep - 1] == '.')
        --keep;
    text.erase(keep, end - keep);
}

// The number without its sign. Exponents have three digits.
std::string RealDigits(double value, char type, int precision, bool alternate)
{
    // These tests come before the sign is dropped, because the name of a NaN depends on it. Number
    // puts the minus in front, so a negative NaN reads "-1.#IND".
    if (std::isinf(value))
        return "1.#INF";
    if (std::isnan(value))
        return std::signbit(value) ? "1.#IND" : "1.#QNAN";
    value = std::abs(value);
    // Setting bit 32 turns an ASCII capital into its small letter, so one branch serves both; the
    // capital is applied to the finished text at the end.
    char kind = char(type | 32);
    std::string text;
    if (kind == 'a') {
        char buffer[40];
        // Without a precision the shortest exact form is written. A given one is capped at 13,
        // since 13 hex digits hold all 52 fraction bits of a double, and the result stays within
        // the buffer.
        auto end =
            precision < 0
                ? std::to_chars(buffer, std::end(buffer), value, std::chars_format::hex).ptr
                : std::to_chars(buffer, std::end(buffer), value, std::chars_format::hex, std::min(precision, 13)).ptr;
        text = "0x" + std::string(buffer, end);
    } else {
        if (precision < 0)
            precision = 6;
        if (kind == 'f') {
            text = Rounded(value, std::chars_format::fixed, precision);
        } else if (kind == 'e') {
            text = Rounded(value, std::chars_format::scientific, precision);
        } else {
            // For "g" the precision counts significant digits, and 0 means 1. The exponent is read
            // from the rounded text because rounding can raise it: 999999.5 with precision 6
            // becomes 1.00000e+06, whose exponent 6 is no longer below 6, so it stays scientific
            // and ends as "1e+006".
            precision = std::max(precision, 1);
            text = Rounded(value, std::chars_format::scientific, precision - 1);
            int exponent = std::atoi(text.c_str() + text.find('e') + 1);
            // The digits before the point use up part of the precision: 1234.5 has exponent 3, so
            // 6 - 1 - 3 leaves two decimals, "1234.50", and DropZeros makes it "1234.5".
            if (exponent >= -4 && exponent < precision)
                text = Rounded(value, std::chars_format::fixed, precision - 1 - exponent);
            if (!alternate)
                DropZeros(text);
        }
        size_t mark = text.find('e');
        // The alternate form keeps a point even without decimals, placed before the exponent if
        // there is one: "1e+05" becomes "1.e+05".
        if (alternate && text.find('.') == text.npos)
            text.insert(std::min(mark, text.size()), 1, '.');
        // The mark is looked up again because the inserted point may have moved it. Four
        // characters from the "e" on, as in "e+05", mean a two-digit exponent, which gets a zero
        // after its sign; a three-digit one is left as it is.
        if (mark = text.find('e'); mark != text.npos && text.size() - mark == 4)
            text.insert(mark + 2, 1, '0');
    }
    if (type != (type | 32))
        std::transform(text.begin(), text.end(), text.begin(),
                       [](char c) { return c >= 'a' && c <= 'z' ? c - 32 : c; });
    return text;
}

template <class Char>
std::basic_string<Char> Number(const Conversion<Char>& conversion, const FormatArgument& argument)
{
    // Sign or prefix and digits are built apart so that padding zeros can go between them: -42
    // with "%06d" gives "-00042". Padding with blanks is left to FormatAll.
    std::string sign, digits;
    bool zero = conversion.zero;
    char type = char(conversion.type);
    // The search would also match a type of 0, through the ending 0 of the list. FormatAll stops
    // at such a conversion before it gets here.
    bool real = std::strchr("eEfFgGaA", type);
    // Text kinds get the number in its own form.
    if (std::strchr("sScC", type)) {
        real = argument.GetKind() == FormatArgument::Kind::Real;
        type = real ? 'g' : 'd';
    }
    auto signOf = [&](bool negative) {
        return std::string(negative ? "-" : conversion.plus ? "+" : conversion.blank ? " " : "");
    };
    if (real) {
        double value = argument.Real();
        sign = signOf(std::signbit(value));
        digits = RealDigits(value, type, conversion.precision, conversion.alternate);
        // Infinity and NaN are not numbers to be filled up with zeros; FormatAll pads them with
        // blanks instead.
        zero = zero && std::isfinite(value);
    } else {
        ULONGLONG value = argument.Unsigned(conversion.bytes);
        if (type == 'd' || type == 'i') {
            LONGLONG number = argument.Signed(conversion.bytes);
            // Negating after the cast keeps the smallest value defined: -2^63 has no positive
            // signed counterpart, but its unsigned negation is 2^63.
            value = number < 0 ? -ULONGLONG(number) : ULONGLONG(number);
            sign = signOf(number < 0);
        }
        int base = type == 'o' ? 8 : type == 'x' || type == 'X' || type == 'p' ? 16 : 10;
        char buffer[70];
        digits.assign(buffer, std::to_chars(buffer, std::end(buffer), value, base).ptr);
        if (type == 'X' || type == 'p')
            std::transform(digits.begin(), digits.end(), digits.begin(), [](char c) { return c >= 'a' ? c - 32 : c; });
        // A zero with an explicit precision of 0 prints no digits. The steps below still apply, so
        // "%#.0o" gets its single "0" back.
        if (conversion.precision == 0 && value == 0)
            digits.clear();
        // A pointer is filled up to 16 digits, whatever precision was given.
        int least = type == 'p' ? 16 : conversion.precision;
        if (int(digits.size()) < least)
            digits.insert(0, least - digits.size(), '0');
        // The prefix goes into the sign so that zeros follow it: 255 with "%#06x" gives "0x00ff".
        // A zero value gets no prefix.
        if (conversion.alternate && base == 16 && value)
            sign = type == 'x' ? "0x" : "0X";
        else if (conversion.alternate && base == 8 && digits[0] != '0')
            digits.insert(0, 1, '0');
        // For integers an explicit precision switches the zero flag off, so "%06.3d" of 5 gives
        // "005" behind three blanks.
        zero = zero && conversion.precision < 0;
    }
    if (int length = int(sign.size() + digits.size()); zero && !conversion.left && length < conversion.width)
        digits.insert(0, conversion.width - length, '0');
    sign += digits;
    return {sign.begin(), sign.end()};
}

// Reads what follows a "%". The star takes its number from the arguments.
template <class Char>
const Char* Parse(const Char* next, Conversion<Char>& conversion, FormatArguments arguments, size_t* used)
{
    // Flags may come in any order and repeat. A leading 0 is taken here as a flag, so "%05d" means
    // zero padding and a width of 5.
    for (;; ++next) {
        switch (*next) {
        case '-': conversion.left = true; continue;
        case '+': conversion.plus = true; continue;
        case ' ': conversion.blank = true; continue;
        case '#': conversion.alternate = true; continue;
        case '0': conversion.zero = true; continue;
        default: break;
        }
        break;
    }
    // Reads a star or digits; with neither, or with a star and no argument left, the result is 0.
    // Capping after each digit keeps the next multiplication far from overflow.
    auto number = [&] {
        int value = 0;
        if (*next == '*') {
            ++next;
            if (*used < arguments.size())
                value = int(arguments[(*used)++].Signed(4));
            return std::clamp(value, -WidestField, WidestField);
        }
        for (; *next >= '0' && *next <= '9'; ++next)
            value = std::min(value * 10 + int(*next - '0'), WidestField);
        return value;
    };
    conversion.width = number();
    // A negative width from a star means left alignment: -8 acts like "%-8".
    if (conversion.width < 0) {
        conversion.left = true;
        conversion.width = -conversion.width;
    }
    if (*next == '.') {
        ++next;
        // A point without digits means precision 0. A negative number from a star becomes -1, the
        // same as no precision at all.
        conversion.precision = std::max(number(), -1);
    }
    // Size prefixes may follow one another, and a later one that sets a size overrides an earlier
    // one. A single "l" keeps the current size, as a long has 4 bytes on Windows; "w" and "L" are
    // passed over too.
    for (;; ++next) {
        if (*next == 'I') {
            conversion.bytes = 8;
            if ((next[1] == '6' && next[2] == '4') || (next[1] == '3' && next[2] == '2')) {
                conversion.bytes = next[1] == '6' ? 8 : 4;
                next += 2;
            }
        } else if (*next == 'l') {
            if (next[1] == 'l') {
                conversion.bytes = 8;
                ++next;
            }
        } else if (*next == 'h') {
            conversion.bytes = next[1] == 'h' ? 1 : 2;
            // Skips the first "h" of "hh"; the loop itself skips the second.
            next += next[1] == 'h';
        } else if (*next == 'j' || *next == 'z' || *next == 't') {
            conversion.bytes = 8;
        } else if (*next != 'w' && *next != 'L') {
            break;
        }
    }
    conversion.type = *next;
    // At the end of the format the pointer stays on the ending 0, so that callers' loops stop
    // there rather than run past it.
    return *next ? next + 1 : next;
}

template <class Char>
std::basic_string<Char> FormatAll(const Char* format, FormatArguments arguments)
{
    std::basic_string<Char> result;
    size_t used = 0;
    while (*format) {
        const Char* start = format;
        while (*format && *format != '%')
            ++format;
        result.append(start, format);
        if (!*format)
            break;
        // The "%" is remembered so that a conversion without an argument can be copied to the
        // result as written.
        start = format++;
        Conversion<Char> conversion;
        format = Parse(format, conversion, arguments, &used);
        if (conversion.type == 0)
            break;
        // "%n" would write into memory.
        if (conversion.type == 'n') {
            // The argument is still counted, so later conversions meet the arguments meant for
            // them.
            ++used;
            continue;
        }
        // The range test comes first because the cast to char would drop the high byte: U+0164
        // would pass for "d", which is 0x64.
        if (conversion.type >= 128 || !std::strchr("diouxXpcCsSeEfFgGaA", char(conversion.type))) {
            result += conversion.type; // as the original does; "%%" is one of these
            continue;
        }
        if (used >= arguments.size()) {
            result.append(start, format);
            continue;
        }
        const FormatArgument& argument = arguments[used++];
        if (conversion.type == 'p')
            conversion.bytes = 8;
        std::basic_string<Char> field;
        bool character = argument.GetKind() == FormatArgument::Kind::Character ||
                         argument.GetKind() == FormatArgument::Kind::NarrowCharacter;
        bool asCharacter = conversion.type == 'c' || conversion.type == 'C';
        bool asText = conversion.type == 's' || conversion.type == 'S';
        // The argument's kind outranks the letter: text given to "%d" prints as text, and a number
        // given to "%s" goes to Number. An integer is thus not taken for a pointer.
        if (argument.IsText()) {
            field = Text(argument, static_cast<const Char*>(nullptr));
            // Cuts after the conversion to the output's character type, so the precision counts
            // units of the result. It limits text under "s" and "S", not under other letters.
            if (conversion.precision >= 0 && asText)
                field.resize(std::min(field.size(), size_t(conversion.precision)));
        } else if ((asCharacter && argument.GetKind() != FormatArgument::Kind::Real) || (asText && character)) {
            field = Character(argument, static_cast<const Char*>(nullptr));
        } else {
            field = Number(conversion, argument);
        }
        if (int missing = conversion.width - int(field.size()); missing > 0)
            field.insert(conversion.left ? field.size() : 0, size_t(missing), Char(' '));
        result += field;
    }
    return result;
}

bool IsSpace(char16_t c)
{
    return iswspace(c);
}

}

namespace platform
{

double FormatArgument::Real() const
{
    if (m_kind == Kind::Real)
        return m_real;
    // The same 64 bits differ by signedness: all ones give -1 when signed and about 1.8e19 when
    // not.
    return m_signed ? double(Signed(8)) : double(Unsigned(8));
}

LONGLONG FormatArgument::Signed(int bytes) const
{
    ULONGLONG value = Unsigned(bytes);
    // Moves the value's top bit up to bit 63, then shifts back so that the sign fills the upper
    // bits: 0xFF in one byte goes up by 56 and comes back as -1. The size must be from 1 to 8,
    // since 0 would shift by 64.
    int unused = 64 - 8 * bytes;
    return LONGLONG(value << unused) >> unused;
}

ULONGLONG FormatArgument::Unsigned(int bytes) const
{
    ULONGLONG value = m_integer;
    // Reals are cut toward zero, NaN gives 0, and values beyond the limit, which lies just below
    // 2^63, go to the nearest end of the signed range, because casting them would be undefined.
    // The cast goes through the signed type so that negative values are defined too.
    if (m_kind == Kind::Real)
        value = std::isnan(m_real)          ? 0
                : std::abs(m_real) < 9.2e18 ? ULONGLONG(LONGLONG(m_real))
                : m_real < 0                ? ULONGLONG(INT64_MIN)
                                            : ULONGLONG(INT64_MAX);
    // Eight bytes are returned unmasked, since shifting by 64 is undefined.
    return bytes >= 8 ? value : value & ((1ull << 8 * bytes) - 1);
}

std::u16string FormatText(const char16_t* format, FormatArguments arguments)
{
    return FormatAll(format, arguments);
}

std::string FormatText(const char* format, FormatArguments arguments)
{
    return FormatAll(format, arguments);
}

// With a usable buffer the result is terminated even when it is cut. "hello" into 4 characters
// leaves "hel" and returns -1; text that fits returns its length without the ending 0.
int FormatInto(char16_t* buffer, size_t size, const char16_t* format, FormatArguments arguments)
{
    if (!buffer || !size)
        return -1;
    std::u16string text = FormatText(format, arguments);
    size_t length = std::min(text.size(), size - 1);
    std::copy_n(text.data(), length, buffer);
    buffer[length] = 0;
    return length == text.size() ? int(length) : -1;
}

// Accepts a format with exactly one conversion, of the given kind and of modest width and
// precision, so that a single number is all it takes. A null format counts as empty and is
// refused.
bool IsNumberFormat(const char16_t* format, NumberFormat kind)
{
    constexpr int Widest = 255, MostDigits = 99;
    int conversions = 0;
    for (const char16_t* next = format ? format : u""; *next;) {
        if (*next++ != u'%')
            continue;
        if (*next == u'%') {
            ++next;
            continue;
        }
        const char16_t* start = next;
        Conversion<char16_t> conversion;
        size_t used = 0;
        next = Parse(next, conversion, {}, &used);
        const char16_t* types = kind == NumberFormat::Real ? u"eEfFgG" : u"diuxXo";
        // Parse gets no arguments and reads a star as 0, so stars must be looked for in the text
        // itself. The test for a missing type precedes the search, which would otherwise find the
        // ending 0 of the list.
        if (std::find(start, next, u'*') != next || conversion.width > Widest || conversion.precision > MostDigits ||
            !conversion.type || !wcschr(types, conversion.type))
            return false;
        ++conversions;
    }
    return conversions == 1;
}

// Returns how many targets were filled, or -1 if the text ran out before the first. Each step
// moves on in the text just past what it accepted, so a failure leaves earlier targets filled.
int ScanText(const char16_t* text, const char16_t* format, std::initializer_list<ScanTarget> targets)
{
    const char16_t* next = text;
    auto target = targets.begin();
    int stored = 0;
    auto skipSpaces = [&next] {
        while (IsSpace(*next))
            ++next;
    };
    // The end of the text before the first conversion counts as a failure of its own.
    auto failed = [&] { return stored == 0 && !*next ? -1 : stored; };

    while (*format) {
        if (IsSpace(*format)) {
            ++format;
            // A space in the format matches a run of spaces of any length, even none.
            skipSpaces();
            continue;
        }
        if (*format != u'%' || format[1] == u'%') {
            // For "%%" this steps to the second "%", which then stands for itself and may have
            // spaces before it in the text. Other characters must match exactly.
            format += *format == u'%';
            if (*format != u'%' ? *next != *format : (skipSpaces(), *next != u'%'))
                return failed();
            ++format;
            ++next;
            continue;
        }
        ++format;
        bool skip = *format == u'*';
        format += skip;
        size_t width = 0;
        // The cap keeps a long row of digits from overflowing. A width of 0 is treated like none
        // and means no limit.
        for (; iswdigit(*format); ++format)
            width = std::min<size_t>(width * 10 + (*format - u'0'), INT_MAX);
        if (!width)
            width = SIZE_MAX;
        // Size prefixes are skipped because each target carries its own size. "I64" and "I32"
        // count as three characters.
        while (*format && wcschr(u"hlLwI", *format))
            format += *format == u'I' && iswdigit(format[1]) && iswdigit(format[2]) ? 3 : 1;
        char16_t type = *format;
        if (!type || (!skip && target == targets.end()))
            return stored;
        ++format;

        std::u16string set;
        bool exclude = false;
        if (type == u'[') {
            exclude = *format == u'^';
            format += exclude;
            const char16_t* first = format;
            // A "]" right at the start belongs to the set rather than closing it, as in "[]abc]".
            for (; *format && (*format != u']' || format == first); ++format) {
                if (*format == u'-' && format != first && format[1] && format[1] != u']') {
                    // The range's first character is already in the set and its last is added by
                    // the next round, so only those between are added here: for "a-d" these are
                    // "b" and "c".
                    for (unsigned c = format[-1] + 1u; c < format[1]; ++c)
                        set += char16_t(c);
                } else {
                    set += *format;
                }
            }
            format += *format == u']';
        }
        if (type == u'n') {
            // Stores the number of characters read so far. It uses up a target but is not counted
            // in the result, and it works at the end of the text as well.
            if (!skip && target->kind == ScanTarget::Kind::Integer) {
                LONGLONG read = next - text;
                std::memcpy(target->place, &read, target->size);
            }
            target += !skip;
            continue;
        }
        // "%c" and sets take spaces as ordinary characters, so none are skipped for them.
        if (type != u'c' && type != u'[')
            skipSpaces();
        if (!*next)
            return failed();

        if (type == u'c' || type == u's' || type == u'S' || type == u'[') {
            if (type == u'c' && width == SIZE_MAX)
                width = 1;
            const char16_t* start = next;
            // A character passes a set if it is listed and the set is plain, or unlisted and the
            // set begins with "^". "%c" accepts anything up to its width, 1 by default.
            while (*next && size_t(next - start) < width &&
                   (type == u'c' || (type == u'[' ? (set.find(*next) == set.npos) == exclude : !IsSpace(*next))))
                ++next;
            if (next == start)
                return failed();
            if (skip)
                continue;
            std::u16string_view read(start, next - start);
            bool ended = type != u'c'; // "%c" stores no ending 0
            // The ending 0 needs room too: five characters under "%s" need a size of 6. Text that
            // is too long ends the scan without storing any of it.
            if (read.size() + ended > target->size)
                return stored;
            if (target->kind == ScanTarget::Kind::WideText) {
                auto end = std::copy(read.begin(), read.end(), static_cast<char16_t*>(target->place));
                if (ended)
                    *end = 0;
            } else if (target->kind == ScanTarget::Kind::NarrowText) {
                auto end = std::ranges::copy(ToAnsi(read), static_cast<char*>(target->place)).out;
                if (ended)
                    *end = 0;
            } else {
                return stored;
            }
        } else {
            // The copy enforces the width, which the number readers know nothing of: "%2d" on
            // "1234" reads 12 and leaves "34" for what follows.
            std::u16string part(next, wcsnlen(next, std::min<size_t>(width, 1000)));
            bool real = wcschr(u"eEfFgG", type);
            const char16_t* end = nullptr;
            double number = 0;
            ULONGLONG value = 0;
            if (real) {
                number = ReadReal(part.c_str(), &end);
            } else {
                // Base 0 lets the prefix decide: "0x" means hexadecimal, a leading 0 octal,
                // anything else decimal.
                int base = type == u'x' || type == u'X' || type == u'p' ? 16 : type == u'o' ? 8 : type == u'i' ? 0 : 10;
                char16_t* last = nullptr;
                value = ULONGLONG(_wcstoi64(part.c_str(), &last, base));
                end = last;
            }
            if (end == part.c_str())
                return failed();
            next += end - part.c_str();
            if (skip)
                continue;
            if (target->kind == ScanTarget::Kind::Real) {
                // Goes through the signed type, so that -5 read by "%d" arrives as -5.0 and not as
                // a huge positive number.
                if (!real)
                    number = double(LONGLONG(value));
                // The target's size tells float from double.
                if (float single = float(number); target->size == sizeof single)
                    std::memcpy(target->place, &single, sizeof single);
                else
                    std::memcpy(target->place, &number, sizeof number);
            } else if (target->kind == ScanTarget::Kind::Integer) {
                // A real read into an integer target is cut toward zero and kept in range by
                // FormatArgument: 2.9 stores 2.
                if (real)
                    value = FormatArgument(number).Unsigned(8);
                // Copies the low bytes, which come first on a little-endian machine; -1 thus stays
                // -1 in a smaller target.
                std::memcpy(target->place, &value, target->size);
            } else {
                return stored;
            }
        }
        ++stored;
        ++target;
    }
    return stored;
}

}
