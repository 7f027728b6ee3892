#pragma once
// What stands behind an icon's or cursor's handle.

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "platform/base/Handles.h"
#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Icons.h"

namespace platform
{

// Rows from the top, 0xAARRGGBB with straight alpha. Pixels that are left out keep their colour.
struct Picture {
    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;
    bool hasAlpha = false; // false: made from a mask, and pixels are there or not
    POINT hotSpot{};

    bool IsEmpty() const { return pixels.empty(); }
};

class Icon
{
public:
    Picture picture;
    // The same icon in the sizes that it was drawn in, for sharp pictures at other sizes.
    std::shared_ptr<const std::vector<Picture>> sizes;
    bool isCursor = false;
    bool isShared = false; // belongs to the system, and nobody destroys it
    int standardCursor = 0;

    Picture At(int width, int height) const;
};

HandleTable<Icon, HICON, HandleKind::Icon>& Icons();

Picture Scaled(const Picture& picture, int width, int height);
std::vector<std::uint32_t> Premultiplied(const std::vector<std::uint32_t>& pixels);

// Draws a picture at a place of the device. One from a mask is written pixel by pixel and leaves the plain alpha.
void DrawPicture(DeviceContext& dc, int x, int y, const Picture& picture, BYTE opacity = 255);

// Icon and cursor files, their entries in resources, and PNG pictures. Nothing for what isn't one, or is damaged.
std::vector<Picture> ReadIconFile(std::span<const BYTE> file);
std::optional<Picture> ReadIconPicture(std::span<const BYTE> data);
std::optional<Picture> ReadPngPicture(std::span<const BYTE> file, int maxSide);

// The system's own pictures by the number of their IDI_ or IDC_ resource, in any size.
std::optional<Picture> DrawStandardIcon(int number, int size);
std::optional<Picture> DrawStandardCursor(int number, int size);

// A picture whose alpha bytes are all 0 never had any.
bool HasAlpha(std::span<const std::uint32_t> pixels);

}
