/*
 * Keeps icons and cursors in one handle table, and makes, sizes, draws, copies and destroys them.
 * Their pixels have the alpha in the top byte and colours that aren't premultiplied; where
 * `hasAlpha` is false, the top byte only tells seen pixels from left out ones. Drawing finds the
 * icon by its handle, lets Icon::At choose and scale a picture where the size differs, and hands
 * it to DrawPicture or, for a context with paper, to the paper. Scaling and blending work on
 * premultiplied copies, so the stored pixels stay as they are. CopyImage also copies bitmaps,
 * which live among the GDI objects and not in this table.
 */
#include <algorithm>
#include <cstring>
#include <optional>

#include "platform/gdi/Icon.h"
#include "platform/gdi/Scaler.h"
#include "platform/host/Paper.h"
#include "platform/system/Settings.h"

namespace platform
{

// Made at the first call and never deleted, so that handles can still be looked up while static
// objects are destroyed at exit.
HandleTable<Icon, HICON, HandleKind::Icon>& Icons()
{
    static auto* icons = new HandleTable<Icon, HICON, HandleKind::Icon>;
    return *icons;
}

bool HasAlpha(std::span<const std::uint32_t> pixels)
{
    return std::any_of(pixels.begin(), pixels.end(), [](std::uint32_t pixel) { return pixel >> 24; });
}

// Red and blue are multiplied together in one number, green on its own. A product plus its
// rounding stays below 65536, so red and blue can't run into each other.
std::vector<std::uint32_t> Premultiplied(const std::vector<std::uint32_t>& pixels)
{
    std::vector<std::uint32_t> result(pixels.size());
    for (size_t i = 0; i < pixels.size(); ++i) {
        std::uint32_t pixel = pixels[i], alpha = pixel >> 24;
        std::uint32_t outer = (pixel & 0xFF00FF) * alpha + 0x800080, green = (pixel >> 8 & 0xFF) * alpha + 0x80;
        // Divides by 255 with rounding, without a division. A channel of 200 at alpha 128 gives
        // 25600 + 128 = 25728; adding its own upper byte, 100, makes 25828, and the shift leaves
        // 100.
        outer = (outer + (outer >> 8 & 0xFF00FF)) >> 8 & 0xFF00FF;
        // Green isn't shifted back, as its result already lies in bits 8 to 15, where the pixel
        // needs it.
        green = (green + (green >> 8)) & 0xFF00;
        result[i] = alpha << 24 | outer | green;
    }
    return result;
}

// Gives back an unchanged copy when there is nothing to scale, the wanted size isn't positive or
// the size already fits.
Picture Scaled(const Picture& picture, int width, int height)
{
    if (picture.IsEmpty() || width <= 0 || height <= 0 || (width == picture.width && height == picture.height))
        return picture;
    // Colours of pixels that aren't seen must not run into their neighbours.
    std::vector<std::uint32_t> source =
        picture.hasAlpha || HasAlpha(picture.pixels) ? Premultiplied(picture.pixels) : picture.pixels;
    Picture result{width, height, {}, picture.hasAlpha};
    // The hot spot moves along with the picture: 16 of 32 becomes 24 of 48.
    result.hotSpot = {picture.hotSpot.x * width / picture.width, picture.hotSpot.y * height / picture.height};
    result.pixels.resize(size_t(width) * size_t(height));
    Scaler scaler({source.data(), picture.width}, {0, 0}, {picture.width, width, false, 0, width},
                  {picture.height, height, false, 0, height}, Scaling::Smooth);
    for (int y = 0; y < height; ++y)
        scaler.Row(y, result.pixels.data() + size_t(y) * size_t(width));
    // What was premultiplied for the scaler is divided out again. Alpha 0 and 255 need no change,
    // and skipping them also avoids a division by zero.
    for (std::uint32_t& pixel : result.pixels) {
        std::uint32_t alpha = pixel >> 24;
        if (alpha == 0 || alpha == 255)
            continue;
        // A channel of 100 at alpha 128 becomes 25500 / 128 = 199. The limit keeps a channel that
        // is larger than its alpha from spilling into the next one.
        auto straight = [&](int shift) { return std::min((pixel >> shift & 255) * 255 / alpha, 255U) << shift; };
        pixel = alpha << 24 | straight(16) | straight(8) | straight(0);
        // A picture without real alpha must keep to seen or left out, so the soft edges that
        // scaling made are decided at one half.
        if (!picture.hasAlpha)
            pixel = (pixel & 0xFFFFFF) | (alpha >= 128 ? 0xFF000000 : 0);
    }
    return result;
}

void DrawPicture(DeviceContext& dc, int x, int y, const Picture& picture, BYTE opacity)
{
    Painting painting(dc, {x, y, x + picture.width, y + picture.height});
    if (painting.IsEmpty())
        return;
    // Blending is also needed for a picture without alpha when it is drawn faintly. Premultiplying
    // turns its left out pixels to zero, so they add nothing.
    if (picture.hasAlpha || opacity != 255) {
        std::vector<std::uint32_t> pixels = Premultiplied(picture.pixels);
        BlendPixels(painting, x, y, pixels.data(), picture.width, picture.width, picture.height, opacity);
        return;
    }
    painting.ForEach({x, y, x + picture.width, y + picture.height}, [&](const RECT& piece) {
        for (int row = piece.top; row < piece.bottom; ++row) {
            // Moved back by `x`, so that source and target can both be indexed by the device
            // column.
            const std::uint32_t* from = picture.pixels.data() + size_t(row - y) * size_t(picture.width) - x;
            std::uint32_t* to = painting.Row(row);
            // Pixels with a zero top byte leave the target as it is.
            for (int column = piece.left; column < piece.right; ++column)
                if (from[column] >> 24)
                    to[column] = (from[column] & 0xFFFFFF) | painting.PlainAlpha();
        }
    });
}

// Chooses by width among the drawings in `sizes`; the height counts only for an exact match. With
// 16, 32 and 48 at hand, a width of 24 takes 32 and a width of 64 takes 48.
Picture Icon::At(int width, int height) const
{
    if (!sizes || sizes->empty())
        return Scaled(picture, width, height);
    // The next larger drawing loses least; the largest one where there is none.
    const Picture* best = nullptr;
    for (const Picture& candidate : *sizes) {
        // Once a drawing fits exactly, only another exact one that has alpha can replace it.
        if (candidate.width == width && candidate.height == height && (!best || candidate.hasAlpha))
            best = &candidate;
        if (best && best->width == width && best->height == height)
            continue;
        bool isLarge = candidate.width >= width;
        // A large enough drawing beats a too small one, and a smaller one among the large enough
        // wins. Too small ones compete only until a large enough one is found, as none of them can
        // then be wider than the best.
        if (!best || (isLarge && (best->width < width || candidate.width < best->width)) ||
            (!isLarge && candidate.width > best->width))
            best = &candidate;
    }
    return Scaled(*best, width, height);
}

// The pixels are lent, not copied: the pointer holds only as long as the icon and its picture do.
// An unknown handle gives an empty result.
IconPixels PixelsOfIcon(HICON handle)
{
    const Icon* icon = Icons().Get(handle);
    if (!icon)
        return {};
    return {icon->picture.pixels.data(), icon->picture.width, icon->picture.height, icon->picture.hotSpot,
            icon->standardCursor};
}

// Copies width times height pixels, row after row without gaps. They count as having alpha, so a
// zero top byte means unseen.
HICON CreateIconFromPixels(const std::uint32_t* pixels, int width, int height, POINT hotSpot, bool isIcon)
{
    if (!pixels || width <= 0 || height <= 0)
        return nullptr;
    auto icon = std::make_shared<Icon>();
    icon->picture = {width, height, {pixels, pixels + size_t(width) * size_t(height)}, true, hotSpot};
    icon->isCursor = !isIcon;
    return Icons().Add(icon);
}

}

using namespace platform;

HICON CreateIconIndirect(PICONINFO info)
{
    if (!info)
        return nullptr;
    // The bitmaps are only read; they still belong to the caller, who has to delete them.
    BitmapPixels mask = ReadBitmap(info->hbmMask), color = ReadBitmap(info->hbmColor);
    auto icon = std::make_shared<Icon>();
    Picture& picture = icon->picture;
    icon->isCursor = !info->fIcon;
    if (!color.pixels.empty()) {
        picture = {color.width, color.height, std::move(color.pixels)};
        // A single pixel with a top byte other than zero makes the colour bitmap's own alpha
        // count, and the mask is then not looked at.
        picture.hasAlpha = HasAlpha(picture.pixels);
        if (!picture.hasAlpha)
            for (int y = 0; y < picture.height; ++y)
                for (int x = 0; x < picture.width; ++x) {
                    // White in the mask leaves a pixel out. Where the mask is smaller than the
                    // colours, the pixels beyond it are seen.
                    bool isLeftOut = x < mask.width && y < mask.height &&
                                     (mask.pixels[size_t(y) * size_t(mask.width) + size_t(x)] & 0xFFFFFF);
                    std::uint32_t& pixel = picture.pixels[size_t(y) * size_t(picture.width) + size_t(x)];
                    pixel = (pixel & 0xFFFFFF) | (isLeftOut ? 0 : 0xFF000000);
                }
    } else if (mask.height >= 2) { // black and white: the upper half leaves out, the lower half gives the colour
        picture = {mask.width, mask.height / 2, {}};
        picture.pixels.resize(size_t(picture.width) * size_t(picture.height));
        for (size_t i = 0; i < picture.pixels.size(); ++i) {
            bool isLeftOut = mask.pixels[i] & 0xFFFFFF, isWhite = mask.pixels[i + picture.pixels.size()] & 0xFFFFFF;
            // Black in the upper half gives solid white or black, as the lower half says. White
            // above and black below is left out; white in both, which Windows uses to invert the
            // screen, becomes solid black here.
            picture.pixels[i] = !isLeftOut ? isWhite ? 0xFFFFFFFF : 0xFF000000 : isWhite ? 0xFF000000 : 0;
        }
    } else {
        return nullptr;
    }
    // Only cursors keep the hot spot they are given; that of an icon is always its middle.
    picture.hotSpot = icon->isCursor ? POINT{LONG(info->xHotspot), LONG(info->yHotspot)}
                                     : POINT{picture.width / 2, picture.height / 2};
    return Icons().Add(icon);
}

HICON CreateIcon(HINSTANCE, int width, int height, BYTE planes, BYTE bitsPerPixel, const BYTE* andBits,
                 const BYTE* xorBits)
{
    ICONINFO info{TRUE, 0, 0, CreateBitmap(width, height, 1, 1, andBits),
                  CreateBitmap(width, height, planes, bitsPerPixel, xorBits)};
    HICON icon = info.hbmMask && info.hbmColor ? CreateIconIndirect(&info) : nullptr;
    // The icon has its own pixels by now, so both bitmaps can go, whether or not it was made.
    DeleteObject(info.hbmMask);
    DeleteObject(info.hbmColor);
    return icon;
}

// The caller gets two new bitmaps and has to delete them.
BOOL GetIconInfo(HICON handle, PICONINFO info)
{
    auto icon = Icons().Find(handle);
    if (!icon || !info)
        return FALSE;
    const Picture& picture = icon->picture;
    info->fIcon = !icon->isCursor;
    info->xHotspot = DWORD(picture.hotSpot.x);
    info->yHotspot = DWORD(picture.hotSpot.y);

    // Rows of a one bit bitmap fill whole 16 bit words: a width of 16 takes 2 bytes, a width of 17
    // takes 4.
    size_t rowBytes = size_t((picture.width + 15) / 16 * 2);
    std::vector<BYTE> mask(rowBytes * size_t(picture.height));
    std::vector<std::uint32_t> colors = picture.pixels;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            std::uint32_t& pixel = colors[size_t(y) * size_t(picture.width) + size_t(x)];
            // The leftmost pixel is the highest bit. For x = 10 this sets 0x20 in the second byte
            // of the row.
            if (pixel >> 24 == 0)
                mask[size_t(y) * rowBytes + size_t(x / 8)] |= BYTE(0x80 >> x % 8);
            // Without real alpha the top byte is cleared, so that CreateIconIndirect finds none in
            // these colours and goes by the mask when the two are put together again.
            if (!picture.hasAlpha)
                pixel = pixel >> 24 ? pixel & 0xFFFFFF : 0;
        }
    info->hbmMask = CreateBitmap(picture.width, picture.height, 1, 1, mask.data());
    info->hbmColor = CreateBitmapFromPixels(picture.width, picture.height, colors.data(), picture.width);
    return TRUE;
}

BOOL DrawIconEx(HDC dc, int x, int y, HICON handle, int width, int height, UINT, HBRUSH flickerFree, UINT flags)
{
    auto context = FindDC(dc);
    auto icon = Icons().Find(handle);
    if (!context || !icon)
        return FALSE;
    // Zero asks for the system's size with DI_DEFAULTSIZE and for the icon's own size without it.
    if (width == 0)
        width =
            flags & DI_DEFAULTSIZE ? GetSystemMetrics(icon->isCursor ? SM_CXCURSOR : SM_CXICON) : icon->picture.width;
    if (height == 0)
        height =
            flags & DI_DEFAULTSIZE ? GetSystemMetrics(icon->isCursor ? SM_CYCURSOR : SM_CYICON) : icon->picture.height;
    RECT rect{x, y, x + width, y + height};
    if (flickerFree)
        FillRect(dc, &rect, flickerFree);
    // Converting to device units can swap the sides where an axis runs the other way, so they are
    // put in order before sizes are taken from them.
    RECT area = context->ToDevice(rect);
    if (area.left > area.right)
        std::swap(area.left, area.right);
    if (area.top > area.bottom)
        std::swap(area.top, area.bottom);
    if (area.right - area.left > 0x7FFF || area.bottom - area.top > 0x7FFF)
        return FALSE;
    std::optional<Upright> upright;
    // `upright` is declared outside this block so that it lasts until the function ends, over both
    // ways of drawing below.
    if (flags & DI_NOMIRROR && context->IsMirrored()) {
        area = context->Turned(area);
        upright.emplace(*context);
    }
    // Only mask and image together go to the paper as a picture; either one alone is painted as
    // pixels further down.
    if (host::Paper* paper = context->Paper();
        paper && (flags & DI_NORMAL) == DI_NORMAL && !context->Clip().IsEmpty()) {
        constexpr LONG enough = 256; // for what is small on paper
        // The icon is prepared at 256 units at most per side, while Draw still gets the whole
        // area. An area of 600 by 600 is thus filled from a picture of 256 by 256.
        const Picture fine =
            icon->At(std::min(enough, area.right - area.left), std::min(enough, area.bottom - area.top));
        host::PaperPicture picture;
        // `picture` only points at these pixels, so they have to live until Draw is done.
        const std::vector<std::uint32_t> pixels = Premultiplied(fine.pixels);
        picture.pixels = pixels.data();
        picture.stride = picture.width = fine.width;
        picture.height = fine.height;
        picture.alpha = host::PaperPicture::Premultiplied;
        paper->Draw(picture, area, host::PaperBlend::Over, context->Clip().Rects());
        return TRUE;
    }
    const bool isSameSize =
        area.right - area.left == icon->picture.width && area.bottom - area.top == icon->picture.height;
    Picture scaled;
    if (!isSameSize)
        scaled = icon->At(area.right - area.left, area.bottom - area.top);
    // A reference, so that the common case of an icon in its own size copies no pixels.
    const Picture& picture = isSameSize ? icon->picture : scaled;

    switch (flags & DI_NORMAL) {
    // The mask alone is black where the icon is seen and white elsewhere. All its pixels are
    // opaque, so the whole rectangle is painted.
    case DI_MASK: {
        Picture mask{picture.width, picture.height, picture.pixels};
        for (std::uint32_t& pixel : mask.pixels)
            pixel = pixel >> 24 ? 0xFF000000 : 0xFFFFFFFF;
        DrawPicture(*context, area.left, area.top, mask);
        break;
    }
    case DI_IMAGE: {
        Picture image{picture.width, picture.height, picture.pixels};
        // The image alone is opaque too: left out pixels turn black, and half seen ones lose their
        // softness.
        for (std::uint32_t& pixel : image.pixels)
            pixel = pixel >> 24 ? pixel | 0xFF000000 : 0xFF000000;
        DrawPicture(*context, area.left, area.top, image);
        break;
    }
    // Both flags together come here, and so does a call with neither of them.
    default: DrawPicture(*context, area.left, area.top, picture);
    }
    return TRUE;
}

BOOL DrawIcon(HDC dc, int x, int y, HICON icon)
{
    return DrawIconEx(dc, x, y, icon, 0, 0, 0, nullptr, DI_NORMAL | DI_DEFAULTSIZE);
}

HICON CopyIcon(HICON handle)
{
    auto icon = Icons().Find(handle);
    if (!icon)
        return nullptr;
    auto copy = std::make_shared<Icon>(*icon);
    // A copy of a shared icon belongs to whoever asked for it, and DestroyIcon must be able to
    // remove it.
    copy->isShared = false;
    return Icons().Add(copy);
}

BOOL DestroyIcon(HICON handle)
{
    auto icon = Icons().Find(handle);
    if (!icon)
        return FALSE;
    // Shared icons stay in the table, yet the call succeeds, so a caller needn't know which kind
    // it holds.
    if (!icon->isShared)
        Icons().Remove(handle);
    return TRUE;
}

BOOL DestroyCursor(HCURSOR cursor)
{
    return DestroyIcon(cursor);
}

HANDLE CopyImage(HANDLE image, UINT type, int width, int height, UINT flags)
{
    if (type == IMAGE_ICON || type == IMAGE_CURSOR) {
        auto handle = static_cast<HICON>(image);
        auto icon = Icons().Find(handle);
        if (!icon)
            return nullptr;
        // The system's size only fills in a side given as zero; without the flag, the icon's own
        // side does so below.
        if (flags & LR_DEFAULTSIZE) {
            width = width ? width : GetSystemMetrics(type == IMAGE_CURSOR ? SM_CXCURSOR : SM_CXICON);
            height = height ? height : GetSystemMetrics(type == IMAGE_CURSOR ? SM_CYCURSOR : SM_CYICON);
        }
        width = width ? width : icon->picture.width;
        height = height ? height : icon->picture.height;
        bool isSameSize = width == icon->picture.width && height == icon->picture.height;
        // No new handle is made here, and LR_COPYDELETEORG has no effect, as the caller goes on
        // using the original.
        if (isSameSize && (flags & LR_COPYRETURNORG))
            return image;
        auto copy = std::make_shared<Icon>(*icon);
        copy->isShared = false;
        // Only the main picture changes. The copy keeps `sizes`, so it can still be drawn from all
        // of them at other sizes.
        if (!isSameSize)
            copy->picture = icon->At(width, height);
        // Comes after the copy is made, and leaves a shared original in place.
        if (flags & LR_COPYDELETEORG)
            DestroyIcon(handle);
        return Icons().Add(copy);
    }

    auto source = type == IMAGE_BITMAP ? FindGdi<BitmapObject>(image) : nullptr;
    if (!source)
        return nullptr;
    width = width ? width : source->width;
    height = height ? height : source->height;
    bool isSameSize = width == source->width && height == source->height;
    // A wish for a DIB section rules out the shortcut, as the original may not be one.
    if (isSameSize && (flags & LR_COPYRETURNORG) && !(flags & LR_CREATEDIBSECTION))
        return image;
    HBITMAP result = nullptr;
    if (isSameSize) {
        // A copy of a DIB section stays one, so that its alpha lives on.
        auto copy = BitmapObject::Create(width, height, source->format,
                                         source->isSection || (flags & LR_CREATEDIBSECTION), source->isTopDown);
        if (!copy)
            return nullptr;
        // Size and format are the same, so the rows match and can be copied in one piece.
        std::memcpy(copy->bits, source->bits, source->rowBytes * size_t(height));
        result = AddGdi<HBITMAP>(copy);
    } else {
        BitmapPixels pixels = ReadBitmap(static_cast<HBITMAP>(image));
        // A negative side counts as zero, which leaves nothing to fill and ends in a null result.
        std::vector<std::uint32_t> scaled(size_t(std::max(width, 0)) * size_t(std::max(height, 0)));
        if (scaled.empty() || pixels.pixels.empty())
            return nullptr;
        Scaler scaler({pixels.pixels.data(), pixels.width}, {0, 0}, {pixels.width, width, false, 0, width},
                      {pixels.height, height, false, 0, height}, Scaling::Smooth);
        for (int y = 0; y < height; ++y)
            scaler.Row(y, scaled.data() + size_t(y) * size_t(width));
        // Whatever format the source had, a resized copy has 32 bits per pixel; only being a
        // section is carried over.
        result = source->isSection || (flags & LR_CREATEDIBSECTION)
                     ? CreateBitmapFromPixels(width, height, scaled.data(), width)
                     : CreateBitmap(width, height, 1, 32, scaled.data());
    }
    // The original goes only once there is a copy, so a failure costs the caller nothing.
    if (result && (flags & LR_COPYDELETEORG))
        DeleteObject(image);
    return result;
}
