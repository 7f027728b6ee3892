#pragma once
// A small picture to draw on, told as text: one letter a pixel.

#include <cstdint>
#include <string>
#include <vector>

#include "platform/gdi/Gdi.h"

namespace platform::test
{

class Canvas
{
public:
    // Negative heights: rows from the top.
    Canvas(int width, int height, int bitsPixel = 32) : m_width(width), m_height(std::abs(height))
    {
        struct {
            BITMAPINFOHEADER header;
            RGBQUAD colors[256];
        } info{{sizeof(BITMAPINFOHEADER), width, height, 1, WORD(bitsPixel)}, {}};
        void* memory = nullptr;
        bitmap = CreateDIBSection(nullptr, reinterpret_cast<BITMAPINFO*>(&info), DIB_RGB_COLORS, &memory, nullptr, 0);
        bits = static_cast<std::uint32_t*>(memory);
        isTopDown = height < 0;
        dc = CreateCompatibleDC(nullptr);
        m_old = SelectObject(dc, bitmap);
    }
    ~Canvas()
    {
        SelectObject(dc, m_old);
        DeleteDC(dc);
        DeleteObject(bitmap);
    }
    Canvas(const Canvas&) = delete;

    std::uint32_t& At(int x, int y) const { return bits[(isTopDown ? y : m_height - 1 - y) * m_width + x]; }

    void Fill(std::uint32_t pixel) const { std::fill_n(bits, m_width * m_height, pixel); }

    // '.' for black, '#' for white, R, G and B for the pure colours, '?' for others; rows end with '/'.
    std::string Text() const
    {
        std::string text;
        for (int y = 0; y < m_height; ++y) {
            for (int x = 0; x < m_width; ++x) {
                switch (At(x, y) & 0xFFFFFF) {
                case 0: text += '.'; break;
                case 0xFFFFFF: text += '#'; break;
                case 0xFF0000: text += 'R'; break;
                case 0x00FF00: text += 'G'; break;
                case 0x0000FF: text += 'B'; break;
                default: text += '?';
                }
            }
            text += '/';
        }
        return text;
    }

    HDC dc = nullptr;
    HBITMAP bitmap = nullptr;
    std::uint32_t* bits = nullptr;
    bool isTopDown = false;

private:
    int m_width;
    int m_height;
    HGDIOBJ m_old;
};

constexpr COLORREF White = RGB(255, 255, 255), Red = RGB(255, 0, 0), Green = RGB(0, 255, 0), Blue = RGB(0, 0, 255);

// Selects a new pen or brush for a scope.
class Selected
{
public:
    Selected(HDC dc, HGDIOBJ object) : m_dc(dc), m_object(object), m_old(SelectObject(dc, object)) {}
    ~Selected()
    {
        SelectObject(m_dc, m_old);
        DeleteObject(m_object);
    }

private:
    HDC m_dc;
    HGDIOBJ m_object;
    HGDIOBJ m_old;
};

}
