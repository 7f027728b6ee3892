/*
 * Exercises the tag parser from three sides: cutting elements out of a text, turning their
 * contents into values, and writing values that read back. The static ExtractTag and an instance
 * of the parser run over the same texts, so the plain search serves as the measure for the
 * instance, in results as well as in processor time. Extraction removes what it finds, so the
 * order of the calls within a test matters. Two tests change static settings of the parser and put
 * them back before they check anything, since later tests read the same settings.
 */
#include <ctime>
#include <random>

#include <gtest/gtest.h>

#include "core/ZynSystemInfo.h"
#include "core/ZynTagParser.h"
#include "graphics/ZynColor.h"
#include "graphics/ZynPoint.h"

namespace
{

std::string Narrow(const CString& text)
{
    return CStringA(text).GetString();
}

// Not the clock's: other programs may be at work.
double ProcessorTime()
{
    // This clock adds up the processor time of the whole process, so time spent waiting does not
    // count.
    timespec time;
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

CString Extracted(CZynTagParser& parser, LPCWSTR name)
{
    CString content;
    // The marker keeps a missing element apart from one that is there but empty.
    return parser.ExtractTag(name, content) ? content : CString(u"(none)");
}

}

TEST(ZynTagParserTest, ElementsAreTakenOutWhereverTheyStand)
{
    CZynTagParser parser(u"<?xml version=\"1.0\"?><A>\r\n <A>1</A></A><B>x<C> deep </C>y</B><D>open<A >2</A >");
    // The outer pair is matched, not the first end tag met, so the inner A comes back as content.
    // The line break and blank before it are trimmed.
    EXPECT_EQ(Extracted(parser, u"A"), u"<A>1</A>");
    // The inner A left together with the outer one, and <A > with a blank does not count as the
    // tag A.
    EXPECT_EQ(Extracted(parser, u"A"), u"(none)");
    EXPECT_EQ(Extracted(parser, u"C"), u"deep");
    // C has already been cut out of the middle of B, so x<C> deep </C>y has closed up to xy.
    EXPECT_EQ(Extracted(parser, u"B"), u"xy");
    // An element without its end tag is not found and stays in the buffer, as the last check
    // shows.
    EXPECT_EQ(Extracted(parser, u"D"), u"(none)");
    EXPECT_EQ(Extracted(parser, u"b"), u"(none)");
    EXPECT_EQ(parser.GetBuffer(), u"<?xml version=\"1.0\"?><D>open<A >2</A >");
}

// The index of long texts has to answer as the plain search does, whatever the text looks like.
TEST(ZynTagParserTest, LongTextsReadLikeShortOnes)
{
    // The fixed seed gives the same texts on each run, so a failure can be repeated.
    std::mt19937 random(7);
    // The last two are no proper names. Put between angle brackets, A><B reads as the two tags
    // <A><B> and /A as an end tag, and both searches still have to agree on them.
    const LPCWSTR names[] = {u"A", u"B", u"AB", u"C", u"/A", u"A><B"};
    const LPCWSTR pieces[] = {u"<A>", u"</A>", u"<B>",  u"</B>", u"<AB>", u"</AB>",
                              u"<C>", u"</C>", u"text", u" ",    u">",    u"</>"};
    int found = 0;
    for (int round = 0; round < 300; ++round) {
        CString text;
        // Every tenth round mixes in lone < characters that open no tag, about nine among 900
        // pieces.
        bool loose = round % 10 == 0;
        for (int i = 0; i < 900; ++i)
            text += loose && random() % 100 == 0 ? u"<" : pieces[random() % std::size(pieces)];
        CZynTagParser parser(text);
        // The static form cuts the element out of the text it is given, so rest shrinks in step
        // with the parser's own buffer.
        CString rest = text;
        for (int i = 0; i < 60; ++i) {
            LPCWSTR name = names[random() % std::size(names)];
            CString fast, plain;
            BOOL expected = CZynTagParser::ExtractTag(rest, name, plain);
            ASSERT_EQ(parser.ExtractTag(name, fast), expected);
            ASSERT_EQ(fast, plain);
            found += expected;
            // The buffer is also asked for at odd moments in between, as reading it must not
            // disturb the extractions that follow.
            if (random() % 20 == 0) {
                ASSERT_EQ(parser.GetBuffer(), rest);
            }
        }
        ASSERT_EQ(parser.GetBuffer(), rest);
    }
    // Of 18000 extractions more than 3000 must find something, or the comparison would mostly be
    // of one miss with another.
    EXPECT_GT(found, 3000);
}

TEST(ZynTagParserTest, AWholeStyleIsReadInAMoment)
{
    CString style;
    std::vector<CString> names;
    while (style.GetLength() < 200 * 1024) {
        // The element is added before the arguments are evaluated, so the first name is COLOR_1.
        names.emplace_back().Format(u"COLOR_%d", int(names.size()));
        style.AppendFormat(u"<%s>%d, 20, 30</%s>\r\n\t", names.back(), int(names.size()), names.back());
    }
    // Optional elements are asked for as often as they are missing.
    auto readAll = [&names](auto extract) {
        double start = ProcessorTime();
        CString content;
        // Each name costs one hit and one miss. The miss is dear for a plain search, which has to
        // go through all the remaining text before it can say no.
        for (const CString& name : names)
            EXPECT_TRUE(extract(name, content) && !extract(u"OPTIONAL", content));
        return ProcessorTime() - start;
    };
    CZynTagParser parser(style);
    double indexed = readAll([&](LPCWSTR name, CString& content) { return parser.ExtractTag(name, content); });
    // This search eats up style itself, so it must come after the parser has been given the text.
    double searched =
        readAll([&](LPCWSTR name, CString& content) { return CZynTagParser::ExtractTag(style, name, content); });
    // A ratio of the two times holds on slow and fast machines alike, which a fixed limit would
    // not.
    EXPECT_LT(indexed * 10, searched);
}

TEST(ZynTagParserTest, ValuesInTheirForms)
{
    // A lone number is the whole COLORREF, so 255 is pure red. With four parts the fourth goes
    // into the top byte: 1,2,3,4 gives 0x04030201. An empty text is read with success as 0.
    struct {
        const char16_t* text;
        BOOL found;
        COLORREF color;
    } colors[] = {{u"255", TRUE, 255},
                  {u"0, 128, 255", TRUE, RGB(0, 128, 255)},
                  {u"<R>1</R><G>2</G><B>3</B><A>4</A>", TRUE, 0x04030201},
                  {u"1,2,3,4", TRUE, 0x04030201},
                  {u"", TRUE, 0},
                  {u"1, 2", FALSE, 7},
                  {u"1,2,3,4,5", FALSE, 7}};
    for (const auto& [text, found, expected] : colors) {
        // Starting from 7 shows that a text with two or five parts leaves the colour as it was.
        COLORREF color = 7;
        EXPECT_EQ(CZynTagParser::ParseColor(text, color), found) << Narrow(text);
        EXPECT_EQ(color, expected) << Narrow(text);
    }
    // An offset of 10, 20 with a size of 5, 6 ends at 15, 26. Three numbers make no rectangle, and
    // the nines stay.
    struct {
        const char16_t* text;
        CRect rect;
    } rects[] = {{u"<OFFSET>10, 20</OFFSET><SIZE>5, 6</SIZE>", {10, 20, 15, 26}},
                 {u"<LEFTTOP><X>1</X><Y>2</Y></LEFTTOP><RIGHTBOTTOM>3,4</RIGHTBOTTOM>", {1, 2, 3, 4}},
                 {u"<LEFT>1</LEFT><TOP>2</TOP><RIGHT>3</RIGHT><BOTTOM>4</BOTTOM>", {1, 2, 3, 4}},
                 {u" 1, 2, 3, 4 ", {1, 2, 3, 4}},
                 {u"1, 2, 3", {9, 9, 9, 9}}};
    for (const auto& [text, expected] : rects) {
        CRect rect(9, 9, 9, 9);
        CZynTagParser::ParseRect(text, rect);
        EXPECT_EQ(rect, expected) << Narrow(text);
    }
    // 5 is neither TRUE nor FALSE, so a flag that was not written would show.
    BOOL flag = 5;
    EXPECT_TRUE(CZynTagParser::ParseBool(u" true ", flag) && flag == TRUE);
    // A text other than the word true is no failure; it is read with success as FALSE.
    EXPECT_TRUE(CZynTagParser::ParseBool(u"1", flag) && flag == FALSE);
    UINT number = 0;
    EXPECT_TRUE(CZynTagParser::ParseUInt(u"4294967295", number) && number == 0xFFFFFFFF);
    int integer = 5;
    EXPECT_FALSE(CZynTagParser::ParseInt(u" ", integer));
    EXPECT_EQ(integer, 5);
    COLORREF color;
    // The digits run red, green, blue, while a COLORREF keeps red in its lowest byte, so the value
    // is not simply the hexadecimal number. Six digits are needed, as the next two checks show.
    EXPECT_TRUE(CZynTagParser::ParseHexColor(u" #ff8000", color) && color == RGB(255, 128, 0));
    EXPECT_FALSE(CZynTagParser::ParseHexColor(u"ff80", color));
    EXPECT_FALSE(CZynTagParser::ParseHexColor(u"ff80g0", color));
}

TEST(ZynTagParserTest, AListOfOneItemIsAList)
{
    CArray<COLORREF, COLORREF> colors, again;
    colors.Add(RGB(1, 2, 3));
    EXPECT_TRUE(CZynTagParser::ParseColorArray(CZynTagParser::WriteColorArray(colors), again));
    // Stops the test here if the list is empty, because the next line reads its first item.
    ASSERT_EQ(again.GetSize(), 1);
    EXPECT_EQ(again[0], RGB(1, 2, 3));
    CStringArray items;
    // The separators cut this into four pieces, two of them empty. The last argument decides
    // whether the empty ones are kept. The second call ends with 2 items and not 6, so the array
    // is cleared before it is filled.
    EXPECT_TRUE(CZynTagParser::ParseStringArray(u" a ;; b;", u";", items, TRUE, TRUE));
    EXPECT_EQ(items.GetSize(), 4);
    EXPECT_TRUE(CZynTagParser::ParseStringArray(u" a ;; b;", u";", items, TRUE, FALSE));
    EXPECT_EQ(items.GetSize(), 2);
    EXPECT_FALSE(CZynTagParser::ParseStringArray(u" ", u";", items, TRUE, FALSE));
}

TEST(ZynTagParserTest, ColoursNearTheBaseFollowTheTone)
{
    CZynTagParser::m_clrBase = RGB(0, 0, 200);
    CZynTagParser::m_clrTone = RGB(200, 0, 0);
    COLORREF near = 0, far = 0, single = 0;
    CZynTagParser::ParseColor(u"0, 0, 200", near);
    CZynTagParser::ParseColor(u"200, 200, 0", far);
    // 13107200 is 200 * 65536, the same blue as the base, yet a colour written as a single number
    // is not shifted.
    CZynTagParser::ParseColor(u"13107200", single);
    // Both are static, so they are reset as soon as the last colour is read.
    CZynTagParser::m_clrBase = CZynTagParser::m_clrTone = COLORREF(-1);
    EXPECT_GT(GetRValue(near), 190);
    EXPECT_LT(GetBValue(near), 10);
    EXPECT_EQ(far, RGB(200, 200, 0));
    EXPECT_EQ(single, RGB(0, 0, 200));
}

TEST(ZynTagParserTest, WrittenTextReadsBack)
{
    CString inner, output = u"<X>1</X>";
    // The text already holds &lt; as plain characters. Its ampersand has to be written as &amp; or
    // it would come back as a bare <.
    CString text = u"a<b>&lt;\r\n\"c\" ~^";
    CZynTagParser::AppendTag(inner, CZynTagParser::WriteString(u"TEXT", text));
    // A value equal to its default is written as nothing, and appending nothing leaves no empty
    // line behind.
    CZynTagParser::AppendTag(inner, CZynTagParser::WriteInt(u"SAME", 5, 5));
    CZynTagParser::AppendTag(inner, CZynTagParser::WriteDouble(u"RATIO", 1.5, 0));
    CZynTagParser::AppendTag(inner, CZynTagParser::WriteColorF(u"COLOR", CZynColor(1, 0, 0, 0.5)));
    CZynTagParser::AppendTagIndented(output, u"GROUP", inner);
    // A group without content leaves no trace in the output either.
    CZynTagParser::AppendTagIndented(output, u"EMPTY", CString());
    EXPECT_EQ(Narrow(output), "<X>1</X>\r\n<GROUP>\r\n"
                              "\t<TEXT>a&lt;b&gt;&amp;lt;&#10;&#13;&quot;c&quot; &tilde;&circ;</TEXT>\r\n"
                              "\t<RATIO>1.500000</RATIO>\r\n\t<COLOR>255, 0, 0, 128</COLOR>\r\n</GROUP>");
    CZynTagParser parser(output);
    CString read;
    double ratio = 0;
    CZynColor color;
    EXPECT_TRUE(parser.ReadUnescapedString(u"TEXT", read) && read == text);
    EXPECT_TRUE(parser.ReadDouble(u"RATIO", ratio) && ratio == 1.5);
    // The alpha of 0.5 was saved as the whole number 128, so it comes back as 128 / 255 and not as
    // exactly 0.5.
    EXPECT_TRUE(parser.ReadColorF(u"COLOR", color) && color == CZynColor(1, 0, 0, 128 / 255.0));

    CZynTagParser::m_bFormatTags = FALSE;
    CString compact = u"<X>1</X>";
    CZynTagParser::AppendTagIndented(compact, u"N", u"<A>1</A>");
    CZynTagParser::m_bFormatTags = TRUE;
    EXPECT_EQ(compact, u"<X>1</X><N><A>1</A></N>");
}

TEST(ZynTagParserTest, EditorSettingsKeepTheirWords)
{
    // LT, GT and AMP stand for <, > and &, even when run together as in LTGT. Words that merely
    // contain them, such as DEFAULT and AMPLE, stay whole, and so does alt in small letters. The
    // quotes protect the leading blank from trimming and are dropped.
    CString text = u"<D>\" \\t,LTGT;AMP\"</D><W>DEFAULT, AMPLE, alt, LT</W>", value;
    EXPECT_TRUE(CZynSystemInfo::ExtractTag(text, u"D", value, TRUE));
    EXPECT_EQ(value, u" \t,<>;&");
    EXPECT_TRUE(CZynSystemInfo::ExtractTag(text, u"W", value, TRUE));
    EXPECT_EQ(value, u"DEFAULT, AMPLE, alt, <");
    EXPECT_TRUE(text.IsEmpty());
}
