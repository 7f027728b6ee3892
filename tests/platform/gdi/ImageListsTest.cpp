/*
 * Checks image lists by drawing single images of one pixel and comparing the resulting colour.
 * Strip makes a bitmap with one pixel for each image, List owns a list of such images, and its
 * Drawn method paints one of them over a known background. The cases cover alpha and masks,
 * background colour, overlays and raster operations, and end with calls on empty or destroyed
 * lists.
 */
#include <gtest/gtest.h>

#include "Canvas.h"
#include "platform/gdi/DeviceContext.h"
#include "platform/platform.h"

using namespace platform;
using namespace platform::test;

namespace
{

// One row of pixels; with images of 1 x 1, adding it yields as many images as it has pixels.
HBITMAP Strip(std::initializer_list<std::uint32_t> pixels)
{
    return CreateBitmapFromPixels(int(pixels.size()), 1, pixels.begin(), std::ptrdiff_t(pixels.size()));
}

// Images of one pixel, the better to compare them.
struct List {
    explicit List(UINT flags = ILC_COLOR32 | ILC_MASK) : handle(ImageList_Create(1, 1, flags, 0, 1)) {}
    ~List() { ImageList_Destroy(handle); }

    // Returns the pixel after drawing over the given colour, opaque blue by default, so a result
    // of 0xFF0000FF means that nothing was drawn.
    std::uint32_t Drawn(int index, UINT style = ILD_TRANSPARENT, std::uint32_t under = 0xFF0000FF) const
    {
        Canvas canvas(1, 1);
        canvas.Fill(under);
        ImageList_Draw(handle, index, canvas.dc, 0, 0, style);
        return canvas.At(0, 0);
    }

    HIMAGELIST handle;
};

}

TEST(ImageListsTest, AlphaSurvivesEveryStep)
{
    List list, second;
    HBITMAP strip = Strip({0x80FF0000, 0xFF00FF00, 0});
    EXPECT_EQ(ImageList_Add(list.handle, strip, nullptr), 0);
    EXPECT_EQ(ImageList_GetImageCount(list.handle), 3);
    DeleteObject(strip);
    EXPECT_EQ(list.Drawn(0, ILD_TRANSPARENT, 0), 0x80800000U);
    EXPECT_EQ(list.Drawn(0), 0xFF80007FU);

    HICON icon = ImageList_GetIcon(list.handle, 0, ILD_TRANSPARENT);
    // The image travels from one list to the other as an icon and has to keep its half
    // transparency on the way.
    EXPECT_EQ(ImageList_AddIcon(second.handle, icon), 0);
    DestroyIcon(icon);
    EXPECT_EQ(second.Drawn(0, ILD_TRANSPARENT, 0), 0x80800000U);

    IMAGEINFO info{};
    ASSERT_TRUE(ImageList_GetImageInfo(list.handle, 1, &info));
    // The images lie side by side in one bitmap, so image 1 starts at column 1.
    EXPECT_EQ(info.rcImage.left, 1);
    EXPECT_EQ(ReadBitmap(info.hbmImage).pixels[0], 0x80FF0000U);
}

TEST(ImageListsTest, MasksKeysAndBackgrounds)
{
    List list(ILC_COLOR24 | ILC_MASK);
    HBITMAP strip = Strip({0xFF0000, 0xFF00FF});
    EXPECT_EQ(ImageList_AddMasked(list.handle, strip, RGB(255, 0, 255)), 0);
    // The first strip took indexes 0 and 1, so this one starts at 2. It has no key colour, and
    // image 3 therefore shows the colour that is a hole in image 1.
    EXPECT_EQ(ImageList_Add(list.handle, strip, nullptr), 2);
    DeleteObject(strip);
    EXPECT_EQ(list.Drawn(0), 0x00FF0000U); // a mask leaves no alpha
    EXPECT_EQ(list.Drawn(1), 0xFF0000FFU);
    EXPECT_EQ(list.Drawn(3), 0x00FF00FFU);
    ImageList_SetBkColor(list.handle, RGB(0, 255, 0));
    // ILD_NORMAL fills the hole with the list's background colour; ILD_TRANSPARENT leaves what
    // lies beneath even though a background is set.
    EXPECT_EQ(list.Drawn(1, ILD_NORMAL), 0x0000FF00U);
    EXPECT_EQ(list.Drawn(1, ILD_TRANSPARENT), 0xFF0000FFU);
}

TEST(ImageListsTest, OverlaysAndRasterOperations)
{
    List list;
    HBITMAP strip = Strip({0xFFF0F0F0, 0, 0xFF0F3C00});
    ImageList_Add(list.handle, strip, nullptr);
    DeleteObject(strip);
    // Makes image 2 the overlay number 2. Number 1 is never set, so asking for it draws the image
    // alone.
    ASSERT_TRUE(ImageList_SetOverlayImage(list.handle, 2, 2));
    EXPECT_EQ(list.Drawn(0, ILD_TRANSPARENT | INDEXTOOVERLAYMASK(2)), 0xFF0F3C00U);
    EXPECT_EQ(list.Drawn(0, ILD_TRANSPARENT | INDEXTOOVERLAYMASK(1)), 0xFFF0F0F0U);

    Canvas canvas(1, 1);
    IMAGELISTDRAWPARAMS params{sizeof params, list.handle, 2, canvas.dc};
    params.fStyle = ILD_ROP | ILD_IMAGE;
    // AND gives 0x0F3C00 & 0x55AA55 = 0x052800, and OR gives 0x5FBE55.
    for (auto [rop, expected] : {std::pair<DWORD, std::uint32_t>(SRCAND, 0x0F3C00 & 0x55AA55), {SRCPAINT, 0x5FBE55}}) {
        canvas.Fill(0x55AA55);
        params.dwRop = rop;
        EXPECT_TRUE(ImageList_DrawIndirect(&params));
        EXPECT_EQ(canvas.At(0, 0) & 0xFFFFFF, expected);
    }
}

TEST(ImageListsTest, WrongHandlesAndIndexesFailQuietly)
{
    List list;
    // The list is empty and there is no context either. Removing all images from an empty list
    // still counts as success.
    EXPECT_FALSE(ImageList_Draw(list.handle, 0, nullptr, 0, 0, 0));
    EXPECT_EQ(ImageList_GetIcon(list.handle, -1, 0), nullptr);
    EXPECT_FALSE(ImageList_Remove(list.handle, 0));
    EXPECT_TRUE(ImageList_RemoveAll(list.handle));
    HIMAGELIST dead = ImageList_Duplicate(list.handle);
    ImageList_Destroy(dead);
    EXPECT_FALSE(ImageList_Destroy(dead));
    EXPECT_EQ(ImageList_GetImageCount(dead), 0);
}
