/*
 * Owns a 32-bit bitmap and deletes it at the end, whether it was created here or taken over from a
 * function under test. Tests fill it from a list and compare it as a flat list of pixels.
 */
#pragma once
// A small 32-bit bitmap whose pixels a test names as 0xAARRGGBB, rows from the top.

#include <initializer_list>
#include <vector>

#include "drawing/ZynDibBits.h"
#include "drawing/ZynGdiPainter.h"

namespace test
{

class Dib
{
public:
    Dib(int width, int height, DWORD pixel = 0) : handle(CZynGdiPainter::CreateDIB32({width, height}))
    {
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                At(x, y) = pixel;
    }
    // The height follows from the list: six pixels at width 2 make three rows.
    Dib(int width, std::initializer_list<DWORD> pixels) : Dib(width, int(pixels.size()) / width)
    {
        int i = 0;
        for (DWORD pixel : pixels) {
            At(i % width, i / width) = pixel;
            ++i;
        }
    }
    explicit Dib(HBITMAP handle) : handle(handle) {} // takes it over
    ~Dib() { DeleteObject(handle); }
    // A copy would delete the same bitmap twice.
    Dib(const Dib&) = delete;

    DWORD& At(int x, int y) const
    {
        CZynDibBits bits;
        bits.Attach(handle);
        return reinterpret_cast<DWORD*>(bits.Row(y))[x];
    }
    std::vector<DWORD> Pixels() const
    {
        CZynDibBits bits;
        std::vector<DWORD> pixels;
        // A handle that can't be attached gives an empty list.
        if (bits.Attach(handle))
            for (int y = 0; y < bits.m_nHeight; ++y)
                for (int x = 0; x < bits.Width(); ++x)
                    pixels.push_back(At(x, y));
        return pixels;
    }

    HBITMAP handle;
};

using Pixels = std::vector<DWORD>;

}
