/*
 * Checks the text layer: printf-like formatting, reading and scanning numbers, the editing members
 * of CString, encodings, comparison and the splitting of paths. Most checks hold a literal input
 * against a literal result, and wide text is often narrowed through CStringA so that a failure can
 * be read. The first test of formatting and those that read or scan numbers keep a GermanLocale
 * alive for their whole body: a result with a decimal point then shows that the locale of the
 * thread was not followed.
 */
#include <clocale>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <limits>

#include <gtest/gtest.h>

#include "platform/base/String.h"

namespace
{

// Arguments go on with their own types, so a test can pair a letter with an argument that doesn't
// fit it. The result is narrowed to the ANSI code page, which lets expectations be plain literals.
template <class... Arguments>
std::string Formatted(const char16_t* format, Arguments... arguments)
{
    CString text;
    text.Format(format, arguments...);
    return CStringA(text).GetString();
}

// A locale with a decimal comma, made here since hardly a machine has it. Nothing that reads or writes a number may
// follow it; the C library's own functions would.
class GermanLocale
{
public:
    GermanLocale()
    {
        // Built at first use and kept for the whole process, since making it starts an outside
        // program.
        static const locale_t german = Make();
        EXPECT_TRUE(german);
        // This switches the calling thread alone. If the locale couldn't be made, the thread stays
        // with the global one and the check below fails too.
        uselocale(german ? german : LC_GLOBAL_LOCALE);
        EXPECT_STREQ(std::localeconv()->decimal_point, ",");
    }
    ~GermanLocale() { uselocale(LC_GLOBAL_LOCALE); }

private:
    // Compiles the locale into a fresh folder, loads it as the global one, copies it and puts
    // everything back. The copy stays usable after its folder is removed; the result is null if
    // compiling or loading fails.
    static locale_t Make()
    {
        char path[] = "/tmp/locale-XXXXXX";
        std::string command = std::string("localedef -i de_DE -f UTF-8 ") + mkdtemp(path) + "/de_DE.UTF-8";
        locale_t german = nullptr;
        // The C library looks for locales in this folder only if the variable is set before
        // setlocale runs.
        setenv("LOCPATH", path, 1);
        if (std::system(command.c_str()) == 0 && std::setlocale(LC_ALL, "de_DE.UTF-8"))
            german = duplocale(LC_GLOBAL_LOCALE);
        std::setlocale(LC_ALL, "C");
        unsetenv("LOCPATH");
        std::filesystem::remove_all(path);
        return german;
    }
};

}

TEST(StringTest, FormatFollowsTheOriginalRules)
{
    GermanLocale locale;
    // Exponents have at least three digits, where the C library of the platform would write E+11.
    EXPECT_EQ(Formatted(u"%.3G", 1.5e11), "1.5E+011");
    EXPECT_EQ(Formatted(u"%e", 0.00015), "1.500000e-004");
    EXPECT_EQ(Formatted(u"%.9G|%.f|%lf", 12.5, 0.0, 2.5), "12.5|0|2.500000");
    // Exact halves go away from zero: 0.5 gives 1, 2.5 gives 3, 1.125 gives 1.13. The double
    // nearest to 1.005 lies just below it, hence 1.00.
    EXPECT_EQ(Formatted(u"%.0f %.0f %.2f %.2f", 0.5, 2.5, 1.125, 1.005), "1 3 1.13 1.00");
    EXPECT_EQ(Formatted(u"%g %g %g %#g", 100000.0, 1e6, 0.0001, 1.0), "100000 1e+006 0.0001 1.00000");
    double infinity = std::numeric_limits<double>::infinity();
    EXPECT_EQ(Formatted(u"%f %f %f", infinity, -infinity, std::nan("")), "1.#INF -1.#INF 1.#QNAN");
    EXPECT_EQ(Formatted(u"%5d|%-5d|%05d|%+d|%.3d", 42, 42, -42, 42, 7), "   42|42   |-0042|+42|007");
    EXPECT_EQ(Formatted(u"%x %X %#x %o", -1, 255, 255, 8), "ffffffff FF 0xff 10");
    // The 32 bits are kept and read with the sign the letter asks for: -1 under %u is 4294967295,
    // and 0xFFFFFFFF under %d is -1.
    EXPECT_EQ(Formatted(u"%u %I64u %lld %d", -1, ~0ull, -5ll, 0xFFFFFFFFu), "4294967295 18446744073709551615 -5 -1");
    // Each star takes an argument of its own before the value, here a width of 4 twice and then a
    // precision of 1.
    EXPECT_EQ(Formatted(u"%*d|%-*d|%.*f", 4, 7, 4, 7, 1, 0.25), "   7|7   |0.3");
    EXPECT_EQ(Formatted(u"%s %S %hs %ls %.2s|%4s|%-4s|", CString(u"a"), "b", "c", u"d", u"xyz", u"e", u"f"),
              "a b c d xy|   e|f   |");
    EXPECT_EQ(Formatted(u"%c%c 100%%", u'A', 66), "AB 100%");
    EXPECT_EQ(Formatted(u"%p", reinterpret_cast<void*>(0xABC)), "0000000000000ABC");
}

TEST(StringTest, FormatNeverReadsAWrongArgument)
{
    CString text(u"self");
    // The target is also both arguments, so its old text must last until the new one is complete.
    text.Format(u"%s and %s", text, text);
    EXPECT_EQ(text, u"self and self");
    // The type of the argument wins over the letter: 12 under %s is written as a number, and below
    // 2.9 under %d is cut to 2.
    EXPECT_EQ(Formatted(u"%s %s", 12, 1.5), "12 1.5");
    EXPECT_EQ(Formatted(u"%d %f", 2.9, 3), "2 3.000000");
    EXPECT_EQ(Formatted(u"%d", u"text"), "text");
    // A placeholder without an argument stays in the result as it stands.
    EXPECT_EQ(Formatted(u"%d %s", 1), "1 %s");
    EXPECT_EQ(Formatted(u"a%nb%", 5), "ab");
    EXPECT_EQ(Formatted(u"%s", static_cast<const char16_t*>(nullptr)), "(null)");
    // The huge width neither overflows nor is obeyed; the result ends at 65535 characters.
    EXPECT_EQ(Formatted(u"%999999999999d", 1).size(), 0xFFFFu);
}

TEST(StringTest, NumbersAreReadWithAPoint)
{
    GermanLocale locale;
    // The length counts what was read, leading blanks included: " -2.25e2x" stops at the x after 8
    // characters. "3e" ends before the e, as no digits follow it, and "0x10" gives just its first
    // 0. Numbers out of range are still read to their end.
    struct {
        const char16_t* text;
        double value;
        int length;
    } cases[] = {{u"1.5", 1.5, 3},  {u" -2.25e2x", -225, 8}, {u".5", .5, 2}, {u"1,5", 1, 1}, {u"nan", 0, 0},
                 {u"inf", 0, 0},    {u"0x10", 0, 1},         {u"3e", 3, 1},  {u"", 0, 0},    {u"1e400", HUGE_VAL, 5},
                 {u"1e-400", 0, 6}, {u"-.", 0, 0},           {u"5.", 5, 2}};
    for (const auto& [text, value, length] : cases) {
        char16_t* end = nullptr;
        EXPECT_EQ(wcstod(text, &end), value) << CStringA(text).GetString();
        EXPECT_EQ(end - text, length) << CStringA(text).GetString();
    }
    EXPECT_EQ(atof("2.75"), 2.75);
    // A number above the range of int must wrap round to the same value as -1, not stop at the
    // largest int.
    EXPECT_EQ(_wtoi(u"-1"), _wtoi(u"4294967295"));
    EXPECT_EQ(_wtoi(u" 12abc"), 12);
    EXPECT_EQ(wcstol(u"0x1F", nullptr, 16), 31);
    EXPECT_EQ(wcstoul(u"99999999999", nullptr, 10), 0xFFFFFFFF);
}

TEST(StringTest, ScanningFillsWhatThePlacesHold)
{
    GermanLocale locale;
    int a = 0, b = 0;
    double real = 0;
    float single = 0;
    // Room for four characters and the zero: abcd just fits.
    char16_t word[5] = {};
    EXPECT_EQ(swscanf(u"12, -7 2.5 0.25 abcd", u"%d,%d %lf%f %s", &a, &b, &real, &single, word), 5);
    EXPECT_EQ(a, 12);
    EXPECT_EQ(b, -7);
    EXPECT_EQ(real, 2.5);
    EXPECT_EQ(single, .25f);
    EXPECT_STREQ(CStringA(word), "abcd");
    // The array is too short for this: it stays as it was.
    EXPECT_EQ(swscanf(u"abcdefgh", u"%s", word), 0);
    EXPECT_STREQ(CStringA(word), "abcd");
    // The width of two parts the digits: FF is 255, 80 is 128, and the last 00 is left unread.
    EXPECT_EQ(swscanf(u"FF8000", u"%2x%2x", &a, &b), 2);
    EXPECT_EQ(a, 255);
    EXPECT_EQ(b, 128);
    // The star skips the k without storing or counting it, so the result is 1.
    EXPECT_EQ(swscanf(u"k=v w", u"%*[^=]=%[a-z]", word), 1);
    EXPECT_STREQ(CStringA(word), "v");
    // -1 says that the input ended before anything could be read; 0, below, that there was input
    // but it didn't match.
    EXPECT_EQ(swscanf(u"", u"%d", &a), -1);
    EXPECT_EQ(swscanf(u"x", u"%d", &a), 0);
}

TEST(StringTest, StoredNumberFormatsAreChecked)
{
    using platform::NumberFormat;
    // A format passes with exactly one placeholder, of the kind asked for; %% may stand beside it.
    // A star, a huge width or precision, a second placeholder, a lone percent sign and null are
    // refused for both kinds.
    struct {
        const char16_t* format;
        bool real, integer;
    } cases[] = {{u"%.2f %%", true, false}, {u"%lf", true, false},     {u"%d items", false, true},
                 {u"%I64d", false, true},   {u"%s", false, false},     {u"%n", false, false},
                 {u"%f%f", false, false},   {u"plain", false, false},  {u"%*f", false, false},
                 {u"%999f", false, false},  {u"%.500f", false, false}, {u"%", false, false},
                 {u"", false, false},       {nullptr, false, false},   {u"%5.1lf%", false, false}};
    for (const auto& [format, real, integer] : cases) {
        EXPECT_EQ(platform::IsNumberFormat(format, NumberFormat::Real), real) << CStringA(format).GetString();
        EXPECT_EQ(platform::IsNumberFormat(format, NumberFormat::Integer), integer) << CStringA(format).GetString();
    }
}

TEST(StringTest, CopiesDoNotShareChanges)
{
    CString first = u"Hello", second = first;
    second.SetAt(0, u'J');
    EXPECT_EQ(first, u"Hello");
    // GetBuffer gives room to write into directly; ReleaseBuffer then takes the new length from
    // the zero that wcscpy wrote.
    char16_t* buffer = second.GetBuffer(20);
    wcscpy(buffer, u"buffer");
    second.ReleaseBuffer();
    EXPECT_EQ(second, u"buffer");
    // Parts of itself, which move while it grows.
    first += first.GetString() + 3;
    first.Append(first, 2);
    EXPECT_EQ(first, u"HelloloHe");
    // The nine characters go in behind the first H: 1 + 9 + 8 gives the 18 checked below.
    first.Insert(1, first);
    EXPECT_EQ(first, u"HHelloloHeelloloHe");
    CString moved = std::move(first);
    EXPECT_TRUE(first.IsEmpty());
    EXPECT_EQ(moved.GetLength(), 18);
    // A parameter may be the very text that it is stored in.
    const char16_t* own = moved;
    moved = own;
    EXPECT_EQ(own, moved.GetString());
}

TEST(StringTest, EditingMembers)
{
    CString text = u"  one,two,,three\t";
    EXPECT_EQ(text.Trim(), u"one,two,,three");
    // The steps build on each other: Trim changed the text itself, and this makes it "one,two;
    // three", on which the positions below are counted.
    EXPECT_EQ(text.Replace(u",,", u"; "), 1);
    EXPECT_EQ(text.Find(u"two"), 4);
    EXPECT_EQ(text.Find(u'x'), -1);
    EXPECT_EQ(text.ReverseFind(u'o'), 6);
    EXPECT_EQ(text.Mid(4, 3) + text.Left(3) + text.Right(5), u"twoonethree");
    EXPECT_EQ(text.Mid(50), u"");
    EXPECT_EQ(text.Left(-1), u"");
    EXPECT_EQ(text.SpanExcluding(u";,"), u"one");
    EXPECT_EQ(text.Remove(u'e'), 3);
    EXPECT_EQ(text, u"on,two; thr");
    // The count is cut to what is there, and the result is the new length: "on" remains.
    EXPECT_EQ(text.Delete(2, 100), 2);
    int position = 0;
    CString list = u";a;;b", parts;
    // Empty parts are skipped, and the position becomes -1 only at the call after the last part,
    // so b is still added.
    for (CString part = list.Tokenize(u";", position); position != -1; part = list.Tokenize(u";", position))
        parts += part + u'|';
    EXPECT_EQ(parts, u"a|b|");
    EXPECT_EQ(CString(u"Straße Ärger").MakeUpper(), u"STRAßE ÄRGER");
    EXPECT_EQ(CString(u"ÄB").CompareNoCase(u"äb"), 0);
}

TEST(StringTest, TextSurvivesBothEncodings)
{
    // A euro sign, an umlaut and a surrogate pair. UTF-8 carries them all; the ANSI code page has
    // bytes for the first two and one question mark for the pair.
    std::u16string text = u"A\x20AC\xE4\xD83D\xDE00";
    EXPECT_EQ(platform::FromUtf8(platform::ToUtf8(text)), text);
    EXPECT_EQ(platform::ToAnsi(text), "A\x80\xE4?");
    EXPECT_EQ(platform::FromAnsi("\x80\xE4"), u"\x20AC\xE4");
    // Overlong, cut, a surrogate, a stray byte.
    EXPECT_EQ(platform::FromUtf8("\xC0\x80|\xE2\x82|\xED\xA0\x80|\xFF"),
              u"\xFFFD\xFFFD|\xFFFD\xFFFD|\xFFFD\xFFFD\xFFFD|\xFFFD");
    char16_t wide[4];
    // Without a buffer the call just counts, and a length of -1 includes the closing zero. A
    // buffer of three is then too small and gives 0.
    EXPECT_EQ(MultiByteToWideChar(CP_UTF8, 0, "abc", -1, nullptr, 0), 4);
    EXPECT_EQ(MultiByteToWideChar(CP_UTF8, 0, "abc", -1, wide, 3), 0);
    EXPECT_EQ(MultiByteToWideChar(CP_UTF8, 0, "abc", -1, wide, 4), 4);
    EXPECT_EQ(MultiByteToWideChar(CP_UTF8, MB_ERR_INVALID_CHARS, "\xFF", 1, wide, 4), 0);
}

TEST(StringTest, CollationIsThePersonsNotTheCodes)
{
    // By codes B comes before a, as the wcscmp at the end shows; lstrcmpW follows the alphabet and
    // lets case decide only between otherwise equal texts.
    EXPECT_LT(lstrcmpW(u"a", u"B"), 0);
    EXPECT_LT(lstrcmpW(u"Äpfel", u"Zebra"), 0);
    EXPECT_NE(lstrcmpW(u"abc", u"ABC"), 0);
    EXPECT_EQ(lstrcmpiW(u"abc", u"ABC"), 0);
    EXPECT_GT(lstrcmpW(u"a", nullptr), 0);
    EXPECT_GT(wcscmp(u"a", u"B"), 0);
}

TEST(StringTest, PathsArePartedAndJoined)
{
    char16_t drive[_MAX_DRIVE], folder[_MAX_DIR], name[_MAX_FNAME], extension[_MAX_EXT], path[_MAX_PATH];
    // The last dot of the file name starts the extension; the one in the folder a.b doesn't count.
    _wsplitpath(u"/home/a.b/file.tar.gz", drive, folder, name, extension);
    EXPECT_STREQ(CStringA(folder), "/home/a.b/");
    EXPECT_STREQ(CStringA(name), "file.tar");
    EXPECT_STREQ(CStringA(extension), ".gz");
    _wmakepath(path, drive, folder, name, u"zip");
    EXPECT_STREQ(CStringA(path), "/home/a.b/file.tar.zip");
    // A name too long for its array comes back empty, not cut.
    _wsplitpath(CString(u'x', 5000), drive, folder, name, extension);
    EXPECT_EQ(name[0], 0);
}
