/*
 * Pins down how real font faces are chosen, measured and listed, since layout code adds up these
 * numbers. The fixture switches off the fixed test face before each case. Most cases then select a
 * font through the Font helper and ask the context for metrics or widths. The others check that a
 * font's record survives unchanged, that enumeration reports each face and stops when the callback
 * says so, and that stock fonts keep their pixel size under another mapping mode.
 */
#include <gtest/gtest.h>

#include <cstring>
#include <set>
#include <string>

#include "Canvas.h"
#include "platform/host/Fonts.h"
#include "platform/platform.h"

using namespace platform::test;

namespace
{

// With the real faces, not the one that tests usually get.
class FontTest : public testing::Test
{
protected:
    void SetUp() override { platform::host::UseFixedFace({}); }
};

// The result is built directly in the caller's variable, so the font stays selected as long as
// that variable lives. Keep it in a named one; a discarded result would be gone before the next
// statement.
Selected Font(HDC dc, const char16_t* face, int height, int weight = FW_NORMAL, int escapement = 0)
{
    return Selected(dc, CreateFontW(height, 0, escapement, 0, weight, 0, 0, 0, DEFAULT_CHARSET, 0, 0, 0, 0, face));
}

// The size starts at zero, so a failed call shows up as width 0. The length is passed along, hence
// the text needs no terminator.
int WidthOf(HDC dc, std::u16string_view text)
{
    SIZE size{};
    GetTextExtentPoint32W(dc, text.data(), int(text.size()), &size);
    return size.cx;
}

}

// Dialogs, grids and toolbars are laid out by these numbers.
TEST_F(FontTest, MetricsOfTheUsualFaces)
{
    struct Case {
        const char16_t* face;
        int height, ascent, descent, average, widest;
    };
    // A negative height asks for the size of the letters without the internal leading. Segoe UI at
    // -12 gives 12 + 3 = 15 pixels of height, of which 15 - 12 = 3 are leading. The two fixed
    // faces have the same average and widest width.
    constexpr Case cases[] = {
        {u"Segoe UI", -12, 12, 3, 5, 10},      {u"Segoe UI", -16, 17, 4, 7, 14}, {u"Tahoma", -11, 10, 3, 5, 10},
        {u"MS Sans Serif", -11, 11, 2, 5, 11}, {u"Arial", -16, 14, 3, 7, 16},    {u"Calibri", -16, 15, 4, 7, 14},
        {u"Courier New", -12, 10, 4, 7, 7},    {u"Consolas", -12, 11, 3, 7, 7},
    };
    Canvas canvas(1, 1);
    for (const Case& expected : cases) {
        // Lives for one round of the loop, so each face is released before the next one is
        // selected.
        Selected font = Font(canvas.dc, expected.face, expected.height);
        TEXTMETRIC metrics{};
        ASSERT_TRUE(GetTextMetricsW(canvas.dc, &metrics));
        EXPECT_EQ(metrics.tmAscent, expected.ascent);
        EXPECT_EQ(metrics.tmDescent, expected.descent);
        EXPECT_EQ(metrics.tmHeight, expected.ascent + expected.descent);
        EXPECT_EQ(metrics.tmInternalLeading, metrics.tmHeight + expected.height);
        EXPECT_EQ(metrics.tmAveCharWidth, expected.average);
        EXPECT_EQ(metrics.tmMaxCharWidth, expected.widest);
    }
}

TEST_F(FontTest, APositiveHeightIsThatOfTheCell)
{
    Canvas canvas(1, 1);
    for (int height : {13, 16, 20, 31}) {
        Selected font = Font(canvas.dc, u"Arial", height);
        TEXTMETRIC metrics{};
        GetTextMetricsW(canvas.dc, &metrics);
        EXPECT_LE(metrics.tmHeight, height);
        // Sizes are whole pixels, so the cell may fall one short of what was asked for, but it
        // must not exceed it.
        EXPECT_GE(metrics.tmHeight, height - 1);
    }
}

// A caret is placed by adding up widths; text is drawn in runs.
TEST_F(FontTest, WidthsAddUp)
{
    Canvas canvas(1, 1);
    // Chosen to tempt a text shaper: pairs that are usually kerned (AV, To), letters that often
    // join (fi, ffi), and quotes, an umlaut and a Cyrillic letter that a face may have to borrow
    // from another.
    const std::u16string text = u"AVATAR fit, Tofu office: illegal \u201Ewave\u201C \u00C4\u0416 123";
    for (const char16_t* face : {u"Segoe UI", u"Tahoma", u"Calibri", u"Times New Roman"})
        for (int height : {-9, -12, -17, -40}) {
            Selected font = Font(canvas.dc, face, height);
            int sum = 0;
            std::vector<int> extents(text.size());
            SIZE size{};
            // Without a pointer for the fitting count the limit of 0 is not applied, so an extent
            // is written for each character: the width from the start through that character.
            GetTextExtentExPointW(canvas.dc, text.data(), int(text.size()), 0, nullptr, extents.data(), &size);
            for (size_t i = 0; i < text.size(); ++i) {
                int width = 0;
                GetCharWidth32W(canvas.dc, text[i], text[i], &width);
                sum += width;
                // Kerning or joined letters would make the running extent differ from the sum of
                // the single widths, and a caret would then stand inside a letter.
                EXPECT_EQ(extents[i], sum);
            }
            EXPECT_EQ(size.cx, sum);
        }
}

TEST_F(FontTest, FixedPitchStaysFixed)
{
    Canvas canvas(1, 1);
    for (int height : {-9, -12, -13, -15, -20})
        for (int weight : {FW_NORMAL, FW_BOLD}) {
            Selected font = Font(canvas.dc, u"Courier New", height, weight);
            TEXTMETRIC metrics{};
            GetTextMetricsW(canvas.dc, &metrics);
            EXPECT_EQ(WidthOf(canvas.dc, u"iWl."), 4 * metrics.tmAveCharWidth);
            // The flag means the opposite of its name: it is set for faces of varying width, so a
            // fixed face must have it clear.
            EXPECT_EQ(metrics.tmPitchAndFamily & TMPF_FIXED_PITCH, 0);
        }
}

TEST_F(FontTest, TheRecordComesBackAsGiven)
{
    // Odd values on purpose, such as an italic byte of 7, two different angles and a face that
    // does not exist. The record has to hold what was asked for, not what was found in its place.
    LOGFONT given{-13, 0, 900, 2700, 650, 7, 1, 0, 238, 3, 2, 5, 34, u"No Such Face"};
    HFONT font = CreateFontIndirectW(&given);
    LOGFONT record{};
    EXPECT_EQ(GetObjectW(font, sizeof record, &record), int(sizeof record));
    // Compares the whole record, including the unused end of the face name, which the initialiser
    // has filled with zeros.
    EXPECT_EQ(std::memcmp(&record, &given, sizeof record), 0);
    DeleteObject(font);
    EXPECT_EQ(GetObjectW(font, sizeof record, &record), 0);
}

TEST_F(FontTest, EnumerationNamesOneFaceForEachCharacterSet)
{
    Canvas canvas(1, 1);
    struct Found {
        std::set<int> charSets;
        std::set<std::u16string> scripts;
        int count = 0;
    };
    // It captures nothing, so it converts to the plain function pointer that the call takes; the
    // results travel through the parameter instead.
    auto count = [](const LOGFONT* font, const TEXTMETRIC* metrics, DWORD type, LPARAM parameter) -> int {
        auto& found = *reinterpret_cast<Found*>(parameter);
        // ENUMLOGFONTEX begins with the LOGFONT, which makes the cast to the longer record
        // possible.
        auto& full = *reinterpret_cast<const ENUMLOGFONTEX*>(font);
        EXPECT_EQ(std::u16string(font->lfFaceName), u"Segoe UI");
        EXPECT_EQ(type, DWORD(TRUETYPE_FONTTYPE));
        EXPECT_GT(metrics->tmHeight, 0);
        found.charSets.insert(font->lfCharSet);
        found.scripts.insert(full.elfScript);
        ++found.count;
        return 1;
    };
    Found found;
    LOGFONT wanted{};
    wanted.lfCharSet = DEFAULT_CHARSET;
    // The record was zeroed before, so the copied name is terminated. It is in lower case because
    // names are matched regardless of case, while the callback must see the proper spelling.
    std::u16string_view(u"segoe ui").copy(wanted.lfFaceName, LF_FACESIZE);
    EnumFontFamiliesExW(canvas.dc, &wanted, count, LPARAM(&found), 0);
    EXPECT_TRUE(found.charSets.contains(ANSI_CHARSET));
    EXPECT_TRUE(found.charSets.contains(RUSSIAN_CHARSET));
    // Equal sizes mean that each character set comes with a script name of its own.
    EXPECT_EQ(found.charSets.size(), found.scripts.size());
    EXPECT_EQ(found.count, int(found.charSets.size()) * 4); // regular, bold and their italics

    found = {};
    EnumFontFamiliesW(canvas.dc, u"No Such Face", count, LPARAM(&found));
    EXPECT_EQ(found.count, 0);

    // Ended by the callback, and its answer comes back.
    int calls = 0;
    // An empty name asks for all faces, so there would be plenty to go on with after the first
    // call.
    wanted.lfFaceName[0] = 0;
    auto stop = [](const LOGFONT*, const TEXTMETRIC*, DWORD, LPARAM parameter) -> int {
        ++*reinterpret_cast<int*>(parameter);
        return 0;
    };
    EXPECT_EQ(EnumFontFamiliesExW(canvas.dc, &wanted, stop, LPARAM(&calls), 0), 0);
    EXPECT_EQ(calls, 1);
}

TEST_F(FontTest, StockFontsKeepTheirSizeInPixels)
{
    HDC dc = CreateCompatibleDC(nullptr);
    SelectObject(dc, GetStockObject(SYSTEM_FONT));
    TEXTMETRIC plain{}, scaled{};
    GetTextMetricsW(dc, &plain);
    SetMapMode(dc, MM_LOMETRIC);
    GetTextMetricsW(dc, &scaled);
    // In MM_LOMETRIC y grows upwards and the metrics are in tenths of a millimetre. A negative y
    // therefore converts to a positive number of pixels, which can be compared with the unscaled
    // height, give or take one for rounding.
    POINT height{0, -scaled.tmHeight}; // upwards
    LPtoDP(dc, &height, 1);
    EXPECT_NEAR(height.y, plain.tmHeight, 1);
    DeleteDC(dc);
}
