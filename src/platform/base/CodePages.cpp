/*
 * Converts text between UTF-16 and two 8-bit encodings, UTF-8 and Windows-1252. The inner encoders
 * and decoders build whole strings and note in a flag whether something had to be replaced. The
 * functions in the platform namespace drop that flag, while the two Windows-style functions at the
 * end turn it into an error or an output value. Those two treat every code page but CP_UTF8 as
 * Windows-1252, and convert everything before Store measures or copies the result.
 */
#include <algorithm>
#include <cstring>

#include "platform/base/String.h"
#include "platform/system/Errors.h"

namespace
{

// 0x80 to 0x9F of Windows-1252; the five unused codes stand for the control characters.
constexpr char16_t Upper1252[32] = {0x20AC, 0x0081, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021,
                                    0x02C6, 0x2030, 0x0160, 0x2039, 0x0152, 0x008D, 0x017D, 0x008F,
                                    0x0090, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013, 0x2014,
                                    0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x009D, 0x017E, 0x0178};

bool IsHighSurrogate(char16_t unit)
{
    // The 1024 values from 0xD800 to 0xDBFF share their top six bits, so one mask tests the whole
    // range.
    return (unit & 0xFC00) == 0xD800;
}
bool IsLowSurrogate(char16_t unit)
{
    return (unit & 0xFC00) == 0xDC00;
}

// Decodes one character at `next`; a byte that starts none is -1 and counts alone.
int DecodeUtf8(std::string_view text, size_t& next)
{
    // Moves on before any check, so that a failed call still advances by one byte and the caller's
    // loop comes to its end.
    auto lead = static_cast<unsigned char>(text[next++]);
    if (lead < 0x80)
        return lead;
    // Counts the trail bytes only. Stray trail bytes and the leads 0xC0 and 0xC1, which could only
    // spell ASCII in two bytes, get a length here too but fail the next test.
    int length = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
    if (lead < 0xC2 || lead > 0xF4 || next + length > text.size())
        return -1;
    // The mask keeps the lead's payload bits. E2 82 AC has length 2 and mask 0x0F: 2, then 0x82,
    // then 0x20AC.
    int code = lead & (0x3F >> length);
    for (int i = 0; i < length; ++i) {
        auto trail = static_cast<unsigned char>(text[next + i]);
        if ((trail & 0xC0) != 0x80)
            return -1;
        code = code << 6 | (trail & 0x3F);
    }
    // Smallest code for each number of trail bytes. E0 80 80 decodes to 0, which is below 0x800,
    // and is refused as overlong.
    constexpr int Least[] = {0, 0x80, 0x800, 0x10000};
    if (code < Least[length] || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000))
        return -1;
    // Trail bytes are consumed only with a complete character. After a failure each is looked at
    // again, so a cut-off E2 82 yields two replacement characters.
    next += length;
    return code;
}

// Only ever clears `valid`; the caller has to set it to true first. The same holds for the flags
// of both encoders.
std::u16string DecodeUtf8(std::string_view text, bool* valid)
{
    std::u16string wide;
    wide.reserve(text.size());
    for (size_t next = 0; next < text.size();) {
        int code = DecodeUtf8(text, next);
        if (code < 0) {
            *valid = false;
            code = 0xFFFD;
        }
        if (code >= 0x10000) {
            // 0xD7C0 is 0xD800 less 0x10000 >> 10, which saves a subtraction. 0x1F600 gives 0xD7C0
            // + 0x7D = 0xD83D and then 0xDE00.
            wide += char16_t(0xD7C0 + (code >> 10));
            code = 0xDC00 | (code & 0x3FF);
        }
        wide += char16_t(code);
    }
    return wide;
}

std::string EncodeUtf8(std::u16string_view wide, bool* valid)
{
    std::string text;
    text.reserve(wide.size());
    for (size_t i = 0; i < wide.size(); ++i) {
        unsigned code = wide[i];
        if (IsHighSurrogate(wide[i]) && i + 1 < wide.size() && IsLowSurrogate(wide[i + 1])) {
            // Takes the low surrogate along by advancing `i`. D83D DE00 gives 0xF600 + 0x10000 =
            // 0x1F600.
            code = ((code & 0x3FF) << 10 | (wide[++i] & 0x3FF)) + 0x10000;
        } else if ((code & 0xF800) == 0xD800) {
            *valid = false;
            // A surrogate without its partner has no UTF-8 form.
            code = 0xFFFD;
        }
        if (code < 0x80) {
            text += char(code);
        } else if (code < 0x800) {
            text += char(0xC0 | code >> 6);
            text += char(0x80 | (code & 0x3F));
        } else {
            if (code < 0x10000) {
                text += char(0xE0 | code >> 12);
            } else {
                text += char(0xF0 | code >> 18);
                text += char(0x80 | (code >> 12 & 0x3F));
            }
            text += char(0x80 | (code >> 6 & 0x3F));
            text += char(0x80 | (code & 0x3F));
        }
    }
    return text;
}

std::string EncodeAnsi(std::u16string_view wide, std::string_view missing, bool* missed)
{
    std::string text;
    text.reserve(wide.size());
    for (size_t i = 0; i < wide.size(); ++i) {
        char16_t unit = wide[i];
        auto place = std::find(std::begin(Upper1252), std::end(Upper1252), unit);
        // 0x80 to 0x9F must go through the table: U+0081 is found there and stays 0x81, but U+0080
        // isn't and counts as missing.
        if (unit < 0x80 || (unit >= 0xA0 && unit < 0x100)) {
            text += char(unit);
        } else if (place != std::end(Upper1252)) {
            text += char(0x80 + (place - Upper1252));
        } else {
            text += missing;
            *missed = true;
            // A surrogate pair is one character and gets one replacement, not two.
            if (IsHighSurrogate(unit) && i + 1 < wide.size() && IsLowSurrogate(wide[i + 1]))
                ++i;
        }
    }
    return text;
}

template <class Char>
int Store(const std::basic_string<Char>& result, Char* buffer, int size)
{
    // Size 0 asks for the needed length; the buffer isn't looked at then and may be null.
    if (size == 0)
        return int(result.size());
    if (!buffer || size < 0 || result.size() > size_t(size)) {
        SetLastError(buffer && size > 0 ? ERROR_INSUFFICIENT_BUFFER : ERROR_INVALID_PARAMETER);
        return 0;
    }
    // Adds no ending 0. There is one only if the converted input contained it.
    std::copy(result.begin(), result.end(), buffer);
    return int(result.size());
}

}

namespace platform
{

std::string ToUtf8(std::u16string_view text)
{
    bool valid = true;
    return EncodeUtf8(text, &valid);
}

std::u16string FromUtf8(std::string_view text)
{
    bool valid = true;
    return DecodeUtf8(text, &valid);
}

std::string ToAnsi(std::u16string_view text)
{
    bool missed = false;
    return EncodeAnsi(text, "?", &missed);
}

std::u16string FromAnsi(std::string_view text)
{
    std::u16string wide(text.size(), 0);
    std::transform(text.begin(), text.end(), wide.begin(), [](char c) {
        auto byte = static_cast<unsigned char>(c);
        return byte >= 0x80 && byte < 0xA0 ? Upper1252[byte - 0x80] : char16_t(byte);
    });
    return wide;
}

}

int MultiByteToWideChar(UINT codePage, DWORD flags, LPCSTR text, int length, LPWSTR wide, int size)
{
    if (!text || !length) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return 0;
    }
    // With a length of -1 the ending 0 is converted as well.
    std::string_view view(text, length < 0 ? std::strlen(text) + 1 : size_t(length));
    bool valid = true;
    std::u16string result = codePage == CP_UTF8 ? DecodeUtf8(view, &valid) : platform::FromAnsi(view);
    // Without the flag bad bytes become U+FFFD and the call succeeds.
    if (!valid && (flags & MB_ERR_INVALID_CHARS)) {
        SetLastError(ERROR_NO_UNICODE_TRANSLATION);
        return 0;
    }
    return Store(result, wide, size);
}

int WideCharToMultiByte(UINT codePage, DWORD flags, LPCWSTR wide, int length, LPSTR text, int size, LPCSTR defaultChar,
                        BOOL* usedDefaultChar)
{
    if (!wide || !length) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return 0;
    }
    std::u16string_view view(wide, length < 0 ? wcslen(wide) + 1 : size_t(length));
    bool valid = true, missed = false;
    // The default character matters for Windows-1252 only. With UTF-8 `missed` stays false, and
    // with Windows-1252 `valid` stays true.
    std::string result =
        codePage == CP_UTF8 ? EncodeUtf8(view, &valid) : EncodeAnsi(view, defaultChar ? defaultChar : "?", &missed);
    if (!valid && (flags & WC_ERR_INVALID_CHARS)) {
        SetLastError(ERROR_NO_UNICODE_TRANSLATION);
        return 0;
    }
    // Set before Store, so it is also filled in when only the length is asked for or the buffer is
    // too small.
    if (usedDefaultChar)
        *usedDefaultChar = missed;
    return Store(result, text, size);
}
