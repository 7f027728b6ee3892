/*
 * Checks how variants are converted between text, numbers, currency, decimals and dates in several
 * locales, and how they pass through an archive. Converted does most of the work: it converts a
 * value, turns the result into text that doesn't depend on a locale, and gives back that text or
 * an error code, so one string comparison covers both outcomes. Of makes currency, date and
 * decimal values from text. The date tests also change the user's locale, inside an AnswersScope.
 */
#include <gtest/gtest.h>

#include "platform/base/Archive.h"
#include "platform/com/Variant.h"
#include "platform/system/Locale.h"
#include "support/Throws.h"

namespace
{

const LCID American = MAKELCID(MAKELANGID(LANG_ENGLISH, SUBLANG_ENGLISH_US), SORT_DEFAULT);
const LCID German = MAKELCID(MAKELANGID(LANG_GERMAN, SUBLANG_DEFAULT), SORT_DEFAULT);

// The converted value as text with a point, or the error's last two digits.
std::string Converted(const COleVariant& value, VARTYPE type, LCID locale = LOCALE_INVARIANT, USHORT flags = 0)
{
    COleVariant result, text;
    HRESULT converted = VariantChangeTypeEx(&result, &value, locale, flags, type);
    if (FAILED(converted)) {
        CStringA code;
        // The low byte tells the errors apart: DISP_E_TYPEMISMATCH is 0x80020005 and gives "error
        // 05", DISP_E_OVERFLOW is 0x8002000A and gives "error 0A".
        code.Format("error %02X", converted & 0xFF);
        // A failed conversion must not touch its target, which is still as empty as it was made.
        EXPECT_EQ(result.vt, VT_EMPTY);
        return code.GetString();
    }
    EXPECT_EQ(result.vt, type);
    // Text is compared as the given locale wrote it. A second conversion would add nothing, so the
    // variable text stays empty in that case.
    if (type != VT_BSTR) {
        EXPECT_EQ(VariantChangeTypeEx(&text, &result, LOCALE_INVARIANT, 0, VT_BSTR), S_OK);
    }
    return CStringA(type == VT_BSTR ? result.bstrVal : text.bstrVal).GetString();
}

COleVariant Of(VARTYPE type, LPCWSTR text)
{
    COleVariant value;
    EXPECT_EQ(VariantChangeTypeEx(&value, COleVariant(text), LOCALE_INVARIANT, 0, type), S_OK);
    return value;
}

}

TEST(VariantTest, TextAndNumbersInTwoCountries)
{
    EXPECT_EQ(Converted(u"1,234.5", VT_R8, American), "1234.5");
    EXPECT_EQ(Converted(u"1,24.50", VT_CY, American), "124.5") << "1,234.50 without its 3";
    // A point before exactly three digits groups thousands in German.
    EXPECT_EQ(Converted(u"1.234 \u20AC", VT_CY, German), "1234");
    // One digit can't be a group, so here the point is a decimal one.
    EXPECT_EQ(Converted(u"7.5", VT_CY, German), "7.5"); // not 75
    EXPECT_EQ(Converted(u"1.2.2027", VT_CY, German), "error 05");
    // Three digits do follow, but no grouped number starts with a lone 0.
    EXPECT_EQ(Converted(u"0.125", VT_CY, German), "0.125"); // nor 125
    // Four digits stand before the point, where a grouped number has at most three, so it is a
    // decimal point again.
    EXPECT_EQ(Converted(u"1234.567", VT_R8, German), "1234.567");
    EXPECT_EQ(Converted(u"12,34,567", VT_R8, American), "1234567"); // as in India
    EXPECT_EQ(Converted(u"7.5", VT_CY, MAKELANGID(LANG_FRENCH, SUBLANG_DEFAULT)), "7.5");
    // A space can group digits in French, but a single digit behind it is no group, and unlike the
    // point it can't be a decimal sign.
    EXPECT_EQ(Converted(u"7 5", VT_CY, MAKELANGID(LANG_FRENCH, SUBLANG_DEFAULT)), "error 05");
    EXPECT_EQ(Converted(u"1.234,5", VT_R8, German), "1234.5");
    EXPECT_EQ(Converted(u"\u22120,3", VT_R8, German), "-0.3") << "as web pages have it";
    EXPECT_EQ(Converted(1234.5, VT_BSTR, German), "1234,5");
    EXPECT_EQ(Converted(Of(VT_CY, u"12.34"), VT_BSTR, German), "12,34");
    // Parentheses mean a negative amount.
    EXPECT_EQ(Converted(u"$ (1,000.255)", VT_CY, American), "-1000.255");
    // Month first in one country, day first in the other: both are 3 February.
    EXPECT_EQ(Converted(u"2/3/2021 4:05 PM", VT_DATE, American), Converted(u"03.02.2021 16:05", VT_DATE, German));
    // Dates count days from 30 December 1899. 1 January 2021 is day 44197, and 33 days later it is
    // 3 February.
    EXPECT_EQ(Converted(COleVariant(44230.0), VT_DATE, American), Converted(u"2/3/2021", VT_DATE, American));
    // A day that doesn't exist is refused and not carried over into March.
    EXPECT_EQ(Converted(u"2021-02-30", VT_DATE, American), "error 05");
}

TEST(VariantTest, DatesAreReadAsTheyAreWritten)
{
    const std::string day = Converted(u"5/3/2024", VT_DATE, American);
    for (LPCWSTR text : {u"May 3, 2024", u"Friday, May 3, 2024", u"3 May 24", u"2024 may 3", u"2024-05-03"})
        EXPECT_EQ(Converted(text, VT_DATE, American), day) << platform::ToUtf8(text);
    EXPECT_EQ(Converted(u"3. Mai 2024", VT_DATE, German), day);
    EXPECT_EQ(Converted(u"May 2024", VT_DATE, American), Converted(u"5/1/2024", VT_DATE, American));
    EXPECT_EQ(Converted(u"May 3", VT_DATE, American), Converted(u"5/3", VT_DATE, American)) << "this year's";
    EXPECT_EQ(Converted(u"5/3", VT_DATE, American), Converted(u"3.5.", VT_DATE, German));
    for (LPCWSTR text : {u"Mai 3, 2024", u"May June 2024", u"May", u"3", u"May 32, 2024", u"1/2/3/4"})
        EXPECT_EQ(Converted(text, VT_DATE, American), "error 05") << platform::ToUtf8(text);

    // What the long date writes is read again, in every language.
    SYSTEMTIME time{2024, 3, 0, 5};
    // The zero above is the field for the day of the week, so the date is 5 March 2024. With both
    // numbers below 13, a reading that swaps them gives 3 May and fails the comparison.
    platform::AnswersScope scope;
    for (LPCWSTR name : {u"en-GB", u"de-DE", u"fr-FR", u"es-ES", u"ru-RU", u"pl-PL", u"ja-JP", u"pt-BR"}) {
        platform::Answers().userLocale = name;
        // This constant is the same in each round. What it stands for follows from userLocale,
        // which therefore has to be set before the date is written and read.
        constexpr LCID locale = LOCALE_USER_DEFAULT;
        WCHAR text[100]{};
        GetDateFormatW(locale, DATE_LONGDATE, &time, nullptr, text, 100);
        EXPECT_EQ(Converted(text, VT_DATE, locale), Converted(u"3/5/2024", VT_DATE, American))
            << platform::ToUtf8(name) << ": " << platform::ToUtf8(text);
    }
    // So is a moment: with dots in its time, the half of the day before it, or words behind it.
    const COleDateTime moment(2024, 5, 13, 16, 5, 59);
    // 13 can't be taken for a month, and 16 would come back as 04 if the half of the day got lost.
    for (LPCWSTR name : {u"da-DK", u"fi-FI", u"el-GR", u"en-CA", u"fr-CA", u"bg-BG", u"ko-KR", u"zh-TW", u"ar-SA"}) {
        platform::Answers().userLocale = name;
        COleVariant value(moment);
        value.ChangeType(VT_BSTR);
        const std::string text = platform::ToUtf8(value.bstrVal);
        value.ChangeType(VT_DATE);
        EXPECT_EQ(COleDateTime(value.date).Format(u"%H:%M:%S %d"), u"16:05:59 13") << text;
    }
}

TEST(VariantTest, NumbersAmongThemselves)
{
    // Several rows sit on a limit. 79228162514264337593543950335 is 2^96 - 1, the largest DECIMAL,
    // and 922337203685477.5807 is the largest 64-bit integer divided by 10000, the largest
    // currency value; one step more overflows. 9.3e18 is just past the 64-bit range of about
    // 9.22e18. A DECIMAL keeps 28 places, so the 29th digit, a 5, is rounded away to the even 8.
    // True is stored as -1, which gives 255 in a byte, while the number -1 doesn't fit there.
    struct {
        COleVariant value;
        VARTYPE type;
        const char* result;
    } cases[] = {
        {2.5, VT_I4, "2"}, // halves go to the even number
        {3.5, VT_I4, "4"},
        {u"-2.5", VT_I2, "-2"},
        {70000, VT_I2, "error 0A"}, // overflow
        {-1, VT_UI1, "error 0A"},
        {true, VT_I4, "-1"},
        {true, VT_UI1, "255"},
        {true, VT_BSTR, "-1"},
        {u"True", VT_BOOL, "-1"},
        {0.1f, VT_BSTR, "0.1"},
        {0.1f, VT_CY, "0.1"},
        {1e20, VT_BSTR, "1E+20"},
        {1e300, VT_I8, "error 0A"},
        {9.3e18, VT_I8, "error 0A"},
        {0.00001, VT_BSTR, "0.00001"},
        {1.0 / 3, VT_BSTR, "0.333333333333333"},
        {-0.0, VT_BSTR, "0"},
        {u"79228162514264337593543950335", VT_DECIMAL, "79228162514264337593543950335"},
        {u"79228162514264337593543950336", VT_DECIMAL, "error 0A"},
        {u"0.12345678901234567890123456785", VT_DECIMAL, "0.1234567890123456789012345678"},
        {u"922337203685477.5807", VT_CY, "922337203685477.5807"},
        {u"922337203685477.5808", VT_CY, "error 0A"},
        {u"1e400", VT_R8, "error 0A"},
        {u"12x", VT_I4, "error 05"}, // type mismatch
        {u"", VT_I4, "error 05"},
        {u"nan", VT_R8, "error 05"},
        {COleVariant(), VT_I4, "0"},
        {COleVariant(), VT_BSTR, ""},
    };
    for (const auto& [value, type, result] : cases)
        EXPECT_EQ(Converted(value, type), result) << Converted(value, VT_BSTR) << " to " << type;
    EXPECT_EQ(Converted(true, VT_BSTR, LOCALE_INVARIANT, VARIANT_ALPHABOOL), "True");
}

TEST(VariantTest, AFailedConversionLeavesTheValue)
{
    COleVariant value(u"text");
    // Source and target are the same variable, so the old value may be cleared only once the new
    // one is known.
    EXPECT_EQ(VariantChangeType(&value, &value, 0, VT_I4), DISP_E_TYPEMISMATCH);
    EXPECT_EQ(value, COleVariant(u"text"));
    EXPECT_EQ(VariantChangeType(nullptr, &value, 0, VT_I4), E_INVALIDARG);
    EXPECT_TRUE(Throws<COleException>([&] { value.ChangeType(VT_I4); }));
}

TEST(VariantTest, EveryStorableKindComesBack)
{
    COleVariant values[] = {COleVariant(),
                            COleVariant(u"text\x20AC"),
                            COleVariant(true),
                            COleVariant(-5),
                            COleVariant(2.5),
                            COleVariant(BYTE(7)),
                            COleVariant(5ul * 0 + 5u),
                            Of(VT_CY, u"-1.5"),
                            Of(VT_DATE, u"1999-12-31 23:59:59"),
                            Of(VT_DECIMAL, u"1.25"),
                            COleVariant(LONGLONG(-1))};
    CMemFile file;
    CArchive store(&file, CArchive::store);
    for (const auto& value : values)
        store << value;
    // Closing writes out what the archive still buffers, so it has to come before the file is
    // rewound and read.
    store.Close();
    file.SeekToBegin();
    CArchive load(&file, CArchive::load);
    for (const auto& value : values) {
        COleVariant read;
        load >> read;
        EXPECT_EQ(read, value) << value.vt;
    }
    // Nothing may be left over: a kind that reads fewer bytes than it wrote would also shift the
    // values after it.
    EXPECT_EQ(load.GetBytesLeft(), 0u);
    COleVariant object;
    object.vt = VT_UNKNOWN;
    // The archive is closed by now, so this kind has to be refused before anything is written.
    EXPECT_TRUE(Throws<CNotSupportedException>([&] { store << object; }));
}
