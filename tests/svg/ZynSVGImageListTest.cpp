/*
 * Checks a list of SVG pictures by drawing its entries and comparing single pixels, and by saving
 * the list and loading it back. One helper reduces a list to a colour per entry, so that order and
 * content can be compared at once. Another gives a temporary directory that lasts as long as the
 * test's scope, so saved files can be read as plain text before they vanish.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "Svg.h"
#include "core/ZynValueScope.h"
#include "svg/ZynSVGImageList.h"

using namespace test;

namespace
{

std::vector<DWORD> Colors(CZynSVGImageList& list)
{
    std::vector<DWORD> colors;
    // A null entry gives 1, which differs from the 0 of a fully clear pixel, so a missing picture
    // isn't taken for an empty one.
    for (CZynSVGImage* image : list)
        colors.push_back(image ? Draw(*image, 16).At(8, 8) : 1);
    return colors;
}

std::string Read(const std::filesystem::path& path)
{
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

// A folder for one test.
struct Folder {
    // The name holds only the process id, so a process may have one Folder alive at a time: a
    // second would share the directory, and the first destructor would remove it for both.
    std::filesystem::path path = std::filesystem::temp_directory_path() / ("svg-" + std::to_string(getpid()));
    Folder() { std::filesystem::create_directory(path); }
    ~Folder() { std::filesystem::remove_all(path); }
    CString File(const char* name) const { return CString((path / name).u16string().c_str()); }
};

}

TEST(ZynSVGImageListTest, ResourcesAndTheirOrder)
{
    CZynSVGImageList list(u"svgicons");
    EXPECT_EQ(Colors(list), std::vector<DWORD>({Red, Lime, Blue}));
    // At half scale each picture takes a cell 8 pixels wide, so 4, 12 and 20 are the middles of
    // the three cells.
    const Dib strip(list.ExportToBitmap(0.5));
    EXPECT_EQ(strip.At(4, 4), Red);
    EXPECT_EQ(strip.At(12, 4), Lime);
    EXPECT_EQ(strip.At(20, 4), Blue);

    EXPECT_TRUE(list.Load(u"SvgNames"));
    ASSERT_EQ(list.GetSize(), 3);
    // A picture that can't be had keeps its place as null and Load still succeeds, but such a list
    // can't be exported. A Load that fails leaves the list empty.
    EXPECT_TRUE(list[0] && !list[1] && list[2]);
    EXPECT_EQ(list.ExportToBitmap(), nullptr);
    EXPECT_FALSE(list.Load(u"nothing of that name"));
    EXPECT_TRUE(list.IsEmpty());
}

TEST(ZynSVGImageListTest, WhatIsSavedComesBack)
{
    const Folder folder;
    const CString path = folder.File("icons.svg");
    CZynSVGImageList list;
    {
        // The texts must be kept while the pictures are loaded, because Save writes from them. The
        // list loaded after this block has none.
        CZynValueScope keep(CZynSVG::m_bKeepSourceText, TRUE);
        for (int i = 0; i < 9; ++i) {
            const std::string text =
                Svg("<rect width='16' height='16' fill='rgb(" + std::to_string(i * 20) + ",0,0)'/>",
                    "width='16' height='16'");
            auto image = std::make_unique<CZynSVGImage>();
            image->LoadFromBuffer(text.data(), UINT(text.size()));
            list.Add(image.release());
        }
        // The three bytes are U+E001 in UTF-8: 0xE from the first, then 0 and 1 from the low six
        // bits of the others.
        const std::string glyph =
            Svg("<text id='OrlentGlyphIcon' y='16' font-size='16'>\xEE\x80\x81</text>", "width='16' height='16'");
        auto icon = std::make_unique<CZynSVGImage>();
        icon->LoadFromBuffer(glyph.data(), UINT(glyph.size()));
        EXPECT_EQ(icon->GetGlyphIconChar(), 0xE001);
        list.Add(icon.release());
        ASSERT_TRUE(list.Save(path));
    }
    const std::string written = Read(folder.path / "icons.svg");
    // Ten pictures of 16 by 16 lie in 3 columns and 4 rows, hence 48 by 64, with two places left
    // over.
    EXPECT_NE(written.find("width=\"48\" height=\"64\""), std::string::npos) << written.substr(0, 300);
    EXPECT_NE(written.find("&#xE001;"), std::string::npos);
    CZynSVGImageList back;
    ASSERT_TRUE(back.LoadFromFile(path));
    ASSERT_EQ(back.GetSize(), 10);
    EXPECT_EQ(back[9]->GetGlyphIconChar(), 0xE001);
    EXPECT_EQ(Colors(back), Colors(list));

    // Without their texts nothing can be written, and the old file stays.
    EXPECT_FALSE(back.Save(path));
    {
        CZynValueScope keep(CZynSVG::m_bKeepSourceText, TRUE);
        EXPECT_FALSE(list.Save(folder.File("missing/icons.svg")));
        // With TRUE as second argument, Save works even for pictures that have no text.
        EXPECT_TRUE(back.Save(folder.File("dots.svg"), TRUE));
    }
    EXPECT_EQ(Read(folder.path / "icons.svg"), written);
    EXPECT_NE(Read(folder.path / "dots.svg").find("fill:#e39123"), std::string::npos);
}

TEST(ZynSVGImageListTest, OnePictureIsAListToo)
{
    CZynSVGImageList list;
    const std::string text = Svg("<rect width='40' height='40' fill='red'/>");
    EXPECT_TRUE(list.LoadFromBuffer(text.data(), UINT(text.size())));
    EXPECT_EQ(Colors(list), std::vector<DWORD>({Red}));
    EXPECT_FALSE(list.LoadFromBuffer("<svg>\n<", 7));
    EXPECT_EQ(list.GetParseError().GetLine(), 2);
}
