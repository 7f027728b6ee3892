// The drawing interface beside Qt's raster painter.

#include <QImage>
#include <QPainter>

#include <memory>

#include "Pairs.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Surface.h"

namespace
{

// A picture in both worlds, with the same pixels.
struct Ours {
    Ours(int width, int height, bool hasAlpha = false)
    {
        HDC screen = platform::CreateWindowDC({});
        dc = CreateCompatibleDC(nullptr);
        // The negative height puts the top row first in memory, as in a QImage, so the same x and
        // y lead to the same pixel in both.
        BITMAPINFO info{{sizeof(BITMAPINFOHEADER), width, -height, 1, 32}, {}};
        void* memory = nullptr;
        // Only a picture with alpha gives access to its pixels; for the others bits stays null and
        // must not be used.
        HBITMAP bitmap = hasAlpha ? CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &memory, nullptr, 0)
                                  : CreateCompatibleBitmap(screen, width, height);
        bits = static_cast<std::uint32_t*>(memory);
        SelectObject(dc, bitmap);
        platform::DestroyWindowDC(screen);
        PatBlt(dc, 0, 0, width, height, WHITENESS); // real memory behind every pixel
    }

    HDC dc;
    std::uint32_t* bits = nullptr;
};

struct Peer {
    Peer(int width, int height, QImage::Format format = QImage::Format_RGB32) : image(width, height, format)
    {
        image.fill(Qt::black);
    }
    QImage image;
};

// The image belongs to the base, so it is there before the painter that opens on it and goes only
// after the painter has ended.
struct Target : Peer {
    using Peer::Peer;
    QPainter painter{&image};
};

// The colours are scaled by alpha and so never exceed it, as premultiplied pixels require. For x =
// 10 and y = 20 alpha is 130 and x ^ y is 30, so color is 130 * 30 / 255 = 15; the pixel has red
// 15, green 7 and blue 5.
std::uint32_t SomePixel(int x, int y)
{
    std::uint32_t alpha = std::uint32_t(x * 7 + y * 3) & 255, color = alpha * (std::uint32_t(x ^ y) & 255) / 255;
    return alpha << 24 | color << 16 | color / 2 << 8 | color / 3;
}

struct Sprite {
    Sprite(int width, int height) : ours(width, height, true), peer(width, height, QImage::Format_ARGB32_Premultiplied)
    {
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                // Rows of 32-bit pixels have no padding, so the width is the step from row to row.
                // For the image, scanLine() is asked where each row begins.
                ours.bits[y * width + x] = SomePixel(x, y);
                reinterpret_cast<std::uint32_t*>(peer.image.scanLine(y))[x] = SomePixel(x, y);
            }
    }
    Ours ours;
    Peer peer;
};

// The functions hold shared pointers by value, so the pictures live as long as the functions do
// and not just until this one returns. The other helpers below do the same.
void Fill(const char* work, int width, int height)
{
    auto ours = std::make_shared<Ours>(1920, 1080);
    auto peer = std::make_shared<Target>(1920, 1080);
    HBRUSH brush = CreateSolidBrush(RGB(10, 130, 200));
    bench::Pair(
        work,
        [=] {
            // Right and bottom lie just outside the rectangle, so exactly width * height pixels
            // are filled, as with the painter's call, which takes the size.
            RECT rect{7, 5, 7 + width, 5 + height};
            FillRect(ours->dc, &rect, brush);
        },
        [=] { peer->painter.fillRect(7, 5, width, height, QColor(10, 130, 200)); });
}

void Copy(const char* work, int width, int height)
{
    auto from = std::make_shared<Ours>(width, height), to = std::make_shared<Ours>(1920, 1080);
    auto image = std::make_shared<Peer>(width, height);
    auto target = std::make_shared<Target>(1920, 1080);
    bench::Pair(
        work, [=] { BitBlt(to->dc, 3, 4, width, height, from->dc, 0, 0, SRCCOPY); },
        [=] { target->painter.drawImage(QPoint(3, 4), image->image); });
}

void Blend(const char* work, int width, int height, int opacity)
{
    auto sprite = std::make_shared<Sprite>(width, height);
    auto to = std::make_shared<Ours>(1920, 1080);
    auto target = std::make_shared<Target>(1920, 1080);
    // The painter takes opacity from 0 to 1 where the blend takes 0 to 255, so 127 becomes about
    // 0.498. It is set once and holds for all rounds. At 255 only the alpha of the pixels
    // themselves counts.
    target->painter.setOpacity(opacity / 255.0);
    BLENDFUNCTION blend{AC_SRC_OVER, 0, BYTE(opacity), AC_SRC_ALPHA};
    bench::Pair(
        work, [=] { AlphaBlend(to->dc, 3, 4, width, height, sprite->ours.dc, 0, 0, width, height, blend); },
        [=] { target->painter.drawImage(QPoint(3, 4), sprite->peer.image); });
}

void Stretch(const char* work, int width, int height, int newWidth, int newHeight, bool smooth)
{
    auto sprite = std::make_shared<Sprite>(width, height);
    auto to = std::make_shared<Ours>(newWidth, newHeight, true);
    SetStretchBltMode(to->dc, smooth ? HALFTONE : COLORONCOLOR);
    bench::Pair(
        work, [=] { StretchBlt(to->dc, 0, 0, newWidth, newHeight, sprite->ours.dc, 0, 0, width, height, SRCCOPY); },
        [=] {
            // The ratio is ignored because the sizes needn't share one: 1600 x 1000 is 1.6, but
            // 700 x 450 about 1.56. Keeping it would give a picture of another size than ours.
            QImage scaled = sprite->peer.image.scaled(newWidth, newHeight, Qt::IgnoreAspectRatio,
                                                      smooth ? Qt::SmoothTransformation : Qt::FastTransformation);
            benchmark::DoNotOptimize(scaled.constBits());
        });
}

void Lines(const char* work)
{
    auto ours = std::make_shared<Ours>(1000, 1000);
    auto peer = std::make_shared<Target>(1000, 1000);
    peer->painter.setPen(QPen(Qt::white, 1));
    SelectObject(ours->dc, CreatePen(PS_SOLID, 1, RGB(255, 255, 255)));
    bench::Pair(
        work,
        [=] {
            // Twenty lines, each from the top edge to the mirrored place on the bottom one, so the
            // slopes go from one diagonal almost to the other, with steep lines between. The pen
            // was chosen once, before the rounds.
            for (int i = 0; i < 1000; i += 50) {
                MoveToEx(ours->dc, i, 0, nullptr);
                LineTo(ours->dc, 999 - i, 999);
            }
        },
        [=] {
            for (int i = 0; i < 1000; i += 50)
                peer->painter.drawLine(i, 0, 999 - i, 999);
        });
}

// The outline is switched off on both sides, so only the filling is measured.
void Polygons(const char* work)
{
    auto ours = std::make_shared<Ours>(600, 600);
    auto peer = std::make_shared<Target>(600, 600);
    peer->painter.setPen(Qt::NoPen);
    peer->painter.setBrush(QColor(200, 100, 0));
    SelectObject(ours->dc, GetStockObject(NULL_PEN));
    SelectObject(ours->dc, CreateSolidBrush(RGB(200, 100, 0)));
    bench::Pair(
        work,
        [=] {
            POINT points[]{{300, 10}, {480, 590}, {10, 230}, {590, 230}, {120, 590}};
            Polygon(ours->dc, points, 5);
        },
        [=] {
            // The five points are joined in the order of a star drawn in one stroke, so the edges
            // cross. By the painter's usual odd-even rule the middle stays empty.
            QPoint points[]{{300, 10}, {480, 590}, {10, 230}, {590, 230}, {120, 590}};
            peer->painter.drawPolygon(points, 5);
        });
}

}

int main(int argc, char** argv)
{
    Fill("FillSmall", 16, 16);
    Fill("FillRow", 400, 1);
    Fill("FillLarge", 1900, 1000);
    Copy("CopySmall", 16, 16);
    Copy("CopyLarge", 1900, 1000);
    Blend("BlendIcon", 32, 32, 255);
    Blend("BlendLarge", 1200, 800, 255);
    Blend("BlendFaded", 1200, 800, 127);
    Stretch("ShrinkSmooth", 1600, 1000, 700, 450, true);
    Stretch("GrowSmooth", 400, 300, 1200, 900, true);
    Stretch("GrowPlain", 400, 300, 1200, 900, false);
    Stretch("ThumbnailSmooth", 256, 256, 32, 32, true);
    Lines("Lines");
    Polygons("Polygon");
    bench::RunAll(argc, argv);
}
