#pragma once
// Small SVG documents, and the pixels that come of them.

#include <string>

#include "drawing/Dib.h"
#include "svg/ZynSVG.h"
#include "svg/ZynSVGImage.h"

namespace test
{

// The content of a picture of 40 by 40 units.
inline std::string Svg(const std::string& content, const std::string& attributes = "width='40' height='40'")
{
    return "<svg xmlns='http://www.w3.org/2000/svg' xmlns:xlink='http://www.w3.org/1999/xlink' " + attributes + ">" +
           content + "</svg>";
}

inline CZynSVGImage Load(const std::string& text)
{
    CZynSVGImage image;
    EXPECT_TRUE(image.LoadFromBuffer(text.data(), UINT(text.size()))) << text;
    return image;
}

inline Dib Draw(CZynSVGImage& image, int size = 40)
{
    return Dib(image.ExportToBitmapAtSize({size, size}));
}

// The premultiplied colour of a point, in units of a picture of 40 by 40.
inline DWORD PixelOf(const std::string& content, int x, int y)
{
    CZynSVGImage image = Load(Svg(content));
    return Draw(image).At(x, y);
}

inline std::string Errors(const CZynSVGImage& image)
{
    std::string all;
    const CStringArray& errors = image.GetDocument().m_errors;
    for (INT_PTR i = 0; i < errors.GetSize(); ++i)
        all += platform::ToUtf8(errors[i].GetString()) + "\n";
    return all;
}

constexpr DWORD Red = 0xFFFF0000, Lime = 0xFF00FF00, Blue = 0xFF0000FF, Black = 0xFF000000, White = 0xFFFFFFFF;

}
