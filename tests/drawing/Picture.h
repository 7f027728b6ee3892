#pragma once
// A device context to draw on, over a bitmap whose pixels the test reads.

#include "Dib.h"

class DibPicture : public CDC
{
public:
    DibPicture(int width, int height, DWORD pixel = 0) : m_dib(CZynGdiPainter::CreateDIB32(CSize(width, -height)))
    {
        CreateCompatibleDC(nullptr);
        m_old = ::SelectObject(m_hDC, m_dib.handle);
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                At(x, y) = pixel;
    }
    ~DibPicture() override { ::SelectObject(m_hDC, m_old); }

    DWORD& At(int x, int y) { return m_dib.At(x, y); }
    std::vector<DWORD> Pixels() const { return m_dib.Pixels(); }
    HBITMAP Bitmap() const { return m_dib.handle; }

private:
    test::Dib m_dib;
    HGDIOBJ m_old;
};
