/*
 * Keeps lists of equally sized pictures behind HIMAGELIST handles and draws them, with overlays,
 * blending and scaling, into device contexts. Bitmaps and icons are turned into straight-alpha
 * pixels on their way in, so masks and key colours survive just as pixels with alpha 0. Functions
 * look their handle up in one table, check indices with Has, and call Changed after altering
 * pictures, because side-by-side bitmaps are cached for callers of ImageList_GetImageInfo. The
 * Draw functions end in ImageList_DrawIndirect. Dragging rests on one shared Drag state, which
 * must be hidden before its image, position or window changes and shown again afterwards.
 */
#include "platform/gdi/ImageLists.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "platform/gdi/Icon.h"
#include "platform/system/Settings.h"
#include "platform/user/Windows.h"

namespace platform
{

namespace
{

// Holds the pictures and a cache of them as two bitmaps. The members are open to the functions
// below, so whoever changes images must call Changed, or Strips goes on handing out the old
// bitmaps.
class ImageList
{
public:
    // Size of each image. Strips uses width as the row length when it reads a picture, so pictures
    // have to be stored in exactly this size.
    int width = 0, height = 0;
    UINT flags = 0;
    COLORREF background = CLR_NONE;
    std::vector<Picture> images;
    int overlays[16]{}; // by their number: the image's index + 1

    ~ImageList() { Changed(); }
    ImageList() = default;
    // Leaves the cached strips null: two lists holding the same bitmap handles would each delete
    // them. The copy builds its own when asked.
    ImageList(const ImageList& other)
        : width(other.width), height(other.height), flags(other.flags), background(other.background),
          images(other.images)
    {
        std::copy(std::begin(other.overlays), std::end(other.overlays), overlays);
    }

    bool Has(int index) const { return index >= 0 && index < int(images.size()); }

    // Drops the cached bitmaps; the next Strips call builds them anew. Handles given out earlier
    // by ImageList_GetImageInfo die here.
    void Changed()
    {
        DeleteObject(m_strip);
        DeleteObject(m_maskStrip);
        m_strip = m_maskStrip = nullptr;
    }

    // All images side by side, for callers that work on bitmaps.
    void Strips(HBITMAP& image, HBITMAP& mask)
    {
        // Built on first demand and kept until Changed. An empty list yields null handles.
        if (!m_strip && !images.empty()) {
            int total = width * int(images.size());
            // Rows of a CreateBitmap mask are padded to 16 bits: 20 pixels give (20 + 15) / 16 * 2
            // = 4 bytes.
            size_t maskRow = size_t((total + 15) / 16 * 2);
            std::vector<std::uint32_t> pixels(size_t(total) * size_t(height));
            std::vector<BYTE> bits(maskRow * size_t(height));
            for (size_t i = 0; i < images.size(); ++i)
                for (int y = 0; y < height; ++y)
                    for (int x = 0; x < width; ++x) {
                        std::uint32_t pixel = images[i].pixels[size_t(y * width + x)];
                        int column = int(i) * width + x;
                        pixels[size_t(y) * size_t(total) + size_t(column)] =
                            images[i].hasAlpha ? pixel : pixel & 0xFFFFFF;
                        // A set mask bit means transparent, leftmost pixel in the highest bit:
                        // column 10 goes to byte 1 as 0x80 >> 2 = 0x20.
                        if (pixel >> 24 == 0)
                            bits[size_t(y) * maskRow + size_t(column / 8)] |= BYTE(0x80 >> column % 8);
                    }
            m_strip = CreateBitmapFromPixels(total, height, pixels.data(), total);
            m_maskStrip = CreateBitmap(total, height, 1, 1, bits.data());
        }
        image = m_strip;
        // The mask strip is built regardless, but handed out just for lists created with ILC_MASK.
        // Both bitmaps still belong to the list.
        mask = flags & ILC_MASK ? m_maskStrip : nullptr;
    }

private:
    HBITMAP m_strip = nullptr, m_maskStrip = nullptr;
};

HandleTable<ImageList, HIMAGELIST, HandleKind::ImageList>& Lists()
{
    // Allocated once and not freed, so the table still exists for code that runs while other
    // statics are being destroyed.
    static auto* lists = new HandleTable<ImageList, HIMAGELIST, HandleKind::ImageList>;
    return *lists;
}

// One image's part of a bitmap that may hold several side by side.
Picture CutOut(const BitmapPixels& source, int left, const ImageList& list)
{
    // Starts as zeros in the list's size. Where the source is too small the zeros remain, and turn
    // into opaque black unless the picture has alpha.
    Picture picture{list.width, list.height, {}};
    picture.pixels.resize(size_t(list.width) * size_t(list.height));
    for (int y = 0; y < std::min(list.height, source.height); ++y)
        for (int x = 0; x < std::min(list.width, source.width - left); ++x)
            picture.pixels[size_t(y * list.width + x)] =
                source.pixels[size_t(y) * size_t(source.width) + size_t(left + x)];
    // Alpha counts only in a 32-bit list and when HasAlpha finds some in this very part, so
    // neighbours in one strip may differ.
    picture.hasAlpha = (list.flags & ILC_COLORDDB) == ILC_COLOR32 && HasAlpha(picture.pixels);
    if (!picture.hasAlpha)
        for (std::uint32_t& pixel : picture.pixels)
            pixel |= 0xFF000000;
    return picture;
}

// Makes pixels transparent where the mask isn't black, keeping their colour so that ILD_IMAGE can
// still show it. Both pictures must come from CutOut with the same list, since they share one
// index. Where the mask bitmap was too small, CutOut left black, so the picture stays visible
// there.
void LeaveOut(Picture& picture, const Picture& mask)
{
    if (!picture.hasAlpha) // an alpha channel says more than a mask
        for (size_t i = 0; i < picture.pixels.size(); ++i)
            if (mask.pixels[i] & 0xFFFFFF)
                picture.pixels[i] &= 0xFFFFFF;
}

// Lays the upper picture over the lower one, both with straight alpha.
Picture Composed(const Picture& lower, const Picture& upper, int dx, int dy)
{
    // The result keeps the lower picture's size; whatever of the upper one sticks out after the
    // shift by dx, dy is cut off.
    Picture result = lower;
    result.hasAlpha = lower.hasAlpha || upper.hasAlpha;
    for (int y = std::max(dy, 0); y < std::min(lower.height, upper.height + dy); ++y)
        for (int x = std::max(dx, 0); x < std::min(lower.width, upper.width + dx); ++x) {
            std::uint32_t over = upper.pixels[size_t(y - dy) * size_t(upper.width) + size_t(x - dx)];
            std::uint32_t& under = result.pixels[size_t(y) * size_t(lower.width) + size_t(x)];
            // Weights of the two colours. With over at alpha 128 and under at 255, b = 255 * 127 /
            // 255 = 127 and sum = 255, so a white channel over black becomes 255 * 128 / 255 =
            // 128.
            std::uint32_t a = over >> 24, b = (under >> 24) * (255 - a) / 255, sum = a + b;
            // Keeps the lower pixel, and avoids dividing by a sum of 0 where both are transparent.
            if (a == 0)
                continue;
            auto mix = [&](int shift) {
                return ((over >> shift & 255) * a + (under >> shift & 255) * b) / sum << shift;
            };
            under = sum << 24 | mix(16) | mix(8) | mix(0);
        }
    return result;
}

// The caller must have checked index. The overlay's number sits in the style's bits 8 to 11:
// 0x0200 is number 2, and overlays[2] == 6 picks image 5. Number 0, an unset slot or an index past
// the end gives the plain image.
Picture WithOverlay(const ImageList& list, int index, UINT style)
{
    UINT number = (style & ILD_OVERLAYMASK) >> 8;
    int overlay = list.overlays[number] - 1;
    return number && list.Has(overlay) ? Composed(list.images[size_t(index)], list.images[size_t(overlay)], 0, 0)
                                       : list.images[size_t(index)];
}

// Moves each colour channel towards the given colour and keeps alpha: 200 towards 100 at 25
// percent is (200 * 75 + 100 * 25) / 100 = 175.
void Tint(Picture& picture, COLORREF color, int percent)
{
    std::uint32_t to = ToPixel(color);
    for (std::uint32_t& pixel : picture.pixels) {
        auto mix = [&](int shift) {
            return ((pixel >> shift & 255) * unsigned(100 - percent) + (to >> shift & 255) * unsigned(percent)) / 100
                   << shift;
        };
        pixel = (pixel & 0xFF000000) | mix(16) | mix(8) | mix(0);
    }
}

void ToGray(Picture& picture)
{
    for (std::uint32_t& pixel : picture.pixels) {
        // The weights add up to 256, so the shift by 8 keeps white at 255. The multiplication
        // below copies the gray into all three channels.
        std::uint32_t gray = ((pixel >> 16 & 255) * 77 + (pixel >> 8 & 255) * 150 + (pixel & 255) * 29) >> 8;
        pixel = (pixel & 0xFF000000) | gray * 0x010101;
    }
}

}

}

using namespace platform;

// The last two parameters are ignored: the list starts empty and its vector grows as needed. The
// upper bound on the sides keeps size products such as y * width + x within an int.
HIMAGELIST ImageList_Create(int width, int height, UINT flags, int, int)
{
    if (width <= 0 || height <= 0 || width > 0x7FFF || height > 0x7FFF)
        return nullptr;
    auto list = std::make_shared<ImageList>();
    list->width = width;
    list->height = height;
    list->flags = flags;
    return Lists().Add(list);
}

BOOL ImageList_Destroy(HIMAGELIST list)
{
    return Lists().Remove(list) != nullptr;
}

// The copy has its own pictures, overlays and background; later changes to one list don't reach
// the other.
HIMAGELIST ImageList_Duplicate(HIMAGELIST handle)
{
    auto list = Lists().Find(handle);
    return list ? Lists().Add(std::make_shared<ImageList>(*list)) : nullptr;
}

HIMAGELIST ImageList_Merge(HIMAGELIST first, int i1, HIMAGELIST second, int i2, int dx, int dy)
{
    auto lower = Lists().Find(first), upper = Lists().Find(second);
    if (!lower || !upper || !lower->Has(i1) || !upper->Has(i2))
        return nullptr;
    // The new image holds both, wherever the second one lies.
    int left = std::min(dx, 0), top = std::min(dy, 0);
    auto list = std::make_shared<ImageList>();
    // With both images 16 wide and dx = -4, left is -4 and the width is max(16, 12) + 4 = 20; the
    // lower image then starts at 4 and the upper one at 0.
    list->width = std::max(lower->width, upper->width + dx) - left;
    list->height = std::max(lower->height, upper->height + dy) - top;
    // The two images may leave corners uncovered, so callers of ImageList_GetImageInfo need a
    // mask.
    list->flags = lower->flags | ILC_MASK;
    // A fully transparent canvas; what neither image covers stays that way.
    Picture empty{list->width, list->height, std::vector<std::uint32_t>(size_t(list->width) * size_t(list->height))};
    Picture image = Composed(empty, lower->images[size_t(i1)], -left, -top);
    list->images.push_back(Composed(image, upper->images[size_t(i2)], dx - left, dy - top));
    return Lists().Add(list);
}

HIMAGELIST ImageList_LoadImageW(HINSTANCE instance, LPCWSTR name, int width, int grow, COLORREF mask, UINT type,
                                UINT flags)
{
    auto bitmap = static_cast<HBITMAP>(LoadImageW(instance, name, type, 0, 0, flags | LR_CREATEDIBSECTION));
    BITMAP record{};
    if (type != IMAGE_BITMAP || !bitmap || !GetObjectW(bitmap, sizeof record, &record))
        return nullptr;
    int height = std::abs(record.bmHeight);
    // CutOut honours alpha just in ILC_COLOR32 lists, so the bitmap's depth decides here whether
    // its alpha can survive.
    UINT depth = record.bmBitsPixel == 32 ? ILC_COLOR32 : ILC_COLOR24;
    // Without a width the images are taken as squares: a 128 x 16 bitmap gives eight of 16 x 16.
    HIMAGELIST list =
        ImageList_Create(width ? width : height, height, depth | (mask == CLR_NONE ? 0U : UINT(ILC_MASK)), 0, grow);
    if (list)
        mask == CLR_NONE ? ImageList_Add(list, bitmap, nullptr) : ImageList_AddMasked(list, bitmap, mask);
    // The list holds copies of the pixels, so the bitmap is no longer needed.
    DeleteObject(bitmap);
    return list;
}

int ImageList_GetImageCount(HIMAGELIST handle)
{
    auto list = Lists().Find(handle);
    return list ? int(list->images.size()) : 0;
}

// Shrinking drops images from the end; growing adds ones whose pixels are all zero, to be filled
// by ImageList_Replace or ImageList_ReplaceIcon.
BOOL ImageList_SetImageCount(HIMAGELIST handle, UINT count)
{
    auto list = Lists().Find(handle);
    if (!list || count > 0xFFFF)
        return FALSE;
    Picture empty{list->width, list->height, std::vector<std::uint32_t>(size_t(list->width) * size_t(list->height))};
    list->images.resize(count, empty);
    list->Changed();
    return TRUE;
}

BOOL ImageList_GetIconSize(HIMAGELIST handle, int* width, int* height)
{
    auto list = Lists().Find(handle);
    if (!list || !width || !height)
        return FALSE;
    *width = list->width;
    *height = list->height;
    return TRUE;
}

// Empties the list even if the size stays the same, since stored pictures must match the list's
// size.
BOOL ImageList_SetIconSize(HIMAGELIST handle, int width, int height)
{
    auto list = Lists().Find(handle);
    if (!list || width <= 0 || height <= 0 || width > 0x7FFF || height > 0x7FFF)
        return FALSE;
    list->images.clear();
    list->width = width;
    list->height = height;
    list->Changed();
    return TRUE;
}

// The bitmaps stay the list's property and last until its next change or its end, so callers must
// not delete them. In a list 16 wide, image 3 lies at 48 to 64.
BOOL ImageList_GetImageInfo(HIMAGELIST handle, int index, IMAGEINFO* info)
{
    auto list = Lists().Find(handle);
    if (!list || !info || !list->Has(index))
        return FALSE;
    *info = {};
    list->Strips(info->hbmImage, info->hbmMask);
    info->rcImage = {index * list->width, 0, (index + 1) * list->width, list->height};
    return TRUE;
}

BOOL ImageList_GetFlags(HIMAGELIST handle, DWORD* flags)
{
    auto list = Lists().Find(handle);
    if (!list || !flags)
        return FALSE;
    *flags = list->flags;
    return TRUE;
}

// Returns the index of the first new image, or -1. A wide bitmap is cut into as many images as
// fit.
int ImageList_Add(HIMAGELIST handle, HBITMAP image, HBITMAP mask)
{
    auto list = Lists().Find(handle);
    BitmapPixels pixels = ReadBitmap(image), maskPixels = ReadBitmap(mask);
    if (!list || pixels.pixels.empty())
        return -1;
    int first = int(list->images.size());
    // A bitmap 40 wide in a list 16 wide gives images at 0 and 16; the remaining 8 columns are
    // dropped. The test for left == 0 still lets a bitmap narrower than one image in.
    for (int left = 0; left + list->width <= pixels.width || left == 0; left += list->width) {
        Picture picture = CutOut(pixels, left, *list);
        if (!maskPixels.pixels.empty())
            LeaveOut(picture, CutOut(maskPixels, left, *list));
        list->images.push_back(std::move(picture));
    }
    list->Changed();
    return first;
}

int ImageList_AddMasked(HIMAGELIST handle, HBITMAP image, COLORREF mask)
{
    auto list = Lists().Find(handle);
    BitmapPixels pixels = ReadBitmap(image);
    if (!list || pixels.pixels.empty())
        return -1;
    // CLR_DEFAULT takes the key from the bitmap's first pixel, once for all images cut from it.
    std::uint32_t key = mask == CLR_DEFAULT ? pixels.pixels[0] & 0xFFFFFF : ToPixel(mask);
    int first = int(list->images.size());
    for (int left = 0; left + list->width <= pixels.width || left == 0; left += list->width) {
        Picture picture = CutOut(pixels, left, *list);
        // A real alpha channel takes precedence over the key colour. Unlike LeaveOut, a match
        // clears the colour too.
        if (!picture.hasAlpha)
            for (std::uint32_t& pixel : picture.pixels)
                if ((pixel & 0xFFFFFF) == key)
                    pixel = 0;
        list->images.push_back(std::move(picture));
    }
    list->Changed();
    return first;
}

// An index of -1 appends; otherwise the index must already exist. Returns the index used, or -1 on
// failure.
int ImageList_ReplaceIcon(HIMAGELIST handle, int index, HICON iconHandle)
{
    auto list = Lists().Find(handle);
    auto icon = Icons().Find(iconHandle);
    if (!list || !icon || index < -1 || index >= int(list->images.size()))
        return -1;
    bool isSameSize = icon->picture.width == list->width && icon->picture.height == list->height;
    // Icons of another size are brought to the list's size first, as stored pictures must have it.
    Picture picture = isSameSize ? icon->picture : icon->At(list->width, list->height);
    picture.hotSpot = {};
    if (index < 0) {
        index = int(list->images.size());
        list->images.push_back(std::move(picture));
    } else {
        list->images[size_t(index)] = std::move(picture);
    }
    list->Changed();
    return index;
}

// Takes just the leftmost image of the bitmap, however wide it is.
BOOL ImageList_Replace(HIMAGELIST handle, int index, HBITMAP image, HBITMAP mask)
{
    auto list = Lists().Find(handle);
    BitmapPixels pixels = ReadBitmap(image), maskPixels = ReadBitmap(mask);
    if (!list || !list->Has(index) || pixels.pixels.empty())
        return FALSE;
    Picture picture = CutOut(pixels, 0, *list);
    if (!maskPixels.pixels.empty())
        LeaveOut(picture, CutOut(maskPixels, 0, *list));
    list->images[size_t(index)] = std::move(picture);
    list->Changed();
    return TRUE;
}

// An index of -1 empties the list. Removing a single image moves those behind it down by one, so
// indices held by callers shift.
BOOL ImageList_Remove(HIMAGELIST handle, int index)
{
    auto list = Lists().Find(handle);
    if (!list || (index != -1 && !list->Has(index)))
        return FALSE;
    if (index == -1)
        list->images.clear();
    else
        list->images.erase(list->images.begin() + index);
    list->Changed();
    return TRUE;
}

// Works within one list; two different handles are refused. Without ILCF_SWAP the target is
// overwritten and the source stays.
BOOL ImageList_Copy(HIMAGELIST target, int targetIndex, HIMAGELIST source, int sourceIndex, UINT flags)
{
    auto list = Lists().Find(target);
    if (!list || target != source || !list->Has(targetIndex) || !list->Has(sourceIndex))
        return FALSE;
    Picture& to = list->images[size_t(targetIndex)];
    Picture& from = list->images[size_t(sourceIndex)];
    if (flags & ILCF_SWAP)
        std::swap(to, from);
    else
        to = from;
    list->Changed();
    return TRUE;
}

BOOL ImageList_SetOverlayImage(HIMAGELIST handle, int index, int overlay)
{
    auto list = Lists().Find(handle);
    if (!list || !list->Has(index) || overlay < 1 || overlay > 15)
        return FALSE;
    // Stored plus 1 so that 0 can mean unset. The strips show plain images without overlays, so
    // Changed isn't needed.
    list->overlays[overlay] = index + 1;
    return TRUE;
}

// Returns the former colour. It matters just at drawing time, when the caller passes CLR_DEFAULT,
// so the cached strips stay valid.
COLORREF ImageList_SetBkColor(HIMAGELIST handle, COLORREF color)
{
    auto list = Lists().Find(handle);
    return list ? std::exchange(list->background, color) : CLR_NONE;
}

COLORREF ImageList_GetBkColor(HIMAGELIST handle)
{
    auto list = Lists().Find(handle);
    return list ? list->background : CLR_NONE;
}

// Works on a copy of the picture: overlay first, then cutting or scaling to device size, then mask
// or image mode. ILD_ROP ends there with a blit; otherwise the background is filled, the colour
// effects are applied and the picture is blended in.
BOOL ImageList_DrawIndirect(IMAGELISTDRAWPARAMS* params)
{
    auto list = params ? Lists().Find(params->himl) : nullptr;
    auto dc = list ? FindDC(params->hdcDst) : nullptr;
    if (!dc || !list->Has(params->i))
        return FALSE;
    UINT style = params->fStyle;
    Picture picture = WithOverlay(*list, params->i, style);

    int width = params->cx > 0 ? params->cx : list->width, height = params->cy > 0 ? params->cy : list->height;
    // Without ILD_SCALE, cx and cy select a part instead of stretching, and sizes beyond the image
    // fall back to its own.
    if (!(style & ILD_SCALE) && (params->xBitmap || params->yBitmap || width < list->width || height < list->height)) {
        // Only a part of the image.
        BitmapPixels whole{picture.width, picture.height, std::move(picture.pixels)};
        // An image 16 wide with xBitmap 12 and cx 8 gives left 12 and width min(8, 4) = 4. If
        // nothing is left, the call succeeds without drawing.
        int left = std::clamp(params->xBitmap, 0, list->width), top = std::clamp(params->yBitmap, 0, list->height);
        width = std::min(width, list->width - left);
        height = std::min(height, list->height - top);
        if (width <= 0 || height <= 0)
            return TRUE;
        picture.width = width;
        picture.height = height;
        picture.pixels.clear();
        for (int y = top; y < top + height; ++y) {
            auto row = whole.pixels.begin() + size_t(y) * size_t(whole.width) + left;
            picture.pixels.insert(picture.pixels.end(), row, row + width);
        }
    } else if (!(style & ILD_SCALE)) {
        width = list->width;
        height = list->height;
    }
    RECT area = dc->ToDevice(RECT{params->x, params->y, params->x + width, params->y + height});
    // A mapping that runs leftwards or upwards yields swapped edges, while the size computed below
    // must not be negative.
    if (area.left > area.right)
        std::swap(area.left, area.right);
    if (area.top > area.bottom)
        std::swap(area.top, area.bottom);
    // Checked before Scaled has to make a picture of that size.
    if (area.right - area.left > 0x7FFF || area.bottom - area.top > 0x7FFF)
        return FALSE;
    picture = Scaled(picture, area.right - area.left, area.bottom - area.top);

    // Shows the mask as a picture: white where transparent, black elsewhere.
    if (style & ILD_MASK) {
        for (std::uint32_t& pixel : picture.pixels)
            pixel = pixel >> 24 ? 0xFF000000 : 0xFFFFFFFF;
        picture.hasAlpha = false;
    } else if (style & ILD_IMAGE) {
        // Lets left-out pixels appear in whatever colour they kept.
        for (std::uint32_t& pixel : picture.pixels)
            pixel |= 0xFF000000;
        picture.hasAlpha = false;
    }
    // The raster operation replaces blending, so background, tint and state effects don't apply.
    // StretchBlt gets logical coordinates, unlike DrawPicture below.
    if (style & ILD_ROP) {
        HDC memory = CreateCompatibleDC(params->hdcDst);
        HBITMAP bitmap = CreateBitmapFromPixels(picture.width, picture.height, picture.pixels.data(), picture.width);
        HGDIOBJ old = SelectObject(memory, bitmap);
        BOOL isDrawn = StretchBlt(params->hdcDst, params->x, params->y, width, height, memory, 0, 0, picture.width,
                                  picture.height, params->dwRop);
        // A bitmap must be out of its device context before it is deleted.
        SelectObject(memory, old);
        DeleteObject(bitmap);
        DeleteDC(memory);
        return isDrawn;
    }

    COLORREF background = params->rgbBk == CLR_DEFAULT ? list->background : params->rgbBk;
    // ILD_MASK has made the picture opaque, so a background would not show.
    if (!(style & (ILD_TRANSPARENT | ILD_MASK)) && background != CLR_NONE) {
        Painting painting(*dc, area);
        if (!painting.IsEmpty())
            FillArea(painting, area, dc->Color(background));
    }
    BYTE opacity = 255;
    // Gray comes before the tint, so a blend colour stays visible on a grayed image.
    if (params->fState & ILS_SATURATE)
        ToGray(picture);
    // Capped first, because a Frame of 256 would wrap to 0 as a BYTE.
    if (params->fState & ILS_ALPHA)
        opacity = BYTE(std::min<DWORD>(params->Frame, 255));
    if (int percent = style & ILD_BLEND50 ? 50 : style & ILD_BLEND25 ? 25 : 0) {
        // At 25 percent a full opacity becomes 255 * 75 / 100 = 191.
        if (params->rgbFg == CLR_NONE) // with what lies under it
            opacity = BYTE(opacity * (100 - percent) / 100);
        else
            Tint(picture, params->rgbFg == CLR_DEFAULT ? GetSysColor(COLOR_HIGHLIGHT) : dc->Color(params->rgbFg),
                 percent);
    }
    // Declared outside the if so that the object lives until DrawPicture has run.
    std::optional<Upright> upright;
    if (list->flags & ILC_MIRROR && dc->IsMirrored()) {
        area = dc->Turned(area);
        upright.emplace(*dc);
    }
    DrawPicture(*dc, area.left, area.top, picture, opacity);
    return TRUE;
}

BOOL ImageList_DrawEx(HIMAGELIST list, int index, HDC dc, int x, int y, int width, int height, COLORREF background,
                      COLORREF foreground, UINT style)
{
    // Members after the style are zero, so no gray or alpha state applies.
    IMAGELISTDRAWPARAMS params{sizeof params, list, index, dc,         x,          y,    width,
                               height,        0,    0,     background, foreground, style};
    return ImageList_DrawIndirect(&params);
}

BOOL ImageList_Draw(HIMAGELIST list, int index, HDC dc, int x, int y, UINT style)
{
    // Sizes of 0 mean the whole image; the default colours mean the list's background and, for
    // blends, the system highlight.
    return ImageList_DrawEx(list, index, dc, x, y, 0, 0, CLR_DEFAULT, CLR_DEFAULT, style);
}

// The icon gets its own copy of the picture. Of the flags just the overlay bits count. The hot
// spot is the centre, (16, 16) for 32 x 32.
HICON ImageList_GetIcon(HIMAGELIST handle, int index, UINT flags)
{
    auto list = Lists().Find(handle);
    if (!list || !list->Has(index))
        return nullptr;
    auto icon = std::make_shared<Icon>();
    icon->picture = WithOverlay(*list, index, flags);
    icon->picture.hotSpot = {list->width / 2, list->height / 2};
    return Icons().Add(icon);
}

// --- Dragging: an image that follows the mouse over one window

namespace
{

// Image is a list of its own, holding one picture and owned by the drag. The three saved members
// are valid while isShown is true.
struct Drag {
    HIMAGELIST image = nullptr;
    POINT hotSpot{}, position{};
    HWND window = nullptr;
    bool isShown = false;
    HDC saved = nullptr; // what lies under the image
    HBITMAP savedBitmap = nullptr;
    HGDIOBJ oldBitmap = nullptr;
};

Drag& TheDrag()
{
    static Drag drag;
    return drag;
}

// Showing saves what lies under the image and then draws it; hiding puts that back and frees the
// copies. Does nothing if the state already fits or no drag is on. Without a device context
// isShown stays as it was.
void ShowDrag(bool show)
{
    Drag& drag = TheDrag();
    if (show == drag.isShown || !drag.image)
        return;
    int width = 0, height = 0;
    ImageList_GetIconSize(drag.image, &width, &height);
    // Computed anew on hiding, so position, hot spot, window and image must be the same as on
    // showing, or the saved pixels land in the wrong place.
    int x = drag.position.x - drag.hotSpot.x, y = drag.position.y - drag.hotSpot.y;
    HDC dc = GetWindowDC(drag.window);
    if (!dc)
        return;
    if (show) {
        drag.saved = CreateCompatibleDC(dc);
        drag.savedBitmap = CreateCompatibleBitmap(dc, width, height);
        drag.oldBitmap = SelectObject(drag.saved, drag.savedBitmap);
        // Has to come before the drawing, or the copy would contain the dragged image itself.
        BitBlt(drag.saved, 0, 0, width, height, dc, x, y, SRCCOPY);
        ImageList_DrawEx(drag.image, 0, dc, x, y, 0, 0, CLR_NONE, CLR_NONE, ILD_BLEND25);
    } else {
        BitBlt(dc, x, y, width, height, drag.saved, 0, 0, SRCCOPY);
        SelectObject(drag.saved, drag.oldBitmap);
        DeleteObject(drag.savedBitmap);
        DeleteDC(drag.saved);
    }
    ReleaseDC(drag.window, dc);
    drag.isShown = show;
}

}

BOOL ImageList_SetDragCursorImage(HIMAGELIST handle, int index, int hotX, int hotY)
{
    auto list = Lists().Find(handle);
    if (!list || !list->Has(index))
        return FALSE;
    Drag& drag = TheDrag();
    bool wasShown = drag.isShown;
    // Hidden while the old image still gives the size of the saved area.
    ShowDrag(false);
    // A separate list, so that changing or destroying the caller's list doesn't disturb the drag.
    auto single = std::make_shared<ImageList>();
    single->width = list->width;
    single->height = list->height;
    single->flags = list->flags;
    single->images.push_back(list->images[size_t(index)]);
    ImageList_Destroy(drag.image);
    drag.image = Lists().Add(single);
    drag.hotSpot = {hotX, hotY};
    ShowDrag(wasShown);
    return TRUE;
}

// Fails while another drag is on. The image stays hidden until ImageList_DragEnter or
// ImageList_DragShowNolock shows it.
BOOL ImageList_BeginDrag(HIMAGELIST list, int index, int hotX, int hotY)
{
    return !TheDrag().image && ImageList_SetDragCursorImage(list, index, hotX, hotY);
}

void ImageList_EndDrag()
{
    // Must come first: ShowDrag does nothing without an image, and the reset below would forget
    // the saved bitmap.
    ShowDrag(false);
    ImageList_Destroy(TheDrag().image);
    TheDrag() = {};
}

// Window and position are recorded even without a drag image, but the result is then FALSE.
BOOL ImageList_DragEnter(HWND window, int x, int y)
{
    Drag& drag = TheDrag();
    ShowDrag(false);
    drag.window = window;
    drag.position = {x, y};
    ShowDrag(true);
    return drag.isShown;
}

BOOL ImageList_DragLeave(HWND window)
{
    // Restoring needs the window's device context, so the window is cleared afterwards.
    ShowDrag(false);
    TheDrag().window = nullptr;
    return TRUE;
}

// A hidden image stays hidden and just takes the new position. The result tells whether a drag is
// on.
BOOL ImageList_DragMove(int x, int y)
{
    Drag& drag = TheDrag();
    bool wasShown = drag.isShown;
    ShowDrag(false);
    drag.position = {x, y};
    ShowDrag(wasShown);
    return drag.image != nullptr;
}

// Window and position are kept, so the image can come back at the same place. The result tells
// whether a drag is on, not whether the image is visible.
BOOL ImageList_DragShowNolock(BOOL show)
{
    ShowDrag(show);
    return TheDrag().image != nullptr;
}

// The list still belongs to the drag and goes with ImageList_EndDrag or the next
// ImageList_SetDragCursorImage, so callers must not destroy it. Either pointer may be null.
HIMAGELIST ImageList_GetDragImage(POINT* position, POINT* hotSpot)
{
    const Drag& drag = TheDrag();
    if (position)
        *position = drag.position;
    if (hotSpot)
        *hotSpot = drag.hotSpot;
    return drag.image;
}
