/*
 * Checks an image strip by reading pixels back, either from its own bitmap or from a small picture
 * it was drawn into. The fixture gives a test a fresh strip with cells of 2 by 2 pixels and a
 * temporary folder for saved files. Images lie side by side in one bitmap, so image n begins at x
 * = n times the cell width, and the expected coordinates follow from that. The cell size is set
 * before bitmaps are added, since wide ones are cut by it.
 */
#include "drawing/ZynImageStrip.h"

#include <filesystem>
#include <fstream>

#include "Picture.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "support/Support.h"
#include "svg/ZynSVG.h"
#include "svg/ZynSVGImageList.h"

using test::Dib;
using test::Pixels;

namespace
{

constexpr DWORD Red = 0xFFFF0000, Green = 0xFF00FF00, Blue = 0xFF0000FF, White = 0xFFFFFFFF;
constexpr DWORD HalfRed = 0x80800000; // premultiplied
// A COLORREF keeps red in its lowest byte, the pixels above keep blue there: RGB(0, 0, 255) is the
// number 0xFF0000, but its pixel reads back as 0xFF0000FF.
constexpr COLORREF Magenta = RGB(255, 0, 255);

class ZynImageStripTest : public testing::Test
{
protected:
    ZynImageStripTest()
    {
        std::filesystem::create_directories(folder);
        strip.m_sizeImage = CSize(2, 2);
    }
    ~ZynImageStripTest() override { std::filesystem::remove_all(folder); }

    // A strip of images in one colour each.
    void Fill(std::initializer_list<DWORD> colors)
    {
        for (DWORD color : colors)
            strip.AddImage(Dib(strip.m_sizeImage.cx, strip.m_sizeImage.cy, color).handle);
    }
    CString Path(const char* name) const { return platform::paths::FromNative((folder / name).string()).c_str(); }
    // x counts across the whole strip: with cells 2 wide, x = 4 is the first column of the third
    // image. Reading from a 32-bit copy makes 24-bit strips readable in the same way.
    DWORD At(const CZynImageStrip& of, int x, int y) const
    {
        Dib copy(CZynGdiPainter::BitmapTo32bpp(of.m_hbmImageWell));
        return copy.At(x, y);
    }

    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("strips" + std::to_string(getpid()));
    CZynImageStrip strip;
};

}

// As the themes' own are on a dark ground
TEST_F(ZynImageStripTest, AWhiteIconStaysWhiteInOneColour)
{
    const std::uint32_t pixels[] = {White, 0, 0x80FFFFFF, 0};
    HICON icon = platform::CreateIconFromPixels(pixels, 2, 2),
          white = CZynImageStrip::CreateMonochromeIcon(icon, FALSE);
    const platform::IconPixels result = platform::PixelsOfIcon(white);
    ASSERT_EQ(result.width * result.height, 4);
    EXPECT_TRUE(std::equal(result.pixels, result.pixels + 4, pixels));
    DestroyIcon(white);
    white = CZynImageStrip::CreateMonochromeIcon(icon, TRUE);
    EXPECT_EQ(platform::PixelsOfIcon(white).width, 16);
    DestroyIcon(white);
    DestroyIcon(icon);
}

TEST_F(ZynImageStripTest, ABitmapIsCutIntoImages)
{
    strip.m_sizeImage = CSize(16, 15);
    // 48 / 16 gives three images, and the result is the index of the last one added.
    EXPECT_EQ(strip.AddImage(Dib(48, 15, Red).handle), 2);
    // The cell of this image begins at x = 48. Its margins are (16 - 10) / 2 = 3 and (15 - 10) / 2
    // = 2, so it covers x 51 to 60 and y 2 to 11. The checks look just inside and just outside two
    // of its corners.
    EXPECT_EQ(strip.AddImage(Dib(10, 10, Green).handle, FALSE, TRUE), 3);
    EXPECT_EQ(strip.GetCount(), 4);
    EXPECT_EQ(At(strip, 47, 14), Red);
    EXPECT_EQ(At(strip, 48 + 3, 2), Green); // centred in its cell, nothing round it
    EXPECT_EQ(At(strip, 48 + 2, 2), 0u);
    EXPECT_EQ(At(strip, 48 + 12, 11), Green);
    EXPECT_EQ(At(strip, 48 + 13, 11), 0u);
    EXPECT_EQ(strip.AddImage(nullptr), -1);
}

TEST_F(ZynImageStripTest, AnImageWithAlphaDeepensTheStripAndTheKeyColourStaysTransparent)
{
    strip.m_clrTransparent = Magenta;
    HBITMAP plain = CZynGdiPainter::CreateDIB24(CSize(4, 2));
    {
        CZynBitmapRef owner(plain);
        CDC dc;
        dc.CreateCompatibleDC(nullptr);
        HGDIOBJ old = ::SelectObject(dc, plain);
        dc.FillSolidRect(0, 0, 4, 2, Magenta);
        dc.FillSolidRect(0, 0, 1, 1, RGB(0, 0, 255));
        ::SelectObject(dc, old);
        // The bitmap has left the device context by now, as GDI lets it be selected into just one
        // at a time.
        strip.AddImage(plain);
        EXPECT_EQ(strip.m_nBitsPerPixel, 24);
        strip.AddImage(Dib(2, 2, HalfRed).handle);
        strip.AddImage(plain); // the strip remembers which colour was none
    }
    EXPECT_EQ(strip.m_nBitsPerPixel, 32);
    // 2 + 1 + 2 images. The one at x = 6 is the first that was added after the strip had changed
    // to 32 bits.
    EXPECT_EQ(strip.GetCount(), 5);
    EXPECT_EQ(At(strip, 0, 0), Blue);
    EXPECT_EQ(At(strip, 1, 0), 0u);
    EXPECT_EQ(At(strip, 4, 0), HalfRed);
    EXPECT_EQ(At(strip, 6, 0), Blue);
    EXPECT_EQ(At(strip, 7, 0), 0u);
}

TEST_F(ZynImageStripTest, ImagesAreDrawnInTheirState)
{
    Fill({Red, Green});
    // Puts one drawing call between PrepareDraw and EndDraw on a white picture. The lambda returns
    // a value, so it can use EXPECT but not ASSERT, which needs a function returning void.
    const auto draw = [&](auto call) {
        DibPicture picture(4, 4, White);
        CZynImageDrawState ds;
        EXPECT_TRUE(strip.PrepareDraw(ds));
        EXPECT_TRUE(call(picture));
        strip.EndDraw(ds);
        return picture.Pixels();
    };
    // Green stays at 255, while about half of the white's red and blue shows through: 0x80 of
    // 0xFF.
    const DWORD W = White, G = Green, D = 0xFF80FF80; // half transparent over white
    EXPECT_EQ(draw([&](CDC& dc) { return strip.Draw(&dc, 1, 1, 1); }),
              (Pixels{W, W, W, W, W, G, G, W, W, G, G, W, W, W, W, W}));
    EXPECT_EQ(draw([&](CDC& dc) { return strip.Draw(&dc, 2, 2, 1, FALSE, TRUE); }),
              (Pixels{W, W, W, W, W, W, W, W, W, W, D, D, W, W, D, D}));
    DibPicture picture(4, 4);
    EXPECT_FALSE(strip.Draw(&picture, 0, 0, 2));
    EXPECT_FALSE(strip.Draw(&picture, 0, 0, -1));
}

TEST_F(ZynImageStripTest, KeyColouredImagesKeepTheirBackgroundInEveryState)
{
    ASSERT_TRUE(strip.Load(100, nullptr, TRUE, u"bitmap"));
    strip.m_clrTransparent = Magenta;
    for (int state = 0; state < 4; ++state) {
        DibPicture picture(2, 2, 0x123456);
        CZynImageDrawState ds;
        ASSERT_TRUE(strip.PrepareDraw(ds));
        // State 0 is plain drawing, 1 sets the flag for half transparent, 2 sets the ninth
        // argument and 3 lowers the last one from 255 to 100. They are tried singly, so the
        // printed state tells which way of drawing failed.
        strip.Draw(&picture, 0, 0, 1, FALSE, state == 1, FALSE, FALSE, state == 2, state == 3 ? 100 : 255);
        strip.EndDraw(ds);
        EXPECT_EQ(picture.At(1, 1) & 0xFFFFFF, 0x123456u) << state; // magenta
        EXPECT_NE(picture.At(0, 1) & 0xFFFFFF, 0x123456u) << state; // blue
    }
}

TEST_F(ZynImageStripTest, AnImageIsAlignedAndCutToItsRectangle)
{
    strip.m_sizeImage = CSize(16, 16);
    Fill({Red});
    // For horz and vert, 0 is left or top, 1 the middle, 2 right or bottom, and 3 stretches. In 20
    // by 30 the 16 by 16 image is centred at (20 - 16) / 2 = 2 and (30 - 16) / 2 = 7. Between x =
    // 4 and 10 it loses its right part, and at the bottom it begins at 30 - 16 = 14.
    const struct {
        CRect rect;
        int horz, vert;
        CRect drawn;
    } cases[]{
        {{0, 0, 20, 30}, 1, 1, {2, 7, 18, 23}},  {{0, 0, 20, 30}, 2, 0, {4, 0, 20, 16}},
        {{4, 4, 10, 30}, 0, 2, {4, 14, 10, 30}}, {{2, 3, 29, 21}, 3, 3, {2, 3, 29, 21}},
        {{8, 8, 12, 12}, 1, 1, {8, 8, 12, 12}},
    };
    for (const auto& test : cases) {
        DibPicture picture(30, 30);
        EXPECT_TRUE(strip.DrawEx(&picture, test.rect, 0, test.horz, test.vert));
        // Pixels outside the rectangle are checked too. PtInRect leaves out the right and bottom
        // edges, as the drawn area does.
        for (int y = 0; y < 30; ++y)
            for (int x = 0; x < 30; ++x)
                ASSERT_EQ(picture.At(x, y) == Red, !!test.drawn.PtInRect(CPoint(x, y))) << x << ' ' << y;
    }
    EXPECT_FALSE(strip.DrawEx(nullptr, CRect(0, 0, 9, 9), 0));
}

TEST_F(ZynImageStripTest, SavedStripsLoadAgain)
{
    const Pixels pixels{Red, HalfRed, Green, 0};
    strip.AddImage(Dib(2, pixels[0]).handle); // another width than height must not matter
    strip.Clear();
    strip.AddImage(Dib(2, {Red, HalfRed, Green, 0}).handle);
    for (const char* name : {"images.png", "images.bmp"}) {
        ASSERT_TRUE(strip.Save(Path(name))) << name;
        CZynImageStrip loaded;
        loaded.m_sizeImage = CSize(2, 2);
        ASSERT_TRUE(loaded.LoadFromFile(Path(name))) << name;
        Dib copy(CZynImageStrip::CopyBitmap(loaded.m_hbmImageWell));
        EXPECT_EQ(copy.Pixels(), pixels) << name;
    }
    EXPECT_FALSE(strip.Save(Path("images.svg"))); // there is no picture to write
    EXPECT_FALSE(std::filesystem::exists(folder / "images.svg"));

    // Few colours, too, make a real PNG file.
    CZynImageStrip few;
    few.m_sizeImage = CSize(2, 2);
    few.m_bMapTo3DColors = FALSE;
    // Without initial bits the pixels are undefined, so only the number of images is checked
    // below: 4 / 2 = 2.
    few.SetBitmap(::CreateBitmap(4, 2, 1, 1, nullptr), CSize(2, 2));
    ASSERT_TRUE(few.Save(Path("few.png")));
    CZynImageStrip loaded;
    loaded.m_sizeImage = CSize(2, 2);
    EXPECT_TRUE(loaded.LoadFromFile(Path("few.png")));
    EXPECT_EQ(loaded.GetCount(), 2);
}

TEST_F(ZynImageStripTest, AReloadFollowsTheSchemeAndLosesNoImage)
{
    CZynSystemInfo& info = SystemInfo();
    Fill({Red});
    // Resource 100 brings two images, which makes three with the red one. Loading it again
    // succeeds but must not add them twice.
    ASSERT_TRUE(strip.Load(100, nullptr, TRUE));
    EXPECT_TRUE(strip.Load(100, nullptr, TRUE)); // is there
    EXPECT_EQ(strip.GetCount(), 3);
    strip.Clear();

    ASSERT_TRUE(strip.Load(100, nullptr, TRUE));
    HBITMAP own = CZynGdiPainter::CreateDIB24(CSize(2, 2));
    strip.AddImage(own);
    ::DeleteObject(own);
    ASSERT_TRUE(strip.Load(101, nullptr, TRUE));
    ASSERT_EQ(strip.GetCount(), 5);
    // The second image of resource 100 begins with the button face colour. Red and blue change
    // places between a COLORREF and a pixel: RGB(10, 20, 30) would be expected as 0x0A141E.
    EXPECT_EQ(At(strip, 2, 0) & 0xFFFFFF, DWORD(GetRValue(info.m_clrBtnFace) << 16 | GetGValue(info.m_clrBtnFace) << 8 |
                                                GetBValue(info.m_clrBtnFace)));

    // Changes the system colour after loading; the scope puts the old one back when the test ends.
    CZynValueScope face(info.m_clrBtnFace, RGB(10, 20, 30));
    strip.Scale(2);
    EXPECT_TRUE(strip.Reload());
    EXPECT_EQ(strip.GetCount(), 5);
    EXPECT_EQ(strip.m_sizeImage, CSize(4, 4)); // scaled images need no reload
    EXPECT_EQ(strip.m_nBitsPerPixel, 32);
}

TEST_F(ZynImageStripTest, AReloadKeepsWhatTheUserChanged)
{
    ASSERT_TRUE(strip.Load(100));
    strip.m_bModified = TRUE;
    ASSERT_TRUE(strip.Save(Path("user.bmp")));
    CZynImageStrip user;
    user.m_sizeImage = CSize(2, 2);
    ASSERT_TRUE(user.LoadFromFile(Path("user.bmp")));
    EXPECT_FALSE(user.m_bModified);
    // This change exists in memory only, so a Reload that fetched the file again would lose it.
    EXPECT_TRUE(user.UpdateImage(0, Dib(2, 2, Green).handle));
    EXPECT_TRUE(user.Reload());
    EXPECT_EQ(At(user, 0, 0), Green);
    EXPECT_TRUE(user.Save());
    EXPECT_TRUE(user.DeleteImage(1));
    EXPECT_EQ(user.GetCount(), 1);
    EXPECT_FALSE(strip.DeleteImage(0)); // not from a file
}

TEST_F(ZynImageStripTest, SvgPicturesStandBesideBitmaps)
{
    // The temporary stream closes at the end of this statement, so the file is complete before it
    // is loaded.
    std::ofstream(folder / "two.svg") << "<svg xmlns='http://www.w3.org/2000/svg'>"
                                         "<symbol viewBox='0 0 2 2'><rect width='1' height='2' fill='#f00'/></symbol>"
                                         "<symbol viewBox='0 0 2 2'><rect width='2' height='2' fill='#0f0'/></symbol>"
                                         "</svg>";
    strip.SetKeepSVGSource();
    ASSERT_TRUE(strip.LoadFromFile(Path("two.svg")));
    EXPECT_EQ(strip.GetCount(), 2);
    EXPECT_TRUE(strip.IsAllSVG());
    strip.AddImage(Dib(2, 2, Blue).handle);
    EXPECT_EQ(strip.GetCount(), 3);
    EXPECT_FALSE(strip.IsAllSVG());
    {
        // The three images are drawn next to each other. The first symbol fills the left half of
        // its box, hence one red and one empty pixel in each row.
        DibPicture picture(6, 2);
        for (int i = 0; i < 3; ++i)
            strip.DrawEx(&picture, CRect(i * 2, 0, i * 2 + 2, 2), i);
        const DWORD R = Red, G = Green, B = Blue;
        EXPECT_EQ(picture.Pixels(), (Pixels{R, 0, G, G, B, B, R, 0, G, G, B, B}));
    }
    {
        CZynValueScope keep(CZynSVG::m_bKeepSourceText, TRUE);
        EXPECT_FALSE(strip.Save(Path("all.svg"))); // the bitmap would be missing
        ASSERT_TRUE(strip.DeleteImage(2));
        EXPECT_TRUE(strip.Save(Path("all.svg")));
    }
    EXPECT_TRUE(strip.DeleteImage(0));
    EXPECT_TRUE(strip.IsAllSVG());
    EXPECT_EQ(strip.GetCount(), 1);
}

TEST_F(ZynImageStripTest, ASharedStripOutlivesItsSource)
{
    CZynImageStrip view;
    {
        // The source ends with the inner block, and the view is drawn afterwards. Clear and
        // AddImage on the view must leave the shared images alone: the source still counts two,
        // and image 1 can still be drawn.
        CZynImageStrip source;
        source.m_sizeImage = CSize(2, 2);
        source.AddImage(Dib(4, 2, Green).handle);
        source.ShareTo(view);
        view.Clear();
        EXPECT_EQ(view.AddImage(Dib(2, 2, Red).handle), -1);
        EXPECT_EQ(source.GetCount(), 2);
    }
    DibPicture picture(2, 2);
    EXPECT_TRUE(view.DrawEx(&picture, CRect(0, 0, 2, 2), 1));
    EXPECT_EQ(picture.At(1, 1), Green);
}

TEST_F(ZynImageStripTest, ScalingGivesUpTheKeyColourUntilTheNextLoad)
{
    strip.m_sizeImage = CSize(16, 15);
    HBITMAP plain = CZynGdiPainter::CreateDIB24(CSize(32, 15));
    strip.AddImage(plain);
    ::DeleteObject(plain);
    strip.m_clrTransparent = Magenta;
    // 16 x 1.5 = 24, and 15 x 1.5 = 22.5 is rounded up to 23.
    EXPECT_TRUE(strip.Scale(1.5));
    EXPECT_EQ(strip.m_sizeImage, CSize(24, 23));
    EXPECT_EQ(strip.m_clrTransparent, COLORREF(-1));
    EXPECT_EQ(strip.m_nBitsPerPixel, 32);
    EXPECT_TRUE(strip.Scale(2));
    EXPECT_EQ(strip.AddImage(Dib(16, 15, Green).handle), 2); // in the first size, and scaled with the others
    EXPECT_EQ(strip.GetCount(), 3);
    // After both scalings a cell is 16 x 1.5 x 2 = 48 wide, so image 2 begins at 96 and x = 120 is
    // in its middle.
    EXPECT_EQ(At(strip, 2 * 48 + 24, 20), Green);
    strip.Clear();
    EXPECT_EQ(strip.m_sizeImage, CSize(16, 15));
    EXPECT_EQ(strip.m_clrTransparent, Magenta);
}

TEST_F(ZynImageStripTest, IconsGoInAndOutUnchanged)
{
    Fill({HalfRed, Green});
    HICON icon = strip.ExtractIcon(0);
    ASSERT_TRUE(icon);
    EXPECT_EQ(strip.AddIcon(icon, TRUE), 2);
    ::DestroyIcon(icon);
    EXPECT_EQ(At(strip, 4, 0), HalfRed);

    CImageList list;
    ASSERT_TRUE(strip.ExportToImageList(list));
    CZynImageStrip copy;
    ASSERT_TRUE(copy.CreateFromImageList(list));
    EXPECT_EQ(copy.m_sizeImage, CSize(2, 2));
    Dib before(CZynImageStrip::CopyBitmap(strip.m_hbmImageWell)),
        after(CZynImageStrip::CopyBitmap(copy.m_hbmImageWell));
    EXPECT_EQ(after.Pixels(), before.Pixels());

    HICON large = strip.ExtractIcon(1, CSize(6, 6));
    const platform::IconPixels pixels = platform::PixelsOfIcon(large);
    ASSERT_EQ(pixels.width, 6);
    // Index 21 is row 3, column 3 of a picture 6 wide: 3 x 6 + 3.
    EXPECT_EQ(pixels.pixels[21], Green);
    ::DestroyIcon(large);
}

TEST_F(ZynImageStripTest, AnImageGoesToTheClipboard)
{
    Fill({Red, Green});
    EXPECT_FALSE(strip.CopyToClipboard(2));
    ASSERT_TRUE(strip.CopyToClipboard(1));
    ASSERT_TRUE(::OpenClipboard(nullptr));
    // The clipboard owns the handle it gives out, so the pixels are copied before it is closed.
    Dib picture(CZynGdiPainter::BitmapTo32bpp(HBITMAP(::GetClipboardData(CF_BITMAP))));
    ::CloseClipboard();
    EXPECT_EQ(picture.At(1, 1) & 0xFFFFFF, Green & 0xFFFFFF);
}

TEST_F(ZynImageStripTest, ImagesAreMirroredOnceInRightToLeftLayout)
{
    // The setting is static and would mirror the strips of later tests, so the last line undoes
    // it. The checks in between are EXPECT ones, which cannot leave the test before that line.
    CZynImageStrip::SetRTL();
    strip.AddImage(Dib(2, {Red, Green, Red, Green}).handle);
    DibPicture picture(2, 2);
    strip.DrawEx(&picture, CRect(0, 0, 2, 2), 0);
    EXPECT_EQ(picture.Pixels(), (Pixels{Green, Red, Green, Red}));

    // Without alpha it happens while they are drawn, and still once after they got alpha.
    CZynImageStrip plain;
    plain.m_sizeImage = CSize(2, 2);
    plain.m_bDontMapColors = TRUE;
    plain.m_bMapTo3DColors = FALSE;
    plain.Load(100, nullptr, TRUE);
    // Pass 0 draws the strip as loaded, pass 1 after Reload and pass 2 after the change to 32
    // bits. Green left of red is the mirrored order; mirroring twice would swap them back.
    for (int pass = 0; pass < 3; ++pass) {
        DibPicture drawn(2, 2);
        plain.DrawEx(&drawn, CRect(0, 0, 2, 2), 0);
        EXPECT_EQ(drawn.At(0, 1) & 0xFFFFFF, 0x00FF00u) << pass;
        EXPECT_EQ(drawn.At(1, 1) & 0xFFFFFF, 0xFF0000u) << pass;
        if (pass == 0)
            plain.Reload();
        else
            plain.ConvertTo32Bits();
    }
    CZynImageStrip::SetRTL(FALSE);
}
