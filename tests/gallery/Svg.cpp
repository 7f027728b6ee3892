// SVG pictures at several sizes, in light and dark, disabled, mirrored and recoloured.

#include <cstring>

#include "gallery/Gallery.h"
#include "gallery/SvgPictures.h"
#include "svg/ZynSVGImage.h"

using namespace gallery;

namespace
{

CZynSVGImage Load(const char* text)
{
    CZynSVGImage image;
    // The length leaves out the terminating zero, so the parser gets the text alone.
    image.LoadFromBuffer(text, UINT(std::strlen(text)));
    return image;
}

void Paint(HDC hdc, const RECT& client)
{
    constexpr int Sizes[] = {16, 24, 32, 48};
    constexpr int Gap = 12;
    CDC dc;
    // The handle is only borrowed. It must be detached at the end, or the destructor of CDC would
    // delete the caller's context.
    dc.Attach(hdc);
    const int half = client.right / 2;
    dc.FillSolidRect(0, 0, half, client.bottom, RGB(250, 250, 250));
    // The right half takes what is left, so an odd width leaves no gap: 661 splits into 330 and
    // 331.
    dc.FillSolidRect(half, 0, client.right - half, client.bottom, RGB(43, 43, 43));
    for (const bool isDark : {false, true}) {
        int y = Gap;
        // Captures y by reference, so each call draws in the current row.
        auto draw = [&](CZynSVGImage& image, int x, int width, int height, BOOL disabled = FALSE) {
            image.Draw(&dc, CRect(CPoint(x, y), CSize(width, height)), disabled);
        };
        for (const char* text : {Folder, Search, Bell, Share}) {
            // Loaded anew for each half, because InvertLightness changes the picture itself.
            CZynSVGImage image = Load(text);
            if (isDark)
                image.InvertLightness();
            int x = (isDark ? half : 0) + Gap;
            for (const int size : Sizes) {
                draw(image, x, size, size);
                x += size + Gap;
            }
            draw(image, x, 32, 32, TRUE);
            x += 32 + Gap;
            // Mirroring and recolouring work on copies, so neither affects the other.
            CZynSVGImage mirrored(image);
            mirrored.Mirror();
            draw(mirrored, x, 32, 32);
            x += 32 + Gap;
            CZynSVGImage adapted(image);
            adapted.ConvertToGrayScale(1.2);
            draw(adapted, x, 32, 32);
            // Rows are as high as the largest size. They start at 12, 72, 132 and 192, and the
            // scene follows at 252.
            y += 48 + Gap;
        }
        CZynSVGImage drawing = Load(Scene);
        if (isDark)
            drawing.InvertLightness();
        draw(drawing, (isDark ? half : 0) + Gap, 308, 168);
    }
    dc.Detach();
}

const gallery::Page page(u"Svg", gallery::Drawing(Paint), 660, 440);

}
